#include <gtest/gtest.h>

#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"

using Model = ThreeVsThreeModel;

TEST(ThreeVsThree, HeadsAreThoseWhoNeitherFellNorLeft) {
    constexpr int64_t kMe = 1;
    Model model;
    const auto list = [&](std::vector<p_cross_side> sides) {
        model.listed({.role_list = std::move(sides), .left_seconds = 90}, kMe);
    };
    list({{1, 7}, {2, 7}, {4, 8}});
    EXPECT_EQ(model.heads, (Model::Heads{2, 1}));
    list({{1, 7}, {2, 7}, {3, 7}, {4, 8}, {5, 8}, {6, 8}});
    EXPECT_EQ(model.heads, (Model::Heads{3, 3})) << "the others have come";
    model.left(5);
    EXPECT_EQ(model.heads, (Model::Heads{3, 2}));
    list({{1, 7}, {2, 7}, {3, 7}, {4, 8}, {6, 8}});
    EXPECT_EQ(model.heads, (Model::Heads{3, 2})) << "who left is not counted twice";
    list({{2, 7}, {3, 7}, {6, 8}});
    EXPECT_EQ(model.heads, (Model::Heads{2, 1})) << "the hero fell, too";
    model.left(4), model.left(99);
    EXPECT_EQ(model.heads, (Model::Heads{2, 1})) << "the fallen leave, and one who watched";
    model.fightBegins();
    EXPECT_EQ(model.heads, (Model::Heads{0, 0}));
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
