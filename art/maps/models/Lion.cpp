// The lion that guards gates: he sits, a ball under his paw, and roars at whoever comes.
#include <array>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Props.h"

namespace art {

using namespace palette;

namespace {

// Every part below wears one of these skins, so a change here shows on the whole lion and, through
// `pale`, on the top slab of his plinth too. lionsDen() swaps them all for sandstone.
const Skin grey = carved(Rgb(0xb8b2a4), Rgb(0x8a8c70)), pale = carved(Rgb(0xccc6b8), Rgb(0x9a9a80)),
           worn = carved(Rgb(0xa09986), Rgb(0x7c8064)), dark = plain(Rgb(0x3a352e)), gold = plain(Rgb(0xc2a75e));

/// A curl of his mane: a small coil with a knob in it.
void curl(Mesh& mesh, Vec at, Vec out, float size) {
    // An `out` that points nearly straight up or down would leave a cross product close to zero,
    // with no direction to take from it, so the x axis stands in. `out` isn't brought to length 1
    // here: pass it nearly so, or the coil is stretched.
    const Vec side = std::abs(out.y) > 0.9f ? Vec{1, 0, 0} : out.cross({0, 1, 0}).unit(), up = side.cross(out);
    std::vector<Vec> coil;
    for (int i = 0; i <= 10; ++i) {
        // One and a quarter turns that tighten while they rise along `out`: at size 0.08 the
        // radius shrinks from 0.08 to 0.022 and the end stands 0.044 above the start.
        const float t = float(i) / 10, a = 2 * pi * 1.25f * t, r = size * (1 - 0.72f * t);
        coil.push_back(at + side * (r * std::cos(a)) + up * (r * std::sin(a)) + out * (0.55f * size * t));
    }
    mesh.tube(coil, {0.36f * size, 0.34f * size, 0.22f * size}, grey, 6);
    mesh.ball(at, {size, size, size}, worn, 8);
}

// He looks along +z, and `s` mirrors whatever comes in pairs. All places are in the lion's own
// coordinates, not relative to the skull, so moving the head means moving every number here.
void head(Mesh& mesh) {
    mesh.ball({0, 1.86f, 0.20f}, {0.35f, 0.33f, 0.33f}, grey, 18);
    // his upper jaw, broad and square, and the lower one that hangs open before a dark throat
    mesh.ball({0, 1.80f, 0.50f}, {0.25f, 0.13f, 0.19f}, pale, 16);
    // The jaws leave a gap from 1.61 to 1.67 at their middles. This ball reaches from 1.53 to 1.79
    // and so fills it, but ends at z 0.61, behind both jaws' fronts, and reads as depth.
    mesh.ball({0, 1.66f, 0.46f}, {0.19f, 0.13f, 0.15f}, dark, 12);
    mesh.ball({0, 1.54f, 0.43f}, {0.20f, 0.070f, 0.20f}, pale, 14);
    // Its middle is as high as the top of the lower jaw, so only the upper half shows.
    mesh.ball({0, 1.61f, 0.50f}, {0.09f, 0.035f, 0.13f}, plain(Rgb(0x8c6a5c)), 10);
    mesh.ball({0, 1.90f, 0.66f}, {0.115f, 0.070f, 0.065f}, worn, 12);  // the nose, flat and wide
    for (const float s : {-1.f, 1.f}) {
        mesh.ball({s * 0.055f, 1.875f, 0.715f}, {0.030f, 0.022f, 0.020f}, dark, 8);
        mesh.ball({s * 0.17f, 1.78f, 0.56f}, {0.11f, 0.085f, 0.11f}, pale, 12);  // cheeks with whiskers
        for (int i = 0; i < 3; ++i)
            mesh.ball({s * (0.13f + 0.05f * float(i)), 1.765f, 0.665f - 0.025f * float(i)}, {0.012f, 0.012f, 0.012f},
                      dark, 5);
        // The outer tooth of each side is the longer one: it ends at 1.62, the inner at 1.65.
        for (int i = 0; i < 2; ++i)  // teeth above and below
            mesh.tube({{s * (0.06f + 0.09f * float(i)), 1.715f, 0.63f - 0.03f * float(i)},
                       {s * (0.06f + 0.09f * float(i)), 1.65f - 0.03f * float(i), 0.635f - 0.03f * float(i)}},
                      {0.028f, 0.008f}, pale, 6);
        // A lower tooth at 0.12 stands between the upper ones at 0.06 and 0.15.
        mesh.tube({{s * 0.12f, 1.585f, 0.57f}, {s * 0.12f, 1.66f, 0.58f}}, {0.024f, 0.006f}, pale, 6);
        // eyes like eggs below heavy brows that roll up at their ends
        mesh.ball({s * 0.165f, 1.965f, 0.475f}, {0.085f, 0.070f, 0.070f}, dark, 12);
        // The three balls of an eye are nested, each smaller but further forward: their fronts lie
        // at 0.545, 0.562 and 0.571. Pushed back, a ball would vanish in the one before it.
        mesh.ball({s * 0.165f, 1.965f, 0.500f}, {0.062f, 0.054f, 0.062f}, pale, 12);
        mesh.ball({s * 0.160f, 1.960f, 0.555f}, {0.026f, 0.028f, 0.016f}, dark, 8);
        mesh.tube({{s * 0.04f, 1.995f, 0.535f},
                   {s * 0.14f, 2.040f, 0.455f},
                   {s * 0.23f, 2.000f, 0.400f},
                   {s * 0.29f, 1.930f, 0.350f}},
                  {0.040f, 0.042f, 0.036f, 0.020f}, grey, 8);
        // ears like leaves that lie on the mane: upright ones would look like horns
        mesh.tube({{s * 0.33f, 1.930f, 0.17f},
                   {s * 0.40f, 1.905f, 0.19f},
                   {s * 0.450f, 1.820f, 0.19f},
                   {s * 0.455f, 1.720f, 0.18f}},
                  {0.045f, 0.085f, 0.070f, 0.012f}, pale, 10);
        // The hollow of the ear; it lies further forward than the ear's own line, or the ear would
        // swallow it.
        mesh.tube({{s * 0.42f, 1.895f, 0.265f}, {s * 0.475f, 1.825f, 0.245f}, {s * 0.48f, 1.760f, 0.215f}},
                  {0.016f, 0.034f, 0.008f}, dark, 8);
    }
    // The middle curl hangs lowest, at 1.43, the outer two at 1.47.
    for (int i = 0; i < 5; ++i)  // his beard
        curl(mesh, {0.075f * float(i - 2), 1.47f - 0.02f * float(2 - std::abs(i - 2)), 0.45f}, {0, -0.3f, 0.95f},
             0.055f);
    // Each row is wider and further back than the last, and its curls turn from facing forward to
    // facing backward.
    for (int row = 0; row < 4; ++row) {  // the mane, from his brow down to his back
        const int count = 9 + 2 * row;
        for (int i = 0; i < count; ++i) {
            // The arc runs from -0.22 to 1.22 of a half turn, ends included, and so stays open
            // below, where the jaws are. With 9 curls in the first row and 15 in the last, the
            // wider rows are still the denser ones.
            const float a = pi * (-0.22f + 1.44f * float(i) / float(count - 1)), far = 0.345f + 0.035f * float(row),
                        z = 0.27f - 0.135f * float(row);
            const Vec out = Vec{std::cos(a), std::sin(a), 0.35f - 0.35f * float(row)}.unit();
            curl(mesh, {far * std::cos(a), 1.83f - 0.03f * float(row) + far * std::sin(a), z}, out, 0.080f);
        }
    }
    // Three columns in four rows: `i` 7 is the middle one of the third row, at height 1.60. `i /
    // 3` has to stay a division of whole numbers.
    for (int i = 0; i < 12; ++i)  // and down the neck
        curl(mesh, {0.16f * float(i % 3 - 1), 1.86f - 0.13f * float(i / 3), -0.26f - 0.03f * float(i / 3)},
             {0, 0.2f, -1}, 0.085f);
}

/// He sits 0.7 above the ground.
void lion(Mesh& mesh) {
    // a deep breast, a back that slopes down to strong haunches
    mesh.ball({0, 1.28f, 0.10f}, {0.31f, 0.42f, 0.30f}, grey, 18);
    mesh.tube({{0, 1.50f, 0.02f}, {0, 1.22f, -0.16f}, {0, 0.95f, -0.30f}}, {0.28f, 0.31f, 0.30f}, grey, 16);
    // `s` picks the side; haunches and hind feet are mirrored, the forelegs differ.
    for (const float s : {-1.f, 1.f}) {
        mesh.ball({s * 0.29f, 0.96f, -0.12f}, {0.16f, 0.25f, 0.28f}, grey, 14);
        mesh.ball({s * 0.33f, 0.76f, 0.12f}, {0.10f, 0.075f, 0.18f}, pale, 12);
        const bool plays = s > 0;  // that paw lies on the ball
        // The raised paw has its middle at 0.98, just where the ball below it (0.84 plus 0.14)
        // ends, so it sinks in by half. The other reaches down to 0.695, a touch into the ground
        // at 0.7. Move the ball and this must follow.
        const Vec paw = plays ? Vec{0.25f, 0.98f, 0.47f} : Vec{-0.22f, 0.77f, 0.44f};
        mesh.tube({{s * 0.21f, 1.42f, 0.20f}, {s * 0.25f, 1.16f, 0.33f}, paw + Vec{0, 0.05f, -0.05f}},
                  {0.145f, 0.115f, 0.10f}, grey, 12);
        mesh.ball(paw, {0.125f, 0.075f, 0.14f}, pale, 12);
        for (int toe = 0; toe < 4; ++toe) {
            mesh.ball(paw + Vec{0.062f * (float(toe) - 1.5f), -0.012f, 0.115f}, {0.035f, 0.050f, 0.050f}, pale, 8);
            mesh.ball(paw + Vec{0.062f * (float(toe) - 1.5f), -0.035f, 0.165f}, {0.013f, 0.020f, 0.018f}, dark, 6);
            // Toes of the hind foot; they share the loop for their count alone and don't depend on
            // `paw`.
            mesh.ball({s * (0.28f + 0.035f * float(toe)), 0.745f, 0.285f}, {0.025f, 0.045f, 0.040f}, pale, 6);
        }
        curl(mesh, {s * 0.42f, 1.08f, -0.10f}, {s, 0.1f, 0}, 0.075f);  // hair at his elbows
        curl(mesh, {s * 0.41f, 0.93f, -0.26f}, {s, 0, -0.2f}, 0.065f);
    }
    std::vector<Vec> collar;
    // The last point repeats the first, which closes the ring.
    for (int i = 0; i <= 20; ++i) {
        const float a = 2 * pi * float(i) / 20;
        // Tilted like a collar that hangs: 1.37 high in front, 1.49 at the neck. The bell's top,
        // at 1.375, meets the front.
        collar.push_back({0.315f * std::sin(a), 1.43f - 0.06f * std::cos(a), 0.09f + 0.30f * std::cos(a)});
    }
    mesh.tube(collar, {0.035f}, gold, 8);
    mesh.ball({0, 1.30f, 0.425f}, {0.070f, 0.075f, 0.065f}, gold, 12);  // a bell
    mesh.ball({0, 1.265f, 0.47f}, {0.045f, 0.010f, 0.025f}, dark, 8);
    mesh.ball({0.25f, 0.84f, 0.48f}, {0.14f, 0.14f, 0.14f}, gold, 16);
    for (const float tilt : {-0.8f, 0.f, 0.8f}) {  // of brocade, with ribbons across
        std::vector<Vec> band;
        for (int i = 0; i <= 16; ++i) {
            const float a = 2 * pi * float(i) / 16;
            // Three great circles, turned about the upright axis, so they all cross at the top,
            // under the paw, and at the bottom. Middle and radius must be those of the ball.
            band.push_back(Vec{0.25f, 0.84f, 0.48f} +
                           Vec{std::cos(a) * std::cos(tilt), std::sin(a), std::cos(a) * std::sin(tilt)} * 0.14f);
        }
        mesh.tube(band, {0.011f}, worn, 5);
    }
    head(mesh);
    // All three grow from one root; the outer two spread to 0.20 and draw in to 0.16 at their
    // tips.
    for (int i = 0; i < 3; ++i)  // his tail stands up in three flames
        mesh.tube({{0, 0.85f, -0.52f},
                   {0.13f * float(i - 1), 1.12f, -0.60f},
                   {0.20f * float(i - 1), 1.36f, -0.52f},
                   {0.16f * float(i - 1), 1.50f, -0.56f}},
                  {0.07f, 0.085f, 0.06f, 0.01f}, pale, 8);
}

}  // namespace

// The slabs of the plinth lie on each other without gaps and end at 0.70, the height at which
// lion() expects his ground.
Thing stoneLion() {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.box({-0.5f, 0, -0.6f}, {0.5f, 0.14f, 0.6f}, smoothStone);
    mesh.box({-0.44f, 0.14f, -0.54f}, {0.44f, 0.52f, 0.54f}, stone);
    mesh.box({-0.50f, 0.52f, -0.60f}, {0.50f, 0.62f, 0.60f}, smoothStone);
    mesh.box({-0.54f, 0.62f, -0.64f}, {0.54f, 0.70f, 0.64f}, pale);
    lion(mesh);
    model.blocked = {rectangle(-0.6f, -0.65f, 0.6f, 0.65f)};
    return model;
}

Thing lionsDen() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Rgb sandstone(0xb08c5c);
    // a mound of rock, from the rim of its mouth over its top to the back
    static constexpr std::array<Vec, 7> profile{{{1.9f, 0, -1.6f},
                                                 {1.95f, 0, -0.5f},
                                                 {2.3f, 0, -0.15f},
                                                 {2.9f, 0, -0.35f},
                                                 {3.2f, 0, -1},
                                                 {2.6f, 0, -2},
                                                 {0.3f, 0, -2.6f}}};
    // The function captures nothing, which it can do only because `profile` is static.
    mesh.sheet(
        100, 60,
        [](float u, float t) {
            // Half a turn, from the ground at the right over the top to the ground at the left.
            // Seven points make six stretches: 5.999 instead of 6 keeps the index at 5 for `t` 1,
            // so that the point after it still exists.
            const float a = pi * u, at = t * 5.999f, between = at - std::floor(at);
            const Vec from = profile[size_t(at)], p = from + (profile[size_t(at) + 1] - from) * between;
            const float rough = roughness(std::cos(a) * 2.6f + 7, std::sin(a) * 2.6f + p.z * 1.3f, 341, 4) - 0.5f,
                        r = p.x * (1 + 0.55f * rough);
            // x of a profile point is a radius, z a depth. Without roughness the rim's 1.9 becomes
            // an arch 2.09 to each side and 2.47 high.
            return Vec{r * std::cos(a) * 1.1f, r * std::sin(a) * 1.3f, p.z + 0.9f * rough};
        },
        rock(sandstone, Rgb(0xc4a56c)));
    // Closes the cave at the depth where the profile begins, so one looks into darkness.
    mesh.box({-2, 0, -1.6f}, {2, 2.5f, -1.5f}, plain(Rgb(0x0c0907)));
    Mesh body;
    lion(body);
    // Triangles name their skin by its index. With one skin left, each index must become 0, or it
    // would point past the end.
    body.skins = {carved(Rgb(0xd0a868), Rgb(0x94703e))};
    for (auto& triangle : body.triangles) triangle.skin = 0;
    constexpr float size = 2.1f;
    // Scaling lifts his seat from 0.7 to 1.47; the shift brings it down to 0.5, a little within
    // the rock, whose top is at 0.6.
    mesh.add(body, {0, 0.5f - 0.7f * size, 0.4f}, 0, size);
    mesh.sheet(  // the rock out of which he was hewn
        50, 24,
        [](float u, float t) {
            const float a = -2 * pi * u, r = 1.75f * std::sin(pi / 2 * t) *
                                             (0.85f + 0.4f * roughness(std::cos(a) * 2, std::sin(a) * 2, 345, 3));
            // Nearly flat on top and steep at the rim: still 0.59 high at `t` 0.5, and 0 at 1.
            // `max` keeps a rounding error from handing `pow` a negative base, which would give no
            // number.
            return Vec{r * std::cos(a), 0.6f * std::pow(std::max(0.f, 1 - std::pow(t, 5.f)), 0.6f),
                       0.5f + 0.85f * r * std::sin(a)};
        },
        rock(sandstone, Rgb(0xc4a56c)));
    model.blocked = {rectangle(-3.1f, -2.4f, 3.1f, 0), circle(0, 0.5f, 1.6f)};
    model.flames = {unseen({0, 2.4f, 3}, 5, {1.1f, 0.85f, 0.6f})};
    return model;
}

}  // namespace art
