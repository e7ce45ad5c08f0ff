#include "gamecore/modules/depot/DepotModel.h"

#include <algorithm>

#include "gameconfig/depotExtend.h"
#include "gamecore/manager/ProtoManager.h"
#include "proto/depot.h"

DepotModel::DepotModel() : CellStore({EXTEND_ITEM_TYPE, DEPOT_MAX_GRID_NUM, "仓库拓展格", "仓库扩展格"}) {
    rearrange({});
}

void DepotModel::askToOpen(int cells) const { ProtoManager::send(m_depot_extend_tos{.depot_num = openedNum + cells}); }

std::optional<CellStore::Cost> DepotModel::priceOf(int cell) const {
    constexpr int kGroup = 5;  // cells that cost the same
    const auto* row = gameconfig::depotExtend[(cell + kGroup - 1) / kGroup];
    return row ? std::optional(Cost{row->needGold, row->needItem}) : std::nullopt;
}

void DepotModel::setAll(int opened, const std::vector<p_goods>& goods) {
    rearrange(goods);
    setOpened(opened);
}

void DepotModel::setOpened(int opened) {
    needsInfo_ = false;
    setModel(&DepotModel::openedNum, std::clamp(opened, 0, DEPOT_MAX_GRID_NUM));
}

void DepotModel::updateDepotModel(const p_goods& goods) {
    if (goods.position < 1 || goods.position > DEPOT_MAX_GRID_NUM) return;
    getCell(goods.position).setGoods(goods.num ? goods : p_goods{.position = goods.position});
}

void DepotModel::rearrange(const std::vector<p_goods>& all) {
    std::array<p_goods, DEPOT_MAX_GRID_NUM> now;
    for (int cell = 1; cell <= DEPOT_MAX_GRID_NUM; ++cell) now[size_t(cell) - 1].position = cell;
    for (const p_goods& goods : all)
        if (goods.position >= 1 && goods.position <= DEPOT_MAX_GRID_NUM) now[size_t(goods.position) - 1] = goods;
    for (size_t i = 0; i < now.size(); ++i) cells_[i].setGoods(now[i]);
}

void DepotModel::forget() {
    setAll(0, {});
    doubt();
}
