#pragma once
#include <vector>

#include "gamecore/ui/UITabBasePanel.h"

/// The tabs and pages of a window as a part of another one, as large as there is room.
class TabbedPage : public Node {
public:
    TabbedPage(Size room, std::vector<UITabBasePanel::Tab> tabs, int first);
    void choose(int tab) { bar_->onSetButtonSelected(tab); }

private:
    std::vector<UITabBasePanel::Tab> tabs_;
    UITabBar* bar_ = nullptr;
    Node* page_ = nullptr;
};
