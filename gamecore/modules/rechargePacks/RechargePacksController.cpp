#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Links.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"

namespace {

RechargePacksModel& model() { return RechargePacksModel::getInstance(); }

/// Who boasts of such a gift leads to it, while it is still to be had.
void provide(int link, RechargePacksModel::Type type, const char* taken) {
    Links::provide(Links::Chat, link, [type, taken](const Links::Values&) {
        if (!model().getRechargeData(type)) return NotifyOnScreen::add(taken);
        if (!Dispatcher::openByName("OPEN_SOME_FIRST_RECHARGE_VIEW")) NotifyOnScreen::add("系统尚未开放");
    });
}

}  // namespace

MODULE(rechargePacks) {
    constexpr float kAfterEntering = 3.5f;
    ProtoManager::addListenServer([](const m_pay_rebate_info_toc& m) {
        model().records[m.pay_type] = m;
        model().modelChanged(&RechargePacksModel::records);
    });
    ProtoManager::addListenServer([](const m_pay_rebate_fetch_toc& m) {
        model().records.erase(m.pay_type);
        model().modelChanged(&RechargePacksModel::records);
    });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        TimerManager::addTimeOut(
            [](float) { ProtoManager::send(m_pay_rebate_info_tos{.pay_type = RechargePacksModel::Second}); },
            kAfterEntering);
    });
    Dispatcher::addEventListener(EventType::NEW_DAY, [] {
        constexpr size_t kDays = 3;  // a part of the first gift on each
        const auto* first = model().getRechargeData(RechargePacksModel::First);
        if (first && !first->fetch_lst.empty() && first->fetch_lst.size() < kDays)
            ProtoManager::send(m_pay_rebate_info_tos{.pay_type = RechargePacksModel::First});
    });
    provide(46, RechargePacksModel::First, "已领取过首充奖励！");
    provide(208, RechargePacksModel::Second, "已领取过连充奖励！");
}
