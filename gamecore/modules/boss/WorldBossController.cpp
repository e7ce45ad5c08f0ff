// 世界BOSS: one boss for everybody.
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/boss/BossView.h"
#include "gamecore/modules/boss/HeroTrialView.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/boss/WorldBossView.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/scene/MapTravel.h"
#include "proto/boss.h"

namespace {

// Decides both where the boss panel appears and where the boss list survives a change of map.
bool isShared(int mapId) {
    const MapKind kind = mapKind(mapId);
    return kind == MapKind::WorldBoss || kind == MapKind::GuildBoss;
}

/// The greatest of those that many fight here.
bool isGreatestAlive(const std::vector<p_monster_statistic>& bosses) {
    constexpr int kGreatest = 6;  // colour of their names
    // False for an empty list, and a boss without a config row is passed over.
    return std::any_of(bosses.begin(), bosses.end(), [](const p_monster_statistic& boss) {
        const auto* row = gameconfig::monsterVO[boss.typeid_];
        return row && row->displayColor == kGreatest && boss.cur_num > 0;
    });
}
void showVictory() {
    constexpr float kShown = 3;
    Node* layer = LayerManager().uiLayer;
    if (!layer) return;
    const Size screen = Screen::size();
    Node* outcome = layer->addChild(ui::newOutcome(true), {screen.width / 2, screen.height * 0.7f}, 12);
    outcome->setName("bossVictory");
    outcome->runAction(action::sequence(action::wait(kShown), action::removeSelf()));
}
// Holds the timer of the victory sign apart from the views and from the trial, so neither a closed
// panel nor a change of map ends it.
struct Life {
    Scope scope;
};

void world_boss_fb_info(const m_world_boss_fb_info_toc& m) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WORLD_BOSS_FB_VIEW, kClose);
    // Compares the old list with the new one, so it must run before setModel replaces the old. A
    // greatest boss going from 1 to 0 alive brings the sign once; the next message with 0 does
    // not, nor does the first on a map, when the old list is empty.
    if (isGreatestAlive(BossModel::getInstance().bosses) && !isGreatestAlive(m.monster_statistic)) {
        constexpr float kGains = 1.6f;  // first he reads what he has gained
        TimerManager::after(singleton<Life>().scope, kGains, showVictory);
    }
    // BossView observes this member through the model, so the new list goes in by setModel and not
    // by plain assignment.
    BossModel::getInstance().setModel(&BossModel::bosses, m.monster_statistic);
}

/// Only the server knows where the trial is fought: here, or where it leads him next. On another visit the same map can
/// be something else.
void followTrial() {
    int& place = BossModel::getInstance().trialMap;
    const int map = GameGlobal().map.mapId;
    // The reference writes straight into the model. Staying on the trial's map changes nothing;
    // kAhead becomes the map's id if that is an instance. In all other cases it falls to 0, so
    // coming back to the same map later does not count as a trial.
    if (place != map) place = place == BossModel::kAhead && GameUtil::isCopyFBMap() ? map : 0;
}

/// A passed trial ends by itself, unless the hero goes before.
void leaveTrial(int seconds) {
    // Calls itself once a second with 5, 4, 3, 2 and 1, and a second after the last notice asks to
    // quit, five seconds in all. Only the first notice speaks of success.
    NotifyOnScreen::add((seconds == 5 ? "通关成功!,副本将于" : "副本将于") + std::to_string(seconds) + "后关闭");
    // Bound to the model's trial scope, which a change of map or forget ends, and the countdown
    // with it.
    TimerManager::after(BossModel::getInstance().trial, 1, [seconds] {
        if (seconds > 1) leaveTrial(seconds - 1);
        else ProtoManager::send(m_exam_quit_tos{});
    });
}
void exam_finish(const m_exam_finish_toc& m) {
    if (m.passed) return leaveTrial(5);
    Unasked::soon("examLost", [] {
        ui::createAlertView({.btns = {{}, {}}, .text = "很遗憾，本次挑战失败，提升自己的实力后再来挑战吧！"});
    });
}

void enterBoss(BossModel::Kind kind) {
    // On a day without a boss of this kind nothing is sent.
    if (const auto* boss = BossModel::getCurBossVo(kind))
        ProtoManager::send(m_world_boss_fb_enter_tos{.map_id = boss->map_id});
}

}  // namespace

MODULE(worldBoss) {
    PanelManager::opens<WorldBossView>(EventType::OPEN_CLOSE_WORLD_BOSS_FB_VIEW);
    ActivityCalls::letIn(20, [] { enterBoss(BossModel::WORLD_BOSS); });
    ActivityCalls::letIn(48, [] { enterBoss(BossModel::FAMILY_BOSS); });
    ProtoManager::addListenServer([](const m_world_boss_fb_enter_toc&) {});
    ProtoManager::addListenServer(world_boss_fb_info);
    ProtoManager::addListenServer([](const m_world_boss_fb_quit_toc&) {});
    PanelManager::opens<HeroTrialView>(EventType::OPEN_CLOSE_HERO_TRIAL_VIEW);
    ProtoManager::addListenServer([](const m_exam_enter_toc&) {
        askOnceOf<HeroTrialView>().answered();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HERO_TRIAL_VIEW, kClose);
        // The answer may come before or after the change of map. If he is already in an instance,
        // that is the trial; if not, kAhead leaves it to followTrial to fill in the id at the next
        // change.
        BossModel::getInstance().trialMap = GameUtil::isCopyFBMap() ? GameGlobal().map.mapId : BossModel::kAhead;
    });
    ProtoManager::addListenServer(exam_finish);
    ProtoManager::addListenServer([](const m_exam_quit_toc&) {});
    MapPanels::provide(isShared, [] { return make<BossView>(); });
    // Gives each boss map its own way out, a range of one id. The quit message names no map, so
    // the same action serves them all.
    for (const auto& boss : gameconfig::worldBoss.rows())
        WaysOut::add({.first = boss.map_id, .last = boss.map_id, .leave = [] {
                          ProtoManager::send(m_world_boss_fb_quit_tos{});
                      }});
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        // Ended first, or a countdown still running would send the quit request from the next map.
        BossModel::getInstance().trial.end();
        followTrial();
        // Away from shared maps the list is emptied. Otherwise a boss left alive there would be
        // compared with the first message of a later fight and could bring up a false victory.
        if (!isShared(GameGlobal().map.mapId))
            BossModel::getInstance().setModel(&BossModel::bosses, std::vector<p_monster_statistic>());
    });
}
