/*
 * Shapes what a hero wears over his body: breastplate, shoulder and thigh guards, hanging flaps
 * and wide sleeves. heroBones strengthens the stance of a pose, and the add functions hang their
 * pieces on whatever Bones they are given, appending tubes, shells and leaves to the caller's
 * Sculpture. Nothing is kept between calls. Form and finish of a piece are laid out on the same u,
 * around it, and v, along it, so a change to one usually needs the other changed too. Side 0 is
 * the right, side 1 the left.
 */
#include "art/figures/model/HeroWear.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Curve.h"

namespace art {

bool isHero(const Outfit& o) { return !o.female && o.wears("build") == "hero"; }
// A hero in a robe or coat is no general, so he gets the milder stance and shoulders below.
bool isGeneral(const Outfit& o) { return isHero(o) && o.cut == Outfit::Cut::Armour; }

// Works on a copy, so the caller's pose stays as it was. A rider keeps his feet where the pose
// puts them but still gets the broader shoulders.
Bones heroBones(const Outfit& o, const Pose& pose) {
    Pose stands = pose;
    if (!pose.astride) {  // far steps, and both feet off the ground where he leaps from one to the other
        const float longer = isGeneral(o) ? 1.30f : 1.12f, wider = isGeneral(o) ? 0.05f : 0.015f;
        stands.rightFoot.x -= wider, stands.leftFoot.x += wider;
        for (Vec* foot : {&stands.rightFoot, &stands.leftFoot}) {
            foot->z *= longer;
            // Uses z after the stretch, so the order matters: a general's front foot at 0.50 goes
            // to 0.65 and rises by 0.5 * 0.19 = 0.095. Short steps stay under both limits and on
            // the ground.
            foot->y += 1.3f * std::max(0.f, -foot->z - 0.44f) + 0.5f * std::max(0.f, foot->z - 0.46f);
        }
    }
    Bones b(stands, false);
    for (int side = 0; side < 2; ++side) {
        const float out = side ? -1.f : 1.f;
        const Vec before = b.shoulder[side];
        b.shoulder[side] = before + b.right * (out * (isGeneral(o) ? 0.048f : 0.018f));
        // The elbow follows by 0.7 of the shoulder's shift, about 0.034 for a general, while the
        // hand stays put.
        b.elbow[side] = b.elbow[side] + (b.shoulder[side] - before) * 0.7f;
    }
    return b;
}

float shoulderGrowth(const Outfit& o) {
    return o.female ? 0.86f : isGeneral(o) ? 1.00f + 0.02f * float(std::min(o.splendour, 6)) : 1.f;
}

void addBreastplate(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep) {
    // The first axis points to his left and the second ahead, so u below 0.5 is the front and u at
    // 0 and 0.5 are the sides; the finish and the keel rely on this.
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * (-wide * w), b.ahead * (deep * d)}; };
    const Vec waist = b.waist();
    std::vector<Ring> chest{ring(waist - b.up * 0.03f, 0.84f, 1.00f),
                            ring(mix(waist, b.chest, 0.30f), 0.88f, 1.06f),
                            ring(mix(waist, b.chest, 0.70f) + b.ahead * 0.012f, 1.08f, 1.32f),
                            ring(b.chest + b.up * 0.03f + b.ahead * 0.010f, 1.26f, 1.42f),
                            ring(b.chest + b.up * 0.085f, 1.22f, 1.22f),
                            ring(b.chest + b.up * 0.130f, 0.84f, 0.92f),
                            ring(b.neck - b.up * 0.01f, 0.44f, 0.62f),
                            ring(b.neck + b.up * 0.012f, 0.38f, 0.53f)};
    const Colour gold = o.colour("trim", o.metal), plate = o.colour("plate", o.metal);
    const Surface laced = scales(o.metal, o.cloth, 8, 30), rows = lamellae(plate, o.cloth, 9, 34);
    s.tube(
        o.close ? rounder(chest, 6) : chest,
        [=, near = o.close, rich = o.splendour >= 3](float u, float v) {
            const float x = std::cos(2 * pi * u), side = std::abs(x);
            const bool ahead = u < 0.5f;
            // Tested first, so that neither the hem nor the open sides cut into the collar.
            if (v > 0.80f) return v < 0.83f ? Finish{gold, 0.8f, 0, 0.004f} : Finish{o.cloth, 0.15f};
            // the plate ends in a curve over the belly, and is open under the arms
            const float hem = (ahead ? 0.30f : 0.36f) + 0.16f * side * side;
            // In front the hem lies at 0.30 in the middle and at 0.30 + 0.16 * 0.81 = 0.43 where
            // side is 0.9. What is left bare shows the laced scales beneath.
            if (v < hem || side > 0.93f) return laced(u, v);
            // Follows both edges of the plate: a band above the hem, and a strip from 0.88 to 0.93
            // beside the arm openings.
            if (v < hem + 0.045f || side > 0.88f) return Finish{gold, 0.85f, 0, 0.009f};
            if (v < hem + 0.065f) return Finish{plate * 0.4f, 0.5f, 0, 0.002f};
            if (v < 0.64f || !rich) return rows(u, v);
            const float chase = near ? clouds(side * 0.5f, v, 4, 5) : 0;  // a yoke of one piece
            return Finish{mixed(plate, gold, 0.75f * chase), 0.85f, 0, 0.004f + 0.004f * chase};
        },
        o.close ? 80 : 30, [](float u, float v) {  // a keel runs down its middle, that points slide off
            const float x = std::abs(std::cos(2 * pi * u));
            return u > 0.5f ? 1 : 1 + 0.045f * softly(0.30f, 0, x) * softly(0.35f, 0.55f, v) * softly(0.82f, 0.70f, v);
        });
}

