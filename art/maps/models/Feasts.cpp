/*
 * Builds festive scenery as Thing values: arches, a tower, a bridge of birds, a flower gate,
 * lanterns, a firework, a pavilion and an elephant. A builder starts from an empty Thing or a
 * ready-made one, adds shapes to its mesh through a reference, fills in flames and, where needed,
 * blocked or deck, and returns the result by value. The static helpers make the parts that recur
 * or need a technique of their own; whiteElephant hands back a separate mesh that lanternElephant
 * then sets on its plinth. Chance comes from a Random seeded with the variant or a constant and
 * lent to the helpers by reference, so one draw added or moved changes whatever is drawn after it.
 */
#include "art/maps/models/Feasts.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/model/Clay.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Gates.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Realms.h"
#include "art/maps/models/Towers.h"

namespace art {

using namespace palette;

static const Skin gold = metal(Rgb(0xd9a437), 0.06f), marble = ashlar(Rgb(0xb0a897));

// Takes the finished archway and hangs a name and six lamps on it. The variant must not be
// negative, since % keeps the sign and would index before the first name.
Thing lanternArch(int variant) {
    static const std::u32string names[] = {U"同 心", U"灯 会", U"星 桥"};
    Thing model = archway();
    Mesh& mesh = model.mesh;
    // its name stands before the roof, where everybody reads it
    mesh.box({-1.12f, 4.32f, 0.92f}, {1.12f, 5.28f, 1}, gold);
    // Smaller than the gold box by 0.12 at the sides and 0.1 above and below, so that a gold frame
    // remains. Its front at 1.06 stands 0.06 before the gold; level with it, the two faces would
    // fight.
    carvedSlab(mesh, {-1, 4.42f, 0.94f}, {1, 5.18f, 1.06f}, names[variant % 3], plain(Rgb(0x16304e)),
               plain(Rgb(0xffdc90), 0.5f));
    // Puts up a lamp and its light together, the light 0.8 lower and a little farther forward, so
    // that a lamp moved here takes its light along.
    const auto hang = [&](float x, float y) {
        paperLamp(mesh, {x, y, 0.8f}, 0.27f, paper(0));
        model.flames.push_back({{x, y - 0.8f, 1}, 3.6f, {1, 0.6f, 0.42f}});
    };
    // The commas keep the three calls in one loop body, which mirrors three lamps to either side.
    for (const float s : {-1.f, 1.f}) hang(s * 3.1f, 3.72f), hang(s * 2.25f, 4.64f), hang(s * 1.5f, 4.62f);
    return sized(model, 0.88f);
}

// The front is a flat wall at z 0, cut out below along the vault; stones, mouldings, name and
// piers then stand before it at growing depths, so that no two faces share a plane.
Thing bridgeArch() {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr float half = 4.5f, high = 4.3f, wide = 3.5f, crown = 3.05f;
    const Skin pale = ashlar(Rgb(0xa9a8ad)), ring = plain(Rgb(0xc9c6c6));
    // Half an ellipse over the opening: 3.05 high at x 0, and -0.6 from x 3.5 outwards. At x 2.1,
    // t is 0.6 and the root 0.8, which gives -0.6 + 3.65 * 0.8 = 2.32. The min keeps the root from
    // a negative number beyond the opening.
    const auto under = [&](float x) {  // the vault, and piers that go down into the night
        const float t = std::min(1.f, std::abs(x) / wide);
        return t < 1 ? -0.6f + (crown + 0.6f) * std::sqrt(1 - t * t) : -0.6f;
    };
    // Ninety strips, each 0.1 wide, hang from the top edge down to the vault. A strip's right end
    // is computed just as the next one's left end, so no crack opens between them.
    for (int i = 0; i < 90; ++i) {
        const float from = half * (float(i) / 45 - 1), to = half * (float(i + 1) / 45 - 1);
        mesh.quad({from, high, 0}, {to, high, 0}, {to, under(to), 0}, {from, under(from), 0}, pale);
    }
    mesh.project(0, {1, 0, 0}, {0, -1, 0});
    constexpr int stones = 19;
    for (int i = 0; i < stones; ++i) {  // wedges hold each other
        // A stone fills nine tenths of its share of the half circle, which leaves a dark joint. As
        // 19 is odd, stone 9 sits right at the crown, its middle at 9.5 / 19 of the turn.
        const float turn = pi / stones, a0 = turn * (float(i) + 0.05f), a1 = turn * (float(i) + 0.95f);
        // With r 0 this is the same ellipse that under follows, so the ring's inner edge meets the
        // edge of the wall. Change the numbers in both places together.
        const auto at = [&](float a, float r) {
            return Vec{(wide + r) * std::cos(a), -0.6f + (crown + 0.6f + r) * std::sin(a), 0.14f};
        };
        // Corners go outer left, outer right, inner right, inner left, the same way round as the
        // wall strips, so that both face the viewer.
        mesh.quad(at(a1, 0.5f), at(a0, 0.5f), at(a0, 0), at(a1, 0), i % 2 ? ring : smoothStone);
    }
    // Two mouldings, the upper one deeper, step out towards the top; the upper one ends exactly at
    // high. The first entry has to name the tuple, as the type of the list is taken from it.
    for (const auto& [y, deep, thick] : {std::tuple{high - 0.3f, 0.3f, 0.3f}, {high - 0.5f, 0.18f, 0.16f}})
        mesh.box({-half, y, 0}, {half, y + thick, deep}, smoothStone);
    mesh.box({-0.66f, 2.66f, 0.1f}, {0.66f, 3.86f, 0.22f}, gold);
    carvedSlab(mesh, {-0.56f, 2.76f, 0.2f}, {0.56f, 3.76f, 0.32f}, U"星", plain(Rgb(0x1e3468)),
               plain(Rgb(0xffe2a0), 0.8f));
    for (const float s : {-1.f, 1.f}) {  // a lamp on each pier
        mesh.box({s * half - 0.5f, -1, 0}, {s * half + 0.5f, high, 0.4f}, pale);
        // The bracket ends at the very point where the lamp and its light are placed, so these
        // positions belong together.
        mesh.tube({{s * 3.1f, 3.8f, 0.2f}, {s * 3.1f, 3.75f, 0.75f}}, {0.05f}, gold, 6);
        paperLamp(mesh, {s * 3.1f, 3.75f, 0.75f}, 0.34f, paper(1));
        model.flames.push_back({{s * 3.1f, 3.2f, 1}, 4, {1, 0.72f, 0.46f}});
    }
    // One rectangle over the full width, the opening under the vault included.
    model.blocked = {rectangle(-half, -0.2f, half, 0.4f)};
    return model;
}

// Storeys are stacked from below: y holds the floor of the next one and grows by wall + 0.36, so
// it runs 0.5, 2, 3.43 and ends at 4.79.
Thing lanternTower() {
    Thing model;
    Mesh& mesh = model.mesh;
    // Two steps with a small bevel between them, closed at the top towards the middle. Its height
    // of 0.5 is where y starts below.
    mesh.lathe({}, {{2.7f, 0}, {2.7f, 0.22f}, {2.5f, 0.26f}, {2.5f, 0.5f}, {0, 0.5f}}, marble, 8);
    const Skin lit = lattice(lacquer, Rgb(0xffc874), 0.8f), post = timber(lacquer);
    constexpr int storeys = 3;
    float y = 0.5f;
    for (int i = 0; i < storeys; ++i) {
        // The half widths are 1.8, 1.28 and 0.76. A fourth storey would have 0.24, and the innerX
        // of its roof would fall below zero, so more storeys need smaller steps.
        const float half = 1.8f - 0.52f * float(i), deep = 0.55f * half, wall = 1.14f - 0.07f * float(i), eaves = 0.4f,
                    peak = i + 1 == storeys ? 0.8f : 0.42f;
        mesh.box({-half, y, -deep}, {half, y + wall, deep}, lit);
        // This gold band also hides the joint with the roof below: that roof ends 1.35 from the
        // middle, the second storey's wall stands at 1.28, and the band reaches 1.4. It is 0.1
        // high, while the roof's top comes 0.06 above the floor.
        mesh.box({-half - 0.12f, y, -deep - 0.12f}, {half + 0.12f, y + 0.1f, deep + 0.12f}, gold);
        for (const float x : {-half, half}) mesh.pillar({x, y, deep}, wall, 0.08f, post, 8);
        // The topmost roof gets a higher peak and an innerZ of 0, so it closes in a ridge; the
        // lower ones stay open in the middle for the next storey.
        addRoof(mesh, {.innerX = half - 0.45f,
                       .innerZ = i + 1 == storeys ? 0 : deep - 0.3f,
                       .outerX = half + eaves,
                       .outerZ = deep + eaves,
                       .top = y + wall + peak,
                       .drop = peak - 0.05f,
                       .lift = 0.2f,
                       .sweep = 0.14f,
                       .tiles = greenGlaze,
                       .ridge = gilding});
        const int lamps = 6 - i;
        for (int k = 0; k < lamps; ++k) {
            // Spreads the lamps evenly from one end of the eaves to the other, 6, 5 and 4 of them
            // from below upwards. There must be at least two, or the division is by zero.
            const float x = (half + 0.9f * eaves) * (2 * float(k) / float(lamps - 1) - 1);
            paperLamp(mesh, {x, y + wall + 0.06f, deep + eaves}, 0.26f, paper(k % 2));
        }
        y += wall + 0.36f;
    }
    paperLamp(mesh, {0, y + 1.42f, 0}, 0.36f, plain(Rgb(0xffb050), 1));  // the full moon
    model.blocked = {circle(0, 0, 2.6f)};
    model.flames = {{{0, 1.2f, 2.4f}, 7, {1, 0.7f, 0.45f}}, {{0, 3, 1.6f}, 5, {1, 0.75f, 0.5f}}};
    return sized(model, 0.76f);
}

/// Flies along `way`, seen from behind and above: feather by feather; `beat` raises (1) or lowers (-1) its wings, which are
/// `spread` wide: 1 as it flies, a third when it rests.
static void magpie(Mesh& mesh, Vec at, Vec way, float size, float beat, Random& dice, float spread = 1) {
    // Builds the bird's own axes: out is the direction up and towards the viewer, less its share
    // along the flight, so it stands at a right angle to ahead. The way must be neither zero nor
    // parallel to that direction, or nothing remains to be made a unit.
    const Vec ahead = way.unit(), out = (Vec{0, 0.8f, 0.6f} - ahead * ahead.dot(Vec{0, 0.8f, 0.6f})).unit(),
              side = ahead.cross(out);
    // Turns measures of a bird of size 1 into places in the model. Size is already applied here,
    // but thicknesses and free directions have to be multiplied by it on their own.
    const auto place = [&](float right, float along, float high) {
        return at + (side * right + ahead * along + out * high) * size;
    };
    const float tone = dice(0.7f, 1.35f);  // or one would not see where one ends
    const Skin black = plain(Rgb(0x191c28) * tone), blue = plain(Rgb(0x2b4a74) * tone),
               deep = plain(Rgb(0x1e3354) * tone), green = plain(Rgb(0x1f4c54) * tone),
               white = plain(Rgb(0xe9e6dc), 0.05f);
    /// From its root along a way, round at its end; one edge lies over the next one.
    const auto feather = [&](Vec root, Vec along, Vec across, float wide, const Skin& skin) {
        // Half a width at the root is 0.45 of wide; it is full from about t 0.4 on and shrinks to
        // nothing at the tip. The term with u lifts one edge, which lets neighbours overlap
        // without cutting through each other, and the one with t * t bends the tip down.
        mesh.sheet(
            2, 5,
            [&](float u, float t) {
                const float half = wide * std::min(1.f, 0.45f + 1.4f * t) * std::sqrt(std::max(0.f, 1 - t * t * t * t));
                return root + along * t + across * ((2 * u - 1) * half) + out * (size * (0.03f * u - 0.05f * t * t));
            },
            skin);
    };
    for (int i = 0; i < 5; ++i) {  // its long tail
        const float s = float(i - 2);
        // The middle feather is the longest and lies highest: for s 0 the length is 0.95, for s 2
        // it is 0.95 - 0.36 = 0.59 and the root 0.048 lower.
        feather(place(0.03f * s, -0.25f, 0.02f - 0.012f * s * s),
                (side * (0.09f * s) - ahead * (0.95f - 0.09f * s * s)) * size, side, 0.075f * size,
                i % 2 ? green : deep);
    }
    for (const float s : {-1.f, 1.f}) {
        const auto arm = [&](float t) {  // its wing's front edge, from the shoulder to the tip
            // One curve serves open and folded wings. With spread 1 the tip lies 0.9 to the side
            // and is drawn back by just 0.12; with 0.34 it lies 0.39 to the side and is drawn back
            // by 0.9. The beat grows with t * t, so the shoulder stays still.
            return place(s * (0.12f + 0.78f * t * spread),
                         0.2f + 0.16f * std::sin(2.4f * t) - (1.3f - 1.18f * spread) * t * t,
                         0.08f + beat * (0.5f * t * t) + 0.06f * std::sin(pi * t));
        };
        for (int i = 0; i < 11; ++i) {
            // The angle by which a feather turns outwards grows towards the tip: about 1.17 for
            // the last one on an open wing. With spread 0.34 the factor is 0.076, so the feathers
            // lie almost straight back.
            const float t = (float(i) + 0.5f) / 11, open = (0.12f + 1.15f * t * t) * (1.4f * spread - 0.4f),
                        length = 0.48f + 0.16f * t + dice(-0.02f, 0.02f);
            const Vec along = (side * (s * std::sin(open)) - ahead * std::cos(open)) * (length * size);
            // At a right angle to along. The calls multiply it by s, so that u runs outwards on
            // both wings and the raised edge is the same one on either side.
            const Vec across = (ahead * (s * std::sin(open)) + side * std::cos(open));
            feather(arm(t), along, across * s, 0.078f * size, i > 6 ? black : deep);
            // The last three carry a white streak, a narrower and shorter feather lifted by 0.035
            // so that it does not sink into the black one.
            if (i > 7) feather(arm(t) + out * (0.035f * size), along * 0.7f, across * s, 0.026f * size, white);
        }
        mesh.sheet(  // small ones over their roots, too fine to be told apart
            9, 3,
            [&](float u, float t) {
                // On the left wing u runs backwards; otherwise mirroring would turn the sheet's
                // face downwards.
                const float along = s > 0 ? 0.86f * u : 0.86f * (1 - u);
                return arm(along) + out * (size * (0.06f - 0.03f * t * t)) -
                       ahead * (size * t * (0.3f - 0.12f * along));
            },
            blue);
        mesh.tube({place(s * 0.1f, 0.2f, 0.13f), place(s * 0.2f, 0.02f, 0.15f), place(s * 0.23f, -0.2f, 0.1f)},
                  {0.05f * size, 0.085f * size, 0.02f * size}, white, 8);  // the white of its shoulders
    }
    mesh.tube({place(0, -0.32f, 0.02f), place(0, -0.1f, 0.06f), place(0, 0.16f, 0.07f), place(0, 0.34f, 0.1f)},
              {0.05f * size, 0.13f * size, 0.14f * size, 0.09f * size}, black, 10);
    // it looks around
    const float turn = dice(-1.1f, 1.1f), sx = std::sin(turn), sz = std::cos(turn);
    mesh.ball(place(0.02f * sx, 0.42f, 0.14f), Vec{0.12f, 0.12f, 0.12f} * size, black, 10);
    // The beak leaves the head in the direction of the turn. As that stays within 1.1, its cosine
    // remains above 0.45 and the beak points forwards.
    mesh.tube({place(0.1f * sx, 0.42f + 0.09f * sz, 0.15f), place(0.22f * sx, 0.42f + 0.19f * sz, 0.14f),
               place(0.34f * sx, 0.42f + 0.29f * sz, 0.1f)},
              {0.055f * size, 0.04f * size, 0.006f}, plain(Rgb(0xc08a34)), 7);
    mesh.ball(place(0.09f * sx + (sx > 0 ? -0.02f : 0.02f), 0.42f + 0.07f * sz, 0.22f),
              Vec{0.024f, 0.024f, 0.024f} * size, plain(Rgb(0xf4e8c8), 0.3f), 6);
}

// Three of four variants give the bridge of birds with a deck to walk on; the fourth gives a few
// birds on their way, without a deck.
Thing magpies(int variant) {
    constexpr float half = 4.7f, deep = 1.5f;  // of the way that they are
    constexpr int flock = 3;
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 13 + 7);
    const auto spark = [&](Vec at) {
        const float size = dice(0.02f, 0.05f);
        mesh.ball(at, {size, size, size}, plain(dice.below(3) ? Rgb(0xffe9a0) : Rgb(0xffb8c8), 1), 5);
    };
    if (variant % 4 == flock) {  // late ones hurry there
        for (int i = 0; i < 4; ++i) {
            const Vec at{-2.4f + 1.6f * float(i), dice(0.3f, 1.5f), dice(-1.6f, 1.6f)};
            magpie(mesh, at, {1, dice(0.05f, 0.4f), dice(-0.7f, -0.2f)}, dice(0.8f, 1.1f), dice(-0.4f, 1), dice);
            // These birds fly towards greater x, so taking away 0.4 to 2 strews the sparks behind
            // them.
            for (int k = 0; k < 7; ++k) spark(at - Vec{dice(0.4f, 2), dice(-0.2f, 0.2f), dice(-0.4f, 0.2f)});
        }
        return model;
    }
    constexpr float free = 2.2f;     // half of the way between them
    for (int i = 0; i < 190; ++i) {  // a bank of clouds lies below them, and light along the way
        // Light is 1 within 0.4 of the middle and fades to 0 at free. It brightens the clouds and
        // also sinks them by up to 0.2, away from the feathers above.
        const float x = dice(-1, 1), r = dice(0.55f, 0.95f), light = smooth(free, 0.4f, std::abs(x) * half);
        Skin cloud = plain(
            mix(mix(Rgb(0x8fa6c6), Rgb(0xcdd8e6), dice()), mix(Rgb(0xaab8d6), Rgb(0xdcc4d4), dice()), 0.8f * light),
            0.05f);
        cloud.relief = 0;
        mesh.ball({x * half, -0.25f - 0.2f * light, dice(-deep, deep)}, {r, 0.3f, 0.8f * r}, cloud, 16);
    }
    constexpr int rows = 9, columns = 13;
    // Row 8 comes first and lies lowest, at 0.094; row 0 lies at 0.206. The feathers point towards
    // greater z, so each row's ends rest on the roots of the next, like tiles.
    for (int row = rows; row-- > 0;)  // their feathers cover it, each over the next one, the darker the farther out
        for (int i = 0; i < columns; ++i) {
            // Odd rows are moved by half a column so that gaps do not line up, and chance moves a
            // feather by at most 0.12 of its column.
            const float x = free * 1.15f * (2 * (float(i) + 0.5f * float(row % 2) + dice(-0.12f, 0.12f)) / columns - 1),
                        z = deep * (2 * (float(row) + dice(-0.12f, 0.12f)) / rows - 1), long_ = dice(0.95f, 1.12f),
                        turn = 0.16f * x + dice(-0.07f, 0.07f), far = std::abs(x) / free + dice(-0.16f, 0.16f);
            const Vec at{x, 0.08f + 0.014f * float(rows - row), z}, way{std::sin(turn), 0, std::cos(turn)},
                across{way.z, 0, -way.x};
            // Two blends in a row: pale to blue between 0.25 and 0.7 of the way out, then to dark
            // blue up to 1.05. The chance in far keeps the borders ragged.
            const Rgb tone = mix(mix(Rgb(0xbcc4d8), Rgb(0x8ea9d0), smooth(0.25f, 0.7f, far)), Rgb(0x2c4c80),
                                 smooth(0.7f, 1.05f, far)) *
                             dice(0.93f, 1.04f);
            for (const float side : {-1.f, 1.f})  // its two vanes, one in the other's shade
                mesh.sheet(
                    1, 9,
                    [&](float u, float v) {
                        // For the left vane out runs from -1 to 0 and for the right one from 0 to
                        // 1; u grows the same way in both, so both face upwards. They meet at out
                        // 0, where the feather is highest.
                        const float half = 0.25f * std::sqrt(std::max(0.f, 1 - v * v * v)) * (0.5f + 0.5f * v),
                                    out = side > 0 ? u : u - 1;
                        return at + way * (long_ * v) + across * (half * out) +
                               Vec{0, 0.04f * v + 0.03f * (1 - out * out), 0};
                    },
                    plain(tone * (side > 0 ? 1 : 0.84f)));
            mesh.tube({at + Vec{0, 0.04f, 0}, at + way * (0.9f * long_) + Vec{0, 0.08f, 0}}, {0.016f, 0.006f},
                      plain(mix(tone, Rgb(0xf0ead8), 0.5f)), 4);
        }
    // Birds are gathered before they are built, so that they can be put in order by depth.
    struct Bird {
        Vec at;
        float side, turn, size;
        bool rests;
    };
    std::vector<Bird> birds;
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 7; ++i) {  // no two alike: some rest beside the way, others are just coming or rising
            // Numbers 0, 3 and 6 of the seven on a side rest. Those in flight may be up to 2.3
            // farther out, which ends at 4.65, just inside half.
            const bool rests = i % 3 == 0;
            const float out = rests ? dice(0, 0.3f) : dice(0.3f, 2.3f);
            // Each bird has its own seventh of the depth and a chance place within it, so they do
            // not crowd. A resting one turns against its side, towards the middle; a flying one
            // grows larger the farther out it is.
            birds.push_back({{side * (free + 0.15f + out), rests ? 0.12f : dice(0.15f, 0.3f + 0.3f * out),
                              deep * (2 * (float(i) + dice()) / 7 - 1)},
                             side,
                             rests ? -side * dice(0.4f, 1.9f) : dice(-0.75f, 0.75f) - 0.25f * side,
                             rests ? dice(0.55f, 0.66f) : dice(0.55f, 0.72f) + 0.16f * out,
                             rests});
        }
    // From the back to the front. The birds share one dice, so this order also decides which of
    // them gets which tone, feathers and turn of the head.
    std::sort(birds.begin(), birds.end(), [](const Bird& a, const Bird& b) { return a.at.z < b.at.z; });
    for (const Bird& b : birds)
        magpie(mesh, b.at, {std::sin(b.turn), b.rests ? 0.1f : dice(0.1f, 0.5f), -std::cos(b.turn)}, b.size,
               b.rests ? -0.2f : dice(-0.6f, 1.2f), dice, b.rests ? 0.34f : 1);
    for (int i = 0; i < 40; ++i) spark({dice(-half, half), dice(0.25f, 0.7f), dice(-deep, deep)});
    model.deck = {rectangle(-half, -deep - 0.1f, half, deep + 0.1f)};
    return model;
}

