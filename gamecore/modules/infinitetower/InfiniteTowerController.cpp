// 无尽挑战: a tower without an end.
#include "gamecore/modules/infinitetower/InfiniteTowerController.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/infinitetower/InfiniteFBResultView.h"
#include "gamecore/modules/infinitetower/InfiniteSkillView.h"
#include "gamecore/modules/infinitetower/InfiniteTowerEvents.h"
#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"
#include "gamecore/modules/infinitetower/InfiniteTowerView.h"
#include "gamecore/modules/infinitetower/TowerClock.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/dungeon.h"

namespace {

// Holds the one result window being tracked. showResultView removes the former window before it
// stores another, and clear removes it when the visit ends.
Ref<InfiniteFBResultView>& result() {
    static Ref<InfiniteFBResultView> shown;
    return shown;
}
// The wish to see the tower's window again after leaving. It is set with the quit request, used up
// on the first map outside the tower, and dropped by forget.
bool goesOn = false;

/// Nothing of a visit outlives it, however it ended.
void clear() {
    // Leaves goesOn alone: the answer to the quit request also comes through here, and the wish
    // must last until the next map is entered.
    TowerClock::clear();
    if (result()) result()->removeSelf();
}
void forget() {
    // For a lost connection or a new login, where a wish from the earlier session must not open a
    // window.
    clear();
    goesOn = false;
}

// The mark depends on both the cleared floor and the hero's attack, so a change of either leads
// here.
void mayHaveChanged() { HudEntries::noticeChanged("rune_tower"); }

void setTowerData(TowerFloor cleared) {
    InfiniteTowerModel::getInstance().setModel(&InfiniteTowerModel::cleared, cleared);
    mayHaveChanged();
}

/// Who has left meanwhile is not called back: only the tower's map has a way out of this window.
void rune_challenge_result(const m_rune_challenge_result_toc& m) {
    if (GameGlobal().map.mapId == InfiniteTowerModel::kMap) InfiniteTowerController::showResultView(m);
    // Stands apart from the window: a victory counts on whatever map it is heard. With 1/3
    // cleared, a victory on 1/4 makes it 1/4, while a defeat leaves 1/3.
    if (m.is_win) setTowerData({m.type, m.level});
}

void mapEntered() {
    // Entering the tower itself must not clear what belongs to the visit just begun.
    if (GameGlobal().map.mapId == InfiniteTowerModel::kMap) return;
    clear();
    if (std::exchange(goesOn, false)) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INFINITE_TOWER_VIEW, kOpen);
}

}  // namespace

void InfiniteTowerController::m_rune_info_tos() { ProtoManager::send(::m_rune_info_tos{}); }
void InfiniteTowerController::m_rune_enter_tos() { ProtoManager::send(::m_rune_enter_tos{}); }
void InfiniteTowerController::m_copy_quit_tos(bool goOn) {
    // Overwritten by each request, so someone refused after choosing to go on, who then takes the
    // plain exit, is not brought back to the tower's window.
    goesOn = goOn;
    ProtoManager::send(::m_copy_quit_tos{});
}
void InfiniteTowerController::showResultView(const m_rune_challenge_result_toc& m) {
    // The fight is over, so its clock goes before the result appears.
    TowerClock::clear();
    if (result()) result()->removeSelf();
    Node* layer = LayerManager().windowLayer;
    result() = layer->addChild(make<InfiniteFBResultView>(m), layer->fromScreen(VisibleRect::center()),
                               PanelManager::getNextOrder());
    PanelManager::standsInTheMiddle(*result());  // notices keep off its buttons
}

MODULE(infinitetower) {
    PanelManager::opens<InfiniteTowerView>(EventType::OPEN_CLOSE_INFINITE_TOWER_VIEW);
    PanelManager::opens<InfiniteSkillView>(EventType::OPEN_CLOSE_INFINITE_SKILL_VIEW);
    HudEntries::provide("rune_tower", {.notice = []() -> RedMark {
                            const auto& tower = InfiniteTowerModel::getInstance();
                            // The recommended value itself is enough: where 5000 is asked, 4999
                            // shows nothing and 5000 shows the mark. After the last floor there is
                            // none, however strong the hero.
                            return tower.isNotice() && tower.isStrongEnough() ? "N"
                                                                              : "";  // nobody is called to a defeat
                        }});
    Dispatcher::addEventListener(EventType::ROLE_COMBAT_POWER_CHANGED, mayHaveChanged);
    ProtoManager::addListenServer([](const m_rune_info_toc& m) { setTowerData({m.type, m.level}); });
    ProtoManager::addListenServer(
        [](const m_rune_enter_toc& m) { TowerClock::start(m.monster_born_timestamp, m.challenge_time); });
    ProtoManager::addListenServer(rune_challenge_result);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // Clears first and asks for the tower's state later, by timer, so the answer is not wiped
        // by this clean-up.
        forget();
        TimerManager::addTimeOut([](float) { InfiniteTowerController::m_rune_info_tos(); }, 1);
    });
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, forget);
    Dispatcher::addEventListener(EventType::MAP_ENTER, mapEntered);
    Dispatcher::addEventListener(EventType::M_COPY_QUIT_TOC, [](int map) {
        // Quit answers for other maps pass by without touching the tower's window or clock.
        if (map == InfiniteTowerModel::kMap) clear();
    });
}
