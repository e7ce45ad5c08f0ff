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
        const Spot chin = head({0, 0.5f});
        const float x = 0.5f * (chin.x - middleX),  // it leans with her head
            bare = lady.cut == Cut::Bodice ? 26 : 0;
        const Silk::Cut skin = silk.area({{middleX - 25 + x, 215},
                                          {middleX - 24 + x, 262},
                                          {middleX - 30, 282},
                                          {middleX - 46 - bare, 304},
                                          {middleX - 60 - bare, 430},
                                          {middleX + 60 + bare, 430},
                                          {middleX + 46 + bare, 304},
                                          {middleX + 30, 282},
                                          {middleX + 24 + x, 262},
                                          {middleX + 25 + x, 215}});
        silk.lay(skin, mix(Tint(0.975f, 0.830f, 0.740f), Tint(0.88f, 0.68f, 0.55f), lady.years));
        silk.within(skin);
        Mask high = silk.flat();
        silk.raise(high, {skin.mask.blurred(8 * silk.window.scale), skin.x, skin.y}, 20);
        for (const float s : {-1.f, 1.f}) {  // sinews and collarbones
            silk.raise(high,
                       silk.stroke(smooth({at(s, 20, 268), at(s, 12, 296), at(s, 5, 318)}), 8, {0.3f, 0.6f}, 3.5f),
                       0.9f);
            silk.raise(high, silk.stroke(smooth({at(s, 7, 322), at(s, 24, 316), at(s, 44, 317)}), 7, {0.6f, 0.4f}, 3),
                       2.4f);
        }
        silk.lit(skin, high, skinShade, Tint(1, 0.93f, 0.85f, 0.5f));
        // the shadow of her chin
        const Way jaw = outline();
        const Tint shade{0.72f, 0.42f, 0.35f};
        silk.glaze(silk.shape(moved(smooth(jaw, true), -5, 16), 8), shade.with(0.62f));
        silk.glaze(silk.shape(moved(smooth(jaw, true), -2, 5), 3), shade.with(0.35f));
        silk.anywhere();
    }
    void dress() {
        if (lady.cut == Cut::Bodice) bodice();
        else garment(0, lady.inner, lady.inner, lady.inner, 6, false);
        garment(8, lady.robe, lady.robeLow, lady.band, 13, true);
        if (lady.shawl) shawl();
    }

