/*
 * Gives the pose of a figure for a name and a moment of its loop. stanceOf first asks working,
 * where each trade computes a whole pose with a motion of its own; a name that is no trade is
 * looked up in a fixed table, and that stance gets a common breathing laid over it. Moments run
 * from 0 to 1, and both ends give the same pose, so the loop closes without a jump. mirrored works
 * on a finished pose of either kind and swaps its left and right.
 */
#include "art/figures/model/Stances.h"

#include <cmath>
#include <map>
#include <numbers>
#include <optional>
#include <stdexcept>

namespace art {
namespace {

/// At work everybody moves in a way of his own; nothing for those who only stand there.
std::optional<Pose> working(const std::string& trade, float moment) {
    // One full swing per loop: wave is 0 at moment 0, 1 at 0.25 and -1 at 0.75. breath is the same
    // swing at a hundredth of the size, for hands and hips that should barely move.
    const float wave = std::sin(2 * std::numbers::pi_v<float> * moment), breath = 0.010f * wave;
    if (trade == "forging") {  // the hammer rises slowly and falls at once
        // He rests until 0.2, lifts until 0.6, holds while (1 - moment) * 3.2 is still above 1,
        // that is until 0.6875, and is down again at 1, where the rest of the next loop begins.
        // The last line eases both ends of the stroke: at moment 0.4 high is 0.5 and t 0.5, at 0.9
        // high is 0.32 and t only about 0.24.
        const float high = moment < 0.2f   ? 0
                           : moment < 0.6f ? (moment - 0.2f) / 0.4f
                                           : std::min(1.f, (1 - moment) * 3.2f),
                    t = high * high * (3 - 2 * high);
        const Pose down{.hips = {0.02f, 0.90f, -0.04f},
                        .lean = 0.26f,
                        .twist = 0.20f,
                        .nod = 0.10f,
                        .rightHand = {-0.24f, -0.34f, 0.32f},
                        .leftHand = {0.25f, -0.36f, 0.26f},
                        .rightFoot = {-0.22f, 0, -0.10f},
                        .leftFoot = {0.22f, 0, 0.06f},
                        .blade = {0.36f, -0.42f, 0.84f},
                        .tilt = 0.04f};
        // Starting from a copy keeps hips, feet and the left hand the same in both poses, so only
        // back, head, right arm and hammer move during the blow. Whatever is changed in `down`
        // carries over unless it is set again here.
        Pose up = down;
        up.lean = 0.06f, up.twist = -0.30f, up.nod = 0.16f, up.look = 0.20f;
        up.rightHand = {-0.38f, 0.26f, 0.10f}, up.blade = {-0.30f, 0.94f, 0.10f};
        return mix(down, up, t);
    }
    // The look goes to 0.30 on one side at moment 0.25 and to the other at 0.75. The hips sink by
    // at most 0.004, less than the eye would take for a step.
    if (trade == "guarding")  // he looks along the street, to both sides
        return Pose{.hips = {0.02f, 0.93f - 0.4f * breath, 0},
                    .lean = -0.03f,
                    .twist = -0.12f,
                    .rightHand = {-0.42f, -0.06f, 0.14f},
                    .leftHand = {0.25f, -0.37f, 0.06f},
                    .rightFoot = {-0.17f, 0, 0},
                    .leftFoot = {0.20f, 0, 0.06f},
                    .blade = {-0.05f, 1, 0.02f},
                    .look = 0.30f * wave};
    // Hips, twist and broom follow the same wave, so the body swings together with the stroke. The
    // broom's x goes from 0.26 to 0.70 and keeps its sign, so it sweeps on one side of him. Its
    // direction is not of unit length: it varies between about 0.91 and 1.12.
    if (trade == "sweeping")
        return Pose{.hips = {0.03f * wave, 0.91f, 0},
                    .lean = 0.24f,
                    .twist = 0.28f + 0.20f * wave,
                    .nod = 0.10f,
                    .rightHand = {-0.16f, -0.04f, 0.30f},
                    .leftHand = {0.10f, -0.28f, 0.36f},
                    .rightFoot = {-0.20f, 0, -0.08f},
                    .leftFoot = {0.18f, 0, 0.12f},
                    .blade = {0.48f + 0.22f * wave, -0.82f, 0.30f},
                    .look = 0.10f,
                    .tilt = 0.06f};
    // The stroking hand moves twice as far as the one on the stick, 0.02 up and down against 0.01.
    if (trade == "leaning")  // on a stick; the other hand strokes his beard
        return Pose{.hips = {-0.03f, 0.90f, 0},
                    .lean = 0.10f,
                    .twist = 0.10f,
                    .nod = 0.04f,
                    .rightHand = {-0.38f, -0.26f + breath, 0.22f},
                    .leftHand = {0.07f, -0.06f + 2 * breath, 0.25f},
                    .rightFoot = {-0.13f, 0, 0.02f},
                    .leftFoot = {0.12f, 0, 0.06f},
                    .blade = {-0.10f, -1, 0.10f},
                    .sway = -0.05f,
                    .tilt = 0.05f,
                    .raised = 0.9f};
    // Both hands rise and sink by the same breath, so what they hold stays level while the head
    // turns a little.
    if (trade == "reading")
        return Pose{.hips = {0.03f, 0.94f, 0},
                    .lean = 0.02f,
                    .twist = 0.16f,
                    .nod = 0.20f,
                    .rightHand = {-0.20f, -0.14f + breath, 0.34f},
                    .leftHand = {0.20f, -0.12f + breath, 0.34f},
                    .rightFoot = {-0.10f, 0, 0},
                    .leftFoot = {0.13f, 0, 0.06f},
                    .look = 0.10f * wave,
                    .sway = 0.03f};
    if (trade == "writing") {  // stroke by stroke, and a look at whom he writes about
        // Three turns in one loop. The factor must stay an even multiple of pi, or the hand would
        // jump when the loop starts again. The hand draws a small ellipse, 0.012 to each side and
        // 0.014 up and down.
        const float a = 6 * std::numbers::pi_v<float> * moment;
        return Pose{.hips = {0.03f, 0.94f, 0},
                    .lean = 0.03f,
                    .twist = 0.10f,
                    .nod = 0.16f,
                    .rightHand = {-0.11f + 0.012f * std::cos(a), 0.02f + 0.014f * std::sin(a), 0.36f},
                    .leftHand = {0.17f, -0.23f + breath, 0.33f},
                    .rightFoot = {-0.11f, 0, 0},
                    .leftFoot = {0.13f, 0, 0.06f},
                    .blade = {0.56f, -0.80f, 0.06f},
                    .look = 0.08f,
                    .sway = 0.03f,
                    .tilt = 0.05f};
    }
    // Both hands share one breath and stay 0.10 apart, so neither slides along the cane. The back
    // bends deeper at the same time, its lean going from 0.41 to 0.43.
    if (trade == "stooping")  // an old back, bent over a cane
        return Pose{.hips = {0, 0.86f, -0.10f},
                    .lean = 0.42f + breath,
                    .twist = 0.10f,
                    .nod = 0.20f,
                    .rightHand = {-0.14f, -0.25f + breath, 0.38f},
                    .leftHand = {-0.04f, -0.24f + breath, 0.38f},
                    .rightFoot = {-0.13f, 0, 0.02f},
                    .leftFoot = {0.13f, 0, -0.04f},
                    .blade = {0, -1, 0.05f},
                    .look = 0.08f * wave,
                    .tilt = 0.06f};
    // The hand and the head work together: at moment 0.25 the hand is at its highest, -0.03, and
    // the tilt at its strongest, -0.19. The tilt never reaches 0, so she keeps leaning to the same
    // side.
    if (trade == "offering")  // she bends toward who passes by, a bunch in her hand
        return Pose{.hips = {0.04f, 0.93f, 0},
                    .lean = 0.08f,
                    .twist = 0.24f,
                    .rightHand = {-0.34f, -0.05f + 2 * breath, 0.34f},
                    .leftHand = {0.36f, -0.22f, 0.16f},
                    .rightFoot = {-0.08f, 0, 0.06f},
                    .leftFoot = {0.13f, 0, -0.02f},
                    .blade = {-0.25f, 0.90f, 0.30f},
                    .look = -0.16f,
                    .sway = 0.08f,
                    .tilt = -0.14f - 0.05f * wave,
                    .wind = 0.04f};
    // x and y of the beckoning hand follow the same wave in opposite directions, which gives a
    // slanted line rather than a circle: from -0.24, -0.15 inside and low to -0.32, -0.09 outside
    // and high.
    if (trade == "selling")  // come nearer!
        return Pose{.hips = {0.03f, 0.93f, 0},
                    .lean = 0.02f,
                    .twist = 0.24f,
                    .rightHand = {-0.28f - 0.04f * wave, -0.12f + 0.03f * wave, 0.36f},
                    .leftHand = {0.20f, -0.26f, 0.28f},
                    .rightFoot = {-0.16f, 0, 0.04f},
                    .leftFoot = {0.15f, 0, 0},
                    .look = -0.14f,
                    .sway = 0.04f,
                    .tilt = 0.06f * wave};
    // Only the hands move, and by the same amount, so their distance on the stick stays as it is.
    if (trade == "pondering")  // both hands on a long stick
        return Pose{.hips = {0.05f, 0.91f, -0.02f},
                    .lean = 0.12f,
                    .twist = -0.10f,
                    .nod = 0.06f,
                    .rightHand = {-0.24f, 0.02f + breath, 0.34f},
                    .leftHand = {-0.14f, -0.12f + breath, 0.36f},
                    .rightFoot = {-0.12f, 0, 0.08f},
                    .leftFoot = {0.15f, 0, -0.04f},
                    .blade = {0, -1, 0},
                    .sway = -0.06f,
                    .tilt = -0.08f};
    // The hips sink while the light rises, so the arm seems to lift it. The wind stays between
    // 0.03 and 0.07 and so always blows from one side, unlike the dancer's.
    if (trade == "lighting")  // she shows the way
        return Pose{.hips = {0.04f, 0.95f - breath, 0},
                    .lean = -0.03f,
                    .twist = 0.12f,
                    .rightHand = {-0.40f, 0.04f + breath, 0.22f},
                    .leftHand = {0.34f, -0.28f, 0.14f},
                    .rightFoot = {-0.08f, 0, 0.06f},
                    .leftFoot = {0.12f, 0, 0},
                    .blade = {-0.62f, 0.76f, 0.18f},
                    .look = -0.12f,
                    .sway = 0.06f,
                    .tilt = 0.10f,
                    .wind = 0.05f + 0.02f * wave};
    // Hips, twist, sway and wind change sign together, so the body and what flutters on it go from
    // side to side as one. The arms work against each other: at moment 0.25 the right hand is up
    // at 0.41 and the left one down at -0.16. The left foot stays 0.02 off the ground.
    if (trade == "dancing")
        return Pose{.hips = {0.07f * wave, 0.94f, 0},
                    .lean = -0.05f,
                    .twist = 0.22f * wave,
                    .rightHand = {-0.30f, 0.36f + 0.05f * wave, 0.10f},
                    .leftHand = {0.46f, -0.06f - 0.10f * wave, 0.18f},
                    .rightFoot = {-0.05f, 0, 0.10f},
                    .leftFoot = {0.10f, 0.02f, -0.06f},
                    .blade = {-0.45f, 0.88f, 0.12f},
                    .look = 0.14f,
                    .sway = 0.14f * wave,
                    .tilt = 0.16f,
                    .wind = 0.10f * wave};
    if (trade == "grinding") {  // herbs, round and round
        // One turn per loop. The hand circles in x and z with a radius of 0.03 and keeps its
        // height at 0.02, so the circle lies flat.
        const float a = 2 * std::numbers::pi_v<float> * moment;
        return Pose{.hips = {-0.03f, 0.94f, 0},
                    .lean = 0.05f,
                    .twist = 0.10f,
                    .nod = 0.14f,
                    .rightHand = {-0.08f + 0.030f * std::cos(a), 0.02f, 0.34f + 0.030f * std::sin(a)},
                    .leftHand = {0.16f, -0.22f, 0.30f},
                    .rightFoot = {-0.12f, 0, 0.02f},
                    .leftFoot = {0.11f, 0, 0.06f},
                    .look = 0.12f,
                    .sway = -0.05f,
                    .tilt = 0.10f};
    }
    // An empty optional, not a default Pose: stanceOf takes it as the sign to look in its table.
    return {};
}

}  // namespace

// Throws std::runtime_error for a name that is neither a trade nor in the table.
Pose stanceOf(const std::string& name, float moment) {
    // Built once, at the first call, and never changed afterwards. A field that an entry leaves
    // out keeps the default from Pose; "looming", for example, sets neither feet nor blade. The
    // language wants the named fields in the order in which Pose declares them, so a new one has
    // to go in its proper place. Blades are directions of roughly unit length, not exactly: that
    // of "planted" is about 1.007 long. A hand's y may be below 0 where a standing foot has 0, so
    // hands are not measured from the ground.
    static const std::map<std::string, Pose> stances = {
        // both hands on the pommel, the point on the ground before him
        {"planted",
         {.hips = {0, 0.90f, 0},
          .lean = -0.02f,
          .nod = 0.10f,
          .rightHand = {-0.03f, -0.15f, 0.34f},
          .leftHand = {0.05f, -0.19f, 0.35f},
          .rightFoot = {-0.24f, 0, 0},
          .leftFoot = {0.24f, 0, 0.06f},
          .blade = {0.02f, -1, 0.12f},
          .wind = 0.08f}},
        // a great weapon over the shoulder, the other fist at the hip
        {"shouldered",
         {.hips = {-0.03f, 0.90f, 0},
          .lean = -0.05f,
          .twist = 0.22f,
          .rightHand = {-0.27f, -0.10f, 0.22f},
          .leftHand = {0.29f, -0.37f, 0.06f},
          .rightFoot = {-0.20f, 0, -0.04f},
          .leftFoot = {0.24f, 0, 0.14f},
          .blade = {-0.72f, 0.62f, -0.32f},
          .look = -0.14f,
          .tilt = 0.08f,
          .wind = 0.07f}},
        // the blow hangs over whoever comes near
        {"raised",
         {.hips = {0.02f, 0.80f, 0.02f},
          .lean = 0.04f,
          .twist = -0.28f,
          .nod = 0.14f,
          .rightHand = {-0.24f, 0.40f, 0.02f},
          .leftHand = {0.46f, -0.04f, 0.26f},
          .rightFoot = {-0.36f, 0, -0.14f},
          .leftFoot = {0.34f, 0, 0.20f},
          .blade = {-0.62f, 0.78f, 0.05f},
          .look = 0.20f,
          .wind = 0.06f}},
        // bent low, the weapon drawn far back, a hand reaching ahead
        {"prowling",
         {.hips = {0.02f, 0.78f, 0},
          .lean = 0.26f,
          .twist = 0.24f,
          .nod = -0.18f,
          .rightHand = {-0.46f, -0.10f, -0.02f},
          .leftHand = {0.34f, -0.30f, 0.40f},
          .rightFoot = {-0.38f, 0, -0.16f},
          .leftFoot = {0.32f, 0, 0.24f},
          .blade = {-0.58f, 0.80f, 0.10f},
          .look = -0.14f}},
        // carried by wings or by a storm
        {"hovering",
         {.hips = {0, 1.16f, 0},
          .lean = 0.10f,
          .twist = 0.16f,
          .nod = 0.16f,
          .rightHand = {-0.48f, -0.02f, 0.10f},
          .leftHand = {0.46f, -0.14f, 0.18f},
          .rightFoot = {-0.09f, 0.25f, -0.12f},
          .leftFoot = {0.10f, 0.36f, -0.02f},
          .blade = {-0.55f, 0.82f, 0.10f},
          .wings = 0.05f,
          .look = -0.10f,
          .wind = 0.10f}},
        // claws spread over whom he is about to seize
        {"looming",
         {.hips = {0, 1.06f, 0},
          .lean = 0.14f,
          .twist = -0.10f,
          .nod = 0.10f,
          .rightHand = {-0.56f, 0.34f, 0.20f},
          .leftHand = {0.52f, 0.20f, 0.22f},
          .drag = 0.05f,
          .raised = 0.8f}},
        // both arms raised to the sky
        {"invoking",
         {.hips = {0, 0.93f, 0},
          .lean = -0.08f,
          .nod = -0.06f,
          .rightHand = {-0.44f, 0.04f, 0.14f},
          .leftHand = {0.43f, 0.26f, 0.14f},
          .rightFoot = {-0.15f, 0, 0},
          .leftFoot = {0.16f, 0, 0.08f},
          .blade = {-0.16f, 1, 0},
          .wind = 0.10f,
          .raised = 0.6f}},
        // one weapon over the head, the other one low before him
        {"twofold",
         {.hips = {0.04f, 0.80f, 0.02f},
          .lean = 0.10f,
          .twist = -0.34f,
          .nod = 0.12f,
          .rightHand = {-0.28f, 0.38f, 0.06f},
          .leftHand = {0.42f, -0.16f, 0.30f},
          .rightFoot = {-0.36f, 0, -0.14f},
          .leftFoot = {0.34f, 0, 0.20f},
          .blade = {-0.42f, 0.90f, 0.05f},
          .look = 0.22f,
          .wind = 0.07f,
          .other = Vec{-0.88f, -0.16f, 0.44f}}},
        // the great sword points at the ground before whom he challenges
        {"challenging",
         {.hips = {0.03f, 0.88f, 0},
          .lean = 0.03f,
          .twist = -0.20f,
          .nod = 0.10f,
          .rightHand = {-0.40f, -0.14f, 0.26f},
          .leftHand = {0.29f, -0.37f, 0.06f},
          .rightFoot = {-0.26f, 0, 0.16f},
          .leftFoot = {0.28f, 0, -0.08f},
          .blade = {-0.34f, -0.90f, 0.20f},
          .look = 0.10f,
          .wind = 0.09f}},
        // a hand reaches for the stars, the weapon hangs down
        {"reaching",
         {.hips = {-0.03f, 0.93f, 0},
          .lean = -0.08f,
          .twist = 0.12f,
          .nod = -0.12f,
          .rightHand = {-0.42f, -0.28f, 0.12f},
          .leftHand = {0.20f, 0.50f, 0.12f},
          .rightFoot = {-0.16f, 0, 0},
          .leftFoot = {0.18f, 0, 0.10f},
          .blade = {-0.62f, -0.78f, 0.06f},
          .wings = 0.12f,
          .look = 0.14f,
          .tilt = -0.06f,
          .wind = 0.10f}},
        // just landed, the blade across his knees
        {"alighting",
         {.hips = {0, 0.74f, -0.04f},
          .lean = 0.30f,
          .twist = -0.16f,
          .nod = -0.16f,
          .rightHand = {-0.30f, -0.24f, 0.36f},
          .leftHand = {0.46f, 0.02f, 0.22f},
          .rightFoot = {-0.30f, 0, -0.12f},
          .leftFoot = {0.28f, 0, 0.24f},
          .blade = {0.88f, -0.10f, 0.40f},
          .wings = 0.02f,
          .look = 0.08f,
          .wind = 0.05f}},
        // he hears whoever asks, two fingers raised
        {"blessing",
         {.hips = {0.02f, 0.95f, 0},
          .lean = -0.02f,
          .twist = 0.10f,
          .nod = 0.06f,
          .rightHand = {-0.32f, -0.12f, 0.26f},
          .leftHand = {0.19f, -0.04f, 0.32f},
          .rightFoot = {-0.10f, 0, 0},
          .leftFoot = {0.12f, 0, 0.06f},
          .blade = {-0.42f, 0.90f, 0.12f},
          .tilt = 0.04f,
          .wind = 0.08f,
          .raised = 1}},
        // he points at the one whom he has chosen
        {"sentencing",
         {.hips = {-0.03f, 0.93f, 0},
          .lean = -0.02f,
          .twist = -0.20f,
          .nod = 0.12f,
          .rightHand = {-0.50f, -0.02f, 0.10f},
          .leftHand = {0.20f, -0.30f, 0.20f},
          .rightFoot = {-0.14f, 0, 0.02f},
          .leftFoot = {0.16f, 0, 0.04f},
          .blade = {-0.50f, 0.86f, 0.12f},
          .look = -0.12f,
          .wind = 0.12f}}};
    // Trades come first and return as they are, without the breathing below, since they bring
    // their own. An entry in the table with the name of a trade would therefore never be used.
    if (const auto busy = working(name, moment)) return *busy;
    const auto it = stances.find(name);
    if (it == stances.end()) throw std::runtime_error("nobody stands " + name);
    // A copy, because the breathing is added to it and the table must stay as it is for the next
    // call.
    Pose pose = it->second;
    // Here breath is the full swing from -1 to 1, not the hundredth of it used in working; the
    // factors below bring it down to size. Hovering moves the hips four times as far, 0.024
    // instead of 0.006, so they go from 1.136 at moment 0.25 to 1.184 at 0.75.
    const float breath = std::sin(2 * std::numbers::pi_v<float> * moment), floats = name == "hovering" ? 4.f : 1.f;
    pose.hips.y -= 0.006f * floats * breath;
    // The hands rise while the hips sink, so the body does not move up and down as one stiff
    // piece.
    pose.rightHand.y += 0.012f * breath, pose.leftHand.y += 0.012f * breath;
    // 1 + breath is never below 0, so the wings only open further than the stance says, by 0 to
    // 0.20: those of "hovering" go from 0.05 to 0.25.
    pose.wings += 0.10f * (1 + breath);
    return pose;
}

// Lean, nod, wings, drag and raised have no side and stay as they are. Mirroring twice gives the
// first pose again.
Pose mirrored(const Pose& pose) {
    const auto flipped = [](Vec v) { return Vec{-v.x, v.y, v.z}; };
    Pose m = pose;
    m.hips = flipped(pose.hips);  // a weapon points outward in either hand
    // Each hand takes the flipped place of the other: a right hand at {-0.28, 0.38, 0.06} becomes
    // a left one at {0.28, 0.38, 0.06}. Reading from `pose` and writing to `m` keeps the first
    // assignment from spoiling the second.
    m.rightHand = flipped(pose.leftHand), m.leftHand = flipped(pose.rightHand);
    m.rightFoot = flipped(pose.leftFoot), m.leftFoot = flipped(pose.rightFoot);
    // With two weapons the directions change hands too, but without a flip of x. `other` may be
    // empty, so it is opened only after the test.
    if (pose.other) std::swap(m.blade, *m.other);
    // These turn or push to one side, so their sign changes. A new sideways number in Pose has to
    // be added to this list, or it would keep pointing the old way in the mirrored figure.
    for (float Pose::*aside : {&Pose::twist, &Pose::look, &Pose::sway, &Pose::tilt, &Pose::wind})
        m.*aside = -(pose.*aside);
    return m;
}

}  // namespace art
