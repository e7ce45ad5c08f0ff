/*
 * Shapes statues, plants, stands and a siege engine out of formulas and numbers. Except for
 * general, which hands back a bare mesh, the public builders return a Thing: they fill its mesh,
 * then note the blocked ground and, where wanted, lights. Warriors and tomb warden share one way
 * of building: a Harness carries their seven skins, robe turns an outline into cloth or armour,
 * and addHead returns the head's centre, about which hair, cap or helmet is set. Tree and toad are
 * distance functions instead, negative inside, from which moulded makes a surface before details
 * are laid on. Dice are seeded with a constant or from the variant.
 */
#include "art/maps/models/Colossi.h"

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Sculpted.h"
#include "art/maps/models/Townsfolk.h"
#include "art/maps/models/Wonders.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd2a23c));

/// How far the scales of an armour stand out, seam beside seam, each row a little over the next.
float scaled(float u, float t, int columns, int rows) {
    // The 0.01 keeps a point that lies on a seam from slipping to its wrong side by rounding. With
    // 20 columns sampled at 80 steps, the fractions are 0.01, 0.26, 0.51 and 0.76, so one point in
    // four falls below 0.1 and sinks by 0.05 as the seam. Hence the sheets that call this need a
    // whole number of divisions to a scale, best four across.
    const float across = std::fmod(u * float(columns) + 0.01f, 1.f);
    return 0.035f * std::fmod(t * float(rows) + 0.01f, 1.f) - (across < 0.1f ? 0.05f : 0);
}

/// A round body whose outline is given from its top to its foot; `folds` run down it, or `rows` of scales around it.
void robe(Mesh& mesh, Vec foot, const std::vector<std::pair<float, float>>& outline, float deep, float folds,
          const Skin& skin, int rows = 0) {
    // The outline holds pairs of radius and height and needs at least two of them, since the walk
    // below goes from one to the next.
    constexpr int scales = 20;
    const int last = int(outline.size()) - 1;
    const auto at = [&](float u, float t) {
        // The angle runs backward, so that u from 0.5 to 1 is the front half, where z is positive;
        // u = 0.75 looks straight along z.
        const float place = t * float(last), a = -2 * pi * u;
        // At the foot, t = 1, place equals last; the cap keeps i one short of it. With three
        // points place is 2, i stays 1 and the fraction is 1, which reaches the third point
        // without reading a fourth. The radius is eased between points, while the height goes
        // evenly.
        const int i = std::min(last - 1, int(place));
        const float part = eased(place - float(i)), r = std::lerp(outline[i].first, outline[i + 1].first, part);
        // Folds grow with t: none at the top, in full at the foot, where 0.06 means 6 percent in
        // and out. The factors of the angle are whole numbers, so that the wave closes where u = 1
        // meets u = 0.
        const float wide =
            r * (1 + folds * t * std::sin(11 * a + 2 * std::sin(3 * a))) + (rows ? scaled(u, t, scales, rows) : 0);
        return foot + Vec{wide * std::cos(a), std::lerp(outline[i].second, outline[i + 1].second, place - float(i)),
                          deep * wide * std::sin(a)};
    };
    // Four divisions to a scale both ways, as scaled needs; plain cloth gets 48 around and five
    // between two points of the outline.
    mesh.sheet(rows ? 4 * scales : 48, rows ? 4 * rows : 5 * last, at, skin);
    const Skin rivet = plain(mix(skin.colour, Rgb(0xfff0d8), 0.3f));
    // Half of the 20 columns face forward. The half step added to u sets a rivet in the middle of
    // its scale, away from the seam, as at 0.525 for the first. Without rows this loop does not
    // run, so cloth gets none.
    for (int i = 0; i < rows * scales / 2; ++i)  // on his front
        mesh.ball(at(0.5f + (float(i % (scales / 2)) + 0.5f) / scales, (float(i / (scales / 2)) + 0.6f) / float(rows)),
                  {0.03f, 0.03f, 0.03f}, rivet, 6);
}

/// A broad, calm face; tells where it is.
Vec addHead(Mesh& mesh, const Harness& harness) {
    // Names are bound by position: they follow the order in which Harness declares its skins, and
    // the lists in firedClay and generalsBody follow it too. Swap two there and gaps, eyes or trim
    // change places without an error.
    const auto& [cloth, plates, gaps, eyes, steel, trim, crest] = harness;
    // Neck, collar and beard have heights that fit this centre, and both callers set hats, hair
    // and pins relative to it. Moving it moves these along, but not the shoulders or the scarf.
    const Vec head{0, 4.85f, 0.06f};
    mesh.tube({{0, 4.1f, 0}, head}, {0.36f, 0.3f}, plates, 12);
    mesh.lathe({0, 4.16f, 0}, {{0.62f, 0}, {0.5f, 0.16f}, {0.4f, 0.26f}}, cloth, 18);
    mesh.ball(head, {0.44f, 0.54f, 0.45f}, plates, 20);
    mesh.ball(head + Vec{0, -0.26f, 0.12f}, {0.35f, 0.3f, 0.33f}, plates, 14);
    mesh.tube({head + Vec{0, 0.12f, 0.43f}, head + Vec{0, -0.1f, 0.52f}}, {0.05f, 0.09f}, plates, 8);
    mesh.ball(head + Vec{0, -0.28f, 0.43f}, {0.11f, 0.035f, 0.05f}, gaps, 8);
    for (const float s : {-1.f, 1.f}) {
        mesh.ball(head + Vec{s * 0.17f, 0.03f, 0.4f}, {0.1f, 0.035f, 0.05f}, eyes, 9);
        mesh.tube({head + Vec{s * 0.05f, 0.13f, 0.43f}, head + Vec{s * 0.2f, 0.16f, 0.4f},
                   head + Vec{s * 0.34f, 0.08f, 0.28f}},
                  {0.03f, 0.04f, 0.02f}, cloth, 7);
        mesh.tube({head + Vec{s * 0.03f, -0.2f, 0.48f}, head + Vec{s * 0.16f, -0.23f, 0.43f},
                   head + Vec{s * 0.24f, -0.34f, 0.37f}},
                  {0.03f, 0.03f, 0.01f}, gaps, 7);
    }
    mesh.tube({head + Vec{0, -0.46f, 0.36f}, head + Vec{0, -0.75f, 0.38f}}, {0.09f, 0.015f}, gaps, 8);
    return head;
}

}  // namespace

