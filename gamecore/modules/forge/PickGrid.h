#pragma once
#include <functional>
#include <vector>

#include "gamecore/ui/TableView.h"

class GoodsModel;

/// Pieces to pick from, four in a row. Those that do not go with the choice stay grey; a tap on them says why.
class PickGrid : public TableView {
public:
    struct Options {
        Size viewSize;
        std::function<void(GoodsModel&)> tap;
        std::function<bool(const GoodsModel&)> isChosen, isUnfit;
        bool choosesSeveral = false;  // then the chosen ones are ticked
    };
    explicit PickGrid(Options options);
    void setGoods(std::vector<GoodsModel*> goods);

private:
    Options pick_;
    std::vector<GoodsModel*> goods_;
};
