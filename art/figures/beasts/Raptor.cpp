/*
 * Builds one pose of a great bird as a Sculpture, from the kind and colours in `Skin` and the
 * beat, blow and fall in `Moment`. The pose is worked out first, as one Tilt that carries trunk,
 * neck root, shoulders, hips and tail; head and wings start from it but spread along level axes.
 * Thick parts go into one sculpture and thin ones into a second, which has to be merged before the
 * final flattening. Colours are small functions over u and v that are handed to the shapes along
 * with their points.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {

// The returned function outlives this call, so it must hold its own copies of both colours;
// capturing by reference would leave it with dead parameters.
Surface shortFeathers(Colour hide, Colour edge) {
    return [=](float u, float v) {
        // Every odd row is shifted by half a feather, as in roof tiles: v = 0.1 gives row 1.5, so
        // x moves by 0.5. The 22 feathers around are a whole number, so the pattern meets itself
        // where u passes from 1 to 0. `far` is the distance from a point near the start of each
        // cell.
        const float row = v * 15, x = u * 22 + (int(row) % 2 ? 0.5f : 0.f),
                    far = std::hypot(x - std::floor(x) - 0.5f, row - std::floor(row) - 0.1f);
        const Colour c = mixed(mixed(edge, hide, 0.45f), hide, softly(-0.5f, 0.3f, std::sin(2 * pi * u)));
        // Only a thin ring, with `far` between 0.50 and 0.66, takes a quarter of the edge colour;
        // that draws the rim of each feather.
        return Finish{mixed(c * (0.66f + 0.4f * (1 - far)), edge, far > 0.50f && far < 0.66f ? 0.25f : 0.f), 0.1f, 0,
                      0.006f * (1 - far)};
    };
}

/// Great birds in the air: they beat their wings, and strike with both talons.
Sculpture raptor(const Skin& skin, const Moment& now) {
    // Whatever goes into `slight` shows up in the result only through the `add` near the end.
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const bool isBald = skin.form == "vulture", isIce = skin.shines;
    const Colour hide = skin.hide, edge = skin.edge, dark = hide * 0.5f, ink = hide * (isIce ? 0.45f : 0.34f);
    // from the side one sees the nearer wing only well above or below the eye's line: it hurries from one to the other
    const float beat = now.strikes ? 0.20f + 0.45f * now.drawn + 0.20f * now.hit
                       : isBald    ? 0.30f + 0.32f * std::cos(now.phase)  // it soars, its wings a wide V
                                   : 0.62f * std::cos(now.phase * (now.moves ? 1 : 1.25f)),
                up = (0.24f + beat) * (1 - 0.9f * now.fallen), rears = 0.25f * now.drawn + 0.60f * now.hit,
                pitch = -0.14f - rears - 0.35f * now.hurt;
    // The body sinks a little as the wings go up and rises as they go down: a beat of 0.62 lowers
    // it by about 0.04. Falling fades that out and takes off 0.94, so a fallen bird that neither
    // draws nor hits lies at 0.14.
    const Vec middle{0,
                     1.08f - 0.07f * beat * (1 - now.fallen) + 0.22f * now.drawn - 0.20f * now.hit - 0.94f * now.fallen,
                     -0.12f * now.drawn + 0.36f * now.hit};
    const Tilt body{{}, middle, pitch};
    const auto way = [&](float x, float y, float z) { return body.way({x, y, z}); };
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const Surface plumage = shortFeathers(hide, edge);
    /// It shades from `root` to the colour of the bird, and from `inked` on to that of its tips.
    const auto feather = [&](const std::vector<Vec>& points, const std::vector<float>& widths, Vec face, Colour root,
                             Colour tip, float inked) {
        // The surface copies root, tip and inked, since they belong to this one call. Callers pass
        // an `inked` of 2 to keep the ink off, because the dark part would then begin beyond the
        // end of the feather.
        slight.leaf(
            points, widths, face,
            [=](float u, float v) {
                // `across` is zero at u = 0.25 and 0.75, the middle of both faces, where the
                // lighter shaft is drawn. Adding it to the barbs' phase makes them slant away from
                // the shaft alike on either side.
                const float across = std::abs(std::cos(2 * pi * u)), barb = std::sin((v * 30 + across * 5) * 2);
                const Colour c = mixed(mixed(root, tip, softly(0.1f, 0.8f, v)), ink, softly(inked, inked + 0.14f, v)) *
                                 (0.94f + 0.08f * barb);
                return Finish{across < 0.10f ? c * 1.25f : c, isIce ? 0.4f : 0.12f, 0};
            },
            0.006f);
    };

    // Two balls overlap to form the trunk: this one spans z from -0.42 to 0.30 and the next from
    // -0.10 to 0.34, before the tilt.
    s.ball(at(0, 0, -0.06f), way(0.155f, 0, 0), way(0, 0.145f, 0), way(0, 0, -0.36f), plumage);
    s.ball(at(0, -0.02f, 0.12f), way(0.165f, 0, 0), way(0, 0.165f, 0), way(0, 0, -0.22f), plumage);
    // Only the root of the neck follows the tilt. The head is set off from it in level axes, so it
    // does not swing down or back when the body pitches.
    const Vec neck = at(0, 0.04f, 0.24f),
              head = neck + (isBald ? Vec{0, 0.14f, 0.27f + 0.05f * now.hit} : Vec{0, 0.12f, 0.20f + 0.05f * now.hit});
    const Colour bare{0.66f, 0.38f, 0.34f};
    const Surface scalp = [=](float u, float v) {  // bare skin below a dark down
        return Finish{mixed(bare, hide * 0.7f,
                            0.85f * softly(0.1f, 0.8f, std::sin(2 * pi * u) + mottle(u * 20, v * 9, 2) - 0.5f)),
                      0.15f};
    };
    // The neck begins 0.08 behind its root, inside the trunk, so that no gap opens between them.
    slight.limb({neck - way(0, 0, 0.08f), mix(neck, head, 0.5f) + Vec{0, isBald ? 0.05f : 0, 0}, head},
                isBald ? std::vector{0.12f, 0.062f, 0.060f} : std::vector{0.160f, 0.130f, 0.10f},
                isBald ? scalp : plumage);
    const Colour crown = mixed(hide, edge, 0.80f);
    s.ball(head, isBald ? Vec{0.088f, 0.085f, 0.125f} : Vec{0.105f, 0.10f, 0.135f},
           isBald ? scalp : plain(crown, 0.15f));
    if (isBald)  // loose feathers around a naked neck
        for (int i = 0; i < 26; ++i) {
            // Thirteen steps make a full turn, so feathers 13 to 25 repeat the angles of the first
            // ring, but closer in and further forward.
            const float a = 2 * pi * float(i) / 13, out = i < 13 ? 0.11f : 0.085f;
            const Vec round = way(std::sin(a), std::cos(a), 0);
            feather(
                {neck + round * out + way(0, 0, i < 13 ? -0.02f : 0.05f),
                 neck + round * (out + 0.05f) + way(0, 0, -0.05f), neck + round * (out + 0.03f) + way(0, 0, -0.14f)},
                {0.032f, 0.040f, 0.004f}, round, Colour{0.80f, 0.72f, 0.60f} * (0.8f + 0.3f * chance(i, 1)), edge, 2);
        }
    else
        for (int i = 0; i < 9; ++i) {  // feathers stand up on an angry head
            // Nine feathers in a grid of three by three: i = 5 gives x = 1 and z = 1, the right
            // one of the second row.
            const float x = float(i % 3) - 1, z = float(i / 3);
            const Vec root = head + Vec{0.045f * x, 0.055f - 0.012f * z, -0.03f - 0.05f * z};
            feather(
                {root, root + Vec{0.03f * x, 0.045f, -0.08f}, root + Vec{0.05f * x, 0.04f + 0.06f * now.drawn, -0.18f}},
                {0.022f, 0.028f, 0.003f}, {0, 1, 0.4f}, crown, crown * 0.8f, 2);
        }
    const Colour beak = isIce ? Colour{0.35f, 0.45f, 0.55f} : Colour{0.95f, 0.68f, 0.18f};
    const Vec bill = head + Vec{0, -0.005f, isBald ? 0.09f : 0.10f};
    // The last step drops 0.065 but goes only 0.005 forward, which bends the tip down into a hook.
    const std::vector<Vec> hook{bill, bill + Vec{0, 0.015f, 0.08f}, bill + Vec{0, -0.02f, 0.14f},
                                bill + Vec{0, -0.085f, 0.145f}};
    slight.limb(hook, {0.050f, 0.042f, 0.028f, 0.003f}, [=](float, float v) {
        return Finish{mixed(beak, {0.12f, 0.10f, 0.10f}, softly(0.55f, 1, v)), 0.6f};
    });
    slight.limb({bill - Vec{0, 0.04f, 0}, bill + Vec{0, -0.055f - 0.06f * now.hit, 0.085f}}, {0.028f, 0.010f},
                plain(beak * 0.8f, 0.4f));
    // All that comes in pairs is built here; multiplying x by `side` mirrors it.
    for (const float side : {-1.f, 1.f}) {
        const float face = isBald ? 0.060f : 0.078f;
        s.ball(head + Vec{side * face, 0.025f, 0.055f}, {0.024f, 0.024f, 0.028f},
               plain(isIce ? skin.light : Colour{1, 0.72f, 0.12f}, 0.5f, 1.3f));
        slight.limb({head + Vec{side * 0.055f, 0.070f, 0.10f}, head + Vec{side * 0.095f, 0.055f, 0.00f}},
                    {0.014f, 0.020f}, plain(dark));

        // wings: an arm bent at the wrist, and three rows of feathers; they lie level however the body rears
        const auto wing = [&](float x, float z) {
            // The share of `up` grows from 0.35 at the shoulder to all of it from x = 0.65 on. At
            // x = 0.5 the angle is 0.85 * up - 0.05.
            const float angle = up * std::min(1.f, 0.35f + x) - 0.20f * x * x;  // the tips lag behind
            return at(0, 0.09f, 0.14f) + Vec{side * (0.10f + x * std::cos(angle)), x * std::sin(angle), z - 0.10f * x};
        };
        // Drawing back or falling pulls the wrist and, twice as strongly, the tip to the rear, so
        // the wing folds.
        const float fold = 0.5f * now.drawn + 0.6f * now.fallen;
        const std::vector<Vec> arm = {wing(0, 0), wing(0.26f, 0.13f), wing(0.50f, 0.13f - 0.12f * fold),
                                      wing(0.68f, 0.02f - 0.25f * fold)};
        // raised wings open toward whoever stands before them
        const Vec out = (arm[3] - arm[0]).unit(), rear{side * 0.75f * std::max(0.f, std::sin(up)), -0.06f, -1},
                  back = (rear - out * out.dot(rear)).unit(), top = out.cross(back) * side;
        const auto boneAt = [&](float t) {
            // The factor stays just below 3 so that t = 1 gives k = 2.999 and reads arm[2] and
            // arm[3]; a full 3 would read past the four points. t must lie between 0 and 1.
            const float k = t * 2.999f;
            return mix(arm[size_t(k)], arm[size_t(k) + 1], k - std::floor(k));
        };
        struct Row {
            int count;
            float length, width, lift;
            Colour root, tip;
            float inked;  // where the ink begins on the outermost feather
        };
        const Colour bright = mixed(hide, edge, 0.55f);
        // From long to short, each row is lifted above the one before, so the short feathers cover
        // the roots of the long ones.
        for (const Row& row : {Row{16, 0.58f, 0.060f, 0, hide * 0.72f, hide * 0.92f, 0.42f},
                               Row{13, 0.34f, 0.054f, 0.018f, hide * 0.86f, mixed(hide, edge, 0.22f), 0.80f},
                               Row{12, 0.19f, 0.050f, 0.034f, hide, bright, 2}})
            for (int i = 0; i < row.count; ++i) {
                // A row needs at least two feathers, or this divides by zero. Inner feathers point
                // straight back, and toward the tip they turn by up to 1.25 radians outward and
                // grow longer: in the first row from about 0.44 to 0.73.
                const float t = float(i) / float(row.count - 1), spread = softly(0.35f, 1, t) * 1.25f,
                            long_ = row.length * (0.76f + 0.50f * softly(0.3f, 0.95f, t));
                // Every second feather sits 0.003 higher, so overlapping neighbours do not lie in
                // one plane and fight for the same pixels.
                const Vec root = boneAt(t) + top * (row.lift + 0.003f * float(i % 2)),
                          along = (back * std::cos(spread) + out * std::sin(spread)).unit();
                // Ink begins later on the inner feathers: in the long row at 0.82 next to the body
                // and at 0.42 on the outermost.
                feather({root, root + along * (0.5f * long_), root + along * (0.86f * long_) + top * (0.03f * t),
                         root + along * long_ + top * (0.07f * t)},
                        {0.5f * row.width, row.width, 0.85f * row.width, 0.004f}, top, row.root, row.tip,
                        row.inked + 0.40f * softly(0.75f, 0.1f, t));
            }
        slight.limb(arm, {0.072f, 0.054f, 0.042f, 0.014f}, plain(bright, 0.1f));
        // legs in feathered trousers whose talons open for the blow
        const Vec hip = at(side * 0.08f, -0.10f, -0.12f),
                  foot =
                      hip + Vec{side * 0.03f, -0.22f + 0.04f * now.hit, -0.02f + 0.36f * now.hit + 0.1f * now.drawn} *
                                (1 - 0.6f * now.fallen);
        // The trousers cover the first 60 percent of the leg and the bare shank starts at 30
        // percent, so the joint stays hidden.
        slight.limb({hip, mix(hip, foot, 0.6f)}, {0.080f, 0.042f}, plumage),
            slight.limb({mix(hip, foot, 0.3f), foot}, {0.026f, 0.022f}, plain(beak * 0.85f, 0.3f));
        for (int i = 0; i < 4; ++i) {
            // Toes 0 to 2 point forward, side by side; toe 3 points back.
            const float x = i < 3 ? 0.055f * float(i - 1) : 0, z = i < 3 ? 0.09f : -0.07f;
            slight.limb({foot, foot + Vec{x, 0, z}, foot + Vec{1.3f * x, -0.075f, 1.25f * z}}, {0.022f, 0.018f, 0.003f},
                        plain(i ? beak * 0.6f : beak * 0.7f, 0.5f));
        }
    }
    for (int i = -4; i <= 4; ++i) {  // the tail is spread like a fan
        // `i & 1` is 1 for negative odd numbers too, where `i % 2` would give -1 and lower those
        // feathers instead. The blow widens the fan from 0.24 to 0.44 on each side.
        const float x = float(i) * (0.060f + 0.05f * now.hit), off = 0.004f * float(i & 1);
        feather({at(0.02f * float(i), 0.03f + off, -0.28f), at(0.6f * x, 0.02f + off, -0.50f), at(x, 0, -0.68f),
                 at(1.1f * x, -0.01f, -0.75f)},
                {0.030f, 0.052f, 0.050f, 0.006f}, way(0, 1, 0), hide * 0.9f, mixed(hide, edge, 0.5f), 0.70f);
    }
    // This must come before the squeeze, or feathers, beak and legs would keep their full height
    // on a flattened body.
    s.add(slight);
    if (now.fallen > 0) s.squeeze({0, 1, 0}, 1 - 0.45f * now.fallen, {});
    return s;
}

}  // namespace art::beasts
