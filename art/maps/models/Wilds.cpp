/*
 * Builds the meshes of rocks, plants, camp and waterside pieces from simple primitives. Its
 * functions do not call each other: each fills a fresh Thing with sheets, leaves, tubes, lathes or
 * boxes, adds ground shapes or lights where the model has them, and returns it. Where a Random is
 * used, its seed comes from the variant, so the order of the draws is part of the look: one more
 * draw in the middle changes what is rolled after it. Models stand around the origin, with y up
 * and the ground at 0.
 */
#include "art/maps/models/Wilds.h"

#include "art/common/Numbers.h"
#include "art/maps/models/Palette.h"

namespace art {

using namespace palette;

Thing gardenRock(int variant) {
    Thing model;
    Random dice(variant * 5 + 9);
    const Skin skin = rock(Rgb(0x9a9a94), Rgb(0x5a683c));
    for (int i = 0; i < 6; ++i) {
        // The first column is 0.88 to 3.08 high, the other five 0.64 to 2.24, so one tends to
        // tower over the group. The seed shifts the noise, and so the columns differ.
        const float height = dice(0.8f, 2.8f) * (i ? 0.8f : 1.1f), seed = dice(0, 60);
        const Vec at{dice(-1.1f, 1.1f), 0, dice(-0.4f, 0.4f)};
        model.mesh.sheet(
            16, 16,
            [&](float u, float t) {
                // u runs round the column, t from its top down to the ground. The noise is read at
                // cos(a) and sin(a) instead of u, so it meets itself where u wraps and no seam
                // shows.
                const float a = -2 * pi * u,
                            bumps = roughness(std::cos(a) * 1.5f + seed, t * height * 2.2f + std::sin(a) * 1.2f, 71, 3);
                // Before the bumps the radius grows from 0.2 at the top to 0.42 at the foot. The
                // last factor is 0 at t = 0 and draws the top together; without it the column
                // would end as an open pipe.
                const float r = (0.42f - 0.22f * (1 - t)) * (0.45f + 1.2f * bumps) * (t < 0.06f ? t * 16 : 1);
                return at +
                       Vec{r * std::cos(a) + 0.2f * std::sin((1 - t) * 5 + seed), height * (1 - t), r * std::sin(a)};
            },
            skin);
    }
    model.blocked = {rectangle(-1.3f, -0.6f, 1.3f, 0.6f)};
    return model;
}

Thing flowers(int variant) {
    Thing model;
    Random dice(variant * 3 + 5);
    static const Rgb petals[] = {Rgb(0xd9466a), Rgb(0xe8c54a), Rgb(0xf0e6ee), Rgb(0x8a62c0)};
    const Skin green = leaves(Rgb(0x3d6a2b), Rgb(0x6f9440));
    for (int i = 0; i < 70; ++i) {
        // The root spreads the blades evenly over the disc. Without it half of them would crowd
        // into the inner half of the radius, a quarter of the area.
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()) * 0.55f;
        const Vec at{r * std::cos(a), 0, r * std::sin(a)},
            way{dice(-0.15f, 0.15f), dice(0.12f, 0.26f), dice(-0.15f, 0.15f)};
        model.mesh.leaf(at, way, {0.045f, 0, dice(-0.05f, 0.05f)}, {0, 1, 0.3f}, green);
        // Blades 0, 3, 6 and so on to 69 bear a blossom, 24 of the 70.
        if (i % 3) continue;
        for (int k = 0; k < 5; ++k) {
            const float b = 2 * pi * float(k) / 5;
            model.mesh.leaf(at + way, Vec{std::cos(b), 0.4f, std::sin(b)} * 0.055f,
                            Vec{-std::sin(b), 0, std::cos(b)} * 0.055f, {0, 1, 0.2f},
                            leaves(petals[variant % 4] * 0.9f, petals[variant % 4]));
        }
    }
    return model;
}

