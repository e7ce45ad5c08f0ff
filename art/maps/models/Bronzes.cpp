/*
 * Builds free-standing bronzes in two ways: bodies and heads are written as distance functions,
 * negative inside, which moulded turns into a mesh, while thin parts such as horns, antlers and
 * branches are tubes and balls added afterwards. The three beasts share one path: shape, then
 * engrave for the pattern coordinates, then horns or antlers, eyes and tail. That order matters,
 * because engrave rewrites the coordinates of whatever the mesh already holds. The tree is made of
 * tubes and turned profiles alone, and the mask paints its moulded head triangle by triangle
 * before tilting it. In the moulded shapes y is up, z runs forward and x sideways.
 */
#include "art/maps/models/Bronzes.h"

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Sculpted.h"

namespace art {
namespace {

using clay::ball, clay::carve, clay::egg, clay::join, clay::rod;

/// From the hip or shoulder over knee and fetlock to the hoof.
float leg(Vec p, Vec top, Vec knee, Vec ankle, float stout) {
    // The hoof follows from the ankle, so a caller sets its height through the ankle alone: an
    // ankle at 0.3 puts the hoof's end at 0.1, and with stout 1 its radius of 0.19 reaches just
    // below the floor.
    const Vec hoof = ankle + Vec{0, -0.2f, 0.06f};
    float d =
        join(rod(p, top, knee, 0.34f * stout, 0.17f * stout), rod(p, knee, ankle, 0.16f * stout, 0.12f * stout), 0.06f);
    // The balls are a little thicker than the rods that meet there, so knee and fetlock stand out
    // as joints instead of melting into one smooth limb.
    d = join(d, ball(p, knee, 0.19f * stout), 0.04f);
    d = join(d, ball(p, ankle, 0.155f * stout), 0.04f);
    return join(d, rod(p, hoof + Vec{0, 0.08f, -0.02f}, hoof, 0.14f * stout, 0.19f * stout), 0.02f);
}

/// Spirals run around the trunk, whose axis lies `high`, and down the legs; what lies before `face` stays smooth.
void engrave(Mesh& beast, float high, float girth, float face) {
    // Each triangle picks its rule by its middle, not corner by corner. Were its corners to follow
    // different rules, the pattern would be stretched across that triangle.
    for (auto& triangle : beast.triangles) {
        const Vec middle = (triangle.corners[0].at + triangle.corners[1].at + triangle.corners[2].at) * (1.f / 3);
        // The limit of the face leans: the higher a point, the further back it already counts as
        // face. For the ram (high 1.62, face 1.5) a point at y 2.6 is face from z 1.01 on, so a
        // raised head stays smooth while the chest below it is engraved.
        const bool isFace = middle.z + 0.5f * (middle.y - high) > face, isTrunk = middle.y > high - 0.45f * girth;
        for (auto& c : triangle.corners) {
            // Moving by 20 whole spirals keeps engraved coordinates well away from 0, since u and
            // v both at 0 mean smooth metal here.
            const Vec p = c.at + Vec{20, 20, 20} * spiral;
            // On the trunk u is an angle times girth, so roughly the way around the body, measured
            // from the top of the back. The angle jumps at the very bottom, but the belly falls
            // under the rule for legs: the bull's trunk ends at y 1.46, its belly hangs to about
            // 1.04.
            c.u = isFace    ? 0
                  : isTrunk ? girth * std::atan2(c.at.x, c.at.y - high + 0.3f) + 20 * spiral
                            : p.z + 0.6f * p.x;
            c.v = isFace ? 0 : isTrunk ? p.z : p.y;
        }
    }
}

/// With rings, from its root to its tip.
void horn(Mesh& mesh, const std::function<Vec(float t)>& way, float thick, const Skin& skin) {
    // Samples `way` at 35 places from t = 0 to 1. Odd ones are swollen by 1.05 and even ones
    // pinched to 0.93, which makes the rings, while the factor with t * t keeps the root stout and
    // leaves about a twentieth of the thickness at the tip.
    std::vector<Vec> points;
    std::vector<float> radii;
    constexpr int rings = 34;
    for (int i = 0; i <= rings; ++i) {
        const float t = float(i) / rings;
        points.push_back(way(t)), radii.push_back(thick * (1 - 0.95f * t * t) * (i % 2 ? 1.05f : 0.93f));
    }
    // Remembers where the horn begins, so that the loop below clears only the horn's own
    // coordinates. Starting at 0 would wipe the engraving off the beast it is added to.
    const size_t first = mesh.triangles.size();
    // A ball closes the root and hides the seam where the tube enters the head.
    mesh.ball(points[0], {thick, thick, thick}, skin, 14);
    mesh.tube(points, radii, skin, 14);
    for (size_t i = first; i < mesh.triangles.size(); ++i)
        for (auto& c : mesh.triangles[i].corners) c.u = c.v = 0;
}

}  // namespace

Mesh bronzeBull() {
    const auto shape = [](Vec p) {
        // Parts measured from q exist on both sides at once, because x is folded onto its positive
        // half. Parts that differ between left and right, such as the forelegs, must use p.
        const Vec q{std::abs(p.x), p.y, p.z};
        float d = join(egg(p, {0, 1.78f, -0.35f}, {0.74f, 0.74f, 1.25f}), egg(p, {0, 2.2f, 0.6f}, {0.6f, 0.72f, 0.72f}),
                       0.3f);
        d = join(d, egg(q, {0.16f, 1.92f, -1.1f}, {0.56f, 0.66f, 0.64f}), 0.3f);
        d = join(d, egg(q, {0.38f, 1.75f, 0.75f}, {0.38f, 0.62f, 0.46f}), 0.12f);
        d = join(d, rod(p, {0, 2.1f, 0.85f}, {0, 2.0f, 1.6f}, 0.6f, 0.42f), 0.2f);
        d = join(d, egg(p, {0, 1.35f, 1.3f}, {0.13f, 0.5f, 0.42f}), 0.2f);  // dewlap
        // one foreleg paws the ground
        d = join(d, leg(p, {0.42f, 1.5f, 0.78f}, {0.46f, 0.82f, 0.92f}, {0.44f, 0.3f, 0.82f}, 1), 0.12f);
        // This ankle lies at 0.52, so the hoof ends at 0.32 while the other three stand at 0.1.
        d = join(d, leg(p, {-0.42f, 1.5f, 0.8f}, {-0.46f, 1.05f, 1.28f}, {-0.44f, 0.52f, 1.05f}, 1), 0.12f);
        for (const float s : {-1.f, 1.f})
            d = join(d, leg(p, {s * 0.42f, 1.5f, -1.15f}, {s * 0.46f, 0.85f, -1.5f}, {s * 0.46f, 0.3f, -1.3f}, 1.08f),
                     0.14f);
        // The head is finished on its own, nostrils and mouth carved included, and joined to the
        // body last, so the cuts touch nothing but the head.
        float head = join(rod(p, {0, 2.02f, 1.72f}, {0, 1.42f, 2.22f}, 0.38f, 0.23f),
                          egg(p, {0, 1.3f, 2.32f}, {0.29f, 0.22f, 0.24f}), 0.08f);
        head = join(head, rod(q, {0.05f, 2.12f, 1.98f}, {0.36f, 1.98f, 1.9f}, 0.12f, 0.1f), 0.06f);  // brow
        head = join(head, rod(q, {0.4f, 2.05f, 1.6f}, {0.85f, 1.92f, 1.5f}, 0.14f, 0.03f), 0.04f);   // ears
        head = carve(head, egg(q, {0.12f, 1.3f, 2.55f}, {0.06f, 0.05f, 0.07f}), 0.03f);
        head = carve(head, egg(p, {0, 1.17f, 2.48f}, {0.24f, 0.02f, 0.16f}), 0.03f);
        return join(d, head, 0.1f);
    };
    const Skin cast = oldBronze(Rgb(0xa8763a), Rgb(0x4f8c78));
    // The two corners must enclose the whole shape: the ears reach x 0.88 of 1.1 and the muzzle z
    // 2.56 of 2.8. Whoever moves a part outward has to widen the box too.
    Mesh bull = moulded({-1.1f, -0.05f, -2.1f}, {1.1f, 3.1f, 2.8f}, 0.05f, shape, cast);
    engrave(bull, 1.8f, 0.75f, 1.75f);
    for (const float s : {-1.f, 1.f}) {
        horn(
            bull,
            [s](float t) {
                // The sine carries the horn outward early and the cube lifts it late, so it sweeps
                // sideways first and then up. At t = 1 it ends near x 1.18, y 3.48, outside the
                // moulding box, which does no harm to a tube added afterwards.
                return Vec{s * (0.25f + 0.95f * std::sin(1.75f * t)), 2.18f + 0.2f * t + 1.1f * t * t * t,
                           1.72f + 0.75f * t * t};
            },
            0.2f, oldBronze(Rgb(0xf0c060), Rgb(0x9a8a4c)));
        bull.ball({s * 0.27f, 1.85f, 2.03f}, {0.07f, 0.055f, 0.07f}, shining(Rgb(0xff4010)), 10);
    }
    std::vector<Vec> ring;  // in its nose
    // The step i = 20 repeats the point of i = 0 after a full circle, which closes the ring.
    for (int i = 0; i <= 20; ++i)
        ring.push_back({0.15f * std::cos(pi * float(i) / 10), 1.12f + 0.15f * std::sin(pi * float(i) / 10), 2.58f});
    bull.tube(ring, {0.035f}, metal(Rgb(0xe8b040)), 8);
    // One radius belongs to each point: the tail thins to 0.06, swells to 0.13 for the tuft and
    // runs out in a point.
    bull.tube(
        {{0, 2.35f, -1.65f}, {0.08f, 2.2f, -1.95f}, {0.2f, 1.6f, -2}, {0.28f, 1.1f, -1.95f}, {0.3f, 0.8f, -1.95f}},
        {0.1f, 0.07f, 0.06f, 0.13f, 0.02f}, cast, 9);
    return bull;
}

Mesh bronzeRam() {
    const auto shape = [](Vec p) {
        const Vec q{std::abs(p.x), p.y, p.z};
        float d = join(egg(p, {0, 1.62f, -0.3f}, {0.62f, 0.62f, 1.05f}),
                       egg(p, {0, 1.75f, 0.55f}, {0.55f, 0.66f, 0.55f}), 0.25f);
        d = join(d, egg(q, {0.12f, 1.63f, -0.9f}, {0.48f, 0.55f, 0.52f}), 0.3f);
        d = join(d, rod(p, {0, 1.9f, 0.6f}, {0, 2.55f, 1.05f}, 0.52f, 0.34f), 0.2f);
        // All four hooves stand on the ground, so one loop places a foreleg and a hind leg for
        // each side. The hind knees lie behind their ankles, which gives them their backward bend.
        for (const float s : {-1.f, 1.f}) {
            d = join(d, leg(p, {s * 0.34f, 1.35f, 0.6f}, {s * 0.36f, 0.78f, 0.72f}, {s * 0.36f, 0.28f, 0.62f}, 0.8f),
                     0.1f);
            d = join(d,
                     leg(p, {s * 0.34f, 1.35f, -0.95f}, {s * 0.38f, 0.8f, -1.25f}, {s * 0.38f, 0.28f, -1.05f}, 0.86f),
                     0.12f);
        }
        float head = join(rod(p, {0, 2.72f, 1.12f}, {0, 2.38f, 1.68f}, 0.31f, 0.18f),
                          egg(p, {0, 2.33f, 1.75f}, {0.18f, 0.15f, 0.16f}), 0.06f);
        head = join(head, rod(q, {0.3f, 2.6f, 1.15f}, {0.72f, 2.42f, 1.1f}, 0.1f, 0.03f), 0.04f);
        head = carve(head, egg(q, {0.08f, 2.36f, 1.9f}, {0.035f, 0.03f, 0.05f}), 0.02f);
        head = carve(head, egg(p, {0, 2.24f, 1.86f}, {0.15f, 0.015f, 0.12f}), 0.02f);
        return join(d, head, 0.1f);
    };
    const Skin cast = oldBronze(Rgb(0x8c8444), Rgb(0x5aa08a));
    Mesh ram = moulded({-1, -0.05f, -1.8f}, {1, 3.2f, 2.1f}, 0.05f, shape, cast);
    engrave(ram, 1.62f, 0.65f, 1.5f);
    for (const float s : {-1.f, 1.f}) {
        horn(
            ram,
            [s](float t) {  // one and a half turns beside its head
                // The angle starts at the top of the coil and first moves backward, then down and
                // forward, while the radius shrinks from 0.42 to 0.22. The first third of the way
                // also pushes the horn 0.25 outward, and the steady 0.4 * t keeps later parts of
                // the coil outside earlier ones.
                const float a = pi * (0.5f + 2.1f * t), r = 0.42f - 0.2f * t;
                return Vec{s * (0.12f + 0.25f * std::min(1.f, 3 * t) + 0.4f * t), 2.56f + r * std::sin(a),
                           0.95f + r * std::cos(a)};
            },
            0.19f, oldBronze(Rgb(0xf0c060), Rgb(0x9a8a4c)));
        ram.ball({s * 0.21f, 2.62f, 1.38f}, {0.055f, 0.045f, 0.06f}, shining(Rgb(0xffc040)), 10);
    }
    // Five strands side by side, from x -0.1 to 0.1 at the chin and wider in the middle. Odd ones
    // end 0.06 lower, so the beard has no straight edge.
    for (int i = 0; i < 5; ++i)  // its beard
        ram.tube({{0.05f * float(i - 2), 2.25f, 1.55f},
                  {0.07f * float(i - 2), 1.95f, 1.55f},
                  {0.05f * float(i - 2), 1.72f - 0.06f * float(i % 2), 1.48f}},
                 {0.06f, 0.055f, 0.01f}, cast, 7);
    ram.tube({{0, 1.95f, -1.3f}, {0, 1.9f, -1.52f}, {0, 1.65f, -1.58f}}, {0.12f, 0.12f, 0.03f}, cast, 9);
    return ram;
}

Mesh bronzeDeer() {
    const auto shape = [](Vec p) {
        const Vec q{std::abs(p.x), p.y, p.z};
        float d = join(egg(p, {0, 1.8f, -0.35f}, {0.4f, 0.44f, 0.95f}), egg(p, {0, 1.88f, 0.45f}, {0.38f, 0.5f, 0.46f}),
                       0.25f);
        d = join(d, egg(q, {0.1f, 1.84f, -0.95f}, {0.34f, 0.43f, 0.45f}), 0.25f);
        d = join(d, rod(p, {0, 2.05f, 0.62f}, {0, 2.95f, 1.05f}, 0.35f, 0.19f), 0.18f);
        d = join(d, leg(p, {0.23f, 1.5f, 0.55f}, {0.24f, 0.86f, 0.66f}, {0.24f, 0.28f, 0.6f}, 0.62f), 0.1f);
        // The raised foreleg: with its ankle at 0.62 the hoof ends at 0.42.
        d = join(d, leg(p, {-0.23f, 1.5f, 0.55f}, {-0.24f, 1.12f, 1.08f}, {-0.24f, 0.62f, 0.86f}, 0.62f), 0.1f);
        for (const float s : {-1.f, 1.f})
            d = join(d, leg(p, {s * 0.25f, 1.5f, -0.98f}, {s * 0.27f, 0.9f, -1.32f}, {s * 0.27f, 0.28f, -1.14f}, 0.7f),
                     0.12f);
        float head = join(rod(p, {0, 3.02f, 1.08f}, {0, 2.78f, 1.6f}, 0.21f, 0.11f),
                          egg(p, {0, 2.76f, 1.64f}, {0.11f, 0.1f, 0.12f}), 0.05f);
        head = join(head, rod(q, {0.16f, 3.1f, 0.98f}, {0.5f, 3.22f, 0.84f}, 0.09f, 0.02f), 0.04f);
        return join(d, head, 0.08f);
    };
    const Skin cast = oldBronze(Rgb(0xf0b83c), Rgb(0x9c7a2c));
    // The cells are finer than the other beasts' 0.05, as these legs narrow to a radius of about
    // 0.074 at the ankle.
    Mesh deer = moulded({-0.8f, -0.05f, -1.8f}, {0.8f, 3.5f, 2}, 0.045f, shape, cast);
    engrave(deer, 1.8f, 0.5f, 1.5f);
    for (const float s : {-1.f, 1.f}) {
        // antlers open like a cup, each tine its own way, so that no side shows them as one blade
        const auto at = [s](float x, float y, float z) { return Vec{s * x, 3.15f + y, 1 + z}; };
        // Points are offsets from the crown of the head, mirrored by s. The tines below start from
        // these same points, so moving one moves the root of its tine as well.
        const std::vector<Vec> beam{at(0.08f, 0, 0),          at(0.24f, 0.3f, -0.2f),  at(0.52f, 0.62f, -0.38f),
                                    at(0.78f, 1.02f, -0.34f), at(0.8f, 1.42f, -0.12f), at(0.66f, 1.7f, 0.08f)};
        deer.tube(beam, {0.085f, 0.08f, 0.07f, 0.06f, 0.045f, 0.008f}, cast, 10);
        // The number is an index into beam and must stay within it; the point beside it is the
        // tip, measured from the crown and not from the root. Point 3 carries two tines.
        for (const auto& [root, tip] : {std::pair{0, at(0.2f, 0.36f, 0.4f)},
                                        {1, at(0.3f, 0.72f, 0.16f)},
                                        {2, at(0.92f, 0.72f, -0.72f)},
                                        {3, at(0.5f, 1.38f, -0.5f)},
                                        {3, at(1.16f, 1.3f, -0.42f)},
                                        {4, at(1.04f, 1.74f, -0.06f)}}) {
            // The middle of a tine hangs 0.06 below the straight line to its tip, so that it
            // curves upward.
            const Vec from = beam[size_t(root)], way = tip - from;
            deer.tube({from, from + way * 0.55f - Vec{0, 0.06f, 0}, tip}, {0.06f, 0.05f, 0.006f}, cast, 8);
        }
        deer.ball({s * 0.16f, 3.02f, 1.28f}, {0.04f, 0.045f, 0.05f}, plain(Rgb(0x20140a)), 9);
    }
    deer.tube({{0, 2.1f, -1.35f}, {0, 2.16f, -1.52f}, {0, 1.9f, -1.6f}}, {0.1f, 0.1f, 0.02f}, cast, 8);
    return deer;
}

namespace {

const Skin verdigris = oldBronze(Rgb(0x86a07c), Rgb(0x3f9080)), gilded = metal(Rgb(0xe2b048), 0.1f);

/// It looks along x.
void sunBird(Mesh& mesh, Vec at, float size, float turn) {
    // The bird is built in its own measure around its own origin and only then placed, turned and
    // scaled as a whole. At size 0.56 its body, 0.6 long, becomes about 0.34.
    Mesh bird;
    bird.ball({0, 0.3f, 0}, {0.3f, 0.2f, 0.17f}, gilded, 12);
    bird.tube({{0.2f, 0.38f, 0}, {0.34f, 0.62f, 0}, {0.42f, 0.68f, 0}}, {0.11f, 0.08f, 0.1f}, gilded, 8);
    bird.tube({{0.46f, 0.68f, 0}, {0.68f, 0.66f, 0}, {0.74f, 0.54f, 0}}, {0.07f, 0.05f, 0.008f}, gilded, 7);
    // One round makes a crest feather and a tail feather. The tail tips fan out both in height,
    // 0.16 to 0.76, and in depth, so they stay apart from the front and from above.
    for (int i = -1; i <= 1; ++i) {
        bird.tube({{0.36f, 0.74f, 0}, {0.28f - 0.1f * float(i), 1, 0}}, {0.035f, 0.008f}, gilded, 5);
        bird.tube({{-0.2f, 0.34f, 0},
                   {-0.5f, 0.5f + 0.16f * float(i), 0.06f * float(i)},
                   {-0.78f, 0.46f + 0.3f * float(i), 0.1f * float(i)}},
                  {0.09f, 0.07f, 0.01f}, gilded, 7);
    }
    bird.tube({{0, 0.2f, 0}, {0, -0.02f, 0}}, {0.05f}, gilded, 6);
    mesh.add(bird, at, turn, size);
}

}  // namespace

Thing sunTree() {
    Thing model;
    Mesh& mesh = model.mesh;
    // The profile is pairs of radius and height. Ending at radius 0 closes the top of the foot.
    mesh.lathe({}, {{1.55f, 0}, {1.6f, 0.14f}, {1.42f, 0.24f}, {0, 0.24f}}, verdigris, 34);
    for (int i = 0; i < 3; ++i) {  // it grows out of a mountain
        const float a = 2 * pi * float(i) / 3 + 0.52f;
        const Vec out{std::cos(a), 0, std::sin(a)};
        // Each root climbs from the rim to the axis at 1.3, above the trunk's start at 0.9, so the
        // overlap hides where the trunk begins.
        mesh.tube(
            {out * 1.35f + Vec{0, 0.2f, 0}, out * 0.95f + Vec{0, 0.72f, 0}, out * 0.4f + Vec{0, 1, 0}, {0, 1.3f, 0}},
            {0.2f, 0.17f, 0.15f, 0.12f}, verdigris, 10);
    }
    mesh.tube({{0, 0.9f, 0}, {0.04f, 2.4f, 0}, {0, 4.05f, 0}}, {0.19f, 0.15f, 0.1f}, verdigris, 12);
    for (int storey = 0; storey < 3; ++storey) {
        // Storeys start at 1.55, 2.47 and 3.39, and their branches reach 1.75, 1.45 and 1.15, so
        // the tree tapers upward.
        const float y = 1.55f + 0.92f * float(storey), far = 1.75f - 0.3f * float(storey);
        mesh.lathe({0.02f, y, 0}, {{0.16f, 0}, {0.26f, 0.07f}, {0.16f, 0.14f}}, gilded, 14);
        for (int i = 0; i < 3; ++i) {
            // The middle storey is turned by 0.45, so its branches don't hang straight above those
            // below.
            const float a = 2 * pi * float(i) / 3 + 0.45f * float(storey % 2) + 0.3f;
            // `out` is flattened to 0.7 in depth and so is not a unit vector: the crown is an
            // oval, wider than deep. On the lowest storey a branch climbs to 2.27 at its bend and
            // droops to 1.45 at its end.
            const Vec out{std::cos(a), 0, 0.7f * std::sin(a)}, bend = out * (0.62f * far) + Vec{0, y + 0.72f, 0},
                                                               end = out * far + Vec{0, y - 0.1f, 0};
            mesh.tube({{0, y, 0},
                       out * (0.3f * far) + Vec{0, y + 0.5f, 0},
                       bend,
                       out * (0.92f * far) + Vec{0, y + 0.42f, 0},
                       end},
                      {0.1f, 0.09f, 0.085f, 0.07f, 0.04f}, verdigris, 9);
            mesh.ball(end, {0.13f, 0.19f, 0.13f}, plain(Rgb(0xffb040), 0.7f), 10);  // a fruit between its leaves
            for (const float s : {-1.f, 1.f})
                mesh.tube(
                    {end + Vec{0, 0.12f, 0}, end + Vec{0.22f * s, -0.05f, 0.06f}, end + Vec{0.2f * s, -0.34f, 0.06f}},
                    {0.06f, 0.05f, 0.006f}, gilded, 6);
            // Birds on the left are turned half around, so each looks away from the trunk along x.
            sunBird(mesh, bend + Vec{0, 0.07f, 0}, 0.56f, out.x < 0 ? pi : 0);
        }
    }
    sunBird(mesh, {0, 4.05f, 0}, 0.85f, 0);
    std::vector<Vec> spine;
    std::vector<float> girth;
    // A dragon winds down around the trunk for 1.6 turns, from 3.6 to 0.85. It begins at the tail,
    // thickest near the middle at 0.115, which at a distance of 0.34 from the axis still clears
    // the trunk.
    for (int i = 0; i <= 50; ++i) {
        const float t = float(i) / 50, a = 1.2f + 3.2f * pi * t;
        spine.push_back({0.34f * std::cos(a), 3.6f - 2.75f * t, 0.34f * std::sin(a)});
        girth.push_back(0.03f + 0.085f * std::sin(pi * (0.1f + 0.75f * t)));
    }
    mesh.tube(spine, girth, gilded, 8);
    // The body must be complete by here, since its last point is where the head sits.
    const Vec neck = spine.back();
    dragonHead(mesh, neck, Vec{0.4f, 0, 1}.unit(), gilded);
    // The circle has the radius of the foot's widest rim. The lowest branches reach further, but
    // they hang overhead.
    model.blocked = {circle(0, 0, 1.6f)};
    model.flames = {unseen({0, 2.6f, 1.8f}, 5, {1, 0.85f, 0.6f})};
    return sized(model, 0.86f);
}

/// A block with round edges.
static float block(Vec p, Vec middle, Vec half, float round) {
    // Distance to a box shrunk by `round`, less `round` again, which rounds its edges without
    // moving its faces. At the middle of a box with halves 0.8, 0.92, 0.56 and round 0.3 the
    // result is -0.26 - 0.3 = -0.56, the way to the nearest face. Keep `round` below the smallest
    // half, as the calls here do.
    const Vec q = p - middle;
    const Vec out{std::abs(q.x) - half.x + round, std::abs(q.y) - half.y + round, std::abs(q.z) - half.z + round};
    return Vec{std::max(out.x, 0.f), std::max(out.y, 0.f), std::max(out.z, 0.f)}.length() +
           std::min(std::max({out.x, out.y, out.z}), 0.f) - round;
}

/// A king's head, as tribes of the west cast them: a broad jaw, slanting eyes without pupils, lips that never smile.
static float kingsHead(Vec p) {
    const Vec q{std::abs(p.x), p.y, p.z};
    // Stretching the point's x makes the shape narrower: at a factor of 1.16 the half width of 0.8
    // shrinks to about 0.69 at the chin.
    const float narrow = 1 + 0.16f * smooth(0.1f, -0.9f, p.y);
    // Adding x squared to z bends the face backward to the sides, by 0.14 at x 0.8, so that it
    // isn't a flat slab.
    float d = block({p.x * narrow, p.y, p.z + 0.22f * p.x * p.x}, {0, 0.05f, 0}, {0.8f, 0.92f, 0.56f}, 0.3f);
    d = join(d, rod(p, {0, -0.6f, -0.1f}, {0, -1.3f, -0.1f}, 0.42f, 0.5f), 0.12f);
    d = join(d, block(q, {0, 0.78f, -0.05f}, {0.86f, 0.13f, 0.6f}, 0.08f), 0.03f);  // the rim of his cap
    // e is the same point in axes tilted by about 16 degrees, which lifts the outer corner of the
    // eye. mask() repeats these numbers to colour the eyes, so both places must change together.
    const Vec eye = q - Vec{0.37f, 0.14f, 0.5f}, e{eye.x * 0.96f + eye.y * 0.27f, eye.y * 0.96f - eye.x * 0.27f, eye.z};
    d = carve(d, egg(e, {0, 0, 0.06f}, {0.36f, 0.19f, 0.12f}), 0.04f);
    // Where two balls of radius 0.34, set 0.2 above and below, overlap, a lens remains: about
    // 0.275 to each side and 0.14 up and down. It has to come after the socket is carved, or the
    // carving would take it away again.
    const float lids = std::max((e - Vec{0, 0.2f, 0}).length() - 0.34f, (e - Vec{0, -0.2f, 0}).length() - 0.34f);
    // The front of the lens slopes back from the middle line, from 0.1 to 0.03 at the lids. A
    // plain min keeps the edge sharp where join would soften it.
    d = std::min(d, std::max(lids, e.z - 0.1f + 0.5f * std::abs(e.y)));  // an edge runs along them
    d = join(d, rod(q, {0.1f, 0.4f, 0.57f}, {0.46f, 0.53f, 0.5f}, 0.06f, 0.075f), 0.03f);
    d = join(d, rod(q, {0.46f, 0.53f, 0.5f}, {0.8f, 0.4f, 0.32f}, 0.075f, 0.03f), 0.03f);
    d = join(d, rod(p, {0, 0.34f, 0.54f}, {0, -0.16f, 0.7f}, 0.07f, 0.12f), 0.05f);
    d = join(d, egg(q, {0.12f, -0.19f, 0.62f}, {0.1f, 0.08f, 0.1f}), 0.03f);
    d = join(d, rod(q, {0, -0.46f, 0.58f}, {0.5f, -0.49f, 0.44f}, 0.085f, 0.04f), 0.04f);
    d = carve(d, rod(q, {0, -0.46f, 0.68f}, {0.52f, -0.5f, 0.5f}, 0.022f, 0.015f), 0.02f);
    d = join(d, rod(q, {0, -0.8f, 0.5f}, {0.7f, -0.5f, 0.16f}, 0.06f, 0.03f), 0.06f);  // the edge of his jaw
    // The ear is sheared, its x shifting with depth, so it stands at a slant to the head. Its
    // hollow is carved before the join and thus cannot cut into the cheek.
    float ear = block({q.x - 0.35f * q.z, q.y, q.z}, {0.98f, 0.12f, 0}, {0.15f, 0.48f, 0.09f}, 0.07f);
    ear = carve(ear, block({q.x - 0.35f * q.z, q.y, q.z}, {1, 0.18f, 0.1f}, {0.07f, 0.32f, 0.06f}, 0.04f), 0.03f);
    return join(d, ear, 0.03f);
}

Thing mask(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    const bool isGilded = variant % 2;
    Mesh face =
        moulded({-1.4f, -1.35f, -0.8f}, {1.4f, 1.1f, 1}, 0.03f, kingsHead, oldBronze(Rgb(0x80805a), Rgb(0x3f8a78)));
    // The order counts: the loop below refers to these skins by number, 1 for gold and 2 for the
    // eyes, after the bronze at 0.
    face.skins.push_back(oldBronze(Rgb(0xf0b840), Rgb(0xa88434)));
    face.skins.push_back(carved(Rgb(0x2c3c36), Rgb(0x3c6a5c)));  // his eyes
    for (auto& triangle : face.triangles) {
        const Vec p = (triangle.corners[0].at + triangle.corners[1].at + triangle.corners[2].at) * (1.f / 3);
        const Vec eye = Vec{std::abs(p.x), p.y, 0} - Vec{0.37f, 0.14f, 0};
        const float x = eye.x * 0.96f + eye.y * 0.27f, y = eye.y * 0.96f - eye.x * 0.27f;
        // An ellipse of about 0.316 by 0.155, slightly larger than the modelled eye, so its rim is
        // coloured too. The test on z that follows keeps the back of the head out of it.
        const bool isEye = x * x / 0.1f + y * y / 0.024f < 1;
        // Eyes are tested first and so stay dark on a gilded face. The gold stops at 0.6, just
        // under the cap's rim, and at 0.12 in depth, like a sheet laid over the front.
        if (isEye && p.z > 0.3f) triangle.skin = 2;
        else if (isGilded && p.z > 0.12f && p.y < 0.6f && p.y > -0.82f) triangle.skin = 1;  // beaten gold
        if (p.y > 0.64f && p.y < 0.9f)                                                      // spirals around his cap
            for (auto& c : triangle.corners)
                c.u = (c.at.z > 0.3f ? c.at.x : 0.9f + std::abs(c.at.z)) + 20 * spiral,
                c.v = c.at.y - 0.66f + 20 * spiral;
    }
    // Tilting comes last because the tests above expect an upright head. The normals turn by the
    // same angle, or the light would fall as if he still looked straight ahead.
    for (auto& triangle : face.triangles)  // he looks up at whoever looks down on him
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {1, 0, 0}, -0.42f), c.normal = turned(c.normal, {1, 0, 0}, -0.42f);
    mesh.box({-0.95f, 0, -0.6f}, {0.95f, 0.35f, 0.6f}, ashlar(Rgb(0x8f887b)));
    mesh.box({-0.7f, 0.35f, -0.42f}, {0.7f, 0.95f, 0.42f}, ashlar(Rgb(0x9a9284)));
    mesh.add(face, {0, 2.1f, 0.1f}, 0, 1.12f);
    // The ground taken is the lower stone with a margin of 0.05 on each side.
    model.blocked = {rectangle(-1, -0.65f, 1, 0.65f)};
    model.flames = {unseen({0, 1.9f, 2}, 3.4f, {0.9f, 0.75f, 0.5f})};
    return model;
}

}  // namespace art
