/*
 * Shapes and colours a head from one record of features. A name is looked up in a fixed table; the
 * record then goes both to the modelling, which walks inward along a ray until it meets a field of
 * blended solids, and to the painting, which lays colours over one another at a point of that
 * surface. The two share no stored state. They agree because they take the eye's measures and the
 * shortening below the eyes from the same helpers, so a change to either moves form and paint
 * together. Many other places are plain numbers written once for the form and once for the paint.
 */
#include "art/figures/model/Face.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

// Works channel by channel, so the skin's own hue carries through: {1.04, 0.76, 0.74} leaves red
// almost alone and takes about a quarter of green and blue.
Colour times(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b}; }
// It is 1 at x = 0, about 0.37 at one width to either side and about 0.02 at two, so callers need
// no bounds of their own. The width must not be 0.
float bell(float x, float width) { return std::exp(-(x * x) / (width * width)); }

// Form and paint both build this from the features, which keeps the painted eye on the modelled
// ball. Opening the lids changes `high` alone: 1.26 on a man gives 0.092 * 1.26 = 0.116, while
// middle and width stay.
struct Eye {
    float x, y = 0, half, high;  // its middle, half its width, how far it opens
    explicit Eye(const Features& f)
        : x(f.female ? 0.325f : 0.33f), half(f.female ? 0.185f : 0.178f), high((f.female ? 0.112f : 0.092f) * f.eyes) {}
};

}  // namespace

// The result multiplies a height before it is compared with the model's numbers, so lower parts
// are met sooner. With youth 1 the factor reaches 1.13, and a chin set at -0.94 appears at -0.94 /
// 1.13 = -0.83.
float lower(const Features& f, float y) { return 1 + 0.13f * f.youth * softly(0, -0.3f, y); }

