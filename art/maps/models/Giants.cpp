/*
 * Models a horned giant and puts him on a plinth in two poses. His flesh is one function from a
 * point to a distance, joined from trunk, legs, arms and head, which standingGiant has moulded
 * into a mesh. Horns, eyes, fangs, claws and cloth are meshes laid on that one in the same
 * coordinates, with his hips near y 0 and his soles near -2.5, so a change to the shape means
 * moving them too. Size and turn come last, when the finished body is added to the model.
 */
#include "art/maps/models/Giants.h"

#include <cmath>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Sculpted.h"
#include "art/maps/models/Wonders.h"

namespace art {

float giantsTrunk(Vec p) {
    using namespace clay;
    // With x made positive, a shape written once for the right side stands on the left as well;
    // shapes on the middle line take p itself.
    const Vec q{std::abs(p.x), p.y, p.z};
    float d = join(egg(p, {0, 0.3f, -0.05f}, {0.95f, 0.8f, 0.7f}), egg(p, {0, 1.15f, 0}, {0.84f, 0.78f, 0.58f}), 0.4f);
    d = join(d, egg(p, {0, 2.05f, -0.05f}, {1.32f, 0.76f, 0.74f}), 0.4f);
    d = join(d, egg(q, {0.56f, 2.08f, 0.5f}, {0.62f, 0.44f, 0.36f}), 0.1f);
    for (const float y : {1.5f, 1.16f, 0.82f}) d = join(d, egg(q, {0.25f, y, 0.47f}, {0.26f, 0.17f, 0.17f}), 0.06f);
    d = join(d, rod(q, {1.2f, 2.62f, -0.15f}, {0.2f, 2.95f, 0}, 0.34f, 0.36f), 0.25f);
    d = join(d, egg(q, {1.52f, 2.42f, 0}, {0.6f, 0.56f, 0.56f}), 0.14f);
    return d;
}

// The sign of elbow.x alone tells which shoulder the arm hangs from. The fist must lie apart from
// the wrist, as the hand takes its direction from the two. The 0.2 below tilts the helper axis: a
// hand that points straight ahead, {0, 0, 1}, would give a zero cross product with {0, 0, 1}, but
// with the tilt `across` is {-1, 0, 0} and `palm` {0, 1, 0}.
float giantsArm(Vec p, Vec elbow, Vec wrist, Vec fist) {
    using namespace clay;
    const float side = elbow.x < 0 ? -1.f : 1.f;
    const Vec shoulder{side * 1.62f, 2.35f, 0}, along = (fist - wrist).unit(),
                                                across = along.cross({0, 0.2f, 1}).unit(), palm = across.cross(along);
    float a = join(rod(p, shoulder, elbow, 0.42f, 0.33f), rod(p, elbow, wrist, 0.38f, 0.27f), 0.12f);
    a = join(a, egg(p, mix(elbow, wrist, 0.35f), {0.42f, 0.42f, 0.42f}), 0.2f);
    a = join(a, ball(p, fist, 0.32f), 0.15f);
    for (int i = 0; i < 4; ++i) {  // fingers
        const Vec root = fist + across * (0.19f * (float(i) - 1.5f)) + along * 0.2f;
        a = join(a, rod(p, root - palm * 0.16f, root + palm * 0.2f, 0.13f, 0.13f), 0.03f);
        a = join(a, rod(p, root + palm * 0.24f, root + palm * 0.26f - along * 0.26f, 0.12f, 0.11f), 0.03f);
    }
    // For mirrored arms `palm` comes out mirrored, but `across` comes out reversed as well; `side`
    // makes up for that, so that both thumbs sit on matching sides.
    return join(a, rod(p, fist - across * (side * 0.3f), fist + palm * 0.36f + along * 0.02f, 0.13f, 0.11f), 0.04f);
}

float giantsHead(Vec p) {
    using namespace clay;
    // his head: a heavy brow over deep eyes, cheeks, a jaw that roars
    constexpr float size = 1.3f;
    // The head is shaped in units of its own, 1.3 times as large as those of the body. The result
    // is multiplied by `size` again, or its distances would not match those of the trunk it is
    // joined to.
    const Vec h = (p - Vec{0, 3.15f, 0.42f}) * (1 / size), m{std::abs(h.x), h.y, h.z};
    float head = egg(h, {0, 0.1f, 0}, {0.44f, 0.48f, 0.46f});
    head = join(head, egg(h, {0, -0.3f, 0.16f}, {0.36f, 0.26f, 0.34f}), 0.1f);
    head = join(head, rod(m, {0, 0.12f, 0.45f}, {0.36f, 0.24f, 0.28f}, 0.1f, 0.09f), 0.06f);
    head = join(head, egg(m, {0.28f, -0.1f, 0.33f}, {0.14f, 0.12f, 0.13f}), 0.05f);
    head = join(head, rod(h, {0, 0.08f, 0.44f}, {0, -0.09f, 0.54f}, 0.06f, 0.09f), 0.04f);
    // Eyes and mouth are cut after all joins, since a later join could fill them again.
    head = carve(head, egg(m, {0.18f, 0.03f, 0.46f}, {0.12f, 0.07f, 0.12f}), 0.03f);
    head = carve(head, egg(h, {0, -0.3f, 0.5f}, {0.23f, 0.11f, 0.2f}), 0.04f);
    return head * size;
}

// The places here follow from giantsHead: its mouth is cut at 3.15 - 1.3 * 0.3 = 2.76, where the
// balls of fire sit, and its eyes at 1.3 * 0.18 = 0.23 to each side.
void addGiantsFace(Mesh& mesh, const Skin& horn, const Skin& fang) {
    const Skin light = shining(Rgb(0xffd878)), ember = plain(Rgb(0xf05a0c), 0.9f);
    for (const float s : {-1.f, 1.f}) {
        mesh.tube({{s * 0.1f, 3.1f, 1}, {s * 0.23f, 3.17f, 0.96f}, {s * 0.37f, 3.28f, 0.84f}}, {0.03f, 0.062f, 0.015f},
                  ember, 9);
        mesh.tube({{s * 0.14f, 3.11f, 1.04f}, {s * 0.22f, 3.16f, 1.01f}, {s * 0.31f, 3.22f, 0.93f}},
                  {0.012f, 0.036f, 0.008f}, light, 9);
        std::vector<Vec> way;
        std::vector<float> girth;
        for (int i = 0; i <= 22; ++i) {
            const float t = float(i) / 22, a = 2.1f * t;
            way.push_back(
                {s * (0.42f + 0.8f * std::sin(a)), 3.55f + 0.62f * (1 - std::cos(a)) + 0.12f * t, 0.4f + 0.5f * t * t});
            girth.push_back((0.23f - 0.22f * t) * (i % 2 ? 1.06f : 0.94f));
        }
        mesh.tube(way, girth, horn, 12);
        for (int i = 0; i < 3; ++i) {  // fangs before the fire in his throat
            const float x = 0.05f + 0.085f * float(i), z = 1.13f - 0.3f * x;
            mesh.tube({{s * x, 2.9f, z}, {s * x, i == 1 ? 2.72f : 2.81f, z + 0.02f}}, {0.045f, 0.004f}, fang, 6);
            mesh.tube({{s * (x + 0.04f), 2.63f, z}, {s * (x + 0.04f), 2.71f, z + 0.01f}}, {0.04f, 0.004f}, fang, 6);
        }
    }
    for (const auto& [size, ahead, fire] :
         {std::tuple{1.f, 0.98f, Rgb(0x9c2606)}, {0.74f, 1.01f, Rgb(0xe8620c)}, {0.42f, 1.04f, Rgb(0xffc04c)}})
        mesh.ball({0, 2.76f, ahead}, Vec{0.26f, 0.13f, 0.1f} * size, plain(fire, 0.95f), 14);
}

// Both arms are treated alike, so the sign of each elbow, not the order of the arguments, places
// them. The pose has to fit into the box given to moulded, 3 to each side, as only what lies in
// there is shaped; a smaller step than 0.05 refines it, but halving it means eight times the
// cells.
Mesh standingGiant(const GiantsArm& left, const GiantsArm& right, const Skin& skin) {
    using namespace clay;
    const auto shape = [&](Vec p) {
        const Vec q{std::abs(p.x), p.y, p.z};
        float d = giantsTrunk(p);
        d = join(d, egg(p, {0, -0.15f, -0.05f}, {0.8f, 0.5f, 0.6f}), 0.3f);
        d = join(d, rod(q, {0.5f, -0.2f, 0}, {0.86f, -1.05f, 0.42f}, 0.52f, 0.36f), 0.15f);
        d = join(d, egg(q, {0.86f, -1.08f, 0.5f}, {0.33f, 0.33f, 0.3f}), 0.1f);
        d = join(d, rod(q, {0.86f, -1.1f, 0.4f}, {0.92f, -2, 0}, 0.36f, 0.22f), 0.1f);
        d = join(d, egg(q, {0.9f, -1.45f, 0.08f}, {0.32f, 0.42f, 0.32f}), 0.1f);
        for (const float turn : {-0.3f, 0.05f, 0.4f})  // toes
            d = join(d, rod(q, {0.92f, -2.1f, 0.1f}, {0.92f + 0.75f * turn, -2.32f, 0.72f}, 0.24f, 0.15f), 0.06f);
        for (const GiantsArm* arm : {&left, &right})
            d = join(d, giantsArm(p, arm->elbow, arm->wrist, arm->fist), 0.15f);
        return join(d, giantsHead(p), 0.12f);
    };
    return moulded({-3, -2.6f, -1.1f}, {3, 4.3f, 1.9f}, 0.05f, shape, skin);
}

void addLoincloth(Mesh& mesh, const Skin& belt, const Skin& cloth) {
    std::vector<Vec> way;
    for (int i = 0; i <= 24; ++i) {
        const float a = 2 * pi * float(i) / 24;
        way.push_back({0.98f * std::cos(a), 0.06f, -0.04f + 0.74f * std::sin(a)});
    }
    mesh.tube(way, {0.12f}, belt, 8);
    // Each strip spans 0.62 of the angle at the belt, as much as the strips are turned from each
    // other, so their edges meet there at 0.31. Further down they narrow to three quarters and
    // part.
    for (const auto& [turn, low] : {std::pair{0.f, -1.45f}, {-0.62f, -1.05f}, {0.62f, -1.05f}})
        mesh.sheet(
            8, 8,
            [&](float u, float t) {
                const float a = turn + (u - 0.5f) * 0.62f * (1 - 0.25f * t), out = 1 + 0.16f * t;
                return Vec{1.02f * out * std::sin(a), std::lerp(0.1f, low + 0.2f * std::abs(u - 0.5f), t),
                           -0.04f + (0.8f * out + 0.04f * std::sin(9 * u)) * std::cos(a)};
            },
            cloth);
}

void addGiantsWing(Mesh& mesh, float side, const Skin& bone, const Skin& skin) {
    const Vec root{side * 0.55f, 2.5f, -0.6f}, wrist{side * 2.1f, 4.5f, -1.05f};
    const Vec tips[] = {{side * 3.7f, 4.7f, -0.9f},
                        {side * 3.95f, 3.1f, -0.8f},
                        {side * 3.2f, 1.5f, -0.75f},
                        {side * 2.1f, 0.6f, -0.7f},
                        {side * 0.7f, 0.9f, -0.65f}};
    mesh.tube({root, mix(root, wrist, 0.5f) + Vec{side * -0.1f, 0.2f, 0}, wrist}, {0.26f, 0.2f, 0.17f}, bone, 10);
    mesh.tube({wrist, wrist + Vec{side * -0.1f, 0.35f, 0.05f}, wrist + Vec{side * 0.1f, 0.66f, 0.2f}},
              {0.15f, 0.1f, 0.005f}, bone, 8);
    // Fingers 0 to 3 start at the wrist; the last line starts at the root and is only the inner
    // edge of the skin. The sine is 0 at both ends, so the bend leaves those in place.
    const auto finger = [&](int i, float t) {  // they bend like a sail
        const Vec from = i < 4 ? wrist : root;
        return mix(from, tips[i], t) + Vec{side * 0.25f, 0.12f, 0.3f} * std::sin(pi * t);
    };
    for (int i = 0; i < 5; ++i) {
        std::vector<Vec> way;
        for (int k = 0; k <= 8; ++k) way.push_back(finger(i, float(k) / 8));
        if (i < 4) mesh.tube(way, {0.13f, 0.12f, 0.11f, 0.1f, 0.09f, 0.08f, 0.06f, 0.04f, 0.006f}, bone, 8);
        if (i == 4) continue;
        mesh.sheet(
            10, 12,
            [&](float u, float t) {
                // Mirroring a wing would turn its skin inside out, so `across` runs the other way
                // on one side. Midway between two fingers `far` reaches only 0.8 at the hem, which
                // gives the edge its scallops.
                const float across = side > 0 ? 1 - u : u, far = t * (1 - 0.2f * std::sin(pi * across));
                return mix(finger(i, far), finger(i + 1, far), across) -
                       Vec{0, 0, 0.28f * std::sin(pi * across) * std::sin(pi * std::min(1.f, 0.2f + t))};
            },
            skin);
    }
}

Thing boundDemon() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float size = 0.66f;
    const float high = addPlinth(mesh, 2, 2, Rgb(0x6f6d70));
    const Skin stone = carved(Rgb(0x8e949c), Rgb(0x5e6a58)), horn = carved(Rgb(0x50504f), Rgb(0x50504f)),
               web = carved(Rgb(0x5c5a62), Rgb(0x6a6f5a)), iron = metal(Rgb(0x5a5654));
    // he strains against what holds his wrists
    Mesh body = standingGiant({{-2.3f, 1.6f, 0.05f}, {-2.2f, 0.72f, 0.7f}, {-2.16f, 0.36f, 0.86f}},
                              {{2.3f, 1.6f, 0.05f}, {2.2f, 0.72f, 0.7f}, {2.16f, 0.36f, 0.86f}}, stone);
    addGiantsFace(body, horn, carved(Rgb(0xd8cdb8), Rgb(0xd8cdb8)));
    for (const float s : {-1.f, 1.f}) {
        // The same turns as the toes in standingGiant, so that each claw sits on its toe.
        for (const float turn : {-0.3f, 0.05f, 0.4f}) {
            const Vec toe{s * (0.92f + 0.75f * turn), -2.34f, 0.82f};
            body.tube({toe, toe + Vec{s * 0.1f * turn, 0.02f, 0.16f}, toe + Vec{s * 0.16f * turn, -0.12f, 0.3f}},
                      {0.11f, 0.08f, 0.005f}, horn, 7);
        }
        // a shackle, and a chain from it to his plinth
        const Vec wrist{s * 2.2f, 0.78f, 0.68f}, ring{s * 2.5f, -2.45f, 0.9f};
        body.tube({wrist, mix(wrist, Vec{s * 2.16f, 0.36f, 0.86f}, 0.5f)}, {0.42f}, iron, 14);
        for (int i = 0; i < 11; ++i)
            link(body, mix(wrist + Vec{s * 0.1f, -0.2f, 0.3f}, ring, float(i) / 10), (ring - wrist).unit(),
                 i % 2 ? Vec{1, 0, 0} : Vec{0, 0, 1}, 0.24f, 0.15f);
    }
    addLoincloth(body, iron, web);
    // Lifting by 2.5 * size brings the soles, near -2.5 in the body's units, onto the top of the
    // plinth.
    mesh.add(body, {0, high + 2.5f * size, 0}, -0.25f, size);
    model.blocked = {circle(0, 0, 1.9f)};
    model.flames = {unseen({-1.6f, 1.2f, 2.6f}, 7, {1.05f, 0.95f, 0.85f})};
    return model;
}

