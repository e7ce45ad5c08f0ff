/*
 * Turns lines of places into soft-edged masks and paints with them. The free functions shape the
 * lines; `area`, `stroke` and `dot` all end in `shape`, which makes the mask. `lay`, `glaze`,
 * `light` and `lit` go through `each`, which applies mask and clip to every pixel. Two layers must
 * stay in step: `painting_` holds colours already multiplied by their cover, `body_` that cover.
 * Only `lay` enlarges the figure, and `finished` divides one layer by the other.
 */
#include "art/sheets/ladies/Silk.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "art/figures/model/Curve.h"

namespace art {

// Each gap becomes `steps` points on a curve that also heeds the neighbours on both sides. A
// closed line takes these from around the ring, an open one repeats its end places. Four places of
// an open line give 3 * 12 + 1 = 37 points; the last is added by hand because t never reaches 1.
// An open line needs at least one place.
Way smooth(const Way& places, bool closed, int steps) {
    const int n = int(places.size());
    const auto at = [&](int i) { return places[size_t(closed ? (i + n) % n : std::clamp(i, 0, n - 1))]; };
    Way result;
    for (int i = 0; i < (closed ? n : n - 1); ++i) {
        const Spot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int k = 0; k < steps; ++k) {
            const float t = float(k) / float(steps);
            result.push_back({onCurve(a.x, b.x, c.x, d.x, t), onCurve(a.y, b.y, c.y, d.y, t)});
        }
    }
    if (!closed) result.push_back(places.back());
    return result;
}

// Sums up the length to every point, then walks along it once; `i` need never go back because
// `want` only grows. A length of 80 in 40 steps gives 41 points, 2 apart along the line. The line
// needs two points or more.
Way evenly(const Way& line, int steps) {
    std::vector<float> far{0};
    for (size_t i = 1; i < line.size(); ++i)
        far.push_back(far.back() + std::hypot(line[i].x - line[i - 1].x, line[i].y - line[i - 1].y));
    Way result;
    size_t i = 1;
    for (int k = 0; k <= steps; ++k) {
        const float want = far.back() * float(k) / float(steps);
        while (i + 1 < line.size() && far[i] < want) ++i;
        // Two equal points in a row have no length between them; the lower bound keeps the
        // division finite.
        const float t = std::clamp((want - far[i - 1]) / std::max(1e-6f, far[i] - far[i - 1]), 0.f, 1.f);
        result.push_back(between(line[i - 1], line[i], t));
    }
    return result;
}

Spot between(Spot a, Spot b, float t) { return {std::lerp(a.x, b.x, t), std::lerp(a.y, b.y, t)}; }

// `t` counts points, not length: of 41 points, 0.5 is the one with index 20, however far apart
// they lie. Pass the line through `evenly` first where distance matters. It needs two points or
// more.
Spot placeOn(const Way& line, float t) {
    const float place = std::clamp(t, 0.f, 1.f) * float(line.size() - 1);
    // At t = 1 the last piece is still used, with a remainder of 1, so `i + 1` stays within the
    // line.
    const size_t i = std::min(size_t(place), line.size() - 2);
    return between(line[i], line[i + 1], place - float(i));
}

// Keeps about as many points as the line had there, but at least four. If `from` is greater than
// `to`, the part runs backwards.
Way part(const Way& line, float from, float to) {
    const int steps = std::max(3, int(std::abs(to - from) * float(line.size() - 1) + 0.5f));
    Way result;
    for (int i = 0; i <= steps; ++i) result.push_back(placeOn(line, std::lerp(from, to, float(i) / float(steps))));
    return result;
}

Way joined(Way line, const Way& backward) {
    line.insert(line.end(), backward.rbegin(), backward.rend());
    return line;
}

Way moved(Way line, float x, float y) {
    for (Spot& s : line) s.x += x, s.y += y;
    return line;
}

