/*
 * Builds masks by letting Cairo draw shapes in points, then lays colour, light and texture through
 * them onto one grid of colours. The grid is `detail_` times finer than the points in both
 * directions, and masks made here have the same size, so a mask and `px_` share one index. The
 * grid holds premultiplied colours: `blend` takes a straight colour and converts it, while methods
 * that write to `px_` themselves must keep that form. Order matters, since later calls cover or
 * alter what is already there. `finished` averages the grid down and returns straight colours as
 * bytes.
 */
#include "art/sheets/paint/Canvas.h"

#include <cairo.h>

#include <cmath>

#include "art/sheets/paint/Brush.h"

namespace art {

Canvas::Canvas(int width, int height, int detail)
    : width_(width),
      height_(height),
      detail_(detail),
      px_(size_t(width) * height * detail * detail, Tint(0, 0, 0, 0)) {}

Mask Canvas::shape(const std::function<void(cairo_t*)>& draw) const {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, pw(), ph());
    cairo_t* cairo = cairo_create(surface);
    // From here on `draw` works in points; Cairo scales them to the finer grid.
    cairo_scale(cairo, detail_, detail_);
    draw(cairo);
    cairo_destroy(cairo);
    // Cairo may still hold back drawing, so flush before reading the bytes directly.
    cairo_surface_flush(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    // Rows can be padded, so step by the stride and not by `pw()`.
    const int stride = cairo_image_surface_get_stride(surface);
    Mask mask(pw(), ph());
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) mask.at(x, y) = float(data[y * stride + x]) / 255;
    cairo_surface_destroy(surface);
    return mask;
}

Mask Canvas::box(float x, float y, float w, float h, float radius) const {
    return shape([&](cairo_t* c) {
        // A radius above half the shorter side would make the corner arcs overlap, so it is cut
        // down: 10 in a box of 30 by 12 becomes 6.
        const double r = std::min({double(radius), double(w) / 2, double(h) / 2});
        if (r <= 0) cairo_rectangle(c, x, y, w, h);
        else {
            cairo_arc(c, x + w - r, y + r, r, -M_PI / 2, 0);
            cairo_arc(c, x + w - r, y + h - r, r, 0, M_PI / 2);
            cairo_arc(c, x + r, y + h - r, r, M_PI / 2, M_PI);
            cairo_arc(c, x + r, y + r, r, M_PI, 3 * M_PI / 2);
            cairo_close_path(c);
        }
        cairo_fill(c);
    });
}

Mask Canvas::plaque(float x, float y, float w, float h, float n) const {
    return shape([&](cairo_t* c) {
        cairo_move_to(c, x + n, y);
        cairo_line_to(c, x + w - n, y);
        // The arc is centred on the corner itself and runs with falling angles, which makes it
        // bite into the plaque. It starts at (x + w - n, y), where the line ended, and stops at (x
        // + w, y + n).
        cairo_arc_negative(c, x + w, y, n, M_PI, M_PI / 2);
        cairo_line_to(c, x + w, y + h - n);
        cairo_arc_negative(c, x + w, y + h, n, 3 * M_PI / 2, M_PI);
        cairo_line_to(c, x + n, y + h);
        cairo_arc_negative(c, x, y + h, n, 0, -M_PI / 2);
        cairo_line_to(c, x, y + n);
        cairo_arc_negative(c, x, y, n, M_PI / 2, 0);
        cairo_close_path(c);
        cairo_fill(c);
    });
}

Mask Canvas::circle(float x, float y, float radius) const {
    return shape([&](cairo_t* c) {
        cairo_arc(c, x, y, radius, 0, 2 * M_PI);
        cairo_fill(c);
    });
}

Mask Canvas::ellipse(float x, float y, float rx, float ry) const {
    return shape([&](cairo_t* c) {
        cairo_translate(c, x, y);
        // The unit circle is stretched to both radii. Neither may be zero, as Cairo needs a scale
        // it can invert.
        cairo_scale(c, rx, ry);
        cairo_arc(c, 0, 0, 1, 0, 2 * M_PI);
        cairo_fill(c);
    });
}

