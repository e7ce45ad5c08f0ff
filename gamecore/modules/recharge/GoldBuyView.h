#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class ProgressBar;
class Sprite;
class TableView;

/// What gold costs, and how far the next VIP level is.
class GoldBuyView : public BaseLayer {
public:
    explicit GoldBuyView(Size room);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void showVip();

    Layout layout_;
    Sprite* level_;
    HtmlLabel* way_;
    ProgressBar* progress_;
    TableView* list_;
    bool isTold_ = false;  // what was charged since he looks at it
};
