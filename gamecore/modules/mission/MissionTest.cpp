#include <regex>

#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mission_tips.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/FloatingWindow.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MainUIMissionView.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/MissionTarget.h"
#include "gamecore/modules/mission/MissionTips.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/TableView.h"
#include "proto/activity.h"
#include "proto/dungeon.h"
#include "proto/escort.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/mission.h"
#include "proto/pay.h"
#include "proto/role.h"
#include "proto/shop.h"
#include "proto/siege.h"
#include "tests/harness/TestClient.h"

using namespace MissionConstant;

namespace {

constexpr int kElder = 10000201, kGuard = 10000202, kHealer = 10000203, kGuildLand = 10000310;
constexpr int kFirst = 10000101, kBoars = 10000106, kBandits = 10000109, kFlower = 20000101;

struct Mission : testing::Test {
    void list(std::vector<p_mission> missions) { client.receive(m_mission_list_toc{.list = std::move(missions)}); }
    /// Walks up to somebody; what he says, or nothing.
    std::string talkTo(int npc) {
        client.seconds(1.1);  // the one before has ended a while ago
        NpcTalk talk;
        talk.npcid = npc;
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
        client.frames();
        const Node* words = Drive::find("talk");
        return words ? words->getText() : std::string();
    }
    std::string row(p_mission mission) {
        list({mission});
        std::string text = MissionModel::getInstance().getMissionSortArr().at(0)->row().title;
        for (size_t at; (at = text.find("<font")) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
        for (size_t at; (at = text.find("</font>")) != text.npos;) text.erase(at, 7);
        return text;
    }
    TestClient client{inGame(level(6))};
};

TEST_F(Mission, TownspeopleGiveQuestsTakeThemBackAndOtherwiseChat) {
    list({{.id = kFirst, .current_status = STATUS_ACCEPT}, {.id = kBoars, .current_status = STATUS_INDO}});
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：醒了？"));
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：醒了？")) << "one at a time";
    client.tap("talk");
    EXPECT_EQ(client.allSent<m_mission_do_tos>().at(0).id, kFirst);
    EXPECT_FALSE(Drive::find("talk"));

    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kFirst, .current_status = STATUS_FINISH}}});
    EXPECT_TRUE(talkTo(kHealer).starts_with("药铺女医：张嘴"));
    client.tap("talk");
    EXPECT_EQ(client.allSent<m_mission_do_tos>().size(), 1u);

    client.receive(m_mission_update_toc{.del_mission_list = {kFirst}});
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：欢迎来到咸阳城，独孤求败"));
    client.tap("talk");
    EXPECT_TRUE(talkTo(kGuard).starts_with("东门守卫：出了这道门")) << "his quest is under way";
    client.tap("talk");
    EXPECT_EQ(talkTo(kGuildLand), "");
    EXPECT_TRUE(Drive::find("FamilyMapView")) << "he opens his window at once";
    EXPECT_TRUE(client.allSent<m_mission_do_tos>().empty());
    EXPECT_EQ(talkTo(30000103), "") << "some never speak";
}

TEST_F(Mission, OnASlowLineAQuestIsTakenAndHandedInOnce) {
    const auto yes = [&](int npc) {
        talkTo(npc);
        if (Drive::find("MissionView")) client.tap("talk");
        return client.allSent<m_mission_do_tos>().size();
    };
    for (const auto& [status, npc] : {std::pair{STATUS_ACCEPT, kElder}, {STATUS_FINISH, kHealer}}) {
        client.receive(m_mission_update_toc{.update_mission_list = {{.id = kFirst, .current_status = status}}});
        EXPECT_EQ(yes(npc), 1u) << "the other step waits for nothing";
        EXPECT_EQ(yes(npc), 0u);
        EXPECT_FALSE(Drive::find("MissionView"));
    }
    client.receive(m_mission_do_toc{.code = 1, .id = kFirst});
    EXPECT_EQ(yes(kHealer), 1u) << "refused";
}

TEST_F(Mission, WhatHeSetsOutForStaysInSight) {
    auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    std::vector<p_mission> quests;
    for (const int id : {kFirst, kBoars, kBandits, 10000110, kFlower})
        quests.push_back({.id = id, .current_status = 2});
    list(quests);
    const int last = MissionModel::getInstance().getMissionSortArr().back()->id;
    const auto isShown = [&] {
        for (int i = 1; const TrackerRow* row = tracker->getRow(i); ++i)
            if (row->id == last) return bool(Drive::find("MainUIMissionView/cell" + std::to_string(i)));
        return false;
    };
    EXPECT_FALSE(isShown());
    PlayerGuideModule::hookMissionAccept(last);
    client.frames();
    EXPECT_TRUE(isShown());
    client.receive(m_mission_update_toc{.del_mission_list = {kFirst}});
    EXPECT_TRUE(isShown()) << "the list begins anew";
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = last, .current_status = STATUS_FINISH}}});
    EXPECT_TRUE(isShown()) << "it is done, and moves up";
}

TEST_F(Mission, ASmallMenuLiesOverNeitherWordsNorWindows) {
    const auto menu = [] { return Ref<FloatingWindow>(ui::createFloatingWindow({.entries = {{}}})); };
    const auto overTalk = menu();
    client.frames();
    EXPECT_TRUE(overTalk);
    EXPECT_NE(talkTo(kElder), "");
    EXPECT_FALSE(overTalk);
    client.tap("talk");
    const auto overWindow = menu();
    client.open("EquipRecycleView");
    EXPECT_FALSE(overWindow);
}

