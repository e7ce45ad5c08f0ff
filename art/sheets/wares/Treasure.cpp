// What rewards come in: chests, coins, ingots, and the letters that bring them.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/paint/Curves.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// Uneven from place to place, from 0 to 1.
float worn(float x, float y) {
    return 0.5f + 0.25f * std::sin(7 * x + 3 * std::sin(5 * y)) * std::sin(9 * y + 2 * std::sin(6 * x)) +
           0.25f * std::sin(31 * x + 4 * std::sin(23 * y)) * std::sin(27 * y);
}

/// Forged gold, bright along its middle and dark in its rims, `across` from -1 to 1; a row of rivets `along` it.
Finish strapOf(Colour trim, float across, float along) {
    const float side = std::abs(across), rivet = std::hypot(std::remainder(along, 1.f) * 1.9f, across);
    const Colour gold = mixed(trim * 0.92f, trim * 0.60f, softly(0.25f, 0.85f, side));
    if (rivet < 0.46f) return {mixed(trim, {1, 1, 1}, 0.22f * softly(0.46f, 0.1f, rivet)), 0.62f, 0, 0.032f};
    if (rivet < 0.60f) return {trim * 0.40f, 0.4f, 0, 0.016f};
    return {side > 0.86f ? trim * 0.36f : gold, 0.57f, 0, side > 0.72f ? 0.024f : 0.018f};
}

/// Old boards under red lacquer, between bands of brass with rivets; `x` and `y` run from -1 to 1 over a side.
Finish panel(const Ware& w, Colour trim, float x, float y, float band, float rivets = 3) {
    const float edge = std::max(std::abs(x), std::abs(y) + band - 0.15f), old = worn(2 * x + 1.7f, 2 * y);
    const bool strap = std::abs(std::abs(x) - 0.52f) < 0.075f;
    if (strap) return strapOf(trim, (std::abs(x) - 0.52f) / 0.075f, y * rivets);
    if (edge > 1 - band) {
        const bool upright = std::abs(x) > std::abs(y) + band - 0.15f;
        return strapOf(trim, (edge - 1) * 2 / band + 1, upright ? y * rivets : x * 4);
    }
    const float mark =
        std::abs(y) < 0.45f && std::abs(x) < 0.42f ? softly(0.3f, 0.6f, clouds(x / 0.84f + 0.5f, y + 0.5f, 2, 1)) : 0;
    const float seam = std::abs(std::remainder(y * 2.2f + 0.5f, 1.f)),
                grain = 0.5f + 0.5f * std::sin(55 * y + 5 * std::sin(2.5f * x + 3 * y) + 2 * std::sin(11 * x)),
                bare = softly(0.62f, 0.85f, old) * softly(0.25f, 0.9f, edge) +
                       0.5f * softly(0.07f, 0.02f, seam);  // where the lacquer is gone
    const Colour lacquer = w.metal * ((0.52f + 0.10f * grain) * (1 - 0.25f * std::abs(y))),
                 wood = Colour{0.36f, 0.20f, 0.10f} * (0.7f + 0.5f * grain);
    if (seam < 0.022f) return {wood * 0.3f, 0.1f, 0, 0};
    return {mixed(mixed(lacquer, wood, std::min(0.9f, bare)), trim * 0.85f, mark), 0.28f + 0.2f * mark, 0,
            0.008f + 0.0025f * grain + 0.010f * mark};
}

}  // namespace

