#pragma once
#include <vector>

#include "gamecore/modules/stall/StallSearch.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class FoldingMenu;
class Label;
class Sprite;
class TableView;

/// What everybody sells: by category or by name, filtered, page by page.
class StallOfOthersView : public BaseLayer {
public:
    StallOfOthersView(Size room, int wantedItem);
    void onEnter() override;
    void onExit() override;

private:
    void addMenu();
    void addTools();
    void addOffers();
    void revealEntries();
    void choose(int category, int entry);
    void searchKeyword();
    void keywordTyped();
    void sortByPrice();
    void turnPage(int by);
    void showPage();
    void showNumber(int page);
    void openFilters();

    Layout layout_;
    int wantedItem_;
    StallSearch search_;
    std::vector<p_stall_goods> goods_;
    int page_ = 1, pages_ = 1;
    bool isPriceOrder_ = false;  // was asked for; until then what ends last comes first
    FoldingMenu* menu_ = nullptr;
    EditBox* keyword_ = nullptr;
    TableView* list_ = nullptr;
    Node* empty_ = nullptr;
    Label* number_ = nullptr;
    Sprite* arrows_[2] = {};
    class UIButton* turns_[2] = {};  // to the page before, to the next
    Ref<Node> filters_;
};
