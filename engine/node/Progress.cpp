/*
 * Draws part of a picture, straight or as a pie, and text from a strip of equal cells.
 * `Progress::draw` works from the current percentage: four kinds cut the same fraction from
 * picture and box, while Radial builds a fan of triangles. `DigitLabel` changes text and size
 * together in `setString`, one cell a character, so its box fits what it draws.
 */
#include "engine/node/Progress.h"

#include "engine/draw/Painter.h"

void Progress::draw(Painter& painter) {
    if (!picture_ || percent_ <= 0) return;
    const Size s = getContentSize(), p = picture_->size;
    const float f = percent_ / 100;
    switch (kind_) {
        case Kind::FromLeft:
            return painter.part(*picture_, {0, 0, p.width * f, p.height}, {0, 0, s.width * f, s.height}, getColor());
        case Kind::FromRight:
            return painter.part(*picture_, {p.width * (1 - f), 0, p.width * f, p.height},
                                {s.width * (1 - f), 0, s.width * f, s.height}, getColor());
        case Kind::FromTop:
            return painter.part(*picture_, {0, 0, p.width, p.height * f},
                                {0, s.height * (1 - f), s.width, s.height * f}, getColor());
        // Picture rows count from the top, the node's y from the bottom. At 25% of 100 points this
        // takes rows 75 to 100 and lays them at y 0 to 25.
        case Kind::FromBottom:
            return painter.part(*picture_, {0, p.height * (1 - f), p.width, p.height * f},
                                {0, 0, s.width, s.height * f}, getColor());
        case Kind::Radial:
            break;
    }
    if (f >= 1) return painter.picture(*picture_, getBox(), getColor());
    // a fan from straight up; its last corner stands where the sweep has come to
    const Vec2 middle{s.width / 2, s.height / 2};
    const float end = f * 6.2831853f, turn = reversed_ ? -1.f : 1.f;
    const auto rim = [&](float angle) {
        const float x = std::sin(angle) * turn, y = std::cos(angle);
        // Stretches the direction until its longer part is 1: at 45 degrees (0.71, 0.71) becomes
        // (1, 1), the upper right corner of the box.
        const float reach = 1 / std::max(std::abs(x), std::abs(y));  // to the edge of the box
        return Vec2{middle.x * (1 + x * reach), middle.y * (1 + y * reach)};
    };
    std::array<Painter::Vertex, 7> corners;
    constexpr uint16_t kFan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    size_t count = 0;
    const auto add = [&](Vec2 at) {
        corners[count++] = {at, getColor(), {at.x * p.width / s.width, (s.height - at.y) * p.height / s.height}};
    };
    add(middle);
    add(rim(0));
    // Without the box corners already passed, the fan would cut straight across them. At 50% there
    // are two, which makes 5 vertices and 3 triangles; `end` stays below a full turn, so 7
    // vertices are enough.
    for (float corner = 0.7853982f; corner < end; corner += 1.5707963f) add(rim(corner));
    add(rim(end));
    // only what the picture has: beyond its trimmed edge the sheet holds its neighbours
    const float sx = s.width / p.width, sy = s.height / p.height;
    const Vec2 o = picture_->offset;
    const Size seen{picture_->pixels.width / picture_->density, picture_->pixels.height / picture_->density};
    // The offset counts from the picture's top, the clip from the bottom: height 100, offset 10
    // and 60 seen leave 30 below.
    painter.pushClip({o.x * sx, (p.height - o.y - seen.height) * sy, seen.width * sx, seen.height * sy});
    painter.triangles(picture_.get(), corners, std::span(kFan).first((count - 2) * 3));
    painter.popClip();
}

DigitLabel::DigitLabel(std::string text, PicturePtr strip, float w, float h, char first)
    : strip_(std::move(strip)), cellWidth_(w), cellHeight_(h), first_(first) {
    setAnchorPoint({0.5f, 0.5f});
    setString(std::move(text));
}
void DigitLabel::setString(std::string text) {
    text_ = std::move(text);
    setContentSize({cellWidth_ * float(text_.size()), cellHeight_});
}
void DigitLabel::draw(Painter& painter) {
    if (!strip_) return;
    float x = 0;
    for (const char c : text_) {
        // With `first_` '0' and cells 20 wide, '7' is cut out at x 140.
        painter.part(*strip_, {float(c - first_) * cellWidth_, 0, cellWidth_, cellHeight_},
                     {x, 0, cellWidth_, cellHeight_}, getColor());
        x += cellWidth_;
    }
}
