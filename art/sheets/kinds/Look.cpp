/*
 * Keeps the colour ramps for metals, gems and materials, and the brushwork that sets shapes,
 * letters and signs off from their ground. Names become ramps or tints here; letters, cast and
 * objectOn then work from the bottom up: shadow, a dark shape a little wider than the thing, the
 * thing itself. Lengths passed to the canvas are in points, but a Mask grows and shrinks in
 * pixels, so those widths are multiplied by detail(). Floors are worked out point by point: pave
 * asks Paving::at which slab a point hits and how much of it is joint.
 */
#include "art/sheets/kinds/Look.h"

#include <cairo.h>

#include <cmath>
#include <map>

#include "art/sheets/paint/Brush.h"

namespace art::look {

const Ramp gold{{0, 0x2a1005},     {0.22f, 0x6b350b}, {0.45f, 0xb97a22},
                {0.62f, 0xe6b344}, {0.8f, 0xfbe08a},  {1, 0xfffbe0}};
const Ramp paleGold{{0, 0x4a2508}, {0.25f, 0xa8661a}, {0.5f, 0xf0bb4c}, {0.75f, 0xffe9a2}, {1, 0xffffff}};
const Ramp bronze{{0, 0x150a05},    {0.25f, 0x3d2411}, {0.5f, 0x7a5226},
                  {0.7f, 0xb2834a}, {0.88f, 0xe0bd84}, {1, 0xfff0cf}};
static const Ramp copper{{0, 0x1c0804},    {0.25f, 0x5a2210}, {0.5f, 0xa8502a},
                         {0.7f, 0xd9824e}, {0.88f, 0xf6bd92}, {1, 0xfff0e0}};
const Ramp wood{{0, 0x0d0604}, {0.3f, 0x2b150b}, {0.5f, 0x4a2715}, {0.7f, 0x6f3f22}, {1, 0xa87246}};
const Ramp lacquer{{0, 0x140403}, {0.3f, 0x3a0d08}, {0.5f, 0x651a10}, {0.7f, 0x95301b}, {1, 0xd87a4a}};
const Ramp stone{{0, 0x0b0908}, {0.3f, 0x25201c}, {0.5f, 0x413932}, {0.7f, 0x665b4f}, {1, 0xb0a28f}};
const Ramp iron{{0, 0x0d0f12}, {0.3f, 0x2c3036}, {0.5f, 0x565c64}, {0.7f, 0x8a929b}, {1, 0xdfe5ea}};
const Ramp silver{{0, 0x1b212b}, {0.25f, 0x55616f}, {0.5f, 0xa9b6c3}, {0.75f, 0xe3ebf2}, {1, 0xffffff}};
const Ramp ruby{{0, 0x240303},     {0.25f, 0x650b0a}, {0.48f, 0xb3231a},
                {0.68f, 0xe2522f}, {0.85f, 0xff9a62}, {1, 0xffe6cc}};
const Ramp sapphire{{0, 0x04102a},     {0.25f, 0x0c2f66}, {0.48f, 0x1d62ac},
                    {0.68f, 0x3f9ae0}, {0.85f, 0x8fd4ff}, {1, 0xeafaff}};
const Ramp emerald{{0, 0x04190b},     {0.25f, 0x0d4a21}, {0.48f, 0x218a3a},
                   {0.68f, 0x54bd53}, {0.85f, 0xaceb8a}, {1, 0xf3ffe0}};
const Ramp amber{{0, 0x2a1202},     {0.25f, 0x7a4406}, {0.48f, 0xc9841a},
                 {0.68f, 0xf0b436}, {0.85f, 0xffe184}, {1, 0xfffbe2}};
const Ramp violet{{0, 0x160624},     {0.25f, 0x3e1670}, {0.48f, 0x7a38bf},
                  {0.68f, 0xa96bea}, {0.85f, 0xd9b4ff}, {1, 0xf8f0ff}};
const Ramp fire{{0, 0x3a0600}, {0.25f, 0xa31c04}, {0.5f, 0xf05a12}, {0.72f, 0xffab30}, {0.9f, 0xfff08a}, {1, 0xffffff}};
const Ramp ice{{0, 0x082a4a}, {0.25f, 0x1e6fa8}, {0.5f, 0x4fc0ea}, {0.75f, 0xbdf2ff}, {1, 0xffffff}};

const Ramp& ramp(const std::string& name) {
    // Pointers, not copies: the references handed out are the constants themselves, and cast()
    // recognises gems by comparing addresses.
    static const std::map<std::string, const Ramp*> all = {
        {"gold", &gold},       {"pale", &paleGold}, {"bronze", &bronze}, {"copper", &copper}, {"wood", &wood},
        {"lacquer", &lacquer}, {"stone", &stone},   {"iron", &iron},     {"grey", &iron},     {"silver", &silver},
        {"white", &silver},    {"red", &ruby},      {"blue", &sapphire}, {"green", &emerald}, {"yellow", &amber},
        {"orange", &fire},     {"violet", &violet}, {"fire", &fire},     {"ice", &ice}};
    const auto it = all.find(name);
    return it == all.end() ? gold : *it->second;
}

Tint light(const std::string& name) { return name == "white" ? Tint(0xffffff) : ramp(name).at(0.72f); }

Tint qualityColor(int quality) {
    static constexpr uint32_t colors[] = {0xd8d2c8, 0x2fd42f, 0x3d9bff, 0xb45cff, 0xff8a1c,
                                          0xf0325f, 0x2cf0f0, 0xff55d0, 0xffe030};
    // Values out of range take the nearest end: 0 gives the colour of 1, and 12 that of 9.
    return Tint(colors[std::clamp(quality, 1, 9) - 1]);
}

Mask rim(Canvas& c, const Mask& shape, float width, const Ramp& metal) {
    const float s = float(c.detail());
    // Ink goes under the whole shape and the metal covers a band of it. For width 4 that is ink
    // from 0 to 1, metal from 1 to 5 and ink again to 6. The returned mask begins there, still
    // inked until the caller paints it.
    c.fill(shape, ink);
    const Mask band = shape.shrunk(s) - shape.shrunk((1 + width) * s);
    c.raise(band, {.ramp = metal,
                   .bevel = width / 2,
                   .light = 0.5f,
                   .contrast = 1.1f,
                   .slope = 0.35f,
                   .shine = 0.5f,
                   .grain = 0.08f});
    return shape.shrunk((width + 2) * s);
}

void surface(Canvas& c, const Mask& shape, Tint top, Tint bottom, float shade) {
    c.fade(shape, top, bottom);
    c.roughen(shape, 0.16f, 46, 21);
    c.innerShadow(shape, 9, 0, 3, shade);
}

Mask thunder(const Canvas& c, float n, float width) {
    return c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, width);
        // n must be above 0, or the loops below would not advance.
        const float step = 1.32f * n;
        for (int row = 0; float(row) * step < c.h(); ++row)
            for (int i = -1; float(i) * step < c.w(); ++i) {
                // Odd rows move by half a step, so i starts at -1 to fill their left end. The
                // squares are mirrored in turn, like the fields of a chessboard.
                const float x = (float(i) + (row % 2 ? 0.5f : 0)) * step + n / 2, y = float(row) * step + n / 2,
                            way = (i + row) % 2 ? 1.f : -1.f;
                for (const auto& [far, high] : {std::pair{-0.5f, 0.5f},
                                                {-0.5f, -0.5f},
                                                {0.5f, -0.5f},
                                                {0.5f, 0.5f},
                                                {-0.2f, 0.5f},
                                                {-0.2f, -0.2f},
                                                {0.2f, -0.2f},
                                                {0.2f, 0.2f},
                                                {0, 0.2f}})
                    cairo_line_to(k, x + way * far * n, y + high * n);
                // Stroking empties the path, so the next square's first cairo_line_to starts
                // afresh and no line joins the two.
                cairo_stroke(k);
            }
    });
}

