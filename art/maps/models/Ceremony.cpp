/*
 * Builds ceremonial set pieces, such as thrones, flags, altars and a battering ram, out of simple
 * solids and sheets. A builder that returns a Thing fills its mesh, then notes the ground it
 * blocks and the lights it sheds; several pass the result through sized with a factor of their
 * own. y points up and z toward the front, so what should be seen lies at a greater z than what it
 * covers. Platforms come from addSteps, whose height the builders repeat as a constant, and
 * frozenRam and fireAltar start from the finished work of batteringRam and coldAltar.
 */
#include "art/maps/models/Ceremony.h"

#include <algorithm>
#include <functional>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Bronzes.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Props.h"
#include "art/maps/models/Ruins.h"
#include "art/maps/models/Wonders.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd9a437), 0.06f), red = plain(Rgb(0x9c2b1e)), marble = ashlar(Rgb(0xb0a897));

}  // namespace

// `top` is where the cord is tied, and the rest hangs below it: 0.12 of cord, a globe of radius
// `size`, and a tassel that ends 1.9 `size` under the globe's middle. With a size of 0.25 the lamp
// reaches 0.845 down, so whoever hangs it must leave that much room.
void paperLamp(Mesh& mesh, Vec top, float size, const Skin& paper) {
    mesh.tube({top, top + Vec{0, -0.12f, 0}}, {0.02f}, darkWood, 4);
    const Vec middle = top + Vec{0, -0.12f - size, 0};
    constexpr int bands = 7;
    for (int i = 0; i < bands; ++i) {  // its flame shines through where it is widest
        // The globe is cut into bands of latitude because a lathe call takes a single skin. `near`
        // is the cosine of the band's middle latitude: 1 for the fourth band, which gets the full
        // share of light, but about 0.22 for the first, whose cube of 0.01 leaves it almost at the
        // dark shade.
        const float from = pi * (float(i) / bands - 0.5f), to = pi * (float(i + 1) / bands - 0.5f),
                    near = std::cos((from + to) / 2);
        const Rgb colour = mix(paper.colour * 0.62f, mix(paper.colour, Rgb(0xffe9a8), 0.42f), near * near * near);
        mesh.lathe(middle,
                   {{size * 1.08f * std::cos(from), size * std::sin(from)},
                    {size * 1.08f * std::cos(to), size * std::sin(to)}},
                   plain(colour, paper.glow), 12);
    }
    for (int i = 0; i < 8; ++i) {  // ribs of split bamboo
        const float a = 2 * pi * (float(i) + 0.5f) / 8;
        std::vector<Vec> rib;
        for (int k = 0; k <= 6; ++k) {
            // The ribs lie just outside the paper, 1.09 against 1.08 of the size, or they would
            // sink into it. The factor 0.9 ends them at 0.45 pi from the equator, short of the
            // poles, where all eight would run into one point; the golden caps cover their ends.
            const float b = pi * (float(k) / 6 - 0.5f) * 0.9f, r = size * 1.09f * std::cos(b);
            rib.push_back(middle + Vec{r * std::cos(a), size * 1.01f * std::sin(b), r * std::sin(a)});
        }
        mesh.tube(rib, {size * 0.04f}, plain(paper.colour * 0.55f, 0.5f * paper.glow), 4);
    }
    for (const float s : {-1.f, 1.f})
        mesh.lathe(middle + Vec{0, s * size * 0.92f - 0.03f, 0}, {{size * 0.45f, 0}, {size * 0.45f, 0.07f}, {0, 0.07f}},
                   gold, 8);
    mesh.tube({middle + Vec{0, -size, 0}, middle + Vec{0, -size * 1.9f, 0}}, {0.02f, 0.04f}, gold, 5);
}

// The number wraps round, so 4 gives the same paper as 1. It must not be negative, since % keeps
// the sign and would index before the array. The reference stays good for the whole run, as the
// array is static.
const Skin& paper(int i) {
    static const Skin all[] = {plain(Rgb(0xe8401c), 0.8f), plain(Rgb(0xf0a028), 0.85f), plain(Rgb(0xe05a78), 0.75f)};
    return all[i % 3];
}

// One block of a platform, from `low` to `high` and from z = `back` to `front`. `wide` is half its
// width, and `cut` takes off the two front corners. Five walls with a jutting rim go round the
// sides and the front, a plain quad closes the back, and the top is paved. The underside stays
// open, so the block has to stand on something.
void addStage(Mesh& mesh, float low, float high, float wide, float back, float front, float cut, Rgb tint) {
    constexpr float nose = 0.07f;
    const Skin face = ashlar(Rgb(0x7d756a) * tint), rim = plain(Rgb(0xa79e8e) * tint);
    const Vec corners[] = {{-wide, 0, back},       {-wide, 0, front - cut}, {-wide + cut, 0, front},
                           {wide - cut, 0, front}, {wide, 0, front - cut},  {wide, 0, back}};
    const auto wall = [&](Vec a, Vec b, float from, float to, float out, const Skin& skin) {
        // This points outward because `corners` runs from the back left round the front to the
        // back right; listed the other way, the rim would be pushed into the stone. The quads
        // begin at the top left and go clockwise as seen from outside, as the back and the top do.
        const Vec away = Vec{-(b - a).z, 0, (b - a).x}.unit() * out;
        mesh.quad(a + away + Vec{0, to, 0}, b + away + Vec{0, to, 0}, b + away + Vec{0, from, 0},
                  a + away + Vec{0, from, 0}, skin);
        // A wall that is pushed out leaves a slit between its upper edge and the line of the
        // block, which this strip covers. The plain face has `out` 0 and needs none.
        if (out > 0)
            mesh.quad(a + Vec{0, to, 0}, b + Vec{0, to, 0}, b + away + Vec{0, to, 0}, a + away + Vec{0, to, 0}, skin);
    };
    for (int i = 0; i < 5; ++i) {
        wall(corners[i], corners[i + 1], low, high, 0, face);
        wall(corners[i], corners[i + 1], high - nose, high, 0.05f, rim);
    }
    mesh.quad({wide, high, back}, {-wide, high, back}, {-wide, low, back}, {wide, low, back}, face);
    // Half the width of the top at depth z. It is `wide` up to where the cut begins, then shrinks
    // as fast as z grows: with wide 3, front 2 and cut 0.5 it is 3 at z = 1.5 and 2.5 at z = 2.
    const auto side = [&](float z) { return wide - std::max(0.f, z - front + cut); };
    // Seeded from the block's own measures, so the steps of a flight are shaded differently while
    // the same block looks the same whenever it is built. A height of 0.3 and a half width of 3.3
    // give about 63, the next step of dragonThrone about 91.
    Random dice(int(high * 100 + wide * 10));
    const Skin joints = plain(Rgb(0x574f47) * tint);
    // A dark ground under the paving, in two parts because the top narrows from `front - cut` on.
    // The slabs float 0.006 above it and leave 0.035 between them, and the ground seen through
    // these gaps makes the joints.
    for (const auto& [from, to] : {std::pair{back, front - cut}, {front - cut, front}})
        mesh.quad({-side(from), high, from}, {side(from), high, from}, {side(to), high, to}, {-side(to), high, to},
                  joints);
    // Rows are stretched to fill the depth exactly: 4.8 / 0.72 = 6.67 becomes 7 rows of 0.686. At
    // least one is laid on a shallow block, which also keeps the division below from meeting zero.
    const int rows = std::max(1, int(std::lround((front - back) / 0.72f)));
    for (int row = 0; row < rows; ++row) {
        const float deep = (front - back) / float(rows), from = back + deep * float(row), to = from + deep - 0.035f;
        // Odd rows start half a unit further left, so their joints do not line up with those of
        // the even ones. Slabs start beyond the left edge and may end beyond the right one; the
        // clamp in `at` trims them to the outline, corner by corner.
        for (float x = -wide - (row % 2 ? 0.6f : 0.1f); x < wide; x += 1.15f) {
            const auto at = [&](float u, float z) { return Vec{std::clamp(u, -side(z), side(z)), high + 0.006f, z}; };
            mesh.quad(at(x, from), at(x + 1.115f, from), at(x + 1.115f, to), at(x, to),
                      plain(Rgb(0x948b7d) * tint * dice(0.86f, 1.08f)));
        }
    }
}

