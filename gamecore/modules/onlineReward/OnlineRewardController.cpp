// 奖励大厅, 在线奖励: gifts for minutes played.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/onlineReward/OnlineLibaoView.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/OnlineRewardModel.h"
#include "gamecore/modules/onlineReward/OnlineRewardView.h"
#include "gamecore/modules/onlineReward/RewardHallView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

// the two forms of the hall
constexpr Event<OpenClose> kHall{"OPEN_CLOSE_REWARD_HALL"}, kSevenDays{"OPEN_CLOSE_SEVEN_DAY_GIFTS"};

// Values of op_type in the request and in the reply. The model has a kList of its own for its
// timer, and the two must stay equal.
enum Operation { kList = 1, kClaim };
OnlineRewardModel& gifts() { return OnlineRewardModel::getInstance(); }

// Asked before the hall opens. It refuses with a notice when no page is there at that moment,
// since a hall without tabs would have nothing to show.
bool hasPages(const OpenClose&) {
    if (RewardHall::places().empty()) NotifyOnScreen::add("系统尚未开放");
    return !RewardHall::places().empty();
}

// Opening goes to one of the two forms, by showSevenDayLogin. Closing goes to both, because
// whoever closes need not know which form is open.
void openClose(const OpenOnlineReward& what) {
    if (what.close || what.showSevenDayLogin) Dispatcher::dispatchEvent(kSevenDays, what);
    if (what.close || !what.showSevenDayLogin) Dispatcher::dispatchEvent(kHall, what);
}

// The row in the tracker, or none. At level 59 with nothing to take there is none; at 59 with a
// gift ready, or from 60 on, it shows for example 3 of 8 taken. With 8 of 8 it goes away, as it
// does for an empty table, where 0 of 0 counts as done.
std::vector<TrackerRow> rows() {
    constexpr int kFromLevel = 60;  // before, he only reads of it while one waits for him
    const int all = int(gifts().getOnlineRewardList().size()), taken = gifts().getAlreadyGetCnt();
    const bool waits = gifts().isHaveReward();
    // Until the server has answered, the count of taken gifts is 0 and would be shown as if it
    // were true, hence isKnown.
    if ((myRole().attr.level < kFromLevel && !waits) || !gifts().isKnown() || taken >= all) return {};
    return {{.title = TrackerRows::title("[提醒]", "在线礼包", "打开", "在线礼包", TrackerRows::outOf(taken, all)),
             .link = TrackerLink::opening([] {
                 Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW,
                                           OpenOnlineReward{{.index = RewardHall::Online}});
             }),
             .isGift = waits}};
}

}  // namespace

// Whoever wants the hall sends OPEN_CLOSE_ONLINEREWARD_VIEW; openClose turns that into the event
// of one form, and PanelManager opens the panel bound to it.
MODULE(onlineReward) {
    PanelManager::opens<RewardHallView>(kHall, {.may = hasPages});
    PanelManager::opens<OnlineRewardView>(kSevenDays);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, openClose);
    const auto isOpen = [] { return !RewardHall::places().empty(); };
    HudEntries::provide("rewardsquare", {.isOpen = isOpen});  // its dot is that of all that it leads to
    HudEntries::provide("rewardsquare2", {.notice = RewardHall::notice, .isOpen = isOpen});
    RewardHall::provide(RewardHall::Online, {.label = "在线礼包",
                                             .make = [](Size room) { return make<OnlineLibaoView>(room); },
                                             .notice = []() -> RedMark { return gifts().isHaveReward() ? "N" : ""; }});
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, RewardHall::changed);  // some gifts wait for a level
    constexpr int kReminders = 31;                                                     // below the first seven days
    TrackerRows::provide(kReminders, rows);
    // The model signals after each answer and after forget, so the dots and the tracker row are
    // worked out again from what it holds then.
    gifts().online_reward.connect(RewardHall::changed).keep();
    gifts().online_reward.connect(TrackerRows::changed).keep();
    renewDaily([] { ProtoManager::send(m_online_reward_tos{.op_type = kList}); });
    ProtoManager::addListenServer([](const m_online_reward_toc& m) {
        // Whatever is not the answer to a claim is taken as a list. The answer to a claim is not
        // stored, so the list is asked for once more to learn the new states.
        if (m.op_type != kClaim) return gifts().updateOnlineRewardData(m);
        NotifyOnScreen::add("成功领取在线奖励");
        ProtoManager::send(m_online_reward_tos{.op_type = kList});
    });
    Links::provide("SEVENDAY", [](const Links::Values&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays());
    });
}
