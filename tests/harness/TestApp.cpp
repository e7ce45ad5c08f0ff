/*
 * Drives the client from inside a test, frame by frame, each a sixtieth of a second long. Building
 * a TestApp gives it an empty profile folder, then screen, clock and random seed, and only then
 * runs the caller's start function and a first frame; the destructor closes the app before it
 * stops the renderer and deletes the folder.
 */
#include "tests/harness/TestApp.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/app/Random.h"
#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/drive/Drive.h"
#include "engine/files/Files.h"

static constexpr float kFrame = 1 / 60.f;

TestApp::TestApp() : TestApp(Options{}) {}
TestApp::TestApp(const Options& o) : profile_(testing::TempDir() + "profile-XXXXXX") {
    if (!mkdtemp(profile_.data())) ADD_FAILURE() << "no folder for the player's files";
    Files::setProfile(profile_);
    Renderer::start({nullptr, o.width, o.height});
    Screen::setPixels(o.width, o.height);
    Clock::setUnixTime(kStart);
    Random::seed(1);
    if (o.start) o.start();
    frames();
}

TestApp::~TestApp() {
    App::close();
    Renderer::stop();
    std::error_code ignored;
    std::filesystem::remove_all(profile_, ignored);
}

void TestApp::frames(int count) {
    while (count-- > 0) App::frame(kFrame);
}
// Rounds up, after forgiving a thousandth of a frame: 0.7 s gives 42 frames, and 0.01 s still
// gives one.
void TestApp::seconds(double length) { frames(int(std::ceil(length / double(kFrame) - 1e-3))); }

void TestApp::play(const std::string& step, Where where) {
    const std::string wrong = Drive::perform(step, [this] { frames(); });
    if (!wrong.empty()) ADD_FAILURE_AT(where.file_name(), int(where.line())) << wrong;
}
void TestApp::type(const std::string& element, const std::string& text, Where where) {
    play("type \"" + element + "\" \"" + text + '"', where);
}

std::string TestApp::tree(const std::string& view) const {
    const Node* from = view.empty() ? &Screen::root() : Drive::find(view);
    return from ? Drive::tree(*from) : std::string();
}
