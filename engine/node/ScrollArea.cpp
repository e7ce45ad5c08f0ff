/*
 * Scrolls one content node inside a clipped view by finger, wheel or call. The offset is the
 * content's lower-left corner in the view, y up, so long content has a negative y at its top and 0
 * at its bottom. `held_` means a finger is down, `flying_` that `step` moves the content after a
 * release, `gliding_` that it has a target in `glidingTo_`. Finger, throw and glide all move it
 * through `place`, and `rest` closes a throw or a glide.
 */
#include "engine/node/ScrollArea.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"

static constexpr float kSlack = 8;        // points a finger trembles without scrolling
// A throw of 960 points a second coasts about (960 - 30) / 3.2 = 290 points before it settles.
static constexpr float kFriction = 3.2f;  // how soon a throw ends
static constexpr float kThrown = 30;      // points per second; what is slower settles
static constexpr float kWheelStep = 60;
static constexpr float kRim = 9;  // how far light around a piece reaches
static constexpr int kGlideTag = 9101;

ScrollArea::ScrollArea(Size view, Direction direction) : ClipNode(view), direction_(direction) {
    setTouch({.began = [this](const Touch& t) { return began(t); },
              .moved = [this](const Touch& t) { moved(t); },
              .ended = [this](const Touch& t) { released(t); },
              .cancelled = [this](const Touch& t) { released(t); },
              .overhears = true,
              .wheel = [this](float turns) { turned(turns); }});
}

void ScrollArea::onEnter() {
    ClipNode::onEnter();
    Clock::frames().connect(scope, [this](float dt) { step(dt); });
}

Node* ScrollArea::setContent(Owned<Node> content) {
    if (content_) content_->removeSelf();
    content->setAnchorPoint({0, 0});
    content_ = addChild(std::move(content));
    scrollToTop();
    return content_;
}

// --- the finger ---

bool ScrollArea::began(const Touch& touch) {
    if (!enabled_ || !content_ || held_ || !isHit(touch.at)) return false;
    held_ = true;
    finger_ = touch.id;
    wanted_ = before_ = getContentOffset();
    // a touch on moving content catches it; that is no tap for what lies under the finger
    dragging_ = (gliding_ && (glidingTo_ - wanted_).length() > kSlack) || (flying_ && speed_.length() > kThrown * 2);
    if (dragging_) Touches::takeOver(touch, *this);
    content_->stopActionsByTag(kGlideTag);
    // Cleared only now, as `dragging_` above depends on what was still moving.
    flying_ = gliding_ = false;
    speed_ = {};
    return true;
}

void ScrollArea::moved(const Touch& touch) {
    if (!held_ || touch.id != finger_) return;
    const Vec2 way = touch.moved();
    if (!dragging_) {
        const bool along = (moves(Direction::Vertical) && std::abs(way.y) > kSlack) ||
                           (moves(Direction::Horizontal) && std::abs(way.x) > kSlack);
        if (!along) return;
        dragging_ = true;
        gliding_ = false;
        Touches::takeOver(touch, *this);
    }
    // `wanted_` follows the finger in full, while the content shows a third of what lies beyond an
    // end: 30 points too far show as 10. Kept apart, the way back retraces the way out.
    wanted_ += fromScreen(touch.at) - fromScreen(touch.previous);
    const Vec2 in = inside(wanted_);
    place(in + (wanted_ - in) / 3);
}

void ScrollArea::released(const Touch& touch) {
    if (!held_ || touch.id != finger_) return;
    held_ = dragging_ = false;
    if (gliding_) return scrollTo(glidingTo_, 0.1f);  // it was to go on meanwhile
    // Set even after a tap without a drag, so that `step` settles the content and `onRest` is
    // called.
    flying_ = true;
}

void ScrollArea::turned(float wheel) {
    if (!enabled_ || !content_ || held_) return;
    const auto step = [](float page) { return page > 0 ? page : kWheelStep; };
    const Vec2 way = moves(Direction::Vertical) ? Vec2{0, -wheel * step(page_.y)} : Vec2{wheel * step(page_.x), 0};
    // Turns add up from where a glide is going: three quick ones of 60 points go 180, unless an
    // end comes first.
    scrollTo((gliding_ ? glidingTo_ : getContentOffset()) + way, 0.12f);
}

