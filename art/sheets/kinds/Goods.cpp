/*
 * Paints items such as gems, bottles, scrolls and chests. goodsKinds enters each form in its table
 * under goods- and the form's name; such an entry becomes a Thing, which holds the Canvas and a
 * field of 68 by 68 units, may get a halo, is painted by its form from back to front, and may get
 * a plate with its amount last. The forms build masks through the Thing, whose turn, size, dx and
 * dy act on masks made after they are set and not on earlier ones, so the order of those
 * assignments matters.
 */
#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Worn.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// An item in the making, drawn in a field of 68 × 68 whatever the size of its picture.
struct Thing {
    // u turns field units into canvas units, and the shorter side decides: 68 by 102 gives 1, 136
    // by 136 gives 2. Members are initialised in the order of their declaration, so c must stay
    // declared before u, which reads its size.
    explicit Thing(const Entry& entry) : e(entry), c(entry.w, entry.h, 3), u(std::min(c.w(), c.h()) / 68) {}

    template <class Draw>
    Mask shape(const Draw& draw) const {
        // cairo applies these to a point from the last to the first: it is moved so that (34, 34)
        // becomes the origin, turned, scaled and then placed at the middle of the picture. In a
        // picture 136 units square, where u is 2, the point (34, 34) with dx = -14 lands at x = 68
        // - 28 = 40. The shift is not scaled by size, and a positive turn is clockwise.
        return c.shape([&](cairo_t* k) {
            cairo_translate(k, c.w() / 2 + dx * u, c.h() / 2 + dy * u);
            cairo_scale(k, u * size, u * size);
            cairo_rotate(k, turn * M_PI / 180);
            cairo_translate(k, -34, -34);
            draw(k);
        });
    }
    Mask polygon(const std::vector<std::pair<float, float>>& points) const {
        return shape([&](cairo_t* k) {
            for (const auto& [x, y] : points) cairo_line_to(k, x, y);
            cairo_close_path(k);
            cairo_fill(k);
        });
    }
    Mask box(float x, float y, float w, float h, float r = 0) const {
        return shape([&](cairo_t* k) {
            r = std::max(r, 0.01f);
            cairo_arc(k, x + w - r, y + r, r, -M_PI / 2, 0), cairo_arc(k, x + w - r, y + h - r, r, 0, M_PI / 2);
            cairo_arc(k, x + r, y + h - r, r, M_PI / 2, M_PI), cairo_arc(k, x + r, y + r, r, M_PI, 3 * M_PI / 2);
            cairo_close_path(k);
            cairo_fill(k);
        });
    }
    Mask oval(float x, float y, float rx, float ry) const {
        return shape([&](cairo_t* k) {
            cairo_translate(k, x, y);
            cairo_scale(k, rx, ry);
            cairo_arc(k, 0, 0, 1, 0, 2 * M_PI);
            cairo_fill(k);
        });
    }
    /// The dark line around a body, with its shadow; then the body itself.
    void body(const Mask& mask, const Ramp& stuff, float bevel, float light = 0.5f, float shine = 0.4f) {
        // Shadow and dark line reach beyond the mask and darken what was painted there before. A
        // neighbour drawn with body() therefore looks separate, while one drawn with part() looks
        // like a piece of the same thing.
        c.shadow(mask, 2.4f, 0, 2, 0.6f);
        c.fill(mask.grown(1.3f * line()), mix(stuff.at(0.03f), ink, 0.5f));
        part(mask, stuff, bevel, light, shine);
    }
    void part(const Mask& mask, const Ramp& stuff, float bevel, float light = 0.5f, float shine = 0.4f) {
        // The bevel is a length and grows with the picture, 4 becoming 8 at u = 2. The member size
        // does not enter, so a shrunk thing keeps its bevel.
        c.raise(mask,
                {.ramp = stuff, .bevel = bevel * u, .light = light, .contrast = 1, .slope = 0.3f, .shine = shine});
    }
    /// What is written or set on it: a character in quotes or a symbol, in the metal `sign=`.
    void sign(float x, float y, float size, const char* otherwise = "gold") {
        // With neither a text nor a symbol nothing is drawn; with both the text wins. The
        // parameter size hides the member of that name, which shape() still applies: a sign of 19
        // on a bottle of size 0.66 comes out about 12.5 units high. (x, y) is its middle.
        const std::string name = e.value("symbol");
        if (name.empty() && e.text.empty()) return;
        const Mask mask = shape([&](cairo_t* k) {
            if (e.text.empty()) symbol(k, name, x - size / 2, y - size / 2, size);
            else brushText(k, e.text, x - size / 2, y - size / 2, size, size);
        });
        cast(c, mask, ramp(e.value("sign", otherwise)), 2 * u);
    }
    const Ramp& stuff(const char* otherwise) const { return ramp(e.value("ramp", otherwise)); }
    // Turns field units into the pixels of a mask, for grown, shrunk and blurred: at a detail of 3
    // and u = 2 one unit is 6 pixels, while line() stops at 3 * 1.4 = 4.2.
    float s() const { return float(c.detail()) * u; }
    /// Of dark lines: large things are not drawn with a thicker pen.
    float line() const { return float(c.detail()) * std::min(u, 1.4f); }
    Painted done() const { return {c.finished(), {}}; }

    const Entry& e;
    Canvas c;
    const float u;
    // Read afresh by every call of shape(). They last until a form changes them, and body(),
    // part() and sign() leave them as they are.
    float turn = 0, size = 1, dx = 0, dy = 0;  // of the part that is drawn now
};

