/*
 * Keeps a model as a list of parts, each a grid of vertices with a surface, and draws it in
 * software. The builders append parts, the deforming methods then move their vertices in place,
 * and `shade` multiplies into each vertex how open it lies, so it belongs after the shape is
 * finished. `draw` fills a buffer with the nearest solid sample, works out colours only for what
 * stayed in front, and lays drifting parts and fire over the result by comparing their depths with
 * that same buffer. Every grid has rows of around + 1 vertices, and all loops over triangles rely
 * on it.
 */
#include "art/figures/model/Sculpture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/model/Curve.h"
#include "art/figures/model/Depth.h"
#include "art/figures/model/Dust.h"
#include "art/figures/model/Portrait.h"
#include "art/figures/model/Raster.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr int fine = 3;  // samples along each side of a pixel
// A point lands on the row z * slant - y * up and has the depth z * up + y * slant, where more is
// nearer. `picture` inverts this with the same two numbers, which works only while their squares
// add up to 1.
constexpr float up = viewer.z, slant = viewer.y;

// The ampersand belongs to `sun` alone; `eye` is a copy.
const Vec &sun = sunward, eye = viewer;

/// `sunny` is 0 in the shadow of another part, `open` how much of the sky is seen from here.
Colour lit(const Finish& f, Vec n, float sunny, float open) {
    // A side that looks away is lit as if it faced the viewer, so thin or open parts have no black
    // backs.
    if (n.dot(eye) < 0) n = -n;
    static const Vec half = (sun + eye).unit();
    // Gloss up to about 0.36 is no metal at all, from about 0.82 it is wholly metal; 0.5 gives
    // 0.3.
    const float facing = n.dot(eye), metal = std::clamp(f.gloss * 2.2f - 0.8f, 0.f, 1.f);
    // The light reaches a little round the body: it fades out at a cosine of -0.12 instead of 0.
    const float day = std::max(0.f, (n.dot(sun) + 0.12f) / 1.12f) * sunny * (1 - 0.5f * metal) *
                      (0.55f + 0.45f * std::min(1.f, open));
    const float sky = open * (0.62f + 0.38f * n.y), ground = open * (0.6f - 0.4f * n.y);
    const float spot = std::pow(std::max(0.f, n.dot(half)), 6 + 50 * f.gloss) * (0.03f + 0.8f * f.gloss * f.gloss) *
                       (0.3f + 0.7f * sunny);
    const float edge = std::pow(1 - facing, 3.f) * 0.22f * open;
    float mirrored = 0;  // metal shows a bright sky over dark land
    if (metal > 0) {
        // This is the y of the line of sight after its reflection at the surface. Its sign chooses
        // between sky and land, with a jump from 0.5 to 0.1 at the horizon that makes metal look
        // hard.
        const float height = 2 * facing * n.y - eye.y;
        mirrored = metal * open * (height > 0 ? 0.5f + 0.75f * height : 0.10f + 0.1f * height);
    }
    const auto channel = [&](float c, float warm, float cool, float earth) {
        // Colours are held as square roots of light. They are squared here, lit, and rooted again
        // at the end, so 0.5 counts as a quarter of the full light.
        const float own = c * c;  // light adds up in its own measure
        const float light = own * (day * warm + sky * cool + ground * earth + mirrored + edge * 2.5f + 2 * f.shine) +
                            spot * warm * (0.35f + 0.45f * c * metal) + edge * cool * 0.12f;
        return std::sqrt(std::max(0.f, light));
    };
    return {channel(f.colour.r, 1.14f, 0.36f, 0.15f), channel(f.colour.g, 1.03f, 0.41f, 0.13f),
            channel(f.colour.b, 0.86f, 0.50f, 0.12f)};
}

/// The lamps of a portrait, as whoever looks sees them: a window before the face, a glow behind the back.
const Vec aside{1, 0, 0}, high{0, up, -slant}, window = (aside * 0.50f + high * 0.62f + eye * 0.62f).unit(),
                                               glow = (aside * -0.80f + high * 0.25f - eye * 0.50f).unit();

// Built like `lit`, but with the window as main lamp, a weak fill from the other side and a rim
// from the glow behind. Metal loses up to three quarters of the direct light and gets it back as
// reflections.
Colour portrayed(const Finish& f, Vec n, float sunny, float open) {
    if (n.dot(eye) < 0) n = -n;
    const float facing = n.dot(eye), metal = std::clamp(f.gloss * 2.2f - 0.8f, 0.f, 1.f), toward = n.dot(window);
    const auto soft = [](float from, float to, float at) {
        const float t = std::clamp((at - from) / (to - from), 0.f, 1.f);
        return t * t * (3 - 2 * t);
    };
    // `wrap` says how far the light creeps past the edge of the lit side, `bleed` how a half
    // shadow counts: an exponent below 1 brightens it without touching full light or full shadow.
    const auto day = [&](float wrap, float bleed) {
        const float round = std::max(0.f, (toward + wrap) / (1 + wrap));
        return round * std::pow(sunny, bleed) * (1 - 0.75f * metal);
    };
    const float sky = open * (0.60f + 0.40f * n.dot(high)), ground = open * (0.5f - 0.5f * n.dot(high)),
                fill = open * std::max(0.f, n.dot(aside) * -0.7f + facing * 0.7f);
    constexpr Colour back{1.00f, 0.78f, 0.52f};
    // The rim needs both a surface seen nearly from its edge and a normal toward the glow; the
    // product keeps it off the side near the window.
    const float rim =
        std::pow(1 - facing, 2.2f) * soft(-0.35f, 0.45f, n.dot(glow)) * (0.35f + 0.65f * open) * (f.matt ? 0.3f : 1.f);
    const Vec half = (window + eye).unit();
    const float spot = std::pow(std::max(0.f, n.dot(half)), 8 + 70 * f.gloss) * (0.04f + 0.7f * f.gloss * f.gloss) *
                           (0.15f + 0.85f * sunny) * (f.matt ? 0.3f : 1.f) +
                       (f.flesh ? 0.055f * std::pow(std::max(0.f, n.dot(half)), 16.f) * sunny : 0.f);
    float mirrored = 0;
    if (metal > 0) {  // the bright window, a pale sky and dark land
        const Vec seen = n * (2 * facing) - eye;
        const float height = seen.dot(high);
        // Each `soft` is one smooth step in the mirrored room. The last has its bounds reversed,
        // so it grows as the height falls from -0.15 to -0.8 and stands for the ground.
        mirrored = metal * open *
                   (0.05f + 0.12f * soft(0.0f, 0.14f, height) + 0.22f * soft(0.1f, 0.9f, height) +
                    1.1f * soft(0.62f, 0.93f, seen.dot(window)) + 0.55f * soft(0.45f, 0.9f, seen.dot(glow)) +
                    0.16f * soft(-0.15f, -0.8f, height));
    }
    // On flesh red wraps farthest and blue least, so the border between light and dark turns
    // reddish. Elsewhere the three are equal and the border stays neutral.
    const float red = f.flesh ? 0.42f : 0.12f, green = f.flesh ? 0.20f : 0.12f, blue = f.flesh ? 0.12f : 0.12f;
    const auto channel = [&](float c, float lamp, float cool, float earth, float behind) {
        const float own = c * c;
        return std::sqrt(
            std::max(0.f, own * (lamp + sky * cool + fill * cool * 0.5f + ground * earth + mirrored + 2 * f.shine) +
                              spot * (0.4f + 0.6f * c * metal) + rim * behind * (0.25f + 0.9f * own)));
    };
    // Red light on flesh also bleeds into cast shadows: where `sunny` is 0.5, red keeps 0.5 to the
    // power 0.6, about 0.66, while green and blue keep 0.5.
    return {channel(f.colour.r, 1.12f * day(red, f.flesh ? 0.6f : 1), f.flesh ? 0.33f : 0.25f, 0.16f, back.r),
            channel(f.colour.g, 1.00f * day(green, 1), 0.29f, 0.10f, back.g),
            channel(f.colour.b, 0.84f * day(blue, 1), 0.38f, 0.09f, back.b)};
}

