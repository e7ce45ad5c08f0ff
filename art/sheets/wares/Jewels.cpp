// What is worn on fingers, wrists, ears and around the neck.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

// Used in place of the ware's own metal on the humblest pieces of school 0: the fangs of its ring
// and necklace at rank 1, and the thumb ring and bangle of that rank.
const Colour bone{0.95f, 0.90f, 0.76f};

/// A band with rolled edges and a row of small hollows; on precious ones clouds are cut out of the dark ground.
Surface chased(Colour metal, Colour rim, float count, bool precious = false) {
    // u runs around the band's section and v along its circle. The surface outlives this call, so
    // it captures its colours and count by value. Keep count whole, or the row of marks will not
    // close where v = 1 meets v = 0.
    return [=](float u, float v) {
        const float across = std::sin(2 * pi * u);  // ±1 at the edges of a broad band
        if (std::abs(across) > 0.86f) return Finish{rim, 0.9f, 0, 0.010f};
        if (precious) {
            // Dividing by 1.72, twice the bound of the rims, spreads the ground between them over
            // 0 to 1: across = -0.86 gives 0, the middle gives 0.5 and 0.86 gives 1.
            const float mark = softly(0.25f, 0.55f, clouds(v, across / 1.72f + 0.5f, count, 1));
            return Finish{mixed(metal * 0.72f, rim, mark), 0.86f, 0.04f, 0.014f * mark};
        }
        // The place within one of count equal cells, from -0.5 to 0.5. With 22 cells, v = 0.25
        // falls at 5.5, so x is 0 and a hollow has its middle there.
        const float x = v * count - std::floor(v * count) - 0.5f;
        // The sine is the same on both faces of the band; the sign of the cosine tells them apart
        // and keeps the hollows to one.
        const bool hollow = std::hypot(x * 1.1f, across * 0.8f) < 0.28f && std::cos(2 * pi * u) > 0;
        return Finish{hollow ? metal * 0.55f : metal, 0.88f, 0, hollow ? 0.f : 0.006f};
    };
}
/// Round scales, each over the next toward the tail, with light on their edges.
Surface fishScales(Colour metal, float rows, float columns) {
    // v counts rows along the body and u counts scales around it. Each point belongs either to the
    // scale of its own row or, where that one has not begun yet, to the scale of the row before.
    return [=](float u, float v) {
        const float along = v * rows, place = along - std::floor(along);
        // The front of a scale is an arc: 0 in the middle of its column, 0.85 at its sides. Odd
        // rows are shifted by half a column, so that their middles fall on the gaps of even ones.
        // The max keeps rounding from handing sqrt a negative number.
        const auto edge = [&](int row) {  // how far its scales have come here
            const float column = u * columns + (row % 2 ? 0.5f : 0.f), x = 2 * (column - std::floor(column)) - 1;
            return 0.85f * (1 - std::sqrt(std::max(0.f, 1 - x * x)));
        };
        const int row = int(along);
        const bool isOver = place > edge(row);
        // How deep the point lies behind the front of the scale seen here. The row before has the
        // same shift as row + 1, so that edge serves for both. In an even row with place 0.1 and x
        // = 0.8, its own edge is 0.34, not reached; the neighbour's x is -0.2, its edge 0.017, and
        // inside becomes 1.083.
        const float inside = isOver ? place - edge(row) : 1 + place - edge(row + 1);
        // Small depths catch the light at the front of a scale; depths near 1 and beyond lie under
        // the next scale and darken.
        const float lit = softly(0.34f, 0.10f, inside), cleft = softly(0.72f, 1.1f, inside);
        return Finish{mixed(metal * (0.74f - 0.46f * cleft), mixed(metal, {1, 1, 1}, 0.25f), lit), 0.80f, 0,
                      0.004f + 0.010f * softly(1.2f, 0.1f, inside)};
    };
}

