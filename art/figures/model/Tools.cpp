/*
 * Shapes the tool a figure holds, set against the bones of its pose. toolOf makes one Bench from
 * the weapon, the pose and the direction of the blade; a function chosen by the weapon's kind then
 * adds limbs, leaves, tubes and balls to the bench's sculpture, which is moved out at the end.
 * Poles and blades are measured along the tool from the right hand, while things that hang or
 * stand use the world's up, with the floor at y = 0. The weapon's two colours, steel and handle,
 * are reused for paper, petals, wicker or herbs as the tool needs.
 */
#include "art/figures/model/Tools.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"

namespace art {
namespace {

constexpr Vec up{0, 1, 0};

/// A tool in the making: places are `along` it from the right hand, and `aside`.
struct Bench {
    // A reference, so the weapon must outlive the bench. The surfaces made here copy the colours
    // they need instead of holding on to it.
    const Weapon& w;
    const Bones b;
    // Members are initialised in the order they are declared: b before hand, and along before
    // aside and thin. Moving them would read values not yet set.
    const Vec hand = b.hand[0], along;
    // Takes from the x axis its part along the tool, which leaves a direction at right angles to
    // it. With along = (0.6, 0.8, 0) that is (0.64, -0.48, 0), or (0.8, -0.6, 0) at unit length.
    // This needs along to be of unit length and not parallel to x.
    const Vec aside = (Vec{1, 0, 0} - along * along.x).unit(), thin = along.cross(aside);
    Sculpture s = Sculpture();

