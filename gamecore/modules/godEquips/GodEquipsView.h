/*
 * Declares the window for one kind of goods: selecting a row sets curData_, which buy() turns into
 * a request. The row pointers are borrowed from the config table.
 */
#pragma once
#include "gamecore/modules/godEquips/GodEquipsEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

struct bestGoodsRow;

/// Premium goods of one kind, each with its looks, what it gives and its price.
class GodEquipsView : public BasePanel {
public:
    explicit GodEquipsView(const Showcase& what);
    void onEnter() override;
    void leave();

private:
    void show(int index);
    void buy();

    Layout layout_;
    const Showcase what_;
    std::vector<const bestGoodsRow*> showDatas_;
    const bestGoodsRow* curData_ = nullptr;
    // Type id last asked for; 0 until then, when no arriving goods close the window.
    int curBuyGoods_ = 0;
    class TableView* list_ = nullptr;
    class AttrRow* attributes_[3]{};
    class DigitLabel* power_ = nullptr;
    class PriceTag *old_ = nullptr, *now_ = nullptr;
    Node* nameBack_ = nullptr;
    class Label *name_ = nullptr, *desc_ = nullptr;
    Node *looks_ = nullptr, *powerName_ = nullptr;
    class UIButton* buy_ = nullptr;
};
