#include "engine/node/EditBox.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/input/Keys.h"

static constexpr Vec2 kMargin{8, 6};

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
        label->setPosition(kMargin.x, options_.multiLine ? size.height - kMargin.y : size.height / 2);
        if (options_.multiLine) label->setDimensions(size.width - 2 * kMargin.x);
    };
    place(label_ = addChild(std::make_unique<Label>("", options_.style)));
    TextStyle faint = options_.style;
    faint.color = options_.placeholderColor;
    place(placeholder_ = addChild(std::make_unique<Label>(options_.placeholder, faint)));
    if (options_.centered) {
        placeholder_->setAnchorPoint({0.5f, 0.5f});
        placeholder_->setPosition(size.width / 2, size.height / 2);
    }
    setString(options_.text);
    setTouch({.began = [this](const Touch& t) { return isHit(t.at); },
              .ended =
                  [this](const Touch& t) {
                      if (!isHit(t.at) || t.moved().length() > 25) return;
                      caret_ = caretNear(t.at);
                      startEditing();
                      show();
                  }});
}

void EditBox::setString(std::string text) {
    if (options_.maxLength > 0) text = beginning(text, options_.maxLength);
    text_ = std::move(text);
    caret_ = text_.size();
    show();
}
void EditBox::setPlaceHolder(const std::string& text) { placeholder_->setString(text); }

bool EditBox::isEditing() const { return TextInput::field() == this; }
void EditBox::startEditing() {
    if (isEditing()) return;
    TextInput::start(*this, {.insert = [this](const std::string& typed) { insert(typed); },
                             .composing =
                                 [this](const std::string& text) {
                                     composing_ = text;
                                     show();
                                 },
                             .edit = [this](TextInput::Edit what) { edit(what); },
                             .done =
                                 [this] {
                                     composing_.clear();
                                     show();
                                     const Ref<> self(this);
                                     tell(Event::Ended);
                                     if (self) tell(Event::Return);
                                 },
                             .multiLine = options_.multiLine});
    show();
    tell(Event::Began);
}

void EditBox::insert(const std::string& typed) {
    composing_.clear();
    std::string clean;
    for (const char c : typed)
        if ((uint8_t(c) >= 32 && c != 127) || (c == '\n' && options_.multiLine)) clean += c;
    if (options_.maxLength > 0) clean = beginning(clean, options_.maxLength - lengthOf(text_));
    change(text_.substr(0, caret_) + clean + text_.substr(caret_), caret_ + clean.size());
}

void EditBox::edit(TextInput::Edit what) {
    const std::string_view before = std::string_view(text_).substr(0, caret_),
                           after = std::string_view(text_).substr(caret_);
    const size_t left = beginning(before, lengthOf(before) - 1).size(), right = caret_ + beginning(after, 1).size();
    switch (what) {
        case TextInput::Edit::Backspace:
            return change(text_.substr(0, left) + text_.substr(caret_), left);
        case TextInput::Edit::Delete:
            return change(text_.substr(0, caret_) + text_.substr(right), caret_);
        case TextInput::Edit::Left:
            return change(text_, left);
        case TextInput::Edit::Right:
            return change(text_, right);
        case TextInput::Edit::Home:
            return change(text_, 0);
        case TextInput::Edit::End:
            return change(text_, text_.size());
    }
}

void EditBox::change(std::string text, size_t caret) {
    const bool other = text != text_;
    text_ = std::move(text);
    caret_ = caret;
    show();
    if (other) tell(Event::Changed);
}

void EditBox::tell(Event event) {
    if (const auto fn = onEvent) fn(event);
}

std::string EditBox::veiled(std::string_view text) const {
    if (!options_.secret) return std::string(text);
    std::string dots;
    for (int i = lengthOf(text); i > 0; --i) dots += "•";
    return dots;
}

size_t EditBox::caretNear(Vec2 screenPoint) const {
    const Vec2 at = label_->fromScreen(screenPoint) - Vec2{0, options_.style.size / 2};
    size_t best = 0;
    float nearest = 1e9f;
    for (int i = lengthOf(text_); i >= 0; --i) {
        const std::string_view before = beginning(text_, i);
        const Vec2 away = label_->getPlaceOf(veiled(before).size()) - at;
        const float distance = std::abs(away.x) + std::abs(away.y) * 100;  // first the line
        if (distance < nearest) nearest = distance, best = before.size();
    }
    return best;
}

void EditBox::show() {
    const std::string before = veiled(text_.substr(0, caret_) + composing_);
    shownCaret_ = before.size();
    touched_ = Clock::seconds();
    label_->setString(before + veiled(std::string_view(text_).substr(caret_)));
    placeholder_->setVisible(label_->getString().empty() && !isEditing());
    // of a text larger than the field the part around the caret is in sight, while nobody types its beginning
    const Vec2 caret = label_->getPlaceOf(isEditing() ? shownCaret_ : 0);
    const Size box = getContentSize(), all = label_->getContentSize();
    if (options_.multiLine)
        return label_->setPosition(kMargin.x, std::max(box.height - kMargin.y, kMargin.y + all.height - caret.y));
    if (options_.centered && all.width <= box.width - 2 * kMargin.x)
        return label_->setPosition((box.width - all.width) / 2, label_->getPosition().y);
    const float low = std::max(std::min(kMargin.x, box.width - kMargin.x - all.width), kMargin.x - caret.x);
    const float high = std::max(low, std::min(kMargin.x, box.width - kMargin.x - caret.x));
    label_->setPosition(std::clamp(label_->getPosition().x, low, high), label_->getPosition().y);
}

void EditBox::draw(Painter& painter) {
    if (!isEditing() || std::fmod(Clock::seconds() - touched_, 1.0) > 0.5) return;
    const Vec2 at = label_->toParent()(label_->getPlaceOf(shownCaret_));
    painter.fill({at.x, at.y + 1, 2, Font::lineHeight(options_.style.face, options_.style.size) - 2},
                 options_.style.color);
}
