/*
 * Scales drawings, restores their contrast, splits off shadows and lays pictures over one another.
 * A Cel pairs a picture with the position of its corner, and functions that widen or merge
 * pictures move that corner along, so that the content stays in place. Scaling first widens a
 * drawing to a grid on which the scale yields whole pixels; sharpening comes after it, at the
 * final size. The halo is the blurred alpha of a drawing, coloured and laid beneath it.
 */
#include "art/figures/Retouch.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

uint8_t byte(float value) { return uint8_t(std::clamp(value, 0.f, 255.f) + 0.5f); }

/// Takes a rectangle around the drawing whose borders fall on whole pixels at both sizes.
Cel aligned(const Cel& cel, int grid) {
    // floor rounds negative values down as well, where integer division would round towards zero;
    // negated twice, it rounds up. With grid 5, x = -1 and margin 2, -3 becomes -5 and not 0.
    const auto down = [grid](int v) { return int(std::floor(double(v) / grid)) * grid; };
    const int margin = 2;  // the filter reaches this far
    const int left = down(cel.x - margin), top = down(cel.y - margin);
    const int right = -down(-(cel.x + cel.picture.w + margin)), bottom = -down(-(cel.y + cel.picture.h + margin));
    Cel result{Picture(right - left, bottom - top), left, top};
    result.picture.draw(cel.picture, cel.x - left, cel.y - top);
    return result;
}

// Finds the smallest grid whose product with the scale is whole: 0.6 gives 5, as 5 * 0.6 = 3. If
// none below 40 fits, it settles for 40, and enlargedSoftly rounds what is left over.
int gridOf(double scale) {
    int grid = 1;
    while (grid < 40 && std::abs(grid * scale - std::round(grid * scale)) > 1e-6) ++grid;
    return grid;
}

/// Raises the contrast of colours against their surroundings and steepens the outline.
void sharpen(Picture& picture) {
    // Neighbours are read from this copy, or pixels already sharpened would feed into the later
    // ones.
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
                    // Transparent neighbours weigh nothing, so their colour cannot bleed in. The
                    // pixel itself has alpha above 0, which keeps `sum` from being zero.
                    const float weight = float(q.a) / float(1 + dx * dx + dy * dy);
                    sum += weight, r += weight * q.r, g += weight * q.g, b += weight * q.b;
                }
            }
            constexpr float strength = 0.9f;
            const auto push = [&](uint8_t value, float around) {
                return byte(float(value) + strength * (float(value) - around / sum));
            };
            // A value of 120 amid a mean of 100 becomes 138. Alpha up to 52 falls to 0, and from
            // 203 on it reaches 255.
            p = {push(p.r, r), push(p.g, g), push(p.b, b), byte((float(p.a) - 127.5f) * 1.7f + 127.5f)};
        }
    }
}

}  // namespace

Picture takeShadow(Picture& picture) {
    Picture shadow(picture.w, picture.h);
    for (size_t i = 0; i < picture.px.size(); ++i) {
        Pixel& p = picture.px[i];
        if (p.a == 0 || p.a > 180 || std::max({p.r, p.g, p.b}) > 6) continue;
        shadow.px[i] = {0, 0, 0, uint8_t(std::min<int>(p.a, 100))};
        p = {};
    }
    return shadow;
}

void brighten(Picture& picture, float light) {
    for (Pixel& p : picture.px) p = {byte(float(p.r) * light), byte(float(p.g) * light), byte(float(p.b) * light), p.a};
}

Pixel pixelOf(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255}; }

Cel over(const Cel& below, const Cel& above) {
    const int left = std::min(below.x, above.x), top = std::min(below.y, above.y);
    const int right = std::max(below.x + below.picture.w, above.x + above.picture.w);
    const int bottom = std::max(below.y + below.picture.h, above.y + above.picture.h);
    Cel result{Picture(right - left, bottom - top), left, top};
    for (const Cel* cel : {&below, &above}) result.picture.draw(cel->picture, cel->x - left, cel->y - top);
    return result;
}

std::vector<float> averaged(const std::vector<float>& values, int step, int half) {
    std::vector<float> sums(values.size());
    const int count = int(values.size());
    // Adds the whole array to itself, shifted by one offset after another. What lies beyond the
    // ends counts as 0 while the divisor stays the same: 0, 0, 9, 0, 0 with `half` 1 becomes 0, 3,
    // 3, 3, 0.
    for (int by = -half * step; by <= half * step; by += step)
        for (int i = std::max(0, -by), end = std::min(count, count - by); i < end; ++i) sums[i] += values[i + by];
    for (float& sum : sums) sum /= float(2 * half + 1);
    return sums;
}

Cel withHalo(const Cel& cel, Pixel colour) {
    // Two passes of 5 pixels spread alpha by 10, which this margin can hold. It also separates the
    // rows: `averaged` knows no row ends and would otherwise carry light from one row into the
    // next.
    constexpr int reach = 11;
    const int w = cel.picture.w + 2 * reach, h = cel.picture.h + 2 * reach;
    std::vector<float> alpha(size_t(w) * h);
    for (int y = 0; y < cel.picture.h; ++y)
        for (int x = 0; x < cel.picture.w; ++x) alpha[size_t(y + reach) * w + x + reach] = cel.picture.at(x, y).a;
    for (int pass = 0; pass < 2; ++pass)  // two along each axis come close to a round blur
        alpha = averaged(averaged(alpha, 1, reach / 2), w, reach / 2);
    Cel halo{Picture(w, h), cel.x - reach, cel.y - reach};
    for (size_t i = 0; i < alpha.size(); ++i) {  // between legs and feathers it stays dark, or nobody could tell them
        const float inside = std::clamp((alpha[i] - 130) / 70, 0.f, 1.f);
        // The light fades out between 130 and 200 of blurred alpha: 165 keeps half of 125, stored
        // as 62.
        if (const float a = std::min(alpha[i], 125.f) * (1 - inside); a >= 9)
            halo.picture.px[i] = {colour.r, colour.g, colour.b, uint8_t(a)};
    }
    return over(halo, cel);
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
