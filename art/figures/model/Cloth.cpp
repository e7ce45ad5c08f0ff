/*
 * Patterns for cloth, armour and metal, mostly as functions that take a place (u, v) and return
 * its colour, gloss, shine and relief. Repeating patterns scale u and v to cells, take the whole
 * part as the cell's number and the fraction as the place inside it. Nothing is stored between
 * calls: variation comes from sines of the place or cell, so the same spot looks the same each
 * time. Only the plate layer builds geometry, giving every facet a surface of its own.
 */
#include "art/figures/model/Cloth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>

#include "art/common/Numbers.h"

namespace art {

Surface plain(Colour colour, float gloss, float shine) {
    return [=](float, float) { return Finish{colour, gloss, shine}; };
}

// The count is rounded and the other waves turn whole times, so the folds close where u = 1 meets
// u = 0. Subtracting part of the square makes crests shallow and valleys deep: where the fade is
// 1, a depth of 0.1 runs from 0.865 to 1.065.
std::function<float(float, float)> pleats(float count, float depth, float from) {
    return [=](float u, float v) {
        const float a = 2 * pi * u,
                    wave = std::sin(std::round(count) * a + 1.1f * std::sin(3 * a) + 0.7f * std::sin(2 * a + 1));
        return 1 + depth * softly(from, 1, v) * (wave - 0.35f * wave * wave);
    };
}

bool woven(float u, float v, float columns, float rows) {
    // Odd rows move by half a cell, so motifs stand between those of the row before.
    const float y = v * rows, x = u * columns + (int(y) % 2 ? 0.5f : 0.f);
    const float dx = x - std::floor(x) - 0.5f, dy = y - std::floor(y) - 0.5f;
    const float r = std::hypot(dx, dy * 1.1f);
    return r < 0.075f || std::abs(r - 0.175f) < 0.035f;
}

bool fret(float u, float v, float count) {
    static constexpr std::array<std::string_view, 8> key = {"########", "........", "######.#", "#....#.#",
                                                            "#.##.#.#", "#.#..#.#", "#.####.#", "#......#"};
    // Outside this range v * 8 would index past the eight rows of the key; u needs no such check,
    // as it repeats. With count 10, u = 0.27 and v = 0.3 read row 2, column 5, a '#'.
    if (v < 0 || v >= 1) return false;
    const float x = u * count;
    return key[size_t(v * 8)][size_t((x - std::floor(x)) * 8)] == '#';
}

float clouds(float u, float v, float columns, float rows) {
    const float y = v * rows, x = u * columns + (int(y) % 2 ? 0.5f : 0.f);
    const float dx = (x - std::floor(x) - 0.5f) * 2, dy = (y - std::floor(y) - 0.5f) * 2;
    // Holds the distance to the nearest stroke in units of 0.055. Starting at 2 leaves untouched
    // places at 0, while strokes are full up to half a unit and fade out at one and a half.
    float line = 2;
    for (const float side : {-1.f, 1.f}) {  // two curls that meet in the middle
        const float cx = dx - side * 0.34f, cy = dy + 0.1f, r = std::hypot(cx, cy);
        const float turn = std::atan2(cy, -side * cx) / (2 * pi);
        // Taking the angle off the radius makes a spiral, and rounding to multiples of 0.17 finds
        // its nearest winding. The sign of `side` mirrors the second curl.
        const float coil = r - 0.16f * (turn + 0.5f);
        if (r < 0.40f) line = std::min(line, std::abs(coil - 0.17f * std::round(coil / 0.17f)) / 0.055f);
    }
    if (std::abs(dy - 0.42f) < 0.06f && std::abs(dx) < 0.62f) line = std::min(line, std::abs(dy - 0.42f) / 0.055f);
    return std::clamp(1.5f - line, 0.f, 1.f);
}

Surface scales(Colour metal, Colour lace, float rows, float columns) {
    return [=](float u, float v) {
        const float row = v * rows, column = u * columns + (int(row) % 2 ? 0.5f : 0.f);
        const float y = row - std::floor(row), x = column - std::floor(column) - 0.5f;
        // The rim rises from 0.10 in the middle of a plate to 0.225 at its sides; below it the
        // dark lace shows.
        const float rim = 0.10f + 0.5f * x * x;  // plates are round at their lower ends
        const float side = softly(0.5f, 0.38f, std::abs(x)), high = 0.0035f + 0.0045f * (1 - y) * side;
        if (y < rim) return Finish{lace * 0.45f, 0.2f, 0, 0.0005f};
        if (y < rim + 0.14f) return Finish{metal * 1.1f, 0.75f, 0, high};
        return Finish{metal * (0.66f + 0.22f * y - (std::abs(x) > 0.42f ? 0.22f : 0.f)), 0.62f, 0, high};
    };
}

Surface lamellae(Colour plate, Colour lace, float rows, float columns) {
    return [=](float u, float v) {
        const float row = v * rows, y = row - std::floor(row), column = u * columns,
                    x = column - std::floor(column) - 0.5f;
        // `own` depends only on the cell's numbers, so a whole plate shares one brightness,
        // between 0.70 and 1.06.
        const float side = std::abs(x),
                    own = 0.88f + 0.18f * std::sin(12.9f * std::floor(column) + 7.3f * std::floor(row));
        if (y < 0.07f || side > 0.465f) return Finish{plate * 0.22f, 0.15f, 0, 0};
        const float stitch = std::min(std::abs(y - 0.30f), std::abs(y - 0.74f));
        if (std::abs(side - 0.20f) < 0.065f && stitch < 0.10f) return Finish{lace, 0.1f, 0, 0.0065f};
        const float bowed = 0.0030f * softly(0.47f, 0.25f, side) + 0.0035f * (1 - y);
        return Finish{plate * (own * (0.80f + 0.25f * (1 - y))), 0.60f, 0, bowed};
    };
}

// `at` must also answer for v a little beyond 1, because the last row overhangs: with 4 rows its
// lower edge lies at 1.04. `inside` is a point behind the plates, used to tell which way is out.
void layPlates(Sculpture& s, const std::function<Vec(float, float)>& at, Vec inside, int rows, int columns,
               Colour plate, Colour lace) {
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            // Each plate leaves 3% of a column free on either side and reaches 0.16 of a row over
            // the next one.
            const float own = std::sin(12.9f * float(column) + 7.3f * float(row)),
                        left = (float(column) + 0.03f) / float(columns),
                        right = (float(column) + 0.97f) / float(columns), top = float(row) / float(rows),
                        low = (float(row) + 1.16f) / float(rows);
            const Vec middle = at((left + right) / 2, (top + low) / 2);
            Vec out = (at(right, top) - at(left, top)).cross(at(left, low) - at(left, top)).unit();
            // The cross product's sign depends on how `at` runs, so the normal is turned away from
            // `inside`; otherwise the lift below could sink plates into the body.
            if (out.dot(middle - inside) < 0) out = -out;
            // `over` lifts just the lower edge, so that it lies above the top of the next row
            // instead of cutting through it. `lean` is added on the left and taken off on the
            // right, which twists the plate slightly.
            const Vec over = out * 0.0085f, lean = out * (0.0012f * own);  // no plate hangs quite like its neighbour
            // Everything is captured by value, since the surface is built from variables that end
            // with this turn of the loop.
            const Surface surface = [=, steel = plate * (1.15f + 0.12f * own)](float u, float v) {
                const float x = std::abs(u - 0.5f), y = 1 - v,
                            corner = std::hypot(std::max(0.f, x - 0.34f) / 0.16f, std::max(0.f, 0.10f - y) / 0.10f);
                // `corner` passes 1 only beyond a quarter ellipse near v = 1, which rounds the two
                // corners there by colour while the facet stays four-sided.
                if (corner > 1) return Finish{plate * 0.12f, 0.1f, 0, 0};
                const float braid = std::abs(v - 0.36f) / 0.085f;  // one lace runs through a whole row
                const bool knot = std::abs(x - 0.20f) < 0.060f && v > 0.62f && v < 0.84f;
                if (braid < 1 || knot) {
                    const float twist = 0.80f + 0.25f * std::sin(knot ? 55 * v : 25 * u + 3 * (v - 0.36f) / 0.085f);
                    return Finish{lace * (1.30f * twist), 0.1f, 0, 0.0034f * (knot ? 1 : 1 - braid * braid)};
                }
                const float rim = std::max(corner, (x - 0.40f) / 0.10f);  // worn bright where it is bevelled
                return Finish{mixed(steel, steel * 1.5f + Colour{0.06f, 0.06f, 0.06f}, softly(0.45f, 0.8f, rim)), 0.62f,
                              0, 0.0022f * softly(1.f, 0.4f, rim)};
            };
            s.facet(at(left, top) + lean, at(right, top) - lean, at(right, low) + over - lean,
                    at(left, low) + over + lean, inside, surface);
        }
}

