/*
 * Paints one close view of an eye in two passes over the picture. The first gives each point a
 * height, a colour, a gloss and a glow: the two lid curves decide whether it is skin, open ball or
 * closed lid. The second can start only when the heights are complete, since it reads neighbours
 * for the slope and blurred copies for the hollows, and then lights each point from two sides.
 * Lengths are counted in a unit taken from the picture's height, so the eye scales with it.
 */
#include "art/sheets/title/Eye.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using clay::mixed;

/// Skin as a relief: how high a place is, and what it is made of. x runs right, y up, the eye in the middle.
struct Place {
    // In the same unit as x and y, so that a difference of heights over a distance is a true
    // slope.
    float high = 0;
    Colour color;
    float gloss = 0, glow = 0;
    bool isBall = false;
};

/// Grains of skin that lie close to each other, `around` of them in a row that closes.
struct Grain {
    float rim = 0, far = 0;  // how far its border is, and its middle
    uint32_t id = 0;
};
// Looks at the nine cells around the place, each with one middle pushed a little off its centre,
// and keeps the nearest and the second nearest distance. Rows shift by a quarter of a cell to
// either side in turn, so the grains lie like bricks.
Grain grainAt(float across, float row, int around) {
    const int column = int(std::floor(across)), line = int(std::floor(row));
    Grain grain{.far = 9};
    float second = 9;
    for (int j = line - 1; j <= line + 1; ++j)
        for (int i = column - 1; i <= column + 1; ++i) {
            // The column is wrapped so that the row closes: with 46 around, column -1 gives 45 and
            // column 46 gives 0, and the same grain is met from both sides of the seam. The second
            // modulo is needed because the remainder of a negative number is negative.
            const uint32_t id = uint32_t(((i % around) + around) % around) * 131 + uint32_t(j + 40) * 7907;
            const float x = float(i) + 0.5f + (j & 1 ? 0.25f : -0.25f) + 0.34f * (dice(id) - 0.5f),
                        y = float(j) + 0.5f + 0.30f * (dice(id + 1) - 0.5f), far = std::hypot(across - x, row - y);
            if (far < grain.far) second = grain.far, grain.far = far, grain.id = id;
            else second = std::min(second, far);
        }
    // Zero where two middles are equally far, which is the border, and growing toward a middle. It
    // is a difference of two distances, not the way to the border itself.
    grain.rim = second - grain.far;
    return grain;
}

/// The edges of both lids, and how far a place is from them: negative between them.
struct Lids {
    static float upper(float x) { return 0.27f - 0.50f * (x - 0.08f) * (x - 0.08f) + 0.07f * x; }
    static float lower(float x) { return -0.23f + 0.42f * (x + 0.06f) * (x + 0.06f) + 0.05f * x; }
    // The upright gap is divided by the length of the edge's slope, which makes it nearly the
    // distance across the edge. The curves cross near x = -0.71 and x = 0.76; beyond that a place
    // is outside one lid at least, so the corners of the eye need no case of their own.
    static float above(float x, float y) { return (y - upper(x)) / std::hypot(1.f, 1.f * (x - 0.08f)); }
    static float below(float x, float y) { return (lower(x) - y) / std::hypot(1.f, 0.84f * (x + 0.06f)); }
};

/// The burning town as the eye mirrors it: how bright the fire is there.
float mirrored(float x, float y) {
    constexpr float roofs = -0.10f, storey = 0.050f;
    float town = softly(roofs + 0.003f, roofs - 0.003f, y);
    for (int i = 0; i < 3; ++i) {  // halls with upswept eaves
        // `t` is the height within a storey: a wall up to 0.42, then an eave that starts wide and
        // draws in. In the lowest storey the half width jumps from 0.043 to 0.077 and is down to
        // 0.026 at the top.
        const float wide = 0.070f - 0.017f * float(i), t = (y - roofs) / storey - float(i),
                    half = t < 0.42f ? 0.62f * wide : wide * (0.35f + 0.75f * std::pow(std::max(0.f, 1.42f - t), 4.f));
        if (t > -0.2f && t < 1.02f) town = std::max(town, softly(0.003f, -0.003f, std::abs(x) - half));
    }
    // Below the roof line `up` is negative and the fire would be full, but there `town` is 1 and
    // blots it out.
    const float up = (y - roofs) / 0.20f, tongue = layeredNoise(x * 22 + 40, y * 9 - 3, 4, 71u);
    return std::clamp(1.25f - up * (0.85f + 1.3f * tongue), 0.f, 1.f) * softly(0.24f, 0.05f, std::abs(x)) * (1 - town);
}

