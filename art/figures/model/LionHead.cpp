/*
 * Models a lion's head whose mane moves with time and wind. The face is kneaded from a distance
 * field, painted by furAt and given eyes, teeth and ears once, in the constructor, together with
 * the coats for the hair. For each moment LionHead::at copies that face and grows locks, flames
 * and a horn around it. What differs from lock to lock comes from chance by a running number and
 * not from the moment, so that hair moves but does not jump between frames.
 */
#include "art/figures/model/LionHead.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

constexpr float circle = 2 * pi;

// Shared by the field, the paint and the added parts: moving one of these moves hollow, colour and
// eyeball, nose or gape together.
const Vec eye{0.235f, 0.125f, 0.465f}, nose{0, -0.07f, 0.90f}, mouth{0, -0.450f, 0.72f};

/// Both halves are alike, so that `p` is given with its x positive.
float gapeOf(Vec p) { return egg(p, mouth, {0.225f, 0.175f, 0.36f}); }

float skull(Vec p) {
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.13f, -0.08f}, {0.47f, 0.46f, 0.52f});
    d = join(d, egg(p, {0.29f, -0.12f, 0.12f}, {0.25f, 0.28f, 0.30f}), 0.12f);                   // cheeks
    d = join(d, rod(p, {0.07f, 0.26f, 0.38f}, {0.095f, -0.05f, 0.79f}, 0.135f, 0.125f), 0.09f);  // a long flat nose
    d = join(d, rod(p, {0.09f, 0.185f, 0.61f}, {0.36f, 0.300f, 0.36f}, 0.095f, 0.075f), 0.05f);  // they frown
    d = join(d, egg(p, {0.150f, -0.205f, 0.77f}, {0.195f, 0.150f, 0.21f}), 0.05f);  // what bears the whiskers
    d = join(d, rod(p, {0.26f, -0.36f, 0.08f}, {0.08f, -0.72f, 0.54f}, 0.15f, 0.115f), 0.10f);  // the jaw
    d = join(d, egg(p, {0, -0.74f, 0.58f}, {0.17f, 0.10f, 0.14f}), 0.06f);                      // and its beard
    // Sockets and mouth are cut after the last join, as a later join could fill them again.
    d = carve(d, egg(p, eye + Vec{0.01f, -0.01f, 0.06f}, {0.10f, 0.055f, 0.10f}), 0.05f);       // sockets
    return carve(d, gapeOf(p), 0.03f);
}

