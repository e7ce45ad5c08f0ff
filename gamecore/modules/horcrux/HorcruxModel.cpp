/*
 * Takes the server's answers into one observed State and answers what the pages ask about it. Each
 * setter, directly or through another, copies the state, changes the copy and passes it whole to
 * setModel, so observers are not given a half-made change. Three orders are kept on the way: worn
 * artifacts by hole, the depot by comesBefore, holes by position; the lookups for the first worn
 * or closed hole depend on them. Static functions read the config tables and mostly turn a missing
 * row into 0, null or a fallback text.
 */
#include "gamecore/modules/horcrux/HorcruxModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiHole.h"
#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/SoulElement.h"
#include "gamecore/modules/role/RoleModel.h"

using Artifacts = HorcruxModel::Artifacts;

// Sorts artifacts by their type alone; those of equal type would keep the order they came in.
static void sort(Artifacts& goods) {
    std::ranges::stable_sort(goods, HorcruxModel::comesBefore, [](const p_hunqi& a) { return a.goods.typeid_; });
}
static void sortByHole(Artifacts& goods) {
    std::ranges::stable_sort(goods, {}, [](const p_hunqi& a) { return a.goods.loadposition; });
}
// Holds the type by value, so the test stays good after the artifact it was taken from has been
// moved away.
static auto isOf(int type) {
    return [type](const p_hunqi& a) { return a.goods.typeid_ == type; };
}

// --- answers ---

void HorcruxModel::setWorn(Artifacts worn) {
    State now = state;
    now.worn = std::move(worn);
    sortByHole(now.worn);
    setModel(&HorcruxModel::state, std::move(now));
}
void HorcruxModel::setDepot(Artifacts depot) {
    State now = state;
    now.depot = std::move(depot);
    sort(now.depot);
    setModel(&HorcruxModel::state, std::move(now));
}
void HorcruxModel::setHoles(std::vector<p_hunqi_hole> holes, int openings) {
    State now = state;
    now.holes = std::move(holes), now.openings = openings;
    // Sorted by position, so that firstClosedHole can take the first closed entry as the lowest
    // one.
    std::ranges::sort(now.holes, {}, &p_hunqi_hole::position);
    setModel(&HorcruxModel::state, std::move(now));
}
// Passes a copy of the present holes along, since holes and openings are set together.
void HorcruxModel::setOpenings(int openings) { setHoles(state.holes, openings); }

// A new find enters the depot with its exp at the default; setDepot puts it in its place by type.
void HorcruxModel::found(const p_goods& goods) {
    Artifacts depot = state.depot;
    depot.push_back({.goods = goods});
    setDepot(std::move(depot));
}
// The type is erased from both lists before the artifact is added to one, so it can't be listed
// twice, even if the same move is told again. What goes to the depot loses its hole, as position 0
// means not worn.
void HorcruxModel::moved(p_hunqi artifact, bool isPutOn) {
    State now = state;
    if (!isPutOn) artifact.goods.loadposition = 0;
    for (Artifacts* place : {&now.worn, &now.depot}) std::erase_if(*place, isOf(artifact.goods.typeid_));
    (isPutOn ? now.worn : now.depot).push_back(std::move(artifact));
    sortByHole(now.worn);
    sort(now.depot);
    setModel(&HorcruxModel::state, std::move(now));
}
// Works on a copy of the state and hands it back. An unknown type changes nothing. Nothing is
// sorted again, so a change must leave type and hole alone, the keys of the two orders.
template <class Change>
static HorcruxModel::State changed(HorcruxModel::State state, int type, Change change) {
    for (Artifacts* place : {&state.worn, &state.depot})
        for (p_hunqi& artifact : *place)
            if (artifact.goods.typeid_ == type) change(artifact);
    return state;
}
void HorcruxModel::trained(int type, int level, int64_t exp) {
    setModel(&HorcruxModel::state,
             changed(state, type, [&](p_hunqi& a) { a.goods.reinforce_result = level, a.exp = exp; }));
}
void HorcruxModel::setElement(int type, int element) {
    setModel(&HorcruxModel::state, changed(state, type, [&](p_hunqi& a) { a.goods.wuxing = element; }));
}

