/*
 * Makes the beasts, giants and statues that stand on maps as landmarks. A dragon starts as a line
 * of points with feet; dragon() gives it body, crest, head and legs, sculpted turns that into a
 * mesh at its final scale, and made or awake may change its skins afterwards. The giants and the
 * fox are moulded from functions of space, and the others start from figures made elsewhere.
 * Points of a Dragon are in units before scaling, while places added to its mesh later are in
 * units after it.
 */
#include "art/maps/models/Legends.h"

#include <iterator>
#include <sstream>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/figures/beasts/Beasts.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Loong.h"
#include "art/figures/model/ManEater.h"
#include "art/figures/model/Phoenix.h"
#include "art/figures/model/Serpent.h"
#include "art/figures/model/Shapes.h"
#include "art/figures/model/Statue.h"
#include "art/maps/models/Arena.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/Giants.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Packaged.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Rooms.h"
#include "art/maps/models/Sculpted.h"
#include "art/maps/models/Stone.h"
#include "art/maps/models/Wonders.h"

namespace art {
namespace {

/// One of the beasts that art/figures/creatures.txt explains.
Sculpture posed(const std::string& words, const std::string& action, float moment) {
    // Words are split at white space, so a pair such as hide:3c2420 stays one entry of the row.
    std::istringstream in(words);
    const std::vector<std::string> row(std::istream_iterator<std::string>(in), {});
    return sculptedBeast(row, 0, true)(action, moment);
}

/// In its own colours, but of the same stuff as `like`.
Mesh made(Mesh beast, const Skin& like) {
    // Colour and glow stay the beast's own, which is why callers can pass metal({}) without a
    // colour. Skins with holes are left as they are.
    for (Skin& skin : beast.skins)
        if (!skin.holes) skin.pattern = like.pattern, skin.second = like.second, skin.relief = like.relief;
    return beast;
}

/// What shone on a beast before it was stone shines on, its eyes above all.
Mesh awake(Mesh stone, Rgb light) {
    // Meant to run after the stone has been laid on, and replaces the skin whole; a glow of 1.1 or
    // less leaves it stone.
    for (Skin& skin : stone.skins)
        if (skin.glow > 1.1f) skin = shining(light);
    return stone;
}

/// A dragon of the east whose body runs along a way from its neck to the tail's end, its back up wherever it can be.
struct Dragon {
    // In units before scaling. dragon() looks back four joints from the tail's end and divides by
    // the number of joints less one, so the way needs several points.
    std::vector<Vec> way;
    float yaw, pitch;  // of its head
    struct Leg {
        // A share of the spine's joints, not of its length: where joints lie close, the same step
        // in `at` moves the hip less.
        float at;  // on its way, 0 to 1
        // In the same space as `way`, not counted from the hip, and not right below it: the leg
        // takes its direction from the level part between them.
        Vec foot;
        float stout = 1;
    };
    std::vector<Leg> legs;
    // The axis must be the one through x 0 and z 0, since the place of a joint itself serves as
    // the direction away from it.
    bool winds = false;  // around an upright axis: its back looks away from it
};

/// A lock of hair, a spine or a claw, bent without corners.
Still pointed(const std::vector<Vec>& way, const std::vector<float>& girth, const Coat& coat) {
    std::vector<Vec> wide;
    // Radii travel as the x of vectors, so that the same smoothing bends them and yields as many
    // as there are points; `way` and `girth` therefore need equal counts.
    for (const float g : girth) wide.push_back({g, 0, 0});
    std::vector<float> radii;
    // Smoothing may swing below the given values, and a radius has to stay above zero.
    for (const Vec& g : smooth(wide)) radii.push_back(std::max(0.003f, g.x));
    return tube(smooth(way), radii, coat, 9);
}

// Body and crest come first, then tuft, head and legs, all in one Still. The loop over the joints
// carries two things from one joint to the next, the direction of the back and the length so far,
// so it has to run from neck to tail.
Still dragon(const Dragon& shape, const LoongHead::Colours& colours) {
    const LoongHead head(colours);
    const std::vector<Vec> spine = smooth(shape.way, 7);
    const int joints = int(spine.size());
    std::vector<float> girth;
    for (int i = 0; i < joints; ++i) {
        const float t = float(i) / float(joints - 1);
        // The neck starts at 0.6 of the full girth and fills out by t 0.15; the second factor then
        // thins the body down to 0.012 at the tail. Halfway it is about 0.21. The max keeps
        // rounding from handing pow a negative number.
        girth.push_back(0.23f * std::min(1.f, 0.6f + 2.6f * t) * std::pow(std::max(0.f, 1 - t * t), 0.6f) + 0.012f);
    }
    Still all = tube(spine, girth, head.skin, 16);
    // Relies on tube laying the corners joint after joint, the same number for each.
    const size_t row = all.corners.size() / size_t(joints);
    Vec back{1, 0.4f, 0};
    float length = 0;
    for (int i = 0; i < joints; ++i) {
        // From the joint before to the one after; at both ends the clamped index uses the joint
        // itself.
        const Vec along = (spine[size_t(std::min(i + 1, joints - 1))] - spine[size_t(std::max(i - 1, 0))]).unit();
        const Vec& here = spine[size_t(i)];
        // The old direction is kept and nudged upward, or outward if the body winds. Taking plain
        // up at each joint instead would fail where the body stands upright and let the back jump
        // around.
        back = back + (shape.winds ? Vec{here.x, 0.25f, here.z} : Vec{0, 0.35f, 0});
        // Takes away what runs along the body, so that back, along and across stand at right
        // angles.
        back = (back - along * back.dot(along)).unit();
        if (i) length += (spine[size_t(i)] - spine[size_t(i) - 1]).length();
        const Vec across = along.cross(back);
        for (size_t k = 0; k < row; ++k) {  // the belly's plates lie at a quarter
            auto& corner = all.corners[size_t(i) * row + k];
            const Vec out = corner.normal;
            // The turn is counted from the belly: pointing straight away from the back gives 0 and
            // so u 0.25, the back itself half a turn either way.
            const float turn = std::atan2(out.dot(across), -out.dot(back)) / (2 * pi);
            // Where the angle leaps from 0.5 to -0.5, u would fall from 0.75 to -0.25; a whole
            // turn is added here, or taken off below, to keep neighbours within half a turn.
            // Otherwise one face would squeeze nearly the whole skin into itself.
            corner.u = 0.25f + (k && turn + 0.25f < all.corners[size_t(i) * row + k - 1].u - 0.5f ? turn + 1 : turn);
            if (k && corner.u > all.corners[size_t(i) * row + k - 1].u + 0.5f) corner.u -= 1;
            // By length, not by joint, so scales keep their size where joints crowd.
            corner.v = 0.26f * length;
        }
        // Every second joint, clear of head and tail's end: those divisible by four carry a larger
        // lock of mane, those between a smaller spine of horn.
        if (i % 2 == 0 && i > 1 && i + 2 < joints) {  // its crest
            const float size = girth[size_t(i)] * (i % 4 ? 0.8f : 1.1f);
            // At 0.85 of the girth the root still sits inside the body, so it doesn't float on the
            // skin.
            const Vec root = spine[size_t(i)] + back * (0.85f * girth[size_t(i)]);
            all.add(pointed({root, root + back * (0.6f * size) + along * (0.3f * size),
                             root + back * (0.85f * size) + along * (1.1f * size)},
                            {0.34f * size, 0.2f * size, 0.004f}, i % 4 ? head.horn : head.mane));
        }
    }
    for (int i = 0; i < 9; ++i) {  // a tuft at the tail's end
        // The direction comes from the last three stretches together, which evens out a bend at
        // the very end. The nine locks fan out by up to 0.64 to each side, in three heights.
        const Vec end = spine.back(), along = (end - spine[size_t(joints) - 4]).unit(),
                  out = (along + Vec{(float(i) - 4) * 0.16f, 0.24f * float(i % 3 - 1), 0}).unit();
        all.add(pointed({end - along * 0.1f, end + out * 0.22f, end + out * (0.42f + 0.08f * float(i % 3))},
                        {0.03f, 0.05f, 0.004f}, head.mane));
    }
    head.addTo(all, {spine[0], shape.yaw, shape.pitch, 0.2f, 0.2f});
    for (const auto& [at, foot, stout] : shape.legs) {
        // The lower the foot hangs, the higher the elbow is pushed: with the foot 1 below the hip
        // it gains 0.16 + 0.3 = 0.46.
        const Vec hip = spine[size_t(at * float(joints - 1))], reach = foot - hip,
                  ahead = Vec{reach.x, 0, reach.z}.unit(), side = ahead.cross({0, 1, 0}),
                  elbow = mix(hip, foot, 0.45f) + Vec{0, 0.16f - 0.3f * reach.y, 0} + ahead * 0.06f,
                  wrist = foot + Vec{0, 0.2f, 0} - ahead * 0.02f;
        // One radius for each point of the smoothed leg: three stretches of four steps and the
        // start make 13. Change them along with the 4 below.
        std::vector<float> girth{0.2f,  0.185f, 0.165f, 0.14f, 0.12f, 0.11f, 0.1f,
                                 0.09f, 0.08f,  0.07f,  0.07f, 0.07f, 0.06f};
        for (float& g : girth) g *= stout;
        Still leg = tube(smooth({hip, elbow, wrist, foot}, 4), girth, head.skin, 10);
        for (int i = 0; i < 3; ++i)  // hair at its elbow
            all.add(pointed(
                {elbow, elbow + Vec{0, 0.1f + 0.05f * float(i), 0} - ahead * 0.16f + side * (0.08f * float(i - 1)),
                 elbow + Vec{0, 0.16f + 0.08f * float(i), 0} - ahead * 0.34f + side * (0.14f * float(i - 1))},
                {0.08f, 0.05f, 0.003f}, head.mane));
        // u from 0 to 1 becomes 0.42 to 1.08, which stays 0.17 away from the belly's 0.25 on
        // either side.
        for (auto& corner : leg.corners) corner.u = 0.42f + 0.66f * corner.u;  // scales alone
        all.add(leg);
        // Claws end 0.07 below the foot, so a foot meant to stand on the ground has to be set
        // about that high.
        for (int i = -1; i <= 1; ++i) {
            const Vec claw = (ahead + side * (0.6f * float(i))).unit();
            all.add(pointed({foot, foot + claw * 0.15f + Vec{0, 0.03f, 0}, foot + claw * 0.28f - Vec{0, 0.07f, 0}},
                            {0.06f, 0.045f, 0.003f}, head.horn));
        }
    }
    return all;
}

/// Below a skin of stone its own colours don't count.
LoongHead::Colours anyColours() {
    const Colour grey = Colour::of(0x808080);
    return {grey, grey, grey, grey, grey, grey};
}
// For made(), which puts the pattern of metal over them and leaves the colours alone.
LoongHead::Colours goldenColours() {
    return {Colour::of(0x806010), Colour::of(0xecc040), Colour::of(0xfff0a0),
            Colour::of(0xf0c860), Colour::of(0xa05c10), Colour::of(0xffe080)};
}

/// It lies in two coils, its neck raised from their middle.
Still restingDragon(const LoongHead::Colours& colours) {
    Dragon shape{.way = {{-0.42f, 1.98f, 0.56f},
                         {-0.26f, 2.06f, 0.28f},
                         {-0.02f, 1.84f, 0.06f},
                         {0.1f, 1.5f, 0.02f},
                         {0.08f, 1.16f, 0.08f}},
                 .yaw = -0.55f,
                 .pitch = -0.2f,
                 .legs = {{0.13f, {-0.44f, 0.88f, 0.56f}}, {0.13f, {0.5f, 0.88f, 0.5f}}}};
    constexpr int steps = 18;
    // Two and a quarter turns, starting at the back: radius 0.36 to 1.08, height 0.92 down to
    // 0.22. The neck above ends over their middle, and the tail's points below go on from x 1.08.
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, a = -0.5f * pi + 4.5f * pi * t, r = 0.36f + 0.72f * t;
        shape.way.push_back({r * std::cos(a), 0.92f - 0.7f * t, r * std::sin(a)});
    }
    for (const Vec at : {Vec{1.12f, 0.2f, 0.36f}, Vec{1.3f, 0.22f, 0.62f}, Vec{1.58f, 0.34f, 0.66f},
                         Vec{1.74f, 0.66f, 0.4f}, Vec{1.62f, 1.06f, 0.1f}, Vec{1.72f, 1.5f, -0.06f}})
        shape.way.push_back(at);
    return dragon(shape, colours);
}

/// Coins on a hill that is `high` in its middle.
void goldHeap(Mesh& mesh, float radius, float high, Random& dice) {
    // Clamped, since coins are strewn out to 1.08 of the radius, where pow would get a negative
    // number; out there the hill is 0 high.
    const auto hill = [&](float r) { return high * std::pow(std::max(0.f, 1 - r / radius), 0.8f); };
    mesh.sheet(
        30, 8,
        [&](float u, float t) {
            // Height follows the even radius while the outline waves, so the rim ends at -0.03,
            // just below the ground, all the way around.
            const float a = -2 * pi * u, r = radius * t * (1 + 0.1f * std::sin(3 * a) + 0.06f * std::sin(7 * a));
            return Vec{r * std::cos(a), hill(radius * t) - 0.03f, 0.8f * r * std::sin(a)};
        },
        metal(Rgb(0xb87d1e), 0.06f));
    for (int i = 0; i < 900; ++i) {
        // The root gives an even spread; z is squeezed by 0.8 like the hill, so that the coins lie
        // on it.
        const float a = dice(0, 2 * pi), r = radius * 1.08f * std::sqrt(dice()), lean = dice(-0.5f, 0.5f);
        mesh.add(coin(i, 0.12f, lean), {r * std::cos(a), hill(r) + 0.02f, 0.8f * r * std::sin(a)}, dice(0, 6));
    }
}

}  // namespace

