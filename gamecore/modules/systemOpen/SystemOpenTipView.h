#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
class Sprite;

/// What opens next, in one line of a panel of the main screen; a touch tells more.
class SystemOpenTipView : public BaseLayer {
public:
    SystemOpenTipView();
    void onEnter() override;
    bool onTouchBegan(const Touch& touch) override;
    /// False when nothing is left to open: its panel then hides it.
    bool updateView();

private:
    Node* icon_;
    Label *name_, *condition_;
};
