/*
 * Plays deaths and revivals through a test client: server messages go in, then the open views and
 * the requests sent are checked. The cases cover free and paid revival, the countdown, refusals,
 * changes of map, other open views and automatic fighting afterwards.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/map.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

struct Reborn : testing::Test {
    Reborn() { GameGlobal().map.mapId = 51002; }
    // By default a death leaves both ways open and no free revival, so the one on the spot costs.
    void die(int kind = 1, int freeTimes = 0) {
        client.receive(m_role2_dead_toc{.killer = "山贼", .relive_type = kind, .free_times = freeTimes});
        client.seconds(1.3);  // he falls first
    }
    bool isOpen() { return client.tree().find("BossRebornView") != std::string::npos; }
    TestClient client{inGame(level(30))};
};

TEST_F(Reborn, OnTheSpotIsFreeOrAsksFirst) {
    die(1, 2);
    EXPECT_EQ(client.tree("BossRebornView").find("\"100"), std::string::npos) << "no price for what is free";
    // The second tap falls into the button's cooling time of one second and must send nothing.
    client.tap("BossRebornView/原地复活"), client.tap("BossRebornView/原地复活");
    const auto asked = client.allSent<m_role2_relive_tos>();
    ASSERT_EQ(asked.size(), 1u) << "a quick finger spends one of them";
    EXPECT_EQ(asked[0].type, 1);
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    client.frames(5);
    EXPECT_FALSE(isOpen());

    die();
    client.tap("BossRebornView/原地复活");
    client.frames(30);
    // The first request was already handed out by the earlier allSent, so anything found here
    // would come from this tap, which may only open the question.
    EXPECT_TRUE(client.allSent<m_role2_relive_tos>().empty()) << "it costs";
    EXPECT_TRUE(Drive::find("AlertView"));
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    client.frames(5);
    EXPECT_FALSE(Drive::find("AlertView")) << "whoever is back needs not pay";
}

TEST_F(Reborn, WaitingLeadsHomeAndARefusalIsNoDeadEnd) {
    die(2);
    EXPECT_EQ(client.tree().find("\"原地复活\""), std::string::npos);
    // With the 1.3 seconds from die this makes 20.3, just short of the request at 21. The two
    // seconds after it pass that mark.
    client.seconds(19);
    EXPECT_TRUE(client.allSent<m_role2_relive_tos>().empty());
    client.seconds(2);
    EXPECT_EQ(client.sent<m_role2_relive_tos>().type, 2);
    // A refusal sends no REBORTH_SUCCESS to the dialog, so it stays and the button can ask again
    // before the next countdown ends.
    client.receive(m_role2_relive_toc{.err_code = 4, .return_self = true});
    EXPECT_TRUE(isOpen());
    client.tap("BossRebornView/安全复活");
    EXPECT_EQ(client.sent<m_role2_relive_tos>().type, 2);
}

TEST_F(Reborn, WhoIsLedAwayIsAliveWhereHeArrives) {
    // Changes the map as the server does, in two messages a second apart. The hp in the second one
    // tells whether he arrives dead or alive.
    const auto arrive = [&](int64_t hp) {
        client.receive(m_map_change_toc{.map_id = kCity, .tx = 95, .ty = 104});
        client.seconds(1);
        client.receive(m_map_enter_toc{.map_id = kCity, .roles = {{.role_id = DataGlobal().myId, .hp = hp}}});
    };
    die();
    arrive(0);
    EXPECT_EQ(myRole().base.status, 1) << "he lies there";
    EXPECT_TRUE(isOpen());
    arrive(50);
    EXPECT_EQ(myRole().base.status, 0) << "or he could use nothing";
    EXPECT_FALSE(isOpen());
    die();
    // The status alone already says alive, so the dialog must close because of the hp on arrival
    // and not because the status changes.
    myRole().base.status = 0;  // the line broke, and a new login says so
    arrive(50);
    EXPECT_FALSE(isOpen()) << "nobody is dead";
}

TEST_F(Reborn, WhoFallsWhileHeReadsIsAskedAtOnce) {
    // An empty text means that the step was carried out; otherwise the text shows up in the failed
    // check.
    const auto play = [&](const char* step) { return Drive::perform(step, [&] { client.frames(); }); };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    client.frames(30);
    die(1, 1);
    EXPECT_EQ(play("tap BossRebornView/原地复活"), "") << "not below his bag";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_VIEW, kOpen);
    client.frames(30);
    EXPECT_EQ(play("tap SkillView/closeBtn"), "") << "what opens from here lies above";
}

TEST_F(Reborn, WhoIsBackBeforeHeHasFallenIsNotAsked) {
    // Not through die, which would let 1.3 seconds pass: he has to be back within the 1.8 seconds
    // of the fall. The dialog counts as open while it is still unseen.
    client.receive(m_role2_dead_toc{.killer = "山贼", .relive_type = 1});
    client.frames(10);
    EXPECT_TRUE(isOpen());
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    // Longer than the fall, so a timer that had outlived the view would show itself.
    client.seconds(2);
    EXPECT_FALSE(isOpen());
}

TEST_F(Reborn, InAContestHeFightsOnByHimself) {
    constexpr int kSiege = 10531, kMelee = 300006, kTrial = 65001;
    // The flag says whether automatic fighting resumes after the revival. Death stops it on every
    // map listed; it comes back only if it was on before and the map allows it, so the second
    // death, fought by hand, must leave it off everywhere.
    for (const auto& [map, goesOn] :
         {std::pair{830001, true}, {840001, true}, {kSiege, true}, {kMelee, true}, {kTrial, true}, {51002, false}}) {
        GameGlobal().map.mapId = map;
        BattleModule::setAutoFight(true);
        die();
        EXPECT_FALSE(BattleModule::isAutoFight()) << map;
        client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
        EXPECT_EQ(BattleModule::isAutoFight(), goesOn) << map;
        BattleModule::setAutoFight(false);
        die();
        client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
        EXPECT_FALSE(BattleModule::isAutoFight()) << "he fought by hand on " << map;
    }
}

TEST_F(Reborn, SomeDeathsHaveNoDialog) {
    die(99);
    EXPECT_FALSE(isOpen());
}

}  // namespace