// Lays the ball in layers: iris, white, slit, mirrored fire, highlights, and last the shadow of
// the lids, which must follow the others because it dims the mirrored lights too. `above` and
// `below` are zero or less here.
Place ballAt(float x, float y, float above, float below) {
    constexpr float wide = 0.40f;  // of the iris
    const float ix = x + 0.02f, iy = y - 0.01f, far = std::hypot(ix, iy) / wide, turn = std::atan2(iy, ix);
    Place p{.high = -0.05f - 0.20f * (x * x + y * y), .gloss = 1, .isBall = true};
    // This noise changes ten times as fast with the angle as with the distance, so it draws
    // threads from the slit outward. They also shift the bounds between the colours, which makes
    // the rings ragged.
    const float threads = layeredNoise(turn * 16 + 60, far * 1.6f + 5, 4, 31u),
                knots = noise(turn * 7 + 30, far * 5 + 9, 33u);
    Colour iris = mixed(Colour::of(0xffe860), Colour::of(0xf88a14), softly(0.12f, 0.60f, far + 0.22f * threads));
    iris = mixed(iris, Colour::of(0xa82406), softly(0.55f, 0.95f, far + 0.18f * threads + 0.08f * knots));
    iris = iris * (0.82f + 0.75f * threads);
    iris = mixed(iris, Colour::of(0x200602), softly(0.90f, 1.02f, far));
    const float veins = std::abs(layeredNoise(x * 7, y * 13, 4, 35u));
    const Colour white = mixed(Colour::of(0x7c1c08), Colour::of(0x35100a), softly(0.f, 0.12f, veins));
    p.color = mixed(iris, white, softly(1.f, 1.05f, far));
    p.glow = 1.15f * softly(1.05f, 0.55f, far);
    // a slit, wide enough to mirror what he looks at
    const float t = std::min(1.f, std::abs(iy) / 0.33f), half = 0.085f * std::pow(1 - t * t, 0.8f) + 0.004f,
                inside = half - std::abs(ix);
    // `inside` is positive within the slit, whose half width is 0.089 in the middle and 0.004 from
    // 0.33 up or down. A pale rim reaches 0.05 outside it; the dark slit goes over that and puts
    // out the glow of the iris.
    p.color = mixed(p.color, Colour::of(0xfff6a0), 0.75f * softly(-0.05f, 0, inside));
    const float slit = softly(-0.003f, 0.004f, inside);
    p.color = mixed(p.color, Colour::of(0x060204), slit), p.glow *= 1 - slit;
    const float fire = mirrored(ix * 1.25f, iy + 0.03f);
    const Colour flame = mixed(Colour::of(0xc03004), Colour::of(0xffe08c), fire);
    p.color = mixed(p.color, flame, fire * (0.28f + 0.68f * slit)), p.glow += 1.1f * fire * slit;
    const float window = softly(0.046f, 0.004f, std::hypot((ix + 0.165f) * 0.62f + 0.5f * (iy - 0.10f), iy - 0.10f)),
                arch = std::exp(-std::pow((std::hypot(x + 0.02f, y + 0.02f) - 0.245f) / 0.018f, 2.f)) *
                       softly(0.2f, 0.9f, std::cos(turn - 0.55f));
    p.color = mixed(p.color, Colour::of(0xe8f4ff), 0.7f * window + 0.22f * arch),
    p.glow += 0.35f * window + 0.10f * arch;
    // the upper lid shades it, and tears stand on the lower one
    const float shade = softly(0, -0.15f, above) * (0.5f + 0.5f * softly(0, -0.05f, below));
    p.color = p.color * (0.12f + 0.88f * shade), p.glow *= 0.15f + 0.85f * shade;
    // `below` is 0 at the lower lid and negative above it, so the wet edge stands up by 0.05 there
    // and by only 0.018 a distance of 0.012 farther in.
    p.high += 0.05f * std::exp(below / 0.012f);
    return p;
}

