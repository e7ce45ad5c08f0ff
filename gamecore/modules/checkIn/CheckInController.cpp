// 每月签到: a gift for each day of the month.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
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
                                                 return model().isKnown() && !model().hasSignedToday() ? "N" : "";
                                             }});
    model().changed.connect(RewardHall::changed).keep();
    renewDaily([] {
        model().belongTo(DataGlobal().myId);
        ProtoManager::send(m_sign_in_info_tos{});
    });
    ProtoManager::addListenServer([](const m_sign_in_info_toc& m) { model().setData(m.days, m.today_flag); });
    ProtoManager::addListenServer([](const m_sign_in_op_toc& m) {
        NotifyOnScreen::add("签到成功");
        model().setData(m.days, true);
    });
}
