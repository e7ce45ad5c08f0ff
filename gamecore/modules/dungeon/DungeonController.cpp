// 副本: entering, fighting, leaving.
#include "gamecore/modules/dungeon/DungeonController.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "proto/dungeon.h"

namespace {

constexpr int kGuildBossNpc = 10000227, kIdleNpc = 10000213;
constexpr int kIdle = 1002, kIdleForMembers = 226;  // kinds of maps
constexpr int kGuardedAltar = 52102;
constexpr int kFirstWaves = 640007, kLastWaves = 640009, kWaves = 5;  // so many, where nobody counts them
constexpr int kFirstMessenger = 10000301, kLastMessenger = 10000309;  // they are no bosses

DungeonModel& model() { return DungeonModel::getInstance(); }
// Both ends belong to the range.
bool within(int map, int first, int last) { return first <= map && map <= last; }
bool isMessenger(const p_dabao_boss& boss) { return within(boss.typeid_, kFirstMessenger, kLastMessenger); }

// The counts are saved before the events go out, so that listeners read the new ones. The first
// answer sends true with the update of the list, and later ones false.
void copy_progress(const m_copy_progress_toc& m) {
    static bool isFirst = true;  // of this run, also over a lost line
    model().saveCopyProgress(m.enter_list);
    Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, std::exchange(isFirst, false));
    Dispatcher::dispatchEvent(EventType::UPDATE_COPY_REMAIN_NUM);
}
void countsChanged() {
    Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, false);
    Dispatcher::dispatchEvent(EventType::UPDATE_COPY_REMAIN_NUM);
}

// Targets with the smaller total come first. Those with equal totals keep the order in which the
// server told them, which copy_monster relies on when it takes the first match.
void setTargets(DungeonModel::Run& run, std::vector<KillTarget> targets) {
    std::ranges::stable_sort(targets, {}, &KillTarget::totalNum);
    run.targets = std::move(targets);
}

// Builds the run from nothing, so no wave or target of an earlier dungeon is left in it. The entry
// is counted and announced before the run is set.
void copy_enter(const m_copy_enter_toc& m) {
    model().onEntered(m.map_id);
    countsChanged();
    DungeonModel::Run run{
        .mapId = m.map_id, .isRewarded = m.is_rewarded, .wave = m.cur_wave_num, .waves = m.total_wave_num};
    // On the maps of waves the same flag has another meaning: it is moved to isWon, and isRewarded
    // becomes false. Without this a reward that still waits would pass for one that was taken.
    if (within(m.map_id, kFirstWaves, kLastWaves)) {
        run.isWon = std::exchange(run.isRewarded, false);  // there it says that the reward waits
        if (!run.waves) run.waves = kWaves;
    }
    std::vector<KillTarget> targets;
    // Three numbers make one target. A list of seven gives two targets, and the seventh number is
    // ignored.
    for (size_t i = 0; i + 2 < m.monster_list.size(); i += 3)
        targets.push_back({m.monster_list[i], m.monster_list[i + 1], m.monster_list[i + 2]});
    setTargets(run, std::move(targets));
    model().setModel(&DungeonModel::run, std::move(run), true);
    // The server tells how long it lasts; what is kept is the moment of the end, in server time.
    if (m.remain_time > 0) MapTime::set(GameGlobal().serverTime + m.remain_time);
}

/// Told once a second until he is there, or the player has gone.
void announceBoss(int seconds) {
    static constexpr std::string_view kTimer = "nextBoss";
    // The timer has one fixed name, so a new wave replaces the running announcement. This also
    // happens with 0 seconds, which only stops the old one.
    TimerManager::clearTimer(kTimer);
    if (seconds <= 0) return;
    // With 3 seconds it tells 3, 2 and 1, and then clears itself. The map is remembered from the
    // start, so the first tick on another map ends it without a word.
    TimerManager::addTimer(
        kTimer,
        [left = seconds, map = GameGlobal().map.mapId](float) mutable {
            if (GameGlobal().map.mapId != map) return TimerManager::clearTimer(kTimer);
            NotifyOnScreen::add("BOSS将在" + std::to_string(left) + "秒后出现");
            if (--left == 0) TimerManager::clearTimer(kTimer);
        },
        1);
}

