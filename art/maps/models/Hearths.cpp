/*
 * Models five kinds of large fire. hearth takes the remainder of the variant by five to pick a
 * builder, which adds its vessel to an empty mesh, and then lays coals, flames, a blocked circle
 * and a light over it. Builder and hearth have to agree on one height: four vessels hold their
 * fire at 1.82, the low one at 1.15, so whoever moves a rim must move that number too.
 */
#include "art/maps/models/Hearths.h"

#include <tuple>

#include "art/common/Numbers.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Ruins.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd2a23c), 0.04f), iron = plain(Rgb(0x45464c)), white = plain(Rgb(0xc9c6bc));

// Angles start at x and turn toward z: a turn of 0 gives (radius, y, 0), a quarter turn (0, y,
// radius).
Vec around(float turn, float radius, float y) { return {radius * std::cos(turn), y, radius * std::sin(turn)}; }

void ring(Mesh& mesh, float radius, float y, float thick, const Skin& skin) {
    std::vector<Vec> points;
    // The last of the 31 points falls on the first again, which closes the hoop.
    for (int i = 0; i <= 30; ++i) points.push_back(around(2 * pi * float(i) / 30, radius, y));
    mesh.tube(points, {thick}, skin, 7);
}

void coals(Mesh& mesh, float radius, float y, Fuel fuel) {
    Random dice(15);
    for (int i = 0; i < 46; ++i) {
        // The root spreads the coals evenly over the disc, since area grows with the square of the
        // radius; without it they would crowd in the middle.
        const float a = dice(0, 2 * pi), r = radius * std::sqrt(dice()), size = dice(0.08f, 0.15f);
        mesh.ball(
            around(a, r, y), {size, size * 0.8f, size},
            dice() < 0.55f ? plain(fuel == Fuel::Soul ? Rgb(0x2f9c94) : Rgb(0xe8561a), 0.9f) : plain(Rgb(0x2b2422)), 6);
    }
}

void bronzeBowl(Mesh& mesh) {
    for (int i = 0; i < 3; ++i) {
        const float r = 1.35f - 0.3f * float(i);
        mesh.lathe({0, 0.2f * float(i), 0}, {{r, 0}, {r, 0.17f}, {r - 0.04f, 0.2f}, {0, 0.2f}}, ashlar(Rgb(0x9a9284)),
                   8);
    }
    // The three steps end at 0.6, where the bowl begins. Its floor lies at 1.75 and its rim at
    // 1.95, so coals at 1.82 cover the one and stay below the other.
    mesh.lathe({0, 0.6f, 0},
               {{0.34f, 0},
                {0.2f, 0.25f},
                {0.24f, 0.5f},
                {0.8f, 0.95f},
                {0.95f, 1.25f},
                {0.98f, 1.35f},
                {0.84f, 1.35f},
                {0.7f, 1.2f},
                {0, 1.15f}},
               bronze, 20);
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + 0.5f;
        mesh.tube({around(a, 0.95f, 1.75f), around(a, 1.2f, 2.1f), around(a, 1.02f, 2.3f)}, {0.07f}, bronze, 7);
    }
}

