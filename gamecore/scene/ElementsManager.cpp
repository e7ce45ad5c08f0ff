/*
 * Keeps what stands on the map in one registry per kind, by id, and answers who is near, who is
 * locked and whom to fight or pick up next. The view owns the nodes and the registries hold bare
 * pointers, so an element leaves its registry in the same call that removes it or sets it fading.
 * The view has to be set before anybody can be added. Two references describe the target:
 * automatic searches move the lock silently, while lockTarget() moves the lock and the shown
 * target together and sends the events. The searches measure in tiles from the own player.
 */
#include "gamecore/scene/ElementsManager.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gameconfig/guaji_caiji.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/scene/BlowSounds.h"

namespace ElementsManager {

namespace {

struct State {
    Ref<> view;
    Ref<MyPlayer> myPlayer;
    std::unordered_map<int64_t, Player*> players;
    std::unordered_map<int64_t, Monster*> monsters;
    std::unordered_map<int64_t, Npc*> npcs;
    std::unordered_map<int64_t, Drops*> drops;
    std::unordered_map<int64_t, OthersEle*> others;
    std::unordered_map<int64_t, Collect*> collects;
    std::unordered_map<int64_t, Flags*> flags;
    std::unordered_map<int, int64_t> cells;  // taken tiles
    // Ids of drops that getOneDropByDistance() passes over; callers fill it through
    // alreadyPickUpGoodsid(), and removeAllElements() leaves it as it is.
    std::unordered_set<int64_t> picked;
    // Written by the searches without any event, so it may already be another element than
    // `shown`, or nobody.
    Ref<Element> locked;
    Ref<Element> shown;  // the target that the main screen was told of
    Hidden hidden;
    Rules rules;
};
State& state() { return singleton<State>(); }

// Looks up without inserting; operator[] would leave a null entry behind, and the loops over the
// registries dereference what they find.
template <class T>
T* find(const std::unordered_map<int64_t, T*>& registry, int64_t id) {
    const auto it = registry.find(id);
    return it == registry.end() ? nullptr : it->second;
}
// Builds the element under the view and registers it. A repeated id gets the element that is
// there, and the new data is not applied to it. Null comes back without a view or when this
// registry is full, so callers have to test the result.
template <class T, class Data>
T* add(std::unordered_map<int64_t, T*>& registry, int64_t id, const Data& data) {
    if (T* known = find(registry, id)) {
        debugprint("repeated element " + std::to_string(id));
        return known;
    }
    constexpr size_t kMost = 1000;  // no crowd is larger; what a server sends beyond it would fill the memory
    if (!state().view || registry.size() >= kMost) return nullptr;
    // The right side is evaluated first: the id is not in the registry yet while the element is
    // built and attached.
    return registry[id] = state().view->addChild(std::make_unique<T>(data));
}
// Takes the id out at once, even if the body stays to fade, so the same id can be added again
// meanwhile. An unknown id does nothing.
template <class T>
void remove(std::unordered_map<int64_t, T*>& registry, int64_t id, bool fades = false) {
    const auto it = registry.find(id);
    if (it == registry.end()) return;
    T* element = it->second;
    registry.erase(it);
    // Done before the fading, or a corpse would keep its tile closed until it is gone.
    element->setSolid(false);
    if (!fades) return element->removeSelf();
    constexpr float kGone = 2.5f;
    element->runAction(action::sequence(action::wait(kGone), action::removeSelf()));
}

// Maps on which the automatic choice of players spares those below level 80.
bool isProtectedMap(int map) {
    return map == 51003 || map == 51007 || map == 51012 || map == 51040 || map == 51041 || map == 51043 || map == 51044;
}
/// Nobody's companion, child or cart.
bool isWild(const Monster& m) { return !m.isDying() && m.isRealMonster && m.mdata.roleid == 0; }
// Wider than isWild(): an owner of -2 passes as well, while 0 means no owner in both.
bool isPrey(const Monster& m) {
    return !m.isDying() && m.isRealMonster && (m.mdata.roleid == 0 || m.mdata.roleid == -2);
}
// Only an equal team other than 0 makes a monster one's own. With 3 against 3 it is spared; with 0
// against 0 it counts as the other side, and so does everybody while there is no own player.
bool isOtherTeam(const Monster& m) {
    const MyPlayer* me = getMyPlayer();
    return m.mdata.battle_team == 0 || !me || m.mdata.battle_team != me->mdata.battle_team;
}
/// Companions go with the players to whom they belong, and by a switch of their own.
bool isHidden(const p_map_monster& m) {
    // Reads the switches as they are now, so a switch has to be stored before this is asked.
    // Ownerless monsters and the own companions pass whatever the switches say.
    const Hidden& hidden = state().hidden;
    return m.roleid > 0 && m.roleid != DataGlobal().myId && (hidden.role || (hidden.godWar && m.monster_type == 10));
}
// Without an own player the result equals the default of Choice, which nearest() has to undercut:
// so nobody is chosen then.
int distanceTo(const Element& e) {
    const MyPlayer* me = getMyPlayer();
    return me ? getGridDistance(me->gridPosition(), pixelToGrid_22(e.getPosition())) : 999999;
}

/// The nearest that fits; whoever is found within `stop` tiles ends the search.
template <class T, class Fits>
Choice nearest(const std::unordered_map<int64_t, T*>& all, int stop, Fits fits) {
    // Only a smaller distance replaces the best, so among equals the first one met stays, and the
    // order of an unordered map is not fixed. With `stop` 1 the first neighbour found ends the
    // search; with -1 no distance is small enough and the whole registry is compared.
    Choice best;
    for (auto& [id, element] : all) {
        if (!fits(*element)) continue;
        const int d = distanceTo(*element);
        if (d < best.distance) best = {element, d};
        if (best.distance <= stop) break;
    }
    return best;
}

}  // namespace

Rules& rules() { return state().rules; }
std::unordered_set<int64_t>& alreadyPickUpGoodsid() { return state().picked; }
void setView(Node* elements) { state().view = elements; }

MyPlayer* getMyPlayer() { return state().myPlayer.get(); }
// Replaces the own player's node, which lives outside the registry of players. The view is used
// untested here, so it must have been set.
MyPlayer* setMyPlayer(const p_map_role& data) {
    if (MyPlayer* me = getMyPlayer()) me->removeSelf();
    MyPlayer* me = state().view->addChild(std::make_unique<MyPlayer>(data));
    state().myPlayer = me;
    // The new node knows nothing of the switch, which outlives the old one.
    if (state().hidden.selftitle) me->hideTitle(true);
    return me;
}

// The own id leads to the own player and is kept out of the registry; otherwise he would turn up
// among those to hide, to list or to attack.
Player* addPlayer(const p_map_role& data) {
    if (data.role_id == DataGlobal().myId) return getMyPlayer();
    Player* player = add(state().players, data.role_id, data);
    // Whoever arrives after a switch was turned has to be hidden here, as the switch itself only
    // reached those present.
    if (player && state().hidden.role) player->hide(true);
    if (player && state().hidden.roletitle) player->hideTitle(true);
    return player;
}
Monster* addMonster(const p_map_monster& data) {
    Monster* monster = add(state().monsters, data.monsterid, data);
    if (!monster) return nullptr;
    if (isHidden(data)) monster->hide(true);
    BlowSounds::expect(*monster);
    return monster;
}
Npc* addNpc(const npcBaseVoRow& row) { return add(state().npcs, row.id, row); }
Drops* addDrop(const p_map_drop& data) { return add(state().drops, data.id, data); }
OthersEle* addOthers(const ThingLook& look) { return add(state().others, look.id, look); }
Collect* addCollect(const ThingLook& look) { return add(state().collects, look.id, look); }
Flags* addFlags(const ThingLook& look) { return add(state().flags, look.id, look); }

// The lock is dropped first, while the element is still there to give its type and id to the
// unselect event.
void removePlayer(int64_t id) {
    cancelLockedTarget(TYPE_PLAYER, id);
    remove(state().players, id);
}
// Order matters: first the lock and its events, then the end of gathering if this was the point in
// use, then the dying, and the registry last. A monster that dies leaves the registry at once, but
// its body stays for the time of the fading.
void removeMonster(int64_t id, bool dies) {
    cancelLockedTarget(TYPE_MONSTER, id);
    Monster* monster = alreadyHaveMonster(id);
    if (!monster) return;
    if (monster->isCollect && id == state().rules.collecting) Dispatcher::dispatchEvent(EventType::CLEAR_COLLECT);
    if (dies) monster->toDie();
    remove(state().monsters, id, dies);
}
void removeNpc(int64_t id) { remove(state().npcs, id); }
void removeDrop(int64_t id) { remove(state().drops, id); }
void removeOthers(int64_t id) { remove(state().others, id); }
void removeCollect(int64_t id) {
    cancelLockedTarget(TYPE_COLLECT, id);
    remove(state().collects, id);
}
void removeFlags(int64_t id) { remove(state().flags, id); }

// Clears the map but keeps the own player. The target goes first, so that the screen hears of it
// before the elements are gone.
void removeAllElements() {
    State& s = state();
    clearLockedTarget();
    const auto clear = [](auto& registry) {
        // The registry is emptied before its elements are touched: the loop runs over the map
        // taken out, and whoever asks the registry meanwhile finds nobody.
        for (auto& [id, element] : std::exchange(registry, {})) {
            element->setSolid(false);
            element->removeSelf();
        }
    };
    clear(s.monsters);
    clear(s.players);
    clear(s.others);
    clear(s.npcs);
    clear(s.collects);
    clear(s.drops);
    clear(s.flags);
}

Player* alreadyHavePlayer(int64_t id) { return find(state().players, id); }
Monster* alreadyHaveMonster(int64_t id) { return find(state().monsters, id); }
Npc* alreadyHaveNpc(int64_t id) { return find(state().npcs, id); }
Drops* alreadyHaveDrop(int64_t id) { return find(state().drops, id); }
OthersEle* alreadyHaveOthers(int64_t id) { return find(state().others, id); }
Collect* alreadyHaveCollect(int64_t id) { return find(state().collects, id); }
Flags* alreadyHaveFlags(int64_t id) { return find(state().flags, id); }
const std::unordered_map<int64_t, Monster*>& getAllMonsterCache() { return state().monsters; }
const std::unordered_map<int64_t, Player*>& getAllPlayers() { return state().players; }

// Three types share the registry of monsters. Drops and the others kind have registries too, but
// end in the default branch and give null here.
Element* getElement(int type, int64_t id) {
    switch (type) {
        case TYPE_MONSTER:
        case TYPE_GOD_OF_WAR:
        case TYPE_CHILDREN:
            return alreadyHaveMonster(id);
        case TYPE_PLAYER:
            // The own player is not registered and needs a way of his own; the cast gives both
            // branches a common type.
            return id == DataGlobal().myId ? getMyPlayer() : static_cast<Element*>(alreadyHavePlayer(id));
        case TYPE_NPC:
            return alreadyHaveNpc(id);
        case TYPE_COLLECT:
            return alreadyHaveCollect(id);
        case TYPE_FLAG:
            return alreadyHaveFlags(id);
        default:
            return nullptr;
    }
}

// Measures to a given tile, not to the own player. A collect point is sought among the monsters
// here, whereas getElement() looks for that type in the registry of collects.
int getDistanceRealTime(int type, int64_t id, int tx, int ty) {
    const Element* e = type == TYPE_PLAYER    ? alreadyHavePlayer(id)
                       : type == TYPE_COLLECT ? alreadyHaveMonster(id)
                                              : getElement(type, id);
    return e ? getGridDistance(pixelToGrid_22(e->getPosition()), {tx, ty}) : 999;
}

// `fn` must not add or remove elements: that would invalidate the iterator of the registry being
// walked.
void eachElement(const std::function<void(Element&)>& fn) {
    State& s = state();
    if (MyPlayer* me = getMyPlayer()) fn(*me);
    for (auto& [id, e] : s.players) fn(*e);
    for (auto& [id, e] : s.monsters) fn(*e);
    for (auto& [id, e] : s.npcs) fn(*e);
    for (auto& [id, e] : s.drops) fn(*e);
    for (auto& [id, e] : s.others) fn(*e);
    for (auto& [id, e] : s.collects) fn(*e);
    for (auto& [id, e] : s.flags) fn(*e);
}

// One number per tile as long as y stays within 0 to 255: {53, 50} gives 53 * 256 + 50 + 1 =
// 13619. A y of 256 would run into the next column, as {0, 256} and {1, 0} both give 257.
static int keyOf(Tile at) { return at.x * 256 + at.y + 1; }
// Keeps the occupant's id and closes the tile to path finding; both have to change together. A
// second occupant overwrites the first.
void inccell(Tile at, int64_t occupant) {
    state().cells[keyOf(at)] = occupant;
    astar().setWalkable(at.x, at.y, false);
}
// Opens the tile whoever is noted there, so a caller has to know that it is still his own.
void descell(Tile at) {
    state().cells.erase(keyOf(at));
    astar().setWalkable(at.x, at.y, true);
}
int64_t getRoleByPos(Tile at) {
    const auto it = state().cells.find(keyOf(at));
    return it == state().cells.end() ? 0 : it->second;
}
// Forgets the occupants only and leaves the path grid alone, which is why it suits just the change
// to a fresh map.
void resetcell() { state().cells.clear(); }

bool checkPosNearby(int tx, int ty, int range) {
    const MyPlayer* me = getMyPlayer();
    return me && getGridDistance(me->gridPosition(), {tx, ty}) <= range;
}
// Goes by the tile in the table, so the answer does not need the NPC's element to be in sight. An
// unknown id or another map gives false.
bool checkNPCNearby(int npcId) {
    const auto* row = gameconfig::npcBaseVo[npcId];
    return row && row->mapid == GameGlobal().map.mapId && checkPosNearby(row->xpos, row->ypos);
}
// Returns copies, which stay valid after the players have left. Mirrors are passed over like those
// who have a team.
std::vector<p_map_role> getNearbyList() {
    std::vector<p_map_role> list;
    for (auto& [id, p] : state().players)
        if (p->mdata.team_id == 0 && !p->mdata.is_mirror) list.push_back(p->mdata);
    return list;
}
bool curMapIsHaveBossExist() {
    return std::any_of(state().monsters.begin(), state().monsters.end(),
                       [](auto& m) { return !m.second->isDead && m.second->isBoss(); });
}
bool checkOwnMonsterInVisibleRange() {
    return std::any_of(state().monsters.begin(), state().monsters.end(), [](auto& m) {
        const int kind = m.second->mdata.typeid_;
        return m.second->mdata.roleid == DataGlobal().myId && (kind == 12006001 || kind == 12006002);
    });
}
// Despite the name, `visible` true shows the NPC. Solidity follows it, so a hidden one does not
// block its tile.
void hideNpc(int npcId, bool visible) {
    Npc* npc = alreadyHaveNpc(npcId);
    if (!npc) return;
    npc->setVisible(visible);
    npc->setSolid(visible);
}

const Hidden& getHidden() { return state().hidden; }
// Stores one switch and applies it to those present; addPlayer(), addMonster() and setMyPlayer()
// apply it to later ones. An unknown `kind` changes nothing and tells nothing, and the current
// switches come back in any case.
const Hidden& getAndHideRoleTiltleAndSkillEffect(std::string_view kind, bool hide, bool silent) {
    State& s = state();
    const char* what = nullptr;
    const auto hideCompanions = [&] {
        // Asks isHidden() afresh instead of passing `hide` on, because two switches act on
        // companions: with `godWar` still on, turning `role` off must leave those of type 10
        // hidden.
        for (auto& [id, m] : s.monsters)
            if (m->mdata.roleid > 0) m->hide(isHidden(m->mdata));
    };
    if (kind == "role") {
        s.hidden.role = hide;
        for (auto& [id, p] : s.players) p->hide(hide);
        hideCompanions();
        what = hide ? "您隐藏了周围的所有玩家" : "您取消隐藏周围的所有玩家";
    } else if (kind == "roletitle") {
        s.hidden.roletitle = hide;
        for (auto& [id, p] : s.players) p->hideTitle(hide);
        what = hide ? "您隐藏了周围的所有玩家的称号" : "您取消隐藏周围的所有玩家的称号";
    } else if (kind == "selftitle") {
        s.hidden.selftitle = hide;
        if (MyPlayer* me = getMyPlayer()) me->hideTitle(hide);
        what = hide ? "您隐藏了自身的称号" : "您取消隐藏自身的称号";
    } else if (kind == "skilleffect") {
        // Nothing to change on the elements here; the flag can be read through getHidden().
        s.hidden.skilleffect = hide;
        what = hide ? "您隐藏了其他玩家的技能特效" : "您取消隐藏玩家的技能特效";
    } else if (kind == "godWar") {
        s.hidden.godWar = hide;
        hideCompanions();
        what = hide ? "您隐藏了周围所有玩家的美人" : "您取消隐藏周围所有玩家的美人";
    }
    if (what && !silent) NotifyOnScreen::add(what);
    return s.hidden;
}

// --- the locked target ---

static SelectedElement selected(const Element& e) {
    const auto* monster = dynamic_cast<const Monster*>(&e);
    return {e.eletype, e.id, monster && !monster->isBoss()};
}
void cancelLockedTarget(int type, int64_t id) {
    // a search may have gone on to the next one, or to nobody, while the screen still shows this one
    const Element *locked = state().locked.get(), *shown = state().shown.get();
    const auto isIt = [&](const Element* e) { return e && e->eletype == type && e->id == id; };
    // Type and id must both match, since a player and a monster may bear the same id.
    if (!isIt(locked) && !isIt(shown)) return;
    // Copied before the references are cleared. The shown one has precedence, because that is what
    // the screen has to take down.
    const SelectedElement gone = selected(shown ? *shown : *locked);
    // A lock that has moved on survives: with 6 locked and 5 shown, the loss of 5 reports 5 and
    // keeps 6. Both references are settled before the events go out, so listeners see the new
    // state.
    if (isIt(locked)) state().locked = {};
    state().shown = {};
    Dispatcher::dispatchEvent(EventType::SELECT_ELEMENT_EFF_REMOVE);
    Dispatcher::dispatchEvent(EventType::UNSELECT_ELEMENT_CHANGED, gone);
}
void clearLockedTarget() {
    // The list holds copies of both references, so clearing the state in the first round does not
    // disturb the second. If they were the same, the second round matches nothing and no event is
    // sent twice.
    for (const Ref<Element>& target : {state().locked, state().shown})
        if (target) cancelLockedTarget(target->eletype, target->id);
}
bool isTargetHeadShown() {
    const Element* shown = state().shown.get();
    return shown && !selected(*shown).noElementView;
}
// The registry must still give this very element for its type and id: one that was removed, or
// whose id now belongs to a newcomer, is no target any more.
Element* getLockTarget() {
    Element* locked = state().locked.get();
    return locked && !locked->isDying() && getElement(locked->eletype, locked->id) == locked ? locked : nullptr;
}
// A beast two tiles away with full health and nothing to do is ignored; with 90 of 100 left it
// counts, provided that isEnemy() agrees.
bool isBesieged(int tiles) {
    return std::ranges::any_of(state().monsters, [&](const auto& entry) {
        const Monster& beast = *entry.second;
        return distanceTo(beast) <= tiles && !beast.isDying() && !beast.isLeftAlone() &&
               (beast.isBusy() || beast.mdata.hp < beast.mdata.max_hp) && isEnemy(beast);
    });
}
// Monsters are judged by owner and team, players by the rule for the current PK mode. A mode
// without a rule, such as 0, makes no player an enemy, and anything else on the map is none
// either.
bool isEnemy(const Element& element) {
    if (const auto* monster = dynamic_cast<const Monster*>(&element)) return isPrey(*monster) && isOtherTeam(*monster);
    const auto* player = dynamic_cast<const Player*>(&element);
    const auto mode = rules().mayAttack.find(rules().pkMode);
    return player && mode != rules().mayAttack.end() && mode->second(player->mdata);
}
Element* getLockedEnemy() {
    Element* locked = getLockTarget();
    if (!locked || isEnemy(*locked)) return locked;
    clearLockedTarget();
    return nullptr;
}
// Returns early only if the element is both locked and shown. One that a search has locked
// silently goes through in full, so that the screen hears of it.
void lockTarget(Element* element) {
    if (!element || (element == state().locked.get() && element == state().shown.get())) return;
    clearLockedTarget();
    state().locked = state().shown = element;
    Dispatcher::dispatchEvent(EventType::SELECT_ELEMENT_CHANGED, selected(*element));
}

// --- choosing ---

Choice getOneTargetToAttackByAutoFight(int stop) {
    // A living lock is kept even if somebody nearer has come. The 1 is not measured: it is
    // returned however far the target is.
    if (Element* locked = getLockTarget()) return {locked, 1};
    const int hunted = rules().huntedKind ? rules().huntedKind() : 0;
    constexpr int kStrawMan = 51002004;
    const auto isWanted = [](const Monster& m) {
        const bool isSpared = rules().isAutomatic && m.mdata.typeid_ == kStrawMan;
        return !isSpared && !m.isLeftAlone() && isPrey(m) && isOtherTeam(m);
    };
    // First only the hunted kind, however far away; any other wanted monster has its turn when
    // none of that kind is found.
    Choice choice =
        nearest(state().monsters, stop, [=](const Monster& m) { return m.mdata.typeid_ == hunted && isWanted(m); });
    if (!choice.element) choice = nearest(state().monsters, stop, isWanted);
    // Nobody found is written as well and empties the lock; the screen is not told.
    state().locked = choice.element;
    return choice;
}

Choice getOnePlayerToAttackByAutoFight(const MayAttack& mayAttack) {
    if (Element* locked = getLockTarget()) return {locked, 1};
    const bool sparesLow = isProtectedMap(GameGlobal().map.mapId);
    // An empty `mayAttack` fits nobody, and on a protected map level 79 is spared while 80 is not.
    const Choice choice = nearest(state().players, 1, [&](const Player& p) {
        return !p.isDead && !p.isLeftAlone() && mayAttack && mayAttack(p.mdata) && !(sparesLow && p.mdata.level < 80) &&
               !GameUtil::isMianZhanBuff(p.mdata.state_buffs);
    });
    state().locked = choice.element;
    return choice;
}

// Chooses afresh at each call, without keeping a living lock first.
Element* getOneTargetByDisControl(int stop) {
    Element* e = nearest(state().monsters, stop, [](const Monster& m) { return isPrey(m) && isOtherTeam(m); }).element;
    state().locked = e;
    return e;
}

// Looks for a monster exactly `keep` tiles away, else the farthest one within, else the nearest
// beyond. With `keep` 2, monsters at 1 and 3 give the one at 1, and those at 5 and 4 the one at 4.
Element* getOneTargetOutSideByDisControl(int keep) {
    Element *inside = nullptr, *outside = nullptr, *exact = nullptr;
    int farthest = 0, next = 999999;
    for (auto& [id, m] : state().monsters) {
        if (!isWild(*m)) continue;
        const int d = distanceTo(*m);
        if (d == keep) {
            exact = m;
            break;
        }
        // As `farthest` starts at 0, a monster on the own tile is not taken as one within.
        if (d < keep && d > farthest) inside = m, farthest = d;
        if (d > keep && d < next) outside = m, next = d;
    }
    Element* e = exact ? exact : inside ? inside : outside;
    state().locked = e;
    return e;
}

// Collects all candidates, then takes the least by three criteria in turn. It does not raise
// m_nSelNum itself: going round depends on whoever handles the selection event doing so.
void getOneTargetBySel() {
    clearLockedTarget();
    const int pkMode = rules().pkMode, map = GameGlobal().map.mapId;
    struct Candidate {
        Element* element;
        bool player;
        int distance;
    };
    std::vector<Candidate> all;
    const auto mode = rules().mayAttack.find(pkMode);
    for (auto& [id, p] : state().players) {
        // In peace players are candidates on two maps only; in any other mode the rule decides,
        // and a mode without one admits nobody.
        const bool allowed =
            pkMode == 0 ? map == kCity || map == 100003 : mode != rules().mayAttack.end() && mode->second(p->mdata);
        if (!p->isDead && allowed) all.push_back({p, true, distanceTo(*p)});
    }
    for (auto& [id, m] : state().monsters)
        if (isWild(*m)) all.push_back({m, false, distanceTo(*m)});
    // those never chosen first; then the kind one fights with; then the nearest
    const auto best = std::min_element(all.begin(), all.end(), [&](const Candidate& a, const Candidate& b) {
        if (a.element->m_nSelNum != b.element->m_nSelNum) return a.element->m_nSelNum < b.element->m_nSelNum;
        // With PK mode 0 the beast sorts before the player, in every other mode the player before
        // the beast, whatever the distance.
        if (a.player != b.player) return a.player == (pkMode != 0);
        return a.distance < b.distance;
    });
    if (best != all.end()) lockTarget(best->element);
}

Element* getOneTargetMonsterById(int typeId) {
    // Leaves before the lock is touched, so asking for kind 0 keeps the present target.
    if (!typeId) return nullptr;
    clearLockedTarget();
    state().locked = nearest(state().monsters, -1, [&](const Monster& m) {
                         return isWild(m) && m.mdata.typeid_ == typeId && isOtherTeam(m);
                     }).element;
    return state().locked.get();
}
Element* getOneCollectInMap(int stop, int typeId) {
    return nearest(state().monsters, stop, [&](const Monster& m) { return m.isCollect && m.mdata.typeid_ == typeId; })
        .element;
}

Element* getOneTargetAutoCollect(int typeId) {
    const auto wanted = [&](const Monster& m) {
        return !m.isLeftAlone() && gameconfig::guaji_caiji_target[m.mdata.typeid_];
    };
    // The same kind wins over a nearer point of another kind; only if there is none does the
    // second search take any that the table lists.
    if (Element* same = nearest(state().monsters, -1, [&](const Monster& m) {
                            return m.mdata.typeid_ == typeId && wanted(m);
                        }).element)
        return same;
    return nearest(state().monsters, -1, wanted).element;
}

// Takes the nearest drop, and worth decides between equal distances. A larger `stop` gives worth
// more say: with 3, a precious thing three tiles away ends the search before money at one tile is
// looked at.
Choice getOneDropByDistance(int stop) {
    std::vector<Drops*> drops;
    for (auto& [id, d] : state().drops)
        if (!state().picked.contains(id) && !d->isLeftAlone() && (!rules().wantsDrop || rules().wantsDrop(d->dropInfo)))
            drops.push_back(d);
    // the more precious first; what no table knows after it, money last of all
    const auto worth = [](const Drops* d) {
        const auto* item = gameconfig::itemVO[d->dropInfo.goodstypeid];
        // The table comes first: money that it lists has the priority given there, and only
        // unlisted money gets -2.
        return item ? int(item->priority) : d->dropInfo.ismoney ? -2 : -1;
    };
    std::stable_sort(drops.begin(), drops.end(), [&](auto* a, auto* b) { return worth(a) > worth(b); });
    Choice best;
    const MyPlayer* me = getMyPlayer();
    for (Drops* d : drops) {
        const int distance = me ? getGridDistance(me->gridPosition(), d->gridPosition()) : 999999;
        // Strictly nearer, or the later and less precious one would win at the same distance.
        if (distance < best.distance) best = {d, distance};
        if (best.distance <= stop) break;
    }
    return best;
}

// The distance must be exactly 1, so a monster standing on the tile itself is not counted.
int getMonsterNumByPos(Tile at) {
    return int(std::count_if(state().monsters.begin(), state().monsters.end(), [&](auto& entry) {
        const Monster& m = *entry.second;
        return m.isRealMonster && m.mdata.roleid == 0 && !m.isDead &&
               getGridDistance(at, pixelToGrid_22(m.getPosition())) == 1;
    }));
}
bool isCanAutoUseBanYue(Tile at) { return getMonsterNumByPos(at) > 1; }

}  // namespace ElementsManager
