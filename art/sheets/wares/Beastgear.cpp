// What beasts lend: the gear of souls, and that of wings, mounts and seals.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// Metal with a ridge in its middle and a rim on both sides.
Surface ridged(Colour metal, Colour rim) {
    return [=](float u, float v) {
        const float edge = std::abs(std::cos(2 * pi * u));
        return edge > 0.80f || v > 0.92f
                   ? Finish{rim, 0.85f, 0, 0.006f}
                   : Finish{metal * (edge < 0.14f ? 1.15f : 0.90f), 0.78f, 0, 0.006f * (1 - edge)};
    };
}
constexpr Colour kHide{0.30f, 0.175f, 0.10f};  // what lies under the metal

/// Leather, darker where it is pressed, sewn along the edges at which `v` ends.
Surface hide(Colour tone, float from = 0, float to = 1) {
    return [=](float u, float v) {
        const float edge = std::min(v - from, to - v) / (to - from),
                    grain = 0.92f + 0.10f * std::sin(u * 61 + 4 * std::sin(v * 23)) * std::sin(v * 47);
        if (std::abs(edge - 0.07f) < 0.02f && std::sin(u * 160) > 0)
            return Finish{mixed(tone, {0.9f, 0.75f, 0.5f}, 0.6f), 0.2f, 0, 0.004f};
        return Finish{tone * (grain * (edge < 0.04f ? 0.6f : 1.f)), 0.32f, 0, 0.002f};
    };
}

/// A skin between bones that spread from `root`, from one angle between `a` and `b` to another.
void fin(Bench& b, Vec root, Vec a, Vec up, float from, float to, float inner, float outer, int bones, Colour skin) {
    const Vec side = a.cross(up).unit();
    const auto bone = [=](float v) { return std::abs(std::cos(pi * v * float(bones))); };
    b.s.shell(
        12 * bones, 36,
        [=](float u, float v) {
            const float t = 1 - std::abs(2 * u - 1), angle = std::lerp(from, to, v), ray = bone(v),
                        reach = std::lerp(inner,
                                          outer * (0.70f + 0.30f * std::sin(pi * (0.25f + 0.6f * v))) *
                                              (0.84f + 0.16f * ray * ray * ray),
                                          t);
            const float thick = (0.010f + 0.014f * std::max(0.f, ray - 0.8f) / 0.2f) * (1.2f - t);
            return root + (a * std::cos(angle) + up * std::sin(angle)) * reach + side * (u < 0.5f ? thick : -thick);
        },
        [=, trim = b.trim](float u, float v) {
            const float t = 1 - std::abs(2 * u - 1);
            if (bone(v) > 0.93f || t > 0.95f) return Finish{trim, 0.88f, 0, 0.010f};
            return Finish{skin * (0.55f + 0.55f * t), 0.42f, 0.02f, 0};
        });
}

/// A wing of metal feathers at one side: the highest are the longest, each lies over the next.
void wing(Bench& b, Vec at, float k, int count, float length, float from, float to, const Surface& feather) {
    for (int i = 0; i < count; ++i) {
        const float t = count > 1 ? float(i) / float(count - 1) : 1.f, a = std::lerp(from, to, t),
                    far = length * std::lerp(0.62f, 1.f, t);
        const Vec way{k * std::cos(a), std::sin(a), 0}, bend{-k * std::sin(a), std::cos(a), 0},
            root = at + Vec{0.02f * k, 0.05f * t, 0.035f * t};
        b.s.leaf({root, root + way * (0.45f * far) - bend * (0.05f * far), root + way * (0.82f * far),
                  root + way * far + bend * (0.10f * far)},
                 {0.045f, 0.066f, 0.052f, 0.004f}, {0.1f * k, 0.15f, 1}, feather, 0.014f);
    }
}

/// A row of blades to both sides, from the lowest to the highest.
void fan(Bench& b, Vec at, int count, float length, float from, float to, const Surface& surface, float wide = 0.05f) {
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i < count; ++i) {
            const float a = std::lerp(from, to, count > 1 ? float(i) / float(count - 1) : 0.f);
            const Vec way{k * std::cos(a), std::sin(a), -0.12f};
            b.s.leaf(
                {at + Vec{0.05f * k, 0, 0}, at + way * (0.5f * length), at + way * length + Vec{0, 0.12f * length, 0}},
                {wide * 0.7f, wide, 0.003f}, {0, 0, 1}, surface, 0.016f);
        }
}

}  // namespace

