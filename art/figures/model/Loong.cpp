/*
 * Models a dragon for one moment of a motion. Loong::at lays out a spine of 44 joints with a girth
 * for each, wraps it in a tube and turns the scales so that the belly lies below; crest, tail
 * fire, head and legs are then hung on that spine. LoongHead owns the coats for skin, mane and
 * horn, which the body borrows, and adds a head wherever it is told to. One scale texture serves
 * body and limbs alike, with limbs using only the part that has no belly plates.
 */
#include "art/figures/model/Loong.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;
const Colour jade = Colour::of(0x12705c), deep = Colour::of(0x083430), gold = Colour::of(0xe8b84c),
             pale = Colour::of(0xc8a860), flame = Colour::of(0xe07018), deepRed = Colour::of(0x5c1408),
             bone = Colour::of(0xd8c49c);

/// Hair that glows toward its ends.
Coat hair(Colour root, Colour tip) {
    Picture strands(4, 32);
    for (int y = 0; y < strands.h; ++y)
        for (int x = 0; x < strands.w; ++x) {
            const float t = float(y) / 31;
            // Neighbouring columns are light and dark in turn and change places every three rows,
            // which breaks the strands up.
            strands.at(x, y) = pixelOf((root * (1 - t) + tip * t) * (0.8f + 0.2f * float((x + y / 3) % 2)));
        }
    return {.colour = Texture::of(std::move(strands)), .glow = 0.10f};
}

/// Antlers and claws are dark where they grow.
Coat horns() {
    Picture grown(1, 32);
    for (int y = 0; y < grown.h; ++y) {
        const float t = float(y) / 31;
        // Each fifth row is darker: rings of growth.
        grown.at(0, y) = pixelOf((Colour::of(0x4c2410) * (1 - t) + bone * t) * (y % 5 == 0 ? 0.85f : 1.f));
    }
    return {.colour = Texture::of(std::move(grown))};
}

/// Where he waits: his body lies in a ring, head and tail rise from it. `t` runs from the shoulders back.
Vec coiled(float t, float phase) {
    // Smoothed once and kept for later calls.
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
    // Walks the curve by length, not by the number of its points, so that joints lie evenly
    // however the points are spread. The last stretch is never passed, and the limit of 1 below
    // catches what rounding leaves over.
    float left = t * length;
    size_t i = 1;
    while (i + 1 < way.size() && left > (way[i] - way[i - 1]).length()) left -= (way[i] - way[i - 1]).length(), ++i;
    const Vec at = mix(way[i - 1], way[i], std::min(1.f, left / (way[i] - way[i - 1]).length()));
    // Counts only in the first and last quarter: 0.6 at t = 0.1, 0 from 0.25 to 0.75. Head and
    // tail sway sideways while the ring between them only heaves a little.
    const float rises = std::max(0.f, 1 - 4 * t) + std::max(0.f, 4 * t - 3);
    return at + Vec{0.05f * rises * std::sin(phase), 0.02f * std::cos(phase - 5 * t) - 0.28f, 0.22f};
}

/// Its scales alone: the plates are for the belly.
Still withoutBelly(Still part) {
    // Moves u from 0..1 to 0.42..1.08. The plates of dragonScales reach from 0.125 to 0.375, and
    // 1.08 comes round to 0.08, so both ends miss them. It suits a part by itself, before it is
    // added to the whole, as it changes all corners it is given.
    for (auto& corner : part.corners) corner.u = 0.42f + 0.66f * corner.u;
    return part;
}

// The nod comes before the turn, so that it is about the head's own sideways axis and not that of
// the world.
Vec rotated(Vec v, float yaw, float pitch) { return turned(turned(v, {1, 0, 0}, -pitch), {0, 1, 0}, yaw); }

}  // namespace

