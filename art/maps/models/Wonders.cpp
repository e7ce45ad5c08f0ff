/*
 * Builds the large showpieces and the things strewn about them, such as coins and petals. Most
 * functions start from an empty Thing, while the yews start from tree models built elsewhere;
 * hoop, addPlinth and coin are the shared parts here. A function first builds its mesh, then sets
 * the blocked ground and the lights, and some hand the result to sized as the last step. Random
 * seeds are fixed or come from the variant, so draws must keep their order if a model is to keep
 * its look. Pieces that belong together are computed from the same curve or constants, and these
 * must change together.
 */
#include "art/maps/models/Wonders.h"

#include <tuple>

#include "art/common/Numbers.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/Depths.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Ruins.h"
#include "art/maps/models/Towers.h"
#include "art/maps/models/Trees.h"

namespace art {

using namespace palette;

namespace {

// Both are made from literal colours. They may be set up before main, when a constant that another
// file has to compute might not be ready yet.
const Skin gold = metal(Rgb(0xdca83c)), red = plain(Rgb(0xc8281c), 0.45f);

/// A hoop around `middle` in the plane of two directions.
void hoop(Mesh& mesh, Vec middle, Vec a, Vec b, float radius, float thick, const Skin& skin) {
    std::vector<Vec> points;
    // 49 points for 48 steps: the last repeats the first and closes the ring. a and b must be of
    // length 1 and at right angles, or the hoop becomes an ellipse.
    for (int i = 0; i <= 48; ++i) {
        const float turn = 2 * pi * float(i) / 48;
        points.push_back(middle + a * (radius * std::cos(turn)) + b * (radius * std::sin(turn)));
    }
    mesh.tube(points, {thick}, skin, 8);
}

}  // namespace

// Stacks eight-sided steps, each 0.26 high and 0.28 narrower than the one below, and returns the
// height of the top, where the caller goes on building: 2 steps give 0.52, 3 give 0.78. The radius
// must be large enough to leave something of the last step.
float addPlinth(Mesh& mesh, int steps, float radius, Rgb stone) {
    constexpr float high = 0.26f;
    for (int i = 0; i < steps; ++i) {
        const float r = radius - 0.28f * float(i);
        // The profile cuts the upper edge off slantwise and then runs in to radius 0, so each step
        // has a closed top.
        mesh.lathe({0, high * float(i), 0}, {{r, 0}, {r, high - 0.04f}, {r - 0.05f, high}, {0, high}}, ashlar(stone),
                   8);
    }
    return high * float(steps);
}

Thing skyGlobe() {
    Thing model;
    Mesh& mesh = model.mesh;
    addPlinth(mesh, 3, 2, Rgb(0xb4ae9f));
    const Vec middle{0, 3, 0};
    const Vec right{1, 0, 0}, up{0, 1, 0}, ahead{0, 0, 1};
    for (int i = 0; i < 4; ++i) {  // arms that end in dragons' heads carry the horizon
        // Angles of 45, 135, 225 and 315 degrees leave the front free. The arms start at height
        // 0.7, a little inside the plinth, whose top is at 0.78.
        const float a = pi * (0.25f + 0.5f * float(i));
        const Vec out{std::cos(a), 0, std::sin(a)};
        mesh.tube({out * 0.5f + up * 0.7f, out * 1.25f + up * 1.1f, out * 1.15f + up * 1.9f, out * 1.62f + up * 2.75f},
                  {0.2f, 0.16f, 0.12f, 0.14f}, bronze, 10);
        mesh.ball(out * 1.64f + up * 2.85f, {0.2f, 0.18f, 0.2f}, gold, 10);
        mesh.tube({out * 1.6f + up * 2.85f, out * 1.95f + up * 2.78f}, {0.13f, 0.06f}, gold, 8);
    }
    mesh.tube({{0, 0.66f, 0}, {0, 1.5f, 0}}, {0.34f, 0.16f}, bronze, 12);
    mesh.sheet(  // the horizon, a broad band
        48, 1,
        [&](float u, float t) {
            // The band reaches from 1.62 to 1.88, and the bronze hoop below runs along its outer
            // edge with the same 1.88.
            const float a = -2 * pi * u, r = 1.62f + 0.26f * t;
            return middle + Vec{r * std::cos(a), 0, r * std::sin(a)};
        },
        gold);
    hoop(mesh, middle, right, ahead, 1.88f, 0.06f, bronze);
    hoop(mesh, middle, right, up, 1.62f, 0.085f, gold);
    hoop(mesh, middle, ahead, up, 1.55f, 0.07f, bronze);
    // pole, side and other are at right angles to each other and of length 1. The last needs no
    // unit(), being the cross product of two such vectors. So any two of them span a true circle
    // for hoop.
    const Vec pole = Vec{0.55f, 0.8f, 0.1f}.unit(), side = pole.cross(ahead).unit(), other = pole.cross(side);
    hoop(mesh, middle, side, other, 1.42f, 0.07f, gold);
    hoop(mesh, middle, pole, other, 1.36f, 0.055f, gold);
    // Leans about 23 degrees out of the plane of side and other. It is mixed from side and pole
    // alone and so stays at right angles to other, as hoop needs.
    const Vec tilted = (side + pole * 0.42f).unit();
    hoop(mesh, middle, tilted, other, 1.24f, 0.05f, bronze);
    mesh.tube({middle - pole * 1.75f, middle + pole * 1.75f}, {0.045f}, gold, 8);
    mesh.ball(middle, {0.44f, 0.44f, 0.44f}, plain(Rgb(0xffe3a0), 0.8f), 20);
    for (int i = 0; i < 9; ++i) {  // stars on their ways
        const float a = 0.7f * float(i);
        // Same axes and same radius of 1.24 as the hoop above, so the stars sit on it. Steps of
        // 0.7 end at 5.6, short of a full turn, and no two stars meet.
        mesh.ball(middle + tilted * (1.24f * std::cos(a)) + other * (1.24f * std::sin(a)), {0.09f, 0.09f, 0.09f},
                  plain(i % 3 ? Rgb(0xbfe8ff) : Rgb(0xffd27a), 0.9f), 9);
    }
    model.blocked = {circle(0, 0, 1.9f)};
    model.flames = {{{0, 2.6f, 1.4f}, 5, {1, 0.85f, 0.6f}}};
    return model;
}

Thing soulGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(41);
    const float high = addPlinth(mesh, 2, 2.6f, Rgb(0x7d7f80));
    constexpr float inner = 1.55f, outer = 2.14f, thick = 0.36f;
    // The ring's lowest point is 1.92 - 2.14 = -0.22 against the top of the plinth, so its foot is
    // sunk into the stone and does not balance on a point.
    const Vec middle{0, high + 1.92f, 0};
    const auto rim = [&](float a, float r, float z) { return middle + Vec{r * std::cos(a), r * std::sin(a), z}; };
    const Skin stone = carved(Rgb(0x8d9490), Rgb(0x4f6a4c)), light = plain(Rgb(0x6ff2e4), 1.1f);
    constexpr int stones = 17;
    for (int i = 0; i < stones; ++i) {  // time has moved some of them
        // A stone fills 0.93 of its share of the circle, and the rest is the joint. Subtracting
        // half of pi starts the count at the bottom. far, near and z are rolled per stone, which
        // shifts its faces against its neighbours'.
        const float turn = 2 * pi / stones, a0 = turn * (float(i) + 0.04f) - 0.5f * pi, a1 = a0 + turn * 0.93f,
                    far = outer + dice(-0.06f, 0.1f), near = inner + dice(-0.03f, 0.03f),
                    z = thick + dice(-0.05f, 0.05f);
        // Five faces: front, outer side, inner side and two ends. The corners run clockwise as
        // seen from outside; keep that order for new faces. There is none at the back, so the gate
        // has to face the viewer.
        mesh.quad(rim(a1, far, z), rim(a0, far, z), rim(a0, near, z), rim(a1, near, z), stone);
        mesh.quad(rim(a1, far, -z), rim(a0, far, -z), rim(a0, far, z), rim(a1, far, z), stone);
        mesh.quad(rim(a1, near, z), rim(a0, near, z), rim(a0, near, -z), rim(a1, near, -z), stone);
        mesh.quad(rim(a0, far, z), rim(a0, far, -z), rim(a0, near, -z), rim(a0, near, z), stone);
        mesh.quad(rim(a1, far, -z), rim(a1, far, z), rim(a1, near, z), rim(a1, near, -z), stone);
        if (i % 2) continue;
        const float a = (a0 + a1) / 2, r = (inner + outer) / 2;  // a rune shines in every other one
        for (const auto& [from, to] : {std::pair{Vec{-0.1f, 0.15f, 0}, Vec{0.08f, -0.15f, 0}},
                                       {Vec{0.1f, 0.13f, 0}, Vec{-0.06f, 0.02f, 0}},
                                       {Vec{-0.08f, -0.06f, 0}, Vec{0.1f, -0.02f, 0}}}) {
            // The strokes are drawn on a flat patch and bent onto the ring: x becomes an angle
            // through division by r, y a distance from the middle. Only even i come here, so i % 4
            // is 0 or 2, and every second rune is upside down. 0.02 lifts it off this stone's own
            // front.
            const auto at = [&](Vec p) { return rim(a + p.x / r, r + (i % 4 ? p.y : -p.y), z + 0.02f); };
            mesh.tube({at(from), at(to)}, {0.028f}, light, 5);
        }
    }
    constexpr int rings = 26;
    for (int i = 0; i < rings; ++i) {  // what is behind it: ever brighter toward its middle
        // Each is a full disc, not a ring. They shrink from 1.6 to about 0.06, and each lies 0.004
        // before the last, so the smaller, brighter ones cover the middle of the larger. The first
        // is wider than the opening, which hides its edge in the stones.
        const float t = float(i) / (rings - 1), reach = (inner + 0.05f) * (1 - 0.96f * t);
        // Both halves of the blend meet in the same colour at t = 0.55, so there is no jump
        // between them.
        const Rgb colour = t < 0.55f ? mix(Rgb(0x06262e), Rgb(0x128a90), t / 0.55f)
                                     : mix(Rgb(0x128a90), Rgb(0xd6fff4), (t - 0.55f) / 0.45f);
        Skin surface = plain(colour, 0.8f + 0.35f * t);
        surface.relief = 0;
        mesh.sheet(
            40, 1, [&](float u, float v) { return rim(-2 * pi * u, reach * v, -0.12f + 0.004f * float(i)); }, surface);
    }
    for (int arm = 0; arm < 7; ++arm) {  // they are drawn along
        const float from = 2 * pi * float(arm) / 7 + dice(-0.2f, 0.2f), wide = dice(0.05f, 0.1f);
        std::vector<Vec> way;
        std::vector<float> girth;
        for (int k = 0; k <= 22; ++k) {
            const float t = float(k) / 22;
            // Each arm winds inward by nearly half a turn, from radius 1.52 to 0.19. It stays in
            // front of the discs, the foremost of which is at z = -0.02.
            way.push_back(rim(from + 3.1f * t, inner * (0.98f - 0.86f * t), 0.02f + 0.08f * t));
            // One girth for each point. It is thin at both ends and thickest at about t = 0.37,
            // where t to the power of 0.7 is a half, so the arm looks drawn out toward the middle.
            girth.push_back(0.012f + wide * std::sin(pi * std::pow(t, 0.7f)));
        }
        mesh.tube(way, girth, plain(arm % 2 ? Rgb(0x9cfff0) : Rgb(0x3cc8c4), 0.95f), 7);
    }
    hangTaotie(mesh, {0, high + 3.55f, 0.3f}, 0.27f, Rgb(0x40e8e0));
    for (int i = 0; i < 12; ++i) {  // candles of whoever waits for somebody
        // From about 14 to 165 degrees, so they stand along the front half only. Their feet at
        // 0.24 are just below the lower step's top at 0.26, so none hovers.
        const float a = pi * (0.08f + 0.076f * float(i)), r = 2.42f;
        mesh.pillar({r * std::cos(a), 0.24f, r * std::sin(a)}, dice(0.16f, 0.36f), 0.06f, plain(Rgb(0xe6d8b8), 0.3f),
                    7);
    }
    model.blocked = {circle(0, 0, 2.5f)};
    model.flames = {{{0, high + 1.9f, 0.5f}, 6.5f, {0.3f, 0.95f, 0.96f}}, unseen({0, 0.3f, 3}, 6, {0.25f, 0.8f, 0.8f})};
    return sized(model, 0.93f);
}