/// Woven, with a border and golden flowers; it bends over each step.
static void addStairCarpet(Mesh& mesh, int count, float high, float front, float tread, float half) {
    std::vector<Vec> path;  // from its lower end
    for (int i = 0; i < count; ++i) {
        // Four points a step: the front of the tread, the middle of the riser, just under its
        // edge, and over the edge. The cloth hangs 0.09 ahead of the stone because addStage's rim
        // juts out 0.05 there. At the lowest step the first point lies further out, so the carpet
        // starts on the floor.
        const float z = front - tread * float(i) + 0.09f, y = high * float(i);
        path.push_back({0, y + 0.03f, z + (i ? 0.02f : 0.16f)}), path.push_back({0, y + high * 0.5f, z});
        path.push_back({0, y + high - 0.02f, z}), path.push_back({0, y + high + 0.03f, z - 0.08f});
    }
    // The upper end lies at z = 0 on the top stage, so the front of that stage has to be ahead of
    // 0, or the carpet would fold back on itself.
    path.push_back({0, high * float(count) + 0.03f, 0});
    const auto at = [&](float t) {
        // t is shared out evenly among the pieces of the path, not by their length, so short bends
        // get as many rows as long treads. With 4 steps there are 17 points, and t = 0.5 falls on
        // point 8, where the third step begins. The min keeps t = 1 within the last piece.
        const float along = t * float(path.size() - 1);
        const size_t i = std::min(path.size() - 2, size_t(along));
        return mix(path[i], path[i + 1], along - float(i));
    };
    const auto strip = [&](float left, float right, float lift, const Skin& skin) {
        mesh.sheet(
            2, int(path.size() - 1) * 3,
            [&](float u, float t) {
                // The path climbs, but a sheet shows its front when u goes right and t goes down,
                // hence 1 - t. `lift` is added both upward and forward, because one strip covers
                // treads, which face up, and risers, which face the front.
                return at(1 - t) + Vec{std::lerp(left, right, u), lift, lift};
            },
            skin);
    };
    const Skin thread = plain(Rgb(0xb98a34)), hem = plain(Rgb(0x3c1212));
    strip(-half, half, 0, plain(Rgb(0x84201a)));
    for (const float s : {-1.f, 1.f}) {
        const float x = s * (half - 0.09f);
        strip(x - 0.09f, x + 0.09f, 0.008f, hem), strip(x - 0.025f, x + 0.025f, 0.014f, thread);
        strip(x - s * 0.13f - 0.018f, x - s * 0.13f + 0.018f, 0.014f, thread);
    }
    for (int i = 0; i < count; ++i)  // flowers on its treads and before them
        for (const bool isTread : {false, true})
            for (int k = -1; k < 2; ++k) {
                // Leaves two flowers on a tread, at k = -1 and 1, and one in the middle of a
                // riser, at k = 0.
                if ((k == 0) == isTread) continue;
                const float z = front - tread * float(i) + 0.1f;
                const Vec middle = isTread ? Vec{0, high * float(i + 1) + 0.05f, z - 0.08f - (tread - 0.1f) / 2}
                                           : Vec{0, high * (float(i) + 0.5f), z + 0.03f};
                const Vec up = isTread ? Vec{0, 0, -1} : Vec{0, 1, 0}, normal = isTread ? Vec{0, 1, 0} : Vec{0, 0, 1};
                for (int leaf = 0; leaf < 6; ++leaf) {
                    const float a = pi * float(leaf) / 3;
                    // Six leaves, 60 degrees apart, in the plane of the tread or riser. `across`
                    // is square to both the leaf and the normal, so the leaf lies flat on the
                    // cloth.
                    const Vec out = Vec{std::cos(a), 0, 0} + up * std::sin(a), across = normal.cross(out);
                    mesh.leaf(middle + Vec{float(k) * half * 0.48f, 0, 0}, out * 0.13f, across * 0.075f, normal,
                              thread);
                }
            }
}

// Stacks `count` blocks of height `high` that share one back. Each is narrower by `shrink` on both
// sides and ends `tread` further back than the one below. In dragonThrone 4 steps of 0.3 rise to
// 1.2, while half the width goes from 3.3 to 2.7 and the front from 2.7 to 1.32. `carpet` is half
// the carpet's width, and 0 means none. Callers write the total height again as their own `top`,
// so the two must be changed together.
void addSteps(Mesh& mesh, int count, float high, float wide, float shrink, float back, float front, float tread,
              float carpet) {
    for (int i = 0; i < count; ++i)
        addStage(mesh, high * float(i), high * float(i + 1), wide - shrink * float(i), back, front - tread * float(i));
    if (carpet > 0) addStairCarpet(mesh, count, high, front, tread, carpet);
}

Thing dragonThrone() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float top = 1.2f, wall = -1.55f;
    addSteps(mesh, 4, 0.3f, 3.3f, 0.2f, -2.1f, 2.7f, 0.46f, 0.95f);
    // the sun behind it: rings and beads around a field of lacquer
    const Vec sun{0, top + 1.75f, wall};
    const Skin leaf = metal(Rgb(0xc8922e), 0.05f), shade = metal(Rgb(0x94621c), 0.03f),
               pale = metal(Rgb(0xe8c064), 0.08f);
    // 49 points for 48 pieces: the last repeats the first, which closes the ring. `ahead` puts a
    // ring in front of the flat discs, which would otherwise swallow the thin ones.
    const auto ring = [&](float r, float thick, float ahead, const Skin& skin) {
        std::vector<Vec> points;
        for (int i = 0; i <= 48; ++i)
            points.push_back(sun + Vec{r * std::cos(pi * float(i) / 24), r * std::sin(pi * float(i) / 24), ahead});
        mesh.tube(points, {thick}, skin, 8);
    };
    mesh.ball(sun, {1.42f, 1.42f, 0.1f}, shade, 48);
    mesh.ball(sun + Vec{0, 0, 0.06f}, {1.04f, 1.04f, 0.1f}, plain(Rgb(0x5e1712)), 36);
    ring(1.4f, 0.07f, 0.08f, leaf), ring(1.08f, 0.08f, 0.12f, leaf), ring(0.94f, 0.025f, 0.17f, pale);
    // The beads run at 1.24, midway between the rings at 1.4 and 1.08.
    for (int i = 0; i < 30; ++i) {
        const float a = pi * float(i) / 15;
        mesh.ball(sun + Vec{1.24f * std::cos(a), 1.24f * std::sin(a), 0.1f}, {0.075f, 0.075f, 0.06f}, pale, 9);
    }
    // clouds curl within its rim, and larger ones around it
    const auto cloud = [&](float a, float far, float large, float thick, float turn, const Skin& skin) {
        std::vector<Vec> curl;
        for (int k = 0; k <= 16; ++k) {
            // A spiral around a point at angle `a` and distance `far` from the sun's middle. It
            // turns by 16 * 0.55 = 8.8 radians, about 1.4 rounds, while its radius falls to a
            // fifth of `large`. The sign of `turn` says which way it curls.
            const float b = a + turn * 0.55f * float(k), r = large * (1 - float(k) / 20);
            curl.push_back(sun + Vec{far * std::cos(a) + r * std::cos(b), far * std::sin(a) + r * std::sin(b), 0.17f});
        }
        mesh.tube(curl, {thick}, skin, 6);
    };
    for (int i = 0; i < 9; ++i) cloud(pi * (0.02f + 0.12f * float(i)), 0.73f, 0.15f, 0.024f, i % 2 ? 1.f : -1.f, leaf);
    // From a little below the level of the sun's middle, over the top, to a little below on the
    // other side. Cloud 5 stands at half pi, the very top; those after it curl the other way, so
    // the two sides answer each other. Odd ones are smaller and sit closer in, between the large.
    for (int i = 0; i < 11; ++i)
        cloud(pi * (-0.06f + 0.112f * float(i)), i % 2 ? 1.62f : 1.70f, i % 2 ? 0.2f : 0.27f, 0.065f,
              i < 6 ? -1.f : 1.f, i % 2 ? pale : leaf);
    for (const float s : {-1.f, 1.f}) {  // a screen of lacquer beside it
        const float x = s * 1.95f, high = top + 2.05f;
        mesh.box({x - 0.48f, top, wall - 0.2f}, {x + 0.48f, high, wall - 0.05f}, gold);
        mesh.box({x - 0.38f, top, wall - 0.06f}, {x + 0.38f, high - 0.14f, wall - 0.02f}, plain(Rgb(0x1d4650)));
        // Made anew with the same seed for both sides, so the two screens bear the same pattern.
        Random dice(3);
        for (int k = 0; k < 4; ++k)
            mesh.ball({x + dice(-0.2f, 0.2f), dice(top + 0.3f, high - 0.4f), wall}, {0.17f, 0.08f, 0.015f}, gold, 8);
        // a dragon winds up from the steps and looks at who comes
        std::vector<Vec> spine;
        std::vector<float> radii;
        constexpr int joints = 64;
        for (int i = 0; i <= joints; ++i) {
            // `a` grows by 11 radians, so the body makes about 1.75 turns while it climbs 1.75.
            // The thickness below follows part of a sine: about 0.11 at the tail, 0.22 near the
            // middle and 0.12 at the end, which is left stout enough to carry the head.
            const float t = float(i) / joints, a = 11 * t + 0.8f;
            spine.push_back({s * (2.05f - 0.2f * t + 0.46f * std::sin(a)), top + 0.1f + 1.75f * t,
                             -0.35f + 0.42f * std::cos(a) + 0.35f * t});
            radii.push_back(0.05f + 0.17f * std::sin(pi * std::min(1.f, 0.12f + t * 0.75f)));
            // The leaf stands on the upper side of the body, so the joint's place and thickness
            // must both have been added before it reads them.
            if (i % 3 == 1 && i > 6)  // its comb
                mesh.leaf(spine.back() + Vec{0, radii.back(), 0}, {0, 0.2f, 0}, {s * 0.09f, 0, 0}, {0, 1, 0},
                          plain(Rgb(0xb5463a)));
        }
        mesh.tube(spine, radii, gold, 10);
        // Set on the last joint, looking to the front and a little inward: the sign -s turns each
        // head toward the middle.
        dragonHead(mesh, spine.back(), Vec{-s * 0.3f, 0, 1}.unit(), gold);
        fire(mesh, {s * 2.75f, top + 0.32f, 1.06f}, 0.3f, 0.85f);
        mesh.lathe({s * 2.75f, 0.6f, 0.95f},
                   {{0.34f, 0}, {0.16f, 0.16f}, {0.14f, 0.5f}, {0.42f, 0.85f}, {0.36f, 0.9f}, {0, 0.8f}}, gold, 16);
        addTorch(model, {s * 2.75f, top + 0.5f, 1.2f}, 5.5f, 0.6f);
    }
    // the seat
    mesh.box({-1, top, -1.2f}, {1, top + 0.5f, -0.1f}, gold);
    mesh.box({-0.86f, top + 0.5f, -1.1f}, {0.86f, top + 0.62f, -0.12f}, red);
    mesh.box({-0.95f, top + 0.5f, -1.35f}, {0.95f, top + 1.5f, -1.15f}, gold);
    mesh.ball({0, top + 1.5f, -1.25f}, {0.95f, 0.5f, 0.1f}, gold, 24);
    mesh.box({-0.72f, top + 0.62f, -1.16f}, {0.72f, top + 1.45f, -1.1f}, red);
    mesh.ball({0, top + 1.48f, -1.14f}, {0.7f, 0.36f, 0.06f}, red, 20);
    mesh.ball({0, top + 1.3f, -1.04f}, {0.24f, 0.24f, 0.08f}, gold, 16);
    for (const float s : {-1.f, 1.f}) {
        mesh.tube({{s * 0.98f, top + 0.5f, -0.15f}, {s * 1.02f, top + 0.92f, -0.1f}, {s * 1, top + 0.98f, -1.15f}},
                  {0.1f}, gold, 8);
        mesh.ball({s * 1.02f, top + 0.98f, -0.08f}, {0.15f, 0.14f, 0.15f}, gold, 10);
    }
    // The ground under the lowest step: 3.3 to each side, from -2.1 to 2.7, and 0.05 for its rim.
    // These repeat what addSteps was given and have to follow it.
    model.blocked = {rectangle(-3.3f, -2.1f, 3.3f, 2.75f)};
    return sized(model, 0.74f);
}

