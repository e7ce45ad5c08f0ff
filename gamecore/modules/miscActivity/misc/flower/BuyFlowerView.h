#pragma once
#include "gamecore/ui/BasePanel.h"

/// Three bouquets and what they cost.
class BuyFlowerView : public BasePanel {
public:
    BuyFlowerView();
};
