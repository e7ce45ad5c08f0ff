// The three heroes among whom a player chooses: whole figures, their heads and features painted by hand.
#include <algorithm>
#include <map>

#include "art/figures/Wardrobe.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

struct Chosen {
    Pose pose;
    float turn;                                    // of the whole body to the viewer's right
    const char* weapon;                            // of players.txt
    std::map<std::string, std::string> worn = {};  // besides what people.txt tells
    Tint light;                                    // of his element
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
                   .rightHand = {-0.23f, -0.27f, 0.34f},
                   .leftHand = {-0.15f, -0.39f, 0.36f},
                   .rightFoot = {-0.30f, 0, -0.10f},
                   .leftFoot = {0.30f, 0, 0.18f},
                   .blade = {-0.50f, 0.84f, 0.10f},
                   .look = -0.24f,
                   .wind = -0.34f},
          .turn = 0.55f,
          .weapon = "dragonblade",
          .worn = {{"helm", "pheasant"}, {"chest", "beast"}, {"build", "hero"}},
          .light = Tint(0xff7020),
          .x = 0.53f,
          .y = 0.30f,
          .size = 0.98f}},
        // the staff high, light in her other hand
        {"archmage",
         {.pose = {.hips = {-0.05f, 0.93f, 0},
                   .lean = -0.06f,
                   .twist = 0.10f,
                   .rightHand = {-0.38f, -0.22f, 0.24f},
                   .leftHand = {0.36f, 0.06f, 0.26f},
                   .rightFoot = {-0.05f, 0, -0.10f},
                   .leftFoot = {0.20f, 0, 0.16f},
                   .blade = {-0.30f, 1, 0.05f},
                   .look = -0.10f,
                   .sway = -0.10f,
                   .tilt = 0.05f,
                   .wind = -0.30f,
                   .raised = 0.8f},
          .turn = 0.45f,
          .weapon = "staff5",
          .worn = {{"shoulders", "feathers"}, {"ribbon", "floating"}, {"silk", "b8d8ff"}},
          .light = Tint(0x50b8ff),
          .x = 0.50f,
          .y = 0.31f,
          .size = 0.94f}},
        // two fingers raised, and swords of light that wait behind her
        {"swordmaid",
         {.pose = {.hips = {0.04f, 0.94f, 0},
                   .lean = -0.02f,
                   .twist = -0.10f,
                   .rightHand = {-0.32f, -0.27f, 0.26f},
                   .leftHand = {0.13f, -0.13f, 0.32f},
                   .rightFoot = {-0.13f, 0, 0.12f},
                   .leftFoot = {0.10f, 0, -0.02f},
                   .blade = {-0.66f, 0.80f, 0.12f},
                   .look = -0.22f,
                   .sway = 0.08f,
                   .wind = -0.30f,
                   .raised = 1},
          .turn = 0.70f,
          .weapon = "tao5",
          .worn = {{"back", "swords"}, {"cape", "crane"}},
          .light = Tint(0x285a48),
          .x = 0.52f,
          .y = 0.31f,
          .size = 0.94f}}};
    return all;
}

Painted chosen(const Entry& e) {
    const auto found = everybody().find(e.value("chosen"));
    static const std::vector<Look> looks = readLooks(supplies().looks);
    if (found == everybody().end()) return missing("hero " + e.value("chosen")), Painted{};
    const Chosen& hero = found->second;
    const Outfit* dressed = outfitOf(e.value("chosen"));
    const Look* armed = findLook(looks, hero.weapon);
    if (!dressed || !armed) return missing("what the hero " + e.value("chosen") + " wears"), Painted{};
    Outfit outfit = *dressed;
    for (const auto& [part, kind] : hero.worn) outfit.ornaments[part] = kind;
    Weapon weapon = std::get<Weapon>(armed->what);
    weapon.female = outfit.female;
    Sitter sitter(outfit, hero.pose, hero.turn, heroWeapon(weapon, hero.pose, 4));
    sitter.night = Colour{hero.light.r, hero.light.g, hero.light.b};

    constexpr float sharp = 1.5f;  // pixels of a finished point
    const int w = int(float(e.w) * sharp), h = int(float(e.h) * sharp);
    Picture person = sitter.seen(w, h, hero.size * float(h), hero.x, hero.y, true);
    for (int y = 0; y < h; ++y)  // they stand in the mist
        for (int x = 0; x < w; ++x) {
            Pixel& p = person.at(x, y);
            const float t = std::clamp((float(h - y) / float(h) - 0.01f) / 0.16f, 0.f, 1.f);
            p.a = uint8_t(float(p.a) * t * t * (3 - 2 * t));
        }
    return {std::move(person), {}};
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
