/*
 * Keeps the server's word on the hunt and its depot for the views and the HUD mark. Changes of
 * hunt_data and depot end in setModel or modelChanged, which tells the observers; addDrawn touches
 * the own records alone and announces nothing.
 */
#include "gamecore/modules/findTreasure/FindTreasureModel.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

static constexpr int kRare = 9;  // from this colour on everybody hears of it

// Both lists are filled before setModel, so observers find them matching the new data. A rare draw
// of one's own stands in both; an item without configuration can't count as rare.
void FindTreasureModel::setHuntData(const m_hunt_info_toc& told) {
    mine.clear();
    rare.clear();
    for (const auto& record : told.history) {
        const auto* item = gameconfig::itemVO[record.item_id];
        if (record.role_id == DataGlobal().myId) mine.push_back(record);
        if (item && item->color >= kRare) rare.push_back(record);
    }
    setModel(&FindTreasureModel::hunt_data, told, true);
}

// Each item goes to the front, so the last of a draw ends up first: a potion and then a rare piece
// leave the rare piece at mine[0].
void FindTreasureModel::addDrawn(const m_hunt_fetch_toc& drawn) {
    for (size_t i = 0; i < std::min(drawn.item.size(), drawn.num.size()); ++i)
        mine.insert(mine.begin(), {.role_id = DataGlobal().myId,
                                   .role_name = myRole().base.role_name,
                                   .item_id = drawn.item[i],
                                   .item_num = drawn.num[i],
                                   .item_lv = 1});
}

// One golden key, two plain ones and two free draws make 5.
int FindTreasureModel::getFreeTimes() const {
    BagModel& bag = BagModel::getInstance();
    return bag.getGoodsNumByTypeId(ITEM1) + bag.getGoodsNumByTypeId(ITEM2) + hunt_data.free_times;
}

// Fills up with empty goods of id 0 or cuts off what has no cell: with 4 cells, 5 goods give 4,
// and the fifth appears once another is taken out.
std::vector<p_goods> FindTreasureModel::getDepotCells() const {
    std::vector<p_goods> cells = depot;
    cells.resize(size_t(cells_));
    return cells;
}

void FindTreasureModel::setDepot(int cells, const std::vector<p_goods>& goods) {
    constexpr int kMost = 1000;  // whatever the server says
    // A negative number would turn into a huge size in getDepotCells.
    cells_ = std::clamp(cells, 0, kMost);
    setModel(&FindTreasureModel::depot, goods, true);
}

void FindTreasureModel::rearrange(std::vector<p_goods> goods) {
    std::ranges::sort(goods, {}, &p_goods::id);
    setModel(&FindTreasureModel::depot, std::move(goods), true);
}

void FindTreasureModel::takeOut(const std::vector<p_goods>& gone) {
    // Goods are matched by id, and ids not held are passed over, so this also works before the
    // depot is known. The list is changed in place, hence the explicit modelChanged.
    std::erase_if(depot,
                  [&](const p_goods& goods) { return std::ranges::find(gone, goods.id, &p_goods::id) != gone.end(); });
    modelChanged(&FindTreasureModel::depot);
}
