/*
 * Builds large showpieces: cast beasts, bells, a bow, a gong, a hall and a suit of armour. Each
 * monument is stacked from steps upward, then gets its blocked ground and lights, and sized()
 * scales the finished model last. Parts that need a turn are built in a mesh of their own and
 * turned when added. madeOf() recasts a packaged beast in one skin, castHorse() calls it for
 * bronze, and bronzeHorse() dresses the result with harness(), which measures whatever mesh it
 * gets. Heights are written out in several places, so a change to the steps has to be carried
 * upward by hand.
 */
#include "art/maps/models/Realms.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Bronzes.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Packaged.h"
#include "art/maps/models/Sculpted.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd9a437), 0.06f), pale = metal(Rgb(0xecc568), 0.08f),
           cast = oldBronze(Rgb(0xb08a44), Rgb(0x5a7a5c)), red = plain(Rgb(0x9c2b1e)), steel = metal(Rgb(0xb9c4cc)),
           signs = plain(Rgb(0xffd27a), 0.45f);

/// In the plane that looks to the front.
void ring(Mesh& mesh, Vec middle, float radius, float thick, const Skin& skin) {
    // Steps of pi / 22 put the last of the 45 points on top of the first, so that the tube closes.
    std::vector<Vec> points;
    for (int i = 0; i <= 44; ++i)
        points.push_back(middle + Vec{radius * std::cos(pi * float(i) / 22), radius * std::sin(pi * float(i) / 22), 0});
    mesh.tube(points, {thick}, skin, 8);
}

/// Hangs from `top`: flat, as those are that have two notes; studs in rows on its shoulders.
void bell(Mesh& mesh, Vec top, float high) {
    // The sizes of a bell follow from its height; wide and deep are the half axes of an oval,
    // narrower from front to back.
    const float wide = high * 0.42f, deep = high * 0.3f;
    mesh.tube({top + Vec{0, 0.12f * high, 0}, top + Vec{0, -0.1f * high, 0}}, {0.05f * high}, bronze, 8);
    // One band of the wall between two heights, where y is 0 at the shoulder and 1 at the mouth.
    // The width factor grows from 0.72 to 1 on the way, and out swells it: 1 for the body, 1.05
    // for the gold bands that lie over it.
    const auto skirt = [&](float from, float to, float out, const Skin& skin) {
        mesh.sheet(
            26, 4,
            [&](float u, float t) {
                const float a = -2 * pi * u, y = std::lerp(from, to, t), r = (0.72f + 0.28f * y) * out;
                // On the body this touches just the lowest row of points. It is pulled down by up
                // to 0.13 of the height at the two sides and not at all in front and behind, which
                // leaves the bow.
                const float arch = y > 0.98f ? 0.13f * std::cos(a) * std::cos(a) : 0;  // its mouth is cut in a bow
                return top +
                       Vec{wide * r * std::cos(a), -high * (0.08f + 0.9f * y + arch - 0.06f), deep * r * std::sin(a)};
            },
            skin);
    };
    mesh.ball(top + Vec{0, -0.05f * high, 0}, {wide * 0.72f, 0.06f * high, deep * 0.72f}, cast, 18);
    skirt(0, 1, 1, cast);
    for (const float y : {0.02f, 0.5f, 0.93f}) skirt(y, y + 0.05f, 1.05f, gold);
    // Angles from 0.14 pi to 0.86 pi keep the studs on the front half. Their height follows the
    // wall's formula and their radius factor is 0.02 more than the wall's, so they sit on its
    // surface.
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 6; ++i) {
            const float a = pi * (0.14f + 0.144f * float(i)), y = 0.13f + 0.13f * float(row), r = 0.74f + 0.28f * y;
            mesh.ball(top + Vec{wide * r * std::cos(a), -high * (0.02f + 0.9f * y), deep * r * std::sin(a)},
                      Vec{0.045f, 0.045f, 0.07f} * high, pale, 7);
        }
}

