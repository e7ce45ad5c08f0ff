#include "art/sheets/title/Hero.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Clay.h"
#include "art/sheets/title/Town.h"

namespace art {
namespace {

using clay::softly;

constexpr float size = 1.82f;  // points for a hundredth of his height; he is drawn in those, y up

void disc(cairo_t* k, float x, float y, float wide, float high) {
    cairo_save(k), cairo_translate(k, x, y), cairo_scale(k, wide, high);
    cairo_arc(k, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_restore(k), cairo_fill(k);
}

void limb(cairo_t* k, float ax, float ay, float bx, float by, float ra, float rb) {
    const float length = std::hypot(bx - ax, by - ay), nx = (ay - by) / length, ny = (bx - ax) / length;
    cairo_move_to(k, ax + nx * ra, ay + ny * ra), cairo_line_to(k, bx + nx * rb, by + ny * rb);
    cairo_line_to(k, bx - nx * rb, by - ny * rb), cairo_line_to(k, ax - nx * ra, ay - ny * ra), cairo_fill(k);
    disc(k, ax, ay, ra, ra), disc(k, bx, by, rb, rb);
}

void body(cairo_t* k) {
    limb(k, 4, 46, 9, 26, 6, 4.4f), limb(k, 9, 26, 12, 3, 4.2f, 2.9f), limb(k, 12, 1.8f, 17, 1.2f, 2.9f, 1.6f);
    limb(k, -4, 46, -10, 27, 6, 4.4f), limb(k, -10, 27, -13, 3, 4.2f, 2.9f), limb(k, -13, 1.8f, -18, 1.2f, 2.8f, 1.5f);
    cairo_move_to(k, -8.5f, 60), cairo_line_to(k, 8.5f, 60),
        cairo_curve_to(k, 12, 48, 14, 36, 17, 25);  // a coat of mail
    cairo_line_to(k, 9, 23), cairo_line_to(k, 3, 30), cairo_line_to(k, -7, 21), cairo_line_to(k, -17, 25);
    cairo_curve_to(k, -14, 38, -11, 50, -8.5f, 60), cairo_fill(k);
    cairo_move_to(k, -8, 57), cairo_curve_to(k, -8, 66, -11, 72, -12, 79), cairo_curve_to(k, -8, 84, -3, 84, 0, 85);
    cairo_curve_to(k, 4, 84, 9, 84, 12, 79), cairo_curve_to(k, 11, 71, 8, 66, 8, 57), cairo_fill(k);
    limb(k, 0, 82, 0.8f, 90, 3, 2.8f), disc(k, 1.2f, 91.5f, 4.5f, 5.6f);
    disc(k, 0.6f, 98.6f, 2.5f, 2.5f), limb(k, -4.5f, 99.6f, 5.5f, 98.2f, 0.45f, 0.45f);  // a knot with its pin
    limb(k, -11.5f, 78, -18, 64, 4.4f, 3.2f);
    limb(k, 11, 78, 21, 66, 4.4f, 3.3f), limb(k, 21, 66, 30, 56, 3.2f, 2.2f), disc(k, 31, 55, 2.3f, 2.3f);
    for (const float d : {0.f, 3.4f, 6.8f}) {  // plates on his shoulder
        cairo_move_to(k, 6 + 0.7f * d, 84.5f - 0.8f * d);
        cairo_curve_to(k, 13 + d, 86 - d, 18 + 0.8f * d, 80 - d, 19.5f + 0.8f * d, 74 - d);
        cairo_line_to(k, 9 + 0.8f * d, 75 - d), cairo_fill(k);
    }
    // hair and ribbons in the wind
    cairo_move_to(k, 2, 97), cairo_curve_to(k, -8, 99, -18, 90, -38, 94), cairo_curve_to(k, -24, 88, -14, 92, -4, 88);
    cairo_fill(k), cairo_move_to(k, -1, 95), cairo_curve_to(k, -10, 92, -17, 84, -31, 84);
    cairo_curve_to(k, -20, 79, -9, 83, -1, 87), cairo_fill(k);
    cairo_move_to(k, 0, 99.5f), cairo_curve_to(k, -12, 107, -20, 97, -41, 103);
    cairo_curve_to(k, -24, 94.5f, -14, 103, 0, 98), cairo_fill(k);
    cairo_move_to(k, 0, 99), cairo_curve_to(k, -9, 103, -16, 94, -30, 97);
    cairo_curve_to(k, -18, 91, -10, 99.5f, 0, 97), cairo_fill(k);
}

/// It hangs from his shoulders, and the storm takes its hem.
void cloak(cairo_t* k) {
    cairo_move_to(k, 10.5f, 82), cairo_curve_to(k, 4, 87, -6, 86, -12, 82),
        cairo_curve_to(k, -19, 73, -23, 63, -36, 57);
    cairo_curve_to(k, -50, 51, -60, 57, -84, 49);
    // its hem hangs in waves
    cairo_curve_to(k, -79, 39, -71, 44, -68, 36), cairo_curve_to(k, -66, 27, -57, 33, -53, 25);
    cairo_curve_to(k, -50, 15, -41, 23, -37, 14), cairo_curve_to(k, -33, 6, -25, 14, -20, 8);
    cairo_curve_to(k, -15, 3, -7, 9, 4, 13), cairo_curve_to(k, 10, 36, 12, 60, 10.5f, 82), cairo_fill(k);
}

/// Plates and a belt, lit from the town.
Tint armour(float u, float v) {
    const float row = v / 3.1f, plate = row - std::floor(row),
                across = u / 2.2f + (int(std::floor(row)) & 1 ? 0.5f : 0.f),
                lit = softly(-9, 15, u) * (0.35f + 0.65f * std::abs(across - std::round(across)) * 2);
    const bool isLeather = v < 24 || v > 85, isBelt = v > 55.5f && v < 59 && u<12, isCuff = u> 22 && v < 66 && v > 57;
    if (isBelt || isCuff) return mix(Tint(0x3c2410), Tint(0xe0a048), softly(-8, 14, u));
    if (isLeather) return mix(Tint(0x0a0a10), Tint(0x34242a), 0.8f * softly(-4, 16, u));
    return mix(mix(Tint(0x0c0e18), Tint(0x2c3448), plate), Tint(0xb06a38), 0.55f * lit * plate);
}

Tint cloth(float u, float v) {
    // folds fall from the shoulders and turn with the wind
    const float low = std::clamp((86 - v) / 76, 0.f, 1.f),
                across = (u + 1 + 46 * std::pow(low, 1.7f)) / (11 + 26 * low),
                fold = std::sin(across * 9.5f + 1.1f * std::sin(low * 7) + 1.5f * layeredNoise(u / 15, v / 30, 3, 55));
    const Tint red = mix(Tint(0x14060e), Tint(0x74161a), std::clamp(0.40f + 0.5f * fold, 0.f, 1.f)),
               lit = mix(red, Tint(0xf08038), std::max(0.f, fold - 0.62f) * 1.2f * softly(-60, 12, u));
    return mix(lit, Tint(0x5c88b0), std::max(0.f, -fold - 0.72f) * 1.2f * softly(0, -50, u));
}

void addSword(Painting& p, const Painting::Frame& frame, const std::function<void(cairo_t*)>& place) {
    struct Corner {
        float along, aside;
    };
    const auto at = [](Corner c) {
        return std::pair{31 + 45 * c.along + 0.66f * c.aside, 55 - 34 * c.along + 0.75f * c.aside};
    };
    const auto shape = [&](std::initializer_list<Corner> corners) {
        return p.cut(frame, [&](cairo_t* k) {
            place(k);
            for (const Corner& corner : corners) cairo_line_to(k, at(corner).first, at(corner).second);
            cairo_fill(k);
        });
    };
    const auto shine = [&](float along, float radius, Tint color) {
        const auto [x, y] = at({along, 0});
        p.spot(kHeroX + x * size, kHeroY - y * size, radius, color);
    };
    for (float along = 0.1f; along < 1; along += 0.1f) shine(along, 17, Tint(0xff8c30, 0.30f));
    const Tint gold(0xd89038);
    p.lay(shape({{-0.16f, 0.9f}, {0.06f, 0.9f}, {0.06f, -0.9f}, {-0.16f, -0.9f}}), gold);
    p.lay(shape({{0.04f, 4}, {0.08f, 4}, {0.08f, -4}, {0.04f, -4}}), gold);
    p.lay(shape({{0.06f, 1.5f}, {0.94f, 1.1f}, {1, 0}, {0.94f, -1.1f}, {0.06f, -1.5f}}), Tint(0xc87838));
    p.lay(shape({{0.06f, 1.5f}, {0.94f, 1.1f}, {1, 0}, {0.06f, 0.1f}}), Tint(0xfff4d0));
    shine(0.72f, 20, Tint(0xffe0a0, 0.9f));
}

}  // namespace

void paintHero(Painting& p) {
    const auto crest = [](float x) {
        return 566 - 52 * softly(455, 350, x) * softly(130, 275, x) - 20 * softly(1080, 1400, x) +
               30 * softly(200, 0, x) + 9 * layeredNoise(x / 60, 2, 4, 300);
    };
    p.paint([&](float x, float y) {
        const float under = y - crest(x);
        if (under < 0) return Tint(0, 0, 0, 0);
        const auto high = [](float ax, float ay) {
            return std::abs(layeredNoise(ax / 90 + ay / 160, ay / 34, 5, 310));
        };
        const float lit = std::clamp((high(x, y) - high(x + 3, y - 3)) * 6 + 0.35f, 0.f, 1.f);
        const Tint rock = mix(Tint(0x0a0c14), Tint(0x2a3040), lit * softly(220, 0, under));
        return mix(rock, Tint(0xe08840), std::exp(-under / 5) * 0.8f * softly(900, 200, std::abs(x - kFireX)))
            .with(std::min(1.f, under));
    });

    const Painting::Frame frame{kHeroX - 175, kHeroY - 215, 340, 225};
    const auto place = [](cairo_t* k) { cairo_translate(k, kHeroX, kHeroY), cairo_scale(k, size, -size); };
    const auto shape = [&](void (*draw)(cairo_t*)) { return p.cut(frame, [&](cairo_t* k) { place(k), draw(k); }); };
    p.spot(kHeroX - 20, kHeroY - 95, 210, Tint(0xffa868, 0.42f));  // the haze behind him is lit
    const auto man = shape(body), cape = shape(cloak);
    p.lay(man, [](float x, float y) { return armour((x - kHeroX) / size, (kHeroY - y) / size); });
    const Tint gold(0xffb860);
    p.lay(p.rim(man, -1.2f, 0.6f), gold.with(0.95f));
    p.lay(cape, [](float x, float y) { return cloth((x - kHeroX) / size, (kHeroY - y) / size); });
    p.lay(p.rim(cape, 0.8f, -3), Tint(0xb07830, 0.65f));  // its hem is embroidered
    p.lay(p.rim(cape, -1.2f, 0), [&](float x, float) { return gold.with(0.95f * softly(-60, 10, x - kHeroX)); });
    p.lay(p.rim(cape, 0, 1.2f),
          [&](float x, float) { return mix(gold, Tint(0xa0c8e8), softly(-20, -88, x - kHeroX)).with(0.85f); });
    addSword(p, frame, place);
}

}  // namespace art
