#pragma once
#include "gamecore/modules/children/ChildPage.h"

/// What a child wears, and what the bag has for it.
class ChildrenEquipView : public ChildPage {
public:
    explicit ChildrenEquipView(Size room);

private:
    void refresh() override;
    void showChild(const p_child& child) override;
    class ChildFigure* figure_;
    class GoodsGrid* grid_;
};
