#pragma once
#include <functional>

#include "gamecore/scene/map/Coordinate.h"

/// What the current map is like, and how a window sends the player somewhere: `carry…` and `fly…` at once, `find…` on foot.
namespace GameUtil {

// --- the current map ---
bool isCopyFBMap();           // an instance
bool isKuaFuMap();            // shared with other servers
bool isDuelMap();             // where players of all servers wait for a duel, and where they fight it
bool isAutoFightMap();        // there is something to fight by itself
bool isZhanshiFbMap();        // a stage of the war god
bool isCanNotSearch();        // nobody finds his way here by himself
bool isInBossTeamFbMap();     // 640001 to 640006
bool isInPlotFBMap(int map);  // that one is a scene of the story
bool isShowTitle();           // honours are worn openly
std::string_view getMask();   // what all others are called where nobody tells who he is; empty elsewhere

// --- places ---
Tile getRandomPtByMapID(int mapId);                     // in the map's arrival areas; its live point when it has none
Tile zhanshiGatePt(int mapId, bool isParent);           // the gate of a stage, or that of the map around it
bool checkNPCNearMyself(int npcId);                     // he stands beside him
bool checkMonsterNearMyself(int mapId, int monsterId);  // the same, and says so; also true of one without a place

// --- at once ---
inline constexpr int kShoes = 0;  // what pays for it: flying shoes or the month's card;
inline constexpr int kFree = 3;   // nothing, as for quests
/// What is done on arrival, unless the journey takes longer than that. The only door to it: a later journey replaces the
/// action, and its time-out never touches another's. Each of these brings its own.
void setArrivalAction(std::function<void()> action, float seconds = 5);
void carryToNpc(int npcId, int by = kShoes);                      // beside him, and no more
void carryToNpc2(int npcId, int by = kShoes, bool told = false);  // the same, but the action that waits stays
/// He is spoken to, and then `afterOpen`; `told`: the server hears that a quest led there.
void carryToNpcAndOpen(int npcId, std::function<void()> afterOpen = {}, int by = kShoes, bool told = false);
void carryToPageOfNpc(int npcId, int page);                      // his window opens at that page
void flyToNpcAndOpen(int npcId, int page = 0);                   // who may not fly walks
void flyAsAsked(int npcId);                                      // and is told why
void carryToMonster(int mapId, int monsterId, int by = kShoes);  // to fight one of that kind
void carryToMonsterRandom(int mapId);                            // to fight anywhere on that map, for free
void carryToMonsterRandom2(int mapId, int by = kShoes);
void carryToCollect(int mapId, int monsterId);  // beside what can be gathered, for free
void carryToMap(int mapId, std::function<void()> onArrive);

// --- on foot ---
void findNPC(int npcId);                              // up to him, and no more
void findNpcAndOpen(int npcId, int page = 0);         // and speaks to him
void findMonsterAndAttack(int mapId, int monsterId);  // and fights one of that kind

void findMonsterAndAttack2(int mapId, int monsterId, int by = kShoes);  // to fight whatever is there
void carryToMonsterByPos(int mapId, int x, int y);
void findMonsterAndAttackByPos(int mapId, int x, int y);  // and fights whatever is there
void findMonsterAndTouch(int monsterId);                  // and gathers it

}  // namespace GameUtil