/// Grained skin in rings around the eye, under a heavy brow.
Place skinAt(float x, float y, float out, float above, bool isShut) {
    constexpr int around = 46;
    // Rings are counted by the logarithm of the distance, each about 1.13 times as far out as the
    // last. A ring is about 0.125 of its distance high and a column 2 pi / 46 = 0.137 of it wide,
    // so grains grow outward and keep their shape. The floor of 0.1 keeps the logarithm defined.
    const float warp = 0.05f * noise(x * 2.3f + 9, y * 2.3f + 9, 41u), far = std::max(out, 0.f) + warp,
                turn = std::atan2(y / 0.6f, x / 0.85f) / (2 * pi) * around + 2 * warp,
                ring = std::log(std::max(0.1f, 0.5f + far) / 0.5f) / 0.125f;
    // `turn` jumps by a whole round to the left of the eye. Adding `around` lifts it above zero,
    // and the wrap in grainAt lets both ends meet.
    const Grain grain = grainAt(turn + around, ring, around);
    const float size = 0.13f * (0.5f + std::max(far, 0.f)), dome = softly(0, 0.24f, grain.rim),
                luck = dice(grain.id + 5), coarse = softly(0.02f, 0.16f, out);
    const float brow = std::exp(-std::pow((above - 0.26f - 0.06f * x) / 0.105f, 2.f)) * softly(-1.25f, -0.5f, x),
                fold = std::exp(-std::pow((above - 0.105f) / 0.03f, 2.f)) * softly(0.95f, 0.5f, std::abs(x)),
                pouch = std::exp(-std::pow((out - 0.17f) / 0.05f, 2.f)) * softly(0.05f, -0.1f, y) *
                        softly(1, 0.4f, std::abs(x));
    const float fine = layeredNoise(x * 42, y * 42, 3, 43u), pores = noise(x * 130, y * 130, 44u);
    Place p;
    // `coarse` is 0 within 0.02 of the lid and 1 from 0.16 on, so the grains fade out toward the
    // eye; `size` makes them higher where they are wider.
    p.high = 0.30f * brow - 0.07f * fold + 0.035f * pouch - 0.10f * softly(0.45f, 1.2f, out) +
             coarse * size * (0.16f * dome + 0.85f * std::max(0.f, 1 - 2.2f * grain.far * grain.far) + 0.22f * luck) +
             0.0016f * fine + 0.0005f * pores;
    const Colour deep = Colour::of(0x06222c), jade = Colour::of(0x1d7384), pale = Colour::of(0x60a8b0),
                 gold = Colour::of(0xd09440);
    p.color = mixed(mixed(deep, jade, 0.35f + 0.75f * luck), pale, 0.35f * softly(0.45f, 0.05f, grain.far) * luck);
    p.color = mixed(p.color, gold,
                    (0.20f + 0.45f * brow) * softly(0.10f, 0.22f, grain.rim) * softly(0.55f, 0.25f, grain.rim));
    // Darkens the furrows between grains. Where `coarse` is 0 the weight becomes 1, so the fine
    // skin by the lid keeps its colour.
    p.color = mixed(deep * 0.28f, p.color, coarse * softly(-0.01f, 0.07f, grain.rim) + 1 - coarse) * (1 + 0.22f * fine);
    p.gloss = 0.55f * dome;
    const float under = std::exp(-std::pow((above - 0.135f) / 0.055f, 2.f)) * softly(1, 0.5f, std::abs(x));
    p.color = p.color * (1 - 0.75f * under);
    // the wet rim of the lid, creased where it folds
    const float rim = isShut ? 0.f : softly(0.085f, 0.045f, out);
    const float crease = noise(turn * 3.1f, out * 20, 45u);
    // Runs from 0 to 1 over the first 0.062 from the lid's edge. The half circle made from it is a
    // roll, highest at 0.031. On a shut eye `rim` is 0 and the roll and its tears have no effect.
    const float round = std::clamp(out / 0.062f, 0.f, 1.f);
    p.high += rim * (0.075f * std::sqrt(std::max(0.f, 1 - std::pow(2 * round - 1, 2.f))) + 0.0025f * crease);
    p.color = mixed(p.color,
                    mixed(mixed(Colour::of(0x3c1410), Colour::of(0x5c2c20), 0.5f + 0.5f * crease), Colour::of(0x0c2024),
                          softly(0.25f, 0.75f, round)),
                    rim);
    p.gloss = std::lerp(p.gloss, 1.f, rim);
    const float tear = std::exp(-std::pow((round - 0.36f) / 0.13f, 2.f)) *
                       softly(-0.35f, 0.85f, noise(turn * 0.42f, 3, 46u)) *
                       (0.4f + 0.6f * softly(0.03f, -0.03f, above - out + 0.03f));
    p.color = mixed(p.color, Colour::of(0xffe0b0), 0.75f * rim * tear), p.glow = 0.20f * rim * tear;
    return p;
}

