/*
 * Builds the heads and clothes of the playable figures from procedural shapes. A likeness name
 * picks a set of face traits; from these come first the bare head, then a scalp of the same
 * measure, on which hair is grown and a headdress set by fixed coordinates. The clothes need no
 * head: they hang on the bones, as a gown for a lady or a single ornament for a man. The man flag
 * decides between these two ways, and after it the code only asks whether the name is muse.
 * Nothing is kept between calls but the constant traits and one shared gold skin.
 */
#include "art/sheets/studio/Heroes.h"

#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/studio/Arms.h"
#include "art/sheets/studio/Gown.h"
#include "art/sheets/studio/Tresses.h"

namespace art::studio {
namespace {

// Built at the first call and kept until the program ends, so the reference stays valid. Fields
// that are not named keep the defaults of Traits; the victor, for one, sets no hair colour. The
// locks get their colour in headOf, so a change of .hair here does not recolour them.
const std::map<std::string, Traits>& everybody() {
    static const std::map<std::string, Traits> all{{"muse",  // proud, she has read everything
                                                    {.jaw = 0.82f,
                                                     .chin = 0.77f,
                                                     .eyes = 0.98f,
                                                     .wide = 1.16f,
                                                     .tilt = 1.2f,
                                                     .arch = 0.65f,
                                                     .nose = 0.92f,
                                                     .lips = 1.20f,
                                                     .smile = 0.35f,
                                                     .skin = {0.97f, 0.82f, 0.75f},
                                                     .iris = {0.32f, 0.19f, 0.40f},
                                                     .red = {0.76f, 0.20f, 0.24f},
                                                     .hair = {0.10f, 0.08f, 0.10f},
                                                     .mark = true}},
                                                   {"maiden",  // not yet twenty, and curious
                                                    {.jaw = 0.84f,
                                                     .full = 0.8f,
                                                     .chin = 0.73f,
                                                     .eyes = 1.04f,
                                                     .wide = 1.18f,
                                                     .tilt = 0.5f,
                                                     .arch = 0.20f,
                                                     .nose = 0.86f,
                                                     .lips = 1.10f,
                                                     .smile = 0.7f,
                                                     .skin = {1.0f, 0.81f, 0.74f},
                                                     .iris = {0.36f, 0.21f, 0.11f},
                                                     .red = {0.86f, 0.36f, 0.35f},
                                                     .hair = {0.14f, 0.10f, 0.08f}}},
                                                   {"victor",  // he has seen ten battles
                                                    {.man = true,
                                                     .jaw = 1.24f,
                                                     .cheek = 1.15f,
                                                     .full = 0,
                                                     .chin = 0.96f,
                                                     .eyes = 0.80f,
                                                     .wide = 1.02f,
                                                     .tilt = 0.7f,
                                                     .brow = 1.45f,
                                                     .frown = 1.2f,
                                                     .nose = 1.32f,
                                                     .mouth = 1.14f,
                                                     .lips = 1.15f,
                                                     .smile = -0.1f,
                                                     .skin = {0.83f, 0.62f, 0.48f},
                                                     .iris = {0.24f, 0.15f, 0.08f},
                                                     .stubble = 0.35f,
                                                     .scar = 0.8f}}};
    return all;
}

const Skin gilt = all(gold(0.98f, 0.18f));

void pearls(Body& body, Vec from, int count, Colour last) {  // a string of them, a drop at its end
    for (int i = 0; i < count; ++i)
        body.ball(from - Vec{0, 0.075f * float(i), 0}, {0.024f, 0.026f, 0.024f}, all({{0.93f, 0.90f, 0.86f}, 0.15f}));
    // One step beyond the last bead, and 0.02 more because the drop is longer than a pearl. With a
    // count of 5 the beads hang from 0 to 0.30 below the start and the drop 0.395 below it.
    const Vec end = from - Vec{0, 0.075f * float(count) + 0.02f, 0};
    body.ball(end, {0.030f, 0.048f, 0.030f}, all({last, 0.06f, false, 0.15f}));
}

/// What both ladies have: hair over the temples, locks before the ears, and the length of it in the wind.
Body ladysHair(const Scalp& scalp, Colour hair, bool windy) {
    Body all = parted(scalp, hair);
    for (const float side : {-1.f, 1.f}) {
        // Both winds are negative, so the two front locks blow to the same side and not apart. At
        // side -1 the tip moves from x -0.86 to -1.52, at side 1 from 0.86 to about 0.51.
        const float wind = !windy ? 0 : side < 0 ? -0.30f : -0.16f;
        // The width starts at 0.4 of its strength, is full from v = 0.15 on and then thins toward
        // the tip. The base 1.02 - v stays above 0 at v = 1, which matters because a negative base
        // with a broken exponent gives NaN; the other locks here keep the same margin.
        all.add(lock(
            {{side * 0.66f, 0.34f, 0.56f},
             {side * 0.79f, -0.15f, 0.50f},
             {side * 0.73f, -0.75f, 0.50f},
             {side * 0.84f + 0.3f * wind, -1.45f, 0.62f},
             {side * 0.70f + wind, -2.2f, 0.80f},
             {side * 0.86f + 2.2f * wind, -2.9f, 0.86f}},
            [](float v) { return 0.105f * std::pow(1.02f - v, 0.8f) * std::min(1.f, 0.4f + 4 * v) + 0.002f; }, 0.55f,
            300, hair, int(side) + 3));
        // behind the shoulders
        all.add(lock(
            {{side * 0.40f, 0.45f, -0.40f},
             {side * 0.66f, -0.7f, -0.52f},
             {side * 0.80f - 0.1f, -1.6f, -0.70f},
             {side * 0.80f - 0.3f, -2.9f, -0.90f}},
            [](float v) { return 0.32f * std::pow(1.03f - v, 0.4f) * std::min(1.f, 0.5f + 2 * v); }, 0.5f, 420, hair,
            int(side) + 9));
    }
    // In still air the condition fails at once and none of these nine locks is made. They start
    // side by side behind the head and fan out through low, which runs from -0.5 to 1.5: before
    // the random shift the tips lie between y -0.825 and -3.325.
    for (int i = 0; windy && i < 9; ++i) {  // the wind plays with the rest
        const float a = chance(i, 3), c = chance(i, 5), far = 0.8f + 0.45f * a, low = 0.25f * float(i) - 0.5f;
        all.add(lock(
            {{-0.30f + 0.05f * float(i), 0.10f, -0.62f},
             {-0.78f, -0.45f - 0.12f * low, -0.78f},
             {-1.25f * far, -0.85f - 0.55f * low, -0.95f},
             {-1.95f * far, -1.00f - 0.95f * low - 0.25f * c, -1.0f},
             {-2.65f * far, -1.35f - 1.05f * low + 0.35f * c, -1.0f},
             {-3.20f * far, -1.45f - 1.25f * low - 0.15f * c, -0.95f}},
            [](float v) { return 0.20f * std::pow(1.01f - v, 0.75f) * std::min(1.f, 0.6f + 2 * v) + 0.002f; }, 0.6f,
            240, hair, 40 + 7 * i));
    }
    return all;
}

// Adds to the body it is given. Two coils of hair come first, as high loops in the colour of the
// other locks, and the gold is set before them at greater z.
void phoenixCrown(Body& body, Colour hair) {
    for (const float side : {-1.f, 1.f})
        body.add(lock(
            {{side * 0.10f, 1.10f, -0.22f},
             {side * 0.30f, 1.66f, -0.24f},
             {side * 0.66f, 1.84f, -0.30f},
             {side * 0.74f, 1.44f, -0.36f},
             {side * 0.34f, 1.05f, -0.36f}},
            [](float) { return 0.115f; }, 1, 420, hair, int(side) + 31));
    // a bird of gold over the forehead, its wings spread to both sides
    const Skin gem = all({{0.62f, 0.16f, 0.80f}, 0.04f, false, 0.5f});
    // The bird's body in the middle, which both wings leave on either side; the gem lies just
    // before its foot.
    horn(body, {{0, 1.04f, 0.60f}, {0, 1.22f, 0.70f}, {0, 1.42f, 0.66f}, {0, 1.66f, 0.52f}}, 0.060f, 0.022f, gilt);
    body.ball({0, 1.06f, 0.70f}, {0.058f, 0.074f, 0.030f}, gem);
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 8; ++i) {
            // Feather 0 stands beside the middle, with its tip at x 0.20, y 1.44, z 0.52; feather
            // 7 ends at x 1.25, y 1.16, z 0.10, so the wing sinks and bends back round the head.
            // The value a only lowers the third point, by next to nothing at first and by about
            // 0.11 at the last feather, which gives the outer ones their droop.
            const float n = float(i), a = 0.10f + 0.115f * n;
            horn(body,
                 {{side * (0.05f + 0.070f * n), 1.03f - 0.012f * n, 0.66f - 0.030f * n},
                  {side * (0.10f + 0.105f * n), 1.17f - 0.010f * n, 0.68f - 0.040f * n},
                  {side * (0.14f + 0.135f * n), 1.30f - 0.45f * a * a * 0.3f, 0.62f - 0.050f * n},
                  {side * (0.20f + 0.150f * n), 1.44f - 0.040f * n, 0.52f - 0.060f * n}},
                 0.034f, 0.012f, gilt);
            // A bead at the foot of each feather, moved with the same n so that the row follows
            // the wing: a pearl at even numbers, a gem at odd ones.
            body.ball({side * (0.07f + 0.078f * n), 1.00f - 0.014f * n, 0.68f - 0.036f * n}, {0.022f, 0.022f, 0.022f},
                      i % 2 ? gem : all({{0.93f, 0.90f, 0.86f}, 0.15f}));
        }
        // The longer string hangs farther out and farther back. Its drop ends up at y 0.465, that
        // of the shorter one at 0.655.
        pearls(body, {side * 0.84f, 0.86f, 0.34f}, 5, {0.60f, 0.15f, 0.75f});
        pearls(body, {side * 0.76f, 0.90f, 0.44f}, 3, {0.60f, 0.15f, 0.75f});
    }
}

