/*
 * Computes the look of the ground at a point of the map from layered noise, scattered cells and a
 * few photographed textures: its colour, and where it matters how much grass it bears and how it
 * glows. floorAt() serves the ground itself, deepAt() what lies lower, such as water, lava or
 * clouds, and bankAt() the face between the two. They share the small painters above them, so a
 * cliff, a shore and a field show the same earth and stone. The numbers passed last to the noise
 * choose its pattern; a changed one moves what is drawn. The textures are loaded when a ground
 * that needs them is first asked for, and kept.
 */
#include "art/maps/Floors.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/Paving.h"
#include "art/maps/render/Daylight.h"
#include "art/mesh/Texture.h"

namespace art {
namespace {

/// The fine grain of a photographed ground, about 1: our own colours lie under it.
class Grain {
public:
    Grain(const char* name, float tiles, float strength)
        : texture_(Texture::load(std::string(ART_PACKAGES "/0ad/textures/terrain/types/") + name + ".dds.cached.dds")),
          tiles_(tiles),
          strength_(strength),
          average_(light(0, 0, 20)) {}
    float at(float x, float z) const {
        // The ratio to the average leaves the mean brightness about as it was. The clamp stops
        // single dark or bright texels, and the strength pulls the rest toward 1: a ratio of 1.8
        // at strength 0.32 gives 1.256.
        return std::lerp(1.f, std::clamp(light(x / tiles_, z / tiles_, 0) / average_, 0.3f, 1.8f), strength_);
    }

private:
    float light(float u, float v, float level) const {
        const auto t = texture_->at(u, v, level);
        // The 0.02 keeps the average off zero for a black texture, since at() divides by it.
        return 0.02f + 0.3f * t.r + 0.59f * t.g + 0.11f * t.b;
    }
    // Must stay declared before average_: members are initialised in this order, and average_ is
    // read from the texture. It is one sample at a very coarse level instead of a sum over the
    // texels.
    std::shared_ptr<const Texture> texture_;
    float tiles_, strength_, average_;
};

FloorSpot grassAt(float x, float z) {
    // The wide noise tints whole meadows, the near one, almost eight times finer, makes dry and
    // dark spots. Where the near one is high the turf turns brown and its grass thins as well,
    // down to 0.3, so colour and blades agree.
    const float wide = roughness(x * 0.09f, z * 0.09f, 51, 3), near = roughness(x * 0.7f, z * 0.7f, 55, 3);
    Rgb c = mix(Rgb(0x4d6033), Rgb(0x68753f), smooth(0.3f, 0.7f, wide));
    c = mix(c, Rgb(0x787048), smooth(0.55f, 0.8f, near) * 0.55f);
    c = mix(c, Rgb(0x3b512b), smooth(0.5f, 0.2f, near) * 0.55f);
    return {c * (0.92f + 0.16f * swell(x * 14, z * 14, 58)), 1 - smooth(0.62f, 0.85f, near) * 0.7f};
}

Rgb earthAt(float x, float z) {
    // The same noise read twice, a small step apart: the difference is the slope of the ground and
    // shades it as if it had relief. Both reads need the same last number, or the difference would
    // mean nothing.
    const float a = roughness(x * 1.1f, z * 1.1f, 61), b = roughness(x * 1.1f + 0.05f, z * 1.1f - 0.05f, 61);
    Rgb c = mix(Rgb(0x6b5a42), Rgb(0x877558), a) * (1 + (a - b) * 2.4f + 0.16f * (swell(x * 15, z * 15, 62) - 0.5f));
    // Four cells to a tile each way, of which about one in six holds a pebble. floor() rather than
    // a plain cast keeps the cells even below zero.
    const int cx = int(std::floor(x * 4)), cz = int(std::floor(z * 4));
    if (random(cx, cz, 63) < 0.84f) return c;
    const float dx = part(x * 4) - 0.3f - 0.4f * random(cx, cz, 64),
                dz = part(z * 4) - 0.3f - 0.4f * random(cx, cz, 65);
    // Both are squares, so no root is needed: the pebble's radius is about 0.12 to 0.25 of a cell.
    // Its centre lies 0.3 or more from the cell's edges, so it is never cut off and the
    // neighbouring cells need no search.
    const float r = dx * dx + dz * dz, size = 0.015f + 0.05f * random(cx, cz, 66);  // of a pebble
    if (r < size) return mix(Rgb(0x6f695c), Rgb(0x969080), 0.5f - (dx - dz) * 2);
    // A shadow on one side only, out to 1.9 times the squared radius.
    return r < size * 1.9f && dx - dz > 0 ? c * 0.75f : c;
}

Rgb sandAt(float x, float z) {
    // The noise inside the sine bends the ripples, which would otherwise be straight parallel
    // bands.
    const float ripple = std::sin((x * 0.6f + z) * 7 + 5 * roughness(x * 0.7f, z * 0.7f, 48, 3));
    return mix(Rgb(0x83744f), Rgb(0x9c8b63), roughness(x * 0.8f, z * 0.8f, 47)) *
           (1 + 0.05f * ripple + 0.12f * (swell(x * 16, z * 16, 49) - 0.5f));
}

/// Packed earth around houses, green where nobody walks.
FloorSpot yardAt(float x, float z) {
    const FloorSpot grass = grassAt(x, z);
    const float green = smooth(0.42f, 0.6f, roughness(x * 0.32f, z * 0.32f, 47, 4));
    return {mix(earthAt(x, z), grass.colour, green), grass.grass * green};
}

FloorSpot fieldAt(float x, float z) {
    // Zero in the middle of a row and 0.5 at its edges. Depending on z - x alone, the rows run
    // diagonally over the map. Plants fill the part below 0.22, which is 0.44 of the width, and
    // the soil is darkest beneath them.
    const float furrow = std::abs(part((z - x) * diagonal * 1.25f) - 0.5f), green = furrow < 0.22f ? 1.f : 0;
    const Rgb soil = earthAt(x, z) * Rgb{0.78f, 0.72f, 0.66f} * (0.75f + 0.5f * furrow);
    return {mix(soil, Rgb(0x5d7a38), green * 0.75f), green};
}

/// The desert: long waves of sand, lit on the side toward the sun.
Rgb duneAt(float x, float z) {
    const auto height = [&](float px, float pz) {
        const float bend = 2.4f * roughness(px * 0.16f, pz * 0.16f, 141, 3);
        // A lopsided wave: it climbs over 0.72 of its length and falls over the other 0.28, for a
        // long back and a steep front. Both branches give 1 at 0.72, so the crest has no step.
        // Squaring it flattens the troughs and sharpens the crest.
        const float wave = part(pz * 0.16f + px * 0.05f + bend),
                    ridge = wave < 0.72f ? wave / 0.72f : (1 - wave) / 0.28f;
        const float ripple = std::sin((pz + px * 0.35f) * 9 + 9 * roughness(px * 0.5f, pz * 0.5f, 144, 3));
        return ridge * ridge * 0.55f + 0.012f * ripple;
    };
    // The difference of height across a short diagonal stands for the slope. The clamp below keeps
    // steep fronts from turning black or glaring.
    const float slope = height(x - 0.04f, z + 0.05f) - height(x + 0.04f, z - 0.05f);
    const Rgb c = mix(Rgb(0xa98a55), Rgb(0xc4a56c), roughness(x * 0.22f, z * 0.22f, 147, 3));
    return c * (1 + std::clamp(slope * 2.2f, -0.3f, 0.2f) + 0.07f * (swell(x * 18, z * 18, 149) - 0.5f));
}

Rgb snowAt(float x, float z) {
    static const Grain grain("snow_new", 9, 0.9f);
    const auto height = [&](float px, float pz) { return roughness(px * 0.4f, pz * 0.4f, 151, 4); };
    const float slope = height(x - 0.12f, z + 0.15f) - height(x + 0.12f, z - 0.15f);
    const float worn = smooth(0.62f, 0.8f, roughness(x * 0.28f, z * 0.28f, 156, 4));  // grey ground shows through
    const Rgb c = mix(Rgb(0x8fa3bb), Rgb(0xb2bfcd), roughness(x * 0.13f, z * 0.13f, 154, 3)) * (1 + slope * 1.9f);
    // Tiny cells, 40 by 30 to a tile, of which about 4 in 1000 sparkle.
    const float glint = random(int(x * 40), int(z * 30), 158) > 0.996f ? 1.2f : 1;
    const float fine = grain.at(x, z);
    return mix(c, Rgb(0x7c7a74), worn * 0.35f) * (glint * fine);
}

Rgb iceAt(float x, float z) {
    static const Grain grain("polar_ice_cracked", 8, 0.8f);
    const float bands = roughness(x * 0.35f + z * 0.1f, z * 0.5f, 161, 4);
    Rgb c = mix(Rgb(0x547f9b), Rgb(0x90b4c6), smooth(0.3f, 0.7f, bands));
    for (int i = 0; i < 3; ++i) {  // cracks, some deep and some fine
        // The noise crosses 0.5 along thin winding lines, and there a crack runs. Each round
        // doubles the frequency and so the steepness of the noise; the upper limit grows with it,
        // 0.0044, 0.0088, 0.0176, which keeps the cracks about equally wide on the map. At its
        // middle a crack adds 45% of its pale colour.
        const float size = 0.22f * float(1 << i), line = std::abs(roughness(x * size, z * size, 165 + i * 4, 3) - 0.5f);
        c = mix(Rgb(0xdcebf2), c, smooth(0.001f, 0.005f * size * 4, line) * 0.45f + 0.55f);
    }
    return mix(c * grain.at(x, z), Rgb(0xcbd6de), smooth(0.62f, 0.75f, roughness(x * 0.5f, z * 0.5f, 178, 3)) * 0.8f);
}

// The height that both the wet earth and the puddles are measured by, so that water always lies
// within its own damp rim. The factors 0.8 and 0.6 turn the coordinates, as 0.64 + 0.36 = 1, so
// the hollows do not line up with the grid.
float lowAt(float x, float z) {
    const float bend = roughness(x * 0.3f, z * 0.3f, 183, 2);
    return roughness((0.8f * x + 0.6f * z) * 0.4f + bend, (0.8f * z - 0.6f * x) * 0.48f - bend, 181, 3) +
           0.035f * (roughness(x * 2.4f, z * 2.4f, 189, 3) - 0.5f);  // clods at their rims
}
FloorSpot mudAt(float x, float z) {
    static const Grain grain("mud_temp", 7, 0.8f);
    const float low = lowAt(x, z), moss = roughness(x * 0.25f, z * 0.25f, 186, 4);
    const FloorSpot grass = grassAt(x, z);
    const float green = smooth(0.5f, 0.64f, moss);
    Rgb c =
        mix(earthAt(x, z) * Rgb{0.62f, 0.62f, 0.52f} * grain.at(x, z), grass.colour * Rgb{0.8f, 0.85f, 0.62f}, green);
    // As the ground sinks it first darkens, from 0.42, then water begins at 0.375 and covers it
    // fully at 0.335, and from 0.36 down to 0.26 the water grows deep. At 0.4 the mud is damp but
    // has no puddle; at 0.3 it is under water whose bottom still shows a little.
    const float puddle = puddleAt(x, z), wet = smooth(0.42f, 0.35f, low);
    const float sky = smooth(0.42f, 0.68f, roughness(x * 0.5f, z * 1.3f, 188, 2));
    // the ground shows below, less where it is deep
    const float deep = smooth(0.36f, 0.26f, low);
    const Rgb water = mix(mix(c * 0.5f, Rgb(0x2c3a33), deep), Rgb(0x7c9088), sky * 0.45f * deep);
    c = mix(c * (1 - 0.45f * wet), water, puddle);
    // Wet ground bears no grass, so no blades stand in the puddles.
    return {c, grass.grass * green * (1 - wet) * 0.9f};
}

Rgb ashAt(float x, float z) {
    static const Grain grain("dirt_rugged", 7, 0.45f);
    const float a = roughness(x * 1.1f, z * 1.1f, 191), b = roughness(x * 1.1f + 0.05f, z * 1.1f - 0.05f, 191);
    const float wide = roughness(x * 0.2f, z * 0.2f, 195, 3);
    return mix(Rgb(0x3c3531), Rgb(0x6b5f55), 0.3f * a + 0.7f * wide) * ((1 + (a - b) * 1.5f) * grain.at(x, z));
}

/// Heads of columns, worn and burnt, no two alike; ash fills many joints, below others it still glows.
/// `heat`: how much of its joints glow wherever they are; else only some.
FloorSpot basaltAt(float x, float z, float heat = 0) {
    static const Grain grain("cliff_rough_a", 8, 0.55f);
    constexpr float size = 0.56f, third = 0.8660254f;
    // Coordinates in columns, bent by slow noise so that the rows do not look ruled. The centres
    // form a grid of triangles: rows are 0.866 apart and every other one is shifted by half, which
    // makes most heads roughly six-sided.
    const float u = x / size + 0.5f * roughness(x * 0.35f, z * 0.35f, 301, 2),
                v = z / size + 0.5f * roughness(x * 0.35f, z * 0.35f, 303, 2);
    float first = 9, second = 9, dx = 0, dz = 0, tone = 0;
    const int row = int(std::floor(v / third));
    for (int r = row - 1; r <= row + 2; ++r)
        for (int c = int(std::floor(u)) - 1; c <= int(std::floor(u)) + 2; ++c) {
            // Each centre is moved by up to 0.33 either way, hence the search through four rows
            // and four columns. r & 1 is 1 for negative odd rows too, where r % 2 would give -1.
            const float px = float(c) + float(r & 1) * 0.5f + 0.66f * (random(c, r, 305) - 0.5f) - u,
                        pz = float(r) * third + 0.66f * (random(c, r, 306) - 0.5f) - v;
            const float d = std::hypot(px, pz);
            // Keeps the two smallest distances. The old first must pass to second before it is
            // overwritten: 0.5, 0.2, 0.4 end as 0.2 and 0.4. The offset and tone belong to the
            // nearest centre, so one head has one tone.
            if (d < first) second = first, first = d, dx = px, dz = pz, tone = random(c, r, 307);
            else second = std::min(second, d);
        }
    // Zero where two columns are equally near, that is in the joint, and growing toward the middle
    // of a head. The edge, the joint and the glow below are all bands of this one value.
    const float rim = second - first, wide = roughness(x * 0.16f, z * 0.16f, 308, 3);
    const float edge = smooth(0.34f, 0.12f, rim) * (dx - dz);  // those toward the sun are lit
    const Rgb stone = mix(Rgb(0x37322f), Rgb(0x6e655c), 0.62f * tone + 0.5f * wide - 0.06f) *
                      (grain.at(x, z) * (1 + std::clamp(edge * 0.9f, -0.35f, 0.45f)));
    // The larger of the two, so a given heat is a least value and the patches of noise still show
    // above it. Where ash has filled a joint the glow is scaled down by the same amount.
    const float hot = std::max(heat, smooth(0.56f, 0.7f, roughness(x * 0.22f, z * 0.22f, 310, 3)));
    const float filled = smooth(0.42f, 0.62f, roughness(x * 0.8f, z * 0.8f, 312, 3));
    return {mix(mix(Rgb(0x15110f), stone, 0.75f * filled), stone, smooth(0.03f, 0.12f, rim)), 0,
            Rgb{1.0f, 0.34f, 0.06f} * (hot * (1 - filled) * smooth(0.13f, 0.02f, rim))};
}

Rgb stonyAt(float x, float z, Rgb dark, Rgb light, int which) {
    const auto high = [&](float px, float pz) {
        // The second term is a crease: it falls to zero along the lines where its noise crosses
        // 0.5 and is level at 0.4 farther away. The slope taken from the sum shades lumps and
        // creases alike. Two callers with the same last number get the same pattern.
        return roughness(px * 1.3f, pz * 1.3f, which) +
               0.4f * std::min(1.f, 6 * std::abs(roughness(px * 0.5f, pz * 0.5f, which + 5, 3) - 0.5f));
    };
    const float h = high(x, z), slope = high(x - 0.04f, z + 0.04f) - high(x + 0.04f, z - 0.04f);
    return mix(dark, light, std::clamp(h * 1.1f - 0.25f, 0.f, 1.f)) *
           (1 + std::clamp(slope * 1.7f, -0.45f, 0.4f) + 0.14f * (swell(x * 13, z * 13, which + 9) - 0.5f));
}

FloorSpot rockAt(float x, float z) {
    static const Grain grain("cliff_rough_a", 8, 0.32f);
    const FloorSpot grass = grassAt(x, z);
    // tufts and moss hold on where earth has gathered
    const float soil = roughness(x * 0.3f, z * 0.3f, 215, 4) + 0.13f * (roughness(x * 2.6f, z * 2.6f, 219, 3) - 0.5f),
                green = smooth(0.58f, 0.64f, soil);
    const Rgb stone = mix(stonyAt(x, z, Rgb(0x5f594d), Rgb(0x878070), 211), Rgb(0x777060), 0.4f) * grain.at(x, z),
              earth = earthAt(x, z) * 0.92f;
    return {mix(mix(stone, earth, smooth(0.49f, 0.6f, soil)), grass.colour, green), grass.grass * green};
}

Rgb caveAt(float x, float z) {
    static const Grain grain("cave_walls", 7, 0.6f);
    const float damp = smooth(0.52f, 0.62f, roughness(x * 0.25f, z * 0.25f, 226, 3));
    return stonyAt(x, z, Rgb(0x5d5853), Rgb(0x8a8078), 221) * grain.at(x, z) *
           mix(Rgb{1, 1, 1}, Rgb{0.78f, 0.84f, 0.9f}, damp);
}

/// Dark stone with shards in it that shine.
FloorSpot crystalAt(float x, float z) {
    static const Grain grain("cave_walls", 8, 0.38f);
    const Rgb c = mix(stonyAt(x, z, Rgb(0x45435c), Rgb(0x77758f), 231), Rgb(0x585672), 0.45f) * grain.at(x, z);
    const int cx = int(std::floor(x * 2.2f)), cz = int(std::floor(z * 2.2f));
    const float dx = part(x * 2.2f) - 0.2f - 0.6f * random(cx, cz, 232),
                dz = part(z * 2.2f) - 0.2f - 0.6f * random(cx, cz, 233);
    // The place in the cell, turned by a random angle; the absolute values fold the four quarters
    // of the shard into one.
    const float turn = random(cx, cz, 234) * 3.1f, u = std::abs(dx * std::cos(turn) + dz * std::sin(turn)),
                v = std::abs(dz * std::cos(turn) - dx * std::sin(turn));
    // One cell in five has a shard, a rhombus 0.055 of a cell to each side and 0.055 / 0.35 =
    // 0.157 to each end. The centre stays 0.2 from the cell's edges, so the tips never reach the
    // next cell.
    if (random(cx, cz, 235) < 0.8f || u * 0.35f + v > 0.055f) return {c};
    static const Rgb colours[] = {Rgb(0x6fd0ff), Rgb(0xb98bff), Rgb(0x7ff0b8), Rgb(0x6fd0ff)};
    // The & 3 keeps the index inside the table even if the product came to 4. The first colour
    // stands there twice and is thus twice as common.
    const Rgb shard = colours[int(random(cx, cz, 236) * 4) & 3];
    return {shard * (dx > dz ? 0.9f : 0.6f), 0, shard * 0.35f};
}

Rgb waterAt(float x, float z, float toBank) {
    // The frequency is higher along z, so waves lie long in x. A second read slightly farther in z
    // gives their slope, which shades them.
    const float wave = roughness(x * 1.3f, z * 2.8f, 91), next = roughness(x * 1.3f, z * 2.8f + 0.12f, 91);
    Rgb c = mix(Rgb(0x56786f), Rgb(0x265058), smooth(0, 3.2f, toBank));
    c = c * (0.9f + (next - wave) * 3.f);
    const float glint = smooth(0.64f, 0.72f, wave) * smooth(0.5f, 0.7f, swell(x * 5, z * 9, 93));
    // Darkened to 0.72 right at the bank, although the water itself is palest there: that draws a
    // rim along the shore.
    return mix(c, Rgb(0xdfeee8), glint * 0.45f) * (0.72f + 0.28f * smooth(0, 0.8f, toBank));
}

/// Small round leaves that drift together; at the edges of a patch they are fewer and smaller.
Rgb duckweedOn(Rgb water, float x, float z, float toBank) {
    constexpr float wide = 4.2f, high = 3;  // pixels of the map for each leaf
    const float bend = roughness(x * 0.3f, z * 0.4f, 251, 2);
    const float crowd =
        smooth(0.52f, 0.68f, roughness(x * 0.32f + bend, z * 0.62f - bend, 253, 4)) * smooth(0.05f, 0.4f, toBank);
    if (crowd <= 0) return water;
    const float u = x * unitPixels / wide, v = z * aheadPixels / high;
    float nearest = 1, tone = 0, lit = 0;
    // A leaf's centre may be anywhere in its cell and its radius reaches 0.68, so it can overlap
    // the next cell and the neighbours have to be searched too.
    for (int i = -1; i <= 1; ++i)
        for (int k = -1; k <= 1; ++k) {
            const int cx = int(std::floor(u)) + i, cz = int(std::floor(v)) + k;
            // Each cell has its own threshold. At a crowd of 0.4 and a random 0.2 the size is
            // (0.46 - 0.2) * 2 = 0.52; with a random 0.5 it is negative and there is no leaf. This
            // way a patch thins out toward its edge.
            const float size = std::min(0.68f, (crowd * 1.15f - random(cx, cz, 258)) * 2);
            if (size < 0.25f) continue;
            const float dx = u - float(cx) - random(cx, cz, 259), dz = v - float(cz) - random(cx, cz, 260);
            const float r = std::hypot(dx, dz) / size;
            if (r < nearest) nearest = r, tone = random(cx, cz, 257), lit = dx - dz;
        }
    static const Rgb greens[] = {Rgb(0x43542f), Rgb(0x4d5f34), Rgb(0x5a6b3b)};
    const Rgb leaf = greens[int(tone * 3)] * (1 + 0.14f * lit);
    // With no leaf near, nearest is still 1 and nothing of the leaf is mixed in; the water is just
    // a little darker, as in shade.
    return mix(water * (1 - 0.25f * crowd), leaf, smooth(1, 0.7f, nearest));
}

/// Still, dark and deep, with the sky on it; its flat shore has no rim, mud just sinks below the water, and a bright line
/// tells where.
Rgb bogAt(float x, float z, float toBank) {
    const float wave = roughness(x * 0.9f, z * 2.2f, 255, 3);
    Rgb c = mix(Rgb(0x40584c), Rgb(0x17322f), smooth(0, 2.2f, toBank)) * (0.85f + 0.35f * wave);
    c = mix(c, Rgb(0x86aaa6), smooth(0.55f, 0.74f, wave) * 0.42f * smooth(0.5f, 1.2f, toBank));
    const float ripple =
        smooth(0.2f, 0, std::abs(toBank - 0.6f - 0.3f * wave)) * smooth(0.35f, 0.6f, swell(x * 0.8f, z, 258));
    c = mix(c, Rgb(0xa9c4b8), ripple * 0.4f);
    // At the bank itself nothing but soaked earth is left, which hides the edge of the water. The
    // leaves come after this step so that they float on top.
    if (toBank < 0.6f) c = mix(soakedAt(x, z), c, smooth(0, 0.6f, toBank));
    return duckweedOn(c, x, z, toBank);
}

/// Plates of black crust drift on it. It is hottest where they part, and along the shore, where it has cooled behind that.
FloorSpot lavaAt(float x, float z, float toBank) {
    const float bend = roughness(x * 0.5f, z * 0.5f, 261, 3);
    // Zero where two plates part. Where open is high the gap widens from 0.045 to 0.205, so fire
    // shows over more of the surface.
    const float crack = std::abs(roughness(x * 0.5f + bend, z * 0.68f - bend, 264, 4) - 0.5f),
                open = smooth(0.36f, 0.62f, roughness(x * 0.17f, z * 0.23f, 259, 2)),  // there is less crust
        flow = roughness(x * 1.5f + 5 * bend, z * 3.6f - 4 * bend, 272, 3), shore = toBank - 0.3f * bend;
    float heat = smooth(0.045f + 0.16f * open, 0, crack) * (0.6f + 0.85f * flow);
    // Takes away up to 80% of the heat in a band beside the shore, strongest from 0.3 to 0.9. The
    // next step must follow it: the max() sets the hot line at the shore itself, which this band
    // would otherwise dim.
    heat *= 1 - 0.8f * smooth(1.5f, 0.9f, shore) * smooth(0.05f, 0.3f, shore);
    heat = std::max(heat, 1.05f * smooth(0.22f, -0.05f, shore));
    const float rough = roughness(x * 2.4f, z * 3.2f, 268, 3),
                lit = roughness(x * 2.4f - 0.1f, z * 3.2f + 0.14f, 268, 3);
    const Rgb crust = mix(Rgb(0x1d1311), Rgb(0x4c342c), rough) * (1 + 2.2f * (lit - rough));
    // Two ramps that meet in the same orange at 0.5: a heat of 0.25 is halfway from dark red to
    // it, 0.75 halfway on to yellow. Heat can pass 1 where the flow is strong, hence the min().
    const Rgb fire = heat < 0.5f ? mix(Rgb{0.07f, 0.008f, 0.002f}, Rgb{0.74f, 0.13f, 0.012f}, 2 * heat)
                                 : mix(Rgb{0.74f, 0.13f, 0.012f}, Rgb{1, 0.66f, 0.2f}, std::min(1.f, 2 * heat - 1));
    return {crust * (1 - smooth(0.2f, 0.6f, heat)), 0, fire * (0.5f + 0.5f * smooth(0, 0.35f, heat)), true};
}

/// A sea of clouds far below.
Rgb cloudsAt(float x, float z) {
    const auto high = [](float px, float pz) {
        const float bend = roughness(px * 0.06f, pz * 0.12f, 271, 3);
        return roughness(px * 0.11f + bend, pz * 0.24f + bend, 274, 5);
    };
    // The same clouds read a short way off; the difference shades their billows.
    const float h = high(x, z), lit = high(x + 0.35f, z - 0.5f);
    const Rgb air = mix(Rgb(0x55789c), Rgb(0x6f94b4), swell(x * 0.05f, z * 0.08f, 279));
    const Rgb cloud = Rgb(0xb9c5d2) * (1 + std::clamp((h - lit) * 2.6f, -0.35f, 0.28f));
    return mix(air, cloud, smooth(0.36f, 0.56f, h));
}

/// Single clouds that drift before all that lies far below, soft at their rims: upon `behind`.
Rgb belowClouds(Rgb behind, float x, float z) {
    constexpr float wide = 9, high = 8;  // one in most of such cells
    // Moves the point instead of the clouds: the round puffs below come out with ragged rims.
    const float px = x + 0.7f * (roughness(x * 0.8f, z * 0.4f, 541, 4) - 0.5f),
                pz = z + 1.6f * (roughness(x * 0.8f, z * 0.4f, 546, 4) - 0.5f);
    const int cx = int(std::floor(px / wide)), cz = int(std::floor(pz / high));
    for (int iz = cz - 1; iz <= cz + 1; ++iz)
        for (int ix = cx - 1; ix <= cx + 1; ++ix) {
            if (random(ix, iz, 551) > 0.72f) continue;
            const float size = 0.7f + 0.6f * random(ix, iz, 552);
            const float mx = (float(ix) + 0.25f + 0.5f * random(ix, iz, 553)) * wide,
                        mz = (float(iz) + 0.25f + 0.5f * random(ix, iz, 554)) * high;
            // Skips clouds that cannot reach the point. For a size of 1 the puffs extend at most
            // about 3.5 in x and 3.9 in z, inside these limits; larger puffs or a wider spread
            // need larger limits, or clouds get straight cuts. At the greatest size, 1.3, a cloud
            // still does not reach beyond the neighbouring cells.
            if (std::abs(px - mx) > 4.4f * size || std::abs(pz - mz) > 4 * size) continue;
            for (int i = 0; i < 11; ++i) {  // those behind first
                // Where along the cloud the puff sits, from -1 to 1. Puffs at the ends are
                // smaller, 0.6 against 1.5 in the middle before the random factor, so the cloud
                // tapers.
                const float u = random(ix * 31 + i, iz, 555) * 2 - 1,
                            r = size * (1.5f - 0.9f * u * u) * (0.6f + 0.5f * random(ix * 31 + i, iz, 556));
                const float dx = (px - mx - 2.8f * size * u) / r,
                            dy = ((pz - mz) / 2 - size * (0.1f * float(i) - 0.75f) * (1 - 0.6f * u * u)) / (0.72f * r),
                            far = std::hypot(dx, dy);
                if (far >= 1) continue;
                const float lit = smooth(0.75f, -0.85f, 0.45f * dx + 0.9f * dy);
                // Each puff is painted over those before it, so the order of the loop decides
                // which stands in front.
                behind = mix(behind, mix(Rgb(0x8d9fb8), Rgb(0xccd3da), lit), 0.92f * smooth(1, 0.45f, far));
            }
        }
    return behind;
}

}  // namespace

FloorSpot floorAt(Floor floor, float x, float z) {
    // Paved floors have to leave here: the switch has no case for them and would turn them into
    // grass.
    if (isPaved(floor)) return pavingAt(floor, x, z);
    switch (floor) {
        case Floor::Yard:
            return yardAt(x, z);
        case Floor::Earth:
            return {earthAt(x, z)};
        case Floor::Sand:
            return {sandAt(x, z)};
        case Floor::Field:
            return fieldAt(x, z);
        case Floor::Dune:
            return {duneAt(x, z)};
        case Floor::Snow:
            return {snowAt(x, z)};
        case Floor::Ice:
            return {iceAt(x, z)};
        case Floor::Mud:
            return mudAt(x, z);
        case Floor::Ash:
            return {ashAt(x, z)};
        case Floor::Soot:
            return {ashAt(x, z) * Rgb{0.4f, 0.41f, 0.44f}};
        case Floor::Basalt:
            return basaltAt(x, z);
        case Floor::Ember:
            // The swell varies the least heat from 0.15 to 0.75, so the joints glow throughout but
            // unevenly.
            return basaltAt(x, z, 0.15f + 0.6f * swell(x * 0.6f, z * 0.6f, 313));
        case Floor::Rock:
            return rockAt(x, z);
        case Floor::Cave:
            return {caveAt(x, z)};
        case Floor::Crystal:
            return crystalAt(x, z);
        default:
            return grassAt(x, z);
    }
}

Rgb soakedAt(float x, float z) { return earthAt(x, z) * Rgb{0.38f, 0.4f, 0.35f}; }

float puddleAt(float x, float z) { return smooth(0.375f, 0.335f, lowAt(x, z)); }

// How far the ground drops to what deepAt() paints. bankAt() divides by this and takes more than 2
// as a tower's height, so a changed depth can also change the style of a wall. Zero means there is
// no face to speak of.
float depthOf(Floor floor) {
    switch (floor) {
        case Floor::Lava:
            return 0.6f;
        case Floor::Abyss:
            return 6;
        case Floor::Sky:
            return 8;
        case Floor::Bog:
        case Floor::Void:
            return 0;
        default:
            return 0.75f;
    }
}

// The distance to the bank matters to bog, lava and water; the others look the same up to their
// edge. Floors without a case of their own are painted as water.
FloorSpot deepAt(Floor floor, float x, float z, float toBank) {
    switch (floor) {
        case Floor::Bog:
            return {bogAt(x, z, toBank)};
        case Floor::Lava:
            return lavaAt(x, z, toBank);
        case Floor::Sky:
            return {.colour = belowClouds(cloudsAt(x, z), x, z), .far = true};
        case Floor::Abyss:
            return {.colour = mix(Rgb(0x1a222c), Rgb(0x76899a),
                                  smooth(0.36f, 0.74f, roughness(x * 0.09f, z * 0.26f, 281, 5))),
                    .far = true};
        case Floor::Void:
            return {.colour =
                        mix(Rgb(0x0e0d10), Rgb(0x3a3842), smooth(0.4f, 0.75f, roughness(x * 0.1f, z * 0.28f, 285, 4))),
                    .far = true};
        default:
            return {waterAt(x, z, toBank)};
    }
}

/// The wall below a terrace: a carved ledge, streaks that rain left, ivy.
static Rgb weathered(Rgb stone, float u, float deep) {
    if (deep < 0.5f) {
        // A ring of radius 0.17 around the middle of each repeat, at a depth of 0.27; curl is the
        // distance from its line. The ledge returns early, so neither streaks nor ivy cross it.
        const float wave = part(u * 0.9f) - 0.5f, curl = std::abs(std::hypot(wave, (deep - 0.27f) * 1.6f) - 0.17f);
        return mix(Rgb(0x6f6a5d), Rgb(0xb3ac99), smooth(0.02f, 0.05f, curl)) *
               (deep < 0.06f || deep > 0.44f ? 0.7f : 1);
    }
    // The ledge throws a shadow that ends at a depth of 1.1. The noise changes fast along the wall
    // and slowly downward, which draws it out into streaks.
    stone =
        stone * ((1 - 0.35f * smooth(1.1f, 0.5f, deep)) * (0.72f + 0.5f * roughness(u * 1.7f, deep * 0.22f, 531, 4)));
    const float leaf = roughness(u * 6, deep * 7, 539, 3), sway = 0.25f * std::sin(deep * 3 + u);
    // How far the ivy hangs, 0.3 to 3.7. The second coordinate of the noise is fixed, so the
    // length depends on the place along the wall and hardly on the depth; the sway alone makes the
    // strands wind. The leaf noise added to the depth frays their ends.
    const float hangs = 0.3f + 3.4f * smooth(0.5f, 0.78f, roughness((u + sway) * 0.9f, 1.7f, 535, 4)),
                down = deep + leaf * 1.5f;
    const float ivy = smooth(hangs + 0.2f, hangs - 0.7f, down) * smooth(0.35f, 0.55f, leaf + 0.12f);
    return mix(stone, mix(Rgb(0x2c4024), Rgb(0x6b8446), leaf), ivy);
}

FloorSpot bankAt(Floor floor, bool isWall, float x, float z, float deep) {
    // The least value keeps the divisions by it below finite for floors whose depth is 0.
    const float whole = std::max(0.01f, depthOf(floor));
    const auto amongClouds = [&](Rgb face) -> FloorSpot {  // its foot is lost in them
        // The haze goes by the share of the depth, not the depth itself, and is complete from 0.54
        // on. Noise is added so that the clouds do not end in a level line.
        const float haze = smooth(0.36f, 0.54f, deep / whole + 0.3f * roughness(x * 0.45f, deep * 0.7f, 561, 4));
        return {.colour = belowClouds(mix(face, cloudsAt(x, z), haze), x, z), .far = true};
    };
    if (isWall || floor == Floor::Canal) {
        const bool isTower = whole > 2;
        const float high = isTower ? 0.55f : 0.26f, wide = isTower ? 1.3f : 0.8f;
        // Runs along the face: on a wall where x - z or x + z is constant, the other term grows
        // with the length.
        const float u = (x - z) * diagonal + (x + z) * diagonal, row = std::floor(deep / high);
        // Each course is shifted by half a block against the one above. Multiplying the parts by
        // the block's size gives true distances, so upright and level joints are equally wide. In
        // a low wall a depth of 0.3 is course 1, 0.04 below its top, just past the joint.
        const float shifted = u / wide + row * 0.5f, joint = std::min(part(shifted) * wide, part(deep / high) * high);
        // A low wall darkens with its depth. A tower takes a fixed 0.8 instead, as 1 - deep * 0.4
        // would fall below zero from a depth of 2.5.
        Rgb stone = Rgb(0x9d9683) * ((0.8f + 0.3f * random(int(std::floor(shifted)), int(row), 95)) *
                                     (joint < 0.035f ? 0.6f : 1) * (isTower ? 0.8f : 1 - deep * 0.4f));
        if (isTower) stone = weathered(stone, u, deep);
        if (floor == Floor::Sky) return amongClouds(stone);
        // Fades to 7% of its brightness at nine tenths of the way down.
        if (floor == Floor::Abyss) return {.colour = stone * (1 - 0.93f * smooth(0, 0.9f, deep / whole)), .far = true};
        return {stone};
    }
    if (floor == Floor::Water) return {earthAt(x * 1.3f, z + deep * 2) * Rgb{0.72f, 0.68f, 0.6f} * (1 - deep * 0.45f)};
    // a cliff; x and the depth lie on its face
    if (floor == Floor::Sky) {  // green hangs over its edge
        const Rgb face = stonyAt(x * 2.2f, deep * 1.5f + z * 0.1f, Rgb(0x3f382f), Rgb(0xb0a184), 291);
        // The overhang reaches as deep as the noise along x lets it, so its lower edge hangs in
        // uneven tufts.
        const float green = smooth(0.35f, 0.05f, deep - 0.9f * roughness(x * 2.3f, 0.5f, 571, 3));
        return amongClouds(mix(face, mix(Rgb(0x2f4a22), Rgb(0x7a8c48), roughness(x * 9, deep * 11, 575, 3)), green));
    }
    const Rgb cliff = stonyAt(x * 1.1f, deep * 0.8f + z * 0.08f, Rgb(0x3d3833), Rgb(0x857b6d), 291);
    if (floor == Floor::Lava) {  // lit from below
        // The share of the depth, moved by up to 0.35 either way: the glow starts at about 0.4 and
        // grows toward the foot in uneven tongues.
        const float low = deep / whole + 0.7f * (roughness(x * 2.6f, deep * 3, 297, 3) - 0.5f);
        return {.colour = cliff * 0.7f, .glow = Rgb{0.8f, 0.2f, 0.03f} * smooth(0.4f, 1.15f, low), .far = true};
    }
    return {.colour = cliff * (1 - 0.93f * smooth(0, 0.9f, deep / whole)), .far = true};
}

}  // namespace art
