// 成就: deeds, medals and their points.
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/achievement/AchievementEvents.h"
#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/modules/achievement/AchievementView.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"

static AchievementModel& model() { return AchievementModel::getInstance(); }

static void update(int classId, int step, int status) {
    model().updateAchievementInfo({{classId, step, status}});
    Dispatcher::dispatchEvent(EventType::ACHIEVEMENT_INFO_CHANGED, AchievementChange{classId});
}

MODULE(achievement) {
    PanelManager::opens<AchievementView>(EventType::OPEN_CLOSE_ACHIEVEMENT_VIEW);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        model().belongTo(DataGlobal().myId);
        TimerManager::addTimeOut(
            [](float) {
                ProtoManager::send(m_achievement_info_tos{});
                ProtoManager::send(m_achievement_medal_tos{});
            },
            1);
    });
    ProtoManager::addListenServer([](const m_achievement_info_toc& m) {
        model().updateAchievementInfo(m.achievements);
        Dispatcher::dispatchEvent(EventType::ACHIEVEMENT_INFO_CHANGED, AchievementChange{});
    });
    ProtoManager::addListenServer(
        [](const m_achievement_update_toc& m) { update(m.classify_id, m.achieve_id, m.reward_status); });
    ProtoManager::addListenServer(
        [](const m_achievement_reward_toc& m) { update(m.classify_id, m.achieve_id, AchievementModel::Claimed); });
    ProtoManager::addListenServer([](const m_achievement_medal_toc& m) { model().setMedalRewardList(m.deal_list); });
    ExchangeShopModel::getInstance()
        .update_score
        .connect([](int type) {
            if (type == ExchangeShopModel::CHENGJIU) model().updateTipNum();
        })
        .keep();
    HudEntries::provide("achievement", {.notice = []() -> RedMark { return model().isNotice() ? "N" : ""; },
                                        .pays = [] { return model().getHeroTipNum() > 0; }});
    model().rewardNotice.connect([] { HudEntries::noticeChanged("achievement"); }).keep();
}
