/*
 * Paints the round buttons, plates, portraits and short animations of the main screen, each from
 * one Entry to one Painted. A painter opens a Canvas of the entry's size and works from back to
 * front: shadow, rim, ground, content, then gloss and name. What comes later covers what came
 * before, so the order of the calls is part of the picture. Buttons and portraits share the
 * routine that sets a face in a disc; buttons, bare names and skill slots share the one that
 * letters a name. The table at the end ties the name of a kind to its painter.
 */
#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "art/sheets/kinds/Faces.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Medallion.h"
#include "art/sheets/kinds/Worn.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// Dark beasts are lit, and glaring ones dimmed, until their faces can be made out at the size of a thumb.
Picture litFromTheFront(Picture beast) {
    // The floor of 1 keeps the division by this value defined for a pure black pixel, which stays
    // black because its channels are 0.
    const auto mostOf = [](const Pixel& p) { return std::max({p.r, p.g, p.b, uint8_t(1)}); };
    std::vector<uint8_t> all;
    // Pixels that are half transparent or more are left out, so that soft edges do not shift the
    // shares measured below.
    for (const Pixel& p : beast.px)
        if (p.a > 128) all.push_back(mostOf(p));
    // With nothing opaque, `all.size() - 1` would wrap round and `share` would read outside the
    // vector.
    if (all.empty()) return beast;
    // Sorted, the list answers "how bright is the pixel at this part of the way up": of 101
    // values, share(0.5) reads index 50, the median.
    std::ranges::sort(all);
    // from its own darkest to its brightest hair, or eyes and muzzle drown in grey fur, and in white
    const auto share = [&](double part) { return all[size_t(part * double(all.size() - 1))] / 255.; };
    // The 3rd and 99th hundredths stand for darkest and brightest, so a few stray pixels do not
    // decide. The span is at least 0.12, or an evenly coloured beast would have its slightest
    // differences torn apart.
    const double dark = 0.85 * share(0.03), span = std::max(0.12, share(0.99) - dark);
    // The lower bound of 0.01 keeps zero away from the logarithm and the power below.
    const auto within = [&](double light) { return std::clamp((light - dark) / span, 0.01, 1.); };
    // Chosen so that the median lands at 0.44: a median of 0.6 gives log(0.44) / log(0.6), about
    // 1.61, and 0.6 to that power is 0.44. The cap of 0.95 keeps the divisor away from log(1) = 0.
    // The clamp limits the change, so a median of 0.2 gets 0.85 and rises only to about 0.25.
    const double power = std::clamp(std::log(0.44) / std::log(std::min(0.95, within(share(0.5)))), 0.85, 2.4);
    std::array<uint8_t, 256> lit;
    // One entry for each possible brightness saves a power per pixel. The top is 245, so the
    // brightest fur stays just below white.
    for (int i = 0; i < 256; ++i) lit[size_t(i)] = uint8_t(245 * std::pow(within(i / 255.), power) + 0.5);
    for (Pixel& p : beast.px) {
        // by the brightest channel, so that colours stay as full as they were
        const int most = mostOf(p);
        // One factor for all three channels keeps the hue. As `most` is the largest of them, none
        // can pass lit[most] and overflow: (100, 50, 20) with lit[100] = 150 becomes (150, 75,
        // 30).
        const double gain = lit[size_t(most)] / double(most);
        p.r = uint8_t(p.r * gain), p.g = uint8_t(p.g * gain), p.b = uint8_t(p.b * gain);
    }
    return beast;
}

/// Brown and red beasts, and faces, are lost before a brown ground.
bool isWarm(const Picture& beast) {
    long red = 0, blue = 0;
    for (const Pixel& p : beast.px)
        if (p.a > 128) red += p.r, blue += p.b;
    // Warm means that red outweighs blue by more than 1.3 to 1, reckoned in whole numbers. A
    // picture without opaque pixels gives 0 > 0 and so counts as not warm.
    return red * 10 > blue * 13;
}

