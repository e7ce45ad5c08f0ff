// The tournament at its best: sixteen are left, and long names among them.
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/crossServer/BattleChestModel.h"
#include "gamecore/modules/crossServer/CSFinishView.h"
#include "gamecore/modules/crossServer/CSOneVsOneInfoView.h"
#include "gamecore/modules/crossServer/CSTVTFinishView.h"
#include "gamecore/modules/crossServer/ClimbTowerModel.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/ui/ViewRegistry.h"

using Model = OneVsOneModel;
static void fill() {
    myRole().attr.level = 126, myRole().base.role_id = 3;
    Model& model = Model::getInstance();
    std::vector<p_duel_rank> all;
    m_cross_1v1_reward_info_toc reward{.rank = 3};
    for (int i = 1; i <= 16; ++i) {
        all.push_back({i, i, ViewRegistry::somebody(i - 1), i % 2 ? "江南二区" : "华东二百五十六区", 2700 - i * 60});
        reward.rank_four.push_back({all.back().server_name, all.back().role_name});
    }
    model.ranks = all, model.own = all[2], model.reward = reward;
    model.bracket = {.promote_sixteen = all, .promote_eight = {all[0], all[3], all[4], all[7]}};
    model.state = {.type = 1, .parm = 44};
    model.nextFight = GameGlobal().serverTime + 95;
}
SHOW_VIEW(QuanMingKuaFuView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(CSOneVsOneRewards) {
    fill();
    Model::getInstance().showsRewards = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(CSOneVsOneRankView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CSONEVSONE_RANK_VIEW, kOpen);
}
SHOW_VIEW(CSOneVsOneInfoView) {
    fill();
    MapPanels::showFor(GameGlobal().map.mapId = 300003);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CSOneVsOneWhoWentOn) {
    fill();
    Model::getInstance().state = {.type = 12};
    Model::getInstance().result = m_cross_1v1_result_toc{.type = 1, .state = 11};
    MapPanels::showFor(GameGlobal().map.mapId = 300003);
}
SHOW_VIEW(CSOneVsOneFightView) {
    fill();
    Model::getInstance().fighters = {{"江南二区", "惊鸿照影"}, {"华东二百五十六区", "独孤求败一剑"}};
    MapPanels::showFor(GameGlobal().map.mapId = 300004);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CSFinishView) {
    PanelManager::push(make<CSFinishView>(
        m_cross_1v1_result_toc{.type = 1, .server_name = "华东二百五十六区", .role_name = "独孤求败一剑"}));
}

static void formTeam(int members) {
    fill();
    myRole().base.role_id = 1, myRole().base.role_name = "惊鸿照影";
    m_cross_4v4_team_info_toc info{.lianshen = 5, .today_times = 7};
    info.team_list = {{1, "萧残雪的战队", 1, 0},   {2, "独孤求败一剑的战队", 3, 1}, {3, "踏雪无痕的战队", 2, 0},
                      {4, "听雨轩主的战队", 1, 0}, {6, "墨染青衣的战队", 3, 1},     {7, "一笑倾城的战队", 2, 0}};
    if (members) info.self_team = {.team_id = 5, .team_type = ThreeVsThreeModel::Team, .owner_id = 1};
    for (int i = 1; i <= members; ++i) {
        p_cross_member m{.role_id = i,
                         .role_name = i == 1 ? "惊鸿照影" : "独孤求败一剑",
                         .category = i,
                         .sex = getClassLook(i, 8).sex,
                         .level = 126,
                         .skin = getClassLook(i, 8).skin};
        info.self_team.member_list.push_back(m);
    }
    ThreeVsThreeModel::getInstance().info = info;
    ExchangeShopModel::getInstance().setScore(ThreeVsThreeModel::kHonour, 1860);
}
SHOW_VIEW(CSThreeVsThreeView) {
    formTeam(2);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW, kOpen);
}
SHOW_VIEW(BattleTeamListView) {
    formTeam(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW, kOpen);
}
SHOW_VIEW(InviteListView) {
    formTeam(1);
    FriendModel::getInstance().friend_list = {
        {.roleid = 7, .rolename = "踏雪无痕", .is_online = true, .level = 133, .category = 2},
        {.roleid = 8, .rolename = "风起_7", .level = 130, .category = 1},
        {.roleid = 9, .rolename = "独孤求败一剑", .is_online = true, .level = 131, .category = 1},
        {.roleid = 10, .rolename = "听雨轩主", .is_online = true, .level = 128, .category = 3},
        {.roleid = 11, .rolename = "墨染青衣", .is_online = true, .level = 126, .category = 2},
        {.roleid = 12, .rolename = "剑舞红尘", .is_online = true, .level = 122, .category = 1}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INVITE_LIST_VIEW, kOpen);
}
SHOW_VIEW(CSThreeVsThreeInfoView) {
    ThreeVsThreeModel::getInstance().heads = {2, 3};
    MapPanels::showFor(GameGlobal().map.mapId = ThreeVsThreeModel::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CSTVTFinishView) {
    myRole().base.role_name = "惊鸿照影";
    PanelManager::push(make<CSTVTFinishView>(
        m_cross_4v4_game_end_toc{.result = 2, .reward_score = 50, .reward_exp = 2000000, .prop_list = {{22800100}}}));
}

SHOW_VIEW(CsClimbTowerView) {
    ClimbTowerModel& model = ClimbTowerModel::getInstance();
    model.points = {1, 4, 7, 2, 5, 8, 3, 6, 1, 2};
    GameGlobal().map.mapId = ClimbTowerModel::kFirstMap + 6;
    for (int place = 1; place <= 9; ++place)
        model.ranks.push_back(
            {place, place % 4 ? "江南二区" : "华东二百五十六区", ViewRegistry::somebody(place), 20 - place});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CS_CLIMB_TOWER_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(CsClimbTowerInfoView) {
    ClimbTowerModel::getInstance().nextPig = GameGlobal().serverTime + 300;
    MapPanels::showFor(GameGlobal().map.mapId = ClimbTowerModel::kFirstMap + 6);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CSBattleChestView) {
    BattleChestModel::getInstance().times.box_refresh_time = GameGlobal().serverTime + 90;
    BattleChestModel::getInstance().times.boss_refresh_time = GameGlobal().serverTime + 240;
    BattleChestModel::getInstance().taken = {.num1 = 2, .num2 = 7};
    GameGlobal().map.mapId = BattleChestModel::kMap;
    MapTime::set(GameGlobal().serverTime + 1500);
    MapPanels::showFor(BattleChestModel::kMap);
}
SHOW_VIEW(GirlTipsView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GIRL_TIPS_VIEW,
                              GirlTip{kOpen, "神塔20层宝藏无数，勇士，赶紧去登塔吧！"});
}
