#pragma once
#include <array>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/children/ChildGear.h"
#include "gamecore/ui/BaseLayer.h"

/// A child on a stage, to be turned around, between the six places of its gear.
class ChildFigure : public BaseLayer {
public:
    explicit ChildFigure(Size size);
    void updateView(const p_child& child);

private:
    std::array<GoodsModel, ChildGear::kLast - ChildGear::kFirst + 1> slots_;
    class HeroStage* stage_;
    class MultiLabel* name_;
};