std::pair<Way, Way> sides(const Way& line, float wide, Press press) {
    Way left, right;
    const size_t last = line.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Spot a = line[i ? i - 1 : 0], b = line[std::min(last, i + 1)];
        // The direction is taken from the neighbours on both sides, which keeps the edges smooth
        // at a bend. The width swells as a quarter of a sine: with width 4, a beginning of 0 and
        // the broadest place at 0.5, a quarter of the way gives half = 2 * 0.707, about 1.41. A
        // press of {1, 1} keeps the full width everywhere.
        const float far = std::max(1e-4f, std::hypot(b.x - a.x, b.y - a.y)), t = float(i) / float(last),
                    near = std::clamp(t < press.most ? t / press.most : (1 - t) / (1 - press.most), 0.f, 1.f),
                    end = t < press.most ? press.begin : press.end,
                    half = 0.5f * wide * (end + (1 - end) * std::sin(near * 1.5708f));
        const Spot out{-(b.y - a.y) / far * half, (b.x - a.x) / far * half};
        left.push_back({line[i].x + out.x, line[i].y + out.y});
        right.push_back({line[i].x - out.x, line[i].y - out.y});
    }
    return {left, right};
}

Silk::Silk(const Window& window) : window(window), painting_(window), body_(window.w, window.h) {}

Silk::Cut Silk::shape(const Way& outline, float soft) const {
    // Leaves room around the outline for the blur to fade out.
    const float room = 2 * soft + 2;
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const Spot& s : outline)
        left = std::min(left, s.x), right = std::max(right, s.x), top = std::min(top, s.y),
        bottom = std::max(bottom, s.y);
    Cut cut =
        painting_.cut({left - room, top - room, right - left + 2 * room, bottom - top + 2 * room}, [&](cairo_t* c) {
            for (const Spot& s : outline) cairo_line_to(c, s.x, s.y);
            cairo_close_path(c), cairo_fill(c);
        });
    // A blur of 0.7 pixels or less is left out, and so is that of an empty mask.
    if (soft * window.scale > 0.7f && cut.mask.w) cut.mask = cut.mask.blurred(soft * window.scale);
    return cut;
}

Silk::Cut Silk::area(const Way& outline, float soft) const { return shape(smooth(outline, true), soft); }

Silk::Cut Silk::stroke(const Way& line, float wide, Press press, float soft) const {
    const auto [left, right] = sides(line, wide, press);
    return shape(joined(left, right), soft);
}

// An ellipse of forty corners; `wide` and `high` are its whole axes, `lean` turns it about its
// centre in radians.
Silk::Cut Silk::dot(Spot at, float wide, float high, float soft, float lean) const {
    Way ring;
    for (int i = 0; i < 40; ++i) {
        const float a = 6.2832f * float(i) / 40, x = 0.5f * wide * std::cos(a), y = 0.5f * high * std::sin(a);
        ring.push_back(
            {at.x + x * std::cos(lean) - y * std::sin(lean), at.y + x * std::sin(lean) + y * std::cos(lean)});
    }
    return shape(ring, soft);
}

// Calls `change` only where something is covered, with the pixel's index in the whole painting,
// the cover times the clip, and its column and row. The cut must lie within the painting, for the
// index is not checked.
template <class F>
void Silk::each(const Cut& cut, const F& change) {
    for (int y = 0; y < cut.mask.h; ++y)
        for (int x = 0; x < cut.mask.w; ++x) {
            float cover = std::min(1.f, cut.mask.at(x, y));
            const size_t at = size_t(cut.y + y) * size_t(body_.w) + size_t(cut.x + x);
            if (clip_.w) cover *= clip_.v[at];
            if (cover > 0) change(at, cover, cut.x + x, cut.y + y);
        }
}

void Silk::lay(const Cut& cut, Tint colour) {
    lay(cut, [colour](float, float) { return colour; });
}

void Silk::lay(const Cut& cut, const Painting::Shade& shade) {
    each(cut, [&](size_t at, float cover, int x, int y) {
        const Tint colour = shade(window.x(x), window.y(y));
        cover *= colour.a;
        painting_.blend(at, colour.with(cover));
        // Cover approaches 1 without passing it: laying one half twice gives 0.75.
        body_.v[at] += (1 - body_.v[at]) * cover;
    });
}