TEST_F(Mission, RowsTellWhatToDo) {
    const std::vector<p_mission_listener> three = {{LISTENER_TYPE_MONSTOR, 51002102, 3, 10}};
    const std::pair<p_mission, const char*> cases[] = {
        {{.id = kFirst, .current_status = STATUS_ACCEPT}, "[主]降临咸阳城<br/>寻找 咸阳长老 "},
        {{.id = kFirst, .current_status = STATUS_FINISH}, "[主]降临咸阳城<br/>回复 药铺女医 "},
        {{.id = kBoars, .current_status = STATUS_INDO, .listener_list = three}, "[主]野猪为患<br/>击杀 野猪 3/10"},
        {{.id = kBoars, .current_status = STATUS_INDO}, "[主]野猪为患<br/>"},
        {{.id = kBandits, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}, "[主]等级提升至9级"},
        {{.id = kFlower, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}, "[支]一枝春信（9级）<br/>"},
    };
    for (const auto& [mission, text] : cases) EXPECT_EQ(row(mission), text);

    constexpr int kFromDay3 = 10000206;
    GameGlobal().isMerge = false;
    const std::string limit = "<br/>（开服第3天才可领取）";
    EXPECT_EQ(row({.id = kFromDay3, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 82}),
              "[主]等级提升至82级" + limit);
    myRole().attr.level = 88;
    const auto& waiting = *MissionModel::getInstance().getMissionSortArr().at(0);
    EXPECT_EQ(waiting.row().title.find("等级提升"), std::string::npos) << "he has risen since the server told of it";
}

TEST_F(Mission, EveryKindOfTargetHasItsWordsAndItsPlace) {
    const auto words = [](std::string text) {
        for (size_t at; (at = text.find('<')) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
        return text;
    };
    const struct {
        Model model;
        int target, value, now, need;
        const char* text;
        FollowLink leads;
    } cases[] = {{MODEL_1, 0, 0, 0, 0, "寻找 药铺女医 ", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_2, 0, 51002102, 3, 10, "击杀 野猪 3/10", FOLLOW_LINK_TYPE_MONSTER},
                 {MODEL_3, 51002, 0, 0, 1, "进入 咸阳郊野地图", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_7, 0, 0, 45, 50, "当前等级 45/50", FOLLOW_LINK_TYPE_NONE},
                 {MODEL_8, 1, 0, 3, 5, "强化 总星级到5级 3/5", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_8, 0, 0, 3, 5, "到5星级 3/5", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_9, 0, 0, 1, 3, "将坐骑升级到3级 1/3", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_18, 0, 0, 0, 1, "加入一个行会 0/1", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_29, 0, 0, 1, 4, "累计挂机小时数：1/4 有效区域：迷雾大泽", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_30, 0, 107, 0, 2, "戒指(左)部位进行传承2次 0/2", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_31, 0, 51002201, 0, 1, "击杀 山寨头领 0/1", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_32, 0, 0, 0, 5, "当前转生 4/5", FOLLOW_LINK_TYPE_NONE},
                 {MODEL_42, 210010, 0, 0, 1, "消灭 韩国·国师", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_43, 2, 0, 1, 4, "穿戴 绿色装备 1/4", FOLLOW_LINK_TYPE_EQUIP_LOAD},
                 {MODEL_44, 0, 0, 1, 4, "当前穿戴 1/4", FOLLOW_LINK_TYPE_EQUIP_LOAD},
                 {MODEL_45, 0, 0, 1, 4, "当前穿戴 1/4", FOLLOW_LINK_TYPE_EQUIP_LOAD},
                 {MODEL_60, 0, 0, 0, 3, "回收 3次装备 0/3", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_61, 0, 0, 0, 3, "升华 总等级到3级 0/3", FOLLOW_LINK_TYPE_OPEN_PANEL},
                 {MODEL_62, 10000225, 0, 0, 3, "完成 3次押送囚犯 0/3", FOLLOW_LINK_TYPE_NPC},
                 {MODEL_63, 0, 0, 0, 3, "熔炼 3次装备 0/3", FOLLOW_LINK_TYPE_OPEN_PANEL}};
    for (const auto& c : cases) {
        missionRow row = *gameconfig::mission[kFirst];
        row.model = c.model, row.taskTarget = c.target, row.completeNpcId = kHealer;
        missionVO mission{{.id = 1, .current_status = STATUS_INDO}, &row};
        mission.listener_list = {{LISTENER_TYPE_MONSTOR, c.value, c.now, c.need}};
        mission.follow_link_param = TrackerLink::toNpc(kHealer);  // as before he took it
        makeMissionVO(mission);
        const std::string& title = mission.followTitle;
        EXPECT_EQ(words(title.substr(title.find("<br/>") + 5)), c.text) << c.model;
        EXPECT_EQ(mission.follow_link_param.type, c.leads) << c.model;
    }
}

TEST_F(Mission, EveryQuestUnderWayLeadsSomewhere) {
    for (const auto& quest : gameconfig::mission.rows()) {
        missionVO mission{{.id = quest.id, .current_status = STATUS_INDO}, &quest};
        mission.listener_list = {{LISTENER_TYPE_MONSTOR, quest.taskTarget, 0, 1}};
        makeMissionVO(mission);
        EXPECT_TRUE(mission.follow_link_param.type || !gameconfig::mission_tips2[quest.id].empty())
            << quest.id << quest.displayName;
    }
}

TEST_F(Mission, WhoKnowsOnlyOfAPlaceSendsToHimWhoLetsOneIn) {
    const std::pair<int, int> cases[] = {{10000411, 10000243}, {10000413, 10000231}, {10000420, 10000232}};
    for (const auto& [id, keeper] : cases) {
        const auto& quest = *gameconfig::mission[id];
        missionVO mission{{.id = id, .current_status = STATUS_INDO}, &quest};
        mission.listener_list = {{LISTENER_TYPE_MONSTOR, quest.taskTarget, 0, 1}};
        makeMissionVO(mission);
        EXPECT_EQ(mission.follow_link_param.id, keeper) << quest.displayName;
    }
}

TEST_F(Mission, WhoHasNothingToHandOverHuntsForItOrHearsThatHisBagIsFull) {
    constexpr int kRecycle = 10000112;
    list({{.id = kRecycle, .current_status = STATUS_INDO, .listener_list = {{10, 0, 0, 1}}}});
    for (const auto& [cells, told] : {std::pair{0, "背包已满"}, {30, "先去打几件吧"}}) {
        BagModel::getInstance().bagOpenNum = cells;
        MissionModel::getInstance().onMissionLink(*MissionModel::getInstance().getListMission(kRecycle));
        client.frames(2);
        EXPECT_NE(client.tree().find(told), std::string::npos) << cells;
        client.seconds(1);  // over a window one notice follows the other
    }
}

TEST_F(Mission, ARefreshOpensNothingAndSendsNobodyAnywhere) {
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    list({{.id = kBoars, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002102, 3, 8}}},
          {.id = 10000148, .current_status = STATUS_INDO, .listener_list = {{10, 2, 1, 4}}}});
    MissionModel::getInstance().setAutoDoMissionId(10000148);  // its tap would offer several ways
    int told = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, [&] { ++told; });
    client.allSent<m_move_walk_path_tos>();
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kFlower, .current_status = STATUS_ACCEPT}}});
    client.receive(m_mission_listener_toc{.mission_id = 10000148, .listener = {10, 2, 2, 4}});
    client.receive(m_mission_update_toc{.del_mission_list = {kFlower}});
    EXPECT_EQ(told, 0);
    EXPECT_EQ(client.tree().find("missionTips"), std::string::npos);
    EXPECT_TRUE(client.allSent<m_move_walk_path_tos>().empty());
}

