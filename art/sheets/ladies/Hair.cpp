/*
 * Paints strands of hair as shaded strips between two lines, from which the larger shapes are
 * built. The central step is lock: it evens out both lines, casts a soft shadow, fills a buffer
 * with colours that follow the combing, lays it through the mask of the strip and draws fine hairs
 * and dark edges on top. The functions for tresses, falls and braids work out such pairs of edges
 * and hand them on. What is painted later covers what came before, so the order of calls is the
 * order of depth. Chance is seeded from positions and counters.
 */
#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Hair.h"

#include "art/sheets/ladies/Adorn.h"

namespace art {

// Three colours form one scale: deep at 0, body at 0.45, shine at 1. Light 0.225 mixes deep and
// body with weight 0.5, and 0.725 does the same with body and shine. Values beyond 0 and 1 stay at
// the end colours.
Tint Hair::tone(float light) const {
    return light < 0.45f ? mix(lady.deep, lady.body, std::max(0.f, light) / 0.45f)
                         : mix(lady.body, lady.shine, std::min(1.f, (light - 0.45f) / 0.55f));
}

void Hair::lock(const Way& a, const Way& b, float gloss, float bright, float band) const {
    constexpr int steps = 60;
    const float point = silk.window.scale;
    const Way from = evenly(smooth(a), steps), to = evenly(smooth(b), steps);
    float wide = 0, length = 0;
    for (int i = 0; i < steps; ++i) {
        wide = std::max(wide, std::hypot(from[i].x - to[i].x, from[i].y - to[i].y));
        length += std::hypot(from[i + 1].x - from[i].x, from[i + 1].y - from[i].y);
    }
    // The absolute value comes before the cast because a float of -1 or less has no defined result
    // as an unsigned number.
    const uint32_t seed = uint32_t(std::abs(a[0].x * 31 + a[0].y * 17 + b.back().x * 7));
    const Silk::Cut cut = silk.shape(joined(from, to), 0.25f);
    if (!cut.mask.w) return;
    silk.glaze(silk.shape(moved(joined(from, to), -1.2f, 2.2f), 1.8f), Tint(0.50f, 0.40f, 0.44f, 0.45f));
    const int w = cut.mask.w, h = cut.mask.h;
    // Filled with a dark hair colour first, so a pixel that no sample hits still looks like hair.
    std::vector<Tint> colours(size_t(w) * h, tone(0.1f));
    const int across = int(wide * point * 2) + 4, along = int(length * point * 2.4f) + 4;
    for (int j = 0; j <= along; ++j) {
        // Stopping just short of `steps` keeps k at 59 or less, so that k + 1 is at most the last
        // point, 60.
        const float t = float(j) / float(along), place = std::min(t * steps, steps - 0.001f);
        const size_t k = size_t(place);
        const float f = place - float(k);
        const Spot l{std::lerp(from[k].x, from[k + 1].x, f), std::lerp(from[k].y, from[k + 1].y, f)},
            r{std::lerp(to[k].x, to[k + 1].x, f), std::lerp(to[k].y, to[k + 1].y, f)};
        // Positive when r lies to the right of l, so the light stays on the right of the picture
        // whichever edge is passed first. The 0.1 prevents a division by zero where both edges
        // meet in a point.
        const float side = (r.x - l.x) / std::max(0.1f, std::hypot(r.x - l.x, r.y - l.y));
        for (int i = -3; i <= across + 3; ++i) {
            const float u = float(i) / float(across);
            const int x = int((std::lerp(l.x, r.x, u) - silk.window.left) * point) - cut.x,
                      y = int((std::lerp(l.y, r.y, u) - silk.window.top) * point) - cut.y;
            if (x < 0 || y < 0 || x >= w || y >= h) continue;
            // The samples overshoot both edges a little, so n is clamped or the root would get a
            // negative number. With side 1, lit is 0 at the left edge, 0.85 in the middle and 0.45
            // at the right. Without noise and with band 0.11, the shine drops to 1/e at 0.187 from
            // gloss.
            const float n = std::clamp(2 * u - 1, -1.f, 1.f), turned = n * side,
                        lit = std::clamp(0.45f * turned + 0.85f * std::sqrt(1 - n * n), 0.f, 1.f),
                        clump = noise(u * wide / 7 + 0.8f * std::sin(2.2f * t + float(seed % 7)), t * 1.6f, seed),
                        fibre = 0.6f * noise(u * wide / 1.15f, t * 5, seed + 1) +
                                0.4f * noise(u * wide / 2.6f, t * 3, seed + 2),
                        off = (t - gloss - 0.055f * clump - 0.035f * fibre) / (1.7f * band * (1 + 0.2f * clump)),
                        shine = std::exp(-off * off) * bright * lit,
                        light = 0.08f + 0.24f * lit + 0.08f * clump * lit + 0.07f * fibre +
                                shine * (0.46f + 0.12f * fibre + 0.08f * clump);
            colours[size_t(y) * w + x] = tone(light);
        }
    }
    silk.lay(cut, [&](float x, float y) {
        const int column = std::clamp(int(std::lround((x - silk.window.left) * point)) - cut.x, 0, w - 1),
                  row = std::clamp(int(std::lround((y - silk.window.top) * point)) - cut.y, 0, h - 1);
        return colours[size_t(row) * w + column];
    });
    const auto chance = [&](int k, uint32_t which) { return dice(seed + uint32_t(k) * 9 + which); };
    for (int k = 0; k < int(wide * 1.1f); ++k) {
        const float u = chance(k, 1), start = 0.6f * chance(k, 2),
                    v = std::clamp(u + 0.2f * (chance(k, 6) - 0.5f), 0.f, 1.f);
        Way way(from.size());
        for (size_t i = 0; i < way.size(); ++i) {
            const float t = std::lerp(u, v, float(i) / steps);
            way[i] = {std::lerp(from[i].x, to[i].x, t), std::lerp(from[i].y, to[i].y, t)};
        }
        silk.line(part(way, start, start + 0.25f + 0.5f * chance(k, 4)), 0.6f + 0.5f * chance(k, 7),
                  chance(k, 5) > 0.6f ? tone(0.42f).with(0.30f) : lady.deep.with(0.45f));
    }
    silk.line(from, 0.9f, lady.deep.with(0.7f), {0.3f, 0, 0.3f});
    silk.line(to, 0.9f, lady.deep.with(0.7f), {0.3f, 0, 0.3f});
}

void Hair::tress(const Way& way, float wide, Press press, float gloss, float bright) const {
    const auto [a, b] = sides(evenly(smooth(way)), wide, press);
    lock(a, b, gloss, bright);
}

// First one lock fills the whole width, then the single ones are laid over it, each in its own
// slot; with `locks` 0 only the first remains.
void Hair::fall(const Way& a, const Way& b, float gloss, int locks, float bright) const {
    lock(a, b, gloss, bright);
    const Way from = evenly(smooth(a)), to = evenly(smooth(b));
    for (int k = 0; k < locks; ++k) {
        const auto chance = [&](uint32_t which) { return dice(uint32_t(k) * 7 + which + uint32_t(a[0].x * 13)); };
        const float u = (float(k) + 0.2f + 0.6f * chance(1)) / float(locks), wide = 0.75f / float(locks),
                    v = u + 0.10f * (chance(2) - 0.5f), start = 0.04f + 0.25f * chance(3),
                    end = 0.80f + 0.2f * chance(4);
        Way l, r;
        for (int i = 0; i <= 24; ++i) {
            // The clamp matters: 3.1416 is slightly more than pi, so at t = 1 the sine would be
            // negative and its power not a number. It also leaves the tips about 9% of the full
            // width.
            const float t = float(i) / 24, at = std::lerp(start, end, t), mid = std::lerp(u, v, t),
                        half = 0.5f * wide * std::pow(std::sin(3.1416f * std::clamp(t, 0.01f, 0.99f)), 0.7f);
            const Spot x = placeOn(from, at), y = placeOn(to, at);
            const auto put = [&](float s) {
                s = std::clamp(s, 0.f, 1.f);
                return Spot{std::lerp(x.x, y.x, s), std::lerp(x.y, y.y, s)};
            };
            l.push_back(put(mid - half)), r.push_back(put(mid + half));
        }
        // Gloss is converted to the single lock's own length so that the shine lines up across the
        // fall: 0.4 on a lock from 0.1 to 0.9 becomes 0.375, before the small random shift.
        lock(l, r, std::clamp((gloss - start) / (end - start) + 0.05f * (chance(5) - 0.5f), 0.1f, 0.9f), bright * 1.1f,
             0.13f);
    }
}

void Hair::wisp(const Way& way, float wide) const {
    silk.line(smooth(way), wide, tone(0.15f).with(0.8f), {0.5f, 0, 0.2f});
}

void Hair::braid(const Way& places, float wide) const {
    const Way way = evenly(smooth(places), 60);
    constexpr int count = 13;
    for (int i = 0; i < count; ++i) {
        // Lobes alternate sides and start 1/13 of the way apart, but each is up to 1.9/13 long, so
        // it lies over nearly half of the one before. The last is cut short at the end of the way.
        const float t = float(i) / count, s = i % 2 ? 1.f : -1.f, w = wide * (1 - 0.35f * t), step = 1.9f / count;
        const Spot a = placeOn(way, t), b = placeOn(way, std::min(1.f, t + step));
        const float far = std::hypot(b.x - a.x, b.y - a.y);
        const Spot down{(b.x - a.x) / far, (b.y - a.y) / far}, out{down.y * s, -down.x * s};
        const auto at = [&](float along, float aside) {
            return Spot{a.x + down.x * along * far + out.x * aside * w, a.y + down.y * along * far + out.y * aside * w};
        };
        lock({at(-0.10f, -0.10f), at(0.10f, 0.42f), at(0.50f, 0.54f), at(0.85f, 0.36f), at(1.12f, -0.10f)},
             {at(0.05f, -0.34f), at(0.25f, -0.32f), at(0.55f, -0.28f), at(0.85f, -0.22f), at(1.10f, -0.14f)}, 0.5f,
             1.5f, 0.22f);
    }
    const Spot end = way.back();
    tress({end, {end.x - 2, end.y + 12}, {end.x + 1, end.y + 26}}, wide * 0.6f, {0.6f, 0, 0.4f}, 0.4f);
    ribbon(silk, {{end.x - 6, end.y - 1}, {end.x, end.y + 1}, {end.x + 6, end.y}}, 6, lady.ribbon);
}

}  // namespace art
