#include "art/figures/model/Loong.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>, circle = 2 * pi;
const Colour jade = Colour::of(0x12705c), deep = Colour::of(0x083430), gold = Colour::of(0xe8b84c),
             pale = Colour::of(0xc8a860), flame = Colour::of(0xd03c10), bone = Colour::of(0xf0e4c0);

/// Rows of round scales with golden rims; plates across the belly.
Coat scales() {
    constexpr int w = 128, h = 512, cell = 16;
    Picture skin(w, h);
    for (int y = 0; y < h; ++y) {
        for (int x = 0; x < w; ++x) {
            const float around = float(x) / w;  // 0.25 is the belly, 0.75 the back
            Colour c;
            if (std::abs(around - 0.25f) < 0.12f) {
                const float plate = float(y % 12) / 12;
                c = pale * (0.65f + 0.4f * plate);
            } else {
                const int row = y / (cell / 2);
                const float sx = float((x + row % 2 * cell / 2) % cell) / cell - 0.5f,
                            sy = float(y % (cell / 2)) / (cell / 2);
                const float edge = sy - 1 + 2.6f * sx * sx, light = std::clamp(0.5f - edge, 0.f, 1.f);
                c = edge > -0.22f && edge < 0.05f ? gold * 0.9f
                    : edge >= 0.05f               ? deep
                                                  : deep * (1 - light) + jade * (light * 1.25f);
                if (std::abs(around - 0.75f) < 0.05f) c = c * 0.7f + flame * 0.3f;
            }
            skin.at(x, y) = pixelOf(c);
        }
    }
    return {.colour = Texture::of(std::move(skin))};
}

Coat flames() {
    Picture hair(4, 32);
    for (int y = 0; y < hair.h; ++y)
        for (int x = 0; x < hair.w; ++x) {
            const float t = float(y) / 31;
            hair.at(x, y) = pixelOf((flame * (1 - t) + gold * t) * (0.85f + 0.15f * float((x + y / 3) % 2)));
        }
    Coat coat{.colour = Texture::of(std::move(hair))};
    coat.glow = 0.15f;
    return coat;
}

/// Where he waits: his body lies in a ring, head and tail rise from it. `t` runs from the shoulders back.
Vec coiled(float t, float phase) {
    static const std::vector<Vec> way = smooth({{0.00f, 1.52f, 0.62f},
                                                {0.02f, 1.46f, 0.34f},
                                                {0.08f, 1.20f, 0.14f},
                                                {0.06f, 0.88f, 0.26f},
                                                {-0.26f, 0.66f, 0.40f},
                                                {-0.70f, 0.50f, 0.18f},
                                                {-0.78f, 0.44f, -0.34f},
                                                {-0.22f, 0.50f, -0.72f},
                                                {0.46f, 0.58f, -0.58f},
                                                {0.92f, 0.74f, -0.16f},
                                                {1.06f, 1.08f, 0.10f},
                                                {0.88f, 1.46f, 0.02f},
                                                {1.10f, 1.80f, -0.12f}},
                                               12);
    float length = 0;
    for (size_t i = 1; i < way.size(); ++i) length += (way[i] - way[i - 1]).length();
    float left = t * length;
    size_t i = 1;
    while (i + 1 < way.size() && left > (way[i] - way[i - 1]).length()) left -= (way[i] - way[i - 1]).length(), ++i;
    const Vec at = mix(way[i - 1], way[i], std::min(1.f, left / (way[i] - way[i - 1]).length()));
    const float rises = std::max(0.f, 1 - 4 * t) + std::max(0.f, 4 * t - 3);
    return at + Vec{0.05f * rises * std::sin(phase), 0.02f * std::cos(phase - 5 * t) - 0.28f, 0.22f};
}

Vec rotated(Vec v, float yaw, float pitch) { return turned(turned(v, {1, 0, 0}, -pitch), {0, 1, 0}, yaw); }

}  // namespace

