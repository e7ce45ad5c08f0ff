#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Seals of the first grade are given back for their stones.
class MagicSealRecycleView : public BaseLayer {
public:
    explicit MagicSealRecycleView(Size room);

private:
    void put(const GoodsModel& seal);
    void takeBack(int index);
    void showListed();
    void recycle();

    Layout layout_;
    std::vector<GoodsModel*> seals_;
    std::vector<int64_t> listed_;  // goods ids
    class TableView* list_;
    class UIButton* recycle_;
    Node* hint_;
    class PieceGrid* grid_;
};
