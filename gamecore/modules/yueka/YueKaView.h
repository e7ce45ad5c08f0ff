#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class Label;
class Sprite;
class TableView;
class UIButton;

/// A page of the recharge window: the three cards, what each brings, and how long one's own lasts.
class YueKaView : public BaseLayer {
public:
    explicit YueKaView(Size room);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void choose(int level);
    void buy() const;

    Layout layout_;
    int level_ = 3;  // the chosen card
    TableView* cards_;
    Node* privileges_ = nullptr;
    Sprite *badge_, *shown_;
    Label *name_, *state_;
    UIButton* buy_;
};
