#include "engine/input/Touch.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/input/Held.h"
#include "engine/input/Keys.h"
#include "engine/node/Node.h"
#include "engine/node/Sprite.h"

namespace {

constexpr std::string_view kColon = "：";

/// Without what counts on while one presses: numbers behind colons, clocks, "3/10". Others belong to a name, or are a price.
std::string withoutCounts(const std::string& text) {
    std::string rest;
    for (size_t at = 0; at < text.size();) {
        const size_t end = std::min(text.find_first_not_of("0123456789:/", at), text.size());
        const std::string number = text.substr(at, end - at);
        if (!rest.ends_with(kColon) && number.find_first_of(":/") == number.npos) rest += number;
        if (end < text.size()) rest += text[end];
        at = end + 1;
    }
    return rest;
}

/// What one sees and reads in a node, behind a `title` as "战力："; of the part that is `known` already, that is `seen`. What
/// has a text is known by it, a button also while it is pressed or wears its stamp; grounds tell nothing.
size_t lookOf(const Node& node, const Node* known = nullptr, size_t seen = 0, const std::string& title = {}) {
    if (&node == known) return seen;
    if (const std::string text = node.getText(); !text.empty())
        return std::hash<std::string>()(withoutCounts(title + text));
    const auto* picture = dynamic_cast<const Sprite*>(&node);
    size_t all = picture && !dynamic_cast<const Sprite9*>(&node) ? std::hash<PicturePtr>()(picture->getPicture()) : 0;
    std::string before;
    for (auto& child : node.getChildren()) {
        if (!child->isVisible()) continue;
        all = all * 31 + lookOf(*child, known, seen, before);
        if (before = child->getText(); !before.ends_with(kColon)) before.clear();
    }
    return all;
}

/// Who takes a press. A panel may be drawn anew under the finger: whoever then stands in his place is still the same, if
/// all looks as before.
class Taker {
public:
    explicit Taker(Node& node) : node_(&node), centre_(centreOf(node)) {
        size_t look = ownLookOf(node);
        around_.push_back({&node, look});
        for (Node *below = &node, *n = node.getParent(); n && n->getParent(); below = n, n = n->getParent())
            around_.push_back({n, look = lookOf(*n, below, look)});
    }
    Node* get() const { return node_.get(); }
    bool isNow(const Node& heir) const {
        constexpr float kMoved = 4;
        size_t look = ownLookOf(heir);
        if (look != around_[0].look || (centreOf(heir) - centre_).length() > kMoved) return false;
        const Node *below = &heir, *n = heir.getParent();
        for (size_t i = 1; i < around_.size() && n; ++i, below = n, n = n->getParent()) {
            if (i > 1 && around_[i].node == n) break;  // nothing further out is new
            if ((look = lookOf(*n, below, look)) != around_[i].look) return false;
        }
        return true;
    }

private:
    static Vec2 centreOf(const Node& n) { return n.toScreen()(n.getBox().center()); }
    static size_t ownLookOf(const Node& n) {  // not its picture: that one is pressed now
        return std::hash<std::string>()(n.getClassName() + '\n' + n.getName() + '\n' + n.getText());
    }
    struct Level {
        Ref<Node> node;
        size_t look;
    };
    Ref<Node> node_;
    Vec2 centre_;
    std::vector<Level> around_;  // himself first
};

struct Finger {
    Touch touch;
    std::vector<Taker> claimers;
    std::vector<Ref<Node>> asked;  // all that listened where it came down
    Ref<Node> meant;               // what took presses there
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

/// Whoever took this press and was drawn anew since has it again.
void passOn(int id) {
    const auto isGone = [](const Taker& t) { return !t.get(); };
    if (std::ranges::none_of(fingers()[id].claimers, isGone)) return;
    const Finger before = fingers()[id];
    std::erase_if(fingers()[id].claimers, isGone);
    Touch press = before.touch;
    press.at = press.previous = press.start;
    for (const auto& node : listenersAt(press.start)) {
        const auto isHeir = [&](const Taker& t) { return isGone(t) && t.isNow(*node); };
        if (!node || std::ranges::find(before.asked, node.get(), &Ref<Node>::get) != before.asked.end() ||
            std::ranges::none_of(before.claimers, isHeir))
            continue;
        const Taker heir(*node);
        const bool takes = claims(*node, press);
        if (!fingers().contains(id)) return;
        auto& claimers = fingers()[id].claimers;
        if (takes && node) claimers.insert(claimers.begin(), heir);  // what overhears him stands behind him
    }
}

void tell(Finger& finger, std::function<void(const Touch&)> TouchHandler::*what) {
    const auto claimers = finger.claimers;
    const Touch touch = finger.touch;
    for (auto& c : claimers) {
        if (!c.get() || !c.get()->getTouch()) continue;
        if (const auto fn = c.get()->getTouch()->*what) fn(touch);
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
    finger.asked = asked;
    finger.meant = topAt(at);
    const Touch touch = finger.touch;
    Ref<Node> swallower;
    for (auto& node : asked) {
        if (!node || !node->getTouch() || !node->isShown()) continue;
        if (swallower && !(node->getTouch()->overhears && swallower->isInside(*node))) continue;
        const bool swallows = node->getTouch()->swallow;
        const Taker taker(*node);
        if (!claims(*node, touch)) continue;
        if (!fingers().contains(id)) return;  // a handler ended it
        if (!node) {                          // it removed itself while claiming
            if (swallows) return;
            continue;
        }
        auto& claimers = fingers()[id].claimers;
        if (std::none_of(claimers.begin(), claimers.end(), [&](auto& c) { return c.get() == node.get(); }))
            claimers.push_back(taker);
        if (!swallower && node->getTouch() && node->getTouch()->swallow) swallower = node;
    }
}

void Touches::move(int id, Vec2 at) {
    const auto it = fingers().find(id);
    if (it == fingers().end() || it->second.touch.at == at) return;
    it->second.touch.previous = it->second.touch.at;
    it->second.touch.at = at;
    passOn(id);
    if (fingers().contains(id)) tell(fingers()[id], &TouchHandler::moved);
}

void Touches::up(int id, Vec2 at) {
    if (fingers().contains(id)) passOn(id);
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
    it->second.claimers.emplace_back(claimer);
    tell(others, &TouchHandler::cancelled);
}

Node* Touches::topAt(Vec2 at) {
    return uppermost(Screen::root(), at, [at](Node& n) { return n.getTouch()->swallow && n.isShown() && n.isHit(at); });
}
Node* Touches::holder(int id) {
    const auto it = fingers().find(id);
    if (it == fingers().end()) return nullptr;
    for (auto& c : it->second.claimers)
        if (c.get() && c.get()->isOnScreen()) return c.get();
    return nullptr;
}
static bool isWithin(const Taker& taker, const Node& around) { return taker.get() && taker.get()->isInside(around); }
bool Touches::isHeld(const Node& around) {
    return std::ranges::any_of(fingers(), [&](const auto& finger) {
        return std::ranges::any_of(finger.second.claimers, [&](const Taker& t) { return isWithin(t, around); });
    });
}
void Touches::letGo(const Node& around) {
    std::vector<Finger> ended;
    for (auto& [id, finger] : fingers()) {
        Finger& within = ended.emplace_back(finger);
        std::erase_if(within.claimers, [&](const Taker& t) { return !isWithin(t, around); });
        std::erase_if(finger.claimers, [&](const Taker& t) { return isWithin(t, around); });
    }
    for (Finger& finger : ended) tell(finger, &TouchHandler::cancelled);
}
size_t Touches::lookOf(const Node& node) { return ::lookOf(node); }
