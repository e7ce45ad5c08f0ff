#include "art/maps/models/FeltHut.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/Palette.h"

namespace art {
namespace {

constexpr float radius = 2.05f, wall = 1.45f, eaves = 2.22f, crown = 0.44f, top = 2.72f;
constexpr Rgb oat(0xa88c64), red(0x8e2016), gold(0xc08e38), blue(0x2c4a6c), rope(0x8a6a40), snow(0xc8d4e0);

/// A colour for each place of a cover: u around it, v along it, both from 0 to 1.
using Cover = std::function<Rgb(float u, float v)>;

/// A smooth surface that is painted like a picture of that size.
void cover(Mesh& mesh, int columns, int rows, const std::function<Vec(float s, float t)>& at, int w, int h,
           const Cover& paint) {
    Picture picture(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const Rgb c = paint((float(x) + 0.5f) / float(w), (float(y) + 0.5f) / float(h));
            picture.at(x, y) = {toByte(c.r), toByte(c.g), toByte(c.b), 255};
        }
    Mesh part;
    part.coats.push_back({.colour = Texture::of(std::move(picture))});
    part.sheet(columns, rows, at, wrapped(0, false));
    for (size_t k = 0; k < part.triangles.size(); ++k) {  // two for each field, row by row
        const float u = float(k / 2 % size_t(columns)), v = float(k / 2 / size_t(columns));
        Mesh::Corner(&c)[3] = part.triangles[k].corners;
        const bool first = k % 2 == 0;
        c[0].u = u, c[0].v = v;
        c[1].u = u + 1, c[1].v = first ? v : v + 1;
        c[2].u = first ? u + 1 : u, c[2].v = v + 1;
        for (Mesh::Corner& corner : c) corner.u /= float(columns), corner.v /= float(rows);
    }
    mesh.add(part);
}

Vec round(float turn, float far, float high) {
    return {-far * std::sin(2 * pi * turn), high, -far * std::cos(2 * pi * turn)};
}

/// How far `v` is from the middle of a band, in half widths of it: below 1 within.
float within(float v, float middle, float half) { return std::abs(v - middle) / half; }

/// Pressed wool, clouded and with hairs in it.
Rgb felt(float u, float v) {
    return oat * (0.80f + 0.24f * roughness(u * 60, v * 7, 3, 4) + 0.10f * random(int(u * 900), int(v * 60), 5));
}

/// A twisted rope around the wall, with its shadow below.
Rgb roped(Rgb c, float u, float v, float at) {
    if (const float off = within(v, at, 0.020f); off < 1) {
        const float strand = u * 150 + v * 22;
        return rope * ((1.25f - 0.5f * off * off) * (0.75f + 0.45f * std::abs(2 * (strand - std::floor(strand)) - 1)));
    }
    return c * (1 - 0.35f * smooth(0.060f, 0.0f, v - at - 0.02f) * (v > at ? 1.f : 0.f));
}

/// From the eaves (0) down to the ground (1).
Rgb wallAt(float u, float v) {
    const float seam = std::abs(u * 14 - std::round(u * 14)) / 14;
    Rgb c = felt(u, v) * (1 - 0.35f * smooth(0.0035f, 0.001f, seam));
    c = roped(roped(c, u, v, 0.44f), u, v, 0.62f);
    if (const float off = within(v, 0.82f, 0.115f); off < 1) {  // lozenges on a woven band
        const float step = u * 42, x = std::abs(2 * (step - std::floor(step)) - 1), y = std::abs(v - 0.82f) / 0.095f;
        const float lozenge = x + y;
        c = off > 0.84f ? gold * 0.85f : lozenge < 0.34f ? red : lozenge < 0.62f ? gold * 0.9f : blue;
        c = c * (0.80f + 0.3f * random(int(u * 1100), int(v * 90), 9));
    }
    const float wet = smooth(0.86f, 1, v + 0.05f * roughness(u * 50, 2, 7, 3));
    c = mix(c, c * 0.55f, wet);
    // tongues of silk hang from the eaves
    const float tongue = u * 36, x = 2 * (tongue - std::floor(tongue)) - 1, ends = 0.25f - 0.09f * x * x;
    if (v < ends) {
        const float silk = 0.78f + 0.30f * std::sqrt(std::max(0.f, 1 - x * x));
        return (v > ends - 0.035f || v < 0.03f ? gold : red) * silk;
    }
    return c * (1 - 0.45f * smooth(0.09f, 0, v - ends));
}

/// From the crown (0) down to the eaves (1): snow slid off where the felt is warm.
Rgb roofAt(float u, float v) {
    const float girth = std::lerp(crown, eaves, v), around = u * 2 * pi;
    const float x = girth * std::sin(around), z = girth * std::cos(around);
    Rgb c = felt(u, v * 1.3f);
    const float panel = std::abs(u * 8 - std::round(u * 8)) / 8 * 2 * pi * girth;  // straps from the crown
    if (panel < 0.11f) c = (panel > 0.075f ? gold : red) * (0.85f + 0.2f * random(int(u * 900), int(v * 90), 4));
    if (const float off = within(v, 0.80f, 0.050f); off < 1) c = off > 0.66f ? gold : red;  // a ring of silk
    if (v > 0.93f) c = v > 0.965f ? gold : red;
    const float deep =
        roughness(x * 1.5f + 9, z * 1.5f + 4, 17, 4) + 0.30f * smooth(0.75f, 0.2f, v) - 0.32f * smooth(0.70f, 0.95f, v);
    const float lies = smooth(0.555f, 0.585f, deep), rim = smooth(0.50f, 0.56f, deep) * (1 - lies);
    return mix(c * (1 - 0.42f * rim), snow * (0.86f + 0.16f * smooth(0.57f, 0.72f, deep)), lies);
}

/// A door of lacquered wood in its frame, ajar; a fire burns within.
void door(Mesh& mesh) {
    const Skin frame = timber(Rgb(0x8c2418)), leaf = plain(Rgb(0xa83222)), trim = plain(palette::gilding);
    Mesh part;
    part.box({-0.58f, 0, -0.10f}, {-0.44f, 1.34f, 0.12f}, frame);
    part.box({0.44f, 0, -0.10f}, {0.58f, 1.34f, 0.12f}, frame);
    part.box({-0.66f, 1.26f, -0.12f}, {0.66f, 1.42f, 0.16f}, frame);
    part.box({-0.62f, 0, -0.10f}, {0.62f, 0.09f, 0.18f}, palette::darkWood);
    part.quad({-0.44f, 1.26f, 0.02f}, {0.44f, 1.26f, 0.02f}, {0.44f, 0.09f, 0.02f}, {-0.44f, 0.09f, 0.02f},
              plain(Rgb(0xe08a38), 0.5f));
    part.box({-0.44f, 0.09f, 0.03f}, {0.10f, 1.26f, 0.08f}, leaf);
    for (const float y : {0.20f, 0.72f}) {
        part.box({-0.37f, y, 0.08f}, {0.03f, y + 0.44f, 0.095f}, trim);
        part.box({-0.33f, y + 0.04f, 0.09f}, {-0.01f, y + 0.40f, 0.105f}, plain(blue));
    }
    mesh.add(part, {0, 0, radius - 0.03f});
}

}  // namespace

Thing feltHut() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.source = "felt hut";
    cover(
        mesh, 64, 6,
        [](float s, float t) { return round(s, radius + 0.05f * std::sin(pi * t) + 0.03f * t, wall * (1 - t)); }, 2048,
        220, wallAt);
    cover(
        mesh, 64, 10,
        [](float s, float t) {  // its poles bend a little under the felt
            const float sag = 0.020f * std::cos(2 * pi * 16 * s) * std::sin(pi * t);
            return round(s, std::lerp(crown, eaves, t), std::lerp(top, wall - 0.03f, std::pow(t, 1.18f)) + sag);
        },
        2048, 420, roofAt);
    // the eaves are thick, ropes hold the felt, and smoke leaves through a ring of wood
    std::vector<Vec> rim, ring;
    for (int i = 0; i <= 64; ++i) {
        rim.push_back(round(float(i) / 64, eaves - 0.01f, wall - 0.045f));
        ring.push_back(round(float(i) / 64, crown, top + 0.03f));
    }
    mesh.tube(rim, {0.050f}, plain(Rgb(0xa87424)), 8);
    mesh.tube(ring, {0.075f}, palette::wood, 8);
    mesh.lathe({0, top - 0.10f, 0}, {{crown, 0}, {0, 0.01f}}, plain(Rgb(0x2a1a12)), 24);
    for (int i = 0; i < 4; ++i) {
        const float a = 0.125f + 0.25f * float(i);
        mesh.tube({round(a, crown, top + 0.04f), round(a, 0.2f, top + 0.20f), {0, top + 0.24f, 0}}, {0.030f},
                  palette::wood, 6);
    }
    door(mesh);
    model.flames.push_back({{0, top + 0.1f, 0}, 0.6f, smoke});
    model.blocked = {circle(0, 0, 2.1f)};
    return model;
}

}  // namespace art
