/*
 * Paints a battlefield at sunset and offers it to the rest of the program as the kind "dusk". The
 * picture is built from back to front, since what is laid later covers what is there: sky, hills,
 * a distant field with spears, then the mound with the large weapons, loose earth, grass, brush
 * strokes and sparks. Most things pass through add(), which cuts a shape from a cairo drawing,
 * colours it by its distance from the sun and lights one edge. Sky, ground and things take their
 * light from the same kSunX and kSunY, so they agree about where it comes from.
 */
#include <cairo.h>

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Painting.h"

namespace art {
namespace {

// In points, not pixels: the picture is 910 of them wide at any size, and y grows downward.
constexpr float kWide = 910, kSunX = 560, kSunY = 176;

// Only the distance sideways counts. Within 40 points of the sun it is near, from 460 on far; the
// right border is 350 away, so only the leftmost 100 points reach far in full.
Tint toward(float x, Tint near, Tint far) { return mix(near, far, softly(40, 460, std::abs(x - kSunX))); }

void paintSky(Painting& p) {
    p.paint([](float x, float y) {
        // Sideways distance counts for 0.7, which makes the glow wider than it is high: 100 points
        // to the side weigh as much as 70 upward.
        const float far = std::hypot((x - kSunX) * 0.7f, y - kSunY);
        Tint sky = mix(Tint(0x1c1a34), Tint(0xa8402c), softly(0, 200, y));
        sky = mix(sky, Tint(0xff9a40), 0.9f * std::exp(-far * far / 17000));
        // lit reads the same noise 9 points further down. Where cloud lies below, the bank turns
        // dark, and where none does its underside keeps the sun's colour. Both calls need the same
        // scales and seed, or the light would belong to other clouds.
        const float cloud = softly(-0.12f, 0.42f, layeredNoise(x / 190 + y / 300, y / 34, 6, 31)),
                    lit = softly(-0.2f, 0.3f, layeredNoise(x / 190 + y / 300, (y + 9) / 34, 6, 31) - 0.1f);
        const Tint bank = mix(mix(Tint(0xffc070), Tint(0xb04838), softly(20, 330, far)), Tint(0x2a1a30), lit);
        // The last factor keeps clouds off the sun: none within 20 points of its middle, all of
        // them from 60 on.
        return mix(sky, bank, 0.85f * cloud * softly(20, 60, far));
    });
    p.spot(kSunX, kSunY, 300, Tint(0xff7a28, 0.5f));
    p.spot(kSunX, kSunY, 90, Tint(0xffc060, 0.9f));
    // An arc from 0 to 7 goes a little beyond the full turn of 6.283, so the circle is closed. The
    // disc comes after both glows, to stay crisp on top of them.
    p.lay(p.cut({kSunX - 40, kSunY - 40, 80, 80},
                [](cairo_t* k) { cairo_arc(k, kSunX, kSunY, 27, 0, 7), cairo_fill(k); }),
          Tint(0xfff0c0));
}

struct Ground {
    float y, high, wide;
    Tint near, far;  // its colour below the sun and away from it
    uint32_t seed;
    // Noise above zero lifts the ground, because y grows downward. The things use this too, to
    // find where to stand.
    float at(float x) const { return y - high * layeredNoise(x / wide, 3, 4, seed); }
};
void addGround(Painting& p, const Ground& ground) {
    p.paint([&](float x, float y) {
        const float under = y - ground.at(x);
        // Clear above the ground line, so that what was painted earlier stays visible there.
        if (under < 0) return Tint(0, 0, 0, 0);
        const float clod = layeredNoise(x / 26, y / 8, 4, ground.seed + 9);
        Tint c = mix(toward(x, ground.near, ground.far), Tint(0x0a070c), softly(0, 110, under) * 0.8f);
        c = mix(c, toward(x, Tint(0xe07030), Tint(0x50303c)), std::max(0.f, clod) * 0.5f * softly(90, 0, under));
        // A bright line along the crest that fades fast: 0.8 at the top, about 0.29 at 2.2 points
        // below. The opacity grows over the first point, which softens the edge; half a point down
        // it is 0.5.
        return mix(c, toward(x, Tint(0xffb860), Tint(0x8c4c48)), 0.8f * std::exp(-under / 2.2f))
            .with(std::min(1.f, under));
    });
}

/// Where something stands: drawn with y up from its foot, as large as that, leaning to the right.
struct Pose {
    float x, y, size, lean;
};
using Draw = std::function<void(cairo_t*)>;
struct Look {
    Tint lit, dark;
    float rim = 1;  // how bright its edge shines
};
/// A thing before the sun: dark, warmer where the light comes past, with a burning edge on that side.
void add(Painting& p, const Pose& pose, const Draw& draw, const Look& look) {
    // A drawing has to stay within 175 of its own units from the foot. The longest spear has high
    // = 112 and its point at 156, which fits even when it leans.
    const float reach = 175 * pose.size;
    const auto shape = p.cut({pose.x - reach, pose.y - reach, 2 * reach, 2 * reach}, [&](cairo_t* k) {
        // cairo applies these to the drawing in reverse: it is first scaled and flipped, then
        // turned, then moved. Turning after the flip is what makes a positive lean go to the
        // right.
        cairo_translate(k, pose.x, pose.y), cairo_rotate(k, pose.lean), cairo_scale(k, pose.size, -pose.size);
        draw(k);
    });
    p.lay(shape, [&](float x, float y) {
        const float grain = 0.5f + 0.5f * layeredNoise(x / 9, y / 9, 3, 77);
        return mix(look.dark, look.lit, softly(420, 30, std::hypot(x - kSunX, y - kSunY)) * (0.5f + 0.5f * grain));
    });
    // The foot alone decides which side burns, so a thing that leans across the sun keeps one lit
    // side.
    const float side = pose.x < kSunX ? -1.f : 1.f;
    p.lay(p.rim(shape, 0.8f * side, 0.4f),
          [&](float x, float) { return toward(x, Tint(0xffdc90), Tint(0xd87848)).with(0.95f * look.rim); });
}

void outline(cairo_t* k, std::initializer_list<std::pair<float, float>> corners) {
    // On an empty path the first cairo_line_to acts as a move. Callers therefore fill or stroke
    // what they have before they come here, or the outline would hang on to it.
    for (const auto& [x, y] : corners) cairo_line_to(k, x, y);
    cairo_close_path(k), cairo_fill(k);
}

const Look wood{Tint(0x3c1c14), Tint(0x100a0e)}, steel{Tint(0x70442f), Tint(0x181824)},
    bright{Tint(0xffd8a0), Tint(0x68647c)}, brass{Tint(0xc87830), Tint(0x4c2c1c)}, red{Tint(0xc83420), Tint(0x4c1018)};

/// A blade with a ridge: one of its faces looks at the sun.
void addBlade(Painting& p, const Pose& pose, float foot, float point, float half, float shoulder) {
    // The side that faces the sun: to the right for what stands left of it, and the other way
    // around.
    const float sun = pose.x < kSunX ? 1.f : -1.f;
    const auto face = [&](float side) {
        return [=](cairo_t* k) {
            outline(k, {{0, foot},
                        {side * half * 0.6f, foot},
                        {side * half, shoulder},
                        {side * half * 0.75f, point - 9},
                        {0, point}});
        };
    };
    // The two halves meet at the ridge, x = 0. The one turned away gets a rim of 0, so no burning
    // edge appears on its side.
    add(p, pose, face(-sun), {steel.lit, steel.dark, 0});
    add(p, pose, face(sun), bright);
}

void addSpear(Painting& p, const Pose& pose, float high) {
    add(
        p, pose, [&](cairo_t* k) { cairo_rectangle(k, -1.7, -6, 3.4, high + 8), cairo_fill(k); }, wood);
    add(
        p, pose,
        [&](cairo_t* k) {  // horsehair in the wind
            outline(k, {{1, high},
                        {-4, high - 7},
                        {-13, high - 12},
                        {-24, high - 10},
                        {-17, high - 16},
                        {-26, high - 21},
                        {-14, high - 22},
                        {-12, high - 28},
                        {-4, high - 19},
                        {1, high - 12}});
        },
        red);
    // The shaft ends at high + 2, just where the blade begins; the brass drawn last runs from high
    // - 3 to high + 4 and hides the joint.
    addBlade(p, pose, high + 2, high + 44, 6.5f, high + 14);
    add(
        p, pose, [&](cairo_t* k) { cairo_rectangle(k, -3.2, high - 3, 6.4, 7), cairo_fill(k); }, brass);
}

/// Driven into the ground, point first. One kind has a guard whose wings open toward the blade, the other a ring at its
/// end and none.
void addSword(Painting& p, const Pose& pose, bool hasRing) {
    // Here foot is the end in the earth and point the one beneath the grip, which starts at 78 and
    // covers the blade's last 6 units.
    addBlade(p, pose, -8, 84, 6, 20);
    add(p, pose,
        [](cairo_t* k) {  // of smooth wood, thicker where the palm lies
            cairo_move_to(k, -2.4, 78), cairo_curve_to(k, -4.6, 90, -4.2, 98, -2.6, 108);
            cairo_line_to(k, 2.6, 108), cairo_curve_to(k, 4.2, 98, 4.6, 90, 2.4, 78), cairo_fill(k);
        },
        {Tint(0x8c3420), Tint(0x34141a)});
    add(
        p, pose,
        [](cairo_t* k) {  // the tassel, in the wind
            cairo_set_line_width(k, 1.6), cairo_move_to(k, 0, 110), cairo_curve_to(k, -9, 117, -14, 108, -19, 103);
            cairo_stroke(k);
            cairo_arc(k, -19, 102, 2.8, 0, 7), cairo_fill(k);
            outline(k, {{-17, 101}, {-21, 103}, {-31, 92}, {-43, 84}, {-36, 84}, {-38, 77}, {-31, 81}, {-30, 74}});
        },
        red);
    add(
        p, pose,
        [=](cairo_t* k) {
            // The ring's middle is at 114 and its radius 6.4, so it reaches down to 107.6 and
            // touches the grip, which ends at 108. This kind leaves before guard and pommel are
            // drawn.
            if (hasRing) {
                cairo_set_line_width(k, 3.2), cairo_arc(k, 0, 114, 6.4, 0, 7), cairo_stroke(k);
                outline(k, {{-5, 75}, {5, 75}, {4, 80}, {-4, 80}});
                return;
            }
            outline(k, {{3, 72},
                        {9, 72},
                        {14, 68},
                        {16, 61},
                        {18, 70},
                        {14, 79},
                        {6, 83},
                        {-6, 83},
                        {-14, 79},
                        {-18, 70},
                        {-16, 61},
                        {-14, 68},
                        {-9, 72},
                        {-3, 72}});
            outline(k, {{-3, 106}, {3, 106}, {7.5f, 110}, {5, 114}, {0, 117}, {-5, 114}, {-7.5f, 110}});
        },
        brass);
}

/// A tall shield with waist and shoulders, a beast's face on its lacquer; an axe took its corner.
void addShield(Painting& p, const Pose& pose) {
    // Drawn twice from one path, so that the broken corner matches: the lacquer, inset by 4,
    // leaves a border of brass. The foot stays at -4 in both, so there is no border below.
    const auto board = [&](float inset, const Look& look) {
        add(
            p, pose,
            [=](cairo_t* k) {
                const float i = inset;
                cairo_move_to(k, -25 + i, -4), cairo_curve_to(k, -35 + i, 10, -33 + i, 26, -25 + i, 36);
                cairo_curve_to(k, -25 + i, 44, -34 + i, 50, -33 + i, 62 - i);
                cairo_curve_to(k, -25, 62 - i, -18 + i, 70 - i, -15 + i, 84 - i);
                cairo_curve_to(k, -10, 89 - i, -4, 89 - i, 0, 84 - i);
                cairo_line_to(k, 1, 70 - i), cairo_line_to(k, 8, 76 - i), cairo_line_to(k, 10, 57 - i);
                cairo_line_to(k, 17, 62 - i), cairo_line_to(k, 19, 47 - i);
                cairo_line_to(k, 27 - i, 47 - i), cairo_line_to(k, 25 - i, 36);
                cairo_curve_to(k, 33 - i, 26, 35 - i, 10, 25 - i, -4);
                cairo_close_path(k), cairo_fill(k);
            },
            look);
    };
    board(0, brass);
    // No rim here, as the brass beneath already carries the burning edge.
    board(4, {Tint(0x942818), Tint(0x3c101a), 0});
    add(p, pose,
        [](cairo_t* k) {
            cairo_set_line_width(k, 1.9), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            // One half of the face, mirrored by the sign of x. Each piece is filled or stroked
            // before the next begins; otherwise cairo_arc would draw a line to the eye from
            // wherever the path had ended.
            for (const float x : {-1.f, 1.f}) {
                cairo_move_to(k, 2 * x, 33), cairo_curve_to(k, 6 * x, 46, 23 * x, 45, 21 * x, 35);  // horns
                cairo_curve_to(k, 19 * x, 30, 13 * x, 32, 15 * x, 36), cairo_stroke(k);
                outline(k, {{2.5f * x, 22}, {8 * x, 28}, {20 * x, 31}, {12 * x, 24}});  // brows and eyes
                cairo_arc(k, 10 * x, 20, 2.9, 0, 7), cairo_fill(k);
                cairo_move_to(k, 2 * x, 20), cairo_curve_to(k, 2 * x, 14, 5 * x, 11, 6 * x, 14), cairo_stroke(k);
                cairo_move_to(k, 0, 9), cairo_curve_to(k, 8 * x, 12, 18 * x, 14, 20 * x, 6);  // its upper jaw
                cairo_curve_to(k, 20 * x, 0, 13 * x, 0, 14 * x, 5), cairo_stroke(k);
                outline(k, {{3 * x, 10}, {8 * x, 11}, {6 * x, 1}});
            }
        },
        {Tint(0xd89038), brass.dark, 0});
    add(p, pose,
        [](cairo_t* k) {
            outline(k, {{3, 70}, {-3, 56}, {1, 47}, {-5, 36}, {5, 47}, {1, 56}, {8, 62}});
        },
        {Tint(0x1c0a0c), Tint(0x0c0608), 0});
    // The one number sets both angle and place: 0.5 puts the arrow's foot at (-14, 14), 0.9 at
    // (-10, 31.6).
    for (const float lean : {0.5f, 0.9f}) {  // arrows that it caught
        const float x = lean * 10 - 19, y = 44 * lean - 8;
        add(p, pose,
            [=](cairo_t* k) {
                // The axes are already flipped here, so a positive turn leans to the left, against
                // the sense of Pose's lean.
                cairo_translate(k, x, y), cairo_rotate(k, lean), cairo_rectangle(k, -0.9, 0, 1.8, 46), cairo_fill(k);
                outline(k, {{0, 33}, {-4.5f, 38}, {-4.5f, 50}, {0, 46}, {4.5f, 50}, {4.5f, 38}});
            },
            {Tint(0xa06848), Tint(0x3c2a30)});
    }
}

void addHelmet(Painting& p, const Pose& pose) {
    add(
        p, pose,
        [](cairo_t* k) {  // the plume lies on the ground
            outline(k, {{0, 42}, {-20, 50}, {-42, 43}, {-62, 20}, {-45, 27}, {-52, 8}, {-33, 25}, {-14, 38}});
        },
        red);
    add(p, pose,
        [](cairo_t* k) {  // plates that cover the neck
            outline(k, {{-20, 12}, {-34, -4}, {-26, -9}, {16, -8}, {22, 8}});
        },
        {Tint(0x8c4c2c), Tint(0x2c1c1c), 0.7f});
    // Seven dark strips, from x = -25 to 17. They draw together toward the top, and their upper
    // ends at 9 disappear under the bowl and the brass band.
    for (float x = -25; x < 18; x += 7)
        add(p, pose,
            [=](cairo_t* k) {
                outline(k, {{x, -8}, {x + 1, -8}, {x * 0.8f + 1, 9}, {x * 0.8f, 9}});
            },
            {Tint(0x2c1410), Tint(0x140a0c), 0});
    add(
        p, pose,
        [](cairo_t* k) {
            // The path is left open; cairo_fill closes it with a straight line along the brow,
            // which the band covers.
            cairo_move_to(k, -23, 8), cairo_curve_to(k, -25, 30, -12, 38, 0, 40);
            cairo_curve_to(k, 14, 38, 25, 28, 25, 8), cairo_fill(k);
        },
        steel);
    for (const float x : {-9.f, 9.f})
        add(p, pose,
            [=](cairo_t* k) {
                cairo_set_line_width(k, 1.6), cairo_move_to(k, x * 1.2, 10),
                    cairo_curve_to(k, x * 1.3, 24, x, 34, 0, 39);
                cairo_stroke(k);
            },
            {brass.lit, brass.dark, 0});
    add(
        p, pose,
        [](cairo_t* k) {
            outline(k, {{-25, 6}, {27, 6}, {32, 10}, {25, 14}, {-24, 13}});
            outline(k, {{-4, 38}, {4, 38}, {2, 50}, {-2, 50}});
        },
        brass);
}

/// What is left of an army's banner; the sun shines through its cloth.
void addBanner(Painting& p, const Pose& pose, float high) {
    add(
        p, pose, [&](cairo_t* k) { cairo_rectangle(k, -2.2, -6, 4.4, high + 12), cairo_fill(k); }, wood);
    // The cloth is not sent through add(), since it has colours of its own. Box and transformation
    // have to match those in add(), or it would come off its pole.
    const float reach = 175 * pose.size;
    const auto cloth = p.cut({pose.x - reach, pose.y - reach, 2 * reach, 2 * reach}, [&](cairo_t* k) {
        cairo_translate(k, pose.x, pose.y), cairo_rotate(k, pose.lean), cairo_scale(k, pose.size, -pose.size);
        cairo_move_to(k, 0, high), cairo_curve_to(k, -26, high + 12, -48, high - 14, -84, high + 2);
        // The torn edge, from the outer corner back to the pole, with y measured downward from the
        // top of the cloth.
        for (const auto& [x, y] : {std::pair{-76.f, 10.f},
                                   {-96.f, 17.f},
                                   {-72.f, 24.f},
                                   {-90.f, 37.f},
                                   {-66.f, 38.f},
                                   {-72.f, 58.f},
                                   {-52.f, 47.f},
                                   {-46.f, 66.f},
                                   {-34.f, 52.f},
                                   {-20.f, 70.f},
                                   {-14.f, 56.f},
                                   {0.f, 60.f}})
            cairo_line_to(k, x, high - y);
        cairo_close_path(k);
        cairo_fill(k);
    });
    p.lay(cloth, [&](float x, float y) {
        // x is taken in the banner's own units, so the folds grow with its size.
        const float fold = std::sin((x - pose.x) / pose.size * 0.17f + (y - pose.y) * 0.035f) +
                           0.3f * layeredNoise(x / 14, y / 30, 3, 80);
        // The clamp is needed because the noise can push fold beyond 1: at 1.3 the weight would be
        // 1.1.
        return mix(Tint(0x3c0c14), toward(x, Tint(0xf05c24), Tint(0xa82c20)),
                   std::clamp(0.45f + 0.5f * fold, 0.f, 1.f));
    });
    p.lay(p.rim(cloth, -1.2f, 1), Tint(0xffb060, 0.8f));
}

/// A field after the battle, the sun low behind what is left. 910 points wide.
Painted dusk(const Entry& e) {
    constexpr int finer = 3;  // strokes are laid on a larger canvas
    Painting p({.scale = float(e.w * finer) / kWide, .w = e.w * finer, .h = e.h * finer});
    // The height in points follows from the shape of the picture: 1820 by 1024 gives 512, and the
    // scale is then 5460 / 910 = 6.
    const float high = float(e.h) * kWide / float(e.w);
    paintSky(p);
    const Ground hills{high * 0.62f, 40, 120, Tint(0xb0502c), Tint(0x4c2838), 50},
        field{high * 0.70f, 22, 170, Tint(0x6c2c20), Tint(0x2c1822), 51},
        mound{high * 0.84f, 26, 210, Tint(0x38181a), Tint(0x140c12), 52};
    addGround(p, hills);
    p.spot(kSunX, high * 0.62f, 260, Tint(0xff8838, 0.45f));
    addGround(p, field);
    for (uint32_t i = 0; i < 17; ++i) {
        // The offsets 5, 40, 60 and 90 keep the numbers for place, size, lean and depth apart, as
        // i stays below 17. From 21 spears on, size and lean would begin to share some.
        const float x = 20 + 54 * float(i) + 30 * dice(i + 5);
        addSpear(p, {x, field.at(x) + 4 + 16 * dice(i + 90), 0.42f + 0.16f * dice(i + 40), 0.9f * dice(i + 60) - 0.45f},
                 105);
    }
    addGround(p, mound);
    // Sets the foot 8 points below the mound's line, so that a thing stands in the earth and not
    // on its edge.
    const auto on = [&](float x, float size, float lean) { return Pose{x, mound.at(x) + 8, size, lean}; };
    addSpear(p, on(58, 1.25f, -0.24f), 112);
    addBanner(p, on(214, 1.6f, 0.10f), 136);
    addSpear(p, on(318, 1.45f, 0.32f), 112);
    addSpear(p, on(420, 1.4f, -0.36f), 104);
    addSword(p, on(490, 1.2f, 0.40f), false);
    addHelmet(p, {596, mound.at(596) + 14, 1.3f, -0.42f});
    addSpear(p, on(760, 1.6f, 0.20f), 112);
    addShield(p, on(716, 1.5f, -0.22f));
    addSword(p, on(868, 1.15f, -0.46f), true);
    // The mound was painted before the things, so it cannot hide their lower ends; these heaps do.
    // The deepest end lies about 17.6 points below the line, a heap reaches down to 20. The places
    // repeat those above and have to be changed with them.
    for (const float x : {58.f, 214.f, 318.f, 420.f, 490.f, 760.f, 868.f}) {  // earth that their points threw up
        const float y = mound.at(x) + 14;
        p.lay(p.cut({x - 30, y - 20, 60, 34},
                    [&](cairo_t* k) {
                        cairo_move_to(k, x - 25, y + 6), cairo_curve_to(k, x - 10, y - 2, x - 9, y - 11, x - 1, y - 10);
                        cairo_curve_to(k, x + 9, y - 9, x + 10, y, x + 25, y + 6), cairo_fill(k);
                    }),
              toward(x, Tint(0x2c1416), Tint(0x140c12)));
    }
    for (uint32_t i = 0; i < 150; ++i) {  // dry grass
        // A dice of 1 makes a blade 22 tall with its tip 11 to the left, which stays inside the
        // box cut for it.
        const float x = kWide * dice(i + 300), tall = 7 + 15 * dice(i + 301), y = mound.at(x) + 3 + 20 * dice(i + 302);
        p.lay(p.cut({x - 30, y - 30, 60, 34},
                    [&](cairo_t* k) {
                        cairo_move_to(k, x, y), cairo_line_to(k, x + 2, y), cairo_line_to(k, x - tall * 0.5, y - tall),
                            cairo_fill(k);
                    }),
              toward(x, Tint(0xd87830), Tint(0x3c2028)).with(0.8f));
    }
    // After everything but the sparks, so that those alone lie on top of the strokes.
    layStrokes(p, [](float, float) { return 0.9f; });
    for (uint32_t i = 0; i < 90; ++i) {
        // Three numbers in a row belong to each spark, and i * 3 keeps it from sharing them with
        // the next.
        const float x = kWide * dice(i * 3 + 700), y = high * (0.2f + 0.8f * dice(i * 3 + 701)),
                    size = 0.8f + 1.3f * dice(i * 3 + 702);
        p.spot(x, y, size * 7, Tint(0xff6a18, 0.5f)), p.spot(x, y, size * 2, Tint(0xffe0a0));
    }
    // Half the canvas in each direction, which is one and a half times the size the entry asks
    // for: 1820 becomes 2730.
    return {p.finished().scaled(e.w * 3 / 2, e.h * 3 / 2), {}};
}

}  // namespace

KindTable duskKinds() { return {{"dusk", dusk}}; }

}  // namespace art
