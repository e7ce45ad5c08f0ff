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
        bool vertical = false;  // tabs at the left edge; they scroll when there are many, one alone needs no bar
        float width = 124;      // of these
        std::function<bool(int index)> mayChoose;
        std::function<RedMark(int index)> notice;
    };
    UITabBasePanel(Options panel, std::vector<Tab> tabs)
        : UITabBasePanel(std::move(panel), std::move(tabs), TabOptions{}) {}
    UITabBasePanel(Options panel, std::vector<Tab> tabs, TabOptions options);

    /// Others in their place; the chosen one is made anew.
    void setTabs(std::vector<Tab> tabs, int first = 1);
    UITabBar* getTabBar() const { return tabBar_; }  // none without tabs
    Node* getPage() const { return page_; }
    void showIndex(int index) override;

private:
    void show(int index);
    void addBar(UITabBar::Options bar);
    std::vector<Tab> tabs_;
    TabOptions options_;
    Node* column_ = nullptr;  // what holds the bar
    Node* ground_ = nullptr;  // under it, where it stands at the left
    UITabBar* tabBar_ = nullptr;
    Node* page_ = nullptr;
    Rect room_;
};
