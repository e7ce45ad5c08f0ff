#include "gamecore/common/tell/NotifyOnScreen.h"

#include <deque>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/common/tell/OverWindow.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr float kRiseSpeed = 100, kUsualDelay = 1.3f, kInAFight = 0.9f, kStart = 200, kLower = 260, kUpper = 320,
                kOverTalk = 100, kOverLoot = 475;
constexpr float kEnd = 60;  // of the strip, where it fades
constexpr int kMotion = 1, kRest = 2;

struct Notice {
    Ref<> node;
    float delay;
    bool moving = true, mapDescription = false, counts = false;
    std::string words{};
    double since = Clock::seconds();
};
struct Later {
    std::string words;
    NotifyOnScreen::Options how;
    Ref<> parent;
};
struct State {
    std::vector<Notice> notices;  // oldest first
    std::vector<Ref<>> lines;
    std::deque<Later> later;
    int next = 0;  // time-out

    void drop(Ref<> node) {
        std::erase_if(notices, [&](auto& n) { return !n.node || n.node == node.get(); });
        if (node) node->removeSelf();
    }
};
State& state() { return singleton<State>(); }

/// Just now one wants to see what has fallen.
bool liesLoot() {
    constexpr float kNear = 330;
    const Element* me = ElementsManager::getMyPlayer();
    bool lies = false;
    if (me)
        ElementsManager::eachElement([&](Element& e) {
            lies |= e.eletype == ElementsManager::TYPE_DROP && (e.getPosition() - me->getPosition()).length() < kNear;
        });
    return lies;
}

/// Where no boss has his face: as wanted, else at his feet or above him.
float besideFaces(float wanted) {
    constexpr float kWide = 400, kHigh = 110, kAtFeet = 170;
    const auto hidesFace = [&](float row) {
        const Rect strips{VisibleRect::center().x - kWide / 2, row - 25, kWide, kHigh};
        bool hides = false;
        ElementsManager::eachElement([&](const Element& e) {
            const auto* monster = dynamic_cast<const Monster*>(&e);
            if (!monster || monster->isDying() || !monster->isBoss()) return;
            const float high = monster->getHeight();
            hides |= monster->toScreen().box({-0.3f * high, 0.5f * high, 0.6f * high, 0.5f * high}).intersects(strips);
        });
        return hides;
    };
    for (const float row : {wanted, kAtFeet, kOverLoot})
        if (!hidesFace(row)) return row;
    return wanted;
}

/// Heights are the screen's; the parent may be a scaled layer.
Vec2 place(const Node& parent, float height) {
    constexpr float kCloser = 0.6f, kBelowLogo = 0.595f, kRows = 0.75f;
    if (PanelManager::getTitleRow()) height = OverWindow::noticeRow() - std::abs(height - kLower) * kCloser;
    else if (TalkLayer::isOpen()) height += kOverTalk;  // his words and what he gives stay free
    else if (liesLoot()) height = besideFaces(kOverLoot) + (height - kLower) * kRows;
    else if (NewsLane::isOpen()) {  // off the hero: the older one makes room downwards, unless a card lies there
        const bool rises = height > kLower && NewsLane::hasCard();
        height = besideFaces(NewsLane::noticeRow()) + (rises ? 1 : -1) * std::abs(height - kLower) * kRows;
    } else if (&parent == LayerManager().fullLayer)  // before the game; the lower half belongs to its fields
        height = VisibleRect::getVisibleRect().height * kBelowLogo + (height - kLower) * kCloser;
    else if (const float row = besideFaces(kLower); row != kLower) height = row + (height - kLower) * kRows;
    return parent.fromScreen({VisibleRect::center().x, height});
}

void restThenGo(Notice& notice) {
    notice.moving = false;
    const Ref<> node = notice.node;
    node->runAction(action::sequence(action::wait(notice.delay), action::call([node] { state().drop(node); })), kRest);
}

