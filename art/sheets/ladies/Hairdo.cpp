/*
 * Paints a lady's whole hairdo in two passes, chosen by her style. The first goes beneath neck,
 * dress and face and holds the ears or the hair at her back; the second goes over the face and
 * adds shadow, knots, parted hair, loose strands and crown. Shapes are mostly written in units of
 * the head, often for one side only, and mirrored and placed by the inherited helpers. Both passes
 * build their own object from the same Sitting, and they fit together because they ask the same
 * questions about the style.
 */
#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"
#include "art/sheets/ladies/Knots.h"

namespace art {
namespace {

using Do = Lady::Hair;

class Hairdo : Knots {
public:
    explicit Hairdo(const Sitting& sitting) : Knots(sitting) {}
    void behind() {
        if (isUp()) {  // ears are seen
            for (const float s : {-1.f, 1.f}) {
                if (hidesEar(s)) continue;
                // The turn of the head shifts both ears the same way, while the first term keeps
                // them on opposite sides.
                const Spot lobe = head({s * 0.565f * lady.wide + 0.15f * turn, 0.14f});
                const float lean = tilt + 0.22f * s;
                // The left ear gets the darker colour, in keeping with locks that are lit from the
                // right.
                silk.lay(silk.dot(lobe, 15, 33, 0.3f, lean), s < 0 ? Tint(0xd09078) : Tint(0xeebca4));
                silk.glaze(silk.dot({lobe.x + 1.5f * s, lobe.y}, 6, 22, 1.6f, lean), Tint(0.62f, 0.30f, 0.25f, 0.7f));
                silk.light(silk.dot({lobe.x + 5.5f * s, lobe.y - 3}, 2.5f, 18, 0.9f, lean),
                           Tint(1, 0.85f, 0.75f, 0.4f));
            }
            if (!isLong()) return;
        }
        // Only Buns gets the short, narrow values here, since it is neither up nor long. For long
        // hair the lower points of the outer edge come to 1.54, 2.156 and 2.8.
        const float low = isLong() ? 2.8f : 1.5f, broad = isLong() ? 1 : 0.62f;
        for (const float s : {-1.f, 1.f}) {
            Way out{{0.60f, -0.3f},
                    {0.74f, 0.4f},
                    {0.78f * broad, 1.0f},
                    {0.92f * broad, 0.55f * low},
                    {1.02f * broad, 0.77f * low},
                    {0.94f * broad, low}},
                in{{-0.05f, -0.3f}, {0, 0.5f}, {0, 0.46f * low}, {0, 0.7f * low}, {0, low}};
            // The left-hand line goes first on both sides. The inner lines start 0.05 beyond the
            // middle, so the two halves overlap at the top and leave no gap.
            if (s < 0) fall(at(s, out), at(s, in), 0.42f, 3, 0.25f);
            else fall(at(s, in), at(s, out), 0.42f, 3, 0.25f);
        }
    }
    // The order decides what covers what: the shadow falls on the face first, knots come before
    // the parted hair that hides their feet, and the crown lies on top of everything. Buns are the
    // exception and follow the parted hair, because more hair is drawn up to them over it.
    void hair() {
        shadow();
        if (lady.hair == Do::Loops) loops();
        if (lady.hair == Do::Cloud) cloud();
        if (lady.hair == Do::Crowned) ball(head({0.05f, -1.26f}), 29, 0);
        if (lady.hair == Do::Ponytail) tail();
        if (isLong() && lady.hair != Do::Crowned) length(lady.falls, 1);
        if (lady.hair == Do::Wound) wound();
        parted();
        if (lady.hair == Do::Buns) toBuns(), fringe(10, -0.28f, 0.06f, 2.8f), buns();
        if (!isUp()) strands();
        else
            for (const float s : {-1.f, 1.f})  // a curl before her ear
                tress(at(s, {{0.53f, -0.26f}, {0.585f, 0.02f}, {0.565f, 0.18f}, {0.59f, 0.34f}}), 4, {0, 0, 0.3f},
                      0.4f);
        if (lady.hair == Do::Buns) {
            braid(head(Way{{-0.62f, 0.42f}, {-0.70f, 0.85f}, {-0.74f, 1.3f}, {-0.64f, 1.75f}}), 19);
            braid(head(Way{{0.62f, 0.42f}, {0.66f, 0.80f}, {0.72f, 1.2f}, {0.66f, 1.6f}}), 17);
        }
        paintCrown(*this);
    }

private:
    bool isUp() const { return lady.hair == Do::Wound || lady.hair == Do::Ponytail; }
    // The styles fall into three groups: up, long, and Buns, which is neither. A new style counts
    // as long unless it is named in one of these two tests.
    bool isLong() const { return !isUp() && lady.hair != Do::Buns; }
    // Cloud moves the parting away from the side on which her hair falls: with `falls` at 1 it
    // lies at -0.16.
    Spot parting() const { return {lady.hair == Do::Cloud ? -0.16f * lady.falls : 0.10f, -0.60f}; }

