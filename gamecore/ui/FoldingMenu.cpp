/*
 * Keeps a column of titles and puts the entries of the open one right below it. Opening first
 * closes what was open, then builds the entries, stacks everything anew and calls expand; closing
 * removes the entries, stacks again and calls collapse. Tabs count from 1, and open_ is 0 while
 * none is open.
 */
#include "gamecore/ui/FoldingMenu.h"

#include "gamecore/ui/ui.h"

FoldingMenu::FoldingMenu(Options o) : ScrollArea(o.viewSize), options_(std::move(o)) {
    Node* all = setContent(std::make_unique<Node>());
    for (int i = 1; i <= int(options_.tabList.size()); ++i) {
        titles_.push_back(all->addChild(ui::newCustomButton({"#common/menuBtn1.png", "", ""},
                                                            options_.tabList[size_t(i) - 1], 22, options_.itemSize)));
        titles_.back()->onClick([this, i] { open_ == i ? closeTab() : selectTab(i); });
        Node* arrow = titles_.back()->addChild(ui::newSpr("#common/ydjt.png"), {20, options_.itemSize.height / 2});
        arrow->setName("arrow");
        arrow->setScale(0.5f);
        dress(i, false);
    }
    stack();
    scrollToTop();
}

void FoldingMenu::dress(int tab, bool on) {
    UIButton* title = getTabButton(tab);
    title->getLabel()->setColor(on ? ui::color::gold : ui::color::tabOff);
    title->getChildByName("arrow")->setRotation(on ? 90 : 0);
}

void FoldingMenu::selectTab(int tab) {
    if (tab < 1 || tab > int(titles_.size())) return;
    // Also runs when tab is the open one: its entries are then built afresh, and collapse comes
    // before expand.
    closeTab();
    open_ = tab;
    dress(tab, true);
    const int count = options_.getItemNum ? options_.getItemNum(tab) : 0;
    for (int i = 1; i <= count; ++i)
        if (Node* item = getContent()->addChild(options_.createItem(tab, i))) items_.push_back(item);
    stack();
    if (const auto fn = options_.expand) fn(tab);
}

void FoldingMenu::closeTab() {
    if (!open_) return;
    // open_ and items_ are cleared before stack(), which would otherwise lay out removed entries.
    const int tab = std::exchange(open_, 0);
    dress(tab, false);
    for (Node* item : std::exchange(items_, {})) item->removeSelf();
    stack();
    if (const auto fn = options_.collapse) fn(tab);
}

void FoldingMenu::stack() {
    std::vector<Node*> order;
    for (int i = 0; i < int(titles_.size()); ++i) {
        order.push_back(titles_[size_t(i)]);
        if (i + 1 == open_) order.insert(order.end(), items_.begin(), items_.end());
    }
    float height = 0;
    for (const Node* node : order) height += node->getContentSize().height + options_.gap;
    getContent()->setContentSize({getContentSize().width, height});
    // Heights count from the bottom, so y runs down from the top. Three titles of 45 and five
    // entries of 42 with gap 3 make 144 + 225 = 369: the first title's middle is at 346.5, the
    // first entry's at 300.
    float y = height;
    for (Node* node : order) {
        const Size size = node->getContentSize();
        node->setAnchorPoint({0.5f, 0.5f});
        node->setPosition(getContentSize().width / 2, y - size.height / 2);
        y -= size.height + options_.gap;
    }
    contentChanged();
    setScrollEnabled(height > getContentSize().height);
}