std::shared_ptr<const Texture> dragonScales(Colour deep, Colour bright, Colour rim, Colour belly) {
    // The sizes must divide evenly: 8 scales go around and 64 rows along, an even number, so that
    // the shifted rows meet again at the borders.
    constexpr int w = 128, h = 512, cell = 16;
    Picture skin(w, h);
    for (int y = 0; y < h; ++y) {
        for (int x = 0; x < w; ++x) {
            const float around = (float(x) + 0.5f) / w,
                        side = std::abs(around - 0.25f);  // 0.25 is the belly, 0.75 the back
            Colour c;
            if (side < 0.125f) {
                const float plate = float(y % 12) / 12;
                // A rim lines both sides of the plates; across each plate the brightness climbs
                // and falls back every 12 rows.
                c = side > 0.112f ? rim * 0.6f : belly * (0.45f + 0.65f * plate);
            } else {
                const int row = y / (cell / 2);
                // Odd rows are shifted by half a scale, 8 pixels. sx is 0 in the middle of a
                // scale, sy runs along it.
                const float sx = float((x + row % 2 * cell / 2) % cell) / cell - 0.5f,
                            sy = float(y % (cell / 2)) / (cell / 2);
                // The border of a scale is a curve, farthest along in its middle. At x = 8, y = 0
                // the edge is -1 and the scale bright; at y = 7 it is -0.125, within the rim; at x
                // = 0, y = 7 it is 0.525, in the shade between scales.
                const float edge = sy - 1 + 2.6f * sx * sx, light = std::clamp(0.2f - 1.1f * edge, 0.f, 1.f);
                c = edge > -0.13f && edge < 0.05f ? rim * (0.7f + 2 * (edge + 0.13f))
                    : edge >= 0.05f               ? deep * 0.5f
                                                  : deep * (1 - light) + bright * light;
                // Down to half at the back itself, 1.1 from 0.2 away.
                c = c * (1.1f - 0.6f * std::max(0.f, 1 - std::abs(around - 0.75f) / 0.2f));  // darker along the back
            }
            skin.at(x, y) = pixelOf(c);
        }
    }
    return Texture::of(std::move(skin));
}

LoongHead::LoongHead(const Colours& c)
    : skin{.colour = dragonScales(c.deep, c.bright, c.rim, c.belly)}, mane(hair(c.mane, c.tips)), horn(horns()) {}

