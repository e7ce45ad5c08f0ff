#pragma once
#include "gamecore/ui/BasePanel.h"

/// Further trainings of soul artifacts for today, for coins.
class BuyLieHunView : public BasePanel {
public:
    BuyLieHunView();
};
