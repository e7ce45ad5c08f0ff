#include "art/figures/Retouch.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

struct Hsv {
    float hue, saturation, value;
};

Hsv hsv(Pixel p) {
    const float r = p.r / 255.f, g = p.g / 255.f, b = p.b / 255.f;
    const float high = std::max({r, g, b}), low = std::min({r, g, b}), span = high - low;
    float hue = 0;
    if (span > 0) {
        if (high == r) hue = 60 * (g - b) / span;
        if (high == g) hue = 60 * (b - r) / span + 120;
        if (high == b) hue = 60 * (r - g) / span + 240;
    }
    return {hue < 0 ? hue + 360 : hue, high > 0 ? span / high : 0, high};
}

uint8_t byte(float value) { return uint8_t(std::clamp(value, 0.f, 255.f) + 0.5f); }

/// Takes a rectangle around the drawing whose borders fall on whole pixels at both sizes.
Cel aligned(const Cel& cel, int grid) {
    const auto down = [grid](int v) { return int(std::floor(double(v) / grid)) * grid; };
    const int margin = 2;  // the filter reaches this far
    const int left = down(cel.x - margin), top = down(cel.y - margin);
    const int right = -down(-(cel.x + cel.picture.w + margin)), bottom = -down(-(cel.y + cel.picture.h + margin));
    Cel result{Picture(right - left, bottom - top), left, top};
    result.picture.draw(cel.picture, cel.x - left, cel.y - top);
    return result;
}

int gridOf(double scale) {
    int grid = 1;
    while (grid < 40 && std::abs(grid * scale - std::round(grid * scale)) > 1e-6) ++grid;
    return grid;
}

/// Raises the contrast of colours against their surroundings and steepens the outline.
void sharpen(Picture& picture) {
    const Picture before = picture;
    for (int y = 0; y < picture.h; ++y) {
        for (int x = 0; x < picture.w; ++x) {
            Pixel& p = picture.at(x, y);
            if (p.a == 0) continue;
            float sum = 0, r = 0, g = 0, b = 0;
            for (int dy = -2; dy <= 2; ++dy) {
                for (int dx = -2; dx <= 2; ++dx) {
                    if (x + dx < 0 || y + dy < 0 || x + dx >= picture.w || y + dy >= picture.h) continue;
                    const Pixel& q = before.at(x + dx, y + dy);
                    const float weight = float(q.a) / float(1 + dx * dx + dy * dy);
                    sum += weight, r += weight * q.r, g += weight * q.g, b += weight * q.b;
                }
            }
            constexpr float strength = 0.9f;
            const auto push = [&](uint8_t value, float around) {
                return byte(float(value) + strength * (float(value) - around / sum));
            };
            p = {push(p.r, r), push(p.g, g), push(p.b, b), byte((float(p.a) - 127.5f) * 1.7f + 127.5f)};
        }
    }
}

}  // namespace

Picture takeShadow(Picture& picture) {
    Picture shadow(picture.w, picture.h);
    for (size_t i = 0; i < picture.px.size(); ++i) {
        Pixel& p = picture.px[i];
        if (p.a == 0 || p.a > 105 || p.r > 2 || p.g > 2 || p.b > 2) continue;
        shadow.px[i] = p;
        p = {};
    }
    return shadow;
}

void dye(Picture& picture, Pixel colour) {
    for (Pixel& p : picture.px) {
        if (p.a == 0) continue;
        const Hsv c = hsv(p);
        const bool skin = c.hue > 12 && c.hue < 42 && c.saturation > 0.3f && c.value > 0.28f;
        if (skin) continue;
        // the dye takes the place of the cloth's own colour; folds and gleams stay, and gleams turn white
        const float light = std::pow(c.value * (1 - c.saturation * 0.25f), 0.72f) * 1.35f;
        const float gleam = std::clamp((light - 0.85f) * 1.6f, 0.f, 0.75f);
        const auto mix = [&](uint8_t channel) { return byte(float(channel) * light * (1 - gleam) + 255 * gleam); };
        p = {mix(colour.r), mix(colour.g), mix(colour.b), p.a};
    }
}

void shade(Picture& picture, Pixel colour, float light) {
    for (Pixel& p : picture.px)
        p = {byte(float(p.r * colour.r) / 255 * light), byte(float(p.g * colour.g) / 255 * light),
             byte(float(p.b * colour.b) / 255 * light), p.a};
}

Cel enlargedSoftly(const Cel& cel, double scale) {
    const Cel from = aligned(cel, gridOf(scale));
    const auto size = [scale](int v) { return int(std::lround(v * scale)); };
    return {from.picture.scaled(size(from.picture.w), size(from.picture.h)), size(from.x), size(from.y)};
}

Cel enlarged(const Cel& cel, double scale) {
    Cel result = enlargedSoftly(cel, scale);
    sharpen(result.picture);
    return result;
}

}  // namespace art