/// A cut stone: facets around a table, each with its own light. Eight cuts.
void stone(Thing& t, const Ramp& stuff, int cut, float x0, float y0, float r) {
    std::vector<std::pair<float, float>> outer;
    const auto ring = [&](int n, float rx, float ry, float from) {
        for (int i = 0; i < n; ++i) {
            const float a = (float(i) + from) * 2 * float(M_PI) / float(n) - float(M_PI) / 2;
            outer.emplace_back(rx * std::cos(a), ry * std::sin(a));
        }
    };
    // Cuts from 1 up go round in eights: 1 stays 1, 8 stays 8, 9 is 1 again, and 0 gives 8. A
    // caller may thus pass a number that was not meant as a cut, as rune does with a coordinate.
    switch ((cut + 7) % 8 + 1) {
        case 1:
            ring(10, 0.92f, 0.92f, 0.5f);
            break;  // round
        case 2:
            outer = {{-0.5f, -0.95f}, {0.5f, -0.95f}, {0.8f, -0.65f}, {0.8f, 0.65f},
                     {0.5f, 0.95f},   {-0.5f, 0.95f}, {-0.8f, 0.65f}, {-0.8f, -0.65f}};
            break;  // step
        case 3:
            outer = {{0, -1.05f},     {0.4f, -0.45f},  {0.72f, 0.15f},  {0.62f, 0.68f}, {0.25f, 0.98f},
                     {-0.25f, 0.98f}, {-0.62f, 0.68f}, {-0.72f, 0.15f}, {-0.4f, -0.45f}};
            break;  // drop
        case 4:
            ring(6, 1, 1, 0);
            break;  // hexagon
        case 5:
            ring(4, 0.8f, 1.05f, 0);
            break;  // lozenge
        case 6:
            outer = {{0, -1.08f}, {0.56f, -0.58f}, {0.62f, 0.46f}, {0, 1.04f}, {-0.62f, 0.46f}, {-0.56f, -0.58f}};
            break;  // a crystal as it grew
        case 7:
            ring(8, 1.05f, 0.7f, 0.5f);
            break;  // oval
        default:
            ring(3, 1.1f, 1.1f, 0);
            break;  // trillion
    }
    std::vector<std::pair<float, float>> edge, table;
    // Each corner of the table has the index of the edge corner it belongs to, and the facets and
    // lines below rely on that. The table is 0.56 as wide and 0.5 as high as the stone and lifted
    // by 0.06 r, so the lower facets are broader than the upper ones.
    for (const auto& [x, y] : outer)
        edge.emplace_back(x0 + x * r, y0 + y * r),
            table.emplace_back(x0 + x * r * 0.56f, y0 + y * r * 0.5f - r * 0.06f);
    const Mask whole = t.polygon(edge), face = t.polygon(table);
    t.c.shadow(whole, 2.4f, 0, 2, 0.6f);
    t.c.fill(whole.grown(1.4f * t.s()), mix(stuff.at(0), ink, 0.4f));
    for (size_t i = 0; i < edge.size(); ++i) {
        const size_t j = (i + 1) % edge.size();
        // The middle of a side serves as its outward direction, and facing is largest towards the
        // upper left. In the step cut the top side has ny = -0.95, so facing is 0.76 and light
        // 0.46 + 0.228 - 0.06 = 0.628. The bottom side has facing -0.76 and gets 0.172 + 0.155 =
        // 0.327, where the last term is the glow.
        const float nx = (outer[i].first + outer[j].first) / 2, ny = (outer[i].second + outer[j].second) / 2;
        const float facing = -(nx * 0.5f + ny * 0.8f), spark = i % 2 ? 0.1f : -0.06f;
        // the far side glows, since light goes through a stone
        const float light = 0.46f + facing * 0.3f + spark + std::max(0.f, -facing - 0.45f) * 0.5f;
        t.c.fill(t.polygon({edge[i], edge[j], table[j], table[i]}), stuff.at(light));
    }
    t.c.fade(face, stuff.at(0.82f), stuff.at(0.46f));
    // After the last corner line the pen rests at the last corner of the table, so the table's
    // outline goes on from there, and closing the path runs back along that same corner line. The
    // product with whole trims what the pen leaves outside the stone.
    const Mask lines = t.shape([&](cairo_t* k) {
        for (size_t i = 0; i < edge.size(); ++i)
            cairo_move_to(k, edge[i].first, edge[i].second), cairo_line_to(k, table[i].first, table[i].second);
        for (const auto& [x, y] : table) cairo_line_to(k, x, y);
        cairo_close_path(k);
        cairo_set_line_width(k, 0.7);
        cairo_stroke(k);
    }) * whole;
    t.c.fill(lines, stuff.at(0.95f).with(0.65f));
    t.c.fill(t.polygon({table[0], table[1], {x0, y0 - r * 0.05f}}), Tint(1, 1, 1, 0.3f));
    const float sx = x0 - r * 0.42f, sy = y0 - r * 0.5f, ray = r * 0.3f;
    t.c.glow(t.polygon({{sx, sy - ray},
                        {sx + ray * 0.16f, sy - ray * 0.16f},
                        {sx + ray, sy},
                        {sx + ray * 0.16f, sy + ray * 0.16f},
                        {sx, sy + ray},
                        {sx - ray * 0.16f, sy + ray * 0.16f},
                        {sx - ray, sy},
                        {sx - ray * 0.16f, sy - ray * 0.16f}}),
             Tint(1, 1, 1, 0.95f));
}

/// A gem; with each `rank` from 1 to 10 it is larger and set more richly.
void gem(Thing& t) {
    const int rank = int(t.e.number("rank", 0)), cut = int(t.e.number("cut", 1));
    // Pale gold from 8, gold for 6 and 7, silver for 4 and 5, bronze below. The radius grows from
    // 19 at rank 1 to 23.5 at rank 10, while a gem without a rank is a bare stone of 26 with no
    // setting.
    const Ramp& metal = rank > 7 ? paleGold : rank > 5 ? gold : rank > 3 ? silver : bronze;
    const float r = rank ? 18.5f + 0.5f * float(rank) : 26;
    const auto around = [&](int count, float from, auto&& draw) {
        for (int i = 0; i < count; ++i) {
            const float a = from + 2 * float(M_PI) * float(i) / float(count);
            draw(std::sin(a), -std::cos(a));
        }
    };
    // From back to front come rays, leaves, ring, stone and studs. The feet of the rays at 22 and
    // of the leaves at 0.7 r disappear under the ring, which reaches out to r + 4.5.
    if (rank >= 9)  // rays
        around(12, 0, [&](float x, float y) {
            t.body(t.polygon({{34 + 22 * x - 3 * y, 34 + 22 * y + 3 * x},
                              {34 + 34 * x, 34 + 34 * y},
                              {34 + 22 * x + 3 * y, 34 + 22 * y - 3 * x}}),
                   paleGold, 2, 0.6f, 0.6f);
        });
    if (rank >= 5)  // leaves
        around(4, float(M_PI) / 4, [&](float x, float y) {
            const float far = r + 9;
            t.body(t.polygon({{34 + x * r * 0.7f - y * 9, 34 + y * r * 0.7f + x * 9},
                              {34 + x * far, 34 + y * far},
                              {34 + x * r * 0.7f + y * 9, 34 + y * r * 0.7f - x * 9}}),
                   metal, 3, 0.55f, 0.6f);
        });
    if (rank >= 2) {
        t.body(t.oval(34, 34, r + 4.5f, r + 4.5f), metal, 3, 0.5f, 0.6f);
        t.c.fill(t.oval(34, 34, r + 0.8f, r + 0.8f), ink);
    }
    stone(t, t.stuff("red"), cut, 34, 34, r);
    // Leaves and, from rank 7, small stones occupy the diagonals, so from rank 5 the studs move to
    // the top, the bottom and the sides. At rank 10 a small stone reaches 23.5 + 5 + 4.6 = 33.1
    // units out, just inside the field's 34.
    if (rank >= 3)
        around(4, rank >= 5 ? 0 : float(M_PI) / 4, [&](float x, float y) {
            t.body(t.oval(34 + x * (r + 2), 34 + y * (r + 2), 3.2f, 3.2f), metal, 2, 0.6f, 0.7f);
        });
    if (rank >= 7)
        around(4, float(M_PI) / 4, [&](float x, float y) {
            stone(t, rank == 10 ? silver : t.stuff("red"), 4, 34 + x * (r + 5), 34 + y * (r + 5), 4.6f);
        });
}

