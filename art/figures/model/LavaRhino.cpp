/*
 * Kneads the head of a rhinoceros out of a distance field and colours it as stones with glowing
 * cracks. The shape comes from skull, the paint from faceAt, which takes the plain skin from
 * hideAt and lays eye sockets, nostrils and mouth over it; horns, a crest blade, eyes and ears are
 * then added as parts of their own. Field and paint share `eye` and lipsOf, so that colour stays
 * where the clay is cut. The head is built once, in the constructor, while hideAt and blade can be
 * asked again for more of the same look.
 */
#include "art/figures/model/LavaRhino.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

const Vec eye{0.212f, 0.080f, 0.170f};

/// Both halves are alike, so that `p` is given with its x positive.
float lipsOf(Vec p) {
    // The mouth climbs quickly from its corner at z 0.24 and is level by z 0.68, since the sine
    // reaches 1 there. Its half height grows from 0.013 * 0.4 = 0.005 to 0.013 * 1.4 = 0.018 on
    // the way. The result is negative within the slit, and the second term ends it behind the
    // corner.
    const float along = std::clamp((p.z - 0.24f) / 0.44f, 0.f, 1.f),
                line = std::lerp(-0.185f, -0.145f, std::sin(1.57f * along));
    return std::max(std::abs(p.y - line) - 0.013f * (0.4f + along), 0.24f - p.z);
}

float skull(Vec p) {
    p.x = std::abs(p.x);
    float d = egg(p, {0, 0.07f, -0.10f}, {0.25f, 0.27f, 0.27f});
    d = join(d, rod(p, {0, -0.02f, -0.10f}, {0, -0.12f, -0.36f}, 0.27f, 0.30f), 0.10f);          // its neck
    d = join(d, rod(p, {0, 0.03f, 0.00f}, {0, -0.03f, 0.50f}, 0.215f, 0.190f), 0.10f);           // a long nose
    d = join(d, egg(p, {0, 0.10f, 0.50f}, {0.135f, 0.105f, 0.155f}), 0.07f);                     // what bears the horn
    d = join(d, egg(p, {0.13f, -0.11f, -0.02f}, {0.13f, 0.20f, 0.21f}), 0.06f);                  // cheeks
    d = join(d, rod(p, {0.07f, -0.20f, 0.02f}, {0.06f, -0.20f, 0.50f}, 0.130f, 0.100f), 0.05f);  // the jaw
    d = join(d, egg(p, {0, -0.12f, 0.61f}, {0.175f, 0.135f, 0.095f}), 0.05f);                    // a beak of a lip
    d = join(d, rod(p, {0.130f, 0.240f, -0.02f}, {0.172f, 0.130f, 0.285f}, 0.065f, 0.045f), 0.03f);  // heavy brows
    d = carve(d, egg(p, eye + Vec{0.035f, -0.005f, 0.01f}, {0.060f, 0.045f, 0.095f}), 0.03f);
    d = carve(d, egg(p, {0.130f, -0.015f, 0.610f}, {0.040f, 0.034f, 0.050f}), 0.03f);  // nostrils
    // -0.03 - d is negative only down to 0.03 below the surface, so the lips are a shallow groove
    // and do not split the whole snout.
    return carve(d, std::max(lipsOf(p), -0.03f - d), 0.02f);
}

/// How far a place is from the next crack between stones of size 1, and a number for its stone.
std::pair<float, float> crackAt(Vec at) {
    // Each cell of a grid of size 1 owns one point moved by chance, and a stone is whatever lies
    // nearest to that point. Where the two nearest points are equally far the difference is 0:
    // there runs the crack. It is never negative, as `second` is at least `first`.
    const int x = below(at.x), y = below(at.y), z = below(at.z);
    float first = 9, second = 9, stone = 0;
    for (int i = 0; i < 27; ++i) {
        // i counts through the 27 cells around in base 3: 14 gives the steps 1, 0, 0, the
        // neighbour at x + 1. The id depends on the cell alone, so that a stone looks the same
        // from whichever cell it is seen.
        const int cx = x + i % 3 - 1, cy = y + i / 3 % 3 - 1, cz = z + i / 9 - 1, id = cx + 97 * cy + 9973 * cz;
        const Vec middle{float(cx) + chance(id, 1), float(cy) + chance(id, 2), float(cz) + chance(id, 3)};
        const float far = (at - middle).length();
        // `second` must take over the old nearest before `first` is overwritten.
        if (far < first) second = first, first = far, stone = chance(id, 4);
        else second = std::min(second, far);
    }
    return {second - first, stone};
}

