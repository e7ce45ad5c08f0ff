#include "art/maps/models/Feasts.h"

#include <functional>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Towers.h"

namespace art {

using namespace palette;

static const Skin gold = metal(Rgb(0xd9a437), 0.06f), marble = ashlar(Rgb(0xb0a897));

Thing lanternArch() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float side = 3.9f, inner = 2.4f;
    for (const float x : {-side, -inner, inner, side}) {
        const float high = std::abs(x) < 3 ? 4.1f : 3;
        mesh.box({x - 0.3f, 0, -0.45f}, {x + 0.3f, 0.4f, 0.45f}, stone);
        mesh.pillar({x, 0.4f, 0}, high - 0.4f, 0.15f, timber(lacquer), 10);
        mesh.ball({x, high + 0.1f, 0}, {0.2f, 0.2f, 0.2f}, gold, 10);
        model.blocked.push_back(rectangle(x - 0.32f, -0.45f, x + 0.32f, 0.45f));
    }
    int count = 0;
    const auto span = [&](float left, float right, float y, int lamps, int rows) {
        mesh.box({left - 0.15f, y, -0.1f}, {right + 0.15f, y + 0.16f, 0.1f}, plain(Rgb(0x8c2b1e)));
        mesh.box({left - 0.15f, y + 0.16f, -0.13f}, {right + 0.15f, y + 0.22f, 0.13f}, gold);
        for (int row = 0; row < rows; ++row)
            for (int i = 0; i < lamps; ++i) {
                const float u = (float(i) + 0.5f) / float(lamps), swag = std::abs(u - 0.5f) * 2;
                const float drop = 0.5f * float(row) * (0.35f + 0.65f * swag * swag);
                const Vec at{std::lerp(left, right, u), y - drop, 0.16f};
                if (row) mesh.tube({{at.x, y, 0.16f}, at}, {0.015f}, darkWood, 4);
                paperLamp(mesh, at, 0.21f, paper(++count + row));
            }
    };
    span(-inner, inner, 3.85f, 9, 3), span(-side, -inner, 2.75f, 3, 2), span(inner, side, 2.75f, 3, 2);
    paperLamp(mesh, {0, 4.5f, 0.1f}, 0.32f, plain(Rgb(0xffc050), 1));
    mesh.tube({{0, 4.05f, 0}, {0, 4.6f, 0}}, {0.06f}, gold, 7);
    for (const float x : {-3.1f, -1.4f, 0.f, 1.4f, 3.1f})
        model.flames.push_back({{x, 3, 0.4f}, 4.2f, {1, 0.72f, 0.5f}});
    return model;
}

Thing lanternTower() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.lathe({}, {{2.7f, 0}, {2.7f, 0.22f}, {2.5f, 0.26f}, {2.5f, 0.5f}, {0, 0.5f}}, marble, 8);
    mesh.lathe({0, 0.5f, 0}, {{2, 0}, {1.6f, 1.2f}, {0.9f, 2.5f}, {0.2f, 3.3f}, {0, 3.4f}}, planks(Rgb(0x6a2a1c)), 12);
    int count = 0;
    for (int ring = 0; ring < 6; ++ring) {
        const float r = 2.2f - 0.36f * float(ring), y = 1.25f + 0.56f * float(ring);
        const int lamps = std::max(4, int(2 * pi * r / 0.62f));
        std::vector<Vec> hoop;
        for (int i = 0; i <= 24; ++i)
            hoop.push_back({r * std::cos(pi * float(i) / 12), y + 0.02f, r * std::sin(pi * float(i) / 12)});
        mesh.tube(hoop, {0.05f}, gold, 6);
        for (int i = 0; i < lamps; ++i) {
            const float a = 2 * pi * (float(i) + 0.5f * float(ring % 2)) / float(lamps);
            paperLamp(mesh, {r * std::cos(a), y, r * std::sin(a)}, 0.2f, paper(ring + (++count % 7 == 0)));
        }
    }
    paperLamp(mesh, {0, 4.75f, 0}, 0.36f, plain(Rgb(0xffc65c), 1));
    model.blocked = {circle(0, 0, 2.6f)};
    model.flames = {{{0, 1.2f, 2.2f}, 7, {1, 0.7f, 0.45f}}, {{0, 3, 1.2f}, 5, {1, 0.75f, 0.5f}}};
    return sized(model, 0.8f);
}

