/*
 * Checks ClimbTowerModel without a server: the words on arrival for jumps, revivals and plain map
 * changes, and the choice of exits up and down. The cases need rows for the tower's maps and exits
 * in the game's tables.
 */
#include <gtest/gtest.h>

#include "gameconfig/crossClimbPoint.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/modules/crossServer/ClimbTowerModel.h"

// Only a real revival counts as one, and a change without a jump says nothing.
TEST(ClimbTower, WhatIsSaidOnArrival) {
    constexpr int kThird = ClimbTowerModel::kFirstMap + 2;
    // A jump from the first floor to itself is a wrong exit with nothing lower to fall to.
    const struct {
        int from;
        bool risen;
        int map;
        const char* begins;
    } cases[] = {{0, false, kThird, ""},
                 {kThird - 1, false, kThird, "恭喜您进入正确入口"},
                 {kThird + 1, false, kThird, "非常遗憾"},
                 {ClimbTowerModel::kFirstMap, false, ClimbTowerModel::kFirstMap, "非常遗憾"},
                 {kThird, true, kThird - 1, "安全复活"},
                 {kThird, false, kCity, ""}};
    for (const auto& c : cases) {
        ClimbTowerModel model;
        model.jumpedFrom = c.from, model.hasRisen = c.risen;
        const std::string words = model.arrive(c.map);
        EXPECT_TRUE(*c.begins ? words.starts_with(c.begins) : words.empty())
            << c.from << " to " << c.map << ": " << words;
        EXPECT_EQ(model.arrive(kThird), "") << "it is said once";
    }
}

TEST(ClimbTower, TheWayDownIsAnyOtherExit) {
    constexpr int kHere = ClimbTowerModel::kFirstMap + 4;
    ClimbTowerModel model;
    // No points are set yet, so no way can be told.
    EXPECT_EQ(model.wayTo(kHere, kHere + 1), nullptr);
    model.points = {1, 2, 3, 4, 5};
    ASSERT_TRUE(model.wayTo(kHere, kHere + 3));
    EXPECT_EQ(model.wayTo(kHere, kHere + 3)->id, 5);
    // The exit down is random; a single draw could miss the right one by luck.
    for (int i = 0; i < 50; ++i) EXPECT_NE(model.wayTo(kHere, kHere - 1)->id, 5);
}
