#include "engine/input/Touch.h"

#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "engine/node/Label.h"
#include "engine/node/Node.h"
#include "tests/harness/TestApp.h"

class TouchTest : public testing::Test {
protected:
    TestApp app;
    std::string log;

    Node* add(char name, TouchHandler touch, Node& parent = Screen::root(), int z = 0) {
        const auto note = [this, name](char what) { return [this, name, what](const Touch&) { log += {name, what}; }; };
        touch.moved = note('m'), touch.ended = note('e'), touch.cancelled = note('c');
        Node* node = parent.addChild(std::make_unique<Node>(Size{100, 100}), z);
        node->setTouch(std::move(touch));
        return node;
    }
    std::string press() {
        log.clear();
        Touches::down(0, {50, 50});
        Touches::up(0, {50, 50});
        return log;
    }
};

TEST_F(TouchTest, GoToTheTopmostUnlessHePassesThemOn) {
    Node* low = add('a', {});
    add('b', {}, Screen::root(), -1);
    EXPECT_EQ(press(), "ae");
    Node* tip = add('t', {.swallow = false});  // a guide tip: acts and passes on
    EXPECT_EQ(press(), "teae");
    Node* refuses = add('r', {.began = [](const Touch&) { return false; }});
    EXPECT_EQ(press(), "teae");
    low->setZ(5);
    EXPECT_EQ(press(), "ae");
    low->setOpacity(0);
    EXPECT_EQ(press(), "tebe");
    // what a claimer removes is not asked any more
    refuses->setTouch({.began = [&](const Touch&) {
        tip->removeSelf();
        return false;
    }});
    EXPECT_EQ(press(), "be");
}

TEST_F(TouchTest, NobodyMeansWhatHasJustComeUpUnderHisFinger) {
    const Vec2 same{52, 50};
    add('a', {});
    add('b', {})->setPosition(100, 0);
    press();
    EXPECT_FALSE(Touches::isTooSoon(same)) << "the same thing takes every tap";
    Node* question = add('q', {});
    EXPECT_TRUE(Touches::isTooSoon(same));
    EXPECT_FALSE(Touches::isTooSoon({150, 50})) << "elsewhere nothing has changed";
    app.seconds(0.35);
    EXPECT_FALSE(Touches::isTooSoon(same)) << "he has seen it";
    press();
    question->removeSelf();
    EXPECT_TRUE(Touches::isTooSoon(same)) << "what lay below was not meant";
}

TEST_F(TouchTest, AListTakesTheTouchFromItsButton) {
    Node* list = add('l', {.overhears = true});
    add('b', {}, *list);
    add('x', {.overhears = true}, Screen::root(), -1);  // not around the button
    Touches::down(0, {50, 50});
    Touches::move(0, {50, 60});
    EXPECT_EQ(log, "bmlm");
    const Touch touch{.id = 0};
    Touches::takeOver(touch, *list);
    EXPECT_EQ(log, "bmlmbc");
    Touches::up(0, {50, 60});
    EXPECT_EQ(log, "bmlmbcle");
}

TEST_F(TouchTest, EveryFingerHasItsOwner) {
    add('a', {});
    add('b', {})->setPosition(200, 0);
    Touches::down(1, {50, 50});
    Touches::down(2, {250, 50});
    Touches::move(1, {60, 50});
    Touches::up(2, {250, 50});
    Touches::cancelAll();  // the app lost the screen
    Touches::up(1, {60, 50});
    EXPECT_EQ(log, "ambeac");
}

/// Named as a button, in a row that shows `words`.
TEST_F(TouchTest, APanelDrawnAnewUnderTheFingerKeepsItsPress) {
    Node* list = Screen::root().addChild(std::make_unique<Node>());
    const auto draw = [&](const std::string& words, float y = 0) {
        list->removeAllChildren();
        Node* row = list->addChild(std::make_unique<Node>());
        row->addChild(std::make_unique<Label>(words, TextStyle()));
        add('b', {}, *row)->setPosition(0, y);
    };
    const struct {
        const char *words, *log;
        float y;
    } cases[] = {
        {"one1：9 left", "bmbe", 0}, {"one1：10 left", "bmbe", 0}, {"one2：9 left", "", 0}, {"one1：9 left", "", 30}};
    for (const auto& now : cases) {
        draw("one1：9 left");
        log.clear();
        Touches::down(0, {50, 50});
        draw(now.words, now.y);
        Touches::move(0, {51, 50});
        draw(now.words, now.y);
        Touches::up(0, {51, 50});
        EXPECT_EQ(log, now.log) << now.words << now.y;
    }
}
