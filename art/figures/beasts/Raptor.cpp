#include "art/figures/beasts/Body.h"

namespace art::beasts {

/// Great birds of prey in the air, or a wader: they beat their wings, and strike with both talons.
Sculpture raptor(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const bool isBald = skin.form == "vulture", isIbis = skin.form == "ibis", isIce = skin.shines;
    const Colour hide = skin.hide, edge = skin.edge, dark = hide * 0.5f;
    const float beat = now.strikes ? -0.05f - 0.75f * now.drawn + 0.60f * now.hit
                                   : (now.moves ? 0.62f : 0.34f) * std::cos(2 * now.phase * (now.moves ? 0.5f : 1)),
                pitch = (now.moves ? -0.75f : -1.08f) - 0.15f * now.hit + 0.30f * now.drawn - 0.2f * now.hurt +
                        0.8f * now.fallen;
    const Vec middle{0, 1.15f - 0.04f * beat + 0.20f * now.drawn - 0.42f * now.hit - 1.0f * now.fallen,
                     -0.1f * now.drawn + 0.34f * now.hit};
    const Tilt body{{}, middle, pitch};
    const auto way = [&](float x, float y, float z) { return body.way({x, y, z}); };
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const Surface plumage = [=](float u, float v) {  // short feathers, each with a bright rim
        const float row = v * 15, x = u * 22 + (int(row) % 2 ? 0.5f : 0.f),
                    far = std::hypot(x - std::floor(x) - 0.5f, row - std::floor(row) - 0.1f);
        const Colour c = mixed(mixed(edge, hide, 0.55f), hide, softly(0.2f, 0.7f, v));
        return Finish{mixed(c * (0.72f + 0.4f * (1 - far)), edge, far > 0.50f && far < 0.66f ? 0.35f : 0.f), 0.1f, 0,
                      0.006f * (1 - far)};
    };
    const auto feather = [&](const std::vector<Vec>& points, const std::vector<float>& widths, Vec face, float light,
                             float from) {
        slight.leaf(
            points, widths, face,
            [=](float u, float v) {
                const float across = std::abs(std::cos(2 * pi * u)), barb = std::sin((v * 30 + across * 5) * 2),
                            bar = softly(0.2f, 0.7f, std::sin(v * 17));
                Colour c = mixed(hide, edge, softly(from, 1, v)) * (light * (0.92f + 0.08f * barb));
                if (isIbis) c = mixed(c, {0.09f, 0.06f, 0.07f}, softly(0.74f, 0.86f, v));  // dipped in ink
                else if (!isIce) c = c * (1 - 0.22f * bar);
                return Finish{across < 0.10f ? c * 1.35f : c, isIce ? 0.5f : 0.12f, 0};
            },
            0.006f);
    };

    s.ball(at(0, 0, 0), way(0.17f, 0, 0), way(0, 0.17f, 0), way(0, 0, 0.36f), plumage);
    s.ball(at(0, -0.02f, 0.16f), way(0.165f, 0, 0), way(0, 0.18f, 0), way(0, 0, 0.20f), plumage);
    const Vec neck = at(0, 0.05f, 0.28f),
              head = neck + (isIbis ? Vec{0, 0.46f - 0.40f * now.hit, 0.42f + 0.20f * now.hit - 0.26f * now.drawn}
                                    : Vec{0, 0.17f, 0.17f + 0.05f * now.hit});
    const Colour bare{0.72f, 0.36f, 0.30f};
    slight.limb({neck, mix(neck, head, 0.5f) + Vec{0, 0, isIbis ? 0.13f : 0}, head},
                isBald   ? std::vector{0.10f, 0.060f, 0.065f}
                : isIbis ? std::vector{0.125f, 0.058f, 0.062f}
                         : std::vector{0.155f, 0.125f, 0.10f},
                isBald ? plain(bare, 0.1f) : plumage);
    s.ball(head, isIbis ? Vec{0.085f, 0.085f, 0.115f} : Vec{0.105f, 0.10f, 0.135f},
           isBald ? plain(bare, 0.15f) : plain(mixed(hide, edge, 0.75f), 0.15f));
    if (isBald)  // a ruff around a naked neck
        for (int i = 0; i < 14; ++i) {
            const float a = 2 * pi * float(i) / 14;
            s.ball(neck + way(0.12f * std::sin(a), 0.12f * std::cos(a), 0.04f), {0.055f, 0.055f, 0.055f},
                   plain({0.90f, 0.84f, 0.74f}));
        }
    else
        for (int i = 0; i < 9; ++i) {  // feathers stand up on an angry head
            const float x = float(i % 3) - 1, z = float(i / 3);
            const Vec root = head + Vec{0.045f * x, 0.06f - 0.012f * z, -0.03f - 0.05f * z};
            feather(
                {root, root + Vec{0.03f * x, 0.07f, -0.10f}, root + Vec{0.05f * x, 0.08f + 0.03f * now.drawn, -0.22f}},
                {0.022f, 0.028f, 0.003f}, {0, 1, 0.4f}, 1.1f, 0.3f);
        }
    const Colour beak = isIce    ? Colour{0.35f, 0.45f, 0.55f}
                        : isIbis ? Colour{0.42f, 0.30f, 0.30f}
                                 : Colour{0.95f, 0.68f, 0.18f};
    const Vec bill = head + Vec{0, -0.005f, 0.10f};
    const std::vector<Vec> hook = isIbis
                                      ? std::vector<Vec>{bill - Vec{0, 0, 0.03f}, bill + Vec{0, -0.01f, 0.17f},
                                                         bill + Vec{0, -0.11f, 0.36f}, bill + Vec{0, -0.30f, 0.46f}}
                                      : std::vector<Vec>{bill, bill + Vec{0, 0.015f, 0.08f},
                                                         bill + Vec{0, -0.02f, 0.14f}, bill + Vec{0, -0.085f, 0.145f}};
    slight.limb(hook, {0.050f, 0.042f, 0.026f, 0.003f}, [=](float, float v) {
        return Finish{mixed(beak, {0.12f, 0.10f, 0.10f}, softly(0.55f, 1, v)), 0.6f};
    });
    if (!isIbis)
        slight.limb({bill - Vec{0, 0.04f, 0}, bill + Vec{0, -0.055f - 0.06f * now.hit, 0.085f}}, {0.028f, 0.010f},
                    plain(beak * 0.8f, 0.4f));
    for (const float side : {-1.f, 1.f}) {
        s.ball(head + Vec{side * 0.078f, 0.025f, 0.055f}, {0.024f, 0.024f, 0.028f},
               plain(isIce ? skin.light : Colour{1, 0.72f, 0.12f}, 0.5f, 1.3f));
        slight.limb({head + Vec{side * 0.055f, 0.070f, 0.10f}, head + Vec{side * 0.095f, 0.055f, 0.00f}},
                    {0.014f, 0.020f}, plain(dark));

        // wings: an arm bent at the wrist, and three rows of feathers
        const float up = 0.42f + beat, fold = 0.35f * now.drawn + 0.5f * now.fallen;
        const auto wing = [&](float x, float y, float z) {
            const float angle = up * std::min(1.f, 0.35f + x) - 0.20f * x * x;  // the tips lag behind
            // all drawings look from one side, so the wing beyond the body is swept ahead: they would see its edge alone
            return at(0, 0.09f, 0.16f) + way(0, 0, 1) * z + Vec{0, 0, (side > 0 ? 0.62f : -0.30f) * x} +
                   Vec{side * (0.10f + x * std::cos(angle)), x * std::sin(angle) + y, 0};
        };
        const std::vector<Vec> arm = {wing(0, 0, 0), wing(0.28f, 0, 0.14f), wing(0.56f, 0, 0.13f - 0.2f * fold),
                                      wing(0.76f, 0, 0.02f - 0.4f * fold)};
        const Vec out = (arm[3] - arm[0]).unit(), back = (way(0, 0, -1) - out * out.dot(way(0, 0, -1))).unit(),
                  face = out.cross(back) * side;
        const auto boneAt = [&](float t) {
            const float k = t * 2.999f;
            return mix(arm[size_t(k)], arm[size_t(k) + 1], k - std::floor(k));
        };
        struct Row {
            int count;
            float length, width, lift, light, from;
        };
        for (const Row& row : {Row{16, 0.66f, 0.062f, 0, 0.86f, 0.45f}, Row{13, 0.38f, 0.056f, 0.018f, 1, 0.5f},
                               Row{12, 0.21f, 0.050f, 0.034f, 1.12f, 0.3f}})
            for (int i = 0; i < row.count; ++i) {
                const float t = float(i) / float(row.count - 1), spread = softly(0.35f, 1, t) * 1.25f,
                            long_ = row.length * (0.72f + 0.55f * softly(0.3f, 0.95f, t));
                const Vec root = boneAt(t) + face * (row.lift + 0.003f * float(i % 2)),
                          along = (back * std::cos(spread) + out * std::sin(spread)).unit();
                feather({root, root + along * (0.5f * long_), root + along * (0.86f * long_) + face * (0.03f * t),
                         root + along * long_ + face * (0.07f * t)},
                        {0.5f * row.width, row.width, 0.85f * row.width, 0.004f}, face, row.light, row.from);
            }
        slight.limb(arm, {0.075f, 0.056f, 0.044f, 0.014f}, plumage);
        // legs in feathered trousers; the talons open for the blow
        const Vec hip = at(side * 0.09f, -0.12f, -0.08f),
                  foot = hip + (isIbis ? Vec{side * 0.03f, -0.60f + 0.2f * now.hit, -0.10f + 0.50f * now.hit}
                                       : Vec{side * 0.03f, -0.22f + 0.04f * now.hit,
                                             0.04f + 0.34f * now.hit + 0.1f * now.drawn});
        slight.limb({hip, mix(hip, foot, 0.6f)}, {0.085f, 0.045f}, plumage),
            slight.limb({mix(hip, foot, 0.5f), foot}, {0.026f, 0.024f}, plain(beak * 0.85f, 0.3f));
        for (int i = 0; i < 4; ++i) {
            const float x = i < 3 ? 0.055f * float(i - 1) : 0, z = i < 3 ? 0.09f : -0.07f;
            slight.limb({foot, foot + Vec{x, 0.005f, z}, foot + Vec{1.3f * x, -0.075f, 1.25f * z}},
                        {0.022f, 0.018f, 0.003f}, plain(i ? beak * 0.6f : beak * 0.7f, 0.5f));
        }
    }
    for (int i = -4; i <= 4; ++i) {  // the tail is spread like a fan
        const float x = float(i) * (0.085f + 0.05f * now.hit), off = 0.004f * float(i & 1);
        feather({at(0.02f * float(i), 0.02f + off, -0.28f), at(0.6f * x, 0.02f + off, -0.52f), at(x, 0.01f, -0.74f),
                 at(1.1f * x, 0, -0.82f)},
                {0.030f, 0.055f, 0.052f, 0.006f}, way(0, 1, 0), 0.95f, 0.55f);
    }
    s.add(slight);
    if (now.fallen > 0) s.squeeze({0, 1, 0}, 1 - 0.45f * now.fallen, {});
    return s;
}

}  // namespace art::beasts
