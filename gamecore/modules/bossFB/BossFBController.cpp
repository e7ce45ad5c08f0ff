// 首领, BOSS: the board of all bosses.
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/BossFBView.h"
#include "gamecore/modules/bossFB/BossScoreModel.h"
#include "gamecore/modules/bossFB/BossScoreView.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "proto/bossfb.h"
#include "proto/role.h"

namespace {

constexpr int kThemeBoss = 87000101;

BossFBModel& model() { return BossFBModel::getInstance(); }
// Raises rewardNotice, which marks the HUD entry and lets an open list of beatable bosses refresh.
// The counts themselves are worked out only when somebody asks for them.
void recount() { model().updateTipNum(); }
// Owns the scope for the listener on YueKaModel; as a singleton it is not tied to any view.
struct Life {
    Scope scope;
};

// Asks for the scores at once and for the bosses and teams half a second later; the answers arrive
// at the listeners registered below.
void askAll() {
    ProtoManager::send(m_boss_score_info_tos{});
    ProtoManager::send(m_role_score_query_tos{.type = BossScoreModel::kScore});
    TimerManager::addTimeOut(
        [](float) {
            ProtoManager::send(m_dabao_fb_info_tos{});
            ProtoManager::send(m_team_boss_info_tos{});
        },
        0.5f);
}

// The model is filled before the events go out, so whoever hears them already finds the new state
// there. The recount comes last because the number of beatable bosses is read from the list just
// stored.
void dabao_fb_info(const m_dabao_fb_info_toc& m) {
    model().updateBossInfo(m.boss_info);
    model().setGoldBoss(m.boss_info);
    Dispatcher::dispatchEvent(EventType::UPDATE_GOLDBOSS_STATE);
    Dispatcher::dispatchEvent(EventType::FESTIVAL_BOSS_INFO, m);
    for (const p_dabao_boss& boss : m.boss_info) {
        // Only the first entry of this boss is passed on; if the report does not contain him, no
        // event is sent.
        if (boss.typeid_ != kThemeBoss) continue;
        Dispatcher::dispatchEvent(EventType::THEME_BOSS_INFO, boss);
        break;
    }
    recount();
}

}  // namespace

MODULE(bossFB) {
    PanelManager::opens<BossFBView>(EventType::OPEN_CLOSE_BOSSFB_VIEW);
    // The mark is asked for, not stored: isNotice adds up the tabs each time, and noticeChanged
    // only says that it is time to ask again.
    HudEntries::provide("boss", {.notice = []() -> RedMark { return model().isNotice(); }});
    model().rewardNotice.connect([] { HudEntries::noticeChanged("boss"); }).keep();

    ProtoManager::addListenServer(dabao_fb_info);
    ProtoManager::addListenServer([](const m_boss_score_info_toc& m) {
        BossScoreModel::getInstance().setModel(&BossScoreModel::level, std::optional(m.level), true);
        recount();
    });
    ProtoManager::addListenServer([](const m_boss_score_level_up_toc& m) {
        askOnceOf<BossScoreView>().answered();
        BossScoreModel::getInstance().setModel(&BossScoreModel::level, std::optional(m.level), true);
        NotifyOnScreen::add("激活成功");
        recount();
    });
    ProtoManager::addListenServer([](const m_boss_score_exchange_toc&) { NotifyOnScreen::add("兑换成功"); });
    ProtoManager::addListenServer([](const m_team_boss_info_toc& m) {
        constexpr int kEntriesToday = 5;
        // Other types of this message leave the counts alone.
        if (m.type == kEntriesToday) recount();
    });
    ProtoManager::addListenServer([](const m_team_boss_kick_toc& m) {
        // The message names whoever was removed; nothing is shown when it was somebody else.
        if (m.role_id == myRole().base.role_id) NotifyOnScreen::add("你被请出了队伍！");
    });

    Dispatcher::addEventListener(EventType::GAME_ENTER, askAll);
    Dispatcher::addEventListener(EventType::REQUEST_DABAO_FB_INFO, [] { ProtoManager::send(m_dabao_fb_info_tos{}); });
    // Any change of map closes the board, also one that its own button brought about.
    Dispatcher::addEventListener(EventType::CHANGED_MAP,
                                 [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kClose); });
    // there are no bosses for teams yet: their calls lead to the scores that every boss brings
    Dispatcher::addEventListener(EventType::OPEN_BOSS_SUBVIEW_FROM_CHAT, [] {
        // The index that the call itself carries is not read; the board always opens at its third
        // tab.
        constexpr int kScores = 3;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = kScores});
    });
    // Level, grade and super VIP level decide in the model whom the player may face, so the count
    // can change although no boss has risen or fallen.
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [] { recount(); });
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, [] { recount(); });
    Dispatcher::addEventListener(EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [] { recount(); });
    Dispatcher::addEventListener(EventType::UPDATE_COPY_REMAIN_NUM, recount);
    YueKaModel::getInstance().registerModelChanged(singleton<Life>().scope, &YueKaModel::info, recount);
    ExchangeShopModel::getInstance()
        .update_score
        .connect([](int type) {
            // Other scores are exchanged through the same signal and do not touch this count.
            if (type == BossScoreModel::kScore) recount();
        })
        .keep();
}
