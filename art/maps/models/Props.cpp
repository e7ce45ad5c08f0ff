/*
 * Builds props for a map out of simple shapes: lights, market goods, stone tablets, walls and
 * vehicles. Each function starts an empty Thing, adds shapes to its mesh around the origin with
 * the ground at y = 0, then sets the ground it blocks and, where it gives light, the flames. Where
 * a function takes a variant, its remainder picks colours, words or counts, and some also feed it
 * to the dice that scatter the parts. The functions do not call each other, so a change to a shape
 * stays within its function.
 */
#include "art/maps/models/Props.h"

#include "art/common/Numbers.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Palette.h"

namespace art {

using namespace palette;

namespace {

const Rgb clothes[] = {Rgb(0xb5352a), Rgb(0x2f6a8c), Rgb(0xc99a3a), Rgb(0x4c7f4a)};

}  // namespace

Thing lantern() {
    Thing model;
    Mesh& mesh = model.mesh;
    // Each pair in a lathe outline is a radius and a height above the given point; the closing
    // radius of 0 shuts the top.
    mesh.lathe({}, {{0.32f, 0}, {0.32f, 0.1f}, {0.25f, 0.14f}, {0.21f, 0.28f}, {0, 0.3f}}, smoothStone, 8);
    mesh.pillar({0, 0.28f, 0}, 2.5f, 0.08f, darkWood, 8);
    mesh.tube({{0, 2.6f, 0}, {0.3f, 2.74f, 0.1f}, {0.6f, 2.66f, 0.2f}}, {0.05f}, darkWood, 6);
    paperLamp(mesh, {0.56f, 2.64f, 0.19f}, 0.25f, paper(0));
    model.blocked = {circle(0, 0, 0.3f)};
    model.flames = {{{0.56f, 2.2f, 0.25f}, 4, {1, 0.72f, 0.55f}}};
    return model;
}

Thing stall(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    // The variant must not be negative: % keeps the sign, and the index would fall outside the
    // table. The 4 has to follow the table's length.
    const Rgb cover = clothes[variant % 4];
    Random dice(variant + 40);
    for (const float x : {-1.3f, 1.3f}) {
        mesh.pillar({x, 0, 0.7f}, 1.72f, 0.06f, wood, 6);
        mesh.pillar({x, 0, -0.7f}, 2.3f, 0.06f, wood, 6);
    }
    Skin awning = cloth(cover * 0.62f, mix(cover, Rgb(0x8c7450), 0.75f) * 0.8f);
    awning.leafy = 0.1f, awning.relief = 0.8f;
    const auto fold = [](float u, float t) {  // it sags between its poles, and in folds toward its edge
        // Squaring the sine makes the folds pull downward only, and 21.7 gives about seven across
        // the width, so 80 columns leave over ten for each. Their depth grows from 0.05 at the
        // back edge to 0.12 at the front.
        return -0.12f * std::sin(pi * u) * t - (0.05f + 0.07f * t) * std::pow(std::sin(21.7f * u + 0.6f * t), 2.f);
    };
    mesh.sheet(
        80, 10,
        [&](float u, float t) {
            return Vec{(u - 0.5f) * 3.1f, 2.55f - 0.75f * t - 0.1f * std::sin(t * pi) + fold(u, t), -0.9f + 2 * t};
        },
        awning);
    // The hanging border starts where the awning ends: at t = 1 that has a height of 2.55 - 0.75 =
    // 1.8 plus fold(u, 1), and z = 1.1. Changing one sheet alone would open a gap.
    mesh.sheet(
        80, 3,
        [&](float u, float t) {
            return Vec{(u - 0.5f) * 3.1f, 1.8f + fold(u, 1) - t * (0.2f + 0.08f * std::abs(std::sin(21.7f * u))),
                       1.1f + 0.05f * t * std::sin(43.4f * u)};
        },
        awning);
    for (const float x : {-1.55f, 1.55f})  // a bamboo pole holds each side
        mesh.tube({{x, 2.58f, -0.95f}, {x, 1.82f, 1.14f}}, {0.035f}, wood, 7);
    mesh.box({-1.25f, 0.1f, 0.1f}, {1.25f, 0.8f, 0.65f}, planks(Rgb(0x8a6140)));
    for (int i = 0; i < 22; ++i) {  // goods in heaps
        // Dealing 22 fruits over four heaps gives 6, 6, 5 and 5. The heap also picks the colour,
        // so each heap has one kind, and the variant shifts which.
        const int basket = i % 4;
        static const Rgb fruits[] = {Rgb(0xc8452c), Rgb(0xd9a13a), Rgb(0x7f9f3c), Rgb(0xd8c9a0)};
        mesh.ball(
            {-0.95f + float(basket) * 0.62f + dice(-0.18f, 0.18f), 0.87f + dice(0, 0.12f), 0.38f + dice(-0.16f, 0.16f)},
            {0.1f, 0.09f, 0.1f}, plain(fruits[(basket + variant) % 4]), 8);
    }
    model.blocked = {rectangle(-1.4f, -0.8f, 1.4f, 0.8f)};
    return model;
}

Thing jars(int variant) {
    Thing model;
    Random dice(variant + 7);
    for (int i = 0; i < 3 + variant % 3; ++i) {
        const float size = dice(0.7f, 1.1f);
        // Whole-number division makes the row: in a group of five, jar 4 is in column 1 and row 1,
        // at x = 0.05 and z = 0.5 before the dice move it.
        const Vec at{float(i % 3) * 0.55f - 0.5f + dice(-0.1f, 0.1f), 0, i / 3 * 0.5f + dice(-0.1f, 0.1f)};
        model.mesh.lathe(at,
                         {{0.16f * size, 0},
                          {0.27f * size, 0.22f * size},
                          {0.27f * size, 0.42f * size},
                          {0.15f * size, 0.62f * size},
                          {0.18f * size, 0.68f * size},
                          {0.13f * size, 0.7f * size},
                          {0, 0.64f * size}},
                         plain(i % 2 ? Rgb(0x7a4a2e) : Rgb(0x5d4636)), 14);
    }
    model.blocked = {rectangle(-0.7f, -0.35f, 0.8f, 0.6f)};
    return model;
}

Thing crates(int variant) {
    Thing model;
    Random dice(variant + 17);
    // The crate is built around its own middle in a separate mesh, so that the turn is about that
    // middle and not about the whole pile's.
    const auto crate = [&](Vec at, float size, float turn) {
        Mesh box;
        const float h = size / 2;
        box.box({-h, 0, -h}, {h, size, h}, planks(Rgb(0x9a7048)));
        // The corner posts stand 0.05 out from the planks and 0.02 above them, so that their faces
        // do not coincide and flicker.
        for (const float x : {-h, h})
            for (const float z : {-h, h})
                box.box({x - 0.05f, 0, z - 0.05f}, {x + 0.05f, size + 0.02f, z + 0.05f}, darkWood);
        model.mesh.add(box, at, turn);
    };
    crate({-0.35f, 0, 0}, 0.7f, dice(-0.2f, 0.2f));
    crate({0.42f, 0, 0.1f}, 0.6f, dice(-0.3f, 0.3f));
    // An odd variant adds a third crate, whose y of 0.7 is the height of the first one below it.
    if (variant % 2) crate({-0.2f, 0.7f, 0}, 0.5f, dice(-0.5f, 0.5f));
    model.blocked = {rectangle(-0.75f, -0.4f, 0.75f, 0.45f)};
    return model;
}

Thing banner(Rgb colour) {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.box({-0.25f, 0, -0.25f}, {0.25f, 0.3f, 0.25f}, smoothStone);
    mesh.pillar({0, 0.3f, 0}, 4.6f, 0.06f, darkWood, 8);
    mesh.ball({0, 4.95f, 0}, {0.11f, 0.14f, 0.11f}, plain(Rgb(0xd9a83e)), 8);
    mesh.tube({{-0.1f, 4.6f, 0}, {0.95f, 4.6f, 0}}, {0.035f}, darkWood, 6);
    const auto wave = [](float u, float t) { return 0.1f * std::sin(t * 5 + u * 2) * (0.3f + t); };
    mesh.sheet(
        8, 16,
        [&](float u, float t) {
            return Vec{0.1f + u * 0.8f, 4.58f - t * 2.5f, wave(u, t)};
        },
        plain(colour));
    const Skin gold = plain(Rgb(0xf0cc70));
    // This must repeat the sheet's formula, since trim and sign ride on the same wave; the extra
    // 0.03 in z keeps them in front of the cloth.
    const auto onCloth = [&](float u, float t) { return Vec{0.1f + u * 0.8f, 4.58f - t * 2.5f, wave(u, t) + 0.03f}; };
    for (const auto& [from, to] : {std::pair{0.04f, 0.08f}, {0.92f, 0.96f}})
        mesh.sheet(
            8, 1, [&](float u, float t) { return onCloth(u, std::lerp(from, to, t)); }, gold);
    signOnCloth(
        mesh, U'令', [&](float u, float t) { return onCloth(0.04f + 0.92f * u, 0.22f + 0.4f * t); }, gold);
    model.blocked = {circle(0, 0, 0.3f)};
    return model;
}

Thing tripod() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.lathe({}, {{2.1f, 0}, {2.1f, 0.28f}, {1.75f, 0.3f}, {1.75f, 0.6f}, {0, 0.6f}}, stone, 8);
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + 0.5f;
        mesh.tube({{0.75f * std::cos(a), 0.6f, 0.75f * std::sin(a)}, {0.68f * std::cos(a), 1.5f, 0.68f * std::sin(a)}},
                  {0.16f, 0.2f}, bronze, 8);
    }
    // From the rim the outline turns inward and down to 0.8, which gives the bowl a floor at 2.1.
    // The flat ball at 2.15 lies on it, and its radius of 0.8 fits inside the wall of 0.85.
    mesh.lathe({0, 1.3f, 0},
               {{0.5f, 0},
                {0.95f, 0.3f},
                {1.05f, 0.75f},
                {0.98f, 0.8f},
                {0.98f, 0.95f},
                {1.1f, 1.0f},
                {1.1f, 1.15f},
                {0.9f, 1.15f},
                {0.85f, 0.8f},
                {0, 0.8f}},
               bronze, 20);
    for (const float s : {1.f, -1.f})
        mesh.tube(
            {{s * 1.0f, 2.4f, -0.3f}, {s * 1.12f, 2.95f, -0.3f}, {s * 1.12f, 2.95f, 0.3f}, {s * 1.0f, 2.4f, 0.3f}},
            {0.1f}, bronze, 8);
    mesh.ball({0, 2.15f, 0}, {0.8f, 0.12f, 0.8f}, plain(Rgb(0x8a8478)), 12);
    model.blocked = {circle(0, 0, 2.1f)};
    return model;
}

