/*
 * Shapes ground features and what lives about them as triangle meshes: pits, fissures, cooled
 * lava, an ant heap with its dwellers, a pool and a gate. A function that returns a Thing fills
 * its mesh piece by piece, adds lights to flames and outlines to blocked where it has them, and
 * returns the whole by value. Chance comes from a Random seeded with a constant or with the
 * variant, so the order of the draws is part of each shape. sink and burst add to a mesh the
 * caller owns; ant and heap are shared shapes for the nest, the queen and the marching workers.
 * Some loops recolour or replace all that the mesh holds by then, so the order of the pieces
 * matters.
 */
#include "art/maps/models/Depths.h"

#include <algorithm>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Ruins.h"
#include "art/maps/models/Wonders.h"

namespace art {

using namespace palette;

// Starts from a flat disc and pushes each of its points away along the viewing direction until it
// meets the pit's floor or wall. Seen from that direction, the pit therefore keeps the outline of
// the flat rim, however deep it is.
void sink(Mesh& mesh, Vec at, float radius, float flat, float depth, const Skin& wall) {
    // Whole multiples of the angle make the wavy outline meet itself after a full turn. It strays
    // at most 9% from the radius.
    const auto rim = [&](float a) { return radius * (1 + 0.05f * std::sin(5 * a) + 0.04f * std::sin(9 * a + 1)); };
    const auto deep = [&](Vec p) {
        // Dividing z by flat measures the ellipse as if it were a circle: r is 0 in the middle and
        // 1 on the rim. The depth grows from nothing at the rim to its full value at half the
        // radius, and the roughness then makes the floor uneven.
        const float r = std::hypot(p.x, p.z / flat) / rim(std::atan2(p.z / flat, p.x));
        return depth * smooth(1, 0.5f, r) * (0.8f + 0.4f * roughness(p.x * 1.4f + 9, p.z * 1.4f, 33, 3));
    };
    mesh.sheet(
        72, 26,
        [&](float u, float t) {
            // The point on the flat opening through which one looks; its share t runs from the
            // middle to the rim.
            const float a = -2 * pi * u, r = rim(a) * t;
            const Vec seen{r * std::cos(a), 0, flat * r * std::sin(a)};
            // the look goes on until it meets the ground
            float near = 0, far = 0;
            while (far < 8 && 0.5f * far < deep(seen - viewer * far)) near = far, far += 0.08f;
            // The march above stops with near still in the air and far already in the ground, 0.08
            // apart. Eight halvings bring them within about 0.0003. On the rim the depth is 0, so
            // far stays 0, there is nothing to halve, and the outline keeps its place. The factor
            // 0.5 is how far the look falls for each unit it travels, so the limit of 8 reaches 4
            // deep.
            for (int i = 0; i < 8 && far > 0; ++i) {
                const float half = (near + far) / 2;
                (0.5f * half < deep(seen - viewer * half) ? near : far) = half;
            }
            // The small lift keeps the flat rim from lying in one plane with a floor at the same
            // height.
            return at + seen - viewer * far + Vec{0, 0.004f, 0};
        },
        wall);
}

// The slabs share an ellipse with sink if both get the same flat. Each is built around the origin,
// tipped there, then turned to face away from the hole and moved to its place; tipping it after
// the move would swing it around the wrong axis.
void burst(Mesh& mesh, Vec at, float radius, float flat, float size, int count, Rgb stone) {
    // The count is also the seed: two bursts with equal counts get the same arrangement, whatever
    // their size.
    Random dice(count);
    for (int i = 0; i < count; ++i) {
        // The product of two draws leans towards 0, which crowds the slabs at the hole and leaves
        // few far out. They lie between 0.95 and 1.7 radii away, and the farthest are half as wide
        // as they would be at the rim. Each slab has its own slice of the circle, so no side stays
        // bare.
        const float out = dice() * dice(), a = 2 * pi * (float(i) + dice()) / float(count),
                    r = radius * (0.95f + 0.75f * out), wide = size * dice(0.35f, 1.15f) * (1 - 0.5f * out);
        Mesh slab;
        slab.box({-wide, -0.09f, -0.62f * wide}, {wide, 0.09f, 0.62f * wide}, ashlar(stone * dice(0.8f, 1.15f)));
        // At out = 0 the tilt is up to 1.15 radians; it passes level at about out = 0.68, and
        // beyond that slabs tip slightly the other way.
        const float lean = (1.15f - 1.7f * out) * dice(0.5f, 1);  // the nearer the steeper
        // The normals turn along with the corners, or the light would fall on the slab as if it
        // still lay flat.
        for (auto& triangle : slab.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(c.at, {1, 0, 0}, lean), c.normal = turned(c.normal, {1, 0, 0}, lean);
        // The lift shrinks with the distance, so that steep slabs stand out of the floor while far
        // ones lie on it.
        mesh.add(slab, at + Vec{r * std::cos(a), 0.4f * wide * (1 - out), flat * r * std::sin(a)},
                 pi / 2 - a + dice(-0.35f, 0.35f));
    }
}

Thing strike() {
    Thing model;
    Random dice(9);
    sink(model.mesh, {}, 1.15f, 0.7f, 0.7f, rock(Rgb(0x2a2d36), Rgb(0x3c414e)));
    // Uses the same flat of 0.7 as the pit, and a slightly larger radius, so the slabs ring its
    // edge.
    burst(model.mesh, {}, 1.2f, 0.7f, 0.42f, 15, Rgb(0x6f7480));
    for (int i = 0; i < 5; ++i) {  // some of it has not gone yet
        // The angles run from 18° to 162° in steps of 36°, which keeps the bolts on the near half
        // of the rim.
        const float a = pi * (0.1f + 0.2f * float(i));
        bolt(model.mesh, {0.75f * std::cos(a), 0.05f, 0.5f * std::sin(a)},
             Vec{std::cos(a), dice(0.5f, 1.1f), 0.2f}.unit(), dice(0.8f, 1.3f), 0.6f, dice);
    }
    model.blocked = {circle(0, 0, 1.2f)};
    model.flames = {unseen({0, 0.4f, 0.6f}, 5.5f, {0.7f, 1.4f, 2.6f})};
    return model;
}

// The fissure is described by edge alone, which gives the same point for the same x and side. The
// surface, its colours, the splinters and the lights all ask it again, so they fit together
// without a stored outline.
Thing rift(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 17 + 6);
    // Whole division: variants 2 and 3 give 1 here, 0 and 1 give 0.
    const bool hasSouls = variant / 2 == 1;
    const auto jagged = [variant](float x, int which) {  // 0…1, with corners
        // The shift keeps the number positive, so that int() rounds down: the lowest x passed in
        // is 2.6 * -3.8 = -9.88, which becomes 10.12. Straight lines between random heights at
        // whole numbers give the corners; which picks an independent line for the middle and for
        // either edge.
        const float at = x + 20;
        const int i = int(at);
        return std::lerp(random(i, which, variant), random(i + 1, which, variant), at - float(i));
    };
    const float half = variant == 1 ? 2.7f : 3.8f;
    // side -1: its far edge, 1: its near one
    const auto edge = [&](float x, float side) {
        // The middle slants one way for odd variants and the other way for even ones. The opening
        // narrows to nothing at both ends, and max keeps a rounding error there from putting a
        // negative number under the root.
        const float middle = (variant % 2 ? -0.32f : 0.3f) * x + 1.7f * (jagged(1.3f * x, 1) - 0.5f),
                    open = 0.8f * std::sqrt(std::max(0.f, 1 - x * x / half / half));
        // The factor after open stays at 0.35 or more, so the near edge cannot cross the far one.
        return Vec{x, 0.012f, middle + side * open * (0.35f + 0.85f * jagged(2.6f * x, side < 0 ? 2 : 3))};
    };
    mesh.sheet(
        150, 16, [&](float u, float t) { return mix(edge(half * (2 * u - 1), -1), edge(half * (2 * u - 1), 1), t); },
        hasSouls ? molten(Rgb(0x24343c), Rgb(0x28b8c8)) : molten(Rgb(0x3a2620), Rgb(0xff6210)));
    // Has to run while the mesh holds nothing but the surface, as it overwrites u in every
    // triangle; splinters added earlier would be recoloured too.
    for (auto& triangle : mesh.triangles)  // one sees its far wall, and before it what flows there
        for (auto& c : triangle.corners) {
            // t is the share of the way from the far edge to the near one. Both edges meet at the
            // tips, where the 0.01 prevents a division by zero. Up to t = 0.15 u stays 1.5, the
            // dark wall; from 0.6 on it is -2, the glow.
            const float far = edge(c.at.x, -1).z, t = (c.at.z - far) / std::max(0.01f, edge(c.at.x, 1).z - far);
            c.u = std::lerp(1.5f, -2.f, smooth(0.15f, 0.6f, t));
        }
    for (int i = 0; i < 60; ++i) {  // the floor broke along its edges: splinters of it, and cracks that run on
        // Even and odd splinters take the far and the near edge in turn. Stopping at 97% of the
        // length keeps them off the tips.
        const float x = half * dice(-0.97f, 0.97f), side = i % 2 ? 1.f : -1.f, wide = dice(0.08f, 0.26f);
        const Vec root = edge(x, side);
        Mesh slab;
        slab.lathe({}, {{wide, 0}, {0.94f * wide, 0.08f}, {0, 0.09f}},
                   rock(Rgb(0x5e5750) * dice(0.8f, 1.15f), Rgb(0x6a625a)), 4 + i % 3);
        const float lean = side * dice(-0.1f, 0.45f);
        for (auto& triangle : slab.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(c.at, {1, 0, 0}, lean), c.normal = turned(c.normal, {1, 0, 0}, lean);
        // Moved outwards by a part of its own width, so a splinter sits beside the opening rather
        // than over it.
        mesh.add(slab, root + Vec{0, 0, side * 0.3f * wide}, dice(-0.6f, 0.6f));
        // Each third splinter also starts a crack. Since three is odd, these still alternate
        // between the two edges.
        if (i % 3) continue;
        Vec from = root;
        for (int k = 3; k > 0; --k) {
            // The step in z has a fixed sign and is at least 0.12 long, so a crack runs away from
            // the opening and its direction can be normalised.
            const Vec to = from + Vec{dice(-0.3f, 0.3f), 0, side * dice(0.12f, 0.3f)},
                      across = Vec{from.z - to.z, 0, to.x - from.x}.unit() * 0.014f;
            // Half the width goes from 3 to 2, 2 to 1 and 1 to 0 times 0.014: each piece begins as
            // wide as the last one ended, and the crack closes in a point.
            mesh.quad(from - across * float(k), from + across * float(k), to + across * float(k - 1),
                      to - across * float(k - 1), plain(Rgb(0x1c1614)));
            from = to;
        }
    }
    for (const float x : {-0.6f, 0.f, 0.6f})
        model.flames.push_back(unseen(mix(edge(half * x, -1), edge(half * x, 1), 0.5f) + Vec{0, 0.3f, 0.2f}, 3.2f,
                                      hasSouls ? soulLight : Rgb{1.4f, 0.55f, 0.18f}));
    return model;
}

// Lays a net of knots on rings around an empty middle, then joins them with split: outwards along
// the rays, and sideways between neighbours. blocked stays empty.
Thing cracks(int variant) {
    Thing model;
    Random dice(variant + 23);
    const bool isLightning = variant == 1;
    const Skin edge = plain(isLightning ? Rgb(0x12161f) : Rgb(0x1c1210)),
               glow = plain(isLightning ? Rgb(0x1c58b0) : Rgb(0xb83206), 0.9f),
               core = plain(isLightning ? Rgb(0xa8e0ff) : Rgb(0xffa840), 1.2f);
    // Draws one jagged crack whose width goes from wide to end. The two ends stay exactly where
    // they were given, so that cracks which share a knot meet there.
    const auto split = [&](Vec from, Vec to, float wide, float end) {
        std::vector<Vec> way{from};
        // Not normalised on purpose of scale: its length is 0.13 of the crack's own, so long
        // cracks stray farther than short ones.
        const Vec side = Vec{from.z - to.z, 0, to.x - from.x} * 0.13f;
        for (int i = 1; i < 5; ++i) way.push_back(mix(from, to, float(i) / 5) + side * dice(-1, 1));
        way.push_back(to);
        // Three strips follow the same way, each narrower and 0.006 higher than the one before, so
        // the bright core lies on the glow and the glow on the dark edge without flickering.
        for (const auto& [share, y, skin] :
             {std::tuple{1.f, 0.012f, edge}, {0.56f, 0.018f, glow}, {0.2f, 0.024f, core}})
            for (size_t i = 0; i + 1 < way.size(); ++i) {
                const Vec along = (way[i + 1] - way[i]).unit(), across{-along.z, 0, along.x}, up{0, y, 0};
                const float a = share * std::lerp(wide, end, float(i) / 5),
                            b = share * std::lerp(wide, end, float(i + 1) / 5);
                model.mesh.quad(way[i] - across * a + up, way[i] + across * a + up, way[i + 1] + across * b + up,
                                way[i + 1] - across * b + up, skin);
            }
    };
    constexpr int rays = 11, rings = 4;
    Vec knots[rays][rings];
    for (int i = 0; i < rays; ++i)
        for (int k = 0; k < rings; ++k) {
            // The jitter leaves neighbouring rays at least 0.4 of a step apart, and rings at least
            // 1.25 - 0.7 = 0.55, so knots keep their order. All of them are set before the first
            // crack, as a sideways one needs the knot of the next ray.
            const float a = 2 * pi * (float(i) + dice(-0.3f, 0.3f)) / rays,
                        r = 2.3f + 1.25f * float(k) + dice(-0.35f, 0.35f);
            knots[i][k] = {r * std::cos(a), 0, 0.74f * r * std::sin(a)};
        }
    for (int i = 0; i < rays; ++i) {
        // Counts the knots a ray passes through, and so one more than its cracks: with a reach of
        // 2 it has a single crack.
        const int reach = 2 + dice.below(rings - 1);  // not all go equally far
        for (int k = 0; k + 1 < std::min(reach, rings); ++k) {
            // A crack ends as wide as the next begins, and the last runs out at 0.01. With a reach
            // of 4 the widths go 0.17 to 0.13, 0.13 to 0.09, then 0.09 to 0.01.
            split(knots[i][k], knots[i][k + 1], 0.17f - 0.04f * float(k),
                  k + 2 < reach ? 0.13f - 0.04f * float(k) : 0.01f);
            // Links in a checkered pattern leave open meshes in the net; the remainder joins the
            // last ray to the first.
            if ((i + k) % 2) split(knots[i][k], knots[(i + 1) % rays][k], 0.09f, 0.07f);
        }
    }
    for (const float x : {-3.4f, 0.f, 3.4f})
        model.flames.push_back(
            unseen({x, 0.3f, x == 0 ? 2.8f : 0.8f}, 3, isLightning ? Rgb{0.3f, 0.7f, 1.4f} : Rgb{1.2f, 0.5f, 0.18f}));
    return model;
}

// One sheet over a lobed ellipse, coloured afterwards by the place of each corner, so that the
// glowing patches ignore the sheet's grid.
Thing cinders() {
    Thing model;
    const auto rim = [](float a) {  // lobes, as it came to rest
        return 1 + 0.1f * std::sin(3 * a + 1) + 0.07f * std::sin(7 * a) + 0.05f * std::sin(13 * a + 2) +
               0.025f * std::sin(23 * a);
    };
    model.mesh.sheet(
        140, 30,
        [&](float u, float t) {
            const float a = -2 * pi * u, r = rim(a) * t, x = 11 * r * std::cos(a), z = 7 * r * std::sin(a);
            // The crust is about 0.1 thick and drops to the floor within the outermost 3.5% of the
            // way, which gives it a rounded lip instead of a cut edge.
            const float lip = 0.1f * smooth(1, 0.965f, t),
                        fold = 0.05f * std::sin(2.6f * t * 8 + 1.3f * std::sin(3 * a));
            return Vec{x, 0.006f + lip * (1 + fold + 0.5f * roughness(x * 1.7f, z * 1.7f, 71, 3)), z};
        },
        molten(Rgb(0x191617), Rgb(0xa8340a)));
    // it still glows in places
    for (auto& triangle : model.mesh.triangles)
        for (auto& c : triangle.corners)
            c.u = 1 - 0.5f * smooth(0.6f, 0.8f, roughness(c.at.x * 0.35f, c.at.z * 0.35f, 73, 2));
    return model;
}

namespace {

/// Horn that was worn dull, darker where it bends.
const Skin chitin = carved(Rgb(0x642418), Rgb(0x8c5238)), joints = carved(Rgb(0x44201a), Rgb(0x5c3428));

/// She looks along x; head, chest and belly with a narrow waist between them. 4 long.
Mesh ant(float cell) {
    using namespace clay;
    // Only a fine mould gets rough skin and bristles: the queen's cell of 0.05 does, the workers'
    // 0.14 and 0.16 do not, as cells that large could not show them. The body is moulded from
    // distances, negative inside; legs, feelers and jaws are separate tubes and may reach beyond
    // the mould's box.
    const bool isNear = cell < 0.1f;
    Mesh mesh = moulded(
        {-2.5f, 0.1f, -0.9f}, {2.1f, 2.1f, 0.9f}, cell,
        [isNear](Vec p) {
            // Folding z makes each shape written with q appear on both sides of her.
            const Vec q{p.x, p.y, std::abs(p.z)};
            float chest = join(egg(p, {0.5f, 0.96f, 0}, {0.42f, 0.3f, 0.27f}),
                               egg(p, {0, 0.86f, 0}, {0.4f, 0.27f, 0.25f}), 0.07f);
            chest = join(chest, rod(q, {0, 1.02f, 0.1f}, {-0.28f, 1.24f, 0.16f}, 0.05f, 0.01f), 0.05f);  // thorns
            float head = join(egg(q, {1.26f, 1, 0.17f}, {0.38f, 0.31f, 0.3f}),
                              egg(p, {1.55f, 0.86f, 0}, {0.26f, 0.2f, 0.28f}), 0.08f);
            head = join(head, rod(q, {1.3f, 1.24f, 0.08f}, {1.68f, 1.02f, 0.12f}, 0.05f, 0.04f), 0.05f);
            // her belly's plates lie over each other, from the waist back
            const float along = std::clamp((-0.42f - p.x - 0.14f * (p.y - 1)) / 0.42f, 0.f, 4.6f),
                        plate = along - std::floor(along);
            // plate climbs from 0 to 1 along each 0.42 of her belly and then falls back. Taking
            // its square from the distance swells the surface, from 0.02 below the egg at a
            // plate's front to 0.05 above it at its back, where the next one starts low again.
            float belly = egg(p, {-1.36f, 1.08f, 0}, {0.98f, 0.66f, 0.66f}) + 0.02f - 0.07f * plate * plate;
            // join melts shapes into each other, while min leaves a crease; belly, waist and head
            // are thus set off from the chest.
            float d = std::min(join(chest, rod(p, {0.8f, 0.98f, 0}, {1.05f, 0.98f, 0}, 0.12f, 0.12f), 0.04f), belly);
            d = std::min(d, egg(p, {-0.35f, 0.96f, 0}, {0.1f, 0.27f, 0.15f}));  // her waist
            d = std::min(d, head);
            return isNear ? d + 0.035f * (roughness(7 * p.x + 3 * p.z, 7 * p.y - 3 * p.z, 61, 2) - 0.5f) : d;
        },
        chitin);
    for (const float s : {-1.f, 1.f}) {
        for (int i = 0; i < 3; ++i) {
            // Gives 0.75, -0.1 and -0.95: knee, heel and toe all follow it, so one number spreads
            // the three legs. Every toe ends at a height of 0.03, whatever the leg.
            const float way = 0.75f - 0.85f * float(i);  // the first ahead, the last behind
            const Vec hip{0.6f - 0.26f * float(i), 0.78f, 0.2f * s},
                knee = hip + Vec{0.55f * way, 0.66f, 0.72f * s}, heel = knee + Vec{0.5f * way, -0.98f, 0.42f * s},
                toe{heel.x + 0.3f * way, 0.03f, heel.z + 0.14f * s}, out = Vec{way, 0.2f, 0.8f * s}.unit();
            mesh.ball(hip, {0.13f, 0.13f, 0.13f}, chitin, 9);
            mesh.tube({hip, mix(hip, knee, 0.3f), mix(hip, knee, 0.65f) + Vec{0, 0.05f, 0}, knee},
                      {0.06f, 0.12f, 0.11f, 0.06f}, chitin, 10);
            mesh.tube({knee, mix(knee, heel, 0.25f) + out * 0.04f, mix(knee, heel, 0.8f), heel},
                      {0.055f, 0.1f, 0.07f, 0.045f}, joints, 9);
            mesh.tube({heel, mix(heel, toe, 0.5f), toe, toe + Vec{0.09f * way, 0.02f, 0.06f * s}},
                      {0.05f, 0.035f, 0.03f, 0.004f}, joints, 7);
            for (int k = 1; isNear && k < 7; ++k) {  // bristles
                const Vec at = mix(knee, heel, 0.13f * float(k));
                mesh.tube({at + out * 0.06f, at + out * 0.2f + Vec{0, -0.07f, 0}}, {0.02f, 0.002f}, joints, 4);
            }
        }
        mesh.ball({1.36f, 1.08f, 0.4f * s}, {0.13f, 0.16f, 0.09f}, metal(Rgb(0x2c1608)), 12);
        // Smaller and farther out than the dark eye, so it breaks through its surface as a glint.
        mesh.ball({1.4f, 1.12f, 0.455f * s}, {0.05f, 0.07f, 0.04f}, plain(Rgb(0xf08820), 0.8f), 8);
        mesh.tube(
            {{1.62f, 1.06f, 0.12f * s}, {1.8f, 1.62f, 0.42f * s}, {2.3f, 1.5f, 0.56f * s}, {2.6f, 1.22f, 0.6f * s}},
            {0.045f, 0.035f, 0.035f, 0.025f}, joints, 6);
        // jaws that saw
        mesh.tube(
            {{1.66f, 0.8f, 0.2f * s}, {1.98f, 0.74f, 0.36f * s}, {2.28f, 0.66f, 0.22f * s}, {2.36f, 0.62f, 0.04f * s}},
            {0.12f, 0.11f, 0.07f, 0.008f}, joints, 9);
        // Teeth, set along the jaw from t = 0 near its root to 1 near its tip, growing shorter as
        // the jaws close in.
        for (const float t : {0.f, 0.5f, 1.f})
            mesh.tube({{2 + 0.22f * t, 0.71f - 0.04f * t, (0.3f - 0.08f * t) * s},
                       {2.02f + 0.2f * t, 0.69f - 0.04f * t, (0.14f - 0.06f * t) * s}},
                      {0.05f, 0.005f}, joints, 5);
    }
    return mesh;
}

}  // namespace

/// What they heaped up: spires of clods, washed out by rain.
static float heap(Vec p) {
    using namespace clay;
    float d = egg(p, {0, -0.1f, 0}, {2.95f, 1.05f, 2.3f});
    for (const auto& [foot, top, wide, thin] : {std::tuple{Vec{0.1f, 0.2f, -0.2f}, Vec{0, 3.15f, -0.25f}, 1.25f, 0.2f},
                                                {{1.1f, 0.2f, -0.1f}, {1.25f, 2.15f, -0.15f}, 0.85f, 0.13f},
                                                {{-1.1f, 0.2f, 0}, {-1.05f, 2.5f, -0.2f}, 0.85f, 0.15f},
                                                {{-0.3f, 0.1f, 0.8f}, {-0.35f, 1.55f, 0.85f}, 0.75f, 0.13f},
                                                {{1.9f, 0, 0.5f}, {2, 1.05f, 0.5f}, 0.55f, 0.1f},
                                                {{-2, 0, 0.4f}, {-2.1f, 1.2f, 0.35f}, 0.55f, 0.1f}})
        d = join(d, rod(p, foot, top, wide, thin), 0.3f);
    // Where the roughness passes its middle value this is 0, which happens along thin winding
    // lines. Adding to the distance there cuts grooves; height counts little in the pattern, so
    // they run down the slopes.
    const float gully = std::abs(roughness(2.6f * p.x + 1.1f * p.z, 0.5f * p.y + 1.3f * p.z, 171, 3) - 0.5f);
    return d + 0.16f * smooth(0.14f, 0, gully) +
           0.22f * (roughness(3 * p.x + p.y, 3 * p.z + 2.2f * p.y, 172, 4) - 0.5f);
}

// Finds the tunnel mouths on the bare heap first, then moulds heap and mouths in one go, and sets
// the glow, the crumbs and the workers on it.
Thing antHill() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(5);
    const Skin soil = carved(Rgb(0x94703f), Rgb(0xa88a58));
    struct Mouth {
        Vec at;
        float size;
    };
    std::vector<Mouth> mouths;  // of their tunnels
    // Direction around the heap, how steeply it rises, and size. Each angle lies between 0 and pi,
    // so all the mouths are on the near side.
    for (const auto& [a, up, size] : {std::tuple{1.25f, 0.12f, 0.42f},
                                      {2.3f, 0.75f, 0.22f},
                                      {0.7f, 0.4f, 0.3f},
                                      {1.62f, 1.5f, 0.2f},
                                      {2.6f, 0.2f, 0.25f},
                                      {0.25f, 0.7f, 0.18f}})
        mouths.push_back({clay::skinAt(heap, {0, 0.5f, 0}, Vec{std::cos(a), up, std::sin(a)}.unit()), size});
    // Replaces the whole mesh, so whatever is to be added must come after it.
    mesh = moulded(
        {-3.2f, -0.1f, -2.6f}, {3.2f, 3.6f, 2.6f}, 0.055f,
        [&](Vec p) {
            float d = heap(p);
            for (const Mouth& m : mouths) {
                // First a collar, then the hole through it. The other way round the collar would
                // fill the hole, being wider than it.
                d = clay::join(d, clay::egg(p, m.at, Vec{1.35f, 1.25f, 1.1f} * m.size), 0.2f);
                d = clay::carve(d, clay::egg(p, m.at + Vec{0, 0.05f, 0.35f * m.size}, Vec{0.85f, 0.8f, 1.5f} * m.size),
                                0.08f);
            }
            return d;
        },
        soil);
    // Set 0.55 of the mouth's size behind the surface, within the hole, which reaches 1.15 of it
    // back.
    for (const Mouth& m : mouths)  // something hatches down there
        mesh.ball(m.at - Vec{0, 0.1f, 0.55f} * m.size, Vec{0.8f, 0.62f, 0.3f} * m.size, plain(Rgb(0x6c2c08), 0.3f), 12);
    for (int i = 0; i < 90; ++i) {  // what they dug out
        const float a = dice(0, 2 * pi), r = dice(2.6f, 3.7f), size = dice(0.05f, 0.17f);
        mesh.ball({r * std::cos(a), 0.3f * size, 0.8f * r * std::sin(a)}, {size, 0.8f * size, size}, soil, 7);
    }
    const Mesh worker = ant(0.14f);
    for (const auto& [a, up, turn] :
         {std::tuple{1.62f, 0.02f, 1.2f}, {0.95f, 0.2f, 2.2f}, {2.2f, 0.1f, 0.6f}, {1.75f, 0.75f, 1.8f}})
        mesh.add(worker,
                 clay::skinAt(heap, {0, 0.5f, 0}, Vec{std::cos(a), up, std::sin(a)}.unit()) + Vec{0, 0.02f, 0.1f}, turn,
                 0.2f);
    model.blocked = {circle(0, 0, 2.6f)};
    model.flames = {unseen({0, 1.4f, 2.4f}, 6, {1.1f, 0.8f, 0.45f})};
    return model;
}

Thing antQueen() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(43);
    Mesh queen = ant(0.05f);
    // Joined to her own mesh before she is placed, so that the crown turns and grows with her. The
    // middle spike is the tallest, the outer two the lowest.
    for (int i = 0; i < 5; ++i)  // her crown
        queen.tube(
            {{1.12f, 1.2f, 0.1f * float(i - 2)}, {0.95f, 1.62f - 0.06f * std::abs(float(i - 2)), 0.2f * float(i - 2)}},
            {0.06f, 0.006f}, metal(Rgb(0xd9a437), 0.1f), 7);
    mesh.add(queen, {0.1f, 0.1f, 0}, 0.62f - pi, 1.28f);
    for (int i = 0; i < 60; ++i) {  // one sees that it lives
        // The angles span her near side and one end, where the brood is in view. A fourth of the
        // eggs glow more strongly.
        const float a = dice(-0.9f, 1.9f), r = dice(1.5f, 2.7f), size = dice(0.14f, 0.26f);
        const Rgb skin = mix(Rgb(0xc8a070), Rgb(0xecd8a0), dice());
        mesh.ball({0.2f + r * std::cos(a), 0.7f * size, 0.75f * r * std::sin(a)}, {size, 1.25f * size, size},
                  i % 4 ? plain(skin, 0.06f) : plain(Rgb(0xf09038), 0.5f), 13);
    }
    model.blocked = {rectangle(-2, -1, 2.2f, 1.2f)};
    model.flames = {unseen({-0.4f, 0.8f, 2.6f}, 5, {0.9f, 0.7f, 0.45f})};
    return model;
}

