/*
 * Builds gates and maze walls, each as a Thing with a mesh to draw and the ground areas that block
 * the way. Three gates share one builder and differ only in the Look they hand it, a set of skins
 * with the sides and thickness of the pillars. The mud buildings share battlements, which crowns a
 * block and wants the size of its top, not of its foot. The maze pieces throw seeded dice for
 * their stones, so one more throw changes what comes after it.
 */
#include "art/maps/models/Gates.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Ruins.h"

namespace art {
namespace {

/// What pillars with roofs between them are made of.
struct Look {
    Skin tiles, ridge, pillar, foot, beam, board, trim, sign;
    int around = 10;  // sides of a pillar
    float thick = 0.19f;
};

Thing spanned(const Look& look) {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float wide = 2.3f, side = 3.9f;
    for (const float x : {-side, -wide, wide, side}) {
        const bool inner = std::abs(x) < 3;
        mesh.box({x - 0.32f, 0, -0.7f}, {x + 0.32f, 0.55f, 0.7f}, look.foot);
        mesh.pillar({x, 0.5f, 0}, inner ? 4.2f : 3.2f, look.thick, look.pillar, look.around);
        model.blocked.push_back(rectangle(x - 0.35f, -0.7f, x + 0.35f, 0.7f));
    }
    const auto span = [&](float left, float right, float y) {
        mesh.box({left, y, -0.13f}, {right, y + 0.3f, 0.13f}, look.beam);
        mesh.box({left, y + 0.36f, -0.08f}, {right, y + 0.85f, 0.08f}, look.board);
        mesh.box({left, y + 0.85f, -0.16f}, {right, y + 1.05f, 0.16f}, look.trim);
        Mesh roof;
        const float half = (right - left) / 2 + 0.35f;
        addRoof(roof, {.innerX = half - 0.5f,
                       .outerX = half,
                       .outerZ = 0.85f,
                       .top = y + 1.75f,
                       .drop = 0.62f,
                       .lift = 0.25f,
                       .tiles = look.tiles.colour,
                       .ridge = look.ridge.colour});
        // addRoof is told colours only, so tiled faces get the whole skin here; without this the
        // reed gate would show tiles in the colour of thatch.
        for (Skin& skin : roof.skins)
            if (skin.pattern == Pattern::Tiles) skin = look.tiles;
        mesh.add(roof, {(left + right) / 2, 0, 0});
    };
    span(-side, -wide, 2.6f), span(wide, side, 2.6f), span(-wide, wide, 3.5f);
    mesh.box({-0.75f, 3.82f, 0.08f}, {0.75f, 4.38f, 0.16f}, look.sign);
    return model;
}

const Skin mudBricks = brick(Rgb(0xb9834f)), clay = plaster(Rgb(0xd8b482)), oldBeam = timber(Rgb(0x5d4029));

/// A deck with a low wall around it, and teeth on that; half lengths.
void battlements(Mesh& mesh, Vec middle, float x, float z, const Skin& wall, const Skin& cap) {
    // `middle` lies on top of the deck, and this slab hangs below it. x and z must be more than
    // 0.08, half the thickness of the low wall: at 0.08 a side has length 0, and its direction is
    // divided by that.
    mesh.box(middle + Vec{-x - 0.05f, -0.14f, -z - 0.05f}, middle + Vec{x + 0.05f, 0, z + 0.05f}, cap);
    mesh.box(middle + Vec{-x, 0, -z}, middle + Vec{x, 0.02f, z}, plaster(wall.colour * 0.72f));
    const auto side = [&](Vec from, Vec to) {
        constexpr float half = 0.08f;
        const float length = (to - from).length();
        const Vec step = (to - from) * (1 / length), out{half, 0, half};
        mesh.box(from - out, to + out + Vec{0, 0.16f, 0}, wall);
        // One tooth more than there are steps, so that each corner carries one. On a tower of the
        // mud gate a side is 2 * 0.906 = 1.81 long: 1.81 / 0.5 rounds to 4, which gives five teeth
        // 0.45 apart.
        const int teeth = std::max(2, int(std::round(length / 0.5f)));
        for (int i = 0; i <= teeth; ++i) {
            const Vec at = from + step * (length * float(i) / float(teeth));
            const Vec wide = Vec{std::abs(step.x), 0, std::abs(step.z)} * 0.06f + out;
            mesh.box(at - wide, at + wide + Vec{0, 0.36f, 0}, wall);
            mesh.box(at - wide * 1.15f + Vec{0, 0.36f, 0}, at + wide * 1.15f + Vec{0, 0.41f, 0}, cap);
        }
    };
    const float w = x - 0.08f, d = z - 0.08f;
    side(middle + Vec{-w, 0, -d}, middle + Vec{w, 0, -d});
    side(middle + Vec{-w, 0, -d}, middle + Vec{-w, 0, d});
    side(middle + Vec{w, 0, -d}, middle + Vec{w, 0, d});
    side(middle + Vec{-w, 0, d}, middle + Vec{w, 0, d});
}

/// A tower whose sides lean in, with battlements and the ends of its beams. Its corners lean on nothing else.
void mudTower(Mesh& mesh, Vec at, float half, float height) {
    Mesh tower;
    const float top = half * 0.92f;
    const size_t first = tower.triangles.size();
    // With s = -1 both x and z change sign, which turns the quad half round instead of mirroring
    // it, so its front still looks outward.
    for (const float s : {1.f, -1.f})
        tower.quad({-top * s, height, top * s}, {top * s, height, top * s}, {half * s, 0, half * s},
                   {-half * s, 0, half * s}, mudBricks);
    // These two faces look along z, so their bricks are laid out by x; the other two, added after
    // `second`, go by z. One call for all four would smear the bricks on two of them.
    tower.project(first, {1, 0, 0}, {0, -1, 0});
    const size_t second = tower.triangles.size();
    for (const float s : {1.f, -1.f})
        tower.quad({top * s, height, top * s}, {top * s, height, -top * s}, {half * s, 0, -half * s},
                   {half * s, 0, half * s}, mudBricks);
    tower.project(second, {0, 0, 1}, {0, -1, 0});
    battlements(tower, {0, height, 0}, top + 0.02f, top + 0.02f, mudBricks, clay);
    const float beams = 0.86f * height, out = top + 0.2f;  // they carry its platform
    for (const float w : {-0.6f, -0.2f, 0.2f, 0.6f}) {
        tower.tube({{w * half, beams, -out}, {w * half, beams, out}}, {0.07f}, oldBeam, 7);
        tower.tube({{-out, beams, w * half}, {out, beams, w * half}}, {0.07f}, oldBeam, 7);
    }
    // the wind heaps sand against its foot
    const float seed = at.x;
    tower.sheet(
        72, 10,
        [&](float u, float t) {
            // `wall` is how far the square foot reaches in this direction: with half 1.05 it is
            // 1.02 straight ahead and 1.44 at a corner. The factor 0.97 starts the sand inside the
            // bricks: even 0.7 up, where the tower has leaned in to 1.036, no gap opens.
            const float a = -2 * pi * u, cx = std::cos(a), cz = std::sin(a),
                        wall = 0.97f * half / std::max(std::abs(cx), std::abs(cz)),
                        far = 0.25f + 0.8f * roughness(1.3f * cx + seed, 1.3f * cz, 31, 2),
                        high = 0.7f * roughness(1.6f * cx + seed, 1.6f * cz, 33, 2);
            const float r = wall + far * t;
            return Vec{r * cx, high * (1 - t) * (1 - t) + 0.004f, r * cz};
        },
        plain(Rgb(0x927d57)));
    mesh.add(tower, at);
}

}  // namespace

Thing archway() {
    using namespace palette;
    // The fields must be named in the order in which Look declares them. Those left out keep their
    // defaults, here ten sides and a thickness of 0.19.
    return spanned({.tiles = roofTiles(blueGlaze),
                    .ridge = plain(blueGlaze * 0.75f),
                    .pillar = timber(lacquer),
                    .foot = stone,
                    .beam = plain(beam),
                    .board = plain(Rgb(0x8c2b1e)),
                    .trim = plain(gilding),
                    .sign = plain(sign)});
}

Thing reedGate() {
    const Skin log = bark(Rgb(0x77593b)), old = timber(Rgb(0x6b5238));
    return spanned({.tiles = thatch(Rgb(0xb39a58)),
                    .ridge = plain(Rgb(0x8a7340)),
                    .pillar = log,
                    .foot = planks(Rgb(0x6a5238)),
                    .beam = log,
                    .board = planks(Rgb(0x7f6443)),
                    .trim = old,
                    .sign = plain(Rgb(0x3f6b4a)),
                    .thick = 0.23f});
}

Thing fireGate() {
    const Skin black = rock(Rgb(0x6e5c56), Rgb(0x8a6450));
    return spanned({.tiles = roofTiles(Rgb(0x5a4642)),
                    .ridge = plain(Rgb(0x4a2a22)),
                    .pillar = black,
                    .foot = black,
                    .beam = plain(Rgb(0x2e2626)),
                    .board = plain(Rgb(0x4c201a)),
                    .trim = plain(Rgb(0xff6a1e), 0.9f),
                    .sign = plain(Rgb(0xffa02e), 1.1f),
                    .around = 6,
                    .thick = 0.33f});
}

Thing mudGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    // The towers begin 3.15 - 1.05 = 2.1 from the middle, which leaves 4.2 free for a street 4
    // wide.
    constexpr float middle = 3.15f, half = 1.05f, inner = middle - half;
    for (const float s : {-1.f, 1.f}) {
        mudTower(mesh, {s * middle, 0, 0}, half, 4.1f);
        model.blocked.push_back(rectangle(s * middle - half, -half, s * middle + half, half));
    }
    const size_t first = mesh.triangles.size();
    // It runs 0.2 into each tower because they lean away from the passage: 4 up, their inner faces
    // stand at 2.18, and a lintel that ended at 2.1 would leave a gap.
    mesh.box({-inner - 0.2f, 3.05f, -0.45f}, {inner + 0.2f, 4, 0.45f}, mudBricks);
    mesh.project(first, {1, 0, 0.3f}, {0, -1, 0});
    for (const float z : {-0.4f, 0.f, 0.4f})
        mesh.tube({{-inner - 0.3f, 2.98f, z}, {inner + 0.3f, 2.98f, z}}, {0.13f}, oldBeam, 8);
    // Six teeth from -1.75 to 1.75. The limit lies a little above the last one, as the steps of
    // 0.7 add up with rounding.
    for (float x = -1.75f; x < 1.8f; x += 0.7f) mesh.box({x - 0.2f, 4, -0.45f}, {x + 0.2f, 4.38f, 0.45f}, clay);
    mesh.box({-0.85f, 3.22f, 0.44f}, {0.85f, 3.84f, 0.52f}, plain(Rgb(0x6b2a1c)));
    mesh.box({-0.72f, 3.32f, 0.5f}, {0.72f, 3.74f, 0.55f}, plain(palette::gilding));
    for (const float s : {-1.f, 1.f}) {  // faded cloth beside the passage tells where one is
        const float x = s * middle;
        carvedSlab(mesh, {x - 0.42f, 1.25f, 0.98f}, {x + 0.42f, 3.05f, 1.07f}, U"大漠", plain(Rgb(0x96351f)),
                   plain(Rgb(0xf0c874), 0.25f));
        mesh.tube({{x - 0.52f, 3.08f, 1.04f}, {x + 0.52f, 3.08f, 1.04f}}, {0.055f}, oldBeam, 7);
        mesh.tube({{x - 0.44f, 1.24f, 1.04f}, {x + 0.44f, 1.24f, 1.04f}}, {0.04f}, oldBeam, 7);
    }
    return model;
}

