// The titles' windows, with titles of all sorts.
#include "gameconfig/titleVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/title/RoleTitleView.h"
#include "gamecore/modules/title/TitleEvents.h"
#include "gamecore/modules/title/TitleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"

// Gives the role four titles, one of them worn and ending in 300000 seconds, which is 83 hours and
// 20 minutes. It must run before a window is made, as TitleAttrView and RoleTitleView read the
// role in their constructors.
static void winTitles() {
    myRole().base.sex = 1;
    myRole().attr.skin = {.weapon = 1011014, .clothes = 1021014};
    myRole().havedTitles = {1013, 1031, 1041, 2200016};
    myRole().base.cur_title = {1041};
    TitleModel::getInstance().ends = {{1041, GameGlobal().serverTime + 300000}};
}
SHOW_VIEW(TitleView) {
    winTitles();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TITLE_VIEW, kOpen);
}
SHOW_VIEW(TitleAttrView) {
    winTitles();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TITLE_ATTR_VIEW, kOpen);
}
SHOW_VIEW(RoleTitleView) {
    winTitles();
    // RoleTitleView is a page and no window, so a plain panel is put around it and its inner size
    // handed on.
    auto window = make<BasePanel>(BasePanel::Options{.title = "称 号"});
    const Rect inner = window->getInner();
    auto* page = window->addChild(make<RoleTitleView>(Size{inner.width, inner.height}), Vec2{inner.x, inner.y});
    page->setName("RoleTitleView");
    // Chooses the worn title, so that the details are filled and the button offers to take it off.
    page->select(1041);
    PanelManager::push(std::move(window));
}