Mesh general(const Harness& harness, const Bearing& bearing) {
    // He is built from the ground up around x = 0 and looks along z. The loops over s make both
    // sides at once, with s = -1 the side of negative x.
    const auto& [cloth, plates, gaps, eyes, steel, trim, crest] = harness;
    Mesh mesh;
    for (const float s : {-1.f, 1.f}) {  // boots with turned up toes
        mesh.tube({{s * 0.42f, 0, -0.05f}, {s * 0.4f, 1, -0.05f}}, {0.3f, 0.27f}, cloth, 12);
        mesh.ball({s * 0.44f, 0.16f, 0.22f}, {0.26f, 0.2f, 0.45f}, cloth, 12);
    }
    robe(mesh, {0, 0, 0}, {{0.72f, 2.6f}, {0.88f, 1.9f}, {1.04f, 0.85f}}, 0.78f, 0.06f, cloth);
    // The armour overlaps the robe between heights 2.6 and 1.9, where it is 0.92 wide over a robe
    // of 0.88, so that no gap opens at its hem. Ten rows of scales also bring a hundred rivets
    // from robe.
    robe(mesh, {0, 0, 0}, {{0.56f, 4.3f}, {0.84f, 3.9f}, {0.84f, 3.1f}, {0.8f, 2.6f}, {0.92f, 1.9f}}, 0.78f, 0, plates,
         10);
    for (const float s : {-1.f, 1.f}) {
        // The halberd belongs to the arm at negative x. That hand is lifted and put forward to the
        // shaft; the other one hangs in either bearing.
        const bool hasHalberd = bearing.arms == Bearing::AtHalberd && s < 0;
        const Vec shoulder{s * 0.8f, 3.88f, 0}, elbow{s * 1.14f, 3, 0.04f},
            hand = hasHalberd ? Vec{-1.2f, 3.25f, 0.9f} : Vec{s * 1.14f, 2.12f, 0.3f};
        mesh.ball(shoulder, {0.33f, 0.33f, 0.34f}, cloth, 14);
        mesh.tube({shoulder, elbow, hand}, {0.33f, 0.28f, 0.2f}, cloth, 12);
        mesh.tube({mix(elbow, hand, 0.8f), mix(elbow, hand, 0.9f)}, {0.235f}, cloth, 12);  // a rolled cuff
        mesh.sheet(  // scales lie close around his upper arm
            32, 12,
            [&](float u, float t) {
                // The sleeve of scales starts closed above the shoulder and widens quickly: its
                // radius is 0.16 at t = 0 and 0.36 from t = 1/3 on, before scaled adds its relief.
                // It ends at 72 percent of the way to the elbow. 32 by 12 divisions fit 8 columns
                // and 4 rows, four and three to a scale.
                const float a = -2 * pi * u, r = 0.16f + 0.2f * std::sqrt(std::min(1.f, 3 * t)) + scaled(u, t, 8, 4);
                return mix(shoulder + Vec{0, 0.26f, 0}, elbow, 0.72f * t) + Vec{r * std::cos(a), 0, r * std::sin(a)};
            },
            plates);
        if (!hasHalberd) {  // open, his fingers hang down
            mesh.ball(hand + Vec{0, -0.1f, 0.03f}, {0.12f, 0.2f, 0.16f}, plates, 12);
            for (int i = 0; i < 4; ++i) {
                // The four fingers stand one behind the other along z, from 0.13 before the wrist
                // to 0.11 behind it, and -s bends their tips in toward his thigh.
                const Vec root = hand + Vec{s * 0.02f, -0.2f, 0.13f - 0.08f * float(i)};
                mesh.tube({root, root + Vec{0, -0.16f, 0.02f}, root + Vec{-s * 0.05f, -0.3f, 0.05f}},
                          {0.048f, 0.045f, 0.03f}, plates, 7);
            }
            continue;
        }
        // The shaft stands upright from the ground, 0.12 before the middle of the hand, so that
        // the fingers below can pass in front of it and close the grip. Its x and z come from the
        // hand: move that and shaft, point and blade go with it.
        const Vec pole = hand + Vec{0, 0, 0.12f};
        mesh.tube({{pole.x, 0, pole.z}, {pole.x, 6, pole.z}}, {0.065f}, darkWood, 8);
        mesh.ball(hand, {0.17f, 0.18f, 0.16f}, plates, 12);
        for (int i = 0; i < 4; ++i) {
            const float y = 0.13f - 0.085f * float(i);
            mesh.tube({hand + Vec{-0.14f, y, 0.04f}, pole + Vec{-0.1f, y, 0.09f}, pole + Vec{0.1f, y, 0.08f}},
                      {0.04f, 0.045f, 0.035f}, plates, 7);
        }
        // a spear's point above a blade that stands across
        const Vec top{pole.x, 5.9f, pole.z};
        mesh.lathe(top, {{0.09f, 0}, {0.09f, 0.14f}, {0.16f, 0.3f}, {0, 0.95f}}, steel, 6);
        mesh.sheet(
            10, 2,
            [&](float u, float t) {
                // The blade runs from its far tip at u = 0 to the shaft at u = 1. The 0.04 leaves
                // the tip some width, about 0.037, instead of a bare point; near the shaft it
                // reaches 0.13. The square of 1 - u lets the tip hang 0.16 lower, and the middle
                // of the three points across stands out as a ridge.
                const float wide = 0.13f * std::pow(std::sin(pi * (0.04f + 0.5f * u)), 0.6f);
                return top + Vec{0.85f * u - 0.95f, -0.18f - 0.16f * (1 - u) * (1 - u) + wide * (1 - 2 * t),
                                 0.06f * (1 - std::abs(2 * t - 1))};
            },
            steel);
        mesh.ball(top + Vec{0, -0.42f, 0.02f}, {0.13f, 0.2f, 0.13f}, crest, 9);
    }
    // a scarf, and his hair bound up on one side
    const Vec head = addHead(mesh, harness);
    for (int i = 0; i < 2; ++i)
        mesh.ball({0, 4.2f + 0.12f * float(i), 0.06f}, {0.54f - 0.08f * float(i), 0.12f, 0.48f - 0.06f * float(i)},
                  cloth, 18);
    // A bare head ends here with hair, ears and a band around the knot, and returns. What follows
    // belongs to the helmet alone, so parts that both need must come before this line.
    if (!bearing.isHelmed) {
        mesh.ball(head + Vec{0, 0.17f, -0.08f}, {0.47f, 0.47f, 0.46f}, gaps, 20);
        mesh.ball(head + Vec{0.18f, 0.76f, -0.04f}, {0.19f, 0.24f, 0.19f}, gaps, 12);
        for (const float s : {-1.f, 1.f})
            mesh.ball(head + Vec{s * 0.46f, -0.04f, 0.04f}, {0.06f, 0.15f, 0.1f}, plates, 9);
        mesh.lathe(head + Vec{0.16f, 0.54f, -0.04f}, {{0.2f, 0}, {0.23f, 0.05f}, {0.2f, 0.1f}}, trim, 12);
        return mesh;
    }
    // smooth below its plume, scales close around his neck
    mesh.lathe(head + Vec{0, 0.14f, -0.03f},
               {{0.56f, 0},
                {0.6f, 0.04f},
                {0.56f, 0.16f},
                {0.5f, 0.34f},
                {0.3f, 0.56f},
                {0.1f, 0.68f},
                {0.07f, 0.9f},
                {0, 0.92f}},
               plates, 24);
    mesh.lathe(head + Vec{0, 0.16f, -0.03f}, {{0.6f, 0}, {0.63f, 0.05f}, {0.6f, 0.1f}}, trim, 24);
    mesh.ball(head + Vec{0, 0.34f, 0.5f}, {0.13f, 0.15f, 0.07f}, trim, 12);
    mesh.sheet(
        48, 9,
        [&](float u, float t) {
            // Here the angle is counted from straight ahead. It runs from 0.32 pi to 1.68 pi,
            // around his back, and so leaves about 115 degrees open for the face. 48 divisions
            // give the 12 scales four each.
            const float a = pi * (0.32f + 1.36f * u), r = 0.54f - 0.02f * t + scaled(u, t, 12, 3);
            return head + Vec{r * std::sin(a), 0.2f - 0.62f * t, r * std::cos(a) - 0.03f};
        },
        plates);
    const Vec top = head + Vec{0, 1, -0.03f};
    for (int i = 0; i < 9; ++i) {
        const float a = 2 * pi * float(i) / 9, x = std::cos(a), z = std::sin(a);
        // Nine strands start at one point, rise a little, bow outward and fall past it, so that
        // the plume looks full from each side without a solid body.
        mesh.tube({top, top + Vec{0.12f * x, 0.12f, 0.12f * z}, top + Vec{0.2f * x, -0.06f, 0.2f * z},
                   top + Vec{0.2f * x, -0.3f, 0.2f * z}},
                  {0.05f, 0.07f, 0.065f, 0.01f}, crest, 7);
    }
    return mesh;
}