Thing towerOfHeaven(int storeys) {
    Thing model;
    Mesh& mesh = model.mesh;
    const float high = addPlinth(mesh, 2, 2.5f, Rgb(0xa49e90));
    // The pagoda is scaled to 0.62 and set on the plinth; only its mesh is taken, and the ground
    // shapes and lights are set anew below.
    mesh.add(pagoda(storeys, goldenGlaze).mesh, {0, high, 0}, 0, 0.62f);
    // steps lead up to a porch, light falls out of its door
    const float floor = high + 0.46f;
    constexpr float door = 1.7f, foot = 3.1f;
    constexpr int stairs = 7;
    // Every step is a block from the ground back to z = 0.5, and higher ones end further back: the
    // first is 0.14 high and reaches z = 3.1, the last 0.98 high and reaches 2. They stand inside
    // each other, so no gap can open between them.
    for (int i = 0; i < stairs; ++i)
        mesh.box({-0.72f, 0, 0.5f},
                 {0.72f, floor * float(i + 1) / stairs, std::lerp(foot, door + 0.3f, float(i) / (stairs - 1))},
                 plain(i % 2 ? Rgb(0xd8d0bc) : Rgb(0xc4bba6)));
    mesh.box({-0.5f, floor, 0.8f}, {0.5f, floor + 1.3f, door}, plain(Rgb(0xf0a344), 0.8f));
    for (const float s : {-1.f, 1.f}) {
        mesh.box({s * 0.86f - 0.14f, 0, 0.6f}, {s * 0.86f + 0.14f, floor + 0.2f, foot - 0.1f}, stone);
        mesh.pillar({s * 0.62f, floor, door + 0.12f}, 1.45f, 0.11f, timber(lacquer));
        mesh.box({s * 0.56f - 0.08f, floor, 0.8f}, {s * 0.56f + 0.08f, floor + 1.4f, door + 0.02f}, timber(lacquer));
    }
    mesh.box({-0.8f, floor + 1.3f, 0.8f}, {0.8f, floor + 1.52f, door + 0.2f}, plain(beam));
    // The roof is made around the origin in a mesh of its own, as its settings give a height but
    // no place in z; add then moves it over the porch.
    Mesh roof;
    addRoof(roof, {.innerX = 0.75f,
                   .outerX = 1.1f,
                   .outerZ = 0.62f,
                   .top = 0.52f,
                   .drop = 0.5f,
                   .lift = 0.16f,
                   .tiles = goldenGlaze,
                   .ridge = goldenGlaze * 0.8f});
    mesh.add(roof, {0, floor + 1.5f, door - 0.15f});
    // The circle is for the tower, the rectangle for the stairs, up to the same foot at which they
    // begin.
    model.blocked = {circle(0, 0, 2.3f), rectangle(-1, 1.5f, 1, foot)};
    model.flames = {{{0, 2.2f, 1.4f}, 5, {1, 0.8f, 0.45f}}, {{0, 0.6f, foot + 0.3f}, 3.5f, {1, 0.78f, 0.42f}}};
    return model;
}

