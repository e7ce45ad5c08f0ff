/*
 * Paints shaded colours into a window of pixels whose shades are asked for in the scene's own
 * coordinates. `cut` draws a shape into a mask just large enough for its frame and remembers where
 * it lies; `rim` derives edge strips from it and `lay` blends colour through either. Larger areas
 * are split into groups of rows that are handed out as parallel jobs, so a shade must cope with
 * being called from several at once.
 */
#include "art/sheets/paint/Painting.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "art/figures/model/Shapes.h"
#include "art/sheets/paint/Canvas.h"

namespace art {

float dice(uint32_t n) {
    // Scrambles the bits so that neighbouring numbers give unrelated results, the same on each
    // run. The last 24 bits fit a float exactly, so the result is below 1.
    n = (n ^ n >> 16) * 0x7feb352du;
    n = (n ^ n >> 15) * 0x846ca68bu;
    return float((n ^ n >> 16) & 0xffffff) / 0x1000000;
}

void eachRow(int count, const std::function<void(int)>& row) {
    constexpr int together = 8;
    std::vector<std::function<bool()>> jobs;
    for (int first = 0; first < count; first += together)
        jobs.push_back([&row, first, count] {
            for (int i = first; i < std::min(count, first + together); ++i) row(i);
            return true;
        });
    inParallel(jobs);
}

Painting::Cut Painting::cut(const Frame& around, const std::function<void(cairo_t*)>& draw) const {
    const float s = window.scale;
    // Clamping to the window lets `lay` write without checking bounds; the 2 extra pixels make up
    // for rounding down.
    const int left = std::max(0, int((around.x - window.left) * s)),
              top = std::max(0, int((around.y - window.top) * s)),
              right = std::min(window.w, int((around.x + around.w - window.left) * s) + 2),
              bottom = std::min(window.h, int((around.y + around.h - window.top) * s) + 2);
    if (right <= left || bottom <= top) return {};
    // Detail 1 makes the canvas's points equal to pixels.
    const Canvas part(right - left, bottom - top, 1);
    return {part.shape([&](cairo_t* k) {
                // Cairo applies the last of these first: subtract the window's origin, scale, then
                // subtract the cut's corner.
                cairo_translate(k, -left, -top), cairo_scale(k, s, s), cairo_translate(k, -window.left, -window.top);
                draw(k);
            }),
            left, top};
}

Painting::Cut Painting::rim(const Cut& shape, float right, float down) const {
    const auto pixels = [&](float points) {
        // Rounds away from zero, so a thin rim keeps at least one pixel and its direction.
        // Shifting right leaves a strip on the left.
        return int(std::copysign(std::ceil(std::abs(points) * window.scale), points));
    };
    return {shape.mask - shape.mask.moved(pixels(right), pixels(down)), shape.x, shape.y};
}

void Painting::paint(const Shade& shade) {
    eachRow(window.h, [&](int row) {
        for (int column = 0; column < window.w; ++column)
            blend(size_t(row) * window.w + column, shade(window.x(column), window.y(row)));
    });
}

void Painting::lay(const Cut& shape, const Shade& shade) {
    const auto row = [&](int y) {
        for (int x = 0; x < shape.mask.w; ++x) {
            const float cover = std::min(1.f, shape.mask.at(x, y));
            if (cover <= 0) continue;
            const Tint color = shade(window.x(shape.x + x), window.y(shape.y + y));
            blend(size_t(shape.y + y) * window.w + shape.x + x, color.with(color.a * cover));
        }
    };
    constexpr int small = 100000;  // pixels; to start helpers takes longer
    // A mask of 400 by 250 is exactly at the limit and stays on this thread.
    if (shape.mask.w * shape.mask.h > small) return eachRow(shape.mask.h, row);
    for (int y = 0; y < shape.mask.h; ++y) row(y);
}

void Painting::lay(const Cut& shape, Tint color) {
    lay(shape, [color](float, float) { return color; });
}

void Painting::spot(float x, float y, float radius, Tint color) {
    // A spot beyond the window gets equal bounds on that axis, so the loops do nothing.
    const auto inside = [&](float at, int end) { return std::clamp(int(at * window.scale), 0, end); };
    const int left = inside(x - radius - window.left, window.w), right = inside(x + radius - window.left, window.w),
              top = inside(y - radius - window.top, window.h), bottom = inside(y + radius - window.top, window.h);
    for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column) {
            const float near = 1 - std::hypot(window.x(column) - x, window.y(row) - y) / radius;
            if (near <= 0) continue;
            const float power = near * near * color.a;
            Colour& c = px[size_t(row) * window.w + column];
            // Screens the light over the colour: 0.5 lit by 0.5 gives 0.75, and light up to 1
            // cannot push it past white.
            c = {1 - (1 - c.r) * (1 - color.r * power), 1 - (1 - c.g) * (1 - color.g * power),
                 1 - (1 - c.b) * (1 - color.b * power)};
        }
}

Picture Painting::finished() const {
    Picture picture(window.w, window.h);
    std::ranges::transform(px, picture.px.begin(), pixelOf);
    return picture;
}

}  // namespace art
