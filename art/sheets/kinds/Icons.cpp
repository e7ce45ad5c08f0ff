#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Worn.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// One of the small painted icons, enlarged: sharpened, its black ground made see-through.
Picture painted(int number) {
    const Picture* all = packaged("flare/fantasycore/images/icons/icons.png");
    if (!all) return {};
    constexpr int side = 32, large = 136;
    const Picture big =
        all->cut({number % 8 * side + 1, number / 8 * side + 1, side - 2, side - 2}).scaled(large, large);
    Picture result = big;
    const auto tone = [&](int x, int y, int channel) {
        const Pixel& p = big.at(std::clamp(x, 0, large - 1), std::clamp(y, 0, large - 1));
        return float(channel == 0 ? p.r : channel == 1 ? p.g : p.b);
    };
    for (int y = 0; y < large; ++y)
        for (int x = 0; x < large; ++x) {
            float sharp[3];
            for (int channel = 0; channel < 3; ++channel) {
                float around = 0;
                for (const auto& [dx, dy] :
                     {std::pair{-4, 0}, {4, 0}, {0, -4}, {0, 4}, {-3, -3}, {3, 3}, {3, -3}, {-3, 3}})
                    around += tone(x + dx, y + dy, channel) / 8;
                const float own = tone(x, y, channel);
                sharp[channel] = std::clamp((own + (own - around) * 1.15f) * 1.12f, 0.f, 255.f);
            }
            const float brightest = std::max({tone(x, y, 0), tone(x, y, 1), tone(x, y, 2)});
            result.at(x, y) = {uint8_t(sharp[0]), uint8_t(sharp[1]), uint8_t(sharp[2]),
                               uint8_t(std::clamp((brightest - 6) * 9, 0.f, 255.f))};
        }
    return result;
}

Tint tinted(Tint p, Tint color, float strength) {
    const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b;
    const Tint dyed(std::min(1.f, grey * color.r * 1.9f), std::min(1.f, grey * color.g * 1.9f),
                    std::min(1.f, grey * color.b * 1.9f), p.a);
    return mix(p, dyed, strength);
}

/// An item as it lies in its cell.
Painted goods(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float inset = 2, size = std::min(c.w(), c.h()) - 2 * inset;
    if (const std::string aura = e.value("aura"); !aura.empty()) halo(c, light(aura));
    if (const std::string look = e.value("look"); !look.empty()) {
        const Picture thing = worn(look);
        if (thing.w == 0) return missing("look " + look), Painted{Picture(e.w, e.h), {}};
        const float side = float(std::max(thing.w, thing.h)), w = (size - 3) * float(thing.w) / side,
                    h = (size - 3) * float(thing.h) / side;
        Canvas alone(e.w, e.h, c.detail());
        alone.picture(thing, (c.w() - w) / 2, (c.h() - h) / 2, w, h);
        // deeper than on the map, where the sun is bright
        alone.color([](Tint p) {
            const auto deep = [](float v) { return std::pow(v, 1.15f) * 1.04f; };
            return Tint(deep(p.r), deep(p.g), deep(p.b), p.a);
        });
        const Mask shape = alone.covered();
        c.shadow(shape, 2.4f, 0, 2, 0.7f);
        c.fill(shape.grown(1.2f * float(c.detail())), Tint(0x140805, 0.9f));
        alone.innerShadow(shape, 1.2f, 0.6f, 1, 0.4f, Tint(0xfff2cf));
        c.add(alone);
    } else if (const std::string number = e.value("flare"); !number.empty()) {
        Canvas alone(e.w, e.h, c.detail());
        alone.picture(painted(std::atoi(number.c_str())), inset, inset, size, size);
        if (const std::string color = e.value("tint"); !color.empty())
            alone.color([tone = light(color)](Tint p) { return tinted(p, tone, 0.6f); });
        c.shadow(alone.covered(), 2, 0, 1.5f, 0.6f);
        c.add(alone);
    } else if (const std::string code = e.value("emoji"); !code.empty()) {
        Canvas alone(e.w, e.h, c.detail());
        objectOn(alone, code, inset + 3, inset + 3, size - 6, e.number("turn", 0));
        if (const std::string color = e.value("tint"); !color.empty())
            alone.color([tone = light(color)](Tint p) { return tinted(p, tone, 0.75f); });
        c.add(alone);
    } else {
        cast(c, c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), inset + 1, inset + 1, size - 2); }),
             ramp(e.value("ramp", "silver")), 3.6f);
    }
    return {c.finished(), {}};
}

