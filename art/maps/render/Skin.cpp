/*
 * Turns a skin and a spot on a surface into a colour. The makers at the end fill a Skin with two
 * colours, a pattern and a few numbers; Skin::at() then picks the painter for that pattern, which
 * may also tilt the spot's normal to suggest relief. Some painters work in surface coordinates u
 * and v and need them laid as the pattern expects, others work from the place in space and ignore
 * them. What the second colour means depends on the painter: moss, studs, paper, stripes or the
 * body of a flame.
 */
#include "art/maps/render/Skin.h"

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/maps/render/Matter.h"

namespace art {
namespace {

// paintFlame() multiplies by this and flame() sets a glow of 1 / flameDark, so the two cancel out.
// Change it here only.
constexpr float flameDark = 0.1f;  // flames shine, they aren't lit

constexpr float wave(float v) { return v < 0 ? -v : v; }
float part(float v) { return v - std::floor(v); }

/// Small differences all over, as hand and weather leave them.
Rgb worn(Rgb c, const Spot3& s, float amount, float size = 1) {
    // Height is mixed into both coordinates, so upright walls vary from bottom to top as well. The
    // factor stays between 1 - amount and 1 + amount; a larger size makes broader patches.
    const float x = s.at.x + s.at.y * 0.6f, y = s.at.z + s.at.y * 0.8f;
    return c * (1 + amount * (roughness(x * 3 / size, y * 3 / size, 5, 3) - 0.5f) * 2);
}

/// A joint between stones: 0 in its middle, 1 away from it. Tilts the edges of the stones.
float joint(Spot3& s, float u, float v, float wide, float high, float gap, float round) {
    // u and v come in counted in stones, and x and y are units within one stone. The tilt is
    // strongest at the joint, 0.35, and fades to nothing at a distance of round.
    const float x = part(u) * wide, y = part(v) * high;
    const float left = std::min(x, wide - x), top = std::min(y, high - y);
    if (left < round) s.normal = s.normal + s.along * ((x < wide / 2 ? -0.35f : 0.35f) * (1 - left / round));
    if (top < round) s.normal = s.normal + s.across * ((y < high / 2 ? -0.35f : 0.35f) * (1 - top / round));
    return smooth(gap * 0.4f, gap, std::min(left, top));
}

Rgb paintPlain(const Skin& k, Spot3& s) { return worn(k.colour, s, 0.12f); }

Rgb paintPlaster(const Skin& k, Spot3& s) {
    // Full at the ground and gone about 0.5 above it; the noise moves that border up or down by as
    // much as 0.25.
    const float damp = smooth(0.5f, 0, s.at.y + roughness(s.at.x * 2, s.at.z * 2, 3) * 0.5f - 0.25f);
    return worn(mix(k.colour, k.second, damp * 0.5f), s, 0.12f, 3);
}

Rgb paintTimber(const Skin& k, Spot3& s) { return k.colour * (0.85f + 0.3f * swell(s.u * 22, s.v * 1.5f, 4)); }

Rgb paintPlanks(const Skin& k, Spot3& s) {
    const float wide = 0.3f, row = std::floor(s.u / wide), in = part(s.u / wide);
    const float gap = smooth(0.02f, 0.1f, std::min(in, 1 - in));
    // Each plank changes its shade every 3 units, and the 0.37 for each row shifts the places
    // where it does, so they don't line up across planks.
    return k.colour * ((0.8f + 0.35f * random(int(row), int(std::floor(s.v / 3 + row * 0.37f)), 9)) *
                       (0.85f + 0.3f * swell(s.u * 25, s.v * 1.5f, 4)) * (0.35f + 0.65f * gap));
}

Rgb masonry(const Skin& k, Spot3& s, float wide, float high, float gap) {
    // Every other row is shifted by half a stone. This shifted u must serve both the joints and
    // the random tones, or the tones would change in the middle of a stone.
    const float row = std::floor(s.v / high), u = s.u / wide + (int(row) & 1 ? 0.5f : 0);
    const float stone = random(int(std::floor(u)), int(row), 12);
    // Only stones that draw more than 0.75, about a quarter, take on the second colour, and at
    // most 0.6 of it.
    const Rgb tone = mix(k.colour, k.second, smooth(0.75f, 1, random(int(std::floor(u)), int(row), 13)) * 0.6f);
    const float open = joint(s, u, s.v / high, wide, high, gap, gap * 3);
    return worn(tone * (0.86f + 0.28f * stone), s, 0.22f) * (0.5f + 0.5f * open);
}

Rgb paintBrick(const Skin& k, Spot3& s) { return masonry(k, s, 0.5f, 0.17f, 0.025f); }
Rgb paintAshlar(const Skin& k, Spot3& s) { return masonry(k, s, 0.9f, 0.42f, 0.035f); }

Rgb paintRock(const Skin& k, Spot3& s) {
    // Height is mixed in so that steep faces get a pattern instead of long streaks.
    const float x = s.at.x + s.at.y * 0.3f, y = s.at.z - s.at.y * 1.1f;
    const auto high = [&](float dx, float dy) {  // blocks with clefts between them
        const float px = (x + dx) * 1.5f, py = (y + dy) * 1.1f;
        // Clefts run where the second noise passes 0.5; from 0.2 away on either side the block has
        // its full height.
        return roughness(px * 1.5f, py * 1.5f, 21) + 0.5f * std::min(1.f, 5 * wave(roughness(px, py, 26, 3) - 0.5f));
    };
    const float a = high(0, 0), right = high(0.05f, 0), ahead = high(0, 0.05f);
    s.normal = s.normal + Vec{(a - right) * 4, 0.05f, (a - ahead) * 4};
    // Uses the normal just tilted, so moss keeps to the tops of blocks. An upright face reaches
    // 0.45 at most, below the 0.6 where moss begins.
    const float moss = smooth(0.6f, 0.85f, s.normal.unit().y * 0.75f + swell(x * 1.3f, y * 1.3f, 8) * 0.45f);
    return mix(k.colour * (0.35f + 0.7f * a), k.second * (0.6f + 0.5f * a), moss * 0.85f);
}

Rgb paintTiles(const Skin& k, Spot3& s) {
    constexpr float wide = 0.26f, high = 0.34f;
    const float column = std::floor(s.u / wide), x = part(s.u / wide) - 0.5f, down = part(s.v / high);
    // The round tile takes the middle 0.6 of a column and its normal swings from side to side;
    // beyond it the pan stays flat and is darkened by deep.
    const float round = wave(x) < 0.3f ? x / 0.3f : 0;  // the upper, round tile; pans between them lie deep
    s.normal = s.normal + s.along * (round * 0.9f) - s.across * (down > 0.85f ? -0.35f : 0.f);
    const float deep = smooth(0.3f, 0.42f, wave(x)), tone = random(int(column), int(std::floor(s.v / high)), 31);
    const float age = roughness(s.at.x * 0.8f, s.at.z * 0.8f + s.at.y, 6, 3);
    return mix(k.colour, k.second, smooth(0.55f, 0.8f, age) * 0.6f) *
           ((0.84f + 0.32f * tone) * (1 - 0.55f * deep) * (down > 0.9f ? 0.75f : 1));
}

Rgb paintLattice(const Skin& k, Spot3& s) {
    constexpr float cell = 0.22f;
    const float x = part(s.u / cell), y = part(s.v / cell);
    // Bars take 0.26 of a cell, so about 0.057 units, along two of its sides; the neighbouring
    // cells close the frame.
    const bool bar = x < 0.26f || y < 0.26f;
    return bar ? k.colour : k.second * (0.85f + 0.2f * swell(s.u * 2, s.v * 2, 2));
}

Rgb paintDoor(const Skin& k, Spot3& s) {
    constexpr float cell = 0.24f;
    const float x = part(s.u / cell) - 0.5f, y = part(s.v / cell) - 0.5f;
    // Round studs, one in the middle of each cell: the radius is the root of 0.05, about 0.22 of a
    // cell or 0.054 units.
    if (x * x + y * y < 0.05f) return k.second;
    return k.colour * (0.85f + 0.3f * swell(s.u * 18, s.v * 2, 4));
}

/// Light above and dark below, each leaf a little different.
Rgb paintLeaves(const Skin& k, Spot3& s) {
    // Here u is the leaf's number, not a length. Adding 0.5 rounds it, so that 6.9999 from
    // blending the corners still counts as leaf 7 and the leaf keeps one shade.
    return mix(k.colour, k.second,
               0.7f * smooth(-0.7f, 0.9f, s.normal.unit().y) + 0.3f * random(int(s.u + 0.5f), 0, 3));
}

// u is scaled four times as much as v, which draws the furrows out along v.
Rgb paintBark(const Skin& k, Spot3& s) { return k.colour * (0.6f + 0.8f * roughness(s.u * 14, s.v * 3.5f, 14, 3)); }

Rgb paintThatch(const Skin& k, Spot3& s) {
    // Each layer brightens along v over 0.45 units and then drops back; the noise makes that edge
    // ragged.
    const float layer = part(s.v / 0.45f + 0.2f * swell(s.u * 6, 0, 3));
    return k.colour * ((0.65f + 0.6f * swell(s.u * 30, s.v * 3, 15)) * (0.7f + 0.3f * layer));
}

Rgb paintCloth(const Skin& k, Spot3& s) {
    return (part(s.u / 0.9f) < 0.5f ? k.colour : k.second) * (0.9f + 0.2f * swell(s.u * 5, s.v * 5, 3));
}

Rgb paintMetal(const Skin& k, const Spot3& s) {
    // The view direction mirrored at the surface: how far it points up chooses between dark and
    // bright metal, and how near it comes to the sun sets the highlight.
    const Vec n = s.normal.unit(), mirrored = n * (2 * n.dot(viewer)) - viewer;
    const float sky = smooth(-0.35f, 0.8f, mirrored.y), sun = smooth(0.84f, 0.98f, mirrored.dot(sunward));
    const Rgb tone = worn(k.colour, s, 0.16f);  // where hands rub it, it shines
    return mix(mix(tone * Rgb{0.5f, 0.38f, 0.28f}, tone * 1.12f, sky), Rgb{1.7f, 1.6f, 1.3f}, 0.85f * sun);
}

Rgb paintCrystal(const Skin& k, const Spot3& s) {
    // Expects u to run from 0 to 1 across one facet; outside that range everything would count as
    // edge.
    const float edge = smooth(0.13f, 0.03f, std::min(s.u, 1 - s.u));
    // Slanting bands, each with its own brightness. The red of the colour goes into the number, so
    // crystals of different colours are banded differently.
    const float cleft = random(int(std::floor(s.u * 1.3f + s.v * 2.6f)), int(k.colour.r * 997), 51);
    const float inside = smooth(0.05f, 0.75f, s.v) * smooth(1.25f, 0.8f, s.v) * (0.6f + 0.4f * cleft);
    return mix(mix(k.colour, k.second, inside), k.second * 0.6f + Rgb{0.5f, 0.5f, 0.5f}, 0.75f * edge);
}

Rgb paintFlame(const Skin& k, const Spot3& s) {
    const float heat = k.heat(s.u, s.v);
    // Heat leads from the rim colour over the body to a nearly white core, which begins at 0.5,
    // where the body colour is complete.
    const Rgb core = mix(k.second, Rgb{1, 1, 0.9f}, 0.7f);
    return mix(mix(k.colour, k.second, smooth(0.1f, 0.5f, heat)), core, smooth(0.5f, 0.95f, heat)) * flameDark;
}

}  // namespace

/// Tongues that lean in the wind and run together where they are near.
float Skin::heat(float u, float v) const {
    // The whole part of u says which flame this is and the fraction where one is across it; v is
    // the height. Flames side by side therefore need different whole numbers to differ in shape.
    const int shape = int(std::floor(u));
    const float x = (part(u) - 0.5f) * 2.3f;
    float cold = 1;
    for (int i = 0; i < holes; ++i) {
        // For flames, holes is the number of tongues. Three of them stand at -0.67, 0 and 0.67,
        // while a single one stands in the middle.
        const float side = holes < 2 ? 0 : (float(i) + 0.5f) / float(holes) * 2 - 1;
        // Outer tongues are lower: at a side of 0.67 the first factor is about 0.72.
        const float high = (1 - 0.62f * side * side) * (0.78f + 0.22f * random(shape, i, 71)), up = v / high;
        // Beyond its foot and tip a tongue adds nothing, and a negative up must not reach the root
        // below.
        if (up <= 0 || up >= 1) continue;
        const float wave = 0.16f * std::sin(5.5f * up + 6.3f * random(shape, i, 72)) * up - 0.3f * side * up * up;
        // Widest a quarter of the way up, where the root is 0.5, and pointed at the tip.
        const float half = (holes < 2 ? 0.75f : 0.46f) * std::sin(pi * std::pow(up, 0.5f));
        const float near = 1 - std::abs(x - 0.72f * side - wave) / std::max(0.01f, half);
        // Multiplying what stays cold lets tongues run together without passing 1: two that give
        // 0.5 each make 0.75.
        if (near > 0) cold *= 1 - std::min(1.f, near * (1.15f - 0.55f * up));
    }
    return 1 - cold;
}

// Besides returning the colour, a painter may change the spot's normal and glow, so read those
// after this call. A new pattern needs its own case here.
Rgb Skin::at(Spot3& spot) const {
    switch (pattern) {
        case Pattern::Plain:
            return paintPlain(*this, spot);
        case Pattern::Plaster:
            return paintPlaster(*this, spot);
        case Pattern::Timber:
            return paintTimber(*this, spot);
        case Pattern::Planks:
            return paintPlanks(*this, spot);
        case Pattern::Brick:
            return paintBrick(*this, spot);
        case Pattern::Ashlar:
            return paintAshlar(*this, spot);
        case Pattern::Rock:
            return paintRock(*this, spot);
        case Pattern::Tiles:
            return paintTiles(*this, spot);
        case Pattern::Lattice:
            return paintLattice(*this, spot);
        case Pattern::Door:
            return paintDoor(*this, spot);
        case Pattern::Leaves:
            return paintLeaves(*this, spot);
        case Pattern::Bark:
            return paintBark(*this, spot);
        case Pattern::Thatch:
            return paintThatch(*this, spot);
        case Pattern::Cloth:
            return paintCloth(*this, spot);
        case Pattern::Metal:
            return paintMetal(*this, spot);
        case Pattern::Crystal:
            return paintCrystal(*this, spot);
        case Pattern::Flame:
            return paintFlame(*this, spot);
        case Pattern::Carved:
            return paintCarved(*this, spot);
        case Pattern::Bronze:
            return paintBronze(*this, spot);
        case Pattern::Molten:
            return paintMolten(*this, spot);
        case Pattern::Ice:
            return paintIce(*this, spot);
    }
    // Reached only when pattern holds none of the values above.
    return colour;
}

// Values are given by position, so the order of Skin's fields must not change without changing
// these makers. Where the painter doesn't use a second colour, the first is simply repeated.
Skin plain(Rgb colour, float glow) { return {colour, colour, Pattern::Plain, glow}; }
// The second colour is the damp foot of the wall, a darker tone of the same plaster.
Skin plaster(Rgb colour) { return {colour, colour * Rgb{0.62f, 0.6f, 0.52f}, Pattern::Plaster}; }
Skin timber(Rgb colour) { return {colour, colour, Pattern::Timber}; }
Skin planks(Rgb colour) { return {colour, colour, Pattern::Planks}; }
Skin brick(Rgb colour) { return {colour, colour * Rgb{0.8f, 0.86f, 0.7f}, Pattern::Brick}; }
Skin ashlar(Rgb colour) { return {colour, colour * Rgb{0.85f, 0.88f, 0.75f}, Pattern::Ashlar}; }
Skin rock(Rgb colour, Rgb moss) { return {colour, moss, Pattern::Rock}; }
Skin roofTiles(Rgb colour) { return {colour, colour * Rgb{0.85f, 0.95f, 0.75f}, Pattern::Tiles}; }
Skin lattice(Rgb wood, Rgb paper, float glow) { return {wood, paper, Pattern::Lattice, glow}; }
Skin door(Rgb colour, Rgb studs) { return {colour, studs, Pattern::Door}; }
Skin leaves(Rgb dark, Rgb light) { return {dark, light, Pattern::Leaves, 0, 0.45f, -1, 0, 0}; }
Skin bark(Rgb colour) { return {colour, colour, Pattern::Bark}; }
Skin thatch(Rgb colour) { return {colour, colour, Pattern::Thatch}; }
Skin cloth(Rgb colour, Rgb stripes) { return {colour, stripes, Pattern::Cloth, 0, 0.25f}; }
// Both colours stay black, since the skin names a coat instead. That index belongs to the mesh's
// own list of coats, and Mesh::add() shifts it.
Skin wrapped(int coat, bool holes) {
    return {{}, {}, Pattern::Plain, 0, holes ? 0.4f : 0, coat, holes, holes ? 0 : 0.45f};
}
Skin metal(Rgb colour, float glow) { return {colour, colour, Pattern::Metal, glow}; }
Skin crystal(Rgb deep, Rgb bright) { return {deep, bright, Pattern::Crystal, 0.5f}; }
// The tongues take the place of holes, where Skin::heat() reads them; the -1 before them means no
// coat.
Skin flame(Rgb rim, Rgb body, int tongues) { return {rim, body, Pattern::Flame, 1 / flameDark, 0, -1, tongues, 0}; }
Skin carved(Rgb stone, Rgb moss) { return {stone, moss, Pattern::Carved, 0, 0, -1, 0, 1}; }
Skin oldBronze(Rgb colour, Rgb patina) { return {colour, patina, Pattern::Bronze, 0, 0, -1, 0, 1}; }
// The glow stays 0 here and for ice, because their painters write the spot's own glow.
Skin molten(Rgb crust, Rgb fire) { return {crust, fire, Pattern::Molten, 0, 0, -1, 0, 0.7f}; }
Skin ice(Rgb deep, Rgb bright) { return {deep, bright, Pattern::Ice, 0, 0, -1, 0, 0.6f}; }

}  // namespace art
