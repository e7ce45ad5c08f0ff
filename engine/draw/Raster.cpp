#include "engine/draw/Raster.h"

#include <cstring>

namespace {

/// The four channels of a pixel side by side.
using Lanes = uint16_t __attribute__((vector_size(8)));
using Bytes = uint8_t __attribute__((vector_size(4)));

Lanes spread(uint32_t pixel) {
    Bytes bytes;
    std::memcpy(&bytes, &pixel, 4);
    return __builtin_convertvector(bytes, Lanes);
}
uint32_t packed(Lanes lanes) {
    const Bytes bytes = __builtin_convertvector(lanes, Bytes);
    uint32_t pixel;
    std::memcpy(&pixel, &bytes, 4);
    return pixel;
}
Lanes same(int value) {
    const auto v = uint16_t(value);
    return Lanes{v, v, v, v};
}
Lanes times(Lanes a, Lanes b) {  // of 255
    const Lanes v = a * b + same(128);
    return (v + (v >> 8)) >> 8;
}
Lanes mix(Lanes a, Lanes b, int t) { return (a * same(256 - t) + b * same(t)) >> 8; }  // t of 256

/// A value that changes evenly over a triangle.
struct Slope {
    float start, perX, perY;
    float at(float x, float y) const { return start + perX * x + perY * y; }
};

struct Sampler {
    const Bitmap& image;

    /// u and v in 1/256 texels, counted from the middle of the first one.
    Lanes operator()(int u, int v) const {
        const int fu = u & 255, fv = v & 255;
        const uint32_t *upper = row(v >> 8), *lower = row((v >> 8) + 1);
        const int left = std::clamp(u >> 8, 0, image.width - 1), right = std::clamp((u >> 8) + 1, 0, image.width - 1);
        if (fu == 0 && fv == 0) return spread(upper[left]);
        return mix(mix(spread(upper[left]), spread(upper[right]), fu),
                   mix(spread(lower[left]), spread(lower[right]), fu), fv);
    }
    const uint32_t* row(int y) const {
        return image.pixels.data() + ptrdiff_t(std::clamp(y, 0, image.height - 1)) * image.width;
    }
};

void over(uint32_t& pixel, Lanes color) {
    const Lanes sum = color + times(spread(pixel), same(255 - color[3]));
    pixel = packed(sum > 255 ? same(255) : sum);
}

void triangle(Bitmap& target, const Bitmap* source, const Device::Corner& a, const Device::Corner& b,
              const Device::Corner& c) {
    const Vec2 ab = b.at - a.at, ac = c.at - a.at;
    const float area = ab.x * ac.y - ab.y * ac.x;
    if (std::abs(area) < 1e-6f) return;
    const auto slope = [&](float atA, float atB, float atC) {
        const float toB = atB - atA, toC = atC - atA;
        const float perX = (toB * ac.y - toC * ab.y) / area, perY = (toC * ab.x - toB * ac.x) / area;
        return Slope{atA - perX * a.at.x - perY * a.at.y, perX, perY};
    };
    const float width = source ? float(source->width) : 0, height = source ? float(source->height) : 0;
    const Slope u = slope(a.texel.x * width, b.texel.x * width, c.texel.x * width);
    const Slope v = slope(a.texel.y * height, b.texel.y * height, c.texel.y * height);
    const bool plain = a.color == b.color && a.color == c.color;
    const Slope channels[4] = {slope(a.color.r, b.color.r, c.color.r), slope(a.color.g, b.color.g, c.color.g),
                               slope(a.color.b, b.color.b, c.color.b), slope(a.color.a, b.color.a, c.color.a)};
    const Lanes ink{a.color.r, a.color.g, a.color.b, a.color.a};

    // a pixel belongs to the triangle that holds its middle; on an edge, to the one below or right of it
    const Device::Corner* edges[3][2] = {{&a, &b}, {&b, &c}, {&c, &a}};
    for (auto& e : edges)
        if (e[0]->at.y > e[1]->at.y) std::swap(e[0], e[1]);  // shared edges are walked alike from both sides
    const auto [low, high] = std::minmax({a.at.y, b.at.y, c.at.y});
    const int last = int(std::ceil(std::min(high, float(target.height)) - 0.5f));
    for (int y = int(std::ceil(std::max(low, 0.f) - 0.5f)); y < last; ++y) {
        const float middle = float(y) + 0.5f;
        float from = 1e9f, to = -1e9f;
        for (const auto& [p, q] : edges) {
            if (middle < p->at.y || middle >= q->at.y) continue;
            const float x = p->at.x + (middle - p->at.y) * (q->at.x - p->at.x) / (q->at.y - p->at.y);
            from = std::min(from, x);
            to = std::max(to, x);
        }
        if (from >= to) continue;
        const int first = int(std::ceil(std::max(from, 0.f) - 0.5f)),
                  end = int(std::ceil(std::min(to, float(target.width)) - 0.5f));
        uint32_t* row = target.pixels.data() + ptrdiff_t(y) * target.width;
        // texels in 1/65536, rounded to 1/256 when they are read
        int64_t uAt = int64_t((u.at(float(first) + 0.5f, middle) - 0.5f) * 65536) + 128;
        int64_t vAt = int64_t((v.at(float(first) + 0.5f, middle) - 0.5f) * 65536) + 128;
        const auto uStep = int64_t(u.perX * 65536), vStep = int64_t(v.perX * 65536);
        for (int x = first; x < end; ++x, uAt += uStep, vAt += vStep) {
            Lanes color = ink;
            if (!plain)
                for (int i = 0; i < 4; ++i)
                    color[i] = uint16_t(std::clamp(channels[i].at(float(x) + 0.5f, middle) + 0.5f, 0.f, 255.f));
            if (source) color = times(Sampler{*source}(int(uAt >> 8), int(vAt >> 8)), color);
            over(row[x], color);
        }
    }
}

}  // namespace

void rasterize(Bitmap& target, const Bitmap* source, std::span<const Device::Corner> corners,
               std::span<const int> triangles) {
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        triangle(target, source, corners[size_t(triangles[i])], corners[size_t(triangles[i + 1])],
                 corners[size_t(triangles[i + 2])]);
}
