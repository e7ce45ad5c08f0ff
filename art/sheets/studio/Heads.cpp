/*
 * Models a painted head from one field that tells how far a place is inside or outside the plain
 * face. head() walks along rays from the scalp's middle to where the field is zero, then adds
 * lids, lips and nostrils as a small push along the same ray, and paints the place found. This is
 * done once for a grid, row by row in parallel, and the finished grid feeds the sheet. Eyeballs
 * are separate balls that show where the skin is sunk between the lids. Scalp::at() walks the same
 * field, so what is laid on the head fits its plain shape.
 */
#include "art/sheets/studio/Heads.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Work.h"
#include "art/figures/model/Clay.h"

namespace art::studio {
namespace {

using namespace clay;

// A soft bump: 1 in the middle, 0.37 at `wide` to either side, and 0.02 at twice that.
float bell(float x, float wide) { return std::exp(-(x * x) / (wide * wide)); }
// Tints are factors on the face's own skin, so blush, shade and stubble stay in tone with light
// and dark faces alike.
Colour times(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b}; }

// Shape and paint of one face, with x aside, y up, z forward and the eyes at y = 0. The curves for
// lids, lips and nostrils are shared by fine() and skin(); that keeps lines and colour on the
// relief, so they should be changed there and not in one of the users.
class Kneaded {
public:
    // For a man `turned` is 0, and the shifts of chin and mouth vanish with it.
    explicit Kneaded(const Traits& face) : f(face), turned(face.man ? 0 : face.gaze.unit().x) {}

    static constexpr float kEye = 0.315f;  // how far aside its middle lies
    Vec eyeball() const { return {kEye, 0, 0.600f}; }
    static constexpr float kBall = 0.222f;
    float half() const { return 0.178f * f.wide; }

    /// Negative inside.
    float inside(Vec p) const {
        // a lady who looks aside has her chin under her mouth, as painters draw it
        p.x += 0.11f * turned * softly(-0.30f, -0.88f, p.y);
        // Folding makes both halves alike from here on. The shift above must come first; after the
        // fold it would push the two halves apart or together instead of aside.
        p.x = std::abs(p.x);
        // Bending the sampled place bends the shape the other way: with a chin of 1.1, y = -1.0 is
        // looked up at -0.95, so the face grows longer. By the same rule the factors above 1 for
        // the crown and for a lady's lower face make these smaller. The field is no longer a true
        // distance afterwards, which is why the walks take shortened steps.
        if (p.y < -0.45f) p.y = -0.45f + (p.y + 0.45f) / f.chin;
        const float w = f.jaw, m = f.man ? 1.f : 0.f;
        if (p.y > 0.40f) p.y = 0.40f + (p.y - 0.40f) * (f.man ? 1.36f : 1.08f);
        if (!f.man) p.x *= 1 + 0.12f * softly(0.0f, -0.85f, p.y);  // an oval that ends in a small chin
        float d = egg(p, {0, 0.28f, -0.12f}, {0.765f, 0.90f, 0.95f});
        d = join(d, egg(p, {0, -0.14f, 0.26f}, {0.595f + 0.015f * m, 0.82f, 0.585f}), 0.20f);
        d = join(d, rod(p, {0, -0.85f, 0.60f}, {0.42f * w, -0.46f, 0.06f}, 0.105f + 0.02f * m, 0.10f),
                 0.30f + 0.06f * m);
        d = join(
            d, egg(p, {0, -0.875f - 0.03f * m, 0.755f - 0.08f * m}, {0.100f + 0.130f * m, 0.100f, 0.105f + 0.020f * m}),
            0.34f - 0.04f * m);
        d = join(d,
                 rod(p, {0.07f, -0.82f, 0.66f - 0.06f * m}, {0.385f * w, -0.38f, 0.34f}, 0.150f - 0.010f * m, 0.165f),
                 0.28f);
        if (f.man) d = join(d, rod(p, {0.17f, -0.90f, 0.58f}, {0.40f * w, -0.56f, 0.16f}, 0.095f, 0.110f), 0.09f);
        d = join(d, egg(p, {0.425f, -0.17f, 0.49f}, {0.17f, 0.12f, 0.19f * f.cheek}), 0.20f);
        d = join(d, egg(p, {0.27f, -0.42f, 0.56f}, {0.20f, 0.24f, 0.185f + 0.05f * f.full}), 0.24f);
        d = join(d, egg(p, {0, -0.60f, 0.59f + 0.05f * m}, {0.25f, 0.24f, 0.235f}), 0.16f);
        d = join(
            d,
            rod(p, {0.10f - 0.10f * m, 0.215f, 0.775f}, {0.47f, 0.20f, 0.58f}, 0.050f + 0.022f * m, 0.045f + 0.02f * m),
            0.12f);
        // The socket has to be carved before the ball of the lids is put in, or it would cut into
        // them. The lids' ball is 0.016 larger than the eyeball so that closed skin covers it.
        d = carve(d, egg(p, {kEye, -0.005f, 1.03f}, {0.235f, 0.150f, 0.225f}), 0.15f);
        d = join(d, ball(p, eyeball(), kBall + 0.016f), 0.065f);
        // Scales the nose's thickness and how far aside its wings lie, not its length or how far
        // it stands out.
        const float n = f.nose;
        if (!f.man) {  // short, and soft all the way to its tip
            d = join(d, rod(p, {0, 0.10f, 0.765f}, {0, -0.24f, 0.870f}, 0.046f * n, 0.056f * n), 0.19f);
            d = join(d, ball(p, {0, -0.290f, 0.905f}, 0.064f * n), 0.11f);
            return join(d, egg(p, {0.066f * n, -0.322f, 0.855f}, {0.044f * n, 0.040f, 0.060f}), 0.07f);
        }
        d = join(d, rod(p, {0, 0.12f, 0.795f}, {0, -0.27f, 0.940f}, 0.044f * n, 0.054f * n), 0.14f);
        d = join(d, ball(p, {0, -0.325f, 0.960f}, 0.066f * n), 0.08f);
        d = join(d, egg(p, {0.082f * n, -0.360f, 0.890f}, {0.052f * n, 0.046f, 0.072f}), 0.05f);
        return d;
    }

