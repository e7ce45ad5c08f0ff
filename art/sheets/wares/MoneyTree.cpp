/*
 * Builds a tree of coins from the ground up: trunk and roots, a branch to each cloud of foliage,
 * the leaves, coins on threads, and fallen coins around the foot. One table of clouds places
 * branches, leaves and hanging coins, so moving an entry moves all three. Rank 3 and above counts
 * as ripe, which means more golden leaves and more and larger coins. A single running number
 * passes through leaves and then coins to vary them, so the order of the loops affects the look.
 */
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// Old bark in furrows, gilded where light falls on it.
Finish bark(float u, float v) {
    // Three whole waves around the trunk make the furrows close at the seam; the absolute value
    // turns them into six ridges. The inner sine makes them waver as they climb.
    const float furrow = std::abs(std::sin(2 * pi * (3 * u + 1.2f * v) + 1.5f * std::sin(9 * v)));
    return {mixed(Colour{0.20f, 0.10f, 0.05f}, Colour{0.62f, 0.40f, 0.18f}, furrow), 0.25f, 0, 0.02f * furrow};
}

/// Round as the sky, its hole square as the earth.
void coin(Bench& b, Vec at, float r, float turned) {
    const Colour gold = b.w.metal, rim = b.trim;
    const Vec front = Vec{std::sin(turned), 0.12f, std::cos(turned)}.unit();
    disc(
        b.s, at, front, {0, 1, 0}, r, 0.018f,
        [=](float u, float v) {
            // Taking the larger of the two parts measures distance in squares instead of circles:
            // the bound of 0.24 is reached at v = 0.24 along the axes, but at 0.34 on the
            // diagonals.
            const float hole = v * std::max(std::abs(std::cos(2 * pi * u)), std::abs(std::sin(2 * pi * u)));
            if (hole < 0.24f) return Finish{gold * 0.18f, 0.2f};
            const bool raised = hole < 0.36f || v > 0.80f;
            return Finish{raised ? mixed(rim, {1, 1, 1}, 0.2f) : gold * 0.72f, 0.92f, 0.05f, raised ? 0.02f : 0.006f};
        },
        true);
}

}  // namespace

void makeMoneyTree(Bench& b) {  // the higher its rank, the riper
    const Colour gold = b.w.metal;
    const bool ripe = b.w.rank >= 3;
    // a crooked trunk on roots that hold the earth
    b.s.limb({{0, -0.42f, 0}, {0.05f, -0.26f, 0.02f}, {-0.06f, -0.10f, 0}, {0.04f, 0.05f, 0.02f}, {0, 0.20f, 0}},
             {0.105f, 0.080f, 0.070f, 0.058f, 0.040f}, bark);
    for (const auto& [x, z] : {std::pair{-0.24f, 0.10f}, {0.26f, 0.08f}, {0.08f, 0.22f}, {-0.10f, 0.20f}})
        b.s.limb({{0, -0.34f, 0}, {0.5f * x, -0.41f, 0.6f * z}, {x, -0.46f, z}}, {0.060f, 0.040f, 0.014f}, bark);
    struct Cloud {
        Vec at;
        float size;
    };
    const Cloud clouds[] = {{{-0.36f, 0.02f, 0.04f}, 0.17f}, {{0.36f, 0.10f, 0.02f}, 0.18f},
                            {{-0.22f, 0.25f, 0}, 0.19f},     {{0.20f, 0.32f, 0}, 0.17f},
                            {{0, 0.42f, -0.02f}, 0.17f},     {{0.02f, 0.20f, 0.12f}, 0.16f}};
    for (const auto& [at, size] : clouds)
        b.s.limb({{0, 0.02f, 0}, {at.x * 0.5f, at.y * 0.55f, at.z}, at}, {0.040f, 0.028f, 0.014f}, bark);
    int number = 0;
    for (const auto& [at, size] : clouds) {
        constexpr int kLeaves = 90;
        for (int i = 0; i < kLeaves; ++i, ++number) {  // jade leaves, some already gold
            // Even steps in y with a turn of about 137.5 degrees between them spread the leaves
            // evenly over a ball. The half keeps y off the poles: the first leaf has y = 0.989 and
            // r = 0.149.
            const float y = 1 - 2 * (float(i) + 0.5f) / kLeaves, r = std::sqrt(1 - y * y), turn = 2.39996f * float(i);
            const Vec out = Vec{1.15f * r * std::sin(turn), 0.62f * y + 0.1f, 0.8f * r * std::cos(turn)};
            const Vec root = at + out * (0.45f * size), tip = at + out * (1.05f * size) + Vec{0, -0.02f, 0};
            // Every ninth leaf is gold, or every fourth when ripe. As number runs on through all
            // clouds, ripe ones do not all repeat the same pattern.
            const bool isGold = number % (ripe ? 4 : 9) == 0;
            const Colour leaf =
                isGold ? gold * 0.9f : mixed({0.06f, 0.34f, 0.16f}, {0.42f, 0.72f, 0.26f}, 0.5f + 0.5f * y);
            b.s.leaf(
                {root, (root + tip) * 0.5f + Vec{0, 0.012f, 0}, tip}, {0.012f, 0.034f, 0.004f},
                (out.unit() + Vec{0, 0.6f, 0.5f}).unit(),
                [=](float u, float v) {
                    const bool vein = std::abs(std::cos(2 * pi * u)) > 0.93f;
                    return Finish{leaf * (vein ? 0.6f : 0.75f + 0.35f * v), isGold ? 0.85f : 0.35f, 0.03f};
                },
                0.008f);
        }
    }
    const int hanging = ripe ? 5 : 1;
    for (const auto& [at, size] : clouds)
        for (int i = 0; i < hanging; ++i, ++number) {  // on red threads
            // Five coins spread from -0.75 to 0.75 of the cloud's size. A single coin takes 0.3,
            // which also avoids dividing by zero.
            const float across = hanging > 1 ? 1.5f * (float(i) / float(hanging - 1) - 0.5f) : 0.3f;
            const Vec from = at + Vec{across * size, -0.05f * size, 0.75f * size},
                      to = from + Vec{0, -0.05f - 0.035f * float(number % 3), 0.02f};
            b.s.limb({from, to}, {0.005f, 0.005f}, plain(b.w.cloth, 0.3f, 0.05f));
            coin(b, to + Vec{0, -0.035f, 0.01f}, ripe ? 0.050f : 0.042f, 0.5f * std::sin(float(number) * 1.7f));
        }
    for (int i = 0; i < (ripe ? 22 : 7); ++i) {  // and what has fallen
        // The square root keeps the spacing even as the heap widens, and i % 3 below lays the
        // coins in three heights.
        const float turn = 2.39996f * float(i), far = 0.11f + 0.055f * std::sqrt(float(i));
        const Vec at{1.25f * far * std::sin(turn), -0.46f + 0.03f * float(i % 3), 0.14f + 0.55f * far * std::cos(turn)};
        disc(b.s, at, Vec{0.3f * std::sin(float(i)), 1, 0.35f}.unit(), {0, 0, 1}, 0.055f, 0.02f,
             plain(i % 2 ? gold : b.trim, 0.92f, 0.05f), true);
    }
    // Tilts the tree once everything is in place; all positions above are given for it standing
    // upright.
    b.s.turn({1, 0, 0}, 0.10f);
}

}  // namespace art