TEST_F(Mission, AnAcceptedQuestIsUnderWayAlsoBeforeTheListSaysSo) {
    list({{.id = kBoars, .current_status = STATUS_ACCEPT}});
    const auto answer = [&](int now) {
        client.receive(m_mission_do_toc{.id = kBoars, .pre_status = STATUS_ACCEPT, .current_status = now});
        return MissionModel::getInstance().getListMission(kBoars)->current_status;
    };
    EXPECT_EQ(answer(STATUS_INDO), STATUS_INDO);
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kBoars, .current_status = STATUS_FINISH}}});
    EXPECT_EQ(answer(STATUS_INDO), STATUS_FINISH) << "the list knows better";
}

TEST_F(Mission, AKillRefreshesOneRow) {
    list({{.id = kBoars,
           .current_status = STATUS_INDO,
           .listener_list = {{LISTENER_TYPE_MONSTOR, 51002102, 3, 8}, {LISTENER_TYPE_COLLECT, 7, 1, 2}}}});
    int lists = 0, rows = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::MISSION_LIST_UPDATE, [&] { ++lists; });
    Dispatcher::addEventListener(scope, EventType::MISSION_ROW_UPDATE, [&] { ++rows; });
    client.receive(m_mission_listener_toc{.mission_id = kBoars, .listener = {LISTENER_TYPE_MONSTOR, 51002102, 4, 8}});
    EXPECT_EQ(std::pair(lists, rows), std::pair(0, 1));
    const auto& counters = MissionModel::getInstance().getListMission(kBoars)->listener_list;
    EXPECT_EQ(counters.size(), 2u) << "the other counter stays";
    EXPECT_EQ(counters[0].current_num, 4);
}

TEST_F(Mission, FeaturesAddRows) {
    list({{.id = kBoars, .current_status = STATUS_ACCEPT},
          {.id = kBandits, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}});
    int done = 0;
    TrackerRows::provide(TrackerRows::Activities, [&] {
        return std::vector<TrackerRow>{{.id = 3, .title = "膜拜", .link = TrackerLink::doing([&] { ++done; })}};
    });
    const auto rows = TrackerRows::all();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[1].id, 3) << "above what has to wait";
    EXPECT_TRUE(rows[2].waits);
    rows[1].link.follow();
    EXPECT_EQ(done, 1);
    TrackerRows::provide(TrackerRows::Activities, [] {
        return std::vector<TrackerRow>{{.id = 3, .title = "膜拜"}, {.id = 4, .title = "等级礼包", .isGift = true}};
    });
    EXPECT_EQ(TrackerRows::all().at(1).id, 4) << "what only has to be fetched stands second";
    TrackerRows::provide(TrackerRows::Activities, [] { return std::vector<TrackerRow>(); });

    list({{.id = kFlower, .current_status = STATUS_ACCEPT},
          {.id = kBandits, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}});
    EXPECT_EQ(TrackerRows::all().at(0).id, kBandits) << "what he rises for stays in sight";
}

TEST_F(Mission, WhatIsLeftOfTheDayStandsBelowInItsOrder) {
    constexpr int kAltar = 52102, kCrystals = 530001;
    client.receive(m_copy_progress_toc{.enter_list = {kCrystals, 3, 0, kAltar, 1, 0}});  // map, entries used, bought
    client.receive(m_send_npc_type_toc{.type = 1, .remain = 2});
    const struct {
        int level, prisoners;
        const char* rows;
    } kCases[] = {{80, 2, "押送囚犯 1/3,古域台 1/3,"}, {74, 2, "押送囚犯 1/3,"}, {80, 0, "古域台 1/3,"}};
    const auto rows = [] {
        std::string all;
        for (const TrackerRow& row : TrackerRows::all()) {
            const std::string text = std::regex_replace(row.title, std::regex("<[^>]*>|.*寻找</font> "), "");
            if (text.find('/') != text.npos) all += text + ",";
        }
        return all;
    };
    for (auto& c : kCases) {
        myRole().attr.level = c.level;
        client.receive(m_send_npc_type_toc{.type = 1, .remain = c.prisoners});
        EXPECT_EQ(rows(), c.rows) << c.level;
    }
    client.receive(m_copy_sweep_toc{.action_type = 1, .map_id = kAltar});
    EXPECT_EQ(rows(), "古域台 2/3,") << "a sweep is an entry, too";
}

TEST_F(Mission, AStatueThatWasWorshippedIsOfferedNoMore) {
    constexpr int kWorship = 3;
    client.receive(m_siege_info_toc{.king_id = 5});
    RankingModel::getInstance().setFirstCateData({{.category = 2, .role_id = 7}});
    const auto ways = [] {
        std::string all;
        for (const auto* way : MissionTips::offered(kWorship)) all += HtmlUtil::getLinkDesc(way->cmd) + ",";
        return all;
    };
    EXPECT_EQ(ways(), "膜拜城主,膜拜第一法师,");
    client.receive(m_worship_info_toc{.info = {{1, 1}}});
    EXPECT_EQ(ways(), "膜拜第一法师,");
}

