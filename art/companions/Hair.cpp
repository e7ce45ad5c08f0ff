/*
 * Builds the hair of the figures on maps from balls, tubes and leaves. Shapes are given in the
 * measure of her head and carried to their real place by one mapping, so the same numbers fit each
 * pose. dressHair picks a style by name, collects its parts in a sculpture of their own, then
 * enlarges it, lets it trail and adds it to her body, in that order. It reads bones, pose and
 * outfit, so these must be settled before.
 */
#include <cmath>

#include "art/common/Numbers.h"
#include "art/companions/Beauty.h"
#include "art/figures/model/Headgear.h"

namespace art {
namespace {

/// Her head in its own measure, as model/Headgear has it: her left is 1, the crown 1, the nose 1.
struct Coiffure {
    // The members below are initialised in the order they stand in: at needs w, and size needs at.
    // Keep that order when adding one.
    const Beauty& w;
    Sculpture s{false};
    std::function<Vec(Vec)> at = placesOnHead(w.o, w.b, w.pose);
    // The real length of one unit. Places go through at, but a radius is a mere number and has to
    // be multiplied by this.
    float size = (at({1, 0, 0}) - at({})).length();
    // Brightness swings between 0.85 and 1.20 around the shape, which reads as strands. The colour
    // is copied into the surface, so it does not depend on the outfit afterwards.
    Surface hair = [c = w.o.hair](float u, float v) {
        return Finish{c * (0.85f + 0.35f * std::abs(std::sin(u * 19 + v * 4))), 0.35f};
    };
    Surface gold = plain(w.gold(), 0.85f), gem = plain(w.gem(), 0.7f, 0.3f);

    // The three half axes are differences of mapped points, so the ball tilts along with her head.
    void ball(Vec middle, Vec half, const Surface& surface) {
        const Vec o = at({});
        s.ball(at(middle), (at({1, 0, 0}) - o) * half.x, (at({0, 1, 0}) - o) * half.y, (at({0, 0, 1}) - o) * half.z,
               surface);
    }
    void limb(std::vector<Vec> way, std::vector<float> radii, const Surface& surface) {
        for (Vec& p : way) p = at(p);
        for (float& r : radii) r *= size;
        s.limb(way, radii, surface);
    }
    // face is a direction and not a place, so the mapped origin is taken off it. The lists come by
    // value because they are overwritten with real measures.
    void petal(std::vector<Vec> way, std::vector<float> widths, Vec face, const Surface& surface) {
        const Vec broad = at(face) - at({});
        for (Vec& p : way) p = at(p);
        for (float& r : widths) r *= size;
        s.leaf(way, widths, broad, surface, 0.06f * size);
    }
    // Five balls 72 degrees apart, 0.7 r from the middle and 0.55 r large, so that neighbours
    // overlap and the flower reaches 1.25 r. The golden heart sits forward and stands out from
    // them.
    void flower(Vec middle, float r, const Surface& surface) {
        for (int i = 0; i < 5; ++i) {
            const float a = 2 * pi * float(i) / 5;
            ball(middle + Vec{0.7f * r * std::sin(a), 0.7f * r * std::cos(a), 0}, Vec{1, 1, 0.7f} * (0.55f * r),
                 surface);
        }
        ball(middle + Vec{0, 0, 0.3f * r}, Vec{1, 1, 1} * (0.35f * r), gold);
    }
    /// Parted over the brow, long locks before her ears.
    void combed(float locks) {
        // The cap ends 0.68 in front, short of the nose at 1, so the face stays free.
        ball({0, 0.24f, -0.24f}, {0.99f, 1.06f, 0.92f}, hair);
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.30f, 0.98f, 0.52f},
                  {side * 0.72f, 0.60f, 0.52f},
                  {side * 0.90f, 0, 0.30f},
                  {side * 0.84f, -locks, 0.35f}},
                 {0.10f, 0.17f, 0.14f, 0.03f}, hair);
    }
    // The second point is fixed at 0.8 below the middle and the third lies at 0.6 of the length,
    // so length should be above 1.34 or the hair would bend up again. With 2.2 it passes 1.32 and
    // ends at 2.2.
    void downTheBack(float length, float wide) {
        limb({{0, 0.4f, -0.9f}, {0, -0.8f, -1.15f}, {0, -0.6f * length, -1.45f}, {0, -length, -1.6f}},
             {0.6f * wide, wide, 0.9f * wide, 0.05f}, hair);
    }
    // Up, outwards and back down to the crown on either side, each a closed ring of hair.
    void loops(float high, float wide) {
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.15f, 1.1f, -0.2f},
                  {side * 0.35f, 1.1f + high, -0.2f},
                  {side * wide, 1.2f + high, -0.2f},
                  {side * (wide + 0.1f), 1.2f, -0.2f},
                  {side * 0.35f, 1.0f, -0.25f}},
                 {0.17f, 0.17f, 0.16f, 0.16f, 0.14f}, hair);
    }
    /// Feathers of gold that stand up like a fan.
    void feathers(int count, float high, float spread) {
        // count is for one side and must be at least 1, as it divides: 1 makes three feathers, 5
        // makes eleven. The outermost have three quarters of the height, so feathers(1, 0.75f,
        // 0.55f) gives 0.75 in the middle and 0.56 at the sides.
        for (int i = -count; i <= count; ++i) {
            const float a = spread * float(i) / float(count),
                        far = high * (1 - 0.25f * std::abs(float(i)) / float(count));
            const Vec out{std::sin(a), std::cos(a), 0}, root{0, 1.0f, 0.30f};
            petal({root + out * 0.15f, root + out * (0.5f * far), root + out * far - Vec{0, 0, 0.2f}},
                  {0.08f, 0.17f, 0.02f}, {0, 0.2f, 1}, gold);
            ball(root + out * (0.82f * far), {0.07f, 0.07f, 0.07f}, gem);
        }
        ball({0, 1.08f, 0.50f}, {0.52f, 0.12f, 0.28f}, gold);
        ball({0, 1.12f, 0.76f}, {0.14f, 0.16f, 0.08f}, gem);
    }
    // Six on each side, gold and gem by turns, from 0.9 down to -0.4, just outside the width of
    // her head.
    void strings() {  // of beads, beside her face
        for (const float side : {-1.f, 1.f})
            for (int i = 0; i < 6; ++i)
                ball({side * 1.12f, 0.9f - 0.26f * float(i), 0.30f}, {0.08f, 0.10f, 0.08f}, i % 2 ? gem : gold);
    }
};

}  // namespace

