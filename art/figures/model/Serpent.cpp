/*
 * Builds the mesh of a snake for one moment of a motion. `at` turns motion and moment into a few
 * numbers for sway, strike and collapse, then lays a path from the tail's end to the neck. `rear`
 * continues that path upward, smooths it, wraps slices of varying width around it and sets a head
 * on top. `scales` paints the two skins, `wrapped` gives tubes their flattened sections, and the
 * pieces gather in one `Still`. Here y points up and z ahead.
 */
#include "art/figures/model/Serpent.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using clay::mixed;

constexpr float circle = 2 * pi;
const Colour gold = Colour::of(0xe8b040), cream = Colour::of(0xf0d898);

/// Rounded scales with dark diamonds along the back, plates across the belly and a golden seam between them.
Coat scales(Colour moss, Colour deep, Colour plates, float glow = 0) {
    // Both sides are multiples of the scale pattern (16 across, 128 along for the diamonds), so
    // scales and diamonds meet without a break where the picture wraps around or repeats.
    constexpr int w = 256, h = 512, cell = 16;
    Picture skin(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // The belly lies at a quarter of the way around because `wrapped` puts it at a quarter
            // turn, where the sine is 1. Change one and the other must follow.
            const float off = std::abs(float(x) / w - 0.25f),
                        belly = std::min(off, 1 - off);  // 0 its middle, 0.5 the back
            const float worn = mottle(float(x) * 0.09f, float(y) * 0.06f, 5),
                        fine = mottle(float(x) * 0.5f, float(y) * 0.5f, 7);
            Colour c;
            if (belly < 0.13f) {  // horn, darker toward its sides
                const float plate = float(y % 32) / 32, side = belly / 0.13f;
                c = mixed(plates, deep * 1.2f, 0.75f * side * side) * ((0.62f + 0.3f * plate) * (0.8f + 0.4f * worn));
                // The first five of a plate's 32 rows are darkened, from 0.35 at the edge to 0.6,
                // which reads as the shadow of the plate before it.
                if (plate < 0.14f) c = c * (0.35f + 2 * plate);
            } else if (belly < 0.145f) c = gold * (0.5f + 0.4f * fine);
            else {
                // Rows are half a cell high and odd ones are shifted by 8 pixels, so the scales
                // interlock. `rim` grows with the square of the distance from the scale's middle:
                // it is -1 at the middle of the upper edge, and beyond -0.12 lies the dark, curved
                // border.
                const int row = y / (cell / 2);
                const float sx = float((x + row % 2 * cell / 2) % cell) / cell - 0.5f,
                            sy = float(y % (cell / 2)) / (cell / 2), rim = sy - 1 + 2.6f * sx * sx;
                // The first term swings between 0 and 0.16 every 128 rows. At its low point a
                // diamond reaches 0.13 to either side of the back; at 0.16 even the golden edge,
                // which ends at 0.15, is gone, so neighbours stay apart.
                const float diamond = std::abs(float(y % 128) / 64 - 1) * 0.16f + (0.5f - belly);
                const Colour base = diamond < 0.13f   ? deep * 1.3f
                                    : diamond < 0.15f ? mixed(gold, deep, 0.35f)
                                                      : mixed(moss, deep, 1.1f * worn - 0.2f);
                // each is a little hollow, with light on its keel
                c = base * ((rim > -0.12f ? 0.3f : 0.62f - 0.55f * rim) * (0.75f + 0.5f * fine)) +
                    cream * (rim < -0.3f && std::abs(sx) < 0.07f ? 0.12f : 0.f);
            }
            skin.at(x, y) = pixelOf(c);
        }
    return {.colour = Texture::of(std::move(skin)), .glow = glow};
}

/// One cross-section: half as wide as `wide`, half as thick as `thick`, its belly toward `belly`.
struct Slice {
    // `belly` need not be square to the path, as `wrapped` straightens it, but it must not run
    // along the path, or no direction would be left.
    Vec at, belly;
    // These are half axes: 0.185 and 0.115 make a section 0.37 across and 0.23 deep. Neither may
    // be 0, since the normals divide by them.
    float wide, thick;
};

