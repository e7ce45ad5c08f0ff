/*
 * Keeps the garments the player has, those he wears, the hidden places and the level of the
 * wardrobe, as the server tells them. The full list replaces all of these, while an update
 * replaces the hidden places and the level but merges its gains and losses into the rest. New
 * values are built aside and handed to setModel, so that observers hear of them. Whatever changes
 * the worn garments must end with fillSlots, because the slot items are copies.
 */
#include "gamecore/modules/wardrobe/WardrobeModel.h"

#include <algorithm>

#include "gameconfig/fashions_activate.h"
#include "gameconfig/fashions_wardrobe.h"
#include "proto/clothespress.h"

// A type without an item row gives 0, which is the kind of no slot.
static int kindOf(int type) {
    const auto* item = gameconfig::itemVO[type];
    return item ? item->kind : 0;
}

// Gives the slots their places before the server has said anything.
WardrobeModel::WardrobeModel() { fillSlots(); }

void WardrobeModel::setAllInfos(const m_clothespress_info_toc& all) {
    std::map<int, int> owned, on;
    // A level of 0 still counts as one piece, and 5 counts as three.
    for (const p_clothes& garment : all.clothes) owned[garment.type_id] = std::clamp(garment.fashion_level, 1, kMost);
    // A type that he does not own is passed over; of two of the same kind the later one stays.
    for (const int type : all.loaded_list)
        if (owned.contains(type)) on[kindOf(type)] = type;
    // Comes first, so that observers called by the lines below already find it true.
    isKnown = true;
    setModel(&WardrobeModel::hidden, std::set<int>(all.cfg.begin(), all.cfg.end()));
    setModel(&WardrobeModel::growth, Growth{all.lv, all.cur_exp});
    setModel(&WardrobeModel::worn, std::move(on));
    // Comes after worn, because it fills the slots from it.
    setClothes(std::move(owned));
}

void WardrobeModel::updateWardrobeInfo(const m_clothespress_update_toc& news) {
    setModel(&WardrobeModel::hidden, std::set<int>(news.cfg.begin(), news.cfg.end()));
    setModel(&WardrobeModel::growth, Growth{news.lv, news.cur_exp});
    change(news.list, news.del_list);
}

void WardrobeModel::change(const std::vector<p_clothes>& gained, const std::vector<p_clothes>& lost) {
    std::map<int, int> owned = clothes, on = worn;
    // The level is the whole count, not an addition: 2 for a garment that stood at 1 gives 2.
    for (const p_clothes& g : gained) owned[g.type_id] = std::clamp(g.fashion_level, 1, kMost);
    for (const p_clothes& l : lost) {
        // Losses follow the gains, so a type in both lists is gone in the end. It must leave the
        // worn ones as well, which hold only what he owns.
        owned.erase(l.type_id);
        std::erase_if(on, [&](auto& slot) { return slot.second == l.type_id; });
    }
    setModel(&WardrobeModel::worn, std::move(on));
    setClothes(std::move(owned));
}

void WardrobeModel::setClothes(std::map<int, int> now) {
    setModel(&WardrobeModel::clothes, std::move(now));
    fillSlots();
}

void WardrobeModel::loadCloth(int type, bool isOn) {
    if (!clothes.contains(type)) return;
    auto now = worn;
    // Putting on replaces what was worn of that kind; taking off goes by type, so a late answer
    // about an old garment leaves its successor on.
    if (isOn) now[kindOf(type)] = type;
    else std::erase_if(now, [&](auto& slot) { return slot.second == type; });
    setModel(&WardrobeModel::worn, std::move(now));
    fillSlots();
}

void WardrobeModel::setHide(int place, bool isShown) {
    auto now = hidden;
    if (isShown) now.erase(place);
    else now.insert(place);
    setModel(&WardrobeModel::hidden, std::move(now), true);  // also who was refused has a tick to take back
}

/// An empty one still knows its place.
void WardrobeModel::fillSlots() {
    for (const int kind : kKinds) {
        const auto it = worn.find(kind);
        const int type = it == worn.end() ? 0 : it->second;
        getSlot(kind).setGoods({.id = type, .typeid_ = type, .num = type ? 1 : 0, .loadposition = kind});
    }
}
// The kinds follow each other without a gap, so 504 gives index 3. A number below or above them
// gets the first or the last slot.
GoodsModel& WardrobeModel::getSlot(int kind) { return slots_[size_t(std::clamp<int>(kind, Weapon, Wings) - Weapon)]; }

bool WardrobeModel::isWorn(int type) const {
    return std::ranges::any_of(worn, [&](auto& slot) { return slot.second == type; });
}
int WardrobeModel::getOneClothesState(int type) const {
    const auto it = clothes.find(type);
    return it == clothes.end() ? 0 : it->second;
}
int WardrobeModel::getOneClothesPower(int type) const {
    const auto* row = getOneTypeFashion(type, std::max(1, getOneClothesState(type)));
    return row ? row->combat_power : 0;
}
const fashions_activateRow* WardrobeModel::getOneTypeFashion(int type, int times) {
    return gameconfig::fashions_activate2(type, times);
}
std::vector<int> WardrobeModel::getOneKindFashion(int kind, int first) const {
    std::vector<int> listed;
    // The table has a row for each count of a garment; taking only that of the first piece lists
    // it once.
    for (const auto& row : gameconfig::fashions_activate.rows())
        if (row.type == kind && row.activate == 1 && row.isshow == 1) listed.push_back(row.fashions);
    // False sorts before true, so the wanted type leads; the negated count puts three pieces
    // before one, and the type settles ties. If 7 is wanted and he has three of 5 and one of 6,
    // the order is 7, 5, 6.
    std::ranges::sort(listed, {}, [&](int type) { return std::tuple(type != first, -getOneClothesState(type), type); });
    return listed;
}
const fashions_wardrobeRow* WardrobeModel::getNextLevel() const {
    // Level 0 gives row 1, and level 30 gives row 30 again.
    return gameconfig::fashions_wardrobe[std::min(growth.level + 1, kTop)];
}
