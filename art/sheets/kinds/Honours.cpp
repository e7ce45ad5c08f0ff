#include <cairo.h>

#include <algorithm>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// What holds a title's plate at both ends and stands on its top; who sees it from afar knows its worth.
struct Splendour {
    const char* bearer;  // looks to the right, its mirror image stands at the left
    float size, inside;  // how large, and how much of it the plate covers
    const char* crest;
};
constexpr Splendour ranks[] = {{"fluffy-cloud", 30, 0.42f, nullptr},
                               {"liberty-wing", 42, 0.34f, nullptr},
                               {"liberty-wing", 54, 0.36f, "lotus"},
                               {"spiked-dragon-head", 50, 0.36f, "lotus"},
                               {"spiked-dragon-head", 60, 0.36f, "flame"}};

/// A title as it is borne over a head: words on a plate of the letters' colour, in five ranks of splendour.
Painted honour(const Entry& e) {
    Canvas c(e.w, e.h);
    const int rank = std::clamp(int(e.number("rank", 1)), 1, int(std::size(ranks)));
    const Splendour& look = ranks[rank - 1];
    const std::string colour = e.word(0, "gold");
    const Ramp &metal = rank == 1 ? bronze : gold, &ground = colour == "gold" || colour == "fire" || colour == "red"
                                                                 ? lacquer
                                                             : colour == "ice" ? sapphire
                                                                               : ramp(colour);
    const float middle = c.h() / 2, high = 36, end = look.size * (1 - look.inside), wide = c.w() - 2 * end;
    if (rank > 3)
        c.paint([&](float x, float y) {
            const float dx = (x - c.w() / 2) / (c.w() / 2), dy = (y - middle) / middle;
            return light(colour).with(0.5f * std::max(0.f, 1 - dx * dx - dy * dy));
        });
    const Mask bearers = c.shape([&](cairo_t* cairo) {
        for (const int side : {1, -1}) {
            cairo_save(cairo);
            cairo_translate(cairo, c.w() / 2, 0);
            cairo_scale(cairo, side, 1);
            symbol(cairo, look.bearer, c.w() / 2 - look.size - 2, middle - look.size * 0.56f, look.size);
            cairo_restore(cairo);
        }
    });
    cast(c, bearers, metal, 2.4f);
    if (look.crest)
        cast(c, c.shape([&](cairo_t* cairo) { symbol(cairo, look.crest, c.w() / 2 - 15, middle - high / 2 - 21, 30); }),
             rank > 4 ? fire : metal, 2);

    const Mask plate = c.plaque(end, middle - high / 2, wide, high, 6);
    c.shadow(plate, 3, 0, 2, 0.6f);
    const Mask body = rim(c, plate, rank > 2 ? 2.2f : 1.6f, metal);
    c.fade(body, ground.at(0.26f), ground.at(0.07f));
    c.innerShadow(body, 6, 0, 0, 0.35f, ground.at(0.55f));
    if (rank > 1) {
        const Mask inner = body.shrunk(1.6f * float(c.detail()));
        c.fill(inner - inner.shrunk(0.7f * float(c.detail())), metal.at(0.7f).with(0.55f));
    }
    if (rank > 2)  // stones where the rim is widest
        for (const float y : {middle - high / 2 + 1, middle + high / 2 - 1}) {
            const Mask stone =
                c.line({{c.w() / 2 - 7, y}, {c.w() / 2, y - 4}, {c.w() / 2 + 7, y}, {c.w() / 2, y + 4}}, 1, true) +
                c.circle(c.w() / 2, y, 3.4f);
            cast(c, stone, &ground == &lacquer ? ruby : ground, 1.6f);
        }
    std::string words = e.text.empty() ? e.value("text") : e.text;
    if (const size_t dot = words.find("·"); dot != words.npos) words.erase(0, dot + std::string("·").size());
    const float margin = 10;
    letters(c, c.text(words, end + margin, middle - high / 2 + 3, wide - 2 * margin, high - 7),
            colour == "violet" ? "lilac" : colour, 2);
    return {c.finished(), {}};
}

}  // namespace

KindTable honourKinds() { return {{"honour", honour}}; }

}  // namespace art
