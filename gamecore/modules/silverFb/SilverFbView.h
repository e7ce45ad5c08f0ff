#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;
class UIButton;

/// The way into the field of crystals, and into two places where the artifact's materials are fought for.
class SilverFbView : public BasePanel {
public:
    explicit SilverFbView(const OpenClose& how);  // index: which of the three, from 1
    void onEnter() override;
    void showIndex(int) override {}  // an open window stays as it is

private:
    void showLeft();
    int map_;
    bool isReady_;  // but for the entries left
    Label* left_;
    UIButton* enter_;
};
