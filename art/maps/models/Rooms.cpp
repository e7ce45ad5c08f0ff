/*
 * Furnishes halls and camps: wall pieces, columns, a lamp tree, a throne with its screen, a
 * campfire. Each function starts an empty Thing, fills its mesh through a local reference, then
 * sets the ground it blocks and, where something shines, its flames. None calls another, so one
 * model can change without the rest; they share just the skins here and in the palette. Fire in
 * the mesh and light in model.flames are set separately, so whoever moves one has to move the
 * other by hand.
 */
#include "art/maps/models/Rooms.h"

#include "art/common/Numbers.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/Palette.h"

namespace art {

using namespace palette;

namespace {

const Skin gold = metal(Rgb(0xd2a23c)), dark = plain(Rgb(0x1b1512));

}  // namespace

// Odd variants hang scrolls, even ones have windows. The room lies towards +z: the plaster ends at
// z 0.1, and the ornaments stand in front of that.
Thing roomWall(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    // Half the length, with 0.02 to spare: pieces set 6 apart overlap by 0.04, so no crack shows
    // between them.
    constexpr float x = 3.02f, high = 4.6f;
    mesh.box({-x, 0, -0.5f}, {x, 0.7f, 0.28f}, ashlar(Rgb(0x8d8579)));
    mesh.box({-x, 0.7f, -0.5f}, {x, high, 0.1f}, plaster(Rgb(0x9a4a36)));
    mesh.box({-x, high, -0.7f}, {x, high + 0.1f, 0.3f}, dark);
    mesh.box({-x, high - 0.55f, 0.1f}, {x, high - 0.1f, 0.2f}, plain(beam));
    mesh.box({-x, high - 0.1f, 0.1f}, {x, high, 0.32f}, gold);
    mesh.box({-x, high - 0.62f, 0.1f}, {x, high - 0.55f, 0.24f}, gold);
    // Nine blocks, from -2.6 to 2.6. The limit lies 0.1 past the last one, so rounding in the sum
    // can't drop it.
    for (float at = -2.6f; at < 2.7f; at += 0.65f)
        mesh.box({at - 0.1f, high - 0.42f, 0.18f}, {at + 0.1f, high - 0.22f, 0.26f}, plain(Rgb(0xb5463a)));
    // The outer two stand right at the ends of the piece, so neighbours 6 apart draw the same
    // pillar in the same place.
    for (const float at : {-3.f, 0.f, 3.f}) {
        mesh.lathe({at, 0.7f, 0.25f}, {{0.34f, 0}, {0.34f, 0.12f}, {0.26f, 0.2f}}, smoothStone, 12);
        mesh.pillar({at, 0.9f, 0.25f}, high - 1, 0.22f, timber(lacquer), 12);
    }
    for (const float at : {-1.5f, 1.5f}) {
        if (variant % 2) {  // a scroll
            mesh.box({at - 0.5f, 1.35f, 0.1f}, {at + 0.5f, 3.5f, 0.14f}, plain(Rgb(0xd9cda8)));
            mesh.box({at - 0.58f, 3.5f, 0.1f}, {at + 0.58f, 3.6f, 0.2f}, darkWood);
            mesh.box({at - 0.58f, 1.25f, 0.1f}, {at + 0.58f, 1.35f, 0.2f}, darkWood);
            // Lines of writing, 0.3 high and 0.42 apart: the last ends at 1.65 + 1.26 + 0.3 =
            // 3.21, below the scroll's edge at 3.5. They stand 0.01 in front of the paper, as
            // faces at one depth would flicker.
            for (int i = 0; i < 4; ++i)
                mesh.box({at - 0.2f, 1.65f + 0.42f * float(i), 0.13f}, {at + 0.2f, 1.95f + 0.42f * float(i), 0.15f},
                         plain(Rgb(0x3a2f28)));
        } else {
            mesh.box({at - 1, 1.2f, 0.08f}, {at + 1, 3.6f, 0.13f}, lattice(Rgb(0x5a1f16), Rgb(0xe8b568), 0.35f));
            mesh.box({at - 1.08f, 1.12f, 0.1f}, {at + 1.08f, 1.22f, 0.2f}, darkWood);
        }
    }
    model.blocked = {rectangle(-x, -0.6f, x, 0.4f)};
    // A dim warm glow, midway between the windows and 1 in front of the wall's middle; no fire is
    // drawn for it.
    if (variant % 2 == 0) model.flames = {{{0, 2, 1}, 3.5f, Rgb{1, 0.85f, 0.6f} * 0.4f}};
    return model;
}

Thing column(bool isStone) {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin shaft = isStone ? ashlar(Rgb(0x9c9587)) : timber(lacquer);
    mesh.box({-0.55f, 0, -0.55f}, {0.55f, 0.25f, 0.55f}, stone);
    mesh.lathe({0, 0.25f, 0}, {{0.52f, 0}, {0.55f, 0.15f}, {0.42f, 0.32f}}, smoothStone, 16);
    mesh.pillar({0, 0.5f, 0}, 5, 0.36f, shaft, 16);
    if (isStone) {  // a drum with clouds and thunder, a bud on it: from above, a flat slab is a blank square
        const Skin carved = rock(Rgb(0x958d7c), Rgb(0x7a7363)), spirals = oldBronze(Rgb(0xa59c88), Rgb(0x6f6858));
        // The rings stack without gaps because each begins with the height and radius at which the
        // one below ends: this one closes at 5.05 + 0.15 = 5.2 with radius 0.40, where the drum
        // starts. Move one and the others have to follow.
        mesh.lathe({0, 5.05f, 0}, {{0.36f, 0}, {0.45f, 0.05f}, {0.45f, 0.11f}, {0.40f, 0.15f}}, carved, 20);
        mesh.lathe({0, 5.2f, 0}, {{0.40f, 0}, {0.53f, 0.05f}, {0.55f, 0.25f}, {0.53f, 0.46f}, {0.46f, 0.51f}}, spirals,
                   28);
        mesh.lathe({0, 5.7f, 0}, {{0.46f, 0}, {0.56f, 0.05f}, {0.56f, 0.13f}, {0.40f, 0.19f}, {0.2f, 0.24f}}, carved,
                   24);
        mesh.sheet(
            40, 16,
            [](float u, float t) {  // it winds up to its tip like a cloud
                // Three whole waves go round, so the seam at u 0 and 1 meets; 9 * t shifts them
                // with height, which makes the twist. The radius is 0 at both ends and widest near
                // t 0.72, about y 6.06.
                const float a = -2 * pi * u, wound = 1 + 0.10f * std::sin(3 * a + 9 * t),
                            wide = 1.0f * wound * std::sqrt(1 - t) * std::pow(t, 1.3f);
                return Vec{wide * std::cos(a), 5.8f + 0.95f * (1 - t), wide * std::sin(a)};
            },
            carved);
    } else {
        for (const float y : {0.75f, 4.6f, 4.95f})
            mesh.lathe({0, y, 0}, {{0.37f, 0}, {0.41f, 0.05f}, {0.41f, 0.18f}, {0.37f, 0.23f}}, gold, 16);
        // a painted capital below a gilded bud: from above, a beam's end is a blank square
        mesh.lathe({0, 5.2f, 0}, {{0.37f, 0}, {0.46f, 0.1f}, {0.56f, 0.3f}}, plain(beam), 20);
        mesh.lathe({0, 5.5f, 0}, {{0.56f, 0}, {0.61f, 0.04f}, {0.61f, 0.12f}, {0.42f, 0.17f}, {0.3f, 0.24f}}, gold, 20);
        mesh.lathe({0, 5.74f, 0}, {{0.3f, 0}, {0.34f, 0.03f}, {0.3f, 0.08f}}, plain(lacquer), 20);
        mesh.sheet(
            64, 16,
            [](float u, float t) {  // eight petals that close to a point
                // The cosine has eight peaks in a turn, and there the radius drops to 0.78 of its
                // full width: these are the grooves between petals. At the tip the sine alone
                // would leave a hole of about 0.12, so the last factor brings the radius to 0. The
                // lower end stays open, about 0.17 wide, hidden inside the collar of 0.3.
                const float a = -2 * pi * u, petal = 1 - 0.22f * std::pow(std::abs(std::cos(4 * a)), 3.f),
                            wide = 0.47f * petal * std::pow(std::sin(pi * (0.12f + 0.88f * t) / 1.16f), 1.2f) *
                                   std::min(1.f, 1.6f * t);
                return Vec{wide * std::cos(a), 5.8f + 0.85f * (1 - t), wide * std::sin(a)};
            },
            gold);
    }
    model.blocked = {circle(0, 0, 0.55f)};
    return model;
}

Thing brokenColumn(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    // Seeded by the variant, so a variant looks the same each time it is built. Of variants 0 to
    // 2, 0 stands alone, 1 has drums beside it, and 2 is a low stump with drums.
    Random dice(variant * 7 + 1);
    const Skin shaft = ashlar(Rgb(0x8f897b));
    mesh.box({-0.6f, 0, -0.6f}, {0.6f, 0.3f, 0.6f}, stone);
    const float high = variant % 3 == 2 ? 0.6f : dice(1.2f, 3.6f);
    mesh.sheet(
        24, 10,
        [&](float u, float t) {
            // The noise is read along a circle, so the broken edge joins up where u wraps. As (1 -
            // t) scales it, the unevenness fades to nothing at the foot.
            const float a = -2 * pi * u, top = high * (0.8f + 0.4f * swell(std::cos(a) * 2 + 5, std::sin(a) * 2, 351));
            return Vec{0.4f * std::cos(a), 0.3f + top * (1 - t), 0.4f * std::sin(a)};
        },
        shaft);
    // The sheet is a tube without a top; this mossy ball, 0.38 in a tube of 0.4, fills the hollow
    // near the break.
    mesh.ball({0, 0.3f + high * 0.82f, 0}, {0.38f, 0.2f, 0.38f}, rock(Rgb(0x8f897b), Rgb(0x66704a)), 10);
    model.blocked = {circle(0, 0, 0.6f)};
    if (variant % 3) {                 // its drums lie beside it
        for (int i = 0; i < 2; ++i) {  // as they rolled: straight across the picture they would look like a cutout
            const float a = (i ? 0.7f : -0.5f) + dice(-0.15f, 0.15f);
            // The centre lies 0.02 lower than the radius of 0.4, so the drum presses into the
            // ground instead of touching it along a line.
            const Vec at{1.4f + 1.2f * float(i), 0.38f, 0.5f - 0.2f * float(i)},
                half{0.5f * std::cos(a), 0, 0.5f * std::sin(a)};
            mesh.tube({at - half, at + half}, {0.4f}, shaft, 14);
            // Rough broken ends, centred at 0.45 of the 0.5 from middle to end, so that they bulge
            // a little out of the tube.
            for (const float s : {1.f, -1.f}) mesh.ball(at + half * (0.9f * s), {0.1f, 0.36f, 0.36f}, smoothStone, 10);
        }
        model.blocked.push_back(rectangle(0.9f, 0.1f, 3.3f, 1.1f));
    }
    return model;
}

/// A tree of lamps as lords had them: branches of bronze bear shallow bowls of oil.
Thing candles() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin bronze = metal(Rgb(0x8c6a34), 0.06f);
    mesh.lathe(
        {}, {{0.36f, 0}, {0.36f, 0.05f}, {0.30f, 0.10f}, {0.26f, 0.26f}, {0.16f, 0.38f}, {0.07f, 0.44f}, {0.05f, 1.9f}},
        bronze, 16);
    // The profile climbs the outside, crosses the rim and comes back to the axis at 0.03: that
    // last stretch is the oil, and the flame starts just above it.
    const auto lamp = [&](Vec at, float size) {
        mesh.lathe(at, {{0.03f, -0.05f}, {0.6f * size, -0.02f}, {size, 0.07f}, {0.86f * size, 0.07f}, {0, 0.03f}},
                   bronze, 12);
        fire(mesh, at + Vec{0, 0.05f, 0}, 0.075f, 0.27f);
    };
    for (int tier = 0; tier < 2; ++tier)
        for (int i = 0; i < 3; ++i) {
            // The tiers are 1.05 turned against each other, about 60 degrees, so the upper
            // branches stand over the gaps between the lower ones.
            const float a = 2 * pi * float(i) / 3 + (tier ? 1.35f : 0.3f), r = tier ? 0.40f : 0.58f,
                        y = tier ? 1.42f : 0.86f;
            const auto at = [&](float out, float up) {
                return Vec{out * r * std::cos(a), y + up, out * r * std::sin(a)};
            };
            std::vector<Vec> branch;
            for (int step = 0; step <= 8; ++step) {  // it sags, then rises to its bowl
                const float t = float(step) / 8;
                // Halfway it hangs 0.09 below its root, at the end it is 0.16 above. The bowl at
                // 0.20 reaches 0.05 down, so the tip ends inside its foot; change one height and
                // the other has to follow.
                branch.push_back(at(std::sin(0.5f * pi * t), 0.16f * t * t - 0.13f * std::sin(pi * t)));
            }
            mesh.tube(branch, {0.032f}, bronze, 6);
            lamp(at(1, 0.20f), 0.15f);
        }
    lamp({0, 1.96f, 0}, 0.17f);
    model.blocked = {circle(0, 0, 0.35f)};
    // One light stands for all seven flames.
    model.flames = {{{0, 1.9f, 0.3f}, 5}};
    return model;
}

