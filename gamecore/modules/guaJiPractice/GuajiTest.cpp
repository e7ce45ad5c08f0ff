#include <gtest/gtest.h>

#include "gamecore/modules/guaJiPractice/GuajiModel.h"

TEST(Guaji, TheStoreGrowsEverySixthSecondToItsCapAndTheEndOfTheDay) {
    constexpr int kPer = 10, kCap = 35;
    const struct {
        GuajiStore before;
        int seconds;
        GuajiStore after;
    } kCases[] = {
        {{12, 0}, 12, {0, 20}},     {{12, 0}, 1, {11, 10}}, {{11, 0}, 5, {6, 0}},
        {{6, 5}, 100, {0, 15}},     {{0, 5}, 10, {0, 5}},   {{600, 40}, 60, {600, 35}},  // never more than the cap
        {{600, 10}, 60, {587, 35}},  // and time stands still with it
    };
    for (auto& c : kCases) {
        const GuajiStore now = c.before.after(c.seconds, kPer, kCap);
        EXPECT_EQ(now.left, c.after.left) << c.before.left << " " << c.before.exp << " " << c.seconds;
        EXPECT_EQ(now.exp, c.after.exp) << c.before.left << " " << c.before.exp << " " << c.seconds;
    }
}

TEST(Guaji, PricesFollowTheStore) {
    EXPECT_EQ(GuajiModel::price(250000, 2), 3);
    EXPECT_EQ(GuajiModel::price(250000, 3), 6);
    EXPECT_EQ(GuajiModel::price(240000, 3), 4);
    EXPECT_EQ(GuajiModel::price(0, 3), 0);
}
