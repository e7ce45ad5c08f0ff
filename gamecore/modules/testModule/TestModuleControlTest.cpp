/*
 * Plays one whole round, gathering the tags of the open windows before each batch of frames, then
 * starts a second at step 3 and ends it at once.
 */
#include "gamecore/modules/testModule/TestModuleControl.h"

#include "gamecore/manager/PanelManager.h"
#include "tests/harness/TestClient.h"

TEST(TestModuleControl, OpensTheMainWindowsAndClosesThemAgain) {
    TestClient client{inGame(level(80))};
    TestModuleControl& test = TestModuleControl::getInstance();
    std::set<std::string> seen;
    test.startUiTest(1, 0.1f);
    // The cap of 5000 turns makes a round that never stops fail the checks below instead of
    // hanging.
    for (int i = 0; i < 5000 && test.isRunning(); ++i) {
        PanelManager::eachView([&](StackedWindow& window) { seen.insert(window.getWindowTag()); });
        client.frames();
    }
    EXPECT_FALSE(test.isRunning());
    EXPECT_GE(seen.size(), 18u);
    EXPECT_FALSE(PanelManager::hasView());
    test.startUiTest(3), test.endUiTest();
    EXPECT_FALSE(test.isRunning());
    EXPECT_TRUE(PanelManager::hasView()) << "what its last step opened stays";
}
