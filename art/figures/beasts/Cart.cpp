/*
 * Models a wheeled cart in one of two kinds: a roofed battering ram, or a goods wagon with an ox
 * in front. The entry function at the end makes two sculptures, one for bulky parts and one for
 * thin ones, and hands both to the chosen builder through a small toolbox of boxes, wheels and
 * flags. The builder places parts in upright cart space, with +z ahead, and poses them from the
 * given moment. The thin parts are then merged into the bulky ones, and the lean for being hurt or
 * fallen comes last, so that it moves the whole cart together.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"
#include "art/figures/model/Writing.h"

namespace art::beasts {
namespace {

// Holds references, so it must not outlive the two sculptures or the skin. Its methods are const
// and yet add shapes, because const does not reach through the references.
struct Timber {
    Sculpture &s, &slight;
    const Skin& skin;
    float roll;  // how far the wheels have turned

    // Divides u into four planks. The gap is the distance from a plank's middle, 0 to 0.5, and
    // above 0.45 lies the dark seam: u = 0.24 gives 0.96 of a plank, a gap of 0.46, hence seam.
    // The lambda holds copies of the light and the colour, so the surface does not depend on this
    // object.
    Surface wood(float light = 1) const {
        return [=, hide = skin.hide](float u, float v) {
            const float gap = std::abs(std::fmod(u * 4, 1.f) - 0.5f);
            return Finish{hide * (light * (gap > 0.45f ? 0.45f : 0.78f + 0.45f * mottle(u * 40, v * 5, 3))), 0.25f, 0,
                          gap > 0.45f ? 0.f : 0.012f};
        };
    }
    /// Planks in a frame of metal.
    Surface framed() const {
        // The rim is the distance to the nearest border in shares of the face, not in length. On
        // the ram's bed, 1.0 wide and 1.67 long, 0.07 makes a frame 0.07 wide along the sides but
        // about 0.12 at the ends.
        return [board = wood(), edge = skin.edge](float u, float v) {
            const float rim = std::min({u, 1 - u, v, 1 - v});
            return rim < 0.07f ? Finish{edge * (0.8f + 0.3f * mottle(u * 30, v * 30, 2)), 0.75f, 0, 0.02f}
                               : board(u, v);
        };
    }
    // Opposite faces list their corners in the same order, so winding cannot tell outside from
    // inside; the middle is passed along as the point behind each face. On standing faces v runs
    // upward, so plank seams stand upright there, while on top and bottom they run lengthwise.
    void box(Vec low, Vec high, const Surface& surface) const {
        const Vec middle = mix(low, high, 0.5f);
        const auto at = [&](int x, int y, int z) {
            return Vec{x ? high.x : low.x, y ? high.y : low.y, z ? high.z : low.z};
        };
        for (const int i : {0, 1}) {
            s.facet(at(i, 0, 0), at(i, 0, 1), at(i, 1, 1), at(i, 1, 0), middle, surface);
            s.facet(at(0, i, 0), at(1, i, 0), at(1, i, 1), at(0, i, 1), middle, surface);
            s.facet(at(0, 0, i), at(1, 0, i), at(1, 1, i), at(0, 1, i), middle, surface);
        }
    }
    // The hub's sign of x decides which way the spike points, so it sticks out from the cart on
    // both sides.
    void wheel(Vec hub, float radius, bool hasSpikes) const {
        const float out = hub.x > 0 ? 1.f : -1.f;
        const auto at = [&](float angle, float far) {
            // Angle 0 points straight up and growing angles turn towards +z, so a growing roll
            // carries the top of the wheel forwards.
            return hub + Vec{0, std::cos(angle + roll), std::sin(angle + roll)} * far;
        };
        std::vector<Ring> rim;
        constexpr int parts = 28;
        // Runs to parts inclusive: the 29th ring repeats the first and closes the rim.
        for (int i = 0; i <= parts; ++i) {
            const float a = 2 * pi * float(i) / parts;
            rim.push_back({at(a, radius), {0.058f, 0, 0}, (at(a, radius) - hub).unit() * 0.062f});
        }
        s.tube(
            rim,
            [edge = skin.edge, hide = skin.hide](float u, float v) {  // an iron tyre with nails
                // The sine peaks at u = 0.25, where the ring's second axis points away from the
                // hub. The tyre therefore covers u from about 0.06 to 0.44, and the 14 nails show
                // on the rest of the rim.
                const float outer = std::sin(2 * pi * u), nail = std::fmod(v * 14, 1.f);
                return outer > 0.35f ? Finish{Colour{0.30f, 0.30f, 0.33f}, 0.7f}
                                     : Finish{std::abs(nail - 0.5f) < 0.12f ? edge : hide * 0.9f, 0.4f};
            },
            10);
        // Ten spokes stand 36 degrees apart; the roll that is set in cart() relies on this number.
        for (int i = 0; i < 10; ++i)
            slight.limb({hub, at(2 * pi * float(i) / 10, radius)}, {0.034f, 0.026f}, plain(skin.hide * 1.15f, 0.3f));
        s.ball(hub, {0.11f, 0.10f, 0.10f}, plain(skin.edge, 0.8f));
        if (hasSpikes)
            slight.limb({hub + Vec{out * 0.06f, 0, 0}, hub + Vec{out * 0.20f, 0, 0}, hub + Vec{out * 0.40f, 0, 0}},
                        {0.066f, 0.048f, 0.003f}, plain({0.72f, 0.74f, 0.80f}, 0.85f));
    }
    void flag(Vec foot, float high, Colour cloth, float phase) const {
        const Vec top = foot + Vec{0, high, 0};
        slight.limb({foot, top}, {0.018f, 0.014f}, plain(skin.hide * 0.9f, 0.3f));
        slight.limb({top, top + Vec{0, 0.14f, 0}}, {0.034f, 0.002f}, plain(skin.edge, 0.8f));
        // Maps the cloth, both arguments 0 to 1, to space behind the pole. Sway and droop grow
        // with the distance along, so the edge at the pole stays fixed. The cloth narrows from
        // 0.36 at the pole to 0.27 at its free end.
        const auto at = [&](float along, float down) {
            return top + Vec{0.05f * along * std::sin(phase + 5 * along),
                             -0.03f - down * 0.36f * (1 - 0.25f * along) - 0.05f * along, -0.56f * along};
        };
        // 令 reads from either side; on maps, where drawings serve as their own mirror images, lozenges stand for it
        const auto isSign = [near = skin.close](float x, float y) {
            const float far = std::abs(x) + std::abs(y) * 1.1f;
            return near ? isLing({x, y, 0}) : far < 0.18f || (far > 0.38f && far < 0.58f);
        };
        constexpr int steps = 7;
        // Facets have just four corners, so the waving cloth is cut into strips, with neighbours
        // sharing the same edge points.
        for (int i = 0; i < steps; ++i) {
            const float a = float(i) / steps, b = float(i + 1) / steps;
            // Two layers lie 0.008 apart, one facing each way. The point behind each is set on the
            // far side of the cloth, so that they face away from each other.
            for (const float side : {-1.f, 1.f}) {
                const Surface silk = [=, edge = skin.edge](float part, float v) {
                    // Turns the place within a strip into the place on the whole cloth, so border
                    // and sign run on across the strips. In strip 3, from 3/7 to 4/7, part 0.5
                    // gives u = 0.5. Multiplying by side below mirrors the sign on one layer,
                    // which makes it read the right way round from both.
                    const float u = std::lerp(a, b, part), rim = std::min({u, 1 - u, v, 1 - v});
                    return Finish{rim < 0.08f || isSign(side * (u - 0.5f) * 2.0f, (0.5f - v) * 1.4f) ? edge : cloth,
                                  0.2f};
                };
                const Vec out{0.004f * side, 0, 0};
                s.facet(at(a, 0) + out, at(b, 0) + out, at(b, 1) + out, at(a, 1) + out, at(a, 0.5f) - Vec{side, 0, 0},
                        silk);
            }
        }
    }
};

/// A house on wheels, in which a ram with the head of a beast swings.
void ram(const Timber& t, const Moment& now) {
    const Skin& skin = t.skin;
    Sculpture &s = t.s, &slight = t.slight;
    const Colour edge = skin.edge, dark{0.20f, 0.19f, 0.22f}, steel{0.70f, 0.72f, 0.78f};
    t.box({-0.50f, 0.34f, -0.95f}, {0.50f, 0.50f, 0.72f}, t.framed());
    for (const float side : {-1.f, 1.f}) {
        // Hub height and radius belong together: 0.36 - 0.32 - 0.062 of rim gives about -0.022,
        // the same lowest point as the goods cart's 0.46 - 0.42 - 0.062. Change one and the wheel
        // floats or sinks.
        for (const float z : {-0.62f, 0.42f}) t.wheel({side * 0.62f, 0.36f, z}, 0.32f, true);
        for (const float z : {-0.88f, 0.64f})
            t.box({side * 0.46f - 0.05f, 0.50f, z - 0.05f}, {side * 0.46f + 0.05f, 1.12f, z + 0.05f}, t.wood(1.1f));
        // iron scales over a steep roof
        const auto roof = [&](float down, float z) {
            // From the ridge at down = 0 (x 0.02, y 1.72) to the eaves at 1 (x 0.70, y 1.04),
            // steepest near the ridge. Values above 1 overhang, as the scales and gable beams do;
            // down must not be negative, since the power of a negative number is not a number
            // here.
            return Vec{side * (0.02f + 0.68f * down), 1.72f - 0.68f * std::pow(down, 0.85f), z};
        };
        for (int row = 0; row < 5; ++row)
            for (int i = 0; i < 9; ++i) {
                // Rows start 0.2 apart but scales are 0.27 long, so they overlap by 0.07. Odd rows
                // shift by half a scale to cover the joints. The 7 keeps the shading arguments of
                // the two sides apart: rows 0 to 4 against 7 to 11.
                const float a = 0.2f * float(row), z = -1.04f + 0.212f * (float(i) + 0.5f * float(row % 2)),
                            tone = 0.8f + 0.4f * chance(i, row + 7 * int(side > 0));
                // Points out of the roof. Scales rise from 0.015 to 0.05 along it, so the lower
                // end of one lies above the upper end of the next row.
                const Vec face = Vec{side * 0.75f, 0.7f, 0}.unit();
                slight.leaf(
                    {roof(a, z) + face * 0.015f, roof(a + 0.13f, z) + face * 0.03f, roof(a + 0.27f, z) + face * 0.05f},
                    {0.112f, 0.118f, 0.050f}, face,
                    [=](float u, float v) {
                        const float rim = std::abs(std::cos(2 * pi * u));
                        return Finish{rim > 0.90f || v > 0.91f
                                          ? edge * 0.62f
                                          : mixed(dark, skin.hide, 0.25f) * (tone * (1 + 0.25f * v)),
                                      0.7f};
                    },
                    0.020f);
            }
        // Boards under the scales, in eight strips to follow the curve of the roof.
        for (int i = 0; i < 8; ++i) {
            const float a = float(i) / 8, b = a + 0.125f;
            s.facet(roof(a, -1.08f), roof(a, 0.80f), roof(b, 0.80f), roof(b, -1.08f), {0, 0.8f, 0}, t.wood(0.6f));
        }
        for (const float z : {-1.10f, 0.84f})
            slight.limb({roof(1.08f, z), roof(0.5f, z), roof(0, z) + Vec{0, 0.02f, 0}}, {0.050f, 0.052f, 0.050f},
                        plain(edge, 0.75f));
        // hides keep arrows off those who push within
        for (int i = 0; i < 7; ++i) {
            // Hides are 0.22 wide and 0.23 apart, which leaves narrow slits.
            const float z = -0.80f + 0.23f * float(i);
            s.facet({side * 0.53f, 0.50f, z - 0.11f}, {side * 0.53f, 0.50f, z + 0.11f},
                    {side * 0.56f, 1.10f, z + 0.11f}, {side * 0.56f, 1.10f, z - 0.11f}, {0, 0.8f, z},
                    [=](float u, float v) {
                        // A hide is 0.60 high and 0.22 wide, so v is stretched by 2.6 to make the
                        // stud look nearly round. The rim leaves out the top edge.
                        const bool isStud = std::hypot(u - 0.5f, (v - 0.5f) * 2.6f) < 0.26f,
                                   isRim = std::min(u, 1 - u) < 0.06f || v < 0.08f;
                        return Finish{isStud || isRim
                                          ? edge
                                          : Colour{0.52f, 0.10f, 0.07f} * (0.75f + 0.4f * mottle(u * 9, v * 14, 3)),
                                      isStud ? 0.8f : 0.2f};
                    });
        }
        for (int i = 0; i < 3; ++i)  // stakes ahead
            slight.limb({{side * (0.26f + 0.12f * float(i)), 0.42f, 0.70f},
                         {side * (0.28f + 0.14f * float(i)), 0.52f + 0.06f * float(i), 1.08f}},
                        {0.046f, 0.003f}, plain(steel, 0.85f));
        // Adding side sets the two flags two radians apart, so they do not wave in step.
        t.flag({side * 0.40f, 1.1f, -1.0f}, 1.25f, {0.72f, 0.10f, 0.07f}, now.phase + side);
    }
    slight.limb({{0, 1.99f, -1.02f},  // the ridge ends in owls' tails, curled inward
                 {0, 1.95f, -1.20f},
                 {0, 1.78f, -1.14f},
                 {0, 1.75f, -0.80f},
                 {0, 1.75f, 0.54f},
                 {0, 1.78f, 0.88f},
                 {0, 1.95f, 0.94f},
                 {0, 1.99f, 0.76f}},
                {0.008f, 0.050f, 0.078f, 0.058f, 0.058f, 0.078f, 0.050f, 0.008f}, plain(edge, 0.75f));
    // Drawing back moves the log to z = -0.42 and a full hit to 0.62; either lifts it by 0.05, as
    // if on a swing. Whatever belongs to the log must be placed from this y and z.
    const float z = -0.42f * now.drawn + 0.62f * now.hit, y = 0.86f + 0.05f * (now.drawn + now.hit);
    slight.limb({{0, y, z - 0.70f}, {0, y, z + 0.95f}}, {0.125f, 0.135f}, t.wood(1.2f));
    for (const float at : {0.1f, 0.62f, 0.88f})
        slight.limb({{0, y, z + at - 0.03f}, {0, y, z + at + 0.03f}}, {0.155f, 0.155f}, plain(edge, 0.8f));
    // The upper ends stay fixed below the roof while the lower ones follow the log, so the ropes
    // slant as it swings.
    for (const float at : {-0.5f, 0.45f})
        for (const float side : {-1.f, 1.f})
            slight.limb({{side * 0.10f, 1.50f, at}, {side * 0.13f, y, z + at}}, {0.020f, 0.020f},
                        plain(steel * 0.7f, 0.7f));
    // an ox of bronze lowers its head
    constexpr float size = 1.35f;
    // Places the head's own measures at the front of the log and enlarges them by size. Radii do
    // not pass through here and need their own factor.
    const auto head = [&](float x, float up, float ahead) {
        return Vec{size * x, y + size * up, z + 1 + size * ahead};
    };
    const auto cast = [=](float light) {
        return Surface([=](float u, float v) {
            const float grain = mottle(u * 16, v * 12, 3), old = softly(0.5f, 0.75f, mottle(u * 7 + 3, v * 6, 5));
            return Finish{mixed(edge * light, Colour{0.25f, 0.36f, 0.27f}, 0.6f * old) * (0.75f + 0.4f * grain), 0.7f,
                          0, 0.008f * grain};
        });
    };
    const Surface bronze = cast(0.85f), worn = cast(1.15f);
    const Vec half = Vec{1, 1, 1} * size;
    s.ball(head(0, 0.06f, 0.02f), {0.205f * half.x, 0.205f * half.y, 0.21f * half.z}, bronze);
    slight.limb({head(0, 0.08f, 0.06f), head(0, 0, 0.24f), head(0, -0.09f, 0.42f)},
                {0.185f * size, 0.15f * size, 0.125f * size}, bronze);
    s.ball(head(0, -0.1f, 0.44f), {0.15f * half.x, 0.105f * half.y, 0.085f * half.z}, worn);
    slight.limb({head(0, 0.23f, 0.08f), head(0, 0.145f, 0.25f), head(0, 0.02f, 0.42f)},
                {0.04f * size, 0.05f * size, 0.03f * size}, worn);
    std::vector<Vec> ring;  // through its nose
    // The 15th point repeats the first to close the ring.
    for (int i = 0; i <= 14; ++i) {
        const float a = 2 * pi * float(i) / 14;
        ring.push_back(head(0.085f * std::sin(a), -0.235f + 0.085f * std::cos(a), 0.51f));
    }
    // Limbs here take one radius for each point, so the list gets its length from the ring.
    slight.limb(ring, std::vector<float>(ring.size(), 0.017f * size), plain(steel, 0.85f));
    for (const float side : {-1.f, 1.f}) {
        s.ball(head(side * 0.07f, -0.08f, 0.52f), {0.03f, 0.024f, 0.02f}, plain(dark * 0.4f, 0.2f));
        s.ball(head(side * 0.155f, 0.1f, 0.17f), {0.035f, 0.028f, 0.04f}, plain(skin.light, 0.5f, 1.6f));
        slight.limb(
            {head(side * 0.06f, 0.15f, 0.27f), head(side * 0.155f, 0.16f, 0.19f), head(side * 0.2f, 0.12f, 0.06f)},
            {0.02f * size, 0.035f * size, 0.02f * size}, worn);
        slight.limb(
            {head(side * 0.17f, 0.1f, -0.02f), head(side * 0.3f, 0.06f, -0.05f), head(side * 0.4f, 0.02f, -0.02f)},
            {0.04f * size, 0.055f * size, 0.004f}, bronze);
        slight.limb({head(side * 0.1f, 0.2f, 0), head(side * 0.27f, 0.26f, -0.02f), head(side * 0.41f, 0.29f, 0.07f),
                     head(side * 0.47f, 0.36f, 0.22f), head(side * 0.43f, 0.45f, 0.36f)},
                    {0.075f * size, 0.068f * size, 0.055f * size, 0.035f * size, 0.003f}, plain(steel, 0.8f));
    }
}

/// An ox draws chests and bales to their buyer.
void goods(const Timber& t, const Moment& now) {
    const Skin& skin = t.skin;
    Sculpture &s = t.s, &slight = t.slight;
    // The bed bobs by at most 0.012 either way, and rests when the cart stands.
    const float jolt = now.moves ? 0.012f * std::sin(3 * now.phase) : 0;
    t.box({-0.46f, 0.52f + jolt, -1.45f}, {0.46f, 0.62f + jolt, -0.25f}, t.framed());
    for (const float side : {-1.f, 1.f}) {
        t.wheel({side * 0.58f, 0.46f, -0.88f}, 0.42f, false);
        slight.limb({{side * 0.40f, 0.57f, -0.40f}, {side * 0.40f, 0.62f, 0.20f}, {side * 0.36f, 0.86f, 0.95f}},
                    {0.042f, 0.038f, 0.034f}, t.wood(1.2f));
        t.box({side * 0.46f - 0.025f, 0.62f, -1.45f}, {side * 0.46f + 0.025f, 0.84f, -0.25f}, t.framed());
    }
    slight.limb({{-0.40f, 0.90f, 0.95f}, {-0.2f, 1.16f, 0.93f}, {0.2f, 1.16f, 0.93f}, {0.40f, 0.90f, 0.95f}},
                {0.036f, 0.048f, 0.048f, 0.036f}, t.wood(1.3f));
    const auto chest = [&](Vec low, Vec high, Colour lacquer) {
        // The pattern copies what it uses, as the lacquer parameter ends with this call. On
        // standing faces v = 0.62 puts the lock a little above the middle.
        t.box(low, high, [=](float u, float v) {
            const float rim = std::min({u, 1 - u, v, 1 - v});
            const bool isLock = std::abs(u - 0.5f) < 0.08f && std::abs(v - 0.62f) < 0.13f;
            return Finish{rim < 0.08f || isLock ? skin.edge : lacquer * (0.85f + 0.3f * mottle(u * 9, v * 9, 3)),
                          rim < 0.08f ? 0.8f : 0.5f, 0, rim < 0.08f ? 0.02f : 0.f};
        });
    };
    // Three chests start at 0.62, the top of the resting bed; the fourth starts at 1.06, the top
    // of the third. Heights must be changed together.
    chest({-0.40f, 0.62f, -0.78f}, {0.02f, 0.98f, -0.32f}, {0.60f, 0.12f, 0.08f});
    chest({0.05f, 0.62f, -0.80f}, {0.41f, 0.92f, -0.34f}, {0.16f, 0.30f, 0.42f});
    chest({-0.38f, 0.62f, -1.38f}, {0.38f, 1.06f, -0.86f}, {0.50f, 0.22f, 0.10f});
    chest({-0.24f, 1.06f, -1.28f}, {0.20f, 1.36f, -0.92f}, {0.62f, 0.14f, 0.10f});
    for (const float side : {-1.f, 1.f}) {  // bales of silk, tied up
        const Colour silk = side > 0 ? Colour{0.90f, 0.74f, 0.34f} : Colour{0.30f, 0.58f, 0.50f};
        slight.limb(
            {{side * 0.20f - 0.16f, 1.04f + 0.03f * side, -0.56f},
             {side * 0.20f + 0.16f, 1.04f + 0.03f * side, -0.56f}},
            {0.125f, 0.125f}, [=](float, float v) {
                // Folding v about the middle twice gives two cords, centred at v = 0.34 and 0.66,
                // each 0.07 wide.
                return Finish{std::abs(std::abs(v - 0.5f) - 0.16f) < 0.035f ? Colour{0.70f, 0.14f, 0.10f} : silk, 0.3f};
            });
    }
    t.flag({0.36f, 0.8f, -1.38f}, 1.30f, {0.76f, 0.10f, 0.07f}, now.phase);
    // Works on a copy: form and three colours are replaced, and the rest of the skin, such as the
    // level of detail, carries over to the animal.
    Skin ox = skin;
    ox.form = "bull", ox.hide = {0.46f, 0.30f, 0.18f}, ox.edge = {0.84f, 0.70f, 0.50f},
    ox.light = {0.10f, 0.07f, 0.05f};
    Moment calm = now;
    // The ox gets no fall of its own, because cart() later tilts it along with the wagon.
    calm.fallen = 0;
    Sculpture animal = brute(ox, calm);
    // Scale first, then shift: the other way round, scaling about the origin would shrink the
    // offset from 0.66 to about 0.54.
    animal.scale({}, 0.82f), animal.shift({0, 0, 0.66f});
    s.add(animal);
}

}  // namespace

Sculpture cart(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);                                      // what is thin needs few corners
    // A phase of 2 pi turns the wheels by 72 degrees, exactly two of the ten spokes, so the spokes
    // line up again when a cycle of that length restarts.
    const Timber timber{s, slight, skin, now.moves ? now.phase / 5 : 0};  // on by one spoke or two
    // Any form other than "ram" yields the goods cart.
    if (skin.form == "ram") ram(timber, now);
    else goods(timber, now);
    // Must come before the turns below, or the thin parts would stay upright while the rest leans.
    s.add(slight);
    // The jerk has a fixed size, however large the hurt is.
    if (now.hurt > 0) s.turn({1, 0, 0}, -0.05f);
    if (now.fallen > 0)  // a wheel breaks, and it leans over
        s.turn({0, 0, 1}, 0.42f * now.fallen, {0.6f, 0, 0}), s.squeeze({0, 1, 0}, 1 - 0.30f * now.fallen, {});
    return s;
}

}  // namespace art::beasts
