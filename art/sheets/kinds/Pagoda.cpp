/*
 * Paints the pieces from which a tower is stacked: an ordinary storey, the top one with its mast,
 * and the stone foot with stairs and lamps. The entry's words choose the piece, and storey then
 * calls the helpers from back to front on one canvas. Each helper paints at once, so whatever is
 * called later covers what was there, and a shade laid with turnAway touches only what is already
 * painted. Heights grow downwards, and most measures are shares of the canvas.
 */
#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

// Several parts share these: kPosts also serves rails and lamp posts, kBeam the window frames,
// kRidge the eaves, post heads and lamp caps. The named fields must stay in the order in which
// Relief declares them.
constexpr Relief kTiles{.ramp = iron, .bevel = 6, .light = 0.42f, .contrast = 1, .slope = 0.5f, .shine = 0.3f};
constexpr Relief kPosts{.ramp = lacquer, .bevel = 5, .light = 0.62f, .contrast = 1, .slope = 0, .shine = 0.4f};
constexpr Relief kBeam{.ramp = wood, .bevel = 3, .light = 0.55f, .slope = 0.3f, .shine = 0.2f, .woodGrain = 0.4f};
constexpr Relief kRidge{.ramp = gold, .bevel = 2, .light = 0.5f, .shine = 0.6f};

/// An upswept roof between its eaves at `y` and its ridge, which is `top` wide.
void roof(Canvas& c, float y, float height, float width, float top) {
    const float x = c.w() / 2, half = width / 2;
    // The eaves sag to y in the middle and sweep up by 0.42 of the height at the tips: with y 200
    // and height 100 the tips lie at 158, the middle at 200 and the ridge at 100.
    const Mask tiles = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - half, y - height * 0.42f);
        cairo_curve_to(k, x - half * 0.86f, y, x - half * 0.7f, y, x, y);
        cairo_curve_to(k, x + half * 0.7f, y, x + half * 0.86f, y, x + half, y - height * 0.42f);
        cairo_curve_to(k, x + half * 0.8f, y - height * 0.3f, x + top / 2 + 8, y - height * 0.6f, x + top / 2,
                       y - height);
        cairo_line_to(k, x - top / 2, y - height);
        cairo_curve_to(k, x - top / 2 - 8, y - height * 0.6f, x - half * 0.8f, y - height * 0.3f, x - half,
                       y - height * 0.42f);
        cairo_close_path(k);
        cairo_fill(k);
    });
    c.shadow(tiles, 5, 0, 7, 0.75f);
    c.raise(tiles, kTiles);
    const Mask rows = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, 1.6);
        // Makes 25 rows that fan out from the narrow ridge to the wide eaves. The last falls at
        // about 0.921, so the limit of 0.93 leaves room for rounding and does not drop it.
        for (float at = -0.92f; at <= 0.93f; at += 0.0767f) {
            cairo_move_to(k, x + at * top / 2, y - height);
            cairo_curve_to(k, x + at * top / 2, y - height * 0.5f, x + at * half * 0.8f, y - height * 0.3f,
                           x + at * half * 0.93f, y);
        }
        cairo_stroke(k);
    });
    // The rows run down to y even where the edge sweeps up, so the tiles must cut them.
    c.fill(rows * tiles, Tint(0x0a0d12, 0.55f));
    const Mask eaves = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, 4);
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        cairo_move_to(k, x - half + 3, y - height * 0.42f + 1);
        cairo_curve_to(k, x - half * 0.86f, y - 1, x - half * 0.7f, y - 1, x, y - 1);
        cairo_curve_to(k, x + half * 0.7f, y - 1, x + half * 0.86f, y - 1, x + half - 3, y - height * 0.42f + 1);
        cairo_stroke(k);
    });
    c.raise(eaves, kRidge);
    const Mask hips = c.shape([&](cairo_t* k) {  // where its sides meet, up to the ridge
        cairo_set_line_width(k, 3.4);
        cairo_set_line_join(k, CAIRO_LINE_JOIN_ROUND);
        cairo_move_to(k, x - half + 3, y - height * 0.42f);
        cairo_curve_to(k, x - half * 0.8f, y - height * 0.3f, x - top / 2 - 8, y - height * 0.6f, x - top / 2 + 1,
                       y - height + 2);
        cairo_line_to(k, x + top / 2 - 1, y - height + 2);
        cairo_curve_to(k, x + top / 2 + 8, y - height * 0.6f, x + half * 0.8f, y - height * 0.3f, x + half - 3,
                       y - height * 0.42f);
        cairo_stroke(k);
    });
    c.raise(hips, {.ramp = iron, .bevel = 2, .light = 0.72f, .slope = 0.3f, .shine = 0.5f});
    c.fade(tiles * c.box(x - half, y - height * 0.5f, width, height * 0.5f), Tint(0xffb060, 0.f),
           Tint(0xffb060, 0.22f));
}