/// A dragon's head as a smith casts it, seen from its side: `ahead` runs along its snout.
void dragonHead(Sculpture& s, Vec at, Vec ahead, Vec up, float r, Colour metal, Colour eyes) {
    // Builds the head's own axes. `ahead` must have length 1, since high takes its length from it;
    // `up` may lean, as only its part across `ahead` counts, but it must not be parallel to
    // `ahead`, or side has no direction.
    const Vec side = up.cross(ahead).unit(), high = ahead.cross(side);
    // All shapes below are given in head units, with x along the snout, y upward and z to the
    // side; r alone sets the size.
    const auto place = [&](float x, float y, float z) {
        return at + ahead * (x * r) + high * (y * r) + side * (z * r);
    };
    const Colour bright = mixed(metal, {1, 1, 1}, 0.30f), deep = metal * 0.30f;
    const Surface skin = plain(metal * 0.92f, 0.85f), ridge = plain(bright, 0.92f),
                  tooth = plain({1, 0.97f, 0.88f}, 0.6f);
    // Takes its lists by value, so scaling the thickness changes only this copy. Leaves and balls
    // do not pass through here and need r multiplied in by hand.
    const auto limb = [&](std::vector<Vec> way, std::vector<float> thick, const Surface& surface) {
        for (float& t : thick) t *= r;
        s.limb(way, thick, surface);
    };
    limb({place(-0.75f, -0.10f, 0), place(-0.15f, 0.10f, 0), place(0.45f, 0.16f, 0), place(1.05f, 0.10f, 0),
          place(1.50f, 0.14f, 0)},
         {0.44f, 0.56f, 0.42f, 0.29f, 0.20f}, skin);
    limb({place(-0.10f, -0.30f, 0), place(0.45f, -0.56f, 0), place(0.95f, -0.72f, 0), place(1.22f, -0.66f, 0)},
         {0.34f, 0.25f, 0.17f, 0.08f}, skin);  // its jaw hangs open
    limb({place(0.10f, -0.20f, 0), place(0.60f, -0.30f, 0), place(0.95f, -0.40f, 0)}, {0.26f, 0.20f, 0.10f},
         plain({0.42f, 0.03f, 0.02f}, 0.4f));
    s.ball(place(1.52f, 0.30f, 0), ahead * (0.20f * r), high * (0.17f * r), side * (0.25f * r), ridge);
    // Whatever comes in pairs is built once and mirrored by the sign of z; the skull, jaw, tongue,
    // nose and beard lie on the middle plane and stay outside the loop.
    for (const float k : {-1.f, 1.f}) {
        s.ball(place(0.42f, 0.30f, 0.36f * k), ahead * (0.17f * r), high * (0.12f * r), side * (0.12f * r),
               plain(deep, 0.3f));
        // The eye must reach further out than its dark socket to be seen: 0.42 + 0.10 = 0.52
        // against 0.36 + 0.12 = 0.48.
        s.ball(place(0.45f, 0.29f, 0.42f * k), ahead * (0.11f * r), high * (0.085f * r), side * (0.10f * r),
               plain(eyes, 0.7f, 0.8f));
        limb({place(0.86f, 0.34f, 0.22f * k), place(0.52f, 0.52f, 0.36f * k), place(0.05f, 0.56f, 0.46f * k),
              place(-0.40f, 0.78f, 0.52f * k)},
             {0.07f, 0.14f, 0.14f, 0.02f}, ridge);  // its brow
        limb({place(-0.05f, 0.50f, 0.24f * k), place(-0.55f, 0.98f, 0.34f * k), place(-1.15f, 1.20f, 0.38f * k),
              place(-1.75f, 1.08f, 0.34f * k)},
             {0.16f, 0.14f, 0.10f, 0.01f}, ridge);
        limb({place(-0.72f, 1.06f, 0.36f * k), place(-0.95f, 1.42f, 0.38f * k), place(-1.28f, 1.60f, 0.36f * k)},
             {0.09f, 0.07f, 0.01f}, ridge);
        limb({place(0.20f, -0.06f, 0.44f * k), place(0.75f, -0.06f, 0.30f * k), place(1.40f, -0.02f, 0.18f * k)},
             {0.06f, 0.07f, 0.05f}, ridge);  // lips
        // Upper teeth point down from the lip. Only the foremost, at x = 1.34, passes the 1.2 test
        // and becomes a long fang, ending at -0.46 instead of -0.28.
        for (const float x : {0.72f, 1.02f, 1.34f})
            limb({place(x, -0.06f, 0.20f * k), place(x + 0.04f, x > 1.2f ? -0.46f : -0.28f, 0.18f * k)}, {0.08f, 0.01f},
                 tooth);
        limb({place(1.10f, -0.62f, 0.10f * k), place(1.16f, -0.34f, 0.10f * k)}, {0.07f, 0.01f}, tooth);
        for (int i = 0; i < 4; ++i) {  // its mane
            // Each lock starts 0.30 below the one before: 0.34, 0.04, -0.26, -0.56, from the crown
            // down to the throat. Odd and even locks differ in surface so that they stay apart to
            // the eye.
            const float n = float(i), low = 0.34f - 0.30f * n;
            s.leaf({place(-0.30f + 0.05f * n, low, 0.44f * k), place(-0.92f + 0.08f * n, low + 0.02f, 0.58f * k),
                    place(-1.50f + 0.16f * n, low + 0.30f - 0.08f * n, 0.50f * k)},
                   {0.15f * r, 0.17f * r, 0.01f * r}, side * k + high * 0.3f, i % 2 ? skin : ridge, 0.06f * r);
        }
        limb({place(1.45f, 0.16f, 0.22f * k), place(1.62f, -0.16f, 0.42f * k), place(1.30f, -0.50f, 0.52f * k),
              place(1.42f, -0.86f, 0.50f * k)},
             {0.06f, 0.05f, 0.04f, 0.01f}, ridge);  // whiskers
    }
    s.leaf({place(0.80f, -0.80f, 0), place(0.66f, -1.15f, 0), place(0.36f, -1.34f, 0)},
           {0.12f * r, 0.10f * r, 0.01f * r}, side, ridge, 0.05f * r);
}
// The common finish for beads of thumb ring, necklace and bangle, so that they match.
Surface bead(Colour colour) { return plain(colour, 0.8f, 0.05f); }

}  // namespace