/// On a post that stones hold, logs in it.
void ironBasket(Mesh& mesh) {
    Random dice(8);
    for (int i = 0; i < 26; ++i) {
        const float a = dice(0, 2 * pi), r = 0.95f * std::sqrt(dice()), size = dice(0.18f, 0.32f);
        mesh.ball(around(a, r, 0.3f * (1 - r)), {size, size * 0.75f, size},
                  rock(Rgb(0x7d7466) * dice(0.8f, 1.15f), Rgb(0x6d7452)), 8);
    }
    mesh.pillar({}, 1.2f, 0.16f, timber(Rgb(0x5d4029)), 9);
    for (int i = 0; i < 4; ++i) {
        const float a = pi * (0.25f + 0.5f * float(i));
        mesh.tube({around(a, 0.7f, 0.05f), around(a, 0.12f, 1.05f)}, {0.07f}, timber(Rgb(0x6b4a30)), 7);
    }
    // The rings lie just inside the bends of the ribs below, 0.72 against 0.74 at y 1.45; move
    // both together. The first pair names the type for the bare braces after it.
    for (const auto& [radius, y] : {std::pair{0.42f, 1.15f}, {0.72f, 1.45f}, {0.94f, 1.92f}})
        ring(mesh, radius, y, 0.06f, iron);
    for (int i = 0; i < 14; ++i) {
        const float a = 2 * pi * float(i) / 14;
        mesh.tube({around(a, 0.2f, 1.12f), around(a, 0.45f, 1.16f), around(a, 0.74f, 1.45f), around(a, 0.96f, 1.94f),
                   around(a, 1.1f, 2.14f)},
                  {0.045f, 0.045f, 0.045f, 0.045f, 0.012f}, iron, 6);
    }
    for (int i = 0; i < 9; ++i) {
        // 2.8 is a little less than half a turn, so each log crosses near the middle while both
        // its ends stay at radius 0.72.
        const float a = 0.7f * float(i), y = 1.45f + 0.05f * float(i);
        mesh.tube({around(a, 0.72f, y), around(a + 2.8f, 0.72f, y + 0.12f)}, {0.1f}, timber(Rgb(0x3b2a20)), 7);
    }
}

void stoneLotus(Mesh& mesh) {
    for (int i = 0; i < 2; ++i) {
        const float r = 1.2f - 0.28f * float(i);
        mesh.lathe({0, 0.18f * float(i), 0}, {{r, 0}, {r + 0.03f, 0.09f}, {r, 0.18f}, {0, 0.18f}}, white, 28);
    }
    mesh.lathe({0, 0.36f, 0}, {{0.5f, 0}, {0.3f, 0.14f}, {0.2f, 0.4f}, {0.26f, 0.62f}, {0.42f, 0.74f}, {0, 0.78f}},
               white, 20);
    ring(mesh, 0.27f, 0.8f, 0.06f, plain(Rgb(0x4f9c84)));
    mesh.lathe({0, 1.1f, 0}, {{0.3f, 0}, {0.68f, 0.25f}, {0.84f, 0.62f}, {0.76f, 0.66f}, {0, 0.6f}}, white, 22);
    for (const auto& [count, out, high] : {std::tuple{9, 1.16f, 0.6f}, {9, 1.02f, 0.86f}})
        for (int i = 0; i < count; ++i) {
            // Nine petals stand 40 degrees apart; the taller row is turned by half of that, 20
            // degrees, and fills the gaps.
            const float a = 2 * pi * (float(i) + (high > 0.7f ? 0.5f : 0)) / float(count);
            const Vec way{std::cos(a), 0, std::sin(a)}, side{-way.z, 0, way.x};
            // Odd parts are the back; part / 2 is the quarter from root to tip. The petal is cut
            // in quarters because a sheet takes one skin: the share of green is 0, 0.075, 0.3 and
            // 0.675.
            for (int part = 0; part < 8; ++part) {  // both faces, green toward the tip
                const bool isBack = part % 2;
                const float from = 0.25f * float(part / 2);
                mesh.sheet(
                    6, 2,
                    [&](float u, float t) {
                        // Running across the other way turns the back's sheet around. The cap at
                        // 0.99 leaves the tip a sliver of width, about 0.011, instead of a point.
                        const float v = from + 0.25f * t, across = (2 * u - 1) * (isBack ? -1.f : 1.f),
                                    half = 0.36f * std::sin(pi * std::min(0.99f, 0.16f + 0.84f * v));
                        // The back lies 0.012 nearer the axis, so that the two faces don't share
                        // one plane.
                        return Vec{0, 1.12f + high * std::pow(v, 1.5f) + 0.2f * across * across * half, 0} +
                               way * (0.34f + (out - 0.34f) * std::sin(1.45f * v) - (isBack ? 0.012f : 0)) +
                               side * (half * across);
                    },
                    plain(mix(white.colour, Rgb(0x86c4ac), 1.2f * from * from), 0.3f));
            }
        }
}

