/*
 * Draws a three-dimensional Still as flat pictures, and its shadows on the floor with them. The
 * constructor sets burning faces apart and works out once how much sky reaches each corner; draw()
 * then projects the corners, keeps the nearest face for each of nine samples per pixel, lights
 * what is left and lays the fire over it. Shadows take another path: shapeFrom() turns the bare
 * triangles, and shadowOf() or touchOf() flattens and blurs them. Each picture carries its offset
 * from the figure's origin, so that pictures of one view can be laid over each other.
 */
#include "art/figures/model/Portrait.h"

#include <algorithm>
#include <limits>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Depth.h"
#include "art/figures/model/Fire.h"
#include "art/figures/model/Raster.h"

namespace art {
namespace {

constexpr int fine = 3;  // samples along each side of a pixel
/// Where windows look from, and the lamps beside them and behind whom they show.
const Vec before = Vec{0, 0.30f, 0.954f}, lamp = Vec{-0.45f, 0.62f, 0.64f}.unit(),
          backLamp = Vec{0.75f, 0.35f, -0.55f}.unit();

/// Directions spread evenly over the sky.
std::vector<Vec> skyDirections() {
    constexpr int count = 40;
    std::vector<Vec> result;
    for (int i = 0; i < count; ++i) {
        // Equal steps in height cut a sphere into bands of equal area, so the directions are
        // evenly spread with no weights. They climb from 0.0125 to 0.9875, above the horizon only,
        // and each is turned about 137.5 degrees from the last.
        const float y = (float(i) + 0.5f) / count, angle = float(i) * 2.399963f, r = std::sqrt(1 - y * y);
        result.push_back({r * std::cos(angle), y, r * std::sin(angle)});
    }
    return result;
}

// The nearest face found so far at one sample; a greater depth is nearer. b and c are the weights
// of its second and third corner, and the first has the rest. A face of -1 means that nothing was
// hit.
struct Sample {
    float depth = -std::numeric_limits<float>::max(), b = 0, c = 0;
    int face = -1;
};

// Direction 4 is the figure unturned, and a step of one is an eighth of a turn; direction 2 gives
// a quarter turn before toward is taken off.
float angleOf(const Portrait::View& view) { return float(4 - view.direction) * pi / 4 - view.toward; }

float cube(float v) { return v * v * v; }
float sharp(float v) {  // the sixteenth power
    for (int i = 0; i < 4; ++i) v *= v;
    return v;
}

uint8_t toByte(float light) {  // bright light fades softly into white
    // The root undoes the squaring of colours in draw(). A light of 0.64 gives 0.8, where the bend
    // begins; 1 gives 0.91, or 232, and white is reached only at about 1.35.
    const float v = std::sqrt(std::max(0.f, light));
    return uint8_t(255 * std::clamp(v < 0.8f ? v : 0.8f + (v - 0.8f) * 0.55f, 0.f, 1.f) + 0.5f);
}

}  // namespace

// open_ takes its size from still_, so still_ has to be declared before it in the class: members
// are set up in that order, whatever is written here.
Portrait::Portrait(Still still) : still_(std::move(still)), open_(still_.corners.size(), 0.02f) {
    // Burning faces move to fire_ in their old order, and still_.faces keeps the solid ones.
    // shapeFrom() walks over still_.faces, so flames throw no shadow on the floor.
    std::erase_if(still_.faces, [&](const Still::Face& face) {
        if (!still_.coats[face.coat].burns) return false;
        fire_.push_back(face);
        for (const uint32_t k : face.corners) open_[k] = -1;  // nothing shades it
        return true;
    });
    static const std::vector<Vec> sky = skyDirections();
    // Starts at the same 0.02 as open_, so the division at the end never meets a zero, and a
    // corner that faces none of the directions comes out as fully open.
    std::vector<float> all(open_.size(), 0.02f);
    for (const Vec& way : sky) {
        const Depth depth(still_, way, 0.045f);
        for (size_t i = 0; i < open_.size(); ++i) {
            // Sky straight above a surface counts more than sky at a low angle. open_ sums what
            // gets through and all what could; a corner that loses half of that weight ends near
            // 0.5.
            const float facing = way.dot(still_.corners[i].normal);
            if (facing <= 0 || open_[i] < 0) continue;
            open_[i] += facing * depth.lit(still_.corners[i].at, still_.corners[i].normal), all[i] += facing;
        }
    }
    for (size_t i = 0; i < open_.size(); ++i) open_[i] /= all[i];
}

Cel Portrait::draw(const View& view) const {
    const float angle = angleOf(view), pixels = float(view.pixels) * fine;
    const Vec from = view.large ? before : viewer, axis{0, 1, 0};
    // The lights and the eye are turned backward and the figure stays as it is. Normals, places
    // and shade can then be used in the figure's own frame below, without turning them for each
    // pixel.
    const Vec sun = turned(view.large ? lamp : sunward, axis, -angle), eye = turned(from, axis, -angle),
              behind = turned(backLamp, axis, -angle);
    const float up = from.z, slant = from.y, glow = view.large ? 0.45f : 1;
    const Turn turn(angle);
    std::vector<Corner> seen;
    // The bounds start at 0, so the figure's origin lies within the picture even when no corner is
    // near it.
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const auto& c : still_.corners) {
        const Vec at = turn(c.at) * pixels;
        // Seen from above at a slant: y grows down the picture, with the near and the low, and the
        // third value grows toward the viewer.
        seen.push_back({at.x, at.z * slant - at.y * up, at.z * up + at.y * slant});
        left = std::min(left, at.x), right = std::max(right, at.x);
        top = std::min(top, seen.back().y), bottom = std::max(bottom, seen.back().y);
    }
    // int() cuts toward zero, so a negative bound can lose almost a pixel. The margins of 2 and 3
    // make up for it.
    Cel cel{{}, int(left / fine) - 2, int(top / fine) - 2};
    cel.picture = Picture(int(right / fine) + 3 - cel.x, int(bottom / fine) + 3 - cel.y);
    const int w = cel.picture.w * fine, h = cel.picture.h * fine;
    for (Corner& c : seen) c.x -= float(cel.x * fine), c.y -= float(cel.y * fine);