/// Flies along `way` and shows its breast to the viewer; its wings are spread, or swept forward (1) or back (-1), raised
/// toward him (1) or pressed down (-1); it leans to one side (-1 to 1), which hides part of that wing.
static void magpie(Mesh& mesh, Vec at, Vec way, float size, float sweep, float beat, float lean) {
    const Vec out = (viewer - way * viewer.dot(way)).unit(), side = out.cross(way) * size, ahead = way * size,
              near = out * size;
    const Skin black = plain(Rgb(0x1c2236)), white = plain(Rgb(0xfffaf0), 0.2f), blue = plain(Rgb(0x285592), 0.1f);
    mesh.tube({at - ahead * 0.4f, at - ahead * 0.12f, at + ahead * 0.2f, at + ahead * 0.42f},
              {0.05f * size, 0.17f * size, 0.18f * size, 0.1f * size}, black, 12);
    mesh.tube({at + near * 0.06f - ahead * 0.32f, at + near * 0.08f - ahead * 0.12f, at + near * 0.07f + ahead * 0.08f,
               at + near * 0.05f + ahead * 0.2f},
              {0.03f * size, 0.14f * size, 0.14f * size, 0.03f * size}, white, 10);
    mesh.ball(at + ahead * 0.5f, Vec{0.15f, 0.15f, 0.15f} * size, black, 12);
    const float beak = way.x < 0 ? 1.f : -1.f;  // it looks to the middle
    mesh.tube({at + ahead * 0.55f + side * (0.06f * beak), at + ahead * 0.66f + side * (0.3f * beak)},
              {0.07f * size, 0.006f}, plain(Rgb(0xe8a83c)), 7);
    mesh.ball(at + ahead * 0.54f + near * 0.13f + side * (0.04f * beak), Vec{0.03f, 0.03f, 0.03f} * size, white, 7);
    const auto sheet = [&](const std::function<Vec(float, float)>& place, float lift, const Skin& skin) {
        for (const bool isBelow : {false, true})
            mesh.sheet(12, 4, [&](float u, float t) { return place(isBelow ? 1 - u : u, t) + near * lift; }, skin);
    };
    for (int i = -1; i < 2; ++i)  // its long tail
        sheet(
            [&](float u, float t) {
                return at - ahead * (0.3f + (0.95f - 0.15f * float(i * i)) * u) +
                       side * (float(i) * 0.16f * u + (t - 0.5f) * 0.17f * (0.5f + std::sin(2.4f * u)));
            },
            -0.03f * float(i * i), i ? black : blue);
    for (const float s : {-1.f, 1.f}) {
        const auto wing = [&](float u, float t) {
            const float chord = 0.62f * (1 - std::pow(u, 2.4f)) + 0.07f * std::abs(std::sin(14 * u)) * t;
            const float span = (1.05f - 0.28f * std::abs(sweep)) * (1 - 0.3f * std::abs(beat)) * (1 - 0.45f * s * lean);
            return at + side * (s * (0.1f + span * u)) +
                   ahead *
                       (0.22f + 0.34f * std::sin(2.2f * u) + (0.55f * sweep - 0.3f + 0.5f * beat) * u * u - chord * t) +
                   near * ((0.7f * beat - 0.2f) * u * u);
        };
        sheet(wing, 0, blue);
        sheet([&](float u, float t) { return wing(0.5f + 0.5f * u, 0.45f + 0.55f * t); }, 0.02f, black);
        sheet([&](float u, float t) { return wing(0.05f + 0.5f * u, 0.12f + 0.3f * std::sin(pi * u) * t); }, 0.03f,
              white);
        for (int i = 0; i < 6; ++i) {  // between its feathers
            const float u = 0.2f + 0.12f * float(i);
            mesh.tube({wing(u, 0.5f) + near * 0.035f, wing(u + 0.03f, 0.97f) + near * 0.035f}, {0.012f * size}, black,
                      5);
        }
    }
}

