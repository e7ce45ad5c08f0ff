#include <algorithm>
#include <cmath>

#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

class Face : Sitting {
public:
    explicit Face(const Sitting& sitting) : Sitting(sitting) {}
    void face() {
        const Silk::Cut skin = silk.area(outline());
        silk.lay(skin, Tint(0.990f, 0.872f, 0.790f));
        silk.within(skin);
        // light comes from her left: the other side turns away
        const Tint shade{0.84f, 0.60f, 0.54f}, rose{0.96f, 0.55f, 0.52f};
        silk.glaze(silk.area(head(Way{{-0.75f, -0.8f},
                                      {-0.50f, -0.5f},
                                      {-0.53f, 0.1f},
                                      {-0.46f, 0.50f},
                                      {-0.22f, 0.86f},
                                      {0.0f, 1.1f},
                                      {-0.8f, 1.1f},
                                      {-0.9f, 0}}),
                             11),
                   shade.with(0.45f));
        silk.glaze(
            silk.area(
                head(Way{{0.68f, -0.3f}, {0.60f, 0.1f}, {0.57f, 0.42f}, {0.38f, 0.84f}, {0.1f, 1.02f}, {0.7f, 1.0f}}),
                7),
            shade.with(0.35f));
        silk.glaze(silk.area(head(Way{{-0.7f, -1},
                                      {0.7f, -1},
                                      {0.62f, -0.42f},
                                      {0.3f, -0.62f},
                                      {0.08f, -0.70f},
                                      {-0.25f, -0.62f},
                                      {-0.62f, -0.30f}}),
                             7),
                   shade.with(0.22f));  // below the hair
        for (const float s : {-1.f, 1.f}) {
            silk.glaze(silk.dot(on(s * 0.405f, 0.245f), 40, 24, 9, -0.35f * s), rose.with(0.27f));  // cheeks
            silk.glaze(silk.dot(on(s * 0.31f, -0.06f), 36, 22, 6), rose.with(0.24f));               // lids
            silk.glaze(silk.dot(on(s * 0.45f, -0.08f), 16, 11, 4, -0.4f * s), Tint(0.90f, 0.42f, 0.42f, 0.38f));
            silk.light(silk.dot(on(s * 0.33f, 0.185f), 24, 8, 4, -0.1f * s), Tint(1, 0.95f, 0.88f, 0.34f));
        }
        silk.glaze(silk.dot(on(0, 0.86f), 22, 11, 5), rose.with(0.20f));
        silk.light(silk.dot(on(0.05f, -0.42f), 46, 24, 10), Tint(1, 0.95f, 0.88f, 0.40f));
        silk.light(silk.dot(on(0.02f, 0.82f), 13, 7, 3), Tint(1, 0.95f, 0.88f, 0.35f));
        nose();
        mouth();
        for (const float s : {-1.f, 1.f}) eye(s), brow(s);
        silk.anywhere();
        // the line of the cheek, from the temple round the chin
        const Way line = evenly(smooth(outline()), 100);
        silk.line(part(line, 0.06f, 0.44f), 1.5f, Tint(0.42f, 0.19f, 0.15f, 0.85f), {0.3f, 0.3f, 0.45f});
        silk.line(part(line, 0.40f, 0.72f), 1.3f, Tint(0.50f, 0.23f, 0.18f, 0.75f), {0.3f, 0.3f, 0.5f});
    }

private:
    void nose() {
        const Tint shade{0.86f, 0.60f, 0.53f};
        silk.glaze(silk.stroke(smooth({on(-0.125f, -0.17f), on(-0.062f, -0.06f), on(-0.040f, 0.10f, 0.2f),
                                       on(-0.060f, 0.25f, 0.4f), on(-0.085f, 0.37f, 0.5f)}),
                               7, {0.2f, 0.7f, 0.8f}, 3.0f),
                   shade.with(0.38f));
        silk.glaze(silk.stroke(smooth({on(0.120f, -0.17f), on(0.075f, -0.06f), on(0.070f, 0.06f)}), 5, {0.2f, 0}, 2.4f),
                   shade.with(0.20f));
        silk.light(silk.stroke(smooth({on(0.01f, -0.12f, 0.2f), on(0.012f, 0.10f, 0.5f), on(0.015f, 0.275f, 0.8f)}),
                               4.5f, {0.2f, 0.5f, 0.7f}, 1.8f),
                   Tint(1, 0.96f, 0.90f, 0.55f));
        silk.light(silk.dot(on(0.02f, 0.316f, 0.9f), 5.5f, 4.5f, 1.2f), Tint(1, 0.97f, 0.93f, 0.65f));
        silk.glaze(silk.dot(on(0.0f, 0.398f, 0.6f), 15, 4, 2), shade.with(0.55f));
        const Tint line{0.50f, 0.20f, 0.17f};
        for (const float s : {-1.f, 1.f}) {
            silk.line(
                smooth({on(s * 0.095f, 0.382f, 0.4f), on(s * 0.062f, 0.371f, 0.5f), on(s * 0.030f, 0.389f, 0.6f)}),
                1.9f, line.with(0.75f), {0.2f, 0.1f, 0.4f});
            silk.line(
                smooth({on(s * 0.122f, 0.316f, 0.3f), on(s * 0.138f, 0.352f, 0.3f), on(s * 0.118f, 0.384f, 0.35f)}),
                0.8f, line.with(s < 0 ? 0.34f : 0.26f), {0.1f, 0.3f, 0.6f});
        }
        silk.line(smooth({on(-0.026f, 0.392f, 0.65f), on(0, 0.403f, 0.7f), on(0.026f, 0.392f, 0.65f)}), 0.9f,
                  line.with(0.5f));
    }
    void mouth() {
        // who laughs shows a little of her teeth
        const float wide = 0.170f + 0.035f * lady.smile, up = 0.030f * lady.smile,
                    gap = 0.11f * std::max(0.f, lady.smile - 0.5f), full = 1 - 0.3f * lady.smile,
                    y = 0.605f - 0.02f * lady.young - 0.4f * gap;
        const auto at = [&](float x, float dy) { return on(x * wide, y + dy, 0.15f); };
        const auto bow = [&](float corner, float aside, float near, float middle) {
            return smooth({at(-1, -0.004f - up), at(-0.62f, aside + corner), at(-0.24f, near), at(0, middle),
                           at(0.24f, near), at(0.62f, aside + corner), at(1, -0.004f - up)});
        };
        const Way top = bow(-0.35f * up, -0.031f * full, -0.060f * full, -0.046f * full),
                  seam = bow(-0.2f * up, 0.006f, 0.004f, 0.012f),
                  under = bow(-0.1f * up, 0.006f + 0.62f * gap, 0.006f + 0.96f * gap, 0.012f + gap),
                  low = bow(0, 0.050f + 0.70f * gap, 0.082f * (1 - 0.15f * lady.smile) + gap,
                            0.088f * (1 - 0.15f * lady.smile) + gap);
        silk.glaze(silk.dot(on(0, 0.735f + 0.3f * gap), 20, 6, 3), Tint(0.84f, 0.58f, 0.52f, 0.55f));
        silk.lay(silk.shape(joined(top, low), 0.5f), Tint(0.905f, 0.47f, 0.45f, 0.92f));
        silk.glaze(silk.shape(joined(top, seam), 0.6f), Tint(0.88f, 0.70f, 0.72f, 0.6f));
        silk.glaze(silk.stroke(under, 7, {0.2f, 0.2f}, 2), Tint(0.84f, 0.36f, 0.40f, 0.55f));
        const auto shine = [&](const Way& edge, float off, float from, float wide, float strength) {
            silk.light(silk.stroke(part(evenly(moved(edge, 0, off)), from, 1.05f - from), wide, {}, 0.9f),
                       Tint(1, 0.92f, 0.90f, strength));
        };
        shine(low, -3.6f, 0.36f, 2.6f, 0.60f), shine(top, -0.6f, 0.32f, 1.2f, 0.50f);
        if (gap > 0) {
            const Silk::Cut inside = silk.shape(joined(seam, under));
            silk.lay(inside, Tint(0.975f, 0.945f, 0.92f));
            silk.within(inside);
            silk.glaze(silk.stroke(seam, 2.2f, {1, 1}, 0.6f), Tint(0.62f, 0.42f, 0.44f, 0.7f));
            for (const float s : {-1.f, 1.f})
                silk.glaze(silk.dot(at(0.80f * s, -0.2f * up), 8, 6, 1.2f), Tint(0.48f, 0.16f, 0.17f, 0.9f));
            silk.anywhere();
            silk.line(under, 0.9f, Tint(0.62f, 0.17f, 0.19f, 0.75f), {0.2f, 0.2f});
        }
        silk.line(seam, 1.4f, Tint(0.47f, 0.10f, 0.12f, 0.9f), {0.5f, 0.5f});
        for (const float s : {-1.f, 1.f}) {
            silk.lay(silk.dot(at(s * 1.01f, -0.004f - up), 2.4f, 1.7f, 0.7f), Tint(0.55f, 0.18f, 0.16f, 0.5f));
            silk.glaze(silk.dot(at(s * 1.13f, -0.010f - up), 5, 9, 2), Tint(0.88f, 0.62f, 0.56f, 0.4f * lady.smile));
        }
    }
    void eye(float side) {
        const float half = 0.174f * lady.eyes, x = 0.300f, open = 0.93f + 0.10f * lady.young;
        // 1 is the outer corner, -1 the inner one
        const auto at = [&](float s, float t) {
            return on(side * (x + s * half * (side > 0 ? 0.94f : 1.f)), (t * open - 0.10f * s) * half);
        };
        const Way up = smooth({at(-1.08f, 0.22f), at(-0.88f, -0.02f), at(-0.48f, -0.37f), at(0.05f, -0.48f),
                               at(0.52f, -0.42f), at(0.86f, -0.16f), at(1.04f, 0.06f)}),
                  low = smooth({at(-1.08f, 0.22f), at(-0.72f, 0.31f), at(-0.25f, 0.42f), at(0.25f, 0.43f),
                                at(0.72f, 0.30f), at(1.04f, 0.06f)});
        const Silk::Cut ball = silk.shape(joined(up, low), 0.35f);
        silk.lay(ball, Tint(0.965f, 0.945f, 0.930f));

        silk.within(ball);
        silk.glaze(silk.stroke(moved(up, 0, 1.6f), 5.5f, {0.1f, 0.3f}, 1.4f), Tint(0.60f, 0.52f, 0.56f, 0.65f));
        silk.glaze(silk.dot(at(-1, 0.2f), 6, 5, 1.5f), Tint(0.95f, 0.55f, 0.52f, 0.8f));
        silk.glaze(silk.dot(at(1, 0.05f), 5, 5, 1.5f), Tint(0.90f, 0.70f, 0.68f, 0.5f));
        // the iris: dark at its rim and above, the light glows in it below
        const float r = 1.02f * half * unit;
        const Spot c = at(side > 0 ? -0.05f : 0.03f, -0.08f);
        silk.lay(silk.dot(c, r, r * 1.04f, 0.35f), Tint(0.10f, 0.050f, 0.040f));
        silk.lay(silk.dot({c.x, c.y + 0.10f * r}, r * 0.76f, r * 0.72f, 0.9f), Tint(0.27f, 0.135f, 0.085f));
        silk.lay(silk.dot({c.x, c.y + 0.26f * r}, r * 0.58f, r * 0.34f, 1.1f), Tint(0.62f, 0.35f, 0.19f, 0.85f));
        for (int i = 0; i < 26; ++i) {
            const float a = 6.2832f * float(i) / 26, far = 0.42f * r;
            silk.line({{c.x + 0.5f * far * std::cos(a), c.y + 0.5f * far * std::sin(a)},
                       {c.x + 0.8f * far * std::cos(a), c.y + 0.8f * far * std::sin(a)},
                       {c.x + far * std::cos(a), c.y + far * std::sin(a)}},
                      0.5f, Tint(0.16f, 0.08f, 0.05f, 0.5f));
        }
        silk.lay(silk.dot(c, r * 0.42f, r * 0.44f, 0.5f), Tint(0.035f, 0.02f, 0.03f));
        silk.glaze(silk.stroke(moved(up, 0, 1.3f), 4.5f, {0.6f, 0.6f}, 1.2f), Tint(0.30f, 0.22f, 0.26f, 0.70f));
        silk.lay(silk.dot({c.x + 0.17f * r, c.y - 0.20f * r}, 0.25f * r, 0.27f * r, 0.3f), Tint(1, 1, 1, 0.98f));
        silk.lay(silk.dot({c.x - 0.20f * r, c.y + 0.24f * r}, 0.13f * r, 0.11f * r, 0.3f),
                 Tint(1, 0.95f, 0.88f, 0.75f));
        silk.anywhere();
        // lids: the upper one carries the lashes and runs out in a fine tail
        const Tint lash{0.095f, 0.045f, 0.045f};
        Way lid = part(evenly(up), 0.04f, 1);
        const Way tail = smooth({lid.back(), at(1.18f, 0.00f), at(1.36f, -0.16f)});
        lid.insert(lid.end(), tail.begin() + 1, tail.end());
        silk.line(moved(lid, 0, -0.5f), 3.3f, lash.with(0.96f), {0.15f, 0.0f, 0.66f});
        for (int i = 0; i < 15; ++i) {  // lashes, longest outside
            const float t = 0.30f + 0.68f * float(i) / 14, s = std::lerp(-0.45f, 1.02f, (t - 0.3f) / 0.68f);
            const Spot from = part(evenly(up), t, t).front();
            const float far = half * unit * std::lerp(0.14f, 0.34f, (t - 0.3f) / 0.68f),
                        lean = side * (0.15f + 0.75f * s);
            silk.line(smooth({from,
                              {from.x + lean * far * 0.6f, from.y - far * 0.35f},
                              {from.x + lean * far * 1.1f, from.y - far * 0.9f}}),
                      1.0f, lash.with(0.8f), {1, 0, 0});
        }
        silk.line(
            smooth({at(-0.80f, -0.30f), at(-0.45f, -0.60f), at(0.05f, -0.74f), at(0.55f, -0.63f), at(0.98f, -0.34f)}),
            1.1f, Tint(0.55f, 0.25f, 0.20f, 0.75f), {0.1f, 0.1f, 0.6f});
        silk.line(part(evenly(low), 0.12f, 1), 1.1f, Tint(0.48f, 0.20f, 0.17f, 0.75f), {0.1f, 0.8f, 0.8f});
        silk.light(silk.stroke(smooth({at(-0.75f, 0.50f), at(0, 0.66f), at(0.75f, 0.48f)}), 3.4f, {}, 1.2f),
                   Tint(1, 0.93f, 0.88f, 0.40f));
        silk.glaze(silk.stroke(smooth({at(-0.60f, 0.74f), at(0.05f, 0.88f), at(0.66f, 0.72f)}), 2.6f, {}, 0.9f),
                   Tint(0.90f, 0.66f, 0.60f, 0.20f));
    }
    void brow(float side) {
        const float lift = 0.02f * lady.young;
        const Way way = evenly(smooth(on({{0.115f, -0.222f - lift},
                                          {0.25f, -0.258f - lift},
                                          {0.40f, -0.270f - lift},
                                          {0.51f, -0.235f},
                                          {0.585f, -0.175f}},
                                         side)));
        silk.lay(silk.stroke(way, 5.2f, {0.35f, 0, 0.38f}, 1.1f), Tint(0.30f, 0.18f, 0.16f, 0.50f));
        silk.lay(silk.stroke(part(way, 0.12f, 1), 3.2f, {0.3f, 0, 0.30f}, 0.4f), Tint(0.16f, 0.095f, 0.095f, 0.62f));
        for (int i = 0; i < 46; ++i) {  // hairs rise from its lower edge and lie down along it
            const float t = 0.86f * float(i) / 46, wide = 2.0f * (1 - 0.8f * t);
            const Spot a = placeOn(way, t), b = placeOn(way, t + 0.12f);
            silk.line({{a.x, a.y + wide}, {(a.x + b.x) / 2, (a.y + b.y) / 2 + 0.1f * wide}, {b.x, b.y - 0.55f * wide}},
                      0.65f, Tint(0.13f, 0.075f, 0.075f, 0.42f), {0.4f, 0});
        }
    }
};

}  // namespace

void paintFace(const Sitting& sitting) { Face(sitting).face(); }

}  // namespace art