/// What is round or many-sided turns away from the light at both ends.
void turnAway(Canvas& c, const Mask& what, float from, float to, float strength) {
    const int detail = int(c.detail());
    c.paint([&](float x, float y) {
        // Is 0 in the middle and 1 at from and to; beyond them it is held at 1. With from 0, to
        // 100 and strength 0.4, x 75 gives 0.5, and 0.5 to the power 2.2 leaves a shade of about
        // 0.09. The mask is read in fine pixels, hence the factor detail below.
        const float far = std::abs(2 * (x - from) / (to - from) - 1);
        return Tint(0x0a0408).with(strength * std::pow(std::min(far, 1.f), 2.2f) *
                                   what.safe(int(x * float(detail)), int(y * float(detail))));
    });
}

/// Lacquered rails between posts with golden heads.
void balustrade(Canvas& c, float from, float to, float y, float height) {
    const float step = (to - from) / 8;
    c.raise(c.box(from, y + height * 0.2f, to - from, 4, 1), kPosts);
    c.raise(c.box(from, y + height * 0.62f, to - from, 3, 1), kPosts);
    for (int i = 0; i <= 8; ++i) {
        const float x = from + step * float(i);
        c.raise(c.box(x - 2.5f, y, 5, height, 1), kPosts);
        c.raise(c.circle(x, y, 3.2f), kRidge);
    }
}

/// Burns at night beside the steps: red paper on a post whose arm looks to that side.
void hungLamp(Canvas& c, float x, float foot, float side) {
    const float top = foot - 43, lamp = x + side * 12;
    c.raise(c.box(x - 2, top, 4, foot - top, 1), kPosts);
    c.raise(c.box(x - 5, foot - 5, 10, 5, 1), {.ramp = stone, .bevel = 2, .light = 0.62f, .slope = 0.3f});
    c.raise(c.line({{x - side * 4, top + 1}, {lamp, top + 1}, {lamp + side * 3, top - 3}}, 3), kPosts);
    c.spot(lamp, top + 15, 30, Tint(0xff7a30, 0.5f));
    // The cord spans top + 2 to top + 32 but the paper only top + 7 to top + 23. Painted before
    // the paper, it shows above as a string and below as a tassel.
    c.fill(c.box(lamp - 0.6f, top + 2, 1.2f, 30), Tint(0xe0a840));
    const Mask paper = c.ellipse(lamp, top + 15, 8.5f, 8);
    c.fade(paper, Tint(0xe8351c), Tint(0xc01c14));
    c.spot(lamp, top + 15, 6, Tint(0xffd070, 0.9f));
    for (const float rib : {3.f, 6.f})
        c.fill(c.ellipse(lamp, top + 15, rib + 0.4f, 8) - c.ellipse(lamp, top + 15, rib - 0.4f, 8),
               Tint(0x7a1008, 0.6f));
    for (const float y : {top + 6, top + 22}) c.raise(c.box(lamp - 4, y, 8, 2.6f, 1), kRidge);
}

void posts(Canvas& c, std::initializer_list<float> places, float y, float height) {
    for (const float x : places) c.raise(c.box(x - 7, y, 14, height, 3), kPosts);
}

