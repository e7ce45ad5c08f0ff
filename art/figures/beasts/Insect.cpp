/*
 * Poses a beetle or an ant queen for one moment and builds it from balls and tapering limbs. Parts
 * of the body are written in its own resting frame and pass through one tilt, so belly, head, jaws
 * and horns rear and lunge together. Feet are placed outside that frame and the legs are strung
 * between them and the tilted body, which lets it rock over standing feet. Thin parts gather in a
 * second sculpture that must be joined to the first before the fall turns everything over.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// Rhinoceros beetles, stag beetles and the queen of the ants.
Sculpture insect(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const bool isQueen = skin.form == "queen", isStag = skin.form == "stag";
    const Colour hide = skin.hide, edge = skin.edge, light = skin.light, dark = hide * 0.42f;
    // Walking uses the absolute sine, so the body bobs upward twice in a cycle; at rest it rises
    // and sinks once.
    const float breath = now.moves ? 0.025f * std::abs(std::sin(now.phase)) : 0.018f * std::sin(now.phase),
                pitch = -0.62f * now.drawn + 0.16f * now.hit - 0.18f * now.hurt;
    const Tilt body{{0, 0.22f, -0.35f}, {0, breath + 0.10f * now.drawn, -0.16f * now.drawn + 0.48f * now.hit}, pitch};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const auto way = [&](float x, float y, float z) { return body.way({x, y, z}); };
    const auto lump = [&](Vec middle, Vec half, const Surface& surface) {
        s.ball(at(middle.x, middle.y, middle.z), way(half.x, 0, 0), way(0, half.y, 0), way(0, 0, half.z), surface);
    };
    // Takes points in the resting frame with one radius for each. The legs call limb directly
    // because their points are already placed, and tilting them again would tear them off the
    // body.
    const auto horn = [&](const std::vector<Vec>& points, const std::vector<float>& radii, const Surface& surface) {
        std::vector<Vec> placed;
        for (const Vec& p : points) placed.push_back(at(p.x, p.y, p.z));
        slight.limb(placed, radii, surface);
    };
    /// Horn is dark at its root, and worn bright toward the tip.
    const Surface tusk = [=](float, float v) {
        return Finish{mixed(dark, edge, softly(0.25f, 0.95f, v)), 0.62f, 0.12f * v * float(skin.shines)};
    };
    const Surface armour = [=](float u, float v) {
        // A bright band around v 0.28: the bounds divided by 3 make it fade between 0.067 and 0.10
        // away from the middle.
        const float rim = softly(0.30f, 0.20f, std::abs(v - 0.28f) * 3), grain = mottle(u * 40, v * 26, 4);
        return Finish{mixed(mixed(dark, hide, softly(0.3f, 0.8f, v)), edge, 0.5f * rim) * (0.9f + 0.2f * grain), 0.66f,
                      0, 0.004f * grain};
    };

    if (isQueen) {  // a heavy, ringed belly behind a narrow waist
        for (int i = 0; i < 6; ++i) {
            // The belly swells and narrows again, from 0.37 at the waist through about 0.49 to
            // 0.32 at the end. Rings stand 0.156 apart with a half depth of 0.20, so they overlap
            // without gaps.
            const float t = float(i) / 5, wide = 0.24f + 0.25f * std::sin(pi * (0.18f + 0.72f * t));
            lump({0, 0.50f + 0.20f * std::sin(pi * t * 0.8f), -0.20f - 0.78f * t}, {wide, wide * 0.90f, 0.20f},
                 [=](float u, float v) {
                     const float ahead = std::cos(2 * pi * u) * std::sin(pi * v), vein = mottle(u * 22, v * 22, t * 9);
                     // A negative ahead means the rear of a ring, the part next to the following
                     // one, so the glow gathers there.
                     const float gap = softly(-0.15f, -0.75f, ahead);  // light of the brood shows between the rings
                     return Finish{
                         mixed(mixed(dark, hide, softly(0.2f, 0.7f, v)), light, 0.8f * gap) * (0.82f + 0.3f * vein),
                         0.6f, 0.5f * gap, 0.006f * vein};
                 });
        }
        lump({0, 0.50f, 0.06f}, {0.12f, 0.12f, 0.14f}, armour);
        for (int i = 0; i < 7; ++i)  // spines along her back
            for (const float side : {-1.f, 1.f}) {
                const float t = float(i) / 6, z = -0.15f - 0.72f * t, y = 0.74f + 0.22f * std::sin(pi * t * 0.85f);
                horn({{side * 0.15f, y - 0.06f, z},
                      {side * 0.21f, y + 0.10f, z - 0.05f},
                      {side * 0.23f, y + 0.20f, z - 0.16f}},
                     {0.034f, 0.022f, 0.003f}, tusk);
            }
    } else  // two wing cases with a seam between them and grooves along it
        for (const float side : {-1.f, 1.f})
            lump({side * 0.165f, 0.44f, -0.30f}, {0.275f, 0.335f, 0.60f}, [=](float u, float v) {
                // Multiplying by side makes x grow outward on both cases, so the grooves mirror
                // each other. They lie where the sine crosses zero, such as x at -0.35, 0.07 and
                // 0.49.
                const float x = side * std::sin(2 * pi * u) * std::sin(pi * v),
                            z = std::cos(2 * pi * u) * std::sin(pi * v),
                            groove = std::abs(std::sin((x + 0.35f) * 7.5f)), grain = mottle(x * 9 + 12, z * 9 + 12, 3);
                const float rim = softly(0.34f, 0.24f, std::abs(v - 0.30f) * 3.2f),
                            furrow = softly(0.30f, 0.05f, groove);
                Colour c = mixed(mixed(dark, hide, softly(0.25f, 0.75f, v)), edge, 0.65f * rim);
                // Adds the colour with its channels rotated, strongest toward the rear, so the hue
                // shifts along the back.
                c = c * (0.70f + 0.45f * grain) +
                    Colour{c.g, c.b, c.r} * (0.35f * softly(0.2f, -0.6f, z));  // it shimmers
                // Furrows glow on a skin that shines and are darkened by up to 45 percent on one
                // that does not.
                c = skin.shines ? mixed(c, light, 0.85f * furrow) : c * (1 - 0.45f * furrow);
                return Finish{c, 0.68f, skin.shines ? 0.8f * furrow : 0.f, 0.014f * (1 - furrow)};
            });
    lump({0, 0.47f, 0.34f}, isQueen ? Vec{0.24f, 0.23f, 0.27f} : Vec{0.37f, 0.27f, 0.27f}, armour);
    // How far the jaws stand open: about 0.10 at rest, 0.26 when drawn and 0.03 at the hit, give
    // or take 0.01. Despite its name, lower is added to the heights and lifts the queen's head.
    const float bite = 0.10f + 0.16f * now.drawn - 0.07f * now.hit + 0.01f * std::sin(now.phase),
                lower = isQueen ? 0.12f : 0;
    lump({0, 0.36f + lower, 0.68f}, isQueen ? Vec{0.25f, 0.19f, 0.23f} : Vec{0.20f, 0.15f, 0.19f}, armour);
    const Colour glance = skin.shines ? light : Colour{1, 0.62f, 0.16f};
    for (const float side : {-1.f, 1.f}) {
        const float out = isQueen ? 0.205f : 0.155f;
        lump({side * out, 0.41f + lower, 0.78f}, {0.034f, 0.034f, 0.060f}, [=](float, float) {
            return Finish{glance, 0.6f, 1.1f};
        });
        // jaws like sickles; those of a stag beetle are longer than its head and have teeth
        const float long_ = isStag ? 1.f : isQueen ? 0.78f : 0.42f, wide = isStag ? 0.30f : 0.22f;
        // The sine bows the jaw out and brings its tip back in: a stag's at rest reaches about
        // 0.50 from the middle and ends near 0.20. The inward part moves a point toward the middle
        // and serves the teeth, which so start on the jaw's own curve.
        const auto jaw = [&](float t, float inward) {
            return Vec{side * (0.10f + (wide + bite) * std::sin(pi * std::min(1.f, 0.12f + 0.80f * t)) - inward),
                       0.33f + lower + (isStag ? 0.50f * t * t : -0.05f * t), 0.80f + 0.72f * long_ * t};
        };
        horn({jaw(0, 0), jaw(0.3f, 0), jaw(0.65f, 0), jaw(1, 0)}, {0.075f, 0.066f, 0.046f, 0.006f}, tusk);
        if (isStag || isQueen)
            for (const float t : {0.42f, 0.66f})
                horn({jaw(t, 0), jaw(t + 0.05f, 0.07f), jaw(t + 0.10f, 0.15f)}, {0.042f, 0.026f, 0.004f}, tusk);
        horn({{side * 0.10f, 0.46f + lower, 0.82f},
              {side * 0.30f, 0.66f + lower, 0.98f},
              {side * 0.46f, 0.60f + lower, 1.20f}},
             {0.016f, 0.013f, 0.010f}, plain(dark, 0.4f));
        if (!isQueen)
            horn({{side * 0.28f, 0.58f, 0.44f}, {side * 0.40f, 0.70f, 0.62f}, {side * 0.38f, 0.80f, 0.80f}},
                 {0.070f, 0.045f, 0.005f}, tusk);
    }
    if (skin.form == "rhino") {  // the great horn bends up and forks; another one meets it from above
        horn({{0, 0.42f, 0.80f}, {0, 0.52f, 1.06f}, {0, 0.78f, 1.24f}, {0, 1.06f, 1.24f}},
             {0.095f, 0.078f, 0.056f, 0.040f}, tusk);
        // The forks start at 1.02, just under the end of the great horn at 1.06, so that their
        // roots are hidden in it.
        for (const float side : {-1.f, 1.f})
            horn({{0, 1.02f, 1.24f}, {side * 0.10f, 1.12f, 1.27f}, {side * 0.19f, 1.16f, 1.36f}},
                 {0.042f, 0.030f, 0.004f}, tusk);
        horn({{0, 0.68f, 0.40f}, {0, 0.86f, 0.58f}, {0, 0.92f, 0.84f}}, {0.095f, 0.062f, 0.005f}, tusk);
    }
    if (isQueen)  // her crown
        for (int i = -2; i <= 2; ++i) {
            const float x = float(i), high = 0.30f - 0.05f * std::abs(x);
            horn({{0.07f * x, 0.62f, 0.66f}, {0.11f * x, 0.62f + 0.6f * high, 0.62f}, {0.15f * x, 0.64f + high, 0.52f}},
                 {0.040f, 0.027f, 0.003f}, tusk);
        }

    const float long_ = isQueen ? 1.18f : 1;  // three legs step while the others stand
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 3; ++i) {
            // Adding the side to the index groups front and rear leg of one side with the middle
            // leg of the other, and half a turn parts the two groups.
            const float z = 0.42f - 0.30f * float(i), phase = now.phase + pi * float((i + (side > 0)) % 2),
                        fore = i == 0 ? now.drawn : 0, stride = now.moves ? 1.f : 0.f;
            // The cosine lifts the foot just while the sine carries it ahead; as it slides back it
            // stays at ground height. Drawing back lifts the front pair alone.
            Vec foot{
                side * (0.74f - 0.04f * float(i == 1)) * long_,
                0.03f + 0.12f * stride * std::max(0.f, std::cos(phase)) + 0.70f * fore,
                (0.80f - 0.72f * float(i)) * long_ + 0.15f * stride * std::sin(phase) + 0.15f * fore + 0.2f * now.hit};
            // Must come before knee and ankle, which are worked out from the foot. At a full fall
            // the knee's rise also changes sign, from 0.34 to -0.17 times the leg's scale.
            foot = mix(foot, at(side * 0.16f, 0.02f, z), 0.72f * now.fallen);
            const Vec root = at(side * 0.20f, 0.30f, z),
                      knee = mix(root, foot, 0.46f) + Vec{side * 0.10f, 0.34f * long_ * (1 - 1.5f * now.fallen), 0},
                      ankle = mix(knee, foot, 0.80f) + Vec{side * 0.03f, 0.03f, 0};
            slight.limb({root, mix(root, knee, 0.5f) + Vec{0, 0.03f, 0}, knee}, {0.060f, 0.078f, 0.046f},
                        plain(mixed(dark, hide, 0.6f), 0.6f));
            slight.limb({knee, mix(knee, ankle, 0.4f), ankle}, {0.052f, 0.056f, 0.028f},
                        plain(mixed(dark, hide, 0.35f), 0.6f));
            slight.limb({ankle, foot + Vec{side * 0.05f, 0, 0.03f}}, {0.026f, 0.012f}, plain(edge * 0.8f, 0.5f));
            for (const float t : {0.35f, 0.65f})
                slight.limb({mix(knee, ankle, t), mix(knee, ankle, t + 0.10f) + Vec{side * 0.10f, 0.03f, 0}},
                            {0.022f, 0.003f}, tusk);
        }
    // The turn and shift below act on s, so the legs and horns have to be in it by now.
    s.add(slight);
    if (now.fallen > 0) {  // on its back, with its legs drawn in
        // 2.9 radians is a little short of half a turn, so it comes to rest slightly askew. The
        // sine in the shift tosses it up by 0.40 halfway and leaves 0.10 at the end.
        s.turn({0, 0, 1}, 2.9f * now.fallen, {0, 0.40f, 0});
        s.shift({0, 0.10f * now.fallen + 0.35f * std::sin(pi * now.fallen), 0});
    }
    return s;
}

}  // namespace art::beasts
