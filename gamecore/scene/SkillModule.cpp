#include "gamecore/scene/SkillModule.h"

#include <map>

#include "engine/app/Clock.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/OfRole.h"
#include "proto/map.h"

namespace SkillModule {

namespace {

constexpr int kSearch = 12;   // tiles around in which a skill finds its target by itself
constexpr int kLongWay = 15;  // tiles; more than a tap on the ground reaches
constexpr int kTries = 8;     // the next map may be slow to come
constexpr double kTryPause = 1;
constexpr double kFollowPause = 0.3;  // between two ways to a moving target
constexpr double kPatience = 5;       // with a way that gets no shorter
constexpr double kInPassing = 1;      // so long a press counts while the thumb leads past enemies, or between two blows
constexpr int kStillCooling = 1302, kTooFar = 1304, kAboutTheTarget = 1304;  // and above: no other blow helps
constexpr int kRefusedPause = 500;                                           // milliseconds

struct Trip {
    int mapId = 0;
    Tile to;
    std::function<void()> onArrive;
    int leg = 0;         // the map of the way it is on
    int tries = 0;       // on that map
    double nextTry = 0;  // when it was stopped on the way
};
struct Following {
    Ref<Element> element;
    int distance = 1;
    std::function<void()> onArrive;
    int skill = 0;  // to cast there; another enemy will do when this one falls before
    double began = Clock::seconds(), nextWay = 0;
    bool stepsAside = false;
    size_t left = SIZE_MAX;  // of the way, at its shortest
    double nearerAt = began;
};
struct State {
    std::optional<Trip> trip;
    std::optional<Following> following;
    Ref<Element> continued;                       // struck again and again
    Ref<Element> struck;                          // last
    double pressed = 0;                           // until then the blade, pressed between two blows, counts
    bool isTapped = false, isTappedBlow = false;  // the player asked for the next blow; for the last one
    bool dead = false;
    bool fromTheMiddle = false;  // this server measures the way to a giant to his middle, not to his feet
    Caster caster;

