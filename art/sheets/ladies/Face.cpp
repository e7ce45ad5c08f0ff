/*
 * Paints her face from the skin outwards: a lit ground, rouge, then nose, mouth, eyes, brows and
 * the mark on her forehead. relief() gives the heights from which the light on the skin is
 * computed; the features are drawn on top with shapes, glazes and lines. They are placed with
 * on(), in coordinates of the head, so they follow how she holds it. Mirrored features are drawn
 * by the same code with a side of -1 or 1. The numbers in `lady`, such as smile, lips, eyes and
 * arch, bend these shapes and do not choose between drawings.
 */
#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"
#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

class Face : Sitting {
public:
    explicit Face(const Sitting& sitting) : Sitting(sitting) {}
    void face() {
        const Silk::Cut skin = silk.shape(smooth(outline(), true), 0.35f);
        silk.lay(skin, Tint(0.995f, 0.868f, 0.785f));
        silk.within(skin);
        // The light is applied before the colour of cheeks, nose and lips, so their tints are not
        // shaded a second time.
        silk.lit(skin, relief(), Tint(0.46f, 0.15f, 0.09f, 0.62f), Tint(1, 0.90f, 0.76f, 0.55f));
        const Tint rose{0.95f, 0.52f, 0.48f};
        for (const float s : {-1.f, 1.f}) {
            // The left cheek gets less rouge than the right one, 0.20 against 0.32. Both are
            // scaled by `rouge`, so 0 leaves the cheeks without it.
            silk.glaze(silk.dot(on(s * 0.39f, 0.27f), 42, 30, 10, -0.35f * s),
                       rose.with((s < 0 ? 0.20f : 0.32f) * lady.rouge));
            silk.glaze(silk.dot(on(s * 0.32f, -0.05f), 36, 22, 6), rose.with(0.26f));
        }
        silk.glaze(silk.dot(on(0, 0.33f, 0.5f), 20, 13, 5), rose.with(0.14f));
        silk.glaze(silk.dot(on(0, 0.72f), 84, 46, 14), rose.with(0.15f));
        nose();
        mouth();
        for (const float s : {-1.f, 1.f}) eye(s), brow(s);
        // Three strokes spread like a small flower: the outer two lean aside and end at -0.46, the
        // middle one rises to -0.49.
        if (lady.mark)
            for (const float s : {-1.f, 1.f, 0.f})
                silk.line(smooth({on(0.008f * s, -0.365f), on(0.055f * s, -0.405f),
                                  on(0.065f * s, s != 0 ? -0.46f : -0.49f)}),
                          5.5f, Tint(0.78f, 0.10f, 0.12f, 0.9f), {0.2f, 0, 0.55f});
        silk.anywhere();
    }

private:
    /// What stands out of her face, and what lies deep.
    Mask relief() const {
        Mask high = silk.flat();
        const Way rim = smooth(outline(), true);
        // For each row of the mask the contour is intersected with a horizontal line, and the
        // outermost crossings give its breadth.
        for (int y = 0; y < high.h; ++y) {  // round like an egg, as broad as it is there
            const float row = silk.window.y(y);
            float left = 1e9f, right = -1e9f;
            for (size_t i = 0; i < rim.size(); ++i) {
                const Spot a = rim[i], b = rim[(i + 1) % rim.size()];
                // An edge counts only if its ends lie on different sides of the row. That also
                // leaves out level edges, for which the division below would have no answer.
                if ((a.y > row) == (b.y > row)) continue;
                const float x = std::lerp(a.x, b.x, (row - a.y) / (b.y - a.y));
                left = std::min(left, x), right = std::max(right, x);
            }
            // A row above or below the face has no crossing, so `left` and `right` keep their
            // starting values and the row stays flat.
            if (right <= left) continue;
            const float half = 0.5f * (right - left) + 1;
            for (int x = 0; x < high.w; ++x) {
                // `n` is 0 in the middle of the row and nearly 1 at the rim. The height follows a
                // half circle: 0.62 of `half` in the middle, 0.8 of that at 0.6, and the maximum
                // with 0 flattens what lies outside.
                const float n = (silk.window.x(x) - 0.5f * (left + right)) / half;
                high.at(x, y) = 0.62f * half * std::sqrt(std::max(0.f, 1 - n * n));
            }
        }
        // The rows are computed independently of each other, so the blur evens out steps between
        // them and softens the rim.
        high = high.blurred(3 * silk.window.scale);
        struct Form {
            float x, y, z, wide, tall, soft, high;  // on both sides when `x` is not 0
        };
        // The entries add up where they overlap: the socket of the eye is lowered by 3.2 and the
        // slightly smaller ball raised again by 2.2. `z` is passed on to on() and is largest at
        // the tip of the nose, with 0.7.
        static constexpr Form forms[]{
            {0.30f, 0.00f, 0, 30, 17, 5, -3.2f},  // eyes lie deep
            {0.30f, 0.00f, 0, 26, 14, 3, 2.2f},   // and are balls
            {0.37f, 0.27f, 0, 34, 26, 10, 2.4f},  // cheeks
            {0, 0.05f, 0.2f, 9, 34, 4, 1.8f},     // the nose: its bridge, its tip, its wings
            {0, 0.20f, 0.4f, 12, 24, 4, 1.8f},        {0, 0.305f, 0.7f, 12, 12, 3, 2.9f},
            {0.085f, 0.340f, 0.3f, 8, 8, 2.5f, 1.2f}, {0, 0.58f, 0.1f, 44, 30, 9, 1.5f},   // the mouth
            {0, 0.70f, 0.1f, 24, 8, 4, -1.2f},        {0, 0.84f, 0.05f, 26, 18, 6, 2.2f},  // the chin
            {0, 0.455f, 0.2f, 5, 9, 2, -0.7f},
        };
        for (const Form& f : forms)
            for (const float s : {-1.f, 1.f})
                if (f.x > 0 || s > 0)
                    silk.raise(high, silk.dot(on(s * f.x, f.y, f.z), f.wide, f.tall, f.soft, tilt), f.high);
        return high;
    }
    void nose() {
        // A small light just beside the middle of the tip, a soft shade below it, and two short
        // strokes for the nostrils make the nose. Its bridge gets no line and shows only through
        // the relief.
        silk.light(silk.dot(on(0.025f, 0.295f, 0.8f), 6, 5, 1.6f), Tint(1, 0.97f, 0.93f, 0.55f));
        silk.glaze(silk.dot(on(0.0f, 0.392f, 0.6f), 15, 4.5f, 1.8f), Tint(0.80f, 0.48f, 0.40f, 0.55f));
        for (const float s : {-1.f, 1.f})
            silk.glaze(silk.stroke(smooth({on(s * 0.090f, 0.372f, 0.4f), on(s * 0.062f, 0.362f, 0.5f),
                                           on(s * 0.030f, 0.380f, 0.6f)}),
                                   2.8f, {0.2f, 0.1f, 0.4f}, 0.5f),
                       Tint(0.45f, 0.16f, 0.13f, 0.85f));
    }
    void mouth() {
        // who laughs shows a little of her teeth
        const float wide = lady.mouth * (0.162f + 0.035f * lady.smile), up = 0.014f + 0.044f * lady.smile,
                    gap = 0.11f * std::max(0.f, lady.smile - 0.5f), full = lady.lips * (1.1f - 0.35f * lady.smile),
                    y = 0.562f - 0.4f * gap;
        const auto at = [&](float x, float dy) { return on(x * wide, y + dy, 0.15f); };
        // All four curves share the same two end points, so the lips close at the corners whatever
        // the smile. `near` and `middle` differ, which gives the upper lip its dip in the middle.
        const auto bow = [&](float corner, float aside, float near, float middle) {
            return smooth({at(-1, -0.004f - up), at(-0.62f, aside + corner), at(-0.24f, near), at(0, middle),
                           at(0.24f, near), at(0.62f, aside + corner), at(1, -0.004f - up)});
        };
        const Way top = bow(-0.35f * up, -0.031f * full, -0.060f * full, -0.046f * full),
                  seam = bow(-0.2f * up, 0.006f, 0.004f, 0.012f),
                  under = bow(-0.1f * up, 0.006f + 0.62f * gap, 0.006f + 0.96f * gap, 0.012f + gap),
                  low = bow(0, 0.052f * lady.lips + 0.70f * gap, 0.086f * lady.lips * (1 - 0.15f * lady.smile) + gap,
                            0.092f * lady.lips * (1 - 0.15f * lady.smile) + gap);
        silk.glaze(silk.dot(on(0, 0.70f + 0.3f * gap), 22, 7, 4), Tint(0.86f, 0.64f, 0.58f, 0.40f));
        // Both lips are laid as one shape, and a glaze then sets off the upper one. An open mouth
        // is painted over this afterwards.
        silk.lay(silk.shape(joined(top, low), 0.5f), Tint(0.90f, 0.43f, 0.42f, 0.92f));
        silk.glaze(silk.shape(joined(top, seam), 0.6f), Tint(0.90f, 0.74f, 0.76f, 0.45f));
        silk.glaze(silk.stroke(under, 7, {0.2f, 0.2f}, 2), Tint(0.84f, 0.36f, 0.40f, 0.55f));
        const auto shine = [&](const Way& edge, float off, float from, float wide, float strength) {
            // The light covers the middle of the edge, since the end is derived from the start:
            // 0.36 runs to 0.69.
            silk.light(silk.stroke(part(evenly(moved(edge, 0, off)), from, 1.05f - from), wide, {}, 0.9f),
                       Tint(1, 0.92f, 0.90f, strength));
        };
        shine(low, -3.6f, 0.36f, 2.6f, 0.60f), shine(top, -0.6f, 0.32f, 1.2f, 0.50f);
        if (gap > 0) {
            const Silk::Cut inside = silk.shape(joined(seam, under));
            silk.lay(inside, Tint(0.975f, 0.945f, 0.92f));
            silk.within(inside);
            silk.glaze(silk.stroke(seam, 2.2f, {1, 1}, 0.6f), Tint(0.62f, 0.42f, 0.44f, 0.7f));
            // The corners are darkened, so the teeth seem to recede into the mouth.
            for (const float s : {-1.f, 1.f})
                silk.glaze(silk.dot(at(0.80f * s, -0.2f * up), 8, 6, 1.2f), Tint(0.48f, 0.16f, 0.17f, 0.9f));
            silk.anywhere();
            silk.line(under, 0.9f, Tint(0.62f, 0.17f, 0.19f, 0.75f), {0.2f, 0.2f});
        }
        silk.line(seam, 1.2f, Tint(0.50f, 0.12f, 0.14f, 0.8f), {0.5f, 0.5f});
        for (const float s : {-1.f, 1.f}) {
            silk.lay(silk.dot(at(s * 1.01f, -0.004f - up), 2.4f, 1.7f, 0.7f), Tint(0.55f, 0.18f, 0.16f, 0.5f));
            // The hollows beside the corners grow with the smile and vanish at 0.
            silk.glaze(silk.dot(at(s * 1.13f, -0.010f - up), 5, 9, 2), Tint(0.88f, 0.62f, 0.56f, 0.4f * lady.smile));
        }
    }
    void eye(float side) {
        const float half = 0.180f * lady.eyes, x = 0.300f, open = lady.open;
        // 1 is the outer corner, -1 the inner one
        const auto at = [&](float s, float t) {
            // `s` is multiplied by `side`, so both eyes are described from the inner to the outer
            // corner. `open` scales the height of the lids; at 0 they fall together into one line.
            // `slant` lifts the outer corner and lowers the inner one by the same measure.
            return on(side * (x + s * half), (t * open - 0.10f * lady.slant * s) * half);
        };
        // The lids begin and end at the same points, which closes the shape of the eye.
        const Way up = smooth({at(-1.08f, 0.22f), at(-0.88f, -0.02f), at(-0.48f, -0.37f), at(0.05f, -0.48f),
                               at(0.52f, -0.42f), at(0.86f, -0.16f), at(1.04f, 0.06f)}),
                  low = smooth({at(-1.08f, 0.22f), at(-0.72f, 0.31f), at(-0.25f, 0.42f), at(0.25f, 0.43f),
                                at(0.72f, 0.30f), at(1.04f, 0.06f)});
        const Silk::Cut ball = silk.shape(joined(up, low), 0.35f);
        silk.lay(ball, Tint(0.965f, 0.945f, 0.930f));

        // The iris is a full disc, and this limit lets the lids cut it off.
        silk.within(ball);
        silk.glaze(silk.stroke(moved(up, 0, 1.6f), 5.5f, {0.1f, 0.3f}, 1.4f), Tint(0.60f, 0.52f, 0.56f, 0.65f));
        silk.glaze(silk.dot(at(-1, 0.2f), 6, 5, 1.5f), Tint(0.95f, 0.55f, 0.52f, 0.8f));
        silk.glaze(silk.dot(at(1, 0.05f), 5, 5, 1.5f), Tint(0.90f, 0.70f, 0.68f, 0.5f));
        // the iris: dark at its rim and above, the light glows in it below
        const float r = 0.95f * half * unit * lady.iris;
        // at() multiplies by `side` once more, so the two signs cancel and both eyes look the same
        // way. A larger iris is also placed higher: at 1.1 its height goes from -0.08 to -0.14.
        const Spot c = at((side > 0 ? -0.05f : 0.03f) + side * lady.gaze, -0.08f - 0.6f * (lady.iris - 1));
        // Each disc is smaller and lower than the one before, so the dark rim stays broadest at
        // the top.
        silk.lay(silk.dot(c, r, r * 1.04f, 0.35f), Tint(0.10f, 0.050f, 0.040f));
        silk.lay(silk.dot({c.x, c.y + 0.10f * r}, r * 0.76f, r * 0.72f, 0.9f), Tint(0.27f, 0.135f, 0.085f));
        silk.lay(silk.dot({c.x, c.y + 0.26f * r}, r * 0.58f, r * 0.34f, 1.1f), Tint(0.62f, 0.35f, 0.19f, 0.85f));
        for (int i = 0; i < 26; ++i) {
            // The fine rays run from 0.21 to 0.42 of `r`; the pupil, laid afterwards, covers their
            // inner ends.
            const float a = 6.2832f * float(i) / 26, far = 0.42f * r;
            silk.line({{c.x + 0.5f * far * std::cos(a), c.y + 0.5f * far * std::sin(a)},
                       {c.x + 0.8f * far * std::cos(a), c.y + 0.8f * far * std::sin(a)},
                       {c.x + far * std::cos(a), c.y + far * std::sin(a)}},
                      0.5f, Tint(0.16f, 0.08f, 0.05f, 0.5f));
        }
        silk.lay(silk.dot(c, r * 0.42f, r * 0.44f, 0.5f), Tint(0.035f, 0.02f, 0.03f));
        silk.glaze(silk.stroke(moved(up, 0, 1.3f), 4.5f, {0.6f, 0.6f}, 1.2f), Tint(0.30f, 0.22f, 0.26f, 0.70f));
        // This makes up for the higher place of a large iris: with 1 the glint sits 0.20 of `r`
        // above the centre, with 1.1 only 0.09.
        const float lidded = 1.1f * (lady.iris - 1);  // it is seen below the lid
        silk.lay(silk.dot({c.x + 0.17f * r, c.y + (lidded - 0.20f) * r}, 0.25f * r, 0.27f * r, 0.3f),
                 Tint(1, 1, 1, 0.98f));
        silk.lay(silk.dot({c.x - 0.20f * r, c.y + 0.24f * r}, 0.13f * r, 0.11f * r, 0.3f),
                 Tint(1, 0.95f, 0.88f, 0.75f));
        // The lashes and the crease lie outside the eyeball and would be cut off if the limit were
        // still in force.
        silk.anywhere();
        // the upper lid carries the lashes: one line that swells outwards and runs out in a fine tip
        const Tint lash{0.095f, 0.045f, 0.045f};
        Way lid = part(evenly(up), 0.04f, 1);
        const Way tip = smooth({lid.back(), at(1.16f, -0.06f), at(1.30f, -0.20f)});
        // The first point of the tip is already the last one of the lid, so it is left out. The
        // joined line is spaced evenly again afterwards, because its two parts were sampled
        // differently.
        lid.insert(lid.end(), tip.begin() + 1, tip.end());
        silk.lay(silk.stroke(moved(evenly(lid), 0, -0.6f), 3.3f, {0.15f, 0.0f, 0.70f}, 0.25f), lash.with(0.96f));
        silk.line(
            smooth({at(-0.80f, -0.30f), at(-0.45f, -0.60f), at(0.05f, -0.74f), at(0.55f, -0.63f), at(0.98f, -0.34f)}),
            1.1f, Tint(0.55f, 0.25f, 0.20f, 0.75f), {0.1f, 0.1f, 0.6f});
        silk.line(part(evenly(low), 0.12f, 1), 1.1f, Tint(0.48f, 0.20f, 0.17f, 0.75f), {0.1f, 0.8f, 0.8f});
    }
    void brow(float side) {
        // The arch raises the line most at 0.40 and leaves the outer end where it is. With an arch
        // of 1 the highest point goes from -0.250 to -0.278.
        const float lift = 0.02f * lady.arch;
        const Tint hair(0.15f, 0.09f, 0.085f);
        const Way way = evenly(smooth(on({{0.115f, -0.226f - 0.8f * lift},
                                          {0.25f, -0.242f - lift},
                                          {0.40f, -0.250f - 1.4f * lift},
                                          {0.51f, -0.222f - lift},
                                          {0.585f, -0.175f}},
                                         side)));
        // A broad, soft stroke gives the tint of the brow and a narrower, firmer one its body; the
        // single hairs come last.
        silk.lay(silk.stroke(way, 5.0f * lady.brow, {0.35f, 0, 0.38f}, 1.1f),
                 mix(hair, Tint(0.42f, 0.24f, 0.20f), 0.5f).with(0.50f));
        silk.lay(silk.stroke(part(way, 0.12f, 1), 3.2f * lady.brow, {0.3f, 0, 0.30f}, 0.4f), hair.with(0.62f));
        for (int i = 0; i < 46; ++i) {  // hairs rise from its lower edge and lie down along it
            // `t` ends at about 0.84, so the tip of a hair, 0.12 farther on, still lies on the
            // brow. The hairs get flatter towards the outer end, from 2.0 to about 0.65.
            const float t = 0.86f * float(i) / 46, wide = 2.0f * (1 - 0.8f * t);
            const Spot a = placeOn(way, t), b = placeOn(way, t + 0.12f);
            silk.line({{a.x, a.y + wide}, {(a.x + b.x) / 2, (a.y + b.y) / 2 + 0.1f * wide}, {b.x, b.y - 0.55f * wide}},
                      0.65f, hair.with(0.42f), {0.4f, 0});
        }
    }
};

}  // namespace

void paintFace(const Sitting& sitting) { Face(sitting).face(); }

}  // namespace art
