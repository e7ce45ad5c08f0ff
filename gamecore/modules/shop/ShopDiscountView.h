#pragma once
#include <vector>

#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class TableView;

/// The page of the mall with offers that run out.
class ShopDiscountView : public BaseLayer {
public:
    ShopDiscountView();
    void onEnter() override;

private:
    struct Offer {
        const shop2Row* row;
        DisCountInfo info;
    };
    void refresh() override;
    void createPreferentialArea();

    Layout layout_;
    std::vector<Offer> offers_;
    TableView* list_ = nullptr;
};
