/*
 * Models a child from an outfit, a pose and whether it is a girl. Two faces, boy and girl, are
 * sculpted from `inside` and coloured by `painted` once, on first use, and shared by later
 * children through `Face`. `Child` takes a grown person's bones, lowers and narrows them, and
 * works out axes for the head; `make` then adds legs, trunk, arms, head and hair to the sculpture,
 * with finery by rank. Body parts are placed in the figure's space from the bones, head parts in
 * head measures through `on`. Drawn from near, head and hair get finer meshes.
 */
#include "art/figures/model/Child.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Head.h"
#include "art/mesh/Texture.h"

namespace art {
namespace {

using namespace clay;

// The height in radians where the head's surface ends below, at v = 0; `hair` uses it to turn a
// height back into v, so it must match the scale of `Head::way`.
constexpr float lowest = -1.25f;

Colour times(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b}; }
float bell(float x, float width) { return std::exp(-(x * x) / (width * width)); }

/// A round skull, full cheeks, a short chin and hardly a nose; the eyes are at height 0, half of the head above them.
float inside(Vec p) {
    // Folding x makes one cheek or eye stand for both. `painted` puts its colours at the same
    // places, the eyes near x = 0.40 and the mouth near y = -0.42, so shapes moved here must be
    // moved there too.
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.36f, -0.08f}, {0.98f, 0.88f, 0.97f});
    d = join(d, egg(p, {0, -0.18f, 0.12f}, {0.80f, 0.55f, 0.76f}), 0.30f);
    d = join(d, ball(p, {0.43f, -0.27f, 0.46f}, 0.31f), 0.25f);
    d = join(d, egg(p, {0, -0.59f, 0.46f}, {0.24f, 0.14f, 0.20f}), 0.36f);
    // The socket is carved before the eyeball goes in; afterwards it would eat into the ball as
    // well.
    d = carve(d, egg(p, {0.40f, 0.02f, 1.12f}, {0.28f, 0.20f, 0.20f}), 0.20f);
    d = join(d, egg(p, {0.40f, -0.01f, 0.66f}, {0.25f, 0.22f, 0.22f}), 0.06f);
    d = join(d, egg(p, {0, -0.42f, 0.72f}, {0.22f, 0.15f, 0.17f}), 0.20f);
    return join(d, egg(p, {0, -0.215f, 0.925f}, {0.085f, 0.070f, 0.075f}), 0.12f);
}