/// Under a jeweller's lamps, from the upper left: polished metal is as dark as the room around it, between sharp bright
/// bands.
Colour polished(const Finish& f, Vec n, float sunny, float open) {
    if (n.dot(eye) < 0) n = -n;
    const float metal = std::clamp(f.gloss * 2.2f - 0.8f, 0.f, 1.f);
    // That is gloss below about 0.59: cloth, skin and dull things get the portrait's light, so one
    // piece may mix both kinds of shading.
    if (metal < 0.5f) return portrayed(f, n, sunny, open);
    const auto soft = [](float from, float to, float at) {
        const float t = std::clamp((at - from) / (to - from), 0.f, 1.f);
        return t * t * (3 - 2 * t);
    };
    const float facing = n.dot(eye);
    const Vec seen = n * (2 * facing) - eye;
    const float height = seen.dot(high), side = seen.dot(aside), lamp = seen.dot(window);
    // A rising step times a falling one makes a band: the long lamp is full between the heights
    // 0.16 and 0.40 and gone below 0.10 and above 0.52.
    const float room = 0.06f + 0.30f * soft(-0.2f, 0.9f, height) +
                       0.85f * soft(0.10f, 0.16f, height) * soft(0.52f, 0.40f, height) +      // a long lamp
                       0.50f * soft(-0.38f, -0.46f, height) * soft(-0.80f, -0.66f, height) +  // its light on the table
                       0.70f * soft(0.80f, 0.88f, -side) + 0.5f * soft(0.86f, 0.93f, side);
    // Reaches 0 at a gloss of 0.88 and 1 at about 0.74; between them the narrow, strong gleam
    // blends into a broad, weak one.
    const float forged = std::clamp((0.88f - f.gloss) * 7, 0.f, 1.f);  // a hammer's blows scatter the gleam
    const float gleam = std::lerp(2.4f * soft(0.90f, 0.965f, lamp), 0.7f * soft(0.62f, 1, lamp), forged) *
                        (0.3f + 0.7f * sunny),
                light = (room + 0.22f * std::max(0.f, n.dot(window)) * sunny) * (0.30f + 0.70f * open);
    const auto channel = [&](float c) {
        const float own = c * c;
        // Part of the gleam is added without the metal's own colour, so highlights run toward
        // white even on dark metal.
        return std::sqrt(own * (1.25f * light + gleam + 1.2f * f.shine) + 0.40f * gleam + 0.05f * light * light);
    };
    return {channel(f.colour.r), channel(f.colour.g), channel(f.colour.b)};
}

// Smooth noise between 0 and 1. The eight corners of the unit cell around the point get fixed
// random values, and the result is their mean, weighted by nearness. Neighbouring cells share
// corners, so no seams show, and the same place gives the same value in every drawing.
float mottle(Vec at) {
    const auto corner = [](int x, int y, int z) {
        // The sums are unsigned so that negative coordinates and overflow wrap in a defined way.
        uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(z) * 2147483647u;
        h = (h ^ h >> 13) * 1274126177u;
        return float((h ^ h >> 16) & 0xffff) / 65535;
    };
    const int ix = below(at.x), iy = below(at.y), iz = below(at.z);
    const auto soft = [](float t) { return t * t * (3 - 2 * t); };
    const float x = soft(at.x - float(ix)), y = soft(at.y - float(iy)), z = soft(at.z - float(iz));
    float sum = 0;
    for (int k = 0; k < 8; ++k)
        sum += corner(ix + (k & 1), iy + (k >> 1 & 1), iz + (k >> 2)) * (k & 1 ? x : 1 - x) * (k & 2 ? y : 1 - y) *
               (k & 4 ? z : 1 - z);
    return sum;
}

/// What years and hands leave on things that are seen from near: metal is dented, dull and brown where nobody rubs it,
/// cloth shows its threads.
/// Steel that is `kept` has no clouds: soldiers rub it every day.
void wear(Finish& f, Vec& normal, Vec at, float open) {
    // Skin and things that glow stay as they are.
    if (f.flesh || f.shine > 0.2f) return;
    const float spots = mottle(at * 38) * 0.6f + mottle(at * 95) * 0.4f;
    // Below this gloss only the brightness varies, by up to 7 percent either way; the normal and
    // the gloss stay untouched.
    if (f.gloss < 0.5f) {
        f.colour = f.colour * (0.93f + 0.14f * spots);
        return;
    }
    // The middle coordinate runs several times faster than the other two, which draws the noise
    // out into thin slanting scratches. `dull` rises in hidden places: with spots at 0.5 it is 0.4
    // in the open and 0.75 where `open` is 0.5.
    const float scratched = mottle({at.x * 60 + at.y * 45, at.y * 420 - at.x * 300, at.z * 60}),
                dull = std::clamp(1.9f * spots - 0.55f + 0.7f * (1 - std::min(1.f, open)), 0.f, 1.f);
    const Colour c = f.colour;
    f.colour = c * (1.04f - 0.42f * dull) + Colour{0.012f, 0.010f, 0.006f} * dull;
    f.colour = f.colour * (0.92f + 0.16f * scratched);
    f.gloss *= 0.96f - 0.26f * dull;
    constexpr float reach = 0.004f;
    // The difference of the noise on both sides of the point is its slope along that axis. Taking
    // the slope from the normal makes the noise look like real dents, though no vertex moves.
    const auto dent = [&](Vec step) { return mottle((at + step) * 55) - mottle((at - step) * 55); };
    normal = (normal - Vec{dent({reach, 0, 0}), dent({0, reach, 0}), dent({0, 0, reach})} * 0.42f).unit();
}