private:
    using Cut = Lady::Cut;
    static constexpr float middleX = 196;
    static constexpr Tint skinShade{0.42f, 0.12f, 0.07f, 0.85f};
    /// On one side of her body, `x` away from its middle.
    static Spot at(float side, float x, float y) { return {middleX + side * x, y}; }
    static Way at(float side, Way way) {
        for (Spot& s : way) s.x = middleX + side * s.x;
        return way;
    }
    Way shoulder(float side, float out) const {
        const bool isBare = lady.cut == Cut::Bodice;
        return smooth(at(side, {isBare ? Spot{66, 298} : Spot{32 + out, 286 + out * 0.3f},
                                isBare ? Spot{74, 305} : Spot{52, 303},
                                {88, 316},
                                {119, 332},
                                {138, 357},
                                {149, 394},
                                {156, 444}}));
    }
    /// Broad folds run from her shoulders to where the robe is crossed, others down her sleeves.
    Mask folds(const Silk::Cut& panel, float side) const {
        Mask high = silk.flat();
        silk.raise(high, {panel.mask.blurred(13 * silk.window.scale), panel.x, panel.y}, 26);
        struct Fold {
            Way way;
            float wide, high;
        };
        for (const Fold& f : {Fold{{{56, 306}, {50, 334}, {30, 362}, {-6, 392}}, 11, 3.2f},
                              {{{84, 316}, {78, 346}, {56, 378}, {18, 410}}, 14, 4.5f},
                              {{{110, 328}, {104, 362}, {86, 394}, {58, 430}}, 15, 5.0f},
                              {{{124, 346}, {122, 376}, {112, 404}, {102, 440}}, 12, 4.0f},
                              {{{140, 372}, {138, 400}, {136, 440}}, 11, 3.5f}})
            silk.raise(high, silk.stroke(evenly(smooth(at(side, f.way))), f.wide, {0.3f, 0.8f, 0.6f}, f.wide * 0.24f),
                       f.high);
        silk.raise(high, silk.stroke(evenly(smooth(at(side, {{112, 356}, {100, 388}, {94, 444}}))), 8, {0, 1}, 2.5f),
                   -4.5f);
        return high;
    }
    /// One garment: her right side lies below, her left one over it; `out` is how far it opens more than the innermost.
    void garment(float out, Tint colour, Tint low, Tint band, float wide, bool last) {
        const auto shade = [=](float, float y) {
            const float t = std::clamp((y - 320) / 90, 0.f, 1.f);
            return mix(colour, low, t * t * (3 - 2 * t));
        };
        for (const float side : {-1.f, 1.f}) {
            const bool isOpen = last && (lady.cut == Cut::Jacket || lady.cut == Cut::Bodice);
            const float far = lady.cut == Cut::Bodice ? 12 : 0;
            const Way edge = evenly(smooth(at(side, isOpen ? Way{{40 + 2.2f * far, 286 + far},
                                                                 {44 + 2 * far, 304 + 0.5f * far},
                                                                 {40 + 1.8f * far, 334},
                                                                 {33 + 1.6f * far, 372},
                                                                 {29 + 1.5f * far, 440}}
                                                           : Way{{31 + out, 284 + out * 0.3f},
                                                                 {33 + out, 300},
                                                                 {24 + out, 322 + out * 0.4f},
                                                                 {0 + out, 350 + out},
                                                                 {-36 + out, 390 + out},
                                                                 {-74 + out, 440}}))),
                      rim = shoulder(side, out);
            const Silk::Cut panel = silk.shape(joined(edge, rim));
            if (side > 0) silk.glaze(silk.stroke(moved(edge, -2, 3), 8, {0, 1}, 3), Tint(0.66f, 0.48f, 0.45f, 0.5f));
            silk.lay(panel, shade);
            silk.within(panel);
            if (last && lady.plain) stripes(side);
            if (last && !lady.plain) embroidery(side);
            if (last && lady.cut == Cut::Court) cape(side);
            const auto border = [&](float far) {
                return side > 0 ? sides(edge, 2 * far).second : sides(edge, 2 * far).first;
            };
            const Mask high = folds(panel, side);
            if (last) silk.lit(panel, high, Tint(0.10f, 0.10f, 0.22f, 0.85f), Tint(1, 0.96f, 0.90f, 0.42f));
            if (last) silk.glaze(silk.stroke(border(wide + 2), 7, {1, 1}, 2.5f), Tint(0.45f, 0.45f, 0.58f, 0.6f));
            silk.lay(silk.stroke(edge, 2 * wide, {1, 1}), band);
            if (last) {
                for (const float far : {0.13f, 0.87f})
                    silk.line(border(far * wide), 0.9f, Tint(0.95f, 0.82f, 0.56f, 0.95f), {1, 1});
                if (!lady.plain) trim(border(0.5f * wide), 0.3f * wide);
            }
            Mask round = silk.flat();
            silk.raise(round, silk.stroke(border(0.5f * wide), wide, {1, 1}, 0.22f * wide), 0.28f * wide);
            silk.raise(round, {panel.mask.blurred(13 * silk.window.scale), panel.x, panel.y}, 16);
            silk.lit(silk.stroke(edge, 2 * wide, {1, 1}), round, Tint(0.15f, 0.12f, 0.22f, last ? 0.8f : 0.4f),
                     Tint(1, 0.96f, 0.9f, 0.3f));
            silk.anywhere();
        }
    }
    /// As simple cloth is woven.
    void stripes(float side) {
        for (float x = 18; x < 190; x += 13)
            for (const float off : {0.f, 3.5f})
                silk.line(smooth(at(side, {{0.72f * (x + off), 270}, {0.92f * (x + off), 350}, {x + off, 444}})),
                          off > 0 ? 1.1f : 2.2f, mix(lady.band, lady.pattern, off > 0 ? 1 : 0).with(0.30f), {1, 1});
    }
    /// A collar like a cloud lies over her shoulders.
    void cape(float side) {
        const Way rim = smooth(at(side, {{150, 338},
                                         {140, 356},
                                         {122, 352},
                                         {112, 360},
                                         {108, 380},
                                         {90, 382},
                                         {78, 384},
                                         {72, 404},
                                         {54, 406},
                                         {40, 408},
                                         {28, 424},
                                         {8, 424}}));
        const Silk::Cut cloth =
            silk.shape(joined(rim, smooth(at(side, {{150, 280}, {30, 270}, {-60, 380}, {-20, 424}}))));
        silk.glaze({cloth.mask.blurred(4 * silk.window.scale), cloth.x, cloth.y + int(5 * silk.window.scale)},
                   Tint(0.45f, 0.40f, 0.50f, 0.8f));
        silk.lay(cloth, lady.cape);
        for (const auto& [off, wide] : {std::pair{0.f, 5.f}, {-9.f, 1.2f}})
            silk.line(moved(rim, 0.35f * off * side, off), wide, lady.metal, {1, 1});
        silk.line(moved(rim, 0, -1), 1.2f, mix(lady.metal, Tint(1, 1, 1), 0.6f), {1, 1});
        for (const Spot s : {Spot{122, 334}, {92, 362}, {56, 386}, {86, 330}}) {
            const Spot c{middleX + side * s.x, s.y};
            blossom(silk, c, 7, lady.pattern, 0.4f);
            for (const float a : {0.3f, 1.6f, 2.8f, 4.1f, 5.3f})
                petal(silk, {c.x + 8 * std::cos(a), c.y + 8 * std::sin(a)},
                      {c.x + 17 * std::cos(a + 0.3f), c.y + 17 * std::sin(a + 0.3f)}, 5,
                      mix(lady.metal, lady.cape, 0.3f), lady.metal);
        }
    }
    /// Silk across her breast, as dancers wear it.
    void bodice() {
        const Way top = evenly(smooth(
            {{middleX - 84, 346}, {middleX - 40, 354}, {middleX, 362}, {middleX + 40, 354}, {middleX + 84, 346}}));
        const Silk::Cut cloth = silk.shape(joined(top, {{middleX - 84, 444}, {middleX + 84, 444}}));
        silk.glaze(silk.stroke(moved(top, 0, -2), 8, {1, 1}, 3), Tint(0.70f, 0.42f, 0.36f, 0.7f));
        silk.lay(cloth, lady.inner);
        silk.within(cloth);
        for (const Spot s : {Spot{0, 394}, {-30, 388}, {30, 388}})
            blossom(silk, {middleX + s.x, s.y}, s.x != 0 ? 5 : 9, lady.gem, 0.3f);
        Mask high = silk.flat();
        for (int i = -3; i <= 3; ++i)
            silk.raise(
                high,
                silk.stroke(
                    {{middleX + 15 * float(i), 360}, {middleX + 13 * float(i), 400}, {middleX + 12 * float(i), 444}}, 9,
                    {1, 1}, 2.5f),
                2);
        silk.lit(cloth, high, Tint(0.3f, 0.12f, 0.2f, 0.8f), Tint(1, 0.96f, 0.9f, 0.3f));
        silk.line(moved(top, 0, 4), 9, lady.band, {1, 1});
        for (const float y : {0.f, 8.5f}) silk.line(moved(top, 0, y), 1.2f, lady.metal, {1, 1});
        silk.anywhere();
    }
    /// Wool around her shoulders, knotted before her breast.
    void shawl() {
        const auto cloth = [&](const Way& places, float wide) {
            const Way way = evenly(smooth(places));
            const Silk::Cut cut = silk.stroke(way, wide, {0.7f, 0.5f, 0.4f});
            silk.glaze(silk.stroke(moved(way, -1, 7), wide, {0.7f, 0.5f, 0.4f}, 4), Tint(0.40f, 0.34f, 0.36f, 0.8f));
            silk.lay(cut, lady.cape);
            silk.within(cut);
            Mask high = silk.flat();
            silk.raise(high, silk.stroke(way, 0.8f * wide, {0.7f, 0.5f, 0.4f}, 0.16f * wide), 0.24f * wide);
            const auto [a, b] = sides(way, 0.45f * wide, {0.7f, 0.5f, 0.4f});
            for (const Way& fold : {a, b, way})
                silk.raise(high, silk.stroke(fold, 0.2f * wide, {0.5f, 0.5f}, 1.6f), 2.4f);
            silk.lit(cut, high, Tint(0.16f, 0.10f, 0.12f, 0.9f), Tint(1, 0.95f, 0.88f, 0.4f));
            silk.anywhere();
        };
        for (const float s : {-1.f, 1.f}) cloth(at(s, {{4, 372}, {10, 400}, {s < 0 ? 22.f : 14.f, 446}}), 24);
        for (const float s : {-1.f, 1.f}) cloth(at(s, {{26, 268}, {60, 300}, {62, 338}, {0, 376}}), 48);
        cloth({{middleX - 10, 366}, {middleX, 372}, {middleX + 11, 380}}, 24);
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
    void embroidery(float side) {
        const Tint pale = mix(lady.pattern, lady.robe, 0.15f), deep = mix(lady.band, lady.robe, 0.35f);
        const auto spray = [&](const Way& places, float size) {
            const Way stem = evenly(smooth(at(side, places)));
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
        spray({{118, 424}, {114, 396}, {102, 366}, {80, 342}}, 9);
        spray({{46, 420}, {56, 404}, {60, 388}}, 6.5f);
    }
};

}  // namespace

void paintNeckAndDress(const Sitting& sitting) {
    Dress dress(sitting);
    dress.neck(), dress.dress();
}

}  // namespace art