// Takes a point on the face's surface and lays colours over each other, so later layers cover
// earlier ones. `softly` with its larger limit first fades out instead of in.
Colour painted(Vec at, bool isGirl) {
    const float x = std::abs(at.x), y = at.y, side = at.x < 0 ? -1.f : 1.f;
    const Colour skin = isGirl ? Colour{0.995f, 0.850f, 0.765f} : Colour{0.965f, 0.775f, 0.655f},
                 shadow = times(skin, {0.86f, 0.62f, 0.56f});
    Colour c = mixed(
        skin, times(skin, {1.0f, 0.64f, 0.62f}),
        0.62f * bell(x - 0.56f, 0.20f) * bell(y + 0.27f, 0.15f) + 0.22f * bell(x, 0.09f) * bell(y + 0.22f, 0.08f));
    // The features below are placed by x and y alone, so without this they would show again on the
    // back of the head.
    if (at.z < 0.1f) return c;
    // large eyes: dark, with the window in them
    const float half = isGirl ? 0.205f : 0.190f, e = (x - 0.405f) / half, ey = y + 0.005f - 0.018f * e;
    // Cut off at 0, since e goes beyond 1 for the lashes and a negative base would make the next
    // powers NaN.
    const float arch = std::max(0.f, 1 - std::pow(std::abs(e), 2.5f)),
                up = (isGirl ? 0.168f : 0.138f) * std::pow(arch, 0.62f),
                low = (isGirl ? -0.112f : -0.098f) * std::pow(arch, 0.72f);
    if (std::abs(e) < 1.1f) {
        const float open = softly(-0.008f, 0.008f, up - ey) * softly(-0.008f, 0.008f, ey - low);
        Colour ball = mixed({0.97f, 0.955f, 0.945f}, {0.72f, 0.66f, 0.68f}, softly(0.085f, 0.0f, up - ey));
        // Measured from each eye's own middle without folding, so the bright spot at dx = 0.045
        // sits on the same side in both eyes, as if from one window.
        const float dx = at.x - side * 0.395f, dy = ey - 0.022f, r = std::hypot(dx, dy),
                    size = isGirl ? 0.140f : 0.126f;
        Colour iris = mixed({0.15f, 0.070f, 0.045f}, {0.56f, 0.31f, 0.16f}, softly(0.03f, -0.10f, dy));
        iris = mixed(iris, {0.09f, 0.045f, 0.035f}, softly(size * 0.74f, size * 0.95f, r));
        iris = mixed(iris, {0.025f, 0.015f, 0.02f}, softly(size * 0.52f, size * 0.42f, r));
        ball = mixed(ball, iris, softly(size + 0.010f, size - 0.010f, r));
        ball = mixed(ball, {1, 1, 1}, softly(0.050f, 0.036f, std::hypot(dx - 0.045f, dy - 0.055f)));
        ball = mixed(ball, {1, 0.96f, 0.9f}, 0.8f * softly(0.028f, 0.016f, std::hypot(dx + 0.052f, dy + 0.060f)));
        c = mixed(c, ball, open);
    }
    if (std::abs(e) < 1.35f) {
        // Past e = 0.97 the lash line leaves the lid: at e = 1.17 a girl's has risen by 0.02, a
        // boy's sunk by 0.01. It thickens outward from 0.014 to 0.026.
        const float out = softly(-1.f, 0.8f, e), thick = 0.014f + 0.012f * out,
                    edge = e > 0.97f ? (e - 0.97f) * (isGirl ? 0.10f : -0.05f) : up;
        c = mixed(c, {0.13f, 0.070f, 0.055f},
                  0.95f * softly(thick + 0.010f, thick - 0.008f, std::abs(ey - edge - 0.5f * thick)) *
                      softly(isGirl ? 1.22f : 1.10f, 0.95f, e) * softly(-1.06f, -0.85f, e));
        c = mixed(c, shadow * 0.85f,
                  0.65f * softly(0.012f, 0.003f, std::abs(ey - up - 0.050f)) * softly(-0.8f, -0.3f, e) *
                      softly(1.0f, 0.6f, e));
        c = mixed(c, shadow * 0.8f,
                  0.40f * softly(0.012f, 0.003f, std::abs(ey - low + 0.004f)) * softly(1.0f, 0.7f, std::abs(e)));
    }
    {  // short soft brows
        // t runs from 0 at x = 0.24 to 1 at 0.58; the brow is highest, 0.35, near t = 0.47, right
        // above the middle of the eye.
        const float t = (x - 0.24f) / 0.34f,
                    line = 0.300f + 0.050f * std::sin(pi * std::clamp(0.15f + 0.75f * t, 0.f, 1.f)),
                    thick = (isGirl ? 0.015f : 0.038f) * (1 - 0.45f * t);
        c = mixed(c, {0.16f, 0.10f, 0.08f},
                  0.78f * softly(thick + 0.016f, thick - 0.010f, std::abs(y - line)) * softly(-0.08f, 0.15f, t) *
                      softly(1.08f, 0.75f, t));
    }
    c = mixed(c, shadow, 0.60f * bell(x - 0.035f, 0.022f) * bell(y + 0.268f, 0.014f));
    // a little mouth that laughs
    const float wide = isGirl ? 0.125f : 0.175f, t = x / wide, seam = -0.418f + 0.050f * t * t;
    if (t < 1.2f) {
        const float gap = 0.078f * std::sqrt(std::max(0.f, 1 - t * t)), under = seam - y;
        const float in = softly(-0.006f, 0.006f, under) * softly(-0.006f, 0.006f, gap - under);
        Colour mouth =
            mixed({0.62f, 0.16f, 0.16f}, {0.95f, 0.50f, 0.48f}, softly(0.036f, 0.056f, under + 0.02f * t * t));
        mouth = mixed(mouth, {0.99f, 0.97f, 0.95f}, softly(0.022f, 0.014f, under) * softly(0.9f, 0.6f, t));
        // At the corners the gap is 0, yet the soft edges would still leave a faint stain beyond
        // them, so the inside stops there.
        if (t < 1) c = mixed(c, mouth, in);
        c = mixed(c, {0.72f, 0.30f, 0.27f},
                  0.85f * softly(0.014f, 0.004f, std::abs(y - seam)) * softly(1.16f, 1.0f, t));
        c = mixed(c, {0.90f, 0.48f, 0.44f},
                  0.75f * softly(0.016f, 0.004f, std::abs(under - gap - 0.006f)) * softly(0.98f, 0.7f, t));
    }
    return mixed(c, shadow, 0.22f * bell(x, 0.09f) * bell(y + 0.545f, 0.022f));
}

