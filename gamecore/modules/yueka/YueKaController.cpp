// 月卡: a month's membership.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/yueka/YueKaEvents.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/modules/yueka/YueKaView.h"

static YueKaModel& model() { return YueKaModel::getInstance(); }

/// Once for a login.
static void remind() {
    // The wait gives the answer to m_vip_info_tos time to arrive, since endsSoon reads what that
    // answer stored. Without a card it is false and nothing is said.
    constexpr float kAfterEntering = 8;
    TimerManager::addTimeOut(
        [](float) {
            if (model().endsSoon()) NotifyOnScreen::add("月卡即将到期,可重新购买！");
        },
        kAfterEntering);
}

MODULE(yueka) {
    ProtoManager::addListenServer([](const m_vip_info_toc& m) { model().updateYueKaInfo(m); });
    ProtoManager::addListenServer(
        [](const m_vip_buy_toc& m) {
            // Marked before the error code is looked at, so a refusal ends the waiting as well as
            // a success does. YueKaView sends its purchase through this same object.
            askOnceOf<YueKaView>().answered();
            if (Helper::errorHandler(m.err_code, m.reason)) Dispatcher::dispatchEvent(EventType::SUCCESS_BUY_YUE_KA);
        },
        ProtoManager::Refusals::Heard);
    // The entry glows while no card is held. The flag is read at each call, so it follows both a
    // purchase and an expiry.
    HudEntries::provide("yueka", {.glows = [] { return !DataGlobal().month_vip; },
                                  .open =
                                      [] {
                                          Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_VIEW,
                                                                    OpenClose{.index = RechargePage::MonthCard});
                                      }});
    // dungeons, bags and bosses grant by it from the first moment on
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        ProtoManager::send(m_vip_info_tos{});
        remind();
    });
    // The end of a card is found by polling: each tick compares the server's time with it, and
    // changes nothing until it is reached.
    TimerManager::addTimer(
        "yueka", [](float) { model().endInTime(); }, 1);
}
