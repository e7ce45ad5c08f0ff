/*
 * Paints backdrops pixel by pixel on a cairo-backed canvas: an evening valley with or without a
 * gate, a hall with a round moonlit window, and pale ink peaks for lying under other things. A
 * painter makes its own canvas from the entry's size, lays down layers from back to front, and
 * returns the finished picture. The order of the calls is therefore the depth of the scene:
 * whatever is painted later covers or veils what came before. Evening's steps share one canvas and
 * one set of measures, while the window of the hall borrows the mountains' ridge profile. The
 * table at the end maps the kind names to the painters.
 */
#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"

namespace art {
namespace {

using namespace look;

/// Height of a range of steep, rounded peaks at x, from 0 to 1; `summit` is where the one that stands there is highest.
float ridge(float x, float peaks, uint32_t seed, float* summit = nullptr) {
    // Peaks stand about one to each 1/peaks of x, shifted from their places by noise. Five
    // neighbours are tried because a shifted or wide peak can reach into the next cells. The
    // highest one wins; where none reaches x, the height stays 0 before the ragged edge is added.
    float top = 0, sum = 0, weight = 0;
    const int near = int(std::floor(x * peaks));
    for (int i = near - 2; i <= near + 2; ++i) {
        const float n = float(i) * 1.7f, middle = (float(i) + 0.5f + 0.4f * noise(n, 0.2f, seed)) / peaks;
        const float height = 0.62f + 0.38f * noise(n, 5.2f, seed + 1),
                    width = (0.75f + 0.3f * noise(n, 9.4f, seed + 2)) / peaks;
        const float far = std::abs(x - middle) / width;
        if (far < 1) top = std::max(top, height * (1 - std::pow(far, 1.35f)));
        // The weight grows so steeply that the leading peak decides: a profile of 0.9 against 0.5
        // counts exp(4.8), about 120 times as much. Being an average, the summit still slides from
        // one peak to the next instead of jumping. No test for far < 1 is needed, as a distant
        // peak merely gets a tiny weight and the sum stays above zero.
        const float share = std::exp(12 * height * (1 - std::pow(far, 1.35f)));  // neighbours run into each other
        sum += share * middle, weight += share;
    }
    // The summit is in the same coordinates as x, including any offset the caller added to it.
    if (summit) *summit = sum / weight;
    return top + 0.10f * layeredNoise(x * peaks * 4, 1.7f, 6, seed + 40);
}

/// Mountains in the mist behind a gate, at the end of the day.
struct Evening {
    // Only a reference, so the canvas must outlive this. The measures below are initialised in the
    // order they are declared: w and h have to stay ahead of what is computed from them.
    Canvas& c;
    const float w = c.w(), h = c.h(), sunX = w * 0.5f, sunY = h * 0.34f;
    // At a height of 590 one unit is one pixel; at 295 the gate is drawn at half the size. The
    // width of the picture does not scale it.
    const float gx = w * 0.5f, gy = h * 0.92f, u = h / 590;  // the foot of the gate; its unit

