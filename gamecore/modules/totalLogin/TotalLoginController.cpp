// 累计登录: gifts for days on which one came.
#include <algorithm>

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/openServerGift/OpenServerGiftEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/totalLogin/TotalLoginEvents.h"
#include "gamecore/modules/totalLogin/TotalLoginModel.h"
#include "gamecore/modules/totalLogin/TotalLoginView.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

TotalLoginModel& model() { return TotalLoginModel::getInstance(); }
void open() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TOTAL_LOGIN_VIEW, kOpen); }
// Below level 70 nothing is sent, so callers needn't check the level themselves.
void ask() {
    if (myRole().attr.level >= TotalLoginModel::kOpenLevel)
        OpenServerGiftController::m_welfare_query_tos(TotalLoginModel::kWelfare);
}

/// After the gifts of the first seven days.
std::vector<TrackerRow> rows() {
    // The row waits until the earlier gifts are known and have no next day left. An empty
    // reward_status means that no answer has come yet.
    const auto& before = OpenServerGiftModel::getInstance();
    const bool isNext = before.isKnown() && !before.getNextDay();
    if (!isNext || myRole().attr.level < TotalLoginModel::kOpenLevel || model().reward_status.empty() ||
        model().isOver())
        return {};
    const auto taken = std::ranges::count(model().reward_status, int(TotalLoginModel::Taken));
    return {{.title = TrackerRows::title("[提醒]", "累计登录奖励", "打开", "累计登录",
                                         TrackerRows::outOf(int(taken), int(model().reward_status.size()))),
             .link = TrackerLink::opening(open),
             .isGift = model().getRewardId() > 0}};
}

}  // namespace

// Days are taken in order: the first one not taken decides. {2, 2, 1, 0} gives day 3, while {2, 2,
// 0, 0} gives 0, as does a list that is all taken or empty.
int TotalLoginModel::getRewardId() const {
    const auto first = std::ranges::find_if(reward_status, [](int status) { return status != Taken; });
    return first == reward_status.end() || *first != Ready ? 0 : int(first - reward_status.begin()) + 1;
}
// Ready days count as well as taken ones, since the search stops at the first day ahead. {2, 2, 1,
// 0} gives 3; without a day ahead the result is the length of the list.
int TotalLoginModel::getRingLevel() const {
    return int(std::ranges::find(reward_status, int(Ahead)) - reward_status.begin());
}
// Also true for an empty list, so whoever needs to tell "finished" from "not yet known" must check
// for that first.
bool TotalLoginModel::isOver() const {
    return std::ranges::all_of(reward_status, [](int status) { return status == Taken; });
}
// Level 0 gets the first ring too, 1510001; level 3 gets 1510003, and anything above 15 stays at
// 1510015.
int TotalLoginModel::ringOf(int level) {
    constexpr int kFirst = 1510001;
    return kFirst + std::clamp(level, 1, 15) - 1;
}

MODULE(totalLogin) {
    constexpr int kReminders = 32;
    PanelManager::opens<TotalLoginView>(EventType::OPEN_CLOSE_TOTAL_LOGIN_VIEW);
    TrackerRows::provide(kReminders, rows);
    renewDaily(ask);
    // Asks when the level is reached, for example from 69 to 70. From 70 to 71 nothing more is
    // asked.
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange& change) {
        if (change.oldValue < TotalLoginModel::kOpenLevel) ask();
    });
    Dispatcher::addEventListener(EventType::TOTAL_LOGIN_INFO_RETURN, [](const std::vector<int32_t>& status) {
        model().setModel(&TotalLoginModel::reward_status, status);
        TrackerRows::changed();
    });
    // The handler gets no new status with this event, so it asks for it; the answer then updates
    // the window and the tracker.
    Dispatcher::addEventListener(EventType::TOTAL_LOGIN_REWARD_RETURN, [] {
        NotifyOnScreen::add("成功领取奖励");
        ask();
    });
}

// Two days taken and the third ready: the ring has level 3 and the button offers day 3.
SHOW_VIEW(TotalLoginView) {
    model().reward_status = {2, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    open();
}
// Shows the end state, with the ring at its full level and nothing left to take.
SHOW_VIEW(TotalLoginDone) {
    model().reward_status = std::vector<int32_t>(15, 2);
    open();
}
