#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// A treasure chest that bites whoever opens it.
Sculpture mimic(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);
    const float hop = now.moves ? std::abs(std::sin(now.phase)) : 0, gape = 0.34f + 0.05f * std::sin(now.phase) +
                                                                            0.62f * now.drawn - 0.22f * now.hit +
                                                                            0.12f * hop - 0.25f * now.fallen;
    const Tilt body{{0, 0.1f, -0.3f},
                    {0, 0.24f * hop + 0.16f * now.drawn, -0.15f * now.drawn + 0.46f * now.hit},
                    -0.30f * now.drawn + 0.30f * now.hit - 0.16f * hop - 0.25f * now.hurt};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    constexpr float wide = 0.52f, deep = 0.36f, low = 0.20f, high = 0.60f;
    const auto onLid = [&](float x, float y, float z) {  // y and z from its hinge
        const Vec p = turned({x, y, z}, {1, 0, 0}, -gape);
        return at(p.x, high + p.y, -deep + p.z);
    };
    const Surface planks = [=](float u, float v) {
        const float rim = std::min({u, 1 - u, v, 1 - v}), gap = std::abs(std::fmod(v * 4, 1.f) - 0.5f);
        const bool isBand = rim < 0.09f || std::abs(u - 0.26f) < 0.05f || std::abs(u - 0.74f) < 0.05f;
        if (isBand) return Finish{skin.edge * (0.85f + 0.3f * mottle(u * 30, v * 30, 2)), 0.8f, 0, 0.02f};
        return Finish{skin.hide * (gap > 0.45f ? 0.4f : 0.8f + 0.4f * mottle(u * 7, v * 45, 3)), 0.3f, 0,
                      gap > 0.45f ? 0.f : 0.01f};
    };
    const Surface gum = plain({0.46f, 0.08f, 0.10f}, 0.5f), bone = plain({0.98f, 0.93f, 0.78f}, 0.5f),
                  dark = plain({0.10f, 0.02f, 0.03f});
    const Vec inside = at(0, 0.4f, 0);
    const auto corner = [&](int i, float y) {
        const float x = i == 0 || i == 3 ? -wide : wide, z = i < 2 ? deep : -deep;
        return at(x * (y > 0.4f ? 1 : 0.92f), y, z * (y > 0.4f ? 1 : 0.92f));
    };
    for (int i = 0; i < 4; ++i)
        s.facet(corner(i, low), corner((i + 1) % 4, low), corner((i + 1) % 4, high), corner(i, high), inside, planks);
    s.facet(corner(0, low), corner(1, low), corner(2, low), corner(3, low), inside, planks);
    s.facet(corner(0, high - 0.06f), corner(1, high - 0.06f), corner(2, high - 0.06f), corner(3, high - 0.06f),
            at(0, 0, 0), dark);
    // the lid is half a barrel
    constexpr int staves = 6;
    const Vec below = onLid(0, -0.3f, deep);
    const auto arch = [&](float x, int i) {
        const float a = pi * float(i) / staves;
        return onLid(x, 0.30f * std::sin(a), deep * (1 + std::cos(a)));
    };
    for (int i = 0; i < staves; ++i)
        s.facet(arch(-wide, i), arch(wide, i), arch(wide, i + 1), arch(-wide, i + 1), below, planks);
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < staves; ++i)
            s.facet(arch(side * wide, i), arch(side * wide, i + 1), onLid(side * wide, 0, deep),
                    onLid(side * wide, 0, deep), onLid(0, 0.1f, deep), plain(skin.edge * 0.8f, 0.7f));
    s.facet(onLid(-wide, 0.01f, 0), onLid(wide, 0.01f, 0), onLid(wide, 0.01f, 2 * deep), onLid(-wide, 0.01f, 2 * deep),
            onLid(0, 0.3f, deep), gum);

    for (int i = 0; i < 8; ++i) {  // teeth above and below, gold and a long tongue between them
        const float x = (float(i) - 3.5f) * 0.135f,
                    long_ = 0.15f + 0.05f * float(i % 2) + (i == 1 || i == 6 ? 0.08f : 0.f);
        slight.limb({onLid(x, 0.02f, 2 * deep - 0.04f), onLid(x, -0.6f * long_, 2 * deep - 0.01f),
                     onLid(x, -long_, 2 * deep - 0.05f)},
                    {0.052f, 0.038f, 0.003f}, bone);
        if (i < 7)
            slight.limb({at(x + 0.07f, high - 0.04f, deep - 0.05f), at(x + 0.07f, high + 0.10f, deep - 0.03f)},
                        {0.048f, 0.003f}, bone);
    }
    for (int i = 0; i < 22; ++i)
        slight.ball(at(0.86f * wide * (2 * chance(i, 1) - 1), high - 0.04f + 0.05f * chance(i, 2),
                       0.8f * deep * (2 * chance(i, 3) - 1)),
                    {0.075f, 0.028f, 0.075f}, plain({1.0f, 0.76f, 0.24f}, 0.9f, 0.15f));
    const float lick = 0.08f * std::sin(2 * now.phase);
    s.limb({at(0.02f, high, -0.10f), at(0.04f, high + 0.08f, 0.22f), at(0.08f + lick, high + 0.02f, 0.46f),
            at(0.14f + lick, high - 0.22f, 0.56f + 0.25f * now.hit),
            at(0.18f + 1.5f * lick, high - 0.36f + 0.2f * now.hit, 0.66f + 0.35f * now.hit)},
           {0.10f, 0.10f, 0.09f, 0.075f, 0.02f}, plain({0.86f, 0.22f, 0.30f}, 0.6f));
    for (const float side : {-1.f, 1.f}) {
        s.ball(onLid(side * 0.22f, 0.27f, 1.55f * deep), {0.095f, 0.085f, 0.085f}, plain(skin.light, 0.6f, 1.2f));
        s.ball(onLid(side * 0.21f, 0.27f, 1.55f * deep + 0.075f), {0.026f, 0.060f, 0.030f}, dark);
        slight.limb({onLid(side * 0.09f, 0.245f, 1.74f * deep), onLid(side * 0.22f, 0.325f, 1.52f * deep),
                     onLid(side * 0.35f, 0.340f, 1.28f * deep)},
                    {0.030f, 0.046f, 0.020f}, plain(skin.hide * 0.5f, 0.3f));
        for (const float end : {-1.f, 1.f}) {
            const Vec root = at(side * 0.40f, low + 0.04f, end * 0.26f),
                      foot = mix(Vec{side * 0.50f, 0.04f + 0.9f * body.step.y, end * 0.32f + body.step.z}, root,
                                 0.7f * now.fallen);
            slight.limb({root, mix(root, foot, 0.5f) + Vec{side * 0.05f, 0.04f, 0}, foot}, {0.085f, 0.070f, 0.055f},
                        plain(skin.hide * 0.75f, 0.3f));
            for (int i = -1; i <= 1; ++i)
                slight.limb(
                    {foot, foot + Vec{0.045f * float(i), 0.01f, 0.09f}, foot + Vec{0.055f * float(i), -0.03f, 0.15f}},
                    {0.040f, 0.032f, 0.003f}, bone);
        }
    }
    s.ball(at(0, 0.44f, deep + 0.01f), {0.085f, 0.10f, 0.03f}, plain(skin.edge * 1.15f, 0.85f));
    s.ball(at(0, 0.44f, deep + 0.035f), {0.024f, 0.045f, 0.02f}, dark);
    s.add(slight);
    if (now.fallen > 0)
        s.turn({0, 0, 1}, 1.5f * now.fallen, {0.45f, 0.1f, 0}), s.shift({-0.35f * now.fallen, 0.1f * now.fallen, 0});
    return s;
}

}  // namespace art::beasts
