/*
 * Builds a fire bird, or a blue one that can carry a rider, as one mesh for a motion and a moment.
 * The constructor makes the feather, down and eye textures once, in a Plumage that at() only
 * reads. at() first turns the motion into a few numbers (phase, blow, fall, beat, pitch), makes
 * from these a body frame of heart, back and ahead, and then hangs body, neck, head, wings, legs
 * and tail on that frame. A change to heart therefore moves all of them together, while some parts
 * add offsets along fixed axes.
 */
#include "art/figures/model/Phoenix.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;
Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

/// From the root of a feather to its tip.
struct Hues {
    Colour deep, bright, warm, gold;

    // deep lies at 0, bright at 0.5, warm at 0.8 and gold at 1; each stretch is scaled to run from
    // 0 to 1, so 0.65 gives (0.65 - 0.5) / 0.3 = 0.5, half bright and half warm.
    Colour along(float t) const {
        return t < 0.5f   ? mixed(deep, bright, t * 2)
               : t < 0.8f ? mixed(bright, warm, (t - 0.5f) / 0.3f)
                          : mixed(warm, gold, (t - 0.8f) * 5);
    }
};
const Hues fire{Colour::of(0x9c0c0c), Colour::of(0xd82008), Colour::of(0xf87810), Colour::of(0xffd048)},
    sky{Colour::of(0x0c2870), Colour::of(0x1460b8), Colour::of(0x28b0c8), Colour::of(0xffdc88)},
    jade{Colour::of(0x0c4858), Colour::of(0x0c8c7c), Colour::of(0x50dca4), Colour::of(0xffe490)};

/// A feather with its quill, from `from` to `to` of the bird's colours; its barbs part at the edge.
Coat feather(const Hues& hues, float from, float to, float torn) {
    constexpr int w = 24, h = 96;
    Picture vane(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const float v = (float(y) + 0.5f) / h, side = std::abs((float(x) + 0.5f) / w * 2 - 1);
            const float barb = 0.5f + 0.5f * std::sin((v * 13 - side * 1.1f) * circle);
            Colour c = hues.along(std::lerp(from, to, v)) * (0.86f + 0.14f * barb);
            if (side < 0.12f) c = mixed(c, hues.gold, 0.2f + 0.4f * to);
            else if (side > 0.78f) c = mixed(c, hues.gold, 0.35f * to);  // light comes through the edge
            vane.at(x, y) = pixelOf(c);
            // Cuts slits into the edge that follow the barbs: with torn 0.16 up to the outer 16%
            // goes where barb is 1, and nothing where it is 0. It must come after the colour,
            // which overwrites the whole pixel.
            if (side > 1 - torn * barb) vane.at(x, y).a = 0;
        }
    Coat coat{.colour = Texture::of(std::move(vane))};
    coat.glow = 0.15f * to;
    return coat;
}

/// Small feathers that lie over each other, each with a golden hem.
Coat down(Colour back, Colour hem) {
    constexpr int w = 96, h = 192, cell = 16;
    Picture skin(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const int row = y / (cell / 2);
            // Odd rows shift by 8 pixels, half a cell, as bricks do. The sizes hold 6 whole cells
            // and 24 rows, an even number, so the pattern meets itself at opposite borders.
            const float sx = float((x + row % 2 * cell / 2) % cell) / cell - 0.5f,
                        sy = float(y % (cell / 2)) / (cell / 2);
            // Negative inside a feather: in its middle (sx 0) the whole row belongs to it, at its
            // side (sx -0.5) it ends at sy 0.35, and below that lies the shadow.
            const float edge = sy - 1 + 2.6f * sx * sx;
            const float barbs = 0.82f + 0.18f * std::sin((sx * 9 + sy * 2) * pi) +
                                0.25f * (mottle(float(x) * 0.2f, float(y) * 0.2f, 4) - 0.5f);
            const Colour c =
                edge > 0 ? back * 0.5f : mixed(back * (1.1f - 0.3f * sy), hem, 0.7f * softly(-0.42f, -0.02f, edge));
            skin.at(x, y) = pixelOf(c * barbs);
        }
    Coat coat{.colour = Texture::of(std::move(skin))};
    coat.glow = 0.10f;
    return coat;
}

