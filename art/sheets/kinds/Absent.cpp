#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/sheets/kinds/Awaited.h"
#include "art/sheets/kinds/Faces.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/paint/Painting.h"

namespace art {
namespace {

/// What is to be painted, one thing before the other, as the painter sees it: in full light.
class Sight {
public:
    Sight(const Entry& e) : seen(e.w, e.h) {}

    /// Its foot in the middle at (x, y); all measures are parts of the picture. It takes what room there is.
    void put(const Picture& thing, float x, float y, float wide, float high) {
        if (!thing.w) return;
        const float scale = std::min(wide * seen.w() / float(thing.w), high * seen.h() / float(thing.h)),
                    w = float(thing.w) * scale, h = float(thing.h) * scale;
        Canvas one(int(seen.w()), int(seen.h()));
        one.picture(thing, x * seen.w() - w / 2, y * seen.h() - h, w, h);
        // the brush stops before it meets what stands in front
        seen.fill(one.covered().grown(0.9f * float(seen.detail())), Tint(0x000000));
        seen.add(one);
    }
    void put(const Sculpture& thing, float x, float y, float wide, float high) {
        float reach = 1;
        thing.middle(&reach);
        const Picture all = thing.draw({.direction = 4, .pixels = seen.h() * 1.6 / reach, .portrait = true}).picture;
        put(all.cut(all.opaqueBox()), x, y, wide, high);
    }

