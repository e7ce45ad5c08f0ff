/*
 * Plays the pond through a test client: server messages are fed in, buttons are tapped, and then
 * the model, the sent messages and the visible windows are checked. The fixture gives the player
 * some gold and opens the view, so a test starts at an open pond. Waiting is played with the
 * client's frames and seconds.
 */
#include "engine/drive/Drive.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/fishing/FishingEvents.h"
#include "gamecore/modules/fishing/FishingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

constexpr int kFish = 20501111;

struct Pond : testing::Test {
    Pond() {
        // Enough for one cast and too little for ten, which the test of the costs relies on.
        myRole().attr.gold = 300;
        Dispatcher::dispatchEvent(OPEN_CLOSE_FISHING_VIEW, kOpen);
        client.frames(30);
    }
    void cast() { client.receive(m_hefu_fish_do_toc{.type = 1}); }
    void bite() { client.receive(m_hefu_fish_event_toc{.type = 2}); }
    static bool sees(const std::string& path) { return Drive::find(path) != nullptr; }
    // The client is built before the model is fetched, as members are set up in the order of their
    // declaration.
    TestClient client{inGame(level(50))};
    FishingModel& model = FishingModel::getInstance();
};

TEST_F(Pond, EveryCastEnds) {
    // isCaught tells whether the reward window must appear, and it must for a lost fish too. The
    // 31 seconds outlast the controller's wait of 30.
    const struct {
        const char* how;
        std::function<void()> end;
        bool isCaught;
    } ends[] = {
        {"a fish", [&] { client.receive(m_hefu_fish_event_toc{.type = 1, .item_id = kFish, .item_num = 1}); }, true},
        {"many", [&] { client.receive(m_hefu_fish_event_toc{.type = 3, .item_id = kFish, .item_num = 9}); }, true},
        {"it got away",
         [&] { client.receive(m_hefu_fish_struggle_toc{.succ = false, .item_id = kFish, .item_num = 1}); }, true},
        {"the line breaks", [] { Dispatcher::dispatchEvent(GAME_NET_DISCONNECT); }, false},
        {"nothing comes", [&] { client.seconds(31); }, false},
    };
    for (const auto& end : ends) {
        SCOPED_TRACE(end.how);
        cast();
        EXPECT_TRUE(model.isFishing());
        // Closing is refused while the line is out: the view stays and a notice says why.
        client.tap("FishingView/closeBtn");
        EXPECT_TRUE(sees("FishingView") && sees("正在钓鱼中"));
        end.end();
        client.seconds(1);
        EXPECT_FALSE(model.isFishing());
        EXPECT_EQ(sees("FishingRewardView"), end.isCaught);
        // Confirmed, so that the window of one case is gone before the next.
        if (end.isCaught) client.tap("FishingRewardView/sureBtn");
        client.seconds(1);
    }
    cast();
    Dispatcher::dispatchEvent(OPEN_CLOSE_FISHING_VIEW, kClose);
    EXPECT_FALSE(model.isFishing()) << "the event is over";
}

TEST_F(Pond, ACastCostsGoldAndARefusedOneIsNone) {
    client.receive(m_hefu_fish_info_toc{.daily_times = 7, .type = 1});
    client.tap("FishingView/castTenBtn");
    EXPECT_TRUE(client.allSent<m_hefu_fish_do_tos>().empty());
    client.tap("FishingView/castOneBtn");
    EXPECT_EQ(client.sent<m_hefu_fish_do_tos>().type, 1);
    // An answer with an error code must neither start the fishing nor count: 7 and the ten that
    // follow make 17, not 18.
    client.receive(m_hefu_fish_do_toc{.err_code = 4, .type = 1});
    EXPECT_FALSE(model.isFishing());
    client.receive(m_hefu_fish_do_toc{.type = 2});
    EXPECT_EQ(model.daily_times, 17);
}

TEST_F(Pond, WhoPullsFastWinsAndWhoWaitsLosesOnce) {
    cast();
    bite();
    // Six quick pulls win the fight, and just one message tells of it.
    for (int i = 0; i < 6; ++i) client.tap("FishingView/shouGanBtn");
    auto told = client.allSent<m_hefu_fish_struggle_tos>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told[0].succ);
    client.receive(m_hefu_fish_struggle_toc{.succ = true, .item_id = kFish, .item_num = 1});
    client.seconds(1);
    client.tap("FishingRewardView/sureBtn");
    cast();
    // 25 and 12 seconds are 37, more than the wait of 30 that began with the cast. The bite must
    // end that wait, or the line would go Idle in the middle of the fight.
    client.seconds(25);  // late, and yet it is fought to its end
    bite();
    client.seconds(12);
    told = client.allSent<m_hefu_fish_struggle_tos>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_FALSE(told[0].succ);
}

TEST_F(Pond, TheSecondCatchShowsAfterTheFirst) {
    // Both arrive before the first is confirmed, so the second window has to wait its turn.
    client.receive(m_hefu_fish_event_toc{.type = 1, .item_id = kFish, .item_num = 5});
    client.receive(m_hefu_fish_event_toc{.type = 3, .item_id = kFish, .item_num = 5});
    client.seconds(1);
    EXPECT_TRUE(sees("FishingRewardView/钓到鱼啦"));
    client.tap("FishingRewardView/sureBtn");
    client.seconds(1);
    EXPECT_TRUE(sees("FishingRewardView/大丰收"));
}

TEST_F(Pond, RecordsAreSortedAndKnowTheirOwner) {
    // Sent out of order, with one record of the player's own. Its amount of 3 must reach the words
    // of the row, as the last check shows.
    client.receive(m_hefu_fish_record_toc{
        .logs = {{"他", 100, kFish, 1}, {myRole().base.role_name, 300, kFish, 3}, {"他", 200, 999, 1}}});
    std::string times;
    for (const auto& record : model.allHistoryData) times += std::to_string(record.mtime) + " ";
    EXPECT_EQ(times, "300 200 100 ");
    EXPECT_EQ(model.myHistoryData.size(), 1u);
    client.seconds(0.5);
    EXPECT_NE(client.tree("FishingHistoryView").find("小鱼x3"), std::string::npos);
}

}  // namespace
