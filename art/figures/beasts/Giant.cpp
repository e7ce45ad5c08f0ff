/*
 * Builds a two-legged giant, furred or shackled, for one skin and one moment of its movement. Hips
 * and a lean are worked out first, and from them come the axes on which trunk, shoulders and coat
 * are placed; legs stand apart from the lean, and the head has axes and a scale of its own. Small
 * helpers turn these local places into balls, limbs and tufts. Claws, hair and horns gather in a
 * second sculpture, which has to join the first before the fall is applied to the whole.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// Giants of flesh: "frost" in white fur, or "blood", whose chains are broken.
Sculpture giant(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);
    const bool isFrost = skin.form == "frost";
    const Colour flesh = skin.hide, edge = skin.edge, light = skin.light;
    // bend is the forward lean in radians: 0.24 at rest, -0.02 when fully drawn and so almost
    // upright, and 0.64 in a full blow with drawn back at 0. Being hurt throws the trunk back.
    const float breath = 0.02f * std::sin(now.phase), gait = now.moves ? 1.f : 0.f,
                bend = 0.24f - 0.26f * now.drawn + 0.40f * now.hit - 0.20f * now.hurt;
    // rise runs up the trunk and ahead out of its chest, square to each other and to x, so the
    // trunk can lean without losing its shape. The cosine is taken without its sign, which lifts
    // the hips twice in each cycle, once for each step.
    const Vec hips{0.05f * gait * std::sin(now.phase),
                   0.74f - 0.10f * now.hit + 0.03f * gait * std::abs(std::cos(now.phase)), -0.04f + 0.14f * now.hit},
        rise = Vec{0, std::cos(bend), std::sin(bend)}, ahead = Vec{1, 0, 0}.cross(rise);
    const float twist = 0.10f * gait * std::sin(now.phase);
    // Places on the trunk count from the hips along the leaning axes. twist moves z in proportion
    // to x, so one shoulder comes forward while the other goes back.
    const auto on = [&](float x, float y, float z) { return hips + Vec{x, 0, 0} + rise * y + ahead * (z + twist * x); };
    const Surface hide = [=](float u, float v) {
        const float grain = mottle(u * 18 + 3, v * 14 + 5, 3),
                    vein = std::abs(mottle(u * 7 + 60, v * 6 + 20, 2) - 0.5f);
        Colour c = flesh * (0.80f + 0.36f * grain);
        // A vein is the thin line where the noise passes through 0.5; a wider limit than 0.014
        // makes it thicker.
        if (!isFrost && vein < 0.014f) c = mixed(c, light, 0.30f);
        return Finish{c, 0.28f, 0, 0.004f * grain};
    };
    const auto lump = [&](Vec middle, Vec half, const Surface& surface) {
        s.ball(middle, {half.x, 0, 0}, rise * half.y, ahead * half.z, surface);
    };
    const auto tuft = [&](Vec root, Vec way, float wide, float bright) {
        const Colour deep = isFrost ? mixed(edge, flesh, 0.62f) : edge * 0.5f;
        // The slanted second vector keeps the cross product from vanishing for hair that points
        // straight sideways.
        slight.leaf(
            {root, root + way * 0.55f + ahead * 0.01f, root + way}, {0.8f * wide, wide, 0.004f},
            way.cross({1, 0, 0.3f}),
            [=](float, float v) {
                return Finish{mixed(deep, edge, softly(0.05f, 0.75f, v)) * bright, 0.12f};
            },
            0.4f * wide);
    };
    /// Shaggy all around a limb, hair over hair.
    const auto shag = [&](Vec from, Vec to, float thick, int rows, int around, float long_) {
        // Two axes square to the limb, for going around it. The limb needs some length and must
        // not run along the helper vector, or they can't be formed.
        const Vec along = (to - from).unit(), side = along.cross({0.1f, 0.2f, 1}).unit(), other = side.cross(along);
        for (int row = 0; row < rows; ++row)
            for (int i = 0; i < around; ++i) {
                // Odd rows start half a step on and each tuft is moved a little by chance, so no
                // partings show. Length and brightness ask chance with other second numbers, which
                // keeps them from following the angle.
                const float a = 2 * pi * (float(i) + 0.5f * float(row % 2) + 0.5f * chance(i, row)) / float(around);
                const Vec out = side * std::cos(a) + other * std::sin(a);
                tuft(mix(from, to, float(row) / float(rows)) + out * (0.86f * thick),
                     (out * 0.26f + along * 0.9f + Vec{0, -0.12f, 0}) * (long_ * (0.7f + 0.6f * chance(i, row + 9))),
                     0.042f, 0.84f + 0.3f * chance(i, row + 5));
            }
    };

    // the trunk: heavy shoulders over a lean waist
    lump(on(0, 0.02f, 0), {0.30f, 0.20f, 0.24f}, hide);
    lump(on(0, 0.24f, 0.02f), {0.33f, 0.28f, 0.25f}, hide);
    lump(on(0, 0.58f, -0.02f), {0.47f, 0.30f, 0.30f}, hide);
    for (const float side : {-1.f, 1.f}) {
        lump(on(side * 0.20f, 0.60f, 0.17f), {0.225f, 0.17f, 0.13f}, hide);
        lump(on(side * 0.30f, 0.80f, -0.05f), {0.24f, 0.16f, 0.20f}, hide);
        for (int i = 0; i < 3; ++i)
            lump(on(side * 0.085f, 0.14f + 0.13f * float(i), 0.235f), {0.085f, 0.065f, 0.05f}, hide);
    }

    for (const float side : {-1.f, 1.f}) {
        // step comes from the leg and is used again for the arm below, whose hanging hand moves
        // against it on the same side.
        const auto [hip, foot, knee, step] = Leg(now, hips, side);
        s.limb({hip, mix(hip, knee, 0.5f), knee}, {0.20f, 0.19f, 0.135f}, hide);
        s.limb({knee, mix(knee, foot, 0.35f), foot}, {0.135f, 0.145f, 0.10f}, hide);
        s.ball(foot + Vec{side * 0.02f, -0.02f, 0.09f}, {0.13f, 0.075f, 0.20f}, hide);
        for (int i = -1; i <= 1; ++i)
            slight.limb({foot + Vec{0.07f * float(i), -0.03f, 0.24f}, foot + Vec{0.085f * float(i), -0.06f, 0.35f}},
                        {0.045f, 0.006f}, plain({0.16f, 0.13f, 0.12f}, 0.5f));
        if (isFrost) shag(hip, mix(knee, foot, 0.7f), 0.17f, 7, 15, 0.17f);

        // arms down to the knees; both fists come down at once
        const Vec shoulder = on(side * 0.52f, 0.70f, 0),
                  hang{side * 0.74f, 0.52f + 0.02f * breath, 0.24f - 0.24f * step},
                  above = on(side * 0.34f, 1.55f, -0.12f), below{side * 0.20f, 0.20f, hips.z + 0.92f};
        // The blow is mixed in last, so at hit = 1 the fist is at below however far it was drawn.
        // hang and below don't use the leaning axes: the fists land at a height of 0.20 whatever
        // the trunk does. The elbow is the midpoint pushed outward and back, so the arm's length
        // changes with the pose.
        const Vec hand = mix(mix(hang, above, now.drawn), below, now.hit),
                  elbow = mix(shoulder, hand, 0.50f) + Vec{side * 0.17f, 0.02f, -0.12f};
        s.ball(shoulder, {0.215f, 0.205f, 0.21f}, hide);
        s.limb({shoulder, mix(shoulder, elbow, 0.5f), elbow}, {0.15f, 0.165f, 0.115f}, hide);
        s.limb({elbow, mix(elbow, hand, 0.4f), hand}, {0.125f, 0.155f, 0.095f}, hide);
        const Vec along = (hand - elbow).unit(), wide = along.cross({0, 0.3f, 1}).unit(), palm = wide.cross(along);
        s.ball(hand + along * 0.09f, wide * 0.135f, along * 0.13f, palm * 0.105f, hide);
        for (int i = 0; i < 4; ++i) {
            const Vec root = hand + along * 0.16f + wide * (0.062f * (float(i) - 1.5f));
            slight.limb({root, root + along * 0.09f + palm * 0.05f, root + along * 0.07f + palm * 0.14f},
                        {0.046f, 0.044f, 0.034f}, hide);
            // The claw starts at 0.12 towards the palm, a little before the finger ends at 0.14,
            // so that no gap shows between them.
            slight.limb({root + along * 0.07f + palm * 0.12f, root + along * 0.04f + palm * 0.21f}, {0.028f, 0.003f},
                        plain({0.16f, 0.13f, 0.12f}, 0.5f));
        }
        // The comma joins both calls into one statement, which the else below needs, as there are
        // no braces.
        if (isFrost)
            shag(shoulder + Vec{0, 0.05f, 0}, elbow, 0.19f, 6, 16, 0.17f),
                shag(elbow, mix(elbow, hand, 0.85f), 0.145f, 6, 15, 0.16f);
        else {  // shackles, and what hangs from them
            const Vec wrist = mix(elbow, hand, 0.80f);
            s.limb({wrist - along * 0.09f, wrist + along * 0.06f}, {0.125f, 0.120f}, [](float u, float v) {
                const bool isRim = v < 0.14f || v > 0.86f,
                           isRivet = std::abs(std::fmod(u * 6, 1.f) - 0.5f) < 0.12f && std::abs(v - 0.5f) < 0.15f;
                return Finish{isRivet ? Colour{0.75f, 0.62f, 0.40f} : Colour{0.27f, 0.25f, 0.26f} * (isRim ? 1.7f : 1),
                              0.8f};
            });
            for (int i = 0; i < 6; ++i) {
                // The chain hangs straight down, whatever way the arm points. Links are 0.104 high
                // but only 0.085 apart, so they overlap, and every other one is turned across.
                // Those that would reach the ground are left out, so the chain gets shorter as the
                // fist comes down.
                const Vec link =
                    wrist + Vec{side * 0.10f, -0.10f - 0.085f * float(i), -0.04f - 0.03f * now.drawn * float(i)};
                if (link.y > 0.03f)
                    s.ball(link, i % 2 ? Vec{0.020f, 0.052f, 0.042f} : Vec{0.042f, 0.052f, 0.020f},
                           plain({0.42f, 0.38f, 0.36f}, 0.85f));
            }
            for (int i = 0; i < 3; ++i) {  // thorns of bone
                const Vec root = shoulder + Vec{side * (0.02f + 0.06f * float(i)), 0.17f - 0.05f * float(i), -0.06f};
                slight.limb({root, root + Vec{side * (0.03f + 0.08f * float(i)), 0.17f, -0.05f},
                             root + Vec{side * (0.02f + 0.09f * float(i)), 0.34f - 0.05f * float(i), -0.02f}},
                            {0.065f, 0.045f, 0.003f}, plain({0.90f, 0.80f, 0.64f}, 0.4f));
            }
        }
    }

    // fur lies on back and shoulders like a coat
    const int rows = isFrost ? 8 : 4;
    constexpr int around = 27;
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < around; ++i) {
            // t is divided by 7 for both kinds: eight rows of fur reach t = 1 at the hips, while
            // four stop at 3/7, on the upper back. The angle has the breast at 0 and the back at
            // pi, and starts at 0.20 or 0.34 of pi, which leaves the front open.
            const float t = float(row) / 7,
                        a = pi * ((isFrost ? 0.20f : 0.34f) +
                                  (isFrost ? 1.60f : 1.32f) * (float(i) + 0.5f * float(row % 2)) / around),
                        x = std::sin(a), z = std::cos(a), wide = 0.50f - 0.20f * t * t,
                        long_ = (0.24f + 0.10f * chance(i, row)) * (isFrost ? 1.f : 1.25f);
            tuft(on(x * wide, 0.86f - 0.86f * t + (row == 0 ? 0.03f : 0.f), z * 0.30f - 0.02f),
                 (Vec{x * 0.5f, 0, 0} + ahead * (0.5f * z) - rise * 0.9f) * long_, 0.056f,
                 0.84f + 0.3f * chance(i, row + 3));
        }
    for (int i = 0; isFrost && i < 60; ++i) {  // and thin on the breast
        const float x = 0.40f * (2 * chance(i, 11) - 1), y = 0.74f - 0.62f * chance(i, 12);
        // The depth follows the curve of the chest: at x = 0.40 the root lies 0.072 further back
        // than in the middle, and lower tufts draw back too.
        tuft(on(0.8f * x, y, 0.28f - 0.45f * x * x - 0.10f * (0.74f - y)),
             (ahead * 0.15f - rise) * (0.10f + 0.06f * chance(i, 13)), 0.034f, 0.9f);
    }
    // a cloth around the hips
    const Colour cloth = isFrost ? Colour{0.24f, 0.36f, 0.52f} : Colour{0.20f, 0.13f, 0.13f};
    for (int i = 0; i < 12; ++i) {
        const float a = 2 * pi * float(i) / 12, luck = chance(i, 3);
        // The strips hang from the hips and straight down, so the cloth doesn't tilt when the
        // trunk leans.
        const Vec out{std::sin(a), 0, std::cos(a)}, root = hips + Vec{out.x * 0.30f, 0.08f, out.z * 0.25f};
        s.leaf(
            {root, root + out * 0.05f - Vec{0, 0.18f, 0}, root + out * 0.07f - Vec{0, 0.36f + 0.10f * luck, 0}},
            {0.10f, 0.105f, 0.05f}, out,
            [=](float u, float v) {
                const float weave = 0.85f + 0.2f * mottle(u * 30, v * 20, 6);
                return Finish{(v > 0.80f ? cloth * 1.7f : cloth) * (weave * (1.1f - 0.3f * v)), 0.08f};
            },
            0.012f);
    }
    // The belt spans heights 0.04 to 0.13 and is wider than the ring of strips, which start at
    // 0.08, so it hides their upper ends.
    s.tube(
        {Ring{hips + Vec{0, 0.04f, 0}, {0.315f, 0, 0}, {0, 0, 0.265f}},
         Ring{hips + Vec{0, 0.13f, 0.01f}, {0.335f, 0, 0}, {0, 0, 0.285f}}},
        [=](float u, float) {
            const bool isBoss = std::abs(std::fmod(u * 14, 1.f) - 0.5f) < 0.20f;
            return Finish{isBoss ? Colour{0.85f, 0.66f, 0.34f} : Colour{0.28f, 0.17f, 0.11f}, isBoss ? 0.8f : 0.2f};
        },
        30);
    s.ball(hips + Vec{0, 0.08f, 0.28f}, {0.085f, 0.085f, 0.05f}, plain({0.90f, 0.84f, 0.70f}, 0.5f));

    // a small head low between the shoulders, all brow and jaw
    const Vec neck = on(0, 0.86f, 0.12f), head = neck + rise * (0.13f + 0.05f * now.drawn) + Vec{0, 0.03f, 0.13f};
    // The head takes just half of the lean and is tilted back by 0.38, so the face stays up as the
    // trunk bends: at rest nod is -0.26, and in a full blow with drawn at 0 it is 0.04.
    const float nod = 0.5f * bend - 0.38f + 0.1f * now.hit;
    const Vec up{0, std::cos(nod), std::sin(nod)}, front = Vec{1, 0, 0}.cross(up);
    const float size = 1.18f;
    // Places on the head are given unscaled and grow by size here; knob and bar scale their radii
    // likewise. Parts that skip these helpers don't follow a change of size.
    const auto place = [&](float x, float y, float z) {
        return head + Vec{x, 0, 0} * size + up * (y * size) + front * (z * size);
    };
    const auto knob = [&](Vec at, Vec half, const Surface& surface) {
        s.ball(place(at.x, at.y, at.z), {half.x * size, 0, 0}, up * (half.y * size), front * (half.z * size), surface);
    };
    // Points and radii come in as copies, because they are overwritten with their final values.
    const auto bar = [&](std::vector<Vec> points, std::vector<float> radii, const Surface& surface) {
        for (Vec& p : points) p = place(p.x, p.y, p.z);
        for (float& r : radii) r *= size;
        slight.limb(points, radii, surface);
    };
    const Surface bone = plain({0.96f, 0.90f, 0.74f}, 0.5f), dark = plain({0.10f, 0.03f, 0.03f});
    s.limb({neck - rise * 0.08f, head}, {0.19f, 0.16f}, hide);
    knob({0, 0.06f, -0.02f}, {0.165f, 0.17f, 0.18f}, hide);
    // gape lowers whatever belongs to the lower jaw: chin, tusks, teeth and beard each subtract
    // it. A new part there has to do the same, or it stays in place when the mouth opens.
    const float gape = 0.02f + 0.07f * now.hit + 0.04f * now.drawn;
    knob({0, -0.06f, 0.10f}, {0.135f, 0.105f, 0.13f}, hide);
    knob({0, -0.125f - 0.3f * gape, 0.15f}, {0.10f, 0.03f + gape, 0.085f}, dark);
    knob({0, -0.175f - gape, 0.10f}, {0.150f, 0.062f, 0.145f}, hide);
    knob({0, 0.00f, 0.215f}, {0.050f, 0.045f, 0.045f}, plain(flesh * 0.7f, 0.3f));
    bar({{-0.17f, 0.085f, 0.08f},
         {-0.08f, 0.075f, 0.185f},
         {0, 0.055f, 0.205f},
         {0.08f, 0.075f, 0.185f},
         {0.17f, 0.085f, 0.08f}},
        {0.040f, 0.054f, 0.045f, 0.054f, 0.040f},
        isFrost ? Surface(plain(edge * 0.92f, 0.1f)) : Surface(plain(flesh * 0.75f, 0.3f)));
    for (const float k : {-1.f, 1.f}) {
        knob({k * 0.078f, 0.022f, 0.170f}, {0.040f, 0.030f, 0.030f}, dark);
        // The eye reaches 0.210 forward and its dark socket 0.200, so it just stands out.
        knob({k * 0.078f, 0.022f, 0.190f}, {0.030f, 0.019f, 0.020f}, plain(light, 0.4f, 2.2f));
        bar({{k * 0.085f, -0.165f - gape, 0.215f},
             {k * 0.110f, -0.10f - gape, 0.255f},
             {k * 0.108f, -0.02f - gape, 0.25f}},
            {0.032f, 0.026f, 0.003f}, bone);
        for (int i = 0; i < 2; ++i)
            bar({{k * (0.022f + 0.035f * float(i)), -0.155f - gape, 0.235f},
                 {k * (0.022f + 0.035f * float(i)), -0.115f - gape, 0.24f}},
                {0.016f, 0.003f}, bone);
        bar({{k * 0.15f, 0.04f, 0}, {k * 0.23f, 0.08f, -0.03f}, {k * 0.29f, 0.15f, -0.05f}}, {0.045f, 0.036f, 0.004f},
            hide);
        const Surface horn = [=](float, float v) {
            // The sine runs through about nine and a half waves from root to tip, which gives the
            // rings of the horn.
            const float groove = 0.9f + 0.14f * std::sin(v * 60);
            return Finish{
                mixed(isFrost ? Colour{0.25f, 0.34f, 0.44f} : Colour{0.16f, 0.10f, 0.09f},
                      isFrost ? Colour{0.80f, 0.94f, 1.f} : Colour{0.86f, 0.70f, 0.48f}, softly(0.1f, 0.9f, v)) *
                    groove,
                0.55f};
        };
        if (isFrost)  // a ram's, grey as ice
            bar({{k * 0.11f, 0.17f, 0},
                 {k * 0.24f, 0.27f, -0.06f},
                 {k * 0.34f, 0.17f, -0.06f},
                 {k * 0.34f, 0.04f, 0.04f},
                 {k * 0.31f, 0.02f, 0.16f}},
                {0.075f, 0.070f, 0.056f, 0.036f, 0.003f}, horn);
        else
            bar({{k * 0.10f, 0.17f, 0.04f},
                 {k * 0.23f, 0.25f, 0.06f},
                 {k * 0.31f, 0.37f, 0.14f},
                 {k * 0.26f, 0.50f, 0.24f}},
                {0.070f, 0.060f, 0.042f, 0.003f}, horn);
    }
    for (int i = 0; i < 20; ++i) {  // hair from the crown, and a beard
        const float a = 2 * pi * float(i) / 20, x = std::sin(a), y = std::cos(a);
        const bool isBeard = y < -0.45f;
        // Without frost, hair is left to the crown and the beard: of the 20 places 9 and 7 remain,
        // and the sides of the head stay bare.
        if (!isBeard && !isFrost && y < 0.1f) continue;
        const float z = isBeard ? 0.12f : -0.02f;
        tuft(place(0.135f * x, isBeard ? -0.20f - gape : 0.07f + 0.15f * y, z),
             (Vec{0.35f * x, 0, 0} + up * (isBeard ? -0.9f : 0.25f * y - 0.2f) + front * (isBeard ? 0.15f : -0.8f)) *
                 (isBeard ? 0.24f : 0.26f),
             0.055f, 0.9f + 0.2f * chance(i, 6));
    }
    s.add(slight);
    if (now.fallen > 0) {  // on its face
        // The square makes the fall start slowly: halfway it has turned by 0.34 of the full 1.35.
        // The squeeze comes last because it works along the world's height; before the turn it
        // would shorten the giant from head to foot instead of flattening it as it lies.
        s.turn({1, 0, 0}, 1.35f * now.fallen * now.fallen, {0, 0.1f, 0});
        s.shift({0, 0.12f * now.fallen, -0.7f * now.fallen});
        s.squeeze({0, 1, 0}, 1 - 0.25f * now.fallen, {});
    }
    return s;
}

}  // namespace art::beasts