    void sky() const;
    void mountains() const;
    void road() const;
    void gate() const;  // four pillars, three roofs
    void air() const;   // mist over the ground, lanterns, embers
    void terrace(float shade) const;
    /// Darker towards the edges, so that the eye rests on the gate.
    void frame(bool dim) const;
};

void Evening::sky() const {
    c.paint([&](float x, float y) {
        const float t = y / h;
        // Two blends that meet in the same mauve at 34% of the height, so no seam shows; the
        // orange is reached at 60% and holds from there down.
        Tint sky = t < 0.34f ? mix(Tint(0x131c38), Tint(0x754a62), t / 0.34f)
                             : mix(Tint(0x754a62), Tint(0xf3a863), std::min(1.f, (t - 0.34f) / 0.26f));
        const float far = std::hypot(x - sunX, y - sunY) / h;
        sky = mix(sky, Tint(0xffd890), std::exp(-far * far * 9) * 0.8f);
        // The noise runs 15 steps down the picture but only 4 across, which draws the clouds out
        // into flat streaks. The last term thins them with distance from 24% of the height.
        const float cloud = layeredNoise(x / w * 4 + 3, y / h * 15, 6, 77) * 1.5f - 0.12f - std::abs(t - 0.24f) * 0.5f;
        const Tint lit = mix(Tint(0x5d4266), Tint(0xffcf98), std::exp(-far * 2.6f));
        sky = mix(sky, lit, std::clamp(cloud * 2.2f, 0.f, 0.8f));
        // Cloud takes at most 0.45 and haze at most 0.35, so a fifth of the disc's strength is
        // left even at the thickest. The haze is full about 0.11 of the height below the sun's
        // middle, just where the disc ends.
        const float veil = std::clamp(cloud * 2.6f + 0.1f, 0.f, 0.45f) +
                           std::clamp((y - sunY) / h * 3.2f, 0.f, 0.35f);  // it sinks into the haze
        // The disc has a radius of 0.105 of the height. The factor 90 makes its rim soft: full
        // strength comes about 0.011 further in.
        return mix(sky, mix(Tint(0xfff6d8), Tint(0xffb060), std::clamp((y - sunY) / h * 4 + 0.4f, 0.f, 1.f)),
                   std::clamp((0.105f - far) * 90, 0.f, 0.96f) * (1 - veil));
    });
}

void Evening::mountains() const {
    struct Range {
        float base, height, peaks;
        uint32_t color, mist;
    };
    // From the farthest to the nearest: feet lower, peaks fewer and broader, colours darker. The
    // loop paints in this order, so a nearer range covers the farther one and its mist.
    constexpr Range ranges[] = {{0.62f, 0.26f, 9, 0xc08a7c, 0xf9c795},
                                {0.68f, 0.34f, 6, 0x99677a, 0xf0b48c},
                                {0.76f, 0.40f, 5, 0x6b4a66, 0xcf9684},
                                {0.85f, 0.40f, 4, 0x43334f, 0xa27379},
                                {0.97f, 0.42f, 3.4f, 0x221c2e, 0x6b4c58}};
    for (uint32_t i = 0; i < std::size(ranges); ++i) {
        const Range& r = ranges[i];
        // One entry for each column of pixels: the y of the crest, and the x of the summit that
        // the column belongs to.
        std::vector<float> top(static_cast<size_t>(w)), summit(top);
        for (int x = 0; x < int(w); ++x) {
            // the valley of the gate stays open
            const float open = 1 - (0.25f + 0.14f * float(i)) *
                                       std::exp(-std::pow((float(x) / w - 0.5f) * (5.2f - 0.5f * float(i)), 2.f));
            // A smaller y is higher, hence the subtraction. In the middle, open falls from 0.75
            // for the farthest range to 0.19 for the nearest, so the near ranges sink most and
            // leave a view of the far ones. The offset of 7.31 for each range takes its peaks from
            // another stretch of the noise.
            top[size_t(x)] =
                h * (r.base - r.height * open *
                                  ridge(float(x) / w + float(i) * 7.31f, r.peaks, 100 + i * 9, &summit[size_t(x)]));
            // Takes the range's offset off again and turns the fraction into pixels, so that the
            // summit can be compared with x in the picture.
            summit[size_t(x)] = (summit[size_t(x)] - float(i) * 7.31f) * w;
        }
        // pagodas stand behind its crest
        for (const auto& [range, at, size] : {std::tuple{1u, 0.285f, 0.62f}, {2u, 0.7f, 1.f}, {3u, 0.14f, 1.35f}}) {
            if (range != i) continue;
            // The larger y is the lower of the two crest points beside the tower. Standing there,
            // and 3 pixels deeper, its foot is hidden on a slope as well, because the mountain is
            // painted after it.
            const float x = w * at,
                        foot = 3 + std::max(top[size_t(std::max(0.f, x - 20 * size))], top[size_t(x + 20 * size)]);
            const Mask pagoda = c.shape([&](cairo_t* k) { tower(k, x, foot, 58 * size, 5); });
            c.fade(pagoda, mix(Tint(r.color), Tint(0x140a14), 0.62f), mix(Tint(r.color), Tint(0x140a14), 0.28f));
            c.innerShadow(pagoda, 1.6f, x < sunX ? -1.6f : 1.6f, 1, 0.45f, Tint(0xffc888));
            float step = 58 * size, y = foot;
            // One light for each of five floors, each floor 0.78 as wide as the one beneath: 58,
            // 45.2, 35.3 and so on for size 1. y must move before step shrinks, since the rise
            // belongs to the floor just lit.
            for (int floor = 0; floor < 5; ++floor, y -= step * 0.61f, step *= 0.78f)
                c.spot(x, y - step * 0.17f, step * 0.16f, Tint(0xffd070, 0.95f));
        }
        c.paint([&](float x, float y) {
            // Depth below the crest in pixels. Between -1 and 0 the colour fades in through its
            // alpha at the end, which smooths the outline; above that the pixel stays clear.
            const float under = y - top[size_t(x)];
            if (under < -1) return Tint(0, 0, 0, 0);
            const float deep = std::clamp(under / (h * 0.3f), 0.f, 1.f);
            // spurs and gullies run down from the summit and part on their way
            const auto spur = [&](float sx, float sy) {
                const float down = std::max(0.f, sy - top[size_t(std::clamp(sx, 0.f, w - 1))]) / h;
                // The distance from the summit is divided by a width that grows on the way down,
                // from 4.5% of the picture at the crest to 27% at a depth of 0.3 of the height.
                // Equal values of fan therefore spread apart downhill. The summit is that of the
                // painted column x, not of sx, so both samples taken for one pixel share the same
                // fan.
                const float fan = (sx - summit[size_t(x)]) / (w * (0.045f + 0.75f * down)) * 1.5f;
                // The fold of the absolute value turns the zero crossings of the noise into sharp
                // crests.
                const float crest = 1 - 2 * std::abs(layeredNoise(fan + float(i) * 9, down * 5, 3, 300 + i));
                return crest + 0.45f * layeredNoise(sx / (h * 0.022f), sy / (h * 0.030f), 4, 330 + i);
            };
            // below the sun neither side is lit more than the other: the halves must run into each other
            const float away = std::clamp((x - sunX) / (w * 0.16f), -1.f, 1.f), step = h * 0.006f;
            const float here = spur(x, y);
            // where two mountains meet their spurs would cross
            const float turns =
                std::abs(summit[size_t(std::min(x + 3, w - 1))] - summit[size_t(std::max(x - 3, 0.f))]) / 6;
            // Compares the height here with a point slightly above and towards the sun. If this
            // point is higher, it faces the light and the value is positive. The relief fades out
            // with depth, before the mist colour takes over.
            const float rock = std::clamp(((here - spur(x - step * away, y - step)) * 1.9f + 0.25f * (here - 0.4f)) *
                                              (1 - deep) * std::exp(-0.7f * turns),
                                          -0.85f, 0.85f);
            Tint color = mix(Tint(r.color), Tint(r.mist), std::pow(deep, 1.4f));
            // A warm line along the crest that fades within a few pixels, weaker on nearer ranges:
            // 0.5 for the first, 0.26 for the last.
            color = mix(color, Tint(0xffd29a), std::exp(-std::max(0.f, under) / 6) * (0.5f - 0.06f * float(i)));
            color = rock > 0 ? mix(color, Tint(0xffd8a4), rock * 0.55f)
                             : mix(color, mix(Tint(r.color), Tint(0x1c1430), 0.75f), -rock * 0.70f);
            return color.with(std::min(1.f, under + 1));
        });
        // mist rolls between the ranges
        c.paint([&](float x, float y) {
            // The band is densest 2% of the height above the foot of the range and drops to about
            // a third 9% away from there. It is painted inside the loop so that the next range
            // stands in front of it.
            const float band = std::exp(-std::pow((y / h - r.base + 0.02f) * 11, 2.f));
            return Tint(r.mist).with(
                band *
                std::clamp(0.42f + layeredNoise(x / w * 5 + float(i) * 3, y / h * 16, 5, 401 + i) * 1.3f, 0.f, 0.85f));
        });
    }
}

void Evening::road() const {
    // These widths are pixels, not units of the gate: 180 at the far end, 760 at the lower edge.
    const Mask road = c.shape([&](cairo_t* k) {
        cairo_move_to(k, gx - 90, gy - 6);
        cairo_curve_to(k, gx - 130, gy + 20, gx - 220, h - 16, gx - 380, h);
        cairo_line_to(k, gx + 380, h);
        cairo_curve_to(k, gx + 220, h - 16, gx + 130, gy + 20, gx + 90, gy - 6);
        cairo_close_path(k);
        cairo_fill(k);
    });
    // A copy, because the whole road is still needed for roughening below.
    Mask open = road;  // it comes out of the mist
    for (int y = 0; y < open.h; ++y) {
        // Mask rows are finer than picture rows by detail(), so y is divided back first. The road
        // is clear at 4 pixels above the foot of the gate and full 5% of the height further down.
        const float near = std::clamp((float(y) / float(c.detail()) - gy + 4) / (0.05f * h), 0.f, 1.f);
        for (int x = 0; x < open.w; ++x) open.at(x, y) *= near;
    }
    c.fade(open, Tint(0xf0b77a), Tint(0x4a3030));
    c.roughen(road, 0.5f, 16, 71, 3);
}

void Evening::gate() const {
    // Pillars and beams go into one path and one fill, so crossings become a single shape and the
    // bevel follows the common outline. The rectangles all run the same way round, which cairo's
    // default winding rule needs to fill the overlaps; with the even-odd rule they would turn into
    // holes.
    const Mask beams = c.shape([&](cairo_t* k) {
        for (const float x : {-190.f, -80.f, 80.f, 190.f})
            cairo_rectangle(k, gx + (x - 9) * u, gy - 236 * u, 18 * u, 240 * u);
        cairo_rectangle(k, gx - 205 * u, gy - 176 * u, 410 * u, 15 * u);
        cairo_rectangle(k, gx - 92 * u, gy - 236 * u, 184 * u, 40 * u);
        cairo_rectangle(k, gx - 200 * u, gy - 206 * u, 400 * u, 12 * u);
        cairo_fill(k);
    });
    c.shadow(beams, 8, 0, 6, 0.5f);
    c.raise(beams, {.ramp = lacquer,
                    .bevel = 7,
                    .light = 0.55f,
                    .contrast = 0.9f,
                    .slope = 0.25f,
                    .shine = 0.2f,
                    .woodGrain = 0.08f});
    for (const float x : {-190.f, -80.f, 80.f, 190.f}) {
        // Two stacked blocks from 16 units above the foot to 6 below. They cover the ends of the
        // pillars, which stop 4 below, and so have to come after them.
        const Mask base = c.box(gx + (x - 14) * u, gy - 16 * u, 28 * u, 14 * u, 3 * u) +
                          c.box(gx + (x - 19) * u, gy - 5 * u, 38 * u, 11 * u, 2 * u);
        c.shadow(base, 7, 0, 4, 0.7f);
        c.raise(base, {.ramp = stone, .bevel = 4, .light = 0.5f, .slope = 0.3f, .grain = 0.12f});
    }
    // The side roofs come first, so that the higher middle one overlaps them and throws its shadow
    // on them.
    for (const auto& [x, y, width] :
         {std::tuple{-140.f, -206.f, 150.f}, {140.f, -206.f, 150.f}, {0.f, -244.f, 240.f}}) {
        const Mask roof =
            c.shape([&](cairo_t* k) { roofAt(k, gx + x * u, gy + y * u, width * u, 34 * u), cairo_fill(k); });
        c.shadow(roof, 6, 0, 8, 0.6f);
        c.raise(roof, {.ramp = stone,
                       .bevel = 10,
                       .light = 0.42f,
                       .contrast = 1.1f,
                       .slope = 0.3f,
                       .shine = 0.1f,
                       .grain = 0.08f});
        // Grooves every 8 units, leaning inwards to 0.7 of their distance from the middle: on the
        // roof of 240 the outermost goes from -120 to -84. The product with the roof cuts off what
        // sticks out of its curved outline.
        const Mask tiles = c.shape([&](cairo_t* k) {
            for (float t = -width / 2; t < width / 2; t += 8) {
                cairo_move_to(k, gx + (x + t) * u, gy + (y - 2) * u);
                cairo_line_to(k, gx + (x + t * 0.7f) * u, gy + (y - 44) * u);
            }
            cairo_set_line_width(k, 2.2 * u);
            cairo_stroke(k);
        }) * roof;
        c.fill(tiles, Tint(0x0a0808, 0.55f));
        const Mask ridgeLine = c.box(gx + (x - width * 0.37f) * u, gy + (y - 47) * u, width * 0.74f * u, 5 * u, 2);
        c.raise(ridgeLine, {.ramp = gold, .bevel = 2.5f, .light = 0.55f, .shine = 0.5f});
    }
    const Mask sign = c.box(gx - 62 * u, gy - 233 * u, 124 * u, 34 * u, 3);
    rim(c, sign, 2.5f * u);
    c.fill(sign.shrunk(4 * u), Tint(0x14305a));
    letters(c, c.text("咸阳关", gx - 54 * u, gy - 230 * u, 108 * u, 28 * u), "gold", 1);
}

void Evening::air() const {
    // Laid after the gate so that the feet of the pillars stand in the mist, and before the
    // lanterns so that it does not dull their glow.
    c.paint([&](float x, float y) {
        const float band = std::exp(-std::pow((y / h - 0.86f) * 9, 2.f));
        const float veil = band * std::clamp(0.5f + layeredNoise(x / w * 6, y / h * 12, 5, 501) * 1.3f, 0.f, 1.f);
        return Tint(0xffd9a8).with(veil * 0.6f);
    });
    for (const float x : {-219.f, 219.f}) {  // outside, where no window hides them
        const float lx = gx + x * u, ly = gy - 178 * u;
        c.fill(c.circle(lx, ly, 26 * u).blurred(44 * u), Tint(0xff8a2c, 0.75f));
        c.fill(c.box(lx - 1, ly - 24 * u, 2, 12 * u), Tint(0x2a0c05));
        const Mask lantern = c.ellipse(lx, ly, 13 * u, 15 * u);
        c.raise(lantern, {.ramp = fire, .bevel = 14, .light = 0.5f, .contrast = 0.7f, .slope = -0.1f, .shine = 0.3f});
    }
    // Sparks are placed by seeded noise and as fractions of the picture, so they spread over any
    // size. A wide faint halo lies under each small bright core.
    for (int i = 0; i < 130; ++i) {
        const float x = (0.5f + 0.5f * noise(float(i) * 1.37f, 9.1f, 600)) * w,
                    y = (0.5f + 0.5f * noise(float(i) * 2.11f, 4.7f, 601)) * h;
        const float r = 0.8f + 1.3f * std::abs(noise(float(i), 3.3f, 602));
        c.spot(x, y, r * 4, Tint(0xff9a3a, 0.35f));
        c.spot(x, y, r, Tint(0xffe9b0, 0.9f));
    }
}

void Evening::frame(bool dim) const {
    c.paint([&](float x, float y) {
        // The corners are at about 0.85, which gives a darkness of 0.61. The dimming adds 0.14
        // everywhere, the middle included.
        const float far = std::hypot((x / w - 0.5f) * 1.25f, (y / h - 0.5f) * 1.15f);
        return Tint(0x0a0406u).with(std::clamp((far - 0.32f) * 1.15f, 0.f, 0.8f) + (dim ? 0.14f : 0));
    });
}

/// A paved place before the land, for what is shown there; its shadow lies ready, `shade` of the picture's width to each side.
void Evening::terrace(float shade) const {
    // The floor is opaque and hides everything painted below 55% of the height, so this has to
    // come after the land and the gate.
    const float edge = h * 0.55f, x0 = w / 2;
    const Mask floor = c.box(0, edge, w, h - edge);
    c.shadow(floor, 10, 0, -4, 0.6f);
    const Paving paving{.x0 = x0, .top = edge, .reach = 90, .horizon = 26, .slab = 66, .rows = 2.4f, .bonded = true};
    c.paint([&](float x, float y) {
        if (y < edge) return Tint(0, 0, 0, 0);
        // 0.55 in the middle and 0.25 at both sides, before the noise makes it uneven.
        const float light = 0.55f - 0.3f * std::abs(x - x0) / x0 + 0.25f * layeredNoise(x / 26, y / 11, 4, 71);
        return mix(mix(Tint(0x33262c), Tint(0xa88a78), light), Tint(0x140c10), 0.65f * paving.at(x, y).joint);
    });
    // The kerb reaches from 5 pixels above the edge to 4 below and covers the line where land and
    // paving meet.
    c.raise(c.box(0, edge - 5, w, 9), {.ramp = stone, .bevel = 3, .light = 0.6f, .grain = 0.15f, .runsOff = true});
    c.fill(c.ellipse(x0, h * 0.632f, w * shade, h * 0.026f).blurred(9), Tint(0x050205, 0.9f));
}

Painted gate(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const Evening evening{c};
    evening.sky();
    evening.mountains();
    evening.road();
    // With "valley" the near mist, lanterns and sparks go along with the gate; the ranges keep
    // their own mist.
    if (!e.has("valley")) evening.gate(), evening.air();
    // The entry gives a percentage: the default 26 makes a shadow that reaches 0.26 of the width
    // to either side. The frame follows, so it darkens the terrace too.
    if (e.has("terrace")) evening.terrace(e.number("shade", 26) / 100);
    evening.frame(e.has("dim"));
    return {c.finished(), {}};
}

/// The hall where a hero is chosen: pillars, a round window with the moon, a stone ring on the floor.
Painted hall(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), x0 = w / 2, floorY = h * 0.70f;
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / w * 1.6f, (y - h * 0.4f) / h);
        const float wall = layeredNoise(x / 40, y / 40, 5, 11) * 0.2f;
        const Tint color = mix(Tint(0x5a3524), Tint(0x120a0a), std::clamp(far * 1.5f + wall, 0.f, 1.f));
        return color;
    });
    const float mx = x0, my = h * 0.36f, mr = h * 0.29f;
    const Mask window = c.circle(mx, my, mr);
    c.paint([&](float x, float y) {
        // Distances are measured in radii of the window, so moon and hills keep their places in it
        // at any size. Pixels beyond 1 stay clear and leave the wall as it is.
        const float far = std::hypot(x - mx, y - my) / mr;
        if (far > 1) return Tint(0, 0, 0, 0);
        Tint night = mix(Tint(0x1d2c5c), Tint(0xd98a58), std::clamp((y - my) / mr * 0.6f + 0.5f, 0.f, 1.f));
        const float moon = std::hypot(x - mx - mr * 0.25f, y - my + mr * 0.35f) / mr;
        night = mix(night, Tint(0xfff2cc), std::exp(-moon * moon * 9) * 0.7f);
        if (moon < 0.24f) night = mix(night, Tint(0xfffbe8), std::min(1.f, (0.24f - moon) * 40));
        for (int i = 0; i < 3; ++i) {
            // Three rows of hills from back to front, each starting lower than the last. They take
            // fewer peaks as they come nearer: 9, 7.5 and 6 across the whole picture, of which the
            // window shows a part.
            const float hills = my + mr * (0.55f + 0.28f * float(i) -
                                           (0.95f - 0.1f * float(i)) *
                                               ridge(x / w + float(i) * 3.7f, 9 - 1.5f * float(i), 44 + uint32_t(i)));
            const Tint near = mix(Tint(0x6f5570), Tint(0x1b1628), float(i) / 2);
            const Tint slope = mix(near, Tint(0xcf9479), std::clamp((y - hills) / (mr * 0.7f), 0.f, 0.8f));
            night = mix(night, slope, std::clamp(y - hills + 0.5f, 0.f, 1.f));
        }
        return night;
    });
    // The window is cut out of both rings, so neither covers the night. The gold one lies on the
    // inner third of the wooden one and must come after it.
    const Mask frame = c.circle(mx, my, mr + 15) - window;
    c.shadow(frame, 8, 0, 5, 0.7f);
    c.raise(frame, {.ramp = wood, .bevel = 8, .light = 0.62f, .contrast = 1, .shine = 0.2f, .woodGrain = 0.1f});
    c.raise(c.circle(mx, my, mr + 5) - window, {.ramp = gold, .bevel = 2.5f, .light = 0.55f, .shine = 0.5f});
    skirting(c, floorY);
    pave(c, {.x0 = x0, .top = floorY, .reach = h - floorY, .horizon = 12, .slab = 190, .rows = 1.6f}, Tint(0x1c1110),
         Tint(0x8a5a3a));
    // At a height of 300 this is 0.75: the dais shrinks from a half width of 230 to 172.5, and its
    // lower rim, at about 287, stays in the picture. From 400 up nothing grows any more.
    const float low = std::min(1.f, h / 400);  // in a low picture, too, it stands on the floor as a whole
    const auto ellipse = [&](float rx) { return c.ellipse(x0, h * 0.785f, rx * low, rx * low * 0.24f); };
    const Mask dais = ellipse(230);
    c.shadow(dais, 12 * low, 0, 16 * low, 0.8f);
    // The same ellipse moved down and joined with itself gives the dark side of the slab; the
    // stone top is then laid over it.
    c.fill(dais.moved(0, 14 * low) + dais, Tint(0x1c100c));
    c.raise(dais, {.ramp = stone, .bevel = 8, .light = 0.55f, .contrast = 0.8f, .slope = -0.2f, .grain = 0.1f});
    // Each ring is one flattened ellipse less a smaller one, so it is 6 wide at the sides but only
    // 1.4 in front and behind, as a flat ring looks from this angle. The glow goes under the gold.
    for (const float r : {214.f, 150.f}) {
        const Mask line = ellipse(r) - ellipse(r - 6);
        c.fill(line.blurred(10), Tint(0xffa030, 0.7f));
        c.raise(line, {.ramp = gold, .bevel = 2, .light = 0.65f, .shine = 0.5f});
    }
    c.fill(ellipse(170).blurred(60), Tint(0xffc060, 0.25f));
    // The outer pair stands nearer: wider, and with its foot at 93% of the height instead of 78%.
    // The pillars follow the dais and cover it where a narrow picture makes them meet.
    for (const float px : {0.04f, 0.16f, 0.84f, 0.96f}) {
        const bool nearer = px < 0.1f || px > 0.9f;
        const float width = (nearer ? 78 : 50) * low, foot = nearer ? h * 0.93f : h * 0.78f;
        const Mask pillar = c.box(w * px - width / 2, 0, width, foot);
        c.shadow(pillar, 14, 0, 4, 0.7f);
        c.raise(pillar, {.ramp = lacquer,
                         .bevel = width / 2,
                         .light = 0.46f,
                         .contrast = 0.9f,
                         .slope = -0.15f,
                         .shine = 0.12f,
                         .grain = 0.04f,
                         .runsOff = true});
        for (const float y : {24 * low, foot - 42 * low}) {
            const Mask band = c.box(w * px - width / 2 - 3, y, width + 6, 18 * low, 3);
            c.raise(band, {.ramp = gold, .bevel = 5 * low, .light = 0.45f, .contrast = 1, .shine = 0.4f});
        }
        c.raise(c.box(w * px - width / 2 - 10 * low, foot - 20 * low, width + 20 * low, 24 * low, 4),
                {.ramp = stone, .bevel = 6, .light = 0.5f, .grain = 0.1f});
    }
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / w * 1.3f, (y / h - 0.5f) * 1.1f);
        return Tint(0x060304u).with(std::clamp((far - 0.36f) * 1.4f, 0.f, 0.8f));
    });
    return {c.finished(), {}};
}

