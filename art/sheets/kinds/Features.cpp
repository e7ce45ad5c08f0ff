/*
 * Paints a face over the plain head of a portrait, in strokes and thin layers. paintFeatures
 * copies the portrait into a Painting, lets a Countenance paint there through a Hand, and blends
 * the result back where the skin mask allows. Countenance works in coordinates of the face: x is 0
 * on the middle line, y grows upward, and a side of -1 or 1 mirrors a shape. It goes from broad
 * shadow to single hairs, so later steps lie over earlier ones. Hairs are strewn by dice with
 * fixed seeds, which gives the same face each time.
 */
#include "art/sheets/kinds/Features.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Face.h"
#include "art/figures/model/Headgear.h"
#include "art/sheets/kinds/Hand.h"

namespace art {

using namespace features;

namespace {

// Holds references to the hand, the features and the outfit, so these must outlive it. Its methods
// change nothing in the object; the marks go through the hand into the painting.
class Countenance {
public:
    Countenance(const Hand& hand, const Features& f, const Outfit& outfit)
        : hand(hand), f(f), outfit(outfit), helm(outfit.wears("helm")) {}

    // The order matters. Stubble tints the skin before its hairs are drawn, the ear covers the
    // hair at the temple, a brow lies over its eye's socket and lids, and the scar comes last so
    // that it cuts through the brow.
    void paint() const {
        planes();
        blood();
        for (const float side : {-1.f, 1.f}) socket(side);
        nose();
        mouth();
        years();
        stubble();
        hairs();
        hairline();
        if (helm.empty() || helm == "band") ear();
        for (const float side : {-1.f, 1.f}) eye(side), brow(side);
        if (f.scar > 0) scar();
    }

private:
    // Shared by the methods: shade for soft hollows, deep for narrow creases, lamp for whatever
    // catches the light.
    static constexpr Colour shade{0.60f, 0.42f, 0.36f}, deep{0.28f, 0.15f, 0.12f}, lamp{1.0f, 0.86f, 0.68f};

    /// The light falls from his left: the side that turns away from it is darker.
    static float dark(float side) { return side < 0 ? 1.f : 0.72f; }
    // The counterpart of dark: shadows weigh 1 and 0.72 on the two sides, lights 0.6 and 1, so the
    // same mirrored shape is modelled unevenly.
    static float bright(float side) { return side < 0 ? 0.6f : 1.f; }