    // A negative far lies behind the hand, toward the butt. For an upright tool thin is (0, 0,
    // -1), so a positive front goes toward negative z.
    Vec at(float far, float out = 0, float front = 0) const { return hand + along * far + aside * out + thin * front; }
    // The grain swings the brightness between 0.65 and 1.05 of the handle's colour. The lambda
    // holds its own copy of the colour and no pointer to the bench.
    Surface wood(float light = 1) const {
        return [c = w.handle * light](float u, float v) {
            return Finish{c * (0.85f + 0.2f * std::sin(u * 14 + v * 50)), 0.2f};
        };
    }
    void pole(float from, float to, float thick) { s.limb({at(from), at(to)}, {thick, thick}, wood()); }
    /// A round vessel with straight or bulging sides, standing upright.
    void bowl(Vec foot, const std::vector<std::pair<float, float>>& outline, const Surface& surface) {
        // Each pair is a height above foot and a half-width, the same in x and z. Giving one
        // height twice makes a flat step: {0, 0.001} then {0, 0.17} closes a bottom.
        std::vector<Ring> rings;
        for (const auto& [high, wide] : outline) rings.push_back({foot + up * high, {wide, 0, 0}, {0, 0, wide}});
        s.tube(rings, surface, 24);
    }
    void blossom(Vec at, float wide, Colour colour) {
        // Here at is the point passed in and hides the method of that name. The sine goes into
        // both y and z, so the ring of petals is tilted, higher toward positive z.
        for (int i = 0; i < 5; ++i) {
            const float a = 2 * pi * float(i) / 5;
            s.ball(at + Vec{std::cos(a), 0.3f * std::sin(a), std::sin(a)} * (0.6f * wide),
                   Vec{1, 0.8f, 1} * (0.55f * wide), plain(colour, 0.1f, 0.05f));
        }
        s.ball(at + up * (0.3f * wide), Vec{1, 1, 1} * (0.36f * wide), plain({1, 0.84f, 0.30f}, 0.2f));
    }
};

/// With the anvil before him, and iron that glows on it.
void hammer(Bench& t) {
    t.pole(-0.10f, 0.34f, 0.019f);
    const Surface steel = plain(t.w.steel, 0.7f);
    // The head lies across the handle, along thin, and is centred just past the handle's end at
    // 0.34.
    t.s.limb({t.at(0.36f, 0, -0.11f), t.at(0.36f, 0, 0.11f)}, {0.062f, 0.062f}, steel);
    // The anvil has a fixed place in the figure's space and doesn't follow the hand, so a pose
    // must bring the hammer to it.
    const Vec foot{-0.04f, 0, 0.47f};
    const Colour iron = t.w.steel * 0.62f;
    t.bowl(foot, {{0, 0.001f}, {0, 0.17f}, {0.30f, 0.155f}, {0.31f, 0.001f}},
           [](float u, float v) {  // a stump, ringed with iron
               // The band covers v from 0.54 to 0.70.
               return std::abs(v - 0.62f) < 0.08f
                          ? Finish{{0.30f, 0.30f, 0.33f}, 0.6f}
                          : Finish{Colour{0.50f, 0.33f, 0.19f} * (0.85f + 0.2f * std::sin(u * 90))};
           });
    const auto block = [&](float high, float wide, float deep) {
        return Ring{foot + up * high, {wide, 0, 0}, {0, 0, deep}};
    };
    // The anvil starts at 0.30, inside the stump that ends at 0.31, so no gap shows. It narrows to
    // a waist at 0.36 and widens again to the face at 0.50.
    t.s.tube({block(0.30f, 0.001f, 0.001f), block(0.30f, 0.125f, 0.09f), block(0.36f, 0.075f, 0.06f),
              block(0.42f, 0.13f, 0.075f), block(0.50f, 0.15f, 0.085f), block(0.505f, 0.001f, 0.001f)},
             plain(iron, 0.75f), 20);
    // The horn begins at x = 0.10, inside a face 0.15 wide to each side, and tapers almost to a
    // point.
    t.s.limb({foot + Vec{0.10f, 0.465f, 0}, foot + Vec{0.20f, 0.475f, 0}, foot + Vec{0.30f, 0.49f, 0}},
             {0.05f, 0.036f, 0.004f}, plain(iron, 0.75f));
    // The middle of the hot bar, 0.02 above the anvil's top at 0.505. Tongs, bar and sparks are
    // all placed from it, so they move together.
    const Vec glowing = foot + Vec{-0.02f, 0.525f, 0.02f};
    t.s.limb({t.b.hand[1], mix(t.b.hand[1], glowing, 0.75f)}, {0.013f, 0.013f}, plain(iron, 0.6f));  // tongs
    t.s.limb({glowing + Vec{0.09f, 0, -0.02f}, glowing - Vec{0.11f, 0, -0.02f}}, {0.024f, 0.024f},
             plain({1, 0.45f, 0.10f}, 0.2f, 1.1f));
    // The height of the hammer's head decides: sparks fly only in poses that hold it below 0.74.
    if (t.at(0.36f).y < 0.74f)  // the blow has just fallen
        for (int i = 0; i < 9; ++i) {
            // The angles run from 0.08 to 0.92 of a half circle, so the sparks fly upward. i * 5 %
            // 4 repeats 0, 1, 2, 3, giving distances of 0.15, 0.22, 0.29 and 0.36.
            const float a = pi * (0.08f + 0.84f * float(i) / 8), far = 0.15f + 0.07f * float(i * 5 % 4);
            t.s.ball(glowing + Vec{std::cos(a) * far, std::sin(a) * 0.8f * far, 0.06f}, Vec{1, 1, 1} * 0.012f,
                     plain({1, 0.85f, 0.40f}, 0, 1.6f));
        }
}

void spear(Bench& t) {
    // Finds how far back the shaft must go to end just above the floor. With the hand at 1.0 and
    // along.y = 0.8, low is -1.23 and the butt stands at 0.016. The limit of 0.5 keeps a nearly
    // level spear from dividing by zero or growing endlessly long; its butt then stays in the air.
    const float low = -t.hand.y / std::max(0.5f, t.along.y) + 0.02f;
    t.pole(low, 0.78f, 0.018f);
    t.s.leaf({t.at(0.78f), t.at(0.86f), t.at(0.98f), t.at(1.16f)}, {0.022f, 0.058f, 0.042f, 0.001f}, t.thin,
             plain(t.w.steel, 0.85f), 0.016f);
    for (int i = 0; i < 9; ++i) {  // red hair below the blade
        const float a = 2 * pi * float(i) / 9;
        // Both aside and thin are square to the shaft, so the tufts stand in an even circle round
        // it however the spear leans.
        const Vec out = t.aside * std::cos(a) + t.thin * std::sin(a);
        t.s.limb({t.at(0.76f), t.at(0.72f) + out * 0.045f, t.at(0.60f) + out * 0.050f}, {0.016f, 0.018f, 0.005f},
                 plain({0.82f, 0.10f, 0.08f}, 0.1f));
    }
}

void broom(Bench& t) {
    t.pole(-0.30f, 0.80f, 0.016f);
    for (int i = 0; i < 13; ++i) {
        // out runs from -1 to 1 across the broom, and deep puts neighbouring twigs into three
        // layers at -0.035, 0 and 0.035. The tint below uses the same i % 3, so each layer has its
        // own shade.
        const float out = (float(i) - 6) / 6, deep = 0.035f * float(i % 3 - 1);
        t.s.limb({t.at(0.72f, 0.012f * out), t.at(0.90f, 0.080f * out, deep), t.at(1.10f, 0.150f * out, deep)},
                 {0.012f, 0.019f, 0.007f}, plain(t.w.steel * (0.86f + 0.10f * float(i % 3)), 0.1f));
    }
    // The binding hides the place where the twigs, which start at 0.72, overlap the end of the
    // pole at 0.80.
    t.s.limb({t.at(0.74f), t.at(0.80f)}, {0.034f, 0.040f}, plain({0.62f, 0.16f, 0.10f}, 0.1f));
}

/// A stick that a tree has grown, down to the floor; a traveller's is taller than he is and carries a gourd.
void cane(Bench& t) {
    const bool tall = t.w.splendour > 1;
    // The foot is put on the floor near the hand, shifted by a fifth of the blade's horizontal
    // part. The stick then follows the line from foot to hand, not the blade itself, so it passes
    // through the hand and still touches the ground.
    const Vec foot = Vec{t.hand.x, 0, t.hand.z} + Vec{t.along.x, 0, t.along.z} * 0.2f, way = (t.hand - foot).unit(),
              top = t.hand + way * (tall ? 0.52f : 0.08f);
    // The two middle points are pushed to opposite sides in x, which gives the stick its crooked
    // growth.
    t.s.limb({foot, mix(foot, top, 0.35f) + Vec{0.014f, 0, 0}, mix(foot, top, 0.7f) - Vec{0.012f, 0, 0}, top},
             {0.015f, 0.018f, 0.020f, 0.026f}, t.wood());
    if (!tall) {  // a bird's head of brass to rest on
        t.s.limb({top - Vec{0.05f, 0, 0}, top + Vec{0, 0.02f, 0}, top + Vec{0.07f, -0.02f, 0.02f}},
                 {0.018f, 0.032f, 0.012f}, plain(t.w.steel, 0.8f));
        return;
    }
    t.s.limb({top, top + Vec{0.06f, 0.08f, 0}, top + Vec{0.14f, 0.04f, 0}, top + Vec{0.12f, -0.04f, 0}},
             {0.026f, 0.026f, 0.022f, 0.012f}, t.wood());
    // The same point as the end of the crook above; change both together or the cord comes loose.
    const Vec hook = top + Vec{0.12f, -0.04f, 0};
    t.s.limb({hook, hook - Vec{0, 0.07f, 0}}, {0.006f, 0.006f}, plain({0.75f, 0.14f, 0.10f}));
    const Surface gourd = plain(t.w.steel, 0.5f);
    // The cord ends 0.07 below the hook, where this upper bulb, centred at 0.11 and 0.040 high
    // from its middle, begins. The lower bulb reaches up to 0.138 and so overlaps it.
    t.s.ball(hook - Vec{0, 0.11f, 0}, {0.036f, 0.040f, 0.036f}, gourd);
    t.s.ball(hook - Vec{0, 0.20f, 0}, {0.060f, 0.062f, 0.060f}, gourd);
}

/// Open between both hands; what he has read hangs down.
void scroll(Bench& t) {
    // wide is half the sheet's width as a vector, plus 0.02 beyond each hand: hands 0.40 apart
    // give 0.22 to either side. The hands must not coincide, or there is no direction for it.
    const Vec right = t.b.hand[0], left = t.b.hand[1], middle = mix(right, left, 0.5f) + Vec{0, 0.02f, 0.03f},
              wide = (left - right).unit() * (0.5f * (left - right).length() + 0.02f);
    const Surface page = [c = t.w.steel](float u, float v) {
        // column is the place within one of 22 columns. The sine breaks each column into signs,
        // and its shift by the column's number keeps the breaks of neighbours from lining up.
        const float column = u * 22 - std::floor(u * 22), line = std::sin(v * 90 + 9 * std::floor(u * 22));
        return Finish{v > 0.08f && v < 0.92f && column > 0.35f && column < 0.70f && line > -0.35f ? c * 0.45f : c};
    };
    std::vector<Ring> rings;
    for (int i = 0; i <= 8; ++i) {
        const float v = float(i) / 8;
        // The sheet falls from 0.10 above the middle to 0.30 below it, and the sine makes it belly
        // forward on the way.
        rings.push_back({middle + Vec{0, 0.10f - 0.40f * v, 0.015f + 0.05f * std::sin(3 * v)}, wide, {0, 0, 0.005f}});
    }
    t.s.tube(rings, page, 24);
    // These heights are those of the first and last rings of the sheet, so a rod sits at each end.
    // The factor 1.16 lets the rods stick out past the paper.
    for (const float high : {0.10f, -0.30f}) {
        const Vec rod = middle + Vec{0, high, high < 0 ? 0.03f : 0.015f};
        t.s.limb({rod - wide * 1.16f, rod + wide * 1.16f}, {0.021f, 0.021f}, plain(t.w.handle, 0.6f));
    }
}

/// It lies open on his left hand; the brush is in the right one.
void book(Bench& t) {
    const Vec middle = t.b.hand[1] + Vec{-0.05f, 0.045f, 0.05f}, front = Vec{0, 0.94f, 0.34f}.unit();
    const Surface page = [c = t.w.steel](float u, float v) {
        // Columns are counted along v. down goes from 1 to -1 and back as u goes from 0 to 1, so u
        // = 0.1 and u = 0.9 get the same ink.
        const float column = v * 6 - std::floor(v * 6), down = std::cos(2 * pi * u);
        const bool written = v > 0.08f && v < 0.95f && column > 0.30f && column < 0.70f && std::abs(down) < 0.80f &&
                             std::sin(19 * down + 5 * std::floor(v * 6)) > -0.5f;
        return Finish{written ? c * 0.45f : c, 0.05f, 0.08f};
    };
    for (const float side : {-1.f, 1.f}) {
        // Builds one half from the spine outward, mirrored by side; low sinks the whole half, and
        // the points between spine and edge make it arch.
        const auto half = [&](float wide, float low, float deep, const Surface& surface, float thick) {
            const auto at = [&](float out, float high) { return middle + Vec{side * out, high - low, 0}; };
            t.s.leaf({at(0.002f, 0), at(0.35f * wide, 0.026f), at(0.7f * wide, 0.024f), at(wide, 0.004f)},
                     {deep, deep, deep, deep}, front, surface, thick);
        };
        // The cover lies 0.020 lower and is 0.010 larger than the pages in both directions, so a
        // rim of it shows around them.
        half(0.175f, 0.020f, 0.132f, plain(t.w.handle, 0.2f), 0.006f);
        half(0.165f, 0, 0.122f, page, 0.012f);
    }
    // The brush follows the blade's direction through the right hand, apart from the book, which
    // hangs on the left hand's place.
    t.s.limb({t.at(-0.20f), t.at(0.08f)}, {0.012f, 0.013f}, plain({0.78f, 0.20f, 0.12f}, 0.6f));
    t.s.limb({t.at(0.08f), t.at(0.11f), t.at(0.17f)}, {0.014f, 0.021f, 0.002f}, plain({0.10f, 0.09f, 0.10f}, 0.3f));
}

void posy(Bench& t) {
    for (int i = 0; i < 5; ++i) {
        // The first flower stands in the middle; the other four stand at 72, 144, 216 and 288
        // degrees. All the stalks share their two lower points, so they meet in the hand.
        const float a = 2 * pi * float(i) / 5, out = i ? 0.075f : 0.f;
        const Vec head = t.at(0.21f + 0.03f * float(i % 2), out * std::cos(a), out * std::sin(a));
        t.s.limb({t.at(-0.10f), t.at(0.06f), head}, {0.008f, 0.008f, 0.007f}, plain({0.24f, 0.52f, 0.20f}));
        t.blossom(head, 0.050f, i % 2 ? t.w.steel : t.w.handle);
    }
}

/// It hangs from the hand by its handle, full of flowers.
void basket(Bench& t) {
    // Hung straight down whatever the blade's direction. The handle's arch rises 0.35 above foot,
    // so its top lies 0.01 above the hand's point.
    const Vec foot = t.hand - up * 0.34f;
    const Surface wicker = [c = t.w.handle](float u, float v) {
        // A chequered weave. The count of 26 is even, so the squares still alternate where u
        // closes round the basket; an odd count would set two alike side by side.
        const bool over = (int(u * 26) + int(v * 7)) % 2;
        return Finish{c * (over ? 1.1f : 0.68f), 0.15f};
    };
    // After the rim at 0.17 the outline turns inward and down to 0.15, a lid for the flowers to
    // lie on.
    t.bowl(foot, {{0, 0.001f}, {0, 0.10f}, {0.08f, 0.145f}, {0.15f, 0.155f}, {0.17f, 0.150f}, {0.15f, 0.001f}}, wicker);
    std::vector<Vec> arch;
    for (int i = 0; i <= 8; ++i) {
        const float a = pi * float(i) / 8;
        arch.push_back(foot + Vec{0.145f * std::cos(a), 0.16f + 0.19f * std::sin(a), 0});
    }
    t.s.limb(arch, std::vector<float>(arch.size(), 0.012f), wicker);
    const Colour colours[] = {t.w.steel, {1, 0.96f, 0.90f}, {1, 0.78f, 0.22f}, {0.96f, 0.42f, 0.52f}};
    for (int i = 0; i < 11; ++i) {
        // A turn of 2.4 radians, about 137.5 degrees, with a distance growing as the square root
        // spreads the flowers evenly. The heap is domed: the first is at height 0.205, the last,
        // 0.108 out, at about 0.173.
        const float a = 2.4f * float(i), out = 0.034f * std::sqrt(float(i));
        t.blossom(foot + Vec{out * std::cos(a), 0.205f - 0.30f * out, out * std::sin(a)}, 0.042f, colours[i % 4]);
    }
}

/// Wares on a board: ingots and jars.
void tray(Bench& t) {
    const Vec middle = t.hand + Vec{-0.08f, 0.045f, 0.06f};
    // The outline goes up to the rim at 0.035 and back in to a floor at 0.020, leaving a raised
    // edge.
    t.s.tube({{middle, {0.001f, 0, 0}, {0, 0, 0.001f}},
              {middle, {0.21f, 0, 0}, {0, 0, 0.13f}},
              {middle + up * 0.035f, {0.23f, 0, 0}, {0, 0, 0.15f}},
              {middle + up * 0.020f, {0.20f, 0, 0}, {0, 0, 0.12f}},
              {middle + up * 0.020f, {0.001f, 0, 0}, {0, 0, 0.001f}}},
             t.wood(), 24);
    const Surface gold = plain(t.w.steel, 0.85f, 0.1f);
    for (int i = 0; i < 3; ++i) {
        // The second ingot lies higher, between and on top of the other two.
        const Vec at = middle + Vec{-0.10f + 0.08f * float(i), i == 1 ? 0.10f : 0.05f, 0.03f};
        t.s.limb({at + Vec{-0.050f, 0.022f, 0}, at, at + Vec{0.050f, 0.022f, 0}}, {0.016f, 0.032f, 0.016f}, gold);
    }
    // The jar stands at 0.02, the height of the tray's floor; its mouth comes to 0.16, where the
    // stopper sits.
    t.bowl(middle + Vec{0.12f, 0.02f, 0},
           {{0, 0.03f}, {0.06f, 0.052f}, {0.10f, 0.040f}, {0.12f, 0.022f}, {0.14f, 0.030f}},
           plain({0.28f, 0.50f, 0.72f}, 0.8f));
    t.s.ball(middle + Vec{0.12f, 0.165f, 0}, Vec{1, 1, 1} * 0.026f, plain({0.80f, 0.14f, 0.10f}, 0.2f));
}

/// On a rod, so that its light goes ahead.
void lantern(Bench& t) {
    t.pole(-0.12f, 0.40f, 0.012f);
    // The vessel is 0.26 high and its foot is 0.34 below the hook, so its top meets the cord's end
    // at 0.08. Changing one of these means changing the others.
    const Vec hook = t.at(0.40f), foot = hook - up * 0.34f;
    t.s.limb({hook, hook - up * 0.08f}, {0.006f, 0.006f}, plain(t.w.handle, 0.5f));
    t.bowl(foot,
           {{0, 0.035f},
            {0.02f, 0.060f},
            {0.08f, 0.098f},
            {0.14f, 0.104f},
            {0.20f, 0.088f},
            {0.25f, 0.050f},
            {0.26f, 0.02f}},
           [=, c = t.w.steel, trim = t.w.handle](float u, float v) {
               if (v < 0.10f || v > 0.90f) return Finish{trim, 0.7f};
               // The sine passes zero six times round the lantern, which gives six darker ribs.
               return Finish{c * (std::abs(std::sin(u * 6 * pi)) < 0.14f ? 0.75f : 1.f), 0.1f, 0.55f};
           });
    t.s.limb({foot, foot - up * 0.13f}, {0.010f, 0.020f}, plain({0.86f, 0.16f, 0.14f}));
}

void fan(Bench& t) {
    constexpr int ribs = 11;
    // flat is square to the tool and to face, so ribs turned between along and flat open like a
    // fan toward the front. The blade must not point along face.
    const Vec face = Vec{0, 0.25f, 1}.unit(), flat = t.along.cross(face).unit();
    for (int i = 0; i < ribs; ++i) {
        // Runs from -1.25 through 0 at the sixth rib to 1.25 radians, an opening of about 143
        // degrees.
        const float a = 1.25f * (2 * float(i) / (ribs - 1) - 1);
        const Vec way = t.along * std::cos(a) + flat * std::sin(a);
        t.s.leaf({t.hand, t.hand + way * 0.16f, t.hand + way * 0.30f}, {0.010f, 0.030f, 0.048f}, face,
                 [c = i % 2 ? t.w.steel : t.w.steel * 0.86f, trim = t.w.handle](float, float v) {
                     return v > 0.86f || v < 0.3f ? Finish{trim, 0.4f} : Finish{c, 0.1f, 0.05f};
                 });
    }
}

/// A horsetail on a handle of jade and gold, as masters of the Way carry one: it rises, bows and falls.
void whisk(Bench& t) {
    const Surface gold = plain(t.w.handle, 0.85f);
    // The side to which the tail falls: the handle's lean, laid flat. For along = (0, 1, 0) the
    // small shift gives (-1, 0, 0) where there would be no direction at all.
    const Vec aside = Vec{t.along.x - 0.02f, 0, t.along.z}.unit();  // also from an upright handle
    t.s.limb({t.at(-0.26f), t.at(0.12f), t.at(0.26f)}, {0.016f, 0.017f, 0.020f},
             [=, jade = Colour{0.42f, 0.74f, 0.58f}, gilt = t.w.handle](float, float v) {
                 // 9.4 is nearly three times pi, so the gilt bands fall at both ends and at each
                 // third of the handle.
                 return std::abs(std::sin(v * 9.4f)) < 0.18f ? Finish{gilt, 0.85f} : Finish{jade, 0.7f};
             });
    t.s.ball(t.at(0.29f), Vec{1, 1, 1} * 0.040f, gold);
    t.s.ball(t.at(-0.27f), Vec{1, 1, 1} * 0.024f, gold);
    const Vec root = t.at(0.31f), across = up.cross(aside);
    for (int i = 0; i < 34; ++i) {
        const float k = 2 * chance(i, 1) - 1, far = 0.20f + 0.10f * chance(i, 2), falls = 0.62f + 0.16f * chance(i, 3);
        const auto strand = [&](float out, float high) {
            // k belongs to the whole strand, so it keeps to one side. The sideways spread grows
            // from nothing at the root and is full from out = 0.625 onward.
            return root + aside * (far * out) + across * (0.085f * k * std::min(1.f, 1.6f * out)) + up * high;
        };
        // With falls = 0.70 the heights above the root are 0.075, 0.03, -0.21 and -0.70: a short
        // rise, a bow and a long drop.
        t.s.limb({root, strand(0.28f, 0.075f), strand(0.66f, 0.03f), strand(0.95f, -0.30f * falls),
                  strand(1.05f + 0.05f * k, -falls)},
                 {0.014f, 0.016f, 0.017f, 0.014f, 0.002f},
                 plain(t.w.steel * (0.80f + 0.20f * chance(i, 4)), 0.25f, 0.06f));
    }
    t.s.limb({t.at(-0.28f), t.at(-0.28f) - up * 0.20f}, {0.007f, 0.014f}, plain({0.80f, 0.14f, 0.10f}, 0.2f));
}

/// A bowl in the left hand, a pestle in the right one.
void mortar(Bench& t) {
    const Vec foot = t.b.hand[1] + Vec{-0.07f, 0.01f, 0.05f};
    t.bowl(
        foot,
        {{0, 0.001f}, {0, 0.055f}, {0.03f, 0.060f}, {0.08f, 0.105f}, {0.15f, 0.125f}, {0.16f, 0.115f}, {0.13f, 0.001f}},
        [c = t.w.steel, herbs = t.w.handle](float, float v) {
            // Past the rim the outline turns inward to 0.13, and v above 0.9 paints the end of it
            // as herbs.
            return v > 0.9f                      ? Finish{herbs}
                   : std::abs(v - 0.66f) < 0.05f ? Finish{{0.25f, 0.45f, 0.75f}, 0.6f}
                                                 : Finish{c, 0.6f};
        });
    // The pestle's end is at 0.12, just under the herbs' middle at 0.13, so it looks pressed into
    // them.
    const Vec end = foot + up * 0.12f;
    // The pestle is aimed by the line from bowl to right hand, not by the blade, and goes 0.08
    // beyond the hand.
    t.s.limb({t.hand + (t.hand - end).unit() * 0.08f, t.hand, end}, {0.024f, 0.018f, 0.026f},
             plain(t.w.steel * 0.9f, 0.6f));
}

}  // namespace

Sculpture toolOf(const Weapon& w, const Pose& pose) {
    // The blade is brought to unit length here, as the bench's measures and directions depend on
    // it; it must not be zero. Members left out take their defaults, worked out from those given.
    Bench bench{.w = w, .b = Bones(pose, w.female), .along = pose.blade.unit()};
    switch (w.kind) {
        case Weapon::Kind::Hammer:
            hammer(bench);
            break;
        case Weapon::Kind::Spear:
            spear(bench);
            break;
        case Weapon::Kind::Broom:
            broom(bench);
            break;
        case Weapon::Kind::Cane:
            cane(bench);
            break;
        case Weapon::Kind::Scroll:
            scroll(bench);
            break;
        case Weapon::Kind::Book:
            book(bench);
            break;
        case Weapon::Kind::Posy:
            posy(bench);
            break;
        case Weapon::Kind::Basket:
            basket(bench);
            break;
        case Weapon::Kind::Tray:
            tray(bench);
            break;
        case Weapon::Kind::Lantern:
            lantern(bench);
            break;
        case Weapon::Kind::Fan:
            fan(bench);
            break;
        case Weapon::Kind::Whisk:
            whisk(bench);
            break;
        // A kind without a case of its own gets the mortar, so a new tool must be added above.
        default:
            mortar(bench);
    }
    // A member of a local object isn't moved by a plain return, so without std::move the whole
    // sculpture would be copied.
    return std::move(bench.s);
}

}  // namespace art