// The variant changes nothing but the size in the last line: 0 gives 0.74, anything else 1. The
// dice have a fixed seed, so the ferns hang alike on both.
Thing steppedTemple(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(57);
    const Skin mossy = ashlar(Rgb(0xbdae8c)), dark = plain(Rgb(0x15120f)), paint = plain(Rgb(0xa8452c)),
               jade = plain(Rgb(0x4fd0a0), 0.8f), scales = ashlar(Rgb(0x5fa07c));
    constexpr int tiers = 4;
    constexpr float high = 0.78f, top = high * tiers;
    for (int i = 0; i < tiers; ++i) {
        const float half = 3.1f - 0.5f * float(i), y = high * float(i);
        addStage(mesh, y, y + high, half, -half * 0.72f, half * 0.72f, 0.8f, {1.16f, 1.04f, 0.8f});
        for (int k = 0; k < 7; ++k) {  // ferns and roots hang over the edges
            const float x = dice(0.8f - half, half - 0.8f);
            // Keeps the stairs and serpents free of ferns. On the top tier x lies between -0.8 and
            // 0.8, so nothing grows there at all.
            if (std::abs(x) < 1.1f) continue;
            const Vec root{x, y + high, half * 0.72f + 0.08f};
            for (int j = 0; j < 9; ++j)
                mesh.leaf(root + Vec{dice(-0.25f, 0.25f), dice(-0.3f, 0.08f), dice(0, 0.06f)},
                          {dice(-0.12f, 0.12f), -0.16f, 0.05f}, {0.06f, 0.02f, 0}, {0, 0.5f, 1},
                          leaves(Rgb(0x3f6a2b), Rgb(0x7da042)));
        }
    }
    constexpr int stairs = 16;
    // The stairs run from 0.55 before the lowest tier to the front edge of the top one; 0.72 is
    // the depth of a tier as a share of its half width, as in addStage above.
    const float front = 3.1f * 0.72f + 0.55f, back = (3.1f - 0.5f * (tiers - 1)) * 0.72f;
    for (int i = 0; i < stairs; ++i) {
        const float t = float(i) / stairs;
        // As solid blocks down to the ground, the 16 steps each rise by 0.195. Height uses t plus
        // one step, so the last one is level with the top.
        mesh.box({-0.75f, 0, back - 0.1f}, {0.75f, top * (t + 1.f / stairs), std::lerp(front, back, t)},
                 plain(i % 2 ? Rgb(0xb8ad90) : Rgb(0xa89d80)));
    }
    for (const float s : {-1.f, 1.f}) {  // between two serpents
        mesh.tube({{s * 0.92f, top + 0.1f, back}, {s * 0.92f, 0.32f, front}, {s * 0.92f, 0.34f, front + 0.35f}},
                  {0.17f, 0.2f, 0.24f}, scales, 8);
        mesh.ball({s * 0.92f, 0.42f, front + 0.5f}, {0.27f, 0.26f, 0.36f}, scales, 12);
        for (const float e : {-1.f, 1.f})
            mesh.ball({s * 0.92f + e * 0.17f, 0.56f, front + 0.7f}, {0.07f, 0.07f, 0.07f}, jade, 8);
    }
    // the hall of the god: red pillars below two roofs
    mesh.box({-1.2f, top, -0.85f}, {1.2f, top + 0.1f, 0.75f}, mossy);
    // The walls rise to top + 1.7, through the lower roof at top + 1.42, and end under the upper
    // one, which starts at top + 2.25.
    mesh.box({-0.95f, top, -0.7f}, {0.95f, top + 1.7f, 0.35f}, paint);
    mesh.box({-0.36f, top + 0.1f, 0.3f}, {0.36f, top + 0.8f, 0.38f}, dark);
    for (const float x : {-1.05f, -0.45f, 0.45f, 1.05f})
        mesh.pillar({x, top + 0.1f, 0.62f}, 0.95f, 0.075f, timber(lacquer));
    mesh.box({-1.15f, top + 0.9f, 0.54f}, {1.15f, top + 1.04f, 0.7f}, plain(beam));
    const Rgb glaze = greenGlaze * 0.85f;
    addRoof(mesh, {.innerX = 0.95f,
                   .innerZ = 0.5f,
                   .outerX = 1.6f,
                   .outerZ = 1.1f,
                   .top = top + 1.42f,
                   .drop = 0.42f,
                   .lift = 0.2f,
                   .sweep = 0.15f,
                   .tiles = glaze,
                   .ridge = glaze * 0.7f});
    addRoof(mesh, {.innerX = 0.7f,
                   .outerX = 1.25f,
                   .outerZ = 0.85f,
                   .top = top + 2.25f,
                   .drop = 0.62f,
                   .lift = 0.2f,
                   .sweep = 0.15f,
                   .tiles = glaze,
                   .ridge = glaze * 0.7f});
    // One rectangle for the tiers and one for the stairs that jut out in front of them.
    model.blocked = {rectangle(-3.2f, -2.3f, 3.2f, 2.3f), rectangle(-1.2f, 2.2f, 1.2f, 3.1f)};
    for (const float s : {-1.f, 1.f}) {  // fires before him
        const Vec bowl{s * 1.5f, top, 0.75f};
        mesh.lathe(bowl, {{0.2f, 0}, {0.1f, 0.12f}, {0.3f, 0.34f}, {0.24f, 0.36f}, {0, 0.3f}}, paint, 14);
        fire(mesh, bowl + Vec{0, 0.3f, 0.05f}, 0.26f, 0.8f);
        addTorch(model, bowl + Vec{0, 0.5f, 0.3f}, 4.5f, 0.6f);
    }
    // Added with push_back and not assigned, so that lights already in the list, such as those of
    // the torches, are kept.
    model.flames.push_back(unseen({0, top + 0.4f, 1.3f}, 4, {0.5f, 1.1f, 0.8f}));
    return sized(model, variant ? 1 : 0.74f);
}

