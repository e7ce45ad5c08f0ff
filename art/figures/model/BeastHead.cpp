/*
 * Models the heads of beasts from a text that names a kind and three colours. `beastHead` reads
 * the text and hands a `Look` to the builder of that kind. A builder describes the skull as a
 * distance function, has it kneaded into a skin coloured point by point, and then adds eyes,
 * teeth, horns or ears; bear, wolf and ox also get strands of fur rooted on the same function. The
 * constants for eye and nose are shared by shape, paint and added parts, which must be changed
 * together.
 */
#include "art/figures/model/BeastHead.h"

#include <cstdio>
#include <stdexcept>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

// What differs between two heads of the same kind; the shape does not depend on it.
struct Look {
    Colour fur, tips, eyes;
};

/// Wet leather with nostrils, and whatever else there is twice.
const Coat black = plain(Colour::of(0x080405)), leather = plain(Colour::of(0x1c1618)),
           wet = plain(Colour::of(0xd8e4f0), 0.8f);

/// Fur lies away from the nose in fine strands.
float strandAt(Vec p, Vec nose, float side) {
    // Noise in polar form about the nose: fine across the angle, coarse along the distance, which
    // stretches it into streaks running outward. Callers pass `p` folded to positive x, and `side`
    // gives the sign back, so the streaks of the two halves are not mirror images.
    const Vec out = p - nose;
    return mottle(std::atan2(out.y, out.x * side) * 30 + 90, out.length() * 8 + 20, 3) - 0.5f;
}

void addEye(Still& still, Vec eye, float side, const Look& look) {
    // Mirrors x, so that the numbers below are written once for the positive side.
    const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
    const Vec socket = at(eye.x, eye.y, eye.z);
    still.add(ball(socket, at(0.066f, 0.024f, -0.03f), {0, 0.043f, 0}, {0, 0, 0.062f}, plain(look.eyes, 2.4f)));
    // The pupil sits 0.052 forward and is 0.014 deep, which brings it to 0.066, just past the
    // eyeball's 0.062.
    still.add(ball(socket + at(-0.004f, 0.002f, 0.052f), at(0.014f, 0, 0), {0, 0.024f, 0}, {0, 0, 0.014f}, black));
    // The radii belong to the points that `smooth` returns, not to those given: four points go
    // with thirteen radii here, three with nine in `fang`. Change the one and the other must
    // follow.
    still.add(
        tube(smooth({socket + at(-0.080f, 0.004f, 0.060f), socket + at(-0.02f, 0.038f, 0.075f),
                     socket + at(0.05f, 0.070f, 0.050f), socket + at(0.10f, 0.074f, 0)}),
             {0.016f, 0.022f, 0.027f, 0.030f, 0.032f, 0.033f, 0.033f, 0.032f, 0.030f, 0.026f, 0.020f, 0.014f, 0.006f},
             plain(look.fur * 0.4f)));  // a lid drawn down in anger
}

/// Shaggy strands all over, short up to `face` from the nose and long around it; none where it is `bare`.
void addFur(Still& still, const std::function<float(Vec)>& shape, Vec middle, Vec nose, float face, const Look& look,
            const std::function<bool(Vec)>& bare) {
    const auto strands = [&](float dark, Colour tips) {
        return hairOf([=, root = look.fur * dark](float t) { return mixed(root, tips, t); });
    };
    // Two coats made once and shared by the strands; the darker one gives the fur depth.
    const Coat hair = strands(0.45f, look.tips), shade = strands(0.30f, mixed(look.fur, look.tips, 0.45f));
    constexpr int count = 2200;
    for (int i = 0; i < count; ++i) {
        // Spreads the directions evenly over a ball: equal steps in z cover equal areas, and the
        // golden angle between neighbours keeps them from lining up in rows. z runs from almost 1
        // down to about -0.72, so the very back of the head gets no strands and the root's
        // argument stays positive.
        const float z = 1 - 1.72f * (float(i) + 0.5f) / count, round = std::sqrt(1 - z * z), a = 2.39996f * float(i);
        const Vec way{round * std::cos(a), round * std::sin(a), z}, root = skinAt(shape, middle, way),
                                                                    away = root - nose;
        // Asked with x folded to the positive side, so a test written for one half holds for both.
        if (bare({std::abs(root.x), root.y, root.z})) continue;
        // 0 up to `face` from the nose and 1 from 0.75 further on. With `face` 0.30 a strand at
        // 0.30 has a length of 0.08 and one at 1.05 has 0.29, varied by a quarter either way.
        const float far = softly(face, face + 0.75f, away.length()),
                    length = (0.08f + 0.21f * far) * (0.75f + 0.5f * chance(i, 1)), wide = 0.011f + 0.016f * far;
        // Taking out the part of `away` that points along `way` leaves a direction lying along the
        // skin, away from the nose. A little weight and some disorder are then added.
        const Vec fall = (away - way * away.dot(way)).unit() + Vec{0, -0.25f, 0} +
                         Vec{chance(i, 2) - 0.5f, chance(i, 3) - 0.5f, 0} * 0.4f;
        // The root is sunk by 0.015 so that no gap shows between strand and skin. About three
        // strands in ten take the darker coat.
        still.add(leaf(
            {root - way * 0.015f, root + (fall * 0.5f + way * 0.22f) * length, root + (fall + way * 0.12f) * length},
            {wide, wide, 0.001f}, way, chance(i, 4) < 0.30f ? shade : hair, 0.4f));
    }
}