// The coil of hair must stand where the petals do: both rings have their axis at x 0, z -0.12 and
// start at y 1.10, close to the two ends of the lock.
void lotusCrown(Body& body, Colour hair) {
    body.add(lock(
        {{0.16f, 1.12f, -0.20f},
         {0.26f, 1.36f, -0.10f},
         {0.0f, 1.56f, -0.06f},
         {-0.26f, 1.38f, -0.14f},
         {-0.12f, 1.14f, -0.26f}},
        [](float) { return 0.15f; }, 1, 420, hair, 41));
    const Skin jade = all({{0.40f, 0.82f, 0.66f}, 0.08f, false, 0.10f, 0, 0.2f});
    for (int ring = 0; ring < 2; ++ring)
        for (int i = 0; i < 10; ++i) {
            // Ten petals are 36 degrees apart, and the second ring is turned by half of that, so
            // its petals show in the gaps of the first. It is narrower but taller, 0.40 against
            // 0.26, and rises behind the outer one.
            const float a = 2 * pi * (float(i) + 0.5f * float(ring)) / 10, c = std::cos(a), s = std::sin(a),
                        r = ring ? 0.30f : 0.34f, high = ring ? 0.40f : 0.26f;
            // Distance from the axis of the crown and height over its foot, in the direction of
            // this petal.
            const auto at = [&](float out, float up) { return Vec{out * c, 1.10f + up, -0.12f + out * s}; };
            // Each petal swells to 1.12 of the radius and draws in to 0.98 at its tip, as a bud
            // does that is about to open.
            horn(body, {at(r * 0.80f, 0), at(r * 1.10f, 0.10f), at(r * 1.12f, high * 0.62f), at(r * 0.98f, high)},
                 0.085f, 0.014f, gilt);
        }
    body.ball({0, 1.24f, 0.26f}, {0.050f, 0.062f, 0.034f}, jade);
    body.tube({{-0.74f, 1.22f, -0.10f}, {0.74f, 1.30f, -0.10f}}, [](float) { return 0.020f; }, jade, 12);
    for (const float side : {-1.f, 1.f}) {
        // The pin slopes from y 1.22 to 1.30. The term side * 0.04 gives just these heights, so
        // knobs and pearls stay at its ends; change them together.
        body.ball({side * 0.75f, 1.26f + side * 0.04f, -0.10f}, {0.042f, 0.042f, 0.042f}, gilt);
        pearls(body, {side * 0.75f, 1.18f + side * 0.04f, -0.10f}, 4, {0.20f, 0.70f, 0.52f});
    }
}

