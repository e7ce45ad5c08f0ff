#pragma once
#include "gamecore/ui/BasePanel.h"

/// Before the keeper of the hero trial: what it takes, what it brings, and whether he dares. Where a quest sends him, in
/// that one's words.
class HeroTrialView : public BasePanel {
public:
    HeroTrialView();

private:
    void goOn();
};
