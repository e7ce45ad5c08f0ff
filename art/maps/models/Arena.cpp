/*
 * Builds the models of an arena: swords in the floor, bells, drums, racks, seals and chains. Each
 * builder fills the mesh of a Thing from simple shapes and, where needed, sets the ground it
 * blocks and its flames. Chains are made of link, papers of sealPaper, and the large swords pass
 * through struckIn, which tilts them and breaks the floor around them. Builders with a variant
 * seed their own dice from it or use it to pick a shape, and the dice are drawn in sequence, so
 * one more draw changes everything that comes after it.
 */
#include "art/maps/models/Arena.h"

#include <cmath>
#include <functional>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Depths.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Rooms.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd2a23c)), iron = plain(Rgb(0x4a4b50));

}  // namespace

// An oval ring around `at`, long_ and wide being half its length and width. `along` should have
// length 1 and must not be parallel to `side`, which stands square to the ring; chains alternate
// `side` from link to link so that neighbours interlock.
void link(Mesh& mesh, Vec at, Vec along, Vec side, float long_, float wide) {
    const Vec up = along.cross(side).unit();
    std::vector<Vec> points;
    // Nine points for eight steps: the last falls on the first and closes the ring.
    for (int i = 0; i <= 8; ++i) {
        const float a = 2 * pi * float(i) / 8;
        points.push_back(at + along * (long_ * std::cos(a)) + up * (wide * std::sin(a)));
    }
    mesh.tube(points, {0.3f * wide}, iron, 5);
}

// `side` is half the width, `down` the whole length, and `out` lifts the writing off the paper.
void sealPaper(Mesh& mesh, Vec at, Vec side, Vec out, Vec down) {
    // Keeps `side` pointing to -x, so that the signs run from left to right and are not mirrored,
    // whichever way the caller measured it.
    if (side.x > 0) side = side * -1;
    mesh.quad(at + side, at - side, at - side + down, at + side + down, plain(Rgb(0xdcb04a), 0.2f));
    const Skin cinnabar = plain(Rgb(0x9c1c10));
    // Each sign takes 0.43 of the length: the first from 0.05 to 0.48, the second from 0.52 to
    // 0.95.
    for (const auto& [sign, from] : {std::pair{U'封', 0.05f}, {U'令', 0.52f}})
        signOnCloth(
            mesh, sign,
            [&](float u, float t) { return at + out + side * (0.9f - 1.8f * u) + down * (from + 0.43f * t); },
            cinnabar);
}

/// It leans, and the floor burst where it struck.
static Thing struckIn(Mesh sword, float lean, float size, Random& dice) {
    // Tilts about the origin, which lies at floor level, so the point stays in the ground while
    // the hilt swings aside. What the caller adds afterwards, such as flames, is not tilted with
    // it.
    Thing model;
    for (auto& triangle : sword.triangles)
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {0, 0, 1}, lean) * size, c.normal = turned(c.normal, {0, 0, 1}, lean);
    model.mesh = std::move(sword);
    for (int i = 0; i < 14; ++i) {
        const float a = 2 * pi * float(i) / 14 + dice(-0.15f, 0.15f), r = dice(0.75f, 1.25f) * size;
        Mesh slab;
        const float h = dice(0.18f, 0.36f) * size;
        slab.box({-h, -0.1f, -0.09f}, {h, dice(0.2f, 0.55f) * size, 0.09f}, ashlar(Rgb(0x8f897a)));
        // The slabs stand on a ring that is a little flattened in z, and the turn by pi / 2 - a
        // lays each one across its radius.
        model.mesh.add(slab, {r * std::cos(a), 0, r * std::sin(a) * 0.85f}, pi / 2 - a);
    }
    model.blocked = {circle(0, 0, 1.05f * size)};
    return model;
}

// Stands on its point: the guard is at `high`, and the blade narrows to 0.82 of its width at -0.3,
// below the floor. Variants divisible by three are full size, the others 0.72 of it.
Thing plantedSword(int variant) {
    Random dice(variant * 9 + 3);
    // none stands upright, and their guards are as narrow as the blade: from afar they would be crosses
    const float lean = variant % 3 == 0 ? 0.16f : variant % 3 == 1 ? -0.36f : 0.28f, size = variant % 3 ? 0.72f : 1;
    Mesh sword;
    const Skin steel = plain(Rgb(0x8f9aa6)), edge = plain(Rgb(0xc3ccd4)), dark = plain(Rgb(0x59636f));
    constexpr float high = 4.6f, wide = 0.62f, thick = 0.17f;
    // One long strip of the blade between two x, with its own depth at either side; neighbouring
    // strips have to agree on x to leave no gap.
    const auto face = [&](float s, float x0, float x1, float z0, float z1, const Skin& skin) {
        sword.quad({x0, high, s * z0}, {x1, high, s * z1}, {x1 * 0.82f, -0.3f, s * z1}, {x0 * 0.82f, -0.3f, s * z0},
                   skin);
    };
    face(1, -wide, -wide * 0.6f, 0, thick * 0.8f, edge);
    face(1, -wide * 0.6f, -0.12f, thick * 0.8f, thick, steel);
    // The middle strip lies at half the thickness, a sunken groove between two ridges.
    face(1, -0.12f, 0.12f, thick * 0.5f, thick * 0.5f, dark);
    face(1, 0.12f, wide * 0.6f, thick, thick * 0.8f, steel);
    face(1, wide * 0.6f, wide, thick * 0.8f, 0, dark);
    // The back is simpler: two faces that meet in one ridge.
    for (const float s : {1.f, -1.f})
        sword.quad({s * wide, high, 0}, {0, high, -thick}, {0, -0.3f, -thick}, {s * wide * 0.82f, -0.3f, 0}, dark);
    for (const Vec at : {Vec{-0.2f, 3.7f, thick + 0.04f}, Vec{0.22f, 2.95f, thick + 0.05f}})  // it is sealed
        sealPaper(sword, at, {-0.17f, 0.02f * at.x, 0}, {0, 0, 0.02f}, {0.12f * at.x, -0.9f, 0.04f});
    sword.ball({0, high, 0}, {0.70f, 0.34f, 0.28f}, gold, 14);
    sword.ball({0, high + 0.1f, 0.24f}, {0.14f, 0.14f, 0.08f}, plain(Rgb(0xc8302a), 0.5f), 9);
    sword.pillar({0, high + 0.3f, 0}, 1.25f, 0.13f, timber(Rgb(0x5a2a20)), 10);
    std::vector<Vec> ring;
    for (int i = 0; i <= 14; ++i)
        ring.push_back({0.34f * std::sin(pi * float(i) / 7), high + 1.86f - 0.34f * std::cos(pi * float(i) / 7), 0});
    sword.tube(ring, {0.10f}, gold, 9);
    sword.sheet(  // red silk streams from it
        5, 14,
        [](float u, float t) {
            // t runs along the silk and u across it: it goes out from 0.25 to 2.15, sinks with the
            // square of t and widens from 0.34 to 0.56.
            return Vec{0.25f + 1.9f * t,
                       high + 1.75f - 0.55f * t * t - (0.34f + 0.22f * t) * u + 0.13f * std::sin(7 * t),
                       0.12f + 0.16f * std::sin(6 * t + 2 * u)};
        },
        plain(Rgb(0xb42a1e)));
    // `sword` is moved away here and must not be used below.
    Thing model = struckIn(std::move(sword), lean, size, dice);
    model.flames = {unseen({0, 1.8f, 0.6f}, 2.6f * size, {0.42f, 0.32f, 0.2f})};
    return model;
}