Thing yew(int variant) {
    // Variants other than 0 are dense conifers, with the variant as seed and a height by
    // remainder: 1 gives 6.1, 2 gives 6.6, 3 gives 5.6.
    if (variant) return conifer(variant, 5.6f + 0.5f * float(variant % 3), Rgb(0x452a58), Rgb(0x9068a6));
    Thing model = leafTree({.height = 5,
                            .spread = 2.6f,
                            .dark = Rgb(0x4a2c60),
                            .light = Rgb(0x9a70b2),
                            .trunk = Rgb(0x5d3a33),
                            .clouds = 20,
                            .leaves = 22000},
                           40);
    // Replaces whatever leafTree set, so that just the trunk's surroundings are blocked and not
    // the ground under the crown.
    model.blocked = {circle(0, 0, 0.9f)};
    return model;
}

// Puts a violet crown on the tree spirit. Just the mesh of the leaf tree is used, and the lights
// are replaced at the end, while the blocked ground stays as treeSpirit gave it.
Thing yewElder() {
    Thing model = treeSpirit();
    Mesh crown = leafTree({.height = 5.6f,
                           .spread = 3,
                           .dark = Rgb(0x46297a),
                           .light = Rgb(0xa57ce0),
                           .trunk = Rgb(0x5d3a33),
                           .clouds = 16,
                           .leaves = 20000},
                          23)
                     .mesh;
    model.mesh.add(crown, {0.2f, 0.95f, -0.5f});
    Random dice(9);
    // The angles mirror each other about the front: 2.52 is pi - 0.62 and 2.94 is pi - 0.2. The
    // middle, where the face is, stays free.
    for (const float a : {0.2f, 0.62f, 2.52f, 2.94f}) {  // on both sides of its face
        const float r = dice(2.1f, 2.5f);
        paperLamp(model.mesh, {r * std::cos(a), dice(3.1f, 3.5f), r * std::sin(a)}, 0.21f, paper(0));
    }
    model.flames = {unseen({0.2f, 2, 1.8f}, 6, {0.75f, 0.95f, 0.7f}),
                    {{-1.4f, 2.4f, 2}, 4, {1, 0.62f, 0.45f}},
                    {{1.6f, 2.4f, 2}, 4, {1, 0.62f, 0.45f}}};
    return sized(model, 0.74f);
}

