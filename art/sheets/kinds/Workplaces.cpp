#include "art/sheets/kinds/Workplaces.h"

#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"
#include "art/sheets/kinds/Rooms.h"

namespace art {
namespace {

using namespace look;

/// Grounds that fill a whole window. Whoever is shown stands at `at`, a share of the width; words lie elsewhere.
struct Place {
    Canvas c;
    const float w, h, x0, wall, foot;
    explicit Place(const Entry& e)
        : c(e.w, e.h, 1), w(c.w()), h(c.h()), x0(w * e.number("at", 0.5f)), wall(h * 0.69f), foot(h * 0.825f) {}

    /// The valley at the end of the day, as far as a mask lets it through.
    void outside(const Mask& hole, float x, float y, float wide) {
        const Picture land =
            kinds().at("scene")({.w = int(wide), .h = int(wide * 0.56f), .words = {"scene", "valley"}}).picture;
        Canvas seen(int(w), int(h), 1);
        seen.picture(land, x, y, wide, wide * 0.56f);
        seen.keep(hole);
        c.add(seen);
    }
    void lamp(float x, float y, float size) {
        c.glow(c.ellipse(x, y, size, size).blurred(size * 2.6f), Tint(0xff8a30, 0.75f));
        c.fill(c.box(x - 0.08f * size, std::max(0.f, y - 5 * size), 0.16f * size, 4 * size), Tint(0x140805));
        c.raise(c.ellipse(x, y, size, size * 1.12f),
                {.ramp = fire, .bevel = size, .light = 0.52f, .contrast = 0.7f, .shine = 0.3f});
        for (const float end : {-1.f, 1.f})
            c.raise(c.box(x - size * 0.5f, y + end * size * 1.08f - 2, size, 4, 1),
                    {.ramp = gold, .bevel = 2, .light = 0.6f});
        c.fill(c.box(x - 1.5f, y + size * 1.15f, 3, size * 1.1f), Tint(0xc83018));
    }
    void pillar(float x, float wide) {
        const Mask shaft = c.box(x - wide / 2, 0, wide, wall + h * 0.05f);
        c.shadow(shaft, 14, 4, 4, 0.7f);
        c.raise(shaft, {.ramp = lacquer,
                        .bevel = wide / 2,
                        .light = 0.42f,
                        .contrast = 0.85f,
                        .slope = -0.2f,
                        .shine = 0.15f,
                        .runsOff = true});
        for (const float y : {h * 0.1f, wall - h * 0.02f})
            c.raise(c.box(x - wide / 2 - 2, y, wide + 4, 9, 2), {.ramp = gold, .bevel = 4, .light = 0.45f});
        c.raise(c.box(x - wide / 2 - 6, wall + h * 0.035f, wide + 12, 18, 3),
                {.ramp = stone, .bevel = 5, .light = 0.45f, .grain = 0.1f});
    }
    Painted done(float strength) {
        vignette(c, x0, h * 0.5f, 0.42f, strength);
        return {c.finished(), {}};
    }
};

/// A hall whose round gate opens on the mountains: the hero stands before them.
Painted moongate(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, x0 = p.x0, y0 = h * 0.41f, r = h * 0.335f;
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / w * 1.3f, (y - y0) / h);
        return mix(Tint(0x7a3a28), Tint(0x1a0d0b),
                   std::clamp(far * 1.5f + 0.16f * layeredNoise(x / 46, y / 46, 4, 31), 0.f, 1.f));
    });
    for (int pane = 0; pane < 4; ++pane) {  // latticed windows in the evening sun
        const float x = w * 0.58f + float(pane) * w * 0.105f, wide = w * 0.09f;
        const Mask glass = c.box(x, h * 0.1f, wide, h * 0.48f, 3);
        c.fade(glass, Tint(0xc8783c, 0.75f), Tint(0x6a3420, 0.6f));
        const Mask bars = c.shape([&](cairo_t* k) {
            for (float at = 0; at <= wide; at += wide / 4) cairo_rectangle(k, x + at - 1.2, h * 0.1, 2.4, h * 0.48);
            for (float at = 0; at <= h * 0.48f; at += wide / 4) cairo_rectangle(k, x, h * 0.1 + at - 1.2, wide, 2.4);
            cairo_fill(k);
        }) * glass;
        c.fill(bars, Tint(0x1c0c08, 0.85f));
        c.raise(glass.grown(5) - glass, {.ramp = wood, .bevel = 3, .light = 0.4f});
    }
    const Mask hole = c.ellipse(x0, y0, r, r);
    p.outside(hole, x0 - w * 0.31f, h * 0.02f, w * 0.62f);
    c.innerShadow(hole, 16, 0, 7, 0.6f);
    c.raise(c.ellipse(x0, y0, r + 16, r + 16) - hole, {.ramp = stone, .bevel = 6, .light = 0.5f, .grain = 0.1f});
    c.raise(c.ellipse(x0, y0, r + 4, r + 4) - hole, {.ramp = gold, .bevel = 2, .light = 0.6f, .shine = 0.5f});
    skirting(c, p.wall);
    pave(c, {.x0 = x0, .top = p.wall, .reach = h - p.wall, .horizon = 16, .slab = 110, .rows = 2}, Tint(0x1c100d),
         Tint(0x8a5a3c));
    for (const float at : {-0.285f, 0.285f, 0.7f}) p.pillar(x0 + w * at, w * 0.034f);
    for (const float at : {-0.215f, 0.215f}) p.lamp(x0 + w * at, h * 0.17f, 13);
    pedestal(c, x0, p.foot, h * 0.29f);
    return p.done(0.6f);
}

