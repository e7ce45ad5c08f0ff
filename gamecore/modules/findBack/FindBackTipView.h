#pragma once
#include "gamecore/modules/findBack/FindBackEvents.h"
#include "gamecore/ui/BasePanel.h"

class CostLine;
class NumberSelect;

/// How many runs to get back, and how: for coins, or for ingots once or three times over.
class FindBackTipView : public BasePanel {
public:
    explicit FindBackTipView(const OpenFindBackTip& what);
    void onEnter() override;
    void showIndex(int) override {}

private:
    void showPrices(int64_t count);
    void retrieve(FindBackModel::Choice choice);

    const FindBackModel::Entry entry_;
    CostLine* prices_[3] = {};
    NumberSelect* count_;
};
