/*
 * Paints the head ornament that `lady.crown` names, and earrings when the hair leaves the ears
 * free. Places are given in head coordinates and turned into sheet positions by head(), while
 * toward() measures from such a place along the leaning head. The larger ornaments are built from
 * petals and pearls in layers: hanging pins first, then the petals from the outside to the middle,
 * then the stones that hide their roots. What hangs falls straight down the sheet, however the
 * head leans.
 */
#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"
#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

// It copies the Sitting and inherits from it privately, so that `silk`, `lady`, `tilt` and head()
// can be used like its own members.
class Crown : Sitting {
public:
    explicit Crown(const Sitting& sitting) : Sitting(sitting) {}
    void paint() {
        using enum Lady::Crown;
        if (lady.crown == Lotus) lotus();
        if (lady.crown == Phoenix) phoenix();
        if (lady.crown == Sun) sun();
        if (lady.crown == Pins) pins();
        if (lady.crown == Comb) comb();
        if (lady.crown == Peonies)
            peony(silk, head({-0.66f, -0.46f}), 19, lady.gem), peony(silk, head({-0.74f, -0.12f}), 12, lady.gem);
        // Earrings depend on the hair and not on the crown, so they are also painted when no
        // branch above applies.
        if (lady.hair == Lady::Hair::Wound || lady.hair == Lady::Hair::Ponytail)
            for (const float s : {-1.f, 1.f}) {  // earrings
                if (hidesEar(s)) continue;
                // `s` mirrors the ear, but the share of `turn` is added with the same sign on both
                // sides, so both ears move the same way when she turns.
                const Spot ear = head({s * 0.555f * lady.wide + 0.15f * turn, 0.345f});
                pearl(silk, ear, 5, lady.metal), pearl(silk, {ear.x, ear.y + 7}, 7, lady.gem);
            }
    }

private:
    // Squaring a channel darkens weak ones more than strong ones: 0.9 becomes about 0.61 in red,
    // 0.4 only 0.12. The shadow of the metal is therefore deeper in colour and not merely greyer.
    // `m` has to stay declared first, because the other two are computed from it.
    const Tint m = lady.metal, pale = mix(m, Tint(1, 1, 0.94f), 0.62f),
               dark{0.75f * m.r * m.r, 0.70f * m.g*m.g, 0.70f * m.b*m.b};

