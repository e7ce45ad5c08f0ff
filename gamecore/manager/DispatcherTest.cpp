/*
 * Checks the event bus by a shared log: listeners append to `told`, and the tests compare the
 * string, so order, omissions and repeats show at once. The log outlives a test, hence the fixture
 * clears it first.
 */
#include "gamecore/manager/Dispatcher.h"

#include "tests/harness/TestApp.h"

#include <gtest/gtest.h>

namespace {

struct OpenPage : OpenClose {
    int page = 1;
};
constexpr Event<int> kNumber{"TEST_NUMBER"};
constexpr Event<> kBare{"TEST_BARE"};
constexpr Event<OpenPage> kWindow{"TEST_WINDOW"};

std::string told;
void free1(int n) { told += 'f' + std::to_string(n); }

struct Events : testing::Test {
    Events() { told.clear(); }
    TestApp app;
};

/// Somebody who listens as long as he is there.
struct Listener {
    explicit Listener(char name, std::function<void()> also = {}) {
        Dispatcher::addEventListener(scope, kNumber, [name, also] {
            told += name;
            if (also) also();
        });
    }
    Scope scope;
};

TEST_F(Events, ComingAndGoingWhileTheyAreTold) {
    std::optional<Listener> a, b, c, late;
    // Destroys its own Listener, and with it the scope, while the callback still runs.
    a.emplace('a', [&] { a.reset(); });
    b.emplace('b', [&] {
        c.reset();
        if (!late) late.emplace('l');
    });
    c.emplace('c');
    const Listener d('d', [] { throw std::runtime_error("a fault of one listener"); });
    const Listener e('e');
    // a logs and leaves, b removes c and brings l, d throws after logging, e follows and l comes
    // last: "abdel". In the second round a is gone and l exists already, so "bdel".
    Dispatcher::dispatchEvent(kNumber, 1);
    EXPECT_EQ(std::exchange(told, ""), "abdel") << "c went before its turn, nobody else is skipped";
    Dispatcher::dispatchEvent(kNumber, 1);
    EXPECT_EQ(told, "bdel");
}

TEST_F(Events, AFunctionListensOnceEveryViewForItself) {
    Dispatcher::addEventListener(kNumber, free1);
    Dispatcher::addEventListener(kNumber, free1);
    const Listener view('v'), sameClass('v');
    Dispatcher::dispatchEvent(kNumber, 7);
    EXPECT_EQ(std::exchange(told, ""), "f7vv");
    Dispatcher::removeEventListener(kNumber, free1);
    // The second removal finds nothing left to remove and must do no harm.
    Dispatcher::removeEventListener(kNumber, free1);
    Dispatcher::dispatchEvent(kNumber, 8);
    EXPECT_EQ(told, "vv");
}

TEST_F(Events, WindowsOpenByTheNameOfTheirEvent) {
    EXPECT_FALSE(Dispatcher::openByName("TEST_WINDOW")) << "nobody has built it yet";
    Dispatcher::addEventListener(
        kWindow, [](const OpenPage& how) { told += (how.close ? "close" : "page") + std::to_string(how.page); });
    Dispatcher::addEventListener(kBare, [] { told += "bare"; });
    EXPECT_TRUE(Dispatcher::openByName("TEST_WINDOW"));
    // kClose replaces only the OpenClose part of the default OpenPage, so page stays 1.
    EXPECT_TRUE(Dispatcher::openByName("TEST_WINDOW", kClose));
    EXPECT_FALSE(Dispatcher::openByName("TEST_BARE"));
    EXPECT_EQ(told, "page1close1");
}

TEST_F(Events, OneNameHasOnePayload) {
    Dispatcher::addEventListener(kNumber, free1);
    // Same name, other type: add refuses this listener and dispatch refuses its payload, so only
    // free1 hears its 1.
    constexpr Event<std::string> other{"TEST_NUMBER"};
    Dispatcher::addEventListener(other, [](const std::string&) { told += "never"; });
    Dispatcher::dispatchEvent(other, std::string("x"));
    Dispatcher::dispatchEvent(kNumber, 1);
    EXPECT_EQ(told, "f1");
}

}  // namespace