/// From the kiln: no two were burnt alike.
static Harness firedClay(float light, float red) {
    const Rgb burnt = Rgb{red, 1, 1 / red} * light;
    const Skin clay = carved(Rgb(0xc18257) * burnt, Rgb(0x7b4c33)),
               baked = carved(Rgb(0xda9363) * burnt, Rgb(0x945b3d));
    return {clay, baked, plain(Rgb(0x372217)), plain(Rgb(0x372217)), plain(Rgb(0x8a7a55)), baked, clay};
}

/// Of stone, burnt clay, bronze, iron.
/// As they stand before tombs: broad sleeves, a round cap, both hands at the tablet on which he notes his lord's words.
static Mesh tombWarden(const Harness& harness) {
    // He wears no metal and no plume: cloth, plates, gaps and eyes are what he and addHead take
    // from the harness, while steel, trim and crest have no effect on him.
    const Skin &stone = harness.cloth, &smoothed = harness.plates;
    Mesh mesh;
    // The hem reaches about 0.87 forward and the shoes 1.08, so that their tips show below a robe
    // that hides the rest.
    for (const float s : {-1.f, 1.f}) mesh.ball({s * 0.4f, 0.14f, 0.78f}, {0.27f, 0.2f, 0.3f}, smoothed, 12);
    robe(mesh, {0, 0, 0}, {{0.6f, 4.32f}, {0.98f, 3.9f}, {0.9f, 2.9f}, {0.96f, 1.6f}, {1.14f, 0.04f}}, 0.76f, 0.045f,
         stone);
    // Hands and tablet are both placed from this point, which keeps them together when it is
    // moved. The tablet's upper edge comes to 4.34, about as high as his chin.
    const Vec grip{0, 3.22f, 1.08f};
    for (const float s : {-1.f, 1.f}) {
        const Vec elbow{s * 1.16f, 3.05f, 0.3f}, hand = grip + Vec{s * 0.14f, 0, -0.06f};
        mesh.ball({s * 0.86f, 3.92f, 0}, {0.36f, 0.3f, 0.38f}, stone, 14);
        mesh.tube({{s * 0.9f, 3.9f, 0}, elbow, hand + Vec{s * 0.24f, -0.02f, -0.06f}}, {0.35f, 0.38f, 0.3f}, stone, 14);
        // they meet before him and hang to his knees: a gap between them would be taken for a sword
        robe(mesh, {s * 0.46f, 0, 0.74f}, {{0.34f, 3.3f}, {0.48f, 2.6f}, {0.56f, 1.5f}}, 0.5f, 0.06f, stone);
        robe(mesh, {s * 0.46f, 0, 0.74f}, {{0.57f, 1.68f}, {0.59f, 1.46f}}, 0.52f, 0.06f, smoothed);
        mesh.ball(hand, {0.16f, 0.17f, 0.14f}, smoothed, 10);
        // his collar closes to the right
        mesh.tube({{s * 0.42f, 4.3f, 0.3f}, {s * 0.1f, 3.85f, 0.72f}, {-0.16f, 3.5f, 0.76f}}, {0.09f, 0.1f, 0.08f},
                  smoothed, 8);
    }
    mesh.box(grip + Vec{-0.24f, -0.12f, 0}, grip + Vec{0.24f, 1.12f, 0.1f}, smoothed);
    const Vec head = addHead(mesh, harness);
    mesh.ball(head + Vec{0, 0.2f, -0.06f}, {0.48f, 0.46f, 0.48f}, stone, 20);
    mesh.lathe(head + Vec{0, 0.2f, -0.02f}, {{0.5f, 0}, {0.55f, 0.04f}, {0.55f, 0.24f}, {0.48f, 0.3f}}, smoothed, 24);
    // his hair is bound up below a round cap, a long pin holds both
    mesh.ball(head + Vec{0, 0.62f, -0.1f}, {0.36f, 0.4f, 0.4f}, stone, 18);
    mesh.tube({head + Vec{-0.82f, 0.6f, -0.04f}, head + Vec{0.82f, 0.6f, -0.04f}}, {0.07f}, smoothed, 8);
    for (const float s : {-1.f, 1.f})
        mesh.ball(head + Vec{s * 0.84f, 0.6f, -0.04f}, {0.12f, 0.12f, 0.12f}, smoothed, 9);
    return mesh;
}

// The variant counts round in fours: 0 is the warden in stone, 1 a warrior of clay, 2 of bronze, 3
// of iron, so 5 is clay again. It must not be negative, as the remainder would be too and would
// point before the list. The warriors take the default bearing of general.
static Mesh generalsBody(int variant) {
    const Skin stone = carved(Rgb(0xb1aa9a), Rgb(0x6f7260)), smoothed = carved(Rgb(0xc8c0ae), Rgb(0x858973)),
               red = plain(Rgb(0x9c2b1e)), soul = plain(Rgb(0x46d8d0), 0.8f);
    const Harness all[] = {
        {stone, smoothed, plain(Rgb(0x32332b)), plain(Rgb(0x32332b)), plain(Rgb(0xa9b0b2)), gold, stone},
        firedClay(1, 1),
        {oldBronze(Rgb(0x9a6a34), Rgb(0x4f7c68)), oldBronze(Rgb(0xdca040), Rgb(0x6a8c64)), plain(Rgb(0x2a1a10)),
         plain(Rgb(0x2a1a10)), plain(Rgb(0xb4b0a4)), gold, red},
        {oldBronze(Rgb(0x555c74), Rgb(0x2c3c50)), oldBronze(Rgb(0x8c98b8), Rgb(0x384e64)), plain(Rgb(0x10141c)),
         shining(Rgb(0x60ffe8)), plain(Rgb(0x8ca4b8)), soul, soul}};
    return variant % 4 ? general(all[variant % 4]) : tombWarden(all[0]);
}

Thing clayRank(int variant) {
    Thing model;
    // Variants differ in their dice as well as in who holds a halberd.
    Random dice(variant + 3);
    for (int i = 0; i < 4; ++i) {
        // Neighbours alternate between the two bearings, and an odd variant starts with the other
        // one. The cast relies on Arms having its two bearings at 0 and 1.
        const Bearing bearing{Bearing::Arms((i + variant) % 2)};
        // Full-size warriors are shrunk to about 0.4. Their places are -1.8, -0.6, 0.6 and 1.8,
        // give or take 0.06, and each is turned a little and burnt in his own tone, so the rank
        // does not look stamped.
        model.mesh.add(general(firedClay(dice(0.62f, 0.98f), dice(0.92f, 1.06f)), bearing),
                       {1.2f * (float(i) - 1.5f) + dice(-0.06f, 0.06f), 0, dice(-0.12f, 0.12f)}, dice(-0.28f, 0.28f),
                       dice(0.375f, 0.415f));
    }
    model.blocked = {rectangle(-2.2f, -0.4f, 2.2f, 0.4f)};
    model.flames = {unseen({0, 2, 1.8f}, 4, {1.3f, 0.9f, 0.55f})};
    return model;
}