/// Mane, tail, a saddle on its cloth, a bridle: on whatever horse looks along z.
void harness(Mesh& horse) {
    // The start values lie beyond the model on the wrong sides, so that real corners replace them.
    // This needs a mesh that has triangles and stays within 9 of the origin along z.
    float nose = -9, rump = 9;
    for (const auto& t : horse.triangles)
        for (const auto& c : t.corners) nose = std::max(nose, c.at.z), rump = std::min(rump, c.at.z);
    const float length = nose - rump;
    /// Its back there, and half its width.
    const auto crest = [&horse, rump, length](float along) {
        // Scans a slice reaching 4% of the length to either side for its highest and its widest
        // corner. With no corner there, height and width stay 0.
        Vec top{0, 0, rump + along * length};
        float wide = 0;
        for (const auto& t : horse.triangles)
            for (const auto& c : t.corners) {
                if (std::abs(c.at.z - top.z) > 0.04f * length) continue;
                top.y = std::max(top.y, c.at.y), wide = std::max(wide, std::abs(c.at.x));
            }
        return std::pair{top, wide};
    };
    Random dice(3);
    std::vector<std::pair<Vec, float>> ridge;
    // The ridge must be measured before hair and saddle are added, because crest() reads the mesh
    // as it stands and would take them for the back. It holds 21 places, from 0.1 to 0.9 of the
    // length.
    for (int i = 0; i <= 20; ++i) ridge.push_back(crest(0.04f * float(i) + 0.1f));
    const Skin hair = rock(Rgb(0x5e3f22), Rgb(0x785430));
    for (int i = 0; i < 90; ++i) {  // from its withers to its ears
        // With dice() between 0 and 1 this is a place from 13.2 to 18.4 on the ridge, or 0.63 to
        // 0.84 of the length. The whole part picks two neighbours, at most 18 and 19, and the rest
        // blends them.
        const float t = 13.2f + 5.2f * dice();
        const Vec root = mix(ridge[size_t(t)].first, ridge[size_t(t) + 1].first, t - std::floor(t));
        const float side = i % 3 ? 1.f : -1.f, fall = dice(0.25f, 0.5f);
        horse.tube({root + Vec{0, -0.03f, 0}, root + Vec{side * 0.13f, 0.05f, -0.06f},
                    root + Vec{side * 0.22f, -fall, -0.12f}},
                   {0.05f, 0.05f, 0.008f}, hair, 5);
    }
    // Place 8 is at 0.42 of the length; the saddle is centred there.
    const auto [back, half] = ridge[8];
    const auto drape = [&, back = back, half = half](float from, float to, float low, float lift, const Skin& skin) {
        horse.sheet(
            16, 4,
            [&](float u, float t) {
                // a runs about 100 degrees to each side of the spine, so the sheet wraps the
                // flanks and just turns under. lift holds it off the hide, and low lets its sides
                // hang further.
                const float a = (2 * u - 1) * 1.75f,
                            y = back.y + lift - half * 0.95f * (1 - std::cos(a)) - low * std::abs(std::sin(a));
                return Vec{(half + lift) * std::sin(a), y, std::lerp(to, from, t)};
            },
            skin);
    };
    const float z = back.z;
    // Each layer is shorter than the one below and lifted higher, by 0.05, 0.075 and 0.13, so the
    // gold shows as a border round the red and the saddle lies on top.
    drape(z - 0.42f, z + 0.42f, 0.3f, 0.05f, gold), drape(z - 0.36f, z + 0.36f, 0.22f, 0.075f, plain(Rgb(0x8c2018)));
    drape(z - 0.2f, z + 0.2f, 0, 0.13f, timber(Rgb(0x6a3420)));
    for (const float s : {-1.f, 1.f})
        horse.tube({{-0.2f, back.y + 0.1f, z + s * 0.24f},
                    {0, back.y + 0.3f, z + s * 0.28f},
                    {0.2f, back.y + 0.1f, z + s * 0.24f}},
                   {0.06f}, gold, 8);
}

}  // namespace

