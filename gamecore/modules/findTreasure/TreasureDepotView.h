#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsGrid;

/// Where prizes wait until the player takes them into his bag.
class TreasureDepotView : public BasePanel {
public:
    TreasureDepotView();
    void onEnter() override;

private:
    void refresh() override;

    Layout layout_;
    GoodsGrid* grid_;
};
