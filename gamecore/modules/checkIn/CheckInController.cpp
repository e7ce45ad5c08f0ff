// 每月签到: a gift for each day of the month.
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/modules/checkIn/Check_inView.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/checkIn.h"

static CheckInModel& model() { return CheckInModel::getInstance(); }
static bool waits() { return model().isKnown() && (!model().hasSignedToday() || model().month.getNextRewardId()); }

/// Whoever has not been in the hall today.
static std::vector<TrackerRow> rows() {
    constexpr int kFromLevel = 10;  // the story begins first
    if (myRole().attr.level < kFromLevel || !waits()) return {};
    return {{.title = TrackerRows::title("[奖励]", "每日签到", "领取", "签到礼包"),
             .link = TrackerLink::opening([] {
                 Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW,
                                           OpenOnlineReward{{.index = RewardHall::SignIn}});
             }),
             .isGift = true}};
}

MODULE(checkIn) {
    RewardHall::provide(RewardHall::SignIn, {.label = "每日签到",
                                             .make = [](Size room) { return make<Check_inView>(room); },
                                             .notice = []() -> RedMark { return waits() ? "N" : ""; }});
    model().changed.connect(RewardHall::changed).keep();
    constexpr int kGifts = 34;  // below the other reminders
    TrackerRows::provide(kGifts, rows);
    model().changed.connect(TrackerRows::changed).keep();
    renewDaily([] {
        model().belongTo(DataGlobal().myId);
        ProtoManager::send(m_sign_in_info_tos{});
    });
    ProtoManager::addListenServer([](const m_sign_in_info_toc& m) {
        model().month = {m.checks, m.reward_id};
        model().setData(m.days, m.today_flag);
    });
    ProtoManager::addListenServer([](const m_sign_in_op_toc& m) {
        NotifyOnScreen::add("签到成功");
        model().month.checks.push_back(GameUtil::localTime(GameGlobal().serverTime).tm_mday);
        model().setData(m.days, true);
    });
    ProtoManager::addListenServer([](const m_sign_in_reward_toc& m) {
        NotifyOnScreen::add("领取成功！");
        model().month.reward_id = m.reward_id;
        model().changed();
    });
}
