#include "art/figures/model/LionHead.h"

#include <algorithm>
#include <numbers>

#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

constexpr float pi = std::numbers::pi_v<float>, circle = 2 * pi;

const Vec eye{0.235f, 0.125f, 0.465f}, nose{0, -0.07f, 0.90f}, mouth{0, -0.450f, 0.72f};

/// Both halves are alike, so that `p` is given with its x positive.
float gapeOf(Vec p) { return egg(p, mouth, {0.225f, 0.175f, 0.36f}); }

float skull(Vec p) {
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.13f, -0.08f}, {0.47f, 0.46f, 0.52f});
    d = join(d, egg(p, {0.29f, -0.12f, 0.12f}, {0.25f, 0.28f, 0.30f}), 0.12f);                   // cheeks
    d = join(d, rod(p, {0.07f, 0.26f, 0.38f}, {0.095f, -0.05f, 0.79f}, 0.135f, 0.125f), 0.09f);  // a long flat nose
    d = join(d, rod(p, {0.09f, 0.185f, 0.61f}, {0.36f, 0.300f, 0.36f}, 0.095f, 0.075f), 0.05f);  // they frown
    d = join(d, egg(p, {0.150f, -0.205f, 0.77f}, {0.195f, 0.150f, 0.21f}), 0.05f);  // what bears the whiskers
    d = join(d, rod(p, {0.26f, -0.36f, 0.08f}, {0.08f, -0.72f, 0.54f}, 0.15f, 0.115f), 0.10f);  // the jaw
    d = join(d, egg(p, {0, -0.74f, 0.58f}, {0.17f, 0.10f, 0.14f}), 0.06f);                      // and its beard
    d = carve(d, egg(p, eye + Vec{0.01f, -0.01f, 0.06f}, {0.10f, 0.055f, 0.10f}), 0.05f);       // sockets
    return carve(d, gapeOf(p), 0.03f);
}

Colour furAt(Vec p, Colour hide) {
    const float side = p.x < 0 ? -1.f : 1.f;
    p.x = std::abs(p.x);
    if (gapeOf(p) < 0.012f) return mixed(Colour::of(0x7c1a14), Colour::of(0x1c0404), softly(0.80f, 0.60f, p.z));
    const Vec out = p - Vec{0, 0.05f, 0.75f};  // fur lies away from the nose
    const float far = out.length(), around = std::atan2(out.y, out.x * side),
                strand = noise(around * 26 + 90, far * 7 + 20, 3) - 0.5f,
                patch = noise(p.x * side * 5 + 30, p.y * 5 + 30, 8) - 0.5f;
    const Colour cream = mixed(hide, Colour::of(0xffe2b4), 0.72f), dark = hide * 0.42f;
    Colour c = mixed(hide, dark, softly(0.25f, 0.60f, p.y));
    c = mixed(c, dark, 0.75f * softly(0.12f, 0.03f, std::abs(p.x - 0.16f)) * softly(0.02f, 0.25f, p.y));  // frown
    c = mixed(c, cream, softly(0.04f, -0.03f, egg(p, {0.15f, -0.22f, 0.78f}, {0.20f, 0.14f, 0.24f})));
    c = mixed(c, cream, softly(0.06f, -0.02f, egg(p, {0, -0.78f, 0.58f}, {0.17f, 0.12f, 0.18f})));
    c = mixed(c, cream, 0.5f * softly(0.05f, 0, egg(p, {0.27f, -0.015f, 0.45f}, {0.14f, 0.030f, 0.2f})));
    c = mixed(c, dark, 0.55f * softly(0.05f, 0, rod(p, {0.09f, 0.195f, 0.68f}, {0.36f, 0.320f, 0.42f}, 0.05f, 0.04f)));
    c = c * (1 + 0.55f * strand + 0.25f * patch);
    for (int row = 0; row < 3; ++row)  // roots of the whiskers
        for (int i = 0; i < 4; ++i)
            if ((p - Vec{0.13f + 0.05f * float(i), -0.15f - 0.04f * float(row) - 0.012f * float(i * i % 3), p.z})
                        .length() < 0.0075f &&
                p.z > 0.7f)
                c = dark;
    const Vec from = p - eye;  // eyes are lined with black that runs down beside the nose
    const float lid = std::hypot(from.x / 1.35f, from.y + 0.25f * from.x);
    c = mixed(c, Colour::of(0x100604),
              softly(0.076f, 0.060f, lid) * softly(-0.105f, -0.07f, from.x) * softly(0.3f, 0.4f, p.z));
    c = mixed(c, Colour::of(0x180a06),
              0.8f * softly(0.020f, 0.004f, rod(p, {0.175f, 0.10f, 0.56f}, {0.180f, -0.02f, 0.68f}, 0.012f, 0.002f)));
    const float leather = egg(p, nose, {0.165f - 0.5f * std::max(0.f, nose.y - p.y), 0.10f, 0.13f});
    c = mixed(c, Colour::of(0x2a1210), softly(0.02f, 0.0f, leather));
    if (p.z > 0.7f && p.x < 0.012f && p.y < nose.y && p.y > -0.31f) c = Colour::of(0x1c0a08);
    return c;
}