namespace bear {

// The eye is given for positive x; the other one comes from mirroring.
const Vec middle{0, -0.04f, 0.08f}, eye{0.205f, 0.175f, 0.440f}, nose{0, 0.055f, 0.925f};

/// Both halves are alike, so that `p` is given with its x positive.
float gapeOf(Vec p) { return egg(p, {0, -0.330f, 0.70f}, {0.200f, 0.185f, 0.46f}); }

float skull(Vec p) {
    // Folding x makes both halves alike, so cheek, brow and jaw are written once. In what follows
    // the last number of a `join` or `carve` is the width over which the shapes blend.
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.14f, -0.08f}, {0.48f, 0.42f, 0.52f});
    d = join(d, egg(p, {0.30f, -0.10f, 0.08f}, {0.25f, 0.30f, 0.30f}), 0.12f);                   // cheeks
    d = join(d, rod(p, {0.05f, 0.13f, 0.35f}, {0.05f, 0.005f, 0.78f}, 0.150f, 0.115f), 0.10f);   // a long muzzle
    d = join(d, rod(p, {0.10f, 0.275f, 0.50f}, {0.32f, 0.325f, 0.33f}, 0.075f, 0.07f), 0.06f);   // fierce brows
    d = join(d, egg(p, {0.105f, -0.085f, 0.78f}, {0.135f, 0.120f, 0.19f}), 0.05f);               // drawn-up lips
    d = join(d, rod(p, {0.26f, -0.38f, 0.10f}, {0.07f, -0.615f, 0.66f}, 0.15f, 0.085f), 0.09f);  // the jaw
    // Sockets are cut after the brows, cheeks and jaw are joined; cut earlier, they would be
    // filled in again.
    d = carve(d, egg(p, eye + Vec{0.01f, -0.005f, 0.05f}, {0.095f, 0.055f, 0.10f}), 0.05f);
    // the nose wrinkles with rage
    if (p.z > 0.5f && p.x < 0.2f)
        d += 0.007f * std::sin(p.z * 95 + p.x * 30) * softly(0.02f, 0.10f, p.y) * softly(0.84f, 0.76f, p.z);
    // The mouth comes last for the same reason, as muzzle, lips and jaw all reach into its place.
    return carve(d, gapeOf(p), 0.03f);
}

Colour furAt(Vec p, const Look& look) {
    const auto& [fur, tips, eyes] = look;
    // Must be taken before x is folded, since the sign is lost after that.
    const float side = p.x < 0 ? -1.f : 1.f;
    p.x = std::abs(p.x);
    // Inside the mouth, and within 0.035 of it, neither fur nor lips matter, so this returns at
    // once: red in front, from z 0.78, and almost black at 0.50 and deeper.
    if (gapeOf(p) < 0.035f) return mixed(Colour::of(0x8c2018), Colour::of(0x140202), softly(0.78f, 0.50f, p.z));
    const float far = (p - nose).length();
    // Later layers cover earlier ones. The ground is pale near the nose and dark from 0.75 away;
    // streaks, shaded eyes, lips and the nose pad follow in that order.
    Colour c = mixed(mixed(fur, tips, 0.45f), fur * 0.55f, softly(0.30f, 0.75f, far));
    c = c * (1 + 0.7f * strandAt(p, nose, side));
    c = mixed(c, fur * 0.28f, 0.8f * softly(0.10f, 0.02f, egg(p, eye, {0.115f, 0.075f, 0.2f})));  // eyes lie in shade
    c = mixed(c, Colour::of(0x180c0c), softly(0.070f, 0.045f, gapeOf(p)));                        // black lips
    c = mixed(c, Colour::of(0x141012), softly(0.02f, 0, egg(p, nose, {0.13f, 0.085f, 0.11f})));
    return c;
}