Thing throne() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin red = plain(Rgb(0x9c2b1e)), white = ashlar(Rgb(0xbdb5a2));
    for (int i = 0; i < 3; ++i)
        mesh.box({-3 + 0.45f * float(i), 0, -2}, {3 - 0.45f * float(i), 0.3f * float(i + 1), 2.2f - 0.45f * float(i)},
                 white);
    mesh.box({-0.8f, 0.88f, -1.6f}, {0.8f, 0.93f, 1.4f}, red);
    // The carpet runs down the steps, counted here from the top. Each piece is 0.02 higher and
    // 0.05 further forward than its step: the first is 0.92 high and ends at 1.35, over a step of
    // 0.9 and 1.3.
    for (int i = 0; i < 3; ++i)
        mesh.box({-0.8f, 0, 1.2f}, {0.8f, 0.3f * float(3 - i) + 0.02f, 1.35f + 0.45f * float(i)}, red);
    mesh.box({-1.1f, 0.9f, -1.2f}, {1.1f, 1.4f, -0.2f}, gold);
    mesh.box({-0.95f, 1.4f, -1.1f}, {0.95f, 1.5f, -0.25f}, red);
    mesh.box({-1.15f, 1.4f, -1.35f}, {1.15f, 2.9f, -1.15f}, gold);
    mesh.box({-0.85f, 1.6f, -1.16f}, {0.85f, 2.7f, -1.1f}, red);
    mesh.ball({0, 3.05f, -1.25f}, {0.5f, 0.38f, 0.14f}, gold, 14);
    mesh.ball({0, 3.05f, -1.13f}, {0.2f, 0.2f, 0.08f}, plain(Rgb(0xd8321e), 0.5f), 10);
    for (const float s : {1.f, -1.f}) {
        mesh.tube({{s * 1.05f, 1.4f, -0.25f}, {s * 1.1f, 1.85f, -0.25f}, {s * 1.1f, 1.9f, -1.1f}}, {0.09f}, gold, 8);
        mesh.ball({s * 1.1f, 1.95f, -0.2f}, {0.14f, 0.14f, 0.14f}, gold, 8);
        mesh.tube({{s * 1.1f, 2.8f, -1.25f}, {s * 1.45f, 3.1f, -1.25f}, {s * 1.35f, 3.45f, -1.25f}},
                  {0.11f, 0.09f, 0.03f}, gold, 7);
    }
    // The whole dais blocks, steps included.
    model.blocked = {rectangle(-3, -2, 3, 2.2f)};
    return model;
}

