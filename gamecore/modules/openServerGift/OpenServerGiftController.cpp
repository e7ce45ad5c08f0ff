// 七天登录, 激情开服: the first days of a server.
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

// Both rewards travel in the same messages; welfare_type tells them apart.
constexpr int kSevenDays = OpenServerGiftModel::kSevenDays, kFifteenDays = 9;
OpenServerGiftModel& model() { return OpenServerGiftModel::getInstance(); }

void askSevenDays() { OpenServerGiftController::m_welfare_query_tos(kSevenDays); }

void welfare_query(const m_welfare_query_toc& m) {
    // Passed on as an event and not stored here; the model of this module holds the seven days
    // alone.
    if (m.welfare_type == kFifteenDays) Dispatcher::dispatchEvent(EventType::TOTAL_LOGIN_INFO_RETURN, m.reward_status);
    if (m.welfare_type != kSevenDays) return;
    // Stored before the two calls below, as the tracker row is built from the model and would
    // otherwise show the old count.
    model().set7DayServerData(m);
    TrackerRows::changed();
    Dispatcher::dispatchEvent(EventType::FLESH_SYSTEM_NOTICE);
}

void welfare_fetch(const m_welfare_fetch_toc& m) {
    if (m.welfare_type == kFifteenDays) Dispatcher::dispatchEvent(EventType::TOTAL_LOGIN_REWARD_RETURN);
    if (m.welfare_type != kSevenDays) return;
    NotifyOnScreen::add("成功领取奖励");
    // The answer to a claim does not touch the model. Asking again brings a fresh status through
    // welfare_query, which then renews the tracker row and the notice.
    askSevenDays();
}

// Builds the reminder for the tracker, or nothing. With three days taken the title ends in "3/7".
std::vector<TrackerRow> rows() {
    constexpr int kFromLevel = 60;
    const int taken = model().countDays(OpenServerGiftModel::Taken);
    // No row below level 60, before the first answer has come, or when getNextDay() gives 0. The
    // level is tested here apart from isOldEnough(), which bears on the gift mark alone.
    if (myRole().attr.level < kFromLevel || !model().isKnown() || model().getNextDay() == 0) return {};
    return {
        {.title = TrackerRows::title("[提醒]", "七天登录奖励", "打开", "七天登录奖励", std::to_string(taken) + "/7"),
         .link = TrackerLink::opening(
             [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays()); }),
         .isGift = model().isHaveSevenDayLoginRward() && OpenServerGiftModel::isOldEnough()}};
}

}  // namespace

void OpenServerGiftController::m_welfare_query_tos(int welfareType) {
    // The leading :: is needed: inside the class the plain name means this method, which hides the
    // message type of the same name.
    ProtoManager::send(::m_welfare_query_tos{.welfare_type = welfareType});
}
void OpenServerGiftController::m_welfare_fetch_tos(int welfareType, int rewardId) {
    ProtoManager::send(::m_welfare_fetch_tos{.welfare_type = welfareType, .reward_id = rewardId});
}

MODULE(openServerGift) {
    constexpr int kReminders = 30;  // at the end
    TrackerRows::provide(kReminders, rows);
    // No message name is passed; the parameter type of the handler says what it listens to.
    ProtoManager::addListenServer(welfare_query);
    ProtoManager::addListenServer(welfare_fetch);
    // The first question goes out 0.3 seconds after entering. Until its answer arrives isKnown()
    // keeps the reminder away.
    Dispatcher::addEventListener(EventType::GAME_ENTER,
                                 [] { TimerManager::addTimeOut([](float) { askSevenDays(); }, 0.3f); });
    // The model changes through an answer of the server, so a new day has to be asked for and is
    // not counted up here.
    Dispatcher::addEventListener(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK, askSevenDays);  // one more is ready
}
