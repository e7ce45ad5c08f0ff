/*
 * Paints a map of legendary lands and small models of the places on it. chart() gathers crags in a
 * list, sorts and draws them range by range from the back, lays banks of cloud between the ranges,
 * and sets the result on a sheet of silk. site() looks up a place by name and hands its function a
 * Model, which holds the canvas, the width, the middle and the ground line that the shapes are
 * measured from. In both, nearer things are painted later and cover the feet of what stands
 * behind, so the order of the calls is the depth of the picture.
 */
#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <random>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"

namespace art {
namespace {

using namespace look;

const Tint kInk{0x2f2114u}, kWash{0x4b6152u}, kMist{0xf2e8ccu};

/// A crag of several rounded peaks, blue and green over a foot in mist, as old masters coloured them.
struct Crag {
    // `x` and `y` are the middle of the foot, and `y` also decides which crag is drawn first.
    // `high` colours the summits, `low` the feet.
    float x, y, size;
    Tint high, low;
};
void draw(Canvas& c, const Crag& crag) {
    const auto& [x, y, size, high, low] = crag;
    // Where it stands serves as the seed for its noise, so moving a crag also changes its shape.
    const float own = x + y;  // none is like another
    // Places, half widths and heights in parts of the crag's size, the tallest first so that lower
    // peaks stand before it. At size 50 and before the noise, the first has its middle 7 to the
    // right, is 18 wide to either side and 50 high.
    const struct {
        float at, half, high;
    } peaks[] = {{0.14f, 0.36f, 1},
                 {-0.22f, 0.34f, 0.80f},
                 {0.48f, 0.32f, 0.62f},
                 {-0.54f, 0.30f, 0.50f},
                 {0.10f, 0.30f, 0.46f}};
    for (int i = 0; i < 5; ++i) {
        const float sway = noise(own, float(i) * 1.7f, 11), px = x + size * (peaks[i].at + 0.10f * sway),
                    half = size * peaks[i].half,
                    tall = size * peaks[i].high * (1 + 0.18f * noise(own, float(i) * 2.3f, 12));
        const Mask body = c.shape([&](cairo_t* k) {
            cairo_move_to(k, px - half, y);
            cairo_curve_to(k, px - half * 0.82f, y - tall * 0.55f, px - half * 0.55f, y - tall, px - half * 0.08f,
                           y - tall);
            cairo_curve_to(k, px + half * 0.38f, y - tall, px + half * 0.52f, y - tall * 0.62f, px + half, y);
            cairo_close_path(k), cairo_fill(k);
        });
        c.outline(body, 1.1f, kInk.with(0.55f));
        c.fill(body, low);
        c.fade(body, high, low);
        // Six strokes step down the right flank, from 0.93 of the height to 0.41. The product with
        // the body cuts off what would run over the outline.
        c.fill(c.shape([&](cairo_t* k) {  // strokes of the brush along its shaded side
            cairo_set_line_width(k, std::max(0.9f, size * 0.018f)), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            for (int s = 0; s < 6; ++s) {
                const float t = float(s) / 6, sx = px + half * (0.04f + 0.62f * t),
                            top = y - tall * (0.93f - 0.62f * t);
                cairo_move_to(k, sx, top);
                cairo_curve_to(k, sx + half * 0.03f, top + tall * 0.12f, sx + half * 0.10f, top + tall * 0.16f,
                               sx + half * 0.10f, top + tall * 0.30f);
            }
            cairo_stroke(k);
        }) * body,
               kInk.with(0.30f));
    }
    // This comes after the five peaks, to hide their feet in one band of mist. The blur is
    // multiplied by detail() so that it grows with the canvas's resolution.
    c.fill(c.ellipse(x, y + size * 0.03f, size * 1.02f, size * 0.20f).blurred(size * 0.09f * float(c.detail())),
           kMist.with(0.92f));
}

/// A bank of clouds, curled as on robes and roofs.
void cloud(Canvas& c, float x, float y, float wide) {
    // A bank 170 wide gets 8 curls; a small one still gets 3.
    const int count = std::max(3, int(wide / 21));
    std::vector<std::pair<float, float>> curls;  // each one's middle and half width
    float sum = 0;
    for (int i = 0; i < count; ++i) {
        // The sine makes the curls large in the middle of the bank and small at its ends: for 8 of
        // them, before the noise, about 0.60 at the ends and 1.19 in the middle.
        const float t = (float(i) + 0.5f) / float(count), r = (0.45f + 0.75f * std::sin(float(M_PI) * t)) *
                                                              (1 + 0.45f * noise(x / 7 + y / 3, float(i) * 1.9f, 21));
        // The middle is stored before the sum moves on by the full width, so neighbours touch
        // without gaps. Dividing `wide` by the final sum then makes the row fit exactly.
        curls.emplace_back(sum + r, r), sum += 2 * r;
    }
    const float scale = wide / sum;
    // The upper edge from left to right, shared by the filled bank and its inked line. From pi to
    // 2 * pi is the upper half of a circle, as y points down. The stretch by 1.12 is undone after
    // each arc, so it shapes the path but not the pen that later strokes it.
    const auto billows = [&](cairo_t* k) {
        cairo_move_to(k, x - wide / 2, y);
        for (const auto& [middle, r] : curls) {
            const float cx = x - wide / 2 + middle * scale, cr = r * scale;
            cairo_save(k), cairo_translate(k, cx, y), cairo_scale(k, 1, 1.12f);
            cairo_arc(k, 0, 0, cr, M_PI, 2 * M_PI), cairo_restore(k);
        }
    };
    const Mask bank = c.shape([&](cairo_t* k) {
        billows(k),
            cairo_curve_to(k, x + wide * 0.4f, y + wide * 0.09f, x - wide * 0.4f, y + wide * 0.09f, x - wide / 2, y);
        cairo_fill(k);
    });
    c.fade(bank, Tint(0xfdf8ea, 0.97f), kMist.with(0.35f));
    c.fill(c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, 1.2f), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        billows(k), cairo_stroke(k);
        for (const auto& [middle, r] : curls) {
            const float cx = x - wide / 2 + middle * scale, cr = r * scale;
            if (cr < 5) continue;
            // Without a new sub-path cairo would draw a line from the end of the last arc to the
            // start of this one. Curls below 5 are skipped, as two spirals would clot in them.
            cairo_new_sub_path(k), cairo_arc(k, cx, y - cr * 0.28f, cr * 0.52f, 0.9f * M_PI, 2.25f * M_PI);
            cairo_new_sub_path(k), cairo_arc(k, cx + cr * 0.08f, y - cr * 0.26f, cr * 0.24f, 0.2f * M_PI, 1.5f * M_PI);
        }
        cairo_stroke(k);
    }),
           Tint(0x54747a, 0.62f));
}