    void forget() {
        trip.reset(), following.reset();
        continued = struck = {};
        pressed = 0;
        isTapped = isTappedBlow = dead = false;
    }
};
State& state() { return ofRole<State>(); }

MyPlayer* me() { return ElementsManager::getMyPlayer(); }

/// The gate of a map that leads towards another one: the first step of the shortest chain.
const mapTransferVORow* gateTowards(int from, int to) {
    std::map<int, const mapTransferVORow*> first{{from, nullptr}};  // map → the gate one leaves by
    std::vector<int> next{from};
    for (size_t i = 0; i < next.size(); ++i)
        for (const auto* gate : gameconfig::mapTransferVO2[next[i]]) {
            if (!first.emplace(gate->parChildMapId, next[i] == from ? gate : first[next[i]]).second) continue;
            if (gate->parChildMapId == to) return first[to];
            next.push_back(gate->parChildMapId);
        }
    return nullptr;
}

void arrive() {
    if (!state().trip || state().trip->mapId != GameGlobal().map.mapId) return;
    const auto fn = std::move(state().trip->onArrive);
    state().trip.reset();
    if (fn) fn();
}

/// Who talks to a townsman stands beside him, not before him: both are seen.
Tile besideTownsman(Tile at) {
    const int side = me()->gridPosition().x > at.x ? 1 : -1;
    for (const int x : {at.x + side, at.x - side})
        if (astar().isWalkable(x, at.y + 1)) return {x, at.y + 1};
    return at;
}

/// No way on foot leads out of some lands: he is carried to the city, and sets out from there.
bool startFromCity(const Trip& trip) {
    const bool leads = trip.mapId == kCity || gateTowards(kCity, trip.mapId);
    if (!leads || GameGlobal().map.mapId == kCity || GameUtil::isCopyFBMap()) return false;
    GameUtil::carryToMap(kCity, [trip] { mapMove(trip.mapId, trip.to.x, trip.to.y, trip.onArrive); });
    return true;
}

/// Sets out on the leg of the trip that lies on this map.
void travel() {
    if (!state().trip || !me()) return;
    if (me()->isDead || me()->isSteered()) return state().trip.reset();  // a thumb on the stick leads
    Tile to = state().trip->to;
    const int leg = std::exchange(state().trip->leg, GameGlobal().map.mapId);
    if (leg != state().trip->leg) state().trip->tries = 0;
    state().trip->nextTry = Clock::seconds() + kTryPause;
    const bool here = state().trip->mapId == GameGlobal().map.mapId;
    if (!here) {
        // the goal was a gate, or somebody was taken away from his way: nobody wants to go back
        if (leg == state().trip->mapId) return state().trip.reset();
        const auto* gate = gateTowards(GameGlobal().map.mapId, state().trip->mapId);
        if (!gate) {
            const Trip trip = *std::exchange(state().trip, {});
            if (!startFromCity(trip)) NotifyOnScreen::add("无法自动寻路到该地图");
            return;
        }
        to = {gate->mapX, gate->mapY};
    }
    const auto& people = gameconfig::elementmapnpc[GameGlobal().map.mapId];
    if (here && std::any_of(people.begin(), people.end(), [&](auto* npc) { return Tile{npc->tx, npc->ty} == to; }))
        to = besideTownsman(to);
    me()->setArrived(arrive);
    if (me()->runToPoint(to.x, to.y).empty() && here) {
        me()->clear_arrivedAction();
        arrive();  // there already, or as near as one gets
    }
}

void strike(int skillId, Element* target) {
    MyPlayer& own = *me();
    const auto* skill = gameconfig::skillVO[skillId];
    const int dir = target && target != &own ? getDirectionByPixel(own.getPosition(), target->getPosition()) : own.dir;
    const Tile at = target ? pixelToGrid_22(target->getPosition()) : own.gridPosition();
    own.clear_arrivedAction();
    state().struck = target;
    state().isTappedBlow = std::exchange(state().isTapped, false);
    ProtoManager::send(m_fight_attack_tos{.skill_id = skillId,
                                          .is_monster = target && target->eletype != ElementsManager::TYPE_PLAYER,
                                          .target_id = target ? target->id : 0,
                                          .tx = int16_t(at.x),
                                          .ty = int16_t(at.y),
                                          .dir = int8_t(dir)});
    Fight::showStrike(own, skillId, dir, target);
    if (skill) CoolingManager::startCooling(skillId, std::max<int64_t>(skill->cd_time, 700), 0, true);
}

std::optional<bool> isOpened(int skillId) {
    const auto& ask = state().caster.isOpened;
    return ask ? ask(skillId) : std::nullopt;
}

/// The basic attack, or what a skill that stays on makes of it.
int nextBlow() {
    const int basic = getBasicAttack(), pierce = basic + 1, sweep = basic + 2, flame = basic + 6;
    const auto isReady = [](int skillId) {
        const auto* skill = gameconfig::skillVO[skillId];
        const auto& mp = state().caster.mp;
        return skill && isOpened(skillId).value_or(false) && !CoolingManager::isSkillCooling(skillId) &&
               (!mp || mp() >= skill->cut_mp);
    };
    if (isReady(flame)) return flame;
    if (isReady(sweep) && ElementsManager::isCanAutoUseBanYue(me()->gridPosition())) return sweep;
    return isReady(pierce) ? pierce : basic;
}

int distanceTo(const Element& element) {
    return getGridDistance(me()->gridPosition(), pixelToGrid_22(element.getPosition()));
}

int girthOf(const Element& enemy) { return state().fromTheMiddle ? 0 : enemy.getGirth(); }

/// How near one has to come for it. A giant is struck from where its head does not come down on him, and from nowhere
/// where one would not see it whole.
int reachOf(const skillVORow* skill, const Element& enemy) {
    const int reach = skill ? std::max(1, int(skill->distance)) : 1, girth = girthOf(enemy);
    return girth ? girth + 2 : reach;
}

Element* targetFor(const skillVORow& skill) {
    if (skill.distance <= 0) return me();
    Element* locked = ElementsManager::getLockedEnemy();
    const auto isNear = [&](const Element& e) { return distanceTo(e) <= reachOf(&skill, e); };
    if (locked && me()->isSteered() && !isNear(*locked)) {
        // the thumb has led him away from it: whoever stands here is meant
        Element* near = ElementsManager::getOneTargetByDisControl();
        if (near && (isNear(*near) || locked->eletype == ElementsManager::TYPE_MONSTER)) locked = near;
    }
    if (locked) return ElementsManager::lockTarget(locked), locked;
    const auto isHere = [](const Element* e) { return e && distanceTo(*e) <= kSearch; };
    Element* found = ElementsManager::getOneTargetToAttackByAutoFight().element;
    // what his quest asks for may be far away: the finger means whoever stands here
    if (found && !isHere(found)) found = ElementsManager::getOneTargetByDisControl();
    // lands where players have to fight each other offer them, too; elsewhere nobody kills one by mistake
    const auto* land = gameconfig::mapServerVO[GameGlobal().map.mapId];
    if (!isHere(found) && land && land->force_pk_mode > 0)
        ElementsManager::clearLockedTarget(), found = BattleModule::findRival();
    if (!isHere(found)) return ElementsManager::clearLockedTarget(), nullptr;
    ElementsManager::lockTarget(found);
    return found;
}

/// One blow of the blade, with whatever stays on.
void strikeBasic(Element* target) {
    const int basic = getBasicAttack(), blow = nextBlow();
    strike(blow, target);
    // they share one rhythm
    const auto* skill = gameconfig::skillVO[basic];
    if (blow != basic && skill) CoolingManager::startCooling(basic, skill->cd_time, 0, true);
}

/// Nothing leads there: the next one, please.
void giveUp(Element& element) {
    state().following.reset();
    state().continued = {};
    element.leaveAlone();
    ElementsManager::cancelLockedTarget(element.eletype, element.id);
}

}  // namespace

Caster& caster() { return state().caster; }
int getBasicAttack() { return DataGlobal().myCategory * 100 + 1; }
int getYiHuoSkill() {
    constexpr int kFirst = 1008, kLast = 1016;
    int skill = state().caster.hasSkill ? kLast : 0;
    while (skill >= kFirst && !state().caster.hasSkill(skill)) --skill;
    return skill >= kFirst ? skill : 0;
}
bool hasLearnedYiHuoSkill() { return getYiHuoSkill() != 0; }
bool isTravelling() {
    const auto& trip = state().trip;
    return trip && me() &&
           (trip->mapId != GameGlobal().map.mapId || getGridDistance(me()->gridPosition(), trip->to) > kLongWay);
}
bool isOnTheWay() { return state().following.has_value(); }
bool isStriking() { return state().continued && !state().continued->isDying(); }

void init() {
    Dispatcher::addEventListener(EventType::SKILL_START, [](int skillId) {
        state().isTapped = true;
        cast(skillId);
        state().isTapped &= state().following || state().pressed > 0;  // or nothing came of it
    });
}

// --- ways ---

bool hasRoad(int mapId) { return gateTowards(GameGlobal().map.mapId, mapId); }
void mapMove(int mapId, int tx, int ty, std::function<void()> onArrive) {
    BattleModule::setAutoFight(false);  // the next beast would hold him
    clearContinueTimer();
    state().following.reset();
    state().trip = Trip{mapId, {tx, ty}, std::move(onArrive)};
    travel();
}

void forceWay() {
    state().trip.reset();
    state().following.reset();
    clearContinueTimer();
    if (me()) me()->forceWay();
}

static void approach(Element& element, int distance, std::function<void()> onArrive, int skill) {
    state().trip.reset();
    state().continued = {};
    state().following = Following{&element, distance, std::move(onArrive), skill};
}
void approach(Element& element, int distance, std::function<void()> onArrive) {
    approach(element, distance, std::move(onArrive), 0);
}

void findNpc(int npcId, std::function<void(int)> onArrive) {
    if (const auto* npc = gameconfig::npcBaseVo[npcId])
        mapMove(npc->mapid, npc->xpos, npc->ypos, [npcId, onArrive = std::move(onArrive)] {
            if (onArrive) onArrive(npcId);
        });
}
struct Home {
    int mapid, tx, ty;
};
/// Where beasts or collect points of a kind are placed: on this map, else on the one where they are known to live. Who
/// comes for an event only has his place in his own row.
static std::optional<Home> homeOf(int typeId) {
    constexpr int kMonster = 5;
    const auto* kind = gameconfig::monsterVO[typeId];
    for (const int map : {GameGlobal().map.mapId, kind ? kind->findMapName : 0})
        if (const auto* at = gameconfig::elementpos3(kMonster, map, typeId)) return Home{at->mapid, at->tx, at->ty};
    if (kind && kind->findXPos) return Home{kind->findMapName, kind->findXPos, kind->findYPos};
    return {};
}
static bool attackOne(int typeId) {
    Element* monster = ElementsManager::getOneTargetMonsterById(typeId);
    if (!monster) return false;
    ElementsManager::lockTarget(monster);
    attack(*monster);
    return true;
}
void findMonster(int typeId) {
    if (attackOne(typeId)) return;
    if (const auto home = homeOf(typeId)) mapMove(home->mapid, home->tx, home->ty, [typeId] { attackOne(typeId); });
}
void findOwnMonster(int mapId, int tx, int ty, std::function<void()> onArrive) {
    mapMove(mapId, tx, ty, std::move(onArrive));
}
void findCollect(int typeId, std::function<void(int)> onArrive) {
    if (Element* point = ElementsManager::getOneCollectInMap(2, typeId))
        return approach(*point, 1, [typeId, onArrive = std::move(onArrive)] {
            if (onArrive) onArrive(typeId);
        });
    if (const auto home = homeOf(typeId)) findCollect_2(typeId, home->mapid, home->tx, home->ty, std::move(onArrive));
}
void findCollect_2(int typeId, int mapId, int tx, int ty, std::function<void(int)> onArrive) {
    mapMove(mapId, tx, ty, [typeId, onArrive = std::move(onArrive)] {
        if (onArrive) onArrive(typeId);
    });
}
void findCollect_3(int typeId, int tx, int ty, std::function<void(int)> onArrive) {
    findCollect_2(typeId, GameGlobal().map.mapId, tx, ty, std::move(onArrive));
}

// --- skills ---

void cast(int skillId) {
    const auto* skill = gameconfig::skillVO[skillId];
    if (!skill || !me() || me()->isDead) return;
    if (isOpened(skillId)) return Dispatcher::dispatchEvent(EventType::SKILL_OPEN, skillId);
    if (CoolingManager::isSkillCooling(skillId)) {
        if (skillId == getBasicAttack()) state().pressed = Clock::seconds() + kInPassing;
        return;
    }
    state().pressed = 0;
    if (state().caster.mp && state().caster.mp() < skill->cut_mp) return NotifyOnScreen::add("魔法值不足");
    if (state().caster.rage && state().caster.rage() < skill->nuqi)
        return NotifyOnScreen::add("怒气不足，战斗中会积累怒气");
    Element* target = targetFor(*skill);
    if (!target) return NotifyOnScreen::add("附近没有可攻击的目标");
    if (target == me()) return strike(skillId, target);
    const auto blow = [skillId, target = Ref<Element>(target)] {
        if (!target || CoolingManager::isSkillCooling(skillId)) return;
        if (skillId == getBasicAttack()) strikeBasic(target.get());
        else strike(skillId, target.get());
        if (target->eletype == ElementsManager::TYPE_MONSTER) state().continued = target;  // and on with the blade
    };
    approach(*target, reachOf(skill, *target), blow, skillId);
}

void attack(Element& target) {
    state().trip.reset();
    state().following.reset();
    state().continued = &target;
}
void clearContinueTimer() { state().continued = {}; }

/// Where the server sees an enemy elsewhere. False when that would not help.
static bool goNearer(Element& target) {
    if (state().following) return true;
    const int off = distanceTo(target);
    if (state().continued.get() != &target || off <= 1) return false;
    state().following = Following{&target, off - 1, [target = Ref<Element>(&target)] { state().continued = target; }};
    return true;
}

void onRefused(int skillId, int errorCode) {
    if (errorCode != kTooFar || state().isTappedBlow) Helper::errorHandler(errorCode);
    if (errorCode == kStillCooling) return;
    if (const auto* skill = gameconfig::skillVO[skillId]; skill && skill->cd_time > kRefusedPause)
        CoolingManager::startCooling(skillId, skill->cd_time, skill->cd_time - kRefusedPause, true);
    Element* target = state().struck.get();
    if (!target || errorCode < kAboutTheTarget) return;
    if (errorCode == kTooFar && girthOf(*target)) state().fromTheMiddle = true;  // and nearer
    else if (errorCode != kTooFar || !goNearer(*target)) giveUp(*target);
}

// --- every frame ---

/// Once, on the last steps to a townsman.
static bool goesBeside(Following& f) {
    if (f.element->eletype != ElementsManager::TYPE_NPC) return false;
    if (std::exchange(f.stepsAside, true)) return me()->isWalkOrRun();
    const Tile at = f.element->gridPosition(), beside = besideTownsman(at);
    return me()->getNextTile().x == at.x && !me()->runToPoint(beside.x, beside.y).empty();
}

/// Who comes to strike ends before the enemy's feet: a last step onto them would hold his blow back.
static Tile before(const Element& goal) {
    const Tile at = pixelToGrid_22(goal.getPosition()), own = me()->gridPosition();
    const bool isEnemy = goal.eletype == ElementsManager::TYPE_MONSTER || goal.eletype == ElementsManager::TYPE_PLAYER;
    if (!isEnemy || getGridDistance(own, at) < 2) return at;
    const int d = getDiretionByGrid(at, own);
    const Tile beside{at.x + DIR_OFFSET1_X[d], at.y + DIR_OFFSET1_Y[d]};
    return astar().isWalkable(beside.x, beside.y) ? beside : at;
}

static void follow() {
    auto& f = state().following;
    if (!f) return;
    if (!f->element || f->element->isDying()) {
        const int skill = f->skill;
        f.reset();
        if (skill && ElementsManager::getOneTargetToAttackByAutoFight().distance <= kSearch) cast(skill);
        return;
    }
    const bool steered = me()->isSteered();
    if (steered && (!f->skill || Clock::seconds() > f->began + kInPassing)) return f.reset();
    const int off = distanceTo(*f->element);
    if (off <= f->distance) {
        if (me()->isBusy() || (!steered && goesBeside(*f))) return;
        if (me()->isWalkOrRun() && !steered) me()->forceWay();
        me()->face(f->element->getStand());
        const auto fn = std::move(f->onArrive);
        f.reset();
        if (fn) fn();
        return;
    }
    if (steered || Clock::seconds() < f->nextWay || me()->isBusy()) return;
    f->nextWay = Clock::seconds() + kFollowPause;
    const Tile to = before(*f->element);
    const size_t left = me()->runToPoint(to.x, to.y).size();
    if (left < f->left) f->left = left, f->nearerAt = Clock::seconds();
    if ((left || me()->isWalkOrRun()) && Clock::seconds() <= f->nearerAt + kPatience) return;
    if (!BattleModule::isAutoFight()) NotifyOnScreen::add("无法到达目标位置");
    giveUp(*f->element);
}

/// Off the tile that it shares with its enemy, or out from under a giant: both can be seen, and the blade has room.
static bool stepAside(const Element& enemy) {
    const Tile at = pixelToGrid_22(enemy.getPosition()), own = me()->gridPosition();
    const int girth = girthOf(enemy), out = std::max(1, girth);
    if (getGridDistance(own, at) >= out) return false;
    // a pack walks into him all the time: he fights on
    if (const auto* beast = dynamic_cast<const Monster*>(&enemy); beast && beast->makesRoom() && girth <= 1)
        return false;
    const int away = own == at ? 2 : getDiretionByGrid(at, own);
    for (const int turn : {0, 4, 1, 3, 7, 5, 2, 6}) {
        const int d = (away + turn) & 7;
        if (!me()->runToPoint(at.x + DIR_OFFSET1_X[d] * out, at.y + DIR_OFFSET1_Y[d] * out).empty()) return true;
    }
    return false;
}

/// The server or a blow stopped him: the trip goes on.
static void travelOn() {
    auto& trip = state().trip;
    if (!trip || state().following || me()->isWalkOrRun() || me()->isBusy() || Clock::seconds() < trip->nextTry) return;
    if (++trip->tries > kTries) return trip.reset();
    travel();
}

static void strikeOn() {
    Element* target = state().continued.get();
    if (!target || state().following) return;
    if (target->isDying() || me()->isSteered()) return clearContinueTimer();
    const int basic = getBasicAttack();
    if (me()->isStand()) me()->face(target->getStand());  // also when it walks around him
    if (me()->isBusy() || CoolingManager::isSkillCooling(basic)) return;
    const int reach = reachOf(gameconfig::skillVO[basic], *target);
    if (distanceTo(*target) <= reach) {
        if (me()->isWalkOrRun()) return me()->forceWay();
        if (stepAside(*target)) return;
        return strikeBasic(target);
    }
    state().following = Following{target, reach, [target = Ref<Element>(target)] { state().continued = target; }};
}

/// Who comes back to life stands where he is: whatever he was about to do has ended.
static void forgetAll() {
    state().trip.reset();
    state().following.reset();
    state().continued = {};
    state().pressed = 0;
    me()->clear_arrivedAction();
    if (!std::exchange(state().dead, true)) DataGlobal().change_map_callback = nullptr;
}

void update() {
    if (!me()) return;
    if (me()->isDead) return forgetAll();
    state().dead = false;
    if (me()->isSteered()) state().trip.reset();
    if (Clock::seconds() < state().pressed && !CoolingManager::isSkillCooling(getBasicAttack())) cast(getBasicAttack());
    follow();
    travelOn();
    strikeOn();
}

void onMapLeft(bool isCarried) {
    if (isCarried) state().trip.reset();
    state().following.reset();
    state().continued = {};
    state().pressed = 0;
}
void onMapChanged() { travel(); }

}  // namespace SkillModule
