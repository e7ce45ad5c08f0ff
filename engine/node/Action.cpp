#include "engine/node/Action.h"

#include "engine/base/Singleton.h"
#include "engine/node/Node.h"

using Step = Action::Step;

static float eased(Ease ease, float t) {
    constexpr float kBack = 1.70158f;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::SineIn:
            return 1 - std::cos(t * 1.5707963f);
        case Ease::SineOut:
            return std::sin(t * 1.5707963f);
        case Ease::BackIn:
            return t * t * ((kBack + 1) * t - kBack);
        case Ease::BackOut:
            return (t - 1) * (t - 1) * ((kBack + 1) * (t - 1) + kBack) + 1;
        case Ease::QuadOut:
            return t * (2 - t);
    }
    return t;
}

namespace {

/// `Begin(node)` reads the start state and returns the function that sets the node to a moment 0…1.
using Setter = std::function<void(Node&, float)>;
using Begin = std::function<Setter(Node&)>;

struct Interval : Step {
    Interval(float s, Ease e, Begin b) : seconds(s), ease(e), begin(std::move(b)) {}
    void start(Node& node) override {
        elapsed = 0;
        set = begin(node);
    }
    float advance(Node& node, float dt) override {
        elapsed += dt;
        const bool done = elapsed >= seconds;
        set(node, eased(ease, done ? 1 : elapsed / seconds));
        return done ? elapsed - seconds : -1;
    }
    std::unique_ptr<Step> clone() const override { return std::make_unique<Interval>(seconds, ease, begin); }
    float seconds, elapsed = 0;
    Ease ease;
    Begin begin;
    Setter set;
};

/// False once what runs was stopped or its node removed: by a callback of its own.
bool goesOn();

struct Instant : Step {
    explicit Instant(std::function<void(Node&)> f) : fn(std::move(f)) {}
    float advance(Node& node, float dt) override {
        const auto copy = fn;  // the action may stop itself
        copy(node);
        return dt;
    }
    std::unique_ptr<Step> clone() const override { return std::make_unique<Instant>(fn); }
    std::function<void(Node&)> fn;
};

struct Group : Step {
    explicit Group(std::vector<std::unique_ptr<Step>> s) : steps(std::move(s)) {}
    std::vector<std::unique_ptr<Step>> copies() const {
        std::vector<std::unique_ptr<Step>> list;
        for (auto& s : steps) list.push_back(s->clone());
        return list;
    }
    std::vector<std::unique_ptr<Step>> steps;
};

struct Sequence : Group {
    using Group::Group;
    void start(Node&) override { at = 0, started = false; }
    float advance(Node& node, float dt) override {
        while (at < steps.size()) {
            if (!std::exchange(started, true)) steps[at]->start(node);
            dt = steps[at]->advance(node, dt);
            if (dt < 0 || !goesOn()) return -1;
            ++at;
            started = false;
        }
        return dt;
    }
    std::unique_ptr<Step> clone() const override { return std::make_unique<Sequence>(copies()); }
    size_t at = 0;
    bool started = false;
};

struct Together : Group {
    using Group::Group;
    void start(Node& node) override {
        done.assign(steps.size(), false);
        for (auto& s : steps) s->start(node);
    }
    float advance(Node& node, float dt) override {
        float left = dt;
        bool all = true;
        for (size_t i = 0; i < steps.size(); ++i) {
            if (done[i]) continue;
            const float rest = steps[i]->advance(node, dt);
            if (!goesOn()) return -1;
            if (rest < 0) all = false;
            else done[i] = true, left = std::min(left, rest);
        }
        return all ? left : -1;
    }
    std::unique_ptr<Step> clone() const override { return std::make_unique<Together>(copies()); }
    std::vector<bool> done;
};

struct Repeat : Step {
    Repeat(int n, std::unique_ptr<Step> s) : times(n), what(std::move(s)) {}
    void start(Node& node) override {
        done = 0;
        what->start(node);
    }
    float advance(Node& node, float dt) override {
        for (;;) {
            const float rest = what->advance(node, dt);
            if (rest < 0 || !goesOn()) return -1;
            if (times > 0 && ++done >= times) return rest;
            what->start(node);
            // an endless repetition of something instant goes on next frame
            if (rest >= dt) return -1;
            dt = rest;
        }
    }
    std::unique_ptr<Step> clone() const override { return std::make_unique<Repeat>(times, what->clone()); }
    int times, done = 0;  // times 0: for ever
    std::unique_ptr<Step> what;
};

Action interval(float seconds, Ease ease, Begin begin) {
    return Action(std::make_unique<Interval>(seconds, ease, std::move(begin)));
}
Action instant(std::function<void(Node&)> fn) { return Action(std::make_unique<Instant>(std::move(fn))); }

}  // namespace