void makeFinHat(Bench& b) {  // of a people under the sea
    const Ware& w = b.w;
    const Colour skin = mixed(w.metal, {0.10f, 0.22f, 0.30f}, 0.45f);
    b.s.ball({0, -0.16f, 0}, {0.25f, 0.26f, 0.26f},
             scales(skin * 0.7f, skin * 0.25f, 9, 30));  // a veil of mail before the face
    b.s.shell(                                           // scales hang over neck and ears
        20, 80,
        [](float u, float v) {
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 0.015f : -0.015f, a = pi + 2.25f * x,
                        r = 0.29f + 0.07f * v + out;
            return Vec{r * std::sin(a), 0.02f - 0.36f * v * (0.82f - 0.18f * std::cos(a)), r * std::cos(a)};
        },
        [=, trim = b.trim, plates = scales(w.metal, w.metal * 0.4f, 5, 24)](float u, float v) {
            const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
            return v > 0.93f || std::min(x, 1 - x) < 0.035f ? Finish{trim, 0.88f, 0, 0.012f} : plates(x, 1 - v);
        });
    const auto ring = [](float y, float r) { return Ring{{0, y, 0}, {r, 0, 0}, {0, 0, 1.06f * r}}; };
    b.s.tube(
        rounder({ring(-0.03f, 0.315f), ring(0.04f, 0.325f), ring(0.05f, 0.300f), ring(0.18f, 0.270f),
                 ring(0.29f, 0.175f), ring(0.34f, 0.02f)},
                4),
        [=, trim = b.trim](float u, float v) {
            if (v < 0.36f) return Finish{trim, 0.9f, 0, 0.010f};
            const float rib = std::abs(u * 8 - std::round(u * 8));
            return rib < 0.06f ? Finish{trim, 0.9f, 0, 0.010f}
                               : Finish{w.metal * (0.8f + 0.2f * rib), 0.78f, 0, 0.006f * rib};
        },
        60);
    fin(b, {0, -0.02f, -0.02f}, {0, 0, 1}, {0, 1, 0}, 0.95f, 2.75f, 0.30f, 0.60f + 0.02f * float(w.rank), 6, skin);
    for (const float k : {-1.f, 1.f})
        fin(b, {0.24f * k, -0.06f, 0.02f}, Vec{0.80f * k, 0, -0.60f}, {0, 1, 0}, -0.45f, 1.20f, 0.06f,
            0.36f + 0.02f * float(w.rank), 4, skin);
    b.s.leaf({{0, 0.05f, 0.33f}, {0, -0.08f, 0.36f}, {0, -0.20f, 0.35f}}, {0.045f, 0.035f, 0.020f}, {0, 0, 1},
             plain(b.trim, 0.9f), 0.018f);
    b.setting({0, 0.10f, 0.32f}, {0, 0.25f, 1}, {0, 1, 0}, 0.070f, 3, w.gem, b.trim);
    b.s.turn({0, 1, 0}, -0.62f);
}

