/*
 * Sets up scenes that tell of something: wrecks, ruins, a feast, a school, a nest. The functions
 * put parts together around the origin; where something has fallen or sunk, it is built upright
 * first and then tipped as a whole. After that they mark blocked ground and add flames, and where
 * sized is called it comes last, so that it is given the complete Thing. Helpers at the top cut
 * and tip meshes or draw arrows, wheels, strips and discs. Random sequences are seeded by a
 * constant or by the variant, and an added draw shifts whatever is drawn after it.
 */
#include "art/maps/models/Tales.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/Packaged.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Props.h"
#include "art/maps/models/Realms.h"
#include "art/maps/models/Ruins.h"
#include "art/maps/models/Stone.h"
#include "art/maps/models/Townsfolk.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd9a437), 0.06f), iron = metal(Rgb(0x4a4a50)), steel = metal(Rgb(0xb9c4cc)),
           straw = thatch(Rgb(0xc9a758)), red = plain(Rgb(0xa82c20));

/// The part of a mesh between two heights, turned around an axis, its lowest point at the height of `at`.
Mesh toppled(const Mesh& whole, float low, float high, Vec axis, float angle, Vec at) {
    // Works on a copy, so the caller can cut several parts out of one mesh.
    Mesh part = whole;
    // A triangle goes by the mean height of its corners and is kept or dropped whole. As `low`
    // counts and `high` doesn't, two calls that share a cut give a triangle to one of them.
    std::erase_if(part.triangles, [&](const Mesh::Triangle& t) {
        const float y = (t.corners[0].at.y + t.corners[1].at.y + t.corners[2].at.y) / 3;
        return y < low || y >= high;
    });
    // The pivot lies on the mesh's own axis, halfway up what is kept, within 0 and 6: -1 and 9
    // give a height of 3. So what stood around x = z = 0 ends up around `at`.
    const Vec middle{0, (std::max(low, 0.f) + std::min(high, 6.f)) / 2, 0};
    float foot = 9;
    for (auto& t : part.triangles)
        for (auto& c : t.corners) {
            // Normals are turned along but not moved, else light would fall as on the old pose.
            c.at = turned(c.at - middle, axis, angle), c.normal = turned(c.normal, axis, angle);
            foot = std::min(foot, c.at.y);
        }
    // A second pass, since the lowest point is known only when the last corner has been turned.
    for (auto& t : part.triangles)
        for (auto& c : t.corners) c.at = c.at + at - Vec{0, foot, 0};
    return part;
}

// Stones lie evenly over the disc through the root, and are sunk: one of size 0.2 has its middle
// at 0.06 and a half height of 0.14.
void rubble(Mesh& mesh, Random& dice, Vec at, float reach, int count, Rgb stone) {
    for (int i = 0; i < count; ++i) {
        const float a = dice(0, 2 * pi), r = reach * std::sqrt(dice()), size = dice(0.08f, 0.24f);
        mesh.ball(at + Vec{r * std::cos(a), 0.3f * size, r * std::sin(a)}, {size, size * 0.7f, size * 0.9f},
                  rock(stone * dice(0.8f, 1.1f), stone), 6);
    }
}

/// It came from the right, above.
void arrow(Mesh& mesh, Random& dice, Vec at) {
    // `at` is where it sticks, and `way` leads back to where it came from. Before unit its y is at
    // least 0.8, so the cross product with z can't vanish.
    const Vec way = Vec{dice(0.15f, 0.5f), dice(0.8f, 1), dice(-0.3f, 0.2f)}.unit(), end = at + way * 0.95f,
              side = way.cross({0, 0, 1}).unit();
    mesh.tube({at, end}, {0.022f}, wood, 5);
    for (const float s : {-1.f, 1.f})
        mesh.leaf(end - way * 0.14f + side * (0.05f * s), way * 0.15f, side * 0.06f, {0, 0.5f, 1}, red);
}

// Rim and spokes lie in the plane of a and b, which should be close to unit length and at right
// angles, or the wheel turns into an ellipse.
void wheel(Mesh& mesh, Vec middle, Vec a, Vec b, float radius, const Skin& rim, int spokes) {
    std::vector<Vec> points;
    // 29 points for 28 steps: the last repeats the first and closes the rim.
    for (int i = 0; i <= 28; ++i) {
        const float turn = 2 * pi * float(i) / 28;
        points.push_back(middle + (a * std::cos(turn) + b * std::sin(turn)) * radius);
    }
    mesh.tube(points, {0.075f * radius + 0.02f}, rim, 7);
    for (int i = 0; i < spokes; ++i) {
        const float turn = 2 * pi * float(i) / float(spokes);
        mesh.tube({middle, middle + (a * std::cos(turn) + b * std::sin(turn)) * radius}, {0.035f}, rim, 5);
    }
    mesh.ball(middle, {0.13f, 0.13f, 0.13f}, rim, 9);
}

/// Flat on the floor, from a to b.
void line(Mesh& mesh, Vec a, Vec b, float wide, float y, const Skin& skin) {
    // `wide` is half the width of the strip. a and b must differ, since their difference gives the
    // direction.
    const Vec way = (b - a).unit(), side = Vec{-way.z, 0, way.x} * wide, up{0, y, 0};
    mesh.quad(a - side + up, a + side + up, b + side + up, b - side + up, skin);
}

void disc(Mesh& mesh, Vec at, float radius, float y, const Skin& skin, int around = 18) {
    mesh.lathe(at, {{radius, y - 0.01f}, {radius, y}, {0, y}}, skin, around);
}

}  // namespace