/// His hair is bound up under a small crown, and a band keeps it from his eyes.
void warriorsHair(Body& body, const Scalp& scalp, Colour hair, Colour skin) {
    // The point of the skin below the knot. Crown, pin and topknot are all measured from this
    // root, so they move along when the knot is moved.
    const Vec knot{0, 0.96f, -0.22f}, root = scalp.at(knot, 0.02f);
    body.add(combedBack(scalp, knot, hair));
    // The head comes without a neck, so one is added here in the colour of his face.
    body.tube(
        {{0, -0.5f, -0.12f}, {0, -1.0f, -0.16f}, {0, -1.6f, -0.24f}}, [](float v) { return 0.44f + 0.05f * v; },
        all({skin, 0.55f, false, 0, 0, 0, 1, true}), 40);
    const Skin red = [](float u, float v) {
        return Stuff{Colour{0.74f, 0.09f, 0.07f} * (0.9f + 0.1f * std::sin(2 * pi * 3 * v)),
                     0.55f,
                     false,
                     0,
                     0.004f * std::sin(2 * pi * (3 * v + 2 * std::sin(9 * u))),
                     0.1f};
    };
    body.sheet(
        120, 12,
        [&](float u, float v) {
            // The angle a is 0 at the forehead and pi at the back, where the sheet's two ends meet
            // unseen. The middle of the band lies at an elevation of 0.455 radians in front and
            // sinks to 0.235 behind; s moves 0.105 up or down to its edges.
            const float a = 2 * pi * u - pi, s = 2 * v - 1,
                        high = 0.455f - 0.22f * (0.5f - 0.5f * std::cos(a)) + 0.105f * s;
            // The band is lifted 0.06 at its edges and 0.11 in its middle, so it looks padded. The
            // max keeps a rounding error below 0 out of the root.
            return scalp.at({std::sin(a) * std::cos(high), std::sin(high), std::cos(a) * std::cos(high)},
                            0.060f + 0.050f * std::sqrt(std::max(0.f, 1 - s * s)));
        },
        red);
    // The first three points follow the scalp, so the lock clings to the head over the band; the
    // last two are free and let it hang beside the face.
    for (const float side : {-1.f, 1.f})  // two locks that no band holds
        body.add(lock(
            {scalp.at({side * 0.40f, 0.66f, 0.70f}, 0),
             scalp.at({side * 0.56f, 0.46f, 0.68f}, 0.13f),
             scalp.at({side * 0.70f, 0.10f, 0.58f}, 0.12f),
             {side * 0.76f, -0.42f, 0.60f},
             {side * 0.70f - 0.08f, -0.85f, 0.68f}},
            [](float v) { return 0.040f * (1.03f - v) * std::min(1.f, 0.3f + 4 * v) + 0.002f; }, 0.6f, 70, hair,
            80 + int(side)));
    // A lift of 0.12 puts the knot just outside the band, whose middle is lifted 0.11. Both
    // ribbons start at this same point, inside the ball that hides their ends.
    const Vec tie = scalp.at({-0.92f, 0.22f, -0.30f}, 0.12f);  // knotted at the side, its ends in the wind
    body.ball(tie, {0.09f, 0.10f, 0.11f}, red);
    for (const float end : {0.f, 1.f})
        body.add(ribbon(
            {tie, tie + Vec{-0.40f, 0.10f - 0.22f * end, -0.10f}, tie + Vec{-0.85f, -0.10f - 0.34f * end, -0.16f},
             tie + Vec{-1.35f - 0.2f * end, -0.05f - 0.62f * end, -0.12f}},
            0.075f, {0, 0.3f, 1}, {0.74f, 0.09f, 0.07f}, {0.55f, 0.06f, 0.05f}));
    // a crown of gold around the knot, highest in front
    for (int i = 0; i < 13; ++i) {
        // The quarter step puts spike 3 exactly in front, since 3.25 / 13 is a quarter of a turn.
        // There front is 1 and the spike reaches 0.20 + 0.22 + 0.05 = 0.47; at the back the
        // heights fall to little more than 0.20, with odd spikes 0.05 taller.
        const float a = 2 * pi * (float(i) + 0.25f) / 13, front = 0.5f + 0.5f * std::sin(a),
                    high = 0.20f + 0.22f * front * front + (i % 2 ? 0.05f : 0);
        const Vec out{std::cos(a), 0, std::sin(a)}, up{0, 1, 0};
        horn(body,
             {root + out * 0.22f - up * 0.07f, root + out * 0.27f + up * (0.30f * high),
              root + out * 0.25f + up * (0.7f * high), root + out * 0.20f + up * high},
             0.072f, 0.020f, gilt);
    }
    body.ball(root + Vec{0, 0.08f, 0.29f}, {0.040f, 0.050f, 0.026f}, all({{0.85f, 0.10f, 0.06f}, 0.05f, false, 0.5f}));
    // It runs through crown and knot and is thickest at both ends, 0.034 against 0.020 in the
    // middle.
    body.tube(
        {root + Vec{-0.56f, 0.10f, 0}, root + Vec{0.56f, 0.14f, 0}},
        [](float v) { return 0.020f + 0.014f * std::abs(2 * v - 1); }, gilt, 12);
    body.add(lock(
        {root - Vec{0, 0.02f, 0}, root + Vec{0, 0.20f, 0}, root + Vec{-0.06f, 0.36f, -0.05f},
         root + Vec{-0.26f, 0.46f, -0.12f}},
        [](float v) { return 0.15f * std::pow(1.05f - v, 0.3f); }, 1, 260, hair, 71));
}

}  // namespace

