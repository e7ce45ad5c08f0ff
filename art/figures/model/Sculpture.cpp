#include "art/figures/model/Sculpture.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "art/figures/Retouch.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr int fine = 3;                       // samples along each side of a pixel
constexpr float up = 0.8660254f, slant = 0.5f;  // seen from 30 degrees above

const Vec sun = Vec{-0.55f, 0.75f, 0.55f}.unit(), eye = Vec{0, slant, up};

Colour lit(const Finish& f, Vec n) {
    if (n.dot(eye) < 0) n = -n;
    const float day = std::max(0.f, n.dot(sun) * 0.8f + 0.2f), sky = 0.5f + 0.5f * n.y;
    const Colour warm{1.12f, 1.05f, 0.92f}, cool{0.36f, 0.40f, 0.52f};
    const Vec half = (sun + eye).unit();
    const float spot = std::pow(std::max(0.f, n.dot(half)), 8 + 40 * f.gloss) * (0.08f + 0.9f * f.gloss);
    const float edge = std::pow(1 - std::max(0.f, n.dot(eye)), 3.f) * (0.18f + 0.3f * f.gloss);
    const float contrast = f.gloss > 0.4f ? day * day * 1.05f : day;
    const auto channel = [&](float c, float w, float k) {
        return c * (contrast * w + sky * k + f.shine) + spot * w + edge * (0.5f + 0.5f * c) * sky;
    };
    return {channel(f.colour.r, warm.r, cool.r), channel(f.colour.g, warm.g, cool.g),
            channel(f.colour.b, warm.b, cool.b)};
}

}  // namespace

void Sculpture::tube(const std::vector<Ring>& rings, const Surface& surface, int around) {
    Part part{{}, around, surface};
    const int last = int(rings.size()) - 1;
    const auto at = [&](int ring, int side) {
        const Ring& r = rings[std::clamp(ring, 0, last)];
        const float angle = 2 * pi * float(side) / float(around);
        return r.middle + r.a * std::cos(angle) + r.b * std::sin(angle);
    };
    for (int ring = 0; ring <= last; ++ring) {
        for (int side = 0; side <= around; ++side) {
            const Vec along = at(ring + 1, side) - at(ring - 1, side), across = at(ring, side + 1) - at(ring, side - 1);
            Vec normal = across.cross(along);
            if (normal.length() < 1e-7f) normal = along;
            if (normal.dot(at(ring, side) - rings[ring].middle) < 0) normal = -normal;
            part.vertices.push_back(
                {at(ring, side), normal.unit(), float(side) / float(around), float(ring) / float(last)});
        }
    }
    parts_.push_back(std::move(part));
}

void Sculpture::limb(const std::vector<Vec>& points, const std::vector<float>& radii, const Surface& surface) {
    std::vector<Ring> rings;
    Vec side{1, 0, 0};
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec along = (points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]).unit();
        side = side - along * along.dot(side);
        if (side.length() < 0.1f) side = Vec{0, 0, 1} - along * along.z;
        side = side.unit();
        rings.push_back({points[i], side * radii[i], along.cross(side) * radii[i]});
    }
    // round ends
    const auto cap = [](Ring r, Vec out, float radius) {
        return Ring{r.middle + out * (radius * 0.7f), r.a * 0.55f, r.b * 0.55f};
    };
    const Vec first = (points[0] - points[1]).unit(), end = (points.back() - points[points.size() - 2]).unit();
    rings.insert(rings.begin(), cap(rings.front(), first, radii.front()));
    rings.push_back(cap(rings.back(), end, radii.back()));
    rings.insert(rings.begin(), {rings.front().middle + first * (radii.front() * 0.2f), {}, {}});
    rings.push_back({rings.back().middle + end * (radii.back() * 0.2f), {}, {}});
    tube(rings, surface, 14);
}

void Sculpture::ball(Vec middle, Vec half, const Surface& surface) {
    ball(middle, {half.x, 0, 0}, {0, half.y, 0}, {0, 0, half.z}, surface);
}

void Sculpture::ball(Vec middle, Vec right, Vec high, Vec ahead, const Surface& surface) {
    std::vector<Ring> rings;
    constexpr int steps = 12;
    for (int i = 0; i <= steps; ++i) {
        const float angle = pi * float(i) / steps - pi / 2, wide = std::cos(angle);
        rings.push_back({middle + high * std::sin(angle), ahead * wide, right * wide});
    }
    tube(rings, surface, 20);  // u = 0 looks ahead, v = 0 is the lowest point
}

void Sculpture::turn(Vec axis, float angle, Vec around) {
    for (Part& part : parts_) {
        for (Vertex& v : part.vertices) {
            v.at = turned(v.at - around, axis, angle) + around;
            v.normal = turned(v.normal, axis, angle);
        }
    }
}

/// Triangles with a depth for every sample.
class Raster {
public:
    struct Corner {
        float x, y, depth;
        Vec normal;
        float u, v;
    };

