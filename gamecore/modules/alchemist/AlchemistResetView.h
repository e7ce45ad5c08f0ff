#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Rinsed pieces of the bag lose what was put into them, so that they can be recycled.
class AlchemistResetView : public BasePanel {
public:
    AlchemistResetView();
    void onEnter() override;

private:
    void refresh() override;
    static void offer(GoodsModel& piece);
    Layout layout_;
    class GoodsGrid* pieces_;
};