Mesh beast(const std::string& words, const std::string& action, float moment, float scale,
           const std::optional<Skin>& stone) {
    // Without `stone` the beast keeps its own coats, which growHair reads for the ox.
    return sculpted(posed(words, action, moment), scale, stone);
}

/// Where the giant of the lava ends.
static float titan(Vec p) {
    // Gives a distance for one point and keeps no state, as moulded() asks it for many. The arms
    // hold the same places as those of thunderLord: one fist raised to 3.4, the other low at 0.55.
    float d = giantsTrunk(p);
    d = clay::join(d, giantsArm(p, {-2.3f, 2.05f, 0.35f}, {-2.2f, 3.0f, 0.6f}, {-2.18f, 3.4f, 0.68f}), 0.15f);
    d = clay::join(d, giantsArm(p, {2.3f, 1.55f, 0.15f}, {1.95f, 0.75f, 0.95f}, {1.8f, 0.55f, 1.25f}), 0.15f);
    return clay::join(d, giantsHead(p), 0.12f);
}

/// Where something breaks the surface of what shines: brighter from ring to ring, toward its middle.
struct Shine {
    Rgb rim{Rgb(0x5c1406)}, body{Rgb(0xd8500e)}, core{Rgb(0xffd070)};  // of lava
};
static void broken(Mesh& mesh, Vec at, float radius, const Shine& shine = {}) {
    const auto& [rim, body, core] = shine;
    constexpr int rings = 40;
    // Forty discs lie on each other, each 0.002 above the last, so that the smaller and brighter
    // one covers the larger and no two share a plane. The radius shrinks to 0.51 of the first, the
    // height ends at 0.088. About halfway the colour is that of `body`.
    for (int i = 0; i < rings; ++i) {
        const float t = float(i) / (rings - 1), reach = radius * (1 - 0.49f * t);
        const Rgb light = t < 0.5f ? mix(rim, body, 2 * t) : mix(body, core, 2 * t - 1);
        Skin surface = plain(light, 0.7f + 0.5f * t);
        surface.relief = 0;
        mesh.sheet(
            60, 1,
            [&](float u, float v) {
                const float a = -2 * pi * u,
                            r = reach * v * (1 + 0.09f * std::sin(5 * a + 1) + 0.06f * std::sin(11 * a + 1.5f * t));
                return at + Vec{r * std::cos(a), 0.01f + 0.002f * float(i), 0.9f * r * std::sin(a)};
            },
            surface);
    }
}

Thing lavaGiant(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    // The box has to hold the whole figure with its raised fist, or the mould would cut it off.
    // Horns are added later and don't count.
    Mesh giant = moulded({-2.9f, -0.1f, -1}, {2.9f, 4.2f, 1.9f}, 0.05f, titan, molten(Rgb(0x241a18), Rgb(0xff6210)));
    // Done before the face is added, so that eyes, horns and fangs keep their own u. The change
    // blends in between 0.95 and 0.6 from the middle of the face.
    for (auto& triangle : giant.triangles)  // his face has cooled, so that one can read it
        for (auto& c : triangle.corners) c.u = softly(0.95f, 0.6f, (c.at - Vec{0, 3.25f, 0.75f}).length());
    addGiantsFace(giant, rock(Rgb(0x38302e), Rgb(0x4c4440)), rock(Rgb(0x2a201c), Rgb(0x40322c)));
    mesh.add(giant, {}, -0.25f);
    broken(mesh, {}, 2.15f);                              // he wades, it splashes and burns
    for (const float x : {-1.45f, -0.75f, 0.7f, 1.5f}) {  // the game lets flames play over these
        // Flames further out stand further back, z 0.99 at x -0.75 but 0.73 at 1.5, and so follow
        // the round of the pool.
        const Vec at{x, 0.02f, 1.25f - 0.35f * std::abs(x)};
        model.flames.push_back({at + Vec{0, 0.12f, 0.05f}, 0.8f});
    }
    model.blocked = {circle(0, 0, 1.6f)};
    model.flames.push_back(unseen({0, 0.3f, 1.6f}, 5, {0.5f, 0.45f, 0.4f}));
    model.flames.push_back(unseen({0, 3.2f, 2}, 3, {0.7f, 0.55f, 0.45f}));
    // Odd variants are smaller; sized takes the finished model, so it has to come last.
    return variant % 2 ? sized(model, 0.78f) : model;
}