/// All of it but the ears.
Still roaring(const Look& look) {
    // Ears are left out because `wolf` reshapes what this returns, and its ears must not be
    // squeezed along with the rest.
    Still still = kneaded(skull, middle, [&](Vec p) { return furAt(p, look); });
    const Coat bone = plain(Colour::of(0xfff6e0), 0.2f);
    still.add(ball({0, -0.40f, 0.40f}, {0.17f, 0, 0}, {0, 0.17f, 0}, {0, 0, 0.12f}, plain(Colour::of(0x50100c))));
    still.add(
        ball({0, -0.500f, 0.56f}, {0.10f, 0, 0}, {0, 0.040f, 0.02f}, {0, -0.05f, 0.24f}, plain(Colour::of(0xc04844))));
    still.add(ball(nose, {0.105f, 0, 0}, {0, 0.066f, -0.01f}, {0, 0, 0.07f}, leather));
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        addEye(still, eye, side, look);
        still.add(
            ball(nose + at(0.052f, -0.010f, 0.050f), at(0.026f, 0.010f, 0), {0, 0.022f, 0}, {0, 0, 0.02f}, black));
        still.add(ball(nose + at(0.035f, 0.046f, 0.040f), at(0.022f, -0.006f, 0), {0, 0.008f, 0}, {0, 0, 0.012f}, wet));
        // A tooth from root to tip, its middle pushed 0.02 forward to curve it, with radii that
        // drop faster towards the point.
        const auto fang = [&](Vec root, Vec tip, float thick) {
            still.add(tube(smooth({root, mix(root, tip, 0.55f) + Vec{0, 0, 0.02f}, tip}),
                           {thick, 0.98f * thick, 0.94f * thick, 0.88f * thick, 0.78f * thick, 0.62f * thick,
                            0.42f * thick, 0.22f * thick, 0.001f},
                           bone));
        };
        // The upper fang hangs down to y -0.405 and the lower one rises to -0.400, but 0.10
        // further back, so they pass each other without touching.
        fang(at(0.118f, -0.175f, 0.84f), at(0.108f, -0.405f, 0.87f), 0.036f);
        fang(at(0.102f, -0.585f, 0.72f), at(0.112f, -0.400f, 0.77f), 0.032f);
        for (int i = 0; i < 3; ++i) {
            // x goes 0.017, 0.047, 0.077 while z falls back by 0, 0.008 and 0.032, which sets the
            // front teeth in an arc. The third call lines the teeth behind the fang along the side
            // of the jaw.
            const float x = 0.017f + 0.030f * float(i), z = -0.008f * float(i * i);
            fang(at(x, -0.185f, 0.885f + z), at(x, -0.245f, 0.890f + z), 0.014f);
            fang(at(x * 0.9f, -0.590f, 0.745f + z), at(x * 0.9f, -0.535f, 0.755f + z), 0.012f);
            fang(at(0.150f + 0.012f * float(i), -0.200f, 0.74f - 0.075f * float(i)),
                 at(0.145f + 0.012f * float(i), -0.270f, 0.74f - 0.075f * float(i)), 0.022f);
        }
    }

    // Left bare are the mouth, the eyes and the muzzle beyond z 0.62, where strands would cover
    // the teeth and nose; the painted streaks stand for fur there.
    addFur(still, skull, middle, nose, 0.30f, look, [](Vec p) {
        return gapeOf(p) < 0.025f || egg(p, eye, {0.12f, 0.07f, 0.2f}) < 0.01f || p.z > 0.62f;
    });
    return still;
}

Still head(const Look& look) {
    Still still = roaring(look);
    const Coat ear = plain(look.fur * 0.6f), hollow = plain(look.fur * 0.3f);
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        still.add(ball(at(0.37f, 0.54f, -0.06f), at(0.135f, -0.04f, 0.02f), at(0.03f, 0.145f, 0), {0, 0, 0.06f}, ear));
        // Smaller than the ear but 0.04 further forward: its front reaches z 0.03 against 0.00, so
        // the dark hollow shows.
        still.add(
            ball(at(0.37f, 0.53f, -0.02f), at(0.085f, -0.03f, 0.02f), at(0.02f, 0.10f, 0), {0, 0, 0.05f}, hollow));
    }
    return still;
}

