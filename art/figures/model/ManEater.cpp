/*
 * Builds the whole plant as one mesh for a motion name and a moment within it. The name and moment
 * are first boiled down to a few pose numbers (phase, blow, wilt, sway), and the later parts are
 * shaped from these. The stem comes first because its upper end, the neck, fixes the joint from
 * which jaws, teeth, tongue and petals are placed. The leaves at the foot ignore the pose, while
 * the vines start at the ground and react to it by themselves. Colours and patterns are painted
 * once and shared by later calls.
 */
#include "art/figures/model/ManEater.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;
Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

// Calls `colour` at the centre of each pixel, so u and v stay strictly between 0 and 1: a width of
// 4 samples u at 0.125, 0.375, 0.625 and 0.875. The picture is moved into the texture and can't be
// used afterwards.
template <typename Fn>
Coat painted(int w, int h, float glow, Fn&& colour) {
    Picture skin(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            skin.at(x, y) = pixelOf(colour((float(x) + 0.5f) / float(w), (float(y) + 0.5f) / float(h)));
    Coat coat{.colour = Texture::of(std::move(skin))};
    coat.glow = glow;
    return coat;
}

/// Freckles of different sizes, none of them in a row.
float freckle(float u, float v, float cells) {
    const float x = u * cells, y = v * cells;
    const int ix = int(x), iy = int(y);
    // Each cell holds one dot, shifted from its centre by -0.2 to 0.2 in x and by the opposite in
    // y. Cell (0, 0) gets -0.2, so its dot sits at (0.3, 0.7) with radius 0.16; cell (1, 0) gets
    // no shift and radius 0.21. This counts on u and v not being negative, since int() rounds
    // toward zero.
    const float off = float((ix * 7 + iy * 13) % 5) / 10 - 0.2f,
                far = std::hypot(x - float(ix) - 0.5f - off, y - float(iy) - 0.5f + off);
    return far < 0.16f + 0.05f * float((ix + iy * 3) % 4) ? 1.f : 0.f;
}

}  // namespace

