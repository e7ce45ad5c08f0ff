#include "art/sheets/ladies/Ladies.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "art/sheets/ladies/Silk.h"

namespace art {
namespace {

/// What tells one woman from another.
struct Lady {
    float young = 0;  // 0 a grown woman, 1 a girl
    float smile = 0.3f;
    float eyes = 1;  // how large they are
    float size = 1;
    Tint inner, robe, robeLow, band, pattern, ribbon, gem;
    enum class Hair { Knot, Buns } hair = Hair::Knot;
};

const std::map<std::string, Lady>& ladies() {
    static const std::map<std::string, Lady> all{
        {"healer",
         {.smile = 0.35f,
          .inner = 0xfbfaf6,
          .robe = 0x8db8da,
          .robeLow = 0xe8f1f6,
          .band = 0x5d8fb8,
          .pattern = 0xf4fbff,
          .ribbon = 0xc4dcec,
          .gem = 0x6fc4e0}},
        {"girl",
         {.young = 1,
          .smile = 0.9f,
          .eyes = 1.08f,
          .size = 0.94f,
          .inner = 0xf9d9dc,
          .robe = 0x7fbf9e,
          .robeLow = 0xe9f4e6,
          .band = 0x3f8a6b,
          .pattern = 0xf6fff4,
          .ribbon = 0x58ad88,
          .gem = 0xf08aa0,
          .hair = Lady::Hair::Buns}},
    };
    return all;
}

constexpr Tint ink{0.20f, 0.10f, 0.08f};       // lines on skin
constexpr Tint black{0.055f, 0.058f, 0.085f};  // hair
constexpr Tint sheen{0.50f, 0.58f, 0.74f};

class Sitting {
public:
    Sitting(const Lady& lady, int w, int h, float point)
        : lady(lady),
          point(point * lady.size),
          silk({.left = 196 - 0.5f * float(w) / this->point,
                .top = 400 - float(h) / this->point,
                .scale = this->point,
                .w = w,
                .h = h}) {}
    Picture paint() {
        behind();
        neck();
        dress();
        face();
        hair();
        dusk();
        return silk.finished();
    }

private:
    // --- places ---
    /// Of the head: 0 between the eyes, 1 at the chin.
    Spot head(Spot s) const {
        const float x = s.x * unit, y = s.y * unit;
        return {middle.x + x * std::cos(tilt) - y * std::sin(tilt), middle.y + x * std::sin(tilt) + y * std::cos(tilt)};
    }
    Way head(const Way& way) const {
        Way result;
        for (const Spot& s : way) result.push_back(head(s));
        return result;
    }
    /// Of what lies on the face, which she turns to her left; `z` how far it stands out.
    Spot on(float x, float y, float z = 0) const {
        const float round = 1 - std::sqrt(std::max(0.f, 1 - x * x * 1.6f));
        return head(Spot{x * 0.975f + turn * (1 - 0.75f * round + z), y});
    }
    Way on(const Way& way, float side = 1) const {
        Way result;
        for (const Spot& s : way) result.push_back(on(side * s.x, s.y));
        return result;
    }

