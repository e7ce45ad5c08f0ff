#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HeroStage;
class TableView;
class UITabBar;

/// All garments of a kind, how often each was activated, and which one is worn. After the use of a stone it opens at its
/// garment.
class WardrobeDetailView : public BasePanel {
public:
    explicit WardrobeDetailView(const ItemWindow& how);
    void onEnter() override;
    void showIndex(int index) override;
    /// The garment of this stone comes first.
    void showStone(int stone);

private:
    void refresh() override;
    void showHero();
    void choose(int index);

    Layout layout_{"WardrobeDetailView"};
    HeroStage* stage_ = nullptr;
    UITabBar* tabs_ = nullptr;
    TableView* list_ = nullptr;
    std::vector<int> types_;
    int tab_ = 1, first_ = 0;
};
