#pragma once
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "art/figures/model/Face.h"
#include "art/figures/model/Head.h"
#include "art/sheets/ladies/Silk.h"
#include "art/sheets/paint/Painting.h"

/// What those have in common who paint features on a head.
namespace art::features {

using Line = std::vector<Spot>;  // x toward his left, y up: the measure of a head, 0 between the eyes

inline Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }
inline Line mirrored(Line line, float side) {
    for (Spot& s : line) s.x *= side;
    return line;
}
inline Line curve(const Line& points, bool closed) { return smooth(points, closed, 8); }

/// The painter's hand: brushes, and how colour is laid on.
class Hand {
public:
    /// `length` is that of the face below the eyes.
    Hand(Painting& painting, const Head& head, const std::function<Spot(Vec)>& seen, float length)
        : seen(seen), painting(painting), head(head), length(length) {
        const Spot a = seen({0, 0, 0.8f}), b = seen({0, -0.5f, 0.8f});
        unit = 2 * std::hypot(a.x - b.x, a.y - b.y);
    }
    /// Where the skin lies at `x`, `y` of the face.
    Spot on(Spot s) const {
        if (s.y < 0) s.y *= length;
        float z = 0.85f;
        for (int i = 0; i < 5; ++i) {
            const Vec way = Vec{s.x, s.y, z}.unit();
            const float r = radius(way);
            z = std::sqrt(std::max(0.04f, r * r - s.x * s.x - s.y * s.y));
        }
        return seen({s.x, s.y, z});
    }
    /// The same by angles: from the middle of the face, and above the eyes.
    Spot toward(float around, float high) const {
        const Vec way = Head::Way{around, high}.direction();
        return seen(way * radius(way));
    }
    /// An area within a smooth outline; `soft` is how far its edge fades.
    Painting::Cut area(const Line& outline, float soft) const { return shape(placed(curve(outline, true)), soft); }
    /// A stroke that is pressed most at `press` of its length and ends in points.
    Painting::Cut stroke(const Line& way, float wide, float soft, float press = 0.5f, float end = 0.05f) const {
        return drawn(placed(curve(way, false)), wide, soft, press, end);
    }
    /// The same through places of the picture.
    Painting::Cut drawn(const Line& line, float wide, float soft, float press = 0.5f, float end = 0.05f) const {
        Line left, right;
        const size_t last = line.size() - 1;
        for (size_t i = 0; i <= last; ++i) {
            const Spot a = line[i ? i - 1 : 0], b = line[std::min(last, i + 1)];
            const float far = std::max(1e-4f, std::hypot(b.x - a.x, b.y - a.y)), t = float(i) / float(last),
                        near = t < press ? t / press : (1 - t) / (1 - press),
                        half = 0.5f * unit * wide * (end + (1 - end) * std::sqrt(std::clamp(near, 0.f, 1.f)));
            const Spot out{-(b.y - a.y) / far * half, (b.x - a.x) / far * half};
            left.push_back({line[i].x + out.x, line[i].y + out.y});
            right.push_back({line[i].x - out.x, line[i].y - out.y});
        }
        left.insert(left.end(), right.rbegin(), right.rend());
        return shape(left, soft);
    }
    /// Covers what is there.
    void lay(const Painting::Cut& cut, Colour c, float strength = 1) const {
        each(cut, strength, [&](Colour was, float t) { return mixed(was, c, t); });
    }
    /// A transparent dark colour: what is below stays visible.
    void glaze(const Painting::Cut& cut, Colour c, float strength = 1) const {
        each(cut, strength, [&](Colour was, float t) {
            return Colour{was.r * (1 + (c.r - 1) * t), was.g * (1 + (c.g - 1) * t), was.b * (1 + (c.b - 1) * t)};
        });
    }
    /// Light that falls there.
    void light(const Painting::Cut& cut, Colour c, float strength = 1) const {
        each(cut, strength, [&](Colour was, float t) {
            return Colour{1 - (1 - was.r) * (1 - c.r * t), 1 - (1 - was.g) * (1 - c.g * t),
                          1 - (1 - was.b) * (1 - c.b * t)};
        });
    }
    /// Only what lies within the other one as well.
    static Painting::Cut within(Painting::Cut cut, const Painting::Cut& other) {
        for (int y = 0; y < cut.mask.h; ++y)
            for (int x = 0; x < cut.mask.w; ++x)
                cut.mask.at(x, y) *= other.mask.safe(x + cut.x - other.x, y + cut.y - other.y);
        return cut;
    }

    Painting::Cut shape(const Line& outline, float soft) const {
        const float blur = soft * unit, room = 2 * blur + 2;
        float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
        for (const Spot& s : outline)
            left = std::min(left, s.x), right = std::max(right, s.x), top = std::min(top, s.y),
            bottom = std::max(bottom, s.y);
        Painting::Cut cut =
            painting.cut({left - room, top - room, right - left + 2 * room, bottom - top + 2 * room}, [&](cairo_t* c) {
                for (const Spot& s : outline) cairo_line_to(c, s.x, s.y);
                cairo_close_path(c), cairo_fill(c);
            });
        if (blur > 0.6f && cut.mask.w) cut.mask = cut.mask.blurred(blur);
        return cut;
    }
    const std::function<Spot(Vec)>& seen;

private:
    float radius(Vec way) const {
        const float around = std::abs(std::atan2(way.x, way.z)) / 3.14159265f;
        float low = 0, high = 1;
        for (int i = 0; i < 10; ++i) {
            const float t = (low + high) / 2;
            (t * (0.42f + 0.58f * t * t) < around ? low : high) = t;
        }
        return head.radius(0.5f + std::copysign(low / 2, way.x), (std::asin(way.y) + 1.25f) / (1.5707963f + 1.25f));
    }
    Line placed(Line line) const {
        for (Spot& s : line) s = on(s);
        return line;
    }
    template <typename Fn>
    void each(const Painting::Cut& cut, float strength, const Fn& change) const {
        for (int y = 0; y < cut.mask.h; ++y)
            for (int x = 0; x < cut.mask.w; ++x) {
                const float t = std::min(1.f, cut.mask.at(x, y) * strength);
                if (t <= 0) continue;
                Colour& c = painting.px[size_t(cut.y + y) * painting.window.w + cut.x + x];
                c = change(c, t);
            }
    }

    Painting& painting;
    const Head& head;
    float length, unit;
};

}  // namespace art::features