void window(Canvas& c, float x, float y, float w, float h) {
    const Mask pane = c.box(x, y, w, h, 2);
    c.fill(pane, Tint(0x2a0f05u));
    c.fade(pane, Tint(0xffcc60), Tint(0xe07018));
    for (float at = x + 8; at < x + w - 2; at += 9) c.fill(c.box(at, y, 2.4f, h), Tint(0x2a1206u));
    c.fill(c.box(x, y + h * 0.34f, w, 2.4f), Tint(0x2a1206u));
    c.raise(c.line({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}, 4, true), kBeam);
}

/// A terrace of hewn stone: even courses below a pale ledge.
void masonry(Canvas& c, float x, float y, float w, float h) {
    const Mask wall = c.box(x, y, w, h, 1);
    c.shadow(wall, 4, 0, 3, 0.6f);
    c.raise(wall, {.ramp = stone, .bevel = 2, .light = 0.40f, .slope = 0.3f, .shine = 0, .grain = 0.08f});
    const Mask joints = c.shape([&](cairo_t* k) {
        constexpr float course = 11;
        cairo_set_line_width(k, 1.1);
        // Uneven rows start their upright joints at 13 instead of 26, half a stone along, so that
        // joints do not line up. The last course may overrun: at h 45 there are four, ending at
        // 51, and the wall's mask cuts the rest.
        for (int row = 0; float(row) * course < h - 7; ++row) {
            const float top = y + 7 + float(row) * course;
            cairo_move_to(k, x, top + course), cairo_line_to(k, x + w, top + course);
            for (float at = x + (row % 2 ? 13.f : 26.f); at < x + w; at += 26)
                cairo_move_to(k, at, top), cairo_line_to(k, at, top + course);
        }
        cairo_stroke(k);
    });
    c.fill(joints * wall, Tint(0x0c0a0c, 0.55f));
    c.raise(c.box(x - 2, y, w + 4, 7, 1.5f), {.ramp = stone, .bevel = 2, .light = 0.72f, .slope = 0.4f, .shine = 0.2f});
}

/// Steps that widen downwards between two walls.
void stairs(Canvas& c, float x, float top, float bottom, float h) {
    constexpr int steps = 14;
    // Half the width at a share t of the height: top 66 and bottom 102 give 33 at the head and 51
    // at the foot. The walls and the steps both use it, so they widen together.
    const auto half = [&](float t) { return std::lerp(top, bottom, t) / 2; };
    const Mask walls = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - half(0) - 8, 0), cairo_line_to(k, x + half(0) + 8, 0);
        cairo_line_to(k, x + half(1) + 11, h), cairo_line_to(k, x - half(1) - 11, h), cairo_close_path(k),
            cairo_fill(k);
    });
    c.shadow(walls, 5, 0, 2, 0.7f);
    c.raise(walls, {.ramp = stone, .bevel = 4, .light = 0.62f, .slope = 0.25f, .shine = 0.2f, .runsOff = true});
    for (int i = 0; i < steps; ++i) {
        const float t = float(i) / steps, y = h * t, high = h / steps, wide = 2 * half(t);
        // Half a unit more than the step's height closes the seam to the next one, which then
        // paints over the surplus.
        c.fade(c.box(x - wide / 2, y, wide, high + 0.5f), Tint(0x4a3c3a), Tint(0x1c1618));
        c.fill(c.box(x - wide / 2, y, wide, high * 0.46f), mix(Tint(0xa8846a), Tint(0x6e6260), t));
        c.fill(c.box(x - wide / 2, y + high * 0.4f, wide, 1), mix(Tint(0xffdfb0), Tint(0xa89a90), t));
    }
    // Comes after the steps because the mask of the walls spans them too, and both should darken
    // towards the sides.
    turnAway(c, walls, x - half(1) - 11, x + half(1) + 11, 0.5f);
}

