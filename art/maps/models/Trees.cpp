/*
 * Grows plants out of tubes for wood and single leaves for the green, and returns each as a mesh,
 * with a blocked circle at its foot unless it can be walked over. Every plant seeds its own Random
 * from its argument, so it doesn't depend on what was built before; an added or moved draw changes
 * all that follows it in that plant. Crowns of most trees are clouds made by foliage(), while
 * bamboo, willow and litter place their leaves one by one.
 */
#include "art/maps/models/Trees.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

// A height drawn evenly, with an even angle, covers the ball evenly, without crowding at the
// poles. The result has length 1: y = 0.6 gives r = 0.8.
Vec anywhere(Random& dice) {  // on a ball
    const float y = dice(-1, 1), a = dice(0, 2 * pi), r = std::sqrt(1 - y * y);
    return {r * std::cos(a), y, r * std::sin(a)};
}

/// A cloud of leaves, denser at its rim.
void spray(Mesh& mesh, Random& dice, Vec middle, Vec half, int count, float size, const Skin& skin) {
    for (int i = 0; i < count; ++i) {
        const Vec out = anywhere(dice);
        // Leaves lie between 0.72 and 1.04 of the way to the rim; the middle stays empty and is
        // left to the core in foliage().
        const float depth = 0.72f + 0.32f * dice();
        const Vec at = middle + Vec{out.x * half.x, out.y * half.y, out.z * half.z} * depth;
        // Dividing by the half axes gives the direction that stands upright on an ellipsoid, so no
        // axis may be 0. The 0.25 turns leaves towards the sky, the random part keeps the surface
        // from looking smooth.
        const Vec normal =
            (Vec{out.x / half.x, out.y / half.y + 0.25f, out.z / half.z}.unit() + anywhere(dice) * 0.45f).unit();
        // The cross product puts the leaf at right angles to its normal, whatever direction was
        // drawn.
        const Vec along = (anywhere(dice) + Vec{0, -0.3f, 0}).cross(normal).unit();
        const float length = size * dice(0.7f, 1.3f);
        mesh.leaf(at, along * length, along.cross(normal) * (length * 0.62f), normal, skin);
    }
}

/// The same, with a core that closes the gaps between them.
void foliage(Mesh& mesh, Random& dice, Vec middle, Vec half, int count, float size, const Skin& skin) {
    // At 0.55 it stays inside the innermost leaves, which begin at 0.72, and its darker colour
    // passes for shade.
    mesh.ball(middle, half * 0.55f, leaves(skin.colour * 0.8f, mix(skin.colour, skin.second, 0.35f)), 10);
    spray(mesh, dice, middle, half, count, size, skin);
}

}  // namespace

Thing leafTree(const LeafTree& t, int seed) {
    Random dice(seed * 31 + 7);
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin wood = bark(t.trunk);
    const float bow = dice(-0.25f, 0.25f), radius = 0.13f * t.spread;
    const Vec fork{bow, t.height * 0.42f, dice(-0.1f, 0.1f)};
    mesh.tube({{0, 0, 0}, {bow * 0.3f, t.height * 0.2f, 0}, fork}, {radius * 1.6f, radius * 1.1f, radius * 0.9f}, wood,
              9);
    for (int i = 0; i < 4; ++i) {  // roots
        const float a = dice(0, 2 * pi);
        mesh.tube({{0, 0.25f, 0}, {std::cos(a) * radius * 2.6f, 0.02f, std::sin(a) * radius * 2.6f}}, {radius, 0.03f},
                  wood, 6);
    }
    for (int i = 0; i < t.clouds; ++i) {
        // the lowest boughs reach out farthest
        const float high = (float(i) + 0.5f) / float(t.clouds), a = float(i) * 2.4f + dice(-0.4f, 0.4f);
        // With 5 clouds `high` runs from 0.1 to 0.9, and the root falls from about 1 to 0.48,
        // which rounds the crown. The 2.4 radians from one bough to the next keep them from
        // standing above each other.
        const float out = t.spread * std::sqrt(1 - high * high * 0.95f) * dice(0.55f, 0.95f);
        const Vec at{fork.x + out * std::cos(a), t.height * (0.46f + 0.42f * high) + dice(-0.2f, 0.2f),
                     out * std::sin(a)};
        const float size = t.spread * dice(0.3f, 0.46f);
        mesh.tube({fork, mix(fork, at, 0.5f) + Vec{0, 0.1f, 0}, at}, {radius * 0.7f, radius * 0.4f, radius * 0.15f},
                  wood, 6);
        // One tone for a whole cloud and its sprouts, so that clouds stand out from their
        // neighbours.
        const float tone = dice(0.82f, 1.1f);
        // The count loses its fraction: 1000 leaves on 7 clouds make 142 for each.
        foliage(mesh, dice, at, {size, size * 0.62f, size}, t.leaves / t.clouds, t.leaf,
                leaves(t.dark * tone, t.light * tone));
        if (t.sprouts)
            spray(mesh, dice, at, Vec{size, size * 0.62f, size} * 1.06f, t.sprouts / t.clouds, t.leaf * 1.5f,
                  leaves(Rgb(0x35602a) * tone, Rgb(0x5f8636) * tone));
    }
    model.blocked = {circle(0, 0, 0.45f)};
    return model;
}