/// A smith's hall: the mouth of the great furnace burns behind whoever has his arms worked on.
Painted smithy(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, x0 = p.x0, y0 = h * 0.43f, r = h * 0.3f;
    c.paint([&](float x, float y) {  // bricks, red where the fire reaches them
        const float row = std::floor(y / 19), shifted = x / 44 + 0.5f * std::fmod(row, 2.f),
                    a = shifted - std::floor(shifted), b = y / 19 - row;
        const float joint = std::min({a * 44, (1 - a) * 44, b * 19, (1 - b) * 19});
        const float far = std::hypot((x - x0) / w * 1.5f, (y - y0) / h * 1.1f);
        const float tone = 0.5f + 0.5f * noise(std::floor(shifted) * 1.7f, row * 2.3f, 61);
        const Tint brick =
            mix(mix(Tint(0xa84a22), Tint(0x241512), std::clamp(far * 1.75f, 0.f, 1.f)), Tint(0x140b0a), 0.4f * tone);
        return mix(Tint(0x0c0707), brick, std::clamp(joint * 0.6f, 0.25f, 1.f));
    });
    const Mask mouth = c.ellipse(x0, y0, r, r) + c.box(x0 - r, y0, 2 * r, p.wall - y0);
    c.glow(mouth.blurred(60), Tint(0xff5a18, 0.55f));
    c.raise(mouth.grown(20), {.ramp = stone, .bevel = 8, .light = 0.42f, .slope = 0.3f, .grain = 0.2f});
    c.raise(mouth.grown(5), {.ramp = iron, .bevel = 4, .light = 0.5f});
    Canvas blaze(int(w), int(h), 1);
    blaze.paint([&](float x, float y) {
        const float up = (p.wall - y) / (p.wall - y0 + r), across = std::abs(x - x0) / r;
        const float tongue = 0.5f + 0.5f * layeredNoise(x / 26, y / 74 + 3, 5, 62);
        const float heat = std::clamp(1.18f - up * 0.95f - across * across * 0.38f + (tongue - 0.5f) * 0.95f, 0.f, 1.f);
        const Tint low = mix(Tint(0x2a0805), Tint(0xe04a10), std::clamp(heat * 2, 0.f, 1.f));
        return mix(low, Tint(0xffd878), std::clamp(heat * 2 - 1, 0.f, 1.f));
    });
    blaze.keep(mouth);
    c.add(blaze);
    c.innerShadow(mouth, 22, 0, 8, 0.55f);
    // blades that hang to cool, tongs and hammers
    for (int i = 0; i < 9; ++i) {
        const float x = w * (0.6f + 0.043f * float(i)), top = h * 0.12f, length = h * (0.3f + 0.06f * float(i * 5 % 3));
        const float wide = 6 + 2.5f * float(i * 7 % 3);
        const Mask blade = c.shape([&](cairo_t* k) {
            cairo_move_to(k, x - wide, top + 34), cairo_line_to(k, x + wide, top + 34);
            cairo_line_to(k, x + wide * 0.8, top + length), cairo_line_to(k, x, top + length + 22);
            cairo_line_to(k, x - wide * 0.8, top + length), cairo_close_path(k), cairo_fill(k);
        });
        c.shadow(blade, 8, 5, 6, 0.7f);
        c.raise(blade, {.ramp = iron, .bevel = wide, .light = 0.5f, .shine = 0.5f});
        c.raise(c.box(x - wide * 1.9f, top + 28, wide * 3.8f, 7, 3), {.ramp = gold, .bevel = 3, .light = 0.45f});
        c.raise(c.box(x - 3, top, 6, 30, 3), {.ramp = wood, .bevel = 3, .light = 0.4f});
    }
    c.raise(c.box(w * 0.565f, h * 0.1f, w * 0.42f, 13, 2),
            {.ramp = wood, .bevel = 5, .light = 0.42f, .woodGrain = 0.2f, .runsOff = true});
    skirting(c, p.wall);
    pave(c, {.x0 = x0, .top = p.wall, .reach = h - p.wall, .horizon = 16, .slab = 90, .rows = 2, .bonded = true},
         Tint(0x150c0a), Tint(0xa8522a));
    // the anvil on its block
    const float ax = w * 0.79f, ay = h * 0.77f;
    c.shadow(c.box(ax - 46, ay + 26, 92, 66, 8), 12, 4, 8, 0.7f);
    c.raise(c.box(ax - 44, ay + 26, 88, 66, 8), {.ramp = wood, .bevel = 12, .light = 0.36f, .woodGrain = 0.2f});
    const Mask anvil = c.shape([&](cairo_t* k) {
        cairo_move_to(k, ax - 92, ay - 22), cairo_line_to(k, ax + 62, ay - 22), cairo_line_to(k, ax + 62, ay - 4);
        cairo_curve_to(k, ax + 30, ay, ax + 26, ay + 14, ax + 44, ay + 28), cairo_line_to(k, ax - 44, ay + 28);
        cairo_curve_to(k, ax - 26, ay + 14, ax - 30, ay, ax - 92, ay - 22), cairo_close_path(k), cairo_fill(k);
    });
    c.raise(anvil, {.ramp = iron, .bevel = 7, .light = 0.45f, .shine = 0.5f});
    c.glow(c.box(ax - 50, ay - 28, 84, 7, 3).blurred(9), Tint(0xff6a20, 0.9f));
    c.fade(c.box(ax - 50, ay - 28, 84, 6, 3), Tint(0xffe090), Tint(0xff6a20));
    pedestal(c, x0, p.foot, h * 0.29f);
    for (int i = 0; i < 70; ++i) {
        const float x = x0 + w * 0.3f * noise(float(i) * 1.37f, 9.1f, 63),
                    y = h * (0.45f + 0.45f * noise(float(i) * 2.1f, 4.7f, 64));
        c.spot(x, y, 4, Tint(0xff8a30, 0.4f)), c.spot(x, y, 1.2f, Tint(0xffe9b0, 0.9f));
    }
    return p.done(0.6f);
}