/// Ice grew on its brow and neck, like a crown.
Still frozen(const Look& look) {
    Still still = head(look);
    for (int i = -4; i <= 4; ++i) {
        // Nine spikes over an arc of 1.2 radians to either side, long and short by turns and
        // shrinking outward: 0.56 in the middle, then 0.32, 0.48, 0.16 and 0.24. The remainder of
        // a negative odd number is -1, which still counts as true, so both sides match.
        const float a = 0.3f * float(i), long_ = (i % 2 ? 0.34f : 0.56f) - 0.02f * float(i * i);
        const Vec out{std::sin(a), std::cos(a), -0.12f},
            root = Vec{0.42f * std::sin(a), 0.08f + 0.42f * std::cos(a), 0.1f};
        const Coat ice = hairOf([&](float t) { return mixed(Colour::of(0x2470b0), Colour::of(0xf0fcff), t); }, 0.35f);
        still.add(tube({root, root + out * (0.65f * long_), root + out * long_}, {0.075f, 0.06f, 0.001f}, ice, 5));
    }
    return still;
}

/// A wolf snarls as it does, with a narrower, longer muzzle and pointed ears.
Still wolf(const Look& look) {
    Still still = roaring(look);
    // Skin, eyes, teeth and fur are corners of the one model, so this moves them together and
    // nothing comes loose. Behind z 0.15 the head is just slightly narrowed; from 0.8 on x shrinks
    // to 0.68, y to 0.82, and the corner moves 0.16 forward. A corner at x 0.20 and z 0.80 lands
    // at 0.136 and 0.96.
    for (auto& corner : still.corners) {
        const float ahead = softly(0.15f, 0.8f, corner.at.z);
        corner.at = {corner.at.x * std::lerp(0.9f, 0.68f, ahead), corner.at.y * std::lerp(0.96f, 0.82f, ahead),
                     corner.at.z + 0.16f * ahead};
    }
    // `dark` scales the colour at the root and `light` says how far the far end goes towards the
    // tips' colour.
    const auto ear = [&](float dark, float light) {
        return hairOf([=, &look](float t) { return mixed(look.fur * dark, look.tips, light * t); });
    };
    const Coat back = ear(0.5f, 0.45f), hollow = ear(0.2f, 0.3f), fringe = ear(0.6f, 1);
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        still.add(leaf({at(0.25f, 0.38f, 0), at(0.33f, 0.58f, -0.02f), at(0.4f, 0.74f, -0.02f), at(0.45f, 0.88f, 0)},
                       {0.17f, 0.17f, 0.1f, 0.004f}, at(0.2f, 0.1f, 1), back, 0.3f));
        still.add(leaf({at(0.27f, 0.42f, 0.05f), at(0.34f, 0.6f, 0.04f), at(0.42f, 0.79f, 0.03f)},
                       {0.08f, 0.09f, 0.004f}, at(0.2f, 0.1f, 1), hollow, 0.1f));
        for (int i = 0; i < 9; ++i) {  // hair in its ears, and a ruff beside its cheeks
            // The same t places a tuft inside the ear and a lock of the ruff, which runs down from
            // beside the eye to below the cheek.
            const float t = float(i) / 8;
            const Vec root = mix(at(0.2f, 0.42f, 0.08f), at(0.35f, 0.64f, 0.06f), t),
                      low = mix(at(0.36f, 0.1f, 0.1f), at(0.2f, -0.42f, 0.12f), t);
            still.add(leaf({root, root + at(0.05f, 0.07f, 0.02f), root + at(0.1f, 0.13f, 0.01f)},
                           {0.012f, 0.016f, 0.001f}, {0, 0, 1}, fringe, 0.3f));
            still.add(leaf({low, low + at(0.14f, -0.09f, -0.02f), low + at(0.26f, -0.24f, -0.06f)},
                           {0.05f, 0.05f, 0.001f}, {0, 0.2f, 1}, fringe, 0.3f));
        }
    }
    return still;
}

}  // namespace bear