    // Lays down the large forms before any feature, or the shadows would dull the finer marks made
    // later.
    void planes() const {
        // One broad, very soft shadow over the side turned from the light. It has no mirror image;
        // the smaller shapes after it are painted on both sides.
        hand.glaze(hand.area({{-0.36f, 0.50f},
                              {-0.46f, 0},
                              {-0.36f, -0.40f},
                              {-0.30f, -0.90f},
                              {-0.70f, -0.70f},
                              {-0.90f, 0},
                              {-0.75f, 0.50f}},
                             0.14f),
                   {0.62f, 0.50f, 0.48f}, 0.42f);
        for (const float s : {-1.f, 1.f}) {
            // temple, hollow of the cheek, side of the jaw
            hand.glaze(hand.area(mirrored({{0.62f, 0.46f}, {0.74f, 0.20f}, {0.66f, 0.02f}, {0.58f, 0.22f}}, s), 0.07f),
                       shade, 0.45f * dark(s));
            // The hollow deepens with age and bone and is filled by fullness. With age and bone at
            // 1 it has 0.76 on the dark side; a full face keeps 0.3 of that, about 0.23.
            hand.glaze(hand.area(mirrored({{0.70f, -0.20f},
                                           {0.50f, -0.40f},
                                           {0.33f, -0.62f},
                                           {0.36f, -0.82f},
                                           {0.56f, -0.72f},
                                           {0.70f, -0.45f}},
                                          s),
                                 0.12f),
                       shade, (0.14f + 0.40f * f.age + 0.22f * f.bone) * dark(s) * (1 - 0.7f * f.full));
            // cheekbone and the bone over the eye
            hand.light(
                hand.area(
                    mirrored({{0.24f, -0.22f}, {0.42f, -0.17f}, {0.60f, -0.10f}, {0.56f, -0.24f}, {0.38f, -0.33f}}, s),
                    0.05f),
                lamp, (0.17f + 0.10f * f.bone) * bright(s));
            hand.light(hand.area(mirrored({{0.14f, 0.32f}, {0.34f, 0.37f}, {0.52f, 0.33f}, {0.34f, 0.29f}}, s), 0.035f),
                       lamp, 0.15f * bright(s));
        }
        // Forehead and chin are lit once, and the forehead's patch is moved toward the light, not
        // centred.
        hand.light(hand.area({{-0.10f, 0.42f}, {0.24f, 0.44f}, {0.30f, 0.64f}, {0.05f, 0.68f}}, 0.10f), lamp, 0.13f);
        hand.light(hand.area({{-0.08f, -0.93f}, {0.10f, -0.92f}, {0.09f, -1.00f}, {-0.06f, -1.01f}}, 0.04f), lamp,
                   0.16f);
    }
    /// Wind and sun have reddened what stands out.
    void blood() const {
        // Red stays near 1 while green and blue are lower, so the tint warms the skin more than it
        // darkens it.
        constexpr Colour red{0.98f, 0.74f, 0.68f};
        for (const float s : {-1.f, 1.f})
            hand.glaze(
                hand.area(mirrored({{0.24f, -0.16f}, {0.48f, -0.10f}, {0.60f, -0.22f}, {0.40f, -0.38f}}, s), 0.09f),
                red, 0.42f);
        hand.glaze(hand.area({{-0.07f, -0.24f}, {0.07f, -0.24f}, {0.11f, -0.38f}, {-0.11f, -0.38f}}, 0.04f), red,
                   0.50f);
    }
    // Two layers: a wide one for the whole hollow and a small one at the root of the nose, where
    // both add up. More bone makes both stronger.
    void socket(float s) const {
        // dark between brow and eye, darkest beside the root of the nose
        hand.glaze(
            hand.area(
                mirrored(
                    {{0.10f, 0.15f}, {0.30f, 0.17f}, {0.54f, 0.14f}, {0.56f, 0.00f}, {0.34f, -0.09f}, {0.14f, -0.07f}},
                    s),
                0.045f),
            shade, (0.36f + 0.26f * f.bone) * dark(s));
        hand.glaze(hand.area(mirrored({{0.085f, 0.14f}, {0.19f, 0.13f}, {0.17f, 0.02f}, {0.11f, -0.02f}}, s), 0.028f),
                   shade, (0.48f + 0.30f * f.bone) * dark(s));
    }
    /// How high the lids run, from the inner corner (-1) to the outer one (1).
    float lid(float e, bool upper) const {
        const float slant = 0.035f * e + 0.4f * f.tilt * e;
        // The inner max is needed: at e = 1 the term is 1 - 1.08 to the power 2.4, below zero, and
        // a fractional power of a negative number is not a number. A lid value above 1 lowers the
        // outer half alone.
        if (upper)
            return slant - 0.020f * std::max(0.f, f.lid - 1) * std::max(0.f, e) +
                   0.074f * f.eyes * std::pow(std::max(0.f, 1 - std::pow(std::abs(e + 0.08f), 2.4f)), 0.8f);
        return slant - 0.040f * std::pow(std::max(0.f, 1 - std::pow(std::abs(e - 0.12f), 2.2f)), 0.9f);
    }
    // Nine points along a lid, raised by off. from and to may pass the corners, for lashes and
    // folds that run on: x continues, while the lid's height stays at that of the corner. more
    // tips the line, up at the outer end if positive.
    Line along(float s, bool upper, float from, float to, float off, float more = 0) const {
        Line line;
        for (int i = 0; i <= 8; ++i) {
            const float e = std::lerp(from, to, float(i) / 8);
            line.push_back({s * (middle + half * e), lid(std::clamp(e, -1.f, 1.f), upper) + off + more * e});
        }
        return line;
    }
    void eye(float s) const {
        const Colour lash{0.07f, 0.045f, 0.04f};
        // Along the upper lid outward, then back along the lower one. The first and last points of
        // the way back are dropped, so that the corners belong to the upper lid and the outline
        // has no doubled or crossing points there.
        Line outline = along(s, true, -1, 1, 0), below = along(s, false, 1, -1, 0);
        outline.insert(outline.end(), below.begin() + 1, below.end() - 1);
        // Iris, pupil and lid shadow are cut to this shape. With eyes at 1 the lid peaks near
        // 0.071 while the iris reaches 0.012 + 0.074 = 0.086, so its top is hidden as in a real
        // eye.
        const Painting::Cut open = hand.area(outline, 0.003f);
        hand.lay(open, Colour{0.90f, 0.86f, 0.82f} * (s < 0 ? 0.93f : 1.f));
        // the ball is round: darker in both corners, and under the lid
        hand.glaze(hand.within(hand.stroke(along(s, true, -1.1f, 1.1f, -0.006f), 0.050f, 0.012f, 0.5f, 0.8f), open),
                   {0.42f, 0.34f, 0.32f}, 0.9f);
        // gaze is subtracted after the mirroring, so both eyes turn the same way; mirrored, it
        // would make him squint.
        const float x = s * middle - f.gaze, y = 0.012f;
        const auto round = [&](float dx, float dy, float r, float soft) {
            Line circle;
            // Ten steps of 0.628 make 6.28, one full turn.
            for (int i = 0; i < 10; ++i)
                circle.push_back({x + dx + r * std::cos(0.628f * float(i)), y + dy + r * std::sin(0.628f * float(i))});
            return hand.within(hand.area(circle, soft), open);
        };
        // From the outside in: dark rim, colour, a warm gleam low in the iris, opposite the light,
        // and the pupil. Each covers part of the one before.
        hand.lay(round(0, 0, 0.074f, 0.005f), {0.10f, 0.055f, 0.045f});
        hand.lay(round(0, -0.010f, 0.055f, 0.010f), f.iris * 1.5f, 0.90f);
        hand.light(round(-0.004f, -0.030f, 0.032f, 0.012f), {0.66f, 0.40f, 0.20f}, 0.60f);
        hand.lay(round(0, 0, 0.029f, 0.004f), {0.03f, 0.02f, 0.02f});
        // A second shadow of the lid, now over the iris, since the first was laid when there was
        // only the white. The bright spot comes after it so as not to be dimmed.
        hand.glaze(hand.within(hand.stroke(along(s, true, -1, 1, -0.004f), 0.030f, 0.006f, 0.5f, 0.8f), open),
                   {0.35f, 0.28f, 0.26f}, 0.8f);
        // Offset to the same side in both eyes, because it mirrors one lamp.
        hand.lay(round(0.022f, 0.022f, 0.0165f, 0.001f), {1, 0.98f, 0.94f}, 0.98f);
        // corner, wet rim, lashes, the fold over the lid
        hand.lay(hand.area({{s * (middle - half * 1.02f), lid(-1, true) - 0.002f},
                            {s * (middle - half * 0.80f), lid(-0.8f, true) - 0.014f},
                            {s * (middle - half * 0.82f), lid(-0.8f, false) + 0.004f}},
                           0.006f),
                 {0.66f, 0.36f, 0.30f}, 0.8f);
        hand.light(hand.stroke(along(s, false, -0.75f, 0.95f, -0.008f), 0.011f, 0.004f), {0.9f, 0.62f, 0.50f}, 0.25f);
        hand.glaze(hand.stroke(along(s, false, -0.5f, 1.02f, -0.019f), 0.010f, 0.004f, 0.7f), deep, 0.55f);
        hand.lay(hand.stroke(along(s, true, -0.94f, 1.05f, 0.005f), 0.027f - 0.009f * f.bone, 0, 0.66f), lash,
                 0.92f - 0.14f * f.bone);
        // With age the fold sinks, and more so outward: at e = 1 it lies 0.044 above the lid in
        // youth, and at age 1 only 0.018 - 0.014 = 0.004.
        const float hangs = 0.020f * f.age;
        hand.light(hand.stroke(along(s, true, -0.7f, 0.9f, 0.022f - hangs * 0.5f), 0.014f, 0.006f), lamp,
                   0.12f * bright(s));
        // Only the part of lid above 1 counts as heavy; it widens and lowers the fold. Below 1 the
        // value merely makes the fold fainter.
        const float heavy = std::max(0.f, f.lid - 1);
        hand.glaze(hand.stroke(along(s, true, -0.92f, 1.25f, 0.038f - hangs - 0.012f * heavy, 0.006f - hangs),
                               0.015f + 0.010f * heavy, 0.004f, 0.6f),
                   deep, 0.50f * std::min(1.f, f.lid));
        // bag below
        hand.glaze(hand.stroke(along(s, false, -0.9f, 0.7f, -0.062f), 0.022f, 0.012f, 0.35f), shade,
                   0.45f + 0.5f * f.age);
        hand.light(hand.stroke(along(s, false, -0.6f, 0.8f, -0.036f), 0.020f, 0.010f), lamp, 0.10f * bright(s));
    }
    void brow(float s) const {
        // The middle line of the brow, from t = 0 beside the nose to 1 at the temple. The frown's
        // pull fades with the square of 1 - t, so it draws down the inner end and leaves the outer
        // one alone.
        const auto at = [&](float t) {
            const float high = 0.150f + 0.075f * std::sin(std::min(1.f, t * 1.05f) * 2.3f) - 0.05f * t * t +
                               f.arch * 0.06f * std::sin(3.14f * std::min(1.f, 0.85f * t)) -
                               f.frown * 0.035f * (1 - t) * (1 - t);
            return Spot{0.115f + 0.475f * t, high};
        };
        Line way;
        for (int i = 0; i <= 6; ++i) way.push_back(at(0.06f + 0.94f * float(i) / 6));
        // A soft bed under the hairs, without which the skin would show between them as stripes.
        hand.lay(hand.stroke(mirrored(way, s), 0.070f * f.brow, 0.018f, 0.30f, 0.40f), f.brows, 0.60f - 0.25f * f.bone);
        for (int k = 0; k < 170; ++k) {
            // Three throws for each hair: where it stands, how far from the middle line, and its
            // own character. The seeds do not depend on the side, so both brows have the same
            // hairs, mirrored.
            const float t = dice(uint32_t(k) * 3 + 1), off = dice(uint32_t(k) * 3 + 2) - 0.5f,
                        own = dice(uint32_t(k) * 3 + 3);
            // At t = 0.08 about half the hairs are kept, near 0 hardly any, and from 0.16 on all.
            if (t < 0.16f && own > 6 * t) continue;  // they are few at the root of the nose
            // The brow swells from 0.65 at its root to nearly 1 at t = 0.3, then narrows to about
            // 0.32 at the temple.
            const float thick = 0.080f * f.brow * (t < 0.3f ? 0.65f + 1.1f * t : 1.16f * (1 - 0.72f * t));
            const Spot root = at(t * 0.96f);
            // The angle turns from 1.25, almost upright, at the nose to -0.25, slightly downward,
            // at the temple. Hairs near the upper edge rise half as much, so that the brow does
            // not fray there.
            const float lean = std::lerp(1.25f, -0.25f, std::min(1.f, t * 1.3f + 0.15f * own)),
                        long_ = 0.055f + 0.02f * own;
            const Spot from{root.x, root.y + off * thick - 0.008f},
                to{from.x + long_ * std::cos(lean), from.y + long_ * std::sin(lean) * (off > 0.2f ? 0.5f : 1)};
            hand.lay(hand.stroke(mirrored({from, {(from.x + to.x) / 2, (from.y + to.y) / 2 + 0.004f}, to}, s), 0.0085f,
                                 0.001f, 0.3f, 0.3f),
                     f.brows * (0.6f + 0.9f * own), 0.62f - 0.10f * f.bone);
        }
    }
    void nose() const {
        const float n = f.nose;
        // hook moves what lies below the bridge: nothing down to y = -0.1, the full 0.05 from
        // -0.35 on, and 0.4 of it at -0.2. All parts pass through here so that they move together
        // and stay joined.
        const auto placed = [&](Line line, float side = 1) {  // its tip is lower or higher
            for (Spot& s : line) s = {side * s.x, s.y - 0.05f * f.hook * std::clamp(-4 * s.y - 0.4f, 0.f, 1.f)};
            return line;
        };
        for (const float s : {-1.f, 1.f}) {
            // The flank is much darker on one side, 0.46 against 0.14: this difference makes the
            // nose stand out from a face seen from the front.
            hand.glaze(hand.area(placed({{0.055f, 0.12f},
                                         {0.10f, 0.08f},
                                         {0.12f, -0.10f},
                                         {0.15f * n, -0.30f},
                                         {0.085f * n, -0.31f},
                                         {0.060f, -0.10f}},
                                        s),
                                 0.022f),
                       shade, s < 0 ? 0.46f : 0.14f);
            // wing with its groove
            hand.glaze(
                hand.stroke(
                    placed({{0.090f * n, -0.300f}, {0.150f * n, -0.325f}, {0.165f * n, -0.385f}, {0.135f * n, -0.435f}},
                           s),
                    0.024f, 0.008f, 0.6f),
                {0.42f, 0.25f, 0.20f}, 0.75f * dark(s));
            hand.light(
                hand.area(
                    placed({{0.105f * n, -0.335f}, {0.140f * n, -0.350f}, {0.130f * n, -0.395f}, {0.100f * n, -0.385f}},
                           s),
                    0.014f),
                lamp, 0.16f * bright(s));
            // The nostrils are laid opaque after the wings, so that their groove does not tint
            // them.
            hand.lay(hand.area(placed({{0.042f, -0.430f},
                                       {0.070f * n, -0.415f},
                                       {0.104f * n, -0.428f},
                                       {0.090f * n, -0.447f},
                                       {0.050f, -0.448f}},
                                      s),
                               0.006f),
                     {0.13f, 0.06f, 0.05f}, 0.88f);
        }
        // its lower side, and the shadow it throws toward his right
        hand.glaze(hand.area(placed({{-0.13f * n, -0.40f},
                                     {0, -0.425f},
                                     {0.13f * n, -0.40f},
                                     {0.10f * n, -0.455f},
                                     {0, -0.475f},
                                     {-0.11f * n, -0.455f}}),
                             0.012f),
                   shade, 0.55f);
        // Not mirrored: the shadow falls on the lip on the side away from the light.
        hand.glaze(
            hand.area(placed({{-0.16f * n, -0.43f}, {0.04f, -0.46f}, {-0.02f, -0.55f}, {-0.20f, -0.54f}}), 0.025f),
            shade, 0.50f);
        hand.light(hand.stroke(placed({{0.012f, 0.13f}, {0.020f, -0.05f}, {0.022f, -0.28f}}), 0.050f, 0.014f), lamp,
                   0.22f);
        hand.light(
            hand.area(placed({{0.005f, -0.325f}, {0.050f, -0.325f}, {0.050f, -0.365f}, {0.010f, -0.370f}}), 0.014f),
            lamp, 0.45f);
    }
    void mouth() const {
        // Smile lifts the two corners alone; a negative one would lower them. The width scales
        // with mouth while the inner points stay where they are.
        const float w = 0.282f * f.mouth, y = -0.665f, up = 0.022f * f.smile, l = f.lips;
        // The colour of the lips is taken from the skin, losing more green and blue than red, so
        // they suit a dark face as well as a pale one.
        const Colour red{f.skin.r * 0.80f, f.skin.g * 0.56f, f.skin.b * 0.54f};
        // The line where the lips meet. Both lips are built on these points, so they can neither
        // gap nor overlap.
        const Line line{{-w, y + up},        {-0.17f, y + 0.004f}, {-0.06f, y + 0.012f}, {0, y + 0.004f},
                        {0.06f, y + 0.012f}, {0.17f, y + 0.004f},  {w, y + up}};
        // the groove above, and the lip's own shadow below
        hand.glaze(hand.area({{-0.030f, -0.48f}, {0.005f, -0.48f}, {0.005f, -0.585f}, {-0.035f, -0.585f}}, 0.014f),
                   shade, 0.35f);
        hand.light(hand.stroke({{0.036f, -0.49f}, {0.042f, -0.585f}}, 0.020f, 0.010f), lamp, 0.14f);
        hand.glaze(
            hand.area({{-0.17f, -0.765f}, {0, -0.775f}, {0.15f, -0.765f}, {0.10f, -0.825f}, {-0.11f, -0.825f}}, 0.022f),
            shade, 0.75f);
        Line upper{{-w, y + up},        {-0.15f, y + 0.034f * l + 0.010f}, {-0.045f, y + 0.066f * l},
                   {0, y + 0.050f * l}, {0.045f, y + 0.066f * l},          {0.15f, y + 0.034f * l + 0.010f},
                   {w, y + up}};
        // The upper lip goes along its top from left to right and returns on the meeting line. The
        // ends are skipped there because the top already holds both corners.
        upper.insert(upper.end(), line.rbegin() + 1, line.rend() - 1);
        hand.lay(hand.area(upper, 0.008f), red * 0.84f, 0.85f);
        for (const float s : {-1.f, 1.f})  // its edge catches the light, or it would vanish in a beard
            hand.light(
                hand.stroke(mirrored({{0.010f, y + 0.058f * l}, {0.05f, y + 0.074f * l}, {0.17f, y + 0.040f * l}}, s),
                            0.014f, 0.004f),
                lamp, 0.30f * bright(s));
        Line lower = line;
        // These continue from the right corner back to the left under the lower lip and close its
        // outline; in another order it would cross itself.
        for (const Spot s :
             {Spot{0.18f, y - 0.050f * l}, {0.07f, y - 0.088f * l}, {-0.07f, y - 0.088f * l}, {-0.18f, y - 0.050f * l}})
            lower.push_back(s);
        hand.lay(hand.area(lower, 0.010f), red, 0.74f);
        hand.light(
            hand.area({{-0.04f, y - 0.030f}, {0.12f, y - 0.028f}, {0.10f, y - 0.052f}, {-0.03f, y - 0.056f}}, 0.014f),
            lamp, 0.26f);
        // Drawn over both lips to cover the soft seam between them.
        hand.lay(hand.stroke(line, 0.019f, 0.005f, 0.5f, 0.10f), {0.20f, 0.08f, 0.07f}, 0.82f);
        for (const float s : {-1.f, 1.f})  // corners sink in
            hand.glaze(hand.area(mirrored({{w - 0.02f, y + up + 0.018f},
                                           {w + 0.03f, y + up + 0.012f},
                                           {w + 0.03f, y + up - 0.035f},
                                           {w - 0.015f, y + up - 0.020f}},
                                          s),
                                 0.014f),
                       {0.45f, 0.28f, 0.24f}, 0.45f);
    }
    /// A furrow: dark, with light on the edge that looks up.
    void furrow(const Line& way, float wide, float strength) const {
        hand.glaze(hand.stroke(way, wide, wide * 0.45f, 0.45f), {0.48f, 0.30f, 0.25f}, strength);
        // The lit edge is the same line moved down and toward the lamp. That shift is equal on
        // both sides of the face, unlike the furrow itself, and its strength is 0.16 of the
        // furrow's.
        Line edge = way;
        for (Spot& s : edge) s.y -= 0.8f * wide, s.x += 0.5f * wide;
        hand.light(hand.stroke(edge, wide, wide * 0.5f, 0.45f), lamp, 0.16f * strength);
    }
    // Most of these lines grow with age, and those round the eyes and on the forehead vanish at
    // age 0. The fold beside the mouth keeps 0.14 even in the young, as a face without it looks
    // empty.
    void years() const {
        for (const float s : {-1.f, 1.f}) {
            // from the nose past the mouth
            furrow(mirrored({{0.175f, -0.37f}, {0.26f, -0.47f}, {0.33f, -0.59f}, {0.345f, -0.70f}}, s), 0.034f,
                   (0.14f + 0.65f * f.age) * dark(s));
            // The lines between the brows depend on the frown, not on age, and appear abruptly
            // above 0.3 with a strength of at least 0.35.
            if (f.frown > 0.3f)
                furrow(mirrored({{0.060f, 0.11f}, {0.050f, 0.20f}, {0.062f, 0.29f}}, s), 0.018f,
                       0.7f * std::min(1.f, f.frown + 0.2f));
            // Three lines fan out from the corner of the eye: 0.020 apart where they begin, 0.070
            // where they end.
            for (int i = -1; i <= 1; ++i)
                furrow(mirrored({{0.575f, 0.03f + 0.020f * float(i)},
                                 {0.63f, 0.035f + 0.045f * float(i)},
                                 {0.675f, 0.025f + 0.070f * float(i)}},
                                s),
                       0.018f, 0.42f * f.age);
        }
        for (int i = 0; i < 2; ++i) {
            const float y = 0.37f + 0.09f * float(i), w = 0.42f - 0.05f * float(i);
            furrow({{-w, y - 0.015f}, {-0.2f, y + 0.015f}, {0, y}, {0.18f, y + 0.018f}, {w, y - 0.01f}}, 0.014f,
                   0.65f * f.age);
        }
    }
    void stubble() const {
        // A shaven or beardless face gets no tint; the hairs that follow number 1500 times this
        // value, so they are left out as well.
        if (f.stubble <= 0) return;
        const Colour cool{0.52f, 0.47f, 0.47f};
        const float strength = 0.75f * f.stubble;
        // One outline from cheek to cheek whose upper edge dips below the mouth, which leaves the
        // lips untinted. The strip round the mouth is added separately and more faintly.
        hand.glaze(hand.area({{-0.64f, -0.30f},
                              {-0.50f, -0.52f},
                              {-0.36f, -0.66f},
                              {-0.20f, -0.80f},
                              {0.20f, -0.80f},
                              {0.36f, -0.66f},
                              {0.50f, -0.52f},
                              {0.64f, -0.30f},
                              {0.62f, -0.70f},
                              {0.34f, -1.04f},
                              {0, -1.12f},
                              {-0.34f, -1.04f},
                              {-0.62f, -0.70f}},
                             0.05f),
                   cool, strength);
        for (const float s : {-1.f, 1.f})  // the lip, and past the corners of the mouth down to the chin
            hand.glaze(hand.area(mirrored({{0.02f, -0.53f},
                                           {0.17f, -0.53f},
                                           {0.32f, -0.62f},
                                           {0.38f, -0.76f},
                                           {0.32f, -0.78f},
                                           {0.31f, -0.68f},
                                           {0.14f, -0.57f},
                                           {0.02f, -0.56f}},
                                          s),
                                 0.022f),
                       cool, 0.55f * strength);
    }
    /// Short hairs of three days, and those before the ears that end the hairline.
    void hairs() const {
        const auto chance = [](int k, uint32_t which) { return dice(uint32_t(k) * 7 + which); };
        // One hair in nine is meant for the upper lip and dropped if it lands beyond 0.27; the
        // rest grow on jaw and chin.
        for (int k = 0; k < int(1500 * f.stubble); ++k) {
            const float x = (2 * chance(k, 1) - 1) * 0.62f, aside = std::abs(x);
            const bool lip = k % 9 == 0;
            if (lip && aside > 0.27f) continue;
            // Between an upper and a lower limit that both rise toward the ear: from -0.61 to
            // -0.913 at 0.42 from the middle. Near the upper limit the hairs are faint, 0.3 at the
            // limit itself and full from 0.28 of the way down, so the beard has no hard edge. The
            // local deep hides the colour of that name.
            const float top = -0.80f + 0.95f * std::max(0.f, aside - 0.22f), deep = chance(k, 2),
                        y = lip ? -0.500f - 0.050f * deep : std::lerp(top, -1.06f + 0.35f * aside, deep),
                        out = std::copysign(0.008f, x) * (lip ? 1.6f : 0.5f),
                        thin = (lip ? 1 : std::min(1.f, 0.3f + 2.5f * deep)) *
                               std::clamp((0.62f - x) * 4, 0.f, 1.f);  // few are seen where the cheek turns away
            hand.lay(hand.stroke({{x, y}, {x + out, y - 0.020f}}, 0.0075f, 0, 0.4f, 0.4f), f.brows,
                     (0.12f + 0.22f * chance(k, 3)) * thin);
        }
    }
    void ear() const {
        // The ear is given in space, not on the flat face, because it sits on the side of the
        // head. hand.seen turns such places into points of the picture, and these go to shape and
        // drawn, where area and stroke take face coordinates. x is negated: only the ear on the
        // side of negative x is painted.
        const auto at = [&](std::initializer_list<Vec> places) {
            Line line;
            for (const Vec& v : places) line.push_back(hand.seen({-v.x, v.y, v.z}));
            return line;
        };
        const auto part = [&](std::initializer_list<Vec> places, float soft) {
            return hand.shape(curve(at(places), true), soft);
        };
        hand.lay(part({{0.86f, 0.14f, 0.02f},
                       {0.90f, 0.15f, -0.09f},
                       {0.89f, 0.00f, -0.14f},
                       {0.85f, -0.15f, -0.05f},
                       {0.84f, -0.10f, 0.04f},
                       {0.84f, 0.03f, 0.06f}},
                      0.010f),
                 Colour{f.skin.r * 0.86f, f.skin.g * 0.68f, f.skin.b * 0.60f}, 0.85f);
        hand.glaze(part({{0.86f, 0.03f, 0.01f},
                         {0.87f, 0.02f, -0.05f},
                         {0.86f, -0.05f, -0.06f},
                         {0.85f, -0.10f, -0.01f},
                         {0.84f, -0.06f, 0.03f}},
                        0.008f),
                   deep, 0.85f);
        // the fold within the rim forks upward; a small flap stands before the hollow
        const auto fold = [&](std::initializer_list<Vec> places, float wide) {
            hand.light(hand.drawn(curve(at(places), false), wide, 0.006f), lamp, 0.42f);
        };
        // Rim, upper fork and the flap in front, laid as light over the dark hollow, so they must
        // follow it.
        fold({{0.86f, -0.12f, -0.03f}, {0.88f, -0.03f, -0.085f}, {0.88f, 0.05f, -0.07f}, {0.88f, 0.11f, -0.03f}},
             0.030f);
        fold({{0.88f, 0.04f, -0.07f}, {0.89f, 0.08f, -0.08f}, {0.90f, 0.12f, -0.08f}}, 0.020f);
        fold({{0.84f, 0.01f, 0.045f}, {0.84f, -0.03f, 0.035f}, {0.84f, -0.07f, 0.045f}}, 0.026f);
        hand.glaze(part({{0.87f, 0.15f, 0.02f}, {0.90f, 0.17f, -0.07f}, {0.90f, 0.08f, -0.12f}, {0.89f, 0.12f, -0.06f}},
                        0.008f),
                   deep, 0.55f);
    }
    /// Where hair begins its shadow lies on the skin, and what covers the head throws one on the brow.
    void hairline() const {
        hand.glaze(hand.stroke({{-0.60f, 0.62f}, {-0.70f, 0.40f}, {-0.745f, 0.10f}, {-0.74f, -0.16f}}, 0.08f, 0.030f,
                               0.5f, 0.6f),
                   {0.36f, 0.28f, 0.26f}, 0.75f);
        // Bare heads end here with a hairline of their own; the shadow below belongs to something
        // worn.
        if (helm.empty()) return growth();
        temples();
        // For a band the shadow is 0.20 wide and centred at 0.51; for other headgear it lies at
        // 0.40, is 0.31 wide, and its softness grows from 0.028 to 0.05.
        const float low = helm == "band" ? 0 : 0.11f;  // a helmet stands out farther
        hand.glaze(hand.stroke({{-0.72f, 0.36f - low},
                                {-0.4f, 0.47f - low},
                                {0, 0.51f - low},
                                {0.4f, 0.47f - low},
                                {0.72f, 0.36f - low}},
                               0.20f + low, 0.028f + 0.2f * low, 0.5f, 0.9f),
                   {0.40f, 0.28f, 0.25f}, 0.8f);
    }
    /// Before the ears it thins out into single hairs, combed back under the cloth.
    void temples() const {
        for (int k = 0; k < 420; ++k) {
            // Thirteen seeds are set aside for each hair, of which five are used. The start at
            // 70000 keeps them apart from those of growth, which begin at 90000.
            const auto chance = [k](uint32_t which) { return dice(uint32_t(k) * 13 + 70000 + which); };
            // high is the height on the head, and the hairline is interpolated over its range of
            // 0.7. Low hairs start farther round and point down by 0.9 of their length, high ones
            // rise by 0.6. The product of two throws is mostly small, so few hairs stray far onto
            // the cheek.
            const float side = -1, high = std::lerp(-0.24f, 0.46f, chance(1)),
                        from = std::lerp(1.26f, 0.98f, (high + 0.24f) / 0.7f) - 0.13f * chance(2) * chance(3),
                        far = 0.10f + 0.07f * chance(4), rises = far * std::lerp(-0.9f, 0.6f, (high + 0.24f) / 0.7f);
            hand.lay(
                hand.drawn({hand.toward(side * from, high), hand.toward(side * (from + far / 2), high + rises * 0.7f),
                            hand.toward(side * (from + far), high + rises)},
                           0.0075f, 0, 0.7f, 0.1f),
                outfit.hair * (0.8f + 0.6f * chance(5)), 0.55f);
        }
    }
    /// Over a bare forehead hair begins one by one, above a shadow that has no edge.
    void growth() const {
        // The hairline comes from the outfit, so the shadow and the hairs stay on the same border
        // as the hair of the model.
        const auto line = [&](float around) { return hairlineOf(outfit, around); };
        Line way;
        // Seventeen points from -1.12 to 1.12 round the head. The band lies 0.035 below the
        // hairline, halfway between skin and hair, and softens the step from one to the other.
        for (int i = -8; i <= 8; ++i) way.push_back(hand.toward(0.14f * float(i), line(0.14f * float(i)) - 0.035f));
        hand.lay(hand.drawn(way, 0.10f, 0.034f, 0.5f, 0.8f), mixed(f.skin * 0.7f, outfit.hair, 0.6f), 0.60f);
        for (int k = 0; k < 520; ++k) {
            const auto chance = [k](uint32_t which) { return dice(uint32_t(k) * 13 + 90000 + which); };
            // Roots start at least 0.045 below the hairline and now and then up to 0.12. The hairs
            // run upward and slightly toward the middle, far enough to cross the border and tie it
            // to the hair above.
            const float around = 1.15f * (2 * chance(1) - 1),
                        low = line(around) - 0.045f - 0.075f * chance(2) * chance(3), far = 0.13f + 0.05f * chance(4);
            hand.lay(hand.drawn({hand.toward(around, low), hand.toward(around * 0.985f, low + far / 2),
                                 hand.toward(around * 0.96f, low + far)},
                                0.0080f, 0, 0.7f, 0.1f),
                     outfit.hair * (0.7f + 0.5f * chance(5)), 0.50f);
        }
    }
    /// Old and pale, with a red edge, over his right brow down the cheek: the side that is seen.
    void scar() const {
        // Two pieces with a gap from 0.09 to -0.11, where the eye is: the cut has passed over it
        // and the eye is whole.
        const Line way{{-0.50f, 0.40f}, {-0.46f, 0.24f}, {-0.47f, 0.09f}},
            on{{-0.45f, -0.11f}, {-0.41f, -0.26f}, {-0.42f, -0.46f}};
        for (const Line& part : {way, on}) {
            // The wide red edge goes first and the narrow pale line over it; the other way round
            // the line would be tinted. Both fade as scar goes to 0.
            hand.glaze(hand.stroke(part, 0.050f, 0.010f), {0.70f, 0.40f, 0.36f}, 0.8f * f.scar);
            hand.lay(hand.stroke(part, 0.018f, 0.003f), f.skin * 1.10f, 0.75f * f.scar);
        }
    }

