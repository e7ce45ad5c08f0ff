/*
 * Makes a tab of each page that is there when the hall opens and turns places into tab numbers.
 * The list of places stays fixed while the view lives, so later changes reach the marks on the
 * tabs but add or remove none.
 */
#include "gamecore/modules/onlineReward/RewardHallView.h"

#include <algorithm>

#include "gamecore/ui/Toggles.h"

static std::vector<UITabBasePanel::Tab> tabsOf(const std::vector<int>& places) {
    std::vector<UITabBasePanel::Tab> tabs;
    for (const int place : places) tabs.push_back({RewardHall::page(place).label, RewardHall::page(place).make});
    return tabs;
}
/// Who is sent to a page that is not there sees the first one. Announcements call one of them by another number.
static int tabOf(const std::vector<int>& places, int place) {
    constexpr int kAnnounced = 7;
    const auto it = std::ranges::find(places, place == kAnnounced ? int(RewardHall::Welfare) : place);
    return it == places.end() ? 1 : int(it - places.begin()) + 1;
}

RewardHallView::RewardHallView(std::vector<int> places, int first)
    : UITabBasePanel({.title = "奖 励 大 厅"}, tabsOf(places),
                     {.first = tabOf(places, first),
                      .vertical = true,
                      .notice = [places](int tab) -> RedMark {
                          // The lambda holds its own copy of places, because the base class is
                          // built before places_ is.
                          const auto& notice = RewardHall::page(places[size_t(tab) - 1]).notice;
                          return notice ? notice() : RedMark();
                      }}),
      places_(places) {}

void RewardHallView::onEnter() {
    UITabBasePanel::onEnter();
    RewardHall::onChanged().connect(scope, [this] { getTabBar()->flushView(); });
}
void RewardHallView::showIndex(int place) { getTabBar()->onSetButtonSelected(tabOf(places_, place)); }
