#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "gamecore/manager/Event.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/scene/elements/Things.h"

/// Payload of the target events.
struct SelectedElement {
    int elementType = 0;
    int64_t elementId = 0;
    bool noElementView = false;  // no head panel: any monster but a boss
};
namespace EventType {
inline constexpr Event<SelectedElement> SELECT_ELEMENT_CHANGED{"SELECT_ELEMENT_CHANGED"};
inline constexpr Event<SelectedElement> UNSELECT_ELEMENT_CHANGED{"UNSELECT_ELEMENT_CHANGED"};
inline constexpr Event<> SELECT_ELEMENT_EFF_REMOVE{"SELECT_ELEMENT_EFF_REMOVE"};
inline constexpr Event<> CLEAR_COLLECT{"CLEAR_COLLECT"};
}  // namespace EventType

/// Everything that stands on the current map, and what automatic fighting and picking choose among it.
namespace ElementsManager {

enum Type {
    TYPE_PLAYER = 1,
    TYPE_MONSTER = 2,
    TYPE_GOD_OF_WAR = 4,
    TYPE_DROP = 5,
    TYPE_CHILDREN = 6,
    TYPE_NPC = 8,
    TYPE_COLLECT = 9,
    TYPE_FLAG = 10,
    TYPE_OTHERS = 55
};

void setView(Node* elements);  // where they are shown

MyPlayer* getMyPlayer();  // nothing before the first map
MyPlayer* setMyPlayer(const p_map_role& data);

// An id that is there already keeps its element.
Player* addPlayer(const p_map_role& data);
Monster* addMonster(const p_map_monster& data);
Npc* addNpc(const npcBaseVoRow& row);
Drops* addDrop(const p_map_drop& data);
OthersEle* addOthers(const ThingLook& look);
Collect* addCollect(const ThingLook& look);
Flags* addFlags(const ThingLook& look);
void removePlayer(int64_t id);
void removeMonster(int64_t id, bool dies = false);
void removeNpc(int64_t id);
void removeDrop(int64_t id);
void removeOthers(int64_t id);
void removeCollect(int64_t id);
void removeFlags(int64_t id);
void removeAllElements();

Player* alreadyHavePlayer(int64_t id);
Monster* alreadyHaveMonster(int64_t id);
Npc* alreadyHaveNpc(int64_t id);
Drops* alreadyHaveDrop(int64_t id);
OthersEle* alreadyHaveOthers(int64_t id);
Collect* alreadyHaveCollect(int64_t id);
Flags* alreadyHaveFlags(int64_t id);
Element* getElement(int type, int64_t id);                      // the own player too
int getDistanceRealTime(int type, int64_t id, int tx, int ty);  // 999: not here, nor is the own player
void eachElement(const std::function<void(Element&)>& fn);
const std::unordered_map<int64_t, Monster*>& getAllMonsterCache();
const std::unordered_map<int64_t, Player*>& getAllPlayers();

bool checkNPCNearby(int npcId);
bool checkPosNearby(int tx, int ty, int range = 3);
std::vector<p_map_role> getNearbyList();  // players without a team
bool curMapIsHaveBossExist();
bool checkOwnMonsterInVisibleRange();  // the own escort cart
void hideNpc(int npcId, bool visible);

// --- tiles that somebody keeps to himself: no way leads over them ---
void inccell(Tile at, int64_t occupant);
void descell(Tile at);
int64_t getRoleByPos(Tile at);  // 0: free
void resetcell();               // for a new map, whose ways are all open

/// The five switches of the settings; they hold for whoever comes into sight later, too.
struct Hidden {
    bool role = false, roletitle = false, selftitle = false, skilleffect = false, godWar = false;
};
const Hidden& getAndHideRoleTiltleAndSkillEffect(std::string_view kind, bool hide, bool silent = false);
const Hidden& getHidden();

// --- the locked target ---
void cancelLockedTarget(int type, int64_t id);
void clearLockedTarget();
bool isTargetHeadShown();              // by the main screen
Element* getLockTarget();              // alive and in sight
bool isEnemy(const Element& element);  // one may attack it
bool isBesieged(int tiles = 3);        // so near a beast bites or bleeds; one that only stands there does not count
Element* getLockedEnemy();             // the same, unless one may not attack it; then the lock is gone
void lockTarget(Element* element);     // tells the main screen

// --- choosing; nothing and 999999 when nobody qualifies ---
struct Choice {
    Element* element = nullptr;
    int distance = 999999;
};
using MayAttack = std::function<bool(const p_map_role&)>;
Choice getOneTargetToAttackByAutoFight(int stop = 1);
Choice getOnePlayerToAttackByAutoFight(const MayAttack& mayAttack);
Element* getOneTargetByDisControl(int stop = 1);
Element* getOneTargetOutSideByDisControl(int keep = 1);
void getOneTargetBySel();  // the target button: on to the next one
Element* getOneTargetMonsterById(int typeId);
Element* getOneCollectInMap(int stop, int typeId);
Element* getOneTargetAutoCollect(int typeId = 0);  // of this kind, or any that idle gathering wants
Choice getOneDropByDistance(int stop = 0);
int getMonsterNumByPos(Tile at);   // beasts on the eight tiles around
bool isCanAutoUseBanYue(Tile at);  // several of them: a sweep is worth it

std::unordered_set<int64_t>& alreadyPickUpGoodsid();

/// What features tell the map: settings, PK mode, quests.
struct Rules {
    int pkMode = 0;
    std::unordered_map<int, MayAttack> mayAttack;  // by PK mode; none for 0
    std::function<bool(const p_map_drop&)> wantsDrop;
    int64_t collecting = 0;           // the collect point that the player is at
    std::function<int()> huntedKind;  // automatic fighting looks for these monsters first; 0: for any
    std::function<std::string_view(int npcId)> npcSign;        // a quest's effect over the head; empty for none
    std::function<std::string(const p_map_role&)> familyLine;  // over the name, in place of the guild's
    /// Where a contest itself tells who stands on whose side; nothing: it doesn't know him.
    std::function<std::optional<bool>(int64_t role)> isInMyTeam;
    bool isAutomatic = false;         // he fights by himself: straw men are left to whoever practises
    bool fightsOnlyMonsters = false;  // automatic fighting spares players in every PK mode
    bool picksFirst = false;          // and takes what lies there before the next blow
    bool showsHp = true, showsItemNames = true;
};
Rules& rules();

}  // namespace ElementsManager