// Places go through `at`, which adds the skull's own place, and directions through `way`, which
// only turns them. Mixing the two would tear parts off the head.
void LoongHead::addTo(Still& still, const Look& look) const {
    static const Coat dark = plain(Colour::of(0x100808)), eye = plain(Colour::of(0xffb830), 2.5f),
                      tongue = plain(Colour::of(0xc02028));
    const auto [skull, yaw, pitch, gape, moment] = look;
    // Whole turns, so that what waves by it is the same at moments 0 and 1.
    const float phase = circle * moment;
    const auto cover = [&](Still part) { still.add(withoutBelly(std::move(part))); };
    const auto add = [&](const std::vector<Vec>& points, const std::vector<float>& radii, const Coat& coat,
                         float flat = 1) { still.add(tube(points, radii, coat, 7, flat)); };
    const auto at = [&](float x, float y, float z) { return skull + rotated({x, y, z}, yaw, pitch); };
    const auto way = [&](float x, float y, float z) { return rotated({x, y, z}, yaw, pitch); };
    cover(ball(at(0, 0, 0), way(0.19f, 0, 0), way(0, 0.17f, 0), way(0, 0, 0.22f), skin));
    cover(tube({at(0, 0.03f, 0.1f), at(0, 0.03f, 0.28f), at(0, 0.02f, 0.42f), at(0, 0.03f, 0.52f), at(0, 0.02f, 0.56f)},
               {0.15f, 0.115f, 0.10f, 0.105f, 0.03f}, skin, 12, 0.72f));
    // `gape` lowers the chin in full and the middle of the jaw by half, while the upper jaw stays;
    // the tongue follows at half as well.
    cover(tube({at(0, -0.08f, 0.05f), at(0, -0.10f - gape * 0.5f, 0.26f), at(0, -0.10f - gape, 0.44f),
                at(0, -0.10f - gape, 0.48f)},
               {0.12f, 0.085f, 0.065f, 0.01f}, skin, 10, 0.5f));
    add({at(0, -0.07f, 0.1f), at(0, -0.08f - gape * 0.5f, 0.4f)}, {0.05f, 0.02f}, tongue, 0.5f);
    for (const float side : {-1.f, 1.f}) {
        // a glowing eye with a slit, deep below a heavy brow
        const auto part = [&](Vec where, Vec half, const Coat& coat) {
            still.add(ball(at(side * where.x, where.y, where.z),
                           way(half.x, -side * 0.3f * half.x, -side * 0.5f * half.x), way(0, half.y, 0),
                           way(side * 0.4f * half.z, 0, half.z), coat));
        };
        part({0.128f, 0.085f, 0.165f}, {0.052f, 0.042f, 0.045f}, dark);
        // Socket, eyeball and slit lie ever farther out, x 0.128, 0.142 and 0.163, so that each
        // shows before the last.
        part({0.142f, 0.083f, 0.178f}, {0.038f, 0.026f, 0.036f}, eye);
        part({0.163f, 0.083f, 0.205f}, {0.007f, 0.022f, 0.018f}, dark);
        still.add(burning(
            Tongue::of(at(side * 0.16f, 0.085f, 0.19f), way(side * 0.10f, 0.03f, -0.16f), 0.022f, moment, 0.1f)));
        cover(tube(smooth({at(side * 0.035f, 0.095f, 0.31f), at(side * 0.10f, 0.135f, 0.245f),
                           at(side * 0.175f, 0.165f, 0.13f), at(side * 0.235f, 0.235f, -0.06f)},
                          3),
                   {0.018f, 0.028f, 0.035f, 0.040f, 0.042f, 0.040f, 0.034f, 0.026f, 0.016f, 0.003f}, skin, 8));
        // nostrils flare at the sides of the snout
        cover(ball(at(side * 0.062f, 0.072f, 0.485f), way(0.040f, 0, 0), way(0, 0.034f, 0), way(0, 0, 0.050f), skin));
        still.add(
            ball(at(side * 0.083f, 0.074f, 0.515f), way(0.016f, 0, 0), way(0, 0.013f, 0), way(0, 0, 0.022f), dark));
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
            // The wave is multiplied by t, so that a whisker is still at its root and swings
            // widest at its end.
            hair.push_back(at(side * (0.08f + 0.42f * t), 0.02f + 0.22f * std::sin(t * 4 + phase) * t,
                              0.5f + 0.15f * t - 0.75f * t * t));
            thin.push_back(0.017f * (1 - t) + 0.004f);
        }
        add(hair, thin, mane);
        // teeth
        for (int i = 0; i < 3; ++i)
            add({at(side * 0.075f, -0.03f, 0.47f - 0.1f * float(i)), at(side * 0.07f, -0.11f, 0.48f - 0.1f * float(i))},
                {0.013f, 0.002f}, horn);
        // beard and mane: hair, and fire that streams from it
        for (int i = 0; i < 12; ++i) {
            // From just beside the crown down to 0.12 + 0.25 * 11 = 2.87, short of half a turn, so
            // that both sides together nearly close the ring and its lower locks make the beard.
            const float angle = side * (0.12f + 0.25f * float(i)), long_ = 0.34f + 0.10f * float(i % 3),
                        luck = 0.31f * float(i) + side;
            const Vec out = way(std::sin(angle), std::cos(angle), 0);
            // The bob is added unturned: the hair rises and falls with the world, however the head
            // is held.
            const Vec root = at(0, 0, -0.04f) + out * 0.13f,
                      sway = way(0, 0, -1) * long_ + Vec{0, 0.05f * std::sin(phase + float(i)), 0};
            add({root, root + out * 0.13f + sway * 0.4f, root + out * 0.17f + sway}, {0.032f, 0.036f, 0.003f}, mane);
            still.add(burning(Tongue::of(root + out * 0.02f, out * 0.34f + sway * 1.25f, 0.070f, moment, luck)));
        }
    }
}