    /// Of an eye, -1 at its inner corner and 1 at the outer one.
    float along(float x) const { return (std::abs(x) - kEye) / half(); }
    float slant(float e) const { return 0.030f * f.tilt * e + 0.012f * f.tilt * e * e; }
    float upper(float e) const {
        // The upper lid is highest a little toward the nose, at e = -0.04, and the lower one
        // deepest a little outward, at 0.06. Cutting off at 0 matters past the corners, where a
        // negative base with a broken power would give no number.
        return slant(e) +
               0.088f * f.eyes * std::pow(std::max(0.f, 1 - std::pow(std::abs(e + 0.04f) / 1.04f, 2.3f)), 0.80f);
    }
    float lower(float e) const {
        return slant(e) -
               0.052f * f.eyes * std::pow(std::max(0.f, 1 - std::pow(std::abs(e - 0.06f) / 1.06f, 2.4f)), 0.85f);
    }
    float seam(float x) const {  // between the lips
        const float t = x / mouth();
        // The line dips in the middle and rises slightly beside it. A smile grows with the square
        // of `t`, so it lifts the corners and hardly moves the middle: half way out it has a
        // quarter of its effect.
        return (f.man ? -0.628f : -0.606f) - 0.010f * bell(x, 0.035f) + 0.006f * bell(std::abs(x) - 0.065f, 0.04f) +
               (f.man ? 0.040f : 0.070f) * f.smile * t * t;
    }
    float aside() const { return 0.075f * turned; }  // the mouth's middle
    float nostril() const { return f.man ? -0.410f : -0.362f; }
    float mouth() const { return (f.man ? 0.218f : 0.196f) * f.mouth; }
    float over(float x) const {  // the upper lip's height
        // Clamped so that 1 - t * t cannot turn negative; beyond the corners the lip simply has no
        // height.
        const float t = std::min(1.f, std::abs(x) / mouth());
        return 0.054f * f.lips * std::pow(1 - t * t, 0.55f) * (1 - 0.20f * bell(x, 0.030f)) * (1 - 0.25f * t);
    }
    float under(float x) const {
        const float t = std::min(1.f, std::abs(x) / mouth());
        return 0.078f * f.lips * std::pow(1 - t * t, 0.72f);
    }