    float cut = -std::numeric_limits<float>::max();
    if (view.share < 1) {
        // minmax gives the smallest first, so last is the hindmost corner and first the foremost.
        // With z from -1 to 1 a share of 0.25 cuts at 0.5 and keeps what lies before it. There
        // must be at least one corner.
        const auto [last, first] = std::ranges::minmax(still_.corners, {}, [](const auto& c) { return c.at.z; });
        cut = std::lerp(first.at.z, last.at.z, view.share);
    }
    thread_local std::vector<Sample> samples;  // asking the system for so much each time takes longer than filling it
    samples.assign(size_t(w) * h, {});
    constexpr float nowhere = -std::numeric_limits<float>::max();
    // For each sample the rider's nearest depth. His triangles don't widen the picture, as they
    // only decide which parts of the figure are kept.
    std::vector<float> riding(view.rider ? samples.size() : 0, nowhere);
    if (view.rider)
        for (const auto& triangle : *view.rider) {
            Corner p[3];
            for (int i = 0; i < 3; ++i) {
                const Vec at = turn(triangle[i]) * pixels;
                p[i] = {at.x - float(cel.x * fine), at.z * slant - at.y * up - float(cel.y * fine),
                        at.z * up + at.y * slant};
            }
            each(p, w, h, [&](size_t at, float wb, float wc) {
                riding[at] = std::max(riding[at], p[0].depth * (1 - wb - wc) + p[1].depth * wb + p[2].depth * wc);
            });
        }
    std::vector<float> levels(still_.faces.size());
    for (size_t i = 0; i < still_.faces.size(); ++i) {
        const auto& face = still_.faces[i];
        const auto &a = still_.corners[face.corners[0]], &b = still_.corners[face.corners[1]],
                   &c = still_.corners[face.corners[2]];
        const Corner p[3] = {seen[face.corners[0]], seen[face.corners[1]], seen[face.corners[2]]};
        const Coat& coat = still_.coats[face.coat];
        if (view.rider && coat.yields) continue;
        if (coat.colour) {  // the texture's version whose points are about as large as a pixel
            // Both are twice the triangle's area, one in samples and one in points of the texture.
            // Half the logarithm of their ratio is the number of halvings: 16 points to a sample
            // give 2, and 2.6 with the bias. The lower limit of 0.5 and the added 1e-6 keep
            // triangles seen edge on, or without an extent in the texture, from dividing by zero
            // or taking the logarithm of it.
            const float shown = std::abs((p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[1].y - p[0].y) * (p[2].x - p[0].x));
            const float kept = std::abs((b.u - a.u) * (c.v - a.v) - (b.v - a.v) * (c.u - a.u)) *
                               float(coat.colour->width()) * float(coat.colour->height());
            levels[i] = std::clamp(0.5f * std::log2(kept / std::max(shown, 0.5f) + 1e-6f) + 0.6f, 0.f, 6.f);
        }
        each(p, w, h, [&](size_t at, float wb, float wc) {
            const float wa = 1 - wb - wc, depth = p[0].depth * wa + p[1].depth * wb + p[2].depth * wc;
            // At equal depth the face drawn first stays. The cut is tested against the unturned z,
            // so the same part of the figure is kept from whichever side it is seen.
            if (depth <= samples[at].depth || a.at.z * wa + b.at.z * wb + c.at.z * wc < cut) return;
            // With a rider only what covers him is kept: samples he doesn't touch, and those
            // behind him, stay empty.
            if (view.rider && (riding[at] == nowhere || depth < riding[at])) return;
            // A hole has to be found before the sample is written, or its depth would hide what
            // shows through it.
            if (coat.alpha == Coat::Alpha::Holes && coat.colour &&
                coat.colour->at(a.u * wa + b.u * wb + c.u * wc, a.v * wa + b.v * wb + c.v * wc, levels[i]).a < 0.4f)
                return;
            samples[at] = {depth, wb, wc, int(i)};
        });
    }

