/*
 * Plays through the windows for diced loot, grade bosses and farming bosses the way a player meets
 * them. Messages and map events come in, buttons are tapped by their path in the view tree, and
 * the requests sent or the windows left open are compared. The steps of a test build on each
 * other: which piece is on show, or whether a reward waits, follows from what was received and
 * tapped before.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/dungeon.h"
#include "tests/harness/TestClient.h"

namespace {

bool isShown(const char* view) { return Drive::find(view) != nullptr; }
// Numbers the pieces from 1 and sets the end relative to the server's clock, so 0 seconds makes
// loot whose time is already over.
m_team_boss_roll_info_toc loot(int seconds, int pieces) {
    m_team_boss_roll_info_toc info{.end_time = GameGlobal().serverTime + seconds};
    for (int id = 1; id <= pieces; ++id) info.roll_info.push_back({id, 25100403});
    return info;
}

}  // namespace

TEST(BossLoot, EachPieceIsDicedForOrGivenUp) {
    TestClient client{inGame(level(80))};
    client.receive(loot(1000, 4));
    client.seconds(0.5);
    client.tap("TeamBossDropView/diceBtn");
    auto sent = client.sent<m_team_boss_roll_tos>();
    // Type 1 throws the dice for a piece, type 2 gives it up. The id tells which of the waiting
    // pieces is meant.
    EXPECT_TRUE(sent.id == 1 && sent.type == 1);
    client.receive(m_team_boss_roll_toc{.type = 1, .id = 1});
    // Piece 3 is decided while piece 1 is on show. It must leave the queue unseen, which is why 4
    // follows 2 further down.
    client.receive(m_team_boss_roll_finish_toc{.id = 3});  // one that is not on show

    // With the half second above this makes 35.5, the time after which TimeRunsOut sees the
    // question come up. Here the dice were thrown, so it must not come.
    client.seconds(35);
    EXPECT_FALSE(isShown("AlertView")) << "who has thrown has thrown";
    client.receive(m_team_boss_roll_finish_toc{.id = 1});
    // Closing the window means giving up the piece on show, and the player is asked before that is
    // sent.
    client.tap("TeamBossDropView/closeBtn");
    client.tap("AlertView/确 定");
    sent = client.sent<m_team_boss_roll_tos>();
    EXPECT_TRUE(sent.id == 2 && sent.type == 2);
    // The confirmation for piece 2 must not take piece 4 away with it.
    client.receive(m_team_boss_roll_toc{.type = 2, .id = 2});  // it was gone already
    client.seconds(1);
    // Pieces 1, 2 and 3 are done, so both taps can only mean piece 4, and one request has to be
    // enough for it.
    client.tap("TeamBossDropView/diceBtn");
    client.tap("TeamBossDropView/diceBtn");
    EXPECT_EQ(client.sent<m_team_boss_roll_tos>().id, 4);
    EXPECT_TRUE(client.allSent<m_team_boss_roll_tos>().empty()) << "a second tap dices for nothing else";
    client.receive(m_team_boss_roll_finish_toc{.id = 4});
    EXPECT_FALSE(isShown("TeamBossDropView"));
}

TEST(BossLoot, TimeRunsOut) {
    TestClient client{inGame(level(80))};
    client.receive(loot(1000, 2));
    // The bag covers the loot while its time runs. The question is held back until the bag is
    // closed and the loot can be seen again.
    client.open("BagView");
    client.seconds(34);
    EXPECT_FALSE(isShown("AlertView")) << "nobody is asked about loot that he doesn't see";
    client.tap("BagView/closeBtn");
    client.seconds(1.5);
    EXPECT_TRUE(isShown("AlertView"));
    // The open window takes over loot that has already ended, and must go together with the
    // question that stands above it.
    client.receive(loot(0, 2));
    client.seconds(1.5);
    EXPECT_FALSE(isShown("TeamBossDropView") || isShown("AlertView")) << "whatever is asked";
}

TEST(GradeBoss, OnceBeatenHisRewardStaysUntilItIsTaken) {
    TestClient client{inGame(level(80))};
    // Stands in for a map change: the map id is written beforehand, then both map events go out in
    // this order.
    const auto arrive = [] {
        for (const auto& moment : {EventType::CHANGED_MAP_A, EventType::CHANGED_MAP}) Dispatcher::dispatchEvent(moment);
    };
    GameGlobal().map.mapId = 620007;
    arrive();
    const auto panelTells = [&](const char* text) {
        return client.tree("GradeBossMsgView").find(text) != std::string::npos;
    };
    EXPECT_TRUE(panelTells("（0/1）"));
    // Told twice on purpose. Had a second window been stacked, one would still be shown after the
    // fetch below.
    for (int i = 0; i < 2; ++i) client.receive(m_grade_boss_result_toc{.result = 1});
    client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + 60});
    EXPECT_TRUE(panelTells("（1/1）")) << "a new clock brings nobody back";
    // The map id is the same, so beatenOn still matches it and neither the count nor the reward is
    // reset.
    arrive();
    EXPECT_TRUE(panelTells("（1/1）")) << "nor does a jump";
    client.seconds(0.5);
    // On the boss's own map this button must not close the window; the next tap needs it open.
    client.tap("GradeBossRewardView/closeBtn");
    client.tap("GradeBossRewardView/三倍奖励");
    EXPECT_EQ(client.sent<m_grade_boss_fetch_tos>().type, 2);
    // A refused triple reward leaves the window open, so that the plain one can still be taken.
    client.receive(m_grade_boss_fetch_toc{.err_code = 1, .reason = "元宝不足"});
    EXPECT_TRUE(isShown("GradeBossRewardView"));
    client.tap("GradeBossRewardView/领取奖励");
    EXPECT_EQ(client.sent<m_grade_boss_fetch_tos>().type, 1);
    client.receive(m_grade_boss_fetch_toc{});
    EXPECT_FALSE(isShown("GradeBossRewardView"));

    // Leaving clears beatenOn. The late result opens the window again, this time on a map where it
    // may be closed without taking anything.
    GameGlobal().map.mapId = kCity;
    arrive();
    client.receive(m_grade_boss_result_toc{.result = 1});  // told late
    client.seconds(0.5);
    client.tap("GradeBossRewardView/closeBtn");
    EXPECT_FALSE(isShown("GradeBossRewardView")) << "outside it locks nobody in";
}

TEST(GradeBoss, TheRebornSeeWhomTheyMayFace) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_VIEW, kOpen);
    const auto tells = [&](const char* text) { return client.tree("GradeBossView").find(text) != std::string::npos; };
    client.frames();
    // The count of entries starts at -1, which means that nobody has told it, so the line about
    // entries left has to stay away.
    EXPECT_TRUE(tells("灵魔真神") && tells("转生等级不足")) << "before anybody told";
    EXPECT_FALSE(tells("剩余挑战次数"));
    myRole().attr.grade = 3;
    client.receive(m_grade_boss_info_toc{.map_id = 620008, .left_times = 1});
    EXPECT_TRUE(tells("机甲怪兽")) << "the server knows who is next";
    client.seconds(0.5);
    for (int i = 0; i < 2; ++i) client.tap("GradeBossView/进入地图");
    const auto asked = client.allSent<m_copy_enter_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].map_id, 620008);
    // left_times isn't given and is therefore 0: the entries are used up, which is not the same as
    // the -1 before the first report.
    client.receive(m_grade_boss_info_toc{.map_id = 620008});
    EXPECT_TRUE(tells("今日次数已用完"));
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    client.frames();
    EXPECT_FALSE(isShown("GradeBossView"));
}

TEST(GradeBoss, AdviceAfterADefeat) {
    TestClient client{inGame(level(80))};
    // Any result but 1 counts as a defeat and leads to the window of advice.
    client.receive(m_grade_boss_result_toc{.result = 2});
    client.seconds(0.5);
    client.tap("GradeBossFinishView/icon4");  // the forge
    client.seconds(0.5);
    EXPECT_TRUE(isShown("ForgeBaseView"));
    // Asks whether the window exists, not whether it can be seen, since the forge may cover it.
    EXPECT_TRUE(PanelManager::isViewExist("GradeBossFinishView")) << "it stays below";
}

TEST(FarmingBosses, OneListAtATime) {
    TestClient client{inGame(level(80))};
    client.receive(m_dabao_fb_info_toc{.boss_info = {{51002201, 2}, {81000501, 2}}});
    // Both lists are asked for in a row; the second one must close the first.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DABAONPC_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DABAOOUTLINE_VIEW, kOpen);
    client.seconds(0.5);
    EXPECT_FALSE(isShown("DaBaoNpcView"));
    EXPECT_EQ(client.tree("DaBaoOutlineView").find("山寨头领"), std::string::npos) << "he lives in the open";
    client.tap("DaBaoOutlineView/BossCard");
    client.tap("DaBaoOutlineView/goBtn");
    // The hero is no member, so the button brings a question instead of taking him there.
    EXPECT_TRUE(isShown("AlertView")) << "it is a map for members";
}