/// No model of a phoenix shows its face, so it is painted: crest and neck of fire, the head of amber, a golden beak.
void phoenixFace(Canvas& c, float x, float y, float r) {
    // `u` is a hundredth of the sign's side. The places of head, beak and light below are given in
    // these hundredths, so they stay on the drawing at any radius; they must be measured anew if
    // the sign changes.
    const float size = r * 1.86f, u = size / 100, left = x - size * 0.51f, top = y - size * 0.44f;
    // Shapes are given in canvas units, but blurring, growing and shrinking a mask count its
    // pixels, hence the factor of detail() here and throughout.
    c.fill(c.circle(x, y, r).blurred(r * 0.3f * float(c.detail())), Tint(0xff7a18, 0.35f));
    const Mask all = c.shape([&](cairo_t* k) { symbol(k, "phoenix-head", left, top, size); });
    // Head and beak are rough regions that reach beyond the bird; multiplying them with `all`
    // below cuts them to its true outline.
    const Mask head = c.circle(left + 58 * u, top + 38 * u, 17 * u),
               beak = c.box(left + 71 * u, top + 20 * u, 40 * u, 33 * u);
    // The dark shape is slightly larger and laid first, so that its edge remains as an outline
    // around the three parts.
    c.fill(all.grown(1.1f * float(c.detail())), Tint(0x2a0804));
    const auto part = [&](const Mask& mask, const Ramp& stuff, float light) {
        c.raise(mask, {.ramp = stuff, .bevel = 2.6f, .light = light, .contrast = 1, .slope = 0.35f, .shine = 0.3f});
    };
    // The beak is taken out of the head, and both out of the rest, so the parts meet without being
    // painted twice.
    part(all - head - beak, ramp("red"), 0.62f), part(all * head - beak, ramp("yellow"), 0.56f),
        part(all * beak, gold, 0.62f);
    c.spot(left + 61.5f * u, top + 36.6f * u, 4 * u, Tint(0xfff0a0));
}

/// Black fur needs a misty ground; grey with white in it stands out from a dark one.
bool isDark(const Picture& beast) {
    long bright = 0, count = 0;
    for (const Pixel& p : beast.px)
        if (p.a > 128) bright += p.g > 150, ++count;
    // Dark means that fewer than 15 in 100 opaque pixels have a green above 150: of 1000, 149
    // bright ones are dark and 150 are not.
    return bright * 100 < 15 * count;
}

/// Somebody's face, a monster's, or a sign, cut to a disc; `e` tells which monster, and how whoever it is sits there.
void face(Canvas& c, const std::string& who, float x, float y, float r, const Entry& e) {
    const Mask disc = c.circle(x, y, r);
    // The diameter in pixels, so that a face is fetched at the size at which it will be shown.
    const int side = int(r * 2 * float(c.detail()));
    const std::string own = e.value("own"), beast = e.value("beast"), ground = e.value("ground");
    // `own` goes before `beast`. Only a beast is relit; a head named by `own` keeps its light.
    const Picture creature = !own.empty()    ? headOf(own, side)
                             : beast.empty() ? Picture()
                                             : litFromTheFront(beastOf(beast, side, e.value("head")));
    // A width of 0 stands for "no picture": then the face of `who` is tried, and if that is empty
    // too, a sign is drawn further down.
    Picture person = creature.w ? creature : faceOf(who, side, 0.37f);
    if (e.has("cast"))  // in bronze
        for (Pixel& p : person.px) {
            // The weights 3, 5 and 2 add up to 10, so dividing by 2550 gives a brightness from 0
            // to 1 as the place in the gold ramp. Pure green gives 1275 / 2550 = 0.5. The alpha is
            // kept, so the outline does not change.
            const Tint metal = gold.at(float(p.r * 3 + p.g * 5 + p.b * 2) / 2550);
            p = {uint8_t(255 * metal.r), uint8_t(255 * metal.g), uint8_t(255 * metal.b), p.a};
        }
    // Judged after the casting, so a bronze head gets the ground that suits bronze and not the one
    // for its former colours.
    const bool dusk = isWarm(person);
    const Tint silk = ground.empty() ? Tint(dusk ? 0x8cc4d0 : 0xf0a860) : light(ground);
    // The first match wins: a ground named by the entry, then cool blue behind warm faces, then
    // mist behind dark beasts, then brown.
    if (!ground.empty()) c.fade(disc, silk, mix(silk, Tint(0x100808), 0.75f));
    else if (dusk) c.fade(disc, Tint(0x3c6474), Tint(0x0c1a24));
    else if (creature.w && isDark(creature)) c.fade(disc, Tint(0x9cb0a8), Tint(0x2c4448));
    else c.fade(disc, Tint(creature.w ? 0x8a5a3a : 0x6a4a30), Tint(0x21130c));
    // A soft light behind the head lifts it from the ground; the product with the disc keeps it
    // from spilling over the rim. Signs go without it.
    if (person.w)
        c.fill(c.circle(x, y - r * 0.1f, r * 0.45f).blurred(r * 0.5f * float(c.detail())) * disc, silk.with(0.55f));
    // Three ways to fill the disc: the picture, the painted phoenix if no picture was found for
    // it, or else the sign named `who`, cast in gold.
    paintWithin(c, disc, [&](Canvas& inner) {
        if (person.w) {
            inner.picture(person, x - r, y - r, 2 * r, 2 * r);
        } else if (who == "phoenix-head") {
            phoenixFace(inner, x, y, r);
        } else {
            const float size = r * 1.5f;
            cast(inner, inner.shape([&](cairo_t* k) { symbol(k, who, x - size / 2, y - size / 2, size); }), gold, 3);
        }
        if (creature.w) inner.innerShadow(inner.covered(), r * 0.05f, r * 0.03f, r * 0.04f, 0.55f, Tint(0xffe8c0));
    });
    // Laid after the content, so that the shade of the rim falls on the face as well as on the
    // ground.
    c.innerShadow(disc, r * 0.22f, 0, 2, 0.6f);
}