Colour furAt(Vec p, Colour hide) {
    // The side is kept before x is folded. Markings are thus alike on both halves, while strands
    // and patches, which multiply it back in, are not mirrored.
    const float side = p.x < 0 ? -1.f : 1.f;
    p.x = std::abs(p.x);
    // The margin of 0.012 takes in the rounded rim of the carved mouth. Within, red turns nearly
    // black from z 0.80 back to 0.60.
    if (gapeOf(p) < 0.012f) return mixed(Colour::of(0x7c1a14), Colour::of(0x1c0404), softly(0.80f, 0.60f, p.z));
    const Vec out = p - Vec{0, 0.05f, 0.75f};  // fur lies away from the nose
    // The noise changes fast around the nose and slowly away from it, which draws it out into
    // strands that point outward.
    const float far = out.length(), around = std::atan2(out.y, out.x * side),
                strand = mottle(around * 26 + 90, far * 7 + 20, 3) - 0.5f,
                patch = mottle(p.x * side * 5 + 30, p.y * 5 + 30, 8) - 0.5f;
    const Colour cream = mixed(hide, Colour::of(0xffe2b4), 0.72f), dark = hide * 0.42f;
    Colour c = mixed(hide, dark, softly(0.25f, 0.60f, p.y));
    c = mixed(c, dark, 0.75f * softly(0.12f, 0.03f, std::abs(p.x - 0.16f)) * softly(0.02f, 0.25f, p.y));  // frown
    c = mixed(c, cream, softly(0.04f, -0.03f, egg(p, {0.15f, -0.22f, 0.78f}, {0.20f, 0.14f, 0.24f})));
    c = mixed(c, cream, softly(0.06f, -0.02f, egg(p, {0, -0.78f, 0.58f}, {0.17f, 0.12f, 0.18f})));
    c = mixed(c, cream, 0.5f * softly(0.05f, 0, egg(p, {0.27f, -0.015f, 0.45f}, {0.14f, 0.030f, 0.2f})));
    c = mixed(c, dark, 0.55f * softly(0.05f, 0, rod(p, {0.09f, 0.195f, 0.68f}, {0.36f, 0.320f, 0.42f}, 0.05f, 0.04f)));
    // Strands shade only what was laid on before. Whisker roots, eye lines and nose follow later
    // and so stay even.
    c = c * (1 + 0.55f * strand + 0.25f * patch);
    for (int row = 0; row < 3; ++row)  // roots of the whiskers
        for (int i = 0; i < 4; ++i)
            if ((p - Vec{0.13f + 0.05f * float(i), -0.15f - 0.04f * float(row) - 0.012f * float(i * i % 3), p.z})
                        .length() < 0.0075f &&
                p.z > 0.7f)
                c = dark;
    const Vec from = p - eye;  // eyes are lined with black that runs down beside the nose
    // An oval 1.35 times as broad as high, and sheared. It is filled with black and not just
    // outlined, as the eyeball added in faceOf sits over its middle.
    const float lid = std::hypot(from.x / 1.35f, from.y + 0.25f * from.x);
    c = mixed(c, Colour::of(0x100604),
              softly(0.076f, 0.060f, lid) * softly(-0.105f, -0.07f, from.x) * softly(0.3f, 0.4f, p.z));
    c = mixed(c, Colour::of(0x180a06),
              0.8f * softly(0.020f, 0.004f, rod(p, {0.175f, 0.10f, 0.56f}, {0.180f, -0.02f, 0.68f}, 0.012f, 0.002f)));
    // The leather narrows below its centre: 0.1 lower its half width is 0.165 - 0.05 = 0.115.
    const float leather = egg(p, nose, {0.165f - 0.5f * std::max(0.f, nose.y - p.y), 0.10f, 0.13f});
    c = mixed(c, Colour::of(0x2a1210), softly(0.02f, 0.0f, leather));
    // The groove from the nose down to the mouth.
    if (p.z > 0.7f && p.x < 0.012f && p.y < nose.y && p.y > -0.31f) c = Colour::of(0x1c0a08);
    return c;
}