Thing wreck() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(19);
    const Skin board = planks(Rgb(0x8a6140)), rope = plain(Rgb(0x6a4c2c));
    // Makes a sack that lies along x, from its bottom at -0.38 over a neck at 0.4 to its open end
    // at 0.5, and sets it into `to`. Its shade comes from the dice, so the order of the calls
    // counts.
    const auto sack = [&](Mesh& to, Vec at, float turn, float size) {
        const Rgb linen = Rgb(0x8a7450) * dice(0.85f, 1.1f);
        Mesh full;
        full.tube({{-0.38f, 0, 0},
                   {-0.37f, 0, 0},
                   {-0.33f, 0, 0},
                   {-0.24f, 0, 0},
                   {-0.08f, 0, 0},
                   {0.1f, 0, 0},
                   {0.24f, 0, 0},
                   {0.33f, 0, 0},
                   {0.38f, 0, 0},
                   {0.42f, 0, 0},
                   {0.5f, 0, 0}},
                  {0.01f, 0.13f, 0.2f, 0.24f, 0.26f, 0.25f, 0.2f, 0.11f, 0.055f, 0.055f, 0.13f},
                  cloth(linen, linen * 0.8f), 48);
        full.tube({{0.37f, 0, 0}, {0.43f, 0, 0}}, {0.07f}, rope, 10);
        for (auto& triangle : full.triangles)  // folds run from where it is tied; it lies flat on its belly
            for (auto& c : triangle.corners) {
                // The angle around the sack, and how near the knot is: 0 up to x = -0.15, 1 from
                // 0.36 on.
                const float round = std::atan2(c.at.z, c.at.y), tied = smooth(-0.15f, 0.36f, c.at.x);
                const Vec out{0, std::cos(round), std::sin(round)}, side{0, -std::sin(round), std::cos(round)};
                // Tilted by the cosine, the slope of the sine that moves the corner next, so light
                // brings out folds only 0.025 deep.
                c.normal = (c.normal - side * (0.75f * tied * std::cos(9 * round))).unit();
                c.at = c.at + out * (0.025f * tied * std::sin(9 * round) + 0.02f * std::sin(2 * round + 9 * c.at.x));
                // Nothing goes below 0: the belly at -0.26 would come to 0.17 - 0.208 and is held
                // at 0, the back at 0.26 comes to 0.378.
                c.at.y = 0.17f + std::max(-0.17f, 0.8f * c.at.y);
            }
        to.add(full, at, turn, size);
    };
    // the wheel toward the viewer is off: the cart has come down on the end of its axle
    Mesh cart;
    // Built upright, with one wheel at z = -0.74. Sacks and arrows go in before the tilt, so that
    // they tip over with the bed.
    cart.box({-1.1f, 0.5f, -0.55f}, {0.9f, 0.58f, 0.55f}, board);
    cart.box({-1.1f, 0.58f, -0.58f}, {0.9f, 0.98f, -0.5f}, wood);
    cart.box({-1.16f, 0.5f, -0.58f}, {-1.08f, 0.98f, 0.58f}, wood);
    cart.box({-1.1f, 0.58f, 0.5f}, {-0.35f, 0.9f, 0.58f}, wood);
    cart.box({0.45f, 0.58f, 0.5f}, {0.9f, 0.74f, 0.58f}, wood);
    for (const float x : {-1.12f, 0.86f})
        for (const float z : {-0.55f, 0.55f})
            cart.box({x - 0.06f, 0.46f, z - 0.06f}, {x + 0.06f, 1.04f, z + 0.06f}, darkWood);
    cart.tube({{-0.1f, 0.42f, -0.84f}, {-0.1f, 0.42f, 0.84f}}, {0.075f}, darkWood, 9);
    wheel(cart, {-0.1f, 0.42f, -0.74f}, {1, 0, 0}, {0, 1, 0}, 0.6f, darkWood, 8);
    cart.tube({{0.8f, 0.5f, -0.42f}, {2.3f, 0.1f, -0.36f}}, {0.055f}, wood, 8);
    cart.tube({{0.8f, 0.5f, 0.42f}, {1.5f, 0.32f, 0.4f}}, {0.055f, 0.045f}, wood, 8);
    sack(cart, {-0.7f, 0.56f, -0.1f}, 1.3f, 1), sack(cart, {-0.2f, 0.56f, 0.05f}, 1.8f, 1.05f);
    for (int i = 0; i < 9; ++i) arrow(cart, dice, {dice(-1, 0.8f), 0.58f, dice(-0.45f, 0.3f)});
    // -1 and 9 keep the whole cart. It tips by 0.32, about 18 degrees, and its lowest point comes
    // to -0.02, just in the ground.
    mesh.add(toppled(cart, -1, 9, {1, 0, 0}, 0.32f, {0, -0.02f, 0.95f}), {}, -0.12f);
    wheel(mesh, {1.15f, 0.1f, 1.25f}, {1, 0, 0.1f}, {-0.05f, 0.1f, 1}, 0.6f, darkWood, 8);
    for (const auto& [x, z, turn] : {std::tuple{-1.75f, 0.9f, 0.5f}, {2.1f, 0.75f, -0.35f}}) {
        Mesh plank;
        plank.box({-0.5f, 0, -0.09f}, {0.5f, 0.06f, 0.09f}, board);
        mesh.add(plank, {x, 0, z}, turn);
    }
    sack(mesh, {-0.75f, 0, 1.3f}, 0.4f, 1), sack(mesh, {-1.5f, 0, 0.35f}, -1.1f, 1);
    for (int i = 0; i < 90; ++i) {  // one has burst
        const float a = dice(0, 2 * pi), far = 0.45f * dice();
        mesh.ball({0.08f + far * std::cos(a), 0.02f, 1.35f + 0.7f * far * std::sin(a)}, {0.035f, 0.02f, 0.035f},
                  plain(Rgb(0xe0c070)), 5);
    }
    for (int i = 0; i < 5; ++i) arrow(mesh, dice, {dice(-2.2f, 2.4f), 0, dice(0.6f, 1.9f)});
    model.blocked = {rectangle(-1.8f, -0.5f, 1.6f, 1)};
    model.flames = {unseen({0, 1.8f, 2.2f}, 4.5f, {1, 0.8f, 0.6f})};
    return sized(model, 1.2f);
}

Thing offerings() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(7);
    // The height of the table. What stands on it is placed from here, so one change moves it all
    // along.
    constexpr float top = 1.02f;
    mesh.box({-1.9f, top - 0.1f, -0.55f}, {1.9f, top, 0.55f}, timber(Rgb(0x5e1f18)));
    for (const float x : {-1.7f, 1.7f})
        for (const float z : {-0.4f, 0.4f}) mesh.box({x - 0.08f, 0, z - 0.08f}, {x + 0.08f, top, z + 0.08f}, darkWood);
    // a cloth hangs down, 祭 on it
    mesh.box({-1.4f, 0.16f, 0.55f}, {1.4f, top + 0.02f, 0.59f}, cloth(Rgb(0xa8241c), Rgb(0x8c1a16)));
    mesh.box({-1.45f, 0.12f, 0.56f}, {1.45f, 0.2f, 0.62f}, gold);
    carvedSlab(mesh, {-0.42f, 0.22f, 0.56f}, {0.42f, 0.98f, 0.66f}, U"祭", plain(Rgb(0x8c1a16)),
               plain(Rgb(0xffcf70), 0.35f));
    // a pig, roasted whole
    const Skin crust = metal(Rgb(0xa8481c), 0.04f);
    mesh.ball({0, top, 0.05f}, {1, 0.05f, 0.42f}, gold, 18);
    Mesh pig = packaged("fauna/pig1", 0.5f).mesh;
    // The triangles go to skin 0 before the list is cut down to the one crust, else their indices
    // would point past its end. With no coat in use any more, the coats can go.
    for (auto& triangle : pig.triangles) triangle.skin = 0;
    pig.skins = {crust}, pig.coats.clear();
    mesh.add(pig, {0, top, 0.05f}, -pi / 2);
    // fruit in pyramids
    for (const float s : {-1.f, 1.f}) {
        const Rgb kind = s < 0 ? Rgb(0xe8803c) : Rgb(0xe79aa0);
        mesh.lathe({s * 1.42f, top, 0.05f}, {{0.12f, 0}, {0.1f, 0.12f}, {0.36f, 0.2f}, {0.36f, 0.24f}, {0, 0.24f}},
                   gold, 14);
        // Rows of 6, 4 and 2 make 12 fruits, drawn in from a radius of 0.22 to 0.06.
        for (int row = 0; row < 3; ++row)
            for (int i = 0; i < 6 - 2 * row; ++i) {
                const float a = 2 * pi * float(i) / float(6 - 2 * row), r = 0.22f - 0.08f * float(row);
                mesh.ball({s * 1.42f + r * std::cos(a), top + 0.34f + 0.17f * float(row), 0.05f + r * std::sin(a)},
                          {0.125f, 0.12f, 0.125f}, plain(kind * dice(0.9f, 1.1f)), 9);
            }
    }
    // incense before it
    mesh.lathe({0, 0, 1.45f},
               {{0.34f, 0}, {0.3f, 0.1f}, {0.5f, 0.35f}, {0.52f, 0.6f}, {0.44f, 0.66f}, {0.5f, 0.74f}, {0, 0.66f}},
               bronze, 18);
    for (int i = 0; i < 9; ++i) {
        // Angle and distance grow together, so the nine sticks stand in a spiral from 0.05 to 0.29
        // out. They start at 0.66, the height at which the bowl's profile ends in the middle.
        const float a = 0.7f * float(i), r = 0.05f + 0.03f * float(i);
        const Vec foot{r * std::cos(a), 0.66f, 1.45f + r * std::sin(a)}, tip = foot + Vec{0.1f * std::cos(a), 0.62f, 0};
        mesh.tube({foot, tip}, {0.022f}, plain(Rgb(0x8c4a2c)), 5);
        mesh.ball(tip, {0.035f, 0.045f, 0.035f}, plain(Rgb(0xff7a30), 1.2f), 6);
    }
    for (const float x : {-2.2f, 2.2f}) {
        mesh.lathe({x, 0, 0.4f}, {{0.3f, 0}, {0.08f, 0.12f}, {0.06f, 1.2f}, {0.24f, 1.32f}, {0, 1.32f}}, gold, 12);
        mesh.pillar({x, 1.32f, 0.4f}, 0.42f, 0.1f, plain(Rgb(0xb8261c)), 9);
        mesh.ball({x, 1.88f, 0.4f}, {0.06f, 0.14f, 0.06f}, plain(Rgb(0xffdc90), 1.3f), 8);
        model.flames.push_back({{x, 1.88f, 0.5f}, 3.4f, {1, 0.78f, 0.45f}});
    }
    model.blocked = {rectangle(-2.4f, -0.6f, 2.4f, 0.7f), circle(0, 1.45f, 0.55f)};
    return model;
}