/// A skill: its sign, white-hot, over a whirl of its element, cut round for the slots of the main screen.
Painted skillicon(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float x0 = c.w() / 2, y0 = c.h() / 2, r = std::min(x0, y0) - 1, s = float(c.detail());
    const Ramp& stuff = ramp(e.value("ramp", "fire"));
    const float seed = float(e.frame.size() * 7 + uint8_t(e.frame[e.frame.size() - 5]));
    const Mask disc = c.circle(x0, y0, r);
    c.paint([&](float x, float y) {
        const float dx = (x - x0) / r, dy = (y - y0) / r, far = std::sqrt(dx * dx + dy * dy);
        if (far > 1.05f) return Tint(0, 0, 0, 0);
        const float angle = std::atan2(dy, dx) + far * 2.6f;  // arms of light turn outwards
        const float arms = layeredNoise(std::cos(angle) * 2.4f + seed, std::sin(angle) * 2.4f + far * 0.8f, 4, 17);
        return stuff.at(0.5f - far * 0.42f + arms * 0.5f);
    });
    const float size = r * 1.34f;
    const Mask sign = c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), x0 - size / 2, y0 - size / 2, size); });
    c.fill(sign.grown(2.2f * s).blurred(3 * s), stuff.at(0.05f).with(0.95f));
    c.glow(sign.blurred(6 * s), stuff.at(0.75f).with(0.9f));
    c.fill(sign.grown(0.8f * s), stuff.at(0.2f));
    c.fade(sign, Tint(0xffffff), stuff.at(0.8f));
    c.innerShadow(sign, 1.5f, 0, -1, 0.5f, stuff.at(0.5f));
    c.innerShadow(disc, r * 0.25f, 0, 2, 0.6f);
    c.keep(disc);
    return {c.finished(), {}};
}

