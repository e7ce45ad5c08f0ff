#pragma once
#include <vector>

#include "gamecore/ui/UITabBasePanel.h"

/// The tabs and pages of a window as a part of another one; its tabs stand in a band of their own, quieter than those of
/// the window.
class TabbedPage : public Node {
public:
    static constexpr float kBand = 38;  // how much higher the window around it has to be
    TabbedPage(Size room, std::vector<UITabBasePanel::Tab> tabs, int first);
    void choose(int tab) { bar_->onSetButtonSelected(tab); }
    int chosen() const { return bar_->getSelectedIndex(); }

private:
    std::vector<UITabBasePanel::Tab> tabs_;
    UITabBar* bar_ = nullptr;
    Node* page_ = nullptr;
};
