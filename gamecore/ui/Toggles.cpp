#include "gamecore/ui/Toggles.h"

#include "engine/app/Clock.h"
#include "gamecore/ui/ui.h"

CheckBoxButton::CheckBoxButton(Options o) : options_(std::move(o)), ticked_(options_.ticked) {
    setAnchorPoint({0.5f, 0.5f});
    box_ = addChild(std::make_unique<Sprite>(Pictures::find(ticked_ ? options_.on : options_.off)));
    const Size box = box_->getContentSize();
    float width = box.width;
    const float height = std::max(box.height, 44.f);  // tall enough for a finger
    if (!options_.caption.empty()) {
        label = addChild(ui::newLabel(options_.caption, {.size = options_.fontSize, .color = options_.color}),
                         Vec2{box.width + 6, height / 2});
        label->setAnchorPoint({0, 0.5f});
        width += 6 + label->getContentSize().width;
    }
    setContentSize({width, height});
    box_->setPosition(box.width / 2, height / 2);
    setTouch({.began = [this](const Touch& t) { return enabled_ && isHit(t.at); },
              .ended =
                  [this](const Touch& t) {
                      if (!isHit(t.at) || (options_.radio && ticked_)) return;
                      setSelected(!ticked_);
                      ui::playSound("s_button_click.mp3");
                      if (const auto fn = changed_) fn(ticked_);
                  }});
}
void CheckBoxButton::setSelected(bool ticked) {
    ticked_ = ticked;
    ui::changeSpr(box_, ticked_ ? options_.on : options_.off);
}

UITabBar::UITabBar(Options o) : options_(std::move(o)) {
    const int n = int(options_.labels.size());
    const Size b = options_.btnSize;
    const float length =
        std::max(0.f, float(n) * ((options_.vertical ? b.height : b.width) + options_.gap) - options_.gap);
    setContentSize(options_.vertical ? Size{b.width, length} : Size{length, b.height});
    const Vec2 step = options_.vertical ? Vec2{0, -(b.height + options_.gap)} : Vec2{b.width + options_.gap, 0};
    Vec2 at{b.width / 2, options_.vertical ? length - b.height / 2 : b.height / 2};
    for (int i = 1; i <= n; ++i, at += step) {
        const std::string& label = options_.labels[size_t(i) - 1];
        const bool picture = label.starts_with("#");
        buttons_.push_back(addChild(std::make_unique<UIButton>(UIButton::Options{.images = {options_.off, "", ""},
                                                                                 .text = picture ? "" : label,
                                                                                 .fontSize = options_.fontSize,
                                                                                 .btnName = picture ? label : "",
                                                                                 .size = b,
                                                                                 .needScale = false,
                                                                                 .sound = "s_tabbar.mp3"}),
                                    at));
        buttons_.back()->onClick([this, i] { press(i); });
        dress(i, false);
    }
    if (n > 0 && !options_.vertical) spread();
    if (n > 0 && options_.defaultSelected > 0) select(std::min(options_.defaultSelected, n));
    flushView();
}

/// Widens tabs with long texts; where there is no room for that, all texts get smaller and share it.
void UITabBar::spread() {
    const float end = options_.end;
    const Size b = options_.btnSize;
    const float count = float(buttons_.size()), gaps = options_.gap * (count - 1);
    const float room = (options_.room > 0 ? options_.room - gaps : b.width * count);
    const auto lengthOf = [&](UIButton* button) {
        return button->getLabel() ? button->getLabel()->getContentSize().width : b.width - 2 * end;
    };
    float words = 0, wanted = 0;
    for (UIButton* button : buttons_) {
        words += lengthOf(button);
        wanted += std::max(b.width, lengthOf(button) + 2 * end);
    }
    const float smaller = std::clamp((room - 2 * end * count) / words, 0.8f, 1.f);
    float x = 0;
    for (UIButton* button : buttons_) {
        if (smaller < 1 && button->getLabel()) button->getLabel()->setFontSize(options_.fontSize * smaller);
        const float width = wanted <= room ? std::max(b.width, lengthOf(button) + 2 * end)
                                           : lengthOf(button) + (room - words * smaller) / count;
        button->setContentSize({width, b.height});
        button->setPosition(x + width / 2, b.height / 2);
        x += width + options_.gap;
    }
    setContentSize({x - options_.gap, b.height});
}

void UITabBar::onButtonSelectChanged(std::function<void(int)> fn) {
    changed_ = std::move(fn);
    if (isOnScreen()) tellFirst();
}
void UITabBar::onEnter() {
    Node::onEnter();
    tellFirst();
}
void UITabBar::tellFirst() {
    Clock::beforeDraw([self = Ref<UITabBar>(this)] {
        if (self && !self->told_ && self->selected_) self->tell();
    });
}
void UITabBar::tell() {
    if (!changed_ || !isOnScreen()) return;
    told_ = true;
    const auto fn = changed_;
    fn(selected_);
}

void UITabBar::press(int index) {
    if (index == selected_ || (options_.mayChoose && !options_.mayChoose(index))) return;
    select(index);
    tell();
}
void UITabBar::onSetButtonSelected(int index) {
    if (buttons_.empty()) return;
    index = std::clamp(index, 1, int(buttons_.size()));
    if (options_.mayChoose && !options_.mayChoose(index)) return;
    select(index);
    tell();
}
void UITabBar::select(int index) {
    if (selected_) dress(selected_, false);
    selected_ = index;
    dress(index, true);
}
void UITabBar::dress(int index, bool on) {
    UIButton* button = getButtonAtIndex(index);
    button->changeBtnImg({on ? options_.on : options_.off, "", ""});
    if (Label* label = button->getLabel()) label->setColor(on ? ui::color::white : ui::color::tabOff);
}

UIButton* UITabBar::getButtonAtIndex(int i) const {
    return i >= 1 && i <= int(buttons_.size()) ? buttons_[size_t(i) - 1] : nullptr;
}

void UITabBar::flushView() {
    if (!options_.notice) return;
    for (int i = 1; i <= int(buttons_.size()); ++i) ui::setRedPoint(*buttons_[size_t(i) - 1], options_.notice(i));
}
void UITabBar::enable(bool on) {
    for (UIButton* button : buttons_) button->enable(on);
}
