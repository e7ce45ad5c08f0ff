/*
 * Paints the storm sky, the distant land and the walled town straight into the picture, from back
 * to front. There is no depth here: what is painted later covers what came before, so the order of
 * calls is the order of distance. Places are in scene points with y running down, and only the
 * cloud loop turns them into pixels itself. Nearly everything takes its warmth from its distance
 * to the fire, which ties the layers together. Variation comes from fixed seeds or from the place
 * itself, so changing a seed or a spacing reshapes what depends on it.
 */
#include "art/sheets/title/Town.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/sheets/kinds/Roofs.h"

namespace art {
namespace {

// The banners and the gate further down repeat heights that belong to these as plain numbers, so
// they have to be moved along with them.
constexpr float wallTop = 468, wallFoot = 612, gateX = 720;

/// The light on an edge: golden near the fire, pale where only the storm lights it.
Tint rimLight(float x) { return mix(Tint(0xffc478), Tint(0x88a0b8), softly(150, 600, std::abs(x - kFireX))); }

// A ridge is a height for each x, with everything below it filled. It is lowest before the fire,
// which stays in view: with base 430, high 130 and no noise the top lies at 417 there, but at
// about 370 from 560 points away.
void addPeaks(Painting& p, float base, float high, float wide, Tint rock, Tint mist, uint32_t seed) {
    p.paint([&](float x, float y) {
        const float side = std::min(1.f, std::abs(x - kFireX) / 560),
                    top = base - high * (0.25f + 0.9f * side) *
                                     (0.4f + 1.1f * std::abs(noise(x / wide, 3.f, seed)) +
                                      0.22f * layeredNoise(x / 40, 5, 4, seed + 1));
        if (y < top) return Tint(0, 0, 0, 0);
        // Mist takes over within 150 points below the ridge, and the lit faces fade out with it.
        const float deep = softly(0, 150, y - top),
                    face = layeredNoise(x / 26 + (y - top) / 60, (y - top) / 50, 4, seed + 2);
        // The opacity grows from zero to full in about 1.4 points, which smooths the ridge line
        // without a mask.
        return mix(mix(rock, mist, deep), Tint(0xffc070), std::max(0.f, face) * 0.5f * (1 - deep))
            .with(std::min(1.f, (y - top) * 0.7f));
    });
}

/// A hall with upswept roofs, lamps behind its pillars. `fog` hides what is far.
struct Hall {
    // The middle of the hall, the y of its base and the width of its lowest storey, from which all
    // heights and the upper storeys are derived.
    float x, foot, wide;
    int storeys;
    // The share of the air's colour in walls and roofs, from 0 to 1.
    float fog;
    uint32_t seed;
};
void addHall(Painting& p, const Hall& hall) {
    const float x = hall.x;
    const Tint air = mix(Tint(0xd87838), Tint(0x4c6074), softly(150, 620, std::abs(x - kFireX)));
    float y = hall.foot, w = hall.wide;
    // Storeys go from the ground up, each 0.8 as wide as the one below. At width 214 the first has
    // walls and roof of 36.4 points each, so the next begins 60.4 points higher.
    for (int i = 0; i < hall.storeys; ++i, w *= 0.80f) {
        const float high = w * (i ? 0.13f : 0.17f), roof = w * 0.17f, bay = std::max(5.f, w / 15);
        const Painting::Frame frame{x - w * 0.62f, y - high - roof * 1.5f, w * 1.24f, high + roof * 1.5f + 3};
        const auto body = p.cut(frame, [&](cairo_t* k) {
            cairo_rectangle(k, x - w * 0.39f, y - high, w * 0.78f, high + 1), cairo_fill(k);
        });
        p.lay(body, [&](float px, float py) {
            const float t = (y - py) / high, column = (px - x) / bay, nearest = std::round(column);
            // The brightness belongs to the nearest pillar, so it changes midway between two. That
            // index goes down to about -6, and the 50 keeps it positive, since a negative float
            // must not be converted to an unsigned number.
            const float lamp = 0.35f + 0.75f * dice(hall.seed + uint32_t(nearest + 50));
            const Tint light = mix(Tint(0xffc060), Tint(0x7c2c10),
                                   std::clamp(std::abs(t - 0.42f) * 1.7f + 0.25f * std::abs(px - x) / w, 0.f, 1.f));
            // t runs from 0 at the floor to 1 under the roof, so the last two tests draw a sill
            // and a beam.
            const bool isPillar = std::abs(column - nearest) < 0.16f || t < 0.16f || t > 0.86f;
            return mix(isPillar ? Tint(0x140c10) : mix(Tint(0u), light, std::min(1.f, lamp)), air, hall.fog);
        });
        // This must come before the roof, which covers the upper part of the glow. A hall with fog
        // of exactly 0.3 gets none.
        if (hall.fog < 0.3f) p.spot(x, y - high * 0.5f, w * 0.5f, Tint(0xff7820, 0.22f));
        const auto top = p.cut(frame, [&](cairo_t* k) { look::roofAt(k, x, y - high, w, roof), cairo_fill(k); });
        p.lay(top, [&](float px, float py) {
            const float t = std::clamp((y - high - py) / roof, 0.f, 1.f),
                        tile = std::abs(std::sin((px - x) / (1 + 0.5f * t) * 0.95f)),
                        toFire = softly(-1, 1, (px - x) / w * (x < kFireX ? 2.f : -2.f));
            const Tint lit = mix(Tint(0x34506a), Tint(0x7c5844), toFire);
            return mix(mix(Tint(0x080a12), lit, 0.10f + 0.45f * t + 0.25f * tile), air, hall.fog);
        });
        p.lay(p.rim(top, 0, 1.2f), mix(rimLight(x), air, hall.fog).with(0.9f));
        // Only 0.66 of the roof's height is added, so the next storey stands in the roof below and
        // hides its top.
        y -= high + roof * 0.66f;
    }
}

// This only adds to the path; the caller has to fill it. Teeth are 6.5 wide with gaps of 4.5,
// about a fifth are broken down to 1 to 5 points, and each reaches one point into the wall so that
// no seam shows. Adding `top` keeps the seed positive where x starts at -8.
void crenels(cairo_t* k, float from, float to, float top) {
    for (float x = from; x < to; x += 11) {  // some have been hit
        const float left = dice(uint32_t(x * 3 + top)) > 0.2f ? 6 : 1 + 4 * dice(uint32_t(x * 5 + top));
        cairo_rectangle(k, x, top - left, 6.5f, left + 1);
    }
}

void addBanner(Painting& p, float x, float foot, float size) {
    const Painting::Frame frame{x - 30 * size, foot - 52 * size, 34 * size, 54 * size};
    p.lay(p.cut(frame,
                [&](cairo_t* k) { cairo_rectangle(k, x - 0.6f, foot - 46 * size, 1.3f, 46 * size), cairo_fill(k); }),
          Tint(0x100c10));
    const auto cloth = p.cut(frame, [&](cairo_t* k) {
        // The negative scale mirrors the cloth, so it blows to the left of its pole; the frame
        // leaves 30 units there for the 27 it needs.
        cairo_translate(k, x, foot - 45 * size), cairo_scale(k, -size, size);
        cairo_move_to(k, 0, 0), cairo_curve_to(k, 8, -4, 14, 5, 25, -1), cairo_line_to(k, 19, 7);
        cairo_line_to(k, 27, 15), cairo_curve_to(k, 16, 20, 9, 13, 0, 17), cairo_fill(k);
    });
    p.lay(cloth, [&](float px, float py) {
        const float fold = std::sin((px - x) * 0.42f / size + (py - foot) * 0.1f);
        return mix(Tint(0x3c0a0c), Tint(0xb83c1c), std::clamp(0.45f + 0.55f * fold, 0.f, 1.f));
    });
}

/// Those who wait on the walls with their spears.
void addGuards(Painting& p, float from, float to, float foot, uint32_t seed) {
    p.lay(p.cut({from, foot - 30, to - from, 32},
                [&](cairo_t* k) {
                    // The seed moves on with each guard, so distance, height and lean differ from
                    // one to the next.
                    for (float x = from + 5; x < to - 3; x += 8 + 13 * dice(++seed)) {
                        const float tall = 12 + 2 * dice(seed + 50), lean = 3 * dice(seed + 60) - 1.5f;
                        // An angle of 7 is more than a full turn, which closes the head.
                        cairo_arc(k, x, foot - tall, 1.8f, 0, 7), cairo_fill(k);
                        cairo_rectangle(k, x - 2.4f, foot - tall + 1.6f, 4.8f, tall), cairo_fill(k);
                        cairo_set_line_width(k, 0.8), cairo_move_to(k, x + 3, foot);
                        // Spears end at most 23 points above the foot, within the 30 that the
                        // frame allows; taller guards need a higher frame.
                        cairo_line_to(k, x + 3 + lean, foot - tall - 9), cairo_stroke(k);
                    }
                }),
          Tint(0x0c0c14));
}

void addWall(Painting& p) {
    constexpr float apart = 172, torches = 86;
    // Towers stand every 172 points counted from the gate: 32, 204, 376 and so on. Guards fill the
    // stretches between them, except the two beside the gatehouse, which has its own row. They
    // come before the wall so that its teeth cover their legs.
    for (float x = gateX - 4 * apart; x < 1440; x += apart)
        if (x < gateX - apart || x >= gateX + apart)
            addGuards(p, x + 26, x + apart - 26, wallTop - 2, uint32_t(x + 900));
    addGuards(p, gateX - 104, gateX + 104, wallTop - 26, 5);
    const auto wall = p.cut({-10, wallTop - 34, 1460, wallFoot - wallTop + 34}, [&](cairo_t* k) {
        cairo_rectangle(k, -10, wallTop, 1460, wallFoot - wallTop), crenels(k, -8, 1450, wallTop);
        // The tower at the gate is left out because the wider gatehouse takes its place.
        for (float x = gateX - 4 * apart; x < 1440; x += apart)
            if (x != gateX) cairo_rectangle(k, x - 25, wallTop - 9, 50, 10), crenels(k, x - 25, x + 24, wallTop - 9);
        cairo_fill(k);
        cairo_move_to(k, gateX - 124, wallFoot), cairo_line_to(k, gateX - 110, wallTop - 24);
        cairo_line_to(k, gateX + 110, wallTop - 24);
        cairo_line_to(k, gateX + 124, wallFoot), cairo_fill(k);
        crenels(k, gateX - 109, gateX + 106, wallTop - 24), cairo_fill(k);
    });
    // The place becomes a running number, so a torch keeps its strength however often it is asked:
    // x = 75 gives 1, x = 161 gives 2.
    const auto torch = [](float x) { return dice(uint32_t(x / torches + 0.5f) * 7 + 77); };  // some have gone out
    p.lay(wall, [&](float x, float y) {
        // Bricks are 12 by 5 points, with odd rows shifted by half a brick. The noise gets the
        // same arguments all over a brick, so each has a single tone; the shift must match the one
        // in `joint`, or the mortar would cut through the bricks.
        const float row = std::floor(y / 5),
                    brick = noise(std::floor((x + float(int(row) & 1) * 6) / 12) * 3.1f, row * 1.7f, 21u),
                    under = std::clamp((y - wallTop) / (wallFoot - wallTop), 0.f, 1.f),
                    worn = layeredNoise(x / 40, y / 18, 4, 22u);
        Tint c = mix(Tint(0x141824), Tint(0x343a4a), std::clamp(0.42f + 0.30f * brick + 0.45f * worn, 0.f, 1.f));
        const float joint =
            std::min(std::abs(y - 5 * std::round(y / 5)),
                     std::abs(x + float(int(row) & 1) * 6 - 12 * std::round((x + float(int(row) & 1) * 6) / 12)));
        c = mix(c, Tint(0x04060c), 0.55f * softly(0.8f, 0.2f, joint));
        const float scorched = layeredNoise(x / 70 + 5, y / 45, 4, 23u);  // and cracked
        // High values are soot. The cracks follow the thin line where the noise passes -0.12,
        // which gives long curves instead of spots.
        c = mix(c, Tint(0x06060a),
                0.6f * softly(0.1f, 0.5f, scorched) + 0.7f * softly(0.02f, 0.005f, std::abs(scorched + 0.12f)));
        // Counted in tower distances from the gate, `across` runs from -1 to 1 over 25.8 points to
        // each side, just past the tower's half width of 25. At x = 900 the nearest tower is 1 and
        // `across` is about 0.31.
        const float tower = (x - gateX) / apart, own = std::round(tower), across = (tower - own) / 0.15f;
        if (own != 0 && std::abs(across) < 1)  // its side toward the fire is lit
            c = mix(c, mix(Tint(0x0a0c16), Tint(0x8c5434), softly(-1, 1.1f, x < kFireX ? across : -across)), 0.5f);
        if (std::abs(y - wallTop - 7) < 1.6f) c = mix(c, Tint(0u), 0.5f);
        const Tint air = mix(Tint(0xa85428), Tint(0x303c50), softly(120, 560, std::abs(x - kFireX)));
        return mix(c, air, under * under * 0.75f);
    });
    p.lay(p.rim(wall, 0, 1.3f), [](float x, float) { return rimLight(x).with(0.30f + 0.35f * noise(x / 7, 5, 24u)); });
    // Starting half a step off puts the middle torches 43 points to either side of the gate. Weak
    // ones stay dark, and so do those within 130 points of x = 318.
    for (float x = gateX - 7.5f * torches; x < 1440; x += torches)
        if (const float power = torch(x); power > 0.35f && std::abs(x - 318) > 130) {
            p.spot(x, wallTop + 22, 60 * power, Tint(0xff7818, 0.6f * power));
            for (const float up : {0.f, 3.f, 6.f, 9.f})
                p.spot(x - 0.3f * up, wallTop + 15 - up, (8 - 0.5f * up) * power, Tint(0xffb860, 0.9f));
        }
    // 444 and 459 are the tops of the gatehouse and the towers, `wallTop` less 24 and less 9.
    for (const auto& [x, foot, size] : {std::tuple{gateX - 112, 444.f, 1.45f},
                                        {gateX + 112, 444.f, 1.45f},
                                        {gateX - 194, 459.f, 0.9f},
                                        {gateX + 194, 459.f, 1.f},
                                        {62.f, 459.f, 1.f},
                                        {186.f, 459.f, 0.8f},
                                        {1040.f, 459.f, 0.8f}})
        addBanner(p, x, foot, size);
    const auto gate = p.cut({gateX - 20, 510, 40, wallFoot - 510}, [](cairo_t* k) {
        // With y running down, going from pi to 0 passes over the top, so this is the upper half
        // of the circle, its crown at 514.
        cairo_arc(k, gateX, 532, 18, std::numbers::pi, 0), cairo_line_to(k, gateX + 18, wallFoot);
        cairo_line_to(k, gateX - 18, wallFoot), cairo_fill(k);
    });
    p.lay(gate, [](float, float y) { return mix(Tint(0xffd890), Tint(0xc85018), softly(510, 575, y)); });
    p.spot(gateX, 540, 90, Tint(0xff7820, 0.55f));
}

/// A flash runs down in jerks and parts on its way.
void addBolt(Painting& p, float x, float y, float down, float wide, uint32_t seed) {
    // Each jerk keeps 0.6 of the last lean and adds a new push, so the flash wanders but its lean
    // stays below 1.9. `end` is fixed at the start, and the last step may run past it.
    for (float lean = dice(seed) - 0.5f, end = y + down; y < end; lean = 0.6f * lean + 1.5f * (dice(seed) - 0.5f)) {
        const float step = 7 + 12 * dice(++seed), toX = x + lean * step * 1.3f, toY = y + step;
        const auto line = p.cut({std::min(x, toX) - 3, y - 3, std::abs(toX - x) + 6, step + 6}, [&](cairo_t* k) {
            cairo_set_line_width(k, wide), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            cairo_move_to(k, x, y), cairo_line_to(k, toX, toY), cairo_stroke(k);
        });
        p.spot(x, y, 16 * wide, Tint(0x4088d0, 0.22f));
        p.lay(line, Tint(0xe8f8ff));
        x = toX, y = toY;
        // Only flashes wider than 1.2 part, and a branch has half the width: 2.2 becomes 1.1, so
        // the recursion ends after one level.
        if (wide > 1.2f && dice(seed + 5) > 0.72f) addBolt(p, x, y, down * 0.35f, wide * 0.5f, seed * 3 + 1);
    }
}

}  // namespace

void addClouds(Painting& p, const Bank& bank) {
    struct Heap {
        float x, y, radius;
        uint32_t seed;
    };
    std::vector<Heap> heaps;  // the small ones in front
    for (int i = 0; i < bank.count; ++i) {
        // A heap uses four numbers from its seed on, so steps of 5 keep heaps apart, and 1000 for
        // each bank leaves room for 200 heaps.
        const uint32_t seed = bank.seed * 1000 + uint32_t(i) * 5;
        // The root spreads the heaps evenly over a disc; without it they would crowd around the
        // line from one end of the bank to the other.
        const float t = dice(seed), angle = 2 * std::numbers::pi_v<float> * dice(seed + 1),
                    far = std::sqrt(dice(seed + 2)) * bank.thick, front = float(i) / float(bank.count);
        heaps.push_back({std::lerp(bank.x0, bank.x1, t) + 1.3f * far * std::cos(angle),
                         std::lerp(bank.y0, bank.y1, t) + far * std::sin(angle),
                         bank.size * (1.1f - 0.75f * front) * (0.7f + 0.6f * dice(seed + 3)), seed});
    }
    struct Flash {
        float x, y, reach, power;
    };
    constexpr Flash flashes[] = {{1235, 95, 210, 1}, {165, 60, 170, 0.75f}};  // lightning within the storm
    // Leaves values up to 0.7 alone and bends higher ones toward 1, so bright clouds keep their
    // shape: 1 becomes about 0.89.
    const auto soft = [](float v) { return v < 0.7f ? v : 0.7f + 0.3f * (1 - std::exp(-(v - 0.7f) / 0.3f)); };
    eachRow(p.window.h, [&](int row) {
        const float y = p.window.y(row);
        // The heaps are walked in list order within each row, so the later, smaller ones still end
        // up in front, and a row writes only its own pixels.
        for (const Heap& heap : heaps) {
            // Negative bumps push the outline beyond the radius; this margin holds it for bumps
            // down to about -0.47, below which it would be cut off straight.
            const float reach = heap.radius * 1.35f;
            if (std::abs(y - heap.y) > reach) continue;
            const float fx = kFireX - heap.x, fy = kFireY - 10 - heap.y, far = std::hypot(fx, fy) + 1,
                        power = 1.25f / (1 + std::pow(far / 330, 2.f));
            const int from = std::max(0, int((heap.x - reach - p.window.left) * p.window.scale)),
                      to = std::min(p.window.w, int((heap.x + reach - p.window.left) * p.window.scale));
            for (int column = from; column < to; ++column) {
                const float x = p.window.x(column), dx = (x - heap.x) / heap.radius, dy = (y - heap.y) / heap.radius;
                const float bumps = layeredNoise(x / (heap.radius * 0.55f + 6) + float(heap.seed % 97),
                                                 y / (heap.radius * 0.5f + 6), 3, heap.seed % 5 + 500);
                const float edge = std::hypot(dx, dy) * (1 + 0.55f * bumps);
                if (edge >= 1) continue;
                // The heap is shaded like a ball with a dented surface. The root needs `edge`
                // below 1, which the test before it ensures.
                const Vec normal =
                    Vec{dx * (1 + 0.9f * bumps), dy + 0.7f * bumps, 0.8f * std::sqrt(1 - edge * edge)}.unit();
                // The added 0.15 lets the glow creep a little past the side that faces the fire.
                const float fire = std::max(0.f, (normal.x * fx + normal.y * fy) / far * 0.9f + 0.15f) * power,
                            sky = std::max(0.f, 0.25f * normal.x - 0.8f * normal.y);
                Vec light =
                    Vec{0.055f, 0.085f, 0.135f} + Vec{0.07f, 0.13f, 0.19f} * sky + Vec{1.2f, 0.50f, 0.17f} * fire;
                for (const Flash& flash : flashes) {
                    const float lx = flash.x - x, ly = flash.y - y, away = std::hypot(lx, ly) + 1,
                                facing = std::max(0.f, (normal.x * lx + normal.y * ly) / away * 0.7f + 0.35f);
                    light = light + Vec{0.36f, 0.62f, 0.85f} *
                                        (flash.power * facing * std::exp(-std::pow(away / flash.reach, 2.f)));
                }
                p.blend(size_t(row) * p.window.w + column,
                        {soft(light.x), soft(light.y), soft(light.z), bank.dense * softly(1, 0.55f, edge)});
            }
        }
    });
}

void addHaze(Painting& p, const Haze& haze) {
    p.paint([&](float x, float y) {
        const float band = std::exp(-std::pow((y - haze.y) / haze.thick, 2.f));
        // The band falls below this at about 2.1 times its thickness, which spares the noise for
        // most rows.
        if (band < 0.01f) return Tint(0, 0, 0, 0);
        const float thick = std::clamp(0.6f + 1.1f * layeredNoise(x / 170, y / 45, 4, haze.seed), 0.f, 1.f);
        return mix(Tint(haze.color), Tint(0x44546a), 0.8f * softly(250, 720, std::abs(x - kFireX)))
            .with(haze.most * band * thick);
    });
}

void paintSky(Painting& p) {
    p.paint([](float x, float y) {
        // An ellipse around the fire, 1 at about 667 points to the side but 282 above or below.
        // The colours that follow go from the widest ring to the narrowest, each over the last, so
        // their order matters.
        const float far = std::hypot((x - kFireX) * 0.60f, (y - kFireY) * 1.42f) / 400;
        Tint c = mix(Tint(0x0c1a2c), Tint(0x35647a), softly(-0.05f, 0.40f, y / 720));
        c = mix(c, Tint(0x70405c), softly(1.15f, 0.72f, far) * 0.75f);
        c = mix(c, Tint(0xd85828), softly(0.92f, 0.45f, far));
        c = mix(c, Tint(0xff9c3c), softly(0.66f, 0.28f, far));
        c = mix(c, Tint(0xffe4a0), softly(0.42f, 0.05f, far));
        const float wisps = std::clamp(layeredNoise(x / 190 + y / 300, y / 34, 5, 77) * 1.1f, 0.f, 0.5f);
        return mix(c, mix(Tint(0x5c8494), Tint(0xffc888), std::exp(-far * 1.6f)), wisps * softly(60, 200, y));
    });
    for (const Bank& bank : {Bank{-40, 300, 420, 330, 60, 60, 70, 1, 0.75f},
                             {1480, 300, 1000, 340, 60, 60, 70, 2, 0.75f},
                             {-60, 40, 330, 60, 120, 130, 110, 3, 0.92f},
                             {1500, 60, 1130, 90, 140, 150, 120, 4, 0.92f},
                             {300, -30, 1150, -34, 38, 70, 62, 5, 0.85f}})
        addClouds(p, bank);
    addBolt(p, 292, -5, 175, 2.2f, 901);
    addBolt(p, 1246, -5, 190, 2, 922);
    p.paint([](float x, float y) {  // the fire shines up through the smoke
        const float dx = x - kFireX, up = kFireY - y, far = std::hypot(dx, up);
        if (up < 0) return Tint(0, 0, 0, 0);
        // Noise taken over the angle around the fire, and hardly over the distance, makes streaks
        // that spread from it like rays.
        const float ray = layeredNoise(std::atan2(dx, up) * 7 + 40, far / 900, 3, 811);
        return Tint(0xffb060).with(std::clamp(ray * 1.5f, 0.f, 0.55f) * softly(310, 40, far));
    });
}

void paintDistance(Painting& p) {
    addPeaks(p, 430, 130, 150, 0x8c5c50, 0xe8a060, 60);
    addPeaks(p, 470, 150, 210, 0x4c4250, 0xb87850, 67);
    for (uint32_t i = 0; i < 16; ++i) {
        const uint32_t seed = 7000 + i * 3;
        // The halls overlap from left to right, with one to three storeys, the third being the
        // rarest. Their fog of 0.62 also keeps them without a glow.
        addHall(p, {380 + 47 * float(i) + 20 * dice(seed), 462 - 12 * dice(seed + 1), 58 + 34 * dice(seed + 2),
                    1 + int(2.6f * dice(seed + 5)), 0.62f, seed});
    }
    addHaze(p, {445, 34, 0xffb868, 0.5f, 90});
}

void paintTown(Painting& p) {
    addHaze(p, {455, 26, 0xf0a058, 0.5f, 91});
    addHall(p, {gateX, 442, 214, 3, 0.10f, 1});
    addHall(p, {468, 466, 92, 2, 0.30f, 6});
    addHall(p, {1010, 466, 110, 2, 0.22f, 7});
    // The wall follows the halls because its teeth overlap their feet; the last haze then veils
    // its lower part and the gate.
    addWall(p);
    addHaze(p, {575, 34, 0xe08848, 0.7f, 92});
}

}  // namespace art