Mesh madeOf(const Skin& stuff, const std::string& beast, float size) {
    Mesh mesh = packaged(beast, size).mesh;
    // Triangles whose skin has holes would turn into solid sheets in the new stuff. They have to
    // go while the beast's own skins are still in place to tell them apart.
    std::erase_if(mesh.triangles, [&](const Mesh::Triangle& t) { return mesh.skins[size_t(t.skin)].holes != 0; });
    // The skins keep their number, though they are now alike, since each triangle still points to
    // one by index.
    mesh.skins.assign(mesh.skins.size(), stuff), mesh.coats.clear();
    mesh.project(0, {0, 0, 1}, {0, 1, 0});
    return mesh;
}

Mesh castHorse(float size) { return madeOf(oldBronze(Rgb(0xc08a44), Rgb(0x4f8c78)), "fauna/horse_pure_black", size); }

Thing goldenDeer() {
    Thing model;
    Mesh& mesh = model.mesh;
    // Two steps of 0.3 end at 0.6, where the stage begins; it ends at 1.05, where the deer is set.
    addSteps(mesh, 2, 0.3f, 2.8f, 0.42f, -1.8f, 2, 0.5f, 0.8f);
    addStage(mesh, 0.6f, 1.05f, 1.3f, -1, 0.8f, 0.4f);
    carvedSlab(mesh, {-0.75f, 0.63f, 0.76f}, {0.75f, 1.03f, 0.88f}, U"荣 耀", plain(Rgb(0x6c2418)), signs);
    mesh.add(bronzeDeer(), {0, 1.05f, 0}, 0.85f, 0.92f);
    const Skin scarlet = plain(Rgb(0x9c2418)), thread = plain(Rgb(0xf0cc70));
    for (const float s : {-1.f, 1.f}) {  // whoever brings it down has the empire
        mesh.tube({{s * 2.2f, 0, -0.9f}, {s * 2.35f, 3.4f, -0.95f}}, {0.06f}, timber(lacquer), 8);
        const auto silk = [s](float u, float t) {  // read from the left on both sides
            // Turning u round on the left makes x grow with u on both banners, from -3.47 to -2.32
            // and from 2.32 to 3.47, so neither sign is mirrored.
            const float out = s < 0 ? 1 - u : u;
            return Vec{s * (2.32f + 1.15f * out), 3.35f - 1.5f * t + 0.12f * std::sin(4 * out + t),
                       -0.94f + 0.16f * std::sin(5 * out + 1.5f * t)};
        };
        // Lays a piece on the silk by the silk's own formula, so that it follows the folds. Thread
        // is raised by 0.02 to stay in front of the scarlet, and the sign further down by 0.03.
        const auto patch = [&](float left, float top, float right, float low, const Skin& skin) {
            mesh.sheet(
                14, 14,
                [&](float u, float t) {
                    return silk(std::lerp(left, right, u), std::lerp(top, low, t)) +
                           Vec{0, 0, skin == scarlet ? 0 : 0.02f};
                },
                skin);
        };
        patch(0, 0, 1, 1, scarlet);
        for (const float edge : {0.03f, 0.92f})
            patch(edge, 0.03f, edge + 0.05f, 0.97f, thread), patch(0.03f, edge, 0.97f, edge + 0.05f, thread);
        signOnCloth(
            mesh, s < 0 ? U'逐' : U'鹿',
            [&](float u, float t) {
                return silk(0.16f + 0.68f * u, 0.16f + 0.68f * t) + Vec{0, 0, 0.03f};
            },
            thread);
    }
    model.blocked = {rectangle(-3, -1.8f, 3, 2.4f)};
    model.flames = {unseen({0, 2.6f, 2}, 5, {1.1f, 0.85f, 0.5f})};
    return sized(model, 0.88f);
}

Thing bronzeHorse() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 2, 0.32f, 3, 0.45f, -1.5f, 2.1f, 0.5f, 0);
    addStage(mesh, 0.64f, 1.25f, 1.75f, -1, 0.95f, 0.4f);
    carvedSlab(mesh, {-0.75f, 0.74f, 0.9f}, {0.75f, 1.2f, 1.02f}, U"先 锋", plain(Rgb(0x6c2418)), signs);
    Mesh horse = castHorse(0.76f);
    // The harness goes on before the horse is placed: it measures along z, and placing turns the
    // horse by 1.1.
    harness(horse);
    mesh.add(horse, {0, 1.25f, 0}, 1.1f);
    model.blocked = {rectangle(-3, -1.5f, 3, 2.1f)};
    model.flames = {unseen({0, 2.4f, 1.6f}, 4.5f, {0.8f, 0.7f, 0.55f})};
    return sized(model, 0.88f);
}

