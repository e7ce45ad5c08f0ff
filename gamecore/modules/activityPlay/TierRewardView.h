#pragma once
#include "gamecore/ui/BasePanel.h"

/// What a tier of the day's points gives, and the button that takes it.
class TierRewardView : public BasePanel {
public:
    explicit TierRewardView(int tier);  // from 1
};
