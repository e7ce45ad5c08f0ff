#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GrowthStep;
class Label;
class Stage;

/// The next level of the divine beasts, and the fruit that it costs.
class ShenShouAdvanceView : public BasePanel {
public:
    ShenShouAdvanceView();
    void onEnter() override;

private:
    void refresh() override;
    void advance();

    Layout layout_;
    AskOnce& asking_ = askOnceOf<ShenShouAdvanceView>();
    Stage* stage_;
    Label* name_;
    GrowthStep* step_;
    int shown_ = 0, level_ = -1;
};
