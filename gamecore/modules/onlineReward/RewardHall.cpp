/*
 * Holds the pages in one shared Hall, where features put them and the hall's view and the main
 * screen's buttons read them. Whether a page is there is asked anew each time.
 */
#include "gamecore/modules/onlineReward/RewardHall.h"

#include <algorithm>
#include <map>

#include "engine/base/Singleton.h"
#include "gamecore/modules/mainUI/HudEntries.h"

namespace {
struct Hall {
    // Sorted by place, which gives the tabs their order.
    std::map<int, RewardHall::Page> pages;
    Signal<> changed;
};
Hall& hall() { return singleton<Hall>(); }
}  // namespace

void RewardHall::provide(int place, Page page) { hall().pages[place] = std::move(page); }
// Ask for provided places: operator[] adds an empty page for an unknown number, and places() would
// list it.
const RewardHall::Page& RewardHall::page(int place) { return hall().pages[place]; }
Signal<>& RewardHall::onChanged() { return hall().changed; }

std::vector<int> RewardHall::places() {
    std::vector<int> there;
    for (const auto& [place, page] : hall().pages)
        if (!page.isThere || page.isThere()) there.push_back(place);
    return there;
}
RedMark RewardHall::notice() {
    return std::ranges::any_of(places(), [](int place) { return page(place).notice && page(place).notice().shown; });
}
void RewardHall::changed() {
    hall().changed();
    for (const char* key : {"rewardsquare2", "rewardsquare"}) HudEntries::noticeChanged(key);
}