Thing drumTower() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float top = 1.05f;
    addSteps(mesh, 3, 0.35f, 2.9f, 0.4f, -1.7f, 2.3f, 0.5f, 0);
    for (const float x : {-1.75f, 1.75f})
        for (const float z : {-1.15f, 0.85f}) {
            mesh.pillar({x, top, z}, 2.35f, 0.13f, timber(lacquer), 10);
            mesh.lathe({x, top, z}, {{0.24f, 0}, {0.24f, 0.1f}, {0.15f, 0.18f}}, smoothStone, 10);
        }
    for (const float z : {-1.15f, 0.85f}) {
        mesh.box({-2, top + 2.12f, z - 0.1f}, {2, top + 2.36f, z + 0.1f}, plain(beam));
        mesh.box({-2, top + 2.36f, z - 0.13f}, {2, top + 2.42f, z + 0.13f}, gold);
    }
    // Built in a mesh of its own around z = 0 and then moved back by 0.15, because the posts stand
    // at -1.15 and 0.85 and their middle is -0.15.
    Mesh roof;
    addRoof(roof, {.innerX = 1.5f,
                   .outerX = 2.5f,
                   .outerZ = 1.65f,
                   .top = top + 3.35f,
                   .drop = 0.95f,
                   .lift = 0.3f,
                   .tiles = goldenGlaze,
                   .ridge = goldenGlaze * 0.8f});
    mesh.add(roof, {0, 0, -0.15f});
    drum(mesh, {0, top + 1.2f, 0.45f}, 1.15f, 0.62f);
    for (const float x : {-1.f, 1.f}) {
        mesh.tube({{x * 1.1f, top, 0.8f}, {x * 0.75f, top + 0.7f, 0.5f}}, {0.11f}, darkWood, 8);
        paperLamp(mesh, {x * 1.75f, top + 2.1f, 1.05f}, 0.25f, paper(0));
        model.flames.push_back({{x * 1.75f, top + 1.5f, 1.4f}, 4, {1, 0.66f, 0.45f}});
    }
    model.blocked = {rectangle(-2.9f, -1.7f, 2.9f, 2.3f)};
    return sized(model, 0.85f);
}

// Even variants are red and odd ones blue. One function gives the shape of the cloth, and front,
// back, stripes and sign are all laid on it with small shifts in z, so a change to the shape moves
// them together.
Thing standard(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    const Rgb colour = variant % 2 ? Rgb(0x2c5a96) : Rgb(0xb02a1e);
    for (int i = 0; i < 2; ++i) {
        const float r = 0.85f - 0.25f * float(i);
        mesh.box({-r, 0.24f * float(i), -r}, {r, 0.24f * float(i + 1), r}, marble);
    }
    mesh.pillar({0, 0.48f, 0}, 4, 0.09f, timber(lacquer), 10);
    mesh.lathe({0, 4.45f, 0}, {{0.08f, 0}, {0.16f, 0.1f}, {0.05f, 0.2f}, {0.13f, 0.3f}, {0, 0.6f}}, gold, 10);
    const auto cloth = [](float u, float t) {  // the wind holds it out; its end is cut to two tails
        // u runs from the pole to the free end, t from the upper edge down. The middle is pulled
        // in by 0.9 at u = 1, to x = 2.28 against 3.18 at the edges, which makes the tails; the
        // fourth power keeps this near the end, as at u = 0.5 it is just 0.06. The ripple grows
        // from 0.08 at the pole to 0.3.
        return Vec{0.08f + 3.1f * u - 0.9f * (1 - std::abs(2 * t - 1)) * u * u * u * u,
                   4.4f - (1.9f - 0.55f * u) * t - 0.3f * u * u, (0.08f + 0.22f * u) * std::sin(7 * u - 2.5f * t)};
    };
    mesh.sheet(26, 12, cloth, plain(colour));
    mesh.sheet(
        26, 12,
        [&](float u, float t) {
            // The same cloth with u reversed, which turns the sheet's face to the rear, set 0.03
            // behind the front and darker.
            return cloth(1 - u, t) - Vec{0, 0, 0.03f};
        },
        plain(colour * 0.7f));
    for (const auto& [from, to] : {std::pair{0.04f, 0.1f}, {0.9f, 0.96f}})
        mesh.sheet(
            26, 1,
            [&](float u, float t) {
                return cloth(u, std::lerp(from, to, t)) + Vec{0, 0, 0.07f};
            },
            gold);
    signOnCloth(
        mesh, U'武',
        [&](float u, float t) {
            // The sign takes up the cloth from 0.16 to 0.66 of its length, ahead of where the
            // tails part. It lies 0.1 in front, further than the stripes at 0.07.
            return cloth(0.16f + 0.5f * u, 0.12f + 0.76f * t) + Vec{0, 0, 0.1f};
        },
        plain(Rgb(0xf0cc70)));
    for (int i = 0; i < 3; ++i)  // a tassel below its point
        mesh.tube({{-0.1f, 4.4f, 0.08f}, {-0.2f - 0.04f * float(i), 3.6f, 0.1f}}, {0.03f, 0.06f}, gold, 5);
    model.blocked = {circle(0, 0, 0.75f)};
    return model;
}

Thing beastThrone() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(23);
    const Skin black = carved(Rgb(0x54525c), Rgb(0x34323a)), hide = plain(Rgb(0x6c2418)),
               rim = oldBronze(Rgb(0xb88a40), Rgb(0x5a7a5c));
    addSteps(mesh, 3, 0.32f, 3.2f, 0.45f, -1.7f, 2.3f, 0.5f, 0.8f);
    constexpr float top = 0.96f;
    for (int row = 0; row < 2; ++row)
        for (int i = -4; i <= 4; ++i) {  // columns of basalt rise behind it like a mountain
            // The height falls from the middle to the sides: in the rear row from 3.15 at x = 0 to
            // about 1.38 at x = 1.84, give or take 0.2 by the dice. The front row is shifted by
            // half a column, so it stands before the gaps of the rear one, and rises 0.35 higher.
            const float x = 0.46f * (float(i) + 0.5f * float(row)), far = std::abs(x) / 2.1f,
                        high = 3.5f - 2.1f * std::pow(far, 1.3f) - 0.35f * float(1 - row) + dice(-0.2f, 0.2f);
            if (far > 1) continue;
            const Rgb tone = mix(Rgb(0x3a3638), Rgb(0x5c5658), dice());
            mesh.lathe({x, top - 0.3f, -1.45f + 0.4f * float(row)}, {{0.27f, 0}, {0.26f, high}, {0, high + 0.12f}},
                       rock(tone, tone * 1.25f), 6);
        }
    mesh.box({-0.95f, top, -0.9f}, {0.95f, top + 0.55f, 0.15f}, black);
    mesh.box({-0.82f, top + 0.55f, -0.8f}, {0.82f, top + 0.66f, 0.12f}, hide);
    mesh.box({-0.85f, top + 0.5f, -1}, {0.85f, top + 1.75f, -0.78f}, black);
    mesh.box({-0.66f, top + 0.62f, -0.8f}, {0.66f, top + 1.6f, -0.74f}, hide);
    for (const float y : {0.08f, 0.42f}) mesh.box({-0.98f, top + y, 0.12f}, {0.98f, top + y + 0.08f, 0.19f}, rim);
    hangTaotie(mesh, {0, top + 1.5f, -0.95f}, 0.46f);
    Mesh guard = stoneLion().mesh;  // lions guard whoever sits there
    // `guard` is a mesh of its own, so darkening its skins here changes no other lion. It is done
    // before the loop because both copies are taken from it.
    for (Skin& skin : guard.skins) skin.colour = skin.colour * 0.5f, skin.second = skin.second * 0.45f;
    for (const float s : {-1.f, 1.f}) {
        // 0.32 is the height of one step, so the lions are sunk that far into the top stage and
        // stand at the level of the second one. Their turns have opposite signs, one for each
        // side.
        mesh.add(guard, {s * 1.62f, top - 0.32f, 0.05f}, 0.12f * s, 0.82f);
        const Vec torch{s * 2.75f, 0.32f, 1.5f};
        mesh.tube({torch, torch + Vec{0, 1.3f, 0}}, {0.08f}, darkWood, 8);
        mesh.lathe(torch + Vec{0, 1.2f, 0}, {{0.1f, 0}, {0.32f, 0.24f}, {0.26f, 0.28f}, {0, 0.2f}},
                   plain(Rgb(0x3b3632)), 12);
        fire(mesh, torch + Vec{0, 1.46f, 0.1f}, 0.34f, 1);
        addTorch(model, torch + Vec{0, 1.6f, 0.3f}, 6, 0.5f);
    }
    model.blocked = {rectangle(-3.2f, -1.7f, 3.2f, 2.3f)};
    return sized(model, 0.86f);
}