namespace ox {

const Vec middle{0, 0, 0.20f}, eye{0.290f, 0.130f, 0.455f}, nose{0, -0.30f, 1.10f};

float skull(Vec p) {
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.12f, -0.05f}, {0.42f, 0.38f, 0.48f});
    d = join(d, egg(p, {0, 0.28f, 0.22f}, {0.33f, 0.20f, 0.24f}), 0.10f);                       // a broad forehead
    d = join(d, rod(p, {0.06f, 0.12f, 0.34f}, {0.04f, -0.20f, 0.95f}, 0.215f, 0.165f), 0.10f);  // the long face
    d = join(d, egg(p, {0.09f, -0.27f, 1.00f}, {0.175f, 0.145f, 0.17f}), 0.05f);                // the muzzle
    d = join(d, rod(p, {0.16f, -0.18f, 0.12f}, {0.05f, -0.46f, 0.84f}, 0.19f, 0.095f), 0.10f);  // the jaw
    d = join(d, rod(p, {0.20f, 0.245f, 0.50f}, {0.36f, 0.235f, 0.30f}, 0.060f, 0.06f), 0.05f);  // brows
    // Sockets, nostrils and mouth are cut when the joined parts are complete. Unlike the bear's
    // gape, the mouth is a slit with a half height of 0.030.
    d = carve(d, egg(p, eye + Vec{0.03f, -0.005f, 0.03f}, {0.085f, 0.055f, 0.095f}), 0.04f);
    d = carve(d, egg(p, {0.115f, -0.235f, 1.165f}, {0.050f, 0.042f, 0.06f}), 0.03f);  // nostrils, wide with rage
    return carve(d, egg(p, {0, -0.435f, 0.98f}, {0.20f, 0.030f, 0.22f}), 0.02f);
}

Colour furAt(Vec p, const Look& look) {
    // The sign is read before x is folded below. The distance may be taken here too, as the nose
    // lies at x 0 and folding does not change it.
    const float side = p.x < 0 ? -1.f : 1.f, far = (p - nose).length();
    p.x = std::abs(p.x);
    Colour c = mixed(mixed(look.fur, look.tips, 0.35f), look.fur * 0.55f, softly(0.30f, 0.85f, far));
    c = c * (1 + 0.6f * strandAt(p, nose, side));
    c = mixed(c, look.fur * 0.25f, 0.85f * softly(0.10f, 0.02f, egg(p, eye, {0.115f, 0.075f, 0.2f})));
    // Full up to 0.24 from the nose and gone at 0.34. The dark nose pad and the mouth are painted
    // after it and so stay dark.
    c = mixed(c, mixed(look.tips, Colour::of(0xd8c8b0), 0.45f),
              0.7f * softly(0.34f, 0.24f, far));  // pale around the nose
    c = mixed(c, Colour::of(0x1c1416), softly(0.03f, 0, egg(p, nose + Vec{0, 0.03f, 0.03f}, {0.185f, 0.115f, 0.12f})));
    return mixed(c, Colour::of(0x100808), softly(0.02f, 0, egg(p, {0, -0.435f, 0.98f}, {0.20f, 0.030f, 0.22f})));
}

/// Grooved at the root, polished and dark at the point.
Coat horn() {
    Picture bone(32, 96);
    for (int y = 0; y < bone.h; ++y)
        for (int x = 0; x < bone.w; ++x) {
            // t is 0 at the root and 1 at the point. As t times 95 is the row itself, a groove
            // repeats about every 6.3 rows, and the inner sine makes it waver around the horn.
            // `root` fades between 0.10 and 0.60, taking the grooves with it.
            const float t = float(y) / 95, root = softly(0.60f, 0.10f, t),
                        groove = std::sin(t * 95 + 0.8f * std::sin(float(x) / 5));
            // The larger of the two darkenings counts, so root and point are dark with pale bone
            // between them.
            const Colour c =
                mixed(Colour::of(0xe0cc9c), Colour::of(0x2c2018), std::max(0.8f * root, softly(0.72f, 1, t)));
            bone.at(x, y) = pixelOf(c * (0.95f + 0.28f * groove * root));
        }
    // The picture is given away here and must not be used afterwards.
    return {.colour = Texture::of(std::move(bone))};
}