/// A glazed medicine bottle with a cloth over its stopper: 1 round, 2 tall, 3 a gourd. `rank` 1 is a small one, 3 the
/// strongest; a `pack` holds three of them.
void flask(Thing& t) {
    const int form = int(t.e.number("cut", 1)), rank = int(t.e.number("rank", 2));
    // Belly and neck are added into one mask, so that body() puts a single line and shadow around
    // both. Any cut but 2 and 3 gives the round form.
    const Mask glaze = form == 3   ? t.oval(34, 46, 18, 16) + t.oval(34, 25, 11, 10) + t.box(29, 10, 10, 12)
                       : form == 2 ? t.box(21, 26, 26, 36, 9) + t.box(28, 12, 12, 20)
                                   : t.oval(34, 42, 21, 20) + t.box(28, 12, 12, 20);
    t.body(glaze, t.stuff("red"), 14, 0.48f, 0.8f);
    if (rank >= 3) {  // gold nets the belly
        // An oval less another placed a little further up leaves a band that hangs in a curve, 3
        // units thick at its lowest point, from 46 to 49. Cut by glaze it seems to run around the
        // belly.
        const Mask net = (t.oval(34, 42, 30, 7) - t.oval(34, 39.5f, 30, 6.5f) +
                          (t.oval(34, 54, 24, 6) - t.oval(34, 51.5f, 24, 5.5f))) *
                         glaze;
        t.c.fill(net.grown(0.8f * t.s()) * glaze, ink);
        t.part(net, paleGold, 1.5f, 0.6f, 0.6f);
    }
    const Mask cloth = t.polygon({{26, 8}, {42, 8}, {40, 15}, {44, 21}, {24, 21}, {28, 15}});
    t.body(cloth, rank >= 3 ? gold : lacquer, 4, 0.6f, 0.2f);
    t.part(t.box(26, 13.5f, 16, 3, 1.5f), rank >= 3 ? ruby : gold, 1.5f, 0.6f, 0.6f);
    if (rank >= 3) stone(t, t.stuff("red"), 4, 34, 46, 6);
    t.sign(34, form == 3 ? 47 : 44, 19);
}

void bottle(Thing& t) {
    // Two stand behind, and the third, larger and lower, is painted last and covers them in part.
    // A pack sets its own sizes, so rank 1 does not shrink its bottles further.
    if (t.e.has("pack"))
        for (const auto& [x, y, size] : {std::tuple{-14.f, -7.f, 0.66f}, {14.f, -7.f, 0.66f}, {0.f, 8.f, 0.74f}})
            t.dx = x, t.dy = y, t.size = size, flask(t);
    else {
        if (t.e.number("rank", 2) < 2) t.size = 0.78f, t.dy = 4;
        flask(t);
    }
}

/// A splinter of something greater; what it was shines in it.
void shard(Thing& t) {
    const Ramp& stuff = t.stuff("ice");
    // of a pot, a crystal, a tablet, a round shield
    static const std::vector<std::pair<float, float>> edges[] = {
        {{13, 9}, {36, 4}, {61, 13}, {57, 36}, {63, 54}, {38, 64}, {10, 57}, {14, 36}, {5, 23}},
        {{35, 1}, {51, 14}, {56, 42}, {45, 61}, {28, 67}, {13, 48}, {15, 18}},
        {{11, 17}, {19, 6}, {34, 2}, {49, 6}, {57, 17}, {57, 47}, {46, 53}, {41, 65}, {25, 60}, {11, 64}},
        {{34, 3},
         {50, 8},
         {62, 21},
         {64, 37},
         {52, 41},
         {50, 54},
         {38, 55},
         {31, 65},
         {16, 58},
         {6, 45},
         {5, 26},
         {17, 9}}};
    // Four outlines in turn: cut 1 takes the first, 4 the last, 5 the first again. The sum is cast
    // to an unsigned type, so cut must not lie below -3.
    const auto& edge = edges[size_t(t.e.number("cut", 1) + 3) % std::size(edges)];
    const bool isStone = t.e.has("stone");  // only its sign has the colour
    // Written with its namespace because a plain stone is the function above.
    const Ramp& body = isStone ? look::stone : stuff;
    t.body(t.polygon(edge), body, 5, 0.34f, 0.6f);
    if (isStone) t.c.roughen(t.polygon(edge), 0.4f, 9, 12);
    // Each side is joined to its own copy, drawn in to 0.74 around the middle. The light falls off
    // to the right and downward: the first side of the first outline has its middle at (24.5, 6.5)
    // and gets 0.42 + 0.057 + 0.275 - 0.04 + 0.15 = 0.862, the one from (38, 64) to (10, 57) only
    // 0.465.
    for (size_t i = 0; i < edge.size(); ++i) {  // broken faces
        const auto &a = edge[i], &b = edge[(i + 1) % edge.size()];
        const float light = 0.42f - 0.012f * ((a.first + b.first) / 2 - 34) * 0.5f -
                            0.010f * ((a.second + b.second) / 2 - 34) + (i % 2 ? 0.10f : -0.04f);
        t.c.fill(t.polygon({a,
                            b,
                            {34 + (b.first - 34) * 0.74f, 34 + (b.second - 34) * 0.74f},
                            {34 + (a.first - 34) * 0.74f, 34 + (a.second - 34) * 0.74f}}),
                 body.at(light + 0.15f));
    }
    const Mask sign = t.shape([&](cairo_t* k) {
        if (t.e.text.empty()) symbol(k, t.e.value("symbol"), 17, 17, 34);
        else brushText(k, t.e.text, 15, 12, 38, 38);
    });
    t.c.fill(sign.grown(1.3f * t.s()), stuff.at(0.04f).with(0.9f));
    t.c.glow(sign.blurred(4 * t.s()) * 1.4f, stuff.at(0.7f));
    t.c.fade(sign, Tint(0xffffff), stuff.at(0.8f));
}

/// A rose from above: each ring of petals stands higher than the one around it.
void rose(Thing& t, float x, float y, float r, const Ramp& stuff) {
    // Listed from the outside in. far, wide and high are shares of r: how far out a petal's middle
    // lies, and its half axes across and along. The outer ring reaches 0.62 + 0.42 = 1.04 r and so
    // just covers the rim of the dark disc, which shows only between petals.
    constexpr struct {
        int petals;
        float far, wide, high, light;
    } kRings[] = {{5, 0.62f, 0.62f, 0.42f, 0.40f}, {4, 0.40f, 0.50f, 0.34f, 0.50f}, {3, 0.19f, 0.34f, 0.24f, 0.60f}};
    const auto petal = [&](float angle, float far, float wide, float high) {
        return t.shape([&](cairo_t* k) {
            cairo_translate(k, x, y);
            cairo_rotate(k, angle);
            cairo_translate(k, 0, -far * r);
            cairo_scale(k, wide * r, high * r);
            cairo_arc(k, 0, 0, 1, 0, 2 * M_PI);
            cairo_fill(k);
        });
    };
    t.body(t.oval(x, y, r, r * 0.96f), stuff, r * 0.3f, 0.1f, 0);
    float turn = x + y;  // no two look the same way
    for (const auto& ring : kRings) {
        for (int i = 0; i < ring.petals; ++i) {
            const Mask leaf = petal(turn + 6.283f * float(i) / float(ring.petals), ring.far, ring.wide, ring.high);
            t.c.shadow(leaf, 1.2f * t.u, 0, 0.6f * t.u, 0.8f, stuff.at(0.04f));
            t.part(leaf, stuff, r * 0.16f, ring.light, 0.25f);
        }
        turn += 0.7f;
    }
    t.part(t.oval(x, y, r * 0.13f, r * 0.13f), stuff, r * 0.1f, 0.25f, 0);
}