/// The mast of bronze on a pagoda's ridge, from its foot upwards: a bell, an open lotus, rings that taper, a burning pearl.
void finial(Canvas& c, float x, float foot, float height) {
    constexpr Relief kBronze{.ramp = gold, .bevel = 3, .light = 0.4f, .contrast = 1, .slope = 0.35f, .shine = 0.7f};
    // Takes the right half of an outline from the bottom up and walks back down its mirror image.
    // With no current point the first cairo_line_to begins the path. The first pair also sets how
    // wide the shading reaches: in the lotus, all beyond 0.09 gets its full strength, though the
    // petals go out to 0.22.
    const auto part = [&](std::initializer_list<std::pair<float, float>>
                              right) {  // turned on a lathe: half widths and heights in shares
        const Mask shape = c.shape([&](cairo_t* k) {
            for (const auto& [out, up] : right) cairo_line_to(k, x + out * height, foot - up * height);
            for (auto p = std::rbegin(right); p != std::rend(right); ++p)
                cairo_line_to(k, x - p->first * height, foot - p->second * height);
            cairo_close_path(k), cairo_fill(k);
        });
        c.shadow(shape, 2, 0, 1, 0.6f);
        c.raise(shape, kBronze);
        turnAway(c, shape, x - right.begin()->first * height, x + right.begin()->first * height, 0.4f);
    };
    // The mast goes first, so bell, lotus, rings and pearl hide it where they sit.
    part({{0.03f, 0}, {0.03f, 0.8f}});
    part({{0.30f, -0.06f}, {0.29f, 0.02f}, {0.21f, 0.05f}, {0.19f, 0.13f}, {0.13f, 0.19f}, {0.06f, 0.22f}});
    part({{0.09f, 0.2f}, {0.13f, 0.24f}, {0.22f, 0.31f}, {0.14f, 0.30f}, {0.05f, 0.28f}});
    for (int ring = 0; ring < 5; ++ring) {
        // Half widths shrink from 0.17 to 0.082 while y climbs from 0.35 to 0.69. A ring is 0.052
        // high at a pitch of 0.085, so 0.033 of bare mast shows between two.
        const float y = 0.35f + 0.085f * float(ring), half = 0.17f - 0.022f * float(ring);
        part({{half * 0.8f, y}, {half, y + 0.018f}, {half, y + 0.034f}, {half * 0.8f, y + 0.052f}});
    }
    const Mask flame = c.shape([&](cairo_t* k) {
        // The tip ends at 0.78 + 0.23 = 1.01 of the height, a little above the nominal top; the
        // round belly covers the end of the mast at 0.8.
        const float y = foot - 0.78f * height, r = 0.1f * height;
        cairo_move_to(k, x, y - 2.3f * r);
        cairo_curve_to(k, x + 0.3f * r, y - 1.3f * r, x + 1.1f * r, y - r, x + r, y - 0.1f * r);
        cairo_curve_to(k, x + 0.9f * r, y + r, x - 0.9f * r, y + r, x - r, y - 0.1f * r);
        cairo_curve_to(k, x - 1.1f * r, y - r, x - 0.3f * r, y - 1.3f * r, x, y - 2.3f * r);
        cairo_fill(k);
    });
    c.glow(flame.blurred(4 * float(c.detail())), Tint(0xff9a30));
    c.raise(flame, {.ramp = gold, .bevel = 4, .light = 0.62f, .slope = 0.3f, .shine = 0.9f});
}

