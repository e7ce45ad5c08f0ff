// 剩余时间: a map's clock.
#include "gamecore/modules/dungeon/MapTime.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/dungeon.h"

namespace {
struct Told {
    int64_t end = 0;
    int mapId = 0;
    bool isNamed = false;
    double at = 0;
};
constexpr double kOnTheWay = 3;  // seconds: what was told just before a change of map is about the new one
Told& told() { return singleton<Told>(); }
}  // namespace

/// What was told about another map counts no more.
int64_t MapTime::end() { return told().mapId == GameGlobal().map.mapId ? told().end : 0; }
int64_t MapTime::left() { return std::max<int64_t>(0, end() - GameGlobal().serverTime); }

void MapTime::set(int64_t end, int mapId) {
    const int next = mapId ? mapId : SceneModule::getNextMap();  // however long it loads
    told() = {end, next ? next : GameGlobal().map.mapId, next != 0, Clock::seconds()};
    Dispatcher::dispatchEvent(EventType::UPDATE_SPARE_TIME, end);
}

MODULE(mapTime) {
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        Told& now = told();
        if (!now.isNamed && Clock::seconds() - now.at < kOnTheWay) now.mapId = GameGlobal().map.mapId;
        if (now.mapId != GameGlobal().map.mapId) now = {};  // who comes back finds another time
    });
    ProtoManager::addListenServer([](const m_map_option_toc& m) { MapTime::set(m.countdown); });
}
