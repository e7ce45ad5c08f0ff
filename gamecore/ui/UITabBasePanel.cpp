#include "gamecore/ui/UITabBasePanel.h"

UITabBasePanel::UITabBasePanel(Options panel, std::vector<Tab> tabs, TabOptions o)
    : BasePanel(std::move(panel)), tabs_(std::move(tabs)) {
    UITabBar::Options bar{
        .vertical = o.vertical, .defaultSelected = o.first, .mayChoose = o.mayChoose, .notice = o.notice};
    for (const Tab& tab : tabs_) bar.labels.push_back(tab.label);
    if (o.vertical) bar.off = "#common/tab_2_1.png", bar.on = "#common/tab_2_2.png", bar.btnSize = {124, 54};
    else bar.room = getInner().width - 12;
    const Size tab = bar.btnSize;
    tabBar_ = addChild(std::make_unique<UITabBar>(std::move(bar)), 4);
    tabBar_->setName("tabs");
    room_ = getInner();
    tabBar_->setAnchorPoint({0, 1});
    tabBar_->setPosition(room_.x + 6, room_.top() - 6);
    if (o.vertical) room_.x += tab.width + 10, room_.width -= tab.width + 10;
    else room_.height -= tab.height + 8;
    tabBar_->onButtonSelectChanged([this](int index) { show(index); });
}

void UITabBasePanel::show(int index) {
    if (page_) page_->removeSelf();
    page_ = addChild(tabs_[size_t(index) - 1].page({room_.width, room_.height}), {room_.x, room_.y});
    if (page_) page_->setAnchorPoint({0, 0});
}