/// Sculpted and painted once for all of them.
class Face {
public:
    static const Face& of(bool isGirl) {
        // Both faces are made on the first call, whichever is asked for, and live until the
        // program ends, so references to them may be kept.
        static const Face boy(false), girl(true);
        return isGirl ? girl : boy;
    }
    float radius(float u, float v) const {
        const float x = std::clamp(u, 0.f, 1.f) * (w - 1), y = std::clamp(v, 0.f, 1.f) * (h - 1);
        // Held one below the last column and row, so that the four neighbours exist: u = 1 gives x
        // = 256, x0 = 255 and a full share for the last column.
        const int x0 = std::min(int(x), w - 2), y0 = std::min(int(y), h - 2);
        const float* r = &shape_[size_t(y0) * w + x0];
        return std::lerp(std::lerp(r[0], r[1], x - float(x0)), std::lerp(r[w], r[w + 1], x - float(x0)), y - float(y0));
    }
    Colour skin(float u, float v, float level) const {
        // Rows of a picture run downward while v runs up to the crown, hence 1 - v; the
        // constructor paints with the same flip.
        const Texture::Texel t = skin_->at(u, 1 - v, level);
        return {t.r, t.g, t.b};
    }

private:
    static constexpr int w = 257, h = 193;
    explicit Face(bool isGirl) {
        // Row by row, as `radius` reads it. The shape must be complete before the painting below,
        // which asks `radius` where each texel lies on the face.
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x)
                shape_.push_back(
                    skinAt(inside, {}, Head::way(float(x) / (w - 1), float(y) / (h - 1)).direction()).length());
        Picture skin(768, 768);
        for (int y = 0; y < skin.h; ++y)
            for (int x = 0; x < skin.w; ++x) {
                const float u = (float(x) + 0.5f) / float(skin.w), v = 1 - (float(y) + 0.5f) / float(skin.h);
                const Colour c = painted(Head::way(u, v).direction() * radius(u, v), isGirl);
                const auto byte = [](float c) { return uint8_t(255 * std::clamp(c, 0.f, 1.f) + 0.5f); };
                skin.at(x, y) = {byte(c.r), byte(c.g), byte(c.b), 255};
            }
        skin_ = Texture::of(std::move(skin));
    }
    std::vector<float> shape_;
    std::shared_ptr<const Texture> skin_;
};

class Child {
public:
    Child(Sculpture& s, const Outfit& o, bool isGirl, const Pose& pose)
        : s(s), o(o), isGirl(isGirl), rank(o.splendour), b(pose, false), face(Face::of(isGirl)) {
        cloth = isGirl ? o.colour("silk", o.cloth) : o.cloth;
        under = isGirl ? mixed(cloth, {1, 0.94f, 0.92f}, 0.72f) : o.under;
        // Below rank 2 `gold` is a pale cream, so hems, cuffs and knots drawn with it look plain
        // without checks of their own.
        gold = rank < 2 ? Colour{0.93f, 0.89f, 0.80f} : o.colour("trim", o.metal);
        // Heights alone shrink while the widths stay, which gives a squat body. `b.head` is left
        // as it was; the head is placed from the neck by `middle` instead.
        for (Vec* v : {&b.hips, &b.chest, &b.neck}) v->y *= childLow;
        for (int side = 0; side < 2; ++side) {
            for (Vec* v :
                 {&b.shoulder[side], &b.elbow[side], &b.hand[side], &b.hip[side], &b.knee[side], &b.foot[side]})
                v->y *= childLow;
            // Must follow the lowering, as it blends toward the chest's new place. The shoulders
            // come in by 36 percent, and the elbow then moves toward the middle between this new
            // shoulder and the hand.
            b.shoulder[side] = mix(b.shoulder[side], b.chest + b.up * 0.055f, 0.36f);
            b.elbow[side] = mix(b.elbow[side], mix(b.shoulder[side], b.hand[side], 0.5f), 0.35f);
        }
        const float tilt = 0.5f * pose.nod + 0.5f * pose.lean + (pose.fall != 0 ? 0.f : 0.42f);  // he looks up to you
        up = turned(b.up, b.right, tilt);
        right = turned(b.right, up, pose.look);
        ahead = right.cross(up).dot(b.ahead) > 0 ? right.cross(up) : up.cross(right);
        up = turned(up, ahead, -1.5f * pose.tilt), right = turned(right, ahead, -1.5f * pose.tilt);
        // Rises along the body's axis, not the head's, so nodding turns the head about its own
        // middle.
        middle = b.neck + b.up * (0.56f * size) + b.ahead * 0.015f;
    }

