#include "gamecore/modules/social/TabbedPage.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

static constexpr Size kPage{900, 448};  // of a full window
static constexpr float kTabs = 54;

TabbedPage::TabbedPage(Size room, std::vector<UITabBasePanel::Tab> tabs, int first)
    : Node(room), tabs_(std::move(tabs)) {
    const Size whole{kPage.width, kPage.height + kTabs};
    canvas_ = addChild(ui::newNode(whole), getBox().center());
    canvas_->setAnchorPoint({0.5f, 0.5f});
    canvas_->setScale(std::min(room.width / whole.width, room.height / whole.height));
    UITabBar::Options bar{.defaultSelected = first};
    for (const auto& tab : tabs_) bar.labels.push_back(tab.label);
    bar_ = canvas_->addChild(make<UITabBar>(std::move(bar)), {6, whole.height - 6}, 4);
    bar_->setAnchorPoint({0, 1});
    bar_->onButtonSelectChanged([this](int index) {
        if (page_) page_->removeSelf();
        page_ = canvas_->addChild(tabs_[size_t(index) - 1].page(kPage));
        page_->setAnchorPoint({0, 0});
    });
}