// Variant 0 is the broken bronze sword and returns early; 1 is the shining one; all others give
// the sabre. The last two share the end of the function.
Thing fabledSword(int variant) {
    Random dice(variant + 61);
    // Turns a profile of radius and height into a flat blade: a lathe with four sides, squeezed in
    // z to 0.26.
    const auto blade = [](Mesh& mesh, const std::vector<std::pair<float, float>>& profile, const Skin& skin) {
        Mesh round;
        round.lathe({}, profile, skin, 4);
        for (auto& triangle : round.triangles)
            for (auto& c : triangle.corners)
                c.at.z *= 0.26f, c.normal = Vec{c.normal.x, c.normal.y, 3 * c.normal.z}.unit();
        mesh.add(round);
    };
    const Skin steel = plain(Rgb(0x98a4b0)), old = oldBronze(Rgb(0x9a8a4c), Rgb(0x3f9080)),
               bright = plain(Rgb(0xd4e2ee), 0.12f), light = plain(Rgb(0x70d8ff), 1.2f);
    constexpr float high = 4.4f;
    Mesh sword;
    if (variant == 0) {  // of bronze, a ring at its end; it broke, and its hilt lies before it
        blade(sword, {{0.55f, -0.3f}, {0.6f, 1.9f}, {0.42f, 2.2f}, {0.1f, 2.75f}, {0, 2.76f}}, old);
        // Only the stump goes through struckIn; the hilt is laid down by hand below and gets the
        // same 0.85, so that both pieces fit each other.
        Thing model = struckIn(std::move(sword), 0.12f, 0.85f, dice);
        Mesh rest;
        blade(rest, {{0, -0.6f}, {0.3f, -0.1f}, {0.6f, 0.25f}, {0.62f, 1.9f}}, old);
        rest.box({-0.95f, 1.85f, -0.2f}, {0.95f, 2.15f, 0.2f}, gold);
        rest.pillar({0, 2.1f, 0}, 1, 0.13f, timber(Rgb(0x4a2a20)), 9);
        std::vector<Vec> ring;
        for (int i = 0; i <= 16; ++i)
            ring.push_back({0.3f * std::cos(pi * float(i) / 8), 3.4f + 0.3f * std::sin(pi * float(i) / 8), 0});
        rest.tube(ring, {0.08f}, gold, 8);
        for (auto& triangle : rest.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(turned(c.at, {1, 0, 0}, -1.3f), {0, 1, 0}, 0.9f) * 0.85f,
                c.normal = turned(turned(c.normal, {1, 0, 0}, -1.3f), {0, 1, 0}, 0.9f);
        // The hilt adds no blocked ground of its own.
        model.mesh.add(rest, {0.9f, 0.25f, 2.4f});
        return model;
    }
    if (variant == 1) {  // light runs down its middle
        blade(sword, {{0.42f, -0.3f}, {0.5f, 3.2f}, {0.44f, high}}, bright);
        for (int i = 0; i < 7; ++i) {
            const float y = 0.9f + 0.46f * float(i);
            // Lozenges 0.34 high every 0.46, the last ending at 4.0 below the guard. Their z of
            // 0.16 clears the blade, whose half thickness is at most 0.5 * 0.26 = 0.13.
            sword.quad({-0.12f, y + 0.16f, 0.16f}, {0, y, 0.16f}, {0.12f, y + 0.16f, 0.16f}, {0, y + 0.34f, 0.16f},
                       light);
        }
        for (const float s : {-1.f, 1.f})
            for (int i = 0; i < 3; ++i)  // wings guard the hand
                sword.tube({{0, high + 0.05f, 0},
                            {s * (0.6f + 0.12f * float(i)), high + 0.02f + 0.2f * float(i), 0.03f},
                            {s * (1.3f - 0.2f * float(i)), high + 0.45f + 0.3f * float(i), 0}},
                           {0.17f, 0.13f, 0.01f}, bright, 8);
        sword.ball({0, high + 0.08f, 0.16f}, {0.2f, 0.24f, 0.14f}, light, 12);
        sword.pillar({0, high + 0.2f, 0}, 1.15f, 0.11f, timber(Rgb(0x26406c)), 10);
        sword.ball({0, high + 1.45f, 0}, {0.19f, 0.24f, 0.19f}, light, 12);
    } else {  // a sabre, as broad as a door, rings in its back
        sword.sheet(
            2, 16,
            [](float u, float t) {
                const float y = high * (1 - t) - 0.3f * t;
                // The back stays at x 0.45 while the width bulges from 0.95 to 1.45 near t = 0.6.
                // Low u is the cutting edge, and its small z makes it thin.
                return Vec{0.45f - (0.95f + 0.5f * std::sin(2.6f * t)) * (1 - u), y, u < 0.3f ? 0.02f : 0.13f};
            },
            steel);
        sword.sheet(
            2, 16,
            [](float u, float t) {
                const float y = high * (1 - t) - 0.3f * t;
                // The far side has the same outline, but u runs the other way, from the back to
                // the edge.
                return Vec{0.45f - (0.95f + 0.5f * std::sin(2.6f * t)) * u, y, -0.1f};
            },
            steel);
        for (int i = 0; i < 5; ++i) {
            std::vector<Vec> ring;
            for (int k = 0; k <= 12; ++k)
                ring.push_back({0.5f + 0.2f * std::cos(pi * float(k) / 6),
                                1.1f + 0.68f * float(i) + 0.2f * std::sin(pi * float(k) / 6), 0.05f});
            sword.tube(ring, {0.05f}, gold, 7);
        }
        sword.lathe({0, high - 0.02f, 0}, {{0.7f, 0}, {0.75f, 0.1f}, {0.3f, 0.22f}}, gold, 16);
        sword.tube({{0, high, 0}, {0.05f, high + 0.8f, 0}, {0.25f, high + 1.6f, 0}}, {0.15f}, timber(Rgb(0x7c241c)),
                   10);
        sword.tube({{0.25f, high + 1.6f, 0.1f}, {0.75f, high + 1.3f, 0.2f}, {0.85f, high + 0.4f, 0.2f}},
                   {0.08f, 0.14f, 0.2f}, plain(Rgb(0xc03a20)), 8);
    }
    Thing model = struckIn(std::move(sword), variant == 1 ? -0.1f : -0.2f, variant == 1 ? 0.95f : 0.78f, dice);
    if (variant == 1) model.flames = {unseen({0, 1.6f, 1.2f}, 4.5f, {0.35f, 0.9f, 1.4f})};
    return model;
}

// A stepped base of eight sides carries a heap of stones, and the weapons are planted by the
// heap's height at their place. One sword and one spear are built and then copied with their own
// tilt and size.
Thing bladeHill() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(71);
    for (int i = 0; i < 3; ++i) {
        // Each step is 0.24 high and 0.35 narrower than the one below; three of them reach 0.72,
        // the `top` that the heap starts from.
        const float r = 2.5f - 0.35f * float(i);
        mesh.lathe({0, 0.24f * float(i), 0}, {{r, 0}, {r, 0.2f}, {r - 0.05f, 0.24f}, {0, 0.24f}}, ashlar(Rgb(0x8f887b)),
                   8);
    }
    constexpr float top = 0.72f;
    // A cone: 1.15 above `top` in the middle and level with it from 1.7 outward; at 0.85 it gives
    // 0.72 + 0.575 = 1.295.
    const auto hill = [](float r) { return top + 1.15f * std::max(0.f, 1 - r / 1.7f); };
    for (int i = 0; i < 70; ++i) {  // stones, and what rusts between them
        // The root spreads the stones evenly over the disc; without it they would crowd in the
        // middle.
        const float a = dice(0, 2 * pi), r = 1.6f * std::sqrt(dice()), size = dice(0.16f, 0.34f);
        mesh.ball({r * std::cos(a), hill(r) - 0.15f, 0.85f * r * std::sin(a)}, {size, 0.75f * size, size},
                  rock(Rgb(0x6d6459) * dice(0.75f, 1.1f), Rgb(0x6b6a55)), 9);
    }
    // Works on a scaled copy, so the pattern stays upright for the next one, and tilts it about
    // its foot before moving it into place.
    const auto planted = [&](const Mesh& one, Vec at, float lean, float scale) {
        Mesh tilted;
        tilted.add(one, {}, 0, scale);
        for (auto& triangle : tilted.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(c.at, {0, 0, 1}, lean), c.normal = turned(c.normal, {0, 0, 1}, lean);
        mesh.add(tilted, at);
    };
    // swords, their hilts up
    Mesh sword;
    const Skin steel = plain(Rgb(0xd4dce2)), ridge = plain(Rgb(0x93a0ac));
    for (const float s : {-1.f, 1.f})
        sword.quad({s * 0.13f, 2.1f, 0}, {0, 2.1f, 0.05f}, {0, -0.3f, 0.05f}, {s * 0.1f, -0.3f, 0},
                   s < 0 ? steel : ridge);
    sword.ball({0, 2.14f, 0}, {0.34f, 0.07f, 0.1f}, gold, 10);
    sword.tube({{0, 2.2f, 0}, {0, 2.72f, 0}}, {0.06f}, timber(Rgb(0x5a2a20)), 8);
    sword.ball({0, 2.8f, 0}, {0.1f, 0.1f, 0.1f}, gold, 9);
    Mesh spear;
    spear.tube({{0, -0.3f, 0}, {0, 2.9f, 0}}, {0.05f}, timber(Rgb(0x7d2a1c)), 7);
    spear.lathe({0, 2.85f, 0}, {{0.04f, 0}, {0.13f, 0.16f}, {0, 0.7f}}, steel, 6);
    spear.ball({0, 2.8f, 0}, {0.13f, 0.18f, 0.13f}, plain(Rgb(0xb5281c)), 8);
    for (int i = 0; i < 20; ++i) {
        // The width of 3.2 is split into 20 slots of 0.16 with one weapon somewhere inside each,
        // so none share a slot.
        const float x = -1.6f + 3.2f * (float(i) + dice(0.2f, 0.8f)) / 20, z = dice(-0.7f, 0.7f);
        // Sunk by 0.3 to hide the foot. The lean grows with x and points outward, so the weapons
        // spread like a fan; every third is a spear, from the first on.
        planted(i % 3 ? sword : spear, {x, hill(std::hypot(x, z)) - 0.3f, z}, -0.3f * x + dice(-0.16f, 0.16f),
                dice(0.68f, 0.95f));
    }
    // Only the mesh is taken, not the sword's blocked ground or flames. It brings its broken slabs
    // along, and 0.72 * 0.78 makes it about 0.56 of full size.
    mesh.add(plantedSword(2).mesh, {0, 0.9f, 0.15f}, 0, 0.78f);  // the first of them all
    for (int i = 0; i < 7; ++i) {                                // shields lean below
        // From 0.1 to 0.9 of pi the sine is positive, so all seven shields stand on the side
        // toward +z.
        const float a = pi * (0.1f + 0.8f * float(i) / 6), r = 1.75f;
        Mesh shield = towerShield(i % 2 ? Rgb(0x8c2a1e) : Rgb(0x2c4c74));
        for (auto& triangle : shield.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(c.at, {1, 0, 0}, -0.4f), c.normal = turned(c.normal, {1, 0, 0}, -0.4f);
        mesh.add(shield, {r * std::cos(a), top, 0.8f * r * std::sin(a)}, 0.5f * pi - a);
    }
    model.blocked = {circle(0, 0, 2.4f)};
    model.flames = {unseen({0, 1.6f, 2}, 5, {0.75f, 0.68f, 0.6f})};
    return sized(model, 0.94f);
}

// Built with its mouth at y 0 and moved and scaled as a whole, so `foot` is the middle of the
// mouth, not the point it hangs from.
static void addBell(Mesh& mesh, Vec foot, float size) {
    Mesh bell;
    bell.lathe({},
               {{0.98f, 0},
                {1.05f, 0.06f},
                {0.98f, 0.2f},
                {0.9f, 0.24f},
                {0.86f, 1.2f},
                {0.9f, 1.24f},
                {0.86f, 1.32f},
                {0.78f, 1.9f},
                {0.5f, 2.25f},
                {0.2f, 2.35f},
                {0, 2.36f}},
               bronze, 30);
    for (const float s : {-1.f, 1.f}) {  // two beasts arch their backs: it hangs from them
        bell.tube({{s * 0.5f, 2.2f, 0}, {s * 0.52f, 2.55f, 0}, {s * 0.3f, 2.84f, 0}, {0, 2.93f, 0}},
                  {0.1f, 0.12f, 0.1f, 0.08f}, bronze, 10);
        bell.tube({{s * 0.52f, 2.5f, 0}, {s * 0.74f, 2.62f, 0}, {s * 0.7f, 2.8f, 0}}, {0.07f, 0.05f, 0.01f}, bronze, 8);
    }
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 16; ++i) {
            // Rows at 1.45, 1.64 and 1.83; the radius shrinks by 0.03 a row because the wall leans
            // inward there, and the knobs would otherwise float off it.
            const float a = 2 * pi * float(i) / 16, r = 0.86f - 0.03f * float(row);
            bell.ball({r * std::cos(a), 1.45f + 0.19f * float(row), r * std::sin(a)}, {0.06f, 0.06f, 0.06f}, gold, 6);
        }
    mesh.add(bell, foot, 0, size);
}

// Two posts carry a beam under a small roof, and the bell hangs free between them.
Thing bronzeBell() {
    Thing model;
    Mesh& mesh = model.mesh;
    for (const float x : {-1.55f, 1.55f}) {
        mesh.box({x - 0.35f, 0, -0.6f}, {x + 0.35f, 0.3f, 0.6f}, stone);
        mesh.pillar({x, 0.3f, 0}, 3.9f, 0.17f, timber(lacquer), 12);
        mesh.tube({{x, 0.4f, 0.5f}, {x, 1.9f, 0.1f}}, {0.08f}, timber(lacquer), 7);
    }
    mesh.box({-2.1f, 3.7f, -0.16f}, {2.1f, 4, 0.16f}, plain(beam));
    mesh.box({-2.15f, 3.78f, -0.18f}, {-1.95f, 3.95f, 0.18f}, gold);
    mesh.box({1.95f, 3.78f, -0.18f}, {2.15f, 3.95f, 0.18f}, gold);
    for (const float s : {1.f, -1.f})  // a small roof
        mesh.sheet(
            14, 4,
            [s](float u, float t) {
                const float end = std::abs(u - 0.5f) * 2;
                // From the ridge at 4.75 the slope falls to 4.13 in the middle, but to 4.43 at the
                // ends, which turn up. Multiplying x by s mirrors the far slope's width too, so
                // both are turned outward alike.
                return Vec{(u - 0.5f) * 5 * s, 4.75f - 0.62f * t + 0.3f * end * end * t, s * 0.95f * t};
            },
            roofTiles(slate));
    mesh.tube({{-2.4f, 4.8f, 0}, {0, 4.72f, 0}, {2.4f, 4.8f, 0}}, {0.1f}, smoothStone, 7);
    // The loop's top is 2.93 above the mouth, so a foot at 0.75 brings it to 3.68, right under the
    // beam at 3.7.
    addBell(mesh, {0, 0.75f, 0}, 1);
    model.blocked = {rectangle(-1.9f, -0.75f, 1.9f, 0.8f)};
    return model;
}

// A band around an axis along z, from radius r0 at z0 to r1 at z1. Equal radii give a tube, equal
// z a flat ring; drum uses it for both its barrel and its face.
void hoop(Mesh& mesh, Vec middle, float r0, float z0, float r1, float z1, const Skin& skin) {
    mesh.sheet(
        32, 2,
        [=](float u, float t) {
            const float a = 2 * pi * u, r = std::lerp(r0, r1, t);
            return middle + Vec{r * std::cos(a), r * std::sin(a), std::lerp(z0, z1, t)};
        },
        skin);
}

// `wide` is its radius and `half` half its depth. The painted skin is made for the +z end alone,
// so that end has to be turned to the viewer.
void drum(Mesh& mesh, Vec middle, float wide, float half) {
    for (int i = 0; i < 6; ++i) {  // a barrel that lies
        // 0.9 of the radius at both ends and 1.06 in the middle. Neighbouring hoops take the same
        // k at their common edge, so the barrel is closed.
        const auto bulge = [&](int k) { return wide * (0.9f + 0.16f * std::sin(pi * float(k) / 6)); };
        const auto z = [&](int k) { return half - 2 * half * float(k) / 6; };
        hoop(mesh, middle, bulge(i), z(i), bulge(i + 1), z(i + 1), plain(Rgb(0x9c2b1e)));
    }
    // yin and yang turn on its skin
    const float sign = 0.56f * wide, face = half + 0.01f;
    const Skin hide = plain(Rgb(0xd6c49c)), dark = plain(Rgb(0x2a1d18)), light = plain(Rgb(0xf0e4c4));
    hoop(mesh, middle, sign, face, sign + 0.06f, face, gold);
    hoop(mesh, middle, sign + 0.06f, face, wide * 0.9f, face, hide);
    for (const float s : {-1.f, 1.f}) {
        mesh.sheet(
            10, 40,
            [&](float u, float t) {
                // t runs from the top of the disc to its bottom, `rim` is half the disc's width at
                // that height, and `wave` is the half circle of radius sign / 2 that divides the
                // colours.
                const float y = sign * std::cos(pi * t), r = sign / 2, near = std::abs(y) - r,
                            rim = sign * std::sin(pi * t), wave = std::sqrt(std::max(0.f, r * r - near * near));
                // The dividing line swings to +x above the middle and to -x below it. With sign =
                // 0.672 it stands at 0.336 where y is 0.336.
                const float bend = y > 0 ? wave : -wave;
                return middle + Vec{s < 0 ? std::lerp(-rim, bend, u) : std::lerp(bend, rim, u), y, face};
            },
            s < 0 ? light : dark);
        // The light dot lands in the lower half, where the middle belongs to the dark side, and
        // the dark dot above in the light.
        mesh.ball(middle + Vec{0, s * sign / 2, face}, {0.15f * sign, 0.15f * sign, 0.02f}, s < 0 ? light : dark, 14);
    }
    for (int i = 0; i < 24; ++i) {
        const float a = 2 * pi * float(i) / 24, r = wide * 0.94f;
        for (const float z : {half - 0.06f, -half + 0.06f})
            mesh.ball(middle + Vec{r * std::cos(a), r * std::sin(a), z}, {0.06f, 0.06f, 0.05f}, gold, 6);
    }
}

Thing warDrum() {
    Thing model;
    Mesh& mesh = model.mesh;
    // The belly has a radius of 1.06 * 1.2 = 1.27, so it ends at about 0.48, above the long bars
    // at 0.3.
    drum(mesh, {0, 1.75f, 0}, 1.2f, 0.7f);
    for (const float x : {-1.f, 1.f}) {  // it lies on a trestle whose ends curl like clouds
        for (const float z : {-0.6f, 0.6f})
            mesh.tube(
                {{x * 1.35f, 0.02f, z}, {x * 1.12f, 0.5f, z}, {x * 1.2f, 1.1f, 0.7f * z}, {x * 1.42f, 1.5f, 0.7f * z}},
                {0.12f, 0.1f, 0.12f, 0.09f}, timber(lacquer), 9);
        mesh.tube({{x * 1.2f, 1.05f, -0.5f}, {x * 1.2f, 1.05f, 0.5f}}, {0.09f}, timber(lacquer), 8);
        for (const float z : {-0.42f, 0.42f}) mesh.ball({x * 1.44f, 1.56f, z}, {0.13f, 0.13f, 0.13f}, gold, 9);
    }
    for (const float z : {-0.6f, 0.6f}) mesh.tube({{-1.2f, 0.3f, z}, {1.2f, 0.3f, z}}, {0.08f}, darkWood, 7);
    model.blocked = {rectangle(-1.6f, -0.8f, 1.6f, 0.9f)};
    return model;
}

/// Forged flat: it swells to a ridge, and what is ground along its edge shines. `rim(u, t)` runs down it, then across.
static void blade(Mesh& mesh, const std::function<Vec(float, float)>& rim) {
    // `ground` is where the ridge lies between back and edge. Both sheets give the same points
    // there, at full thickness, so they join without a gap; the first rises to it and the second
    // falls to nothing.
    constexpr float ground = 0.68f, thick = 0.07f;
    mesh.sheet(
        10, 3,
        [&](float u, float t) {
            return rim(u, ground * t) + Vec{0, 0, thick * t};
        },
        plain(Rgb(0x87939f)));
    mesh.sheet(
        10, 2,
        [&](float u, float t) {
            return rim(u, ground + (1 - ground) * t) + Vec{0, 0, thick * (1 - t)};
        },
        plain(Rgb(0xe6eef2)));
}

// Six weapons lean on two bars, in three kinds that repeat.
Thing weaponRack() {
    Thing model;
    Mesh& mesh = model.mesh;
    for (const float x : {-1.4f, 1.4f}) {
        mesh.box({x - 0.1f, 0, -0.5f}, {x + 0.1f, 0.14f, 0.5f}, darkWood);
        mesh.pillar({x, 0.1f, 0}, 1.65f, 0.08f, timber(lacquer), 8);
    }
    for (const float y : {0.55f, 1.6f}) mesh.box({-1.5f, y, -0.08f}, {1.5f, y + 0.12f, 0.08f}, timber(lacquer));
    const Skin steel = metal(Rgb(0xb9c4cc));
    for (int i = 0; i < 6; ++i) {
        // `i * 5 % 3` runs 0, 2, 1 and again, so spears end at 2.5, broad blades at 3.0 and axes
        // at 2.75.
        const float x = -1.15f + 0.46f * float(i), top = 2.5f + 0.25f * float(i * 5 % 3);
        mesh.tube({{x, 0.05f, 0.22f}, {x, top, -0.05f}}, {0.04f}, i % 2 ? darkWood : timber(Rgb(0x7d2a1c)), 6);
        // The branches have no braces: the commas tie the two calls into one statement, and a
        // semicolon in their place would cut off the `else`.
        if (i % 3 == 0)  // a spear and its tassel
            mesh.lathe({x, top, -0.05f}, {{0.03f, 0}, {0.1f, 0.12f}, {0, 0.55f}}, steel, 6),
                mesh.ball({x, top - 0.06f, -0.04f}, {0.1f, 0.14f, 0.1f}, plain(Rgb(0xb5281c)), 7);
        else if (i % 3 == 1)  // a broad blade, its tip bent back
            blade(mesh, [&](float u, float t) {
                // u runs downward, so `up` is 1 at the tip, where the shift of -0.16 is greatest
                // and bends it back.
                const float up = 1 - u, back = 0.02f - 0.16f * up * up;
                // The angle stays between 0.04 and 0.94 of pi, where the sine is positive, as
                // `pow` with a broken exponent needs.
                return Vec{x + back + t * 0.36f * std::pow(std::sin(pi * (0.04f + 0.9f * u)), 0.7f),
                           top - 0.45f + 0.95f * up, -0.02f};
            });
        else  // an axe below a spike
            blade(mesh,
                  [&](float u, float t) {
                      // The head flares like a fan: at the shaft a spans 0.385 to both sides and
                      // the steel is about 0.09 high, at the edge it spans 1.1 and is about 0.71
                      // high.
                      const float a = 1.1f * (1 - 2 * u) * (0.35f + 0.65f * t);
                      return Vec{x + 0.42f * t * std::cos(0.7f * a), top - 0.05f + (0.12f + 0.28f * t) * std::sin(a),
                                 -0.02f};
                  }),
                mesh.lathe({x, top, -0.05f}, {{0.04f, 0}, {0.07f, 0.15f}, {0, 0.5f}}, steel, 6);
    }
    model.blocked = {rectangle(-1.55f, -0.4f, 1.55f, 0.5f)};
    return model;
}

Thing wardPost(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant + 21);
    mesh.box({-0.62f, 0, -0.62f}, {0.62f, 0.3f, 0.62f}, stone);
    mesh.lathe({0, 0.3f, 0}, {{0.5f, 0}, {0.44f, 0.2f}, {0.38f, 2.9f}, {0.5f, 3.05f}, {0.5f, 3.25f}, {0.2f, 3.4f}},
               ashlar(Rgb(0x6f6a66)), 8);
    mesh.lathe({0, 3.55f, 0},
               {{0.66f, -0.06f}, {0.7f, 0}, {0.48f, 0.14f}, {0.24f, 0.36f}, {0.1f, 0.5f}, {0.15f, 0.62f}, {0, 0.78f}},
               bronze, 12);
    for (int i = 0; i < 40; ++i) {  // a chain climbs around it
        // Forty links at 0.42 each go about 2.6 times around and climb from 0.7 to 2.65.
        const float a = 0.42f * float(i), y = 0.7f + 0.05f * float(i);
        // `out` points away from the post and `along` is the direction around it with a slight
        // rise.
        const Vec out{std::cos(a), 0, std::sin(a)}, along = Vec{-out.z, 0.13f, out.x}.unit();
        link(mesh, out * 0.5f + Vec{0, y, 0}, along, i % 2 ? out : Vec{0, 1, 0}, 0.14f, 0.085f);
    }
    for (int i = 0; i < 6; ++i) {  // papers with red signs
        // Even with the dice the angle stays between 0.25 and 2.95, less than pi, so the papers
        // hang on the side toward +z.
        const float a = 0.35f + 0.5f * float(i) + dice(-0.1f, 0.1f), y = dice(1.5f, 2.5f), r = 0.56f;
        const Vec at{r * std::cos(a), y, r * std::sin(a)}, side{-0.14f * std::sin(a), 0, 0.14f * std::cos(a)};
        const Vec out{0.02f * std::cos(a), 0, 0.02f * std::sin(a)},
            down{0.05f * std::cos(a), -0.75f, 0.05f * std::sin(a)};
        sealPaper(mesh, at, side, out, down);
    }
    model.blocked = {circle(0, 0, 0.75f)};
    model.flames = {unseen({0, 3.8f, 0.4f}, 3, {0.7f, 0.34f, 0.26f})};
    return model;
}

