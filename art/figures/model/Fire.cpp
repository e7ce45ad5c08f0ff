/*
 * Shapes tongues of flame and draws fire as light gathered along the view. Triangles add heat to a
 * buffer of one value per pixel; since heat is summed, their order does not matter. Laying the
 * fire over a picture turns the sums into colour and cover, so it has to come after the triangles,
 * and the picture needs the buffer's width and height.
 */
#include "art/figures/model/Fire.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/figures/Light.h"
#include "art/figures/model/Raster.h"

namespace art {

Tongue Tongue::of(Vec root, Vec way, float thick, float moment, float luck) {
    constexpr int joints = 12;
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    const float length = way.length(), phase = circle * (moment + luck);
    // Near the vertical the cross product with the up axis would shrink toward nothing, so a fixed
    // sideways axis is taken.
    const Vec along = way.unit(), side = std::abs(along.y) > 0.9f ? Vec{1, 0, 0} : along.cross({0, 1, 0}).unit();
    Tongue tongue;
    for (int i = 0; i <= joints; ++i) {
        // The swing grows from 0 at the root, which stays fixed, and -6 * t sends the wave toward
        // the tip.
        const float t = float(i) / joints, lick = 0.17f * t * std::sin(phase - 6 * t);
        tongue.points.push_back(root + along * (length * t) + Vec{0, 0.34f * length * t * t, 0} +
                                side * (length * lick));
        // full soon, then long and thin
        tongue.radii.push_back(thick * (2.6f * std::pow(t + 0.03f, 0.55f) * std::pow(1 - t, 1.25f)) + 0.001f);
    }
    return tongue;
}

void Fire::add(const Corner (&p)[3], const std::function<float(int, int, float)>& clear) {
    if (std::max({p[0].facing, p[1].facing, p[2].facing}) <= 0) return;
    const art::Corner flat[3] = {{p[0].x, p[0].y, 0}, {p[1].x, p[1].y, 0}, {p[2].x, p[2].y, 0}};
    each(flat, w_, h_, [&](size_t at, float b, float c) {
        const auto between = [&](float Corner::*what) {
            return p[0].*what * (1 - b - c) + p[1].*what * b + p[2].*what * c;
        };
        const float facing = between(&Corner::facing), v = between(&Corner::v);
        const float seen = facing > 0 ? clear(int(at) % w_, int(at) / w_, between(&Corner::depth)) : 0;
        if (seen <= 0) return;
        const float torn = 0.55f + 0.9f * mottle(between(&Corner::u) * 6 + 40, v * 5 + 40, 5);
        // The cube clears the edges: facing 0.5 leaves an eighth. Heat also fades in over the
        // first 0.29 of the length.
        heat_[at] += 1.35f * seen * facing * facing * facing * torn * std::min(1.f, v * 3.5f) * (1.15f - v);
    });
}

void Fire::over(Picture& picture) const {
    const auto rate = [](float share) { return 0.20f + 2.2f * share * share; };
    // The common hue gives rates of 2.4, 0.95 and 0.2; heat 1 then yields 0.91 red, 0.61 green and
    // 0.18 blue.
    const float red = rate(hue_.x), green = rate(hue_.y), blue = rate(hue_.z), most = std::max({red, green, blue});
    for (size_t i = 0; i < heat_.size(); ++i) {
        // Skipping cold pixels also keeps `alpha`, a divisor below, above 0 where the picture is
        // empty.
        if (heat_[i] < 0.01f) continue;
        Pixel& p = picture.px[i];
        // its hue shows first, white only in the hottest: red, then yellow
        const auto film = [&](float much) { return 1 - std::exp(-much * heat_[i]); };
        const float own = float(p.a) / 255, light = film(most), alpha = own + light * (1 - own);
        const auto lit = [&](uint8_t colour, float fire) {
            const float before = own * float(colour) / 255;
            return uint8_t(255 * std::clamp((before * (1 - 0.7f * light) + fire) / alpha, 0.f, 1.f) + 0.5f);
        };
        p = {lit(p.r, film(red)), lit(p.g, film(green)), lit(p.b, film(blue)), uint8_t(255 * alpha + 0.5f)};
    }
}

}  // namespace art