// Overlapping blocks form the wall, the gate and its towers; door, windows and cloth are set on
// their fronts. Nothing opens a way through: the passage is a dark face on a solid block, and its
// ground is blocked as well.
Thing outpost() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin wall = plaster(Rgb(0xb5713f)), rim = plaster(Rgb(0xe2c493)), dark = plain(Rgb(0x22160f)),
               leaf = planks(Rgb(0x6f4526)), iron = metal(Rgb(0x8a7350)), glaze = plain(Rgb(0x2f8f92));
    // sides that lean in, and a pale rim
    const auto block = [&](float left, float right, float deep, float high, float lean) {
        const size_t first = mesh.triangles.size();
        const Vec a{left, 0, deep}, b{right, 0, deep}, c{right, 0, -deep}, d{left, 0, -deep};
        const Vec e{left + lean, high, deep - lean}, f{right - lean, high, deep - lean},
            g{right - lean, high, -deep + lean}, h{left + lean, high, -deep + lean};
        mesh.quad(e, f, b, a, wall);
        mesh.quad(f, g, c, b, wall);
        mesh.quad(g, h, d, c, wall);
        mesh.quad(h, e, a, d, wall);
        mesh.project(first, {1, 0, 0.6f}, {0, -1, 0});
        // `lean` draws in all four sides, so the battlements get what is left at the top: for a
        // tower 0.65 - 0.14 = 0.51 by 0.8 - 0.14 = 0.66, as half lengths.
        battlements(mesh, {(left + right) / 2, high, 0}, (right - left) / 2 - lean, deep - lean, wall, rim);
    };
    block(1.1f, 5.6f, 0.42f, 1.5f, 0.06f);
    block(-1.3f, 1.3f, 0.72f, 2.05f, 0.1f);
    block(-2.5f, -1.2f, 0.8f, 2.5f, 0.14f);
    block(1.2f, 2.5f, 0.8f, 2.5f, 0.14f);
    // a round-headed passage, one leaf of its door open
    constexpr float half = 0.62f, spring = 0.86f, front = 0.7f;
    mesh.box({-half, 0, front - 0.1f}, {half, spring, front + 0.02f}, dark);
    for (int i = 0; i < 12; ++i) {
        const float a = pi * float(i) / 12, b = pi * float(i + 1) / 12;
        const auto at = [&](float t, float r, float z) { return Vec{r * std::cos(t), spring + r * std::sin(t), z}; };
        // b comes before a because the angle grows towards the left, where a quad starts. The last
        // two corners are one point, which makes each quad a triangle of a fan.
        mesh.quad(at(b, half, front + 0.02f), at(a, half, front + 0.02f), {0, spring, front + 0.02f},
                  {0, spring, front + 0.02f}, dark);
        mesh.quad(at(b, half + 0.17f, front + 0.06f), at(a, half + 0.17f, front + 0.06f), at(a, half, front + 0.06f),
                  at(b, half, front + 0.06f), i % 2 ? rim : glaze);
    }
    for (const float s : {-1.f, 1.f}) {
        mesh.box({s * (half + 0.085f) - 0.085f, 0, front - 0.1f}, {s * (half + 0.085f) + 0.085f, spring, front + 0.06f},
                 rim);
        // The leaf begins at x = 0, so the turn given when it is added swings it about its hinge
        // and not about its middle.
        Mesh door;
        door.box({0, 0, -0.04f}, {half, spring + 0.2f, 0.04f}, leaf);
        for (const float y : {0.2f, 0.62f}) door.box({0, y, -0.06f}, {half, y + 0.07f, 0.06f}, iron);
        if (s < 0) mesh.add(door, {-half, 0, front + 0.05f}, 1.9f - pi);
        if (s > 0) mesh.add(door, {half, 0, front + 0.05f}, 1.25f);
        // narrow windows, ends of beams, long red cloth on the towers
        mesh.box({s * 1.85f - 0.09f, 1.75f, 0.6f}, {s * 1.85f + 0.09f, 2.12f, 0.72f}, dark);
        for (const float w : {-0.36f, 0.f, 0.36f})
            mesh.tube({{s * 1.85f + w, 2.22f, 0}, {s * 1.85f + w, 2.22f, 0.9f}}, {0.05f}, oldBeam, 7);
        mesh.sheet(
            5, 10,
            [s](float u, float t) {
                return Vec{s * 1.85f + (u - 0.5f) * 0.5f, 1.66f - 1.15f * t,
                           0.8f + 0.1f * t + 0.03f * std::sin(t * 7 + u * 2)};
            },
            cloth(Rgb(0xb02a1c), Rgb(0xe0a038)));
    }
    model.blocked = {rectangle(-2.5f, -0.8f, 2.5f, 0.8f), rectangle(2.4f, -0.42f, 5.6f, 0.42f)};
    return model;
}

