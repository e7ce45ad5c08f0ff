#include "gamecore/modules/role/RolePanel.h"

#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEquipView.h"
#include "gamecore/ui/ui.h"

static std::vector<UITabBasePanel::Tab> makeTabs(const ShownRole& role) {
    return {{"人 物", [role](Size room) { return make<RoleEquipView>(room, role); }}};
}

RolePanel::RolePanel(const RoleWindow& how)
    : UITabBasePanel({.title = "#role/title.png"}, makeTabs(ShownRole(how.other)), {.first = std::max(1, how.index)}) {
    openClassName = "rw";
    setCloseEvent(EventType::OPEN_CLOSE_ROLE_VIEW);
}
void RolePanel::onEnter() {
    UITabBasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) {
        if (key == "role") getTabBar()->flushView();
    });
}
void RolePanel::onExit() { ui::removePlist("role"); }

namespace {

void closeWindow() { PanelManager::popView(PanelManager::getView<RolePanel>()); }
/// Asked for once more, it closes.
void openWindow(const RoleWindow& how) {
    if (PanelManager::getView<RolePanel>()) closeWindow();
    else if (ui::addPlist("role")) PanelManager::push(make<RolePanel>(how));
}

}  // namespace

MODULE(roleWindow) {
    Dispatcher::addEventListener(EventType::OPEN_ROLE_WINDOW, openWindow);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ROLE_VIEW, [](const OpenClose& how) {
        if (how.close) closeWindow();
        else openWindow({});
    });
}
