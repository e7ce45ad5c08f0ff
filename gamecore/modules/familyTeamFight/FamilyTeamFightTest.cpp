#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/modules/mission/MainUIMissionView.h"
#include "proto/dungeon.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

using Model = FamilyTeamFightModel;

static const m_family_zhumo_mission_toc kTask{
    .has_task = true, .map_id = 730001, .tx = 40, .ty = 42, .monster_id = 9, .max_times = 3, .is_leader = true};

static void arrive(TestClient& client, int map) {
    GameGlobal().map.mapId = map;
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    client.frames(5);
}

TEST(TeamFight, ItsPanelStandsWhereTheQuestsDo) {
    TestClient client{inGame(level(80))};
    TrackerRows::provide(TrackerRows::Trial, [] { return std::vector<TrackerRow>{{.title = "另一件事"}}; });
    LayerManager().uiLayer->addChild(make<MainUIMissionView>());
    struct Step {
        m_family_zhumo_mission_toc told;
        bool isOnTask;
    };
    const m_family_zhumo_mission_toc refused{.error_code = 6, .reason = "队伍不足"};
    for (const auto& [told, isOnTask] :
         {Step{refused, false}, {kTask, true}, {kTask, true}, {refused, true}, {{}, false}, {{}, false}}) {
        client.receive(told);
        client.frames(3);
        EXPECT_EQ(Drive::find("FamilyTeamInfoView") != nullptr, isOnTask);
        EXPECT_EQ(Drive::find("MainUIMissionView") == nullptr, isOnTask);
    }
}

TEST(TeamFight, TheGuildAndTheTeamAreCalledWithPauses) {
    TestClient client{inGame(level(80))};
    client.receive(kTask);
    const auto calls = [&](const char* button) {
        client.tap("FamilyTeamInfoView/" + std::string(button));
        return std::pair{client.allSent<m_family_zhumo_zhaomu_tos>().size(),
                         client.allSent<m_family_zhumo_gather_tos>().size()};
    };
    EXPECT_EQ(calls("招募队员"), std::pair(size_t(1), size_t(0)));
    EXPECT_EQ(calls("集合队友"), std::pair(size_t(0), size_t(1)));
    client.seconds(5);
    EXPECT_EQ(calls("招募队员"), std::pair(size_t(0), size_t(0)));
    client.seconds(7);
    EXPECT_EQ(calls("招募队员"), std::pair(size_t(1), size_t(0)));
}

TEST(TeamFight, OneCallOfTheLeaderIsAskedAndItEndsWithTheTask) {
    TestClient client{inGame(level(80))};
    const auto call = [&](int tx) { client.receive(m_family_zhumo_gather_toc{.map_id = 730001, .tx = tx, .ty = 5}); };
    call(1);
    client.seconds(6);
    EXPECT_FALSE(Drive::find("AlertView")) << "he has no such task";
    client.receive(kTask);
    call(7), call(8);
    client.seconds(6);
    call(9);
    client.tap("AlertView/传 送");
    EXPECT_EQ(client.sent<m_map_transfer_tos>().tx, 9);
    client.frames(30);
    EXPECT_FALSE(Drive::find("AlertView"));
    call(7);
    client.seconds(6);
    EXPECT_TRUE(Drive::find("AlertView"));
    client.receive(m_family_zhumo_mission_toc{});
    client.frames(30);
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST(TeamFight, TheHallIsLeftAfterEitherEnd) {
    TestClient client{inGame(level(80))};
    const int64_t now = GameGlobal().serverTime;
    for (const bool isWon : {true, false}) {
        arrive(client, Model::kMap);
        client.receive(m_family_zhumo_enter_toc{.monster_type_id = 64001101, .end_time = now + 300});
        client.seconds(3);
        EXPECT_TRUE(client.allSent<m_copy_quit_tos>().empty());
        const int64_t exit = GameGlobal().serverTime + 4;
        client.receive(m_family_zhumo_challenge_result_toc{.is_win = isWon, .exit_time = exit});
        EXPECT_NE(client.tree().find(isWon ? "1/1" : "0/1"), std::string::npos) << client.tree();
        client.seconds(6);
        EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), 1u);
        arrive(client, kCity);
        EXPECT_FALSE(Drive::find("FamilyTeamFBInfoView"));
    }
}

TEST(TeamFight, EachGradeMeetsTheDemonOfItsBand) {
    for (const auto& [grade, least] : {std::pair{0, 0}, {1, 1}, {2, 1}, {3, 3}, {20, 19}, {21, 0}}) {
        const auto* row = Model::rowOf(grade);
        EXPECT_EQ(row ? row->grade_min : 0, least) << grade;
    }
}
