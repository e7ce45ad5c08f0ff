#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <random>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"

namespace art {
namespace {

using namespace look;

const Tint kInk{0x2f2114u}, kWash{0x4b6152u};

/// A peak in ink on a map: washed at its top, open at its foot, strokes down its shaded side.
void peak(Canvas& c, float x, float y, float size, uint32_t seed, Tint wash) {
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
    c.fade(body, wash.with(0.85f), Tint(0xcdb07c, 0.f));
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

/// How far a place of the map lies out at sea, in points; less than nothing on land. The land is one island of its own
/// shape, with a gulf in the south, and small ones around it.
float offshore(float x, float y) {
    constexpr struct {
        float x, y, wide, high;
    } lands[] = {{335, 92, 168, 58},  {118, 208, 92, 78}, {182, 320, 112, 70}, {315, 212, 140, 84},
                 {470, 190, 104, 78}, {520, 270, 66, 70}, {530, 330, 74, 52},  {372, 376, 26, 13},
                 {66, 66, 32, 15},    {100, 88, 12, 7},   {588, 92, 20, 11},   {604, 232, 10, 16}};
    constexpr float kMelt = 9;  // how softly they flow together
    float sum = 0;
    for (const auto& land : lands) {
        const float far = std::hypot((x - land.x) / land.wide, (y - land.y) / land.high) - 1;
        sum += std::exp(-far * std::min(land.wide, land.high) / kMelt);
    }
    return -kMelt * std::log(std::max(sum, 1e-30f)) + 13 * layeredNoise(x / 34, y / 34, 4, 8);
}

/// The known world, painted on old silk: an island with snow in the north, sand in the west, fire in the east and a
/// marsh in the south.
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
    // a stream springs up below the snow and passes the city on its way to the gulf
    for (const auto& [width, colour] : {std::pair{9.f, kInk.with(0.55f)}, {6.6f, Tint(0x7fa29a)}})
        c.fill(c.shape([&, thick = width](cairo_t* k) {
            cairo_set_line_width(k, thick), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            cairo_move_to(k, 0.39f * w, 0.24f * h);
            cairo_curve_to(k, 0.31f * w, 0.36f * h, 0.40f * w, 0.42f * h, 0.36f * w, 0.54f * h);
            cairo_curve_to(k, 0.345f * w, 0.61f * h, 0.39f * w, 0.63f * h, 0.412f * w, 0.69f * h), cairo_stroke(k);
        }),
               colour);
    c.paint([&](float x, float y) {
        const float out = offshore(x, y);
        if (out < -1.5f) return Tint(0, 0, 0, 0);
        if (out < 0.5f) return kInk.with(0.7f);
        const float ripple = std::max(0.f, std::cos(out * 0.7f)) * std::clamp(1 - out / 34, 0.f, 1.f),
                    wave = std::sin(y / 4.5f + 1.6f * std::sin(x / 11));
        const Tint deep = mix(Tint(0x86a89c), Tint(0x3d6a6c), std::clamp(out / 60 + 0.08f * wave, 0.f, 1.f));
        return mix(deep, Tint(0xc3d3ba), 0.4f * ripple).with(0.88f);
    });
    std::minstd_rand dice(7);
    const auto roll = [&](float from, float to) { return from + (to - from) * float(dice() % 10007) / 10007; };
    struct Place {
        float x, y, size;
    };
    std::vector<std::pair<Place, Tint>> peaks;
    const auto range = [&](float x0, float y0, float x1, float y1, float wide, int count, float size, Tint wash) {
        for (int i = 0; i < count; ++i) {
            const float t = (float(i) + roll(0, 1)) / float(count), x = (x0 + (x1 - x0) * t) * w,
                        y = (y0 + (y1 - y0) * t + roll(-wide, wide)) * h;
            peaks.push_back({{x, y, size * roll(0.7f, 1.15f) * (1 - 0.35f * std::abs(t - 0.5f) * 2)}, wash});
        }
    };
    range(0.30f, 0.20f, 0.76f, 0.20f, 0.05f, 24, 42, Tint(0xf4f6f0));  // under snow
    range(0.66f, 0.62f, 0.86f, 0.60f, 0.04f, 11, 38, Tint(0xa8402a));  // they burn
    range(0.08f, 0.60f, 0.15f, 0.86f, 0.03f, 8, 27, kWash);
    peaks.push_back({{372, 382, 24}, kWash}), peaks.push_back({{62, 76, 24}, Tint(0xf4f6f0)});
    std::erase_if(peaks, [](const auto& each) {
        const auto& [x, y, size] = each.first;
        return offshore(x - size * 0.6f, y) > -2 || offshore(x + size * 0.6f, y) > -2;
    });
    std::sort(peaks.begin(), peaks.end(), [](const auto& a, const auto& b) { return a.first.y < b.first.y; });
    for (size_t i = 0; i < peaks.size(); ++i)
        peak(c, peaks[i].first.x, peaks[i].first.y, peaks[i].first.size, uint32_t(i) * 3 + 1, peaks[i].second);
    for (int i = 0; i < 17; ++i) {  // dunes, each a long back and a steep lee
        const float x = roll(0.08f, 0.28f) * w, y = (0.37f + 0.014f * float(i)) * h, wide = roll(13, 22);
        c.fill(c.shape([&](cairo_t* k) {
            cairo_move_to(k, x - wide, y), cairo_curve_to(k, x - wide * 0.4f, y - 3, x - 2, y - 9, x + 2, y - 9);
            cairo_curve_to(k, x + 4, y - 5, x + wide * 0.5f, y - 1, x + wide * 0.8f, y);
            cairo_curve_to(k, x + wide * 0.3f, y - 1, x, y - 3, x + 1, y - 7);
            cairo_curve_to(k, x - 4, y - 6, x - wide * 0.4f, y - 1, x - wide, y), cairo_fill(k);
        }),
               Tint(0x7a4a1c, 0.75f));
    }
    for (int i = 0; i < 34; ++i) {  // reeds over still water
        const float x = roll(0.74f, 0.90f) * w, y = (0.66f + 0.0065f * float(i)) * h;
        if (offshore(x, y) > -10) continue;
        c.fill(c.line({{x - 9, y + 1}, {x + 9, y + 1}}, 1.6f), Tint(0x5f8a86, 0.8f));
        for (const float lean : {-3.5f, 0.f, 3.5f})
            c.fill(c.line({{x + lean * 0.4f, y}, {x + lean, y - 10 + std::abs(lean)}}, 1.3f), kWash);
    }
    const struct {
        float x, y, wide, high;
        int count;
    } woods[] = {{0.63f, 0.42f, 0.08f, 0.05f, 30}, {0.50f, 0.66f, 0.07f, 0.03f, 18}, {0.29f, 0.62f, 0.03f, 0.04f, 9}};
    std::vector<Place> trees;
    for (const auto& wood : woods)
        for (int i = 0; i < wood.count; ++i) {
            const float a = roll(0, 6.28f), r = std::sqrt(roll(0, 1));
            trees.push_back({(wood.x + wood.wide * r * std::cos(a)) * w, (wood.y + wood.high * r * std::sin(a)) * h,
                             roll(4.2f, 6.2f)});
        }
    std::erase_if(trees, [](const Place& tree) { return offshore(tree.x, tree.y + 2 * tree.size) > -3; });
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
         {std::tuple{"霜海", 0.06f, 0.24f}, {"云海", 0.51f, 0.86f}, {"龙渊", 0.94f, 0.36f}}) {
        const std::string name = text;
        for (size_t i = 0; i < 2; ++i)
            c.fill(c.text(name.substr(i * 3, 3), x * w - 12, y * h + 24 * float(i), 24, 24), kInk.with(0.72f));
    }
    const Mask border = c.box(9, 9, w - 18, h - 18, 3) - c.box(11, 11, w - 22, h - 22, 2);
    c.fill(border + (c.box(14, 14, w - 28, h - 28, 2) - c.box(15, 15, w - 30, h - 30, 2)), kInk.with(0.55f));
    // a seal, as its owner would set it
    const float side = 34, sx = w - 30 - side, sy = h - 30 - side;
    c.fill(c.box(sx, sy, side, side, 4), Tint(0xa8241a, 0.92f));
    c.fill(c.text("图", sx + 4, sy + 4, side - 8, side - 8), Tint(0xf0d8a8));
    return {c.finished(), {}};
}

/// Small models of places, in the ink and the washes of the map on which they stand. `w` is the picture's width, the
/// ground lies at 0.8 of it.
class Model {
public:
    explicit Model(Canvas& canvas) : c(canvas), w(canvas.w()), x0(w / 2), foot(canvas.h() * 0.8f) {}

