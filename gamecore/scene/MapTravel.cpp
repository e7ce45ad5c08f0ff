#include "gamecore/scene/MapTravel.h"

#include <charconv>

#include "engine/app/Random.h"
#include "engine/base/Singleton.h"
#include "gameconfig/cross1V1.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"

namespace GameUtil {

namespace {

constexpr int kNpc = 4, kMonster = 5;  // kinds of places

int currentMap() { return GameGlobal().map.mapId; }
const mapClientVORow* here() { return gameconfig::mapClientVO[currentMap()]; }
int isCopy() {
    const auto* row = gameconfig::mapServerVO[currentMap()];
    return row ? row->is_copy : 0;
}

std::vector<std::array<int, 4>> areasOf(std::string_view text) {
    std::vector<std::array<int, 4>> areas;
    for (std::array<int, 4> area; !text.empty();) {
        size_t read = 0;
        for (; read < area.size(); ++read) {
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), area[read]);
            if (error != std::errc{}) break;
            text.remove_prefix(std::min(size_t(end - text.data()) + 1, text.size()));
        }
        if (read < area.size()) break;
        areas.push_back(area);
    }
    return areas;
}

void startFighting() { BattleModule::setAutoFight(true); }
void openTalk(int npcId, int page = 0) {
    NpcTalk talk;
    talk.npcid = npcId;
    talk.tabIndex = page;
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
}
struct Journey {
    int map;
    Tile to;
    int by = kShoes;
    bool told = false;  // to the server
    std::function<void()> then{};
};
void travel(Journey j) {
    SceneModule::startTransfer(j.map, j.to.x, j.to.y, j.by, j.told);
    setArrivalAction(std::move(j.then));
}

}  // namespace

bool isCopyFBMap() { return isCopy() > 0; }
bool isKuaFuMap() { return isCopy() == 2; }
bool isDuelMap() {
    const auto* duel = gameconfig::cross1V1[1];
    const int map = currentMap();
    return duel && (map == duel->waitMapID || map == duel->primaryPkMapID || map == duel->promotePkMapID);
}
bool isAutoFightMap() { return here() && here()->isAutoFight; }
bool isZhanshiFbMap() { return here() && here()->index == 1 && here()->fbType == 1; }
bool isCanNotSearch() { return !here() || !here()->canSearchPath; }
bool isInBossTeamFbMap() { return currentMap() >= 640001 && currentMap() <= 640006; }
bool isInPlotFBMap(int mapId) { return mapId >= 100004 && mapId <= 100006; }
bool isShowTitle() { return !here() || here()->isShowTitle; }
std::string_view getMask() {
    constexpr int kMasked = 21001, kSecret = 21002;
    return currentMap() == kMasked ? "蒙面人" : currentMap() == kSecret ? "神秘人" : "";
}

Tile getRandomPtByMapID(int mapId) {
    const auto* row = gameconfig::mapClientVO[mapId];
    if (!row) return {0, 0};
    const auto areas = areasOf(row->carryRandom);
    if (areas.empty()) return {row->liveMapX, row->liveMapY};
    const auto [x1, y1, x2, y2] = areas[size_t(Random::below(int(areas.size())))];
    return {x1 + Random::below(std::max(1, x2 - x1)), y1 + Random::below(std::max(1, y2 - y1))};
}
Tile zhanshiGatePt(int mapId, bool isParent) {
    const auto* gate = isParent ? gameconfig::transferParMap[mapId] : gameconfig::transferChildMap[mapId];
    return gate ? Tile{gate->mapX, gate->mapY} : Tile{0, 0};
}
bool checkNPCNearMyself(int npcId) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    return npc && npc->mapid == currentMap() && ElementsManager::checkPosNearby(npc->xpos, npc->ypos);
}
bool checkMonsterNearMyself(int mapId, int monsterId) {
    const auto* at = gameconfig::elementpos3(kMonster, mapId, monsterId);
    if (!at) return true;
    if (mapId != currentMap() || !ElementsManager::checkPosNearby(at->tx, at->ty)) return false;
    NotifyOnScreen::add("已经在附近不用再传送");
    return true;
}

void setArrivalAction(std::function<void()> action, float seconds) {
    struct Pending {
        int timeOut = 0;
    };
    int& timeOut = singleton<Pending>().timeOut;
    TimerManager::clearTimeOut(timeOut);
    DataGlobal().change_map_callback = nullptr;
    // the dead go nowhere but back to life, and that is no arrival
    if (const MyPlayer* me = ElementsManager::getMyPlayer(); me && me->isDead) return;
    timeOut = TimerManager::addTimeOut([](float) { DataGlobal().change_map_callback = nullptr; }, seconds);
    DataGlobal().change_map_callback = [action = std::move(action), mine = timeOut] {
        TimerManager::clearTimeOut(mine);
        if (action) action();
    };
}

