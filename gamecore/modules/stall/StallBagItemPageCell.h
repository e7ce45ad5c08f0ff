#pragma once
#include "gamecore/ui/TableView.h"

class GoodsGrid;

/// Twelve of the goods in the bag that may be put up; a tap asks for the price:
///     ui::newPageTableview<StallBagItemPageCell>({.count = StallBagItemPageCell::getCount(), …})
class StallBagItemPageCell : public TableCell {
public:
    static constexpr Size kSize{350, 260};
    static int getCount();  // of pages, at least one
    StallBagItemPageCell();
    void updateCell(int page) override;

private:
    GoodsGrid* goods_;
};