// The table is built on the first call and lives until the program ends, so the reference stays
// valid. It is shared and const: whoever wants another gaze or age for one head must change a
// copy.
const Features& featuresOf(const std::string& name) {
    // Fields left out keep the defaults of Face.h: the soldier's tilt is 0.05, and no entry sets a
    // gaze. Those that are named must stand in the order in which Features declares them, or the
    // table does not compile.
    static const std::map<std::string, Features> all = {
        {"hero",
         {.spirit = 1,
          .jaw = 1.7f,
          .eyes = 1.26f,
          .tilt = 0.06f,
          .brow = 1.3f,
          .frown = 0.2f,
          .nose = 1.05f,
          .smile = 1.2f,
          .skin = {0.90f, 0.69f, 0.55f},
          .bone = 0.4f}},
        {"heroine",
         {.female = true,
          .jaw = 0.2f,
          .eyes = 1.08f,
          .tilt = 0.08f,
          .brow = 0.5f,
          .frown = -0.15f,
          .youth = 1,
          .mark = 1,
          .nose = 0.75f,
          .smile = 0.7f,
          .skin = {0.98f, 0.82f, 0.72f}}},
        {"soldier",
         {.age = 0.55f,
          .jaw = 1.4f,
          .eyes = 0.85f,
          .brow = 1.4f,
          .frown = 0.8f,
          .nose = 1.1f,
          .smile = 0,
          .skin = {0.84f, 0.63f, 0.50f}}},
        {"veteran",
         {.age = 0.85f,
          .jaw = 1.15f,
          .eyes = 0.70f,
          .tilt = 0.02f,
          .brow = 1.35f,
          .frown = 0.55f,
          .nose = 1.12f,
          .smile = -0.15f,
          .skin = {0.78f, 0.575f, 0.43f},
          .brows = {0.17f, 0.15f, 0.14f}}},
        {"peasant",
         {.age = 0.6f,
          .jaw = 1.0f,
          .full = 0.3f,
          .eyes = 0.80f,
          .tilt = 0.0f,
          .brow = 1.2f,
          .frown = -0.25f,
          .nose = 1.25f,
          .lips = 1.1f,
          .smile = 0.8f,
          .skin = {0.74f, 0.53f, 0.39f}}},
        {"smith",
         {.age = 0.45f,
          .jaw = 1.5f,
          .full = 0.25f,
          .eyes = 0.84f,
          .tilt = 0.03f,
          .brow = 1.8f,
          .frown = 0.3f,
          .scar = 0.8f,
          .nose = 1.3f,
          .lips = 1.1f,
          .smile = 0.3f,
          .skin = {0.72f, 0.50f, 0.38f}}},
        {"scholar",
         {.age = 0.3f,
          .jaw = 0.4f,
          .eyes = 0.82f,
          .tilt = 0.06f,
          .brow = 0.8f,
          .frown = -0.15f,
          .nose = 1.05f,
          .lips = 0.8f,
          .smile = 0.2f,
          .skin = {0.93f, 0.77f, 0.65f}}},
        {"florist",
         {.female = true,
          .jaw = 0.2f,
          .full = 0.8f,
          .eyes = 1.16f,
          .tilt = 0.0f,
          .brow = 0.5f,
          .frown = -0.2f,
          .youth = 1.3f,
          .mark = 1,
          .nose = 0.66f,
          .smile = 0.9f,
          .skin = {0.99f, 0.85f, 0.77f},
          .iris = {0.24f, 0.19f, 0.12f}}},
        {"physician",
         {.female = true,
          .jaw = 0.0f,
          .full = 0.2f,
          .eyes = 1.06f,
          .tilt = 0.02f,
          .brow = 0.55f,
          .frown = -0.1f,
          .youth = 0.8f,
          .nose = 0.72f,
          .lips = 1.1f,
          .smile = 0.4f,
          .skin = {0.97f, 0.81f, 0.70f}}},
        {"lady",
         {.female = true,
          .jaw = 0.25f,
          .full = 0.25f,
          .eyes = 1.12f,
          .tilt = 0.03f,
          .brow = 0.45f,
          .frown = -0.25f,
          .youth = 1,
          .mark = 1,
          .nose = 0.68f,
          .lips = 1.05f,
          .smile = 1.0f,
          .skin = {0.99f, 0.85f, 0.77f}}},
        {"merchant",
         {.age = 0.35f,
          .jaw = 0.9f,
          .full = 1,
          .eyes = 0.85f,
          .brow = 1.1f,
          .nose = 1.2f,
          .smile = 0.9f,
          .skin = {0.90f, 0.70f, 0.57f}}},
        {"elder",
         {.age = 1,
          .jaw = 0.9f,
          .eyes = 0.70f,
          .tilt = -0.02f,
          .brow = 1.1f,
          .nose = 1.25f,
          .smile = 0.4f,
          .skin = {0.83f, 0.63f, 0.50f},
          .brows = {0.85f, 0.84f, 0.82f}}},
        {"mage",
         {.age = 0.18f,
          .spirit = 1,
          .jaw = 0.7f,
          .eyes = 1.20f,
          .tilt = 0.10f,
          .brow = 1.0f,
          .frown = 0.2f,
          .nose = 1.05f,
          .lips = 0.9f,
          .smile = 0.8f,
          .skin = {0.93f, 0.75f, 0.62f},
          .iris = {0.25f, 0.16f, 0.13f},
          .bone = 0.6f,
          .hook = 0.4f}},
        {"sorceress",
         {.female = true,
          .jaw = 0.05f,
          .eyes = 0.98f,
          .tilt = 0.13f,
          .brow = 0.85f,
          .frown = 0.15f,
          .youth = 0.6f,
          .mark = 1,
          .nose = 0.82f,
          .lips = 1.35f,
          .smile = 0.35f,
          .skin = {0.99f, 0.83f, 0.75f},
          .iris = {0.30f, 0.13f, 0.20f}}},
        {"taoist",
         {.spirit = 1,
          .jaw = 1.0f,
          .eyes = 1.28f,
          .tilt = 0.07f,
          .brow = 1.1f,
          .frown = 0.1f,
          .nose = 0.95f,
          .smile = 1.3f,
          .skin = {0.93f, 0.74f, 0.60f},
          .iris = {0.26f, 0.16f, 0.08f},
          .bone = 0.35f}},
        {"fairy",
         {.female = true,
          .jaw = 0.75f,
          .full = 0.08f,
          .eyes = 1.15f,
          .tilt = 0.02f,
          .brow = 0.9f,
          .frown = -0.1f,
          .youth = 1.2f,
          .nose = 0.7f,
          .lips = 0.9f,
          .smile = 0.8f,
          .skin = {0.99f, 0.85f, 0.77f},
          .iris = {0.24f, 0.19f, 0.12f}}},
        {"boy",
         {.jaw = 0.6f,
          .full = 0.9f,
          .eyes = 1.32f,
          .tilt = 0.0f,
          .brow = 1.05f,
          .frown = -0.1f,
          .youth = 1.3f,
          .nose = 0.75f,
          .lips = 0.9f,
          .smile = 1.1f,
          .skin = {0.95f, 0.77f, 0.64f}}},
        {"fiend",
         {.age = 0.5f,
          .jaw = 1.5f,
          .eyes = 0.8f,
          .tilt = 0.20f,
          .brow = 2.0f,
          .frown = 1.5f,
          .scar = 1,
          .nose = 1.25f,
          .lips = 1.1f,
          .smile = -0.9f,
          .skin = {0.74f, 0.47f, 0.37f},
          .iris = {0.62f, 0.22f, 0.04f},
          .brows = {0.22f, 0.05f, 0.03f}}},
        {"tyrant",
         {.age = 0.35f,
          .jaw = 1.2f,
          .eyes = 0.86f,
          .tilt = 0.16f,
          .brow = 1.7f,
          .frown = 1.2f,
          .nose = 1.1f,
          .smile = -0.5f,
          .skin = {0.88f, 0.70f, 0.60f},
          .iris = {0.55f, 0.10f, 0.06f}}},
        {"judge",
         {.age = 0.75f,
          .jaw = 1.1f,
          .eyes = 1.0f,
          .tilt = 0.12f,
          .brow = 2.0f,
          .frown = 1.0f,
          .nose = 1.15f,
          .smile = -0.4f,
          .skin = {0.84f, 0.63f, 0.48f},
          .iris = {0.62f, 0.42f, 0.06f},
          .brows = {0.34f, 0.27f, 0.20f}}},
        {"ghoul",
         {.age = 0.9f,
          .jaw = 0.9f,
          .eyes = 0.95f,
          .tilt = 0.14f,
          .brow = 1.3f,
          .frown = 1.2f,
          .nose = 1.0f,
          .lips = 0.7f,
          .smile = -0.5f,
          .skin = {0.56f, 0.68f, 0.72f},
          .iris = {0.10f, 0.85f, 1.00f},
          .brows = {0.16f, 0.20f, 0.24f}}},
        {"clay",  // fired, as all of him (Hero.cpp)
         {.age = 0.3f,
          .jaw = 1.2f,
          .eyes = 0.70f,
          .brow = 1.2f,
          .frown = 0.2f,
          .nose = 1.1f,
          .smile = 0,
          .skin = {0.80f, 0.72f, 0.66f},
          .iris = {0.62f, 0.56f, 0.50f},
          .bone = 0.2f}},
        {"djinn",  // of sand, in the shade of a hood
         {.age = 1, .jaw = 0.8f, .brow = 1.5f, .frown = 1.3f, .nose = 1.1f, .skin = {0.66f, 0.45f, 0.25f}}},
        {"wight",  // long dead, and dry
         {.age = 1.0f,
          .jaw = 0.9f,
          .eyes = 0.95f,
          .tilt = 0.14f,
          .brow = 1.5f,
          .frown = 1.2f,
          .nose = 1.0f,
          .lips = 0.7f,
          .smile = -0.6f,
          .skin = {0.70f, 0.68f, 0.57f},
          .iris = {0.90f, 0.86f, 0.45f},
          .brows = {0.22f, 0.24f, 0.20f},
          .bone = 1}},
        {"assassin",
         {.female = true,
          .jaw = 0.25f,
          .eyes = 0.92f,
          .tilt = 0.14f,
          .brow = 0.8f,
          .frown = 0.5f,
          .youth = 0.7f,
          .nose = 0.8f,
          .smile = 0.0f,
          .skin = {0.95f, 0.79f, 0.71f},
          .iris = {0.36f, 0.14f, 0.42f}}},
        {"moonmaid",
         {.female = true,
          .jaw = 0.0f,
          .eyes = 1.3f,
          .tilt = 0.06f,
          .brow = 0.6f,
          .frown = -0.1f,
          .youth = 1.2f,
          .nose = 0.66f,
          .lips = 0.8f,
          .smile = 0.5f,
          .skin = {0.98f, 0.84f, 0.76f},
          .iris = {0.10f, 0.30f, 0.26f}}},
    };
    // The name must match exactly, capitals included; an unknown one ends in an exception, not in
    // some default face.
    const auto it = all.find(name);
    if (it == all.end()) throw std::runtime_error("nobody has the face of " + name);
    return it->second;
}