/// It rises out of a lake, loop after loop, its claws on the shore.
Thing lavaDragon() {
    Thing model;
    // The way dips under y 0 twice, down to -0.5 and -0.4, which makes separate loops rise out of
    // the lake.
    const Dragon shape{.way = {{-0.62f, 1.62f, 0.62f},
                               {-0.4f, 1.7f, 0.36f},
                               {-0.08f, 1.5f, 0.12f},
                               {0.08f, 1.02f, 0},
                               {-0.04f, 0.5f, -0.04f},
                               {0.02f, -0.1f, -0.1f},
                               {0.4f, -0.5f, -0.14f},
                               {0.72f, 0.1f, -0.1f},
                               {1.04f, 0.62f, 0},
                               {1.36f, 0.16f, 0.08f},
                               {1.52f, -0.4f, 0.06f},
                               {1.74f, -0.36f, -0.02f},
                               {1.9f, 0.16f, -0.1f},
                               {1.88f, 0.66f, -0.16f},
                               {2.06f, 1, -0.12f}},
                       .yaw = -0.6f,
                       .pitch = -0.12f,
                       .legs = {{0.3f, {-0.72f, 0.1f, 0.62f}, 1.3f}, {0.3f, {0.42f, 0.1f, 0.86f}, 1.3f}}};
    const Colour black = Colour::of(0x402018), ember = Colour::of(0x28100c), flame = Colour::of(0xff9c28);
    model.mesh = sculpted(dragon(shape, {black, black, black, black, ember, flame}), 2.1f);
    // Sorted by glow, brightest first: eyes above 0.25, the mane above 0.02, and all else becomes
    // lava. This has to come before the loop over the triangles, which looks for the molten
    // pattern.
    for (Skin& skin : model.mesh.skins)
        if (skin.glow > 0.25f) skin = shining(Rgb(0xfff0a0));
        else if (skin.glow > 0.02f) skin.glow = 0.16f;  // its mane burns, all along its back
        else skin = molten(Rgb(0x3c3636), Rgb(0xff6a14));
    for (auto& triangle : model.mesh.triangles)
        for (auto& c : triangle.corners) {
            // Pressed onto y 0 rather than removed; the discs of broken() begin at 0.01 and lie
            // over it.
            c.at.y = std::max(0.f, c.at.y);  // what lies below the surface is not seen
            if (model.mesh.skins[size_t(triangle.skin)].pattern == Pattern::Molten) c.u = 0.7f;  // as hot everywhere
        }
    // One pool for each place where the body crosses the surface, in scaled units: the second
    // crossing is near x 0.67 of the way, and 0.67 * 2.1 is about 1.4.
    for (const auto& [x, z, radius] :
         {std::tuple{0.f, 0.f, 1.7f}, {1.45f, -0.2f, 1.f}, {2.85f, 0.1f, 1.f}, {3.9f, -0.1f, 0.95f}})
        broken(model.mesh, {x, 0, z}, radius);
    model.blocked = {rectangle(-1.9f, -1, 4.4f, 1.5f)};
    for (const float x : {-0.9f, 0.9f, 2.8f}) model.flames.push_back({{x, 0.14f, 0.9f}, 0.8f});
    model.flames.push_back(unseen({-2, 2.4f, 2.2f}, 6, {1.3f, 2.1f, 3.4f}));
    return model;
}

Thing iceDragon() {
    Thing model;
    Still ice = restingDragon({Colour::of(0x0c3c70), Colour::of(0x4aa8e0), Colour::of(0xe0f8ff), Colour::of(0xa8dcf4),
                               Colour::of(0x3c78c8), Colour::of(0xd8f4ff)});
    // `art::` is needed because the local `ice` hides the function.
    model.mesh.add(made(sculpted(ice, 2.1f), art::ice({}, Rgb(0x56b4ea))));
    // The outer coil reaches 1.08 * 2.1, about 2.27.
    model.blocked = {circle(0, 0, 2.3f)};
    model.flames = {unseen({0, 1.5f, 1.5f}, 5.5f, {0.3f, 0.5f, 0.7f})};
    return model;
}

Thing crystalDragon() {
    Thing model;
    Random dice(17);
    Dragon rearing{.way = {{-0.62f, 2.3f, 0.62f},
                           {-0.44f, 2.42f, 0.34f},
                           {-0.12f, 2.24f, 0.1f},
                           {0.14f, 1.84f, 0},
                           {0.22f, 1.4f, 0.02f},
                           {0.1f, 0.98f, 0.1f},
                           {-0.2f, 0.62f, 0.16f}},
                   .yaw = -0.5f,
                   .pitch = -0.16f,
                   .legs = {{0.2f, {-0.72f, 1.36f, 0.72f}}, {0.2f, {0.62f, 1.3f, 0.68f}}}};
    for (int i = 0; i <= 12; ++i) {
        // Just under one turn along the ground, widening from 0.62 to 1.12 and sinking from 0.34
        // to 0.22.
        const float t = float(i) / 12, a = pi * (1.05f - 1.95f * t), r = 0.62f + 0.5f * t;
        rearing.way.push_back({r * std::cos(a), 0.34f - 0.12f * t, r * std::sin(a)});
    }
    for (const Vec at :
         {Vec{1.36f, 0.4f, -0.62f}, Vec{1.62f, 0.86f, -0.5f}, Vec{1.5f, 1.32f, -0.4f}, Vec{1.74f, 1.76f, -0.34f}})
        rearing.way.push_back(at);
    Mesh& mesh = model.mesh;
    mesh = made(sculpted(dragon(rearing, {Colour::of(0x2c1468), Colour::of(0x8c60f0), Colour::of(0xf0e4ff),
                                          Colour::of(0xc8b0ff), Colour::of(0x5040c8), Colour::of(0xa0f0ff)}),
                         2.1f),
                art::ice({}, Rgb(0xa884ff)));
    // it is of what grows here: shards break out of its back, and out of the ground around it
    const auto shard = [&](Vec from, Vec way, float radius) {
        crystal(mesh, from, way, radius, dice() < 0.7f ? Rgb(0x8a50ff) : Rgb(0x4c9cff), dice);
    };
    // Leaves out the first two points of the neck and the last three of the tail. Writing `i + 3
    // <` avoids taking 3 from an unsigned size.
    for (size_t i = 2; i + 3 < rearing.way.size(); ++i) {
        // Times 2.1, as the mesh is already scaled. The first seven points are the raised neck,
        // where shards break out backward and to one side; after them they point up and away from
        // the axis.
        const Vec at = rearing.way[i] * 2.1f, along = (rearing.way[i + 1] - rearing.way[i - 1]).unit(),
                  up = i < 7 ? Vec{0.7f, 0.5f, -0.5f} : Vec{at.x * 0.12f, 1, at.z * 0.12f};
        for (int k = 0; k < 2; ++k)
            shard(at + up.unit() * 0.28f, (up.unit() + along * dice(-0.1f, 0.7f)) * dice(0.35f, 0.75f),
                  dice(0.08f, 0.15f));
    }
    for (int i = 0; i < 26; ++i) {
        const float a = dice(0, 2 * pi), r = dice(2.2f, 2.9f);
        const Vec foot{r * std::cos(a), 0, 0.85f * r * std::sin(a)};
        // In front, where z is above 0.6, heights stay between 0.23 and 0.68, which keeps the view
        // of the dragon open; elsewhere they are 0.6 to 1.8.
        shard(foot, Vec{0.25f * foot.x, dice(0.5f, 1.5f) * (foot.z > 0.6f ? 0.45f : 1.2f), 0.25f * foot.z},
              dice(0.12f, 0.26f));
    }
    model.blocked = {circle(0, 0, 2.3f)};
    model.flames = {{{-0.2f, 1.9f, 0.9f}, 4.5f, {0.45f, 0.6f, 1}},
                    unseen({-0.6f, 0.6f, 2.2f}, 7, {0.22f, 0.27f, 0.6f})};
    return model;
}

Thing goldenDragon() {
    Thing model;
    Random dice(11);
    goldHeap(model.mesh, 3.3f, 1.1f, dice);
    model.mesh.add(made(sculpted(restingDragon(goldenColours()), 2.1f), metal({})), {0, 0.55f, 0});
    model.blocked = {circle(0, 0, 2.9f), circle(0, -3.6f, 3)};  // no beast is hidden right behind him
    model.flames = {{{0, 2, 1.5f}, 6, {0.8f, 0.62f, 0.32f}}};
    return model;
}