    // Distance of each eye's centre from the middle line.
    static constexpr float middle = 0.335f;
    const Hand& hand;
    const Features& f;
    const Outfit& outfit;
    const std::string helm;
    // Computed from f, so it has to be declared after it: members are initialised in the order of
    // their declaration. With wide at 1 the eye reaches from 0.165 to 0.505.
    const float half = 0.170f * f.wide;  // of an eye
};

}  // namespace

// skin must have as many pixels as the portrait, since both are read by the same index and no size
// is checked. on is passed to the hand, to tell it where a place on the head lies in the picture.
void paintFeatures(Picture& portrait, const Picture& skin, const Outfit& outfit, const std::function<Spot(Vec)>& on) {
    Painting painting({.w = portrait.w, .h = portrait.h});
    // Colours are painted as fractions from 0 to 1, so that many thin layers do not add up
    // rounding errors.
    for (size_t i = 0; i < portrait.px.size(); ++i) {
        const Pixel p = portrait.px[i];
        painting.px[i] = Colour{float(p.r), float(p.g), float(p.b)} * (1 / 255.f);
    }
    const std::string face = faceName(outfit);
    Features features = featuresOf(face);
    // Set on a local copy; it makes both eyes look a little aside.
    features.gaze = 0.032f;
    const Hand hand(painting, Head::named(face, true), on, features.length);
    Countenance(hand, features, outfit).paint();
    const Picture done = painting.finished();
    for (size_t i = 0; i < portrait.px.size(); ++i) {
        const Pixel p = done.px[i];
        Pixel& to = portrait.px[i];
        // How much of the pixel is bare skin. At 255 the painted face replaces the old colour, at
        // 0 hair or cloth stays as it was, and at 128 the two mix about evenly, so strokes may run
        // past the skin without spoiling its surroundings.
        const float bare = float(skin.px[i].a) / 255;
        const auto blend = [&](uint8_t was, uint8_t is) {
            // Adding 0.5 rounds to the nearest value, where the conversion alone would cut off.
            return uint8_t(std::lerp(float(was), float(is), bare) + 0.5f);
        };
        // The portrait keeps its own alpha, so its outline does not change.
        to = {blend(to.r, p.r), blend(to.g, p.g), blend(to.b, p.b), to.a};
    }
}

}  // namespace art
