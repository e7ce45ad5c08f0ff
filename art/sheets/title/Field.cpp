/*
 * Strews the rock before the figure with stones drawn from fixed seeds, and with a few weapons and
 * a banner at places given by number. addField drops the stones that would lie in the middle or
 * close around the hero, and seats the rest under crestAt, the same line that the rock is painted
 * with. The helpers build their shapes in the scene's points, y downward, and hand them to the
 * stage together with a function that colours them.
 */
#include "art/sheets/title/Field.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Shapes.h"
#include "art/sheets/title/Hero.h"

namespace art {
namespace {

using clay::mixed;

// A larger z is nearer to the viewer: this is 200 before the middle of the hero, who is set at
// kBeforeAll + 100.
constexpr float ahead = kBeforeAll + 300;
const Colour wood = Colour::of(0x5c3820), steel = Colour::of(0x8c8c94), bronze = Colour::of(0xb87c34),
             red = Colour::of(0xa02018);

/// What stands in the ground is dark there.
Stage::Skin rising(Colour color, float gloss, float dark = 0.4f) {
    // Captured by value, since the returned function outlives this call. `v` runs up from the
    // foot, where a fifth of the colour is left, to `dark`, where all of it is. Parts off the
    // ground pass 0.01 and so stay almost unshaded.
    return [=](Seen& seen, float, float v, Vec) {
        seen.color = color * (0.2f + 0.8f * softly(0, dark, v)), seen.gloss = gloss;
    };
}

/// From its foot in the ground `long` points toward there; a broken one has lost its blade.
void addSpear(Stage& stage, float x, float y, float high, float lean, bool isBroken, float thick = 2.4f) {
    // The -1 leads upward, and `aside` is `way` turned by a right angle within the picture.
    const Vec foot{x, y, ahead}, way = Vec{lean, -1, 0}.unit(), aside{-way.y, way.x, 0}, top = foot + way * high;
    stage.add(
        barOf({{foot, thick}, {foot + way * (high * 0.5f), thick}, {top, isBroken ? thick : thick * 0.8f}}, 6, 10),
        rising(wood, 0.5f));
    if (isBroken) {
        // Three splinters across the break, 4.5, 9.9 and 14.4 long, so that it slants.
        for (const float k : {-0.5f, 0.1f, 0.6f})
            stage.add(barOf({{top + aside * (k * thick), thick * 0.5f},
                             {top + aside * (k * thick) + way * (9 + 9 * k), 0.1f}},
                            3, 6),
                      rising(Colour::of(0xb08050), 0.3f, 0.01f));
        return;
    }
    stage.add(barOf({{top, thick * 1.2f},
                     {top + way * 8, thick * 2.5f},
                     {top + way * 18, thick * 1.7f},
                     {top + way * 36, 0.1f}},
                    6, 12),
              rising(steel, 1, 0.01f));
    for (uint32_t i = 0; i < 9; ++i) {  // its tassel in the wind
        // x is part of the seed, so that spears at different places get different tassels. It must
        // not be negative, as converting such a float to unsigned is undefined.
        const float far = 14 + 14 * dice(i * 3 + uint32_t(x)), down = 3 + 12 * dice(i * 3 + 1 + uint32_t(x));
        stage.add(barOf({{top, 1.6f}, {top + Vec{-far * 0.5f, down * 0.3f, 2}, 1.7f}, {top + Vec{-far, down, 2}, 0.2f}},
                        4, 6),
                  rising(red, 0.2f, 0.01f));
    }
}

/// A broken block of the wall, half in the ground.
void addStone(Stage& stage, float x, float y, float size, uint32_t seed) {
    const float turn = 3 * dice(seed), roll = 1.1f * (dice(seed + 1) - 0.5f), tip = 0.35f + 0.3f * dice(seed + 2);
    std::array<Vec, 8> corners;
    for (uint32_t i = 0; i < 8; ++i) {
        const auto side = [&](uint32_t bit) {
            // The bits of `i` choose the side in x, y and z, and a separate die stretches each of
            // them, so the block comes out crooked.
            return (i >> bit & 1 ? 1.f : -1.f) * (0.72f + 0.5f * dice(seed + 10 + 3 * i + bit));
        };
        Vec v{side(0) * 1.25f, side(1) * 0.72f, side(2) * 0.85f};
        v = turned(turned(turned(v, {0, 1, 0}, turn), {0, 0, 1}, roll), {1, 0, 0}, tip);
        corners[i] = Vec{x, y, ahead - 60 + y * 0.3f} + v * size;
    }
    Still block;
    // Neighbours in a list differ in one bit, so they follow the outline of a side. In another
    // order the two triangles would overlap and leave a gap.
    constexpr std::array<std::array<uint32_t, 4>, 6> sides{
        {{0, 1, 3, 2}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 3, 7, 6}, {0, 2, 6, 4}, {1, 3, 7, 5}}};
    for (const auto& side : sides) {
        Vec normal = (corners[side[1]] - corners[side[0]]).cross(corners[side[2]] - corners[side[0]]).unit();
        // The lists do not all wind the same way, so the cross product may point inward; it is
        // turned toward the viewer instead.
        if (normal.z < 0) normal = -normal;
        // Each side gets its own copies of its corners, for a shared corner could hold only one
        // normal and the edges would lose their sharpness.
        const auto first = uint32_t(block.corners.size());
        for (const uint32_t i : side)
            block.corners.push_back({corners[i], normal, corners[i].x, (corners[i].y - y) / size});
        block.faces.push_back({{first, first + 1, first + 2}, 0});
        block.faces.push_back({{first, first + 2, first + 3}, 0});
    }
    stage.add(block, [=](Seen& seen, float u, float v, Vec) {
        const float rough = layeredNoise(u / 5 + float(seed % 50), v * size / 4, 3, 65u);
        seen.normal = (seen.normal + Vec{0.5f, 0.4f, 0} * rough).unit();
        seen.color = Colour::of(0x565058) * ((0.8f + 0.5f * rough) * (0.12f + 0.88f * softly(0.55f, -0.5f, v)));
    });
}

/// A round shield that lies or leans there.
void addShield(Stage& stage, float x, float y, float size, float tilt, float flat) {
    const Vec right{size * std::cos(tilt), size * std::sin(tilt), 0},
        up{size * flat * std::sin(tilt), -size * flat * std::cos(tilt), size * 0.5f};
    stage.add(ball({x, y, ahead}, right, up, right.cross(up).unit() * (size * -0.22f), plain(wood)),
              [=](Seen& seen, float, float, Vec) {
                  // `out` is 0 in the middle of the bulge and grows toward the rim as the normal
                  // turns away from `face`. The bounds thus draw a boss, a ring from 0.31 to 0.41
                  // and a rim from 0.80.
                  const Vec face = up.cross(right).unit();
                  const float out = 1 - std::abs(seen.normal.dot(face));
                  const bool isMetal = out > 0.80f || out < 0.03f || std::abs(out - 0.36f) < 0.05f;
                  seen.color = isMetal ? bronze : red * 0.7f, seen.gloss = isMetal ? 1.f : 0.3f;
              });
}

void addBanner(Stage& stage, float x, float y, float high, float lean) {
    const Vec way = Vec{lean, -1, 0}.unit();
    const auto pole = [=](float t) { return Vec{x, y, ahead} + way * (high * t); };
    stage.add(barOf({{pole(0), 3}, {pole(0.5f), 2.8f}, {pole(1.04f), 2.4f}}, 6, 10), rising(wood, 0.5f));
    stage.add(barOf({{pole(1.03f), 4}, {pole(1.07f), 4.6f}, {pole(1.16f), 0.2f}}, 5, 10), rising(bronze, 1, 0.01f));
    stage.add(clothOf([=](float s, float t) {
                  // The length depends on `s` alone, so the cloth is ragged at its free end. The
                  // waves are multiplied by `t`, which keeps it fast to the pole at t = 0.
                  const float torn = 1 - 0.34f * std::abs(noise(s * 7 + 3, 4, 61u)) -
                                     0.12f * std::abs(noise(s * 23 + 3, 4, 62u)),
                              far = t * torn * high * 0.62f, wave = std::sin(5.5f * t + 1.6f * s);
                  return pole(1 - 0.46f * s) +
                         Vec{-far, far * (0.16f + 0.10f * s) + 7 * t * wave, 9 * t * std::cos(6.5f * t + 2 * s)};
              }),
              [](Seen& seen, float s, float t, Vec) {
                  const bool isHem =
                      s < 0.05f || s > 0.95f || std::abs(std::hypot(s - 0.5f, 1.3f * (t - 0.42f)) - 0.25f) < 0.035f;
                  seen.color = isHem ? bronze : red * (1.25f + 0.3f * noise(s * 30, t * 40, 63u));
                  seen.gloss = isHem ? 0.6f : 0.12f, seen.glow = 0.35f * (1 - t);  // the fire shines through
              });
}

}  // namespace

