#include "art/maps/Ground.h"

#include <cmath>

#include "art/maps/render/Noise.h"

namespace art {
namespace {

constexpr float diagonal = 0.70710678f;
constexpr float waterDepth = 0.75f, depthAhead = 1.7320508f;  // a unit deeper is seen that much further ahead

float part(float v) { return v - std::floor(v); }

float toLine(const std::vector<Vec>& line, float x, float z, bool closed) {
    float best = 1e9f;
    for (size_t i = closed ? 0 : 1; i < line.size(); ++i) {
        const Vec a = line[i ? i - 1 : line.size() - 1], b = line[i];
        const float dx = b.x - a.x, dz = b.z - a.z;
        const float t = std::clamp(((x - a.x) * dx + (z - a.z) * dz) / (dx * dx + dz * dz + 1e-9f), 0.f, 1.f);
        best = std::min(best, std::hypot(x - a.x - dx * t, z - a.z - dz * t));
    }
    return best;
}

/// How far a place is outside of an area; below 0 within.
float distance(const Layout::Area& area, float x, float z) {
    if (area.outline) return toLine(area.line, x, z, true) * (isWithin(area.line, x, z) ? -1.f : 1.f);
    if (area.line.size() > 1) return toLine(area.line, x, z, false) - area.width / 2;
    const float dx = x - area.line[0].x, dz = z - area.line[0].z;
    return std::max(std::abs(dx + dz) * diagonal - area.half.x, std::abs(dz - dx) * diagonal - area.half.z);
}

/// Nature has no straight rims.
float windingDistance(const Layout::Area& area, float x, float z) {
    float d = distance(area, x, z);
    if (area.floor < Floor::Canal && std::abs(d) < 3)
        d += (roughness(x * 0.45f, z * 0.45f, 41, 3) - 0.5f) * 3.2f + (noise(x * 3, z * 3, 45) - 0.5f) * 0.35f;
    return d;
}

Rgb grassAt(float x, float z, float& grass) {
    const float wide = roughness(x * 0.09f, z * 0.09f, 51, 3), near = roughness(x * 0.7f, z * 0.7f, 55, 3);
    Rgb c = mix(Rgb(0x4c6530), Rgb(0x667a3c), smooth(0.3f, 0.7f, wide));
    c = mix(c, Rgb(0x766f42), smooth(0.6f, 0.85f, near) * 0.45f);
    c = mix(c, Rgb(0x3a5428), smooth(0.55f, 0.2f, near) * 0.5f);
    grass = 1 - smooth(0.66f, 0.85f, near) * 0.6f;
    return c * (0.92f + 0.16f * noise(x * 14, z * 14, 58));
}

Rgb earthAt(float x, float z) {
    const float a = roughness(x * 1.1f, z * 1.1f, 61), b = roughness(x * 1.1f + 0.05f, z * 1.1f - 0.05f, 61);
    Rgb c = mix(Rgb(0x6d5a3f), Rgb(0x8b7855), a) * (1 + (a - b) * 2.4f);
    const float cx = std::floor(x * 4), cz = std::floor(z * 4);  // pebbles
    if (random(int(cx), int(cz), 63) > 0.86f) {
        const float dx = part(x * 4) - 0.3f - 0.4f * random(int(cx), int(cz), 64),
                    dz = part(z * 4) - 0.3f - 0.4f * random(int(cx), int(cz), 65);
        const float r = dx * dx + dz * dz, size = 0.02f + 0.05f * random(int(cx), int(cz), 66);
        if (r < size) c = mix(Rgb(0x787163), Rgb(0x9d9686), 0.5f - (dx - dz) * 2);
        else if (r < size * 1.9f && dx - dz > 0) c = c * 0.75f;
    }
    return c;
}

/// Slabs laid along the streets.
Rgb slabs(float x, float z, float wide, float high, Rgb colour, float gap) {
    const float u = (x + z) * diagonal, v = (z - x) * diagonal;
    const float row = std::floor(v / high), shifted = u / wide + (int(row) & 1) * 0.5f, column = std::floor(shifted);
    const float a = part(shifted) * wide, b = part(v / high) * high;
    const float rim = std::min({a, wide - a, b, high - b}) + (noise(x * 7, z * 7, 71) - 0.5f) * 0.035f;
    const float tone = random(int(column), int(row), 72), worn = roughness(x * 2.2f, z * 2.2f, 73);
    Rgb c = colour * (0.87f + 0.2f * tone) * (0.86f + 0.28f * worn);
    c = mix(c, c * Rgb{0.9f, 0.97f, 0.82f}, smooth(0.5f, 0.75f, roughness(x * 0.3f, z * 0.3f, 75, 3)));
    if (random(int(column), int(row), 74) > 0.9f) {  // a cracked one
        const float crack = std::abs(a / wide - 0.5f + (noise(b * 5, tone * 50, 76) - 0.5f) * 0.7f);
        c = c * (0.72f + 0.28f * smooth(0, 0.02f, crack));
    }
    const float lightRim = std::min(a, high - b) < gap * 2.2f ? 1.07f : 1;  // edges that look toward the sun
    return mix(Rgb(0x413f30), c * lightRim, smooth(gap * 0.4f, gap, rim));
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
    const float rim = std::sqrt(second) - std::sqrt(first);
    const Rgb c =
        mix(Rgb(0x625e51), Rgb(0x857e6b), tone) * (1 - lit * 0.35f) * (0.85f + 0.3f * roughness(x * 3, z * 3, 84, 3));
    return mix(Rgb(0x3d3b2d), c, smooth(0.03f, 0.16f, rim));
}

Rgb fieldAt(float x, float z, float& grass) {
    const float v = (z - x) * diagonal, furrow = part(v * 1.25f);
    const Rgb soil = earthAt(x, z) * Rgb{0.78f, 0.72f, 0.66f} * (0.75f + 0.5f * std::abs(furrow - 0.5f));
    grass = std::abs(furrow - 0.5f) < 0.22f ? 1.f : 0;
    return mix(soil, Rgb(0x6f9440), grass * 0.75f);
}

Rgb waterAt(float x, float z, float bank) {
    const float wave = roughness(x * 1.3f, z * 2.8f, 91), next = roughness(x * 1.3f, z * 2.8f + 0.12f, 91);
    Rgb c = mix(Rgb(0x56786f), Rgb(0x265058), smooth(0, 3.2f, bank));
    c = c * (0.9f + (next - wave) * 3.f);
    const float glint = smooth(0.64f, 0.72f, wave) * smooth(0.5f, 0.7f, noise(x * 5, z * 9, 93));
    return mix(c, Rgb(0xdfeee8), glint * 0.45f);
}

Rgb bankAt(const Layout::Area& area, float x, float z, float deep) {
    if (area.floor == Floor::Water)
        return earthAt(x * 1.3f, z + deep * 2) * Rgb{0.72f, 0.68f, 0.6f} * (1 - deep * 0.45f);
    const float u = (x - z) * diagonal + (x + z) * diagonal, row = std::floor(deep / 0.26f);
    const float shifted = u / 0.8f + row * 0.5f, joint = std::min(part(shifted) * 0.8f, part(deep / 0.26f) * 0.26f);
    return Rgb(0x9d9683) * ((0.8f + 0.3f * random(int(std::floor(shifted)), int(row), 95)) *
                            (joint < 0.035f ? 0.6f : 1) * (1 - deep * 0.4f));
}

}  // namespace

Ground::Part::Part(const Ground& ground, float left, float back, float right, float front) {
    const float x = (left + right) / 2, z = (back + front) / 2,
                reach = std::hypot(right - left, front - back) / 2 + 3.5f;
    for (const auto& area : ground.layout_.areas)
        if (distance(area, x, z) < reach) areas_.push_back(&area);
}

bool Ground::Part::isWater(float x, float z) const {
    bool water = false;
    for (const auto* area : areas_)
        if (windingDistance(*area, x, z) < 0) water = isWet(area->floor);
    return water;
}

bool Ground::Part::isBuiltFree(float x, float z) const {
    bool free = true;
    for (const auto* area : areas_)
        if (distance(*area, x, z) < 0.4f && (isPaved(area->floor) || area->floor == Floor::Earth)) free = false;
    return free;
}

Rgb Ground::Part::pavedAt(Floor floor, float x, float z) {
    switch (floor) {
        case Floor::Cobbles:
            return cobblesAt(x, z);
        case Floor::Marble:
            return slabs(x, z, 1.4f, 1.4f, Rgb(0x8f8876), 0.035f);
        default:
            return slabs(x, z, 1.1f, 0.7f, Rgb(0x7a7364), 0.035f);
    }
}

Ground::Spot Ground::Part::wetAt(const Layout::Area& area, float x, float z) {
    const auto outside = [&](float deep) { return windingDistance(area, x, z - deep * depthAhead); };
    float deep = 0.05f;
    while (deep < waterDepth && outside(deep) < 0) deep += 0.05f;
    if (deep < waterDepth) return {bankAt(area, x, z, deep), 0};
    const float bank = -outside(waterDepth);
    return {waterAt(x, z, bank) * (0.72f + 0.28f * smooth(0, 0.8f, bank)), 0};
}

Ground::Spot Ground::Part::at(float x, float z) const {
    Spot spot;
    spot.colour = grassAt(x, z, spot.grass);
    float street = 1e9f;  // streets and squares have one common rim
    for (const auto* area : areas_)
        if (isPaved(area->floor)) street = std::min(street, distance(*area, x, z));
    if (street > 0 && street < 0.35f) spot.colour = spot.colour * (0.72f + 0.8f * street), spot.grass *= street * 2;

    for (const auto* area : areas_) {
        const float d = windingDistance(*area, x, z);
        if (isPaved(area->floor)) {
            if (d > 0) continue;
            spot = {pavedAt(area->floor, x, z), 0};
            const float rim = area->floor == Floor::Marble ? d : street;
            if (rim > -0.5f && area->floor != Floor::Cobbles)  // kerb stones
                spot.colour = slabs(x, z, 1.3f, 50, Rgb(0x938c7b), 0.04f) *
                              (0.6f + 0.4f * smooth(0, 0.07f, std::min(-rim, 0.5f + rim)));
        } else if (isWet(area->floor)) {
            if (d < 0) spot = wetAt(*area, x, z);
            else if (area->floor == Floor::Canal && d < 0.5f)
                spot = {slabs(x, z, 1.1f, 50, Rgb(0x8d8674), 0.04f) * (d < 0.06f ? 1.15f : 0.95f), 0};
            else if (area->floor == Floor::Water && d < 0.7f)
                spot = {mix(earthAt(x, z) * 0.85f, spot.colour, smooth(0.1f, 0.7f, d)),
                        spot.grass * smooth(0.2f, 0.7f, d)};
        } else if (const float cover = smooth(0.15f, -0.25f, d); cover > 0) {
            Spot over;
            if (area->floor == Floor::Earth) over.colour = earthAt(x, z);
            else if (area->floor == Floor::Sand) over.colour = mix(Rgb(0x94855f), Rgb(0xab9c76), roughness(x, z, 47));
            else if (area->floor == Floor::Field) over.colour = fieldAt(x, z, over.grass);
            else over.colour = grassAt(x, z, over.grass);
            spot = {mix(spot.colour, over.colour, cover), std::lerp(spot.grass, over.grass, cover)};
        }
    }
    return spot;
}

}  // namespace art
