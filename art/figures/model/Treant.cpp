/*
 * Builds the whole tree anew for one motion and one moment, out of tubes, balls and leaves. Motion
 * and moment first become a few weights and a phase; then trunk, roots, arms, crown and face are
 * set from these in turn and gathered in one Still. Trunk, crown and face are placed through one
 * bending function, so they lean and sway together, while the roots are placed without it. The
 * coats are painted at the first call and kept for later ones, so nothing that depends on the
 * motion or the moment may go into them.
 */
#include "art/figures/model/Treant.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using clay::mixed;

constexpr float circle = 2 * pi;

/// Furrows that wind up the trunk, with moss on one side.
Coat barkCoat() {
    constexpr int w = 128, h = 256;
    Picture bark(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const float u = float(x) / w, v = float(y) / h;
            // Six whole waves around the trunk, folded by abs, make twelve ridges. The waves in v
            // push them sideways as they climb.
            const float ridge =
                std::abs(std::sin(u * circle * 6 + 0.9f * std::sin(v * 19) + 0.5f * std::sin(v * 47 + u * 12)));
            // Moss shows only where the mottle passes 1.3 / 2.4, about 0.54, and is full from
            // about 0.96. It is multiplied by the ridge when the colours are mixed, so the furrows
            // stay bare.
            const float grain = mottle(float(x) * 0.35f, float(y) * 0.12f, 3),
                        moss = std::clamp(mottle(float(x) * 0.06f, float(y) * 0.05f, 8) * 2.4f - 1.3f, 0.f, 1.f);
            const Colour wood =
                mixed(Colour::of(0x2c1c10), Colour::of(0x9a7048), std::min(1.f, ridge * 0.75f + grain * 0.35f));
            bark.at(x, y) = pixelOf(mixed(wood, Colour::of(0x6c8830), 0.6f * moss * ridge));
        }
    return {.colour = Texture::of(std::move(bark))};
}

Coat leafCoat(uint32_t root, uint32_t tip) {
    constexpr int w = 24, h = 32;
    Picture leaf(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // side runs from 0 at the midrib to 1 at the rim, so both halves mirror each other.
            // Taking it off v makes the side veins slant toward the tip as they go outward.
            const float side = std::abs((float(x) + 0.5f) / w * 2 - 1), v = float(y) / h;
            const bool vein = side < 0.1f || std::abs(std::sin((v * 4 - side * 1.5f) * pi)) < 0.18f;
            leaf.at(x, y) = pixelOf(mixed(Colour::of(root), Colour::of(tip), v) * (vein ? 1.25f : 1.f));
        }
    Coat coat{.colour = Texture::of(std::move(leaf))};
    coat.glow = 0.03f;
    return coat;
}

}  // namespace

