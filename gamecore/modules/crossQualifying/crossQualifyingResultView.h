#pragma once
#include "gamecore/modules/crossQualifying/Tier.h"
#include "gamecore/ui/BasePanel.h"

/// What a fight made of the player's tier, or with which one he begins a new season.
class crossQualifyingResultView : public BasePanel {
public:
    crossQualifyingResultView(bool won, const Tier& before, const Tier& now);
    explicit crossQualifyingResultView(const Tier& inherited);

private:
    void addReward(bool won);
    void addButton(bool isFight);
    Layout layout_;
};
