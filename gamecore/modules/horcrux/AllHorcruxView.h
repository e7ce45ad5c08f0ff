#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class HtmlLabel;
class Label;
class MultiLabel;
struct p_hunqi;

/// Every artifact there is, where it comes from, and what a collection of them brings.
class AllHorcruxView : public BaseLayer {
public:
    explicit AllHorcruxView(Size room);
    void onEnter() override;

private:
    void show(const p_hunqi& artifact);
    void addWays();
    void refresh() override;

    Layout layout_;
    GoodsItem* item_;
    Label *name_, *state_;
    HtmlLabel* effect_;
    MultiLabel* count_;
    Node* levels_ = nullptr;
};