// --- what he has ---

Artifacts HorcruxModel::getAll() const {
    Artifacts all = state.worn;
    all.insert(all.end(), state.depot.begin(), state.depot.end());
    sort(all);
    return all;
}
// Looks through what is worn first, then the depot. The pointer leads into the state's own
// vectors: don't keep it past the next change of the state.
template <class Is>
static const p_hunqi* findIn(const HorcruxModel::State& state, Is is) {
    for (const Artifacts* place : {&state.worn, &state.depot})
        if (const auto it = std::ranges::find_if(*place, is); it != place->end()) return &*it;
    return nullptr;
}
const p_hunqi* HorcruxModel::find(int type) const { return findIn(state, isOf(type)); }
const p_hunqi* HorcruxModel::findById(int64_t id) const {
    return findIn(state, [id](const p_hunqi& a) { return a.goods.id == id; });
}
const p_hunqi* HorcruxModel::wornIn(int hole) const {
    for (const p_hunqi& a : state.worn)
        if (a.goods.loadposition == hole) return &a;
    return nullptr;
}
bool HorcruxModel::isWorn(int type) const { return std::ranges::any_of(state.worn, isOf(type)); }

const p_hunqi_hole* HorcruxModel::getHole(int position) const {
    const auto it = std::ranges::find(state.holes, position, &p_hunqi_hole::position);
    return it == state.holes.end() ? nullptr : &*it;
}
// A hole that the server has not told of counts as closed.
bool HorcruxModel::isHoleOpen(int position) const {
    const auto* hole = getHole(position);
    return hole && hole->is_open;
}
// With holes 1 to 8 of which the first five are open, this gives 6.
int HorcruxModel::firstClosedHole() const {
    const auto it = std::ranges::find(state.holes, false, &p_hunqi_hole::is_open);
    return it == state.holes.end() ? 0 : it->position;
}
// The front is the lowest hole only because setWorn and moved sort by hole.
int HorcruxModel::firstWornHole() const { return state.worn.empty() ? 0 : state.worn.front().goods.loadposition; }

// A category_limit of 0 suits every class. An artifact without an item row suits nobody.
static bool suits(const p_hunqi& artifact) {
    const auto* item = gameconfig::itemVO[artifact.goods.typeid_];
    return item && (!item->category_limit || item->category_limit == DataGlobal().myCategory);
}
// Wear needs both an artifact in the depot that suits his class and an open hole with nothing in
// it. Train needs an artifact of any level and at least one of the consumed item in the bag. Other
// tabs give false.
bool HorcruxModel::isNotice(int tab) const {
    if (tab == Wear)
        return std::ranges::any_of(state.depot, suits) &&
               std::ranges::any_of(state.holes,
                                   [this](const p_hunqi_hole& hole) { return hole.is_open && !wornIn(hole.position); });
    return tab == Train && getCount() > 0 &&
           BagModel::getInstance().getGoodsNumByTypeId(getRules().refine_consume_item) > 0;
}

// --- the catalogue ---

bool HorcruxModel::comesBefore(int type, int other) {
    const auto rank = [](int of) {
        const auto* item = gameconfig::itemVO[of];
        const int category = item ? item->category_limit : 0;
        // Ranks by class, then by type. For a player of class 2, limit 0 gives 0, limit 2 gives 1,
        // limit 1 gives 2 and limit 3 gives 4: the others are moved up by one to leave 1 to his
        // own. A missing item row ranks as for everybody.
        return std::pair(category == DataGlobal().myCategory && category ? 1 : category ? category + 1 : 0, of);
    };
    return rank(type) < rank(other);
}
const std::vector<int>& HorcruxModel::getCatalogue() {
    static std::vector<int> all;
    static int category = -1;
    if (std::exchange(category, DataGlobal().myCategory) == category) return all;
    all.clear();
    for (const auto* row : gameconfig::all_hunqi) all.push_back(row->type_id);
    std::ranges::sort(all, comesBefore);
    return all;
}
// His own come in the order of the lists, worn by hole and then the depot, not sorted together.
// The rest follow the catalogue; find covers both lists, so an owned type is not added again as
// lacking.
Artifacts HorcruxModel::getBook(int kind) const {
    const auto isKind = [kind](int type) {
        const auto* item = gameconfig::itemVO[type];
        return item && item->kind == kind;
    };
    Artifacts page;
    for (const Artifacts* place : {&state.worn, &state.depot})
        for (const p_hunqi& a : *place)
            if (isKind(a.goods.typeid_)) page.push_back(a);
    for (const int type : getCatalogue())
        if (isKind(type) && !find(type)) page.push_back({.goods = {.typeid_ = type}});
    return page;
}