// Layers from the inside out: the glow on the floor, the bell, chains around it, papers over the
// chains, and four chains down to the floor.
Thing sealedBell() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float size = 1.42f, wide = size * 0.9f;
    for (int i = 0; i < 12; ++i) {  // what it holds down burns below its rim
        // Each disc is smaller, brighter and 0.003 higher than the last; without that step they
        // would lie in one plane and flicker into each other.
        const float t = float(i) / 11, r = std::lerp(2.5f, 1.4f, t);
        mesh.lathe({0, 0.01f + 0.003f * float(i), 0}, {{r, -0.001f}, {r, 0}, {0, 0}},
                   plain(mix(Rgb(0x2c1410), mix(Rgb(0xe0400c), Rgb(0xffc860), t), t), 1.1f * t), 40);
    }
    burst(mesh, {}, 1.9f, 0.85f, 0.44f, 26, Rgb(0x7d766c));
    addBell(mesh, {0, 0.14f, 0}, size);
    for (const float y : {0.62f, 0.78f, 1.3f})  // chained
        for (int i = 0; i < 26; ++i) {
            // 26 is even, so the last link crosses the first as well; `sin(2 * a)` comes back to
            // its start after a full turn, so the chain closes.
            const float a = 2 * pi * float(i) / 26;
            const Vec out{std::cos(a), 0, std::sin(a)}, along{-out.z, 0.06f, out.x};
            link(mesh, out * (wide + 0.1f) + Vec{0, y + 0.08f * std::sin(2 * a), 0}, along, i % 2 ? out : Vec{0, 1, 0},
                 0.2f, 0.11f);
        }
    for (int i = 0; i < 9; ++i) {  // and sealed
        // Angles from 0.06 to 0.94 of pi face +z. The radius is 0.06 more than that of the chains,
        // so the papers lie over them, at two heights in turn.
        const float a = pi * (0.06f + 0.11f * float(i)), r = wide + 0.16f, y = i % 2 ? 1.75f : 1.2f;
        const Vec out{std::cos(a), 0, std::sin(a)};
        sealPaper(mesh, out * r + Vec{0, y, 0}, Vec{-out.z, 0, out.x} * 0.17f, out * 0.02f,
                  out * 0.05f - Vec{0, 0.85f, 0});
    }
    for (const float s : {-1.f, 1.f})  // four chains hold it to the floor
        for (const float z : {-1.f, 1.f})
            for (int i = 0; i < 15; ++i) {
                const auto at = [&](float k) {
                    // Starts at the bell at 1.98 high and sinks along a parabola to 0.08, while x
                    // goes out from 1.3 to 4.3 and z from 0.5 to 2.3; at k = 15 it lies flat.
                    return Vec{s * (1.3f + 0.2f * k), 0.08f + 1.9f * std::pow(1 - k / 15, 2.f), z * (0.5f + 0.12f * k)};
                };
                const Vec along = (at(float(i) + 1) - at(float(i))).unit();
                // The direction comes from the next point on the curve, so the links follow the
                // sag.
                link(mesh, at(float(i)), along, i % 2 ? Vec{0, 0, 1} : Vec{0, 1, 0.2f}.unit(), 0.21f, 0.12f);
            }
    model.blocked = {circle(0, 0, 2)};
    model.flames = {unseen({-1.2f, 0.3f, 2}, 4.5f, {1.5f, 0.55f, 0.2f}),
                    unseen({1.2f, 0.3f, 2}, 4.5f, {1.5f, 0.55f, 0.2f})};
    return model;
}

