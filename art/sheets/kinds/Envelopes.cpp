/*
 * Paints the pictures that feasts show: packets, a decree, trees with lights and gifts, and a
 * wheel of prizes. Each painter takes an Entry, fills its own Canvas from back to front and
 * returns the finished picture with an empty second part, so the order of the calls is the order
 * of depth. Two of them build on others: packets fans out a redPacket, and giftTree lays gifts
 * over a lampTree. envelopeKinds hands out the table that ties names to painters.
 */
#include <cairo.h>

#include <cmath>
#include <vector>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/StillLife.h"

namespace art {
namespace {

using namespace look;

/// A red packet, as tall as the picture: silk paper, its flap held by a golden coin.
Painted redPacket(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // Lengths are written for a packet 420 wide and scaled by u, so at a width of 840 a margin of
    // 14 becomes 28. The amounts given to shrunk are multiplied by the canvas detail as well.
    const float w = c.w(), h = c.h(), u = w / 420, s = float(c.detail());
    const Mask body = c.box(14 * u, 14 * u, w - 28 * u, h - 28 * u, 26 * u);
    c.shadow(body, 12 * u, 0, 6 * u, 0.7f);
    const Mask paper = rim(c, body, 7 * u);
    c.fade(paper, 0xc8281au, 0x7c0e0eu);
    // clouds and thunder run over it in gold leaf
    c.fill(thunder(c, 30 * u, 2.2f * u) * paper, Tint(0xf0b040u, 0.16f));
    // The flap leaves the sides at 0.72 of fold and is drawn down by control points at 1.12. Its
    // middle lies at (0.72 + 3 * 1.12 + 3 * 1.12 + 0.72) / 8 = 1.02 of fold, which is where the
    // coin is centred below. Change one of these numbers and the coin slips off the tip.
    const float fold = 0.40f * h;
    const Mask flap = c.shape([&](cairo_t* k) {
        cairo_move_to(k, 0, 0);
        cairo_line_to(k, w, 0);
        cairo_line_to(k, w, fold * 0.72);
        cairo_curve_to(k, w * 0.75, fold * 1.12, w * 0.25, fold * 1.12, 0, fold * 0.72);
        cairo_close_path(k);
        cairo_fill(k);
    }) * paper;
    c.shadow(flap, 9 * u, 0, 7 * u, 0.6f);
    c.fade(flap, 0xe23a22u, 0xa81812u);
    // A strip 3.5 wide inside the flap's outline. The shrunken paper takes 2 off it where flap and
    // paper share an edge, so the gold keeps a little away from the border of the packet.
    c.fill((flap - flap.shrunk(3.5f * u * s)) * paper.shrunk(2 * u * s), Tint(0xf4c050u, 0.9f));
    // the coin that holds the flap: round as the sky, its hole square as the earth
    const float x = w / 2, y = fold * 1.02f, r = 50 * u;
    const Mask hole = c.box(x - 13 * u, y - 13 * u, 26 * u, 26 * u, 2 * u), coin = c.circle(x, y, r) - hole;
    c.shadow(c.circle(x, y, r), 8 * u, 0, 5 * u, 0.8f);
    c.fill(c.circle(x, y, r + 2 * u), ink);
    c.raise(coin, {.ramp = gold, .bevel = 7 * u, .light = 0.55f, .contrast = 1.1f, .slope = 0.3f, .shine = 0.7f});
    // Two engraved lines: a circle between 40 and 43 from the centre, and a square between 15 and
    // 18, just outside the hole, whose half width is 13.
    const Mask ring =
        (c.circle(x, y, r - 7 * u) - c.circle(x, y, r - 10 * u)) +
        (c.box(x - 18 * u, y - 18 * u, 36 * u, 36 * u, 3 * u) - c.box(x - 15 * u, y - 15 * u, 30 * u, 30 * u, 2 * u));
    c.fill(ring, Tint(0x6a3a08u, 0.7f));
    return {c.finished(), {}};
}

/// A scroll of dark silk between two staves of lacquer, open for what he decrees.
Painted edict(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // Unlike the red packet this one is measured in fixed units, so a larger picture gets a larger
    // page, not thicker staves.
    const float w = c.w(), h = c.h(), stave = 26, in = 20, top = 24;
    const Mask silk = c.box(in, top, w - 2 * in, h - 2 * top);
    c.shadow(silk, 12, 0, 7, 0.7f);
    c.fade(silk, 0xa8741fu, 0x6e4312u);  // the brocade it is mounted on
    const Mask swirls = thunder(c, 17, 1.6f);
    c.fill(swirls * silk, Tint(0xffdc80u, 0.4f));
    // The page begins 20 + 26 + 18 = 64 from either side, which leaves 18 of brocade beside the
    // place reserved for a stave.
    const float edge = 22, side = in + stave + 18;
    const Mask page = c.box(side, top + edge, w - 2 * side, h - 2 * (top + edge));
    // A gold plate 3 larger on all sides than the page. The page is painted over it next, and what
    // stays visible is the frame.
    c.fill(c.box(side - 3, top + edge - 3, w - 2 * side + 6, h - 2 * (top + edge) + 6), Tint(0xf0c058u));
    c.fade(page, 0x5c130du, 0x300a08u);
    c.fill(swirls * page, Tint(0xf0b040u, 0.07f));
    c.roughen(page, 0.05f, 3);
    c.innerShadow(page, 12, 0, 2, 0.6f);
    for (const float x : {in - 4, w - in - stave + 4}) {  // it bends towards them
        const bool isLeft = x < w / 2;
        // The shadow falls inward from either stave, to the right from the left one and to the
        // left from the right one, so that the silk seems to sink between them.
        c.shadow(c.box(x, top, stave, h - 2 * top), 9, isLeft ? 5.f : -5.f, 0, 0.6f);
        c.raise(c.box(x, top - 5, stave, h - 2 * top + 10, 5),
                {.ramp = lacquer, .bevel = 13, .light = 0.5f, .contrast = 1, .slope = 0.1f, .shine = 0.5f});
        // Gold knobs at both ends, 4 to 26 and h - 26 to h - 4. The stave runs from 19 to h - 19,
        // so they overlap it by 7 and leave no gap.
        for (const float y : {4.f, h - 26})
            c.raise(c.box(x + 2, y, stave - 4, 22, 7),
                    {.ramp = gold, .bevel = 9, .light = 0.55f, .contrast = 1, .slope = 0.2f, .shine = 0.7f});
    }
    return {c.finished(), {}};
}

/// Red packets fanned out, with gold before them.
Painted packets(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // Before they are turned the three packets span about 1.42 of side: 2 * (0.42 + 0.84 * 0.94 *
    // 0.74 / 2). Dividing the width by 1.7 leaves room for the corners that swing outward.
    const float side = std::min(c.w() / 1.7f, c.h()), high = 0.94f * side, wide = high * 0.74f;
    const int pixels = int(std::ceil(side * 2));
    // The packet is painted once, at a size of its own, and that one picture is then placed three
    // times.
    Entry one = e;
    one.w = pixels * 3 / 4, one.h = pixels;
    const Picture packet = redPacket(one).picture;
    constexpr struct {
        float x, y, turn, size;
    } kFan[] = {{-0.42f, 0.04f, -18, 0.84f}, {0.42f, 0.04f, 18, 0.84f}, {0, -0.03f, 0, 0.98f}};
    // The upright packet is last in the table because it has to lie over the two that lean.
    for (const auto& at : kFan)
        c.picture(packet, c.w() / 2 + at.x * side - at.size * wide / 2, c.h() / 2 + at.y * side - at.size * high / 2,
                  at.size * wide, at.size * high, at.turn);
    const Picture ingots = hoardOf(3, int(0.62f * side), int(0.40f * side)).picture;
    c.picture(ingots, c.w() / 2 - 0.31f * side, c.h() / 2 + 0.12f * side, 0.62f * side, 0.40f * side);
    return {c.finished(), {}};
}

/// A bough with all that grows out of it; `tips` are where lights can hang.
void grow(cairo_t* k, float x, float y, float angle, float length, int depth, uint32_t seed,
          std::vector<std::pair<float, float>>& tips) {
    // Angle 0 points straight up and positive angles lean right, since y grows downward. The bough
    // leaves in its old direction and curves to an end that noise has bent aside.
    const float bend = 0.35f * noise(float(seed) * 0.37f, 1.3f, 930), tx = x + std::sin(angle + bend) * length,
                ty = y - std::cos(angle + bend) * length;
    // Thickness grows with the square of depth: 0.9 + 0.525 * 25 = 14 for the trunk at depth 5,
    // and 0.9 for the last twigs at depth 0.
    cairo_set_line_width(k, 0.9 + 1.25 * depth * depth * 0.42);
    cairo_move_to(k, x, y);
    cairo_curve_to(k, x + std::sin(angle) * length * 0.5f, y - std::cos(angle) * length * 0.5f, tx, ty, tx, ty);
    cairo_stroke(k);
    // The trunk and the boughs at depth 4 carry no lights. Starting from depth 5 this gives 9 + 18
    // + 36 + 72 = 135 tips, appended in the order in which they are drawn.
    if (depth < 4) tips.emplace_back(tx, ty);
    if (!depth) return;
    const int boughs = depth > 3 ? 3 : 2;
    for (int i = 0; i < boughs; ++i) {
        // Children of seed n get 3n + 1 to 3n + 3, so no two boughs of a tree share a seed and
        // none bends like another by sharing its noise.
        const uint32_t next = seed * 3 + uint32_t(i) + 1;
        const float apart = (float(i) - float(boughs - 1) / 2) * (depth > 3 ? 0.85f : 0.75f);
        // Taking 0.9 of the angle draws the boughs back toward upright before they are spread
        // apart.
        grow(k, tx, ty, angle * 0.9f + apart + 0.2f * noise(float(next) * 0.7f, 4.2f, 931),
             length * (0.74f + 0.1f * noise(float(next), 2.2f, 932)), depth - 1, next, tips);
    }
}

/// A tree full of lights in the night of the new year, lanterns on its boughs.
Painted lampTree(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float w = c.w(), h = c.h(), x0 = w / 2, foot = h * 0.64f;
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / w * 1.4f, (y - h * 0.32f) / h);
        const float haze = layeredNoise(x / 90, y / 60, 4, 21) * 0.12f;
        return mix(Tint(0x6a3426), Tint(0x0d0a16), std::clamp(far * 1.6f + haze, 0.f, 1.f));
    });
    for (int i = 0; i < 70; ++i) {  // the town, far away
        const float x = (0.5f + 0.5f * noise(float(i) * 1.7f, 3.1f, 900)) * w,
                    y = h * (0.52f + 0.1f * noise(float(i) * 2.3f, 8.4f, 901));
        c.spot(x, y, 5 + 8 * std::abs(noise(float(i), 5.5f, 902)), Tint(0xff8a3a, 0.22f));
    }
    c.fill(c.ellipse(x0, foot + 3, w * 0.26f, h * 0.035f).blurred(26), Tint(0xffa850, 0.5f));
    // Filled while grow draws the wood, so the loops that hang lights must come after the shape.
    std::vector<std::pair<float, float>> tips;
    const Mask wood = c.shape([&](cairo_t* k) {
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        grow(k, x0, foot, 0, h * 0.182f, 5, 1, tips);
    });
    // This glow is laid before the wood is raised, so the boughs stand dark against it; the lights
    // themselves follow and lie in front.
    for (const auto& [x, y] : tips) c.spot(x, y, 26, Tint(0xff9a40, 0.10f));
    // The qualified name is needed: the mask called wood hides the ramp of the same name.
    c.raise(wood, {.ramp = look::wood, .bevel = 3, .light = 0.5f, .contrast = 1, .slope = 0.2f, .grain = 0.1f});
    for (size_t i = 0; i < tips.size(); ++i) {
        const auto [x, y] = tips[i];
        const bool isRose = i % 3 == 0;
        c.spot(x, y, 9, isRose ? Tint(0xff6a50, 0.45f) : Tint(0xffb050, 0.45f));
        c.spot(x, y, 3.4f, isRose ? Tint(0xffc0a0, 0.95f) : Tint(0xffeeb8, 0.95f));
    }
    // Every eleventh tip from the fifth on carries a lantern, twelve for 135 tips. Its centre
    // hangs 17 below the tip, its string is 10 long and the body, 8.5 high from its centre, covers
    // the string's end.
    for (size_t i = 4; i < tips.size(); i += 11) {
        const auto [x, y] = tips[i];
        const float down = y + 17;
        c.spot(x, down, 34, Tint(0xff6a24, 0.4f));
        c.fill(c.box(x - 0.6f, y, 1.2f, 10), Tint(0x2a0c05));
        c.raise(c.ellipse(x, down, 7.5f, 8.5f),
                {.ramp = fire, .bevel = 8, .light = 0.52f, .contrast = 0.7f, .slope = -0.1f, .shine = 0.3f});
        c.fill(c.box(x - 3.5f, down - 9.5f, 7, 2) + c.box(x - 3.5f, down + 7.5f, 7, 2), Tint(0xf0c050));
        c.fill(c.box(x - 0.8f, down + 9, 1.6f, 7), Tint(0xe03020));
    }
    // Darkens the borders last, lights included. It starts at a distance of 0.36 and is held at
    // 0.7 so that the corners never go quite black.
    c.paint([&](float x, float y) {
        const float far = std::hypot((x / w - 0.5f) * 1.2f, (y / h - 0.4f) * 1.1f);
        return Tint(0x060408u).with(std::clamp((far - 0.36f) * 1.3f, 0.f, 0.7f));
    });
    return {c.finished(), {}};
}