void goldenCauldron(Mesh& mesh) {
    for (int i = 0; i < 2; ++i) {
        const float r = 1.15f - 0.2f * float(i), y = 0.2f * float(i);
        mesh.box({-r, y, -r}, {r, y + 0.2f, r}, ashlar(Rgb(0xa39a88)));
        mesh.box({-r - 0.01f, y + 0.14f, -r - 0.01f}, {r + 0.01f, y + 0.18f, r + 0.01f}, gold);
    }
    for (const float x : {-0.6f, 0.6f})
        for (const float z : {-0.6f, 0.6f})
            mesh.tube({{x * 1.15f, 0.4f, z * 1.15f}, {x * 0.95f, 0.7f, z * 0.95f}, {x, 1.12f, z}}, {0.15f, 0.1f, 0.15f},
                      gold, 9);
    mesh.box({-0.78f, 1.05f, -0.78f}, {0.78f, 1.7f, 0.78f}, metal(Rgb(0xa87c34)));
    for (const float y : {1.08f, 1.62f}) mesh.box({-0.84f, y, -0.84f}, {0.84f, y + 0.12f, 0.84f}, gold);
    for (const float x : {-0.4f, 0.f, 0.4f})
        mesh.ball({x, 1.4f, 0.79f}, {0.13f, 0.13f, 0.05f}, x == 0 ? plain(Rgb(0xb02a1e)) : gold, 10);
    for (const float s : {-1.f, 1.f})
        mesh.tube({{s * 0.8f, 1.7f, -0.3f}, {s * 1.02f, 2.1f, -0.3f}, {s * 1.02f, 2.1f, 0.3f}, {s * 0.8f, 1.7f, 0.3f}},
                  {0.08f}, gold, 8);
}

/// Low, on three stout legs among stones, the face of a beast on each of its sides.
void beastCauldron(Mesh& mesh) {
    Random dice(31);
    for (int i = 0; i < 30; ++i) {
        const float a = dice(0, 2 * pi), size = dice(0.16f, 0.3f);
        mesh.ball(around(a, dice(0.5f, 1.25f), 0.05f), {size, size * 0.75f, size},
                  rock(Rgb(0x6d6257) * dice(0.75f, 1.1f), Rgb(0x7a7060)), 8);
    }
    for (int i = 0; i < 3; ++i) {
        // Legs stand at 150, 270 and 30 degrees, so the front, at 90, stays free for a face.
        const float a = pi * (0.5f + 2 * (float(i) + 0.5f) / 3);
        mesh.tube({around(a, 1.08f, 0), around(a, 0.94f, 0.25f), around(a, 0.8f, 0.62f)}, {0.2f, 0.14f, 0.22f}, bronze,
                  10);
    }
    mesh.lathe({0, 0.3f, 0},
               {{0, 0},
                {0.7f, 0.08f},
                {0.96f, 0.32f},
                {1, 0.7f},
                {1.1f, 0.76f},
                {1.12f, 0.9f},
                {0.96f, 0.92f},
                {0.8f, 0.82f},
                {0, 0.8f}},
               bronze, 28);
    for (int i = 0; i < 4; ++i) {
        Mesh face;
        // Each face is hung on the front and then turned with its whole mesh, by 0, 90, 180 and
        // 270 degrees.
        hangTaotie(face, {0, 0.18f, 0.86f}, 0.25f);
        mesh.add(face, {}, 0.5f * pi * float(i));
    }
}

}  // namespace

// `variant` must not be negative, as its remainder is the index: 7 gives the lotus, 9 the low
// cauldron with the lower fire.
Thing hearth(Fuel fuel, int variant) {
    static void (*const kinds[])(Mesh&) = {bronzeBowl, ironBasket, stoneLotus, goldenCauldron, beastCauldron};
    const bool isSoul = fuel == Fuel::Soul, isLow = variant % 5 == 4;
    Thing model;
    kinds[variant % 5](model.mesh);
    const float high = isLow ? 1.15f : 1.82f;
    coals(model.mesh, isLow ? 0.6f : 0.74f, high, fuel);
    fire(model.mesh, {0, high + 0.02f, 0.22f}, 0.74f, 1.7f, fuel);
    model.blocked = {circle(0, 0, 1.35f)};
    model.flames = {{{0, high + 0.23f, 0.4f}, 5.5f, isSoul ? soulLight : Rgb{1, 1, 1}, true}};
    return model;
}

}  // namespace art