    // The direction midway between light and eye; the glint is strongest where the normal points
    // along it.
    const Vec half = (sun + eye).unit();
    const Depth shade(still_, sun, 1.1f / float(view.pixels));
    for (int y = 0; y < cel.picture.h; ++y) {
        for (int x = 0; x < cel.picture.w; ++x) {
            Vec sum;
            int hits = 0;
            int covered = 0;
            for (int i = 0; i < fine * fine; ++i)
                covered += samples[size_t(y * fine + i / fine) * w + x * fine + i % fine].face >= 0;
            if (!covered) continue;
            // every other sample tells the colour; at an edge the rest when none of them does
            for (int i = 0; i < 2 * fine * fine && !(i == fine * fine + 1 && hits); i += 2) {
                const int k = i % (fine * fine);
                const Sample& s = samples[size_t(y * fine + k / fine) * w + x * fine + k % fine];
                if (s.face < 0) continue;
                const auto& face = still_.faces[s.face];
                const auto [ia, ib, ic] = face.corners;
                const auto &a = still_.corners[ia], &b = still_.corners[ib], &c = still_.corners[ic];
                const float wa = 1 - s.b - s.c;
                const auto between = [&](float va, float vb, float vc) { return va * wa + vb * s.b + vc * s.c; };
                Vec normal = (a.normal * wa + b.normal * s.b + c.normal * s.c).unit();
                const Coat& coat = still_.coats[face.coat];
                // Leaves, cloth and the like with holes can show their back, which would be lit as
                // if it faced away; the normal is turned toward the eye.
                if (coat.alpha == Coat::Alpha::Holes && normal.dot(eye) < 0) normal = -normal;
                const auto own = coat.at(between(a.u, b.u, c.u), between(a.v, b.v, c.v), between(a.u2, b.u2, c.u2),
                                         between(a.v2, b.v2, c.v2), levels[s.face]);
                const Vec at = a.at * wa + b.at * s.b + c.at * s.c;
                const float facing = normal.dot(sun);
                const float day = facing > 0 ? facing * shade.lit(at, normal) : 0;
                // A surface that looks up gets the full sky, one that looks down 0.24 of it. The
                // light from the ground in channel() goes the other way, from 0.2 to 1.
                const float open = between(open_[ia], open_[ib], open_[ic]), sky = open * (0.62f + 0.38f * normal.y);
                const float glint = day > 0 ? 0.07f * sharp(std::max(0.f, normal.dot(half))) : 0;
                const float edge = view.large ? 0.10f + 0.7f * std::max(0.f, normal.dot(behind)) : 0.10f;
                const float fill =
                    view.large ? 0.22f * open * std::max(0.f, normal.dot(eye)) : 0;  // faces are never dark
                // Zero where the surface faces the eye and strongest at the outline. Multiplying
                // by open keeps the rim out of hollows.
                const float rim = cube(1 - std::clamp(normal.dot(eye), 0.f, 1.f)) * edge * open;
                const auto channel = [&](float colour, float warm, float cool, float ground) {
                    // The square is undone by the root in toByte(), so a colour of 0.5 under a
                    // light of 1 comes back as 0.5. The glint and the last share of the rim are
                    // added without it and therefore show on dark coats too.
                    const float albedo = colour * colour * 1.0f;  // light adds up in its own measure
                    return albedo * ((day + fill) * warm + sky * cool + ground * (0.6f - 0.4f * normal.y) + rim * 3 +
                                     coat.glow * glow) +
                           glint * warm * 0.5f + rim * cool * 0.25f;
                };
                sum = sum + Vec{channel(own.r, 1.95f, 0.62f, 0.16f), channel(own.g, 1.78f, 0.70f, 0.14f),
                                channel(own.b, 1.48f, 0.84f, 0.11f)};
                ++hits;
            }
            if (!hits) continue;
            // The mean is taken over the samples that hit, so empty ones don't darken the outline.
            // How much of the pixel is filled goes into alpha alone: 3 of 9 samples give 85.
            sum = sum * (1 / float(hits));
            cel.picture.at(x, y) = {toByte(sum.x), toByte(sum.y), toByte(sum.z),
                                    uint8_t(255 * covered / (fine * fine))};
        }
    }
    if (fire_.empty() || view.rider) return cel;
    const auto hueOf = [&](const Still::Face& face) {
        const Coat& burning = still_.coats[face.coat];
        return burning.stained > 0 ? burning.stain : Fire::common;
    };
    std::vector<std::pair<Vec, Fire>> fires;  // one for each hue
    // The share of a pixel's samples where nothing solid lies nearer than the fire, which lets
    // flames pass softly behind an edge. It reads samples, so the solid faces have to be drawn
    // first.
    const auto clear = [&](int x, int y, float depth) {
        return Fire::share(
            [&](int dx, int dy) { return samples[size_t(y * fine + dy) * w + x * fine + dx].depth <= depth; });
    };
    for (const auto& face : fire_) {
        Fire::Corner p[3];
        for (int i = 0; i < 3; ++i) {
            const auto& at = seen[face.corners[i]];
            const auto& c = still_.corners[face.corners[i]];
            // Places are divided down to pixels, but the depth stays in the measure of the
            // samples, because clear() compares the two.
            p[i] = {at.x / fine, at.y / fine, at.depth, c.normal.dot(eye), c.u, c.v};
        }
        const Vec hue = hueOf(face);
        auto fire = std::ranges::find(fires, hue, &std::pair<Vec, Fire>::first);
        // insert() may move the whole list, so the place it returns is used from here on.
        if (fire == fires.end()) fire = fires.insert(fires.end(), {hue, Fire(cel.picture.w, cel.picture.h, hue)});
        fire->second.add(p, clear);
    }
    for (const auto& [hue, fire] : fires) fire.over(cel.picture);
    return cel;
}

