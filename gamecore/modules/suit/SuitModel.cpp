/*
 * Answers whether, how far and at what cost pieces can be deified. A row in the table decides
 * which pieces take part; getNeed() gives the price of the next level, on which isCanShenHua() and
 * isNotice() build, while the suit level follows from the lowest worn piece. Pieces and material
 * are read afresh at each call.
 */
#include "gamecore/modules/suit/SuitModel.h"

#include <algorithm>
#include <climits>

#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipShenHuaTao.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"

static const equipShenHuaRow* rowOf(const GoodsModel& piece) { return gameconfig::equipShenHua[piece.p_goods.typeid_]; }

const equipShenHuaRow* SuitModel::getEquipDeifyConfigById(int typeId) { return gameconfig::equipShenHua[typeId]; }

std::vector<GoodsModel*> SuitModel::getShenHuaEnableEquips() {
    auto worn = myRole().getLoadedEquips();
    std::erase_if(worn, [](auto* piece) { return !rowOf(*piece); });
    // Ordered by level, then by position: (2, 1), (0, 7), (0, 3) become (0, 3), (0, 7), (2, 1).
    // isNotice() relies on the lowest being first.
    std::ranges::stable_sort(
        worn, {}, [](auto* piece) { return std::pair(piece->p_goods.shenhua_level, piece->p_goods.loadposition); });
    return worn;
}

SuitModel::Status SuitModel::getEquipShenHuaStatus(const GoodsModel& piece) {
    const auto* row = rowOf(piece);
    const itemVORow* item = piece.itemConfig;
    if (!row || !item || item->gradeNeed < 1)
        return {Status::None, "不可神化", std::to_string(item ? item->level : 0) + "级", ui::color::red};
    const int level = piece.p_goods.shenhua_level;
    const std::string grade = std::to_string(item->gradeNeed) + "转", done = "已神化 +" + std::to_string(level);
    if (level >= row->shenhua_level) return {Status::Top, done, grade, ui::color::yellow};
    if (level > 0) return {Status::Begun, done, grade, ui::color::green};
    return {Status::Eligible, "可神化", grade, ui::color::green};
}

int SuitModel::getNeed(const GoodsModel& piece) {
    const auto* row = rowOf(piece);
    const size_t level = size_t(std::max(0, piece.p_goods.shenhua_level));
    // num starts with the step from level 0: with {5, 8, 12}, a piece at level 1 needs num[1],
    // which is 8. No row, the top level or a list that is too short gives 0.
    return row && int(level) < row->shenhua_level && level < row->num.size() ? row->num[level] : 0;
}
bool SuitModel::isCanShenHua(const GoodsModel& piece) {
    const int need = getNeed(piece);
    // A need above 0 proves that the row exists, so that test must stay before rowOf() is
    // dereferenced.
    return piece.isEquiped() && need > 0 && BagModel::getInstance().getGoodsNumByTypeId(rowOf(piece)->cost_id) >= need;
}
bool SuitModel::hasEquipShenHuaEnable() {
    return std::ranges::any_of(myRole().getLoadedEquips(),
                               [](auto* piece) { return getEquipShenHuaStatus(*piece).code <= Status::Begun; });
}

int SuitModel::getShenHuaSuitLevel(std::span<const GoodsModel* const> pieces) {
    int lowest = INT_MAX;
    for (const GoodsModel* piece : pieces) lowest = std::min(lowest, int(piece->p_goods.shenhua_level));
    // Ten pieces of which nine are at 5 and one at 3 give 3. The size test also keeps INT_MAX from
    // getting out for an empty list.
    return int(pieces.size()) < kSuitPieces ? 0 : lowest;
}
int SuitModel::getShenHuaSuitLevel() {
    const auto worn = myRole().getLoadedEquips();
    return getShenHuaSuitLevel(std::vector<const GoodsModel*>(worn.begin(), worn.end()));
}
int SuitModel::getShenHuaEquipNumByLevel(int level) {
    return int(std::ranges::count_if(myRole().getLoadedEquips(),
                                     [=](auto* piece) { return piece->p_goods.shenhua_level >= level; }));
}
const equipShenHuaTaoRow* SuitModel::getSuitConfig(int level) { return gameconfig::equipShenHuaTao[level]; }

bool SuitModel::isNotice() {
    if (!GameUtil::whyClosed(GameUtil::LaterSystem::Suit).empty()) return false;
    // The first piece with a next level decides alone: if its material is short, a higher piece
    // that could be paid for raises no notice.
    for (const GoodsModel* piece : getShenHuaEnableEquips())
        if (getNeed(*piece)) return isCanShenHua(*piece);
    return false;
}