Mask Canvas::line(std::initializer_list<std::pair<float, float>> points, float width, bool closed) const {
    return shape([&](cairo_t* c) {
        // With no current point yet, the first `cairo_line_to` only moves there, so the loop needs
        // no special start.
        for (const auto& [x, y] : points) cairo_line_to(c, x, y);
        if (closed) cairo_close_path(c);
        cairo_set_line_width(c, width);
        cairo_set_line_join(c, CAIRO_LINE_JOIN_MITER);
        cairo_stroke(c);
    });
}

Mask Canvas::text(const std::string& utf8, float x, float y, float w, float h, float maxSize) const {
    return shape([&](cairo_t* c) { brushText(c, utf8, x, y, w, h, maxSize); });
}

void Canvas::blend(size_t i, Tint color, float cover) {
    // Source-over: the straight colour is multiplied by its share here, the old one is already
    // premultiplied. White at half cover on an empty point gives 0.5 in all four channels.
    const float a = color.a * cover, rest = 1 - a;
    Tint& p = px_[i];
    p = {color.r * a + p.r * rest, color.g * a + p.g * rest, color.b * a + p.b * rest, a + p.a * rest};
}

void Canvas::fill(const Mask& mask, Tint color) {
    for (size_t i = 0; i < px_.size(); ++i)
        if (mask.v[i] > 0) blend(i, color, mask.v[i]);
}

void Canvas::fade(const Mask& mask, Tint top, Tint bottom) {
    // The gradient runs between the first and last rows with cover above 0.1, so a faint blurred
    // fringe does not stretch it. Rows beyond them take the plain end colours.
    int first = ph(), last = 0;
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x)
            if (mask.at(x, y) > 0.1f) first = std::min(first, y), last = y;
    for (int y = 0; y < ph(); ++y) {
        // The lower bound of 1 avoids dividing by zero when the shape is a single row high.
        const float t = std::clamp(float(y - first) / float(std::max(1, last - first)), 0.f, 1.f);
        const Tint color = mix(top, bottom, t);
        for (int x = 0; x < pw(); ++x)
            if (mask.at(x, y) > 0) blend(size_t(y) * pw() + x, color, mask.at(x, y));
    }
}

