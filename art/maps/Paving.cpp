/*
 * Paints laid floors: for a point on the ground pavingAt picks the pattern of that floor and
 * returns its colour, and for brick and relic also how much grass grows there. The patterns of
 * stones and boards work alike: they turn x and z into a grid of cells, find the stone the point
 * lies in, draw its tone from the cell number and a seed, and blend toward a joint colour by the
 * distance to the stone's rim. Nothing is kept between calls, so neighbouring points agree on a
 * stone simply because they reach the same cell.
 */
#include "art/maps/Paving.h"

#include <cmath>

#include "art/common/Numbers.h"

namespace art {

float ageAt(float x, float z) {
    return 0.8f + 0.36f * smooth(0.25f, 0.75f, roughness(x * 0.16f, z * 0.16f, 401, 4)) +
           0.1f * (roughness(x * 3, z * 3, 405, 3) - 0.5f);
}

namespace {

/// Slabs laid along the streets.
Rgb slabs(float x, float z, float wide, float high, Rgb colour, float gap) {
    // x + z and z - x are axes at 45 degrees to the map, so the courses run aslant across it.
    const float u = (x + z) * diagonal, v = (z - x) * diagonal;
    const int row = int(std::floor(v / high));
    // Odd rows move by half a slab so that cross joints do not line up from row to row; `row & 1`
    // is 1 for row -1 too.
    const float shifted = u / wide + float(row & 1) * 0.5f;
    const int column = int(std::floor(shifted));
    const float a = part(shifted) * wide, b = part(v / high) * high;
    // Distance to the nearest of the four edges, in floor units; the swell moves it by up to 0.015
    // so that no joint looks ruled.
    const float rim = std::min({a, wide - a, b, high - b}) + (swell(x * 7, z * 7, 71) - 0.5f) * 0.03f;
    const float worn = roughness(x * 2.6f, z * 2.6f, 73);
    Rgb c = colour * ((0.88f + 0.2f * random(column, row, 72)) * (0.84f + 0.32f * worn));
    c = mix(c, c * Rgb{0.95f, 0.98f, 0.88f}, smooth(0.55f, 0.75f, roughness(x * 0.3f, z * 0.3f, 75, 3)));
    // About seven slabs in a hundred are cracked. The crack crosses between a quarter and three
    // quarters of the width, leans with `slope` and zigzags a little with b.
    if (random(column, row, 74) > 0.93f) {
        const float from = random(column, row, 76), slope = random(column, row, 78) - 0.5f;
        const float crack =
            std::abs(a - wide * (0.25f + 0.5f * from) - slope * b - 0.05f * std::abs(part(b * 3 + from) - 0.5f));
        c = c * (0.68f + 0.32f * smooth(0.004f, 0.025f, crack));
    }
    if (std::min(a, high - b) < gap * 2.2f) c = c * 1.08f;  // edges that look toward the sun
    // The joint colour holds up to 0.4 of the gap and the stone is pure from the full gap on: with
    // 0.035 that is from 0.014 to 0.035.
    return mix(Rgb(0x444132), c, smooth(gap * 0.4f, gap, rim));
}

/// The stone of a cobbled street that lies there.
struct Cobble {
    // `lit` is how far the point lies from the stone's centre along v, and `rim` falls to 0 on the
    // border with the next stone.
    float tone = 0, lit = 0, rim = 0;
    Vec middle;
};
// Each cell of a slanted grid holds one centre at a random place, and the point belongs to the
// nearest one. The centre keeps 0.15 away from its cell's borders, which stops stones from
// shrinking to slivers.
Cobble cobbleAt(float x, float z) {
    constexpr float size = diagonal * 2.3f;
    const float u = (x + z) * size, v = (z - x) * size;
    // These are squared distances. The centre in the point's own cell is at most 0.85 away on both
    // axes, 1.445 squared, so 9 is sure to be replaced and a stone is found.
    float first = 9, second = 9;
    Cobble stone;
    for (int i = -1; i <= 1; ++i) {
        for (int k = -1; k <= 1; ++k) {
            const int cx = int(std::floor(u)) + i, cz = int(std::floor(v)) + k;
            const float dx = float(cx) + 0.15f + 0.7f * random(cx, cz, 81) - u,
                        dz = float(cz) + 0.15f + 0.7f * random(cx, cz, 82) - v;
            const float d = dx * dx + dz * dz;
            if (d < first) {
                second = first, first = d, stone.tone = random(cx, cz, 83), stone.lit = dz;
                // Turns the offset back from the slanted grid to x and z: as dx = (x' + z') * size
                // and dz = (z' - x') * size, half their difference and half their sum give the two
                // parts.
                stone.middle = {x + (dx - dz) / (2 * size), 0, z + (dx + dz) / (2 * size)};
            } else second = std::min(second, d);
        }
    }
    // Both are rooted before subtracting; where two centres are equally far the difference is 0,
    // which is the joint.
    stone.rim = std::sqrt(second) - std::sqrt(first);
    return stone;
}

// The side of a stone with lower v gets darker: at `lit` 0.4 the factor is 1 - 0.14 = 0.86, and at
// -0.4 it is 1.14.
Rgb cobblesAt(float x, float z) {
    const Cobble s = cobbleAt(x, z);
    const Rgb c = mix(Rgb(0x645f53), Rgb(0x857e6d), s.tone) *
                  ((1 - s.lit * 0.35f) * (0.85f + 0.3f * roughness(x * 3, z * 3, 84, 3)));
    return mix(Rgb(0x403d2f), c, smooth(0.03f, 0.16f, s.rim));
}

Rgb polishedAt(float x, float z) {
    Rgb c = slabs(x, z, 1.6f, 1.6f, Rgb(0x6f675f), 0.03f);
    const float u = part((x + z) * diagonal / 1.6f) - 0.5f, v = part((z - x) * diagonal / 1.6f) - 0.5f;
    // Adding the two distances makes the lozenge: its fill reaches 0.2 of 1.6, so 0.32 units from
    // the middle, and its dark line goes on to 0.376.
    const float r = std::abs(u) + std::abs(v);  // a lozenge in every slab
    if (r < 0.2f) c = c * Rgb{1.25f, 1.05f, 0.75f};
    else if (r < 0.235f) c = c * 0.7f;
    return c;
}

/// Burnt grey bricks in the herringbone of a scholar's court, moss between them.
FloorSpot brickAt(float x, float z) {
    constexpr float size = 0.34f;
    const float u = (x + z) * diagonal / size, v = (z - x) * diagonal / size;
    // The diagonal number `(i - k) & 3` repeats every four cells and stays within 0 to 3 for
    // negative differences too, which the tests below rely on.
    const int i = int(std::floor(u)), k = int(std::floor(v)), place = (i - k) & 3;
    const bool isAlong = place < 2;  // two by two cells make a brick
    // Leads both cells of a brick to the same origin. Cells (0, 0) and (1, 0) have places 0 and 1
    // and share (0, 0); cells (0, 1) and (0, 2) have places 3 and 2 and share (0, 1), standing
    // across the first brick.
    const int ci = place == 1 ? i - 1 : i, ck = place == 2 ? k - 1 : k;
    const float a = u - float(ci), b = v - float(ck), wide = isAlong ? 2.f : 1.f, high = isAlong ? 1.f : 2.f;
    const float rim = std::min({a, wide - a, b, high - b}) * size + (swell(x * 9, z * 9, 411) - 0.5f) * 0.02f;
    const float tone = random(ci, ck, 412), worn = roughness(x * 4, z * 4, 413, 3);
    Rgb c = mix(Rgb(0x565f63), Rgb(0x7f8480), tone) * ((0.82f + 0.36f * worn) * ageAt(x, z));
    if (tone > 0.94f) c = c * Rgb{1.12f, 0.94f, 0.8f};
    if (std::min(a, high - b) * size < 0.05f) c = c * 1.12f;
    const float moss = smooth(0.5f, 0.72f, roughness(x * 0.28f, z * 0.28f, 415, 4));
    // Moss eats into the brick: full brick begins 0.028 from the rim where there is none, and
    // 0.068 where moss is 1.
    const float open = smooth(0.008f, 0.028f + 0.04f * moss, rim);
    c = mix(c, Rgb(0x5e7040), moss * 0.28f * worn);
    // Grass grows only in the open joint, in step with the moss, and reaches 0.5 at most.
    return {mix(mix(Rgb(0x33362e), Rgb(0x4f6332), moss), c, open), (1 - open) * moss * 0.5f};
}

/// Flags of dark slate, broken as ice breaks.
FloorSpot slateAt(float x, float z) {
    const float u = x * 0.72f, v = z * 0.72f;
    // p is the offset to the nearest centre and q to the second nearest; both are needed to tell
    // how far the broken edge is.
    float first = 9, second = 9, px = 0, pz = 0, qx = 0, qz = 0, tone = 0;
    int ci = 0, ck = 0;
    for (int i = -1; i <= 1; ++i)
        for (int k = -1; k <= 1; ++k) {
            const int cx = int(std::floor(u)) + i, cz = int(std::floor(v)) + k;
            const float dx = float(cx) + 0.1f + 0.8f * random(cx, cz, 421) - u,
                        dz = float(cz) + 0.1f + 0.8f * random(cx, cz, 422) - v, d = dx * dx + dz * dz;
            // The old nearest must move into q before p is overwritten, or the neighbour across
            // the edge would be lost.
            if (d < first) second = first, qx = px, qz = pz, first = d, px = dx, pz = dz, ci = cx, ck = cz;
            else if (d < second) second = d, qx = dx, qz = dz;
        }
    tone = random(ci, ck, 423);
    // The floor of 0.05 keeps the divisions below from blowing up when two centres nearly
    // coincide.
    const float apart = std::max(0.05f, std::hypot(qx - px, qz - pz));
    // The difference of squared distances over twice the gap between the centres is the true
    // distance to the line midway between them; dividing by 0.72 brings it back to floor units.
    const float rim = (second - first) / (2 * apart) / 0.72f + (swell(x * 6, z * 6, 424) - 0.5f) * 0.03f;
    // The same noise read twice, 0.1 apart: the difference is its slope, which shades the layers
    // as if they stood out.
    const float layer = roughness(x * 1.1f + 3 * tone, z * 2.4f, 425, 4),
                below_ = roughness(x * 1.1f + 3 * tone, z * 2.4f + 0.1f, 425, 4);
    Rgb c =
        mix(Rgb(0x41484f), Rgb(0x757a7c), 0.55f * tone + 0.45f * layer) * (ageAt(x, z) * (1 + 2.2f * (below_ - layer)));
    if (tone > 0.82f) c = c * Rgb{1.05f, 0.95f, 0.98f};
    // Works only within 0.1 of the edge. A neighbour toward +x darkens this edge, one toward +z
    // brightens it.
    const float bevel = smooth(0.1f, 0.03f, rim) * (qx * 0.55f - qz * 0.83f) / apart;  // toward the sun
    c = c * (1 - 0.5f * bevel);
    return {mix(Rgb(0x1d2124), c, smooth(0.012f, 0.045f, rim))};
}

/// White stone with a breath of green; where four slabs meet, a small one of jade, and clouds cut into every third.
FloorSpot jadeAt(float x, float z) {
    constexpr float size = 2.1f;
    const float u = (x + z) * diagonal / size, v = (z - x) * diagonal / size;
    // Distances to the nearest grid lines in floor units; both are small only where four slabs
    // meet, so `corner` below 0.24 is a square 0.48 wide.
    const float du = std::abs(u - std::round(u)) * size, dv = std::abs(v - std::round(v)) * size,
                corner = std::max(du, dv);
    const int i = int(std::floor(u)), k = int(std::floor(v));
    // A vein runs where the noise passes through 0.5. The random shift differs from slab to slab,
    // so veins break off at the joints as in cut stone.
    const float vein = std::abs(roughness(x * 0.45f + 2 * random(i, k, 431), z * 0.65f, 432, 5) - 0.5f);
    const float cloudy = roughness(x * 0.7f, z * 0.7f, 437, 4), age = 0.35f + 0.65f * ageAt(x, z);
    if (corner < 0.24f) {
        const Rgb stone = mix(Rgb(0x4f7a6c), Rgb(0x7fa595), cloudy) * age;
        return {mix(Rgb(0x5d6c62), stone, smooth(0.235f, 0.205f, corner))};
    }
    Rgb c = mix(Rgb(0x98a39b), Rgb(0xb6bbae), cloudy) * ((0.9f + 0.16f * random(i, k, 433)) * age);
    c = mix(mix(Rgb(0x7d968b), c, 0.45f), c, smooth(0, 0.03f, vein));
    if (random(i, k, 434) < 0.34f) {  // three curls and their tail
        const float a = part(u) - 0.5f, b = part(v) - 0.5f, r = std::hypot(a, b) * size,
                    turn = std::atan2(b, a) / 6.2831853f;
        // Three arms wind outward. The factor of `turn` must be whole: where the angle jumps from
        // 0.5 to -0.5 the value changes by exactly 3, which `part` drops, so no seam shows. 0.32
        // is 1 / 3.1 and turns the result into floor units.
        const float line = std::abs(part(r * 3.1f - turn * 3) - 0.5f) * 0.32f, groove = smooth(0.05f, 0.015f, line);
        c = c * (1 - 0.24f * groove * smooth(0.74f, 0.66f, r) * smooth(0.1f, 0.16f, r));
    }
    if (part(v) * size > size - 0.07f || part(u) * size < 0.07f) c = c * 1.07f;  // edges toward the sun
    return {mix(Rgb(0x59675f), c, smooth(0.008f, 0.03f, std::min(du, dv)))};
}

/// What is left of a great floor: slabs that sank and tilted, grass in their joints, earth where one is gone.
FloorSpot relicAt(float x, float z) {
    constexpr float wide = 1.55f, high = 1.15f;
    // Bends both axes a little, so that the rows themselves are no longer straight.
    const float bend = 0.12f * (roughness(x * 0.5f, z * 0.5f, 441, 3) - 0.5f);
    const float u = (x + z) * diagonal + bend, v = (z - x) * diagonal - bend;
    const int row = int(std::floor(v / high));
    const float shifted = u / wide + 0.37f * float(row & 3);
    const int column = int(std::floor(shifted));
    const float a = part(shifted) * wide, b = part(v / high) * high, lost = random(column, row, 442);
    const float rough = (roughness(x * 3.2f, z * 3.2f, 443, 3) - 0.5f) * 0.22f;
    const float sunk = random(column, row, 444), corner = std::min(a, wide - a) + std::min(b, high - b);
    // From here on `rim` is the least distance to whatever ends the stone; breaks and cracks lower
    // it, and the cover below opens there.
    float rim = std::min({a, wide - a, b, high - b}) + rough * 0.55f;
    // Cuts the corners along the line where the distances to both sides add up to 0.45; 0.7 is
    // about 1 / sqrt(2), which makes the sum a distance from that line.
    if (random(column, row, 445) > 0.6f) rim = std::min(rim, (corner - 0.45f) * 0.7f + rough);  // its corners broke off
    // cracks run through those that bore too much
    const float split = random(column, row, 446);
    if (split > 0.55f)
        rim = std::min(
            rim, std::abs((a - wide * (0.3f + 0.4f * sunk)) + (b - high / 2) * (split - 0.78f) * 4 + rough) - 0.01f);
    const float gap = 0.035f + 0.05f * sunk;
    const FloorSpot grass = floorAt(Floor::Grass, x, z);
    const float green = smooth(0.36f, 0.6f, roughness(x * 0.35f, z * 0.35f, 447, 4));
    const Rgb soil = floorAt(Floor::Earth, x, z).colour * 0.62f;
    const FloorSpot between{mix(soil, grass.colour * 0.82f, green), green * 0.9f};
    const bool isGone = lost > 0.9f;
    // A lost slab has no cover at all, so soil and grass show over its whole place.
    const float cover = isGone ? 0 : smooth(gap * 0.5f, gap, rim);
    const float tiltU = random(column, row, 448) - 0.5f, tiltV = random(column, row, 449) - 0.5f;
    // The first two terms light a slab as a whole, the last lets its light change from side to
    // side; together they stay within 0.81 and 1.19.
    const float slope =
        1 + 0.16f * tiltU + 0.12f * tiltV + 0.1f * (tiltU * (a / wide - 0.5f) + tiltV * (b / high - 0.5f));
    const float worn = roughness(x * 2.4f, z * 2.4f, 450);
    Rgb c = mix(Rgb(0x77705e), Rgb(0x9b9380), 0.35f + 0.5f * (random(column, row, 451) - 0.3f)) *
            (slope * (0.78f + 0.4f * worn) * ageAt(x, z));
    c = mix(c, Rgb(0x66744a), 0.5f * smooth(0.55f, 0.78f, roughness(x * 0.9f, z * 0.9f, 453)) * green);  // lichen
    if (!isGone && rim < gap + 0.06f) c = c * (a < wide / 2 ? 1.2f : 0.84f);
    // The grass fades with the same cover as the colour, so none stands on the stone.
    return {mix(between.colour, c, cover), between.grass * (1 - cover)};
}

/// Thick boards across a bridge.
FloorSpot planksAt(float x, float z) {
    const float u = (x + z) * diagonal, v = (z - x) * diagonal;
    constexpr float wide = 0.52f;
    const int row = int(std::floor(u / wide));
    // Five shifts of 0.41 of a length take turns, so the ends of neighbouring boards do not meet.
    const float length = 4.6f, shifted = v / length + 0.41f * float(row % 5);
    const int board = int(std::floor(shifted));
    const float a = part(u / wide) * wide, b = part(shifted) * length, tone = random(row, board, 461);
    const float rim = std::min({a, wide - a, b, length - b}) + (swell(x * 5, z * 5, 462) - 0.5f) * 0.015f;
    // Noise stretched along v, 9 to 0.7, gives long fibres; the tone moves it so that they do not
    // run on into the next board.
    const float grain = roughness(u * 9 + 7 * tone, v * 0.7f, 463, 3),
                knot = roughness(u * 2.4f + 3 * tone, v * 0.9f, 466, 2);
    Rgb c = mix(Rgb(0x5a4836), Rgb(0x8d7759), 0.5f * tone + 0.5f * knot) * ((0.7f + 0.6f * grain) * ageAt(x, z));
    c = mix(c, Rgb(0x7d7d74), 0.45f * smooth(0.45f, 0.7f, roughness(x * 0.5f, z * 0.5f, 468, 3)));  // bleached
    if (a < 0.06f) c = c * 1.2f;
    else if (a > wide - 0.07f) c = c * 0.78f;
    // Folding a and b about the middle makes one test draw four nails: 0.16 from either end and
    // 0.13 to both sides of the middle line.
    const float nail = std::hypot(std::min(b, length - b) - 0.16f, std::abs(a - wide / 2) - 0.13f);
    if (nail < 0.035f) c = Rgb(0x2a2623);
    return {mix(Rgb(0x14120f), c, smooth(0.008f, 0.03f, rim))};
}

/// Sand that is raked each morning and trodden all day.
FloorSpot drillAt(float x, float z) {
    // The height of the sand. Where it is trodden, lumps replace the furrows, which lie 2 * pi /
    // 26, about 0.24, apart.
    const auto high = [](float px, float pz) {
        const float u = (px + pz) * diagonal, trodden = smooth(0.36f, 0.56f, roughness(px * 0.3f, pz * 0.3f, 471, 3));
        return 0.55f * trodden * roughness(px * 2.4f, pz * 2.4f, 474, 3) + 0.05f * (1 - trodden) * std::sin(u * 26);
    };
    // Light comes from the height difference of two points on opposite sides; the clamp below
    // holds its factor between 0.65 and 1.3.
    const float slope = high(x + 0.03f, z - 0.045f) - high(x - 0.03f, z + 0.045f);
    const Rgb c = mix(Rgb(0x8d7548), Rgb(0xb59a68), roughness(x * 0.35f, z * 0.35f, 477, 4));
    return {c * (ageAt(x, z) * (1 - std::clamp(slope * 2.6f, -0.3f, 0.35f)) *
                 (0.93f + 0.14f * swell(x * 17, z * 17, 479)))};
}

/// What an emperor walks on: dark marble, each slab with its own veins, and gold between them.
FloorSpot gildedAt(float x, float z) {
    constexpr float size = 1.9f;
    const float u = (x + z) * diagonal / size, v = (z - x) * diagonal / size;
    const int i = int(std::floor(u)), k = int(std::floor(v));
    const float a = part(u), b = part(v), rim = std::min({a, 1 - a, b, 1 - b}) * size;
    const float tone = random(i, k, 481), grain = roughness(x * 3.4f, z * 3.4f, 482, 3),
                vein = std::abs(roughness(x * 0.8f + 7 * tone, z * 1.1f - 5 * tone, 486, 5) - 0.5f);
    Rgb c = mix(Rgb(0x4a3d32), Rgb(0x67543f), 0.55f * tone + 0.45f * grain) * (0.88f + 0.24f * grain);
    c = mix(mix(c, Rgb(0xa08a68), 0.4f), c, smooth(0, 0.013f, vein));
    const float bevel = smooth(0.17f, 0.08f, rim);  // its edges are cut; those toward the sun are lit
    // Near the low u or the high v edge the bevel brightens by up to 0.28, near the other two it
    // darkens by up to a quarter.
    c = c * (1 + bevel * (std::min(a, 1 - b) < std::min(b, 1 - a) ? 0.28f : -0.25f));
    const float s = std::abs(a - 0.5f), t = std::abs(b - 0.5f), flower = std::hypot(s, t) * size;
    // The radius swings between 0.34 and 0.46 and peaks along both slab axes, which gives four
    // petals; every other slab has them, as on a chessboard.
    const float petal = 0.34f + 0.12f * std::abs(std::cos(2 * std::atan2(t, s)));
    if ((i + k) % 2 == 0 && std::abs(flower - petal) < 0.03f) c = Rgb(0x967438) * (0.8f + 0.4f * grain);
    if ((i + k) % 2 == 0 && flower < 0.1f) c = Rgb(0x967438) * (0.8f + 0.4f * grain);
    return {mix(Rgb(0x967438) * (0.75f + 0.5f * grain), c, smooth(0.03f, 0.05f, rim)) * (0.4f + 0.6f * ageAt(x, z))};
}

/// Red sandstone, one pair of slabs lying along, the next across.
FloorSpot redstoneAt(float x, float z) {
    constexpr float size = 1.3f;
    const float u = (x + z) * diagonal / size, v = (z - x) * diagonal / size;
    const int i = int(std::floor(u)), k = int(std::floor(v));
    float a = part(u), b = part(v);
    // Swapping the axes in every other cell is what turns its pair of slabs across.
    if ((i + k) & 1) std::swap(a, b);
    const int half = b > 0.5f;
    // Each cell is halved along b. With b = 0.8 the point is in the second half, `part(1.6)` is
    // 0.6, and 0.4 * 1.3 / 2 = 0.26 is the distance to the long edge.
    const float along = std::min(a, 1 - a) * size, across = std::min(part(b * 2), 1 - part(b * 2)) * size / 2;
    const float rim = std::min(along, across) + (swell(x * 7, z * 7, 491) - 0.5f) * 0.03f;
    // `i * 2 + half` gives the two slabs of a cell numbers of their own, so their tones differ.
    const float tone = random(i * 2 + half, k, 492), worn = roughness(x * 2.6f, z * 2.6f, 493);
    const float band = roughness(x * 0.4f + tone, z * 2.2f + 4 * tone, 496, 3);
    Rgb c = mix(mix(Rgb(0x7d5646), Rgb(0xa5806a), tone), Rgb(0x9a8a76), 0.4f * smooth(0.4f, 0.7f, band)) *
            ((0.76f + 0.46f * worn) * ageAt(x, z));
    return {mix(Rgb(0x3e2d26), c, smooth(0.012f, 0.04f, rim))};
}

Rgb woven(Rgb colour, float x, float z) {
    return colour * ((0.9f + 0.2f * swell((x + z) * 21, (z - x) * 3, 241)) *
                     (0.9f + 0.2f * roughness(x * 0.5f, z * 0.5f, 243, 3)));
}

/// Gold blossoms in rows, darker leaves woven between them.
Rgb carpetAt(float x, float z) {
    const float u = (x + z) * diagonal, v = (z - x) * diagonal;
    // Below 0 inside the blossom, above 0 outside; the six petals reach 0.22 and the notches 0.12
    // of a repeat.
    const auto blossom = [](float a, float b) {
        const float r = std::hypot(a, b), turn = std::atan2(b, a);
        return r - 0.17f - 0.05f * std::cos(6 * turn);
    };
    const float a = part(u / 1.3f) - 0.5f, b = part(v / 1.3f) - 0.5f, near = blossom(a, b),
                between = blossom(part(u / 1.3f + 0.5f) - 0.5f, part(v / 1.3f + 0.5f) - 0.5f);
    Rgb c = mix(Rgb(0x6c1a16), Rgb(0x8c2a20), smooth(0, 0.04f, std::abs(between)));
    if (between < -0.05f) c = Rgb(0x74201a);
    c = mix(Rgb(0xb08a3e), c, smooth(0.012f, 0.028f, std::min(std::abs(near), std::abs(std::hypot(a, b) - 0.06f))));
    return woven(c, x, z);
}

}  // namespace

// Patterns that return a bare colour leave the rest of the spot at its defaults. A floor without a
// case of its own gets the large square slabs.
FloorSpot pavingAt(Floor floor, float x, float z) {
    switch (floor) {
        case Floor::Polished:
            return {polishedAt(x, z)};
        case Floor::Carpet:
            return {carpetAt(x, z)};
        case Floor::Brick:
            return brickAt(x, z);
        case Floor::Slate:
            return slateAt(x, z);
        case Floor::Jade:
            return jadeAt(x, z);
        case Floor::Relic:
            return relicAt(x, z);
        case Floor::Planks:
            return planksAt(x, z);
        case Floor::Drill:
            return drillAt(x, z);
        case Floor::Gilded:
            return gildedAt(x, z);
        case Floor::Redstone:
            return redstoneAt(x, z);
        case Floor::Cobbles:
            return {cobblesAt(x, z)};
        case Floor::Paving:
            return {slabs(x, z, 1.1f, 0.7f, Rgb(0x7a7467), 0.035f)};
        default:
            return {slabs(x, z, 1.4f, 1.4f, Rgb(0x8f897a), 0.035f)};
    }
}

// Runs the same search as the colour, so an edge laid by this point follows the stones that
// cobblesAt paints.
Vec cobbleMiddle(float x, float z) { return cobbleAt(x, z).middle; }

// The light falls by 0.35 for each unit down, and the first 0.04 of every 1.3 long block is its
// dark joint.
Rgb riserAt(float along, float down, bool isSunny) {
    const int block = int(std::floor(along / 1.3f));
    const float joint = part(along / 1.3f) * 1.3f, grain = roughness(along * 2.2f, down * 1.5f, 521, 3);
    return Rgb(0x8d8778) * ((isSunny ? 0.86f : 0.5f) * (0.85f + 0.3f * random(block, 0, 522)) *
                            (0.78f + 0.44f * grain) * (1 - 0.35f * down) * (joint < 0.04f ? 0.6f : 1));
}

Rgb hemAt(float x, float z, float in) {
    // Knots 0.625 apart in x + z sit midway between the two gold bands, at 0.26 from the edge.
    const float along = part((x + z) * 1.6f) - 0.5f, knot = std::hypot(along * 0.5f, in - 0.26f);
    const bool isGold = (in > 0.07f && in < 0.13f) || (in > 0.39f && in < 0.45f) || knot < 0.06f;
    return woven(isGold ? Rgb(0xb8913f) : Rgb(0x54120f), x, z) * (in < 0.05f ? 0.7f : 1);
}

// A course 50 deep leaves little but the cross joints, 1.3 apart.
Rgb kerbAt(float x, float z) { return slabs(x, z, 1.3f, 50, Rgb(0x938d7e), 0.04f); }

}  // namespace art