/// Negative inside. Both halves are alike.
static float inside(const Features& f, Vec p) {
    // Folding x first means that a solid placed at positive x shows on both sides. The height is
    // stretched by a factor taken from the unstretched one, just as painting does it.
    p.x = std::abs(p.x), p.y *= lower(f, p.y);
    // Narrows jaw, chin and cheeks by 6 %, but not the skull.
    const float slim = f.female ? 0.94f : 1.f;
    // The skull reaches up to 0.30 + 0.91 = 1.21 and back to -1.13, so the search in `sculpted`,
    // which begins at 1.6, starts outside it.
    float d = egg(p, {0, 0.30f, -0.13f}, {0.80f, 0.91f, 1.00f});
    // Half the jaw's width grows from 0.53 at jaw 0 to 0.575 at 1.5; the chin's solids below widen
    // with the same feature.
    d = join(d, egg(p, {0, -0.28f, 0.24f}, {(0.53f + 0.03f * f.jaw) * slim, 0.77f, 0.60f}), 0.26f);
    d = join(d, rod(p, {0, -0.90f, 0.60f}, {(0.27f + 0.08f * f.jaw) * slim, -0.60f, 0.10f}, 0.13f, 0.12f), 0.34f);
    d = join(d, egg(p, {0, -0.94f, 0.70f}, {0.10f + 0.05f * f.jaw, 0.12f, 0.14f}), 0.24f);
    d = join(d, ball(p, {0.36f * slim, -0.22f, 0.50f}, 0.23f - 0.03f * f.age), 0.26f);
    // and what fills them beside nose and mouth, less with the years
    d = join(d, egg(p, {0.25f * slim, -0.42f, 0.58f}, {0.22f, 0.26f, 0.235f - 0.03f * f.age}), 0.30f);
    // The test matters: with `full` at 0 the ball would still have a radius of 0.18 and fatten a
    // lean face. The hollow for `bone` and the hump for `hook` are guarded for the same reason.
    if (f.full > 0) d = join(d, ball(p, {0.36f, -0.56f, 0.40f}, 0.18f + 0.08f * f.full), 0.30f);
    if (f.bone > 0) {
        d = carve(d, ball(p, {0.74f, 0.05f, 0.90f}, 0.10f + 0.075f * f.bone), 0.20f);
    }
    if (!f.female) d = join(d, rod(p, {0.10f, 0.21f, 0.80f}, {0.50f, 0.20f, 0.60f}, 0.065f, 0.06f), 0.12f);
    const Eye eye(f);
    // The socket must be carved before the eyeball is set in, or the carving would eat the ball.
    // It reaches back to 1.00 - 0.20 = 0.80, and the ball comes forward to 0.64 + 0.185 = 0.825,
    // so it just rises from the hollow.
    d = carve(d, egg(p, {eye.x, 0, 1.00f}, {0.23f, 0.15f, 0.20f}), 0.16f);
    d = join(d, egg(p, {eye.x, 0, 0.64f}, {0.21f, 0.17f, 0.185f}), 0.03f);
    // the nose
    const float n = f.nose * (f.female ? 0.90f : 1.f), low = 0.05f * f.hook;
    // `n` scales the nose's thickness and how far it stands out, while `low` drops its tip. A hook
    // of 0.4 gives low = 0.02 and moves the tip from -0.365 to -0.385.
    d = join(d, rod(p, {0, 0.14f, 0.82f}, {0, -0.34f - low, 0.955f + 0.05f * n}, 0.052f * n, 0.062f * n), 0.17f);
    if (f.hook > 0) d = join(d, ball(p, {0, -0.06f, 0.86f + 0.05f * f.hook}, 0.05f), 0.10f);
    d = join(d, ball(p, {0, -0.365f - low, 0.965f + 0.05f * n}, 0.078f * n), 0.08f);
    d = join(d, egg(p, {0.092f * n, -0.39f - 0.7f * low, 0.92f}, {0.062f * n, 0.055f, 0.085f}), 0.05f);
    // the mouth
    d = join(d, egg(p, {0, -0.67f, 0.66f}, {0.30f, 0.26f, 0.22f}), 0.22f);
    const float l = f.lips;
    // The upper lip begins at x = 0.03, which, mirrored, leaves a small dip in the middle; the
    // lower one begins at 0 and is full there. A smile lifts the outer ends of both.
    d = join(d, rod(p, {0.03f, -0.615f, 0.905f}, {0.17f, -0.645f + 0.02f * f.smile, 0.82f}, 0.036f * l, 0.014f),
             0.035f);
    d = join(d, rod(p, {0, -0.712f, 0.893f}, {0.13f, -0.69f + 0.02f * f.smile, 0.83f}, 0.046f * l, 0.018f), 0.04f);
    return d;
}

