#include "gamecore/ui/UIButton.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/input/Touch.h"
#include "engine/node/Action.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/ui/ui.h"

static constexpr int kPressTag = 9001;
static constexpr float kPressedScale = 0.94f;
static constexpr double kForSomethingElse = -1e9, kLongAgo = -1e6;  // of the last press
static constexpr int kDimText = 215;                                // of what cannot be pressed, or not yet

UIButton::UIButton(Options o) : images_(std::move(o.images)), sound_(std::move(o.sound)), needScale_(o.needScale) {
    setAnchorPoint({0.5f, 0.5f});
    if (!images_.normal.empty()) face_ = addChild(std::make_unique<Sprite9>(Pictures::find(images_.normal)), -1);
    setContentSize(o.size == Size{} && face_ ? face_->getContentSize() : o.size);
    if (!o.btnName.empty()) setBtnNameImg(o.btnName);
    if (!o.text.empty()) {
        label_ = addChild(ui::newLabel(o.text, {.size = o.fontSize, .color = o.color, .stroke = 1.5f}));
        layOut();
    }
    setTouch({.began =
                  [this](const Touch& t) {
                      if (!enabled_ || !isReached(t.at)) return false;
                      show(Pressed);
                      return true;
                  },
              .moved = [this](const Touch& t) { show(isReached(t.at) ? Pressed : Normal); },
              .ended =
                  [this](const Touch& t) {
                      show(enabled_ ? Normal : Disabled);
                      if (enabled_ && isReached(t.at)) simulateClick();
                  },
              .cancelled = [this](const Touch&) { show(enabled_ ? Normal : Disabled); }});
}

bool UIButton::isReached(Vec2 at) const {
    if (isHit(at)) return true;
    constexpr float kFinger = 48;
    const Size size = getContentSize();
    const Vec2 more{std::max(0.f, kFinger - size.width) / 2, std::max(0.f, kFinger - size.height) / 2};
    const Rect around{-more.x, -more.y, size.width + 2 * more.x, size.height + 2 * more.y};
    if (!around.contains(fromScreen(at))) return false;
    const Node* other = Touches::topAt(at);
    return !other || isInside(*other);
}

void UIButton::simulateClick() {
    const double now = Clock::seconds();
    const bool isAnew = lastClick_ <= kForSomethingElse;
    // who taps on and on has not seen yet what he asks for again
    if (coolingTime_ > 0 && !isAnew && Awaited::isBy(*this)) return void(lastClick_ = now);
    if (now - lastClick_ < coolingTime_) return;
    lastClick_ = now;
    const unsigned asked = Awaited::count();
    // the button may be gone after each of these
    const Ref<UIButton> alive(this);
    const auto before = beforeClick_, click = click_, extra = extraClick_;
    ui::playSound(sound_);
    {
        const Awaited::By pressed(*this);
        if (before) before();
        if (click && alive) click();
    }
    if (alive && asked == Awaited::count())
        lastClick_ = kLongAgo;  // he was told why not, or asked: no pause after that
    if (extra) extra();
}

void UIButton::dress() {
    if (!face_) return;
    const std::string& wanted = state_ == Pressed ? images_.pressed : looksOff_ ? images_.disabled : images_.normal;
    const Size size = face_->getContentSize();
    face_->setPicture(Pictures::find(wanted.empty() ? images_.normal : wanted));
    face_->setContentSize(size);
}

void UIButton::show(State state) {
    if (std::exchange(state_, state) == state) return;
    dress();
    if (!needScale_) return;
    stopActionsByTag(kPressTag);
    runAction(
        action::tween(0.06f, [from = pressScale_, to = state == Pressed ? kPressedScale : 1](
                                 Node& n, float t) { static_cast<UIButton&>(n).pressScale_ = from + (to - from) * t; }),
        kPressTag);
}

static const char* stampFor(std::string_view text) {
    static constexpr std::pair<std::string_view, const char*> kDone[] = {
        {"已领取", "#common/yilingqu.png"},   {"已购买", "#common/yigoumai.png"},
        {"已激活", "#common/yijihuo.png"},    {"已挑战", "#common/yitiaozhan.png"},
        {"已兑完", "#common/yiduiwan.png"},   {"已领完", "#common/yilingwan.png"},
        {"已售罄", "#common/yishouqing.png"}, {"已验证", "#common/yiyanzheng.png"},
        {"已登顶", "#common/yidengding.png"}};
    for (const auto& [words, picture] : kDone)
        if (text.starts_with(words)) return picture;
    return "";
}