Thing chimeBells() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 2, 0.3f, 3.7f, 0.4f, -1.4f, 1.9f, 0.5f, 0);
    // top is the height of the two steps of 0.3 and has to change with them.
    constexpr float top = 0.6f, side = 2.85f;
    const Skin beam = timber(Rgb(0x5e1f18)), black = plain(Rgb(0x2a1c1a));
    for (const float s : {-1.f, 1.f}) {
        mesh.lathe({s * side, top, 0}, {{0.5f, 0}, {0.52f, 0.1f}, {0.34f, 0.24f}, {0.16f, 0.34f}}, bronze, 16);
        mesh.pillar({s * side, top + 0.2f, 0}, 3.2f, 0.15f, beam, 12);
        for (const float y : {1.55f, 3.05f}) {  // beams end in heads of dragons
            mesh.tube({{s * (side - 0.1f), top + y, 0}, {s * (side + 0.35f), top + y, 0}}, {0.17f}, gold, 10);
            dragonHead(mesh, {s * (side + 0.15f), top + y, 0}, {s, 0, 0}, gold);
        }
    }
    for (const float y : {1.55f, 3.05f}) {
        mesh.box({-side, top + y - 0.12f, -0.14f}, {side, top + y + 0.12f, 0.14f}, black);
        mesh.box({-side, top + y + 0.12f, -0.16f}, {side, top + y + 0.17f, 0.16f}, gold);
        for (int i = 0; i < 12; ++i)
            mesh.ball({-side + 0.47f * (float(i) + 0.6f), top + y, 0.15f}, {0.09f, 0.07f, 0.03f}, i % 2 ? gold : red,
                      8);
    }
    // A bell's loop reaches 0.12 of its height above the point it hangs from, which takes it into
    // the beam: the undersides are 2.93 and 1.43 above top. Heights fall from 1.18 to 0.86 in this
    // row and from 1.26 to 1.05 in the lower one.
    for (int i = 0; i < 5; ++i) bell(mesh, {-2.12f + 1.06f * float(i), top + 2.85f, 0.08f}, 1.18f - 0.08f * float(i));
    for (int i = 0; i < 4; ++i) bell(mesh, {-1.9f + 1.28f * float(i), top + 1.36f, 0.14f}, 1.26f - 0.07f * float(i));
    model.blocked = {rectangle(-3.7f, -1.4f, 3.7f, 1.9f)};
    model.flames = {unseen({0, 2.4f, 1.6f}, 5, {0.7f, 0.65f, 0.55f})};
    return sized(model, 0.88f);
}

