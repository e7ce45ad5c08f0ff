// The three heroes among whom a player chooses: photographed to the waist, and from near for talks and portraits.
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Bones.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Medallion.h"
#include "art/sheets/kinds/Posed.h"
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
          .worn = {{"helm", "band"}, {"shoulders", "dragon"}, {"build", "hero"}},
          .lamp = {9.0f, 7.2f, 5.4f},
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
                   .leftHand = {0.25f, 0.00f, 0.30f},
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
          .lamp = {7.6f, 6.5f, 6.0f},
          .behind = {2.4f, 3.6f, 9},
          .sky = {0.13f, 0.15f, 0.34f},
          .earth = {0.04f, 0.035f, 0.07f},
          .magic = {0.52f, 0.62f, 1.0f},
          .x = 0.475f,
          .y = 0.33f,
          .size = 1.04f}},
        // two fingers raised, and swords of light that wait behind her
        {"swordmaid",
         {.pose = {.hips = {0.04f, 0.94f, 0},
                   .lean = -0.02f,
                   .twist = -0.10f,
                   .rightHand = {-0.32f, -0.27f, 0.26f},
                   .leftHand = {0.04f, -0.09f, 0.30f},
                   .rightFoot = {-0.13f, 0, 0.12f},
                   .leftFoot = {0.10f, 0, -0.02f},
                   .blade = {-0.59f, 0.83f, 0.12f},
                   .look = -0.34f,
                   .sway = 0.08f,
                   .wind = -0.30f,
                   .raised = 1},
          .turn = 0.70f,
          .worn = {{"back", "none"}, {"cape", "crane"}},
          .lamp = {7.8f, 6.6f, 5.8f},
          .behind = {3.2f, 6.6f, 4.8f},
          .sky = {0.20f, 0.30f, 0.27f},
          .earth = {0.05f, 0.07f, 0.05f},
          .magic = {0.30f, 1.0f, 0.72f},
          .x = 0.52f,
          .y = 0.31f,
          .size = 1.06f}}};
    return all;
}

/// What each of them holds, and what hovers around them.
Body armsOf(const std::string& name, const Chosen& hero, const Posed& posed) {
    const Bones& bones = posed.bones();
    const Vec along = hero.pose.blade.unit(), hand = bones.hand[0],
              toward = turned({0, 0, 1}, {0, 1, 0}, -hero.turn);  // the camera, as his body sees it
    const Vec flat = toward.cross(along).unit() * -1.f;
    const Place held = posed.before({hand, flat, along, flat.cross(along)});
    const auto down = [&](float far) { return held.at + held.way({0, far, 0}); };
    Body all;
    if (name == "champion") {
        all.add(studio::greatSword(hero.magic), held);
        all.add(studio::tassel(down(-0.26f), 0.24f, {0.78f, 0.07f, 0.05f}, {-0.05f, 0, 0}));
    } else if (name == "archmage") {
        all.add(studio::phoenixStaff(hero.magic), held);
        all.add(studio::tassel(down(0.42f), 0.22f, {0.34f, 0.22f, 0.72f}, {-0.06f, 0, 0}));
        // light gathers over her hand
        const Place palm = posed.before({bones.hand[1] + (bones.hand[1] - bones.elbow[1]).unit() * 0.15f});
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
        const Vec middle = posed.before({bones.head}).at - Vec{0, 0.12f, 0};
        for (const float side : {-1.f, 1.f})
            for (int i = 0; i < 4; ++i) {
                const float a = side * (0.62f + 0.33f * float(i)), size = 0.74f;
                const Vec out{std::sin(a), std::cos(a), 0};
                all.add(studio::spiritSword(hero.magic), {middle - Vec{0, 0.16f, 0.45f} + out * 0.04f,
                                                          Vec{out.y, -out.x, 0} * (1.5f * size),
                                                          out * size,
                                                          {0, 0, size}});
            }
    }
    return all;
}

