/*
 * Checks two things that hold only on the tomb's map: leaving when time is up, and guild names
 * that carry their server. The first runs the panel's own timer through a test client and counts
 * the requests to quit; the second changes the map and calls the rule for guild lines directly.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/kuafu/KuafuModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/dungeon.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

// Nobody is led out because no end was told; when time is up, leaving is asked for once.
TEST(Tomb, OneIsLedOutOnceWhenTimeIsUp) {
    TestClient client{inGame(level(126))};
    MapPanels::showFor(GameGlobal().map.mapId = KuafuModel::kMap);
    const auto asked = [&] {
        // Four seconds give the panel's timer several turns, so a request made on every turn would
        // be counted more than once.
        client.seconds(4);
        return client.allSent<m_cross_server_quit_tos>().size();
    };
    EXPECT_EQ(asked(), 0u);
    // After four of these thirty seconds the end is still ahead, so nothing may be sent yet.
    MapTime::set(GameGlobal().serverTime + 30);
    EXPECT_EQ(asked(), 0u);
    MapTime::set(GameGlobal().serverTime - 1);
    EXPECT_EQ(asked(), 1u);
}

// Only there a guild's name tells whose server it is from.
TEST(Tomb, GuildsAreNamedWithTheirServer) {
    TestClient client{inGame(level(126))};
    // A null line means that no rule may be set at all, while an empty one means that the rule is
    // there and answers with nothing. The other map comes last on purpose: by then the rule has
    // been set, so the case also shows that leaving takes it away.
    const struct {
        int map;
        p_map_role who;
        const char* line;
    } cases[] = {
        {KuafuModel::kMap, {.family_name = "凌霄阁", .server_name = "一区"}, "凌霄阁(一区)"},
        {KuafuModel::kMap, {.family_name = "凌霄阁"}, "凌霄阁"},
        {KuafuModel::kMap, {.server_name = "一区"}, ""},
        {51002, {.family_name = "凌霄阁", .server_name = "一区"}, nullptr},
    };
    for (const auto& c : cases) {
        GameGlobal().map.mapId = c.map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        const auto& line = ElementsManager::rules().familyLine;
        ASSERT_EQ(bool(line), c.line != nullptr) << c.map;
        if (line) EXPECT_EQ(line(c.who), c.line);
    }
}
