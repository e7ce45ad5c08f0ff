#include "art/maps/Floors.h"

#include <cmath>

#include "art/maps/render/Noise.h"

namespace art {
namespace {

constexpr float diagonal = 0.70710678f;

float part(float v) { return v - std::floor(v); }

FloorSpot grassAt(float x, float z) {
    const float wide = roughness(x * 0.09f, z * 0.09f, 51, 3), near = roughness(x * 0.7f, z * 0.7f, 55, 3);
    Rgb c = mix(Rgb(0x4d6033), Rgb(0x68753f), smooth(0.3f, 0.7f, wide));
    c = mix(c, Rgb(0x787048), smooth(0.55f, 0.8f, near) * 0.55f);
    c = mix(c, Rgb(0x3b512b), smooth(0.5f, 0.2f, near) * 0.55f);
    return {c * (0.92f + 0.16f * noise(x * 14, z * 14, 58)), 1 - smooth(0.62f, 0.85f, near) * 0.7f};
}

Rgb earthAt(float x, float z) {
    const float a = roughness(x * 1.1f, z * 1.1f, 61), b = roughness(x * 1.1f + 0.05f, z * 1.1f - 0.05f, 61);
    Rgb c = mix(Rgb(0x6b5a42), Rgb(0x877558), a) * (1 + (a - b) * 2.4f + 0.16f * (noise(x * 15, z * 15, 62) - 0.5f));
    const int cx = int(std::floor(x * 4)), cz = int(std::floor(z * 4));
    if (random(cx, cz, 63) < 0.84f) return c;
    const float dx = part(x * 4) - 0.3f - 0.4f * random(cx, cz, 64),
                dz = part(z * 4) - 0.3f - 0.4f * random(cx, cz, 65);
    const float r = dx * dx + dz * dz, size = 0.015f + 0.05f * random(cx, cz, 66);  // of a pebble
    if (r < size) return mix(Rgb(0x6f695c), Rgb(0x969080), 0.5f - (dx - dz) * 2);
    return r < size * 1.9f && dx - dz > 0 ? c * 0.75f : c;
}

Rgb sandAt(float x, float z) {
    const float ripple = std::sin((x * 0.6f + z) * 7 + 5 * roughness(x * 0.7f, z * 0.7f, 48, 3));
    return mix(Rgb(0x83744f), Rgb(0x9c8b63), roughness(x * 0.8f, z * 0.8f, 47)) *
           (1 + 0.05f * ripple + 0.12f * (noise(x * 16, z * 16, 49) - 0.5f));
}

/// Packed earth around houses, green where nobody walks.
FloorSpot yardAt(float x, float z) {
    const FloorSpot grass = grassAt(x, z);
    const float green = smooth(0.42f, 0.6f, roughness(x * 0.32f, z * 0.32f, 47, 4));
    return {mix(earthAt(x, z), grass.colour, green), grass.grass * green};
}

/// Slabs laid along the streets.
Rgb slabs(float x, float z, float wide, float high, Rgb colour, float gap) {
    const float u = (x + z) * diagonal, v = (z - x) * diagonal;
    const int row = int(std::floor(v / high));
    const float shifted = u / wide + float(row & 1) * 0.5f;
    const int column = int(std::floor(shifted));
    const float a = part(shifted) * wide, b = part(v / high) * high;
    const float rim = std::min({a, wide - a, b, high - b}) + (noise(x * 7, z * 7, 71) - 0.5f) * 0.03f;
    const float worn = roughness(x * 2.6f, z * 2.6f, 73);
    Rgb c = colour * ((0.88f + 0.2f * random(column, row, 72)) * (0.84f + 0.32f * worn));
    c = mix(c, c * Rgb{0.95f, 0.98f, 0.88f}, smooth(0.55f, 0.75f, roughness(x * 0.3f, z * 0.3f, 75, 3)));
    if (random(column, row, 74) > 0.93f) {
        const float from = random(column, row, 76), slope = random(column, row, 78) - 0.5f;
        const float crack =
            std::abs(a - wide * (0.25f + 0.5f * from) - slope * b - 0.05f * std::abs(part(b * 3 + from) - 0.5f));
        c = c * (0.68f + 0.32f * smooth(0.004f, 0.025f, crack));
    }
    if (std::min(a, high - b) < gap * 2.2f) c = c * 1.08f;  // edges that look toward the sun
    return mix(Rgb(0x444132), c, smooth(gap * 0.4f, gap, rim));
}

Rgb cobblesAt(float x, float z) {
    const float u = (x + z) * diagonal * 2.3f, v = (z - x) * diagonal * 2.3f;
    float first = 9, second = 9, tone = 0, lit = 0;
    for (int i = -1; i <= 1; ++i) {
        for (int k = -1; k <= 1; ++k) {
            const int cx = int(std::floor(u)) + i, cz = int(std::floor(v)) + k;
            const float dx = float(cx) + 0.15f + 0.7f * random(cx, cz, 81) - u,
                        dz = float(cz) + 0.15f + 0.7f * random(cx, cz, 82) - v;
            const float d = dx * dx + dz * dz;
            if (d < first) second = first, first = d, tone = random(cx, cz, 83), lit = dz;
            else second = std::min(second, d);
        }
    }
    const Rgb c =
        mix(Rgb(0x645f53), Rgb(0x857e6d), tone) * ((1 - lit * 0.35f) * (0.85f + 0.3f * roughness(x * 3, z * 3, 84, 3)));
    return mix(Rgb(0x403d2f), c, smooth(0.03f, 0.16f, std::sqrt(second) - std::sqrt(first)));
}

FloorSpot fieldAt(float x, float z) {
    const float furrow = std::abs(part((z - x) * diagonal * 1.25f) - 0.5f), green = furrow < 0.22f ? 1.f : 0;
    const Rgb soil = earthAt(x, z) * Rgb{0.78f, 0.72f, 0.66f} * (0.75f + 0.5f * furrow);
    return {mix(soil, Rgb(0x5d7a38), green * 0.75f), green};
}

}  // namespace

FloorSpot floorAt(Floor floor, float x, float z) {
    switch (floor) {
        case Floor::Yard:
            return yardAt(x, z);
        case Floor::Earth:
            return {earthAt(x, z)};
        case Floor::Sand:
            return {sandAt(x, z)};
        case Floor::Field:
            return fieldAt(x, z);
        case Floor::Cobbles:
            return {cobblesAt(x, z)};
        case Floor::Paving:
            return {slabs(x, z, 1.1f, 0.7f, Rgb(0x7a7467), 0.035f)};
        case Floor::Marble:
            return {slabs(x, z, 1.4f, 1.4f, Rgb(0x8f897a), 0.035f)};
        default:
            return grassAt(x, z);
    }
}

Rgb kerbAt(float x, float z) { return slabs(x, z, 1.3f, 50, Rgb(0x938d7e), 0.04f); }

Rgb emblemAt(float x, float z, float radius) {
    const Rgb light(0x9f998a), dark(0x4c4d50), gold(0x8f7a48);
    const float r = std::hypot(x, z) / radius, angle = std::atan2(z, x) / 6.2831853f + 0.5f;
    const float worn = 0.84f + 0.32f * roughness(x * 2.6f, z * 2.6f, 73);
    const auto ring = [&](float from, float to, int stones, Rgb colour) {
        const float a = part(angle * float(stones)), along = std::min(a, 1 - a) * 6.28f * r * radius / float(stones);
        const float joint = std::min({along, (r - from) * radius, (to - r) * radius});
        return mix(Rgb(0x444132), colour * (worn * (0.9f + 0.2f * random(int(angle * float(stones)), stones, 72))),
                   smooth(0.012f, 0.035f, joint));
    };
    if (r > 0.93f) return ring(0.93f, 1, 48, dark);
    if (r > 0.76f) {  // eight signs of three lines, whole or broken
        const float a = part(angle * 8) - 0.5f, line = (r - 0.775f) / 0.05f, across = a * 6.28f * r * radius / 8;
        const int sign = int(angle * 8) & 7, row = int(line);
        const bool isLine = line > 0 && row < 3 && part(line) > 0.35f && std::abs(across) < 0.15f * radius;
        const bool isBroken = (sign >> row & 1) && std::abs(across) < 0.025f * radius;
        if (isLine && !isBroken) return dark * worn;
        return ring(0.76f, 0.93f, 24, light);
    }
    if (r > 0.7f) return ring(0.7f, 0.76f, 40, gold);
    const float size = 0.7f * radius, half = size / 2;  // light and dark embrace each other
    const float up = std::hypot(x, z + half), low = std::hypot(x, z - half);
    bool isDark = x > 0;
    if (up < half) isDark = up < half * 0.28f;
    else if (low < half) isDark = low >= half * 0.28f;
    return (isDark ? dark : light) * worn;
}

Rgb waterAt(float x, float z, float toBank) {
    const float wave = roughness(x * 1.3f, z * 2.8f, 91), next = roughness(x * 1.3f, z * 2.8f + 0.12f, 91);
    Rgb c = mix(Rgb(0x56786f), Rgb(0x265058), smooth(0, 3.2f, toBank));
    c = c * (0.9f + (next - wave) * 3.f);
    const float glint = smooth(0.64f, 0.72f, wave) * smooth(0.5f, 0.7f, noise(x * 5, z * 9, 93));
    return mix(c, Rgb(0xdfeee8), glint * 0.45f);
}

Rgb bankAt(Floor water, float x, float z, float deep) {
    if (water == Floor::Water) return earthAt(x * 1.3f, z + deep * 2) * Rgb{0.72f, 0.68f, 0.6f} * (1 - deep * 0.45f);
    const float u = (x - z) * diagonal + (x + z) * diagonal, row = std::floor(deep / 0.26f);
    const float shifted = u / 0.8f + row * 0.5f, joint = std::min(part(shifted) * 0.8f, part(deep / 0.26f) * 0.26f);
    return Rgb(0x9d9683) * ((0.8f + 0.3f * random(int(std::floor(shifted)), int(row), 95)) *
                            (joint < 0.035f ? 0.6f : 1) * (1 - deep * 0.4f));
}

}  // namespace art