Thing jadeDragon() {
    Thing model;
    const Dragon crawling{.way = {{-0.62f, 1.5f, 0.6f},
                                  {-0.46f, 1.62f, 0.34f},
                                  {-0.18f, 1.5f, 0.1f},
                                  {-0.02f, 1.14f, 0.02f},
                                  {-0.02f, 0.7f, 0.08f},
                                  {0.16f, 0.46f, 0},
                                  {0.5f, 0.4f, -0.16f},
                                  {0.84f, 0.7f, -0.26f},
                                  {1.2f, 0.84f, -0.22f},
                                  {1.52f, 0.52f, -0.08f},
                                  {1.68f, 0.2f, 0.14f},
                                  {1.6f, 0.14f, 0.44f},
                                  {1.3f, 0.12f, 0.62f},
                                  {0.98f, 0.14f, 0.66f},
                                  {0.74f, 0.26f, 0.62f}},
                          .yaw = -0.6f,
                          .pitch = -0.12f,
                          .legs = {{0.3f, {-0.5f, 0.06f, 0.44f}, 1.1f},
                                   {0.3f, {0.32f, 0.06f, 0.6f}, 1.1f},
                                   {0.63f, {1.02f, 0.06f, 0.3f}, 1.1f}}};
    model.mesh = sculpted(dragon(crawling, {Colour::of(0x04181c), Colour::of(0x0e5040), Colour::of(0x84b040),
                                            Colour::of(0xa8a070), Colour::of(0x2c1440), Colour::of(0x8c48a8)}),
                          2.1f);
    // What glows gets brighter but keeps its colour, unlike in lavaDragon, where the skin is
    // replaced.
    for (Skin& skin : model.mesh.skins)
        if (skin.glow > 0.25f) skin.glow = 1.2f;
    const Shine poison{Rgb(0x0a2014), Rgb(0x184a22), Rgb(0x3a7424)};
    for (const auto& [x, z, radius] : {std::tuple{0.1f, 0.5f, 2.5f}, {2.3f, 0.3f, 2.3f}})
        broken(model.mesh, {x, 0, z}, radius, poison);
    Random dice(61);
    // From an angle and a share of the radius to an oval around x 1.2, z 0.45, with r 1 on its
    // rim: a 0 and r 1 give (4.7, 0, 0.45). Stones, whirls and bubbles all use it, so they move
    // together if it changes.
    const auto pool = [](float a, float r) {
        return Vec{1.2f + 3.5f * r * std::cos(a), 0, 0.45f + 2.1f * r * std::sin(a)};
    };
    for (int i = 0; i < 58; ++i) {  // stones hold it, some lie in it
        // Each stone keeps to its own 58th of the rim and strays by at most 0.3 of that, so no
        // wide gap opens.
        const float a = 2 * pi * (float(i) + dice(-0.3f, 0.3f)) / 58, size = dice(0.12f, 0.34f);
        model.mesh.ball(pool(a, dice(0.98f, 1.1f)), {size * dice(0.9f, 1.4f), size * 0.8f, size},
                        rock(Rgb(0x59564e) * dice(0.7f, 1.15f), Rgb(0x4c5c38)), 8);
    }
    for (int i = 0; i < 9; ++i) {  // slow whirls on it
        const float from = 0.7f * float(i), r = dice(0.4f, 0.9f), wide = dice(0.04f, 0.1f);
        model.mesh.sheet(
            14, 1,
            [&](float u, float v) {
                // A strip 1.3 radians long whose width swells and then shrinks to nothing at both
                // ends. The 0.1 puts it above the last disc of broken(), at 0.088.
                return pool(from + 1.3f * u, r + 0.08f * std::sin(5 * u) + (v - 0.5f) * wide * std::sin(pi * u)) +
                       Vec{0, 0.1f, 0};
            },
            plain(i % 2 ? Rgb(0x86c040) : Rgb(0x123a1c), 0.7f));
    }
    for (int i = 0; i < 46; ++i) {  // it seethes
        const float size = dice(0.05f, 0.2f);
        model.mesh.ball(pool(dice(0, 2 * pi), dice(0.4f, 0.95f)) + Vec{0, 0.06f, 0}, {size, size * 0.8f, size},
                        plain(mix(Rgb(0x2f7a2c), Rgb(0xa8e050), dice()), 0.55f), 10);
    }
    model.blocked = {rectangle(-1.6f, -1.2f, 4.1f, 2)};
    model.flames = {unseen({-0.5f, 0.4f, 2.4f}, 6, {0.5f, 0.75f, 0.36f}),
                    unseen({2.8f, 0.3f, 2.2f}, 5, {0.36f, 0.66f, 0.26f})};
    return model;
}

Thing treasure(int variant) {
    Thing model;
    // The seed follows the variant, so heaps of one size still have their coins in other places.
    Random dice(variant + 31);
    // Three sizes: variant 5 has a radius of 0.8, a height of 0.6 and blocks 0.64 around its
    // middle.
    const float radius = 1.5f - 0.35f * float(variant % 3);
    goldHeap(model.mesh, radius, 0.75f * radius, dice);
    model.blocked = {circle(0, 0, radius * 0.8f)};
    model.flames = {{{0, 0.8f, 0.6f}, 3, {1, 0.8f, 0.42f}}};
    return model;
}

Thing stoneTortoise() {
    Thing model;
    const Skin mossy = carved(Rgb(0x877d68), Rgb(0x47642a));
    // The stone goes on first, inside beast(); awake then gives light back to what still glows.
    model.mesh.add(
        awake(beast("tortoise alone hide:3c2420 edge:804028 light:ff7818", "idle", 0, 2, mossy), Rgb(0xffc850)), {},
        -0.75f);
    model.blocked = {circle(0, -0.2f, 2)};
    return model;
}

Thing firebird() {
    Thing model;
    Mesh& mesh = model.mesh;
    Mesh bird = sculpted(Phoenix().at("attack", 0.3f), 1.95f);
    for (Skin& skin : bird.skins) skin.glow += 0.12f;
    // A roll around z, which the single angle passed to mesh.add below doesn't give. Normals turn
    // along, or light would fall on the bird as if it flew level.
    for (auto& triangle : bird.triangles)  // it turns in its flight
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {0, 0, 1}, 0.16f), c.normal = turned(c.normal, {0, 0, 1}, 0.16f);
    mesh.add(bird, {0.42f, -0.35f, 0.2f}, -0.4f);
    Random dice(7);
    // 0 to 7 form the inner ring, 8 the middle, 9 to 20 the outer ring of twelve. The middle stone
    // is the tallest at 1.02; inner ones reach at most 0.85, outer ones 0.4.
    for (int i = 0; i < 21; ++i) {  // its feet hold the middle one
        const bool isOuter = i > 8;
        const float a = 2 * pi * float(i) / (isOuter ? 12 : 8),
                    r = isOuter ? dice(1.2f, 1.35f)
                        : i < 8 ? dice(0.6f, 0.72f)
                                : 0,
                    high = isOuter ? dice(0.1f, 0.4f)
                           : i < 8 ? dice(0.4f, 0.85f)
                                   : 1.02f;
        const Rgb tone = mix(Rgb(0x3c342f), Rgb(0x6a5c52), dice());
        mesh.lathe({r * std::cos(a), 0, 0.15f + r * std::sin(a)}, {{0.4f, 0}, {0.38f, high}, {0, high + 0.03f}},
                   rock(tone, tone * 1.2f), 6);
    }
    for (const float x : {-1.15f, 1.15f}) {  // out of whose ashes it rises; the game lets flames play over them
        fire(mesh, {x, 0.35f, 0.95f}, 0.42f, 1);
        model.flames.push_back({{x, 0.5f, 1.05f}, 2.5f, {0.35f, 0.35f, 0.35f}, true});
    }
    model.blocked = {circle(0, 0.15f, 1.6f)};
    model.flames.push_back({{0, 1.4f, 1.5f}, 6.5f, {0.35f, 0.35f, 0.35f}});
    return model;
}