/// What blossoms: petals around a golden heart.
static void blossom(Mesh& mesh, Vec at, Vec out, float size, Rgb colour) {
    // Two directions across the flower's face. Out must have length 1, as up keeps its length, and
    // must not be parallel to the first vector, or side would vanish.
    const Vec side = Vec{0.3f, 1, 0.2f}.cross(out).unit(), up = out.cross(side);
    for (int ring = 0; ring < 2; ++ring)
        for (int i = 0; i < 6; ++i) {
            // Six petals stand 60 degrees apart; the inner ring is turned by 30 so that its petals
            // fill the gaps, and has 0.62 of the size.
            const float a = pi * (float(i) + 0.5f * float(ring)) / 3, r = size * (ring ? 0.62f : 1);
            const Vec way = side * std::cos(a) + up * std::sin(a), across = out.cross(way);
            mesh.sheet(
                2, 3,
                [&](float u, float t) {
                    // The sine makes a petal narrow at its root, widest about halfway and narrower
                    // again at the tip. The last term lifts it like a cup, the inner ring from the
                    // start higher than the outer.
                    return at + way * (r * t) + across * ((2 * u - 1) * 0.42f * r * std::sin(0.3f + 2.5f * t)) +
                           out * (r * (0.25f + 0.45f * float(ring) + 0.3f * t * t));
                },
                plain(mix(colour, Rgb{1, 0.95f, 0.92f}, 0.18f * float(ring)) * (0.85f + 0.04f * float(i)), 0.08f));
        }
    mesh.ball(at + out * (size * 0.62f), Vec{0.2f, 0.2f, 0.2f} * size, plain(Rgb(0xf0c04c), 0.3f), 7);
}

