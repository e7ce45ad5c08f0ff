/*
 * Builds the figure of a crocodile for one skin and one moment of its movement. A curve in space,
 * the spine, is bent first by walking, drawing back and striking; trunk, plates, legs and head
 * then ask it where they belong, so a change to the curve moves them all. The head takes its axes
 * from the curve near its front end and hangs two jaws on them. Thin parts gather in a second
 * sculpture, which joins the first before the fall turns the whole.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// It lies low between four legs set far apart, drags a heavy tail behind, and snaps.
Sculpture crocodile(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    // Every form but "marsh" counts as a king, so "ember" gets the tall plates and horns too.
    const bool isKing = skin.form != "marsh", burns = skin.form == "ember";
    const Colour hide = skin.hide, edge = skin.edge, light = skin.light, dark = hide * 0.42f, bone{0.96f, 0.90f, 0.74f};
    const float gait = now.moves ? 1.f : 0.f, push = now.drawn * 0.10f, leap = 0.42f * now.hit,
                high = 0.345f + 0.010f * std::sin(now.phase) + 0.05f * now.hit;
    // its spine: it winds while it walks, and draws the head aside before it snaps
    const auto spine = [&](float z) {
        // Both are 0 between z = -0.55 and 0.45, so the tail's swing and the head's turn leave the
        // trunk alone. The swing grows with the square of behind and so starts without a kink: the
        // tip at z = -1.95 has 1.4 * 1.4 = 1.96, and a full draw pulls it 0.45 * 1.96 = 0.88
        // aside.
        const float behind = std::max(0.f, -0.55f - z), ahead = std::max(0.f, z - 0.45f);
        return Vec{(0.05f + 0.05f * behind) * gait * std::sin(now.phase + 2.2f * z) +
                       behind * behind *
                           (0.22f + 0.10f * std::sin(now.phase * (now.moves ? 1 : 2) - 1.4f * behind) -
                            0.45f * now.drawn + 0.35f * now.hit) +
                       0.22f * ahead * now.drawn,
                   high - 0.17f * softly(0, 1.3f, behind) - 0.03f * behind + ahead * (0.10f + 0.30f * now.drawn),
                   z - push + leap * softly(-1.2f, 0.6f, z)};
    };
    const auto along = [&](float z) { return (spine(z + 0.05f) - spine(z - 0.05f)).unit(); };
    /// A place beside the spine, in shares of how wide and high it is there.
    const auto wideAt = [](float z) {
        // The tail narrows from 0.27 at z = -0.6 to 0.03 at z = -1.95, where the share reaches
        // 1.35 / 1.35 = 1. The test on z also keeps the base of pow above 0; a negative one would
        // give NaN with the power 0.8.
        return z < -0.6f ? std::lerp(0.27f, 0.03f, std::pow((-0.6f - z) / 1.35f, 0.8f))
                         : 0.35f - 0.13f * softly(0.15f, 0.75f, z) - 0.07f * softly(-0.25f, -0.6f, z);
    };
    const auto highAt = [&](float z) { return wideAt(z) * (z < -0.6f ? 0.82f : 0.70f); };
    const auto on = [&](float z, float x, float y) {
        // Both axes are square to the curve, so an x or y of 1 reaches the skin even where the
        // spine bends. The curve must not run straight up, or the first cross product has no
        // length.
        const Vec side = Vec{0, 1, 0}.cross(along(z)).unit(), up = along(z).cross(side);
        return spine(z) + side * (x * wideAt(z)) + up * (y * highAt(z));
    };
    const Surface leather = [=](float u, float v) {  // u = 0.25 is the back: horny plates in rows, and a pale belly
        // Odd rows are moved by half a plate, like bricks; v = 0.5 gives row 17, an odd one. far
        // is 0 in the middle of a plate and about 0.71 in its corners. The 26 columns are a whole
        // number, so the pattern closes where u wraps round.
        const float top = std::sin(2 * pi * u), row = v * 34, column = u * 26 + (int(row) % 2 ? 0.5f : 0.f),
                    far = std::hypot(column - std::floor(column) - 0.5f, row - std::floor(row) - 0.5f),
                    blotch = mottle(u * 9 + 4, v * 13, 6), band = softly(0.55f, 0.7f, mottle(3, v * 12, 2));
        Colour c = mixed(edge, hide, softly(-0.45f, 0.05f, top + 0.3f * (blotch - 0.5f)));
        c = mixed(c, dark, 0.55f * band * softly(-0.1f, 0.4f, top));
        const float crack =
            burns ? softly(0.46f, 0.54f, far) * softly(0.42f, 0.60f, blotch) * softly(-0.3f, 0.2f, top) : 0;
        return Finish{mixed(c * (1.18f - 0.55f * softly(0.25f, 0.6f, far)), light, crack), 0.40f, 0.9f * crack,
                      0.012f * (1 - far)};
    };
    {
        std::vector<Ring> rings;
        for (const float z :
             {-1.95f, -1.90f, -1.60f, -1.25f, -0.90f, -0.60f, -0.30f, 0.f, 0.30f, 0.55f, 0.78f, 0.84f}) {
            // The outermost rings shrink to a twentieth, which closes the tube at tail and neck.
            // Both limits lie just inside the end stations and have to move with them.
            const bool ends = z < -1.93f || z > 0.8f;
            rings.push_back({spine(z), (on(z, 1, 0) - spine(z)) * (ends ? 0.05f : 1),
                             (on(z, 0, 1) - spine(z)) * (ends ? 0.05f : 1)});
        }
        s.tube(rounder(rings, 4), leather, 26);
    }
    // horny plates stand up along the back, in two rows that meet on the tail
    const auto horn = [&](float z, float x, float length, float broad) {
        // The height is the one a circle of 1 has at x, so a plate stands on the curved skin, and
        // 0.94 sinks it a little. For x = 0.72 that is 0.69 * 0.94 = 0.65.
        const Vec root = on(z, x, std::sqrt(std::max(0.f, 1 - x * x)) * 0.94f), out = (root - spine(z)).unit(),
                  back = along(z) * -1;
        const Colour tip = isKing ? light : mixed(hide, edge, 0.55f);
        slight.leaf(
            {root - out * 0.03f, root + (out + back * 0.25f) * (0.55f * length), root + (out + back * 0.75f) * length},
            {broad, 0.72f * broad, 0.004f}, Vec{0, 1, 0}.cross(along(z)),
            [=](float, float v) {
                return Finish{mixed(hide * 0.8f, tip, softly(0.15f, 0.95f, v)), 0.45f, isKing ? 0.25f * v : 0};
            },
            0.45f * broad);
    };
    for (int i = 0; i < 17; ++i) {
        const float z = 0.52f - 0.135f * float(i), apart = softly(-1.3f, -0.7f, z);
        const float tall = isKing ? 0.10f + 0.26f * std::exp(-6 * (z - 0.05f) * (z - 0.05f)) : 0.075f;
        // Once the rows have met, one side alone still sets a plate; otherwise two would stand in
        // the same place.
        for (const float side : {-1.f, 1.f})
            if (apart > 0.05f || side > 0) horn(z, side * 0.32f * apart, tall, 0.060f);
        if (z > -0.6f)
            for (const float side : {-1.f, 1.f}) horn(z - 0.06f, side * 0.72f, isKing ? 0.11f : 0.05f, 0.045f);
    }

    for (const float side : {-1.f, 1.f})
        for (const bool fore : {true, false}) {
            // Legs on opposite corners share a phase, and the other pair runs half a turn apart.
            // lift follows the cosine and the foot's reach the sine, so as the phase grows a foot
            // is raised just while it swings forward.
            const float phase = now.phase + (fore == (side > 0) ? 0 : pi), z = fore ? 0.36f : -0.46f,
                        lift = gait * std::max(0.f, std::cos(phase));
            const Vec root = on(z, side * 0.72f, -0.25f), aside = (on(z, side, 0) - spine(z)).unit(),
                      foot = Vec{root.x, 0.045f + 0.10f * lift, root.z} +
                             Vec{aside.x, 0, aside.z} * (0.30f + 0.04f * now.hit) +
                             Vec{0, 0, (fore ? 0.12f : -0.02f) + 0.17f * gait * std::sin(phase)},
                      knee = mix(root, foot, 0.50f) + Vec{side * 0.09f, 0.085f, fore ? -0.07f : 0.07f};
            // u stays between 0.10 and 0.40 here, around the back at 0.25, so the legs don't show
            // the pale belly.
            slight.limb({root, knee, foot + Vec{0, 0.02f, -0.02f}}, {0.125f, 0.092f, 0.060f},
                        [=](float u, float v) { return leather(0.10f + 0.3f * u, 0.3f + 0.12f * v); });
            for (int i = -1; i <= 2; ++i) {
                const Vec toe = Vec{side * 0.055f * (float(i) + 0.4f), -0.02f, 0.11f - 0.012f * float(i * i)};
                slight.limb({foot, foot + toe, foot + toe * 1.35f + Vec{0, -0.012f, 0}}, {0.040f, 0.030f, 0.004f},
                            plain(mixed(hide, dark, 0.3f), 0.4f));
            }
        }

    // the head: long flat jaws with a knob at the nose, eyes on hills
    const float gape = 0.07f + 0.95f * now.drawn + 0.10f * now.hit + 0.4f * now.fallen + (isKing ? 0.16f : 0) +
                       0.04f * std::sin(now.phase);
    const Vec neck = spine(0.74f), ahead = along(0.74f), right = Vec{0, 1, 0}.cross(ahead).unit(),
              above = ahead.cross(right);
    const auto way = [&](Vec v, float lifted) {
        const Vec t = turned(v, {1, 0, 0}, -lifted);
        return right * t.x + above * t.y + ahead * t.z;
    };
    // The upper jaw takes most of the opening. For a marsh skin with drawn at 1 and the other
    // terms at 0, gape is 1.02: one jaw rises by 0.73 and the other sinks by 0.29.
    const float raised = 0.72f * gape, lowered = -0.28f * gape;
    const auto inHead = [&](float x, float y, float z) { return neck + way({x, y + 0.02f, z}, raised); };
    const auto inJaw = [&](float x, float y, float z) { return neck + way({x, y - 0.035f, z}, lowered); };
    struct Cut {
        float z, y, wide, high;
    };
    // place and lifted have to belong to the same jaw: place turns the middle of each ring and
    // lifted turns its axes, so different angles would leave the rings askew.
    const auto half = [&](const std::vector<Cut>& cuts, const auto& place, float lifted, bool upper) {
        std::vector<Ring> rings;
        for (const Cut& cut : cuts)
            rings.push_back({place(0, cut.y, cut.z), way({cut.wide, 0, 0}, lifted), way({0, cut.high, 0}, lifted)});
        s.tube(
            rounder(rings, 4),
            [=](float u, float v) {  // between them it is all flesh
                const float top = std::sin(2 * pi * u) * (upper ? 1.f : -1.f);
                Finish f = leather(upper ? u : 0.75f + 0.3f * (u - 0.25f), 0.55f + 0.4f * v);
                f.colour = mixed(f.colour, {0.74f, 0.30f, 0.27f}, softly(-0.45f, -0.65f, top));
                return f;
            },
            20);
    };
    half({{-0.10f, 0, 0.02f, 0.02f},
          {-0.06f, 0.01f, 0.19f, 0.12f},
          {0.08f, 0.035f, 0.215f, 0.115f},
          {0.24f, 0.015f, 0.165f, 0.075f},
          {0.46f, -0.005f, 0.120f, 0.052f},
          {0.62f, 0.010f, 0.118f, 0.060f},
          {0.70f, 0.008f, 0.085f, 0.048f},
          {0.73f, 0, 0.01f, 0.01f}},
         inHead, raised, true);
    half({{-0.08f, -0.02f, 0.02f, 0.02f},
          {-0.04f, -0.03f, 0.185f, 0.065f},
          {0.20f, -0.035f, 0.155f, 0.048f},
          {0.48f, -0.035f, 0.105f, 0.036f},
          {0.64f, -0.03f, 0.092f, 0.034f},
          {0.70f, -0.03f, 0.01f, 0.01f}},
         inJaw, lowered, false);
    for (const float side : {-1.f, 1.f}) {
        s.ball(inHead(side * 0.105f, 0.125f, 0.10f), {0.058f, 0.050f, 0.075f}, plain(hide * 0.85f, 0.35f));
        s.ball(inHead(side * 0.135f, 0.135f, 0.125f), {0.034f, 0.034f, 0.040f},
               plain(skin.shines ? light : Colour{0.98f, 0.78f, 0.16f}, 0.7f, 0.9f));
        s.ball(inHead(side * 0.158f, 0.138f, 0.140f), {0.012f, 0.030f, 0.014f}, plain({0.05f, 0.03f, 0.02f}, 0.8f));
        slight.limb({inHead(side * 0.150f, 0.175f, 0.05f), inHead(side * 0.135f, 0.182f, 0.13f),
                     inHead(side * 0.085f, 0.150f, 0.19f)},
                    {0.020f, 0.026f, 0.010f}, plain(dark, 0.4f));
        s.ball(inHead(side * 0.045f, 0.068f, 0.655f), {0.024f, 0.018f, 0.026f}, plain(dark, 0.4f));
        if (isKing)
            slight.limb({inHead(side * 0.14f, 0.11f, -0.02f), inHead(side * 0.22f, 0.24f, -0.12f),
                         inHead(side * 0.21f, 0.37f, -0.26f)},
                        {0.046f, 0.034f, 0.003f}, plain(mixed(light, bone, 0.5f), 0.5f));
        for (int i = 0; i < 8; ++i) {  // teeth stand outside of shut jaws, the fourth is the longest
            const float z = 0.12f + 0.072f * float(i), x = side * std::lerp(0.185f, 0.098f, softly(0.08f, 0.5f, z)),
                        long_ = i == 4 ? 0.085f : 0.055f + 0.015f * float(i % 2);
            slight.limb({inHead(x, -0.020f, z), inHead(1.04f * x, -0.030f - long_, z + 0.005f)}, {0.016f, 0.002f},
                        plain(bone, 0.5f));
            // Lower teeth sit 0.034 further on, about half the spacing of 0.072, so they pass
            // between the upper ones.
            slight.limb({inJaw(0.88f * x, -0.015f, z + 0.034f), inJaw(0.90f * x, 0.005f + 0.9f * long_, z + 0.036f)},
                        {0.015f, 0.002f}, plain(bone, 0.5f));
        }
    }
    // The thin parts have to be in before the roll, or they would not turn with the body.
    s.add(slight);
    if (now.fallen > 0) {  // it rolls onto its back
        s.turn({0, 0, 1}, 2.7f * now.fallen, {0, 0.30f, 0});
        // The sine lifts it by 0.06 halfway and lets it down again at 1, while the sideways shift
        // stays.
        s.shift({0.10f * now.fallen, 0.06f * std::sin(pi * now.fallen), 0});
    }
    return s;
}

}  // namespace art::beasts
