#include "engine/base/Signal.h"

#include <gtest/gtest.h>

#include "engine/base/Singleton.h"

TEST(Signal, WhoIsRemovedBeforeHisTurnIsNotCalledAndNobodyIsSkipped) {
    Signal<int> signal;
    std::string heard;
    Subscription a, b, c, d, late;
    a = signal.connect([&](int) { heard += 'a'; });
    b = signal.connect([&](int n) {
        heard += 'b';
        a.end(), b.end(), c.end();  // his neighbours and himself
        if (n == 1) late = signal.connect([&](int) { heard += 'l'; });
    });
    c = signal.connect([&](int) { heard += 'c'; });
    d = signal.connect([&](int) { heard += 'd'; });
    signal(1);
    signal(2);
    EXPECT_EQ(heard, "abdldl");
}

TEST(Signal, WhatRenewsItselfWhenItIsCalledComesToAnEnd) {
    Signal<> signal;
    int calls = 0;
    Subscription page;
    std::function<void()> renew = [&] {
        ++calls;
        page = signal.connect(std::function(renew));
    };
    renew();
    signal();
    EXPECT_EQ(calls, 3) << "the first page, and the one that came while it was told";
    signal();
    EXPECT_EQ(calls, 5);
}

TEST(Signal, EndsInsideItsOwnCall) {
    auto signal = std::make_unique<Signal<>>();
    int calls = 0;
    signal->connect([&] { ++calls, signal.reset(); }).keep();
    signal->connect([&] { ++calls; }).keep();
    (*signal)();
    EXPECT_EQ(calls, 1);
}

TEST(Signal, AScopeEndsWhatItsListenersHold) {
    // a handler whose going ends another one of the same signal
    Signal<> signal;
    const int before = ListenerList::Slot::living;
    {
        Scope scope;
        auto inner = std::make_shared<Subscription>(signal.connect([] {}));
        signal.connect(scope, [inner = std::move(inner)] {});
        signal();
    }
    EXPECT_TRUE(signal.empty());
    EXPECT_EQ(ListenerList::Slot::living, before);
}

namespace {
std::string ended;
struct Old {
    ~Old() { ended += 'o'; }
    int value = 1;
};
struct Young {
    ~Young() { ended += singleton<Old>().value == 2 ? 'y' : '?'; }  // may still use what is older
};
}  // namespace

TEST(Singleton, EndTogetherTheYoungestFirstAndBeginAnew) {
    singleton<Old>().value = 2;
    singleton<Young>();
    destroySingletons();
    EXPECT_EQ(ended, "yo");
    EXPECT_EQ(singleton<Old>().value, 1);
    destroySingletons();
}