/// Stones of several sizes between x and x, with moss and ferns along their top.
static void mazeStones(Mesh& mesh, float left, float right, float high, float half, Random& dice) {
    for (float y = 0; y < high - 0.05f;) {
        const float up = std::min(high, y + dice(0.42f, 0.62f));
        for (float x = left; x < right - 0.02f;) {
            // The last stone takes all that is left once that is under 1.1. As other stones are at
            // most 0.95 long, at least 0.15 remains for it, so no sliver ends a course.
            const float end = right - x < 1.1f ? right : x + dice(0.5f, 0.95f), out = dice(-0.03f, 0.05f);
            mesh.box({x + 0.012f, y, -half - out}, {end - 0.012f, up - 0.02f, half + out},
                     rock(Rgb(0x8b8376) * dice(0.8f, 1.1f), Rgb(0x67705a)));
            x = end;
        }
        y = up;
    }
    for (float x = left; x < right; x += 0.035f) {
        const float hang = 0.5f * std::pow(dice(), 2.f) * (0.5f + 0.5f * std::sin(2.3f * x + 1));
        mesh.leaf({x, high + dice(-0.05f, 0.1f) - hang, half + dice(0, 0.09f)}, {dice(-0.1f, 0.1f), -0.13f, 0.05f},
                  {0.055f, 0.02f, 0}, {0, 0.6f, 1}, leaves(Rgb(0x3a5a2a), Rgb(0x76923e)));
    }
}