// The remainder picks a sign together with the colour behind it, so variant 8 looks like 0. The
// variant must not be negative, because % would keep its sign and index before the table.
Thing flagStage(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    static const std::pair<std::u32string, Rgb> flags[] = {
        {U"旗", Rgb(0x1f4a86)}, {U"战", Rgb(0x8c2018)}, {U"赵", Rgb(0x5c1c48)}, {U"寇", Rgb(0x1c1a20)},
        {U"燕", Rgb(0x123a5c)}, {U"韩", Rgb(0x1c5236)}, {U"将", Rgb(0x8c2018)}, {U"擂", Rgb(0x1f4a86)}};
    const auto& [sign, colour] = flags[variant % 8];
    for (int i = 0; i < 3; ++i) {
        const float r = 2.4f - 0.45f * float(i);
        // Three tiers of 0.25 make the `top` of 0.75 below. Eight segments give them eight sides.
        mesh.lathe({0, 0.25f * float(i), 0}, {{r, 0}, {r, 0.2f}, {r + 0.04f, 0.25f}, {0, 0.25f}}, marble, 8);
    }
    constexpr float top = 0.75f;
    for (const float x : {-0.95f, 0.95f}) mesh.pillar({x, top, 0}, 3.55f, 0.09f, timber(lacquer), 10);
    mesh.tube({{-1.3f, 4.1f, 0.02f}, {1.3f, 4.1f, 0.02f}}, {0.08f}, timber(lacquer), 8);
    // x * x > 1 tells the ends of the beam, at 1.3, from the posts, at 0.95: the outer balls sit
    // on the beam's height of 4.1, the inner ones on the posts, which end at 0.75 + 3.55 = 4.3.
    for (const float x : {-1.3f, -0.95f, 0.95f, 1.3f})
        mesh.ball({x, x * x > 1 ? 4.1f : 4.4f, 0.02f}, {0.13f, 0.15f, 0.13f}, gold, 10);
    mesh.box({-0.86f, 1.5f, 0.02f}, {0.86f, 4.05f, 0.08f}, gold);
    // The slab is 0.08 smaller than the golden board on each side, which leaves a frame. Its cut
    // ground lies at 0.13 - 0.02 = 0.11, ahead of the board's front at 0.08, so the gold does not
    // hide it. The sign is 2.39 tall, over the 1.2 from which carvedSlab takes the finer grid.
    carvedSlab(mesh, {-0.78f, 1.58f, 0.04f}, {0.78f, 3.97f, 0.13f}, sign, plain(colour), plain(Rgb(0xffe2a0), 0.35f));
    for (int i = 0; i < 7; ++i)  // its fringe
        mesh.tube({{-0.75f + 0.25f * float(i), 1.52f, 0.06f}, {-0.75f + 0.25f * float(i), 1.2f, 0.08f}}, {0.05f, 0.03f},
                  gold, 5);
    for (const float s : {-1.f, 1.f}) {  // lesser ones lean aside
        mesh.tube({{s * 1.5f, top - 0.25f, 0.1f}, {s * 2.15f, top + 2.9f, -0.1f}}, {0.06f}, timber(lacquer), 8);
        const auto cloth = [s](float u, float t) {
            return Vec{s * (2.1f + 1.25f * u - 0.2f * t), 3.55f - 1.05f * t * (1 - 0.45f * u) - 0.18f * u,
                       0.1f * std::sin(6 * u + 2 * t)};
        };
        for (const bool back : {false, true})
            mesh.sheet(
                20, 8,
                [&](float u, float t) {
                    // A sheet shows its front where u goes right. On the left side the cloth runs
                    // left, so u is reversed there, and the rear sheet reverses it once more;
                    // comparing the two flags covers the four cases.
                    return cloth((s > 0) != back ? u : 1 - u, t) - Vec{0, 0, back ? 0.03f : 0};
                },
                plain(colour * (back ? 0.7f : 1.15f)));
    }
    model.blocked = {circle(0, 0, 2.4f)};
    model.flames = {unseen({0, 2.5f, 1.2f}, 4, {0.7f, 0.6f, 0.5f})};
    return sized(model, 0.9f);
}

Thing hideFlag() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(37);
    const Skin steel = metal(Rgb(0xb9c4cc)), rope = plain(Rgb(0x8a6a42)), hide = plain(Rgb(0x7a2418)),
               edge = plain(Rgb(0x4c1812));
    for (int i = 0; i < 70; ++i) {  // a heap of stones holds it
        // The square root spreads the stones evenly over the disc; without it they would crowd in
        // the middle, since a ring's area grows with its radius. Their height falls from 0.8 at
        // the centre to 0 at 1.9, which makes the heap.
        const float a = dice(0, 2 * pi), r = 1.9f * std::sqrt(dice()), size = dice(0.24f, 0.46f);
        mesh.ball({r * std::cos(a), 0.42f * (1.9f - r), 0.8f * r * std::sin(a)}, {size, size * 0.75f, size},
                  rock(Rgb(0x6d6459) * dice(0.75f, 1.15f), Rgb(0x7b735f)), 9);
    }
    for (const float s : {-1.f, 1.f})
        for (const float z : {0.5f, -0.5f}) {  // spears lean out of it
            // The rear pair is larger, with tips at 3.41 against 2.54, so that it shows above the
            // front pair.
            const float less = z < 0 ? 1.1f : 0.82f;
            const Vec foot{s * 0.9f, 0.2f, z}, tip{s * 2.05f * less, 3.1f * less, z}, way = (tip - foot).unit();
            mesh.tube({foot, tip}, {0.06f}, timber(lacquer), 8);
            mesh.tube({tip, tip + way * 0.18f, tip + way * 0.62f}, {0.06f, 0.13f, 0.005f}, steel, 8);
            mesh.tube({tip, tip - Vec{0, 0.18f, -0.05f}, tip - Vec{0, 0.5f, -0.05f}}, {0.05f, 0.13f, 0.06f}, red, 10);
        }
    mesh.tube({{0, 0, -0.1f}, {0.03f, 2.4f, -0.08f}, {0, 4.5f, -0.1f}}, {0.17f, 0.14f, 0.12f}, darkWood, 10);
    mesh.tube({{-1.55f, 3.84f, 0}, {0, 3.94f, 0.02f}, {1.55f, 3.86f, 0}}, {0.07f, 0.1f, 0.07f}, darkWood, 9);
    // the hide, painted, torn below
    constexpr float half = 1.14f, low = 1.3f, high = 3.78f;
    carvedSlab(mesh, {-half, low, 0.08f}, {half, high, 0.15f}, U"旗", hide, plain(Rgb(0xf2d79c), 0.4f));
    for (const float s : {-1.f, 1.f}) mesh.box({s * half - 0.06f, low, 0.07f}, {s * half + 0.06f, high, 0.18f}, edge);
    // Strips hang along the lower edge, and dividing by 5.2 rather than 5 keeps the outermost at
    // 1.1, inside the hide's half width of 1.14. They start 0.04 above the edge, so no gap shows.
    for (int i = 0; i < 11; ++i) {
        const float x = half * (float(i) - 5) / 5.2f, long_ = dice(0.25f, 0.62f);
        mesh.tube({{x, low + 0.04f, 0.11f}, {x + dice(-0.05f, 0.05f), low - long_, 0.14f}}, {0.12f, 0.015f},
                  i % 2 ? hide : edge, 6);
    }
    for (int i = 0; i < 7; ++i) {  // tied to its beam
        const float x = -0.99f + 0.33f * float(i);
        mesh.tube({{x, high - 0.1f, 0.17f}, {x, 3.98f, 0.1f}, {x + 0.06f, high - 0.1f, -0.02f}}, {0.035f}, rope, 5);
    }
    for (const float s : {-1.f, 1.f})
        for (int i = 0; i < 3; ++i) {  // feathers
            const Vec at{s * (1.3f + 0.13f * float(i)), 3.84f, 0.05f};
            mesh.tube({at, at - Vec{0, 0.45f + 0.1f * float(i), 0}}, {0.018f}, rope, 4);
            mesh.tube({at - Vec{0, 0.45f + 0.1f * float(i), 0}, at - Vec{-s * 0.03f, 0.75f + 0.1f * float(i), -0.02f},
                       at - Vec{0, 1.1f + 0.1f * float(i), 0}},
                      {0.02f, 0.075f, 0.01f}, i % 2 ? plain(Rgb(0xe0d6c0)) : red, 7);
        }
    hangTaotie(mesh, {0, 3.5f, 0.2f}, 0.33f);
    model.blocked = {circle(0, 0, 1.9f)};
    model.flames = {unseen({0, 2.5f, 1.4f}, 4.5f, {0.8f, 0.64f, 0.48f})};
    return sized(model, 0.95f);
}

Thing greatCauldron() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 3, 0.3f, 3.1f, 0.45f, -1.7f, 2.3f, 0.5f, 0);
    // Each measure is built on the one before: the bowl begins at low = 1.85 and ends at high =
    // 3.4. Fire, handles, face and sign are placed from these, so changing one moves what depends
    // on it.
    constexpr float top = 0.9f, wide = 1.55f, deep = 0.85f, low = top + 0.95f, high = low + 1.55f;
    const Skin cast = oldBronze(Rgb(0xb08a44), Rgb(0x5a7a5c)), relief = metal(Rgb(0xb08a3c), 0.05f);
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) {
            mesh.tube({{x * 1.25f, top, z * 0.6f}, {x * 1.2f, low + 0.1f, z * 0.58f}}, {0.24f, 0.3f}, cast, 12);
            mesh.lathe({x * 1.24f, top + 0.3f, z * 0.6f}, {{0.27f, 0}, {0.31f, 0.05f}, {0.27f, 0.1f}}, relief, 12);
        }
    mesh.box({-wide, low, -deep}, {wide, high, deep}, cast);
    mesh.box({-wide - 0.12f, high, -deep - 0.12f}, {wide + 0.12f, high + 0.2f, deep + 0.12f}, relief);
    mesh.box({-wide + 0.15f, high + 0.2f, -deep + 0.15f}, {wide - 0.15f, high + 0.21f, deep - 0.15f},
             plain(Rgb(0x2a1c14)));
    for (const float x : {-1.f, 1.f}) {  // ribs along its edges, handles above
        for (int i = 0; i < 5; ++i)
            mesh.box({x * wide - 0.09f, low + 0.08f + 0.3f * float(i), deep - 0.03f},
                     {x * wide + 0.09f, low + 0.3f + 0.3f * float(i), deep + 0.14f}, relief);
        mesh.tube({{x * 1.3f, high + 0.15f, -0.4f},
                   {x * 1.34f, high + 0.72f, -0.36f},
                   {x * 1.34f, high + 0.72f, 0.36f},
                   {x * 1.3f, high + 0.15f, 0.4f}},
                  {0.13f}, cast, 9);
        // the face of a beast, half on each side of the sign
        for (const float y : {0.38f, 1.15f}) mesh.ball({x * 1.12f, low + y, deep}, {0.2f, 0.13f, 0.07f}, relief, 14);
        mesh.ball({x * 1.12f, low + 1.15f, deep + 0.07f}, {0.07f, 0.07f, 0.05f}, plain(Rgb(0xd8501e), 0.6f), 9);
        mesh.tube({{x * 0.86f, low + 1.4f, deep}, {x * 1.2f, low + 1.42f, deep + 0.03f}, {x * 1.36f, low + 1.2f, deep}},
                  {0.05f}, relief, 7);
        // The jaw, like the brows and eyes, stays between 0.74, where the sign ends, and 1.55,
        // where the wall does. The mirrored x gives the other half.
        mesh.tube(
            {{x * 0.86f, low + 0.15f, deep}, {x * 1.3f, low + 0.12f, deep + 0.03f}, {x * 1.36f, low + 0.55f, deep}},
            {0.05f}, relief, 7);
    }
    // Sunk 0.05 into the front of the bowl so that no gap shows behind it. Its glowing ground lies
    // at deep + 0.04, still ahead of the bronze, which would otherwise cover the cut strokes.
    carvedSlab(mesh, {-0.74f, low + 0.06f, deep - 0.05f}, {0.74f, high - 0.05f, deep + 0.06f}, U"武",
               plain(Rgb(0x3f4f40)), plain(Rgb(0xffd27a), 0.45f));
    fire(mesh, {0, high + 0.2f, 0.1f}, 0.8f, 1.15f);
    model.blocked = {rectangle(-3.1f, -1.7f, 3.1f, 2.3f)};
    model.flames = {{{0, high + 0.5f, 0.6f}, 6, {1, 1, 1}, true}};
    return sized(model, 0.85f);
}

