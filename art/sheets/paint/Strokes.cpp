/*
 * Repaints a finished picture as brushwork, from the broadest brush to the finest. A copy of the
 * untouched picture gives each stroke its colour and, through Flow, its direction, while the
 * painting itself is covered round after round. In a round strokeAt first plans the strokes
 * against the painting as it stands; then they are shuffled, sorted into bands of rows and drawn
 * in parallel. Planning has to end before drawing starts, since one reads the pixels that the
 * other writes.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "art/sheets/paint/Painting.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

float luma(Colour c) { return 0.3f * c.r + 0.55f * c.g + 0.15f * c.b; }

/// Which way a picture changes, as its mean around each point.
struct Flow {
    // Squares and product of the slope, not the slope itself: the two sides of a thin line slope
    // opposite ways and would cancel in a blur, while their squares add up.
    Mask xx, xy, yy;

    explicit Flow(const std::vector<Colour>& px, int w, int h) : xx(w, h), xy(w, h), yy(w, h) {
        eachRow(h, [&](int y) {
            for (int x = 0; x < w; ++x) {
                const auto light = [&](int dx, int dy) {
                    return luma(px[size_t(std::clamp(y + dy, 0, h - 1)) * w + std::clamp(x + dx, 0, w - 1)]);
                };
                const float falling = light(1, 1) - light(-1, -1), rising = light(1, -1) - light(-1, 1),
                            gx = light(1, 0) - light(-1, 0) + 0.5f * (falling + rising),
                            gy = light(0, 1) - light(0, -1) + 0.5f * (falling - rising);
                xx.at(x, y) = gx * gx, xy.at(x, y) = gx * gy, yy.at(x, y) = gy * gy;
            }
        });
    }
    Flow(const Flow& fine, float radius)
        : xx(fine.xx.blurred(radius)), xy(fine.xy.blurred(radius)), yy(fine.yy.blurred(radius)) {}

    size_t index(float x, float y) const {
        return size_t(std::clamp(int(y), 0, xx.h - 1)) * xx.w + std::clamp(int(x), 0, xx.w - 1);
    }
    /// Along what changes least.
    float angle(float x, float y) const {
        const size_t i = index(x, y);
        // Half the arctangent is the way of the steepest change, and a quarter turn more runs
        // along the edge. With xx = 1 and the others 0, an upright edge, this gives pi / 2: the
        // stroke stands upright too.
        return 0.5f * std::atan2(2 * xy.v[i], xx.v[i] - yy.v[i]) + pi / 2;
    }
    /// How much it changes in one way only: 0 to 1.
    float order(float x, float y) const {
        const size_t i = index(x, y);
        // The small addend keeps even ground, where all three are 0, from dividing 0 by 0; its
        // order is then 0.
        return std::hypot(xx.v[i] - yy.v[i], 2 * xy.v[i]) / (xx.v[i] + yy.v[i] + 1e-6f);
    }
};

struct Stroke {
    // In pixels, `half` is half the length and `wide` half the breadth. A `half` of 0 means that
    // there is no stroke.
    float x = 0, y = 0, angle = 0, bend = 0, half = 0, wide = 0;
    Colour color;
    uint32_t seed = 0;
};

/// A stroke at that place in the mean colour under the brush; none where the painting is near enough to what is `seen`.
Stroke strokeAt(float x, float y, float radius, float tolerance, uint32_t seed, const Flow& flow,
                const std::vector<Colour>& seen, const std::vector<Colour>& painted) {
    Stroke stroke{.x = x, .y = y, .angle = flow.angle(x, y), .seed = seed};
    const float along = std::cos(stroke.angle), down = std::sin(stroke.angle), reach = std::max(1.f, radius * 0.28f);
    Colour sum;
    float missed = 0;
    for (float b = -reach; b <= reach; b += reach)
        for (float a = -2 * reach; a <= 2 * reach; a += reach) {
            const size_t i = flow.index(x + a * along - b * down, y + a * down + b * along);
            const Colour is = seen[i], now = painted[i];
            sum = sum + is;
            missed += std::abs(is.r - now.r) + std::abs(is.g - now.g) + std::abs(is.b - now.b);
        }
    constexpr float places = 15;
    // With a tolerance of 0 this never holds, so the first brush lays a stroke in every cell of
    // its grid.
    if (missed / places < tolerance) return stroke;
    stroke.half = radius * (1.1f + 2.2f * flow.order(x, y) * dice(seed + 2) + 0.5f * dice(seed + 3));
    stroke.wide = radius * (0.42f + 0.2f * dice(seed + 4));
    float turn = flow.angle(x + along * stroke.half, y + down * stroke.half) - stroke.angle;
    // A stroke looks the same in both directions, so whole half turns are dropped: 3.0 becomes 3.0
    // - 3.14 = -0.14.
    turn -= pi * std::round(turn / pi);
    // The middle line is bend * far * far, with a slope of 2 * bend * half at its end. Dividing by
    // 2 * half makes that slope the turn, held within 0.8.
    stroke.bend = std::clamp(turn, -0.8f, 0.8f) / (2 * stroke.half);
    // no two strokes have the same colour: it breaks to the warm and to the cool side
    const Colour mean = sum * (1 / places);
    // Dark colours shift less: black gets a quarter of the shift, and from a luma of about 0.47 on
    // it is whole.
    const float warm = (dice(seed + 5) - 0.5f) * 0.085f * std::min(1.f, 0.25f + luma(mean) * 1.6f);
    stroke.color = Colour{mean.r + warm, mean.g + 0.15f * warm, mean.b - warm} * (0.935f + 0.13f * dice(seed + 6));
    return stroke;
}

/// Draws what of a stroke lies between two rows.
void draw(const Stroke& k, std::vector<Colour>& px, int w, int from, int to) {
    const float along = std::cos(k.angle), down = std::sin(k.angle), more = k.wide * 1.3f + 1,
                reachX = std::abs(along) * k.half + more, reachY = std::abs(down) * k.half + more;
    for (int y = std::max(from, int(k.y - reachY)); y < std::min(to, int(k.y + reachY) + 2); ++y)
        for (int x = std::max(0, int(k.x - reachX)); x < std::min(w, int(k.x + reachX) + 2); ++x) {
            const float dx = float(x) - k.x, dy = float(y) - k.y, far = dx * along + dy * down;
            const float t = far / k.half, u = (dy * along - dx * down - k.bend * far * far) / k.wide;
            if (std::abs(t) > 1 || std::abs(u) > 1) continue;
            // hairs of the brush: some run dry toward its end
            const float hair = dice(k.seed * 31 + 17 * uint32_t((u + 1) * std::clamp(k.wide * 0.9f, 2.f, 9.f)));
            // The throw for a hair depends on the place across the stroke only, so a hair keeps
            // its wetness as a line along it. A dry one still covers 0.35 as much as a wet one.
            const float wet = std::clamp((0.25f + 0.6f * hair - 0.25f * t) * 4, 0.f, 1.f),
                        end = std::clamp((1 - std::abs(t) - 0.35f * u * u) * 4.9f, 0.f, 1.f),
                        side = std::clamp((1 - std::abs(u)) * k.wide * 0.8f + 0.15f, 0.f, 1.f),
                        cover = end * side * (0.35f + 0.65f * wet);
            Colour& c = px[size_t(y) * w + x];
            c = c * (1 - cover) + k.color * ((0.955f + 0.09f * hair) * cover);
        }
}

}  // namespace

void layStrokes(Painting& painting, const std::function<float(float x, float y)>& care) {
    const Window& window = painting.window;
    const int w = window.w, h = window.h;
    const float unit = float(h) / 720;  // brushes are as large as the picture wants them, however near the scene is
    const std::vector<Colour> seen = painting.px;
    const Flow fine(seen, w, h);
    struct Brush {
        float radius, tolerance;
    };
    for (const Brush& brush : {Brush{17, 0}, {8.5f, 0.105f}, {4.2f, 0.135f}, {2.1f, 0.15f}, {1.25f, 0.18f}}) {
        const float radius = brush.radius * unit, step = radius * 0.57f;
        // The radii fall, so the first brush that is too fine ends the loop. With 360 rows unit is
        // 0.5: the brush of 2.1 still has 1.05 pixels, that of 1.25 only 0.63.
        if (radius < 1) break;  // finer than the picture
        const Flow flow(fine, std::max(1.2f, brush.radius * 0.45f) * unit);
        const int columns = int(float(w) / step) + 1, lines = int(float(h) / step) + 1;
        std::vector<Stroke> strokes(size_t(columns) * lines);
        eachRow(lines, [&](int line) {
            for (int column = 0; column < columns; ++column) {
                const uint32_t seed = uint32_t(brush.radius * 100) * 7919 + uint32_t(line * columns + column) * 13;
                const float x = (float(column) + dice(seed)) * step, y = (float(line) + dice(seed + 1)) * step;
                // Where care is 1 the tolerance shrinks to 0.6 of itself, 0.105 to 0.063, and more
                // strokes are laid; where it is 0 it grows to 1.6 times.
                const float patience = 1.6f - care(window.x(int(x)), window.y(int(y)));
                strokes[size_t(line) * columns + column] =
                    strokeAt(x, y, radius, brush.tolerance * patience, seed, flow, seen, painting.px);
            }
        });
        std::erase_if(strokes, [](const Stroke& stroke) { return stroke.half == 0; });
        // In the order of the grid strokes would lap like roof tiles. The bands all keep this one
        // shuffled order, so a stroke across a border overlaps its neighbours alike on both sides.
        std::ranges::sort(strokes, {}, [](const Stroke& stroke) { return dice(stroke.seed + 9); });
        // every core has its own band of the picture, and lays all strokes there one after the other
        constexpr int bands = 40;
        // Rounded up, so that the bands reach the last row: 730 rows give 19 each, and the last
        // band, which would start at row 741, stays empty.
        const int high = (h + bands - 1) / bands;
        std::array<std::vector<uint32_t>, bands> inBand;
        for (uint32_t i = 0; i < strokes.size(); ++i) {
            const Stroke& stroke = strokes[i];
            // One pixel more than the reach in draw, which goes one row past its own. With less, a
            // stroke would be cut off at the border of a band.
            const float reach = stroke.half + stroke.wide * 1.3f + 2;
            const int last = std::min(bands - 1, int(stroke.y + reach) / high);
            for (int band = std::max(0, int(stroke.y - reach) / high); band <= last; ++band)
                inBand[size_t(band)].push_back(i);
        }
        std::vector<std::function<bool()>> jobs;
        for (int band = 0; band < bands; ++band)
            jobs.push_back([&, band] {
                for (const uint32_t i : inBand[size_t(band)])
                    draw(strokes[i], painting.px, w, band * high, std::min(h, (band + 1) * high));
                return true;
            });
        // The jobs refer to the strokes and bands of this round, so they have to be done before it
        // ends.
        inParallel(jobs);
    }
}

}  // namespace art
