/*
 * The panel keeps pointers to the parts that refresh() rewrites; buy() takes a card's index,
 * counted from 1.
 */
#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;
class MultiLabel;
class TableView;

/// What the guild sells for contribution.
class FamilyShopView : public BasePanel {
public:
    FamilyShopView();
    void onEnter() override;

private:
    void refresh() override;
    void buy(int index);
    MultiLabel* have_;
    TableView* list_;
    Node* none_;
};