void makeCuirass(Bench& b) {  // leather under a lion with wings
    const Ware& w = b.w;
    const auto ring = [](float y, float wide, float deep) { return Ring{{0, y, 0}, {wide, 0, 0}, {0, 0, deep}}; };
    for (int i = 0; i < 11; ++i) {  // strips of leather shield the hips
        const float a = pi * (float(i) - 5) / 11;
        const Vec out{std::sin(a), 0, 0.7f * std::cos(a)};
        b.s.leaf(
            {out * 0.24f + Vec{0, -0.24f, 0}, out * 0.275f + Vec{0, -0.36f, 0}, out * 0.30f + Vec{0, -0.50f, 0}},
            {0.040f, 0.044f, 0.038f}, out,
            [=, trim = b.trim, strip = hide(kHide)](float u, float v) {
                return v > 0.80f || std::hypot(std::cos(2 * pi * u), (v - 0.55f) * 6) < 0.4f
                           ? Finish{trim, 0.88f, 0, 0.008f}
                           : strip(u, v);
            },
            0.016f);
    }
    b.s.tube(
        rounder({ring(-0.30f, 0.255f, 0.175f), ring(-0.20f, 0.230f, 0.160f), ring(-0.02f, 0.275f, 0.190f),
                 ring(0.14f, 0.305f, 0.205f), ring(0.26f, 0.265f, 0.165f), ring(0.33f, 0.155f, 0.115f),
                 ring(0.30f, 0.115f, 0.085f), ring(0.18f, 0.11f, 0.08f)},
                4),
        [=, trim = b.trim, skin = hide(kHide)](float u, float v) {
            if (v > 0.74f) return Finish{kHide * 0.35f, 0.1f};
            if (v < 0.09f || v > 0.68f) return Finish{trim, 0.9f, 0, 0.010f};
            const float x = std::abs(u - 0.25f);  // the breastplate, cut out over the belly
            const float low = 0.30f + 0.9f * x * x * 8;
            if (x > 0.21f || v < 0.16f) return skin(u, v);
            if (v < low)
                return std::abs(v * 30 - std::round(v * 30)) < 0.16f ? Finish{kHide * 0.5f, 0.2f, 0, 0}
                                                                     : Finish{w.metal * 0.8f, 0.76f, 0, 0.01f};
            if (v < low + 0.035f || x > 0.19f) return Finish{trim, 0.9f, 0, 0.016f};
            return Finish{w.metal, 0.78f, 0, 0.010f};
        },
        70);
    for (const float k : {-1.f, 1.f}) {
        for (int i = 2; i >= 0; --i) {  // plates over the shoulders
            const float far = 0.27f + 0.045f * float(i);
            b.s.ball({far * k, 0.235f - 0.075f * float(i), 0}, {0.125f, 0.080f, 0.150f},
                     [=, trim = b.trim](float, float v) {
                         return v < 0.47f ? Finish{trim, 0.9f, 0, 0.010f} : Finish{w.metal, 0.78f, 0, 0};
                     });
        }
        wing(b, {0.20f * k, 0.22f, -0.10f}, k, 3 + w.rank / 2, 0.42f + 0.025f * float(w.rank), 0.30f, 1.15f,
             ridged(w.metal, b.trim));
    }
    b.wheel({0, -0.27f, 0}, {0.25f, 0, 0}, {0, 0, 0.17f}, 0.022f, 0.040f, hide(kHide * 0.7f));
    beastHead(b.s, {0, 0.11f, 0.21f}, {0, 0, 1}, {0, 1, 0}, 0.125f, b.trim, w.gem, false);
}

void makeShield(Bench& b) {
    const Ware& w = b.w;
    const Vec front = Vec{0.30f, 0.05f, 1}.unit();
    disc(
        b.s, {}, front, {0, 1, 0}, 0.44f, 0.12f,
        [=, trim = b.trim, skin = hide(kHide)](float u, float v) {
            const auto studs = [&](float count, float at, float r) {
                return std::hypot((u * count - std::floor(u * count) - 0.5f) * 2 * pi * v / count, v - at) < r;
            };
            if (v > 0.84f) return Finish{trim, 0.9f, 0, studs(20, 0.92f, 0.035f) ? 0.026f : 0.014f};
            if (v > 0.80f || (v > 0.45f && v < 0.49f)) return Finish{trim * 0.25f, 0.5f, 0, 0};
            if (v < 0.45f) return skin(u * 3, v / 0.45f);
            const float rib = std::abs(u * 12 - std::round(u * 12)) * v;  // beaten into long leaves
            if (rib < 0.035f) return Finish{w.metal * 0.45f, 0.7f, 0, 0};
            return Finish{w.metal * (0.85f + 0.3f * rib), 0.78f, 0, 0.030f * std::min(0.3f, rib)};
        },
        true);
    const Vec side = Vec{0, 1, 0}.cross(front).unit();
    const auto at = [&](float x, float y, float z) { return side * x + Vec{0, y, 0} + front * z; };
    beastHead(b.s, at(0, -0.03f, 0.14f), front, {0, 1, 0}, 0.175f, b.trim, w.gem, false);
    const Colour horn = mixed({0.86f, 0.78f, 0.62f}, w.metal, 0.15f);
    for (const float k : {-1.f, 1.f})  // a bull's horns, bound with metal
        b.s.limb({at(0.09f * k, 0.09f, 0.16f), at(0.24f * k, 0.11f, 0.22f), at(0.34f * k, 0.23f, 0.24f),
                  at(0.30f * k, 0.40f, 0.21f)},
                 {0.052f, 0.052f, 0.038f, 0.004f}, [=, trim = b.trim](float, float v) {
                     if (v < 0.30f) return Finish{trim, 0.9f, 0, 0.006f};
                     return Finish{mixed(horn, {0.16f, 0.10f, 0.07f}, softly(0.55f, 1, v)), 0.45f, 0, 0};
                 });
}