/// What it leaves out still holds: a last wave that nobody knows would never be rewarded.
void copy_next_wave(const m_copy_next_wave_toc& m) {
    DungeonModel::Run run = model().run;
    run.wave = m.cur_wave_num;
    if (m.total_wave_num > 0) run.waves = m.total_wave_num;
    std::vector<KillTarget> targets;
    // Each new target starts with none slain. An empty list does not clear the old targets, which
    // stay with their counts.
    for (const p_kv& kind : m.monster_list) targets.push_back({kind.key, int(kind.val), 0});
    if (!targets.empty()) setTargets(run, std::move(targets));
    model().setModel(&DungeonModel::run, std::move(run));
    Dispatcher::dispatchEvent(EventType::NEXT_WAVE_BOSS, m);
    announceBoss(m.secs);
}

void copy_monster(const m_copy_monster_toc& m) {
    DungeonModel::Run run = model().run;
    // A target of type 0 takes a monster of any type. Only the first match is raised, so one death
    // is never counted for two targets.
    const auto it = std::find_if(run.targets.begin(), run.targets.end(),
                                 [&](const KillTarget& t) { return t.monsterType == m.typeid_ || t.monsterType == 0; });
    // A monster that is nobody's target leaves the model alone, and its listeners are not woken.
    if (it != run.targets.end()) {
        ++it->dieNum;
        model().setModel(&DungeonModel::run, std::move(run));
    }
}

/// A daily dungeon offers its reward beside the game, where one can still gather what lies about.
void copy_finish(const m_copy_finish_toc& m) {
    // Only maps that isJinjieFB() accepts offer their reward here, and only while the run is not
    // marked as rewarded.
    if (!DungeonModel::isJinjieFB(m.map_id) || model().run.isRewarded) return;
    for (const OpenClose& how : {kClose, kOpen})  // told twice, it is there all the same
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, how);
}

void copy_quit(const m_copy_quit_toc& m) {
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, DungeonReward{kClose});
    Dispatcher::dispatchEvent(EventType::M_COPY_QUIT_TOC, m.map_id);
    DungeonController::requestInfoFBEnterNum();  // some are counted when they end
}

/// Maps whose sweep is not rewarded yet: one may sweep again before one has answered how.
struct Sweeps {
    std::vector<int> unpaid;
    // The doubtful ones are a count and no list of their own, because they always stand at the
    // front of unpaid: new sweeps are added behind them.
    size_t inDoubt = 0;  // of the first ones: the line broke, and nobody knows whether they were taken
};
std::vector<int>& unpaid() { return ofRole<Sweeps>().unpaid; }

struct Claiming {
    // Claims, bought entries and sweeps are tracked apart, so the answer to one kind says nothing
    // about the other two.
    AskOnce ask, entry, sweep;
};
AskOnce& claiming() { return singleton<Claiming>().ask; }
AskOnce& buying() { return singleton<Claiming>().entry; }
AskOnce& sweeping() { return singleton<Claiming>().sweep; }

void enterGame() {
    claiming().answered();  // a lost line was asked
    Sweeps& sweeps = ofRole<Sweeps>();
    // Whatever is unpaid when the game is entered becomes doubtful. With two maps waiting the
    // count is 2, and a later sweep makes three maps, of which still only the first two are in
    // doubt.
    sweeps.inDoubt = sweeps.unpaid.size();
}

/// Once, or several times over? Where there is no such offer nobody is asked.
void onSwept(int mapId) {
    // Without a table row, without a price or with a price of 0 there is nothing to choose, and
    // the single reward is requested at once. Otherwise the map joins the queue, and the offer
    // shows its front, which may be an earlier sweep.
    const auto* row = gameconfig::everyDayFBVO[mapId];
    if (!row || row->muti_gold.empty() || row->muti_gold[0] <= 0)
        return DungeonController::requestSweepReward(mapId, false);
    unpaid().push_back(mapId);
    DungeonController::offerSweepReward();
}

void copy_reward(const m_copy_reward_toc&) {
    claiming().answered();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, DungeonReward{kClose});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, kClose);
    DungeonModel::Run run = model().run;
    // Set after the answer to a claim, so that a late copy_finish for the same run does not open
    // the offer again.
    run.isRewarded = true;
    model().setModel(&DungeonModel::run, std::move(run));
    Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
}

}  // namespace