void addField(Stage& stage) {
    for (uint32_t i = 0; i < 110; ++i) {
        const uint32_t seed = 40000 + i * 11;
        const float x = 1440 * dice(seed), down = dice(seed + 1), aside = softly(200, 300, std::abs(x - 720));
        // The cube makes large stones rare: a die of 0.5 adds 1.1, one of 1 adds 9. In the middle
        // a quarter of the size is left.
        const float size = (2.5f + 9 * std::pow(dice(seed + 2), 3.f) + 6 * down) * (0.25f + 0.75f * aside);
        // What stays in the middle lies at most 4 + 125 * 0.0144 = 5.8 points below the crest.
        if (aside < 0.5f && down > 0.12f) continue;
        // Near the hero a stone must lie at least 4 + 125 * 0.25 = 35 points below the crest.
        if (std::abs(x - kHeroX) < 85 && down < 0.5f) continue;
        addStone(stage, x, crestAt(x) + 4 + 125 * down * down, size, seed);
    }
    // These places do not follow crestAt, so a change of the crest means moving them by hand. They
    // all keep more than 200 points from the middle at 720.
    addBanner(stage, 1046, 618, 128, 0.16f);
    addSpear(stage, 1008, 606, 74, -0.35f, true);
    addSpear(stage, 1262, 622, 120, 0.30f, false);
    addSpear(stage, 1300, 640, 84, -0.22f, true, 2.8f);
    addSpear(stage, 478, 604, 78, 0.42f, true);
    addSpear(stage, 214, 636, 108, -0.30f, false);
    addSpear(stage, 116, 640, 130, 0.12f, false, 2.8f);
    addSpear(stage, 66, 650, 70, -0.4f, true, 2.8f);
    addShield(stage, 1094, 612, 26, 0.35f, 0.55f);
    addShield(stage, 428, 590, 20, -0.3f, 0.45f);
    addShield(stage, 160, 632, 27, 0.2f, 0.75f);
}

}  // namespace art
