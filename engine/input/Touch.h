#pragma once
#include <functional>

#include "engine/base/Geometry.h"

class Node;

/// One finger from press to release, in screen points.
struct Touch {
    int id = 0;
    Vec2 start, previous, at;
    double startedAt = 0;  // Clock seconds
    Vec2 moved() const { return at - start; }
};

/// How a node takes touches. Listeners are asked in drawing order, the top one first.
struct TouchHandler {
    /// True claims the touch: `moved` and `ended` (or `cancelled`) follow. Left out: claims what lies in the node's
    /// box.
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    /// Somebody took the touch over (a list began to scroll), or the app lost it.
    std::function<void(const Touch&)> cancelled;
    /// A claimed touch does not reach what lies below.
    bool swallow = true;
    /// Also asked when something inside this node swallowed the touch: scroll areas under their buttons.
    bool overhears = false;
    std::function<void(float turns)> wheel;
};

/// Where presses go. Fed by the window, by driven runs and by tests alike.
namespace Touches {
void down(int id, Vec2 screenPoint);
void move(int id, Vec2 screenPoint);
void up(int id, Vec2 screenPoint);
void cancelAll();
/// Turns of a mouse wheel over a point, up positive; scroll areas listen.
void wheel(Vec2 screenPoint, float turns);
/// From a claimer's `began` or `moved`: the touch is his alone from now on, all others get `cancelled`.
void takeOver(const Touch& touch, Node& claimer);
/// Nobody can mean what has just come up under his finger, or was laid bare there: the second of two quick taps answers
/// no question that the first one opened. Whoever feeds presses of people leaves such a one out.
bool isTooSoon(Vec2 screenPoint);
/// Seconds since the last finger left the screen; none while one is down.
double rest();
/// What takes presses at a point, as far as one can tell without pressing.
Node* topAt(Vec2 screenPoint);
/// Who took a finger's press.
Node* holder(int id);
}  // namespace Touches