void makeWard(Bench& b) {  // as many stones as its tier; `school` cuts its outline: round, winged, pointed
    const Ware& w = b.w;
    const int stones = std::clamp(w.rank, 1, 15), inner = stones > 9 ? 1 + stones - 9 : stones > 4 ? 1 : 0;
    const auto outline = [form = w.school](float a) {
        const float x = std::abs(std::sin(a)), y = std::cos(a);
        if (form == 0) return 0.43f;
        const float p = y > 0 ? 3.4f : 1.45f, r = std::pow(std::pow(x, p) + std::pow(std::abs(y), p), -1 / p);
        const float horns = form == 1 && y > 0 ? 0.13f * std::pow(std::sin(2 * std::min(a, 2 * pi - a)), 4.f) : 0.f;
        return r * (y > 0 ? 0.37f : 0.37f + 0.13f * y * y) * (1 + horns);
    };
    const auto at = [=](float a, float v) {
        const float r = outline(a) * v;
        return Vec{r * std::sin(a), r * std::cos(a), 0.16f * std::sqrt(std::max(0.f, 1 - 0.98f * v * v))};
    };
    b.s.shell(
        26, 90, [=](float u, float v) { return at(2 * pi * u, v); },
        [=, trim = b.trim](float u, float v) {
            if (v > 0.86f) return Finish{trim, 0.86f, 0, 0.022f};
            if (v > 0.82f) return Finish{trim * 0.25f, 0.5f, 0, 0};
            if (v > 0.40f && v < 0.45f) return Finish{trim, 0.86f, 0, 0.014f};
            if (v < 0.40f) return Finish{w.metal * 0.55f, 0.76f, 0, 0};
            const float rib = std::abs(u * 10 - std::round(u * 10));
            return Finish{w.metal * (0.80f + 0.35f * rib), 0.78f, 0, 0.022f * std::min(0.3f, rib)};
        });
    const auto stone = [&](float a, float v, float r) {
        b.setting(at(a, v) + Vec{0, 0, 0.012f}, {0.4f * std::sin(a) * v, 0.4f * std::cos(a) * v, 1}, {0, 1, 0}, r, 1,
                  w.gem, b.trim);
    };
    for (int i = 0; i < stones - inner; ++i)
        stone(2 * pi * float(i) / float(stones - inner), stones < 2 ? 0 : 0.64f, stones < 2 ? 0.12f : 0.056f);
    for (int i = 0; i < inner; ++i)
        stone(2 * pi * float(i) / float(inner), inner < 2 ? 0 : 0.22f, inner < 2 ? 0.095f : 0.045f);
    if (stones > 1 && !inner) b.s.ball(at(0, 0), {0.085f, 0.085f, 0.060f}, plain(b.trim, 0.86f));
    b.s.turn({0, 1, 0}, 0.32f);
}

void makeTrousers(Bench& b) {  // for whoever rides a winged horse
    const Ware& w = b.w;
    const Surface skin = hide(mixed(kHide, w.metal * 0.5f, 0.25f));
    for (const float k : {-1.f, 1.f}) {
        const auto ring = [&](float y, float x, float r) { return Ring{{x * k, y, 0}, {r, 0, 0}, {0, 0, 0.88f * r}}; };
        b.s.tube(
            rounder({ring(0.32f, 0.09f, 0.12f), ring(0.16f, 0.115f, 0.158f), ring(-0.04f, 0.14f, 0.138f),
                     ring(-0.16f, 0.15f, 0.108f), ring(-0.28f, 0.165f, 0.116f), ring(-0.44f, 0.175f, 0.084f),
                     ring(-0.54f, 0.18f, 0.090f), ring(-0.54f, 0.18f, 0.02f)},
                    4),
            [=](float u, float v) {  // creases behind the knee and above the foot
                Finish f = skin(u, v);
                const float crease = std::sin(v * 34 + 3 * std::sin(2 * pi * u));
                f.colour = f.colour * (0.88f + 0.14f * crease), f.height = 0.006f + 0.005f * crease;
                return f;
            },
            40);
        for (int i = 3; i >= 0; --i) {  // plates hang from the belt over the thigh, the upper over the lower
            const float y = 0.20f - 0.085f * float(i), x = 0.125f + 0.012f * float(i);
            b.s.leaf({{x * k, y + 0.08f, 0.115f + 0.014f * float(3 - i)},
                      {x * k, y, 0.145f + 0.014f * float(3 - i)},
                      {x * k, y - 0.06f, 0.150f + 0.014f * float(3 - i)}},
                     {0.115f, 0.122f, 0.112f}, {0.25f * k, 0.1f, 1}, rimmed(w.metal, b.trim, 0.28f), 0.026f);
        }
        disc(b.s, {0.150f * k, -0.17f, 0.10f}, {0.15f * k, 0.1f, 1}, {0, 1, 0}, 0.090f, 0.055f,
             rimmed(w.metal, b.trim, 0.35f), true);
        b.s.leaf({{0.160f * k, -0.24f, 0.10f}, {0.170f * k, -0.36f, 0.115f}, {0.178f * k, -0.50f, 0.10f}},
                 {0.080f, 0.078f, 0.052f}, {0.15f * k, 0, 1}, ridged(w.metal, b.trim), 0.030f);
        if (w.rank >= 2)
            wing(b, {0.235f * k, -0.20f, 0.02f}, k, 1 + w.rank / 2 + w.rank / 4, 0.20f + 0.02f * float(w.rank), 0.35f,
                 1.2f, ridged(mixed(w.metal, {0.9f, 0.88f, 0.84f}, 0.35f), b.trim));
    }
    b.wheel({0, 0.31f, 0}, {0.225f, 0, 0}, {0, 0, 0.15f}, 0.024f, 0.050f, hide(kHide * 0.6f));
    b.setting({0, 0.31f, 0.18f}, {0, 0, 1}, {0, 1, 0}, 0.070f, 4, w.gem, b.trim);
}