/// The dark-haired man of the portraits, forty years later: white hair, brows and beard, a robe with crossed collars.
void grownOld(Canvas& c) {
    const Mask whole = c.covered();
    Canvas white = c;
    white.color([](Tint p) {
        const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b, light = std::min(1.f, 0.44f + grey * 2.9f);
        return Tint(light, light * 0.985f, light * 0.955f, p.a);
    });
    Mask hair = white.whole();
    const Picture seen = c.finished();
    for (int y = 0; y < hair.h; ++y)
        for (int x = 0; x < hair.w; ++x) {
            const Pixel& p = seen.at(x, y);
            const float grey = (0.3f * float(p.r) + 0.59f * float(p.g) + 0.11f * float(p.b)) / 255;
            const float u = (float(x) + 0.5f) / float(hair.w), v = (float(y) + 0.5f) / float(hair.h);
            float share = std::clamp((0.3f - grey) * 7, 0.f, 1.f) * std::clamp((0.745f - v) * 30, 0.f, 1.f);
            for (const float eye : {0.485f, 0.66f})
                share *= std::clamp(std::hypot((u - eye) / 0.055f, (v - 0.432f) / 0.026f) * 3 - 2.4f, 0.f, 1.f);
            share *= std::clamp(std::hypot((u - 0.58f) / 0.075f, (v - 0.627f) / 0.03f) * 3 - 2.2f, 0.f, 1.f);  // lips
            hair.at(x, y) = share;
        }
    white.keep(hair.blurred(0.8f));
    c.add(white);
    c.keep(whole);

    const float w = c.w(), h = c.h();
    // the hair is bound on top, with a pin through it
    const Mask knot = c.shape([&](cairo_t* k) {
        cairo_translate(k, w * 0.5, h * 0.128);
        cairo_scale(k, w * 0.07, h * 0.045);
        cairo_arc(k, 0, 0, 1, 0, 2 * M_PI);
        cairo_fill(k);
    });
    c.raise(c.line({{w * 0.4f, h * 0.13f}, {w * 0.6f, h * 0.1f}}, 3), {.ramp = gold, .bevel = 1.5f, .light = 0.5f});
    c.fade(knot.blurred(1), Tint(0xf4eadc), Tint(0x9a8c7c));
    c.roughen(knot, 0.35f, 5, 9, 8);
    const Mask robe = c.shape([&](cairo_t* k) {
        cairo_move_to(k, 0, h);
        cairo_curve_to(k, w * 0.01, h * 0.76, w * 0.16, h * 0.72, w * 0.27, h * 0.585);
        cairo_line_to(k, w * 0.345, h * 0.635);
        cairo_curve_to(k, w * 0.4, h * 0.75, w * 0.47, h * 0.83, w * 0.55, h * 0.9);
        cairo_curve_to(k, w * 0.62, h * 0.82, w * 0.67, h * 0.73, w * 0.69, h * 0.61);
        cairo_line_to(k, w * 0.73, h * 0.6);
        cairo_curve_to(k, w * 0.8, h * 0.75, w * 0.98, h * 0.78, w, h);
        cairo_close_path(k);
        cairo_fill(k);
    });
    c.shadow(robe, 6, 2, -3, 0.5f);
    c.raise(robe, {.ramp = lacquer,
                   .bevel = 34,
                   .light = 0.36f,
                   .contrast = 0.5f,
                   .slope = 0.1f,
                   .shine = 0,
                   .grain = 0.1f,
                   .runsOff = true});
    c.paint([&](float x, float y) {  // folds fall from the shoulders
        const float fold = layeredNoise(std::atan2(x - w * 0.5f, y - h * 0.3f) * 7, y / h * 1.5f, 4, 23);
        return Tint(fold > 0 ? 0xff9a60u : 0x100404u)
            .with(std::min(0.4f, std::abs(fold) * 0.9f) * robe.safe(int(x), int(y)));
    });
    const auto collar = [&](float x0, float y0, float x1, float y1, float x2, float y2) {
        const Mask band = c.shape([&](cairo_t* k) {
            cairo_move_to(k, w * x0, h * y0);
            cairo_curve_to(k, w * x1, h * y1, w * x1, h * y1, w * x2, h * y2);
            cairo_set_line_width(k, w * 0.055);
            cairo_stroke(k);
        });
        c.shadow(band, 4, 0, 3, 0.5f);
        c.raise(
            band,
            {.ramp = bronze, .bevel = 8, .light = 0.62f, .contrast = 0.6f, .slope = 0, .shine = 0.05f, .grain = 0.06f});
    };
    collar(0.71f, 0.6f, 0.66f, 0.8f, 0.4f, 1.04f);
    collar(0.32f, 0.62f, 0.4f, 0.8f, 0.68f, 1.04f);
}

/// Head and shoulders of somebody who speaks. All are lit by one warm lamp; `old` turns hair and beard white.
Painted bust(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const Picture* portrait = packaged("flare/fantasycore/images/portraits/" + e.value("bust") + ".png");
    if (!portrait) return {Picture(e.w, e.h), {}};
    Canvas alone(e.w, e.h, 1);
    alone.picture(*portrait, 0, 0, c.w(), c.h());
    if (e.has("old")) grownOld(alone);
    alone.color([](Tint p) {
        const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b;
        const auto grade = [&](float v, float lamp) {
            v = grey + (v - grey) * 0.82f;
            return v * 0.86f + grey * lamp * 0.2f;
        };
        return Tint(grade(p.r, 1.2f) * 1.06f + 0.012f, grade(p.g, 0.92f), grade(p.b, 0.6f) * 0.94f, p.a);
    });
    // soft on all sides, and the chest sinks into the strip of words below
    Mask fade = c.whole();
    for (int y = 0; y < fade.h; ++y)
        for (int x = 0; x < fade.w; ++x) {
            const auto soft = [](float v) { return v = std::clamp(v, 0.f, 1.f), v * v * (3 - 2 * v); };
            fade.at(x, y) =
                soft(float(fade.h - y) / 70) * soft(float(std::min(x, fade.w - 1 - x)) / 34) * soft(float(y + 12) / 14);
        }
    c.fill(alone.covered().blurred(9) * fade, Tint(0x000000, 0.65f));
    alone.innerShadow(alone.covered(), 5, 3, 4, 0.35f, Tint(0xffd9a0));
    alone.keep(fade);
    c.add(alone);
    return {c.finished(), {}};
}

}  // namespace

KindTable iconKinds() { return {{"goods", goods}, {"skillicon", skillicon}, {"bust", bust}}; }

}  // namespace art