/// The eye at the end of a plume, as peacocks have them.
Coat plumeEye(const Hues& hues) {
    constexpr int size = 48;
    Picture eye(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // The centre sits at 0.55 of the height. The rings are tested from the inside out, so
            // the first limit above far decides.
            const float far = std::hypot((float(x) + 0.5f) / size * 2 - 1, ((float(y) + 0.5f) / size * 2 - 1.1f));
            eye.at(x, y) = pixelOf(far < 0.26f   ? Colour::of(0x104078)
                                   : far < 0.46f ? Colour::of(0x18b0a0)
                                   : far < 0.62f ? Colour::of(0xfff0b0)
                                   : far < 0.82f ? hues.bright
                                                 : hues.gold);
        }
    Coat coat{.colour = Texture::of(std::move(eye))};
    coat.glow = 0.25f;
    return coat;
}

Coat yielding(Coat coat, bool yields) {
    coat.yields = yields, coat.glow += yields ? 0.12f : 0;  // light comes through them from above
    return coat;
}

}  // namespace

/// All that it wears. Wings that carry somebody lie under him.
struct Phoenix::Plumage {
    Plumage(const Hues& hues, const Hues& train, bool bears)
        : great(yielding(feather(hues, 0.42f, 1, 0.16f), bears)),
          middle(yielding(feather(hues, 0, bears ? 0.60f : 0.42f, 0.1f), bears)),
          small(yielding(feather(hues, 0, 0.25f, 0.05f), bears)),
          plume(feather(train, 0, 0.80f, 0.5f)),
          crest(feather(train, 0.10f, 1, 0.2f)),
          body(down(hues.deep * 0.85f, hues.warm)),
          chest(down(hues.bright, hues.gold)),
          arm(yielding(chest, bears)),
          eyes(plumeEye(train)),
          horn(plain(hues.gold, 0.1f)) {}

    // Order matters twice: members are initialised in it, and arm copies chest, which must be
    // ready before; at() also unpacks them by position, so two swapped names would exchange coats
    // without an error.
    Coat great, middle, small, plume, crest, body, chest, arm, eyes, horn;
    Coat ink = plain(Colour::of(0x2a0808)), iris = plain(Colour::of(0xfff080), 0.6f),
         comb = plain(Colour::of(0xd81818), 0.1f);
};

// The first set colours body and wings, the second the plumes, crest and eyes of the train.
Phoenix::Phoenix(bool bears)
    : bears_(bears), worn_(std::make_shared<Plumage>(bears ? sky : fire, bears ? jade : fire, bears)) {}

