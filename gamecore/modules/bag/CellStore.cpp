#include "gamecore/modules/bag/CellStore.h"

#include <algorithm>

#include "gamecore/modules/bag/BagModel.h"

CellStore::Cost CellStore::getOpenGridCost(int cells) const {
    Cost sum;
    for (int cell = getOpenedCells() + 1; cells > 0; ++cell, --cells)
        if (const auto price = priceOf(cell)) sum.gold += price->gold, sum.items += price->items;
    return sum;
}

int CellStore::getMaxGridNumByExtendNum(int items) const {
    for (int more = 0, cost = 0;; ++more) {
        const auto price = priceOf(getOpenedCells() + more + 1);
        if (!price || (cost += price->items) > items) return more;
    }
}

int CellStore::getLastPosByExtend() const {
    const int held = BagModel::getInstance().getGoodsNumByTypeId(extension.item);
    return std::min(extension.lastCell, getOpenedCells() + getMaxGridNumByExtendNum(held));
}
