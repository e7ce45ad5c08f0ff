// 进阶目标: goals in all systems that advance, each stage rewarded once.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/upgradeact.h"

namespace EventType {
// The HUD entry below names this event by its text, so the two must be changed together.
inline constexpr Event<OpenClose> OPEN_CLOSE_UPGRADE_ACTIVITY_VIEW{"OPEN_CLOSE_UPGRADE_ACTIVITY_VIEW"};
}

namespace {

// Keeps the server's list as it came in detail; showAll turns it into the records that the window
// shows. Messages therefore change detail first and then call showAll.
struct UpgradeActivity : EventModel {
    // The kind is ignored, because one answer brings the stages of all kinds.
    void ask(int) override { ProtoManager::send(m_upgrade_activity_detail_tos{}); }
    void claim(int, int id) override { ProtoManager::send(m_upgrade_activity_fetch_tos{.id = id}); }
    // A single kind is enough at login for the same reason; while the event is switched off
    // nothing is asked.
    std::vector<int> asksAtLogin() const override { return isSwitchedOn() ? std::vector<int>{1} : std::vector<int>{}; }
    /// Who has taken all of them has no button any more.
    bool isOn() const override {
        const auto isTaken = [](const auto& stage) { return stage.state == 2; };
        // The empty list needs its own check: all_of is true for it, and the button would vanish
        // before the first answer has come.
        return isSwitchedOn() && (detail.list.empty() || !std::ranges::all_of(detail.list, isTaken));
    }
    static bool isSwitchedOn() {
        // Null as long as no such entry is registered, which counts as switched off.
        const HudEntry* button = HudEntries::find("upgradeActivity");
        return button && MainUIModel::getInstance().isIconOn(button->id);
    }
    m_upgrade_activity_detail_toc detail;
};
UpgradeActivity& event() { return singleton<UpgradeActivity>(); }
const auto& systems() { return AdvanceSystems::kSystems; }

void showAll() {
    auto& detail = event().detail;
    // Goals then stand by rising stage within their kind; equal stages keep the server's order.
    std::ranges::stable_sort(detail.list, {}, &p_upgrade_stage::condition);
    // Kinds count from 1, the systems from 0, hence kind - 1 below. A kind without stages is told
    // too, with an empty list of goals, so old goals don't remain.
    for (int kind = 1; kind <= int(std::size(systems())); ++kind) {
        EventRecord record{.start = detail.start_time, .end = detail.end_time};
        for (const auto& stage : detail.list) {
            if (stage.type != kind) continue;
            std::vector<Reward> rewards;
            for (const auto& prop : stage.prop_list) rewards.push_back({prop.prop_id, prop.prop_num, true});
            record.goals.push_back(
                {.id = stage.id,
                 .text = std::string(systems()[kind - 1].name) + "达到" + std::to_string(stage.condition) + "阶",
                 .rewards = rewards,
                 .state = stage.state == 1   ? Goal::Ready
                          : stage.state == 2 ? Goal::Taken
                                             : Goal::Ahead});
        }
        event().told(kind, std::move(record));
    }
}

// Uses the same numbers for the kinds as showAll, which is how a tab finds its record.
std::vector<EventTab> tabs() {
    std::vector<EventTab> all;
    // The button's action copies kind, since it runs long after this loop has ended.
    for (int kind = 1; kind <= int(std::size(systems())); ++kind)
        all.push_back(
            {.type = kind,
             .title = systems()[kind - 1].name,
             .page = rewardPage({.rows = {.way = "前往进阶",
                                          .go = [kind](const Goal&) { openAdvancement(systems()[kind - 1].position); }},
                                 .banner = "#events/banner_rise.png"}),
             .rules = "每阶段奖励只可领取一次，下次活动开启无法再次领取。"});
    return all;
}
struct UpgradeActivityView : EventWindow {
    UpgradeActivityView() : EventWindow({.title = "进阶目标", .event = event(), .tabs = tabs}) {}
};

}  // namespace

MODULE(upgradeActivity) {
    HudEntries::add({"upgradeActivity",
                     "进阶目标",
                     "#mainui/mainui_jinjiemubiao.png",
                     "OPEN_CLOSE_UPGRADE_ACTIVITY_VIEW",
                     {.switched = true, .closesWithIcon = true}});
    // Otherwise the next role would see the stages of the one before until its own answer came.
    forgetWithRole([] { event().detail = {}; });
    event().start("upgradeActivity");
    PanelManager::opens<UpgradeActivityView>(EventType::OPEN_CLOSE_UPGRADE_ACTIVITY_VIEW);
    ProtoManager::addListenServer([](const m_upgrade_activity_detail_toc& m) { event().detail = m, showAll(); });
    // Brings just ids and new states, so texts and rewards stay as the detail message gave them.
    // An id that isn't in the list is passed over, and before the first detail message nothing
    // matches.
    ProtoManager::addListenServer([](const m_upgrade_activity_state_toc& m) {
        for (const auto& now : m.state_list)
            for (auto& stage : event().detail.list)
                if (stage.id == now.id) stage.state = now.state;
        showAll();
    });
    // Changes no stage itself; that a reward is taken shows when a state or detail message says
    // so.
    ProtoManager::addListenServer([](const m_upgrade_activity_fetch_toc&) { event().claimed(0); });
}

SHOW_VIEW(UpgradeActivityView) {
    auto& detail = event().detail;
    // A running event: begun 86400 seconds ago, a day, with 300000 still to go, about three and a
    // half days.
    detail = {.start_time = GameGlobal().serverTime - 86400, .end_time = GameGlobal().serverTime + 300000};
    // Seven stages for each of the first two kinds, conditions 3 to 9. Within a kind the first is
    // taken (2), the second ready (1), and the rest lie ahead (0). So i = 8 gives id 9, kind 2,
    // condition 4, ready.
    for (int i = 0; i < 14; ++i)
        detail.list.push_back({i + 1, i / 7 + 1, i % 7 + 3, i % 7 < 2 ? 2 - i % 7 : 0, {{23500111, 5}, {21000116, 1}}});
    // Needed because the list was filled by hand, past the listener that would have called it.
    showAll();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_UPGRADE_ACTIVITY_VIEW, kOpen);
}
