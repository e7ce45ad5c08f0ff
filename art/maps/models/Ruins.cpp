/*
 * Sets up what is left of older times: a bronze beast's face in rubble, scattered vessels and
 * swords, toppled stone. The small pieces are built upright around the origin, then tilted, and
 * added to a Thing at their place. The face is moulded once, kept, and copied with new eyes for
 * each use. Old bronze draws its spirals from the corners' u and v, and polish() clears these for
 * a run of triangles, so the order in which parts enter a mesh matters. Variants choose the
 * pieces, and fixed seeds make a variant come out alike each time.
 */
#include "art/maps/models/Ruins.h"

#include <tuple>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Props.h"
#include "art/maps/models/Sculpted.h"

namespace art {

using namespace palette;

namespace {

const Skin cast = oldBronze(Rgb(0x7e7448), Rgb(0x44907c)), worn = oldBronze(Rgb(0x86683a), Rgb(0x44907c)),
           verdigris = oldBronze(Rgb(0x6a8c6c), Rgb(0x3f7c70)), hollow = plain(Rgb(0x1a1612));

/// Everything smooth that was made since `first`: the spirals of old bronze are for broad faces.
void polish(Mesh& mesh, size_t first) {
    // Works on the tail of the list, so callers note the triangle count before they add the smooth
    // parts. Anything added afterwards keeps its u and v.
    for (size_t i = first; i < mesh.triangles.size(); ++i)
        for (auto& c : mesh.triangles[i].corners) c.u = c.v = 0;
}

// Works on its own copy and turns about the origin, so the origin of a piece is the point that
// stays put: a sword swings about its tip. Normals turn along, or the light would still fall as on
// the upright piece.
Mesh tilted(Mesh mesh, Vec axis, float angle) {
    for (auto& triangle : mesh.triangles)
        for (auto& c : triangle.corners) c.at = turned(c.at, axis, angle), c.normal = turned(c.normal, axis, angle);
    return mesh;
}

/// Without its eyes and what it holds.
Mesh beastFace() {
    using namespace clay;
    // The box has to hold the whole shape: the ears reach about 2.43 of 2.6 sideways, the back of
    // the head -0.55 of -0.6. A part that grows past it needs a larger box.
    Mesh mesh = moulded(
        {-2.6f, 0.4f, -0.6f}, {2.6f, 3.7f, 1.5f}, 0.05f,
        [](Vec p) {
            // Folding x makes both halves from one: what is measured from q appears left and
            // right, what is measured from p sits once in the middle.
            const Vec q{std::abs(p.x), p.y, p.z};
            float d = join(egg(p, {0, 2.15f, 0}, {1.4f, 1.2f, 0.55f}),
                           egg(q, {0.95f, 1.6f, 0.15f}, {0.6f, 0.55f, 0.5f}), 0.2f);
            d = join(d, rod(p, {0, 3.2f, 0.4f}, {0, 2, 0.88f}, 0.13f, 0.22f), 0.1f);
            d = join(d, egg(q, {0.25f, 1.8f, 0.92f}, {0.27f, 0.2f, 0.24f}), 0.06f);
            d = join(d, rod(q, {0.2f, 2.5f, 0.88f}, {0.95f, 2.86f, 0.66f}, 0.17f, 0.23f), 0.05f);  // brows that roll up
            d = join(d, rod(q, {0.95f, 2.86f, 0.66f}, {1.55f, 2.66f, 0.26f}, 0.23f, 0.1f), 0.05f);
            d = join(d, ball(q, {0.68f, 2.28f, 0.58f}, 0.38f), 0.04f);
            d = join(d, rod(q, {0, 1.42f, 0.88f}, {0.75f, 1.32f, 0.72f}, 0.15f, 0.15f), 0.05f);  // its upper lip, too
            d = join(d, rod(q, {0.75f, 1.32f, 0.72f}, {1.28f, 1.72f, 0.45f}, 0.15f, 0.07f), 0.04f);
            d = join(d, egg(p, {0, 0.93f, 0.35f}, {0.85f, 0.3f, 0.44f}), 0.06f);
            d = join(d, rod(q, {1.35f, 2.25f, 0.05f}, {1.95f, 2.55f, 0}, 0.16f, 0.24f), 0.08f);  // ears like leaves
            d = join(d, rod(q, {1.95f, 2.55f, 0}, {2.4f, 3.05f, -0.05f}, 0.24f, 0.03f), 0.05f);
            // Nostrils and mouth are cut after everything has been joined; a part joined later
            // could fill them again.
            d = carve(d, egg(q, {0.26f, 1.72f, 1.17f}, {0.09f, 0.07f, 0.1f}), 0.03f);
            return carve(d, egg(p, {0, 1.17f, 0.85f}, {0.72f, 0.08f, 0.42f}), 0.03f);
        },
        cast);
    for (auto& triangle : mesh.triangles)  // spirals fill its brow and cheeks
        for (auto& c : triangle.corners) {
            // Faces that look forward, but not the nose, lip and brows that stand out past z 0.62,
            // nor the ears beyond 1.5. Zero in both u and v means smooth.
            const bool isField = c.normal.z > 0.3f && c.at.z < 0.62f && std::abs(c.at.x) < 1.5f;
            c.u = isField ? c.at.x + 20 * spiral : 0, c.v = isField ? c.at.y : 0;
        }
    // From here on all is smooth: horns, fangs and eyelids.
    const size_t first = mesh.triangles.size();
    for (const float s : {-1.f, 1.f}) {
        std::vector<Vec> way;
        std::vector<float> girth;
        for (int i = 0; i <= 40; ++i) {  // horns rolled up like clouds
            // A little more than one turn, 6.6 against 6.28, while the radius shrinks from 0.7 to
            // 0.2. It starts at about x 0.42, y 3.2, inside the top of the head, so the root needs
            // no joint of its own.
            const float t = float(i) / 40, a = -2.5f + 6.6f * t, r = 0.7f * (1 - 0.72f * t);
            way.push_back({s * (1.12f + 1.25f * r * std::cos(a)), 3.62f + r * std::sin(a), 0.2f + 0.2f * t});
            girth.push_back(0.3f - 0.14f * t);
        }
        mesh.tube(way, girth, worn, 12);
        mesh.ball(way.back(), {0.15f, 0.15f, 0.15f}, worn, 10);
        mesh.tube({{s * 0.6f, 1.32f, 0.86f}, {s * 0.62f, 1.08f, 0.95f}, {s * 0.58f, 0.86f, 0.92f}},
                  {0.1f, 0.08f, 0.01f}, worn, 8);
        std::vector<Vec> lid;
        // The 25th point repeats the first, which closes the ring. Its centre, 0.68 and 2.28, is
        // also that of the eyeball in awake(); move them together.
        for (int i = 0; i <= 24; ++i) {
            const float a = 2 * pi * float(i) / 24;
            lid.push_back({s * 0.68f + 0.26f * std::cos(a), 2.28f + 0.26f * std::sin(a), 0.87f});
        }
        mesh.tube(lid, {0.06f}, worn, 7);
    }
    polish(mesh, first);
    return mesh;
}

Mesh awake(Rgb eyes) {
    // Moulding is the costly part, so it is done at the first call and kept. Each caller gets a
    // copy to which eyes are added, and the kept face stays blind.
    static const Mesh face = beastFace();
    Mesh one = face;
    for (const float s : {-1.f, 1.f}) {
        one.ball({s * 0.68f, 2.28f, 0.86f}, {0.2f, 0.17f, 0.13f}, plain(eyes, 1.2f), 14);
        // An upright pupil, paler and brighter than the eye; it sits 0.04 nearer the nose, so the
        // beast stares at what is before it.
        one.ball({s * 0.64f, 2.27f, 0.97f}, {0.06f, 0.12f, 0.05f}, plain(mix(eyes, Rgb{1, 1, 0.9f}, 0.7f), 1.4f), 10);
    }
    return one;
}

/// A cauldron on three legs, 0.75 high.
Mesh smallCauldron() {
    Mesh mesh;
    mesh.lathe({0, 0.26f, 0}, {{0, 0}, {0.24f, 0.05f}, {0.33f, 0.18f}, {0.33f, 0.32f}, {0.38f, 0.34f}, {0.38f, 0.39f}},
               cast, 20);
    // A dark disc 0.03 below the rim passes for the inside, so no inner wall is needed.
    mesh.lathe({0, 0.62f, 0}, {{0.31f, 0}, {0, 0.01f}}, hollow, 18);
    const size_t first = mesh.triangles.size();
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + 0.5f;
        mesh.tube({{0.2f * std::cos(a), 0.36f, 0.2f * std::sin(a)}, {0.27f * std::cos(a), 0, 0.27f * std::sin(a)}},
                  {0.07f, 0.05f}, cast, 8);
    }
    for (const float s : {-1.f, 1.f})
        mesh.tube(
            {{s * 0.35f, 0.62f, -0.12f}, {s * 0.4f, 0.84f, -0.1f}, {s * 0.4f, 0.84f, 0.1f}, {s * 0.35f, 0.62f, 0.12f}},
            {0.04f}, worn, 7);
    polish(mesh, first);
    return mesh;
}

/// A beaker whose mouth opens like a flower's, 0.8 high.
Mesh beaker() {
    // The profile turns over the lip at 0.8 and runs back down inside to 0.62, so one sees into
    // the mouth for as far as it is wide.
    Mesh mesh;
    mesh.lathe({},
               {{0.2f, 0},
                {0.12f, 0.14f},
                {0.1f, 0.24f},
                {0.14f, 0.28f},
                {0.14f, 0.42f},
                {0.1f, 0.46f},
                {0.13f, 0.62f},
                {0.29f, 0.8f},
                {0.25f, 0.8f},
                {0.08f, 0.62f}},
               verdigris, 18);
    for (const float y : {0.27f, 0.43f}) mesh.lathe({0, y, 0}, {{0.15f, 0}, {0.17f, 0.02f}, {0.15f, 0.04f}}, worn, 16);
    return mesh;
}

/// Of bronze, its point at the origin, 1.25 long.
Mesh oldSword() {
    Mesh mesh;
    const Skin blade = oldBronze(Rgb(0xb8b078), Rgb(0x5a8c78)), edge = oldBronze(Rgb(0x7c8a5c), Rgb(0x3f6c60));
    // Two faces with two halves each; the ridge stands 0.03 out, which gives a flat diamond in
    // section. Since s also flips x, the bright half is on the same hand from the front and from
    // behind.
    for (const float s : {-1.f, 1.f})
        for (const float side : {-1.f, 1.f})
            mesh.quad({side * s * 0.08f, 0.85f, 0}, {0, 0.85f, s * 0.03f}, {0, 0, 0}, {side * s * 0.05f, 0.12f, 0},
                      side < 0 ? blade : edge);
    mesh.ball({0, 0.88f, 0}, {0.15f, 0.05f, 0.06f}, worn, 10);
    mesh.tube({{0, 0.88f, 0}, {0, 1.18f, 0}}, {0.04f}, plain(Rgb(0x5c2418)), 8);
    mesh.ball({0, 1.2f, 0}, {0.08f, 0.04f, 0.08f}, worn, 10);
    polish(mesh, 0);
    return mesh;
}

void rubble(Mesh& mesh, Vec at, Vec half, int count, float size, Random& dice) {
    for (int i = 0; i < count; ++i) {
        // The root spreads the stones evenly over the ellipse instead of crowding them in the
        // middle. Height falls with r, which makes a cone: a throw of 0.25 gives r 0.5 and half
        // the height. The dice are the caller's, so another count changes all that is thrown after
        // it.
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()), one = size * dice(0.6f, 1.2f);
        mesh.ball(at + Vec{half.x * r * std::cos(a), half.y * (1 - r), half.z * r * std::sin(a)},
                  {one, one * 0.75f, one}, rock(Rgb(0x6d6459) * dice(0.8f, 1.15f), Rgb(0x7b735f)), 9);
    }
}

}  // namespace