// The figure comes whole from `beast`; here it only gets the ground that it blocks.
Thing sparringPost() {
    Thing model;
    model.mesh = beast("mimic strawman hide:a4844c edge:2c4258", "idle", 0, 1.35f);
    model.blocked = {circle(0, 0, 0.575f)};
    return model;
}

// A chain lying loose. It blocks nothing, so people walk over it.
Thing chain(int variant) {
    Thing model;
    constexpr int links = 20;
    const auto at = [&](float i) {
        // The second sine is 0 at both ends, which fixes them at z 0 and x -3 and 3; the variant
        // only moves the waves between.
        return Vec{0.3f * i - 3, 0.09f, 0.16f * std::sin(0.6f * i + float(variant) * 2) * std::sin(pi * i / links)};
    };
    for (int i = 0; i < links; ++i) {
        const Vec along = (at(float(i) + 1) - at(float(i))).unit();
        // Links 0.46 long stand 0.3 apart and so overlap; the even ones are tipped to lie half
        // across the odd.
        link(model.mesh, at(float(i)), along, i % 2 ? Vec{0, 1, 0} : Vec{along.z, 0.5f, -along.x}.unit(), 0.23f, 0.13f);
    }
    return model;
}

Thing boundSword() {
    // Variant 0 leans by 0.16 at full size, and the chains below are placed for just that lean.
    // Its blocked ground and flames stay, and the posts add theirs.
    Thing model = sized(plantedSword(0), 0.84f);
    Mesh& mesh = model.mesh;
    for (const auto& [x, z] : {std::pair{-3.5f, -0.9f}, {3.5f, -0.9f}, {-3.1f, 1.7f}, {3.1f, 1.7f}}) {
        const float side = x < 0 ? -1.f : 1.f;
        mesh.lathe(
            {x, 0, z},
            {{0.52f, 0}, {0.52f, 0.24f}, {0.36f, 0.3f}, {0.32f, 1.25f}, {0.44f, 1.36f}, {0.4f, 1.56f}, {0, 1.7f}},
            ashlar(Rgb(0x7f7a72)), 8);
        mesh.ball({x, 1.84f, z}, {0.19f, 0.2f, 0.19f}, bronze, 14);
        for (const float a : {0.6f, 1.5f, 2.4f}) {
            const Vec at{x + 0.38f * std::cos(a), 1.2f, z + 0.38f * std::sin(a)};
            sealPaper(mesh, at, {-0.12f * std::sin(a), 0, 0.12f * std::cos(a)},
                      {0.02f * std::cos(a), 0, 0.02f * std::sin(a)},
                      {0.04f * std::cos(a), -0.62f, 0.04f * std::sin(a)});
        }
        // from its post to below the guard, and once around the blade
        const Vec from{x - 0.36f * side, 1.42f, z}, to{0.2f * side - 0.42f, z < 0 ? 3.5f : 2.7f, 0.18f};
        // A straight line from post to blade, lowered by up to 0.62 in its middle and by nothing
        // at its ends.
        const auto at = [&](float t) { return mix(from, to, t) - Vec{0, 0.62f * std::sin(pi * t), 0}; };
        // The number of links follows the length: from the post at -3.5 and -0.9 it is about 3.44
        // long, which gives 13 steps and so 14 links.
        const int links = int((to - from).length() / 0.26f);
        for (int i = 0; i <= links; ++i) {
            const float t = float(i) / float(links);
            const Vec along = (at(t + 0.02f) - at(t)).unit();
            link(mesh, at(t), along, i % 2 ? Vec{0, 0, 1} : Vec{0, 1, 0.3f}.unit(), 0.2f, 0.12f);
        }
        model.blocked.push_back(circle(x, z, 0.6f));
        model.flames.push_back(unseen({x, 1.6f, z + 0.6f}, 2.6f, {0.8f, 0.32f, 0.22f}));
    }
    // Two pairs of hoops, at about the heights where the chains from the front and the back posts
    // arrive.
    for (const float y : {2.62f, 2.78f, 3.42f, 3.56f})
        for (int i = 0; i < 12; ++i) {
            const float a = 2 * pi * float(i) / 12;
            const Vec along{-std::sin(a), 0.06f, 0.4f * std::cos(a)};
            // The blade leans toward -x by about 0.16 for each unit of height, so the hoops move
            // with y: at 3.42 the middle is at -0.53. The oval is flat in z like the blade.
            link(mesh, {0.56f * std::cos(a) - 0.16f * y + 0.02f, y, 0.24f * std::sin(a)}, along.unit(),
                 i % 2 ? Vec{0, 1, 0} : Vec{0, 0.3f, 1}.unit(), 0.17f, 0.1f);
        }
    // The last scaling comes after everything is in place, so the posts and chains shrink together
    // with the sword.
    return sized(model, 0.8f);
}