Thing ants(int variant) {
    Thing model;
    Random dice(variant + 31);
    const Mesh worker = ant(0.16f);
    for (int i = 0; i < 8; ++i) {
        // The line slopes by -0.34 with a slight wave, and the turn of 0.35 below points the
        // workers along it. Each second one gets a load at its jaws.
        const float x = -3.5f + float(i) + dice(-0.1f, 0.1f),
                    z = -0.34f * x + 0.3f * std::sin(1.1f * x + float(variant));
        model.mesh.add(worker, {x, 0, z}, 0.35f + dice(-0.3f, 0.3f), 0.24f);
        if (i % 2) model.mesh.ball({x + 0.34f, 0.46f, z - 0.1f}, {0.14f, 0.18f, 0.13f}, plain(Rgb(0xecd8a0), 0.1f), 10);
    }
    return model;
}

Thing soulPool() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(33);
    constexpr float wide = 2.9f, flat = 0.78f;
    for (int i = 0; i < 44; ++i) {  // a rim of black stones
        const float a = 2 * pi * (float(i) + dice(-0.2f, 0.2f)) / 44, size = dice(0.26f, 0.46f);
        mesh.ball({1.06f * wide * std::cos(a), 0.1f, 1.06f * wide * flat * std::sin(a)}, {size, 0.7f * size, size},
                  rock(Rgb(0x4a4e5c) * dice(0.8f, 1.2f), Rgb(0x5c6470)), 9);
    }
    // Thirty discs lie on each other, each 0.002 higher, smaller and brighter than the last. Their
    // three lobes shift by 5 * t, so that the stack reads as a whirl; the colour blend is capped
    // at 1, which it reaches at about t = 0.71.
    for (int i = 0; i < 30; ++i) {  // it turns, and shines from below
        const float t = float(i) / 29;
        Skin water = plain(mix(Rgb(0x062028), mix(Rgb(0x109c9c), Rgb(0xb8fff0), t * t), std::min(1.f, 1.4f * t)),
                           0.35f + 0.75f * t);
        water.relief = 0;
        mesh.sheet(
            64, 1,
            [&](float u, float v) {
                const float a = -2 * pi * u,
                            r = wide * (1 - 0.93f * t) * v * (1 + 0.13f * std::sin(3 * a + 5 * t) * (0.2f + t));
                return Vec{r * std::cos(a), 0.03f + 0.002f * float(i), flat * r * std::sin(a)};
            },
            water);
    }
    // whoever drowned gets a lamp on a lotus, that shows him the way
    const Mesh lotus = greatLotus(0).mesh;
    for (const auto& [x, z, size] : {std::tuple{-1.8f, -0.3f, 0.36f},
                                     {-0.8f, 0.9f, 0.27f},
                                     {0.15f, -0.8f, 0.42f},
                                     {1.25f, 0.75f, 0.3f},
                                     {1.95f, -0.5f, 0.34f}}) {
        // x serves as the angle too, so no two flowers are turned alike. Only the lotus's mesh is
        // taken, not its lights or outline.
        mesh.add(lotus, {x, 0.03f, z}, x, size);
        mesh.ball({x, 0.03f + 1.5f * size, z}, Vec{0.22f, 0.5f, 0.22f} * size, plain(Rgb(0xffe9a8), 1.3f), 12);
    }
    model.blocked = {rectangle(-2.9f, -2.2f, 2.9f, 2.2f)};
    model.flames = {unseen({-1.5f, 0.6f, 2}, 6, soulLight), unseen({1.5f, 0.6f, 2}, 6, soulLight)};
    // Everything above is laid out at the larger size; the pool's half width of 2.9 comes out near
    // 2.15.
    return sized(model, 0.74f);
}

