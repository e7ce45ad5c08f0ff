#include "engine/draw/Font.h"

#include <array>

#include "engine/app/Screen.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Painter.h"

static constexpr float kBaseline = 0.27f, kLine = 1.25f;  // of the size, from the bottom of a line

char32_t Font::next(std::string_view& text) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t lead = byte(0);
    const size_t length = lead < 0x80 ? 1 : lead >= 0xf0 ? 4 : lead >= 0xe0 ? 3 : lead >= 0xc2 ? 2 : 0;
    char32_t code = lead < 0x80 ? lead : char32_t(lead & (0xff >> (length + 1)));
    bool good = length > 0;
    for (size_t i = 1; i < length; ++i) {
        good &= (byte(i) & 0xc0) == 0x80;
        code = code << 6 | (byte(i) & 0x3f);
    }
    text.remove_prefix(good ? length : 1);
    return good ? code : U'?';
}

bool Font::mayBreak(char32_t before, char32_t next) {
    constexpr std::u32string_view kNeverFirst = U" ，。、；：！？）】》」』”’…,.;:!?)]}%",
                                  kNeverLast = U"（【《「『“‘([{", kUnits = U"级次天个名阶转层万";
    const auto isWordPart = [](char32_t c) { return c < 0x250 && c > ' '; };
    const bool isCounted = before >= '0' && before <= '9' && kUnits.find(next) != kUnits.npos;
    return !isCounted && kNeverFirst.find(next) == kNeverFirst.npos && kNeverLast.find(before) == kNeverLast.npos &&
           !(isWordPart(before) && isWordPart(next));
}

char32_t Font::nextPrinted(std::string_view& text, char32_t before) {
    constexpr char32_t kChinese = 0x2e80;
    constexpr std::string_view kStop = "。";
    const char32_t code = next(text);
    if (code == U'。' && text.starts_with(before == U'…' ? kStop : "。。")) {  // three of them: an ellipsis, two signs
        if (before == U'…') text.remove_prefix(kStop.size());
        return U'…';
    }
    return before < kChinese ? code : code == U':' ? U'：' : code == U',' ? U'，' : code;
}

/// The brush has its colon in the middle of a square; it belongs to the word before it.
static float leftOf(char32_t code, Face face) { return code == U'：' && face == Face::Title ? 0.24f : 0; }

float Font::advance(char32_t code, Face face, float size) {
    constexpr float kColon = 0.8f;  // what it tells about stands close to it
    return (code == U'：' ? kColon - leftOf(code, face) : Glyphs::advance(code, face)) * size;
}

float Font::width(std::string_view text, Face face, float size) {
    float width = 0;
    for (char32_t code = 0; !text.empty(); width += advance(code, face, size)) code = nextPrinted(text, code);
    return width;
}

float Font::lineHeight(Face, float size) { return std::ceil(size * kLine); }

struct Zoom {
    Vec2 scale;
    int frame = -1;
    bool still = false;
    int keep() const { return frame + (still ? 100'000 : 0); }
};
static std::array<Zoom, 32> zooms;

/// Glyphs are drawn anew for a scale that lasts, not for every step of a growing window.
static bool standsStill(Vec2 scale, int frame) {
    for (Zoom& z : zooms) {
        if (z.scale != scale) continue;
        z.still |= z.frame == frame - 1;
        z.frame = frame;
        return z.still;
    }
    *std::ranges::min_element(zooms, {}, &Zoom::keep) = {scale, frame};
    return false;
}

/// A growing window takes the glyphs of the scale at which others stood: it will need them itself in a moment.
static Vec2 growsTo(Vec2 scale, float plain) {
    Vec2 next{plain, plain};
    float least = 1.2f;
    for (const Zoom& z : zooms)
        if (const float growth = z.scale.y / scale.y; z.still && growth > 0.95f && growth < least)
            least = growth, next = z.scale;
    return next;
}

static Color tinted(Color c, Color by) {
    return {uint8_t(c.r * by.r / 255), uint8_t(c.g * by.g / 255), uint8_t(c.b * by.b / 255), uint8_t(c.a * by.a / 255)};
}

void Font::drawLine(Painter& painter, std::string_view text, Vec2 at, const TextStyle& style, Color tint) {
    Glyphs::beginLine();
    if (!painter.isInSight({at.x - style.size, at.y - style.size, 1e5f, 3 * style.size})) return;
    const Affine& t = painter.state().transform;
    const float plain = Screen::pixelsPerPoint();
    Vec2 zoom{Vec2{t.a, t.b}.length(), Vec2{t.c, t.d}.length()};  // device pixels per point
    const bool sharp =
        zoom == Vec2{plain, plain} || (std::min(zoom.x, zoom.y) > plain / 2 && standsStill(zoom, painter.frame));
    const bool onPixels = sharp && t.upright() && t.a > 0 && t.d < 0;
    if (!sharp) zoom = growsTo(zoom, plain);

    const Vec2 pen{at.x, at.y + style.size * kBaseline};
    const auto pass = [&](float stroke, Vec2 shift, Color top, Color bottom) {
        const Glyphs::Strike strike{style.face, zoom * style.size, stroke * zoom.y};
        const float height = style.size * zoom.y;
        // the colour runs over the whole line, so a flat character takes only its share
        const auto colorAt = [&](float up) {  // device pixels above the baseline
            return top.mixedWith(bottom, std::clamp(0.85f - up / height, 0.f, 1.f));
        };
        float x = pen.x + shift.x;
        char32_t code = 0;
        for (std::string_view rest = text; !rest.empty();) {
            code = nextPrinted(rest, code);
            const float from = x - leftOf(code, style.face) * style.size;
            const Vec2 device = t({from, pen.y + shift.y});
            // Chinese stands on whole pixels; letters and digits keep their distances by quarters
            const float left = std::floor(device.x + (code < 0x2e80 ? 0.125f : 0.5f));
            const int quarters = onPixels && code < 0x2e80 ? std::clamp(int((device.x - left) * 4 + 0.5f), 0, 3) : 0;
            const Glyph& g = Glyphs::find(code, strike, quarters);
            if (g.picture.texture) {
                const Size size = g.picture.size;
                const Color high = top == bottom ? top : colorAt(g.offset.y);
                const Color low = top == bottom ? top : colorAt(g.offset.y - size.height);
                if (onPixels)
                    painter.pixels(g.picture, {left + g.offset.x, std::round(device.y) - g.offset.y}, high, low);
                else
                    painter.gradient(g.picture,
                                     {from + g.offset.x / zoom.x, pen.y + shift.y + (g.offset.y - size.height) / zoom.y,
                                      size.width / zoom.x, size.height / zoom.y},
                                     high, low);
            }
            x += advance(code, style.face, style.size);
        }
    };
    if (style.shadow != Vec2{})
        pass(style.stroke, style.shadow, tinted(style.shadowColor, tint), tinted(style.shadowColor, tint));
    if (style.stroke > 0) pass(style.stroke, {}, tinted(style.strokeColor, tint), tinted(style.strokeColor, tint));
    pass(0, {}, tinted(style.color, tint), tinted(style.gradientEnd.a ? style.gradientEnd : style.color, tint));
}
