#include "gamecore/events/EventWindow.h"

#include <algorithm>

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/events/EventHead.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/ui.h"

EventWindow::EventWindow(Options options)
    : UITabBasePanel({.title = options.title}, {},
                     {.vertical = true,
                      .width = 140,
                      .notice =
                          [this](int index) {
                              const EventTab* tab = tabOf(index);
                              return tab && isReady(*tab);
                          }}),
      options_(std::move(options)) {
    renewTabs();
}

void EventWindow::onEnter() {
    UITabBasePanel::onEnter();
    options_.event.dots.connect(scope, [this] {
        if (getTabBar()) getTabBar()->flushView();
    });
    options_.event.tabs.connect(scope, [this] { renewTabs(); });
    Dispatcher::addEventListener(scope, EventType::NEW_DAY, [this] { renewTabs(); });
    if (!options_.takesTurns) return;
    std::vector<Ref<StackedWindow>> others;
    PanelManager::eachView([&](StackedWindow& window) {
        const auto* other = dynamic_cast<EventWindow*>(&window);
        if (other && other != this && other->options_.takesTurns) others.emplace_back(&window);
    });
    for (const auto& other : others)
        if (other) other->onCloseClickedHandler();
}

void EventWindow::showIndex(int type) {
    const int place = type >= 0 ? placeOf(type) : tabOf(-type) ? -type : 0;
    if (!place) wanted_ = type;
    if (place && place != getTabBar()->getSelectedIndex()) getTabBar()->onSetButtonSelected(place);
}
int EventWindow::getType() const {
    const EventTab* tab = getTabBar() ? tabOf(getTabBar()->getSelectedIndex()) : nullptr;
    return tab ? tab->type : 0;
}

void EventWindow::renewTabs() {
    const int before = getType();
    const bool hadTabs = !tabs_.empty();
    tabs_ = options_.tabs();
    if (nothing_) std::exchange(nothing_, nullptr)->removeSelf();
    constexpr Size kFull{940, 580}, kNothing{560, 400};  // a large frame would promise more than a sentence
    fitTo(tabs_.empty() ? kNothing : kFull);
    ui::layGround(*this, "grounds/events.jpg");
    const int place = placeOf(before);
    setTabs(makeTabs(), std::max(1, place));
    if (const int wanted = tabs_.empty() ? 0 : std::exchange(wanted_, 0)) showIndex(wanted);
    if (!tabs_.empty()) return;
    if (hadTabs) options_.nothing = "活动已结束";
    const Rect room = getInner();
    nothing_ = addChild(ui::newPage({room.width, room.height}), room.center());
    nothing_->addChild(ui::newNothing(options_.nothing, "#nothing/door.png"),
                       Vec2{room.width / 2, room.height / 2 + 4});
    nothing_->addChild(ui::newBlueButton("活动大厅"), Vec2{room.width / 2, 46})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{kOpen});
    });
}

std::vector<UITabBasePanel::Tab> EventWindow::makeTabs() {
    std::vector<Tab> tabs;
    for (const EventTab& tab : tabs_)
        tabs.push_back({tab.title, [this, tab](Size room) { return makePage(tab, room); }});
    return tabs;
}

Owned<Node> EventWindow::makePage(const EventTab& tab, Size room) {
    constexpr float kAir = 12;
    auto all = ui::newNode(room);
    all->addChild(ui::newPage(room), Vec2{room.width / 2, room.height / 2});
    Size free{room.width - 2 * kAir, room.height - kAir};
    if (!tab.isBare) {
        EventTab own = tab;
        if (own.banner.empty()) own.banner = tab.page.banner;
        auto head = make<EventHead>(options_.event, own, free.width);
        const float high = head->getContentSize().height;
        all->addChild(std::move(head), Vec2{kAir, room.height - high - kAir / 2});
        free.height -= high + kAir / 2;
    }
    if (tab.page) all->addChild(tab.page({options_.event, tab.type, free}), Vec2{kAir, kAir});
    return all;
}

const EventTab* EventWindow::tabOf(int index) const {
    return index >= 1 && index <= int(tabs_.size()) ? &tabs_[size_t(index) - 1] : nullptr;
}
int EventWindow::placeOf(int type) const {
    const auto it = std::ranges::find_if(
        tabs_, [type](const EventTab& tab) { return tab.type == type || std::ranges::count(tab.also, type); });
    return it == tabs_.end() ? 0 : int(it - tabs_.begin()) + 1;
}
bool EventWindow::isReady(const EventTab& tab) const {
    return options_.event.isReady(tab.type) ||
           std::ranges::any_of(tab.also, [this](int type) { return options_.event.isReady(type); });
}