/// Two who belong together: each is whole, and neither can leave the other.
void makeWeddingRings(Bench& b) {
    for (const float k : {-1.f, 1.f}) {
        const Vec middle{0.185f * k, 0.02f * k, 0}, aside{0.88f, 0, 0.47f * k}, front{-0.47f * k, 0, 0.88f};
        const float lean = -0.55f * k;  // its stone looks away from the other one
        // The direction from the middle to the stone, within the ring's own plane. For k = 1 lean
        // is -0.55, so top tips by 0.52 toward positive x, away from the other ring; for k = -1 it
        // is mirrored.
        const Vec top = aside * -std::sin(lean) + Vec{0, std::cos(lean), 0};
        b.wheel(middle, aside * 0.30f, {0, 0.30f, 0}, 0.030f, 0.062f, plain(b.w.metal, 0.95f));
        for (const float rim : {-1.f, 1.f})
            b.wheel(middle + front * (0.058f * rim), aside * 0.306f, {0, 0.306f, 0}, 0.026f, 0.012f,
                    plain(b.trim, 0.95f));
        b.setting(middle + top * 0.37f, (top + front * 0.9f).unit(), top, k < 0 ? 0.105f : 0.085f, 1,
                  k < 0 ? b.w.gem : Colour{0.80f, 0.92f, 1}, b.trim);
    }
}

