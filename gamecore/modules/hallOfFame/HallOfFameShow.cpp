/*
 * Sets up the views of the hall with sample data, each under a name by which ViewRegistry can show
 * it. Most of them set the hero's class, open the window by its event and then dispatch the
 * message that the server would send, so the ordinary listeners fill it. The state of the hero,
 * the map and the model has to be set before a view opens, because the views read it while they
 * are built or entered.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bloodSystem/BloodSystemModel.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/hallOfFame/HallOfFameTestView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// The first message stands for the answer on opening, the second for the answer to a tap on
// another place. The window is opened before both, so that it is there to receive them.
static void openAt(const m_halloffame_fb_info_toc& reached, const m_halloffame_fb_info_toc& chosen) {
    myRole().attr.category = 1, myRole().attr.level = 84;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, OpenClose{.index = 3});
    Dispatcher::dispatchEvent(EventType::RECV_HALL_FAME_FB_INFO_TOC, reached);
    Dispatcher::dispatchEvent(EventType::RECV_HALL_FAME_FB_INFO_TOC, chosen);
    BloodSystemModel::getInstance().setModel(&BloodSystemModel::level, 12, true);
}
SHOW_VIEW(HallOfFameView) {
    const m_halloffame_fb_info_toc stage{.mission_id = 202,
                                         .remain_times = 8,
                                         .has_challenge = true,
                                         .fame_role_id = 7,
                                         .fame_role_name = "剑舞红尘一二",
                                         .fame_use_time = 47};
    // The same message twice: the stage on show is the one he has reached.
    openAt(stage, stage);
}
SHOW_VIEW(HallOfFameViewBeyondReach) {
    openAt({.mission_id = 407, .remain_times = 1}, {.mission_id = 408, .remain_times = 1});
}
SHOW_VIEW(HallOfFameTestView) {
    StageTest stage;
    stage.index = 203, stage.failure = true;
    const char* tests =
        "武器达到#屠龙宝刀·七星|骨玉权杖·七星|龙纹剑·七星\n全身装备强化总星级达到120星\n坐骑达到6阶\n"
        "翅膀达到6阶\n印绶达到5阶\n神石达到第三阶段\n境界达到元婴期圆满";
    // Pushed directly, with conditions cut from the text above instead of the table. For class 1
    // the first line becomes "武器达到屠龙宝刀·七星".
    PanelManager::push(make<HallOfFameTestView>(stage, HallOfFameModel::conditionsOf(tests, 1)));
    // Seven answers for seven lines, matched by position; the first number of each is the type
    // that picks the help button, such as 13 for "强化装备".
    const m_halloffame_fb_check_toc answer{
        .condition = {{1, true}, {13, false}, {8, true}, {9, true}, {10, false}, {5, true}, {11, false}}};
    Dispatcher::dispatchEvent(EventType::RECV_M_HALLOFAME_FB_CHECK_TOC, answer);
}
SHOW_VIEW(HallOfFameTestViewWithoutConditions) {
    StageTest stage;
    stage.index = 1;
    myRole().attr.category = 1;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW, stage);
    // An empty answer has no unmet condition, so the tip congratulates him.
    Dispatcher::dispatchEvent(EventType::RECV_M_HALLOFAME_FB_CHECK_TOC, m_halloffame_fb_check_toc{});
}
SHOW_VIEW(HallOfFameInfoView) {
    ViewRegistry::standsAt = {24, 24};
    GameGlobal().map.mapId = HallOfFameModel::kFirstMap;
    myRole().attr.category = 1;
    // This has to come before showFor(): the panel reads the stage when it is entered, and a plain
    // assignment is no call to its listener.
    HallOfFameModel::getInstance().stage = 401;
    MapPanels::showFor(HallOfFameModel::kFirstMap);
    // The time is given as the moment when it runs out: 754 seconds from now, which is 12 minutes
    // and 34 seconds.
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(HallOfFameFinishView) {
    myRole().attr.category = 1;
    // Status 1 gives the form with the first reward.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_FAME_FINISH_VIEW,
                              FameVictory{kOpen, {.status = 1, .mission_id = 408, .time = 128}});
}
SHOW_VIEW(HallOfFameFinishViewAgain) {
    myRole().attr.category = 2;
    // Status 2 gives the shorter form without a reward, here with the boss of class 2.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_FAME_FINISH_VIEW,
                              FameVictory{kOpen, {.status = 2, .mission_id = 1, .time = 5}});
}
SHOW_VIEW(HallOfFameFailView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_FAIL_INFO_VIEW, Defeat{kOpen, {3, 4, 1, 6}});
}