// An unknown likeness throws std::out_of_range. The gaze has to be set before head() is called,
// because the eyes are made there. For a man windy has no effect.
Body headOf(const std::string& likeness, Vec gaze, bool windy) {
    Traits traits = everybody().at(likeness);
    traits.gaze = gaze;
    Body all = head(traits);
    const Scalp scalp(traits);
    // The comma runs warriorsHair for what it adds to all, and then yields all as the result.
    if (traits.man) return warriorsHair(all, scalp, {0.140f, 0.108f, 0.098f}, traits.skin), all;
    // Whoever is neither a man nor the muse is dressed as the maiden, here and in dressOf. A new
    // lady in the table needs her own case in both.
    const Colour hair = likeness == "muse" ? Colour{0.165f, 0.125f, 0.150f} : Colour{0.225f, 0.155f, 0.125f};
    all.add(ladysHair(scalp, hair, windy));
    likeness == "muse" ? phoenixCrown(all, hair) : lotusCrown(all, hair);
    return all;
}

// Throws for an unknown likeness, as headOf does.
Body dressOf(const std::string& likeness, const Bones& bones) {
    if (everybody().at(likeness).man) {  // a lion of gold wards off what aims at the heart
        Sculpture lion;
        // Set on the chest, looking ahead and slightly upward.
        beastHead(lion, bones.at(0, 0.005f, 0.162f), (bones.ahead + bones.up * 0.10f).unit(), bones.up, 0.074f,
                  {1.0f, 0.80f, 0.40f}, {1, 0.30f, 0.06f}, false);
        Body body;
        // Translates the finish of the model into the Stuff of the studio. Shine is asked first,
        // so a shining part gets the strong 1.2 whatever its gloss is.
        body.add(lion, [](const Finish& f, float, float) {
            return f.shine > 0 ? Stuff{f.colour, 0.1f, false, 1.2f} : Stuff{f.colour, 0.22f, f.gloss > 0.6f};
        });
        return body;
    }
    const auto at = [&](float side, float high, float front) { return bones.at(side, high, front); };
    if (likeness == "muse") {
        Body all = gown(bones, {.cloth = {0.36f, 0.17f, 0.62f},
                                .under = {0.86f, 0.82f, 0.95f},
                                .trim = {0.95f, 0.78f, 0.48f},
                                .belt = {0.20f, 0.09f, 0.34f},
                                .gem = {0.66f, 0.20f, 0.85f}});
        // The scarf hangs from one elbow, passes behind the back at a front of -0.19 to -0.22, and
        // hangs down again from the other. Its parts at the elbows are plain offsets along the
        // axes, so they drop straight down even if the body leans.
        const Vec a = bones.elbow[0], c = bones.elbow[1];  // it lies over both arms
        all.add(ribbon(
            {a + Vec{-0.30f, -0.72f, 0.02f}, a + Vec{-0.20f, -0.34f, 0.02f}, a + Vec{-0.05f, 0.03f, -0.03f},
             at(-0.20f, 0.02f, -0.19f), at(0, -0.04f, -0.22f), at(0.20f, 0.02f, -0.19f), c + Vec{0.02f, 0.07f, -0.02f},
             c + Vec{0.08f, -0.22f, 0.02f}, c + Vec{0.04f, -0.46f, 0.02f}, c + Vec{0.06f, -0.70f, 0}},
            0.075f, {0, 0.2f, 1}, {0.74f, 0.80f, 0.98f}, {0.93f, 0.82f, 0.60f}));
        return all;
    }
    return gown(bones, {.cloth = {0.90f, 0.93f, 0.91f},
                        .under = {0.62f, 0.86f, 0.78f},
                        .trim = {0.90f, 0.76f, 0.44f},
                        .belt = {0.08f, 0.38f, 0.35f},
                        .gem = {0.30f, 0.85f, 0.65f},
                        .blossoms = false});
}

}  // namespace art::studio