/// Steep peaks in the mist, washed in pale ink on nothing: they lie under what stands on a page. Both ends meet.
Painted mountains(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h();
    struct Range {
        int peaks;
        float foot, height, strength;
    };
    constexpr Range ranges[] = {{17, 0.66f, 0.5f, 0.22f}, {13, 0.8f, 0.66f, 0.38f}, {11, 0.98f, 0.55f, 0.56f}};
    for (uint32_t r = 0; r < std::size(ranges); ++r) {
        const Range& range = ranges[r];
        // Peak numbers wrap round, so the peak before the first is the last one again. This makes
        // the left and right ends fit. The added count keeps the number positive, as the loop
        // below goes down to -3.
        const auto of = [&](int peak, float what) {
            return noise(float((peak + range.peaks) % range.peaks) * 1.7f, what, 700 + r);
        };
        // One more than the width, so that the right end, x = w, is computed as well.
        std::vector<float> top(static_cast<size_t>(w) + 1);
        for (size_t x = 0; x < top.size(); ++x) {
            const float at = float(x) / w * float(range.peaks);
            float height = 0;
            for (int i = int(at) - 3; i <= int(at) + 3; ++i) {
                const float far = std::abs(at - float(i) - 0.5f - 0.45f * of(i, 0.3f)) / (0.62f + 0.3f * of(i, 4.1f));
                const float own = std::pow(std::clamp(0.5f + 0.62f * of(i, 7.7f), 0.06f, 1.f), 1.3f);
                if (far < 1) height = std::max(height, own * (1 - std::pow(far, 2.6f)));
            }
            // Noise cannot wrap like the peak numbers, so it is read by the distance to the nearer
            // end and mirrored in the middle. The root of the height lets the raggedness vanish
            // where there is no peak.
            const float ragged = layeredNoise(std::min(float(x), w - float(x)) / 11, 3.1f, 4, 730 + r);
            top[x] = h * (range.foot - range.height * (height + 0.07f * ragged * std::sqrt(height)));
        }
        if (r == 2)
            for (const float near : {0.12f, 0.66f}) {  // on the peak there
                // Looks for the smallest y, the highest crest, in 50 columns around the given
                // place. The first place needs a picture at least 209 wide for the search to start
                // inside the array. The tower's foot is 2 pixels under the crest, and the dark
                // body painted next hides it.
                const auto from = top.begin() + int(w * near) - 25, peak = std::min_element(from, from + 50);
                const Mask pagoda = c.shape([&](cairo_t* k) { tower(k, float(peak - top.begin()), *peak + 2, 16, 5); });
                c.fill(pagoda, Tint(0xb58d62, 0.42f));
            }
        c.paint([&](float x, float y) {
            const float under = y - top[size_t(x)];
            if (under < -1) return Tint(0, 0, 0, 0);
            // 1 high up and 0 at the foot of the range. The root keeps the cover dense for longer,
            // 0.5 where the mist value is 0.25, and still lets it end in nothing, so that the page
            // shows through below.
            const float mist = std::clamp((h * range.foot - y) / (h * range.height * 0.75f), 0.f, 1.f);
            return Tint(0x1d120c).with(std::min(1.f, under + 1) * std::sqrt(mist));  // hides what is farther
        });
        c.paint([&](float x, float y) {
            const float under = y - top[size_t(x)];
            if (under < -1) return Tint(0, 0, 0, 0);
            const float mist = std::clamp((h * range.foot - y) / (h * range.height * 0.9f), 0.f, 1.f);
            // strokes of a dry brush that run down the cliffs from a wet ridge
            const float end = std::min(x, w - x);
            // Stretched eight times as far down as across, which makes the noise into streaks.
            const float dry = std::clamp(0.45f + 1.5f * layeredNoise(end / 5, y / 40, 4, 760 + r), 0.f, 1.f);
            const float ridgeLine = std::exp(-std::max(0.f, under) / 2.2f),
                        wet = std::exp(-std::max(0.f, under) / (h * 0.11f));
            // The sum is capped at 1, so the ink is at most as strong as the range's own strength:
            // 0.22 for the farthest, 0.56 for the nearest.
            return Tint(0xb58d62).with(range.strength * mist * std::min(1.f, under + 1) *
                                       std::min(1.f, 0.8f * ridgeLine + wet * (0.35f + 0.55f * dry) + 0.22f * dry));
        });
    }
    return {c.finished(), {}};
}

}  // namespace

KindTable backdropKinds() {
    // Any first word other than "hall", or none that matches, gives the evening scene.
    return {{"scene", [](const Entry& e) { return e.word(0) == "hall" ? hall(e) : gate(e); }}, {"ink", mountains}};
}

}  // namespace art