TEST_F(Mission, WhatAnOfferGivesIsAWayAsLongAsItIsThere) {
    myRole().attr.level = 61;
    const std::tuple<int, const char*, bool> kCases[] = {{10000148, "挂机打宝,商店购买,新手猎场,", true},
                                                         {10000147, "十二神殿,", false}};
    for (const bool isThere : {false, true}) {
        if (isThere) client.receive(m_pay_rebate_info_toc{.pay_type = RechargePacksModel::First});
        for (const auto& [quest, others, anyhow] : kCases) {
            list({{.id = quest, .current_status = STATUS_INDO, .listener_list = {{10, 2, 0, 1}}}});
            std::string all;
            for (const auto* way : MissionTips::offered(quest)) all += HtmlUtil::getLinkDesc(way->cmd) + ",";
            EXPECT_EQ(all, others + std::string(isThere ? "快速获得," : "")) << quest;
            EXPECT_EQ(MissionTips::hasOtherFinishWay(quest), anyhow || isThere) << quest;
        }
    }
}

TEST_F(Mission, TheCountsOfTheDayReachTheTracker) {
    constexpr int kQuietPlaces = 33;
    myRole().attr.level = 80;
    auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    const auto isOffered = [&] {
        for (int i = 1; const TrackerRow* row = tracker->getRow(i); ++i)
            if (row->title.find("挂机获得经验") != std::string::npos) return true;
        return false;
    };
    EXPECT_TRUE(isOffered());
    client.receive(m_activity_addtimes_toc{.id = kQuietPlaces, .join_times = 1});
    EXPECT_FALSE(isOffered()) << "he was there";
}

TEST_F(Mission, WhatANewLevelOpensStandsInTheTrackerAtOnce) {
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    myRole().attr.level = 74;
    client.receive(m_copy_progress_toc{.enter_list = {52102, 0, 0}});
    const auto tells = [&] { return client.tree("MainUIMissionView").find("古域台") != std::string::npos; };
    EXPECT_FALSE(tells());
    client.receive(m_role2_levelup_toc{.level = 80});
    EXPECT_TRUE(tells());
}

TEST_F(Mission, WhoLooksAtHisTeamStillDoesAfterANewLevel) {
    constexpr int kNothingToCome = 250;
    myRole().attr.level = kNothingToCome;
    myRole().attr.grade = 30;
    GameGlobal().isMerge = true;
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    list({{.id = kBoars, .current_status = STATUS_ACCEPT}});
    client.tap("MainUIMissionView/组队");
    client.receive(m_role2_levelup_toc{.level = kNothingToCome + 1});
    client.frames();
    EXPECT_TRUE(Drive::find("MainUIMissionView/快捷组队"));
}

TEST_F(Mission, AButtonUnderAWindowIsPointedAtWhenThatIsClosed) {
    constexpr int kStage = 10000111;
    Scope scope;
    int pointed = 0;
    Dispatcher::addEventListener(scope, EventType::SHOW_MAINUI_ACTIVITY_GUIDE,
                                 [&](const HudGuide& guide) { pointed += !guide.key.empty(); });
    const auto accept = [&](bool isBusy) {
        list({{.id = kStage, .current_status = STATUS_INDO}});
        if (isBusy) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
        PlayerGuideModule::hookMissionAccept(kStage);
        client.seconds(3);
        return std::exchange(pointed, 0);
    };
    EXPECT_EQ(accept(false), 1);
    for (const bool isDone : {false, true}) {
        EXPECT_EQ(accept(true), 0);
        if (isDone) list({{.id = kStage, .current_status = STATUS_FINISH}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose);
        client.seconds(3);
        EXPECT_EQ(std::exchange(pointed, 0), !isDone);
    }
}

TEST_F(Mission, TheQuestJustAcceptedIsMarkedInTheTracker) {
    auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    list({{.id = kFirst, .current_status = STATUS_ACCEPT}, {.id = kFlower, .current_status = STATUS_ACCEPT}});
    tracker->choose(1);
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kFlower, .current_status = STATUS_INDO}}});
    client.receive(m_mission_do_toc{.id = kFlower, .pre_status = STATUS_ACCEPT, .current_status = STATUS_INDO});
    const auto* rows = dynamic_cast<TableView*>(Drive::find("MainUIMissionView/list"));
    ASSERT_TRUE(rows);
    EXPECT_EQ(tracker->getRow(rows->getSelected())->id, kFlower);
}

TEST_F(Mission, WhoFightsByHandIsLeftToIt) {
    list({{.id = kBoars, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002102, 3, 8}}}});
    const auto kill = [&](int count) {
        client.receive(
            m_mission_listener_toc{.mission_id = kBoars, .listener = {LISTENER_TYPE_MONSTOR, 51002102, count, 8}});
        return BattleModule::isAutoFight();
    };
    EXPECT_TRUE(kill(4));
    Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::nullopt);  // his own button
    EXPECT_FALSE(kill(5));
    PlayerGuideModule::setFightsByHand(false);  // he taps the tracker
    EXPECT_TRUE(kill(6));
    EXPECT_FALSE(kill(8)) << "done";
}

TEST_F(Mission, WhoIsGrownUpIsToldOfAutomaticFightingWhileHeBegins) {
    myRole().attr.level = 80;
    const auto isTold = [&](int type, int value, int done) {
        client.receive(m_mission_listener_toc{.mission_id = kBoars, .listener = {type, value, done, 8}});
        const bool told = client.tree().find("可自动打怪") != std::string::npos;
        client.seconds(4);
        return told;
    };
    EXPECT_TRUE(isTold(LISTENER_TYPE_FIND_NPC, 51002102, 4));
    EXPECT_FALSE(isTold(LISTENER_TYPE_FIND_NPC, 51002102, 5)) << "he knows by now";
    EXPECT_FALSE(isTold(LISTENER_TYPE_FIND_NPC, kElder, 1)) << "nobody to fight";
    EXPECT_FALSE(isTold(LISTENER_TYPE_MONSTOR, 51002102, 1));
    EXPECT_FALSE(BattleModule::isAutoFight());
}

