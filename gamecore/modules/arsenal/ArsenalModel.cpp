#include "gamecore/modules/arsenal/ArsenalModel.h"

#include "gameconfig/equip_fursuit.h"
#include "gameconfig/equip_fursuit_stone.h"
#include "gameconfig/equip_fursuit_suit.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/arsenal/ArsenalEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

std::vector<GoodsModel*> ArsenalModel::getGear(int lastGrade) {
    const auto isOffered = [lastGrade](const GoodsModel& piece) {
        const auto* row = gameconfig::equip_fursuit[piece.p_goods.typeid_];
        return row && row->category == DataGlobal().myCategory && row->grade <= lastGrade;
    };
    std::vector<GoodsModel*> all;
    for (int slot = kFirstSlot; slot <= kLastSlot; ++slot)
        if (GoodsModel* worn = myRole().getEquipsByLoadPosition(slot); worn && worn->isEquiped() && isOffered(*worn))
            all.push_back(worn);
    const auto inBag = BagModel::getInstance().goods(isOffered);
    all.insert(all.end(), inBag.begin(), inBag.end());
    return all;
}
std::vector<GoodsModel*> ArsenalModel::getCrystals() {
    return BagModel::getInstance().goods(
        [](const GoodsModel& goods) { return gameconfig::equip_fursuit_stone[goods.p_goods.typeid_] != nullptr; });
}
/// Both are composed on the first page of their window.
static PieceGrid::Wanted composed(std::vector<int> goods) {
    return {.goods = std::move(goods), .way = "前往合成", .go = [] {
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ARSENAL_VIEW, OpenClose{.index = 1});
            }};
}
static constexpr size_t kShown = 4;
PieceGrid::Wanted ArsenalModel::getWantedGear() {
    std::vector<int> first;
    for (const auto& row : gameconfig::equip_fursuit.rows())
        if (row.category == DataGlobal().myCategory && row.grade == 1 && first.size() < kShown)
            first.push_back(row.type_id);
    return composed(std::move(first));
}
PieceGrid::Wanted ArsenalModel::getWantedCrystals() {
    std::vector<int> first;
    int kind = 0;
    for (const auto& row : gameconfig::equip_fursuit_stone.rows())
        if (std::exchange(kind, row.type_id / 100) != row.type_id / 100 && first.size() < kShown)
            first.push_back(row.type_id);
    return composed(std::move(first));
}
bool ArsenalModel::isWorn(int slot) {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(slot);
    return worn && worn->isEquiped();
}

std::vector<GrowthStep::Attribute> ArsenalModel::compare(int typeId, int next) {
    std::vector<GrowthStep::Attribute> all;
    const auto *a = gameconfig::itemVO[typeId], *b = gameconfig::itemVO[next];
    if (!a || !b) return all;
    const auto now = GoodsTip::getOwnAttributes(*a), then = GoodsTip::getOwnAttributes(*b);
    for (size_t i = 0; i < now.size(); ++i)
        all.push_back({GoodsTip::nameOfAttribute(now[i].first) + "：", now[i].second, then[i].second});
    return all;
}

ArsenalModel::Set ArsenalModel::getSet(const p_goods& piece) {
    if (piece.fursuit_stone_list.empty()) return {};
    const p_fursuit_stone& stone = piece.fursuit_stone_list.front();
    Set set{.row = gameconfig::equip_fursuit_suit2(stone.kind, stone.grade)};
    for (const p_fursuit_suit& told : piece.fursuit_suit_attr_list)
        if (told.kind == stone.kind && told.grade == stone.grade) set.pieces = told.cur_num, set.needed = told.max_num;
    return set;
}