/// What years do to a surface: furrows, bags, folds beside the mouth; cheeks and temples sink in.
static float years(const Features& f, Vec p) {
    // The sum is a change of radius: below zero it cuts a furrow, above zero it raises a fold.
    // Heights are stretched as in `inside`, so the marks follow the shortened face.
    const float x = std::abs(p.x), y = p.y * lower(f, p.y);
    const Eye eye(f);
    const float e = (x - eye.x) / eye.half;
    float out = 0;
    // Four lines cross the forehead at about 0.385, 0.473, 0.561 and 0.649. The shifted sine keeps
    // them from running parallel, and the higher ones end sooner toward the temples.
    for (int i = 0; i < 4; ++i) {
        const float k = float(i), line = 0.385f + 0.088f * k + 0.022f * std::sin(x * 9 + 1.7f * k);
        out -= 0.011f * bell(y - line, 0.017f) * softly(0.58f - 0.04f * k, 0.25f, x);
    }
    // One furrow at x = 0.055 becomes two between the brows, since x is mirrored; the two soft
    // steps end it above and below.
    out -= 0.016f * bell(x - 0.055f, 0.016f) * softly(0.08f, 0.17f, y) * softly(0.40f, 0.28f, y);
    out -= 0.050f * bell(x - 0.70f, 0.16f) * bell(y - 0.28f, 0.20f);
    // The deepest change, 0.070 at age 1, hollows the cheek. The next line raises the cheekbone
    // above it, which makes the hollow read more strongly.
    out -= 0.070f * bell(x - 0.50f, 0.16f) * bell(y + 0.56f, 0.19f);
    out += 0.022f * bell(x - 0.50f, 0.15f) * bell(y + 0.20f, 0.09f);
    out += 0.022f * bell(e - 0.45f, 0.75f) * bell(y - 0.105f, 0.035f);  // lids hang over the outer corners
    // The bag hangs lowest under the middle of the eye, at -0.160, and rises to -0.130 at both
    // corners. The swelling lies on this curve and its groove 0.055 below.
    const float bag = -0.130f - 0.030f * (1 - e * e);
    out += 0.020f * bell(e, 0.95f) * bell(y - bag, 0.030f) -
           0.026f * bell(e + 0.1f, 1.0f) * bell(y - bag + 0.055f, 0.020f);
    // The fold starts beside the nose at x = 0.150 and runs out to 0.320 near the chin. `along`
    // fades both ends, and the flesh swells 0.075 outside the groove.
    const float fold = 0.150f + 0.170f * softly(-0.34f, -0.74f, y),
                along = softly(-0.30f, -0.42f, y) * softly(-0.84f, -0.66f, y);
    out += along * (0.024f * bell(x - fold - 0.075f, 0.055f) - 0.026f * bell(x - fold, 0.024f));
    // Age scales the whole sum, so 0.5 gives furrows half as deep. The step in z keeps them off
    // the back of the head, which the tests of x and y alone cannot tell from the front.
    return out * f.age * softly(0.05f, 0.4f, p.z);
}

