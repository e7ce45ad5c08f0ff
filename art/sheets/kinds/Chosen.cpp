// The three heroes among whom a player chooses: whole figures, their heads and features painted by hand.
#include <cmath>

#include "art/figures/Wardrobe.h"
#include "art/figures/model/Bones.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/ladies/Ladies.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

struct Chosen {
    Pose pose;
    float turn;                 // of the whole body to the viewer's right
    const char *body, *weapon;  // of players.txt
    std::map<std::string, std::string> worn;
    Tint light;      // of his element
    float x, y;      // the middle of the head, in shares of the picture
    float size;      // points for one unit of the model
    float from, to;  // what shines of the weapon, seen from the hand
};

const std::map<std::string, Chosen>& everybody() {
    static const std::map<std::string, Chosen> all{
        // legs apart, the great sword lifted, a fist before him: nobody passes
        {"champion",
         {.pose = {.hips = {-0.02f, 0.87f, 0},
                   .lean = 0.05f,
                   .twist = 0.32f,
                   .nod = 0.04f,
                   .rightHand = {-0.46f, -0.08f, 0.20f},
                   .leftHand = {0.34f, -0.22f, 0.30f},
                   .rightFoot = {-0.30f, 0, -0.10f},
                   .leftFoot = {0.30f, 0, 0.18f},
                   .blade = {-0.55f, 0.78f, 0.20f},
                   .look = -0.20f,
                   .wind = 0.34f},
          .turn = 0.20f,
          .body = "warrior4",
          .weapon = "dragonblade",
          .worn = {{"likeness", "victor"}},
          .light = Tint(0xff7020),
          .x = 0.52f,
          .y = 0.243f,
          .size = 258,
          .from = 0.2f,
          .to = 1.0f}},
        // the staff high, light in her other hand: she hardly touches the floor
        {"mage3/2",
         {.pose = {.hips = {-0.09f, 0.93f, 0},
                   .lean = -0.13f,
                   .twist = 0.34f,
                   .rightHand = {-0.50f, -0.17f, 0.18f},
                   .leftHand = {0.42f, 0.20f, 0.26f},
                   .rightFoot = {-0.05f, 0, -0.10f},
                   .leftFoot = {0.20f, 0, 0.16f},
                   .blade = {-0.50f, 1, 0.05f},
                   .sway = -0.12f,
                   .wind = 0.20f,
                   .raised = 0.8f},
          .turn = 0.05f,
          .body = "mage3",
          .weapon = "staff3",
          .worn = {{"ribbon", "floating"}},
          .light = Tint(0x50b8ff),
          .x = 0.50f,
          .y = 0.237f,
          .size = 250,
          .from = 0.70f,
          .to = 0.82f}},
        // the blade at rest, two fingers raised, and swords of light that wait behind her
        {"taoist3/2",
         {.pose = {.hips = {0.04f, 0.94f, 0},
                   .lean = -0.02f,
                   .twist = -0.16f,
                   .rightHand = {-0.40f, -0.30f, 0.12f},
                   .leftHand = {0.13f, -0.13f, 0.32f},
                   .rightFoot = {-0.13f, 0, 0.12f},
                   .leftFoot = {0.10f, 0, -0.02f},
                   .blade = {-0.62f, -0.74f, 0.25f},
                   .sway = 0.08f,
                   .wind = -0.16f,
                   .raised = 1},
          .turn = -0.04f,
          .body = "taoist3",
          .weapon = "tao5",
          .worn = {{"back", "swords"}, {"cape", "none"}, {"gem", "40ffb0"}},
          .light = Tint(0x40f0b0),
          .x = 0.53f,
          .y = 0.258f,
          .size = 243,
          .from = 0.15f,
          .to = 0.95f}}};
    return all;
}

Painted chosen(const Entry& e) {
    const auto found = everybody().find(e.value("chosen"));
    static const std::vector<Look> looks = readLooks(supplies().looks);
    if (found == everybody().end()) return missing("hero " + e.value("chosen")), Painted{};
    const Chosen& hero = found->second;
    const Look *dressed = findLook(looks, hero.body), *armed = findLook(looks, hero.weapon);
    if (!dressed || !armed) return missing("what the hero " + e.value("chosen") + " wears"), Painted{};
    Outfit outfit = std::get<Outfit>(dressed->what);
    outfit.female = outfit.headless = e.value("chosen").ends_with("/2");
    outfit.beard = outfit.beard && !outfit.female;
    for (const auto& [part, kind] : hero.worn) outfit.ornaments[part] = kind;
    Weapon weapon = std::get<Weapon>(armed->what);
    weapon.female = outfit.female;
    const Sitter sitter(outfit, hero.pose, hero.turn, heroWeapon(weapon, hero.pose, 4));

    constexpr float sharp = 1.5f;  // pixels of a finished point
    const int w = int(float(e.w) * sharp), h = int(float(e.h) * sharp);
    const float pixels = hero.size * sharp;
    Picture person = sitter.seen(w, h, pixels, hero.x, hero.y, !outfit.headless);
    if (outfit.headless) {
        const LooseHead head = looseHead(e.value("chosen"), 0.158f * pixels);
        const int x = int(hero.x * float(w)), y = int(hero.y * float(h));
        Picture whole(w, h);
        whole.draw(head.behind.picture, x + head.behind.x, y + head.behind.y);
        whole.draw(person, 0, 0);
        whole.draw(head.before.picture, x + head.before.x, y + head.before.y);
        person = std::move(whole);
        edge(person, 0.5f);
    }
    Canvas c(e.w, e.h, 3);
    const Vec hand = Bones(hero.pose, outfit.female).hand[0];
    const auto at = [&](float far) {
        const Spot spot = sitter.at(hand + hero.pose.blade.unit() * far);
        return std::pair{hero.x * c.w() + spot.x * hero.size, hero.y * c.h() + spot.y * hero.size};
    };
    const Mask shine = c.line({at(hero.from), at(hero.to)}, 16);
    const float point = float(c.detail());
    const Spot floor = sitter.at({});
    const float x = hero.x * c.w() + floor.x * hero.size, y = hero.y * c.h() + floor.y * hero.size;
    c.fill(c.ellipse(x, y - 4, 0.42f * hero.size, 0.06f * hero.size).blurred(7 * point), Tint(0x080403, 0.75f));
    Canvas alone(e.w, e.h, 3);
    alone.picture(person, 0, 0, c.w(), c.h());
    const Mask body = alone.covered();
    c.fill(body.blurred(16 * point), hero.light.with(0.40f));  // his element shines behind him
    c.fill(body.blurred(3 * point), Tint(0x100806, 0.7f));
    c.fill(shine.blurred(14 * point), hero.light.with(0.9f));
    c.add(alone);
    c.glow(shine.blurred(9 * point), hero.light.with(0.35f));
    return {c.finished(), {}};
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