// Gives the triangles in the figure's measure, turned but not yet flattened. The rider's are
// added, so that mount and rider share one shadow.
std::vector<std::array<Vec, 3>> Portrait::shapeFrom(const View& view) const {
    const Turn turn(angleOf(view));
    std::vector<std::array<Vec, 3>> triangles;
    triangles.reserve(still_.faces.size());
    for (const auto& face : still_.faces) {
        auto& t = triangles.emplace_back();
        for (int i = 0; i < 3; ++i) t[i] = turn(still_.corners[face.corners[i]].at);
    }
    if (view.rider)
        for (const auto& triangle : *view.rider) {
            auto& t = triangles.emplace_back();
            for (int i = 0; i < 3; ++i) t[i] = turn(triangle[i]);
        }
    return triangles;
}

Cel Portrait::drawTouch(const View& view) const {
    return touchOf(shapeFrom(view), view.pixels, view.large ? before.y : viewer.y);
}

Cel Portrait::drawShadow(const View& view) const {
    const auto triangles = shapeFrom(view);
    // From near the light falls straight down and the shadow lies under the figure; otherwise
    // shadowOf() uses its own default light and slant.
    return view.large ? shadowOf(triangles, view.pixels, {0, 1, 0}, before.y) : shadowOf(triangles, view.pixels);
}

