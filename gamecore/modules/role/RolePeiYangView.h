#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class DigitLabel;
class Label;
class MaterialItem;
class SoulBall;
class UIButton;

/// Soul training: runs that raise or lower four attributes; the player keeps a result by saving it.
class RolePeiYangView : public BaseLayer {
public:
    explicit RolePeiYangView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    void addOffers();
    void fleshUI();
    void showSaved();
    void showButtons(bool isResting);
    void select(int count);
    void train();

    Layout layout_{"RolePeiYangView"};
    std::vector<SoulBall*> balls_;
    DigitLabel* power_ = nullptr;
    MaterialItem* material_ = nullptr;
    Label* times_ = nullptr;
    Node* success_ = nullptr;
    UIButton *train_ = nullptr, *save_ = nullptr, *packs_ = nullptr;
    int selectNum_ = 1;
    Scope resting_;  // a moment after saving
};
