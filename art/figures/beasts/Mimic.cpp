/*
 * Makes one of two things that pass for harmless, a straw target dummy or a biting chest, posed
 * for a single moment. mimic picks between them by the skin's form, and either function builds its
 * figure from scratch and keeps no state. Larger shapes go into s and finer ones into slight, and
 * the two are joined before the final turn so that they fall together. The dummy is built upright
 * and then tipped as a whole, while the chest is placed through a tilted body, with its lid on a
 * hinge of its own.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {
namespace {

/// A man of straw on a cross of wood, with a target on his chest. Blows rock him; at last he goes over with his post.
Sculpture strawman(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);
    // Wind stirs the straw just while he is idle; otherwise the sway is 0.
    const float breeze = now.moves || now.strikes ? 0 : std::sin(now.phase);
    const Colour rope{0.36f, 0.24f, 0.13f}, red{0.80f, 0.13f, 0.08f}, white{0.96f, 0.91f, 0.80f},
        ink{0.12f, 0.10f, 0.10f};
    const Surface wood = [](float u, float v) {
        return Finish{Colour{0.50f, 0.33f, 0.19f} * (0.7f + 0.6f * mottle(u * 26, v * 6, 3)), 0.2f, 0, 0.01f};
    };
    const Surface straw = [=](float u, float v) {  // stalks side by side, gaps between them
        const float stalk = mottle(u * 46, v * 3, 2);
        return Finish{skin.hide * (stalk < 0.34f ? 0.52f : 0.78f + 0.42f * stalk), 0.15f, 0, 0.02f * stalk};
    };
    const Surface cloth = [=](float u, float v) {
        // One patch in the texture's own measure, so the sleeves, which use the same cloth, carry
        // it as well.
        const bool isPatch = u > 0.58f && u < 0.72f && v > 0.25f && v < 0.55f;
        return Finish{
            (isPatch ? mixed(skin.edge, white, 0.35f) : skin.edge) * (0.8f + 0.4f * mottle(u * 20, v * 14, 2)), 0.05f};
    };
    const auto hoop = [](Vec middle, float wide, float deep) { return Ring{middle, {wide, 0, 0}, {0, 0, deep}}; };
    // Sets count stalks evenly around an oval given by aside and across, which also hold its size.
    // They start inside it, at 0.55, and lean out by spread. A length of 0.30 varies from about
    // 0.22 to 0.37.
    const auto stalks = [&](Vec root, Vec way, Vec aside, Vec across, int count, float spread, float length, int seed) {
        for (int i = 0; i < count; ++i) {
            const float a = 2 * pi * float(i) / float(count), far = length * (0.72f + 0.5f * chance(i, seed));
            const Vec out = aside * std::cos(a) + across * std::sin(a),
                      tip = root + out * (0.6f + spread) + way * far + Vec{0.02f * breeze, 0, 0};
            slight.limb({root + out * 0.55f, mix(root + out * 0.8f, tip, 0.5f), tip}, {0.024f, 0.022f, 0.004f},
                        plain(skin.hide * (0.72f + 0.5f * chance(i, seed + 1)), 0.15f));
        }
    };

    // the cross
    s.limb({{0, -0.02f, -0.04f}, {0, 0.8f, -0.04f}, {0, 1.60f, -0.04f}}, {0.050f, 0.046f, 0.040f}, wood);
    s.limb({{-0.70f, 1.15f, -0.02f}, {0, 1.19f, -0.02f}, {0.70f, 1.22f, -0.02f}}, {0.032f, 0.038f, 0.032f}, wood);
    // his body, bound in the middle, in what is left of a vest
    s.tube(rounder({hoop({0, 0.60f, 0}, 0.175f, 0.150f), hoop({0, 0.76f, 0}, 0.170f, 0.145f),
                    hoop({0, 0.88f, 0}, 0.130f, 0.115f), hoop({0, 1.04f, 0}, 0.185f, 0.150f),
                    hoop({0, 1.22f, 0}, 0.190f, 0.140f), hoop({0, 1.33f, 0}, 0.075f, 0.070f)},
                   3),
           straw, 22);
    s.tube(rounder({hoop({0, 0.80f, 0}, 0.172f, 0.150f), hoop({0, 0.89f, 0}, 0.146f, 0.130f),
                    hoop({0, 1.05f, 0}, 0.200f, 0.164f), hoop({0, 1.22f, 0}, 0.205f, 0.154f),
                    hoop({0, 1.29f, 0}, 0.130f, 0.105f)},
                   3),
           cloth, 22);
    stalks({0, 0.66f, 0}, {0, -1, 0}, {0.22f, 0, 0}, {0, 0, 0.18f}, 26, 0.55f, 0.30f, 11);
    s.tube({hoop({0, 0.865f, 0}, 0.158f, 0.142f), hoop({0, 0.885f, 0}, 0.166f, 0.150f),
            hoop({0, 0.905f, 0}, 0.158f, 0.142f)},
           plain(rope, 0.1f), 18);
    for (const float side : {-1.f, 1.f}) {
        // The height follows the slope of the crossbar, 0.05 for each unit sideways, so the
        // sleeves stay around the wood. A new slope is needed in both places.
        const auto arm = [&](float far) { return Vec{side * far, 1.19f + 0.05f * side * far, -0.01f}; };
        s.limb({arm(0.14f), arm(0.34f), arm(0.40f)}, {0.098f, 0.092f, 0.086f}, cloth);
        s.limb({arm(0.36f), arm(0.50f), arm(0.58f)}, {0.072f, 0.070f, 0.050f}, straw);
        s.limb({arm(0.555f), arm(0.585f)}, {0.060f, 0.060f}, plain(rope, 0.1f));
        // The seeds come to 20 and 22. A fringe also uses the seed after its own, so a step of two
        // keeps the hands from sharing one.
        stalks(arm(0.56f), {side, -0.25f, 0}, {0, 0.075f, 0}, {0, 0, 0.075f}, 11, 0.7f, 0.22f, 21 + int(side));
    }
    // what one aims at, in ink: a red disc looks like a flag's. The pole looks ahead, so rings lie around the middle
    s.ball({0, 1.07f, 0.165f}, {0.165f, 0, 0}, {0, 0, 0.035f}, {0, 0.165f, 0}, [=](float, float v) {
        // This is how far from the middle a spot looks from the front: 0 at the poles and 1 at the
        // edge. Ink fills the disc below 0.30 and a ring from 0.58 to 0.84.
        const float far = std::sin(pi * v);
        return Finish{far < 0.30f || (far > 0.58f && far < 0.84f) ? ink : white, 0.2f};
    });
    // a sack for a head, with a face that somebody drew on it
    const Vec head{0, 1.45f, 0.01f};
    stalks({0, 1.36f, 0}, {0, -0.4f, 0}, {0.13f, 0, 0}, {0, 0, 0.12f}, 14, 0.6f, 0.10f, 31);
    s.ball(head, {0.130f, 0.140f, 0.128f}, [=](float u, float v) {
        return Finish{Colour{0.80f, 0.66f, 0.44f} * (0.84f + 0.3f * mottle(u * 30, v * 24, 2)), 0.05f};
    });
    for (const float side : {-1.f, 1.f}) {
        s.ball(head + Vec{side * 0.050f, 0.012f, 0.112f}, {0.021f, 0.027f, 0.016f}, plain({0.10f, 0.06f, 0.05f}, 0.3f));
        // One half of the mouth for each side. Its corner is 0.016 higher than the middle, which
        // makes a smile.
        slight.limb({head + Vec{0, -0.062f, 0.122f}, head + Vec{side * 0.052f, -0.046f, 0.114f}}, {0.010f, 0.008f},
                    plain({0.42f, 0.08f, 0.06f}));
    }
    // a farmer's hat, pushed back, and a scarf
    Sculpture hat;
    const auto brim = [](float high, float wide) { return Ring{{0, high, 0}, {wide, 0, 0}, {0, 0, wide}}; };
    hat.tube(
        {brim(1.545f, 0.10f), brim(1.500f, 0.285f), brim(1.515f, 0.295f), brim(1.615f, 0.180f), brim(1.70f, 0.085f),
         brim(1.745f, 0.008f)},
        [=](float u, float v) {
            const bool isRim = v > 0.30f && v < 0.44f, isRib = std::fmod(u * 12, 1.f) < 0.14f;
            const float plait = 0.86f + 0.22f * float(int(v * 22) % 2);
            return Finish{isRim ? rope * 1.4f : skin.hide * (isRib ? 0.66f : plait * 1.12f), 0.25f, 0, 0.01f};
        },
        24);
    // The hat is a sculpture of its own so that these turns tip it and leave the head alone; it
    // must be tipped before it is added.
    hat.turn({0, 0, 1}, 0.10f, {0, 1.5f, 0}), hat.turn({1, 0, 0}, -0.50f, {0, 1.46f, 0});
    s.add(hat);
    s.tube({hoop({0, 1.295f, 0.005f}, 0.125f, 0.115f), hoop({0, 1.325f, 0.005f}, 0.138f, 0.128f),
            hoop({0, 1.355f, 0.005f}, 0.105f, 0.100f)},
           plain(red * 0.9f, 0.1f), 16);
    for (const float end : {0.f, 1.f})
        slight.leaf({{0.10f, 1.32f, 0.09f},
                     {0.17f + 0.05f * end, 1.22f, 0.15f + 0.02f * breeze},
                     {0.19f + 0.09f * end + 0.05f * breeze, 1.08f + 0.05f * end, 0.17f}},
                    {0.030f, 0.044f, 0.036f}, {0, 0, 1}, plain(red * (0.9f - 0.15f * end), 0.1f));
    // an arrow that somebody left in him
    const Vec nock{-0.46f, 1.06f, 0.34f};
    slight.limb({{-0.10f, 0.96f, 0.12f}, nock}, {0.013f, 0.013f}, plain({0.30f, 0.18f, 0.10f}));
    for (const float side : {-1.f, 1.f})
        slight.leaf({mix(nock, Vec{-0.10f, 0.96f, 0.12f}, 0.30f), nock + Vec{0.02f * side, 0.045f * side, 0}},
                    {0.020f, 0.034f}, {0.8f, 0, 0.6f}, plain(white, 0.1f));
    s.add(slight);

    constexpr float kRocks = 0.20f, kLies = 1.42f;
    // Both turns are about the foot of the post. The stones come after them and so stay on the
    // ground when he falls, up to 1.42, a little short of a quarter turn.
    s.turn({1, 0, 0}, -kRocks * now.hurt - kLies * now.fallen, {});
    s.turn({0, 0, 1}, 0.012f * breeze, {});
    for (int i = 0; i < 5; ++i) {  // stones hold the post
        const float a = 0.6f + 2 * pi * float(i) / 5;
        s.ball({0.115f * std::cos(a), 0.035f, 0.10f * std::sin(a) - 0.03f},
               {0.075f + 0.02f * chance(i, 5), 0.055f, 0.065f},
               plain(Colour{0.50f, 0.48f, 0.45f} * (0.8f + 0.3f * chance(i, 6)), 0.1f));
    }
    return s;
}

/// A treasure chest that bites whoever opens it.
Sculpture chest(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);
    // The absolute value gives two hops in one cycle of phase. Drawing back opens the lid wide,
    // and the bite and the fall close it: at full bite alone it goes from 0.34 to 0.12, give or
    // take 0.05.
    const float hop = now.moves ? std::abs(std::sin(now.phase)) : 0, gape = 0.34f + 0.05f * std::sin(now.phase) +
                                                                            0.62f * now.drawn - 0.22f * now.hit +
                                                                            0.12f * hop - 0.25f * now.fallen;
    const Tilt body{{0, 0.1f, -0.3f},
                    {0, 0.24f * hop + 0.16f * now.drawn, -0.15f * now.drawn + 0.46f * now.hit},
                    -0.30f * now.drawn + 0.30f * now.hit - 0.16f * hop - 0.25f * now.hurt};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    constexpr float wide = 0.52f, deep = 0.36f, low = 0.20f, high = 0.60f;
    // The hinge is the rear upper edge, so z 0 is the hinge and 2 * deep the lid's front edge.
    // With a gape of 0.34 that edge rises by 0.24, before the body's own tilt is added. What
    // belongs to the lid must go through here to open with it.
    const auto onLid = [&](float x, float y, float z) {  // y and z from its hinge
        const Vec p = turned({x, y, z}, {1, 0, 0}, -gape);
        return at(p.x, high + p.y, -deep + p.z);
    };
    const Surface planks = [=](float u, float v) {
        // rim is the distance to the nearest edge of a face, and gap grows towards the seams of
        // its four planks. Bands are tested first and so cover the seams.
        const float rim = std::min({u, 1 - u, v, 1 - v}), gap = std::abs(std::fmod(v * 4, 1.f) - 0.5f);
        const bool isBand = rim < 0.09f || std::abs(u - 0.26f) < 0.05f || std::abs(u - 0.74f) < 0.05f;
        if (isBand) return Finish{skin.edge * (0.85f + 0.3f * mottle(u * 30, v * 30, 2)), 0.8f, 0, 0.02f};
        return Finish{skin.hide * (gap > 0.45f ? 0.4f : 0.8f + 0.4f * mottle(u * 7, v * 45, 3)), 0.3f, 0,
                      gap > 0.45f ? 0.f : 0.01f};
    };
    const Surface gum = plain({0.46f, 0.08f, 0.10f}, 0.5f), bone = plain({0.98f, 0.93f, 0.78f}, 0.5f),
                  dark = plain({0.10f, 0.02f, 0.03f});
    const Vec inside = at(0, 0.4f, 0);
    // Corners go round from the front left, so neighbours share a wall and the remainder by 4
    // closes the last one. Heights up to 0.4 are drawn in to 0.92, which narrows the chest towards
    // its floor.
    const auto corner = [&](int i, float y) {
        const float x = i == 0 || i == 3 ? -wide : wide, z = i < 2 ? deep : -deep;
        return at(x * (y > 0.4f ? 1 : 0.92f), y, z * (y > 0.4f ? 1 : 0.92f));
    };
    for (int i = 0; i < 4; ++i)
        s.facet(corner(i, low), corner((i + 1) % 4, low), corner((i + 1) % 4, high), corner(i, high), inside, planks);
    // The fifth point of a facet lies behind it. For the walls and this floor that is the chest's
    // middle; for the dark sheet below the rim it is a point underneath, so that the sheet faces
    // up.
    s.facet(corner(0, low), corner(1, low), corner(2, low), corner(3, low), inside, planks);
    s.facet(corner(0, high - 0.06f), corner(1, high - 0.06f), corner(2, high - 0.06f), corner(3, high - 0.06f),
            at(0, 0, 0), dark);
    // the lid is half a barrel
    constexpr int staves = 6;
    const Vec below = onLid(0, -0.3f, deep);
    const auto arch = [&](float x, int i) {
        // Runs from the front edge at 0 over the top, 0.30 high at stave 3, back to the hinge at
        // 6.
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
        // Teeth 1 and 6 are fangs, but the odd ones are longer anyway, so they come to 0.28 and
        // 0.23. The lower row has one tooth fewer and stands half a step aside, in the gaps.
        const float x = (float(i) - 3.5f) * 0.135f,
                    long_ = 0.15f + 0.05f * float(i % 2) + (i == 1 || i == 6 ? 0.08f : 0.f);
        slight.limb({onLid(x, 0.02f, 2 * deep - 0.04f), onLid(x, -0.6f * long_, 2 * deep - 0.01f),
                     onLid(x, -long_, 2 * deep - 0.05f)},
                    {0.052f, 0.038f, 0.003f}, bone);
        if (i < 7)
            slight.limb({at(x + 0.07f, high - 0.04f, deep - 0.05f), at(x + 0.07f, high + 0.10f, deep - 0.03f)},
                        {0.048f, 0.003f}, bone);
    }
    // The coins lie between 0.56 and 0.61, just over the dark sheet at 0.54, so a single layer
    // looks like a full chest.
    for (int i = 0; i < 22; ++i)
        slight.ball(at(0.86f * wide * (2 * chance(i, 1) - 1), high - 0.04f + 0.05f * chance(i, 2),
                       0.8f * deep * (2 * chance(i, 3) - 1)),
                    {0.075f, 0.028f, 0.075f}, plain({1.0f, 0.76f, 0.24f}, 0.9f, 0.15f));
    // The swing grows from nothing at the root to one and a half times at the tip.
    const float lick = 0.08f * std::sin(2 * now.phase);
    s.limb({at(0.02f, high, -0.10f), at(0.04f, high + 0.08f, 0.22f), at(0.08f + lick, high + 0.02f, 0.46f),
            at(0.14f + lick, high - 0.22f, 0.56f + 0.25f * now.hit),
            at(0.18f + 1.5f * lick, high - 0.36f + 0.2f * now.hit, 0.66f + 0.35f * now.hit)},
           {0.10f, 0.10f, 0.09f, 0.075f, 0.02f}, plain({0.86f, 0.22f, 0.30f}, 0.6f));
    for (const float side : {-1.f, 1.f}) {
        // At this depth the lid is about 0.25 high, so the eyes are half sunk into it and rise as
        // it opens.
        s.ball(onLid(side * 0.22f, 0.27f, 1.55f * deep), {0.095f, 0.085f, 0.085f}, plain(skin.light, 0.6f, 1.2f));
        s.ball(onLid(side * 0.21f, 0.27f, 1.55f * deep + 0.075f), {0.026f, 0.060f, 0.030f}, dark);
        slight.limb({onLid(side * 0.09f, 0.245f, 1.74f * deep), onLid(side * 0.22f, 0.325f, 1.52f * deep),
                     onLid(side * 0.35f, 0.340f, 1.28f * deep)},
                    {0.030f, 0.046f, 0.020f}, plain(skin.hide * 0.5f, 0.3f));
        for (const float end : {-1.f, 1.f}) {
            // Feet follow the body's step but not its pitch, so they keep level while it rocks. In
            // a full hop the body rises 0.24 and the feet 0.216. In the fall they are drawn 0.7 of
            // the way to their roots.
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
    // The comma keeps both the turn and the shift under the condition. The turn goes first,
    // because its pivot is given for the chest where it stood.
    if (now.fallen > 0)
        s.turn({0, 0, 1}, 1.5f * now.fallen, {0.45f, 0.1f, 0}), s.shift({-0.35f * now.fallen, 0.1f * now.fallen, 0});
    return s;
}

}  // namespace

// Any form other than "strawman" becomes a chest, so a misspelt one gives no error.
Sculpture mimic(const Skin& skin, const Moment& now) {
    return skin.form == "strawman" ? strawman(skin, now) : chest(skin, now);
}

}  // namespace art::beasts