TEST_F(Mission, TheListFollowsTheServer) {
    MissionModel& model = MissionModel::getInstance();
    const auto ids = [&] {
        std::string text;
        for (const missionVO* m : model.getMissionSortArr()) text += std::to_string(m->id % 1000) + " ";
        return text;
    };
    list({{.id = kFlower, .current_status = STATUS_ACCEPT},
          {.id = kBoars, .current_status = STATUS_INDO},
          {.id = 4711, .current_status = STATUS_ACCEPT},  // unknown here
          {.id = kFirst, .current_status = STATUS_FINISH}});
    EXPECT_EQ(ids(), "101 106 101 ") << "what waits to be handed in, the main line, the rest";
    EXPECT_EQ(model.getNpcMissionStaus(kHealer), STATUS_FINISH);
    EXPECT_EQ(model.getNpcMissionStaus(kElder), 0);

    client.receive(m_mission_listener_toc{.mission_id = kBoars, .listener = {LISTENER_TYPE_MONSTOR, 51002102, 10, 10}});
    EXPECT_EQ(model.getListMission(kBoars)->listener_list.at(0).current_num, 10);
    client.receive(m_mission_listener_toc{.mission_id = 4711, .listener = {LISTENER_TYPE_MONSTOR, 1, 1, 2}});
    client.receive(m_mission_update_toc{.del_mission_list = {kFirst, 4711}});
    EXPECT_EQ(ids(), "106 101 ");
    list({});
    EXPECT_EQ(model.getMainMission(), nullptr);
    EXPECT_FALSE(model.autoFindTarget());
}

TEST_F(Mission, RewardsAreForTheOwnClass) {
    for (const int category : {1, 2, 3}) {
        DataGlobal().myCategory = category;
        list({{.id = 10000108, .current_status = STATUS_FINISH}});
        std::vector<int> items;
        for (auto& item : MissionModel::getInstance().getListMission(10000108)->rewardData.rewardArray)
            items.push_back(item.typeid_);
        EXPECT_EQ(items, (std::vector{1010002 + category * 1000, 1020002 + category * 1000, 1060004}));
    }
}

/// With a map under his feet.
struct Road : Mission {
    void enter(int map, int tx, int ty) {
        SceneModule::preEnterMap(map, tx, ty);
        client.receive(m_map_enter_toc{.map_id = map,
                                       .roles = {{.role_id = DataGlobal().myId,
                                                  .hp = 10,
                                                  .max_hp = 10,
                                                  .move_speed = 600,
                                                  .pos = {int16_t(tx), int16_t(ty)}}}});
    }
};

TEST_F(Road, PastTheGateToTheSmith) {
    constexpr int kSmith = 10000214, kTigers = 10000110;
    enter(51002, 8, 50);
    list({{.id = kTigers, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002106, 4, 5}}}});
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kTigers, .current_status = STATUS_FINISH}}});
    GameUtil::findNpcAndOpen(kSmith);  // he wants his sword repaired first
    client.seconds(1.5);
    enter(kCity, 107, 92);
    client.seconds(12);
    EXPECT_TRUE(ElementsManager::checkNPCNearby(kSmith)) << "nobody else calls him";
}

TEST_F(Road, WhoWentElsewhereMeanwhileIsNotCalledBack) {
    constexpr int kTigers = 10000110;
    enter(51002, 20, 60);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    list({{.id = kTigers, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002106, 4, 5}}}});
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kTigers, .current_status = STATUS_FINISH}}});
    client.seconds(2);
    enter(51003, 30, 60);  // by a scroll
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose);
    client.seconds(3);
    EXPECT_FALSE(SkillModule::isTravelling());
}

TEST_F(Road, WhoDidInADungeonWhatHeWasSentForGoesOnWhereverItLetsHimOut) {
    constexpr int kTigers = 10000110, kDungeon = 520002;
    enter(kDungeon, 22, 35);
    list({{.id = kTigers, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002106, 4, 5}}}});
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kTigers, .current_status = STATUS_FINISH}}});
    client.seconds(2);
    EXPECT_FALSE(SkillModule::isTravelling());
    enter(51002, 30, 60);  // where his letter had reached him
    client.seconds(1);
    EXPECT_TRUE(SkillModule::isTravelling());
}

TEST_F(Road, OutOfALandWithoutAGateHeIsCarriedToTheCityAndWalksOn) {
    constexpr int kTemple = 720001, kDungeon = 520001;
    list({{.id = kFirst, .current_status = STATUS_ACCEPT}});
    for (const int land : {kTemple, kDungeon}) {
        enter(land, 22, 35);
        client.allSent<m_map_transfer_tos>();
        MissionModel::getInstance().onMissionLink(*MissionModel::getInstance().getMainMission());
        client.frames();
        EXPECT_EQ(client.allSent<m_map_transfer_tos>().size(), size_t(land == kTemple))
            << "an instance is left by hand";
        if (land != kTemple) continue;
        enter(kCity, 107, 92);
        client.seconds(12);
        EXPECT_TRUE(ElementsManager::checkNPCNearby(kElder));
    }
}

TEST_F(Road, WhoFliesNoLongerWalks) {
    enter(kCity, 95, 104);
    DataGlobal().month_vip = true;
    SkillModule::mapMove(kCity, 84, 107);
    client.seconds(0.2);
    client.allSent<m_map_transfer_tos>();
    TrackerLink::toMonster(51002102).flyThere();
    EXPECT_EQ(client.sent<m_map_transfer_tos>().map_id, 51002);
    client.seconds(0.5);  // he ends his step
    EXPECT_FALSE(ElementsManager::getMyPlayer()->isWalkOrRun());
    EXPECT_FALSE(SkillModule::isTravelling());
}

TEST_F(Road, WhoMayNotFlyWalksAndIsOfferedShoesThatCarryHimAtOnce) {
    constexpr int kShoes = 2001054;
    enter(kCity, 95, 104);
    myRole().attr.level = 30;
    OpenGoodsBuy offer;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                 [&](const OpenGoodsBuy& o) { offer = o; });
    const auto fly = [] { TrackerLink::toMonster(51002102).flyThere(); };
    const auto have = [&](int pairs) {
        const p_goods shoes{.id = 1, .typeid_ = kShoes, .num = pairs, .bagid = 1, .position = 1};
        client.receive(m_goods_update_toc{.goods = std::vector{shoes}});
    };
    const auto buy = [&] {
        have(1);
        client.receive(m_shop_buy_toc{.shop_id = offer.data.shopId, .typeid_ = kShoes, .buy_num = 1});
        return client.allSent<m_map_transfer_tos>().size();
    };
    fly();
    EXPECT_EQ(offer.data.typeId, kShoes);
    EXPECT_TRUE(SkillModule::isTravelling());
    EXPECT_EQ(buy(), 0u) << "in the shop, for later";

    have(0);
    fly();
    offer.buyHandler(1);
    EXPECT_EQ(client.allSent<m_shop_buy_tos>().size(), 1u);
    EXPECT_EQ(buy(), 1u);

    const std::function<void()> ends[] = {[&] { client.receive(m_shop_buy_toc{.err_code = 4}); },
                                          [&] { enter(51002, 16, 46); }, [] { RoleEntry(DataGlobal().myId + 1); }};
    for (const auto& end : ends) {
        have(0);
        fly();
        offer.buyHandler(1);
        end();
        client.allSent<m_map_transfer_tos>();
        EXPECT_EQ(buy(), 0u) << "what he buys later is for later, end " << &end - ends;
        enter(kCity, 95, 104);
    }
}