Thing greatBow() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin frame = timber(Rgb(0x7a4a2a)), dark = timber(Rgb(0x4e2c1c));
    addSteps(mesh, 2, 0.3f, 3.2f, 0.45f, -1.6f, 2.1f, 0.5f, 0);
    Mesh bow;  // it looks along z
    bow.box({-0.32f, 1.5f, -2.1f}, {0.32f, 1.86f, 1.9f}, frame);
    for (const float x : {-0.34f, 0.34f}) bow.tube({{x, 1.86f, -2.1f}, {x, 1.86f, 1.9f}}, {0.05f}, gold, 7);
    for (const float z : {-1.9f, -0.7f, 0.5f, 1.7f})
        bow.box({-0.37f, 1.46f, z - 0.09f}, {0.37f, 1.9f, z + 0.09f}, gold);
    for (const float x : {-1.f, 1.f}) {
        std::vector<Vec> limb;
        std::vector<float> thick;
        for (int i = 0; i <= 16; ++i) {
            const float t = float(i) / 16;
            // The limb starts near the stock at z = 1.65, swings out to x = 2.78 and comes back to
            // z = -0.1, while its thickness falls from 0.21 to 0.09.
            limb.push_back({x * (0.1f + 2.75f * std::sin(1.35f * t)), 1.72f + 0.2f * t * t,
                            1.65f - 1.75f * t * t * t + 0.35f * std::sin(pi * t)});
            thick.push_back(0.21f - 0.12f * t);
        }
        for (const float y : {-0.09f, 0.09f}) {  // two woods on each other, bound with silk
            std::vector<Vec> half = limb;
            for (Vec& at : half) at.y += y;
            bow.tube(half, thick, y < 0 ? dark : frame, 10);
        }
        // The last binding is at point 14, so the next point exists. The colour changes as i is
        // even or odd.
        for (int i = 2; i < 16; i += 3)
            bow.tube({limb[size_t(i)], mix(limb[size_t(i)], limb[size_t(i) + 1], 0.5f)}, {thick[size_t(i)] + 0.13f},
                     i % 2 ? gold : red, 12);
        bow.ball(limb.back(), {0.15f, 0.17f, 0.15f}, gold, 10);
        // Each limb adds its half of the string; both meet at z = -1.35, where the bolt's shaft
        // begins.
        bow.tube({limb.back(), {0, 1.95f, -1.35f}}, {0.035f}, plain(Rgb(0xe8dcc0)), 6);
        for (const float z : {-1.2f, 1.2f}) {  // on wheels
            std::vector<Vec> rim;
            // Steps of pi / 10 close the rim at point 20. Points ten apart are opposite, so five
            // tubes make ten spokes.
            for (int i = 0; i <= 20; ++i)
                rim.push_back({x * 0.95f, 0.62f + 0.58f * std::cos(pi * float(i) / 10),
                               z + 0.58f * std::sin(pi * float(i) / 10)});
            bow.tube(rim, {0.1f}, dark, 8);
            for (int i = 0; i < 10; i += 2) bow.tube({rim[size_t(i)], rim[size_t(i) + 10]}, {0.05f}, frame, 6);
            bow.ball({x * 1.02f, 0.62f, z}, {0.12f, 0.16f, 0.16f}, gold, 10);
            bow.tube({{x * 0.8f, 0.62f, z}, {x * 0.3f, 1.55f, z * 0.75f}}, {0.11f}, dark, 8);
        }
    }
    for (const float z : {-1.2f, 1.2f}) bow.tube({{-0.95f, 0.62f, z}, {0.95f, 0.62f, z}}, {0.1f}, dark, 8);
    bow.tube({{0, 2.02f, -1.35f}, {0, 2.02f, 2.5f}}, {0.085f}, timber(Rgb(0xb8874c)), 9);  // its bolt is a spear
    bow.tube({{0, 2.02f, 2.4f}, {0, 2.02f, 2.62f}, {0, 2.02f, 3.3f}}, {0.1f, 0.2f, 0.005f}, steel, 8);
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + pi / 2;
        bow.leaf({0.17f * std::cos(a), 2.02f + 0.17f * std::sin(a), -1}, {0, 0, -0.4f},
                 Vec{std::cos(a), std::sin(a), 0} * 0.17f, {0, 1, 0.5f}, red);
    }
    // The bow is turned and shrunk as one piece, and its y of 0.6 is the top of the steps.
    mesh.add(bow, {0.15f, 0.6f, -0.1f}, -0.62f, 0.9f);
    for (int i = 0; i < 5; ++i) {  // more of them lean in a stand
        const float x = 2 + 0.16f * float(i);
        mesh.tube({{x, 0.62f, 0.9f}, {x + 0.1f, 2.7f, 0.35f}}, {0.05f}, timber(Rgb(0xb8874c)), 7);
        mesh.tube({{x + 0.1f, 2.7f, 0.35f}, {x + 0.12f, 3.15f, 0.23f}}, {0.1f, 0.005f}, steel, 7);
    }
    mesh.box({1.85f, 0.6f, 0.62f}, {2.8f, 1.05f, 1.1f}, dark);
    model.blocked = {rectangle(-3.2f, -1.6f, 3.2f, 2.1f)};
    model.flames = {unseen({0, 2.4f, 2.4f}, 6, {1.3f, 1.15f, 0.95f})};
    return sized(model, 0.88f);
}

