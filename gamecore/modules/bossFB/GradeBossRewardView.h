#pragma once
#include "gamecore/ui/BasePanel.h"

/// The experience of a beaten grade boss, once or several times over. It stays until the reward is taken.
class GradeBossRewardView : public BasePanel {
public:
    GradeBossRewardView();
    void onCloseClickedHandler() override;
};
