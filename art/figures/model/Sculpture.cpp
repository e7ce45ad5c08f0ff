#include "art/figures/model/Sculpture.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "art/common/Sun.h"
#include "art/figures/model/Depth.h"
#include "art/figures/model/Portrait.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr int fine = 3;  // samples along each side of a pixel
constexpr float up = viewer.z, slant = viewer.y;

const Vec &sun = sunward, eye = viewer;

/// `sunny` is 0 in the shadow of another part.
Colour lit(const Finish& f, Vec n, float sunny) {
    if (n.dot(eye) < 0) n = -n;
    const float facing = n.dot(eye), sky = 0.5f + 0.5f * n.y;
    const Colour warm{1.12f, 1.05f, 0.92f}, cool{0.40f, 0.43f, 0.50f};
    const float spot = std::pow(std::max(0.f, n.dot((sun + eye).unit())), 8 + 40 * f.gloss) * (0.06f + 0.9f * f.gloss);
    const float edge = std::pow(1 - facing, 3.f) * (0.18f + 0.3f * f.gloss);
    float day = std::max(0.f, n.dot(sun) * 0.8f + 0.2f) * std::lerp(0.35f, 1.f, sunny);
    if (f.gloss > 0.4f) {  // metal mirrors a bright sky over dark land
        const float height = 2 * facing * n.y - eye.y;
        day = 0.45f * day + (height > 0 ? 0.32f + 0.4f * height : 0.12f + 0.1f * height);
    }
    const auto channel = [&](float c, float w, float k) {
        return c * (day * w + sky * k + f.shine) + spot * w + edge * (0.5f + 0.5f * c) * sky;
    };
    const Colour c{channel(f.colour.r, warm.r, cool.r), channel(f.colour.g, warm.g, cool.g),
                   channel(f.colour.b, warm.b, cool.b)};
    const float grey = (0.3f * c.r + 0.59f * c.g + 0.11f * c.b) * 0.14f;  // as muted as the land
    return c * 0.86f + Colour{grey, grey, grey};
}

