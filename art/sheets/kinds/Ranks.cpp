#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Ranks.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// A bronze mirror with eight lobes around (x, y).
Mask mirror(const Canvas& c, float x, float y, float r) {
    return c.shape([&](cairo_t* k) {
        for (int i = 0; i < 8; ++i) {  // each bows out between two notches
            const double middle = M_PI / 4 * i, far = 0.72 * r;
            cairo_arc(k, x + far * std::cos(middle), y + far * std::sin(middle), 0.29 * r, middle - 1.25,
                      middle + 1.25);
        }
        cairo_close_path(k), cairo_fill(k);
    });
}

/// Beaten metal on the canvas, piece by piece: each lies over the last and throws its shadow there.
class Smith {
public:
    explicit Smith(Canvas& canvas) : c_(canvas), size_(std::min(canvas.w(), canvas.h())) {}

    /// A bevel of half its breadth gives a ridge, as blades and leaves have.
    void lay(const Mask& shape, const Ramp& of, float bevel, float light) {
        c_.shadow(shape, size_ * 0.012f, size_ * 0.002f, size_ * 0.008f, 0.75f);
        c_.fill(shape.grown(size_ * 0.0035f * float(c_.detail())), Tint(0x120806, 0.8f));
        c_.raise(shape, {.ramp = of, .bevel = bevel, .light = light, .contrast = 1.1f, .slope = 0.22f, .shine = 0.55f});
    }
    /// A leaf or a feather from its stalk at (x, y) on, turned by `turn` from upright; `bow` bends its tip aside.
    void leaf(float x, float y, float length, float width, float turn, float bow, const Ramp& of, float light) {
        const auto draw = [&](const std::function<void(cairo_t*)>& path) {
            return c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y);
                cairo_rotate(k, turn);
                path(k);
            });
        };
        const float l = length, w = width / 2, b = bow * length;
        lay(draw([&](cairo_t* k) {
                cairo_move_to(k, 0, 0);
                cairo_curve_to(k, -w * 1.3, -l * 0.22, -w * 1.2 + b * 0.4, -l * 0.7, b, -l);
                cairo_curve_to(k, w * 1.2 + b * 0.5, -l * 0.66, w * 1.3, -l * 0.2, 0, 0);
                cairo_fill(k);
            }),
            of, w * 0.9f, light);
        const Mask rib = draw([&](cairo_t* k) {
            cairo_move_to(k, 0, -l * 0.06);
            cairo_curve_to(k, 0, -l * 0.3, b * 0.3, -l * 0.6, b * 0.8, -l * 0.86);
            cairo_set_line_width(k, std::max(0.3f, width * 0.07f));
            cairo_stroke(k);
        });
        c_.fill(rib, of.at(0.12f).with(0.75f));
    }
    /// A tail feather of a phoenix from its root at (x, y) on: a quill, barbs that part, an eye of enamel at its end.
    void plume(float x, float y, float length, float turn, const Ramp& of, const Ramp& eye, float light) {
        const float l = length, w = length * 0.17f;
        const auto draw = [&](const std::function<void(cairo_t*)>& path) {
            return c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y), cairo_rotate(k, turn), cairo_scale(k, turn < 0 ? -1 : 1, 1);
                path(k);
            });
        };
        const Mask whole = draw([&](cairo_t* k) {
            cairo_move_to(k, -w * 0.2, 0), cairo_curve_to(k, -w * 0.3, -l * 0.4, -w * 0.9, -l * 0.55, -w, -l * 0.72);
            cairo_curve_to(k, -w * 1.05, -l * 0.86, -w * 0.6, -l * 0.97, w * 0.25, -l);
            cairo_curve_to(k, w * 0.9, -l * 0.95, w * 1.15, -l * 0.84, w, -l * 0.72);
            cairo_curve_to(k, w * 0.9, -l * 0.55, w * 0.3, -l * 0.4, w * 0.2, 0), cairo_fill(k);
        });
        lay(whole, of, w * 0.8f, light);
        c_.fill(draw([&](cairo_t* k) {
                    for (int i = 0; i < 9; ++i)
                        for (const double side : {-1., 1.}) {
                            const double from = -l * (0.36 + 0.055 * i), far = w * std::min(1.02, 0.55 + 0.09 * i);
                            cairo_move_to(k, 0, from),
                                cairo_curve_to(k, side * far * 0.5, from - l * 0.02, side * far * 0.8, from - l * 0.07,
                                               side * far, from - l * 0.12);
                        }
                    cairo_set_line_width(k, std::max(0.3f, w * 0.055f)), cairo_stroke(k);
                }) * whole,
                of.at(0.08f).with(0.6f));
        for (const auto& [far, wide, ramp, bright] : {std::tuple{0.76f, 0.66f, &look::ramp("gold"), 0.62f},
                                                      {0.75f, 0.46f, &eye, 0.5f},
                                                      {0.73f, 0.2f, &look::ramp("gold"), 0.8f}})
            lay(draw([&](cairo_t* k) {
                    cairo_translate(k, 0, -l * far), cairo_scale(k, w * wide, w * wide * 1.2);
                    cairo_move_to(k, 0, 1), cairo_curve_to(k, -1.3, 0.6, -1.1, -0.7, 0, -1.1);
                    cairo_curve_to(k, 1.1, -0.7, 1.3, 0.6, 0, 1), cairo_fill(k);
                }),
                *ramp, w * 0.3f * wide, bright);
    }
    /// A bank of clouds that rolls out to one side from (x, y), each of them curled in.
    void clouds(float x, float y, float reach, float side, const Ramp& of) {
        const struct {
            float along, up, r;
        } rolls[] = {{1.04f, 0.07f, 0.10f},
                     {0.84f, -0.02f, 0.16f},
                     {0.16f, 0.06f, 0.16f},
                     {0.36f, -0.01f, 0.21f},
                     {0.62f, 0.02f, 0.19f}};
        for (const auto& roll : rolls) {
            const float cx = x + side * roll.along * reach, cy = y + roll.up * reach, r = roll.r * reach;
            lay(c_.circle(cx, cy, r), of, r * 0.5f, 0.56f);
            c_.fill(c_.shape([&](cairo_t* k) {
                for (int i = 0; i <= 40; ++i) {
                    const double t = i / 40., turn = -0.5 * M_PI + side * (0.6 + t * 3.1 * M_PI);
                    const double far = r * (0.78 - 0.66 * t);
                    cairo_line_to(k, cx + far * std::cos(turn), cy + far * std::sin(turn));
                }
                cairo_set_line_width(k, std::max(0.5f, r * 0.12f)), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
                cairo_stroke(k);
            }),
                    of.at(0.06f).with(0.85f));
        }
    }
    /// What guards carry: a spearhead, below it the blade that hooks, and a tassel.
    void halberd(float x, float y, float length, float turn, const Ramp& blade, const Ramp& shaft) {
        const float l = length / 2, w = length * 0.036f, side = turn < 0 ? -1.f : 1.f;
        const auto part = [&](const Ramp& of, float bevel, float light, const std::function<void(cairo_t*)>& path) {
            lay(c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y), cairo_rotate(k, turn), cairo_scale(k, side, 1);
                path(k), cairo_fill(k);
            }),
                of, bevel, light);
        };
        part(shaft, w * 0.5f, 0.42f, [&](cairo_t* k) { cairo_rectangle(k, -w * 0.5, -l * 0.7, w, l * 1.5); });
        part(blade, w * 0.7f, 0.6f, [&](cairo_t* k) {  // a new moon beside the shaft
            cairo_rectangle(k, 0, -l * 0.63, w * 2.6, w * 0.8);
            cairo_rectangle(k, 0, -l * 0.53, w * 2.6, w * 0.8);
            cairo_move_to(k, w * 1.9, -l * 0.76),
                cairo_curve_to(k, w * 5.6, -l * 0.66, w * 5.6, -l * 0.48, w * 1.9, -l * 0.38);
            cairo_curve_to(k, w * 3.2, -l * 0.48, w * 3.2, -l * 0.66, w * 1.9, -l * 0.76);
        });
        part(blade, w, 0.66f, [&](cairo_t* k) {
            cairo_move_to(k, 0, -l), cairo_curve_to(k, w * 1.3, -l * 0.90, w * 1.5, -l * 0.84, w * 0.6, -l * 0.70);
            cairo_line_to(k, -w * 0.6, -l * 0.70), cairo_curve_to(k, -w * 1.5, -l * 0.84, -w * 1.3, -l * 0.9, 0, -l);
        });
        part(ramp("gold"), w * 0.5f, 0.66f, [&](cairo_t* k) { cairo_rectangle(k, -w, -l * 0.73, w * 2, l * 0.05); });
    }
    /// A dragon that winds around (x, y) on one side, from its tail below to its head above, which looks inwards.
    void dragon(float x, float y, float r, float side, const Ramp& of, const Ramp& mane) {
        const int links = 46;
        const auto at = [&](float t) {  // 0 the tail, 1 the neck
            const float turn = std::lerp(0.80f, -0.30f, t) * float(M_PI) / 2;
            const float far = r * (1 + 0.10f * std::sin(t * 9.4f));
            return std::tuple{x + side * far * std::cos(turn), y + far * std::sin(turn), turn};
        };
        for (int i = 2; i < links; i += 2) {  // its back
            const auto [px, py, turn] = at(float(i) / links);
            const float girth = r * (0.05f + 0.10f * float(i) / links);
            leaf(px, py, girth * 1.9f, girth * 1.3f, side * (turn + float(M_PI) / 2 + 0.5f), 0, mane, 0.55f);
        }
        lay(c_.shape([&](cairo_t* k) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            for (int i = 1; i <= links; ++i) {
                const auto [ax, ay, a] = at(float(i - 1) / links);
                const auto [bx, by, b] = at(float(i) / links);
                const float t = float(i) / links;
                cairo_set_line_width(k, r * (0.03f + 0.20f * std::sqrt(t) - 0.03f * t));
                cairo_move_to(k, ax, ay), cairo_line_to(k, bx, by), cairo_stroke(k);
            }
        }),
            of, r * 0.09f, 0.5f);
        c_.fill(c_.shape([&](cairo_t* k) {  // scales
            for (int i = 4; i < links; ++i) {
                const auto [px, py, turn] = at(float(i) / links);
                const float half = r * 0.09f * std::sqrt(float(i) / links),
                            middle = side > 0 ? turn : float(M_PI) - turn;
                for (const float off : {-0.5f, 0.5f}) {
                    const float sx = px + off * half * std::cos(middle), sy = py + off * half * std::sin(middle);
                    cairo_new_sub_path(k);
                    cairo_arc(k, sx, sy, half * 0.55, middle + (side > 0 ? 0 : M_PI),
                              middle + (side > 0 ? M_PI : 2 * M_PI));
                }
            }
            cairo_set_line_width(k, std::max(0.4f, r * 0.012f)), cairo_stroke(k);
        }),
                of.at(0.08f).with(0.7f));
        const auto [hx, hy, turn] = at(1);
        const float head = r * 0.80f;
        lay(c_.shape([&](cairo_t* k) {
            cairo_translate(k, hx - side * head * 0.02f, hy - head * 0.20f), cairo_scale(k, -side, 1);
            symbol(k, "dragon-head", -head / 2, -head / 2, head);
        }),
            of, r * 0.05f, 0.66f);
    }

