#pragma once
#include "gamecore/modules/wardrobe/FashionTrial.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HeroStage;
class Label;
class MultiLabel;
class TableView;

/// Every garment there is, to be tried on before it is won.
class WardrobePreviewView : public BasePanel {
public:
    WardrobePreviewView();
    void choose(int tab, int index);  // as taps do

private:
    void showTab(int tab);
    void tryOn(int type);
    void turnFor(const p_skin& skin);

    Layout layout_{"WardrobePreviewView"};
    FashionTrial trial_;
    HeroStage* stage_ = nullptr;
    class UITabBar* tabs_ = nullptr;
    TableView* grid_ = nullptr;
    Label* name_ = nullptr;
    MultiLabel* owned_ = nullptr;
    std::vector<int> types_;
    int kind_ = 0, chosen_ = 0, side_ = -1;
};
