/*
 * Declares a panel that keeps its opening request and holds one content page at a time, replaced
 * through show().
 */
#pragma once
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;

/// The mall.
class ShopView : public BasePanel {
public:
    explicit ShopView(const OpenShop& how);

private:
    void show(Owned<Node> page);
    void addSearch();
    void search();

    Layout layout_;
    OpenShop how_;
    Node* page_ = nullptr;
    // Stays null unless the debug search was added.
    EditBox* searched_ = nullptr;
};