void makeRing(Bench& b) {
    const Ware& w = b.w;
    // The ring lies in the plane of x and the upright axis; {0.39, 0, 0.92}, used below, is at
    // right angles to both and points along the finger. Stones and petals look along ahead, turned
    // partly up so that they show.
    const Vec x = Vec{0.92f, 0, -0.39f}, top{0, 0.36f, 0}, ahead = Vec{0.30f, 0.62f, 0.72f}.unit();
    const float broad = w.school == 3 ? 0.085f : 0.075f;
    const Colour band = w.school == 3 ? mixed(w.metal, w.gem, 0.25f) : w.metal;
    if (w.school == 2)  // two strands wound around each other
        for (const float turn : {0.f, pi}) {
            std::vector<Vec> path;
            for (int i = 0; i <= 48; ++i) {
                // Nine whole windings to one round bring the last point back onto the first; a
                // fraction would leave the strand open. The second strand starts half a winding
                // later, so it is outside wherever the first is inside.
                const float a = 2 * pi * float(i) / 48, wind = a * 9 + turn;
                path.push_back(x * ((0.34f + 0.026f * std::cos(wind)) * std::cos(a)) +
                               Vec{0, (0.34f + 0.026f * std::cos(wind)) * std::sin(a), 0} +
                               Vec{0.39f, 0, 0.92f} * (0.03f * std::sin(wind)));
            }
            b.s.limb(path, std::vector<float>(path.size(), 0.030f), plain(turn > 0 ? b.trim : band, 0.9f));
        }
    else if (w.school == 1)  // two dragons, their tails wound around each other
        for (const float k : {-1.f, 1.f}) {
            std::vector<Vec> body;
            std::vector<float> thick;
            for (int i = 0; i <= 30; ++i) {
                // Measured from the lowest point, each body starts 0.35 radians on the other one's
                // side, so the tails overlap, and ends 2.37 up its own side. That end, about 0.24
                // across and 0.25 up, is where its head is set further down; move both together.
                const float t = float(i) / 30, a = -pi / 2 + k * (-0.35f + 2.72f * t), r = 0.345f;
                // Near the tail the bodies are pushed apart along the finger, one each way, so
                // that they pass instead of running through each other.
                body.push_back(x * (r * std::cos(a)) + Vec{0, r * std::sin(a), 0} +
                               Vec{0.39f, 0, 0.92f} * (0.035f * k * softly(0.3f, 0, t)));
                // Grows from 0.020 at the tip of the tail to 0.066 at t = 0.625, then stays even
                // up to the neck.
                thick.push_back(0.020f + 0.046f * std::min(1.f, 1.6f * t));
            }
            b.s.limb(body, thick, fishScales(band, 19, 7));
        }
    else
        b.wheel({}, x * 0.34f, {0, 0.34f, 0}, 0.042f, broad,
                chased(band, b.trim, w.rank >= 4 ? 12.f : 22.f, w.rank >= 4));
    if (w.school == 0 && w.rank == 1) {  // a fang on a band of horn
        b.s.limb({top + Vec{-0.13f, 0.02f, 0.06f}, top + Vec{0, 0.13f, 0.10f}, top + Vec{0.17f, 0.20f, 0.08f},
                  top + Vec{0.30f, 0.14f, 0.05f}},
                 {0.075f, 0.075f, 0.045f, 0.006f}, plain(bone, 0.5f));
        // The fang takes the place of the stone, so nothing below may run for this piece.
        return;
    }
    if (w.school == 1) {  // both reach for a pearl
        // The heads sit on the ends of the bodies above and look inward and up, toward the pearl
        // between them. They grow a little with rank.
        for (const float k : {-1.f, 1.f})
            dragonHead(b.s, x * (0.262f * k) + Vec{0, 0.275f, 0.03f},
                       (x * (-0.50f * k) + Vec{0.10f, 0.62f, 0.25f}).unit(),
                       (x * (0.80f * k) + Vec{0, 0.55f, 0}).unit(), 0.112f + 0.004f * float(w.rank), b.trim, w.gem);
        // A cut of 0 means that the ware names none; each school then falls back on its own, 1
        // here and for the clouds, 3 for the drop.
        b.setting(top + Vec{0, 0.135f, 0.10f}, {0.20f, 0.30f, 0.95f}, {0, 1, 0}, 0.112f, w.cut ? w.cut : 1, w.gem,
                  b.trim);
    } else if (w.school == 2) {
        // One pair of leaves for each rank, four pairs at most. Later pairs reach wider and lower:
        // the tips go from 0.19 out and 0.24 up to 0.43 out and 0.03 up, opening like a fan.
        for (int i = 0; i < std::min(w.rank, 4); ++i)
            for (const float k : {-1.f, 1.f}) {  // leaves hold the drop
                const float n = float(i);
                b.s.leaf({top + x * (0.03f * k), top + x * (k * (0.15f + 0.05f * n)) + Vec{0, 0.05f + 0.03f * n, 0.05f},
                          top + x * (k * (0.19f + 0.08f * n)) + Vec{0, 0.24f - 0.07f * n, 0.02f}},
                         {0.03f, 0.055f, 0.004f}, ahead, rimmed(b.trim, mixed(b.trim, {1, 1, 1}, 0.4f)), 0.018f);
            }
        b.setting(top + Vec{0.03f, 0.14f, 0.08f}, {0.25f, 0.35f, 0.9f}, {0, 1, 0}, 0.145f, w.cut ? w.cut : 3, w.gem,
                  b.trim);
    } else if (w.school == 3) {  // jade, and petals around it
        // Rank 1 gives four petals a quarter turn apart, and each further rank adds one. right and
        // its cross product with ahead span the plane facing the viewer. The roots, 0.06 from the
        // middle, are hidden inside the ball of jade set over them.
        for (int i = 0; i < 3 + w.rank; ++i) {
            const float a = 2 * pi * float(i) / float(3 + w.rank);
            const Vec right = Vec{0, 1, 0}.cross(ahead).unit(),
                      out = right * std::cos(a) + ahead.cross(right) * std::sin(a), at = top + ahead * 0.05f;
            b.s.leaf({at + out * 0.06f, at + out * 0.17f + ahead * 0.03f, at + out * 0.25f + ahead * 0.09f},
                     {0.03f, 0.07f, 0.005f}, ahead, rimmed(b.trim, mixed(b.trim, {1, 1, 1}, 0.4f)), 0.016f);
        }
        b.s.ball(top + ahead * 0.09f, {0.135f, 0.135f, 0.135f}, [gem = w.gem](float u, float v) {
            return Finish{mixed(gem, {1, 1, 1}, 0.12f + 0.22f * std::abs(std::sin(u * 9 + v * 5))), 0.85f, 0.12f};
        });
    } else {  // clouds bear its stone
        for (const float k : {-1.f, 1.f})
            for (int i = 0; i < std::min(1 + w.rank / 2, 3); ++i) {
                const float n = float(i), r = 0.075f - 0.012f * n;
                const Vec at = top + x * (k * (0.12f + 0.085f * n)) + Vec{0, 0.01f - 0.045f * n, 0.07f};
                b.s.limb({at, at + x * (k * 0.9f * r) + Vec{0, 0.5f * r, 0.01f},
                          at + x * (k * 0.7f * r) + Vec{0, 1.5f * r, 0.01f},
                          at + x * (-0.2f * k * r) + Vec{0, 1.4f * r, 0.015f},
                          at + x * (0.1f * k * r) + Vec{0, 0.8f * r, 0.02f}},
                         {0.026f, 0.028f, 0.026f, 0.020f, 0.012f}, plain(b.trim, 0.9f));
            }
        b.setting(top + Vec{0, 0.06f, 0.09f}, ahead, {0, 1, -0.6f}, w.cut ? 0.18f : 0.140f, w.cut ? w.cut : 1, w.gem,
                  b.trim);
    }
}

