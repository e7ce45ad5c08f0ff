#include "gamecore/ui/UITabBasePanel.h"

#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

// red dots reach beyond the corners of tabs; less than the gap, or a slice of one more is seen
static constexpr float kDot = 8;

UITabBasePanel::UITabBasePanel(Options panel, std::vector<Tab> tabs, TabOptions o)
    : BasePanel(std::move(panel)), options_(std::move(o)) {
    setTabs(std::move(tabs), options_.first);
}

void UITabBasePanel::setTabs(std::vector<Tab> tabs, int first) {
    for (Node* part : {std::exchange(column_, nullptr), std::exchange(ground_, nullptr), std::exchange(page_, nullptr)})
        if (part) part->removeSelf();
    tabBar_ = nullptr;
    tabs_ = std::move(tabs);
    room_ = getInner();
    if (tabs_.empty()) return;
    UITabBar::Options bar{.vertical = options_.vertical,
                          .defaultSelected = first,
                          .mayChoose = options_.mayChoose,
                          .notice = options_.notice};
    for (const Tab& tab : tabs_) bar.labels.push_back(tab.label);
    addBar(std::move(bar));
    tabBar_->onButtonSelectChanged([this](int index) { show(index); });
}

void UITabBasePanel::addBar(UITabBar::Options bar) {
    constexpr float kRim = 6;
    const float high = room_.height - 2 * kRim;
    if (options_.vertical) {
        bar.off = "#common/tab_2_1.png", bar.on = "#common/tab_2_2.png", bar.btnSize = {options_.width, 54};
        if (float(bar.labels.size()) * (bar.btnSize.height + bar.gap) > high)
            bar.gap = ui::gapOfWholeRows(high - kDot, bar.btnSize.height, bar.gap);
    } else bar.room = getInner().width - 12;
    const Size tab = bar.btnSize;
    const float step = tab.height + bar.gap;
    auto made = std::make_unique<UITabBar>(std::move(bar));
    tabBar_ = made.get();
    tabBar_->setName("tabs");
    const Size size = tabBar_->getContentSize();
    if (options_.vertical && size.height > high) {
        auto area = std::make_unique<ScrollArea>(Size{size.width + kDot, high});
        auto content = std::make_unique<Node>(Size{size.width + kDot, size.height + kDot});
        content->addChild(std::move(made));
        area->setContent(std::move(content));
        area->setPieces(tab.height, step - tab.height);
        area->setPageStep({0, step});
        column_ = addChild(std::move(area), {room_.x + kRim, room_.y + kRim}, 4);
    } else {
        tabBar_->setAnchorPoint({0, 1});
        column_ = addChild(std::move(made), {room_.x + kRim, room_.top() - kRim}, 4);
    }
    if (!options_.vertical) room_.height -= tab.height + 8;
    else if (tabs_.size() == 1) column_->setVisible(false);
    else {
        const float wide = tab.width + 10;
        ground_ = addChild(ui::newPage({wide, room_.height}), {room_.x + wide / 2, room_.y + room_.height / 2}, -2);
        room_.x += wide, room_.width -= wide;
    }
}

void UITabBasePanel::showIndex(int index) {
    if (tabBar_) tabBar_->onSetButtonSelected(index);
}
void UITabBasePanel::show(int index) {
    if (auto* area = dynamic_cast<ScrollArea*>(column_)) {
        const Rect tab = tabBar_->getButtonAtIndex(index)->getBoxInParent();
        const float view = area->getContentSize().height, from = -area->getContentOffset().y;
        if (tab.y < from) area->setContentOffset({0, -tab.y});
        else if (tab.top() > from + view) area->setContentOffset({0, view - tab.top() - kDot});
    }
    if (page_) page_->removeSelf();
    page_ = addChild(tabs_[size_t(index) - 1].page({room_.width, room_.height}), {room_.x, room_.y});
    if (page_) page_->setAnchorPoint({0, 0});
}