Thing well(bool hasSouls) {
    Thing model;
    Mesh& mesh = model.mesh;
    // The outline goes up the outside, over the rim and down the shaft to a floor at 0.1, so one
    // shape gives both the outer and the inner wall.
    mesh.lathe({}, {{0.8f, 0}, {0.8f, 0.7f}, {0.86f, 0.72f}, {0.86f, 0.82f}, {0.6f, 0.82f}, {0.6f, 0.1f}, {0, 0.1f}},
               stone, 16);
    for (const float s : {1.f, -1.f}) mesh.pillar({s * 0.78f, 0, 0}, 2.1f, 0.08f, darkWood, 8);
    mesh.tube({{-0.9f, 1.7f, 0}, {0.9f, 1.7f, 0}}, {0.09f}, wood, 8);
    mesh.tube({{0.1f, 1.7f, 0}, {0.1f, 1.0f, 0}}, {0.025f}, wood, 5);
    Mesh roof;
    addRoof(roof, {.innerX = 1.25f, .outerX = 1.25f, .outerZ = 0.95f, .top = 2.75f, .drop = 0.65f, .lift = 0.1f});
    mesh.add(roof);
    model.blocked = {circle(0, 0, 0.95f)};
    if (hasSouls) {
        // This disc covers the shaft at 0.7; with a radius of 0.62 against the shaft's 0.6, its
        // edge is buried in the stone.
        mesh.lathe({}, {{0.62f, 0.7f}, {0, 0.7f}}, plain(Rgb(0x6cf4dc), 1.1f), 16);
        fire(mesh, {0, 0.72f, 0.2f}, 0.42f, 1.1f, Fuel::Soul);
        model.flames = {{{0, 1.2f, 0.5f}, 5, soulLight}};
    }
    return model;
}

