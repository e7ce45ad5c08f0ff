/*
 * Checks the war from the outside: the tests feed messages to a TestClient or fill a bare model,
 * then look at the model, the tree of views or the messages sent back. All but the test of the
 * bracket start from inGame(level(126)). Where the battle map matters, its id is written into
 * GameGlobal() before the messages arrive.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "tests/harness/TestClient.h"

using Model = CrossConflictModel;

// A claim's answer belongs to its own reward, also after a second one was asked for; a refusal leaves it waiting.
TEST(GuildWar, EachAnswerBelongsToItsClaim) {
    using Waits = std::array<bool, 3>;
    // The first flag of left belongs to no reward and stays false. Take claims {Zone, Grade} with
    // answers {1, 0}: the refusal takes Zone off the queue and leaves its flag, the grant then
    // clears Grade, which gives {false, true, false}.
    const struct {
        const char* what;
        std::vector<Model::Reward> claims;
        std::vector<int> answers;  // error codes
        Waits left;
    } cases[] = {
        {"the zone's", {Model::Zone}, {0}, {false, false, true}},
        {"the grade's", {Model::Grade}, {0}, {false, true, false}},
        {"refused", {Model::Grade}, {1}, {false, true, true}},
        {"two at once, the first refused", {Model::Zone, Model::Grade}, {1, 0}, {false, true, false}},
        {"two at once, the second refused", {Model::Grade, Model::Zone}, {0, 1}, {false, true, false}},
        {"an answer that nobody asked for", {Model::Zone}, {0, 0}, {false, false, true}},
    };
    for (const auto& c : cases) {
        TestClient client{inGame(level(126))};
        Model& model = Model::getInstance();
        // Both rewards wait at the start, so a flag that is false at the end was cleared by an
        // answer.
        client.receive(m_cross_familylol_reward_info_toc{true, true});
        for (const auto claim : c.claims) model.ask(claim);
        for (const int code : c.answers)
            client.receive(m_cross_familylol_reward_toc{.err_code = code, .reason = "不行"});
        EXPECT_EQ(model.rewards, c.left) << c.what;
        EXPECT_EQ(model.hasReward(), c.left[1] || c.left[2]) << c.what;
    }
}

// Odd lines are names, even ones titles; what the server leaves empty says what is usual there.
TEST(GuildWar, EmptyLinesOfTheBracketSayWhatIsUsual) {
    // A model of its own is enough, as boxes() reads nothing but the bracket.
    Model model;
    // The four strings of round 1 fill boxes 0 and 1; the third one of round 5 has no box to go to
    // and must not show up.
    model.bracket = {.round_1 = {"听雪楼", "", "", "加赛"}, .round_5 = {"", "", "多余"}};
    const auto first = model.boxes(1), last = model.boxes(5);
    ASSERT_EQ(first.size(), 16u);
    EXPECT_EQ(first[0], (Model::Box{"1/16决赛", "听雪楼", true}));
    EXPECT_EQ(first[1], (Model::Box{"加赛", "空缺", false}));
    EXPECT_EQ(first[15], (Model::Box{"1/16决赛", "空缺", false}));
    ASSERT_EQ(last.size(), 1u);
    EXPECT_EQ(last[0], (Model::Box{"冠军", "空缺", false}));
}

// Own places come with the page, not only after a grade was looked at; a grade that is known is not asked for again.
TEST(GuildWar, RanksAreAskedForOnce) {
    TestClient client{inGame(level(126))};
    client.open("CrossConflictView");
    client.tap("CrossConflictView/排名奖励");
    EXPECT_EQ(client.sent<m_cross_familylol_rank_tos>().key, 1);
    // The list is left empty, yet grade 1 counts as known from here on, which is why the tap on it
    // sends nothing.
    client.receive(m_cross_familylol_rank_toc{.key = 1, .rank1 = 4, .rank2 = 7});
    EXPECT_TRUE(Drive::find("CrossConflictRankView/我的行会排名：4"));
    client.tap("CrossConflictRankView/王尊行会");
    EXPECT_TRUE(client.allSent<m_cross_familylol_rank_tos>().empty());
    EXPECT_TRUE(Drive::find("CrossConflictRankView/没有排名数据"));
    client.tap("CrossConflictRankView/王者行会");
    EXPECT_EQ(client.sent<m_cross_familylol_rank_tos>().key, 2);
}

TEST(GuildWar, ATapOnTheRowOfTheBossAsksForHim) {
    TestClient client{inGame(level(126))};
    GameGlobal().map.mapId = Model::kMap;
    MapPanels::showFor(Model::kMap);
    client.receive(m_cross_familylol_info_toc{.enmy_door_hp = 42, .enmy_base_hp = 100, .my_base_hp = 100});
    EXPECT_TRUE(Drive::find("CrossConflictInfoView/敌方城门血量：42%"));
    // No boss message came, so the tap has to be refused instead of starting a walk.
    client.tap("CrossConflictInfoView/镇界战神：");
    EXPECT_NE(client.tree().find("BOSS还未复活"), std::string::npos);
}

TEST(GuildWar, NobodyIsAskedForArmsOrTakenOffHisHorseElsewhere) {
    TestClient client{inGame(level(126))};
    // Off the map comes first: once the boss is in the model, a message that was ignored could not
    // be told from one that was taken.
    for (const bool isThere : {false, true}) {
        GameGlobal().map.mapId = isThere ? Model::kMap : 51002;
        client.receive(m_cross_familylol_notify_skin_toc{.choose = 2, .battle_team = 1});
        client.receive(m_cross_familylol_boss_toc{.state = 1});
        EXPECT_EQ(Drive::find("CrossConflictChooseView") != nullptr, isThere);
        EXPECT_EQ(Model::getInstance().boss.has_value(), isThere);
    }
    client.tap("CrossConflictChooseView/closeBtn");
    EXPECT_TRUE(Drive::find("CrossConflictChooseView")) << "he has to choose";
    client.tap("CrossConflictChooseView/变身对战");
    EXPECT_EQ(client.sent<m_cross_familylol_change_skin_tos>().type, 2);
}

TEST(GuildWar, WhoDoesNotChooseArmsFightsAllTheSame) {
    TestClient client{inGame(level(126))};
    const auto ask = [&] {
        GameGlobal().map.mapId = Model::kMap;
        client.receive(m_cross_familylol_notify_skin_toc{.choose = 2, .battle_team = 1});
    };
    ask();
    // Nine seconds send nothing and eleven send the offered arms, so the deadline must fall in
    // between.
    client.seconds(9);
    EXPECT_TRUE(client.allSent<m_cross_familylol_change_skin_tos>().empty());
    client.seconds(2);
    EXPECT_EQ(client.sent<m_cross_familylol_change_skin_tos>().type, 2);
    EXPECT_FALSE(Drive::find("CrossConflictChooseView"));
    // Asked again and then taken to the city: eleven seconds exceed the deadline that held above,
    // so a timer still running would show itself.
    ask();
    GameGlobal().map.mapId = kCity;
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    client.seconds(11);
    EXPECT_FALSE(Drive::find("CrossConflictChooseView")) << "it goes with the battle";
    EXPECT_TRUE(client.allSent<m_cross_familylol_change_skin_tos>().empty());
}

// All ways of a map are open to whoever arrives, also for the second time.
TEST(GuildWar, NobodyWalksOverAHallWhenHeComesBack) {
    TestClient client{inGame(level(126))};
    const auto& hall = gameconfig::cross_familylol_camp[2]->base_point[0];
    const auto isClosed = [&] { return ElementsManager::getRoleByPos({hall.id, int(hall.count)}) != 0; };
    GameGlobal().map.mapId = Model::kMap;
    for (const char* visit : {"first", "second"}) {
        // Clearing the cells and finding the hall open first proves that the second closing comes
        // from the second message, not from the first visit.
        ElementsManager::resetcell();
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        EXPECT_FALSE(isClosed());
        client.receive(m_cross_familylol_info_toc{.enmy_door_hp = 100, .enmy_base_hp = 100, .my_base_hp = 100});
        EXPECT_TRUE(isClosed()) << visit;
    }
}
