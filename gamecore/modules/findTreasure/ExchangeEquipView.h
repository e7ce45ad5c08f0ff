#pragma once
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class TableView;
class UITabBar;

/// What treasure points buy, by kind: gear for his class and rebirth, and materials.
class ExchangeEquipView : public BasePanel {
public:
    ExchangeEquipView();
    void onEnter() override;

private:
    void addList();
    void choose(int tab);
    void refresh() override;
    void fill();
    int bestOffer() const;
    void guide();

    Layout layout_;
    UITabBar* tabs_;
    TableView* list_ = nullptr;
    Label* points_;
    Node* nothing_ = nullptr;
    ExchangeShopModel::Rows rows_;
    int tab_ = 0;
    const bool hadExchanges_;
    bool wasGuided_ = false;
};