void Canvas::raise(const Mask& mask, const Relief& r) {
    // Builds a height map from the mask, takes its slopes as surface directions and lets the
    // resulting light pick a colour from the ramp.
    const float scale = float(detail_), bevel = std::max(0.5f, r.bevel * scale);
    Mask height(pw(), ph());
    const auto depth = mask.depth(r.runsOff);
    int first = ph(), last = 0;
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) {
            const size_t i = size_t(y) * pw() + x;
            if (mask.v[i] <= 0) continue;
            first = std::min(first, y), last = y;
            // The edge is a quarter circle in profile: `t` falls from 1 at the rim to 0 at the
            // bevel's full width. With a bevel of 9 pixels and a depth of 4.5, `t` is 0.5 and the
            // height 0.866 * 9 * 0.8, about 6.2. Deeper points stay level.
            const float t = 1 - std::min(1.f, depth[i] / bevel);
            height.v[i] = std::sqrt(std::max(0.f, 1 - t * t)) * bevel * 0.8f;
        }
    // Nothing is covered, so there is no height range to shade.
    if (last < first) return;
    if (r.swell > 0)
        for (const float breadth : {4.f, 9.f, 18.f}) {
            // Blurred copies of the mask are highest far from its edge; three widths added
            // together arch narrow and broad parts alike.
            const Mask arch = mask.blurred(breadth * scale);
            for (size_t i = 0; i < height.v.size(); ++i) height.v[i] += r.swell * breadth * scale * arch.v[i];
        }
    // Smoothing comes before the slopes are taken, otherwise the steps between pixels would show
    // as hard facets.
    const Mask soft = height.blurred(std::max(2.f, scale));
    // Direction towards the light, of nearly unit length; y points down, so negative values mean
    // left and above.
    const float lx = -0.42f, ly = -0.66f, lz = 0.62f;
    for (int y = first; y <= last; ++y)
        for (int x = 0; x < pw(); ++x) {
            const size_t i = size_t(y) * pw() + x;
            if (mask.v[i] <= 0) continue;
            const float dx = (soft.safe(x + 1, y) - soft.safe(x - 1, y)) / 2;
            const float dy = (soft.safe(x, y + 1) - soft.safe(x, y - 1)) / 2;
            const float length = std::sqrt(dx * dx + dy * dy + 1);
            // Level ground has no slope and faces the light by exactly `lz`. The contrast term
            // below then vanishes and leaves `r.light` as the base brightness.
            const float facing = (-dx * lx - dy * ly + lz) / length;
            // Noise is sampled in points, so its pattern keeps its size whatever the detail.
            const float ux = float(x) / scale, uy = float(y) / scale;
            float light =
                r.light + (facing - lz) * r.contrast + r.slope * (0.5f - float(y - first) / float(last - first + 1));
            if (r.grain > 0) light += r.grain * layeredNoise(ux * 0.35f, uy * 0.35f, 3, 11);
            if (r.woodGrain > 0) {
                // Low frequency along x and high along y draws the noise into fibres; the warp
                // shifts them slowly up and down so that they waver.
                const float warp = uy + 2.5f * noise(ux * 0.012f, uy * 0.05f, 5);
                light += r.woodGrain * (noise(ux * 0.02f, warp * 0.9f, 7) + 0.5f * noise(ux * 0.05f, warp * 2.3f, 9));
            }
            Tint color = r.ramp.at(light);
            // Highlights start where `facing` passes 0.82. At 1 with a shine of 0.35, the mix
            // towards white is 0.35 * 0.35 * 2, about 0.25.
            const float spark = std::max(0.f, (facing - 0.82f) / 0.18f) * r.shine;
            blend(i, mix(color, Tint(0xffffff), std::min(0.9f, spark * spark * 2)), mask.v[i]);
        }
}

void Canvas::glow(const Mask& mask, Tint color) {
    for (size_t i = 0; i < px_.size(); ++i) {
        const float a = mask.v[i] * color.a;
        if (a <= 0) continue;
        Tint& p = px_[i];  // screen: never brighter than white
        // Opacity is screened like the colours, so light on an empty point becomes visible. A
        // black tint raises only the opacity.
        p.a = p.a + a * (1 - p.a);
        p.r = p.r + color.r * a * (1 - p.r);
        p.g = p.g + color.g * a * (1 - p.g);
        p.b = p.b + color.b * a * (1 - p.b);
        // No channel may exceed the opacity in premultiplied form; tints brighter than 1 or
        // rounding could break that.
        p.r = std::min(p.r, p.a), p.g = std::min(p.g, p.a), p.b = std::min(p.b, p.a);
    }
}

void Canvas::shadow(const Mask& mask, float blur, float dx, float dy, float strength, Tint color) {
    // Offsets are cut to whole pixels towards zero: 0.3 points at detail 3 is 0.9 pixels and moves
    // nothing.
    const Mask soft = mask.blurred(blur * float(detail_)).moved(int(dx * float(detail_)), int(dy * float(detail_)));
    // `strength` replaces the opacity of `color` instead of multiplying it.
    fill(soft, color.with(strength));
}

void Canvas::innerShadow(const Mask& mask, float blur, float dx, float dy, float strength, Tint color) {
    // what lies outside the picture must cast its shadow too
    const int edge = int(std::ceil((blur * 2 + std::max(std::abs(dx), std::abs(dy))) * float(detail_))) + 1;
    // The margin starts fully covered and is wide enough for the blur and the offset, which also
    // keeps the shifted reads below in range. Blur 4 and an offset of 2 at detail 3 give 31 pixels
    // on each side.
    Mask outside(pw() + 2 * edge, ph() + 2 * edge, 1);
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) outside.at(x + edge, y + edge) = 1 - mask.at(x, y);
    const Mask soft = outside.blurred(blur * float(detail_));
    const int sx = int(dx * float(detail_)), sy = int(dy * float(detail_));
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) {
            // On a straight edge the blur is about 0.5, so without an offset the shadow there
            // reaches 0.8 of `strength`. The cap below stops it from going past `strength`, and
            // the opacity of `color` still counts on top.
            const float cover = mask.at(x, y) * std::min(1.f, soft.at(x + edge - sx, y + edge - sy) * strength * 1.6f);
            if (cover > 0) blend(size_t(y) * pw() + x, color, std::min(cover, strength));
        }
}

