#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Toggles.h"

/// A window with a tab for each of its pages. A page is made when its tab is chosen, stands in the lower-left corner of
/// the room below (or beside) the tabs and goes with the next choice:
///     RankView::RankView() : UITabBasePanel({.title = "#ranking/title.png"}, {{"战力", [](Size s) { return
///     make<PowerPage>(s); }},
///                                                                             {"等级", [](Size s) { return
///                                                                             make<LevelPage>(s); }}}) {}
class UITabBasePanel : public BasePanel {
public:
    struct Tab {
        std::string label;
        std::function<Owned<Node>(Size room)> page;
    };
    struct TabOptions {
        int first = 1;
        bool vertical = false;  // tabs at the left edge
        std::function<bool(int index)> mayChoose;
        std::function<RedMark(int index)> notice;
    };
    UITabBasePanel(Options panel, std::vector<Tab> tabs)
        : UITabBasePanel(std::move(panel), std::move(tabs), TabOptions{}) {}
    UITabBasePanel(Options panel, std::vector<Tab> tabs, TabOptions options);

    UITabBar* getTabBar() const { return tabBar_; }
    Node* getPage() const { return page_; }

private:
    void show(int index);
    std::vector<Tab> tabs_;
    UITabBar* tabBar_ = nullptr;
    Node* page_ = nullptr;
    Rect room_;
};
