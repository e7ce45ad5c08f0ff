// A sword as large as a window shows it: a golden dragon winds around the blade and reaches for a pearl. Figures are painted
// for smaller ones.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Curve.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// Upright before the viewer: x to the right, y up along the blade, z toward him. The hand was at 0.
class Blade {
public:
    // The colours and broad_ are set before the body runs, and half() and the three builders
    // depend on that. The builders add their shapes to s. A weapon without a light of its own
    // glows in its steel, taken as given and not through vivid().
    explicit Blade(const Weapon& w)
        : steel_(vivid(w.steel)),
          gold_(vivid(w.handle)),
          light_(w.light.value_or(w.steel)),
          broad_(w.kind == Weapon::Kind::Blade ? 0.62f : 1.f) {
        forge();
        hilt();
        dragon();
    }
    Sculpture s;

private:
    /// Lamps by a window take some colour away.
    static Colour vivid(Colour c) {
        const float most = std::max({c.r, c.g, c.b});
        // Widens a part's distance from the strongest one by a quarter and stops at 0, so the hue
        // deepens while the brightest part stays. {0.8, 0.6, 0.4} becomes {0.8, 0.55, 0.3}; a
        // grey, with no distance, is left as it was.
        const auto away = [most](float part) { return std::max(0.f, most - 1.25f * (most - part)); };
        return {away(c.r), away(c.g), away(c.b)};
    }
    /// Half of its breadth.
    float half(float y) const {
        // Pairs of height and half breadth, in rising order of height, since the loop takes the
        // first stretch whose upper end is not below y. For y = 0.61 that is 0.46 to 0.76 with t =
        // 0.5, between 0.060 and 0.047. Past the last height the result is a thin 0.001; forge()
        // ends at 0.08 + 1.05 = 1.13, where rounding may lead there.
        static constexpr float rim[][2] = {{0.08f, 0.062f}, {0.46f, 0.060f}, {0.76f, 0.047f}, {0.90f, 0.055f},
                                           {0.99f, 0.043f}, {1.07f, 0.020f}, {1.13f, 0.001f}};
        constexpr int last = int(std::size(rim)) - 1;
        for (int i = 0; i < last; ++i)
            if (y <= rim[i + 1][0]) {
                const float t = std::max(0.f, (y - rim[i][0]) / (rim[i + 1][0] - rim[i][0]));
                return broad_ *
                       onCurve(rim[std::max(0, i - 1)][1], rim[i][1], rim[i + 1][1], rim[std::min(last, i + 2)][1], t);
            }
        return 0.001f;
    }
    void forge() {
        std::vector<Ring> rings;
        for (int i = 0; i <= 70; ++i) {
            const float y = 0.08f + 1.05f * float(i) / 70, r = std::max(0.001f, half(y));
            // The thickness is capped at 0.016 where the blade is broad and follows the breadth
            // near the point: r = 0.020 gives 0.012.
            rings.push_back({{0, y, 0}, {r, 0, 0}, {0, 0, std::min(0.016f, 0.6f * r)}});
        }
        const Colour deep = steel_ * 0.42f, bright = mixed(steel_, {1, 0.94f, 0.86f}, 0.62f);
        s.tube(
            rings,
            [=, this](float u, float v) {
                const float side = std::abs(std::cos(u * 2 * pi)), x = std::cos(u * 2 * pi);  // 1 at its edges
                // The tests lean on their order: the bright edge above 0.80, a dark line down to
                // 0.74, then the glowing channel below 0.07 and its dark border below 0.13. The
                // border runs on to v = 0.91, so it also closes the channel, which ends at 0.90.
                if (side > 0.80f) return Finish{bright, 0.95f, 0.10f};
                if (side > 0.74f) return Finish{deep * 0.7f, 0.7f};
                if (side < 0.07f && v < 0.90f) return Finish{mixed(light_, {1, 0.9f, 0.7f}, 0.55f), 0.4f, 0.9f};
                if (side < 0.13f && v < 0.91f) return Finish{deep * 0.5f, 0.6f};
                return Finish{mixed(deep, steel_, 0.15f + side) * (x > 0 ? 1.f : 0.84f), 0.92f, 0.20f};  // hollow
            },
            64);
    }
    void hilt() {
        const Surface gilt = plain(gold_, 0.9f, 0.12f);
        for (const float k : {-1.f, 1.f})  // a cloud that curls both ways
            for (const bool up : {true, false}) {
                const float r = up ? 0.034f : 0.024f, out = up ? 0.070f : 0.046f, way = up ? 1.f : -1.f;
                std::vector<Vec> path{{0, 0.072f, 0}};
                std::vector<float> radii{0.62f * r};
                for (int i = 0; i <= 14; ++i) {
                    // The curl winds through 2.9 * pi, nearly one and a half turns, while its
                    // radius shrinks to 0.24 * r. It starts at y = 0.072; half a turn on, with r =
                    // 0.034, it is at 0.072 + 1.74 * 0.034 = 0.131. path and radii both begin with
                    // an entry for the middle, so their lengths stay equal.
                    const float t = float(i) / 14, a = t * 2.9f * pi, rolled = r * (1 - 0.76f * t);
                    path.push_back(
                        {k * (out + std::sin(a) * rolled), 0.072f + way * (r - std::cos(a) * rolled), 0.006f * t});
                    radii.push_back(r * (0.46f - 0.22f * t));
                }
                s.limb(path, radii, gilt);
            }
        s.ball({0, 0.078f, 0}, {0.056f, 0.038f, 0.034f}, gilt);
        s.ball({0, 0.080f, 0.022f}, {0.030f, 0.030f, 0.014f}, plain(gold_ * 0.45f, 0.6f));
        s.ball({0, 0.080f, 0.026f}, {0.024f, 0.024f, 0.016f}, plain(light_, 0.95f, 0.55f));
        s.limb({{0, -0.14f, 0}, {0, 0.05f, 0}}, {0.019f, 0.019f},
               [cord = gold_ * 0.28f + Colour{0.10f, 0.02f, 0.02f}](float u, float v) {
                   // The remainder lies between -0.5 and 0.5, so a cord fills 0.34 of its period,
                   // and the two signs of way make windings that cross. u counts double, a whole
                   // number, so the pattern meets itself after a full turn. At u = 0, v = 0.13
                   // gives 0.91, a remainder of -0.09, and so cord.
                   const auto lace = [&](float way) {
                       return std::abs(std::remainder(v * 7 + way * u * 2, 1.f)) < 0.17f;
                   };
                   return lace(1) || lace(-1) ? Finish{cord * 1.5f, 0.3f, 0, 0.004f} : Finish{cord * 0.55f, 0.2f, 0, 0};
               });
        for (const float y : {-0.138f, 0.042f}) s.ball({0, y, 0}, {0.025f, 0.010f, 0.025f}, gilt);
        s.ball({0, -0.158f, 0}, {0.036f, 0.020f, 0.030f}, gilt);
        s.ball({0, -0.176f, 0}, {0.020f, 0.012f, 0.020f}, gilt);
    }