    Canvas seen;
};

/// How much light each place sends back, seen with half-closed eyes: laid on with a brush, from none to all that the ink
/// can show.
Mask lightOn(const Canvas& seen, const Mask& body) {
    Canvas lit = seen;
    lit.color([](Tint p) { return p.with((0.3f * p.r + 0.6f * p.g + 0.1f * p.b) * p.a); });
    Mask light = lit.covered();
    std::vector<float> all;
    for (size_t i = 0; i < light.v.size(); ++i)
        if (body.v[i] > 0.9f) all.push_back(light.v[i]);
    if (all.empty()) return light;
    std::sort(all.begin(), all.end());
    const float dark = all[all.size() / 20], bright = std::max(dark + 0.05f, all[all.size() * 19 / 20]);
    Painting strokes({.w = light.w, .h = light.h});
    for (size_t i = 0; i < light.v.size(); ++i) {
        light.v[i] = body.v[i] * std::clamp((light.v[i] - dark * body.v[i]) / (bright - dark), 0.f, 1.f);
        strokes.px[i] = Colour{1, 1, 1} * light.v[i];
    }
    layStrokes(strokes, [](float, float) { return 0.8f; });
    for (size_t i = 0; i < light.v.size(); ++i) light.v[i] = std::lerp(strokes.px[i].r, light.v[i], 0.3f) * body.v[i];
    return light;
}

/// Four washes over each other; no hand that lays them is quite steady.
Mask washed(const Mask& broad, const Mask& fine, float s, uint32_t seed) {
    Mask wash(broad.w, broad.h);
    for (int y = 0; y < wash.h; ++y)
        for (int x = 0; x < wash.w; ++x) {
            const float px = float(x) / s, py = float(y) / s;
            const auto strayed = [&](int at, int end, uint32_t way) {
                return std::clamp(at + int(1.3f * s * layeredNoise(px / 9, py / 9, 2, seed + way)), 0, end - 1);
            };
            const int ax = strayed(x, wash.w, 0), ay = strayed(y, wash.h, 9);
            const float t =
                0.6f * broad.at(ax, ay) + 0.4f * fine.at(ax, ay) + 0.07f * layeredNoise(px / 14, py / 14, 3, seed + 5);
            float tone = 0;
            for (const float step : {0.16f, 0.38f, 0.60f, 0.82f}) tone += 0.25f * softly(step - 0.05f, step + 0.05f, t);
            wash.at(x, y) = 0.75f * tone + 0.25f * t;
        }
    return wash;
}

/// Painted once more in pale ink on the dark page: washes with a dried rim, lines where the form turns; below, where the
/// brush had too much water, it runs out. What stands gets a broad stroke under its feet; of what `rises` there is only
/// what comes out of a cloud of ink.
Picture inked(const Canvas& seen, bool stands, bool rises, uint32_t seed) {
    const float s = float(seen.detail());
    const Mask body = seen.covered(), light = lightOn(seen, body), fine = light.blurred(0.5f * s),
               around = light.blurred(2.6f * s), edge = body.blurred(s),
               wash = washed(light.blurred(1.6f * s), fine, s, seed), wet = wash.blurred(1.8f * s);
    const auto isEmpty = [&](int y) {
        return std::none_of(&body.v[size_t(y) * body.w], &body.v[size_t(y) * body.w] + body.w,
                            [](float v) { return v > 0.5f; });
    };
    int first = 0, last = body.h - 1;
    while (first < last && isEmpty(first)) ++first;
    while (last > first && isEmpty(last)) --last;
    const float top = float(first) / s, high = float(last + 1 - first) / s, foot = top + high - 0.07f * seen.h();

    Canvas ink(int(seen.w()), int(seen.h()));
    ink.paint([&](float px, float py) {
        const int x = std::clamp(int(px * s), 0, body.w - 1), y = std::clamp(int(py * s), 0, body.h - 1);
        const float in = edge.at(x, y), grain = layeredNoise(px / 1.3f, py / 1.3f, 2, seed + 20),
                    cloud = layeredNoise(px / 22, py / 22, 3, seed + 30);
        float tone = wash.at(x, y) * softly(0.05f, 0.5f, in);
        tone += 0.55f * std::max(0.f, tone - wet.at(x, y));  // ink gathers where a wash dries
        tone *= 1 + 0.10f * grain + 0.30f * cloud;
        // lines along the outline and where light meets shade, pressed more here than there
        const float press = softly(-0.35f, 0.35f, layeredNoise(px / 17, py / 17, 2, seed + 40)),
                    outline = in * (1 - in) * 4 * press * press,
                    turn = softly(0.05f, 0.22f, fine.at(x, y) - around.at(x, y));
        tone = std::max(tone, 0.55f * outline) + 0.25f * turn * press;
        const float firm = stands ? 0.28f : 0;  // whose feet fade does not stand there
        const float dry = softly(1.02f + firm, 0.66f + firm, (py - top) / high + 0.10f * cloud);
        tone *= 0.12f + 0.88f * dry;
        const float cover = softly(0.25f, 0.75f, in) * (0.25f + 0.75f * dry);
        if (stands) {  // the stroke's hairs part toward its ends
            const float hair = layeredNoise(px / 60, py / 1.1f, 2, seed + 60),
                        across = (py - foot) / (0.06f * seen.h()) + 0.5f * layeredNoise(px / 30, 3, 2, seed + 50),
                        along = std::abs(px / seen.w() - 0.48f) * 2;
            tone = std::max(tone, 0.24f * (1 - cover) * (0.8f + 0.4f * cloud) *
                                      softly(1.05f, 0.75f, std::abs(across) + 0.3f * hair) *
                                      softly(-0.15f, 0.15f, 0.8f * hair + 0.52f - along));
        }
        float left = 1;
        if (rises) {
            const float u = px / seen.w(), v = py / seen.h(), billow = layeredNoise(px / 26, py / 20, 4, seed + 70),
                        deep = std::max(v + 0.30f * (0.5f - u), (1.3f - 1.9f * u) * softly(0.3f, 0.55f, v)) +
                               0.16f * billow,
                        pool = std::hypot((u - 0.44f) / 0.50f, (v - 0.84f) / 0.15f) + 0.5f * billow,
                        mist = softly(1.05f, 0.35f, pool);
            left = softly(1.0f, 0.76f, deep);
            tone = std::max(tone * left, 0.26f * mist * (1 + billow));
            left = std::max(left, 0.7f * mist);
        }
        // mountains of the page must not shine through it
        const float thick = std::clamp(0.80f * tone, 0.f, 0.9f) * left,
                    all = thick + 0.72f * cover * left * (1 - thick);
        if (all < 0.004f) return Tint(0, 0, 0, 0);
        const Tint pale = mix(Tint(0x7d6853), Tint(0xe6d5b8), std::min(1.f, tone * 1.1f));
        return mix(Tint(0x140c09), pale, thick / all).with(all);
    });
    return ink.finished();
}

/// What an empty page waits for.
Painted absent(const Entry& e) {
    Sight sight(e);
    const std::string thing = e.word(0);
    if (const std::string beast = e.value("beast"); !beast.empty())
        sight.put(beastOf(beast, 3 * std::min(e.w, e.h), e.value("head")), 0.5f, 1, 1, 1);
    else if (thing == "travellers") {
        sight.put(awaited("traveller", 2), 0.76f, 0.86f, 1, 0.74f);
        sight.put(awaited("traveller", 3), 0.24f, 0.89f, 1, 0.78f);
        sight.put(awaited("traveller", 1), 0.50f, 0.98f, 1, 0.96f);
    } else {
        const Sculpture model = awaited(thing);
        if (!model.count()) missing("awaited " + thing);
        else sight.put(model, 0.5f, 0.97f, 0.96f, 0.94f);
    }
    return {inked(sight.seen, thing != "letter" && thing != "swords" && !e.has("rising"), e.has("rising"),
                  uint32_t(e.w + 7 * thing.size())),
            {}};
}

}  // namespace

KindTable absentKinds() { return {{"absent", absent}}; }

}  // namespace art