/// Flowers in paper; `rank` 1 to 3 tells how many.
void bouquet(Thing& t) {
    const int rank = int(t.e.number("rank", 1));
    const Ramp &stuff = t.stuff("red"), &paper = rank == 3 ? gold : rank == 2 ? violet : silver;
    const float wide = rank == 3 ? 1 : rank == 2 ? 0.9f : 0.78f, top = 26;
    // leaves look out all around
    for (int i = 0; i < 9; ++i) {
        const float a = 3.1416f * (0.94f + float(i) * 1.12f / 8), x = 34 + 31 * wide * std::cos(a),
                    y = top + 4 + 25 * wide * std::sin(a), c = 5 * std::sin(a), s = 5 * std::cos(a);
        t.body(t.polygon(
                   {{34, top}, {(x + 34) / 2 + c, (y + top) / 2 - s}, {x, y}, {(x + 34) / 2 - c, (y + top) / 2 + s}}),
               emerald, 2, 0.4f, 0.2f);
    }
    // paper in folds, held by a bow
    t.body(t.polygon({{34 - 27 * wide, 30}, {34 + 27 * wide, 30}, {41, 66}, {27, 66}}), paper, 4, 0.45f, 0.2f);
    for (const float side : {-1.f, 1.f})
        for (int fold = 0; fold < 2; ++fold) {
            const float from = side * (26 - 12 * float(fold)) * wide, to = from - side * 7 * wide;
            t.part(t.polygon({{34 + from, 31}, {34 + to, 35}, {34 + side * (4 - 2 * float(fold)), 64}}), paper, 1.2f,
                   fold ? 0.55f : 0.68f, 0.3f);
        }
    // Roses per row from the top, where a 0 ends the list: 3, 7 or 14 in all. At rank 3 the
    // middles in a row of four lie up to 1.5 * 1.72 * 8.2 = 21 units from the centre line.
    constexpr int kRows[3][4] = {{1, 2, 0, 0}, {2, 3, 2, 0}, {3, 4, 4, 3}};
    const int* rows = kRows[std::clamp(rank, 1, 3) - 1];
    const float r = rank == 3 ? 8.2f : rank == 2 ? 9.6f : 11.5f;
    float y = rank == 3 ? 10.f : rank == 2 ? 13.f : 16.f;
    // Rows are 1.18 r apart, less than a rose is high, so each row covers the lower petals of the
    // one before. The remainder shifts neighbours down by 0, 1 or 2 small steps.
    for (int row = 0; row < 4 && rows[row]; ++row, y += r * 1.18f)
        for (int i = 0; i < rows[row]; ++i)
            rose(t, 34 + (float(i) - 0.5f * float(rows[row] - 1)) * r * 1.72f, y + 0.06f * r * float((i * 7) % 3), r,
                 stuff);
    for (const float side : {-1.f, 1.f}) {
        t.body(t.polygon({{34, 56}, {34 + side * 11, 51}, {34 + side * 12, 59}}), ruby, 2, 0.6f, 0.4f);
        t.body(t.polygon({{34, 57}, {34 + side * 8, 66}, {34 + side * 3, 67}}), ruby, 1.5f, 0.5f, 0.3f);
    }
    t.body(t.oval(34, 56.5f, 3, 3), ruby, 2, 0.7f, 0.5f);
}

/// A bar as treasuries keep them.
void brick(Thing& t) {
    const Mask top = t.polygon({{19, 20}, {61, 20}, {49, 33}, {7, 33}}),
               front = t.polygon({{7, 33}, {49, 33}, {49, 52}, {7, 52}}),
               side = t.polygon({{49, 33}, {61, 20}, {61, 38}, {49, 52}});
    // The three faces share corners and get one shadow and one outline together; with body() each
    // would draw its dark line over its neighbour. Their light tells them apart: 0.78 on top, 0.56
    // in front, 0.38 at the side.
    const Mask all = top + front + side;
    t.c.shadow(all, 3, 0, 3, 0.6f);
    t.c.fill(all.grown(1.5f * t.s()), Tint(0x3a1a04));
    t.part(front, gold, 3, 0.56f, 0.5f), t.part(side, gold, 2.5f, 0.38f, 0.3f),
        t.part(top, paleGold, 2.5f, 0.78f, 0.6f);
    t.sign(28, 42.5f, 15, "bronze");
}

/// Columns of brushwork from the upper right at (x, y) on, as many characters in each as `rows` says.
void writing(Thing& t, float x, float y, std::initializer_list<int> rows) {
    // Read as UTF-8, in which each of these characters takes 3 bytes, hence the steps of 3 below.
    // There are 47 of them, so the counts in rows may add up to 47 at most; leaf uses 45.
    static const char text[] =
        "道可道非常道名可名非常名无名天地之始有名万物之母故常无欲以观其妙常有欲以观其徼此两者同出而异名";
    const char* next = text;
    t.c.fill(t.shape([&](cairo_t* k) {
        for (const int count : rows) {
            for (int i = 0; i < count; ++i, next += 3)
                brushText(k, std::string(next, 3), x - 3, y + 5.2f * float(i), 6, 5.6f);
            x -= 6.6f;
        }
    }),
             Tint(0x2a160a, 0.9f));
}

/// A hanging scroll between two rollers.
void scroll(Thing& t) {
    t.turn = -7;
    const Mask paper = t.box(15, 13, 38, 42);
    t.c.shadow(paper, 2.4f, 0, 2, 0.5f);
    t.c.fill(paper.grown(1.2f * t.s()), Tint(0x3a1c0c));
    t.part(paper, t.stuff("red"), 2, 0.5f, 0.1f);
    const Mask sheet = t.box(18.5f, 15, 31, 38);
    if (const std::string dyed = t.e.value("paper"); dyed.empty()) t.c.fade(sheet, Tint(0xfff0cc), Tint(0xdcb87c));
    else t.c.fade(sheet, ramp(dyed).at(0.42f), ramp(dyed).at(0.22f));
    t.c.roughen(sheet, 0.12f, 8, 5);
    t.c.innerShadow(sheet, 3, 0, 0, 0.35f, Tint(0x8a5a22));
    // The gold rod is 5 units longer at each end than the wooden roller painted over it, so its
    // ends show as knobs.
    for (const float y : {8.f, 53.f}) {
        t.body(t.box(9, y + 1, 50, 5, 2), gold, 2.5f, 0.5f, 0.6f);
        t.body(t.box(14, y, 40, 7, 2), wood, 3.5f, 0.6f, 0.3f);
    }
    if (!t.e.has("sealed")) return t.sign(34, 34, 25, "red");
    // The first column has 6 characters; the other three stop after 3, at about y = 33, and the
    // seal fills the room below them. The entry's text goes into the seal here instead of onto the
    // sheet.
    writing(t, 45, 17, {6, 3, 3, 3});
    const Mask seal = t.box(20.5f, 32.5f, 18.5f, 18.5f, 2);
    t.c.fill(seal, Tint(0xb81c14));
    t.c.innerShadow(seal, 2, 0, 0, 0.4f, Tint(0x5a0804));
    t.c.fill(t.shape([&](cairo_t* k) { brushText(k, t.e.text, 21.5f, 33.5f, 16.5f, 16.5f); }), Tint(0xfff0cc));
}

