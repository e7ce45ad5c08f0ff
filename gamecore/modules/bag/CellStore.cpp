#include "gamecore/modules/bag/CellStore.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "gamecore/modules/bag/BagModel.h"

int CellStore::getEmptyItemPosition() {
    constexpr double kAnswerTakes = 1;
    const double now = Clock::seconds();
    std::erase_if(claimedUntil_, [now](auto& claim) { return claim.second <= now; });
    for (int cell = 1; cell <= getOpenedCells(); ++cell)
        if (isEmpty(cell) && claimedUntil_.try_emplace(cell, now + kAnswerTakes).second) return cell;
    return 0;
}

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
