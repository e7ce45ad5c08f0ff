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
    /// The petals of a lotus that opens from below (x, y), `reach` to both sides; shorter ones lie before the gaps.
    void lotus(float x, float y, float length, const Ramp& of, int pairs, float reach) {
        const float step = reach / float(pairs), width = length * step;
        for (const auto& [far, off, light] : {std::tuple{1.f, 0.f, 0.46f}, {0.88f, 0.5f, 0.66f}})
            for (int i = pairs - (off > 0); i >= 0; --i)
                for (const float side : {-1.f, 1.f})
                    leaf(x, y, length * far, width, float(M_PI) - side * step * (float(i) + off), 0, of, light);
    }
    /// Long feathers, and shorter ones over their roots.
    void wings(float x, float y, const Ramp& of) {
        const struct {
            int feathers;
            float length, width, from, to, light;
        } rows[] = {{7, 0.57f, 0.11f, 0.7f, 1.75f, 0.42f},
                    {6, 0.42f, 0.1f, 0.66f, 1.75f, 0.56f},
                    {5, 0.29f, 0.09f, 0.62f, 1.75f, 0.7f}};
        for (const auto& row : rows)
            for (int i = row.feathers - 1; i >= 0; --i)
                for (const float side : {-1.f, 1.f}) {
                    const float t = float(i) / float(row.feathers - 1);
                    leaf(x + side * size_ * (0.08f + 0.03f * t), y + size_ * (-0.04f + 0.14f * t),
                         size_ * row.length * (1 - 0.38f * t), size_ * row.width, side * std::lerp(row.from, row.to, t),
                         -side * 0.13f, of, row.light);
                }
    }
    void sword(float x, float y, float length, float turn, const Ramp& blade, const Ramp& hilt) {
        const auto part = [&](const std::function<void(cairo_t*)>& path, const Ramp& of, float bevel, float light) {
            lay(c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y);
                cairo_rotate(k, turn);
                path(k);
            }),
                of, bevel, light);
        };
        const float l = length / 2, w = length * 0.036f;
        part(
            [&](cairo_t* k) {
                cairo_move_to(k, -w, l * 0.62);
                cairo_line_to(k, -w, -l * 0.84);
                cairo_line_to(k, 0, -l);
                cairo_line_to(k, w, -l * 0.84);
                cairo_line_to(k, w, l * 0.62);
                cairo_fill(k);
            },
            blade, w, 0.62f);
        part([&](cairo_t* k) { cairo_rectangle(k, -w * 0.7, l * 0.6, w * 1.4, l * 0.32), cairo_fill(k); }, hilt,
             w * 0.7f, 0.3f);
        part(
            [&](cairo_t* k) {
                cairo_move_to(k, -w * 3.6, l * 0.52);
                cairo_curve_to(k, -w * 2, l * 0.62, w * 2, l * 0.62, w * 3.6, l * 0.52);
                cairo_line_to(k, w * 3, l * 0.66);
                cairo_line_to(k, -w * 3, l * 0.66);
                cairo_fill(k);
            },
            hilt, w * 0.8f, 0.6f);
        part([&](cairo_t* k) { cairo_arc(k, 0, l * 0.95, w * 1.05, 0, 2 * M_PI), cairo_fill(k); }, hilt, w * 1.3f,
             0.6f);
    }

private:
    Canvas& c_;
    float size_;
};

/// What holds a young lord's hair: petals of gold around a pearl.
void lotusCrown(cairo_t* k, float left, float top, float size) {
    cairo_save(k);
    cairo_translate(k, left, top), cairo_scale(k, size / 100, size / 100);
    for (const double side : {-1., 1.}) {
        const auto x = [&](double aside) { return 50 + side * aside; };
        cairo_move_to(k, x(14), 78), cairo_curve_to(k, x(18), 58, x(26), 46, x(42), 34);
        cairo_curve_to(k, x(47), 52, x(41), 68, x(28), 78), cairo_close_path(k), cairo_fill(k);
        cairo_arc(k, x(43), 27, 5, 0, 2 * M_PI), cairo_fill(k);
    }
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    const auto petal = [&](double grow) {
        cairo_move_to(k, 50, 8 - 2 * grow), cairo_curve_to(k, 56, 24, 72 + grow, 36, 70 + grow, 54);
        cairo_curve_to(k, 69 + grow, 66, 64 + grow, 74, 60 + grow, 78), cairo_line_to(k, 40 - grow, 78);
        cairo_curve_to(k, 36 - grow, 74, 31 - grow, 66, 30 - grow, 54);
        cairo_curve_to(k, 28 - grow, 36, 44, 24, 50, 8 - 2 * grow), cairo_fill(k);
    };
    petal(4);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), petal(0);
    cairo_rectangle(k, 18, 82, 64, 11), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_arc(k, 50, 54, 11, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    cairo_arc(k, 50, 54, 7, 0, 2 * M_PI), cairo_fill(k);
    cairo_restore(k);
}

/// How high somebody has climbed: a mirror that gets swords, a lotus, wings and a crown, one after the other.
Painted tier(const Entry& e) {
    Canvas c(e.w, e.h);
    const auto rank = int(e.number("rank", 1));
    const Ramp &metal = ramp(e.value("ramp", "gold")), &gold = ramp("gold"), &steel = ramp("silver");
    const float size = std::min(c.w(), c.h()), x = c.w() / 2, y = c.h() * 0.53f, s = float(c.detail());
    const bool isSmall = size < 80;
    const float r = size * (rank == 1 ? 0.38f : rank == 2 ? 0.31f : rank == 3 ? 0.29f : 0.255f);
    Smith smith(c);
    if (rank >= 4) smith.wings(x, y, rank >= 6 ? gold : metal);
    if (rank >= 2)
        for (const float side : {-1.f, 1.f})
            smith.sword(x, y - size * 0.05f, size * (rank >= 4 ? 0.84f : 1.1f), side * 0.72f, steel, gold);
    if (rank >= 3)
        smith.lotus(x, y, size * (rank >= 4 ? 0.42f : 0.46f), gold, rank >= 4 ? 3 : 4, rank >= 4 ? 1.25f : 1.9f);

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
    if (rank >= 5) {
        const float wide = size * (rank >= 6 ? 0.34f : 0.27f), top = y - size * (rank >= 6 ? 0.35f : 0.33f);
        smith.lay(c.shape([&](cairo_t* k) { lotusCrown(k, x - wide / 2, top - wide / 2, wide); }), gold, size * 0.014f,
                  0.64f);
    }
    return {c.finished(), {}};
}

}  // namespace

KindTable rankKinds() { return {{"tier", tier}}; }

}  // namespace art
