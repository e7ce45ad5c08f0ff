// What an event is about, on a table of lacquer before silk.
#include "art/sheets/kinds/StillLife.h"

#include <cairo.h>

#include <array>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/studio/Props.h"

namespace art {
namespace {

using namespace studio;

// The silk around most caskets, and also the thread of the clouds that layTable weaves into its
// backdrop.
constexpr Colour kGoldSilk{0.98f, 0.76f, 0.34f};

// An unknown or empty name gives red, so the entry "red" has to stay in the table: at would throw
// without it.
Colour clothOf(const std::string& name) {
    static const std::map<std::string, Colour> all = {{"red", {0.46f, 0.05f, 0.045f}},
                                                      {"gold", {0.42f, 0.21f, 0.055f}},
                                                      {"violet", {0.27f, 0.10f, 0.38f}},
                                                      {"green", {0.10f, 0.42f, 0.26f}},
                                                      {"blue", {0.10f, 0.24f, 0.56f}}};
    const auto it = all.find(name);
    return it == all.end() ? all.at("red") : it->second;
}

/// Up to two letters, as things bear them.
Writing written(const std::string& text, int count = 1) {
    // The text is drawn once, on 96 by 96 pixels for each letter counted. The function returned
    // owns the ink and looks it up, so it outlives the canvas. v counts upward while rows count
    // downward, hence 1 - v, and the limit of 0.5 makes a hard yes or no of the soft edges.
    constexpr int kSize = 96;
    const Canvas c(kSize * count, kSize, 1);
    return [ink = c.text(text, 0, 0, c.w(), c.h())](float u, float v) {
        return ink.safe(int(u * float(ink.w)), int((1 - v) * float(ink.h))) > 0.5f;
    };
}

/// The nearest in the middle, the others farther and farther off.
void addRiverLamps(Body& b, Vec at, float size, int others = 12) {
    const Body pink = riverLamp({0.98f, 0.34f, 0.46f}), gold = riverLamp({1, 0.62f, 0.22f});
    b.add(pink, Place::of(at, 1.05f * size, 0.2f));
    // Lamps come in pairs, left and right, and i / 2 is the row: twelve make rows 0 to 5, each
    // 0.85 farther back and 0.62 farther out, with some chance added. Those whose i divides by 3
    // are gold. size scales the lamps but not the distances between them.
    for (int i = 0; i < others; ++i) {
        const float side = i % 2 ? 1.f : -1.f, far = float(i / 2);
        b.add(i % 3 ? pink : gold, Place::of(at + Vec{side * (1.15f + 0.62f * far + 0.3f * chance(i, 5)), 0,
                                                      -0.25f - 0.85f * far + 0.9f * (chance(i, 6) - 0.5f)},
                                             0.66f * size, float(i)));
    }
}

/// Ink of a landscape: footsteps lead from a river past hills and a pagoda to a chest of gold.
Picture wayToTreasure() {
    // Painted from far to near: pale hills, dark hills, river, pagoda, footsteps and at last the
    // chest, so what is nearer covers what is behind it.
    constexpr int kWide = 160, kHigh = 124;
    const Tint ink{0x2a2018u};
    Canvas c(kWide, kHigh, 1);
    // A peak is given as the x of its top, half its width and its height. Its colour fades to an
    // opacity of 0.12, so the hills melt away instead of ending in a hard line.
    const auto range = [&](float foot, std::initializer_list<std::array<float, 3>> peaks, Tint wash) {
        for (const auto& [x, wide, high] : peaks) {
            const Mask hill = c.shape([&](cairo_t* k) {
                cairo_move_to(k, x - wide, foot);
                cairo_curve_to(k, x - 0.45f * wide, foot - 0.2f * high, x - 0.35f * wide, foot - high, x, foot - high);
                cairo_curve_to(k, x + 0.4f * wide, foot - high, x + 0.4f * wide, foot - 0.25f * high, x + wide, foot);
                cairo_fill(k);
            });
            c.fade(hill, wash, wash.with(0.12f));
        }
    };
    range(62, {{34, 30, 34}, {78, 34, 46}, {118, 30, 30}}, Tint(0x4f6a72, 0.6f));
    range(70, {{16, 26, 44}, {52, 24, 32}, {146, 26, 40}}, Tint(0x24342f, 0.9f));
    const Mask river = c.shape([](cairo_t* k) {  // from the hills, broader as it comes near
        cairo_move_to(k, 84, 60);
        cairo_curve_to(k, 112, 74, 40, 78, 62, 96), cairo_curve_to(k, 74, 106, 52, 116, 44, 124);
        cairo_line_to(k, 4, 124);
        cairo_curve_to(k, 20, 108, 34, 104, 34, 92), cairo_curve_to(k, 34, 74, 92, 72, 84, 60);
        cairo_fill(k);
    });
    c.fill(river, Tint(0x3d8496, 0.85f));
    c.fill(c.shape([&](cairo_t* k) { look::tower(k, 118, 66, 22, 4); }), ink);
    constexpr std::pair<float, float> kSteps[] = {{72, 107}, {79, 101}, {84, 94}, {90, 88}, {97, 84}, {105, 84}};
    // The counter goes up by one with each step and shifts the prints by 2 to either side in turn,
    // like left and right feet.
    for (int i = 0; const auto& [x, y] : kSteps) c.fill(c.ellipse(x, y + (i++ % 2 ? 2.f : -2.f), 3.2f, 2.2f), ink);
    const float x = 113, y = 72;
    const Mask chest = c.shape([&](cairo_t* k) {  // its lid is an arch
        cairo_move_to(k, x + 2, y + 32), cairo_line_to(k, x, y + 12);
        cairo_curve_to(k, x + 2, y - 2, x + 32, y - 2, x + 34, y + 12), cairo_line_to(k, x + 32, y + 32);
        cairo_close_path(k), cairo_fill(k);
    });
    const Tint gold{0xf6b826u};
    c.outline(chest, 2, ink);
    c.fill(chest, Tint(0xb01c12));
    // Multiplying by the chest keeps the gold bands within its outline, so they follow the arch of
    // the lid although they are plain boxes.
    c.fill(chest * (c.box(x, y + 11, 34, 4) + c.box(x + 5, y, 4, 32) + c.box(x + 25, y, 4, 32)), gold);
    c.fill(c.box(x + 12, y + 9, 10, 11, 2), gold);
    return c.finished();
}

/// Little room beside its words.
bool isBanner(const Entry& e) { return e.w > 3 * e.h; }
/// Words have the other side.
bool isBeside(const Entry& e) { return e.number("at", 0.5f) > 0.7f && !isBanner(e); }
// stillOnce sends such an entry to aloneOf, which has neither table nor backdrop. The lay
// functions ask for it where they would otherwise spread things around the main one.
bool isAlone(const Entry& e) { return e.has("bare"); }

// The lay functions share one space: y = 0 is the top of the table, x goes to the right and a
// greater z is nearer the eye. Place::of takes the position, the size and then the turns: around,
// forward and aside, as layRoses names them. With the words beside it the left casket is left out.
void layGift(Body& b, const Entry& e) {
    b.add(casket({0.74f, 0.06f, 0.05f}, kGoldSilk), Place::of({}, 0.92f, 0.45f));
    if (!isBeside(e)) b.add(casket({0.10f, 0.30f, 0.26f}, kGoldSilk), Place::of({-1.05f, 0, -0.30f}, 0.50f, -0.3f));
    b.add(hoard(7, 12, 1.5f, 4), Place::of({1.12f, 0, 0.25f}, 0.34f));
}

void layNewYear(Body& b, const Entry&) {
    b.add(casket({0.78f, 0.52f, 0.14f}, {0.86f, 0.05f, 0.05f}), Place::of({0, 0, -0.1f}, 0.78f, 0.45f));
    // side serves twice, as place and as turn, which makes the two lanterns mirror each other.
    for (const float side : {-1.f, 1.f}) b.add(doorLantern(), Place::of({side * 1.12f, 0, -0.25f}, 0.92f, side));
    b.add(crackers(2.0f), Place::of({0.15f, 0, 0.72f}, 0.9f, 0.12f));
    b.add(hoard(5, 10, 1.2f, 6), Place::of({-1.30f, 0, 0.55f}, 0.26f));
}

// The largest casket stands behind and the smallest, of 0.34, in front at z = 0.72, where it is
// too low to hide the others.
void layPresents(Body& b, const Entry&) {
    b.add(casket({0.74f, 0.06f, 0.05f}, kGoldSilk), Place::of({0, 0, -0.15f}, 0.95f, 0.40f));
    b.add(casket({0.78f, 0.52f, 0.14f}, {0.86f, 0.05f, 0.05f}), Place::of({-1.02f, 0, 0.20f}, 0.58f, -0.35f));
    b.add(casket({0.10f, 0.20f, 0.46f}, kGoldSilk), Place::of({1.02f, 0, 0.10f}, 0.66f, 0.9f));
    b.add(casket({0.05f, 0.34f, 0.24f}, kGoldSilk), Place::of({0.62f, 0, 0.72f}, 0.34f, 0.2f));
}

// The casket is raised by 0.20 so that it rests in the heap and not on the table beneath it.
void layTrove(Body& b, const Entry&) {
    b.add(hoard(70, 50, 4.0f, 9), Place::of({0, 0, 0.05f}, 0.36f));
    b.add(casket({0.07f, 0.09f, 0.16f}, {0.90f, 0.12f, 0.09f}), Place::of({0, 0.20f, 0}, 0.80f, 0.45f, 0.05f));
}

void layIngots(Body& b, const Entry& e) {
    b.add(hoard(150, 60, 3.5f, 2), Place::of({}, isBeside(e) ? 0.33f : 0.42f));
    b.add(hoard(14, 60, 3.2f, 33), Place::of({0, 0, 0.25f}, 0.30f));
}

void layCrown(Body& b, const Entry&) { b.add(crown(), Place::of({0, -0.06f, 0.1f}, 0.98f, 0.34f)); }

void layRoses(Body& b, const Entry&) {
    const Body red = rose({0.82f, 0.04f, 0.09f}), pink = rose({0.96f, 0.42f, 0.52f}, 0.9f),
               white = rose({1, 0.92f, 0.82f}, 0.8f);
    // each turned on its stem before it leans toward whoever looks, its lowest petals on the table
    const auto put = [&](const Body& what, float x, float y, float z, float size, float around, float forward,
                         float aside) {
        // The right-hand Place acts first: the rose turns about its own stem while still upright,
        // then it is leaned, scaled and moved. The other way round, the turn would also swing the
        // direction of the lean, and the flowers would look to different sides.
        b.add(what, Place::of({x, y, z + 0.45f}, size, 0, forward, aside) * Place::of({}, 1, around));
    };
    put(red, 0, 0.46f, 0.30f, 0.80f, 0, 0.62f, 0), put(pink, -0.82f, 0.36f, 0.05f, 0.62f, 1, 0.6f, 0.3f);
    put(pink, 0.84f, 0.36f, 0.05f, 0.62f, 2, 0.6f, -0.3f);
    put(white, 0.46f, 0.74f, -0.50f, 0.56f, 3, 0.6f, -0.1f);
    put(red, -0.46f, 0.74f, -0.50f, 0.58f, 4, 0.6f, 0.1f);
    put(white, -1.42f, 0.25f, 0.10f, 0.42f, 1, 0.6f, 0.4f), put(red, 1.42f, 0.26f, 0.10f, 0.44f, 5, 0.6f, -0.4f);
    const Body fallen = petal({0.86f, 0.08f, 0.12f});
    // Petals lie in a ring from 1.0 to 2.6 around the middle, pressed to 0.6 of that in depth to
    // fit the table. The height of 0.005 lifts them off the surface, since two faces in one plane
    // cannot be told apart when photographed.
    for (int i = 0; i < 16; ++i) {
        const float turn = 2 * pi * chance(i, 31), out = std::lerp(1.0f, 2.6f, chance(i, 32));
        b.add(fallen,
              Place::of({out * std::cos(turn), 0.005f, 0.6f * out * std::sin(turn)},
                        0.26f * (0.8f + 0.4f * chance(i, 33)), 6 * chance(i, 34), 0.2f * (chance(i, 35) - 0.5f)));
    }
}

void layRose(Body& b, const Entry&) {
    b.add(rose({0.86f, 0.04f, 0.09f}), Place::of({0, 0.40f, 0}, 0.95f, 0.4f, 0.55f));
}

void layBouquet(Body& b, const Entry&) {
    b.add(bouquet(3, {0.86f, 0.04f, 0.09f}, {0.05f, 0.30f, 0.22f}), Place::of({0, 0.36f, 0}, 0.64f, 0, 0.35f));
}

void layHeart(Body& b, const Entry&) {
    b.add(heartOfRoses({0.86f, 0.04f, 0.09f}), Place::of({0, 0.57f, 0}, 0.51f, 0, 1.05f));
}

void layShadowBlade(Body& b, const Entry&) { b.add(shadowBlade(), Place::of({0, 0.15f, 0}, 0.55f, 0, -0.33f)); }

void layCasket(Body& b, const Entry& e) {
    b.add(
        e.has("blue") ? casket({0.07f, 0.16f, 0.42f}, {0.90f, 0.12f, 0.09f}) : casket({0.74f, 0.06f, 0.05f}, kGoldSilk),
        Place::of({}, 0.95f, 0.5f));
}

// stillOnce knows "feast" by name and adds the glow and the steam, so whoever renames it in the
// table of things has to change it there too.
void layFeast(Body& b, const Entry&) {
    b.add(feast(), Place::of({}, 0.95f));
    for (const float k : {-1.f, 1.f})
        b.add(wine(written("酒")), Place::of({1.52f * k, 0, -0.92f}, k > 0 ? 0.66f : 0.72f, 0.2f * k));
}

void layHares(Body& b, const Entry&) {
    b.add(hareLantern(), Place::of({-0.25f, 0, 0.1f}, 0.80f, -0.55f));
    b.add(hareLantern(), Place::of({0.95f, 0, -0.35f}, 0.58f, -2.5f));
    b.add(hareLantern(), Place::of({-1.35f, 0, -0.45f}, 0.50f, -0.2f));
}

// In a banner the bowl, the height of its heap and the heap itself grow by the same 1.4, so the
// gold stays in the mouth: 0.41 becomes 0.57 and 0.27 becomes 0.38. The loose pieces in front are
// laid only where nothing else wants the room.
void layBowl(Body& b, const Entry& e) {
    const float near = isBanner(e) ? 1.4f : 1;
    b.add(treasureBowl(), Place::of({}, 0.80f * near));
    b.add(hoard(46, 40, 2.7f, 14), Place::of({0, 0.41f * near, 0}, 0.27f * near));
    if (!isBeside(e) && !isBanner(e) && !isAlone(e)) b.add(hoard(9, 34, 5.2f, 15), Place::of({0, 0, 0.45f}, 0.34f));
}

/// What is paid for, and what one gets.
void layDouble(Body& b, const Entry&) {
    // The heap stands at 0.26 of the plinth's size, which is its top: 0.35 for a size of 1.36. The
    // ingots keep one scale of 0.32 on both sides, so the number and the spread alone show that
    // one gets more than one pays.
    const auto put = [&](float x, float size, int ingots, float wide, uint32_t seed) {
        b.add(plinth(), Place::of({x, 0, 0}, size));
        b.add(hoard(ingots, ingots, wide, seed), Place::of({x, 0.26f * size, 0}, 0.32f));
    };
    put(-1.42f, 0.82f, 9, 1.5f, 21), put(0.92f, 1.36f, 44, 2.9f, 22);
}

void layMap(Body& b, const Entry&) {
    b.add(openScroll(wayToTreasure()), Place::of({-0.05f, 0.34f, -0.2f}, 0.98f, 0.12f, 0.85f));
    b.add(key(), Place::of({-0.35f, 0.02f, 0.72f}, 0.62f, 0.3f));
    b.add(hoard(3, 12, 1.2f, 31), Place::of({0.70f, 0, 0.62f}, 0.26f));
}

/// Who has it rules.
void layCauldron(Body& b, const Entry& e) {
    // An empty or unknown ramp means gold.
    const std::string ramp = e.value("ramp");
    const Colour metal = ramp == "silver"   ? Colour{0.90f, 0.92f, 0.97f}
                         : ramp == "bronze" ? Colour{0.84f, 0.46f, 0.26f}
                                            : gold().colour;
    b.add(plinth(), Place::of({}, 0.82f));
    // The height of 0.21 follows from the plinth of 0.82, at the same 0.26 of its size that
    // layDouble uses. If one changes, the other must too.
    b.add(cauldron(metal), Place::of({0, 0.21f, 0}, 0.94f, 0.3f));
}

void layBounty(Body& b, const Entry&) {
    b.add(notice(written("赏")), Place::of({0, 0, -0.15f}, 0.98f, 0.12f));
    // The swords lean to opposite sides and so cross. They stand 0.20 farther back than the
    // notice, which hides the crossing.
    for (const float k : {-1.f, 1.f}) b.add(sword(), Place::of({0.58f * k, 0.10f, -0.35f}, 0.98f, 0, 0, 0.70f * k));
}

// Only a ripe tree has ingots at its foot; an unripe one gets none, as the first number for hoard
// is 0. lightUpright also looks for "moneytree" and gives it a light of its own.
void layMoneyTree(Body& b, const Entry& e) {
    b.add(moneyTree(e.has("ripe")), Place::of({}, isAlone(e) ? 0.42f : isBanner(e) ? 0.47f : 0.58f));
    b.add(hoard(e.has("ripe") ? 9 : 0, e.has("ripe") ? 60 : 24, 2.4f, 43), Place::of({0, 0, 0.1f}, 0.22f));
}

void laySteps(Body& b, const Entry&) { b.add(steps(), Place::of({-0.08f, 0, 0}, 0.90f, 0.1f)); }

// A banner shows the gate from the front; otherwise it is smaller and turned by 0.42. stillOnce
// knows "gate" by name: at night it lays paving instead of a river and leaves out the town.
void layGate(Body& b, const Entry& e) {
    // seen from one side, its wall leads into the night
    b.add(cityGate(isBanner(e) ? 1.1f : 7.5f, written("咸阳", 2)),
          Place::of({0, 0, -0.6f}, isBanner(e) ? 0.97f : 0.68f, isBanner(e) ? 0 : 0.42f));
}

void layBridge(Body& b, const Entry&) {
    b.add(archBridge(), Place::of({0, 0, -0.6f}));
    addRiverLamps(b, {0.35f, 0, 0.9f}, 0.34f);
}

// k mirrors place and turn of the cymbals and crackers. An entry that stands alone ends with the
// drum.
void layDrum(Body& b, const Entry& e) {
    b.add(greatDrum(written("庆")), Place::of({0, 0, -0.25f}, 0.80f, 0.28f));
    if (isAlone(e)) return;
    for (const float k : {-1.f, 1.f}) {
        b.add(cymbal(), Place::of({k * 1.15f, 0.30f, 0.05f}, 0.62f, -0.25f * k, 1.15f));
        b.add(crackers(1.5f), Place::of({k * 1.55f, 0, 0.62f}, 0.7f, 0.5f * k));
    }
    b.add(hoard(4, 9, 1.1f, 8), Place::of({-0.75f, 0, 0.85f}, 0.24f));
}

void layLanterns(Body& b, const Entry& e) {
    const struct {
        Vec at;
        float size;
    } all[] = {{{0, 1.02f, 0.2f}, 0.74f},       {{-1.50f, 1.16f, -0.6f}, 0.62f}, {{1.50f, 1.16f, -0.6f}, 0.62f},
               {{-2.85f, 1.10f, -1.6f}, 0.60f}, {{2.85f, 1.10f, -1.6f}, 0.60f},  {{-4.4f, 1.3f, -2.8f}, 0.60f},
               {{4.4f, 1.3f, -2.8f}, 0.60f}};
    const Body lantern = palaceLantern();
    // A banner keeps the lanterns within 2 of the middle, which are the first three, and moves the
    // outer two in from 1.50 to 0.90. The others would lie outside so flat a view. Elsewhere the
    // seven hang as listed. The else belongs to the inner if.
    for (const auto& [at, size] : all)
        if (!isBanner(e)) b.add(lantern, Place::of(at, size, 0.3f + 0.5f * at.x));
        else if (std::abs(at.x) < 2) b.add(lantern, Place::of({0.6f * at.x, at.y, at.z}, size, 0.3f + at.x));
    addRiverLamps(b, {0.58f, 0, 0}, 0.42f, isBanner(e) ? 2 : 12);  // none lies below the nearest tassel
}

void layRiverLamps(Body& b, const Entry& e) {
    if (isBanner(e)) addRiverLamps(b, {0, 0, 0.2f}, 0.85f, 0), addRiverLamps(b, {-0.95f, 0, -0.9f}, 0.55f, 0);
    else addRiverLamps(b, {0, 0, 0.35f}, 1);
}

void laySkyGifts(Body& b, const Entry& e) {
    const Body lantern = skyLantern();
    const struct {
        Vec at;
        float size;
        Colour box, silk;
    } all[] = {{{0, 1.16f, 0}, 0.66f, {0.74f, 0.06f, 0.05f}, kGoldSilk},
               {{-1.20f, 1.22f, -0.7f}, 0.58f, {0.10f, 0.30f, 0.26f}, kGoldSilk},
               {{1.20f, 1.27f, -0.6f}, 0.56f, {0.10f, 0.20f, 0.46f}, kGoldSilk}};
    for (const auto& [at, size, box, silk] : all) {
        // With words on the other side, the left lantern is left out together with its casket and
        // cords.
        if (isBeside(e) && at.x < 0) continue;
        b.add(lantern, Place::of(at, size, at.x));
        // The casket hangs 1.45 lantern sizes lower, so it stays in proportion: under the middle
        // one, at 1.16 with size 0.66, it comes to about 0.20.
        b.add(casket(box, silk), Place::of(at - Vec{0, 1.45f * size, 0}, 0.56f * size, 0.5f + at.x));
        // Two cords run from the lantern's rim inward to the casket. The material needs studio::
        // in front, because the array named all in this function hides the function of that name.
        for (const float k : {-1.f, 1.f})
            b.tube(
                {at + Vec{0.26f * k, -0.42f, 0} * size, at + Vec{0.12f * k, -0.92f, 0} * size},
                [](float) { return 0.006f; }, studio::all(gold()), 6);
    }
    // Nine small ones far behind. Beside words they keep to x from -1 to 2, otherwise they spread
    // from -5 to 5.
    for (int i = 0; i < 9; ++i)
        b.add(lantern, Place::of({isBeside(e) ? 3 * chance(i, 7) - 1 : 5 * (2 * chance(i, 7) - 1),
                                  0.9f + 1.5f * chance(i, 8), -2.5f - 2 * chance(i, 9)},
                                 0.42f));
}

/// Lanterns, the far ones small.
void layHundred(Body& b, const Entry&) {
    const Body lantern = skyLantern();
    for (int i = 0; i < 100; ++i) {
        // The power of 0.7 pushes the lanterns toward the distance: a chance of 0.5 gives a depth
        // of 10.5 and not 8.5. As the view widens with depth, so do the ranges of across and
        // height, which keeps the far ones from crowding in the middle.
        const float deep = 17 * std::pow(chance(i, 41), 0.7f), across = (3.4f + 0.62f * deep) * (2 * chance(i, 42) - 1);
        b.add(lantern,
              Place::of({across, 0.35f + (1.5f + 0.26f * deep) * chance(i, 43), 0.4f - deep}, 0.36f, float(i)));
    }
    addRiverLamps(b, {0.9f, 0, 0.2f}, 0.40f, 10);
}

void layWine(Body& b, const Entry&) {
    b.add(wine(written("酒")), Place::of({0, 0, -0.15f}, 0.95f));
    b.add(wineCup(), Place::of({-0.72f, 0, 0.45f}, 0.80f)), b.add(wineCup(), Place::of({0.68f, 0, 0.52f}, 0.80f));
}

void layAbacus(Body& b, const Entry&) {
    b.add(abacus(), Place::of({0, 0.50f, -0.1f}, 0.86f, 0.22f, -0.25f));
    b.add(hoard(6, 16, 1.7f, 5), Place::of({0.55f, 0, 0.62f}, 0.30f));
    b.add(hoard(3, 12, 1.3f, 12), Place::of({-0.75f, 0, 0.62f}, 0.30f));
}

/// Two heaps with room for an offer between them.
void layMoney(Body& b, const Entry&) {
    // The two heaps have different seeds, so they are not the same pile twice.
    for (const float k : {-1.f, 1.f}) b.add(hoard(60, 50, 2.6f, k > 0 ? 3 : 5), Place::of({2.55f * k, 0, 0.2f}, 0.40f));
    b.add(hoard(0, 40, 4.6f, 7), Place::of({0, 0, 0.9f}, 0.40f));
}

/// What lies there, as wide as two and high as one, its foot at 0.
Body things(const Entry& e) {
    // Maps the value of "of" to the function that lays it out. They share one signature so that
    // they fit the table, which is why some take an entry they do not use. A new still life needs
    // its function and a line here.
    static const std::map<std::string, void (*)(Body&, const Entry&)> all = {{"gift", layGift},
                                                                             {"newyear", layNewYear},
                                                                             {"presents", layPresents},
                                                                             {"trove", layTrove},
                                                                             {"ingots", layIngots},
                                                                             {"crown", layCrown},
                                                                             {"roses", layRoses},
                                                                             {"rose", layRose},
                                                                             {"bouquet", layBouquet},
                                                                             {"heart", layHeart},
                                                                             {"shadowblade", layShadowBlade},
                                                                             {"casket", layCasket},
                                                                             {"feast", layFeast},
                                                                             {"hares", layHares},
                                                                             {"bowl", layBowl},
                                                                             {"double", layDouble},
                                                                             {"map", layMap},
                                                                             {"cauldron", layCauldron},
                                                                             {"bounty", layBounty},
                                                                             {"moneytree", layMoneyTree},
                                                                             {"steps", laySteps},
                                                                             {"gate", layGate},
                                                                             {"bridge", layBridge},
                                                                             {"drum", layDrum},
                                                                             {"lanterns", layLanterns},
                                                                             {"riverlamps", layRiverLamps},
                                                                             {"skygifts", laySkyGifts},
                                                                             {"hundred", layHundred},
                                                                             {"wine", layWine},
                                                                             {"abacus", layAbacus},
                                                                             {"money", layMoney}};
    // A name that is not in the table is handed to missing, and the body stays empty.
    Body b;
    if (const auto it = all.find(e.value("of")); it != all.end()) it->second(b, e);
    else missing("still life " + e.value("of"));
    return b;
}

/// Lacquer, and silk behind it, gathered to folds.
void layTable(Body& b, Colour silk) {
    // A box is given by its middle and half its size: -0.05 plus 0.05 puts the top at y = 0, where
    // the lay functions expect it.
    b.box({0, -0.05f, 0}, {17, 0.05f, 3.6f}, 0.02f, [](float, float) {
        return Stuff{Colour{0.15f, 0.035f, 0.03f}, 0.17f};
    });
    // The many columns are for the folds: 1200 over a width of 34 leave about 30 for the narrowest
    // wave, and fewer would make it angular. The silk starts at y = -1, below the table top, so no
    // gap shows where the two meet. Its folds are deepest at the bottom.
    b.sheet(
        1200, 24,
        [](float u, float v) {
            const float x = 34 * (u - 0.5f),
                        fold = std::sin(3.1f * x + 0.8f * std::sin(1.3f * x)) + 0.4f * std::sin(7.3f * x);
            return Vec{x, -1 + 6.5f * v, -2.7f + 0.20f * fold * (1.1f - 0.4f * v)};
        },
        [=](float u, float v) {
            // The pattern is a light one: 12 parts of gold in 100 where there is a cloud, the
            // plain silk elsewhere.
            const bool cloud = clouds(u, v, 87, 15) > 0.5f;
            return Stuff{cloud ? mixed(silk, kGoldSilk, 0.12f) : silk, 0.55f};
        });
}

/// A city on the far shore, as wide as it is seen.
void layTown(Body& b, float from, float to) {
    constexpr float kShore = -14;
    // The index is one less than the number given to townHouse, so the choice further down has to
    // stay between 0 and 2.
    const Body houses[] = {townHouse(1), townHouse(2), townHouse(3)};
    b.box({(from + to) / 2, 0.13f, kShore}, {(to - from) / 2 + 4, 0.13f, 0.9f}, 0.02f,
          all({{0.40f, 0.36f, 0.36f}, 0.8f}));
    int i = 0;
    // The row starts before from and ends after to, so it is not seen to stop at the border of the
    // picture. x grows by the size of the house just set, which is at least 1.15, so the loop
    // comes to an end.
    for (float x = from - 1; x < to + 2; ++i) {
        // Mixes the heights without a visible rhythm: i from 0 to 6 gives 0, 1, 2, 1, 0, 2, 2. The
        // last term is 1 only when i % 3 is 2, and such an i never brings the sum above 2.
        const int floors = i % 4 == 2 ? 2 : i % 2 + i % 3 / 2;
        const float size = 1.15f + 0.55f * chance(i, 78);
        // Every other house stands 1.6 farther back, and they sink 0.02 into the bank, whose top
        // is at 0.26.
        b.add(houses[floors],
              Place::of({x, 0.24f, kShore - 0.9f - 1.6f * float(i % 2)}, size, 0.5f * chance(i, 79) - 0.25f));
        x += size * (1.75f + 0.5f * chance(i, 80));
    }
}

/// A river at night, or a square of wet stone; where it ends the sky begins.
void layNight(Body& b, Colour dye, bool isPaved) {
    b.sheet(
        500, 900,
        [=](float u, float v) {
            // The square of v puts the rows close together near the eye, where ripples and joints
            // are seen large, and far apart in the distance. z runs from 5 down to -29.
            const float x = 60 * (u - 0.5f), z = 5 - 34 * v * v;
            return Vec{x, isPaved ? 0 : 0.0013f * layeredNoise(2.3f * x, 5 * z, 2, 402), z};
        },
        [=](float u, float v) {
            // The ground turns transparent over its last sixth of v, from z of about -19 on. The
            // sky that stillOnce paints first shows through there, so no hard edge is left.
            const float ends = std::clamp(6 * (1 - v), 0.f, 1.f);
            if (!isPaved) return Stuff{dye * 0.16f, 0.17f, false, 0, 0, 0, ends};
            // Counts in stones, 0.5 wide and 0.34 deep, and shifts every second row by half a
            // stone, as in a brick wall.
            const float z = 34 * v * v / 0.34f, x = 60 * u / 0.5f + 0.5f * std::fmod(std::floor(z), 2.f);
            // remainder gives the distance to the nearest whole number, on either side of the
            // joint. The two limits differ because the stones are not square: 0.03 of 0.5 and 0.05
            // of 0.34 are nearly the same width.
            const bool joint = std::abs(std::remainder(x, 1.f)) < 0.03f || std::abs(std::remainder(z, 1.f)) < 0.05f;
            // The whole parts number the stone, so its shade is the same all over it. A row has
            // some 120 stones, and with 300 per row no two share a number.
            const float worn = 0.8f + 0.3f * chance(int(x) + 300 * int(z), 9);
            return Stuff{
                Colour{0.30f, 0.25f, 0.28f} * (joint ? 0.5f : worn), joint ? 0.6f : 0.22f, false, 0, 0, 0, ends};
        });
}

// x is a share of the picture's width, y and the radius r are shares of its height, so a firework
// stays round in any format.
struct Firework {
    float x, y, r;
    uint32_t colour;
};
constexpr Firework kFireworks[] = {{0.14f, 0.22f, 0.30f, 0xff4a5c}, {0.33f, 0.13f, 0.17f, 0x58c8ff},
                                   {0.84f, 0.20f, 0.32f, 0xffb030}, {0.66f, 0.12f, 0.19f, 0xd878ff},
                                   {0.97f, 0.40f, 0.16f, 0x70f0b0}, {0.02f, 0.44f, 0.15f, 0xffd070}};

/// Sparks fly to all sides, each with its trail, and sink as they fade.
void burst(Canvas& c, const Firework& it, int seed) {
    const float x0 = it.x * c.w(), y0 = it.y * c.h(), r = it.r * c.h();
    const Tint colour(it.colour);
    c.spot(x0, y0, r * 1.7f, colour.with(0.30f)), c.spot(x0, y0, r * 0.5f, Tint(0xfff0d8, 0.35f));
    for (int i = 0; i < 150; ++i) {
        // A height drawn evenly from -1 to 1 with an even turn spreads the sparks evenly over a
        // ball; flat is the radius of the ball at that height. Every third spark flies only 0.62
        // as far, which makes a second shell inside.
        const float up = 2 * chance(i, seed) - 1, turn = 2 * pi * chance(i, seed + 1), flat = std::sqrt(1 - up * up),
                    far = r * (i % 3 ? 1 : 0.62f) * (0.92f + 0.12f * chance(i, seed + 2));
        // The step is 0.9 units of the picture, whatever the size, so the spots join into a line.
        // A far of 100 takes 78 of them.
        for (float t = 0.30f; t <= 1; t += 0.9f / far) {
            // The fall grows with the square of t, which bends the trails. Their light grows with
            // the cube, so they are faint near the middle, and sparks flying toward or away from
            // the eye, with a small flat, are dimmer.
            const float x = x0 + far * t * flat * std::cos(turn), y = y0 + far * t * up + 0.16f * r * t * t;
            const float light = std::pow(t, 3.f) * (0.35f + 0.65f * flat);
            c.spot(x, y, 0.9f + 0.7f * t, mix(colour, Tint(0xfff4e0), 0.55f * t * t).with(0.75f * light));
        }
        c.spot(x0 + far * flat * std::cos(turn), y0 + far * up + 0.16f * r, 2.6f, Tint(0xfff8ea, 0.75f));
    }
}

/// A sky over hills, lighter where the city shines.
void paintNight(Canvas& c, Colour dye, float shore) {
    // The three tints come from the dye, but the lowest has a fixed warm share added, so the
    // horizon glows even under a dark dye.
    const Tint high{0.16f * dye.r, 0.16f * dye.g, 0.24f * dye.b}, middle{0.5f * dye.r, 0.45f * dye.g, 0.7f * dye.b},
        low{0.62f * dye.r + 0.24f, 0.5f * dye.g + 0.12f, 0.55f * dye.b + 0.05f};
    // Hills are measured by at least 0.26 of the width. By the height alone they would be almost
    // flat in a banner.
    const float w = c.w(), tall = std::max(c.h(), 0.26f * w);
    c.paint([&](float x, float y) {
        // t is 0 at the top and 1 at the shore; the noise bends the bands into clouds. The colour
        // goes from high to middle up to 0.6 and then on to low, and both halves give middle at
        // 0.6.
        const float t = std::clamp(y / shore + 0.30f * layeredNoise(x / 210, y / 44, 5, 401), 0.f, 1.f);
        Tint sky = t < 0.6f ? mix(high, middle, t / 0.6f) : mix(middle, low, (t - 0.6f) / 0.4f);
        for (int range = 0; range < 2; ++range) {
            // The first range is the farther and higher one, and the second is laid over it.
            // Clamping y - top to between 0 and 1 makes an edge one unit soft, and the mist draws
            // the foot of a range toward the light of the horizon.
            const float far = float(range), top = shore - tall * (0.20f - 0.07f * far +
                                                                  0.16f * layeredNoise(x / tall * (2.2f + far), 2.7f, 5,
                                                                                       403 + uint32_t(range)));
            const float mist = std::clamp((y - top) / (0.22f * tall), 0.f, 1.f);
            sky = mix(sky, mix(mix(high, low, 0.30f - 0.12f * far), low, 0.75f * mist), std::clamp(y - top, 0.f, 1.f));
        }
        return sky;
    });
    for (int i = 0; i < 90; ++i)
        c.spot(w * chance(i, 75), shore * 0.5f * chance(i, 76), 0.8f + chance(i, 77), Tint(0xdfe6ff, 0.6f));
}

/// The air shines around lamps.
void bloom(Canvas& c, const Picture& photo) {
    // The mask has the size of the photo, and its values are set by the same index, so the canvas
    // must match the photo in size as well, as it does in stillOnce.
    Mask bright(photo.w, photo.h);
    for (size_t i = 0; i < photo.px.size(); ++i) {
        const auto& p = photo.px[i];
        const float light = (0.45f * float(p.r) + 0.45f * float(p.g) + 0.1f * float(p.b)) / 255;
        // Light below 0.62 adds nothing and from about 0.95 it counts in full; 0.8 gives 0.54.
        // Multiplying by the opacity keeps empty parts of the photo from shining.
        bright.v[i] = std::clamp(3 * (light - 0.62f), 0.f, 1.f) * float(p.a) / 255;
    }
    // A narrow glow close to the lamp and a wide, redder one around it.
    c.glow(bright.blurred(6) * 0.45f, Tint(0xffa858)), c.glow(bright.blurred(26) * 0.9f, Tint(0xff7a30));
}

/// It rises from whatever is served hot, at `x` from a mouth so `wide`.
void steam(Canvas& c, float x, float y, float wide) {
    for (int wisp = 0; wisp < 7; ++wisp) {
        const float from = wide * (chance(wisp, 91) - 0.5f), sway = 5 * chance(wisp, 92);
        // About fifty soft spots overlap to make one wisp. They rise from y almost to the upper
        // edge, spreading and swaying more on the way. The sine is 0 at both ends and highest at t
        // of about 0.3, so the wisp has no visible start or end.
        for (float t = 0; t < 1; t += 0.02f)
            c.spot(x + from * (1 + 0.6f * t) + 0.16f * wide * t * std::sin(7 * t + sway), y * (1 - t * 0.96f),
                   wide * (0.07f + 0.17f * t), Tint(0xfff0dc, 0.085f * std::sin(pi * std::pow(t, 0.6f))));
    }
}

/// A tree's coins hang upright, where a dim room would be all that they mirror.
void lightUpright(const Entry& e, Shot& shot) {
    if (e.value("of") == "moneytree") shot.above = {1.5f, 1.2f, 0.84f}, shot.below = {0.5f, 0.3f, 0.14f};
}

// Lays the scene out, sets the camera, lets night change both, takes the photograph and paints
// sky, glow, steam and dust around it. The camera has to be final before the photograph, and the
// sky has to be painted before the photo is laid over it.
Picture stillOnce(const Entry& e) {
    // Half as large again in both directions: an entry of 200 by 100 gives a picture of 300 by
    // 150. hoardOf does the same.
    if (e.has("bare")) return aloneOf(e, e.w * 3 / 2, e.h * 3 / 2);
    Body b;
    const float size = e.number("size", 100) / 100;
    b.add(things(e), Place::of({0, 0, 2.16f * (size - 1)}, size));  // smaller things stand farther back: in the middle
    // By day this dyes the drapery; at night the same colour tints the water, the sky and the
    // light in the air.
    const Colour silk = clothOf(e.word(0));
    const bool isNight = e.has("night"), isServed = e.value("of") == "feast";
    const bool low = isBanner(e), isPaved = e.value("of") == "gate";
    // Lens and down are made for a height of 372. A picture twice as high gets a lens twice as
    // wide, so things keep their size in pixels and more is seen around them; down becomes 0.18,
    // which is the same 134 pixels from the top. A banner has fixed values instead.
    Shot shot{.w = e.w,
              .h = e.h,
              .eye = {0, 1.75f, 5.4f},
              .at = {0, 0.50f, 0},
              .lens = low ? 0.17f : 0.235f * float(e.h) / 372,
              .across = e.number("at", 0.5f),
              .down = low ? e.number("down", 0.5f) : e.number("down", 0.36f) * 372 / float(e.h),
              .rays = int(e.number("rays", 20))};
    // Has to come before the night, which sets its own light from above and below over this one.
    lightUpright(e, shot);
    if (isNight) layNight(b, silk, isPaved);
    else layTable(b, silk);
    if (isNight && !isPaved) {
        constexpr float kFar = 21;
        // The width that the camera sees at a distance of 21, roughly where the houses stand.
        // across is the place of x = 0 in the picture, so that share of the width lies to the
        // left: at 0.7 the town runs from -0.7 to 0.3 of it.
        const float wide = 2 * kFar * shot.lens * float(e.w) / float(e.h);
        layTown(b, -wide * shot.across, wide * (1 - shot.across));
    }
    if (isNight) {  // seen from near the ground
        for (Lamp& lamp : shot.lamps) lamp.light = lamp.light * 0.45f;
        shot.eye.y = 0.66f, shot.above = silk * 0.30f, shot.below = silk * 0.12f;
        shot.down = low ? 0.62f : e.number("down", 0.44f) * 372 / float(e.h);
    }
    const Picture photo = photograph(b, shot);
    Canvas c(e.w, e.h, 1);
    if (isNight) {
        const float behind = e.value("of") == "gate" && !low ? 0.15f : 0;  // its wall hides all but the roofs
        // The horizon lies a little above the point the camera looks at; a wider lens makes that
        // distance smaller. With a lens of 0.235 and down at 0.44 it comes to 0.376 of the height.
        paintNight(c, silk, c.h() * (shot.down + behind - 0.015f / shot.lens));
        if (e.has("fireworks"))
            for (const Firework& one : kFireworks) burst(c, one, 500 + int(100 * one.x));
    }
    c.picture(photo, 0, 0, c.w(), c.h());
    if (isNight || isServed) bloom(c, photo);
    if (isServed) steam(c, c.w() * shot.across, 0.22f * c.h(), 0.13f * c.w());
    const float mx = c.w() * shot.across, my = c.h() * shot.down;
    // Distances are measured against the height, wider across than down, so the light is an oval
    // around the things. Nothing is darkened up to a distance of 0.50; beyond it the shade grows
    // up to its limit.
    c.paint([&](float x, float y) {  // the room is lit where it stands
        const float far = std::hypot((x - mx) / (c.h() * 1.25f), (y - my) / (c.h() * 0.85f));
        return Tint(0x0c0504, std::clamp(0.70f * (far - 0.50f), 0.f, isNight && shot.across > 0.7f ? 0.80f : 0.55f));
    });
    // One grain for every 18 units of width, so 360 gets 20. They come after the shade, which
    // would dull them.
    for (int i = 0; i < int(c.w() / 18); ++i) {  // golden dust in the air
        const float x = c.w() * chance(i, 61), y = c.h() * 0.75f * chance(i, 62), r = 0.7f + 1.3f * chance(i, 63);
        c.spot(x, y, r * 4, Tint(0xffc860, 0.16f)), c.spot(x, y, r, Tint(0xfff0c0, 0.6f));
    }
    return c.finished();
}

Painted still(const Entry& e) {
    // The key has to hold whatever stillOnce reads, here the size, the words and the values.
    // Anything else that came to affect the picture would have to be added, or once could return a
    // picture made for another entry.
    std::string key = "still " + std::to_string(e.w) + "x" + std::to_string(e.h);
    for (const std::string& word : e.words) key += " " + word;
    for (const auto& [name, value] : e.values) key += " " + name + "=" + value;
    return {once(key, [&] { return stillOnce(e); }), {}};
}

}  // namespace

// Only the things, without table, backdrop or sky. eye and lens are given in hundredths, so 200
// and 19 mean 2.0 and 0.19. The lay functions still judge the format by the entry's own size, not
// by w and h.
Picture aloneOf(const Entry& e, int w, int h) {
    Shot shot{.w = w,
              .h = h,
              .eye = {0, e.number("eye", 200) / 100, 4.4f},
              .at = {0, 0.5f, 0},
              .lens = e.number("lens", 19) / 100,
              .rays = int(e.number("rays", 48))};
    lightUpright(e, shot);
    return photograph(things(e), shot);
}

Painted hoardOf(int rank, int w, int h) {
    static constexpr int kIngots[] = {1, 2, 4, 7, 12, 18, 26, 38, 54, 76, 110};
    const int count = kIngots[std::clamp(rank, 1, 11) - 1];
    // The spread grows more slowly than the number, so larger heaps also grow higher: 12 ingots
    // get 1.6 and 110 get 3.6.
    const float wide = (rank < 5 ? 1.0f : 0.66f) * std::pow(float(count), 0.36f);
    Body b;
    // Up to rank 3 the ingots are set by hand, the third on top of two others. From rank 4 on
    // hoard piles them up, with a seed that differs by rank.
    if (rank == 1) b.add(ingot(), Place::of({}, 1.5f, 0.25f, 0.15f));
    else if (rank == 2)
        b.add(ingot(), Place::of({-0.58f, 0, -0.1f}, 1.15f, 0.3f, 0.15f)),
            b.add(ingot(), Place::of({0.56f, 0, 0.15f}, 1.15f, -0.25f, 0.15f));
    else if (rank == 3)
        for (const Vec at : {Vec{-0.55f, 0, 0}, Vec{0.55f, 0, 0}, Vec{0, 0.27f, 0.05f}})
            b.add(ingot(), Place::of(at, 1.1f, 0.3f * at.x, 0.15f));
    else b.add(hoard(count, rank < 5 ? 0 : count * 2 / 3, wide, uint32_t(rank) + 3));
    // a quick look tells how near the camera may come; who pays more sees a larger pile
    Shot shot{.w = w / 3, .h = h / 3, .eye = {0, 4.4f, 8.0f}, .at = {0, 0.3f, 0}, .lens = 0.5f, .rays = 4};
    shot.above = {1.15f, 0.92f, 0.66f}, shot.below = {0.30f, 0.17f, 0.08f}, shot.exposure = 1.05f;
    // The small shot with 4 rays is there to find the box that the heap fills. The heap must be
    // seen whole in it, since the final camera is reckoned from that box.
    const Box seen = photograph(b, shot).opaqueBox();
    // The share of the picture to be filled, 0.61 at rank 1 and 0.91 at rank 11, over the share
    // filled now. A heap that takes half the width and less of the height gives 0.61 * 2 = 1.22 at
    // rank 1; the smaller ratio wins, so neither side is cut off.
    const float fill = 0.58f + 0.030f * float(rank),
                nearer = fill * std::min(float(shot.w) / float(seen.w), float(shot.h) / float(seen.h));
    // Coming nearer also enlarges the heap's distance from the middle, so that is moved back by
    // the same factor: a centre at 0.60 with nearer at 1.22 gives 0.378.
    shot.across = 0.5f - nearer * ((float(seen.x) + float(seen.w) / 2) / float(shot.w) - 0.5f);
    shot.down = 0.5f - nearer * ((float(seen.y) + float(seen.h) / 2) / float(shot.h) - 0.5f);
    // Dividing the lens narrows the view and so enlarges the heap. The new size may be set only
    // here, because the lines above still divide by that of the small shot.
    shot.lens /= nearer, shot.w = w * 3 / 2, shot.h = h * 3 / 2, shot.rays = 48;
    return {photograph(b, shot), {}};
}

// Makes an entry with nothing but "of", which is enough because layTrove reads none of it. It does
// not go through once, so a call takes a new photograph.
Picture gifts(int w, int h) {
    return photograph(
        things({.values = {{"of", "trove"}}}),
        {.w = w, .h = h, .eye = {0, 1.75f, 5.4f}, .at = {0, 0.3f, 0}, .lens = 0.42f, .down = 0.55f, .rays = 40});
}

KindTable stillKinds() { return {{"still", still}}; }

}  // namespace art
