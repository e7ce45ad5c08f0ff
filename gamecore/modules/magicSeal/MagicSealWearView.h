#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// The four slots with what is worn in them, beside the seals of the bag.
class MagicSealWearView : public BaseLayer {
public:
    explicit MagicSealWearView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    struct Slot {
        Node* ghost;
        class Label* name;
    } slots_[4]{};
};
