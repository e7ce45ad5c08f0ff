#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/map.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

TEST(Guaji, TheStoreGrowsEverySixthSecondToItsCapAndTheEndOfTheDay) {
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

TEST(Guaji, PricesFollowTheStore) {
    EXPECT_EQ(GuajiModel::price(250000, 2), 3);
    EXPECT_EQ(GuajiModel::price(250000, 3), 6);
    EXPECT_EQ(GuajiModel::price(240000, 3), 4);
    EXPECT_EQ(GuajiModel::price(0, 3), 0);
}

TEST(Guaji, NothingIsStoredWhileHeIsElsewhere) {
    constexpr int kCity = 100002, kX = 93, kY = 104, kPerMinute = 10 * 8316;
    TestClient client{inGame(level(80))};
    SceneModule::preEnterMap(kCity, kX, kY);
    client.receive(m_map_enter_toc{
        .map_id = kCity,
        .roles = {{.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .move_speed = 600, .pos = {kX, kY}}}});
    client.frames(5);
    ASSERT_TRUE(SceneModule::isSafe());
    client.receive(m_guaji_info_toc{.exp = 1000});
    const auto afterAMinute = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.receive(m_system_heartbeat_toc{.server_time = GameGlobal().serverTime + 60});
        return GuajiModel::getInstance().now().exp;
    };
    EXPECT_EQ(afterAMinute(kCity), 1000 + kPerMinute);
    EXPECT_EQ(afterAMinute(51002), 1000 + kPerMinute) << "he hunts";
    EXPECT_EQ(afterAMinute(kCity), 1000 + 2 * kPerMinute) << "he is back";
}