void rise(Notice& notice, float slot) {
    const Ref<> node = notice.node;
    const auto height = [&](Vec2 at) { return node->getParent()->toScreen()(at).y; };
    const Vec2 goal = place(*node->getParent(), slot);
    const float seconds = std::max(height(goal) - height(node->getPosition()), 0.f) / kRiseSpeed;
    notice.delay = std::max(notice.delay - seconds, 0.1f);
    notice.moving = true;
    node->stopAllActions();
    node->runAction(action::sequence(action::moveTo(seconds, goal, Ease::BackOut), action::call([node] {
                                         for (auto& n : state().notices)
                                             if (n.node == node.get()) return restThenGo(n);
                                     })),
                    kMotion);
}

/// A window has one row for them.
size_t most() { return PanelManager::getTitleRow() ? 1 : 2; }

void makeRoom(bool clearOthers) {
    auto& notices = state().notices;
    std::erase_if(notices, [](auto& n) { return !n.node; });
    if (clearOthers)
        while (!notices.empty()) state().drop(notices.front().node);
    if (notices.empty()) return;
    const bool jumps = notices.size() > 1;
    while (notices.size() >= most()) {
        state().drop(notices.front().node);
        if (notices.empty()) return;
    }
    Notice& other = notices.front();
    const Vec2 upper = place(*other.node->getParent(), kUpper);
    if (jumps) {
        other.node->stopActionsByTag(kMotion);
        other.node->setPosition(upper);
        if (other.moving) restThenGo(other);
    } else if (other.moving) {
        rise(other, kUpper);
    } else {
        other.node->runAction(action::moveTo((kUpper - kLower) / (3 * kRiseSpeed), upper), kMotion);
    }
}

/// It has begun, but the loading screen still stands before it.
bool isGameCovered(const Node& parent) {
    const Node* cover = LayerManager().fullLayer;
    return GameGlobal().loaded && &parent != cover && cover->getChildByName("LoadingView");
}

/// Nobody reads what the next but one pushes away at once. True: it waits, or stands there already.
bool waits(const std::string& words, const NotifyOnScreen::Options& how, Node& parent) {
    constexpr double kRead = 0.8;  // seconds
    constexpr size_t kMost = 4;
    auto& [notices, lines, later, next] = state();
    std::erase_if(notices, [](auto& n) { return !n.node; });
    const bool covered = isGameCovered(parent);
    if (!covered && (how.clearOthers || how.counts || notices.size() < most())) return false;
    const double left = covered ? 0.1 : notices.front().since + kRead - Clock::seconds();
    if (left <= 0) return false;
    if ((!notices.empty() && notices.back().words == words) || (!later.empty() && later.back().words == words))
        return true;
    if (later.size() == kMost) later.pop_front();
    later.push_back({words, how, &parent});
    TimerManager::clearTimeOut(next);
    next = TimerManager::addTimeOut(
        [](float) {
            for (const Later& l : std::exchange(state().later, {})) {
                if (!l.parent) continue;
                NotifyOnScreen::Options how = l.how;
                how.parent = l.parent.get();
                NotifyOnScreen::add(l.words, how);
            }
        },
        float(left));
    return true;
}

/// "快速充值" is offered only where one can recharge.
std::string withoutDeadEnds(std::string markup) {
    constexpr std::string_view kStart = "<a href='", kEnd = "</a>";
    for (size_t at = 0; (at = markup.find(kStart, at)) != markup.npos;) {
        const size_t href = at + kStart.size(), end = markup.find(kEnd, at);
        if (end == markup.npos) break;
        if (Links::leads(std::string_view(markup).substr(href, markup.find('\'', href) - href), true)) at = end;
        else markup.erase(at, end + kEnd.size() - at);
    }
    return markup;
}

}  // namespace

void NotifyOnScreen::add(const std::string& markup) { add(markup, {}); }