Thing petals(int variant) {
    Thing model;
    Random dice(variant * 17 + 3);
    for (int i = 0; i < 260; ++i) {
        // A power of 0.5 would spread them evenly; 0.7 gathers them toward the middle, where half
        // the radius holds about 37 in 100 petals instead of 25.
        const float a = dice(0, 2 * pi), r = 2.3f * std::pow(dice(), 0.7f), turn = dice(0, 2 * pi),
                    size = dice(0.05f, 0.1f) * (variant < 6 ? 1 : 1.6f);
        // Variants 0 to 2 are violet, 3 to 5 pink, and from 6 on red, larger and with a plain skin
        // instead of leaves. One tone is rolled per petal in each case.
        const Rgb tone = variant < 3   ? mix(Rgb(0x7a4fc0), Rgb(0xcfa8f4), dice())
                         : variant < 6 ? mix(Rgb(0xc03c68), Rgb(0xf08cac), dice())
                                       : mix(Rgb(0xa81c18), Rgb(0xe8442c), dice());
        model.mesh.leaf({r * std::cos(a), 0.015f, 0.9f * r * std::sin(a)},
                        Vec{std::cos(turn), 0.1f, std::sin(turn)} * size,
                        Vec{-std::sin(turn), 0, std::cos(turn)} * (size * 0.7f), {0, 1, 0},
                        variant < 6 ? leaves(tone * 0.8f, tone) : plain(tone, 0.25f));
    }
    return model;
}

// Makes one coin lying flat and then tips it by lean about the x axis. Every fourth which gets a
// brighter metal.
Mesh coin(int which, float radius, float lean) {
    const Skin cast = which % 4 ? metal(Rgb(0xdda02a), 0.1f) : metal(Rgb(0xf4c64e), 0.14f);
    const float top = 0.34f * radius, half = 0.27f * radius;
    Mesh mesh;
    // The rim stands up, and the face inside it is sunk to 0.9 of the height. The square hole is a
    // dark quad at the full height, so it lies just above the face and is not buried in it.
    mesh.lathe(
        {}, {{radius, 0}, {radius, top}, {0.84f * radius, top + 0.01f}, {0.8f * radius, 0.9f * top}, {0, 0.9f * top}},
        cast, 12);
    mesh.quad({-half, top, -half}, {half, top, -half}, {half, top, half}, {-half, top, half}, plain(Rgb(0x4a2c08)));
    // The normals are turned together with the corners, or the light would fall on the tipped coin
    // as if it still lay flat.
    for (auto& triangle : mesh.triangles)
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {1, 0, 0}, lean), c.normal = turned(c.normal, {1, 0, 0}, lean);
    return mesh;
}

Thing coins(int variant) {
    Thing model;
    Random dice(variant * 13 + 5);
    for (int i = 0; i < 130; ++i) {  // most where they fell from a heap
        // Weaker gathering than an even spread's opposite extreme: half the radius holds about 42
        // in 100 coins, where an even spread would have 25. The angle serves twice, for the place
        // and for the turn of the coin.
        const float a = dice(0, 2 * pi), r = 2.2f * std::pow(dice(), 0.8f);
        model.mesh.add(coin(i, 0.12f), {r * std::cos(a), 0.01f, 0.85f * r * std::sin(a)}, a);
    }
    return model;
}

