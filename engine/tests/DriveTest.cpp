/*
 * Checks the driver that works the app by written steps such as tap, type, drag and wait. Every
 * test starts the app with the same two windows, whose nodes write their names into one shared log
 * when a touch ends on them; the log then tells what a step really hit. Steps find nodes by path,
 * by shown text or by index, and run frames while they wait. A failed step comes back as one line
 * with its reason, or as exit status 1 when the steps come from a file.
 */
#include "engine/drive/Drive.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "engine/node/EditBox.h"
#include "engine/node/ScrollArea.h"
#include "tests/harness/TestApp.h"

namespace {

// Shared by all tests here and emptied by open(), so each start of the app begins with an empty
// log.
std::string taps;

// The parent owns the node; the returned pointer is good only while the node lives. The name is
// copied into the handler, which therefore logs it even if the node is renamed.
Node* put(Node& parent, const std::string& name, Rect box, bool listens = true) {
    Node* node = parent.addChild(std::make_unique<Node>(Size{box.width, box.height}), {box.x, box.y});
    node->setName(name);
    if (listens) node->setTouch({.ended = [name](const Touch&) { taps += name + ' '; }});
    return node;
}
void caption(Node& button, const std::string& text) {
    const Size s = button.getContentSize();
    button.addChild(std::make_unique<Label>(text), {s.width / 2, s.height / 2});
}

/// Two windows of the same name over each other; in the lower one a list.
void open() {
    Node& root = Screen::root();
    taps.clear();
    Node* lower = put(root, "Bag", {0, 0, 500, 600});
    caption(*put(*lower, "tidy", {10, 10, 100, 40}), "整 理");
    // Reaches from 300 to 490 while the upper window begins at 400, so its right part is covered
    // and its middle at 395 is not.
    put(*lower, "wide", {300, 500, 190, 40});
    auto* list = lower->addChild(std::make_unique<ScrollArea>(Size{200, 200}), {10, 100});
    list->setName("list");
    Node* rows = list->setContent(std::make_unique<Node>(Size{200, 1000}));
    // The rows run from the top down: row 0 at 900, row 9 at 0, each 90 high with a gap of 10. The
    // tag keeps the index.
    for (int i = 0; i < 10; ++i) put(*rows, "row", {0, 900 - 100.f * float(i), 200, 90}, true)->setTag(i);
    Node* upper = put(root, "Bag", {400, 400, 300, 200});
    caption(*put(*upper, "ok", {10, 10, 100, 40}), "确定");
    // a text that is no child of its button
    put(*upper, "under", {150, 10, 100, 40});
    // 200, 30 is the middle of "under": 150 + 100 / 2 and 10 + 40 / 2. The label has no touch
    // handler, so a tap on the text reaches the button below it.
    upper->addChild(std::make_unique<Label>("上面的字"), {200, 30});
    EditBox* field =
        upper->addChild(std::make_unique<EditBox>(Size{100, 40}, EditBox::Options{.text = "old"}), {60, 100});
    field->setName("name");
    put(root, "away", {2000, 0, 50, 50});
}

}  // namespace

TEST(Drive, StepsDoWhatAPersonWould) {
    TestApp app({.start = open});
    app.tap("Bag/tidy");
    app.tap("整 理");
    // "tidy" is in the lower Bag and "ok" in the upper, so a path has to be tried in every window
    // of that name.
    app.tap("Bag/ok");
    app.tap("上面的字");
    EXPECT_EQ(taps, "tidy tidy ok under ");
    taps.clear();
    app.play("press Bag/tidy 1.5");
    EXPECT_EQ(taps, "tidy ");
    app.play("type Bag/name \"new name\"");
    // The typed text replaces "old" instead of being added to it. The quotes in the step keep the
    // blank inside one argument.
    EXPECT_EQ(dynamic_cast<EditBox*>(Drive::find("Bag/name"))->getString(), "new name");

    app.tap("row[2]");
    // The index in brackets counts from 1 and the tag from 0.
    EXPECT_EQ(Drive::find("row[3]")->getTag(), 2);
    const float before = Drive::find("row[1]")->toScreen().ty;
    app.play("drag Bag/list 0 100");
    EXPECT_NEAR(Drive::find("row[1]")->toScreen().ty, before + 100, 6);

    // what appears later is waited for, as is what lies under something that is about to go
    Screen::root().runAction(action::sequence(action::wait(2), action::call([] {
                                                  put(Screen::root(), "late", {700, 0, 50, 50});
                                              })));
    // The node does not exist yet when this is called; the two seconds have to pass inside the
    // step.
    app.tap("late");
    Node* veil = put(Screen::root(), "veil", {0, 0, 960, 640});
    veil->runAction(action::sequence(action::wait(1), action::removeSelf()));
    taps.clear();
    app.tap("Bag/tidy");
    // The veil listens as well, so a tap sent too early would have logged "veil" here.
    EXPECT_EQ(taps, "tidy ");
}

