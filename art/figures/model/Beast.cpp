/*
 * Builds a four-legged animal from a table of measurements, so that one routine serves many kinds.
 * `stanceOf` turns an action and its time into a `Stance`, and `beastIn` reads nothing else about
 * the movement. Parts fixed to the trunk pass through `on`, which rears and shifts them; feet are
 * set in the figure's own space and the knees are found between hip and foot. The head grows from
 * the neck's end, with ears, horns and the like added where their size is above 0. The fall comes
 * last because it must turn the finished figure.
 */
#include "art/figures/model/Beast.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Pose.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>, turn = 2 * pi;

/// How the animal holds itself.
struct Stance {
    // Phase counts whole cycles, not radians: 0.5 is half a cycle. Stride and lift are lengths.
    float stride = 0, lift = 0, phase = 0;  // of the legs
    bool gallops = false;
    Vec body;  // moved by this
    // `rear` is an angle in radians about the hips and `headDown` one taken from the neck's rise;
    // `wag` swings between -1 and 1, and `fall` goes from 0 to 1.
    float rear = 0, headDown = 0, mouth = 0, wag = 0, fall = 0;
};

// The wave has the same value at 0 and 1, so standing, walking and running repeat without a jump.
// Fields left out of a stance keep their zeros, and those named must follow the order of
// declaration.
Stance stanceOf(const std::string& action, float t) {
    const float wave = std::sin(t * turn);
    if (action == "walk")
        return {.stride = 0.15f, .lift = 0.07f, .phase = t, .body = {0, 0.01f * wave, 0}, .wag = wave};
    if (action == "run")
        return {.stride = 0.30f,
                .lift = 0.13f,
                .phase = t,
                .gallops = true,
                .body = {0, 0.05f * std::sin(t * turn + 1), 0},
                .rear = 0.10f * std::sin(t * turn + 2),
                .headDown = 0.2f,
                .wag = 0.3f * wave};
    if (action == "attack" || action == "magic") {
        // The animal draws back first, furthest at about 0.23 and done by 0.45. The strike starts
        // at 0.35, so the two overlap, peaks near 0.64 and is over by 0.94. Both are 0 at either
        // end, which lets the attack begin and finish in the resting stance.
        const float back = std::sin(pi * std::clamp(t * 2.2f, 0.f, 1.f)),
                    strike = std::sin(pi * std::clamp((t - 0.35f) * 1.7f, 0.f, 1.f));
        return {.body = {0, 0.08f * back, 0.34f * strike - 0.12f * back},
                .rear = 0.42f * back - 0.10f * strike,
                .headDown = 0.55f * strike - 0.2f * back,
                .mouth = strike + 0.5f * back};
    }
    if (action == "hurt") return {.body = {0, -0.04f, -0.10f}, .rear = 0.12f, .headDown = -0.3f, .mouth = 0.6f};
    // The fall is complete at about 0.87 of the time, and the body lies still on its side for the
    // rest.
    if (action == "dead")
        return {.body = {0, -0.05f * t, 0}, .headDown = 0.4f * t, .mouth = 0.4f, .fall = std::min(1.f, t * 1.15f)};
    // Standing, and also any action whose name matches none above.
    return {.body = {0, 0.008f * wave, 0}, .headDown = 0.05f * wave, .wag = wave};
}

}  // namespace