void wearPhoenixCrown(Beauty& w) {
    if (!w.o.headless) return;  // her hair has it
    Coiffure h{w};
    h.feathers(5, 1.85f, 1.45f);
    w.behind.add(h.s);
}

// The names are those of the table in Companions.cpp, and a name not listed here gets the last
// style, as xishi does.
void dressHair(Beauty& w, const std::string& who) {
    Coiffure h{w};
    const Surface silk = plain(w.silk(), 0.2f, 0.1f);
    if (who == "meican") {
        h.combed(0.9f), h.downTheBack(2.2f, 0.34f);
        for (const float side : {-1.f, 1.f})
            h.ball({side * 0.80f, 1.15f, -0.15f}, {0.44f, 0.42f, 0.42f}, h.hair),
                h.flower({side * 0.70f, 0.85f, 0.35f}, 0.24f, silk);
    } else if (who == "liyan") {
        // Her left is positive, so the knot leans to her right and the flower balances it on the
        // left.
        h.combed(0.5f), h.ball({-0.30f, 1.42f, -0.25f}, {0.80f, 0.56f, 0.62f}, h.hair);
        h.flower({0.55f, 1.15f, 0.42f}, 0.46f, h.gem);
    } else if (who == "liji") {
        h.combed(0.5f);
        h.limb({{0, 1.0f, -0.2f}, {0, 1.5f, -0.25f}, {0, 2.0f, -0.35f}, {0, 2.25f, -0.4f}},
               {0.60f, 0.50f, 0.42f, 0.10f}, h.hair);
        h.ball({0, 1.25f, -0.1f}, {0.62f, 0.12f, 0.58f}, h.gold);
        h.limb({{-1.1f, 1.65f, -0.2f}, {1.1f, 1.75f, -0.2f}}, {0.05f, 0.05f}, h.gold);
    } else if (who == "qinqing") {
        h.combed(1.4f), h.downTheBack(4.2f, 0.50f);
        h.feathers(1, 0.75f, 0.55f);
    } else if (who == "zhaoji") {
        h.combed(0.4f);
        h.ball({0, 1.28f, -0.45f}, {0.34f, 0.34f, 0.34f}, h.gem);
        // It springs from the jewel, rises a little, then falls far behind her back and ends in a
        // point.
        h.limb(
            {{0, 1.3f, -0.5f}, {0.1f, 1.75f, -1.0f}, {0.2f, 0.9f, -1.75f}, {0.1f, -0.8f, -2.0f}, {0.3f, -2.4f, -2.2f}},
            {0.20f, 0.34f, 0.40f, 0.30f, 0.03f}, h.hair);
        h.feathers(1, 0.7f, 0.9f);
    } else if (who == "miyue") {
        h.combed(0.5f), h.ball({0, 1.15f, -0.35f}, {0.66f, 0.45f, 0.55f}, h.hair), h.downTheBack(2.6f, 0.36f);
        h.feathers(4, 1.25f, 1.35f), h.strings();
    } else {
        h.combed(1.2f), h.loops(0.6f, 0.75f), h.feathers(2, 0.8f, 1.0f);
    }
    // Scaled as a whole around one point near the head's middle, so cap, knots and jewels stay
    // joined.
    h.s.scale(w.b.head - w.b.up * 0.10f, 1.18f);  // as large as her head is made
    // dressed has blown the costume before the hair was there, so the hair trails by itself here,
    // with the whole drag. The two heights keep what is above the neck in place.
    if (w.pose.drag != 0) h.s.blow(0, w.b.neck.y + 0.04f, w.b.neck.y - 0.30f, 0, w.pose.drag);
    w.body.add(h.s);
}

}  // namespace art