void carryToNpc(int npcId, int by) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    if (!npc) return;
    SkillModule::forceWay();
    travel({.map = npc->mapid, .to = {npc->xpos, npc->ypos}, .by = by});
}
/// Whoever stands beside him already is not carried.
static void carryTo(int npcId, int by, bool told, std::function<void()> then) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    if (!npc) return;
    SkillModule::forceWay();
    if (checkNPCNearMyself(npcId)) return then();
    travel({.map = npc->mapid, .to = {npc->xpos, npc->ypos}, .by = by, .told = told, .then = std::move(then)});
}
void carryToNpcAndOpen(int npcId, std::function<void()> afterOpen, int by, bool told) {
    carryTo(npcId, by, told, [npcId, afterOpen = std::move(afterOpen)] {
        openTalk(npcId);
        if (afterOpen) afterOpen();
    });
}
void carryToPageOfNpc(int npcId, int page) {
    carryTo(npcId, kShoes, false, [npcId, page] { openTalk(npcId, page); });
}
void flyToNpcAndOpen(int npcId, int page) {
    if (Helper::isMyRoleCanFly()) carryToPageOfNpc(npcId, page);
    else findNpcAndOpen(npcId, page);
}
void flyAsAsked(int npcId) {
    if (!checkNPCNearMyself(npcId)) Helper::checkMyRoleCanFly();
    flyToNpcAndOpen(npcId);
}
void carryToNpc2(int npcId, int by, bool told) {
    if (const auto* npc = gameconfig::npcBaseVo[npcId])
        SceneModule::startTransfer(npc->mapid, npc->xpos, npc->ypos, by, told);
}
void carryToMonster(int mapId, int monsterId, int by) {
    if (checkMonsterNearMyself(mapId, monsterId)) return;
    const auto* at = gameconfig::elementpos3(kMonster, mapId, monsterId);
    travel({.map = mapId, .to = {at->tx, at->ty}, .by = by, .then = [monsterId] {
                if (BattleModule::isAutoFight()) return;
                ElementsManager::getOneTargetMonsterById(monsterId);
                startFighting();
            }});
}
void findMonsterAndAttack2(int mapId, int monsterId, int by) {
    if (const auto* at = gameconfig::elementpos3(kMonster, mapId, monsterId))
        travel({.map = mapId, .to = {at->tx, at->ty}, .by = by, .then = startFighting});
}
void carryToMonsterRandom(int mapId) { carryToMonsterRandom2(mapId, kFree); }
void carryToMonsterRandom2(int mapId, int by) {
    travel({.map = mapId, .to = getRandomPtByMapID(mapId), .by = by, .then = startFighting});
}
void carryToMonsterByPos(int mapId, int x, int y) { travel({.map = mapId, .to = {x, y}, .then = startFighting}); }
void carryToCollect(int mapId, int monsterId) {
    if (const auto* at = gameconfig::elementpos3(kMonster, mapId, monsterId))
        travel({.map = mapId, .to = {at->tx, at->ty}, .by = kFree});
}
void carryToMap(int mapId, std::function<void()> onArrive) {
    if (const auto* row = gameconfig::mapClientVO[mapId])
        travel({.map = mapId, .to = {row->liveMapX, row->liveMapY}, .then = std::move(onArrive)});
}

static void walkToNpc(int npcId, std::function<void()> onArrive) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    const auto* at = npc ? gameconfig::elementpos3(kNpc, npc->mapid, npc->id) : nullptr;
    if (!at) return;
    SkillModule::mapMove(at->mapid, at->tx, at->ty, std::move(onArrive));
}
void findNPC(int npcId) { walkToNpc(npcId, {}); }
void findNpcAndOpen(int npcId, int page) {
    walkToNpc(npcId, [npcId, page] { openTalk(npcId, page); });
}
void findMonsterAndAttack(int mapId, int monsterId) {
    const auto* at = gameconfig::elementpos3(kMonster, mapId, monsterId);
    if (!at) return;
    SkillModule::mapMove(mapId, at->tx, at->ty, [monsterId] {
        ElementsManager::getOneTargetMonsterById(monsterId);  // else he would turn to what his quest asks for
        startFighting();
    });
}
void findMonsterAndAttackByPos(int mapId, int x, int y) { SkillModule::mapMove(mapId, x, y, startFighting); }
void findMonsterAndTouch(int monsterId) {
    SkillModule::findCollect(monsterId, [](int typeId) { Fight::gather(typeId); });
}

}  // namespace GameUtil