Thing flowerGate() {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(23);
    constexpr float round = 2.15f;
    const Vec middle{0, 1.95f, 0};
    const auto rim = [&](float a, float r) { return middle + Vec{r * std::cos(a), r * std::sin(a), 0}; };
    std::vector<Vec> hoop;
    // Runs from -0.42 pi to 1.42 pi and so leaves a gap at the very bottom. Both ends lie 0.13
    // below the ground, which hides them.
    for (int i = 0; i <= 40; ++i) hoop.push_back(rim(-0.42f * pi + 1.84f * pi * float(i) / 40, round));
    mesh.tube(hoop, {0.12f}, gold, 9);
    const Rgb colours[] = {Rgb(0xd8486a), Rgb(0xf0a0b4), Rgb(0xf6e6e0), Rgb(0xc42c3c)};
    for (int i = 0; i < 620; ++i) {  // leaves first, then what blossoms among them
        const bool isLeaf = i < 420;
        const float a = pi * dice(-0.4f, 1.4f), b = dice(-0.9f, 2.2f), r = isLeaf ? 0.34f : 0.28f;
        // Skips whatever would grow below a height of about 0.19, where the hoop enters the
        // ground.
        if (std::sin(a) < -0.82f) continue;
        // A direction around the hoop's tube: b 0 faces the viewer, half pi points away from the
        // hoop's middle. From -0.9 to 2.2 it covers the front and the outside and leaves most of
        // the inside and back bare.
        const Vec away = Vec{std::cos(a) * std::sin(b), std::sin(a) * std::sin(b), std::cos(b)}.unit();
        const Vec at = rim(a, round) + away * r;
        if (isLeaf)
            mesh.leaf(at, away.cross(Vec{dice(-1, 1), dice(-1, 1), 0.3f}).unit() * 0.2f,
                      away.cross(Vec{0.2f, 1, 0.1f}).unit() * 0.08f, away, leaves(Rgb(0x3a5a2a), Rgb(0x7a9a48)));
        else blossom(mesh, at, away, dice(0.13f, 0.24f), colours[dice.below(4)]);
    }
    for (const float s : {-1.f, 1.f}) {  // silk hangs from it, a lamp in its loop
        for (int i = 0; i < 2; ++i)
            mesh.sheet(
                6, 14,
                [&](float u, float t) {
                    // Sway is multiplied by t, so the silk is held at the top and swings more
                    // towards its lower end; s mirrors it on the other side.
                    const float x = s * (1.95f + 0.42f * float(i)), sway = 0.12f * std::sin(5 * t + 2 * float(i)) * t;
                    return Vec{x + (u - 0.5f) * (0.34f + 0.1f * t) + s * sway,
                               3.1f - 0.7f * float(i) - (2.2f - 0.6f * float(i)) * t,
                               0.5f + 0.08f * std::sin(9 * u + 4 * t)};
                },
                plain(i ? Rgb(0xd84a4a) : Rgb(0xb02424), 0.06f));
        mesh.lathe({s * 2.1f, 0, 0.1f},
                   {{0.5f, 0}, {0.56f, 0.12f}, {0.42f, 0.2f}, {0.5f, 0.55f}, {0.58f, 0.62f}, {0, 0.6f}}, marble, 16);
        for (int i = 0; i < 26; ++i) {
            // The root spreads the blossoms evenly over the round; without it they would crowd in
            // the middle. The height falls from 0.93 there to 0.72 at the rim, which makes a heap.
            const float a = dice(0, 2 * pi), r = 0.6f * std::sqrt(dice());
            blossom(mesh, {s * 2.1f + r * std::cos(a), 0.72f + 0.35f * (0.6f - r), 0.1f + r * std::sin(a)},
                    Vec{0.5f * std::cos(a), 1, 0.5f * std::sin(a) + 0.5f}.unit(), dice(0.15f, 0.24f),
                    colours[dice.below(4)]);
        }
        // Just the two pots block the way; between them it stays free from x -1.5 to 1.5.
        model.blocked.push_back(rectangle(s * 2.1f - 0.6f, -0.5f, s * 2.1f + 0.6f, 0.7f));
    }
    // joy, twice
    mesh.ball({0, 3.98f, 0.42f}, {0.78f, 0.78f, 0.08f}, gold, 30);
    mesh.ball({0, 3.98f, 0.46f}, {0.7f, 0.7f, 0.08f}, plain(Rgb(0xa82018), 0.1f), 30);
    carvedSlab(mesh, {-0.5f, 3.5f, 0.5f}, {0.5f, 4.48f, 0.6f}, U"喜 喜", plain(Rgb(0xa82018), 0.1f),
               plain(Rgb(0xffd878), 0.5f));
    model.flames = {{{0, 2.2f, 1}, 5, {1, 0.8f, 0.6f}}};
    return sized(model, 0.88f);
}