// --- where it may stand ---

ScrollArea::Ends ScrollArea::ends() const {
    const Size view = getContentSize(), all = content_->getContentSize();
    // shorter content hangs at the top left
    const float x = view.width - all.width, y = view.height - all.height;
    // A view 300 high with content of 1000 gives y from -700, the top, to 0, the bottom. Content
    // of 200 gives 100 for both, so it has nowhere to go.
    return {{std::min(x, 0.f), y}, {0, std::max(y, 0.f)}};
}

Vec2 ScrollArea::inside(Vec2 at) const {
    const Ends e = ends();
    return {std::clamp(at.x, e.low.x, e.high.x), std::clamp(at.y, e.low.y, e.high.y)};
}

Vec2 ScrollArea::settled(Vec2 at) const {
    const Vec2 low = ends().low;
    if (page_.x > 0) at.x = std::round(at.x / page_.x) * page_.x;
    // Pages count from the top, so a shorter last one is at the bottom. With low -700 and pages of
    // 300, -350 goes to -400.
    if (page_.y > 0) at.y = low.y + std::round((at.y - low.y) / page_.y) * page_.y;
    return inside(at);
}

// --- its edges ---

void ScrollArea::pushClip(Painter& painter) const {
    if (!content_) return ClipNode::pushClip(painter);
    const Size view = getContentSize();
    const Rect all = content_->getBoxInParent();
    // it comes with the first points that hide, and leaves most of a low view alone
    const auto fade = [this](float hidden, float length) {
        return std::clamp(hidden, 0.f, std::min(soft_, length / 5));
    };
    // With pieces of 100 and a gap of 10, an edge at 130 is 30 from a boundary and may fade over
    // 20 points; one at 95 falls into the gap and does not fade.
    const auto cut = [this](float at) {
        // how far from the next gap
        return piece_ > 0 ? std::max(0.f, std::abs(std::remainder(at, piece_)) - gap_) : soft_;
    };
    const auto edge = [](float fades, float cuts) {
        constexpr float kSeen = 0.5f;  // less is no more than places that were rounded
        const float least = std::min(fades, cuts);
        return least < kSeen ? 0 : least;
    };
    Painter::Fades fades;
    if (moves(Direction::Horizontal))
        fades.left = edge(fade(-all.x, view.width), cut(-all.x)),
        fades.right = edge(fade(all.right() - view.width, view.width), cut(view.width - all.x));
    if (moves(Direction::Vertical))
        fades.bottom = edge(fade(-all.y, view.height), cut(all.top())),
        fades.top = edge(fade(all.top() - view.height, view.height), cut(all.top() - view.height));
    // light around a piece at the edge shines beyond it where nothing hides
    const auto rim = [](float hidden) { return std::clamp(kRim - hidden, 0.f, kRim); };
    const Rect box = getBox();
    const float left = rim(-all.x), right = rim(all.right() - view.width), below = rim(-all.y),
                above = rim(all.top() - view.height);
    // With nothing hidden the clip is 9 points wider on that side, with 4 hidden 5 points, with 9
    // or more not at all.
    painter.pushClip({box.x - left, box.y - below, box.width + left + right, box.height + below + above}, fades);
}

void ScrollArea::visit(Painter& painter) {
    ClipNode::visit(painter);
    if (!drawBar || !isVisible() || getOpacity() == 0) return;
    const Painter::State outside = painter.enter(toParent(), getOpacity(), isGrey(), false);
    drawBar(painter);
    painter.leave(outside);
}

// --- moving ---

void ScrollArea::place(Vec2 offset) {
    if (!moves(Direction::Horizontal)) offset.x = 0;
    if (!moves(Direction::Vertical)) offset.y = getContentSize().height - content_->getContentSize().height;
    // Noted before the early return, as the height may have changed though the offset did not.
    // `contentChanged` needs it to hold the top in place.
    top_ = offset.y + content_->getContentSize().height;
    if (offset == getContentOffset()) return;
    content_->setPosition(offset);
    if (const auto fn = onScroll) fn();
}