// Signs repeat after eight variants, but seed and surface use the whole number, so variants 0 and
// 8 bear the same sign on stones of different shape. The variant must not be negative, as it
// indexes the table by its remainder.
Thing runeStone(int variant) {
    static const std::u32string signs[] = {U"天", U"地", U"风", U"雷", U"水", U"火", U"山", U"泽"};
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 3 + 1);
    const Skin rough = carved(Rgb(0x7c8492), Rgb(0x4a5a58)), even = carved(Rgb(0x59616e), Rgb(0x46504f)),
               glow = plain(Rgb(0x52e0e8), 1);
    mesh.lathe({}, {{1.25f, 0}, {1.2f, 0.16f}, {1, 0.2f}, {0.98f, 0.34f}, {0, 0.34f}}, ashlar(Rgb(0x77787c)), 8);
    // hewn on all sides, its top broken off
    const float lean = dice(-0.35f, 0.35f), high = dice(3.25f, 3.5f);
    mesh.add(moulded(
        {-1.05f, 0.1f, -0.6f}, {1.05f, 3.7f, 0.6f}, 0.05f,
        [&](Vec at) {
            // The function tells how far a point lies outside the stone, with negative values
            // inside. Both measures shrink with height, so the stone tapers, and the absolute
            // values below let one formula serve opposite sides.
            const float wide = 0.86f - 0.05f * at.y, deep = 0.34f - 0.02f * at.y;
            const float top = high + lean * at.x - 0.9f * roughness(1.1f * at.x + 9 * float(variant), 4, 5, 2),
                        chips = 0.035f * std::sin(5 * at.y + float(variant)) * std::sin(7 * at.z + at.y);
            const Vec out{std::abs(at.x) - wide + chips, at.y - top, std::abs(at.z) - deep};
            const float round = 0.08f;
            const Vec far{std::max(0.f, out.x + round), std::max(0.f, out.y + round), std::max(0.f, out.z + round)};
            // A box with rounded edges: it is made smaller by `round`, then grown again. At the
            // middle of a face `out` is 0 there and below -0.08 elsewhere, giving 0.08 + 0 - 0.08
            // = 0, the surface. Deep inside, with a largest `out` of -0.2, it gives 0 - 0.12 -
            // 0.08 = -0.2.
            return far.length() + std::min(0.f, std::max({out.x, out.y, out.z}) + round) - round;
        },
        rough));
    // At y = 1 the stone's front is at 0.34 - 0.02 = 0.32 and the slab's ground at 0.35 - 0.02 =
    // 0.33, just clear of it. Moved back by a little more than that, the glowing strokes would
    // vanish in the stone.
    carvedSlab(mesh, {-0.56f, 1, 0.2f}, {0.56f, 2.35f, 0.35f}, signs[variant % 8], even, glow);
    for (const float y : {0.96f, 2.35f}) mesh.box({-0.62f, y, 0.2f}, {0.62f, y + 0.05f, 0.38f}, rough);
    for (const float x : {-0.62f, 0.56f}) mesh.box({x, 0.96f, 0.2f}, {x + 0.06f, 2.4f, 0.38f}, rough);
    model.blocked = {circle(0, 0, 1)};
    model.flames = {{{0, 1.6f, 0.9f}, 4.2f, {0.3f, 0.9f, 1}}};
    return model;
}

Thing hoard() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(61);
    const Skin pale = metal(Rgb(0xf4c64e), 0.12f);
    // The height of the heap at distance r: flat at 1.15 up to 1.9, then straight down to 0 at 3,
    // so 0.575 at 2.45. It follows the lathe below closely, and coins and gems are laid by it; the
    // two must be changed together.
    const auto slope = [](float r) { return r < 1.9f ? 1.15f : 1.15f * (3 - r) / 1.1f; };
    mesh.lathe({}, {{3, 0}, {2.6f, 0.4f}, {2.2f, 0.85f}, {1.95f, 1.16f}, {0, 1.2f}}, rock(Rgb(0xb8801c), Rgb(0x9a6414)),
               30);
    mesh.add(goldenIngot().mesh, {0, 0.52f, -0.1f}, 0, 0.92f);
    for (int i = 0; i < 1600; ++i) {  // each lies as it fell
        // Distances run from 3.5 * sqrt(0.08) = 0.99 to 3.5, evenly spread over the area, which
        // leaves the middle free for the ingot. Beyond 3 `slope` is negative, so the height is
        // held at 0.01 or more and those coins lie on the floor.
        const float a = dice(0, 2 * pi), r = 3.5f * std::sqrt(dice(0.08f, 1));
        mesh.add(coin(i, 0.14f, dice(-0.5f, 0.4f) + (r < 3 && r > 1.9f ? 0.7f : 0)),
                 {r * std::cos(a), std::max(0.01f, slope(r)), r * std::sin(a)}, pi / 2 - a);
    }
    for (const float s : {-1.f, 1.f}) {  // chests that were carried here
        Mesh chest;
        chest.box({-0.62f, 0, -0.4f}, {0.62f, 0.55f, 0.4f}, planks(Rgb(0x7c2a1c)));
        for (const float x : {-0.5f, 0.f, 0.5f}) chest.box({x - 0.06f, 0, -0.42f}, {x + 0.06f, 0.57f, 0.43f}, pale);
        chest.box({-0.14f, 0.3f, 0.4f}, {0.14f, 0.52f, 0.47f}, pale);
        chest.ball({0, 0.5f, 0}, {0.56f, 0.2f, 0.34f}, metal(Rgb(0x8a5a12)), 16);
        for (int i = 0; i < 70; ++i) {  // full to the brim
            // The root again spreads the coins evenly, here over an oval of 0.5 by 0.3. The height
            // follows a dome that is 0.2 high in the middle and 0 at the rim, like the ball that
            // fills the chest beneath them.
            const float a = dice(0, 2 * pi), r = std::sqrt(dice());
            chest.add(coin(i, 0.1f, 0.7f * r + dice(-0.3f, 0.3f)),
                      {0.5f * r * std::cos(a), 0.5f + 0.2f * std::sqrt(1 - r * r), 0.3f * r * std::sin(a)}, pi / 2 - a);
        }
        chest.sheet(  // its lid leans back
            4, 8,
            [](float u, float t) {
                return Vec{1.24f * (0.5f - u), 0.6f + 0.72f * t, -0.42f - 0.26f * std::sin(pi * t)};
            },
            planks(Rgb(0x8c3020)));
        // The lid's inner face: the same curve with u running the other way, so it faces the
        // front, and 0.01 ahead of the outer one.
        chest.sheet(
            4, 8,
            [](float u, float t) {
                return Vec{1.24f * (u - 0.5f), 0.6f + 0.72f * t, -0.41f - 0.26f * std::sin(pi * t)};
            },
            planks(Rgb(0x6a2418)));
        mesh.add(chest, {s * 2.5f, 0.05f, 1.75f}, -s * 0.35f);
        const Rgb gems[] = {Rgb(0xe0304a), Rgb(0x30a0e8), Rgb(0x38c070)};
        for (int i = 0; i < 4; ++i) {
            const float x = s * dice(0.5f, 2.6f), z = dice(1.5f, 2.5f), size = dice(0.1f, 0.15f);
            // Gems may lie further out than the heap, so the distance is capped at 2.95, where
            // `slope` is still about 0.05; past 3 it would sink them into the ground.
            const Vec foot{x, slope(std::min(2.95f, std::hypot(x, z))) + 0.02f, z};
            for (int k = 0; k < 6; ++k) {  // cut: each facet has a light of its own
                const auto at = [&](int i, float r, float y) {
                    // The angle is negative so that going from k to k + 1 leads from left to right
                    // as seen from outside, the order in which addStage gives its walls too. A
                    // positive angle would turn the facets inward.
                    return foot + Vec{r * std::cos(-pi * float(i) / 3), y, r * std::sin(-pi * float(i) / 3)};
                };
                const Rgb facet = gems[i % 3] * dice(0.5f, 1.1f);
                mesh.quad(at(k, size * 0.6f, size * 1.5f), at(k + 1, size * 0.6f, size * 1.5f),
                          at(k + 1, size, size * 0.8f), at(k, size, size * 0.8f),
                          plain(mix(facet, Rgb{1, 1, 1}, 0.25f), 0.35f));
                // Two corners are the same point, so the quad is a triangle that runs down to the
                // gem's tip. The next one closes the top in the same way.
                mesh.quad(at(k, size, size * 0.8f), at(k + 1, size, size * 0.8f), foot, foot,
                          plain(facet * 0.8f, 0.2f));
                mesh.quad(at(k, size * 0.6f, size * 1.5f), foot + Vec{0, size * 1.5f, 0}, foot + Vec{0, size * 1.5f, 0},
                          at(k + 1, size * 0.6f, size * 1.5f), plain(mix(gems[i % 3], Rgb{1, 1, 1}, 0.5f), 0.4f));
            }
        }
    }
    model.blocked = {circle(0, 0, 2.9f)};
    model.flames = {{{0, 2.6f, 1.4f}, 5, {1, 0.8f, 0.42f}}};
    return model;
}