Thing greatHammer() {
    Thing model;
    Mesh hammer;
    constexpr int lobes = 8;
    constexpr float high = 0.5f, wide = 1.2f, tall = 1.12f, top = high + tall, end = 4.2f;  // its head: a melon of gold
    const Skin melon = metal(Rgb(0xe8a42c), 0.2f), crease = metal(Rgb(0x6c4414)), frame = metal(Rgb(0xffd25c), 0.2f),
               silk = cloth(Rgb(0xc41c14), Rgb(0x8c100c));
    // A dark core for the creases. At the waist its radius is 0.96, between 0.89 where two lobes
    // meet and 1.2 at their crests, so it shows only in the furrows.
    hammer.ball({0, high, 0}, {0.8f * wide, 0.92f * tall, 0.8f * wide}, crease, 24);
    for (int i = 0; i < lobes; ++i)
        hammer.sheet(
            10, 18,
            [=](float u, float t) {
                // i + u makes neighbouring lobes share an edge. The two max calls matter: rounding
                // can bring the sine or cosine just below 0 at an edge, and a fractional power of
                // a negative number is not a number.
                const float a = -2 * pi * (float(i) + u) / lobes, b = pi * (0.5f - t),
                            round = std::pow(std::max(0.f, std::cos(b)), 0.72f),
                            lobe = std::pow(std::max(0.f, std::sin(pi * u)), 0.8f),
                            r = wide * round * (0.74f + 0.26f * lobe);
                return Vec{r * std::cos(a), high + tall * std::sin(b), r * std::sin(a)};
            },
            melon);
    hammer.lathe({0, top - 0.16f, 0},
                 {{0.66f, 0}, {0.62f, 0.12f}, {0.34f, 0.2f}, {0.3f, 0.42f}, {0.38f, 0.5f}, {0.2f, 0.6f}}, frame, 16);
    hammer.tube({{0, top, 0}, {0, end, 0}}, {0.19f, 0.17f}, timber(Rgb(0xa02c18)), 14);
    for (int i = 0; i < 5; ++i)
        hammer.lathe({0, top + 0.7f + 0.36f * float(i), 0}, {{0.22f, 0}, {0.24f, 0.05f}, {0.22f, 0.1f}}, frame, 14);
    hammer.lathe({0, end - 0.1f, 0}, {{0.2f, 0}, {0.36f, 0.12f}, {0.36f, 0.28f}, {0.16f, 0.44f}, {0, 0.62f}}, frame,
                 16);
    constexpr float lean = -0.62f;
    // Head and handle are built upright and tipped together, about the origin and not about the
    // middle of the head. Whatever should lean must be added before this loop.
    for (auto& triangle : hammer.triangles)
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {0, 0, 1}, lean), c.normal = turned(c.normal, {0, 0, 1}, lean);
    // The point near the handle's end goes through the same turn, so the knot meets the tipped
    // handle. The tassel is added after the loop and so hangs straight.
    const Vec knot = turned({0, end - 0.2f, 0}, {0, 0, 1}, lean) + Vec{0, -0.25f, 0.1f};  // its tassel hangs down
    hammer.ball(knot, {0.13f, 0.12f, 0.13f}, frame, 10);
    hammer.lathe(knot - Vec{0, 1.15f, 0}, {{0, 0}, {0.24f, 0.02f}, {0.18f, 0.55f}, {0.09f, 1.05f}}, silk, 14);
    constexpr float hole = 2.3f, flat = 0.72f;
    // sink and burst get the same hole and flat, so that the rubble fits the rim. They work on the
    // model itself and are not scaled by the 0.88 of the hammer.
    sink(model.mesh, {}, hole, flat, 1.1f, rock(Rgb(0x3a3634), Rgb(0x57504a)));
    burst(model.mesh, {}, hole, flat, 0.62f, 40, Rgb(0x8f897a));
    model.mesh.add(hammer, {-0.4f, 0, -0.1f}, 0, 0.88f);
    model.blocked = {rectangle(-3, -1.9f, 3, 2)};
    model.flames = {unseen({-2, 1.6f, 2.4f}, 7.5f, {2.6f, 1.5f, 0.6f}),
                    unseen({2, 2.6f, 2.4f}, 7.5f, {2.6f, 1.5f, 0.6f})};
    return model;
}

Thing lanternString() {
    Thing model;
    constexpr float half = 3.2f, high = 4.1f;
    for (const float x : {-half, half}) {
        model.mesh.box({x - 0.3f, 0, -0.3f}, {x + 0.3f, 0.3f, 0.3f}, stone);
        model.mesh.pillar({x, 0.3f, 0}, high, 0.1f, timber(lacquer), 9);
        model.mesh.ball({x, high + 0.4f, 0}, {0.16f, 0.18f, 0.16f}, gold, 10);
        // Only the two post bases are blocked, so the way under the rope stays open.
        model.blocked.push_back(rectangle(x - 0.3f, -0.3f, x + 0.3f, 0.3f));
    }
    // t runs from -1 to 1 between the posts. The rope hangs at 4.1 at both ends and 3.35 in the
    // middle.
    const auto at = [&](float t) { return Vec{half * t, high - 0.75f * (1 - t * t), 0}; };
    std::vector<Vec> rope;
    for (int i = 0; i <= 16; ++i) rope.push_back(at(float(i) / 8 - 1));
    model.mesh.tube(rope, {0.035f}, plain(Rgb(0x6a4a2a)), 6);
    for (int i = -2; i <= 2; ++i) {
        // Taken from the same curve, so the lamps hang on the rope: i = 2 gives t = 0.76, that is
        // x = 2.43 and y = 3.78.
        const Vec hook = at(0.38f * float(i));
        paperLamp(model.mesh, hook, 0.33f, paper(0));
        model.flames.push_back({hook + Vec{0, -0.45f, 0.35f}, 4.5f, {0.45f, 0.28f, 0.2f}});
    }
    return model;
}

