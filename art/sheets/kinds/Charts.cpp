#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"

namespace art {
namespace {

using namespace look;

const Tint kInk{0x2f2114u}, kWash{0x4b6152u};

/// A peak in ink on a map: washed at its top, open at its foot, strokes down its shaded side.
void peak(Canvas& c, float x, float y, float size, uint32_t seed) {
    const float high = size * (1 + 0.2f * noise(float(seed), 1.3f, 11)),
                lean = size * 0.16f * noise(float(seed), 4.1f, 12);
    const Mask body = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - size * 0.62f, y);
        cairo_curve_to(k, x - size * 0.4f, y - high * 0.3f, x - size * 0.24f + lean, y - high, x + lean, y - high);
        cairo_curve_to(k, x + size * 0.22f + lean, y - high, x + size * 0.4f, y - high * 0.25f, x + size * 0.66f, y);
        cairo_close_path(k);
        cairo_fill(k);
    });
    c.fill(body, Tint(0xd9bd8b));  // hides what is farther
    c.fade(body, kWash.with(0.85f), Tint(0xcdb07c, 0.f));
    const Mask strokes = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, size * 0.035f);
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        for (int i = 0; i < 5; ++i) {
            const float t = 0.12f + 0.16f * float(i), sx = x + lean + size * (0.06f + 0.5f * t);
            cairo_move_to(k, sx - size * 0.02f, y - high * (0.96f - t * 0.62f));
            cairo_line_to(k, sx + size * 0.05f, y - high * (0.62f - t * 0.55f));
        }
        cairo_stroke(k);
    }) * body;
    c.fill(strokes, kInk.with(0.45f));
    const Mask line = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, std::max(1.2f, size * 0.04f));
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        cairo_move_to(k, x - size * 0.58f, y - size * 0.06f);
        cairo_curve_to(k, x - size * 0.4f, y - high * 0.3f, x - size * 0.24f + lean, y - high, x + lean, y - high);
        cairo_curve_to(k, x + size * 0.22f + lean, y - high, x + size * 0.4f, y - high * 0.25f, x + size * 0.6f,
                       y - size * 0.08f);
        cairo_stroke(k);
    });
    c.fill(line, kInk.with(0.8f));
}