void hangTaotie(Mesh& mesh, Vec at, float size, Rgb eyes) {
    Mesh one = awake(eyes);
    const size_t first = one.triangles.size();
    std::vector<Vec> ring;
    // The ring's top, at 1.3, lies just under the upper lip, so it seems to hang from the mouth.
    // It leans, with its lower edge 0.2 further back.
    for (int i = 0; i <= 36; ++i) {
        const float a = 2 * pi * float(i) / 36;
        ring.push_back({0.68f * std::cos(a), 0.62f + 0.68f * std::sin(a), 1.05f + 0.1f * std::sin(a)});
    }
    one.tube(ring, {0.11f}, worn, 10);
    polish(one, first);
    mesh.add(one, at, 0, size);
}

Thing taotie(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(8);
    // Of variants 0 to 2, 0 has eyes like embers, 1 has blue ones and a blue light, and 2 is the
    // first at 0.78 of its size. The rubble is the same for all, as the seed is fixed.
    const bool isSoul = variant % 3 == 1;
    const Mesh face = awake(isSoul ? Rgb(0x30d8ff) : Rgb(0xff5a1e));
    // The inner tilt comes first: it is pitched about x, then leans to one side.
    mesh.add(tilted(tilted(face, {1, 0, 0}, -0.22f), {0, 0, 1}, 0.13f), {0, -0.75f, 0.3f});  // the ground took its chin
    rubble(mesh, {0, 0, 0.1f}, {1.9f, 1.1f, 0.9f}, 34, 0.38f, dice);
    rubble(mesh, {0, 0, 1.25f}, {1.5f, 0.15f, 0.3f}, 14, 0.2f, dice);
    mesh.add(tilted(oldSword(), {0, 0, 1}, 0.3f), {1.35f, 0.1f, 1.15f}, 0, 1.25f);
    mesh.add(tilted(smallCauldron(), {0, 0, 1}, 1.2f), {-1.05f, 0.32f, 1.4f}, 0.4f);
    model.blocked = {circle(0, 0.2f, 1.5f)};
    model.flames = {unseen({0, 2.3f, 1.8f}, 4.5f, isSoul ? Rgb{0.4f, 0.75f, 0.9f} : Rgb{0.7f, 0.54f, 0.46f})};
    return variant % 3 == 2 ? sized(model, 0.78f) : model;
}

