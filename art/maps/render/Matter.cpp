/*
 * Colours one spot of carved stone, bronze, molten crust or ice from its place in space. Each
 * painter builds its pattern from the noise and lumps below, tilts s.normal to match and returns
 * the colour; the molten and the icy one also write s.glow. Order matters within a painter,
 * because moss, gleam and mirrored sky are read from the normal after it was tilted. Each painter
 * numbers its noises within a hundred of its own, so that no two patterns coincide.
 */
#include "art/maps/render/Matter.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"

namespace art {
namespace {

float part(float v) { return v - std::floor(v); }

/// Smooth hills in space, about 1 wide.
float swell(Vec p, int which) {
    // Blends the eight corners of a lattice cell, four in each of two layers. Depth enters the
    // number in steps of 131, so two noises whose numbers differ by 131 would share layers.
    const int x = below(p.x), y = below(p.y), z = below(p.z);
    const float su = eased(p.x - float(x)), sv = eased(p.y - float(y)), sw = eased(p.z - float(z));
    const auto layer = [&](int k) {
        const int name = which + 131 * (z + k);
        return std::lerp(std::lerp(random(x, y, name), random(x + 1, y, name), su),
                         std::lerp(random(x, y + 1, name), random(x + 1, y + 1, name), su), sv);
    };
    return std::lerp(layer(0), layer(1), sw);
}

// Dividing by the sum of the weights keeps the result a mean, however many octaves there are.
// Octave i uses number which + i: three from 301 take 301 to 303, so callers must leave gaps.
float roughness(Vec p, int which, int octaves = 3) {
    float sum = 0, weight = 0.5f, all = 0;
    for (int i = 0; i < octaves; ++i, weight *= 0.5f) {
        sum += weight * swell(p, which + i), all += weight;
        p = Vec{1.6f * p.x + 1.2f * p.y, 1.6f * p.y - 1.2f * p.x, 2.03f * p.z + 0.37f * p.y};
    }
    return sum / all;
}

/// Where a surface that is as rough as `height` tells looks.
template <typename Height>
void carve(Spot3& s, float deep, const Height& height) {
    constexpr float step = 0.02f;
    const float here = height(s.at);
    // The slope comes from differences over one small step, and the normal leans away from rising
    // ground. It no longer has length 1 afterwards, so readers take unit() again.
    const Vec slope{height(s.at + Vec{step, 0, 0}) - here, height(s.at + Vec{0, step, 0}) - here,
                    height(s.at + Vec{0, 0, step}) - here};
    s.normal = s.normal.unit() - slope * (deep / step);
}

/// Space broken into lumps, each `size` 1: how near the next lump is, 0 in the cleft between
/// them, and which one it is.
struct Lump {
    float edge = 9;
    int name = 0;
    Vec middle;
};
// Each cell holds one scattered point, and the nearest of the 27 around p owns the spot. Points
// are kept relative to p, so middle is an offset from p, not a place.
Lump lumpAt(Vec p, int which) {
    const int x = below(p.x), y = below(p.y), z = below(p.z);
    Vec nearest[27];
    float best = 1e9f;
    int first = 0;
    for (int i = 0; i < 27; ++i) {
        const int ix = x + i % 3 - 1, iy = y + i / 3 % 3 - 1, iz = z + i / 9 - 1, name = which + 37 * iz;
        nearest[i] = Vec{float(ix) + random(ix, iy, name), float(iy) + random(ix, iy, name + 1),
                         float(iz) + random(ix, iy, name + 2)} -
                     p;
        if (const float far = nearest[i].dot(nearest[i]); far < best) best = far, first = i;
    }
    // A lump keeps its name when p crosses into the next cell: x = 4 with first % 3 = 2 and x = 5
    // with 1 both count as 6.
    Lump lump{.name = (x + first % 3) * 7 + (y + first / 3 % 3) * 57 + (z + first / 9) * 173, .middle = nearest[first]};
    // Measures from p to the plane halfway between both points. With the nearest at 0.2 and
    // another at -0.6 on one line, that plane lies at -0.2, so edge is 0.2.
    for (int i = 0; i < 27; ++i)
        if (i != first)
            lump.edge =
                std::min(lump.edge, ((nearest[i] + nearest[first]) * 0.5f).dot((nearest[i] - nearest[first]).unit()));
    return lump;
}

/// Square spirals, one in each cell, as old bronze has them: 1 on a ridge, 0 in a groove.
float spirals(float u, float v) {
    const float x = 2 * part(u) - 1, y = (2 * part(v) - 1) * ((below(u) + below(v)) & 1 ? -1.f : 1.f);
    const float far = std::max(std::abs(x), std::abs(y));
    if (far > 0.92f) return 0;
    // Counts once round the square from -1 to 7, two for each side. A full round shifts the phase
    // by exactly 1, which part() drops, so the rings join into one spiral without a seam.
    const float turn = far == std::abs(x) ? (x > 0 ? y / far : 4 - y / far) : (y > 0 ? 2 - x / far : 6 + x / far);
    const float phase = part(far * 2.3f - turn / 8);
    return smooth(0, 0.16f, phase) * smooth(0.62f, 0.46f, phase);
}

// A larger dull makes the sun's spot wider and weaker: at 0.5 it begins at 0.69 instead of 0.84,
// with weight 0.5 instead of 0.8.
Rgb polished(Rgb colour, const Spot3& s, float dull) {
    const Vec n = s.normal.unit(), mirrored = n * (2 * n.dot(viewer)) - viewer;
    const float sky = smooth(-0.35f, 0.8f, mirrored.y), sun = smooth(0.84f - 0.3f * dull, 0.98f, mirrored.dot(sunward));
    return mix(mix(colour * Rgb{0.6f, 0.46f, 0.36f}, colour * 1.3f, sky), Rgb{1.7f, 1.55f, 1.2f},
               (0.8f - 0.6f * dull) * sun);
}

}  // namespace

Rgb paintCarved(const Skin& k, Spot3& s) {
    const Vec p = s.at;
    const float stains = roughness(p * 1.3f, 301), grain = roughness(p * 9, 311, 2);
    const Vec bent = p + Vec{swell(p * 4, 321), swell(p * 4, 322), swell(p * 4, 323)} * 0.22f;
    // Clefts between lumps, bent so that they don't run straight, and kept only where a second
    // noise is high; otherwise cracks would net the whole stone.
    const float crack =
        smooth(0.016f, 0.004f, lumpAt(bent * 0.9f, 324).edge) * smooth(0.5f, 0.65f, swell(p * 1.1f, 325));
    carve(s, 0.04f, [](Vec at) { return roughness(at * 7, 331, 3); });
    const float up = s.normal.unit().y, rain = swell({p.x * 7, p.y * 0.7f, p.z * 7}, 341);
    Rgb c = k.colour * (0.6f + 0.34f * stains + 0.18f * grain) * (1 - 0.14f * smooth(0.5f, 0.8f, rain) * (1 - up));
    // Moss needs a face that looks up: with roughness 0.5 a level one reaches 0.925 and is well
    // covered, an upright one 0.375 and stays bare.
    c = mix(c, k.second * (0.7f + 0.5f * grain),
            0.75f * smooth(0.74f, 1, 0.55f * up + 0.75f * roughness(p * 2.2f, 351)));
    return c * (1 - 0.6f * crack);
}

Rgb paintBronze(const Skin& k, Spot3& s) {
    const Vec p = s.at;
    float groove = 0;
    // A spot with both u and v at 0 counts as having no surface coordinates and gets no spirals.
    if (s.u != 0 || s.v != 0) {
        constexpr float step = 0.03f;
        const float u = s.u / spiral, v = s.v / spiral, here = spirals(u, v);
        s.normal = s.normal.unit() - s.along * (0.5f * (spirals(u + step, v) - here)) -
                   s.across * (0.5f * (spirals(u, v + step) - here));
        groove = 1 - here;
    }
    carve(s, 0.02f, [](Vec at) { return roughness(at * 6, 401, 2); });
    // Grooves turn green first: with old and run at 0.5 the sum is 0.46 on a ridge, too little,
    // but 0.74 in a groove.
    const float old = roughness(p * 1.7f, 411), run = swell({p.x * 8, p.y * 0.8f, p.z * 8}, 421),
                green = smooth(0.48f, 0.82f, 0.62f * old + 0.3f * run + 0.28f * groove);
    const Rgb metal = polished(k.colour * (0.8f + 0.4f * old), s, 0.5f);
    const Rgb rust = k.second * (0.62f + 0.6f * roughness(p * 11, 431, 2));
    return mix(metal, rust, 0.85f * green) * (1 - 0.35f * groove);
}

Rgb paintMolten(const Skin& k, Spot3& s) {
    const Vec bent = s.at + Vec{swell(s.at * 2.1f, 501), swell(s.at * 2.1f, 502), swell(s.at * 2.1f, 503)} * 0.35f;
    const Lump plate = lumpAt(bent * 2.3f, 511), chip = lumpAt(bent * 5.2f, 521);
    // A larger u cools the crust and narrows the clefts. The width stays above 0, at least 0.006,
    // which the division inside smooth() needs.
    const float heat = roughness(s.at * 0.9f, 531) - 0.4f * s.u,
                wide = 0.018f + 0.1f * smooth(0.35f, 0.7f, heat) - 0.012f * std::min(1.f, s.u);
    const float open = smooth(wide, wide * 0.3f, plate.edge),
                fine = 0.8f * smooth(0.05f, 0.01f, chip.edge) * smooth(0.5f, 0.68f, heat);
    const float fire = std::max(open, fine), near = std::exp(-plate.edge / (0.5f * wide + 0.03f));
    const float tone = random(plate.name, 3, 541), rough = roughness(s.at * 8, 551, 3);
    // each plate lies a little askew, its rim bent by the heat
    s.normal = s.normal.unit() + Vec{random(plate.name, 1, 542) - 0.5f, random(plate.name, 1, 543) - 0.5f,
                                     random(plate.name, 1, 544) - 0.5f} *
                                     0.5f;
    carve(s, 0.07f, [](Vec at) { return roughness(at * 7, 551, 3); });
    const Rgb white = mix(k.second, Rgb{1, 0.9f, 0.4f}, 0.6f), ember = k.second * Rgb{0.7f, 0.3f, 0.2f};
    // Open fire shines by itself, and the rims beside it get a fading ember. Both that ember and
    // the returned crust shrink with 1 - fire, so they don't add to the fire.
    s.glow = mix(mix(ember, k.second, smooth(0.1f, 0.5f, fire)), white, smooth(0.75f, 1, fire)) * (1.05f * fire) +
             k.second * Rgb{0.9f, 0.4f, 0.2f} * (0.7f * near * (1 - fire) * (1 - 0.6f * std::min(1.f, s.u)));
    return k.colour * ((0.6f + 0.8f * tone) * (0.55f + 0.9f * rough) * (1 - fire));
}

Rgb paintIce(const Skin& k, Spot3& s) {
    // it broke along planes: each of them mirrors something else
    const Lump plane = lumpAt(s.at * 2.1f, 601);
    // Depends on the lump's name alone, so a whole plane tilts as one and stays flat.
    const auto tilt = [&](int which) { return random(plane.name, which, 602) - 0.5f; };
    s.normal = s.normal.unit() + Vec{tilt(1), tilt(2), tilt(3)} * 0.7f;
    const Vec n = s.normal.unit(), mirrored = n * (2 * n.dot(viewer)) - viewer;
    const float facing = std::abs(n.dot(viewer)), rim = std::pow(1 - facing, 2.f);
    // what one sees within lies behind the surface
    const Vec way = (viewer * -1 - n * 0.6f).unit();
    float veils = 0, clefts = 0;
    // Looks 0.14, 0.28 and 0.42 deep. The divisors make veils a mean of the three and keep clefts
    // at 0.5 or less.
    for (int i = 1; i <= 3; ++i) {
        const Vec in = s.at + way * (0.14f * float(i));
        const Lump within = lumpAt(in * 1.6f, 611);
        veils += (0.5f * random(within.name, i, 612) + 0.5f * smooth(0.4f, 0.75f, roughness(in * 2.4f, 621, 2))) / 3;
        clefts += smooth(0.1f, 0.0f, within.edge) / 6;
    }
    const float sun = smooth(0.93f, 0.99f, mirrored.dot(sunward)), sky = smooth(0.1f, 0.95f, mirrored.y);
    s.glow = k.second * (0.6f * facing * facing * veils * veils + 0.06f * clefts + 0.35f * rim);
    const Rgb within = mix(k.colour * (0.45f + 0.75f * veils), k.second, 0.7f * veils * veils + 0.15f * clefts);
    return mix(mix(within, k.second, 0.3f * sky), Rgb{0.95f, 1, 1}, 0.55f * rim) + Rgb{0.9f, 0.9f, 0.85f} * sun;
}

}  // namespace art
