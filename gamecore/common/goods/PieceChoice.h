#pragma once
#include <algorithm>
#include <vector>

#include "gamecore/modules/bag/GoodsModel.h"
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

}  // namespace PieceChoice
