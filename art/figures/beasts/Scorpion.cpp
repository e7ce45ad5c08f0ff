/*
 * Builds one pose of a scorpion, whose claws, tail and body all follow the same drawn, hit and
 * fallen values. A Tilt places everything that belongs to the body, while the feet are set in the
 * ground's own axes. The tail is worked out as seven points between a waiting and a striking
 * curve, and beads, thorns and sting are then hung on them. Thin parts gather in a second
 * sculpture that is merged before a fallen animal is turned over as a whole.
 */
#include <array>

#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

/// Scorpions hold their prey with both claws while the tail comes over them.
Sculpture scorpion(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);
    const Colour hide = skin.hide, edge = skin.edge, dark = hide * 0.45f, light = skin.light;
    // Walking uses the absolute sine, so the body bobs up twice in each cycle and never sinks
    // below its rest; standing still, it sways gently both ways.
    const float breath = now.moves ? 0.02f * std::abs(std::sin(now.phase)) : 0.015f * std::sin(now.phase);
    const Tilt body{{0, 0.25f, -0.2f},
                    {0, breath + 0.06f * now.drawn, -0.14f * now.drawn + 0.30f * now.hit},
                    -0.22f * now.drawn + 0.12f * now.hit - 0.15f * now.hurt};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const Surface shell = [=](float u, float v) {
        // The bright rim is a band around v = 0.42: full within about 0.067 of it and gone at 0.1.
        const float grain = mottle(u * 30, v * 22, 4), rim = softly(0.30f, 0.20f, std::abs(v - 0.42f) * 3);
        return Finish{mixed(mixed(dark, hide, softly(0.3f, 0.75f, v)), edge, 0.55f * rim) * (0.85f + 0.3f * grain),
                      0.62f, 0, 0.004f * grain};
    };
    const Surface horn = [=](float, float v) { return Finish{mixed(hide, edge, softly(0.1f, 0.8f, v)), 0.6f}; };
    // The half axes are tilted like the middle, so plates lean with the body instead of staying
    // level.
    const auto lump = [&](Vec middle, Vec half) {
        s.ball(at(middle.x, middle.y, middle.z), body.way({half.x, 0, 0}), body.way({0, half.y, 0}),
               body.way({0, 0, half.z}), shell);
    };

    for (int i = 0; i < 7; ++i) {  // plates across the back, each over the next
        // The sine makes the plates narrow toward the tail, from about 0.33 to 0.16. They stand
        // 0.125 apart and are 0.24 deep, so they overlap.
        const float t = float(i) / 6, wide = 0.34f * std::sin(pi * (0.42f + 0.42f * t));
        lump({0, 0.34f + 0.02f * t, 0.18f - 0.75f * t}, {wide, 0.17f - 0.05f * t, 0.12f});
    }
    lump({0, 0.35f, 0.40f}, {0.30f, 0.18f, 0.27f});
    // The same colour shines through the poison at the end of the tail.
    const Colour glance = skin.shines ? light : Colour{1, 0.5f, 0.12f};
    for (const float side : {-1.f, 1.f}) {
        s.ball(at(side * 0.09f, 0.50f, 0.52f), {0.045f, 0.040f, 0.050f}, plain(glance, 0.6f, 1.5f));
        slight.limb({at(side * 0.07f, 0.30f, 0.62f), at(side * 0.10f, 0.27f, 0.76f), at(side * 0.03f, 0.24f, 0.82f)},
                    {0.060f, 0.048f, 0.008f}, horn);
    }

    // the tail stands over its back, and is there before anybody sees it move
    const std::array<Vec, 7> waits = {Vec{0, 0.38f, -0.58f}, {0, 0.50f, -0.90f}, {0, 0.84f, -1.08f}, {0, 1.20f, -1.00f},
                                      {0, 1.44f, -0.72f},    {0, 1.48f, -0.40f}, {0, 1.36f, -0.14f}},
                             strikes = {Vec{0, 0.40f, -0.58f}, {0, 0.68f, -0.78f}, {0, 1.00f, -0.62f},
                                        {0, 1.16f, -0.28f},    {0, 1.10f, 0.12f},  {0, 0.92f, 0.50f},
                                        {0, 0.66f, 0.86f}};
    std::array<Vec, 7> tail;
    for (size_t i = 0; i < tail.size(); ++i) {
        // Squaring t keeps the root still and gives the end the full swing of 0.09.
        const float t = float(i) / 6, swing = 0.09f * t * t * std::sin(now.phase + 0.5f);
        // A full hit carries the end from z = -0.14 to 0.86, over the head; drawing back first
        // pulls it up to 0.30 to the rear.
        const Vec p =
            mix(waits[i], strikes[i], now.hit) + Vec{swing, 0.05f * now.drawn * t, -0.30f * now.drawn * t * t};
        tail[i] = at(p.x, p.y, p.z);
    }
    // Each bead joins two points, so the loop stops one short of the last.
    for (size_t i = 0; i + 1 < tail.size(); ++i) {  // one bead after the other
        // With 0.62 of the gap as half its length, a bead reaches 12 percent past both of its
        // points and overlaps the next.
        const Vec way = (tail[i + 1] - tail[i]) * 0.62f, wide = Vec{1, 0, 0} * (0.135f - 0.008f * float(i)),
                  up = wide.cross(way.unit());
        s.ball(mix(tail[i], tail[i + 1], 0.5f), wide, way, up, shell);
        // `up` may point to either side of the curve; it is turned away from a point inside the
        // body so that the thorns stand outside.
        const Vec out = up * (up.dot(at(0, 0.3f, -0.2f) - tail[i]) > 0 ? -1.f : 1.f);
        slight.limb({mix(tail[i], tail[i + 1], 0.6f) + out * 0.8f, mix(tail[i], tail[i + 1], 0.9f) + out * 1.6f},
                    {0.036f, 0.004f}, horn);
    }
    // The sting leaves along the last piece of tail and then bends toward the ground, whichever
    // way the tail is pointing.
    const Vec end = tail.back(), way = (tail[6] - tail[5]).unit(), down = (way + Vec{0, -0.9f, 0.1f}).unit();
    s.ball(end + way * 0.07f, {0.125f, 0.12f, 0.15f}, [=](float u, float v) {  // poison shows through
        const float vein = mottle(u * 9, v * 7, 2);
        return Finish{mixed(hide, glance, 0.45f + 0.4f * vein), 0.7f, 0.45f};
    });
    slight.limb({end + way * 0.14f, end + way * 0.26f + down * 0.04f, end + way * 0.27f + down * 0.20f,
                 end + way * 0.20f + down * 0.34f},
                {0.075f, 0.056f, 0.034f, 0.003f}, plain(dark * 0.7f, 0.8f));

    for (const float side : {-1.f, 1.f}) {
        // Drawing back opens the claw from 0.06 to 0.20, and the blow closes it again.
        const float open = 0.06f + 0.14f * now.drawn - 0.05f * now.hit + 0.015f * std::sin(now.phase);
        // In the blow the wrists move inward from 0.58 to 0.36 and forward, so the claws close in
        // on the prey from both sides. `aside` is level and at right angles to `ahead`.
        const Vec root = at(side * 0.24f, 0.32f, 0.52f),
                  elbow = at(side * (0.66f + 0.1f * now.drawn), 0.50f, 0.66f + 0.12f * now.hit),
                  wrist = at(side * (0.58f - 0.22f * now.hit), 0.40f, 0.98f + 0.18f * now.hit),
                  ahead = (Vec{-0.34f * side, 0.02f, 1}).unit(), aside{ahead.z, 0, -ahead.x};
        slight.limb({root, elbow}, {0.070f, 0.082f}, horn), slight.limb({elbow, wrist}, {0.086f, 0.075f}, horn);
        const Vec palm = wrist + ahead * 0.15f;
        s.ball(palm, aside * 0.165f, {0, 0.125f, 0}, ahead * 0.21f, shell);
        for (const float finger : {-1.f, 1.f}) {
            const Vec out = aside * finger;
            slight.limb({palm + ahead * 0.10f + out * 0.09f, palm + ahead * 0.30f + out * (0.12f + open),
                         palm + ahead * 0.46f + out * (0.07f + open), palm + ahead * 0.56f + out * open * 0.6f},
                        {0.075f, 0.062f, 0.042f, 0.004f}, horn);
        }
        for (int i = 0; i < 4; ++i) {  // every second leg steps while the others stand
            // Neighbours on one side and legs facing each other are half a cycle apart. Without
            // movement the stride is 0 and all feet rest at the same height.
            const float z = 0.34f - 0.20f * float(i), phase = now.phase + pi * float((i + (side > 0)) % 2),
                        stride = float(now.moves);
            Vec foot{side * (0.80f - 0.05f * std::abs(float(i) - 1.5f)),
                     0.02f + 0.11f * stride * std::max(0.f, std::cos(phase)),
                     0.62f - 0.42f * float(i) + 0.13f * stride * std::sin(phase)};
            // The foot was not tilted, so it stays on the ground while the body leans; only
            // falling draws it in under the body.
            foot = mix(foot, at(side * 0.22f, 0.10f, z), 0.7f * now.fallen);
            const Vec hip = at(side * 0.22f, 0.27f, z),
                      knee = mix(hip, foot, 0.5f) + Vec{side * 0.05f, 0.34f * (1 - now.fallen), 0};
            slight.limb({hip, knee}, {0.048f, 0.046f}, plain(mixed(dark, hide, 0.8f), 0.6f));
            slight.limb({knee, mix(knee, foot, 0.5f) + Vec{side * 0.03f, 0, 0}, foot}, {0.046f, 0.034f, 0.010f}, horn);
        }
    }
    s.add(slight);
    if (now.fallen > 0) {
        // A turn of 2.7 radians, about 155 degrees, lays it nearly on its back.
        s.turn({0, 0, 1}, 2.7f * now.fallen, {0, 0.45f, 0});
        // The lift is greatest halfway through the fall and gone at its end.
        s.shift({0, 0.28f * std::sin(pi * now.fallen), 0});
        // Squeezing after the turn flattens it toward the ground; before the turn it would flatten
        // along the body's own height and then tip over.
        s.squeeze({0, 1, 0}, 1 - 0.35f * now.fallen, {});
    }
    return s;
}

}  // namespace art::beasts
