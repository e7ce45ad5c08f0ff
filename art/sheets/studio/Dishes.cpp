/*
 * Cooks a dish by its name: dish looks up a builder and calls it, and the builder fills a Body of
 * its own and returns it. Everything lies around the origin with y upwards, about 1 in radius, and
 * pieces reach into each other rather than join. Dumpling, mooncake and prawn are built once and
 * added at several places. A shape and its skin are separate functions of u and v that often split
 * v at the same bounds or count the same waves, so they have to be changed together.
 */
#include "art/sheets/studio/Dishes.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"

namespace art::studio {
namespace {

constexpr Colour kGreen{0.20f, 0.56f, 0.12f}, kGoji{0.88f, 0.08f, 0.05f}, kCream{0.98f, 0.90f, 0.72f},
    kPorcelain{0.96f, 0.96f, 0.94f}, kCobalt{0.08f, 0.20f, 0.62f};

// The angle starts at +x and grows toward +z.
Vec around(float turn, float far, float high = 0) { return {far * std::cos(turn), high, far * std::sin(turn)}; }

/// A leaf that lies from `foot` to `tip`, its middle bent upwards.
void leaf(Body& b, Vec foot, Vec tip, float wide, float bend, Colour colour) {
    // `side` is level and at right angles to the leaf. One that stands straight up has no such
    // side, so foot and tip must differ in x or z.
    const Vec way = tip - foot, side = Vec{-way.z, 0, way.x}.unit();
    b.sheet(
        10, 18,
        [=](float u, float v) {
            // The sine stops short of pi, where rounding could turn it negative and leave the
            // power undefined. The breadth starts at about 0.31 of `wide` and ends at about 0.09.
            const float half = wide * std::pow(std::sin(pi * std::min(0.99f, 0.06f + 0.93f * v)), 0.7f), k = 2 * u - 1;
            // The term with k * k lifts both edges by a quarter of the half breadth, so the leaf
            // forms a shallow trough.
            return foot + way * v + side * (half * k) +
                   Vec{0, bend * std::sin(pi * v) + 0.25f * half * k * k + 0.02f * std::sin(14 * v), 0};
        },
        [=](float u, float) {
            const float vein = std::abs(u - 0.5f);
            return Stuff{vein < 0.06f ? mixed(colour, {1, 1, 0.8f}, 0.5f) : colour, 0.3f, false, 0, 0, 0.3f};
        });
}

// The outline climbs the outside from the foot, turns over the rim and comes down inside to the
// axis, so one lathe makes both walls. The floor inside lies at half of `high`.
void bowl(Body& b, float r, float high, Colour inside) {
    b.lathe({},
            {{0, 0},
             {0.46f * r, 0},
             {0.48f * r, 0.06f},
             {0.72f * r, 0.30f * high},
             {0.93f * r, 0.72f * high},
             {r, high},
             {0.96f * r, high * 1.02f},
             {0.86f * r, 0.66f * high},
             {0, 0.5f * high}},
            [=](float u, float v) {
                // Stretches v from 0.40 to 0.54 into the 0 to 1 of the fret: 0.47 becomes 0.5.
                // Past it come the gilt rim, from 0.585, and the inside, from 0.66; these bounds
                // belong to the outline above.
                const float band = (v - 0.40f) / 0.14f;
                if (v > 0.66f) return Stuff{inside, 0.08f};
                if (v > 0.585f) return gold(1, 0.2f);
                return band > 0 && band < 1 && fret(u, band, 14) ? Stuff{kCobalt, 0.06f} : Stuff{kPorcelain, 0.06f};
            });
}

/// A crescent of dough, pinched along its back, fried golden where it stood in the pan.
Body dumpling() {
    Body b;
    b.sheet(
        40, 70,
        [](float u, float v) {
            // The crescent spans 2.3 radians of a circle of radius 0.78. `up` is 0 all over the
            // belly, so what it weighs happens on the back only.
            const float turn = 2.3f * (v - 0.5f), a = 2 * pi * u, thick = std::pow(std::sin(pi * v), 0.62f) + 0.02f,
                        up = std::max(0.f, std::sin(a)), pleat = std::sin(2 * pi * 8 * v);
            // The flanks draw in toward the crest: at a = 60 degrees `up` is 0.87, and about 0.30
            // of the breadth is left. The eight pleats fade out downwards, where `up` falls to 0.
            const float out =
                0.36f * thick * std::cos(a) * (1 - 0.86f * std::pow(up, 1.4f)) + 0.035f * pleat * std::pow(up, 1.5f);
            // The back rises to 0.56 before `thick` scales it, the seventh power adding a narrow
            // crest, while the belly sinks by 0.16 only and so sits broad.
            const float high = (std::sin(a) > 0 ? 0.40f * up + 0.16f * std::pow(up, 7.f) : 0.16f * std::sin(a)) * thick;
            const float far = 0.78f + out;
            // The circle has its centre at the origin; taking off 0.62 brings the dough itself
            // back over the middle.
            return Vec{far * std::sin(turn), 0.14f + high, far * std::cos(turn) - 0.62f};
        },
        [](float u, float v) {
            // The same waves as in the shape, so the brown lies on the outward side of each pleat.
            // The count of 8 has to stay equal in both.
            const float up = std::sin(2 * pi * u), pleat = 0.5f + 0.5f * std::sin(2 * pi * 8 * v);
            Colour dough = mixed({0.86f, 0.40f, 0.08f}, {1, 0.80f, 0.40f}, std::clamp(0.30f + 1.1f * up, 0.f, 1.f));
            // The share of brown starts from 0 at up = 0.45, so no border shows; at the crest it
            // is 0.25 between the pleats and 0.84 on them.
            if (up > 0.45f) dough = mixed(dough, {0.78f, 0.34f, 0.06f}, (0.25f + 0.6f * pleat) * (up - 0.45f) * 1.8f);
            return Stuff{dough, 0.22f, false, 0, 0, 0.25f};
        });
    return b;
}
Body dumplings() {
    Body b;
    for (int i = 0; i < 6; ++i)
        leaf(b, around(float(i) * pi / 3, 0.2f, 0.02f), around(float(i) * pi / 3 + 0.2f, 1.06f, 0.05f), 0.20f, 0.05f,
             kGreen);
    const Body one = dumpling();
    b.add(one, Place::of({-0.52f, 0.04f, -0.36f}, 0.84f, -0.12f));
    b.add(one, Place::of({0.52f, 0.04f, -0.36f}, 0.84f, 0.12f));
    b.add(one, Place::of({0, 0.04f, 0.42f}, 0.96f));
    return b;
}

Body noodles() {
    Body b;
    constexpr float r = 1, high = 0.66f, top = 0.56f;
    bowl(b, r, high, kPorcelain);
    // The broth is a flat disc a little wider than the bowl inside, which is about 0.90 at this
    // height: its rim ends in the wall and leaves no gap.
    b.lathe({0, top - 0.03f, 0}, {{0, 0.0f}, {0.91f, 0}}, all({{0.86f, 0.44f, 0.10f}, 0.05f}));
    for (int i = 0; i < 46; ++i) {  // in coils, as the longest are served
        // Each property has its own second number, so distance, start and length are thrown apart
        // from one another.
        const float far = 0.10f + 0.72f * chance(i, 3), from = 2 * pi * chance(i, 4),
                    length = 1.6f + 2.2f * chance(i, 5);
        std::vector<Vec> way;
        for (int k = 0; k <= 14; ++k) {
            const float t = float(k) / 14, turn = from + length * t;
            // Coils near the middle lie higher, which heaps them: by 0.144 at a distance of 0.10,
            // by 0.029 at 0.82.
            way.push_back(around(turn, far + 0.05f * std::sin(5 * t + float(i)),
                                 top + 0.16f * (1 - far) + 0.06f * std::sin(pi * t) * chance(i, 6)));
        }
        b.tube(
            way, [](float) { return 0.036f; },
            all({mixed({1, 0.86f, 0.50f}, {1, 0.95f, 0.78f}, chance(i, 7)), 0.25f, false, 0, 0, 0.3f}), 8);
    }
    // half an egg, greens and prunes on it
    b.ball({-0.30f, top + 0.17f, 0.34f}, {0.33f, 0.12f, 0.26f}, all({{1, 0.98f, 0.94f}, 0.15f}));
    // The yolk reaches top + 0.32 and the white only top + 0.29, so it stands out as a low dome.
    b.ball({-0.30f, top + 0.25f, 0.35f}, {0.17f, 0.07f, 0.15f}, all({{1, 0.52f, 0.05f}, 0.12f, false, 0.06f}));
    for (int i = 0; i < 3; ++i)
        leaf(b, {0.16f, top + 0.14f, 0.10f + 0.14f * float(i)}, {0.80f, top + 0.16f, -0.10f + 0.26f * float(i)}, 0.12f,
             0.08f, kGreen);
    for (int i = 0; i < 5; ++i)
        b.ball({0.02f + 0.14f * float(i % 3), top + 0.24f, -0.24f + 0.12f * float(i / 2)}, {0.07f, 0.06f, 0.06f},
               all({kGoji, 0.12f}));
    // The two are 0.16 apart in z at their thick, gilt ends and 0.02 at the thin ones. At 0.10 and
    // more over `high` they clear the rim, which is 1.02 * high.
    for (const float k : {0.f, 1.f})  // chopsticks lie over the rim
        b.tube(
            {{-1.12f + 0.1f * k, high + 0.10f, -0.46f - 0.16f * k}, {1.08f, high + 0.12f, -0.62f + 0.02f * k}},
            [](float v) { return 0.040f - 0.012f * v; },
            [](float, float v) {
                return v < 0.12f ? gold(1, 0.2f) : Stuff{{0.60f, 0.07f, 0.05f}, 0.12f};
            });
    return b;
}

Body mooncake() {
    Body b;
    constexpr float high = 0.36f;
    b.sheet(
        160, 90,
        [](float u, float v) {
            // Taking the size of the cosine doubles six waves to twelve notches, each up to 7 in a
            // hundred deep.
            const float turn = 2 * pi * u, scallop = 1 - 0.07f * std::pow(std::abs(std::cos(6 * turn)), 3.f);
            // Up to v = 0.3 the sheet climbs the side, then it runs over the top to the centre.
            // `in` fades the notches on that way, so the middle is round.
            const float side = std::min(1.f, v / 0.3f), in = std::clamp((v - 0.3f) / 0.7f, 0.f, 1.f);
            const float far = in > 0 ? 1 - in : 0.96f + 0.04f * std::sin(pi * side);
            return around(turn, 0.62f * far * std::lerp(scallop, 1.f, in), high * side);
        },
        [](float u, float v) {  // a peony within a ring
            const float far = 1 - std::clamp((v - 0.3f) / 0.7f, 0.f, 1.f), turn = 2 * pi * u;
            const Colour baked{0.62f, 0.22f, 0.04f}, pale{0.96f, 0.56f, 0.16f};
            // This is 1 at the foot and at the upper edge and 0 at v = 0.15: both edges are baked,
            // and the side between them stays pale.
            if (v < 0.3f) return Stuff{mixed(pale, baked, std::abs(v / 0.15f - 1)), 0.3f};
            // Three waves without their sign make six petals. Their tips, at 0.70, lie at
            // multiples of pi / 3, just where the spokes below run.
            const float petal = 0.50f + 0.20f * std::abs(std::cos(3 * turn)), heart = 0.24f;
            // Dividing by `far` gives a spoke the same breadth at every distance: an angle of 0.1
            // at 0.70, of 0.2 at 0.35.
            const bool line = std::abs(far - petal) < 0.055f || std::abs(far - heart) < 0.05f ||
                              std::abs(far - 0.86f) < 0.045f ||
                              (far > heart && far < petal && std::abs(std::remainder(turn, pi / 3)) < 0.07f / far);
            // The lines get 0 where the rest gets 0.03, so the pattern differs in more than its
            // colour.
            return Stuff{line ? baked : pale, 0.26f, false, 0, line ? 0.f : 0.03f};
        });
    return b;
}
Body mooncakes() {
    Body b;
    const Body one = mooncake();
    b.add(one, Place::of({-0.52f, 0, -0.22f}, 0.98f, 0.3f)), b.add(one, Place::of({0.56f, 0, -0.16f}, 0.98f, 0.1f));
    b.add(one, Place::of({0.02f, 0.30f, 0.34f}, 1.06f, 0, 0.35f));
    return b;
}

/// Curled and glazed, its tail spread.
Body prawn() {
    Body b;
    const auto spine = [](float v) {
        // The back curls through 4.6 radians while its radius falls from 0.50 to 0.37, so the tail
        // ends further in than the head.
        const float turn = -0.4f + 4.6f * v, far = 0.50f - 0.13f * v;
        return Vec{far * std::cos(turn), 0.26f, far * std::sin(turn)};
    };
    std::vector<Vec> way;
    for (int i = 0; i <= 20; ++i) way.push_back(spine(float(i) / 20));
    b.tube(
        way,
        [](float v) {
            // Three factors: the taper toward the tail, seven rings, and a blunt head that starts
            // at 0.35 and is whole from v = 0.65 / 9, about 0.07.
            return (0.29f * std::pow(1 - v, 0.55f) + 0.05f) * (1 + 0.05f * std::sin(2 * pi * 7 * v)) *
                   std::min(1.f, 0.35f + 9 * v);
        },
        [](float, float v) {
            // Seven waves as in the radius above, so the pale bands lie on the swellings.
            const float band = 0.5f + 0.5f * std::sin(2 * pi * 7 * v);
            return Stuff{
                mixed({0.98f, 0.36f, 0.07f}, {1, 0.78f, 0.48f}, std::pow(band, 2.f)), 0.10f, false, 0, 0, 0.3f};
        },
        24);
    // The fins go on from the end of the spine in its last direction. Two turn aside, one raised
    // and one lowered, and unit keeps all three at a length of 0.34.
    const Vec end = spine(1), out = (spine(1) - spine(0.95f)).unit();
    for (const float k : {-1.f, 0.f, 1.f})
        leaf(b, end, end + (out + Vec{out.z, 0.35f, -out.x} * (0.7f * k)).unit() * 0.34f, 0.09f, 0.04f,
             {0.94f, 0.16f, 0.04f});
    return b;
}
Body prawns() {
    Body b;
    for (int i = 0; i < 7; ++i)
        leaf(b, around(2 * pi * float(i) / 7, 0.3f, 0.02f), around(2 * pi * float(i) / 7 + 0.2f, 1.12f, 0.04f), 0.19f,
             0.06f, kGreen);
    const Body one = prawn();
    b.add(one, Place::of({-0.50f, 0.02f, 0.26f}, 0.92f, 0.9f)),
        b.add(one, Place::of({0.52f, 0.02f, 0.24f}, 0.92f, 2.6f));
    b.add(one, Place::of({0.02f, 0.02f, -0.52f}, 0.92f, 4.6f)),
        b.add(one, Place::of({0.02f, 0.36f, 0.02f}, 0.86f, 0.2f));
    return b;
}

/// Rice steamed in a mould as a flower, with eight treasures on it.
Body cake() {
    Body b;
    const auto flower = [&](float r, float from, float high, Colour side, Colour top) {
        b.sheet(
            140, 60,
            [=](float u, float v) {
                // The size of 2.5 waves gives five petals and closes the outline: at the end of
                // the turn cos(5 * pi) is -1, in size the same 1 as at the start. With its sign
                // the two ends would not meet.
                const float turn = 2 * pi * u, petal = 0.78f + 0.22f * std::pow(std::abs(std::cos(2.5f * turn)), 0.6f),
                            round = std::clamp((v - 0.4f) / 0.2f, 0.f, 1.f),
                            in = std::clamp((v - 0.6f) / 0.4f, 0.f, 1.f);
                // The side rises until v = 0.4, the edge is rounded until 0.6, then the sheet
                // draws in to the centre. The shares 0.82 and 0.18 add up to `high`.
                return around(turn + 0.31f, r * petal * (1 - 0.09f * round * round) * (1 - in),
                              from + high * (0.82f * std::min(1.f, v / 0.4f) + 0.18f * std::sin(pi / 2 * round)));
            },
            [=](float, float v) { return Stuff{v < 0.42f ? side : top, 0.35f, false, 0, 0, 0.35f}; });
    };
    flower(1.02f, 0, 0.30f, {0.96f, 0.44f, 0.50f}, {1, 0.66f, 0.68f});
    // Starts at 0.28, a little inside the lower tier of 0.30, so no gap shows. Its upper side is
    // at 0.54, and `top` below has to follow when a tier changes.
    flower(0.86f, 0.28f, 0.26f, {1, 0.95f, 0.86f}, {1, 0.97f, 0.90f});
    constexpr float top = 0.55f;
    static const Colour kinds[] = {
        {0.50f, 0.05f, 0.03f}, {1, 0.72f, 0.16f}, {0.28f, 0.60f, 0.12f}, {0.90f, 0.10f, 0.06f}};
    // Four kinds on eight places: each comes twice, opposite its like.
    for (int i = 0; i < 8; ++i)
        b.ball(around(2 * pi * float(i) / 8, 0.47f, top + 0.03f), {0.135f, 0.10f, 0.125f}, all({kinds[i % 4], 0.10f}));
    for (int i = 0; i < 5; ++i)
        b.ball(around(2 * pi * float(i) / 5, 0.15f, top + 0.05f), {0.125f, 0.08f, 0.125f},
               all({{0.96f, 0.20f, 0.26f}, 0.16f}));
    b.ball({0, top + 0.11f, 0}, {0.085f, 0.07f, 0.085f}, all({{1, 0.80f, 0.20f}, 0.15f}));
    return b;
}

/// Stewed for a day in a golden tureen.
Body soup() {
    Body b;
    constexpr float top = 0.74f;
    b.lathe({},
            {{0, 0},
             {0.50f, 0},
             {0.48f, 0.08f},
             {0.80f, 0.26f},
             {0.93f, 0.50f},
             {0.90f, 0.72f},
             {0.98f, 0.84f},
             {0.92f, 0.87f},
             {0.82f, 0.74f},
             {0.76f, 0.60f}},
            [](float u, float v) {
                // Maps v from 0.34 to 0.54 to the 0 to 1 of the fret, which is gold on red;
                // elsewhere the tureen is plain gold.
                const float band = (v - 0.34f) / 0.20f;
                if (band > 0 && band < 1)
                    return fret(u, band, 12) ? gold(1, 0.18f) : Stuff{{0.66f, 0.05f, 0.04f}, 0.08f};
                return gold(1, 0.2f);
            });
    for (const float k : {-1.f, 1.f})
        b.tube(
            {{0.88f * k, 0.62f, -0.20f},
             {1.12f * k, 0.76f, -0.18f},
             {1.18f * k, 0.80f, 0},
             {1.12f * k, 0.76f, 0.18f},
             {0.88f * k, 0.62f, 0.20f}},
            [](float) { return 0.065f; }, all(gold(1, 0.18f)));
    // The radius lies between the inner wall, 0.82 at this height, and the outer one, about 0.90:
    // the edge of the broth ends inside the wall, without a gap and without coming out.
    b.lathe({0, top, 0}, {{0, 0}, {0.85f, 0}}, all({{0.98f, 0.60f, 0.10f}, 0.04f}));
    const Skin roast = [](float u, float v) {
        return Stuff{mixed({0.80f, 0.36f, 0.08f}, {0.99f, 0.66f, 0.24f}, 0.5f + 0.5f * std::sin(8 * u + 5 * v)), 0.14f};
    };
    b.ball({-0.22f, top + 0.06f, -0.12f}, {0.42f, 0.22f, 0.30f}, roast);  // a phoenix …
    // The neck starts inside the body, so its open end is hidden, and thins from 0.235 to 0.045
    // where the head sits. Sharing one skin makes both look like one bird.
    b.tube(
        {{-0.02f, top + 0.12f, 0.06f}, {0.30f, top + 0.24f, 0.16f}, {0.58f, top + 0.34f, 0.20f}},
        [](float v) { return 0.19f * (1 - v) + 0.045f; }, roast);
    b.ball({0.61f, top + 0.35f, 0.21f}, {0.07f, 0.065f, 0.065f}, all({kCream, 0.3f}));
    for (int i = 0; i < 4; ++i)  // … and slices of a dragon
        b.ball({0.10f + 0.17f * float(i), top + 0.05f, -0.44f + 0.08f * float(i)}, {0.14f, 0.07f, 0.14f},
               all({i % 2 ? kCream : Colour{0.94f, 0.42f, 0.14f}, 0.14f}));
    // The index adds to the turn, so the pieces follow one another along a bow instead of
    // gathering in one place. Every third is green, from the first on.
    for (int i = 0; i < 11; ++i)
        b.ball(around(0.5f + 2.0f * chance(i, 21) + 0.1f * float(i), 0.46f + 0.28f * chance(i, 22), top + 0.02f),
               {0.075f, 0.05f, 0.06f}, all({i % 3 ? kGoji : kGreen, 0.12f}));
    for (int i = 0; i < 3; ++i)
        leaf(b, {-0.30f, top + 0.10f, 0.34f}, around(1.7f + 0.5f * float(i), 0.78f, top + 0.08f), 0.10f, 0.07f, kGreen);
    return b;
}

Body crab() {
    Body b;
    const Skin shell = [](float u, float v) {
        const float spot = std::sin(31 * u) * std::sin(23 * v);
        return Stuff{mixed({0.86f, 0.08f, 0.02f}, {1, 0.36f, 0.08f}, std::clamp(0.4f + 0.5f * spot, 0.f, 1.f)), 0.14f,
                     false, 0, spot > 0.75f ? 0.02f : 0.f};
    };
    const Skin limb = [](float, float v) {
        return Stuff{mixed({0.88f, 0.10f, 0.02f}, {1, 0.56f, 0.20f}, v * v), 0.16f};
    };
    b.sheet(  // wider before than behind, its rim toothed
        90, 40,
        [](float u, float v) {
            // `a` goes from the lower pole to the upper one. The eighteen teeth are weighed by
            // cos(a), so they stand out at the rim and are gone at the poles.
            const float turn = 2 * pi * u, a = pi * (v - 0.5f), tooth = 1 + 0.03f * std::sin(18 * turn) * std::cos(a);
            const float wide = 0.74f + 0.08f * std::sin(turn);
            // Back and belly have different heights, 0.30 and 0.14, yet both are 0 at the rim, so
            // the halves meet there.
            return Vec{wide * std::cos(turn) * std::cos(a) * tooth, 0.34f + (a > 0 ? 0.30f : 0.14f) * std::sin(a),
                       0.52f * std::sin(turn) * std::cos(a) * tooth};
        },
        shell);
    // Legs, claws and eyes are built once for each side, with k turning the sign of x: a change
    // here keeps the crab even.
    for (const float k : {-1.f, 1.f}) {
        for (int i = 0; i < 4; ++i) {
            // Turns from -0.95 to 0.25 fan the legs out, more of them to the back. Each starts
            // within the shell, lifts its knee to 0.50 and comes down to 0.02.
            const float turn = -0.95f + 0.40f * float(i), c = std::cos(turn), s = std::sin(turn);
            b.tube(
                {{0.56f * k * c, 0.30f, 0.45f * s},
                 {0.98f * k * c, 0.50f, 0.74f * s},
                 {1.22f * k * c, 0.26f, 0.98f * s},
                 {1.34f * k * c, 0.02f, 1.12f * s}},
                [](float v) { return 0.095f * (1 - v) + 0.018f; }, limb);
        }
        // The arm ends inside the ball of the claw, which hides its blunt end; move the two
        // together.
        b.tube(
            {{0.50f * k, 0.34f, 0.34f}, {0.86f * k, 0.44f, 0.58f}, {0.80f * k, 0.42f, 0.86f}},
            [](float) { return 0.115f; }, limb);
        b.ball({0.66f * k, 0.44f, 1.00f}, {0.27f, 0.17f, 0.21f}, shell);
        // The outer finger is the longer and thicker one, starting at 0.145 against 0.115. Both
        // start in the ball and bend inwards, so the claw looks half closed.
        b.tube(
            {{0.72f * k, 0.46f, 1.10f}, {0.60f * k, 0.47f, 1.32f}, {0.32f * k, 0.45f, 1.36f}},
            [](float v) { return 0.13f * (1 - v) + 0.015f; }, limb);
        b.tube(
            {{0.50f * k, 0.42f, 1.04f}, {0.36f * k, 0.42f, 1.14f}, {0.28f * k, 0.42f, 1.24f}},
            [](float v) { return 0.10f * (1 - v) + 0.015f; }, limb);
        b.tube(
            {{0.16f * k, 0.40f, 0.46f}, {0.20f * k, 0.58f, 0.58f}}, [](float) { return 0.04f; }, limb);
        b.ball({0.20f * k, 0.61f, 0.59f}, {0.075f, 0.075f, 0.075f}, all({{0.03f, 0.02f, 0.02f}, 0.03f}));
    }
    return b;
}

Body meatballs() {
    Body b;
    for (int i = 0; i < 8; ++i)  // on young cabbage
        leaf(b, around(pi * float(i) / 4 + 0.2f, 0.3f, 0.02f), around(pi * float(i) / 4 + 0.2f, 1.14f, 0.10f), 0.26f,
             0.05f, i % 2 ? kGreen : Colour{0.34f, 0.66f, 0.18f});
    const Skin brown = [](float u, float v) {
        // Half plus or minus two quarters stays between 0 and 1, so the mix needs no clamp.
        const float crust =
            0.5f + 0.25f * std::sin(41 * u + 9 * v) * std::sin(33 * v) + 0.25f * std::sin(17 * u - 21 * v);
        return Stuff{mixed({0.46f, 0.13f, 0.03f}, {0.86f, 0.38f, 0.10f}, crust), 0.13f, false, 0, 0.02f * crust};
    };
    for (int i = 0; i < 4; ++i) {
        // Neighbours are 0.50 * sqrt(2), about 0.71, apart but 0.88 wide, so the balls press into
        // one another. At a height of 0.42 they just clear the ground.
        const Vec at = around(pi * float(i) / 2 + 0.5f, 0.50f, 0.42f);
        b.ball(at, {0.44f, 0.41f, 0.44f}, brown);
        for (int k = 0; k < 7; ++k) {
            // The root spreads the grains over the cap instead of crowding them at its top, and
            // 0.75 radians keeps them on the upper side. The ball's number goes into the throw, so
            // no two balls need be strewn alike.
            const float turn = 2 * pi * chance(k, i + 40), lean = 0.75f * std::sqrt(chance(k, i + 50));
            const Vec out{std::sin(lean) * std::cos(turn), std::cos(lean), std::sin(lean) * std::sin(turn)};
            // Uses the radii of the ball, 0.44 and 0.41, so that the grains sit on its surface;
            // they have to follow when its size changes.
            b.ball(at + Vec{out.x * 0.44f, out.y * 0.41f, out.z * 0.44f}, {0.045f, 0.03f, 0.045f},
                   all({k % 3 ? Colour{1, 0.92f, 0.70f} : Colour{0.36f, 0.76f, 0.16f}, 0.3f}));
        }
    }
    return b;
}

}  // namespace

Body dish(const std::string& name) {
    // Filled once, at the first call. A new dish needs its builder above and its name here.
    static const std::map<std::string, Body (*)()> kitchen = {
        {"dumplings", dumplings}, {"noodles", noodles}, {"mooncakes", mooncakes}, {"prawns", prawns},
        {"cake", cake},           {"soup", soup},       {"crab", crab},           {"meatballs", meatballs}};
    // An unknown name throws std::out_of_range. The builder runs again at each call, so a caller
    // who needs a dish often should keep it.
    return kitchen.at(name)();
}

}  // namespace art::studio
