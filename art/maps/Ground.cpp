#include "art/maps/Ground.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/Emblem.h"
#include "art/maps/Paving.h"

namespace art {
namespace {

constexpr float depthAhead = 1.7320508f;  // a unit deeper is seen that much further ahead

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
    if (area.floor == Floor::Emblem) return std::hypot(dx, dz) - area.half.x;
    return std::max(std::abs(dx + dz) * diagonal - area.half.x, std::abs(dz - dx) * diagonal - area.half.z);
}

constexpr float stepHigh = 0.17f, stepWide = 0.42f;
float stepsWide(const Layout::Area& area) { return stepWide * float(area.steps); }

/// The steps below a dais; its top is painted like any other floor. What lies lower is seen further down.
struct Steps {
    enum { None, Tread, Riser, Shade } what = None;
    float down = 0;        // on the riser, or how deep the shade
    bool isSunny = false;  // the riser looks to the lower left
};
Steps stepsAt(const Layout::Area& area, float x, float z) {
    const bool isRound = area.floor == Floor::Emblem;
    const float rise = stepHigh * depthAhead;
    const float dx = x - area.line[0].x;
    Steps found;
    for (int k = area.steps - 1; k >= 0; --k) {
        const float dz = z - area.line[0].z - rise * float(k), grown = stepWide * float(k);
        bool isWithin = false, isSunny = dx < 0;
        float ahead = 9;  // of its front edge
        if (isRound) {
            const float r = area.half.x + grown;
            isWithin = std::hypot(dx, dz) < r;
            if (std::abs(dx) < r) ahead = dz - std::sqrt(r * r - dx * dx);
        } else {
            const float right = dx + dz - (area.half.x + grown) / diagonal,
                        left = dz - dx - (area.half.z + grown) / diagonal;
            const float back =
                std::min(dx + dz + (area.half.x + grown) / diagonal, dz - dx + (area.half.z + grown) / diagonal);
            ahead = std::max(right, left), isSunny = left > right;
            isWithin = ahead < 0 && back > 0;
            if (back - ahead < 0) ahead = 9;
        }
        if (isWithin) found = {Steps::Tread};
        else if (ahead >= 0 && ahead < rise) found = {Steps::Riser, ahead / rise, isSunny};
        else if (k == area.steps - 1 && ahead >= rise && ahead < rise + 0.5f)
            found = {Steps::Shade, 1 - (ahead - rise) / 0.5f};
    }
    return found;
}

/// How much of a ground lies here, so far outside of it: it frays into clods and tufts; burnt ground fades.
float coverAt(Floor floor, float d, float x, float z) {
    const float wide = floor == Floor::Soot ? 1.3f : 0.7f, soft = floor == Floor::Soot ? 0.45f : 0.2f;
    if (std::abs(d) >= wide) return d < 0 ? 1.f : 0.f;
    return smooth(-soft, soft, 0.5f - (0.3f + soft) * 1.1f * d / wide - roughness(x * 2.3f, z * 2.3f, 48, 3));
}

/// Nature has no straight rims.
float windingDistance(const Layout::Area& area, float x, float z) {
    float d = distance(area, x, z);
    if (isWinding(area.floor) && std::abs(d) < 3)
        d += (roughness(x * 0.45f, z * 0.45f, 41, 3) - 0.5f) * 3.2f + (swell(x * 3, z * 3, 45) - 0.5f) * 0.35f;
    return d;
}

}  // namespace

Ground::Part::Part(const Ground& ground, float left, float back, float right, float front) {
    for (const auto& area : ground.layout_.areas)  // banks are seen from far below
        if (art::isDeep(area.floor)) back = std::min(back, front - depthOf(area.floor) * depthAhead - 8);
    const float x = (left + right) / 2, z = (back + front) / 2,
                reach = std::hypot(right - left, front - back) / 2 + 3.5f;
    for (const auto& area : ground.layout_.areas)
        if (distance(area, x, z) < reach) areas_.push_back(&area);
}

bool Ground::Part::isDeep(float x, float z) const {
    bool deep = false;
    for (const auto* area : areas_)
        if (windingDistance(*area, x, z) < 0) deep = art::isDeep(area->floor);
    return deep;
}

bool Ground::Part::isWet(float x, float z) const {
    bool isMud = false;
    for (const auto* area : areas_)
        if (windingDistance(*area, x, z) < 0) isMud = area->floor == Floor::Mud;
    return isMud && puddleAt(x, z) > 0.5f;
}

