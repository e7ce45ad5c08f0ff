// Where the heroes among whom a player chooses stand: a land of each, wide enough for the longest phone. Its light stands
// behind his left shoulder; what one remembers lies at both sides of him.
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Roofs.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/paint/Painting.h"

namespace art {
namespace {

// Lengths here count in a picture 640 high; `horizon` scales them to the entry's real height. A
// wider entry therefore shows more land at both sides, not a larger one.
struct Horizon {
    Tint top, low;          // of the sky
    Tint disc, shine;       // sun or moon, and the air around it
    float x, y, r;          // from the middle of the picture, from above
    Tint cloud, far, near;  // clouds; mountains in the mist and close by
    // `steep` is a weight from 0 to 1 between rolling mountains and pillars. At 0 the ridges also
    // keep their full body down to the mist, at 1 they fade out towards their base line.
    float peak, steep;      // how high those are, and how much like pillars
    Tint ground, dust;      // mist below; what glows in the air
    enum class Land { Wall, Palace, Pillars } land;
};

// The key is the entry's first word. The map is static because Scene keeps a reference to one of
// its values instead of a copy.
const std::map<std::string, Horizon>& horizons() {
    using Land = Horizon::Land;
    static const std::map<std::string, Horizon> all{{"fire",
                                                     {.top = 0x1a0a14,
                                                      .low = 0xe8641e,
                                                      .disc = 0xfff0c0,
                                                      .shine = 0xff8a30,
                                                      .x = 165,
                                                      .y = 250,
                                                      .r = 92,
                                                      .cloud = 0x4a1418,
                                                      .far = 0xa84424,
                                                      .near = 0x1e0b0e,
                                                      .peak = 150,
                                                      .steep = 0,
                                                      .ground = 0x140608,
                                                      .dust = 0xffa040,
                                                      .land = Land::Wall}},
                                                    {"moon",
                                                     {.top = 0x070b26,
                                                      .low = 0x4e62b8,
                                                      .disc = 0xf4f4ff,
                                                      .shine = 0x9cb0ff,
                                                      .x = 30,
                                                      .y = 215,
                                                      .r = 165,
                                                      .cloud = 0x2c3a80,
                                                      .far = 0x7484cc,
                                                      .near = 0x12173c,
                                                      .peak = 230,
                                                      .steep = 0.2f,
                                                      .ground = 0x0a0c2a,
                                                      .dust = 0xd0d8ff,
                                                      .land = Land::Palace}},
                                                    {"dawn",
                                                     {.top = 0x2a6468,
                                                      .low = 0xf6dca0,
                                                      .disc = 0xfffbe6,
                                                      .shine = 0xffe8a8,
                                                      .x = 300,
                                                      .y = 300,
                                                      .r = 62,
                                                      .cloud = 0xd4e4c8,
                                                      .far = 0xa8c8ae,
                                                      .near = 0x0e3a36,
                                                      .peak = 300,
                                                      .steep = 1,
                                                      .ground = 0x0a2826,
                                                      .dust = 0xe8ffd8,
                                                      .land = Land::Pillars}}};
    return all;
}

// Paints one land from the back to the front, straight onto the painting, so whatever comes later
// covers what came before. Nothing is remembered between the steps: what stands on a ridge asks
// `crest` again for the height there, and so agrees with the ridge already painted.
class Scene {
public:
    Scene(Painting& painting, const Horizon& h, float w, float high)
        : p(painting), h(h), middle(0.5f * w), high(high), sun(middle + h.x) {}

    // The order makes the depth. What stands on a ridge comes after it and before its veil, so
    // that its foot sinks into mist, and the next ridge then hides what lies lower. The palace
    // comes after the third ridge, which leaves the fourth to rise before it. Mist at the bottom
    // and glowing dust go over everything.
    void paint() {
        sky();
        for (int i = 0; i < kRidges; ++i) {
            ridge(i);
            if (h.land == Horizon::Land::Wall && i >= 1) wall(i);
            if (h.land == Horizon::Land::Palace && i == 2) palace();
            if (h.land == Horizon::Land::Pillars) garden(i);
            veil(i);
        }
        if (h.land == Horizon::Land::Wall) army();
        if (h.land == Horizon::Land::Pillars) cranes();
        foot();
        glow();
    }

private:
    // `depth` runs over 0, 1/3, 2/3 and 1 from the farthest ridge to the nearest. It divides by
    // kRidges - 1, so there must be at least two ridges.
    static constexpr int kRidges = 4;
    // Which side the light comes from: 1 where the sun is far to the right of x, -1 where it is
    // far to the left. Within 90 of the sun it passes through 0, for example 0.5 at 45 to its
    // left, so that light and shade don't switch sides at a hard line.
    float toSun(float x) const { return std::clamp((sun - x) / 90, -1.f, 1.f); }
    static float depth(int i) { return float(i) / (kRidges - 1); }