void frets(Canvas& c, float inset, float n, float width, const Ramp& metal, bool top, bool bottom) {
    const Mask all = c.shape([&](cairo_t* cairo) {
        cairo_set_line_width(cairo, width);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_MITER);
        for (int corner = 0; corner < 4; ++corner) {
            const bool right = corner & 1, low = corner & 2;
            if (low ? !bottom : !top) continue;
            cairo_save(cairo);
            cairo_translate(cairo, right ? c.w() - inset : inset, low ? c.h() - inset : inset);
            cairo_scale(cairo, right ? -1 : 1, low ? -1 : 1);
            // a hook that turns in on itself, with arms along both edges
            const float a = n * 0.3f, b = n * 0.62f;
            // With n = 10 and width = 2 the arms run 17 along both edges. The hook goes from (10,
            // 0) down to (10, 10), back to (3, 10), up to (3, 3), across to (7.2, 3) and down to
            // (7.2, 7.2).
            cairo_move_to(cairo, n * 1.7f, 0);
            cairo_line_to(cairo, 0, 0);
            cairo_line_to(cairo, 0, n * 1.7f);
            cairo_move_to(cairo, n, 0);
            cairo_line_to(cairo, n, n);
            cairo_line_to(cairo, a, n);
            cairo_line_to(cairo, a, a);
            cairo_line_to(cairo, b + width / 2, a);
            cairo_line_to(cairo, b + width / 2, b + width / 2);
            cairo_stroke(cairo);
            cairo_restore(cairo);
        }
    });
    c.shadow(all, 2, 0, 1.5f, 0.7f);
    c.raise(all, {.ramp = metal, .bevel = width / 2, .light = 0.55f, .contrast = 1, .slope = 0, .shine = 0.4f});
}

