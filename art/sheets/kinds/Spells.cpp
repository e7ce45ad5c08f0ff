/*
 * Paints effects into one disc of a canvas, in a field whose origin is the disc's centre and whose
 * unit is its radius. Outlines go through shape, which sets up that field and gives back a mask;
 * the mask is then blurred, grown and filled, from the glow and dark rim up to the highlights.
 * Flames, water and bubbles hand the canvas a function of the pixel instead and undo the same
 * transform by hand. What is painted later lies over what came before. The random numbers come
 * from one running seed, so adding or moving a call that draws them changes the look of those
 * after it.
 */
#include "art/sheets/kinds/Spells.h"

#include <cairo.h>

#include <cmath>

#include "art/sheets/paint/Brush.h"

namespace art {

using namespace look;

// Steps the seed with unsigned arithmetic, which wraps at 32 bits by definition. The lowest bits
// of such a sequence repeat soonest, so they are dropped; the 24 that stay fit a float exactly,
// which keeps the result below 1. The starting seed of 1 gives about 0.236 first.
float Spell::random() {
    seed_ = seed_ * 1664525u + 1013904223u;
    return float(seed_ >> 8) / float(1 << 24);
}

// Cairo applies the transform set last to a point first: a point is scaled by r, then moved to the
// centre. With x0 = 100 and r = 40, a field x of 0.5 lands on 120. Line widths set inside draw
// count in the field too. The round caps are relied on by bolt, which strokes its path piece by
// piece.
Mask Spell::shape(const std::function<void(cairo_t*)>& draw) const {
    return c.shape([&](cairo_t* k) {
        cairo_translate(k, x0, y0);
        cairo_scale(k, r, r);
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(k, CAIRO_LINE_JOIN_ROUND);
        draw(k);
    });
}

// The points must follow one another around the outline. The first needs no move_to, because cairo
// takes a line_to without a current point as one.
Mask Spell::polygon(std::initializer_list<std::pair<float, float>> points) const {
    return shape([&](cairo_t* k) {
        for (const auto& [x, y] : points) cairo_line_to(k, x, y);
        cairo_close_path(k);
        cairo_fill(k);
    });
}

// Works from the outside in: the halo, a rim slightly larger than the core, then the core itself,
// which leaves just a thin band of the rim to be seen. The factor s makes widths follow the size
// of the disc and the detail of the canvas: r = 40 at detail 1 gives 1, r = 80 at detail 2 gives
// 4.
void Spell::shine(const Mask& core, const Ramp& ramp, float glow) {
    const float s = float(c.detail()) * r / 40;
    c.glow(core.blurred(glow * s) * 2.2f, ramp.at(0.62f));
    c.fill(core.grown(1.1f * s), ramp.at(0.78f));
    c.fill(core, mix(ramp.at(0.95f), Tint(0xffffff), 0.6f));
}

// Bends a straight line by moving midpoints aside, over and over, then lets shorter lines branch
// off it. The two ends must differ, since their distance is a divisor.
void Spell::bolt(float x1, float y1, float x2, float y2, float width, int forks, const Ramp& ramp) {
    // Trunk and forks are gathered in one mask, so that shine lights them as a single shape and no
    // fork has a rim of its own across the trunk.
    Mask all(c.pw(), c.ph());
    // A std::function, because the lambda calls itself by name for the forks.
    const std::function<void(float, float, float, float, float, int)> draw = [&](float ax, float ay, float bx, float by,
                                                                                 float wide, int left) {
        std::vector<std::pair<float, float>> path{{ax, ay}, {bx, by}};
        // A pass puts one new point between any two neighbours, so the path grows from 2 points to
        // 3, 5, 9 and 17 and stops there. The sway starts at 0.24 of the length and shrinks to
        // 0.55 of itself each time: large bends first, then small jags on them.
        for (float sway = 0.24f * std::hypot(bx - ax, by - ay); path.size() < 12; sway *= 0.55f) {
            std::vector<std::pair<float, float>> finer;
            for (size_t i = 0; i + 1 < path.size(); ++i) {
                const auto [px, py] = path[i];
                const auto [qx, qy] = path[i + 1];
                const float n = std::hypot(qx - px, qy - py),
                            side = (random() > 0.5f ? 1.f : -1.f) * sway * (0.5f + 0.5f * random());
                finer.push_back(path[i]);
                // The middle of the piece, moved along its normal: (-(qy - py), qx - px) / n has
                // length 1, so side is the true distance from the line.
                finer.emplace_back((px + qx) / 2 - (qy - py) / n * side, (py + qy) / 2 + (qx - px) / n * side);
            }
            finer.push_back(path.back());
            path = std::move(finer);
        }
        // A cairo stroke has one width, so the pieces are stroked singly to let the bolt taper. Of
        // the 16 pieces the last has i = 15 and keeps 1 - 0.75 * 15 / 17, about a third of the
        // width.
        all = all + shape([&](cairo_t* k) {
                  for (size_t i = 0; i + 1 < path.size(); ++i) {
                      cairo_set_line_width(k, wide * (1 - 0.75 * double(i) / double(path.size())));
                      cairo_move_to(k, path[i].first, path[i].second),
                          cairo_line_to(k, path[i + 1].first, path[i + 1].second);
                      cairo_stroke(k);
                  }
              });
        // Dividing by left + 2 keeps forks away from both ends: with two forks and 17 points they
        // leave at points 4 and 8. A fork covers 0.7 of the way still to go, turned by 0.7 radians
        // to alternating sides. It is drawn with 0 forks of its own, which ends the recursion.
        for (int i = 0; i < left; ++i) {
            const auto [fx, fy] = path[path.size() * size_t(i + 1) / size_t(left + 2)];
            const float turn = (i % 2 ? 0.7f : -0.7f), dx = (bx - fx) * 0.7f, dy = (by - fy) * 0.7f;
            draw(fx, fy, fx + dx * std::cos(turn) - dy * std::sin(turn), fy + dx * std::sin(turn) + dy * std::cos(turn),
                 wide * 0.55f, 0);
        }
    };
    draw(x1, y1, x2, y2, width, forks);
    shine(all, ramp, 5);
}

// For each pixel this finds how far it lies from a swaying middle line, compared with the width of
// the fire at that height, and turns that into heat. The heat then picks both the colour and the
// opacity. The seed shifts the noise, so two fires in one picture differ.
void Spell::flames(float x, float foot, float width, float height, const Ramp& ramp) {
    const float seed = 40 * random();
    c.paint([&](float px, float py) {
        // The field has y down, so foot minus y counts upward: up is 0 at the foot and 1 at the
        // full height.
        const float fx = (px - x0) / r - x, up = (foot - (py - y0) / r) / height;
        if (up < -0.1f || up > 1.15f || std::abs(fx) > width) return Tint(0, 0, 0, 0);
        const float sway = 0.30f * noise(up * 2.4f + seed, 2, 21) * up * width;
        const float lick = layeredNoise((fx / width * 2.6f) + seed, up * 2.6f - seed, 4, 33);
        // The fire is pinched at its foot, widest a little above and pointed at the top: the
        // factor is 0.37 at up = 0, about 0.57 at 0.1 and 0 from 1 on. That zero is why the next
        // line keeps its divisor at 0.01 or more.
        const float body = 0.62f * std::pow(std::max(0.f, 1 - up), 0.8f) * std::min(1.f, 0.6f + up * 4);
        const float across = std::abs(fx - sway) / std::max(0.01f, width * body);
        const float heat = std::clamp((1 - across) * 1.6f + lick * 1.1f - up * 0.3f, 0.f, 1.f);
        // Opacity is full from a heat of about 0.45, so cooler edges thin out. The second factor
        // blends the foot in between up = -0.1 and 0.025 instead of cutting it off straight.
        return ramp.at(0.26f + heat * 0.74f).with(std::min(1.f, heat * 2.2f) * std::clamp((up + 0.1f) * 8, 0.f, 1.f));
    });
}

// It flies toward degrees, where 0 is up and 90 is right, and its tail trails the other way.
// Pixels are measured along the flight (behind, negative in front of the head) and across it
// (side).
void Spell::comet(float x, float y, float size, float degrees, float length, const Ramp& ramp) {
    const float a = degrees * float(M_PI) / 180, dx = std::sin(a), dy = -std::cos(a), seed = 40 * random();
    c.paint([&](float px, float py) {
        const float fx = (px - x0) / r - x, fy = (py - y0) / r - y;
        const float behind = -(fx * dx + fy * dy), side = fx * dy - fy * dx;
        const float t = std::max(0.f, behind) / length;
        if (t > 1 || behind < -size) return Tint(0, 0, 0, 0);
        const float lick = layeredNoise(side / size * 1.7f + seed, behind / size * 0.8f, 4, 51);
        // In front the half width follows a circle of radius size; behind it narrows with the way
        // t along the tail, to about 0.62 of size at t = 0.5. The two meet at size, so no step
        // shows at the head.
        const float wide =
            size * (behind < 0 ? std::sqrt(std::max(0.f, 1 - behind * behind / (size * size))) : std::pow(1 - t, 0.7f));
        // The noise weighs more toward the end while the heat sinks, which frays the tail into
        // licks. The last third also fades through (1 - t) * 3 below.
        const float heat =
            std::clamp((1 - std::abs(side) / std::max(0.02f, wide)) * 1.8f + lick * (0.3f + t) - t * 0.9f, 0.f, 1.f);
        return ramp.at(0.25f + heat * 0.75f).with(std::min({1.f, heat * 2, (1 - t) * 3}));
    });
}

// u is the unit vector from foot to tip and s the half width at right angles to it. From (0, 0) to
// (0, -1) with width 0.1, s is (0.1, 0) and the shoulders lie at y = -0.62. Foot and tip must
// differ, since n is a divisor.
void Spell::spike(float x, float y, float tipX, float tipY, float width, const Ramp& ramp) {
    const float n = std::hypot(tipX - x, tipY - y), ux = (tipX - x) / n, uy = (tipY - y) / n, sx = -uy * width,
                sy = ux * width;
    const float nx = x + ux * n * 0.62f, ny = y + uy * n * 0.62f;  // where it begins to narrow
    const Mask whole = polygon({{x - sx * 0.7f, y - sy * 0.7f},
                                {nx - sx, ny - sy},
                                {tipX, tipY},
                                {nx + sx, ny + sy},
                                {x + sx * 0.7f, y + sy * 0.7f}});
    const float s = float(c.detail()) * r / 40;
    c.fill(whole.grown(1.3f * s), ramp.at(0.02f).with(0.85f));
    // Two faces meet in a ridge from foot to tip, and the first takes lighter tints than the
    // second. At the shoulders the ridge lies a tenth of s toward the first face, which makes that
    // face the narrower one; the white line further down follows the same three points.
    c.fade(polygon({{x - sx * 0.7f, y - sy * 0.7f},
                    {nx - sx, ny - sy},
                    {tipX, tipY},
                    {nx - sx * 0.1f, ny - sy * 0.1f},
                    {x, y}}),
           ramp.at(1), ramp.at(0.62f));
    c.fade(polygon({{x + sx * 0.7f, y + sy * 0.7f},
                    {nx + sx, ny + sy},
                    {tipX, tipY},
                    {nx - sx * 0.1f, ny - sy * 0.1f},
                    {x, y}}),
           ramp.at(0.66f), ramp.at(0.30f));
    c.fill(shape([&](cairo_t* k) {
               cairo_set_line_width(k, 0.022);
               cairo_move_to(k, x, y), cairo_line_to(k, nx - sx * 0.1, ny - sy * 0.1), cairo_line_to(k, tipX, tipY);
               cairo_stroke(k);
           }),
           Tint(0xffffff, 0.8f));
}

// Parts are given in units of length for an upright sword, with the point at -0.5 and the origin
// in its middle; part scales, turns and moves them and fills the path. Guard, grip and tassel lie
// below 0.15, and the tassel reaches 0.59, so the whole is longer than length.
void Spell::sword(float x, float y, float degrees, float length, const Ramp& blade) {
    const auto part = [&](const std::function<void(cairo_t*)>& draw) {
        return shape([&](cairo_t* k) {
            cairo_translate(k, x, y);
            cairo_rotate(k, degrees * M_PI / 180);
            cairo_scale(k, length, length);
            draw(k);
            cairo_fill(k);
        });
    };
    const auto half = [&](double side) {
        return part([&](cairo_t* k) {
            cairo_move_to(k, 0, -0.5), cairo_line_to(k, side * 0.038, -0.41), cairo_line_to(k, side * 0.047, 0.20),
                cairo_line_to(k, 0, 0.20);
        });
    };
    // its guard is a cloud whose ends curl toward the point, its pommel a flat one with a tassel
    const Mask left = half(-1), right = half(1), guard = part([](cairo_t*k) {
                                                     cairo_move_to(k, -0.125, 0.155),
                                                         cairo_curve_to(k, -0.09, 0.205, -0.04, 0.18, 0, 0.19),
                                                         cairo_curve_to(k, 0.04, 0.18, 0.09, 0.205, 0.125, 0.155),
                                                         cairo_curve_to(k, 0.165, 0.205, 0.10, 0.255, 0, 0.262),
                                                         cairo_curve_to(k, -0.10, 0.255, -0.165, 0.205, -0.125, 0.155);
                                                 });
    const Mask grip = part([](cairo_t*k) { cairo_rectangle(k, -0.030, 0.255, 0.060, 0.13); }),
               knob = part([](cairo_t*k) {
                   cairo_move_to(k, -0.032, 0.375), cairo_line_to(k, 0.032, 0.375), cairo_line_to(k, 0.053, 0.405),
                       cairo_line_to(k, 0.034, 0.432), cairo_line_to(k, -0.034, 0.432), cairo_line_to(k, -0.053, 0.405);
               }),
               tassel = part([](cairo_t*k) {
                   cairo_move_to(k, -0.012, 0.43), cairo_curve_to(k, -0.05, 0.47, -0.075, 0.52, -0.07, 0.59),
                       cairo_curve_to(k, -0.04, 0.575, -0.015, 0.60, 0.012, 0.585),
                       cairo_curve_to(k, 0.04, 0.53, 0.03, 0.47, 0.012, 0.43);
               });
    // The dark rim is made from the union and painted beneath the parts, so it runs around the
    // sword and not between its pieces.
    const Mask whole = left + right + guard + grip + knob + tassel;
    const float s = float(c.detail()) * r / 40;
    c.glow((left + right).blurred(5 * s) * 1.2f, blade.at(0.7f));
    c.fill(whole.grown(1.3f * s), Tint(0x100806, 0.9f));
    c.fade(left, blade.at(1), blade.at(0.78f));
    c.fade(right, blade.at(0.72f), blade.at(0.40f));
    c.fill(grip, Tint(0x5a1a10));
    c.fade(tassel, Tint(0xf04a30), Tint(0xa01810));
    // Guard and pommel come last because they cover the ends of the grip and the start of the
    // tassel, which reach under them.
    for (const Mask* metal : {&guard, &knob})
        c.raise(*metal, {.ramp = paleGold, .bevel = 2, .light = 0.55f, .shine = 0.5f});
}

// Angles count from the right and, as y points down, clockwise: 90 is below. The path goes along
// the outer arc and comes back along an inner one.
void Spell::slash(float x, float y, float radius, float from, float to, float width, const Ramp& ramp) {
    const Mask blade = shape([&](cairo_t* k) {
        const double a = from * M_PI / 180, b = to * M_PI / 180;
        for (int i = 0; i <= 24; ++i)
            cairo_line_to(k, x + radius * std::cos(a + (b - a) * i / 24), y + radius * std::sin(a + (b - a) * i / 24));
        for (int i = 24; i >= 0; --i) {
            // The sine is zero at both ends and 1 at i = 12, so the blade is as thick as width in
            // the middle and runs out into two points.
            const double inner = radius - width * std::pow(std::sin(M_PI * i / 24.0), 0.8);
            cairo_line_to(k, x + inner * std::cos(a + (b - a) * i / 24), y + inner * std::sin(a + (b - a) * i / 24));
        }
        cairo_fill(k);
    });
    const float s = float(c.detail()) * r / 40;
    c.glow(blade.blurred(5 * s) * 1.8f, ramp.at(0.65f));
    c.fill(blade, ramp.at(0.86f));
    c.innerShadow(blade, 2.2f, 0, 0, 0.9f, ramp.at(0.55f));
    c.fill(blade.shrunk(1.6f * s), Tint(0xffffff, 0.85f));
}

void Spell::bubble(float x, float y, float radius, const Ramp& ramp) {
    c.paint([&](float px, float py) {
        const float dx = (px - x0) / r - x, dy = (py - y0) / r - y, far = std::hypot(dx, dy) / radius;
        if (far > 1.12f) return Tint(0, 0, 0, 0);
        if (far > 1) return ramp.at(0.7f).with((1.12f - far) * 5);
        const float lit = std::pow(far, 5.f),
                    spot = std::exp(-std::pow(std::hypot(dx / radius + 0.38f, dy / radius + 0.45f) * 4.5f, 2.f));
        return mix(ramp.at(0.5f + 0.45f * lit), Tint(0xffffff), spot)
            .with(std::clamp(0.24f + 0.7f * lit + spot, 0.f, 1.f));
    });
}

// The outline alternates between far points at 0.75 to 1 of the radius and notches at 0.42. Ten
// spikes make 20 points, 18 degrees apart.
void Spell::burst(float x, float y, float radius, int spikes, const Ramp& ramp) {
    const Mask star = shape([&](cairo_t* k) {
        for (int i = 0; i < 2 * spikes; ++i) {
            const double a = M_PI * i / spikes + 0.2, far = radius * (i % 2 ? 0.42 : 0.75 + 0.25 * random());
            cairo_line_to(k, x + far * std::cos(a), y + far * std::sin(a));
        }
        cairo_fill(k);
    });
    const float s = float(c.detail()) * r / 40;
    c.glow(star.blurred(6 * s) * 1.6f, ramp.at(0.6f));
    c.fill(star, ramp.at(0.62f));
    c.innerShadow(star, 5, 0, 0, 0.8f, ramp.at(0.38f));
    // Canvas::spot knows nothing of the field, so centre and radius are converted here.
    c.spot(x0 + x * r, y0 + y * r, radius * r * 0.75f, ramp.at(0.9f));
    c.spot(x0 + x * r, y0 + y * r, radius * r * 0.45f, Tint(0xffffff));
}

// The ground reaches beyond the field to 1.1 on the sides and below, so its borders fall outside
// the disc. It is roughened before the gap is painted, which keeps the light in the gap smooth.
// The gap's points run along its upper edge to the right and back along the lower one.
void Spell::crack(float y, const Ramp& ramp) {
    c.fill(polygon({{-1.1f, y - 0.10f}, {1.1f, y - 0.10f}, {1.1f, 1.1f}, {-1.1f, 1.1f}}), Tint(0x2a1c18, 0.95f));
    c.roughen(polygon({{-1.1f, y - 0.10f}, {1.1f, y - 0.10f}, {1.1f, 1.1f}, {-1.1f, 1.1f}}), 0.9f, r * 0.12f, 6, 2);
    const Mask gap = polygon({{-0.9f, y + 0.05f},
                              {-0.5f, y + 0.14f},
                              {-0.3f, y + 0.03f},
                              {0.02f, y + 0.17f},
                              {0.3f, y + 0.06f},
                              {0.55f, y + 0.20f},
                              {1, y + 0.12f},
                              {0.55f, y + 0.33f},
                              {0.28f, y + 0.24f},
                              {0.05f, y + 0.48f},
                              {-0.25f, y + 0.22f},
                              {-0.52f, y + 0.28f}});
    shine(gap, ramp, 7);
}

void Spell::leaf(float x, float y, float degrees, float length, const Ramp& ramp) {
    const Mask whole = shape([&](cairo_t* k) {
        cairo_translate(k, x, y), cairo_rotate(k, degrees * M_PI / 180), cairo_scale(k, length, length);
        cairo_move_to(k, 0, -0.5), cairo_curve_to(k, 0.30, -0.15, 0.24, 0.2, 0, 0.5),
            cairo_curve_to(k, -0.24, 0.2, -0.30, -0.15, 0, -0.5);
        cairo_fill(k);
    });
    c.fill(whole.grown(float(c.detail()) * r / 40), Tint(0x04140a, 0.9f));
    c.raise(whole, {.ramp = ramp, .bevel = 4, .light = 0.62f, .contrast = 1.1f, .slope = 0.2f, .shine = 0.4f});
    // The vein ends at 0.6 while the leaf ends at 0.5, so its last piece sticks out as a stalk.
    c.fill(shape([&](cairo_t* k) {
               cairo_translate(k, x, y), cairo_rotate(k, degrees * M_PI / 180), cairo_scale(k, length, length);
               cairo_set_line_width(k, 0.03), cairo_move_to(k, 0, -0.42), cairo_line_to(k, 0, 0.6), cairo_stroke(k);
           }),
           ramp.at(0.95f).with(0.8f));
}

void Spell::flute(float x, float y, float degrees, float length) {
    const auto part = [&](float from, float to, float half) {  // along it, from -0.5 to 0.5
        return shape([&](cairo_t* k) {
            cairo_translate(k, x, y), cairo_rotate(k, degrees * M_PI / 180), cairo_scale(k, length, length);
            cairo_rectangle(k, -half, from, 2 * half, to - from), cairo_fill(k);
        });
    };
    const float s = float(c.detail()) * r / 40;
    const Mask reed = part(-0.5f, 0.5f, 0.062f);
    c.glow(reed.blurred(6 * s) * 1.3f, stuff.at(0.75f));
    c.fill(reed.grown(1.4f * s), Tint(0x100806, 0.9f));
    c.raise(reed, {.ramp = emerald, .bevel = 6, .swell = 0.8f, .light = 0.62f, .contrast = 1.1f, .shine = 0.5f});
    // The bands are wider than the reed, 0.074 against 0.062, and the first and last end flush
    // with it: 0.45 + 0.05 is 0.5. The holes further down lie between the bands.
    for (const float at : {-0.5f, -0.27f, 0.16f, 0.45f})
        c.raise(part(at, at + 0.05f, 0.074f), {.ramp = gold, .bevel = 2, .light = 0.6f, .shine = 0.6f});
    for (const float at : {-0.36f, -0.14f, -0.07f, 0.0f, 0.07f, 0.28f})
        c.fill(part(at - 0.018f, at + 0.018f, 0.02f), Tint(0x0c1408));
}

// fy runs from 0 at top to 1 at foot and on to 1.25 for the spray, so foot and top must differ. fx
// is -1 and 1 at the borders of the water, which widens from 0.62 of width to all of it at the
// foot.
void Spell::waterfall(float x, float top, float foot, float width) {
    const float seed = 40 * random();
    c.paint([&](float px, float py) {
        const float fy = ((py - y0) / r - top) / (foot - top);
        if (fy < 0 || fy > 1.25f) return Tint(0, 0, 0, 0);
        const float half = width * (0.62f + 0.38f * fy), fx = ((px - x0) / r - x) / half;
        // threads of water, which the fall draws out; below they burst into spray
        const float thread = layeredNoise(fx * 5 + seed, fy * 1.1f - seed, 4, 61),
                    spray =
                        std::clamp((fy - 0.78f) * 4, 0.f, 1.f) * (0.6f + 0.8f * layeredNoise(fx * 3, fy * 7, 4, 63)),
                    edge = std::clamp((1 + 0.25f * thread - std::abs(fx)) * 5, 0.f, 1.f),
                    light = std::clamp(0.62f + 0.75f * thread - 0.25f * fx * fx + spray, 0.f, 1.f);
        return mix(ice.at(0.15f + 0.7f * light), Tint(0xffffff), std::max(0.f, light - 0.7f) * 2)
            .with(edge * std::clamp((1.25f - fy) * 6, 0.f, 1.f));
    });
    for (const float side : {-1.f, 1.f}) {  // between two cliffs
        // edge lists the inner border of the right-hand cliff from top to bottom, measured from x,
        // and side mirrors it for the left. The path then closes over corners at 1.2, outside the
        // field. It needs at least one point, because the first one gives the height of the outer
        // corner.
        const auto cliff = [&](std::initializer_list<std::pair<float, float>> edge, float light) {
            const Mask rock = shape([&](cairo_t* k) {
                for (const auto& [ex, ey] : edge) cairo_line_to(k, x + side * ex, ey);
                cairo_line_to(k, side * 1.2, 1.2), cairo_line_to(k, side * 1.2, edge.begin()->second);
                cairo_close_path(k), cairo_fill(k);
            });
            const float s = float(c.detail()) * r / 40;
            c.fill(rock.grown(1.2f * s), Tint(0x060c16, 0.9f));
            c.raise(rock, {.ramp = stone, .bevel = 5, .light = light, .contrast = 1.1f, .grain = 0.12f});
        };
        cliff({{0.42f, -0.9f}, {0.36f, -0.6f}, {0.50f, -0.4f}, {0.46f, -0.05f}, {0.62f, 0.2f}, {0.56f, 0.6f}}, 0.46f);
        cliff({{1.2f, 0.02f}, {0.66f, 0.15f}, {0.52f, 0.42f}, {0.44f, 0.72f}, {0.22f, 0.98f}}, 0.62f);
    }
}

void Spell::lotus(float x, float y, float size, const Ramp& ramp) {
    // From the outside in, so that petals nearer the middle lie over their neighbours and the
    // upright one over them.
    for (const int i : {-3, 3, -2, 2, -1, 1, 0}) {
        const float lean = 27.f * float(i), high = size * (1 - 0.09f * std::abs(float(i)));
        const float a = lean * float(M_PI) / 180;
        // leaf wants the middle of the petal, so it is set half a length out along its lean. That
        // brings the feet of the petals together at x, y.
        leaf(x + std::sin(a) * high * 0.5f, y - std::cos(a) * high * 0.5f, lean, high, ramp);
    }
}

// Drawn in hundredths of the height: the paper is 50 by 100 and the writing gets a box of 40 by 84
// inside it. grow widens the paper on its four sides for the border and has no effect on the text.
void Spell::talisman(float x, float y, float degrees, float height, const std::string& word) {
    const auto part = [&](double grow, bool text) {
        return shape([&](cairo_t* k) {
            cairo_translate(k, x, y), cairo_rotate(k, degrees * M_PI / 180), cairo_scale(k, height / 100, height / 100);
            if (text) return brushText(k, word, -20, -42, 40, 84);
            cairo_rectangle(k, -25 - grow, -50 - grow, 50 + 2 * grow, 100 + 2 * grow);
            cairo_fill(k);
        });
    };
    c.shadow(part(0, false), 3, 0, 2, 0.7f);
    c.fill(part(2.5, false), Tint(0x7a2008));
    c.fade(part(0, false), Tint(0xffe48a), Tint(0xe8a830));
    c.innerShadow(part(0, false), 3, 0, 0, 0.4f, Tint(0x9a4a10));
    c.fill(part(0, true), Tint(0xb01408));
}

// The longer side spans 2 * size of the field and the other keeps the proportion: 200 by 100
// pixels with size 0.5 and r = 40 become 40 by 20. An empty picture paints nothing.
void Spell::picture(const Picture& from, float x, float y, float size, float tint) {
    if (!from.w) return;
    const float side = float(std::max(from.w, from.h)), w = 2 * size * r * float(from.w) / side,
                h = 2 * size * r * float(from.h) / side;
    // A canvas of its own, as large as the target so that positions and masks fit both. Dye and
    // inner shadow touch only the picture there, and the glow and rim go onto c before the picture
    // is laid over them.
    Canvas alone(int(c.w()), int(c.h()), c.detail());
    alone.picture(from, x0 + x * r - w / 2, y0 + y * r - h / 2, w, h);
    if (tint > 0)
        alone.color([&](Tint p) {
            const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b;
            return mix(p, stuff.at(0.12f + grey * 1.05f).with(p.a), tint);
        });
    const Mask outline = alone.covered();
    const float s = float(c.detail()) * r / 40;
    c.glow(outline.blurred(6 * s) * 1.3f, stuff.at(0.72f));
    c.fill(outline.grown(1.1f * s), Tint(0x100806, 0.85f));
    alone.innerShadow(outline, 1.4f, 0.8f, 1, 0.5f, stuff.at(0.95f));
    c.add(alone);
}

void Spell::sign(const std::string& name, float x, float y, float size, const Ramp* own) {
    const Ramp& ramp = own ? *own : stuff;
    const float s = float(c.detail()) * r / 40;
    // symbol takes its square in canvas units, so this calls the canvas directly; shape would
    // apply the field a second time.
    const Mask sign =
        c.shape([&](cairo_t* k) { symbol(k, name, x0 + (x - size) * r, y0 + (y - size) * r, 2 * size * r); });
    c.fill(sign.grown(2.2f * s).blurred(3 * s), ramp.at(0.05f).with(0.95f));
    c.glow(sign.blurred(6 * s), ramp.at(0.75f).with(0.9f));
    c.fill(sign.grown(0.8f * s), ramp.at(0.2f));
    c.fade(sign, Tint(0xffffff), ramp.at(0.8f));
    c.innerShadow(sign, 1.5f, 0, -1, 0.5f, ramp.at(0.5f));
}

void Spell::sparks(int count, const Ramp& ramp) {
    for (int i = 0; i < count; ++i) {
        // A spark uses three random numbers: direction, distance from 0.25 to 0.9 and size. These
        // declarators run in order, so the same seed gives the same sparks.
        const float a = 6.283f * random(), far = 0.25f + 0.65f * random(), size = 0.02f + 0.035f * random();
        const float x = x0 + far * r * std::cos(a), y = y0 + far * r * std::sin(a);
        c.spot(x, y, size * r * 4, ramp.at(0.7f).with(0.6f));
        c.spot(x, y, size * r * 1.4f, Tint(0xffffff));
    }
}

void Spell::might(const std::string& emblem, int rank, const Picture& head) {
    burst(0, 0, 1.05f, 10 + rank, stuff);
    const int swords = head.w ? 0 : rank > 10 ? 6 : rank > 5 ? 4 : 2;  // their points would stick out of its cheeks
    for (int i = 0; i < swords; ++i) {                                 // a fan behind it
        // Spreads the swords evenly about the vertical: two stand at -62 and 62 degrees, four at
        // -75, -25, 25 and 75, six 30 degrees apart over the same range.
        const float a = (float(i) - 0.5f * float(swords - 1)) * (swords > 2 ? 150.f / float(swords - 1) : 124.f),
                    way = a * float(M_PI) / 180;
        sword(0.36f * std::sin(way), 0.06f - 0.36f * std::cos(way), a, 1.10f);
    }
    if (head.w) picture(head, 0, 0.03f, 0.9f);
    else sign(emblem, 0, 0.06f, 0.60f);
}

}  // namespace art