void addPauldron(Sculpture& s, const Outfit& o, const Bones& b, int side) {
    const float out = side ? -1.f : 1.f, grow = shoulderGrowth(o);
    const Vec &a = b.shoulder[side], &e = b.elbow[side], outside = b.right * out;
    const Colour gold = o.colour("trim", o.metal), plate = o.colour("plate", o.metal);
    // Measured from the shoulder towards the neck and scaled, so a grander guard reaches farther
    // in: 0.125 becomes 0.14 at a growth of 1.12. The points down the arm are not scaled.
    const auto inward = [&](float far, float up) { return a - outside * (far * grow) + b.up * (up * grow); };
    const std::vector<Vec> way = curveThrough<Vec>(
        {inward(0.125f, 0.030f), inward(0.070f, 0.020f), inward(0.020f, -0.004f), mix(a, e, 0.34f), mix(a, e, 0.86f)},
        5);
    // Needs as many points and the same step count as `way`, because the loop below reads both
    // with one index.
    const std::vector<float> round = curveThrough<float>({0.050f, 0.066f, 0.074f, 0.073f, 0.079f}, 5);
    std::vector<Ring> rings;
    Vec high = b.up;
    for (size_t i = 0; i < way.size(); ++i) {
        const Vec along = (way[std::min(i + 1, way.size() - 1)] - way[i ? i - 1 : 0]).unit();
        // Each ring starts from the previous one's direction and drops the part along the path, so
        // the frame does not twist. Starting afresh from b.up would leave next to nothing where
        // the arm hangs straight down.
        high = (high - along * high.dot(along)).unit();
        rings.push_back({way[i], high * (round[i] * grow), along.cross(high) * (1.08f * round[i] * grow)});
    }
    const auto on = [&](float v) {
        // Stopping short of 1 keeps i + 1 inside the list: with 21 rings, v = 1 gives 19.98, so
        // rings 19 and 20 are blended.
        const float along = std::min(v, 0.999f) * float(rings.size() - 1);
        const size_t i = size_t(along);
        return rings[i] + (rings[i + 1] - rings[i]) * (along - float(i));
    };
    const Surface mail =
        o.wears("shoulders") == "lamellar" ? lamellae(plate, o.cloth, 6, 20) : scales(plate, plate * 0.4f, 9, 20);
    s.shell(
        o.close ? 26 : 8, o.close ? 64 : 20,
        [&](float u, float v) {  // cut round: longest outside
            const float angle = 2 * pi * u;
            // The outer side runs the full length, the side towards the body ends at 0.82 of it.
            const Ring r = on(v * (0.91f + 0.09f * std::cos(angle)));
            return r.middle + r.a * std::cos(angle) + r.b * std::sin(angle);
        },
        [=](float u, float v) {
            if (v < 0.05f || v > 0.95f) return Finish{gold, 0.8f, 0, 0.006f};
            // v runs down from the neck here but up from the waist on the breastplate; turning it
            // round lays the rows the same way up on both.
            return v > 0.92f ? Finish{plate * 0.35f, 0.4f, 0, 0.001f} : mail(u, 1 - v / 0.92f);
        });
    // the hem of a short sleeve looks out below
    const Vec arm = (e - a).unit(), wide = rings.back().a * 0.96f, deep = rings.back().b * 0.96f;
    const auto hem = [&](float far, float open) {
        return Ring{mix(a, e, 0.76f) + arm * far, wide * open, deep * open};
    };
    // Goes down, then turns inward and back up to 0.60 of the width, so the dark last part reads
    // as the inside of the sleeve.
    s.tube(
        {hem(0, 0.90f), hem(0.045f, 1.02f), hem(0.046f, 0.94f), hem(0.020f, 0.60f)},
        [=](float, float v) {
            return Finish{o.cloth * (v < 0.6f ? 0.85f : 0.35f), 0.1f};
        },
        o.close ? 56 : 16, pleats(11, 0.10f));
}