// Heights are in the face's stretched measure, with the eyes at 0. The caller may go a little
// beyond both ends, since it fades the stroke there.
float browAt(const Features& f, float t) {
    const float at = std::clamp(t, 0.f, 1.f);
    // These brows climb from 0.165 to about 0.237 at 0.7 of their length and fall to 0.215 at the
    // end. A frown pulls the inner end down by at most 0.03 for each unit and leaves the outer end
    // alone.
    if (f.spirit > 0) return 0.165f + 0.155f * at - 0.105f * at * at * at - 0.03f * f.frown * (1 - at);
    // An arch that is back near its first height at the outer end: 0.205 inside and about 0.201
    // outside for a man. Frown works on the inner 0.6 of it; at 1.5 it lowers the inner end by
    // 0.105, and a negative one lifts it.
    return 0.205f + (f.female ? 0.015f : 0.f) + 0.085f * std::sin(std::clamp(t, 0.f, 1.f) * 2.5f) - 0.055f * t * t -
           f.frown * 0.07f * softly(0.6f, 0, t);
}

// Walks along `way` from 1.6 and moves by the field's value: inward while that is positive, back
// outward if it went too deep. `way` should have length 1, as the radius is returned in multiples
// of it.
float sculpted(const Features& f, Vec way) {
    float r = 1.6f;
    for (int i = 0; i < 24; ++i) {
        const float d = inside(f, way * r);
        // Taking 0.85 of the value leaves room where the blended field overstates the distance;
        // 0.4 moves r from 1.6 to 1.26. The last step is still taken before the test ends the
        // loop, and after 24 steps the radius reached so far is used.
        r -= d * 0.85f;
        if (std::abs(d) < 0.0015f) break;
    }
    // The furrows are added once, at the point found on the smooth head. Inside the loop such fine
    // grooves would disturb the steps.
    return f.age > 0 ? r + years(f, way * r) : r;
}