Still head(const Look& look) {
    Still still = kneaded(skull, middle, [&](Vec p) { return furAt(p, look); });
    const Coat bone = horn(), ear = plain(look.fur * 0.7f), hollow = plain(look.fur * 0.3f);
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        addEye(still, eye, side, look);
        still.add(ball(nose + at(0.075f, 0.110f, 0.045f), at(0.030f, -0.006f, 0), {0, 0.010f, 0}, {0, 0, 0.014f}, wet));
        // The horn goes outward, then up and forward, and turns in again at the end.
        const auto sweep = smooth({at(0.26f, 0.36f, 0.04f), at(0.52f, 0.44f, 0.06f), at(0.69f, 0.64f, 0.18f),
                                   at(0.66f, 0.90f, 0.32f), at(0.44f, 1.04f, 0.44f)});
        std::vector<float> radii;
        for (size_t i = 0; i < sweep.size(); ++i) {
            // The radius starts at 0.152, is still about 0.10 halfway and ends at 0.002, so the
            // horn stays stout for long and the tip does not shrink to nothing. At least two
            // points are needed, or the divisor is 0.
            const float t = float(i) / float(sweep.size() - 1);
            radii.push_back(0.150f * std::pow(1 - t, 0.62f) + 0.002f);
        }
        still.add(tube(sweep, radii, bone, 20));
        still.add(
            leaf({at(0.36f, 0.16f, 0.02f), at(0.56f, 0.14f, 0.05f), at(0.72f, 0.04f, 0.06f), at(0.80f, -0.08f, 0.05f)},
                 {0.05f, 0.10f, 0.08f, 0.002f}, {0, 0.3f, 1}, ear, 0.3f));
        still.add(leaf({at(0.42f, 0.14f, 0.05f), at(0.56f, 0.12f, 0.08f), at(0.70f, 0.03f, 0.09f)},
                       {0.03f, 0.055f, 0.002f}, {0, 0.3f, 1}, hollow, 0.1f));
    }
    // The long face asks for a larger `face` than the bear's 0.30: strands stay short up to 0.75
    // from the nose, and beyond z 0.74 there are none.
    addFur(still, skull, middle, nose, 0.75f, look, [](Vec p) {
        return egg(p, eye, {0.12f, 0.07f, 0.2f}) < 0.01f || p.z > 0.74f;
    });
    return still;
}

}  // namespace ox

namespace ant {

float skull(Vec p) {
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.10f, 0}, {0.50f, 0.54f, 0.42f});
    d = join(d, egg(p, {0.26f, 0.36f, 0.02f}, {0.28f, 0.30f, 0.30f}), 0.08f);  // two halves, like a heart
    d = join(d, egg(p, {0, -0.36f, 0.30f}, {0.26f, 0.20f, 0.22f}), 0.08f);
    d = join(d, rod(p, {0.12f, 0.15f, 0.46f}, {0.47f, 0.36f, 0.20f}, 0.055f, 0.085f), 0.05f);  // ridges over its eyes
    // A groove down the middle, cut after the two halves are joined so that their blending does
    // not close it.
    d = carve(d, rod(p, {0, 0.80f, 0.20f}, {0, 0.10f, 0.48f}, 0.05f, 0.02f), 0.06f);
    return carve(d, egg(p, {0, -0.56f, 0.46f}, {0.13f, 0.07f, 0.20f}), 0.04f);
}

/// Lacquered armour, darker in its grooves, with a sheen from above.
Colour shellAt(Vec p, const Look& look) {
    // Here p keeps its sign, so the specks differ from side to side and the sheen below lies on
    // the negative side alone. Grooves appear where the sine passes 0, at x 0 every 0.24 or so in
    // height, and the square of x bends them alike on both halves.
    const float speck = mottle(p.x * 22 + 50, p.y * 22 + 50, 4) - 0.5f,
                seam = std::abs(std::sin(p.y * 13 + 9 * p.x * p.x));
    Colour c = mixed(look.fur, look.tips, softly(-0.1f, 0.75f, p.y + 0.2f * p.z)) * (1 + 0.5f * speck);
    c = mixed(c, look.fur * 0.3f, 0.7f * softly(0.12f, 0.02f, seam));
    return mixed(c, Colour::of(0xffd8c0),
                 0.4f * softly(0.05f, -0.05f, egg(p, {-0.22f, 0.46f, 0.36f}, {0.13f, 0.07f, 0.2f})));
}