void makePauldron(Bench& b) {  // a python rests on it
    const Ware& w = b.w;
    constexpr int kPlates = 5;
    for (int i = 0; i < kPlates; ++i) {  // they turn about one pin before and one behind the shoulder
        const float middle = 1.62f - 0.46f * float(i), r = 0.43f - 0.012f * float(i);
        b.s.shell(
            30, 60,
            [=](float u, float v) {
                const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 0.f : -0.035f,
                            a = middle - 0.33f * x, high = (v - 0.5f) * 2.75f, far = r + out + 0.030f * x;
                return Vec{far * std::cos(a) * std::cos(high), 0.88f * far * std::sin(a) * std::cos(high),
                           0.92f * far * std::sin(high)} +
                       Vec{0, -0.08f, 0};
            },
            [=, trim = b.trim](float u, float v) {
                const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
                if (u > 0.5f) return Finish{kHide * 0.5f, 0.2f};
                if (x > 0.80f || std::min(v, 1 - v) < 0.04f) return Finish{trim, 0.9f, 0, 0.012f};
                if (std::hypot((x - 0.55f) * 0.6f, std::abs(v - 0.5f) - 0.30f) < 0.035f)
                    return Finish{trim, 0.9f, 0, 0.016f};  // rivets
                return Finish{w.metal, 0.78f, 0, 0};
            });
    }
    constexpr float kTurn = -0.85f;
    std::vector<Vec> snake;  // it crawls up over the plates and raises its head
    std::vector<float> thick;
    for (const auto& [across, high, out] : {std::tuple{-0.45f, 0.55f, 0.40f},
                                            {-0.12f, 0.95f, 0.45f},
                                            {0.30f, 0.60f, 0.48f},
                                            {0.42f, -0.10f, 0.50f},
                                            {0.75f, -0.65f, 0.49f},
                                            {1.15f, -0.35f, 0.50f},
                                            {1.30f, 0.25f, 0.52f},
                                            {1.52f, 0.42f, 0.64f}}) {
        snake.push_back({out * std::cos(across) * std::cos(high),
                         0.88f * out * std::sin(across) * std::cos(high) - 0.08f, 0.92f * out * std::sin(high)});
        thick.push_back(std::min(0.058f, 0.014f + 0.011f * float(thick.size())));
    }
    const Colour skin = mixed(b.trim, w.metal, 0.25f);
    b.s.limb(snake, thick, scales(skin, skin * 0.3f, 50, 8));
    beastHead(b.s, snake.back() + Vec{0, 0.04f, 0.04f}, turned({0.15f, -0.05f, 1}, {0, 1, 0}, -kTurn), {0, 1, 0},
              0.115f + 0.006f * float(w.rank), b.trim, w.gem, w.rank >= 4);
    b.s.turn({0, 1, 0}, kTurn);
}

