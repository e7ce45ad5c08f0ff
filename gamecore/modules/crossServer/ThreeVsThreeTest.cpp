/*
 * Follows one fight on a bare model from its first list to the next fight, then checks the buttons
 * by a table and an invitation through a whole client. In the fight each step builds on what the
 * steps before it left in the model, so their order can't be changed.
 */
#include "engine/drive/Drive.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"
#include "tests/harness/TestClient.h"

using Model = ThreeVsThreeModel;

TEST(ThreeVsThree, HeadsAreThoseWhoNeitherFellNorLeft) {
    // The first list at 1000 puts the start at 1005; a list at 1004 still replaces the players,
    // one at 1005 counts strikes.
    constexpr int64_t kMe = 1, kArrival = 1000, kStart = kArrival + Model::kGathering;
    Model model;
    const auto told = [&](int64_t now, std::vector<p_cross_side> sides, int64_t ends = 1090) {
        model.listed({.role_list = std::move(sides), .left_seconds = ends}, kMe, now);
        return model.heads;
    };
    using Heads = Model::Heads;
    EXPECT_EQ(told(kArrival, {{1, 7}, {2, 7}, {4, 8}}), (Heads{2, 1}));
    EXPECT_EQ(told(kStart - 1, {{1, 7}, {2, 7}, {3, 7}, {4, 8}, {5, 8}, {6, 8}}), (Heads{3, 3})) << "all have come";
    EXPECT_EQ(told(kStart, {{2, 7}}, 0), (Heads{3, 2})) << "a mate struck somebody down";
    // Role 6 struck down a mate and role 2 a second foe: 3 - 1 and 3 - 2.
    EXPECT_EQ(told(kStart + 9, {{6, 8}, {2, 7}}, 5), (Heads{2, 1}));
    EXPECT_EQ(model.endsAt, 1090) << "the fight ends when it was said first";
    // Role 4 stays among the listed; his fall is already one of the two subtracted from the foes.
    model.left(4, true);
    EXPECT_EQ(model.heads, (Heads{2, 1})) << "who had fallen is counted once";
    model.left(3), model.left(99);
    EXPECT_EQ(model.heads, (Heads{1, 1})) << "who only watched is not counted";
    EXPECT_EQ(model.isInMyTeam(2), true);
    EXPECT_EQ(model.isInMyTeam(5), false);
    EXPECT_EQ(model.isInMyTeam(99), std::nullopt);
    // Two more strikes make four against three foes, and the result stops at 0.
    EXPECT_EQ(told(kStart + 20, {{1, 7}, {1, 7}}), (Heads{1, 0})) << "never fewer than none";
    model.lineBroke();
    // The new list brings role 1 back together with two foes, and both the fallen and those who
    // left are forgotten.
    EXPECT_EQ(told(kStart + 30, {{1, 7}, {5, 8}, {6, 8}}), (Heads{1, 2})) << "he is back, and reads who stands";
    EXPECT_EQ(told(kStart + 31, {{1, 7}}, 0), (Heads{1, 1}));
    model.fightIsOver();
    EXPECT_EQ(model.isInMyTeam(2), std::nullopt) << "nobody is anybody's foe any more";
    // The start is unknown again, so this late list counts as a first one, and the own side is now
    // 3.
    EXPECT_EQ(told(kStart + 99, {{1, 3}, {9, 4}}), (Heads{1, 1})) << "the next one begins with its list";
}

TEST(ThreeVsThree, WhatOneCanPress) {
    const struct {
        bool alone;
        int team;
        bool searches;
        Model::Buttons shown;
    } cases[] = {
        {true, 0, false, {.start = true}},
        {true, Model::Alone, true, {.cancel = true}},
        {false, 0, false, {.create = true, .list = true}},
        {false, Model::Team, false, {.leave = true, .start = true}},
        {false, Model::Team, true, {.cancel = true}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Model::buttons(c.alone, c.team, c.searches), c.shown)
            << (c.alone ? "alone" : "in a team") << ", " << c.team << ", " << c.searches;
}

TEST(ThreeVsThree, WhoOnlyFoughtAloneIsAskedByHisFriends) {
    TestClient client{inGame(level(126))};
    const m_cross_4v4_team_invite_toc call{.owner_id = 7, .owner_name = "甲", .team_id = 9};
    // With a team of one he is asked and accepts; with a real team the refusal goes out without
    // his doing anything.
    for (const bool isAlone : {true, false}) {
        client.receive(m_cross_4v4_team_create_toc{
            .team_info = {.team_id = 5, .team_type = isAlone ? Model::Alone : Model::Team}});
        client.receive(call);
        client.frames(10);
        // Taking the messages also empties them, so the second pass counts only its own.
        EXPECT_EQ(client.allSent<m_cross_4v4_team_refuse_tos>().size(), isAlone ? 0u : 1u);
        if (isAlone) client.tap("AlertView/同 意");
        EXPECT_EQ(client.allSent<m_cross_4v4_team_join_tos>().size(), isAlone ? 1u : 0u);
        client.frames(30);
        EXPECT_FALSE(Drive::find("AlertView"));
    }
}
