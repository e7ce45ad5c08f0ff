#include "engine/node/EditBox.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/input/Keys.h"

/// The longest beginning of at most `count` characters.
static std::string_view beginning(std::string_view text, int count) {
    std::string_view rest = text;
    while (count-- > 0 && !rest.empty()) Font::next(rest);
    return text.substr(0, text.size() - rest.size());
}
static int lengthOf(std::string_view text) {
    int n = 0;
    for (; !text.empty(); ++n) Font::next(text);
    return n;
}

EditBox::EditBox(Size size, Options options) : ClipNode(size), options_(std::move(options)) {
    setAnchorPoint({0.5f, 0.5f});
    const auto place = [&](Label* label) {
        label->setAnchorPoint({0, options_.multiLine ? 1.f : 0.5f});
        label->setPosition(8, options_.multiLine ? size.height - 6 : size.height / 2);
        if (options_.multiLine) label->setDimensions(size.width - 16);
    };
    place(label_ = addChild(std::make_unique<Label>("", options_.style)));
    TextStyle faint = options_.style;
    faint.color = options_.placeholderColor;
    place(placeholder_ = addChild(std::make_unique<Label>(options_.placeholder, faint)));
    setString(options_.text);
    setTouch({.began = [this](const Touch& t) { return isHit(t.at); },
              .ended = [this](const Touch& t) {
                  if (isHit(t.at) && t.moved().length() < 25) startEditing();
              }});
}

void EditBox::setString(std::string text) {
    if (options_.maxLength > 0) text = beginning(text, options_.maxLength);
    text_ = std::move(text);
    show();
}
void EditBox::setPlaceHolder(const std::string& text) { placeholder_->setString(text); }

void EditBox::startEditing() {
    if (editing_) return;
    const Ref<EditBox> self(this);
    TextInput::start({.insert =
                          [self](const std::string& typed) {
                              if (!self) return;
                              std::string clean;
                              for (const char c : typed)
                                  if (uint8_t(c) >= 32 || (c == '\n' && self->options_.multiLine)) clean += c;
                              const int room = self->options_.maxLength - lengthOf(self->text_);
                              self->text_ += self->options_.maxLength > 0 ? beginning(clean, room) : clean;
                              self->composing_.clear();
                              self->show();
                              self->tell(Event::Changed);
                          },
                      .composing =
                          [self](const std::string& text) {
                              if (!self) return;
                              self->composing_ = text;
                              self->show();
                          },
                      .backspace =
                          [self] {
                              if (!self || self->text_.empty()) return;
                              self->text_ = beginning(self->text_, lengthOf(self->text_) - 1);
                              self->show();
                              self->tell(Event::Changed);
                          },
                      .done =
                          [self] {
                              if (!self) return;
                              self->editing_ = false;
                              self->composing_.clear();
                              self->show();
                              self->tell(Event::Ended);
                              if (self) self->tell(Event::Return);
                          }});
    editing_ = true;
    show();
    tell(Event::Began);
}

void EditBox::onExit() {
    ClipNode::onExit();
    if (editing_) TextInput::stop();
}

void EditBox::tell(Event event) {
    if (const auto fn = onEvent) fn(event);
}

void EditBox::show() {
    std::string shown = text_ + composing_;
    if (options_.secret) {
        const int n = lengthOf(shown);
        shown.clear();
        for (int i = 0; i < n; ++i) shown += "•";
    }
    label_->setString(shown);
    placeholder_->setVisible(shown.empty() && !editing_);
    // the end of a long line stays in sight
    if (!options_.multiLine) label_->setPosition(std::min(8.f, getContentSize().width - 12 - label_->getContentSize().width), label_->getPosition().y);
}

void EditBox::draw(Painter& painter) {
    if (!editing_ || std::fmod(Clock::seconds(), 1.0) > 0.5) return;
    const Rect text = label_->getBoxInParent();
    const float height = options_.style.size * 1.1f;
    painter.fill({text.right() + 2, options_.multiLine ? text.y : text.center().y - height / 2, 2, height}, options_.style.color);
}
