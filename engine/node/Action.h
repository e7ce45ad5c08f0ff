#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

class Node;

/// What a node does over time: node->runAction(action::sequence(action::fadeTo(0.5f, 0), action::removeSelf())).
class Action {
public:
    struct Step {
        virtual ~Step() = default;
        virtual void start(Node&) {}
        /// Moves on by up to `dt` seconds; returns what is left of them when it is done, else a negative number.
        virtual float advance(Node&, float dt) = 0;
        virtual std::unique_ptr<Step> clone() const = 0;
    };
    explicit Action(std::unique_ptr<Step> s) : step(std::move(s)) {}
    std::unique_ptr<Step> step;
};

enum class Ease { Linear, SineIn, SineOut, BackIn, BackOut, QuadOut };

namespace action {
Action moveTo(float seconds, Vec2 to, Ease = Ease::Linear);
Action moveBy(float seconds, Vec2 by, Ease = Ease::Linear);  // adds to moves already running
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to, Ease = Ease::Linear);
Action scaleTo(float seconds, float scale, Ease = Ease::Linear);
Action scaleTo(float seconds, float x, float y, Ease = Ease::Linear);
Action rotateTo(float seconds, float degrees, Ease = Ease::Linear);
Action rotateBy(float seconds, float degrees, Ease = Ease::Linear);
Action fadeTo(float seconds, int opacity, Ease = Ease::Linear);
inline Action fadeIn(float seconds) { return fadeTo(seconds, 255); }
inline Action fadeOut(float seconds) { return fadeTo(seconds, 0); }
/// fn(node, 0…1) over the time: for what has no action of its own.
Action tween(float seconds, std::function<void(Node&, float)> fn, Ease = Ease::Linear);
Action wait(float seconds);
Action call(std::function<void()> fn);
Action show();
Action hide();
Action removeSelf();

Action sequence(std::vector<std::unique_ptr<Action::Step>> steps);
Action together(std::vector<std::unique_ptr<Action::Step>> steps);
template <class... A>
std::vector<std::unique_ptr<Action::Step>> steps(A&&... actions) {
    std::vector<std::unique_ptr<Action::Step>> list;
    (list.push_back(std::move(actions.step)), ...);
    return list;
}
template <class... A>
Action sequence(Action first, A... more) {
    return sequence(steps(std::move(first), std::move(more)...));
}
template <class... A>
Action together(Action first, A... more) {
    return together(steps(std::move(first), std::move(more)...));
}
Action repeat(int times, Action what);
Action forever(Action what);
}  // namespace action

/// All running actions; nodes without any cost nothing.
class Actions {
public:
    static void run(Node& node, Action action, int tag);
    static void stop(Node& node);
    static void stop(Node& node, int tag);
    static void advance(float dt);
};
