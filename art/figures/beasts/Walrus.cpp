/*
 * Builds the figure of a walrus for a single moment of its action. The trunk is a row of rings
 * bent by `moved`, which adds the travelling heave and the rearing and striking of the front.
 * Skull, shoulders and hind flippers are hung on points passed through the same function, so they
 * stay joined to the body, while the fore wrists are set on their own and can rest on the ice.
 * Thin parts are merged in before the fall, which then rolls the whole animal over.
 */
#include <array>

#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// A walrus heaves itself over the ice, rears up and comes down with both tusks.
Sculpture walrus(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const Colour hide = skin.hide, edge = skin.edge, dark = hide * 0.45f, black{0.06f, 0.04f, 0.04f};
    const float heave = now.moves ? 1.f : 0.25f;
    const auto moved = [&](Vec p) {
        // `front` is 0 behind z -0.5 and 1 beyond 0.6, so rearing and striking leave the hind end
        // where it lies. The heave runs from tail to head as the phase grows, and it is damped
        // near the ground: at a height of 0.10 a fifth of it remains, from 0.5 upward the whole.
        const float front = softly(-0.5f, 0.6f, p.z), wave = 0.06f * heave * std::sin(now.phase - 2.2f * p.z);
        return p +
               Vec{0,
                   wave * std::min(1.f, 2 * p.y) + (0.26f * now.drawn - 0.24f * now.hit - 0.15f * now.fallen) * front,
                   (-0.24f * now.drawn + 0.40f * now.hit - 0.1f * now.hurt) * front};
    };
    const Surface blubber = [=](float u, float v) {  // folds across a bare back on which frost lies
        // `fold` is 1 where the noise crosses its middle and fades within 0.09 of it, which draws
        // thin winding lines instead of blots.
        const float top = std::sin(2 * pi * u), patch = mottle(u * 8, v * 7, 6), scar = mottle(u * 40, v * 30, 2),
                    fold = softly(0.09f, 0, std::abs(mottle(u * 4 + 9, v * 24, 5) - 0.5f));
        Colour c = mixed(edge, hide, softly(-0.7f, 0.1f, top + 0.4f * (patch - 0.5f)));
        c = c * (0.84f + 0.20f * patch + 0.14f * scar - 0.28f * fold);
        // Frost needs an upward side and is gone beyond v 0.75, which keeps it off the head end,
        // since v starts at the tail.
        return Finish{mixed(c, {0.90f, 0.96f, 1},
                            0.75f * softly(0.72f, 1.05f, top + 0.7f * (patch - 0.5f) + 0.3f * (scar - 0.5f)) *
                                softly(0.75f, 0.6f, v)),
                      0.4f, 0, 0.012f * (1 - fold)};
    };
    // Centre and half sizes of one ring at rest, before `moved` bends it.
    struct Cut {
        Vec at;
        float wide, high;
    };
    const std::array<Cut, 10> cuts = {{{{0, 0.10f, -1.06f}, 0.02f, 0.02f},
                                       {{0, 0.13f, -1.00f}, 0.12f, 0.09f},
                                       {{0, 0.24f, -0.78f}, 0.25f, 0.20f},
                                       {{0, 0.37f, -0.42f}, 0.39f, 0.34f},
                                       {{0, 0.46f, -0.02f}, 0.46f, 0.43f},
                                       {{0, 0.64f, 0.30f}, 0.42f, 0.41f},
                                       {{0, 0.90f, 0.48f}, 0.31f, 0.32f},
                                       {{0, 1.12f, 0.60f}, 0.225f, 0.235f},
                                       {{0, 1.25f, 0.68f}, 0.16f, 0.17f},
                                       {{0, 1.30f, 0.72f}, 0.02f, 0.02f}}};
    std::vector<Ring> rings;
    for (size_t i = 0; i < cuts.size(); ++i) {
        // The spine's direction is taken from the ring before to the ring after; the two ends use
        // themselves for the missing neighbour, which keeps the index within the array. Its cross
        // product with x gives the ring's height: a level spine (0, 0, 1) yields (0, 1, 0). Thus
        // rings stand square to the spine when the body rears.
        const Vec along = (moved(cuts[std::min(i + 1, cuts.size() - 1)].at) - moved(cuts[i ? i - 1 : 0].at)).unit();
        rings.push_back({moved(cuts[i].at), {cuts[i].wide, 0, 0}, along.cross({1, 0, 0}) * cuts[i].high});
    }
    s.tube(rounder(rings, 5), blubber, 30);

    const Tilt skull{
        {}, moved({0, 1.13f, 0.68f}), 0.10f - 0.30f * now.drawn + 0.45f * now.hit + 0.03f * std::sin(now.phase)};
    const auto at = [&](float x, float y, float z) { return skull.at({x, y, z}); };
    const Surface skinned = [=](float u, float v) {
        return Finish{hide * (0.92f + 0.3f * mottle(u * 12, v * 9, 4)), 0.4f};
    };
    s.ball(at(0, 0.03f, 0.04f), {0.195f, 0.185f, 0.215f}, skinned);
    for (const float side : {-1.f, 1.f}) {
        s.ball(at(side * 0.075f, -0.055f, 0.215f), {0.115f, 0.105f, 0.105f},
               [=](float u, float v) {  // pores of the whiskers
                   // Distance from the middle of a cell in a grid of 26 by 11; less than 0.24
                   // makes a dark dot.
                   const float pore = std::hypot(std::fmod(u * 26, 1.f) - 0.5f, std::fmod(v * 11, 1.f) - 0.5f);
                   return Finish{mixed(edge, hide, 0.25f) * (pore < 0.24f ? 0.62f : 1.f), 0.35f};
               });
        for (int i = 0; i < 15; ++i) {
            // Three rows of five, the row coming from whole-number division: i = 7 is column 2 of
            // row 1, at x 0.114 and y -0.065. The root's z falls with the square of x, here from
            // 0.29 to about 0.264, to follow the round cheek.
            const float x = side * (0.05f + 0.032f * float(i % 5)), y = -0.03f - 0.035f * float(i / 5);
            slight.limb({at(x, y, 0.29f - 0.5f * std::abs(x * x * 4)), at(1.25f * x + side * 0.02f, y - 0.05f, 0.34f),
                         at(1.4f * x + side * 0.03f, y - 0.12f, 0.33f)},
                        {0.005f, 0.004f, 0.0015f}, plain({0.96f, 0.88f, 0.70f}, 0.2f));
        }
        slight.limb({at(side * 0.075f, -0.08f, 0.24f), at(side * 0.105f, -0.30f, 0.29f),
                     at(side * 0.120f, -0.52f, 0.28f), at(side * 0.100f, -0.72f, 0.20f)},
                    {0.044f, 0.042f, 0.032f, 0.004f}, [=](float u, float v) {
                        const float crack = mottle(u * 9, v * 5, 2);
                        return Finish{mixed({0.80f, 0.66f, 0.44f}, {1, 0.97f, 0.88f}, softly(0, 0.5f, v)) *
                                          (0.88f + 0.18f * crack),
                                      0.6f};
                    });
        s.ball(at(side * 0.128f, 0.090f, 0.165f), {0.026f, 0.028f, 0.028f}, plain(black, 0.9f));
        s.ball(at(side * 0.135f, 0.102f, 0.186f), {0.007f, 0.007f, 0.007f}, plain({1, 1, 1}, 0.5f, 1));
        slight.limb(
            {at(side * 0.165f, 0.125f, 0.10f), at(side * 0.135f, 0.135f, 0.18f), at(side * 0.085f, 0.105f, 0.21f)},
            {0.014f, 0.026f, 0.012f}, plain(dark, 0.3f));
        s.ball(at(side * 0.030f, 0.035f, 0.285f), {0.016f, 0.012f, 0.012f}, plain(black, 0.5f));

        // flippers: he stands on the fore ones, the others lie behind him
        const float step = now.moves ? std::sin(now.phase + (side > 0 ? 0 : 0.6f)) : 0;
        // The wrist's height takes just the positive half of the step, so it does not sink below
        // 0.09 while walking; rearing lifts it by up to 0.30.
        const Vec shoulder = moved({side * 0.33f, 0.48f, 0.34f}),
                  wrist{side * (0.56f + 0.05f * now.drawn), 0.09f + 0.10f * std::max(0.f, step) + 0.30f * now.drawn,
                        0.44f + 0.10f * step + 0.24f * now.hit};
        slight.limb({shoulder, mix(shoulder, wrist, 0.6f) + Vec{side * 0.05f, 0.02f, 0}, wrist},
                    {0.16f, 0.115f, 0.075f}, skinned);
        for (int i = 0; i < 5; ++i) {  // fingers grown together
            // One pass makes a fore finger and a hind one. The fore fan opens from 0.25 to 1.45
            // radians off straight ahead, the hind one from 0.10 to 0.90 off straight back,
            // swaying with the step.
            const float a = side * (0.25f + 0.30f * float(i));
            const Vec way{std::sin(a), 0, std::cos(a)};
            slight.leaf({wrist, wrist + way * 0.15f - Vec{0, 0.03f, 0},
                         wrist + way * (0.30f - 0.02f * float(i)) - Vec{0, 0.065f, 0}},
                        {0.050f, 0.062f, 0.020f}, {0, 1, 0}, plain(mixed(dark, hide, 0.45f), 0.4f), 0.026f);
            const float b = side * (0.10f + 0.20f * float(i)) + 0.15f * step;
            // So far back and so low, this point gets a fifth of the heave and nothing of the
            // rearing.
            const Vec tail = moved({side * 0.05f, 0.10f, -0.98f}), back{std::sin(b), 0, -std::cos(b)};
            slight.leaf({tail, tail + back * 0.17f, tail + back * 0.34f - Vec{0, 0.05f, 0}}, {0.040f, 0.056f, 0.016f},
                        {0, 1, 0}, plain(mixed(dark, hide, 0.45f), 0.4f), 0.024f);
        }
    }
    s.add(slight);
    // Rolls about a line beside the body, up to 1.5 radians or some 86 degrees, and then shifts;
    // both calls belong to the condition.
    if (now.fallen > 0)
        s.turn({0, 0, 1}, 1.5f * now.fallen, {0.36f, 0.1f, 0}), s.shift({-0.2f * now.fallen, 0.16f * now.fallen, 0});
    return s;
}

}  // namespace art::beasts
