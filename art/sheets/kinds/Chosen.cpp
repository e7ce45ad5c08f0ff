// The three heroes among whom a player chooses: photographed to the waist, their features painted by hand.
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Bones.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/paint/Mask.h"
#include "art/sheets/studio/Arms.h"

namespace art {
namespace {

using studio::Body;
using studio::Place;

struct Chosen {
    Pose pose;
    float turn;                                    // of the whole body to the viewer's right
    std::map<std::string, std::string> worn = {};  // besides what people.txt tells
    Colour lamp, behind, sky, earth;               // from his left; the light of his land behind him, and its air
    Colour magic;                                  // of what shines by itself
    float x, y;                                    // the middle of the head, in shares of the picture
    float size;                                    // one unit of the model, in heights of the picture
    float jaw = 0, lids = 0;                       // how much narrower, and how much lower, than the model's
};

const std::map<std::string, Chosen>& everybody() {
    static const std::map<std::string, Chosen> all{
        // he has just drawn the great sword, and looks at whoever dares
        {"champion",
         {.pose = {.hips = {-0.02f, 0.87f, 0},
                   .lean = 0.06f,
                   .twist = 0.20f,
                   .rightHand = {-0.27f, -0.29f, 0.30f},
                   .leftHand = {-0.205f, -0.370f, 0.290f},
                   .rightFoot = {-0.30f, 0, -0.10f},
                   .leftFoot = {0.30f, 0, 0.18f},
                   .blade = {-0.53f, 0.85f, 0.16f},
                   .look = -0.30f,
                   .wind = -0.34f},
          .turn = 0.55f,
          .worn = {{"helm", "band"}, {"shoulders", "dragon"}, {"chest", "beast"}, {"build", "hero"}},
          .lamp = {15.5f, 11.6f, 7.6f},
          .behind = {9, 2.6f, 0.7f},
          .sky = {0.34f, 0.13f, 0.09f},
          .earth = {0.05f, 0.03f, 0.03f},
          .magic = {1.0f, 0.36f, 0.10f},
          .x = 0.53f,
          .y = 0.29f,
          .size = 0.92f}},
        // the staff before her, light in her other hand
        {"archmage",
         {.pose = {.hips = {-0.05f, 0.93f, 0},
                   .lean = -0.04f,
                   .twist = 0.10f,
                   .rightHand = {-0.34f, -0.36f, 0.20f},
                   .leftHand = {0.30f, 0.00f, 0.28f},
                   .rightFoot = {-0.05f, 0, -0.10f},
                   .leftFoot = {0.20f, 0, 0.16f},
                   .blade = {-0.30f, 1, 0.05f},
                   .look = -0.22f,
                   .sway = -0.10f,
                   .tilt = 0.05f,
                   .wind = -0.30f,
                   .raised = 0.8f},
          .turn = 0.45f,
          .worn = {{"shoulders", "feathers"}, {"ribbon", "floating"}, {"silk", "b8d8ff"}},
          .lamp = {14.2f, 12.4f, 10.8f},
          .behind = {2.4f, 3.6f, 9},
          .sky = {0.13f, 0.15f, 0.34f},
          .earth = {0.04f, 0.035f, 0.07f},
          .magic = {0.52f, 0.62f, 1.0f},
          .x = 0.50f,
          .y = 0.33f,
          .size = 0.90f,
          .jaw = 0.06f,
          .lids = 0.030f}},
        // two fingers raised, and swords of light that wait behind her
        {"swordmaid",
         {.pose = {.hips = {0.04f, 0.94f, 0},
                   .lean = -0.02f,
                   .twist = -0.10f,
                   .rightHand = {-0.32f, -0.27f, 0.26f},
                   .leftHand = {0.04f, -0.09f, 0.30f},
                   .rightFoot = {-0.13f, 0, 0.12f},
                   .leftFoot = {0.10f, 0, -0.02f},
                   .blade = {-0.66f, 0.80f, 0.12f},
                   .look = -0.34f,
                   .sway = 0.08f,
                   .wind = -0.30f,
                   .raised = 1},
          .turn = 0.70f,
          .worn = {{"back", "none"}, {"cape", "crane"}},
          .lamp = {14.2f, 12.8f, 9.6f},
          .behind = {3.2f, 6.6f, 4.8f},
          .sky = {0.20f, 0.30f, 0.27f},
          .earth = {0.05f, 0.07f, 0.05f},
          .magic = {0.30f, 1.0f, 0.72f},
          .x = 0.52f,
          .y = 0.31f,
          .size = 0.94f,
          .jaw = 0.14f,
          .lids = 0.042f}}};
    return all;
}

/// What each of them holds, and what hovers around them.
Body armsOf(const std::string& name, const Chosen& hero, const Bones& bones, const Sitter& sitter) {
    const Vec along = hero.pose.blade.unit(), hand = bones.hand[0],
              toward = turned({0, 0, 1}, {0, 1, 0}, -hero.turn);  // the camera, as his body sees it
    const Vec flat = toward.cross(along).unit() * -1.f;
    const Place held = sitter.before({hand, flat, along, flat.cross(along)});
    const auto down = [&](float far) { return held.at + held.way({0, far, 0}); };
    Body all;
    if (name == "champion") {
        all.add(studio::greatSword(hero.magic), held);
        all.add(studio::tassel(down(-0.26f), 0.24f, {0.78f, 0.07f, 0.05f}, {-0.05f, 0, 0}));
    } else if (name == "archmage") {
        all.add(studio::phoenixStaff(hero.magic), held);
        all.add(studio::tassel(down(0.42f), 0.22f, {0.34f, 0.22f, 0.72f}, {-0.06f, 0, 0}));
        // light gathers over her hand
        const Place palm = sitter.before({bones.hand[1] + (bones.hand[1] - bones.elbow[1]).unit() * 0.15f});
        all.ball(palm.at, {0.020f, 0.020f, 0.020f},
                 studio::all({hero.magic * 0.5f + Colour{0.5f, 0.5f, 0.5f}, 0.5f, false, 6}));
        for (int i = 0; i < 3; ++i) {
            std::vector<Vec> way;
            for (int k = 0; k <= 14; ++k) {
                const float t = float(k) / 14, a = 5.5f * t + 2.1f * float(i), r = 0.085f * (1 - 0.75f * t);
                way.push_back(palm.at + Vec{r * std::cos(a), -0.05f + 0.12f * t + 0.02f * std::sin(a + float(i)),
                                            r * std::sin(a)});
            }
            all.tube(
                way, [](float v) { return 0.0032f * std::sin(pi * (0.05f + 0.9f * v)); },
                studio::all({hero.magic, 0.5f, false, 4}), 6);
        }
    } else {
        all.add(studio::jadeSword(hero.magic), held);
        all.add(studio::tassel(down(-0.165f), 0.26f, {0.20f, 0.62f, 0.46f}, {-0.05f, 0, 0}));
        const Vec middle = sitter.before({bones.head}).at - Vec{0, 0.12f, 0};
        for (const float side : {-1.f, 1.f})
            for (int i = 0; i < 3; ++i) {
                const float a = side * (1.06f + 0.34f * float(i)), size = 0.46f + 0.06f * float(i);
                const Vec out{std::sin(a), std::cos(a), 0};
                all.add(studio::spiritSword(hero.magic), {middle + out * 0.27f - Vec{0, 0, 0.45f},
                                                          Vec{out.y, -out.x, 0} * (1.5f * size),
                                                          out * size,
                                                          {0, 0, size}});
            }
    }
    return all;
}

/// Each hair of a lady's two loops, and some that no comb holds.
void comb(Body& all, const Sitter& sitter, Colour hair) {
    for (const float side : {-1.f, 1.f}) {
        const std::vector<Vec> loop{{side * 0.12f, 1.3f, -0.3f},
                                    {side * 0.36f, 1.95f, -0.3f},
                                    {side * 0.74f, 2.05f, -0.32f},
                                    {side * 0.72f, 1.5f, -0.36f},
                                    {side * 0.3f, 1.18f, -0.36f}};
        for (int i = 0; i < 150; ++i) {
            const float turn = 2.399963f * float(i), out = 0.118f + 0.016f * chance(i, 2), twist = 2.2f + chance(i, 6),
                        tone = 0.45f + 0.75f * chance(i % 23, 4);
            std::vector<Vec> way;
            for (int k = 0; k <= 12; ++k) {
                const float t = float(k) / 12, a = turn + twist * t;
                const Vec ahead =
                    (studio::curveAt(loop, std::min(1.f, t + 0.02f)) - studio::curveAt(loop, std::max(0.f, t - 0.02f)))
                        .unit();
                const Vec flat = ahead.cross({0, 0, 1}).unit();
                way.push_back(
                    sitter.onHead(studio::curveAt(loop, t) + (flat * std::cos(a) + Vec{0, 0, 1} * std::sin(a)) * out));
            }
            all.tube(way, [](float) { return 0.0013f; }, studio::all({hair * tone, 0.36f}), 4);
        }
        for (int i = 0; i < 16; ++i) {  // beside the face
            const float a = chance(i, 8), b = chance(i, 9);
            all.tube(
                {sitter.onHead({side * (0.62f + 0.2f * a), 0.75f, 0.35f}),
                 sitter.onHead({side * (0.98f + 0.14f * b), 0.1f, 0.35f}),
                 sitter.onHead({side * (0.94f + 0.3f * a), -0.7f, 0.40f}),
                 sitter.onHead({side * (0.75f + 0.4f * b) - 0.45f * a, -1.5f - 0.6f * b, 0.45f})},
                [](float v) { return 0.0011f * (1.1f - v); }, studio::all({hair * 0.9f, 0.36f}), 4);
        }
    }
}

/// His hair, bound up high, flies in the wind: a picture by itself, which moves.
Body maneOf(const Bones& bones, const Sitter& sitter) {
    const Vec knot = sitter.before({bones.head + bones.up * 0.158f - bones.ahead * 0.02f}).at;
    std::vector<Vec> way;
    for (const Vec& v : {Vec{0.012f, -0.025f, 0},
                         {0, 0, 0},
                         {-0.055f, 0.045f, -0.05f},
                         {-0.16f, 0.040f, -0.09f},
                         {-0.28f, -0.04f, -0.11f},
                         {-0.40f, -0.14f, -0.11f},
                         {-0.52f, -0.18f, -0.10f}})
        way.push_back(knot + v);
    return studio::mane(way, 0.052f, 1100, {0.065f, 0.052f, 0.048f});
}

/// A lady's head is small on a poster, her jaw soft and her look calm: moves what is painted of it. `on` tells where a
/// place of her head is seen.
Picture refined(const Picture& from, const Chosen& hero, const std::function<Spot(Vec)>& on) {
    const Spot chin = on({0, -1, 0.7f}), eyes[2] = {on({-0.335f, 0.09f, 0.72f}), on({0.335f, 0.09f, 0.72f})};
    const float unit = chin.y - on({0, 0, 0.75f}).y;
    const auto bell = [](float x) { return std::exp(-x * x); };
    Picture to = from;
    for (int row = 0; row < from.h; ++row)
        for (int column = 0; column < from.w; ++column) {
            float x = (float(column) - chin.x) / unit, y = (chin.y - float(row)) / unit;  // from the chin, which stays
            const float smaller = 0.085f * softly(-0.5f, 0.15f, y) * (1 - softly(1.05f, 2.5f, std::abs(x)));
            x *= 1 + smaller, y *= 1 + smaller;
            const float low = bell((y - 0.15f) / 0.40f) * (1 - softly(0.55f, 1.15f, std::abs(x)));
            float lowered = 0;
            for (const Spot& eye : eyes)
                lowered += bell((x - (eye.x - chin.x) / unit) / 0.24f) * bell((y - (chin.y - eye.y) / unit) / 0.09f);
            x *= 1 + hero.jaw * low, y += hero.lids * lowered;
            const float px = std::clamp(chin.x + x * unit, 0.f, float(from.w) - 1.01f),
                        py = std::clamp(chin.y - y * unit, 0.f, float(from.h) - 1.01f);
            if (px == float(column) && py == float(row)) continue;
            float sum[4] = {};
            for (int k = 0; k < 4; ++k) {
                const int i = int(px) + k % 2, j = int(py) + k / 2;
                const float share = (1 - std::abs(px - float(i))) * (1 - std::abs(py - float(j)));
                const Pixel p = from.at(i, j);
                const float a = share * float(p.a);
                sum[0] += a * float(p.r), sum[1] += a * float(p.g), sum[2] += a * float(p.b), sum[3] += a;
            }
            const auto tone = [&](int c) { return uint8_t(std::min(255.f, sum[c] / std::max(sum[3], 0.01f) + 0.5f)); };
            to.at(column, row) = {tone(0), tone(1), tone(2), uint8_t(std::min(255.f, sum[3] + 0.5f))};
        }
    return to;
}

/// What shines lights the air around it.
void bloom(Picture& person, const Picture& glow, float unit) {
    std::array<Mask, 3> light;
    for (Mask& m : light) m = Mask(person.w, person.h);
    for (size_t i = 0; i < glow.px.size(); ++i) {
        const Pixel p = glow.px[i];
        const float a = float(p.a) / 255;
        const auto own = [a](uint8_t c) { return a * float(c) * float(c) / (255 * 255.f); };
        light[0].v[i] = own(p.r), light[1].v[i] = own(p.g), light[2].v[i] = own(p.b);
    }
    std::array<Mask, 3> air;
    for (int c = 0; c < 3; ++c) {
        const Mask near = light[c].blurred(0.012f * unit), mid = light[c].blurred(0.040f * unit),
                   far = light[c].blurred(0.11f * unit);
        air[c] = Mask(person.w, person.h);
        for (size_t i = 0; i < near.v.size(); ++i)
            air[c].v[i] = 0.55f * near.v[i] + 0.75f * mid.v[i] + 0.95f * far.v[i];
    }
    for (size_t i = 0; i < person.px.size(); ++i) {
        Pixel& p = person.px[i];
        const int x = int(i) % person.w;  // it ends before the picture does
        const float ends = softly(0, 0.14f, float(std::min(x, person.w - 1 - x)) / float(person.w));
        const float r = ends * air[0].v[i], g = ends * air[1].v[i], b = ends * air[2].v[i],
                    most = std::min(1.f, std::max({r, g, b}));
        if (most < 0.003f) continue;
        const float a = float(p.a) / 255, shine = std::pow(most - 0.003f, 0.70f), all = a + (1 - a) * shine;
        const auto lit = [&](uint8_t c, float own) {
            const float body = float(c) / 255, added = std::sqrt(std::min(1.f, body * body + own)),
                        clear = std::min(1.f, std::pow(own / std::max(r, std::max(g, b)), 0.7f));
            return uint8_t(255 * std::clamp((added * a + clear * (all - a)) / all, 0.f, 1.f) + 0.5f);
        };
        p = {lit(p.r, r), lit(p.g, g), lit(p.b, b), uint8_t(255 * all + 0.5f)};
    }
}

Painted chosen(const Entry& e) {
    const std::string name = e.value("chosen");
    const auto found = everybody().find(name);
    if (found == everybody().end()) return missing("hero " + name), Painted{};
    const Chosen& hero = found->second;
    const Outfit* dressed = outfitOf(name);
    if (!dressed) return missing("what the hero " + name + " wears"), Painted{};
    Outfit outfit = *dressed;
    for (const auto& [part, kind] : hero.worn) outfit.ornaments[part] = kind;
    const Sitter sitter(outfit, hero.pose, hero.turn);

    const bool isMane = e.has("mane");
    const float sharp = isMane ? 1 : 1.5f;  // pixels of a finished point; hair that flies is never sharp
    const int w = int(float(e.w) * sharp), h = int(float(e.h) * sharp);
    studio::Shot shot{.w = w, .h = h};
    const Vec lamp = Vec{0.72f, 0.66f, 0.50f}.unit(), back = Vec{-0.80f, 0.30f, -0.60f}.unit();
    shot.lamps = {{lamp, 0.30f, hero.lamp},
                  {back, 0.42f, hero.behind},
                  {Vec{0.75f, 0.35f, -0.65f}.unit(), 0.30f, hero.behind * 0.9f}};
    // what metal mirrors: a bright sky over the horizon, dark land, a window at one side
    shot.room = [&](Vec way) {
        const float high = way.y, over = softly(-0.10f, 0.06f, high), horizon = std::exp(-high * high / 0.03f);
        Colour c = hero.earth * (1 - over) + hero.sky * (over * (0.55f + 0.45f * high)) +
                   hero.behind * (0.10f * horizon * over);
        return c + hero.lamp * (0.055f * softly(0.55f, 0.95f, way.dot(lamp))) +
               (hero.behind * 0.05f + Colour{0.10f, 0.10f, 0.11f}) *
                   softly(0.62f, 0.90f, way.dot(Vec{-0.75f, 0.35f, 0.55f}.unit()));
    };
    shot.exposure = 0.92f;
    shot.rays = int(e.number("rays", 24));
    const Bones bones(hero.pose, outfit.female);
    shot = sitter.aimed(shot, hero.size * float(h), hero.x, hero.y);
    Body held = armsOf(name, hero, bones, sitter);
    if (outfit.female) comb(held, sitter, outfit.hair);
    if (isMane) return {studio::photograph(maneOf(bones, sitter), shot), {}};
    Sitter::Photograph taken = sitter.photographed(shot, held);
    if (outfit.female) {
        const auto on = [&](Vec place) {
            const Vec v = sitter.onHead(place) - bones.head;
            return Spot{v.x * hero.size * float(h) + hero.x * float(w),
                        (v.z * 0.5f - v.y * 0.866f) * hero.size * float(h) + hero.y * float(h)};
        };
        for (Picture* part : {&taken.picture, &taken.glow}) *part = refined(*part, hero, on);
    }
    Picture& person = taken.picture;
    bloom(person, taken.glow, hero.size * float(h));
    for (int y = 0; y < h; ++y)  // they stand in the mist
        for (int x = 0; x < w; ++x) {
            Pixel& p = person.at(x, y);
            const float t = std::clamp((float(h - y) / float(h) - 0.01f) / 0.16f, 0.f, 1.f),
                        side = std::clamp(float(std::min(x, w - 1 - x)) / (0.04f * float(w)), 0.f, 1.f);
            p.a = uint8_t(float(p.a) * t * t * (3 - 2 * t) * side);
        }
    return {std::move(person), {}};
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
