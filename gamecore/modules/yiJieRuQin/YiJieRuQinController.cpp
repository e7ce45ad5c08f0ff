// 异族入侵: waves of foreign beasts on open land.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinEvents.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinInforView.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinView.h"
#include "gamecore/modules/yiJieRuQin/YjrqCoutDownTimeView.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/invade.h"

namespace {

// The map is kept beside the view, so that a change of map can tell whether the countdown still
// belongs to where the player is.
struct CountDown {
    Ref<yjrqCoutDownTimeView> view;
    int mapId = 0;  // of which it tells
};
CountDown& countDown() { return singleton<CountDown>(); }
void removeCountDownTimeView() {
    if (countDown().view) countDown().view->removeSelf();
}

// Joins two lists by map. A map named in just one of them keeps the default for the rest: no
// players, or state 3. The result replaces the old news as a whole, so maps not told this time
// drop out.
void invade_role_num(const m_invade_role_num_toc& m) {
    std::map<int, YiJieRuQinModel::MapNews> maps;
    for (const auto& entry : m.role_num) maps[entry.mapid].players = entry.num;
    for (const auto& entry : m.map_state) maps[entry.map_id].state = entry.map_state;
    YiJieRuQinModel::getInstance().setModel(&YiJieRuQinModel::maps, std::move(maps));
}

void invade_info(const m_invade_info_toc& m) {
    auto waves = m.boss_info;
    // `words` and `nextTurn` go through the waves in order and let an early one decide, so the
    // order of rounds matters. Waves of the same round keep the order in which they came.
    std::stable_sort(waves.begin(), waves.end(), [](auto& a, auto& b) { return a.round < b.round; });
    YiJieRuQinModel::getInstance().setModel(&YiJieRuQinModel::waves, std::move(waves));
}

/// News of another map leaves this one's countdown alone.
void invade_notice(const m_invade_notice_toc& m) {
    if (m.map_id != GameGlobal().map.mapId) return;
    // The old countdown goes before the type is looked at. So a type other than 1 or 2 just ends
    // it, and a new one does not lie on top of the old.
    removeCountDownTimeView();
    if (m.type != 1 && m.type != 2) return;
    countDown() = {LayerManager().uiLayer->addChild(make<yjrqCoutDownTimeView>(m.type, m.time)), m.map_id};
}

}  // namespace

MODULE(yiJieRuQin) {
    PanelManager::opens<YiJieRuQinView>(EventType::OPEN_CLOSE_YIJIERUQIN_VIEW);
    ProtoManager::addListenServer(invade_role_num);
    ProtoManager::addListenServer(invade_info);
    ProtoManager::addListenServer(invade_notice);
    // The answer to entering closes the list of maps.
    ProtoManager::addListenServer(
        [](const m_invade_enter_toc&) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_YIJIERUQIN_VIEW, kClose); });
    // Maps of this kind get the panel of waves; it is made by the callback when needed.
    MapPanels::provide([](int map) { return mapKind(map) == MapKind::Invasion; },
                       [] { return make<YiJieRuQinInforView>(); });
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        // whoever jumps within the fort still waits
        if (GameGlobal().map.mapId != countDown().mapId) removeCountDownTimeView();
        // The waves belong to the map that was left. Unlike the countdown they are dropped even if
        // the map's number is the same.
        YiJieRuQinModel::getInstance().setModel(&YiJieRuQinModel::waves, std::vector<p_invade_boss>());
    });
}
