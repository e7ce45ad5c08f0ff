/*
 * Drives the leaderboards through a test client: messages are fed in as if from the server, then
 * the model, the drawn tree or the sent requests are examined. The cases cover how rows are
 * parsed, which answers a page accepts, how podium and table share the rows, and how rewards are
 * claimed and marked.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

// Each test starts in the game at level 60. open lets 30 frames pass before anything is examined,
// and shows searches the whole window, podium included.
struct Ranking : testing::Test {
    TestClient client{inGame(level(60))};
    RankingModel& model = RankingModel::getInstance();
    void open(int tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANKING_VIEW, OpenClose{.index = tab});
        client.frames(30);
    }
    bool shows(const std::string& text) { return client.tree("RankingView").find(text) != std::string::npos; }
};

TEST_F(Ranking, EachKindOfRowIsReadOnce) {
    // The id is the last field where the row has one, otherwise 0 is expected. A null in fourth or
    // fifth means that value isn't checked.
    const struct {
        int key;
        const char* text;
        size_t rows;
        int64_t id;
        const char *fourth, *fifth;
    } cases[] = {{101, "4|甲|战士|2000|50|77", 1, 77, "2000", "50"},
                 {110, "4|甲|战士|行会|3|0|78", 1, 78, "行会", "3转"},
                 {116, "1|甲|法师|60|999|0|79", 1, 79, "60", "999"},
                 {105, "1|甲|法师|60|", 1, 0, "60", ""},
                 {109, "1|甲|法师|105", 1, 0, "105", nullptr},
                 {109, "1|甲|法师|999", 0, 0, nullptr, nullptr},
                 {101, "", 1, 0, nullptr, nullptr}};
    for (const auto& c : cases) {
        model.updateRankingData({.succ = true, .rank_key = c.key, .ranking_list = {c.text}});
        const auto& rows = model.getBoard(c.key)->rows;
        ASSERT_EQ(rows.size(), c.rows) << c.text;
        // One case expects its row to be dropped, so there is no rows[0] to look at.
        if (rows.empty()) continue;
        EXPECT_EQ(rows[0].role_id, c.id) << c.text;
        // Counts the expected values, 0 to 2; the assertion after it protects the indexing below.
        const size_t values = size_t(bool(c.fourth)) + bool(c.fifth);
        ASSERT_GE(rows[0].values.size(), values) << c.text;
        if (c.fourth) {
            EXPECT_EQ(rows[0].values[0], c.fourth);
        }
        if (c.fifth) {
            EXPECT_EQ(rows[0].values[1], c.fifth);
        }
    }
}

TEST_F(Ranking, OnlyAnswersForTheShownBoardChangeIt) {
    open(1);
    EXPECT_EQ(client.sent<m_ranking_list_tos>().rank_key, 101);
    // Key 110 belongs to the other server board, so the open page for 101 must stay as it is.
    client.receive(m_ranking_list_toc{.succ = true, .rank_key = 110, .ranking_list = {"1|乙|战士|行会|3|0|9"}});
    client.frames(5);
    EXPECT_FALSE(shows("乙"));
    client.receive(m_ranking_list_toc{
        .succ = true, .rank_key = 101, .ranking_list = {"1|甲|战士|2000|50|77"}, .self_ranking = 12});
    client.frames(5);
    EXPECT_TRUE(shows("甲"));
    client.receive(m_ranking_list_toc{.succ = true, .rank_key = 101, .ranking_list = {"1|丙|战士|2000|50|78"}});
    client.frames(5);
    EXPECT_TRUE(shows("丙"));
    EXPECT_FALSE(shows("甲")) << "the second answer takes the first one's place";
    Somebody looked;
    // Listens in place of the window that would open, to learn whose row was tapped.
    Dispatcher::addEventListener(EventType::REQUEST_LOOKUP_PLAYER, [&looked](const Somebody& s) { looked = s; });
    client.tap("RankingPage/查 看");
    EXPECT_EQ(looked.role_id, 78);
}

TEST_F(Ranking, WhoStandsOnTheStepsIsNotInTheTable) {
    open(1);
    // Returns one digit per name, in the order of the list: the four players, a free step, and the
    // notice for an empty board. A player on both podium and table would count 2.
    const auto shown = [&](const std::vector<std::string>& rows) {
        client.receive(m_ranking_list_toc{.succ = true, .rank_key = 101, .ranking_list = rows});
        client.frames(5);
        std::string counts;
        const std::string tree = client.tree("RankingView");
        for (const char* name : {"甲", "乙", "丙", "丁", "虚位以待", "暂无排名"}) {
            int count = 0;
            for (size_t at = 0; (at = tree.find(name, at)) != tree.npos; ++at) ++count;
            counts += std::to_string(count);
        }
        return counts;
    };
    const std::string first = "1|甲|战士|9|50|77", second = "2|乙|法师|8|50|78", third = "3|丙||7|50|79",
                      fourth = "4|丁|道士|6|50|80";
    // The first three fill the steps and the fourth goes to the table; each is seen once, with no
    // free step.
    EXPECT_EQ(shown({first, second, third, fourth}), "111100");
    EXPECT_EQ(shown({first, second}), "110010") << "the third place is free, but the board is not empty";
    // The first row has place 2, so all three steps stay free and both players are in the table.
    EXPECT_EQ(shown({second, fourth}), "010130") << "nobody steps up for a first who was not told";
    // Three free steps, and now the table also says that the board is empty.
    EXPECT_EQ(shown({}), "000031");
}

TEST_F(Ranking, AnAnswerOfTheOtherKindChangesNothing) {
    open(1);
    // The type equals the open page's key on purpose: only the kind of board can tell this answer
    // apart.
    client.receive(m_cross_1v1_global_rank_toc{.type = 101, .rank_list = {{.role_name = "甲"}}});
    client.frames(5);
    EXPECT_FALSE(shows("甲"));
    open(3);
    // The same the other way round, with a server answer for a cross-server page.
    client.receive(m_ranking_list_toc{.succ = true, .rank_key = 3, .ranking_list = {"1|乙|战士|2000|50|77"}});
    client.frames(5);
    EXPECT_FALSE(shows("乙"));
}

TEST_F(Ranking, ARewardIsClaimedOnce) {
    client.receive(m_ranking_can_reward_toc{.reward_list = {101, 110}});
    open(1);
    client.tap("RankingPage/领取奖励");
    EXPECT_EQ(client.sent<m_ranking_reward_tos>().rank_key, 101);
    client.receive(m_ranking_reward_toc{.succ = true, .rank_key = 101});
    // The accepted claim has cleared 101, so this tap sends no request, while 110 remains
    // claimable.
    client.tap("RankingPage/领取奖励");
    EXPECT_TRUE(client.allSent<m_ranking_reward_tos>().empty());
    EXPECT_TRUE(model.getRankingRewardByKey(110));
}

TEST_F(Ranking, ARewardForWarMeritMarksItsButtons) {
    open(3);
    // The merit button is found under "claim", the layout spot it shares with the reward button.
    const auto isMarked = [] { return Drive::find("RankingPage/claim/redDot") != nullptr; };
    EXPECT_FALSE(isMarked());
    int told = 0;
    Scope scope;
    model.rank_reward.connect(scope, [&told](int) { ++told; });  // the main screen's button follows it
    // A merit score also has to reach rank_reward, exactly once, since marks outside this page
    // hang on that signal.
    client.receive(m_role_score_query_toc{.type = ExchangeShopModel::ZHANGONG, .score = 100'000'000});
    EXPECT_TRUE(isMarked());
    EXPECT_EQ(told, 1);
}

TEST_F(Ranking, AnUnknownStatueIsPassedOver) {
    // Category 9 is dropped and 2 kept. The next message adds category 1 without clearing 2, hence
    // two entries.
    client.receive(m_ranking_statue_toc{.info = {{.category = 9, .role_id = 1}, {.category = 2, .role_id = 5}}});
    client.receive(m_ranking_statue_toc{.info = {{.category = 1, .role_id = 6}}});
    EXPECT_EQ(model.getFirstCateData().size(), 2u);
    EXPECT_EQ(model.getFirstCateData().at(2).role_id, 5) << "who isn't told of stays";
}

}  // namespace
