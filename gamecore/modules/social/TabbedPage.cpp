/*
 * Builds a band of tabs along the top of a given area and, below it, the page of the selected tab.
 * One page exists at a time: the bar's selection handler removes the old page and has the chosen
 * tab build a new one.
 */
#include "gamecore/modules/social/TabbedPage.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

TabbedPage::TabbedPage(Size room, std::vector<UITabBasePanel::Tab> tabs, int first)
    : Node(room), tabs_(std::move(tabs)) {
    UITabBar::Options bar{.off = "",
                          .on = "#social/subtab.png",
                          .btnSize = {108, kBand - 4},
                          .room = room.width - 24,
                          .gap = 4,
                          .end = 12,
                          .fontSize = 19,
                          .defaultSelected = first};
    for (const auto& tab : tabs_) bar.labels.push_back(tab.label);
    const float middle = room.height - kBand / 2;
    addChild(ui::new9Spr("#common/normalBj.png", {room.width - 4, kBand - 2}), {room.width / 2, middle}, 3);
    bar_ = addChild(make<UITabBar>(std::move(bar)), {12, middle}, 4);
    bar_->setAnchorPoint({0, 0.5f});
    bar_->onButtonSelectChanged([this](int index) {
        if (page_) page_->removeSelf();
        const Size own = getContentSize();
        // The bar counts from 1, so index 1 builds tabs_[0]. A page in an area 500 high gets 500 -
        // 38 = 462.
        page_ = addChild(tabs_[size_t(index) - 1].page({own.width, own.height - kBand}));
        page_->setAnchorPoint({0, 0});
    });
}
