#include "gamecore/modules/social/TabbedPage.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

static constexpr float kBeside = 456;  // the window's own three tabs

TabbedPage::TabbedPage(Size room, std::vector<UITabBasePanel::Tab> tabs, int first)
    : Node(room), tabs_(std::move(tabs)) {
    UITabBar::Options bar{.off = "",
                          .on = "#common/selectedBtn2.png",
                          .btnSize = {72, 44},
                          .room = room.width - kBeside,
                          .gap = 2,
                          .end = 12,
                          .fontSize = 21,
                          .defaultSelected = first};
    for (const auto& tab : tabs_) bar.labels.push_back(tab.label);
    bar_ = addChild(make<UITabBar>(std::move(bar)), {kBeside, room.height + 50}, 4);
    bar_->setAnchorPoint({0, 1});
    bar_->onButtonSelectChanged([this](int index) {
        if (page_) page_->removeSelf();
        page_ = addChild(tabs_[size_t(index) - 1].page(getContentSize()));
        page_->setAnchorPoint({0, 0});
    });
}