/// From a dark red over the ember to white heat.
Colour heat(Colour ember, float t) {
    // Both halves meet in the plain ember at t = 0.5, so there is no jump in the middle.
    const Colour deep{0.55f * ember.r, 0.20f * ember.g, 0.10f * ember.b}, white = mixed(ember, {1, 0.95f, 0.6f}, 0.75f);
    return t < 0.5f ? mixed(deep, ember, 2 * t) : mixed(ember, white, 2 * t - 1);
}

/// `at` tells the colour of a place, around a tube and along it.
Coat baked(float glow, const std::function<Colour(float u, float v)>& at) {
    Picture picture(64, 96);
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x)
            picture.at(x, y) = pixelOf(at((float(x) + 0.5f) / float(picture.w), (float(y) + 0.5f) / float(picture.h)));
    return {.colour = Texture::of(std::move(picture)), .glow = glow};
}

Coat bladeOf(Colour rock, Colour ember) {
    return baked(0.9f, [=](float u, float v) {
        // The cosine is 0 at u = 0.25 and 0.75, the two edges of the blade. Grain frays the border
        // of the glow, and the term with v * v lets it spread inward toward the tip.
        const float edge = std::abs(std::cos(2 * std::numbers::pi_v<float> * u)),  // 0 where it is sharp
            grain = mottle(u * 40, v * 5, 4) - 0.5f, hot = softly(0.30f, 0.05f, edge + 0.2f * grain - 0.25f * v * v);
        return mixed(rock * (0.9f + 0.5f * grain + 0.5f * edge), heat(ember, 0.25f + 0.6f * v),
                     hot * softly(0.05f, 0.4f, v));
    });
}

/// Rock at its root, white hot at its tip.
Coat hornOf(Colour rock, Colour ember) {
    return baked(0.8f, [=](float u, float v) {
        const float grain = mottle(u * 22, v * 5, 6) - 0.5f, ring = 0.12f * std::sin(v * 60);
        return mixed(rock * (1.2f + grain + ring), heat(ember, softly(0.25f, 1, v)) * (1 + 0.3f * grain),
                     softly(0.22f, 0.60f, v + 0.35f * grain));
    });
}

Still horn(const std::vector<Vec>& way, float thick, const Coat& coat) {
    const std::vector<Vec> points = smooth(way, 5);
    std::vector<float> radii;
    for (size_t i = 0; i < points.size(); ++i) {
        // Needs at least two points, or this divides by zero.
        const float t = float(i) / float(points.size() - 1);
        // The first power tapers the horn, the sixth flares its root and is soon gone. With a
        // thickness of 0.150 the radius runs from 0.152 over about 0.070 halfway to 0.002 at the
        // tip, so it never closes to nothing.
        radii.push_back(thick * (0.78f * std::pow(1 - t, 0.8f) + 0.22f * std::pow(1 - t, 6.f)) + 0.002f);
    }
    return tube(points, radii, coat, 14);
}

}  // namespace

// Members are made in the order of their declaration, and makeHead reads rock_, ember_ and,
// through blade, blade_. So head_ has to stay the last of them.
LavaRhino::LavaRhino(Colour rock, Colour ember)
    : rock_(rock), ember_(ember), blade_(bladeOf(rock, ember)), head_(makeHead()) {}

Colour LavaRhino::hideAt(Vec at, float warm) const {
    const float rough = mottle(at.z * 9 + 40, at.y * 9 + at.x * 5 + 40, 3) - 0.5f,
                fine = mottle(at.z * 34 + 90, at.y * 34 + at.x * 21 + 90, 5) - 0.5f;
    // The place is shifted by noise before the stones are looked up, which makes the cracks wander
    // instead of running straight.
    const Vec bent = at + Vec{0.05f * rough, 0.07f * rough, 0.05f * fine};
    // Stones are about 1 / 4.6 = 0.22 broad, and `crack` is in parts of such a stone.
    const auto [crack, stone] = crackAt(bent * 4.6f);
    // With `warm` at 0 nothing glows: cracks are then only darker rock, and at half strength.
    // `shine` reaches farther from the crack than `open`, 0.30 against 0.16, and so reddens the
    // rims of the stones beside it.
    const float glowing = warm * softly(0.30f, 0.62f, mottle(at.z * 2.3f + 20, at.y * 2.3f + 20, 8) + 0.3f * warm),
                open = softly(0.16f, 0.03f, crack) * (0.5f + 0.5f * glowing),
                shine = softly(0.30f, 0.02f, crack) * glowing;
    const Colour stoneColour = rock_ * ((0.70f + 0.4f * stone + 0.5f * softly(0.1f, 0.6f, crack)) *
                                        (1 + 0.4f * rough + 0.7f * fine)),
                 warmed = stoneColour + Colour{0.42f * ember_.r, 0.14f * ember_.g, 0.05f * ember_.b} * shine;
    return mixed(warmed, mixed(rock_ * 0.3f, heat(ember_, softly(0.10f, 0.0f, crack)), glowing), open);
}

