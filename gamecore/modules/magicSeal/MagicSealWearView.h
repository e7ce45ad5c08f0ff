#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;
class PieceGrid;

/// The four slots with what is worn in them, beside the seals of the bag.
class MagicSealWearView : public BaseLayer {
public:
    explicit MagicSealWearView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void tapSlot(int position, GoodsModel& worn);  // an empty one marks in the bag what fits
    Layout layout_;
    struct Slot {
        Node *ghost, *plus;  // the plus: something for it lies in the bag
        class Label* name;
    } slots_[4]{};
    PieceGrid* seals_;
};