void Silk::glaze(const Cut& cut, Tint c) {
    each(cut, [&](size_t at, float cover, int, int) {
        const float t = cover * c.a;
        Colour& p = painting_.px[at];
        // Multiplying leaves empty places black, so a wash never spills out of the figure. A red
        // of 0.7 at half strength multiplies by 0.85; white changes nothing.
        p = {p.r * (1 + (c.r - 1) * t), p.g * (1 + (c.g - 1) * t), p.b * (1 + (c.b - 1) * t)};
    });
}

void Silk::light(const Cut& cut, Tint c) {
    each(cut, [&](size_t at, float cover, int, int) {
        const float t = cover * c.a, all = body_.v[at];
        Colour& p = painting_.px[at];
        // With premultiplied colours `all` is the brightest value possible here, and the light
        // goes part of the way towards it: from 0.4 to 0.7 at half strength where the body is
        // full. Where there is no body nothing appears.
        p = {all - (all - p.r) * (1 - c.r * t), all - (all - p.g) * (1 - c.g * t), all - (all - p.b) * (1 - c.b * t)};
    });
}

// Heights add up where cuts overlap, and the clip is not heeded here. The relief must have the
// size of the window, as `flat` makes it.
void Silk::raise(Mask& relief, const Cut& cut, float high) const {
    for (int y = 0; y < cut.mask.h; ++y)
        for (int x = 0; x < cut.mask.w; ++x) relief.at(cut.x + x, cut.y + y) += high * cut.mask.at(x, y);
}

void Silk::lit(const Cut& cut, const Mask& relief, Tint shade, Tint lamp) {
    constexpr float lx = 0.46f, ly = -0.42f, lz = 0.78f;
    each(cut, [&](size_t at, float cover, int x, int y) {
        const float near = std::sqrt(cover);  // no seam along its edge, where it is covered twice in part
        const auto high = [&](int i, int j) {
            return relief.at(std::clamp(i, 0, relief.w - 1), std::clamp(j, 0, relief.h - 1)) * window.scale;
        };
        // The slope comes from the neighbours' heights, scaled to pixels so that it looks alike at
        // every size. Flat ground gives a light of 0 and stays as it is. A slope facing the lamp
        // gains at most about 0.22, hence the factor 3.
        const float dx = 0.5f * (high(x + 1, y) - high(x - 1, y)), dy = 0.5f * (high(x, y + 1) - high(x, y - 1)),
                    light = (lz - lx * dx - ly * dy) / std::sqrt(1 + dx * dx + dy * dy) - lz,
                    dark = near * shade.a * std::clamp(-light, 0.f, 1.f),
                    bright = near * lamp.a * std::clamp(3 * light, 0.f, 1.f), all = body_.v[at];
        Colour& p = painting_.px[at];
        const auto part = [&](float own, float s, float l) {
            own *= 1 + (s - 1) * dark;
            return own + (all - own) * l * bright;
        };
        p = {part(p.r, shade.r, lamp.r), part(p.g, shade.g, lamp.g), part(p.b, shade.b, lamp.b)};
    });
}

// Replaces an earlier clip instead of narrowing it; outside the cut the new mask is 0.
void Silk::within(const Cut& cut) {
    clip_ = Mask(body_.w, body_.h);
    for (int y = 0; y < cut.mask.h; ++y)
        for (int x = 0; x < cut.mask.w; ++x) clip_.at(cut.x + x, cut.y + y) = cut.mask.at(x, y);
}

Picture Silk::finished() const {
    Picture result(body_.w, body_.h);
    for (size_t i = 0; i < result.px.size(); ++i) {
        const float a = std::min(1.f, body_.v[i]);
        // So faint a cover would round to an alpha of 0, and skipping it also avoids dividing by
        // nothing.
        if (a < 1.f / 512) continue;
        // Takes the cover out of the colour again: 0.3 under a cover of 0.5 becomes 0.6, stored as
        // 153.
        const auto part = [&](float c) { return uint8_t(std::clamp(c / a, 0.f, 1.f) * 255 + 0.5f); };
        const Colour& c = painting_.px[i];
        result.px[i] = {part(c.r), part(c.g), part(c.b), uint8_t(a * 255 + 0.5f)};
    }
    return result;
}

}  // namespace art
