#pragma once
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/ui/BasePanel.h"

/// Everything about one soul artifact: what it does, and how much its element adds. A touch beside it closes it.
class HunQiGoodsTipView : public BasePanel {
public:
    explicit HunQiGoodsTipView(const HorcruxCard& card);
    bool onTouchBegan(const Touch& touch) override;
};
