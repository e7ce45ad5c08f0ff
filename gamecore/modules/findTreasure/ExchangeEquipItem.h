#pragma once
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"

class GoodsItem;
class GoodsModel;
class Label;
class MultiLabel;
class UIButton;
struct npcExchangeRow;

/// One thing that treasure points buy; an upgrade also costs the worn piece before it.
class ExchangeEquipItem : public Node {
public:
    static constexpr Size kSize{850, 100};
    explicit ExchangeEquipItem(Layout& layout);
    void show(const npcExchangeRow& row);
    UIButton* getButton() const { return button_; }

private:
    void press() const;

    const npcExchangeRow* row_ = nullptr;
    GoodsItem* item_;
    Label* name_;
    MultiLabel* cost_;
    UIButton* button_;
};
