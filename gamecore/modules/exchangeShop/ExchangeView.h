#pragma once
#include <string>
#include <vector>

#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// What silver, gem score and the festival's token buy, and what war merit brings.
class ExchangeView : public BasePanel {
public:
    enum Tab { Silver = 1, Gems, Merit, Activity };
    explicit ExchangeView(const ItemWindow& how);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void addControls();
    void ask() const;
    void choose(int tab);
    void search();
    ExchangeShopModel::Rows rowsOf(int tab) const;
    ExchangeShopModel::Rows shownRows() const;
    void observeToken();

    Layout layout_;
    int tab_ = 0;
    std::string wanted_;  // what was searched for; empty: all
    int observed_ = 0;    // the token whose count is followed
    class UITabBar* tabs_ = nullptr;
    class TableView* list_ = nullptr;
    class EditBox* box_ = nullptr;
    class MultiLabel* fact_ = nullptr;
    Node *money_ = nullptr, *searchBtn_ = nullptr, *note_ = nullptr, *earn_ = nullptr, *empty_ = nullptr;
    ExchangeShopModel::Rows rows_;
};
