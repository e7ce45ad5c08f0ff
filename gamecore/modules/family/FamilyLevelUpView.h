#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"

class GrowthStep;

/// The guild's money leads it to its next level.
class FamilyLevelUpView : public FamilyDialog {
public:
    FamilyLevelUpView();
    void onEnter() override;

private:
    void refresh() override;
    GrowthStep* step_;
};
