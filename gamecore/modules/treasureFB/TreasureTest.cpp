#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureFB/TreasureTrip.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/TestMap.h"
#include "gamecore/ui/TableView.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "proto/team.h"
#include "proto/treasure.h"
#include "tests/harness/TestClient.h"

namespace {

/// The own player stands on (50, 50) of map 51002.
struct Treasure : OpenMap {
    static constexpr int64_t kMap = 9;
    Treasure() {
        Modules::init("bag");
        Modules::init("treasureFB");
        p_goods map{.id = kMap, .typeid_ = 29400001, .num = 1, .bagid = 1, .position = 1};
        map.trearure_pos = kSpot;
        BagModel::getInstance().addGoods(map, {.quiet = true});
    }
    static bool isDigging() { return Drive::find("CollectBar") != nullptr; }
    static void die() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kOpen); }
    static bool speaksOfDigging() { return Drive::tree(Screen::root()).find("中断") != std::string::npos; }
    static constexpr p_tile kSpot{51002, 90, 50};
    TestServer server;
};

TEST_F(Treasure, OneDigsWithinThreeSteps) {
    for (const auto& [spot, there] :
         {std::pair{p_tile{51002, 53, 53}, true}, {p_tile{51002, 54, 50}, false}, {p_tile{kCity, 50, 50}, false}})
        EXPECT_EQ(TreasureTrip::isThere(spot), there) << spot.map_id << " " << spot.tx;
}

TEST_F(Treasure, ATripEndsWithItsWay) {
    struct Case {
        const char* what;
        std::function<void()> then;
        bool isOn;  // a death now ends a trip
    };
    const Case cases[] = {{"he walks", [] { TreasureTrip::walk(kMap, kSpot); }, true},
                          {"he goes elsewhere",
                           [] {
                               TreasureTrip::walk(kMap, kSpot);
                               SkillModule::mapMove(51002, 10, 10);
                           },
                           false},
                          {"he waits for the server", [] { TreasureTrip::carry(kMap, kSpot); }, true},
                          {"it refuses",
                           [] {
                               TreasureTrip::carry(kMap, kSpot);
                               TestServer::tell(m_treasure_map_change_map_toc{.error_code = 4, .reason = "元宝不足"});
                           },
                           false},
                          {"he digs", [] { TreasureTrip::dig(kMap); }, true},
                          {"the bag is tidied on the way",
                           [] {
                               TreasureTrip::walk(kMap, kSpot);
                               Dispatcher::dispatchEvent(EventType::BAG_TIDY_SUCC);
                           },
                           false}};
    for (const Case& c : cases) {
        c.then();
        frames(4.f);  // earlier notices are gone
        if (std::string_view(c.what) == "he digs") c.then();
        die();
        frames();
        EXPECT_EQ(speaksOfDigging(), c.isOn) << c.what;
        EXPECT_FALSE(isDigging()) << c.what;
        SkillModule::forceWay();
        frames(4.f);
    }
}

TEST_F(Treasure, WhatWasDugOutIsUsedOnce) {
    TreasureTrip::carry(kMap, kSpot);
    TestServer::tell(m_treasure_map_change_map_toc{});
    frames(0.3f);
    EXPECT_FALSE(isDigging());
    frames(0.5f);
    EXPECT_TRUE(isDigging());
    frames(3.2f);
    const auto used = server.take<m_item_use_tos>();
    ASSERT_EQ(used.size(), 1u);
    EXPECT_EQ(used[0].itemid, kMap);

    TreasureTrip::dig(kMap);
    frames();
    Touches::down(0, {300, 300});
    Touches::up(0, {300, 300});
    frames(3.5f);
    EXPECT_TRUE(!isDigging() && server.take<m_item_use_tos>().empty());
}

TEST_F(Treasure, ALeaderWhoCallsAgainAsksOnce) {
    Modules::init("treasureDemon");
    myRole().base.team_id = 5;
    for (int i = 0; i < 3; ++i) TestServer::tell(m_treasure_map_gather_toc{.map_id = 700001, .tx = 48, .ty = 61});
    frames();
    EXPECT_TRUE(Drive::find("AlertView"));
    EXPECT_FALSE(Drive::find("AlertView[2]"));
}

TEST(DemonsDen, ItsEndOutlivesAJumpButNotTheDen) {
    TestClient client{inGame(level(80))};
    const auto arrive = [&](int map) {
        GameGlobal().map.mapId = map;
        for (const auto& moment : {EventType::CHANGED_MAP_A, EventType::CHANGED_MAP}) Dispatcher::dispatchEvent(moment);
    };
    const int64_t end = GameGlobal().serverTime + 6;
    for (const bool staysThere : {true, false}) {
        arrive(TreasureFBModel::kMap);
        client.receive(m_treasure_map_challenge_result_toc{.is_win = true, .exit_time = staysThere ? end : end + 20});
        if (!staysThere) arrive(kCity);
        arrive(TreasureFBModel::kMap);
        client.seconds(staysThere ? 8 : 30);
        EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), staysThere ? 1u : 0u);
        arrive(kCity);
    }
}

TEST(DemonTeam, ThePressAndTheChoiceOutliveNewcomers) {
    TestClient client{inGame(level(80))};
    const int64_t me = DataGlobal().myId;
    const auto gather = [&](std::vector<p_team_role> team) {
        TeamModel::getInstance().setModel(&TeamModel::team_member_list, std::move(team), true);
    };
    const p_team_role leader{.role_id = me, .is_leader = true}, friendly{.role_id = 11}, other{.role_id = 12};
    gather({leader, friendly});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBTEAM_VIEW, DemonTeam{});
    client.frames(30);
    dynamic_cast<TableView&>(*Drive::find("TreasureFBTeamView/members")).setItemSelected(2);
    const Node* button = Drive::find("TreasureFBTeamView/fireBtn");
    const Vec2 at = button->toScreen()(button->getBox().center());
    Touches::down(0, at);
    gather({leader, other, friendly});
    client.frames();
    Touches::up(0, at);
    EXPECT_EQ(client.sent<m_team_kick_tos>().role_id, 11);
}

}  // namespace