    /// Lids, lips and nostrils: how much further out the skin lies.
    float fine(Vec p) const {
        // The back of the head needs no detail. The factor on the last line fades the relief in
        // from the same 0.3, so no step shows there.
        if (p.z < 0.3f) return 0;
        const float x = std::abs(p.x), y = p.y, e = along(x);
        float out = 0;
        // the eye is open
        const float up = upper(e), low = lower(e);
        // Past the corners the two lid curves no longer enclose an opening. Between them the skin
        // sinks by 0.13, from roughly 0.238 to 0.108 off the eyeball's middle, and the ball with
        // its 0.222 comes through.
        if (std::abs(e) < 1) {
            const float in = std::min(up - y, y - low);
            out -= 0.13f * softly(-0.002f, 0.010f, in);
        }
        const float edge = softly(1.25f, 0.85f, std::abs(e));
        // From the lid's rim upward: a raised edge, a crease at 0.048 and a soft swelling at
        // 0.085. The lower lid has a rim and one shallow groove.
        out += edge * (0.012f * bell(y - up - 0.012f, 0.014f) - 0.016f * bell(y - up - 0.048f, 0.014f) +
                       0.010f * bell(y - up - 0.085f, 0.030f) +
                       (f.man ? 0.007f : 0.004f) * (bell(y - low + 0.012f, 0.014f) - bell(y - low + 0.050f, 0.022f)));
        // lips
        const float mx = p.x - aside(), s = seam(mx), t = std::abs(mx) / mouth(), open = softly(1.12f, 0.8f, t);
        // Height as a share of the lip: 0 at the seam, 1 at the lip's border. The lower limits
        // keep the division sound at the corners, where the lips shrink to nothing.
        const float above = (y - s) / std::max(0.012f, over(mx)), below = (s - y) / std::max(0.014f, under(mx));
        // The profile is part of an arc with its top at 0.42. It starts at the seam with about
        // 0.74 of its full height, so the lips meet as two rounded edges, and runs out at 1.04,
        // just past the border.
        if (above > 0)
            out +=
                open * 0.036f * f.lips * std::sqrt(std::max(0.f, 1 - std::pow(std::abs(above - 0.42f) / 0.62f, 2.f)));
        if (below > 0)
            out +=
                open * 0.042f * f.lips * std::sqrt(std::max(0.f, 1 - std::pow(std::abs(below - 0.45f) / 0.60f, 2.f)));
        out -= 0.016f * bell(y - s, 0.009f) * softly(1.15f, 0.95f, t);
        out -= 0.010f * bell(t - 1.08f, 0.14f) * bell(y - s, 0.034f);               // corners of the mouth
        out -= 0.010f * bell(mx, 0.10f) * bell(y - s + under(0) + 0.045f, 0.036f);  // under the lower lip
        // The two opposed fades limit the groove to the strip between lip and nose; without them
        // it would run through both.
        out -= 0.006f * bell(mx, 0.018f) * softly(-0.57f, -0.53f, y) * softly(-0.41f, -0.45f, y);  // the groove above
        out += 0.003f * bell(std::abs(mx) - 0.032f, 0.016f) * softly(-0.58f, -0.53f, y) * softly(-0.42f, -0.46f, y);
        // nostrils, and the fold around their wings
        out -= (f.man ? 0.030f : 0.010f) * bell(x - 0.050f * f.nose, 0.020f) * bell(y - nostril(), 0.014f);
        if (f.man) out -= 0.006f * bell(x - 0.142f * f.nose, 0.016f) * bell(y + 0.37f, 0.036f);
        return out * softly(0.3f, 0.5f, p.z);
    }