/// A leaf out of a book, written on; what lies on it is larger than its text.
void leaf(Thing& t) {
    t.turn = 6;
    const Mask sheet = t.shape([](cairo_t* k) {  // torn out at its right
        cairo_move_to(k, 12, 7), cairo_line_to(k, 55, 5);
        for (const auto& [x, y] : {std::pair{53., 13.}, {56., 19.}, {54., 27.}, {57., 36.}, {54., 44.}, {56., 52.}})
            cairo_line_to(k, x, y);
        cairo_line_to(k, 55, 61), cairo_curve_to(k, 40, 58, 28, 64, 13, 61), cairo_close_path(k), cairo_fill(k);
    });
    t.c.shadow(sheet, 2.4f, 0, 2, 0.6f);
    t.c.fill(sheet.grown(1.2f * t.line()), Tint(0x3a1c0c));
    t.c.fade(sheet, Tint(0xfff2d2), Tint(0xdcb87c));
    t.c.roughen(sheet, 0.12f, 8, 5);
    t.c.innerShadow(sheet, 4, 0, 0, 0.45f, Tint(0x8a5a22));
    writing(t, 48, 10, {9, 9, 9, 9, 9});
    // Sheet and writing lean by 6 degrees; the turn is taken back before the sign is made, so that
    // it stands upright on them.
    t.turn = 0;
    t.sign(34, 35, 50, "red");
}

/// A lacquered card in a golden frame.
void card(Thing& t) {
    // An upright card grows by 1.12 instead of leaning: half its height, 28, becomes 31.4 and
    // still fits into the 34 units from the middle to the edge.
    if (t.e.has("upright")) t.size = 1.12f;  // to be read beside others
    else t.turn = -9;
    const Mask whole = t.box(14, 6, 40, 56, 4);
    t.body(whole, gold, 2, 0.55f, 0.6f);
    const Mask field = t.box(17, 9, 34, 50, 2.5f);
    t.c.fill(field.grown(0.7f * t.s()), ink);
    t.part(field, t.stuff("red"), 3, 0.42f, 0.1f);
    t.c.innerShadow(field, 5, 0, 0, 0.4f);
    for (const float y : {13.f, 52.f}) t.part(t.box(21, y, 26, 1.6f), gold, 0.8f, 0.6f, 0.5f);
    t.sign(34, 34, 28);
}

/// A plaque of command on its cord, with a tassel.
void token(Thing& t) {
    t.c.fill(t.box(32.8f, 53, 2.4f, 4), Tint(0xd8302a));
    t.body(t.polygon({{31.5f, 55},
                      {36.5f, 55},
                      {39, 65},
                      {37.4f, 66.6f},
                      {36, 65.4f},
                      {34, 67.4f},
                      {32, 65.4f},
                      {30.6f, 66.6f},
                      {29, 65}}),
           ruby, 2, 0.5f, 0.1f);
    for (const float x : {-1.6f, 0.f, 1.6f})  // its threads
        t.c.fill(
            t.polygon({{33.8f + 0.7f * x, 58}, {34.2f + 0.7f * x, 58}, {34.3f + 1.3f * x, 66}, {33.7f + 1.3f * x, 66}}),
            Tint(0x3a0604, 0.7f));
    const Mask plaque = t.shape([](cairo_t* k) {  // clouds roll up at its head, its foot is waved
        // Half an outline, with x counted from the middle line at 34. Both its ends lie at x = 0,
        // so the two halves meet without a gap.
        mirrored(k, 34, [&] {
            cairo_move_to(k, 0, 2);
            cairo_curve_to(k, 5, 2, 9, 4.5, 10, 8.5);
            cairo_curve_to(k, 16, 6, 23, 10, 22, 16.5);
            cairo_curve_to(k, 21.5, 20.5, 18.5, 22, 16.5, 22.5);
            cairo_line_to(k, 18.5, 48);
            cairo_curve_to(k, 14, 47, 12, 51.5, 8, 51.5);
            cairo_curve_to(k, 4, 51.5, 2, 54, 0, 57);
            cairo_close_path(k);
        });
        cairo_fill(k);
    });
    t.body(plaque, t.stuff("gold"), 3, 0.5f, 0.6f);
    // The box cuts the inlay off above y = 14, which leaves the head in metal around the eye at
    // 8.2.
    const Mask field = plaque.shrunk(3.6f * t.s()) * t.box(10, 14, 48, 50);
    t.c.fill(field.grown(0.8f * t.s()), ink);
    t.part(field, lacquer, 3, 0.36f, 0.1f);
    const Mask eye = t.oval(34, 8.2f, 2.3f, 2.3f);  // for its cord
    t.c.fill(eye, ink);
    t.sign(34, 33, 26);
}

/// The flag of a commander: a triangle of silk on a lance, tongues of fire along its edges.
void banner(Thing& t) {
    const Ramp& stuff = t.stuff("gold");
    t.turn = 5, t.size = 0.92f, t.dy = 2.5f;
    const Mask silk = t.polygon({{15, 11}, {15, 55}, {59, 33}});
    Mask fire = silk;
    for (const float down : {-1.f, 1.f})
        for (int i = 0; i < 6; ++i) {
            // y lies on the edge of the silk, which closes in by half a unit for each unit of x:
            // the first pair of tongues at x = 14 starts at 33 - 22.5 = 10.5 and 55.5, the last at
            // x = 51.5 close to the tip.
            const float x = 14 + 7.5f * float(i), y = 33 + down * 0.5f * (59 - x);
            fire = fire + t.shape([&](cairo_t* k) {  // each leans away from the lance
                cairo_move_to(k, x, y - down * 3);
                cairo_curve_to(k, x + 1, y + down * 4, x + 5, y + down * 5.5f, x + 11, y + down * 3.5f);
                cairo_curve_to(k, x + 8, y + down * 1, x + 8, y - down * 2, x + 9, y - down * 7);
                cairo_close_path(k);
                cairo_fill(k);
            });
        }
    t.body(fire, stuff, 2, 0.55f, 0.5f);
    t.c.fill(silk.grown(0.5f * t.s()), ink);
    t.part(silk, ramp(t.e.value("cloth", "red")), 5, 0.46f, 0.1f);
    if (t.e.number("rank", 1) > 1) {  // a rim of red silk, a pearl in each corner
        const Mask within = t.polygon({{19, 18}, {19, 48}, {50, 33}});
        t.part(silk - within, ramp("red"), 2, 0.46f, 0.2f);
        t.c.fill(within.grown(0.8f * t.s()) - within, ramp("gold").at(0.9f));
        for (const auto& [x, y] : {std::pair{18.f, 17.f}, {18.f, 49.f}, {53.f, 33.f}})
            t.body(t.oval(x, y, 2.6f, 2.6f), ramp("white"), 1.6f, 0.7f, 0.9f);
    }
    // Slanted dark stripes, cut by the silk twice: before the blur to shape them, and after it
    // because blurring carries them over the edge.
    for (const float x : {22.f, 40.f})  // the wind is in it
        t.c.fill((t.polygon({{x, 8}, {x + 4, 8}, {x + 1, 58}, {x - 4, 58}}) * silk).blurred(1.6f * t.s()) * silk,
                 Tint(0x2a0404, 0.4f));
    t.body(t.box(10.5f, 9, 4, 59, 1.5f), lacquer, 2, 0.6f, 0.4f);
    for (const float y : {13.f, 32.f, 51.f}) t.part(t.box(10, y, 5, 3, 1), stuff, 1.2f, 0.6f, 0.6f);
    t.body(t.polygon({{12.5f, -5}, {16.5f, 4}, {14, 10}, {11, 10}, {8.5f, 4}}), stuff, 2.5f, 0.6f, 0.7f);
    t.sign(30, 33, 25);
}

