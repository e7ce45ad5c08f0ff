/*
 * Paints one face in layers through Hand: broad light and shade first, then sockets, nose and
 * mouth, then eyes and brows, and a mark at the end if its strength is above zero. Places have x 0
 * on the middle line and y growing upwards; a factor of -1 or 1 picks the side, and -1 is the
 * shaded one with strengths of its own. Later layers cover earlier ones, so the order of calls in
 * paint is part of the result.
 */
#include "art/sheets/kinds/Hand.h"

#include "art/common/Numbers.h"

namespace art::features {
namespace {

// Borrows hand and features by reference, so an instance must not outlive them. paintMaiden builds
// a temporary and paints in the same expression, which keeps to that.
class Maiden {
public:
    Maiden(const Hand& hand, const Features& f) : hand(hand), f(f) {}

    void paint() const {
        planes();
        for (const float side : {-1.f, 1.f}) socket(side);
        nose();
        mouth();
        for (const float side : {-1.f, 1.f}) eye(side), brow(side);
        if (f.mark > 0) mark();
    }

private:
    /// The lamp stands at her left: the other side lies in a cool shade, warm where both meet.
    static constexpr Colour dusk{0.66f, 0.53f, 0.58f}, shade{0.85f, 0.67f, 0.62f}, rose{0.99f, 0.74f, 0.70f},
        lamp{1.0f, 0.90f, 0.76f}, ink{0.06f, 0.035f, 0.04f};

