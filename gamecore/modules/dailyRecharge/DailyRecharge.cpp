// 每日累充: what a day's recharges pay back, with other rewards on each weekday.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dailyRecharge/DailyRechargeEvents.h"
#include "gamecore/modules/dailyRecharge/DailyTiersPage.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/dailyrecharge.h"

using namespace EventType;

namespace {

constexpr int kToday = 1;

// One record serves the whole event, so the type is ignored in both requests.
struct DailyRecharge : EventModel {
    void ask(int) override { ProtoManager::send(m_activity_recharge_info_tos{}); }
    void claim(int, int id) override { ProtoManager::send(m_activity_recharge_fetch_tos{.id = id}); }
    // Asking at login lets the answer offer the window by itself when a reward waits, without the
    // player opening it first.
    std::vector<int> asksAtLogin() const override { return {kToday}; }
};
DailyRecharge& event() { return singleton<DailyRecharge>(); }

std::vector<EventTab> tabs() {
    return {{.type = kToday, .title = "今日累充", .page = EventPage::of<DailyTiersPage>(), .isBare = true}};
}
struct DailyRechargeView : EventWindow {
    DailyRechargeView() : EventWindow({.title = "每日累充", .event = event(), .tabs = tabs}) { openClassName = "mrlc"; }
};

// An empty list must not count as taken: all_of is true for an empty range, and the window would
// be refused before the first answer had come.
bool isAllTaken() {
    const auto& goals = event().get(kToday).goals;
    return !goals.empty() && std::ranges::all_of(goals, [](const Goal& goal) { return goal.state == Goal::Taken; });
}
// Gives one reason at most. If all is taken, that is said even on a cross-server map, and a null
// reason lets the window open.
bool mayOpen(const OpenClose&) {
    const char* why = isAllTaken()                   ? "你已领取完今日全部充值奖励，请明日再来！"
                      : DataGlobal().is_cross_server ? "跨服地图中不能打开每日累充"
                                                     : nullptr;
    if (why) NotifyOnScreen::add(why);
    return !why;
}

// Stores the answer first, because isAllTaken and isReady below read the stored record and not the
// message.
void told(const m_activity_recharge_info_toc& m) {
    EventRecord record{.total = m.daily_pay};
    // Ids and states come as two parallel lists, and the shorter one sets the end: three ids with
    // two states make two goals. State 1 is ready, 2 is taken, and other values count as not yet
    // reached.
    for (size_t i = 0; i < std::min(m.ids.size(), m.status.size()); ++i)
        record.goals.push_back({.id = m.ids[i],
                                .state = m.status[i] == 1   ? Goal::Ready
                                         : m.status[i] == 2 ? Goal::Taken
                                                            : Goal::Ahead,
                                .progress = m.daily_pay});
    event().told(kToday, std::move(record));
    // Once the last reward is taken, a window still open is closed, and the offer below is
    // skipped.
    if (isAllTaken()) return Dispatcher::dispatchEvent(OPEN_CLOSE_DAILY_RECHARGE_VIEW, kClose);
    // The condition is handed over as a function, so it can be judged again at a later moment,
    // when the reward may be claimed already or the player may be on a cross-server map.
    if (event().isReady(kToday))
        Unasked::window(
            "dailyrecharge", [] { Dispatcher::dispatchEvent(OPEN_CLOSE_DAILY_RECHARGE_VIEW, kOpen); },
            [] { return event().isReady(kToday) && !DataGlobal().is_cross_server; });
}

}  // namespace

// Not simply the opposite of isAllTaken: as long as the list is empty, both are false.
bool hasDailyTiersLeft() { return !event().get(kToday).goals.empty() && !isAllTaken(); }

MODULE(dailyRecharge) {
    event().start("dailyrecharge");
    PanelManager::opens<DailyRechargeView>(OPEN_CLOSE_DAILY_RECHARGE_VIEW, {.may = mayOpen});
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer([](const m_activity_recharge_fetch_toc&) {
        NotifyOnScreen::add("领取成功");
        event().claimed(kToday);
    });
}

SHOW_VIEW(DailyRechargeView) {
    m_activity_recharge_info_toc sample{.daily_pay = 20000};
    for (const Goal& tier : DailyTiersPage::tiersOfToday()) {
        sample.ids.push_back(tier.id);
        // The id was added just before, so the size is 1 for the first tier. Of the tiers within
        // 20000 the first is thus shown as taken and the later ones as ready, while those above it
        // are still ahead.
        sample.status.push_back(tier.target > 20000 ? 0 : sample.ids.size() > 1 ? 1 : 2);
    }
    told(sample);
    Dispatcher::dispatchEvent(OPEN_CLOSE_DAILY_RECHARGE_VIEW, kOpen);
}
