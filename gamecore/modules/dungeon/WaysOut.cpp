/*
 * Holds a table of map ranges, each with the rules for leaving and for what is open there, and
 * looks up the entry of a map. The table starts from known() on first use and grows through
 * WaysOut::add; entries added later win over earlier ones. Leaving runs the function of the
 * current map's entry, or the general request to quit if it has none.
 */
#include "gamecore/modules/dungeon/WaysOut.h"

#include <vector>

#include "engine/base/Singleton.h"
#include "gameconfig/cross1V1.h"
#include "gameconfig/godswar.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/boss.h"
#include "proto/dungeon.h"

namespace {

constexpr int kCityX = 95, kCityY = 104;

std::vector<WayOut> known() {
    using namespace WaysOut;
    // The fallback must stay first: of() returns entry 0 when nothing matches. Its range from 0 to
    // -1 holds no map.
    std::vector<WayOut> ways{
        {.first = 0, .last = -1},  // of maps that nobody names
        {.first = 510001, .last = 510010, .isPrivate = true},
        {.first = 660001,
         .last = 660001,
         .question = "你确定要离开副本么?(中途离开视为挑战失败，无法获得奖励)",
         .leave = quitCopy},
        {.first = 52102,
         .last = 52102,
         .question = "阻击任务进行中，退出副本将损失大量经验，确定离开？",
         .autoFight = false},
        {.first = 300001, .last = 300001, .leave = quitCommon, .hasTeam = false, .autoFight = false},
        {.first = 12005, .last = 12005, .leave = quitCrossServer, .isPrivate = true, .hasBag = false},
        {.first = 300006, .last = 300006, .leave = quitCrossServer, .isPrivate = true, .hasMedicine = false},
        {.first = 300007, .last = 300009, .leave = quitCrossServer, .isPrivate = true, .revives = true},
        {.first = 12001, .last = 12003, .opensBar = true},
        {.first = 51042, .last = 51042, .barClosed = "当前为剧情副本，不可打开功能区"},
        {.first = 51045, .last = 51045, .barClosed = "当前为剧情副本，不可打开功能区"},
        {.first = 300010, .last = 300010, .leave = quitCopy, .isPrivate = true},
        {.first = 640007, .last = 640009, .leave = quitCopy},
        {.first = 850001, .last = 850008, .leave = [] { toNpc(10000237); }, .isPrivate = true},
        {.first = 890001, .last = 890001, .leave = [] { toNpc(10000294); }},
        {.first = 100004,
         .last = 100006,
         .leave = quitCommon,
         .autoFight = false,
         .isPrivate = true,
         .barClosed = "当前为剧情副本，不可打开功能区！"}};
    // Maps known only from the config get an entry each, with a range of one map.
    for (const auto& boss : gameconfig::zhuansheng_boss.rows())  // of the reborn
        ways.push_back({.first = boss.map, .last = boss.map, .leave = quitCommon});
    for (const auto& stage : gameconfig::godswar.rows())
        ways.push_back({.first = stage.mapId, .last = stage.mapId, .leave = toCity});
    if (const auto* duel = gameconfig::cross1V1[1])
        for (const int map : {duel->waitMapID, duel->primaryPkMapID, duel->promotePkMapID})
            ways.push_back(
                {.first = map, .last = map, .leave = quitCrossServer, .isPrivate = true, .hasMedicine = false});
    return ways;
}
// Gives the singleton a type of its own, and fills the table when it is created.
struct Table {
    std::vector<WayOut> ways = known();
};
std::vector<WayOut>& ways() { return singleton<Table>().ways; }

}  // namespace

// Appending may move the vector, so a reference got from here() or of() should not be kept across
// this call.
void WaysOut::add(WayOut way) { ways().push_back(std::move(way)); }

const WayOut& WaysOut::here() { return of(GameGlobal().map.mapId); }
const WayOut& WaysOut::of(int mapId) {
    // Goes from the last entry down to 1, so the newest match wins and the fallback is not tested:
    // with three entries it visits 2, then 1. Both ends of a range belong to it.
    for (size_t i = ways().size(); i-- > 1;)
        if (ways()[i].first <= mapId && mapId <= ways()[i].last) return ways()[i];
    return ways()[0];
}

void WaysOut::leave() {
    const int map = GameGlobal().map.mapId;
    const auto leave = of(map).leave;
    // A trial comes before the table: on its map the exam's own message is sent, whatever the
    // entry says.
    if (BossModel::getInstance().trialMap == map) ProtoManager::send(m_exam_quit_tos{});
    else leave ? leave() : DungeonController::requestQuitFB();
}

void WaysOut::toCity() { SceneModule::startChangeMap(kCity, kCityX, kCityY); }
void WaysOut::toNpc(int npcId) {
    // An npc that the config does not know leads to the city instead, so he still gets out.
    const auto* npc = gameconfig::npcBaseVo[npcId];
    npc ? SceneModule::startChangeMap(npc->mapid, npc->xpos, npc->ypos) : toCity();
}
void WaysOut::quitCopy() {
    const DungeonModel::Run& run = DungeonModel::getInstance().run;
    // True only if the recorded run is of this very map, was cleared, and its reward has not been
    // taken. A run left over from another map does not count.
    const bool hasNotChosen = run.mapId == GameGlobal().map.mapId && run.isCleared() && !run.isRewarded;
    // The reward is requested before the message to quit, while he is still in the copy. Other
    // kinds of copies are left without it.
    if (hasNotChosen && DungeonModel::isJinjieFB(run.mapId)) DungeonController::requestReward(1);
    ProtoManager::send(m_copy_quit_tos{});
}
void WaysOut::quitCommon() { Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_QUIT); }
void WaysOut::quitCrossServer() { ProtoManager::send(m_cross_server_quit_tos{.map_id = GameGlobal().map.mapId}); }