/// He leans on a glaive, green with age.
Thing mazeGiant() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float size = 0.62f;
    const Skin old = oldBronze(Rgb(0xc08038), Rgb(0x4f8c78)), bright = oldBronze(Rgb(0xe0b050), Rgb(0x7c9a6c));
    Mesh body = standingGiant({{-2.3f, 1.6f, 0.05f}, {-2.2f, 0.72f, 0.7f}, {-2.16f, 0.36f, 0.86f}},
                              {{2.4f, 1.55f, 0.1f}, {2.4f, 1.4f, 0.95f}, {2.4f, 1.4f, 1.3f}}, old);
    addGiantsFace(body, bright, bright);
    addLoincloth(body, bright, old);
    // The shaft stands 0.1 ahead of the right fist at {2.4, 1.4, 1.3}, where the fingers close
    // around it; it has to move with that fist.
    const Vec head{2.4f, 3.5f, 1.4f};
    body.tube({{2.4f, -2.4f, 1.4f}, head}, {0.11f}, bright, 10);
    body.sheet(  // its blade, curved like a young moon
        16, 4,
        [&](float u, float t) {
            // The blade is 0.375 broad at its foot, about 0.77 at u = 0.42 and 0 at its tip, while
            // its back curves away with the square of u.
            const float back = 0.75f * u * u - 0.08f, broad = 1.5f * (1 - u) * (0.25f + 1.5f * u);
            return head + Vec{back + broad * t, 2.3f * u - 0.55f, 0.09f * (1 - t)};
        },
        bright);
    body.tube({head + Vec{0, 0.35f, 0}, head + Vec{-0.32f, 0.55f, 0}, head + Vec{-0.4f, 0.9f, 0}}, {0.1f, 0.08f, 0.01f},
              bright, 8);
    body.ball(head + Vec{0, -0.62f, 0}, {0.2f, 0.16f, 0.2f}, old, 12);
    // addPlinth runs before add, as an argument of it, so this one line both puts the plinth into
    // the mesh and takes its height.
    mesh.add(body, {0, addPlinth(mesh, 2, 2, Rgb(0x6a5a50)) + 2.5f * size, 0}, -0.2f, size);
    model.blocked = {circle(0, 0, 1.9f)};
    model.flames = {unseen({-1.6f, 1.2f, 2.6f}, 7, {1.2f, 0.85f, 0.55f})};
    return model;
}

}  // namespace art