bool Ground::Part::isBuiltFree(float x, float z) const {
    bool free = true;
    for (const auto* area : areas_)
        if (distance(*area, x, z) < 0.4f + stepsWide(*area) &&
            (isPaved(area->floor) || area->floor == Floor::Earth || area->floor == Floor::Ice))
            free = false;
    return free;
}

float Ground::Part::toStreet(float x, float z) const {
    float nearest = 1e9f;
    for (const auto* area : areas_)
        if (isPaved(area->floor)) nearest = std::min(nearest, distance(*area, x, z));
    return nearest;
}

FloorSpot Ground::Part::downAt(const Layout::Area& area, float x, float z) const {
    // shores slope: an upright bank would end in a straight edge wherever its rim turns away
    const float depth = depthOf(area.floor),
                slope = area.floor == Floor::Lava    ? 0.8f
                        : area.floor == Floor::Water ? 0.4f
                        : area.floor == Floor::Sky   ? 0.3f
                                                     : 0,
                cut = area.floor == Floor::Sky ? 0 : slope;  // what was cut out of a floor has upright walls
    bool isWall = false;
    const auto freeAt = [&](float deep) {  // how far the next bank is; where two lakes meet there is none
        const float back = z - deep * depthAhead;
        float free = -1, wall = 9;
        isWall = false;
        for (const auto* other : areas_) {
            const float d = windingDistance(*other, x, back);
            if (art::isDeep(other->floor)) {
                free = std::max(free, -d - cut * deep);
                continue;
            }
            const bool paved = isPaved(other->floor);
            if (paved) wall = std::min(wall, d);
            // beds within a paving have no shore
            if (const float left = d < wall ? d - slope * deep : d; left < 0 || left < free) {
                free = left;
                isWall = (other > &area || area.floor == Floor::Sky) && paved;
            }
        }
        return free;
    };
    const auto bankFrom = [&](float before, float deep) {
        const bool wall = isWall;
        for (int i = 0; i < 4; ++i)  // its face is smooth
            (freeAt((before + deep) / 2) <= 0 ? deep : before) = (before + deep) / 2;
        return bankAt(area.floor, wall, x, z, deep);
    };
    for (float before = 0, deep = std::min(0.05f, depth), last = 9, earlier = 9;;) {
        const float free = freeAt(deep);
        if (free <= 0) return bankFrom(before, deep);
        if (last < 0.2f && last < earlier && last < free) {  // a corner juts out between two steps, or just not
            float from = std::max(0.f, before - 0.05f), to = deep;
            for (int i = 0; i < 6; ++i) {
                const float a = std::lerp(from, to, 0.4f), b = std::lerp(from, to, 0.6f);
                const float atA = freeAt(a);
                if (atA <= 0) return bankFrom(from, a);
                const float atB = freeAt(b);
                if (atB <= 0) return bankFrom(a, b);
                if (atA < atB) to = b;
                else from = a;
            }
        }
        if (deep >= depth) break;
        earlier = last, last = free, before = deep;
        deep = std::min(depth, deep + std::max(0.05f, (free - 3.5f) / depthAhead));  // rims wind
    }
    // islands glow and are wet, too
    const float toBank =
        cut > 0 || area.floor == Floor::Bog ? freeAt(depth) : -windingDistance(area, x, z - depth * depthAhead);
    return deepAt(area.floor, x, z, toBank);
}

