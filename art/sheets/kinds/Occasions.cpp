#include <cmath>
#include <iterator>

#include "art/sheets/kinds/Faces.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Occasions.h"
#include "art/sheets/kinds/StillLife.h"
#include "art/sheets/kinds/Worn.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// What a feast or an event is about, in its own light on dark silk: `of=KIND` names what stands there, with that
/// kind's words. A low one is a banner, whose words end before it; a high one leaves its lower third to the page. What is
/// `standing` has a disc under it.
Painted occasion(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h();
    const bool isBanner = w > 4 * h;
    const float room = e.number("room", 0.6f);  // how much of a high one is its own
    const float size = isBanner ? h * 0.88f : h * room;
    const float x = isBanner ? w - h * 0.75f : w * e.number("at", 0.5f), y = isBanner ? h / 2 : h * room * 0.567f;
    const Tint light = look::light(e.word(0, "gold"));
    const Ramp& silk = look::ramp(e.word(0, "gold"));
    c.paint([&](float px, float py) {
        const float dx = px - x, dy = py - y, far = std::hypot(dx, dy) / size;
        const float cloud = layeredNoise(px / 90, py / 34, 5, 1201) * 0.5f;
        const Tint ground = mix(mix(silk.at(0.16f), Tint(0x0d0706), 0.55f), Tint(0x0a0505), px < x ? (x - px) / w : 0);
        const float turn = std::atan2(dy, dx);
        const float ray = std::pow(std::max(0.f, std::cos(turn * 11 + 0.4f)), 3.f) * std::exp(-far * 0.55f) * 0.20f;
        const float glow = std::exp(-far * far * 1.1f) * 0.62f + std::exp(-far * 0.8f) * 0.22f + ray;
        return mix(ground, light, std::clamp(glow * (1 + cloud) * (isBanner ? 0.62f : 1.f), 0.f, 0.85f));
    });
    for (int i = 0; i < int(w / 14); ++i) {  // sparks fly up around it
        const float n = float(i), far = size * (0.5f + 1.7f * std::abs(noise(n * 1.7f, 2.3f, 1210)));
        const float turn = 6.28f * noise(n * 2.9f, 7.1f, 1211);
        const float sx = x + std::cos(turn) * far * 1.5f, sy = y + std::sin(turn) * far * (isBanner ? 0.5f : 0.8f);
        const float r = 0.8f + std::abs(noise(n, 4.4f, 1212));
        c.spot(sx, sy, r * 4, light.with(0.3f));
        if (!isBanner) c.spot(sx, sy, r, Tint(0xfff2cc, 0.85f));
    }
    for (const float edge : {2.f, h - 3}) c.fill(c.box(0, edge, w, 1.2f), look::gold.at(0.62f).with(0.7f));
    Entry thing = e;
    thing.kind = e.value("of");
    thing.words.assign(e.words.begin() + std::min<std::ptrdiff_t>(1, std::ssize(e.words)), e.words.end());
    const float wide = size * (thing.kind == "hoard" ? 1.5f : thing.kind == "packets" ? 1.7f : 1);
    thing.w = int(wide), thing.h = int(size);
    if (e.has("standing")) {  // on a disc of stone, as in halls
        const float foot = y + size * 0.37f, rx = size * 0.72f, ry = size * 0.17f;
        c.fill(c.ellipse(x, foot + 7, rx, ry).blurred(5), Tint(0x050202, 0.8f));
        c.fade(c.ellipse(x, foot + 5, rx, ry), Tint(0x2c1c14), Tint(0x100906));
        const Mask top = c.ellipse(x, foot, rx, ry), line = c.ellipse(x, foot, rx * 0.86f, ry * 0.84f);
        c.fade(top, Tint(0x4a3022), Tint(0x2a1a12));
        c.glow((line - c.ellipse(x, foot, rx * 0.835f, ry * 0.80f)).blurred(3), light.with(0.8f));
        c.fill(line - c.ellipse(x, foot, rx * 0.845f, ry * 0.815f), Tint(0xffe0a0, 0.9f));
        c.fill(c.ellipse(x, foot + 2, size * 0.53f, ry * 0.74f).blurred(9), Tint(0x050202, 0.9f));
    }
    const auto kind = kinds().find(thing.kind);
    if (kind == kinds().end()) return {};
    c.picture(kind->second(thing).picture, x - wide / 2, y - size / 2, wide, size);
    return {c.finished(), {}};
}