void makeMantle(Bench& b) {  // a cape like a bird of fire
    const Ware& w = b.w;
    const Colour cloth = w.cloth * 0.62f;
    const Surface down = feathers(cloth, mixed(cloth, b.trim, 0.7f), 6, 9);
    b.s.shell(
        40, 130,
        [&](float u, float v) {
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 1.f : -1.f;
            const float tail = 1 - 0.16f * (0.5f + 0.5f * std::cos(x * 5 * pi)) + 0.05f * std::abs(x);
            return Vec{x * std::lerp(0.16f, 0.42f, std::sqrt(v)), 0.36f - 0.80f * v * std::lerp(1.f, tail, v),
                       0.14f - 0.16f * x * x + 0.060f * std::cos(x * 14) * std::sqrt(v) + 0.006f * out};
        },
        [=, trim = b.trim](float u, float v) {
            const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
            if (u > 0.5f) return Finish{cloth * 0.5f, 0.1f};
            if (std::min(x, 1 - x) < 0.035f) return Finish{trim, 0.7f, 0, 0.006f};
            return down(x, v);
        });
    for (int i = -3; i <= 3; ++i)
        b.s.leaf({{0.05f * float(i), 0.35f, 0.10f},
                  {0.085f * float(i), 0.44f, 0.10f},
                  {0.12f * float(i), 0.56f - 0.016f * float(i * i), 0.04f}},
                 {0.03f, 0.045f, 0.003f}, {0, 0, 1}, ridged(w.metal, b.trim), 0.012f);
    b.setting({0, 0.33f, 0.16f}, {0, 0, 1}, {0, 1, 0}, 0.070f, 3, w.gem, b.trim);
}

void makeClaws(Bench& b) {
    const Ware& w = b.w;
    const auto ring = [](float y, float r) { return Ring{{0.05f, y, 0}, {r, 0, 0}, {0, 0, 0.75f * r}}; };
    b.s.tube({ring(-0.48f, 0.02f), ring(-0.47f, 0.21f), ring(-0.36f, 0.19f), ring(-0.20f, 0.165f), ring(-0.06f, 0.20f),
              ring(0.04f, 0.22f), ring(0.10f, 0.16f)},
             scales(w.metal, w.cloth, 9, 16), 44);
    b.wheel({0.05f, -0.44f, 0}, {0.21f, 0, 0}, {0, 0, 0.16f}, 0.022f, 0.045f, plain(b.trim, 0.9f));
    for (int i = 0; i < 4; ++i) {
        const float x = -0.12f + 0.115f * float(i), high = 0.10f - 0.02f * std::abs(float(i) - 1.5f);
        b.s.limb({{x, 0.02f, 0.06f}, {x * 1.2f, high + 0.06f, 0.09f}, {x * 1.3f, high + 0.14f, 0.12f}},
                 {0.056f, 0.054f, 0.046f}, rimmed(w.metal, b.trim, 0.3f));
        b.s.limb({{x * 1.3f, high + 0.14f, 0.13f}, {x * 1.38f, high + 0.30f, 0.16f}, {x * 1.25f, high + 0.45f, 0.26f}},
                 {0.040f, 0.032f, 0.003f}, plain(mixed(b.trim, {1, 1, 1}, 0.45f), 0.9f));
    }
    b.s.limb({{0.24f, -0.10f, 0.06f}, {0.36f, 0.02f, 0.11f}, {0.40f, 0.18f, 0.20f}}, {0.052f, 0.044f, 0.004f},
             plain(mixed(b.trim, {1, 1, 1}, 0.3f), 0.9f));
    beastHead(b.s, {0.05f, -0.20f, 0.14f}, {0, 0.1f, 1}, {0, 1, 0}, 0.11f, b.trim, w.gem, w.rank >= 3);
}

void makeGirdle(Bench& b) {  // a dragon that bites its own tail
    const Ware& w = b.w;
    std::vector<Vec> body;
    std::vector<float> thick;
    for (int i = 0; i <= 40; ++i) {
        const float t = float(i) / 40, a = pi * (0.58f + 1.90f * t);
        body.push_back({0.42f * std::cos(a), -0.13f * std::sin(a) + 0.020f * std::sin(t * 30), 0.36f * std::sin(a)});
        thick.push_back(0.022f + 0.055f * std::min(1.f, 3 * t));
    }
    b.s.limb(body, thick, scales(w.metal, w.cloth * 0.5f, 46, 10));
    for (int i = 4; i < 38; i += 2) {
        const Vec out = Vec{body[size_t(i)].x, 0, body[size_t(i)].z}.unit(),
                  at = body[size_t(i)] + Vec{0, thick[size_t(i)] * 0.8f, 0};
        b.s.leaf({at, at + Vec{0, 0.05f, 0} + out * 0.02f, at + Vec{0, 0.10f, 0} + out * 0.01f},
                 {0.028f, 0.022f, 0.002f}, out, plain(b.trim, 0.85f), 0.012f);
    }
    beastHead(b.s, body.back() + Vec{0.02f, 0.02f, 0.05f}, {-0.55f, -0.05f, 0.85f}, {0, 1, 0},
              0.135f + 0.006f * float(w.rank), b.trim, w.gem, true);
}