Thing cart(bool isLaden) {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.box({-1.1f, 0.55f, -0.5f}, {0.9f, 0.65f, 0.5f}, planks(Rgb(0x8a6140)));
    for (const float z : {-0.5f, 0.5f}) {
        mesh.box({-1.1f, 0.65f, z - 0.04f}, {0.9f, 0.95f, z + 0.04f}, wood);
        mesh.tube({{0.8f, 0.6f, z}, {2.1f, 0.35f, z * 0.8f}}, {0.05f}, wood, 6);
        std::vector<Vec> wheel;
        // Seventeen points at steps of pi / 8: the last repeats the first and closes the rim.
        for (int i = 0; i <= 16; ++i)
            wheel.push_back(
                {-0.1f + 0.5f * std::cos(float(i) * pi / 8), 0.52f + 0.5f * std::sin(float(i) * pi / 8), z * 1.25f});
        mesh.tube(wheel, {0.06f}, darkWood, 6);
        // Points eight apart lie opposite each other, so four tubes through the hub make eight
        // spokes; the highest index is 14.
        for (int i = 0; i < 4; ++i) mesh.tube({wheel[i * 2], wheel[i * 2 + 8]}, {0.03f}, wood, 5);
    }
    for (int i = 0; isLaden && i < 5; ++i)
        mesh.ball({-0.8f + float(i) * 0.36f, 0.85f, i % 2 ? 0.2f : -0.2f}, {0.32f, 0.26f, 0.28f}, plain(Rgb(0xb39a68)),
                  10);
    model.blocked = {rectangle(-1.2f, -0.65f, 1.6f, 0.65f)};
    return model;
}