/// A smooth curve through all points.
template <typename T>
std::vector<T> curve(const std::vector<T>& points) {
    if (points.size() < 3) return points;
    constexpr int steps = 4;
    const int last = int(points.size()) - 1;
    std::vector<T> result;
    for (int i = 0; i < last; ++i) {
        const T &a = points[std::max(0, i - 1)], &b = points[i], &c = points[i + 1], &d = points[std::min(last, i + 2)];
        for (int k = 0; k < steps; ++k) {
            const float t = float(k) / steps;
            result.push_back(b + (c - a) * (t / 2) + (a * 2 - b * 5 + c * 4 - d) * (t * t / 2) +
                             (b * 3 - a - c * 3 + d) * (t * t * t / 2));
        }
    }
    result.push_back(points.back());
    return result;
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

void Sculpture::limb(const std::vector<Vec>& corners, const std::vector<float>& widths, const Surface& surface) {
    const std::vector<Vec> points = curve(corners);
    const std::vector<float> radii = curve(widths);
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

std::vector<std::array<Vec, 3>> Sculpture::triangles(float fat) const {
    std::vector<std::array<Vec, 3>> result;
    for (const Part& part : parts_) {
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
    Raster(int left, int top, int right, int bottom)
        : left(left), top(top), w((right - left) * fine), h((bottom - top) * fine), samples(size_t(w) * h) {}

    void add(const Sculpture& body, const Sculpture::View& view, bool visible) {
        const float pixels = float(view.pixels) * fine, angle = float(4 - view.direction) * pi / 4;
        const float c = std::cos(angle), s = std::sin(angle);
        std::vector<Corner> corners;
        for (const auto& part : body.parts_) {
            corners.clear();
            for (const auto& v : part.vertices) {
                const Vec n{v.normal.x * c + v.normal.z * s, v.normal.y, v.normal.z * c - v.normal.x * s};
                // what hides is a little slimmer than what is seen, so that no gap shows between two parts
                const Vec at = Vec{v.at.x * c + v.at.z * s, v.at.y, v.at.z * c - v.at.x * s} -
                               n * (visible ? 0 : 0.6f / float(view.pixels));
                corners.push_back({at.x * pixels - float(left * fine),
                                   (at.z * slant - at.y * up) * pixels - float(top * fine), at.z * up + at.y * slant, n,
                                   v.u, v.v});
            }
            const Surface* surface = visible ? &part.surface : nullptr;
            const int row = part.around + 1;
            for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
                if (i % row == part.around) continue;
                triangle(corners[i], corners[i + 1], corners[i + row], surface);
                triangle(corners[i + 1], corners[i + row + 1], corners[i + row], surface);
            }
        }
    }

    /// `shade` is in the measure of the model, seen from here.
    Picture picture(const Depth& shade, float pixels) const {
        Picture result(w / fine, h / fine);
        for (int y = 0; y < result.h; ++y) {
            for (int x = 0; x < result.w; ++x) {
                Colour sum;
                int hits = 0, covered = 0;
                for (int i = 0; i < fine * fine; ++i)
                    covered += samples[size_t(y * fine + i / fine) * w + x * fine + i % fine].surface != nullptr;
                if (!covered) continue;
                // every other sample tells the colour; at an edge the rest when none of them does
                for (int i = 0; i < 2 * fine * fine && !(i == fine * fine + 1 && hits); i += 2) {
                    const int k = i % (fine * fine);
                    const Sample& s = samples[size_t(y * fine + k / fine) * w + x * fine + k % fine];
                    if (!s.surface) continue;
                    const float sx = (float(x + left) + 0.5f) / pixels, sy = (float(y + top) + 0.5f) / pixels,
                                depth = s.depth / (pixels * fine);
                    const Vec normal = s.normal.unit(), at{sx, depth * slant - sy * up, sy * slant + depth * up};
                    sum = sum + lit((*s.surface)(s.u, s.v), normal, shade.lit(at, normal)), ++hits;
                }
                if (!hits) continue;
                const auto byte = [&](float v) {
                    v /= float(hits);
                    return uint8_t(255 * std::clamp(v < 0.8f ? v : 0.8f + (v - 0.8f) * 0.5f, 0.f, 1.f) + 0.5f);
                };
                result.at(x, y) = {byte(sum.r), byte(sum.g), byte(sum.b), uint8_t(255 * covered / (fine * fine))};
            }
        }
        return result;
    }

    const int left, top, w, h;

private:
    struct Corner {
        float x, y, depth;
        Vec normal;
        float u, v;
    };
    struct Sample {
        float depth = -std::numeric_limits<float>::max();
        const Surface* surface = nullptr;
        Vec normal;
        float u = 0, v = 0;
    };

    void triangle(const Corner& a, const Corner& b, const Corner& c, const Surface* surface) {
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-4f) return;
        const int x0 = std::max(0, int(std::min({a.x, b.x, c.x}))),
                  x1 = std::min(w - 1, int(std::max({a.x, b.x, c.x})));
        const int y0 = std::max(0, int(std::min({a.y, b.y, c.y}))),
                  y1 = std::min(h - 1, int(std::max({a.y, b.y, c.y})));
        const float stepB = (c.y - a.y) / area, stepC = -(b.y - a.y) / area;
        for (int y = y0; y <= y1; ++y) {
            const float px = float(x0) + 0.5f - a.x, py = float(y) + 0.5f - a.y;
            const float firstB = (px * (c.y - a.y) - py * (c.x - a.x)) / area;
            const float firstC = ((b.x - a.x) * py - (b.y - a.y) * px) / area;
            float from = 0, to = float(x1 - x0);  // where all three weights are positive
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
                if (near <= s.depth) continue;
                s = {near, surface, a.normal * wa + b.normal * wb + c.normal * wc, a.u * wa + b.u * wb + c.u * wc,
                     a.v * wa + b.v * wb + c.v * wc};
            }
        }
    }

    std::vector<Sample> samples;
};

Cel Sculpture::draw(const View& view) const {
    const float angle = float(4 - view.direction) * pi / 4, pixels = float(view.pixels);
    const Turn turn(angle);
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const Part& part : parts_) {
        for (const Vertex& v : part.vertices) {
            const Vec at = turn(v.at) * pixels;
            left = std::min(left, at.x), right = std::max(right, at.x);
            top = std::min(top, at.z * slant - at.y * up), bottom = std::max(bottom, at.z * slant - at.y * up);
        }
    }
    Raster raster(int(left) - 3, int(top) - 3, int(right) + 4, int(bottom) + 4);
    if (view.hider) raster.add(*view.hider, view, false);
    raster.add(*this, view, true);
    Still shape{.coats = {{}}};
    for (const auto& triangle : triangles()) {
        const auto first = uint32_t(shape.corners.size());
        for (const Vec& corner : triangle) shape.corners.push_back({turn(corner), {}});
        shape.faces.push_back({{first, first + 1, first + 2}, 0});
    }
    return {raster.picture(Depth(shape, sun, 1.3f / pixels), pixels), raster.left, raster.top};
}

Cel Sculpture::drawShadow(const View& view) const {
    std::vector<std::array<Vec, 3>> shape = triangles();
    const Turn turn(float(4 - view.direction) * pi / 4);
    for (auto& triangle : shape)
        for (Vec& corner : triangle) corner = turn(corner);
    return shadowOf(shape, view.pixels);
}

}  // namespace art