/// Where legends live, painted on old silk: mountains above a sea of clouds, under snow in the north, of sand in the west,
/// on fire in the east.
Painted chart(const Entry& e) {
    Canvas silk(e.w, e.h, 2), c(e.w, e.h, 2);
    const float w = c.w(), h = c.h();
    silk.paint([&](float x, float y) {
        const float stain = 0.5f + 0.6f * layeredNoise(x / 90, y / 90, 5, 3),
                    weave = 0.025f * std::sin(x * 2.2f) * std::sin(y * 2.2f);
        // Distance to the nearest border in units of 60. The cloth is half brown at the border
        // itself and clear of it from 30 inwards, where 0.5 + 30 / 60 reaches 1.
        const float edge = std::min({x, y, w - x, h - y}) / 60;
        const Tint cloth = mix(Tint(0xf0dfb6), Tint(0xd2b480), std::clamp(stain + weave, 0.f, 1.f));
        return mix(Tint(0x8a6334), cloth, std::clamp(0.5f + edge, 0.f, 1.f));
    });
    c.spot(84, 88, 52, Tint(0xffd070, 0.60f));  // the sun rises
    c.fade(c.circle(84, 88, 19), Tint(0xf0a840), Tint(0xffe098));
    const Tint far{0x9fbcbc}, azure{0x2f6c84}, jade{0x4c8c6c}, ochre{0xb4742c}, ember{0x9c3a24}, snow{0xfafcfa},
        ice{0x8cacbc}, foot{0xd8cf9c}, sand{0xe4c488}, ash{0xd8a880};
    // A fixed seed gives the same map each time. The rolls are drawn in sequence, and those in the
    // braces below run from left to right, so a range added or moved changes the crags of the
    // ranges after it.
    std::minstd_rand dice(7);
    const auto roll = [&](float from, float to) { return from + (to - from) * float(dice() % 10007) / 10007; };
    std::vector<Crag> crags;
    // Splits the stretch into `count` equal slots and puts one crag in each, between 0.2 and 0.8
    // of its slot, so neighbours keep their order and a gap. From 120 to 556 with 10 crags a slot
    // is 43.6 wide, and the first stands between about 129 and 155. This collects them; finish()
    // does the drawing.
    const auto range = [&](float x0, float x1, float y, int count, float size, Tint high, Tint low) {
        for (int i = 0; i < count; ++i)
            crags.push_back({x0 + (x1 - x0) * (float(i) + roll(0.2f, 0.8f)) / float(count), y + roll(-5, 5),
                             size * roll(0.78f, 1.2f), high, low});
    };
    const auto finish = [&] {
        // What stands lower on the map is nearer and must be drawn later. Clearing the list
        // afterwards keeps a range from being painted again over the clouds that follow it.
        std::sort(crags.begin(), crags.end(), [](const Crag& a, const Crag& b) { return a.y < b.y; });
        for (const Crag& crag : crags) draw(c, crag);
        crags.clear();
    };
    const auto clouds = [&](std::initializer_list<std::array<float, 3>> banks) {
        for (const auto& [x, y, wide] : banks) cloud(c, x, y, wide);
    };
    // from the farthest to the nearest; where people live it is open
    range(120, 556, 92, 10, 44, far, kMist), finish();
    range(200, 460, 112, 6, 58, snow, ice), finish();
    // The banks go over the feet of the ranges just finished and under the next ones. Ranges of
    // one depth are gathered before a shared finish(), so that their crags are sorted together.
    clouds({{110, 104, 170}, {520, 118, 170}, {320, 138, 190}});
    range(20, 200, 182, 4, 56, ochre, sand), range(200, 260, 196, 2, 58, jade, foot);
    range(350, 420, 176, 2, 52, azure, foot), range(480, 570, 190, 3, 60, azure, foot), finish();
    clouds({{60, 204, 150}, {250, 214, 130}, {596, 206, 130}, {420, 206, 150}});
    range(14, 60, 300, 2, 50, ochre, sand), range(170, 230, 280, 2, 60, azure, foot);
    range(360, 440, 284, 3, 56, jade, foot), range(455, 640, 268, 5, 54, ember, ash), finish();
    clouds({{400, 300, 170}, {90, 312, 190}, {250, 306, 150}, {600, 290, 130}});
    range(20, 130, 392, 4, 66, jade, foot), range(270, 420, 384, 4, 58, azure, foot);
    range(580, 640, 370, 2, 60, jade, foot), finish();
    clouds({{60, 408, 190}, {340, 402, 210}, {520, 420, 230}, {200, 424, 200}});
    const std::string title = "云山仙境";
    // A character of the title takes three bytes in UTF-8, so the cuts fall at 0, 3, 6 and 9. They
    // stand one below the other at 30, 54, 78 and 102, and the seal follows at 130.
    for (size_t i = 0; i < 4; ++i)
        c.fill(c.text(title.substr(i * 3, 3), w - 54, 30 + 24 * float(i), 23, 23), kInk.with(0.82f));
    // Crags and clouds run past the frame, so the painting is trimmed before it joins the silk;
    // that is why the silk has a canvas of its own and stays whole up to its edge.
    c.keep(c.box(13, 13, w - 26, h - 26, 2));
    silk.add(c);
    // A box less a smaller one leaves a line: 2 wide here, and 1 wide for the inner one below.
    const Mask border = c.box(9, 9, w - 18, h - 18, 3) - c.box(11, 11, w - 22, h - 22, 2);
    silk.fill(border + (c.box(14, 14, w - 28, h - 28, 2) - c.box(15, 15, w - 30, h - 30, 2)), kInk.with(0.55f));
    // a seal, as its owner would set it
    const float side = 22, sx = w - 54, sy = 130;
    silk.fill(c.box(sx, sy, side, side, 3), Tint(0xa8241a, 0.92f));
    silk.fill(silk.text("游", sx + 2, sy + 2, side - 4, side - 4), Tint(0xf0d8a8));
    return {silk.finished(), {}};
}

