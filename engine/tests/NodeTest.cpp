/*
 * Checks that nodes survive what their own callbacks do to the tree, and that touches find them
 * under any transform. A removed node is dead to Ref, touches and timers at once, but its memory
 * stays until the frames go on, so code running inside it can finish; detach() instead hands the
 * node to the caller. Most tests remove something in the middle of a callback, run frames and then
 * look at what is left.
 */
#include "engine/node/Node.h"

#include <gtest/gtest.h>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "tests/harness/TestApp.h"

namespace {

Node* put(const std::string& name, Size size, Vec2 at, Node& parent = Screen::root()) {
    Node* node = parent.addChild(std::make_unique<Node>(size), at);
    node->setName(name);
    return node;
}
// Down and up come without a frame between them, so nothing is buried during a press.
void press(Vec2 at) {
    Touches::down(0, at);
    Touches::up(0, at);
}

/// Tells when it joins and leaves the screen, and does something then.
struct Member : Node {
    Member(char n, std::string& l) : name(n), log(l) {}
    void onEnter() override {
        log += name;
        if (entering) entering();
    }
    void onExit() override {
        log += char(std::toupper(name));
        if (leaving) leaving();
    }
    char name;
    std::string& log;
    std::function<void()> entering, leaving;
};

}  // namespace

TEST(Node, AWindowClosesReplacesAndReopensItselfInsideItsClick) {
    TestApp app;
    int opened = 0;
    Ref<> window;
    std::function<void()> open = [&] {
        if (window) window->removeSelf();
        window = put("window" + std::to_string(++opened), {200, 200}, {100, 100});
        Node* button = put("button", {50, 50}, {10, 10}, *window);
        // Handler and frame outlive this call, so the old reference and the button are captured by
        // value; "window" itself is shared and soon points to the next one.
        const Ref<> old = window;
        button->setTouch({.began =
                              [&, old, button](const Touch&) {
                                  // Removes the window this very button stands in and puts a new
                                  // one in the same place.
                                  open();
                                  // the old window is dead to everybody else, yet its own code may go on with it
                                  EXPECT_FALSE(old);
                                  button->setName("late");
                                  // Takes the button out of its dead parent, and the handler still
                                  // has to return normally.
                                  button->getParent()->removeAllChildren();
                                  return true;
                              },
                          .ended = [](const Touch&) { ADD_FAILURE() << "a dead button was told"; }});
    };
    open();
    for (int i = 0; i < 3; ++i) {
        // The button covers 110 to 160 both ways, so each press hits the newest window.
        press({115, 115});
        press({115, 115});  // in the same frame, on what has come meanwhile
        app.frames();
    }
    // One opened by hand and two in each of three rounds: 1 + 3 × 2.
    EXPECT_EQ(opened, 7);
    EXPECT_EQ(window->getName(), "window7");
    EXPECT_EQ(Screen::root().getChildren().size(), 1u);
}

TEST(Node, GoesDuringItsOwnActionTouchAndTimer) {
    TestApp app;
    // Sets up one way to go, then offers a touch and three frames, so that whichever trigger was
    // chosen fires. The same frames bury the node.
    const auto gone = [&](const char* how, auto start) {
        Node* node = put(how, {50, 50}, {0, 0});
        const Ref<> ref(node);
        start(node);
        press({10, 10});
        app.frames(3);
        EXPECT_FALSE(ref) << how;
    };
    gone("action", [](Node* n) {
        // When the node goes, one move is still running beside the sequence and another is waiting
        // behind the call; neither may touch it afterwards.
        n->runAction(
            action::together(action::moveBy(1, {5, 0}),
                             action::sequence(action::call([n] { n->removeSelf(); }), action::moveBy(1, {5, 0}))));
    });
    gone("touch", [](Node* n) { n->setTouch({.ended = [n](const Touch&) { n->removeSelf(); }}); });
    // The owner returned by detach() is dropped at once, so the node is destroyed inside its own
    // handler without waiting for a burial.
    gone("touch, destroyed at once", [](Node* n) { n->setTouch({.ended = [n](const Touch&) { n->detach(); }}); });
    gone("timer", [](Node* n) { Clock::frames().connect(n->scope, [n](float) { n->removeSelf(); }); });
    gone("before the drawing", [](Node* n) { Clock::beforeDraw([n] { n->removeSelf(); }); });
}

