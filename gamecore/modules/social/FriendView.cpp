/*
 * Fills a tabbed panel in which one page class serves every tab, told apart by a FriendModel type
 * alone. The tab for requests bears a red mark while request_list holds something, and building
 * the panel also asks for a refresh.
 */
#include "gamecore/modules/social/FriendView.h"

#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/FriendPage.h"

static UITabBasePanel::Tab tab(const char* label, int type) {
    return {label, [type](Size room) { return make<FriendPage>(room, type); }};
}

std::vector<UITabBasePanel::Tab> FriendView::tabs() {
    return {tab("好友", FriendModel::FRIEND), tab("黑名单", FriendModel::BLACK), tab("仇人", FriendModel::ENEMY),
            tab("陌生人", FriendModel::STRANGER), tab("申请列表", FriendModel::REQUEST)};
}

FriendView::FriendView()
    : UITabBasePanel(
          {.title = "#social/friendTitle.png"}, tabs(), {.notice = [](int type) {
              return RedMark(type == FriendModel::REQUEST && !FriendModel::getInstance().request_list.empty());
          }}) {
    // The notice reads request_list, so the tab bar has to be flushed when that list changes.
    FriendModel::getInstance().registerModelChanged(scope, &FriendModel::request_list,
                                                    [this] { getTabBar()->flushView(); });
    FriendController::refresh();
}
