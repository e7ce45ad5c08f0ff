#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;
class TableView;
struct GoodsItemRelease;

/// The player's bag: its cells, or only the equipment or the other things in it.
class BagView : public BasePanel {
public:
    BagView();
    void onEnter() override;
    void onExit() override;

private:
    enum Tab { All = 1, Equipment, Things };
    void onTabChange(int tab);
    void fill();
    void moveGoods(const GoodsItemRelease& dropped);
    void addButtons();

    Layout layout_;
    int tab_ = All;
    TableView* list_ = nullptr;
    class UIButton* exchangeBtn_ = nullptr;
    std::vector<GoodsModel*> sorted_;  // of the tabs after the first
};