Thing moonbells(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 5 + 3);
    static const std::pair<Rgb, Rgb> kinds[] = {
        {Rgb(0x6a5cff), Rgb(0xd8d0ff)}, {Rgb(0x2fb8e0), Rgb(0xd8fbff)}, {Rgb(0xd05cf0), Rgb(0xffdcff)}};
    // The remainder is an index, so the variant must not be negative; 3 gives the colours of 0
    // again.
    const auto& [deep, pale] = kinds[variant % 3];
    const Skin green = leaves(Rgb(0x24503c), Rgb(0x4f8a64));
    for (int i = 0; i < 60; ++i) {
        const float a = dice(0, 2 * pi), r = 0.55f * std::sqrt(dice());
        mesh.leaf({r * std::cos(a), 0, r * std::sin(a)}, {dice(-0.2f, 0.2f), dice(0.16f, 0.34f), dice(-0.1f, 0.2f)},
                  {0.04f, 0, dice(-0.04f, 0.04f)}, {0, 1, 0.3f}, green);
    }
    for (int i = 0; i < 11; ++i) {  // each stalk bends below its bell
        const float a = dice(0, 2 * pi), r = 0.48f * std::sqrt(dice()), high = dice(0.34f, 0.62f), s = dice(-1, 1);
        // The same s moves top and bell, so the stalk arches to one side: at s = 1 the top is 0.12
        // aside, the bell 0.13 further and 0.05 lower.
        const Vec foot{r * std::cos(a), 0, r * std::sin(a)}, top = foot + Vec{0.12f * s, high, 0.05f},
                                                             bell = top + Vec{0.13f * s, -0.05f, 0.05f};
        mesh.tube({foot, mix(foot, top, 0.6f), top, bell}, {0.016f, 0.014f, 0.012f, 0.01f}, plain(Rgb(0x3a6a4c)), 5);
        const float size = dice(0.8f, 1.2f);
        // The profile starts at the wide mouth, 0.17 * size below the stalk's end, and closes 0.01
        // * size above it, so bell and stalk overlap.
        mesh.lathe(bell - Vec{0, 0.17f * size, 0},
                   {{0.095f * size, 0}, {0.065f * size, 0.06f * size}, {0.06f * size, 0.12f * size}, {0, 0.18f * size}},
                   plain(deep, 0.95f), 9);
        mesh.ball(bell - Vec{0, 0.17f * size, -0.02f}, Vec{0.065f, 0.035f, 0.06f} * size, plain(pale, 1.2f), 8);
    }
    model.flames = {unseen({0, 0.3f, 0.3f}, 2.2f, mix(deep, Rgb{1, 1, 1}, 0.3f) * 0.8f)};
    return model;
}

Thing haystack() {
    Thing model;
    // Pairs are radius and height; the last radius of 0 closes the top.
    model.mesh.lathe({}, {{1.05f, 0}, {1.15f, 0.45f}, {1, 0.95f}, {0.6f, 1.5f}, {0.1f, 1.95f}, {0, 1.97f}},
                     thatch(Rgb(0xc2a255)), 18);
    model.blocked = {circle(0, 0, 1.1f)};
    return model;
}

Thing lotus(int variant) {
    Thing model;
    Random dice(variant * 11 + 2);
    const Skin pad = leaves(Rgb(0x3f7a45), Rgb(0x6da04f)), petal = leaves(Rgb(0xe58aa8), Rgb(0xfbd6e0));
    for (int i = 0; i < 9; ++i) {
        // Each pad lies 0.01 higher than the one before, so overlapping pads do not share a plane
        // and flicker.
        const Vec at{dice(-1.3f, 1.3f), 0.02f + 0.01f * float(i), dice(-1.1f, 1.1f)};
        const float r = dice(0.22f, 0.42f), tilt = dice(-0.06f, 0.06f), start = dice(0, 6);
        model.mesh.sheet(
            12, 1,
            [&](float u, float t) {
                // 5.9 falls short of a full turn of 6.28, which leaves the pad its notch of about
                // 22 degrees.
                const float a = -start - u * 5.9f;
                return at + Vec{r * t * std::cos(a), tilt * t * std::cos(a) + 0.04f, r * t * std::sin(a)};
            },
            pad);
        if (i % 3) continue;
        for (int k = 0; k < 14; ++k) {
            // k / 7 goes round twice: the first seven petals stand steep, the next seven at the
            // same angles lean out further. unit() keeps both rings equally long.
            const float a = 2 * pi * float(k) / 7, open = k < 7 ? 0.5f : 1.3f;
            model.mesh.leaf(at + Vec{0, 0.22f, 0}, Vec{std::cos(a) * open, 1, std::sin(a) * open}.unit() * 0.24f,
                            Vec{-std::sin(a), 0, std::cos(a)} * 0.13f, {std::cos(a), 0.8f, std::sin(a)}, petal);
        }
    }
    return model;
}