// Works like paint: each layer is mixed over the colour so far, so the order decides what covers
// what. Skin and shadows come first, then eye, lashes, brow, nose and lips, and last the mark, the
// scar and the traces of age.
Colour painted(const Features& f, Vec at) {
    // The mirrored x serves whatever is alike on both sides. Skin grain, the gleam in the eyes,
    // the scar and the age spots use `at.x` instead, so that the halves differ.
    const float side = at.x < 0 ? -1.f : 1.f, x = std::abs(at.x), y = at.y * lower(f, at.y);
    const float front = softly(0.1f, 0.5f, at.z);
    Colour c = f.skin;
    // warmth where blood is near, and coolness around the jaw
    const float blush = (f.female ? 0.26f : 0.16f) * bell(x - 0.44f, 0.26f) * bell(y + 0.27f, 0.20f) +
                        0.16f * bell(x, 0.12f) * bell(y + 0.36f, 0.12f);
    // At its strongest the cheek takes 0.26 of the warm tint on a woman and 0.16 on a man; the tip
    // of the nose takes 0.16 on both.
    c = mixed(c, times(c, {1.04f, 0.76f, 0.74f}), blush * front);
    // The shade of a shaven beard. Adding 0.2 * x makes it start lower toward the sides: at -0.52
    // in the middle, but at -0.60 where x is 0.4.
    if (!f.female) c = mixed(c, times(c, {0.86f, 0.88f, 0.90f}), 0.5f * softly(-0.52f, -0.75f, y + 0.2f * x));
    // no skin is even, and less so with the years
    const float uneven = std::sin(21 * at.x + 3 * std::sin(17 * at.y)) * std::sin(19 * at.y + 2 * std::sin(13 * at.x)) +
                         0.6f * std::sin(57 * at.x + 4 * std::sin(41 * at.y)) * std::sin(63 * at.y);
    // The grain lies between -1.6 and 1.6, so an old man's skin varies by up to 0.036 * 1.6, about
    // 6 %, and a woman's by 1 %. Full spirit leaves a man a fifth of it.
    c = c * (1 + (f.female ? 0.006f : (0.020f + 0.016f * f.age) * (1 - 0.8f * f.spirit)) * uneven);
    // What follows looks mainly at x and y, so without this return a second face would be painted
    // on the back of the head.
    if (front <= 0) return c;

    // the eye, in its own measure: -1 at the inner corner, 1 at the outer one
    const Eye eye(f);
    // `ey` is the height over the slanted axis of the eye. A tilt of 0.10 puts the outer corner
    // 0.06 above the middle and the inner one 0.06 below it.
    const float e = (x - eye.x) / eye.half, slant = f.tilt * e * 0.6f, ey = y - eye.y - slant;
    // The highest point lies slightly outside the middle, and the curve ends at e = -0.96 and
    // 1.08. Beyond these the clamp matters, as a fractional power of a negative number is not a
    // number.
    const float arch = std::max(0.f, 1 - std::pow(std::abs(e - 0.06f) / 1.02f, 2.3f));
    // With `high` at 0.116 the upper lid stands 0.100 over the axis and the lower one 0.053 under
    // it. Age lowers the outer part of the upper lid by up to 30 %.
    const float lid = eye.high * std::pow(arch, 0.75f) * 0.86f * (1 - 0.30f * f.age * softly(-0.2f, 0.8f, e)),
                low = -eye.high * 0.46f * std::max(0.f, 1 - std::pow(std::abs(e + 0.05f) / 1.0f, 2.4f));
    // A fifth of the brow's colour goes into the lashes, so an elder's white brows still leave
    // them dark, near 0.23.
    const Colour lash = mixed(f.brows, {0.07f, 0.045f, 0.04f}, 0.8f),
                 shadow = times(f.skin, f.female ? Colour{0.80f, 0.55f, 0.52f} : Colour{0.78f, 0.62f, 0.56f});
    // These shadows are laid before the eyeball, which covers whatever part of them falls between
    // the lids.
    c = mixed(c, shadow, 0.38f * bell(e - 0.1f, 1.15f) * bell(ey - eye.high * 1.0f, 0.075f));  // the upper lid
    c = mixed(c, shadow, 0.28f * bell(e, 0.9f) * bell(ey + eye.high * 0.85f, 0.05f));
    // How far the point lies between the lids, with soft edges. Past the corners both lids are at
    // 0, and without the limit on e a faint line would run on across the temple and the nose.
    const float in = std::abs(e) < 1.05f ? softly(-0.006f, 0.006f, lid - ey) * softly(-0.006f, 0.006f, ey - low) : 0;
    if (in > 0) {
        // Spirit brightens the white and age yellows it; the line after reddens both corners.
        Colour white = mixed({0.91f + 0.04f * f.spirit, 0.87f + 0.06f * f.spirit, 0.84f + 0.06f * f.spirit},
                             {0.78f, 0.70f, 0.62f}, f.age);
        white = mixed(white, {0.74f, 0.53f, 0.48f}, 0.75f * softly(0.50f, 1.f, std::abs(e)));
        // `side` undoes the mirroring, so a gaze moves both irises toward negative x and the eyes
        // do not squint. For the hero the radius is 0.116 * 0.68 + 0.012 = 0.091 around a centre
        // 0.028 up, which reaches beyond both lids.
        const float ix = x - eye.x + (0.004f + f.gaze) * side, iy = ey - eye.high * 0.24f, r = std::hypot(ix, iy),
                    size = eye.high * (0.80f - 0.12f * f.spirit) + 0.012f;  // both lids lie over it: a whole one stares
        const bool speaks = f.gaze > 0;  // seen from so near, a bright flat eye stares
        Colour ball = white;
        const float iris = softly(size + 0.008f, size - 0.008f, r);
        // Brighter toward the bottom, away from the gleam. The dark rim and then the pupil are
        // mixed over it, so neither is lightened again.
        Colour inner = mixed(f.iris * 0.55f, f.iris * (speaks ? 1.8f : 2.5f), softly(0.5f * size, -0.8f * size, iy));
        inner = mixed(inner, f.iris * 0.25f, softly(size * 0.70f, size * 0.98f, r));
        inner = mixed(inner, {0.03f, 0.02f, 0.02f}, softly(size * 0.48f, size * 0.36f, r));
        ball = mixed(ball, inner, iris);
        ball = ball * (1 - (speaks ? 0.72f : 0.55f) *
                               softly(speaks ? 0.9f * eye.high : 0.080f, 0.0f, lid - ey));  // the lid's own shadow
        // light of the window, on the same side in both eyes
        const float under = eye.high * 0.62f - 0.028f,  // a heavy lid would hide it
            gleam = speaks ? std::min(size * 0.42f, under) : size * (0.42f - 0.17f * f.spirit);
        // Using `at.x` here puts the gleam on the same side of both eyes. `under` is the lid's
        // 0.86 of `high` less the 0.24 at which the iris sits, less 0.028 for the gleam's own
        // radius.
        const float hx = at.x - side * eye.x + 0.030f + f.gaze, hy = iy - gleam;
        ball = mixed(ball, {1, 1, 1},
                     0.9f * softly(0.026f + 0.010f * f.spirit, 0.012f + 0.008f * f.spirit, std::hypot(hx, hy)));
        ball =
            mixed(ball, {0.9f, 0.85f, 0.8f}, 0.5f * softly(0.026f, 0.010f, std::hypot(hx - 0.055f, hy + size * 0.95f)));
        c = mixed(c, ball, in);
    }
    if (std::abs(e) < 1.35f) {
        const float out = softly(-1.f, 0.9f, e);
        // The line thickens outward, more so on a woman, and tapers to nothing at e = -1.06 and
        // 1.32, so it runs on a little past the outer corner.
        const float thick = (f.female ? (0.013f + 0.017f * out) * (1 - 0.6f * f.age)
                                      : (0.007f + 0.007f * out * (1 - f.age)) * (1 + 0.9f * f.spirit)) *
                            softly(1.32f, 0.9f, e) * softly(-1.06f, -0.8f, e);
        // Past e = 0.98 the lash line leaves the lid and climbs as a small wing: at 1.2 it is 0.22
        // * 0.07 = 0.015 high.
        const float edge = e > 0.98f ? (e - 0.98f) * 0.07f : lid;
        // The soft edge alone would still draw a line about 0.007 wide where the thickness is 0,
        // hence the cut at 0.003.
        c = mixed(
            c, lash,
            softly(thick + 0.007f, thick - 0.004f, std::abs(ey - edge - thick * 0.5f)) * (thick > 0.003f ? 1.f : 0.f));
        // the fold over it, and the lower lashes
        const float fold = lid + 0.036f + 0.012f * out;
        // The crease keeps 0.036 to 0.048 over the lid, so it rises and sinks with how far the eye
        // is open.
        c = mixed(
            c, shadow * 0.72f,
            0.75f * softly(0.012f, 0.003f, std::abs(ey - fold)) * softly(-0.98f, -0.5f, e) * softly(1.2f, 0.8f, e));
        c = mixed(c, lash,
                  (f.female ? 0.5f : 0.4f) * softly(0.010f, 0.003f, std::abs(ey - low + 0.003f)) *
                      softly(-0.9f, 0.2f, e) * softly(1.08f, 0.9f, e));
    }
    // the brow: a soft stroke, thickest at a third of its length
    {
        // `t` is 0 at the inner end and 1 at the outer one, the measure `browAt` expects. The
        // limits below lie just outside the fades at -0.06 and 1.06, so they cut nothing visible.
        const float from = f.female ? 0.13f : 0.115f, to = f.female ? 0.56f : 0.58f, t = (x - from) / (to - from);
        if (t > -0.1f && t < 1.1f) {
            const float line = browAt(f, t);
            // Half the stroke's width: for a brow of 1 up to about 0.037 in the inner part, and
            // about 0.019 from t = 0.68 on, where the clamp holds the sine near its end.
            const float thick =
                (0.016f + 0.016f * std::sin(std::clamp(t * 1.1f + 0.25f, 0.f, 1.f) * 3.1f)) * f.brow * 1.15f;
            // Fine slanting stripes pass for hairs; they vary the cover between 0.76 and 1 and so
            // never open a gap.
            const float hair = 0.88f + 0.12f * std::sin(x * 190 - (y - line) * 120);
            const float cover = softly(thick + 0.014f, thick - 0.012f, std::abs(y - line)) * softly(-0.06f, 0.12f, t) *
                                softly(1.06f, 0.85f, t);
            c = mixed(c, f.brows, 0.92f * cover * hair);
        }
    }
    // sides and holes of the nose
    c = mixed(c, shadow, 0.18f * bell(x - 0.085f, 0.045f) * softly(-0.36f, -0.1f, y) * softly(0.22f, 0.05f, y));
    // The holes keep their place whatever `f.nose` is, whereas the wings in `inside` move with it.
    c = mixed(c, shadow * 0.45f, 0.85f * bell(x - 0.060f, 0.026f) * bell(y + 0.432f, 0.014f));
    c = mixed(c, shadow * 0.85f, 0.28f * bell(x - 0.150f, 0.018f) * bell(y + 0.39f, 0.04f));
    // lips
    {
        const float half = f.female ? 0.185f : 0.205f, t = x / half;
        if (t < 1.15f) {
            // A smile bends the line by the square of the distance, so the middle stays and the
            // corners move: 1.2 lifts them by 0.048, -0.9 lowers them by 0.036.
            const float corner = 0.040f * f.smile * t * t, line = -0.662f + corner + 0.010f * bell(x, 0.03f) * -1;
            // Heights of the upper and lower lip over and under the line, both closing at t = 1.
            // The clamp is needed because t runs on to 1.15, where the root would have a negative
            // argument.
            const float bow = 0.052f * f.lips * std::sqrt(std::max(0.f, 1 - t * t)) * (1 - 0.28f * bell(x, 0.035f)),
                        under = 0.082f * f.lips * std::pow(std::max(0.f, 1 - t * t), 0.7f);
            // A woman's painted red gives way to the bare lip with the years, by 0.8 of the way at
            // age 1.
            const Colour bare = times(f.skin, {0.90f, 0.64f, 0.62f}),
                         red = f.female ? mixed({0.80f, 0.30f, 0.30f}, bare, 0.8f * f.age) : bare;
            const float upper = softly(-0.008f, 0.010f, bow - (y - line)) * softly(-0.002f, 0.004f, y - line),
                        lower = softly(-0.010f, 0.012f, under - (line - y)) * softly(-0.004f, 0.002f, line - y);
            const float strength = f.female ? 0.88f : 0.75f;
            // The upper lip is darkened and the lower one lightened, with a small gleam in its
            // middle, as under light from above.
            c = mixed(c, red * 0.86f, upper * strength);
            c = mixed(c,
                      mixed(red * 1.06f, {1, 0.86f, 0.84f}, 0.35f * bell(x, 0.07f) * bell(y - line + 0.040f, 0.016f)),
                      lower * strength);
            // The parting comes last so that it stays dark over the edges of both lips. It fades
            // out at 1.12, just inside the limit of 1.15.
            c = mixed(c, red * 0.36f, 0.9f * softly(0.011f, 0.002f, std::abs(y - line)) * softly(1.12f, 0.95f, t));
        }
        c = mixed(c, shadow, 0.35f * bell(x, 0.13f) * bell(y + 0.80f, 0.028f));
    }
    // `mark` is a switch here: any value above 0 paints it in full. Two ellipses give three
    // petals, since the slanted one is mirrored; `petal` is 1 on their edge, and the smaller value
    // wins where they meet.
    if (f.mark > 0) {  // three petals and a pearl between the brows
        const float py = y - 0.46f,
                    petal = std::min(std::hypot(x / 0.021f, (py - 0.055f) / 0.058f),
                                     std::hypot((x - 0.040f) / 0.019f, (py - 0.020f - 0.5f * x) / 0.036f));
        c = mixed(c, {0.86f, 0.10f, 0.12f}, 0.92f * softly(1.15f, 0.75f, petal));
        c = mixed(c, {0.98f, 0.80f, 0.42f}, softly(0.022f, 0.012f, std::hypot(x, py + 0.022f)));
    }
    if (f.scar > 0 && at.x > 0) {
        // The scar leans outward as it descends, from x = 0.40 at height 0.1 to about 0.48 at
        // -0.4. The last factor breaks it off over the open eye, so the ball is not scarred.
        const float line = 0.40f - 0.16f * (y - 0.1f) + 0.012f * std::sin(y * 19),
                    along = softly(0.56f, 0.44f, y) * softly(-0.46f, -0.34f, y) *
                            (std::abs(ey) < eye.high && std::abs(e) < 1 ? 0.f : 1.f);
        c = mixed(c, times(f.skin, {0.62f, 0.34f, 0.32f}), f.scar * along * bell(x - line, 0.026f));
        // A thin light ridge, 0.006 beside the middle of the dark stroke, makes the scar look
        // raised.
        c = mixed(c, times(f.skin, {1.2f, 1.05f, 1.0f}), 0.8f * f.scar * along * bell(x - line - 0.006f, 0.010f));
    }
    // what years have drawn
    if (f.age > 0) {
        const Colour line = shadow * 0.80f;
        // This shade under the eye and the next on the cheek darken places that `years` shapes, so
        // moving one calls for moving the other.
        c = mixed(c, times(f.skin, {0.72f, 0.54f, 0.54f}), 0.45f * f.age * bell(e, 1.0f) * bell(ey + 0.15f, 0.050f));
        c = mixed(c, times(f.skin, {0.74f, 0.62f, 0.58f}),
                  0.50f * f.age * bell(x - 0.50f, 0.17f) * bell(y + 0.52f, 0.18f));
        // Place and size of the spots. They are compared with `at.x`, so none is repeated on the
        // other side.
        static constexpr float spots[][3] = {{-0.60f, 0.44f, 0.050f}, {-0.47f, 0.57f, 0.030f}, {0.58f, 0.37f, 0.045f},
                                             {0.40f, 0.62f, 0.030f},  {-0.20f, 0.72f, 0.036f}, {-0.58f, -0.13f, 0.034f},
                                             {0.60f, -0.12f, 0.036f}};
        for (const auto& [sx, sy, size] : spots) {
            // The 1.3 makes a spot wider than high, and the sine frays its edge by up to a fifth.
            const float r = std::hypot(at.x - sx, 1.3f * (y - sy)) * (1 + 0.2f * std::sin(60 * at.x + 50 * y));
            // They appear above age 0.75 and are strongest at 1, so a judge of 0.75 has none and a
            // veteran of 0.85 has faint ones.
            c = mixed(c, times(f.skin, {0.70f, 0.55f, 0.47f}),
                      0.42f * softly(0.75f, 1.f, f.age) * softly(1.4f * size, 0.3f * size, r));
        }
        // The drawn line runs somewhat nearer to the nose than the groove cut in `years`.
        const float fold = 0.13f + 0.13f * softly(-0.42f, -0.70f, y);
        c = mixed(c, line,
                  0.65f * f.age * bell(x - fold, 0.014f) * softly(-0.36f, -0.44f, y) * softly(-0.74f, -0.62f, y));
        for (int i = 0; i < 3; ++i)
            c = mixed(c, line,
                      0.45f * f.age * bell(y - 0.42f - 0.10f * float(i) - 0.03f * std::cos(x * 5 + float(i)), 0.009f) *
                          softly(0.50f, 0.3f, x));
        c = mixed(c, line,
                  0.5f * f.age * bell(ey + 0.115f + 0.04f * (1 - e * e), 0.012f) * softly(1.0f, 0.6f, std::abs(e)));
        // Three creases spread from the outer corner: 0.03 apart at x = 0.53 and about 0.06 at
        // 0.62.
        for (int i = -1; i <= 1; ++i)
            c = mixed(c, line,
                      0.55f * f.age * bell(y - 0.02f - float(i) * (0.03f + (x - 0.53f) * 0.35f), 0.007f) *
                          softly(0.54f, 0.57f, x) * softly(0.68f, 0.62f, x));
    }
    return c;
}

}  // namespace art
