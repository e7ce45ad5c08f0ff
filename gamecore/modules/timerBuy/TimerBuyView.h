#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class Label;
class MultiLabel;
struct timer_buyRow;

/// The pack on offer: what it holds, what it is worth, what it costs and for how long.
class TimerBuyView : public BasePanel {
public:
    TimerBuyView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void ask() const;

    Layout layout_;
    const timer_buyRow* offer_ = nullptr;
    Node* pack_ = nullptr;
    MultiLabel *cost_, *worth_;
    Sprite* badge_;
    Label* time_;
    UIButton* open_;
};
