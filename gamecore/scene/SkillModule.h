#pragma once
#include <functional>
#include <optional>

#include "gamecore/scene/map/Coordinate.h"

class Element;

/// Where the own player goes and what he casts.
namespace SkillModule {
void init();

bool hasRoad(int mapId);  // gates lead there from here
/// Walks there, through the gates of other maps when needed, then calls `onArrive` once. A later walk replaces it. Where no
/// gate leads out he is carried to the city first.
void mapMove(int mapId, int tx, int ty, std::function<void()> onArrive = {});
void forceWay();  // ends every walk and automatic action
void findNpc(int npcId, std::function<void(int npcId)> onArrive = {});
void findMonster(int typeId);
void findOwnMonster(int mapId, int tx, int ty, std::function<void()> onArrive = {});  // the own escort cart
void findCollect(int typeId, std::function<void(int typeId)> onArrive = {});
void findCollect_2(int typeId, int mapId, int tx, int ty, std::function<void(int typeId)> onArrive = {});
void findCollect_3(int typeId, int tx, int ty, std::function<void(int typeId)> onArrive = {});  // on this map
/// Next to an element, however it moves on the way.
void approach(Element& element, int distance, std::function<void()> onArrive);

void cast(int skillId);
void attack(Element& target);  // with the basic attack, until it falls
void clearContinueTimer();     // stops that
bool isTravelling();           // on a way of some length
bool isOnTheWay();             // to something it strikes, talks to or picks up
bool isStriking();             // again and again, until the enemy falls

/// What casting depends on, given by the role and skill features.
struct Caster {
    std::function<int64_t()> mp;
    std::function<int()> rage;
    std::function<bool(int skillId)> hasSkill;
    std::function<int()> nextSkill;  // the best one ready for automatic fighting
    /// Of a skill that stays on until it is switched off; nothing for the others.
    std::function<std::optional<bool>(int skillId)> isOpened;
};
Caster& caster();
int getBasicAttack();
int getYiHuoSkill();  // the strongest that a strange flame has taught him, cast with rage; 0: none
bool hasLearnedYiHuoSkill();

/// The server let a blow of the own player count for nothing. Who strikes by himself and is too far away goes nearer;
/// only a player who asked for that blow is told so.
void onRefused(int skillId, int errorCode);

void update();                   // by the scene, every frame
void onMapLeft(bool isCarried);  // not through a gate: he does not walk back to where he was going
void onMapChanged();
}  // namespace SkillModule