private:
    Canvas& c_;
    float size_;
};

/// What a ruler wears: a board over his cap, from whose edge strings of jade hang; the higher he is, the more.
void boardCrown(Smith& smith, const Canvas& c, float x, float y, float wide, int strings) {
    const Ramp &gold = ramp("gold"), &red = ramp("red");
    const auto part = [&](const Ramp& of, float bevel, float light, const std::function<void(cairo_t*)>& path) {
        smith.lay(c.shape([&](cairo_t* k) {
            cairo_translate(k, x, y), cairo_scale(k, wide / 100, wide / 100);
            path(k), cairo_fill(k);
        }),
                  of, wide * bevel, light);
    };
    const auto balls = [](cairo_t* k, double aside, double down, double r) {
        for (const double side : {-1., 1.}) cairo_new_sub_path(k), cairo_arc(k, side * aside, down, r, 0, 2 * M_PI);
    };
    part(red, 0.16f, 0.3f, [](cairo_t* k) {
        cairo_move_to(k, -33, 42), cairo_curve_to(k, -42, 20, -40, -14, -33, -24), cairo_line_to(k, 33, -24);
        cairo_curve_to(k, 40, -14, 42, 20, 33, 42);
    });
    part(gold, 0.03f, 0.66f, [&](cairo_t* k) { cairo_rectangle(k, -54, 15, 108, 5), balls(k, 54, 17.5, 6); });
    part(red, 0.05f, 0.6f, [&](cairo_t* k) { balls(k, 54, 34, 5); });
    part(gold, 0.05f, 0.68f, [](cairo_t* k) { cairo_rectangle(k, -37, 30, 74, 14); });
    for (int string = 0; string < strings; ++string)
        for (int bead = 0; bead < 4; ++bead)
            part(ramp("silver"), 0.03f, 0.8f, [&](cairo_t* k) {
                cairo_arc(k, 92. * string / (strings - 1) - 46, -11 + bead * 8.4, 3.7, 0, 2 * M_PI);
            });
    part(gold, 0.04f, 0.6f, [](cairo_t* k) {
        cairo_move_to(k, -40, -46), cairo_curve_to(k, -20, -50, 20, -50, 40, -46), cairo_line_to(k, 58, -24);
        cairo_line_to(k, 58, -15), cairo_curve_to(k, 30, -20, -30, -20, -58, -15), cairo_line_to(k, -58, -24);
    });
    part(red, 0.03f, 0.34f, [](cairo_t* k) {
        cairo_move_to(k, -36, -42), cairo_curve_to(k, -18, -46, 18, -46, 36, -42), cairo_line_to(k, 49, -26);
        cairo_curve_to(k, 26, -30, -26, -30, -49, -26);
    });
}