/// Two points are a straight line, which needs none between them.
template <typename T>
std::vector<T> curve(const std::vector<T>& points, int steps) {
    return points.size() < 3 ? points : curveThrough(points, steps);
}

}  // namespace

// Middles and both axes go through the curve together, so the rings stay whole; fewer than three
// come back unchanged.
std::vector<Ring> rounder(const std::vector<Ring>& rings, int steps) { return curve(rings, steps); }

// Needs at least two rings, as v is ring / last. Each ring gets around + 1 vertices: the last
// repeats the place of the first but has u = 1, so the surface closes without running backwards
// across the seam. `relief` scales the distance from the middle, 1 leaving it as it is.
void Sculpture::tube(const std::vector<Ring>& rings, const Surface& surface, int around,
                     const std::function<float(float, float)>& relief) {
    Part part{{}, around, surface};
    const int last = int(rings.size()) - 1;
    // May be asked one step beyond the grid. Rings are clamped, so the ends use a one-sided
    // difference; sides go round, and relief sees u brought back into 0 to 1.
    const auto at = [&](int ring, int side) {
        const Ring& r = rings[std::clamp(ring, 0, last)];
        const float angle = 2 * pi * float(side) / float(around);
        const Vec out = r.a * std::cos(angle) + r.b * std::sin(angle);
        if (!relief) return r.middle + out;
        const float u = float(side) / float(around), v = float(std::clamp(ring, 0, last)) / float(last);
        return r.middle + out * relief(u - std::floor(u), v);
    };
    for (int ring = 0; ring <= last; ++ring) {
        for (int side = 0; side <= around; ++side) {
            const Vec along = at(ring + 1, side) - at(ring - 1, side), across = at(ring, side + 1) - at(ring, side - 1);
            Vec normal = across.cross(along);
            // Where a ring has shrunk to a point its sides coincide and `across` is nothing; the
            // direction along the tube then stands in.
            if (normal.length() < 1e-7f) normal = along;
            // Which way the cross product points depends on the handedness of the ring's axes, so
            // it is turned away from the middle here.
            if (normal.dot(at(ring, side) - rings[ring].middle) < 0) normal = -normal;
            Vertex v{at(ring, side), normal.unit(), float(side) / float(around), float(ring) / float(last)};
            // A relief of 0.9 gives 0.5, and anything under 0.88 stays at 0.4. The last side asks
            // for u = 0 so that both edges of the seam are equally bright.
            if (relief)  // little light reaches the bottom of a fold
                v.open = std::clamp(1 + 5 * (relief(side == around ? 0 : v.u, v.v) - 1), 0.4f, 1.15f);
            part.vertices.push_back(v);
        }
    }
    parts_.push_back(std::move(part));
}

// Needs at least two corners, and as many widths as corners: both go through the same curve and
// are then read by one index.
void Sculpture::limb(const std::vector<Vec>& corners, const std::vector<float>& widths, const Surface& surface) {
    const std::vector<Vec> points = curve(corners, steps_);
    const std::vector<float> radii = curve(widths, steps_);
    std::vector<Ring> rings;
    Vec side{1, 0, 0};
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec along = (points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]).unit();
        // The side is carried on from the ring before and only made square to the new direction.
        // Choosing it afresh at each point could twist the tube.
        side = side - along * along.dot(side);
        // If the limb runs along the old side, hardly anything is left to normalise, so the z axis
        // takes over.
        if (side.length() < 0.1f) side = Vec{0, 0, 1} - along * along.z;
        side = side.unit();
        rings.push_back({points[i], side * radii[i], along.cross(side) * radii[i]});
    }
    // round ends
    const auto cap = [](Ring r, Vec out, float radius) {
        return Ring{r.middle + out * (radius * 0.7f), r.a * 0.55f, r.b * 0.55f};
    };
    const Vec first = (points[0] - points[1]).unit(), end = (points.back() - points[points.size() - 2]).unit();
    // Each end gets a ring of 0.55 of the size, 0.7 radii farther out, and then a point 0.2 radii
    // beyond that. The cap must go in first, as the point is measured from it. The limb therefore
    // reaches 0.9 radii past its last corner.
    rings.insert(rings.begin(), cap(rings.front(), first, radii.front()));
    rings.push_back(cap(rings.back(), end, radii.back()));
    rings.insert(rings.begin(), {rings.front().middle + first * (radii.front() * 0.2f), {}, {}});
    rings.push_back({rings.back().middle + end * (radii.back() * 0.2f), {}, {}});
    tube(rings, surface, sides_);
}

// A flattened tube without caps. `face` is made square to the leaf's direction and becomes the way
// its broad side looks, so it must not run along the leaf.
void Sculpture::leaf(const std::vector<Vec>& corners, const std::vector<float>& widths, Vec face,
                     const Surface& surface, float thick) {
    const std::vector<Vec> points = curve(corners, steps_);
    const std::vector<float> halves = curve(widths, steps_);
    std::vector<Ring> rings;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec along = (points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]).unit(),
                  side = face.cross(along).unit();
        // A width of zero would leave no ring to take normals from, so a sliver remains. The
        // thickness never exceeds half the width, which lets a tip end thin.
        const float half = std::max(0.001f, halves[i]);
        rings.push_back({points[i], side * half, along.cross(side) * std::min(thick, half)});
    }
    tube(rings, surface, sides_ - 2);
}

// Here `half` holds the half axes along x, y and z.
void Sculpture::ball(Vec middle, Vec half, const Surface& surface) {
    ball(middle, {half.x, 0, 0}, {0, half.y, 0}, {0, 0, half.z}, surface);
}

void Sculpture::ball(Vec middle, Vec right, Vec high, Vec ahead, const Surface& surface) {
    std::vector<Ring> rings;
    const int steps = 3 * steps_;
    for (int i = 0; i <= steps; ++i) {
        // Runs from -90 to 90 degrees, so that the first and last rings shrink to points and close
        // the ball. The three axes need not be square to each other or equally long.
        const float angle = pi * float(i) / float(steps) - pi / 2, wide = std::cos(angle);
        rings.push_back({middle + high * std::sin(angle), ahead * wide, right * wide});
    }
    tube(rings, surface, sides_ + sides_ / 2);  // u = 0 looks ahead, v = 0 is the lowest point
}