Thing stoneGeneral(int variant) {
    Thing model;
    for (int i = 0; i < 3; ++i) {
        // Three courses of 0.24, half as wide as 1.5, 1.3 and 1.1, make a base 0.72 high; the
        // statue is set on just that height below. Change the count or the height of the courses
        // and it must follow.
        const float r = 1.5f - 0.2f * float(i);
        model.mesh.box({-r, 0.24f * float(i), -r * 0.85f}, {r, 0.24f * float(i + 1), r * 0.85f}, ashlar(Rgb(0x8f897a)));
    }
    model.mesh.add(generalsBody(variant), {0, 0.72f, 0});
    model.blocked = {rectangle(-1.5f, -1.3f, 1.5f, 1.3f)};
    // In the same order as the list in generalsBody. The first entry is an empty place for stone,
    // which gets no light, and keeps the other indices in step.
    constexpr Rgb lights[] = {{}, {0.2f, 0.18f, 0.16f}, {1.5f, 1, 0.55f}, {0.75f, 1.4f, 2.9f}};
    if (variant % 4)  // clay, bronze and iron would be lost in the night
        model.flames = {unseen({-1.2f, 3, 2.2f}, 5, lights[variant % 4])};
    return model;
}

Thing goldenIngot() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(5);
    const Skin shine = metal(Rgb(0xe9ae2c), 0.14f), pale = metal(Rgb(0xf4c64e), 0.14f);
    for (int i = 0; i < 2; ++i) {
        const float r = 2.1f - 0.3f * float(i);
        mesh.lathe({0, 0.32f * float(i), 0}, {{r, 0}, {r, 0.26f}, {r - 0.06f, 0.32f}, {0, 0.32f}},
                   ashlar(Rgb(0x8b7f70)), 8);
    }
    // The two steps end at 0.64, so the ingot sinks 0.02 into the upper one and no slit shows. It
    // has to be constexpr: the lambdas below capture nothing and can use it just because it is a
    // constant.
    constexpr float base = 0.62f;
    mesh.sheet(  // a boat whose ends rise
        48, 12,
        [](float u, float t) {
            // `open` shrinks the outline from 1 at the rim, t = 0, to 0.62 at the bottom. The
            // third power of `end` lifts the rim at the two tips and hardly elsewhere: 0.62 + 1.7
            // = 2.32 there, but 1.57 at the waist.
            const float a = -2 * pi * u, open = 0.62f + 0.38f * std::pow(1 - t, 0.7f);
            const float x = 1.85f * open * std::cos(a), end = std::abs(std::cos(a));
            return Vec{x, base + (1 - t) * (0.95f + 0.75f * end * end * end), 0.98f * open * std::sin(a)};
        },
        shine);
    mesh.sheet(
        48, 8,
        [](float u, float t) {
            // The upper side starts on the same curve as the hull's rim and has the same 48
            // divisions, so that their edges meet point for point; change one and the other must
            // follow. From there it dips by up to 0.12 and closes in the middle, where the pale
            // dome covers it.
            const float a = -2 * pi * u, end = std::abs(std::cos(a)) * (1 - t);
            return Vec{1.85f * (1 - t) * std::cos(a), base + 0.95f + 0.75f * end * end * end - 0.12f * std::sin(pi * t),
                       0.98f * (1 - t) * std::sin(a)};
        },
        shine);
    mesh.ball({0, base + 0.95f, 0}, {0.95f, 0.72f, 0.66f}, pale, 24);
    for (int i = 0; i < 150; ++i) {  // coins lie on the steps and around them
        // The height follows the steps: within 1.75 a coin lies on the upper one, within 2.05 on
        // the lower, farther out on the ground. Those last lie outside the blocked circle.
        const float a = dice(0, 2 * pi), r = dice(1.15f, 2.7f), y = r < 1.75f ? 0.64f : r < 2.05f ? 0.33f : 0.01f;
        const Vec at{r * std::cos(a), y, r * std::sin(a)};
        mesh.add(coin(i, 0.13f), at, a);
        // Every third coin gets another on top, 0.05 higher and a little aside. The radius is used
        // once more as its turn, which needs no further throw of the dice.
        if (i % 3 == 0) mesh.add(coin(1, 0.13f), at + Vec{0.04f, 0.05f, 0.02f}, r);
    }
    model.blocked = {circle(0, 0, 2.05f)};
    model.flames = {{{0, 2, 0.8f}, 5, {1, 0.8f, 0.42f}}};
    return model;
}

