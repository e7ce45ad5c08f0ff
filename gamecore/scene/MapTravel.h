#pragma once
#include <functional>

#include "gamecore/scene/map/Coordinate.h"

/// Tests on the current map, and the usual ways a window sends the player somewhere.
namespace GameUtil {

// --- the current map ---
bool isCopyFBMap();  // an instance
bool isKuaFuMap();   // together with other servers
bool isDuelMap();    // where players of all servers wait for a duel, and where they fight it
bool isAutoFightMap();
bool isZhanshiFbMap();
bool isCanNotSearch();  // nobody finds his way here by himself
bool isInBossTeamFbMap();
bool isInPlotFBMap(int mapId);
bool isShowTitle();          // honours are worn openly
std::string_view getMask();  // what all others are called where nobody tells who he is; empty elsewhere

// --- places ---
/// A random tile of the map's arrival areas; a map without any leads to its live point.
Tile getRandomPtByMapID(int mapId);
Tile zhanshiGatePt(int mapId, bool isParent);
bool checkNPCNearMyself(int npcId);
/// Says so when it is; a monster without a place counts as near.
bool checkMonsterNearMyself(int mapId, int monsterId);

// --- at once: what stands here last runs on arrival, unless the journey takes more than five seconds ---
/// The only door to that action: a later journey replaces it, and its time-out never touches another's.
void setArrivalAction(std::function<void()> action, float seconds = 5);
void carryToNpc(int npcId, int kind = 0);
void carryToNpcAndOpen(int npcId, std::function<void()> afterOpen = {}, int kind = 0, bool flag = false,
                       int tabIndex = 0);
void flyToNpcAndOpen(int npcId, int tabIndex = 0);             // who may not walks
void flyAsAsked(int npcId);                                    // is told that as well
void carryToNpc2(int npcId, int kind = 0, bool flag = false);  // keeps the action that waits
void carryToMonster(int mapId, int monsterId, int kind = 0);
void findMonsterAndAttack2(int mapId, int monsterId, int kind = 0);
void carryToMonsterRandom(int mapId);
void carryToMonsterRandom2(int mapId, int kind = 0);
void carryToMonsterByPos(int mapId, int x, int y);
void carryToCollect(int mapId, int monsterId);
void carryToMap(int mapId, std::function<void()> onArrive);

// --- on foot ---
void findNPC(int npcId);
void findNpcAndOpen(int npcId, int tabIndex = 0);
void findMonsterAndAttack(int mapId, int monsterId);
void findMonsterAndAttackByPos(int mapId, int x, int y);
void findMonsterAndTouch(int monsterId);  // gathers it

}  // namespace GameUtil