Thing dragonGate(int variant) {
    const bool isSoul = variant % 2;
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(19);
    // each variant's feet stand where the ways of its lands pass between them
    const float half = isSoul ? 2.3f : 2.85f, deep = isSoul ? 1.15f : 0.7f;
    const Rgb light = isSoul ? Rgb(0x50f0f0) : Rgb(0xffa030);
    const Skin stone = isSoul ? carved(Rgb(0x6c7884), Rgb(0x3c5a5c)) : carved(Rgb(0xb4a88c), Rgb(0x6f7a4c)),
               iron = plain(Rgb(0x2e3236));
    constexpr float scale = 1.75f;
    for (const float s : {-1.f, 1.f}) {
        // Back to units before scaling: 2.85 / 1.75 = 1.63, which sculpted brings to 2.85 again.
        const float foot = half / scale;
        // `s` mirrors x and yaw, which makes the pair face each other. The way ends at -0.4, so
        // the tail's end stays in the ground.
        const Dragon rising{.way = {{s * (foot - 0.72f), 2.02f, 0.34f},
                                    {s * (foot - 0.5f), 2.14f, 0.14f},
                                    {s * (foot - 0.2f), 2.02f, 0.02f},
                                    {s * (foot + 0.02f), 1.66f, 0},
                                    {s * (foot + 0.04f), 1.2f, 0.04f},
                                    {s * (foot - 0.1f), 0.8f, 0.06f},
                                    {s * (foot - 0.12f), 0.4f, 0.02f},
                                    {s * (foot + 0.04f), 0, 0},
                                    {s * (foot + 0.1f), -0.4f, 0}},
                            .yaw = -s * 0.75f,
                            .pitch = -0.1f,
                            .legs = {{0.36f, {s * (foot - 0.5f), 1.3f, 0.34f}, 1.1f},
                                     {0.62f, {s * (foot + 0.26f), 0.42f, 0.4f}, 1.2f}}};
        mesh.add(awake(sculpted(dragon(rising, anyColours()), scale, stone), light));
        for (int i = 0; i < 26; ++i) {  // it broke out of the ground there
            const float a = dice(0, 2 * pi), r = std::sqrt(dice()), size = dice(0.16f, 0.38f);
            // Heaped like a cone: 0.5 high in the middle, down to the ground at the edge.
            mesh.ball({s * half + 0.75f * r * std::cos(a), 0.5f * (1 - r), deep * r * std::sin(a)},
                      {size, size * 0.75f, size}, rock(Rgb(0x6d6459) * dice(0.8f, 1.15f), Rgb(0x7b735f)), 9);
        }
        if (isSoul) {
            const Vec lamp{s * 1.42f, 2, 0.8f};  // in a cage
            mesh.tube({lamp + Vec{0, 1.1f, -0.3f}, lamp + Vec{0, 0.42f, 0}}, {0.025f}, iron, 5);
            mesh.ball(lamp, {0.2f, 0.28f, 0.2f}, plain(light, 1.2f), 12);
            // The bars bulge to 0.27 and so clear the lamp, which is 0.2 wide to each side.
            for (int i = 0; i < 8; ++i) {
                const float a = 2 * pi * float(i) / 8;
                mesh.tube({lamp + Vec{0, 0.42f, 0}, lamp + Vec{0.27f * std::cos(a), 0, 0.27f * std::sin(a)},
                           lamp - Vec{0, 0.4f, 0}},
                          {0.022f}, iron, 5);
            }
            model.flames.push_back(unseen(lamp + Vec{0, 0, 0.5f}, 4.5f, soulLight));
            // Here each foot blocks a box that reaches further back than forward; the other gate
            // has a circle at each foot and a small one for the torch beside it.
            model.blocked.push_back(rectangle(s * half - 0.7f, -1.5f, s * half + 0.7f, 0.8f));
        } else {
            const Vec torch{s * 3.61f, 0, 0.15f};
            mesh.tube({torch, torch + Vec{0, 1.3f, 0}}, {0.07f}, timber(Rgb(0x4e3222)), 8);
            mesh.lathe(torch + Vec{0, 1.22f, 0}, {{0.08f, 0}, {0.23f, 0.17f}, {0.18f, 0.2f}, {0, 0.15f}}, iron, 12);
            fire(mesh, torch + Vec{0, 1.41f, 0.08f}, 0.23f, 0.7f);
            addTorch(model, torch + Vec{0, 1.52f, 0.23f}, 6, 0.5f);
            model.blocked.push_back(circle(s * half, 0, 0.72f));
            model.blocked.push_back(circle(torch.x, torch.z, 0.23f));
        }
    }
    const Vec pearl{0, 3.55f, 0.4f};  // for which they fight; it burns
    // The fire stands 0.36 behind the pearl and starts below it, so that the pearl shows in front
    // of the flames. The necks begin at 2.02 * 1.75 = 3.54, level with it.
    fire(mesh, pearl - Vec{0, 0.42f, 0.36f}, 0.46f, 1.5f, isSoul ? Fuel::Soul : Fuel::Wood);
    mesh.ball(pearl, {0.34f, 0.34f, 0.34f}, metal(isSoul ? Rgb(0xb8dce0) : Rgb(0xe8d4b4), 0.3f), 28);
    model.flames.push_back(unseen({0, 2.4f, 1.8f}, 4.5f, isSoul ? Rgb{0.5f, 0.85f, 1} : Rgb{0.9f, 0.7f, 0.5f}));
    return model;
}

// Places come in at their final scale and are divided by it here, because sculpted multiplies
// again. An `out` of (0, 0, 1) gives a yaw of 0.
void dragonHead(Mesh& mesh, Vec neck, Vec out, const Skin& stuff) {
    constexpr float scale = 1.1f;
    const LoongHead head(anyColours());
    const Vec skull = (neck + out * 0.3f + Vec{0, 0.1f, 0}) * (1 / scale);
    Still still = tube({neck * (1 / scale), skull}, {0.13f, 0.17f}, head.skin, 12);
    head.addTo(still, {skull, std::atan2(out.x, out.z), 0, 0.12f, 0.2f});
    mesh.add(sculpted(still, scale, stuff));
}

Thing dragonPillar(int variant) {
    const bool isStone = variant % 2;
    constexpr float scale = 1.3f, around = 0.42f;
    Dragon wound{.way = {{-0.62f, 3.36f, 0.62f}, {-0.44f, 3.48f, 0.46f}, {-0.14f, 3.4f, 0.44f}},
                 .yaw = -0.6f,
                 .pitch = 0,
                 .legs = {{0.09f, {0.18f, 2.82f, 0.4f}, 0.7f}, {0.46f, {0.16f, 1.72f, 0.4f}, 0.7f}},
                 .winds = true};
    constexpr int steps = 30;
    // 2.3 turns down the shaft, from 3.22 to 0.67, at 0.42 from its axis. `winds` above keeps the
    // crest away from the shaft; without it the back would be pulled upward instead.
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, a = 0.38f * pi - 4.6f * pi * t;
        wound.way.push_back({around * std::cos(a), 3.22f - 2.55f * t, around * std::sin(a)});
    }
    // The bool serves as the column's variant; 1 is the one that fallenPillar lays down as well.
    Thing model = column(isStone);
    model.mesh.add(isStone ? sculpted(dragon(wound, anyColours()), scale, carved(Rgb(0xc2baa6), Rgb(0x7d8068)))
                           : made(sculpted(dragon(wound, goldenColours()), scale), metal({})));
    model.blocked = {circle(0, 0, 0.7f)};
    return model;
}

Mesh fallenPillar() {
    constexpr float scale = 1.12f, axis = 0.4f, around = 0.52f;
    // `winds` stays off: this axis lies level, and the back is to look up.
    Dragon wound{.way = {{1.32f, 1.62f, 0.62f}, {1.56f, 1.72f, 0.4f}, {1.72f, 1.44f, 0.2f}},
                 .yaw = -0.6f,
                 .pitch = -0.15f,
                 .legs = {{0.17f, {1.16f, 0.9f, 0.36f}, 0.8f}, {0.5f, {-0.5f, 0.9f, 0.34f}, 0.8f}}};
    constexpr int steps = 30;
    for (int i = 0; i <= steps; ++i) {
        // 2.2 turns along x. As 0.52 is more than the axis height of 0.4, the windings dip up to
        // 0.12 under the ground, where they are not seen.
        const float t = float(i) / steps, a = 4.4f * pi * t;
        wound.way.push_back({1.62f - 3.3f * t, axis + around * std::cos(a), -around * std::sin(a)});
    }
    wound.way.push_back({-1.95f, 1.15f, 0.2f});
    const Skin grey = carved(Rgb(0xb4ab96), Rgb(0x6f7a4c));
    Mesh mesh, shaft;
    shaft.add(column(1).mesh);
    // The column comes upright and is laid on its side here, by a quarter turn of both places and
    // normals.
    for (auto& triangle : shaft.triangles)
        for (auto& c : triangle.corners)
            c.at = turned(c.at, {0, 0, 1}, -pi / 2), c.normal = turned(c.normal, {0, 0, 1}, -pi / 2);
    // The shaft is added after scaling, so the axis height of the way is scaled by hand: 0.4 *
    // 1.12 = 0.448.
    mesh.add(shaft, {-2.75f, axis * scale, 0}, 0, 0.98f);
    mesh.add(sculpted(dragon(wound, anyColours()), scale, grey));
    return mesh;
}

Thing dancingDragon() {
    Thing model;
    Dragon shape{.way = {{-1.5f, 1.75f, 0.3f}, {-1.2f, 1.66f, 0.1f}}, .yaw = -0.9f, .pitch = -0.1f, .legs = {}};
    for (int i = 0; i <= 12; ++i) {  // up, down, to the front and back: those who carry it run in turns
        const float t = float(i) / 12;
        // 2.3 waves up and down go with 1.6 to front and back, so the two swings drift apart along
        // the body.
        shape.way.push_back(
            {-0.95f + 2.7f * t, 1.25f + 0.34f * std::cos(4.6f * pi * t), 0.42f * std::sin(3.2f * pi * t)});
    }
    const Still silk = dragon(shape, {Colour::of(0x8c1410), Colour::of(0xe8382a), Colour::of(0xffd060),
                                      Colour::of(0xf0b040), Colour::of(0xd89020), Colour::of(0xffe080)});
    Mesh& mesh = model.mesh;
    mesh.add(sculpted(silk, 1.9f), {0, 0, 0});
    for (const float x : {-2.f, -0.9f, 0.2f, 1.4f, 2.6f}) {  // whoever carried it is having a rest
        Vec body;
        int count = 0;
        // The mean of the corners within 0.12 of x tells where the body passes, so the pole ends
        // in its middle. The silk must be in the mesh by now; earlier poles are in it too, but
        // stand at least 1.1 away and don't count.
        for (const auto& triangle : mesh.triangles)
            if (const Vec at = triangle.corners[0].at; std::abs(at.x - x) < 0.12f) body = body + at, ++count;
        // No body here, no pole; this also keeps the division below from a count of 0.
        if (!count) continue;
        body = body * (1 / float(count));
        mesh.tube({{x, 0, body.z}, {x, body.y, body.z}}, {0.055f}, timber(palette::lacquer), 7);
        mesh.lathe({x, 0, body.z}, {{0.3f, 0}, {0.28f, 0.12f}, {0.1f, 0.2f}}, palette::stone, 10);
        model.blocked.push_back(circle(x, body.z, 0.3f));
    }
    model.flames = {unseen({-0.6f, 0.1f, 1.8f}, 7.5f, {1.1f, 0.95f, 0.72f})};
    return model;
}

