#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HeroStage;
class Label;
class ProgressBar;

/// The hero among what he wears out of his wardrobe, what all of it gives him, and the ways to its other windows.
class WardrobeView : public BasePanel {
public:
    WardrobeView();
    void onEnter() override;

private:
    void addWays();
    void refresh() override;
    void showHero();

    Layout layout_{"WardrobeView"};
    HeroStage* stage_ = nullptr;
    Label* level_ = nullptr;
    ProgressBar* exp_ = nullptr;
    Node *garments_ = nullptr, *bonus_ = nullptr;
};
