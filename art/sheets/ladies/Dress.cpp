#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"
#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

class Dress : Sitting {
public:
    explicit Dress(const Sitting& sitting) : Sitting(sitting) {}
    void neck() {
        const Way outline{{172, 225}, {173, 280}, {170, 300}, {158, 316}, {150, 430},
                          {250, 430}, {240, 316}, {225, 300}, {220, 280}, {223, 225}};
        const Silk::Cut skin = silk.area(outline);
        const Tint shade{0.80f, 0.57f, 0.52f}, line{0.55f, 0.27f, 0.22f};
        silk.lay(skin, Tint(0.975f, 0.850f, 0.775f));
        silk.within(skin);
        silk.glaze(
            silk.area({{140, 200}, {250, 200}, {240, 268}, {222, 284}, {204, 297}, {188, 302}, {172, 318}, {140, 330}},
                      8),
            shade.with(0.72f));
        silk.glaze(silk.area({{140, 200}, {250, 200}, {236, 262}, {214, 281}, {196, 284}, {140, 270}}, 5),
                   shade.with(0.45f));
        silk.light(silk.area({{214, 300}, {232, 316}, {224, 330}, {212, 326}}, 5), Tint(1, 0.95f, 0.88f, 0.4f));
        silk.line(smooth({{212, 294}, {208, 314}, {200, 333}}), 1.2f, line.with(0.35f));
        silk.line(smooth({{186, 337}, {172, 331}, {156, 332}}), 1.2f, line.with(0.45f));
        silk.line(smooth({{206, 338}, {220, 331}, {236, 332}}), 1.2f, line.with(0.45f));
        silk.anywhere();
        silk.line(smooth({{173, 262}, {173, 282}, {170, 300}, {160, 314}}), 1.3f, line.with(0.8f), {0.3f, 0.3f});
        silk.line(smooth({{220, 262}, {220, 282}, {225, 300}, {236, 313}}), 1.3f, line.with(0.8f), {0.3f, 0.3f});
    }
    void dress() {
        garment(0, lady.inner, lady.inner, lady.inner, 6, false);
        garment(8, lady.robe, lady.robeLow, lady.band, 13, true);
    }

private:
    /// A fold: a fine line, and shade that fades away below it.
    void fold(const Way& places, float deep, float strength = 1) {
        const Way way = evenly(smooth(places));
        const auto [low, high] = sides(way, deep, {0.2f, 0.1f, 0.4f});
        silk.glaze(silk.shape(joined(way, low), deep * 0.16f), Tint(0.50f, 0.56f, 0.74f, 0.60f * strength));
        silk.glaze(silk.stroke(way, deep * 2, {0.2f, 0.1f, 0.4f}, deep * 0.6f),
                   Tint(0.70f, 0.74f, 0.86f, 0.35f * strength));
        silk.light(silk.shape(joined(way, high), deep * 0.14f), Tint(1, 0.97f, 0.92f, 0.35f * strength));
        silk.line(way, 1.0f, Tint(0.16f, 0.18f, 0.30f, 0.60f * strength), {0.1f, 0, 0.35f});
    }
    /// One garment: her right side lies below, her left one over it; `out` is how far it opens more than the innermost.
    void garment(float out, Tint colour, Tint low, Tint band, float wide, bool last) {
        const auto shade = [=](float x, float y) {
            const float t = std::clamp((y - 325) / 85, 0.f, 1.f);
            return mix(mix(colour, low, t * t * (3 - 2 * t)), Tint(0.2f, 0.25f, 0.4f),
                       0.22f * std::clamp((110 - x) / 60, 0.f, 1.f));
        };
        const Way
            under = evenly(smooth({{166 - out, 297 + out * 0.3f},
                                   {164 - out, 312},
                                   {172 - out, 332 + out * 0.4f},
                                   {194 - out, 358 + out},
                                   {232, 396 + out},
                                   {270, 436}})),
            over = evenly(smooth({{227 + out, 295 + out * 0.3f},
                                  {230 + out, 312},
                                  {220 + out, 334 + out * 0.4f},
                                  {196 + out, 362 + out},
                                  {160 + out, 400 + out},
                                  {126 + out, 444}})),
            left = smooth(
                {{165 - out, 302 + out * 0.3f}, {143, 321}, {112, 337}, {88, 354}, {72, 380}, {62, 410}, {54, 444}}),
            right = smooth({{229 + out, 300 + out * 0.3f},
                            {249, 319},
                            {276, 334},
                            {297, 350},
                            {311, 375},
                            {320, 406},
                            {326, 444}});
        for (const bool top : {false, true}) {
            const Way& edge = top ? over : under;
            const Silk::Cut panel = silk.shape(joined(edge, top ? right : left));
            if (top) silk.glaze(silk.stroke(moved(edge, -2, 3), 12, {1, 1}, 4), Tint(0.45f, 0.45f, 0.58f, 0.6f));
            silk.lay(panel, shade);
            silk.within(panel);
            if (last) embroidery(top), folds(top);
            const auto border = [&](float far) {
                return top ? sides(edge, 2 * far).second : sides(edge, 2 * far).first;
            };
            if (last)
                silk.glaze(silk.stroke(moved(edge, top ? wide : -wide, wide), wide, {1, 1}, 2.5f),
                           Tint(0.5f, 0.52f, 0.68f, 0.6f));
            silk.lay(silk.stroke(edge, 2 * wide, {1, 1}), band);
            if (last) {
                for (const float far : {0.13f, 0.87f})
                    silk.line(border(far * wide), 0.9f, Tint(0.95f, 0.82f, 0.56f, 0.95f), {1, 1});
                trim(border(0.5f * wide), 0.3f * wide);
            }
            silk.line(border(wide), 1.0f, ink.with(0.7f), {1, 1});
            silk.anywhere();
            silk.line(edge, 1.2f, ink.with(0.7f), {0.6f, 0.6f});
            silk.line(top ? right : left, 1.2f, ink.with(0.7f), {0.4f, 0.8f});
        }
    }
    /// Blossoms and leaves by turns, along a collar.
    void trim(const Way& way, float size) {
        constexpr int count = 18;
        for (int i = 0; i < count; ++i) {
            const Spot c = placeOn(way, (float(i) + 0.5f) / count);
            if (i % 2) blossom(silk, c, size, lady.pattern, float(i));
            else
                for (const float a : {0.8f, 2.3f, 3.9f, 5.5f})
                    silk.line({c,
                               {c.x + 1.5f * std::cos(a), c.y + 1.5f * std::sin(a)},
                               {c.x + size * std::cos(a + 0.4f), c.y + size * std::sin(a + 0.4f)}},
                              1.0f, lady.pattern.with(0.8f));
        }
    }
    /// Sprays of blossoms climb to the shoulders.
    void embroidery(bool top) {
        const auto spray = [&](const Way& places, float size) {
            const Way stem = evenly(smooth(places));
            const Tint pale = mix(lady.pattern, lady.robe, 0.15f), deep = mix(lady.band, lady.robe, 0.35f);
            silk.line(stem, 1.2f, deep.with(0.8f), {0.8f, 0.2f});
            for (int i = 0; i < 8; ++i) {
                const float t = 0.08f + 0.115f * float(i), s = i % 2 ? 1.f : -1.f;
                const Spot a = placeOn(stem, t), b = placeOn(stem, t + 0.06f);
                const float far = std::max(0.1f, std::hypot(b.x - a.x, b.y - a.y)), ux = (b.x - a.x) / far,
                            uy = (b.y - a.y) / far;
                const Spot tip{a.x + size * (1.3f * ux - 1.1f * uy * s), a.y + size * (1.3f * uy + 1.1f * ux * s)};
                if (i % 3 == 1) {
                    silk.line({a, {(a.x + tip.x) / 2, (a.y + tip.y) / 2}, tip}, 0.9f, deep.with(0.8f));
                    blossom(silk, tip, size * 0.62f, pale, t * 9);
                } else petal(silk, a, tip, size * 0.62f, deep, mix(deep, pale, 0.7f));
            }
            blossom(silk, stem.back(), size * 0.8f, pale, 0.4f);
        };
        if (top)
            spray({{300, 420}, {296, 396}, {284, 374}, {264, 356}}, 8.5f),
                spray({{238, 420}, {246, 404}, {250, 390}}, 6.5f);
        else
            spray({{84, 420}, {86, 396}, {98, 374}, {118, 356}}, 8.5f),
                spray({{140, 420}, {136, 404}, {138, 390}}, 6.5f);
    }
    void folds(bool top) {
        if (top) {
            fold({{262, 332}, {256, 350}, {240, 370}, {214, 388}}, 4, 0.6f);
            fold({{286, 344}, {284, 364}, {268, 388}, {236, 410}}, 6, 0.9f);
            fold({{302, 362}, {300, 384}, {290, 404}, {286, 430}}, 8, 0.9f);
            fold({{311, 384}, {308, 402}, {310, 430}}, 5, 0.6f);
        } else {
            fold({{132, 333}, {136, 350}, {150, 368}, {172, 384}}, 4, 0.6f);
            fold({{106, 345}, {108, 366}, {122, 390}, {150, 410}}, 6, 0.9f);
            fold({{88, 364}, {90, 386}, {98, 406}, {102, 430}}, 8, 0.9f);
            fold({{74, 388}, {78, 404}, {76, 430}}, 5, 0.6f);
        }
    }
};

}  // namespace

void paintNeckAndDress(const Sitting& sitting) {
    Dress dress(sitting);
    dress.neck(), dress.dress();
}

}  // namespace art
