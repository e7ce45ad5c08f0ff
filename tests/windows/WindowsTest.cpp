// Opens every view that registered itself, at several screen sizes, with its sample data. WINDOW_SHOTS=DIR saves the
// pictures, WINDOW_SIZE=1280 only those of one width.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>

#include "engine/app/Screen.h"
#include "engine/base/Signal.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ViewRegistry.h"
#include "roots.h"
#include "tests/harness/TestClient.h"
#include "tests/windows/Inspect.h"

namespace {

struct ScreenSize {
    int width, height;
};
constexpr ScreenSize kSizes[] = {{960, 640}, {1280, 720}, {800, 600}, {2340, 1080}};

// Filled by the tests of all views and read once at the very end, by EveryLayoutIsShown.
std::set<std::string>& layoutsInUse() {
    static std::set<std::string> files;
    return files;
}
// Counts views, not openings: it goes up once per test, before the loop over the sizes.
int opened = 0;

int countNodes(const Node& node) {
    int n = 1;
    for (auto& child : node.getChildren()) n += countNodes(*child);
    return n;
}
std::set<std::string> openSheets() {
    std::set<std::string> open;
    // Looks at which of the sheet files on disk are loaded now. Files that differ only in their
    // extension count as one.
    for (auto& file : std::filesystem::directory_iterator(std::string(ASSETS_ROOT) + "/allPlist"))
        if (const std::string name = file.path().stem().string(); Pictures::hasSheet(name)) open.insert(name);
    return open;
}
// The initializers do the measuring, so the place where a Traces is declared is the moment it
// describes.
struct Traces {
    int nodes = countNodes(Screen::root()), listeners = ListenerList::Slot::living;
    std::string timers = TimerManager::getTimerInformation();
    std::set<std::string> sheets = openSheets();
};

/// Closes whatever the view put on the screen, each in its own way.
void closeAll(TestClient& client) {
    // Gathers what lies in the layers, not the layers themselves, and does so before closing
    // anything, since closing changes the lists of children. A reference is empty by its turn if
    // an earlier close took the node along.
    std::vector<Ref<>> shown;
    for (auto& layer : Screen::root().getChildren())
        for (auto& node : layer->getChildren()) shown.emplace_back(node.get());
    for (auto& node : shown) {
        if (!node || node->getName() == "veil") continue;  // goes with its window
        if (auto* view = dynamic_cast<BaseLayer*>(node.get())) view->onCloseClickedHandler();
        else node->removeSelf();
    }
    client.seconds(4);  // texts that fly up and away included
}

class Windows : public testing::TestWithParam<std::string_view> {};

// Each size opens the view twice. The first round only lets lasting things come into being; the
// second is inspected and has to leave the same traces as there were before it.
TEST_P(Windows, FitTheScreenAndLeaveNothingBehind) {
    const std::string name(GetParam());
    ++opened;
    const char *folder = std::getenv("WINDOW_SHOTS"), *only = std::getenv("WINDOW_SIZE");
    for (const ScreenSize size : kSizes) {
        // A value that is no number reads as 0, which fits none of the sizes, so all are passed
        // over.
        if (only && size.width != std::atoi(only)) continue;
        SCOPED_TRACE(std::to_string(size.width) + "x" + std::to_string(size.height));
        TestClient client({.width = size.width, .height = size.height});
        client.seconds(0.1);
        // Both lists are emptied here and not again until the second opening, so the reports below
        // cover both openings.
        Pictures::takeMissing();
        Layout::takeUsed();
        // what is made once and stays, such as models, is made now
        ASSERT_TRUE(ViewRegistry::show(name));
        client.seconds(0.2);
        closeAll(client);
        const Traces before;

        ViewRegistry::show(name);
        client.seconds(1);
        const Layout::Used used = Layout::takeUsed();
        std::vector<Exception> allowed;
        for (auto& file : used.files) {
            layoutsInUse().insert(file);
            // Exceptions are gathered from all layouts that were used, so one in a shared layout
            // excuses findings in every view that uses it.
            for (auto& e : exceptionsOf(file)) allowed.push_back(e);
        }
        for (auto& element : used.missing) ADD_FAILURE() << "no position in " << element;
        for (auto& picture : Pictures::takeMissing()) ADD_FAILURE() << "no picture " << picture;
        for (auto& f : inspect(Screen::root())) {
            if (std::any_of(allowed.begin(), allowed.end(), [&](auto& e) { return e.covers(f); })) continue;
            std::string path;
            // Names come nearest first, so each is put in front: "cell1", then "BagView" gives
            // "BagView/cell1".
            for (auto& part : f.names) path = part + (path.empty() ? "" : "/") + path;
            ADD_FAILURE() << f.what << ": " << path << ": " << f.detail;
        }
        if (folder) {
            // At least 0.3 s of real time for the workers, and 60 frames in which the client can
            // take over what they made.
            for (int i = 0; i < 20; ++i) {  // figures come from workers, in their own time
                std::this_thread::sleep_for(std::chrono::milliseconds(15));
                client.seconds(0.05);
            }
            Renderer::shot(Screen::root(),
                           std::string(folder) + "/" + name + "-" + std::to_string(size.width) + ".png");
        }

        closeAll(client);
        const Traces after;
        EXPECT_EQ(after.nodes, before.nodes) << "nodes left behind";
        EXPECT_EQ(after.listeners, before.listeners) << "listeners left behind";
        EXPECT_EQ(after.timers, before.timers) << "timers left behind";
        EXPECT_EQ(after.sheets, before.sheets) << "sheets left behind";
        if (HasFailure()) return;  // the other sizes would say the same
    }
}

/// The first game begins before all of its art is painted.
TEST_P(Windows, OpenWithoutTheirPictures) {
    const std::filesystem::path letters = std::filesystem::path(testing::TempDir()) / "lettersOnly";
    std::filesystem::create_directories(letters);
    std::error_code isThere;
    // The folder outlives a single test, so the link is often there already. The error is taken
    // into isThere and not looked at.
    std::filesystem::create_directory_symlink(std::string(ASSETS_ROOT) + "/fonts", letters / "fonts", isThere);
    TestClient client({.width = 1280, .height = 720});
    // Has to follow the building of the client, which adds the assets' root itself. Pictures are
    // forgotten after the change, or those already loaded would still be found.
    Files::clearRoots();
    Files::addRoot(SOURCE_ROOT);
    Files::addRoot(letters);
    Pictures::forgetAll();
    // Proves the setting: if this picture were found, the rest would say nothing about missing
    // ones.
    EXPECT_FALSE(Pictures::exists("#common/smallBj.png"));
    ViewRegistry::show(GetParam());
    client.seconds(1);
}

INSTANTIATE_TEST_SUITE_P(Views, Windows, testing::ValuesIn(allViews()),
                         [](auto& info) { return std::string(info.param); });

/// A view with a layout but without sample data would escape all of this.
struct EveryLayoutIsShown : testing::Environment {
    void TearDown() override {
        if (opened < int(ViewRegistry::all().size())) return;  // only some views were asked for
        const std::filesystem::path root = SOURCE_ROOT;
        for (auto& file : std::filesystem::recursive_directory_iterator(root / "gamecore")) {
            if (file.path().extension() != ".layout") continue;
            // Relative to the source root, starting with "gamecore/", to be comparable with the
            // names that Layout reported.
            const std::string name = std::filesystem::relative(file.path(), root).string();
            if (!layoutsInUse().contains(name))
                ADD_FAILURE() << name << " belongs to no registered view: write a SHOW_VIEW for it";
        }
    }
};
// Registered while statics are set up, before the tests run. GoogleTest takes ownership of the
// object and deletes it.
const auto* const environment = testing::AddGlobalTestEnvironment(new EveryLayoutIsShown);

}  // namespace