Thing gardenWall(float length) {
    Thing model;
    const float x = length / 2;
    model.mesh.box({-x, 0, -0.17f}, {x, 0.3f, 0.17f}, stone);
    model.mesh.box({-x, 0.3f, -0.13f}, {x, 1.35f, 0.13f}, plaster(Rgb(0xd8d2c2)));
    addRoof(model.mesh, {.innerX = x, .outerX = x, .outerZ = 0.4f, .top = 1.66f, .drop = 0.28f, .lift = 0});
    model.blocked = {rectangle(-x, -0.3f, x, 0.3f)};
    return model;
}

Thing railing(float length) {
    Thing model;
    const float x = length / 2;
    // This counts gaps, and the loop sets one post more. A length of 5 gives 4 gaps of 1.25 and 5
    // posts; max() keeps a short length from dividing by zero and leaves it a post at each end.
    const int posts = std::max(1, int(std::lround(length / 1.2f)));
    for (int i = 0; i <= posts; ++i) {
        const float at = -x + length * float(i) / float(posts);
        model.mesh.box({at - 0.1f, 0, -0.1f}, {at + 0.1f, 0.95f, 0.1f}, smoothStone);
        model.mesh.ball({at, 1.02f, 0}, {0.11f, 0.12f, 0.11f}, smoothStone, 8);
    }
    model.mesh.box({-x, 0.08f, -0.05f}, {x, 0.5f, 0.05f}, stone);
    model.mesh.box({-x, 0.66f, -0.07f}, {x, 0.78f, 0.07f}, smoothStone);
    model.blocked = {rectangle(-x, -0.25f, x, 0.25f)};
    return model;
}

Thing boat() {
    Thing model;
    Mesh& mesh = model.mesh;
    const auto hull = [](float u, float side, float t) {
        // u runs along the boat and t from the upper edge down. round is 0 amidships and 1 at both
        // ends, where the edge rises from 0.5 to 0.95 and the half width shrinks from 0.85 to
        // about 0.21.
        const float x = (u - 0.5f) * 6, round = std::pow(std::abs(u * 2 - 1), 3.f), wide = 0.85f * (1 - round * 0.75f);
        return Vec{x, 0.5f + 0.45f * round - (0.5f + 0.25f * round) * t, side * wide * (1 - 0.35f * t)};
    };
    const Skin boards = planks(Rgb(0x7d5636));
    mesh.sheet(
        18, 3, [&](float u, float t) { return hull(u, 1, t); }, boards);
    // Mirroring a sheet turns it inside out, so u runs backward here to keep its face outward.
    mesh.sheet(
        18, 3, [&](float u, float t) { return hull(1 - u, -1, t); }, boards);
    mesh.sheet(
        18, 3,
        [&](float u, float t) {
            // Both edges of the deck are taken from the hull itself at t = 0.35, so it meets the
            // sides however the hull is shaped.
            Vec a = hull(u, -1, 0.35f), b = hull(u, 1, 0.35f);
            return mix(a, b, t);
        },
        planks(Rgb(0x9a7048)));
    mesh.sheet(
        10, 12,
        [&](float u, float t) {
            const float a = pi * t;
            return Vec{-1.2f + 2.4f * u, 0.45f + 1.05f * std::sin(a), -0.82f * std::cos(a)};
        },
        thatch(Rgb(0xa58c56)));
    model.blocked = {rectangle(-2.8f, -0.8f, 2.8f, 0.8f)};
    return model;
}

