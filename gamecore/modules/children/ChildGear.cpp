/*
 * Answers questions about children's gear from the config tables, the bag and the model: what is
 * worn, what lies in the bag, how far a piece has grown and what it gives back. It keeps no state
 * of its own.
 */
#include "gamecore/modules/children/ChildGear.h"

#include <algorithm>

#include "gameconfig/children_equip_lv.h"
#include "gameconfig/children_equip_recycle.h"
#include "gameconfig/loadPosition.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildrenModel.h"

// Gives 0 for an index outside the list, so a short config row does no harm.
static int at(const std::vector<int32_t>& list, int i) { return i >= 0 && i < int(list.size()) ? list[size_t(i)] : 0; }

std::string ChildGear::getNameByPosition(int place) {
    const auto* row = place >= kFirst && place <= kLast ? gameconfig::loadPosition[place] : nullptr;
    return row ? std::string(row->name) : "";
}

p_goods ChildGear::getPgoodsByLoadposition(const p_child* child, int place) {
    if (child)
        for (const p_goods& worn : child->children_equips)
            if (worn.loadposition == place) return worn;
    // Also the answer when child is null.
    return {.loadposition = place};
}

std::vector<GoodsModel*> ChildGear::getChildrenEquipListInBag() {
    // itemConfig is tested here because the sorting below reads its colour.
    auto all = BagModel::getInstance().goods(
        [](const GoodsModel& g) { return gameconfig::children_equip_lv[g.p_goods.typeid_] && g.itemConfig; });
    // By colour, then by kind, both descending; equal pieces keep their order in the bag. A
    // current_colour of 0 means that the colour of the config counts.
    std::ranges::stable_sort(all, std::greater(), [](const GoodsModel* g) {
        return std::pair(g->p_goods.current_colour ? g->p_goods.current_colour : g->itemConfig->color, g->getKind());
    });
    return all;
}
std::vector<GoodsModel*> ChildGear::getFenJieData() {
    return BagModel::getInstance().goods(
        [](const GoodsModel& g) { return gameconfig::children_equip_recycle[g.p_goods.typeid_] != nullptr; });
}

// A piece without a row keeps the defaults: no row, Final, need 0.
ChildGear::Piece ChildGear::look(const GoodsModel& piece) {
    Piece out{.row = gameconfig::children_equip_lv[piece.p_goods.typeid_]};
    if (!out.row) return out;
    out.level = piece.p_goods.children_fengling ? piece.p_goods.children_fengling->level : 0;
    // exp is indexed by the level to be reached, so a piece at level 0 needs exp[1]. At the top
    // level it is Full if there is an upitem, and need then counts stones; otherwise it stays
    // Final.
    if (out.level < out.row->level_max) out.state = State::Growing, out.need = at(out.row->exp, out.level + 1);
    else if (out.row->upitem) out.state = State::Full, out.need = out.row->consume;
    return out;
}

const char* ChildGear::getEnergyName(int type) { return type == 1 ? "武器" : type == 2 ? "衣服" : "首饰"; }
int64_t ChildGear::getEnergy(int type) {
    for (const p_kv& one : ChildrenModel::getInstance().zhulinzhi)
        if (one.key == type) return one.val;
    return 0;
}
// Adds what was put into the piece to its basic value: 30 and 120 give 150. Either part counts 0
// if absent.
int64_t ChildGear::getYield(const GoodsModel& piece) {
    const auto* row = gameconfig::children_equip_recycle[piece.p_goods.typeid_];
    const auto& grown = piece.p_goods.children_fengling;
    return (row ? row->sale_get : 0) + (grown ? grown->total_value : 0);
}