/// How high somebody has climbed: a mirror that gets halberds, clouds, a phoenix' feathers and a crown, one after the
/// other; around the highest wind dragons. Who is `unarmed` has clouds at once.
Painted tier(const Entry& e) {
    Canvas c(e.w, e.h);
    const auto rank = int(e.number("rank", 1));
    const Ramp &metal = ramp(e.value("ramp", "gold")), &gold = ramp("gold"), &steel = ramp("silver");
    const float size = std::min(c.w(), c.h()), x = c.w() / 2, y = c.h() * (rank >= 5 ? 0.57f : 0.53f),
                s = float(c.detail());
    const bool isSmall = size < 80, isArmed = !e.has("unarmed");
    const float r = size * (rank == 1 ? 0.38f : rank == 2 ? 0.32f : rank == 3 ? 0.30f : 0.27f);
    Smith smith(c);
    if (rank == 4 || rank == 5) {
        const int feathers = rank == 4 ? 4 : 6;
        for (int i = feathers - 1; i >= 0; --i)
            for (const float side : {-1.f, 1.f}) {
                const float t = float(i) / float(feathers - 1);
                smith.plume(x, y, size * (0.56f - 0.085f * t), side * std::lerp(rank == 4 ? 0.60f : 0.32f, 1.42f, t),
                            metal, ramp(rank == 4 ? "blue" : "red"), 0.5f);
            }
    }
    if (rank >= 2 && rank <= 5 && isArmed)
        for (const float side : {-1.f, 1.f})
            smith.halberd(x, y - size * 0.02f, size * (rank >= 4 ? 0.98f : 1.08f), side * 0.68f, steel, gold);
    if (rank >= 6)
        for (const float side : {-1.f, 1.f}) smith.dragon(x, y, size * 0.37f, side, gold, metal);
    if (rank >= (isArmed ? 3 : 2))
        for (const float side : {-1.f, 1.f})
            smith.clouds(x, y + size * (rank >= 4 ? 0.30f : 0.29f), size * 0.42f, side, rank >= 4 ? steel : gold);

    // a rim of metal, a groove, a rim of gold, enamel in it
    const Mask whole = mirror(c, x, y, r), inner = mirror(c, x, y, r * 0.86f), bed = mirror(c, x, y, r * 0.78f);
    c.shadow(whole, size * 0.03f, 0, size * 0.018f, 0.9f);
    c.fill(whole.grown(size * 0.006f * s), Tint(0x0c0706, 0.9f));
    c.raise(whole,
            {.ramp = metal, .bevel = r * 0.08f, .light = 0.5f, .contrast = 1.15f, .slope = 0.4f, .shine = 0.75f});
    c.fill(inner.grown(size * 0.003f * s), Tint(0x0c0706, 0.7f));
    c.raise(inner, {.ramp = rank >= 3 ? gold : metal,
                    .bevel = r * 0.045f,
                    .light = 0.6f,
                    .contrast = 1.1f,
                    .slope = 0.35f,
                    .shine = 0.7f});
    c.fade(bed, mix(metal.at(0.42f), Tint(0x0c0706), 0.25f), mix(metal.at(0.06f), Tint(0x0c0706), 0.5f));
    Canvas light(e.w, e.h);  // it arches towards whoever looks at it
    light.spot(x - r * 0.2f, y - r * 0.35f, r * 0.9f, mix(metal.at(0.75f), Tint(0xffffff), 0.1f).with(0.55f));
    light.keep(bed);
    c.add(light);
    c.innerShadow(bed, size * 0.028f, 0, size * 0.014f, 0.95f);
    const float w = r * 1.12f;
    const Mask sign = c.shape([&](cairo_t* k) { symbol(k, e.value("symbol", "lion"), x - w / 2, y - w * 0.5f, w); });
    c.shadow(sign, size * 0.014f, 0, size * 0.012f, 0.9f);
    c.fill(sign.grown(size * 0.005f * s), Tint(0x080404, 0.8f));
    c.raise(sign, {.ramp = rank >= 3 ? gold : metal,
                   .bevel = size * 0.016f,
                   .swell = 0.4f,
                   .light = 0.72f,
                   .contrast = 1.1f,
                   .slope = 0.35f,
                   .shine = 0.7f});
    if (!isSmall)
        for (int i = 0; i < 8; ++i) {  // it is riveted
            const float turn = float(M_PI) / 4 * float(i);
            smith.lay(c.circle(x + 0.93f * r * std::cos(turn), y + 0.93f * r * std::sin(turn), r * 0.04f), gold,
                      r * 0.04f, 0.7f);
        }
    if (rank >= 5) boardCrown(smith, c, x, y - size * 0.345f, size * (rank == 5 ? 0.27f : 0.36f), rank == 5 ? 5 : 9);
    return {c.finished(), {}};
}

}  // namespace

KindTable rankKinds() { return {{"tier", tier}}; }

}  // namespace art
