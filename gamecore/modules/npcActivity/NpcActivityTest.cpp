/*
 * Plays the boards through a test client: it opens them by event, feeds in server messages, taps
 * buttons by their path, and checks what was sent and what is on screen. The role's level is set
 * first, since it decides which daily dungeons are listed. The tests cover the dungeon chosen at
 * first, a board with nothing on it, the course of a sweep, and how bosses are grouped by land.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/ActivityTip.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/npcActivity/NpcActivityModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "tests/harness/TestClient.h"

namespace {
constexpr int kMount = 630003, kWings = 630004, kSeal = 630005, kScroll = 20000702;
using Kind = NpcActivityModel::Kind;
void openBoard(Kind kind) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, OpenClose{.index = kind});
}
std::vector<int> places() {
    std::vector<int> maps;
    for (const auto& place : NpcActivityModel::getInstance().activity_data) maps.push_back(place.mapId);
    return maps;
}
}  // namespace

// All three dungeons are listed at level 81, but the last has its entries used up, so the choice
// moves back from kSeal to kWings.
TEST(NpcActivity, TheDailyBoardLeadsToTheHardestDungeonThatIsLeft) {
    TestClient client{inGame(level(81))};
    // At 2 the view asks nothing before entering or sweeping, so a tap leads straight to the
    // request.
    DataGlobal().month_vip_lv = 2;
    openBoard(Kind::RCFB);
    client.frames();
    EXPECT_EQ(places(), (std::vector{kMount, kWings, kSeal}));
    client.sent<m_copy_progress_tos>();
    client.receive(m_copy_progress_toc{.enter_list = {kMount, 0, 0, kWings, 0, 0, kSeal, 2, 0}});

    client.tap("NpcActivityView/enterBtn");
    EXPECT_TRUE(client.allSent<m_copy_enter_tos>().empty()) << "without a scroll";
    // The scroll arrives while the board is open, and the same button now has to work without
    // reopening it.
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 1, .bagid = 1, .position = 1}}});
    client.tap("NpcActivityView/enterBtn");
    EXPECT_EQ(client.sent<m_copy_enter_tos>().map_id, kWings);
    EXPECT_FALSE(Drive::find("NpcActivityView"));
}

// At level 30 no daily dungeon is listed, so the page has no cost line and no buttons. The goods
// update must not reach code that would touch them.
TEST(NpcActivity, ABoardWithoutAPlaceForHimMindsNoThings) {
    TestClient client{inGame(level(30))};
    openBoard(Kind::RCFB);
    client.frames();
    EXPECT_TRUE(places().empty());
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 1, .bagid = 1, .position = 1}}});
    client.frames();
    EXPECT_TRUE(Drive::find("NpcActivityView"));
}

TEST(NpcActivity, ASweepTellsWhatItBrought) {
    TestClient client{inGame(level(81))};
    DataGlobal().month_vip_lv = 2;
    openBoard(Kind::RCFB);
    client.receive(m_copy_progress_toc{.enter_list = {kMount, 0, 0}});
    client.tap("NpcActivityView/sweepBtn");
    EXPECT_EQ(client.sent<m_copy_sweep_tos>(),
              (m_copy_sweep_tos{.action_type = 1, .map_id = kMount, .reward_type = 1}));
    client.tap("NpcActivityView/sweepBtn");
    EXPECT_TRUE(client.allSent<m_copy_sweep_tos>().empty()) << "two taps sweep once";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, kClose);
    // The new panel has a new button with no cooling time running, so here the request must be
    // held back by something that outlives the view.
    openBoard(Kind::RCFB);
    client.frames();
    client.tap("NpcActivityView/sweepBtn");
    EXPECT_TRUE(client.allSent<m_copy_sweep_tos>().empty()) << "the first is still on its way";
    // A sweep is answered in two steps: action_type 1 brings no tip, 2 brings the result.
    client.receive(m_copy_sweep_toc{.action_type = 1, .map_id = kMount});
    EXPECT_FALSE(Drive::find("ActivityTip")) << "its reward is still to be chosen";
    // One full triple, seven scrolls, followed by a stray 5 that must not become a line of its
    // own.
    const m_copy_sweep_toc result{.action_type = 2,
                                  .map_id = kMount,
                                  .monsters = {51002201, 51002301, 51003201},
                                  .exp = 900,
                                  .items = {kScroll, 1, 7, 5}};
    client.receive(result);
    ASSERT_TRUE(Drive::find("ActivityTip"));
    const std::string text = ActivityTip::textOf(result);
    EXPECT_EQ(text.find("、</font>"), text.npos) << "nothing follows the last monster";
    EXPECT_NE(text.find("挑战卷轴x7"), text.npos);
    EXPECT_EQ(text.find("掉落", text.find("掉落") + 1), text.npos) << "half an entry is none";
    client.tap("ActivityTip/closeBtn");
    EXPECT_FALSE(Drive::find("ActivityTip"));
}

TEST(NpcActivity, BossesAreToldOfByTheLandTheyLiveIn) {
    TestClient client{inGame(level(30))};
    openBoard(Kind::SBBOSS);
    client.frames();
    const auto lands = places();
    // Stops the test before begin() + 3 and index 2 could reach past the end of a shorter list.
    ASSERT_GE(lands.size(), 4u);
    EXPECT_EQ(std::vector(lands.begin(), lands.begin() + 3), (std::vector{51002, 51003, 51007}));
    // Refers into the live list, so the board must not be refilled while it is in use. The land
    // asks for more than 30 and at most 35, as the two checks around the level change show.
    const auto& desert = NpcActivityModel::getInstance().activity_data[2];
    EXPECT_TRUE(NpcActivityModel::notStartEnoughLevel(desert));
    myRole().attr.level = 35;
    EXPECT_FALSE(NpcActivityModel::notStartEnoughLevel(desert));
    EXPECT_EQ(NpcActivityModel::getJingJieLevelName(810002), "3转");
}