void addThighGuards(Sculpture& s, const Outfit& o, const Bones& b, float deep) {
    const Colour gold = o.colour("trim", o.metal), plate = o.colour("plate", o.metal), cloth = o.cloth;
    // 0.74 at splendour 1, 0.84 at 2, and the limit of 0.94 from 3 on, so the guard ends short of
    // the knee. The rows below follow as 5, 6 and 7, which keeps the plates about equally tall.
    const float length = std::min(0.94f, 0.64f + 0.10f * float(o.splendour));  // of the way to the knee
    const Surface laced = lamellae(mixed(o.metal, plate, 0.25f), cloth, std::round(7 * length), 11);
    for (int side = 0; side < 2; ++side) {
        // The sign is the reverse of the one in addPauldron, since it is applied to the x axis,
        // where the right side is negative.
        const float out = side ? 1.f : -1.f;
        const Vec top = b.waist() + Vec{out * 0.062f, -0.015f, 0}, hip = b.hip[side] + Vec{out * 0.050f, 0.02f, 0},
                  knee = b.knee[side] + Vec{out * 0.022f, -0.01f, 0};
        s.shell(
            o.close ? 18 : 7, o.close ? 76 : 26,
            [&](float u, float v) {
                // u goes across the outer face and comes back along the inner one at 0.90 of the
                // size: 0.25 and 0.75 are the two faces of one spot. The angle starts a little
                // inward of the front and passes round the outside to the back.
                const float t = v * length, x = u < 0.5f ? 2 * u : 2 - 2 * u, inside = u < 0.5f ? 1 : 0.90f,
                            angle = std::lerp(-0.30f, 2.62f, x);
                // A quadratic curve that bends towards the hip without touching it. The last
                // factor `out` undoes the mirroring of the cross product, so `ahead` points
                // forward on both legs.
                const Vec at = top * ((1 - t) * (1 - t)) + hip * (2 * t * (1 - t)) + knee * (t * t),
                          along = ((hip - top) * (1 - t) + (knee - hip) * t).unit(),
                          across = (Vec{out, 0, 0} - along * (out * along.x)).unit(), ahead = along.cross(across) * out;
                const float round = inside * (0.106f + 0.028f * t);
                return at + across * (round * std::sin(angle)) +
                       ahead * ((std::lerp(1.16f * deep, 0.140f, std::min(1.f, 1.6f * t)) * inside) * std::cos(angle));
            },
            [=](float u, float v) {
                const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
                if (u >= 0.5f) return Finish{mixed(cloth, o.under, 0.5f) * 0.6f, 0.1f};
                if (std::min(x, 1 - x) < 0.055f || v > 0.93f) return Finish{gold, 0.8f, 0, 0.006f};
                return laced(x, v);
            });
    }
    for (const float ahead : {1.f, -1.f}) {
        std::vector<Vec> path;
        for (int i = 0; i <= 5; ++i) {
            // Clears the belly at the waist, then hangs straight from a third of the way down. The
            // loop makes six points, as many as the widths handed to leaf.
            const float t = float(i) / 5, far = std::lerp(1.25f * deep, 0.150f, std::min(1.f, 3 * t));
            path.push_back(b.waist() + b.ahead * (ahead * far) - Vec{0, (0.34f + 0.20f * length) * t, 0});
        }
        s.leaf(
            path, {0.050f, 0.052f, 0.054f, 0.056f, 0.056f, 0.020f}, b.ahead * ahead,
            [=](float u, float v) {
                const float edge = std::abs(std::cos(2 * pi * u));
                if (edge > 0.80f || (v > 0.74f && v < 0.79f)) return Finish{gold, 0.6f, 0, 0.004f};
                return Finish{cloth * (clouds(edge, v, 2, 4) > 0.5f ? 1.35f : 1.f), 0.15f};
            },
            0.008f);
    }
}