Still faceOf(Colour hide) {
    Still still = kneaded(skull, {0, -0.08f, 0.10f}, [&](Vec p) { return furAt(p, hide); });
    const Coat iris = plain(Colour::of(0xffc428), 2.2f), dark = plain(Colour::of(0x140402)),
               leather = plain(Colour::of(0x2c1412)), bone = plain(Colour::of(0xfff4da), 0.15f),
               tongue = plain(Colour::of(0xb0403c)), ear = plain(hide * 0.7f), lid = plain(hide * 0.45f),
               hollow = plain(hide * 0.25f);
    still.add(ball({0, -0.575f, 0.56f}, {0.11f, 0, 0}, {0, 0.035f, 0}, {0, 0.03f, 0.24f}, tongue));
    still.add(ball(nose + Vec{0, 0.02f, -0.03f}, {0.120f, 0, 0}, {0, 0.058f, 0}, {0, 0, 0.075f}, leather));
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        const Vec socket = at(eye.x, eye.y, eye.z);
        still.add(ball(socket, at(0.092f, 0.030f, -0.03f), {0, 0.052f, 0}, {0, 0, 0.078f}, iris));
        still.add(ball(socket + at(-0.006f, 0.004f, 0.058f), at(0.017f, 0, 0), {0, 0.024f, 0}, {0, 0, 0.018f}, dark));
        still.add(tube(
            smooth({socket + at(-0.100f, -0.006f, 0.066f), socket + at(-0.02f, 0.036f, 0.088f),
                    socket + at(0.05f, 0.068f, 0.050f), socket + at(0.10f, 0.062f, 0)}),
            {0.012f, 0.018f, 0.023f, 0.026f, 0.028f, 0.029f, 0.029f, 0.028f, 0.026f, 0.023f, 0.018f, 0.012f, 0.006f},
            lid));  // stern
        still.add(ball(nose + at(0.075f, -0.012f, 0.028f), at(0.034f, 0.012f, 0), {0, 0.022f, 0}, {0, 0, 0.03f}, dark));
        still.add(tube(smooth({at(0.135f, -0.29f, 0.81f), at(0.142f, -0.42f, 0.85f), at(0.125f, -0.55f, 0.82f)}),
                       {0.040f, 0.038f, 0.036f, 0.033f, 0.030f, 0.024f, 0.016f, 0.009f, 0.001f}, bone));
        still.add(tube(smooth({at(0.105f, -0.67f, 0.66f), at(0.115f, -0.57f, 0.72f), at(0.105f, -0.47f, 0.72f)}),
                       {0.032f, 0.031f, 0.029f, 0.026f, 0.022f, 0.017f, 0.012f, 0.006f, 0.001f}, bone));
        for (int i = 0; i < 3; ++i)
            still.add(ball(at(0.020f + 0.032f * float(i), -0.315f, 0.875f - 0.008f * float(i)), at(0.013f, 0, 0),
                           {0, 0.019f, 0}, {0, 0, 0.014f}, bone));
        still.add(ball(at(0.40f, 0.50f, 0.02f), at(0.15f, -0.06f, 0.02f), at(0.05f, 0.17f, 0), {0, 0, 0.06f}, ear));
        still.add(ball(at(0.40f, 0.49f, 0.05f), at(0.10f, -0.04f, 0.02f), at(0.035f, 0.12f, 0), {0, 0, 0.05f}, hollow));
    }
    return still;
}

/// Strands that burn the more the further they are from the skin.
Coat fieryHair(Colour mane, Colour tips, float glow) {
    return hairOf(
        [=](float t) {
            return Colour{std::lerp(mane.r, tips.r, std::pow(t, 0.7f)), std::lerp(mane.g, tips.g, std::pow(t, 1.5f)),
                          std::lerp(mane.b, tips.b, std::pow(t, 2.2f))};
        },
        glow);
}

}  // namespace

LionHead::LionHead(Colour hide, Colour mane, Colour tips, bool burns)
    : face_(faceOf(hide)),
      hair_(fieryHair(mane, tips, 0.22f)),
      fluff_(fieryHair(hide, mixed(hide, mane, 0.5f), 0.10f)),
      neck_(plain(mixed(mane, tips, 0.25f))),
      burns_(burns) {}