Thing bronzes(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant + 61);
    const float way = variant % 2 ? -1.f : 1.f;
    // Variants 0 and 1 have a cauldron, 2 and 3 a beaker; with it lies a sword, except in 1, which
    // gets a second vessel. Odd ones fall the other way. The lift is about the vessel's radius,
    // since it turned about its foot and would otherwise lie half in the ground.
    if (variant % 4 < 2)
        mesh.add(tilted(smallCauldron(), {0, 0, 1}, way * 1.25f), {way * -0.1f, 0.3f, 0}, dice(-0.5f, 0.5f));
    else mesh.add(tilted(beaker(), {0, 0, 1}, way * 1.45f), {way * 0.1f, 0.2f, 0.1f}, dice(-0.6f, 0.6f), 1.1f);
    if (variant % 4 == 1) mesh.add(tilted(beaker(), {0, 0, 1}, 1.5f), {0.95f, 0.17f, 0.3f}, -0.5f, 0.85f);
    else mesh.add(tilted(oldSword(), {0, 0, 1}, way * -0.45f), {way * 0.45f, -0.12f, -0.1f}, dice(-0.4f, 0.4f), 0.95f);
    for (int i = 0; i < 7; ++i) {  // sherds
        const float a = dice(0, 2 * pi), r = dice(0.4f, 0.85f), size = dice(0.06f, 0.13f);
        mesh.ball({r * std::cos(a), 0.02f, 0.7f * r * std::sin(a)}, {size, 0.03f, size * 0.7f},
                  i % 2 ? cast : verdigris, 6);
    }
    // Neither blocked nor flames are set.
    return model;
}