Thing skyLanterns(int variant) {
    Thing model;
    Mesh& mesh = model.mesh;
    Random dice(variant * 11 + 4);
    for (int i = 0; i < 3; ++i) {
        const float size = dice(0.55f, 1.05f);
        const Vec foot{1.5f * float(i - 1) + dice(-0.4f, 0.4f), dice(0.3f, 2.6f), dice(-1.2f, 1.2f)};
        // One ring of a lantern with its own colour and glow. Each call starts with the radius and
        // height at which the one before it ends, so the four close into one skin; change such a
        // pair in both.
        const auto band = [&](float r0, float y0, float r1, float y1, Rgb colour, float glow) {
            mesh.lathe(foot, {{r0 * size, y0 * size}, {r1 * size, y1 * size}}, plain(colour, glow), 14);
        };
        band(0.26f, 0, 0.34f, 0.3f, Rgb(0xffd884), 1.1f), band(0.34f, 0.3f, 0.42f, 0.62f, Rgb(0xffae48), 1);
        band(0.42f, 0.62f, 0.4f, 0.88f, Rgb(0xf08030), 0.9f), band(0.4f, 0.88f, 0, 1.06f, Rgb(0xc8501e), 0.7f);
        model.flames.push_back({foot + Vec{0, 0.4f * size, 0.1f}, 3, {1, 0.75f, 0.5f}});
    }
    for (int i = 0; i < 54; ++i) {  // stars, far below
        // The fourth power makes small stars common and big ones rare: a draw of 0.5 gives 0.015,
        // and 1 gives 0.057.
        const float r = 0.012f + 0.045f * std::pow(dice(), 4.f);
        const Vec at{dice(-3.2f, 3.2f), 0.25f, dice(-3.4f, 3.4f)};
        const Skin light = plain(i % 5 ? Rgb(0xdce8ff) : Rgb(0xffe0b0), 1.2f);
        mesh.ball(at, {r, r, r}, light, 5);
        // Small stars stay dots; from 0.03 on, which takes a draw of about 0.8 or more, two long
        // thin balls make a cross of rays.
        if (r < 0.03f) continue;
        mesh.ball(at, {r * 4, r * 0.35f, r * 0.35f}, light, 5);
        mesh.ball(at, {r * 0.35f, r * 3, r * 0.35f}, light, 5);
    }
    return model;
}

