// Where the heroes among whom a player chooses stand: a sky with one great light, mountains, mist over the ground.
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/paint/Painting.h"

namespace art {
namespace {

struct Horizon {
    Tint top, low;          // of the sky
    Tint disc, shine;       // sun or moon, and the air around it
    float x, y, r;          // from the middle of the picture, from above
    Tint cloud, far, near;  // clouds; mountains in the mist and close by
    float peak, steep;      // how high those are, and how much like pillars
    Tint ground, dust;      // mist below; what glows in the air
    enum class Has { None, Spears, Snow } has = Has::None;
};

const std::map<std::string, Horizon>& horizons() {
    using Has = Horizon::Has;
    static const std::map<std::string, Horizon> all{{"fire",
                                                     {.top = 0x1c0a10,
                                                      .low = 0xd8501c,
                                                      .disc = 0xffd890,
                                                      .shine = 0xff7828,
                                                      .x = -70,
                                                      .y = 250,
                                                      .r = 165,
                                                      .cloud = 0x3c1014,
                                                      .far = 0x8c2c18,
                                                      .near = 0x1c0a0c,
                                                      .peak = 70,
                                                      .steep = 0,
                                                      .ground = 0x140608,
                                                      .dust = 0xffa040,
                                                      .has = Has::Spears}},
                                                    {"moon",
                                                     {.top = 0x080c28,
                                                      .low = 0x5058b0,
                                                      .disc = 0xe8ecff,
                                                      .shine = 0x98a0ff,
                                                      .x = -80,
                                                      .y = 225,
                                                      .r = 175,
                                                      .cloud = 0x343c84,
                                                      .far = 0x6c74c0,
                                                      .near = 0x14183c,
                                                      .peak = 150,
                                                      .steep = 0.25f,
                                                      .ground = 0x0c0e2c,
                                                      .dust = 0xd0d8ff,
                                                      .has = Has::Snow}},
                                                    {"dawn",
                                                     {.top = 0x1c4c50,
                                                      .low = 0xf0d8a0,
                                                      .disc = 0xfff8dc,
                                                      .shine = 0xffe8a8,
                                                      .x = -60,
                                                      .y = 235,
                                                      .r = 130,
                                                      .cloud = 0xc8dcc0,
                                                      .far = 0x98b8a0,
                                                      .near = 0x0c3030,
                                                      .peak = 230,
                                                      .steep = 1,
                                                      .ground = 0x0a2826,
                                                      .dust = 0xc8ffd8}}};
    return all;
}

class Scene {
public:
    Scene(Painting& painting, const Horizon& h, float w, float high)
        : p(painting), h(h), middle(0.5f * w), high(high) {}

