// 追捕逃犯: wanted fugitives.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/treasureHunter/TreasureHunterEvents.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterViews.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/ui/OfRole.h"
#include "proto/trial.h"

using namespace EventType;

namespace {

constexpr int kFugitive = 91000103;  // as he stands on the open map
constexpr float kPause = 1;          // before one is carried to him
constexpr int kAfterEnd = 3;

struct State {
    Scope asking, leaving;
    bool isExpected = false;  // he is to be carried to a fugitive who was not told yet
    void forget() { asking.end(), leaving.end(), isExpected = false; }
};
State& state() { return ofRole<State>(); }
TreasureHunterModel& model() { return TreasureHunterModel::getInstance(); }

void goToFugitive() {
    state().isExpected = !model().missionInfo.monster_id;
    model().carryAndTouch();
}

void catch_mission_info(const m_catch_mission_info_toc& m) {
    model().setModel(&TreasureHunterModel::missionInfo, m, true);
    if (m.monster_id && state().isExpected) goToFugitive();
    TrackerRows::changed();
    const int64_t left = m.mission_end_time - GameGlobal().serverTime;
    if (left <= 0) return;
    state().asking.end();
    TimerManager::after(state().asking, float(left + kAfterEnd),
                        [] { ProtoManager::send(m_catch_mission_info_tos{}); });
}

/// On the main screen, as long as one is left: to the envoy, or to the own fugitive.
std::vector<TrackerRow> commissionRow() {
    constexpr int kEnvoy = 10000313;
    const auto& info = model().missionInfo;
    const bool isUnderWay = info.mission_state == 1;  // also the last one of the day
    if (!TreasureHunterModel::whyLocked().empty() || (model().getLeft() <= 0 && !isUnderWay)) return {};
    const std::string done = std::to_string(info.use_num) + "/" + std::to_string(info.total_num);
    return {{.title = TrackerRows::title("[藏宝]", "追捕逃犯", "击杀", "逃犯", done),
             .link = isUnderWay ? TrackerLink::doing([] { model().moveAndTouch(); }, [] { model().carryAndTouch(); })
                                : TrackerLink::toNpc(kEnvoy)}};
}

}  // namespace

MODULE(treasureHunter) {
    constexpr int kFirstOfTheDay = 8;
    TrackerRows::provide(kFirstOfTheDay, commissionRow);
    PanelManager::opens<TreasureHunterView>(OPEN_CLOSE_TREASURE_HUNTER_VIEW, {.may = [](const OpenClose&) {
                                                const std::string why = TreasureHunterModel::whyLocked();
                                                if (!why.empty()) NotifyOnScreen::add(why);
                                                return why.empty();
                                            }});
    PanelManager::opens<TreasureHunterFBEntryView>(OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW);
    PanelManager::opens<TreasureHunterCompleteView>(
        OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW, {.may = [](const OpenClose& how) {
            const bool isAnyLeft = TreasureHunterCompleteView::mostOf(how.index) > 0;
            if (!isAnyLeft) NotifyOnScreen::add("没有可完成的任务");
            return isAnyLeft;
        }});
    MapThings::provide(kFugitive, kFugitive, [](int64_t id) { model().checkIsMineBoss(id); });
    ProtoManager::addListenServer(catch_mission_info);
    Dispatcher::addEventListener(SCENE_NET_CONNECTED, [](bool) { state().isExpected = false; });
    Dispatcher::addEventListener(NEW_DAY, [] { ProtoManager::send(m_catch_mission_info_tos{}); });
    ProtoManager::addListenServer([](const m_catch_mission_do_toc& m) {
        if (!Helper::errorHandler(m.errCode)) return;
        Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_VIEW, kClose);
        TimerManager::after(state().leaving, kPause, goToFugitive);
    });
    ProtoManager::addListenServer([](const m_catch_mission_enter_toc& m) {
        if (Helper::errorHandler(m.errCode)) Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW, kClose);
    });
    ProtoManager::addListenServer([](const m_catch_mission_finish_toc& m) {
        if (!Helper::errorHandler(m.errCode)) return;
        Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW, kClose);
        Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_VIEW, kClose);
    });
}