Thing bronzeChariot() {
    Thing model;
    // Horses, chariot and driver are gathered as if they stood on the ground; then the lot is
    // raised by 0.22 onto the plinth.
    Mesh all;
    const Mesh horse = castHorse(0.5f);
    for (int i = 0; i < 4; ++i) all.add(horse, {-1.2f + 0.8f * float(i), 0, 1.7f + (i == 1 || i == 2 ? 0.14f : 0)});
    const Skin cast = oldBronze(Rgb(0xc08a44), Rgb(0x4f8c78));
    all.tube({{0, 0.62f, -1.4f}, {0, 0.6f, 0.2f}, {0, 1.05f, 1.5f}}, {0.08f}, cast, 8);
    all.tube({{-1.4f, 1.05f, 1.75f}, {1.4f, 1.05f, 1.75f}}, {0.06f}, gold, 8);
    all.tube({{-1.25f, 0.72f, -1.1f}, {1.25f, 0.72f, -1.1f}}, {0.08f}, cast, 8);
    for (const float s : {-1.f, 1.f}) wheel(all, {s * 1.15f, 0.72f, -1.1f}, {0, 0, 1}, {0, 1, 0}, 0.7f, gold, 14);
    all.box({-0.85f, 0.78f, -1.8f}, {0.85f, 0.88f, -0.4f}, cast);
    for (const float s : {-1.f, 1.f})
        all.box({s * 0.85f - 0.05f, 0.88f, -1.8f}, {s * 0.85f + 0.05f, 1.45f, -0.4f}, cast);
    all.box({-0.85f, 0.88f, -0.45f}, {0.85f, 1.55f, -0.36f}, cast);
    all.box({-0.9f, 1.5f, -0.47f}, {0.9f, 1.6f, -0.34f}, gold);
    for (const float s : {-1.f, 1.f})
        all.box({s * 0.85f - 0.07f, 1.42f, -1.85f}, {s * 0.85f + 0.07f, 1.5f, -0.35f}, gold);
    // he holds the reins below a round canopy
    all.lathe({0, 0.88f, -1}, {{0.42f, 0}, {0.3f, 0.5f}, {0.36f, 0.85f}, {0.3f, 1.02f}, {0.1f, 1.12f}}, cast, 14);
    all.ball({0, 2.16f, -0.98f}, {0.17f, 0.21f, 0.19f}, cast, 12);
    all.box({-0.15f, 2.34f, -1.1f}, {0.15f, 2.52f, -0.86f}, cast);
    for (const float s : {-1.f, 1.f}) {
        // The arms come forward to z = -0.4, where the reins begin. The inner rein of a hand runs
        // to x = 0.35, the outer to 1.15, near the horses at 0.4 and 1.2.
        all.tube({{s * 0.3f, 1.8f, -1}, {s * 0.36f, 1.5f, -0.7f}, {s * 0.2f, 1.55f, -0.4f}}, {0.11f, 0.09f, 0.07f},
                 cast, 8);
        for (const float x : {0.35f, 1.15f})
            all.tube({{s * 0.2f, 1.55f, -0.4f}, {s * x, 1.3f, 0.9f}, {s * x, 1.4f, 2.2f}}, {0.022f}, gold, 5);
    }
    all.tube({{0.32f, 0.88f, -1.3f}, {0.32f, 2.9f, -1.3f}}, {0.045f}, gold, 7);
    all.lathe({0.1f, 2.72f, -1.15f}, {{1.3f, 0}, {1.32f, 0.06f}, {0.85f, 0.24f}, {0.1f, 0.38f}, {0, 0.46f}}, cast, 26);
    all.lathe({0.1f, 2.71f, -1.15f}, {{1.31f, 0}, {1.35f, 0.03f}, {1.31f, 0.07f}}, gold, 26);
    model.mesh.box({-1.9f, 0, -2.2f}, {1.9f, 0.22f, 3.2f}, ashlar(Rgb(0x8f897a)));
    model.mesh.add(all, {0, 0.22f, 0});
    model.blocked = {rectangle(-1.9f, -2.2f, 1.9f, 3.2f)};
    constexpr float aside = -0.85f;
    model.mesh.turn(aside);
    // The turn above moved the mesh, and the blocked rectangle has to follow by the same angle.
    // The flame is set after both and placed as it is.
    for (Vec& corner : model.blocked[0]) corner = turned(corner, {0, 1, 0}, aside);
    model.flames = {unseen({-1, 2.6f, 2.4f}, 6, {1.1f, 0.8f, 0.5f})};
    return sized(model, 0.86f);
}

Thing iceFall() {
    // Starts from a finished cliff in colours of ice. Its blocked ground is replaced below, as the
    // fall reaches out to 2.3 instead of 1.7.
    Thing model = cliff(2, {Rgb(0x5f86a2), Rgb(0xdfeaf4)});
    Mesh& mesh = model.mesh;
    Random dice(77);
    const Skin clear = ice(Rgb(0x2f7fb4), Rgb(0xd8f4ff));
    for (int i = 0; i < 46; ++i) {  // it came over the edge in many strands
        // Strands start lower toward the sides: at x = 1.9 between 3.4 and 3.76. One in three ends
        // in the air at 1 to 2.6, the others near the ground.
        const float x = dice(-1.9f, 1.9f), top = 4.3f - 0.25f * x * x * dice(0.6f, 1), out = dice(1.3f, 1.9f),
                    wide = dice(0.1f, 0.3f), low = i % 3 ? dice(-0.1f, 0.3f) : dice(1, 2.6f);
        // From behind the edge over it and down. An end above 0.5 belongs to a hanging strand and
        // runs out to a point; the others widen where they land.
        mesh.tube({{x * 0.85f, top, 0.3f},
                   {x * 0.9f, top + 0.1f, out * 0.7f},
                   {x, top - 0.7f, out},
                   {x * 1.05f, std::lerp(top, low, 0.6f), out + 0.12f},
                   {x * 1.1f, low, out + 0.2f}},
                  {wide * 0.7f, wide, wide, wide * 0.75f, low > 0.5f ? 0.01f : wide * 1.1f}, clear, 8);
    }
    for (int i = 0; i < 16; ++i) {  // where it struck
        const float a = pi * (float(i) + dice()) / 16, r = dice(1.5f, 2.7f), size = dice(0.2f, 0.5f);
        mesh.ball({r * std::cos(a), 0, 1 + 0.7f * r * std::sin(a)}, {size, size * 0.55f, size}, clear, 9);
    }
    model.blocked = {rectangle(-3.2f, -1.5f, 3.2f, 2.3f)};
    model.flames = {unseen({0, 2, 3.2f}, 5, {0.5f, 0.85f, 1.2f})};
    return sized(model, 0.66f);
}