    void make() {
        // Each part reads just what the constructor set, so none waits for another. Ranks add up:
        // rank 3 wears collar and locket, rank 5 the cape too.
        legs(), trunk(), arms();
        if (rank >= 5) cape();
        if (rank >= 3) collar();
        if (rank >= 2) locket();
        head(), hair();
        if (isGirl) buns();
        else knot();
    }

private:
    static constexpr float size = 0.325f;  // of the head

    Surface silk(Colour c, float around, float along) const {
        // `gold` and `rank` are copied, because the Child is gone once `childBody` returns while
        // the sculpture lives on.
        return [=, gold = gold, rank = rank](float u, float v) {
            Finish f{c * (0.95f + 0.05f * std::sin(2 * pi * (3 * u + 2 * v))), 0.16f, 0.08f};
            if (rank < 2) {  // lozenges woven into plain cloth
                const float a = 1.5f * (u * around + v * along), d = 1.5f * (u * around - v * along),
                            line = std::min(std::abs(a - std::round(a)), std::abs(d - std::round(d)));
                return Finish{f.colour * (1 + 0.13f * softly(0.10f, 0.05f, line)), 0.04f};
            }
            // blossoms of gold thread, more of them on the finest silk
            const float row = v * along, x = u * around + (int(row) % 2 ? 0.5f : 0.f), dx = x - std::floor(x) - 0.5f,
                        dy = row - std::floor(row) - 0.5f, r = std::hypot(dx, dy),
                        petal = 0.17f + 0.07f * std::cos(5 * std::atan2(dy, dx));
            // Odd rows are shifted by half a step. The radius of a blossom swings five times
            // around between 0.10 and 0.24, and within 0.06 the cloth shows as its heart.
            if (r < petal && r > 0.06f) f = {mixed(c, gold, rank >= 4 ? 0.95f : 0.6f), 0.35f, 0.08f};
            return f;
        };
    }
    // Puts u = 0 at the child's left and u = 0.25 in front, which the patterns of coat and collar
    // count on.
    Ring ring(Vec at, float wide, float deep) const { return {at, b.right * -wide, b.ahead * deep}; }

