/*
 * Builds a gilded statue on a stone plinth. The lord's outfit is copied, given a crown and posed
 * with a sword. The whole figure is then painted over as one metal, enlarged and lifted, and the
 * plinth joins it last. That order matters, because paint and scale act on whatever the sculpture
 * holds at the time.
 */
#include "art/figures/model/Statue.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Stances.h"
#include "art/figures/model/Weapons.h"

namespace art {
namespace {

// `foot` is the middle of the underside and `half` holds half the width, height and depth. Four
// sides and a top are made, but no underside.
void block(Sculpture& s, Vec foot, Vec half, const Surface& side, const Surface& top) {
    const Vec middle = foot + Vec{0, half.y, 0};
    const auto at = [&](float x, float y, float z) { return middle + Vec{half.x * x, half.y * y, half.z * z}; };
    for (const float k : {-1.f, 1.f}) {
        s.facet(at(-1, -1, k), at(1, -1, k), at(1, 1, k), at(-1, 1, k), middle, side);
        s.facet(at(k, -1, -1), at(k, -1, 1), at(k, 1, 1), at(k, 1, -1), middle, side);
    }
    s.facet(at(-1, 1, -1), at(1, 1, -1), at(1, 1, 1), at(-1, 1, 1), middle, top);
}

Finish stone(float u, float v, float light) {
    const float grain = mottle(u * 31, v * 17, 5), vein = std::abs(mottle(u * 7 + 3, v * 5, 9) - 0.5f);
    return {Colour{0.64f, 0.61f, 0.56f} * (light * (0.80f + 0.25f * grain - (vein < 0.02f ? 0.15f : 0.f))), 0.2f, 0,
            0.004f * grain};
}

}  // namespace

Sculpture plinth() {
    Sculpture s;
    const auto side = [](float light) { return [=](float u, float v) { return stone(u, v, light); }; };
    const Surface carved = [](float u, float v) {  // a frame, and clouds in it
        const float x = std::abs(2 * u - 1), y = std::abs(2 * v - 1);
        // x and y run from 0 in the middle of a face to 1 at its edges, so one test draws all four
        // bars of the frame.
        if ((x > 0.84f && x < 0.90f && y < 0.78f) || (y > 0.70f && y < 0.78f && x < 0.90f))
            return Finish{{0.86f, 0.66f, 0.30f}, 0.7f, 0, 0.01f};
        const float cloud = std::sin(9 * u * 2 + 2 * std::sin(7 * v)) * std::sin(8 * v + 2 * std::sin(11 * u));
        return x < 0.80f && y < 0.64f && std::abs(cloud - 0.35f) < 0.10f ? Finish{{0.78f, 0.60f, 0.30f}, 0.6f, 0, 0.01f}
                                                                         : stone(u, v, 0.86f);
    };
    block(s, {0, 0, 0}, {0.46f, 0.05f, 0.40f}, side(0.95f), side(1.10f));
    block(s, {0, 0.10f, 0}, {0.38f, 0.15f, 0.33f}, carved, side(1));
    block(s, {0, 0.40f, 0}, {0.43f, 0.05f, 0.37f}, side(1.02f), side(1.15f));
    return s;
}

Sculpture statueOf(const Outfit& lord) {
    const Pose pose = stanceOf("planted", 0);
    Outfit crowned = lord;
    crowned.ornaments["crown"] = "board";
    Sculpture figure = heroBody(crowned, pose);
    figure.add(heroWeapon({.kind = Weapon::Kind::Sword,
                           .splendour = 4,
                           .steel = {0.7f, 0.7f, 0.7f},
                           .handle = {0.8f, 0.8f, 0.8f},
                           .alone = true},
                          pose, 4));
    // cast in one piece and gilded; what was dark is where the gold has gone
    figure.paint([](const Finish& f) {
        // The weights add up to 1. The square root lifts the dark tones: a lightness of 0.25
        // already lands halfway between the two golds.
        const float light = std::clamp(0.34f * f.colour.r + 0.50f * f.colour.g + 0.16f * f.colour.b, 0.f, 1.f);
        return Finish{mixed({0.34f, 0.22f, 0.09f}, {1.0f, 0.78f, 0.38f}, std::sqrt(light)), 0.74f, 0, f.height};
    });
    // Scaling comes before the lift, so the lift stays in the plinth's own measure. The feet sink
    // 0.01 into the stone, which leaves no gap.
    figure.scale({}, 1.22f), figure.shift({0, plinthHigh - 0.01f, 0});
    figure.add(plinth());
    return figure;
}

}  // namespace art