// Variant 0 is the ram and any other number the bull. They differ in turn, shift and scale, while
// the drum and the steps are the same for both.
Thing beastStatue(int variant) {
    const bool isRam = variant == 0;
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 2, 0.3f, 2.7f, 0.4f, -1.4f, 1.8f, 0.45f, 0);
    // on a drum of stone between two hoops, all four hooves well within its rim
    const Skin hoop = oldBronze(Rgb(0xc89038), Rgb(0x6a8a5c));
    constexpr float radius = 1.4f;
    const Vec foot{0, 0.6f, -0.1f};
    // This is just the drum's wall, with no lid. The upper hoop closes it, as its profile runs in
    // to the axis at 0.4 + 0.125 = 0.525 above the foot; the beasts are set at 0.52, a hair into
    // that lid, so no light shows under their hooves.
    mesh.lathe(foot, {{radius - 0.05f, 0}, {radius - 0.05f, 0.5f}}, ashlar(Rgb(0x7d4a3c)), 40);
    for (const float y : {0.f, 0.4f})
        mesh.lathe(foot + Vec{0, y, 0}, {{radius, 0}, {radius + 0.04f, 0.06f}, {radius, 0.12f}, {0, 0.125f}}, hoop, 40);
    // Studs stand on the front half alone, as the angle goes from 0 to pi and its sine is not
    // negative. At 0.26 they are midway between the hoops, which end at 0.12 and begin again at
    // 0.4.
    for (int i = 0; i < 15; ++i) {
        const float a = pi * float(i) / 14;
        mesh.ball(foot + Vec{radius * std::cos(a), 0.26f, radius * std::sin(a)}, {0.07f, 0.07f, 0.07f}, gold, 9);
    }
    const float turn = isRam ? 0.7f : -0.6f;
    // The shift is given along the beast's own length and so has to turn with it. Added unturned,
    // it would push the beast sideways from the middle of the drum.
    const Vec back = turned({0, 0, isRam ? 0.12f : 0.2f}, {0, 1, 0}, turn);
    if (isRam) mesh.add(bronzeRam(), foot + back + Vec{0, 0.52f, 0}, turn, 1.02f);
    else mesh.add(bronzeBull(), foot + back + Vec{0, 0.52f, 0}, turn, 0.87f);
    model.blocked = {rectangle(-2.7f, -1.4f, 2.7f, 1.8f)};
    model.flames = {unseen({0, 2.2f, 1.6f}, 4.5f, {0.7f, 0.9f, 1.3f})};
    return sized(model, isRam ? 0.88f : 1.1f);
}

Thing greatShield() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 2, 0.3f, 2.7f, 0.4f, -1.4f, 1.8f, 0.45f, 0);
    const Skin dark = metal(Rgb(0x2c4c74)), steel = metal(Rgb(0xb9c4cc));
    for (const float s : {-1.f, 1.f}) {  // spears cross behind it
        // The foot is on one side and the tip on the other, so the two spears cross. They stay at
        // z = -0.75 and less, behind the shield.
        const Vec foot{-s * 1.5f, 0.6f, -0.75f}, tip{s * 1.85f, 3.75f, -0.85f};
        mesh.tube({foot, tip}, {0.07f}, timber(lacquer), 8);
        mesh.tube({tip, tip + (tip - foot).unit() * 0.7f}, {0.12f, 0.01f}, steel, 7);
        mesh.ball(tip + Vec{0, -0.3f, 0.05f}, {0.12f, 0.18f, 0.12f}, red, 8);
    }
    // stone hands hold it
    mesh.box({-1.25f, 0.6f, -0.5f}, {1.25f, 0.84f, 0.62f}, ashlar(Rgb(0x6d665e)));
    for (const float s : {-1.f, 1.f}) {
        mesh.tube({{s * 0.95f, 0.8f, 0.3f}, {s * 1.3f, 1.1f, 0.3f}, {s * 1.42f, 1.5f, 0.28f}}, {0.24f, 0.2f, 0.17f},
                  ashlar(Rgb(0x8a8278)), 12);
        for (int i = 0; i < 4; ++i) {
            const float y = 1.36f + 0.13f * float(i);
            mesh.tube({{s * 1.52f, y, 0.2f}, {s * 1.36f, y + 0.03f, 0.42f}, {s * 1.08f, y - 0.02f, 0.4f}},
                      {0.075f, 0.07f, 0.05f}, ashlar(Rgb(0x8a8278)), 8);
        }
    }
    // Made upright around its own middle, facing z, and leaned and placed at the end, so the
    // numbers below are measured from the shield's centre and not from the ground.
    Mesh shield;
    const auto ring = [&](float r, float thick, float z, const Skin& skin) {
        std::vector<Vec> points;
        for (int i = 0; i <= 40; ++i)
            points.push_back({r * std::cos(pi * float(i) / 20), r * std::sin(pi * float(i) / 20), z});
        shield.tube(points, {thick}, skin, 8);
    };
    shield.ball({}, {1.6f, 1.6f, 0.3f}, dark, 40);
    ring(1.58f, 0.12f, 0.06f, gold), ring(1.1f, 0.06f, 0.24f, gold);
    for (int i = 0; i < 12; ++i) {
        const float a = pi * float(i) / 6;
        const Vec out{std::cos(a), std::sin(a), 0};
        shield.ball(out * 1.34f + Vec{0, 0, 0.18f}, {0.1f, 0.1f, 0.08f}, gold, 10);
    }
    // the face of a beast guards its bearer
    const Skin shadow = plain(Rgb(0x141c28)), tooth = plain(Rgb(0xf0e6cc));
    shield.ball({0, 0.12f, 0.26f}, {0.72f, 0.6f, 0.24f}, gold, 24);
    shield.ball({0, -0.12f, 0.44f}, {0.34f, 0.24f, 0.24f}, gold, 18);
    shield.ball({0, -0.42f, 0.34f}, {0.46f, 0.2f, 0.16f}, shadow, 16);
    shield.tube({{-0.5f, -0.38f, 0.34f}, {-0.3f, -0.66f, 0.34f}, {0.3f, -0.66f, 0.34f}, {0.5f, -0.38f, 0.34f}},
                {0.08f, 0.11f, 0.11f, 0.08f}, gold, 9);
    for (const float s : {-1.f, 1.f}) {
        shield.ball({s * 0.32f, 0.2f, 0.47f}, {0.15f, 0.11f, 0.08f}, shadow, 12);
        // The glowing ball reaches z = 0.59 and the dark one behind it 0.55. As the dark one is
        // also broader, a shadow stays visible all round the eye.
        shield.ball({s * 0.31f, 0.2f, 0.53f}, {0.095f, 0.08f, 0.06f}, plain(Rgb(0x7ad8ff), 1.2f), 10);
        shield.tube({{s * 0.06f, 0.26f, 0.56f}, {s * 0.32f, 0.4f, 0.5f}, {s * 0.62f, 0.42f, 0.34f}},
                    {0.06f, 0.085f, 0.03f}, gold, 8);
        shield.tube({{s * 0.42f, 0.5f, 0.3f}, {s * 0.72f, 0.72f, 0.26f}, {s * 0.62f, 0.98f, 0.26f}},
                    {0.13f, 0.1f, 0.02f}, tooth, 9);
        shield.ball({s * 0.13f, -0.1f, 0.66f}, {0.06f, 0.045f, 0.04f}, shadow, 8);
        for (const float x : {0.12f, 0.3f})
            shield.tube({{s * x, -0.3f, 0.5f}, {s * x, -0.52f, 0.47f}}, {0.05f, 0.01f}, tooth, 7);
    }
    // The normals turn by the same angle as the corners, or the light would fall on the shield as
    // if it still stood upright. This comes before the shield is lifted to 2.22; done afterwards,
    // the turn would swing it round the ground and move it, not just tilt it.
    for (auto& triangle : shield.triangles)
        for (auto& c : triangle.corners)  // it leans back
            c.at = turned(c.at, {1, 0, 0}, -0.14f), c.normal = turned(c.normal, {1, 0, 0}, -0.14f);
    mesh.add(shield, {0, 2.22f, 0});
    model.blocked = {rectangle(-2.7f, -1.4f, 2.7f, 1.8f)};
    model.flames = {unseen({0, 2.2f, 1.4f}, 4.5f, {0.5f, 0.8f, 1})};
    return sized(model, 0.94f);
}

