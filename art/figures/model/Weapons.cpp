/*
 * Makes what a hero holds, as shapes set around the hand. A Smith keeps three directions, along
 * the weapon, across it and toward the viewer, and gathers the shapes; a function for each kind of
 * weapon adds the parts in that frame, and the splendour chooses the design. heroWeapon takes the
 * frame from the pose, calls the function for the kind, adds the extras of rich and of the highest
 * weapons, then scales, lowers and tips the whole. The order matters: an extra reads the outline
 * that the blade left in the Smith, and the last moves carry along all that was added before.
 */
#include "art/figures/model/Weapons.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Curve.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Tools.h"

namespace art {
namespace {

/// A weapon in the making: places are `along` it from the hand and `out` to one of its sides.
class Smith {
public:
    using Outline = std::vector<std::array<float, 3>>;

    // Wants along and flat as unit vectors at right angles, so that thin is one as well.
    // heroWeapon crosses the viewer's direction with along to get flat, which turns thin toward
    // the viewer: a positive front lies on the side that one sees. w is kept as a reference and
    // has to outlive the Smith.
    Smith(const Weapon& w, Vec hand, Vec along, Vec flat)
        : w(w), hand(hand), along(along), flat(flat), thin(along.cross(flat)) {}

    Vec at(float far, float out = 0, float front = 0) const { return hand + along * far + flat * out + thin * front; }
    void leaf(const std::vector<Vec>& points, const std::vector<float>& widths, const Surface& surface, float thick) {
        s.leaf(points, widths, thin, surface, thick);
    }
    /// A smooth body by its outline: where along it, and how far it reaches out to both sides.
    void form(const Outline& outline, float thick, const Surface& surface) {
        // Five steps for each gap and one more at the very end: n places give 5 * (n - 1) + 1
        // rings, so four places give 16. At both ends the missing neighbour is replaced by the end
        // itself. An outline of fewer than two places gives no rings.
        constexpr int between = 5;
        std::vector<Ring> rings;
        const auto last = int(outline.size()) - 1;
        for (int i = 0; i < last; ++i)
            for (int k = 0; k < between + (i + 1 == last); ++k) {
                const float t = float(k) / between;
                std::array<float, 3> p{};
                for (int c = 0; c < 3; ++c)
                    p[c] = onCurve(outline[std::max(0, i - 1)][c], outline[i][c], outline[i + 1][c],
                                   outline[std::min(last, i + 2)][c], t);
                // A ring reaches from p[1] on one side to p[2] on the other: 0.066 and 0.022 give
                // half a breadth of 0.044 around a middle that lies 0.022 out. Numbers may be
                // negative: -0.012 and 0.016 put the middle at -0.014 and so bend a point
                // backward. The floor keeps a ring from shrinking to nothing or turning inside
                // out, and the thickness never passes half the breadth, so the point gets thin as
                // well as narrow.
                const float half = std::max(0.001f, (p[1] + p[2]) / 2);
                rings.push_back({at(p[0], (p[1] - p[2]) / 2), flat * half, thin * std::min(thick, half)});
            }
        s.tube(rings, surface, 24);
    }
    /// A blade, from its edge to its back.
    void blade(const Outline& outline, float thick, bool back = true) {
        // Kept for dragon(), which finds its way up the blade by this outline.
        rim = outline;
        const Colour steel = w.steel, light = w.light.value_or(w.steel), inlay = mixed(steel, w.handle, 0.6f) * 0.85f;
        const float shine = w.splendour >= 5 ? 0.42f : w.splendour >= 4 ? 0.22f : 0.06f;
        const bool lit = w.splendour >= 4, inlaid = lit && !w.rich;  // a dragon wants plain ground
        form(outline, thick, [=](float u, float v) {
            // The tests below go in order and the first that fits decides, so the ground edge wins
            // over ridge and inlay. With back false the far side is ground, too. Ridge, groove and
            // inlay end between v 0.80 and 0.88, which leaves the point plain between its edges.
            const float side = std::cos(u * 2 * pi);  // 1 is the edge, -1 the back
            if (side > 0.76f || (!back && side < -0.76f))
                return Finish{mixed(steel, {1, 1, 1}, 0.55f), 0.95f, shine * 0.6f};
            if (std::abs(side) < 0.10f && v < 0.86f) {  // the ridge glows in those of the mighty
                if (lit) return Finish{mixed(light, {1, 1, 1}, 0.35f), 0.3f, 0.95f};
                return Finish{steel * 0.52f, 0.7f};
            }
            if (std::abs(side) < 0.17f && v < 0.88f) return Finish{steel * 0.62f, 0.8f};
            if (inlaid && v < 0.80f) {  // lozenges, as bronze smiths laid them into the swords of kings
                const auto line = [&](float k) {
                    // The distance to the nearest of a row of slanted lines. k = 1 and k = -1 lean
                    // opposite ways, and where the two rows cross they leave lozenges.
                    return std::abs(std::remainder(v * 15 + k * side * 1.1f, 1.f)) < 0.10f;
                };
                if (line(1) || line(-1)) return Finish{inlay, 0.8f, 0.1f};
            }
            return Finish{steel * (side > 0 ? 0.98f : 0.78f), 0.88f, shine};
        });
    }
    /// A cloud's curl at both sides: it runs out and rolls up toward the blade, or toward the hand.
    void curls(float far, float out, float r, bool toBlade = true) {
        // Only the direction along the weapon is mirrored; a curl toward the hand has the same
        // breadth.
        const float up = toBlade ? 1.f : -1.f;
        for (const float k : {-1.f, 1.f}) {
            std::vector<Vec> path{at(far, 0)};
            std::vector<float> radii{r * 0.62f};
            for (int i = 0; i <= 9; ++i) {
                // The curl turns about a point that lies r further on and out to the side. At t =
                // 0 it passes through far and out, and 1.35 turns later just 0.28 of its radius is
                // left. The path begins in the middle of the weapon, so the curl grows out of it.
                const float t = float(i) / 9, a = t * 2.7f * pi, rolled = r * (1 - 0.72f * t);
                path.push_back(at(far + up * (r - std::cos(a) * rolled), k * (out + std::sin(a) * rolled)));
                radii.push_back(r * (0.52f - 0.22f * t));
            }
            s.limb(path, radii, gilt());
        }
    }
    /// The blade comes out of a dragon's jaws: fangs along it, eyes that glow, horns and mane laid back.
    void jaws(float size) {
        // size stretches the head along and across but not toward the viewer, so larger jaws do
        // not get thicker. All is counted from 0.08, which stays in place.
        const auto spot = [&](float far, float out, float front = 0) {
            return at(0.08f + far * size, out * size, front);
        };
        const Surface gold = gilt();
        for (const float k : {-1.f, 1.f}) {
            leaf({spot(0.01f, k * 0.045f), spot(0.055f, k * 0.082f), spot(0.125f, k * 0.066f)},
                 {0.030f * size, 0.022f * size, 0.001f}, gold, 0.020f);
            for (int i = 0; i < 3; ++i) {
                const float n = float(i);
                // Each next lock of the mane starts nearer to the hand and reaches less far out,
                // with its tip at 0.128, 0.102 and 0.076, so that they lie behind each other.
                leaf({spot(0.012f - 0.022f * n, k * 0.045f), spot(-0.004f - 0.032f * n, k * (0.092f - 0.016f * n)),
                      spot(0.022f - 0.050f * n, k * (0.128f - 0.026f * n))},
                     {0.020f * size, 0.018f * size, 0.001f}, gold, 0.014f);
            }
        }
        s.ball(spot(-0.005f, 0), flat * (0.066f * size), along * (0.048f * size), thin * 0.036f, gold);
        for (const float front : {-1.f, 1.f}) {
            // Snout and eyes are made on both faces, so that the head is whole when the weapon is
            // seen from its other side.
            s.ball(spot(0.040f, 0, front * 0.018f), flat * (0.038f * size), along * (0.022f * size), thin * 0.022f,
                   gold);
            for (const float k : {-1.f, 1.f})
                s.ball(spot(0.012f, k * 0.034f, front * 0.026f), flat * (0.014f * size), along * (0.010f * size),
                       thin * 0.014f, plain(w.light.value_or(Colour{0.85f, 0.12f, 0.10f}), 0.95f, 0.9f));
        }
    }
    /// A golden dragon winds up the blade, on the side that one sees.
    void dragon(float from, float to, float size) {
        std::vector<Vec> path;
        std::vector<float> radii;
        constexpr int steps = 36;
        // Half the breadth of the blade and the middle of it, at the place last reached. blade()
        // has to run first, as it fills rim; with an empty rim both stay 0 and the dragon's body
        // lies straight.
        float half = 0, middle = 0;
        for (int i = 0; i <= steps; ++i) {
            const float t = float(i) / steps, far = std::lerp(from, to, t), a = 3 * t * pi;
            for (size_t r = 1; r < rim.size(); ++r)
                if (far >= rim[r - 1][0] && far <= rim[r][0]) {
                    // Straight lines between the places of the outline are near enough here,
                    // though form() rounds them.
                    const float share = (far - rim[r - 1][0]) / (rim[r][0] - rim[r - 1][0]);
                    const float edge = std::lerp(rim[r - 1][1], rim[r][1], share),
                                back = std::lerp(rim[r - 1][2], rim[r][2], share);
                    half = (edge + back) / 2 + 0.006f, middle = (edge - back) / 2;
                }
            // One and a half waves from side to side around the blade's middle, which leaves the
            // hand's line where a blade is curved. At 0.62 of half the breadth the body stays on
            // the blade, and the front of 0.026 lifts it toward the viewer.
            path.push_back(at(far, middle + 0.62f * half * std::sin(a), 0.026f));
            // Thin at the tail and thickest toward the head: 0.005 at the start and 0.018 at the
            // end, both times size.
            radii.push_back(size * (0.005f + 0.021f * std::sqrt(t) - 0.008f * t * t));
        }
        s.limb(path, radii, gilt());
        // Needs a neighbour on both sides for the direction of the body, and leaves the thin tail
        // and the last places before the head without a crest.
        for (size_t i = 5; i + 3 < path.size(); i += 2) {  // the crest on its back
            const Vec way = (path[i + 1] - path[i - 1]).unit(), out = way.cross(thin).unit();
            leaf({path[i], path[i] + out * (1.1f * radii[i]) - way * 0.004f,
                  path[i] + out * (2.1f * radii[i]) - way * 0.014f},
                 {0.7f * radii[i], 0.55f * radii[i], 0.001f}, gilt(), 0.008f);
        }
        // middle still holds its value from the end of the path, so the head sits where the body
        // arrives.
        const auto head = [&](float far, float out) { return at(to + far * size, middle + out * size, 0.040f); };
        s.ball(head(0.010f, 0), flat * (0.024f * size), along * (0.026f * size), thin * 0.020f, gilt());
        s.ball(head(0.044f, 0), flat * (0.015f * size), along * (0.024f * size), thin * 0.014f, gilt());
        for (const float k : {-1.f, 1.f}) {
            leaf({head(0, k * 0.014f), head(-0.030f, k * 0.036f), head(-0.075f, k * 0.038f)}, {0.009f, 0.008f, 0.001f},
                 gilt(), 0.009f);
            leaf({head(0.016f, k * 0.016f), head(0.010f, k * 0.038f), head(-0.016f, k * 0.056f)},
                 {0.010f, 0.010f, 0.001f}, gilt(), 0.009f);
            s.ball(at(to + 0.018f * size, middle + k * 0.012f * size, 0.056f), Vec{1, 1, 1} * 0.006f,
                   plain(w.light.value_or(Colour{0.85f, 0.12f, 0.10f}), 0.9f, 0.9f));
        }
    }
    void ring(float far, float out, float r, float thick) {
        std::vector<Ring> rings;
        for (int i = 0; i <= 20; ++i) {
            // The last ring falls on the first one, which closes the loop; 20 steps need 21 rings.
            const float a = 2 * pi * float(i) / 20;
            const Vec way = along * std::cos(a) + flat * std::sin(a);
            rings.push_back({at(far, out) + way * r, way * thick, thin * thick});
        }
        s.tube(rings, gilt(), 8);
    }
    void grip(float from, float to, float r) {
        // Darkened cord, whose light and dark stripes wind around the grip because u and v share
        // one sine.
        const Colour cord = w.handle * 0.45f + Colour{0.08f, 0.03f, 0.02f};
        s.limb({at(from), at(to)}, {r, r}, [=](float u, float v) {
            return Finish{cord * (std::sin(v * 70 + u * 12) > 0 ? 1.25f : 0.75f), 0.2f};
        });
    }
    void gem(float far, float r, float out = 0) {
        // Red unless the weapon has a light of its own. Half of the jewel is set on each face.
        const Colour light = w.light.value_or(Colour{0.85f, 0.12f, 0.10f});
        for (const float side : {-1.f, 1.f})
            s.ball(at(far, out, side * 0.016f), flat * r, along * r, thin * (0.6f * r), plain(light, 0.95f, 0.8f));
    }
    void tassel(float far, Colour colour) {  // hangs down, wherever the weapon points
        // Its places go down in the figure's space and not along the weapon. When w.alone is set
        // it is left out.
        if (w.alone) return;
        const Vec top = at(far);
        s.limb({top, top - Vec{0, 0.06f, 0} + flat * 0.01f, top - Vec{0, 0.17f, 0} + flat * 0.03f,
                top - Vec{0, 0.26f, 0} + flat * 0.02f},
               {0.006f, 0.010f, 0.024f, 0.016f}, plain(colour, 0.1f));
    }
    Surface gilt(float gloss = 0.88f) const { return plain(w.handle, gloss); }

