/*
 * Models helmets over the Bust of a head, choosing the parts by the helmet's kind. Most are built
 * from a guard for the neck, a cap above it and ornaments; the iron one has a more detailed make
 * for portraits. Shapes laid on the skull add a distance to it, which keeps guard, bowl and rim in
 * layers. The colours are settled once in the constructor and shared by the parts.
 */
#include "art/figures/model/Helmets.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/HeroWear.h"

namespace art {
namespace {

class Helmet : public Bust {
public:
    // Colours named by the outfit win over these defaults. The default trim is mixed from the
    // outfit's metal, not from a "plate" colour, so coloured plates leave it as it is.
    explicit Helmet(const Bust& on)
        : Bust(on),
          metal(o.colour("plate", o.metal)),
          trim(o.colour("trim", mixed(brass, o.metal, 0.25f))),
          lace(o.cloth),
          gem(o.colour("gem", {0.85f, 0.08f, 0.06f})),
          plumes(o.colour("plume", {0.86f, 0.09f, 0.06f})),
          gilt(rimmed(trim, mixed(trim, {1, 1, 1}, 0.4f))) {}

    // Iron and tassel share the laced guard and the iron cap, which brings its own horsehair, so
    // they return before the lower part adds it again. A dragon returns before the spike, whose
    // place the spines take. A kind not named here gets bowl, flame, spike and horsehair.
    void wear(const std::string& kind) const {
        const bool iron = kind == "iron", dragon = kind == "dragon", isNear = o.portrait && iron;
        if (isNear) return ironHelmet();
        const bool laced = iron || kind == "tassel";
        neckGuard(laced ? lamellae(metal, lace, 4, 40) : scales(metal * 0.9f, lace, 9, 44));
        if (laced) ironCap();
        if (kind == "tassel") flame();
        if (laced) return;
        bowl();
        flame();
        if (kind == "phoenix" || kind == "pheasant") wings();
        if (dragon) return hornsAndSpines();
        limb({{0, 1.3f, -0.05f}, {0, 1.62f, -0.05f}, {0, 1.95f, -0.05f}}, {0.16f, 0.08f, 0.05f}, plain(trim, 0.85f));
        if (kind == "pheasant") longFeathers();
        else horsehair();
    }

private:
    /// Lies under the bowl.
    void neckGuard(const Surface& guard) const {
        cap(
            {{{0, 0.40f}, {1.02f, 0.36f}, {1.12f, -0.50f}, {1.5f, -0.72f}, {3.15f, -0.92f}}},
            [&](float u, float v, float t) {
                // At 0.16 above the skull it passes beneath the bowl, which lies at 0.23. The
                // flare of up to 0.34 grows towards the lower edge and sets in beyond 0.9 radians
                // from the face, so the cheeks stay close and the neck has room.
                return head.skull(u, v) + 0.16f +
                       0.34f * softly(0.75f, 0, t) * softly(0.9f, 1.6f, std::abs(Head::way(u, v).around));
            },
            [trim = trim, guard](float u, float v) {
                return v < 0.06f ? Finish{trim, 0.7f} : guard(u, v);
            },
            0.7f);
    }
    void bowl() const {
        cap(
            {{{0, 0.40f}, {0.9f, 0.37f}, {1.3f, 0.26f}, {3.15f, 0.06f}}},
            [&](float u, float v, float t) {
                // Eight ridges run up the bowl. At u = 0.5 the cosine is 1, so one of them stands
                // over the middle of the brow.
                const float ridge = 0.02f * std::max(0.f, std::cos(u * 2 * pi * 8));
                return head.skull(u, v) + 0.23f + (t < 0.12f ? 0.05f : 0.f) + ridge + 0.10f * t;
            },
            [trim = trim, metal = metal](float u, float v) {
                if (v < 0.13f) return Finish{trim, 0.8f};
                // The same cosine as in the shape, so the trim sits on top of the ridges; above
                // 0.86 it covers about a sixth of the way from one to the next.
                return Finish{std::cos(u * 2 * pi * 8) > 0.86f ? trim : metal, 0.85f};
            });
    }
    void flame() const {  // before the brow
        ball({0, 0.72f, 1.16f}, {0.16f, 0.24f, 0.06f}, plain(trim, 0.9f));
        // Lies 0.05 further out than the ball behind it, so that the gem shows before its setting.
        ball({0, 0.70f, 1.21f}, {0.07f, 0.10f, 0.05f}, plain(gem, 0.9f, 0.4f));
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.12f, 0.54f, 1.18f},
                  {side * 0.25f, 0.74f, 1.16f},
                  {side * 0.16f, 0.98f, 1.11f},
                  {side * 0.02f, 1.24f, 1.00f}},
                 {0.04f, 0.07f, 0.06f, 0.01f}, plain(trim, 0.9f));
    }
    void wings() const {  // a phoenix' open like fans at the temples, above a cloud
        for (const float side : {-1.f, 1.f}) {
            for (int i = 0; i < 5; ++i) {
                // The fan opens from nearly upright, 1.35 radians, to just below level at -0.09,
                // while the feathers shorten from 0.92 to 0.52.
                const float a = 1.35f - 0.36f * float(i), length = 0.92f - 0.10f * float(i);
                // The roots step back by 0.03 each, so the feathers overlap and do not lie in one
                // plane. Curl bends the tips outwards, down and back.
                const Vec root{side * 0.98f, 0.46f, 0.44f - 0.03f * float(i)},
                    way{side * 0.80f * std::cos(a), std::sin(a), -0.42f}, curl{side * 0.10f, -0.05f, -0.10f};
                leaf({root, root + way * (0.45f * length), root + way * (0.82f * length) + curl * 0.4f,
                      root + way * length + curl},
                     {0.06f, 0.12f, 0.13f, 0.03f}, {side * 0.5f, 0.1f, 1}, gilt);
            }
            ball({side * 1.04f, 0.46f, 0.50f}, {0.12f, 0.14f, 0.14f}, plain(trim, 0.88f));
        }
    }
    void hornsAndSpines() const {  // horns sweep back, spines follow the crown
        for (const float side : {-1.f, 1.f}) {
            limb({{side * 0.62f, 0.85f, 0.62f},
                  {side * 1.05f, 1.25f, 0.35f},
                  {side * 1.28f, 1.85f, -0.25f},
                  {side * 1.14f, 2.35f, -0.62f},
                  {side * 1.24f, 2.68f, -0.56f}},
                 {0.17f, 0.17f, 0.14f, 0.09f, 0.01f}, plain(trim, 0.85f));
            limb({{side * 1.22f, 1.7f, -0.12f}, {side * 1.52f, 1.95f, -0.22f}, {side * 1.66f, 2.3f, -0.2f}},
                 {0.08f, 0.07f, 0.01f}, plain(trim, 0.85f));
            leaf({{side * 0.98f, 0.32f, 0.35f},
                  {side * 1.28f, 0.42f, 0.05f},
                  {side * 1.52f, 0.80f, -0.35f},
                  {side * 1.62f, 1.22f, -0.75f}},
                 {0.10f, 0.20f, 0.14f, 0.01f}, {side, 0.2f, 0.6f}, gilt);
        }
        for (int i = 0; i < 4; ++i) {
            // The angles run from 0.55 over the brow through 0 at the top to -1.1 behind. The
            // roots lie on an ellipse that stands for the bowl, so they have to move if its size
            // changes.
            const float a = 0.55f - 0.55f * float(i);
            const Vec root{0, 1.22f * std::cos(a), 1.15f * std::sin(a)};
            leaf({root, root * 1.25f, root * 1.6f + Vec{0, 0.1f, -0.25f}}, {0.22f, 0.16f, 0.01f}, {1, 0, 0},
                 plain(gem, 0.6f, 0.5f), 0.05f);
        }
    }
    void longFeathers() const {  // two, as long as an arm
        ball({0, 1.95f, -0.05f}, {0.16f, 0.16f, 0.16f}, plain(plumes, 0.1f));
        const Surface barred = [plumes = plumes](float, float v) {
            // Gives between nine and ten bars along the feather. The light ones are narrower, as
            // they begin at 0.3, and the last 12% is left in the plume's colour.
            const float bar = std::sin(v * 60);
            return Finish{v > 0.88f    ? plumes
                          : bar > 0.3f ? Colour{0.95f, 0.80f, 0.48f}
                                       : Colour{0.45f, 0.24f, 0.10f},
                          0.2f};
        };
        for (const float side : {-1.f, 1.f})
            leaf({{side * 0.42f, 1.2f, 0.25f},
                  {side * 0.95f, 2.15f, 0.1f},
                  {side * 2.0f, 2.85f, -0.7f},
                  {side * 3.2f, 2.75f, -1.9f},
                  {side * 4.0f, 1.9f, -2.9f}},
                 {0.07f, 0.13f, 0.15f, 0.13f, 0.02f}, {side * 0.3f, 0.4f, 1}, barred, 0.06f);
    }
    /// A soldier's: iron plates sewn around the skull, red horsehair falling from its point.
    void ironCap() const {
        cap(
            {{{0, 0.42f}, {0.9f, 0.39f}, {1.3f, 0.28f}, {3.15f, 0.06f}}},
            [&](float u, float v, float t) {
                // Near the bowl's 0.23, so the guard passes below this cap as well. The raised rim
                // ends at t = 0.14, about where its trim does.
                return head.skull(u, v) + 0.22f + (t < 0.14f ? 0.045f : 0.f) + 0.07f * t;
            },
            [trim = trim, plates = lamellae(metal, lace, 3, 30)](float u, float v) {
                if (v < 0.15f) return Finish{trim, 0.75f, 0, std::abs(v - 0.075f) < 0.05f ? 0.004f : 0.008f};
                // What lies between the rim and the top piece is stretched to 0 to 1 (0.86 - 0.15
                // = 0.71), so the pattern of plates starts and ends at their edges.
                return v > 0.86f ? Finish{trim, 0.75f, 0, 0.008f} : plates(u, (v - 0.15f) / 0.71f);
            });
        limb({{0, 1.25f, -0.05f}, {0, 1.55f, -0.05f}, {0, 1.92f, -0.05f}}, {0.17f, 0.09f, 0.03f}, plain(trim, 0.8f));
        // Part of the cap, so whoever calls ironCap() must not add horsehair again.
        horsehair();
    }
    void horsehair() const {
        const int locks = o.close ? 14 : 7;
        for (int i = 0; i < locks; ++i) {  // it falls to all sides, longest behind
            // Back is 0 for the lock before the face and 1 for the one behind. The front lock ends
            // at y = 1.22, above the eyes; the rear one falls to 0.27 and reaches to z = -1.48.
            const float a = 2 * pi * float(i) / float(locks), x = std::sin(a), z = std::cos(a), back = 0.5f * (1 - z);
            const std::vector<Vec> way{{0, 1.74f, -0.05f},
                                       {0.20f * x, 1.74f, 0.20f * z - 0.07f},
                                       {0.44f * x, 1.54f - 0.05f * back, 0.44f * z - 0.12f},
                                       {0.62f * x, 1.36f - 0.30f * back, 0.60f * z - 0.16f - 0.35f * back},
                                       {0.70f * x, 1.22f - 0.95f * back, 0.68f * z - 0.20f - 0.60f * back}};
            // The paths are the same near and far. Single hairs keep their width to the end, while
            // the plain limb runs to a point.
            if (o.close) tuft(way, {0.03f, 0.08f, 0.11f, 0.12f, 0.11f}, 18, 0.017f, plumes * 0.9f, 0.5f);
            else limb(way, {0.04f, 0.11f, 0.16f, 0.14f, 0.02f}, plain(plumes, 0.1f));
        }
    }
    /// What it is from near: a bowl of eight plates, a rim with rivets, a curtain of plates that open before the face.
    void forged() const {
        // Heights count from the rim, which lies 0.40 above the eyes.
        const auto ring = [&](float high, float r) { return around(0.40f + high, r); };
        // Tells a strong colour from grey metal by its spread: {0.6, 0.2, 0.1} is lacquer, as 0.6
        // is more than 0.2, and {0.5, 0.5, 0.55} is not. Lacquer keeps its colour, taking 5% grey
        // where bare metal takes 40%.
        const bool lacquer = std::max({metal.r, metal.g, metal.b}) > 2 * std::min({metal.r, metal.g, metal.b});
        s.tube({ring(0.02f, 1.0f), ring(0.06f, 0.88f), ring(0.10f, 0.72f)}, plain(lace * 0.30f, 0.1f),
               96);  // its lining
        s.tube(
            rounder({ring(0.05f, 1.00f), ring(0.20f, 1.00f), ring(0.42f, 0.93f), ring(0.62f, 0.78f), ring(0.78f, 0.56f),
                     ring(0.88f, 0.30f), ring(0.91f, 0.06f)},
                    6),
            [metal = metal, trim = trim, lacquer](float u, float v) {
                // The distance to the nearest of eight seams, as a part of the whole ring, so at
                // most 1/16. At u = 0.13 it is 0.005, which is on the rib.
                const float rib = std::abs(u * 8 - std::round(u * 8)) / 8;  // of a ring
                if (rib < 0.011f * (1 - 0.4f * v)) return Finish{trim, 0.8f, 0, 0.006f};
                // A dark line beside the rib. As the rib narrows towards the top and this limit
                // stays, the line grows wider there.
                if (rib < 0.015f) return Finish{metal * 0.35f, 0.4f, 0, 0};
                const float soot = std::max(softly(0.030f, 0.015f, rib), softly(0.24f, 0.10f, v));
                return Finish{mixed(metal, {0.46f, 0.45f, 0.47f}, lacquer ? 0.05f : 0.4f) * (1 - 0.45f * soot), 0.80f,
                              0, 0.002f};
            },
            96);
        for (int rib = 0; rib < 8; ++rib)
            for (const auto& [high, r] : {std::pair{0.30f, 0.985f}, {0.48f, 0.905f}, {0.64f, 0.765f}}) {
                const Ring at = ring(high, r);
                // Steps of an eighth of a turn, the same as the ribs in the surface above, so that
                // the rivets sit on them.
                s.ball(at.middle + at.a * std::cos(pi * float(rib) / 4) + at.b * std::sin(pi * float(rib) / 4),
                       right * (0.022f * size), up * (0.022f * size), face * (0.022f * size),
                       plain(mixed(trim, {1, 1, 1}, 0.15f), 0.85f));
            }
        s.tube(
            rounder({ring(0.02f, 0.98f), ring(-0.03f, 1.03f), ring(-0.03f, 1.07f), ring(0.02f, 1.06f),
                     ring(0.15f, 1.045f), ring(0.19f, 1.055f), ring(0.21f, 1.03f), ring(0.21f, 0.99f)},
                    4),
            [trim = trim](float u, float v) {  // a groove below and above; soot stays in it and around the rivets
                // Edge is 0 along the middle of the band's outer face, near v = 0.57, and 1 at its
                // borders. Rivet is 0 at u = (i + 0.5) / 24, where the loop below sets the balls,
                // so the dark rings lie around them.
                const float edge = std::abs(v - 0.57f) / 0.13f, rivet = 24 * u - std::floor(24 * u) - 0.5f,
                            groove = std::exp(-std::pow((edge - 0.66f) / 0.15f, 2.f)),
                            round = std::exp(-std::pow(std::hypot(rivet * 2.6f, edge * 0.7f) / 0.36f, 2.f));
                return Finish{mixed(trim * (edge > 0.9f ? 1.08f : 0.86f), trim * 0.25f,
                                    std::min(0.85f, 0.70f * groove + 0.40f * round)),
                              0.82f - 0.3f * groove, 0, 0.004f - 0.002f * groove};
            },
            96);
        for (int i = 0; i < 24; ++i) {
            const float around = 2 * pi * (float(i) + 0.5f) / 24;
            const Ring r = ring(0.085f, 1.055f);
            s.ball(r.middle + r.a * std::cos(around) + r.b * std::sin(around), right * (0.030f * size),
                   up * (0.030f * size), face * (0.030f * size), plain(mixed(trim, {1, 1, 1}, 0.25f), 0.9f));
        }
        const auto curtain = [&](float u, float v) {
            // Leaves 0.98 radians, about 56 degrees, open to either side of the face. Back is 1
            // behind the head, where the curtain spreads by 0.24 and hangs lowest, to about -0.92;
            // beside the face it ends near -0.54.
            const float around = std::lerp(0.98f, 2 * pi - 0.98f, u), back = 0.5f - 0.5f * std::cos(around);
            const float r = 0.95f + 0.24f * v * back, high = 0.40f - (0.95f + 0.25f * back) * v;
            return at(1.00f * r * std::sin(around), high + 0.12f * std::cos(around),
                      1.08f * r * std::cos(around) - 0.05f);
        };
        layPlates(s, curtain, at(0, 0, 0), 4, 19, metal, lace);
    }
    /// A soldier's, with horsehair about its point.
    void ironHelmet() const {
        forged();
        // The point ends at 1.74, the height from which the locks of horsehair() start.
        limb({{0, 1.28f, -0.05f}, {0, 1.36f, -0.05f}, {0, 1.50f, -0.05f}, {0, 1.74f, -0.05f}},
             {0.15f, 0.10f, 0.07f, 0.02f}, plain(trim, 0.85f));
        if (o.ornaments.contains("gem")) {  // a commander's: a gilded flame before the brow
            const Surface gold = chased(trim);
            // Side 0 gives the middle leaf, which stands 0.16 higher than the outer two.
            for (const float side : {-1.f, 0.f, 1.f})
                leaf({{side * 0.06f, 0.52f, 1.19f},
                      {side * 0.22f, 0.70f - 0.05f * std::abs(side), 1.20f - 0.04f * std::abs(side)},
                      {side * 0.40f, 1.06f - 0.16f * std::abs(side), 1.08f}},
                     {0.07f, 0.10f, 0.01f}, {side * 0.3f, 0, 1}, gold, 0.05f);
            ball({0, 0.66f, 1.25f}, {0.065f, 0.085f, 0.05f}, plain(gem, 0.9f, 0.3f));
        }
        Sculpture hair;
        // The same bust with another sculpture to draw into, so that the squeeze below presses the
        // horsehair and leaves the helmet in s as it is.
        Helmet(Bust(hair, *this)).horsehair();
        hair.squeeze(up, 0.78f, at(0, 0.5f, 0));
        s.add(hair);
    }

    // Members are set in the order they are declared, and gilt is made from trim, so it must stay
    // after these.
    Colour metal, trim, lace, gem, plumes;
    Surface gilt;
};

}  // namespace

void addHelmet(const Bust& on, const std::string& kind) { Helmet(on).wear(kind); }

}  // namespace art