Still Loong::at(const std::string& manner, float moment) const {
    const bool isLow = manner.ends_with(" low");
    // The motion is the text before the first blank, or the whole if there is none. One that is
    // not tested for below leaves him hovering.
    const std::string motion = manner.substr(0, manner.find(' '));
    // One head for all dragons, built at the first call; the references to its coats stay good for
    // that reason.
    static const LoongHead head({deep, jade, gold * 0.9f, pale, deepRed, flame});
    const Coat &skin = head.skin, &horn = head.horn;
    const bool runs = motion == "run" || motion == "walk", strikes = motion == "attack", rests = motion == "coil",
               falls = motion == "death";
    // The fall starts and ends gently, and the phase follows it, so that his winding comes to rest
    // with him after 0.6 of a turn. The blow is strongest at moment 0.4 and over at 0.8.
    const float sinks = falls ? moment * moment * (3 - 2 * moment) : 0,
                phase = circle * (falls ? 0.6f * sinks : moment),
                blow = strikes ? std::sin(pi * std::min(1.f, moment * 1.25f)) : 0;
    // A rider gets the least winding, low flight the most, as it cannot go up and down so freely.
    const float winding = runs ? winds_ : 1,
                wide = (runs ? 0.30f : 0.42f) * winding + (bears_  ? 0.f
                                                           : isLow ? 0.32f
                                                                   : 0.16f),
                lift = std::lerp(0.95f + 0.05f * std::sin(phase), 0.16f, sinks);

    const float high = isLow ? 0.12f : bears_ ? 0.75f : 0.66f;  // its head above its shoulders

    // from the shoulders back to the tail
    constexpr int joints = 44;
    std::vector<Vec> spine;
    std::vector<float> girth;
    for (int i = 0; i < joints; ++i) {
        const float t = float(i) / (joints - 1), back = t * 3.3f;
        // the first third rises to the head in a gentle S; shorter and steeper before a rider
        const float neck = std::max(0.f, 1 - t * (bears_ ? 4.5f : 2.7f)),
                    rise = neck * neck * (bears_ ? 1 : 3 - 2 * neck);
        constexpr float seat = 0.39f;
        // Within 0.10 of the seat, t from 0.29 to 0.49, the body does not wind at all, so the
        // rider sits still; from there the winding grows back.
        const float winds = bears_ ? std::clamp((std::abs(t - seat) - 0.10f) * 3.5f, 0.f, 1.f) : 1;
        if (rests) spine.push_back(coiled(t, phase));
        else
            spine.push_back(
                {wide * winds * std::min(1.f, isLow ? 2.6f * std::max(0.f, t - 0.14f) : t * (bears_ ? 3.f : 1.8f)) *
                     std::sin(phase - t * 9.5f),
                 lift + (0.16f * winding * std::sin(phase * (runs ? 1.f : 0) - t * 7) * winds * std::min(1.f, t * 2) +
                         rise * (high - 0.6f * high * blow)) *
                            (1 - sinks),
                 1.15f - back * (0.92f - 0.1f * neck) + 0.5f * blow * std::max(0.f, 1 - 1.6f * t)});
        // Thinner at the neck, full from t = 0.175 on, and 0.012 at the tail's end.
        girth.push_back(0.20f * std::min(1.f, 0.72f + t * 1.6f) * std::pow(std::max(0.f, 1 - t), 0.55f) + 0.012f);
    }
    Still still = tube(spine, girth, skin, 14);
    // Holds only while the body is alone in `still`: the tube has the same number of corners at
    // each joint, in order. So this and the loops over the corners below come before other parts
    // are added.
    const size_t row = still.corners.size() / joints;
    float before = 0.25f;
    for (size_t i = 0; i < joints; ++i) {  // however he winds, his belly is below
        // `below` leans ahead, so that where the neck stands upright the belly side faces forward.
        const Vec along = (spine[std::min<size_t>(i + 1, joints - 1)] - spine[i ? i - 1 : 0]).unit(),
                  side = (still.corners[i * row].at - spine[i]).unit(), below{0, -1, 0.7f};
        float turn = std::atan2(below.dot(along.cross(side)), below.dot(side)) / circle;
        // Adds whole turns until the angle is within half a turn of the last one: after 0.48 a raw
        // -0.49 becomes 0.51. Without it the skin would be wound once around between two joints.
        turn += std::round(before - turn), before = turn;
        // Brings 0.25, the middle of the plates, to the side that is below.
        for (size_t k = 0; k < row; ++k) still.corners[i * row + k].u += 0.25f - turn;
    }
    for (auto& corner : still.corners) corner.v *= 3;  // the pattern three times along the body

    const auto cover = [&](Still part) { still.add(withoutBelly(std::move(part))); };
    const auto add = [&](const std::vector<Vec>& points, const std::vector<float>& radii, const Coat& coat,
                         float flat = 1) { still.add(tube(points, radii, coat, 7, flat)); };
    for (int i = 3; i < joints - 2; i += 2) {  // the crest
        // `along` points to the head, and `up` is what is left of straight up once its share along
        // the spine is taken off, so that fins stand square on the body.
        const Vec along = (spine[i] - spine[i + 1]).unit(), up = (Vec{0, 1, 0} - along * along.y).unit();
        // Every other fin is large: 1.05 of the girth at joints 3, 7, 11, and 0.75 between them.
        const float size = girth[i] * (0.75f + 0.3f * float(i % 4 == 3));
        const Vec fin = spine[i] + up * (girth[i] * 0.8f);
        add({fin, fin + up * (0.5f * size) - along * (0.25f * size), fin + up * (0.75f * size) - along * (0.9f * size)},
            {size * 0.30f, size * 0.17f, 0.004f}, horn);
        still.add(burning(
            Tongue::of(fin, up * (1.3f * size) - along * (1.7f * size), 0.32f * size, moment, 0.37f * float(i))));
    }
    {  // a burning tuft at the tail's end
        const Vec end = spine.back(), along = (end - spine[joints - 4]).unit();
        for (int i = 0; i < 9; ++i) {
            // A fan of nine flames, spread by up to 0.6 to either side and in three heights.
            const Vec out = (along + Vec{(float(i) - 4) * 0.15f, 0.22f * float(i % 3 - 1), 0}).unit();
            still.add(burning(Tongue::of(end - along * 0.10f, out * (0.44f + 0.07f * float(i % 3)), 0.055f, moment,
                                         0.21f * float(i))));
        }
    }

    // it looks ahead, a little down
    head.addTo(still, {spine[0] + Vec{0, 0.10f, 0.12f}, 0.12f * std::sin(phase), -0.18f * (1 - sinks) - 0.25f * blow,
                       0.10f + 0.26f * blow, moment});

    // four legs with claws, folded while it flies
    for (const int joint : {bears_ ? 9 : 12, bears_ ? 23 : 26})
        for (const float side : {-1.f, 1.f}) {
            const Vec along = (spine[joint - 1] - spine[joint + 1]).unit(), out = along.cross({0, 1, 0}).unit() * -side;
            // Left and right, front and hind legs are out of step by `side` and `joint`. Only the
            // front pair, whose joints are below 20, reaches ahead in a blow.
            const float swing = 0.10f * std::sin(phase + side + float(joint)) + (joint < 20 ? 0.3f * blow : 0);
            // The hip lies inside the body, at 0.7 of its girth, and the tube below starts deeper
            // still, so that the leg grows out of it without a gap.
            const Vec hip = spine[joint] + out * (girth[joint] * 0.7f);
            const float bent = rests ? 0.12f : 0.15f;
            // The knee goes out, down and back, the foot ahead again, which folds the leg.
            const Vec knee = hip + out * 0.22f - Vec{0, bent, 0} - along * 0.10f,
                      foot = knee + along * (0.20f + swing) - Vec{0, bent, 0} + out * 0.05f;
            cover(tube({hip - out * 0.06f, mix(hip, knee, 0.6f), knee, mix(knee, foot, 0.5f), foot},
                       {0.15f, 0.125f, 0.075f, 0.070f, 0.052f}, skin, 9));
            still.add(burning(Tongue::of(knee, (out * 0.5f - along) * 0.26f, 0.045f, moment, side + float(joint))));
            for (int i = -1; i <= 1; ++i) {
                const Vec claw = (along + out * (0.55f * float(i)) - Vec{0, 0.25f, 0}).unit();
                add({foot, foot + claw * 0.12f, foot + claw * 0.21f - Vec{0, 0.06f, 0}}, {0.046f, 0.036f, 0.002f},
                    horn);
            }
        }
    if (falls)
        for (auto& corner : still.corners) corner.at.y = std::max(corner.at.y, 0.02f);  // legs lie flat
    return still;
}

}  // namespace art
