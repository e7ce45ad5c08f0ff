#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterEvents.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "proto/dungeon.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

TEST(Commissions, OnlyThoseThatAreLeftArePaidFor) {
    TestClient client{inGame(level(80))};
    GameGlobal().isMerge = true;
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_VIEW, kOpen);
    client.frames();
    EXPECT_FALSE(Drive::find("TreasureHunterView")) << "his rebirth is too low";
    myRole().attr.grade = 12;
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_VIEW, kOpen);
    client.receive(m_catch_mission_info_toc{.total_num = 5, .use_num = 2});
    client.frames(30);
    client.tap("TreasureHunterView/finishBtn");
    client.frames(30);
    EXPECT_TRUE(Drive::find("TreasureHunterCompleteView/total/1200"));
    client.tap("TreasureHunterCompleteView/num/plus");
    client.tap("TreasureHunterCompleteView/sureBtn");
    client.frames(30);
    client.play(R"(tap "AlertView/确 定")");
    EXPECT_EQ(client.sent<m_catch_mission_finish_tos>().num, 3);
    client.receive(m_catch_mission_finish_toc{});
    EXPECT_FALSE(Drive::find("TreasureHunterView") || Drive::find("TreasureHunterCompleteView"));
}

TEST(Commissions, TheLastOneOfTheDayLeadsToItsFugitive) {
    TestClient client{inGame(level(80))};
    GameGlobal().isMerge = true;
    myRole().attr.grade = 12;
    client.receive(m_catch_mission_info_toc{.total_num = 5,
                                            .use_num = 5,
                                            .mission_end_time = GameGlobal().serverTime + 200,
                                            .mission_state = 1,
                                            .monster_id = 77,
                                            .enter_boss_pos = p_tile{700001, 20, 30}});
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_HUNTER_VIEW, kOpen);
    client.frames(30);
    client.tap("TreasureHunterView/前往追捕");
    EXPECT_TRUE(client.allSent<m_catch_mission_do_tos>().empty());
    EXPECT_EQ(client.sent<m_map_transfer_tos>().tx, 20);
}

TEST(Commissions, TheDenOfTheNextOneIsNotLeftBecauseTheLastOneHasFallen) {
    constexpr int kDen = 910001, kBoss = 91000101;
    TestClient client{inGame(level(80))};
    const auto arrive = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(CHANGED_MAP_A);
        Dispatcher::dispatchEvent(CHANGED_MAP);
        client.frames(5);
    };
    const m_copy_enter_toc inside{.map_id = kDen, .monster_list = {kBoss, 1, 0}};
    for (int visit = 0; visit < 2; ++visit) {
        arrive(kDen);
        client.receive(inside);
        client.seconds(40);
        EXPECT_TRUE(client.allSent<m_copy_quit_tos>().empty()) << "he lives, visit " << visit;
        client.receive(m_copy_monster_toc{.typeid_ = kBoss});
        client.seconds(35);
        EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), 1u);
        arrive(kCity);
    }
}

TEST(Commissions, AFugitiveBelongsToOneHero) {
    TestClient client{inGame(level(80))};
    const int64_t now = GameGlobal().serverTime;
    client.receive(m_catch_mission_info_toc{.total_num = 5, .mission_end_time = now + 4, .monster_id = 77});
    const auto& model = TreasureHunterModel::getInstance();
    model.checkIsMineBoss(78);
    client.frames();
    EXPECT_FALSE(Drive::find("TreasureHunterFBEntryView"));
    model.checkIsMineBoss(77);
    client.frames();
    EXPECT_TRUE(Drive::find("TreasureHunterFBEntryView"));
    client.seconds(6);
    EXPECT_FALSE(Drive::find("TreasureHunterFBEntryView")) << "his time is up";
    client.seconds(3);
    EXPECT_EQ(client.allSent<m_catch_mission_info_tos>().size(), 1u);
}

TEST(Commissions, OneIsCarriedToHisFugitiveOnceTheServerHasPlacedHim) {
    TestClient client{inGame(level(80))};
    const m_catch_mission_info_toc placed{.monster_id = 77, .enter_boss_pos = p_tile{700001, 20, 30}};
    for (const bool isToldFirst : {true, false}) {
        if (isToldFirst) client.receive(placed);
        client.receive(m_catch_mission_do_toc{});
        client.seconds(1.5);
        if (!isToldFirst) client.receive(placed);
        EXPECT_EQ(client.allSent<m_map_transfer_tos>().size(), 1u) << isToldFirst;
        client.receive(placed);
        EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty()) << "told again";
        client.receive(m_catch_mission_info_toc{});
        Awaited::refused();  // he didn't get there
    }
}