// Stacked from the ground up: a stone base, the tortoise, two legs, the body, then neck, head and
// beak, all in absolute places, so moving one part means moving those above it.
Thing bronzeCrane() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.lathe({}, {{0.7f, 0}, {0.72f, 0.12f}, {0.6f, 0.3f}, {0.5f, 0.36f}, {0, 0.4f}}, ashlar(Rgb(0xb9b1a0)), 12);
    mesh.ball({0, 0.55f, 0}, {0.45f, 0.24f, 0.36f}, bronze, 12);  // a tortoise bears it
    for (const float z : {-0.1f, 0.1f})
        mesh.tube({{0.02f, 0.7f, z}, {0.08f, 1.25f, z}, {0, 1.8f, z}}, {0.04f}, bronze, 6);
    mesh.ball({0, 2, 0}, {0.46f, 0.27f, 0.24f}, bronze, 14);
    // Seven tail feathers leave the body 0.05 apart and end 0.07 apart, which spreads them a
    // little.
    for (int i = 0; i < 7; ++i)
        mesh.tube({{-0.2f, 2.08f, 0.05f * float(i - 3)}, {-0.72f, 1.8f + 0.02f * float(i % 3), 0.07f * float(i - 3)}},
                  {0.06f, 0.02f}, bronze, 5);
    mesh.tube({{0.3f, 2.1f, 0}, {0.62f, 2.5f, 0}, {0.46f, 2.95f, 0}, {0.52f, 3.25f, 0}}, {0.13f, 0.08f, 0.06f, 0.07f},
              bronze, 9);
    mesh.ball({0.56f, 3.3f, 0}, {0.12f, 0.1f, 0.09f}, bronze, 9);
    mesh.tube({{0.62f, 3.3f, 0}, {0.98f, 3.24f, 0}}, {0.04f, 0.01f}, gold, 6);
    mesh.ball({0.55f, 3.4f, 0}, {0.07f, 0.04f, 0.06f}, plain(Rgb(0xc8302a)), 7);
    mesh.tube({{0.98f, 3.24f, 0}, {1, 2.95f, 0}}, {0.012f}, gold, 4);  // a lamp in its beak
    mesh.ball({1, 2.82f, 0}, {0.13f, 0.13f, 0.13f}, plain(Rgb(0xffd070), 0.9f), 10);
    model.blocked = {circle(0, 0, 0.65f)};
    // It sits 0.2 in front of the lamp, not inside its ball.
    model.flames = {{{1, 2.8f, 0.2f}, 4.5f, {1, 0.85f, 0.6f}}};
    return model;
}

