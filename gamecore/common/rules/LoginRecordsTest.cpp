/*
 * Checks the remembered servers, heroes, accounts and muted prompts through their public
 * functions. Each test starts its own TestApp and then reads back what it saved. The order of the
 * calls matters, since the expected lists depend on which name was saved last.
 */
#include "gamecore/common/rules/LoginRecords.h"

#include <gtest/gtest.h>

#include "engine/files/Settings.h"
#include "tests/harness/TestApp.h"

using namespace GameUtil;

TEST(LoginRecords, KeepServersAndHeroesInOrder) {
    TestApp app;
    const std::string odd = "1#区;100%";
    for (const std::string& name : {std::string("二区"), odd, std::string("三区"), odd})
        saveCurrServerToRecentList(name);
    // Newest first: saving a name again moves it to the front and leaves no second copy.
    EXPECT_EQ(getRecentServers(), (std::vector<std::string>{odd, "三区", "二区"}));
    saveCurrHeroInfoToRecord(odd, 1, 10);
    saveCurrHeroInfoToRecord("三区", 3, 5);
    saveCurrHeroInfoToRecord(odd, 1, 11);
    const auto heroes = getAllServerHeroInfo();
    ASSERT_EQ(heroes.size(), 2u);
    // Heroes run the other way. The repeated save replaces level 10 with 11 and puts the entry
    // last.
    EXPECT_EQ(heroes[1].serverName, odd);
    EXPECT_EQ(heroes[1].level, 11);
    clearLastLoginServerList();
    clearAllServerHeroInfo();
    EXPECT_TRUE(getRecentServers().empty() && getAllServerHeroInfo().empty());
}

TEST(LoginRecords, TheLastAccountIsTheNewestKnown) {
    TestApp app;
    EXPECT_EQ(getLastLoginName(), "");
    for (const char* n : {"1", "2", "3"}) Settings::setText("name_" + std::string(n), "old" + std::string(n));
    EXPECT_EQ(getLastLoginName(), "old3");
    setLastLoginName("hero");
    EXPECT_EQ(getLastLoginName(), "hero");
    for (const char* name : {"a", "b", "c", "d", "e", "old3", "f", "g"}) setLastLoginName(name);
    // Eleven different names were known by now, and old1, the oldest, is gone. Using old3 again
    // moved it behind e.
    EXPECT_EQ(getLoginNames(), (std::vector<std::string>{"old2", "hero", "a", "b", "c", "d", "e", "old3", "f", "g"}));
}

TEST(LoginRecords, APromptIsSilentForTheRestOfTheDay) {
    TestApp app;
    // Asking is what mutes the prompt: the first call answers false, the second true.
    EXPECT_FALSE(getDontShowAgain("buy"));
    EXPECT_TRUE(getDontShowAgain("buy"));
    EXPECT_TRUE(isNeedAlert("sell"));
    app.seconds(0.1);
}