// A motion that matches none of the names below gives the resting pose with slow breathing. With
// moment running from 0 to 1, blow rises to 1 at 0.5 and returns to 0, while fall grows as the
// square, 0.25 at half time.
Still Phoenix::at(const std::string& motion, float moment) const {
    const auto& [great, middle, small, plume, crest, body, chest, arm, eyes, horn, ink, iris, comb] = *worn_;
    const bool moves = motion == "walk" || motion == "run", strikes = motion == "attack" || motion == "magic",
               dies = motion == "death";
    // windows show it rising, with nobody on its back
    const bool soars = bears_ && motion == "walk", bears = bears_ && !soars;
    // breathing goes back the way it came, flight goes round
    const float phase = (moves ? circle : pi) * moment, blow = strikes ? std::sin(pi * moment) : 0,
                fall = dies ? moment * moment : 0;
    const float beat = std::cos(phase) * (moves ? 0.42f : 0.15f) + 0.45f * blow - 0.5f * fall;
    const float upright = soars ? 0.8f : moves ? 0.75f : 1.32f - 0.6f * blow;
    const float pitch = std::lerp(bears ? 0.12f : upright, 0.05f, fall);
    // Two unit vectors at right angles: at pitch 0 ahead points along z and back straight up; at
    // 1.32, the fire bird at rest, ahead points almost upward.
    const Vec back{0, std::cos(pitch), -std::sin(pitch)}, ahead{0, std::sin(pitch), std::cos(pitch)};
    const Vec heart =
        bears ? Vec{0, 0.52f + 0.02f * std::sin(phase), 0}
              : Vec{0, std::lerp((soars ? 0.8f : 1.30f) + 0.06f * std::sin(phase) - 0.1f * blow, 0.14f, fall),
                    0.25f * blow};
    // Turns body measures into places: x to the side, up out of the back, far toward the neck.
    const auto at = [&](float x, float up, float far) { return heart + Vec{x, 0, 0} + back * up + ahead * far; };

    Still still = tube(
        smooth({at(0, 0, -0.36f), at(0, 0, -0.24f), at(0, -0.01f, -0.06f), at(0, -0.02f, 0.12f), at(0, 0.01f, 0.25f)}),
        {0.02f, 0.045f, 0.07f, 0.095f, 0.115f, 0.13f, 0.143f, 0.152f, 0.156f, 0.155f, 0.15f, 0.14f, 0.125f, 0.11f,
         0.095f, 0.08f, 0.066f},
        body, 14);
    // the neck rises like a swan's
    const float nod = -0.10f * blow - 0.3f * fall, swing = 0.02f * std::sin(phase);
    // The rise is added along the fixed axes, not the body's, so tilting the body does not tilt
    // the neck's reach; fall lowers it.
    const Vec skull = at(swing, 0, 0.28f) + Vec{0, std::lerp(bears ? 0.44f : 0.34f, 0.05f, fall) + nod,
                                                (bears ? 0.36f : 0.17f) + 0.25f * blow + 0.2f * fall};
    still.add(tube(smooth({at(0, 0, 0.10f), at(0, 0.02f, 0.25f), mix(at(0, 0, 0.30f), skull, 0.45f) - Vec{0, 0, 0.05f},
                           skull - Vec{0, 0.01f, 0.01f}},
                          5),
                   {0.13f, 0.126f, 0.12f, 0.114f, 0.108f, 0.10f, 0.092f, 0.085f, 0.079f, 0.074f, 0.07f, 0.067f, 0.065f,
                    0.065f, 0.066f, 0.068f},
                   chest, 12));

    // the head looks ahead
    const float look = -0.10f - 0.35f * blow;
    const auto way = [&](float x, float y, float z) { return turned({x, y, z}, {1, 0, 0}, -look); };
    // Head parts are placed from skull with the tilt of look alone, so they ignore the body's
    // pitch and keep together when the neck moves.
    const auto on = [&](float x, float y, float z) { return skull + way(x, y, z); };
    still.add(ball(on(0, 0.01f, 0.01f), way(0.078f, 0, 0), way(0, 0.078f, 0), way(0, 0, 0.098f), chest));
    // Only the lower bill uses gape, which grows from 0.012 to 0.062 at the height of a strike.
    const float gape = 0.012f + 0.05f * blow;
    still.add(tube({on(0, 0.01f, 0.07f), on(0, 0.008f, 0.13f), on(0, -0.016f, 0.175f), on(0, -0.062f, 0.196f)},
                   {0.05f, 0.042f, 0.027f, 0.003f}, horn, 8));
    still.add(tube({on(0, -0.025f, 0.07f), on(0, -0.03f - gape, 0.13f), on(0, -0.04f - gape, 0.17f)},
                   {0.032f, 0.02f, 0.003f}, horn, 7));
    still.add(
        tube({on(0, -0.05f, 0.08f), on(0, -0.10f, 0.085f), on(0, -0.13f, 0.07f)}, {0.012f, 0.022f, 0.004f}, comb, 7));
    for (const float side : {-1.f, 1.f}) {
        still.add(
            ball(on(side * 0.066f, 0.026f, 0.055f), way(0.018f, 0, 0), way(0, 0.023f, 0), way(0, 0, 0.026f), iris));
        still.add(
            ball(on(side * 0.078f, 0.026f, 0.062f), way(0.011f, 0, 0), way(0, 0.013f, 0), way(0, 0, 0.014f), ink));
        still.add(leaf({on(side * 0.05f, 0.05f, 0.10f), on(side * 0.085f, 0.062f, 0.05f),
                        on(side * 0.10f, 0.09f, -0.04f), on(side * 0.11f, 0.15f, -0.13f)},
                       {0.006f, 0.016f, 0.018f, 0.002f}, Vec{side, 0.4f, 0}, crest));
    }
    for (int i = -2; i <= 2; ++i) {  // a crown of feathers like flames
        const float out = float(i) * 0.045f, high = (bears ? 0.7f : 1.f) * (0.30f - 0.035f * float(i * i)),
                    wave = 0.015f * std::sin(phase + float(i));
        still.add(leaf(
            {on(out * 0.4f, 0.05f, 0.04f), on(out, 0.05f + high * 0.55f, 0),
             on(out * 1.7f, 0.05f + high * 0.9f, -0.10f + wave), on(out * 2.4f, 0.05f + high * 0.92f, -0.24f + wave),
             on(out * 2.8f, 0.05f + high * 1.05f, -0.33f + wave)},
            {0.014f, 0.026f, 0.036f, 0.026f, 0.002f}, Vec{1, 0.2f, 0.7f}, crest));
    }
    for (int i = 0; i < 14; ++i) {  // a collar where the neck begins
        const float angle = circle * float(i) / 14, x = std::sin(angle), up = std::cos(angle);
        const Vec out = Vec{x, 0, 0} + back * up, root = at(0, 0.02f, 0.22f) + out * 0.09f;
        still.add(leaf({root, root + out * 0.05f - ahead * 0.08f, root + out * 0.065f - ahead * 0.20f},
                       {0.022f, 0.038f, 0.004f}, out, small));
    }

    for (const float side : {-1.f, 1.f}) {
        // an arm that rises from the shoulder, bends at its wrist and carries three rows of feathers
        const float wide = bears ? 0.84f : 1;
        const float raised = soars ? 1.15f + 0.25f * beat : 0.30f + (bears ? 0.8f : 1.f) * beat;
        // With raised at 0 the wing points straight out to its side; as raised grows it turns
        // toward back, and face turns with it.
        const Vec out =
            Vec{side * std::cos(raised), 0, 0} + back * (std::sin(raised) * 0.8f) + ahead * (0.12f * std::sin(raised));
        const Vec face = Vec{side * -std::sin(raised), 0, 0} + back * std::cos(raised);
        // The centre line of the wing, t from 0 at the shoulder to 1 at the tip. The forward part
        // is curved: in the bearing pose it ends at 0.30 - 0.62 = -0.32, swept back, otherwise at
        // 0.86 - 0.62 = 0.24, both before wide scales them.
        const auto bone = [&](float t) {
            // t squared holds the shoulder still and lets the tip trail most.
            const float lag = 0.16f * std::sin(phase) * t * t * (moves ? 1.f : 0.4f);
            return at(side * 0.09f, 0.06f, 0.12f) +
                   (out * (0.74f * t) + ahead * ((bears ? 0.30f : 0.86f) * t - 0.62f * t * t)) * wide + face * lag;
        };
        addPlumage(still, bone, {out, ahead, face},
                   {{{0.86f * wide, 0.066f * wide, 0.030f, great},
                     {0.46f * wide, 0.060f * wide, 0.015f, middle},
                     {0.24f * wide, 0.050f * wide, 0, small}}});
        still.add(tube({bone(0), bone(0.3f), bone(0.65f), bone(1)}, {0.055f, 0.045f, 0.034f, 0.012f}, arm, 9));

        // legs with talons
        const Vec hip = at(side * 0.07f, -0.10f, -0.08f),
                  knee =
                      hip + (bears ? Vec{side * 0.02f, -0.08f, 0.04f} : Vec{side * 0.02f, -0.13f, 0.07f + 0.1f * blow}),
                  foot = knee + (bears ? Vec{0, -0.07f, -0.17f} : Vec{0, -0.15f, -0.03f + 0.22f * blow});
        still.add(tube({hip, mix(hip, knee, 0.5f), knee}, {0.06f, 0.05f, 0.024f}, body, 9));
        still.add(tube({knee, foot}, {0.020f, 0.017f}, horn, 7));
        for (int i = -1; i <= 2; ++i) {
            const Vec toe = i == 2 ? Vec{0, -0.2f, -0.8f} : Vec{0.5f * float(i), -0.35f, 0.85f};
            still.add(tube({foot, foot + toe * 0.055f, foot + toe * 0.08f - Vec{0, 0.035f, 0}},
                           {0.016f, 0.013f, 0.002f}, horn, 6));
        }
    }

    // plumes that stream behind, the middle ones the longest, each with an eye
    for (int i = 0; i < 7; ++i) {
        // spread runs from -1 to 1, so lengths go from 1.25 outside to 1.85 in the middle; soaring
        // cuts them to 0.85 and about 1.26.
        const float spread = float(i - 3) / 3, length = (soars ? 0.68f : 1) * (1.85f - 0.60f * std::abs(spread));
        std::vector<Vec> points;
        std::vector<float> widths;
        const float stream = moves ? 0.75f : 0.62f;
        for (int k = 0; k <= 12; ++k) {
            // The factor t keeps the root still, and t inside the sine lets the wave run along the
            // plume.
            const float t = float(k) / 12, wave = 0.10f * std::sin(phase + t * 4.5f + spread * 2) * t;
            const Vec way =
                bears ? Vec{0, 0.05f + (0.95f - 0.75f * std::abs(spread)) * t - 0.62f * t * t + 0.9f * wave, -0.85f}
                      : -ahead * (1 - stream * t * 0.55f) + Vec{0, 0.42f * t * t, -stream * t};
            Vec p = at(0, 0, -0.32f) + Vec{spread * (0.20f + 0.75f * t) * t * 0.95f + wave, 0, 0} * length +
                    way * (t * length * 0.9f);
            // Keeps plumes off the floor, each with its own lowest height from 0.03 to 0.09, so
            // that those lying down do not fall into one plane.
            p.y = std::max(p.y, 0.03f + 0.01f * float(i));
            points.push_back(p);
            widths.push_back(0.030f + 0.075f * std::sin(pi * std::min(1.f, 0.1f + t * 0.85f)));
        }
        still.add(leaf(points, widths, Vec{0, 0.6f, 0.8f}, plume, 0.2f));
        // points has 13 entries, so 10 is two steps before the end; this gives the direction in
        // which the eye continues the plume. Change it along with the number of steps.
        const Vec end = points.back(), on_ = (end - points[10]).unit();
        still.add(leaf({end - on_ * 0.10f, end - on_ * 0.06f, end, end + on_ * 0.08f, end + on_ * 0.14f},
                       {0.01f, 0.062f, 0.085f, 0.060f, 0.004f}, Vec{0, 0.6f, 0.8f}, eyes, 0.15f));
    }
    for (int i = 0; i < 9; ++i) {  // a fan over their roots
        // Nine directions from -0.96 to 0.96 radians around the tail's, for short leaves that
        // cover where the plumes begin.
        const float angle = (float(i) - 4) * 0.24f;
        const Vec along = (-ahead * std::cos(angle) + Vec{std::sin(angle), 0, 0}).unit(), root = at(0, 0.03f, -0.26f);
        still.add(leaf({root, root + along * 0.16f, root + along * 0.34f, root + along * 0.44f},
                       {0.025f, 0.052f, 0.046f, 0.004f}, back, middle));
    }
    return still;
}

}  // namespace art
