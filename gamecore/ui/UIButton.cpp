#include "gamecore/ui/UIButton.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

static constexpr int kPressTag = 9001;

UIButton::UIButton(Options o) : images_(std::move(o.images)), needScale_(o.needScale) {
    setAnchorPoint({0.5f, 0.5f});
    if (!images_.normal.empty()) face_ = addChild(std::make_unique<Sprite9>());
    show(Normal);
    setContentSize(o.size != Size{} || !face_ ? o.size : face_->getContentSize());
    if (!o.btnName.empty()) setBtnNameImg(o.btnName);
    if (!o.text.empty()) {
        label_ = addChild(ui::newLabel(o.text, {.size = o.fontSize, .color = o.color, .stroke = 1.5f}));
        layOut();
    }
    setTouch({.began =
                  [this](const Touch& t) {
                      if (!enabled_ || !isHit(t.at)) return false;
                      show(Pressed);
                      return true;
                  },
              .moved = [this](const Touch& t) { show(isHit(t.at) ? Pressed : Normal); },
              .ended =
                  [this](const Touch& t) {
                      show(enabled_ ? Normal : Disabled);
                      if (enabled_ && isHit(t.at)) simulateClick();
                  },
              .cancelled = [this](const Touch&) { show(enabled_ ? Normal : Disabled); }});
}

void UIButton::simulateClick() {
    if (Clock::seconds() - lastClick_ < coolingTime_) return;
    lastClick_ = Clock::seconds();
    // the button may be gone after each of these
    const Ref<UIButton> alive(this);
    const auto before = beforeClick_, click = click_, extra = extraClick_;
    ui::clickSound();
    if (before) before();
    if (click && alive) click();
    if (extra) extra();
}

void UIButton::show(State state) {
    if (face_) {
        const std::string& wanted = state == Pressed ? images_.pressed : state == Disabled ? images_.disabled : images_.normal;
        const Size size = getContentSize();
        face_->setPicture(Pictures::find(wanted.empty() ? images_.normal : wanted));
        if (size != Size{}) face_->setContentSize(size);
    }
    if (!needScale_) return;
    const float scale = state == Pressed ? 0.94f : 1;
    for (Node* part : {static_cast<Node*>(face_), static_cast<Node*>(label_), static_cast<Node*>(name_)}) {
        if (!part || part->getScaleX() == scale) continue;
        part->stopActionsByTag(kPressTag);
        part->runAction(action::scaleTo(0.06f, scale), kPressTag);
    }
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
void UIButton::setBtnNameImg(const std::string& image) {
    if (!name_) name_ = addChild(std::make_unique<Sprite>());
    name_->setPicture(Pictures::find(image));
    layOut();
}
void UIButton::changeBtnImg(Images images) {
    images_ = std::move(images);
    if (!face_ && !images_.normal.empty()) face_ = addChild(std::make_unique<Sprite9>(), -1);
    show(enabled_ ? Normal : Disabled);
    layOut();
}
void UIButton::setContentSize(Size size) {
    Node::setContentSize(size);
    layOut();
}

void UIButton::layOut() {
    const Size s = getContentSize();
    if (face_) face_->setContentSize(s);
    for (Node* part : {static_cast<Node*>(face_), static_cast<Node*>(label_), static_cast<Node*>(name_)})
        if (part) part->setPosition(s.width / 2, s.height / 2);
    if (redPoint_) redPoint_->setPosition(s.width - 6, s.height - 6);
}

void UIButton::setRedPoint(const std::string& mark) {
    if (redPoint_) std::exchange(redPoint_, nullptr)->removeSelf();
    if (mark.empty()) return;
    redPoint_ = addChild(ui::newRedPoint(mark), 5);
    layOut();
}