namespace {

/// Furrows of old bark wind along a bough, as deep as 1.
float furrow(float around, float along) {
    // The noise crosses 0.5 along winding lines. On such a line the furrow is 1 deep, and it fades
    // to 0 where the noise is 0.16 away. It changes much faster around than along, which stretches
    // the lines lengthwise.
    const float ridge =
        std::abs(roughness(2.6f * around + 0.5f * std::sin(1.3f * along), 0.55f * along, 405, 3) - 0.5f);
    return 1 - smooth(0, 0.16f, ridge);
}

/// Its arms: root, elbow, wrist.
constexpr Vec boughs[][3] = {{{-0.3f, 3.5f, -0.1f}, {-1.5f, 3.75f, 0.35f}, {-2.5f, 4.6f, 0.4f}},
                             {{-0.1f, 3.9f, -0.3f}, {-1, 4.8f, -0.3f}, {-1.7f, 5.5f, -0.2f}},
                             {{0.8f, 3.4f, -0.1f}, {1.9f, 3.6f, 0.45f}, {2.9f, 4.3f, 0.5f}},
                             {{0.7f, 3.9f, -0.3f}, {1.5f, 4.9f, -0.4f}, {2.3f, 5.3f, -0.3f}}};

/// A hollow trunk in which one sees a face: brows that frown, a nose where a bough broke off, a split that is a mouth.
float hauntedTrunk(Vec p) {
    using namespace clay;
    // Folding space at x = 0.22 lets one brow, cheek and eye socket serve for both sides: x =
    // -0.14 and x = 0.58 both give 0.58. What is asked with p instead, such as nose and chin,
    // exists once and may stand askew.
    const Vec q{0.22f + std::abs(p.x - 0.22f), p.y, p.z};  // its face is nearly even
    // From here on d is the distance to the wood, negative inside. join melts another part into
    // it, with its last number as the width of the seam. The order matters: limbs and face first,
    // then bark, then the cuts, so that sockets and mouth are not furrowed.
    float d = join(rod(p, {0, 0.2f, 0}, {0.1f, 1.5f, 0.05f}, 1, 0.82f),
                   rod(p, {0.1f, 1.5f, 0.05f}, {0.24f, 3.6f, -0.05f}, 0.82f, 0.86f), 0.3f);
    d = join(d, rod(p, {0.24f, 3.4f, -0.05f}, {0.3f, 4.4f, -0.25f}, 0.84f, 0.62f), 0.3f);
    for (int i = 0; i < 9; ++i) {  // roots crawl away
        // Drawn from i and fixed numbers, not from dice: this function runs anew for each point in
        // space, and all of them must see the same roots.
        const float a = 0.35f + 2 * pi * float(i) / 9, far = 1.75f + 0.6f * random(i, 1, 406),
                    turn = a + random(i, 2, 406) - 0.5f;
        const Vec knee{1.15f * std::cos(a), 0.34f, 1.05f * std::sin(a)},
            tip{far * std::cos(turn), -0.05f, far * std::sin(turn)};
        d = join(d, rod(p, {0.62f * std::cos(a), 1.25f, 0.62f * std::sin(a)}, knee, 0.3f, 0.25f), 0.28f);
        d = join(d, rod(p, knee, tip, 0.25f, 0.07f), 0.12f);
    }
    for (const auto& [root, elbow, wrist] : boughs)
        d = join(d, join(rod(p, root, elbow, 0.4f, 0.23f), rod(p, elbow, wrist, 0.23f, 0.12f), 0.08f), 0.22f);
    d = join(d, rod(q, {0.3f, 2.92f, 0.98f}, {0.98f, 3.36f, 0.66f}, 0.15f, 0.2f), 0.1f);
    d = join(d, rod(q, {0.62f, 2.5f, 0.84f}, {0.86f, 1.6f, 0.62f}, 0.14f, 0.2f), 0.14f);
    d = join(d, rod(p, {0.22f, 2.95f, 0.84f}, {0.27f, 2.42f, 1.06f}, 0.1f, 0.15f), 0.1f);
    d = join(d, rod(p, {0.25f, 1.12f, 0.8f}, {0.2f, 0.6f, 0.95f}, 0.36f, 0.26f), 0.2f);  // a chin
    // Bark has to follow the wood. High up and more than 1.05 from the trunk's axis its furrows
    // run along x, as the boughs do; elsewhere they run upward and are counted by the angle,
    // closer together near the roots.
    const bool isBough = p.y > 3.2f && std::abs(p.x - 0.25f) > 1.05f;
    // Adding to a distance moves the surface inward. Where a furrow is deepest the wood goes back
    // by 0.1 - 0.02 = 0.08, between furrows it swells by 0.02, and finer noise roughens both by up
    // to 0.03.
    d += 0.1f * (isBough ? furrow(3.4f * (p.y - 0.4f * std::abs(p.x)) + 2 * p.z, 1.5f * p.x)
                         : furrow(std::atan2(p.z, p.x - 0.1f) * (p.y < 0.8f ? 3.f : 2.2f), p.y)) -
         0.02f + 0.06f * (roughness(p.x * 4 + p.z, p.y * 4 - p.z, 407, 3) - 0.5f);
    d = carve(d, egg(q, {0.58f, 2.74f, 0.94f}, {0.26f, 0.15f, 0.26f}), 0.05f);
    const float torn = 0.09f * std::sin(17 * p.x) + 0.05f * std::sin(31 * p.x + 1);  // the wood split there
    // Raising y by 0.35 for each unit from the middle pulls the mouth down toward its corners,
    // about 0.2 at its ends, which makes it scowl. The splinters in treeSpirit repeat this slope.
    d = carve(d, egg({p.x, p.y + torn + 0.35f * std::abs(p.x - 0.22f), p.z}, {0.22f, 1.78f, 1}, {0.56f, 0.34f, 0.5f}),
              0.03f);
    // its crown broke off long ago, and it is hollow
    d = std::max(d,
                 p.y - 4.15f - 0.9f * roughness(3 * p.x, 3 * p.z, 408, 2) * (std::abs(p.x - 0.3f) < 0.9f ? 1.f : 9.f));
    // The cut before this one spares the boughs: with a noise of 0.5 it passes at 4.6 over the
    // trunk, but at 8.2 beyond 0.9 from its axis, above their highest wrist at 5.5. The hollow
    // comes last and widens upward, so that it stays open at the broken edge.
    return carve(d, rod(p, {0.3f, 3.9f, -0.2f}, {0.32f, 5.4f, -0.25f}, 0.3f, 0.6f), 0.04f);
}

}  // namespace

Thing treeSpirit() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(31);
    const Skin wood = carved(Rgb(0x6f5b4a), Rgb(0x56602f)), twig = bark(Rgb(0x5b4a3c)), rope = thatch(Rgb(0xa08a5c));
    // This assignment replaces whatever the mesh held, so it must stay ahead of all that is added.
    // The box leaves the boughs about 0.08 of room at x and at the top; whoever lengthens one must
    // widen it, too.
    mesh = moulded({-2.7f, -0.1f, -2.4f}, {3.1f, 5.7f, 2.5f}, 0.05f, hauntedTrunk, wood);
    for (const auto& bough : boughs) {  // arms end in fingers
        const Vec& wrist = bough[2];
        const float side = wrist.x < 0 ? -1.f : 1.f;
        for (int k = 0; k < 6; ++k) {
            const Vec knuckle = wrist + Vec{side * dice(0.1f, 0.6f), dice(-0.25f, 0.55f), dice(-0.3f, 0.4f)},
                      tip = knuckle + Vec{side * dice(0, 0.5f), dice(-0.1f, 0.6f), dice(-0.2f, 0.2f)};
            // The finger starts 0.15 back toward the elbow, inside the arm, which hides its blunt
            // end. `side` sends knuckles and tips away from the trunk on either side.
            mesh.tube({wrist - (wrist - bough[1]).unit() * 0.15f, knuckle, tip}, {0.1f, 0.055f, 0.01f}, twig, 6);
            mesh.tube({mix(wrist, knuckle, 0.8f), knuckle + Vec{side * dice(-0.2f, 0.3f), dice(0.1f, 0.4f), 0}},
                      {0.04f, 0.008f}, twig, 5);
        }
    }
    for (const float s : {-1.f, 1.f}) {  // something looks out
        // At 0.58 and -0.14, the middles of the two sockets that hauntedTrunk carves. Eyes and
        // sockets have to be moved together.
        const Vec at{0.22f + s * 0.36f, 2.72f, 0.8f};
        mesh.tube({at + Vec{-s * 0.13f, -0.05f, 0.04f}, at + Vec{0, 0, 0.05f}, at + Vec{s * 0.17f, 0.08f, -0.02f}},
                  {0.02f, 0.075f, 0.015f}, plain(Rgb(0x58c020), 0.9f), 9);
        mesh.ball(at + Vec{-s * 0.02f, 0, 0.09f}, {0.05f, 0.055f, 0.05f}, plain(Rgb(0xd8ff90), 1.3f), 9);
    }
    // A dim glow at the back of the mouth, whose hollow ends about z = 0.5; it is smaller than the
    // opening, so the torn wood frames it.
    mesh.ball({0.22f, 1.55f, 0.52f}, {0.42f, 0.3f, 0.1f}, plain(Rgb(0x142c0c), 0.3f), 14);
    for (int i = 0; i < 11; ++i) {  // splinters
        // The mouth of hauntedTrunk spans about 1.44 to 2.12 at its middle, and drop follows its
        // slope. Odd splinters hang from 2.1, even ones rise from 1.36, both rooted at the edge of
        // the wood. The sixth stands at x = 0.22, where drop is 0.
        const float x = -0.22f + 0.088f * float(i), drop = 0.35f * std::abs(x - 0.22f),
                    z = 0.98f - 0.6f * (x - 0.22f) * (x - 0.22f);
        const float y = (i % 2 ? 2.1f : 1.36f) - drop, far = (i % 2 ? -1 : 1) * dice(0.16f, 0.34f);
        mesh.tube({{x, y, z - 0.06f}, {x + dice(-0.03f, 0.03f), y + far, z}}, {0.055f, 0.006f}, bark(Rgb(0xa48c68)), 6);
    }
    std::vector<Vec> bond;  // monks bound it, with papers that hold for a while
    // The last point repeats the first and closes the ring. An even count is needed for that: the
    // small step of every other strand is 0 at both 0 and 60.
    for (int i = 0; i <= 60; ++i) {
        const float a = 2 * pi * float(i) / 60;
        bond.push_back({0.22f + 0.97f * std::cos(a), 3.86f + 0.05f * std::sin(3 * a) + 0.015f * float(i % 2),
                        0.95f * std::sin(a)});
    }
    mesh.tube(bond, {0.075f}, rope, 8);
    // Angles between 0 and pi, so that the papers hang on the front, with 1.57 in the middle. Each
    // one's width lies square to the direction in which it faces.
    for (const float a : {0.5f, 1.05f, 1.57f, 2.1f, 2.65f}) {
        const Vec out{std::cos(a), 0, std::sin(a)};
        sealPaper(mesh, Vec{0.22f, 3.84f, 0} + out * 1.06f, Vec{-0.14f * std::sin(a), 0, 0.14f * std::cos(a)},
                  out * 0.02f, out * 0.05f + Vec{dice(-0.05f, 0.05f), -dice(0.5f, 0.58f), 0.05f});
    }
    model.blocked = {circle(0.1f, 0, 1.15f)};
    model.flames = {unseen({0.2f, 2.6f, 1.3f}, 4.5f, {0.7f, 1, 0.72f}),
                    unseen({0.2f, 1.6f, 1.5f}, 2.4f, {0.4f, 1, 0.4f})};
    return model;
}