void makeFeather(Bench& b) {
    const Ware& w = b.w;
    const int count = w.school ? 3 : 1;  // school 1: a bunch of them in a socket
    for (int i = 0; i < count; ++i) {
        const float lean = count > 1 ? -0.42f + 0.42f * float(i) : 0.35f, z = 0.03f * float(i % 2);
        const Vec way = Vec{std::sin(lean + 0.25f), std::cos(lean + 0.25f), 0}, side{way.y, -way.x, 0},
                  foot{-0.12f, -0.42f, z};
        const Colour one = i == 1 || count == 1 ? w.metal : w.gem;
        b.s.leaf(
            {foot, foot + way * 0.25f, foot + way * 0.60f - side * 0.05f, foot + way * 0.88f - side * 0.02f,
             foot + way * 0.98f + side * 0.03f},
            {0.012f, 0.105f, 0.135f, 0.085f, 0.006f}, {0, 0, 1},
            [=, trim = b.trim](float u, float v) {
                const float across = std::cos(2 * pi * u), barb = std::sin(v * 90 + std::abs(across) * 24);
                if (std::abs(across) < 0.09f) return Finish{mixed(trim, {1, 1, 1}, 0.4f), 0.8f, 0, 0.010f};
                const float eye = std::hypot(across * 0.9f, (v - 0.68f) * 4);
                if (w.rank >= 3 && eye < 0.62f) return Finish{eye < 0.28f ? one * 0.3f : trim, 0.6f, 0.1f, 0.004f};
                return Finish{mixed(one, {1, 1, 1}, 0.25f * v) * (1 + 0.10f * barb), 0.35f, 0.10f,
                              0.003f + 0.003f * barb};
            },
            0.012f);
    }
    b.s.limb({{-0.17f, -0.52f, 0.02f}, {-0.11f, -0.38f, 0.02f}}, {0.035f, count > 1 ? 0.060f : 0.036f},
             rimmed(w.metal, b.trim, 0.4f));
    b.s.ball({-0.115f, -0.40f, 0.07f}, {0.035f, 0.035f, 0.030f}, plain(w.gem, 0.9f, 0.3f));
}

void makeSaddle(Bench& b) {
    const Ware& w = b.w;
    const Colour leather = w.cloth;
    b.s.shell(
        30, 70,
        [&](float u, float v) {  // a cloth over the back, the seat upon it
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 0.012f : -0.012f, a = (v - 0.5f) * 3.1f;
            return Vec{0.34f * x, (0.24f + out) * std::cos(a) - 0.34f * std::max(0.f, std::abs(a) - 0.9f),
                       (0.30f + out) * std::sin(a)};
        },
        [=, trim = b.trim](float u, float v) {
            const float x = u < 0.5f ? 2 * u : 2 - 2 * u, edge = std::min({x, 1 - x, v, 1 - v});
            return edge < 0.06f ? Finish{trim, 0.6f, 0, 0.006f} : Finish{leather, 0.15f, 0, 0};
        });
    b.s.shell(
        20, 50,
        [&](float u, float v) {
            const float a = 2 * pi * u, high = pi * (v - 0.5f), x = std::cos(high) * std::sin(a);
            return Vec{0.27f * x, 0.27f + 0.16f * x * x + 0.045f * std::sin(high),
                       0.16f * std::cos(high) * std::cos(a)};
        },
        rimmed(leather * 0.55f + Colour{0.08f, 0.04f, 0.02f}, b.trim, 0.2f));
    for (const float k : {-1.f, 1.f}) {
        b.s.leaf({{0.24f * k, 0.34f, 0}, {0.28f * k, 0.44f, 0}, {0.30f * k, 0.55f, 0}}, {0.13f, 0.115f, 0.03f},
                 {1, 0, 0}, rimmed(w.metal, b.trim, 0.3f), 0.028f);
        b.s.limb({{0.02f, 0.16f, 0.27f}, {0.02f, -0.12f, 0.36f}}, {0.014f, 0.014f}, plain(leather * 0.5f, 0.2f));
    }
    b.wheel({0.02f, -0.20f, 0.36f}, {0.075f, 0, 0}, {0, 0.085f, 0}, 0.016f, 0.022f, plain(w.metal, 0.9f));
    if (w.rank >= 3) b.setting({0.20f, 0.02f, 0.33f}, {0, 0, 1}, {0, 1, 0}, 0.050f, 1, w.gem, b.trim);
    b.s.turn({0, 1, 0}, 0.55f), b.s.turn({1, 0, 0}, 0.42f);
}