TEST(Drive, WhatSlidesInIsTappedWhereItRests) {
    TestApp app({.start = open});
    Node* late = put(Screen::root(), "sliding", {900, 300, 40, 40});
    late->runAction(action::moveBy(0.5f, {-400, 0}));
    app.tap("sliding");
    // The node travels from 900 to 500 in half a second, and a tap aimed at where it was first
    // seen would miss.
    EXPECT_EQ(taps, "sliding ");
    Node* fleeing = put(Screen::root(), "fleeing", {500, 100, 40, 40});
    const std::string line = Drive::perform("press fleeing 1", [&] {
        // The driver's finger shows up as number 90. Once something holds it, the node jumps away
        // while the press of one second still lasts.
        if (Touches::holder(90)) fleeing->setPosition({100, 100});
        app.frames();
    });
    EXPECT_NE(line.find("it slid away from under the finger"), line.npos) << line;
    EXPECT_EQ(taps, "sliding ");
}

TEST(Drive, AFailedStepSaysWhy) {
    TestApp app({.start = open});
    put(*put(Screen::root(), "News", {0, 0, 200, 90}, false), "cover", {0, 0, 200, 90});
    // claims everything, whatever its size
    put(Screen::root(), "tip", {900, 600, 20, 20})->setTouch({.began = [](const Touch& t) { return t.at.x > 480; }});
    // "tidy" has its middle at 60, 30, under the cover of 200 × 90 and left of the 480 from which
    // the tip claims touches. "under" has its middle at 600, so there it is the tip that is in the
    // way.
    const std::pair<const char*, const char*> cases[] = {
        {"tap Bag/tidy", "News/cover lies above it"},
        {"tap Bag/under", "tip lies above it"},
        {"tap row[9]", "it lies outside the screen"},
        {"tap away", "it lies outside the screen"},
        {"tap Bag/none", "it is not there; on the screen: Bag with ok, \"确定\", under, \"上面的字\", name \"old\""},
        {"type Bag/wide text", "it takes no text"},
        {"wait Nothing 0.5", "it did not appear; on the screen: "},
        {"gone Bag 0.5", "it is still there"},
        {"key f13", "there is no such key"},
        {"fly Bag", "there is no such step"},
    };
    for (auto& [step, why] : cases) {
        const std::string line = Drive::perform(step, [&] { app.frames(); });
        // Place 0 means that the line begins with this text; more may follow, such as the names on
        // the screen.
        EXPECT_EQ(line.find("step failed: " + std::string(step) + ": " + why), 0u) << line;
    }
    // A picture asked for in vain is remembered and told with the next failed step, even though
    // the step has nothing to do with it.
    Pictures::find("#nobody/painted.png");
    const std::string line = Drive::perform("tap Bag/none", [&] { app.frames(); });
    EXPECT_NE(line.find("no picture #nobody/painted.png"), std::string::npos) << line;
}

TEST(Drive, TheWorldTeachesItsOwnSteps) {
    TestApp app({.start = open});
    // Arguments count from 1. "tile 1 1" becomes 60, 30, the middle of "tidy": 10 + 100 / 2 and 10
    // + 40 / 2.
    Drive::add("tile", [](Drive::Step& s) { return Drive::tapAt(s, {s.number(1) * 60, s.number(2) * 30}); });
    app.play("tile 1 1");
    EXPECT_EQ(taps, "tidy ");
}

TEST(Drive, TheMonkeyDoesTheSameAgainAndLeavesAlone) {
    std::string runs[2];
    for (std::string& run : runs) {
        TestApp app({.start = open});
        app.play("monkey 60 3 Bag/ok");
        run = taps;
    }
    EXPECT_EQ(runs[0], runs[1]);
    // Without this, two runs that hit nothing would also count as equal.
    EXPECT_NE(taps.find("tidy"), taps.npos);
    EXPECT_EQ(taps.find("ok"), taps.npos) << taps;
}

TEST(Drive, AFileOfStepsDecidesTheExitStatus) {
    const std::string file = testing::TempDir() + "some.steps";
    const App::Options options{.headless = true, .pace = 0, .profile = testing::TempDir() + "driven", .drive = file};
    const auto play = [&](const std::string& steps) {
        // The unnamed stream closes at the end of the statement, so the steps are on the disk
        // before the app reads them.
        std::ofstream(file) << steps;
        testing::internal::CaptureStderr();
        const int status = App::run(options, open);
        return std::pair(status, testing::internal::GetCapturedStderr());
    };
    // Windows line ends, a comment, an empty line and a quoted name with a blank all have to pass
    // without a word on stderr.
    EXPECT_EQ(play("# opens nothing\r\n\r\nwait \"Bag/整 理\" 1\r\ntap Bag/ok\r\nsleep 100\r\n"),
              std::pair(0, std::string()));
    EXPECT_EQ(taps, "ok ");
    const auto [status, line] = play("gone Bag 1\ntap Bag/ok\n");
    EXPECT_EQ(status, 1);
    EXPECT_EQ(line.find("step failed: gone Bag 1: it is still there"), 0u) << line;
    EXPECT_EQ(std::count(line.begin(), line.end(), '\n'), 1);
    // The first failed step ends the run: the tap after it did not happen.
    EXPECT_EQ(taps, "");
    // remove() is true only if the file was there, so this both checks the picture and clears it
    // away. It is named after the steps file.
    EXPECT_TRUE(std::filesystem::remove("some-failed.png")) << "what was on the screen";
}