Thing toppled(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 23 + 4);
    if (variant % 3 == 1) {
        mesh.add(tilted(stoneLion().mesh, {0, 0, 1}, -0.42f), {-1.15f, -0.75f, 0}, 0.15f, 1.75f);
        for (const auto& [x, z, turn] : {std::tuple{1.9f, -0.1f, 0.25f}, {3.2f, 0.2f, -0.5f}}) {  // drums of a pillar
            Mesh drum;
            // Both ends of the profile reach the axis, so the drum is closed and can show its ends
            // once it lies. At 0.42 with a radius of 0.54 it is sunk by 0.12.
            drum.lathe({}, {{0, 0}, {0.5f, 0.01f}, {0.54f, 0.06f}, {0.54f, 0.9f}, {0.5f, 0.95f}, {0, 0.96f}},
                       carved(Rgb(0xb4ab96), Rgb(0x6f7a4c)), 20);
            mesh.add(tilted(drum, {0, 0, 1}, -pi / 2), {x - 0.4f, 0.42f, z}, turn);
        }
        rubble(mesh, {0.4f, 0, 0.1f}, {3.1f, 0.12f, 0.85f}, 40, 0.24f, dice);
        rubble(mesh, {-1.1f, 0, 0.95f}, {1.4f, 0.2f, 0.2f}, 22, 0.27f, dice);
    } else {
        mesh.add(fallenPillar());
        for (int i = 0; i < 6; ++i) {
            Mesh slab;  // of the floor that it tore up
            const float high = dice(0.3f, 0.6f);
            // One throw sets both width and height, so broad slabs also stand taller. They start
            // 0.1 below the ground, and no gap shows under them.
            slab.box({-high, -0.1f, -0.08f}, {high, high, 0.08f}, ashlar(Rgb(0x8f897a)));
            mesh.add(slab, {-2.9f + dice(-0.2f, 0.2f), 0, -0.7f + 0.3f * float(i)}, pi / 2 + dice(-0.5f, 0.5f), 0.8f);
        }
        rubble(mesh, {0.4f, 0, 0.1f}, {3.2f, 0.1f, 0.8f}, 36, 0.2f, dice);
    }
    const float size = variant % 3 == 2 ? 2.1f : 1;
    // Measured at size 1, like the mesh; sized() gets the finished model, so enter new numbers
    // here unscaled.
    model.blocked = {rectangle(-2.8f, -0.8f, 4.1f, 0.9f)};
    return sized(model, size);
}

}  // namespace art