Still faceOf(Colour hide) {
    Still still = kneaded(skull, {0, -0.08f, 0.10f}, [&](Vec p) { return furAt(p, hide); });
    const Coat iris = plain(Colour::of(0xffc428), 2.2f), dark = plain(Colour::of(0x140402)),
               leather = plain(Colour::of(0x2c1412)), bone = plain(Colour::of(0xfff4da), 0.15f),
               tongue = plain(Colour::of(0xb0403c)), ear = plain(hide * 0.7f), lid = plain(hide * 0.45f),
               hollow = plain(hide * 0.25f);
    still.add(ball({0, -0.575f, 0.56f}, {0.11f, 0, 0}, {0, 0.035f, 0}, {0, 0.03f, 0.24f}, tongue));
    still.add(ball(nose + Vec{0, 0.02f, -0.03f}, {0.120f, 0, 0}, {0, 0.058f, 0}, {0, 0, 0.075f}, leather));
    // Both sides come from the same numbers with x mirrored; noses and tongue, which lie in the
    // middle, are added once outside.
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        const Vec socket = at(eye.x, eye.y, eye.z);
        still.add(ball(socket, at(0.092f, 0.030f, -0.03f), {0, 0.052f, 0}, {0, 0, 0.078f}, iris));
        // The pupil has to stand ahead of the iris by most of its depth, 0.058 of 0.078, or it
        // would be hidden inside.
        still.add(ball(socket + at(-0.006f, 0.004f, 0.058f), at(0.017f, 0, 0), {0, 0.024f, 0}, {0, 0, 0.018f}, dark));
        still.add(tube(
            smooth({socket + at(-0.100f, -0.006f, 0.066f), socket + at(-0.02f, 0.036f, 0.088f),
                    socket + at(0.05f, 0.068f, 0.050f), socket + at(0.10f, 0.062f, 0)}),
            {0.012f, 0.018f, 0.023f, 0.026f, 0.028f, 0.029f, 0.029f, 0.028f, 0.026f, 0.023f, 0.018f, 0.012f, 0.006f},
            lid));  // stern
        still.add(ball(nose + at(0.075f, -0.012f, 0.028f), at(0.034f, 0.012f, 0), {0, 0.022f, 0}, {0, 0, 0.03f}, dark));
        still.add(tube(smooth({at(0.135f, -0.29f, 0.81f), at(0.142f, -0.42f, 0.85f), at(0.125f, -0.55f, 0.82f)}),
                       {0.040f, 0.038f, 0.036f, 0.033f, 0.030f, 0.024f, 0.016f, 0.009f, 0.001f}, bone));
        // Lower fangs point up. They stand nearer the middle and farther back than the upper ones,
        // so that the two pairs pass each other.
        still.add(tube(smooth({at(0.105f, -0.67f, 0.66f), at(0.115f, -0.57f, 0.72f), at(0.105f, -0.47f, 0.72f)}),
                       {0.032f, 0.031f, 0.029f, 0.026f, 0.022f, 0.017f, 0.012f, 0.006f, 0.001f}, bone));
        for (int i = 0; i < 3; ++i)
            still.add(ball(at(0.020f + 0.032f * float(i), -0.315f, 0.875f - 0.008f * float(i)), at(0.013f, 0, 0),
                           {0, 0.019f, 0}, {0, 0, 0.014f}, bone));
        still.add(ball(at(0.40f, 0.50f, 0.02f), at(0.15f, -0.06f, 0.02f), at(0.05f, 0.17f, 0), {0, 0, 0.06f}, ear));
        still.add(ball(at(0.40f, 0.49f, 0.05f), at(0.10f, -0.04f, 0.02f), at(0.035f, 0.12f, 0), {0, 0, 0.05f}, hollow));
    }
    return still;
}

/// A lock of fine hair that ends in points; it burns the more the further it is from the skin.
Coat lockOf(Colour mane, Colour tips, float glow) {
    Picture hair(28, 72);
    // When the tips are redder than the root, each channel rises at its own pace: halfway red has
    // gone 0.62 of its way, green 0.35 and blue 0.22, so the hair passes through red and orange as
    // fire does. Otherwise the two colours are mixed evenly.
    const bool kindles = tips.r > mane.r;
    for (int x = 0; x < hair.w; ++x) {
        // Columns go in pairs, x / 2, which makes 14 strands of 28 columns. Each strand has its
        // own end and tone, and the outer ones are darker.
        const float across = std::abs(2 * (float(x) + 0.5f) / float(hair.w) - 1),
                    ends = 0.70f + 0.30f * chance(x / 2, 3),
                    tone = (0.80f + 0.30f * chance(x / 2, 5) + 0.10f * chance(x, 6)) * (1 - 0.16f * across);
        for (int y = 0; y < hair.h; ++y) {
            const float t = float(y) / float(hair.h - 1);
            const Colour c = kindles ? Colour{std::lerp(mane.r, tips.r, std::pow(t, 0.7f)),
                                              std::lerp(mane.g, tips.g, std::pow(t, 1.5f)),
                                              std::lerp(mane.b, tips.b, std::pow(t, 2.2f))}
                                     : mixed(mane, tips, t);
            hair.at(x, y) = pixelOf(c * tone);
            // Past its end a strand becomes clear, which cuts the lock into points; the root is
            // the row y = 0.
            if (t > ends) hair.at(x, y).a = 0;
        }
    }
    return {.colour = Texture::of(std::move(hair)), .glow = glow};
}

}  // namespace