    void draw(const Mask& shape, Tint wash, float line = 1.4f) {
        c.outline(shape, line, kInk.with(0.85f));
        c.fill(shape, Tint(0xe2ca98));
        c.fade(shape, wash.with(0.95f), wash.with(0.55f));
    }
    void block(float x, float y, float wide, float high, Tint made) {
        draw(c.box(x - wide / 2, y - high, wide, high, 1), made);
    }
    void roof(float x, float y, float wide, float high, Tint tiles) {
        draw(c.shape([&](cairo_t* k) { roofAt(k, x, y, wide, high), cairo_fill(k); }), tiles);
    }
    void shape(std::initializer_list<std::pair<float, float>> corners, Tint wash) {
        draw(c.shape([&](cairo_t* k) {
            for (const auto& [x, y] : corners) cairo_line_to(k, x, y);
            cairo_close_path(k), cairo_fill(k);
        }),
             wash);
    }
    void ground(float wide) { c.fill(c.ellipse(x0, foot, w * wide, w * 0.10f).blurred(8), kInk.with(0.30f)); }
    void tree(float x, float y, float size, Tint wash) {
        c.fill(c.box(x - 1, y - size, 2, size), kInk.with(0.8f));
        for (const float top : {0.9f, 1.35f, 1.75f})
            shape({{x - size * (1.05f - 0.4f * top), y - size * (top - 0.45f)},
                   {x, y - size * (top + 0.25f)},
                   {x + size * (1.05f - 0.4f * top), y - size * (top - 0.45f)}},
                  wash);
    }
    /// It drives away as it rises, and ends before the picture does.
    void smoke(float x, float y, float size, Tint colour, float lean = 0.5f) {
        constexpr int kPuffs = 26;
        const float high = std::min(1.15f * size, y - 0.36f * size);
        for (int i = kPuffs; i >= 0; --i) {
            const float t = float(i) / kPuffs, r = size * (0.07f + 0.20f * t);
            c.spot(x + size * (lean * t * t + 0.10f * std::sin(7 * t)), y - high * t, 1.5f * r,
                   colour.with(0.42f * (1 - 0.8f * t)));
        }
    }
    void flame(float x, float y, float size) {
        c.spot(x, y - size * 0.5f, size * 1.6f, Tint(0xff6a20, 0.45f));
        const auto tongue = [&](float s) {
            return c.shape([&](cairo_t* k) {
                cairo_move_to(k, x - 0.42f * s, y - 0.2f * s);
                cairo_curve_to(k, x - 0.5f * s, y - 0.7f * s, x, y - 0.8f * s, x + 0.05f * s, y - 1.5f * s);
                cairo_curve_to(k, x + 0.3f * s, y - s, x + 0.55f * s, y - 0.7f * s, x + 0.42f * s, y - 0.2f * s);
                cairo_curve_to(k, x + 0.3f * s, y + 0.1f * s, x - 0.3f * s, y + 0.1f * s, x - 0.42f * s, y - 0.2f * s);
                cairo_fill(k);
            });
        };
        const Mask whole = tongue(size);
        c.outline(whole, 1, Tint(0x6a1408, 0.8f));
        c.fade(whole, Tint(0xd8381a), Tint(0xf08a28)), c.fill(tongue(size * 0.55f), Tint(0xffd870));
    }
    void flag(float x, float y, float high, float wide, Tint colour) {
        c.fill(c.box(x - 1, y - high, 2, high), Tint(0x2a1608));
        shape({{x, y - high}, {x + wide, y - high + 0.16f * high}, {x, y - high + 0.40f * high}}, colour);
    }
    void city(bool besieged) {
        const Tint stone{0xa98f6a}, lacquer{0x9a3f2a}, tiles{besieged ? 0x55584cu : 0xb0761cu};
        for (const float side : {-1.f, 1.f}) {
            const float x = x0 + side * w * 0.33f;
            block(x, foot - w * 0.02f, w * 0.17f, w * 0.34f, stone);
            block(x, foot - w * 0.36f, w * 0.12f, w * 0.08f, lacquer);
            roof(x, foot - w * 0.43f, w * 0.2f, w * 0.06f, tiles);
        }
        block(x0, foot, w * 0.62f, w * 0.24f, stone);
        for (int i = -4; i <= 4; ++i)
            block(x0 + float(i) * w * 0.068f, foot - w * 0.235f, w * 0.036f, w * 0.035f, stone);
        const Mask arch = c.shape([&](cairo_t* k) {
            cairo_arc(k, x0, foot - w * 0.1f, w * 0.065f, M_PI, 0);
            cairo_line_to(k, x0 + w * 0.065f, foot), cairo_line_to(k, x0 - w * 0.065f, foot);
            cairo_close_path(k), cairo_fill(k);
        });
        c.fill(arch, besieged ? kInk.with(0.9f) : Tint(0x4a2410));
        block(x0, foot - w * 0.26f, w * 0.34f, w * 0.12f, lacquer);
        roof(x0, foot - w * 0.38f, w * 0.46f, w * 0.09f, tiles);
        block(x0, foot - w * 0.47f, w * 0.2f, w * 0.08f, lacquer);
        roof(x0, foot - w * 0.55f, w * 0.3f, w * 0.08f, tiles);
    }

