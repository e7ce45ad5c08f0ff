/*
 * Checks the store on two levels. The first tests call the arithmetic and the prices directly; the
 * others drive a whole client with server messages and read GuajiModel::now(). Time passes there
 * only through heartbeats that carry a later server time, so a minute costs no waiting.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/map.h"
#include "proto/role.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

TEST(Guaji, TheStoreGrowsEverySixthSecondToItsCapAndTheEndOfTheDay) {
    // The cap is no multiple of the gain, so the last step has to be cut: 10 + 3 * 10 would be 40,
    // but 35 is stored. A store that begins above the cap is cut to it and loses no time.
    constexpr int kPer = 10, kCap = 35;
    const struct {
        GuajiStore before;
        int seconds;
        GuajiStore after;
    } kCases[] = {
        {{12, 0}, 12, {0, 20}},     {{12, 0}, 1, {11, 10}}, {{11, 0}, 5, {6, 0}},
        {{6, 5}, 100, {0, 15}},     {{0, 5}, 10, {0, 5}},   {{600, 40}, 60, {600, 35}},  // never more than the cap
        {{600, 10}, 60, {587, 35}},  // and time stands still with it
    };
    for (auto& c : kCases) {
        const GuajiStore now = c.before.after(c.seconds, kPer, kCap);
        EXPECT_EQ(now.left, c.after.left) << c.before.left << " " << c.before.exp << " " << c.seconds;
        EXPECT_EQ(now.exp, c.after.exp) << c.before.left << " " << c.before.exp << " " << c.seconds;
    }
}

// Three times costs twice as much as two times: 6 against 3 for the same 250000. An empty store
// costs nothing.
TEST(Guaji, PricesFollowTheStore) {
    EXPECT_EQ(GuajiModel::price(250000, 2), 3);
    EXPECT_EQ(GuajiModel::price(250000, 3), 6);
    EXPECT_EQ(GuajiModel::price(240000, 3), 4);
    EXPECT_EQ(GuajiModel::price(0, 3), 0);
}

namespace {
// A minute holds ten steps of six seconds, and at level 80 each brings 8316.
constexpr int kPerMinute = 10 * 8316;

/// In the safe part of the city, with a store of 1000.
struct GuajiInCity : testing::Test {
    GuajiInCity() {
        constexpr int kX = 93, kY = 104;
        // The map is entered before the server's message places the hero on it, at the same spot.
        SceneModule::preEnterMap(kCity, kX, kY);
        client.receive(m_map_enter_toc{
            .map_id = kCity,
            .roles = {{.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .move_speed = 600, .pos = {kX, kY}}}});
        client.frames(5);
        client.receive(m_guaji_info_toc{.exp = 1000});
    }
    // Moves the server's clock on by 60 seconds and returns what the model then counts, so calls
    // add up: each starts where the last one ended.
    int64_t afterAMinute() {
        client.receive(m_system_heartbeat_toc{.server_time = GameGlobal().serverTime + 60});
        return GuajiModel::getInstance().now().exp;
    }
    // As a member with an initializer it is built before the constructor's body runs, which
    // already needs a client to receive messages.
    TestClient client{inGame(level(80))};
};
}  // namespace

TEST_F(GuajiInCity, NothingIsStoredWhileHeIsElsewhere) {
    ASSERT_TRUE(SceneModule::isSafe());
    const auto afterAMinuteIn = [&](int map) {
        GameGlobal().map.mapId = map;
        // Writing mapId alone tells nobody; the event is what lets the model learn of the new map.
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        return afterAMinute();
    };
    EXPECT_EQ(afterAMinuteIn(kCity), 1000 + kPerMinute);
    // The minute spent elsewhere adds nothing, and the next one in the city adds just one more:
    // the time away is not made up for.
    EXPECT_EQ(afterAMinuteIn(51002), 1000 + kPerMinute) << "he hunts";
    EXPECT_EQ(afterAMinuteIn(kCity), 1000 + 2 * kPerMinute) << "he is back";
}

TEST_F(GuajiInCity, ANewLevelChangesNothingOfWhatIsStored) {
    EXPECT_EQ(afterAMinute(), 1000 + kPerMinute);
    client.receive(m_role2_levelup_toc{.level = 81});
    EXPECT_EQ(GuajiModel::getInstance().now().exp, 1000 + kPerMinute);
    // The first minute keeps its old rate and only the second has the new one: 1000 + 83160 +
    // 85660 = 169820.
    EXPECT_EQ(afterAMinute(), 1000 + kPerMinute + 10 * 8566);
}