TEST_F(Road, WhoGathersThreeGoesOnUntilHeHasThem) {
    constexpr int kOre = 20000104, kRock = 51002901;
    enter(51002, 52, 40);
    list({{.id = kOre, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_COLLECT, kRock, 0, 3}}}});
    client.receive(m_map_sight_toc{
        .monsters = {{.monsterid = 7, .typeid_ = kRock, .monster_type = 9, .hp = 1, .max_hp = 1, .pos = {53, 40}}}});
    const auto isAnotherAskedFor = [&](int had) {
        client.receive(m_mission_listener_toc{.mission_id = kOre, .listener = {LISTENER_TYPE_COLLECT, kRock, had, 3}});
        client.seconds(1.5);
        return !client.allSent<m_monster_touch_tos>().empty();
    };
    EXPECT_FALSE(isAnotherAskedFor(1)) << "he has something else in mind";
    MissionModel::getInstance().setAutoDoMissionId(kOre);
    EXPECT_TRUE(isAnotherAskedFor(2));
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kOre, .current_status = STATUS_FINISH}}});
    EXPECT_FALSE(isAnotherAskedFor(3));
}

TEST_F(Road, WhatWasGatheredIsNamedAlsoWhenItIsGoneFirstButCrystalsAreNot) {
    for (const auto& [map, type] : {std::pair{51002, 51002901}, {530001, 53000101}}) {
        SCOPED_TRACE(map);
        enter(map, 20, 20);
        client.receive(m_map_sight_toc{
            .monsters = {{.monsterid = 7, .typeid_ = type, .monster_type = 9, .hp = 1, .max_hp = 1, .pos = {21, 20}}}});
        Fight::gather(type);
        client.seconds(0.5);
        client.receive(m_monster_touch_toc{.status = 1, .countdown = 300});
        client.seconds(0.4);
        client.receive(m_map_quit_toc{.monsters = {7}});
        client.receive(m_monster_touch_toc{.status = 2});
        EXPECT_EQ(client.tree().find("恭喜你获得") != std::string::npos, map == 51002);
        EXPECT_FALSE(Drive::find("CollectBar"));
        client.seconds(5);  // the notice goes
    }
}

TEST_F(Road, WhoHasHadHisShareOfChestsRunsToNoOther) {
    constexpr int kChest = 51002014;
    BagModel::getInstance().bagOpenNum = 1;
    enter(kCity, 95, 104);
    for (const bool isTaken : {true, false}) {  // by somebody else
        client.receive(m_map_sight_toc{
            .monsters = {
                {.monsterid = 7, .typeid_ = kChest, .monster_type = 9, .hp = 1, .max_hp = 1, .pos = {96, 104}}}});
        BattleModule::setAutoFight(true);
        client.seconds(1);
        ASSERT_EQ(client.allSent<m_monster_touch_tos>().size(), 1u);
        if (isTaken) client.receive(m_map_quit_toc{.monsters = {7}});
        client.receive(m_monster_touch_toc{.err_code = 1, .reason = "没有了"});
        EXPECT_NE(client.tree().find("没有了"), std::string::npos);
        EXPECT_EQ(BattleModule::isAutoFight(), isTaken);
        client.seconds(3);  // the notice goes
    }
}

TEST_F(Road, HuntingForGreenPiecesLeadsOutOfTheCity) {
    enter(kCity, 95, 104);
    myRole().attr.level = 14;
    ASSERT_TRUE(MissionTips::runFirst(10000148));
    EXPECT_TRUE(SkillModule::isTravelling());
    EXPECT_FALSE(BattleModule::isAutoFight());
}

TEST_F(Road, WhoseBagIsFullMakesRoomBeforeHeHunts) {
    enter(kCity, 95, 104);
    myRole().attr.level = 14;
    BagModel::getInstance().bagOpenNum = 1;
    const p_goods potion{.id = 7, .typeid_ = 601011, .num = 1, .bagid = 1, .position = 1};
    client.receive(m_goods_update_toc{.goods = std::vector{potion}});
    ASSERT_TRUE(MissionTips::runFirst(10000148));
    EXPECT_FALSE(SkillModule::isTravelling());
    EXPECT_NE(client.tree().find("BagView"), std::string::npos);
}

TEST_F(Road, AWayThatIsPickedBesideTheQuestIsTakenAndTheOthersGo) {
    enter(kCity, 95, 104);
    myRole().attr.level = 14;
    auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    list({{.id = 10000148, .current_status = STATUS_INDO, .listener_list = {{10, 2, 1, 4}}}});
    tracker->choose(1);
    ASSERT_NE(client.tree().find("missionTips"), std::string::npos);
    EXPECT_FALSE(SkillModule::isTravelling());
    client.tap("missionTips/挂机打宝");
    EXPECT_EQ(client.tree().find("missionTips"), std::string::npos);
    EXPECT_TRUE(SkillModule::isTravelling());
}

TEST_F(Road, WhoStandsAboutIsPointedOnAlsoWhenHeHasToRiseFirst) {
    enter(kCity, 95, 104);
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    const std::pair<int, const char*> cases[] = {{STATUS_ACCEPT, "点击继续任务"},
                                                 {STATUS_CANNOT_ACCEPT, "点击这里提升等级"}};
    for (const auto& [status, hint] : cases) {
        list({{.id = kBandits, .current_status = status, .accept_level = 22}});
        client.seconds(12);
        EXPECT_NE(client.tree().find(hint), std::string::npos) << hint;
        ElementsManager::getMyPlayer()->setJoystick(2);
        client.seconds(1.2);
        EXPECT_EQ(client.tree().find(hint), std::string::npos) << "he is on his way";
        ElementsManager::getMyPlayer()->setJoystick(-1);
    }
}