    // Takes the place on the plain face, before fine() has moved it, as the curves are measured
    // there. The order matters: later paint lies over earlier.
    Stuff skin(Vec p) const {
        const float x = std::abs(p.x), y = p.y, e = along(x);
        Stuff s{f.skin, 0.52f};
        s.flesh = true;
        Colour& c = s.colour;
        const float front = softly(0.2f, 0.5f, p.z);
        // blood is nearer in cheeks, nose and chin
        const float blush = 0.62f * bell(x - 0.38f, 0.20f) * bell(y + 0.24f, 0.15f) +
                            0.22f * bell(x, 0.10f) * bell(y + 0.33f, 0.10f) +
                            0.12f * bell(x, 0.14f) * bell(y + 0.92f, 0.10f);
        c = mixed(c, times(c, {1.03f, 0.80f, 0.77f}), blush * front * (f.man ? 0.7f : 1));
        c = c * (1 + 0.008f * mottle(p.x * 16, y * 16, 2));
        // What follows belongs to the face, so the back keeps its plain tone and skips the
        // costlier steps.
        if (front <= 0) return s;
        if (f.man) {  // where a beard would grow
            // Chin and jaw by the first term, the upper lip by the second, and neither far out
            // toward the ears.
            const float grows =
                std::max(softly(-0.60f, -0.78f, y + 0.25f * x), softly(0.23f, 0.15f, x) * softly(-0.46f, -0.50f, y)) *
                softly(0.85f, 0.6f, x);
            c = mixed(c, times(c, {0.70f, 0.72f, 0.76f}), 0.85f * grows * f.stubble);
        }
        const float up = upper(e), low = lower(e), edge = softly(1.3f, 0.8f, std::abs(e));
        if (!f.man) {  // rouge and a dark line
            c = mixed(c, times(f.skin, {0.93f, 0.58f, 0.55f}),
                      0.60f * bell(e - 0.55f, 0.60f) * bell(y - up - 0.040f, 0.045f) * softly(1.25f, 0.9f, e));
            // The line thickens from the inner corner outward. Past e = 0.95 it leaves the lid and
            // runs straight on as a rising tail: at e = 1.05 with a half width of 0.178 it has
            // climbed 0.34 * 0.1 * 0.178 * 2 = 0.012.
            const float line = (0.013f + 0.020f * softly(-0.9f, 0.9f, e)) * softly(1.30f, 0.98f, e) *
                               softly(-1.06f, -0.25f, e),
                        at = e > 0.95f ? slant(0.95f) + 0.34f * (e - 0.95f) * half() * 2 : up;
            // The soft edge alone would leave a thin stroke even where the thickness is 0, so the
            // last factor switches it off there.
            c = mixed(c, {0.07f, 0.04f, 0.045f},
                      0.95f * softly(line + 0.006f, line - 0.002f, std::abs(y - at - 0.35f * line)) *
                          (line > 0.002f ? 1.f : 0.f));
        } else
            c = mixed(
                c, {0.10f, 0.06f, 0.05f},
                0.85f * edge * softly(0.012f, 0.004f, std::abs(y - up - 0.002f)) * softly(1.05f, 0.9f, std::abs(e)));
        c = mixed(c, times(f.skin, {0.80f, 0.52f, 0.48f}),
                  0.45f * edge * softly(0.016f, 0.004f, std::abs(y - low + 0.004f)) * softly(1.05f, 0.8f, std::abs(e)));
        if (!f.man) s.rough -= 0.24f * bell(x, 0.045f) * bell(y + 0.265f, 0.050f);  // light rests on the nose's tip
        if (!f.man) {                                                               // hair shades what it begins on
            // Compares directions from the scalp's middle, as the hairline is given that way. Rods
            // without thickness yield the distance to each stretch of the hairline, and the
            // nearest one decides the shade.
            const Vec way = (p - Scalp::middle).unit();
            float near = 1;
            for (size_t i = 0; i + 1 < Scalp::hairline.size(); ++i)
                near = std::min(near, rod(way, Scalp::hairline[i].unit(), Scalp::hairline[i + 1].unit(), 0, 0));
            c = mixed(c, times(f.skin, {0.50f, 0.30f, 0.25f}), 0.75f * softly(0.13f, 0.015f, near));
        }
        brows(c, x, y);
        lipstick(s, p.x - aside(), y);
        // dark inside the nostrils
        c = mixed(c, times(f.skin, {0.42f, 0.22f, 0.20f}),
                  (f.man ? 0.55f : 0.40f) * bell(x - 0.046f * f.nose, 0.018f) * bell(y - nostril(), 0.011f));
        if (f.scar > 0) {
            // Uses p.x and not its absolute value, so the scar is on one cheek. It slants outward
            // going down: x = 0.47 at y = -0.2 and 0.51 at -0.4.
            const float line = 0.47f - 0.20f * (y + 0.2f), over = softly(-0.44f, -0.36f, y) * softly(0.02f, -0.08f, y);
            c = mixed(c, times(f.skin, {0.80f, 0.50f, 0.46f}), f.scar * over * bell(p.x - line, 0.014f));
        }
        if (f.mark) {
            // One upright petal on the middle line and one slanting petal that the mirrored x
            // doubles, three in sight. `petal` is 1 on a petal's rim.
            const float py = y - 0.36f,
                        petal = std::min(std::hypot(x / 0.020f, (py - 0.050f) / 0.056f),
                                         std::hypot((x - 0.036f) / 0.018f, (py - 0.016f - 0.5f * x) / 0.034f));
            c = mixed(c, {0.80f, 0.07f, 0.10f}, 0.95f * softly(1.15f, 0.80f, petal));
        }
        return s;
    }

private:
    void brows(Colour& c, float x, float y) const {
        // 0 at the brow's inner end, x = 0.118, and 1 at the outer one, x = 0.538. The small
        // margin leaves room for the soft ends.
        const float t = (x - 0.118f) / 0.42f;
        if (t < -0.05f || t > 1.05f) return;
        // The arch peaks near t = 0.62. A frown pulls down the inner end by up to 0.05 and fades
        // to nothing at the outer one.
        const float line = (f.man ? 0.170f : 0.205f) +
                           (0.035f + 0.055f * f.arch) * std::sin(std::clamp(t, 0.f, 1.f) * 2.55f) + 0.05f * f.tilt * t -
                           0.055f * t * t - 0.05f * f.frown * (1 - t) * (1 - t);
        // Starts at 0.55 of its thickness, is full from about t = 0.2 and tapers to a point at t =
        // 1.
        const float thick = (f.man ? 0.036f : 0.036f) * f.brow * std::min(1.f, 0.55f + 2.2f * t) *
                            (1 - std::pow(std::max(0.f, t), 2.4f));
        const float hair = 0.90f + 0.10f * std::sin(x * 300 - (y - line) * 210 * (1 - t));
        c = mixed(c, f.hair * 1.3f,
                  0.92f * softly(thick + 0.014f, thick - 0.014f, std::abs(y - line)) * softly(-0.05f, 0.14f, t) * hair);
    }
    void lipstick(Stuff& s, float x, float y) const {
        const float line = seam(x), t = std::abs(x) / mouth();
        if (t > 1.06f) return;
        // Each mask covers one side of the seam, so at a given place the larger one tells which
        // lip it is. The upper lip is then painted darker, as it faces down.
        const float upper = softly(-0.004f, 0.008f, over(x) - (y - line)) * softly(-0.002f, 0.004f, y - line),
                    low = softly(-0.006f, 0.010f, under(x) - (line - y)) * softly(-0.002f, 0.004f, line - y),
                    all = std::max(upper, low) * (f.man ? 0.80f : 0.88f);
        const Colour red = f.man ? times(f.skin, {0.88f, 0.62f, 0.60f}) : f.red;
        s.colour = mixed(s.colour, red * (upper > low ? 0.86f : 1.04f), all);
        s.rough = std::lerp(s.rough, 0.30f, all * (f.man ? 0.3f : 1));
        // The dark seam goes on after the red, which would otherwise cover it.
        s.colour =
            mixed(s.colour, red * 0.40f, 0.7f * softly(0.012f, 0.002f, std::abs(y - line)) * softly(1.0f, 0.75f, t));
    }