/// Dark, so that one reads what glows: mouth, nostrils, and the skin around the eyes.
Colour LavaRhino::faceAt(Vec p) const {
    p.x = std::abs(p.x);
    const float temple = softly(0.20f, 0.10f, (p - eye).length()),
                socket = egg(p, eye + Vec{0.02f, 0, 0}, {0.060f, 0.045f, 0.095f}),
                breath = egg(p, {0.140f, -0.015f, 0.615f}, {0.045f, 0.038f, 0.055f});
    // Scaling the place by 1.3 makes the stones of the face smaller than those of the hide. The
    // warmest of three wins: a floor of 0.22, the nape, and the ring around the eyes.
    const Colour hide = hideAt(p * 1.3f, std::max({0.22f, 0.5f * softly(0.1f, -0.2f, p.z), 0.8f * temple}));
    return mixed(mixed(hide, rock_ * 0.2f, softly(0.016f, 0, socket)), heat(ember_, 0.45f),
                 softly(0.016f, -0.004f, std::min(breath, lipsOf(p))));
}

Still LavaRhino::makeHead() const {
    Still still = kneaded(skull, {0, -0.02f, 0.02f}, [&](Vec p) { return faceAt(p); });
    // Set while the kneaded skull is all there is, so that the first coat is still its own.
    still.coats[0].glow = 0.9f;
    const Coat hot = hornOf(rock_, ember_);
    still.add(horn({{0, 0.00f, 0.44f}, {0, 0.26f, 0.67f}, {0, 0.46f, 0.82f}, {0, 0.64f, 0.86f}}, 0.150f, hot));
    still.add(horn({{0, 0.12f, 0.25f}, {0, 0.32f, 0.33f}, {0, 0.52f, 0.32f}}, 0.105f, hot));
    still.add(blade({0, 0.26f, -0.26f}, {0, 0.95f, -0.3f}, 0.42f));
    const Coat iris = plain(ember_, 1.6f), core = plain({1, 0.93f, 0.6f}, 2.4f), shell = plain(rock_ * 1.1f),
               hollow = plain(mixed(rock_, ember_, 0.25f) * 0.6f);
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        const Vec slant = at(-0.008f, -0.026f, 0.062f);
        still.add(ball(at(eye.x, eye.y, eye.z), slant, at(0.004f, 0.022f, 0.008f), at(0.018f, 0, 0), iris));
        still.add(
            ball(at(eye.x + 0.006f, eye.y, eye.z), slant * 0.7f, at(0.002f, 0.010f, 0.004f), at(0.018f, 0, 0), core));
        const std::vector<Vec> ear = smooth(
            {at(0.15f, 0.18f, -0.15f), at(0.18f, 0.34f, -0.17f), at(0.205f, 0.50f, -0.22f), at(0.200f, 0.68f, -0.22f)});
        still.add(tube(ear, {.03f, .035f, .045f, .055f, .068f, .078f, .083f, .083f, .077f, .065f, .048f, .027f, .002f},
                       shell, 10, 0.5f));
        still.add(
            ball(at(0.198f, 0.475f, -0.180f), at(0.045f, 0, 0), at(0.010f, 0.130f, -0.02f), {0, 0, 0.026f}, hollow));
    }
    // Done last, so that skull, eyes, ears and horns widen together. All numbers above are in the
    // narrow measure: an eye placed at x 0.212 ends at 0.254.
    for (auto& corner : still.corners) corner.at.x *= 1.2f;  // broad enough to be told from ahead
    return still;
}

Still LavaRhino::blade(Vec root, Vec way, float length) const {
    // Sizes scale with `length`, and `way` should be about 1 long. The blade starts 0.15 of its
    // length behind the root, to be sunk in what bears it, and takes on 0.10, 0.45 and then the
    // whole of `back`, so that it bends ever more.
    const Vec back{0, -0.08f * length, -0.42f * length}, tip = root + way * length;
    return tube(smooth({root - way * (0.15f * length), root + way * (0.30f * length) + back * 0.10f,
                        root + way * (0.68f * length) + back * 0.45f, tip + back}),
                {.15f * length, .16f * length, .165f * length, .165f * length, .16f * length, .152f * length,
                 .14f * length, .125f * length, .107f * length, .086f * length, .062f * length, .035f * length, .002f},
                blade_, 16, 1.9f);
}

}  // namespace art