void NotifyOnScreen::add(const std::string& words, const Options& o) {
    Node* parent = o.parent ? o.parent : LayerManager().alertLayer;
    const std::string markup = withoutDeadEnds(words);
    if (!parent || markup.empty() || waits(words, o, *parent)) return;
    HtmlLabel::Options look{.fontSize = 24, .color = Color::hex(0x98feff), .stroke = 1, .centered = true};
    const auto write = [&] {
        return make<HtmlLabel>(markup, look, [](const std::string& href, Vec2) { Links::follow(href); });
    };
    auto label = write();
    // what a server says may be longer than the screen
    if (const float room = VisibleRect::getVisibleRect().width - 2 * kEnd; label->getContentSize().width > room)
        look.width = room, label = write();
    const Size text = label->getContentSize();
    const bool given = o.width > 0;
    auto strip = ui::new9Spr(o.background.empty() ? "other/tishitiaoBJ.png" : o.background,
                             given ? Size{o.width, o.height} : Size{});
    // a long text gets a longer strip
    const Size size = strip->getContentSize();
    const float least = ElementsManager::isBesieged() ? 0 : size.width;  // in a fight it hides as little as it can
    if (!given)
        strip->setContentSize({std::max(least, text.width + 2 * kEnd), std::max(size.height, text.height + 12)});
    strip->setName("notice");
    strip->addChild(std::move(label), {strip->getContentSize().width / 2, strip->getContentSize().height / 2});

    float from = kStart;
    if (o.counts)
        for (const Notice& n : std::vector(state().notices))
            if (n.counts) state().drop(n.node), from = kLower;
    makeRoom(o.clearOthers);
    if (parent == LayerManager().fullLayer)  // which stretches both ways on its own: letters keep their shape
        strip->setScale(1 / parent->getScaleX(), 1 / parent->getScaleY());
    Node* node = parent->addChild(std::move(strip), place(*parent, from), 20000);
    PlateCrowd::keepOff(*node);
    state().notices.push_back({node,
                               o.delay > 0                     ? o.delay
                               : ElementsManager::isBesieged() ? kInAFight
                                                               : kUsualDelay,
                               true, o.clearOthers, o.counts, words});
    rise(state().notices.back(), kLower);
}

void NotifyOnScreen::makeWay() {
    float slot = kUpper;
    for (Notice& n : state().notices) {
        if (!n.node) continue;
        if (&n == &state().notices.back()) slot = kLower;
        n.node->stopActionsByTag(kMotion);
        n.node->setPosition(place(*n.node->getParent(), slot));
        if (n.moving) restThenGo(n);
    }
}

void NotifyOnScreen::clearMapDes() {
    const auto notices = state().notices;
    for (auto& n : notices)
        if (n.mapDescription) state().drop(n.node);
}

void NotifyOnScreen::showInfo(const std::string& text) {
    if (text.empty() || text == "undefined" || !LayerManager().topLayer) return;
    auto& lines = state().lines;
    std::erase_if(lines, [](auto& l) { return !l; });
    while (lines.size() > 4) {
        lines.front()->removeSelf();
        lines.erase(lines.begin());
    }
    for (auto& line : lines) line->runAction(action::moveBy(2, {0, 30}, Ease::BackOut));
    Owned<Node> label = text[0] == '<' ? Owned<Node>(std::make_unique<HtmlLabel>(
                                             text, HtmlLabel::Options{.width = 200, .fontSize = 18, .stroke = 1}))
                                       : Owned<Node>(ui::newLabel(text, {.size = 18, .stroke = 1}));
    label->setAnchorPoint({0, 0});
    const Size size = label->getContentSize();
    auto strip = ui::newNode({size.width + 5, size.height + 2});
    // all begin at one edge and end softly, however long their words are
    Node* shade = strip->addChild(
        ui::new9Spr("other/gainline.png", {std::max(size.width + 60, 250.f), size.height + 2}), {-6, 0}, -1);
    shade->setAnchorPoint({0, 0});
    strip->addChild(std::move(label), {2, 1});
    strip->setAnchorPoint({0, 0.5f});
    Node* line = LayerManager().topLayer->addChild(std::move(strip), {VisibleRect::side() + 15, 80});
    lines.emplace_back(line);
    line->runAction(
        action::sequence(action::moveBy(0.5f, {0, 30}, Ease::BackOut), action::wait(2), action::removeSelf()));
}

MODULE(notices) {
    Dispatcher::addEventListener(EventType::VIEW_PUSHED, [](StackedWindow*) { NotifyOnScreen::makeWay(); });
}