Surface feathers(Colour down, Colour tip, float rows, float columns) {
    return [=](float u, float v) {
        const float row = v * rows, column = u * columns + (int(row) % 2 ? 0.5f : 0.f);
        const float y = row - std::floor(row), x = column - std::floor(column) - 0.5f;
        // Ends lie towards higher v, the other way round from the scales: the root shows from y =
        // 0.97 at the quill, but already from 0.595 at the sides.
        const float end = y + 1.5f * x * x;  // the next row's root shows between two ends
        const float quill = std::abs(x) < 0.04f ? 1.12f : 1.f;
        if (end > 0.97f) return Finish{down * 0.45f, 0.05f, 0, 0};
        return Finish{mixed(down, tip, softly(0.62f, 0.86f, end)) * (quill * (0.72f + 0.3f * y)), 0.15f, 0,
                      0.002f + 0.006f * y};
    };
}

Surface chased(Colour metal) {
    return [=](float u, float v) {
        // The groove is a bell curve around |cos| = 0.80, met for instance near u = 0.1, and so
        // runs along v on both sides of each ridge.
        const float out = std::abs(std::cos(2 * pi * u)), groove = std::exp(-std::pow((out - 0.80f) / 0.09f, 2.f)),
                    blow = std::sin(37 * u + 5 * std::sin(13 * v)) * std::sin(41 * v + 4 * std::sin(19 * u));
        const Colour soot = metal * 0.22f, worn = metal * 1.12f + Colour{0.08f, 0.07f, 0.05f};
        const Colour c = mixed(mixed(metal * (0.72f + 0.08f * blow), worn, softly(0.86f, 0.97f, out)), soot,
                               std::min(0.9f, 0.8f * groove + 0.5f * softly(0.22f, 0, v)));
        return Finish{c, 0.80f - 0.4f * groove, 0, 0.004f - 0.0025f * groove + 0.0005f * blow};
    };
}

