/*
 * Paints lettering for the art sheets: rimmed captions, strips of digits, and two kinds of red
 * seal. Each painter takes an Entry, builds masks of its letters on a Canvas of the entry's size,
 * then fills or letters them in layers, so later fills cover earlier ones. The painters share no
 * state and are reached through the table at the end, which maps a kind's name to its function.
 */
#include <cairo.h>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

Painted caption(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // The rim's width also insets the text box, which leaves room for the rim around the letters.
    const float rimWidth = e.h > 28 ? 2.2f : 1.5f;
    const float x = rimWidth + 1, y = rimWidth, w = c.w() - 2 * x, h = c.h() - 2 * rimWidth - 2;
    const Mask ink = e.has("print") ? c.shape([&](cairo_t* cairo) { plainText(cairo, e.text, x, y, w, h, 24, 0); })
                                    : c.text(e.text, x, y, w, h);
    letters(c, ink, e.word(0, "gold"), rimWidth);
    if (e.has("print") && e.has("white")) c.fill(ink, Tint(0xffffff));  // as bright as a button's own text
    return {c.finished(), {}};
}

/// A strip of equal cells, one character each.
Painted digits(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const std::string text = e.text.empty() ? "0123456789" : e.text;
    // Cells are counted in bytes, so each character must be a single byte. The default ten digits
    // on a canvas 200 wide give cells of 20.
    const float cell = c.w() / float(text.size()), rimWidth = e.h > 26 ? 2 : e.h > 17 ? 1.4f : 1;
    // every digit as large as a "0" may be, whatever its own width
    const float width = cell - 2 * rimWidth - 0.6f, size = plainSize("0", width, c.h() - 2 * rimWidth - 1);
    const Mask all = c.shape([&](cairo_t* cairo) {
        for (size_t i = 0; i < text.size(); ++i) {
            const float x = float(i) * cell + rimWidth + 0.3f, w = width, h = c.h() - 2 * rimWidth - 1;
            // A space draws nothing but still takes up its cell, since x comes from the index.
            if (text[i] == ' ') continue;
            if (text[i] == '-') cairo_rectangle(cairo, x, c.h() / 2 - h * 0.09f, w, h * 0.19f), cairo_fill(cairo);
            else if (text[i] == '+') {
                cairo_rectangle(cairo, x, c.h() / 2 - h * 0.09f, w, h * 0.19f), cairo_fill(cairo);
                // The upright is as long as the bar is wide and equally thick, so the plus has
                // equal arms.
                cairo_rectangle(cairo, x + w / 2 - h * 0.09f, c.h() / 2 - w / 2, h * 0.19f, w), cairo_fill(cairo);
            } else plainText(cairo, std::string(1, text[i]), x, rimWidth, w, h, size);
        }
    });
    if (e.has("plate")) c.fill(c.whole(), Tint(0x0a0503, 0.8f));
    letters(c, all.grown(c.h() * 0.065f), e.word(0, "gold"), rimWidth);
    return {c.finished(), {}, Atlas::Border::Kept};
}

/// Red seal ink pressed on paper, worn at its edges.
Painted stamp(const Entry& e) {
    Canvas c(e.w, e.h);
    // The frame's height stops at 46: a canvas 60 high gives 39.6, one 100 high gives 46.
    const float turn = e.number("turn", 0), x = c.w() / 2, y = c.h() / 2, h = std::min(c.h() * 0.66f, 46.f),
                w = std::min(c.w() - 14, h * 2.6f);
    const auto turned = [&](const auto& draw) {
        return c.shape([&](cairo_t* cairo) {
            // Moving the origin to the centre first makes words and frame turn together about the
            // middle.
            cairo_translate(cairo, x, y);
            cairo_rotate(cairo, turn * M_PI / 180);
            draw(cairo);
        });
    };
    // strokes of a brush are too thin for a seal
    const Mask words = turned([&](cairo_t* cairo) {
                           brushText(cairo, e.text, -w / 2 + 5, -h / 2 + 4, w - 10, h - 8);
                       }).grown(0.55f * float(c.detail()));
    Mask ink = words + turned([&](cairo_t* cairo) {
                   cairo_set_line_width(cairo, 2.4);
                   cairo_rectangle(cairo, -w / 2, -h / 2, w, h);
                   cairo_stroke(cairo);
               });
    for (int py = 0; py < ink.h; ++py)
        for (int px = 0; px < ink.w; ++px) {
            const float worn = layeredNoise(float(px) * 0.09f, float(py) * 0.09f, 3, 5) * 1.6f + 1;
            // Letters keep at least 0.75 of their ink while the frame may fade to 0.3, so the wear
            // leaves the words readable.
            ink.at(px, py) *= std::clamp(worn, words.at(px, py) > 0 ? 0.75f : 0.3f, 1.f);
        }
    // The dark, wider copy goes down first, so only its edge shows around the red.
    c.fill(ink.grown(float(c.detail())), Tint(0x2a0301, 0.6f));
    c.fill(ink, Tint(0xf0452a));
    return {c.finished(), {}};
}

/// A name seal: its letters below one another, left out of the red.
Painted chop(const Entry& e) {
    Canvas c(e.w, e.h);
    const float rim = 1.5f, w = c.w() - 2 * rim, h = c.h() - 2 * rim;
    std::vector<std::string> letters;
    for (const char byte : e.text) {
        // UTF-8 continuation bytes look like 10xxxxxx; any other byte starts a new letter, so the
        // two bytes C3 A9 stay together as one.
        if ((byte & 0xC0) != 0x80) letters.emplace_back();
        letters.back() += byte;
    }
    // The max keeps empty text from dividing by zero. With h at 57, three letters get 15 each.
    const float line = (h - 12) / float(std::max<size_t>(1, letters.size()));
    const Mask words = c.shape([&](cairo_t* cairo) {
                            for (size_t i = 0; i < letters.size(); ++i)
                                brushText(cairo, letters[i], rim + 3, rim + 6 + line * float(i), w - 6, line);
                        }).grown(0.3f * float(c.detail()));
    Mask ink = c.box(rim, rim, w, h, 4);
    for (int y = 0; y < ink.h; ++y)
        for (int x = 0; x < ink.w; ++x)
            ink.at(x, y) *= std::clamp(layeredNoise(float(x) * 0.09f, float(y) * 0.09f, 3, 5) * 1.4f + 1.1f, 0.7f, 1.f);
    c.fill(c.box(0, 0, c.w(), c.h(), 5), Tint(0x2a0301, 0.7f));
    c.fill(ink, Tint(0xc92a1a));
    // The letters are painted pale over the worn red, so the wear doesn't touch them.
    c.fill(words, Tint(0xffeccb));
    return {c.finished(), {}};
}

}  // namespace

KindTable textKinds() { return {{"caption", caption}, {"digits", digits}, {"stamp", stamp}, {"chop", chop}}; }

}  // namespace art
