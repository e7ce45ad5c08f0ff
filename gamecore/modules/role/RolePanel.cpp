// 角色: the hero, what he wears, and his numbers.
#include "gamecore/modules/role/RolePanel.h"

#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEquipView.h"
#include "gamecore/modules/role/RolePeiYangView.h"
#include "gamecore/modules/role/RoleStrongerView.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kSoul = -1;

/// The system of each tab; 0: the character, always the last; kSoul: soul training, the first.
std::vector<int> findTabs(const ShownRole& role) {
    std::vector<int> systems;
    if (role.isOwn() && myRole().isOpenPeiYangSys) systems.push_back(kSoul);
    for (const auto& system : RoleModel::kSystems)
        if (role.getOrder(system.position) > 0) systems.push_back(system.position);
    systems.push_back(0);
    return systems;
}
std::vector<UITabBasePanel::Tab> makeTabs(const ShownRole& role) {
    constexpr size_t kFew = 3;
    std::vector<UITabBasePanel::Tab> tabs;
    const std::vector<int> systems = findTabs(role);
    for (const int system : systems) {
        if (system == kSoul) tabs.push_back({"炼 魂", [](Size room) { return make<RolePeiYangView>(room); }});
        else if (const int index = RoleModel::getIndexByKind(system))
            tabs.push_back({RoleModel::kSystems[index - 1].name,
                            [role, system](Size room) { return make<RoleStrongerView>(room, role, system); }});
        else
            tabs.push_back({"人 物", [role, hasFew = systems.size() <= kFew](Size room) {
                                return make<RoleEquipView>(room, role, hasFew);
                            }});
    }
    return tabs;
}
UITabBasePanel::TabOptions chooseTab(const ShownRole& role, const RoleWindow& how) {
    const std::vector<int> tabs = findTabs(role);
    const auto wanted = std::find(tabs.begin(), tabs.end(), how.loadPositions);  // 0 finds the character
    const bool byIndex = how.index && (!how.loadPositions || wanted == tabs.end());
    const int first = byIndex ? how.index : wanted == tabs.end() ? int(tabs.size()) : int(wanted - tabs.begin()) + 1;
    UITabBasePanel::TabOptions options{.first = std::clamp(first, 1, int(tabs.size()))};
    if (role.isOwn())
        options.notice = [tabs](int tab) -> RedMark {
            const int system = tabs[size_t(tab) - 1];
            return myRole().getTipNum(system == kSoul ? RoleModel::kSoulTraining : RoleModel::getIndexByKind(system))
                       ? "N"
                       : "";
        };
    return options;
}

}  // namespace

RolePanel::RolePanel(const RoleWindow& how) : RolePanel(how, ShownRole(how.other)) {}
RolePanel::RolePanel(const RoleWindow& how, const ShownRole& role)
    : UITabBasePanel({.title = "#role/title.png"}, makeTabs(role), chooseTab(role, how)) {
    openClassName = "rw";
    ui::layGround(*this, "grounds/role.jpg");
    setCloseEvent(EventType::OPEN_CLOSE_ROLE_VIEW);
    const std::vector<int> tabs = findTabs(role);
    const int system = tabs[size_t(std::clamp(getTabBar()->getSelectedIndex(), 1, int(tabs.size()))) - 1];
    if (how.openAdvanceView && role.isOwn() && system > 0) advanceAt_ = system;
}
void RolePanel::onEnter() {
    UITabBasePanel::onEnter();
    if (const int system = std::exchange(advanceAt_, 0))
        TimerManager::after(scope, 0.2f, [system] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, system});
        });
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) {
        if (key == "role") getTabBar()->flushView();
    });
}

namespace {

void closeWindow() { PanelManager::popView(PanelManager::getView<RolePanel>()); }
/// The plain button closes it again; whoever asks for a tab or a player sees that.
void openWindow(const RoleWindow& how) {
    auto* shown = PanelManager::getView<RolePanel>();
    const bool isPlain = !how.index && !how.loadPositions && !how.other;
    if (shown && isPlain && PanelManager::raise(*shown)) return;
    closeWindow();
    if (!shown || !isPlain) PanelManager::push(make<RolePanel>(how));
}

}  // namespace

MODULE(roleWindow) {
    Dispatcher::addEventListener(EventType::OPEN_ROLE_WINDOW, openWindow);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ROLE_VIEW, [](const OpenClose& how) {
        if (how.close) closeWindow();
        else openWindow({.index = how.index});
    });
}
