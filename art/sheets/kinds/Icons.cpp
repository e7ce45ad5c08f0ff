/*
 * Paints what lies in the cells of a bag and the round icons of skills. Goods come from one of
 * four sources, tried in turn: a modelled thing, a small packaged icon, an emoji, or a sign carved
 * in the round. Skill icons lay a sign or a painted spell over a whirl of coloured noise and are
 * cut to a disc at the end. A book that teaches a skill joins both: its goods picture with the
 * skill's icon in the lower right corner.
 */
#include <cairo.h>

#include <cmath>
#include <map>

#include "art/sheets/kinds/Faces.h"
#include "art/sheets/kinds/Heap.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Medallion.h"
#include "art/sheets/kinds/Spellbook.h"
#include "art/sheets/kinds/Worn.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// One of the small painted icons, enlarged: sharpened, its black ground made see-through.
Picture painted(int number) {
    const Picture* all = packaged("flare/fantasycore/images/icons/icons.png");
    if (!all) return {};
    constexpr int side = 32, large = 136;
    // The sheet has eight icons in a row, and one pixel is left off around each so that no
    // neighbour shows. Number 10 is column 2, row 1, and is cut from (65, 33), 30 by 30.
    const Picture big =
        all->cut({number % 8 * side + 1, number / 8 * side + 1, side - 2, side - 2}).scaled(large, large);
    Picture result = big;
    // Reads from the enlarged copy and never from the result, or sharpened pixels would feed their
    // neighbours. Places beyond the edge repeat the edge.
    const auto tone = [&](int x, int y, int channel) {
        const Pixel& p = big.at(std::clamp(x, 0, large - 1), std::clamp(y, 0, large - 1));
        return float(channel == 0 ? p.r : channel == 1 ? p.g : p.b);
    };
    for (int y = 0; y < large; ++y)
        for (int x = 0; x < large; ++x) {
            float sharp[3];
            for (int channel = 0; channel < 3; ++channel) {
                float around = 0;
                for (const auto& [dx, dy] :
                     {std::pair{-4, 0}, {4, 0}, {0, -4}, {0, 4}, {-3, -3}, {3, 3}, {3, -3}, {-3, 3}})
                    around += tone(x + dx, y + dy, channel) / 8;
                const float own = tone(x, y, channel);
                // Adds 1.15 times the difference from the mean of eight points around it, then
                // brightens: 100 among 80 becomes (100 + 23) * 1.12, about 138.
                sharp[channel] = std::clamp((own + (own - around) * 1.15f) * 1.12f, 0.f, 255.f);
            }
            const float brightest = std::max({tone(x, y, 0), tone(x, y, 1), tone(x, y, 2)});
            // A brightest channel of 6 or less vanishes and one of 35 or more is opaque. Between
            // them the alpha climbs by 9 a step, which keeps the edge soft.
            result.at(x, y) = {uint8_t(sharp[0]), uint8_t(sharp[1]), uint8_t(sharp[2]),
                               uint8_t(std::clamp((brightest - 6) * 9, 0.f, 255.f))};
        }
    return result;
}

// Dyes by way of the grey value, so light and shade survive whatever the first colour was. The
// factor 1.9 makes up for what the dye swallows, and `strength` says how much of the dyed colour
// is mixed in.
Tint tinted(Tint p, Tint color, float strength) {
    const float grey = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b;
    const Tint dyed(std::min(1.f, grey * color.r * 1.9f), std::min(1.f, grey * color.g * 1.9f),
                    std::min(1.f, grey * color.b * 1.9f), p.a);
    return mix(p, dyed, strength);
}

