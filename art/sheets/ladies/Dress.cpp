/*
 * Paints her neck and the garments over it. The neck is skin with a height map that is turned into
 * light and shade; the dress is an inner layer or a bodice, and then the robe. A garment consists
 * of two mirrored panels, each bounded by opening() and shoulder(), shaded by folds() and edged
 * with a collar. Neck, inner layer and robe must be painted in this order, since each covers parts
 * of the one before. Painting is limited to a shape by within() and has to be freed by anywhere()
 * before the next one.
 */
#include <algorithm>
#include <cmath>
#include <tuple>

#include "art/sheets/ladies/Needle.h"

namespace art {
namespace {

class Dress : Needle {
public:
    explicit Dress(const Sitting& sitting) : Needle(sitting) {}
    void neck() {
        const Spot chin = head({0, 0.5f});
        // The upper points of the throat get this shift and the lower ones do not. If the chin is
        // 10 to the side, the neck leans by 5 at the top while the shoulders stay.
        const float x = 0.5f * (chin.x - middleX),  // it leans with her head
            bare = lady.cut == Cut::Bodice ? 32 : 0;
        const Way throat = smooth({{middleX - 23 + x, 215},
                                   {middleX - 22 + x, 262},
                                   {middleX - 28, 282},
                                   {middleX - 38 - 1.4f * bare, 304 + 0.35f * bare},
                                   {middleX - 60 - 1.5f * bare, 430},
                                   {middleX + 60 + 1.5f * bare, 430},
                                   {middleX + 38 + 1.4f * bare, 304 + 0.35f * bare},
                                   {middleX + 28, 282},
                                   {middleX + 22 + x, 262},
                                   {middleX + 23 + x, 215}},
                                  true);
        const Silk::Cut skin = silk.shape(throat);
        // These strokes are laid before the skin, which then covers their front part. The outer
        // band comes first and the inner one inside it, both darkened because they lie in shade.
        // The `x` of the loop hides the one above.
        if (!bare)  // her collar runs round behind it
            for (const auto& [x, wide, colour] : {std::tuple{41.f, 12.f, lady.band}, {32.f, 9.f, lady.inner}})
                silk.line(smooth({at(-1, x + 4, 312), at(-1, x - 3, 288), at(-1, x - 16, 277), at(1, x - 16, 277),
                                  at(1, x - 3, 288), at(1, x + 4, 312)}),
                          wide, mix(colour, Tint(0.2f, 0.12f, 0.15f), 0.35f), {1, 1});
        silk.lay(skin, Tint(0.985f, 0.850f, 0.765f));
        silk.within(skin);
        Mask high = silk.flat();
        // Heights are collected first and lit once at the end. The broad form gives the roundness
        // of the neck, and the sinews and bones add only about 1 to its 20.
        silk.raise(high, silk.shape(throat, 8), 20);
        for (const float s : {-1.f, 1.f}) {  // sinews and collarbones
            silk.raise(high,
                       silk.stroke(smooth({at(s, 20, 268), at(s, 12, 296), at(s, 5, 318)}), 8, {0.3f, 0.6f}, 3.5f),
                       0.9f);
            silk.raise(high, silk.stroke(smooth({at(s, 7, 322), at(s, 24, 316), at(s, 46, 317)}), 8, {0.3f, 0}, 3.5f),
                       1.3f);
        }
        silk.lit(skin, high, skinShade, Tint(1, 0.93f, 0.85f, 0.5f));
        // the shadow of her chin
        const Way jaw = outline();
        const Tint shade{0.72f, 0.42f, 0.35f};
        // One wide, soft shadow far below the jaw and one narrow, firmer shadow close to it. Both
        // are glazed while painting is limited to the skin, so they do not darken what lies around
        // the neck.
        silk.glaze(silk.shape(moved(smooth(jaw, true), -5, 16), 8), shade.with(0.62f));
        silk.glaze(silk.shape(moved(smooth(jaw, true), -2, 5), 3), shade.with(0.35f));
        silk.anywhere();
    }
    void dress() {
        // The inner garment gets the same colour above and below, so it has no gradient. The robe
        // starts 8 farther out and so leaves a strip of it visible.
        if (lady.cut == Cut::Bodice) bodice();
        else garment(0, lady.inner, lady.inner, lady.inner, 6, false);
        garment(8, lady.robe, lady.robeLow, lady.band, 13, true);
    }

private:
    using Cut = Lady::Cut;
    static constexpr Tint skinShade{0.42f, 0.12f, 0.07f, 0.85f};
    // The first point must stay close to the first point of opening(), because the two lines
    // together bound the panel. For the bodice both start at 76, 309.
    Way shoulder(float side, float out) const {
        const bool isBare = lady.cut == Cut::Bodice;
        return smooth(at(side, {isBare ? Spot{76, 309} : Spot{32 + out, 286 + out * 0.3f},
                                isBare ? Spot{82, 313} : Spot{52, 303},
                                {90, 320},
                                {122, 336},
                                {139, 362},
                                {145, 400},
                                {146, 446}}));
    }
    /// Broad folds run from her shoulders to where the robe is crossed, others down her sleeves.
    Mask folds(const Way& outline, float side) const {
        // The whole panel is first raised as a soft cushion, and the folds lie on top of it. at()
        // mirrors them, so one list serves both sides.
        Mask high = silk.flat();
        silk.raise(high, silk.shape(outline, 13), 26);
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
        // A negative height presses a groove into the cloth, between the folds of the front and
        // those of the sleeve.
        silk.raise(high, silk.stroke(evenly(smooth(at(side, {{112, 356}, {100, 388}, {94, 444}}))), 8, {0, 1}, 2.5f),
                   -4.5f);
        return high;
    }
    /// Where it opens; `out` is how much farther than the innermost garment.
    Way opening(float side, float out, bool isOuter) const {
        // This line stays on its own side of the middle, down to 50 away from it, and leaves the
        // bodice in view. The other one passes over the middle, so the two panels overlap.
        if (isOuter && lady.cut == Cut::Bodice)
            return at(side, {{76, 309}, {77, 318}, {70, 342}, {58, 376}, {50, 440}});
        return at(side, {{31 + out, 284 + out * 0.3f},
                         {33 + out, 300},
                         {24 + out, 322 + out * 0.4f},
                         {0 + out, 350 + out},
                         {-36 + out, 390 + out},
                         {-74 + out, 440}});
    }
    /// Her right side lies below, her left one over it.
    void garment(float out, Tint colour, Tint low, Tint band, float wide, bool isOuter) {
        // The robe changes colour between y 320 and 410, with a smooth start and end: at 365 the
        // mixture is one half.
        const auto shade = [=](float, float y) {
            const float t = std::clamp((y - 320) / 90, 0.f, 1.f);
            return mix(colour, low, t * t * (3 - 2 * t));
        };
        for (const float side : {-1.f, 1.f}) {
            const Way edge = evenly(smooth(opening(side, out, isOuter))), outline = joined(edge, shoulder(side, out));
            const Silk::Cut panel = silk.shape(outline);
            // Only the second panel throws a shadow. It is glazed before its own cloth is laid, so
            // it falls on the first panel.
            if (side > 0) silk.glaze(silk.stroke(moved(edge, -2, 3), 8, {0, 1}, 3), Tint(0.66f, 0.48f, 0.45f, 0.5f));
            silk.lay(panel, shade);
            silk.within(panel);
            // sides() gives two lines at half the stated breadth from the edge, hence `2 * far`.
            // Which of them lies inside the cloth changes with the mirroring.
            const auto border = [&](float far) {
                return side > 0 ? sides(edge, 2 * far).second : sides(edge, 2 * far).first;
            };
            if (isOuter) {
                // The pattern is painted before the light, so the folds shade it together with the
                // cloth.
                lady.plain ? stripes(side) : embroidery(side);
                if (lady.cut == Cut::Court) cape(side);
                silk.lit(panel, folds(outline, side), Tint(0.10f, 0.10f, 0.22f, 0.85f), Tint(1, 0.96f, 0.90f, 0.42f));
                silk.glaze(silk.stroke(border(wide + 2), 7, {1, 1}, 2.5f), Tint(0.45f, 0.45f, 0.58f, 0.6f));
            }
            // The stroke is centred on the edge and half of it falls outside the panel, where
            // nothing is painted. Of 26 for the robe, 13 remain.
            const Silk::Cut collar = silk.stroke(edge, 2 * wide, {1, 1});
            silk.lay(collar, band);
            if (isOuter) {
                for (const float far : {0.13f, 0.87f}) silk.line(border(far * wide), 0.9f, 0xf2d18f, {1, 1});
                if (!lady.plain) trim(border(0.5f * wide), 0.3f * wide);
            }
            Mask round = silk.flat();
            silk.raise(round, silk.stroke(border(0.5f * wide), wide, {1, 1}, 0.22f * wide), 0.28f * wide);
            // The collar is rolled by itself and also bent with the panel, so that its light
            // agrees with that of the cloth beside it.
            silk.raise(round, silk.shape(outline, 13), 16);
            silk.lit(collar, round, Tint(0.15f, 0.12f, 0.22f, isOuter ? 0.8f : 0.4f), Tint(1, 0.96f, 0.9f, 0.3f));
            // The limit must be lifted here, or the second panel would be confined to the first.
            silk.anywhere();
        }
    }
};

}  // namespace

void paintNeck(const Sitting& sitting) { Dress(sitting).neck(); }
void paintNeckAndDress(const Sitting& sitting) {
    Dress dress(sitting);
    dress.neck(), dress.dress();
}

}  // namespace art