/// Something modelled, standing out of its ground like a sign cast in metal.
void modelOn(Canvas& c, const Picture& thing, float x, float y, float size) {
    // The longer side gets `size` and the other follows: 200 by 100 at size 60 becomes 60 by 30.
    // The thing must not be empty, or this divides by zero; hud() checks its width first.
    const float side = float(std::max(thing.w, thing.h)), w = size * float(thing.w) / side,
                h = size * float(thing.h) / side;
    // Drawn alone on a canvas of the same size, the thing yields its own outline through
    // covered(). Shadow and dark edge can then go onto `c` first, and the lit thing is added over
    // them.
    Canvas alone(int(c.w()), int(c.h()), c.detail());
    alone.picture(thing, x - w / 2, y - h / 2, w, h);
    const Mask shape = alone.covered();
    c.shadow(shape, 2.4f, 0.6f, 2, 0.75f);
    c.fill(shape.grown(1.2f * float(c.detail())), Tint(0x140805, 0.9f));
    alone.innerShadow(shape, 1.2f, 0.6f, 1, 0.45f, Tint(0xfff2cf));
    c.add(alone);
}

/// The enamel under a sign: each metal lies on the ground that shows it best.
std::pair<Tint, Tint> enamel(const std::string& metal) {
    if (metal == "red") return {Tint(0x5c3a14), Tint(0x1a0d06)};
    if (metal == "green") return {Tint(0x123f33), Tint(0x05130f)};
    if (metal == "ice") return {Tint(0x1c3a66), Tint(0x070f20)};
    // Gold and each ramp not named above lie on red.
    return {Tint(0x7a2416), Tint(0x230806)};
}

/// Heavy upright letters on a firm band can be read in passing, whatever burns behind them.
void nameplate(Canvas& c, const std::string& name, float foot, float high) {
    // The size counts bytes, three to a character as in UTF-8 Chinese: two characters at a height
    // of 17 give 6 / 3 * 17 * 0.98 + 7, about 40. The canvas is the upper limit. `foot` is the
    // lower edge of the band, not the line the letters stand on.
    const float s = float(c.detail()), x = c.w() / 2, top = foot - high,
                wide = std::min(c.w(), float(name.size()) / 3 * high * 0.98f + 7);
    const Mask band = c.box(x - wide / 2, top, wide, high, 5);
    c.fill(band, Tint(0x9a6a34, 0.9f));
    // Smaller by 0.9 than the fill before it, which stays visible as a thin bronze border.
    c.fill(band.shrunk(0.9f * s), Tint(0x1a0c07, 0.96f));
    const Mask ink =
        c.shape([&](cairo_t* k) { plainText(k, name, x - wide / 2 + 2.5f, top + 1.5f, wide - 5, high - 3, 99, 0); });
    c.fade(ink.grown(0.3f * s), Tint(0xfff3cf), Tint(0xf2c56a));
}

