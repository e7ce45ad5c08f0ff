#include "engine/node/ScrollArea.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"

static constexpr float kSlack = 8;       // points a finger trembles without scrolling
static constexpr float kFriction = 3.2f; // how soon a throw ends

ScrollArea::ScrollArea(Size view, Direction direction) : ClipNode(view), direction_(direction) {
    setTouch({.began =
                  [this](const Touch& t) {
                      if (!enabled_ || !content_ || !isHit(t.at)) return false;
                      held_ = true;
                      // a touch on flying content catches it; that is no tap for what lies under the finger
                      dragging_ = flying_ && speed_.length() > 60;
                      flying_ = false;
                      speed_ = {};
                      grabbed_ = getContentOffset() - fromScreen(t.at);
                      return true;
                  },
              .moved =
                  [this](const Touch& t) {
                      const Vec2 moved = t.moved();
                      if (!dragging_) {
                          const bool along = (moves(Direction::Vertical) && std::abs(moved.y) > kSlack) ||
                                             (moves(Direction::Horizontal) && std::abs(moved.x) > kSlack);
                          if (!along) return;
                          dragging_ = true;
                          grabbed_ = getContentOffset() - fromScreen(t.at);
                          Touches::takeOver(t, *this);
                      }
                      Vec2 wanted = fromScreen(t.at) + grabbed_;
                      const Ends e = ends();
                      // beyond the ends it follows with a third of the way
                      const auto soft = [](float v, float low, float high) {
                          return v < low ? low + (v - low) / 3 : v > high ? high + (v - high) / 3 : v;
                      };
                      wanted = {soft(wanted.x, e.low.x, e.high.x), soft(wanted.y, e.low.y, e.high.y)};
                      speed_ = speed_ * 0.6f + (fromScreen(t.at) - fromScreen(t.previous)) * (60 * 0.4f);
                      place(wanted);
                  },
              .ended = [this](const Touch&) { held_ = dragging_ = false, flying_ = true; },
              .cancelled = [this](const Touch&) { held_ = dragging_ = false, flying_ = true; },
              .overhears = true,
              .wheel =
                  [this](float turns) {
                      if (!enabled_ || !content_) return;
                      const Vec2 way = moves(Direction::Vertical) ? Vec2{0, -turns * 60} : Vec2{turns * 60, 0};
                      setContentOffset(getContentOffset() + way);
                  }});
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

ScrollArea::Ends ScrollArea::ends() const {
    const Size view = getContentSize(), all = content_->getContentSize();
    // shorter content hangs at the top left
    const float x = std::min(0.f, view.width - all.width), y = view.height - all.height;
    return {{x, std::min(y, 0.f)}, {0, std::max(0.f, y)}};
}

Vec2 ScrollArea::settled(Vec2 at) const {
    const Ends e = ends();
    const float low = e.high.y > 0 ? e.high.y : e.low.y;
    Vec2 to{std::clamp(at.x, e.low.x, e.high.x), std::clamp(at.y, low, e.high.y)};
    if (page_.x > 0) to.x = std::max(std::round(to.x / page_.x) * page_.x, e.low.x);
    if (page_.y > 0) to.y = std::min(low + std::round((to.y - low) / page_.y) * page_.y, e.high.y);
    return to;
}

void ScrollArea::place(Vec2 offset) {
    if (!moves(Direction::Horizontal)) offset.x = 0;
    if (!moves(Direction::Vertical)) offset.y = getContentSize().height - content_->getContentSize().height;
    if (offset == content_->getPosition()) return;
    content_->setPosition(offset);
    lastTop_ = offset.y + content_->getContentSize().height;
    if (const auto fn = onScroll) fn();
}

void ScrollArea::step(float dt) {
    if (!content_ || held_ || !flying_) return;
    Vec2 at = getContentOffset();
    const bool thrown = speed_.length() > 30;
    if (thrown && page_ == Vec2{}) {
        at += speed_ * dt;
        const Vec2 inside = settled(at);
        speed_ = speed_ * std::exp(-kFriction * (inside == at ? 1.f : 5.f) * dt);
        return place(at);
    }
    // towards its place; a throw decides which page
    if (thrown) at += speed_ * 0.2f;
    target_ = settled(at);
    speed_ = {};
    at = getContentOffset();
    const Vec2 left = target_ - at;
    if (page_ != Vec2{} && left != Vec2{}) return scrollTo(target_);
    if (left.length() > 0.5f) return place(at + left * std::min(1.f, dt * 14));
    place(target_);
    flying_ = false;
    if (const auto fn = onRest) fn();
}

Vec2 ScrollArea::getContentOffset() const { return content_ ? content_->getPosition() : Vec2{}; }
void ScrollArea::setContentOffset(Vec2 offset) {
    if (!content_) return;
    content_->stopAllActions();
    flying_ = false;
    const Ends e = ends();
    const float low = e.high.y > 0 ? e.high.y : e.low.y;
    place({std::clamp(offset.x, e.low.x, e.high.x), std::clamp(offset.y, low, e.high.y)});
}
void ScrollArea::contentChanged() {
    if (content_) setContentOffset({getContentOffset().x, lastTop_ - content_->getContentSize().height});
}
void ScrollArea::scrollTo(Vec2 offset, float seconds) {
    if (!content_) return;
    flying_ = false;
    content_->stopAllActions();
    const Vec2 from = getContentOffset();
    content_->runAction(action::sequence(action::tween(
                                             seconds,
                                             [this, from, offset](Node&, float t) { place(from + (offset - from) * t); },
                                             Ease::QuadOut),
                                         action::call([this] {
                                             if (const auto fn = onRest) fn();
                                         })));
}
void ScrollArea::scrollToTop() {
    if (content_) setContentOffset({0, getContentSize().height - content_->getContentSize().height});
}
void ScrollArea::scrollToBottom() { setContentOffset({0, 0}); }
void ScrollArea::scrollToRight() {
    if (content_) setContentOffset({getContentSize().width - content_->getContentSize().width, 0});
}
bool ScrollArea::isAtEnd() const {
    if (!content_) return true;
    const Ends e = ends();
    return moves(Direction::Vertical) ? getContentOffset().y >= -1 : getContentOffset().x <= e.low.x + 1;
}