Thing firework(int variant) {
    Thing model;
    Random dice(variant * 7 + 3);
    const Rgb colours[] = {Rgb(0xd83828), Rgb(0xd8902c), Rgb(0x3878d8)};
    const Vec middle{0, 2.4f, 0};
    for (int i = 0; i < 190; ++i) {
        const bool isInner = i % 3 == 0;
        // An even y together with an even angle spreads directions evenly over a sphere, where two
        // even angles would crowd them at the poles. Inner sparks reach about 0.88 to 1.14, outer
        // ones 1.56 to 2.03.
        const float a = dice(0, 2 * pi), y = dice(-1, 1), r = dice(0.8f, 1.04f) * (isInner ? 1.1f : 1.95f);
        const Vec out = Vec{std::sqrt(1 - y * y) * std::cos(a), y, std::sqrt(1 - y * y) * std::sin(a)} * r;
        // The bool counts as 1, so the inner ball takes the colour after the outer one's, and the
        // last is followed by the first.
        const Rgb light = colours[(variant + isInner) % 3];
        // The fall grows with the cube of t: 0.045 halfway, 0.36 at the end. The trail and its
        // spark use the same curve and therefore stay together.
        const auto at = [&](float t) { return middle + out * t - Vec{0, 0.36f * t * t * t, 0}; };  // they begin to fall
        // each trail dies away behind its spark
        model.mesh.tube({at(0.35f), at(0.5f), at(0.62f)}, {0.003f, 0.008f}, plain(light * 0.45f, 0.8f), 4);
        // The pieces of a trail share their end points and nearly their thickness, so that it
        // reads as one line that gets thicker and brighter outwards.
        model.mesh.tube({at(0.62f), at(0.74f), at(0.86f)}, {0.009f, 0.014f}, plain(light * 0.8f, 0.9f), 4);
        model.mesh.tube({at(0.86f), at(0.94f), at(1)}, {0.015f, 0.02f}, plain(mix(light, Rgb(0xfff0c0), 0.4f), 1), 4);
        const float size = dice(0.018f, 0.036f);
        model.mesh.ball(at(1.02f), {size, size, size}, plain(Rgb(0xfff4d8), 1.1f), 6);
        if (i % 4 == 0) model.mesh.ball(at(dice(1.08f, 1.2f)), {0.015f, 0.015f, 0.015f}, plain(light, 1), 5);
    }
    model.flames = {{middle + Vec{0, 0, 1}, 6, mix(colours[variant % 3], {1, 1, 1}, 0.3f)}};
    return model;
}