    // --- the face ---
    Way outline() const {
        const float full = 0.025f * lady.young,
                    low = 1 - 0.035f * lady.young;  // a girl's cheeks are round, her chin short
        return head(Way{{-0.53f, -0.50f},
                        {-0.562f, -0.22f},
                        {-0.566f, 0.05f},
                        {-0.532f - full, 0.28f},
                        {-0.450f - full, 0.515f},
                        {-0.292f - full, 0.742f * low},
                        {-0.095f, 0.902f * low},
                        {0.100f, 0.950f * low},
                        {0.252f, 0.880f * low},
                        {0.395f + full, 0.705f * low},
                        {0.510f + full, 0.480f},
                        {0.568f + full, 0.28f},
                        {0.588f, 0.10f},
                        {0.565f, -0.11f},
                        {0.572f, -0.26f},
                        {0.53f, -0.50f},
                        {0.3f, -0.80f},
                        {-0.3f, -0.80f}});
    }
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
                1.0f, line.with(s < 0 ? 0.55f : 0.4f), {0.1f, 0.3f, 0.6f});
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
        const float half = 0.174f * lady.eyes, x = 0.300f, y = 0.0f, open = 1 + 0.05f * lady.young;
        // 1 is the outer corner, -1 the inner one
        const auto at = [&](float s, float t) {
            return on(side * (x + s * half * (side > 0 ? 0.94f : 1.f)), y + (t * open - 0.10f * s) * half);
        };
        const Way up = smooth({at(-1.08f, 0.22f), at(-0.88f, -0.02f), at(-0.48f, -0.37f), at(0.05f, -0.48f),
                               at(0.52f, -0.42f), at(0.86f, -0.16f), at(1.04f, 0.06f)}),
                  low = smooth({at(-1.08f, 0.22f), at(-0.72f, 0.31f), at(-0.25f, 0.42f), at(0.25f, 0.43f),
                                at(0.72f, 0.30f), at(1.04f, 0.06f)});
        const Silk::Cut ball = silk.shape(joined(up, low), 0.35f);
        silk.lay(ball, Tint(0.965f, 0.945f, 0.930f));
        const Silk::Cut before = ball;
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
            const Spot a = part(way, t, t).front(), b = part(way, t + 0.12f, t + 0.12f).front();
            silk.line({{a.x, a.y + wide}, {(a.x + b.x) / 2, (a.y + b.y) / 2 + 0.1f * wide}, {b.x, b.y - 0.55f * wide}},
                      0.65f, Tint(0.13f, 0.075f, 0.075f, 0.42f), {0.4f, 0});
        }
    }

    // --- hair ---
    /// Hair between two lines, combed from one end to the other; light lies on it at `gloss`.
    void lock(const Way& a, const Way& b, float gloss, float bright = 1, float band = 0.11f) {
        constexpr int steps = 60;
        const Way from = evenly(smooth(a), steps), to = evenly(smooth(b), steps);
        float wide = 0, length = 0;
        for (int i = 0; i < steps; ++i) {
            wide = std::max(wide, std::hypot(from[i].x - to[i].x, from[i].y - to[i].y));
            length += std::hypot(from[i + 1].x - from[i].x, from[i + 1].y - from[i].y);
        }
        const uint32_t seed = uint32_t(std::abs(a[0].x * 31 + a[0].y * 17 + b.back().x * 7));
        const Silk::Cut cut = silk.shape(joined(from, to), 0.25f);
        if (!cut.mask.w) return;
        silk.glaze(silk.shape(moved(joined(from, to), -1.2f, 2.2f), 1.8f), Tint(0.50f, 0.40f, 0.44f, 0.45f));
        const int w = cut.mask.w, h = cut.mask.h;
        std::vector<Tint> colours(size_t(w) * h, black);
        const int across = int(wide * point * 2) + 4, along = int(length * point * 2.4f) + 4;
        for (int j = 0; j <= along; ++j) {
            const float t = float(j) / float(along), place = std::min(t * steps, steps - 0.001f);
            const size_t k = size_t(place);
            const float f = place - float(k);
            const Spot l{std::lerp(from[k].x, from[k + 1].x, f), std::lerp(from[k].y, from[k + 1].y, f)},
                r{std::lerp(to[k].x, to[k + 1].x, f), std::lerp(to[k].y, to[k + 1].y, f)};
            const float side = (r.x - l.x) / std::max(0.1f, std::hypot(r.x - l.x, r.y - l.y));
            for (int i = -3; i <= across + 3; ++i) {
                const float u = float(i) / float(across);
                const int x = int((std::lerp(l.x, r.x, u) - silk.window.left) * point) - cut.x,
                          y = int((std::lerp(l.y, r.y, u) - silk.window.top) * point) - cut.y;
                if (x < 0 || y < 0 || x >= w || y >= h) continue;
                const float n = std::clamp(2 * u - 1, -1.f, 1.f), turned = n * side,
                            lit = std::clamp(0.45f * turned + 0.85f * std::sqrt(1 - n * n), 0.f, 1.f),
                            clump = noise(u * wide / 7 + 0.8f * std::sin(2.2f * t + float(seed % 7)), t * 1.6f, seed),
                            fibre = 0.6f * noise(u * wide / 1.15f, t * 5, seed + 1) +
                                    0.4f * noise(u * wide / 2.6f, t * 3, seed + 2),
                            off = (t - gloss - 0.055f * clump - 0.035f * fibre) / (band * (1 + 0.35f * clump)),
                            shine = std::exp(-off * off) * bright * lit,
                            tone = 0.045f + 0.13f * lit + 0.07f * clump * lit + 0.065f * fibre +
                                   shine * (0.46f + 0.34f * fibre + 0.20f * clump);
                colours[size_t(y) * w + x] = hairTone(tone);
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
            silk.line(::art::part(way, start, start + 0.25f + 0.5f * chance(k, 4)), 0.6f + 0.5f * chance(k, 7),
                      chance(k, 5) > 0.6f ? hairTone(0.3f).with(0.45f) : Tint(0.01f, 0.01f, 0.02f, 0.55f));
        }
        silk.line(from, 0.9f, Tint(0.015f, 0.015f, 0.03f, 0.9f), {0.3f, 0, 0.3f});
        silk.line(to, 0.9f, Tint(0.015f, 0.015f, 0.03f, 0.9f), {0.3f, 0, 0.3f});
    }
    static Tint hairTone(float light) {
        static const Ramp ramp{{0, 0x07080d},    {0.12f, 0x14161f}, {0.28f, 0x2a3040},
                               {0.5f, 0x566178}, {0.75f, 0x98a2b6}, {1, 0xe4e6ea}};
        return ramp.at(light);
    }
    /// The same along its middle.
    void tress(const Way& way, float wide, Press press, float gloss, float bright = 1) {
        const auto [a, b] = sides(evenly(smooth(way)), wide, press);
        lock(a, b, gloss, bright);
    }
    static std::pair<Way, Way> sides(const Way& line, float wide, Press press) {
        Way left, right;
        const size_t last = line.size() - 1;
        for (size_t i = 0; i <= last; ++i) {
            const Spot a = line[i ? i - 1 : 0], b = line[std::min(last, i + 1)];
            const float far = std::max(1e-4f, std::hypot(b.x - a.x, b.y - a.y)), t = float(i) / float(last),
                        near = std::clamp(t < press.most ? t / press.most : (1 - t) / (1 - press.most), 0.f, 1.f),
                        end = t < press.most ? press.begin : press.end,
                        half = 0.5f * wide * (end + (1 - end) * std::sin(near * 1.5708f));
            const Spot out{-(b.y - a.y) / far * half, (b.x - a.x) / far * half};
            left.push_back({line[i].x + out.x, line[i].y + out.y});
            right.push_back({line[i].x - out.x, line[i].y - out.y});
        }
        return {left, right};
    }
    /// Hair between two lines in which single locks lie over each other.
    void fall(const Way& a, const Way& b, float gloss, int locks, float bright = 1) {
        lock(a, b, gloss, bright);
        const Way from = evenly(smooth(a)), to = evenly(smooth(b));
        for (int k = 0; k < locks; ++k) {
            const auto chance = [&](uint32_t which) { return dice(uint32_t(k) * 7 + which + uint32_t(a[0].x * 13)); };
            const float u = (float(k) + 0.2f + 0.6f * chance(1)) / float(locks), wide = 0.75f / float(locks),
                        v = u + 0.10f * (chance(2) - 0.5f), start = 0.04f + 0.25f * chance(3),
                        end = 0.80f + 0.2f * chance(4);
            Way l, r;
            for (int i = 0; i <= 24; ++i) {
                const float t = float(i) / 24, at = std::lerp(start, end, t), mid = std::lerp(u, v, t),
                            half = 0.5f * wide * std::pow(std::sin(3.1416f * std::clamp(t, 0.01f, 0.99f)), 0.7f);
                const Spot x = part(from, at, at).front(), y = part(to, at, at).front();
                const auto put = [&](float s) {
                    s = std::clamp(s, 0.f, 1.f);
                    return Spot{std::lerp(x.x, y.x, s), std::lerp(x.y, y.y, s)};
                };
                l.push_back(put(mid - half)), r.push_back(put(mid + half));
            }
            lock(l, r, std::clamp((gloss - start) / (end - start) + 0.08f * (chance(5) - 0.5f), 0.1f, 0.9f),
                 bright * 1.1f, 0.13f);
        }
    }
    /// Where it begins, single hairs lie over the skin.
    void down() {
        const Way line = evenly(smooth(head(Way{{-0.55f, -0.02f},
                                                {-0.41f, -0.40f},
                                                {-0.15f, -0.585f},
                                                {0.10f, -0.64f},
                                                {0.33f, -0.57f},
                                                {0.475f, -0.40f},
                                                {0.56f, -0.08f}})));
        const Spot top = head({0.10f, -0.64f});
        for (int k = 0; k < 90; ++k) {
            const auto chance = [k](uint32_t which) { return dice(uint32_t(k) * 5 + which + 700); };
            const float t = 0.03f + 0.94f * chance(1), deep = 1.5f + 4.5f * chance(2) * chance(3);
            const float s = t < 0.52f ? -1.f : 1.f, along = 0.05f + 0.07f * chance(4);
            const Spot a = part(line, t, t).front(), b = part(line, t + s * along, t + s * along).front();
            const float far = std::max(1.f, std::hypot(top.x - a.x, a.y - top.y));
            const Spot in{(top.x + 3 - a.x) / far * deep * 0.7f, deep * 0.75f};
            silk.line(smooth({{a.x, a.y - 1},
                              {(a.x + b.x) / 2 + in.x * 0.8f, (a.y + b.y) / 2 + in.y * 0.8f},
                              {b.x + in.x * 0.3f, b.y + in.y * 0.3f}}),
                      0.5f, Tint(0.12f, 0.08f, 0.08f, 0.45f), {0.6f, 0, 0.2f});
        }
        wisp(head(Way{{-0.02f, -0.62f}, {-0.22f, -0.44f}, {-0.42f, -0.14f}, {-0.46f, 0.16f}, {-0.42f, 0.34f}}), 0.9f);
        wisp(head(Way{{-0.06f, -0.61f}, {-0.28f, -0.44f}, {-0.46f, -0.14f}, {-0.50f, 0.12f}}), 0.8f);
        wisp(head(Way{{0.24f, -0.61f}, {0.42f, -0.42f}, {0.53f, -0.12f}, {0.56f, 0.14f}, {0.53f, 0.30f}}), 0.9f);
    }
    void wisp(const Way& way, float wide = 0.8f) {
        silk.line(smooth(way), wide, hairTone(0.2f).with(0.9f), {0.5f, 0, 0.2f});
    }
    void behind() {
        if (lady.hair == Lady::Hair::Knot) {
            fall(head(Way{
                     {-0.60f, -0.3f}, {-0.80f, 0.4f}, {-0.80f, 1.0f}, {-0.98f, 1.5f}, {-1.12f, 2.1f}, {-1.02f, 2.7f}}),
                 head(Way{{0.05f, -0.3f}, {0.0f, 0.5f}, {0.0f, 1.3f}, {0.0f, 2.0f}, {0.0f, 2.8f}}), 0.42f, 5, 0.6f);
            fall(head(Way{{0.05f, -0.3f}, {0.0f, 0.5f}, {0.0f, 1.3f}, {0.0f, 2.0f}, {0.0f, 2.8f}}),
                 head(Way{{0.60f, -0.3f}, {0.76f, 0.4f}, {0.74f, 1.0f}, {0.88f, 1.5f}, {1.00f, 2.1f}, {0.92f, 2.7f}}),
                 0.42f, 5, 0.6f);
        } else {
            lock(head(Way{{-0.60f, -0.3f}, {-0.66f, 0.4f}, {-0.56f, 1.0f}, {-0.45f, 1.5f}}),
                 head(Way{{0.60f, -0.3f}, {0.66f, 0.4f}, {0.56f, 1.0f}, {0.45f, 1.5f}}), 0.5f, 0.3f);
        }
    }
    void hair() {
        const Spot front{0.10f, -0.640f}, crown{0.05f, lady.hair == Lady::Hair::Buns ? -1.20f : -1.13f};
        // its shadow on the brow
        silk.within(silk.area(outline()));
        silk.glaze(silk.stroke(smooth(head(Way{{-0.60f, 0.5f},
                                               {-0.555f, 0.05f},
                                               {-0.43f, -0.36f},
                                               {-0.16f, -0.55f},
                                               front,
                                               {0.34f, -0.54f},
                                               {0.49f, -0.36f},
                                               {0.57f, 0.05f},
                                               {0.60f, 0.5f}})),
                               11, {1, 1}, 4),
                   Tint(0.78f, 0.55f, 0.50f, 0.62f));
        silk.anywhere();
        if (lady.hair == Lady::Hair::Knot) loops(), length();
        // combed from the parting over the temples, and back below the ears
        fall(
            head(Way{front, {-0.15f, -0.585f}, {-0.41f, -0.40f}, {-0.535f, -0.10f}, {-0.585f, 0.18f}, {-0.68f, 0.44f}}),
            head(Way{crown, {-0.34f, -1.13f}, {-0.68f, -0.84f}, {-0.785f, -0.36f}, {-0.755f, 0.08f}, {-0.70f, 0.46f}}),
            0.36f, 8, 1.35f);
        fall(head(Way{crown, {0.40f, -1.11f}, {0.67f, -0.84f}, {0.765f, -0.36f}, {0.725f, 0.08f}, {0.66f, 0.46f}}),
             head(Way{front, {0.33f, -0.57f}, {0.475f, -0.40f}, {0.555f, -0.12f}, {0.590f, 0.18f}, {0.63f, 0.44f}}),
             0.36f, 7, 1.5f);
        silk.line(smooth({head(front), head({0.085f, -0.80f}), head({0.07f, -0.98f})}), 1.8f,
                  Tint(0.80f, 0.60f, 0.53f, 0.8f), {1, 0, 0});
        if (lady.hair == Lady::Hair::Buns) fringe(), buns();
        // before the ears it falls free
        const float y = lady.hair == Lady::Hair::Knot ? 1 : 0.8f;
        tress(
            head(Way{
                {-0.50f, -0.30f}, {-0.585f, 0.18f * y}, {-0.49f, 0.68f * y}, {-0.58f, 1.20f * y}, {-0.47f, 1.74f * y}}),
            9.5f, {0.3f, 0, 0.35f}, 0.40f);
        tress(head(Way{
                  {-0.60f, 0.1f}, {-0.70f, 0.40f * y}, {-0.66f, 0.88f * y}, {-0.76f, 1.30f * y}, {-0.72f, 1.62f * y}}),
              5, {0.3f, 0, 0.35f}, 0.40f);
        tress(
            head(Way{{0.58f, -0.12f}, {0.65f, 0.28f * y}, {0.60f, 0.74f * y}, {0.67f, 1.18f * y}, {0.60f, 1.62f * y}}),
            8, {0.3f, 0, 0.35f}, 0.40f);
        wisp(head(Way{{-0.50f, -0.25f}, {-0.55f, 0.20f}, {-0.41f, 0.66f}, {-0.49f, 1.10f}}));
        wisp(head(Way{{0.57f, -0.2f}, {0.61f, 0.25f}, {0.54f, 0.68f}, {0.59f, 1.0f}}));
        if (lady.hair == Lady::Hair::Knot) down();
        if (lady.hair == Lady::Hair::Knot) {
            lotus();
        } else {
            braid(head(Way{{-0.62f, 0.42f}, {-0.70f, 0.85f}, {-0.74f, 1.3f}, {-0.64f, 1.75f}}), 19);
            braid(head(Way{{0.62f, 0.42f}, {0.66f, 0.80f}, {0.72f, 1.2f}, {0.66f, 1.6f}}), 17);
            peony(head({-0.66f, -0.46f}), 19, lady.gem);
            peony(head({-0.74f, -0.12f}), 12, lady.gem);
        }
    }
    /// The long hair that lies before her shoulder.
    void length() {
        fall(head(Way{
                 {-0.74f, 0.30f}, {-0.94f, 0.85f}, {-1.04f, 1.35f}, {-0.92f, 1.85f}, {-1.02f, 2.30f}, {-0.90f, 2.80f}}),
             head(Way{
                 {-0.58f, 0.40f}, {-0.62f, 0.85f}, {-0.70f, 1.30f}, {-0.54f, 1.75f}, {-0.56f, 2.15f}, {-0.40f, 2.70f}}),
             0.30f, 6, 1.4f);
        for (const auto& [x, wide, far] :
             {std::array{-0.50f, 6.f, 2.3f}, {-0.62f, 8.f, 2.6f}, {-0.80f, 7.f, 2.7f}, {-0.96f, 5.f, 2.2f}})
            tress(head(Way{{0.35f * x - 0.42f, 0.45f},
                           {0.7f * x - 0.22f, 0.95f},
                           {x - 0.10f, 1.0f + 0.15f * far},
                           {x + 0.06f, 0.70f * far},
                           {x - 0.05f, 0.86f * far},
                           {x + 0.06f, far}}),
                  wide, {0.3f, 0, 0.5f}, 0.33f, 1.5f);
        wisp(head(Way{{-0.68f, 0.5f}, {-0.90f, 1.0f}, {-1.12f, 1.4f}, {-1.00f, 1.9f}, {-1.10f, 2.2f}}), 1);
        wisp(head(Way{{-0.60f, 0.5f}, {-0.60f, 1.0f}, {-0.66f, 1.4f}, {-0.48f, 1.8f}, {-0.50f, 2.1f}}), 1);
    }
    /// Two high loops, as fairies wear them.
    void loops() {
        fall(head(Way{{-0.30f, -1.00f}, {-0.28f, -1.24f}, {0.05f, -1.36f}, {0.36f, -1.22f}, {0.38f, -0.98f}}),
             head(Way{{-0.10f, -0.95f}, {-0.06f, -1.00f}, {0.05f, -1.02f}, {0.16f, -1.00f}, {0.20f, -0.95f}}), 0.5f, 4);
        tress(head(Way{{0.16f, -1.02f},
                       {0.44f, -1.26f},
                       {0.58f, -1.56f},
                       {0.42f, -1.74f},
                       {0.22f, -1.58f},
                       {0.14f, -1.30f},
                       {0.10f, -1.02f}}),
              21, {0.7f, 0.6f}, 0.36f, 1.7f);
        tress(head(Way{{-0.08f, -1.02f},
                       {-0.40f, -1.30f},
                       {-0.54f, -1.66f},
                       {-0.34f, -1.88f},
                       {-0.10f, -1.70f},
                       {-0.02f, -1.36f},
                       {0.02f, -1.02f}}),
              24, {0.7f, 0.6f}, 0.44f, 1.7f);
    }
    void petal(Spot base, Spot tip, float wide, Tint dark, Tint pale) {
        const Spot ax{tip.x - base.x, tip.y - base.y}, out{-ax.y, ax.x};
        const float far = std::hypot(ax.x, ax.y);
        const auto at = [&](float t, float s) {
            return Spot{base.x + ax.x * t + out.x / far * s * wide, base.y + ax.y * t + out.y / far * s * wide};
        };
        const Way left = smooth({at(0, 0.18f), at(0.3f, 0.5f), at(0.65f, 0.42f), at(0.88f, 0.14f), at(1, 0)}),
                  right = smooth({at(0, -0.18f), at(0.3f, -0.5f), at(0.65f, -0.42f), at(0.88f, -0.14f), at(1, 0)});
        silk.lay(silk.shape(joined(left, right)), [&](float x, float y) {
            const float t = std::clamp(((x - base.x) * ax.x + (y - base.y) * ax.y) / (far * far), 0.f, 1.f);
            return mix(dark, pale, t * t * 0.5f + t * 0.5f);
        });
        for (int i = -2; i <= 2; ++i)
            silk.line(smooth({at(0.08f, 0.06f * float(i)), at(0.45f, 0.15f * float(i)), at(0.85f, 0.05f * float(i))}),
                      0.6f, mix(dark, Tint(0.1f, 0.12f, 0.2f), 0.4f).with(0.5f));
        silk.line(left, 0.9f, Tint(0.16f, 0.17f, 0.25f, 0.85f), {0.6f, 0.4f});
        silk.line(right, 0.9f, Tint(0.16f, 0.17f, 0.25f, 0.85f), {0.6f, 0.4f});
        silk.line(part(evenly(smooth({at(0.2f, -0.36f), at(0.6f, -0.34f), at(0.94f, -0.03f)})), 0, 1), 0.9f,
                  Tint(1, 1, 1, 0.85f));
    }
    void pearl(Spot at, float size, Tint colour) {
        silk.lay(silk.dot(at, size, size), mix(colour, Tint(0.2f, 0.15f, 0.2f), 0.45f));
        silk.lay(silk.dot({at.x + 0.05f * size, at.y - 0.05f * size}, 0.82f * size, 0.82f * size, 0.12f * size),
                 colour);
        silk.lay(silk.dot({at.x + 0.16f * size, at.y - 0.18f * size}, 0.34f * size, 0.30f * size, 0.06f * size),
                 Tint(1, 1, 1, 0.95f));
    }
    /// A silver lotus before the knot, with a pin from which pearls hang.
    void lotus() {
        const Tint dark = 0x6f8fb2, pale = 0xf4f9ff, gold = 0xe9c98a;
        const Spot c = head({0.05f, -1.02f});
        const auto toward = [&](float angle, float far) {
            return Spot{c.x + far * std::sin(angle + tilt), c.y - far * std::cos(angle + tilt)};
        };
        for (const float s : {-1.f, 1.f}) {  // the pin
            const Spot end = head({0.05f + s * 0.66f, -1.10f});
            silk.line({toward(0, 4), {(c.x + end.x) / 2, (c.y + end.y) / 2 - 1}, end}, 3.2f, 0x54688a, {1, 0.6f});
            silk.line(moved({toward(0, 4), {(c.x + end.x) / 2, (c.y + end.y) / 2 - 1}, end}, 0, -0.5f), 1.3f, pale,
                      {1, 0.6f});
            pearl(end, 6, gold);
            for (int k = 0; k < 3; ++k) {
                const float x = end.x + (float(k) - 1) * 4.2f, length = k == 1 ? 40.f : 30.f;
                silk.line({{end.x, end.y + 2}, {x, end.y + 8}, {x, end.y + length}}, 0.7f, gold, {1, 1});
                for (float y = 11; y < length; y += 5.5f) pearl({x, end.y + y}, 3.4f, 0xf6f0ea);
                petal({x, end.y + length}, {x, end.y + length + 9}, 4.5f, lady.gem, pale);
            }
        }
        for (const float a : {-1.35f, 1.35f, -1.02f, 1.02f}) petal(toward(a, 3), toward(a, 40), 13, dark, pale);
        for (const float a : {-0.68f, 0.68f, -0.34f, 0.34f}) petal(toward(a, 3), toward(a, 44), 14, dark, pale);
        petal(toward(0, 3), toward(0, 47), 15, dark, pale);
        for (const float a : {-1.15f, 1.15f, -0.75f, 0.75f, -0.36f, 0.36f, 0.f})
            petal(toward(a, 0), toward(a, 25), 11, 0x8fb0cf, 0xffffff);
        for (int i = -4; i <= 4; ++i)
            pearl({c.x + 5.2f * float(i), c.y + 2.5f - 0.10f * float(i * i)}, i ? 4.4f : 8.f,
                  i ? Tint(0xf3ece6) : lady.gem);
    }
    void buns() {
        const Tint silkGreen = lady.ribbon;
        for (const float s : {-1.f, 1.f}) {
            const Spot c = head({0.05f + s * 0.56f, -1.02f});
            const float r = 27;
            const auto arc = [&](float bulge) {  // around the ball, from one side to the other
                Way way;
                for (int i = 0; i <= 16; ++i) {
                    const float a = 3.1416f * float(i) / 16, x = -r * std::cos(a), y = -r * 0.94f * bulge * std::sin(a),
                                lean = 0.5f * s + tilt;
                    way.push_back(
                        {c.x + x * std::cos(lean) - y * std::sin(lean), c.y + x * std::sin(lean) + y * std::cos(lean)});
                }
                return way;
            };
            for (const auto& [low, high] : {std::pair{-1.f, -0.45f}, {-0.62f, -0.02f}, {-0.20f, 0.46f}, {0.28f, 1.f}})
                lock(arc(high), arc(low), 0.55f, 1.1f, 0.2f);
            // a ribbon around its foot, bound in a bow whose ends hang down
            const Spot foot = head({0.05f + s * 0.44f, -0.83f});
            for (const float side : {-1.f, 1.f})
                band(smooth({{foot.x + 2 * s, foot.y + 4},
                             {foot.x + 3 * side + 13 * s, foot.y + 26},
                             {foot.x + 6 * side + 18 * s, foot.y + 54},
                             {foot.x + 4 * side + 20 * s, foot.y + 78},
                             {foot.x + 9 * side + 24 * s, foot.y + 104 + 8 * side}}),
                     6.5f, silkGreen);
            band(head(Way{{0.05f + s * 0.26f, -0.93f}, {0.05f + s * 0.42f, -0.80f}, {0.05f + s * 0.66f, -0.76f}}), 8,
                 silkGreen);
            for (const float side : {-1.f, 1.f}) {
                const Way loop = smooth({{foot.x, foot.y},
                                         {foot.x + side * 12, foot.y - 9},
                                         {foot.x + side * 21, foot.y - 2},
                                         {foot.x + side * 15, foot.y + 7}},
                                        true);
                silk.lay(silk.shape(loop), silkGreen);
                silk.glaze(silk.dot({foot.x + side * 7, foot.y + 1}, 11, 7, 2), Tint(0.45f, 0.55f, 0.60f, 0.8f));
                silk.light(silk.dot({foot.x + side * 16, foot.y - 3}, 7, 4, 1.2f), Tint(1, 1, 0.9f, 0.6f));
                silk.line(loop, 0.9f, ink.with(0.8f), {1, 1});
            }
            pearl(foot, 8, 0xf3e3c0);
        }
    }
    /// A silk ribbon with swallow's tails, which turns as it falls.
    void band(const Way& way, float wide, Tint colour) {
        const Way line = evenly(way);
        auto [a, b] = sides(line, wide, {0.7f, 0.9f, 0.7f});
        for (size_t i = 0; i < line.size(); ++i) {
            const float turn = 0.72f + 0.28f * std::cos(0.16f * float(i) * 1.6f + line[0].x);
            a[i] = {std::lerp(line[i].x, a[i].x, turn), std::lerp(line[i].y, a[i].y, turn)};
            b[i] = {std::lerp(line[i].x, b[i].x, turn), std::lerp(line[i].y, b[i].y, turn)};
        }
        Way outline = a;
        outline.push_back(part(line, 0.95f, 0.95f).front());
        outline = joined(outline, b);
        silk.lay(silk.shape(outline), colour);
        silk.within(silk.shape(outline));
        silk.light(silk.stroke(a, wide * 0.7f, {1, 1}, 0.7f), Tint(1, 1, 0.92f, 0.34f));
        silk.glaze(silk.stroke(b, wide * 0.8f, {1, 1}, 0.8f), Tint(0.5f, 0.6f, 0.66f, 0.7f));
        for (int i = 2; i < 9; i += 3)
            silk.glaze(silk.dot(part(line, 0.1f * float(i), 0.1f * float(i)).front(), wide, wide * 1.4f, 1.5f),
                       Tint(0.5f, 0.6f, 0.66f, 0.5f));
        silk.anywhere();
        outline.push_back(outline.front());
        silk.line(outline, 0.8f, ink.with(0.75f), {1, 1});
    }
    /// Thin locks from the parting to both sides, through which the brow is seen.
    void fringe() {
        for (int k = 0; k < 10; ++k) {
            const float s = k % 2 ? 1.f : -1.f, out = (float(k / 2) + 0.5f * dice(uint32_t(k) + 40)) / 5,
                        end = std::lerp(0.20f, 0.56f, out), low = std::lerp(-0.28f, 0.20f, out * out);
            const auto at = [&](float x, float y) { return head(Spot{0.10f + s * x * (s > 0 ? 0.92f : 1.06f), y}); };
            tress({at(0.02f + 0.16f * out, -0.78f), at(0.09f + 0.26f * out, std::lerp(-0.58f, -0.56f, out)),
                   at(0.80f * end, std::lerp(-0.43f, -0.32f, out)), at(0.97f * end, std::lerp(-0.35f, -0.04f, out)),
                   at(end + 0.01f, low)},
                  2.8f + 4.0f * out, {0.8f, 0, 0.3f}, 0.42f, 1.2f);
            wisp({at(0.07f + 0.22f * out, -0.55f), at(0.70f * end, std::lerp(-0.40f, -0.24f, out)),
                  at(0.90f * end - 0.02f, low + 0.05f)},
                 0.8f);
        }
    }
    /// Three strands plaited.
    void braid(const Way& places, float wide) {
        const Way way = evenly(smooth(places), 60);
        constexpr int count = 13;
        for (int i = 0; i < count; ++i) {
            const float t = float(i) / count, s = i % 2 ? 1.f : -1.f, w = wide * (1 - 0.35f * t), step = 1.9f / count;
            const Spot a = part(way, t, t).front(),
                       b = part(way, std::min(1.f, t + step), std::min(1.f, t + step)).front();
            const float far = std::hypot(b.x - a.x, b.y - a.y);
            const Spot down{(b.x - a.x) / far, (b.y - a.y) / far}, out{down.y * s, -down.x * s};
            const auto at = [&](float along, float aside) {
                return Spot{a.x + down.x * along * far + out.x * aside * w,
                            a.y + down.y * along * far + out.y * aside * w};
            };
            lock({at(-0.10f, -0.10f), at(0.10f, 0.42f), at(0.50f, 0.54f), at(0.85f, 0.36f), at(1.12f, -0.10f)},
                 {at(0.05f, -0.34f), at(0.25f, -0.32f), at(0.55f, -0.28f), at(0.85f, -0.22f), at(1.10f, -0.14f)}, 0.5f,
                 1.5f, 0.22f);
        }
        const Spot end = way.back();
        tress({end, {end.x - 2, end.y + 12}, {end.x + 1, end.y + 26}}, wide * 0.6f, {0.6f, 0, 0.4f}, 0.4f);
        band({{end.x - 6, end.y - 1}, {end.x, end.y + 1}, {end.x + 6, end.y}}, 6, lady.ribbon);
    }
    /// Petals in three rings, pale at their rims.
    void peony(Spot at, float size, Tint colour) {
        const Tint pale = mix(colour, Tint(1, 0.96f, 0.95f), 0.72f);
        for (const float s : {-1.f, 1.f, 0.2f}) {
            const float a = 2.3f * s + 0.4f;
            petal(at, {at.x + 1.55f * size * std::sin(a), at.y + 1.55f * size * std::cos(a)}, size * 0.7f, 0x2f6b4c,
                  0x86b98a);
        }
        for (int ring = 0; ring < 3; ++ring) {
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

    // --- neck and dress ---
    void neck() {
        const Way outline{{172, 225}, {173, 280}, {170, 300}, {158, 316}, {150, 430},
                          {250, 430}, {240, 316}, {225, 300}, {220, 280}, {223, 225}};
        const Silk::Cut skin = silk.area(outline);
        const Tint shade{0.80f, 0.57f, 0.52f}, line{0.55f, 0.27f, 0.22f};
        silk.lay(skin, Tint(0.975f, 0.850f, 0.775f));
        silk.within(skin);
        silk.glaze(
            silk.area({{140, 200}, {250, 200}, {240, 268}, {222, 284}, {204, 297}, {188, 302}, {172, 318}, {140, 330}},
                      8),
            shade.with(0.72f));
        silk.glaze(silk.area({{140, 200}, {250, 200}, {236, 262}, {214, 281}, {196, 284}, {140, 270}}, 5),
                   shade.with(0.45f));
        silk.light(silk.area({{214, 300}, {232, 316}, {224, 330}, {212, 326}}, 5), Tint(1, 0.95f, 0.88f, 0.4f));
        silk.line(smooth({{212, 294}, {208, 314}, {200, 333}}), 1.2f, line.with(0.35f));
        silk.line(smooth({{186, 337}, {172, 331}, {156, 332}}), 1.2f, line.with(0.45f));
        silk.line(smooth({{206, 338}, {220, 331}, {236, 332}}), 1.2f, line.with(0.45f));
        silk.anywhere();
        silk.line(smooth({{173, 262}, {173, 282}, {170, 300}, {160, 314}}), 1.3f, line.with(0.8f), {0.3f, 0.3f});
        silk.line(smooth({{220, 262}, {220, 282}, {225, 300}, {236, 313}}), 1.3f, line.with(0.8f), {0.3f, 0.3f});
    }
    /// A fold: a fine line, and shade that fades away below it.
    void fold(const Way& places, float deep, float strength = 1) {
        const Way way = evenly(smooth(places));
        const auto [low, high] = sides(way, deep, {0.2f, 0.1f, 0.4f});
        silk.glaze(silk.shape(joined(way, low), deep * 0.16f), Tint(0.50f, 0.56f, 0.74f, 0.60f * strength));
        silk.glaze(silk.stroke(way, deep * 2, {0.2f, 0.1f, 0.4f}, deep * 0.6f),
                   Tint(0.70f, 0.74f, 0.86f, 0.35f * strength));
        silk.light(silk.shape(joined(way, high), deep * 0.14f), Tint(1, 0.97f, 0.92f, 0.35f * strength));
        silk.line(way, 1.0f, Tint(0.16f, 0.18f, 0.30f, 0.60f * strength), {0.1f, 0, 0.35f});
    }
    /// One garment: her right side lies below, her left one over it; `out` is how far it opens more than the innermost.
    void garment(float out, Tint colour, Tint low, Tint band, float wide, bool last) {
        const auto shade = [=](float x, float y) {
            const float t = std::clamp((y - 325) / 85, 0.f, 1.f);
            return mix(mix(colour, low, t * t * (3 - 2 * t)), Tint(0.2f, 0.25f, 0.4f),
                       0.22f * std::clamp((110 - x) / 60, 0.f, 1.f));
        };
        const Way
            under = evenly(smooth({{166 - out, 297 + out * 0.3f},
                                   {164 - out, 312},
                                   {172 - out, 332 + out * 0.4f},
                                   {194 - out, 358 + out},
                                   {232, 396 + out},
                                   {270, 436}})),
            over = evenly(smooth({{227 + out, 295 + out * 0.3f},
                                  {230 + out, 312},
                                  {220 + out, 334 + out * 0.4f},
                                  {196 + out, 362 + out},
                                  {160 + out, 400 + out},
                                  {126 + out, 444}})),
            left = smooth(
                {{165 - out, 302 + out * 0.3f}, {143, 321}, {112, 337}, {88, 354}, {72, 380}, {62, 410}, {54, 444}}),
            right = smooth({{229 + out, 300 + out * 0.3f},
                            {249, 319},
                            {276, 334},
                            {297, 350},
                            {311, 375},
                            {320, 406},
                            {326, 444}});
        for (const bool top : {false, true}) {
            const Way& edge = top ? over : under;
            const Silk::Cut panel = silk.shape(joined(edge, top ? right : left));
            if (top) silk.glaze(silk.stroke(moved(edge, -2, 3), 12, {1, 1}, 4), Tint(0.45f, 0.45f, 0.58f, 0.6f));
            silk.lay(panel, shade);
            silk.within(panel);
            if (last) embroidery(top), folds(top);
            if (last) {
                silk.glaze(silk.stroke(moved(edge, top ? wide : -wide, wide), wide, {1, 1}, 2.5f),
                           Tint(0.5f, 0.52f, 0.68f, 0.6f));
            }
            silk.lay(silk.stroke(edge, 2 * wide, {1, 1}), band);
            const auto [in, border] = sides(edge, 2 * wide, {1, 1});
            if (last) trim(edge, top ? wide : -wide);
            silk.line(top ? border : in, 1.0f, ink.with(0.7f), {1, 1});
            silk.anywhere();
            silk.line(edge, 1.2f, ink.with(0.7f), {0.6f, 0.6f});
            silk.line(top ? right : left, 1.2f, ink.with(0.7f), {0.4f, 0.8f});
        }
    }
    /// Fine gold lines along a collar and blossoms between them.
    void trim(const Way& edge, float wide) {
        const float s = wide > 0 ? 1.f : -1.f;
        const auto in = [&](float far) {
            return s > 0 ? sides(edge, 2 * far, {1, 1}).second : sides(edge, 2 * far, {1, 1}).first;
        };
        const float w = std::abs(wide);
        for (const float far : {0.13f, 0.87f}) silk.line(in(far * w), 0.9f, Tint(0.95f, 0.82f, 0.56f, 0.95f), {1, 1});
        const Way mid = in(0.5f * w);
        for (int i = 0; i < 18; ++i) {
            const float t = (float(i) + 0.5f) / 18;
            const Spot at = part(mid, t, t).front();
            if (i % 2) blossom(at, w * 0.30f, lady.pattern, float(i));
            else
                for (const float a : {0.8f, 2.3f, 3.9f, 5.5f})
                    silk.line({at,
                               {at.x + 1.5f * std::cos(a), at.y + 1.5f * std::sin(a)},
                               {at.x + w * 0.3f * std::cos(a + 0.4f), at.y + w * 0.3f * std::sin(a + 0.4f)}},
                              1.0f, lady.pattern.with(0.8f));
        }
    }
    void blossom(Spot at, float size, Tint colour, float lean) {
        for (int i = 0; i < 5; ++i) {
            const float a = lean + 1.2566f * float(i);
            silk.lay(silk.dot({at.x + 0.6f * size * std::cos(a), at.y + 0.6f * size * std::sin(a)}, size, size * 0.8f,
                              0.15f, a),
                     colour.with(0.9f));
        }
        silk.lay(silk.dot(at, size * 0.5f, size * 0.5f, 0.1f), Tint(0.93f, 0.74f, 0.42f));
    }
    /// Sprays of blossoms climb to the shoulders.
    void embroidery(bool top) {
        const auto spray = [&](const Way& places, float size) {
            const Way stem = evenly(smooth(places));
            const Tint pale = mix(lady.pattern, lady.robe, 0.15f), deep = mix(lady.band, lady.robe, 0.35f);
            silk.line(stem, 1.2f, deep.with(0.8f), {0.8f, 0.2f});
            for (int i = 0; i < 8; ++i) {
                const float t = 0.08f + 0.115f * float(i), s = i % 2 ? 1.f : -1.f;
                const Spot a = part(stem, t, t).front(), b = part(stem, t + 0.06f, t + 0.06f).front();
                const float far = std::max(0.1f, std::hypot(b.x - a.x, b.y - a.y)), ux = (b.x - a.x) / far,
                            uy = (b.y - a.y) / far;
                const Spot tip{a.x + size * (1.3f * ux - 1.1f * uy * s), a.y + size * (1.3f * uy + 1.1f * ux * s)};
                if (i % 3 == 1) {
                    silk.line({a, {(a.x + tip.x) / 2, (a.y + tip.y) / 2}, tip}, 0.9f, deep.with(0.8f));
                    blossom(tip, size * 0.62f, pale, t * 9);
                } else petal(a, tip, size * 0.62f, deep, mix(deep, pale, 0.7f));
            }
            blossom(stem.back(), size * 0.8f, pale, 0.4f);
        };
        if (top)
            spray({{300, 420}, {296, 396}, {284, 374}, {264, 356}}, 8.5f),
                spray({{238, 420}, {246, 404}, {250, 390}}, 6.5f);
        else
            spray({{84, 420}, {86, 396}, {98, 374}, {118, 356}}, 8.5f),
                spray({{140, 420}, {136, 404}, {138, 390}}, 6.5f);
    }
    void folds(bool top) {
        if (top) {
            fold({{262, 332}, {256, 350}, {240, 370}, {214, 388}}, 4, 0.6f);
            fold({{286, 344}, {284, 364}, {268, 388}, {236, 410}}, 6, 0.9f);
            fold({{302, 362}, {300, 384}, {290, 404}, {286, 430}}, 8, 0.9f);
            fold({{311, 384}, {308, 402}, {310, 430}}, 5, 0.6f);
        } else {
            fold({{132, 333}, {136, 350}, {150, 368}, {172, 384}}, 4, 0.6f);
            fold({{106, 345}, {108, 366}, {122, 390}, {150, 410}}, 6, 0.9f);
            fold({{88, 364}, {90, 386}, {98, 406}, {102, 430}}, 8, 0.9f);
            fold({{74, 388}, {78, 404}, {76, 430}}, 5, 0.6f);
        }
    }
    void dress() {
        garment(0, lady.inner, lady.inner, lady.inner, 6, false);
        garment(8, lady.robe, lady.robeLow, lady.band, 13, true);
    }
    /// Warm light from her left: the other side and what is low turn to dusk, and a rim of light runs along it.
    void dusk() {
        const Mask body = silk.body();
        Mask away = body;
        for (int y = 0; y < away.h; ++y)
            for (int x = 0; x < away.w; ++x) {
                const float low = float(y) / float(away.h),
                            aside = std::clamp(0.62f - float(x) / float(away.w), 0.f, 1.f);
                away.at(x, y) = std::min(1.f, 0.50f * aside + 0.30f * low * low * low);
            }
        silk.glaze({away, 0, 0}, Tint(0.76f, 0.55f, 0.48f));
        const int wide = int(1.4f * point);
        silk.light({(body - body.moved(wide, wide / 2)).blurred(1) * 1.5f, 0, 0}, Tint(0.95f, 0.76f, 0.54f, 0.6f));
    }

    const Lady& lady;
    const float point;
    Silk silk;
    const float unit = 90, tilt = -0.06f, turn = 0.115f;
    const Spot middle{194, 188};
};

}  // namespace

Picture ladyBust(const std::string& who, int w, int h, float point) {
    const auto lady = ladies().find(who);
    return lady == ladies().end() ? Picture() : Sitting(lady->second, w, h, point).paint();
}

}  // namespace art
