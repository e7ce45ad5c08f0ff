/*
 * Builds a lady's dress from sheets, tubes and balls fitted to her bones. A field, skin(), tells
 * how far a place lies from a rough body; around() and onto() search it for the place at a wanted
 * lift above the skin, and so throat, robe, collars and belt become layers told apart by their
 * lift. These are worked out in a frame at the middle of the chest, and at() turns them into the
 * world last. The sleeves follow the arm's joints instead. A sheet's shape and its pattern are
 * separate functions of the same u and v, so both must reckon places alike.
 */
#include "art/sheets/studio/Gown.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art::studio {
namespace {

using namespace clay;

/// Lines of gold thread: blossoms or clouds, about `size` apart.
float stitched(float x, float y, float size, bool blossoms) {
    // Odd rows are shifted by half a cell, like bricks: with size 0.085, y = 0.1 is row 1, so x =
    // 0.0425 gives px = 0.5 + 0.5 = 1. The offsets fx and fy run from -0.5 to 0.5 around the
    // cell's middle, and `a` gets an extra turn per row and column so that neighbours do not look
    // stamped.
    const float row = std::floor(y / size), px = x / size + 0.5f * std::fmod(std::abs(row), 2.f),
                fx = px - std::floor(px) - 0.5f, fy = y / size - row - 0.5f, r = std::hypot(fx, fy),
                a = std::atan2(fy, fx) + 1.7f * row + std::floor(px);
    if (blossoms) {
        // The cosine's absolute value repeats five times a round, hence five petals between 0.17
        // and 0.27 from the middle, well inside the cell's 0.5. A full turn added to `a` changes
        // nothing, so no seam shows where atan2 jumps.
        const float petal = 0.17f + 0.10f * std::abs(std::cos(2.5f * a));
        return std::max(softly(0.035f, 0.015f, std::abs(r - petal)), softly(0.06f, 0.04f, r));
    }
    // A spiral line lies wherever `turn` is a whole number. The jump of atan2 adds exactly 1 to
    // it, which the rounding below swallows.
    const float turn = a / (2 * pi) - 3.2f * r;
    return softly(0.36f, 0.30f, r) * softly(0.16f, 0.08f, std::abs(turn - std::round(turn)));
}

/// Vines along a hem: `t` runs with it, `s` across it from -1 to 1.
float vine(float t, float s) {
    // The stem swings once per unit of `t`, and two leaves per unit sit in the bays across from
    // it: at t = 0.25 the stem is at s = 0.42 and the leaf's middle at -0.378. The last term of
    // the maximum below draws the border along both edges.
    const float way = 0.42f * std::sin(2 * pi * t),
                leaf = std::hypot((t * 2 - std::floor(t * 2) - 0.5f) * 1.1f, s + way * 0.9f);
    return std::max(
        {softly(0.16f, 0.08f, std::abs(s - way)), softly(0.26f, 0.18f, leaf), softly(0.80f, 0.86f, std::abs(s))});
}

float bell(float x, float wide) { return std::exp(-(x * x) / (wide * wide)); }

class Gown {
public:
    // Bones and silk are kept by value, so a pattern that captures *this by copy carries what it
    // needs after the Gown itself is gone.
    Gown(const Bones& b, const Silk& silk) : b(b), silk(silk) {}

    Body whole() const {
        Body body;
        throat(body), robe(body), collars(body), belt(body);
        for (int side = 0; side < 2; ++side) sleeve(body, side);
        return body;
    }

private:
    // Positive x in the chest's frame runs against `right`. The sides in collars() count in this
    // frame, while sleeve() works with the bones directly.
    Vec at(Vec v) const { return b.chest - b.right * v.x + b.up * v.y + b.ahead * v.z; }
    Vec seen(Vec p) const {
        const Vec v = p - b.chest;
        return {-v.dot(b.right), v.dot(b.up), v.dot(b.ahead)};
    }