    // Held by reference: the traits have to outlive this object.
    const Traits& f;
    const float turned;  // away from what a lady looks at
};

void addEyes(Body& body, const Kneaded& shape, const Traits& f) {
    for (const float side : {-1.f, 1.f}) {
        const Vec middle{side * shape.eyeball().x, 0, shape.eyeball().z};
        // Both eyes aim at one point 9 units away, so they converge slightly. For a gaze straight
        // ahead, the eye at 0.315 turns inward by about 2 degrees. A gaze straight up or down
        // would leave `right` without a direction.
        const Vec gaze = (f.gaze.unit() * 9 - Vec{middle.x, 0, 0}).unit(), right = Vec{0, 1, 0}.cross(gaze).unit(),
                  up = gaze.cross(right);
        const auto out = [=](float u, float v) {  // around where it looks
            // `far` is the angle from the gaze. It stops at 1.5, just short of a quarter turn, so
            // the front half of the ball is built and the hidden rest left out. The paint below
            // must use the same 1.5.
            const float a = 2 * pi * u, far = 1.5f * v;
            return gaze * std::cos(far) + (right * std::cos(a) + up * std::sin(a)) * std::sin(far);
        };
        const Colour iris = f.iris;
        body.sheet(
            48, 90, [=](float u, float v) { return middle + out(u, v) * Kneaded::kBall; },
            [=, isMan = f.man](float u, float v) {
                const float far = 1.5f * v, size = isMan ? 0.60f : 0.70f;  // of the iris, as an angle
                Stuff s{{0.90f, 0.88f, 0.87f}, 0.10f};
                s.colour = mixed(s.colour, {0.80f, 0.58f, 0.54f}, 0.5f * softly(0.62f, 1.0f, far));
                // Whole numbers of waves, 37 and 11, let the rays close where u returns to 0.
                // `low` is 1 at the bottom of the iris, which is brightened as if light fell
                // through from above.
                const float low = 0.5f - 0.5f * std::sin(2 * pi * u),
                            ray = 0.85f + 0.15f * std::sin(2 * pi * 37 * u + 3 * std::sin(2 * pi * 11 * u));
                Colour in = mixed(iris * 0.85f, iris * 2.6f, low) * ray;
                in = mixed(in, iris * 0.25f, softly(size * 0.72f, size * 0.98f, far));
                in = mixed(in, {0.015f, 0.01f, 0.012f}, softly(size * 0.43f, size * 0.35f, far));
                const float is = softly(size + 0.03f, size - 0.02f, far);
                s.colour = mixed(s.colour, in, is);
                // the lid's shadow
                s.colour = s.colour * (1 - 0.50f * softly(0.10f, 0.42f, std::sin(2 * pi * u) * std::sin(far)));
                s.glow = 0.16f * is;
                return s;
            });
        // the lamp in it
        const Vec gleam = (gaze + Vec{0.16f, 0.17f, 0}).unit();
        // Set just outside the eyeball, or the ball would swallow it. The offset is the same for
        // both eyes and not mirrored, as with one lamp shining on both.
        body.ball(middle + gleam * (Kneaded::kBall + 0.001f), {0.025f, 0.028f, 0.008f},
                  all({{1, 1, 1}, 0.9f, false, 1.6f}));
    }
}

/// A lady's lie under her hair.
void ears(Body& body, Colour skin) {
    const Skin flesh = all({times(skin, {1.0f, 0.90f, 0.87f}), 0.55f, false, 0, 0, 0, 1, true});
    for (const float side : {-1.f, 1.f}) {
        // The rim's places are fixed numbers that match the skull's half width of 0.765 in
        // inside(). Whoever widens the skull must move them too. The last quarter is thicker and
        // forms the lobe.
        body.tube(
            {{side * 0.76f, -0.14f, 0.02f},
             {side * 0.80f, 0.02f, 0.05f},
             {side * 0.82f, 0.15f, -0.01f},
             {side * 0.83f, 0.15f, -0.12f},
             {side * 0.82f, 0.02f, -0.17f},
             {side * 0.79f, -0.14f, -0.11f},
             {side * 0.78f, -0.24f, -0.02f},
             {side * 0.76f, -0.18f, 0.03f}},
            [](float v) { return 0.030f + 0.012f * softly(0.75f, 0.9f, v); }, flesh, 12);
        body.ball({side * 0.77f, -0.02f, -0.06f}, {0.045f, 0.17f, 0.10f}, flesh);
    }
}

}  // namespace