Thing magpieBridge() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(77);
    constexpr float reach = 4.5f, low = 0.9f, high = 1.9f;  // from railing to railing
    const auto at = [](float u) { return Vec{reach * (2 * u - 1), low + high * std::sin(pi * u), 0}; };
    for (int row = 0; row < 3; ++row) {  // wing over wing: those behind are the way, those before it its rim
        const int count = 9 + row % 2;
        for (int i = 0; i < count; ++i) {
            const float u = (float(i) + 0.5f + dice(-0.18f, 0.18f)) / float(count), rise = std::cos(pi * u);
            const float side = u < 0.5f ? 1.f : -1.f, turn = dice(-0.35f, 0.35f);
            const Vec way =
                Vec{side * (0.95f - 0.45f * std::abs(rise)) + turn, 0.35f + 0.6f * std::abs(rise), -0.2f}.unit();
            magpie(mesh, at(u) + Vec{0, dice(-0.1f, 0.1f) - 0.12f * float(row), 0.8f * float(row) - 1}, way,
                   dice(0.6f, 0.85f), dice(-0.9f, 0.9f), dice(-0.8f, 0.9f), dice(-0.7f, 0.7f));
        }
    }
    for (int i = 0; i < 70; ++i) {  // light of the stars below their wings
        const float u = dice(0.03f, 0.97f), size = dice(0.025f, 0.055f);
        mesh.ball(at(u) + Vec{dice(-0.3f, 0.3f), dice(-0.9f, 0.3f), dice(-1, 1.1f)}, {size, size, size},
                  plain(i % 3 ? Rgb(0xffe9a0) : Rgb(0xffb8c8), 1), 5);
    }
    model.flames = {{{0, 3, 0.5f}, 5, {1, 0.85f, 0.6f}}};
    return model;
}

Thing skyLanterns(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 11 + 4);
    for (int i = 0; i < 3; ++i) {
        const float size = dice(0.55f, 1.05f);
        const Vec foot{1.5f * float(i - 1) + dice(-0.4f, 0.4f), dice(0.3f, 2.6f), dice(-1.2f, 1.2f)};
        const auto band = [&](float r0, float y0, float r1, float y1, Rgb colour, float glow) {
            mesh.lathe(foot, {{r0 * size, y0 * size}, {r1 * size, y1 * size}}, plain(colour, glow), 14);
        };
        band(0.26f, 0, 0.34f, 0.3f, Rgb(0xffd884), 1.1f), band(0.34f, 0.3f, 0.42f, 0.62f, Rgb(0xffae48), 1);
        band(0.42f, 0.62f, 0.4f, 0.88f, Rgb(0xf08030), 0.9f), band(0.4f, 0.88f, 0, 1.06f, Rgb(0xc8501e), 0.7f);
        model.flames.push_back({foot + Vec{0, 0.4f * size, 0.1f}, 3, {1, 0.75f, 0.5f}});
    }
    for (int i = 0; i < 54; ++i) {  // stars, far below
        const float r = 0.012f + 0.045f * std::pow(dice(), 4.f);
        const Vec at{dice(-3.2f, 3.2f), 0.25f, dice(-3.4f, 3.4f)};
        const Skin light = plain(i % 5 ? Rgb(0xdce8ff) : Rgb(0xffe0b0), 1.2f);
        mesh.ball(at, {r, r, r}, light, 5);
        if (r < 0.03f) continue;
        mesh.ball(at, {r * 4, r * 0.35f, r * 0.35f}, light, 5);
        mesh.ball(at, {r * 0.35f, r * 3, r * 0.35f}, light, 5);
    }
    return model;
}