// Needs at least two slices, with the neighbours of each at different places, or there is no
// direction to follow.
Still wrapped(const std::vector<Slice>& slices, const Coat& coat, float repeats, int around = 20) {
    std::vector<Vec> points;
    for (const Slice& slice : slices) points.push_back(slice.at);
    // The radii of 1 are placeholders: only the tube's corner order, texture places and coat are
    // kept. The loop below counts on one ring of `around` + 1 corners for each point, in order.
    Still still = tube(points, std::vector<float>(points.size(), 1), coat, around);
    const auto last = int(slices.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        const Slice& slice = slices[i];
        const Vec along = (points[std::min(i + 1, last)] - points[std::max(i - 1, 0)]).unit(),
                  belly = (slice.belly - along * along.dot(slice.belly)).unit(), side = belly.cross(along);
        // The last corner falls on the first again, so that the texture can end there and begin
        // anew.
        for (int k = 0; k <= around; ++k) {
            const float angle = circle * float(k) / float(around), x = std::cos(angle), y = std::sin(angle);
            auto& corner = still.corners[size_t(i) * (around + 1) + k];
            corner.at = slice.at + side * (x * slice.wide) + belly * (y * slice.thick);
            // Dividing by the half axes gives the true normal of an ellipse. With 0.2 wide and 0.1
            // thick, the corner at 45 degrees leans twice as much toward the belly as to the side.
            corner.normal = (side * (x / slice.wide) + belly * (y / slice.thick)).unit();
            corner.v *= repeats;
        }
    }
    return still;
}

}  // namespace