// The key is type and level in one number: type 1420001 at level 30 is row 142000130. A level must
// stay below 100, or it would run into the keys of the next type.
const hunqi_upRow* HorcruxModel::getStep(int type, int level) { return gameconfig::hunqi_up[type * 100 + level]; }
// Takes the first row without a check, so the table must have one.
const hunqiBasicRow& HorcruxModel::getRules() { return gameconfig::hunqiBasic.rows().front(); }
int HorcruxModel::getMaxLevel(int type) {
    const auto* row = gameconfig::hunqiVO[type];
    return row ? row->max_level : 0;
}
int HorcruxModel::getPower(const p_goods& artifact) {
    const auto* step = getStep(artifact.typeid_, artifact.reinforce_result);
    return step ? step->combat_power : 0;
}

int HorcruxModel::getBestElement(int type) {
    const auto* row = gameconfig::hunqiVO[type];
    return row ? row->optimal_wx : 0;
}
// Without a row the number itself is shown, as "3转" for grade 3.
std::string HorcruxModel::gradeName(int grade) {
    const auto* row = gameconfig::flyRaiseVO[grade];
    return row ? std::string(row->name) : std::to_string(grade) + "转";
}
std::string HorcruxModel::whyClosed(const hunqiHoleRow& hole) {
    return myRole().attr.grade < hole.jingjie ? gradeName(hole.jingjie) + "开启" : "";
}

std::string HorcruxModel::elementName(int element) {
    constexpr const char* kNames[] = {"无", "金", "木", "水", "火", "土"};
    // Anything outside 1 to 5 falls back to the first name, so an unset element can't read past
    // the array.
    return kNames[element >= 1 && element <= 5 ? element : 0];
}
std::string HorcruxModel::getVerdict(int type, int element) {
    constexpr const char* kVerdicts[] = {"(一般)", "(最优)", "(最差)"};
    // The result of fit is the index itself, so its values must keep to the order of these words:
    // ordinary, best, worst.
    return kVerdicts[SoulElement::fit(type, element)];
}

// Only the plus has to be added, as to_string writes the minus: 10 gives "+10", -10 gives "-10"
// and 0 gives "+0".
static std::string withSign(int64_t number) { return (number < 0 ? "" : "+") + std::to_string(number); }
std::string HorcruxModel::Bonus::ofHundred() const { return withSign(percent) + "%"; }
std::string HorcruxModel::Bonus::of(int power) const { return withSign(SoulElement::ofPower(power, percent)); }
HorcruxModel::Bonus HorcruxModel::getBestBonus() { return {SoulElement::percent(SoulElement::Best)}; }
HorcruxModel::Bonus HorcruxModel::getWorstBonus() { return {SoulElement::percent(SoulElement::Worst)}; }
HorcruxModel::Bonus HorcruxModel::getBonus(const p_goods& artifact) {
    return {SoulElement::percent(SoulElement::fit(artifact.typeid_, artifact.wuxing))};
}

// --- arrows ---

static std::string keyOf(HorcruxModel::Guide guide) {
    // The role's id is part of the key, so several roles on one device keep their arrows apart:
    // role 7 and ToWear give "7Horcrux2". Renumbering Guide would change the keys and forget what
    // was shown.
    return std::to_string(DataGlobal().myId) + "Horcrux" + std::to_string(int(guide));
}
bool HorcruxModel::wasGuided(Guide guide) { return Settings::getInt(keyOf(guide)) == 1; }
void HorcruxModel::setGuided(Guide guide) { Settings::setInt(keyOf(guide), 1); }
