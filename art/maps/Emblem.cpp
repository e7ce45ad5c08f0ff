/*
 * Paints round signs laid into the floor, one spot at a time. `emblemAt` measures how far the spot
 * is from the middle, with 1 at the outer edge, and picks the zone: outer stones, border, narrow
 * ring or the bed with the sign. `inlayOf` gives the colours and `borderAt` the border's pattern.
 * At the end cracks and gaps let the floor below show through; an area without a sign returns
 * before that. `stepTone` stands apart and gives a tone for an area's floor.
 */
#include "art/maps/Emblem.h"

#include <cmath>
#include <string_view>

#include "art/common/Numbers.h"
#include "art/maps/Paving.h"
#include "art/maps/models/Carving.h"

namespace art {
namespace {

/// What a sign is made of: its bed's rings, itself.
struct Inlay {
    Rgb light, dark, ring, sign, glow;
    bool isCut;  // into the bed, not laid upon it
};
// The rows follow the order of `Ink`, whose value is the index; a new ink needs its row here.
const Inlay& inlayOf(Ink ink) {
    static const Inlay all[] = {
        {Rgb(0x9f998a), Rgb(0x4c4d50), Rgb(0x8f7a48), Rgb(0xb08a42), {}, false},
        {Rgb(0xa7a698), Rgb(0x4a5052), Rgb(0x7c8684), Rgb(0xc4c0b0), {}, false},
        {Rgb(0xa3937c), Rgb(0x4d403a), Rgb(0x8f7a48), Rgb(0xa83422), {}, false},
        {Rgb(0x8c8e78), Rgb(0x4b5140), Rgb(0x74785c), Rgb(0x5f7a38), {}, true},
        {Rgb(0x8fabbc), Rgb(0x3d6380), Rgb(0xa4bfcb), Rgb(0xa9cfe2), {0.02f, 0.09f, 0.14f}, false},
        {Rgb(0x74787a), Rgb(0x2f3539), Rgb(0x51605f), Rgb(0x2f8f86), {0.05f, 0.46f, 0.44f}, true},
        {Rgb(0x6b5d54), Rgb(0x2c2522), Rgb(0x6e4a34), Rgb(0x5a2410), {0.95f, 0.34f, 0.05f}, true},
    };
    return all[int(ink)];
}

constexpr std::u32string_view warlike = U"武勇战攻守霸旗擂牛羊狮";  // signs in a fret, as on bronze

bool isOneOf(std::u32string_view signs, char32_t sign) { return signs.find(sign) != signs.npos; }

/// The pattern around a sign; `high` from the inner rim of its ring to the outer one.
Rgb borderAt(char32_t sign, float angle, float high, const Inlay& inlay, Rgb bed, bool& isPattern) {
    const Rgb light = inlay.light, dark = inlay.dark, gold = inlay.ring;
    isPattern = true;
    if (isOneOf(warlike, sign)) {
        static const char* const rows[] = {"######..", "#....#..", "#.##.#..", "#.#..#..", "#.######"};
        // Five rows of 0.16 between 0.1 and 0.9: a `high` of 0.5 falls into row 2. Below 0.1 the
        // cast would also give row 0, hence the test on `high`.
        const int row = int((high - 0.1f) / 0.16f), column = int(part(angle * 26) * 8);
        if (high > 0.1f && row < 5 && rows[row][column] == '#') return dark;
    } else if (isOneOf(U"莲喜宝皇陵", sign)) {  // petals of a lotus, a second row behind them
        const auto petal = [&](float turn, float tall) {
            // Above 0 within a petal and growing away from its outline, so that values up to 0.07
            // can draw a dark rim.
            const float a = std::abs(part(angle * 20 + turn) - 0.5f), t = high / tall;
            return t < 1 ? 0.47f * std::pow(1 - t, 0.45f) * (0.78f + 0.5f * t) - a : -1;
        };
        const float near = petal(0, 0.86f), far = petal(0.5f, 0.98f);
        if (near > 0.07f) return mix(gold, light, 0.35f + 0.6f * high);
        return near > 0 ? dark : far > 0.06f ? mix(gold, light, 0.2f) * 0.8f : dark;
    } else if (isOneOf(U"妖兽冥炎龙魔", sign)) {  // tongues of fire, bent by the wind
        // The shift grows with the square of the height, so the tips bend most. `tip` is 1 along a
        // tongue's middle, and taking `high` from it narrows the tongue upwards.
        const float a = part(angle * 18 + 0.45f * high * high), tip = 1 - std::abs(a * 2 - 1);
        const float flame = tip - high * 0.95f;
        return flame > 0.12f ? mix(bed * 1.6f, gold, 0.75f - 0.6f * high) : flame > 0 ? gold : dark * 0.75f;
    }
    // Gaps in the fret and signs in none of the lists end here. The caller lays plain stones for
    // the former and trigrams for the latter.
    isPattern = false;
    return light;
}

}  // namespace

FloorSpot emblemAt(float x, float z, const Layout::Area& area, const FloorSpot& below) {
    const Inlay& inlay = inlayOf(area.ink);
    const Rgb light = inlay.light, dark = inlay.dark, gold = inlay.ring, bed(area.bed);
    // `tx` and `tz` stay on the map, for joints and weather that take no heed of the sign; x and z
    // count from its middle.
    const float tx = x, tz = z, radius = area.half.x;
    x -= area.line[0].x, z -= area.line[0].z;
    const char32_t sign = area.sign;
    const float r = std::hypot(x, z) / radius, angle = std::atan2(z, x) / 6.2831853f + 0.5f;
    const float worn = 0.84f + 0.32f * roughness(x * 2.6f, z * 2.6f, 73);
    const auto ring = [&](float from, float to, int stones, Rgb colour) {
        // Distances are in the map's measure, so joints stay equally wide whatever the radius.
        // `along` is the way to the nearer joint on the circle.
        const float a = part(angle * float(stones)), along = std::min(a, 1 - a) * 6.28f * r * radius / float(stones);
        const float joint = std::min({along, (r - from) * radius, (to - r) * radius});
        return mix(Rgb(0x444132), colour * (worn * (0.9f + 0.2f * random(int(angle * float(stones)), stones, 72))),
                   smooth(0.012f, 0.035f, joint));
    };
    const auto trigrams = [&] {  // eight signs of three lines, whole or broken
        const float a = part(angle * 8) - 0.5f, line = (r - 0.775f) / 0.05f, across = a * 6.28f * r * radius / 8;
        // `& 7` brings 8, at an angle of 1, back to 0. Each of the three bits that is set breaks a
        // line, the innermost first: 5 breaks the first and the third.
        const int which = int(angle * 8) & 7, row = int(line);
        const bool isLine = line > 0 && row < 3 && part(line) > 0.35f && std::abs(across) < 0.15f * radius;
        const bool isBroken = (which >> row & 1) && std::abs(across) < 0.025f * radius;
        return isLine && !isBroken ? dark * worn : ring(0.76f, 0.93f, 24, light);
    };
    if (!sign) {
        if (r > 0.93f) return {ring(0.93f, 1, 48, dark)};
        if (r > 0.76f) return {trigrams()};
        if (r > 0.7f) return {ring(0.7f, 0.76f, 40, gold)};
        const float size = 0.7f * radius, half = size / 2;  // light and dark embrace each other
        // Two circles of half the size touch in the middle: one is light with a dark eye, the
        // other dark with a light one, and beyond them the sign of x decides.
        const float up = std::hypot(x, z + half), low = std::hypot(x, z - half);
        bool isDark = x > 0;
        if (up < half) isDark = up < half * 0.28f;
        else if (low < half) isDark = low >= half * 0.28f;
        return {(isDark ? dark : light) * worn};
    }

    const float age = ageAt(tx, tz);
    const Vec sun{-0.56f, 0, 0.83f};  // where it stands
    // rims rise above what they surround
    const auto rim = [&](float from, float to) {
        // `e` goes from -1 at the inner edge to 1 at the outer; cubed, it leaves the middle flat
        // and tilts the edges to opposite sides.
        const float e = (r - (from + to) / 2) / ((to - from) / 2), slope = e * e * e;
        return 1 + 0.34f * slope * (x * sun.x + z * sun.z) / (r * radius + 0.01f);
    };
    FloorSpot spot;
    if (r > 0.93f) spot.colour = ring(0.93f, 1, 48, dark) * (rim(0.93f, 1) * age);
    else if (r > 0.76f) {
        bool isPattern = false;
        const Rgb c = borderAt(sign, angle, (r - 0.76f) / 0.17f, inlay, bed, isPattern) * worn;
        const bool hasTrigrams = !isPattern && !isOneOf(warlike, sign);
        spot.colour = (hasTrigrams ? trigrams() : isPattern ? c : ring(0.76f, 0.93f, 26, light)) * age;
    } else if (r > 0.7f) spot.colour = ring(0.7f, 0.76f, 40, gold) * (rim(0.7f, 0.76f) * age);
    else {
        const auto inkThere = [&](float dx, float dz) {
            // The sign's square reaches 0.49 of the radius to each side and its corners 0.693,
            // just within the ring at 0.7.
            return inkAt(sign, 0.5f + (x + dx) / (0.98f * radius), 0.5f + (z + dz) / (0.98f * radius));
        };
        const float ink = inkThere(0, 0);
        // stones as large as those around it, each a little different, with veins
        const float u = part((tx + tz) * diagonal / 1.4f), v = part((tz - tx) * diagonal / 1.4f);
        const int i = int(std::floor((tx + tz) * diagonal / 1.4f)), k = int(std::floor((tz - tx) * diagonal / 1.4f));
        const float joint = smooth(0.006f, 0.03f, std::min({u, 1 - u, v, 1 - v}) * 1.4f);
        const float vein = std::abs(roughness(tx * 0.6f + random(i, k, 501), tz * 0.8f, 502, 5) - 0.5f);
        Rgb stone =
            bed * (worn * age * (0.86f + 0.3f * random(i, k, 503)) * (1.1f - 0.32f * r) * (0.62f + 0.38f * joint));
        stone = mix(mix(stone, light, 0.25f), stone, smooth(0, 0.03f, vein));
        // The edge of a stroke that faces the sun has ink behind it and none before it, which
        // gives 1 and brightens; a cut sign turns that round.
        const float edge = (inkThere(-sun.x * 0.035f, -sun.z * 0.035f) - inkThere(sun.x * 0.035f, sun.z * 0.035f)) *
                           (inlay.isCut ? -1.f : 1.f);
        // A spot without ink lies in shade if there is ink a little way towards the sun; a cut
        // sign casts none.
        const float shade = inlay.isCut ? 0 : inkThere(sun.x * 0.1f, sun.z * 0.1f) * (1 - ink);
        const float kept = 0.5f + 0.5f * smooth(0.3f, 0.46f, roughness(x * 1.7f, z * 1.7f, 79));  // gilding flakes
        Rgb metal = inlay.sign * (worn * worn * (0.75f + 0.25f * joint));
        if (brightness(inlay.glow) > 0.2f) {
            float near = 0;  // 1 deep within a stroke, 0 far from all
            // Sixteen looks, by turns 0.17 and 0.36 away, tell how much ink is around; weaker
            // glows do without them.
            for (int n = 0; n < 16; ++n) {
                const float a = 0.3927f * float(n), far = n % 2 ? 0.36f : 0.17f;
                near += inkThere(far * std::cos(a), far * std::sin(a)) / 16;
            }
            const float core = near * near, drift = smooth(0.25f, 0.75f, roughness(tx * 0.8f, tz * 0.8f, 507));
            if (area.ink == Ink::Lava) {  // crust swims on it
                const float flow = roughness(tx * 1.5f, tz * 1.5f, 505), open = smooth(0.62f, 0.44f, flow);
                spot.glow = (inlay.glow * (0.3f + 0.75f * open) + Rgb{0.05f, 0.34f, 0.12f} * (core * open)) * ink;
            } else {
                spot.glow = (inlay.glow * (0.3f + 0.75f * drift) + Rgb{0.34f, 0.36f, 0.34f} * (core * drift)) * ink;
            }
            spot.glow = spot.glow + inlay.glow * (0.32f * near * (1 - ink));  // it shines on its bed
        } else spot.glow = inlay.glow * ink;
        spot.colour = mix(stone * (1 - 0.5f * shade), metal, ink * (inlay.isCut ? 0.95f : kept)) *
                      (1 + std::clamp(edge, -1.f, 1.f) * 0.42f);
        if (area.ink == Ink::Moss) spot.grass = 0.6f * ink;
    }
    // time: cracks, and places where the stones are gone
    const float bend = roughness(tx * 0.34f, tz * 0.34f, 511, 5), line = std::abs(bend - 0.5f);
    // Cracks follow the lines where `bend` crosses 0.5, a few thousandths to either side; the
    // second noise keeps them to some regions.
    const float cracked =
        area.wear * smooth(0.0075f, 0.0015f, line) * smooth(0.2f, 0.5f, roughness(tx * 0.5f, tz * 0.5f, 517, 2));
    spot.colour = spot.colour * (1 - 0.7f * std::min(1.f, cracked * 1.6f));
    // The middle holds longer than the rim. With a wear of 0.5 the bound is 0.33: stones are gone
    // where `left` is below 0.318 and whole above 0.342.
    const float left = roughness(tx * 0.55f, tz * 0.55f, 519, 5) + 0.16f * (1 - r) - 0.12f * smooth(0.75f, 1, r);
    const float bound = 0.2f + 0.26f * area.wear, gone = smooth(bound + 0.012f, bound - 0.012f, left);
    if (gone <= 0) return spot;
    // Darkens the ground right beside the edge of a gap and lets it brighten further in.
    const float deep = smooth(bound - 0.05f, bound, left);  // the rest stands a little higher
    FloorSpot ground = below;
    ground.colour = ground.colour * (1 - 0.35f * deep);
    return mix(spot, ground, gone);
}

// Emblems are settled before the switch because their tone follows the ink; a floor that the
// switch does not name gets 1 throughout.
Rgb stepTone(const Layout::Area& area) {
    if (area.floor == Floor::Emblem) {
        const Rgb c = inlayOf(area.ink).light;
        return area.ink == Ink::Gilt ? Rgb{1, 1, 1} : Rgb{c.r / 0.55f, c.g / 0.53f, c.b / 0.47f};
    }
    switch (area.floor) {
        case Floor::Slate:
            return {0.66f, 0.72f, 0.8f};
        case Floor::Jade:
            return {1, 1.07f, 1.03f};
        case Floor::Redstone:
            return {1.02f, 0.92f, 0.84f};
        case Floor::Planks:
            return {0.72f, 0.6f, 0.46f};
        case Floor::Gilded:
            return {0.9f, 0.74f, 0.46f};
        default:
            return {1, 1, 1};
    }
}

}  // namespace art