/// Light between two legs would lie on the floor like a stick.
static void closeGaps(std::vector<uint8_t>& covered, int wide) {
    constexpr int reach = 3;
    const int count = int(covered.size());
    for (int pass = 0; pass < 4; ++pass) {  // it grows along both axes, then shrinks again
        // A pass reads from this copy, or cells set a moment ago would spread on within the same
        // pass. Growing by 3 from both sides closes gaps of up to 6 cells, and the two shrinking
        // passes give the outline back.
        const std::vector<uint8_t> from = covered;
        for (int k = -reach; k <= reach; ++k) {
            // Cells are shifted in the flat list without regard to the ends of rows. The empty
            // margin that shadowOf() leaves is wider than reach, so nothing runs over into the
            // next row.
            const int by = pass % 2 ? k * wide : k, end = std::min(count, count - by);
            if (pass < 2)
                for (int i = std::max(0, -by); i < end; ++i) covered[i] |= from[i + by];
            else
                for (int i = std::max(0, -by); i < end; ++i) covered[i] &= from[i + by];
        }
    }
}

Cel shadowOf(const std::vector<std::array<Vec, 3>>& triangles, double pixels, const Vec& sun, float slant) {
    constexpr float reach = 5;  // pixels of softness around the feet
    const auto scale = float(pixels);
    const auto fallen = [&](Vec v) {  // along the sunlight onto the floor
        // A point slides away from the light in proportion to its height, so sun.y has to be above
        // zero. Points below the floor are treated as lying on it.
        const float high = std::max(0.f, v.y) / sun.y;
        return Corner{(v.x - sun.x * high) * scale, (v.z - sun.z * high) * slant * scale, 0};
    };
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const auto& t : triangles) {
        for (const Vec& v : t) {
            const Corner c = fallen(v);
            // Both the fallen point and the spot right below the corner count, because the two
            // layers drawn later use one each.
            left = std::min({left, c.x, v.x * scale}), right = std::max({right, c.x, v.x * scale});
            top = std::min({top, c.y, v.z * slant * scale}), bottom = std::max({bottom, c.y, v.z * slant * scale});
        }
    }
    Cel cel{{}, int(left - reach) - 1, int(top - reach) - 1};
    cel.picture = Picture(int(right + reach) + 2 - cel.x, int(bottom + reach) + 2 - cel.y);
    const int w = cel.picture.w, h = cel.picture.h, wide = w * 2, high = h * 2;
    std::vector<uint8_t> covered(size_t(wide) * high);
    std::vector<float> close(size_t(w) * h);
    for (const auto& t : triangles) {
        Corner p[3], q[3];
        float lowest = 1e9f;
        for (int i = 0; i < 3; ++i) {
            p[i] = fallen(t[i]);
            // The sunlight's shadow is kept at twice the picture's size for a smoother outline;
            // the darkness near the floor stays at its plain size, as it is blurred anyway.
            p[i].x = (p[i].x - float(cel.x)) * 2, p[i].y = (p[i].y - float(cel.y)) * 2;
            q[i] = {t[i].x * scale - float(cel.x), t[i].z * slant * scale - float(cel.y), 0};
            lowest = std::min(lowest, t[i].y);
        }
        each(p, wide, high, [&](size_t at, float, float) { covered[at] = 1; });
        // Full on the floor and gone at a height of 0.55; a triangle whose lowest corner is at
        // 0.11 gives 0.8.
        const float near = std::clamp(1 - lowest / 0.55f, 0.f, 1.f);
        if (near > 0) each(q, w, h, [&](size_t at, float, float) { close[at] = std::max(close[at], near); });
    }
    closeGaps(covered, wide);
    // what is close to the floor darkens it all around
    for (int pass = 0; pass < 2; ++pass) close = averaged(averaged(close, 1, 4), w, 2);
    for (int y = 0; y < h; ++y) {
        for (int x = 0; x < w; ++x) {
            int sum = 0;  // a pixel and half of its neighbours
            for (int dy = -1; dy <= 2; ++dy)
                for (int dx = -1; dx <= 2; ++dx)
                    if (const int cx = 2 * x + dx, cy = 2 * y + dy; cx >= 0 && cy >= 0 && cx < wide && cy < high)
                        sum += covered[size_t(cy) * wide + cx];
            // The window is 4 by 4 cells around the pixel's own 2 by 2, so a full one gives 0.5.
            // The two shades are joined by multiplying the light each lets through: 0.5 and 0.45
            // make 0.725, not 0.95.
            const float sunless = 0.5f * float(sum) / 16, dim = std::min(0.45f, 0.6f * close[size_t(y) * w + x]);
            const float alpha = (1 - (1 - sunless) * (1 - dim)) * 1.06f - 0.05f;  // what nobody sees takes no room
            if (alpha > 0.01f) cel.picture.at(x, y) = {16, 18, 28, uint8_t(255 * alpha)};
        }
    }
    return cel;
}