void Sculpture::burn(const Tongue& tongue) {
    std::vector<Ring> rings;
    for (size_t i = 0; i < tongue.points.size(); ++i) {
        // Any direction across will do for a round tongue; z serves unless the flame itself runs
        // nearly along z, where the cross product would vanish.
        const Vec along =
                      (tongue.points[std::min(i + 1, tongue.points.size() - 1)] - tongue.points[i ? i - 1 : 0]).unit(),
                  side = (std::abs(along.z) < 0.9f ? along.cross({0, 0, 1}) : along.cross({1, 0, 0})).unit();
        rings.push_back({tongue.points[i], side * tongue.radii[i], along.cross(side) * tongue.radii[i]});
    }
    // The empty surface is the mark of fire: `painted`, `paint` and `Raster` tell by it that this
    // part burns.
    tube(rings, {}, 10);
}

void Sculpture::facet(Vec a, Vec b, Vec c, Vec d, Vec inside, const Surface& surface) {
    // The corners go round the edge in order, so a to c and b to d are the diagonals, and their
    // cross product serves even if the four are not quite flat. `inside` is any point behind the
    // facet.
    Vec normal = (c - a).cross(d - b).unit();
    if (normal.dot((a + c) * 0.5f - inside) < 0) normal = -normal;
    // The grid wants two rows of two, hence d before c.
    parts_.push_back({{{a, normal, 0, 0}, {b, normal, 1, 0}, {d, normal, 0, 1}, {c, normal, 1, 1}}, 1, surface});
}

// For closed shapes given by a formula, with `at` taking the way round first and the way along
// second. Each place is asked for once, and normals come from the neighbours in the grid. Both
// counts must be at least 1.
void Sculpture::shell(int along, int around, const std::function<Vec(float, float)>& at, const Surface& surface) {
    Part part{{}, around, surface};
    std::vector<Vec> places;
    places.reserve(size_t(along + 1) * around);
    for (int row = 0; row <= along; ++row)
        for (int side = 0; side < around; ++side)
            places.push_back(at(float(side) / float(around), float(row) / float(along)));
    // Rows stop at the ends while sides go round, so -1 is the last side and `around` is the first
    // again.
    const auto place = [&](int row, int side) {
        return places[size_t(std::clamp(row, 0, along)) * around + (side + around) % around];
    };
    Vec middle;
    for (const Vec& p : places) middle = middle + p * (1 / float(places.size()));
    float outward = 0;
    for (int row = 0; row <= along; ++row)
        for (int side = 0; side <= around; ++side) {
            const Vec normal = (place(row, side + 1) - place(row, side - 1))
                                   .cross(place(row + 1, side) - place(row - 1, side)),
                      here = place(row, side);
            // The sum tells whether the normals as a whole point out of the shape. They are then
            // flipped all together or not at all, which keeps hollows right where a test of each
            // single vertex against the middle would fail.
            outward += normal.dot(here - middle);
            part.vertices.push_back({here, normal.length() < 1e-9f ? Vec{} : normal.unit(), float(side) / float(around),
                                     float(row) / float(along)});
        }
    for (Vertex& v : part.vertices) {
        if (outward < 0) v.normal = -v.normal;
        // A zero normal marks a place where the grid has no area, such as a pole; there the
        // direction from the middle serves.
        if (v.normal.length() < 0.5f) v.normal = (v.at - middle).unit();
    }
    parts_.push_back(std::move(part));
}

void Sculpture::drift(int along, int around, const std::function<Vec(float, float)>& at, const Surface& surface) {
    shell(along, around, at, surface);
    // The shell has just been appended, so the last part is the one to mark.
    parts_.back().drifts = true;
}

Still Sculpture::still(const Turn& turn) const {
    Still still{.coats = {{}}};
    for (const Part& part : parts_) {
        const auto first = uint32_t(still.corners.size()), row = uint32_t(part.around + 1);
        // Corners are added even for parts that get no faces. `shade` counts through all vertices
        // of all parts and needs the same number here.
        for (const Vertex& v : part.vertices) still.corners.push_back({turn(v.at), {}});
        if (!part.isSolid()) continue;  // fire throws no shadow
        for (uint32_t i = 0; i + row + 1 < part.vertices.size(); ++i) {
            // The last vertex of a row has no neighbour to its right. With around = 4 and three
            // rows there are 15 vertices: i runs from 0 to 8, skips 4, and leaves 8 squares or 16
            // triangles.
            if (i % row == row - 1) continue;
            const uint32_t a = first + i;
            still.faces.push_back({{a, a + 1, a + row}, 0});
            still.faces.push_back({{a + 1, a + row + 1, a + row}, 0});
        }
    }
    return still;
}

// For use outside this renderer's own drawing: each surface is sampled once into a picture, and
// each part gets a coat of its own. Only colour and the mean shine survive; gloss and height do
// not.
Still Sculpture::painted() const {
    Still all;
    for (const Part& part : parts_) {
        const auto first = uint32_t(all.corners.size()), row = uint32_t(part.around + 1);
        for (const Vertex& v : part.vertices) all.corners.push_back({v.at, v.normal, v.u, v.v});
        Coat coat{.burns = !part.surface};
        if (part.surface) {
            // Big parts get 96 by 96 texels, small ones 20 by 20.
            const int size = part.vertices.size() > 250 ? 96 : 20;
            Picture picture(size, size);
            float shine = 0;
            for (int y = 0; y < size; ++y)
                for (int x = 0; x < size; ++x) {
                    const Finish there = part.surface((float(x) + 0.5f) / float(size), (float(y) + 0.5f) / float(size));
                    picture.at(x, y) = pixelOf(there.colour);
                    shine += there.shine;
                }
            coat.colour = Texture::of(std::move(picture)), coat.glow = shine / float(size * size);
        }
        all.coats.push_back(std::move(coat));
        for (uint32_t i = 0; i + row + 1 < part.vertices.size(); ++i) {
            if (i % row == row - 1) continue;
            // The coat has to be appended before this, as its index is that of the last one.
            const uint32_t a = first + i, coatIs = uint32_t(all.coats.size() - 1);
            all.faces.push_back({{a, a + 1, a + row}, coatIs});
            all.faces.push_back({{a + 1, a + row + 1, a + row}, coatIs});
        }
    }
    return all;
}