void makeThumbRing(Bench& b) {  // a broad cylinder for archers, or a signet of the learned
    const Ware& w = b.w;
    // x and z are nearly at right angles and span the round of the ring; axis is the way the thumb
    // goes through. z leans toward the viewer, so an angle of half pi is the front.
    const Vec x = Vec{0.94f, -0.10f, -0.10f} * 0.36f, z = Vec{0.04f, -0.50f, 0.86f} * 0.35f, axis = x.cross(z).unit();
    if (w.school >= 2) {
        b.wheel({0, 0, 0}, x * 1.02f, z * 1.02f, 0.040f, 0.085f, chased(w.metal, b.trim, w.school == 2 ? 30.f : 16.f));
        for (int i = 0; i < 2 + w.rank; ++i) {
            // Spaces 2 + rank ornaments evenly about the front, 0.22 pi or 39.6 degrees apart.
            // Rank 1 gives three, at 50.4, 90 and 129.6 degrees. With an even number none is in
            // the middle, and the larger stone is the one just before it.
            const float a = pi * (0.5f + 0.22f * (float(i) - 0.5f * float(1 + w.rank)));
            const Vec out = x * std::cos(a) + z * std::sin(a);
            if (w.school == 2)
                b.setting(out * 1.14f, out.unit(), axis, i == (1 + w.rank) / 2 ? 0.085f : 0.055f, 5, w.gem, b.trim);
            else b.s.ball(out * 1.15f, {0.06f, 0.06f, 0.06f}, bead(i % 2 ? b.trim : w.gem));
        }
        return;
    }
    const Colour stuff = w.school == 0 && w.rank == 1 ? bone : w.school == 0 ? w.metal : mixed(w.metal, w.gem, 0.1f);
    const auto ring = [&](float up, float grow) { return Ring{axis * up, x * grow, z * grow}; };
    // The wall is drawn as a closed outline: up the outside with its two raised lips, then back
    // down the inside, which is why the last ring repeats the first.
    b.s.tube(
        {ring(-0.20f, 0.78f), ring(-0.22f, 0.95f), ring(-0.18f, 1.05f), ring(-0.12f, 1.0f), ring(0.12f, 1.0f),
         ring(0.18f, 1.05f), ring(0.22f, 0.95f), ring(0.20f, 0.78f), ring(-0.20f, 0.78f)},
        [=, trim = b.trim, gem = w.gem, rank = w.rank](float u, float v) {
            if (v > 0.86f) return Finish{stuff * 0.4f, 0.4f};
            if (v < 0.376f || v > 0.50f) return Finish{trim, 0.9f, 0, 0.004f};
            const float mark = clouds(u, (v - 0.376f) / 0.124f, 7, 1);
            if (rank >= 2 && mark > 0.4f) return Finish{trim, 0.85f, 0, 0.007f};
            return Finish{rank >= 4 ? mixed(stuff, gem, 0.4f) : stuff, 0.8f, 0, 0};
        },
        72);
    // Set last and at the front, where the stone covers part of the clouds.
    if (w.rank >= 3) b.setting(z * 1.04f, z.unit(), axis, 0.10f, 2, w.gem, b.trim);
}

