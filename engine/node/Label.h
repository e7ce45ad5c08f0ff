#pragma once
#include <string>
#include <vector>

#include "engine/draw/Font.h"
#include "engine/node/Node.h"

/// Plain text. Its content size is right at once, also before it is on screen. Laid out again only when it changed.
class Label : public Node {
public:
    enum class Align : uint8_t { Left, Center, Right };

    Label() { setAnchorPoint({0.5f, 0.5f}); }
    explicit Label(std::string text, TextStyle style = {});

    void setString(std::string text);
    const std::string& getString() const { return text_; }
    void setStyle(const TextStyle& style);
    const TextStyle& getStyle() const { return style_; }
    void setColor(Color c) override;
    void setFontSize(float size);
    void setStroke(float width, Color color = {0, 0, 0, 255});
    /// Wraps at `width` (0: one line per "\n"); a height > 0 fixes the box, text at its top.
    void setDimensions(float width, float height = 0);
    void setAlign(Align align);
    /// Lower-left corner of the character that begins at a byte of the text; its end is the last one's right.
    Vec2 getPlaceOf(size_t byte) const;
    float getTextHeight() const { return lineHeight_ * float(lines_.size()); }  // also of what a fixed box cuts off

    std::string getText() const override { return text_; }
    void draw(Painter&) override;

private:
    struct Line {
        size_t from, length;
        float width;
    };
    void layOut();
    float leftOf(const Line& line) const;

    std::string text_;
    TextStyle style_;
    std::vector<Line> lines_;
    float wrapWidth_ = 0, boxHeight_ = 0, lineHeight_ = 0;
    Align align_ = Align::Left;
};