void Sculpture::paint(const std::function<Finish(const Finish&)>& anew) {
    // The old surface is copied into the new one. Calls therefore stack, the latest being applied
    // last, and fire without a surface is left alone.
    for (Part& part : parts_)
        if (part.surface) part.surface = [was = part.surface, anew](float u, float v) { return anew(was(u, v)); };
}

void Sculpture::visit(const std::function<void(const std::vector<Corner>&, int, const Surface&)>& part) const {
    std::vector<Corner> corners;
    for (const Part& p : parts_) {
        if (!p.isSolid()) continue;
        // One buffer serves all parts, so the callback must copy what it wants to keep.
        corners.clear();
        for (const Vertex& v : p.vertices) corners.push_back({v.at, v.normal, v.u, v.v});
        part(corners, p.around, p.surface);
    }
}

// Measures how much of the upper half of the sky each vertex sees, by testing it against the whole
// body from 16 directions. It multiplies into `open`, which keeps what `relief` put there but
// darkens again with every further call.
void Sculpture::shade(float least) {
    constexpr int ways = 16;
    const Still body = still(Turn(0));
    std::vector<float> seen, all;
    for (int i = 0; i < ways; ++i) {
        // Equal steps in y cut the half sphere into bands of equal area, and a turn of about 137.5
        // degrees from one to the next keeps the directions from lining up.
        const float y = (float(i) + 0.5f) / ways, angle = float(i) * 2.399963f, r = std::sqrt(1 - y * y);
        const Vec way{r * std::cos(angle), y, r * std::sin(angle)};
        const Depth depth(body, way, 0.035f);
        size_t k = 0;
        // The 0.02 is filled in only the first time round, as later the size no longer changes. It
        // keeps the division below from being 0 / 0: a vertex that faces none of the ways gets a
        // ratio of 1.
        seen.resize(body.corners.size(), 0.02f), all.resize(body.corners.size(), 0.02f);
        for (const Part& part : parts_)
            for (const Vertex& v : part.vertices) {
                if (const float facing = way.dot(v.normal); facing > 0)
                    seen[k] += facing * depth.lit(v.at, v.normal), all[k] += facing;
                ++k;
            }
    }
    size_t k = 0;
    // A vertex that sees half of its sky keeps about 0.41 of its light, unless `least` is more.
    for (Part& part : parts_)
        for (Vertex& v : part.vertices) v.open *= std::max(least, std::pow(seen[k] / all[k], 1.3f)), ++k;
}

void Sculpture::turn(Vec axis, float angle, Vec around) {
    for (Part& part : parts_) {
        for (Vertex& v : part.vertices) {
            v.at = turned(v.at - around, axis, angle) + around;
            v.normal = turned(v.normal, axis, angle);
        }
    }
}

// Equal scaling about a point leaves directions alone, so the normals need no change.
void Sculpture::scale(Vec around, float by) {
    for (Part& part : parts_)
        for (Vertex& v : part.vertices) v.at = around + (v.at - around) * by;
}

void Sculpture::shift(Vec by) {
    for (Part& part : parts_)
        for (Vertex& v : part.vertices) v.at = v.at + by;
}

// Moves everything toward the plane through `around` that is square to `axis`: 1 changes nothing,
// 0 flattens it into the plane. `axis` must have length 1.
void Sculpture::squeeze(Vec axis, float by, Vec around) {
    for (Part& part : parts_)
        for (Vertex& v : part.vertices) v.at = v.at - axis * (axis.dot(v.at - around) * (1 - by));
}

void Sculpture::reshape(const std::function<Vec(Vec)>& place) {
    for (Part& part : parts_)
        for (Vertex& v : part.vertices) v.at = place(v.at);
}

// Bends cloth in the wind: nothing moves at `high`, and the pull grows with the square of the way
// down to `low`. The two heights must differ. Parts before `first` stay, so a body built earlier
// is not blown along.
void Sculpture::blow(float by, float high, float low, size_t first, float behind) {
    for (size_t i = first; i < parts_.size(); ++i)
        for (Vertex& v : parts_[i].vertices) {
            // Halfway down, t is 0.5 and the cloth moves by a quarter of `by`, give or take the
            // wave. Below `low` t goes on to 1.2, so longer hems swing farther.
            const float t = std::clamp((high - v.at.y) / (high - low), 0.f, 1.2f),
                        wave = 1 + 0.30f * std::sin(11 * v.at.x + 7 * v.at.z - 4 * t);
            // Rises from 0 at the middle to 1 at a third of a unit out, and only on the side
            // toward which the wind blows.
            const float lee = std::clamp(v.at.x * (by < 0 ? -3.f : 3.f), 0.f, 1.f);  // there the hem rises
            v.at.z -= behind * t * t * wave, v.at.y += 0.30f * std::abs(behind) * t * t;
            v.at.x += by * t * t * wave, v.at.y += 0.45f * std::abs(by) * t * t * lee;
        }
}

// The middle of the bounding box; `reach`, if given, becomes half its longest side. Without
// vertices the middle is zero and the reach is hugely negative.
Vec Sculpture::middle(float* reach) const {
    Vec low{1e9f, 1e9f, 1e9f}, high = -low;
    for (const Part& part : parts_)
        for (const Vertex& v : part.vertices) {
            low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y), std::min(low.z, v.at.z)};
            high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y), std::max(high.z, v.at.z)};
        }
    if (reach) *reach = std::max({high.x - low.x, high.y - low.y, high.z - low.z}) / 2;
    return (low + high) * 0.5f;
}

// `fat` moves each corner out along its normal, in units of the model.
std::vector<std::array<Vec, 3>> Sculpture::triangles(float fat) const {
    std::vector<std::array<Vec, 3>> result;
    for (const Part& part : parts_) {
        if (!part.isSolid()) continue;
        const auto at = [&](int i) { return part.vertices[i].at + part.vertices[i].normal * fat; };
        const int row = part.around + 1;
        for (int i = 0; i + row + 1 < int(part.vertices.size()); ++i) {
            if (i % row == part.around) continue;
            result.push_back({at(i), at(i + 1), at(i + row)});
            result.push_back({at(i + 1), at(i + row + 1), at(i + row)});
        }
    }
    return result;
}

/// Triangles with a depth for every sample; only what is seen in the end gets its colour.
class Raster {
public:
    // The bounds are whole pixels and may be negative, while `w` and `h` count samples, three to a
    // pixel each way.
    Raster(int left, int top, int right, int bottom)
        : left(left), top(top), w((right - left) * fine), h((bottom - top) * fine), samples(store()) {
        // The store still holds the drawing before, so every sample is reset.
        samples.assign(size_t(w) * h, {});
    }

