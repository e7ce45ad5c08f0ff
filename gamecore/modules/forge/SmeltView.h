#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// One piece consumes its like and gains attributes. No window has this page yet.
class SmeltView : public BaseLayer {
public:
    explicit SmeltView(Size room);
    void onEnter() override;
    void onExit() override;
    /// Why this piece cannot be picked now; empty: it can.
    static std::string whyNot(const GoodsModel& piece);
    void pick(GoodsModel& piece);

protected:
    void refresh() override;

private:
    void smelt();
    Layout layout_;
    class PickGrid* grid_ = nullptr;
    class GoodsItem *target_ = nullptr, *cost_ = nullptr;
    class Label* name_ = nullptr;
    class MultiLabel* chance_ = nullptr;
    class GrowthStep* step_ = nullptr;
};