void addFlaps(Sculpture& s, const Outfit& o, const Bones& b, float length, const Surface& cloth) {
    const Vec waist = b.waist();
    // A length of 1 brings the hem down to a height of 0.06, whatever the height of the waist.
    const float low = waist.y - (waist.y - 0.06f) * length;
    for (const float way : {-1.f, 1.f})  // behind, then before him
        s.shell(
            o.close ? 22 : 9, o.close ? 110 : 34,
            [&](float u, float v) {
                // x crosses from right to left and back again. `inside` is 1 on the first half,
                // which lifts that face 0.010 away from the lining.
                const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, inside = u < 0.5f ? 1.f : 0.f,
                            y = std::lerp(waist.y, low, v);
                const auto leg = [&](int side) {  // where it is at this height
                    const bool above = y > b.knee[side].y;
                    const Vec from = above ? b.hip[side] : b.knee[side], to = above ? b.knee[side] : b.foot[side];
                    // The lower bound on the divisor matters when a thigh is level or the knee is
                    // above the hip; without it this would divide by zero or run backwards.
                    return mix(from, to, std::clamp((from.y - y) / std::max(from.y - to.y, 0.01f), 0.f, 1.f));
                };
                Vec r = leg(0), l = leg(1);
                for (const int side : {0, 1})  // a raised knee carries it
                    if (float& z = (side ? l : r).z; way > 0)
                        z = std::max(
                            z, b.knee[side].z + 0.035f - 1.3f * std::max(0.f, std::abs(y - b.knee[side].y) - 0.10f));
                // `below` is 0 at the waist and 1 from about v = 0.45, so the flap starts on the
                // waistline whatever the legs do and follows them farther down.
                const float share = softly(-0.6f, 0.6f, x), below = std::min(1.f, 2.2f * v),
                            far = way * std::max(way * r.z, way * l.z),  // it lies on the leg that is farther out
                    own = std::lerp(r.z, l.z, share), deep = std::lerp(own, far, 0.45f) - waist.z,
                            half = std::lerp(0.146f, 0.150f + 0.030f * v + 0.25f * std::abs(l.x - r.x), below),
                            fold = 0.012f * v * std::sin(x * 9 + 2 * std::sin(3 * x)),
                            round = std::lerp(0.095f, 0.040f, v) * std::pow(std::abs(x), 4.f);
                return Vec{
                    std::lerp(waist.x, (r.x + l.x) / 2, below) + x * half, y,
                    waist.z + deep * below + way * (std::lerp(0.118f, 0.122f, below) + fold - round + 0.010f * inside)};
            },
            [=](float u, float v) {
                if (u >= 0.5f) return Finish{mixed(o.cloth, o.under, 0.3f) * 0.6f, 0.1f};
                // The two flaps take different halves of the pattern, the front 0 to 0.5 and the
                // back 0.5 to 1.
                return cloth(way > 0 ? u : 0.5f + u, v);
            });
}