/// Who or what a cameo shows, as large as `side`.
Picture sitterOf(const Entry& e, int side) {
    if (const std::string beast = e.value("beast"); !beast.empty())
        return beastOf(beast, side, e.value("head", "50:50:100:3:0"));
    if (const std::string who = e.value("who"); !who.empty()) return faceOf(who, side, e.number("span", 0.8f));
    if (const std::string photo = e.value("chosen"); !photo.empty()) {
        constexpr int kWidest = 660;  // so wide ones are cut beside hair and armour: they fill the picture
        const Picture all = photographOf(photo);
        if (!all.w) return {};
        const int wide = int(0.01f * e.number("size", 100) * float(side * std::min(all.w, kWidest) / kWidest));
        Picture result(side, wide * all.h / all.w);
        result.draw(all.scaled(wide, result.h), (side - wide) / 2, 0);
        return result;
    }
    if (!e.value("of").empty()) return aloneOf(e, 2 * side, side);
    if (const auto kind = kinds().find(e.value("kind")); kind != kinds().end()) {
        Entry thing = e;
        thing.kind = kind->first, thing.w = thing.h = side * 2 / 3;
        return kind->second(thing).picture;
    }
    return thingOf(e, side);
}

/// One thing, beast or person, large before a calm land of one colour with a light behind it: what an activity is about,
/// to be known at a glance. `size=` and `down=` in hundredths of the picture's height; whoever has a `head=`, `span=` or
/// `chosen=` fills its width.
Painted cameo(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), x = w / 2;
    const Ramp& silk = look::ramp(e.word(0, "gold"));
    const Tint light = look::light(e.word(0, "gold"));
    const Tint haze(0xb8a48c);
    const float horizon = 0.72f * h;
    c.paint([&](float px, float py) {
        const float far = std::hypot((px - x) / (0.80f * w), (py - 0.46f * h) / (0.90f * h));
        const float glow = std::exp(-far * far * 7);
        const auto hill = [&](float high, float wide, uint32_t seed) {
            return horizon - h * (high + 0.22f * layeredNoise(px / wide, 3.1f, 4, seed));
        };
        const Tint dusk = mix(silk.at(0.10f), look::ink, 0.45f),
                   day = mix(mix(silk.at(0.5f), light, 0.4f), haze, 0.35f);
        Tint air = mix(dusk, day, 0.10f + 0.82f * glow);
        if (py > hill(0.20f, 34, 77)) air = mix(air, dusk, 0.34f);
        if (py > hill(0.05f, 22, 78)) air = mix(air, dusk, 0.50f);
        return air;
    });
    const bool isWide = !e.value("beast").empty() || !e.value("who").empty() || !e.value("chosen").empty();
    Picture it = sitterOf(e, int((isWide ? w : h) * float(c.detail())));
    if (!it.w) return missing("cameo " + e.frame), Painted{};
    if (!isWide) it = it.cut(it.opaqueBox());
    const float size = 0.01f * e.number("size", 86) * h;
    const float room = isWide ? w / float(it.w) : std::min(size / float(it.h), 1.45f * size / float(it.w)),
                wide = room * float(it.w), high = room * float(it.h), down = 0.01f * e.number("down", 50) * h;
    Canvas alone(e.w, e.h, c.detail());
    alone.picture(it, x - wide / 2, down - high / 2, wide, high);
    const Mask shape = alone.covered();
    if (!isWide) c.fill(c.ellipse(x, down + high * 0.47f, wide * 0.50f, h * 0.055f).blurred(12), Tint(0x050202, 0.7f));
    c.shadow(shape, 5, 0, 2, 0.55f);
    alone.innerShadow(shape, 1.3f, -0.8f, 0.9f, 0.5f, mix(light, Tint(0xffffff), 0.5f));  // from behind
    c.add(alone);
    c.innerShadow(c.whole(), 14, 0, 0, 0.45f);
    return {c.finished(), {}};
}

}  // namespace

KindTable occasionKinds() { return {{"occasion", occasion}, {"cameo", cameo}}; }

}  // namespace art