Thing firework(int variant) {
    Thing model;
    Random dice(variant * 7 + 3);
    const Rgb colours[] = {Rgb(0xd83828), Rgb(0xd8902c), Rgb(0x3878d8)};
    const Vec middle{0, 2.4f, 0};
    for (int i = 0; i < 190; ++i) {
        const bool isInner = i % 3 == 0;
        const float a = dice(0, 2 * pi), y = dice(-1, 1), r = dice(0.8f, 1.04f) * (isInner ? 1.1f : 1.95f);
        const Vec out = Vec{std::sqrt(1 - y * y) * std::cos(a), y, std::sqrt(1 - y * y) * std::sin(a)} * r;
        const Rgb light = colours[(variant + isInner) % 3];
        const auto at = [&](float t) { return middle + out * t - Vec{0, 0.36f * t * t * t, 0}; };  // they begin to fall
        // each trail dies away behind its spark
        model.mesh.tube({at(0.35f), at(0.5f), at(0.62f)}, {0.003f, 0.008f}, plain(light * 0.45f, 0.8f), 4);
        model.mesh.tube({at(0.62f), at(0.74f), at(0.86f)}, {0.009f, 0.014f}, plain(light * 0.8f, 0.9f), 4);
        model.mesh.tube({at(0.86f), at(0.94f), at(1)}, {0.015f, 0.02f}, plain(mix(light, Rgb(0xfff0c0), 0.4f), 1), 4);
        const float size = dice(0.018f, 0.036f);
        model.mesh.ball(at(1.02f), {size, size, size}, plain(Rgb(0xfff4d8), 1.1f), 6);
        if (i % 4 == 0) model.mesh.ball(at(dice(1.08f, 1.2f)), {0.015f, 0.015f, 0.015f}, plain(light, 1), 5);
    }
    model.flames = {{middle + Vec{0, 0, 1}, 6, mix(colours[variant % 3], {1, 1, 1}, 0.3f)}};
    return model;
}

Thing lampPavilion() {
    Thing model = sized(pavilion(6, blueGlaze), 0.68f);
    for (const float x : {-0.95f, 0.f, 0.95f}) {
        const float z = x == 0 ? 1.62f : 1.2f;
        paperLamp(model.mesh, {x, 1.85f, z}, 0.16f, plain(Rgb(0xffb84c), 1));
        model.flames.push_back({{x, 1.5f, z + 0.4f}, 3.6f, {1, 0.74f, 0.45f}});
    }
    return model;
}