Still LionHead::at(float moment) const {
    Still still = face_;
    for (int i = 0; i < 44; ++i) {  // short fur leads from the face into it
        const float angle = circle * (float(i) + 0.5f * chance(i, 7)) / 44, length = 0.20f + 0.10f * chance(i, 8);
        const Vec out{std::sin(angle), std::cos(angle), 0}, along{out.y, -out.x, 0},
            down = along * (out.x * 0.25f),
            root{out.x * 0.40f, -0.01f + out.y * 0.44f, 0.27f - 0.06f * std::abs(out.y)};
        still.add(
            leaf({root, root + (out * 0.5f + Vec{0, 0, 0.10f} + down * 0.4f) * length, root + (out + down) * length},
                 {0.045f, 0.050f, 0.001f}, Vec{0, 0, 1} + out * 0.5f, fluff_, 0.4f));
    }
    // it grows around the face like the rays of a sun, and down to the breast
    constexpr int rows = 7, around = 40;
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < around; ++i) {
            const auto luck = [&](int which) { return 2 * chance(i + 40 * row, which) - 1; };
            const float angle = circle * (float(i) + 0.5f * float(row % 2) + 0.4f * luck(0)) / around,
                        back = float(row) / (rows - 1), sway = 0.05f * std::sin(circle * moment + 1.9f * float(i));
            const Vec out{std::sin(angle), std::cos(angle), 0}, along{out.y, -out.x, 0};
            const float low = std::max(0.f, -out.y), length = 0.34f + 0.09f * luck(1) + 0.18f * back + 0.20f * low;
            const Vec root = Vec{out.x * 0.46f, 0.03f + out.y * (out.y > 0 ? 0.50f : 0.46f),
                                 0.20f - 0.52f * back - 0.1f * std::max(0.f, out.y)},
                      way = out * (1 - 0.25f * back) + Vec{0, -0.10f - 0.25f * low, 0.22f - 0.95f * back};
            const float curl = 0.30f * luck(2) + sway;
            still.add(leaf(
                {root - out * 0.06f, root + (out * 0.45f + Vec{0, 0, 0.16f}) * length + along * (0.3f * curl * length),
                 root + way * (0.8f * length) + along * (curl * length),
                 root + way * (1.25f * length) + along * (0.4f * curl * length)},
                {0.055f, 0.070f, 0.055f, 0.002f}, Vec{0, 0, 1} + out * (0.3f + 0.8f * back), hair_, 0.5f));
            if (burns_ && row >= 3 && out.y > -0.55f)
                still.add(
                    burning(Tongue::of(root + way * (0.75f * length), (way + Vec{0, 0.35f, -0.2f}) * (0.75f * length),
                                       0.055f, moment, chance(i, row))));
        }
    for (int row = 0; row < 5; ++row)  // it falls from the throat over the breast
        for (int i = 0; i < 13; ++i) {
            const float x = (float(i) + 0.5f * float(row % 2) + 0.4f * chance(i, row + 40)) / 6.5f - 1,
                        back = float(row) / 4, length = 0.46f + 0.18f * chance(i, row + 50);
            const Vec out = Vec{0.75f * x, -0.35f, 0.45f}.unit(),
                      root{0.46f * x, -0.52f - 0.42f * back + 0.14f * x * x, 0.02f - 0.40f * back - 0.22f * x * x};
            still.add(leaf({root, root + (out * 0.35f + Vec{0, -0.45f, 0}) * length,
                            root + (out * 0.25f + Vec{0, -1, -0.1f}) * length},
                           {0.075f, 0.085f, 0.002f}, out, hair_, 0.5f));
        }
    // from behind one sees a neck full of hair, not into the ring
    still.add(ball({0, -0.10f, -0.42f}, {0.44f, 0, 0}, {0, 0.46f, 0}, {0, -0.10f, 0.62f}, neck_));
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 22; ++i) {
            const float angle = circle * (float(i) + 0.5f * float(row % 2) + 0.4f * chance(i, row + 20)) / 22,
                        length = 0.50f + 0.16f * chance(i, row + 30), back = float(row) / 4;
            const Vec out{std::sin(angle), std::cos(angle), 0}, way{0, -0.22f, -1},
                root = out * (0.50f - 0.16f * back * back) + Vec{0, -0.02f - 0.12f * back, -0.30f - 0.55f * back};
            still.add(leaf(
                {root - out * 0.05f, root + (out * 0.30f + way * 0.45f) * length, root + (out * 0.12f + way) * length},
                {0.075f, 0.085f, 0.002f}, out + Vec{0, 0, -0.3f}, hair_, 0.5f));
        }
    return still;
}

}  // namespace art