/// What storeys of a tower look like, one over the other: each is as wide as the next. "roof" ends it, "foot" bears it.
Painted storey(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), x = w / 2;
    // If an entry has both words, "roof" wins, since it is asked first and returns.
    if (e.has("roof")) {
        // under the highest roof a low storey, as deep in shadow as those below it
        const float eaves = h * 0.76f;
        const Mask wall = c.box(w * 0.2f, eaves - 16, w * 0.6f, h - eaves + 16);
        c.fill(wall, Tint(0x2b100au));
        for (const float at : {0.27f, 0.45f, 0.63f}) window(c, w * at, eaves + 5, w * 0.1f, h - eaves - 12);
        posts(c, {w * 0.215f, w * 0.41f, w * 0.59f, w * 0.785f}, eaves - 10, h - eaves + 8);
        turnAway(c, wall, w * 0.16f, w * 0.84f, 0.42f);
        c.fade(c.box(w * 0.19f, eaves - 4, w * 0.62f, 22), Tint(0x080304, 0.8f), Tint(0x080304, 0.f));
        c.raise(c.box(w * 0.17f, h - 6, w * 0.66f, 6, 2), kBeam);
        // Its foot lies 3 below the ridge, and the roof painted next hides the joint. At h 200 the
        // ridge is at 62, the foot at 65 and the tip near 6, still on the canvas.
        finial(c, x, eaves - h * 0.45f + 3, h * 0.29f);
        roof(c, eaves, h * 0.45f, w * 0.98f, w * 0.2f);
        return {c.finished(), {}};
    }
    if (e.has("foot")) {
        // The two upper terraces, stairs and lamps are measured by this and not by w, so a broader
        // canvas lengthens only the lowest terrace.
        constexpr float kWide = 300;  // of a storey; the lowest terrace runs on to both sides, down to the edge
        const auto terrace = [&](float share, float y, float high) {
            masonry(c, x - share * kWide / 2, y, share * kWide, high);
        };
        // Each lower terrace starts 0.02 of h above the end of the one before and covers its
        // bottom edge, so they must be laid from the top down.
        terrace(0.76f, 0, h * 0.36f);
        terrace(0.88f, h * 0.34f, h * 0.34f);
        // Must stay before the lowest terrace: covered() then holds just the two upper ones, and
        // the long one gets its own gentler shade.
        turnAway(c, c.covered(), x - kWide / 2, x + kWide / 2, 0.75f);
        masonry(c, -26, h * 0.66f, w + 52, h * 0.40f);
        turnAway(c, c.box(0, h * 0.66f, w, h * 0.34f), -0.1f * w, 1.1f * w, 0.7f);
        c.fade(c.covered() * c.box(0, 0, w, h * 0.5f), Tint(0xffa850, 0.26f), Tint(0xffa850, 0.f));  // the hall is lit
        stairs(c, x, kWide * 0.22f, kWide * 0.34f, h);
        for (const float side : {-1.f, 1.f})
            hungLamp(c, x + side * kWide * 0.23f, h * 0.36f, side),
                hungLamp(c, x + side * kWide * 0.34f, h * 0.68f, side);
        return {c.finished(), {}};
    }
    // The roof takes this top part whole: at h 200 it spans 0 to 76. Its ridge is 0.72 of w wide,
    // just like the wall, so the storey above stands on it without a step.
    const float wall = h * 0.38f;
    const Mask back = c.box(w * 0.14f, wall - 10, w * 0.72f, h - wall + 10);
    c.fill(back, Tint(0x2b100au));
    c.innerShadow(back, 12, 0, 10, 0.8f);
    window(c, w * 0.19f, wall + 10, w * 0.13f, h - wall - 32);
    window(c, w * 0.68f, wall + 10, w * 0.13f, h - wall - 32);
    posts(c, {w * 0.155f, w * 0.35f, w * 0.65f, w * 0.845f}, wall - 4, h - wall - 6);
    const Mask front = c.box(w * 0.13f, wall - 4, w * 0.74f, h - wall);
    // Darkens windows and posts together; the balustrade comes later because it stands in front
    // and keeps its full colour.
    turnAway(c, front, w * 0.1f, w * 0.9f, 0.42f);
    c.fade(c.box(w * 0.13f, wall - 2, w * 0.74f, 30), Tint(0x080304, 0.85f), Tint(0x080304, 0.f));  // under the eaves
    balustrade(c, w * 0.115f, w * 0.885f, h - 34, 22);
    c.raise(c.box(w * 0.09f, h - 13, w * 0.82f, 13, 2), kBeam);
    const Mask sign = c.plaque(w * 0.375f, wall + 14, w * 0.25f, 42, 5);
    c.shadow(sign, 3, 0, 2, 0.7f);
    surface(c, rim(c, sign, 3), Tint(0x511609u), Tint(0x2a0a04u));
    // Last, so that the eaves cover the tops of wall and posts, which begin above them.
    roof(c, wall, wall, w * 0.98f, w * 0.72f);
    return {c.finished(), {}};
}

}  // namespace

KindTable pagodaKinds() { return {{"storey", storey}}; }

}  // namespace art