    Sculpture s;
    const Weapon& w;
    const Vec hand, along, flat, thin;
    Outline rim;  // of the blade
};

/// Great swords of warriors.
void sword(Smith& f) {
    const Surface gilt = f.gilt();
    // Splendour above 6 keeps the shape of 6. What lies beyond is added by tests on the splendour
    // itself, here and in heroWeapon.
    const int rank = std::min(f.w.splendour, 6);
    switch (rank) {
        case 1:  // a recruit's bronze, with a ridge
            f.blade({{0.08f, 0.036f, 0.036f}, {0.5f, 0.035f, 0.035f}, {0.72f, 0.029f, 0.029f}, {0.90f, 0.001f, 0.001f}},
                    0.014f, false);
            f.form({{0.045f, 0.022f, 0.022f},
                    {0.062f, 0.050f, 0.050f},
                    {0.082f, 0.054f, 0.054f},
                    {0.096f, 0.030f, 0.030f}},
                   0.024f, gilt);
            break;
        case 2:  // a sabre that broadens to its end, with a ring and red cloth
            f.blade({{0.07f, 0.030f, 0.026f},
                     {0.35f, 0.044f, 0.024f},
                     {0.68f, 0.066f, 0.022f},
                     {0.82f, 0.070f, 0.006f},
                     {0.97f, -0.012f, 0.016f}},
                    0.013f);
            f.s.ball(f.at(0.065f), f.flat * 0.060f, f.along * 0.014f, f.thin * 0.030f, gilt);
            break;
        case 3:  // a crescent with a horn at its back, on clouds
            f.blade({{0.10f, 0.036f, 0.030f},
                     {0.34f, 0.058f, 0.026f},
                     {0.62f, 0.096f, 0.020f},
                     {0.80f, 0.092f, 0.022f},
                     {1.05f, -0.030f, 0.036f}},
                    0.016f);
            // Negative numbers lead to the back: the horn leaves the blade at 0.46 and stands 0.10
            // off at 0.88.
            f.leaf({f.at(0.46f), f.at(0.58f, -0.006f), f.at(0.72f, -0.040f), f.at(0.88f, -0.100f)},
                   {0.002f, 0.014f, 0.032f, 0.001f}, plain(f.w.steel, 0.9f, 0.1f), 0.010f);
            f.curls(0.062f, 0.045f, 0.027f);
            f.gem(0.085f, 0.024f);
            break;
        case 4:  // a king's: drawn in before its point, on a cloud that curls both ways
            f.blade({{0.10f, 0.058f, 0.058f},
                     {0.46f, 0.056f, 0.056f},
                     {0.74f, 0.042f, 0.042f},
                     {0.88f, 0.050f, 0.050f},
                     {0.98f, 0.038f, 0.038f},
                     {1.10f, 0.001f, 0.001f}},
                    0.020f, false);
            // One pair of curls rolls toward the blade and a smaller one toward the hand; the ball
            // after them covers the place where they meet.
            f.curls(0.078f, 0.062f, 0.031f), f.curls(0.070f, 0.040f, 0.022f, false);
            f.s.ball(f.at(0.078f), f.flat * 0.052f, f.along * 0.036f, f.thin * 0.032f, gilt);
            f.gem(0.080f, 0.025f);
            break;
        case 5:  // thunder: it broadens to the head of a spear, in a dragon's jaws
            f.blade({{0.10f, 0.052f, 0.052f},
                     {0.40f, 0.056f, 0.056f},
                     {0.62f, 0.050f, 0.050f},
                     {0.74f, 0.088f, 0.088f},
                     {0.86f, 0.066f, 0.066f},
                     {1.18f, 0.001f, 0.001f}},
                    0.021f, false);
            f.jaws(1.05f);
            break;
        default:  // it clove heaven from earth: flames of gold run up the blade
            f.blade({{0.10f, 0.070f, 0.062f},
                     {0.26f, 0.090f, 0.060f},
                     {0.38f, 0.078f, 0.048f},
                     {0.62f, 0.116f, 0.040f},
                     {0.82f, 0.124f, 0.030f},
                     {0.94f, 0.080f, 0.030f},
                     {1.26f, -0.060f, 0.066f}},
                    0.022f);
            for (int i = 0; i < 4; ++i) {
                // Each flame starts within the back of the blade and ends 0.12 further up, 0.060
                // beyond far. The higher ones stand closer in, as the back gets narrower.
                const float up = 0.26f + 0.16f * float(i), far = 0.050f - 0.006f * float(i);
                f.leaf({f.at(up, -far * 0.6f), f.at(up + 0.03f, -far - 0.035f), f.at(up + 0.12f, -far - 0.060f)},
                       {0.032f, 0.024f, 0.001f}, gilt, 0.014f);
            }
            f.jaws(1.30f);
            if (f.w.splendour > 9)  // the dominator's: a second edge, as long again, on both sides
                for (const float k : {-1.f, 1.f})
                    f.leaf({f.at(0.14f, k * 0.10f), f.at(0.45f, k * 0.205f), f.at(0.80f, k * 0.20f),
                            f.at(1.12f, k * 0.11f)},
                           {0.020f, 0.036f, 0.032f, 0.001f}, ethereal(f.w.light.value_or(f.w.steel)), 0.012f);
    }
    f.grip(-0.14f, 0.06f, 0.017f);
    // These are the ranks whose blade has a blunt back. A new shape has to be entered here as well
    // to get its ring in place of the discs.
    const bool isSabre = rank == 2 || rank == 3 || rank == 6;
    const float broad = 0.028f + 0.003f * float(rank);
    // The ring moves down as fast as it grows, so its near side lies at -0.147 for every rank,
    // close to the grip's end at -0.14: with rank 6 that is -0.193 + 0.046.
    if (isSabre) f.ring(-0.175f - 0.003f * float(rank), 0, broad, 0.009f);
    else {  // a disc, as on swords of bronze
        f.s.ball(f.at(-0.145f), f.flat * (0.7f * broad), f.along * 0.014f, f.thin * (0.7f * broad), gilt);
        f.s.ball(f.at(-0.162f), f.flat * broad, f.along * 0.010f, f.thin * broad, gilt);
    }
    // A recruit's sword has none. On a sabre it is tied lower, since the ring takes up the room
    // below the grip.
    if (rank > 1)
        f.tassel(isSabre ? -0.215f : -0.17f, rank == 3 ? Colour{0.16f, 0.30f, 0.75f}
                                             : rank == 5
                                                 ? mixed(f.w.light.value_or(f.w.steel), {0.1f, 0.1f, 0.3f}, 0.4f)
                                                 : Colour{0.82f, 0.08f, 0.06f});
}

/// Staffs of mages: what is held at their heads tells their power.
void staff(Smith& f) {
    const int rank = std::min(f.w.splendour, 6);
    const Surface gilt = f.gilt(), light = plain(f.w.steel, 0.9f, 0.75f);
    // All heads are placed from this height. The pole ends 0.08 below it, so each head has to
    // reach down that far to hide the end.
    const float top = 0.72f;
    const Colour wood = rank < 3 ? Colour{0.42f, 0.26f, 0.14f} : f.w.handle * 0.7f;
    // Only the first rank is slightly crooked, as a grown branch; the others get straight poles
    // with bands of metal.
    f.s.limb(
        {f.at(-0.78f), f.at(-0.2f, rank == 1 ? 0.012f : 0.f), f.at(0.2f, rank == 1 ? -0.010f : 0.f), f.at(top - 0.08f)},
        {0.015f, 0.017f, 0.018f, 0.020f}, [=](float u, float v) {
            const bool band = rank >= 2 && std::abs(std::sin(v * 17)) < 0.14f;
            return band ? Finish{f.w.handle * 1.1f, 0.85f}
                        : Finish{wood * (0.85f + 0.2f * std::sin(u * 14 + v * 50)), 0.3f};
        });
    const auto ball = [&](float far, float r, float out = 0) { f.s.ball(f.at(far, out), {r, r, r}, light); };
    if (rank == 1) {  // a root that grew around a crystal
        ball(top + 0.03f, 0.055f);
        for (const float k : {-1.f, 1.f})
            f.s.limb({f.at(top - 0.10f, k * 0.01f), f.at(top - 0.02f, k * 0.075f), f.at(top + 0.07f, k * 0.070f),
                      f.at(top + 0.13f, k * 0.015f)},
                     {0.018f, 0.018f, 0.013f, 0.004f}, plain(wood, 0.3f));
    } else if (rank == 2) {  // crystals: each facet takes another light, and the points are clear
        const Surface crystal = [c = f.w.steel](float u, float v) {
            // The last % 6 catches u = 1, which would otherwise ask for a seventh facet.
            const float facet = std::array{0.45f, 0.95f, 0.62f, 1.15f, 0.50f, 0.80f}[size_t(u * 6) % 6];
            return Finish{mixed(c * facet, {1, 1, 1}, 0.55f * v * v), 0.95f, 0.20f + 0.35f * v};
        };
        for (int i = -2; i <= 2; ++i) {
            // The middle crystal is the longest with 0.24, the outer ones have 0.15; all lean away
            // from the middle.
            const float k = float(i), length = 0.24f - 0.045f * std::abs(k);
            f.leaf(
                {f.at(top - 0.04f, 0.012f * k), f.at(top + 0.35f * length, 0.034f * k), f.at(top + length, 0.062f * k)},
                {0.016f, 0.027f, 0.001f}, crystal, 0.022f);
        }
        for (const float k : {-1.f, 1.f})  // claws hold them
            f.s.limb({f.at(top - 0.08f), f.at(top - 0.03f, k * 0.075f), f.at(top + 0.06f, k * 0.098f),
                      f.at(top + 0.13f, k * 0.072f)},
                     {0.020f, 0.017f, 0.012f, 0.003f}, gilt);
        f.s.ball(f.at(top - 0.06f), {0.036f, 0.036f, 0.036f}, gilt);
    } else if (rank == 3) {  // the head of a ruyi sceptre: one broad cloud with two curls, a pearl above them
        static const Smith::Outline cloud = {
            {-0.050f, 0.022f, 0.022f}, {-0.020f, 0.104f, 0.104f}, {0.020f, 0.156f, 0.156f},
            {0.062f, 0.162f, 0.162f},  {0.100f, 0.132f, 0.132f},  {0.135f, 0.112f, 0.112f},
            {0.175f, 0.092f, 0.092f},  {0.210f, 0.050f, 0.050f},  {0.226f, 0.001f, 0.001f}};
        Smith::Outline head = cloud;
        // Only the copy is moved up to the top of the staff. The surface below reads the unmoved
        // outline, so its pattern is drawn around 0.
        for (auto& place : head) place[0] += top;
        f.form(head, 0.026f, [deep = f.w.steel * 0.42f, rim = f.w.handle * 1.15f](float u, float v) {
            // Finds the two places of the outline around v. The limit of 0.999 keeps the second
            // one in range: with nine places v = 1 gives 7.99, so 7 and 8 are read.
            const float place = std::min(v, 0.999f) * float(cloud.size() - 1), side = std::cos(2 * pi * u);
            const auto &from = cloud[size_t(place)], &to = cloud[size_t(place) + 1];
            // half is how broad the cloud is here and x how far a spot lies from the middle line.
            // Taking side without its sign draws one curl on each half, around a point 0.084 out
            // and 0.040 up.
            const float t = place - std::floor(place), half = std::lerp(from[1], to[1], t), x = std::abs(side) * half,
                        dx = x - 0.084f, dy = std::lerp(from[0], to[0], t) - 0.040f, r = std::hypot(dx, dy);
            // A whole number along a spiral that moves out by 0.030 with each turn. Spots close to
            // a whole number are gold, and only within 0.066, so the line ends after about two
            // turns.
            const float coil = r / 0.030f - std::atan2(dy, -dx) / (2 * pi);
            const bool curls = r < 0.066f && std::abs(coil - std::round(coil)) < 0.26f;
            // Gold also takes the outermost 0.017 of the cloud, measured in its own space, so the
            // border stays equally broad where the cloud gets narrow.
            if (half - x < 0.017f || v > 0.94f || curls) return Finish{rim, 0.80f, 0.06f, 0.006f};
            return Finish{deep, 0.7f, 0.12f, 0};
        });
        f.s.ball(f.at(top - 0.055f), f.flat * 0.036f, f.along * 0.022f, f.thin * 0.036f, gilt);
        f.gem(top + 0.128f, 0.036f);
    } else if (rank == 4) {  // a lotus in bloom
        for (int i = -2; i <= 2; ++i) {
            const float k = float(i);
            f.leaf({f.at(top - 0.07f, 0.01f * k), f.at(top - 0.02f, 0.060f * k),
                    f.at(top + 0.10f - 0.025f * std::abs(k), 0.085f * k)},
                   {0.022f, 0.038f, 0.002f}, gilt, 0.022f);
        }
        ball(top + 0.11f, 0.060f);
    } else {  // a phoenix with spread wings; the highest one in a wheel of flames
        for (const float k : {-1.f, 1.f})
            for (int i = 0; i < 4; ++i) {
                const float n = float(i);
                // The feathers of a wing rise from one root: each next tip is 0.065 higher and
                // 0.035 nearer to the middle, so together they form a fan.
                f.leaf({f.at(top - 0.06f, k * 0.015f), f.at(top + 0.015f * n, k * (0.110f - 0.008f * n)),
                        f.at(top + 0.10f + 0.065f * n, k * (0.195f - 0.035f * n))},
                       {0.022f, 0.028f, 0.001f}, gilt, 0.016f);
            }
        ball(top + 0.09f, 0.064f);
        f.leaf({f.at(top + 0.14f), f.at(top + 0.22f), f.at(top + 0.34f)}, {0.016f, 0.024f, 0.001f}, light, 0.016f);
        if (rank == 6) {
            std::vector<Ring> ring;
            // Closes like Smith::ring, with one more ring than steps, but around the pearl.
            for (int i = 0; i <= 28; ++i) {
                const float a = 2 * pi * float(i) / 28;
                const Vec out = f.along * std::cos(a) + f.flat * std::sin(a);
                ring.push_back({f.at(top + 0.09f) + out * 0.145f, out * 0.011f, f.thin * 0.011f});
            }
            f.s.tube(ring, gilt, 8);
            for (int i = 0; i < 8; ++i) {
                const float a = 2 * pi * (float(i) + 0.5f) / 8;
                // on is the direction in which the wheel turns. Every flame starts a little behind
                // its place and ends 0.055 ahead of it, so all of them lick the same way.
                const Vec out = f.along * std::cos(a) + f.flat * std::sin(a),
                          on = f.flat * std::cos(a) - f.along * std::sin(a), middle = f.at(top + 0.09f);
                f.leaf({middle + out * 0.145f - on * 0.02f, middle + out * 0.195f, middle + out * 0.225f + on * 0.05f,
                        middle + out * 0.265f + on * 0.055f},
                       {0.026f, 0.026f, 0.014f, 0.001f}, gilt, 0.012f);
            }
        }
    }
    // The tassel is tied where the pole still is, below the head; the two lowest ranks go without.
    if (rank >= 3) f.tassel(top - 0.13f, mixed(f.w.steel, {0.7f, 0.1f, 0.1f}, 0.4f));
}

/// Slender swords of taoists.
void slender(Smith& f) {
    // Ranks 2 and 3 share a blade, and so do 4 and 5; guard, petals, jewel and tassel tell these
    // apart.
    const int rank = std::min(f.w.splendour, 6);
    const Surface gilt = f.gilt();
    if (rank == 1)  // carved from peach wood
        f.blade({{0.07f, 0.024f, 0.024f}, {0.5f, 0.022f, 0.022f}, {0.72f, 0.018f, 0.018f}, {0.80f, 0.001f, 0.001f}},
                0.011f, false);
    else if (rank <= 3)
        f.blade({{0.08f, 0.026f, 0.026f}, {0.30f, 0.022f, 0.022f}, {0.74f, 0.025f, 0.025f}, {0.96f, 0.001f, 0.001f}},
                0.011f, false);
    else if (rank == 6)  // of even breadth, as those of kings
        f.blade({{0.09f, 0.036f, 0.036f},
                 {0.40f, 0.038f, 0.038f},
                 {0.80f, 0.040f, 0.040f},
                 {0.94f, 0.034f, 0.034f},
                 {1.14f, 0.001f, 0.001f}},
                0.013f, false);
    else  // drawn in at the middle, like a leaf of bamboo
        f.blade({{0.09f, 0.034f, 0.034f},
                 {0.24f, 0.040f, 0.040f},
                 {0.42f, 0.024f, 0.024f},
                 {0.78f, 0.040f, 0.040f},
                 {0.92f, 0.028f, 0.028f},
                 {1.12f, 0.001f, 0.001f}},
                0.013f, false);
    if (rank <= 2)
        f.form({{0.040f, 0.018f, 0.018f}, {0.058f, 0.042f, 0.042f}, {0.074f, 0.046f, 0.046f}, {0.086f, 0.022f, 0.022f}},
               0.020f, gilt);
    else f.curls(0.056f, 0.044f, 0.020f + 0.002f * float(rank));
    if (rank >= 5)  // it grows from a lotus; the highest one has two rows of petals
        for (int i = -3; i <= 3; ++i) {
            const float k = float(i) * (rank == 6 ? 1.15f : 1.f), high = 0.125f - 0.012f * std::abs(k);
            // Rank 5 keeps i = -2, 0 and 2, so three petals, and rank 6 has all seven, spread a
            // little wider. A negative odd i gives -1 here, which counts as true as well.
            if (rank == 5 && i % 2) continue;
            f.leaf({f.at(0.075f, 0.010f * k), f.at(0.075f + 0.55f * high, 0.026f * k), f.at(0.075f + high, 0.030f * k)},
                   {0.012f, 0.020f, 0.001f}, plain(mixed(f.w.steel, {1, 1, 1}, 0.3f), 0.6f, 0.6f), 0.020f);
        }
    if (rank >= 3) f.gem(0.075f, 0.016f + 0.002f * float(rank));
    f.grip(-0.12f, 0.05f, 0.014f);
    f.s.ball(f.at(-0.135f), {0.021f, 0.021f, 0.021f}, gilt);
    f.tassel(-0.15f, rank == 1  ? Colour{0.85f, 0.65f, 0.15f}
                     : rank < 5 ? Colour{0.80f, 0.10f, 0.08f}
                                : mixed(f.w.light.value_or(f.w.steel), {1, 1, 1}, 0.3f));
}

/// Axes of demons, on a pole: one broad edge and a spike; the mighty ones have two, and burn.
void axe(Smith& f, float moment) {
    const Surface gilt = f.gilt();
    // Decides more than the flames: a burning axe has two full edges instead of one and a smaller
    // one at its back, and no tassel.
    const bool burns = f.w.splendour >= 5;
    const Colour steel = f.w.steel, edge = f.w.light.value_or(mixed(steel, {1, 1, 1}, 0.6f));
    f.s.limb({f.at(-0.62f), f.at(0.88f)}, {0.017f, 0.017f},
             [=, wood = f.w.handle * 0.32f, band = f.w.handle](float u, float v) {
                 return std::abs(std::sin(v * 15)) < 0.16f
                            ? Finish{band, 0.85f}
                            : Finish{wood * (0.85f + 0.2f * std::sin(u * 14 + v * 50)), 0.3f};
             });
    for (const float k : {-1.f, 1.f}) {
        // The back of a plain axe has the same form at 0.62 of the size.
        const float far = k < 0 && !burns ? 0.62f : 1.f;
        // a fan of steel from the pole to the curved edge
        f.s.shell(
            f.w.alone ? 24 : 14, 44,
            [&](float u, float v) {
                // u runs around the cross-section: x goes from -1 to 1 on the front face and back
                // again on the other, and out is positive on the first and negative on the second.
                // At u = 0.25 and 0.75 x is 0 on both faces. open widens the fan from 0.060 at the
                // pole to 0.245 at the edge.
                const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = std::sin(2 * pi * u),
                            open = std::lerp(0.060f, 0.245f * far, std::pow(v, 1.6f));
                // The edge is round, as its middle lies 0.235 out and its corners only 0.160. The
                // steel thins from 0.021 at the pole to 0.001 at the edge.
                const float belly = (0.235f - 0.075f * x * x * v) * far, thick = 0.020f * (1 - v * v) + 0.001f;
                // The sign of out sets the face, and the factor of 6 keeps the plate even for most
                // of its breadth and brings the two faces together at its sides.
                return f.at(0.66f + x * open, k * (0.008f + v * belly),
                            thick * (out > 0 ? 1.f : -1.f) * std::min(1.f, 6 * std::abs(out)));
            },
            [=](float u, float v) {
                const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u;
                // From the edge inward: the ground rim, a dark groove, then clouds of brass. The
                // clouds fill v from 0.30 to 0.78, which is where the 0.48 comes from, so a moved
                // groove needs that number changed as well.
                if (v > 0.84f) return Finish{edge, 0.92f, burns ? 0.9f : 0.10f, 0.001f};
                if (v > 0.78f || std::abs(x) > 0.86f) return Finish{steel * 0.55f, 0.7f, 0, 0};
                if (v > 0.30f && clouds(x * 0.5f + 0.5f, (v - 0.3f) / 0.48f, 3, 2) > 0.5f)
                    return Finish{brass, 0.85f, 0, 0.003f};
                return Finish{steel * 0.85f, 0.82f, 0, 0.001f};
            });
    }
    f.leaf({f.at(0.84f), f.at(0.92f), f.at(1.10f)}, {0.026f, 0.034f, 0.001f},
           plain(mixed(steel, {1, 1, 1}, 0.4f), 0.9f), 0.016f);
    for (const float high : {0.56f, 0.76f})
        f.s.ball(f.at(high), f.flat * 0.036f, f.along * 0.018f, f.thin * 0.036f, gilt);
    f.gem(0.66f, 0.026f);
    f.s.ball(f.at(-0.63f), Vec{1, 1, 1} * 0.030f, gilt);
    if (burns)
        for (int i = 0; i < 22; ++i) {  // along both edges, and back from them
            // The flames are spread over both edges in turn and start a little inside them, at
            // 0.225 against 0.243 in the middle. They rise upward in the figure's space, however
            // the axe is held. All comes from i, so between moments a flame keeps its place.
            const float k = i % 2 ? 1.f : -1.f, x = 2 * chance(i, 4) - 1, luck = chance(i, 3);
            f.s.burn(Tongue::of(f.at(0.66f + 0.24f * x, k * (0.225f - 0.07f * x * x)),
                                (f.flat * (0.35f * k) + Vec{0, 0.85f, 0}) * (0.16f + 0.16f * luck), 0.050f, moment,
                                luck));
        }
    else f.tassel(0.52f, {0.72f, 0.08f, 0.06f});
}

/// A melon of metal on a pole, ribbed and studded.
void maul(Smith& f) {
    const Surface gilt = f.gilt();
    const Colour steel = f.w.steel, light = f.w.light.value_or(steel);
    const bool lit = f.w.light.has_value();
    f.grip(-0.16f, 0.14f, 0.021f);
    f.s.limb({f.at(0.12f), f.at(0.52f)}, {0.019f, 0.022f}, plain(f.w.handle * 0.7f, 0.8f));
    std::vector<Ring> melon;
    for (int i = 0; i <= 14; ++i) {
        const float a = pi * float(i) / 14, r = 0.165f * std::pow(std::sin(a), 0.75f) + 0.002f;
        melon.push_back({f.at(0.66f - 0.175f * std::cos(a)), f.flat * r, f.thin * r});
    }
    f.s.tube(
        melon,
        [=](float u, float v) {
            // Eight ribs around the melon. The function that shapes it uses the same sine, so the
            // dark or glowing grooves lie in the hollows. The band around the middle is asked
            // first and runs across the ribs without a break.
            const float rib = std::abs(std::sin(4 * 2 * pi * u));
            if (std::abs(v - 0.5f) < 0.07f) return Finish{f.w.handle, 0.9f, 0, 0.006f};
            if (rib < 0.20f) return Finish{lit ? light : steel * 0.4f, 0.5f, lit ? 0.9f : 0.f, 0};
            return Finish{steel * (0.70f + 0.3f * rib), 0.9f, 0, 0.005f * rib};
        },
        48, [](float u, float) { return 0.92f + 0.10f * std::abs(std::sin(4 * 2 * pi * u)); });
    for (int i = 0; i < 8; ++i) {
        // The half step sets the eight studs on the crests of the ribs and not into the grooves.
        // They start at 0.15, under the surface, so no gap shows at their foot.
        const float a = 2 * pi * (float(i) + 0.5f) / 8;
        const Vec out = f.flat * std::sin(a) + f.thin * std::cos(a);
        f.s.limb({f.at(0.66f) + out * 0.15f, f.at(0.66f) + out * 0.235f}, {0.026f, 0.002f}, gilt);
    }
    f.s.limb({f.at(0.80f), f.at(0.94f)}, {0.030f, 0.002f}, gilt);
    f.s.ball(f.at(0.49f), f.flat * 0.045f, f.along * 0.022f, f.thin * 0.045f, gilt);
    f.s.ball(f.at(-0.18f), Vec{1, 1, 1} * 0.032f, gilt);
    f.tassel(-0.18f, {0.72f, 0.08f, 0.06f});
}

/// A pole with a great curved blade, held by a dragon's jaws.
void glaive(Smith& f) {
    const Surface gilt = f.gilt();
    f.s.limb({f.at(-0.62f), f.at(0.60f)}, {0.017f, 0.019f}, [=, wood = f.w.handle * 0.34f](float u, float v) {
        return std::abs(std::sin(v * 12)) < 0.14f ? Finish{f.w.handle, 0.85f}
                                                  : Finish{wood * (0.85f + 0.2f * std::sin(u * 14 + v * 50)), 0.3f};
    });
    // The point sweeps backward: at 1.20 the back lies 0.045 on the edge's side of the pole's
    // line, so the blade is narrow there around a middle 0.075 out, and at 1.32 it has come back
    // to -0.031.
    f.blade({{0.60f, 0.030f, 0.030f},
             {0.70f, 0.095f, 0.038f},
             {0.86f, 0.160f, 0.030f},
             {1.04f, 0.165f, 0.000f},
             {1.20f, 0.105f, -0.045f},
             {1.32f, -0.030f, 0.032f}},
            0.016f, false);
    // a hook at its back, and rings in it
    f.leaf({f.at(0.76f, -0.03f), f.at(0.84f, -0.085f), f.at(0.95f, -0.115f)}, {0.030f, 0.026f, 0.001f}, gilt, 0.014f);
    f.leaf({f.at(0.66f, -0.02f), f.at(0.62f, -0.09f), f.at(0.56f, -0.13f)}, {0.028f, 0.022f, 0.001f}, gilt, 0.014f);
    f.s.ball(f.at(0.60f), f.flat * 0.050f, f.along * 0.040f, f.thin * 0.042f, gilt);
    f.gem(0.60f, 0.026f);
    // A spike at the lower end, where the pole stops at -0.62.
    f.leaf({f.at(-0.60f), f.at(-0.68f), f.at(-0.80f)}, {0.018f, 0.026f, 0.001f}, gilt, 0.014f);
    f.tassel(0.54f, {0.72f, 0.08f, 0.06f});
}

/// What tells the higher of two tiers: curls around a jewel on a staff, rings in the back of a sabre, a dragon on a sword.
void enrich(Smith& f) {
    // Called after the weapon is made, since the dragon follows the blade's outline. The rings
    // belong to the sabre of splendour 2 alone: their middle lies 0.036 behind the hand's line and
    // their radius is 0.021, so each reaches in to 0.015 and passes through the back of the blade,
    // which lies 0.022 to 0.026 out.
    if (f.w.kind == Weapon::Kind::Staff) {
        f.curls(0.57f, 0.060f, 0.034f), f.curls(0.55f, 0.050f, 0.028f, false);
        f.gem(0.56f, 0.034f);
    } else if (f.w.kind == Weapon::Kind::Sword && f.w.splendour == 2)
        for (int i = 0; i < 5; ++i) f.ring(0.28f + 0.11f * float(i), -0.036f, 0.021f, 0.005f);
    else f.dragon(0.17f, 0.74f, f.w.kind == Weapon::Kind::Blade ? 0.85f : 1.2f);
}

/// Swords of light stand around whoever rules: three for the first of them, then two more each.
void guardians(Smith& f, const Bones& b, int count) {
    const Colour light = f.w.light.value_or(f.w.steel);
    const Surface edge = ethereal(light);
    for (int i = 0; i < count; ++i) {
        // The half step leaves the place straight at +z free. With an odd count one sword stands
        // at the opposite side, at 180 degrees, as the second of three does.
        const float a = 2 * pi * (float(i) + 0.5f) / float(count);
        const Vec out{std::sin(a), 0, std::cos(a)},
            foot = Vec{b.hips.x, 0.28f + 0.08f * float(i % 2), b.hips.z} + out * 0.66f;
        // Leans outward the higher it goes, by 0.07 for each unit of height. Neighbours float 0.08
        // higher or lower in turn.
        const auto at = [&](float high) { return foot + Vec{0, high, 0} + out * (0.07f * high); };
        f.s.leaf({at(0), at(0.12f), at(0.62f), at(0.80f)}, {0.001f, 0.030f, 0.033f, 0.031f}, out, edge,
                 0.009f);  // their points look down
        f.s.leaf({at(0.80f) + Vec{out.z, 0, -out.x} * -0.050f, at(0.78f), at(0.80f) + Vec{out.z, 0, -out.x} * 0.050f},
                 {0.008f, 0.026f, 0.008f}, out, f.gilt(), 0.014f);
        f.s.limb({at(0.80f), at(0.96f)}, {0.013f, 0.014f}, f.gilt());
    }
}

}  // namespace

Sculpture heroWeapon(const Weapon& w, const Pose& pose, int direction) {
    // Tools are made elsewhere from the same pose, so nothing below, such as size, low or fall, is
    // applied to them here.
    if (w.isTool()) return toolOf(w, pose);
    const Bones b(pose, w.female);
    // Eight directions, an eighth of a turn apart; 4 needs no turn.
    const Vec viewer = turned({0, 0.5f, 0.866f}, {0, 1, 0}, float(direction - 4) * pi / 4);
    const bool isAxe = w.kind == Weapon::Kind::Axe;  // held away from a broad face
    const Vec hand = w.broad ? broadened(b.hand[0], b) : b.hand[0];
    // The blade's direction is made a unit first, so that the push aside weighs the same in any
    // pose, and again afterwards, since the Smith needs one.
    const Vec along = (pose.blade.unit() + (isAxe ? Vec{-0.32f, 0, -0.38f} : Vec{})).unit();
    // flat is at right angles to the view as well as to the weapon, so its broad side is turned to
    // the viewer in each direction.
    Smith smith(w, hand, along, viewer.cross(along).unit());
    // The axe alone gets a moment for its flames. No time is passed in, so the height of the hips,
    // which changes with the pose, stands in for it.
    if (w.kind == Weapon::Kind::Staff) staff(smith);
    else if (w.kind == Weapon::Kind::Sword) sword(smith);
    else if (w.kind == Weapon::Kind::Axe) axe(smith, pose.hips.y * 9);
    else if (w.kind == Weapon::Kind::Maul) maul(smith);
    else if (w.kind == Weapon::Kind::Glaive) glaive(smith);
    else slender(smith);
    if (w.rich) enrich(smith);
    // Splendour 10 gives 3 and 11 gives 5. They join the weapon's own sculpture, so scaling and
    // falling take them along.
    if (w.splendour > 9 && !w.alone) guardians(smith, b, 2 * w.splendour - 17);
    // Scaled around the hand, which keeps the grip in it.
    if (w.size != 1) smith.s.scale(hand, w.size);
    if (w.low && (isAxe || w.kind == Weapon::Kind::Staff || w.kind == Weapon::Kind::Glaive)) {
        constexpr float kPole = 0.70f, kMost = 0.34f, kFloor = 0.05f;
        // How far the foot is above the floor, with the foot taken to be 0.70 from the hand for
        // all three kinds. A hand at 0.90 on an upright pole of size 1 gives 0.90 - 0.70 - 0.05 =
        // 0.15.
        const float below = hand.y - along.y * kPole * w.size - kFloor;  // of its foot
        // Slides the pole down through the hand until its foot reaches the floor, by 0.34 at most;
        // dividing by along.y turns the height into a way along a slanted pole. A foot that is
        // already lower gives 0 and is not lifted. A level pole or one that points down is left
        // alone, which also avoids dividing by 0.
        if (along.y > 0) smith.s.shift(along * -std::clamp(below / along.y, 0.f, kMost));
    }
    // Comes last because the floor was measured for the upright pose. A fall of 1 tips everything
    // by about 85 degrees around a line near the ground.
    if (pose.fall != 0) smith.s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    // A member is not moved out by a plain return, so without the move all shapes would be copied.
    return std::move(smith.s);
}

}  // namespace art