    Canvas& c;
    const float w, x0;
    float foot;
};

/// A city under siege: it burns, ladders lean on its wall, banners and a catapult stand before it.
void siege(Model& m) {
    const float w = m.w, foot = m.foot -= w * 0.09f;
    m.smoke(m.x0 - w * 0.30f, foot - w * 0.46f, w * 0.34f, Tint(0x3a2a24), 0.4f);
    m.smoke(m.x0 + w * 0.14f, foot - w * 0.58f, w * 0.30f, Tint(0x3a2a24), 0.6f);
    m.city(true);
    m.flame(m.x0 - w * 0.33f, foot - w * 0.40f, w * 0.11f), m.flame(m.x0 + w * 0.10f, foot - w * 0.52f, w * 0.12f);
    m.flame(m.x0 + w * 0.35f, foot - w * 0.36f, w * 0.08f);
    for (const float side : {-1.f, 1.f}) {
        const float x = m.x0 + side * w * 0.20f, low = m.foot + w * 0.02f, lean = -side * w * 0.05f;
        for (const float rail : {-0.022f, 0.022f})
            m.c.fill(m.c.line({{x + rail * w, low}, {x + rail * w + lean, low - w * 0.30f}}, 1.8f), Tint(0x3a1e0c));
        for (int i = 1; i < 8; ++i) {
            const float t = float(i) / 8, rx = x + lean * t, ry = low - w * 0.30f * t;
            m.c.fill(m.c.line({{rx - 0.022f * w, ry}, {rx + 0.022f * w, ry}}, 1.3f), Tint(0x3a1e0c));
        }
    }
    for (const float x : {-0.44f, -0.34f, -0.08f, 0.07f, 0.33f})
        m.flag(m.x0 + x * w, m.foot + w * 0.07f, w * 0.20f, w * 0.10f, Tint(0xb4241a));
    // the catapult, its arm drawn
    const float x = m.x0 + w * 0.42f, y = m.foot + w * 0.06f;
    m.c.fill(m.c.line({{x - w * 0.08f, y}, {x, y - w * 0.12f}, {x + w * 0.06f, y}}, 2.4f), Tint(0x3a1e0c));
    m.c.fill(m.c.line({{x - w * 0.10f, y - w * 0.20f}, {x + w * 0.06f, y - w * 0.06f}}, 2.2f), Tint(0x3a1e0c));
    m.draw(m.c.circle(x - w * 0.10f, y - w * 0.21f, w * 0.024f), Tint(0x6a5a48));
}

/// Farms among trees, a pagoda behind them.
void village(Model& m) {
    const float w = m.w, f = m.foot;
    m.ground(0.40f);
    for (int i = 0; i < 3; ++i) {
        const float step = w * (0.17f - 0.03f * float(i)), y = f - w * (0.06f + 0.15f * float(i));
        m.block(m.x0 + w * 0.20f, y, step * 0.8f, w * 0.10f, Tint(0x9a3f2a));
        m.roof(m.x0 + w * 0.20f, y - w * 0.09f, step * 1.35f, w * 0.055f, Tint(0x55584c));
    }
    for (const auto& [x, y, size] :
         {std::tuple{-0.36f, -0.04f, 0.13f}, {0.38f, -0.02f, 0.14f}, {-0.02f, -0.10f, 0.12f}})
        m.tree(m.x0 + x * w, f + y * w, size * w, kWash);
    for (const auto& [x, y] : {std::pair{-0.21f, 0.f}, {0.06f, 0.05f}}) {
        m.block(m.x0 + x * w, f + y * w, w * 0.18f, w * 0.10f, Tint(0xc09a62));
        m.c.fill(m.c.box(m.x0 + x * w - 3, f + y * w - w * 0.065f, 6, w * 0.065f), kInk.with(0.8f));
        m.roof(m.x0 + x * w, f + y * w - w * 0.09f, w * 0.25f, w * 0.08f, Tint(0xb0842c));
    }
    for (int i = 0; i < 4; ++i)  // a field before them
        m.c.fill(m.c.line({{m.x0 - w * 0.36f + 4 * float(i), f + w * (0.045f + 0.025f * float(i))},
                           {m.x0 - w * 0.10f + 4 * float(i), f + w * (0.045f + 0.025f * float(i))}},
                          1.6f),
                 kWash.with(0.8f));
}

/// A beacon tower that smokes over its fort, among dunes.
void desert(Model& m) {
    const float w = m.w, f = m.foot;
    const Tint clay{0xb98446};
    m.ground(0.42f);
    m.smoke(m.x0 - w * 0.18f, f - w * 0.54f, w * 0.28f, Tint(0x4a3a30), 0.7f);
    m.shape({{m.x0 - w * 0.29f, f},
             {m.x0 - w * 0.25f, f - w * 0.42f},
             {m.x0 - w * 0.11f, f - w * 0.42f},
             {m.x0 - w * 0.07f, f}},
            clay);
    m.block(m.x0 - w * 0.18f, f - w * 0.41f, w * 0.20f, w * 0.05f, clay);
    m.flame(m.x0 - w * 0.18f, f - w * 0.46f, w * 0.08f);
    m.block(m.x0 + w * 0.12f, f, w * 0.46f, w * 0.17f, clay);
    for (int i = 0; i < 6; ++i)
        m.block(m.x0 + w * (-0.08f + 0.08f * float(i)), f - w * 0.165f, w * 0.04f, w * 0.03f, clay);
    m.block(m.x0 + w * 0.12f, f - w * 0.18f, w * 0.18f, w * 0.09f, Tint(0x9a3f2a));
    m.roof(m.x0 + w * 0.12f, f - w * 0.26f, w * 0.27f, w * 0.07f, Tint(0x8a6230));
    m.c.fill(m.c.box(m.x0 + w * 0.085f, f - w * 0.09f, w * 0.07f, w * 0.09f, 3), kInk.with(0.85f));
    m.flag(m.x0 + w * 0.36f, f, w * 0.30f, w * 0.12f, Tint(0xb4241a));
    for (const auto& [x, y, wide] : {std::tuple{-0.30f, 0.05f, 0.30f}, {0.10f, 0.08f, 0.42f}}) {
        const float px = m.x0 + x * w, py = f + y * w, r = wide * w / 2;
        m.draw(m.c.shape([&](cairo_t* k) {
            cairo_move_to(k, px - r, py),
                cairo_curve_to(k, px - r * 0.3f, py - 2, px, py - r * 0.34f, px + r * 0.2f, py - r * 0.34f);
            cairo_curve_to(k, px + r * 0.3f, py - r * 0.1f, px + r * 0.7f, py, px + r, py), cairo_close_path(k),
                cairo_fill(k);
        }),
               Tint(0xd8a860));
    }
}

/// A hall under the highest peaks, snow on all of it.
void snow(Model& m) {
    const float w = m.w, f = m.foot;
    const Tint white{0xf6f8f6}, ice{0x9fb8c4};
    m.ground(0.42f);
    for (const auto& [x, size] : {std::pair{-0.26f, 0.46f}, {0.27f, 0.50f}, {0.02f, 0.70f}}) {
        const float px = m.x0 + x * w, s = size * w;
        m.shape({{px - 0.46f * s, f},
                 {px - 0.16f * s, f - 0.62f * s},
                 {px, f - s},
                 {px + 0.20f * s, f - 0.58f * s},
                 {px + 0.48f * s, f}},
                ice);
        m.shape({{px - 0.23f * s, f - 0.50f * s},
                 {px, f - s},
                 {px + 0.26f * s, f - 0.46f * s},
                 {px + 0.12f * s, f - 0.58f * s},
                 {px + 0.03f * s, f - 0.44f * s},
                 {px - 0.10f * s, f - 0.60f * s}},
                white);
    }
    m.block(m.x0, f + w * 0.02f, w * 0.24f, w * 0.11f, Tint(0x7a3a2c));
    m.roof(m.x0, f - w * 0.08f, w * 0.34f, w * 0.09f, white);
    for (const float x : {-0.34f, -0.22f, 0.23f, 0.36f}) m.tree(m.x0 + x * w, f + w * 0.05f, w * 0.10f, Tint(0xc8d8d4));
}

/// A mountain that burns.
void volcano(Model& m) {
    const float w = m.w, f = m.foot, top = f - w * 0.46f;
    m.ground(0.42f);
    m.smoke(m.x0, top - w * 0.04f, w * 0.34f, Tint(0x3c2420), 0.5f);
    const Tint rock{0x7a3626};
    m.shape({{m.x0 + w * 0.10f, f}, {m.x0 + w * 0.28f, f - w * 0.28f}, {m.x0 + w * 0.46f, f}}, rock);
    m.shape({{m.x0 - w * 0.46f, f}, {m.x0 - w * 0.30f, f - w * 0.24f}, {m.x0 - w * 0.14f, f}}, rock);
    m.shape({{m.x0 - w * 0.34f, f + 2},
             {m.x0 - w * 0.16f, f - w * 0.26f},
             {m.x0 - w * 0.09f, top},
             {m.x0 + w * 0.09f, top},
             {m.x0 + w * 0.17f, f - w * 0.24f},
             {m.x0 + w * 0.34f, f + 2}},
            rock);
    m.c.spot(m.x0, top, w * 0.24f, Tint(0xff6a20, 0.75f));
    m.c.fill(m.c.ellipse(m.x0, top, w * 0.088f, w * 0.026f), Tint(0xffc850));
    for (const auto& [x, low, bend] : {std::tuple{-0.20f, 0.f, 0.03f}, {0.02f, 0.03f, -0.04f}, {0.22f, -0.02f, 0.02f}})
        for (const auto& [thick, colour] : {std::pair{0.040f, 0xc8301au}, {0.018f, 0xffb040u}})
            m.c.fill(m.c.shape([&, wide = thick](cairo_t* k) {
                cairo_set_line_width(k, wide * w), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
                cairo_move_to(k, m.x0 + x * 0.25f * w, top + 2);
                cairo_curve_to(k, m.x0 + (x * 0.5f + bend) * w, top + w * 0.14f, m.x0 + (x * 0.7f - bend) * w,
                               f - w * 0.16f, m.x0 + x * w, f + low * w);
                cairo_stroke(k);
            }),
                     Tint(colour));
}

/// A bank of it, as painters draw it: a line in ink above, and below it the silk shows again.
void mist(Model& m, float x, float y, float wide) {
    const auto billows = [&](cairo_t* k) {
        cairo_translate(k, m.x0 + (x - wide / 2) * m.w, m.foot + y * m.w), cairo_scale(k, wide * m.w, m.w);
        cairo_move_to(k, 0, 0.02), cairo_curve_to(k, 0.02, -0.02, 0.14, -0.03, 0.22, -0.01);
        cairo_curve_to(k, 0.26, -0.07, 0.46, -0.08, 0.54, -0.03), cairo_curve_to(k, 0.62, -0.06, 0.76, -0.04, 0.78, 0);
        cairo_curve_to(k, 0.86, -0.02, 0.98, -0.01, 1, 0.02);
    };
    const Mask bank =
        m.c.shape([&](cairo_t* k) { billows(k), cairo_curve_to(k, 0.98, 0.08, 0.02, 0.08, 0, 0.02), cairo_fill(k); });
    m.c.fade(bank, Tint(0xfaf5e4), Tint(0xf0ead6, 0.08f));
    m.c.fill(m.c.shape([&](cairo_t* k) {
        billows(k), cairo_identity_matrix(k), cairo_set_line_width(k, 2), cairo_stroke(k);
    }),
             kInk.with(0.45f));
}

/// A house on stilts in the reeds, mist around it.
void marsh(Model& m) {
    const float w = m.w, f = m.foot;
    mist(m, 0.18f, -0.36f, 0.60f), mist(m, -0.22f, -0.27f, 0.50f);
    m.draw(m.c.ellipse(m.x0, f, w * 0.44f, w * 0.10f), Tint(0x6f9a94));
    for (const float x : {-0.11f, -0.03f, 0.07f, 0.15f})
        m.c.fill(m.c.box(m.x0 + x * w - 1.5f, f - w * 0.14f, 3, w * 0.14f), Tint(0x3a2414));
    m.block(m.x0 + w * 0.02f, f - w * 0.12f, w * 0.30f, w * 0.12f, Tint(0x9a7648));
    m.c.fill(m.c.box(m.x0, f - w * 0.21f, w * 0.06f, w * 0.09f), kInk.with(0.8f));
    m.roof(m.x0 + w * 0.02f, f - w * 0.23f, w * 0.42f, w * 0.12f, Tint(0x6a7040));
    // a dead tree, and a boat
    for (const auto& [x1, y1, x2, y2, thick] : {std::tuple{-0.31f, 0.f, -0.29f, -0.34f, 3.4f},
                                                {-0.30f, -0.18f, -0.40f, -0.32f, 2.f},
                                                {-0.295f, -0.24f, -0.20f, -0.37f, 1.8f},
                                                {-0.29f, -0.32f, -0.34f, -0.44f, 1.6f}})
        m.c.fill(m.c.line({{m.x0 + x1 * w, f + y1 * w}, {m.x0 + x2 * w, f + y2 * w}}, thick), kInk.with(0.85f));
    m.shape({{m.x0 + w * 0.18f, f + w * 0.01f},
             {m.x0 + w * 0.40f, f + w * 0.01f},
             {m.x0 + w * 0.35f, f + w * 0.05f},
             {m.x0 + w * 0.22f, f + w * 0.05f}},
            Tint(0x7a4a24));
    for (int i = 0; i < 16; ++i) {
        const float x = m.x0 + w * 0.42f * (2 * float(i) / 15 - 1),
                    y = f + w * (0.05f + 0.03f * std::sin(float(i) * 2.3f)),
                    high = w * (0.10f + 0.05f * std::sin(float(i) * 4.1f)), lean = 3 * std::sin(float(i));
        m.c.fill(m.c.line({{x, y}, {x + lean, y - high}}, 1.5f), kWash);
        if (i % 2) m.c.fill(m.c.ellipse(x + lean, y - high, 1.7f, 5), Tint(0x6a4020));
    }
    mist(m, -0.20f, -0.13f, 0.52f), mist(m, 0.22f, -0.08f, 0.52f);
}

/// A place to travel to, as a small model of it.
Painted site(const Entry& e) {
    static const std::map<std::string, void (*)(Model&)> kPlaces = {
        {"siege", siege},
        {"village", village},
        {"desert", desert},
        {"snow", snow},
        {"volcano", volcano},
        {"marsh", marsh},
        {"city", [](Model& m) { m.ground(0.46f), m.city(false); }}};
    Canvas c(e.w, e.h);
    Model model(c);
    kPlaces.at(e.word(0))(model);
    return {c.finished(), {}};
}

}  // namespace

KindTable chartKinds() { return {{"chart", chart}, {"site", site}}; }

}  // namespace art