void makeNecklace(Bench& b) {
    const Ware& w = b.w;
    const auto hang = [](float t) {  // from the left end over the lowest point to the right one
        // t = 0 gives 0.66 pi, the left end at about -0.32, 0.35; t = 0.5 gives 0, the lowest
        // point at 0, -0.11; t = 1 mirrors the start. The lowest point also comes furthest
        // forward.
        const float a = pi * (0.66f - 1.32f * t);
        return Vec{-0.36f * std::sin(a), 0.20f - 0.31f * std::cos(a), 0.03f + 0.03f * std::cos(a)};
    };
    const Vec low = hang(0.5f);
    // Keep these odd: then one bead, such as number 8 of 17, falls exactly on the lowest point,
    // and both sides mirror each other in size and colour.
    const int count = w.school == 3 ? 17 : w.school == 1 ? 15 : 33;
    const float size = w.school == 3 ? 0.058f : w.school == 1 ? 0.042f : 0.020f;
    b.beads(
        count,
        [&](int i) {
            const float t = float(i) / float(count - 1);
            return std::pair{hang(t), size * (1 + 0.25f * std::sin(pi * t))};
        },
        [&](int i) {
            if (w.school == 3) return i % 4 == 0 ? plain(b.trim, 0.9f) : bead(mixed(w.gem, w.metal, 0.3f));
            if (w.school == 1) return i % 2 ? plain(b.trim, 0.9f) : plain(w.metal, 0.88f);
            return plain(w.school == 0 && w.rank == 1 ? Colour{0.5f, 0.34f, 0.2f} : w.metal, 0.9f);
        });
    if (w.school == 0) {
        if (w.rank == 1)
            for (int i = -2; i <= 2; ++i) {  // fangs on a cord
                // The middle fang is longest: its tip hangs 0.21 down, the outermost ones only
                // 0.13, since i * i is 4 there.
                const Vec at = hang(0.5f + 0.13f * float(i));
                b.s.limb({at, at + Vec{0.01f, -0.10f, 0.02f}, at + Vec{0.05f, -0.21f + 0.02f * float(i * i), 0.01f}},
                         {0.045f, 0.040f, 0.004f}, plain(bone, 0.5f));
            }
        else {  // an arch of jade between beads, cut like a dragon with a head at each end
            const Colour jade = mixed({0.50f, 0.78f, 0.56f}, w.metal, 0.30f);
            std::vector<Vec> arch;
            for (int i = 0; i <= 16; ++i) {
                // Runs a little past a half circle at both ends, so that the tips turn inward
                // where the end stones cover them.
                const float a = pi * (-0.06f + 1.12f * float(i) / 16);
                arch.push_back(low + Vec{0.245f * std::cos(a), -0.24f + 0.20f * std::sin(a), 0.05f});
            }
            b.s.leaf(
                arch, std::vector<float>(arch.size(), 0.062f), {0, 0, 1},
                [=, trim = b.trim](float u, float v) {
                    // On this flat leaf the long edges lie where the cosine is near 1 or -1,
                    // unlike on the bands, where the sine marks them. The test on v closes the
                    // gilt border across both ends.
                    if (std::abs(std::cos(2 * pi * u)) > 0.86f || std::min(v, 1 - v) < 0.05f)
                        return Finish{trim, 0.9f, 0, 0.012f};
                    const float mark = softly(0.3f, 0.6f, clouds(v, 0.5f + 0.5f * std::cos(2 * pi * u), 7, 1));
                    return Finish{mixed(jade * 0.75f, {1, 1, 1}, 0.35f * mark), 0.85f, 0.08f, 0.008f * mark};
                },
                0.030f);
            // The outer two places always have a stone and a tassel; the middle one, under the
            // arch, has a stone from rank 3 and never a tassel.
            for (int i = -1; i <= 1; ++i) {
                const Vec at = low + Vec{0.245f * float(i), i ? -0.29f : -0.13f, 0.06f};
                if (i || w.rank >= 3) b.setting(at, {0, 0, 1}, {0, 1, 0}, i ? 0.036f : 0.055f, 1, w.gem, b.trim);
                if (i) b.tassel(at - Vec{0, 0.04f, 0}, 0.14f, w.cloth);
            }
        }
    } else if (w.school == 1) {
        for (const int i : {-2, -1, 1, 2}) {
            const Vec at = hang(0.5f + 0.12f * float(i));
            // Nothing at rank 1, the inner pair at rank 2, all four from rank 3. The loop leaves
            // out 0, where the beast's head hangs.
            if (std::abs(i) < w.rank)
                b.s.leaf({at, at + Vec{0.012f * float(i), -0.09f, 0.02f}, at + Vec{0.03f * float(i), -0.19f, 0.01f}},
                         {0.03f, 0.034f, 0.002f}, {0, 0, 1}, plain(b.trim, 0.9f), 0.02f);
        }
        beastHead(b.s, low - Vec{0, 0.11f, -0.05f}, {0, 0, 1}, {0, 1, 0}, 0.185f, b.crest, w.gem, w.rank >= 4);
    } else if (w.school == 2) {
        for (int i = -2; i <= 2; ++i) {
            if (!i || std::abs(i) >= w.rank) continue;
            const Vec at = hang(0.5f + 0.12f * float(i));
            b.setting(at - Vec{0, 0.06f, -0.02f}, {0, 0, 1}, {0, 1, 0}, 0.042f, 3, w.gem, b.trim);
        }
        const Vec lock = low - Vec{0, 0.15f, -0.03f};  // a cloud of gold, strings of pearls under it
        for (const auto& [dx, dy, r] :
             {std::tuple{-0.125f, 0.035f, 0.085f}, {0.125f, 0.035f, 0.085f}, {0.f, -0.03f, 0.130f}})
            disc(b.s, lock + Vec{dx, dy, dx ? -0.02f : 0.f}, {0, 0, 1}, {0, 1, 0}, r, 0.045f,
                 rimmed(w.metal, b.trim, 0.26f), true);
        b.setting(lock + Vec{0, -0.03f, 0.055f}, {0, 0.05f, 1}, {0, 1, 0}, 0.082f, 1, w.gem, b.trim);
        const int strings = w.rank >= 3 ? 2 : 1;
        for (int i = -strings; i <= strings; ++i) {
            // Outer strings start higher, keeping to the round underside of the cloud.
            const Vec from = lock + Vec{0.080f * float(i), -0.15f + 0.045f * std::abs(float(i)), 0.02f};
            // Strings shorten outward: 2, 3, 2 pearls below rank 3, and 2, 3, 4, 3, 2 from there
            // on. The step of 0.042 is twice a pearl's radius, so they touch, and the drop below
            // is placed by the same count.
            const int pearls = 3 - std::abs(i) + (strings > 1);
            for (int n = 0; n < pearls; ++n)
                b.s.ball(from - Vec{0, 0.042f * float(n), 0}, {0.021f, 0.021f, 0.021f},
                         plain(n % 2 ? b.trim : mixed(w.gem, {1, 1, 1}, 0.4f), 0.9f, 0.05f));
            b.setting(from - Vec{0, 0.045f * float(pearls) + 0.015f, 0}, {0, 0, 1}, {0, 1, 0}, 0.027f, 3, w.gem,
                      b.trim);
        }
    } else {  // a disc of jade with its tassel
        b.wheel(low - Vec{0, 0.17f, 0}, {0.10f, 0, 0}, {0, 0.10f, 0}, 0.050f, 0.030f,
                plain(mixed(w.gem, {1, 1, 1}, 0.25f), 0.85f, 0.1f));
        b.tassel(low - Vec{0, 0.33f, 0}, 0.24f, w.rank >= 3 ? w.gem : Colour{0.80f, 0.12f, 0.10f});
    }
}

