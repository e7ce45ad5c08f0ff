#include "gamecore/modules/dungeon/MapTime.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "proto/dungeon.h"

namespace {
struct Told {
    int64_t end = 0;
    int mapId = 0;
};
Told& told() { return singleton<Told>(); }
}  // namespace

/// What was told about another map counts no more.
int64_t MapTime::end() { return told().mapId == GameGlobal().map.mapId ? told().end : 0; }
int64_t MapTime::left() { return std::max<int64_t>(0, end() - GameGlobal().serverTime); }

MODULE(mapTime) {
    ProtoManager::addListenServer([](const m_map_option_toc& m) {
        told() = {m.countdown, GameGlobal().map.mapId};
        Dispatcher::dispatchEvent(EventType::UPDATE_SPARE_TIME, m.countdown);
    });
}