Thing witchPot() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(29);
    const Skin soup = plain(Rgb(0x74d83c), 0.75f), scales = plain(Rgb(0x9cb8c8), 0.15f),
               fin = plain(Rgb(0xd8683c), 0.2f);
    for (int i = 0; i < 11; ++i) {
        // Eleven stones in a ring, each with a log from it toward the middle; the 0.5 in the angle
        // of the log's inner end lays the logs askew.
        const float a = 2 * pi * float(i) / 11;
        mesh.ball({1.6f * std::cos(a), 0.12f, 1.6f * std::sin(a)}, {0.34f, 0.26f, 0.3f},
                  rock(Rgb(0x6d6257) * dice(0.75f, 1.1f), Rgb(0x7a7060)), 9);
        mesh.tube(
            {{1.3f * std::cos(a), 0.1f, 1.3f * std::sin(a)}, {0.3f * std::cos(a + 0.5f), 0.3f, 0.3f * std::sin(a)}},
            {0.11f}, timber(Rgb(0x3b2a20)), 7);
    }
    for (const float a : {-0.6f, 0.3f, 1.1f, 2.f, 2.8f})
        fire(mesh, {0.9f * std::cos(a), 0.15f, 0.95f * std::sin(a)}, 0.42f, 0.85f);
    // The profile climbs outside, goes over the lip and ends a little way down inside, at radius
    // 1.12 and height 0.62 + 1.4 = 2.02.
    mesh.lathe({0, 0.62f, 0},
               {{0, 0},
                {0.75f, 0.1f},
                {1.2f, 0.5f},
                {1.34f, 1},
                {1.2f, 1.42f},
                {1.36f, 1.5f},
                {1.36f, 1.6f},
                {1.14f, 1.6f},
                {1.12f, 1.4f}},
               iron, 28);
    for (const float s : {-1.f, 1.f})
        mesh.tube({{s * 1.25f, 1.9f, -0.25f}, {s * 1.62f, 1.95f, 0}, {s * 1.25f, 1.9f, 0.25f}}, {0.07f}, iron, 8);
    // Lies at 2.06, just above the inner end of the profile, and its radius of 1.15 cuts into the
    // wall, so no gap shows into the pot.
    disc(mesh, {0, 0, 0}, 1.15f, 2.06f, soup, 28);
    for (int i = 0; i < 18; ++i) {
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()), size = dice(0.06f, 0.17f);
        mesh.ball({r * std::cos(a), 2.07f, r * std::sin(a)}, {size, size * 0.7f, size}, plain(Rgb(0xc8ff7a), 0.9f), 8);
    }
    for (const auto& [x, z, lean] : {std::tuple{0.45f, -0.3f, 0.5f}, {-0.5f, -0.1f, -0.35f}}) {  // fish, head down
        // The body starts at 1.9, below the soup. `across` is `along` turned a quarter in the
        // plane of x and y, and spreads the fin.
        const Vec end{x + lean, 2.75f, z}, along = (end - Vec{x, 1.9f, z}).unit(), across{along.y, -along.x, 0};
        mesh.tube({{x, 1.9f, z}, mix({x, 1.9f, z}, end, 0.5f), end}, {0.25f, 0.17f, 0.06f}, scales, 10);
        mesh.sheet(
            12, 4,
            [&](float u, float t) {
                // v goes from 1 to -1 across the fin; the length is 0.22 in the middle and 0.56 at
                // both edges, which forks it.
                const float v = 1 - 2 * u;
                return end + along * (t * (0.22f + 0.34f * std::abs(v)) - 0.05f) + across * (v * (0.08f + 0.36f * t));
            },
            fin);
    }
    mesh.tube({{0.1f, 1.9f, 0.5f}, {1.25f, 3.1f, 0.2f}}, {0.06f}, darkWood, 7);
    for (int i = 0; i < 2; ++i)  // what is left of earlier meals
        mesh.add(bronzes(i).mesh, {-1.75f + 1.2f * float(i), 0, 1.75f}, 0.3f * float(i), 0.8f);
    model.blocked = {circle(0, 0, 1.75f)};
    model.flames = {{{0, 0.5f, 1.2f}, 5, {1, 0.8f, 0.5f}}, unseen({0, 2.6f, 0.6f}, 3, {0.5f, 1.2f, 0.3f})};
    return model;
}

Thing target(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant + 5);
    const Vec middle{0, 1.35f, 0};
    for (const float s : {-1.f, 1.f}) mesh.tube({{s * 0.85f, 0, 0.25f}, {s * 0.2f, 2.4f, -0.12f}}, {0.07f}, wood, 7);
    mesh.tube({{0, 0, -0.95f}, {0, 2.3f, -0.15f}}, {0.06f}, wood, 7);
    // t runs from the middle out, so this is a filled disc. It leans back 0.14 per unit of height,
    // like the straw behind it.
    const auto ring = [&](float radius, float z, const Skin& skin) {
        mesh.sheet(
            32, 1,
            [&](float u, float t) {
                const float a = -2 * pi * u;
                return middle +
                       Vec{radius * t * std::cos(a), radius * t * std::sin(a), z - 0.14f * radius * t * std::sin(a)};
            },
            skin);
    };
    for (int i = 0; i < 9; ++i) {  // wound of straw
        std::vector<Vec> coil;
        for (int k = 0; k <= 30; ++k) {
            const float a = 2 * pi * float(k) / 30, r = 0.12f + 0.11f * float(i);
            coil.push_back(middle + Vec{r * std::cos(a), r * std::sin(a), -0.14f * r * std::sin(a)});
        }
        mesh.tube(coil, {0.09f}, straw, 6);
    }
    // From the largest to the smallest, each 0.01 further in front, so the inner ones show and no
    // two share a plane.
    ring(0.82f, 0.1f, plain(Rgb(0xe4d8bc))), ring(0.6f, 0.11f, plain(Rgb(0x2c5a86)));
    ring(0.4f, 0.12f, plain(Rgb(0xe4d8bc))), ring(0.22f, 0.13f, red);
    for (int i = 0; i < 6; ++i) {
        // Within 0.6 of the middle and, with no root, denser there. They come from the front,
        // unlike those of `arrow`, which fall from above.
        const float a = dice(0, 2 * pi), r = 0.6f * dice();
        const Vec at = middle + Vec{r * std::cos(a), r * std::sin(a), 0.1f},
                  end = at + Vec{dice(-0.1f, 0.2f), 0.22f, 0.8f};
        mesh.tube({at, end}, {0.025f}, darkWood, 5);
        mesh.leaf(end, {0.02f, 0.07f, 0.1f}, {0.07f, 0, 0}, {0, 1, 0.5f}, red);
    }
    model.blocked = {rectangle(-0.9f, -0.6f, 0.9f, 0.4f)};
    return model;
}

Thing stakes(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant + 90);
    // Rows of 2, 3 and 2, with one more in each for an odd variant: 7 stakes or 10.
    for (int row = 0; row < 3; ++row)  // like a plum blossom: each within a step of the next
        for (int i = 0; i < (row % 2 ? 3 : 2) + variant % 2; ++i) {
            // Centres a row of the even variant on x = 0, apart from the dice; the extra stake of
            // an odd one is added at the right.
            const Vec foot{1.05f * (float(i) - (row % 2 ? 1 : 0.5f)) + dice(-0.1f, 0.1f), 0, 0.95f * float(row - 1)};
            const float high = dice(0.55f, 1.5f);
            mesh.pillar(foot, high, 0.2f, timber(Rgb(0x8a6440)), 12);
            mesh.pillar(foot + Vec{0, high - 0.2f, 0}, 0.1f, 0.225f, red, 12);
            disc(mesh, foot, 0.2f, high + 0.01f, plain(Rgb(0xc9a878)), 12);
            disc(mesh, foot, 0.1f, high + 0.02f, plain(Rgb(0xa88358)), 10);
            // A circle per stake, not one around them, leaves the gaps open.
            model.blocked.push_back(circle(foot.x, foot.z, 0.3f));
        }
    return model;
}

Thing spikes() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.tube({{-1.6f, 0.75f, 0}, {1.6f, 0.75f, 0}}, {0.13f}, wood, 9);
    for (int i = 0; i < 9; ++i) {
        // The sign swaps from stake to stake, so neighbours lean to opposite sides and cross at
        // the beam.
        const float x = -1.4f + 0.35f * float(i), s = i % 2 ? 1.f : -1.f;
        // Passes through the beam: at 0.75 of 1.4 in height it has come from -0.55 to about 0.01.
        // The last radius, 0.006, makes the point.
        mesh.tube({{x, 0, -0.55f * s}, {x + 0.05f, 1.4f, 0.5f * s}, {x + 0.06f, 1.75f, 0.76f * s}},
                  {0.07f, 0.065f, 0.006f}, i % 3 ? wood : darkWood, 7);
        mesh.tube({{x + 0.04f, 1.2f, 0.35f * s}, {x + 0.05f, 1.32f, 0.44f * s}}, {0.085f}, iron, 7);
    }
    for (const float x : {-1.1f, 0.f, 1.1f}) mesh.ball({x, 0.75f, 0}, {0.1f, 0.18f, 0.18f}, straw, 8);
    model.blocked = {rectangle(-1.6f, -0.5f, 1.6f, 0.5f)};
    return model;
}

