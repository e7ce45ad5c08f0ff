#pragma once
#include <string>
#include <vector>

#include "gameconfig/shop2.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;

/// A page of the mall: offers in a grid; a tap on one opens the dialog to buy it.
class ShopContentView : public BaseLayer {
public:
    static constexpr Size kSize{754, 438};
    /// What a shop sells; an arrow points at the item `guide`.
    ShopContentView(int shopId, Money money, int guide);
    ShopContentView(std::vector<shop2Row> found, Money money);
    void onEnter() override;

private:
    void createTableview();
    void leaveOutTakenGifts();
    void itemClickedHandler(int index);

    std::vector<shop2Row> entries_;
    Money money_;
    int guide_ = 0;
    bool isGifts_ = false;
    Node* list_ = nullptr;
};

/// "开服第5天开售" in its three parts, the middle one to be marked; empty when it is on sale already.
std::vector<std::string> getLimitStrs(std::string_view timeLimit);
