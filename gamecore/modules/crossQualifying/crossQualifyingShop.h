#pragma once
#include "gamecore/ui/BasePanel.h"

class TableView;
struct m_shop_items_toc;

/// What the shop of the player's tier has for less, a few of each a day.
class crossQualifyingShop : public BasePanel {
public:
    crossQualifyingShop();
    void onEnter() override;
    void stocked(const m_shop_items_toc& m);

private:
    void buy(int goodsId);
    struct Offer {
        int id, count;  // row of `shop2`, how often he may still buy it
    };
    const int shopId_;
    std::vector<Offer> offers_;
    TableView* list_;
};
