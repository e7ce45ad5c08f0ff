#include "gamecore/ui/Layout.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/files/Files.h"
#include "tests/harness/TestApp.h"

TEST(Layouts, AMovedElementChangesItsLineOnly) {
    TestApp app;
    const std::string root = testing::TempDir() + "layouts", file = "gamecore/ui/Sample.layout";
    std::filesystem::create_directories(root + "/gamecore/ui");
    Files::addRoot(root);
    std::ofstream(root + "/" + file) << "# the head\nlist   6   6\nbuy    352 20  # beside the price\nbuyer  1 2\n";
    EXPECT_FALSE(Layout::save(file, "buy", {1, 1})) << "no view has read it";
    const Layout layout("Sample");
    EXPECT_TRUE(Layout::save(file, "buy", {7, 118}));
    EXPECT_EQ(Files::readText(file), "# the head\nlist   6   6\nbuy    7   118  # beside the price\nbuyer  1 2\n");
    EXPECT_TRUE(Layout::save(file, "new", {3, 4}));
    EXPECT_TRUE(Files::readText(file).ends_with("buyer  1 2\nnew 3   4\n"));
    std::filesystem::remove_all(root);
    EXPECT_FALSE(Layout::save(file, "buy", {1, 1}));
}