Thing reeds(int variant, Rgb dark, Rgb light) {
    Thing model;
    Random dice(variant * 11 + 8);
    const Skin green = leaves(dark, light);
    for (int i = 0; i < 90; ++i) {
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()) * 0.8f, height = dice(0.7f, 1.5f);
        const Vec foot{r * std::cos(a), 0, r * std::sin(a) * 0.7f};
        model.mesh.leaf(foot, {dice(-0.35f, 0.35f), height, dice(-0.3f, 0.3f)}, {0.1f, 0, dice(-0.05f, 0.05f)},
                        {dice(-0.5f, 0.5f), 0.7f, 0.6f}, green);
        // 15 of the 90 reeds carry a head. It stands straight above the foot, whichever way the
        // blade leans.
        if (i % 6 == 0)
            model.mesh.tube({foot + Vec{0, height, 0}, foot + Vec{0.03f, height + 0.28f, 0}}, {0.045f},
                            plain(Rgb(0x6f4a2c)), 6);
    }
    return model;
}

Thing tent(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    const Rgb cover = variant % 2 ? Rgb(0xa8946c) : Rgb(0x9a5a40);
    mesh.lathe({}, {{1.9f, 0}, {1.8f, 1.15f}, {0.12f, 2.65f}}, cloth(cover, cover * 0.85f), 14);
    mesh.pillar({0, 2.5f, 0}, 0.7f, 0.05f, darkWood, 6);
    mesh.quad({-0.5f, 1.15f, 1.86f}, {0.5f, 1.15f, 1.86f}, {0.6f, 0, 1.96f}, {-0.6f, 0, 1.96f}, plain(Rgb(0x2b211a)));
    for (int i = 0; i < 5; ++i) {  // a fire burns within
        // Five nested panes, each smaller, brighter and 0.005 further out than the last, so the
        // glow grows toward the middle and no pane hides in another.
        const float t = float(i) / 4, half = 0.44f - 0.3f * t, top = 0.95f - 0.5f * t;
        mesh.quad({-half, top, 1.9f + 0.02f * t}, {half, top, 1.9f + 0.02f * t},
                  {half * 1.1f, 0.03f, 1.98f + 0.02f * t}, {-half * 1.1f, 0.03f, 1.98f + 0.02f * t},
                  plain(mix(Rgb(0x4a2412), Rgb(0xf0903a), t), 0.3f + 0.5f * t));
    }
    mesh.tube({{-0.55f, 1.2f, 1.86f}, {-0.65f, 0, 1.97f}}, {0.07f}, plain(palette::gilding), 6);
    mesh.tube({{0.55f, 1.2f, 1.86f}, {0.65f, 0, 1.97f}}, {0.07f}, plain(palette::gilding), 6);
    mesh.quad({0.05f, 3.2f, 0}, {0.75f, 3.05f, 0.1f}, {0.75f, 2.85f, 0.1f}, {0.05f, 2.8f, 0}, plain(Rgb(0xb5352a)));
    model.blocked = {circle(0, 0, 2)};
    return model;
}

Thing ruin(int variant) {
    Thing model;
    Random dice(variant * 9 + 4);
    float x = -2.2f;
    // Blocks join without gaps until one starts at 2.2 or beyond. The height factor falls from 1
    // in the middle to 0.56 at x = -2.2, so the wall crumbles toward its ends.
    while (x < 2.2f) {
        const float wide = dice(0.5f, 0.9f), high = dice(0.5f, 2.4f) * (1 - std::abs(x) * 0.2f);
        model.mesh.box({x, 0, -0.25f}, {x + wide, high, 0.25f}, ashlar(Rgb(0x958f80)));
        x += wide;
    }
    for (int i = 0; i < 7; ++i) {
        // Each block is built around its own origin, so add can turn it on the spot before it is
        // moved.
        Mesh block;
        const float s = dice(0.12f, 0.24f);
        block.box({-s * 1.4f, 0, -s}, {s * 1.4f, s * 1.3f, s}, smoothStone);
        model.mesh.add(block, {dice(-2.4f, 2.4f), 0, dice(0.5f, 1.3f)}, dice(0, 3));
    }
    model.blocked = {rectangle(-2.2f, -0.3f, 2.4f, 0.4f)};
    return model;
}

