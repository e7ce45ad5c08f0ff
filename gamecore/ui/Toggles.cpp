#include "gamecore/ui/Toggles.h"

#include "engine/app/Clock.h"
#include "gamecore/ui/ui.h"

CheckBoxButton::CheckBoxButton(Options o) : caption_(o.caption), off_(o.off), on_(o.on), ticked_(o.ticked) {
    setAnchorPoint({0.5f, 0.5f});
    box_ = addChild(std::make_unique<Sprite>());
    ui::changeSpr(box_, ticked_ ? on_ : off_);
    const Size box = box_->getContentSize();
    float width = box.width, height = std::max(box.height, 44.f);  // tall enough for a finger
    if (!caption_.empty()) {
        label = addChild(ui::newLabel(caption_, {.size = o.fontSize, .color = o.color}), {box.width + 6, height / 2});
        label->setAnchorPoint({0, 0.5f});
        width += 6 + label->getContentSize().width;
    }
    setContentSize({width, height});
    box_->setPosition(box.width / 2, height / 2);
    setTouch({.began = [this](const Touch& t) { return enabled_ && isHit(t.at); },
              .ended =
                  [this](const Touch& t) {
                      if (!isHit(t.at)) return;
                      setSelected(!ticked_);
                      ui::clickSound();
                      if (const auto fn = changed_) fn(ticked_);
                  }});
}
void CheckBoxButton::setSelected(bool ticked) {
    ticked_ = ticked;
    ui::changeSpr(box_, ticked_ ? on_ : off_);
}

UITabBar::UITabBar(Options o) : options_(std::move(o)) {
    const int n = int(options_.labels.size());
    const Size b = options_.btnSize;
    const Vec2 step = options_.vertical ? Vec2{0, -(b.height + options_.gap)} : Vec2{b.width + options_.gap, 0};
    setContentSize(options_.vertical ? Size{b.width, float(n) * (b.height + options_.gap) - options_.gap}
                                     : Size{float(n) * (b.width + options_.gap) - options_.gap, b.height});
    Vec2 at{b.width / 2, options_.vertical ? getContentSize().height - b.height / 2 : b.height / 2};
    for (int i = 1; i <= n; ++i, at += step) {
        UIButton* button = addChild(ui::newCustomButton({options_.off, "", ""}, options_.labels[size_t(i) - 1], options_.fontSize, b), at);
        button->onClick([this, i] { select(i); });
        buttons_.push_back(button);
    }
    if (options_.defaultSelected > 0 && n > 0) selected_ = std::min(options_.defaultSelected, n);
    if (selected_) buttons_[size_t(selected_) - 1]->changeBtnImg({options_.on, "", ""});
}

void UITabBar::onButtonSelectChanged(std::function<void(int)> fn) {
    changed_ = std::move(fn);
    if (isOnScreen()) reportSoon();
}
void UITabBar::onEnter() {
    Node::onEnter();
    reportSoon();
}
void UITabBar::reportSoon() {
    // the view that holds the bar is complete by then, and the page is there in the first picture
    Clock::beforeDraw([self = Ref<UITabBar>(this)] {
        if (self) self->reportFirst();
    });
}
void UITabBar::reportFirst() {
    if (reported_ || !changed_ || !isOnScreen() || !selected_) return;
    reported_ = true;
    const auto fn = changed_;
    fn(selected_);
}

void UITabBar::onSetButtonSelected(int index) {
    if (!buttons_.empty()) select(std::clamp(index, 1, int(buttons_.size())));
}
void UITabBar::select(int index) {
    if (options_.mayChoose && index != selected_ && !options_.mayChoose(index)) return;
    if (selected_) buttons_[size_t(selected_) - 1]->changeBtnImg({options_.off, "", ""});
    selected_ = index;
    buttons_[size_t(index) - 1]->changeBtnImg({options_.on, "", ""});
    if (!changed_ || !isOnScreen()) return;  // reported with the first choice
    reported_ = true;
    const auto fn = changed_;
    fn(index);
}
UIButton* UITabBar::getButtonAtIndex(int i) const { return i >= 1 && i <= int(buttons_.size()) ? buttons_[size_t(i) - 1] : nullptr; }
void UITabBar::setRedPoint(int index, const std::string& mark) {
    if (UIButton* button = getButtonAtIndex(index)) button->setRedPoint(mark);
}
