#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class UIButton;

/// An invitation to rate the game in its store; who was there may claim the reward.
class IosScoreView : public BasePanel {
public:
    IosScoreView();
    void onEnter() override;
    void refresh() override;

private:
    Layout layout_;
    UIButton *go_, *get_;
};