Thing screen() {
    Thing model;
    Mesh& mesh = model.mesh;
    for (int i = 0; i < 5; ++i) {
        // Heights run 3.5, 4, 4.4, 4, 3.5. Panels are 1.54 wide at a spacing of 1.55, which leaves
        // a fine joint.
        const float x = (float(i) - 2) * 1.55f, high = i == 2 ? 4.4f : i % 2 ? 4 : 3.5f;
        mesh.box({x - 0.77f, 0.3f, -0.08f}, {x + 0.77f, high, 0.08f}, gold);
        mesh.box({x - 0.65f, 0.5f, 0.06f}, {x + 0.65f, high - 0.2f, 0.1f},
                 plain(i % 2 ? Rgb(0x7a2018) : Rgb(0x1f4a52)));
        Random dice(i + 3);
        for (int k = 0; k < 5; ++k) {  // clouds of gold leaf
            // Braces fix the order of the two throws, x before y. The upper limit keeps the puffs
            // below the panel's painted edge.
            const Vec at{x + dice(-0.4f, 0.4f), dice(1, high - 0.7f), 0.1f};
            for (int n = 0; n < 3; ++n)
                mesh.ball(at + Vec{0.14f * float(n) - 0.14f, 0.05f * float(n % 2), 0}, {0.13f, 0.08f, 0.015f}, gold, 8);
        }
    }
    mesh.box({-3.95f, 0, -0.2f}, {3.95f, 0.3f, 0.2f}, darkWood);
    model.blocked = {rectangle(-3.95f, -0.3f, 3.95f, 0.3f)};
    return model;
}

Thing campfire() {
    Thing model;
    Mesh& mesh = model.mesh;
    for (int i = 0; i < 11; ++i) {
        const float a = 2 * pi * float(i) / 11;
        mesh.ball({0.6f * std::cos(a), 0.06f, 0.6f * std::sin(a)}, {0.16f, 0.13f, 0.15f}, plain(Rgb(0x6d675e)), 8);
    }
    for (int i = 0; i < 6; ++i) {
        const float a = 2 * pi * float(i) / 6 + 0.2f;
        // Each log leans over the middle and ends 0.05 beyond it, so opposite ones cross at the
        // top.
        mesh.tube(
            {{0.5f * std::cos(a), 0.06f, 0.5f * std::sin(a)}, {-0.05f * std::cos(a), 0.45f, -0.05f * std::sin(a)}},
            {0.08f}, bark(Rgb(0x4a3424)), 7);
    }
    fire(mesh, {0, 0.25f, 0.1f}, 0.4f, 1.2f);
    model.blocked = {circle(0, 0, 0.7f)};
    model.flames = {{{0, 0.9f, 0.2f}, 5.5f}};
    return model;
}

}  // namespace art