/// Lies on the water, cut in to its middle, as lilies' leaves are.
static void lilyPad(Mesh& mesh, float radius) {
    constexpr int ribs = 19;
    // The ribs share a full turn less 0.3, which leaves the notch of about 17 degrees.
    for (int i = 0; i < ribs; ++i) {
        const auto at = [&](float u, float t) {
            // `fold` is 1 at both borders of a rib and 0 in its middle, so the leaf rises toward
            // its veins and sags between them. The ninth power keeps the rim's curl to the
            // outermost part: at t = 0.8 it adds 0.013, at 1 it adds 0.1.
            const float a = 0.5f + (2 * pi - 0.3f) * (float(i) + u) / ribs, fold = std::abs(u - 0.5f) * 2;
            const float r = radius * t * (1 + 0.02f * std::sin(9 * a));
            return Vec{r * std::cos(a), 0.03f + 0.05f * t * fold * fold + 0.1f * std::pow(t, 9.f), r * std::sin(a)};
        };
        for (int ring = 0; ring < 4; ++ring) {  // darker toward its rim
            // A sheet has one skin, hence four rings to a rib for the shading. Below, 1 - u
            // reverses the direction across, which gives the leaf the same winding as a robe's
            // outside and turns its face up.
            const Rgb tone = mix(Rgb(0x5c9a4c), Rgb(0x24583a), 0.3f * float(ring)) * (i % 2 ? 1.f : 0.93f);
            mesh.sheet(
                6, 3, [&](float u, float t) { return at(1 - u, (float(ring) + t) / 4); }, plain(tone));
        }
        std::vector<Vec> vein;
        for (int k = 0; k <= 6; ++k) vein.push_back(at(0, 0.05f + 0.9f * float(k) / 6) + Vec{0, 0.015f, 0});
        mesh.tube(vein, {0.035f, 0.012f}, plain(Rgb(0x94c070)), 5);
    }
}

Thing greatToad() {
    using namespace clay;
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(51);
    lilyPad(mesh, 2.3f);
    // The distance to the skin, used twice: moulded shapes the toad from it, and the warts feel
    // their way down to it. So they keep to the body when its measures change.
    const auto body = [](Vec p) {  // it looks along z
        // Eyes, thighs, legs and toes are asked with q and thus come in pairs; rump, chest and
        // throat lie in the middle and need p.
        const Vec q{std::abs(p.x), p.y, p.z};
        float d =
            join(egg(p, {0, 0.72f, -0.35f}, {1.05f, 0.66f, 1}), egg(p, {0, 0.95f, 0.55f}, {0.86f, 0.5f, 0.62f}), 0.3f);
        d = join(d, egg(p, {0, 0.56f, 0.72f}, {0.62f, 0.42f, 0.5f}), 0.12f);      // its throat
        d = join(d, egg(q, {0.52f, 1.36f, 0.5f}, {0.27f, 0.25f, 0.27f}), 0.08f);  // its eyes
        d = join(d, egg(q, {1, 0.42f, -0.55f}, {0.42f, 0.46f, 0.66f}), 0.1f);     // thighs
        d = join(d, rod(q, {1.15f, 0.2f, -0.2f}, {1.4f, 0.1f, 0.45f}, 0.16f, 0.1f), 0.08f);
        d = join(d, rod(q, {0.72f, 0.62f, 0.45f}, {0.98f, 0.38f, 0.85f}, 0.2f, 0.15f), 0.08f);  // arms
        d = join(d, rod(q, {0.98f, 0.38f, 0.85f}, {0.82f, 0.08f, 1.2f}, 0.15f, 0.12f), 0.06f);
        for (const float toe : {-0.18f, 0.f, 0.18f})
            d = join(d, rod(q, {0.82f, 0.08f, 1.2f}, {0.86f + toe, 0.05f, 1.48f}, 0.07f, 0.05f), 0.03f);
        // The cut is a thin sheet, 0.028 high, that exists where z is above 0.45. The square of x
        // lifts its corners, by 0.03 at x = 0.6, into a broad grin.
        return carve(d, std::max(std::abs(p.y - 0.93f - 0.09f * p.x * p.x) - 0.014f, 0.45f - p.z), 0.03f);  // its mouth
    };
    Mesh toad =
        moulded({-1.7f, -0.05f, -1.5f}, {1.7f, 1.75f, 1.7f}, 0.045f, body, carved(Rgb(0x6a8a34), Rgb(0x8aa848)));
    for (int i = 0; i < 90; ++i) {  // warts, the largest along its back
        const float a = dice(0, 2 * pi), z = dice(-1.2f, 0.5f), size = dice(0.05f, 0.12f);
        // Falls from above in steps of 0.02 until it touches the skin, and gives up at 0.5. A wart
        // that misses the body is dropped, so there may be fewer than 90.
        Vec at{0.9f * std::cos(a), 1.9f, z};
        while (at.y > 0.5f && body(at) > 0) at.y -= 0.02f;
        if (at.y > 0.5f) toad.ball(at, {size, 0.6f * size, size}, plain(i % 3 ? Rgb(0x4c6a28) : Rgb(0xb8a040)), 8);
    }
    for (const float s : {-1.f, 1.f}) {
        toad.ball({0.58f * s, 1.4f, 0.64f}, {0.2f, 0.2f, 0.17f}, plain(Rgb(0xffb020), 0.9f), 14);
        // The pupil reaches z = 0.83, just 0.02 beyond the eyeball. Set farther back, it would
        // vanish inside.
        toad.ball({0.61f * s, 1.4f, 0.79f}, {0.13f, 0.05f, 0.04f}, plain(Rgb(0x120c08)), 10);
    }
    // Until here the toad was shaped in its own space, looking along z. Now it is turned, enlarged
    // and lifted onto the leaf as a whole; whatever should turn with it has to be added to `toad`
    // before this.
    mesh.add(toad, {0, 0.1f, 0}, -0.55f, 1.15f);
    model.blocked = {circle(0, 0, 2)};
    model.flames = {unseen({-0.8f, 1.8f, 2.2f}, 5, {0.9f, 1, 0.6f})};
    return model;
}