Thing bareTree(int seed) {
    Random dice(seed * 37 + 2);
    Thing model;
    const Skin wood = bark(Rgb(0x5a4c42));
    struct Bough {
        Vec from, way;
        float length, radius;
        int forks;
    };
    // A list of boughs still to be drawn takes the place of recursion. `forks` says how often a
    // bough may still divide, and falls by one each time, which ends the loop.
    std::vector<Bough> boughs{{{0, 0, 0}, {dice(-0.15f, 0.15f), 1, 0}, 1.7f, 0.24f, 5}};
    while (!boughs.empty()) {
        // A copy, since pop_back() destroys the element and push_back() may move the others.
        const Bough b = boughs.back();
        boughs.pop_back();
        const Vec bow = anywhere(dice) * (b.length * 0.14f), tip = b.from + b.way.unit() * b.length;
        model.mesh.tube({b.from, mix(b.from, tip, 0.5f) + bow, tip}, {b.radius, b.radius * 0.8f, b.radius * 0.6f}, wood,
                        b.forks > 2 ? 8 : 5);
        if (!b.forks) continue;
        // The trunk divides in three, the rest in two: 1 + 3 + 6 + 12 + 24 + 48 = 94 boughs.
        const int count = b.forks == 5 ? 3 : 2;
        for (int i = 0; i < count; ++i)
            boughs.push_back({tip, b.way.unit() + anywhere(dice) * 0.85f + Vec{0, 0.15f, 0},
                              b.length * dice(0.6f, 0.8f), b.radius * 0.58f, b.forks - 1});
    }
    model.blocked = {circle(0, 0, 0.4f)};
    return model;
}

Thing pine(int seed, float height) {
    Random dice(seed * 17 + 3);
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin needles = leaves(Rgb(0x213f2b), Rgb(0x446d3c)), wood = bark(Rgb(0x6a4a36));
    const Vec top{dice(-0.5f, 0.5f), height, dice(-0.2f, 0.2f)}, knee{dice(-0.3f, 0.3f), height * 0.5f, 0};
    mesh.tube({{0, 0, 0}, knee, top}, {0.24f, 0.16f, 0.05f}, wood, 9);
    const int storeys = 6;
    for (int i = 0; i < storeys; ++i) {
        const float h = 0.38f + 0.62f * float(i) / (storeys - 1);
        // Follows the bend at the knee, so that boughs start on the trunk: h = 0.752 lies 0.504 of
        // the way from knee to top.
        const Vec trunk = h < 0.5f ? mix({0, 0, 0}, knee, h * 2) : mix(knee, top, h * 2 - 1);
        // The last storey is a single cloud on the tip, with reach 0 and therefore no bough.
        const int arms = i + 1 == storeys ? 1 : 3;
        for (int k = 0; k < arms; ++k) {
            const float a = float(i) * 2.1f + 2 * pi * (float(k) + dice(0, 0.5f)) / float(arms);
            const float reach = arms == 1 ? 0 : (1.25f - 0.75f * h) * 1.5f * dice(0.8f, 1.15f);
            const Vec at = trunk + Vec{std::cos(a) * reach, 0.12f, std::sin(a) * reach};
            if (reach > 0)
                mesh.tube({trunk, mix(trunk, at, 0.6f) + Vec{0, -0.08f, 0}, at}, {0.07f, 0.05f, 0.03f}, wood, 5);
            foliage(mesh, dice, at, {0.85f - 0.3f * h, 0.24f, 0.85f - 0.3f * h}, 420, 0.13f, needles);
        }
    }
    model.blocked = {circle(0, 0, 0.4f)};
    return model;
}