// Stands on y = 0 with its middle at x = 0, 1.16 tall and bulging to z = 0.11. batteringRam places
// it by this foot point. `at` maps a share of the half width, from -1 to 1, and of the height,
// from 0 to 1, onto the face, and border, line and boss all use it.
Mesh towerShield(const Rgb& face) {
    const Skin lacquered = plain(face), brass = metal(Rgb(0xb98a3e)), line = plain(Rgb(0xd9b25c));
    Mesh mesh;
    const auto half = [](float t) {  // a waist, and shoulders below its narrow top, as those on the emperor's chariots
        // A bell curve around 0.46 of the height, which takes 0.045 from the half width: 0.37
        // becomes 0.325 at the waist. The foot is drawn in by 0.02, to 0.35, and between 0.80 and
        // 0.93 the width goes over to 0.17 at the top.
        const float waist = std::exp(-std::pow((t - 0.46f) / 0.08f, 2.f));
        return std::lerp(0.37f - 0.045f * waist - 0.02f * (1 - smooth(0, 0.2f, t)), 0.17f, smooth(0.80f, 0.93f, t));
    };
    const auto at = [&](float x, float t) { return Vec{half(t) * x, 1.16f * t, 0.11f * (1 - x * x)}; };
    constexpr int kRows = 28;
    mesh.sheet(
        14, kRows, [&](float u, float t) { return at(2 * u - 1, 1 - t); }, lacquered);
    const auto around = [&](float x, float from, float to, float out) {
        constexpr int kAcross = 8;
        std::vector<Vec> way;
        const auto go = [&](float x0, float t0, float x1, float t1, int steps) {
            // A leg leaves out its last point, because the next one starts there; doubled points
            // would give the tube a piece without length. With 28 steps up, 8 across, 28 down and
            // 8 back, one more point closes the way, 73 in all. Many steps are needed for the edge
            // to follow the waist and the bulge.
            for (int i = 0; i < steps; ++i) {
                const float u = float(i) / float(steps);
                way.push_back(at(std::lerp(x0, x1, u), std::lerp(t0, t1, u)) + Vec{0, 0, out});
            }
        };
        go(-x, from, -x, to, kRows), go(-x, to, x, to, kAcross), go(x, to, x, from, kRows),
            go(x, from, -x, from, kAcross);
        way.push_back(way.front());
        return way;
    };
    mesh.tube(around(1, 0, 1, 0), {0.04f}, brass, 7);
    mesh.tube(around(0.76f, 0.09f, 0.90f, 0.004f), {0.013f}, line, 5);
    Mesh boss;  // as plain as a mirror
    boss.lathe(
        {}, {{0.20f, 0}, {0.20f, 0.03f}, {0.16f, 0.035f}, {0.15f, 0.02f}, {0.11f, 0.06f}, {0.05f, 0.10f}, {0, 0.11f}},
        brass, 24);
    // A lathe turns about y, so the boss is first made facing up. A quarter turn about x brings it
    // to face z, and its normals with it, before it is set on the shield.
    for (auto& triangle : boss.triangles)
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {1, 0, 0}, pi / 2), c.normal = turned(c.normal, {1, 0, 0}, pi / 2);
    mesh.add(boss, at(0, 0.52f));
    return mesh;
}

/// Of bronze, on the end of a beam that points along x.
static void ramHead(Mesh& mesh, Vec at) {
    using namespace clay;
    const auto shape = [](Vec p) {
        // Folding z makes the head even on both sides: brows, ears and nostrils are written once
        // with q, while parts on the middle line use p. The cuts come last, since a part joined
        // after them could fill them again.
        const Vec q{p.x, p.y, std::abs(p.z)};
        float d = join(rod(p, {-0.35f, 0, 0}, {0.15f, 0.06f, 0}, 0.44f, 0.46f),
                       egg(p, {0.28f, 0.14f, 0}, {0.56f, 0.46f, 0.42f}), 0.1f);
        d = join(d, rod(p, {0.5f, 0.08f, 0}, {1.32f, -0.36f, 0}, 0.34f, 0.2f), 0.16f);
        d = join(d, egg(p, {1.36f, -0.38f, 0}, {0.2f, 0.17f, 0.21f}), 0.08f);
        d = join(d, rod(q, {0.46f, 0.46f, 0.1f}, {0.66f, 0.24f, 0.36f}, 0.09f, 0.08f), 0.06f);  // brows
        d = join(d, rod(q, {0.1f, 0.16f, 0.36f}, {-0.06f, 0.2f, 0.66f}, 0.12f, 0.05f), 0.05f);
        d = carve(d, egg(q, {1.5f, -0.36f, 0.09f}, {0.05f, 0.04f, 0.035f}), 0.02f);
        return carve(d, egg(p, {1.4f, -0.5f, 0}, {0.2f, 0.018f, 0.3f}), 0.02f);
    };
    // The box has to hold the whole shape, or it would be cut off at the box's side. The neck
    // starts at -0.35 - 0.44 = -0.79 and the muzzle ends at 1.36 + 0.2 = 1.56, within -0.9 and
    // 1.7.
    mesh.add(moulded({-0.9f, -1, -1.1f}, {1.7f, 0.8f, 1.1f}, 0.05f, shape, oldBronze(Rgb(0xa87c3c), Rgb(0x5a7c64))),
             at);
    const Skin horn = oldBronze(Rgb(0xe0b864), Rgb(0x8c7c48));
    for (const float s : {-1.f, 1.f}) {
        mesh.ball(at + Vec{0.72f, 0.16f, s * 0.34f}, {0.08f, 0.06f, 0.05f}, plain(Rgb(0xff8030), 0.7f), 10);
        std::vector<Vec> points;
        std::vector<float> radii;
        constexpr int kRings = 44;
        for (int i = 0; i <= kRings; ++i) {  // back, down, and forward again beside the cheek
            // The horn sweeps 1.75 pi, or 315 degrees, while its curl tightens from 0.4 to 0.25.
            // Sideways it moves out by 0.26 in the first third and slowly after that, so that it
            // stands clear of the cheek.
            const float t = float(i) / kRings, a = pi * (0.42f + 1.75f * t), r = 0.4f - 0.15f * t;
            points.push_back(at + Vec{-0.06f + r * std::cos(a), 0.28f + r * std::sin(a),
                                      s * (0.2f + 0.26f * std::min(1.f, 3 * t) + 0.1f * t)});
            // Every other ring is thicker, 1.06 against 0.9, which gives the horn its ridges.
            // Toward the tip the thickness falls from 0.135 to about 0.01.
            radii.push_back(0.15f * (1 - 0.93f * t * t) * (i % 2 ? 1.06f : 0.9f));
        }
        mesh.tube(points, radii, horn, 12);
    }
}

/// Of thick boards within an iron tyre; its axle lies along z.
static void boardWheel(Mesh& mesh, Vec middle, float radius, float half) {
    const Skin iron = plain(Rgb(0x5a5c62));
    hoop(mesh, middle, radius, half, radius, -half, iron);
    for (const float s : {-1.f, 1.f}) {
        const float face = s * half;
        hoop(mesh, middle, 0.84f * radius, face, radius, face, iron);
        // Taken before the boards are added, so it is the index of their first triangle, and
        // `project` is given the start of the boards and not of the iron before them.
        const size_t first = mesh.triangles.size();
        hoop(mesh, middle, 0, 0.8f * face, 0.86f * radius, 0.8f * face, planks(Rgb(0x8a6140)));
        mesh.project(first, {1, 0, 0}, {0, -1, 0});
        for (const float y : {-0.4f, 0.4f})
            mesh.box(middle + Vec{-0.7f * radius, y * radius - 0.05f, 0.9f * face - 0.02f},
                     middle + Vec{0.7f * radius, y * radius + 0.05f, 0.9f * face + 0.02f}, darkWood);
        mesh.ball(middle + Vec{0, 0, face}, {0.17f, 0.17f, 0.1f}, iron, 12);
    }
}

Thing batteringRam() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin frame = timber(Rgb(0x7a5233)), iron = plain(Rgb(0x4a4b50)), hide = planks(Rgb(0x7c3a26));
    for (const float z : {-1.05f, 1.05f}) {
        for (const float x : {-1.75f, 0.f, 1.75f}) {
            // The wheel's middle is as high as its radius, 0.6, so it just touches the ground; one
            // must change with the other. At 1.4 times z it runs outside the posts.
            boardWheel(mesh, {x, 0.6f, z * 1.4f}, 0.6f, 0.13f);
            mesh.pillar({x, 0.7f, z}, 1.75f, 0.1f, frame, 8);
        }
        mesh.box({-2.3f, 0.62f, z - 0.12f}, {2.3f, 0.86f, z + 0.12f}, frame);
        mesh.box({-2.4f, 2.3f, z - 0.1f}, {2.4f, 2.46f, z + 0.1f}, frame);
        const float s = z > 0 ? 1.f : -1.f;
        mesh.sheet(  // a roof of boards against arrows and fire
            10, 5,
            [s](float u, float t) {
                // The ridge is at 3.35 and the eaves at 2.25, 1.55 out. On the rear side x is
                // reversed along with z, which keeps the boards facing outward there. frozenRam
                // lays its snow by these same numbers.
                return Vec{(u - 0.5f) * 5.2f * s, 3.35f - 1.1f * t, s * 1.55f * t};
            },
            hide);
        for (int i = 0; i < 4; ++i) {  // shields of whoever pushes
            const float x = -1.7f + 1.13f * float(i);
            mesh.add(towerShield(i % 2 ? Rgb(0x9c2b1e) : Rgb(0x3c2420)), {x, 0.9f, s * 1.2f}, s > 0 ? 0 : pi);
        }
    }
    mesh.tube({{-2.6f, 3.38f, 0}, {2.6f, 3.38f, 0}}, {0.1f}, frame, 8);
    mesh.tube({{-2.5f, 1.45f, 0}, {3.9f, 1.45f, 0}}, {0.36f}, bark(Rgb(0x6b5238)), 14);
    for (const float x : {-1.4f, 1.4f}) {
        mesh.tube({{x, 3.3f, 0}, {x, 1.5f, 0}}, {0.05f}, plain(Rgb(0xc9b27a)), 6);
        mesh.tube({{x - 0.08f, 1.45f, 0}, {x + 0.08f, 1.45f, 0}}, {0.4f}, iron, 14);
    }
    for (const float x : {2.9f, 3.5f})  // hoops where the trunk leaves the roof
        mesh.tube({{x - 0.07f, 1.45f, 0}, {x + 0.07f, 1.45f, 0}}, {0.41f}, iron, 14);
    // The head's neck is 0.44 thick and begins near x = 3.65, while the trunk is 0.36 thick and
    // ends at 3.9, so the bronze wraps the end of the wood.
    ramHead(mesh, {4, 1.45f, 0});
    for (const float x : {-2.3f, 2.3f}) {
        paperLamp(mesh, {x, 2.25f, 1.3f}, 0.17f, paper(0));
        model.flames.push_back({{x, 1.9f, 1.9f}, 4.5f, {1, 0.75f, 0.55f}});
    }
    model.blocked = {rectangle(-2.5f, -1.3f, 5.1f, 1.3f)};
    return model;
}