void makeHorseshoe(Bench& b) {
    const Ware& w = b.w;
    std::vector<Ring> rings;
    for (int i = 0; i <= 48; ++i) {
        const float t = float(i) / 48, a = pi * (-0.22f + 1.44f * t);
        const Vec out{std::cos(a), std::sin(a), 0}, at{0.30f * out.x, 0.36f * out.y, 0};
        rings.push_back({at, out * (0.085f + 0.020f * std::sin(pi * t)), {0, 0, 0.045f}});
    }
    b.s.tube(
        rings,
        [=, trim = b.trim, metal = w.metal](float u, float v) {
            const float x = v * 8 - std::floor(v * 8) - 0.5f, across = std::cos(2 * pi * u);
            if (std::sin(2 * pi * u) > 0 && std::abs(across) < 0.30f) {
                if (std::abs(x) < 0.16f) return Finish{metal * 0.25f, 0.4f, 0, 0};
                return Finish{trim, 0.88f, 0, 0.004f};
            }
            return Finish{metal, 0.9f, 0, 0.010f};
        },
        32);
    for (const float k : {-1.f, 1.f})
        b.s.ball({0.235f * k, -0.235f, 0.02f}, {0.085f, 0.06f, 0.06f}, plain(b.trim, 0.9f));
    if (w.rank >= 3) fan(b, {0, 0.32f, 0}, 2, 0.42f, 0.25f, 0.85f, plain(mixed(b.trim, {1, 1, 1}, 0.4f), 0.6f, 0.1f));
    if (w.rank >= 2) b.setting({0, 0.37f, 0.05f}, {0, 0, 1}, {0, 1, 0}, 0.060f, 5, w.gem, b.trim);
}

void makeReins(Bench& b) {
    const Ware& w = b.w;
    const Surface strap = [=, trim = b.trim, cloth = w.cloth](float u, float v) {
        return Finish{
            std::abs(std::sin(v * 70)) < 0.18f ? trim : cloth * (std::abs(std::cos(2 * pi * u)) > 0.8f ? 0.6f : 1.f),
            0.3f, 0, 0.002f};
    };
    for (int turn = 0; turn < 3; ++turn) {
        const float r = 0.34f - 0.05f * float(turn);
        b.wheel({0.02f * float(turn), 0.10f - 0.015f * float(turn), 0.05f * float(turn)}, {r, 0.03f * float(turn), 0},
                {0, 0.86f * r, 0}, 0.026f, 0.030f, strap);
    }
    b.s.limb({{-0.10f, -0.16f, 0.14f}, {-0.16f, -0.32f, 0.14f}, {-0.30f, -0.42f, 0.10f}}, {0.026f, 0.026f, 0.024f},
             strap);
    b.s.limb({{0.12f, -0.16f, 0.14f}, {0.16f, -0.32f, 0.14f}, {0.30f, -0.42f, 0.10f}}, {0.026f, 0.026f, 0.024f}, strap);
    for (const float k : {-1.f, 1.f})
        b.wheel({0.36f * k, -0.43f, 0.10f}, {0.075f, 0, 0}, {0, 0.075f, 0}, 0.018f, 0.020f, plain(w.metal, 0.9f));
    b.s.limb({{-0.15f, -0.15f, 0.17f}, {0.15f, -0.15f, 0.17f}}, {0.050f, 0.050f}, rimmed(w.metal, b.trim, 0.3f));
    if (w.rank >= 2) b.setting({0, -0.15f, 0.23f}, {0, 0, 1}, {0, 1, 0}, 0.055f, 2, w.gem, b.trim);
}

void makeStirrup(Bench& b) {
    const Ware& w = b.w;
    b.wheel({0, -0.08f, 0}, {0.28f, 0, 0}, {0, 0.29f, 0}, 0.032f, 0.045f, ridged(w.metal, b.trim), -0.08f, 0.58f);
    b.box({0, -0.24f, 0}, {0.30f, 0, 0}, {0, 0.030f, 0}, {0, 0, 0.13f}, plain(b.trim, 0.9f), plain(w.metal, 0.88f));
    for (int i = -3; i <= 3; ++i)
        b.s.ball({0.08f * float(i), -0.205f, 0.06f}, {0.022f, 0.016f, 0.022f}, plain(b.trim, 0.9f));
    b.s.leaf({{0, 0.24f, 0}, {0, 0.36f, 0}, {0, 0.52f, 0}}, {0.060f, 0.060f, 0.060f}, {0, 0, 1},
             rimmed(w.cloth, b.trim, 0.2f), 0.014f);
    if (w.rank >= 2) beastHead(b.s, {0, 0.23f, 0.06f}, {0, 0, 1}, {0, 1, 0}, 0.095f, b.trim, w.gem, w.rank >= 4);
}

}  // namespace art