/// A sign with wide corners is smaller, so that the ring around it stays whole; its foot lies behind the name.
Mask withinRing(Canvas& c, const std::string& name, float x, float y, float r, float high) {
    const auto drawn = [&](float size) {
        return c.shape([&](cairo_t* k) { symbol(k, name, x - size / 2, y - high - size / 2, size); });
    };
    const float size = r * 1.5f, s = float(c.detail());
    const Mask sign = drawn(size);
    float far = 0;
    // Looks for the sign's farthest pixel from the centre of the disc, turning pixels back into
    // units by `s`. Rows lower than half a radius under the centre are passed over, as what lies
    // there is behind the name. The scan has no check against the mask's height, so y + r / 2 must
    // lie on the canvas.
    for (int py = 0; float(py) < (y + 0.5f * r) * s; ++py)
        for (int px = 0; px < sign.w; ++px)
            if (sign.at(px, py) > 0.5f) far = std::max(far, std::hypot(float(px) / s - x, float(py) / s - y));
    const float room = 0.86f * r;
    // Shrinks by the ratio of room to reach: at r = 40 the room is 34.4, and a corner at 43 brings
    // the size from 60 down to 48. It is drawn again rather than scaled, so its edges stay sharp.
    return far > room ? drawn(size * room / far) : sign;
}

/// A button of the main screen: a sign cast in metal on an enamelled disc, its name in front of its foot.
Painted hud(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float s = float(c.detail());
    // The name is 18 high up to a canvas of 90 and grows with larger ones. The disc leaves only
    // 0.42 of that free beneath it, so the name overlaps its foot. At 90 by 90, r is about 40.2
    // and the disc ends near 82.4, while the band starts at 72.5.
    const float line = 18 * std::max(1.f, c.h() / 90), x = c.w() / 2,
                r = std::min(c.w() / 2 - 3, (c.h() - line * 0.42f) / 2 - 1), y = r + 2;
    c.shadow(c.circle(x, y, r), 2.5f, 0, 1.5f, 0.45f);
    const Mask disc = rim(c, c.circle(x, y, r), 2.4f);
    const std::string metal = e.value("ramp", "gold"), code = e.value("emoji");
    const auto [top, bottom] = enamel(metal);
    c.fade(disc, top.with(0.97f), bottom.with(0.97f));
    // A glow low in the disc, as if light gathered at the bottom of the enamel.
    c.fill(c.circle(x, y + r * 0.75f, r * 0.5f).blurred(r * 0.5f * s) * disc,
           mix(top, Tint(0xffc070), 0.35f).with(0.55f));
    c.innerShadow(disc, 5, 0, 3, 0.6f);
    const float size = r * 1.5f, signY = y - size / 2 - (e.text.empty() ? 0 : 3);
    // The first that is given wins: face, emoji, a thing that thingOf can supply, and last the
    // symbol. With a name they sit a little higher, except for a face, which keeps the centre.
    if (const std::string who = e.value("face"); !who.empty()) face(c, who, x, y, r - 3.5f, e);
    else if (!code.empty()) objectOn(c, code, x - size / 2, signY, size);
    else if (const Picture thing = thingOf(e, 2 * int(r * s)); thing.w)
        modelOn(c, thing, x, y - (e.text.empty() ? 0 : r * 0.10f), r * 1.56f);
    else cast(c, withinRing(c, e.value("symbol"), x, y, r, e.text.empty() ? 0 : 3), ramp(metal), 3);
    // The gloss covers sign and ground like glass. The name comes after it and stays plain to
    // read.
    gloss(c, disc, 0.1f);
    if (!e.text.empty()) nameplate(c, e.text, c.h() - 0.5f, line - 1);
    // Last, so that the name is dimmed together with the rest; the alpha stays as it was.
    if (e.has("dim")) c.color([](Tint p) { return Tint(p.r * 0.6f, p.g * 0.6f, p.b * 0.6f, p.a); });
    return {c.finished(), {}};
}

/// The same name for a button whose picture turns.
Painted nameOnly(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // The band takes the whole height but for half a unit above and below.
    nameplate(c, e.text, c.h() - 0.5f, c.h() - 1);
    return {c.finished(), {}};
}