Thing serpentIdol() {
    Thing model;
    Mesh& mesh = model.mesh;
    const float high = addPlinth(mesh, 2, 2.1f, Rgb(0x8f897a));
    Still necks;
    for (const float side : {-1.f, 1.f, 0.f}) {  // all out of one coil
        Still one = Serpent().at("idle", 0);
        for (auto& corner : one.corners) {
            // 0 up to y 0.36 and 1 from 1.41 on, so the coil stays where it is and the necks part
            // above it. A corner at y 0.885 has `up` 0.5: on a side neck its x is halved and then
            // shifted by 0.42. The middle neck has side 0 and keeps its shape.
            const float up = std::clamp((corner.at.y - 0.36f) / 1.05f, 0.f, 1.f);
            corner.at.x *= 1 - 0.5f * std::abs(side) * std::sin(pi * up) * float(corner.at.y > 0.5f);
            corner.at = corner.at + Vec{0.84f * side, -0.22f * std::abs(side), 0.15f * std::abs(side)} * up;
        }
        necks.add(one);
    }
    Mesh idol = sculpted(necks, 2.35f, carved(Rgb(0xa89c7c), Rgb(0x4f7a2c)));
    for (Skin& skin : idol.skins)
        if (skin.glow > 0.25f) skin = plain(Rgb(0xffb030), 1.3f);
    mesh.add(idol, {0, high, 0});
    model.blocked = {circle(0, 0, 2)};
    model.flames = {unseen({0, 0.3f, 2.4f}, 5, {0.9f, 0.75f, 0.45f})};
    return model;
}

// Draws one stroke and then two forks by calling itself. Thickness falls from 1 to 0.6 to 0.36,
// and below 0.5 it stops forking, so a call with 1 draws 1 + 2 + 4 = 7 strokes. `way` should have
// length 1 and lie in the plane of x and y, since the side to which the stroke strays is taken
// from those two.
void bolt(Mesh& mesh, Vec from, Vec way, float length, float thick, Random& dice) {
    const Vec side{-way.y, way.x, 0};
    std::vector<Vec> points{from};
    for (int i = 1; i <= 7; ++i)
        points.push_back(from + way * (length * float(i) / 7) + side * (dice(-0.13f, 0.13f) * length));
    // The wide dark stroke lies behind, the thin bright one in front. The eight radii below match
    // the eight points.
    for (const auto& [radius, ahead, skin] : {std::tuple{0.07f, -0.08f, plain(Rgb(0x17386c), 0.7f)},
                                              {0.036f, 0.f, plain(Rgb(0x3f7fd8), 1)},
                                              {0.014f, 0.06f, plain(Rgb(0xe4f4ff), 1.3f)}}) {
        std::vector<Vec> line = points;
        for (Vec& at : line) at = at + Vec{0, 0, ahead};
        mesh.tube(line,
                  {radius * thick, radius * thick, radius * thick, radius * thick, radius * thick,
                   radius * thick * 0.7f, radius * thick * 0.4f, 0.002f},
                  skin, 6);
    }
    if (thick < 0.5f) return;
    for (const size_t i : {2, 4}) {
        const float turn = (i == 2 ? 1.f : -1.f) * dice(0.5f, 0.9f);
        bolt(mesh, points[i], (way + side * turn).unit(), length * 0.5f, thick * 0.6f, dice);
    }
}

/// The beak of a hawk below round eyes, hair like flames.
static void addHawksFace(Mesh& mesh, const Skin& horn, const Skin& hair) {
    mesh.tube({{0, 3, 0.55f}, {0, 3, 0.98f}, {0, 2.94f, 1.38f}, {0, 2.76f, 1.72f}, {0, 2.48f, 1.80f}},
              {0.42f, 0.40f, 0.27f, 0.13f, 0.01f}, horn, 16);
    mesh.tube({{0, 2.66f, 0.6f}, {0, 2.64f, 1.05f}, {0, 2.62f, 1.5f}}, {0.30f, 0.22f, 0.01f}, horn, 14);
    for (const float s : {-1.f, 1.f}) {
        const Vec eye{s * 0.34f, 3.24f, 0.86f};
        // Socket, glowing ball and pupil lie further and further forward, the last two by 0.06 and
        // 0.15, or the socket would swallow them.
        mesh.ball(eye, {0.17f, 0.17f, 0.13f}, plain(Rgb(0x1c2434)), 14);
        mesh.ball(eye + Vec{s * 0.02f, 0, 0.06f}, {0.125f, 0.125f, 0.10f}, plain(Rgb(0x8fd0ff), 1.2f), 14);
        mesh.ball(eye + Vec{s * 0.03f, 0, 0.15f}, {0.05f, 0.06f, 0.03f}, plain(Rgb(0x10141c)), 9);
        mesh.tube({{s * 0.10f, 3.34f, 1.02f}, {s * 0.36f, 3.47f, 0.96f}, {s * 0.74f, 3.74f, 0.6f}},
                  {0.07f, 0.10f, 0.01f}, hair, 9);
    }
    for (int i = 0; i < 13; ++i) {
        // Locks mirror each other around i 6, and every other one lies 0.35 further back, which
        // makes two rows. The max keeps the outer tips above y 3.7.
        const float a = 0.42f * float(i - 6), tall = 1.05f - 0.05f * std::abs(float(i - 6)),
                    back = i % 2 ? -0.25f : 0.1f;
        mesh.tube({{0.52f * std::sin(0.8f * a), 3.3f + 0.25f * std::cos(a), 0.3f + back},
                   {0.72f * std::sin(0.8f * a), 3.75f + 0.3f * tall * std::cos(a), 0.15f + back},
                   {0.86f * std::sin(0.9f * a), 3.7f + tall * std::max(0.2f, std::cos(a)), -0.1f + back}},
                  {0.20f, 0.17f, 0.01f}, hair, 8);
    }
}

Thing thunderLord() {
    Thing model;
    Mesh& mesh = model.mesh;
    const float high = addPlinth(mesh, 2, 1.9f, Rgb(0x6f7480));
    const Skin steel = oldBronze(Rgb(0x62749c), Rgb(0x3a5c74)), gold = metal(Rgb(0xd9a437)),
               dark = metal(Rgb(0x4c5468));
    constexpr float size = 0.62f;
    Mesh lord = standingGiant({{-2.3f, 2.05f, 0.35f}, {-2.2f, 3, 0.6f}, {-2.18f, 3.4f, 0.68f}},
                              {{2.3f, 1.55f, 0.15f}, {1.95f, 0.75f, 0.95f}, {1.8f, 0.55f, 1.25f}}, steel);
    addHawksFace(lord, gold, plain(Rgb(0xb8381c), 0.25f));
    for (const float s : {-1.f, 1.f}) addGiantsWing(lord, s, dark, steel);
    addLoincloth(lord, gold, plain(Rgb(0x7c241c)));
    // a hammer to strike with, a wedge that splits the sky
    lord.tube({{-2.15f, 3.1f, 0.5f}, {-2.3f, 4.6f, 1.5f}}, {0.12f}, timber(Rgb(0x5a2a20)), 9);
    lord.tube({{-3.05f, 4.55f, 1.35f}, {-1.5f, 4.65f, 1.55f}}, {0.46f}, dark, 12);
    for (const float x : {-3.05f, -1.5f}) lord.ball({x, 4.6f, 1.45f}, {0.1f, 0.45f, 0.45f}, steel, 14);
    for (const float x : {-3.05f, -1.6f}) lord.tube({{x, 4.6f, 1.42f}, {x + 0.12f, 4.6f, 1.44f}}, {0.52f}, gold, 12);
    lord.tube({{1.75f, 1.3f, 1.05f}, {1.85f, 0.2f, 1.5f}, {1.95f, -0.9f, 1.95f}}, {0.2f, 0.17f, 0.01f}, gold, 8);
    // His feet stand at -2.5 in his own units, so he is raised by 2.5 * 0.62 = 1.55 to stand on
    // the plinth. The hammer and wedge went in before this and shrink with him.
    mesh.add(lord, {0, high + 2.5f * size, 0.2f}, -0.3f, size);
    const Vec middle{0, high + 2.1f, -0.75f};
    std::vector<Vec> hoop;
    for (int i = 0; i <= 40; ++i)
        hoop.push_back(middle + Vec{2 * std::cos(pi * float(i) / 20), 2 * std::sin(pi * float(i) / 20), 0});
    mesh.tube(hoop, {0.08f}, gold, 8);
    Random dice(5);
    for (int i = 0; i < 9; ++i) {  // each of his drums is a clap of thunder
        // An arc open at the bottom: -27 degrees at i 0, 90 at i 4, right above him, and 207 at i
        // 8.
        const float a = pi * (float(i) / 8 * 1.3f - 0.15f);
        const Vec out{std::cos(a), std::sin(a), 0}, at = middle + out * 2;
        // sized works on a Thing, so the drum is wrapped in one to be shrunk and then unwrapped
        // again.
        mesh.add(sized({.mesh =
                            [] {
                                Mesh one;
                                drum(one, {}, 1, 0.5f);
                                return one;
                            }()},
                       0.36f)
                     .mesh,
                 at);
        // The dice go on from drum to drum, so the bolts don't all take the same course.
        bolt(mesh, at + out * 0.4f, out, 1.15f, 1, dice);
        model.flames.push_back({at + out * 0.8f, 1.6f, {0.25f, 0.5f, 1.1f}});
    }
    model.blocked = {circle(0, 0, 1.8f)};
    model.flames.push_back(unseen({-0.6f, 1.4f, 2.2f}, 7, {0.6f, 0.85f, 1.3f}));
    return model;
}

