#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class GoodsModel;
class Label;
struct Reward;

/// Seals of the first grade are given back for their stones.
class MagicSealRecycleView : public BaseLayer {
public:
    explicit MagicSealRecycleView(Size room);

private:
    void put(const GoodsModel& seal);
    void takeBack(int index);
    void showListed();
    void showExample();
    void showGain(Reward stones);
    Reward getGain() const;  // for all that are listed
    void recycle();

    Layout layout_;
    std::vector<GoodsModel*> seals_;
    std::vector<int64_t> listed_;  // goods ids
    class TableView* list_;
    class UIButton* recycle_;
    Label* title_;
    Node* hint_;
    Node* gain_;
    GoodsItem *stones_, *example_;  // what one would give, for who has none
    Label* stonesName_;
    class PieceGrid* grid_;
};