Thing shieldWall(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    const Rgb faces[] = {Rgb(0x2c5a86), Rgb(0x9c2b1e), Rgb(0x2f6b4a), Rgb(0x9c2b1e), Rgb(0x2c5a86)};
    for (int i = 0; i < 5; ++i) {
        const float x = -1.9f + 0.95f * float(i), z = i % 2 ? 0.12f : 0;
        // Variant 0 gives the five colours in turn, 1 a red wall and 2 a blue one. 2 - variant is
        // an index, so a variant above 2 would fall before the array.
        Mesh shield = towerShield(variant ? faces[2 - variant] : faces[i]);
        // Turned before the shield is set in its place, so it leans about its own origin and not
        // about the middle of the wall.
        for (auto& triangle : shield.triangles)
            for (auto& c : triangle.corners)  // they lean back
                c.at = turned(c.at, {1, 0, 0}, -0.22f), c.normal = turned(c.normal, {1, 0, 0}, -0.22f);
        mesh.add(shield, {x, 0, z + 0.2f}, 0, 1.36f);
        const float top = 2.5f + 0.2f * float(i % 2);
        mesh.tube({{x + 0.4f, 0, -0.25f}, {x + 0.5f, top, -0.3f}}, {0.04f}, darkWood, 6);
        mesh.lathe({x + 0.5f, top, -0.3f}, {{0.03f, 0}, {0.1f, 0.14f}, {0, 0.6f}}, steel, 6);
        mesh.ball({x + 0.5f, top - 0.05f, -0.29f}, {0.1f, 0.14f, 0.1f}, red, 7);
    }
    model.blocked = {rectangle(-2.5f, -0.4f, 2.5f, 0.5f)};
    return model;
}

Thing trough() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.box({-1.5f, 0, 0}, {1.5f, 0.62f, 0.12f}, stone), mesh.box({-1.5f, 0, 0.7f}, {1.5f, 0.62f, 0.82f}, stone);
    for (const float s : {-1.f, 1.f}) mesh.box({s * 1.44f - 0.08f, 0, 0}, {s * 1.44f + 0.08f, 0.64f, 0.82f}, stone);
    // The water is a block up to 0.5, 0.12 below the top of the long walls; its sides disappear in
    // the stone.
    mesh.box({-1.4f, 0.1f, 0.1f}, {1.4f, 0.5f, 0.72f}, metal(Rgb(0x4f8ca8), 0.08f));
    for (const float x : {-1.7f, 0.f, 1.7f}) {
        mesh.pillar({x, 0, -0.45f}, 1.5f, 0.1f, wood, 9);
        mesh.ball({x, 1.55f, -0.45f}, {0.13f, 0.1f, 0.13f}, red, 9);
    }
    mesh.tube({{-1.85f, 1.2f, -0.45f}, {1.85f, 1.2f, -0.45f}}, {0.07f}, wood, 8);
    // a saddle on its cloth hangs over the rail
    mesh.sheet(
        12, 4,
        [](float u, float t) {
            // u goes over the rail from back to front: the cloth is 1.34 high on top and 0.68 at
            // both hems, 0.36 to either side.
            const float a = pi * (u - 0.5f);
            return Vec{-0.95f + 0.8f * (t - 0.5f), 0.98f + 0.36f * std::cos(a) - 0.3f * std::abs(std::sin(a)),
                       -0.45f + 0.36f * std::sin(a)};
        },
        cloth(Rgb(0x8c2018), Rgb(0xc9a24a)));
    mesh.ball({-0.95f, 1.38f, -0.45f}, {0.34f, 0.12f, 0.26f}, timber(Rgb(0x6a3420)), 12);
    mesh.tube({{0.8f, 1.28f, -0.4f}, {0.75f, 0.7f, -0.3f}, {0.95f, 0.55f, -0.25f}, {1.1f, 1.24f, -0.38f}}, {0.035f},
              darkWood, 6);
    model.blocked = {rectangle(-1.9f, -0.6f, 1.9f, 0.85f)};
    return model;
}

// Lies on the ground and blocks nothing: its rim is 0.12 high at most. Rings, ticks, stars and
// links are centred at `low`, so about half of their thickness shows above the stone.
Thing starMap() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(12);
    constexpr float wide = 4.3f, low = 0.03f;
    const Skin night = carved(Rgb(0x26384e), Rgb(0x3a5262)), kerb = ashlar(Rgb(0xb9b7a8)), inlay = metal(Rgb(0x94763c)),
               silver = metal(Rgb(0x9ca4a4)), jade = metal(Rgb(0xa8bca8), 0.1f);
    const auto ring = [&](float r, float thick, const Skin& skin) {
        std::vector<Vec> way;
        for (int i = 0; i <= 72; ++i) {
            const float a = 2 * pi * float(i) / 72;
            way.push_back({r * std::cos(a), low, r * std::sin(a)});
        }
        mesh.tube(way, {thick}, skin, 8);
    };
    // dark stone within a rim of the floor's, and bronze let into it
    mesh.lathe({}, {{wide + 0.42f, 0}, {wide + 0.38f, 0.1f}, {wide + 0.06f, 0.12f}, {wide, low}}, kerb, 72);
    mesh.sheet(
        72, 12,
        [&](float u, float t) {
            return Vec{wide * t * std::cos(-2 * pi * u), low, wide * t * std::sin(-2 * pi * u)};
        },
        night);
    for (const float r : {4.f, 3.55f, 2.1f}) ring(r, 0.035f, inlay);
    for (int i = 0; i < 28; ++i) {  // the moon's houses
        const float a = 2 * pi * float(i) / 28;
        const Vec out{std::cos(a), 0, std::sin(a)};
        mesh.tube({out * 3.55f + Vec{0, low, 0}, out * 4.f + Vec{0, low, 0}}, {0.025f}, inlay, 6);
    }
    for (int i = 0; i < 90; ++i) {
        // The root spreads the stars evenly, and 3.4 keeps them inside the ring at 3.55.
        const float a = dice(0, 2 * pi), r = 3.4f * std::sqrt(dice()), size = dice(0.025f, 0.06f);
        mesh.ball({r * std::cos(a), low, r * std::sin(a)}, {size, 0.03f, size}, silver, 8);
    }
    const Vec seven[] = {{-3, 0, -0.9f},  {-1.9f, 0, -1.4f}, {-1.1f, 0, -0.8f}, {-0.2f, 0, -0.3f},
                         {0.2f, 0, 0.9f}, {1.9f, 0, 1.2f},   {2.1f, 0, -0.1f}};
    for (int i = 0; i < 7; ++i) {  // the dipper's are of white jade, in beds of bronze
        // Joins each star from 1 to 6 to the one before it. For 0 it joins 6 to 3 instead, which
        // closes the bowl of 3, 4, 5 and 6; 0 to 3 make the handle.
        mesh.tube({seven[i ? i - 1 : 6] + Vec{0, low, 0}, seven[i ? i : 3] + Vec{0, low, 0}}, {0.03f}, silver, 7);
        mesh.lathe(seven[i], {{0.29f, low}, {0.27f, 0.09f}, {0.2f, 0.1f}}, inlay, 24);
        mesh.ball(seven[i] + Vec{0, 0.07f, 0}, {0.21f, 0.1f, 0.21f}, jade, 20);
    }
    return model;
}