/// Lays something drawn into its cell, with a dark line around it.
void lay(Canvas& c, const Entry& e, const Picture& thing) {
    const bool isLong = !e.value("look").empty() && thing.w > thing.h;  // beasts and wings, small in a square
    // The thing must have a size, as its longer side is the divisor; goods() checks the width
    // before it calls.
    const float size = std::min(c.w(), c.h()) - (isLong ? 3 : 7), side = float(std::max(thing.w, thing.h)),
                w = size * float(thing.w) / side, h = size * float(thing.h) / side;
    Canvas alone(e.w, e.h, c.detail());
    // A standing thing keeps its foot 3 units above the lower edge whatever its height; others are
    // centred.
    alone.picture(thing, (c.w() - w) / 2, e.has("standing") ? c.h() - h - 3 : (c.h() - h) / 2, w, h);
    // deeper than on the map, where the sun is bright
    alone.color([](Tint p) {
        const auto deep = [](float v) { return std::pow(v, 1.15f) * 1.04f; };
        return Tint(deep(p.r), deep(p.g), deep(p.b), p.a);
    });
    // Taken from the canvas that holds nothing but the thing, so shadow and outline follow its own
    // shape.
    const Mask shape = alone.covered();
    c.shadow(shape, 2.4f, 0, 2, 0.7f);
    c.fill(shape.grown(1.2f * float(c.detail())), Tint(0x140805, 0.9f));
    alone.innerShadow(shape, 1.2f, 0.6f, 1, 0.4f, Tint(0xfff2cf));
    c.add(alone);
}

/// A thing in the round from its sign: what the sign leaves open in narrow lines is carved into the body. There colours
/// lie as enamel on gold, unless it is `raw`: grown, not made.
void carve(Canvas& c, const Mask& sign, const Ramp& stuff, bool raw) {
    const float s = float(c.detail());
    // Compared by address: a copy of one of these ramps would count as a colour and be laid on
    // gold.
    const bool isPlain = raw || &stuff == &gold || &stuff == &silver || &stuff == &iron || &stuff == &bronze;
    const Ramp& ground = isPlain ? stuff : gold;
    // Growing by 2.2 and shrinking by 1.7 closes gaps narrower than about 4.4 and leaves an edge
    // of 0.5 around the sign. Adding the sign keeps its finest points within the body.
    const Mask body = sign.grown(2.2f * s).shrunk(1.7f * s) + sign;
    c.shadow(body, 2.4f, 0.6f, 2.2f, 0.7f);
    c.fill(body.grown(1.1f * s), mix(stuff.at(0.02f), ink, 0.6f));
    c.raise(body, {.ramp = ground, .bevel = 3, .swell = 0.5f, .light = isPlain ? 0.24f : 0.42f, .contrast = 0.6f});
    // The shadow that the sign throws on its own ground; it must come before the sign is raised
    // over it.
    c.fill(sign.blurred(1.5f * s).moved(int(s), int(1.6f * s)) * body, ground.at(0).with(0.6f));
    c.raise(
        sign,
        {.ramp = stuff, .bevel = 2.4f, .swell = 0.9f, .light = 0.58f, .contrast = 0.8f, .slope = 0.25f, .shine = 0.9f});
    c.innerShadow(sign, 0.9f, 0.6f, 0.9f, 0.4f, stuff.at(0.95f));   // the edge toward the light
    c.innerShadow(sign, 1.2f, -0.7f, -0.9f, 0.3f, stuff.at(0.7f));  // and what the ground throws back
}

/// An item as it lies in its cell.
Painted goods(const Entry& e) {
    if (e.values.contains("heap")) return heapOf(e, goods);
    Canvas c(e.w, e.h, 3);
    const float inset = 2, size = std::min(c.w(), c.h()) - 2 * inset;
    if (const std::string aura = e.value("aura"); !aura.empty())
        halo(c, light(aura), e.value("ware") == "ring" ? 0.35f : 0.8f);  // one sees through a ring
    // If no model is found, the cell shows the aura at most: the other sources are not tried.
    if (!e.value("look").empty() || !e.value("ware").empty()) {
        const Picture thing = thingOf(e, c.pw());
        if (thing.w) lay(c, e, thing);
    } else if (const std::string number = e.value("flare"); !number.empty()) {
        Canvas alone(e.w, e.h, c.detail());
        alone.picture(painted(std::atoi(number.c_str())), inset, inset, size, size);
        if (const std::string color = e.value("tint"); !color.empty())
            alone.color([tone = light(color)](Tint p) { return tinted(p, tone, 0.6f); });
        c.shadow(alone.covered(), 2, 0, 1.5f, 0.6f);
        c.add(alone);
    } else if (const std::string code = e.value("emoji"); !code.empty()) {
        Canvas alone(e.w, e.h, c.detail());
        // Drawn on a canvas of its own, so that the tint below does not reach the aura already on
        // `c`.
        objectOn(alone, code, inset + 3, inset + 3, size - 6, e.number("turn", 0));
        if (const std::string color = e.value("tint"); !color.empty())
            alone.color([tone = light(color)](Tint p) { return tinted(p, tone, 0.75f); });
        c.add(alone);
    } else {
        carve(c, c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), inset + 1, inset + 1, size - 2); }),
              ramp(e.value("ramp", "silver")), e.has("raw"));
    }
    return {c.finished(), {}};
}