/// A tall tablet with a round head between two dragons, on a stepped plinth; gilded signs are cut into it.
Thing stele(int variant) {
    static const std::u32string texts[] = {U"咸阳郊野", U"迷雾大泽", U"浩气长存", U"书山有路", U"学海无涯"};
    Thing model;
    const Skin slab = plain(Rgb(0x4c5250)), trim = plain(Rgb(0x6e726c)), gilt = plain(Rgb(0xd8a840));
    const Skin old = rock(Rgb(0x99927f), Rgb(0xa39e8a));
    model.mesh.box({-0.92f, 0, -0.68f}, {0.92f, 0.16f, 0.68f}, old);
    model.mesh.box({-0.68f, 0.16f, -0.42f}, {0.68f, 0.34f, 0.42f}, old);
    model.mesh.box({-0.74f, 0.34f, -0.48f}, {0.74f, 0.44f, 0.48f}, old);
    constexpr float w = 0.44f, thick = 0.13f, foot = 0.44f, shoulder = 2.62f;
    model.mesh.box({-w, foot, -thick}, {w, foot + 0.1f, thick}, slab);
    carvedSlab(model.mesh, {-w, foot + 0.1f, -thick}, {w, shoulder, thick}, texts[variant % 5], slab, gilt);
    for (int i = 0; i < 16; ++i) {  // the round head
        // Each slice takes its half width at its lower edge. The first is thus as wide as the
        // slab, and low stays under w, so the root is never of a negative number.
        const float low = w * float(i) / 16, high = w * float(i + 1) / 16, half = std::sqrt(w * w - low * low);
        model.mesh.box({-half, shoulder + low, -thick}, {half, shoulder + high, thick}, slab);
    }
    for (const float side : {-1.f, 1.f}) {  // dragons curl along its edge, toward a pearl
        std::vector<Vec> body;
        for (int i = 0; i <= 12; ++i) {
            // A quarter circle from the shoulder to the crown, where the cosine reaches 0 and both
            // bodies meet under the pearl. The wave makes about three bends on the way.
            const float a = pi * 0.5f * float(i) / 12, wave = 0.035f * std::sin(float(i) * 1.6f);
            body.push_back(
                {side * (w + 0.04f + wave) * std::cos(a), shoulder - 0.05f + (w + 0.06f + wave) * std::sin(a), 0.03f});
        }
        model.mesh.tube(body, {0.075f}, trim, 7);
        model.mesh.tube({{side * (w + 0.01f), foot, thick}, {side * (w + 0.01f), shoulder, thick}}, {0.03f}, trim, 6);
    }
    model.mesh.ball({0, shoulder + w + 0.16f, 0.04f}, {0.1f, 0.1f, 0.1f}, gilt, 10);
    model.blocked = {rectangle(-0.92f, -0.68f, 0.92f, 0.68f)};
    return model;
}

