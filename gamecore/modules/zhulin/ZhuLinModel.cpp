/*
 * Works out what a piece of dominator gear is, needs, is worth and gives back. The spirit values
 * are the only state kept here; they are filled by the controller, while the pieces are read from
 * the role and the bag at each call. look() joins a piece with its table row, and getPower()
 * builds on it. The lists hold pointers to goods that belong to the role and the bag.
 */
#include "gamecore/modules/zhulin/ZhuLinModel.h"

#include <algorithm>

#include "gameconfig/equip_shenhun.h"
#include "gameconfig/fengling.h"
#include "gameconfig/fengling_item.h"
#include "gameconfig/fuling_item.h"
#include "gamecore/common/goods/UseOrder.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

// An index outside the list yields 0: with three entries, both -1 and 3 do.
static int64_t at(const std::vector<int32_t>& list, int index) {
    return index >= 0 && index < int(list.size()) ? list[size_t(index)] : 0;
}

// A kind the server has not named counts as 0, and asking doesn't add it to the map.
int64_t ZhuLinModel::getSpirit(int type) const {
    const auto it = zhulinzhi.find(type);
    return it == zhulinzhi.end() ? 0 : it->second;
}
const char* ZhuLinModel::getTypeName(int type) {
    constexpr const char* kNames[] = {"武器", "衣服", "首饰"};
    // Numbers outside 1 to 3 take the nearest name: 0 reads as 1, 5 as 3.
    return kNames[std::clamp(type, 1, 3) - 1];
}

std::vector<GoodsModel*> ZhuLinModel::getEquipInRoleList() {
    std::vector<GoodsModel*> worn;
    for (int position = kLast; position >= kFirst; --position)
        if (GoodsModel* piece = myRole().getEquipsByLoadPosition(position);
            piece && piece->p_goods.id && gameconfig::fengling[piece->p_goods.typeid_])
            worn.push_back(piece);
    return worn;
}
std::vector<GoodsModel*> ZhuLinModel::getEquipList() {
    auto all = getEquipInRoleList();
    auto inBag = BagModel::getInstance().goods([](auto& g) { return bool(gameconfig::fengling[g.p_goods.typeid_]); });
    // Sorts by colour, then kind, both downwards; equals keep their order in the bag. The worn
    // pieces are not sorted in.
    std::ranges::stable_sort(inBag, std::greater(),
                             [](auto* g) { return std::pair(g->p_goods.current_colour, g->getKind()); });
    all.insert(all.end(), inBag.begin(), inBag.end());
    return all;
}
std::vector<GoodsModel*> ZhuLinModel::getFenJieData() {
    return BagModel::getInstance().goods([](auto& g) { return bool(gameconfig::fengling_item[g.p_goods.typeid_]); });
}

ZhuLinModel::Piece ZhuLinModel::look(const GoodsModel& piece) {
    Piece seen{.row = gameconfig::fengling[piece.p_goods.typeid_]};
    if (!seen.row) return seen;
    seen.level = piece.p_goods.fengling ? piece.p_goods.fengling->level : 0;
    // exp is indexed by the level to be reached, hence the + 1: a piece at level 0 needs exp[1]. A
    // full piece needs consume if it has an upitem; otherwise it stays Final with a need of 0.
    if (seen.level < seen.row->level_max) seen.state = State::Injection, seen.need = at(seen.row->exp, seen.level + 1);
    else if (seen.row->upitem) seen.state = State::Promotion, seen.need = seen.row->consume;
    return seen;
}
const fuling_itemRow* ZhuLinModel::getInscription(int kind, int level) { return gameconfig::fuling_item2(kind, level); }
// Adds inscription, base power and spirit; a part without a row counts 0. Unlike exp, sword is
// read at the present level.
int64_t ZhuLinModel::getPower(const GoodsModel& piece) {
    const Piece seen = look(piece);
    const auto* inscribed = getInscription(piece.getKind(), piece.p_goods.fuling_level);
    return (inscribed ? inscribed->power : 0) + (piece.itemConfig ? piece.itemConfig->combatPower : 0) +
           (seen.row ? at(seen.row->sword, seen.level) : 0);
}
// What the type itself gives plus the total_value of the piece, so 200 there adds 200.
int64_t ZhuLinModel::getYield(const GoodsModel& piece) {
    const auto* row = gameconfig::fengling_item[piece.p_goods.typeid_];
    return (row ? row->sale_get : 0) + (piece.p_goods.fengling ? piece.p_goods.fengling->total_value : 0);
}

std::vector<int> ZhuLinModel::getShenhunTypeListByCate(int category) {
    std::vector<int> souls;
    for (const int typeId : gameconfig::equip_shenhun2[category]) souls.push_back(typeId);
    return souls;
}
// Adds up the stacks, not their number, and leaves out those that isMaterial() rejects.
int64_t ZhuLinModel::countMaterial(int typeId) {
    int64_t count = 0;
    for (const GoodsModel* g : BagModel::getInstance().getBagGoodsByTypeid(typeId))
        if (UseOrder::isMaterial(g->p_goods)) count += g->p_goods.num;
    return count;
}
