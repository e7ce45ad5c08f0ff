/*
 * Builds the title sheet's dragon and puts it on the stage in pieces: body, crest, head, hair and
 * one clawed leg. All but the head are bars swept along lists of girths, each with a skin that
 * colours a point by its place around (u) and along (v) the bar. The head's pose is fixed first,
 * since neck, mane, beard and whiskers take their roots from it. The crest reads the corners of
 * the finished body, so the body has to be built before it.
 */
#include "art/sheets/title/Dragon.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/sheets/title/DragonHead.h"

namespace art {
namespace {

using clay::mixed;

const Colour root = Colour::of(0x4a1210), ember = Colour::of(0xd85c20), bright = Colour::of(0xffb050);

/// A lock of hair, lit at its end as if it burned.
void addHair(Stage& stage, const std::vector<Girth>& way, Colour tip, float glow) {
    // The colour ripples between 0.75 and 1.25 of its strength about six times around the bar (19
    // / pi), which reads as single hairs. Glow grows with v, so the root stays dark where it meets
    // the skin.
    stage.add(barOf(way, 6, 8), [&](Seen& seen, float u, float v, Vec) {
        seen.color = mixed(root, tip, v) * (0.75f + 0.5f * std::abs(std::sin(u * 19)));
        seen.gloss = 0.5f, seen.glow = glow * v;
    });
}

/// Scales above, broad plates below; `across` and `rows` count the scales.
Stage::Skin hide(float across, float rows) {
    // u is 0.25 along the middle of the belly and 0.75 along the spine, where addCrest looks for
    // it. Keep `across` a whole number, or the scales won't meet where u wraps from 1 to 0.
    return [=](Seen& seen, float u, float v, Vec along) {
        u -= std::floor(u);
        if (const float side = std::abs(u - 0.25f); side < 0.12f) {
            // A plate is as long as two rows of scales: 180 rows give 90 plates. t runs from 0 to
            // 1 within each, and the outer 0.015 of the band on either side is darkened to set it
            // off from the scales.
            const float plate = v * rows / 2, t = plate - std::floor(plate);
            const Colour pale = Colour::of(0xb08c60);
            seen.color = mixed(pale * 0.35f, pale, softly(0.02f, 0.5f, t)) * (side > 0.105f ? 0.5f : 1.f);
            seen.normal = (seen.normal - along * (0.5f * (t - 0.4f))).unit(), seen.gloss = 0.35f;
            return;
        }
        addScale(seen, u * across, v * rows, along.cross(seen.normal).unit(), along);
        seen.color = seen.color * (1 - 0.45f * std::max(0.f, 1 - std::abs(u - 0.75f) / 0.22f));  // darker above
    };
}

/// Hair stands along his back.
void addCrest(Stage& stage, const Still& body, int around) {
    // The stride from a corner to the same place on the next ring, so `around` must be the number
    // the body was built with.
    const size_t row = size_t(around) + 1;
    // The first 30 rings stay bare, and stopping short of the end keeps top[row], a corner of the
    // next ring, within the list.
    for (size_t i = 30; i + 3 < body.corners.size() / row; ++i) {
        const auto* const ring = &body.corners[i * row];
        // With 40 corners evenly around, they stand 0.025 apart in u. The nearest is then at most
        // 0.0125 from the top, just inside this band.
        const auto isTop = [](const Still::Corner& c) { return std::abs(c.u - std::floor(c.u) - 0.75f) < 0.0126f; };
        const auto* const top = std::find_if(ring, ring + around, isTop);
        const Vec step = top[row].at - top->at, along = step.unit();
        const float radius = 0.5f * (top->at - ring[(top - ring + around / 2) % around].at).length();
        for (int k = 0; k < 4; ++k) {
            const uint32_t seed = 90000 + uint32_t(i) * 16 + uint32_t(k) * 4;
            const float size = radius * (0.7f + 0.7f * dice(seed));
            // Four tufts share the gap to the next ring in quarters. The root is sunk a tenth of
            // the radius under the skin, so no gap shows below it.
            const Vec from = top->at - top->normal * (0.1f * radius) + step * (0.25f * float(k));
            addHair(stage,
                    {{from, radius * 0.13f},
                     {from + top->normal * (0.5f * size) + along * (0.30f * size), radius * 0.11f},
                     {from + top->normal * (0.72f * size) + along * (1.05f * size), 0.4f}},
                    bright, 0.2f);
        }
    }
}

/// The mane streams back in the storm, in strands that keep together.
void addMane(Stage& stage, const DragonHead& head) {
    for (uint32_t i = 0; i < 340; ++i) {
        // Seven hairs in turn share a strand: 0 to 6 use 5000, 7 to 13 use 5011. Steps of 11 keep
        // the dice of one strand, up to strand + 3, apart from those of the next.
        const uint32_t seed = i * 7, strand = i / 7 * 11 + 5000;
        // What comes from `strand` is common to its hairs; what comes from `seed` frays them. The
        // angle is counted from straight up, and 2.5 to either side leaves the throat free.
        const float angle = -2.5f + 5 * dice(strand), back = -0.20f - 0.75f * dice(strand + 1),
                    luck = dice(strand + 3) * 6, size = (0.85f + dice(strand + 2)) * (0.75f + 0.35f * dice(seed)),
                    fray = 0.16f * (dice(seed + 1) - 0.5f), lift = 0.16f * (dice(seed + 2) - 0.5f);
        const Vec out{std::sin(angle + fray), std::cos(angle + fray), 0},
            from = out * 0.43f + Vec{0, 0.14f, back + fray * 0.5f}, blown = Vec{0, 0.28f + lift, -1.15f} * size;
        std::vector<Girth> way;
        // The square root lifts a hair off the head early, with about 70% of its final outward way
        // done at t = 0.25, while the wind grows evenly with t. Sway and fray are multiplied by t,
        // so the root stays put. Places are in head units, radii in those of the stage.
        for (const auto& [t, radius] : {std::pair{0.f, 4.f}, {0.25f, 6.5f}, {0.5f, 5.f}, {0.75f, 3.2f}, {1.f, 0.4f}})
            way.push_back({head.at(from + out * (0.55f * size * std::sqrt(t) * (1 - 0.35f * t)) + blown * t +
                                   Vec{fray * t, (0.13f * std::sin(luck + 5.5f * t) + lift * t) * t, 0}),
                           radius});
        addHair(stage, way, mixed(ember, bright, dice(seed + 3)), 0.22f);
    }
    for (uint32_t i = 0; i < 16; ++i) {  // his beard
        const float x = 0.52f * (dice(i * 5 + 400) - 0.5f), size = 0.5f + 0.5f * dice(i * 5 + 402);
        // The roots follow the open jaw, but the hair hangs by the head's directions alone, so
        // opening the jaw further moves the beard without tilting it.
        const Vec from = head.jaw({x, -0.34f, 0.35f + 0.75f * dice(i * 5 + 401)});
        const auto hangs = [&](float aside, float down, float back) {
            return from + head.out({x * aside, -down * size, -back * size}) * head.size;
        };
        addHair(
            stage,
            {{from, 5}, {hangs(0.3f, 0.25f, 0.1f), 8}, {hangs(0.5f, 0.42f, 0.42f), 5}, {hangs(0.6f, 0.4f, 0.8f), 0.5f}},
            ember, 0.15f);
    }
    // Only the roots of the whiskers turn with the head. The other points are offsets on the
    // stage, where y grows downwards, and need a new look if the pose changes.
    const Vec right = head.at({0.26f, 0.08f, 1.35f}), left = head.at({-0.26f, 0.08f, 1.35f});
    addHair(stage,
            {{right, 6},
             {right + Vec{-30, 26, 20}, 5.5f},
             {right + Vec{-95, 20, 30}, 5},
             {right + Vec{-135, 70, 30}, 4},
             {right + Vec{-105, 125, 30}, 3},
             {right + Vec{-150, 165, 30}, 0.6f}},
            bright, 0.3f);
    addHair(stage,
            {{left, 6},
             {left + Vec{-40, -14, 0}, 5},
             {left + Vec{-80, 18, 0}, 4},
             {left + Vec{-130, -6, 0}, 3},
             {left + Vec{-165, 20, 0}, 0.6f}},
            bright, 0.3f);
}

/// He holds on to the wall.
void addClaw(Stage& stage) {
    stage.add(barOf({{{1345, 330, -120}, 52},
                     {{1325, 392, -60}, 44},
                     {{1262, 424, 0}, 31},
                     {{1212, 440, 20}, 27},
                     {{1180, 452, 30}, 24}},
                    8, 30),
              hide(15, 24));
    for (const auto& [aside, down] : {std::pair{-44.f, 0.f}, {-23.f, 6.f}, {-2.f, 12.f}, {34.f, 2.f}}) {
        const Vec palm{1180 + aside * 0.2f, 452 + down * 0.5f, 34 + down},
            knuckle = palm + Vec{aside * 0.75f, down - 13, 22}, end = palm + Vec{aside * 1.15f, down + 14, 30};
        stage.add(barOf({{palm, 17}, {knuckle, 14}, {end, 11.5f}}, 6, 20), hide(9, 8));
        // The talon starts a little above the finger's end and is thinner than it, so the joint is
        // hidden inside the finger.
        stage.add(barOf({{end + Vec{0, -4, 2}, 11},
                         {end + Vec{aside * 0.16f, 16, 10}, 8.5f},
                         {end + Vec{aside * 0.10f, 38, 6}, 4.5f},
                         {end + Vec{aside * -0.05f, 56, -2}, 0.4f}},
                        6, 16),
                  [](Seen& seen, float, float v, Vec) {
                      seen.color = mixed(Colour::of(0x2c1c18), Colour::of(0xf0d8a0), softly(0, 0.8f, v));
                      seen.gloss = 0.9f;
                  });
    }
}

}  // namespace

void addDragon(Stage& stage) {
    const DragonHead head{{1108, 305, 0}, 160, 0.92f, -0.06f, 0.10f};
    constexpr int around = 40;
    // The first two girths hang on the head's pose, the rest are fixed on the stage. A greater z
    // is nearer: between -100 and -255 the body passes kBeforeTown and goes behind the town.
    const Still body = barOf({{head.at({0, 0.10f, -0.25f}), 56},
                              {head.at({0, 0.02f, -0.8f}), 66},
                              {{1295, 250, -100}, 72},
                              {{1372, 310, -255}, 80},
                              {{1372, 410, -290}, 80},
                              {{1270, 490, -340}, 74},
                              {{1110, 500, -420}, 64},
                              {{930, 455, -520}, 58},
                              {{750, 470, -560}, 54},
                              {{590, 470, -560}, 50},
                              {{440, 400, -540}, 46},
                              {{335, 280, -500}, 42},
                              {{225, 150, -470}, 38},
                              {{90, 70, -460}, 33},
                              {{-40, 60, -460}, 28}},
                             14, around);
    stage.add(body, hide(22, 180));
    addCrest(stage, body, around);
    head.addTo(stage);
    addMane(stage, head);
    addClaw(stage);
}

}  // namespace art