    // Draws solid parts into the depth buffer. What is not `visible` leaves a null surface: it
    // covers what lies behind but gets no colour, and thus cuts a gap into the picture.
    void add(const Sculpture& body, const Sculpture::View& view, bool visible) {
        // Direction 4 is the model unturned, and each step is an eighth of a turn.
        const float pixels = float(view.pixels) * fine, angle = float(4 - view.direction) * pi / 4;
        const float c = std::cos(angle), s = std::sin(angle);
        std::vector<Corner> corners;
        for (const auto& part : body.parts_) {
            if (!part.isSolid()) continue;
            corners.clear();
            for (const auto& v : part.vertices) {
                const Vec n{v.normal.x * c + v.normal.z * s, v.normal.y, v.normal.z * c - v.normal.x * s};
                // what hides is a little slimmer than what is seen, so that no gap shows between two parts
                const Vec at = Vec{v.at.x * c + v.at.z * s, v.at.y, v.at.z * c - v.at.x * s} -
                               n * (visible ? 0 : 0.6f / float(view.pixels));
                // Places are in samples from the corner of the raster, but depth stays in units of
                // the model.
                corners.push_back({at.x * pixels - float(left * fine),
                                   (at.z * slant - at.y * up) * pixels - float(top * fine), at.z * up + at.y * slant, n,
                                   v.u, v.v, v.open});
            }
            // The samples keep this pointer, so the body has to outlive the raster's use of it.
            const Surface* surface = visible ? &part.surface : nullptr;
            const int row = part.around + 1;
            for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
                if (i % row == part.around) continue;
                triangle(corners[i], corners[i + 1], corners[i + row], surface);
                triangle(corners[i + 1], corners[i + row + 1], corners[i + row], surface);
            }
        }
    }

    /// What burns, once all that is solid stands.
    void burn(Picture& picture, const Sculpture& body, const Turn& turn, float pixels) const {
        Fire fire(picture.w, picture.h);
        // Asks which of a pixel's samples leave the flame free. Empty ones have the lowest
        // possible depth and so count as free.
        const auto clear = [&](int x, int y, float depth) {
            return Fire::share(
                [&](int dx, int dy) { return samples[size_t(y * fine + dy) * w + x * fine + dx].depth <= depth; });
        };
        for (const auto& part : body.parts_) {
            if (part.surface) continue;
            std::vector<Fire::Corner> corners;
            for (const auto& v : part.vertices) {
                const Vec at = turn(v.at);
                corners.push_back({at.x * pixels - float(left), (at.z * slant - at.y * up) * pixels - float(top),
                                   at.z * up + at.y * slant, turn(v.normal).dot(eye), v.u, v.v});
            }
            const int row = part.around + 1;
            for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
                if (i % row == part.around) continue;
                fire.add({corners[i], corners[i + 1], corners[i + row]}, clear);
                fire.add({corners[i + 1], corners[i + row + 1], corners[i + row]}, clear);
            }
        }
        fire.over(picture);
    }

    /// What drifts in the air around it.
    void drift(Picture& picture, const Sculpture& body, const Turn& turn, float pixels, bool portrait) const {
        Dust dust;
        std::vector<Corner> corners;
        for (const auto& part : body.parts_) {
            if (!part.drifts) continue;
            corners.clear();
            for (const auto& v : part.vertices) {
                const Vec at = turn(v.at);
                // These corners are in pixels, not samples, because drifting stuff is laid on
                // pixel by pixel.
                corners.push_back({at.x * pixels - float(left), (at.z * slant - at.y * up) * pixels - float(top),
                                   at.z * up + at.y * slant, turn(v.normal), v.u, v.v, v.open});
            }
            const int row = part.around + 1;
            for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
                if (i % row == part.around) continue;
                layer(dust, {&corners[i], &corners[i + 1], &corners[i + row]}, part.surface, portrait);
                layer(dust, {&corners[i + 1], &corners[i + row + 1], &corners[i + row]}, part.surface, portrait);
            }
        }
        dust.over(picture);
    }

    /// `shade` is in the measure of the model, seen from here.
    Picture picture(const Depth& shade, float pixels, const Sculpture::View& view) const {
        const bool portrait = view.portrait, polish = view.jewel;
        Picture result(w / fine, h / fine);
        for (int y = 0; y < result.h; ++y) {
            for (int x = 0; x < result.w; ++x) {
                Colour sum;
                int hits = 0, covered = 0;
                // Samples taken by a hider have no surface and do not count, so the result is
                // transparent there.
                for (int i = 0; i < fine * fine; ++i)
                    covered += samples[size_t(y * fine + i / fine) * w + x * fine + i % fine].surface != nullptr;
                if (!covered) continue;
                // every other sample tells the colour; at an edge the rest when none of them does
                for (int i = 0; i < 2 * fine * fine && !(i == fine * fine + 1 && hits); i += 2) {
                    const int k = i % (fine * fine);
                    const Sample& s = samples[size_t(y * fine + k / fine) * w + x * fine + k % fine];
                    if (!s.surface) continue;
                    const float sx = (float(x + left) + 0.5f) / pixels, sy = (float(y + top) + 0.5f) / pixels,
                                depth = s.depth;
                    Finish finish = (*s.surface)(s.u, s.v);
                    // Undoes the projection, giving back the place in the turned model, which the
                    // shadow test and the wear need.
                    const Vec at{sx, depth * slant - sy * up, sy * slant + depth * up};
                    const Vec normal = s.normal.unit();
                    // A height below zero means that the surface has no relief. In small drawings
                    // it is left out, as it would be finer than a pixel.
                    Vec seen = finish.height >= 0 && pixels > 100
                                   ? embossed(normal, finish.height, size_t(&s - samples.data()), pixels * fine)
                                   : normal;
                    if (portrait && !polish && pixels > 400) wear(finish, seen, at, s.open);
                    float sunny = shade.lit(at, normal);
                    if (pixels > 100) {  // from near, the edge of a shadow is soft
                        const auto around = [&](float reach) {
                            for (const Vec& side :
                                 {Vec{reach, 0, 0}, {-reach, 0, 0}, {0, reach, 0}, {0, -reach, 0}, {0, 0, reach}})
                                sunny += shade.lit(at + side + normal * (0.4f * reach), normal);
                        };
                        // Five more places are asked about, ten for a portrait; with the first
                        // that makes the 6 or 11 of the division. If 3 of 6 are lit, `sunny` is
                        // 0.5.
                        around(0.012f);
                        if (portrait) around(0.028f);
                        sunny /= portrait ? 11 : 6;
                    }
                    // The normal is mirrored instead of the lamps. `draw` mirrors the lamp that
                    // casts the shadows, and the two must agree.
                    if (polish) seen.x = -seen.x;  // those lamps hang at the other side
                    const auto light = [&] {
                        if (polish) return polished(finish, seen, sunny, s.open);
                        return portrait ? portrayed(finish, seen, sunny, s.open) : lit(finish, seen, sunny, s.open);
                    };
                    sum = sum + light(), ++hits;
                }
                if (!hits) continue;
                // The sum is not yet divided by the hits, which does no harm as ink only
                // multiplies.
                if (portrait) sum = inked(sum, x, y, pixels);
                const auto byte = [&](float v) {
                    v /= float(hits);
                    // Bright values are pressed together instead of cut off: 1.0 becomes 0.9, and
                    // only 1.2 reaches full white.
                    return uint8_t(255 * std::clamp(v < 0.8f ? v : 0.8f + (v - 0.8f) * 0.5f, 0.f, 1.f) + 0.5f);
                };
                // Colour is the mean over the hits alone and coverage goes into alpha: 5 samples
                // of 9 give 141.
                result.at(x, y) = {byte(sum.r), byte(sum.g), byte(sum.b), uint8_t(255 * covered / (fine * fine))};
            }
        }
        return result;
    }

    const int left, top, w, h;