    /// Her body, from the middle of the chest.
    static float skin(Vec p) {
        // Mirrored x lets one rod or ball stand for both shoulders and both breasts; the shapes on
        // the middle line take `p` itself. The result is negative inside and grows outward, which
        // is what around() and onto() rely on.
        const Vec q{std::abs(p.x), p.y, p.z};
        float d = egg(p, {0, 0, -0.006f}, {0.122f, 0.19f, 0.088f});
        d = join(d, rod(q, {0, 0.098f, -0.012f}, {0.142f, 0.084f, -0.010f}, 0.052f, 0.043f), 0.06f);
        d = join(d, ball(q, {0.058f, 0.000f, 0.064f}, 0.056f), 0.045f);
        d = join(d, egg(p, {0, -0.24f, 0}, {0.094f, 0.14f, 0.074f}), 0.08f);
        d = join(d, egg(p, {0, -0.44f, -0.005f}, {0.150f, 0.15f, 0.110f}), 0.09f);
        d = join(d, rod(q, {0, 0.175f, -0.022f}, {0.10f, 0.118f, -0.018f}, 0.040f, 0.032f), 0.05f);
        return join(d, rod(p, {0, 0.12f, -0.016f}, {0, 0.32f, 0.006f}, 0.046f, 0.044f), 0.035f);
    }
    /// Seen from the upright axis, that way and at that height.
    static Vec around(float angle, float y, float lift) {
        // Angle 0 looks straight ahead and half a turn is the back. The axis has to run inside the
        // body at the heights asked for, or there is no skin to meet on the way in.
        const Vec way{std::sin(angle), 0, std::cos(angle)}, axis{0, y, -0.010f};
        float r = 0.30f;
        // Walks inward from 0.30 until the field equals `lift`. Blended shapes give no exact
        // distance, so a step takes 0.8 of what is left: where the ray meets the skin squarely, a
        // gap of 0.1 shrinks to 0.02, then to 0.004. A wider body or a larger lift needs a start
        // further out.
        for (int n = 0; n < 40; ++n) r -= 0.8f * (skin(axis + way * r) - lift);
        return axis + way * r;
    }
    static Vec onto(Vec p, float lift) {
        for (int n = 0; n < 6; ++n) {
            constexpr float e = 0.002f;
            const float d = skin(p);
            // The slope of the field, from three small steps, points away from the skin. Dividing
            // by `e` is needless, since just the direction is used.
            const Vec out =
                Vec{skin(p + Vec{e, 0, 0}) - d, skin(p + Vec{0, e, 0}) - d, skin(p + Vec{0, 0, e}) - d}.unit();
            // Moves by the missing height: at 0.03 above the skin with a lift of 0.01 it goes 0.02
            // back in. It is repeated because the slope changes on the way.
            p = p + out * (lift - d);
        }
        return p;
    }

    void throat(Body& body) const {
        body.sheet(
            90, 120,
            [&](float u, float v) {
                const float y = std::lerp(-0.02f, 0.33f, v), a = 2 * pi * u - pi;
                Vec p = around(a, y, 0);
                // collarbones, and the two cords of the neck
                const float x = std::abs(p.x), bone = 0.112f + 0.10f * x;
                // The relief is added to z, which is outward at the front; on the back the same
                // push would go into the body.
                if (p.z > 0) {
                    p.z += 0.006f * std::exp(-std::pow((p.y - bone) / 0.009f, 2.f)) * softly(0.012f, 0.03f, x);
                    p.z -= 0.006f * std::exp(-std::pow((p.y - bone - 0.018f) / 0.012f, 2.f)) * softly(0.02f, 0.05f, x);
                    p.z -= 0.007f * std::exp(-std::pow(x / 0.010f, 2.f) - std::pow((p.y - 0.118f) / 0.014f, 2.f));
                }
                return at(p);
            },
            all({{0.97f, 0.81f, 0.72f}, 0.55f, false, 0, 0, 0, 1, true}));
    }

    /// Where the robe ends, by the angle from the front.
    static float edge(float angle) {
        // The neckline is lowest in front and climbs fast, then slowly: 0.035 at angle 0, 0.0975
        // at 0.375, 0.160 at 0.75, and 0.180 from 1.95 round to the back.
        const float a = std::abs(angle);
        return a < 0.75f ? std::lerp(0.035f, 0.160f, a / 0.75f)
                         : std::lerp(0.160f, 0.180f, std::min(1.f, (a - 0.75f) / 1.2f));
    }

    Stuff woven(float x, float y, float crease) const {
        Stuff s{silk.cloth, 0.74f, false, 0, crease, 0.10f};
        const float thread = stitched(x, y, 0.085f, silk.blossoms);
        s.colour = mixed(s.colour, silk.trim, 0.62f * thread);
        s.rough = 0.74f - 0.30f * thread;
        return s;
    }