Thing battleGong() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 3, 0.3f, 3.1f, 0.42f, -1.5f, 2.3f, 0.5f, 0);
    constexpr float top = 0.9f, side = 1.95f;
    const Skin lacquered = timber(lacquer);
    for (const float s : {-1.f, 1.f}) {
        mesh.box({s * side - 0.22f, top, -0.62f}, {s * side + 0.22f, top + 0.24f, 0.62f}, lacquered);
        mesh.pillar({s * side, top + 0.2f, 0}, 3.4f, 0.15f, lacquered, 12);
        for (const float z : {-0.5f, 0.5f})
            mesh.tube({{s * side, top + 0.2f, z}, {s * side, top + 1.3f, 0}}, {0.08f}, lacquered, 8);
        for (const float y : {0.5f, 3.2f})
            mesh.lathe({s * side, top + y, 0}, {{0.17f, 0}, {0.21f, 0.06f}, {0.17f, 0.12f}}, gold, 12);
        dragonHead(mesh, {s * (side + 0.25f), top + 3.6f, 0}, {s, 0, 0}, gold);
        // The cord ends within the outline of the gong, which at x = 0.8 reaches about 3.05 above
        // top, so no gap shows between them.
        mesh.tube({{s * 0.95f, top + 3.5f, 0}, {s * 0.8f, top + 2.95f, 0.05f}}, {0.05f}, plain(Rgb(0xd8b04c)), 6);
    }
    mesh.tube({{-side - 0.3f, top + 3.6f, 0}, {0, top + 3.72f, 0}, {side + 0.3f, top + 3.6f, 0}}, {0.17f, 0.2f, 0.17f},
              lacquered, 12);
    const Vec middle{0, top + 1.78f, 0.1f};
    mesh.ball(middle, {1.5f, 1.5f, 0.12f}, metal(Rgb(0xb07c34), 0.03f), 44);
    ring(mesh, middle + Vec{0, 0, 0.05f}, 1.47f, 0.1f, gold);
    for (int i = 0; i < 6; ++i)  // as the hammer shaped it
        ring(mesh, middle + Vec{0, 0, 0.085f + 0.004f * float(6 - i)}, 0.98f + 0.075f * float(i), 0.022f,
             i % 2 ? bronze : pale);
    mesh.ball(middle + Vec{0, 0, 0.08f}, {0.88f, 0.88f, 0.1f}, plain(Rgb(0x6e1c14)), 36);
    ring(mesh, middle + Vec{0, 0, 0.13f}, 0.88f, 0.05f, gold);
    carvedSlab(mesh, middle + Vec{-0.6f, -0.6f, 0.1f}, middle + Vec{0.6f, 0.6f, 0.21f}, U"战", plain(Rgb(0x6e1c14)),
               signs);
    mesh.sheet(  // fills the round up to the sign's square
        48, 1,
        [&](float u, float t) {
            const float a = 2 * pi * u, c = std::cos(a), d = std::sin(a);
            // The way from the middle to the edge of a square: 0.59 straight across and 0.83 at
            // the corners. At 0.59 it is tucked under the sign's 0.6, and 48 columns, a multiple
            // of 8, put a point on each corner instead of cutting it off.
            const float square = 0.59f / std::max(std::abs(c), std::abs(d));
            const float r = std::lerp(0.87f, std::min(0.86f, square), t);
            return middle + Vec{r * c, r * d, 0.205f};
        },
        plain(Rgb(0x6e1c14)));
    for (const float s : {-1.f, 1.f}) {  // knots of silk; red here, blue there, as those who fight
        const Skin silk = plain(s < 0 ? Rgb(0xb82a1e) : Rgb(0x2a5aa8));
        mesh.ball({s * 1.3f, top + 3.45f, 0.2f}, {0.24f, 0.2f, 0.16f}, silk, 12);
        for (const float x : {-0.16f, 0.f, 0.16f})
            mesh.tube({{s * 1.3f + x * 0.5f, top + 3.35f, 0.24f},
                       {s * 1.3f + x, top + 2.75f, 0.3f},
                       {s * 1.3f + x * 1.3f, top + 2.2f, 0.26f}},
                      {0.07f, 0.08f, 0.05f}, silk, 7);
    }
    mesh.tube({{1.5f, top + 0.06f, 1}, {2.25f, top + 1.5f, 0.35f}}, {0.06f}, timber(Rgb(0xa8743c)), 8);
    mesh.ball({2.28f, top + 1.56f, 0.33f}, {0.24f, 0.24f, 0.24f}, red, 14);
    model.blocked = {rectangle(-3.1f, -1.5f, 3.1f, 2.3f)};
    model.flames = {unseen({0, 2.6f, 1.6f}, 4.5f, {0.8f, 0.7f, 0.55f})};
    return sized(model, 0.86f);
}

