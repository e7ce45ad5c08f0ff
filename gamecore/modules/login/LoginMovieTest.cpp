/*
 * Opens the game as a given phone would and checks which of film and update screen is there. The
 * tests compare the text from shown(), so a film that stays, or an update started twice, gives a
 * different text.
 */
#include "gamecore/modules/login/LoginMovie.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/drive/Drive.h"
#include "engine/files/Files.h"
#include "gamecore/Enter.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "roots.h"
#include "tests/harness/TestApp.h"

namespace {

/// A phone whose game has just been opened.
struct Opened : TestApp {
    explicit Opened(const char* phone)
        : TestApp({.start = [phone] {
              // Earlier roots are dropped first, so only these two are there when the game begins.
              Files::clearRoots();
              Files::addRoot(SOURCE_ROOT);
              Files::addRoot(ASSETS_ROOT);
              Enter::begin({.baseUrl = "http://127.0.0.1:1/", .phone = phone});
          }}) {}
};
/// "a film", "1 update": what is on the screen.
std::string shown() {
    std::string all = Drive::find("LoginMovie") ? "a film" : "";
    // The updates are counted and not just looked for, so a second one would read "2 update".
    int updates = 0;
    for (const auto& child : LayerManager().fullLayer->getChildren()) updates += child->getClassName() == "UpdateView";
    return updates ? all + std::to_string(updates) + " update" : all;
}

}  // namespace

TEST(LoginMovie, EndsOnceHoweverItEnds) {
    const struct {
        const char* how;
        std::function<void(Opened&)> end;
    } cases[] = {{"a touch, and another one",
                  [](Opened& app) {
                      app.tap("LoginMovie");
                      // The film is gone by now, so this touch lands on the update screen and must
                      // not start another.
                      app.tap("UpdateView");
                  }},
                 {"a pause", [](Opened&) { App::paused()(); }},
                 {"its end", [](Opened& app) { app.seconds(30); }}};
    for (const auto& c : cases) {
        Opened app("android");
        app.seconds(2);
        EXPECT_EQ(shown(), "a film") << c.how;
        c.end(app);
        app.frames(2);
        EXPECT_EQ(shown(), "1 update") << c.how;
    }
}

TEST(LoginMovie, IsTheIphonesOwnThere) {
    Opened app("ios");
    // No film of the game's own is left here: start() hands it over and ends in the same call.
    EXPECT_EQ(shown(), "1 update");
    EXPECT_EQ(StandInPhone::here().last("startMovieMp4")->value("skipname"), "跳过");
}

TEST(LoginMovie, LeavesTheGameToWhoeverShowsIt) {
    Opened app("");
    // The film is told to leave the game alone, so when it ends the screen must be just what it
    // was before, with no update added.
    const std::string before = shown();
    LayerManager().fullLayer->addChild(make<LoginMovie>(true))->start();
    app.seconds(1);
    EXPECT_EQ(shown(), "a film");
    app.tap("LoginMovie");
    app.frames();
    EXPECT_EQ(shown(), before);
}