Thing lampPavilion() {
    // Sized comes first here, so the lamps below are given in the final measures; scaling
    // afterwards would need other numbers for them.
    Thing model = sized(pavilion(6, blueGlaze), 0.68f);
    for (const float x : {-0.95f, 0.f, 0.95f}) {
        const float z = x == 0 ? 1.62f : 1.2f;
        paperLamp(model.mesh, {x, 1.85f, z}, 0.16f, plain(Rgb(0xffb84c), 1));
        model.flames.push_back({{x, 1.5f, z + 0.4f}, 3.6f, {1, 0.74f, 0.45f}});
    }
    return model;
}

/// White, as the one that brings luck, and dressed for the feast.
static Mesh whiteElephant() {
    using namespace clay;
    // The elephant is modelled as fields: functions that are below zero inside a body and grow
    // with the distance from it. Here six tapering rods follow seven points, so way and thick must
    // have the same length.
    const auto trunk = [](Vec p) {
        const Vec way[] = {{1.72f, 2.05f, 0}, {2.2f, 1.6f, 0},   {2.5f, 1.22f, 0}, {2.92f, 1.25f, 0},
                           {3.1f, 1.72f, 0},  {2.98f, 2.12f, 0}, {3.14f, 2.36f, 0}};
        const float thick[] = {0.42f, 0.3f, 0.235f, 0.19f, 0.15f, 0.12f, 0.1f};
        // Starts farther away than matters, so that the first join yields the rod alone.
        float d = 9;
        for (int i = 0; i < 6; ++i) d = join(d, rod(p, way[i], way[i + 1], thick[i], thick[i + 1]), 0.08f);
        return d;
    };
    const auto earsPlace = [](Vec p) {  // as if they lay flat
        // Bends space instead of the ear: the point is moved to where it would be if the ear were
        // flat, and flat eggs are measured there. The absolute value makes one ear serve both
        // sides.
        const float out = std::abs(p.z) - 0.72f, x = p.x - 0.92f + 0.75f * out;
        return Vec{x, p.y - 1.98f, out - 0.5f * (0.92f - p.x) + 0.03f * std::sin(5 * p.y)};
    };
    const auto ears = [&](Vec p) {
        const Vec q = earsPlace(p);
        return join(egg(q, {0.08f, 0.12f, 0}, {0.46f, 0.58f, 0.1f}), egg(q, {0.12f, -0.42f, 0}, {0.27f, 0.44f, 0.09f}),
                    0.15f);
    };
    const auto head = [](Vec p) {
        const Vec q{p.x, p.y, std::abs(p.z)};
        float d = join(egg(p, {1.42f, 2.12f, 0}, {0.52f, 0.6f, 0.5f}),
                       egg(q, {1.36f, 2.56f, 0.2f}, {0.32f, 0.3f, 0.25f}), 0.1f);
        d = join(d, egg(q, {1.62f, 1.86f, 0.26f}, {0.34f, 0.26f, 0.2f}), 0.12f);
        // Presses in the eye sockets; the eyes added further below sit at nearly the same place
        // and have to move with them.
        return carve(d, egg(q, {1.8f, 2.24f, 0.42f}, {0.13f, 0.1f, 0.08f}), 0.06f);
    };
    const auto stride = [](bool ahead, bool near) { return ahead ? near ? -0.12f : 0.16f : near ? -0.14f : 0.1f; };
    const auto legs = [&](Vec p) {
        // Folds the four legs into one quarter, so one leg is described. The stride changes its
        // sign behind the middle, as x is mirrored there: the hind leg at z > 0 has stride -0.14,
        // so s is 0.14, and its foot stands at 0.05 - 1 = -0.95.
        const Vec q{std::abs(p.x - 0.05f), p.y, std::abs(p.z)};
        const float s = stride(p.x > 0.05f, p.z > 0) * (p.x > 0.05f ? 1.f : -1.f);
        return join(rod(q, {0.78f, 1.5f, 0.3f}, {0.86f + 0.4f * s, 0.78f, 0.42f}, 0.44f, 0.3f),
                    rod(q, {0.86f + 0.4f * s, 0.78f, 0.42f}, {0.86f + s, 0.14f, 0.44f}, 0.28f, 0.33f), 0.1f);
    };
    // The order is used as an index into the colours dark and lit and into the skins, so these
    // must be changed along with it; the last entry is their number.
    enum Part { Hide, Ear, Cloth, Gilt, parts };
    // Tells what covers a point of the body. It shapes the surface and later colours it, so that
    // the relief and the paint of the cloth have the same edges.
    const auto wornAt = [&](Vec p) {
        if (head(p) < 0.05f || trunk(p) < 0.05f) {  // a shield on its forehead
            const float out = std::hypot(p.z / 0.4f, (p.y - 2.52f) / 0.32f);
            return p.x < 1.45f || p.x > 2.4f || out > 1 ? Hide : out > 0.78f ? Gilt : Cloth;
        }
        // The hem goes up and down in scallops between 0.98 and 1.08, and the gilt border above
        // follows it.
        const float skirt = 0.98f + 0.1f * std::abs(std::sin(5 * p.x)), x = std::abs(p.x + 0.1f);
        if (p.y > skirt && x < 0.8f) return x > 0.68f || p.y < skirt + 0.12f ? Gilt : Cloth;
        return p.y > 0.24f && p.y < 0.36f ? Gilt : Hide;  // rings around its feet
    };
    const auto wrinkle = [](Vec p) {  // 1 in a fold across its trunk
        if (p.x < 1.95f) return 0.f;
        // Measures the way along the trunk in units of one fold, 0.13 long. Where the trunk rises,
        // beyond x 2.85, height takes the place of length. The distance from the nearest whole
        // number then tells how deep in a fold the point is.
        const float along = (p.x > 2.85f ? 0.8f * p.y + 0.3f : p.x - 0.6f * p.y) / 0.13f;
        return smooth(0.3f, 0, std::abs(along - std::round(along))) * smooth(1.95f, 2.3f, p.x);
    };
    Mesh mesh = moulded(
        {-1.7f, 0, -1.4f}, {3.4f, 3.2f, 1.4f}, 0.035f,
        [&](Vec p) {
            float d = join(egg(p, {0.15f, 1.72f, 0}, {1.25f, 0.84f, 0.8f}),
                           egg(p, {-0.75f, 1.7f, 0}, {0.74f, 0.86f, 0.74f}), 0.2f);
            d = join(join(d, legs(p), 0.16f), join(head(p), trunk(p), 0.12f), 0.12f);
            // Cloth and folds matter close to the surface alone, and asking for them measures head
            // and trunk again, so points farther off are spared it. Taking away from d raises the
            // surface: 0.02 for cloth, 0.03 for gilt.
            if (std::abs(d) < 0.15f) {
                const Part worn = wornAt(p);
                d += 0.008f * wrinkle(p) - (worn == Cloth ? 0.02f : worn == Gilt ? 0.03f : 0);
            }
            // Ears come in with a plain min after the blending, so they keep a sharp edge and get
            // no cloth. The max then cuts everything flat at y 0.02, which gives the feet their
            // soles.
            d = std::min(d, ears(p));
            return std::max(d, 0.02f - p.y);
        },
        plain(Rgb(0xe8dccc)));
    // each part in steps from dark to lit
    const Rgb dark[parts] = {Rgb(0x7c6c64), Rgb(0x8c6460), Rgb(0x6c1014), Rgb(0x8c5c14)},
              lit[parts] = {Rgb(0xe4d8c8), Rgb(0xe0bcb0), Rgb(0xb82c20), Rgb(0xd8a440)};
    constexpr int steps = 16;
    // The 64 new skins replace the old ones, 16 steps for each part in turn, and until the loop
    // below has run the triangles still hold the old numbers. It recolours every triangle there
    // is, so tusks, eyes and jewels have to be added after it.
    mesh.skins.clear();
    for (int part = 0; part < parts; ++part)
        for (int i = 0; i < steps; ++i) {
            const float t = float(i) / (steps - 1);
            mesh.skins.push_back(plain(mix(dark[part], lit[part], t), 0.04f + 0.08f * t));
        }
    for (auto& triangle : mesh.triangles) {
        const auto& c = triangle.corners;
        const Vec p = (c[0].at + c[1].at + c[2].at) * (1 / 3.f);
        const float spots = 0.1f * (roughness(p.x * 3, p.y * 3 + p.z, 91, 3) - 0.5f);
        // Darker towards the ground and in the folds. Without spots, a point above 1.4 gets 0.95,
        // which is step 15; one at the ground gets 0.68, step 10.
        const float light = 0.68f + 0.27f * smooth(0, 1.4f, p.y) - 0.22f * wrinkle(p) + spots;
        // Part times 16 plus step: cloth at 0.95 is 2 * 16 + 15 = 47. The spots may lift the light
        // to 1, which would be the first step of the next part, hence the clamp.
        triangle.skin = int(ears(p) < 0.03f ? Ear : wornAt(p)) * steps + std::clamp(int(light * steps), 0, steps - 1);
    }
    const Skin gilt = plain(Rgb(0xf0c058), 0.25f), ink = plain(Rgb(0x20140e)), fold = plain(Rgb(0x8c7a70)),
               nail = plain(Rgb(0xf0e4d0), 0.05f);
    for (const float s : {-1.f, 1.f}) {
        std::vector<Vec> tusk;
        std::vector<float> thick;
        for (int i = 0; i <= 20; ++i) {
            const float t = float(i) / 20, u = 1 - t;
            // A curve from the first point to the last, pulled towards the middle one without
            // touching it: halfway it is at x 2.18, y 1.465. The thickness falls from 0.1 to
            // 0.014, so the end is not quite a point.
            tusk.push_back(Vec{1.74f, 1.84f, 0.27f * s} * (u * u) + Vec{2.12f, 1.2f, 0.62f * s} * (2 * t * u) +
                           Vec{2.74f, 1.62f, 0.5f * s} * (t * t));
            thick.push_back(0.1f * std::sqrt(1 - 0.98f * t));
        }
        mesh.tube(tusk, thick, plain(Rgb(0xf4e8cc), 0.1f), 16);
        // an elephant's eye is small, round and dark, with folds of skin around it
        const auto eye = [s](float x, float y, float out) {
            // Places on the skin around the eye. The head narrows towards the trunk, so a greater
            // x moves the place inwards; out lifts it off the skin.
            return Vec{1.79f + x, 2.22f + y, (0.385f + out - 0.55f * x) * s};
        };
        mesh.ball(eye(0, 0, 0), {0.05f, 0.052f, 0.035f}, ink, 12);
        mesh.ball(eye(0.012f, 0.022f, 0.034f), {0.014f, 0.014f, 0.01f}, plain(Rgb(0xfff8ec), 0.9f), 6);
        for (const float above : {1.f, -0.8f})
            mesh.tube(
                {eye(0.1f, 0.01f * above, -0.01f), eye(0, 0.07f * above, 0.012f), eye(-0.11f, 0.02f * above, 0.01f)},
                {0.008f, 0.02f, 0.006f}, fold, 7);
        signOnCloth(
            mesh, U'福',
            [s](float u, float t) {  // on its saddle cloth
                // Bends the sign around the flank: t 0 is its top, at height 2.51, and t 1 its
                // foot, at 2.08. Multiplying u by s lets it run the other way on the far side, so
                // that it is not mirrored there.
                const float a = 1.02f - 0.62f * t;
                return Vec{-0.1f + 0.72f * (u - 0.5f) * s, 1.72f + 0.93f * std::sin(a), 0.96f * std::cos(a) * s};
            },
            gilt);
        for (int i = 0; i < 11; ++i)  // tassels along it
            mesh.tube({{-0.86f + 0.152f * float(i), 1.04f, 0.73f * s}, {-0.86f + 0.152f * float(i), 0.8f, 0.77f * s}},
                      {0.02f, 0.038f}, gilt, 6);
        for (const bool ahead : {true, false})
            for (int i = 0; i < 4; ++i) {
                // Four nails on the front of a foot. The places 0.91 and -0.81 are 0.05 plus and
                // minus the 0.86 in legs, and the same stride is added, so they follow the feet
                // only while these numbers agree.
                const float a = (-0.62f + 0.5f * float(i)) * s, x = ahead ? 0.91f : -0.81f;
                mesh.ball({x + stride(ahead, s > 0) + 0.33f * std::cos(a), 0.1f, 0.44f * s + 0.33f * std::sin(a)},
                          {0.05f, 0.08f, 0.07f}, nail, 8);
            }
    }
    mesh.ball({1.86f, 2.5f, 0}, {0.08f, 0.1f, 0.09f}, plain(Rgb(0x2c8c84), 0.3f), 10);
    mesh.tube({{-1.42f, 1.95f, 0}, {-1.64f, 1.55f, 0}, {-1.6f, 1.05f, 0.05f}}, {0.07f, 0.045f, 0.08f},
              plain(Rgb(0xc8b8a8)), 8);
    // it carries a lotus, and in it a pearl
    for (int i = 0; i < 20; ++i) {
        // Two rings of ten petals; 0.31 is half the angle between two of them, so the inner ones
        // stand in the gaps.
        const float a = 2 * pi * float(i) / 10 + (i < 10 ? 0 : 0.31f), wide = i < 10 ? 0.6f : 0.4f;
        mesh.tube({{-0.1f, 2.5f, 0},
                   {-0.1f + 0.7f * wide * std::cos(a), 2.58f, 0.7f * wide * std::sin(a)},
                   {-0.1f + wide * std::cos(a), 2.82f, wide * std::sin(a)}},
                  {0.07f, 0.13f, 0.01f}, plain(i < 10 ? Rgb(0xd8547c) : Rgb(0xf4a0b4), 0.35f), 8);
    }
    constexpr int gleams = 9;
    for (int i = 0; i < gleams; ++i) {  // brighter where the light falls on it
        // Nine balls, one in another, make a shine without a light: as the radius shrinks from
        // 0.24 to 0.048, the centre moves towards the lit side by the difference. The extra 0.003
        // per ball lets each brighter cap rise a hair above the one before; without it they would
        // merely touch.
        const float t = float(i) / (gleams - 1), round = 0.24f * (1 - 0.8f * t);
        mesh.ball(Vec{-0.1f, 2.85f, 0} + Vec{-0.25f, 0.75f, 0.61f} * (0.24f - round + 0.003f * float(i)),
                  {round, round, round}, plain(mix(Rgb(0xac7c94), Rgb(0xfffaf0), t), 0.15f + 0.6f * t * t), 18);
    }
    return mesh;
}

