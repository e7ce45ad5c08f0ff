#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class HonouredFigure;
class Label;
class MultiLabel;
class UIButton;

/// Who holds the city: its lord with his deputy and three elders, and how one becomes the next.
class DominateTheWorldView : public BaseLayer {
public:
    explicit DominateTheWorldView(Size room);
    void onEnter() override;

private:
    static constexpr int kSlots = 5;
    void refresh() override;

    Layout layout_{"DominateTheWorldView"};
    HonouredFigure* figures_[kSlots];
    MultiLabel* guild_;
    UIButton* reward_;
    Label* whose_;             // the reward is, while nobody has it
    bool isAnswered_ = false;  // who the lord is
};