// An odd variant is violet, an even one pink; from 2 on the flower is smaller. So 3 is the small
// violet one.
Thing greatLotus(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    const Rgb tip = variant % 2 ? Rgb(0x8a48f0) : Rgb(0xec4a88), heart = variant % 2 ? Rgb(0xe4d8ff) : Rgb(0xffe9ec);
    lilyPad(mesh, 2.15f);
    struct Ring {
        int petals;
        float out, high, wide;
    };
    constexpr int steps = 12;
    // From the outermost ring, low and spread wide, to the innermost, steep and narrow. A ring
    // with an odd count is turned by half a petal.
    for (const auto& [petals, out, high, wide] : {Ring{11, 1.8f, 0.55f, 0.56f}, Ring{10, 1.55f, 1.1f, 0.56f},
                                                  Ring{8, 1.15f, 1.55f, 0.52f}, Ring{6, 0.68f, 1.75f, 0.42f}})
        for (int i = 0; i < petals; ++i) {
            const float a = 2 * pi * (float(i) + 0.5f * float(petals % 2)) / float(petals);
            const Vec way{std::cos(a), 0, std::sin(a)}, side{-way.z, 0, way.x};
            // A petal is cut into twelve strips because a sheet has one skin and its colour goes
            // from heart to tip. v runs on through them: a strip ends at the value where the next
            // begins, so no gap opens.
            for (int part = 0; part < steps; ++part)  // pale at the heart, deep at the tip
                mesh.sheet(
                    8, 1,
                    [&](float u, float t) {
                        const float v = (float(part) + t) / steps, across = (u - 0.5f) * 2;
                        // A petal starts at 39 percent of its width, is widest at v = 0.36 and
                        // closes at its tip. There the sine of pi may come out a hair below zero,
                        // and std::pow of a negative number with a broken exponent is not a
                        // number; std::max prevents that.
                        const float half =
                            wide *
                            std::pow(std::max(0.f, std::sin(pi * std::min(1.f, 0.1f + 0.9f * std::pow(v, 0.8f)))),
                                     0.8f);
                        // Edges are raised by the square of `across`, which cups the petal.
                        // Dividing by the sine of 1.35 makes the reach come to `out` at the tip,
                        // and the cube then draws it back by 0.12: for 1.8 the tip lies 0.2 + 1.8
                        // - 0.12 = 1.88 from the middle.
                        return Vec{0, 0.25f + high * std::pow(v, 1.4f) + 0.3f * across * across * half, 0} +
                               way * (0.2f + out * std::sin(1.35f * v) / std::sin(1.35f) - 0.12f * v * v * v) +
                               side * (half * across);
                    },
                    plain(mix(heart, tip, std::pow((float(part) + 0.5f) / steps, 1.6f)), 0.3f));
        }
    mesh.lathe({0, 0.3f, 0}, {{0.25f, 0}, {0.4f, 0.55f}, {0.38f, 0.62f}, {0, 0.6f}}, plain(Rgb(0xf4cf58), 0.6f), 16);
    for (int i = 0; i < 26; ++i) {  // its threads
        const float a = 2 * pi * float(i) / 26, r = i % 2 ? 0.48f : 0.36f;
        const Vec end{r * std::cos(a), i % 2 ? 0.98f : 1.1f, r * std::sin(a)};
        mesh.tube({{0.3f * std::cos(a), 0.45f, 0.3f * std::sin(a)}, end}, {0.02f, 0.03f}, plain(Rgb(0xffd978), 0.7f),
                  5);
        mesh.ball(end, {0.055f, 0.05f, 0.055f}, plain(Rgb(0xffb43c), 0.8f), 6);
    }
    model.blocked = {circle(0, 0, 1.7f)};
    model.flames = {{{0, 1.3f, 0.5f}, 5.5f, mix(tip, Rgb{1, 1, 1}, 0.35f)}};
    return variant >= 2 ? sized(model, 0.72f) : model;
}

/// People in a row on one step of a stand.
static void seated(Mesh& mesh, float half, int places, float front, float high, int who, float free, Random& dice) {
    // A low front row needs no platform of its own; higher rows get one from the ground up, 0.95
    // deep.
    if (high > 0.3f) mesh.box({-half, 0, front - 0.95f}, {half, high, front}, planks(Rgb(0xa27a52)));
    mesh.box({-half, high, front - 0.62f}, {half, high + 0.3f, front - 0.3f}, timber(lacquer));
    // `free` is the share of seats left empty: 0.1 leaves about one in ten. Numbers go up by 4
    // along a row and callers shift `who` by 5 from row to row, so no number comes twice in either
    // stand. The dice are passed on by reference, or the rows would repeat each other's throws.
    for (int i = 0; i < places; ++i)
        if (dice() > free)
            spectator(mesh, {-half + 0.45f + 0.78f * float(i), high + 0.3f, front - 0.46f}, 4 * i + who, dice);
}

Thing benches() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(41);
    constexpr float half = 2.4f;
    for (int row = 0; row < 2; ++row)
        seated(mesh, half, 6, 0.75f - 0.9f * float(row), 0.12f + 0.42f * float(row), 5 * row + 1, 0, dice);
    for (const float x : {-half - 0.12f, half + 0.12f}) {  // a ribbon between posts keeps them off the ring
        mesh.pillar({x, 0, 0.95f}, 0.85f, 0.07f, timber(lacquer), 8);
        mesh.ball({x, 0.92f, 0.95f}, {0.1f, 0.1f, 0.1f}, gold, 8);
    }
    mesh.tube({{-half - 0.1f, 0.7f, 0.95f}, {0, 0.5f, 0.98f}, {half + 0.1f, 0.7f, 0.95f}}, {0.04f},
              plain(Rgb(0xc03020)), 6);
    model.blocked = {rectangle(-half - 0.2f, -1.1f, half + 0.2f, 1.05f)};
    return model;
}

