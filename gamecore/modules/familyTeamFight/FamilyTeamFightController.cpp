// 行会诛魔: the guild's fight in teams, from the task to the way out of the demon's hall.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFBInfoView.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightEvents.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamInfoView.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamViews.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/OfRole.h"
#include "proto/map.h"

using namespace EventType;
using Model = FamilyTeamFightModel;

namespace {

constexpr int kGuildLevel = 6, kDemon = 64001100;

struct Gathering {
    m_family_zhumo_gather_toc place;
    Ref<AlertView> question;
};
Gathering& gathering() { return ofRole<Gathering>(); }
Model& model() { return Model::getInstance(); }

void mission(const m_family_zhumo_mission_toc& m) {
    const bool before = model().isOnTask();
    model().setModel(&Model::family_zhumo_mission, m, true);
    TrackerRows::changed();
    if (m.has_task) Dispatcher::dispatchEvent(OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW, kClose);
    else if (!m.reason.empty()) NotifyOnScreen::add(m.reason);
    if (!m.has_task && gathering().question) gathering().question->closeHandler();
    if (before != m.has_task && !GameUtil::isCopyFBMap()) MapPanels::showFor(GameGlobal().map.mapId);
}

void gather(const m_family_zhumo_gather_toc& m) {
    gathering().place = m;
    if (gathering().question) return;  // whoever still thinks about it goes there
    const auto ask = [] {
        const auto go = [] {
            const auto& at = gathering().place;
            SceneModule::startTransfer(at.map_id, at.tx, at.ty);
        };
        gathering().question = ui::createAlertView(
            {.btns = {{"取 消"}, {"传 送", go}}, .text = "队长正在集合队伍前往诛魔，是否立即传送？"});
    };
    Unasked::invite("familyTeamFight", ask, [] { return model().isOnTask() && !GameUtil::isCopyFBMap(); });
}

/// On the main screen, as long as one is left today: to who gives it, then to the demon.
std::vector<TrackerRow> trackerRow() {
    constexpr int kLand = 67001, kManager = 6700101, kKeeper = 10000310;
    const auto& info = model().getTeamFightInfo();
    if (!myRole().base.family_id || myRole().attr.grade < 1 || info.family_level < kGuildLevel ||
        info.times == info.max_times)
        return {};
    const bool isInLand = GameGlobal().map.mapId == kLand;
    return {{.title = TrackerRows::title("[装备]", "行会诛魔", "完成", "行会诛魔",
                                         TrackerRows::outOf(info.times, info.max_times)),
             .link = info.has_task ? TrackerLink::doing([] { model().goToDemon(); })
                                   : TrackerLink::toNpc(isInLand ? kManager : kKeeper),
             .pays = true}};
}

}  // namespace

MODULE(familyTeamFight) {
    constexpr int kPlace = TrackerRows::Activities + 6;
    TrackerRows::provide(kPlace, trackerRow);
    PanelManager::opens<FamilyTeamManagerView>(OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW);
    PanelManager::opens<FamilyTeamEntryView>(OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW);
    MapPanels::provide([](int) { return model().isOnTask() && !GameUtil::isCopyFBMap(); },
                       [] { return make<FamilyTeamInfoView>(); });
    MapPanels::provide<FamilyTeamFBInfoView>(Model::kMap, Model::kMap);
    MapThings::provide(kDemon, kDemon, [](int64_t id) {
        constexpr int kTeamFight = 13;
        ProtoManager::send(m_monster_touch_tos{.monster_id = id, .status = kTeamFight});
    });
    Dispatcher::addEventListener(CHANGED_MAP_A, [] {
        if (GameGlobal().map.mapId != Model::kMap) model().fight = {};
        Dispatcher::dispatchEvent(OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW, kClose);  // it told who stands beside the demon
    });

    ProtoManager::addListenServer(mission);
    ProtoManager::addListenServer(gather);
    ProtoManager::addListenServer([](const m_family_zhumo_zhaomu_toc&) {});
    ProtoManager::addListenServer([](const m_family_zhumo_panel_toc& m) {
        if (!m.reason.empty()) return NotifyOnScreen::add(m.reason);
        model().setModel(&Model::panel, m, true);
        Dispatcher::dispatchEvent(OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW, kOpen);
    });
    ProtoManager::addListenServer([](const m_family_zhumo_enter_toc& m) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW, kClose);
        MapTime::set(m.end_time);
        model().setModel(&Model::fight, Model::Fight{.monster = m.monster_type_id}, true);
    });
    ProtoManager::addListenServer([](const m_family_zhumo_challenge_result_toc& m) {
        model().fight.isWon = m.is_win, model().fight.leavesAt = m.exit_time;
        model().modelChanged(&Model::fight);
    });
    ProtoManager::addListenServer([](const m_family_zhumo_leave_toc&) {
        Unasked::invite("familyTeamFightDone", [] {
            ui::createAlertView({.btns = {{"确 定"}}, .text = "今日诛魔任务已完成，自动退出诛魔队伍"});
        });
    });
}