private:
    struct Corner {
        // In samples when solid parts are drawn, in pixels for what drifts.
        float x, y, depth;
        Vec normal;
        float u, v, open;
    };
    struct Sample {
        // Lower than anything drawn, so the first triangle wins. A null surface means empty, or
        // hidden if the depth was set.
        float depth = -std::numeric_limits<float>::max();
        const Surface* surface = nullptr;
        Vec normal;
        float u = 0, v = 0, open = 1;
    };

    /// One triangle of it, as far as nothing solid stands before.
    void layer(Dust& dust, const std::array<const Corner*, 3>& p, const Surface& surface, bool portrait) const {
        const art::Corner flat[3] = {{p[0]->x, p[0]->y, 0}, {p[1]->x, p[1]->y, 0}, {p[2]->x, p[2]->y, 0}};
        const int wide = w / fine;
        each(flat, wide, h / fine, [&](size_t at, float b, float c) {
            // Works for numbers and vectors alike; b and c are the weights of the second and third
            // corner.
            const auto between = [&](auto Corner::*what) {
                return p[0]->*what * (1 - b - c) + p[1]->*what * b + p[2]->*what * c;
            };
            const Vec normal = between(&Corner::normal).unit();
            const float facing = normal.dot(eye), depth = between(&Corner::depth);
            // The far side of a shell is dropped, or the same cloud would count twice.
            if (facing <= 0) return;
            const Finish finish = surface(between(&Corner::u), between(&Corner::v));
            // Turns the index of a pixel into that of its first sample: with 10 pixels to a row,
            // pixel 23 is row 2, column 3, and so 2 * 3 * 30 + 3 * 3 = 189.
            const size_t first = at / wide * fine * w + at % wide * fine;
            const float soft = std::min(1.f, 1.25f * facing);  // toward its edge there is less of it
            const float dense = finish.dense * soft * soft * (3 - 2 * soft) * Fire::share([&](int dx, int dy) {
                                    return samples[first + size_t(dy) * w + dx].depth <= depth;
                                });
            if (dense < 0.004f) return;
            const float open = between(&Corner::open);
            // It is lit as if in full sun; no shadow falls on what drifts.
            dust.add(at, depth, portrait ? portrayed(finish, normal, 1, open) : lit(finish, normal, 1, open), dense);
        });
    }

    /// A line of ink runs along whatever lies behind something nearer.
    Colour inked(Colour c, int x, int y, float pixels) const {
        static constexpr int around[8][2] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
        float line = 0;
        // Looks from the middle and the four corners of the pixel, so that the line comes out
        // smooth.
        for (const auto& [sx, sy] : {std::pair{1, 1}, {0, 0}, {2, 0}, {0, 2}, {2, 2}})
            for (const int reach : {2, 4})
                for (const auto& [dx, dy] : around) {
                    const int px = x * fine + sx, py = y * fine + sy, ax = px + dx * reach, ay = py + dy * reach,
                              bx = px - dx * reach, by = py - dy * reach;
                    // Both opposite neighbours must lie within the buffer, and just below, all
                    // three must be covered: ink stays inside the figure and never follows its
                    // outline against nothing.
                    if (std::min({ax, ay, bx, by}) < 0 || std::max(ax, bx) >= w || std::max(ay, by) >= h) continue;
                    const Sample &here = samples[size_t(py) * w + px], &a = samples[size_t(ay) * w + ax],
                                 &b = samples[size_t(by) * w + bx];
                    if (!here.surface || !a.surface || !b.surface) continue;
                    // On an even slope both differences are equal and cancel. At a ledge only the
                    // one toward the nearer part is large, so the ink falls on the farther side.
                    const float step = a.depth - here.depth - std::abs(here.depth - b.depth);  // a slope goes on behind
                    // Multiplied by `pixels` the step is in pixels: less than 3.5 leaves no ink,
                    // and from 17.5 on it counts in full.
                    line += std::clamp(step * pixels / 14 - 0.25f, 0.f, 1.f) / 40;
                }
        const float t = std::min(0.72f, line);
        // Blue is darkened most and red least, so the ink is brown rather than black.
        return {c.r * (1 - t * 0.86f), c.g * (1 - t * 0.95f), c.b * (1 - t)};
    }

    /// The surface leans where the height of its neighbours, two samples away, differs.
    Vec embossed(Vec normal, float height, size_t k, float pixels) const {
        if (normal.dot(eye) < 0) normal = -normal;
        const auto step = [&](size_t along) -> std::pair<Vec, float> {
            const Sample& here = samples[k];
            // Tries the sample ahead, then the one behind, and takes only one of the same surface,
            // since heights of different things cannot be compared.
            for (const int way : {1, -1}) {
                // For -1 the unsigned product wraps, and adding k brings it back. If it would fall
                // before the first sample, it stays huge and the size test refuses it.
                const size_t other = k + size_t(2 * way) * along;
                if (other >= samples.size() || samples[other].surface != here.surface) continue;
                const float far = 2 * float(way) / pixels, deep = samples[other].depth - here.depth;
                const float x = along == 1 ? far : 0, y = along == 1 ? 0 : far;
                const float there = (*here.surface)(samples[other].u, samples[other].v).height;
                return {{x, deep * slant - y * up, y * slant + deep * up}, std::max(0.f, there) - height};
            }
            return {{}, 0};
        };
        const auto [x, dx] = step(1);
        const auto [y, dy] = step(size_t(w));
        // These two solve for the slope in the plane of the surface: going along x changes the
        // height by dx, along y by dy.
        const Vec a = y.cross(normal), b = normal.cross(x);
        const float space = x.dot(a);
        // Without a neighbour the step is a zero vector, and the surface stays smooth.
        if (std::abs(space) < 1e-12f) return normal;
        const Vec lean = (a * dx + b * dy) * (1 / space);
        // The slope is held to 1.4, so the normal leans by at most about 54 degrees, however sharp
        // the edge.
        return (normal - lean * std::min(1.f, 1.4f / std::max(1e-6f, lean.length()))).unit();
    }

    void triangle(const Corner& a, const Corner& b, const Corner& c, const Surface* surface) {
        // Twice the area, with a sign for the winding. Both windings are drawn, as the weights are
        // divided by the same sign.
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-4f) return;
        const float left = least(a.x, b.x, c.x), right = most(a.x, b.x, c.x), top = least(a.y, b.y, c.y),
                    bottom = most(a.y, b.y, c.y);
        // samples lie in the middle of their cells: many triangles fall between them; not what is seen from its edge,
        // as rounding spreads it
        const float nearly = std::abs(area) > 0.01f * (right - left + bottom - top) ? 0.45f : 0;
        const int x0 = std::max(0, int(left)), x1 = std::min(w - 1, int(right));
        const int y0 = std::max(0, int(top + nearly)), y1 = std::min(h - 1, int(bottom - nearly));
        if (y0 > y1 || int(left + nearly) > int(right - nearly)) return;
        const float stepB = (c.y - a.y) / area, stepC = -(b.y - a.y) / area;
        for (int y = y0; y <= y1; ++y) {
            const float px = float(x0) + 0.5f - a.x, py = float(y) + 0.5f - a.y;
            // The weights of b and c at the first sample of the row; each further sample adds a
            // constant step.
            const float firstB = (px * (c.y - a.y) - py * (c.x - a.x)) / area;
            const float firstC = ((b.x - a.x) * py - (b.y - a.y) * px) / area;
            float from = 0, to = float(x1 - x0);  // where all three weights are positive
            // Each weight must not be negative, which cuts the row from one end. A first value of
            // -0.5 with a step of 0.25 begins at i = 2. A weight that stays negative empties the
            // row.
            const auto keep = [&](float first, float step) {
                if (step > 0) from = std::max(from, -first / step);
                if (step < 0) to = std::min(to, -first / step);
                if (step == 0 && first < 0) to = -1;
            };
            keep(firstB, stepB), keep(firstC, stepC), keep(1 - firstB - firstC, -stepB - stepC);
            for (int i = int(std::ceil(from)); float(i) <= to; ++i) {
                const float wb = firstB + stepB * float(i), wc = firstC + stepC * float(i), wa = 1 - wb - wc;
                const float near = a.depth * wa + b.depth * wb + c.depth * wc;
                Sample& s = samples[size_t(y) * w + x0 + i];
                // At equal depth the earlier one stays, so a hider drawn first keeps its place.
                if (near <= s.depth) continue;
                // Plain weights suffice because the projection is parallel. The blended normal is
                // no longer of length 1; `picture` sees to that.
                s = {near,
                     surface,
                     a.normal * wa + b.normal * wb + c.normal * wc,
                     a.u * wa + b.u * wb + c.u * wc,
                     a.v * wa + b.v * wb + c.v * wc,
                     a.open * wa + b.open * wb + c.open * wc};
            }
        }
    }

    /// One for all drawings of a thread: asking the system for so much each time takes longer than filling it.
    static std::vector<Sample>& store() {
        // Only one raster may be in use in a thread at a time, as a second would clear the samples
        // of the first.
        thread_local std::vector<Sample> all;
        return all;
    }
    std::vector<Sample>& samples;
};