Thing nianHead() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(9);
    const Skin scarlet = plain(Rgb(0xb82a1a), 0.1f), gilt = plain(Rgb(0xe8b040), 0.2f), ivory = plain(Rgb(0xf0e6cc)),
               dark = plain(Rgb(0x1c1010)), teal = plain(Rgb(0x1f7a74), 0.1f);
    addSteps(mesh, 2, 0.3f, 2.9f, 0.4f, -1.4f, 1.9f, 0.45f, 0);
    const Vec at{0, 2.2f, 0};
    for (int i = 0; i < 110; ++i) {  // its mane, like flames
        const float a = pi * (-0.3f + 1.6f * dice()), r = dice(1.25f, 1.5f), z = dice(-0.7f, 0.1f);
        const Vec out{std::cos(a), std::sin(a), 0};
        mesh.tube({at + out * r + Vec{0, 0, z}, at + out * (r + 0.4f) + Vec{0, 0.05f, z},
                   at + out * (r + dice(0.6f, 0.95f)) + Vec{0, 0.25f, z}},
                  {0.17f, 0.12f, 0.01f}, i % 3 ? i % 3 == 1 ? gilt : scarlet : teal, 7);
    }
    mesh.ball(at, {1.5f, 1.25f, 0.95f}, scarlet, 30);
    mesh.ball(at + Vec{0, 0.62f, 0.55f}, {1.1f, 0.5f, 0.5f}, teal, 20);
    mesh.ball(at + Vec{0, -0.72f, 0.7f}, {1.05f, 0.52f, 0.42f}, dark, 20);  // its open mouth
    mesh.ball(at + Vec{0, -1.12f, 0.72f}, {1.02f, 0.2f, 0.52f}, scarlet, 18);
    mesh.ball(at + Vec{0, -0.95f, 0.98f}, {0.45f, 0.1f, 0.3f}, plain(Rgb(0xe0586a)), 12);
    for (int i = 0; i < 9; ++i) {
        const float x = -0.8f + 0.2f * float(i), long_ = i % 8 == 1 || i % 8 == 7 ? 0.42f : 0.2f;
        mesh.tube({at + Vec{x, -0.36f, 1.08f - 0.3f * x * x}, at + Vec{x, -0.36f - long_, 1.1f - 0.3f * x * x}},
                  {0.1f, 0.015f}, ivory, 7);
        mesh.tube({at + Vec{x, -1, 1.16f - 0.3f * x * x}, at + Vec{x, -0.84f, 1.16f - 0.3f * x * x}}, {0.08f, 0.015f},
                  ivory, 7);
    }
    mesh.ball(at + Vec{0, -0.1f, 1.1f}, {0.42f, 0.27f, 0.26f}, gilt, 16);
    for (const float s : {-1.f, 1.f}) {
        mesh.ball(at + Vec{s * 0.17f, -0.12f, 1.33f}, {0.08f, 0.07f, 0.06f}, dark, 8);
        mesh.ball(at + Vec{s * 0.62f, 0.3f, 0.92f}, {0.4f, 0.38f, 0.26f}, gilt, 18);
        mesh.ball(at + Vec{s * 0.61f, 0.3f, 1.04f}, {0.31f, 0.3f, 0.22f}, ivory, 18);
        mesh.ball(at + Vec{s * 0.56f, 0.27f, 1.24f}, {0.13f, 0.15f, 0.07f}, dark, 12);
        mesh.tube({at + Vec{s * 0.12f, 0.62f, 1.12f}, at + Vec{s * 0.6f, 0.84f, 1.02f}, at + Vec{s * 1.2f, 0.72f, 0.7f},
                   at + Vec{s * 1.5f, 1.02f, 0.55f}},
                  {0.11f, 0.18f, 0.13f, 0.02f}, gilt, 10);
        // bangs hang beside it: red paper and powder
        const float x = s * 2.45f;
        mesh.pillar({x, 0, 0.9f}, 3.7f, 0.07f, timber(lacquer), 8);
        mesh.tube({{x, 3.6f, 0.9f}, {x - s * 0.45f, 3.75f, 0.95f}}, {0.05f}, timber(lacquer), 7);
        for (int i = 0; i < 26; ++i) {
            const Vec root{x - s * 0.42f, 3.55f - 0.1f * float(i), 0.98f};
            mesh.tube({root, root + Vec{(i % 2 ? 0.2f : -0.2f), -0.13f, 0.06f}}, {0.055f}, i % 5 ? scarlet : gilt, 7);
        }
    }
    mesh.tube({at + Vec{0, 0.95f, 0.7f}, at + Vec{0, 1.55f, 0.75f}, at + Vec{0, 2, 0.45f}}, {0.24f, 0.15f, 0.02f}, gilt,
              12);
    model.blocked = {rectangle(-2.9f, -1.4f, 2.9f, 1.9f)};
    model.flames = {{{0, 2.2f, 2.4f}, 5, {1, 0.75f, 0.55f}}};
    return sized(model, 0.86f);
}

}  // namespace art
