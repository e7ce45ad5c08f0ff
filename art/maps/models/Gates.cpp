#include "art/maps/models/Gates.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/House.h"

namespace art {
namespace {

/// What pillars with roofs between them are made of.
struct Look {
    Skin tiles, ridge, pillar, foot, beam, board, trim, sign;
    int around = 10;  // sides of a pillar
    float thick = 0.19f;
};

Thing spanned(const Look& look) {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float wide = 2.3f, side = 3.9f;
    for (const float x : {-side, -wide, wide, side}) {
        const bool inner = std::abs(x) < 3;
        mesh.box({x - 0.32f, 0, -0.7f}, {x + 0.32f, 0.55f, 0.7f}, look.foot);
        mesh.pillar({x, 0.5f, 0}, inner ? 4.2f : 3.2f, look.thick, look.pillar, look.around);
        model.blocked.push_back(rectangle(x - 0.35f, -0.7f, x + 0.35f, 0.7f));
    }
    const auto span = [&](float left, float right, float y) {
        mesh.box({left, y, -0.13f}, {right, y + 0.3f, 0.13f}, look.beam);
        mesh.box({left, y + 0.36f, -0.08f}, {right, y + 0.85f, 0.08f}, look.board);
        mesh.box({left, y + 0.85f, -0.16f}, {right, y + 1.05f, 0.16f}, look.trim);
        Mesh roof;
        const float half = (right - left) / 2 + 0.35f;
        addRoof(roof, {.innerX = half - 0.5f,
                       .outerX = half,
                       .outerZ = 0.85f,
                       .top = y + 1.75f,
                       .drop = 0.62f,
                       .lift = 0.25f,
                       .tiles = look.tiles.colour,
                       .ridge = look.ridge.colour});
        for (Skin& skin : roof.skins)
            if (skin.pattern == Pattern::Tiles) skin = look.tiles;
        mesh.add(roof, {(left + right) / 2, 0, 0});
    };
    span(-side, -wide, 2.6f), span(wide, side, 2.6f), span(-wide, wide, 3.5f);
    mesh.box({-0.75f, 3.82f, 0.08f}, {0.75f, 4.38f, 0.16f}, look.sign);
    return model;
}

const Skin mudBricks = brick(Rgb(0xbd935c)), clay = plaster(Rgb(0xc9a066)), oldBeam = timber(Rgb(0x5d4029));

/// A tower whose sides lean in, with battlements and the ends of its beams. Its corners lean on nothing else.
void mudTower(Mesh& mesh, Vec at, float half, float height) {
    Mesh tower;
    const float top = half * 0.82f;
    const size_t first = tower.triangles.size();
    for (const float s : {1.f, -1.f})
        tower.quad({-top * s, height, top * s}, {top * s, height, top * s}, {half * s, 0, half * s},
                   {-half * s, 0, half * s}, mudBricks);
    tower.project(first, {1, 0, 0}, {0, -1, 0});
    const size_t second = tower.triangles.size();
    for (const float s : {1.f, -1.f})
        tower.quad({top * s, height, top * s}, {top * s, height, -top * s}, {half * s, 0, -half * s},
                   {half * s, 0, half * s}, mudBricks);
    tower.project(second, {0, 0, 1}, {0, -1, 0});
    tower.box({-top - 0.1f, height - 0.12f, -top - 0.1f}, {top + 0.1f, height + 0.12f, top + 0.1f}, clay);
    const float tooth = top * 0.27f, rim = top + 0.02f;
    for (const float x : {-1.f, 0.f, 1.f})
        for (const float z : {-1.f, 0.f, 1.f}) {
            if (x == 0 && z == 0) continue;
            const Vec m{x * (rim - tooth), height + 0.1f, z * (rim - tooth)};
            tower.box(m + Vec{-tooth, 0, -tooth}, m + Vec{tooth, 0.42f, tooth}, clay);
            tower.box(m + Vec{-tooth * 0.5f, 0.42f, -tooth * 0.5f}, m + Vec{tooth * 0.5f, 0.62f, tooth * 0.5f}, clay);
        }
    for (const float part : {0.45f, 0.78f}) {  // beams that carry its floors
        const float y = height * part, out = std::lerp(half, top, part) + 0.28f;
        for (const float w : {-0.5f, 0.f, 0.5f}) {
            tower.tube({{w * half, y, -out}, {w * half, y, out}}, {0.07f}, oldBeam, 7);
            tower.tube({{-out, y + 0.16f, w * half}, {out, y + 0.16f, w * half}}, {0.07f}, oldBeam, 7);
        }
    }
    mesh.add(tower, at);
}

}  // namespace

Thing archway() {
    using namespace palette;
    return spanned({.tiles = roofTiles(blueGlaze),
                    .ridge = plain(blueGlaze * 0.75f),
                    .pillar = timber(lacquer),
                    .foot = stone,
                    .beam = plain(beam),
                    .board = plain(Rgb(0x8c2b1e)),
                    .trim = plain(gilding),
                    .sign = plain(sign)});
}

Thing reedGate() {
    const Skin log = bark(Rgb(0x77593b)), old = timber(Rgb(0x6b5238));
    return spanned({.tiles = thatch(Rgb(0xb39a58)),
                    .ridge = plain(Rgb(0x8a7340)),
                    .pillar = log,
                    .foot = planks(Rgb(0x6a5238)),
                    .beam = log,
                    .board = planks(Rgb(0x7f6443)),
                    .trim = old,
                    .sign = plain(Rgb(0x3f6b4a)),
                    .thick = 0.23f});
}

Thing fireGate() {
    const Skin black = rock(Rgb(0x6e5c56), Rgb(0x8a6450));
    return spanned({.tiles = roofTiles(Rgb(0x5a4642)),
                    .ridge = plain(Rgb(0x4a2a22)),
                    .pillar = black,
                    .foot = black,
                    .beam = plain(Rgb(0x2e2626)),
                    .board = plain(Rgb(0x4c201a)),
                    .trim = plain(Rgb(0xff6a1e), 0.9f),
                    .sign = plain(Rgb(0xffa02e), 1.1f),
                    .around = 6,
                    .thick = 0.33f});
}

Thing mudGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float middle = 3.15f, half = 1.05f, inner = middle - half;
    for (const float s : {-1.f, 1.f}) {
        mudTower(mesh, {s * middle, 0, 0}, half, 4.1f);
        model.blocked.push_back(rectangle(s * middle - half, -half, s * middle + half, half));
    }
    const size_t first = mesh.triangles.size();
    mesh.box({-inner - 0.2f, 3.05f, -0.45f}, {inner + 0.2f, 4, 0.45f}, mudBricks);
    mesh.project(first, {1, 0, 0.3f}, {0, -1, 0});
    for (const float z : {-0.4f, 0.f, 0.4f})
        mesh.tube({{-inner - 0.3f, 2.98f, z}, {inner + 0.3f, 2.98f, z}}, {0.13f}, oldBeam, 8);
    for (float x = -1.75f; x < 1.8f; x += 0.7f) mesh.box({x - 0.2f, 4, -0.45f}, {x + 0.2f, 4.38f, 0.45f}, clay);
    mesh.box({-0.85f, 3.22f, 0.44f}, {0.85f, 3.84f, 0.52f}, plain(Rgb(0x6b2a1c)));
    mesh.box({-0.72f, 3.32f, 0.5f}, {0.72f, 3.74f, 0.55f}, plain(palette::gilding));
    for (const float s : {-1.f, 1.f})  // faded cloth beside the passage
        mesh.sheet(
            6, 12,
            [s](float u, float t) {
                return Vec{s * 3.15f + (u - 0.5f) * 0.7f, 3.1f - 1.9f * t, 1.06f + 0.05f * std::sin(t * 6 + u * 2)};
            },
            cloth(Rgb(0xa8452c), Rgb(0xb5563a)));
    return model;
}