/// Oval, of two steps, a carpet on it: from above one sees at once what lies and what stands.
static void addOvalPlinth(Mesh& mesh, float high, float wide, float deep) {
    // The number of segments is a multiple of four, so that the slabs, two segments wide and light
    // and dark in turn, also alternate where the oval closes.
    constexpr int around = 36;
    const auto at = [&](int i, float size, float y) {
        const float a = 2 * pi * float(i) / around;
        return Vec{wide * size * std::cos(a), y, deep * size * std::sin(a)};
    };
    const auto wall = [&](int i, float size, float from, float to, const Skin& skin) {
        mesh.quad(at(i + 1, size, to), at(i, size, to), at(i, size, from), at(i + 1, size, from), skin);
    };
    const auto floor = [&](int i, float inner, float outer, float y, const Skin& skin) {
        mesh.quad(at(i + 1, inner, y), at(i, inner, y), at(i, outer, y), at(i + 1, outer, y), skin);
    };
    const Skin thread = plain(Rgb(0xc8983c)), hem = plain(Rgb(0x3c1212)), woven = plain(Rgb(0x7c201c));
    // For a height of 0.45 the lower step ends at 0.189 and the lip starts at 0.37. High has to be
    // above 0.14, or the lip would start below the step.
    const float step = 0.42f * high, nose = high - 0.08f;
    Random dice(5);
    for (int i = 0; i < around; ++i) {
        const Skin slab = plain(Rgb(0xa89e8c) * (i / 2 % 2 ? 0.92f : 1.04f) * dice(0.97f, 1.03f));
        // The tread reaches in to 0.88, behind the next wall at 0.9, so no gap shows between them.
        wall(i, 1, 0, step, plain(Rgb(0x7d756a))), floor(i, 0.88f, 1, step, slab);
        wall(i, 0.9f, step, nose, plain(Rgb(0x857c70))), wall(i, 0.925f, nose, high, plain(Rgb(0xb4aa98)));
        floor(i, 0.75f, 0.925f, high, slab);
        // The rings of the carpet lie at one height and therefore meet edge to edge; were they to
        // overlap, their faces would fight.
        floor(i, 0.72f, 0.75f, high, hem), floor(i, 0.69f, 0.72f, high, thread), floor(i, 0.65f, 0.69f, high, hem);
        floor(i, 0.01f, 0.65f, high, woven);
    }
}