// The grown mask contains the shape itself, so this paints a whole silhouette and not a ring.
void Canvas::outline(const Mask& mask, float width, Tint color) { fill(mask.grown(width * float(detail_)), color); }

void Canvas::picture(const Picture& from, float x, float y, float w, float h, float degrees, float opacity) {
    const int s = detail_;
    const Picture scaled = from.scaled(std::max(1, int(w * float(s))), std::max(1, int(h * float(s))));
    const float angle = degrees * float(M_PI) / 180, co = std::cos(angle), si = std::sin(angle);
    const float cx = (x + w / 2) * float(s), cy = (y + h / 2) * float(s);
    // A turned picture can reach as far as half its diagonal from the centre; this bounds the area
    // that is visited.
    const float reach = degrees == 0 ? 0 : std::hypot(float(scaled.w), float(scaled.h)) / 2;
    const float rx = std::max(reach, float(scaled.w) / 2) + 1, ry = std::max(reach, float(scaled.h) / 2) + 1;
    for (int py = std::max(0, int(cy - ry)); py < std::min(ph(), int(cy + ry) + 1); ++py)
        for (int px = std::max(0, int(cx - rx)); px < std::min(pw(), int(cx + rx) + 1); ++px) {
            const float ox = float(px) + 0.5f - cx, oy = float(py) + 0.5f - cy;
            // Each target point is turned back into the scaled picture, which leaves no holes.
            // Positive degrees turn the picture clockwise on screen. The half pixels account for
            // colours sitting at pixel centres.
            const float fx = ox * co + oy * si + float(scaled.w) / 2 - 0.5f;
            const float fy = -ox * si + oy * co + float(scaled.h) / 2 - 0.5f;
            const int ix = int(std::floor(fx)), iy = int(std::floor(fy));
            Tint sum(0, 0, 0, 0);
            for (int dy = 0; dy < 2; ++dy)
                for (int dx = 0; dx < 2; ++dx) {
                    // Neighbours beyond the picture add nothing, so its edges fade out softly.
                    if (ix + dx < 0 || iy + dy < 0 || ix + dx >= scaled.w || iy + dy >= scaled.h) continue;
                    const float share =
                        (dx ? fx - float(ix) : 1 - fx + float(ix)) * (dy ? fy - float(iy) : 1 - fy + float(iy));
                    const Pixel& p = scaled.at(ix + dx, iy + dy);
                    // Weighting colours by opacity keeps the hidden colour of transparent pixels
                    // from bleeding in.
                    const float a = share * float(p.a) / 255;
                    sum.r += a * float(p.r) / 255, sum.g += a * float(p.g) / 255, sum.b += a * float(p.b) / 255,
                        sum.a += a;
                }
            // `blend` wants a straight colour, so the sum is divided by its opacity; the threshold
            // also rules out a division by zero.
            if (sum.a > 0.002f)
                blend(size_t(py) * pw() + px, {sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, 1}, sum.a * opacity);
        }
}

void Canvas::roughen(const Mask& mask, float strength, float size, uint32_t seed, float stretchX) {
    const float step = 1 / (size * float(detail_));
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) {
            const size_t i = size_t(y) * pw() + x;
            if (mask.v[i] <= 0) continue;
            // `stretchX` above 1 draws the grains out along x.
            const float value =
                layeredNoise(float(x) * step / stretchX, float(y) * step, 4, seed) * strength * mask.v[i];
            Tint& p = px_[i];
            const float factor = 1 + value;
            // Scaling leaves opacity as it is, so brightened channels must stop at `p.a`.
            p.r = std::min(p.a, p.r * factor), p.g = std::min(p.a, p.g * factor), p.b = std::min(p.a, p.b * factor);
        }
}