void ScrollArea::step(float dt) {
    if (!content_ || dt <= 0 || !(held_ || flying_)) return;
    if (held_) {
        // a finger that rests before it lets go throws nothing
        speed_ = speed_ * 0.5f + (getContentOffset() - before_) * (0.5f / dt);
        before_ = getContentOffset();
        return;
    }
    const bool thrown = speed_.length() > kThrown;
    const Size view = getContentSize();
    if (page_.x > view.width / 2 || page_.y > view.height / 2) {
        // a throw decides which page
        const Vec2 to = settled(getContentOffset() + speed_ * (thrown ? 0.2f : 0));
        // From x -100 with pages of 300, a throw at -600 looks 0.2 seconds ahead to -220 and goes
        // to -300; without a throw the content returns to 0.
        return to == getContentOffset() ? rest() : scrollTo(to);
    }
    Vec2 at = getContentOffset();
    if (thrown) {
        at += speed_ * dt;
        // `exp` slows it alike at any frame rate; beyond an end the friction is five times as
        // strong.
        speed_ = speed_ * std::exp(-kFriction * (inside(at) == at ? 1.f : 5.f) * dt);
        return place(at);
    }
    const Vec2 left = settled(at) - at;
    // The cap keeps a frame longer than 1/14 second from overshooting.
    if (left.length() > 0.5f) return place(at + left * std::min(1.f, dt * 14));
    place(at + left);
    rest();
}

void ScrollArea::rest() {
    // Cleared first, so that `onRest` may start a new scroll.
    flying_ = gliding_ = false;
    if (const auto fn = onRest) fn();
}

Vec2 ScrollArea::getContentOffset() const { return content_ ? content_->getPosition() : Vec2{}; }
void ScrollArea::setContentOffset(Vec2 offset) {
    if (!content_) return;
    content_->stopActionsByTag(kGlideTag);
    flying_ = gliding_ = false;
    wanted_ = inside(offset);
    place(wanted_);
    before_ = getContentOffset();  // no finger threw it there
}

void ScrollArea::contentChanged() {
    if (!content_) return;
    // The top edge stays put: with `top_` 300, content that grows from 1000 to 1200 moves from
    // -700 to -900.
    const Vec2 now = getContentOffset(), same{now.x, top_ - content_->getContentSize().height}, by = same - now;
    if (!held_ && !flying_ && !gliding_) return setContentOffset(same);
    // the finger, a throw or a glide goes on with what it moves
    wanted_ += by;
    before_ += by;
    glidingTo_ += by;
    place(same);
}

void ScrollArea::scrollTo(Vec2 offset, float seconds) {
    if (!content_) return;
    content_->stopActionsByTag(kGlideTag);
    flying_ = false;
    gliding_ = true;
    glidingTo_ = inside(offset);
    const auto glide = [this, last = 0.f](Node&, float t) mutable {
        const Vec2 left = glidingTo_ - getContentOffset();
        // Takes a share of what is left rather than following a fixed path, so `contentChanged`
        // can shift content and target midway. From t 0.5 to 0.75 it covers half the rest; at 1 it
        // lands exactly, without dividing by 0.
        place(t >= 1 ? glidingTo_ : getContentOffset() + left * ((t - last) / (1 - last)));
        last = t;
    };
    content_->runAction(
        action::sequence(action::tween(seconds, glide, Ease::QuadOut), action::call([this] { rest(); })), kGlideTag);
}

void ScrollArea::scrollToTop() {
    if (content_) setContentOffset({0, ends().low.y});
}
void ScrollArea::scrollToBottom() {
    if (!content_) return;
    const Vec2 end{getContentOffset().x, 0};
    if (!held_ || dragging_) return setContentOffset(end);
    // what a finger presses stays under it until it lets go
    gliding_ = true;
    // No action runs yet: `released` starts the glide, and a drag drops it.
    glidingTo_ = inside(end);
}
void ScrollArea::scrollToRight() {
    if (content_) setContentOffset({ends().low.x, getContentOffset().y});
}
bool ScrollArea::isAtEnd() const {
    if (!content_) return true;
    const Vec2 at = gliding_ ? glidingTo_ : getContentOffset();  // or on its way there
    // The end is the highest y but the lowest x, as content moves left to show its right side. A
    // point short still counts.
    return moves(Direction::Vertical) ? at.y >= ends().high.y - 1 : at.x <= ends().low.x + 1;
}
