// 每月签到: a gift for each day of the month.
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/modules/checkIn/Check_inView.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "proto/checkIn.h"

static CheckInModel& model() { return CheckInModel::getInstance(); }

MODULE(checkIn) {
    RewardHall::provide(RewardHall::SignIn, {.label = "每日签到",
                                             .make = [](Size room) { return make<Check_inView>(room); },
                                             .notice = []() -> RedMark {
                                                 const bool waits =
                                                     !model().hasSignedToday() || model().month.getNextRewardId();
                                                 return model().isKnown() && waits ? "N" : "";
                                             }});
    model().changed.connect(RewardHall::changed).keep();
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
