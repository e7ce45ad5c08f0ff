// The three heroes among whom a player chooses, as `art/heroes` photographed them: to the hips, and from near for talks and
// portraits.
#include <algorithm>
#include <cmath>
#include <map>

#include "art/sheets/kinds/Faces.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Medallion.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// Whom one may choose: a ring of lacquer with golden nails between two rims, all alight around the one who is chosen.
Painted choice(const Entry& e, const std::function<void(Canvas&, float, float, float)>& face) {
    using namespace look;
    Canvas c(e.w, e.h, 3);
    const bool isChosen = e.has("on");
    const float s = float(c.detail()), x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 7;
    const Ramp& metal = isChosen ? gold : bronze;
    const Mask shape = c.circle(x, y, r), band = rim(c, shape, 2.6f, metal);
    if (isChosen) c.glow((shape.grown(2 * s) - shape.shrunk(2 * s)).blurred(4 * s) * 1.2f, Tint(0xffb030));
    c.raise(band, {.ramp = isChosen ? lacquer : wood, .bevel = 4, .light = 0.5f, .contrast = 0.8f, .shine = 0.2f});
    Mask nails = c.circle(x, y - r + 8, 1.7f);
    constexpr int kNails = 36;
    for (int i = 1; i < kNails; ++i) {
        const float turn = 2 * float(M_PI) * float(i) / kNails;
        nails = nails + c.circle(x + (r - 8) * std::sin(turn), y - (r - 8) * std::cos(turn), 1.7f);
    }
    c.shadow(nails, 1, 0.3f, 0.8f, 0.9f);
    c.raise(nails, {.ramp = metal, .bevel = 1.7f, .light = 0.66f, .contrast = 1, .shine = 0.6f});
    rim(c, c.circle(x, y, r - 11.5f), 1.4f, metal);
    face(c, x, y, r - 14.5f);
    if (!isChosen)
        c.color([](Tint p) {
            const float grey = (p.r + p.g + p.b) / 3;
            return Tint(p.r * 0.90f + grey * 0.06f, p.g * 0.89f + grey * 0.06f, p.b * 0.88f + grey * 0.06f, p.a);
        });
    return {c.finished(), {}};
}

/// What is higher than the photograph, a staff or a crown, ends softly. What is wider, hair in the wind or a lion on a
/// shoulder, ends at the edge of the screen or of a frame: there whoever speaks stands.
Picture melted(Picture person) {
    int cut = 0;
    for (int x = 0; x < person.w; ++x) cut += person.at(x, 0).a > 128;
    const int soft = cut > person.w / 40 ? person.h / 24 : 0;  // a feather's tip may touch the edge
    for (int y = 0; y < soft; ++y)
        for (int x = 0; x < person.w; ++x) {
            uint8_t& a = person.at(x, y).a;
            a = uint8_t(float(a) * std::sin(1.57f * float(y) / float(soft)));
        }
    return person;
}

/// A ring would cut the horns off the beast on his shoulder, and leave claws in the air.
Picture hornless(Picture person) {
    for (int y = 0; y < person.h * 4 / 5; ++y)
        for (int x = person.w * 7 / 10; x < person.w; ++x) {
            const float beyond = float(x) / float(person.w) - 0.70f;
            person.at(x, y).a = uint8_t(float(person.at(x, y).a) * std::max(0.f, 1 - beyond / 0.025f));
        }
    return person;
}

/// Dusk lies below, where his name is written over him.
Picture dusky(Picture hero) {
    for (int y = 0; y < hero.h; ++y) {
        const float deep = std::clamp((float(y) / float(hero.h) - 0.82f) / 0.10f, 0.f, 1.f);
        const float light = 1 - 0.62f * deep * deep * (3 - 2 * deep);
        for (int x = 0; deep > 0 && x < hero.w; ++x) {
            auto& p = hero.at(x, y);
            p.r = uint8_t(float(p.r) * light), p.g = uint8_t(float(p.g) * light), p.b = uint8_t(float(p.b) * light);
        }
    }
    return hero;
}