    /// A pin from which strings of pearls hang.
    void pin(Spot from, Spot end, int strings, float length) {
        silk.line({from, between(from, end, 0.5f), end}, 3.6f, dark, {1, 0.6f});
        silk.line(moved({from, between(from, end, 0.5f), end}, 0, -0.5f), 1.4f, pale, {1, 0.6f});
        pearl(silk, end, 7, lady.metal);
        for (int k = 0; k < strings; ++k) {
            // The strings are centred under the end of the pin, and the middle hangs lowest. Three
            // strings of length 40 lie at -4.4, 0 and 4.4 and reach 31, 40 and 31 down.
            const float x = end.x + (float(k) - 0.5f * float(strings - 1)) * 4.4f,
                        far = length - 9 * std::abs(float(k) - 0.5f * float(strings - 1));
            silk.line({{end.x, end.y + 2}, {x, end.y + 8}, {x, end.y + far}}, 0.7f, lady.metal, {1, 1});
            // The pearls start at 11, below the place where the thread has spread out, and stop
            // short of `far`, where the petal hangs as a drop.
            for (float y = 11; y < far; y += 5.5f) pearl(silk, {x, end.y + y}, 3.6f, 0xf6f0ea);
            petal(silk, {x, end.y + far}, {x, end.y + far + 9}, 4.8f, lady.gem, mix(lady.gem, Tint(1, 1, 1), 0.7f));
        }
    }
    // Angle 0 points to the top of the head and positive angles go to the right. `tilt` is added
    // here, so callers give angles as if she held her head upright.
    Spot toward(Spot c, float angle, float far) const {
        return {c.x + far * std::sin(angle + tilt), c.y - far * std::cos(angle + tilt)};
    }
    // Nine pearls follow the tilt of the head. The square term lifts the outermost by 1.6, so the
    // row sags to the larger stone in the middle, where `i` is 0.
    void beads(Spot c, float apart) {
        for (int i = -4; i <= 4; ++i)
            pearl(silk,
                  {c.x + apart * float(i) * std::cos(tilt),
                   c.y + 2.5f - 0.10f * float(i * i) + apart * float(i) * std::sin(tilt)},
                  i ? 4.6f : 9.f, i ? Tint(0xf3ece6) : lady.gem);
    }
    void lotus() {
        const Spot c = head({0.05f, -1.02f});
        // The pins come first, so that the petals cover the ends from which they start.
        for (const float s : {-1.f, 1.f}) pin(toward(c, 0, 4), head({0.05f + s * 0.66f, -1.10f}), 3, 40);
        // From here the angles shrink towards 0, so petals nearer the middle overlap those farther
        // out. The lengths grow from 40 to 47 on the way, and a shorter, brighter row follows in
        // front.
        for (const float a : {-1.35f, 1.35f, -1.02f, 1.02f})
            petal(silk, toward(c, a, 3), toward(c, a, 40), 13, dark, pale);
        for (const float a : {-0.68f, 0.68f, -0.34f, 0.34f})
            petal(silk, toward(c, a, 3), toward(c, a, 44), 14, dark, pale);
        petal(silk, toward(c, 0, 3), toward(c, 0, 47), 15, dark, pale);
        for (const float a : {-1.15f, 1.15f, -0.75f, 0.75f, -0.36f, 0.36f, 0.f})
            petal(silk, c, toward(c, a, 25), 11, lady.metal, Tint(1, 1, 1));
        beads(c, 5.2f);
    }
    /// Its wings are spread over her brow, its tail stands up behind.
    void phoenix() {
        const Spot c = head({0.06f, -0.97f});
        for (const float s : {-1.f, 1.f}) pin(toward(c, 0, 4), head({0.06f + s * 0.78f, -0.99f}), 2, 62);
        // Feathers nearer the middle are longer: 66 at angle 0, about 49 at 0.42. The pearl on
        // each is placed by a similar rule and stays below the tip.
        for (const float a : {-0.42f, 0.42f, -0.21f, 0.21f, 0.f})
            petal(silk, toward(c, a, 8), toward(c, a, 66 - 40 * std::abs(a)), 11, dark, pale),
                pearl(silk, toward(c, a, 52 - 34 * std::abs(a)), 5, lady.gem);
        for (const float s : {-1.f, 1.f})
            for (int i = 0; i < 6; ++i) {
                // The first feather is the lowest and longest, at angle 1.42 and 62 long; the last
                // is at 0.57 and 34.5 long. Their roots move inwards from 15 to 5, so the shorter
                // ones overlap the longer ones like a wing.
                const float a = s * (1.42f - 0.17f * float(i)), far = 62 - 5.5f * float(i);
                const Spot root = toward(c, s * 1.5f, 5 + 2 * float(5 - i)), tip = toward(c, a, far);
                petal(silk, root, {tip.x, tip.y - 5}, 9.5f, dark, pale);
            }
        // The broad petal and its stone hide the roots of both wings.
        petal(silk, toward(c, 0, -2), toward(c, 0, 30), 22, dark, pale);
        pearl(silk, toward(c, 0, 11), 14, lady.gem);
        beads(c, 6.4f);
    }
    /// Broad petals stand up behind a round stone.
    void sun() {
        const Spot c = head({0.05f, -0.98f});
        for (const float s : {-1.f, 1.f}) pin(toward(c, 0, 4), head({0.05f + s * 0.70f, -1.04f}), 1, 44);
        for (int i = 0; i < 15; ++i) {  // from both sides to the middle
            // `i` runs 0, 1, 2, 3 and `k` becomes 0, 14, 1, 13, until the middle petal, 7, comes
            // last and lies on top. Odd `k` gives the long, broad petals with a pearl at the tip.
            const int k = i % 2 ? 14 - i / 2 : i / 2;
            const float a = 0.2f * float(k - 7), far = (k % 2 ? 45.f : 35.f) - 7 * std::abs(a);
            petal(silk, toward(c, a, 8), toward(c, a, far), k % 2 ? 15 : 12, dark, pale);
            if (k % 2) pearl(silk, toward(c, a, far), 5, lady.gem);
        }
        // The pale disc is smaller and half a unit higher, which leaves a dark rim that is thicker
        // below.
        silk.lay(silk.dot(toward(c, 0, 8), 33, 33), dark), silk.lay(silk.dot(toward(c, 0, 8.5f), 30, 30), pale);
        pearl(silk, toward(c, 0, 8), 23, lady.gem);
        beads(c, 6.4f);
    }
    /// A golden pin, a comb and a flower.
    void pins() {
        // The sign of `falls` chooses the side: with 1 the pin points left and the flower sits
        // right, with -1 both are mirrored about 0.05.
        const float s = lady.falls;
        const Spot c = head({0.05f - 0.05f * s, -1.00f});
        pin(c, head({0.05f - 0.74f * s, -1.16f}), 3, 52);
        for (int i = -3; i <= 3; ++i) {  // a comb of gold and stones
            const Spot at = head({0.05f + 0.13f * float(i), -1.01f + 0.008f * float(i * i)});
            petal(silk, {at.x, at.y + 3}, toward(at, 0.16f * float(i), 19 - 2 * std::abs(float(i))), 12, dark, pale);
            // A negative odd `i` gives a remainder of -1, which still counts as true, so both
            // halves get the same stones.
            pearl(silk, at, i ? 6 : 9, i % 2 ? Tint(0xf3ece6) : lady.gem);
        }
        peony(silk, head({0.05f + 0.58f * s, -0.86f}), 21, lady.gem);
    }
    /// Wood and a single flower.
    void comb() {
        const float s = lady.falls;
        const Spot a = head({0.05f - 0.42f * s, -1.30f}), b = head({0.05f + 0.74f * s, -1.02f});
        silk.line({a, between(a, b, 0.5f), b}, 4, dark, {0.9f, 0.5f});
        silk.line(moved({a, between(a, b, 0.5f), b}, 0, -0.7f), 1.4f, pale.with(0.8f), {0.9f, 0.5f});
        pearl(silk, a, 9, lady.gem);
        cloth(smooth(head(Way{{-0.80f, -0.56f}, {-0.46f, -0.81f}, {0.03f, -0.92f}, {0.52f, -0.81f}, {0.82f, -0.56f}})),
              14);
    }
    /// A band around her head.
    void cloth(const Way& places, float wide) {
        const Way way = evenly(places);
        Silk::Cut hair = silk.area(head(Way{{-0.70f, 0.3f},
                                            {-0.80f, -0.36f},
                                            {-0.69f, -0.84f},
                                            {0.04f, -1.24f},
                                            {0.69f, -0.84f},
                                            {0.82f, -0.36f},
                                            {0.7f, 0.3f}}));
        // `body` is indexed from the corner of the sheet but the cut from its own, hence the added
        // offsets. The product keeps what lies in both masks, so the band cannot leave the head.
        const Mask body = silk.body();
        for (int y = 0; y < hair.mask.h; ++y)
            for (int x = 0; x < hair.mask.w; ++x) hair.mask.at(x, y) *= body.at(x + hair.x, y + hair.y);
        silk.within(hair);
        // The shadow is painted before the band, so that only the part below it remains visible.
        silk.glaze(silk.stroke(moved(way, -1, 4), wide, {1, 1}, 2.5f), Tint(0.45f, 0.30f, 0.26f, 0.7f));
        const Silk::Cut cut = silk.stroke(way, wide, {1, 1});
        silk.lay(cut, lady.ribbon);
        Mask high = silk.flat();
        silk.raise(high, silk.stroke(way, 0.85f * wide, {1, 1}, 0.17f * wide), 0.3f * wide);
        silk.lit(cut, high, Tint(0.15f, 0.08f, 0.08f, 0.9f), Tint(1, 0.95f, 0.88f, 0.35f));
        const auto [low, top] = sides(way, 0.75f * wide);
        silk.line(low, 1.1f, lady.metal, {1, 1}), silk.line(top, 1.1f, lady.metal, {1, 1});
        // The nine flowers run from 0.12 to 0.88 of the band, evenly from both ends. The index
        // also serves as their lean, so no two are turned alike.
        for (int i = 0; i < 9; ++i)
            blossom(silk, placeOn(way, 0.12f + 0.095f * float(i)), 0.17f * wide, lady.pattern, float(i));
        for (const Spot& end : {way.front(), way.back()})  // where it goes round her head
            silk.glaze(silk.dot(end, 2.0f * wide, 3 * wide, 0.35f * wide), Tint(0.30f, 0.20f, 0.20f, 0.85f));
        silk.anywhere();
    }
    /// A broad one on her brow, as old women wear it against the wind.
};

}  // namespace

void paintCrown(const Sitting& sitting) { Crown(sitting).paint(); }

}  // namespace art