// Works upwards from the plinth, whose height is added to nearly everything that follows, and
// mirrors the posts and their ornaments with s.
Thing deathGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(21);
    const float high = addPlinth(mesh, 2, 2.7f, Rgb(0x474b58));
    const Skin black = ashlar(Rgb(0x4c5060)), rim = carved(Rgb(0x6a7080), Rgb(0x3c5a5c)), iron = metal(Rgb(0x4a4e58)),
               light = plain(Rgb(0x7cf6ea), 1.1f);
    // within it nothing but their light, brightest where they come from
    constexpr float half = 1.12f, top = 2.7f;
    constexpr int rings = 22;
    for (int i = 0; i < rings; ++i) {
        const float t = float(i) / (rings - 1), reach = 1 - 0.94f * t;
        Skin depth =
            plain(t < 0.5f ? mix(Rgb(0x04161e), Rgb(0x0c6a78), 2 * t) : mix(Rgb(0x0c6a78), Rgb(0xc8fff2), 2 * t - 1),
                  0.6f + 0.5f * t);
        depth.relief = 0;
        mesh.sheet(
            32, 1,
            [&](float u, float v) {
                // Dividing by the larger of the two parts stretches a circle into a square: at 45°
                // both are 0.707, and 1 / 0.707 puts the point in the corner. As t grows the shape
                // eases back into a circle, so the layers lead from the square doorway to a round
                // light.
                const float a = -2 * pi * u, x = std::cos(a), y = std::sin(a),
                            square = std::max(std::abs(x), std::abs(y)), r = reach * v * std::lerp(1 / square, 1.f, t);
                return Vec{half * r * x, high + top * (0.46f + 0.5f * r * y), -0.2f + 0.004f * float(i)};
            },
            depth);
    }
    for (int i = 0; i < 5; ++i) {  // some come out, and drift apart
        const float x = 0.42f * float(i - 2), y = dice(0.7f, 1.5f), far = dice(1.2f, 1.9f), rise = dice(0, 2 * pi);
        std::vector<Vec> way;
        std::vector<float> girth;
        for (int k = 0; k <= 20; ++k) {
            const float t = float(k) / 20;
            // Sideways the soul goes from half of x to 1.7 times x while it sinks to half its
            // height. The sideways sway grows from 0, so it leaves the gate straight.
            way.push_back({x * (0.5f + 1.2f * t) + 0.16f * t * std::sin(6 * t + rise),
                           high + y * (1 - 0.5f * t) + 0.16f * std::sin(5 * t + rise), -0.1f + far * t});
            // Thin at the gate, thickest at about t = 0.82, then narrow again. The 1.02 keeps the
            // root above 0 at the end, where the girth is still about 0.02.
            girth.push_back(0.005f + 0.11f * t * t * std::sqrt(1.02f - t));
        }
        mesh.tube(way, girth, plain(i % 2 ? Rgb(0x2fa8ae) : Rgb(0x58c8c6), 0.75f), 9);
    }
    for (const float s : {-1.f, 1.f}) {
        // Mirrors the middle but not the half width, so the first corner stays the smaller one for
        // s = -1 as well. The posts begin at 1.55 - 0.42 = 1.13, just outside the light's 1.12.
        const auto block = [&](float middle, float x, float y0, float y1, float z, const Skin& skin) {
            mesh.box({s * middle - x, high + y0, -z}, {s * middle + x, high + y1, z}, skin);
        };
        block(1.55f, 0.56f, 0, 0.34f, 0.6f, rim);
        block(1.55f, 0.42f, 0.34f, 2.7f, 0.46f, black);
        block(1.55f, 0.52f, 1.5f, 1.66f, 0.56f, rim);
        // its eaves bend up
        mesh.tube({{s * 2, high + 3, 0},
                   {s * 2.75f, high + 3.1f, 0.1f},
                   {s * 3.1f, high + 3.7f, 0.1f},
                   {s * 2.85f, high + 4.35f, 0}},
                  {0.3f, 0.26f, 0.16f, 0.01f}, rim, 14);
        mesh.tube({{s * 1.1f, high + 3.5f, 0}, {s * 1.5f, high + 4.05f, 0}, {s * 1.42f, high + 4.6f, 0}},
                  {0.2f, 0.13f, 0.01f}, rim, 12);
        hangTaotie(mesh, {s * 1.55f, high + 1.74f, 0.42f}, 0.23f, Rgb(0x2fa8ae));
        for (int i = 0; i < 9; ++i)  // chains
            mesh.ball({s * (1.55f + 0.05f * float(i % 2)), high + 1.4f - 0.13f * float(i), 0.56f + 0.012f * float(i)},
                      {i % 2 ? 0.035f : 0.07f, 0.09f, 0.05f}, iron, 7);
        // The comparison adds 1 on the right, so the sides show pieces 0, 1 and 1, 2. The second
        // lies farther out and lower.
        for (int i = 0; i < 2; ++i)  // of those who did not get through
            mesh.add(brokenArms(i + (s > 0)).mesh,
                     {s * (1.75f + 0.75f * float(i)), high * (i ? 0.35f : 0.9f), 0.95f + 0.3f * float(i)}, 0.3f * s);
    }
    mesh.box({-2.3f, high + 2.7f, -0.55f}, {2.3f, high + 3.25f, 0.55f}, black);
    mesh.box({-2.45f, high + 3.2f, -0.66f}, {2.45f, high + 3.4f, 0.66f}, rim);
    mesh.box({-1.3f, high + 3.4f, -0.45f}, {1.3f, high + 3.62f, 0.45f}, black);
    carvedSlab(mesh, {-0.55f, high + 2.55f, 0.55f}, {0.55f, high + 3.5f, 0.74f}, U"冥", plain(Rgb(0x10181f)), light);
    model.blocked = {rectangle(-2.6f, -1.2f, 2.6f, 1.6f)};
    model.flames = {unseen({0, high + 1.2f, 1.2f}, 6, soulLight), unseen({0, 0.4f, 3}, 6, soulLight)};
    return sized(model, 0.88f);
}

}  // namespace art