Thing goBoard() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr int lines = 9;
    // 8 steps of 0.68 make 5.44, so `half` is 2.72 and the board reaches 3.32 from its middle.
    constexpr float step = 0.68f, half = step * (lines - 1) / 2, rim = half + 0.6f;
    const Skin ink = plain(Rgb(0x3c2a1c));
    const auto square = [&](float wide, float y, const Skin& skin) {
        mesh.quad({-wide, y, -wide}, {-wide, y, wide}, {wide, y, wide}, {wide, y, -wide}, skin);
    };
    // Heights rise from 0.01 over 0.014 to 0.02 for the lines: thin layers, but none in the plane
    // of another.
    square(rim + 0.16f, 0.01f, plain(Rgb(0x7a5a2c))), square(rim, 0.014f, plain(Rgb(0xd8b878)));
    for (int i = 0; i < lines; ++i) {
        const float at = step * float(i) - half;
        line(mesh, {at, 0, -half}, {at, 0, half}, i % (lines - 1) ? 0.022f : 0.04f, 0.02f, ink);
        line(mesh, {-half, 0, at}, {half, 0, at}, i % (lines - 1) ? 0.022f : 0.04f, 0.02f, ink);
    }
    // black has lost the corner
    static const char* const game[lines] = {".........", "..b.b.w..", ".bwwbw.w.", "..bwbbw..", ".b.wwbbw.",
                                            "..b.wwb..", ".b.wb.bw.", "..w.w.w..", "........."};
    // Strings go along z from the back, their marks along x from the left. 'b' is black, any other
    // mark but a dot is white; a string needs nine marks.
    for (int row = 0; row < lines; ++row)
        for (int i = 0; i < lines; ++i)
            if (game[row][i] != '.')
                mesh.ball({step * float(i) - half, 0.05f, step * float(row) - half}, {0.3f, 0.12f, 0.3f},
                          game[row][i] == 'b' ? metal(Rgb(0x24262c)) : plain(Rgb(0xf0ece0)), 16);
    return model;
}

Thing roots(int variant) {
    Thing model;
    Random dice(variant * 31 + 8);
    // Calls itself for side roots, so it needs a std::function with a name. `way` and `girth` grow
    // in step, one radius to a point.
    const std::function<void(Vec, float, float, float)> grow = [&](Vec from, float turn, float length, float wide) {
        std::vector<Vec> way{from};
        std::vector<float> girth{wide};
        constexpr int steps = 9;
        for (int i = 1; i <= steps; ++i) {
            turn += dice(-0.42f, 0.42f);
            const float t = float(i) / steps;
            way.push_back(way.back() + Vec{std::cos(turn), 0, 0.8f * std::sin(turn)} * (length / steps));
            // Swings by half the width around a tenth of it, between -0.4 and 0.6 widths, so a
            // root sinks into the ground and comes up again.
            way.back().y = 0.1f * wide + 0.5f * wide * std::sin(7 * t + float(variant));
            girth.push_back(wide * (1 - 0.92f * t));
            // Side roots leave at steps 2, 5 and 8 of a root that began wider than 0.1. They have
            // at most 0.56 of its width, so 0.3 gives 0.167 and then 0.093, and there the
            // branching ends.
            if (wide > 0.1f && i % 3 == 2)
                grow(way.back(), turn + (dice() < 0.5f ? 0.8f : -0.8f), length * 0.45f, girth.back() * 0.7f);
        }
        model.mesh.tube(way, girth, bark(Rgb(0x5a4634)), 9);
    };
    // Five roots fan out over the front half, at 0.1 to 0.9 of pi.
    for (int i = 0; i < 5; ++i)
        grow({}, pi * (0.1f + 0.2f * float(i)) + dice(-0.2f, 0.2f), dice(3.2f, 5), dice(0.2f, 0.3f));
    return model;
}

Thing fallenAltar() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(27);
    const Mesh whole = coldAltar();
    constexpr float top = 1.08f;
    // Both calls cut at 1.09, so no triangle between the outer bounds is lost or doubled. The
    // lower part tips by 0.2 and sinks 0.35; the upper tips by 1.25 and lies beside it.
    mesh.add(toppled(whole, -1, top + 0.01f, Vec{0.2f, 0, 1}.unit(), 0.2f, {0.9f, -0.35f, -0.5f}));
    mesh.add(toppled(whole, top + 0.01f, 9, Vec{0.35f, 0, 1}.unit(), 1.25f, {-2.5f, -0.1f, 1.5f}));
    rubble(mesh, dice, {-0.8f, 0, 1.9f}, 1.5f, 34, Rgb(0x8d857a));
    Mesh creeping;
    creeping.add(roots(0).mesh, {}, 0, 0.62f);
    // The roots are tipped about the same axis by the same angle as the base, so that they lie
    // along its slanted top.
    mesh.add(toppled(creeping, -1, 1, Vec{0.2f, 0, 1}.unit(), 0.2f, {0.9f, 1.12f, -1.2f}));
    mesh.add(roots(1).mesh, {1.6f, 0, 0.9f}, 0, 0.85f);
    model.blocked = {circle(0.9f, -0.5f, 2.9f), circle(-2.5f, 1.5f, 1.2f)};
    model.flames = {unseen({-1, 2.6f, 3}, 5, {1.2f, 0.8f, 0.55f})};
    return sized(model, 0.9f);
}

Thing volley(int variant) {
    Thing model;
    Random dice(variant + 70);
    for (int i = 0; i < 34; ++i) {
        const float a = dice(0, 2 * pi), r = 2.7f * std::sqrt(dice());
        arrow(model.mesh, dice, {r * std::cos(a), -0.12f, 0.7f * r * std::sin(a)});
    }
    return model;
}

Thing hoofprints(int variant) {
    Thing model;
    Random dice(variant + 44);
    const Skin deep = plain(Rgb(0x4c3622));
    for (int i = 0; i < 26; ++i) {
        const float x = -3.6f + 0.28f * float(i);
        // The prints follow a sine from x = -3.6 to 3.4 and fall in turn 0.2 to either side of it.
        const Vec at{x, 0, 0.3f * std::sin(0.8f * x) + (i % 2 ? 0.2f : -0.2f) + dice(-0.06f, 0.06f)};
        for (int k = 0; k < 7; ++k) {  // open at its back
            // Seven strokes cover 5 of 6.28 radians, from 0.65 to 5.65. The gap lies around 0,
            // where the minus before the cosine points to -x, so the track leads toward +x.
            const float a = 0.65f + 5 * float(k) / 7, b = a + 5.f / 7;
            line(model.mesh, at + Vec{-0.08f * std::cos(a), 0, 0.075f * std::sin(a)},
                 at + Vec{-0.08f * std::cos(b), 0, 0.075f * std::sin(b)}, 0.026f, 0.012f, deep);
        }
    }
    return model;
}

Thing chainedBook() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin black = carved(Rgb(0x565a68), Rgb(0x34525a)), iron = plain(Rgb(0x4a4b50)),
               soul = plain(Rgb(0x5ce8e0), 0.9f);
    mesh.lathe({}, {{2, 0}, {2, 0.26f}, {1.6f, 0.3f}, {1.6f, 0.56f}, {0, 0.56f}}, ashlar(Rgb(0x5a5e6a)), 8);
    mesh.lathe({0, 0.56f, 0}, {{1, 0}, {0.66f, 0.24f}, {0.5f, 0.62f}, {0.86f, 1.1f}, {0, 1.1f}}, black, 8);
    // it lies open on its stand: both pages from the left to the right, their upper ends farther back
    const auto page = [](float side, float u, float t, float lift, float wide) {
        // 0 at the spine, 1 at the outer edge. `bend` is `lift` alone at the spine, since 6 * far
        // is 0 there, and swells by up to 0.2 beyond it.
        const float far = side < 0 ? 1 - u : u,
                    bend = lift + 0.2f * std::sin(pi * std::min(1.f, 0.15f + far)) * std::min(1.f, 6 * far);
        // 0.6 up and 0.7 forward is nearly square to the fall of the page, 1.55 down for 1.35
        // forward, so the bend lifts it straight off its stand.
        return Vec{side * (0.03f + wide * far), std::lerp(3.05f, 1.5f, t) + 0.6f * bend,
                   std::lerp(-0.6f, 0.75f, t) + 0.7f * bend};
    };
    for (const float side : {-1.f, 1.f}) {
        // The cover: t from -0.06 to 1.06 and a width of 1.72 let it stand out around the pages,
        // and -0.2 puts it behind them.
        mesh.sheet(
            8, 4, [&](float u, float t) { return page(side, u, 1.12f * t - 0.06f, -0.2f, 1.72f); },
            plain(Rgb(0x4c1a38)));
        // From -0.16 up to 0.02, each leaf 0.03 narrower than the one below, so their edges show
        // as steps.
        for (int i = 0; i < 5; ++i)  // many leaves
            mesh.sheet(
                12, 4,
                [&](float u, float t) { return page(side, u, t, 0.045f * float(i) - 0.16f, 1.62f - 0.03f * float(i)); },
                plain(i % 2 ? Rgb(0x4c4238) : Rgb(0x6e604e)));
        // 1.5 is the width of the topmost leaf, 1.62 - 4 * 0.03, so the sign takes the same bend
        // and floats 0.03 of lift above it.
        signOnCloth(
            mesh, side < 0 ? U'暗' : U'知',
            [&](float u, float t) { return page(side, 0.2f + 0.6f * u, 0.2f + 0.6f * t, 0.05f, 1.5f); }, soul);
        // chains hold it
        const Vec from{1.5f * side, 2.1f, 0.3f}, to{2.3f * side, 0.1f, 1.1f};
        const Vec along = (to - from).unit();
        // i / 11 puts the first link on `from` and the last on `to`; neighbours are turned a
        // quarter, so that they hang in one another.
        for (int i = 0; i < 12; ++i)
            link(mesh, mix(from, to, float(i) / 11), along, i % 2 ? Vec{0, 0, 1} : Vec{1, 0, 0}, 0.17f, 0.1f);
        mesh.ball(to, {0.24f, 0.16f, 0.24f}, iron, 10);
        const Vec lamp{2.2f * side, 0, -0.5f};
        mesh.lathe(lamp,
                   {{0.4f, 0}, {0.3f, 0.14f}, {0.16f, 0.3f}, {0.14f, 1.5f}, {0.42f, 1.75f}, {0.4f, 1.85f}, {0, 1.7f}},
                   black, 10);
        fire(mesh, lamp + Vec{0, 1.75f, 0.05f}, 0.3f, 0.8f, Fuel::Soul);
        model.flames.push_back({lamp + Vec{0, 2, 0.3f}, 3.5f, {0.32f, 0.95f, 0.96f}});
    }
    model.blocked = {rectangle(-2.6f, -1, 2.6f, 1.3f)};
    model.flames.push_back(unseen({0, 2.6f, 1.6f}, 4.5f, {0.3f, 0.9f, 0.9f}));
    return model;
}