    void shadow() {  // of the hair on her brow
        silk.within(silk.area(outline()));
        // The stroke passes through the same parting as the hair painted later and ends lower when
        // the hair covers the ears, so it follows the hairline.
        silk.glaze(silk.stroke(smooth(head(Way{{-0.60f, isUp() ? 0.1f : 0.5f},
                                               {-0.555f, 0.05f},
                                               {-0.43f, -0.36f},
                                               {parting().x - 0.26f, -0.53f},
                                               parting(),
                                               {parting().x + 0.24f, -0.52f},
                                               {0.49f, -0.36f},
                                               {0.57f, 0.05f},
                                               {0.60f, isUp() ? 0.1f : 0.5f}})),
                               11, {1, 1}, 4),
                   Tint(0.74f, 0.48f, 0.41f, 0.62f));
        // Lifts the limit set above; the hair painted next reaches far beyond that outline.
        silk.anywhere();
    }
    /// Combed from the parting over the temples, and back over or below the ears.
    void parted() {
        // `low` is where the hair ends beside the face, and `back` pulls the last points upwards
        // when it is bound up: the hairline point before the end lies at -0.042 then, and at 0.176
        // otherwise.
        const float high = lady.hair == Do::Buns ? 0.08f : 0, low = isUp() ? 0.02f : 0.44f, back = isUp() ? 0.05f : 0;
        const Spot front = parting(), crown{0.05f, -1.22f - high};
        // How far the parting is from its usual place, 0 except for Cloud. With `falls` at 1 it is
        // -0.26, which moves the next point on both sides by -0.156, so the hairline shifts along
        // with the parting.
        const float in = front.x - 0.10f;
        fall(head(Way{front,
                      {-0.15f + in * 0.6f, -0.555f},
                      {-0.41f, -0.40f},
                      {-0.535f, -0.10f},
                      {-0.585f, 0.4f * low - back},
                      {isUp() ? -0.64f : -0.68f, low}}),
             head(Way{crown,
                      {-0.12f, -1.215f - high},
                      {-0.38f, -1.11f - 0.7f * high},
                      {-0.625f, -0.87f},
                      {-0.785f, -0.36f},
                      {-0.755f, 0.2f * low - 3 * back},
                      {isUp() ? -0.655f : -0.70f, low + 0.02f}}),
             0.40f, 6, 1.3f);
        // This half starts from the same two points as the other, so they meet along the line from
        // brow to crown. It is a little brighter because it lies towards the light.
        fall(head(Way{crown,
                      {0.20f, -1.205f - high},
                      {0.43f, -1.09f - 0.7f * high},
                      {0.62f, -0.87f},
                      {0.765f, -0.36f},
                      {0.735f, 0.2f * low - 3 * back},
                      {isUp() ? 0.63f : 0.66f, low + 0.02f}}),
             head(Way{front,
                      {0.33f + in * 0.6f, -0.54f},
                      {0.475f, -0.40f},
                      {0.555f, -0.12f},
                      {0.590f, 0.4f * low - back},
                      {isUp() ? 0.615f : 0.63f, low}}),
             0.40f, 6, 1.5f);
        // the parting: a little skin, and hairs that leave it to both sides
        const Way line = evenly(smooth(head(Way{front, {0.55f * front.x + 0.03f, -0.78f}, {0.05f, -0.96f}})));
        // Skin shows on the front 60% only; the hairs drawn afterwards start on the first 70% at
        // most if dice stays within 1, and break up its edges.
        silk.lay(silk.stroke(part(line, 0, 0.6f), 2.6f, {0.8f, 0, 0}, 0.8f), Tint(0.50f, 0.34f, 0.28f, 0.55f));
        for (int i = 0; i < 16; ++i) {
            const auto chance = [i](uint32_t which) { return dice(uint32_t(i) * 5 + 500 + which); };
            const float s = i % 2 ? 1.f : -1.f, far = 20 + 26 * chance(1);
            const Spot a = placeOn(line, 0.7f * chance(2));
            silk.line(smooth({a, {a.x + 0.5f * far * s, a.y + 0.08f * far}, {a.x + far * s, a.y + 0.34f * far}}), 1.0f,
                      mix(lady.body, lady.shine, chance(3)).with(0.30f));
        }
    }
    /// From the parting to where they are bound up.
    void toBuns() {
        // Both edges end around the middle of the bun, at heights -1.12 and -0.90 with the ball at
        // -1.02, so the ball has to be painted afterwards to cover these ends.
        for (const float s : {-1.f, 1.f}) {
            const Way back = head(Way{{0.06f, -1.36f}, {0.05f + 0.24f * s, -1.32f}, {0.05f + 0.48f * s, -1.12f}}),
                      front = head(Way{{0.09f, -0.74f}, {0.06f + 0.22f * s, -0.80f}, {0.05f + 0.48f * s, -0.90f}});
            if (s < 0) lock(front, back, 0.5f, 0.8f, 0.16f);
            else lock(back, front, 0.5f, 0.8f, 0.16f);
        }
    }
    /// Before the ears it falls free.
    void strands() {
        tress(at(lady.falls, {{0.53f, -0.30f}, {0.635f, 0.12f}, {0.615f, 0.46f}, {0.61f, 0.94f}, {0.50f, 1.39f}}), 10,
              {0, 0, 0.35f}, 0.40f, 0.7f);
        tress(at(-lady.falls, {{0.58f, -0.12f}, {0.66f, 0.22f}, {0.655f, 0.55f}, {0.67f, 0.94f}, {0.60f, 1.30f}}), 9,
              {0, 0, 0.35f}, 0.40f, 0.7f);
        wisp(at(-1, {{0.50f, -0.25f}, {0.55f, 0.20f}, {0.43f, 0.66f}, {0.49f, 1.10f}}));
    }
    /// The long hair that lies before her shoulder: full locks.
    void length(float s, float full) {
        // Draws the lock in towards x = 0.60 when `full` is below 1: with 0.5, 1.02 becomes 0.81.
        // With 1 nothing moves.
        const auto place = [&](float x, float y) { return Spot{0.60f + (x - 0.60f) * full, y}; };
        fall(at(s, {place(0.62f, -0.25f), place(0.94f, 0.85f), place(1.02f, 1.35f), place(0.96f, 1.85f),
                    place(1.00f, 2.30f), place(0.90f, 2.80f)}),
             at(s, {{0.575f, -0.20f},
                    {0.60f, 0.85f},
                    {0.66f, 1.30f},
                    place(0.56f, 1.75f),
                    place(0.56f, 2.15f),
                    place(0.44f, 2.70f)}),
             0.30f, 0, 1.1f);
        struct Lock {
            float x, wide, far;
        };
        // All three start close together, at x 0.665, 0.617 and 0.641, and spread further down.
        // The widest and longest comes last and lies over the others.
        for (const Lock& l : {Lock{0.90f, 19, 2.55f}, {0.58f, 17, 2.35f}, {0.74f, 22, 2.75f}})
            tress(at(s, {place(0.15f * l.x + 0.53f, -0.15f), place(0.7f * l.x + 0.22f, 0.95f),
                         place(l.x + 0.06f, 1.0f + 0.15f * l.far), place(l.x - 0.04f, 0.70f * l.far),
                         place(l.x + 0.04f, 0.86f * l.far), place(l.x - 0.05f, l.far)}),
                  l.wide * (0.4f + 0.6f * full), {0.35f, 0, 0.45f}, 0.33f, 1.3f);
    }
    /// Pointed locks from the parting to both sides, through which the brow is seen down to `high` and beside it to `below`.
    void fringe(int count, float high, float below, float wide) {
        // Locks come in pairs, left then right, from the middle outwards. With ten of them, `out`
        // is 0.8 for the last pair before chance is added; squaring it keeps the lower edge high
        // over the brow and drops it quickly at the temples.
        for (int k = 0; k < count; ++k) {
            const float s = k % 2 ? 1.f : -1.f, out = 2 * (float(k / 2) + 0.5f * dice(uint32_t(k) + 40)) / float(count),
                        end = std::lerp(0.20f, 0.56f, out), low = std::lerp(high, below, out * out);
            // Takes the place of the inherited helper of this name inside the loop. Distances
            // count from 0.10, the usual parting, and are stretched on the left and shortened on
            // the right: 0.5 lands at -0.43 or 0.56.
            const auto at = [&](float x, float y) { return head(Spot{0.10f + s * x * (s > 0 ? 0.92f : 1.06f), y}); };
            tress({at(0.02f + 0.16f * out, -0.78f), at(0.09f + 0.26f * out, std::lerp(-0.58f, -0.56f, out)),
                   at(0.80f * end, std::lerp(-0.57f, low, 0.4f)), at(0.97f * end, std::lerp(-0.57f, low, 0.75f)),
                   at(end + 0.01f, low)},
                  wide + 4.0f * out, {0.15f, 0, 0.45f}, 0.42f, 0.9f);
        }
    }
    /// A full fringe above her brows; every lock ends in a point.
};

}  // namespace

void paintHairBehind(const Sitting& sitting) { Hairdo(sitting).behind(); }
void paintHair(const Sitting& sitting) { Hairdo(sitting).hair(); }

}  // namespace art