Surface ethereal(Colour light) {
    return [=](float u, float v) {
        // The cosine splits the way round into two halves of unequal brightness, with bright edges
        // at u = 0 and 0.5 and a paler rib at 0.25 and 0.75 that stops before the end.
        const float across = std::cos(2 * pi * u), side = std::abs(across);
        if (side > 0.80f || v > 0.97f) return Finish{mixed(light, {1, 1, 1}, 0.65f), 0.7f, 0.75f};
        if (side < 0.12f && v < 0.90f) return Finish{mixed(light, {1, 1, 1}, 0.35f), 0.7f, 0.60f};
        return Finish{light * (across > 0 ? 0.62f : 0.42f) * (0.75f + 0.35f * v), 0.85f, 0.18f};
    };
}

Surface rimmed(Colour metal, Colour rim, float edge) {
    return [=](float, float v) {
        // `edge` is a divisor and must be above 0. With edge = 0.1, v = 0.95 gives 0.5, the top of
        // the rounded rim at 0.006; the cap at 1 keeps the height from dipping below zero past the
        // end.
        const float in = (v - (1 - edge)) / edge;
        if (in < 0) return Finish{metal, 0.82f, 0, 0};
        return Finish{rim, 0.85f, 0, 0.006f * std::sin(pi * std::min(1.f, in))};
    };
}

}  // namespace art