Thing manEater() {
    Thing model;
    Still flower = ManEater().at("idle", 0);
    // Each coat is painted into a picture of 96 by 96, worn there, and then replaced by it, so
    // this has to come before sculpted.
    for (Coat& coat : flower.coats) {  // it has stood in the rain, and nobody polishes it
        constexpr int size = 96;
        Picture old(size, size);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const float u = (float(x) + 0.5f) / size, v = (float(y) + 0.5f) / size;
                const auto c = coat.at(u, v, u, v, 0);
                const float grey = 0.3f * c.r + 0.55f * c.g + 0.15f * c.b, rot = roughness(u * 7, v * 7, 83);
                // About a third of the way to grey and 0.8 as bright, then up to half stain as
                // `rot` goes from 0.5 to 0.72. A part of 0.8 over a grey of 0.4 becomes 0.53, and
                // 0.37 under the full stain of 0.2.
                const auto worn = [&](float part, float stain) {
                    return toByte(
                        std::lerp(std::lerp(part, grey, 0.34f) * 0.8f, stain, 0.5f * smooth(0.5f, 0.72f, rot)));
                };
                // Alpha is not worn, so what was cut out of a petal stays cut out.
                old.at(x, y) = {worn(c.r, 0.2f), worn(c.g, 0.17f), worn(c.b, 0.1f), toByte(c.a)};
            }
        coat.colour = Texture::of(std::move(old)), coat.glow *= 0.3f;
    }
    model.mesh = sculpted(flower, 1.8f);
    model.blocked = {circle(0, 0, 1)};
    return model;
}

/// The fox that is a demoness: she sits upright, her muzzle narrow, her ears high.
static float vixen(Vec p) {
    using namespace clay;
    // Folding x to one side makes a part built from `q` appear on both; parts on the middle line
    // use `p`.
    const Vec q{std::abs(p.x), p.y, p.z};
    float d = join(egg(p, {0, 0.6f, -0.32f}, {0.48f, 0.56f, 0.6f}),
                   rod(p, {0, 0.75f, -0.2f}, {0, 1.38f, 0.18f}, 0.4f, 0.29f), 0.25f);
    d = join(d, egg(p, {0, 1.28f, 0.34f}, {0.27f, 0.42f, 0.24f}), 0.15f);
    d = join(d, rod(p, {0, 1.4f, 0.2f}, {0, 2, 0.36f}, 0.25f, 0.19f), 0.15f);
    d = join(d, egg(q, {0.4f, 0.48f, -0.05f}, {0.22f, 0.42f, 0.46f}), 0.08f);
    d = join(d, egg(q, {0.43f, 0.1f, 0.34f}, {0.12f, 0.1f, 0.27f}), 0.05f);
    d = join(d, rod(q, {0.2f, 1.15f, 0.32f}, {0.16f, 0.55f, 0.5f}, 0.16f, 0.1f), 0.08f);
    d = join(d, rod(q, {0.16f, 0.55f, 0.5f}, {0.16f, 0.12f, 0.54f}, 0.1f, 0.085f), 0.05f);
    d = join(d, egg(q, {0.16f, 0.09f, 0.63f}, {0.11f, 0.09f, 0.17f}), 0.05f);
    // The head has its own space. foxSpirit repeats this middle as `skull` and places nose, eyes
    // and paint by it, so both have to change together.
    const Vec h = p - Vec{0, 2.15f, 0.46f}, m{std::abs(h.x), h.y, h.z};
    float head = egg(h, {0, 0, 0}, {0.3f, 0.27f, 0.29f});
    head = join(head, rod(h, {0, -0.04f, 0.2f}, {0, -0.13f, 0.6f}, 0.15f, 0.055f), 0.1f);
    head = join(head, rod(m, {0.14f, -0.08f, 0.1f}, {0.44f, -0.2f, -0.02f}, 0.14f, 0.01f), 0.1f);
    head = join(head, rod(m, {0.16f, 0.18f, -0.04f}, {0.3f, 0.66f, -0.08f}, 0.14f, 0.01f), 0.05f);
    // Hollows the ears, so it must follow the join that adds them.
    head = carve(head, rod(m, {0.18f, 0.26f, 0.1f}, {0.28f, 0.5f, 0.03f}, 0.075f, 0.01f), 0.03f);
    return join(d, head, 0.08f);
}

Thing foxSpirit() {
    Thing model;
    const Skin white = plain(Rgb(0xe9e6ea)), red = plain(Rgb(0xd8343a), 0.25f), black = plain(Rgb(0x201418));
    // The ears end near 2.15 + 0.66 = 2.81, under the box's top of 3; a taller fox needs a taller
    // box.
    Mesh fox = moulded({-0.9f, -0.1f, -1.1f}, {0.9f, 3, 1.3f}, 0.035f, vixen, white);
    const Vec skull{0, 2.15f, 0.46f};
    const auto face = [&](float x, float y, float z) { return skull + Vec{x, y, z}; };
    fox.ball(face(0, -0.1f, 0.65f), {0.045f, 0.035f, 0.035f}, black, 9);
    fox.tube({face(0, 0.27f, 0.12f), face(0, 0.19f, 0.23f), face(0, 0.09f, 0.3f)}, {0.01f, 0.035f, 0.008f}, red, 8);
    for (const float s : {-1.f, 1.f}) {
        fox.tube({face(s * 0.07f, -0.02f, 0.31f), face(s * 0.15f, 0.04f, 0.27f), face(s * 0.27f, 0.14f, 0.13f)},
                 {0.012f, 0.05f, 0.008f}, red, 8);  // painted lids, and eyes in them
        // 0.025 in front of the painted lid, or the paint would cover it.
        fox.tube({face(s * 0.09f, 0, 0.335f), face(s * 0.15f, 0.035f, 0.305f), face(s * 0.21f, 0.08f, 0.235f)},
                 {0.006f, 0.034f, 0.005f}, shining(Rgb(0xffc030)), 8);
        fox.ball(face(s * 0.145f, 0.033f, 0.336f), {0.009f, 0.026f, 0.01f}, black, 7);
        fox.tube({face(s * 0.19f, 0.24f, 0.04f), face(s * 0.24f, 0.4f, 0.02f), face(s * 0.28f, 0.54f, -0.02f)},
                 {0.05f, 0.045f, 0.005f}, plain(Rgb(0xc8505a)), 8);
    }
    Random dice(9);
    const Skin shade = plain(Rgb(0xd4d0dc));
    const auto hair = [&](Vec from, Vec to, const Skin& skin) {
        fox.tube({from, mix(from, to, 0.5f) + Vec{0, 0, 0.01f}, to}, {0.035f, 0.032f, 0.002f}, skin, 5);
    };
    for (int i = 0; i < 90; ++i) {  // a ruff
        // Angles within 1.5 radians of the front leave her back bare, and the root puts more of
        // the hair low down than high up.
        const float t = std::sqrt(dice()), a = dice(-1.5f, 1.5f), r = 0.2f + 0.05f * t;
        const Vec root{r * std::sin(a), 1.85f - 0.6f * t, 0.3f + 0.02f * t + r * std::cos(a)};
        hair(root, root + Vec{0.1f * std::sin(a), -0.26f, 0.07f * std::cos(a)}, i % 2 ? white : shade);
    }
    for (int i = 0; i < 9; ++i) {  // nine tails, each a brush with a red tip
        const float side = float(i - 4), lean = 0.27f * side;
        constexpr int steps = 20, dipped = 14;
        std::vector<Vec> way{{0.04f * side, 0.4f, -0.75f}};
        std::vector<float> girth;
        for (int k = 0; k <= steps; ++k) {
            // `lean` reaches 1.08 for the outer two tails and is 0 for the middle one; the second
            // part gives each a wave shifted against its neighbours'.
            const float t = float(k) / steps,
                        turn = lean * (0.5f + 1.1f * std::sin(0.85f * pi * t)) + 0.3f * std::sin(6 * t + 2 * side);
            // The sine of pi may come out just below zero, hence the max. The tip ends at 0.005.
            girth.push_back(0.05f + 0.21f * std::max(0.f, std::sin(pi * std::pow(t, 0.8f))) - 0.045f * t);
            way.push_back(way.back() +
                          Vec{std::sin(turn), std::cos(turn), -0.12f} * ((2.75f - 0.05f * std::abs(side)) / steps));
        }
        // The start and 21 steps make 22 points against 21 radii; the last point goes so that both
        // match.
        way.pop_back();
        // White and red both include joint 14, so the two tubes meet without a gap.
        fox.tube({way.begin(), way.begin() + dipped + 1}, {girth.begin(), girth.begin() + dipped + 1}, white, 14);
        fox.tube({way.begin() + dipped, way.end()}, {girth.begin() + dipped, girth.end()}, red, 14);
        for (int k = 0; k < 150; ++k) {
            // Hairs start at joints 3 to 16 and end four joints further on, or at the tip.
            const int from = 3 + dice.below(steps - 6), to = std::min(steps, from + 4);
            const float a = dice(0, 2 * pi);
            const Vec out{std::cos(a), 0.3f * std::sin(a), std::sin(a)};
            // From joint 15 on each hair is red, at 10 one in ten, below that none, so the border
            // between the colours looks frayed.
            hair(way[size_t(from)] + out * (0.93f * girth[size_t(from)]),
                 way[size_t(to)] + out * (1.1f * girth[size_t(to)] + 0.03f),
                 dice() * 5 + float(from) > 14.5f ? red
                 : from % 2                       ? white
                                                  : shade);
        }
    }
    model.mesh.add(fox, {}, -0.35f);
    model.blocked = {circle(0, 0, 1.2f)};
    model.flames = {unseen({-0.6f, 0.4f, 2.4f}, 6.5f, {0.8f, 0.92f, 1.1f})};
    return sized(model, 1.13f);
}

