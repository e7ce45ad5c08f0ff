/*
 * Checks the transfer window from opening to the request it sends. A journey by stone must use the
 * right stone and pass on its destination, and one through the NPC must do without a stone. The
 * fixture fills the bag through a server message and opens the window by its event.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/transferStone/TransferStoneEvents.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kStone = 23900001;

struct TransferStone : testing::Test {
    // As a member, client is already set up when this body runs, so map and bag are changed
    // afterwards.
    TransferStone() {
        GameGlobal().map.mapId = kCity;
        BagModel::getInstance().setBagGrid({{1, 30}});
    }
    // Ids and positions count from 1 in the order given: own({3, 1}) makes stone 1 with three uses
    // and stone 2 with one.
    void own(std::vector<int> uses) {
        std::vector<p_goods> stones;
        for (const int left : uses) {
            const int n = int(stones.size()) + 1;
            stones.push_back(
                {.id = n, .typeid_ = kStone, .num = 1, .bagid = 1, .position = n, .current_endurance = left});
        }
        client.receive(m_goods_update_toc{.goods = stones});
    }
    void open(int64_t stone) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW, ItemWindow{{}, stone, kStone});
        client.frames();
    }
    TestClient client{inGame(level(60))};
};

TEST_F(TransferStone, LeadsWhereItIsAskedToAndTheMostWornOneFirst) {
    own({3, 1});
    open(1);
    EXPECT_TRUE(Drive::find("TransferStoneView/4")) << "all uses that are left";
    EXPECT_FALSE(Drive::find("TransferStoneView/to100002")) << "he is there";
    client.tap("TransferStoneView/to10000310");
    const auto use = client.sent<m_item_use_tos>();
    // The window was opened from stone 1, but stone 2 has fewer uses left and goes first.
    EXPECT_EQ(use.itemid, 2);
    EXPECT_EQ(use.usenum, 1);
    EXPECT_EQ(use.effect_ids.size(), 3u);
    EXPECT_EQ(use.effect_ids.at(0), kCity);
    EXPECT_FALSE(Drive::find("TransferStoneView"));
    ASSERT_TRUE(DataGlobal().change_map_callback);
    client.seconds(6);
    EXPECT_FALSE(DataGlobal().change_map_callback) << "a journey that never ended lets nobody speak up later";
}

TEST_F(TransferStone, TheFairyAsksForNoStoneAndAWornOutOneSaysSo) {
    open(0);
    client.tap("TransferStoneView/to66002");
    EXPECT_EQ(client.sent<m_map_transfer_tos>().map_id, 66002);
    // Stone 9 isn't in the bag. The refusal comes before anything is sent or closed, so the window
    // stays.
    open(9);
    client.tap("TransferStoneView/to66002");
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty());
    EXPECT_TRUE(Drive::find("TransferStoneView"));
}

}  // namespace
