#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the sacred weapon of a young server is said to do. A touch beside it closes it.
class ShengQiTipsView : public BasePanel {
public:
    ShengQiTipsView();
    bool onTouchBegan(const Touch& touch) override;
};