FloorSpot Ground::Part::at(float x, float z) const {
    FloorSpot spot = floorAt(Floor::Grass, x, z);
    const float street = toStreet(x, z);  // streets and squares have one common rim
    const Layout::Area* deep = nullptr;   // its bottom costs time: only what is seen in the end is painted
    float shore = 0;                      // of lava, so bright that its rim would show every pixel
    Floor under = Floor::Grass;
    bool isBuried = false;  // streets and squares below other ground have no rim

    for (const auto* area : areas_) {
        const Floor floor = area->floor;
        float d = windingDistance(*area, x, z);
        if (area->steps && d >= 0) {
            const Steps steps = stepsAt(*area, x, z);
            const float along = steps.isSunny ? x + z : z - x;
            if (steps.what == Steps::Tread) spot = {kerbAt(x, z) * stepTone(*area)};
            else if (steps.what == Steps::Riser) spot = {riserAt(along, steps.down, steps.isSunny) * stepTone(*area)};
            else if (steps.what == Steps::Shade) spot.colour = spot.colour * (1 - 0.4f * steps.down * steps.down);
            if (steps.what == Steps::Tread || steps.what == Steps::Riser) deep = nullptr;
        }
        if (floor == Floor::Emblem) {
            if (d < 0) spot = emblemAt(x, z, *area, spot), deep = nullptr;
        } else if (isPaved(floor)) {
            if (floor == Floor::Cobbles && !deep && std::abs(d) < 0.5f) {
                const Vec stone = cobbleMiddle(x, z);
                d = distance(*area, stone.x, stone.z);
            }
            // a street over another paving has a narrow rim of its own
            const float rim = floor >= Floor::Marble ? d : street,
                        line = !deep && isPaved(under) && under != floor ? std::min(-d, 0.3f + d) : -1;
            if (floor == Floor::Carpet && d < 0.12f && d > -0.5f) {
                if (d < 0) spot = {hemAt(x, z, -d)};
                else spot.colour = spot.colour * 0.7f;
            } else if (d < 0 && rim > -0.5f && floor != Floor::Cobbles)
                spot = {kerbAt(x, z) * stepTone(*area) * (0.6f + 0.4f * smooth(0, 0.07f, std::min(-rim, 0.5f + rim)))};
            else if (d < 0 && line > 0 && floor == Floor::Paving)
                spot = {kerbAt(x, z) * (0.6f + 0.4f * smooth(0, 0.06f, line))};
            else if (d < 0) spot = floorAt(floor, x, z);
            if (d < 0) deep = nullptr, under = floor;
            if (d < 0.35f) isBuried = false;
        } else if (art::isDeep(floor)) {
            if (d < 0) {
                deep = area, shore = floor == Floor::Lava ? smooth(-0.05f, 0, d) : 0;
                if (shore > 0) spot.colour = spot.colour * 0.35f, spot.glow += Rgb{0.5f, 0.13f, 0.02f};
            } else if (floor == Floor::Canal && d < 0.5f) spot = {kerbAt(x, z) * (d < 0.06f ? 1.15f : 0.95f)};
            else if (floor == Floor::Bog && d < 1.1f) {  // ever wetter toward the water, here more, there less
                const float wide = 0.2f + 0.9f * swell(x * 0.9f, z * 0.9f, 46);
                spot = {mix(soakedAt(x, z), spot.colour, smooth(0, wide, d)), spot.grass * smooth(0, wide, d)};
            } else if (floor == Floor::Water && d < 0.7f)  // damp earth
                spot = {mix(floorAt(Floor::Earth, x, z).colour * 0.85f, spot.colour, smooth(0.1f, 0.7f, d)),
                        spot.grass * smooth(0.2f, 0.7f, d)};
            else if (floor == Floor::Lava && d < 1.6f)  // everything near it is burnt and lit
                spot.colour = spot.colour * (0.35f + 0.65f * smooth(0, 1.2f, d)), spot.grass *= smooth(0.8f, 1.6f, d),
                spot.glow += Rgb{0.5f, 0.13f, 0.02f} * smooth(1.6f, 0, d);
        } else if (const float cover = deep ? float(d < 0) : coverAt(floor, d, x, z); cover > 0) {
            const FloorSpot over = floorAt(floor, x, z);
            spot = mix(spot, over, cover);
            if (cover > 0.5f) under = floor, isBuried = true;
            if (deep) spot.colour = spot.colour * (0.6f + 0.4f * smooth(0, -0.3f, d));
            deep = nullptr;
        }
    }
    if (deep && deep->floor == Floor::Lava) {  // so bright that where it meets its bank one would see every pixel
        constexpr float dx = 0.25f / 60, dz = 0.25f / 30;
        const FloorSpot a = downAt(*deep, x - dx, z - dz), b = downAt(*deep, x + dx, z + dz);
        FloorSpot down = mix(a, b, 0.5f);
        if (std::abs(a.colour.g + a.glow.g - b.colour.g - b.glow.g) > 0.03f)
            down = mix(down, mix(downAt(*deep, x - dx, z + dz), downAt(*deep, x + dx, z - dz), 0.5f), 0.5f);
        return mix(down, spot, shore);
    }
    if (deep) return downAt(*deep, x, z);
    if (!isBuried && street > 0 && street < 0.35f && spot.grass > 0)
        spot.colour = spot.colour * (0.72f + 0.8f * street), spot.grass *= street * 2;
    return spot;
}

}  // namespace art
