// The bosses of one's own rebirths, and loot that is diced for: what the server tells, and the windows that show it.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/GradeBossFinishView.h"
#include "gamecore/modules/bossFB/GradeBossMsgView.h"
#include "gamecore/modules/bossFB/GradeBossRewardView.h"
#include "gamecore/modules/bossFB/GradeBossView.h"
#include "gamecore/modules/bossFB/TeamBossDropView.h"

// Shared by the three moments that end a reward window: leaving the map, a fresh result and a
// reward that was taken.
static void closeReward() { PanelManager::popView(PanelManager::getView<GradeBossRewardView>()); }

MODULE(gradeBoss) {
    MapPanels::provide([](int) { return BossFBModel::isGradeBossMap(); }, [] { return make<GradeBossMsgView>(); });
    PanelManager::opens<GradeBossView>(EventType::OPEN_CLOSE_GRADEBOSS_VIEW);
    PanelManager::opens<GradeBossFinishView>(EventType::OPEN_CLOSE_GRADEBOSS_FINISH_VIEW);
    Dispatcher::addEventListener(EventType::REQUEST_GRADE_BOSS_FETCH,
                                 [](int type) { ProtoManager::send(m_grade_boss_fetch_tos{.type = type}); });
    // Runs on each map change, jumps within a map included. Beaten on 620007 and still there, the
    // reward stays open; once the map is another, beatenOn returns to 0 and the window closes.
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_VIEW, kClose);
        if (BossFBModel::getInstance().beatenOn == GameGlobal().map.mapId) return;  // a jump: his reward still waits
        BossFBModel::getInstance().setModel(&BossFBModel::beatenOn, 0);
        closeReward();
    });
    ProtoManager::addListenServer(
        [](const m_grade_boss_info_toc& m) { BossFBModel::getInstance().setGradeBossInfo(m); });
    // Anything but a win opens the window of advice. After a win beatenOn is set before the reward
    // window is made, and an older window is closed first, so a result told twice leaves one.
    ProtoManager::addListenServer([](const m_grade_boss_result_toc& m) {
        constexpr int kBeaten = 1;
        if (m.result != kBeaten) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_FINISH_VIEW, kOpen);
        // This is the map where the player stands when the message arrives. A late message marks
        // the map he has gone to, and the next change to another map clears it.
        BossFBModel::getInstance().setModel(&BossFBModel::beatenOn, GameGlobal().map.mapId);
        closeReward();
        PanelManager::pushAnew(make<GradeBossRewardView>());
        NotifyOnScreen::add("成功击杀，请领取奖励！");
    });
    // Closes the window whatever the message holds, so a refusal with an err_code must not get
    // this far: the player still has to choose a reward then.
    ProtoManager::addListenServer([](const m_grade_boss_fetch_toc&) { closeReward(); });
}

MODULE(bossLoot) {
    // Keeps to one window: new loot goes into the one that is open, and a second is never pushed
    // on top of it.
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_TEAM_BOSS_DROP_VIEW, [](const BossLoot& loot) {
        auto* shown = PanelManager::getView<TeamBossDropView>();
        if (loot.close) PanelManager::popView(shown);
        else if (shown) shown->updateView(loot.param);
        else PanelManager::push(make<TeamBossDropView>(loot.param));
    });
    // The window may have been closed before the server speaks; then there is nothing to finish.
    const auto finish = [](int id) {
        if (auto* shown = PanelManager::getView<TeamBossDropView>()) shown->onOneRollFinish(id);
    };
    ProtoManager::addListenServer([](const m_team_boss_roll_info_toc& m) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_BOSS_DROP_VIEW, BossLoot{kOpen, m});
    });
    // A throw, type 1, leaves the piece on show until the server sends its finish message. Giving
    // up ends it here at once.
    ProtoManager::addListenServer([finish](const m_team_boss_roll_toc& m) {
        constexpr int kGivenUp = 2;
        if (m.type != kGivenUp) return;
        NotifyOnScreen::add("你放弃了摇骰子机会");
        finish(m.id);
    });
    // finish is captured by value, since the listener lives on after this block has ended.
    ProtoManager::addListenServer([finish](const m_team_boss_roll_finish_toc& m) { finish(m.id); });
}