Thing pier(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 31 + 7);
    constexpr float half = 1.45f, high = 0.3f, board = 0.25f;
    for (const float x : {-0.95f, 0.95f}) mesh.box({x - 0.1f, 0.02f, -1}, {x + 0.1f, high - 0.05f, 1}, darkWood);
    for (float z = -1; z < 0.99f; z += board) {  // no two boards are equally long, grey or level
        // Read before the box is added: it marks where this board's triangles begin, so project
        // can leave the earlier boards alone.
        const size_t first = mesh.triangles.size();
        const float left = half + dice(-0.16f, 0.2f), right = half + dice(-0.16f, 0.2f),
                    up = high + dice(-0.015f, 0.02f), gap = dice(0.012f, 0.035f);
        const Rgb old = mix(Rgb(0x7d6245), Rgb(0x8f8570), dice()) * dice(0.78f, 1.08f);
        mesh.box({-left, up - 0.06f, z + gap}, {right, up, z + board - gap}, timber(old));
        mesh.project(first, {0, 0, 1}, {1, 0, 0});
        for (const float x : {-0.95f, 0.95f})
            mesh.box({x - 0.025f, up, z + board / 2 - 0.02f}, {x + 0.025f, up + 0.012f, z + board / 2 + 0.02f},
                     plain(Rgb(0x2e2925)));
    }
    mesh.box({-half, 0, 0.9f}, {half, high - 0.06f, 0.97f}, darkWood);  // where it ends one sees what carries it
    for (const float side : {-1.f, 1.f}) {
        const float x = side * (half - 0.02f), top = high + dice(0.32f, 0.5f);
        // its long sides, too: a beam on piles, dark below
        const float edge = side * (half + 0.16f);
        // min and max put the lower x first on either side: for side -1 the edge is -1.61 and the
        // inner face -1.53, for side 1 they are 1.61 and 1.53.
        mesh.box({std::min(edge, edge - side * 0.08f), high - 0.13f, -1},
                 {std::max(edge, edge - side * 0.08f), high, 1}, timber(Rgb(0xa08a68)));
        mesh.box({std::min(edge - side * 0.1f, edge - side * 0.2f), 0, -1},
                 {std::max(edge - side * 0.1f, edge - side * 0.2f), high - 0.13f, 1}, plain(Rgb(0x1a1510)));
        for (const float z : {-0.5f, 0.5f})
            mesh.tube({{edge, 0, z}, {edge, high + 0.05f, z}}, {0.075f}, bark(Rgb(0x5a4632)), 8);
        mesh.tube({{side * (half - 0.12f), high + 0.05f, -1}, {side * (half - 0.12f), high + 0.05f, 1}}, {0.075f},
                  bark(Rgb(0x6a5138)), 8);
        mesh.tube({{x, 0, -0.72f}, {x + side * 0.03f, top, -0.72f}}, {0.105f, 0.09f}, bark(Rgb(0x6a5138)), 9);
        mesh.ball({x + side * 0.03f, top, -0.72f}, {0.09f, 0.025f, 0.09f}, plain(Rgb(0xa08a68)), 9);
        mesh.tube({{x, high + 0.14f, -0.72f}, {x + side * 0.02f, high + 0.22f, -0.72f}}, {0.125f, 0.12f},
                  plain(Rgb(0xa89468)), 9);
    }
    // The deck covers the full two units in z, as do the beams and rails, so piers in a row meet
    // without a gap.
    model.deck = {rectangle(-half, -1, half, 1)};
    return model;
}

Thing palisade(float length) {
    Thing model;
    const float x = length / 2;
    const Skin logs = bark(Rgb(0x8a6844));
    // The 0.01 keeps the last log when the sum of steps rounds up a little. Length 3 gives 11 logs
    // from -1.5 to 1.5; length 2 ends at 0.8, since 1.1 would be past the end.
    for (float at = -x; at <= x + 0.01f; at += 0.3f) {
        const float height = 1.9f + 0.2f * std::sin(at * 17);
        model.mesh.tube({{at, 0, 0}, {at, height, 0}, {at, height + 0.35f, 0}}, {0.15f, 0.14f, 0.01f}, logs, 8);
    }
    model.mesh.tube({{-x, 1.2f, 0.17f}, {x, 1.2f, 0.17f}}, {0.05f}, wood, 6);
    model.blocked = {rectangle(-x - 0.1f, -0.25f, x + 0.1f, 0.25f)};
    return model;
}

}  // namespace art
