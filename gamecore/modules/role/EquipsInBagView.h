#pragma once
#include "gamecore/ui/BasePanel.h"

class GoodsGrid;

/// What the bag holds to be worn: who looks at himself changes clothes without opening it.
class EquipsInBagView : public BasePanel {
public:
    EquipsInBagView();
    void onEnter() override;

private:
    void refresh() override;

    GoodsGrid* grid_;
};