void DungeonController::requestInfoFBEnterNum() { ProtoManager::send(m_copy_progress_tos{}); }
void DungeonController::requestEnterFB(int mapId) { ProtoManager::send(m_copy_enter_tos{.map_id = mapId}); }
void DungeonController::requestBuyEntry(int mapId) { buying().send(m_copy_buy_tos{.map_id = mapId}); }
void DungeonController::requestSweep(int mapId) {
    // Action 1 sweeps the dungeon; action 2, sent by requestSweepReward(), claims what the sweep
    // has earned.
    sweeping().send(m_copy_sweep_tos{.action_type = 1, .map_id = mapId, .reward_type = 1});
}
void DungeonController::requestSweepReward(int mapId, bool isMultiple) {
    ProtoManager::send(m_copy_sweep_tos{.action_type = 2, .map_id = mapId, .reward_type = isMultiple ? 2 : 1});
}
void DungeonController::offerSweepReward() {
    if (unpaid().empty()) return;
    DungeonReward reward;
    // The map stays in the queue while it is offered. Only endSweep() removes it, so an offer can
    // be repeated without losing anything.
    reward.mapId = unpaid().front();
    reward.isSweep = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, reward);
}
void DungeonController::endSweep(int mapId) {
    // A map that was swept twice stands in the queue twice, and only its first entry is removed;
    // the other is offered afterwards.
    const auto it = std::ranges::find(unpaid(), mapId);
    if (it == unpaid().end()) return;  // nobody was asked
    unpaid().erase(it);
    // Lowered only when it is above 0, since an unsigned count would wrap around to a huge number
    // and leave every sweep in doubt.
    if (size_t& doubts = ofRole<Sweeps>().inDoubt) --doubts;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, DungeonReward{kClose});
    // The view is closed for the answered map first, and then opened for the next one, if any
    // waits.
    offerSweepReward();
}
bool DungeonController::isSweepInDoubt() { return ofRole<Sweeps>().inDoubt > 0; }
void DungeonController::requestReward(int times) {
    constexpr int kOfWaves = 10;
    // The kind of the claim follows from the map where the player stands now: 10 on the maps of
    // waves, 0 elsewhere. It must therefore be sent before he leaves.
    const bool hasWaves = within(GameGlobal().map.mapId, kFirstWaves, kLastWaves);
    claiming().send(m_copy_reward_tos{.reward_type = times, .copy_type = hasWaves ? kOfWaves : 0});
}
void DungeonController::requestGuajiNumInfo() { ProtoManager::send(m_dabao_fb_role_num_tos{}); }
// The function bears the name of the message. Without the leading colons the name would mean the
// function itself here.
void DungeonController::m_dabao_fb_boss_tos() { ProtoManager::send(::m_dabao_fb_boss_tos{}); }

/// Open maps are left on foot, instances by the server. Whatever is not known better has a way out, too.
void DungeonController::requestQuitFB() {
    const int map = GameGlobal().map.mapId;
    const auto* rules = gameconfig::mapServerVO[map];
    if (!rules) return;
    constexpr int kOwn = 1, kOpen = 4;
    // Maps with a value of 0 or less and those of kind 4 are left on foot. A guild boss leads to
    // his own npc, an idle ground to another, and everything else to the city. The state of the
    // main interface is reset here, because no copy_quit is requested on this way.
    if (rules->is_copy <= 0 || rules->is_copy == kOpen) {
        const auto* hunt = gameconfig::dabaoFbVO2[map];
        if (rules->is_copy == kOpen && mapKind(map) == MapKind::GuildBoss) WaysOut::toNpc(kGuildBossNpc);
        else if (hunt && (hunt->npcActionType == kIdle || hunt->npcActionType == kIdleForMembers))
            WaysOut::toNpc(kIdleNpc);
        else WaysOut::toCity();
        return Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    }
    // Kind 1 alone is not enough: the map must also lie in one of the two ranges, ends included.
    // 520212 leaves by the common way, 520213 by quitCopy().
    if (rules->is_copy == kOwn && (within(map, 520001, 520212) || within(map, 400001, 400005)))
        return WaysOut::quitCommon();
    WaysOut::quitCopy();
}