Thing guildHall() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float floor = 0.75f, face = 1.55f, wall = 2.5f;
    addSteps(mesh, 3, floor / 3, 5.9f, 0.35f, -4.6f, 3.3f, 0.5f, 0.95f);
    Mesh hall;
    addHouse(hall, {.length = 9.4f,
                    .depth = 5.4f,
                    .wall = wall,
                    .base = 0.05f,
                    .rise = 2.1f,
                    .eaves = 0.95f,
                    .bays = 5,
                    .tiles = blueGlaze,
                    .wood = lacquer,
                    .plaster = redWall,
                    .paper = Rgb(0xf2cf86),
                    .hall = true});
    // Half the depth of 5.4 is 2.7, so the front of the hall comes to stand at face; a new depth
    // needs a new offset.
    mesh.add(hall, {0, floor, face - 2.7f});
    // its name stands before the roof, where everybody reads it
    const float eaves = floor + wall + 0.35f, board = face + 1.15f;
    mesh.box({-1.75f, eaves - 0.08f, board - 0.1f}, {1.75f, eaves + 1.2f, board}, gold);
    carvedSlab(mesh, {-1.6f, eaves + 0.06f, board - 0.04f}, {1.6f, eaves + 1.08f, board + 0.08f}, U"行 会",
               plain(Rgb(0x16304e)), signs);
    for (const float s : {-1.f, 1.f}) {
        for (const float y : {0.f, 1.12f}) mesh.ball({s * 1.75f, eaves + y, board}, {0.13f, 0.13f, 0.1f}, pale, 10);
        // banners of all who swore the same oath
        const float x = s * 3.55f, z = face + 0.95f;
        // Pole and arm are mirrored by s, with the pole toward the middle. The cloth and its sign
        // are not, so the sign reads the same way on both sides.
        mesh.pillar({x - s * 0.78f, floor, z}, 3.3f, 0.07f, timber(lacquer), 8);
        mesh.tube({{x - s * 0.95f, floor + 3.2f, z}, {x + s * 0.8f, floor + 3.2f, z}}, {0.06f}, timber(lacquer), 8);
        mesh.ball({x - s * 0.78f, floor + 3.38f, z}, {0.12f, 0.16f, 0.12f}, pale, 9);
        mesh.box({x - 0.66f, floor + 1, z + 0.02f}, {x + 0.66f, floor + 3.14f, z + 0.07f}, gold);
        carvedSlab(mesh, {x - 0.58f, floor + 1.08f, z + 0.03f}, {x + 0.58f, floor + 3.08f, z + 0.12f}, U"盟",
                   plain(Rgb(0x8c2018)), signs);
        for (int i = 0; i < 6; ++i)
            mesh.tube({{x - 0.55f + 0.22f * float(i), floor + 1, z + 0.05f},
                       {x - 0.55f + 0.22f * float(i), floor + 0.72f, z + 0.06f}},
                      {0.045f, 0.025f}, gold, 5);
        for (const float lamp : {1.15f, 2.35f}) {
            paperLamp(mesh, {s * lamp, floor + wall - 0.35f, face + 0.55f}, 0.25f, paper(0));
            // Lights are added one by one here, four in the end, each lower and further forward
            // than its lamp.
            model.flames.push_back({{s * lamp, floor + 1.8f, face + 0.9f}, 3.4f, {1, 0.7f, 0.5f}});
        }
    }
    model.blocked = {rectangle(-5.9f, -4.6f, 5.9f, 3.3f)};
    return sized(model, 0.74f);
}