/// The lids have met: thin skin over the ball, in fine folds.
Place shutAt(float x, float y, float out, float above) {
    const float seam = Lids::lower(x) + 0.05f, up = y - seam, warp = 0.02f * noise(x * 5, y * 5, 51u);
    Place p = skinAt(x, y, 0, above, true);
    // A row of 4096 does not repeat in sight: between the lids x stays within -0.71 and 0.76, so
    // the columns run from about 31 to 66.
    const Grain grain = grainAt((x + 2) * 24, (up + warp + 1) * 26, 4096);
    const float dome = softly(0, 0.4f, grain.rim), lash = std::exp(-std::pow(up / 0.016f, 2.f)),
                folds = std::sin((up + warp) * 95) * softly(0.34f, 0.1f, up) * softly(0, 0.05f, up);
    // `out` is negative between the lids, so the root rises from 0 at their edge to the full bulge
    // 0.24 farther in. The lashes are a groove along the seam, and the folds lie only above it.
    p.high = 0.15f * std::sqrt(std::clamp(-out / 0.24f, 0.f, 1.f)) + 0.010f * dome - 0.075f * lash + 0.004f * folds;
    p.color = mixed(Colour::of(0x0a2c34), Colour::of(0x2f8880), 0.25f + 0.5f * dice(grain.id) * dome) *
              (0.35f + 0.65f * softly(0, 0.15f, grain.rim));
    p.color = mixed(p.color, Colour::of(0x180608), lash), p.gloss = 0.5f * dome + 0.5f * lash;
    return p;
}

}  // namespace