Thing mazeWall(int variant) {
    constexpr float half = 2.12f;
    // Of six variants, 0 to 2 are high, at 2.35, 2.47 and 2.59, and 3 to 5 are low, at 1.5, and a
    // little thicker. Variant 4 gives a low wall from dice seeded with 4 * 7 + 3 = 31.
    const bool isLow = variant % 6 > 2;
    Thing model;
    Random dice(variant * 7 + 3);
    mazeStones(model.mesh, -half, half, isLow ? 1.5f : 2.35f + 0.12f * float(variant % 3), isLow ? 0.42f : 0.36f, dice);
    model.blocked = {rectangle(-half, -0.4f, half, 0.4f)};
    return model;
}

Thing mazeGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float inner = 1.05f, outer = 2.5f, top = 2.7f, middle = (inner + outer) / 2, round = 0.84f;
    const Skin old = rock(Rgb(0x6f685d), Rgb(0x5c6848)), cap = rock(Rgb(0x7f776a), Rgb(0x66724e)),
               fern = leaves(Rgb(0x3a5a2a), Rgb(0x76923e));
    Random dice(44);
    for (const float s : {-1.f, 1.f}) {
        const Vec foot{s * middle, 0, 0};
        mesh.lathe(foot, {{round + 0.16f, 0}, {round + 0.16f, 0.3f}, {round + 0.04f, 0.38f}}, cap, 22);
        for (int row = 0; row < 6; ++row)  // round towers, stone by stone
            for (int i = 0; i < 11; ++i) {
                const float y = 0.38f + 0.4f * float(row), r = round - 0.018f * float(row) + dice(-0.025f, 0.03f);
                // Odd rows are turned by half a stone so that the joints of two rows do not line
                // up; 0.035 of the angle stays open as a joint.
                const float from = 2 * pi * (float(i) + 0.5f * float(row % 2)) / 11, to = from + 2 * pi / 11 - 0.035f;
                const Skin one = rock(Rgb(0x7a7266) * dice(0.78f, 1.08f), Rgb(0x5c6848));
                mesh.sheet(
                    4, 1,
                    [&](float u, float t) {
                        const float a = std::lerp(to, from, u);
                        return foot + Vec{r * std::cos(a), y + 0.38f * (1 - t), r * std::sin(a)};
                    },
                    one);
            }
        // A dark core shows through the joints, since the stones are mere outer faces. It must
        // stay inside them: at the top row it is about 0.71 wide from the middle, while the
        // innermost stone can come to 0.725.
        mesh.lathe(foot, {{round - 0.1f, 0.3f}, {round - 0.14f, top + 0.1f}}, plain(Rgb(0x2c2722)), 22);
        mesh.lathe(foot + Vec{0, top, 0},
                   {{round - 0.1f, 0}, {round + 0.1f, 0.1f}, {round + 0.1f, 0.3f}, {round - 0.08f, 0.36f}, {0, 0.4f}},
                   cap, 22);
        for (int i = 0; i < 90; ++i) {
            const float a = pi * dice(0, 1), hang = 0.6f * std::pow(dice(), 2.f) * (0.5f + 0.5f * std::sin(5 * a));
            const Vec out{std::cos(a), 0, std::sin(a)};
            mesh.leaf(foot + out * (round + 0.13f) + Vec{0, top + 0.3f - hang, 0}, {dice(-0.1f, 0.1f), -0.13f, 0.05f},
                      {0.055f, 0.02f, 0}, out + Vec{0, 0.6f, 0}, fern);
        }
        model.blocked.push_back(
            rectangle(std::min(s * inner, s * outer), -0.65f, std::max(s * inner, s * outer), 0.65f));
        const Vec torch{s * middle, 1.35f, 1.12f};
        mesh.tube({torch + Vec{0, -0.4f, -0.3f}, torch}, {0.06f, 0.1f}, plain(Rgb(0x38342f)), 8);
        fire(mesh, torch + Vec{0, 0.06f, 0.05f}, 0.25f, 0.75f);
        addTorch(model, torch + Vec{0, 0.2f, 0.4f}, 5.5f, 0.55f);
    }
    // one frame behind the other, and no light at the end
    for (int i = 0; i < 4; ++i) {
        // Each frame is narrower, lower and darker, and stands 0.02 nearer so that it shows before
        // the one behind it. The shade goes 1, 0.7, 0.4, 0.1; a fifth frame would fall below 0.
        const float half = 1.15f - 0.2f * float(i), z = -0.62f + 0.02f * float(i);
        mesh.box({-half, 0, z - 0.1f}, {half, 2.25f - 0.24f * float(i), z},
                 plain(Rgb(0x2b241f) * (1 - 0.3f * float(i))));
    }
    // stones of the lintel, wedged between the towers
    for (int i = 0; i < 5; ++i) {
        // The outer stones hang 0.12 lower than the middle one, which makes a flat arch. They run
        // from -1.25 to 1.25 and so reach into the towers, which begin at about 1 up there.
        const float x = -1.25f + 0.5f * float(i), sag = 0.06f * float(std::abs(i - 2));
        mesh.box({x + 0.012f, top - 0.62f - sag, -0.5f}, {x + 0.488f, top + 0.12f - sag, 0.52f + dice(-0.03f, 0.03f)},
                 old);
    }
    hangTaotie(mesh, {0, top - 1.05f, 0.45f}, 0.62f);
    model.flames.push_back(unseen({0, 1, 0.3f}, 3.5f, {0.6f, 0.22f, 0.12f}));
    return model;
}

}  // namespace art