void addWideSleeve(Sculpture& s, const Outfit& o, const Bones& b, int side, const Surface& cloth) {
    const Vec &a = b.shoulder[side], &e = b.elbow[side], &h = b.hand[side];
    const float out = side ? -1.f : 1.f, open = 0.185f + 0.016f * float(std::min(o.splendour, 6));
    const Colour gold = o.colour("trim", o.metal);
    const Vec wrist = mix(e, h, 0.92f), root = a - b.right * (out * 0.100f) - b.up * 0.020f;
    const auto along = [&](float t) {  // a soft bend, where an elbow would stick out
        const float k = 1 - t;
        return root * (k * k * k) + mix(a, e, 0.60f) * (3 * k * k * t) + mix(e, wrist, 0.25f) * (3 * k * t * t) +
               wrist * (t * t * t);
    };
    const auto flat = [](float u, float v) {  // its mouth has corners
        const float a = std::abs(std::cos(2 * pi * u)), c = std::abs(std::sin(2 * pi * u));
        // Leaves the axes alone and pushes the diagonals out, by about 1.23 at the mouth.
        return 1 + softly(0.3f, 1, v) * (std::pow(std::pow(a, 5.f) + std::pow(c, 5.f), -0.2f) - 1);
    };
    std::vector<Ring> rings;
    const int steps = o.close ? 20 : 9;
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / float(steps);
        // The backward lean in `low` gives an arm that hangs straight down a side to drop to; a
        // plain downward vector would vanish in the projection. Towards the mouth the cloth turns
        // more to true down, even on a raised forearm.
        const Vec way = (along(std::min(1.f, t + 0.05f)) - along(std::max(0.f, t - 0.05f))).unit(),
                  low = Vec{0, -1, 0} - b.ahead * 0.22f, drop = (low - way * way.dot(low)).unit(),
                  hang = mix(drop, {0, -1, 0}, 0.55f * t).unit(), across = way.cross(hang).unit();
        // Nearly shut at the shoulder, fully open from t = 0.17.
        const float closes = std::min(1.f, 0.15f + 5 * t), r = std::lerp(0.068f, open, std::pow(t, 0.85f));
        // Shifting the middle by r - 0.064 keeps the upper edge 0.064 above the arm once open, so
        // all widening hangs below: at r = 0.281 the lower edge is 0.498 down.
        rings.push_back(
            {along(t) + hang * (r - 0.064f), across * (std::lerp(0.066f, 0.034f, t) * closes), hang * (r * closes)});
    }
    s.tube(
        rings,
        [=](float u, float v) {
            if (v > 0.84f)
                return v < 0.86f || v > 0.975f ? Finish{gold, 0.55f} : Finish{mixed(gold, o.under, 0.6f), 0.3f};
            return cloth(u, v);
        },
        o.close ? 56 : 22, flat);
    const Ring mouth = rings.back();  // closed by its lining around the wrist: an open one looks like a black glove
    std::vector<Ring> lining;
    for (const auto& [t, wide] : {std::pair{0.f, 0.93f}, {0.35f, 0.74f}, {0.7f, 0.50f}, {1.f, 0.26f}})
        lining.push_back({mix(mouth.middle, mix(e, h, 0.95f), t), mouth.a * wide, mouth.b * wide});
    // Takes the sleeve's outline at v = 1 all the way in, so its corners line up with those of the
    // mouth.
    s.tube(lining, plain(mixed(o.cloth, o.under, 0.25f) * 0.60f, 0.1f, 0.04f), o.close ? 40 : 14,
           [=](float u, float) { return flat(u, 1); });
}

}  // namespace art