void Canvas::paint(const std::function<Tint(float x, float y)>& shade) {
    const float step = 1 / float(detail_);
    for (int y = 0; y < ph(); ++y)
        for (int x = 0; x < pw(); ++x) {
            const Tint color = shade(float(x) * step, float(y) * step);
            if (color.a > 0) blend(size_t(y) * pw() + x, color, 1);
        }
}

void Canvas::spot(float x, float y, float radius, Tint color) {
    const float s = float(detail_), r = radius * s;
    for (int py = std::max(0, int(y * s - r)); py < std::min(ph(), int(y * s + r) + 2); ++py)
        for (int px = std::max(0, int(x * s - r)); px < std::min(pw(), int(x * s + r) + 2); ++px) {
            // Squaring the falloff softens the rim: halfway out the cover is 0.25.
            const float t = 1 - std::hypot(float(px) - x * s, float(py) - y * s) / r;
            if (t > 0) blend(size_t(py) * pw() + px, color, t * t);
        }
}

void Canvas::color(const std::function<Tint(Tint)>& change) {
    for (Tint& p : px_) {
        // Empty points have no straight colour to recover, so `change` is not called for them.
        if (p.a <= 0) continue;
        const Tint c = change({p.r / p.a, p.g / p.a, p.b / p.a, p.a});
        // `change` may alter opacity too, but that is not clamped here and must stay within 0 to
        // 1.
        p = {std::clamp(c.r, 0.f, 1.f) * c.a, std::clamp(c.g, 0.f, 1.f) * c.a, std::clamp(c.b, 0.f, 1.f) * c.a, c.a};
    }
}

void Canvas::add(const Canvas& over) {
    for (size_t i = 0; i < px_.size(); ++i) {
        // The `&` belongs to `o` alone; `p` is a copy. Both are premultiplied, so no division is
        // needed.
        const Tint &o = over.px_[i], p = px_[i];
        px_[i] = {o.r + p.r * (1 - o.a), o.g + p.g * (1 - o.a), o.b + p.b * (1 - o.a), o.a + p.a * (1 - o.a)};
    }
}

void Canvas::keep(const Mask& mask) {
    for (size_t i = 0; i < px_.size(); ++i) {
        const Tint p = px_[i];
        // Scaling all four channels alike keeps the colour and lowers only its opacity.
        px_[i] = {p.r * mask.v[i], p.g * mask.v[i], p.b * mask.v[i], p.a * mask.v[i]};
    }
}

Mask Canvas::covered() const {
    Mask mask(pw(), ph());
    for (size_t i = 0; i < px_.size(); ++i) mask.v[i] = px_[i].a;
    return mask;
}

Picture Canvas::finished() const {
    // Detail 3 is averaged in blocks of 2, so 100 points become 300 grid columns and 150 pixels.
    // An odd column or row left at the end is dropped.
    const int step = detail_ == 3 ? 2 : detail_;
    Picture result(pw() / step, ph() / step);
    const float share = 1.f / float(step * step);
    for (int y = 0; y < result.h; ++y)
        for (int x = 0; x < result.w; ++x) {
            Tint sum(0, 0, 0, 0);
            for (int dy = 0; dy < step; ++dy)
                for (int dx = 0; dx < step; ++dx) {
                    const Tint& p = px_[size_t(y * step + dy) * pw() + x * step + dx];
                    sum.r += p.r, sum.g += p.g, sum.b += p.b, sum.a += p.a;
                }
            if (sum.a * share < 0.002f) continue;
            const auto byte = [](float v) { return uint8_t(std::clamp(v * 255 + 0.5f, 0.f, 255.f)); };
            // Colours are divided by the summed opacity, not by the number of samples; otherwise
            // edges next to empty points would darken.
            result.at(x, y) = {byte(sum.r / sum.a), byte(sum.g / sum.a), byte(sum.b / sum.a), byte(sum.a * share)};
        }
    return result;
}

}  // namespace art