/// Behind a portrait: that of his land.
struct Air {
    Tint high, low, glow;
};
Air airOf(const std::string& hero) {
    if (hero == "champion") return {0xc46c30, 0x4c160c, Tint(0xffc070, 0.55f)};
    if (hero == "archmage") return {0x5458b0, 0x12123c, Tint(0xb0b8ff, 0.45f)};
    if (hero == "swordmaid") return {0xf0b45c, 0x146450, Tint(0xffe0a0, 0.70f)};
    static const std::map<std::string, Air> beauties{// each in the colour that suits her dress
                                                     {"meican", {0xb04868, 0x440c20, Tint(0xffb8c8, 0.55f)}},
                                                     {"liyan", {0xc88038, 0x4c1c08, Tint(0xffd890, 0.55f)}},
                                                     {"liji", {0x4c8048, 0x0c2414, Tint(0xc8e0a0, 0.45f)}},
                                                     {"qinqing", {0x4878b8, 0x0c1c40, Tint(0xb8dcff, 0.55f)}},
                                                     {"zhaoji", {0x6c4898, 0x1c0c34, Tint(0xd0b0f0, 0.45f)}},
                                                     {"miyue", {0x3c8c88, 0x082828, Tint(0xa8e8dc, 0.45f)}},
                                                     {"xishi", {0xb86840, 0x441808, Tint(0xffd0a0, 0.55f)}}};
    const auto known = beauties.find(hero);
    return known == beauties.end() ? Air{0x3c6474, 0x0c1a24, Tint(0x8cc4d0, 0.45f)} : known->second;
}

Painted chosen(const Entry& e) {
    const bool near = e.has("head") || e.has("speaks");
    const std::string name = e.value("chosen") + (near ? "-near" : "");
    const Picture hero = photographOf(name);
    if (!hero.w) return missing("photograph " + name), Painted{};
    if (!near) return {e.has("dusk") ? dusky(hero) : hero, {}};
    if (e.has("speaks")) {  // as wide as the place, cut off below by the strip of words
        const int h = std::min(hero.h, hero.w * e.h / e.w);
        return speaking(e, melted(hero.cut({0, hero.h - h, hero.w, h})));
    }
    const bool isChoice = e.has("on") || e.has("off");
    const Picture face = e.value("chosen") == "champion" ? hornless(hero) : hero;
    return (isChoice ? choice : medallion)(e, [&](Canvas& c, float x, float y, float r) {
        const Mask disc = c.circle(x, y, r);
        const Air air = airOf(e.value("chosen"));
        c.fade(disc, air.high, air.low);
        c.fill(c.circle(x, y - r * 0.1f, r * 0.45f).blurred(r * 0.5f * float(c.detail())) * disc, air.glow);
        // the face fills the ring; where one chooses, what is worn on the head is seen, too
        constexpr int kHero = 720;  // others' pictures are smaller, and leave room at their left for what they bring
        const bool isHero = face.w == kHero;
        const float side = (isChoice ? 3.0f
                            : isHero ? 3.1f
                                     : 3.7f) *
                           r,
                    aside = isHero ? 0 : 0.09f * side,
                    middle = isChoice ? 0.415f
                             : isHero ? 0.46f
                                      : 0.42f;
        paintWithin(c, disc, [&](Canvas& inner) {
            inner.picture(face, x - side / 2 - aside, y - side * middle, side, side);
            if (isChoice) return;
            inner.color([](Tint p) {  // so small, skin looks paler
                const float grey = (p.r + p.g + p.b) / 3;
                const auto fuller = [&](float v, float warm) {
                    return std::clamp((v + 0.25f * (v - grey)) * warm, 0.f, 1.f);
                };
                return Tint(fuller(p.r, 1.05f), fuller(p.g, 1), fuller(p.b, 0.97f), p.a);
            });
        });
        c.innerShadow(disc, r * 0.22f, 0, 2, 0.6f);
    });
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