Thing outpost() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(23);
    mudTower(mesh, {0, 0, 0}, 1.25f, 2.7f);
    mesh.box({-0.32f, 0, 1.0f}, {0.32f, 1.15f, 1.27f}, plain(Rgb(0x3a281c)));
    mesh.box({-0.45f, 1.15f, 1.0f}, {0.45f, 1.3f, 1.33f}, oldBeam);
    for (const float s : {-1.f, 1.f})
        for (int i = 0; i < 7; ++i) {  // the wall, lower and lower
            const float x = s * (1.3f + 0.5f * float(i)), high = (2.1f - 0.27f * float(i)) * dice(0.78f, 1.1f);
            const size_t first = mesh.triangles.size();
            mesh.box({x - 0.27f, 0, -0.35f}, {x + 0.27f, high, 0.35f}, mudBricks);
            mesh.project(first, {1, 0, 0.3f}, {0, -1, 0});
            mesh.box({x - 0.27f, high, -0.36f}, {x + 0.27f, high + 0.06f, 0.36f}, clay);
        }
    for (int i = 0; i < 16; ++i) {
        Mesh block;
        const float size = dice(0.1f, 0.22f), x = dice(1.6f, 4.6f) * (i % 2 ? 1.f : -1.f);
        block.box({-size * 1.4f, 0, -size}, {size * 1.4f, size * 1.2f, size}, clay);
        mesh.add(block, {x, 0, dice(0.5f, 1.1f)}, dice(0, 3));
    }
    mesh.pillar({0.2f, 2.7f, 0}, 2.2f, 0.06f, oldBeam, 7);
    mesh.sheet(
        10, 6,
        [](float u, float t) {
            return Vec{0.25f + u * 1.5f, 4.8f - t * 0.8f * (1 - u * 0.5f) - 0.12f * u, 0.12f * std::sin(u * 6)};
        },
        plain(Rgb(0xa82c20)));
    model.blocked = {rectangle(-4.5f, -0.5f, 4.5f, 0.5f), rectangle(-1.25f, -1.25f, 1.25f, 1.25f)};
    return model;
}

}  // namespace art