    void robe(Body& body) const {
        body.sheet(
            240, 200,
            [&](float u, float v) {
                // The sheet's seam lies at the back, where `a` jumps from pi to -pi. The pattern
                // below repeats this line, and the two must change together or the stitches slide
                // over the cloth.
                const float a = 2 * pi * u - pi, y = std::lerp(-0.62f, edge(a), v);
                // drawn toward the belt, and across to where it is closed
                const float near = std::exp(-std::pow((y + 0.23f) / 0.10f, 2.f)), low = softly(-0.26f, -0.40f, y);
                // Three kinds of fold add up: pleats close to the belt, slanting creases over the
                // upper body, and a skirt that stands 0.05 further out below. `a` enters through
                // sines and cosines of whole multiples, so the folds meet at the seam; a factor
                // such as 18.5 would leave a step there.
                const float fold = 0.0050f * near * std::sin(34 * a + 3 * std::sin(3 * a)) +
                                   0.0040f * softly(0.10f, -0.10f, y) *
                                       std::sin(46 * (y + 0.55f * std::sin(a)) + 4 * std::cos(2 * a)) +
                                   low * (0.05f + 0.016f * std::sin(19 * a + 2 * std::sin(5 * a)));
                return at(around(a, y, 0.0075f + fold));
            },
            [*this](float u, float v) {
                const float a = 2 * pi * u - pi, y = std::lerp(-0.62f, edge(a), v);
                return woven(0.125f * a, y, 0.0016f * mottle(u * 30, v * 9, 4));
            });
    }

    /// A band that lies on her along a way, `wide` to both sides.
    void band(Body& body, const std::vector<Vec>& way, float wide, float lift, const Skin& skin) const {
        body.sheet(
            10, 120,
            [&](float u, float v) {
                // The way's points are rough, so they are first pulled to the skin. The neighbours
                // `q` and `o` give the direction along the band; clamping keeps them on the way at
                // its ends, where the difference becomes one-sided.
                const Vec p = onto(curveAt(way, v), lift), q = onto(curveAt(way, std::min(1.f, v + 0.02f)), lift),
                          o = onto(curveAt(way, std::max(0.f, v - 0.02f)), lift), along = (q - o).unit();
                const Vec out = (onto(p, lift + 0.01f) - p).unit(), across = along.cross(out).unit();
                const float s = 2 * u - 1;
                // Moving sideways leaves the curved body, so the place is pulled back once more.
                // The band is thickest in the middle, 0.0035 above its edges, and stays nearly
                // flat until close to them: 0.0033 at s = 0.5.
                return at(onto(p + across * (s * wide), lift + 0.0035f * (1 - s * s * s * s)));
            },
            skin);
    }

    void collars(Body& body) const {
        const auto line = [](float side, float out) {  // around the neck, and down to the other hip
            std::vector<Vec> way{{0, 0.196f - out, -0.070f},
                                 {side * (0.046f + out), 0.186f - out, -0.034f},
                                 {side * (0.056f + out), 0.168f, 0.012f},
                                 {side * (0.042f + out), 0.115f, 0.070f},
                                 {side * (0.014f + out), 0.050f, 0.105f}};
            // One side crosses the middle and runs on to the belt. The other stops soon after the
            // crossing, where the first one lies over it.
            if (side > 0)
                way.insert(way.end(), {{-0.030f + out, -0.030f, 0.120f},
                                       {-0.066f + out, -0.120f, 0.100f},
                                       {-0.084f + out, -0.220f, 0.080f},
                                       {-0.09f + out, -0.30f, 0.08f}});
            else way.insert(way.end(), {{0.000f - out, 0.028f, 0.115f}, {0.008f - out, 0.010f, 0.115f}});
            return way;
        };
        const Skin white = all({mixed(silk.under, {1, 1, 1}, 0.4f), 0.6f, false, 0, 0, 0.1f});
        const auto trim = [this](float length) {
            return [=, *this](float u, float v) {
                Stuff s{silk.belt, 0.5f};
                const float gold = vine(v * length, 2 * u - 1);
                s.colour = mixed(s.colour, silk.trim, gold), s.rough = 0.5f - 0.2f * gold, s.height = 0.0006f * gold;
                return s;
            };
        };
        for (const float side : {-1.f, 1.f}) {
            // Lifts the crossing side as a whole: its lowest band then has a lift of 0.0145, more
            // than the 0.0130 of the other side's highest. Without it the two collars would cut
            // through each other.
            const float over = side > 0 ? 0.006f : 0;
            band(body, line(side, 0.000f), 0.010f, 0.0085f + over, white);
            band(body, line(side, 0.009f), 0.009f, 0.0110f + over, all({silk.under, 0.55f, false, 0, 0, 0.1f}));
            // The last number is how many waves of vine fit on the way; the longer side gets more,
            // so that the pattern is not stretched.
            band(body, line(side, 0.026f), 0.0165f, 0.0130f + over, trim(side > 0 ? 13 : 8));
        }
    }

