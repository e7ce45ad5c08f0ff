#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class CheckBoxButton;
class EditBox;
class Label;

/// What the time away brings at this level, which gear is picked up, and what waits already. A page of 900 × 502.
class OffLineExpView : public BaseLayer {
public:
    /// Elsewhere than in the window of its own the words say that it is about being away.
    explicit OffLineExpView(bool saysOffline = true);
    void onEnter() override;

private:
    void addSetting(int line);
    void setThreshold(int line);
    void refresh() override;

    Layout layout_;
    const std::string away_;
    CheckBoxButton* ticks_[2] = {};
    EditBox* boxes_[2] = {};
    Label *time_, *exp_, *gear_;
};

class Guaji24View : public BasePanel {
public:
    Guaji24View();
};
