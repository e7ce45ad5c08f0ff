/*
 * Builds the bound-up parts of a hairdo from balls and tresses. A ball is four curved strips
 * between arcs that share both ends, and coiled styles are several balls laid over each other.
 * Positions pass through the head's own placement, so they follow it, and the side on which her
 * hair falls mirrors the uneven styles. Within each style the later piece covers the earlier one.
 */
#include "art/sheets/ladies/Knots.h"

#include <cmath>

#include "art/sheets/ladies/Adorn.h"

namespace art {

void Knots::ball(Spot c, float r, float lean) const {
    // A bulge of 1 gives the upper half of the outline, -1 the lower half and 0 a straight line
    // across. With r = 30 the top lies 28.2 above the middle, before the arc is turned by lean and
    // tilt.
    const auto arc = [&](float bulge) {  // around it, from one side to the other
        Way way;
        for (int i = 0; i <= 16; ++i) {
            const float a = 3.1416f * float(i) / 16, x = -r * std::cos(a), y = -r * 0.94f * bulge * std::sin(a),
                        turned = lean + tilt;
            way.push_back(
                {c.x + x * std::cos(turned) - y * std::sin(turned), c.y + x * std::sin(turned) + y * std::cos(turned)});
        }
        return way;
    };
    // Painted from the bottom up, each strip overlapping the one below. Brightness rises with it,
    // from 0.32 to 0.9, which makes the flat strips look round.
    for (const auto& [low, high] : {std::pair{-1.f, -0.45f}, {-0.62f, -0.02f}, {-0.20f, 0.46f}, {0.28f, 1.f}})
        lock(arc(high), arc(low), 0.58f, 0.5f + 0.4f * high, 0.2f);
}

void Knots::loops() const {
    ball(head({0.04f, -1.08f}), 26, 0);
    tress(head(Way{{0.16f, -1.02f},
                   {0.44f, -1.26f},
                   {0.58f, -1.56f},
                   {0.42f, -1.74f},
                   {0.22f, -1.58f},
                   {0.14f, -1.30f},
                   {0.10f, -1.02f}}),
          21, {0.7f, 0.6f}, 0.36f);
    tress(head(Way{{-0.08f, -1.02f},
                   {-0.40f, -1.30f},
                   {-0.54f, -1.66f},
                   {-0.34f, -1.88f},
                   {-0.10f, -1.70f},
                   {-0.02f, -1.36f},
                   {0.02f, -1.02f}}),
          24, {0.7f, 0.6f}, 0.44f);
}

void Knots::cloud() const {
    const float s = lady.falls;
    ball(head({0.05f + 0.42f * s, -1.20f}), 27, 0.5f * s);
    ball(head({0.05f - 0.30f * s, -1.22f}), 25, -0.4f * s);
    // The largest coil comes last and hides where the two others meet.
    ball(head({0.05f + 0.12f * s, -1.40f}), 36, 0.25f * s);
}

void Knots::buns() const {
    for (const float s : {-1.f, 1.f}) {
        ball(head({0.05f + s * 0.56f, -1.02f}), 27, 0.5f * s);
        // a ribbon around its foot, bound in a bow whose ends hang down
        const Spot foot = head({0.05f + s * 0.44f, -0.83f});
        // The two ends differ in length, 96 and 112 below the foot. They are painted before the
        // band and the bow, which cover their beginnings.
        if (s > 0)  // flowers hide the other one
            for (const float side : {-1.f, 1.f})
                ribbon(silk,
                       smooth({{foot.x + 2 * s, foot.y + 4},
                               {foot.x + 3 * side + 13 * s, foot.y + 26},
                               {foot.x + 6 * side + 18 * s, foot.y + 54},
                               {foot.x + 4 * side + 20 * s, foot.y + 78},
                               {foot.x + 9 * side + 24 * s, foot.y + 104 + 8 * side}}),
                       6.5f, lady.ribbon);
        ribbon(silk, head(Way{{0.05f + s * 0.26f, -0.93f}, {0.05f + s * 0.42f, -0.80f}, {0.05f + s * 0.66f, -0.76f}}),
               8, lady.ribbon);
        bow(silk, foot, 1, lady.ribbon);
    }
}

void Knots::tail() const {
    const float s = lady.falls;
    const Way way{{0.05f, -1.10f}, {0.22f, -1.46f}, {0.60f, -1.46f}, {0.86f, -1.02f}, {0.92f, -0.40f},
                  {0.94f, 0.40f},  {1.12f, 1.20f},  {1.16f, 1.90f},  {1.20f, 2.50f}};
    tress(at(s, way), 42, {0.45f, 0.05f, 0.42f}, 0.30f);
    for (const float off : {-0.13f, 0.11f, -0.01f}) {
        Way lock = way;
        // The first point stays put so that all strands leave the same knot. The next two also
        // move in height because the tail arches there, and a sideways shift alone would partly
        // slide along it.
        for (size_t i = 1; i < lock.size(); ++i) lock[i].x += off, lock[i].y += i < 3 ? 0.6f * off : 0;
        tress(at(s, lock), 15, {0.5f, 0.05f, 0.5f}, 0.30f);
    }
}

void Knots::wound() const {
    const float s = lady.falls;
    ball(head({0.05f + 0.52f * s, -1.06f}), 30, 0.9f * s);
    // Nearer the middle and slightly larger, this coil overlaps the outer one.
    ball(head({0.05f + 0.16f * s, -1.22f}), 33, 0.35f * s);
}

}  // namespace art