Thing school() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(53);
    constexpr float half = 2.7f, high = 3, back = -2;
    const Skin lacquered = timber(Rgb(0x4a2218)), paper = plain(Rgb(0xe8dcc0), 0.08f);
    mesh.box({-half, 0, back - 0.3f}, {half, high, back - 0.24f}, darkWood);
    for (const float x : {-half, -0.9f, 0.9f, half})
        mesh.box({x - 0.09f, 0, back - 0.3f}, {x + 0.09f, high + 0.1f, back + 0.36f}, lacquered);
    // Boards are 0.72 apart up to the fourth and end 0.03 above y, which is why books begin at
    // 0.15 + 0.72 * shelf. Change both together.
    for (const float y : {0.12f, 0.84f, 1.56f, 2.28f, high})
        mesh.box({-half, y - 0.06f, back - 0.28f}, {half, y + 0.03f, back + 0.34f}, lacquered);
    mesh.box({-half - 0.2f, high + 0.03f, back - 0.4f}, {half + 0.2f, high + 0.2f, back + 0.5f}, timber(Rgb(0x5c2a1e)));
    static const Rgb covers[] = {Rgb(0x34506c), Rgb(0x7c4230), Rgb(0x4c6a58), Rgb(0xa08658), Rgb(0x5c4c64)};
    // Books are set as long as one starts before 1.5. At most 0.17 wide, the last ends before
    // 1.67, and the next post begins at 1.71.
    for (int shelf = 0; shelf < 4; ++shelf)
        for (const float from : {-half, 0.9f})
            for (float x = from + 0.14f; x < from + 1.5f;) {
                const float y = 0.15f + 0.72f * float(shelf), wide = dice(0.08f, 0.17f), tall = dice(0.38f, 0.56f);
                mesh.box({x, y, back - 0.15f}, {x + wide, y + tall, back + dice(0.2f, 0.3f)},
                         plain(covers[dice.below(5)] * dice(0.85f, 1.15f)));
                x += wide + 0.015f;
            }
    // a scroll between the shelves
    mesh.box({-0.78f, 0.3f, back + 0.3f}, {0.78f, 2.8f, back + 0.38f}, plain(Rgb(0x2c4a66)));
    carvedSlab(mesh, {-0.62f, 0.5f, back + 0.36f}, {0.62f, 2.6f, back + 0.44f}, U"学", paper, plain(Rgb(0x181c26)));
    for (const float y : {0.26f, 2.84f})
        mesh.tube({{-0.95f, y, back + 0.4f}, {0.95f, y, back + 0.4f}}, {0.09f}, lacquered, 9);
    // pupils at low tables, the nearer ones in the gaps between the others
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < 3; ++i) {
            const float x = -1.9f + 1.75f * float(i) + 0.4f * float(row), z = -0.75f + 1.7f * float(row);
            mesh.ball({x, 0.1f, z - 0.42f}, {0.42f, 0.12f, 0.4f}, plain(Rgb(0x74482c)), 14);
            // The last value is 0, 2, 4 in the back row and 3, 5, 7 in front, so no two pupils get
            // the same.
            pupil(mesh, {x, 0.34f, z - 0.46f}, 2 * i + 3 * row);
            mesh.box({x - 0.6f, 0.44f, z - 0.02f}, {x + 0.6f, 0.52f, z + 0.52f}, lacquered);
            for (const float s : {-0.5f, 0.5f})
                mesh.box({x + s - 0.05f, 0, z}, {x + s + 0.05f, 0.44f, z + 0.5f}, darkWood);
            mesh.box({x - 0.3f, 0.52f, z + 0.04f}, {x + 0.26f, 0.54f, z + 0.46f}, paper);
            // Three columns of four strokes: k / 4 is the column and k % 4 the place in it. They
            // are 0.005 high and lie right on the sheet.
            for (int k = 0; k < 12; ++k)  // what he has written
                mesh.box({x - 0.2f + 0.13f * float(k / 4), 0.54f, z + 0.1f + 0.08f * float(k % 4)},
                         {x - 0.15f + 0.13f * float(k / 4), 0.545f, z + 0.14f + 0.08f * float(k % 4)},
                         plain(Rgb(0x5a5348)));
            mesh.ball({x + 0.43f, 0.55f, z + 0.2f}, {0.1f, 0.05f, 0.1f}, plain(Rgb(0x181c26)), 9);
        }
    model.blocked = {rectangle(-half - 0.1f, back - 0.4f, half + 0.1f, back + 0.5f),
                     rectangle(-2.6f, -1.4f, 2.6f, 1.6f)};
    return sized(model, 0.94f);
}

Thing fallenRune(int variant) {
    Thing model;
    // The lowest 0.36 is cut off and the rest tipped by 1.4, about 80 degrees, so it doesn't lie
    // quite flat; its lowest point comes to 0.05.
    model.mesh = toppled(runeStone(variant).mesh, 0.36f, 3.6f, {1, 0, 0}, -1.4f, {0, 0.05f, 0});
    model.mesh.ball({0, 0.35f, 1.56f}, {0.9f, 0.42f, 0.16f}, rock(Rgb(0x6c7482), Rgb(0x4a5a58)), 12);
    Random dice(variant + 5);
    for (int i = 0; i < 12; ++i) {  // what broke off
        const float size = dice(0.08f, 0.24f), a = dice(0, 2 * pi);
        model.mesh.ball({1.3f * std::cos(a), 0.05f, 1.9f * std::sin(a)}, {size, 0.7f * size, size},
                        rock(Rgb(0x6c7482), Rgb(0x4a5a58)), 8);
    }
    model.blocked = {rectangle(-1, -1.7f, 1, 1.7f)};
    model.flames = {unseen({0, 1.2f, 0.3f}, 4, {0.3f, 0.9f, 1})};
    return model;
}