/// A lacquered chest: its lid rises in a slope, brass clouds hold its corners, the lock is round.
void chest(Thing& t) {
    const Ramp& stuff = t.stuff("red");
    const Mask slope = t.polygon({{15, 10}, {53, 10}, {61, 23}, {7, 23}}), lid = t.box(6, 22, 56, 10, 1),
               trunk = t.box(8, 31, 52, 26, 1),
               feet = t.polygon({{8, 56}, {20, 56}, {16, 61}, {8, 61}}) +
                      t.polygon({{60, 56}, {48, 56}, {52, 61}, {60, 61}});
    // One mask gives the shadow and outline of all parts. The lid is painted after its neighbours:
    // it runs from 22 to 32 and covers the foot of the slope, which ends at 23, and the top of the
    // trunk, which begins at 31.
    const Mask whole = slope + lid + trunk + feet;
    t.c.shadow(whole, 3, 0, 3, 0.6f);
    t.c.fill(whole.grown(1.4f * t.line()), mix(stuff.at(0.03f), ink, 0.5f));
    t.part(feet, gold, 2, 0.45f, 0.5f);
    t.part(slope, stuff, 3, 0.70f, 0.35f);
    t.part(trunk, stuff, 4, 0.42f, 0.2f);
    t.part(lid, stuff, 3, 0.54f, 0.3f);
    const auto mount = [&](const Mask& brass) {
        t.c.fill(brass.grown(0.8f * t.line()) * whole, ink);
        t.part(brass, gold, 1.8f, 0.55f, 0.6f);
    };
    mount(t.polygon({{15, 10}, {53, 10}, {54.5f, 12.5f}, {13.5f, 12.5f}}) + t.box(6, 29.5f, 56, 3.2f, 1) +
          t.box(8, 54, 52, 3, 1));
    for (const float x : {8.f, 60.f})
        for (const float y : {33.f, 55.f}) {
            // in and up point from a corner towards the middle of the trunk. At (60, 55) both are
            // -1, so the discs lie at (57, 52), (51, 53.5) and (58.5, 46.5); what sticks out is
            // cut off by trunk.
            const float in = x < 34 ? 1.f : -1.f, up = y < 40 ? 1.f : -1.f;
            mount((t.oval(x + 3 * in, y + 3 * up, 5.5f, 5.5f) + t.oval(x + 9 * in, y + 1.5f * up, 3.2f, 3.2f) +
                   t.oval(x + 1.5f * in, y + 8.5f * up, 3, 3)) *
                  trunk);
        }
    t.body(t.oval(34, 36, 13, 13), gold, 3, 0.5f, 0.6f);
    const Mask field = t.oval(34, 36, 10.2f, 10.2f);
    t.c.fill(field.grown(0.6f * t.s()), ink);
    t.part(field, lacquer, 2, 0.30f, 0.1f);
    if (t.e.value("symbol").empty() && t.e.text.empty()) {  // a bolt in two eyes
        const Mask bolt = t.box(25, 35, 18, 4.6f, 2) + t.box(28, 31, 2.6f, 8, 1) + t.box(37.4f, 31, 2.6f, 8, 1);
        t.c.fill(bolt.grown(0.8f * t.s()), ink);
        t.part(bolt, paleGold, 1.4f, 0.5f, 0.6f);
    } else t.sign(34, 36, 17);
}

/// A brocade pouch, drawn together with a cord.
void pouch(Thing& t) {
    const Ramp& stuff = t.stuff("red");
    const Mask frill = t.polygon({{20, 8}, {27, 12}, {34, 7}, {41, 12}, {48, 8}, {43, 23}, {25, 23}});
    t.body(frill, stuff, 4, 0.58f, 0.2f);
    const Mask bag = t.shape([](cairo_t* k) {
        cairo_move_to(k, 26, 20);
        cairo_curve_to(k, 10, 30, 4, 46, 12, 56);
        cairo_curve_to(k, 20, 64, 48, 64, 56, 56);
        cairo_curve_to(k, 64, 46, 58, 30, 42, 20);
        cairo_close_path(k);
        cairo_fill(k);
    });
    t.body(bag, stuff, 16, 0.46f, 0.3f);
    // The cord covers the seam, where the frill ends at 23 and the bag begins at 20.
    t.body(t.box(23, 18.5f, 22, 5, 2.5f), gold, 2.5f, 0.55f, 0.6f);
    t.sign(34, 43, 25);
}

/// A seal cut into a rough stone; it glows, and as many lights as its `rank` stand above it.
void sealstone(Thing& t) {
    const Mask rock = t.polygon({{20, 4}, {47, 3}, {60, 15}, {64, 36}, {57, 57}, {38, 65}, {14, 61}, {4, 43}, {7, 18}});
    const Ramp& light = t.stuff("violet");
    t.body(rock, look::stone, 12, 0.60f, 0.25f);
    t.c.roughen(rock, 0.4f, 9, 12);
    const Mask field = t.box(16, 20, 36, 36, 4);
    t.c.fill(field, Tint(0x0a0706, 0.72f));
    t.c.innerShadow(field, 4, 0, 2, 0.8f);
    Mask sign = (field - t.box(18.8f, 22.8f, 30.4f, 30.4f, 2.5f)) +
                t.shape([&](cairo_t* k) { brushText(k, t.e.text, 20.5f, 24.5f, 27, 27); });
    const int rank = int(t.e.number("rank", 1));
    for (int i = 0; i < rank; ++i) {
        // Centred whatever the rank: three lights stand at 26.8, 34 and 41.2, one alone at 34.
        // With a rank of 0 the loop adds none.
        const float x = 34 + 7.2f * (float(i) - 0.5f * float(rank - 1));
        t.c.fill(t.oval(x, 12.5f, 3.6f, 3.6f), Tint(0x0a0706, 0.8f));
        sign = sign + t.oval(x, 12.5f, 2.4f, 2.4f);
    }
    t.c.glow(sign.blurred(3.5f * t.s()) * 1.5f, light.at(0.6f));
    t.c.fade(sign, light.at(0.97f), light.at(0.72f));
}

