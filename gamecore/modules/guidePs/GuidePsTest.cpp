/*
 * Checks which typed amounts a donation accepts, against purses of 50000 and 30000 coins. The
 * longest number has twelve digits, the most that whyNot() reads as a number.
 */
#include "gamecore/modules/guidePs/GuidePsModel.h"

#include <gtest/gtest.h>

TEST(Guardian, TakesWholeNumbersOfWhatOnePurseHolds) {
    const struct {
        const char *typed, *why;
    } cases[] = {{"", "请输入要捐赠的金币数额"},
                 {"0", "请输入要捐赠的金币数额"},
                 {"0.5", "请输入要捐赠的金币数额"},
                 {"-3", "请输入要捐赠的金币数额"},
                 {"5", ""},
                 {"6", "金币不足"},
                 {"999999999999", "金币不足"}};
    for (const auto& c : cases) EXPECT_EQ(GuidePsModel::whyNot(c.typed, 50000, 30000), c.why) << c.typed;
}
