/*
 * Plays the hall through a test client: server messages are fed in, buttons are tapped, and the
 * requests sent and the windows open are compared with what is expected. The fixture starts in the
 * game at level 84, and its helpers put the hero on a map or end a fight. Requests pile up until
 * sent() or allSent() takes them, so several tests call allSent() just to drop earlier ones before
 * the step that counts. Where a window must open or close first, time is passed on by frames or
 * seconds.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/hallOfFame/HallOfFameTestView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/blood.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/temple.h"
#include "tests/harness/TestClient.h"

namespace {

struct Hall : testing::Test {
    TestClient client{inGame(level(84))};
    static bool isOpen(const char* window) { return PanelManager::isViewExist(window); }
    // Sets the map and raises both events of a change of map, then lets a few frames pass so that
    // the listeners have acted.
    void enter(int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(5);
    }
    // Ends a fight as the server would tell it. These tests use status 1 for a victory and 3 for a
    // defeat.
    void end(int status, int stage) {
        client.receive(m_halloffame_fb_status_toc{.status = status, .mission_id = stage, .time = 47});
        client.seconds(0.5);
    }
};

// The cases sit around the two formulas: 5 and 6 show the rounding, 29 to 31 the end of the way,
// where no following place is added any more.
TEST_F(Hall, TheWayShowsWhatIsNear) {
    const struct { int place, lengths; } cases[] = {{1, 1}, {5, 3}, {6, 4}, {29, 15}, {30, 15}, {31, 16}};
    for (const auto& c : cases) EXPECT_EQ(HallOfFameModel::lengthsFor(c.place), c.lengths) << c.place;
}

TEST_F(Hall, EveryTapOnAnotherPlaceAsksForItAndTheWayKeepsItsLength) {
    ViewRegistry::show("HallOfFameView");  // as a page among the contests
    client.frames(30);
    // Opening the page has asked for its own data; those requests are dropped, so that the next
    // one can only come from the tap.
    client.allSent<m_halloffame_fb_info_tos>();
    const m_halloffame_fb_info_toc reached{.mission_id = 101, .remain_times = 3, .has_challenge = true};
    client.receive(reached);
    client.seconds(1);
    const auto ways = [&] {
        const std::string tree = client.tree("HallOfFameView");
        size_t count = 0;
        // Each search starts one character after the last hit, which the step ++at sees to;
        // otherwise it would find the same cell forever.
        for (size_t at = 0; (at = tree.find("LengthCell", at)) != tree.npos; ++at) ++count;
        return count;
    };
    const size_t before = ways();
    client.tap("HallOfFameView/紫夜族·守卫");
    EXPECT_EQ(client.sent<m_halloffame_fb_info_tos>().mission_id, 203);
    // The answer leaves has_challenge at its default, and that is what keeps the enter button from
    // sending below.
    client.receive(m_halloffame_fb_info_toc{.mission_id = 203, .remain_times = 3, .status = 1});
    client.tap("HallOfFameView/way/紫夜族·守卫");
    EXPECT_TRUE(client.allSent<m_halloffame_fb_info_tos>().empty()) << "it is on show";
    client.tap("HallOfFameView/enterBtn");
    EXPECT_TRUE(client.allSent<m_halloffame_fb_enter_tos>().empty()) << "he was there today";
    client.receive(reached);
    client.tap("HallOfFameView/enterBtn");
    EXPECT_EQ(client.sent<m_halloffame_fb_enter_tos>().mission_id, 101);
    // Looking at stage 203 and coming back must not lengthen the way: it follows the place
    // reached, not the one on show.
    EXPECT_EQ(ways(), before);
    // An error code keeps the window open; the same message without one closes it and has the info
    // asked for anew.
    client.receive(m_halloffame_fb_enter_toc{.err_code = 1, .reason = "等级不足", .mission_id = 101});
    EXPECT_TRUE(isOpen("DominateView")) << "refused";
    client.allSent<m_halloffame_fb_info_tos>();
    client.receive(m_halloffame_fb_enter_toc{.mission_id = 101});
    EXPECT_FALSE(isOpen("DominateView"));
    EXPECT_EQ(client.allSent<m_halloffame_fb_info_tos>().size(), 1u) << "the red dot counts one less";
}

// Once the first requests are dropped, GAME_ENTER stands for coming back after a lost connection.
// Both the page and the strength test over it have to repeat their requests, the latter for its
// own stage.
TEST_F(Hall, WhatALostLineSwallowedIsAskedForAgain) {
    client.open("HallOfFameView");
    StageTest strength;
    strength.index = 101;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW, strength);
    client.frames();
    client.allSent<m_blood2_info_tos>(), client.allSent<m_halloffame_fb_check_tos>();
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.sent<m_blood2_info_tos>();
    EXPECT_EQ(client.sent<m_halloffame_fb_check_tos>().mission_id, 101);
}

TEST_F(Hall, BloodLeadsToTheHallWhichTestsTheStageOnShow) {
    client.receive(m_goods_update_toc{.goods = {{.id = 4, .typeid_ = 21000001, .num = 1, .bagid = 1, .position = 4}}});
    // The hall is closed first, so that a window left from an earlier round can't pass for one
    // opened by the goods. The number 4 is the id of the item received above.
    const auto use = [&] {
        Dispatcher::openByName("OPEN_CLOSE_HALL_OF_FAME_VIEW", kClose);
        Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, int64_t{4});
        client.seconds(0.5);
        return isOpen("HallOfFameWindow");
    };
    // One level below the limit the item opens nothing; at the limit itself it does.
    myRole().attr.level = HallOfFameModel::kFromLevel - 1;
    EXPECT_FALSE(use());
    myRole().attr.level = HallOfFameModel::kFromLevel;
    for (const bool hasLost : {false, true}) {
        if (hasLost) end(3, 102);
        // The defeat told by end() has opened its own panel, which is closed here before the hall
        // is used.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_FAIL_INFO_VIEW, Defeat{kClose});
        ASSERT_TRUE(use());
        client.receive(m_halloffame_fb_info_toc{.mission_id = 102, .remain_times = 3, .has_challenge = true});
        client.frames(5);
        client.tap("HallOfFameView/test");
        client.seconds(0.5);
        // The sign of failure appears only in the second round, after stage 102 was lost.
        EXPECT_EQ(Drive::find("HallOfFameTestView/failure") != nullptr, hasLost);
        client.tap("HallOfFameTestView/startBtn");
        EXPECT_EQ(client.sent<m_halloffame_fb_enter_tos>().mission_id, 102);
    }
    client.receive(m_halloffame_fb_enter_toc{.mission_id = 102});
    EXPECT_FALSE(isOpen("HallOfFameWindow"));
}

// Covers the start, the last step and the top. The button sends its request at level 31 too, where
// no next level is shown, so the view leaves the decision to the server.
TEST_F(Hall, WhetherTheBloodlineRisesSaysTheServer) {
    for (const auto& [level, shown] : {std::pair(0, "未觉醒"), {30, "31级"}, {31, "暂无"}}) {
        client.open("BloodSystemView");
        client.receive(m_blood2_info_toc{.level = level});
        client.seconds(0.3);
        EXPECT_NE(client.tree("BloodSystemView").find(shown), std::string::npos) << level;
        EXPECT_EQ(client.tree("BloodSystemView").find("0/1") != std::string::npos, level < 31)
            << "blood for a next level";
        client.tap("BloodSystemView/rise");
        client.sent<m_blood2_up_tos>();
        client.receive(m_blood2_up_toc{.err_code = 1, .reason = "精血不足"});
        client.tap("BloodSystemView/closeBtn");
        client.seconds(0.3);
    }
}

TEST_F(Hall, AVictoryLeadsOnByPlacesAsFarAsTheLevelGoes) {
    // Stage 102 leads to 201, so the step goes by place. From 407 the hero's level 84 is too low
    // for the following stage, and after 511 there is none; in both cases the panel closes without
    // a request.
    const struct {
        int stage, next;                                                           // 0: there is no way on
    } cases[] = {{0, 101}, {1, 101}, {102, 201}, {406, 407}, {407, 0}, {511, 0}};  // place 18 asks for level 85
    for (const auto& c : cases) {
        enter(HallOfFameModel::kFirstMap);
        end(1, c.stage);
        // A victory without a stage number is counted as stage 1, so 0 and 1 both ask for reward 1
        // and lead on to 101.
        EXPECT_EQ(client.sent<m_halloffame_fb_reward_tos>().mission_id, std::max(1, c.stage)) << "the first, if none";
        ASSERT_TRUE(isOpen("HallOfFameFinishView"));
        client.tap("HallOfFameFinishView/nextBtn");
        EXPECT_FALSE(isOpen("HallOfFameFinishView"));
        const auto asked = client.allSent<m_halloffame_fb_enter_tos>();
        // The size is asserted, not merely expected, because asked[0] is read next.
        ASSERT_EQ(asked.size(), c.next ? 1u : 0u) << c.stage;
        if (c.next) {
            EXPECT_EQ(asked[0].mission_id, c.next);
        }
    }
}

TEST_F(Hall, WhatTheBossDroppedIsNotOfferedOverTheWayOn) {
    enter(HallOfFameModel::kFirstMap);
    // The item comes before the victory, so its quick use panel is already up when the result
    // opens.
    client.receive(m_goods_update_toc{.goods = {{.id = 4, .typeid_ = 1011005, .num = 1, .bagid = 1, .position = 4}}});
    client.seconds(0.5);
    ASSERT_TRUE(Drive::find("QuickUsePanel4"));
    end(1, 1);
    client.seconds(0.5);
    client.tap("HallOfFameFinishView/nextBtn");  // fails where something lies above it
    EXPECT_EQ(client.sent<m_halloffame_fb_enter_tos>().mission_id, 101);
}

TEST_F(Hall, WhoDoesNothingIsTakenOutOnce) {
    enter(HallOfFameModel::kFirstMap);
    end(3, 1);
    ASSERT_TRUE(isOpen("HallOfFameFailView"));
    // With the half second in end() this is 25.5 of the 30 seconds, so nothing may be sent yet.
    // Ten more pass the end, and exactly one request must have gone out.
    client.seconds(25);
    EXPECT_TRUE(client.allSent<m_halloffame_fb_quit_tos>().empty());
    client.seconds(10);
    EXPECT_EQ(client.allSent<m_halloffame_fb_quit_tos>().size(), 1u);
    EXPECT_FALSE(isOpen("HallOfFameFailView"));
    // A second result, this time a victory, with the hero moved to the city before its countdown
    // ends. Its leave() then must not ask to quit.
    end(1, 1);
    enter(kCity);
    client.seconds(35);
    EXPECT_TRUE(client.allSent<m_halloffame_fb_quit_tos>().empty()) << "he was out already";
}

// The result arrives while he is on a map that is no instance. The button closes the panel but
// sends neither a request to quit nor one to travel.
TEST_F(Hall, AResultToldLateTakesNobodyAway) {
    enter(51002);
    end(3, 1);
    client.tap("HallOfFameFailView/backBtn");
    EXPECT_FALSE(isOpen("HallOfFameFailView"));
    EXPECT_TRUE(client.allSent<m_halloffame_fb_quit_tos>().empty());
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty()) << "he stays where he is";
}

// The defeat panel is shared with the temples. The way out has to follow the map, so the common
// request is sent and not that of the hall, and the forge still opens afterwards.
TEST_F(Hall, ADefeatInATempleLeadsOutOfTheTemple) {
    enter(520003);
    client.receive(m_shendian_result_toc{.result = 3});
    client.seconds(0.5);
    ASSERT_TRUE(isOpen("HallOfFameFailView"));
    client.tap("HallOfFameFailView/icon4");  // the forge
    client.seconds(0.5);
    EXPECT_EQ(client.allSent<m_common_fb_quit_tos>().size(), 1u);
    EXPECT_TRUE(client.allSent<m_halloffame_fb_quit_tos>().empty());
    EXPECT_FALSE(isOpen("HallOfFameFailView"));
    EXPECT_TRUE(isOpen("ForgeBaseView"));
}

// Covers an empty cell, a lone "0", lines after the "0" that must be ignored, and the choice by
// class: class 1 reads 30, class 3 reads 28.
TEST_F(Hall, AStageRecommendsWhatItsLinesSay) {
    const struct {
        const char* tests;
        int category;
        std::vector<std::string> conditions;
    } cases[] = {{"", 1, {}},
                 {"0", 1, {}},
                 {"甲\n乙\n0\n丙", 1, {"甲", "乙"}},
                 {"攻击达到#30|29|28", 1, {"攻击达到30"}},
                 {"甲\n攻击达到#30|29|28\n乙", 3, {"甲", "攻击达到28", "乙"}}};
    for (const auto& c : cases) EXPECT_EQ(HallOfFameModel::conditionsOf(c.tests, c.category), c.conditions) << c.tests;
}

TEST_F(Hall, TheStrengthTestTellsWhatIsMissingAndLetsHimTryAllTheSame) {
    StageTest stage;
    stage.index = 101;
    // The conditions are handed in, so the test doesn't depend on the texts in the table.
    PanelManager::push(make<HallOfFameTestView>(stage, std::vector<std::string>{"甲", "乙"}));
    client.seconds(0.5);
    EXPECT_EQ(client.sent<m_halloffame_fb_check_tos>().mission_id, 101);
    EXPECT_EQ(client.tree("HallOfFameTestView").find("(完成)"), std::string::npos) << "nobody knows yet";
    // Type 8 is met and 13 is not, so both marks and the warning must show. Type 13 also gives the
    // second row its button "强化装备", which is tapped below.
    client.receive(m_halloffame_fb_check_toc{.condition = {{8, true}, {13, false}}});
    client.seconds(0.2);
    const std::string tree = client.tree("HallOfFameTestView");
    for (const char* text : {"(完成)", "(未完成)", "未达成的推荐实力"}) EXPECT_NE(tree.find(text), tree.npos) << text;
    client.tap("HallOfFameTestView/强化装备");
    client.seconds(0.5);
    EXPECT_TRUE(isOpen("ForgeBaseView"));
    // Takes the forge away again, so that the start button beneath can be tapped.
    PanelManager::popViewNormal();
    client.tap("HallOfFameTestView/startBtn");
    EXPECT_EQ(client.sent<m_halloffame_fb_enter_tos>().mission_id, 101);
    EXPECT_FALSE(isOpen("HallOfFameTestView"));
}

}  // namespace