Still Loong::at(const std::string& motion, float moment) const {
    static const Coat skin = scales(), mane = flames(), horn = plain(bone), dark = plain(deep * 0.25f),
                      eye = plain(Colour::of(0xfff060), 1.5f), tongue = plain(Colour::of(0xc02028));
    const bool runs = motion == "run" || motion == "walk", strikes = motion == "attack", rests = motion == "coil";
    const float phase = circle * moment, blow = strikes ? std::sin(pi * std::min(1.f, moment * 1.25f)) : 0;
    const float wide = runs ? 0.30f : 0.42f, lift = 0.95f + 0.05f * std::sin(phase);

    // from the shoulders back to the tail
    constexpr int joints = 44;
    std::vector<Vec> spine;
    std::vector<float> girth;
    for (int i = 0; i < joints; ++i) {
        const float t = float(i) / (joints - 1), back = t * 3.3f;
        const float neck = std::max(0.f, 1 - t * 4.5f);  // the first quarter rises to the head
        if (rests) spine.push_back(coiled(t, phase));
        else
            spine.push_back({wide * std::min(1.f, t * 3) * std::sin(phase - t * 9.5f),
                             lift + 0.16f * std::sin(phase * (runs ? 1.f : 0) - t * 7) * std::min(1.f, t * 2) +
                                 neck * neck * (0.75f - 0.45f * blow),
                             1.15f - back * (0.92f - 0.1f * neck) + 0.5f * blow * std::max(0.f, 1 - 1.6f * t)});
        girth.push_back(0.20f * std::min(1.f, 0.72f + t * 1.6f) * std::pow(std::max(0.f, 1 - t), 0.55f) + 0.012f);
    }
    Still still = tube(spine, girth, skin, 14);
    const size_t row = still.corners.size() / joints;
    float before = 0.25f;
    for (size_t i = 0; i < joints; ++i) {  // however he winds, his belly is below
        const Vec along = (spine[std::min<size_t>(i + 1, joints - 1)] - spine[i ? i - 1 : 0]).unit(),
                  side = (still.corners[i * row].at - spine[i]).unit(), below{0, -1, 0.7f};
        float turn = std::atan2(below.dot(along.cross(side)), below.dot(side)) / circle;
        turn += std::round(before - turn), before = turn;
        for (size_t k = 0; k < row; ++k) still.corners[i * row + k].u += 0.25f - turn;
    }
    for (auto& corner : still.corners) corner.v *= 3;  // the pattern three times along the body

    const auto add = [&](const std::vector<Vec>& points, const std::vector<float>& radii, const Coat& coat,
                         float flat = 1) { still.add(tube(points, radii, coat, 7, flat)); };
    for (int i = 3; i < joints - 2; i += 2) {  // the crest
        const Vec along = (spine[i] - spine[i + 1]).unit(), up = (Vec{0, 1, 0} - along * along.y).unit();
        const float size = girth[i] * (0.9f + 0.3f * float(i % 4 == 3));
        add({spine[i] + up * (girth[i] * 0.8f), spine[i] + up * (girth[i] + size) - along * size},
            {size * 0.34f, 0.004f}, mane);
    }
    {  // a burning tuft at the tail's end
        const Vec end = spine.back(), along = (end - spine[joints - 4]).unit();
        for (int i = 0; i < 5; ++i) {
            const Vec out = (along + Vec{(float(i) - 2) * 0.28f, 0.22f * float(i % 2), 0}).unit();
            add({end - along * 0.06f, end + out * 0.16f, end + out * 0.36f + Vec{0, 0.06f, 0}}, {0.02f, 0.045f, 0.004f},
                mane);
        }
    }

    // the head looks ahead, a little down
    const Vec skull = spine[0] + Vec{0, 0.10f, 0.12f};
    const float yaw = 0.12f * std::sin(phase), pitch = -0.18f - 0.25f * blow, gape = 0.10f + 0.26f * blow;
    const auto at = [&](float x, float y, float z) { return skull + rotated({x, y, z}, yaw, pitch); };
    const auto way = [&](float x, float y, float z) { return rotated({x, y, z}, yaw, pitch); };
    still.add(ball(at(0, 0, 0), way(0.19f, 0, 0), way(0, 0.17f, 0), way(0, 0, 0.22f), skin));
    still.add(
        tube({at(0, 0.03f, 0.1f), at(0, 0.03f, 0.28f), at(0, 0.02f, 0.42f), at(0, 0.03f, 0.52f), at(0, 0.02f, 0.56f)},
             {0.15f, 0.115f, 0.10f, 0.105f, 0.03f}, skin, 12, 0.72f));
    still.add(tube({at(0, -0.08f, 0.05f), at(0, -0.10f - gape * 0.5f, 0.26f), at(0, -0.10f - gape, 0.44f),
                    at(0, -0.10f - gape, 0.48f)},
                   {0.12f, 0.085f, 0.065f, 0.01f}, skin, 10, 0.5f));
    add({at(0, -0.07f, 0.1f), at(0, -0.08f - gape * 0.5f, 0.4f)}, {0.05f, 0.02f}, tongue, 0.5f);
    for (const float side : {-1.f, 1.f}) {
        still.add(ball(at(side * 0.125f, 0.10f, 0.15f), way(0.036f, 0, 0), way(0, 0.036f, 0), way(0, 0, 0.04f), eye));
        add({at(side * 0.06f, 0.13f, 0.2f), at(side * 0.15f, 0.17f, 0.12f), at(side * 0.2f, 0.2f, 0)},
            {0.02f, 0.03f, 0.005f}, mane);
        still.add(ball(at(side * 0.06f, 0.085f, 0.5f), way(0.035f, 0, 0), way(0, 0.03f, 0), way(0, 0, 0.04f), dark));
        // antlers
        add(smooth({at(side * 0.08f, 0.13f, 0), at(side * 0.15f, 0.34f, -0.12f), at(side * 0.2f, 0.44f, -0.32f),
                    at(side * 0.18f, 0.58f, -0.46f)}),
            std::vector<float>{0.036f, 0.034f, 0.032f, 0.03f, 0.028f, 0.026f, 0.024f, 0.022f, 0.02f, 0.016f, 0.012f,
                               0.008f, 0.003f},
            horn);
        add({at(side * 0.16f, 0.36f, -0.15f), at(side * 0.23f, 0.50f, -0.08f)}, {0.02f, 0.003f}, horn);
        // whiskers
        std::vector<Vec> hair;
        std::vector<float> thin;
        for (int i = 0; i <= 9; ++i) {
            const float t = float(i) / 9;
            hair.push_back(at(side * (0.08f + 0.42f * t), 0.02f + 0.22f * std::sin(t * 4 + phase) * t,
                              0.5f + 0.15f * t - 0.75f * t * t));
            thin.push_back(0.017f * (1 - t) + 0.004f);
        }
        add(hair, thin, mane);
        // teeth
        for (int i = 0; i < 3; ++i)
            add({at(side * 0.075f, -0.03f, 0.47f - 0.1f * float(i)), at(side * 0.07f, -0.11f, 0.48f - 0.1f * float(i))},
                {0.013f, 0.002f}, horn);
        // beard and mane
        for (int i = 0; i < 8; ++i) {
            const float angle = side * (0.25f + 0.36f * float(i)), long_ = 0.42f + 0.12f * float(i % 3);
            const Vec out = way(std::sin(angle), std::cos(angle), 0);
            const Vec root = at(0, 0, -0.04f) + out * 0.13f,
                      sway = way(0, 0, -1) * long_ + Vec{0, 0.05f * std::sin(phase + float(i)), 0};
            add({root, root + out * 0.13f + sway * 0.4f, root + out * 0.17f + sway}, {0.035f, 0.055f, 0.004f}, mane);
        }
    }

    // four legs with claws, folded while it flies
    for (const int joint : {9, 23})
        for (const float side : {-1.f, 1.f}) {
            const Vec along = (spine[joint - 1] - spine[joint + 1]).unit(), out = along.cross({0, 1, 0}).unit() * -side;
            const float swing = 0.10f * std::sin(phase + side + float(joint)) + (joint < 12 ? 0.3f * blow : 0);
            const Vec hip = spine[joint] + out * (girth[joint] * 0.7f);
            const float bent = rests ? 0.12f : 0.15f;
            const Vec knee = hip + out * 0.22f - Vec{0, bent, 0} - along * 0.10f,
                      foot = knee + along * (0.20f + swing) - Vec{0, bent, 0} + out * 0.05f;
            still.add(tube({hip - out * 0.06f, mix(hip, knee, 0.6f), knee, mix(knee, foot, 0.5f), foot},
                           {0.15f, 0.135f, 0.095f, 0.095f, 0.07f}, skin, 9));
            for (int i = -1; i <= 1; ++i) {
                const Vec claw = (along + out * (0.55f * float(i)) - Vec{0, 0.25f, 0}).unit();
                add({foot, foot + claw * 0.12f, foot + claw * 0.21f - Vec{0, 0.06f, 0}}, {0.046f, 0.036f, 0.002f},
                    horn);
            }
        }
    return still;
}

}  // namespace art