    void legs() {
        const Colour shoe = rank >= 4 ? Colour{0.80f, 0.12f, 0.10f} : isGirl ? cloth * 0.75f : under * 0.55f;
        for (int side = 0; side < 2; ++side) {
            const Vec &hip = b.hip[side], &knee = b.knee[side], &foot = b.foot[side];
            s.limb({mix(hip, knee, 0.05f), mix(hip, knee, 0.6f), knee, mix(knee, foot, 0.55f), mix(knee, foot, 0.84f)},
                   {0.100f, 0.108f, 0.112f, 0.112f, 0.066f}, silk(under, 5, 5));
            s.limb({mix(knee, foot, 0.82f), mix(knee, foot, 0.90f)}, {0.070f, 0.070f}, plainly(gold, 0.5f));
            const Vec toe = foot + b.ahead * 0.055f - Vec{0, 0.020f, 0};
            s.ball(toe, b.right * -0.062f, {0, 0.048f, 0}, b.ahead * 0.105f, [=, gold = gold](float, float v) {
                return v < 0.22f   ? Finish{{0.95f, 0.92f, 0.86f}, 0.1f}
                       : v < 0.30f ? Finish{gold, 0.4f}
                                   : Finish{shoe, 0.2f};
            });
            if (rank >= 3)
                s.ball(toe + b.ahead * 0.085f + Vec{0, 0.035f, 0}, Vec{1, 1, 1} * 0.024f, plainly(gold, 0.5f));
        }
    }
    /// A little coat that closes over the chest, its hem swinging around the hips; girls wear a long skirt below it.
    void trunk() {
        const float hem = isGirl ? 0.100f : 0.135f;
        if (isGirl) skirt();
        const auto coat = silk(cloth, 9, 7);
        // Rings go from the hem up, so v = 0 is the hem. The eleven folds are 5 percent deep there
        // and have died away by v = 0.31.
        s.tube(
            rounder({ring(b.hips - b.up * hem, 0.235f, 0.215f), ring(b.hips - b.up * (0.5f * hem), 0.205f, 0.190f),
                     ring(b.hips + b.up * 0.02f, 0.172f, 0.160f), ring(b.hips + b.up * 0.10f, 0.180f, 0.172f),
                     ring(mix(b.hips, b.chest, 0.72f), 0.176f, 0.160f), ring(b.chest + b.up * 0.045f, 0.155f, 0.125f),
                     ring(b.neck, 0.085f, 0.080f)},
                    5),
            [=, gold = gold, rank = rank](float u, float v) {
                // the left side over the right one, white linen between them
                const float aside = (u - 0.25f) * 4, over = (v - 0.56f) * 1.15f;
                if (v < (rank >= 3 ? 0.060f : 0.035f)) return Finish{gold, 0.5f};
                if (std::abs(aside) < 1 && v > 0.50f) {
                    // Negative inside the neckline, which widens from a point at v = 0.56: at the
                    // neck, v = 1, `over` is 0.51 and the linen shows where aside + 0.05 lies
                    // within 0.45 either way. The 0.05 sets it off centre, as one side laps over
                    // the other.
                    const float edge = std::abs(aside + 0.05f) - over;
                    if (edge < -0.06f) return Finish{{0.98f, 0.96f, 0.93f}, 0.1f};
                    if (edge < 0.06f) return Finish{gold, 0.45f};
                }
                return coat(u, v);
            },
            60, [](float u, float v) { return 1 + 0.05f * std::max(0.f, 1 - 3.2f * v) * std::sin(2 * pi * 11 * u); });
        // a sash with a bow
        const Colour sash = rank >= 3 ? Colour{0.78f, 0.10f, 0.10f} : isGirl ? cloth * 0.62f : under * 0.8f;
        const Vec waist = b.hips + b.up * 0.025f;
        s.tube(
            rounder({ring(waist - b.up * 0.032f, 0.176f, 0.165f), ring(waist, 0.190f, 0.178f),
                     ring(waist + b.up * 0.032f, 0.180f, 0.170f)},
                    3),
            [=](float u, float v) {
                return Finish{sash * (0.9f + 0.12f * std::sin(14 * v + 2 * u)), 0.25f};
            },
            40);
        const Vec bow = waist + b.ahead * 0.185f + b.right * -0.035f;
        for (const float side : {-1.f, 1.f}) {
            s.ball(bow + b.right * (side * 0.038f) + b.up * 0.008f, b.right * 0.036f, b.up * 0.024f, b.ahead * 0.018f,
                   plainly(sash * 1.08f, 0.25f));
            s.leaf({bow, bow + b.right * (side * 0.022f) - b.up * 0.07f + b.ahead * 0.015f,
                    bow + b.right * (side * 0.045f) - b.up * 0.15f + b.ahead * 0.03f},
                   {0.010f, 0.018f, 0.022f}, b.ahead, [=, gold = gold](float, float v) {
                       return Finish{v > 0.86f ? gold : sash, 0.25f};
                   });
        }
        s.ball(bow + b.ahead * 0.012f, Vec{1, 1, 1} * 0.017f, plainly(rank >= 2 ? gold : sash, 0.5f));
    }
    void skirt() {
        // Half the distance between the knees along an axis, so the skirt widens with a stride:
        // knees 0.20 apart from front to back make it 0.10 deeper at the knees.
        const auto across = [&](Vec axis) { return 0.5f * std::abs((b.knee[0] - b.knee[1]).dot(axis)); };
        const Vec waist = b.hips + b.up * 0.03f, knees = mix(b.knee[0], b.knee[1], 0.5f),
                  feet = mix(b.foot[0], b.foot[1], 0.5f);
        const auto wide = [&](Vec at, float share, float half) {
            return Ring{at, b.right * -(half + 0.9f * share * across(b.right)),
                        b.ahead * (0.92f * half + share * across(b.ahead))};
        };
        const Vec hem = mix(knees, feet, 0.48f);
        // Unlike the coat this starts at the waist, so v grows toward the hem; the last ring turns
        // up and inward to close the edge. Colour and shape both use 14 waves and must agree, or
        // the shading leaves the folds.
        s.tube(
            rounder({wide(waist, 0, 0.15f), wide(mix(waist, knees, 0.4f), 0.5f, 0.215f), wide(knees, 1, 0.255f),
                     wide(hem, 1.3f, 0.290f), wide(hem + b.up * 0.012f, 1.2f, 0.24f)},
                    4),
            [skirt = mixed(cloth, {1, 0.95f, 0.94f},
                           rank >= 5   ? 0.f
                           : rank >= 3 ? 0.30f
                                       : 0.15f),
             gold = gold, rank = rank](float u, float v) {
                if (v > 0.66f && v < (rank >= 3 ? 0.78f : 0.72f)) return Finish{gold, 0.5f};
                if (rank >= 3 && v > 0.56f && v < 0.60f) return Finish{gold, 0.5f};
                return Finish{skirt * (0.93f + 0.09f * std::sin(2 * pi * 14 * u)), 0.18f, 0.04f};
            },
            84, [](float u, float v) { return 1 + 0.06f * v * std::sin(2 * pi * 14 * u); });
    }
    void arms() {
        for (int side = 0; side < 2; ++side) {
            const Vec &from = b.shoulder[side], &elbow = b.elbow[side];
            const Vec along = (b.hand[side] - elbow).unit(), wrist = b.hand[side] - along * 0.062f,
                      across = along.cross(b.ahead).unit(), deep = along.cross(across);
            const auto cuff = [&](float far, float wide) {
                // Rings stand square to the forearm, measured from the wrist, so the cuff follows
                // where the hand points.
                return Ring{wrist + along * far, across * wide, deep * wide};
            };
            const bool isFur = rank >= 5;
            const float wide = isFur ? 0.092f : 0.083f;
            s.limb({from, mix(from, elbow, 0.6f), elbow, mix(elbow, wrist, 0.5f), wrist - along * 0.045f},
                   {0.078f, 0.083f, 0.084f, 0.085f, 0.080f}, silk(cloth, 4, 4));
            s.tube(rounder(
                       {cuff(-0.030f, 0.9f * wide), cuff(-0.005f, wide), cuff(0.020f, wide), cuff(0.030f, 0.5f * wide)},
                       4),
                   isFur ? fur() : plainly(gold, 0.45f), 24);
            const Surface skin = [](float, float) { return Finish{{0.985f, 0.815f, 0.720f}, 0.15f, 0, -1, true}; };
            const Vec hand = b.hand[side] - along * 0.006f, inward = b.right * (side ? 1.f : -1.f);
            s.ball(hand, Vec{1, 1, 1} * 0.058f, skin);
            s.ball(hand + b.ahead * 0.036f + inward * 0.026f + b.up * 0.016f, Vec{1, 1, 1} * 0.023f, skin);
        }
    }
    Surface fur() const {
        return [c = o.colour("fur", {1, 0.97f, 0.92f})](float u, float v) {
            return Finish{c * (0.94f + 0.06f * std::sin(90 * u + 20 * std::sin(30 * v))), 0.03f, 0.12f};
        };
    }
    /// Four clouds of silk around the neck.
    void collar() {
        const bool isFur = rank >= 5;
        const Colour c = mixed(cloth, {1, 0.96f, 0.90f}, 0.78f);
        s.tube(
            rounder({ring(b.neck + b.up * 0.015f, 0.080f, 0.080f), ring(b.neck - b.up * 0.020f, 0.135f, 0.125f),
                     ring(b.neck - b.up * 0.070f, 0.205f, 0.172f), ring(b.neck - b.up * 0.100f, 0.225f, 0.190f)},
                    4),
            [=, gold = gold, white = fur()](float u, float v) {
                if (isFur) return white(u, v);
                return v > 0.84f || (v > 0.50f && v < 0.56f) ? Finish{gold, 0.5f} : Finish{c, 0.2f, 0.15f};
            },
            72,
            [=](float u, float v) {
                // Four lobes that grow with v up to 13 percent at the edge; the shift by 0.25 puts
                // one of them right in front. Fur gets small bumps instead.
                return isFur ? 1 + 0.035f * std::sin(2 * pi * 23 * u) * std::sin(17 * v)
                             : 1 + 0.13f * v * std::cos(2 * pi * 4 * (u - 0.25f));
            });
    }
    /// The lock of gold that keeps a child.
    void locket() {
        std::vector<Vec> chain;
        for (int i = 0; i <= 12; ++i) {
            // From one side of the neck to the other in a half circle: at both ends the chain is
            // 0.045 below the neck, in the middle 0.15 below and 0.19 ahead, just above where the
            // lock hangs.
            const float a = pi * (float(i) / 12 - 0.5f);
            chain.push_back(b.neck - b.up * (0.045f + 0.105f * std::cos(a)) + b.right * (0.120f * std::sin(a)) +
                            b.ahead * (0.075f + 0.115f * std::cos(a)));
        }
        s.limb(chain, std::vector<float>(chain.size(), 0.008f), plainly(gold, 0.75f));
        const Vec at = b.neck - b.up * 0.165f + b.ahead * 0.200f;
        s.ball(at, b.right * -0.042f, b.up * 0.030f, b.ahead * 0.014f, plainly({1, 0.80f, 0.34f}, 0.8f));
        s.ball(at + b.ahead * 0.012f, Vec{1, 1, 1} * 0.012f, plainly(o.colour("gem", {0.85f, 0.12f, 0.12f}), 0.8f));
    }
    void cape() {
        const Vec back = b.ahead * -1.f;
        const Colour red = isGirl ? Colour{0.86f, 0.16f, 0.30f} : Colour{0.80f, 0.12f, 0.08f};
        s.leaf(
            {b.neck + back * 0.08f, b.chest + back * 0.19f, b.hips + back * 0.26f,
             mix(b.hips, b.foot[0], 0.62f) * 0.5f + mix(b.hips, b.foot[1], 0.62f) * 0.5f + back * 0.30f},
            {0.13f, 0.24f, 0.31f, 0.37f}, b.ahead,
            [=, gold = gold](float, float v) {
                return v > 0.93f ? Finish{gold, 0.5f} : Finish{red, 0.2f};
            },
            0.02f);
    }