    void paint() {
        const float sunX = middle + h.x;
        p.paint([&](float x, float y) {
            Tint c = mix(h.top, h.low, softly(-40, 430, y));
            const float cloud =
                layeredNoise(x / 260 + 3, y / 62, 5, 17) + 0.35f * layeredNoise(x / 700, y / 150, 2, 18);
            const float away = std::hypot(x - sunX, y - h.y);
            c = mix(c, h.shine, 0.75f * std::exp(-std::max(0.f, away - h.r) / 120));
            if (away < h.r + 1) {
                const float spots = 0.5f + 0.5f * layeredNoise(x / 60, y / 60, 4, 21);
                c = mix(c, mix(h.disc, h.shine, 0.30f * spots * spots), std::clamp(h.r + 1 - away, 0.f, 1.f));
            }
            const float lit = std::exp(-away / 300);
            c = mix(c, mix(h.cloud, h.shine, 0.55f * lit), softly(0.06f, 0.5f, cloud) * 0.72f);
            return c;
        });
        for (int i = 0; i < 4; ++i) ridge(i);
        if (h.has == Horizon::Has::Spears) army();
        mist();
        glow();
    }

private:
    float crest(int i, float x) const {
        const uint32_t seed = uint32_t(i) * 9 + 40;
        const float t = float(i) / 3, wide = std::lerp(150.f, 320.f, t);
        float rise = 0.5f + 0.7f * layeredNoise(x / wide + 7, float(i), 5, seed);
        rise = std::lerp(rise, softly(0.40f, 0.72f, rise) * (0.6f + 0.6f * rise), h.steep);  // pillars of stone
        const float aside = softly(40, 420, std::abs(x - middle - h.x));                     // the light stays free
        return std::lerp(395.f, 560.f, t) - h.peak * std::lerp(1.f, 0.75f, t) * rise * (0.25f + 0.95f * aside);
    }
    void ridge(int i) {
        const float t = float(i) / 3;
        const Tint rock = mix(h.far, h.near, t);
        p.paint([&](float x, float y) {
            const float top = crest(i, x), under = y - top;
            if (under < -1) return Tint(0, 0, 0, 0);
            const float folds = layeredNoise(x / 26 + under / 60, under / 70, 4, uint32_t(i) + 70),
                        toward = x < middle + h.x ? 1.f : -1.f;
            Tint c = mix(rock, h.shine, std::clamp(0.10f + 0.22f * toward * folds, 0.f, 0.3f) * (1 - 0.6f * t));
            if (h.has == Horizon::Has::Snow)
                c = mix(c, h.disc, 0.75f * softly(0.02f, 0.22f, folds + 0.25f - under / 150) * (1 - 0.75f * t));
            c = mix(c, h.low, 0.80f * softly(20, 150, under) * (1 - t));  // its foot lies in the mist
            return c.with(std::clamp(under + 1, 0.f, 1.f));
        });
    }
    /// Spears and banners of those who follow him.
    void army() {
        for (int i = 0; i < 150; ++i) {
            const auto luck = [i](uint32_t k) { return dice(uint32_t(i) * 7 + k); };
            const float x = luck(1) * 2 * middle, foot = 545, tall = 50 + 55 * luck(2), lean = 10 * (luck(3) - 0.5f);
            const bool flag = i % 6 == 0;
            p.lay(p.cut({x - 60, foot - tall - 70, 130, tall + 80},
                        [&](cairo_t* k) {
                            const float top = foot - tall - (flag ? 55 : 0);
                            cairo_set_line_width(k, 2.2), cairo_move_to(k, x, foot), cairo_line_to(k, x + lean, top);
                            cairo_stroke(k);
                            cairo_move_to(k, x + lean - 3, top + 2), cairo_line_to(k, x + lean, top - 12);
                            cairo_line_to(k, x + lean + 3, top + 2), cairo_fill(k);
                            if (!flag) return;
                            cairo_move_to(k, x + lean, top + 6);
                            cairo_curve_to(k, x + lean + 14, top, x + lean + 24, top + 12, x + lean + 40, top + 5);
                            cairo_line_to(k, x + lean + 33, top + 20), cairo_line_to(k, x + lean + 41, top + 34);
                            cairo_curve_to(k, x + lean + 24, top + 42, x + lean + 14, top + 30, x + lean, top + 38);
                            cairo_fill(k);
                        }),
                  mix(h.near, h.far, flag ? 0.35f : 0.12f));
        }
    }
    void mist() {
        p.paint([&](float x, float y) {
            const float waft = 0.5f + 0.5f * layeredNoise(x / 240, y / 55 + 4, 5, 90), low = softly(430, 640, y);
            const Tint c = mix(mix(h.low, h.far, 0.4f), h.ground, softly(450, 570, y));
            return c.with(std::min(1.f, low * (0.55f + 0.9f * waft)));
        });
        p.paint([&](float x, float y) {  // nothing beside the hero draws the eye
            const float edge = softly(300, 760, std::abs(x - middle)), top = 0.35f * softly(120, 0, y);
            return h.ground.with(std::min(0.92f, 0.80f * edge + top));
        });
    }
    void glow() {
        for (int i = 0; i < 170; ++i) {
            const auto luck = [i](uint32_t k) { return dice(uint32_t(i) * 11 + 5000 + k); };
            const float size = 1.2f + 3.6f * luck(3) * luck(3);
            p.spot(luck(1) * 2 * middle, luck(2) * high, 2.6f * size, h.dust.with(0.30f));
            p.spot(luck(1) * 2 * middle, luck(2) * high, size, h.dust.with(0.75f));
        }
    }

    Painting& p;
    const Horizon& h;
    const float middle, high;
};

Painted horizon(const Entry& e) {
    const auto found = horizons().find(e.word(0));
    if (found == horizons().end()) return missing("horizon " + e.word(0)), Painted{};
    const float scale = float(e.h) / 640;
    Painting painting({.scale = scale, .w = e.w, .h = e.h});
    Scene(painting, found->second, float(e.w) / scale, 640).paint();
    layStrokes(painting, [](float, float) { return 0.55f; });
    return {painting.finished(), {}};
}

}  // namespace

KindTable horizonKinds() { return {{"horizon", horizon}}; }

}  // namespace art