Still Treant::at(const std::string& motion, float moment) const {
    static const Coat bark = barkCoat(), hollow = plain(Colour::of(0x140804)),
                      ember = plain(Colour::of(0xffc030), 1.4f), tooth = plain(Colour::of(0xe0c890)),
                      leaves[] = {leafCoat(0x1c4c10, 0x4c9020), leafCoat(0x2c6014, 0x84ac28),
                                  leafCoat(0x3c5c10, 0xc8a028)};
    // Any other motion, death among them, sets neither flag and shows the tree standing with its
    // slow sway.
    const bool moves = motion == "walk" || motion == "run", strikes = motion == "attack" || motion == "magic";
    // it leans back and raises both arms above its crown, then slams them down
    const auto during = [&](float from, float to, float until, float gone) {
        // Rises between from and to, holds, and sinks again between until and gone. drawn sinks
        // over the same span, 0.40 to 0.58, in which blow rises, so the arms pass straight from
        // above the crown into the blow and not by way of their resting place.
        return strikes ? softly(from, to, moment) * (1 - softly(until, gone, moment)) : 0;
    };
    const float drawn = during(0, 0.30f, 0.40f, 0.58f), blow = during(0.40f, 0.58f, 0.76f, 1),
                falls = during(0.38f, 0.48f, 0.50f, 0.62f);  // how fast everything comes down
    // Walking takes the sine through a whole turn, so the tree sways to both sides; otherwise half
    // a turn takes it to one side and back.
    const float phase = (moves ? circle : pi) * moment, sway = (moves ? 0.07f : 0.025f) * std::sin(phase),
                lean = 0.46f * blow - 0.30f * drawn;
    const auto on = [&](float x, float y, float z) {  // bends like a tree
        // The forward shift grows with the square of the height. Lowering y by lean * lean * y * y
        // * y / 6 keeps the trunk about as long as before: at y 1.8 and lean 0.46 a place moves
        // 0.75 forward and 0.21 down.
        return Vec{x + sway * y * y, y - lean * lean * y * y * y / 6, z + lean * y * y * 0.5f};
    };

    // Four gaps of five steps and the end point make 21 places, one for each radius listed here.
    // Another point or another step count needs another list.
    Still still = tube(smooth({on(0, 0.12f, 0), on(0, 0.34f, 0), on(0.02f, 0.70f, -0.01f), on(0, 1.02f, 0.01f),
                               on(-0.02f, 1.30f, -0.02f)},
                              5),
                       {0.30f,  0.285f, 0.27f, 0.26f,  0.252f, 0.246f, 0.242f, 0.24f, 0.241f, 0.243f, 0.246f,
                        0.248f, 0.25f,  0.25f, 0.247f, 0.24f,  0.23f,  0.215f, 0.20f, 0.18f,  0.15f},
                       bark, 18);
    const auto bough = [&](const std::vector<Vec>& points, float from, float to) {
        const std::vector<Vec> path = smooth(points, 3);
        std::vector<float> radii;
        // Divides by the last index, so a bough needs a path of at least two places.
        for (size_t i = 0; i < path.size(); ++i)
            radii.push_back(std::lerp(from, to, float(i) / float(path.size() - 1)));
        still.add(tube(path, radii, bark, 9));
    };
    // Counts the leaves of all clusters and starts from 0 in each call. A leaf so keeps its turn
    // and its coat from one moment to the next, as long as the clusters are made in the same
    // order.
    int number = 0;
    const auto foliage = [&](Vec at, float size, int count) {
        for (int i = 0; i < count; ++i, ++number) {
            // Spreads the leaves over a ball: equal steps in height from top to bottom, each leaf
            // turned by a fixed angle from the one before.
            const float y = 1 - 2 * (float(i) + 0.5f) / float(count), r = std::sqrt(1 - y * y),
                        turn = float(i) * 2.39996f + float(number % 7);
            const Vec out = Vec{r * std::sin(turn), y * 0.8f + 0.15f, r * std::cos(turn)}.unit(),
                      hang =
                          Vec{0, -0.12f + 0.42f * falls - 0.12f * blow, 0.30f * drawn - 0.75f * falls + 0.20f * blow} *
                          size;  // leaves come after
            const Vec root = at + out * (0.35f * size), face = (out + Vec{0, 0.9f, 0}).unit();
            // hang counts for more toward the tip, so the root stays fast while the tip trails.
            // number and i grow together, so number + i keeps its parity: a cluster has one green,
            // with the third coat on every third leaf or on none.
            still.add(leaf({root, root + out * (0.38f * size), root + out * (0.72f * size) + hang * 0.6f,
                            root + out * size + hang * 2.f},
                           {0.05f * size, 0.26f * size, 0.22f * size, 0.01f}, face,
                           leaves[(number * 5 + i) % 9 == 0 ? 2 : (number + i) % 2], -0.25f));
        }
    };

    // it walks on its roots
    for (int i = 0; i < 7; ++i) {
        // Neighbouring roots step half a turn apart; as there are seven, the last and the first
        // step together. A root is lifted only while step is above 0, and just its two outer
        // places get the stride, so it stays fixed in the trunk.
        const float angle = circle * (float(i) + 0.5f) / 7, step = moves ? std::sin(phase + (i % 2 ? pi : 0)) : 0,
                    s = 0.9f + 0.15f * float(i * 3 % 4);
        const Vec out{std::sin(angle), 0, std::cos(angle)}, stride{0, 0.07f * std::max(0.f, step), 0.13f * step};
        bough({out * 0.12f + Vec{0, 0.30f, 0}, out * 0.30f + Vec{0, 0.16f, 0},
               out * (0.50f * s) + Vec{0, 0.05f, 0} + stride,
               out * (0.72f * s) + Vec{0.05f * float(i % 3 - 1), 0.015f, 0} + stride},
              0.13f, 0.02f);
    }
    // arms that end in twigs
    for (const float side : {-1.f, 1.f}) {
        const float raised = 0.05f * std::sin(phase + side), swing = moves ? 0.16f * side * std::sin(phase) : 0;
        const auto reaching = [&](Vec rests, Vec high, Vec low) {
            // The places are written for side 1 and mirrored for the other arm. They do not go
            // through on, so the lean of the trunk moves the shoulder but neither elbow nor hand.
            const Vec at = rests * (1 - drawn - blow) + high * drawn + low * blow;
            return Vec{side * at.x, at.y, at.z};
        };
        const Vec shoulder = on(side * 0.17f, 1.02f, 0),
                  elbow =
                      reaching({0.56f, 0.92f + raised, 0.06f + swing}, {0.95f, 1.50f, 0.04f}, {0.66f, 0.92f, 0.72f}),
                  hand = reaching({0.66f, 0.56f + 0.6f * raised, 0.36f + swing}, {0.88f, 2.36f, 0.06f},
                                  {0.50f, 0.26f, 1.16f});
        const Vec along = mix(Vec{0.15f * side, -0.55f, 0.75f}, (hand - elbow).unit(), std::min(1.f, drawn + blow));
        bough({shoulder, mix(shoulder, elbow, 0.5f) + Vec{0, 0.06f, 0}, elbow, mix(elbow, hand, 0.55f), hand}, 0.115f,
              0.065f);
        for (int i = -1; i <= 2; ++i) {
            // Three twigs fan out, and the fourth, i = 2, points inward like a thumb.
            const Vec way = (along + Vec{i == 2 ? -1.05f * side : 0.38f * float(i), 0, 0}).unit();
            bough({hand - way * 0.02f, hand + way * 0.12f + Vec{0, 0.03f, 0}, hand + way * 0.27f - Vec{0, 0.05f, 0}},
                  0.04f, 0.005f);
        }
        foliage(elbow + Vec{side * 0.02f, 0.08f, -0.02f}, 0.20f, 9);
    }
    // boughs with their crown
    constexpr float crown[][4] = {{0, 1.88f, -0.06f, 0.40f},     {-0.40f, 1.66f, 0.04f, 0.36f},
                                  {0.42f, 1.70f, -0.02f, 0.36f}, {-0.20f, 1.72f, -0.36f, 0.34f},
                                  {0.24f, 1.74f, -0.34f, 0.34f}, {0.16f, 1.68f, 0.26f, 0.27f},
                                  {-0.18f, 1.70f, 0.27f, 0.27f}};
    for (const auto& [x, y, z, size] : crown) {
        const Vec end = on(x, y + 0.015f * std::sin(phase + x * 9), z);
        // A bough starts at 1.16, below the trunk's end at 1.30, which hides the joint inside the
        // wood.
        bough({on(x * 0.1f, 1.16f, z * 0.1f), on(x * 0.5f, 1.38f, z * 0.45f), end}, 0.10f, 0.03f);
        foliage(end, size, 22);
    }

    // the face: embers in knotholes under heavy brows, a knot for a nose, a torn mouth
    const float gape = 0.05f + 0.07f * blow + 0.01f * std::sin(phase);
    for (const float side : {-1.f, 1.f}) {
        still.add(ball(on(side * 0.095f, 0.86f, 0.205f), {0.066f, 0, 0}, {0, 0.052f, 0}, {0, 0, 0.045f}, hollow));
        // 0.238 + 0.022 reaches 0.26, just past the hollow's 0.25, so the ember is not swallowed
        // by the dark around it.
        still.add(ball(on(side * 0.092f, 0.856f, 0.238f), {0.036f, 0, 0}, {0, 0.028f, 0}, {0, 0, 0.022f}, ember));
        bough({on(side * 0.02f, 0.90f, 0.265f), on(side * 0.10f, 0.945f, 0.265f), on(side * 0.20f, 0.985f, 0.18f)},
              0.045f, 0.03f);
    }
    bough({on(0, 0.90f, 0.24f), on(0.005f, 0.80f, 0.30f), on(0, 0.73f, 0.27f)}, 0.03f, 0.05f);
    // The middle sinks as the mouth opens, so the jaw drops more than the lip rises. With gape
    // going from 0.05 to 0.12 the upper edge goes from 0.675 to 0.717, the lower one from 0.485 to
    // 0.387.
    const float mouth = 0.60f - gape * 0.4f;
    still.add(ball(on(0, mouth, 0.20f), {0.155f, 0, 0}, {0, 0.045f + gape, 0}, {0, 0, 0.065f}, hollow));
    for (int i = -2; i <= 2; ++i)
        for (const float half : {-1.f, 1.f}) {
            // The lower teeth stand half a step aside, between the upper ones. edge follows the
            // oval of the mouth, as 0.024 is about 0.155 squared, so each tooth starts at the rim
            // and points to the middle.
            const float x = (float(i) + (half > 0 ? 0 : 0.5f)) * 0.052f,
                        edge = (0.045f + gape) * std::sqrt(std::max(0.f, 1 - x * x / 0.024f));
            still.add(tube({on(x, mouth + half * edge, 0.245f), on(x, mouth + half * edge * 0.25f, 0.262f)},
                           {0.022f, 0.002f}, tooth, 6));
        }
    bough({on(-0.17f, mouth + 0.02f, 0.20f), on(-0.08f, mouth + 0.07f + gape, 0.26f),
           on(0.08f, mouth + 0.07f + gape, 0.26f), on(0.17f, mouth + 0.02f, 0.20f)},
          0.028f, 0.028f);
    bough({on(-0.17f, mouth, 0.20f), on(-0.07f, mouth - 0.07f - gape, 0.255f), on(0.07f, mouth - 0.07f - gape, 0.255f),
           on(0.17f, mouth, 0.20f)},
          0.03f, 0.03f);
    for (int i = 0; i < 7; ++i) {  // moss hangs from the chin
        const float x = (float(i) - 3) * 0.045f;
        // The strands are longest in the middle, with tips at 0.24 there and at 0.36 on the
        // outside.
        still.add(leaf({on(x, 0.47f, 0.245f), on(x * 1.1f, 0.38f, 0.275f),
                        on(x * 1.2f, 0.24f + 0.04f * std::abs(float(i) - 3), 0.28f)},
                       {0.03f, 0.034f, 0.003f}, {0, 0.1f, 1}, leaves[1]));
    }
    return still;
}

}  // namespace art