/// A wall of small drawers with brass rings, as druggists have them, below a beam: everything one owns has its place.
Painted cabinet(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    constexpr int kColumns = 9, kRows = 6;
    const float w = p.w, h = p.h, top = h * 0.12f, wide = w / kColumns, high = (h - top) / kRows;
    c.fade(c.whole(), Tint(0x2a160d), Tint(0x140a07));
    for (int row = 0; row < kRows; ++row)
        for (int column = 0; column < kColumns; ++column) {
            const float x = wide * float(column), y = top + high * float(row), mx = x + wide / 2, my = y + high * 0.45f;
            const Mask front = c.box(x + 3, y + 3, wide - 6, high - 6, 3);
            c.shadow(front, 4, 0, 2, 0.7f);
            c.raise(front, {.ramp = wood,
                            .bevel = 5,
                            .light = 0.42f + 0.06f * noise(float(column) * 1.7f, float(row) * 2.3f, 71),
                            .contrast = 0.8f,
                            .shine = 0.15f,
                            .woodGrain = 0.08f});
            if (row + 1 == kRows) continue;  // behind buttons they would look like something cut off
            c.raise(c.ellipse(mx, my - 5, 8, 8), {.ramp = bronze, .bevel = 4, .light = 0.55f, .shine = 0.5f});
            c.raise(c.ellipse(mx, my + 8, 14, 14) - c.ellipse(mx, my + 8, 10.5f, 10.5f),
                    {.ramp = gold, .bevel = 2, .light = 0.55f, .shine = 0.5f});
        }
    c.raise(c.box(-6, -6, w + 12, top + 4, 2),
            {.ramp = wood, .bevel = 5, .light = 0.2f, .woodGrain = 0.08f, .runsOff = true});
    c.raise(c.box(-6, top - 6, w + 12, 5, 1), {.ramp = gold, .bevel = 2, .light = 0.4f, .runsOff = true});
    c.paint([&](float x, float y) {  // lamps stand at both ends below
        const auto lamp = [&](float at) {
            return std::exp(-std::pow(std::hypot((x - w * at) / w * 2.4f, (y - h * 0.9f) / h * 1.3f), 2.f));
        };
        return Tint(0x080304u).with(0.5f - 0.5f * std::min(1.f, lamp(0.05f) + lamp(0.95f)));
    });
    return {c.finished(), {}};
}