// Three coats from the same colours: the bright locks, darker ones for the shade beneath, and a
// fringe that starts near the colour of the hide.
LionHead::LionHead(Colour hide, Colour mane, Colour tips, bool burns, bool horned)
    : face_(faceOf(hide)),
      hair_(lockOf(mane, tips, 0.16f)),
      deep_(lockOf(mane * 0.62f, mixed(mane, tips, 0.5f) * 0.80f, 0.06f)),
      fringe_(lockOf(mixed(hide, mane, 0.25f), mixed(mane, tips, 0.35f), 0.10f)),
      neck_(plain(mane * 0.7f)),
      burns_(burns),
      horned_(horned) {}

Still LionHead::at(float moment, float wind) const {
    // A copy, so that the stored face stays bare for the next moment.
    Still still = face_;
    /// Hair grows `out`, soon falls back over the neck and hangs; whatever is loose follows late and waves.
    const auto lock = [&](Vec root, Vec out, float length, float width, const Coat& coat, int id) {
        // Time enters through a sine of whole turns, which is why moments 0 and 1 agree. The
        // higher and the farther back a root lies, the later its lock follows, so a wave runs
        // through the mane.
        const float low = std::max(0.f, -out.y),
                    late = circle * moment - 2.5f * (root.y - root.z) + 1.2f * chance(id, 9),
                    sway = (0.05f + 0.12f * wind) * std::sin(late), curl = 0.55f * (chance(id, 2) - 0.5f) + sway,
                    stands = 0.85f + 0.55f * chance(id, 10) * chance(id, 11);  // a few locks will not lie down
        // `side` is square to `out` and made from its x and y, so `out` must not point straight
        // along z. Wind lengthens the pull back from 0.62 to 1.17 and lessens the fall from 0.42
        // to 0.27 for a lock at the top.
        const Vec side = Vec{out.y, -out.x, 0}.unit(), back{0, 0.10f * std::sin(late) * wind, -0.62f - 0.55f * wind},
                  down{0.10f * out.x, -0.42f + 0.15f * wind - 0.30f * low, 0};
        // The root is sunk 0.05 into the head so that no gap shows. From there the share of `out`
        // grows ever slower while `back` and `down` take over, which bends the lock.
        still.add(leaf({root - out * 0.05f, root + (out * (0.42f * stands) + Vec{0, 0, 0.05f} + back * 0.12f) * length,
                        root + (out * (0.74f * stands) + back * 0.55f + down * 0.35f + side * (0.5f * curl)) * length,
                        root + (out * (0.86f * stands) + back * 1.00f + down + side * curl) * length},
                       {0.6f * width, width, 0.8f * width, 0.12f * width}, out + Vec{0, 0.15f, 0.35f}, coat, 0.05f));
    };
    // a full mane below, in the shade; over it longer, bright locks; short fur leads from the face into them
    struct Layer {
        int rows, around;
        float from, to, length, width;
        const Coat& coat;
    };
    // Runs on through all layers and the breast, so that each lock draws its own chances. Another
    // count of rows or locks changes the look of all that come after.
    int id = 0;
    for (const Layer& layer :
         {Layer{8, 44, 0.16f, -0.78f, 0.64f, 0.056f, deep_}, Layer{7, 46, 0.21f, -0.66f, 0.62f, 0.036f, hair_},
          Layer{3, 54, 0.28f, 0.17f, 0.36f, 0.024f, fringe_}})
        for (int row = 0; row < layer.rows; ++row)
            for (int i = 0; i < layer.around; ++i, ++id) {
                // Angle 0 is the crown. Odd rows are shifted by half a step, and chance moves each
                // lock on by a part of one, so that no partings line up.
                const float angle = circle * (float(i) + 0.5f * float(row % 2) + 0.7f * chance(id, 1)) /
                                    float(layer.around),
                            t = float(row) / float(layer.rows - 1);
                const Vec out{std::sin(angle), std::cos(angle), 0};
                // Rings shrink by up to 0.22 and sink by 0.14 toward the back. The fringe is known
                // by the address of its coat and lies closer; Layer must hold a reference, as a
                // copied coat would never match.
                const float z = std::lerp(layer.from, layer.to, t), low = std::max(0.f, -out.y),
                            round = 1 - 0.22f * t * t - 0.10f * float(&layer.coat == &fringe_);
                lock({out.x * 0.46f * round, 0.02f + out.y * (out.y > 0 ? 0.49f : 0.50f) * round - 0.14f * t,
                      z - 0.06f * std::abs(out.y)},
                     out, layer.length * (0.66f + 0.62f * chance(id, 3) + 0.30f * low),
                     layer.width * (0.8f + 0.5f * chance(id, 4)), layer.coat, id);
            }
    for (int row = 0; row < 5; ++row)  // it falls from the throat over the breast
        for (int i = 0; i < 15; ++i, ++id) {
            // x runs from -1 to about 1 across the breast; rows go down and back, and both also
            // bend away at the sides.
            const float x = (float(i) + 0.5f * float(row % 2) + 0.6f * chance(id, 1)) / 7.5f - 1, back = float(row) / 4,
                        length = 0.50f + 0.22f * chance(id, 3),
                        sway = (0.04f + 0.14f * wind) * std::sin(circle * moment - 1.5f + x);
            const Vec out = Vec{0.75f * x, -0.35f, 0.45f}.unit(),
                      root{0.46f * x, -0.52f - 0.42f * back + 0.14f * x * x, 0.02f - 0.40f * back - 0.22f * x * x};
            still.add(leaf({root, root + (out * 0.30f + Vec{0, -0.45f, 0}) * length,
                            root + (out * 0.18f + Vec{sway, -1, -0.1f - 0.45f * wind}) * length},
                           {0.050f, 0.062f, 0.022f}, out, row % 2 ? hair_ : deep_, 0.05f));
        }
    // Without fire the loop ends before its first step. Angles stay within 2.1 to either side of
    // the crown, about 120 degrees, which leaves the throat free of flames.
    for (int i = 0; burns_ && i < 90; ++i) {  // small flames run over its crown
        const float angle = 2.1f * (chance(i, 20) * 2 - 1), back = chance(i, 21);
        const Vec out{std::sin(angle), std::cos(angle), 0},
            root = out * (0.74f - 0.16f * back) + Vec{0, -0.04f - 0.2f * back, 0.05f - 0.85f * back};
        still.add(burning(Tongue::of(root, (out * 0.7f + Vec{0, 0.45f, -0.45f - 0.5f * wind}) * 0.42f, 0.055f, moment,
                                     chance(i, 22))));
    }
    if (horned_) {
        const std::vector<Vec> horn =
            smooth({{0, 0.36f, 0.36f}, {0, 0.66f, 0.58f}, {0, 1.00f, 0.58f}, {0, 1.30f, 0.34f}});
        std::vector<float> radii;
        for (size_t i = 0; i < horn.size(); ++i)  // with rings of its years
            radii.push_back(0.115f * std::pow(1 - float(i) / float(horn.size()), 0.7f) * (i % 2 ? 1.f : 0.86f));
        still.add(tube(horn, radii, plain(Colour::of(0xf0b848), 0.25f), 10));
    }
    // from behind one sees a neck full of hair, not into the ring
    still.add(ball({0, -0.10f, -0.42f}, {0.44f, 0, 0}, {0, 0.46f, 0}, {0, -0.10f, 0.62f}, neck_));
    return still;
}

}  // namespace art