Still ManEater::at(const std::string& motion, float moment) const {
    static const Colour wine = Colour::of(0x6c0c28), rose = Colour::of(0xd01c28), cream = Colour::of(0xffe0a0),
                        moss = Colour::of(0x2c6418), lime = Colour::of(0x7c9c30);
    // Being static, these coats are painted on the first call and kept, so nothing that depends on
    // motion or moment may go into them.
    static const Coat
        jaw = painted(96, 48, 0.05f,
                      [](float u, float v) {
                          return mixed(mixed(wine, Colour::of(0xa01838), v), cream, 0.7f * freckle(u, v * 0.6f, 14));
                      }),
        petal = painted(48, 96, 0.08f,
                        [](float u, float v) {
                            const float side = std::abs(2 * u - 1),
                                        vein = std::abs(std::sin((side * 2.4f + v * 0.8f) * pi));
                            // From root to tip the petal turns from dark to rose, reached at v =
                            // 0.56, and from v = 0.61 on it takes in orange, up to 85 percent at
                            // the tip.
                            const Colour c = mixed(mixed(Colour::of(0x5c0820), rose, std::min(1.f, v * 1.8f)),
                                                   Colour::of(0xffb040), std::max(0.f, v * 2.2f - 1.35f));
                            // The order matters: the pale edge wins over freckles, and freckles,
                            // kept to the inner 55 percent, win over the darker veins.
                            return side > 0.86f                            ? mixed(c, cream, 0.5f)
                                   : freckle(u, v * 2, 9) > 0 && v < 0.55f ? mixed(c, cream, 0.45f)
                                                                           : c * (vein < 0.2f ? 0.78f : 1.f);
                        }),
        green = painted(
            32, 128, 0,
            [](float u, float v) {
                // Four whole waves fit around the stem, so the stripes meet where u wraps from 1
                // to 0.
                return mixed(moss, lime, 0.45f + 0.35f * std::sin(u * circle * 4) + 0.2f * std::sin(v * 60)) * 0.9f;
            }),
        blade = painted(48, 64, 0.02f,
                        [](float u, float v) {
                            const float side = std::abs(2 * u - 1),
                                        vein = std::abs(std::sin((v * 5 - side * 1.6f) * pi));
                            return side < 0.08f || vein < 0.16f
                                       ? lime
                                       : mixed(moss, Colour::of(0x3c7020), v) * (side > 0.85f ? 1.25f : 1.f);
                        }),
        throat =
            painted(4, 32, 0.06f, [](float, float v) { return mixed(Colour::of(0x30040c), Colour::of(0xd84050), v); }),
        tooth = plain(Colour::of(0xfff8e0), 0.15f), tongue = plain(Colour::of(0xc83850), 0.05f),
        thorn = plain(Colour::of(0xd8c070)), slime = plain(Colour::of(0xd0f070), 0.3f);

    // A name that matches none of these gets the resting pose, with blow and wilt at 0.
    const bool moves = motion == "walk" || motion == "run", strikes = motion == "attack" || motion == "magic",
               dies = motion == "death";
    // A strike swells and fades within one motion: blow is 0 at the start, 1 at moment 0.5 and 0
    // again at the end. Wilt is squared, so dying starts slowly (0.25 at half time) and stays
    // fully sunk at moment 1.
    const float phase = (moves ? circle : pi) * moment, blow = strikes ? std::sin(pi * moment) : 0,
                wilt = dies ? moment * moment : 0;
    const float sway = (moves ? 0.10f : 0.04f) * std::sin(phase);

    // the stem bends forward to bite and sinks when it dies
    const Vec neck{sway, std::lerp(1.02f - 0.22f * blow + 0.03f * std::cos(phase), 0.22f, wilt),
                   0.16f + 0.42f * blow + 0.5f * wilt};
    // The second point sways against the neck, which bends the stem into an S, and the third is
    // pulled back so that the stem arches over before the head. Sixteen radii fit three spans of
    // five steps plus the end point; changing the points or the 5 means recounting them.
    Still still = tube(smooth({{0, 0, 0},
                               {-sway, 0.3f * (1 - 0.5f * wilt), -0.10f},
                               mix(Vec{0, 0, 0}, neck, 0.72f) - Vec{0, 0, 0.16f + 0.1f * blow},
                               neck},
                              5),
                       {0.17f, 0.15f, 0.13f, 0.115f, 0.105f, 0.10f, 0.096f, 0.092f, 0.09f, 0.088f, 0.086f, 0.085f,
                        0.085f, 0.088f, 0.095f, 0.11f},
                       green, 12);

    // the head: two jaws like halves of a shell, open toward whoever comes
    const float gape = std::lerp(strikes ? 0.62f - 0.50f * std::sin(circle * std::min(1.f, moment * 1.15f))
                                         : 0.56f + 0.07f * std::cos(phase),
                                 0.15f, wilt),
                nod = std::lerp(0.10f - 0.25f * blow, -0.55f, wilt);
    // Tips the whole head by the nod. Jaws, drops and petals go through it, so they stay together
    // as the head bows.
    const auto way = [&](Vec v) { return turned(v, {1, 0, 0}, -nod); };
    const Vec joint = neck + way({0, 0.06f, -0.02f});
    for (const float half : {1.f, -1.f}) {
        // Each jaw turns by gape, so the mouth opens by twice that angle. In a strike gape first
        // drops to 0.12 near moment 0.22, widens to 1.12 near 0.65, and rests at 0.62 from 0.87
        // on.
        const float tilt = half * gape;  // upper jaw up, lower jaw down
        // Places a point given in the jaw's own space: mirror, tilt, nod, then move to the joint.
        // Since y is mirrored for the lower jaw, positive y leads away from the mouth's gap in
        // both jaws and negative y leads into it.
        const auto on = [&](float x, float y, float z) {
            return joint + way(turned({x, half * y, z}, {1, 0, 0}, -tilt));
        };
        const float wide = half > 0 ? 0.36f : 0.33f, deep = half > 0 ? 0.27f : 0.20f, far = half > 0 ? 0.60f : 0.55f;
        constexpr int rows = 10, around = 20;
        // Half an ellipsoid, with v running from its crown to the lip and u once around. `scale`
        // shrinks it about its own middle, and `inside` flips the normals so that the lining is
        // lit from within the mouth.
        const auto shell = [&](float scale, const Coat& coat, bool inside) {
            Still part{.coats = {coat}};
            part.coats[0].alpha = Coat::Alpha::Holes;  // seen from both sides
            // Both loops include their end value: the last column repeats the place of the first
            // but has u = 1, so the picture wraps without running backwards over the final strip.
            for (int i = 0; i <= rows; ++i)
                for (int k = 0; k <= around; ++k) {
                    const float v = float(i) / rows, u = float(k) / around, a = pi / 2 * v, b = circle * u;
                    const Vec n{std::sin(a) * std::sin(b), std::cos(a), std::sin(a) * std::cos(b)};
                    // Shifting by half of `far` puts the back of the jaw at z = 0, by the hinge,
                    // and its front at `far`.
                    const float z = far / 2 + n.z * far / 2 * scale;
                    // An ellipsoid's normal is the direction divided by the half axes. Subtracting
                    // on(0, 0, 0) takes out the move to the joint and leaves just mirror and
                    // turns.
                    const Vec normal = on(n.x / wide, n.y / deep, n.z / far * 2) - on(0, 0, 0);
                    part.corners.push_back({on(n.x * wide * scale, n.y * deep * scale + 0.01f, z),
                                            normal.unit() * (inside ? -1.f : 1.f), u, v, u, v});
                }
            for (uint32_t i = 0; i < rows; ++i)
                for (uint32_t k = 0; k < around; ++k) {
                    // A row is 21 corners long, so b lies one row below a: i = 1, k = 2 gives a =
                    // 23 and b = 44.
                    const uint32_t a = i * (around + 1) + k, b = a + around + 1;
                    part.faces.push_back({{a, a + 1, b}, 0}), part.faces.push_back({{a + 1, b + 1, b}, 0});
                }
            still.add(part);
        };
        shell(1, jaw, false);
        shell(0.90f, throat, true);
        std::vector<Vec> lip;
        for (int k = -9; k <= 9; ++k) {
            // The lip covers about 135 degrees to either side of the front and stays open at the
            // hinge.
            const float b = float(k) / 9 * 2.35f;
            lip.push_back(on(std::sin(b) * wide * 0.97f, 0.005f, far / 2 + std::cos(b) * far / 2 * 0.97f));
        }
        still.add(tube(lip, std::vector<float>(lip.size(), 0.032f), tongue, 7));
        for (int k = -5; k <= 5; ++k) {  // fangs in front, smaller ones at the sides
            const float b = float(k) / 5 * 1.75f, x = std::sin(b) * wide * 0.93f,
                        z = far / 2 + std::cos(b) * far / 2 * 0.93f;
            // Odd k makes a long fang, also for negative k, where the remainder is -1 and still
            // counts as true. So k = 1 gives 0.18, k = 0 gives 0.12 and k = 5 gives 0.14.
            const float length = (k % 2 ? 0.17f : 0.11f) * (1.1f - 0.05f * std::abs(float(k)));
            still.add(
                tube({on(x, 0.01f, z), on(x * 0.97f, -length * 0.6f, z * 0.99f), on(x * 0.86f, -length, z * 0.96f)},
                     {0.036f, 0.024f, 0.002f}, tooth, 7));
        }
        // The tongue belongs to the lower jaw and follows its tilt. Sway counts once, twice, then
        // three times toward the tip, which therefore swings widest; it ends at z = 0.76, beyond
        // the lip at 0.55.
        if (half < 0)
            still.add(tube(smooth({on(0, 0.06f, 0.10f), on(0, -0.01f, 0.34f), on(0.05f + sway, -0.05f, 0.56f),
                                   on(0.09f + 2 * sway, 0.06f, 0.72f), on(0.10f + 3 * sway, 0.17f, 0.76f)}),
                           {0.075f, 0.074f, 0.073f, 0.072f, 0.07f, 0.068f, 0.066f, 0.063f, 0.06f, 0.056f, 0.052f,
                            0.048f, 0.043f, 0.038f, 0.03f, 0.02f, 0.005f},
                           tongue, 9, 0.5f));
        if (half > 0)
            for (const float side : {-1.f, 1.f}) {  // drops that lure flies
                // The root moves with the upper jaw, but the stalk's direction takes just the nod,
                // so it keeps its slant however wide the mouth opens.
                const Vec root = on(side * 0.14f, deep * 0.85f, 0.36f), tip = root + way({side * 0.09f, 0.17f, 0.05f});
                still.add(
                    tube({root, mix(root, tip, 0.6f) + Vec{0, 0.02f, 0}, tip}, {0.018f, 0.012f, 0.010f}, green, 6));
                still.add(ball(tip, {0.034f, 0, 0}, {0, 0.034f, 0}, {0, 0, 0.034f}, slime));
            }
    }
    // a wreath of petals behind the jaws, two rows deep
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < 8; ++i) {
            // The second row is turned by half a step, 22.5 degrees, to fill the gaps of the
            // first, and is 16 percent smaller.
            const float angle = circle * (float(i) + 0.5f * float(row)) / 8, x = std::sin(angle), y = std::cos(angle),
                        s = 1 - 0.16f * float(row) - 0.3f * wilt;
            const Vec out = way({x, y, 0}), ahead = way({0, 0, 1}),
                      root = joint + out * 0.08f - ahead * (0.03f + 0.03f * float(row));
            // The offset by i keeps neighbouring petals from curling in step.
            const float curl = 0.05f * std::sin(phase + float(i) * 1.7f);
            still.add(leaf(
                {root, root + out * (0.20f * s) + ahead * 0.08f, root + out * (0.42f * s) + ahead * 0.13f,
                 root + out * (0.60f * s) + ahead * (0.08f + curl), root + out * (0.70f * s) - ahead * (0.03f - curl),
                 root + out * (0.74f * s) - ahead * (0.13f - curl)},
                {0.05f, 0.13f, 0.185f, 0.165f, 0.10f, 0.006f}, ahead, petal, -0.22f));
        }
    // leaves around the foot, and vines that feel about
    for (int i = 0; i < 9; ++i) {
        // Odd leaves are pushed on by 0.3 of a step and sizes cycle through 0.85, 1.35 and 1.10,
        // so the ring doesn't look regular.
        const float angle = circle * (float(i) + 0.3f * float(i % 2)) / 9, s = 0.85f + 0.25f * float(i * 5 % 3);
        const Vec out{std::sin(angle), 0, std::cos(angle)}, up{0, 1, 0};
        still.add(
            leaf({out * 0.08f + up * 0.06f, out * (0.26f * s) + up * (0.22f * s), out * (0.48f * s) + up * (0.26f * s),
                  out * (0.68f * s) + up * (0.16f * s), out * (0.80f * s) + up * 0.03f},
                 {0.04f, 0.11f, 0.135f, 0.085f, 0.004f}, up, blade, -0.3f));
    }
    for (int i = 0; i < 6; ++i) {
        const float angle = circle * (float(i) + 0.35f) / 6, reach = 0.85f + 0.2f * float(i % 3);
        const Vec out{std::sin(angle), 0, std::cos(angle)}, aside{out.z, 0, -out.x};
        std::vector<Vec> points;
        std::vector<float> radii;
        for (int k = 0; k <= 14; ++k) {
            // The sine makes a hump that ends at t = 0.86; from there the cubic term alone lifts
            // the tip, to 0.55 at t = 1.
            const float t = float(k) / 14,
                        high = (0.16f + 0.62f * t * t) * std::sin(pi * std::min(1.f, t * 1.1f + 0.05f)) +
                               0.55f * t * t * t;
            // The sideways wave is multiplied by t and the lunge by its square, so the root stays
            // put while the tip moves most. Wilting leaves a tenth of the height.
            points.push_back(out * (0.08f + reach * (t - 0.38f * t * t * t)) +
                             aside * (0.16f * std::sin(t * 5 + phase + float(i)) * t) +
                             Vec{0, 0.05f + high * (1 - 0.9f * wilt) * (1 + 0.25f * blow), 0} +
                             Vec{0, 0, 0.35f * blow * t * t});
            radii.push_back(0.050f * (1 - t) + 0.010f);
        }
        still.add(tube(points, radii, green, 8));
        for (int k = 2; k < 13; k += 2) {
            // Thorns alternate sides, as k % 4 is 2 and 0 in turn. Each starts at 0.6 of the
            // vine's radius, inside it, so no gap shows.
            const Vec on = (aside * (k % 4 ? 1.f : -1.f) + Vec{0, 0.8f, 0}).unit();
            still.add(tube({points[k] + on * (radii[k] * 0.6f), points[k] + on * (radii[k] + 0.055f)}, {0.014f, 0.001f},
                           thorn, 5));
        }
    }
    return still;
}

}  // namespace art
