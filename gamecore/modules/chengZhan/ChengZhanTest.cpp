/*
 * Checks the order that joinList() gives, by joining the guild names into one string.
 */
#include <gtest/gtest.h>

#include "gamecore/modules/chengZhan/ChengZhan.h"

TEST(OldSiege, TheOwnGuildLeadsTheList) {
    const std::vector<p_siege_family> all{{1, "A"}, {2, "B"}, {3, "C"}, {4, "D"}};
    const auto names = [](const std::vector<p_siege_family>& list) {
        std::string text;
        for (const auto& guild : list) text += guild.family_name;
        return text;
    };
    // Guild 1 stands in front anyway and 0 matches none, so both give the same order.
    for (const auto& [own, order] : {std::pair{3, "CADB"}, {1, "ADCB"}, {0, "ADCB"}})
        EXPECT_EQ(names(joinList(all, own)), order) << own;
    EXPECT_TRUE(joinList({}, 3).empty());
}
