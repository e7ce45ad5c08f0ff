#include "engine/node/Label.h"

#include "engine/draw/Painter.h"

Label::Label(std::string text, TextStyle style) : Label() {
    style_ = style;
    setString(std::move(text));
}

void Label::setString(std::string text) {
    if (text == text_ && !lines_.empty()) return;
    text_ = std::move(text);
    layOut();
}
void Label::setStyle(const TextStyle& style) {
    style_ = style;
    layOut();
}
void Label::setColor(Color c) { style_.color = c; }
void Label::setFontSize(float size) {
    style_.size = size;
    layOut();
}
void Label::setStroke(float width, Color color) { style_.stroke = width, style_.strokeColor = color; }
void Label::setDimensions(float width, float height) {
    wrapWidth_ = width, boxHeight_ = height;
    layOut();
}
void Label::setAlign(Align align) { align_ = align; }

/// No character ends a paragraph on a line of its own: how many bytes of the line above come along.
static size_t companyOf(std::string_view last, std::string_view above) {
    if (last.empty() || (Font::next(last), !last.empty())) return 0;
    char32_t before = 0, moved = 0;
    size_t bytes = 0;
    for (std::string_view rest = above; !rest.empty();) {
        before = moved, bytes = rest.size();
        moved = Font::next(rest);
    }
    return bytes < above.size() && moved != ' ' && Font::mayBreak(before, moved) ? bytes : 0;
}

void Label::layOut() {
    lines_.clear();
    lineHeight_ = Font::lineHeight(style_.face, style_.size);
    const std::string_view all = text_;
    float widest = 0;
    for (size_t from = 0; from <= all.size();) {
        const size_t end = std::min(all.find('\n', from), all.size());
        // one paragraph, cut where it gets too wide
        size_t lineStart = from, breakAt = from;
        float width = 0, widthAtBreak = 0;
        char32_t before = 0;
        for (size_t at = from; at < end;) {
            std::string_view rest = all.substr(at, end - at);
            const size_t left = rest.size();
            const char32_t c = Font::nextPrinted(rest, before);
            if (Font::mayBreak(before, c) && at > lineStart) breakAt = at, widthAtBreak = width;
            const float step = Font::advance(c, style_.face, style_.size);
            if (wrapWidth_ > 0 && width + step > wrapWidth_ + 0.01f && at > lineStart &&
                c != ' ') {                                                    // blanks hang over the edge
                if (breakAt <= lineStart) breakAt = at, widthAtBreak = width;  // a word longer than the line
                lines_.push_back({lineStart, breakAt - lineStart, widthAtBreak});
                widest = std::max(widest, widthAtBreak);
                width -= widthAtBreak;
                lineStart = breakAt;
            }
            width += step;
            before = c;
            at += left - rest.size();
        }
        lines_.push_back({lineStart, end - lineStart, width});
        if (lineStart > from) {
            auto& above = lines_[lines_.size() - 2];
            const size_t moved =
                companyOf(all.substr(lineStart, end - lineStart), all.substr(above.from, above.length));
            const float step = Font::width(all.substr(lineStart - moved, moved), style_.face, style_.size);
            above.length -= moved, above.width -= step;
            lines_.back() = {lineStart - moved, end - lineStart + moved, width + step};
        }
        widest = std::max(widest, width);
        from = end + 1;
    }
    setContentSize(
        {wrapWidth_ > 0 ? wrapWidth_ : widest, boxHeight_ > 0 ? boxHeight_ : lineHeight_ * float(lines_.size())});
}

float Label::leftOf(const Line& line) const {
    const float free = getContentSize().width - line.width;
    return align_ == Align::Left ? 0 : align_ == Align::Center ? free / 2 : free;
}

Vec2 Label::getPlaceOf(size_t byte) const {
    if (lines_.empty()) return {};
    size_t i = lines_.size() - 1;
    while (i > 0 && lines_[i].from > byte) --i;
    const Line& line = lines_[i];
    const std::string_view before = std::string_view(text_).substr(line.from, std::min(byte - line.from, line.length));
    return {leftOf(line) + Font::width(before, style_.face, style_.size),
            getContentSize().height - lineHeight_ * float(i + 1)};
}

void Label::draw(Painter& painter) {
    const Size size = getContentSize();
    if (text_.empty() || !painter.isInSight({-4, -4, size.width + 8, size.height + 8})) return;
    float y = size.height;
    for (const Line& line : lines_) {
        y -= lineHeight_;
        Font::drawLine(painter, std::string_view(text_).substr(line.from, line.length), {leftOf(line), y}, style_,
                       Node::getColor());
    }
}