TEST(Node, EveryChildHearsOfTheScreenWhateverItsNeighboursDo) {
    TestApp app;
    std::string log;
    auto group = std::make_unique<Node>();
    // The group is not on the screen yet, so the members enter only when it is added.
    const auto member = [&](char name) { return group->addChild(std::make_unique<Member>(name, log)); };
    Member *a = member('a'), *b = member('b'), *c = member('c');
    member('d');
    a->entering = [&] { a->removeSelf(); };
    b->entering = [&] { c->setZ(5); };
    Node* shown = Screen::root().addChild(std::move(group));
    // a enters and removes itself, which logs A. Then b enters and moves c behind d, so d comes
    // before c, and still each enters exactly once.
    EXPECT_EQ(log, "aAbdc");
    log.clear();
    b->leaving = [&] { b->removeSelf(); };
    // The owner keeps the group alive for the last check. b removes itself while leaving and must
    // not be told a second time.
    const Owned<Node> hidden = shown->detach();
    EXPECT_EQ(log, "BDC");
    for (auto& child : hidden->getChildren()) EXPECT_FALSE(child->isOnScreen());
}

TEST(Node, WhatIsSavedFromAClosedWindowLivesOn) {
    TestApp app;
    Node* window = put("window", {100, 100}, {0, 0});
    Node* list = put("list", {50, 50}, {0, 0}, *window);
    const Ref<> before(list);
    window->removeSelf();
    // The child counts as dead together with its window, though its memory is still there to be
    // saved.
    EXPECT_FALSE(before);
    int taps = 0;
    list->setTouch({.ended = [&](const Touch&) { ++taps; }});
    // Has to happen before the next frames, which bury the window with all it still holds.
    Screen::root().addChild(list->detach());
    app.frames();
    press({10, 10});
    EXPECT_EQ(taps, 1);
}

TEST(Node, ScopeEndsWithTheScreenOrTheNode) {
    TestApp app;
    int calls = 0;
    const auto listening = [&](Owned<Node> node) {
        Clock::frames().connect(node->scope, [&](float) { ++calls; });
        return node;
    };
    Screen::root().addChild(listening(std::make_unique<Node>()))->removeSelf();
    // never shown, and its window gone: nothing of it is heard any more
    Node neverShown;
    // The parent was never on the screen, so no leaving takes place; removal alone has to end the
    // scope.
    neverShown.addChild(listening(std::make_unique<Node>()))->removeSelf();
    app.frames();
    EXPECT_EQ(calls, 0);
}

TEST(Node, TouchesFindNodesOnStretchedTurnedAndClippedLayers) {
    TestApp app({.width = 1280, .height = 720});
    Node* layer = put("layer", {960, 640}, {0, 0});
    layer->setScale(1280 / 960.f, 720 / 640.f);
    Node* turned = put("turned", {100, 20}, {300, 300}, *layer);
    // The strip of 100 × 20 now covers 300 to 320 across and 200 to 300 upwards. Thus 310, 210
    // hits, while 310, 310 would hit only without the turn.
    turned->setRotation(90);  // clockwise: it hangs down from its corner
    ClipNode* clip = layer->addChild(std::make_unique<ClipNode>(Size{100, 100}), {600, 300});
    // Would reach from 600 to 900, but the clip ends at 700: 750, 320 is cut off. 650, 360 is
    // inside the clip but above the node's 50.
    Node* inside = put("inside", {300, 50}, {0, 0}, *clip);
    std::string hit;
    for (Node* node : {turned, inside}) node->setTouch({.ended = [&, node](const Touch&) { hit = node->getName(); }});
    const struct {
        Vec2 design;
        const char* hit;
    } cases[] = {{{310, 210}, "turned"}, {{310, 310}, ""}, {{390, 290}, ""},
                 {{650, 320}, "inside"}, {{750, 320}, ""}, {{650, 360}, ""}};
    for (auto& c : cases) {
        hit.clear();
        // Touches come in screen points, so the design point is stretched like the layer: 650, 320
        // becomes about 866.7, 360.
        press({c.design.x * 1280 / 960, c.design.y * 720 / 640});
        EXPECT_EQ(hit, c.hit) << c.design.x << ", " << c.design.y;
    }
}