/// Pale, with red signs below a roof of its own: a dark slab with a round head is taken for a gravestone.
Thing lowStele(int variant) {
    static const std::u32string texts[] = {U"降妖 伏魔", U"天下 太平", U"山河 永固", U"正气 凛然",
                                           U"国泰 民安", U"邪不 胜正", U"镇守 一方", U"驱邪 避凶"};
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin pale = plain(Rgb(0xb4ad9a)), trim = plain(Rgb(0x8d877a)), red = plain(Rgb(0x9c2016));
    mesh.box({-0.88f, 0, -0.56f}, {0.88f, 0.12f, 0.56f}, stone);
    mesh.box({-0.68f, 0.12f, -0.36f}, {0.68f, 0.26f, 0.36f}, smoothStone);
    carvedSlab(mesh, {-0.46f, 0.26f, -0.1f}, {0.46f, 1.2f, 0.12f}, texts[variant % 8], pale, red);
    mesh.box({-0.46f, 1.2f, -0.1f}, {0.46f, 1.48f, 0.12f}, trim);
    for (const float s : {-1.f, 1.f}) mesh.pillar({0.52f * s, 0.26f, 0}, 1.22f, 0.08f, trim, 10);
    // top minus drop is 1.48, the height at which the trim ends, so a taller slab has to move the
    // roof too.
    addRoof(mesh, {.innerX = 0.46f,
                   .outerX = 0.62f,
                   .outerZ = 0.24f,
                   .top = 1.74f,
                   .drop = 0.26f,
                   .lift = 0.04f,
                   .sweep = 0.08f});
    model.blocked = {circle(0, -0.2f, 1)};
    return model;
}

Thing signboard() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin red = timber(Rgb(0x74281c)), gilt = plain(Rgb(0xffd470), 0.4f);
    for (const float s : {-1.f, 1.f}) {
        const float x = 0.72f * s;
        mesh.lathe({x, 0, 0}, {{0.24f, 0}, {0.24f, 0.12f}, {0.17f, 0.26f}, {0, 0.28f}}, smoothStone, 12);
        mesh.pillar({x, 0.2f, 0}, 3.15f, 0.09f, red, 12);
        for (const float z : {-0.5f, 0.5f}) mesh.tube({{x, 0.75f, 0}, {x, 0.06f, z}}, {0.05f}, red, 8);
    }
    for (const float y : {0.52f, 2.74f}) mesh.box({-0.88f, y, -0.07f}, {0.88f, y + 0.13f, 0.07f}, red);
    // The board fills the space between the two crossbars, from 0.65 to 2.74.
    mesh.box({-0.49f, 0.65f, -0.07f}, {0.49f, 2.74f, 0.06f}, darkWood);
    carvedSlab(mesh, {-0.41f, 0.72f, 0.02f}, {0.41f, 2.67f, 0.11f}, U"一路平安", planks(Rgb(0x8a5a34)), gilt);
    addRoof(mesh, {.innerX = 0.95f, .outerX = 1.12f, .outerZ = 0.42f, .top = 3.68f, .drop = 0.36f, .lift = 0.1f});
    model.blocked = {rectangle(-1, -0.5f, 1, 0.5f)};
    // The measures above, the blocked patch among them, are those before sized().
    return sized(model, 0.86f);
}

Thing brazier() {
    Thing model;
    Random dice(3);
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + 0.4f;
        model.mesh.tube(
            {{0.42f * std::cos(a), 0, 0.42f * std::sin(a)}, {0.18f * std::cos(a), 1.15f, 0.18f * std::sin(a)}}, {0.05f},
            plain(Rgb(0x38342f)), 6);
    }
    model.mesh.lathe({0, 1.05f, 0}, {{0.12f, 0}, {0.38f, 0.2f}, {0.44f, 0.38f}, {0.36f, 0.38f}, {0, 0.28f}},
                     plain(Rgb(0x4a443c)), 14);
    fire(model.mesh, {0, 1.42f, 0.1f}, 0.36f, 0.95f);
    model.blocked = {circle(0, 0, 0.45f)};
    model.flames = {{{0, 1.5f, 0.2f}, 6.5f}};
    return model;
}

Thing fence(float length) {
    Thing model;
    const float x = length / 2;
    // The 0.01 takes up rounding in the repeated sum, which could otherwise lose the last post. A
    // length of 3 gives posts at -1.5, -0.75, 0, 0.75 and 1.5. The sine varies their heights
    // between 0.88 and 1.12 by place, without dice.
    for (float at = -x; at <= x + 0.01f; at += 0.75f)
        model.mesh.pillar({at, 0, 0}, 1 + 0.12f * std::sin(at * 9), 0.06f, wood, 6);
    for (const float y : {0.4f, 0.8f})
        model.mesh.tube({{-x - 0.1f, y, 0.05f}, {x + 0.1f, y + 0.04f, 0.05f}}, {0.045f}, wood, 6);
    model.blocked = {rectangle(-x, -0.25f, x, 0.25f)};
    return model;
}

}  // namespace art