    void belt(Body& body) const {
        body.sheet(
            160, 30,
            [&](float u, float v) {
                const float a = 2 * pi * u - pi, s = 2 * v - 1;
                // The belt covers heights from -0.296 to -0.204, where the robe is drawn in. The
                // sixth power keeps its face flat and rounds it just at the edges.
                return at(around(a, -0.250f + 0.046f * s, 0.017f + 0.004f * (1 - std::pow(s, 6.f))));
            },
            [*this](float u, float v) {
                const float s = 2 * v - 1,
                            gold = std::abs(s) > 0.80f ? 1.f : stitched(u * 0.60f, 0.09f * v, 0.045f, silk.blossoms);
                Stuff stuff{silk.belt, 0.45f};
                stuff.colour = mixed(stuff.colour, silk.trim, 0.9f * gold), stuff.rough -= 0.2f * gold;
                return stuff;
            });
        // a cord around it, with jade that hangs before the skirt
        std::vector<Vec> cord;
        // The first and last points fall on the same place in front, which closes the ring near
        // the clasp. A lift of 0.026 less the cord's radius of 0.0045 is 0.0215, just clear of the
        // belt's highest 0.021.
        for (int i = 0; i <= 24; ++i) cord.push_back(at(around(2 * pi * float(i) / 24, -0.250f, 0.026f)));
        body.tube(
            cord, [](float) { return 0.0045f; },
            [*this](float u, float v) {
                // Mixing the way round with the way along makes the light stripes wind about the
                // cord 90 times, like twisted thread.
                return Stuff{silk.trim * (0.8f + 0.3f * std::sin(2 * pi * (u + 90 * v))), 0.5f};
            },
            8);
        const Vec clasp = at(around(0.05f, -0.250f, 0.028f));
        body.ball(clasp, {0.026f, 0.030f, 0.012f}, all(gold(0.95f, 0.2f)));
        body.ball(clasp + b.ahead * 0.008f, {0.016f, 0.020f, 0.010f}, all({silk.gem, 0.05f, false, 0.25f}));
    }