void makeChest(Bench& b) {  // half turned, so that one sees how deep it is
    constexpr float wide = 0.50f, deep = 0.37f, high = 0.50f, arch = 0.34f;
    Ware w = b.w;                                     // its surfaces outlive the bench
    if (w.rank < 3) w.metal = {0.80f, 0.08f, 0.06f};  // of a plain metal are the bands, under them is red lacquer
    else w.metal = w.metal * 1.45f;
    const Colour trim = b.trim;
    const auto side = [w, trim](float u, float y, float band) {  // u runs around the four sides
        const float angle = 2 * pi * u, x = std::cos(angle), z = std::sin(angle);
        return panel(w, trim, squared(std::abs(z) > std::abs(x) ? x : z, 0.28f), y, band);
    };
    b.s.shell(
        40, 160,
        [&](float u, float v) {
            const float angle = 2 * pi * u,
                        grown = v < 0.04f   ? v / 0.04f
                                : v > 0.96f ? (1 - v) / 0.04f
                                            : 1,
                        t = std::clamp((v - 0.04f) / 0.92f, 0.f, 1.f);
            return Vec{squared(std::cos(angle), 0.28f) * wide * 0.96f * grown, -high + high * t,
                       squared(std::sin(angle), 0.28f) * deep * 0.96f * grown};
        },
        [=](float u, float v) { return side(u, (v - 0.5f) * 2.1f, 0.13f); });
    b.s.shell(
        80, 96,
        [&](float u, float v) {  // the lid lies on its flat side
            const float angle = 2 * pi * u,
                        grown = v < 0.03f   ? v / 0.03f
                                : v > 0.97f ? (1 - v) / 0.03f
                                            : 1,
                        t = std::clamp((v - 0.03f) / 0.94f, 0.f, 1.f);
            const float up = std::sin(angle);
            return Vec{wide * (2 * t - 1), 0.02f + (up > 0 ? arch * std::pow(up, 0.8f) : 0.02f * up) * grown,
                       deep * squared(std::cos(angle), 0.9f) * grown};
        },
        [w, trim](float u, float v) {
            const float x = (v - 0.5f) * 2.12f;
            if (std::abs(x) <= 1) return panel(w, trim, x, 0.85f * std::clamp(4 * u - 1, -1.f, 1.f), 0.10f, 7);
            // its ends are boards in a hoop
            const float out = std::min(v, 1 - v) / 0.03f, angle = 2 * pi * u;
            if (out > 0.84f) return strapOf(trim, (out - 0.92f) / 0.08f, u * 16);
            const float high = std::max(0.f, std::sin(angle)) * out, seam = std::abs(std::remainder(high * 3.2f, 1.f)),
                        grain = 0.5f + 0.5f * std::sin(70 * high + 3 * std::sin(4 * std::cos(angle) * out));
            return seam < 0.05f ? Finish{w.metal * 0.16f, 0.1f, 0, 0}
                                : Finish{w.metal * (0.50f + 0.12f * grain), 0.28f, 0, 0.008f + 0.0025f * grain};
        });
    for (const float y : {0.02f, -high + 0.03f}) {  // rails where the lid closes, and around the foot
        std::vector<Vec> path;
        for (int i = 0; i <= 72; ++i) {
            const float angle = 2 * pi * float(i) / 72;
            path.push_back(
                {squared(std::cos(angle), 0.28f) * wide * 1.01f, y, squared(std::sin(angle), 0.28f) * deep * 1.01f});
        }
        b.s.limb(path, std::vector<float>(path.size(), 0.030f), [trim](float u, float) {
            return Finish{trim * (0.80f + 0.12f * std::sin(2 * pi * u)), 0.57f};
        });
    }
    const Vec lock{0, 0.0f, deep + 0.03f};
    disc(
        b.s, lock, {0, 0, 1}, {0, 1, 0}, 0.145f, 0.05f,
        [trim](float u, float v) {
            return Finish{
                v > 0.82f ? mixed(trim, {1, 1, 1}, 0.2f) : trim * (0.75f + 0.25f * std::abs(std::sin(u * 8 * pi))),
                0.92f, 0, v > 0.82f ? 0.02f : 0.008f};
        },
        true);
    b.setting(lock + Vec{0, 0, 0.04f}, {0, 0, 1}, {0, 1, 0}, 0.075f, w.cut ? w.cut : 4, w.gem, trim);
    b.s.turn({0, 1, 0}, -0.48f);
    b.s.turn({1, 0, 0}, 0.30f);  // it stands on the floor before whoever opens it
}

