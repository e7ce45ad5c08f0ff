#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the player sold last, wherever he is: one slip of the finger costs him no way to town.
class BuyBackView : public BasePanel {
public:
    BuyBackView();
    void onEnter() override;
};