void UIButton::visit(Painter& painter) {
    // one look for all that cannot be done now, whether or not a tap tells why
    const bool looksOff = state_ == Disabled || isGrey(), fades = looksOff && !images_.disabled.empty();
    if (std::exchange(looksOff_, looksOff) != looksOff) dress();
    if (label_) label_->setOpacity(looksOff ? kDimText : 255);
    showStamp(looksOff && face_ ? stampFor(getText()) : "");
    if (stamp_) {  // it keeps its red
        const bool wasGrey = isGrey();
        setGrey(false);
        Node::visit(painter);
        return setGrey(wasGrey);
    }
    if (pressScale_ == 1 && !fades) return Node::visit(painter);
    const Size s = getContentSize();
    const Vec2 shift = toParent()({s.width / 2, s.height / 2}) * (1 - pressScale_);
    const auto outside = painter.enter({pressScale_, 0, 0, pressScale_, shift.x, shift.y}, 255, fades, false);
    Node::visit(painter);
    painter.leave(outside);
}

/// What is done is no button any more but a red stamp, so that grey means "not yet" alone.
void UIButton::showStamp(const char* picture) {
    if (stamp_ ? stamp_->getName() == picture : !*picture) return;
    face_->setVisible(!*picture), label_->setVisible(!*picture);
    if (stamp_) std::exchange(stamp_, nullptr)->removeSelf();
    if (!*picture) return;
    stamp_ = addChild(ui::newSpr(picture), getBox().center(), 1);
    stamp_->setName(picture);
    const Size room = getContentSize(), own = stamp_->getContentSize();
    stamp_->setScale(std::min({1.f, room.width / own.width, room.height / own.height}));
    stamp_->setRotation(-6);
}

void UIButton::enable(bool on) {
    enabled_ = on;
    show(on ? Normal : Disabled);
}
void UIButton::setVisibleEnable(bool on) {
    setVisible(on);
    enable(on);
}

void UIButton::setString(const std::string& text) {
    if (!label_) label_ = addChild(ui::newLabel(text, {.size = 24, .stroke = 1.5f}));
    label_->setString(text);
    layOut();
}
void UIButton::setState(const std::string& text, Color color) {
    if (!stateLabel_) stateLabel_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1.5f}), 1);
    stateLabel_->setString(text);
    stateLabel_->setColor(color);
    layOut();
}
void UIButton::setBtnNameImg(const std::string& image) {
    if (!name_) name_ = addChild(std::make_unique<Sprite>());
    name_->setPicture(Pictures::find(image));
    layOut();
}
void UIButton::changeBtnImg(Images images) {
    images_ = std::move(images);
    if (!face_ && !images_.normal.empty()) face_ = addChild(std::make_unique<Sprite9>(), -1);
    dress();
    layOut();
}
void UIButton::setContentSize(Size size) {
    Node::setContentSize(size);
    layOut();
}

void UIButton::layOut() {
    // a long text takes the margins, then shrinks as far as it can be read, then the button grows
    constexpr float kMargin = 24, kLeastMargin = 20, kLeastFont = 16;
    Size s = getContentSize();
    if (label_ && face_) {
        const float text = std::max(label_->getContentSize().width, 1.f),
                    taken = stateLabel_ ? stateLabel_->getContentSize().width + kMargin : 0;
        float scale = 1;
        if (text > s.width - taken - kMargin)
            scale = std::clamp((s.width - taken - kLeastMargin) / text,
                               std::min(1.f, kLeastFont / label_->getStyle().size), 1.f);
        label_->setScale(scale);
        s.width = std::max(s.width, text * scale + taken + kLeastMargin);
        Node::setContentSize(s);
    }
    if (face_) face_->setContentSize(s);
    for (Node* part : {static_cast<Node*>(face_), static_cast<Node*>(label_), static_cast<Node*>(name_)})
        if (part) part->setPosition(s.width / 2, s.height / 2);
    if (!label_ || !stateLabel_) return;
    constexpr float kEnd = 16;
    label_->setAnchorPoint({0, 0.5f}), stateLabel_->setAnchorPoint({1, 0.5f});
    label_->setPosition(kEnd, s.height / 2), stateLabel_->setPosition(s.width - kEnd, s.height / 2);
}