Thing conifer(int seed, float height, Rgb dark, Rgb light) {
    Random dice(seed * 23 + 11);
    Thing model;
    const Skin needles = leaves(dark, light);
    model.mesh.tube({{0, 0, 0}, {0, height * 0.9f, 0}}, {0.26f, 0.05f}, bark(Rgb(0x5d3a33)), 9);
    constexpr int storeys = 11;
    for (int i = 0; i < storeys; ++i) {
        // From 1.59 at the bottom to 0.14 at the tip. The 0.14 must stay above 0, because spray()
        // divides by the half axes.
        const float h = float(i) / (storeys - 1), wide = 1.45f * std::pow(1 - h, 0.8f) + 0.14f;
        foliage(model.mesh, dice, {dice(-0.1f, 0.1f), height * (0.13f + 0.87f * h), dice(-0.1f, 0.1f)},
                {wide * dice(0.9f, 1.1f), 0.34f, wide}, int(300 + 1500 * wide), 0.13f, needles);
    }
    model.blocked = {circle(0, 0, 0.7f)};
    return model;
}

Thing bamboo(int seed) {
    Random dice(seed * 13 + 5);
    Thing model;
    const Skin cane = plain(Rgb(0x7d9a45)), skin = leaves(Rgb(0x43692b), Rgb(0x7b9c48));
    for (int i = 0; i < 11; ++i) {
        // The root spreads the canes evenly over the disc; without it they would crowd in the
        // middle.
        const float a = dice(0, 2 * pi), r = 0.75f * std::sqrt(dice()), height = dice(3.4f, 5.2f);
        const Vec foot{r * std::cos(a), 0, r * std::sin(a)}, bow{dice(-0.5f, 0.5f), height, dice(-0.4f, 0.4f)};
        std::vector<Vec> points;
        for (int k = 0; k <= 6; ++k) {
            const float t = float(k) / 6;
            // Sideways it goes with the square, so a cane leaves the ground upright and at half
            // its height has only a quarter of its lean. The leaves below use the same curve and
            // must change with it.
            points.push_back(foot + Vec{bow.x * t * t, height * t, bow.z * t * t});
        }
        model.mesh.tube(points, {0.06f, 0.06f, 0.055f, 0.05f, 0.04f, 0.03f, 0.015f}, cane, 6);
        for (int k = 0; k < 110; ++k) {
            const float t = dice(0.35f, 1.f);
            const Vec at = foot + Vec{bow.x * t * t, height * t, bow.z * t * t}, out = anywhere(dice);
            const Vec leafAt = at + Vec{out.x, 0, out.z} * dice(0.05f, 0.5f);
            const Vec along = Vec{out.x, dice(-1.1f, 0.1f), out.z}.unit() * dice(0.28f, 0.42f);
            model.mesh.leaf(leafAt, along, along.cross({0, 1, 0}).unit() * 0.09f, (out + Vec{0, 0.8f, 0}).unit(), skin);
        }
    }
    model.blocked = {circle(0, 0, 0.7f)};
    return model;
}