void makeCoin(Bench& b) {  // round as the sky, its hole square as the earth
    constexpr float r = 0.46f, hole = 0.115f, thick = 0.060f;
    const Colour metal = b.w.metal, trim = mixed(b.trim, metal, 0.45f);
    b.s.shell(
        48, 96,
        [&](float u, float v) {
            const float angle = 2 * pi * u, x = std::cos(angle), y = std::sin(angle),
                        square = hole / std::max(std::abs(x), std::abs(y));
            static const std::vector<Vec> profile = {{0, -0.8f, 0}, {0, 0.8f, 0}, {0.02f, 1, 0}, {0.5f, 0.95f, 0},
                                                     {0.97f, 1, 0}, {1, 0.6f, 0}, {1, -0.6f, 0}, {0.97f, -1, 0},
                                                     {0, -1, 0},    {0, -0.8f, 0}};
            const Vec p = along(profile, v);
            const float far = std::lerp(square, r, p.x);
            return Vec{x * far, y * far, thick * p.y};
        },
        [=](float u, float v) {
            const float at = v * 9;  // 2 to 4 is its face
            if (at < 2 || at > 4) return Finish{trim, 0.92f};
            const float out = at < 3 ? 0.02f + 0.48f * (at - 2) : 0.5f + 0.47f * (at - 3);
            if (out < 0.16f || out > 0.82f) return Finish{trim, 0.92f, 0, 0.026f};
            const float turn = std::remainder(u * 4, 1.f),
                        stroke = std::abs(std::remainder(out * 7.5f, 1.f));  // four characters
            const bool sign = std::abs(turn) < 0.20f && (stroke < 0.20f || std::abs(std::abs(turn) - 0.10f) < 0.025f) &&
                              out > 0.26f && out < 0.74f;
            return Finish{sign ? trim : metal * 0.62f, 0.9f, 0, sign ? 0.024f : 0.004f};
        });
    b.s.turn({1, 0, 0}, -0.42f), b.s.turn({0, 1, 0}, 0.62f);
}

void makeIngot(Bench& b) {  // a boat with a dome in it
    const Colour metal = b.w.metal, trim = mixed(b.trim, metal, 0.45f);
    b.s.shell(
        64, 96,
        [&](float u, float v) {
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u), end = std::pow(std::abs(x), 3.f);
            static const std::vector<Vec> profile = {
                {0, -0.24f, 0},    {0.20f, -0.24f, 0}, {0.27f, -0.20f, 0},     {0.36f, -0.08f, 0}, {0.45f, 0.02f, 1},
                {0.47f, 0.05f, 1}, {0.44f, 0.05f, 1},  {0.33f, -0.01f, 0.35f}, {0.27f, 0, 0},      {0.25f, 0.08f, 0},
                {0.19f, 0.17f, 0}, {0.10f, 0.215f, 0}, {0, 0.225f, 0}};
            const Vec p = along(profile, v);
            return Vec{x * p.x * (1.08f + 0.22f * p.z), p.y + 0.24f * end * p.z, z * p.x * (0.66f + 0.1f * (1 - p.z))};
        },
        [=](float, float v) {
            return Finish{v > 0.30f && v < 0.54f ? trim : metal, 0.92f};
        });
    b.s.turn({0, 1, 0}, 0.22f), b.s.turn({1, 0, 0}, 0.12f);
}