/// The tree, and what lies under it.
Painted giftTree(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    c.picture(lampTree(e).picture, 0, 0, c.w(), c.h());
    c.picture(gifts(e.w, e.h), 0, 0, c.w(), c.h());
    return {c.finished(), {}};
}

/// A disc of bronze in as many fields as there are prizes, worn by many hands.
Painted turntable(const Entry& e) {
    constexpr int kFields = 10;
    Canvas c(e.w, e.h, 2);
    const float x0 = c.w() / 2, y0 = c.h() / 2, r = std::min(x0, y0) - 10;
    const auto ring = [&](float outer, float inner) { return c.circle(x0, y0, outer) - c.circle(x0, y0, inner); };
    c.shadow(c.circle(x0, y0, r), 10, 0, 6, 0.8f);
    c.fill(c.circle(x0, y0, r + 2), ink);
    c.raise(
        c.circle(x0, y0, r),
        {.ramp = bronze, .bevel = 9, .light = 0.42f, .contrast = 0.9f, .slope = 0.2f, .shine = 0.3f, .grain = 0.07f});
    for (int field = 0; field < kFields; ++field) {
        // Half a field is taken off so that field 0 is centred at the top, from -108 to -72
        // degrees. The others follow clockwise, 36 degrees apart.
        const double from = 2 * M_PI * (field - 0.5) / kFields - M_PI / 2, to = from + 2 * M_PI / kFields;
        const Mask part = c.shape([&](cairo_t* k) {
            // The gap is 0.012 at the rim but 0.03 at the hub, because the same angle covers less
            // there. Both come to about the same width, and the bars between fields look parallel.
            cairo_arc(k, x0, y0, r - 18, from + 0.012, to - 0.012);
            cairo_arc_negative(k, x0, y0, r * 0.42, to - 0.03, from + 0.03);
            cairo_close_path(k);
            cairo_fill(k);
        });
        // Alternate colours close up round the disc only while kFields is even.
        c.fill(part, field % 2 ? Tint(0x5a1710, 0.72f) : Tint(0x1d1210, 0.72f));
        c.innerShadow(part, 7, 2, 3, 0.65f);
    }
    c.raise(ring(r, r - 10), {.ramp = gold, .bevel = 4, .light = 0.5f, .slope = 0.25f, .shine = 0.5f});
    c.raise(ring(r * 0.42f, r * 0.42f - 7), {.ramp = gold, .bevel = 3, .light = 0.55f, .slope = 0.25f, .shine = 0.5f});
    for (int i = 0; i < 2 * kFields; ++i) {  // nails along the rim
        // Two nails to a field, 9 degrees from its borders, in the middle of the gold rim that is
        // 10 wide.
        const float angle = float(2 * M_PI * (i + 0.5) / (2 * kFields));
        const Mask nail = c.circle(x0 + (r - 5) * std::cos(angle), y0 + (r - 5) * std::sin(angle), 3.6f);
        c.raise(nail, {.ramp = paleGold, .bevel = 3, .light = 0.7f, .shine = 0.8f});
    }
    return {c.finished(), {}};
}

}  // namespace

/// What feasts show.
KindTable envelopeKinds() {
    // Names are looked up as they are spelled here; a new painter needs the same signature as
    // these and a row of its own.
    return {{"redpacket", redPacket}, {"packets", packets},   {"edict", edict},
            {"lamptree", lampTree},   {"gifttree", giftTree}, {"turntable", turntable}};
}

}  // namespace art