void makeBangle(Bench& b) {
    const Ware& w = b.w;
    const Vec x = Vec{0.98f, -0.08f, -0.06f} * 0.40f, z = Vec{0.02f, -0.60f, 0.80f} * 0.39f, axis = x.cross(z).unit();
    if (w.school == 3) {  // a string of beads
        const int count = 14;
        b.beads(
            count,
            [&](int i) {
                // The half step puts the front between the first and last bead, where the string
                // is tied. Those two are slightly larger, and the tassel hangs from the gap.
                const float a = 2 * pi * (float(i) + 0.5f) / count + pi / 2;
                return std::pair{x * std::cos(a) + z * std::sin(a), i == 0 || i == count - 1 ? 0.090f : 0.082f};
            },
            [&](int i) { return i % 5 == 2 ? plain(b.trim, 0.9f) : bead(mixed(w.gem, w.metal, 0.25f)); });
        b.tassel(z - Vec{0, 0.07f, 0}, 0.24f,
                 w.rank >= 3 ? mixed(w.gem, {1, 1, 1}, 0.3f) : Colour{0.80f, 0.12f, 0.10f});
    } else if (w.school == 1) {  // a ring for the upper arm: two beasts face each other
        // The last two numbers leave an opening in the band: from 0.29 to 1.21 is 0.92 of a turn,
        // and the gap is centred on a quarter turn, the front. The heads, 0.30 radians to either
        // side, sit on its two ends.
        b.wheel({}, x, z, 0.050f, 0.075f, chased(w.metal, b.trim, 20), 0.29f, 1.21f);
        for (const float k : {-1.f, 1.f}) {
            const float a = pi / 2 - 0.30f * k;
            beastHead(b.s, x * std::cos(a) + z * std::sin(a), (x * (-0.55f * k) + z * 0.9f).unit(),
                      axis.y > 0 ? axis : axis * -1, 0.095f + 0.008f * float(w.rank), b.crest, w.gem, w.rank >= 4);
        }
    } else if (w.school == 2) {
        for (const float up : {-1.f, 1.f})
            b.wheel(axis * (0.055f * up), x, z, 0.026f, 0.026f, plain(up > 0 ? b.trim : w.metal, 0.9f));
        for (int i = 0; i < 9; ++i) {
            // Starts at the front, so stone 0 is the large one facing the viewer; the other eight
            // follow between the two hoops.
            const float a = pi / 2 + 2 * pi * float(i) / 9;
            const Vec out = x * std::cos(a) + z * std::sin(a);
            b.setting(out * 1.05f, out.unit(), axis.y > 0 ? axis : axis * -1, i ? 0.042f : 0.115f, i ? 1 : 3, w.gem,
                      b.trim);
        }
    } else {
        const Colour stuff = w.rank == 1 ? bone : w.metal;
        b.wheel({}, x, z, 0.062f, 0.062f, [=, trim = b.trim](float u, float v) {
            // Adding one full turn of u slants the ridges, so they wind like a twisted cord
            // instead of standing as separate rings.
            const float wind = std::sin(v * 110 + u * 2 * pi);
            return Finish{wind > 0.75f ? trim : stuff, 0.85f, 0, 0.005f * wind + 0.005f};
        });
        if (w.rank >= 2) b.setting(z * 1.12f, z.unit(), axis.y > 0 ? axis : axis * -1, 0.09f, 1, w.gem, b.trim);
    }
}

