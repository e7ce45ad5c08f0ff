#pragma once
#include "engine/node/Action.h"
#include "engine/node/Node.h"

/// What a blow does to the figure that it meets: it is pushed aside and comes back. Those of the own fight are felt:
/// the figure stops short and lights up.
struct Blow {
    Vec2 push;
    float held = 0;  // seconds
    Color light;

    template <class Figure>
    void meet(Figure& figure) const {
        constexpr int kTag = 7;
        figure.stopActionsByTag(kTag);
        figure.setPosition(0, 0);
        figure.runAction(action::sequence(action::moveBy(0.05f, push, Ease::QuadOut),
                                          action::moveBy(0.17f, push * -1, Ease::SineIn)),
                         kTag);
        if (held <= 0) return;
        figure.hold(held);
        figure.flash(light);
    }
};