    /// It hangs from the forearm, and opens wide at the hand.
    void sleeve(Body& body, int side) const {
        const float out = side ? 1.f : -1.f;
        const Vec s = b.shoulder[side], e = b.elbow[side], h = b.hand[side], wrist = mix(e, h, 0.84f);
        const std::vector<Vec> arm{
            s + b.right * (out * 0.050f), s - b.up * 0.012f, mix(s, e, 0.5f), e, mix(e, wrist, 0.5f), wrist};
        const auto ring = [=, *this](float t) {
            struct {
                Vec middle, across, down;
                float drop;
            } r;
            r.middle = curveAt(arm, t);
            const Vec along = (curveAt(arm, std::min(1.f, t + 0.03f)) - curveAt(arm, std::max(0.f, t - 0.03f))).unit();
            const float open = softly(0.50f, 1.05f, t);
            // Straight down with its part along the arm taken away, so the cross-section stands
            // square to the arm. Toward the hand it gives way to plumb down, since wide cloth
            // hangs rather than follows the arm.
            const Vec square = (Vec{0, -1, 0} - along * -along.y).unit();
            r.down = mix(square, {0, -1, 0}, 0.85f * open).unit();
            Vec across = along.cross(r.down);
            // The cross product shrinks as the arm itself points down, and its direction then
            // becomes unsteady. Below 0.15, about 9 degrees, a fixed sideways direction takes
            // over.
            r.across = across.length() > 0.15f ? across.unit() : b.right * -out;
            r.drop = 0.36f * open * open;
            return r;
        };
        body.sheet(
            120, 150,
            [=](float u, float v) {
                const auto r = ring(v);
                // `deep` is 0 on top of the arm and 1 at the lowest edge, and returns to 0 on the
                // far side, so whatever is built on it closes around the sleeve.
                const float a = 2 * pi * u, deep = 0.5f - 0.5f * std::cos(a), tight = std::lerp(0.050f, 0.046f, v);
                float crumpled =
                    0.005f * std::sin(58 * v + 2.4f * std::sin(a)) * softly(0.1f, 0.3f, v) * softly(0.9f, 0.6f, v);
                // deep where the arm bends and under the shoulder, the cloth hangs full between them
                const auto fold = [a](float from, float turn) {
                    // `turn` slants the crease around the arm: with 0.14 and 0.03 it wanders
                    // between v = 0.11 and 0.17. Alternating signs below make neighbours lean
                    // against each other.
                    return bell(from - turn * std::sin(a + 0.6f), 0.022f);
                };
                const float pressed =
                    0.017f * (fold(v - 0.14f, 0.03f) + fold(v - 0.27f, -0.04f) + fold(v - 0.47f, 0.03f) +
                              fold(v - 0.57f, -0.03f) + fold(v - 0.66f, 0.04f));
                crumpled -= pressed;
                const float wide = (tight + crumpled) * (1 + 0.6f * r.drop * std::sin(pi * deep));
                // folds run down from the arm, and swing more the lower they are
                const float swing =
                    r.drop * deep * (0.13f * std::sin(26 * v + 1.5f * out) + 0.07f * std::sin(47 * v + 3 * deep));
                // The top stays on the arm, since the swing is nothing at deep = 0, while the
                // lowest edge falls by drop + tight: with a drop of 0.2 and 0.048 that is 0.248
                // below the arm.
                return r.middle + r.across * (wide * std::sin(a) + swing) +
                       r.down * ((r.drop + tight) * deep - (tight + crumpled) * (1 - deep));
            },
            [=, *this](float u, float v) {
                const float deep = 0.5f - 0.5f * std::cos(2 * pi * u);
                if (v > 0.915f) {  // its hem
                    Stuff stuff{silk.belt, 0.5f};
                    // Maps v from 0.915 to 1 onto -1 to 1 across the hem. The limit above and
                    // these two numbers belong together.
                    const float gold = vine(deep * 7, (v - 0.9575f) / 0.0425f);
                    stuff.colour = mixed(stuff.colour, silk.trim, gold), stuff.rough -= 0.2f * gold;
                    return stuff;
                }
                return woven(0.55f * v, 0.42f * deep * softly(0.5f, 1, v) + 0.1f * u,
                             0.0014f * mottle(u * 12, v * 34, 5));
            });
        // what is below it shows at the wrist
        body.tube(
            {mix(e, h, 0.35f), mix(e, h, 0.86f)}, [](float v) { return 0.034f + 0.003f * std::sin(40 * v); },
            all({silk.under, 0.6f, false, 0, 0, 0.1f}), 24);
    }

    const Bones b;
    const Silk silk;
};

}  // namespace

Body gown(const Bones& bones, const Silk& silk) { return Gown(bones, silk).whole(); }

// Needs a `face` that does not run along the way, or the cross product has no direction to give.
// The scarf rocks up to 0.9 radians to either side of it, and a ripple of 0.16 of its half width
// runs over it aslant.
Body ribbon(const std::vector<Vec>& way, float wide, Vec face, Colour colour, Colour hem) {
    Body body;
    body.sheet(
        16, 160,
        [&](float u, float v) {
            const Vec p = curveAt(way, v),
                      along = (curveAt(way, std::min(1.f, v + 0.01f)) - curveAt(way, std::max(0.f, v - 0.01f))).unit();
            const Vec look = turned(face, along, 0.9f * std::sin(7 * v)), across = along.cross(look).unit();
            const float s = 2 * u - 1;
            return p + across * (s * wide) + look * (0.16f * wide * std::sin(5 * s + 9 * v));
        },
        [=](float u, float v) {
            const float s = std::abs(2 * u - 1);
            // The hem takes the outer tenth of each half, u below 0.05 or above 0.95.
            Stuff stuff{s > 0.90f ? hem : colour, 0.5f, false, 0, 0.0010f * mottle(u * 9, v * 40, 6), 0.35f};
            return stuff;
        });
    return body;
}

}  // namespace art::studio