/// His hair, bound up high, flies in the wind: a picture by itself, which moves.
Body maneOf(const Posed& posed) {
    const Vec knot = posed.head()({-0.14f, 1.30f, -0.24f});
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

/// He stands in his land, to the waist; `mane` is his flying hair alone.
Picture poster(const std::string& name, const Chosen& hero, Outfit outfit, int w, int h, bool mane, int rays) {
    for (const auto& [part, kind] : hero.worn) outfit.ornaments[part] = kind;
    const Posed posed(outfit, hero.pose, hero.turn);
    studio::Shot shot{.w = w, .h = h};
    const Vec lamp = (outfit.female ? Vec{0.80f, 0.62f, 0.14f} : Vec{0.93f, 0.38f, -0.06f}).unit(),
              back = Vec{-0.80f, 0.30f, -0.60f}.unit();
    shot.lamps = {{lamp, 0.30f, hero.lamp},
                  {back, 0.42f, hero.behind},
                  {Vec{0.75f, 0.35f, -0.65f}.unit(), 0.30f, hero.behind * 0.9f},
                  {Vec{0.10f, 0.62f, -0.78f}.unit(), 0.30f, hero.behind * 1.2f}};  // a rim along the shoulders
    // what metal mirrors: a bright sky over the horizon, dark land, a window at one side
    shot.room = [&](Vec way) {
        const float high = way.y, over = softly(-0.10f, 0.06f, high), horizon = std::exp(-high * high / 0.03f);
        Colour c = hero.earth * (1 - over) + hero.sky * (over * (0.55f + 0.45f * high)) +
                   hero.behind * (0.10f * horizon * over);
        return c + hero.lamp * (0.055f * softly(0.55f, 0.95f, way.dot(lamp))) +
               (hero.behind * 0.05f + Colour{0.10f, 0.10f, 0.11f}) *
                   softly(0.62f, 0.90f, way.dot(Vec{-0.75f, 0.35f, 0.55f}.unit()));
    };
    shot.exposure = 0.92f, shot.rays = rays;
    const float unit = hero.size * float(h);
    shot = posed.aimed(shot, unit, hero.x, hero.y);
    if (mane) return studio::photograph(maneOf(posed), shot);
    Body all = posed.seenBy(shot);
    all.add(armsOf(name, hero, posed));
    Picture person = studio::photograph(all, shot);
    shot.lamps.clear(), shot.above = shot.below = {}, shot.room = {}, shot.rays = std::max(4, rays / 4);
    bloom(person, studio::photograph(all, shot), unit);  // of what shines by itself
    for (int y = 0; y < h; ++y)                          // they stand in the mist
        for (int x = 0; x < w; ++x) {
            Pixel& p = person.at(x, y);
            const float t = std::clamp((float(h - y) / float(h) - 0.01f) / 0.16f, 0.f, 1.f),
                        side = std::clamp(float(std::min(x, w - 1 - x)) / (0.04f * float(w)), 0.f, 1.f);
            p.a = uint8_t(float(p.a) * t * t * (3 - 2 * t) * side);
        }
    return person;
}

/// By one lamp in whatever room, with empty hands. `pixels` is the length of a unit of the model.
Picture fromNear(const Outfit& outfit, int w, int h, float pixels, float x, float y) {
    Pose pose = poseOf("stand", 0);
    pose.look = -0.26f;
    pose.rightHand = {-0.20f, -0.52f, 0.04f}, pose.leftHand = {0.20f, -0.52f, 0.04f};
    const Posed posed(outfit, pose, 0.60f);
    studio::Shot shot{.w = w, .h = h};
    shot.lamps = {{Vec{0.80f, 0.62f, 0.14f}.unit(), 0.30f, {7.8f, 6.6f, 5.6f}},
                  {Vec{-0.80f, 0.30f, -0.60f}.unit(), 0.42f, {3.4f, 3.8f, 4.6f}}};
    shot.above = {0.30f, 0.30f, 0.34f}, shot.below = {0.07f, 0.06f, 0.06f}, shot.rays = 24;
    shot = posed.aimed(shot, pixels, x, y);
    return studio::photograph(posed.seenBy(shot), shot);
}

Painted chosen(const Entry& e) {
    const std::string name = e.value("chosen");
    const auto found = everybody().find(name);
    if (found == everybody().end()) return missing("hero " + name), Painted{};
    const Outfit* outfit = outfitOf(name);
    if (!outfit) return missing("what the hero " + name + " wears"), Painted{};
    if (e.has("head")) {
        const Picture head = studio::once("head of " + name, [&] {
            constexpr int side = 220;
            return fromNear(*outfit, side, side, side / 0.37f, 0.50f, 0.50f);
        });
        return medallion(e, [&](Canvas& c, float x, float y, float r) {
            const Mask disc = c.circle(x, y, r);
            c.fade(disc, Tint(0x3c6474), Tint(0x0c1a24));
            c.fill(c.circle(x, y - r * 0.1f, r * 0.45f).blurred(r * 0.5f * float(c.detail())) * disc,
                   Tint(0x8cc4d0, 0.45f));
            paintWithin(c, disc, [&](Canvas& inner) { inner.picture(head, x - r, y - r, 2 * r, 2 * r); });
            c.innerShadow(disc, r * 0.22f, 0, 2, 0.6f);
        });
    }
    const bool mane = e.has("mane");
    const float sharp = mane ? 1 : 1.5f;  // pixels of a finished point; hair that flies is never sharp
    const int w = int(float(e.w) * sharp), h = int(float(e.h) * sharp);
    if (e.has("speaks")) return speaking(e, fromNear(*outfit, w, h, 1110, 0.5f, 1 - 0.286f * 1110 / float(h)));
    return {poster(name, found->second, *outfit, w, h, mane, int(e.number("rays", 32))), {}};
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