    // x counts to the child's left, though `right` points the other way, hence the minus. One unit
    // is `size`, about half the breadth of the skull.
    Vec on(Vec v) const { return middle + (right * -v.x + up * v.y + ahead * v.z) * size; }
    void ball(Vec at, Vec half, const Surface& surface) {
        s.ball(on(at), right * (-half.x * size), up * (half.y * size), ahead * (half.z * size), surface);
    }
    static Surface plainly(Colour c, float gloss) {
        return [=](float, float) { return Finish{c, gloss}; };
    }
    void head() {
        const float level = o.close ? 0.f : 2.6f;
        s.shell(
            o.close ? 110 : 24, o.close ? 120 : 28,
            [&](float u, float v) { return on(Head::way(u, v).direction() * face.radius(u, v)); },
            [&face = face, level, close = o.close](float u, float v) {
                Colour c = face.skin(u, v, level);
                // From afar the blurred skin would look flat, so each channel moves 40 percent
                // further from a middle skin tone: a green of 0.50 against 0.70 drops to 0.42.
                if (!close) c = c + (c + Colour{-0.86f, -0.70f, -0.60f}) * 0.4f;
                return Finish{c, 0.05f, close ? 0.f : 0.02f, -1, true};
            });
        for (const float side : {-1.f, 1.f}) {
            const Colour ear{0.985f, 0.775f, 0.685f};
            ball({side * 0.945f, -0.10f, -0.02f}, {0.075f, 0.165f, 0.115f}, [=](float, float) {
                return Finish{ear, 0.12f, 0, -1, true};
            });
        }
    }
    Surface strands(float count) const {
        return [=, hair = o.hair](float u, float v) {
            const float fine = softly(1.f, 0.6f, v),  // they meet at the crown
                strand = 0.5f + fine * (0.22f * std::sin(u * count * 2 * pi + 3 * std::sin(23 * u) + 2 * v) +
                                        0.28f * std::sin(u * count * 5.3f * pi + 4 * std::sin(31 * u))),
                        sheen = bell(v - 0.50f + 0.03f * std::sin(40 * u), 0.15f);
            return Finish{
                hair * (0.80f + 0.75f * strand) + Colour{0.13f, 0.115f, 0.13f} * (sheen * (0.15f + 0.85f * strand)),
                0.22f};
        };
    }
    /// How high hair hangs down, all around.
    float fringe(float angle) const {
        const float a = std::abs(angle), tuft = std::abs(std::sin(5.6f * angle + 0.8f));
        // The notch at 0.14 sits on one side because `angle` keeps its sign here; the limits below
        // use `a` and treat both sides alike.
        const float front = (isGirl ? 0.380f : 0.435f) + 0.055f * tuft + 0.10f * bell(angle - 0.14f, 0.07f),
                    lock = isGirl ? -0.42f : -0.10f;
        if (a < 0.85f) return front;
        if (a < 1.12f) return std::lerp(front, lock, softly(0.85f, 1.12f, a));
        // The side lock ends before the ear, then the line climbs to 0.10 to leave it free between
        // 1.42 and 1.80, the ear lying near 1.59.
        if (a < 1.28f) return lock;
        if (a < 1.42f) return std::lerp(lock, 0.10f, softly(1.28f, 1.42f, a));
        if (a < 1.80f) return 0.10f;
        return std::lerp(0.10f, -0.52f, softly(1.80f, 2.2f, a));
    }
    void hair() {
        s.shell(
            o.close ? 40 : 10, o.close ? 150 : 34,
            [&](float u, float t) {
                // t climbs from the fringe to the crown, and v names the same height on the scale
                // of `Face::radius`, so the hair rides on the skull. The lower limit of -0.06
                // gives the edge some thickness already at t = 0.
                const float angle = Head::way(u, 0).around, high = std::lerp(fringe(angle), pi / 2, t),
                            v = (high - lowest) / (pi / 2 - lowest),
                            out =
                                0.105f * std::sqrt(softly(-0.06f, 0.30f, t)) + 0.012f * std::sin(30 * angle) * (1 - t);
                return on(Head::Way{angle, high}.direction() * (face.radius(u, v) + out));
            },
            strands(o.close ? 46 : 12));
    }
    void ribbon(Vec at, float wide, Colour c) {
        for (const float side : {-1.f, 1.f}) {
            ball(at + Vec{side * wide, 0.02f, 0}, {wide, 0.62f * wide, 0.4f * wide}, plainly(c, 0.25f));
            // `ball` takes head measures, but `s.leaf` takes the figure's, so its points go
            // through `on` and its widths are multiplied by `size`.
            s.leaf({on(at), on(at + Vec{side * 0.8f * wide, -1.5f * wide, 0.3f * wide}),
                    on(at + Vec{side * 1.3f * wide, -3.4f * wide, 0.2f * wide})},
                   {0.25f * wide * size, 0.42f * wide * size, 0.38f * wide * size}, ahead, plainly(c * 0.94f, 0.25f));
        }
        ball(at + Vec{0, 0, 0.2f * wide}, Vec{1, 1, 1} * (0.36f * wide), plainly(gold, 0.6f));
    }
    /// Tied up at both sides, with a bow each; flowers and pearls for the finest.
    void buns() {
        for (const float side : {-1.f, 1.f}) {
            const Vec at{side * 0.80f, 1.06f, -0.10f};
            ball(at, {0.34f, 0.34f, 0.34f}, strands(14));
            ribbon({side * 0.84f, 0.84f, 0.42f}, 0.15f, rank >= 4 ? Colour{0.90f, 0.16f, 0.22f} : cloth);
            if (rank < 2) continue;
            const Vec flower{side * 0.58f, 1.02f, 0.56f};
            const float wide = rank == 2 ? 1.7f : 1.f;  // all that she has
            for (int i = 0; i < 5; ++i) {
                const float a = 2 * pi * float(i) / 5;
                ball(flower + Vec{0.085f * std::cos(a), 0.085f * std::sin(a), 0} * wide,
                     Vec{0.062f, 0.062f, 0.03f} * wide, plainly(o.colour("plume", {1, 0.90f, 0.92f}), 0.2f));
            }
            ball(flower + Vec{0, 0, 0.03f * wide}, Vec{1, 1, 1} * (0.05f * wide), plainly(gold, 0.7f));
        }
        if (rank >= 4) crown(0.98f, 0.62f);
    }
    void knot() {
        const float high = 1.40f;
        ball({0, high, -0.10f}, {0.25f, 0.24f, 0.25f}, strands(12));
        // From rank 4 the crown replaces the ribbon; the return keeps both from being set on the
        // same knot.
        if (rank >= 4) return crown(1.22f, 0.12f);
        ribbon({0, high + 0.02f, 0.20f}, 0.14f, rank == 1 ? cloth : Colour{0.84f, 0.14f, 0.12f});
    }
    /// A little one, of gold.
    void crown(float high, float front) {
        for (int i = -2; i <= 2; ++i) {
            const float a = 0.30f * float(i), tall = 0.34f - 0.05f * std::abs(float(i));
            const Vec foot{0.62f * std::sin(a), high - 0.05f * a * a, front + 0.20f * std::cos(a)};
            s.leaf({on(foot), on(foot + Vec{0.05f * float(i), 0.5f * tall, 0.02f}),
                    on(foot + Vec{0.10f * float(i), tall, 0})},
                   {0.075f * size, 0.085f * size, 0.004f}, ahead, plainly({1, 0.80f, 0.32f}, 0.8f), 0.012f);
        }
        ball({0, high + 0.06f, front + 0.25f}, Vec{1, 1, 1} * 0.075f,
             plainly(o.colour("gem", {0.90f, 0.10f, 0.12f}), 0.85f));
    }

    Sculpture& s;
    const Outfit& o;
    const bool isGirl;
    const int rank;
    // A copy of its own, as the constructor changes it; the sculpture, outfit and face are
    // references and have to outlive the Child.
    Bones b;
    const Face& face;
    Colour cloth, under, gold;
    Vec up, right, ahead, middle;  // of the head
};

}  // namespace

Sculpture childBody(const Outfit& dress, bool isGirl, const Pose& pose) {
    Sculpture s(dress.close);
    Child(s, dress, isGirl, pose).make();
    return s;
}

}  // namespace art
