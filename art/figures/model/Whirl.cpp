/*
 * Builds a funnel of sand or mist from nested surfaces around one bent axis that runs from the
 * waist, t = 0, to the ground, t = 1. The axis and the radius give a point for any angle, height
 * and share of the width, and the core, layers, veils and grains are placed through it. One streak
 * pattern shapes and colours the surfaces. The turn moves all of it, and the parts repeat after
 * half a circle, so the drawings form a closed loop.
 */
#include "art/figures/model/Whirl.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"

namespace art {
namespace {

constexpr float circle = 2 * std::numbers::pi_v<float>;

/// How much flies at a place: long streaks that sink as they run around. Both halves are alike, so that half a turn
/// leads back to the first drawing. From afar the finest would be noise.
float streaks(float u, float v, bool close) {
    // Angles are in whole turns. The factors of u must stay even: adding 0.5 to u then adds whole
    // turns, and nothing changes.
    const auto wave = [](float angle) { return std::sin(circle * angle); };
    const float coarse = 0.5f + 0.24f * wave(2 * u + 4 * v + 0.30f * wave(2 * u - 3 * v)) +
                         0.16f * wave(4 * u + 11 * v + 0.28f * wave(2 * u + 5 * v + 0.2f));
    // The coarse waves stay within 0.1 and 0.9, and the finest adds at most 0.1 either way, so the
    // result stays within 0 and 1.
    return close ? coarse + 0.10f * wave(6 * u + 37 * v + 0.40f * wave(4 * u + 9 * v + 0.6f)) : coarse;
}

Finish flying(Colour colour, float dense) { return {.colour = colour, .shine = 0.07f, .matt = true, .dense = dense}; }

}  // namespace

Vec Whirl::axis(float t) const {
    // The bend is zero at the waist, so the funnel stays attached there while its lower part
    // circles with the turn.
    const float bend = 0.085f * std::sin(2.6f * t) * t, angle = circle * (turn + 0.55f * t);
    return {waist.x * (1 - t) + bend * std::cos(angle), waist.y * (1 - t) + 0.01f,
            waist.z * (1 - t) + bend * std::sin(angle) - lag * t * t};
}

/// It swells below the belt, then narrows down to the ground.
float Whirl::radius(float t) const {
    // Needs t of at most 1: slightly beyond it the base of the power turns negative and the result
    // is no number.
    return std::lerp(wide, 0.31f, softly(0, 0.20f, t)) * std::pow(1 - 0.97f * t, 0.80f) + 0.016f;
}

Vec Whirl::at(float angle, float t, float share) const {
    const float r = radius(t) * share;
    return axis(t) + Vec{r * std::cos(angle), 0, r * std::sin(angle)};
}

void Whirl::addLayer(Sculpture& s, float share, float dense, float gaps, float light) const {
    const auto crowd = [=, *this](float u, float v) {
        return streaks(u + 0.5f * turn + share, v + 0.7f * share, close);
    };
    // Dense streaks also bulge outward, from 0.90 to 1.12 of the share. For the inner layer, 0.86,
    // that is 0.77 to 0.96, which stays outside the core at 0.62.
    s.drift(
        close ? 90 : 30, close ? 72 : 28,
        [=, *this](float u, float v) { return at(circle * u, v, share * (0.90f + 0.22f * crowd(u, v))); },
        [=, *this](float u, float v) {
            const float much = crowd(u, v), fades = softly(0, 0.10f, v);
            return flying(mixed(deep, pale, std::clamp(light + 1.1f * (much - 0.5f), 0.f, 1.f)),
                          dense * softly(gaps - 0.16f, gaps + 0.16f, much) * fades);
        });
}

/// What has left it flies around it in long thin veils.
void Whirl::addStreams(Sculpture& s) const {
    constexpr int count = 18;
    for (int i = 0; i < count; ++i) {
        const int pair = i / 2;
        // Two of a pair share their chances and stand half a circle apart. When turn goes from 0
        // to 1 each takes the other's place.
        const float start = circle * (0.5f * float(i % 2) + 0.19f * float(pair) - 0.5f * turn),
                    high = 0.01f + 0.80f * (float(pair) + chance(pair, 1)) / (count / 2),
                    out = 1.06f + 0.16f * chance(pair, 2), sweep = 1.5f + 1.3f * chance(pair, 3),
                    thick = 0.012f + 0.022f * chance(pair, 4), light = 0.35f + 0.5f * chance(pair, 7);
        s.drift(
            close ? 40 : 16, close ? 12 : 8,
            [=, *this](float u, float v) {
                // The clamp keeps about 6% of the thickness at the tips, so that the tube doesn't
                // shrink to a point.
                const float body = thick * std::sin(0.5f * circle * std::clamp(v, 0.02f, 0.98f)),
                            angle = start - sweep * v, beside = 0.6f * body * std::cos(circle * u);
                // The lowest veils could run past the ground, as 0.81 + 0.20 = 1.01, hence the
                // limit of 1.
                return at(angle, std::min(1.f, high + 0.20f * v), out + 0.34f * v * v) +
                       Vec{beside * std::cos(angle), body * std::sin(circle * u), beside * std::sin(angle)};
            },
            [=, *this](float, float v) {
                return flying(mixed(deep, pale, light), 0.75f * std::sin(0.5f * circle * v));
            });
    }
}

/// What is too heavy for it to hide.
void Whirl::addGrains(Sculpture& s) const {
    constexpr int count = 16;
    for (int i = 0; i < count; ++i) {
        const int pair = i / 2;
        const float angle = circle * (0.5f * float(i % 2) + 0.23f * float(pair) - 0.5f * turn),
                    r = 0.006f + 0.008f * chance(pair, 11);
        s.ball(at(angle, 0.08f + 0.78f * chance(pair, 10), 1.06f + 0.26f * chance(pair, 12)), {r, 0.8f * r, 1.2f * r},
               plain(mixed(deep, pale, 0.6f * chance(pair, 13)), 0.1f));
    }
}

/// Where it touches the ground dust rolls away from it, torn by the same wind.
void Whirl::addCloud(Sculpture& s) const {
    for (const float high : {0.055f, 0.10f, 0.15f}) {
        // Hides the member of the same name. Lower rolls reach farther: 0.41 at a height of 0.055,
        // but 0.26 at 0.15.
        const float wide = 0.50f - 1.6f * high;
        const auto crowd = [=, *this](float u, float v) {
            return streaks(u + 0.5f * turn + 5 * high, 0.35f * v, close);
        };
        s.drift(
            close ? 24 : 12, close ? 64 : 28,
            [=, *this](float u, float v) {
                // The streaks are read at a fixed v, so each direction keeps one reach and only
                // the rim is ragged.
                const float r = 0.03f + wide * v * (0.80f + 0.40f * crowd(u, 1)), angle = circle * u;
                // The power moves the crest inward, to v of about 0.31, with a long slope beyond
                // it.
                return axis(1) + Vec{r * std::cos(angle), high * std::sin(0.5f * circle * std::pow(v, 0.6f)) + 0.01f,
                                     r * std::sin(angle)};
            },
            [=, *this](float u, float v) {
                const float much = crowd(u, v);
                return flying(mixed(deep, pale, 0.30f + 0.5f * much),
                              0.85f * softly(0.10f, 0.75f, much) * softly(1, 0.35f, v));
            });
    }
}

/// One cannot see through the midst of it, and it throws a shadow.
void Whirl::addCore(Sculpture& s) const {
    s.shell(
        close ? 60 : 20, close ? 48 : 18, [=, *this](float u, float v) { return at(circle * u, v, 0.62f); },
        [=, *this](float u, float v) {
            return flying(mixed(deep * 0.7f, pale, 0.7f * streaks(u + 0.5f * turn, v, close)), 1);
        });
}

void Whirl::addTo(Sculpture& s) const {
    addCore(s);
    addLayer(s, 0.86f, 0.90f, 0.36f, 0.45f);
    addLayer(s, 1.06f, 0.70f, 0.58f, 0.70f);
    addStreams(s);
    addGrains(s);
    addCloud(s);
}

}  // namespace art
