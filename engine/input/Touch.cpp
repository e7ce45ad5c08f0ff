#include "engine/input/Touch.h"

#include <map>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/input/Keys.h"
#include "engine/node/Node.h"

namespace {

struct Finger {
    Touch touch;
    std::vector<Ref<Node>> claimers;
    Ref<Node> meant;  // what took presses where it came down
};
std::map<int, Finger>& fingers() { return singleton<std::map<int, Finger>>(); }

/// The last one, if it was a tap.
struct Last {
    Vec2 at;
    double endedAt = -1e9;
    Ref<Node> meant;
};
/// When the last finger left, whatever it did.
struct Left {
    double at = -1e9;
};

/// The top one of all that listen at a point for which `use` is true, or nothing.
template <class Use>
Node* uppermost(const Node& node, Vec2 at, const Use& use) {
    if (!node.isVisible() || !node.passesTouch(at)) return nullptr;
    const std::vector<Node*> order = node.getDrawingOrder();
    size_t i = order.size();
    for (; i > 0 && order[i - 1]->getZ() >= 0; --i)
        if (Node* found = uppermost(*order[i - 1], at, use)) return found;
    if (Node* self = const_cast<Node*>(&node); node.getTouch() && use(*self)) return self;
    for (; i > 0; --i)
        if (Node* found = uppermost(*order[i - 1], at, use)) return found;
    return nullptr;
}
/// Everything that listens there, the top one first.
std::vector<Ref<Node>> listenersAt(Vec2 at) {
    std::vector<Ref<Node>> all;
    uppermost(Screen::root(), at, [&](Node& node) { return all.emplace_back(&node), false; });
    return all;
}

bool claims(Node& node, const Touch& touch) {
    const auto began = node.getTouch()->began;  // a copy: the handler may replace itself
    return began ? began(touch) : node.isHit(touch.at);
}

void tell(Finger& finger, std::function<void(const Touch&)> TouchHandler::*what) {
    const auto claimers = finger.claimers;
    const Touch touch = finger.touch;
    for (auto& c : claimers) {
        if (!c || !c->getTouch()) continue;
        if (const auto fn = c->getTouch()->*what) fn(touch);
    }
}

}  // namespace

double Touches::rest() { return fingers().empty() ? Clock::seconds() - singleton<Left>().at : 0; }

bool Touches::isTooSoon(Vec2 at) {
    constexpr double kReaction = 0.3;
    constexpr float kAside = 40;
    const Last& last = singleton<Last>();
    return Clock::seconds() - last.endedAt < kReaction && (at - last.at).length() < kAside &&
           topAt(last.at) != last.meant;
}

void Touches::down(int id, Vec2 at) {
    if (fingers().contains(id)) up(id, at);
    TextInput::pressed(at);
    const std::vector<Ref<Node>> asked = listenersAt(at);
    Finger& finger = fingers()[id];
    finger.touch = {id, at, at, at, Clock::seconds()};
    finger.meant = topAt(at);
    const Touch touch = finger.touch;
    Ref<Node> swallower;
    for (auto& node : asked) {
        if (!node || !node->getTouch() || !node->isShown()) continue;
        if (swallower && !(node->getTouch()->overhears && swallower->isInside(*node))) continue;
        const bool swallows = node->getTouch()->swallow;
        if (!claims(*node, touch)) continue;
        if (!fingers().contains(id)) return;  // a handler ended it
        if (!node) {                          // it removed itself while claiming
            if (swallows) return;
            continue;
        }
        auto& claimers = fingers()[id].claimers;
        if (std::none_of(claimers.begin(), claimers.end(), [&](auto& c) { return c == node.get(); }))
            claimers.push_back(node);
        if (!swallower && node->getTouch() && node->getTouch()->swallow) swallower = node;
    }
}

void Touches::move(int id, Vec2 at) {
    const auto it = fingers().find(id);
    if (it == fingers().end() || it->second.touch.at == at) return;
    it->second.touch.previous = it->second.touch.at;
    it->second.touch.at = at;
    tell(it->second, &TouchHandler::moved);
}

void Touches::up(int id, Vec2 at) {
    const auto it = fingers().find(id);
    if (it == fingers().end()) return;
    Finger finger = std::move(it->second);
    fingers().erase(it);
    singleton<Left>().at = Clock::seconds();
    finger.touch.previous = finger.touch.at;
    finger.touch.at = at;
    constexpr float kTrembles = 20;
    if (finger.touch.moved().length() > kTrembles) singleton<Last>() = {};
    else singleton<Last>() = {finger.touch.start, Clock::seconds(), finger.meant};
    tell(finger, &TouchHandler::ended);
}

void Touches::cancelAll() {
    auto all = std::exchange(fingers(), {});
    for (auto& [id, finger] : all) tell(finger, &TouchHandler::cancelled);
}

void Touches::wheel(Vec2 at, float turns) {
    for (auto& n : listenersAt(at))
        if (n && n->getTouch() && n->getTouch()->wheel && n->isHit(at)) {
            const auto fn = n->getTouch()->wheel;
            return fn(turns);
        }
}

void Touches::takeOver(const Touch& touch, Node& claimer) {
    const auto it = fingers().find(touch.id);
    if (it == fingers().end()) return;
    Finger others;
    others.touch = it->second.touch;
    std::swap(others.claimers, it->second.claimers);
    std::erase_if(others.claimers, [&](auto& c) { return c.get() == &claimer; });
    it->second.claimers.emplace_back(&claimer);
    tell(others, &TouchHandler::cancelled);
}

Node* Touches::topAt(Vec2 at) {
    return uppermost(Screen::root(), at, [at](Node& n) { return n.getTouch()->swallow && n.isShown() && n.isHit(at); });
}
Node* Touches::holder(int id) {
    const auto it = fingers().find(id);
    if (it == fingers().end()) return nullptr;
    for (auto& c : it->second.claimers)
        if (c && c->isOnScreen()) return c.get();
    return nullptr;
}