TEST_F(Road, AGrownUpHeroIsPointedAtEachStepOfHisStoryOnce) {
    enter(100002, 95, 104);
    myRole().attr.level = 85;
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    const auto points = [&] {
        client.seconds(12);
        return client.tree().find("guideTip") != std::string::npos;
    };
    const auto walks = [&] {
        ElementsManager::getMyPlayer()->setJoystick(2);
        client.seconds(1.2);
        ElementsManager::getMyPlayer()->setJoystick(-1);
    };
    list({{.id = kBandits, .current_status = STATUS_ACCEPT}});
    EXPECT_TRUE(points());
    client.seconds(21);
    EXPECT_EQ(client.tree().find("guideTip"), std::string::npos) << "he is away";
    walks();
    EXPECT_FALSE(points()) << "he has something else in mind";
    walks();
    list({{.id = kBandits, .current_status = STATUS_INDO}});
    EXPECT_TRUE(points()) << "he has talked";
}

TEST_F(Road, WhoLetsBeastsBiteHimIsPointedOnButNotWhoStrikesBack) {
    for (const bool strikes : {false, true}) {
        SCOPED_TRACE(strikes);
        enter(51002, 30, 60);
        client.receive(m_map_sight_toc{
            .monsters = {{.monsterid = 7, .typeid_ = 51002102, .hp = 900, .max_hp = 999, .pos = {31, 60}}}});
        auto* tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>());
        list({{.id = kBandits, .current_status = STATUS_ACCEPT, .accept_level = 22}});
        for (int i = 0; i < 14; ++i) {
            client.receive(
                m_fight_attack_toc{.src_monster = true, .src_id = 7, .hits = {{.id = DataGlobal().myId, .hp = 9}}});
            if (strikes && i % 3 == 0) Fight::showStrike(*ElementsManager::getMyPlayer(), 101, 2, nullptr);
            client.seconds(1);
        }
        EXPECT_EQ(client.tree().find("点击继续任务") == std::string::npos, strikes);
        tracker->removeSelf();
    }
}

TEST_F(Road, TheFlyingShoesStayBesideTheirQuest) {
    enter(kCity, 95, 104);
    myRole().attr.level = 60;
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    std::vector<p_mission> quests;
    for (const int id : {kFirst, kBoars, kBandits, 10000110, kFlower})
        quests.push_back({.id = id, .current_status = 2});
    list(quests);
    MissionModel::getInstance().setAutoDoMissionId(MissionModel::getInstance().getMissionSortArr()[1]->id);
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, 0);
    client.frames(2);
    auto* rows = dynamic_cast<TableView*>(Drive::find("MainUIMissionView/list"));
    const Node* shoes = Drive::find("flyBtn");
    ASSERT_TRUE(rows && shoes);
    const float before = shoes->getPosition().y;
    rows->scrollToIndex(2);
    EXPECT_GT(shoes->getPosition().y, before + 50);
    rows->scrollToIndex(3);
    EXPECT_FALSE(Drive::find("flyBtn")) << "beside another quest they would lead to the wrong place";
}

TEST_F(Road, WhatOnlyOpensAWindowTakesNeitherFrameNorShoes) {
    enter(kCity, 95, 104);
    myRole().attr.level = 60;
    int opened = 0;
    TrackerRows::provide(TrackerRows::Activities, [&] {
        return std::vector<TrackerRow>{{.title = "签到礼包", .link = TrackerLink::opening([&] { ++opened; })}};
    });
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    list({{.id = kFirst, .current_status = STATUS_ACCEPT}});
    MissionModel::getInstance().setAutoDoMissionId(kFirst);
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, kFirst);
    client.frames(2);
    auto* rows = dynamic_cast<TableView*>(Drive::find("MainUIMissionView/list"));
    ASSERT_TRUE(rows && Drive::find("flyBtn"));
    rows->setItemSelected(2);
    client.frames(2);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(rows->getSelected(), 1);
    EXPECT_TRUE(Drive::find("flyBtn"));
    TrackerRows::provide(TrackerRows::Activities, [] { return std::vector<TrackerRow>(); });
}

TEST_F(Road, WhatAFullBagRefusesHoldsNobodyBack) {
    SettingModel::getInstance().config.auto_pick7 = true;
    for (const bool refused : {true, false}) {
        SCOPED_TRACE(refused);
        enter(51002, 30, 60);
        client.receive(m_map_sight_toc{.drops = {{.id = 7, .ismoney = true, .tx = 33, .ty = 60}}});
        list({{.id = kBoars,
               .current_status = STATUS_INDO,
               .listener_list = {{LISTENER_TYPE_MONSTOR, 51002102, 0, 5}}}});
        client.seconds(1);
        PlayerGuideModule::hookMissionAccept(kBoars);
        client.seconds(refused ? 1.5f : 0.7f);
        if (!refused) SkillModule::mapMove(51002, 20, 60);  // he has something else in mind
        client.seconds(4);
        EXPECT_TRUE(ElementsManager::alreadyHaveDrop(7));
        EXPECT_EQ(BattleModule::isAutoFight() || SkillModule::isTravelling(), refused);
    }
}

TEST_F(Road, WhatAGreatBeastLeavesIsGatheredBeforeItsLetterIsRead) {
    constexpr int kDragon = 10000162, kLand = 700001;
    SettingModel::getInstance().config.auto_pick7 = true;
    enter(kLand, 30, 60);
    myRole().attr.level = 80;
    list({{.id = kDragon, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 700001301, 0, 1}}}});
    client.receive(m_map_sight_toc{.drops = {{.id = 7, .ismoney = true, .tx = 33, .ty = 60}}});
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kDragon, .current_status = STATUS_FINISH}}});
    client.seconds(1);
    EXPECT_FALSE(Drive::find("MissionView"));
    client.receive(m_map_quit_toc{.drops = {7}});
    client.seconds(3);
    EXPECT_TRUE(Drive::find("MissionView"));
}

