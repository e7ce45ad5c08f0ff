// A god of the people at his full height, as large as the window that he fills: figures are painted for smaller ones.
#include <algorithm>

#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Stances.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// A boat of gold with a round hill in it.
void ingot(Sculpture& s, Vec at, float size) {
    const Surface gold = plain({1, 0.74f, 0.22f}, 0.9f, 0.12f);
    const auto part = [&](float x, float y) { return at + Vec{x, y, 0} * size; };
    s.limb({part(-0.072f, 0.046f), part(-0.045f, 0.014f), part(0, 0.004f), part(0.045f, 0.014f), part(0.072f, 0.046f)},
           {0.006f * size, 0.028f * size, 0.036f * size, 0.028f * size, 0.006f * size}, gold);
    s.ball(part(0, 0.034f), Vec{0.036f, 0.030f, 0.030f} * size, gold);
}

/// What he brings: a tray of lacquer with a golden rim, ingots piled up on it.
Sculpture treasure(Vec hand) {
    Sculpture s;
    const Vec middle = hand + Vec{0.05f, 0.045f, 0.06f};
    const auto ring = [&](float high, float wide, float deep) {
        return Ring{middle + Vec{0, high, 0}, {wide, 0, 0}, {0, 0, deep}};
    };
    s.tube(
        {ring(0, 0.001f, 0.001f), ring(0, 0.19f, 0.13f), ring(0.035f, 0.22f, 0.155f), ring(0.022f, 0.20f, 0.135f),
         ring(0.020f, 0.001f, 0.001f)},
        [](float, float v) {
            return v > 0.42f && v < 0.80f ? Finish{{0.95f, 0.70f, 0.28f}, 0.8f} : Finish{{0.42f, 0.07f, 0.05f}, 0.6f};
        },
        32);
    for (const auto& [x, y, z] : {std::tuple{-0.075f, 0.05f, -0.045f},
                                  {0.075f, 0.05f, -0.045f},
                                  {-0.115f, 0.05f, 0.045f},
                                  {0.f, 0.05f, 0.055f},
                                  {0.115f, 0.05f, 0.045f},
                                  {-0.055f, 0.105f, 0.005f},
                                  {0.055f, 0.105f, 0.005f},
                                  {0.f, 0.16f, 0.005f}})
        ingot(s, middle + Vec{x, y, z}, 0.92f);
    return s;
}

Painted patron(const Entry& e) {
    const Outfit* known = outfitOf(e.value("look"));
    if (!known) return missing("patron " + e.value("look")), Painted{};
    Outfit worn = *known;
    worn.close = true;
    const Pose pose = mirrored(stanceOf("offering", 0));
    Sculpture he = heroBody(worn, pose);
    he.add(treasure(Bones(pose, false).hand[1]));
    he.turn({1, 0, 0}, -0.24f);  // hardly from above
    he.shade();
    Canvas c(e.w, e.h, 3);
    const Picture all = he.draw({.direction = 4, .pixels = double(e.h) * 1.9, .portrait = true}).picture;
    const Picture seen = all.cut(all.opaqueBox());
    const float scale = std::min(c.w() / float(seen.w), c.h() / float(seen.h)), w = float(seen.w) * scale,
                h = float(seen.h) * scale;
    c.picture(seen, (c.w() - w) / 2, c.h() - h, w, h);
    return {c.finished(), {}};
}

}  // namespace

KindTable patronKinds() { return {{"patron", patron}}; }

}  // namespace art