/// A ball of sparks: each leaves a trail from where it burst.
void burst(Thing& t, float x, float y, float r, int rays, const Ramp& stuff) {
    t.c.glow(t.oval(x, y, r * 0.55f, r * 0.55f).blurred(r * 0.35f * t.s()), stuff.at(0.55f));
    for (int i = 0; i < rays; ++i) {
        // Rays are short and long in turn, so their number should be even, or two short ones meet
        // where the circle closes. The quarter step keeps the first off the vertical: with 16 rays
        // it leans by 5.6 degrees. A trail widens from 0.2 r outward and ends in its spark.
        const float a = 2 * float(M_PI) * (float(i) + 0.25f) / float(rays), far = i % 2 ? r : r * 0.72f,
                    dx = std::sin(a), dy = -std::cos(a), wide = r * 0.075f, ex = x + far * dx, ey = y + far * dy;
        const Mask trail = t.polygon({{x + 0.2f * r * dx, y + 0.2f * r * dy},
                                      {ex - wide * dy, ey + wide * dx},
                                      {ex + wide * dy, ey - wide * dx}}),
                   spark = t.oval(ex, ey, r * 0.115f, r * 0.115f);
        t.c.fill((trail + spark).grown(0.8f * t.s()), Tint(0x0a0706, 0.45f));
        t.c.fill(trail, stuff.at(0.72f));
        t.c.fill(spark, stuff.at(0.96f));
    }
    t.c.fill(t.oval(x, y, r * 0.13f, r * 0.13f), Tint(0xffffff));
}

/// Three rockets on their sticks, or a `boxed` show: a red box, open, out of which it rises. `bare` it is up in the sky.
void fireworks(Thing& t) {
    if (t.e.has("bare")) {
        burst(t, 25, 42, 22, 16, ramp("ice"));
        burst(t, 43, 23, 20, 16, gold);
        return burst(t, 52, 53, 11, 12, ruby);
    }
    if (t.e.has("boxed")) {
        for (const float x : {-7.f, 0.f, 7.f})  // on their way up
            t.c.glow(
                t.polygon({{33 + x * 0.5f, 44}, {35 + x * 0.5f, 44}, {34.6f + 1.9f * x, 20}, {33.4f + 1.9f * x, 20}}),
                gold.at(0.8f));
        burst(t, 17, 19, 15, 14, ramp("ice"));
        burst(t, 51, 19, 15, 14, violet);
        burst(t, 34, 15, 14, 14, paleGold);
        t.body(t.polygon({{13, 40}, {55, 40}, {51, 34}, {17, 34}}), ruby, 1.5f, 0.2f, 0.1f);  // its inside, lit
        t.c.glow(t.oval(34, 39, 17, 5).blurred(3 * t.s()), Tint(0xffc050));
        for (const float side : {-1.f, 1.f})  // flaps hang open
            t.body(t.polygon({{34 + side * 21, 40}, {34 + side * 31, 45}, {34 + side * 29, 50}, {34 + side * 21, 46}}),
                   ruby, 2, 0.62f, 0.2f);
        // The front comes this late because it hides the feet of the trails, which start at y =
        // 44, and the lower part of the glow around y = 39.
        const Mask front = t.box(13, 40, 42, 25, 1.5f);
        t.body(front, ruby, 3, 0.46f, 0.3f);
        t.part(t.box(13, 40, 42, 3, 1) + t.box(13, 62, 42, 3, 1), gold, 1.3f, 0.6f, 0.6f);
        return t.sign(34, 52.5f, 17);
    }
    burst(t, 54, 14, 13, 14, paleGold);
    burst(t, 13, 13, 9, 12, ramp("ice"));
    t.size = 0.92f;
    for (const float side : {-1.f, 1.f, 0.f}) {  // the middle one stands before the others
        // Turned by 15 degrees about the middle of the field and moved out by 8.5, the outer
        // rockets fan out from one point: the feet of their sticks at y = 71 swing back by 37 *
        // 0.92 * 0.26 = 8.8 and so end near the centre line.
        t.turn = side * 15, t.dx = side * 8.5f, t.dy = side == 0.f ? 3 : 5;
        t.body(t.box(32.8f, 38, 2.4f, 33, 1), wood, 1, 0.75f, 0.2f);
        t.body(t.polygon({{34, 4}, {40.5f, 16}, {27.5f, 16}}), gold, 3, 0.55f, 0.6f);
        t.body(t.box(28.5f, 15, 11, 26, 1), side == 0.f ? ruby : emerald, 5, 0.5f, 0.4f);
        t.part(t.box(28.5f, 18.5f, 11, 2.4f) + t.box(28.5f, 35.5f, 11, 2.4f), gold, 1.2f, 0.6f, 0.6f);
    }
    t.turn = t.dx = 0;
    t.body(t.box(27, 50, 14, 5, 2.5f), gold, 2, 0.55f, 0.6f);  // tied together
}

/// A war hammer as guards bore it: a melon of metal on a long shaft, bound in red.
void mace(Thing& t) {
    const Ramp& stuff = t.stuff("bronze");
    // The mace is longer than the field, from -10 to 73.4, and has room only because it lies
    // across a square picture: its tip, 44 * 0.93 = 41 units from the middle, lands at about (61,
    // 4).
    t.turn = 42, t.size = 0.93f;
    t.body(t.box(30.8f, 30, 6.4f, 38, 2), lacquer, 3, 0.5f, 0.4f);
    for (const float y : {38.f, 46.f, 54.f}) t.part(t.box(30.8f, y, 6.4f, 1.6f), gold, 0.8f, 0.6f, 0.6f);
    t.body(t.oval(34, 69, 5.2f, 4.4f), stuff, 3, 0.55f, 0.6f);
    t.body(t.polygon({{30, 0}, {38, 0}, {34, -10}}), stuff, 2, 0.6f, 0.6f);
    const auto melon = [&](float wide) { return t.oval(34, 14.5f, wide, 17); };
    t.body(melon(19), stuff, 6, 0.34f, 0.5f);
    // Ovals of one height but different widths leave ribs with grooves of 1 unit between them:
    // 18.4 to 13.4, then 12.4 to 5.6, and the middle one out to 4.6.
    for (const auto& [out, in] : {std::pair{18.4f, 13.4f}, {12.4f, 5.6f}})  // its ribs, narrower toward the sides
        t.part(melon(out) - melon(in), stuff, 3.2f, 0.52f, 0.6f);
    t.part(melon(4.6f), stuff, 3.2f, 0.60f, 0.7f);
    for (const float y : {-2.2f, 31.2f}) t.body(t.box(27, y - 2, 14, 4, 2), gold, 1.8f, 0.6f, 0.7f);
    // The tassel hangs straight down whatever the slant of the shaft, so its place is given
    // unturned, beside the end of the lower collar.
    t.turn = 0;
    t.body(t.oval(40, 39, 2.6f, 2.6f), gold, 1.5f, 0.6f, 0.6f);
    t.body(t.polygon({{38.6f, 41}, {41.4f, 41}, {45, 57}, {42.6f, 59}, {40, 57.4f}, {37.4f, 59}, {35, 57}}), ruby, 2,
           0.5f, 0.15f);
    for (const float x : {-1.7f, 0.f, 1.7f})
        t.c.fill(
            t.polygon({{39.8f + 0.5f * x, 44}, {40.2f + 0.5f * x, 44}, {40.3f + 1.4f * x, 57}, {39.7f + 1.4f * x, 57}}),
            Tint(0x3a0604, 0.7f));
}

