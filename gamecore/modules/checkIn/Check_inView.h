#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
class RewardRow;
class TableView;
class UIButton;

/// Thirty days to sign in on; below them what the chosen one brings.
class Check_inView : public BaseLayer {
public:
    explicit Check_inView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void choose(int day);

    int day_ = 0;
    TableView* days_;
    Label *count_, *chosen_;
    RewardRow* rewards_;
    UIButton *sign_, *month_;
};