/// Small models of places, in the ink and the washes of the map on which they stand. `w` is the picture's width, the
/// ground lies at 0.8 of it.
class Model {
public:
    // Keeps a reference to the canvas, which must outlive the model. `x0` is worked out from `w`
    // and so relies on `w` being declared before it.
    explicit Model(Canvas& canvas) : c(canvas), w(canvas.w()), x0(w / 2), foot(canvas.h() * 0.8f) {}

    void draw(const Mask& shape, Tint wash, float line = 1.4f) {
        c.outline(shape, line, kInk.with(0.85f));
        // The wash is translucent, down to 0.55 at the foot. This solid ground under it keeps
        // shapes further back from showing through.
        c.fill(shape, Tint(0xe2ca98));
        c.fade(shape, wash.with(0.95f), wash.with(0.55f));
    }
    // `x` is its middle and `y` its foot, so a storey is set on another by taking the height below
    // it off `y`.
    void block(float x, float y, float wide, float high, Tint made) {
        draw(c.box(x - wide / 2, y - high, wide, high, 1), made);
    }
    void roof(float x, float y, float wide, float high, Tint tiles) {
        draw(c.shape([&](cairo_t* k) { roofAt(k, x, y, wide, high), cairo_fill(k); }), tiles);
    }
    void shape(std::initializer_list<std::pair<float, float>> corners, Tint wash) {
        draw(c.shape([&](cairo_t* k) {
            // The first line has no point to start from, and cairo then treats it as a move.
            for (const auto& [x, y] : corners) cairo_line_to(k, x, y);
            cairo_close_path(k), cairo_fill(k);
        }),
             wash);
    }
    void ground(float wide) { c.fill(c.ellipse(x0, foot, w * wide, w * 0.10f).blurred(8), kInk.with(0.30f)); }
    void tree(float x, float y, float size, Tint wash) {
        c.fill(c.box(x - 1, y - size, 2, size), kInk.with(0.8f));
        // Three tiers from the bottom up, so that upper ones lie over lower ones. The first is
        // 0.69 of the size wide to either side with its tip at 1.15, the last 0.35 wide with its
        // tip at 2.0; the tree is thus twice as high as `size`.
        for (const float top : {0.9f, 1.35f, 1.75f})
            shape({{x - size * (1.05f - 0.4f * top), y - size * (top - 0.45f)},
                   {x, y - size * (top + 0.25f)},
                   {x + size * (1.05f - 0.4f * top), y - size * (top - 0.45f)}},
                  wash);
    }
    /// It drives away as it rises, and ends before the picture does.
    void smoke(float x, float y, float size, Tint colour, float lean = 0.5f) {
        constexpr int kPuffs = 26;
        // The rise is cut so that the last puff's middle stays at least 0.36 * size below the
        // upper border. The puffs are laid from the top down, which leaves the small dense ones at
        // the source over the wide faint ones.
        const float high = std::min(1.15f * size, y - 0.36f * size);
        for (int i = kPuffs; i >= 0; --i) {
            const float t = float(i) / kPuffs, r = size * (0.07f + 0.20f * t);
            c.spot(x + size * (lean * t * t + 0.10f * std::sin(7 * t)), y - high * t, 1.5f * r,
                   colour.with(0.42f * (1 - 0.8f * t)));
        }
    }
    void flame(float x, float y, float size) {
        c.spot(x, y - size * 0.5f, size * 1.6f, Tint(0xff6a20, 0.45f));
        // Drawn twice from the same foot, at full size and at 0.55, so the bright heart sits low
        // in the flame.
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
    // Towers first, then the wall across their inner sides, then gate and halls. A siege changes
    // the colour of the tiles and of the gate; smoke, fire and shadow on the ground are left to
    // the caller.
    void city(bool besieged) {
        const Tint stone{0xa98f6a}, lacquer{0x9a3f2a}, tiles{besieged ? 0x55584cu : 0xb0761cu};
        for (const float side : {-1.f, 1.f}) {
            const float x = x0 + side * w * 0.33f;
            block(x, foot - w * 0.02f, w * 0.17f, w * 0.34f, stone);
            block(x, foot - w * 0.36f, w * 0.12f, w * 0.08f, lacquer);
            roof(x, foot - w * 0.43f, w * 0.2f, w * 0.06f, tiles);
        }
        block(x0, foot, w * 0.62f, w * 0.24f, stone);
        // Nine merlons 0.036 wide at steps of 0.068 leave gaps of 0.032. They start at 0.235, just
        // under the wall's top at 0.24, so no seam shows.
        for (int i = -4; i <= 4; ++i)
            block(x0 + float(i) * w * 0.068f, foot - w * 0.235f, w * 0.036f, w * 0.035f, stone);
        const Mask arch = c.shape([&](cairo_t* k) {
            // cairo_arc runs on to the next angle past its start, so from pi to 0 it goes over the
            // top and not below.
            cairo_arc(k, x0, foot - w * 0.1f, w * 0.065f, M_PI, 0);
            cairo_line_to(k, x0 + w * 0.065f, foot), cairo_line_to(k, x0 - w * 0.065f, foot);
            cairo_close_path(k), cairo_fill(k);
        });
        c.fill(arch, besieged ? kInk.with(0.9f) : Tint(0x4a2410));
        // The heights add up from here: 0.26 + 0.12 = 0.38 for the eaves, + 0.09 = 0.47 for the
        // upper hall, + 0.08 = 0.55 for its roof. To change one storey, move those above it.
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
    // Raises the model's own ground line, not just this copy, since city(), the ladders and the
    // banners read it from there. The strip won below holds what stands before the wall.
    const float w = m.w, foot = m.foot -= w * 0.09f;
    m.smoke(m.x0 - w * 0.30f, foot - w * 0.46f, w * 0.34f, Tint(0x3a2a24), 0.4f);
    m.smoke(m.x0 + w * 0.14f, foot - w * 0.58f, w * 0.30f, Tint(0x3a2a24), 0.6f);
    m.city(true);
    m.flame(m.x0 - w * 0.33f, foot - w * 0.40f, w * 0.11f), m.flame(m.x0 + w * 0.10f, foot - w * 0.52f, w * 0.12f);
    m.flame(m.x0 + w * 0.35f, foot - w * 0.36f, w * 0.08f);
    for (const float side : {-1.f, 1.f}) {
        // The top leans toward the middle of the wall. At 0.30 the ladder passes the wall's 0.24,
        // and the rungs shift by the same lean as the rails.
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
    // Three storeys, each 0.15 higher and 0.03 narrower in its step than the last: 0.17, 0.14,
    // 0.11. Roofs begin 0.01 below the top of their walls and so overlap them.
    for (int i = 0; i < 3; ++i) {
        const float step = w * (0.17f - 0.03f * float(i)), y = f - w * (0.06f + 0.15f * float(i));
        m.block(m.x0 + w * 0.20f, y, step * 0.8f, w * 0.10f, Tint(0x9a3f2a));
        m.roof(m.x0 + w * 0.20f, y - w * 0.09f, step * 1.35f, w * 0.055f, Tint(0x55584c));
    }
    for (const auto& [x, y, size] :
         {std::tuple{-0.36f, -0.04f, 0.13f}, {0.38f, -0.02f, 0.14f}, {-0.02f, -0.10f, 0.12f}})
        m.tree(m.x0 + x * w, f + y * w, size * w, kWash);
    // The second house stands lower in the picture, hence nearer, and is drawn after the first.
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
    // The merlons run from -0.08 to 0.32, evenly about the fort's middle at 0.12.
    for (int i = 0; i < 6; ++i)
        m.block(m.x0 + w * (-0.08f + 0.08f * float(i)), f - w * 0.165f, w * 0.04f, w * 0.03f, clay);
    m.block(m.x0 + w * 0.12f, f - w * 0.18f, w * 0.18f, w * 0.09f, Tint(0x9a3f2a));
    m.roof(m.x0 + w * 0.12f, f - w * 0.26f, w * 0.27f, w * 0.07f, Tint(0x8a6230));
    m.c.fill(m.c.box(m.x0 + w * 0.085f, f - w * 0.09f, w * 0.07f, w * 0.09f, 3), kInk.with(0.85f));
    m.flag(m.x0 + w * 0.36f, f, w * 0.30f, w * 0.12f, Tint(0xb4241a));
    // The dunes come last to bury the feet of tower and fort. Their crest lies right of the
    // middle, at 0.2 of the half width, with a long slope on the left and a steep fall on the
    // right.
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
    // The highest peak is last and stands before the two at its sides.
    for (const auto& [x, size] : {std::pair{-0.26f, 0.46f}, {0.27f, 0.50f}, {0.02f, 0.70f}}) {
        const float px = m.x0 + x * w, s = size * w;
        m.shape({{px - 0.46f * s, f},
                 {px - 0.16f * s, f - 0.62f * s},
                 {px, f - s},
                 {px + 0.20f * s, f - 0.58f * s},
                 {px + 0.48f * s, f}},
                ice);
        // The cap shares the summit, and its outer corners lie close to the flanks of the rock.
        // The three points between them go down and up, 0.58, 0.44, 0.60, for a ragged lower
        // border.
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
    // The glow lies over the finished cone and under the molten pool, so the crater's rim is lit
    // as well.
    m.c.spot(m.x0, top, w * 0.24f, Tint(0xff6a20, 0.75f));
    m.c.fill(m.c.ellipse(m.x0, top, w * 0.088f, w * 0.026f), Tint(0xffc850));
    // A stream is laid down twice along the same curve, broad and dark red, then narrow and
    // bright. It starts at a quarter of its final distance from the middle, inside the crater:
    // -0.20 begins at -0.05. `bend` pushes the two control points opposite ways, which makes it
    // wind.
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
        // The curve is written in a box one unit wide, then stretched by `wide` across and by the
        // picture's width in height.
        cairo_translate(k, m.x0 + (x - wide / 2) * m.w, m.foot + y * m.w), cairo_scale(k, wide * m.w, m.w);
        cairo_move_to(k, 0, 0.02), cairo_curve_to(k, 0.02, -0.02, 0.14, -0.03, 0.22, -0.01);
        cairo_curve_to(k, 0.26, -0.07, 0.46, -0.08, 0.54, -0.03), cairo_curve_to(k, 0.62, -0.06, 0.76, -0.04, 0.78, 0);
        cairo_curve_to(k, 0.86, -0.02, 0.98, -0.01, 1, 0.02);
    };
    const Mask bank =
        m.c.shape([&](cairo_t* k) { billows(k), cairo_curve_to(k, 0.98, 0.08, 0.02, 0.08, 0, 0.02), cairo_fill(k); });
    m.c.fade(bank, Tint(0xfaf5e4), Tint(0xf0ead6, 0.08f));
    m.c.fill(m.c.shape([&](cairo_t* k) {
        // Cairo keeps the path where it was when the matrix is reset, but strokes with the pen of
        // the present one. Without the reset the line would be as unevenly stretched as the box.
        billows(k), cairo_identity_matrix(k), cairo_set_line_width(k, 2), cairo_stroke(k);
    }),
             kInk.with(0.45f));
}

/// A house on stilts in the reeds, mist around it.
void marsh(Model& m) {
    const float w = m.w, f = m.foot;
    // Two banks behind the house; the last two of the function go over everything, so the house
    // stands between them.
    mist(m, 0.18f, -0.36f, 0.60f), mist(m, -0.22f, -0.27f, 0.50f);
    m.draw(m.c.ellipse(m.x0, f, w * 0.44f, w * 0.10f), Tint(0x6f9a94));
    // The stilts are 0.14 high while the floor lies at 0.12, so their tops end behind the wall.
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
    // Sixteen reeds spread evenly from -0.42 to 0.42 of the width. Sines of unrelated steps make
    // foot, height and lean look random yet the same each time; heights stay between 0.05 and
    // 0.15. Odd ones carry a head.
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
    // Built at the first call and kept. The city is wrapped because Model::city() draws no ground
    // shadow and needs to be told that there is no siege.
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
    // at() throws std::out_of_range for a name that is not in the table, so a misspelt place stops
    // here and does not give an empty picture.
    kPlaces.at(e.word(0))(model);
    return {c.finished(), {}};
}

}  // namespace

KindTable chartKinds() { return {{"chart", chart}, {"site", site}}; }

}  // namespace art
