#pragma once
#include "engine/node/Action.h"
#include "engine/node/Node.h"

/// What a blow does to the figure that it meets: it staggers back and finds its feet again. Those of the own fight are
/// felt: the figure stops short and lights up.
struct Blow {
    Vec2 push;
    float held = 0;  // seconds
    Color light;

    template <class Figure>
    void meet(Figure& figure) const {
        constexpr int kTag = 7;
        constexpr float kReels = 0.12f;     // seconds: long enough to be seen
        const float tilt = push.x * 0.55f;  // degrees
        figure.stopActionsByTag(kTag);
        figure.setPosition(0, 0);
        figure.setRotation(0);
        figure.runAction(
            action::sequence(
                action::together(action::moveBy(0.04f, push, Ease::QuadOut), action::rotateTo(0.04f, tilt)),
                action::wait(kReels),
                action::together(action::moveBy(0.2f, push * -1, Ease::SineIn), action::rotateTo(0.2f, 0))),
            kTag);
        if (held <= 0) return;
        figure.hold(held);
        figure.flash(light);
    }
};
