#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/DayGiftCellView.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/openServerGift/OpenServerGiftView.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/SkillShowView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

SHOW_VIEW(SevenDayLogin) {
    myRole().attr.level = 82;  // old enough to take them
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 2, 1, 0, 0, 0, 0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays());
}

// Pieces that nothing opens yet.
static void showAlone(Owned<Node> piece, const char* title = "预 览") {
    const Size size = piece->getContentSize();
    auto window =
        make<BasePanel>(BasePanel::Options{.style = 3, .size = {size.width + 34, size.height + 84}, .title = title});
    const Rect room = window->getInner();
    window->addChild(ui::newPage({room.width, room.height}), room.center(), -1);
    piece->setAnchorPoint({0.5f, 0.5f});
    window->addChild(std::move(piece), room.center());
    PanelManager::push(std::move(window));
}
SHOW_VIEW(OpenServerGiftView) { PanelManager::push(make<OpenServerGiftView>(std::vector{6, 5})); }
SHOW_VIEW(OpenServerGiftNone) {
    myRole().attr.level = 82;
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 2, 1, 0, 0, 0, 0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, kOpen);
}
SHOW_VIEW(OpenServerGiftNoneLater) {  // all seven days are taken, too
    myRole().attr.level = 82;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, kOpen);
}
SHOW_VIEW(ShengQiTipsView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENG_QI_TIPS_VIEW, kOpen); }
SHOW_VIEW(DayGiftCellView) {
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 2, 1, 0, 0, 0, 0}});
    constexpr int kDays = 7;
    constexpr float kStep = 108, kSeen = 4.55f * kStep;  // the next one peeps out
    auto days = ui::newNode({662, kDays * kStep - 6});
    for (int day = 1; day <= kDays; ++day) days->addChild(make<DayGiftCellView>(day), {0, float(kDays - day) * kStep});
    showAlone(ui::newScrollview(std::move(days), {662, kSeen}, ScrollArea::Direction::Vertical, true), "七天登录");
}
SHOW_VIEW(SkillShowView) { showAlone(make<SkillShowView>(SkillShowView::Plain)); }
SHOW_VIEW(SkillShowSecret) {
    myRole().attr.category = 2;
    showAlone(make<SkillShowView>(SkillShowView::Secret));
}