// The whole ram with its lamps, lights and blocked ground, under snow and ice. What is added here
// repeats the measures of batteringRam, such as the roof's slope, the eaves and the places of the
// wheels, and has to be changed with them.
Thing frozenRam() {
    Thing model = batteringRam();
    Mesh& mesh = model.mesh;
    Random dice(41);
    const Skin snow = plain(Rgb(0xd2dce7)), clear = ice(Rgb(0x2f7fb4), Rgb(0xd8f4ff));
    for (const float s : {-1.f, 1.f}) {
        mesh.sheet(  // what has not yet slid off its roof
            60, 8,
            [s](float u, float t) {
                // `far` is how much of the slope is still covered, from 0.13 to 0.77, and two
                // waves of unlike length make its edge uneven. The adding of `s` gives the two
                // sides different edges. The snow is 0.16 thick at the ridge, and the root rounds
                // it off to nothing at its lower edge.
                const float x = (u - 0.5f) * 5.2f * s,
                            far = 0.45f + 0.2f * std::sin(2.1f * x + s) + 0.12f * std::sin(5.3f * x), at = far * t;
                return Vec{x, 3.38f - 1.1f * at + 0.16f * std::sqrt(1 - t * t), s * (1.55f * at + 0.02f)};
            },
            snow);
        for (int i = 0; i < 24; ++i) {  // icicles hang from its eaves
            const float x = -2.5f + 0.217f * float(i) + dice(-0.06f, 0.06f), long_ = dice(0.15f, 0.7f);
            // The eaves are at 2.25, so an icicle that starts at 2.3 is rooted in the boards and
            // leaves no gap.
            mesh.tube({{x, 2.3f, s * 1.55f}, {x, 2.28f - long_, s * 1.56f}}, {0.07f, 0.008f}, clear, 6);
        }
        for (const float x : {-1.75f, 0.f, 1.75f})  // ice holds its wheels
            for (int i = 0; i < 5; ++i) {
                const float size = dice(0.22f, 0.46f);
                mesh.ball({x + dice(-0.6f, 0.6f), 0, s * dice(1.1f, 1.5f)}, {size * 1.3f, size, size * 0.8f}, clear, 9);
            }
    }
    for (int i = 0; i < 9; ++i) {  // and its trunk
        const float x = dice(2.7f, 4.6f), long_ = dice(0.2f, 0.75f), z = dice(-0.2f, 0.25f);
        mesh.tube({{x, 1.14f, z}, {x, 1.1f - long_, z}}, {0.08f, 0.008f}, clear, 6);
    }
    return model;
}

// The altar without its fire, as a bare mesh with neither lights nor blocked ground. Three tiers
// of 0.36 make the `top` of 1.08, which fireAltar repeats.
Mesh coldAltar() {
    Mesh mesh;
    for (int i = 0; i < 3; ++i) {
        const float r = 2.9f - 0.55f * float(i), y = 0.36f * float(i);
        mesh.lathe({0, y, 0}, {{r, 0}, {r, 0.3f}, {r + 0.05f, 0.32f}, {r + 0.05f, 0.36f}, {0, 0.36f}},
                   ashlar(Rgb(0x8d857a)), 24);
    }
    constexpr float top = 1.08f;
    for (int i = 0; i < 3; ++i) {  // a cauldron on three legs
        // The added quarter turn puts the first leg at the front, with the other two behind it on
        // either side.
        const float a = 2 * pi * float(i) / 3 + pi / 2;
        mesh.tube(
            {{0.75f * std::cos(a), top, 0.75f * std::sin(a)}, {0.62f * std::cos(a), top + 0.75f, 0.62f * std::sin(a)}},
            {0.15f, 0.2f}, bronze, 9);
    }
    // The profile climbs the outside, goes over the lip and comes back inside to the axis, so one
    // turning gives both the wall and what fills the bowl. The filling ends at top + 1.6 and the
    // lip at top + 1.82; fireAltar's flame starts between them, at top + 1.72.
    mesh.lathe({0, top + 0.5f, 0},
               {{0, 0},
                {0.7f, 0.08f},
                {1.02f, 0.45f},
                {1.1f, 0.85f},
                {1.02f, 1.1f},
                {1.2f, 1.2f},
                {1.2f, 1.32f},
                {1, 1.32f},
                {0.9f, 1.15f},
                {0, 1.1f}},
               bronze, 26);
    for (int i = 0; i < 14; ++i) {
        const float a = 2 * pi * float(i) / 14;
        mesh.ball({1.1f * std::cos(a), top + 1.28f, 1.1f * std::sin(a)}, {0.09f, 0.09f, 0.09f}, gold, 7);
    }
    for (const float s : {-1.f, 1.f})
        mesh.tube({{s * 1.1f, top + 1.75f, 0}, {s * 1.35f, top + 2.3f, 0}, {s * 0.95f, top + 2.3f, 0}}, {0.1f}, bronze,
                  8);
    return mesh;
}

Thing fireAltar() {
    Thing model;
    Mesh& mesh = model.mesh;
    // This replaces the whole mesh, so it has to come before anything is added. Lights and blocked
    // ground are not part of it and are set at the end.
    mesh = coldAltar();
    constexpr float top = 1.08f;
    fire(mesh, {0, top + 1.72f, 0.2f}, 0.85f, 1.6f, Fuel::Soul);
    for (int i = 0; i < 9; ++i) {  // candles of whoever prays
        // Nine candles on the front half, from 0.12 pi to 0.88 pi. They stand on the second tier,
        // whose top is at 2 * 0.36 = 0.72: it reaches out to 2.35 and the third tier starts at
        // 1.8, so 2.15 falls on the free ledge.
        const float a = pi * (0.12f + 0.095f * float(i)), r = 2.15f;
        const Vec at{r * std::cos(a), 0.72f, r * std::sin(a)};
        mesh.pillar(at, 0.3f, 0.07f, plain(Rgb(0xe6d8b8), 0.25f), 7);
        fire(mesh, at + Vec{0, 0.32f, 0}, 0.08f, 0.3f);
    }
    model.blocked = {circle(0, 0, 2.9f)};
    model.flames = {{{0, top + 2, 0.5f}, 7, {0.32f, 0.95f, 0.96f}, true}, {{0, 0.9f, 2.4f}, 2.4f}};
    return sized(model, 0.86f);
}

Thing scholarsTable() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin wood = timber(Rgb(0x6a3422)), paper = plain(Rgb(0xe8dcc0)), ink = plain(Rgb(0x181c26));
    addSteps(mesh, 1, 0.3f, 2.9f, 0, -1.5f, 1.6f, 0.4f, 0);
    for (const float x : {-2.1f, 2.1f})
        for (const float z : {-0.85f, 0.85f}) mesh.pillar({x, 0.3f, z}, 0.85f, 0.15f, wood, 8);
    mesh.box({-2.5f, 1.1f, -1.1f}, {2.5f, 1.28f, 1.1f}, wood);
    mesh.box({-2.5f, 1.1f, 1.08f}, {2.5f, 1.17f, 1.13f}, gold);
    // a scroll hangs over its edge
    mesh.tube({{-1.75f, 1.45f, -0.55f}, {0.15f, 1.45f, -0.55f}}, {0.19f}, paper, 14);
    // The part that lies on the table ends at z = 1.14, inside the hanging slab, which goes from
    // 1.1 to 1.2. Both have their upper side at 1.32, so together they look like one sheet bent
    // over the edge.
    mesh.box({-1.65f, 1.29f, -0.55f}, {0.05f, 1.32f, 1.14f}, paper);
    carvedSlab(mesh, {-1.65f, 0.02f, 1.1f}, {0.05f, 1.32f, 1.2f}, U"书", paper, ink);
    mesh.tube({{-1.8f, 0.1f, 1.2f}, {0.2f, 0.1f, 1.2f}}, {0.1f}, timber(lacquer), 10);
    for (int i = 0; i < 4; ++i) {  // books, and the ink beside them
        // `turn` does not rotate a book but shifts it by 0.06, left and right by turns, so the
        // pile looks uneven. Books are 0.18 thick and 0.2 apart. The paper below is thinner than
        // the cover but juts out by 0.03 to the right and 0.02 to the front, where the pages show.
        const float y = 1.28f + 0.2f * float(i), turn = 0.06f * float(i % 2 ? 1 : -1);
        mesh.box({0.6f + turn, y, -0.8f}, {1.5f + turn, y + 0.18f, 0.4f}, plain(i % 2 ? Rgb(0x24486c) : Rgb(0x6a2c20)));
        mesh.box({0.62f + turn, y + 0.03f, -0.78f}, {1.53f + turn, y + 0.15f, 0.42f}, paper);
    }
    mesh.lathe({2, 1.28f, 0.45f}, {{0.36f, 0}, {0.38f, 0.13f}, {0.3f, 0.13f}, {0.26f, 0.07f}, {0, 0.06f}}, ink, 16);
    for (const float x : {1.75f, 2.3f}) mesh.pillar({x, 1.28f, -0.6f}, 1.9f, 0.06f, wood, 7);
    mesh.tube({{1.55f, 3.18f, -0.6f}, {2.5f, 3.18f, -0.6f}}, {0.07f}, wood, 7);
    for (const float x : {1.85f, 2.03f, 2.2f}) {  // brushes
        mesh.tube({{x, 3.1f, -0.5f}, {x, 2.2f, -0.5f}}, {0.05f}, plain(Rgb(0xc9a860)), 7);
        mesh.tube({{x, 2.2f, -0.5f}, {x, 2, -0.5f}, {x, 1.75f, -0.5f}}, {0.06f, 0.09f, 0.01f}, ink, 8);
    }
    model.blocked = {rectangle(-2.9f, -1.5f, 2.9f, 1.6f)};
    return sized(model, 0.6f);
}

}  // namespace art