Scalp::Scalp(const Traits& face) : face_(face) {}
// Gives a place on the plain skin, without the relief of fine(). `way` may have any length but 0,
// and the lift goes along the ray, not square to the skin.
Vec Scalp::at(Vec way, float lift) const {
    const Kneaded shape(face_);
    const Vec out = way.unit();
    float r = 1.5f;
    // The field's sign corrects the walk both ways: outside it moves in, and after a step too far
    // it moves out again.
    for (int n = 0; n < 30; ++n) r -= 0.85f * shape.inside(middle + out * r);
    return middle + out * (r + lift);
}

Body head(const Traits& f) {
    const Kneaded shape(f);
    constexpr int around = 480, high = 440;
    constexpr Vec middle = Scalp::middle;
    const auto way = [](float u, float v) {
        // The cubic terms crowd the grid where the face is: across the middle the angle grows by
        // 0.36 pi per unit of `t`, at the back by 2.28 pi. Heights end at 1.55, just short of the
        // poles, where a row would shrink to a point.
        const float t = 2 * u - 1, a = pi * t * (0.36f + 0.64f * t * t), s = 2 * v - 1,
                    h = 1.55f * s * (0.62f + 0.38f * s * s) - 0.10f * (1 - s * s);
        return Vec{std::sin(a) * std::cos(h), std::sin(h), std::cos(a) * std::cos(h)};
    };
    // One more than the number of steps each way, as both ends are stored: 481 * 441 places.
    std::vector<Vec> places(size_t(around + 1) * (high + 1));
    std::vector<Stuff> stuffs(places.size());
    std::vector<std::function<bool()>> rows;
    for (int k = 0; k <= high; ++k)
        rows.push_back([&, k] {
            // Each task writes just the places of its own row, so the rows need no lock. `k` is
            // copied because the loop moves on before the task runs.
            for (int i = 0; i <= around; ++i) {
                const Vec out = way(float(i) / around, float(k) / high);
                float r = 1.5f;
                for (int n = 0; n < 40; ++n) {
                    const float d = shape.inside(middle + out * r);
                    r -= 0.85f * d;
                    // Most rays settle early; the limit of 40 is for those that graze the skin.
                    if (std::abs(d) < 0.0006f) break;
                }
                const Vec plain = middle + out * r;
                places[size_t(k) * (around + 1) + i] = middle + out * (r + shape.fine(plain));
                stuffs[size_t(k) * (around + 1) + i] = shape.skin(plain);
            }
            return true;
        });
    // Has to be finished before the sheet is made, which reads the filled places.
    inParallel(rows);
    const auto index = [](int i, int k) { return size_t(k) * (around + 1) + size_t(i); };
    Body body;
    body.sheet(
        around, high,
        [&](float u, float v) { return places[index(int(std::lround(u * around)), int(std::lround(v * high)))]; },
        [stuffs, index](float u, float v) {
            // Stopping short of 1 keeps i + 1 and k + 1 within the grid: 0.9999 * 480 is 479.95,
            // so `i` is at most 479.
            const float x = std::clamp(u, 0.f, 0.9999f) * around, y = std::clamp(v, 0.f, 0.9999f) * high;
            const int i = int(x), k = int(y);
            const float right = x - float(i), up = y - float(k);
            Stuff s = stuffs[index(i, k)];
            const auto &b = stuffs[index(i + 1, k)], &c = stuffs[index(i, k + 1)], &d = stuffs[index(i + 1, k + 1)];
            // Blends the colour between four neighbours; roughness and the rest come from the
            // corner at `i` and `k`.
            s.colour = mixed(mixed(s.colour, b.colour, right), mixed(c.colour, d.colour, right), up);
            return s;
        });
    addEyes(body, shape, f);
    if (f.man) ears(body, f.skin);
    return body;
}

}  // namespace art::studio