void paintEye(Painting& painting, bool awake) {
    const Window& window = painting.window;
    const int w = window.w, h = window.h;
    const float unit = float(h) / 1.42f;
    std::vector<Place> places(size_t(w) * h);
    Mask high(w, h);
    const auto across = [&](float column) { return (column - 0.47f * float(w)) / unit; };
    const auto up = [&](float row) { return (0.50f * float(h) - row) / unit; };
    eachRow(h, [&](int row) {
        for (int column = 0; column < w; ++column) {
            // his brow falls toward the muzzle
            const float px = across(float(column)), py = up(float(row)), x = px * 0.985f + py * 0.174f,
                        y = py * 0.985f - px * 0.174f, above = Lids::above(x, y), below = Lids::below(x, y),
                        out = std::max(above, below);
            Place& place = places[size_t(row) * w + column];
            place = out > 0 ? skinAt(x, y, out, above, !awake)
                    : awake ? ballAt(x, y, above, below)
                            : shutAt(x, y, out, above);
            high.at(column, row) = place.high;
        }
    });
    const Mask near = high.blurred(0.016f * unit), wide = high.blurred(0.07f * unit);
    // y counts downward here, unlike in the relief, because the normals below are built from rows.
    // So the fire shines from the lower left and the storm from the upper right.
    const Vec fire = Vec{-0.66f, 0.52f, 0.30f}.unit(), storm = Vec{0.55f, -0.70f, 0.40f}.unit(), eye{0, 0, 1};
    eachRow(h, [&](int row) {
        for (int column = 0; column < w; ++column) {
            const size_t i = size_t(row) * w + column;
            const Place& place = places[i];
            const auto at = [&](int dx, int dy) {
                return high.at(std::clamp(column + dx, 0, w - 1), std::clamp(row + dy, 0, h - 1));
            };
            // A column is 1 / unit wide, so half the difference of two neighbours times `unit` is
            // the slope, equally steep at each picture size. At the border the clamp repeats the
            // last place.
            const Vec normal =
                Vec{(at(-1, 0) - at(1, 0)) * 0.5f * unit, (at(0, -1) - at(0, 1)) * 0.5f * unit, 1}.unit();
            // `open` darkens hollows by comparing a place with the mean height close by and
            // farther off: 0.01 below the first and 0.02 below the second gives 1 - 0.26 - 0.14 =
            // 0.60.
            const float px = across(float(column)), py = up(float(row)),
                        open =
                            std::clamp(1 + (place.high - near.v[i]) * 26 + (place.high - wide.v[i]) * 7, 0.12f, 1.25f);
            const float warm = std::max(0.f, normal.dot(fire)) * (1.7f - 0.95f * px - 0.55f * py),
                        cool = std::max(0.f, normal.dot(storm)) * 1.2f,
                        glint = place.gloss * std::pow(std::max(0.f, normal.dot((fire + eye).unit())), 46.f) * 1.1f,
                        sheen = place.gloss * std::pow(std::max(0.f, normal.dot((fire + eye).unit())), 9.f) * 0.13f,
                        flash = place.gloss * std::pow(std::max(0.f, normal.dot((storm + eye).unit())), 60.f) * 0.9f,
                        socket =
                            0.22f + 0.78f * softly(0.10f, 0.42f,
                                                   Lids::above(px * 0.985f + py * 0.174f, py * 0.985f - px * 0.174f)),
                        night =
                            place.isBall ? 1.f : std::exp(-std::pow(std::hypot(px * 0.62f, py + 0.05f) / 0.72f, 2.f)),
                        own = awake && !place.isBall
                                  ? 1.5f * std::exp(-std::pow(std::hypot(px * 0.62f, py * 1.25f) / 0.48f, 2.f))
                                  : 0.f;
            // Colours are held as roots of light, so the albedo is squared before the lights are
            // added up, and the root is taken at the end.
            const auto channel = [&](float albedo, float red, float blue) {
                const float lit = albedo * albedo *
                                      (red * (warm * night * (0.3f + 0.7f * socket) + own) * open +
                                       blue * cool * open * socket * (0.25f + 0.75f * night) + 0.05f * open +
                                       (place.isBall ? 0.f : red * warm * night * open * 0.022f) + 1.4f * place.glow) +
                                  (place.isBall ? 0.35f : 0.6f) * open * night *
                                      ((glint + sheen) * red * 0.45f + flash * blue * 0.55f);
                const float shown = std::sqrt(std::max(0.f, lit));
                // Above 0.8 the value bends toward 1 without a kink, so 1.0 becomes 0.926. A plain
                // cut would turn bright glints into flat patches.
                return shown < 0.8f ? shown : 0.8f + 0.2f * (1 - std::exp(-(shown - 0.8f) / 0.2f));
            };
            painting.px[i] = {channel(place.color.r, 2.2f, 0.55f), channel(place.color.g, 1.12f, 1.0f),
                              channel(place.color.b, 0.72f, 1.6f)};
        }
    });
}

}  // namespace art