/// The highest peaks by moonlight, where one learns what few can. The moon itself is hidden: a disc beside tabs looks
/// like one more.
Painted summit(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, x0 = p.x0, wide = 2 * std::max(x0, w - x0);
    const float mx = w * 0.87f, my = h * 0.062f, moon = h * 0.043f;
    p.outside(c.whole(), x0 - wide / 2, 0, wide);
    c.color([](Tint t) {  // the same land by moonlight
        const float grey = 0.3f * t.r + 0.59f * t.g + 0.11f * t.b;
        t.r = grey * 0.42f + t.r * 0.06f, t.g = grey * 0.52f + t.g * 0.05f, t.b = grey * 0.95f + 0.05f;
        return t;
    });
    const float sun = 0.34f * 0.56f * wide, disc = h * 0.14f;
    c.paint([&](float x, float y) {  // the valley's own has set
        const float far = std::hypot(x - x0, y - sun) / disc;
        const float above = std::clamp((sun + disc * 1.1f - y) / (disc * 0.6f), 0.f, 1.f);
        return Tint(0x4a548e).with(0.94f * above * std::clamp(1.8f * (1.75f - far), 0.f, 1.f));
    });
    c.glow(c.ellipse(mx, my, moon, moon).blurred(40), Tint(0x7aa0ff, 0.8f));
    c.paint([&](float x, float y) {  // clouds drive past
        const float cloud = layeredNoise(x / w * 5, y / h * 13, 6, 82) * 1.4f - std::abs(y / h - 0.5f) * 0.8f;
        return Tint(0x2c3a66).with(std::clamp(cloud * 1.6f, 0.f, 0.75f));
    });
    return p.done(0.55f);
}

}  // namespace

KindTable workplaceKinds() {
    return {{"moongate", moongate}, {"smithy", smithy}, {"cabinet", cabinet}, {"summit", summit}};
}

}  // namespace art