/// In flight: its neck stretched out, its wings broad; `beat` raises them.
static void wildGoose(Mesh& mesh, Vec at, Vec way, float size, float beat) {
    // Its own axes: ahead, right across, and up. `way` should have length 1 and must not point
    // straight up or down, as `side` would then be nothing.
    const Vec side = way.cross({0, 1, 0}).unit(), up = side.cross(way);
    // From the goose's measures to the model's; all parts go through it, so one change of `way` or
    // `size` moves the whole bird.
    const auto place = [&](float along, float high, float across) {
        return at + (way * along + up * high + side * across) * size;
    };
    // `place` scales the points but not the thickness, so the radii are scaled here, on a copy.
    const auto tube = [&](const std::vector<Vec>& points, std::vector<float> radii, const Skin& skin) {
        for (float& r : radii) r *= size;
        mesh.tube(points, radii, skin, 10);
    };
    tube({place(-0.62f, 0.02f, 0), place(-0.40f, 0.01f, 0), place(0, -0.02f, 0), place(0.34f, 0.02f, 0),
          place(0.56f, 0.07f, 0)},
         {0.02f, 0.13f, 0.21f, 0.17f, 0.09f}, bronze);
    tube({place(0.52f, 0.07f, 0), place(0.85f, 0.15f, 0), place(1.12f, 0.20f, 0)}, {0.09f, 0.062f, 0.068f}, bronze);
    mesh.ball(place(1.18f, 0.21f, 0), Vec{0.095f, 0.085f, 0.085f} * size, bronze, 10);
    tube({place(1.23f, 0.20f, 0), place(1.42f, 0.16f, 0)}, {0.05f, 0.018f}, gold);
    for (const float s : {-1.f, 1.f}) {
        const auto edge = [&](float t) {  // its front edge, from the shoulder over the wrist to the tip
            // The wrist at t = 0.5 lies at 0.235 ahead, the shoulder at 0.2 and the tip at -0.22,
            // so the wing sweeps back; `beat` scales its height alone.
            return place(0.20f + 0.14f * std::sin(pi * t) - 0.42f * t * t, 0.08f + beat * std::sin(1.9f * t) * 0.62f,
                         s * (0.12f + 1.25f * t));
        };
        std::vector<Vec> arm;
        // Nine points, one for each of the nine radii below.
        for (int i = 0; i <= 8; ++i) arm.push_back(edge(float(i) / 8));
        tube(arm, {0.09f, 0.085f, 0.08f, 0.07f, 0.065f, 0.05f, 0.04f, 0.03f, 0.01f}, bronze);
        for (int i = 0; i < 13; ++i) {
            const float t = (float(i) + 0.5f) / 13, long_ = 0.52f - 0.16f * t + 0.10f * std::sin(3 * t);
            // Feathers start on the front edge and run backward; the farther out they are, the
            // more they spread to the side and the shorter they tend to be.
            const Vec root = edge(t);
            tube({root, root - way * (0.6f * long_ * size) + side * (s * 0.10f * t * size),
                  root - way * (long_ * size) + side * (s * 0.34f * t * size) - up * (0.04f * size)},
                 {0.05f, 0.062f, 0.016f}, i % 2 ? bronze : gold);
        }
    }
    for (int i = -1; i <= 1; ++i)
        tube({place(-0.5f, 0.02f, 0.04f * float(i)), place(-0.82f, 0.02f, 0.13f * float(i))}, {0.06f, 0.02f},
             i ? bronze : gold);
}

