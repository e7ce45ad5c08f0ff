/*
 * Draws small ornaments on a Silk, each from a few laid shapes with finer dots and lines on top.
 * Painting goes from back to front, so the order of the calls is part of the picture. The peony
 * takes its leaves from the petal, and the bow takes its knot from the pearl. y grows downwards,
 * and nothing is kept between calls except what has been painted.
 */
#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"

namespace art {

void petal(Silk& silk, Spot base, Spot tip, float wide, Tint dark, Tint pale) {
    // `out` is the axis turned by a right angle, so at() takes `t` along the petal, from 0 at the
    // base to 1 at the tip, and `s` across it as a share of `wide`. Base and tip must differ,
    // since their distance is a divisor.
    const Spot ax{tip.x - base.x, tip.y - base.y}, out{-ax.y, ax.x};
    const float far = std::hypot(ax.x, ax.y);
    const auto at = [&](float t, float s) {
        return Spot{base.x + ax.x * t + out.x / far * s * wide, base.y + ax.y * t + out.y / far * s * wide};
    };
    const Way left = smooth({at(0, 0.18f), at(0.3f, 0.5f), at(0.65f, 0.42f), at(0.88f, 0.14f), at(1, 0)}),
              right = smooth({at(0, -0.18f), at(0.3f, -0.5f), at(0.65f, -0.42f), at(0.88f, -0.14f), at(1, 0)});
    silk.lay(silk.shape(joined(left, right)), [&](float x, float y) {
        // The pixel is projected on the axis, and the clamp keeps the end colours beyond base and
        // tip. Halfway up, 0.5 becomes 0.375, so the dark base reaches past the middle.
        const float t = std::clamp(((x - base.x) * ax.x + (y - base.y) * ax.y) / (far * far), 0.f, 1.f);
        return mix(dark, pale, t * t * 0.5f + t * 0.5f);
    });
    // The outermost veins stay inside the rim: at 0.45 they lie 0.30 aside, where the edge is
    // still more than 0.42 away.
    for (int i = -2; i <= 2; ++i)
        silk.line(smooth({at(0.08f, 0.06f * float(i)), at(0.45f, 0.15f * float(i)), at(0.85f, 0.05f * float(i))}), 0.6f,
                  mix(dark, Tint(0.1f, 0.12f, 0.2f), 0.4f).with(0.5f));
    silk.line(left, 0.9f, Tint(0.16f, 0.17f, 0.25f, 0.85f), {0.6f, 0.4f});
    silk.line(right, 0.9f, Tint(0.16f, 0.17f, 0.25f, 0.85f), {0.6f, 0.4f});
    silk.line(part(evenly(smooth({at(0.2f, -0.36f), at(0.6f, -0.34f), at(0.94f, -0.03f)})), 0, 1), 0.9f,
              Tint(1, 1, 1, 0.85f));
}

void pearl(Silk& silk, Spot at, float size, Tint colour) {
    // The darker disc remains visible as a rim, mostly at the lower left, because the body and the
    // glint are shifted up and to the right.
    silk.lay(silk.dot(at, size, size), mix(colour, Tint(0.2f, 0.15f, 0.2f), 0.45f));
    silk.lay(silk.dot({at.x + 0.05f * size, at.y - 0.05f * size}, 0.82f * size, 0.82f * size, 0.12f * size), colour);
    silk.lay(silk.dot({at.x + 0.16f * size, at.y - 0.18f * size}, 0.34f * size, 0.30f * size, 0.06f * size),
             Tint(1, 1, 1, 0.95f));
}

void blossom(Silk& silk, Spot at, float size, Tint colour, float lean) {
    for (int i = 0; i < 5; ++i) {
        // 1.2566 is a fifth of a full turn. The dot is turned by the same angle, so its longer
        // axis points away from the middle.
        const float a = lean + 1.2566f * float(i);
        silk.lay(
            silk.dot({at.x + 0.6f * size * std::cos(a), at.y + 0.6f * size * std::sin(a)}, size, size * 0.8f, 0.15f, a),
            colour.with(0.9f));
    }
    silk.lay(silk.dot(at, size * 0.5f, size * 0.5f, 0.1f), Tint(0.93f, 0.74f, 0.42f));
}

void peony(Silk& silk, Spot at, float size, Tint colour) {
    const Tint pale = mix(colour, Tint(1, 0.96f, 0.95f), 0.72f);
    for (const float s : {-1.f, 1.f, 0.2f}) {
        const float a = 2.3f * s + 0.4f;
        petal(silk, at, {at.x + 1.55f * size * std::sin(a), at.y + 1.55f * size * std::cos(a)}, size * 0.7f, 0x2f6b4c,
              0x86b98a);
    }
    for (int ring = 0; ring < 3; ++ring) {
        // The rings have 8, 6 and 4 petals and reach 1, 0.7 and 0.4 of `size`. Each ring is turned
        // by a further 0.45 of a step, so its petals do not sit squarely on those below.
        const int count = 8 - 2 * ring;
        const float far = size * (1 - 0.30f * float(ring));
        for (int i = 0; i < count; ++i) {
            const float a = 6.2832f * (float(i) + 0.45f * float(ring)) / float(count) + 0.3f, x = std::cos(a),
                        y = 0.88f * std::sin(a);
            const auto put = [&](float t, float aside) {
                return Spot{at.x + far * (x * t - y * aside), at.y + far * (y * t + x * aside)};
            };
            const Way rim = smooth({put(0.1f, 0), put(0.55f, 0.40f), put(0.92f, 0.36f), put(0.96f, 0.10f),
                                    put(0.88f, 0), put(0.98f, -0.12f), put(0.90f, -0.36f), put(0.55f, -0.40f)},
                                   true);
            silk.lay(silk.shape(rim), [&](float px, float py) {
                // Distance is taken from the heart of the flower as a share of this ring's reach:
                // full colour up to 0.3, fully pale from about 0.97.
                const float t = std::hypot(px - at.x, py - at.y) / far;
                return mix(colour, pale, std::clamp(1.5f * t - 0.45f, 0.f, 1.f));
            });
            silk.line(rim, 0.7f, Tint(0.55f, 0.16f, 0.24f, 0.75f), {1, 1});
        }
    }
    silk.glaze(silk.dot({at.x - 0.35f * size, at.y + 0.45f * size}, 1.5f * size, 1.1f * size, 0.28f * size),
               Tint(0.80f, 0.50f, 0.62f, 0.55f));
    for (int i = 0; i < 7; ++i) {
        const float a = 0.9f * float(i);
        silk.lay(silk.dot({at.x + 0.14f * size * std::cos(a), at.y + 0.14f * size * std::sin(a)}, 0.11f * size,
                          0.11f * size),
                 Tint(0.98f, 0.82f, 0.42f));
    }
}

void bow(Silk& silk, Spot at, float size, Tint colour) {
    // The sign of `side` mirrors the loop. `size` stretches it sideways and scales the pearl,
    // while the heights are fixed.
    for (const float side : {-size, size}) {
        const Way loop = smooth(
            {at, {at.x + side * 12, at.y - 9}, {at.x + side * 21, at.y - 2}, {at.x + side * 15, at.y + 7}}, true);
        silk.lay(silk.shape(loop), colour);
        silk.glaze(silk.dot({at.x + side * 7, at.y + 1}, 11, 7, 2), Tint(0.45f, 0.50f, 0.55f, 0.8f));
        silk.light(silk.dot({at.x + side * 16, at.y - 3}, 7, 4, 1.2f), Tint(1, 1, 0.9f, 0.5f));
        silk.line(loop, 0.8f, ink.with(0.6f), {1, 1});
    }
    pearl(silk, at, 8 * size, 0xf3e3c0);
}

void ribbon(Silk& silk, const Way& way, float wide, Tint colour) {
    const Way line = evenly(way);
    auto [a, b] = sides(line, wide, {0.7f, 0.9f, 0.7f});
    for (size_t i = 0; i < line.size(); ++i) {
        // The factor swings between 0.44 and 1 and pulls both edges towards the middle line, which
        // looks like a band turning. The first x shifts the phase, so ribbons that hang in
        // different places turn differently.
        const float turn = 0.72f + 0.28f * std::cos(0.16f * float(i) * 1.6f + line[0].x);
        a[i] = {std::lerp(line[i].x, a[i].x, turn), std::lerp(line[i].y, a[i].y, turn)};
        b[i] = {std::lerp(line[i].x, b[i].x, turn), std::lerp(line[i].y, b[i].y, turn)};
    }
    Way outline = a;
    // This point lies between the two lower corners but a little higher, at 0.95 of the length,
    // and so cuts the notch of the tail.
    outline.push_back(placeOn(line, 0.95f));
    outline = joined(outline, b);
    silk.lay(silk.shape(outline), colour);
    // The light and the shade are stroked along the edges themselves, so half of each stroke would
    // fall outside the ribbon without this limit.
    silk.within(silk.shape(outline));
    silk.light(silk.stroke(a, wide * 0.7f, {1, 1}, 0.7f), Tint(1, 1, 0.92f, 0.34f));
    silk.glaze(silk.stroke(b, wide * 0.8f, {1, 1}, 0.8f), Tint(0.5f, 0.6f, 0.66f, 0.7f));
    for (int i = 2; i < 9; i += 3)
        silk.glaze(silk.dot(placeOn(line, 0.1f * float(i)), wide, wide * 1.4f, 1.5f), Tint(0.5f, 0.6f, 0.66f, 0.5f));
    silk.anywhere();
    // The first point is repeated so that the contour closes.
    outline.push_back(outline.front());
    silk.line(outline, 0.8f, ink.with(0.75f), {1, 1});
}

}  // namespace art