Cel touchOf(const std::vector<std::array<Vec, 3>>& triangles, double pixels, float slant) {
    constexpr double coarse = 2;                                   // nobody sees more of what is so soft
    constexpr float high = 0.09f, wide = 0.045f, darkest = 0.95f;  // in heroes' measures
    const auto scale = float(pixels / coarse);
    // The rim is one more than two reaches, room for the two passes of blur. With 100 pixels the
    // scale is 50, the reach 2 and the rim 5.
    const int reach = std::max(1, int(std::lround(wide * scale))), rim = 2 * reach + 1;
    struct Sole {
        Corner corners[3];
        float near;
    };
    std::vector<Sole> soles;
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const auto& t : triangles) {
        // 1 for a triangle that touches the floor, 0.5 with its lowest corner at 0.045, and from
        // 0.09 up it is left out.
        const float near = 1 - std::max(0.f, std::min({t[0].y, t[1].y, t[2].y})) / high;
        if (near <= 0) continue;
        auto& corners = soles.emplace_back(Sole{{}, near}).corners;
        for (int i = 0; i < 3; ++i) {
            corners[i] = {t[i].x * scale, t[i].z * slant * scale, 0};
            left = std::min(left, corners[i].x), right = std::max(right, corners[i].x);
            top = std::min(top, corners[i].y), bottom = std::max(bottom, corners[i].y);
        }
    }
    // Somebody high in the air touches nothing and gets an empty Cel. Without this the bounds
    // would still be at 1e9 when the picture is measured.
    if (soles.empty()) return {};
    Cel cel{{}, int(std::floor(left)) - rim, int(std::floor(top)) - rim};
    cel.picture = Picture(int(right) + rim + 2 - cel.x, int(bottom) + rim + 2 - cel.y);
    const int w = cel.picture.w, h = cel.picture.h;
    std::vector<float> close(size_t(w) * h);
    for (Sole& sole : soles) {
        for (Corner& c : sole.corners) c.x -= float(cel.x), c.y -= float(cel.y);
        each(sole.corners, w, h, [&](size_t at, float, float) { close[at] = std::max(close[at], sole.near); });
    }
    // Depth on the floor is foreshortened by the slant, so the blur is too, but it never falls
    // below one cell.
    const int deep = std::max(1, int(std::lround(float(reach) * slant)));
    for (int pass = 0; pass < 2; ++pass) close = averaged(averaged(close, 1, reach), w, deep);
    // Blurring thins small soles out, and the factor brings them back: from about 0.42 on a spot
    // has the full darkness of 0.95, an alpha of 242.
    for (size_t i = 0; i < close.size(); ++i)
        cel.picture.px[i] = {8, 8, 12, uint8_t(255 * darkest * std::min(1.f, 2.4f * close[i]))};
    return enlargedSoftly(cel, coarse);
}

}  // namespace art