void makeLetter(Bench& b) {  // its flap is closed with wax
    constexpr float wide = 0.48f, high = 0.33f, thick = 0.03f;
    const Colour paper = mixed({0.98f, 0.90f, 0.72f}, b.w.metal, 0.12f), wax = b.w.gem;
    const auto sheet = [=](float shade) { return plain(paper * shade, 0.1f, 0.02f); };
    const Vec front{0, 0, thick}, tip{0, -0.05f, thick + 0.035f}, inside{0, 0, -1};
    const auto corner = [&](float x, float y) { return Vec{wide * x, high * y, thick}; };
    b.box({}, {wide, 0, 0}, {0, high, 0}, {0, 0, thick}, sheet(0.62f), sheet(0.80f));
    for (const float k : {-1.f, 1.f})  // folded in from the sides, then from below, the flap last
        b.s.facet(corner(k, 1), corner(k, -1), front + Vec{0.05f * k, 0, 0.008f}, front + Vec{0.05f * k, 0, 0.008f},
                  inside, sheet(0.84f));
    b.s.facet(corner(-1, -1), corner(1, -1), front + Vec{0, 0.03f, 0.022f}, front + Vec{0, 0.03f, 0.022f}, inside,
              sheet(0.92f));
    b.s.facet(corner(-1, 1), corner(1, 1), tip, tip, inside, sheet(1.0f));
    b.s.limb({corner(-1, 1), tip, corner(1, 1)}, {0.010f, 0.010f, 0.010f}, plain(b.trim * 0.8f, 0.8f));
    disc(
        b.s, tip + Vec{0, 0.01f, 0.02f}, {0, 0, 1}, {0, 1, 0}, 0.115f, 0.04f,
        [wax](float, float v) {
            return Finish{wax * (v > 0.66f && v < 0.78f ? 0.55f : 0.9f), 0.55f, 0.04f, v > 0.72f ? 0.012f : 0.004f};
        },
        true);
    b.s.turn({0, 0, 1}, 0.10f), b.s.turn({0, 1, 0}, 0.25f);
}

void makeGift(Bench& b) {  // a closed box, its ribbon tied over the lid
    const Colour paper = b.w.gem, ribbon = b.trim;
    const bool isRich = b.w.rank > 1;
    // brocade with golden flowers, deeper toward its edges
    const auto brocade = [=](float across, float up, float light) -> Surface {
        if (!isRich) return plain(paper * (0.95f * light), 0.2f, 0.10f);
        return [=](float u, float v) {
            const float x = u * across, y = v * up, row = std::floor(y), shift = x + 0.5f * row;
            const float dx = shift - std::floor(shift) - 0.5f, dy = y - row - 0.5f, out = std::hypot(dx, dy);
            const float petal = 0.27f + 0.05f * std::cos(5 * std::atan2(dx, dy));
            const float rim = std::min({u * across, (1 - u) * across, v * up, (1 - v) * up}) / 5;
            if (out < petal && out > 0.08f) return Finish{mixed(paper, ribbon, 0.6f) * light, 0.3f, 0.08f, 0.006f};
            return Finish{paper * (light * std::min(1.f, 0.62f + 2.2f * rim)), 0.35f, 0.04f};
        };
    };
    const auto satin = [=](bool isAlong, float light) -> Surface {  // shines in its middle
        if (!isRich) return plain(ribbon * light, 0.5f, 0.1f);
        return [=](float u, float v) {
            const float off = std::abs((isAlong ? v : u) - 0.5f) * 2;
            return Finish{ribbon * (light * (off > 0.78f ? 0.62f : 1.04f - 0.2f * off * off)), 0.5f, 0.16f};
        };
    };
    const auto part = [&](float middle, float high, float wide) {
        constexpr float kFlowers = 5;
        const float tall = kFlowers * high / wide;
        b.box({0, middle, 0}, {wide, 0, 0}, {0, high, 0}, {0, 0, wide}, brocade(tall, kFlowers, 0.85f),
              brocade(kFlowers, tall, 1));
        if (isRich)
            b.box({0, middle + high, 0}, {wide, 0, 0}, {0, 0.004f, 0}, {0, 0, wide}, brocade(kFlowers, kFlowers, 1),
                  plain(ribbon * 0.8f, 0.5f));
        constexpr float band = 0.085f, over = 0.012f;
        for (const auto& [x, z] : {std::pair{band, wide + over}, {wide + over, band}})
            b.box({0, middle, 0}, {x, 0, 0}, {0, high + over, 0}, {0, 0, z}, satin(x > z, 0.9f), satin(x > z, 1));
    };
    part(-0.17f, 0.25f, 0.38f), part(0.13f, 0.085f, 0.43f);
    b.s.turn({0, 1, 0}, -0.42f);
    const Vec knot{0, 0.27f, 0.02f};
    for (const float k : {-1.f, 1.f}) {
        b.s.ball(knot + Vec{0.18f * k, 0.07f, 0}, {0.17f, 0.07f * k, 0}, {-0.035f * k, 0.085f, 0}, {0, 0, 0.07f},
                 plain(ribbon, 0.6f, 0.12f));
        b.s.ball(knot + Vec{0.21f * k, 0.08f, 0.045f}, {0.085f, 0.035f * k, 0}, {-0.016f * k, 0.038f, 0},
                 {0, 0, 0.035f}, plain(ribbon * 0.4f));  // one looks into its loops
    }
    b.s.ball(knot, {0.065f, 0.065f, 0.085f}, plain(ribbon, 0.6f, 0.15f));
    b.s.turn({1, 0, 0}, 0.25f);
}