Thing zither() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin lacquered = timber(Rgb(0x3a1612)), silk = plain(Rgb(0xf4e8c8), 0.5f);
    mesh.box({-1.5f, 0.5f, -0.42f}, {1.5f, 0.58f, 0.42f}, timber(lacquer));
    for (const float x : {-1.3f, 1.3f})
        for (const float z : {-0.3f, 0.3f}) mesh.pillar({x, 0, z}, 0.5f, 0.07f, gold, 8);
    mesh.sheet(  // its board arches a little
        16, 6,
        [](float u, float t) {
            // Half the width: the board narrows from 0.3 at one end to 0.24 at the other, and its
            // crown is at 0.8, below the strings.
            const float wide = 0.3f - 0.06f * u;
            return Vec{-1.3f + 2.6f * u, 0.7f + 0.1f * std::sin(pi * t), -wide + 2 * wide * t};
        },
        lacquered);
    mesh.box({-1.3f, 0.58f, -0.28f}, {1.3f, 0.72f, 0.28f}, lacquered);
    for (const float x : {-1.18f, 1.16f}) mesh.box({x - 0.03f, 0.7f, -0.26f}, {x + 0.03f, 0.84f, 0.26f}, gold);
    for (int i = 0; i < 7; ++i) {
        const float z = -0.21f + 0.07f * float(i);
        // The strings lie at 0.85 on bridges that end at 0.84. They draw together by 0.85 toward
        // the narrow end, as the board does.
        mesh.tube({{-1.18f, 0.85f, z}, {1.16f, 0.85f, z * 0.85f}}, {0.012f}, silk, 5);
    }
    mesh.box({-0.8f, 0, 0.75f}, {0.8f, 0.14f, 1.35f}, cloth(Rgb(0xa83050), Rgb(0xd8a050)));  // where she sits
    mesh.lathe({1.85f, 0, 0.1f}, {{0.2f, 0}, {0.12f, 0.15f}, {0.26f, 0.4f}, {0.22f, 0.5f}, {0, 0.48f}}, gold, 12);
    for (const float x : {-0.06f, 0.f, 0.06f})
        mesh.tube({{1.85f + x, 0.45f, 0.1f}, {1.85f + 2 * x, 0.95f, 0.1f}}, {0.014f}, red, 5);
    // Covers the table alone; the cushion in front begins at z = 0.75 and stays free.
    model.blocked = {rectangle(-1.5f, -0.5f, 1.5f, 0.5f)};
    model.flames = {unseen({0, 0.9f, 0.8f}, 3.5f, {1, 0.6f, 0.75f})};
    return model;
}

Thing mooring() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin hemp = plain(Rgb(0xb89a64)), iron = plain(Rgb(0x4a4c52));
    std::vector<Vec> coil;
    for (int i = 0; i <= 130; ++i) {
        // About 21 points make one turn, so the rope climbs 0.085 a turn, less than its own
        // thickness of 0.14, and the coils lie close. The radius shrinks for two turns and then
        // starts again at 0.62.
        const float a = 0.3f * float(i), r = 0.62f - 0.05f * float(i % 42) / 42, y = 0.07f + 0.085f * float(i) / 21;
        coil.push_back({r * std::cos(a), y, r * std::sin(a)});
    }
    for (int i = 1; i <= 16; ++i) {  // its end lies about
        const float t = float(i) / 16;
        // Goes on from the last point of the coil in the same list, so it is one rope. min holds
        // the height at 0.06 from t = 0.25 on; without it the end would run on to -1.41, far below
        // the ground.
        coil.push_back(
            {0.6f + 1.5f * t, std::lerp(0.55f, 0.06f, std::min(1.f, 4 * t)), 0.35f * std::sin(7 * t) + 0.25f});
    }
    mesh.tube(coil, {0.07f}, hemp, 7);
    const Vec at{-1.5f, 0.12f, 0.35f};  // an anchor lies beside it
    mesh.tube({at + Vec{-0.75f, 0.1f, -0.3f}, at + Vec{0.7f, 0, 0.25f}}, {0.07f}, iron, 8);
    std::vector<Vec> arms;
    for (int i = 0; i <= 12; ++i) {
        const float a = 1.9f * (float(i) / 6 - 1);
        arms.push_back(at + Vec{0.15f + 0.62f * std::cos(a), 0.04f, 0.06f + 0.62f * std::sin(a)});
    }
    // The same girths in both directions along the bow, thin at its two tips and thickest in the
    // middle.
    mesh.tube(arms, {0.03f, 0.08f, 0.09f, 0.08f, 0.03f}, iron, 8);
    mesh.tube({at + Vec{-0.75f, 0.12f, -0.02f}, at + Vec{-0.5f, 0.12f, -0.55f}}, {0.05f}, timber(Rgb(0x6b4a30)), 7);
    model.blocked = {circle(0, 0, 0.65f)};
    return model;
}

