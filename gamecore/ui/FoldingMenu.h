#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/node/ScrollArea.h"

class UIButton;

/// Titles that open into lists of entries, one at a time. An open one is dark wood in gold letters: red is for what is
/// chosen in it.
class FoldingMenu : public ScrollArea {
public:
    struct Options {
        Size viewSize, itemSize;                 // of the titles
        std::vector<std::string> tabList;        // titles
        std::function<int(int tab)> getItemNum;  // how many entries a title has
        std::function<Owned<Node>(int tab, int item)> createItem;
        std::function<void(int tab)> expand, collapse;
        float gap = 3;
    };
    explicit FoldingMenu(Options options);
    void selectTab(int tab);  // opens it, closes the open one
    void closeTab();
    const std::vector<Node*>& getItemList() const { return items_; }  // entries on show
    UIButton* getTabButton(int tab) const { return titles_[size_t(tab) - 1]; }

private:
    void dress(int tab, bool on);
    void stack();
    Options options_;
    std::vector<UIButton*> titles_;
    std::vector<Node*> items_;
    int open_ = 0;
};