namespace action {

Action moveTo(float seconds, Vec2 to, Ease ease) {
    return interval(seconds, ease, [to](Node& n) -> Setter {
        return [from = n.getPosition(), to](Node& node, float t) { node.setPosition(from + (to - from) * t); };
    });
}
Action moveBy(float seconds, Vec2 by, Ease ease) {
    return interval(seconds, ease, [by](Node&) -> Setter {
        return [by, last = 0.f](Node& node, float t) mutable {
            node.setPosition(node.getPosition() + by * (t - last));
            last = t;
        };
    });
}
Action bezierTo(float seconds, Vec2 c1, Vec2 c2, Vec2 to, Ease ease) {
    return interval(seconds, ease, [=](Node& n) -> Setter {
        return [from = n.getPosition(), c1, c2, to](Node& node, float t) {
            const float u = 1 - t;
            node.setPosition(from * (u * u * u) + c1 * (3 * u * u * t) + c2 * (3 * u * t * t) + to * (t * t * t));
        };
    });
}
Action scaleTo(float seconds, float scale, Ease ease) { return scaleTo(seconds, scale, scale, ease); }
Action scaleTo(float seconds, float x, float y, Ease ease) {
    return interval(seconds, ease, [x, y](Node& n) -> Setter {
        return [fx = n.getScaleX(), fy = n.getScaleY(), x, y](Node& node, float t) {
            node.setScale(fx + (x - fx) * t, fy + (y - fy) * t);
        };
    });
}
Action rotateTo(float seconds, float degrees, Ease ease) {
    return interval(seconds, ease, [degrees](Node& n) -> Setter {
        return
            [from = n.getRotation(), degrees](Node& node, float t) { node.setRotation(from + (degrees - from) * t); };
    });
}
Action rotateBy(float seconds, float degrees, Ease ease) {
    return interval(seconds, ease, [degrees](Node& n) -> Setter {
        return [from = n.getRotation(), degrees](Node& node, float t) { node.setRotation(from + degrees * t); };
    });
}
Action fadeTo(float seconds, int opacity, Ease ease) {
    return interval(seconds, ease, [opacity](Node& n) -> Setter {
        return [from = n.getOpacity(), opacity](Node& node, float t) {
            node.setOpacity(int(std::lround(float(from) + float(opacity - from) * t)));
        };
    });
}
Action tween(float seconds, std::function<void(Node&, float)> fn, Ease ease) {
    return interval(seconds, ease, [fn = std::move(fn)](Node&) -> Setter { return fn; });
}
Action wait(float seconds) {
    return interval(seconds, Ease::Linear, [](Node&) -> Setter { return [](Node&, float) {}; });
}
Action call(std::function<void()> fn) {
    return instant([fn = std::move(fn)](Node&) { fn(); });
}
Action show() {
    return instant([](Node& n) { n.setVisible(true); });
}
Action hide() {
    return instant([](Node& n) { n.setVisible(false); });
}
Action removeSelf() {
    return instant([](Node& n) { n.removeSelf(); });
}
Action sequence(std::vector<std::unique_ptr<Step>> list) { return Action(std::make_unique<Sequence>(std::move(list))); }
Action together(std::vector<std::unique_ptr<Step>> list) { return Action(std::make_unique<Together>(std::move(list))); }
Action repeat(int times, Action what) {
    return Action(std::make_unique<Repeat>(std::max(times, 1), std::move(what.step)));
}
Action forever(Action what) { return Action(std::make_unique<Repeat>(0, std::move(what.step))); }

}  // namespace action

// --- running ---

namespace {
struct Running {
    Ref<Node> node;
    std::unique_ptr<Step> step;
    int tag;
    bool started = false;
};
struct All {
    ~All() { std::exchange(list, {}); }  // what an action holds may end others as it goes
    std::vector<std::shared_ptr<Running>> list;
    const Running* now = nullptr;
};
bool goesOn() { return bool(singleton<All>().now->node); }
}  // namespace

void Actions::run(Node& node, Action action, int tag) {
    node.hasActions_ = true;
    singleton<All>().list.push_back(std::make_shared<Running>(Running{Ref<Node>(&node), std::move(action.step), tag}));
}

static void stopWhere(Node& node, bool any, int tag) {
    auto* all = existingSingleton<All>();
    if (!all) return;
    // only marked here: the action itself may be what is running
    for (auto& r : all->list)
        if (r->node == &node && (any || r->tag == tag)) r->node = {};
}
void Actions::stop(Node& node) {
    stopWhere(node, true, 0);
    node.hasActions_ = false;
}
void Actions::stop(Node& node, int tag) { stopWhere(node, false, tag); }

void Actions::advance(float dt) {
    auto& [list, now] = singleton<All>();
    for (size_t i = 0, n = list.size(); i < n; ++i) {  // those begun meanwhile start next frame
        const auto running = list[i];
        Node* node = running->node.get();
        if (!node || !node->isOnScreen()) continue;
        now = running.get();
        if (!std::exchange(running->started, true)) running->step->start(*node);
        if (running->step->advance(*node, dt) >= 0) running->node = {};
    }
    std::vector<std::shared_ptr<Running>> gone;
    std::erase_if(list, [&](auto& r) {
        if (r->node) return false;
        gone.push_back(std::move(r));
        return true;
    });
}