Sculpture beastIn(const Beast& b, const std::string& action, float moment) {
    const Stance st = stanceOf(action, moment);
    Sculpture s;
    // Captures by value, so the surface keeps its own copy of the measurements. The tests run in
    // order and a later one wins: a spot paints over a stripe. `stripes` and `spots` act as
    // switches here, their size beyond 0 changing nothing.
    const Surface coat = [=](float u, float v) {
        const float top = 0.5f + 0.5f * std::sin(u * turn);  // 1 along the back
        Colour c = top > 0.22f ? b.fur * (0.86f + 0.2f * top) : b.belly;
        if (b.stripes > 0 && top > 0.15f && std::sin(v * 42 + 3 * std::sin(u * turn * 2)) > 0.45f) c = b.dark;
        if (b.spots > 0 && top > 0.4f && noise(u * 18, v * 14, 2) > 0.72f) c = b.belly;
        if (top > 0.985f && b.stripes == 0) c = b.dark;
        return Finish{c * (0.93f + 0.14f * noise(u * 60, v * 26, 1)), 0.1f};
    };
    const Surface dark =
                      [=](float, float) {
                          return Finish{b.dark, 0.2f};
                      },
                  fur = [=](float, float) {
                      return Finish{b.fur, 0.1f};
                  };
    const Surface horn = [](float, float) { return Finish{{0.93f, 0.88f, 0.74f}, 0.5f}; };

    const float half = b.length * 0.42f;
    const auto on = [&](Vec v) {  // a place of the trunk, which may rear up on the hind legs
        // Turns about the hips and then shifts: the point at `b.height` and `-half` keeps its
        // place but for `st.body`, and the further forward a point lies, the higher it rises.
        return turned(v - Vec{0, b.height, -half}, {1, 0, 0}, -st.rear) + Vec{0, b.height, -half} + st.body;
    };
    s.limb({on({0, b.height, -half}), on({0, b.height + 0.02f, -half * 0.5f}), on({0, b.height - 0.02f, 0}),
            on({0, b.height, half * 0.55f}), on({0, b.height + 0.03f, half})},
           {b.girth * 0.86f, b.girth * 1.02f, b.girth * 0.92f, b.girth * 1.14f, b.girth * 0.84f}, coat);

    for (int leg = 0; leg < 4; ++leg) {
        const bool isFront = leg < 2;
        const float side = leg % 2 ? 1.f : -1.f;
        // Legs 0 and 1 are the front pair, odd ones stand at positive x. In a walk the diagonal
        // pairs go together, 0 with 3 and 1 with 2, half a cycle apart. In a gallop the front pair
        // leads and the hind pair follows by 0.45, with 0.08 between the two legs of a pair.
        const float offset =
            st.gallops ? (isFront ? 0.f : 0.45f) + (leg % 2 ? 0.08f : 0.f) : (isFront == (leg % 2 == 0) ? 0.f : 0.5f);
        const float a = (st.phase + offset) * turn, swing = std::max(0.f, std::sin(a));
        const Vec hip = on({side * b.girth * 0.62f, b.height - 0.03f, isFront ? half * 0.78f : -half * 0.82f});
        // Set without `on`, so that the foot stays down while the trunk sways. The negative cosine
        // moves it forward just while `swing` is above 0, and back when it is on the ground.
        Vec foot{side * b.girth * 0.66f, 0.04f,
                 (isFront ? half * 0.80f : -half * 0.86f) - st.stride * std::cos(a) * (st.stride > 0)};
        foot.y += st.lift * swing;
        // Forefeet leave the ground when the animal truly rears. The run sways by 0.10 at most and
        // does not pass this limit; being hurt, with 0.12, does and lifts them by 0.09.
        if (isFront && st.rear > 0.1f) foot = foot + Vec{0, st.rear * 0.75f, 0.12f + st.body.z};
        if (!isFront) foot.z += st.body.z * 0.25f;
        // Two such halves make 1.12 of the height, more than the upright way from hip to foot,
        // which leaves the knee a bend at rest. Front knees go forward, hind ones backward.
        const float reach = b.height * 0.56f;
        const Vec knee = bend(hip, foot, reach, reach, {0, 0, isFront ? 0.6f : -1.f});
        const float thick = b.girth * (isFront ? 0.36f : 0.44f);
        s.limb({hip, mix(hip, knee, 0.5f), knee}, {thick * 1.25f, thick, thick * 0.62f}, fur);
        s.limb({knee, foot}, {thick * 0.6f, thick * 0.46f}, b.hoofs > 0 ? fur : dark);
        s.limb({foot + Vec{0, 0, -0.01f}, foot + Vec{0, -0.008f, thick * 0.8f}}, {thick * 0.55f, thick * 0.5f}, dark);
    }

    if (b.saddle > 0) {
        std::vector<Ring> blanket;
        for (int i = 0; i <= 4; ++i) {
            // Runs from -0.495 to 0.405 of `half`, a little nearer the rump than the neck.
            const float z = half * (float(i) / 4 - 0.55f) * 0.9f, r = b.girth * (1.06f + 0.04f * b.saddle);
            blanket.push_back({on({0, b.height - 0.01f, z}), {r, 0, 0}, {0, r, 0}});
        }
        s.tube(blanket, [=](float u, float v) {
            const bool edge = v < 0.12f || v > 0.88f || std::sin(u * turn) < -0.25f;
            return Finish{edge ? Colour{1, 0.8f, 0.35f} : b.cloth, edge ? 0.6f : 0.1f};
        });
        for (const float z : {0.16f, -0.2f})  // pommel and back of the saddle
            s.ball(on({0, b.height + b.girth * 1.08f, half * z * 1.6f - half * 0.1f}), {b.girth * 0.6f, 0.045f, 0.045f},
                   dark);
    }

    // neck and head
    const float rise = b.lift * pi / 2 - st.headDown;
    // A lift of 0.6 gives 54 degrees before `headDown` is taken off. The neck follows half of the
    // rearing, so it does not tip right back.
    const Vec way = turned({0, std::sin(rise), std::cos(rise)}, {1, 0, 0}, -st.rear * 0.5f);
    const Vec root = on({0, b.height + b.girth * 0.35f, half * 0.95f}), skull = root + way * b.neck;
    s.limb({root - way * 0.05f, mix(root, skull, 0.5f), skull}, {b.girth * 0.78f, b.girth * 0.60f, b.head * 0.82f},
           coat);
    const float look = -0.22f - st.headDown * 0.5f;
    // Unit axes of the head, square to each other, on which the features below are laid out. They
    // leave `st.rear` out: the face goes on looking ahead when the trunk rears.
    const Vec ahead{0, std::sin(look), std::cos(look)}, up{0, std::cos(look), -std::sin(look)}, left{1, 0, 0};
    s.ball(skull, left * b.head, up * (b.head * 0.95f), ahead * (b.head * 1.15f), fur);
    const Vec nose = skull + ahead * (b.head * 0.7f + b.snout) - up * (b.head * 0.28f);
    s.limb({skull + ahead * (b.head * 0.5f) - up * (b.head * 0.1f), nose}, {b.head * 0.66f, b.head * 0.40f}, fur);
    // The chin hangs 0.24 of the head's size below the nose with the mouth shut and 0.84 with
    // `mouth` at 1.
    const Vec chin = nose - up * (b.head * (0.24f + 0.6f * st.mouth)) - ahead * 0.03f;
    s.limb({skull - up * (b.head * 0.5f) + ahead * (b.head * 0.3f), chin}, {b.head * 0.4f, b.head * 0.24f},
           [=](float, float) { return Finish{b.belly}; });
    s.ball(nose + ahead * (b.head * 0.3f) + up * (b.head * 0.15f), {b.head * 0.17f, b.head * 0.14f, b.head * 0.14f},
           dark);
    for (const float side : {-1.f, 1.f}) {
        const Vec eye = skull + left * (side * b.head * 0.66f) + up * (b.head * 0.34f) + ahead * (b.head * 0.82f);
        s.ball(eye, {b.head * 0.17f, b.head * 0.17f, b.head * 0.17f}, [=](float, float) {
            return Finish{b.eyes, 0.8f, 0.6f};
        });
        // The shared root of ears, horns and antlers; a beast may have several of them at once.
        const Vec ear = skull + left * (side * b.head * 0.62f) + up * (b.head * 0.75f);
        if (b.ears > 0)
            s.limb({ear, ear + up * b.ears + left * (side * b.ears * 0.35f)}, {b.ears * 0.36f, 0.006f}, fur);
        if (b.horns > 0)
            s.limb({ear, ear + up * (b.horns * 0.5f) + left * (side * b.horns * 0.35f),
                    ear + up * b.horns + ahead * (b.horns * 0.25f) + left * (side * b.horns * 0.25f)},
                   {b.head * 0.26f, b.head * 0.2f, 0.006f}, horn);
        if (b.antlers > 0) {
            const Vec fork =
                ear + up * (b.antlers * 0.5f) + left * (side * b.antlers * 0.3f) - ahead * (b.antlers * 0.15f);
            const Vec top = fork + up * (b.antlers * 0.5f) + left * (side * b.antlers * 0.2f);
            s.limb({ear, fork, top}, {0.02f, 0.017f, 0.006f}, horn);
            s.limb({fork, fork + up * (b.antlers * 0.2f) + ahead * (b.antlers * 0.4f)}, {0.015f, 0.005f}, horn);
            s.limb({mix(fork, top, 0.5f), mix(fork, top, 0.5f) + up * (b.antlers * 0.25f) + ahead * (b.antlers * 0.3f)},
                   {0.013f, 0.005f}, horn);
        }
        if (b.tusks > 0)
            s.limb({nose - up * (b.head * 0.1f) + left * (side * b.head * 0.36f),
                    nose + left * (side * b.head * 0.62f) + up * b.tusks + ahead * (b.tusks * 0.4f)},
                   {b.head * 0.13f, 0.005f}, horn);
    }
    if (b.mane > 0)
        for (int i = 0; i < 7; ++i) {
            const float t = float(i) / 6;
            // Seven places from the neck's root to above the skull, with three locks at each: one
            // in the middle and one to either side.
            const Vec at = mix(root - way * 0.06f, skull + up * (b.head * 0.7f), t);
            const Vec back = (up * 0.8f - ahead * 0.9f).unit();
            for (const float side : {-0.5f, 0.f, 0.5f})
                s.limb({at, at + back * (b.mane * 0.7f) + left * (side * b.mane),
                        at + back * b.mane - Vec{0, b.mane * 0.6f, 0} + left * (side * b.mane * 1.6f)},
                       {b.mane * 0.36f, b.mane * 0.3f, 0.005f}, dark);
        }
    for (int i = 0; i < int(b.tails); ++i) {
        // Spreads several tails from -1 to 1. Three of them get -1, 0 and 1 and the heights 0.40,
        // 0.75 and 0.40. A single tail is handled apart, as the divisor would be 0.
        const float spread = b.tails > 1 ? (float(i) / (b.tails - 1) - 0.5f) * 2 : 0;
        const float sway = 0.14f * st.wag + spread * 0.55f,
                    high = b.tails > 1 ? 0.75f - 0.35f * std::abs(spread) : 0.1f;
        const Vec base = on({0, b.height + b.girth * 0.4f, -half - b.girth * 0.6f});
        // The offsets are shares of `b.tail`, so that a longer tail keeps its curve.
        s.limb({base, base + Vec{sway * 0.4f, 0.12f + high * 0.3f, -0.35f} * b.tail,
                base + Vec{sway, high * 0.8f, -0.7f} * b.tail,
                base + Vec{sway * 1.5f, high * 1.25f - 0.12f, -0.95f} * b.tail},
               {b.bush * 0.6f, b.bush, b.bush * 1.15f, b.bush * 0.2f}, [=](float, float v) {
                   return Finish{v > 0.72f ? (b.tails > 1 ? b.belly : b.dark) : b.fur, 0.1f};
               });
    }
    // Tips the figure by up to about 85 degrees about a line near the ground, beside the middle.
    if (st.fall > 0) s.turn({0, 0, 1}, st.fall * pi * 0.47f, {b.girth * 0.6f, 0.03f, 0});
    return s;
}

}  // namespace art