    Vec spine(float t) const {  // from the tail to the neck
        // The 2.25 turns start the tail before the blade's face (sin 0, cos 1) and end the neck at
        // its right edge (sin 1, cos 0), where head() takes over. In depth the path keeps 0.014 +
        // r from the middle, slightly less than the blade's 0.016 plus r, so the body rests on the
        // steel without a gap.
        const float y = std::lerp(0.215f, 0.735f, t), a = 2 * pi * 2.25f * t, r = girth(t);
        const float wide = half(y) + 0.75f * r, deep = 0.014f + r;
        return {wide * std::sin(a), y, deep * std::cos(a)};
    }
    static float girth(float t) {
        // About 0.008 at the tail, 0.0285 where the sine peaks near t = 0.68, and 0.024 at the
        // neck.
        return 0.006f + 0.0225f * std::sin(pi * std::min(1.f, 0.08f + 0.62f * t)) * std::min(1.f, 0.35f + 2 * t);
    }

    void dragon() {
        const Colour gold = gold_, dark = gold_ * 0.42f + Colour{0.05f, 0, 0};
        const Surface gilt = plain(gold, 0.92f, 0.14f), pale = plain(mixed(gold, {1, 0.93f, 0.72f}, 0.5f), 0.9f, 0.10f);
        std::vector<Ring> body;
        constexpr int steps = 150;
        for (int i = 0; i <= steps; ++i) {
            const float t = float(i) / steps;
            const Vec at = spine(t), way = (spine(t + 0.004f) - spine(t - 0.004f)).unit();
            // The path around the blade is flat, so z is given more weight to turn this away from
            // the faces. Taking off the part along way leaves it square to the path, which keeps
            // the rings round and lets the crest stand upright on the back.
            Vec out = Vec{at.x, 0, at.z * 2.2f};
            out = (out - way * out.dot(way)).unit();
            body.push_back({at, out * girth(t), way.cross(out) * girth(t)});
        }
        s.tube(
            body,
            [=](float u, float v) {
                const float row = v * 64, column = u * 9 + 0.5f * float(int(row) % 2);
                const float x = column - std::floor(column) - 0.5f, y = row - std::floor(row);
                const float edge = y - 1 + 2.4f * x * x;  // a scale's round rim
                // In a scale's middle (x = 0) the dark gap starts at y = 0.98, at its sides (x =
                // 0.5) already at y = 0.38, which draws the curve. Inside it the gold brightens
                // from 0.72 to about 1.16 toward the rim.
                if (edge > -0.02f) return Finish{dark, 0.5f, 0, 0};
                return Finish{gold * (0.72f + 0.45f * std::max(0.f, 1 + edge * 1.6f)), 0.9f, 0.14f, 0.0025f};
            },
            40);
        // The crest reads the finished rings, and stopping four short keeps i + 1 among them.
        // Sizes alternate between 0.9 and 1.15 of the girth; roots lie at 0.85 of it, under the
        // skin, and tips lean back toward the tail.
        for (int i = 8; i < steps - 4; i += 4) {  // a crest of flames along its back
            const Ring& r = body[size_t(i)];
            const Vec way = (body[size_t(i + 1)].middle - r.middle).unit();
            const float size = (0.9f + 0.25f * float(i / 4 % 2)) * r.a.length();
            const Vec out = r.a.unit(), root = r.middle + out * (0.85f * r.a.length());
            s.leaf({root + way * (0.3f * size), root + out * (0.6f * size) - way * (0.1f * size),
                    root + out * (0.95f * size) - way * (0.9f * size)},
                   {0.42f * size, 0.30f * size, 0.0005f}, r.b.unit(), pale, 0.004f);
        }
        for (int i = -2; i <= 2; ++i) {  // the tail's tuft
            const Vec end = spine(0), way = (spine(0) - spine(0.03f)).unit();
            const Vec side = Vec{0, 0, 1}.cross(way).unit() * (0.010f * float(i));
            // Subtracting i * i shortens the outer leaves: 0.095 in the middle, 0.085 beside it,
            // 0.055 outside. -1 % 2 is -1, which counts as true, so both neighbours of the middle
            // one are pale.
            s.leaf({end, end + way * 0.022f + side, end + way * 0.050f + side * 1.5f,
                    end + way * (0.095f - 0.010f * float(i * i)) + side * 0.8f},
                   {0.005f, 0.0075f, 0.005f, 0.0004f}, {0, 0, 1}, i % 2 ? pale : gilt, 0.005f);
        }
        // At both places the spine passes before the face, and the leg reaches for the edge across
        // from its hip: at t = 0.40 the hip is left of the middle and k = 1 sends the foot right.
        for (const auto& [t, k] : {std::pair{0.40f, 1.f}, {0.90f, -1.f}}) leg(t, k, gilt, pale);
        head(gilt, pale, dark);
    }
    /// It holds on to the blade's edge.
    void leg(float t, float k, const Surface& gilt, const Surface& pale) {
        const Vec hip = spine(t);
        const float y = hip.y;
        const Vec knee{k * 0.35f * half(y), y - 0.035f, 0.050f}, foot{k * (half(y) + 0.004f), y + 0.006f, 0.026f};
        s.limb({hip + Vec{0, 0, 0.010f}, knee, foot}, {0.017f, 0.013f, 0.009f}, gilt);
        for (int i = -1; i <= 2; ++i) {
            const float a = 0.55f * float(i);
            const Vec way{k * std::cos(a), std::sin(a), 0};
            s.limb({foot, foot + way * 0.018f + Vec{0, 0, 0.006f}, foot + way * 0.034f - Vec{0, 0, 0.006f}},
                   {0.006f, 0.0055f, 0.0008f}, pale);
        }
    }
    /// Seen from its side, jaws open toward the point.
    void head(const Surface& gilt, const Surface& pale, Colour dark) {
        const Vec neck = spine(1);
        const Vec ahead = Vec{0.16f, 1, 0}.unit(), up = Vec{-1, 0.16f, 0}.unit(), side{0, 0, 1};
        const Vec skull{0.012f, 0.790f, 0.050f};
        const float z = 1.22f;  // its size
        // Places are given ahead, up and toward the viewer, and scaled about the skull. Radii do
        // not pass through here, so they need their own factor z. The pearl at (0.110, 0.004)
        // lands near x = 0.028, y = 0.923.
        const auto at = [&](float x, float y, float out = 0) { return skull + (ahead * x + up * y + side * out) * z; };
        const auto ball = [&](Vec middle, float x, float y, float out, const Surface& what) {
            s.ball(middle, side * (out * z), up * (y * z), ahead * (x * z), what);
        };
        const Surface mouth = plain({0.45f, 0.03f, 0.02f}, 0.3f), shadow = plain(dark, 0.3f);
        s.limb({spine(0.94f), neck, at(-0.018f, -0.002f)}, {girth(0.94f), girth(1) * 1.05f, 0.024f * z}, gilt);
        for (int i = 0; i < 9; ++i) {  // a mane that streams back
            const float a = -1.25f + 0.31f * float(i), long_ = 0.085f + 0.020f * float(i % 2);
            const Vec out = up * std::sin(a) - ahead * std::cos(a) * 0.9f,
                      root = at(-0.010f, 0.004f * float(i - 3), 0.010f);
            s.leaf({root, root + out * (0.45f * long_ * z) + up * 0.004f,
                    root + out * (0.8f * long_ * z) - ahead * 0.010f, root + out * (long_ * z) + up * 0.014f},
                   {0.010f * z, 0.011f * z, 0.006f * z, 0.0004f}, side, i % 2 ? pale : gilt, 0.006f);
        }
        ball(at(0, 0), 0.030f, 0.025f, 0.022f, gilt);
        // the upper jaw rises to the nose
        s.limb({at(0.008f, 0.006f), at(0.036f, 0.008f), at(0.058f, 0.010f), at(0.072f, 0.017f)},
               {0.021f * z, 0.0145f * z, 0.0125f * z, 0.0095f * z}, gilt);
        ball(at(0.070f, 0.023f), 0.011f, 0.009f, 0.013f, gilt);
        ball(at(0.074f, 0.022f, 0.012f), 0.0035f, 0.003f, 0.003f, shadow);
        // the lower one hangs open
        s.limb({at(0.004f, -0.012f), at(0.026f, -0.022f), at(0.048f, -0.027f), at(0.058f, -0.024f)},
               {0.014f * z, 0.0095f * z, 0.0075f * z, 0.003f * z}, gilt);
        s.limb({at(0.010f, -0.006f, 0.004f), at(0.034f, -0.011f, 0.004f), at(0.056f, -0.012f, 0.004f)},
               {0.010f * z, 0.006f * z, 0.002f * z}, mouth);
        for (const auto& [x, y, down] : {std::tuple{0.064f, 0.004f, -1.f},
                                         {0.052f, 0.000f, -0.6f},
                                         {0.040f, -0.003f, -0.6f},
                                         {0.052f, -0.021f, 0.8f},
                                         {0.040f, -0.017f, 0.5f}})
            s.limb({at(x, y, 0.008f), at(x + 0.001f, y + 0.014f * down, 0.008f)}, {0.0032f * z, 0.0004f},
                   plain({1, 0.97f, 0.88f}, 0.7f, 0.15f));
        // an eye that glows below a heavy brow
        ball(at(0.019f, 0.013f, 0.016f), 0.0105f, 0.0075f, 0.006f, shadow);
        ball(at(0.020f, 0.0125f, 0.020f), 0.0070f, 0.0050f, 0.005f, plain(light_, 0.95f, 0.95f));
        s.limb({at(0.036f, 0.016f, 0.015f), at(0.022f, 0.0225f, 0.020f), at(0.004f, 0.024f, 0.020f),
                at(-0.014f, 0.034f, 0.018f)},
               {0.003f * z, 0.0052f * z, 0.0050f * z, 0.0006f}, pale);
        // antlers, beard, whiskers
        for (const float k : {1.f, -1.f}) {
            const float out = 0.008f * k;
            s.limb({at(-0.002f, 0.020f, out), at(-0.020f, 0.044f, out), at(-0.048f, 0.054f, out),
                    at(-0.076f, 0.070f + 0.006f * k, out)},
                   {0.0058f * z, 0.0052f * z, 0.0042f * z, 0.0006f}, pale);
            s.limb({at(-0.022f, 0.045f, out), at(-0.026f, 0.062f, out), at(-0.038f, 0.078f, out)},
                   {0.0042f * z, 0.0034f * z, 0.0005f}, pale);
        }
        for (int i = 0; i < 4; ++i) {
            const float x = 0.046f - 0.013f * float(i);
            s.leaf({at(x, -0.028f), at(x - 0.008f, -0.042f), at(x - 0.024f, -0.054f + 0.003f * float(i))},
                   {0.004f * z, 0.0042f * z, 0.0004f}, side, gilt, 0.004f);
        }
        s.limb({at(0.068f, 0.014f, 0.012f), at(0.084f, -0.004f, 0.014f), at(0.074f, -0.032f, 0.014f),
                at(0.046f, -0.052f, 0.012f), at(0.034f, -0.072f, 0.012f)},
               {0.0026f * z, 0.0028f * z, 0.0025f * z, 0.0018f * z, 0.0005f}, pale);
        s.limb({at(0.070f, 0.028f, 0.010f), at(0.090f, 0.036f, 0.012f), at(0.092f, 0.054f, 0.012f),
                at(0.072f, 0.064f, 0.012f)},
               {0.0026f * z, 0.0027f * z, 0.0020f * z, 0.0005f}, pale);
        // what it reaches for
        ball(at(0.110f, 0.004f, -0.010f), 0.017f, 0.017f, 0.017f,
             plain(mixed(light_, {1, 0.7f, 0.4f}, 0.25f), 0.98f, 0.25f));
    }