/// One of them, so many times as large.
static void hang(Bench& b, Vec top, float k) {
    const Ware& w = b.w;
    // k scales every size and every distance from top, but not top itself, so a larger piece still
    // hangs from the same point.
    b.wheel(top + Vec{0, 0.07f, 0} * k, Vec{0.05f, 0, 0.03f} * k, Vec{0, 0.07f, 0} * k, 0.011f * k, 0.011f * k,
            plain(b.trim, 0.9f));
    b.setting(top - Vec{0, 0.05f, -0.02f} * k, {0, 0, 1}, {0, 1, 0}, 0.055f * k, 1, w.gem, b.trim);
    for (int i = -1; i <= 1; ++i)
        b.s.leaf({top - Vec{0, 0.10f, 0} * k, top + Vec{0.07f * float(i), -0.18f, 0.01f} * k,
                  top + Vec{0.11f * float(i), -0.30f + 0.06f * float(i * i), 0} * k},
                 {0.02f * k, 0.04f * k, 0.003f * k}, {0, 0, 1}, plain(w.metal, 0.9f), 0.014f * k);
    b.setting(top - Vec{0, 0.38f, -0.01f} * k, {0, 0, 1}, {0, 1, 0}, 0.090f * k, 3, w.gem, b.trim);
}

void makeEarrings(Bench& b) {
    // One hangs 0.12 lower than the other, at 0.20 and 0.32, so that the pair looks loose rather
    // than stamped.
    for (const float side : {-1.f, 1.f}) hang(b, {0.20f * side, 0.26f + 0.06f * side, 0}, 1);
}
void makeEarring(Bench& b) { hang(b, {0, 0.28f, 0}, 1.4f); }

void makePendant(Bench& b) {  // jade for the belt: a disc between knots; higher ranks wear a string of pieces
    const Ware& w = b.w;
    const Colour jade = mixed(w.gem, {1, 1, 1}, 0.3f);
    // Here v runs from the middle of the disc to its rim. The hole is shown by dark jade without
    // relief, and the clouds fill the ground between it and the gilt edge in two rows.
    const Surface carved = [=, trim = b.trim](float u, float v) {
        if (v > 0.90f) return Finish{trim, 0.9f, 0, 0.010f};
        if (v < 0.24f) return Finish{jade * 0.35f, 0.5f, 0, 0};
        const float mark = clouds(u, (v - 0.26f) / 0.62f, 8, 2);
        return Finish{mixed(jade * 0.85f, {1, 1, 1}, 0.35f * mark), 0.88f, 0.08f, 0.010f * mark};
    };
    b.s.limb({{0, 0.46f, 0}, {0.02f, 0.38f, 0.02f}, {0, 0.24f, 0}}, {0.015f, 0.015f, 0.015f}, plain(w.cloth, 0.1f));
    // Each loop starts and ends in the middle of the knot, where the ball set next covers the
    // joins.
    for (const float k : {-1.f, 1.f})
        b.s.limb({{0, 0.34f, 0.01f},
                  {0.07f * k, 0.39f, 0.01f},
                  {0.11f * k, 0.34f, 0.01f},
                  {0.06f * k, 0.30f, 0.01f},
                  {0, 0.34f, 0.01f}},
                 {0.018f, 0.018f, 0.018f, 0.018f, 0.018f}, plain(w.cloth, 0.1f));
    b.s.ball({0, 0.34f, 0.02f}, {0.045f, 0.035f, 0.035f}, plain(b.trim, 0.9f));
    disc(b.s, {0, 0.06f, 0}, {0, 0, 1}, {0, 1, 0}, 0.235f, 0.05f, carved, true);
    if (w.rank >= 2)  // clouds of gold hold it
        for (const float k : {-1.f, 1.f})
            b.s.limb({{0.10f * k, 0.27f, 0.03f},
                      {0.23f * k, 0.24f, 0.03f},
                      {0.30f * k, 0.12f, 0.03f},
                      {0.24f * k, 0.04f, 0.04f},
                      {0.20f * k, 0.10f, 0.04f}},
                     {0.020f, 0.028f, 0.030f, 0.022f, 0.010f}, plain(b.trim, 0.9f));
    const int strings = w.rank >= 3 ? 3 : 2;
    for (int i = 0; i < strings; ++i) {
        // Two strings hang at -0.055 and 0.055, three at -0.11, 0 and 0.11. Of three, the outer
        // ones start higher because the disc's edge has curved upward there.
        const float x = 0.11f * (float(i) - 0.5f * float(strings - 1)), y = strings > 2 && i != 1 ? -0.155f : -0.19f;
        b.s.ball({x, y, 0.02f}, {0.030f, 0.030f, 0.030f}, plain(i % 2 ? b.trim : jade, 0.88f, 0.06f));
        if (w.rank >= 4) b.setting({x, y - 0.065f, 0.02f}, {0, 0, 1}, {0, 1, 0}, 0.034f, 1, w.gem, b.trim);
        // From rank 4 a stone comes between ball and tassel, so the tassel moves down by 0.07 to
        // make room for it.
        b.tassel({x, y - (w.rank >= 4 ? 0.115f : 0.045f), 0.02f}, 0.20f, w.cloth);
    }
}

}  // namespace art