/// A skill: what it does, or a white-hot sign, over a whirl of its element, cut round for the slots of the main screen.
Painted skillicon(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float x0 = c.w() / 2, y0 = c.h() / 2, r = std::min(x0, y0) - 1;
    const Ramp& stuff = ramp(e.value("ramp", "fire"));
    // The same frame name always gives the same whirl. The name needs at least five characters, or
    // the index wraps round.
    const float seed = float(e.frame.size() * 7 + uint8_t(e.frame[e.frame.size() - 5]));
    const Mask disc = c.circle(x0, y0, r);
    c.paint([&](float x, float y) {
        const float dx = (x - x0) / r, dy = (y - y0) / r, far = std::sqrt(dx * dx + dy * dy);
        // Painted slightly beyond the disc, so that keep() at the end cuts through full colour.
        if (far > 1.05f) return Tint(0, 0, 0, 0);
        const float angle = std::atan2(dy, dx) + far * 2.6f;  // arms of light turn outwards
        // Sampling by cosine and sine of the angle closes the circle without a seam where atan2
        // jumps.
        const float arms = layeredNoise(std::cos(angle) * 2.4f + seed, std::sin(angle) * 2.4f + far * 0.8f, 4, 17);
        return stuff.at(0.5f - far * 0.42f + arms * 0.5f);
    });
    Spell spell(c, x0, y0, r, stuff);
    // `might` goes before `spell`, and without either the plain sign is drawn. A spell name that
    // cast() does not know is reported.
    if (const std::string emblem = e.value("might"), own = e.value("own"); !emblem.empty())
        spell.might(emblem, int(e.number("rank", 1)), own.empty() ? Picture() : headOf(own, int(2 * r) * c.detail()));
    else if (const std::string name = e.value("spell"); name.empty()) spell.sign(e.value("symbol"), 0, 0, 0.67f);
    else if (!cast(spell, name)) missing("spell " + name);
    c.innerShadow(disc, r * 0.25f, 0, 2, 0.6f);
    // Last, because whirl and spell may reach over the edge.
    c.keep(disc);
    return {c.finished(), {}};
}

/// A book of skills with what it teaches.
Painted teaching(const Entry& e) {
    Entry lesson = e;
    // The lesson is five ninths of the book, in whole numbers: 90 gives 50. It works on a copy,
    // whose ramp is replaced by the book's gem.
    lesson.w = e.w * 5 / 9, lesson.h = e.h * 5 / 9;
    lesson.values["ramp"] = e.value("gem");
    Canvas c(e.w, e.h, 3);
    c.picture(goods(e).picture, 0, 0, c.w(), c.h());
    const float r = float(lesson.w) / 2, x = c.w() - r - 2, y = c.h() - r - 2;
    c.shadow(c.circle(x, y, r), 2, 0, 1, 0.7f);
    rim(c, c.circle(x, y, r + 1.5f), 1.6f);
    c.picture(skillicon(lesson).picture, x - r, y - r, 2 * r, 2 * r);
    return {c.finished(), {}};
}

}  // namespace

KindTable iconKinds() {
    // An entry with a spell is a book and goes to teaching(), which calls goods() directly for the
    // cover.
    return {{"goods", [](const Entry& e) { return e.value("spell").empty() ? goods(e) : teaching(e); }},
            {"skillicon", skillicon}};
}

}  // namespace art