MODULE(dungeon) {
    using namespace DungeonController;
    // Static, so that the listeners below can call it without capturing it; they run long after
    // this function has returned.
    static const auto askCounts = [] {
        requestInfoFBEnterNum();
        ProtoManager::send(m_xinghun_fb_info_tos{});
    };
    // The counts are asked a second after entering, while enterGame() is called by the event
    // itself and settles the old claims before that.
    Dispatcher::addEventListener(EventType::GAME_ENTER,
                                 [] { TimerManager::addTimeOut([](float) { askCounts(); }, 1); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, enterGame);
    Dispatcher::addEventListener(EventType::NEW_DAY, askCounts);
    // what fell on the last visit opens nothing on the next one
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        // The maps are compared because copy_enter may have come before the change of map. Its run
        // already bears the new map and has to survive; any other is replaced by an empty one.
        if (model().run.mapId != GameGlobal().map.mapId) model().setModel(&DungeonModel::run, DungeonModel::Run{});
    });
    Dispatcher::addEventListener(EventType::REQUEST_COMMON_FB_ENTER,
                                 [](int mapId) { askOnce(m_common_fb_enter_tos{.fb_map_id = mapId}); });
    Dispatcher::addEventListener(EventType::REQUEST_COMMON_FB_QUIT, [] { ProtoManager::send(m_common_fb_quit_tos{}); });

    ProtoManager::addListenServer(copy_progress);
    ProtoManager::addListenServer(copy_enter);
    ProtoManager::addListenServer(copy_next_wave);
    ProtoManager::addListenServer(copy_monster);
    ProtoManager::addListenServer(copy_finish);
    ProtoManager::addListenServer(copy_quit);
    ProtoManager::addListenServer(copy_reward);
    ProtoManager::addListenServer([](const m_copy_sweep_toc& m) {
        constexpr int kSweep = 1;
        sweeping().answered();
        // A sweep is counted when it is done, not when its reward is taken. The guarded altar does
        // both in one answer, so it is counted whatever the action and never enters the queue.
        if (m.action_type == kSweep || m.map_id == kGuardedAltar) {
            model().onSwept(m.map_id);
            countsChanged();
        }
        if (m.map_id == kGuardedAltar) NotifyOnScreen::add("扫荡成功！");  // paid in the same step
        else if (m.action_type == kSweep) onSwept(m.map_id);
        else endSweep(m.map_id);
        Dispatcher::dispatchEvent(EventType::M_COPY_SWEEP_TOC, m.map_id);
        // An answer that brought neither experience, money nor items shows no tip. The queue has
        // been brought up to date before the tip is sent.
        if (m.exp || m.money || !m.items.empty()) Dispatcher::dispatchEvent(EventType::SHOW_ACTIVITY_TIP, m);
    });
    // they only tell, or refuse
    ProtoManager::addListenServer([](const m_copy_buy_toc&) {
        buying().answered();
        // The answer itself is not read: the new number of entries comes with the progress that is
        // asked for here.
        requestInfoFBEnterNum();
    });
    ProtoManager::addListenServer([](const m_common_fb_enter_toc&) {});
    ProtoManager::addListenServer([](const m_common_fb_quit_toc&) {});
    ProtoManager::addListenServer([](const m_cross_server_quit_toc&) {});

    ProtoManager::addListenServer([](const m_xinghun_fb_info_toc& m) {
        model().setModel(&DungeonModel::xinghun, m, true);
        Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, false);
    });
    ProtoManager::addListenServer([](const m_dabao_fb_role_num_toc& m) {
        std::map<int, int> players;
        // The new table replaces the old one as a whole, so a map that is not told any more
        // disappears. If a map is told twice, the last number holds.
        for (const p_map_role_num& r : m.role_num) players[r.mapid] = r.num;
        model().setModel(&DungeonModel::guajiNum, std::move(players));
    });
    ProtoManager::addListenServer([](const m_dabao_fb_boss_toc& m) {
        // Works on a copy, since the message may not be changed. Listeners get the list without
        // the messengers, and the update of a single boss below is filtered by the same rule.
        m_dabao_fb_boss_toc bosses = m;
        std::erase_if(bosses.boss_info, isMessenger);
        Dispatcher::dispatchEvent(EventType::M_DABAO_FB_BOSS_TOC, bosses);
    });
    ProtoManager::addListenServer([](const m_dabao_fb_boss_update_toc& m) {
        if (!isMessenger(m.boss_info)) Dispatcher::dispatchEvent(EventType::M_DABAO_FB_BOSS_UPDATE_TOC, m.boss_info);
    });
}
