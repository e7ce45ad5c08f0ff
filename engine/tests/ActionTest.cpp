/*
 * Checks how actions share out time, add up, stop each other and end, on a node under the screen's
 * root. Time passes only when a test moves the clock or lets the app run frames. Callbacks append
 * letters to a log, whose order shows what ran.
 */
#include "engine/node/Action.h"

#include <gtest/gtest.h>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/node/Node.h"
#include "tests/harness/TestApp.h"

using namespace action;

class ActionTest : public testing::Test {
protected:
    TestApp app;
    Node* node = Screen::root().addChild(std::make_unique<Node>(Size{10, 10}));
    std::string log;
    Action say(char c) {
        return call([this, c] { log += c; });
    }
};

TEST_F(ActionTest, NoTimeIsLostBetweenSteps) {
    // ten steps of a tenth end within one second, however the frames fall
    node->runAction(sequence(repeat(10, moveBy(0.1f, {7, 0})), say('e')));
    // 0.99 seconds are not enough for the ten steps; the next 0.011 bring it to 1.001, and the
    // node has gone 10 × 7 points.
    for (int i = 0; i < 3; ++i) Clock::advance(0.33f);
    EXPECT_EQ(log, "");
    Clock::advance(0.011f);
    EXPECT_EQ(log, "e");
    EXPECT_NEAR(node->getPosition().x, 70, 0.01);
}

TEST_F(ActionTest, RelativeMovesAddUpAndAbsoluteOnesStartWhereTheNodeIs) {
    node->runAction(moveBy(1, {100, 0}));
    node->runAction(moveBy(0.5f, {0, 40}));
    Clock::advance(1);
    EXPECT_EQ(node->getPosition(), (Vec2{100, 40}));
    node->runAction(sequence(wait(1), moveTo(1, {0, 0})));
    node->runAction(moveBy(1, {100, 60}));
    // The relative move has ended at x = 200. The absolute one started there after its wait and is
    // halfway to 0, hence 100; the tolerance allows for whole frames.
    app.seconds(1.5);
    EXPECT_NEAR(node->getPosition().x, 100, 4);
}

TEST_F(ActionTest, WhatIsStoppedByItsOwnCallbackGoesNoFurther) {
    constexpr int kTag = 3;
    const auto stop = [this] { return call([this] { node->stopActionsByTag(kTag); }); };
    node->runAction(sequence(say('a'), stop(), say('b')), kTag);
    node->runAction(together(say('c'), stop(), say('d')), kTag);
    node->runAction(forever(sequence(say('e'), stop())), kTag);
    node->runAction(say('o'));
    // The first action stops itself and the two others with its tag before these had a turn. The
    // one without a tag still says 'o'.
    app.frames(3);
    // the first stops all of its kind
    EXPECT_EQ(log, "ao");
    node->runAction(together(say('c'), stop(), say('d')), kTag);
    app.frames(3);
    EXPECT_EQ(log, "aoc");
}

TEST_F(ActionTest, WaitWhileTheNodeIsOffTheScreen) {
    node->runAction(sequence(wait(0.1f), say('x')));
    // Holding the node keeps it and its action alive, but its wait of 0.1 does not run down until
    // it is back under the root.
    Owned<Node> away = node->detach();
    app.seconds(1);
    EXPECT_EQ(log, "");
    Screen::root().addChild(std::move(away));
    app.seconds(0.2);
    EXPECT_EQ(log, "x");
}

TEST_F(ActionTest, AnEndedActionMayTakeOthersWithIt) {
    // it holds the last share of a node that has actions itself
    auto other = std::make_shared<Node>();
    other->runAction(forever(wait(1)));
    // The callback owns the other node, so that node and its running action are destroyed when
    // this action is dropped, in the middle of the work on actions.
    node->runAction(call([other = std::move(other)] {}));
    node->runAction(sequence(wait(0.02f), say('z')));
    app.frames(2);
    EXPECT_EQ(log, "z");
}