// The order counts: the hider and the body fill the depths, the picture is coloured from them, and
// then dust and fire are laid over it with the same depths.
Cel Sculpture::draw(const View& view) const {
    const float angle = float(4 - view.direction) * pi / 4, pixels = float(view.pixels);
    const Turn turn(angle);
    // The bounds start at 0, so the model's origin always lies within the picture unless a fixed
    // part is asked for.
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const Part& part : parts_) {
        for (const Vertex& v : part.vertices) {
            const Vec at = turn(v.at) * pixels;
            left = std::min(left, at.x), right = std::max(right, at.x);
            top = std::min(top, at.z * slant - at.y * up), bottom = std::max(bottom, at.z * slant - at.y * up);
        }
    }
    if (view.part.w) {
        // The 3 and 4 cancel the margins added below, so the raster covers exactly the part asked
        // for.
        left = float(view.part.x + 3), right = float(view.part.x + view.part.w - 4);
        top = float(view.part.y + 3), bottom = float(view.part.y + view.part.h - 4);
    }
    Raster raster(int(left) - 3, int(top) - 3, int(right) + 4, int(bottom) + 4);
    if (view.hider) raster.add(*view.hider, view, false);
    raster.add(*this, view, true);
    const Vec lamp = view.jewel ? Vec{-window.x, window.y, window.z} : view.portrait ? window : sun;
    // Only this body casts shadows here; the hider merely covers.
    Picture picture = raster.picture(Depth(still(turn), lamp, 1.3f / pixels), pixels, view);
    raster.drift(picture, *this, turn, pixels, view.portrait);
    raster.burn(picture, *this, turn, pixels);
    // The corner of the raster goes along, so that the caller can put the model's origin in its
    // place.
    return {std::move(picture), raster.left, raster.top};
}

// Uses the same angle as `draw`, so shadows fit the figure. It works on its own copy of the
// triangles.
static std::vector<std::array<Vec, 3>> turned(std::vector<std::array<Vec, 3>> shape, int direction) {
    const Turn turn(float(4 - direction) * pi / 4);
    for (auto& triangle : shape)
        for (Vec& corner : triangle) corner = turn(corner);
    return shape;
}
// The parameter covers the file's own `sun`, so the shadow may fall another way than the light on
// the figure.
Cel Sculpture::drawShadow(const View& view, const Vec& sun) const {
    return shadowOf(turned(triangles(), view.direction), view.pixels, sun);
}
Cel Sculpture::drawTouch(const View& view) const { return touchOf(turned(triangles(), view.direction), view.pixels); }

}  // namespace art