Thing ferry() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float half = 3.7f;
    const Skin hull = planks(Rgb(0x7a4e30)), rail = timber(Rgb(0x9a3a24)), sail = plain(Rgb(0xb9472c)),
               rib = timber(Rgb(0xc49a5c));
    const auto rim = [](float t) {
        // Height of the hull's edge: 2 at the bow, 1.1 in the middle, 2.35 at the stern. Hull,
        // rail and deck all use it and so stay together.
        return 1.1f + 0.9f * t * t + 0.35f * std::max(0.f, t) * t * t;
    };  // t: bow -1, stern 1
    const auto broad = [](float t) {
        // Half the width: 1.31 in the middle and 0.16 at both ends. max guards the power against a
        // value just below 0.
        return 1.15f * std::pow(std::max(0.f, 1 - std::pow(std::abs(t), 3.2f)), 0.6f) + 0.16f;
    };
    for (const float s : {-1.f, 1.f}) {
        mesh.sheet(
            36, 7,
            [&](float u, float v) {
                // For the second side s turns the direction of u as well as z. Mirroring z alone
                // would turn the faces of that side inward. v goes from the bottom up to the edge,
                // where the width is full.
                const float t = (2 * u - 1) * s, w = broad(t) * (0.45f + 0.55f * std::sqrt(v));
                return Vec{half * t * (0.86f + 0.14f * v), rim(t) * v, s * w};
            },
            hull);
        std::vector<Vec> edge;
        for (int i = 0; i <= 24; ++i) {
            const float t = float(i) / 12 - 1;
            edge.push_back({half * t, rim(t), s * broad(t)});
        }
        mesh.tube(edge, {0.09f}, rail, 7);
        // The points of the rail are used again, drawn in and lowered, for a gilded line along the
        // hull.
        for (Vec& v : edge) v = {v.x * 0.96f, v.y * 0.68f, v.z * 0.96f};
        mesh.tube(edge, {0.05f}, plain(gilding), 6);
    }
    mesh.sheet(  // its deck
        24, 2,
        [&](float u, float v) {
            return Vec{half * (2 * u - 1), rim(2 * u - 1) - 0.25f, (2 * v - 1) * broad(2 * u - 1)};
        },
        planks(Rgb(0xa27a50)));
    mesh.box({1.3f, 1.2f, -0.75f}, {2.7f, 2.55f, 0.75f}, lattice(Rgb(0x5a2d1c), Rgb(0xe6c890), 0.35f));
    for (const float s : {-1.f, 1.f})
        mesh.sheet(
            10, 4,
            [s](float u, float v) {
                const float end = std::abs(2 * u - 1);
                // s changes the sign of both x and z, so the second half of the roof is the first
                // turned half round about x = 2. The last term lifts the corners of the eaves by
                // 0.18.
                return Vec{2 + s * 1.05f * (2 * u - 1), 3.1f - 0.55f * v + 0.18f * end * end * v, s * 1.05f * v};
            },
            roofTiles(slate));
    struct Mast {
        float x, high, wide;
    };
    for (const auto& [x, high, wide] : {Mast{-0.6f, 5.6f, 1.35f}, Mast{-2.5f, 4.3f, 0.9f}}) {
        mesh.tube({{x, 0.8f, 0}, {x, high, 0}}, {0.1f, 0.06f}, darkWood, 8);
        const auto at = [&](float u, float v) {  // like a fan: ribs hold it, wind fills it
            // v is 0 at the top of the sail and 1 at its foot; the top has 0.58 of the full reach.
            // The -1.25 below sets the sail off centre, with more of it on the bow side of the
            // mast.
            const float reach = wide * (1 - 0.42f * std::pow(1 - v, 2.f));
            return Vec{x + 0.15f + (2 * u - 1.25f) * reach, std::lerp(high - 0.15f + 0.3f * (0.5f - u), 1.75f, v),
                       0.2f + 0.3f * std::sin(pi * u) + 0.04f * std::sin(12 * pi * v)};
        };
        mesh.sheet(12, 30, at, sail);
        for (int i = 0; i <= 6; ++i) {
            // The ripple in the sail makes six waves and the ribs divide it into six bays, so each
            // rib falls where the ripple is zero. They use the same function as the sail and stay
            // on it at any shape.
            const float v = float(i) / 6;
            mesh.tube(
                {at(0, v) + Vec{-0.06f, 0, 0.05f}, at(0.5f, v) + Vec{0, 0, 0.05f}, at(1, v) + Vec{0.06f, 0, 0.05f}},
                {0.035f}, rib, 6);
        }
        mesh.sheet(
            6, 2,
            [&](float u, float v) {
                return Vec{x + 0.7f * u, high + 0.25f - 0.22f * v - 0.1f * u, 0.08f * std::sin(7 * u)};
            },
            plain(Rgb(0xd8a83c)));
    }
    // The comma joins both balls into one statement, so the loop without braces draws white and
    // pupil on either side. The pupil sits 0.05 further out.
    for (const float s : {-1.f, 1.f})  // eyes, so that it finds its way
        mesh.ball({-half * 0.8f, 1.05f, s * (broad(-0.8f) * 0.93f)}, {0.17f, 0.17f, 0.06f}, plain(Rgb(0xf2ecd8)), 12),
            mesh.ball({-half * 0.8f, 1.05f, s * (broad(-0.8f) * 0.93f + 0.05f)}, {0.08f, 0.08f, 0.04f},
                      plain(Rgb(0x15110f)), 9);
    paperLamp(mesh, {half * 0.95f, 3.25f, 0.5f}, 0.27f, paper(0));
    mesh.tube({{half * 0.9f, 1.9f, 0}, {half * 0.95f, 3.3f, 0.5f}}, {0.04f}, darkWood, 6);
    // moored: a gangway leads down to the quay, ropes hold it there
    constexpr float quay = 2.7f;
    mesh.quad({0.1f, 1, 1}, {0.9f, 1, 1}, {0.9f, 0.06f, quay + 0.3f}, {0.1f, 0.06f, quay + 0.3f},
              planks(Rgb(0xb08a5c)));
    for (const float x : {0.1f, 0.9f}) mesh.tube({{x, 1.05f, 1}, {x, 0.1f, quay + 0.3f}}, {0.05f}, rib, 6);
    for (const float s : {-1.f, 1.f}) {
        const Vec post{s * 2.3f, 0.5f, quay};
        mesh.pillar({post.x, 0, quay}, 0.62f, 0.15f, darkWood, 10);
        mesh.lathe({post.x, 0.38f, quay}, {{0.19f, 0}, {0.21f, 0.08f}, {0.19f, 0.16f}}, plain(Rgb(0xd8c49c)), 10);
        mesh.tube({post, {s * 2.6f, 0.62f, 1.7f}, {s * 2.9f, 1.35f, 0.75f}}, {0.045f}, plain(Rgb(0xd8c49c)), 6);
    }
    constexpr float size = 0.84f;
    // mesh refers to model.mesh, so the scaled hull goes back into the model. Nothing else is
    // taken from sized, which is why the ground and light below are given in final units. Parts
    // added after this line would not be scaled.
    mesh = sized(model, size).mesh;
    // The hull and, in front of it, the gangway.
    model.blocked = {rectangle(-half * size, -1, half * size, 1), rectangle(0, 1, 0.8f, 2.4f)};
    model.flames = {{{half * 0.75f, 2.2f, 0.8f}, 4, {1, 0.62f, 0.45f}}};
    return model;
}

}  // namespace art