    void sky() {
        p.paint([&](float x, float y) {
            const float away = std::hypot(x - sun, y - h.y), lit = std::exp(-away / 330);
            // The low colour climbs highest in the sun's column. At 300 to either side the sum is
            // 30 smaller, so the same colour lies 30 lower there.
            Tint c = mix(h.top, h.low, softly(-60, 420, y + 0.10f * (sun - std::abs(x - sun)) - 60));
            // Inside the disc the distance counts as 0 and the shine has its full 0.85; 95 beyond
            // the edge about 0.31 of it is left.
            c = mix(c, h.shine, 0.85f * std::exp(-std::max(0.f, away - h.r) / 95));
            // The disc's edge is one unit wide: half a unit outside the radius it covers half, at
            // the radius all.
            if (away < h.r + 1) {
                const float spots = 0.5f + 0.5f * layeredNoise(x / 46, y / 46, 4, 21);
                c = mix(c, mix(h.disc, h.shine, 0.34f * spots * spots), std::clamp(h.r + 1 - away, 0.f, 1.f));
            }
            // heaps of cloud, bright on the side of the light
            const auto heap = [&](float ax, float ay) {
                return layeredNoise(ax / 210 + 3, ay / 64, 6, 17) + 0.45f * layeredNoise(ax / 620, ay / 150, 3, 18);
            };
            // The cloud is measured a second time, 16 nearer to the sun and 9 lower. Where it is
            // thinner there, this side lies open to the light and `toward` is positive; where it
            // is thicker, the cloud stands in its own shade and takes on the colour of the upper
            // sky.
            const float thick = heap(x, y), dense = softly(0.02f, 0.42f, thick),
                        toward = std::clamp(3.4f * (thick - heap(x + 16 * toSun(x), y + 9)), -1.f, 1.f);
            const Tint body =
                mix(h.cloud, h.shine,
                    std::clamp(0.25f * lit + 0.10f + (0.35f + 0.65f * lit) * std::max(0.f, toward), 0.f, 1.f));
            // Clouds cover at most 0.80, and only 0.35 right before the sun's centre, so the disc
            // still shows through them.
            return mix(c, mix(body, h.top, 0.35f * std::max(0.f, -toward)),
                       dense * (0.80f - 0.45f * std::exp(-away / 130)));
        });
    }
    // Height of ridge i at x, where a smaller result is higher up. It depends on nothing but the
    // land, i and x, so the wall, pines and temples can ask for it at any time. With peak 150,
    // steep 0 and a rise of 0.5, the farthest ridge far from the light stands at 400 - 150 * 0.95
    // * 0.5 * 1.17, about 317.
    float crest(int i, float x) const {
        const uint32_t seed = uint32_t(i) * 9 + 40;
        const float t = depth(i), wide = std::lerp(130.f, 300.f, t);
        float rise = 0.5f + 0.75f * layeredNoise(x / wide + 7, float(i), 6, seed);
        // The step between 0.40 and 0.66 turns a gentle slope into a cliff: what lies below it
        // sinks to the base line, what lies above becomes a top that still varies a little.
        rise = std::lerp(rise, softly(0.40f, 0.66f, rise) * (0.6f + 0.6f * rise), h.steep);  // pillars of stone
        // The gap is centred halfway between the picture's middle and the sun. Mountains have 0.22
        // of their height in it and grow to 1.17 at 560 away.
        const float aside = softly(60, 560, std::abs(x - middle - 0.5f * h.x));              // the light stays free
        return std::lerp(400.f, 560.f, t) - h.peak * std::lerp(0.95f, 0.72f, t) * rise * (0.22f + 0.95f * aside);
    }
    // The power darkens the middle ridges a little sooner than an even step would: the second gets
    // 0.42 of the near colour instead of 0.33.
    Tint rockOf(int i) const { return mix(h.far, h.near, std::pow(depth(i), 0.8f)); }
    void ridge(int i) {
        const float t = depth(i);
        const Tint rock = rockOf(i);
        std::vector<float> tops;
        // The crest is worked out once per column and not for each point, since its noise has six
        // layers. The list begins 4 left of the window, which is why `topAt` adds 4, and runs past
        // the right edge.
        for (float x = p.window.left - 4; x < 2 * middle + 8; ++x) tops.push_back(crest(i, x));
        const auto topAt = [&](float x) {
            // The clamp ends at size - 2 because the next entry is read too.
            const float at = std::clamp(x - p.window.left + 4, 0.f, float(tops.size() - 2));
            return std::lerp(tops[size_t(at)], tops[size_t(at) + 1], at - std::floor(at));
        };
        p.paint([&](float x, float y) {
            // `steep` is how far the crest falls over one unit. On a slope of 3, a point 10 below
            // the crest is only about 3.2 from the edge, and that shorter distance is what softens
            // the outline.
            const float top = topAt(x), under = y - top, steep = topAt(x + 0.5f) - topAt(x - 0.5f);
            if (under < -1) return Tint(0, 0, 0, 0);
            const float inside =
                under / std::sqrt(1 + steep * steep);  // from the edge, also where it falls like a wall
            // A pillar fades where its top hardly rises above the base line: it is gone at 4 above
            // and whole at 80 for the farthest ridge, 120 for the nearest. The weight `steep`
            // below decides how much of this counts, so 0.2 still leaves at least 0.8 of the rock.
            const float stands = h.steep > 0 ? softly(4, 80 + 40 * t, std::lerp(400.f, 560.f, t) - top) : 1;
            // gullies run down from the crest; their sunny sides are bright
            const auto relief = [&](float ax, float ay) {
                return layeredNoise(ax / 34 + (ay - top) / 90, (ay - top) / 120, 5, uint32_t(i) + 70) +
                       0.5f * layeredNoise(ax / 11, ay / 26, 3, uint32_t(i) + 90);
            };
            // The same trick as in the clouds: relief here, less relief 5 nearer to the sun and 2
            // higher. A positive difference is a side turned to the light, and it shines more the
            // closer it is to the sun's column.
            const float folds = 2.6f * (relief(x, y) - relief(x + 5 * toSun(x), y - 2)),
                        far = std::exp(-std::abs(x - sun) / 420), bright = std::clamp(folds, -0.6f, 1.f);
            Tint c = mix(rock, h.shine, std::max(0.f, bright) * (0.18f + 0.42f * far) * (1 - 0.35f * t));
            c = mix(c, h.near, 0.45f * std::max(0.f, -bright) * (0.4f + 0.6f * t));
            // Snow thins out downwards. At the crest it begins where the relief is above -0.40,
            // but 120 below it needs more than 0.60, so only scattered patches reach that far.
            // Nearer ridges carry less of it.
            if (h.land == Horizon::Land::Palace)
                c = mix(c, mix(h.disc, h.far, 0.30f + 0.5f * t),
                        0.85f * softly(-0.10f, 0.22f, relief(x, y) + 0.30f - under / 120) *
                            (0.62f + 0.38f * std::max(0.f, bright)) * (1 - 0.55f * t));
            // A thin line of light along the crest, down to about a third of its strength 2.2
            // below the edge.
            c = mix(c, h.shine, 0.55f * std::exp(-under / 2.2f) * far * (1 - 0.4f * t));
            return c.with(std::clamp(inside + 1, 0.f, 1.f) *
                          std::lerp(1.f, stands, h.steep));  // pillars rise from mist
        });
    }
    /// The air before a ridge.
    void veil(int i) {
        // The mist of near ridges starts lower, and its colour goes from that of the sky to that
        // of the ground. The noise moves its upper edge up and down, so that it doesn't end in a
        // straight line; at most 0.95 of what lies behind is hidden.
        const float t = depth(i), low = std::lerp(430.f, 600.f, t);
        const Tint air = mix(mix(h.low, h.shine, 0.3f), h.ground, 0.85f * t * t);
        p.paint([&](float x, float y) {
            const float waft = 0.5f + 0.5f * layeredNoise(x / 260 + 11 * t, y / 46 + 4, 5, uint32_t(i) + 90);
            return air.with(std::clamp(
                0.85f * softly(low - 130, low + 20, y + 46 * (waft - 0.5f)) * (0.45f + 0.6f * waft) * (1 - 0.25f * t),
                0.f, 0.95f));
        });
    }
    // Lays a silhouette and then a lit rim on it. The middle of `around` decides the side and
    // strength of the rim for the whole shape, not the drawing itself, so a frame should sit
    // evenly around a small thing. 600 from the sun the rim has 0.28 left of its 0.75.
    void shape(Painting::Frame around, Tint colour, const std::function<void(cairo_t*)>& draw) {
        const Painting::Cut cut = p.cut(around, draw);
        p.lay(cut, colour);
        p.lay(p.rim(cut, sun > around.x + around.w / 2 ? 1.3f : -1.3f, -0.9f),
              h.shine.with(0.75f * std::exp(-std::abs(around.x + around.w / 2 - sun) / 600)));
    }
    // x and y are the middle of the pane, not its foot. The glow around it grows with the width
    // alone.
    void window(float x, float y, float w, float high, Tint light) {
        p.lay(p.cut({x - w, y - high, 2 * w, 2 * high},
                    [&](cairo_t* k) { cairo_rectangle(k, x - w / 2, y - high / 2, w, high), cairo_fill(k); }),
              light);
        p.spot(x, y, 5 * w, light.with(0.35f));
    }
    /// The long wall with its towers; fires burn on them.
    void wall(int i) {
        const float t = depth(i), thick = std::lerp(7.f, 20.f, t);
        const Tint stone = mix(rockOf(i), h.shine, 0.10f);
        // The wall follows the ridge but evens it out: a notch of 40 that is narrower than the 30
        // looked at on both sides lowers it by 14. The last term lifts it above the rock, while
        // its lower edge, one `thick` further down, stays sunk in it.
        const auto way = [&](float x) {
            return crest(i, x) * 0.35f + 0.65f * (crest(i, x - 30) + crest(i, x + 30)) / 2 - thick * 0.4f;
        };
        shape({0, 120, 2 * middle, 460}, stone, [&](cairo_t* k) {
            const float step = thick * 0.42f;
            cairo_move_to(k, 0, 640);
            int n = 0;
            // Two points at the same height for each step make flat battlements with upright
            // sides, every second one higher by 0.30 of the thickness. The lower edge is then
            // drawn back from right to left to close the band.
            for (float x = 0; x <= 2 * middle + step; x += step, ++n) {
                const float y = way(x) - (n % 2 ? thick * 0.30f : 0);
                cairo_line_to(k, x, y), cairo_line_to(k, x + step, y);
            }
            for (float x = 2 * middle; x >= 0; x -= 12) cairo_line_to(k, x, way(x) + thick);
            cairo_close_path(k), cairo_fill(k);
        });
        // Distances from the middle of the picture, many small towers far away and a single large
        // one close by. They leave the middle free, where the figure and the light are.
        const std::vector<float> towers = i == 1   ? std::vector{-640.f, -420.f, -250.f, 330.f, 470.f, 655.f}
                                          : i == 2 ? std::vector{-560.f, -310.f, 560.f}
                                                   : std::vector{-665.f};
        for (const float off : towers) {
            const float x = middle + off, y = way(x) + thick * 0.8f, w = thick * 1.7f, high = thick * 3.1f;
            shape({x - 2 * w, y - high - 2 * w, 4 * w, high + 3 * w}, mix(stone, h.near, 0.25f), [&](cairo_t* k) {
                cairo_move_to(k, x - w * 0.62f, y), cairo_line_to(k, x - w * 0.5f, y - high),
                    cairo_line_to(k, x + w * 0.5f, y - high), cairo_line_to(k, x + w * 0.62f, y);
                cairo_close_path(k), cairo_fill(k);
                look::roofAt(k, x, y - high + 1, w * 1.25f, w * 0.34f), cairo_fill(k);
            });
            for (const float side : {-0.22f, 0.22f})
                window(x + side * w, y - high * 0.66f, w * 0.13f, w * 0.24f, Tint(0xffc860, 0.95f));
            // a fire that calls for help
            if (i >= 1 && std::abs(off) > 400) {
                // Towers further out than 400 burn, so those at -250, 330 and -310 stay dark and
                // the fires keep to the sides.
                p.spot(x, y - high - w * 0.55f, w * 2.6f, Tint(0xff7020, 0.55f)),
                    p.spot(x, y - high - w * 0.5f, w * 0.8f, Tint(0xffe090, 0.95f));
                p.paint([&, top = y - high - w * 0.7f](float ax, float ay) {
                    const float up = top - ay;
                    if (up < 0 || up > 260 || std::abs(ax - x) > 190) return Tint(0, 0, 0, 0);
                    // Smoke leans to the left, more the higher it gets: 44 at 100 up and about 164
                    // at 260 up, still inside the 190 cut off above. Its strength has faded to
                    // nothing at 260, so that limit leaves no visible edge.
                    const float drift = x - 0.32f * up - 0.0012f * up * up, wide = 0.25f * w + 0.17f * up,
                                off = (ax - drift) / wide + 0.8f * layeredNoise(ax / 34, ay / 40, 4, 61);
                    return mix(Tint(0xb04820), Tint(0x2a1014), softly(0, 110, up))
                        .with(0.62f * std::exp(-off * off) * softly(260, 60, up));
                });
            }
        }
    }
    /// Halls in the snow, light in all their windows, and steps that lead up to them.
    void palace() {
        const Tint dark = mix(h.near, h.far, 0.22f), lamp(0xffd080, 0.95f);
        // y is the foot. Window rows climb by 0.61 of the current width, which then shrinks to
        // 0.78, as in `garden`: with w = 66 the second row's base is about 40 higher and its tier
        // 51 wide. `base` must move before `wide` shrinks. However many tiers there are, the bases
        // climb less than 2.8 w, within the frame's 3.2.
        const auto pagoda = [&](float x, float y, float w, int tiers) {
            shape({x - w, y - 3.2f * w, 2 * w, 3.3f * w}, dark, [&](cairo_t* k) { look::tower(k, x, y, w, tiers); });
            float base = y, wide = w;
            for (int i = 0; i < tiers; ++i, base -= wide * (0.34f + 0.27f), wide *= 0.78f)
                for (const float side : {-0.20f, 0.f, 0.20f})
                    window(x + side * wide, base - wide * 0.17f, wide * 0.085f, wide * 0.16f, lamp);
        };
        // Two storeys, all measured in the hall's width. The outermost of the seven lower windows
        // ends at 0.37 w from the middle, inside the wall's 0.42; a wider spacing would put lights
        // in the air.
        const auto hall = [&](float x, float y, float w) {
            shape({x - w, y - w, 2 * w, 1.1f * w}, dark, [&](cairo_t* k) {
                cairo_rectangle(k, x - 0.42f * w, y - 0.26f * w, 0.84f * w, 0.27f * w), cairo_fill(k);
                look::roofAt(k, x, y - 0.24f * w, w, 0.13f * w), cairo_fill(k);
                cairo_rectangle(k, x - 0.24f * w, y - 0.52f * w, 0.48f * w, 0.16f * w), cairo_fill(k);
                look::roofAt(k, x, y - 0.50f * w, 0.62f * w, 0.11f * w), cairo_fill(k);
            });
            for (int i = -3; i <= 3; ++i) window(x + 0.115f * w * float(i), y - 0.13f * w, 0.045f * w, 0.12f * w, lamp);
            for (int i = -1; i <= 1; ++i) window(x + 0.12f * w * float(i), y - 0.44f * w, 0.040f * w, 0.07f * w, lamp);
        };
        const auto rock = [&](float x, float y, float w) {  // what it stands on
            p.paint([&](float ax, float ay) {
                // The rock widens downwards: with w = 210 it is about 115 to each side at the top
                // and 225 a hundred lower, before the noise roughens it. It has no lower end, as
                // the next ridge and the mists cover it.
                const float half = w * (0.55f + 0.0052f * (ay - y)) + 12 * layeredNoise(ax / 24, ay / 18, 4, 33),
                            in = half - std::abs(ax - x);
                if (ay < y || in < 0) return Tint(0, 0, 0, 0);
                const float snow = softly(0.05f, 0.4f, layeredNoise(ax / 20, ay / 9, 4, 35) + 0.5f - (ay - y) / 90);
                return mix(mix(h.near, h.far, 0.16f), h.disc, 0.55f * snow).with(std::min({1.f, in / 3, (ay - y) / 2}));
            });
        };
        // Each rock comes before the buildings on it, and these stand 2 to 4 lower than its top
        // edge, so no sky shows beneath them.
        rock(middle - 560, 400, 210), pagoda(middle - 655, 402, 66, 5), hall(middle - 545, 404, 190),
            pagoda(middle - 440, 404, 44, 4);
        rock(middle + 585, 372, 150), hall(middle + 560, 376, 120), pagoda(middle + 640, 376, 62, 6);
        for (int i = 0; i < 26; ++i) {  // lanterns let go for whoever is far away
            // Lanterns take turns left and right and keep 190 away from the middle. Seeds go up by
            // 5 for each lantern and three are used, so no two rolls share a number.
            const float x = middle + (i % 2 ? 1.f : -1.f) * std::lerp(190.f, 700.f, dice(uint32_t(i) * 5 + 1)),
                        y = std::lerp(60.f, 360.f, dice(uint32_t(i) * 5 + 2)),
                        r = 2.2f + 3.4f * dice(uint32_t(i) * 5 + 3);
            p.spot(x, y, 6 * r, Tint(0xff9030, 0.35f));
            p.lay(p.cut({x - 2 * r, y - 2 * r, 4 * r, 4 * r},
                        [&](cairo_t* k) {  // of paper, open below
                            cairo_move_to(k, x - 0.60f * r, y + r), cairo_line_to(k, x + 0.60f * r, y + r);
                            cairo_curve_to(k, x + 0.75f * r, y + 0.2f * r, x + 1.3f * r, y - 1.35f * r, x,
                                           y - 1.4f * r);
                            cairo_curve_to(k, x - 1.3f * r, y - 1.35f * r, x - 0.75f * r, y + 0.2f * r, x - 0.60f * r,
                                           y + r);
                            cairo_fill(k);
                        }),
                  Tint(0xf08a38, 0.95f));
            p.spot(x, y + 0.5f * r, 1.1f * r, Tint(0xfff0b0, 0.95f));  // the flame in it
        }
    }
    /// Pines on the pillars, a temple on one of them, water that falls from another.
    void garden(int i) {
        // This runs for all four ridges. Pines grow on each, while falls belong to the second and
        // third, and temples to the third.
        const float t = depth(i);
        const Tint leaf = mix(rockOf(i), h.near, 0.55f);
        if (i == 1 || i == 2)
            for (const float off : i == 1 ? std::vector{-470.f} : std::vector{610.f}) {
                const float x = middle + off;
                p.paint([&](float ax, float ay) {
                    // The fall starts 12 below the crest at its own x, not at that of the point
                    // painted, which gives it a level lip. 200 further down it is about 16 wide to
                    // each side and has drifted 6 to the right.
                    const float down = ay - crest(i, x) - 12,
                                wide = 9 + 0.035f * down + 3 * layeredNoise(ay / 30, 3, 3, 12),
                                in = 1 - std::abs(ax - x - 0.03f * down) / wide;
                    if (down < 0 || in < 0) return Tint(0, 0, 0, 0);
                    const float threads = 0.5f + 0.5f * layeredNoise(ax / 2.2f, ay / 60, 3, 14);
                    return mix(Tint(0xffffff), h.far, 0.35f * threads)
                        .with(0.92f * std::min(1.f, 2.5f * in) * std::min(1.f, down / 6));
                });
            }
        // Pines stand 7 to 29 apart. x also serves as the seed, so it must not be negative, and
        // the same ridge gets the same trees again.
        for (float x = 8; x < 2 * middle; x += 7 + 22 * dice(uint32_t(x) * 3 + uint32_t(i))) {
            const float y = crest(i, x), slope = std::abs(crest(i, x + 5) - crest(i, x - 5)),
                        size = std::lerp(5.f, 26.f, t) * (0.6f + 0.8f * dice(uint32_t(x) + 50));
            // No tree on a cliff, where the crest changes by more than 9 over 10 units, nor at the
            // foot of the ridge, where the mist lies.
            if (slope > 9 || y > std::lerp(390.f, 540.f, t)) continue;
            p.lay(p.cut({x - 2 * size, y - 2 * size, 4 * size, 3 * size},
                        [&](cairo_t* k) {
                            cairo_set_line_width(k, 0.10f * size), cairo_move_to(k, x, y + 3),
                                cairo_curve_to(k, x + 0.1f * size, y - 0.4f * size, x - 0.2f * size, y - 0.8f * size,
                                               x + 0.1f * size, y - 1.3f * size),
                                cairo_stroke(k);
                            for (int n = 0; n < 5; ++n) {  // needles lie in flat clouds
                                // Five clouds from the bottom up, by turns left and right, smaller
                                // and closer to the trunk: the last is 0.14 aside, 1.41 high and
                                // 0.39 to each side, in units of `size`.
                                const float up = 0.45f + 0.24f * float(n),
                                            side = (n % 2 ? 1.f : -1.f) * (0.5f - 0.09f * float(n));
                                cairo_save(k), cairo_translate(k, x + side * size, y - up * size),
                                    cairo_scale(k, (0.75f - 0.09f * float(n)) * size, 0.15f * size);
                                cairo_arc(k, 0, 0, 1, 0, 6.2832), cairo_fill(k), cairo_restore(k);
                            }
                        }),
                  leaf);
        }
        if (i == 2) {
            const Tint dark = mix(h.near, h.far, 0.25f);
            const auto stands = [&](float off, float w, int tiers) {
                // y grows downwards, so `min` lifts a temple out of a valley: a crest at 500 puts
                // it at 475, one at 430 at 435, 5 deep in the rock.
                const float x = middle + off, y = std::min(crest(2, x), 470.f) + 5;
                shape({x - w, y - 3.4f * w, 2 * w, 3.5f * w}, dark,
                      [&](cairo_t* k) { look::tower(k, x, y, w, tiers); });
                float base = y, wide = w;
                for (int n = 0; n < tiers; ++n, base -= wide * 0.61f, wide *= 0.78f)
                    for (const float side : {-0.18f, 0.18f})
                        window(x + side * wide, base - wide * 0.17f, wide * 0.10f, wide * 0.17f, Tint(0xffe0a0, 0.9f));
            };
            stands(-600, 84, 4), stands(-500, 50, 3), stands(500, 58, 5);
        }
    }
    void cranes() {
        for (int i = 0; i < 9; ++i) {
            // The list needs one place for each of the nine birds. Rows come from whole-number
            // division: bird 5 flies at 120 + 26 + 34 = 180.
            const float x = middle +
                            std::array{-330.f, -372.f, -292.f, -408.f, 390.f, 432.f, 470.f, 352.f, -250.f}[size_t(i)],
                        y = 120 + 26 * float(i % 4) + 34 * float(i / 4), s = 15 + 5 * dice(uint32_t(i) + 9),
                        beat = dice(uint32_t(i) + 3);
            p.lay(p.cut({x - 3 * s, y - 2 * s, 6 * s, 4 * s},
                        [&](cairo_t* k) {
                            cairo_move_to(k, x + 1.5f * s, y - 0.1f * s),
                                cairo_curve_to(k, x + 0.8f * s, y, x + 0.5f * s, y - 0.15f * s, x, y - 0.12f * s);
                            for (const float side : {-1.f, 1.f}) {
                                // One `beat` for both wings keeps them level, raised between 0.5
                                // and 1.3 of the bird's size.
                                const float up = -(0.5f + 0.8f * beat) * s;
                                cairo_move_to(k, x + 0.35f * s, y),
                                    cairo_curve_to(k, x + 0.2f * s + 0.3f * side * s, y + up * 0.7f,
                                                   x - 0.1f * s + 0.8f * side * s, y + up,
                                                   x - 0.3f * s + 1.35f * side * s, y + up * 0.75f);
                                cairo_curve_to(k, x + 0.6f * side * s, y + up * 0.55f, x + 0.1f * side * s,
                                               y + 0.1f * s, x - 0.35f * s, y + 0.06f * s),
                                    cairo_fill(k);
                            }
                            cairo_set_line_width(k, 0.10f * s), cairo_move_to(k, x - 1.2f * s, y + 0.10f * s),
                                cairo_line_to(k, x, y), cairo_line_to(k, x + 0.9f * s, y - 0.06f * s),
                                cairo_line_to(k, x + 1.45f * s, y - 0.16f * s), cairo_stroke(k);
                        }),
                  Tint(0xffffff, 0.92f));
        }
    }
    /// Spears and banners of those who follow him.
    void army() {
        for (int i = 0; i < 210; ++i) {
            // A roll depends on the man's number and k alone, so the same k gives the same luck
            // again. k must stay below 7, or it would take a roll of the next man.
            const auto luck = [i](uint32_t k) { return dice(uint32_t(i) * 7 + k); };
            // `near` ties the rest together: the nearest stand 50 lower, with spears of 90 to 165,
            // the farthest have 48 to 88. The bodies go on below the foot, into the mist that
            // `foot` lays over them.
            const float near = luck(5), x = luck(1) * 2 * middle, foot = 560 + 50 * near,
                        tall = (60 + 50 * luck(2)) * (0.8f + 0.7f * near), lean = 10 * (luck(3) - 0.5f);
            const bool flag = i % 7 == 0;
            const Tint dark = mix(h.near, h.far, 0.20f * (1 - near)),
                       silk = mix(Tint(0xa01c14), h.near, 0.35f + 0.3f * near);
            // The 70 above the spear make room for the 55 by which a banner's pole is longer and
            // the 13 of its point.
            p.lay(p.cut({x - 20, foot - tall - 70, 40, tall + 120},
                        [&](cairo_t* k) {
                            const float top = foot - tall - (flag ? 55 : 0);
                            cairo_set_line_width(k, 1.6 + near), cairo_move_to(k, x, foot + 40),
                                cairo_line_to(k, x + lean, top);
                            cairo_stroke(k);
                            cairo_move_to(k, x + lean - 3, top + 2), cairo_line_to(k, x + lean, top - 13);
                            cairo_line_to(k, x + lean + 3, top + 2), cairo_fill(k);
                            cairo_arc(k, x - 5, foot - 6, 7 + 2 * near, 0, 6.2832), cairo_fill(k);  // a helmet below it
                            cairo_rectangle(k, x - 17, foot, 24, 60), cairo_fill(k);
                        }),
                  dark);
            if (flag)
                shape({x - 20, foot - tall - 70, 110, 90}, silk, [&](cairo_t* k) {
                    const float top = foot - tall - 55, s = 0.85f + 0.4f * near;
                    // Moving before scaling keeps the silk fastened to the pole at any size; the
                    // other way round, the place itself would be scaled.
                    cairo_translate(k, x + lean, top + 6), cairo_scale(k, s, s);
                    cairo_move_to(k, 0, 0), cairo_curve_to(k, 14, -6, 24, 6, 42, -1), cairo_line_to(k, 34, 14),
                        cairo_line_to(k, 43, 28);
                    cairo_curve_to(k, 24, 36, 14, 24, 0, 32), cairo_fill(k);
                });
        }
    }
    void foot() {
        // Two veils in one: 0.30 at the upper edge, gone at 90, and the ground's mist, which
        // thickens from about 510 down. The cap of 0.94 lets a trace of the land through.
        p.paint([&](float x, float y) {
            const float waft = 0.5f + 0.5f * layeredNoise(x / 240, y / 55 + 4, 5, 95);
            const float top = 0.30f * softly(90, 0, y);  // the words above stay readable
            return h.ground.with(std::min(0.94f, softly(510, 650, y + 30 * waft) + top));
        });
    }
    void glow() {
        for (int i = 0; i < 150; ++i) {
            // The offset of 5000 keeps these rolls above the army's, whose highest is 209 * 7 + 5
            // = 1468.
            const auto luck = [i](uint32_t k) { return dice(uint32_t(i) * 11 + 5000 + k); };
            // The same roll twice makes a square, so small specks are more common than large ones:
            // a roll of 0.5 gives 1.4, not 2.0.
            const float size = 0.8f + 2.4f * luck(3) * luck(3);
            // Asking for rolls 1 and 2 again below puts the bright core in the middle of this
            // wider glow.
            p.spot(luck(1) * 2 * middle, luck(2) * high, 2.8f * size, h.dust.with(0.25f));
            p.spot(luck(1) * 2 * middle, luck(2) * high, size, h.dust.with(0.70f));
        }
    }

    Painting& p;
    const Horizon& h;
    // `sun` is worked out from `middle`, so `middle` must stay declared before it: members are set
    // in the order of declaration.
    const float middle, high, sun;
};

// An unknown land is reported through `missing` and gives an empty Painted. Otherwise the height
// decides the scale: an entry 2800 by 1280 is painted at scale 2 as a land 1400 wide, whose middle
// is at 700.
Painted horizon(const Entry& e) {
    const auto found = horizons().find(e.word(0));
    if (found == horizons().end()) return missing("horizon " + e.word(0)), Painted{};
    const float scale = float(e.h) / 640;
    Painting painting({.scale = scale, .w = e.w, .h = e.h});
    Scene(painting, found->second, float(e.w) / scale, 640).paint();
    return {painting.finished(), {}};
}

}  // namespace

KindTable horizonKinds() { return {{"horizon", horizon}}; }

}  // namespace art