    void planes() const {
        hand.light(
            hand.area({{0.02f, 0.60f}, {0.55f, 0.50f}, {0.66f, 0}, {0.50f, -0.50f}, {0.16f, -0.95f}, {0.02f, -0.50f}},
                      0.14f),
            lamp, 0.22f);
        const Line away{{-0.10f, 0.75f},  {-0.16f, 0.20f},  {-0.10f, -0.12f}, {-0.20f, -0.42f}, {-0.26f, -0.62f},
                        {-0.08f, -1.02f}, {-0.70f, -0.95f}, {-1.0f, 0},       {-0.85f, 0.75f}};
        hand.glaze(hand.area(away, 0.13f), shade, 0.50f);
        hand.glaze(hand.area({{-0.42f, 0.75f},
                              {-0.52f, 0.10f},
                              {-0.50f, -0.30f},
                              {-0.36f, -0.62f},
                              {-0.24f, -1.02f},
                              {-0.75f, -0.95f},
                              {-1.0f, 0},
                              {-0.85f, 0.75f}},
                             0.15f),
                   dusk, 0.72f);
        for (const float s : {-1.f, 1.f}) {
            hand.glaze(
                hand.area(
                    mirrored({{0.26f, -0.20f}, {0.48f, -0.08f}, {0.64f, -0.06f}, {0.56f, -0.28f}, {0.36f, -0.38f}}, s),
                    0.10f),
                rose, s < 0 ? 0.35f : 0.42f);
            hand.glaze(
                hand.area(mirrored({{0.66f, -0.30f}, {0.46f, -0.50f}, {0.28f, -0.88f}, {0.50f, -0.80f}}, s), 0.09f),
                shade, s < 0 ? 0.30f : 0.42f);
        }
        // light on the cheekbone, the brow and the chin; in the shade only a little, below the eye
        hand.light(hand.area({{0.28f, -0.17f}, {0.48f, -0.11f}, {0.56f, -0.15f}, {0.40f, -0.27f}}, 0.055f), lamp,
                   0.34f);
        hand.light(hand.area({{-0.20f, -0.15f}, {-0.38f, -0.15f}, {-0.34f, -0.28f}}, 0.045f), lamp, 0.18f);
        hand.light(hand.area({{0.02f, 0.30f}, {0.26f, 0.32f}, {0.26f, 0.52f}, {0.04f, 0.55f}}, 0.09f), lamp, 0.22f);
        hand.light(hand.area({{0, -0.88f}, {0.12f, -0.87f}, {0.10f, -0.96f}, {0.01f, -0.97f}}, 0.04f), lamp, 0.30f);
    }
    void socket(float s) const {
        hand.glaze(
            hand.area(mirrored({{0.10f, 0.14f}, {0.30f, 0.16f}, {0.56f, 0.13f}, {0.54f, 0.02f}, {0.16f, 0}}, s), 0.04f),
            shade, s < 0 ? 0.75f : 0.45f);
        // rouge runs out from the corner of the eye
        hand.glaze(
            hand.area(mirrored({{0.34f, 0.08f}, {0.54f, 0.10f}, {0.64f, 0.11f}, {0.56f, 0.02f}, {0.40f, 0.03f}}, s),
                      0.03f),
            {0.95f, 0.58f, 0.55f}, 0.50f);
        hand.glaze(hand.area(mirrored({{0.075f, 0.14f}, {0.15f, 0.12f}, {0.14f, 0.02f}, {0.10f, -0.05f}}, s), 0.03f),
                   shade, s < 0 ? 0.85f : 0.4f);
    }
    void nose() const {
        // Scales x alone, and only at the wings, nostrils and underside, so a wider nose gets no
        // longer. At n 1.2 a nostril runs from x 0.041 to 0.115 instead of 0.034 to 0.096.
        const float n = f.nose;
        // its shaded side melts into the cheek
        hand.glaze(hand.area({{-0.045f, 0.12f},
                              {-0.09f, 0},
                              {-0.10f, -0.16f},
                              {-0.14f * n, -0.34f},
                              {-0.055f * n, -0.35f},
                              {-0.035f, -0.12f}},
                             0.018f),
                   {0.80f, 0.60f, 0.55f}, 0.75f);
        for (const float s : {-1.f, 1.f}) {
            hand.glaze(hand.stroke(mirrored({{0.105f * n, -0.325f}, {0.140f * n, -0.365f}, {0.122f * n, -0.425f}}, s),
                                   0.015f, 0.007f, 0.6f),
                       {0.62f, 0.36f, 0.32f}, s < 0 ? 0.65f : 0.40f);
            hand.lay(hand.stroke(mirrored({{0.034f * n, -0.432f}, {0.064f * n, -0.421f}, {0.096f * n, -0.431f}}, s),
                                 0.015f, 0.004f),
                     {0.36f, 0.13f, 0.11f}, 0.78f);
        }
        hand.glaze(hand.area({{-0.10f * n, -0.415f}, {0, -0.438f}, {0.09f * n, -0.418f}, {0, -0.475f}}, 0.012f), shade,
                   0.75f);
        hand.glaze(hand.area({{-0.13f, -0.43f}, {-0.02f, -0.45f}, {-0.05f, -0.54f}, {-0.17f, -0.52f}}, 0.025f), shade,
                   0.60f);
        hand.light(hand.stroke({{0.014f, 0.10f}, {0.020f, -0.06f}, {0.022f, -0.26f}}, 0.036f, 0.012f), lamp, 0.42f);
        hand.light(hand.area({{0.008f, -0.325f}, {0.042f, -0.325f}, {0.042f, -0.358f}, {0.012f, -0.362f}}, 0.008f),
                   {1, 0.96f, 0.90f}, 0.70f);
    }
    void mouth() const {
        const float w = 0.215f * f.mouth, y = -0.650f, l = f.lips;
        // Here t runs from -1 to 1 across the mouth and dy is measured from its middle height. The
        // square lifts the corners and leaves the middle alone: at smile 1 the rise is 0.050 at a
        // corner, 0.018 at t 0.6 and nothing at 0. A negative smile lowers the corners in the same
        // way.
        const auto at = [&](float t, float dy) { return Spot{t * w, y + dy + t * t * 0.050f * f.smile}; };
        const Line seam{at(-1, 0),      at(-0.6f, -0.006f), at(-0.24f, 0.006f),
                        at(0, -0.006f), at(0.24f, 0.006f),  at(0.6f, -0.006f),
                        at(1, 0)};
        Line upper{at(-1, 0),         at(-0.6f, 0.028f * l), at(-0.22f, 0.060f * l),
                   at(0, 0.042f * l), at(0.22f, 0.060f * l), at(0.6f, 0.028f * l),
                   at(1, 0)},
            lower = seam;
        // The outline returns along the seam without its two ends, which it already has: 7 + 5 =
        // 12 points. The lower lip begins with the whole seam and returns along its own underside.
        upper.insert(upper.end(), seam.rbegin() + 1, seam.rend() - 1);
        for (const Spot s :
             {at(0.74f, -0.040f * l), at(0.32f, -0.082f * l), at(-0.32f, -0.082f * l), at(-0.74f, -0.040f * l)})
            lower.push_back(s);
        // Laid before the lips, so that full ones cover it. It follows neither f.mouth nor f.lips:
        // without a smile the lower lip reaches 0.082 below y at l 1, but 0.107 at l 1.3, past
        // this edge at 0.100.
        hand.glaze(
            hand.area(
                {{-0.13f, y - 0.100f}, {0, y - 0.108f}, {0.13f, y - 0.100f}, {0.08f, y - 0.145f}, {-0.09f, y - 0.145f}},
                0.022f),
            shade, 0.80f);
        hand.glaze(hand.area({{-0.020f, -0.48f}, {0.010f, -0.48f}, {0.012f, -0.575f}, {-0.026f, -0.575f}}, 0.012f),
                   shade, 0.40f);
        hand.lay(hand.area(lower, 0.007f), {0.80f, 0.25f, 0.25f}, 0.92f);
        hand.lay(hand.area(upper, 0.007f), {0.62f, 0.15f, 0.17f}, 0.92f);
        hand.glaze(hand.area({at(-1, 0.02f), at(-0.25f, 0.06f), at(-0.25f, -0.09f), at(-0.8f, -0.05f)}, 0.02f),
                   {0.72f, 0.55f, 0.58f}, 0.55f);
        hand.light(hand.area({at(-0.02f, -0.030f), at(0.46f, -0.028f), at(0.38f, -0.052f), at(0, -0.056f)}, 0.009f),
                   lamp, 0.55f);
        hand.light(hand.stroke({at(0.04f, 0.046f * l), at(0.22f, 0.062f * l), at(0.6f, 0.032f * l)}, 0.010f, 0.004f),
                   lamp, 0.45f);
        // Drawn after both lips because it hides the edge where they meet.
        hand.lay(hand.stroke(seam, 0.014f, 0.003f, 0.5f, 0.12f), {0.26f, 0.05f, 0.07f}, 0.9f);
        for (const float s : {-1.f, 1.f})
            hand.glaze(hand.area({at(s * 0.98f, 0.012f), at(s * 1.14f, 0.018f), at(s * 1.14f, -0.024f),
                                  at(s * 0.98f, -0.014f)},
                                 0.010f),
                       {0.62f, 0.36f, 0.34f}, 0.65f);
    }
    // Maps places on an eye to the face: e is -1 at the corner by the nose and 1 at the outer one.
    // Only heights above zero grow with f.eyes, so the upper lid opens and the lower one stays.
    // The last term slants the eye about its middle: for s 1, wide 1, tilt 0 and up 0, e 1 gives x
    // 0.520 and y 0.012, e -1 gives x 0.140 and y -0.012.
    Spot onEye(float s, float e, float up) const {
        return {s * (middle + half * e), up * (up > 0 ? f.eyes : 1) + (0.012f + 0.4f * f.tilt) * e};
    }
    void eye(float s) const {
        const auto line = [&](std::initializer_list<Spot> places) {
            Line way;
            for (const Spot& p : places) way.push_back(onEye(s, p.x, p.y));
            return way;
        };
        const Line up = line({{-1.06f, -0.036f},
                              {-0.82f, 0.014f},
                              {-0.42f, 0.062f},
                              {0.06f, 0.080f},
                              {0.54f, 0.064f},
                              {1.02f, 0.008f}}),
                   low = line({{1.02f, 0.008f},
                               {0.66f, -0.034f},
                               {0.15f, -0.056f},
                               {-0.35f, -0.058f},
                               {-0.78f, -0.048f},
                               {-1.06f, -0.036f}});
        // The upper lid runs outwards and the lower one back inwards; the two corners they share
        // are taken once, which leaves 6 + 4 = 10 points.
        Line outline = up;
        outline.insert(outline.end(), low.begin() + 1, low.end() - 1);
        const Painting::Cut open = hand.area(outline, 0.003f);
        hand.lay(open, s < 0 ? Colour{0.84f, 0.80f, 0.82f} : Colour{0.965f, 0.940f, 0.920f});
        // The gaze is not multiplied by s, so both irises shift the same way; mirrored, the eyes
        // would cross or part.
        const float x = s * middle - f.gaze, y = 0.010f, r = 0.083f;
        // Builds a circle of 12 points, 30 degrees apart, with offset, radius and softness in
        // shares of the iris radius r: wide 0.40 makes a pupil of radius 0.0332. Cutting it with
        // the open eye lets the lids hide what reaches past them.
        const auto round = [&](float dx, float dy, float wide, float soft) {
            Line circle;
            for (int i = 0; i < 12; ++i)
                circle.push_back({x + (dx + wide * std::cos(0.5236f * float(i))) * r,
                                  y + (dy + wide * std::sin(0.5236f * float(i))) * r});
            return hand.within(hand.area(circle, soft * r), open);
        };
        hand.lay(round(0, 0, 1, 0.05f), f.iris * 0.35f);
        hand.lay(round(0, -0.12f, 0.76f, 0.12f), f.iris);
        hand.lay(round(0, -0.38f, 0.46f, 0.18f), mixed(f.iris * 2.2f, {0.9f, 0.66f, 0.42f}, 0.3f), 0.85f);
        hand.lay(round(0, 0, 0.40f, 0.05f), {0.03f, 0.02f, 0.03f});
        // The lid's shadow goes over iris and pupil but before the two glints, which it would
        // dull. These keep the same dx in both eyes instead of being mirrored, as one lamp lights
        // both.
        hand.glaze(hand.within(hand.stroke(up, 0.070f, 0.012f, 0.5f, 0.8f), open), {0.36f, 0.28f, 0.32f}, 0.88f);
        hand.lay(round(0.26f, 0.28f, 0.24f, 0.02f), {1, 1, 1}, 0.98f);
        hand.lay(round(-0.30f, -0.36f, 0.13f, 0.03f), {1, 0.95f, 0.88f}, 0.7f);
        // lashes: one line that swells outward and ends beyond the corner, single ones along it
        const Line lash = line({{-1.04f, -0.030f},
                                {-0.80f, 0.018f},
                                {-0.42f, 0.066f},
                                {0.06f, 0.085f},
                                {0.54f, 0.070f},
                                {1.00f, 0.018f},
                                {1.34f, 0.040f}});
        hand.lay(hand.stroke(lash, 0.040f, 0.002f, 0.74f, 0.12f), ink, 0.96f);
        for (int k = 0; k < 9; ++k) {
            // The roots follow the lid down to the outer corner: high is about 0.084 at e 0.15 and
            // 0.005 at the last lash, e 1.03. A negative base with a fractional exponent gives no
            // number, so max matters once the row is made to start below zero.
            const float e = 0.15f + 0.11f * float(k), high = 0.085f - 0.075f * std::pow(std::max(0.f, e), 2.2f),
                        far = 0.030f + 0.012f * e;
            const Spot a = onEye(s, e, high), b = onEye(s, e + 0.10f + 0.10f * e, high + far);
            hand.lay(
                hand.stroke({a, {(a.x + b.x) / 2 + 0.004f * s, (a.y + b.y) / 2 - 0.004f}, b}, 0.010f, 0, 0.2f, 0.2f),
                ink, 0.85f);
        }
        hand.lay(
            hand.stroke(line({{-0.86f, 0.052f}, {-0.40f, 0.102f}, {0.10f, 0.118f}, {0.62f, 0.100f}, {1.12f, 0.050f}}),
                        0.011f, 0.003f, 0.6f),
            {0.46f, 0.18f, 0.16f}, 0.75f);
        hand.lay(hand.stroke(low, 0.012f, 0.003f, 0.25f), {0.36f, 0.14f, 0.13f}, 0.75f);
        hand.light(hand.stroke(line({{0.7f, -0.052f}, {0.1f, -0.076f}, {-0.6f, -0.070f}}), 0.014f, 0.007f), lamp,
                   s < 0 ? 0.10f : 0.30f);
    }
    /// Like a willow's leaf.
    void brow(float s) const {
        // From the inner end at x 0.125, t leads to the outer one at 0.595. The sine peaks at t
        // 0.625, beyond the middle, so the arch sits outwards. Tilt lifts the outer end; frown
        // pulls the inner end down most and fades to nothing at t 1.
        const auto at = [&](float t, float off) {
            const float high = 0.165f + (0.020f + 0.085f * f.arch) * std::sin(pi * 0.80f * t) + 0.9f * f.tilt * t -
                               0.035f * f.frown * (1 - t) * (1 - t);
            return Spot{s * (0.125f + 0.470f * t), high + off};
        };
        Line outline, above;
        for (int i = 0; i <= 8; ++i) {
            // This is half the width: at f.brow 1 it is 0.011 at the inner end, about 0.022 at t
            // 0.375 and under 0.001 at the tip, which the 0.97 keeps from closing entirely.
            const float t = float(i) / 8,
                        thick = 0.025f * f.brow * std::min(1.f, 0.45f + 1.7f * t) * (1 - t * t * 0.97f);
            outline.push_back(at(t, -thick)), above.push_back(at(t, thick));
        }
        outline.insert(outline.end(), above.rbegin(), above.rend());
        hand.lay(hand.area(outline, 0.014f), f.brows, 0.50f);
        hand.lay(hand.area(outline, 0.005f), f.brows, 0.40f);
        for (int k = 0; k < 46; ++k) {
            // Each hair leans outwards from the lower edge to the upper. The last t is 0.90, so
            // its end comes to 1.0 and min merely catches rounding.
            const float t = 0.92f * float(k) / 46, thick = 0.024f * f.brow * (1 - 0.8f * t);
            const Spot a = at(t, -thick), b = at(std::min(1.f, t + 0.10f), thick);
            hand.lay(hand.stroke({a, {(a.x + b.x) / 2, (a.y + b.y) / 2 + 0.004f}, b}, 0.007f, 0.001f, 0.3f, 0.3f),
                     f.brows * 0.7f, 0.45f);
        }
    }
    /// A flower of three petals between the brows.
    void mark() const {
        for (const float s : {-1.f, 1.f, 0.f})
            hand.lay(hand.stroke({{0.006f * s, 0.255f}, {0.040f * s, 0.300f}, {0.046f * s, s != 0 ? 0.345f : 0.380f}},
                                 0.046f, 0.002f, 0.5f, 0),
                     {0.78f, 0.08f, 0.11f}, 0.92f * f.mark);
    }

    static constexpr float middle = 0.330f;
    const Hand& hand;
    const Features& f;
    // Reads the member f, so it must stay declared below it: members are initialised in the order
    // of their declaration.
    const float half = 0.190f * f.wide;
};

}  // namespace

void paintMaiden(const Hand& hand, const Features& f) { Maiden(hand, f).paint(); }

}  // namespace art::features