Still Serpent::at(const std::string& motion, float moment) const {
    // Static, so the skins are painted at the first call only and shared by later ones.
    static const Coat common = scales(Colour::of(0x2c6c3c), Colour::of(0x0c3020), cream),
                      royal = scales(Colour::of(0x5a4468), Colour::of(0x1c1228), Colour::of(0xd89c48), 0.03f),
                      horn = plain(Colour::of(0x8c6a3c)), eye = plain(Colour::of(0xf0a018), 1.1f),
                      dark = plain(Colour::of(0x180808)), throat = plain(Colour::of(0x98202c)),
                      fang = plain(Colour::of(0xfff8e0), 0.1f), tongue = plain(Colour::of(0xd01830), 0.2f),
                      light = plain(Colour::of(0xb8ccc4), 0.2f);
    const Coat& skin = rules_ ? royal : common;
    const bool glides = motion == "run" || motion == "walk", strikes = motion == "attack" || motion == "magic";
    // Gliding takes a full circle, so moment 1 joins moment 0 again. Other motions take half of
    // one: the sway goes out to one side and is back at 0 in the end.
    const float phase = (glides ? circle : pi) * moment,
                drawn = strikes ? softly(0, 0.32f, moment) * (1 - softly(0.40f, 0.55f, moment)) : 0,
                hit = strikes ? softly(0.40f, 0.55f, moment) * (1 - softly(0.72f, 1, moment)) : 0,
                blow = 1.1f * hit - 0.45f * drawn,  // it rears back first
        sinks = motion == "death" ? moment * moment * (3 - 2 * moment) : 0,
                sway = 0.04f * std::sin(phase) * (1 - sinks);

    // from the tail's end to the neck
    std::vector<Vec> path;
    if (glides)
        for (int i = 0; i <= 14; ++i) {
            // The wave dies out toward the neck, where 1 - t * t is 0, so the body meets the neck
            // on the middle line. As `phase` grows, the crests travel toward the tail.
            const float t = float(i) / 14;
            path.push_back({0.34f * std::sin(t * 10 + phase) * (1 - t * t), 0.03f + 0.13f * t, -2.5f + 2.3f * t});
        }
    else
        for (int i = 0; i <= 16; ++i) {
            // Two turns inward, from radius 0.70 to 0.36. The angle ends at pi, which puts the
            // neck's root at x 0 and z -0.36, while the height climbs from 0.05 to 0.38.
            const float t = float(i) / 16, angle = pi + circle * 2 * (t - 1), far = 0.70f - 0.34f * t;
            path.push_back(
                {far * std::sin(angle), 0.05f + 0.11f * std::min(1.f, 4 * t) + 0.22f * t * t, far * std::cos(angle)});
        }
    // At the end of a death, 0.18 of the height above 0.14 is left: the top of the middle neck
    // comes down from 1.46 to about 0.38, and forward by 0.75.
    const float high = 1 - 0.82f * sinks, ahead = 0.55f * blow + 0.75f * sinks;
    Still still;
    /// A neck that rises where `path` ends, with its hood and head; it leans aside, and is a whole body if it `tapers`.
    const auto rear = [&](std::vector<Vec> path, float lean, bool tapers) {
        // Taken before the neck's points are added, to find its beginning again after smoothing.
        const auto body = path.size();
        for (const Vec rise : {Vec{-0.17f, 0.56f, -0.30f}, Vec{-0.06f, 0.80f, -0.24f}, Vec{0, 1.04f, -0.13f},
                               Vec{0, 1.28f, -0.05f}, Vec{0, 1.46f, 0.04f}}) {
            // Runs from 0.15 at the lowest neck point to 1 at the top, so sway and strike move the
            // head fully and the root hardly. The square root below lets a leaning neck spread
            // early: 0.39 at that lowest point.
            const float up = (rise.y - 0.4f) / 1.06f;
            path.push_back({rise.x * (1 - std::abs(lean)) + sway * up + 1.00f * lean * std::sqrt(std::max(0.f, up)),
                            0.14f + (rise.y * (1 - 0.27f * std::abs(lean)) - 0.14f - 0.34f * blow * up) * high,
                            rise.z + (ahead + 0.16f * std::abs(lean)) * up});
        }
        path = smooth(path, 5);
        const auto count = path.size();
        // Relies on `smooth` making five steps of each stretch, as asked above: 15 body points put
        // the neck's start at 70. Change both fives together.
        const float neck = float(body - 1) * 5;
        std::vector<Slice> slices;
        for (size_t i = 0; i < count; ++i) {
            const float tail = tapers ? std::min(1.f, float(i) / neck) : 1,
                        rise = std::max(0.f, (float(i) - neck) / (float(count - 1) - neck));
            // The hood opens at 0.3 of the neck, is widest at 0.66 and almost closed at the head.
            // The clamp keeps the sine from going negative, which a fractional power could not
            // take. The wider the hood, the flatter the neck, down to 0.42 of its girth.
            const float girth = 0.012f + 0.145f * std::pow(tail, 0.6f) - 0.055f * rise,
                        hood = (rules_ ? 0.74f : 0.23f) *
                               std::pow(std::sin(pi * std::clamp((rise - 0.3f) / 0.72f, 0.f, 1.f)),
                                        rules_ ? 0.85f : 1.2f) *
                               (1 - 0.6f * sinks);
            // The belly faces the floor along the body and turns forward within the first third of
            // the neck; in death it stays down.
            slices.push_back({path[i], mix(Vec{0, -1, 0}, Vec{0, -0.25f, 1}, std::min(1.f, rise * 3) * (1 - sinks)),
                              girth + hood, girth * std::max(0.42f, 1 - 1.4f * hood)});
        }
        still.add(wrapped(slices, skin, tapers ? 8 : 4));

        // the head looks ahead and a little down
        const float nod = 0.14f + 0.2f * blow - 0.1f * sinks, gape = 0.16f + 0.42f * (hit + 0.5f * drawn);
        const Vec skull = path.back() + Vec{0, 0.03f, 0.03f};
        const auto way = [&](Vec v) { return turned(turned(v, {1, 0, 0}, nod), {0, 1, 0}, 2 * sway + 0.45f * lean); };
        const auto on = [&](float x, float y, float z) { return skull + way({x, y, z}); };
        // The jaw turns by `gape` about a hinge 0.05 below the skull, before it follows the head:
        // 0.16 at rest, 0.37 drawn back, 0.58 at the full hit.
        const auto jaw = [&](float x, float y, float z) {
            return skull + way(Vec{0, -0.05f, 0} + turned({x, y, z}, {1, 0, 0}, gape));
        };
        const Vec down = way({0, -1, 0});
        Still head = wrapped({{on(0, -0.02f, -0.16f), down, 0.07f, 0.06f},
                              {on(0, 0.01f, -0.10f), down, 0.14f, 0.095f},
                              {on(0, 0.025f, 0), down, 0.185f, 0.115f},
                              {on(0, 0.025f, 0.10f), down, 0.175f, 0.11f},
                              {on(0, 0.01f, 0.20f), down, 0.13f, 0.085f},
                              {on(0, 0, 0.29f), down, 0.105f, 0.068f},
                              {on(0, -0.005f, 0.36f), down, 0.085f, 0.05f},
                              {on(0, -0.01f, 0.40f), down, 0.03f, 0.02f}},
                             skin, 0.6f);
        head.add(wrapped({{jaw(0, -0.02f, -0.06f), down, 0.12f, 0.05f},
                          {jaw(0, -0.03f, 0.06f), down, 0.15f, 0.045f},
                          {jaw(0, -0.03f, 0.20f), down, 0.105f, 0.035f},
                          {jaw(0, -0.03f, 0.33f), down, 0.07f, 0.026f},
                          {jaw(0, -0.03f, 0.37f), down, 0.02f, 0.01f}},
                         skin, 0.5f));
        head.add(ball(jaw(0, 0.002f, 0.12f), way({0.11f, 0, 0}), way({0, 0.02f, 0}), way({0, 0, 0.2f}), throat));
        for (const float side : {-1.f, 1.f}) {
            head.add(ball(on(side * 0.122f, 0.06f, 0.155f), way({0.043f, 0, 0}), way({0, 0.04f, 0}),
                          way({0, 0, 0.052f}), eye));
            // A narrow, upright pupil, set far enough out and ahead to break through the eye's
            // surface.
            head.add(ball(on(side * 0.147f, 0.062f, 0.189f), way({0.015f, 0, 0}), way({0, 0.03f, 0}),
                          way({0, 0, 0.015f}), dark));
            head.add(tube({on(side * 0.075f, 0.09f, 0.25f), on(side * 0.135f, 0.115f, 0.15f),
                           on(side * 0.175f, 0.13f, 0.02f), on(side * 0.20f, 0.17f, -0.12f)},
                          {0.012f, 0.03f, 0.03f, 0.002f}, horn, 7));
            head.add(ball(on(side * 0.045f, 0.03f, 0.365f), way({0.011f, 0, 0}), way({0, 0.01f, 0}),
                          way({0, 0, 0.014f}), dark));
            head.add(tube(
                {on(side * 0.06f, -0.03f, 0.32f), on(side * 0.058f, -0.11f, 0.325f), on(side * 0.055f, -0.16f, 0.30f)},
                {0.017f, 0.012f, 0.001f}, fang, 6));
            // The same place as the tongue's end below, so the two prongs grow out of it; move
            // them together.
            const Vec fork = jaw(0, 0.03f, 0.46f);
            head.add(tube({fork, fork + way({side * 0.03f, -0.02f + 0.3f * sway, 0.06f}),
                           fork + way({side * 0.07f, 0.01f, 0.12f})},
                          {0.009f, 0.008f, 0.002f}, tongue, 5));
        }
        head.add(tube({jaw(0, 0.015f, 0.1f), jaw(0, 0.02f, 0.3f), jaw(0, 0.03f, 0.46f)}, {0.02f, 0.015f, 0.010f},
                      tongue, 6));
        for (int i = 0; i < 5; ++i) {  // the crest of a king
            // The five spikes grow from front to back, 0.05 to 0.138, and are 1.7 times as large
            // with `rules_`.
            const float z = 0.16f - 0.07f * float(i), size = (0.05f + 0.022f * float(i)) * (rules_ ? 1.7f : 1.f);
            head.add(tube(
                {on(0, 0.09f, z), on(0, 0.11f + size * 0.6f, z - size * 0.3f), on(0, 0.11f + size, z - size * 0.8f)},
                {0.028f, 0.02f, 0.001f}, horn, 6));
        }
        // Enlarged only once its parts are together, so they keep their fit. Normals stay valid
        // because the scale is the same in each direction.
        for (auto& corner : head.corners) corner.at = skull + (corner.at - skull) * 1.35f;
        still.add(head);
        // Added after the enlarging, so its size and distance are final. In death it shrinks and
        // is left out once `sinks` reaches 0.4, at a moment of about 0.43.
        if (const float size = 0.1f * (1 - 2 * sinks); rules_ && size > 0.02f)
            // a pearl shines above his crest, however he bends; it goes out when he dies
            still.add(ball(on(0, 0.42f, -0.05f) + Vec{0, 0.08f, 0}, {size, 0, 0}, {0, size, 0}, {0, 0, size}, light));
    };
    // The middle neck carries the whole body, thinning to the tail. Those at the sides get two
    // starting points of their own and full girth from the first.
    rear(path, 0, true);
    if (many_)
        for (const float side : {-1.f, 1.f})
            rear(glides ? std::vector<Vec>{{0.06f * side, 0.14f, -0.62f}, {0.10f * side, 0.20f, -0.40f}}
                        : std::vector<Vec>{{0.42f * side, 0.12f, 0.10f}, {0.34f * side, 0.26f, -0.16f}},
                 side, false);
    return still;
}

}  // namespace art