/// A bowl of dark stone in a golden ring; skills and round commands lie in it.
Painted skillslot(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 2;
    c.shadow(c.circle(x, y, r), 3, 0, 2, 0.4f);
    const float width = e.has("big") ? 5 : 3.4f;
    const Mask bowl = rim(c, c.circle(x, y, r), width);
    const bool red = e.value("color") == "red";
    c.fade(bowl, red ? Tint(0x4a0d08) : Tint(0x120b08, 0.9f), red ? Tint(0x8a2412) : Tint(0x3b2517, 0.9f));
    c.innerShadow(bowl, 6, 0, 3, 0.6f);
    // What shrinking by one unit takes away is a hairline along the inside of the ring.
    c.fill(bowl - bowl.shrunk(float(c.detail())), Tint(0xffcf7a, 0.35f));
    // four studs in the ring
    for (int i = 0; i < 4 && e.has("big"); ++i) {
        // The studs sit on the diagonals, at 45, 135, 225 and 315 degrees, three units inside the
        // outer edge and so upon the ring, which is 5 wide here.
        const float a = float(M_PI) * (0.25f + float(i) * 0.5f), far = r - 3;
        const Mask stud = c.circle(x + far * std::cos(a), y + far * std::sin(a), 4);
        c.fill(stud.grown(float(c.detail())), ink);
        c.raise(stud, {.ramp = ruby, .bevel = 4, .light = 0.55f, .shine = 0.7f});
    }
    if (const std::string name = e.value("symbol"); !name.empty())
        cast(c, c.shape([&](cairo_t* k) {
            // With a name below, the sign is smaller and moves up by a fifth of the radius to make
            // way.
            const float size = e.text.empty() ? r * 1.2f : r * 1.1f;
            symbol(k, name, x - size / 2, y - size / 2 - (e.text.empty() ? 0 : r * 0.2f), size);
        }),
             gold, 2.6f);
    if (!e.text.empty()) nameplate(c, e.text, c.h() - 1, 17);
    return {c.finished(), {}};
}

// The medallion supplies canvas, centre and radius. The first word says whose face it is; the
// remaining values are read by face() just as for a button.
Painted portrait(const Entry& e) {
    return medallion(e, [&](Canvas& c, float x, float y, float r) { face(c, e.word(0), x, y, r, e); });
}