Thing burningTower() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(31);
    const Skin charred = timber(Rgb(0x1c1614)), coal = molten(Rgb(0x14100f), Rgb(0xff5a14));
    constexpr float half = 1.15f, floor = 2.1f;
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) {  // one of its posts has given way
            // The front right post ends at 2.7 instead of 3.9. Two fires below are placed by hand
            // at its top and at that of the post behind it, so they have to move with these
            // values.
            const float top = x > 0 && z > 0 ? 2.7f : 3.9f, lean = x > 0 ? 0.82f : 0.9f;
            mesh.tube({{x * half, 0, z * half}, {x * half * lean, top, z * half * lean}}, {0.15f, 0.11f}, charred, 8);
            mesh.ball({x * half * lean, top, z * half * lean}, {0.13f, 0.1f, 0.13f}, coal, 8);
        }
    // For s = -1 and 1 the braces cross, in front and behind; one of each pair glows.
    for (const float z : {-1.f, 1.f})
        for (const float s : {-1.f, 1.f})
            mesh.tube({{s * half, 0.3f, z * half}, {-s * half * 0.9f, floor - 0.1f, z * half * 0.95f}}, {0.08f},
                      s > 0 ? coal : charred, 7);
    for (int i = 0; i < 9; ++i) {  // its floor
        const float x = -1.35f + 0.3f * float(i), z = dice(0.9f, 1.4f);
        mesh.box({x, floor, -1.25f}, {x + 0.26f, floor + 0.09f, z}, i % 3 ? charred : coal);
    }
    mesh.sheet(  // half of its roof, the other half lies below
        10, 6,
        [](float u, float t) {
            return Vec{-1.6f + 2.3f * u, 4.7f - 0.5f * u - 1.1f * t, -0.3f + 1.6f * t};
        },
        thatch(Rgb(0x241b17)));
    for (int i = 0; i < 11; ++i) {
        const float a = dice(0, 2 * pi), r = dice(0.6f, 1.9f), turn = dice(0, pi), long_ = dice(0.4f, 0.9f);
        const Vec at{r * std::cos(a), dice(0.12f, 0.3f), 0.4f + r * std::sin(a)},
            way{long_ * std::cos(turn), dice(-0.1f, 0.2f), long_ * std::sin(turn)};
        // `way` is half the beam and `at` its middle, so a `long_` of 0.9 makes a beam about 1.8
        // long.
        mesh.tube({at - way, at + way}, {0.1f, 0.08f}, i % 2 ? coal : charred, 7);
    }
    // Place and width of a fire; its height is 1.9 times the width, so 1.05 gives about 2.
    for (const auto& [x, y, z, wide] : {std::tuple{0.f, 0.25f, -0.2f, 1.05f},  // it burns from within
                                        {0.05f, floor + 0.12f, -0.35f, 0.95f},
                                        {-0.6f, 0.2f, 0.35f, 0.5f},
                                        {0.7f, 0.2f, 0.3f, 0.55f},
                                        {-0.55f, floor + 0.1f, 0.2f, 0.45f},
                                        {0.94f, 2.6f, 0.94f, 0.36f},  // and on what is left of its top
                                        {0.94f, 3.75f, -1, 0.4f},
                                        {-0.9f, 4.1f, 0.5f, 0.8f},
                                        {0.1f, 3.9f, 0.6f, 0.95f}})
        fire(mesh, {x, y, z}, wide, 1.9f * wide);
    model.flames.push_back({{0, 0.7f, 0.1f}, 6, {1.5f, 0.75f, 0.35f}, true});
    model.flames.push_back({{0, floor + 0.5f, 0}, 8, {1.6f, 0.8f, 0.4f}, true});
    for (const float x : {-2.2f, 2.2f}) model.flames.push_back(unseen({x, 0.4f, 2}, 4.5f, {1.5f, 0.6f, 0.2f}));
    model.flames.push_back({{0, 4, 0}, 1, smoke});
    model.blocked = {circle(0, 0.2f, 1.7f)};
    return model;
}

Thing sunkenGate() {
    Thing model;
    const Skin block = ashlar(Rgb(0xb98f5c)), ledge = carved(Rgb(0xcaa36e), Rgb(0xa37d4c));
    Mesh gate;
    for (const float s : {-1.f, 1.f}) {
        // box is given the lower corner first, so min and max have to put near and far in order
        // for the left pier.
        const float near = 1.3f * s, far = 2.5f * s;
        // Starts 0.8 below the ground: the tilt of 0.09 lifts one side by about 0.23 at x = 2.5,
        // and no gap may open under it.
        gate.box({std::min(near, far), -0.8f, -0.6f}, {std::max(near, far), 2.5f, 0.6f}, block);
        gate.box({std::min(near, far) - 0.12f, 2.1f, -0.72f}, {std::max(near, far) + 0.12f, 2.3f, 0.72f}, ledge);
    }
    gate.box({-2.9f, 2.5f, -0.7f}, {2.9f, 3.5f, 0.62f}, block);
    gate.box({-3.2f, 3.5f, -0.9f}, {3.2f, 3.72f, 0.9f}, ledge);
    gate.box({-1.35f, 2.5f, 0.6f}, {1.35f, 3.5f, 0.68f}, ledge);
    carvedSlab(gate, {-1.2f, 2.58f, 0.66f}, {1.2f, 3.42f, 0.8f}, U"黄 沙", plain(Rgb(0x7c2a18)),
               plain(Rgb(0xffd98a), 0.3f));
    // Four battlements at steps of 1.3; the place at 2.6 stays empty.
    for (const float x : {-2.6f, -1.3f, 0.f, 1.3f}) gate.box({x - 0.3f, 3.72f, -0.5f}, {x + 0.3f, 4.15f, 0.5f}, block);
    // Comes after the sign and the battlements, so they tip with the gate.
    for (auto& triangle : gate.triangles)  // one side has sunk
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {0, 0, 1}, -0.09f), c.normal = turned(c.normal, {0, 0, 1}, -0.09f);
    model.mesh = gate;
    // One rectangle over the full width: the opening is blocked as well.
    model.blocked = {rectangle(-2.9f, -0.8f, 2.9f, 0.9f)};
    return model;
}

Thing dragonNest() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(77);
    const Skin charred = timber(Rgb(0x2a1e1a)), coal = molten(Rgb(0x241a18), Rgb(0xff6a1c)),
               shell = molten(Rgb(0xd8601c), Rgb(0xfff0a0)), split = timber(Rgb(0x9a6c44));
    // Six pointers repeated over 110 trunks: four of six are split wood, one coal, one charred.
    // They point at the skins above, which outlive the loop.
    const Skin* woven[] = {&coal, &split, &split, &charred, &split, &split};
    for (int i = 0; i < 110; ++i) {  // whole trees make a ring
        const float a = dice(0, 2 * pi), r = dice(1.35f, 1.85f), y = dice(0.05f, 0.75f), wide = dice(0.35f, 0.6f);
        const auto at = [&](float turn, float far, float high) {
            return Vec{far * std::cos(a + turn), high, 0.8f * far * std::sin(a + turn)};
        };
        mesh.tube({at(-wide, r + 0.15f, y * 0.8f), at(0, r, y), at(wide, r + dice(0, 0.4f), y + dice(-0.1f, 0.3f))},
                  {0.09f, 0.08f, 0.02f}, *woven[i % 6], 6);
    }
    mesh.lathe({}, {{1.5f, 0}, {1.4f, 0.22f}, {0, 0.26f}}, plain(Rgb(0xa08a68)), 20);
    for (const auto& [x, z, size] : {std::tuple{-0.62f, -0.25f, 0.95f}, {0.55f, -0.4f, 1.1f}, {0.02f, 0.4f, 1.f}}) {
        // `size` scales radius and height alike: at 1.1 an egg is 1.17 * 1.1 = 1.29 high and 1.01
        // wide.
        mesh.lathe({x, 0.2f, z},
                   {{0.2f * size, 0},
                    {0.4f * size, 0.2f * size},
                    {0.46f * size, 0.45f * size},
                    {0.4f * size, 0.75f * size},
                    {0.25f * size, 1.02f * size},
                    {0.1f * size, 1.14f * size},
                    {0, 1.17f * size}},
                   shell, 26);
        model.flames.push_back(unseen({x, 1, z + 0.6f}, 3.5f, {1.4f, 0.6f, 0.2f}));
    }
    model.blocked = {circle(0, 0, 1.9f)};
    return sized(model, 1.35f);
}

}  // namespace art