Thing tribune() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(17);
    constexpr float half = 3.4f;
    // Rows lie 0.95 behind one another, as deep as the platforms in seated, so that these join
    // without gaps; each is 0.55 higher for a view over the heads before it.
    for (int row = 0; row < 3; ++row)
        seated(mesh, half, 9, 0.9f - 0.95f * float(row), 0.5f + 0.55f * float(row), 5 * row, 0.1f, dice);
    mesh.box({-half, 0.06f, 0.9f}, {half, 0.47f, 0.94f}, plain(Rgb(0x8c2a20)));  // silk along the front
    mesh.box({-half, 0.1f, 0.94f}, {half, 0.14f, 0.96f}, gold);
    mesh.box({-half, 0, -2.08f}, {half, 3.6f, -2.02f}, plain(Rgb(0xb08a5c), 0.3f));  // light cloth behind them
    for (const float x : {-half, 0.f, half}) {
        mesh.pillar({x, 0, -2}, 3.75f, 0.11f, timber(lacquer), 9);
        mesh.pillar({x, 0, 0.95f}, 3.3f, 0.1f, timber(lacquer), 9);
        mesh.ball({x, 3.4f, 0.95f}, {0.14f, 0.16f, 0.14f}, gold, 9);
    }
    // Both halves start from the same ridge at 4.75 and fall to 3.75, or 4.15 at the raised ends;
    // the front one reaches out farther, 2.5 against 1.5. Multiplying x by `side` mirrors the rear
    // half's direction along with its slope, so that both turn the same face outward.
    for (const float back : {0.f, 1.f})  // a roof whose ends rise
        mesh.sheet(
            30, 6,
            [back](float u, float t) {
                const float end = std::pow(std::abs(u - 0.5f) * 2, 3.f), side = back ? -1.f : 1.f;
                return Vec{(u - 0.5f) * 2 * (half + 0.5f) * side, 4.75f - 1.35f * t + 0.35f * t * t + 0.4f * end * t,
                           -1 + side * (back ? 1.5f : 2.5f) * t};
            },
            roofTiles(slate));
    mesh.tube({{-half - 0.4f, 4.95f, -1}, {0, 4.8f, -1}, {half + 0.4f, 4.95f, -1}}, {0.13f}, smoothStone, 8);
    mesh.box({-half, 3.25f, 0.9f}, {half, 3.5f, 1}, plain(beam));
    // Twelve cloths of 0.56 cover 6.72 of the beam's 6.8. Each narrows to half its width below.
    for (int i = 0; i < 12; ++i) {  // silk hangs from its beam
        const float x = -half + 0.56f * float(i);
        mesh.quad({x, 3.25f, 1.02f}, {x + 0.56f, 3.25f, 1.02f}, {x + 0.42f, 2.95f, 1.04f}, {x + 0.14f, 2.95f, 1.04f},
                  plain(i % 2 ? Rgb(0x9c2b1e) : Rgb(0xc99a3c)));
    }
    for (const float x : {-half, half}) {
        mesh.ball({x, 2.75f, 1.25f}, {0.26f, 0.28f, 0.26f}, plain(Rgb(0xe0431f), 0.7f), 12);
        mesh.tube({{x, 3.1f, 1.25f}, {x, 2.3f, 1.25f}}, {0.035f}, gold, 6);
    }
    model.blocked = {rectangle(-half - 0.1f, -2.1f, half + 0.1f, 1)};
    // One light for each lantern, placed 0.25 before it.
    model.flames = {{{-half, 2.7f, 1.5f}, 4, {1, 0.62f, 0.45f}}, {{half, 2.7f, 1.5f}, 4, {1, 0.62f, 0.45f}}};
    return model;
}

Thing catapult() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin iron = plain(Rgb(0x55565a)), pale = timber(Rgb(0x96704a));
    // One side of the frame at a time. Both slanting legs lean in to x * 0.92 and meet at height
    // 3.5, where the iron axle rests on them; its place is written out again below and must agree.
    for (const float x : {-0.85f, 0.85f}) {
        mesh.box({x - 0.13f, 0.55f, -2}, {x + 0.13f, 0.85f, 2}, darkWood);
        mesh.tube({{x, 0.8f, -0.9f}, {x * 0.92f, 3.5f, 0.1f}}, {0.14f, 0.12f}, pale, 9);
        mesh.tube({{x, 0.8f, 1.1f}, {x * 0.92f, 3.5f, 0.1f}}, {0.14f, 0.12f}, pale, 9);
        mesh.box({x - 0.1f, 1.9f, -0.55f}, {x + 0.1f, 2.05f, 0.7f}, darkWood);
        for (const float z : {-1.45f, 1.45f}) {
            std::vector<Vec> rim;
            // Sets the wheels at 1.17, outside the beams, whose outer faces are at 0.98.
            const float out = x * 1.38f;
            // Point 20 falls on point 0 and closes the rim. Spokes go to every fourth point, in
            // five directions, and take the point just pushed, so this order must stay.
            for (int i = 0; i <= 20; ++i) {
                const float a = 2 * pi * float(i) / 20;
                rim.push_back({out, 0.62f + 0.56f * std::sin(a), z + 0.56f * std::cos(a)});
                if (i % 4 == 0) mesh.tube({{out, 0.62f, z}, rim.back()}, {0.05f}, pale, 6);
            }
            mesh.tube(rim, {0.09f}, darkWood, 7);
            mesh.ball({out, 0.62f, z}, {0.13f, 0.15f, 0.15f}, iron, 9);
        }
    }
    for (const float z : {-1.9f, 0.f, 1.9f}) mesh.box({-0.85f, 0.6f, z - 0.12f}, {0.85f, 0.82f, z + 0.12f}, darkWood);
    mesh.tube({{-1, 3.5f, 0.1f}, {1, 3.5f, 0.1f}}, {0.13f}, iron, 9);
    // The arm turns on the axle: 2.9 long toward the sling, 1.3 toward the box of stones, whose
    // weight hangs below its short end.
    mesh.tube({{0, 5.9f, -1.6f}, {0, 3.55f, 0.1f}, {0, 2.5f, 0.85f}}, {0.09f, 0.17f, 0.19f}, pale, 10);
    mesh.box({-0.55f, 1.35f, 0.45f}, {0.55f, 2.45f, 1.35f}, planks(Rgb(0x6a4a32)));  // full of stones
    for (int i = 0; i < 7; ++i)
        mesh.ball({-0.33f + 0.11f * float(i), 2.47f, 0.7f + 0.4f * float(i % 2)}, {0.2f, 0.16f, 0.2f},
                  rock(Rgb(0x857f72), Rgb(0x6c6f58)), 9);
    mesh.tube({{0, 5.9f, -1.6f}, {0.1f, 4.9f, -1.9f}, {0, 4.2f, -1.75f}}, {0.035f}, plain(Rgb(0xc9b27a)), 6);
    mesh.ball({0, 4.05f, -1.75f}, {0.3f, 0.28f, 0.3f}, rock(Rgb(0x857f72), Rgb(0x6c6f58)), 11);
    // Three stones on the ground, then three at 0.52, shifted by 0.2 so that they rest between
    // those below. The second blocked rectangle is for this pile.
    for (int i = 0; i < 6; ++i)  // more lie ready
        mesh.ball(
            {1.9f + 0.42f * float(i % 3) - 0.2f * float(i / 3), i < 3 ? 0.2f : 0.52f, 0.7f + 0.15f * float(i % 2)},
            {0.25f, 0.24f, 0.25f}, rock(Rgb(0x857f72), Rgb(0x6c6f58)), 10);
    model.blocked = {rectangle(-1.3f, -2, 1.3f, 2), rectangle(1.3f, 0.2f, 3, 1.1f)};
    return model;
}

}  // namespace art
