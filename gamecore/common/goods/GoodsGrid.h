#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/TableView.h"

class GoodsItem;
class GoodsModel;

/// Goods in rows, filled up with empty cells to whole rows and at least to the height of the grid.
///     grid = layout.add(this, make<GoodsGrid>(GoodsGrid::Options{.viewSize = {430, 344}}), "grid");
///     grid->setGoods(models);
class GoodsGrid : public TableView {
public:
    struct Options {
        Size viewSize;
        int columns = 5;
        float gap = 6;
        float scale = 1;                            // of the cells
        std::function<void(GoodsModel&)> tap;       // instead of the tooltip
        std::function<bool(GoodsModel&)> isChosen;  // frames it; asked again by flushView()
        bool choosesSeveral = false;                // then the chosen ones are ticked
        bool chosenIsGone = false;                  // it lies elsewhere by now: a little darker under its tick
        bool isExact = false;                       // no further cells than are given
        bool showsBetter = false;                   // an arrow on what is better than what is worn
        std::function<void(GoodsItem&)> dress;      // further marks on a cell, also on an empty one
        std::string empty{};                        // said in place of all cells while there is nothing
    };
    explicit GoodsGrid(Options options);
    /// Lasting models, as the bag has them: each cell follows its own.
    void setGoods(std::vector<GoodsModel*> models);
    void setGoods(GoodsList records);

private:
    void fill(int goods);

    Options grid_;
    std::vector<GoodsModel*> models_;
    GoodsList records_;
    Node* nothing_ = nullptr;
};