Thing willow(int seed) {
    Random dice(seed * 19 + 11);
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin wood = bark(Rgb(0x6b5a45)), skin = leaves(Rgb(0x47682e), Rgb(0x7f994a));
    const Vec fork{dice(-0.3f, 0.3f), 1.9f, 0};
    mesh.tube({{0, 0, 0}, {fork.x * 0.2f, 1, 0}, fork}, {0.3f, 0.22f, 0.18f}, wood, 9);
    for (int i = 0; i < 12; ++i) {
        const float a = 2 * pi * (float(i) + dice(0, 0.7f)) / 12, reach = dice(0.9f, 1.7f), high = dice(1.4f, 1.9f);
        // bough(0) is the fork itself. The highest point comes at t = 0.83, and the end lies at
        // 0.95 of `high`.
        const auto bough = [&](float t) {  // it rises, arches over and hangs down
            const float out = reach * std::pow(t, 1.3f);
            return fork + Vec{out * std::cos(a), high * std::sin(1.9f * t), out * std::sin(a)};
        };
        mesh.tube({fork, bough(0.25f), bough(0.5f), bough(0.75f), bough(1)}, {0.11f, 0.08f, 0.05f, 0.025f, 0.004f},
                  wood, 6);
        for (int strand = 0; strand < 33; ++strand) {  // twigs arch away from it on all sides, and hide it
            // The lowest root on a bough is about 2.76 above the ground, so strands much longer
            // than 2.7 would run into it.
            const float b = dice(0, 2 * pi), far = dice(0.05f, 0.6f), length = dice(0.7f, 2.7f);
            const float r = 1.5f * std::sqrt(dice());  // every third grows from the top of its crown
            const Vec way{std::cos(b), 0, std::sin(b)},
                root = strand % 3 ? bough(dice(0.35f, 1)) : fork + way * r + Vec{0, 2.15f - 0.32f * r * r, 0};
            const Vec out = Vec{root.x + way.x, 1.1f, root.z + way.z}.unit();
            for (float down = 0; down < length; down += 0.14f) {
                const float bend = std::min(1.f, 2.2f * down);
                // The sine lifts the twig by 0.3 at down = 0.33, which nearly cancels the fall, so
                // it starts out almost level; from 0.67 on it hangs straight down.
                const Vec at =
                    root + way * (far * bend) +
                    Vec{0.05f * std::sin(down * 2 + b), 0.3f * std::sin(pi * std::min(1.f, 1.5f * down)) - down,
                        0.05f * std::cos(down * 2 + b)};
                const Vec along{dice(-0.1f, 0.1f), -0.22f, dice(-0.1f, 0.1f)};
                // Each leaf is turned by 0.14 * 9 = 1.26 radians against the last, so a strand has
                // width from every side.
                mesh.leaf(at, along, Vec{std::cos(b + down * 9), 0, std::sin(b + down * 9)} * 0.09f, out, skin);
            }
        }
    }
    model.blocked = {circle(0, 0, 0.5f)};
    return model;
}

Thing litter(int seed) {
    Random dice(seed * 29 + 4);
    Thing model;
    for (int i = 0; i < 60; ++i) {
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()) * 1.2f, turn = dice(0, 2 * pi), size = dice(0.05f, 0.1f);
        const Rgb tone = mix(Rgb(0x6b4a28), Rgb(0xa8793a), dice());
        // Slightly above the ground, so that the two surfaces don't coincide.
        model.mesh.leaf({r * std::cos(a), 0.015f, r * std::sin(a)}, Vec{std::cos(turn), 0.1f, std::sin(turn)} * size,
                        Vec{-std::sin(turn), 0, std::cos(turn)} * (size * 0.6f), {0, 1, 0}, leaves(tone * 0.8f, tone));
    }
    return model;
}

Thing bush(int seed, Rgb dark, Rgb light) {
    Random dice(seed * 23 + 1);
    Thing model;
    const Skin skin = leaves(dark, light);
    for (int i = 0; i < 4; ++i) {
        const float size = dice(0.3f, 0.5f);
        // The middle lies lower than the half height, so each lump dips into the ground and leaves
        // no gap: size 0.4 reaches from 0.3 down by 0.32.
        foliage(model.mesh, dice, {dice(-0.4f, 0.4f), size * 0.75f, dice(-0.25f, 0.25f)}, {size, size * 0.8f, size},
                170, 0.15f, skin);
    }
    model.blocked = {circle(0, 0, 0.45f)};
    return model;
}

}  // namespace art