void makeTrophy(Bench& b) {  // a cup with two handles, in a wreath
    const Colour metal = b.w.metal, trim = b.trim, gem = b.w.gem;
    static const std::vector<Vec> profile = {
        {0, -0.43f, 0},      {0.19f, -0.43f, 0},  {0.20f, -0.39f, 0},  {0.14f, -0.35f, 0}, {0.055f, -0.29f, 0},
        {0.045f, -0.22f, 0}, {0.075f, -0.19f, 0}, {0.045f, -0.16f, 0}, {0.11f, -0.11f, 0}, {0.20f, -0.01f, 0},
        {0.245f, 0.13f, 0},  {0.255f, 0.28f, 0},  {0.275f, 0.33f, 0},  {0.285f, 0.36f, 0}, {0.265f, 0.365f, 0},
        {0.24f, 0.32f, 0},   {0.21f, 0.15f, 0},   {0, 0.06f, 0}};
    b.s.shell(
        96, 120,
        [](float u, float v) {
            const Vec p = along(profile, v);
            return Vec{std::cos(2 * pi * u) * p.x, p.y, std::sin(2 * pi * u) * p.x};
        },
        [=](float u, float v) {
            const float at = v * float(profile.size() - 1);
            if (at > 14.5f) return Finish{metal * 0.42f, 0.6f};  // its inside
            if (at > 11.8f || at < 3 || (at > 5.4f && at < 6.6f)) return Finish{trim, 0.92f, 0, 0.010f};
            if (at > 10.6f)
                return fret(u, (at - 10.6f) / 1.2f, 16) ? Finish{trim, 0.9f, 0, 0.014f} : Finish{metal * 0.5f, 0.8f};
            const float petal = std::abs(std::sin(pi * 10 * u));  // embossed from its stem upwards
            if (at > 7.5f && at < 9.6f) return Finish{petal < 0.22f ? metal * 0.55f : metal, 0.92f, 0, 0.016f * petal};
            return Finish{metal, 0.92f};
        });
    for (const float k : {-1.f, 1.f}) {
        b.s.limb({{0.235f * k, 0.25f, 0},
                  {0.33f * k, 0.32f, 0},
                  {0.41f * k, 0.24f, 0},
                  {0.38f * k, 0.10f, 0},
                  {0.27f * k, 0.00f, 0},
                  {0.17f * k, -0.04f, 0}},
                 {0.026f, 0.030f, 0.032f, 0.028f, 0.024f, 0.020f}, plain(trim, 0.92f));
        b.s.ball({0.36f * k, 0.335f, 0}, {0.036f, 0.036f, 0.036f}, plain(trim, 0.92f));
        constexpr int kLeaves = 9;  // its branch begins at the foot and ends beside the rim
        std::vector<Vec> branch;
        for (int i = 0; i <= kLeaves; ++i) {
            const float turn = -pi / 2 + k * (0.16f + 2.05f * float(i) / kLeaves);
            branch.push_back({0.56f * std::cos(turn), 0.54f * std::sin(turn) + 0.04f, 0.02f});
        }
        b.s.limb(branch, std::vector<float>(branch.size(), 0.012f), plain(metal * 0.6f, 0.7f));
        for (int i = 0; i < kLeaves; ++i) {
            const Vec way = (branch[size_t(i) + 1] - branch[size_t(i)]).unit(), out = Vec{way.y, -way.x, 0} * k;
            const auto leaf = [&](Vec aside, float length) {
                const Vec foot = branch[size_t(i)], to = (way + aside).unit();
                b.s.leaf(
                    {foot, foot + to * (0.5f * length) + Vec{0, 0, 0.03f}, foot + to * length},
                    {0.018f, 0.052f, 0.003f}, {0, 0, 1},
                    [=](float u, float v) {
                        return Finish{mixed(metal, trim, v) * (std::abs(std::cos(2 * pi * u)) > 0.9f ? 0.6f : 1.f),
                                      0.85f};
                    },
                    0.014f);
            };
            leaf(out * 0.65f, 0.155f), leaf(out * -0.65f, 0.145f);
        }
    }
    b.setting({0, 0.14f, 0.245f}, {0, 0, 1}, {0, 1, 0}, 0.070f, 5, gem, trim);
    for (const float k : {-1.f, 1.f})  // a ribbon holds the branches together
        b.s.leaf({{0, -0.50f, 0.06f}, {0.10f * k, -0.52f, 0.09f}, {0.17f * k, -0.60f, 0.06f}}, {0.03f, 0.045f, 0.035f},
                 {0, 0, 1}, plain(b.w.cloth, 0.25f), 0.016f);
    b.s.ball({0, -0.50f, 0.08f}, {0.045f, 0.04f, 0.035f}, plain(b.w.cloth, 0.3f));
}