    Raster(int left, int top, int right, int bottom)
        : left(left), top(top), w((right - left) * fine), h((bottom - top) * fine),
          depth(size_t(w) * h, -std::numeric_limits<float>::max()), colour(depth.size()), drawn(depth.size()) {}

    void add(const Sculpture& body, const Sculpture::View& view, bool visible) {
        const float pixels = float(view.pixels) * fine;
        const float angle = float(4 - view.direction) * pi / 4;
        for (const auto& part : body.parts_) {
            std::vector<Corner> corners;
            corners.reserve(part.vertices.size());
            for (const auto& v : part.vertices) {
                const Vec at = turned(v.at, {0, 1, 0}, angle), n = turned(v.normal, {0, 1, 0}, angle);
                corners.push_back({at.x * pixels - float(left * fine),
                                   (at.z * slant - at.y * up) * pixels - float(top * fine), at.z * up + at.y * slant, n,
                                   v.u, v.v});
            }
            const int row = part.around + 1;
            for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
                if (i % row == part.around) continue;
                triangle(corners[i], corners[i + 1], corners[i + row], part.surface, visible);
                triangle(corners[i + 1], corners[i + row + 1], corners[i + row], part.surface, visible);
            }
        }
    }

    Picture picture() const {
        Picture result(w / fine, h / fine);
        for (int y = 0; y < result.h; ++y) {
            for (int x = 0; x < result.w; ++x) {
                Colour sum;
                int hits = 0;
                for (int s = 0; s < fine * fine; ++s) {
                    const size_t i = size_t(y * fine + s / fine) * w + x * fine + s % fine;
                    if (drawn[i]) sum = sum + colour[i], ++hits;
                }
                if (!hits) continue;
                const auto byte = [&](float v) {
                    v /= float(hits);
                    return uint8_t(255 * std::clamp(v < 0.8f ? v : 0.8f + (v - 0.8f) * 0.5f, 0.f, 1.f) + 0.5f);
                };
                result.at(x, y) = {byte(sum.r), byte(sum.g), byte(sum.b), uint8_t(255 * hits / (fine * fine))};
            }
        }
        return result;
    }

    const int left, top, w, h;

private:
    void triangle(const Corner& a, const Corner& b, const Corner& c, const Surface& surface, bool visible) {
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-4f) return;
        const int x0 = std::max(0, int(std::min({a.x, b.x, c.x}))), x1 = std::min(w - 1, int(std::max({a.x, b.x, c.x})));
        const int y0 = std::max(0, int(std::min({a.y, b.y, c.y}))), y1 = std::min(h - 1, int(std::max({a.y, b.y, c.y})));
        for (int y = y0; y <= y1; ++y) {
            for (int x = x0; x <= x1; ++x) {
                const float px = float(x) + 0.5f, py = float(y) + 0.5f;
                const float wb = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) / area;
                const float wc = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) / area;
                const float wa = 1 - wb - wc;
                if (wa < 0 || wb < 0 || wc < 0) continue;
                const float far = a.depth * wa + b.depth * wb + c.depth * wc;
                const size_t i = size_t(y) * w + x;
                if (far <= depth[i]) continue;
                depth[i] = far;
                drawn[i] = visible;
                if (!visible) continue;
                const Vec n = (a.normal * wa + b.normal * wb + c.normal * wc).unit();
                colour[i] = lit(surface(a.u * wa + b.u * wb + c.u * wc, a.v * wa + b.v * wb + c.v * wc), n);
            }
        }
    }

    std::vector<float> depth;
    std::vector<Colour> colour;
    std::vector<uint8_t> drawn;
};

Cel Sculpture::draw(const View& view) const {
    const float angle = float(4 - view.direction) * pi / 4, pixels = float(view.pixels);
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const Part& part : parts_) {
        for (const Vertex& v : part.vertices) {
            const Vec at = turned(v.at, {0, 1, 0}, angle) * pixels;
            left = std::min(left, at.x), right = std::max(right, at.x);
            top = std::min(top, at.z * slant - at.y * up), bottom = std::max(bottom, at.z * slant - at.y * up);
        }
    }
    Raster raster(int(left) - 3, int(top) - 3, int(right) + 4, int(bottom) + 4);
    if (view.hider) raster.add(*view.hider, view, false);
    raster.add(*this, view, true);
    Cel body{raster.picture(), raster.left, raster.top};
    if (!view.shadow) return body;

    // everything falls along the sunlight onto the floor
    Sculpture fallen = *this;
    const Vec light = turned(sun, {0, 1, 0}, -angle);
    for (Part& part : fallen.parts_) {
        part.surface = [](float, float) { return Finish{}; };
        for (Vertex& v : part.vertices) {
            const float high = std::max(0.f, v.at.y) / light.y * 0.5f;
            v.at = {v.at.x - light.x * high, 0, v.at.z - light.z * high};
        }
    }
    View flat = view;
    flat.shadow = false, flat.hider = nullptr;
    Cel shadow = fallen.draw(flat);
    for (Pixel& p : shadow.picture.px) p = {0, 0, 0, uint8_t(p.a * 0.32f)};
    return over(shadow, body);
}

}  // namespace art