Thing lanternElephant() {
    Thing model;
    Mesh& mesh = model.mesh;
    addOvalPlinth(mesh, 0.45f, 2.6f, 1.65f);
    // The 0.45 is the height of the plinth, so the two must change together.
    mesh.add(whiteElephant(), {-0.4f, 0.45f, 0}, -0.42f, 1.02f);
    for (const float s : {-1.f, 1.f}) {  // lamps on posts before it
        // Outside the oval, though within its length and depth, so the posts stand on the ground
        // beside the plinth.
        const Vec foot{s * 2.05f, 0, 1.5f};
        mesh.lathe(foot, {{0.2f, 0}, {0.2f, 0.1f}, {0.13f, 0.16f}, {0, 0.16f}}, stone, 12);
        mesh.pillar(foot, 0.62f, 0.07f, timber(lacquer), 10);
        // The cup starts at 0.58 and takes in the last 0.04 of the post, which hides the joint.
        mesh.lathe(foot + Vec{0, 0.58f, 0}, {{0.07f, 0}, {0.15f, 0.06f}, {0.15f, 0.1f}, {0, 0.1f}}, gold, 12);
        paperLamp(mesh, foot + Vec{0, 1.26f, 0}, 0.24f, paper(0));
    }
    // The rectangle takes in the plinth's corners too, and with them the feet of both posts.
    model.blocked = {rectangle(-2.6f, -1.6f, 2.6f, 1.65f)};
    for (const float x : {-2.2f, 0.f, 2.2f}) model.flames.push_back(unseen({x, 0.9f, 2.7f}, 6.5f, {1.7f, 1, 0.5f}));
    return model;
}

}  // namespace art
