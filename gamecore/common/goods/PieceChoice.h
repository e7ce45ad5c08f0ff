#pragma once
#include <algorithm>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/ui/TableView.h"

/// A piece chosen out of a list that is made anew whenever bag or worn gear change: the choice stays with its piece.
namespace PieceChoice {

/// Nothing when it is not in the list (any more).
inline GoodsModel* find(const std::vector<GoodsModel*>& pieces, int64_t id) {
    const auto it = std::ranges::find_if(pieces, [id](auto* piece) { return piece->p_goods.id == id; });
    return id && it != pieces.end() ? *it : nullptr;
}

/// Shows the pieces; when the chosen one is gone, the first takes its place.
inline const GoodsModel* flush(TableView& list, const std::vector<GoodsModel*>& pieces, int64_t& id) {
    const GoodsModel* chosen = find(pieces, id);
    if (!chosen && !pieces.empty()) chosen = pieces.front();
    id = chosen ? chosen->p_goods.id : 0;
    list.flushView(int(pieces.size()));
    list.setDefaultSelectCell(int(std::ranges::find(pieces, chosen) - pieces.begin()) + 1);
    return chosen;
}

/// The pieces below each other, in a page of this height. `fill` shows one in its cell, `show` the chosen one beside.
template <class Cell>
Owned<TableView> newList(float height, const std::vector<GoodsModel*>& pieces, int64_t& id,
                         std::function<void(Cell& cell, GoodsModel& piece)> fill,
                         std::function<void(const GoodsModel& piece)> show) {
    constexpr float kRim = 8;
    auto list = ui::newSimpleTableview(
        {.count = int(pieces.size()),
         .viewSize = {Cell::kSize.width, height - 2 * kRim},
         .cellSize = Cell::kSize,
         .gap = 4,
         .off = "#common/celBg1_1.png",
         .on = "#common/celBg1_2.png",
         .scrollBar = true},
        [] { return make<Cell>(); },
        [&pieces, fill = std::move(fill)](Cell& cell, int i) { fill(cell, *pieces[size_t(i) - 1]); });
    list->setSelectItemHandler([&pieces, &id, show = std::move(show)](int i) {
        if (i < 1 || i > int(pieces.size())) return;
        id = pieces[size_t(i) - 1]->p_goods.id;
        show(*pieces[size_t(i) - 1]);
    });
    return list;
}

}  // namespace PieceChoice