/// The known world, painted on old silk: mountains in the north and west, two rivers, the sea in the east.
Painted chart(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float w = c.w(), h = c.h();
    c.paint([&](float x, float y) {
        const float stain = 0.5f + 0.6f * layeredNoise(x / 90, y / 90, 5, 3),
                    weave = 0.025f * std::sin(x * 2.2f) * std::sin(y * 2.2f);
        const float edge = std::min({x, y, w - x, h - y}) / 70;
        Tint silk = mix(Tint(0xe6cd9c), Tint(0xc39a63), std::clamp(stain + weave, 0.f, 1.f));
        return mix(Tint(0x7a5228), silk, std::clamp(0.45f + edge, 0.f, 1.f));
    });
    const auto shore = [&](float y) {
        return w * (0.86f + 0.03f * std::sin(y / h * 7)) + 18 * layeredNoise(y / 40, 2, 4, 8);
    };
    const auto until = [&](float beyond, float soft) {  // the land, and as much of the sea
        return c
            .shape([&](cairo_t* k) {
                cairo_move_to(k, 0, 0);
                for (float y = 0; y <= h; y += 2) cairo_line_to(k, shore(y) + beyond, y);
                cairo_line_to(k, 0, h), cairo_close_path(k), cairo_fill(k);
            })
            .blurred(soft * float(c.detail()));
    };
    const Mask land = until(-3, 3), sea = until(3, 8), inland = until(-26, 14);
    const auto river = [&](std::initializer_list<std::pair<float, float>> points, float width) {
        const std::vector<std::pair<float, float>> p(points);
        const auto along = [&](cairo_t* k, float thick) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            cairo_set_line_join(k, CAIRO_LINE_JOIN_ROUND);
            cairo_set_line_width(k, thick);
            cairo_move_to(k, p[0].first * w, p[0].second * h);
            for (size_t i = 1; i + 2 < p.size(); i += 3)
                cairo_curve_to(k, p[i].first * w, p[i].second * h, p[i + 1].first * w, p[i + 1].second * h,
                               p[i + 2].first * w, p[i + 2].second * h);
            cairo_stroke(k);
            // it widens where it meets the sea
            const float y = p.back().second * h, x = shore(y), half = thick / 2;
            cairo_move_to(k, x - 44, y);
            cairo_curve_to(k, x - 20, y + half * 0.8f, x - 10, y + half, x + 2, y + half + 12);
            cairo_curve_to(k, x + 22, y + half + 4, x + 22, y - half - 4, x + 2, y - half - 12);
            cairo_curve_to(k, x - 10, y - half, x - 20, y - half * 0.8f, x - 44, y), cairo_fill(k);
        };
        c.fill(c.shape([&](cairo_t* k) { along(k, width + 2.4f); }) * land, kInk.with(0.55f));
        c.fill(c.shape([&](cairo_t* k) { along(k, width); }) * sea, Tint(0x7fa29a));
        c.fill(c.shape([&](cairo_t* k) { along(k, width * 0.35f); }) * inland, Tint(0xb7cdb9, 0.7f));
    };
    // both spring up behind the western range, which hides where they begin
    river({{0.07f, 0.33f}, {0.2f, 0.37f}, {0.26f, 0.16f}, {0.4f, 0.3f}, {0.52f, 0.44f}, {0.7f, 0.37f}, {0.88f, 0.37f}},
          8);
    river({{0.085f, 0.83f}, {0.2f, 0.72f}, {0.34f, 0.92f}, {0.5f, 0.8f}, {0.64f, 0.7f}, {0.7f, 0.77f}, {0.87f, 0.77f}},
          10);
    c.paint([&](float x, float y) {
        const float out = x - shore(y);
        if (out < 0) return Tint(0, 0, 0, 0);
        const float wave = std::sin(y / 4.5f + 1.6f * std::sin(x / 11));
        return mix(Tint(0x6f9490), Tint(0x2f5a60), std::clamp(out / 90 + 0.18f * wave, 0.f, 1.f))
            .with(std::min(0.78f, 0.3f + out / 30));
    });
    std::minstd_rand dice(7);
    const auto roll = [&](float from, float to) { return from + (to - from) * float(dice() % 10007) / 10007; };
    struct Place {
        float x, y, size;
    };
    std::vector<Place> peaks;
    const auto range = [&](float x0, float y0, float x1, float y1, float wide, int count, float size) {
        for (int i = 0; i < count; ++i) {
            const float t = (float(i) + roll(0, 1)) / float(count), off = roll(-wide, wide);
            peaks.push_back({(x0 + (x1 - x0) * t) * w + off * (y1 - y0) * w, (y0 + (y1 - y0) * t) * h + off * h,
                             size * roll(0.7f, 1.15f) * (1 - 0.35f * std::abs(t - 0.5f) * 2)});
        }
    };
    range(0.05f, 0.2f, 0.8f, 0.2f, 0.05f, 34, 44);   // the north
    range(0.06f, 0.3f, 0.1f, 0.92f, 0.05f, 20, 46);  // the west
    range(0.62f, 0.6f, 0.8f, 0.62f, 0.05f, 12, 38);  // before the sea
    range(0.3f, 0.93f, 0.6f, 0.95f, 0.02f, 11, 32);
    std::sort(peaks.begin(), peaks.end(), [](const Place& a, const Place& b) { return a.y < b.y; });
    for (size_t i = 0; i < peaks.size(); ++i) peak(c, peaks[i].x, peaks[i].y, peaks[i].size, uint32_t(i) * 3 + 1);
    // a wall along the northern range
    const auto wallAt = [&](float t) {
        return std::pair{(0.1f + 0.7f * t) * w, h * (0.265f + 0.014f * std::sin(t * 19) + 0.01f * std::sin(t * 41))};
    };
    const Mask wall = c.shape([&](cairo_t* k) {
        for (float t = 0; t <= 1; t += 0.004f) {
            const auto [x, y] = wallAt(t);
            cairo_rectangle(k, x, y - (int(t * 250) % 2 ? 7 : 5), w * 0.0032f, 7);
        }
        for (float t = 0.04f; t < 1; t += 0.16f) {
            const auto [x, y] = wallAt(t);
            cairo_rectangle(k, x - 5, y - 14, 11, 16), cairo_rectangle(k, x - 7, y - 16, 15, 4);
        }
        cairo_fill(k);
    });
    c.outline(wall, 1, kInk.with(0.8f));
    c.fill(wall, Tint(0xb7905a));
    const struct {
        float x, y, wide, high;
        int count;
    } woods[] = {{0.3f, 0.42f, 0.1f, 0.05f, 34},
                 {0.64f, 0.4f, 0.08f, 0.04f, 24},
                 {0.5f, 0.68f, 0.09f, 0.05f, 28},
                 {0.2f, 0.66f, 0.05f, 0.05f, 16},
                 {0.76f, 0.82f, 0.05f, 0.05f, 16}};
    std::vector<Place> trees;
    for (const auto& wood : woods)
        for (int i = 0; i < wood.count; ++i) {
            const float a = roll(0, 6.28f), r = std::sqrt(roll(0, 1));
            trees.push_back({(wood.x + wood.wide * r * std::cos(a)) * w, (wood.y + wood.high * r * std::sin(a)) * h,
                             roll(4.2f, 6.2f)});
        }
    std::sort(trees.begin(), trees.end(), [](const Place& a, const Place& b) { return a.y < b.y; });
    for (const auto& [x, y, size] : trees) {  // a crown of two washes in an ink line, on its trunk
        const auto crown = [&](float wide, float off) {
            return c.shape(
                [&](cairo_t* k) { cairo_arc(k, x + off, y + off, size * wide, 0, 2 * M_PI), cairo_fill(k); });
        };
        const Mask whole = crown(1, 0);
        c.fill(c.box(x - 0.8f, y + size * 0.8f, 1.6f, size), kInk.with(0.8f));
        c.outline(whole, 1, kInk.with(0.75f));
        c.fill(whole, Tint(0xc3b27c));
        c.fill(crown(0.85f, size * 0.3f) * whole, kWash.with(0.75f));
    }
    for (const auto& [text, x, y] :
         {std::tuple{"北岭", 0.835f, 0.07f}, {"西山", 0.17f, 0.5f}, {"东海", 0.915f, 0.3f}, {"南泽", 0.84f, 0.83f}}) {
        const std::string name = text;
        for (size_t i = 0; i < 2; ++i)
            c.fill(c.text(name.substr(i * 3, 3), x * w - 12, y * h + 24 * float(i), 24, 24), kInk.with(0.72f));
    }
    const Mask border = c.box(9, 9, w - 18, h - 18, 3) - c.box(11, 11, w - 22, h - 22, 2);
    c.fill(border + (c.box(14, 14, w - 28, h - 28, 2) - c.box(15, 15, w - 30, h - 30, 2)), kInk.with(0.55f));
    // a seal, as its owner would set it
    const float side = 34, sx = w - 30 - side, sy = h - 30 - side;
    c.fill(c.box(sx, sy, side, side, 4), Tint(0xa8241a, 0.92f));
    c.fill(c.text("秦", sx + 4, sy + 4, side - 8, side - 8), Tint(0xf0d8a8));
    return {c.finished(), {}};
}

