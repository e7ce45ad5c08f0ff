/*
 * Paints a part of the map's ground and lights it. The constructor samples `Ground` for every
 * pixel, looks again at sharp edges and grows the grass; `shade` then lowers what a pixel gets of
 * sun and sky, and `light` joins both into a picture, so it shows only the things shaded before
 * it. All layers share one index, y * w + x, on a canvas that reaches beyond `box` by `rim` on
 * each side.
 */
#include "art/maps/Canvas.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/render/Daylight.h"

namespace art {

Canvas::Canvas(const Ground& ground, Box box)
    : box(box),
      w(box.w + 2 * rim),
      h(box.h + 2 * rim),
      colours_(size_t(w) * h),
      glow_(colours_.size()),
      far_(colours_.size()) {
    const auto unit = [](int px, float size) { return float(px) / size; };
    const Ground::Part part(ground, unit(box.x - rim, unitPixels), unit(box.y - rim, aheadPixels),
                            unit(box.x + box.w + rim, unitPixels), unit(box.y + box.h + rim, aheadPixels));
    const auto at = [&](int x, int y, float dx, float dy) {
        return part.at((float(box.x + x - rim) + dx) / unitPixels, (float(box.y + y - rim) + dy) / aheadPixels);
    };
    std::vector<float> grass(colours_.size());
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const FloorSpot spot = at(x, y, 0.5f, 0.5f);
            const size_t i = size_t(y) * w + x;
            colours_[i] = spot.colour, grass[i] = spot.grass, glow_[i] = spot.glow, far_[i] = spot.far;
        }
    // sharp edges, such as those of stones, deserve a closer look
    const std::vector<Rgb> first = colours_;
    for (int y = 1; y + 1 < h; ++y)
        for (int x = 1; x + 1 < w; ++x) {
            const size_t i = size_t(y) * w + x;
            // Compares with `first`, not with `colours_`, so that pixels already smoothed do not
            // change how their neighbours are judged. Only the colour is sampled anew; glow, grass
            // and `far` keep the middle's.
            const auto differs = [&](size_t k) {
                return std::abs(first[i].r - first[k].r) + std::abs(first[i].b - first[k].b) > 0.11f;
            };
            if (!differs(i - 1) && !differs(i + 1) && !differs(i - size_t(w)) && !differs(i + size_t(w))) continue;
            colours_[i] = (at(x, y, 0.15f, 0.35f).colour + at(x, y, 0.65f, 0.15f).colour +
                           at(x, y, 0.85f, 0.65f).colour + at(x, y, 0.35f, 0.85f).colour) *
                          0.25f;
        }
    growGrass(grass);
    sun_.assign(colours_.size(), 1), sky_.assign(colours_.size(), 1);
}

void Canvas::shade(const Shade& s, int x, int y) {
    const int left = x + s.x * 2 - box.x + rim, top = y + s.y * 2 - box.y + rim;  // on the canvas
    // A cell is 2 pixels wide. The last 2 rows and columns are left out, as mixing needs the next
    // cell: with s.h = 10 the last offset is 17, in row 8, which mixes with row 9.
    for (int py = std::max(0, top); py < std::min(h, top + s.h * 2 - 2); ++py)
        for (int px = std::max(0, left); px < std::min(w, left + s.w * 2 - 2); ++px) {
            // halfway between the four nearest cells
            const size_t cell = size_t((py - top) / 2) * s.w + (px - left) / 2;
            const float u = (px - left) % 2 ? 0.75f : 0.25f, v = (py - top) % 2 ? 0.75f : 0.25f;
            const auto mixed = [&](const std::vector<uint8_t>& c) {
                return std::lerp(std::lerp(float(c[cell]), float(c[cell + 1]), u),
                                 std::lerp(float(c[cell + s.w]), float(c[cell + s.w + 1]), u), v) /
                       255;
            };
            const size_t at = size_t(py) * w + px;
            if (far_[at]) continue;
            // Shadows from the sun do not add up, the darkest counts; what hides the sky does,
            // each thing by its share.
            sun_[at] = std::min(sun_[at], mixed(s.sun)), sky_[at] *= mixed(s.sky);
        }
}

Picture Canvas::light(const Light& light, const Relight& relight, const Flames& flames) const {
    Picture result(box.w, box.h);
    for (int y = 0; y < box.h; ++y)
        for (int x = 0; x < box.w; ++x) {
            const size_t at = size_t(y + rim) * w + x + rim;
            const float sun = far_[at] ? 1 : relight.sunAt(box.x + x, box.y + y);
            Rgb c = light.sun * (sunward.y * sun_[at] * sun) + light.sky * (1.05f * sky_[at]);
            if (!far_[at]) c += flames.onGround(float(box.x + x), float(box.y + y)) * sky_[at];
            // Glow is added after the light, so it shows in the dark too.
            c = relight.ground(colours_[at], c, sun_[at] * sky_[at], box.x + x, box.y + y) + glow_[at];
            result.at(x, y) = {toByte(c.r), toByte(c.g), toByte(c.b), 255};
        }
    return result;
}

// Luck hangs on the cell of the map, not of the canvas, so canvases that overlap draw the same
// numbers for a blade.
void Canvas::growGrass(const std::vector<float>& grass) {
    constexpr int wide = 4, high = 3;  // one blade in each such cell of the map
    // One cell more to the top and left, as division of numbers below 0 rounds towards 0.
    const int top = (box.y - rim) / high - 1, left = (box.x - rim) / wide - 1;
    for (int cy = top; cy <= (box.y + box.h + rim) / high; ++cy)
        for (int cx = left; cx <= (box.x + box.w + rim) / wide; ++cx) {
            const int x = cx * wide + int(random(cx, cy, 101) * wide) - box.x + rim;
            const int y = cy * high + int(random(cx, cy, 102) * high) - box.y + rim;
            if (x < 0 || y < 0 || x >= w || y >= h || grass[size_t(y) * w + x] < 0.25f + 0.6f * random(cx, cy, 103))
                continue;
            const Rgb colour = colours_[size_t(y) * w + x];
            const int length = 3 + int(random(cx, cy, 104) * 6);
            const float lean = random(cx, cy, 105) * 1.2f - 0.6f, tone = 0.9f + 0.5f * random(cx, cy, 106);
            for (int i = 0; i < length; ++i) {
                const int px = x + int(lean * float(i)), py = y - i;
                // A blade grows upwards from its root, so `py` only falls and needs no test
                // against `h`.
                if (px < 0 || py < 0 || px >= w) break;
                Rgb& under = colours_[size_t(py) * w + px];
                // Brighter towards the tip; a quarter of what lies beneath shows through.
                under = mix(under, colour * (0.72f + (tone - 0.65f) * float(i) / float(length)), 0.75f);
            }
        }
}

}  // namespace art
