#include "engine/node/ScrollArea.h"

#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "tests/harness/TestApp.h"

class ScrollAreaTest : public testing::Test {
protected:
    TestApp app;
    ScrollArea* area = nullptr;
    Node* content = nullptr;
    int rests = 0;

    void show(Size size, ScrollArea::Direction direction = ScrollArea::Direction::Vertical) {
        if (area) area->removeSelf();
        area = Screen::root().addChild(std::make_unique<ScrollArea>(Size{200, 300}, direction));
        content = area->setContent(std::make_unique<Node>(size));
        area->onRest = [this] { ++rests; };
    }
    float y() const { return area->getContentOffset().y; }
    /// One step a frame, as a finger moves.
    void swipe(Vec2 by, int frames, bool letGo = true) {
        Touches::down(0, {100, 150});
        for (int i = 1; i <= frames; ++i) {
            Touches::move(0, Vec2{100, 150} + by * (float(i) / float(frames)));
            app.frames();
        }
        if (letGo) Touches::up(0, Vec2{100, 150} + by);
    }
};

TEST_F(ScrollAreaTest, OffsetsReachFromTopToBottom) {
    show({200, 1000});
    EXPECT_EQ(y(), -700);
    area->scrollToBottom();
    EXPECT_EQ(y(), 0);
    EXPECT_TRUE(area->isAtEnd());
    area->setContentOffset({0, -5000});
    EXPECT_EQ(y(), -700);
    area->scrollTo({0, 5000});
    app.seconds(0.5);
    EXPECT_EQ(y(), 0);
    show({200, 100});  // hangs at the top
    EXPECT_EQ(y(), 200);
    show({900, 300}, ScrollArea::Direction::Horizontal);
    area->scrollToRight();
    EXPECT_EQ(area->getContentOffset(), (Vec2{-700, 0}));
}

TEST_F(ScrollAreaTest, FollowsTheFingerFliesOnAndComesToRest) {
    show({200, 3000});
    swipe({0, 60}, 6);
    const float released = y();
    EXPECT_NEAR(released, -2700 + 60, 12);  // less the way that told a tap from a drag
    app.seconds(3);
    EXPECT_GT(y(), released + 100) << "a throw flies on";
    EXPECT_EQ(rests, 1);

    const float start = y();
    swipe({0, 60}, 6, false);
    app.frames(10);
    Touches::up(0, {100, 210});
    app.seconds(1);
    EXPECT_NEAR(y(), start + 60, 12) << "a finger that rests throws nothing";

    area->scrollToBottom();
    swipe({0, 90}, 30, false);
    EXPECT_GT(y(), 10) << "beyond the end it gives way";
    EXPECT_LT(y(), 40);
    Touches::up(0, {100, 240});
    app.seconds(2);
    EXPECT_EQ(y(), 0);
}

TEST_F(ScrollAreaTest, ButtonsKeepTheirTapsAndLoseDrags) {
    show({200, 3000});
    std::string log;
    content->setTouch({.ended = [&](const Touch&) { log += 't'; }, .cancelled = [&](const Touch&) { log += 'c'; }});
    swipe({5, 5}, 2);
    app.seconds(1);
    EXPECT_EQ(log, "t");
    swipe({0, 80}, 4);
    EXPECT_EQ(log, "tc");
    app.frames(2);
    swipe({0, 0}, 1);  // catches the flying list
    EXPECT_EQ(log, "tcc");
    const float caught = y();
    app.seconds(1);
    EXPECT_EQ(y(), caught);
}

TEST_F(ScrollAreaTest, KeepsWhatIsOnShowWhileTheContentGrows) {
    show({200, 1000});
    area->setContentOffset({0, -400});  // 300 below the top
    const auto fromTop = [&] { return y() + content->getContentSize().height - 300; };
    content->setContentSize({200, 1500});
    area->contentChanged();
    EXPECT_EQ(fromTop(), 300);
    swipe({0, 50}, 10, false);
    const float held = fromTop();
    content->setContentSize({200, 2000});
    area->contentChanged();
    Touches::move(0, {100, 201});
    EXPECT_NEAR(fromTop(), held + 1, 0.01) << "the finger goes on with what it holds";
}

TEST_F(ScrollAreaTest, NothingSlipsAwayUnderAFinger) {
    show({200, 1000});
    area->scrollToBottom();
    Touches::down(0, {100, 150});
    for (int line = 1; line <= 2; ++line) {  // whoever was at the end follows, but not now
        EXPECT_TRUE(area->isAtEnd());
        content->setContentSize({200, 1000.f + 60 * float(line)});
        area->contentChanged();
        area->scrollToBottom();
        app.frames();
        EXPECT_EQ(y(), -60 * line);
    }
    Touches::up(0, {100, 150});
    app.seconds(0.2);
    EXPECT_EQ(y(), 0);
    app.seconds(1);
    EXPECT_EQ(y(), 0) << "and is not thrown either";
}

TEST_F(ScrollAreaTest, TheWheelTurnsIt) {
    show({200, 1000});
    Touches::wheel({100, 100}, -1);
    Touches::wheel({100, 100}, -1);
    app.seconds(0.5);
    EXPECT_EQ(y(), -700 + 120);
    Touches::wheel({500, 100}, -1);
    Touches::wheel({100, 100}, 9);
    app.seconds(0.5);
    EXPECT_EQ(y(), -700);
}

TEST_F(ScrollAreaTest, PagesComeToRestWhole) {
    show({1000, 300}, ScrollArea::Direction::Horizontal);
    area->setPageStep({200, 0});
    for (const auto& [by, frames, page] : {std::tuple{-70.f, 30, 0}, {-130.f, 30, 1}, {-70.f, 4, 2}, {130.f, 30, 1}}) {
        swipe({by, 0}, frames);
        app.seconds(1);
        EXPECT_EQ(area->getContentOffset().x, float(-200 * page)) << by;
    }
}
