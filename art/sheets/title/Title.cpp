#include <algorithm>
#include <cmath>
#include <cstdio>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/title/Dragon.h"
#include "art/sheets/title/Eye.h"
#include "art/sheets/title/Field.h"
#include "art/sheets/title/Hero.h"
#include "art/sheets/title/Town.h"

namespace art {
namespace {

/// Lays those bodies of the stage over the picture that are as near as that, in the fire of the town, the last of the
/// day and the lightning behind them. `fog` hides what is far; the fire is so far ahead of them, or behind them.
void light(Painting& p, const Stage& stage, float from, float to, float fog, float fireAhead = 120) {
    const Vec dusk = Vec{0.35f, -0.85f, 0.30f}.unit(), bolt = Vec{0.80f, -0.45f, -0.40f}.unit();
    const auto shown = [](float light) {
        const float v = std::sqrt(std::max(0.f, light));
        return v < 0.75f ? v : 0.75f + 0.25f * (1 - std::exp(-(v - 0.75f) / 0.25f));
    };
    eachRow(p.window.h, [&](int row) {
        for (int column = 0; column < p.window.w; ++column) {
            const size_t i = size_t(row) * p.window.w + column;
            const Seen& seen = stage.px[i];
            if (seen.depth < from || seen.depth >= to) continue;
            const float x = p.window.x(column), y = p.window.y(row);
            const Vec toFire{kFireX - x, 520 - y, fireAhead}, fire = toFire.unit(), n = seen.normal;
            const float reach = 1 / (1 + std::pow(toFire.length() / 430, 2.f)),
                        rim = std::pow(1 - std::clamp(n.z, 0.f, 1.f), 2.5f);
            const float warm = std::max(0.f, n.dot(fire) * 0.85f + 0.15f) * 2.9f * reach,
                        cool = std::max(0.f, n.dot(dusk)) + 0.10f,
                        flash = std::max(0.f, n.dot(bolt)) * (0.5f + 3.2f * rim),
                        glint = seen.gloss * reach * 2.4f *
                                std::pow(std::max(0.f, n.dot((fire + Vec{0, 0, 1}).unit())), 22.f),
                        edge = (fireAhead < 0 ? 0.3f + 2.4f * seen.gloss : 0.585f) * rim *
                               std::max(0.f, n.dot(Vec{toFire.x, toFire.y, 0}.unit()));
            const auto channel = [&](float own, float red, float blue, float white) {
                const float albedo = own * own;  // light adds up in its own measure
                return shown(albedo * (red * warm + blue * cool + white * flash + seen.glow) +
                             (glint + edge) * red * 0.35f + flash * rim * white * 0.10f);
            };
            const Tint air = mix(Tint(0xc06c38), Tint(0x2c4056), softly(90, 400, std::hypot(x - kFireX, y - kFireY)));
            p.blend(i, mix(Tint(channel(seen.color.r, 1.9f, 0.30f, 0.45f), channel(seen.color.g, 1.02f, 0.52f, 0.85f),
                                channel(seen.color.b, 0.42f, 0.90f, 1.35f)),
                           air, fog * softly(-60, -560, seen.depth)));
        }
    });
}

/// They fly from his mouth and out of the town, with the wind; none where the name stands.
void addEmbers(Painting& p) {
    for (uint32_t i = 0; i < 260; ++i) {
        const uint32_t seed = 30000 + i * 9;
        const float t = dice(seed), up = dice(seed + 2), aside = dice(seed + 3) - 0.5f;
        const bool isBreath = i % 3 == 0;
        const float x = isBreath ? 1030 - 760 * t : 1500 * dice(seed + 1) - 30,
                    y = isBreath ? 400 - 120 * t * up + 150 * t * aside : 560 - 520 * std::pow(up, 1.6f),
                    radius = 0.7f + 1.5f * std::pow(dice(seed + 4), 3.f), angle = 2.8f + 0.9f * (dice(seed + 5) - 0.5f);
        if (std::abs(x - 720) < 270 && y < 260) continue;
        for (int k = 0; k < 5; ++k)
            p.spot(x + std::cos(angle) * radius * 1.1f * float(k), y - std::sin(angle) * radius * 1.1f * float(k),
                   radius * (1.9f - 0.22f * float(k)), Tint(0xffd070));
        p.spot(x, y, radius * 7, Tint(0xff6a18, 0.5f));
    }
}

float near(float x, float y, float atX, float atY, float reach) {
    return std::exp(-std::pow(std::hypot(x - atX, y - atY) / reach, 4.f));
}

/// A dragon over the capital, and one who stands against him. The scene is 1440 points wide and 720 high; `at=X:Y:WIDTH`
/// paints a part of it that begins there.
Painted title(const Entry& e) {
    Window window{.scale = float(e.w) / 1440, .w = e.w, .h = e.h};
    if (const std::string at = e.value("at"); !at.empty()) {
        float wide = 0;
        if (std::sscanf(at.c_str(), "%f:%f:%f", &window.left, &window.top, &wide) == 3)
            window.scale = float(e.w) / wide;
        else missing("a part of the title picture at " + at);
    }
    Painting p(window);
    Stage stage(window);
    addDragon(stage);
    addHero(stage);
    addField(stage);
    paintSky(p);
    paintDistance(p);
    light(p, stage, -1e8f, kBeforeTown, 0.7f);
    for (const Bank& bank : {Bank{60, 250, 260, 130, 40, 34, 46, 11, 0.8f},
                             {380, 430, 560, 452, 16, 30, 30, 12, 0.7f},
                             {1330, 420, 1460, 380, 44, 40, 52, 13, 0.85f}})
        addClouds(p, bank);
    paintTown(p);
    light(p, stage, kBeforeTown, kBeforeAll, 0.3f);
    p.spot(1035, 372, 150, Tint(0xff6a18, 0.55f));  // what he breathes
    p.spot(1070, 352, 80, Tint(0xffb850, 0.95f));
    paintRock(p);
    light(p, stage, kBeforeAll, 1e8f, 0, -170);  // he stands against it
    paintSword(p);
    for (size_t i = 0; i < p.px.size(); ++i) {  // darker where it is dark, and toward the corners
        const float x = window.x(int(i % size_t(window.w))) / 1440 - 0.5f,
                    y = window.y(int(i / size_t(window.w))) / 720 - 0.5f;
        const float kept = 1 - 0.9f * std::max(0.f, x * x + 0.6f * y * y - 0.12f);
        const auto deeper = [&](float v) { return std::lerp(v, v * v * (3 - 2 * v), 0.40f) * kept * 1.06f; };
        p.px[i] = {deeper(p.px[i].r), deeper(p.px[i].g), deeper(p.px[i].b)};
    }
    const std::vector<Colour> smooth = p.px;
    const float usual = window.scale < 2.2f ? 0.15f : 0.85f;  // from near, broad strokes would be smears
    layStrokes(p, [usual](float x, float y) {
        return std::max({usual, near(x, y, 1050, 300, 190), near(x, y, kHeroX, kHeroY - 120, 175),
                         near(x, y, kHeroX + 100, kHeroY - 175, 70),
                         0.7f * softly(200, 260, std::abs(x - 720)) * softly(500, 540, y)});
    });
    for (size_t i = 0; i < p.px.size(); ++i)  // the sky stays calm behind them
        if (stage.px[i].depth < -1e8f && window.y(int(i / size_t(window.w))) < 440)
            p.px[i] = p.px[i] * 0.45f + smooth[i] * 0.55f;
    if (window.left == 0) addEmbers(p);  // from near they would be spots
    return {p.finished(), {}};
}

Painted eye(const Entry& e) {
    Painting fine({.w = 2 * e.w, .h = 2 * e.h}), p({.w = e.w, .h = e.h});
    paintEye(fine, !e.has("asleep"));
    for (size_t i = 0; i < p.px.size(); ++i) {
        const Colour* const at = &fine.px[4 * size_t(e.w) * (i / size_t(e.w)) + 2 * (i % size_t(e.w))];
        p.px[i] = (at[0] + at[1] + at[2 * e.w] + at[2 * e.w + 1]) * 0.25f;
    }
    return {p.finished(), {}};
}

}  // namespace

KindTable titleKinds() { return {{"keyart", title}, {"dragoneye", eye}}; }

}  // namespace art