/// An eye of many small ones, dark between them.
Coat facets(Colour eyes) {
    Picture net(96, 96);
    for (int y = 0; y < net.h; ++y)
        for (int x = 0; x < net.w; ++x) {
            // The product is 0 along the lines where either sine vanishes, about 8 pixels apart,
            // and these become the dark net. Whole-number division moves every second strip of 8
            // columns by one radian, which staggers the cells.
            const float a = std::abs(std::sin(float(x) * 0.40f)),
                        b = std::abs(std::sin(float(y) * 0.40f + float(x / 8 % 2)));
            net.at(x, y) = pixelOf(eyes * (0.25f + 0.75f * softly(0.15f, 0.7f, a * b)));
        }
    return {.colour = Texture::of(std::move(net)), .glow = 0.7f};
}

Still head(const Look& look) {
    Still still = kneaded(skull, {0, 0, 0}, [&](Vec p) { return shellAt(p, look); });
    const Coat horn = hairOf(
                   [&](float t) { return mixed(Colour::of(0x2c0c0a), Colour::of(0xc89060), softly(0.55f, 1, t)); }),
               limb = plain(look.fur * 0.8f), eyes = facets(look.eyes);
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        still.add(ball(at(0.33f, 0.07f, 0.30f), at(0.12f, 0.07f, -0.07f), at(-0.03f, 0.11f, 0), {0, 0, 0.10f}, eyes));
        still.add(ball(at(0.31f, 0.10f, 0.395f), at(0.025f, 0.01f, -0.01f), {0, 0.03f, 0}, {0, 0, 0.02f}, wet));
        // The jaw swings out to x 0.46 and back to 0.10, so that the two pincers nearly meet below
        // the mouth.
        const auto jaw = smooth(
            {at(0.20f, -0.40f, 0.30f), at(0.46f, -0.56f, 0.48f), at(0.42f, -0.84f, 0.62f), at(0.10f, -0.98f, 0.66f)});
        std::vector<float> radii;
        for (size_t i = 0; i < jaw.size(); ++i)
            radii.push_back(0.115f * std::pow(1 - float(i) / float(jaw.size() - 1), 0.6f) + 0.002f);
        still.add(tube(jaw, radii, horn, 14));
        for (int i = 0; i < 3; ++i) {  // toothed within
            const float t = float(i) / 2;
            const Vec root = mix(at(0.41f, -0.68f, 0.56f), at(0.28f, -0.90f, 0.64f), t);
            // Negative x before mirroring points a tooth towards the middle on either side.
            still.add(tube({root, root + at(-0.07f, 0.03f, 0.01f), root + at(-0.13f, 0.05f, 0.02f)},
                           {0.045f, 0.028f, 0.001f}, horn));
        }
        const auto feeler = smooth({at(0.12f, 0.10f, 0.42f), at(0.30f, 0.46f, 0.62f), at(0.46f, 0.78f, 0.60f),
                                    at(0.60f, 0.92f, 0.74f), at(0.66f, 0.80f, 0.90f)});
        // One radius for each smoothed point; the feeler keeps the same thickness to its end.
        still.add(tube(feeler, std::vector<float>(feeler.size(), 0.028f), limb));
    }
    return still;
}

}  // namespace ant

}  // namespace

Still beastHead(const std::string& beast) {
    // For "wolf:404040:c0c0c0:ffd020" the colon is at 4, the kind is "wolf" and the three
    // hexadecimal numbers follow. The test for a missing colon must stand before the scan, which
    // would otherwise start beyond the text. Fewer than three numbers raise an error.
    const size_t colon = beast.find(':');
    uint32_t fur = 0, tips = 0, eyes = 0;
    if (colon == beast.npos || std::sscanf(beast.c_str() + colon, ":%x:%x:%x", &fur, &tips, &eyes) != 3)
        throw std::runtime_error("a head needs KIND:FUR:TIPS:EYES: " + beast);
    const Look look{Colour::of(fur), Colour::of(tips), Colour::of(eyes)};
    const std::string kind = beast.substr(0, colon);
    // Three kinds share the bear's model. The colours have been checked by now, so a text that is
    // wrong in both ways is reported for its form and not for its kind.
    if (kind == "bear") return bear::head(look);
    if (kind == "icebear") return bear::frozen(look);
    if (kind == "wolf") return bear::wolf(look);
    if (kind == "ox") return ox::head(look);
    if (kind == "ant") return ant::head(look);
    throw std::runtime_error("nobody has modelled the head of " + beast);
}

}  // namespace art