/// Behind the head and its bars. The places of head and bars are told in README.md.
Painted headplate(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const bool player = e.has("player");
    const float r = player ? 46 : 38, x = r + 1, y = r + 1, plateHeight = player ? 72 : 62;
    // The plate begins at the middle of the head, where the disc painted later hides its straight
    // left end.
    const Mask plate = c.shape([&](cairo_t* cairo) {
        cairo_move_to(cairo, x, 4);
        cairo_line_to(cairo, c.w() - 20, 4);
        cairo_curve_to(cairo, c.w() - 6, 6, c.w() - 2, 16, c.w() - 2, 26);
        cairo_curve_to(cairo, c.w() - 6, plateHeight * 0.7, c.w() - 30, plateHeight, c.w() - 52, plateHeight);
        cairo_line_to(cairo, x, plateHeight);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    c.shadow(plate, 3, 0, 2, 0.4f);
    const Mask body = rim(c, plate, 1.8f, bronze);
    c.fade(body, Tint(0x3c241a, 0.94f), Tint(0x140b08, 0.94f));
    const float barX = 2 * r + 4;
    for (const float barY : {player ? 33.f : 31.f, 51.f}) {
        // Others than the player have one bar, so the second place is skipped for them.
        if (barY > 40 && !player) break;
        // The groove starts two units left of and above the place of its bar, which leaves a
        // margin around it.
        const Mask groove = c.box(barX - 2, barY - 2, player ? 136 : c.w() - 99, 16, 4);
        c.fill(groove, Tint(0xb98541));
        c.fill(groove.shrunk(1.1f * float(c.detail())), Tint(0x080403));
    }
    const Mask disc = c.circle(x, y, r);
    c.shadow(disc, 3, 0, 2, 0.5f);
    const Mask bowl = rim(c, disc, player ? 5 : 4);
    c.fill(bowl, Tint(0x120a07));
    return {c.finished(), {}};
}

// A plate for the name of a place. The name itself is not painted here.
Painted mapplate(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const Mask body = rim(c, c.plaque(0, 0, c.w(), c.h(), 8), 2.2f);
    c.fade(body, Tint(0x4a2a1c, 0.96f), Tint(0x150b08, 0.96f));
    // hills under the place's name
    const Mask hills = c.shape([&](cairo_t* k) {
        // Each hill is its middle as a share of the width, its height as a share of the plate's,
        // and half its foot in units. On a plate of 200 by 100 the second one peaks at (100, 38)
        // and stands from 42 to 158.
        for (const auto& [x, height, width] :
             {std::tuple{0.24f, 0.42f, 46.f}, {0.5f, 0.62f, 58.f}, {0.78f, 0.38f, 50.f}}) {
            cairo_move_to(k, c.w() * x - width, c.h());
            cairo_curve_to(k, c.w() * x - width * 0.4, c.h() * (1 - height * 0.6), c.w() * x - width * 0.2,
                           c.h() * (1 - height), c.w() * x, c.h() * (1 - height));
            cairo_curve_to(k, c.w() * x + width * 0.2, c.h() * (1 - height), c.w() * x + width * 0.4,
                           c.h() * (1 - height * 0.6), c.w() * x + width, c.h());
            cairo_close_path(k);
            cairo_fill(k);
        }
    }) * body;
    // The hills lose themselves toward the foot, from 0.42 down to 0.05.
    c.fade(hills, Tint(0xc9873f, 0.42f), Tint(0x6a3a1c, 0.05f));
    c.innerShadow(body, 6, 0, 2, 0.5f);
    return {c.finished(), {}};
}

/// A small enamelled command.
Painted mode(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const bool pressed = e.has("pressed");
    const Mask body = rim(c, c.plaque(0, 0, c.w(), c.h(), 5), 1.8f);
    c.raise(body, {.ramp = ramp(e.word(0)),
                   .bevel = 5,
                   .light = pressed ? 0.3f : 0.45f,
                   .contrast = 0.7f,
                   .slope = 0.25f,
                   .shine = 0.15f});
    // A pressed command is darker and has less gloss, so it seems to lie deeper.
    gloss(c, body.shrunk(float(c.detail())), pressed ? 0.05f : 0.2f);
    letters(c, c.text(e.text, 6, 5, c.w() - 12, c.h() - 10, 22), "white", 1.6f);
    return {c.finished(), {}};
}

/// The overlay while a voice message is recorded; its last line is free for the seconds.
Painted voice(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    c.fade(c.box(0, 0, c.w(), c.h(), 14), Tint(0x1a0f0a, 0.88f), Tint(0x0c0705, 0.88f));
    // The sign takes the rows from 16 to 108 and the text those from 118 to 148; what is lower
    // stays empty for the seconds.
    cast(c, c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), c.w() / 2 - 46, 16, 92); }),
         ramp(e.value("ramp", "gold")), 3);
    letters(c, c.text(e.text, 10, 118, c.w() - 20, 30, 26), "white", 1.6f);
    return {c.finished(), {}};
}

/// One frame of an emote: an object that moves through its series.
Painted emote(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const Picture* picture = object(e.word(0));
    // An unknown object yields a blank frame of the asked size instead of a failure.
    if (!picture) return {Picture(e.w, e.h), {}};
    const std::string motion = e.word(1, "still");
    // The last step stays short of t = 1, which would be the first frame again: step 7 of 8 is
    // 0.875. A series of more than 12 frames runs through its movement three times.
    const float t = float(e.step) / float(e.steps), wave = std::sin(t * 2 * float(M_PI)),
                full = float(e.steps > 12 ? 3 : 1);
    const float quick = std::sin(t * 2 * float(M_PI) * full);
    // In two frames the sine is 0 both times (t = 0 and 0.5) and nothing would move. Series of up
    // to three frames therefore take a fixed pose in their second one.
    const bool second = e.steps <= 3 && e.step == 1;
    float turn = 0, dx = 0, dy = 0, size = c.w() * 0.86f;
    if (motion == "sway") turn = second ? 12 : 11 * quick;
    else if (motion == "nod") dy = second ? 4 : 3.5f * quick;
    else if (motion == "beat") size *= second ? 1.12f : 1 + 0.1f * quick;
    else if (motion == "shake") dx = (e.step % 2 ? 2.4f : -2.4f), turn = e.step % 2 ? 4.f : -4.f;
    else if (motion == "steam") dy = 2 * quick, size *= 1 + 0.05f * quick;
    else if (motion == "sink") dy = 3 * std::abs(wave), turn = 5 * wave;
    else if (motion == "spin") turn = 360 * t;
    else if (motion == "swing") turn = e.step == 0 ? -25.f : e.step == 1 ? 10.f : 30.f;
    // From here on `size` is a factor and no longer a length. The limit matters for "beat": at a
    // width of 64, 0.86 * 64 * 1.12 is 61.6 and is held at 61.
    size = std::min(size, c.w() - 3) / float(std::max(picture->w, picture->h));
    const float w = size * float(picture->w), h = size * float(picture->h);
    c.picture(*picture, (c.w() - w) / 2 + dx, (c.h() - h) / 2 + dy, w, h, turn);
    return {c.finished(), {}};
}

