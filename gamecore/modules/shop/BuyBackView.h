#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the player sold last in a window of its own. The trader has it on his third tab, so nothing opens this yet.
class BuyBackView : public BasePanel {
public:
    BuyBackView();
    void onEnter() override;
};
