/*
 * Paints the ornament of a lady's clothes onto the silk that Sitting refers to. Each method sets
 * out places in points, mirrors them by `side` where it paints one half, smooths them and hands
 * the resulting cuts to the silk in the colours of `lady`. Nothing is remembered here, so the
 * order of calls alone decides what covers what. `bodice` also sets the silk's clip and lifts it
 * at its end, so a clip set before it no longer holds afterwards.
 */
#include "art/sheets/ladies/Needle.h"

#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"

namespace art {

using Cut = Lady::Cut;

// Fourteen pairs fan out downwards: the line for x = 100 begins 72 from the middle at the shoulder
// and ends 100 from it at the hem. In each pair the broad line has the band's colour, and the thin
// one, 3.5 further out, the pattern's.
void Needle::stripes(float side) const {
    for (float x = 18; x < 190; x += 13)
        for (const float off : {0.f, 3.5f})
            silk.line(smooth(at(side, {{0.72f * (x + off), 270}, {0.92f * (x + off), 350}, {x + off, 444}})),
                      off > 0 ? 1.1f : 2.2f, mix(lady.band, lady.pattern, off > 0 ? 1 : 0).with(0.30f), {1, 1});
}

void Needle::cape(float side) const {
    const Way rim = smooth(at(side, {{150, 338},
                                     {140, 356},
                                     {122, 352},
                                     {112, 360},
                                     {108, 380},
                                     {90, 382},
                                     {78, 384},
                                     {72, 404},
                                     {54, 406},
                                     {40, 408},
                                     {28, 424},
                                     {8, 424}}));
    // `joined` walks the second line backwards, from (-20, 424) up to (150, 280), so it goes on
    // where the rim ends. Its negative x reaches across the middle, which lets the two halves
    // overlap.
    const Way outline = joined(rim, smooth(at(side, {{150, 280}, {30, 270}, {-60, 380}, {-20, 424}})));
    // The shadow lies 5 points lower and comes before the cloth, which then hides all of it but
    // the soft edge below the rim.
    silk.glaze(silk.shape(moved(outline, 0, 5), 4), Tint(0.45f, 0.40f, 0.50f, 0.8f));
    silk.lay(silk.shape(outline), lady.cape);
    // The thin line runs 9 points higher and about 3 nearer to the middle; the factor `side` keeps
    // that direction inward on both halves.
    for (const auto& [off, wide] : {std::pair{0.f, 5.f}, {-9.f, 1.2f}})
        silk.line(moved(rim, 0.35f * off * side, off), wide, lady.metal, {1, 1});
    silk.line(moved(rim, 0, -1), 1.2f, mix(lady.metal, Tint(1, 1, 1), 0.6f), {1, 1});
    for (const Spot s : {Spot{122, 334}, {92, 362}, {56, 386}, {86, 330}}) {
        const Spot c{middleX + side * s.x, s.y};
        blossom(silk, c, 7, lady.pattern, 0.4f);
        // Five petals stand around each blossom, from 8 to 17 points off its centre, with their
        // tips turned on by 0.3 radians.
        for (const float a : {0.3f, 1.6f, 2.8f, 4.1f, 5.3f})
            petal(silk, {c.x + 8 * std::cos(a), c.y + 8 * std::sin(a)},
                  {c.x + 17 * std::cos(a + 0.3f), c.y + 17 * std::sin(a + 0.3f)}, 5, mix(lady.metal, lady.cape, 0.3f),
                  lady.metal);
    }
}

void Needle::bodice() const {
    const Way top = evenly(
        smooth({{middleX - 84, 346}, {middleX - 40, 354}, {middleX, 362}, {middleX + 40, 354}, {middleX + 84, 346}}));
    // The lower corners are given from left to right because `joined` reverses them; otherwise the
    // outline would cross itself.
    const Silk::Cut cloth = silk.shape(joined(top, {{middleX - 84, 444}, {middleX + 84, 444}}));
    silk.glaze(silk.stroke(moved(top, 0, -2), 8, {1, 1}, 3), Tint(0.70f, 0.42f, 0.36f, 0.7f));
    silk.lay(cloth, lady.inner);
    // Blossoms and folds reach beyond the cloth, so all until `anywhere` is held within it.
    silk.within(cloth);
    for (const Spot s : {Spot{0, 394}, {-30, 388}, {30, 388}})
        blossom(silk, {middleX + s.x, s.y}, s.x != 0 ? 5 : 9, lady.gem, 0.3f);
    // Seven soft ridges draw together towards the waist: the outermost goes from 45 points off the
    // middle to 36. They only gather height here; `lit` turns it into light and shade.
    Mask high = silk.flat();
    for (int i = -3; i <= 3; ++i)
        silk.raise(high,
                   silk.stroke(
                       {{middleX + 15 * float(i), 360}, {middleX + 13 * float(i), 400}, {middleX + 12 * float(i), 444}},
                       9, {1, 1}, 2.5f),
                   2);
    silk.lit(cloth, high, Tint(0.3f, 0.12f, 0.2f, 0.8f), Tint(1, 0.96f, 0.9f, 0.3f));
    silk.line(moved(top, 0, 4), 9, lady.band, {1, 1});
    for (const float y : {0.f, 8.5f}) silk.line(moved(top, 0, y), 1.2f, lady.metal, {1, 1});
    silk.anywhere();
}

void Needle::trim(const Way& way, float size) const {
    constexpr int count = 18;
    for (int i = 0; i < count; ++i) {
        // The half step keeps ornaments off both ends: the first sits at 1/36 of the way.
        // `placeOn` counts points, not length, so spacing is even only if the points of `way` are.
        const Spot c = placeOn(way, (float(i) + 0.5f) / count);
        if (i % 2) blossom(silk, c, size, lady.pattern, float(i));
        else
            for (const float a : {0.8f, 2.3f, 3.9f, 5.5f})
                silk.line({c,
                           {c.x + 1.5f * std::cos(a), c.y + 1.5f * std::sin(a)},
                           {c.x + size * std::cos(a + 0.4f), c.y + size * std::sin(a + 0.4f)}},
                          1.0f, lady.pattern.with(0.8f));
    }
}

void Needle::embroidery(float side) const {
    const Tint pale = mix(lady.pattern, lady.robe, 0.15f), deep = mix(lady.band, lady.robe, 0.35f);
    const auto spray = [&](const Way& places, float size) {
        const Way stem = evenly(smooth(at(side, places)));
        silk.line(stem, 1.2f, deep.with(0.8f), {0.8f, 0.2f});
        for (int i = 0; i < 8; ++i) {
            // The twigs start between 0.08 and 0.885 of the stem. The second place, 0.06 further
            // on, thus stays before the end and always gives a direction.
            const float t = 0.08f + 0.115f * float(i), s = i % 2 ? 1.f : -1.f;
            const Spot a = placeOn(stem, t), b = placeOn(stem, t + 0.06f);
            const float far = std::max(0.1f, std::hypot(b.x - a.x, b.y - a.y)), ux = (b.x - a.x) / far,
                        uy = (b.y - a.y) / far;
            // The tip lies 1.3 sizes along the stem and 1.1 to the side that `s` picks by turns.
            // Where the stem goes straight up, that is 1.1 left or right and 1.3 up.
            const Spot tip{a.x + size * (1.3f * ux - 1.1f * uy * s), a.y + size * (1.3f * uy + 1.1f * ux * s)};
            if (i % 3 == 1) {
                silk.line({a, {(a.x + tip.x) / 2, (a.y + tip.y) / 2}, tip}, 0.9f, deep.with(0.8f));
                blossom(silk, tip, size * 0.62f, pale, t * 9);
            } else petal(silk, a, tip, size * 0.62f, deep, mix(deep, pale, 0.7f));
        }
        blossom(silk, stem.back(), size * 0.8f, pale, 0.4f);
    };
    spray({{118, 424}, {114, 396}, {102, 366}, {80, 342}}, 9);
    spray({{46, 420}, {56, 404}, {60, 388}}, 6.5f);
}

}  // namespace art