/// Light that runs round a place to be touched.
Painted sparkle(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float x = c.w() / 2, y = c.h() / 2, s = float(c.detail());
    const float t = float(e.step) / float(e.steps);
    Mask points(c.pw(), c.ph());
    for (int i = 0; i < 12; ++i) {
        // Odd points run one way and even ones the other, a twelfth of a turn in the whole series.
        const float angle = 2 * float(M_PI) * (float(i) / 12 + t / 12 * (i % 2 ? 1.f : -1.f));
        // Since 5 and 12 share no divisor, `i * 5 % 12` gives each point a start of its own (0, 5,
        // 10, 3 and so on), and neighbours do not flare up together.
        const float far = 40 + 26 * std::fmod(t + float(i * 5 % 12) / 12, 1.f);
        // A point is largest halfway out and tiny at both ends, which hides its jump from 66 back
        // to 40.
        const float size = 4.5f * std::sin(float(M_PI) * std::fmod(t + float(i * 5 % 12) / 12, 1.f)) + 0.5f;
        const float px = x + far * std::cos(angle), py = y + far * std::sin(angle);
        points = points + c.line({{px - size, py}, {px + size, py}}, 1.2f) +
                 c.line({{px, py - size}, {px, py + size}}, 1.2f) + c.circle(px, py, size * 0.3f);
    }
    // Blurring thins the light out, so it is multiplied by 2.2; the sharp points then go on top.
    c.glow(points.blurred(5 * s) * 2.2f, Tint(0xffb437));
    c.glow(points, Tint(0xfff4c8));
    return {c.finished(), {}};
}

// The sign of day and night in a ring, shown while something is awaited.
Painted spinner(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 3;
    // the two halves of day and night chase each other
    const auto half = [&](bool dark) {
        return c.shape([&](cairo_t* cairo) {
            cairo_translate(cairo, x, y);
            if (dark) cairo_rotate(cairo, M_PI);
            // With y pointing down, this runs along the right side from top to bottom. The next
            // arc returns to the centre by a bulge to the left, and the third climbs to the top by
            // a hollow on the right. Turned by half a circle, the same outline fills exactly what
            // is left.
            cairo_arc(cairo, 0, 0, r - 4, -M_PI / 2, M_PI / 2);
            cairo_arc(cairo, 0, (r - 4) / 2, (r - 4) / 2, M_PI / 2, 3 * M_PI / 2);
            cairo_arc_negative(cairo, 0, -(r - 4) / 2, (r - 4) / 2, M_PI / 2, -M_PI / 2);
            cairo_close_path(cairo);
            cairo_fill(cairo);
        });
    };
    rim(c, c.circle(x, y, r), 2.6f);
    c.raise(half(false), {.ramp = paleGold, .bevel = 6, .light = 0.6f, .shine = 0.4f});
    c.raise(half(true), {.ramp = lacquer, .bevel = 6, .light = 0.45f, .shine = 0.2f});
    c.raise(c.circle(x, y - (r - 4) / 2, r * 0.13f), {.ramp = lacquer, .bevel = 3});
    c.raise(c.circle(x, y + (r - 4) / 2, r * 0.13f), {.ramp = paleGold, .bevel = 3, .light = 0.7f});
    return {c.finished(), {}};
}

}  // namespace

// "nameplate" leads to nameOnly, as the function called nameplate is a helper that draws on a
// canvas already open.
KindTable hudKinds() {
    return {{"hud", hud},           {"nameplate", nameOnly},  {"skillslot", skillslot},
            {"portrait", portrait}, {"headplate", headplate}, {"mapplate", mapplate},
            {"mode", mode},         {"voice", voice},         {"emote", emote},
            {"sparkle", sparkle},   {"spinner", spinner}};
}

}  // namespace art