Thing goldenEmperor() {
    Thing model;
    const Outfit robes{.cut = Outfit::Cut::Robe,
                       .splendour = 6,
                       .cloth = Colour::of(0x8c2418),
                       .under = Colour::of(0xe8dcc0),
                       .metal = Colour::of(0xe8b850),
                       .hair = Colour::of(0x302820),
                       .beard = true,
                       .close = true,
                       .ornaments = {{"build", "hero"}}};  // broad, in wide sleeves
    const float high = addPlinth(model.mesh, 2, 1.4f, Rgb(0xb4ae9f));
    Sculpture statue = statueOf(robes);
    statue.paint([](const Finish& f) {  // gold that has stood in the rain
        Finish old = f;
        // Warm tones alone, with red more than 1.3 times blue: (0.8, 0.6, 0.2) becomes (0.67,
        // 0.48, 0.19).
        if (f.colour.r > 1.3f * f.colour.b) old.colour = {0.84f * f.colour.r, 0.8f * f.colour.g, 0.96f * f.colour.b};
        return old;
    });
    model.mesh.add(sculpted(statue, 1.75f, oldBronze(Rgb(0xf0b43c), Rgb(0x7c8a4c))), {0, high, 0});
    model.blocked = {circle(0, 0, 1.2f)};
    return model;
}

/// Short hair on a hide, in its own colours, as long as `longAt` tells; muzzle and hoofs stay bare.
static void growHair(Mesh& beast, const std::function<float(Vec)>& longAt) {
    // Hairs are gathered in a mesh of their own, since adding them to `beast` would change the
    // list of triangles while the loop walks it.
    Random dice(5);
    Mesh hair;
    for (const Mesh::Triangle& t : beast.triangles) {
        const auto& [a, b, c] = t.corners;
        const int coat = beast.skins[t.skin].coat;
        // Without a coat there is no colour to sample, and a negative number is no index.
        if (coat < 0) continue;
        // The cross product is twice the area, so this makes 520 hairs for each unit of area.
        // Adding a random part before cutting gives small triangles their share: 0.3 yields a hair
        // in about three cases of ten.
        const float many = 260 * (b.at - a.at).cross(c.at - a.at).length();
        for (int i = int(many + dice()); i > 0; --i) {
            // Weights that add up to 1 and, thanks to the root, fall evenly over the triangle;
            // place, colour and normal below all use them.
            const float s = std::sqrt(dice()), r = dice(), wa = 1 - s, wb = s * (1 - r), wc = s * r;
            const auto own =
                beast.coats[coat].at(a.u * wa + b.u * wb + c.u * wc, a.v * wa + b.v * wb + c.v * wc, 0, 0, 0);
            const float tone = brightness({own.r, own.g, own.b});
            // Too dark, too bright or without enough red over blue: colour alone tells which parts
            // stay bare, so a change of the hide's colours can move these borders.
            if (tone < 0.12f || tone > 0.56f || own.r < 1.2f * own.b) continue;
            // Backward and down, less whatever points into or out of the skin, so that the hair
            // lies along it.
            const Vec out = (a.normal * wa + b.normal * wb + c.normal * wc).unit(),
                      flow = Vec{dice(-0.25f, 0.25f), -0.55f, -0.85f}, lies = (flow - out * flow.dot(out)).unit();
            const Vec root = a.at * wa + b.at * wb + c.at * wc;
            const float length = dice(0.6f, 1.3f) * longAt(root), luck = 0.78f + 0.13f * float(dice.below(5));
            // Rounded to twentieths, so 0.33 becomes 0.35; with five steps of luck from 0.78 to
            // 1.3 the many hairs share a limited set of colours.
            const auto step = [](float v) { return std::round(v * 20) / 20; };
            Skin skin = plain(Rgb{step(own.r), step(own.g), step(own.b)} * luck);
            skin.relief = 0.1f;
            if (length > 0)
                hair.leaf(root + out * 0.004f, (lies + out * 0.16f) * length, out.cross(lies) * 0.016f, out, skin);
        }
    }
    // A single add at the end, once the loop no longer holds references into the beast's lists.
    beast.add(hair);
}

Thing oxCart() {
    Thing model;
    constexpr float size = 1.6f, front = -0.24f * size;
    Mesh cart = beast("cart goods hide:6c4424 edge:d8a444", "idle", 0, size);
    // Removes a triangle if all three corners lie in front of z -0.384; one that reaches across
    // that line stays whole.
    std::erase_if(cart.triangles, [](const Mesh::Triangle& t) {  // its ox comes back with hair
        return std::ranges::all_of(t.corners, [](const Mesh::Corner& c) { return c.at.z > front; });
    });
    constexpr float large = 0.82f * size;
    Mesh ox = beast("brute bull hide:86552e edge:c89c68 light:1a120d", "idle", 0, large);
    const Vec eye = Vec{0.176f, 1.125f, 0.900f} * large;
    // Lengths are asked for at the scaled places of the ox, hence the factors of `large`. Horns
    // and a circle of 0.10 around each eye get none, the muzzle short hair, the rest 0.11.
    growHair(ox, [=](Vec p) {
        p.x = std::abs(p.x);
        const bool isHorn = p.x > 0.27f * large && p.y > 1.15f * large && p.z > 0.5f * large;
        return isHorn || (p - eye).length() < 0.10f ? 0 : p.z > 0.78f * large ? 0.045f : 0.11f;
    });
    // The eyes go in after the hair, on the spots kept bare for them. Their light sits outward, up
    // and forward, mirrored with `s`.
    for (const float s : {-1.f, 1.f}) {
        const Vec there{s * eye.x, eye.y, eye.z};
        ox.ball(there, {0.046f, 0.050f, 0.056f}, plain(Rgb(0x140a06)));
        ox.ball(there + Vec{s * 0.040f, 0.022f, 0.024f}, {0.014f, 0.014f, 0.014f}, plain(Rgb(0xffffff), 0.6f));
    }
    cart.add(ox, {0, 0, 0.66f * size});
    const Skin wood = timber(Rgb(0x8a5a30));
    const auto at = [](float x, float y, float z) { return Vec{x, y, z} * size; };
    for (const float s : {-1.f, 1.f})  // shafts lead to the yoke on its neck
        cart.tube({at(s * 0.40f, 0.57f, -0.40f), at(s * 0.43f, 0.62f, 0.20f), at(s * 0.40f, 0.86f, 0.95f)},
                  {0.067f, 0.061f, 0.054f}, wood, 9);
    // Starts and ends beside the shafts' tips at y 0.86 and arches over the neck up to 1.25; move
    // both together.
    cart.tube({at(-0.42f, 0.86f, 0.95f), at(-0.34f, 1.10f, 0.94f), at(0, 1.25f, 0.93f), at(0.34f, 1.10f, 0.94f),
               at(0.42f, 0.86f, 0.95f)},
              {0.056f, 0.070f, 0.080f, 0.070f, 0.056f}, wood, 9);
    model.mesh.add(cart, {}, 0.9f);
    model.blocked = {circle(0, 0, 1.5f)};
    return model;
}

// Odd variants load the one package, even ones the other; the circle replaces whatever was blocked
// before.
Thing camel(int variant) {
    Thing model = packaged(variant % 2 ? "fauna/camel" : "units/han/trader", 0.5f);
    model.blocked = {circle(0, 0, 0.9f)};
    return model;
}

}  // namespace art