/// A rough stone; its sign glows in the stone's colour.
void rune(Thing& t) {
    const Mask rock = t.polygon({{22, 6}, {44, 5}, {58, 17}, {62, 36}, {54, 56}, {36, 63}, {15, 59}, {6, 42}, {9, 20}});
    const Ramp& light = t.stuff("ice");
    t.body(rock, t.e.has("ore") ? iron : look::stone, 13, 0.64f, 0.25f);
    t.c.roughen(rock, 0.5f, 9, 12);
    // The x of a vein also picks its cut: 24, 43, 25 and 45 become cuts 8, 3, 1 and 5 in stone(),
    // so the four differ in shape.
    if (t.e.has("ore"))  // veins of metal in raw ore
        for (const auto& [x, y, r] :
             {std::tuple{24.f, 20.f, 8.f}, {43.f, 28.f, 10.f}, {25.f, 43.f, 11.f}, {45.f, 48.f, 6.f}})
            stone(t, light, int(x), x, y, r);
    if (const Picture thing = thingOf(t.e, t.c.pw()); thing.w) {  // its soul, larger than the stone
        const float side = 60 * t.u, most = float(std::max(thing.w, thing.h)), w = side * float(thing.w) / most,
                    h = side * float(thing.h) / most;
        // This second canvas has the size and detail of the first, so that the mask of what it
        // covers fits there. Glow and dark edge are made from that mask and have to lie under the
        // picture, which is added last. The return then leaves out symbol and text.
        Canvas soul(t.e.w, t.e.h, t.c.detail());
        soul.picture(thing, (t.c.w() - w) / 2, (t.c.h() - h) / 2, w, h);
        t.c.glow(soul.covered().blurred(4 * t.s()) * 1.4f, light.at(0.6f));
        t.c.fill(soul.covered().grown(1.2f * t.s()), Tint(0x0a0706, 0.8f));
        return t.c.add(soul);
    }
    const std::string name = t.e.value("symbol");
    if (name.empty() && t.e.text.empty()) return;
    const Mask sign = t.shape([&](cairo_t* k) {
        if (t.e.text.empty()) symbol(k, name, 12, 11, 44);
        else brushText(k, t.e.text, 14, 14, 40, 40);
    });
    t.c.fill(sign.grown(1.2f * t.s()), Tint(0x0a0706, 0.8f));
    t.c.glow(sign.blurred(4 * t.s()) * 1.6f, light.at(0.6f));
    t.c.fade(sign, light.at(0.95f), light.at(0.68f));
}

/// An octagon of metal around dark stone; a trigram burns in it, and each of its corners has a stud.
void octagon(Thing& t) {
    const Ramp& stuff = t.stuff("bronze");
    const auto ring = [&](float r) {
        std::vector<std::pair<float, float>> corners;
        for (int i = 0; i < 8; ++i) {
            // The first corner is half a step, 22.5 degrees, from the top, so a flat side points
            // up. The studs use the same ring at 28.4, between the field's corners at 24 and the
            // rim's at 33.
            const float a = float(M_PI) * (0.125f + 0.25f * float(i));
            corners.emplace_back(34 + r * std::sin(a), 34 - r * std::cos(a));
        }
        return corners;
    };
    t.body(t.polygon(ring(33)), stuff, 4, 0.52f, 0.6f);
    const Mask field = t.polygon(ring(24));
    t.c.fill(field.grown(1.0f * t.s()), ink);
    t.part(field, look::stone, 3, 0.16f, 0.1f);
    t.c.innerShadow(field, 5, 0, 2, 0.6f);
    for (const auto& [x, y] : ring(28.4f)) t.body(t.oval(x, y, 2.1f, 2.1f), paleGold, 1.2f, 0.6f, 0.7f);
    const Mask sign = t.shape([&](cairo_t* k) { symbol(k, t.e.value("symbol"), 17, 17, 34); });
    t.c.glow(sign.blurred(4 * t.s()) * 1.3f, stuff.at(0.6f));
    t.c.fill(sign.grown(0.8f * t.s()), Tint(0x0a0706, 0.8f));
    t.c.fade(sign, stuff.at(0.98f), stuff.at(0.72f));
}

/// A polished disc of jade, its beast cut out in relief.
void jade(Thing& t) {
    const Ramp& stuff = t.stuff("green");
    const Mask disc = t.oval(34, 34, 31, 31), field = t.oval(34, 34, 26.5f, 26.5f);
    t.body(disc, stuff, 5, 0.5f, 0.7f);
    t.c.fill(field.grown(0.7f * t.s()), stuff.at(0.04f));
    // Field and beast share one ramp, and the light sets them apart: 0.24 for the ground, 0.72 for
    // the relief, which also casts a shadow on it.
    t.part(field, stuff, 3, 0.24f, 0.1f);
    t.c.roughen(field, 0.25f, 11, 4, 2.2f);  // clouds in the stone
    t.c.innerShadow(field, 5, 0, 2, 0.6f);
    const Mask sign = t.shape([&](cairo_t* k) { symbol(k, t.e.value("symbol"), 10.5f, 10.5f, 47); });
    t.c.shadow(sign, 1.6f, 0.6f, 1.4f, 0.8f);
    t.c.fill(sign.grown(0.5f * t.s()), stuff.at(0.02f));
    t.part(sign, stuff, 2.2f, 0.72f, 0.5f);
}

/// How much is in it, on a plate in its upper corner.
void tell(Thing& t, const std::string& size) {
    const Mask plate = t.box(44, 1, 23, 23, 4);
    t.c.fill(plate.grown(0.8f * t.s()), ink);
    t.c.fade(plate, Tint(0x5c1a10), Tint(0x35100a));
    t.c.fill(plate - plate.shrunk(1.3f * t.s()), paleGold.at(0.7f));
    // The strokes are thickened by 0.3 units, which helps them at this small size.
    t.c.fill(t.shape([&](cairo_t* k) { brushText(k, size, 46, 3, 19, 19); }).grown(0.3f * t.s()), Tint(0xfff2c8));
}

}  // namespace

KindTable goodsKinds() {
    // Static, because the painters in the table use it after this function has returned; a lambda
    // may also name a static variable without capturing it.
    static const std::map<std::string, void (*)(Thing&)> forms = {
        {"gem", gem},     {"bottle", bottle}, {"shard", shard},         {"bouquet", bouquet},
        {"brick", brick}, {"scroll", scroll}, {"card", card},           {"token", token},
        {"chest", chest}, {"pouch", pouch},   {"rune", rune},           {"octagon", octagon},
        {"jade", jade},   {"leaf", leaf},     {"sealstone", sealstone}, {"fireworks", fireworks},
        {"mace", mace},   {"banner", banner}};
    KindTable table;
    for (const auto& [name, form] : forms)
        table["goods-" + name] = [](const Entry& line) {
            // A copy, since large changes its size. The Thing keeps a reference to it until done()
            // has run, so it has to be declared first.
            Entry e = line;
            if (e.has("large")) e.w *= 2, e.h *= 2;  // sharp where a window shows it at twice its size
            Thing thing(e);
            if (const std::string aura = e.value("aura"); !aura.empty()) halo(thing.c, light(aura));
            // The prefix goods- has 6 characters, so goods-gem leads to gem. std::map::at throws
            // std::out_of_range if the rest names no form, so the entry's kind must be the key
            // under which it was found.
            forms.at(e.kind.substr(6))(thing);
            if (const std::string size = e.value("size"); !size.empty()) tell(thing, size);
            return thing.done();
        };
    return table;
}

}  // namespace art