void makeMedal(Bench& b) {  // a star of honour on its ribbon; up to rank 10 it gains one ornament after the other
    const Ware& w = b.w;
    const Vec middle{0, -0.17f, 0.02f}, ahead{0, 0, 1}, up{0, 1, 0};
    const auto around = [&](float turn, float far, float deep) {
        return middle + Vec{far * std::sin(2 * pi * turn), far * std::cos(2 * pi * turn), deep};
    };
    for (const float k : {-1.f, 1.f})
        b.s.facet(
            {0.27f * k, 0.50f, 0}, {0.04f * k, 0.50f, 0.03f * k}, {-0.09f * k, 0.06f, 0.02f}, {0.09f * k, 0.06f, 0.02f},
            {0, 0, -1}, [=](float u, float) {
                const bool stripe = std::abs(u - 0.5f) < 0.16f;
                return Finish{stripe ? Colour{0.95f, 0.86f, 0.62f} : w.cloth * (k > 0 ? 1.1f : 0.7f), 0.15f, 0.04f};
            });
    b.s.limb({{-0.31f, 0.50f, 0.03f}, {0.31f, 0.50f, 0.03f}}, {0.035f, 0.035f}, plain(b.trim, 0.9f));
    if (w.rank >= 2)
        for (const float k : {-1.f, 1.f})
            b.s.ball({0.33f * k, 0.50f, 0.03f}, {0.05f, 0.05f, 0.05f}, plain(b.trim, 0.9f));
    if (w.rank >= 6) b.setting({0, 0.50f, 0.07f}, ahead, up, 0.065f, 2, w.gem, b.trim);
    b.wheel({0, 0.08f, 0.03f}, {0.065f, 0, 0}, {0, 0.065f, 0}, 0.018f, 0.018f, plain(b.trim, 0.9f));
    const int points = w.rank >= 4 ? 8 : w.rank >= 3 ? 6 : 5;
    const auto star = [&](float turn, float far, float near, float deep, float high, Colour colour) {
        for (int i = 0; i < 2 * points; ++i) {  // each point has a lit and a dark plane
            const auto at = [&](int k) {
                return around(float(k) / float(2 * points) + turn, k % 2 ? near : far, deep);
            };
            const Vec top = middle + Vec{0, 0, deep + high};
            b.s.facet(at(i), at(i + 1), top, top, middle - Vec{0, 0, 1}, plain(colour * (i % 2 ? 1.f : 0.78f), 0.9f));
        }
    };
    if (w.rank >= 7)  // two branches of laurel
        for (const float k : {-1.f, 1.f}) {
            const Colour leaf = mixed(b.trim, {0.42f, 0.62f, 0.16f}, 0.28f);
            std::vector<Vec> branch;
            for (int i = 0; i <= 12; ++i) branch.push_back(around(k * (0.49f - 0.030f * float(i)), 0.37f, -0.04f));
            b.s.limb(branch, std::vector<float>(branch.size(), 0.011f), plain(b.trim, 0.9f));
            for (int i = 0; i < 11; ++i)
                for (const float side : {-1.f, 1.f}) {
                    const float turn = k * (0.475f - 0.031f * float(i));
                    b.s.leaf({around(turn, 0.37f, -0.03f), around(turn - 0.022f * k, 0.37f + 0.032f * side, 0),
                              around(turn - 0.050f * k, 0.37f + 0.058f * side, -0.02f)},
                             {0.008f, 0.021f, 0.003f}, ahead, plain(leaf * (side > 0 ? 1.f : 0.82f), 0.75f), 0.010f);
                }
        }
    if (w.rank >= 5) star(0.5f / float(points), w.rank >= 9 ? 0.42f : 0.35f, 0.17f, -0.03f, 0.08f, b.trim);
    star(0, 0.33f, 0.19f, 0, 0.13f, w.metal);
    if (w.rank >= 8)  // stones on the points
        for (int i = 0; i < points; ++i)
            b.setting(around(float(i) / float(points), 0.275f, 0.045f), ahead, up, 0.026f, 1, w.gem, b.trim);
    if (w.rank >= 10)  // and a crown that bears it
        for (int i = -2; i <= 2; ++i) {
            const float x = 0.055f * float(i), high = 0.17f - 0.015f * float(i * i);
            b.s.limb({{0.8f * x, 0.06f, 0.07f}, {x, 0.06f + 0.6f * high, 0.08f}, {1.25f * x, 0.06f + high, 0.07f}},
                     {0.026f, 0.022f, 0.006f}, plain(b.trim, 0.92f));
            b.s.ball({1.25f * x, 0.065f + high, 0.07f}, {0.020f, 0.020f, 0.020f}, plain(w.gem, 0.95f, 0.2f));
        }
    b.wheel(middle + Vec{0, 0, 0.07f}, {0.155f, 0, 0}, {0, 0.155f, 0}, 0.024f, 0.03f, plain(b.trim, 0.92f));
    if (w.rank >= 3)
        b.beads(
            18,
            [&](int i) {
                return std::pair{around(float(i) / 18, 0.155f, 0.105f), 0.013f};
            },
            [&](int) {
                return plain(mixed(b.trim, {1, 1, 1}, 0.4f), 0.95f);
            });
    b.setting(middle + Vec{0, 0, 0.08f}, ahead, up, 0.115f, 1, w.gem, b.trim);
    b.s.turn({0, 1, 0}, 0.22f), b.s.turn({1, 0, 0}, 0.42f);
}

}  // namespace art