/// A place to travel to, as a small model of it: `city`, or `fort` of the siege.
Painted site(const Entry& e) {
    Canvas c(e.w, e.h);
    const float w = c.w(), x0 = w / 2, foot = c.h() * 0.8f;
    const bool fort = e.has("fort");
    c.fill(c.ellipse(x0, foot, w * 0.46f, w * 0.13f).blurred(8), kInk.with(0.35f));
    // in the ink and the washes of the map on which it stands
    const auto draw = [&](const Mask& shape, Tint wash) {
        c.outline(shape, 1.5f, kInk.with(0.85f));
        c.fill(shape, Tint(0xe2ca98));
        c.fade(shape, wash.with(0.95f), wash.with(0.5f));
    };
    const auto block = [&](float x, float y, float width, float high, Tint made) {
        draw(c.box(x - width / 2, y - high, width, high, 1), made);
    };
    const auto roof = [&](float x, float y, float width, float high, Tint tiles) {
        draw(c.shape([&](cairo_t* k) { roofAt(k, x, y, width, high), cairo_fill(k); }), tiles);
    };
    const Tint stone{0xa98f6a}, lacquer{0x9a3f2a}, tiles{fort ? 0x55584cu : 0xa87524u};
    for (const float side : {-1.f, 1.f}) {
        const float x = x0 + side * w * 0.33f;
        block(x, foot - w * 0.02f, w * 0.17f, w * 0.34f, stone);
        block(x, foot - w * 0.36f, w * 0.12f, w * 0.08f, lacquer);
        roof(x, foot - w * 0.43f, w * 0.2f, w * 0.06f, tiles);
    }
    block(x0, foot, w * 0.62f, w * 0.24f, stone);
    for (int i = -4; i <= 4; ++i) block(x0 + float(i) * w * 0.068f, foot - w * 0.235f, w * 0.036f, w * 0.035f, stone);
    const Mask arch = c.shape([&](cairo_t* k) {
        cairo_arc(k, x0, foot - w * 0.1f, w * 0.065f, M_PI, 0);
        cairo_line_to(k, x0 + w * 0.065f, foot), cairo_line_to(k, x0 - w * 0.065f, foot);
        cairo_close_path(k), cairo_fill(k);
    });
    c.fill(arch, kInk.with(0.9f));
    block(x0, foot - w * 0.26f, w * 0.34f, w * 0.12f, lacquer);
    roof(x0, foot - w * 0.38f, w * 0.46f, w * 0.09f, tiles);
    block(x0, foot - w * 0.47f, w * 0.2f, w * 0.08f, lacquer);
    roof(x0, foot - w * 0.55f, w * 0.3f, w * 0.08f, tiles);
    if (fort)
        for (const float side : {-1.f, 1.f}) {
            const float x = x0 + side * w * 0.2f, y = foot - w * 0.62f;
            c.fill(c.box(x - 1, y, 2, w * 0.36f), Tint(0x2a1608));
            const Mask flag = c.shape([&](cairo_t* k) {
                cairo_move_to(k, x, y), cairo_line_to(k, x + side * w * 0.14f, y + w * 0.04f);
                cairo_line_to(k, x, y + w * 0.1f), cairo_close_path(k), cairo_fill(k);
            });
            draw(flag, Tint(0xa8241a));
        }
    return {c.finished(), {}};
}

}  // namespace

KindTable chartKinds() { return {{"chart", chart}, {"site", site}}; }

}  // namespace art