    const Colour steel_, gold_, light_;
    const float broad_;
};

// Finds the look with a weapon that shows the picture the entry names, models it, and fits the
// result into the entry's window, upright or from corner to corner, over its own glow.
Painted dragonblade(const Entry& e) {
    static const std::vector<Look> looks = readLooks(supplies().looks);
    const auto look = std::ranges::find_if(looks, [&](const Look& one) {
        return one.weapon() &&
               std::ranges::any_of(one.pictures, [&](const auto& s) { return s.picture == e.value("look"); });
    });
    // Past this line look has a weapon, since the search asked for one.
    if (look == looks.end()) return missing("look " + e.value("look")), Painted{};
    Blade blade(*look->weapon());
    const bool isAslant = e.has("aslant");
    // This comes before the turn, while the blade still lies along y; afterwards the same axis
    // would cut across it.
    blade.s.squeeze({0, 1, 0}, isAslant ? 0.66f : 0.84f, {});  // stout, as its window is broad
    blade.s.turn({1, 0, 0}, -pi / 6, {});                      // not from above
    blade.s.shade(0.35f);
    Canvas c(e.w, e.h, 3);
    const Picture all = blade.s.draw({.direction = 4, .pixels = double(c.ph()), .portrait = true}).picture;
    const Picture seen = all.cut(all.opaqueBox());
    // The fit is reckoned upright. A picture of 100 by 400 in a window of 160 by 160 gets 0.4:
    // times 0.97 it is 155 high, times 1.2 it is 192 long, which the diagonal of 226 can hold.
    const float room = isAslant ? 1.2f : 0.97f,  // from corner to corner
        scale = std::min(c.w() / float(seen.w), c.h() / float(seen.h)) * room, w = float(seen.w) * scale,
                h = float(seen.h) * scale;
    // Kept apart so that its coverage, blurred, can be laid down as glow before the sword goes
    // over it.
    Canvas alone(e.w, e.h, 3);
    alone.picture(seen, (c.w() - w) / 2, (c.h() - h) / 2, w, h, isAslant ? 45 : 0);
    const Tint light = look->halo
                           ? Tint(float(look->halo->r) / 255, float(look->halo->g) / 255, float(look->halo->b) / 255)
                           : Tint(0xffd080);
    c.glow(alone.covered().blurred(12) * 1.1f, light);
    c.add(alone);
    return {c.finished(), {}};
}

}  // namespace

KindTable bladeKinds() { return {{"dragonblade", dragonblade}}; }

}  // namespace art