void gloss(Canvas& c, const Mask& shape, float strength, Tint light) {
    // the lower edge of the sheen sags a little
    const Mask sheen = c.shape([&](cairo_t* cairo) {
        // Measured on the canvas, not on the shape: the sheen ends at about 0.40 of the height at
        // the sides and 0.47 in the middle, and a shape that lies wholly below gets none.
        const double h = c.h() * 0.47;
        cairo_move_to(cairo, 0, 0);
        cairo_line_to(cairo, c.w(), 0);
        cairo_line_to(cairo, c.w(), h * 0.86);
        cairo_curve_to(cairo, c.w() * 0.7, h * 1.06, c.w() * 0.3, h * 1.06, 0, h * 0.86);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    c.fade(sheen * shape, light.with(strength), light.with(strength * 0.12f));
}

void letters(Canvas& c, const Mask& text, const std::string& style, float rimWidth) {
    const float s = float(c.detail());
    static const std::map<std::string, std::pair<Tint, const Ramp*>> styles = {
        {"gold", {Tint(0x3a1505), &paleGold}}, {"white", {Tint(0x2a130a), &silver}},
        {"silver", {Tint(0x1a2230), &silver}}, {"red", {Tint(0x3a0505), &fire}},
        {"fire", {Tint(0x3f0800), &fire}},     {"green", {Tint(0x06290f), &emerald}},
        {"blood", {Tint(0x1f0000), &ruby}},    {"pale", {Tint(0x4a1c04), &paleGold}},
        {"blue", {Tint(0x07204a), &ice}},      {"ice", {Tint(0x062a50), &ice}},
        {"violet", {Tint(0x220a44), &violet}}, {"lilac", {Tint(0x160628), &violet}}};
    const auto it = styles.find(style);
    const auto& [dark, metal] = it == styles.end() ? styles.at("gold") : it->second;
    const Mask wide = text.grown(rimWidth * s);
    c.shadow(wide, 2, 0.5f, 1.5f, 0.55f);
    c.fill(wide, dark);
    const bool isSmall = rimWidth < 2,  // deep colours would sink into the dark there
        plain = style == "white" || style == "pale" || style == "lilac" || (isSmall && style == "green");
    c.raise(text, {.ramp = *metal,
                   .bevel = 2.2f,
                   .light = plain ? 0.8f : 0.6f,
                   .contrast = plain ? 0.25f : 0.55f,
                   .slope = plain ? 0.25f : 0.62f,
                   .shine = 0.25f});
}

void halo(Canvas& c, Tint color, float strength) {
    const float x0 = c.w() / 2, y0 = c.h() / 2, r = std::min(x0, y0);
    c.paint([&](float x, float y) {
        // Full at the centre, 0.75 squared or 0.56 at half the radius, and 0 from the radius on;
        // without max() the square would rise again beyond it.
        const float far = std::hypot(x - x0, y - y0) / r, t = std::max(0.f, 1 - far * far);
        return color.with(strength * t * t);
    });
}

void cast(Canvas& c, const Mask& sign, const Ramp& metal, float bevel) {
    const float s = float(c.detail());
    c.shadow(sign.grown(1.2f * s), 2.2f, 0.6f, 2, 0.75f);
    // Compared by address, so a copy of one of these ramps would not count as a gem. Amber and
    // fire are treated as metals.
    const bool gem =
        &metal == &ruby || &metal == &emerald || &metal == &ice || &metal == &sapphire || &metal == &violet;
    c.fill(sign.grown((gem ? 2 : 1.5f) * s), mix(metal.at(0.02f), ink, 0.55f));
    if (gem) c.fade(sign.grown(0.9f * s), gold.at(0.82f), gold.at(0.45f));  // stones are set in gold
    c.raise(sign, {.ramp = metal, .bevel = bevel, .light = 0.55f, .contrast = 1.25f, .slope = 0.42f, .shine = 0.75f});
    // polished metal mirrors the ground as a dark band and the sky above it
    int first = sign.h, last = 0;
    // Finds the rows the sign really covers, so that the reflections follow its own height and not
    // the canvas's. The start values are reversed, which lets the first covered pixel set both.
    for (int y = 0; y < sign.h; ++y)
        for (int x = 0; x < sign.w; ++x)
            if (sign.at(x, y) > 0.5f) first = std::min(first, y), last = y;
    Mask low = sign, high = sign;
    for (int y = 0; y < sign.h; ++y) {
        // 0 at the sign's top and 1 at its bottom; max() keeps a sign one row high from dividing
        // by zero. The dark band peaks at 0.6 and the bright one at 0.36.
        const float t = float(y - first) / float(std::max(1, last - first));
        const float band = std::exp(-std::pow((t - 0.6f) * 7, 2.f)), sky = std::exp(-std::pow((t - 0.36f) * 8, 2.f));
        for (int x = 0; x < sign.w; ++x) low.at(x, y) *= band, high.at(x, y) *= sky;
    }
    c.fill(low, metal.at(0.3f).with(0.28f));
    c.fill(high, metal.at(0.93f).with(0.22f));
    c.innerShadow(sign, 0.9f, 0.6f, 0.8f, 0.55f, metal.at(1));
}

void objectOn(Canvas& c, const std::string& code, float x, float y, float size, float degrees) {
    const Picture* picture = object(code);
    if (!picture) return;
    // The longer side becomes size and the other is centred: a picture of 200 by 100 at size 50 is
    // drawn 50 by 25 and moved down by 12.5.
    const float side = float(std::max(picture->w, picture->h));
    const float w = size * float(picture->w) / side, h = size * float(picture->h) / side;
    const float left = x + (size - w) / 2, top = y + (size - h) / 2;
    // the object's own outline, for its rim and shadow
    Canvas alone(int(c.w()), int(c.h()), c.detail());
    // Drawn on a canvas of its own, as large as c, the object can be measured and recoloured
    // without touching what c already holds. It is added at the end, over its shadow and rim.
    alone.picture(*picture, left, top, w, h, degrees);
    const Mask shape = alone.covered();
    c.shadow(shape, 3, 0, 2.5f, 0.6f);
    c.fill(shape.grown(1.3f * float(c.detail())), Tint(0x1c0b05, 0.92f));
    // deeper colours than the package's, lit from above
    alone.color([](Tint p) {
        // Blue moves three quarters of the way to green: red 0.9, green 0.3 and blue 0.5 turn into
        // blue 0.35.
        if (p.r > p.b && p.b > p.g) p.b -= (p.b - p.g) * 0.75f;  // pink turns into the red of lacquer
        const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b;
        const auto deep = [&](float v) {
            // Moves the value away from grey for a stronger colour. That can leave the range, and
            // the clamp has to come before pow, which has no real result for a negative base here.
            v = grey + (v - grey) * 1.22f;
            v = std::clamp(v, 0.f, 1.f);
            return v * v * (3 - 2 * v) * 0.45f + std::pow(v, 1.18f) * 0.55f;
        };
        return Tint(deep(p.r) * 1.04f, deep(p.g), deep(p.b) * 0.95f, p.a);
    });
    alone.innerShadow(shape, 4, 0, -3, 0.35f, Tint(0x2a0c00));
    alone.innerShadow(shape, 1.6f, 0, 1.4f, 0.4f, Tint(0xfff2cf));
    c.add(alone);
}

namespace {

/// How much of a stretch is covered by lines that stand at whole numbers. However many fall into it, they give their
/// mean: far joints become a tone, not dots.
float lined(float middle, float stretch, float line) {
    // Length covered by lines up to end. With line = 0.03, before(2.5) is 0.075 and before(1.5) is
    // 0.045, so a stretch of 1 has a mean of 0.03, while a stretch of 0.01 around a whole number
    // gives 1. The stretch must not be 0.
    const auto before = [&](float end) {
        const float last = std::round(end);
        return last * line + std::clamp(end - last, -line / 2, line / 2);
    };
    return (before(middle + stretch / 2) - before(middle - stretch / 2)) / stretch;
}

}  // namespace

Paving::Spot Paving::at(float x, float y) const {
    constexpr float line = 0.03f, softness = 1.6f;  // of a slab; in points
    // below is the distance under the vanishing line and must be above 0; pave skips what lies
    // above top, so a positive horizon is enough. Depth falls as below grows, and rowsHere says
    // how many rows one point down crosses.
    const float below = y - top + horizon, depth = reach / below, row = depth * rows, rowsHere = row / below;
    const float across = (x - x0) * depth / slab + (bonded && int(std::floor(row)) % 2 ? 0.5f : 0.f);
    // The length of the gradient of across: how many slabs one point crosses in the steepest
    // direction, which grows towards the sides.
    const float slabsHere = depth / slab * std::hypot(1.f, (x - x0) / below);
    // Boards have rows = 0, which would make the stretch 0, so lined() is not called for their
    // ends.
    const float sides = lined(across, softness * slabsHere, line),
                ends = rows > 0 ? lined(row, softness * rowsHere, line) : 0;
    // near is 1 up to 0.04 slabs for a point and 0 from 0.24, about four points to a slab. The
    // last term joins both kinds of joint without counting their crossings twice.
    return {std::floor(across), std::floor(row), std::clamp(1.2f - 5 * std::max(rowsHere, slabsHere), 0.f, 1.f),
            1 - (1 - sides) * (1 - ends)};
}

void skirting(Canvas& canvas, float foot) {
    canvas.fill(canvas.box(0, foot - 8, canvas.w(), 8), Tint(0x1c0d08));
    canvas.fill(canvas.box(0, foot - 9, canvas.w(), 1.5f), Tint(0xb98541, 0.5f));
}

void pave(Canvas& canvas, const Paving& paving, Tint dark, Tint lit) {
    canvas.paint([&](float x, float y) {
        if (y < paving.top) return Tint(0, 0, 0, 0);
        const Paving::Spot spot = paving.at(x, y);
        const float light = std::exp(-std::pow((x - paving.x0) / (canvas.w() * 0.3f), 2.f)),
                    stains = layeredNoise(x / 30 + spot.column * 7, y / 12, 4, 91),
                    own = noise(spot.column * 1.7f + 0.3f, spot.row * 2.3f + 0.6f, 92);
        // near takes away the stains and the slab's own tone in the distance, where slabs are too
        // small to be told apart.
        const Tint tile = mix(dark, lit, light * 0.8f + spot.near * (stains * 0.25f + own * (0.08f + 0.2f * light)));
        return mix(tile, Tint(0x0a0505), 0.75f * spot.joint);
    });
}

}  // namespace art::look