// Three geese fly the same way, each borne by a curved stem that begins in the clouds on the base.
Thing goosePillar() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin slab = ashlar(Rgb(0xb9b1a0));
    for (const auto& [half, low, high] : {std::tuple{0.72f, 0.f, 0.18f}, {0.56f, 0.18f, 0.62f}, {0.68f, 0.62f, 0.78f}})
        mesh.box({-half, low, -0.8f * half}, {half, high, 0.8f * half}, slab);
    // three of them, one behind the other; clouds bear them up
    int i = 0;
    for (const Vec at : {Vec{0.42f, 2.95f, 0.15f}, Vec{-0.12f, 2.2f, -0.2f}, Vec{0.2f, 1.55f, 0.4f}}) {
        // The stem ends exactly at `at`, the middle of the goose, so the two stay joined when a
        // place is changed.
        mesh.tube({{0.2f * at.x, 0.75f, 0.2f * at.z}, {1.3f * at.x - 0.2f, 0.5f * at.y + 0.3f, at.z}, at},
                  {0.10f, 0.055f, 0.035f}, bronze, 8);
        // Sizes fall from 0.74 to 0.64, and the middle one holds its wings low, which keeps the
        // three from looking like copies.
        wildGoose(mesh, at, Vec{0.86f, 0.26f, 0.42f}.unit(), 0.74f - 0.05f * float(i), i % 2 ? 0.35f : 0.9f);
        ++i;
    }
    for (int k = 0; k < 5; ++k)
        mesh.ball({0.24f * float(k - 2), 0.86f, 0.16f * float(k % 2)}, {0.22f, 0.14f, 0.2f}, bronze, 10);
    model.blocked = {circle(0, 0, 0.6f)};
    return model;
}

