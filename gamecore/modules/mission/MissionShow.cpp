/*
 * Sets up sample scenes for the quest windows, the tracker and the collecting bar. Quests are put
 * into MissionModel by hand, then a view is opened, either by dispatching its event or by adding
 * it to the UI layer. The data has to go in first, since what is shown comes from the shared
 * model. someQuests and someErrand also overwrite the player's level, so a scene that wants
 * another one sets it after them.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/mission/CollectBar.h"
#include "gamecore/modules/mission/MainUIMissionView.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

using namespace MissionConstant;

// Has quests under way, finished, open and not yet open. Level 9 is below the accept_level 14 of
// the last one, which keeps that quest out of reach; with 14 or more this case would be lost.
static void someQuests() {
    myRole().base.role_name = "慕容长歌问天";
    myRole().attr.level = 9;
    MissionModel::getInstance().initMissionList(
        {{.id = 10000108,
          .current_status = STATUS_INDO,
          .listener_list = {{LISTENER_TYPE_MONSTER_COLLECT, 51002104, 3, 8}}},
         {.id = 10000105, .current_status = STATUS_FINISH},
         {.id = 20000101, .current_status = STATUS_ACCEPT},
         {.id = 20000103,
          .current_status = STATUS_INDO,
          .listener_list = {{LISTENER_TYPE_MONSTER_COLLECT, 51002101, 2, 6}}},
         {.id = 10000148, .current_status = STATUS_INDO, .listener_list = {{10, 2, 1, 4}}},
         {.id = 10000115, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 14}});
}

SHOW_VIEW(MissionView) {
    someQuests();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, 10000202, 10000105});
}
SHOW_VIEW(MissionViewRich) {
    constexpr int kGuard = 10000205, kRich = 10000145;
    // The dialog names its quest by id alone, so the id in the list and the one in the event have
    // to agree; kRich serves for both.
    MissionModel::getInstance().initMissionList({{.id = kRich, .current_status = STATUS_FINISH}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kGuard, kRich});
}
SHOW_VIEW(MainUIMissionView) {
    someQuests();
    MissionModel::getInstance().setAutoDoMissionId(10000108);
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
}
SHOW_VIEW(MainUIMissionViewTeam) {
    someQuests();
    // Has to follow someQuests, which has just set the level to 9.
    myRole().attr.level = 400;  // everything is open, so the tabs stand in the notice's place
    myRole().attr.grade = 12;
    GameGlobal().isMerge = true;
    TeamModel::getInstance().team_member_list = {
        {.role_id = 1, .role_name = "慕容长歌问天", .is_leader = true, .level = 88, .category = 1},
        {.role_id = 2, .role_name = "听雨轩主", .level = 79, .category = 2},
        {.role_id = 3, .role_name = "青衫客", .level = 120, .category = 3}};
    LayerManager().uiLayer->addChild(make<MainUIMissionView>())->showPage(2);
}
SHOW_VIEW(MissionTips) {
    someQuests();
    auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    tracker->showPage(1);
    // Rows count from 1 and getRow gives null past the last one, which ends the loop. The quest is
    // sought by id because its place depends on how the list is sorted; if it is not there, no row
    // is chosen.
    for (int i = 1; tracker->getRow(i); ++i)
        if (tracker->getRow(i)->id == 10000148) return tracker->choose(i);
}
SHOW_VIEW(CollectBar) {
    LayerManager().uiLayer->addChild(make<CollectBar>("采集中", 1.5f, [] {}), VisibleRect::center());
}
SHOW_VIEW(MissionAcceptView) {
    someQuests();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_ACCEPT_VIEW, kOpen);
}
/// An errand as it is offered, with `star` stars.
static void someErrand(int status, int star) {
    myRole().attr.level = 80;
    p_mission errand{.id = 10100001, .current_status = status, .succ_times = 1, .max_times = 10, .int_list_1 = {star}};
    // Before it is accepted an errand has no listener, and the window then shows 0 killed. A
    // finished one stands at 10 of 10, one under way at 4 of 10.
    if (status != STATUS_ACCEPT) errand.listener_list = {{1, 0, status == STATUS_FINISH ? 10 : 4, 10}};
    MissionModel::getInstance().initMissionList({errand});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TASK_LOOP_VIEW, MissionDialog{{}, 85100777, errand.id});
}
// Four stars are the fewest that level 80 accepts without a question.
SHOW_VIEW(MissionTaskLoopView) { someErrand(STATUS_ACCEPT, 4); }
SHOW_VIEW(MissionTaskLoopView2) { someErrand(STATUS_INDO, 7); }
SHOW_VIEW(MissionTaskLoopView3) { someErrand(STATUS_FINISH, 10); }