TEST_F(Road, WhoFallsOverALetterReadsItLater) {
    enter(51002, 30, 60);
    list({{.id = kBoars, .current_status = STATUS_FINISH}});
    const auto read = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kElder, kBoars});
        client.seconds(1.5);
        return bool(Drive::find("MissionView"));
    };
    EXPECT_TRUE(read());
    client.receive(m_role2_dead_toc{.killer = "山贼", .relive_type = 1});
    client.frames(5);
    EXPECT_TRUE(Drive::find("BossRebornView") && !Drive::find("MissionView"));
    EXPECT_FALSE(read());
}

TEST_F(Mission, ASmallScreenShowsEveryReward) {
    Screen::setPixels(960, 640);
    list({{.id = kBandits, .current_status = STATUS_FINISH}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kGuard, kBandits});
    client.seconds(0.5);
    const Node* third = Drive::find("MissionView/GoodsItem[3]");
    ASSERT_TRUE(third) << client.tree("MissionView");
    EXPECT_LE(third->toScreen().box(third->getBox()).right(), 960);
}

TEST_F(Road, WhoHasToRiseFirstIsLedToBeasts) {
    const auto* boars = gameconfig::elementpos3(5, 51002, 51002102);
    enter(51002, boars->tx, boars->ty);
    myRole().attr.level = 4;
    list({{.id = kBoars, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 6}});
    MissionModel::getInstance().onMissionLink(*MissionModel::getInstance().getMainMission());
    client.seconds(1);
    EXPECT_TRUE(BattleModule::isAutoFight()) << "whoever gives the quest is in the city";
}

TEST_F(Road, TheMainLineCallsWhoHuntsUntilHeHasRisen) {
    constexpr int kTower = 660001;
    for (const auto& [map, level, staysThere] : {std::tuple{51002, 30, false}, {kTower, 30, true}, {51002, 80, true}}) {
        SCOPED_TRACE(map);
        enter(map, 18, 15);
        myRole().attr.level = level;
        list({{.id = kBoars, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 90}});
        Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::nullopt);  // by the button
        ASSERT_TRUE(BattleModule::isAutoFight());
        client.receive(m_mission_update_toc{.update_mission_list = {{.id = kBoars, .current_status = STATUS_ACCEPT}}});
        client.seconds(1);
        EXPECT_EQ(BattleModule::isAutoFight(), staysThere) << "later on he hunts as long as he likes";
        BattleModule::setAutoFight(false);
    }
}

TEST_F(Road, TheMainLineCallsAlsoWhoIsStillOnHisWayToHunt) {
    enter(kCity, 95, 104);
    myRole().attr.level = 4;
    for (const bool hunts : {true, false}) {
        list({{.id = kBoars, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 6}});
        MissionModel::getInstance().setAutoDoMissionId(kBoars);
        MissionModel::getInstance().onMissionLink(*MissionModel::getInstance().getMainMission());
        if (!hunts) MissionModel::getInstance().setAutoDoMissionId(kFlower), GameUtil::findNPC(10000217);
        client.seconds(0.5);
        ASSERT_TRUE(SkillModule::isTravelling());
        client.receive(m_mission_update_toc{.update_mission_list = {{.id = kBoars, .current_status = STATUS_ACCEPT}}});
        EXPECT_EQ(SkillModule::isTravelling(), !hunts) << "an errand of his own goes on";
        client.seconds(4);
        EXPECT_FALSE(BattleModule::isAutoFight());
    }
}

TEST_F(Road, WhoFallsAsHeRisesReadsHisLetterWhenHeIsBack) {
    constexpr int kLetter = 10000132, kBefore = 10000131;
    enter(51002, 18, 15);
    list({{.id = kLetter, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 22}});
    Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::nullopt);
    ASSERT_TRUE(gameconfig::mission[kBefore]->onTheSpot && BattleModule::isAutoFight());
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kLetter, .current_status = STATUS_ACCEPT}}});
    client.receive(m_role2_dead_toc{.killer = "山贼", .relive_type = 1});
    client.seconds(5);
    EXPECT_FALSE(Drive::find("MissionView"));
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    client.seconds(2);
    EXPECT_TRUE(Drive::find("MissionView"));
}

TEST_F(Road, WhoFliesToBeastsBesideHimFightsThem) {
    const auto* boars = gameconfig::elementpos3(5, 51002, 51002102);
    enter(51002, boars->tx, boars->ty);
    DataGlobal().month_vip = true;
    BattleModule::setAutoFight(true);
    TrackerLink::toMonster(51002102).flyThere();
    client.seconds(1);
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
    EXPECT_TRUE(BattleModule::isAutoFight());
}

TEST_F(Road, WhoWonAStageOfTheWarGodRestsAndGoesOnOutside) {
    constexpr int kStage = 210002;
    list({{.id = kBoars, .current_status = STATUS_INDO, .listener_list = {{LISTENER_TYPE_MONSTOR, 51002102, 0, 5}}}});
    const auto isOff = [] { return BattleModule::isAutoFight() || SkillModule::isTravelling(); };
    const struct {
        bool wins;
        double stays;
    } cases[] = {{false, 2.1}, {true, 2.1}, {true, 0.3}};
    for (const auto& [wins, stays] : cases) {
        enter(kStage, 24, 37);
        EXPECT_TRUE(BattleModule::isAutoFight());
        if (wins) Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
        client.seconds(stays);
        EXPECT_EQ(isOff(), !wins || stays < 1);
        BattleModule::setAutoFight(false);
        enter(51003, 30, 60);
        client.seconds(1);
        EXPECT_EQ(isOff(), wins);
    }
}

TEST_F(Road, WhoStandsAboutInAStageFightsOnWhenHisQuestAsksForIt) {
    constexpr int kStage = 210002, kWarGod = 10000111;
    for (const int quest : {kBoars, kWarGod}) {
        list({{.id = quest, .current_status = STATUS_INDO}});
        enter(kStage, 24, 37);
        BattleModule::setAutoFight(false);
        client.seconds(9);
        EXPECT_FALSE(BattleModule::isAutoFight()) << "he may look around";
        client.seconds(4);
        EXPECT_EQ(BattleModule::isAutoFight(), quest == kWarGod);
    }
}

}  // namespace