// Remains on the ground, built once around their own origins and then laid out with some chance in
// their angles. Nothing is blocked.
Thing brokenArms(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant + 11);
    const Skin steel = plain(Rgb(0xa8a48c)), ridge = plain(Rgb(0x6f7a62)), shaft = timber(Rgb(0x6a2a1c));
    // Copies the piece, tilts it about its own origin and leaves the turn around the upright axis
    // to `add`, so tilt comes before turn.
    const auto laid = [&](const Mesh& one, Vec at, Vec axis, float lean, float turn) {
        Mesh tilted = one;
        for (auto& triangle : tilted.triangles)
            for (auto& c : triangle.corners) c.at = turned(c.at, axis, lean), c.normal = turned(c.normal, axis, lean);
        mesh.add(tilted, at, turn);
    };
    Mesh sword;  // snapped off
    for (const float s : {-1.f, 1.f})
        sword.quad({s * 0.075f, 0.1f, 0}, {0, 0.1f, 0.03f}, {0, 0.72f, 0.03f}, {s * 0.06f, 0.66f + 0.1f * s, 0},
                   s < 0 ? steel : ridge);
    sword.ball({0, 0.08f, 0}, {0.13f, 0.04f, 0.05f}, gold, 9);
    sword.tube({{0, 0.06f, 0}, {0, -0.2f, 0}}, {0.035f}, shaft, 7);
    sword.ball({0, -0.22f, 0}, {0.055f, 0.03f, 0.055f}, gold, 8);
    Mesh halberd;  // an edge at a right angle to its shaft
    halberd.tube({{0, -0.1f, 0}, {0, 1.25f, 0}}, {0.032f}, shaft, 7);
    halberd.quad({-0.42f, 1.05f, 0.01f}, {0.16f, 1.1f, 0.01f}, {0.16f, 1.2f, 0.01f}, {-0.3f, 1.2f, 0.01f}, steel);
    halberd.tube({{0, 1.15f, 0}, {0, 1.45f, 0}}, {0.05f, 0.005f}, ridge, 6);
    Mesh shield;  // round, of bronze: a long one under a blade was taken for a coffin with a cross
    shield.lathe({}, {{0.42f, 0}, {0.45f, 0.03f}, {0.40f, 0.06f}, {0.22f, 0.10f}, {0.12f, 0.17f}, {0, 0.19f}}, gold,
                 24);
    laid(shield, {-0.55f, 0.06f, 0.05f}, {1, 0, 0}, 0.18f, dice(-0.4f, 0.4f));
    laid(halberd, {0.3f, 0, -0.15f}, {0, 0, 1}, dice(0.3f, 0.6f), dice(-0.4f, 0.4f));
    laid(sword, {0.12f, -0.25f, 0.3f}, {0, 0, 1}, pi + dice(-0.4f, 0.4f), dice(-0.5f, 0.5f));
    for (int i = 0; i < 3; ++i) {  // arrows
        // The shaft rises 0.5 from a foot on the floor and leans toward -z or stays upright in z;
        // the feathers sit at its upper end.
        const Vec foot{dice(-0.6f, 0.6f), 0, dice(0, 0.5f)},
            end = foot + Vec{dice(-0.25f, 0.25f), 0.5f, dice(-0.3f, 0)};
        mesh.tube({foot, end}, {0.014f}, shaft, 5);
        mesh.ball(end, {0.035f, 0.06f, 0.012f}, plain(Rgb(0xb8301c)), 6);
    }
    return model;
}

}  // namespace art