Thing divineArmour() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin jade = plain(Rgb(0x4f9c84), 0.1f), shine = plain(Rgb(0xfff0b0), 1.1f);
    // Two rounds of 0.28 each, the upper one 0.45 narrower; together they give base its 0.56.
    for (int i = 0; i < 2; ++i) {
        const float r = 2.2f - 0.45f * float(i), y = 0.28f * float(i);
        mesh.lathe({0, y, 0}, {{r, 0}, {r, 0.2f}, {r + 0.05f, 0.22f}, {r + 0.05f, 0.28f}, {0, 0.28f}},
                   ashlar(i ? Rgb(0xa89c88) : Rgb(0xb8b2a4)), 28);
        // This outline does not reach the axis, so it makes an open band, 0.02 outside the stone.
        mesh.lathe({0, y + 0.06f, 0}, {{r + 0.02f, 0}, {r + 0.02f, 0.1f}}, i ? gold : jade, 28);
    }
    constexpr float base = 0.56f;
    mesh.add(general({.cloth = oldBronze(Rgb(0xb4641c), Rgb(0x6a2c18)),
                      .plates = oldBronze(Rgb(0xf8bc3c), Rgb(0x8a5a1c)),
                      .gaps = plain(Rgb(0x4a2410)),
                      .eyes = shining(Rgb(0xffe080)),
                      .steel = metal(Rgb(0xe8e0c8)),
                      .trim = red,
                      .crest = red},
                     {.isHelmed = true}),
             {0, base, 0.1f}, 0, 0.8f);
    // a wheel of fire behind it
    const Vec sun{0, base + 2.55f, -0.75f};
    // Within this function it hides the ring() above; it is centred on sun and closes after 48
    // steps.
    const auto ring = [&](float radius, float thick, const Skin& skin) {
        std::vector<Vec> points;
        for (int i = 0; i <= 48; ++i)
            points.push_back(sun +
                             Vec{radius * std::cos(pi * float(i) / 24), radius * std::sin(pi * float(i) / 24), 0});
        mesh.tube(points, {thick}, skin, 8);
    };
    ring(1.38f, 0.075f, gold), ring(1.2f, 0.03f, plain(Rgb(0xffc860), 0.8f)), ring(1.02f, 0.05f, gold);
    for (int i = 0; i < 28; ++i) {
        // Long and short tongues take turns, and as 28 is even the pattern closes without two
        // alike side by side. side is way turned by a quarter, so the tips bend the same way
        // round.
        const float a = 2 * pi * float(i) / 28, out = i % 2 ? 1.72f : 1.95f;
        const Vec way{std::cos(a), std::sin(a), 0}, side{-way.y, way.x, 0};
        // The tongue starts at 1.36, within the outer ring. Taking 0.05 off makes up for the
        // sideways bend: a long tip, 1.9 out and 0.46 aside, is 1.955 from the middle, close to
        // out.
        mesh.tube({sun + way * 1.36f, sun + way * (0.5f * (1.36f + out)) + side * 0.13f,
                   sun + way * (out - 0.05f) + side * 0.46f},
                  {0.1f, 0.085f, 0.008f}, i % 2 ? plain(Rgb(0xf0a040), 0.8f) : pale, 7);
        mesh.ball(sun + way * 1.11f, {0.05f, 0.05f, 0.04f}, i % 2 ? red : shine, 7);
    }
    Random dice(5);
    for (int i = 0; i < 30; ++i) {
        // Radii up to 2.1 keep the sparks above the base, whose lower round is 2.2.
        const float a = dice(0, 2 * pi), r = dice(0.9f, 2.1f), size = dice(0.02f, 0.05f);
        mesh.ball({r * std::cos(a), dice(0.9f, 4.9f), r * std::sin(a)}, {size, size * 1.6f, size}, shine, 6);
    }
    model.blocked = {circle(0, 0, 2.2f)};
    model.flames = {{{0, 2.4f, 1.4f}, 6, {1, 0.86f, 0.5f}}};
    return sized(model, 0.765f);
}

}  // namespace art
