/*
 * Builds one pose of a tortoise, and unless its form is `alone`, of a snake wound over its shell.
 * A body Tilt carries shell, neck and coils, a second one hung from it carries the head, and the
 * feet stay in the ground's axes. The shell is a glowing dome with separate plates set on it by
 * angle, so the dome shows only in the gaps. Thin parts are gathered apart and merged at the end,
 * which has to happen on both ways out.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// The black tortoise of the north: a snake lies around its shell, and both strike. One `alone` holds its head high.
Sculpture tortoise(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const Colour hide = skin.hide, edge = skin.edge, dark = hide * 0.45f, light = skin.light;
    // The body bobs twice in each walking cycle, once for each pair of legs that steps. Falling
    // lowers it by 0.22.
    const Tilt body{{0, 0.5f, -0.4f},
                    {0,
                     (now.moves ? 0.03f * std::sin(2 * now.phase) : 0.012f * std::sin(now.phase)) + 0.06f * now.drawn -
                         0.22f * now.fallen,
                     -0.10f * now.drawn + 0.22f * now.hit},
                    -0.10f * now.drawn + 0.08f * now.hit - 0.05f * now.hurt};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const Surface leather = [=](float u, float v) {
        // Sixteen scales go around, each row shifted by half a scale against the last. `scale` is
        // the distance from the middle of a cell, which is light and raised, while its border is
        // dark.
        const float scale =
            std::hypot(std::fmod(u * 16 + 0.5f * std::floor(v * 18), 1.f) - 0.5f, std::fmod(v * 18, 1.f) - 0.5f);
        return Finish{mixed(hide * 1.25f, dark, softly(0.25f, 0.55f, scale)), 0.4f, 0, 0.012f * (1 - scale)};
    };
    // the shell, and its plates like rocks with fire between them
    constexpr Vec dome{0.80f, 0.56f, 0.92f};
    // Still in the body's own axes: the plates and the rim build on it and tilt only their
    // finished points.
    const Vec middle{0, 0.56f, -0.10f};
    // Below v = 0.45 it is a dull belly; above, it takes the light that glows between the plates.
    s.ball(body.at(middle), body.way({dome.x, 0, 0}), body.way({0, dome.y, 0}), body.way({0, 0, dome.z}),
           [=](float, float v) {
               return v < 0.45f ? Finish{mixed(edge, hide, 0.4f) * 0.8f, 0.3f}
                                : Finish{mixed(dark, light, 0.45f), 0.5f, 0.5f};
           });
    const auto plate = [&](float around, float high, float wide) {  // its place on the dome by angles
        // `n` lies on a unit ball and `place` stretches it onto the dome. The outward direction
        // divides by the half axes instead, since on a stretched ball the way out is not the way
        // from the middle. At high = 1.57 the place is about (0, 1.12, -0.10), the top of the
        // shell. `x` needs an `out` that is not parallel to the fixed vector it is crossed with.
        const Vec n = Vec{std::sin(around) * std::cos(high), std::sin(high), std::cos(around) * std::cos(high)},
                  place = middle + Vec{n.x * dome.x, n.y * dome.y, n.z * dome.z},
                  out = Vec{n.x / dome.x, n.y / dome.y, n.z / dome.z}.unit(), x = out.cross({0.01f, 0.1f, 1}).unit(),
                  y = out.cross(x);
        std::vector<Ring> rings;
        // The first ring lies below the dome, so no gap shows under the plate, and the last is
        // almost a point and closes the top. Heights grow with the width: at 0.27 the factor is
        // 1.14 and the tip stands about 0.20 high.
        for (const auto& [up, size] : {std::pair{-0.06f, 1.0f},
                                       {0.035f, 1.0f},
                                       {0.075f, 0.84f},
                                       {0.095f, 0.50f},
                                       {0.16f, 0.22f},
                                       {0.175f, 0.01f}})
            rings.push_back({body.at(place + out * (up * (0.6f + 2 * wide))), body.way(x * (size * wide)),
                             body.way(y * (size * wide))});
        // The number is made from the plate's place and not from `now`, so the shade is not tied
        // to the movement.
        const float luck = chance(int(around * 40 + high * 90), 3);
        s.tube(
            rings,
            [=](float u, float v) {
                // Shifting the grain by `luck` keeps the plates from all showing the same pattern.
                const float grain = mottle(u * 24 + 9 * luck, v * 14, 3),
                            rim = softly(0.20f, 0.36f, v) * softly(0.58f, 0.44f, v);
                return Finish{mixed(hide * (0.75f + 0.35f * luck), edge, 0.85f * rim + 0.35f * softly(0.7f, 1, v)) *
                                  (0.78f + 0.42f * grain),
                              0.55f, 0, 0.014f * grain};
            },
            6);
    };
    plate(0, 1.57f, 0.27f);
    // One plate on top, six around it and eleven below. Half a step of offset puts a gap, not a
    // plate, straight ahead in this ring.
    for (int i = 0; i < 6; ++i) plate(pi * (float(i) + 0.5f) / 3, 0.98f, 0.262f);
    for (int i = 0; i < 11; ++i) plate(2 * pi * (float(i) + 0.5f) / 11, 0.46f, 0.245f);
    // Twenty-two rim plates, two for each plate of the lowest ring. Their roots lie about 0.04
    // inside the dome, so they seem to grow out from under it.
    for (int i = 0; i < 22; ++i) {
        const float a = 2 * pi * (float(i) + 0.5f) / 22;
        const Vec out{std::sin(a), 0, std::cos(a)}, root = middle + Vec{out.x * 0.76f, 0.03f, out.z * 0.88f};
        slight.leaf(
            {body.at(root), body.at(root + out * 0.11f + Vec{0, -0.03f, 0}),
             body.at(root + out * 0.22f + Vec{0, -0.01f, 0})},
            {0.115f, 0.105f, 0.012f}, body.way({0, 1, 0}),
            [=](float, float v) {
                return Finish{mixed(hide, edge, softly(0.55f, 0.95f, v)), 0.6f};
            },
            0.045f);
    }

    for (const float side : {-1.f, 1.f})
        for (const bool fore : {true, false}) {
            // A foreleg and the hind leg across from it share a phase and the other two are half a
            // cycle behind, so diagonal pairs step in turn. The foot lifts only while the cosine
            // is positive.
            const float phase = now.phase + (fore == (side > 0) ? 0 : pi), gait = float(now.moves),
                        lift = gait * std::max(0.f, std::cos(phase)), z = fore ? 0.48f : -0.68f;
            // The root tilts with the body but the foot does not, so the feet stay planted while
            // the shell bobs; in a fall they slide outward from 0.70 to 0.82.
            const Vec root = at(side * 0.48f, 0.48f, z),
                      foot{side * (0.70f + 0.12f * now.fallen), 0.09f + 0.13f * lift,
                           z + 0.12f * (fore ? 1.f : -1.f) + 0.17f * gait * std::sin(phase)};
            slight.limb({root, mix(root, foot, 0.45f) + Vec{side * 0.10f, 0.05f, 0}, foot}, {0.20f, 0.185f, 0.150f},
                        leather);
            for (int i = -1; i <= 1; ++i)
                slight.limb({foot + Vec{0.09f * float(i), 0, 0.10f}, foot + Vec{0.10f * float(i), -0.02f, 0.19f},
                             foot + Vec{0.11f * float(i), -0.08f, 0.25f}},
                            {0.050f, 0.042f, 0.003f}, plain(edge, 0.5f));
        }
    // The sway grows from nothing at the root to 0.14 at the tip.
    slight.limb({at(0, 0.42f, -0.92f), at(0.06f * std::sin(now.phase), 0.32f, -1.20f),
                 at(0.14f * std::sin(now.phase), 0.24f, -1.42f)},
                {0.13f, 0.075f, 0.006f}, leather);

    // its head, half a dragon's
    const bool alone = skin.form == "alone";
    // The head's place goes through the body's tilt, but its pitch is its own, so it can nod
    // against the shell. A blow moves it 0.26 forward.
    const Tilt skull{{},
                     at(0, (alone ? 1.22f : 0.96f) + 0.10f * now.drawn - 0.12f * now.hit - 0.30f * now.fallen,
                        1.20f - 0.22f * now.drawn + 0.26f * now.hit),
                     -0.02f - 0.15f * now.drawn + 0.12f * now.hit};
    const auto in = [&](float x, float y, float z) { return skull.at({x, y, z}); };
    // The last point is given in the head's axes and the others in the body's, so the neck stays
    // joined to both however they move.
    slight.limb({at(0, 0.50f, 0.58f), at(0, 0.62f, 0.94f), in(0, -0.02f, -0.04f)}, {0.215f, 0.175f, 0.150f}, leather);
    s.ball(in(0, 0.02f, 0.02f), {0.180f, 0.150f, 0.21f}, leather);
    s.ball(in(0, -0.005f, 0.20f), {0.130f, 0.095f, 0.16f}, leather);
    slight.limb({in(0, 0.03f, 0.27f), in(0, 0.01f, 0.36f), in(0, -0.09f, 0.39f)}, {0.088f, 0.062f, 0.004f},
                plain(edge, 0.6f));
    // The lower jaw drops from -0.11 to -0.25 at its front when the blow lands.
    slight.limb({in(0, -0.08f, 0.02f), in(0, -0.11f - 0.14f * now.hit, 0.29f)}, {0.115f, 0.060f}, leather);
    for (const float side : {-1.f, 1.f}) {
        s.ball(in(side * 0.128f, 0.065f, 0.13f), {0.034f, 0.030f, 0.040f}, plain(light, 0.6f, 1.6f));
        slight.limb(
            {in(side * 0.155f, 0.125f, 0.04f), in(side * 0.120f, 0.105f, 0.17f), in(side * 0.05f, 0.07f, 0.26f)},
            {0.036f, 0.040f, 0.016f}, plain(dark, 0.4f));
        slight.limb({in(side * 0.10f, 0.12f, -0.03f), in(side * 0.19f, 0.25f, -0.14f), in(side * 0.22f, 0.29f, -0.27f),
                     in(side * 0.20f, 0.38f, -0.36f)},
                    {0.050f, 0.040f, 0.026f, 0.003f}, plain(edge, 0.55f));
        // Roots are 0.02 apart in height but tips 0.08, so the four spines spread like a fan.
        for (int i = 0; i < 4; ++i)
            slight.limb({in(side * 0.15f, -0.04f - 0.02f * float(i), -0.02f + 0.03f * float(i)),
                         in(side * 0.26f, -0.10f - 0.05f * float(i), -0.12f),
                         in(side * 0.31f, -0.12f - 0.08f * float(i), -0.24f)},
                        {0.030f, 0.022f, 0.002f}, plain(mixed(hide, light, 0.4f), 0.4f));
    }

    // `slight` has to be added here as well, or legs, neck, horns and rim would be missing.
    if (alone) {
        s.add(slight);
        return s;
    }
    // the snake comes over the back and looks ahead
    const float sway = 0.07f * std::sin(now.phase + 0.8f);
    // The sway belongs to the waiting place only, so it fades as the hit grows and the strike
    // lands at a steady point. The drop of a fall is taken off after the tilt and goes straight
    // down.
    const Vec front =
        mix(at(0.16f + sway, 1.86f + 0.10f * now.drawn, 0.42f - 0.25f * now.drawn), at(0.12f, 1.34f, 1.35f), now.hit) -
        Vec{0, 0.55f * now.fallen, 0};
    // Eleven points for the eleven widths below; add or remove them together. The last but one
    // follows 35 percent of the way in a strike, so the neck stretches without a sharp kink.
    const std::vector<Vec> coil = {at(0.55f, 0.20f, -1.15f),
                                   at(0.78f, 0.52f, -0.86f),
                                   at(0.52f, 1.02f, -0.58f),
                                   at(0, 1.25f, -0.42f),
                                   at(-0.56f, 1.02f, -0.20f),
                                   at(-0.92f, 0.66f, 0.10f),
                                   at(-0.70f, 0.76f, 0.52f),
                                   at(-0.26f, 1.06f, 0.44f),
                                   at(0.08f, 1.30f, 0.14f),
                                   mix(at(0.22f, 1.62f, 0.08f), front, 0.35f * now.hit),
                                   front};
    const Colour scaly = skin.light * 0.42f;
    slight.limb(coil, {0.020f, 0.062f, 0.092f, 0.110f, 0.118f, 0.118f, 0.116f, 0.112f, 0.106f, 0.092f, 0.082f},
                [=](float u, float v) {
                    // Rows of eight scales are staggered like those on the leather, while `band`
                    // runs along the body and makes about eleven dark stripes.
                    const float x = std::fmod(u * 8 + 0.5f * std::floor(v * 90), 1.f) - 0.5f,
                                y = std::fmod(v * 90, 1.f) - 0.5f, band = std::sin(v * 70);
                    return Finish{mixed(mixed(scaly, dark, softly(0.2f, 0.7f, band)), edge,
                                        std::hypot(x, y) > 0.44f ? 0.30f : 0.f),
                                  0.65f, 0, 0.01f * (0.5f - std::hypot(x, y))};
                });
    // From here on everything is set off from `front` in level axes, so the snake's head does not
    // tilt with the shell.
    s.ball(front + Vec{0, 0.02f, 0.09f}, {0.120f, 0.080f, 0.165f}, plain(scaly * 1.1f, 0.6f));
    slight.limb({front + Vec{0, -0.05f, 0}, front + Vec{0, -0.06f - 0.12f * now.hit, 0.20f}}, {0.070f, 0.045f},
                plain(mixed(scaly, edge, 0.5f), 0.4f));
    for (const float side : {-1.f, 1.f}) {
        s.ball(front + Vec{side * 0.085f, 0.055f, 0.13f}, {0.024f, 0.024f, 0.030f},
               plain({1, 0.72f, 0.16f}, 0.6f, 1.6f));
        slight.limb({front + Vec{side * 0.045f, -0.02f, 0.22f}, front + Vec{side * 0.045f, -0.11f, 0.22f}},
                    {0.015f, 0.002f}, plain({1, 0.96f, 0.86f}, 0.5f));
        // Both passes share the first two points and part only at the last, which makes the tongue
        // forked.
        slight.limb(
            {front + Vec{0, -0.03f, 0.22f}, front + Vec{0, -0.04f, 0.31f}, front + Vec{side * 0.035f, -0.06f, 0.38f}},
            {0.010f, 0.009f, 0.002f}, plain({0.85f, 0.10f, 0.12f}, 0.3f));
    }
    s.add(slight);
    return s;
}

}  // namespace art::beasts
