/*
 * Turns the name of an action and a moment into a pose: trunk, hands, feet and the direction of
 * the weapon. Breathing, walking and running come from sines of the moment, so they loop without a
 * seam, while blows, spells and deaths run through timed keys that along() blends by means of
 * mix(). For blows and spells the schools share one trunk per action, and taught() lays each
 * school's limbs over it, once, when the action is first asked for. Riders have an entry of their
 * own, whose result can then go through stirruped(). bend() stands apart from the poses and finds
 * the joint of a limb with two parts.
 */
#include "art/figures/model/Pose.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "art/figures/model/Bones.h"

namespace art {
namespace {

// A cycle is one unit of moment, so sin(moment * turn) has the same value at 0 and at 1 and a
// looped action shows no jump.
constexpr float turn = 2 * std::numbers::pi_v<float>;

// A pose to be reached at a given moment. The lists are written in rising order of `at`, which
// along() relies on; `rushes` belongs to the stretch that ends at this key, not to the one that
// starts there.
struct Key {
    float at;
    Pose pose;
    bool rushes = false;  // toward it he grows quicker, and doesn't stop there
};

// Finds the first key at or after the moment and blends toward it from the one before. Past the
// last key the last pose stays; before the first one t would be negative, so lists start at 0 and
// moments must not lie below that. The list must not be empty.
Pose along(const std::vector<Key>& keys, float moment) {
    for (size_t i = 1; i < keys.size(); ++i) {
        if (moment > keys[i].at) continue;
        const float t = (moment - keys[i - 1].at) / (keys[i].at - keys[i - 1].at);
        // The usual curve starts and ends at rest, so he pauses at each key. The power curve still
        // has a slope of 1.2 at its end, which carries the speed through the key: at t = 0.25 it
        // gives about 0.19 against 0.16, at t = 1 both give 1.
        return mix(keys[i - 1].pose, keys[i].pose, keys[i].rushes ? std::pow(t, 1.2f) : t * t * (3 - 2 * t));
    }
    return keys.back().pose;
}

/// His left hand holds the same pole, so far from the right one.
Pose withBothHands(Pose pose, float far) {
    // The right hand's true place depends on lean, twist and the rest of the trunk, so the
    // skeleton has to be built from the finished pose before the left hand can be laid on the
    // pole.
    const Bones b(pose, false);
    // A negative `far` goes from the right hand against the direction of the blade, toward the
    // other end of the pole. The way is measured from a point 0.10 above the chest, the origin for
    // hands in a pose.
    const Vec way = b.hand[0] + pose.blade.unit() * far - b.chest - b.up * 0.10f;
    // Back into the trunk's own axes, in which hands are given: x grows toward his left, hence the
    // minus before the part along `right`.
    pose.leftHand = {-way.dot(b.right), way.dot(b.up), way.dot(b.ahead)};
    return pose;
}

// One breath per cycle: the hips sink by up to 0.006 while the hands rise by up to 0.012. The
// sword keeps the blade direction that a fresh Pose has; the other two schools set their own.
// Callers that leave out the school get the sword's.
Pose standing(float moment, School school = School::Sword) {
    Pose p;
    const float breath = std::sin(moment * turn);
    p.hips.y -= 0.006f * breath;
    p.lean = 0.03f + 0.012f * breath;
    p.wings = 0.3f + 0.2f * breath;
    p.rightHand.y += 0.012f * breath, p.leftHand.y += 0.012f * breath;
    if (school == School::Staff) p.blade = {-0.20f, 0.97f, 0.08f};
    if (school == School::Blade) p.blade = {-0.66f, -0.66f, 0.34f};
    return p;
}

/// One stride of both legs; `pace` 0 is a stroll, 1 a run.
Pose striding(float moment, float pace, School school) {
    Pose p;
    // `reach` is how far a foot goes before and behind its middle, `lift` how high it rises in the
    // swing.
    const float reach = std::lerp(0.24f, 0.42f, pace), lift = std::lerp(0.10f, 0.28f, pace);
    // In the first half of its phase the foot swings forward through the air, in the second it
    // slides back on the floor, where the clamped sine keeps y at 0. At a run, phase 0 gives z =
    // -0.40, phase 0.25 a height of 0.28 at z = 0.02, and phase 0.5 z = 0.44. Squaring the swing
    // lets the foot leave the floor and land softly.
    const auto foot = [&](float phase, float x) {
        const float a = phase * turn, swing = std::max(0.f, std::sin(a));
        return Vec{x, lift * swing * swing, -reach * std::cos(a) + 0.02f};
    };
    // The feet are half a cycle apart, so one is in the air while the other bears him.
    p.rightFoot = foot(moment, -0.09f), p.leftFoot = foot(moment + 0.5f, 0.09f);
    // The trunk bobs twice per stride, once for each step, hence the doubled angle. A stroll
    // swings around 0.91 by 0.015, a run around 0.88 by 0.055.
    p.hips.y =
        0.93f - std::lerp(0.02f, 0.05f, pace) + std::lerp(0.015f, 0.055f, pace) * std::cos(2 * moment * turn + 2.2f);
    p.lean = std::lerp(0.06f, 0.30f, pace) + 0.03f * pace * std::sin(2 * moment * turn);
    // Arms go against legs: at moment 0 the right foot is farthest back and this is 1, which
    // brings the right hand forward and the left one back. The twist of the trunk follows the same
    // cosine.
    const float arms = std::cos(moment * turn);
    p.sway = 0.07f * pace * std::sin(moment * turn);  // his weight goes from one leg to the other
    p.wings = std::lerp(0.3f, 0.34f, pace) + std::lerp(0.2f, 0.12f, pace) * std::sin(moment * turn);
    p.drag = std::lerp(0.03f, 0.13f, pace) + std::lerp(0.01f, 0.05f, pace) * std::sin(2 * moment * turn);
    p.twist = std::lerp(0.10f, 0.26f, pace) * arms;
    p.leftHand = {0.27f, std::lerp(-0.42f, -0.26f, pace), 0.10f - std::lerp(0.16f, 0.30f, pace) * arms};
    p.rightHand = {-0.30f, std::lerp(-0.40f, -0.32f, pace), 0.06f + std::lerp(0.10f, 0.20f, pace) * arms};
    // the weapon swings with the arm: a sword trails behind, a staff rises beside him, a slender blade lies along the arm
    const float late = std::cos(moment * turn - 0.6f);
    const Vec carried = school == School::Sword   ? Vec{-0.46f, 0.10f + 0.40f * late, -0.86f}
                        : school == School::Staff ? Vec{-0.42f, 0.86f, -0.04f - 0.42f * late}
                                                  : Vec{-0.34f - 0.10f * late, 0.80f, -0.50f + 0.30f * late};
    // At pace 0 the weapon is held as in standing, at pace 1 as carried above. Blending shortens
    // the vector, so it is brought back to length one.
    p.blade = mix(standing(0, school).blade, carried.unit(), pace).unit();
    return p;
}

/// What else the limbs do while trunk and right hand strike as in every school.
struct Limbs {
    Vec blade, leftHand, rightFoot, leftFoot;
    float raised = 0;
};

// Works on its own copy of the keys, so one trunk can serve all schools. The first key becomes the
// school's standing pose, and row i of the limbs goes to key i + 1; there must therefore be at
// least one key more than rows, or the loop writes past the end.
std::vector<Key> taught(std::vector<Key> keys, School school, const std::vector<Limbs>& limbs) {
    keys.front().pose = standing(0, school);
    for (size_t i = 0; i < limbs.size(); ++i) {
        Pose& p = keys[i + 1].pose;
        const Limbs& l = limbs[i];
        p.blade = l.blade, p.leftHand = l.leftHand, p.rightFoot = l.rightFoot, p.leftFoot = l.leftFoot,
        p.raised = l.raised;
    }
    return keys;
}

/// He winds up and holds it, strikes in no time, and the blow stands for a moment.
Pose attacking(float moment, School school) {
    // He has wound up at 0.17 and creeps a little further until 0.29, rushes through 0.40 into the
    // blow at 0.50, and lets it stand until 0.80. At 1 he is still leaning forward by 0.20, not
    // yet back in the standing pose. The empty first pose is a placeholder that taught() replaces.
    static const std::vector<Key> trunk = {{0, {}},
                                           {0.17f,
                                            {.hips = {0, 0.88f, -0.05f},
                                             .lean = -0.06f,
                                             .twist = -0.62f,
                                             .rightHand = {-0.29f, 0.20f, -0.08f},
                                             .wings = 0.05f}},
                                           {0.29f,
                                            {.hips = {0, 0.86f, -0.07f},
                                             .lean = -0.10f,
                                             .twist = -0.74f,
                                             .rightHand = {-0.30f, 0.24f, -0.12f},
                                             .wings = 0}},
                                           {0.40f,
                                            {.hips = {0, 0.85f, 0.04f},
                                             .lean = 0.14f,
                                             .twist = -0.18f,
                                             .rightHand = {-0.26f, 0.14f, 0.26f},
                                             .wings = 0.3f,
                                             .drag = 0.05f},
                                            true},
                                           {0.50f,
                                            {.hips = {0, 0.80f, 0.15f},
                                             .lean = 0.38f,
                                             .twist = 0.34f,
                                             .rightHand = {-0.02f, -0.07f, 0.50f},
                                             .wings = 0.7f,
                                             .drag = 0.16f},
                                            true},
                                           {0.64f,
                                            {.hips = {0, 0.79f, 0.16f},
                                             .lean = 0.40f,
                                             .twist = 0.52f,
                                             .rightHand = {0.10f, -0.16f, 0.46f},
                                             .wings = 0.6f,
                                             .drag = 0.08f}},
                                           {0.80f,
                                            {.hips = {0, 0.80f, 0.15f},
                                             .lean = 0.37f,
                                             .twist = 0.56f,
                                             .rightHand = {0.11f, -0.18f, 0.45f},
                                             .wings = 0.5f,
                                             .drag = -0.03f}},
                                           {1,
                                            {.hips = {0, 0.85f, 0.08f},
                                             .lean = 0.20f,
                                             .twist = 0.30f,
                                             .rightHand = {-0.06f, -0.26f, 0.36f},
                                             .wings = 0.35f,
                                             .drag = -0.02f}}};
    // Indexed by int(school), so the entries must stay in the order of the School values. Each has
    // seven rows for the seven keys after the first; a key added to the trunk needs a row in every
    // school. The staff's left hands are left empty because withBothHands() works them out
    // afterwards.
    static const std::vector<Key> schools[] = {
        taught(trunk, School::Sword,
               {{{-0.70f, 0.42f, -0.58f}, {0.30f, -0.06f, 0.34f}, {-0.16f, 0, -0.22f}, {0.14f, 0, 0.22f}},
                {{-0.62f, 0.30f, -0.74f}, {0.32f, -0.02f, 0.36f}, {-0.18f, 0, -0.24f}, {0.15f, 0, 0.24f}},
                {{-0.94f, 0.22f, 0.24f}, {0.36f, -0.16f, 0.14f}, {-0.18f, 0.03f, -0.10f}, {0.15f, 0, 0.20f}},
                {{0.10f, -0.04f, 0.99f}, {0.38f, -0.14f, -0.16f}, {-0.20f, 0, 0.32f}, {0.17f, 0, -0.30f}},
                {{0.98f, -0.04f, 0.05f}, {0.40f, -0.10f, -0.20f}, {-0.20f, 0, 0.34f}, {0.18f, 0, -0.32f}},
                {{0.95f, 0.02f, -0.16f}, {0.40f, -0.12f, -0.18f}, {-0.20f, 0, 0.34f}, {0.18f, 0, -0.32f}},
                {{0.55f, 0.10f, 0.83f}, {0.34f, -0.26f, 0.02f}, {-0.16f, 0, 0.20f}, {0.15f, 0, -0.20f}}}),
        taught(trunk, School::Staff,
               {{{-0.16f, 0.90f, -0.40f}, {}, {-0.14f, 0, -0.20f}, {0.13f, 0, 0.20f}},
                {{-0.08f, 0.74f, -0.67f}, {}, {-0.14f, 0, -0.24f}, {0.13f, 0.05f, 0.24f}},
                {{-0.02f, 0.98f, 0.22f}, {}, {-0.14f, 0, -0.26f}, {0.13f, 0.08f, 0.32f}},
                {{0.06f, 0.04f, 0.99f}, {}, {-0.15f, 0, -0.32f}, {0.14f, 0, 0.38f}},
                {{0.08f, -0.40f, 0.91f}, {}, {-0.15f, 0, -0.32f}, {0.14f, 0, 0.38f}},
                {{0.08f, -0.32f, 0.94f}, {}, {-0.15f, 0, -0.32f}, {0.14f, 0, 0.38f}},
                {{0.06f, 0.36f, 0.93f}, {}, {-0.14f, 0, -0.20f}, {0.13f, 0, 0.24f}}}),
        taught(trunk, School::Blade,
               {{{-0.34f, 0.90f, -0.28f}, {0.30f, 0.00f, 0.36f}, {-0.12f, 0, -0.24f}, {0.12f, 0, 0.14f}, 0.4f},
                {{-0.36f, 0.84f, -0.40f}, {0.34f, 0.02f, 0.38f}, {-0.12f, 0, -0.26f}, {0.12f, 0, 0.12f}, 0.4f},
                {{-0.24f, 0.20f, 0.95f}, {0.34f, 0.06f, 0.18f}, {-0.12f, 0.10f, 0.10f}, {0.12f, 0, -0.06f}, 0.7f},
                {{0.02f, 0.02f, 1.00f}, {0.40f, 0.16f, -0.10f}, {-0.10f, 0, 0.46f}, {0.13f, 0, -0.38f}, 0.8f},
                {{0.02f, 0.06f, 1.00f}, {0.40f, 0.20f, -0.14f}, {-0.10f, 0, 0.48f}, {0.13f, 0, -0.38f}, 0.8f},
                {{0.02f, 0.08f, 1.00f}, {0.40f, 0.20f, -0.14f}, {-0.10f, 0, 0.48f}, {0.13f, 0, -0.38f}, 0.8f},
                {{-0.10f, 0.30f, 0.95f}, {0.28f, -0.02f, 0.22f}, {-0.12f, 0, 0.24f}, {0.12f, 0, -0.22f}, 0.8f}})};
    // The staff's left hand is worked out after blending, since a blend of two hand positions
    // would drift off the pole between keys. At moment 0 the standing pose is left as it is, with
    // the left hand free.
    const Pose pose = along(schools[int(school)], moment);
    return school == School::Staff && moment > 0 ? withBothHands(pose, -0.34f) : pose;
}

/// A spell is gathered low before the breast; then the weapon rises to the sky, and the other hand sends it.
Pose casting(float moment, School school) {
    // Gathering lasts until 0.33, the rise rushes to 0.48, and the raised pose is almost held
    // until 0.72. At 0.40, for instance, t is 0.07 / 0.15 = 0.47, the rushing curve makes about
    // 0.40 of it, and the hips stand at 0.82 + 0.40 * 0.11 = 0.864.
    static const std::vector<Key> trunk = {{0, {}},
                                           {0.22f,
                                            {.hips = {0, 0.84f, -0.03f},
                                             .lean = 0.16f,
                                             .twist = -0.34f,
                                             .nod = 0.16f,
                                             .rightHand = {-0.26f, -0.12f, 0.20f},
                                             .wings = 0.7f,
                                             .drag = -0.05f}},
                                           {0.33f,
                                            {.hips = {0, 0.82f, -0.04f},
                                             .lean = 0.19f,
                                             .twist = -0.40f,
                                             .nod = 0.20f,
                                             .rightHand = {-0.27f, -0.14f, 0.18f},
                                             .wings = 0.8f,
                                             .drag = -0.06f}},
                                           {0.48f,
                                            {.hips = {0, 0.93f, 0.06f},
                                             .lean = -0.06f,
                                             .twist = -0.14f,
                                             .nod = -0.16f,
                                             .rightHand = {-0.32f, 0.38f, -0.12f},
                                             .wings = -0.1f,
                                             .drag = 0.16f},
                                            true},
                                           {0.72f,
                                            {.hips = {0, 0.94f, 0.06f},
                                             .lean = -0.09f,
                                             .twist = -0.12f,
                                             .nod = -0.20f,
                                             .rightHand = {-0.33f, 0.40f, -0.15f},
                                             .wings = -0.1f,
                                             .drag = 0.10f}},
                                           {1,
                                            {.hips = {0, 0.92f, 0.04f},
                                             .lean = -0.02f,
                                             .twist = -0.02f,
                                             .nod = -0.06f,
                                             .rightHand = {-0.40f, 0.06f, 0.12f},
                                             .wings = 0.2f,
                                             .drag = -0.04f}}};
    // Again in the order of the School values, with five rows for the five keys after the first.
    // Here the staff's left hand is given in the rows and used as it stands, because it lets go of
    // the pole to send the spell.
    static const std::vector<Key> schools[] = {
        taught(trunk, School::Sword,
               {{{-0.30f, 0.70f, 0.64f}, {0.20f, -0.16f, 0.34f}, {-0.18f, 0, -0.14f}, {0.16f, 0, 0.18f}},
                {{-0.26f, 0.60f, 0.75f}, {0.20f, -0.18f, 0.34f}, {-0.20f, 0, -0.14f}, {0.18f, 0, 0.18f}},
                {{-0.10f, 0.98f, 0.14f}, {0.42f, -0.22f, 0.06f}, {-0.22f, 0, -0.14f}, {0.20f, 0, 0.22f}},
                {{-0.10f, 0.99f, 0.06f}, {0.44f, -0.22f, 0.02f}, {-0.22f, 0, -0.14f}, {0.20f, 0, 0.22f}},
                {{-0.64f, 0.72f, 0.24f}, {0.34f, -0.30f, 0.08f}, {-0.17f, 0, -0.10f}, {0.16f, 0, 0.16f}}}),
        taught(trunk, School::Staff,
               {{{-0.72f, 0.66f, 0.20f}, {0.30f, -0.20f, 0.32f}, {-0.12f, 0, -0.12f}, {0.12f, 0, 0.16f}},
                {{-0.76f, 0.62f, 0.20f}, {0.28f, -0.24f, 0.34f}, {-0.12f, 0, -0.12f}, {0.12f, 0, 0.16f}},
                {{-0.14f, 0.98f, 0.12f}, {0.38f, 0.14f, 0.26f}, {-0.12f, 0, -0.14f}, {0.12f, 0, 0.16f}, 0.8f},
                {{-0.16f, 0.98f, 0.06f}, {0.42f, 0.20f, 0.22f}, {-0.12f, 0, -0.14f}, {0.12f, 0, 0.16f}, 0.8f},
                {{-0.45f, 0.88f, 0.14f}, {0.36f, -0.06f, 0.26f}, {-0.12f, 0, -0.08f}, {0.12f, 0, 0.10f}, 0.5f}}),
        taught(trunk, School::Blade,
               {{{-0.50f, -0.70f, 0.50f}, {0.10f, 0.08f, 0.26f}, {-0.14f, 0, -0.16f}, {0.12f, 0, 0.12f}, 0.9f},
                {{-0.52f, -0.70f, 0.48f}, {0.08f, 0.12f, 0.24f}, {-0.14f, 0, -0.18f}, {0.12f, 0, 0.12f}, 1.0f},
                {{-0.36f, 0.92f, -0.14f}, {0.16f, 0.04f, 0.50f}, {-0.16f, 0, -0.28f}, {0.14f, 0, 0.30f}, 0.3f},
                {{-0.38f, 0.91f, -0.18f}, {0.17f, 0.05f, 0.50f}, {-0.16f, 0, -0.28f}, {0.14f, 0, 0.30f}, 0.3f},
                {{-0.80f, 0.16f, -0.58f}, {0.18f, -0.06f, 0.40f}, {-0.14f, 0, -0.18f}, {0.13f, 0, 0.20f}, 0.3f}})};
    return along(schools[int(school)], moment);
}

}  // namespace

// The values are matched to the members of Pose by position, so their order here must follow the
// declaration there. A t outside 0 to 1 would overshoot both poses.
Pose mix(const Pose& a, const Pose& b, float t) {
    return {mix(a.hips, b.hips, t),
            std::lerp(a.lean, b.lean, t),
            std::lerp(a.twist, b.twist, t),
            std::lerp(a.nod, b.nod, t),
            mix(a.rightHand, b.rightHand, t),
            mix(a.leftHand, b.leftHand, t),
            mix(a.rightFoot, b.rightFoot, t),
            mix(a.leftFoot, b.leftFoot, t),
            mix(a.blade.unit(), b.blade.unit(), t).unit(),
            std::lerp(a.wings, b.wings, t),
            std::lerp(a.fall, b.fall, t),
            std::lerp(a.look, b.look, t),
            std::lerp(a.sway, b.sway, t),
            std::lerp(a.tilt, b.tilt, t),
            std::lerp(a.wind, b.wind, t),
            std::lerp(a.drag, b.drag, t),
            std::lerp(a.raised, b.raised, t),
            a.astride};
}

// Names are tried one after another, and one that is not known ends in the standing pose of the
// school. Being hurt and dying take no account of the school: their poses hold the weapon alike
// for all.
Pose poseOf(const std::string& action, float moment, School school) {
    static const Pose ready = standing(0);
    // The end of "hurt" and the start of both deaths, so that a death can follow a blow without a
    // jump.
    static const Pose hit{.hips = {0, 0.90f, -0.08f},
                          .lean = -0.28f,
                          .twist = 0.2f,
                          .rightHand = {-0.36f, -0.26f, 0.16f},
                          .leftHand = {0.36f, -0.20f, 0.20f},
                          .rightFoot = {-0.14f, 0, -0.16f},
                          .leftFoot = {0.14f, 0, 0.16f},
                          .blade = {-0.5f, 0.6f, 0.4f}};
    // `fall` is 1 here and -1 in `prone`, so the two deaths go down in opposite directions. The
    // hips keep a standing height of 0.94 in both; that he lies is told by `fall`.
    static const Pose fallen{.hips = {0, 0.94f, 0},
                             .lean = -0.05f,
                             .rightHand = {-0.45f, -0.15f, 0.05f},
                             .leftHand = {0.42f, -0.25f, 0.05f},
                             .rightFoot = {-0.16f, 0.03f, 0.05f},
                             .leftFoot = {0.18f, 0, 0.02f},
                             .blade = {-0.9f, 0.3f, 0},
                             .wings = 0.2f,
                             .fall = 1};
    static const Pose kneeling{.hips = {0, 0.54f, -0.02f},
                               .lean = 0.34f,
                               .twist = 0.16f,
                               .nod = 0.50f,
                               .rightHand = {-0.34f, -0.40f, 0.16f},
                               .leftHand = {0.08f, -0.24f, 0.26f},
                               .rightFoot = {-0.15f, 0, -0.36f},
                               .leftFoot = {0.15f, 0, -0.30f},
                               .blade = {-0.7f, -0.3f, 0.6f},
                               .wings = 0.5f};
    static const Pose prone{.hips = {0, 0.94f, 0},
                            .lean = -0.04f,
                            .rightHand = {-0.46f, 0.18f, 0.06f},
                            .leftHand = {0.38f, -0.20f, 0.08f},
                            .rightFoot = {-0.16f, 0.02f, -0.04f},
                            .leftFoot = {0.19f, 0, 0},
                            .blade = {-0.5f, 0.86f, 0},
                            .wings = 0.4f,
                            .fall = -1,
                            .look = 0.9f};
    if (action == "walk") return striding(moment, 0, school);
    if (action == "run") return striding(moment, 1, school);
    if (action == "attack") return attacking(moment, school);
    if (action == "magic") return casting(moment, school);
    // The blow throws him back within the first half; the second half holds that pose, since both
    // keys are the same.
    if (action == "hurt") return along({{0, ready}, {0.5f, hit}, {1, hit}}, moment);
    if (action == "dead") return along({{0, hit}, {0.9f, fallen}, {1, fallen}}, moment);
    if (action == "topple")  // another way to die
        return along({{0, hit}, {0.40f, kneeling}, {0.52f, kneeling}, {0.95f, prone, true}, {1, prone}}, moment);
    if (action == "graceful") {  // how she stands there: her sleeves hang down
        // Takes the proud pose and changes parts of it. Height and breath of the hips, lean, blade
        // and wind remain, so a change to "proud" shows here too.
        Pose p = poseOf("proud", moment, school);
        p.hips.x = -0.070f, p.twist = 0.26f, p.sway = -0.12f, p.tilt = 0.16f, p.look = -0.22f, p.nod = 0.12f;
        p.rightHand = {-0.285f, -0.40f, 0.15f}, p.leftHand = {0.235f, -0.50f, 0.07f};
        p.rightFoot = {-0.10f, 0, -0.01f}, p.leftFoot = {0.13f, 0, 0.15f};
        return p;
    }
    if (action == "proud") {  // for a picture of him alone
        Pose p = standing(moment);
        // Setting the hips anew discards the breath that standing() put into them, so it is added
        // again. The hands below are fixed and don't breathe.
        p.hips = {-0.070f, 0.915f - 0.006f * std::sin(moment * turn), 0};  // he rests on his right leg
        p.lean = -0.05f, p.twist = 0.32f, p.look = -0.30f, p.sway = -0.09f, p.tilt = 0.05f;
        p.rightHand = {-0.40f, -0.27f, 0.15f}, p.leftHand = {0.31f, -0.43f, 0.10f};
        p.rightFoot = {-0.15f, 0, -0.04f}, p.leftFoot = {0.25f, 0, 0.16f};
        p.blade = school == School::Staff ? Vec{-0.40f, 0.91f, 0.10f} : Vec{-0.42f, -0.90f, 0.08f}, p.wind = 0.12f;
        return p;
    }
    if (action == "mighty") {  // a lord who waits for a challenger: legs apart, his weapon away from him
        Pose p = standing(moment);
        const float breath = std::sin(moment * turn);
        p.hips = {-0.02f, 0.855f - 0.006f * breath, 0};
        p.lean = 0.02f, p.nod = 0.10f, p.twist = 0.34f, p.look = -0.24f, p.wind = 0.05f;
        // Here the breath is put back into the hands as well, by the same 0.012 as in standing().
        p.rightHand = {-0.44f, -0.20f + 0.012f * breath, 0.14f}, p.leftHand = {0.40f, -0.30f + 0.012f * breath, 0.16f};
        p.rightFoot = {-0.29f, 0, -0.08f}, p.leftFoot = {0.29f, 0, 0.14f};
        p.blade = {-0.58f, 0.78f, 0.22f};
        return p;
    }
    if (action == "rest") {  // hands folded before the belt
        Pose p = standing(moment);
        p.rightHand = {-0.05f, -0.36f, 0.26f}, p.leftHand = {0.05f, -0.34f, 0.27f};
        return p;
    }
    return standing(moment, school);
}

// Starts from the standing pose and sets hips, lean, hands, feet and wings anew, so breathing no
// longer moves the trunk. Heights are counted from his own floor, without the animal's place in
// the world.
Pose ridingPose(const std::string& action, float moment) {
    Pose p = standing(moment);
    const float wave = std::sin(moment * turn + 1);
    // At a run the seat goes between 0.095 below and 0.005 above its height at rest, highest near
    // moment 0.45, because 1.26 radians are a fifth of the cycle. At a walk it just sits 0.04
    // lower, without motion.
    const float back = action == "run"    ? 0.05f * std::sin(moment * turn - 1.26f) - 0.045f  // as a horse's moves
                       : action == "walk" ? -0.04f
                                          : 0;
    p.hips = {0, 0.97f + back, -0.04f};
    p.lean = action == "run" ? 0.28f : 0.04f;
    p.rightHand = {-0.10f, -0.32f, 0.32f}, p.leftHand = {0.10f, -0.32f, 0.32f};  // at the reins
    p.astride = true;
    p.rightFoot = {-0.27f, 0.42f, 0.10f}, p.leftFoot = {0.27f, 0.42f, 0.10f};
    p.wings = (action == "run" ? 0.5f : 0.3f) + 0.2f * wave;
    return p;
}

// To be applied after ridingPose(), which would set the feet anew. They come lower, wider apart
// and a little further forward than without stirrups; the rest of the pose is kept.
Pose stirruped(Pose riding) {
    riding.stirrups = true;
    riding.rightFoot = {-0.44f, 0.24f, 0.15f}, riding.leftFoot = {0.44f, 0.24f, 0.15f};
    return riding;
}

// Finds the knee or elbow of a limb whose two parts have the given lengths. `hint` is a direction,
// not a point: the joint bends to that side. It must not run along the limb, or nothing is left of
// it to bend toward.
Vec bend(Vec from, Vec to, float upper, float lower, Vec hint) {
    const Vec way = to - from;
    // Keeps the three lengths a real triangle: never quite straight, never folded flat, and never
    // zero, which the next division needs. A target out of reach is treated as if it lay just
    // within it. The bounds stay in order only while the shorter part measures at least 0.007.
    const float far = std::clamp(way.length(), std::abs(upper - lower) + 0.01f, upper + lower - 0.004f);
    const Vec ahead = way.unit();
    // By the law of cosines, how far along the straight line the joint lies; `out` is then its
    // distance from that line by Pythagoras. With both parts 0.45 and the ends 0.72 apart, `along`
    // is 0.36 and `out` is 0.27.
    const float along = (upper * upper - lower * lower + far * far) / (2 * far);
    const float out = std::sqrt(std::max(0.f, upper * upper - along * along));
    // The part of the hint that runs along the limb is taken away, so the joint moves exactly
    // sideways and both parts keep their lengths.
    return from + ahead * along + (hint - ahead * ahead.dot(hint)).unit() * out;
}

}  // namespace art
