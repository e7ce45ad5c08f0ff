#include "art/figures/Children.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Headgear.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float size = 0.62f, low = 0.72f, headSize = 2.2f;  // legs grow last

/// What was made for somebody grown up who stands, made small, and laid down where he falls.
void shrink(Sculpture& s, const Pose& pose) {
    if (pose.fall > 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    s.scale({}, size);
}

/// A girl's hair is tied up at both sides.
void addBuns(Sculpture& s, const Outfit& o, const Bones& bones, const Pose& pose) {
    const auto at = placesOnHead(o, bones, pose);
    const float unit = (at({1, 0, 0}) - at({})).length();
    const auto ball = [&](Vec place, float radius, const Surface& surface) {
        s.ball(at(place), Vec{1, 1, 1} * (radius * unit), surface);
    };
    const Surface hair = [c = o.hair](float u, float v) {
        return Finish{c * (0.85f + 0.3f * std::abs(std::sin(9 * pi * u + 3 * v))), 0.3f};
    };
    const Surface ribbon = [c = o.cloth](float, float) { return Finish{c, 0.2f}; };
    for (const float side : {-1.f, 1.f}) {
        ball({side * 0.78f, 1.02f, -0.12f}, 0.40f, hair);
        for (int i = 0; i < 10; ++i) {
            const float a = 2 * pi * float(i) / 10;
            ball({side * (0.60f + 0.10f * std::cos(a)), 0.84f - 0.10f * std::cos(a), 0.28f * std::sin(a) - 0.10f},
                 0.10f, ribbon);
        }
        ball({side * 0.74f, 0.74f, 0.24f}, 0.13f, [c = o.metal](float, float) { return Finish{c, 0.8f}; });
    }
}

/// A girl's skirt: pleats down to her shins, as wide as her steps.
void addPlaySkirt(Sculpture& s, const Outfit& o, const Bones& b) {
    const auto across = [&](Vec axis) { return 0.5f * std::abs((b.knee[0] - b.knee[1]).dot(axis)); };
    const Vec waist = b.hips + b.up * 0.08f, knees = mix(b.knee[0], b.knee[1], 0.5f),
              feet = mix(b.foot[0], b.foot[1], 0.5f);
    const auto ring = [&](Vec middle, float share, float wide) {
        return Ring{middle, b.right * -(wide + 0.9f * share * across(b.right)),
                    b.ahead * (0.9f * wide + share * across(b.ahead))};
    };
    const Vec hem = mix(knees, feet, 0.42f);
    s.tube(
        rounder({ring(waist, 0, 0.115f), ring(mix(waist, knees, 0.4f), 0.5f, 0.175f), ring(knees, 1, 0.215f),
                 ring(hem, 1.3f, 0.245f), ring(hem + b.up * 0.012f, 1.2f, 0.20f)},
                4),
        [cloth = o.under, gold = o.colour("trim", o.metal)](float u, float v) {
            const float fold = std::sin(2 * pi * 15 * u);
            if (v > 0.72f && v < 0.78f) return Finish{gold, 0.5f};
            return Finish{cloth * (0.92f + 0.10f * fold), 0.15f};
        },
        90, [](float u, float v) { return 1 + 0.07f * v * std::sin(2 * pi * 15 * u); });
}

/// Wide trousers tied at the ankles, and the cloth that every child wears over its belly.
void addPlayClothes(Sculpture& s, const Outfit& o, const Bones& b, int sex) {
    const auto cloth = [](Colour c) {
        return [=](float u, float v) {
            return Finish{v > 0.9f ? c * 0.6f : c * (0.94f + 0.08f * std::sin(2 * pi * (5 * u + v))), 0.1f};
        };
    };
    for (int side = 0; side < 2; ++side) {
        const Vec &hip = b.hip[side], &knee = b.knee[side], &foot = b.foot[side];
        s.limb({mix(hip, knee, 0.1f), mix(hip, knee, 0.6f), knee, mix(knee, foot, 0.5f), mix(knee, foot, 0.86f)},
               {0.088f, 0.094f, 0.112f, 0.118f, 0.066f}, cloth(o.under));
    }
    const auto before = [&](float up, float far) { return b.chest + b.up * up + b.ahead * far; };
    s.leaf(
        {before(0.12f, 0.085f), before(0.04f, 0.150f), before(-0.10f, 0.158f), before(-0.22f, 0.145f)},
        {0.045f, 0.105f, 0.135f, 0.10f}, b.ahead,
        [gold = o.colour("trim", o.metal),
         cloth = sex == 2 ? Colour{0.98f, 0.90f, 0.88f} : Colour{0.82f, 0.13f, 0.10f}](float u, float v) {
            const float aside = std::abs(std::cos(2 * pi * u)), far = std::hypot(aside, 2.4f * (v - 0.58f));
            const bool isGold = aside > 0.84f || v < 0.08f || (far > 0.30f && far < 0.42f) || far < 0.13f;
            return isGold ? Finish{gold, 0.6f} : Finish{cloth, 0.15f};
        },
        0.008f);
}

/// A grown-up's body with a larger head over his own.
Sculpture childOf(const Outfit& dress, int sex, Pose pose) {
    const Pose asked = pose;
    pose.fall = 0;
    Outfit worn = dress, bare = dress;
    worn.cut = Outfit::Cut::Coat;
    if (sex == 2) {  // the silk that girls wear instead
        worn.cloth = dress.colour("silk", dress.cloth);
        worn.under = Colour{worn.cloth.r, worn.cloth.g * 0.62f, worn.cloth.b * 0.74f} * 0.92f;
        bare.cloth = worn.cloth;
    }
    worn.ornaments["skirt"] = "hips", bare.ornaments["hair"] = sex == 2 ? "buns" : "knot";
    worn.beard = worn.shaven = true;  // no locks hang out of the head below
    bare.cut = Outfit::Cut::Coat;
    bare.face = sex == 2 ? "florist" : "boy";
    Bones bones(pose, false);
    Sculpture child = heroBody(worn, pose), head(dress.close);
    addPlayClothes(child, worn, bones, sex);
    if (sex == 2) addPlaySkirt(child, worn, bones);
    child.squeeze({0, 1, 0}, low, {});
    const Vec neck = bones.neck;
    bones.neck = neck + bones.up * 0.06f;  // a short one
    addHead(head, bare, bones, pose);
    if (sex == 2) addBuns(head, bare, bones, pose);
    head.scale(bones.head - bones.up * 0.09f, headSize);
    head.squeeze(bones.up, 0.86f, neck);  // rounder
    head.shift({0, (low - 1) * neck.y, 0});
    child.add(head);
    shrink(child, asked);
    return child;
}

/// The floor is dark around the feet of whoever stands in a window.
Cel footing(double pixels) {
    const int w = int(0.26 * pixels), h = w / 2;
    Cel cel{Picture(2 * w, 2 * h), -w, -h};
    for (int y = 0; y < 2 * h; ++y)
        for (int x = 0; x < 2 * w; ++x) {
            const double far = std::hypot((x + 0.5) / w - 1, (y + 0.5) / h - 1);
            cel.picture.at(x, y) = {12, 7, 5, uint8_t(150 * std::pow(std::max(0., 1 - far), 1.5))};
        }
    return cel;
}

Cel draw(const Look& look, Pose pose, int direction, double pixels, int sex, bool onMap) {
    Sculpture::View view{.direction = direction, .pixels = pixels, .portrait = !onMap};
    const auto shine = [&](const Cel& cel) { return look.halo ? withHalo(cel, *look.halo) : cel; };
    if (const auto* dress = std::get_if<Outfit>(&look.what)) {
        Outfit worn = *dress;
        worn.close = !onMap;
        Sculpture child = childOf(worn, sex, pose);
        child.shade();
        return over(onMap ? child.drawShadow(view) : footing(pixels), shine(child.draw(view)));
    }
    const Sculpture bearer = childOf({}, sex, pose);
    view.hider = &bearer;
    const Pose asked = pose;
    pose.fall = 0;
    Sculpture toy = heroWeapon(std::get<Weapon>(look.what), pose, direction);
    toy.squeeze({0, 1, 0}, low, {});
    shrink(toy, asked);
    return shine(toy.draw(view));
}

bool paint(const Folders& folders, const Look& look, int sex) {
    constexpr int detail = 200, facing = 4;
    constexpr double nearer = 1.45;  // in windows they fill the place of a hero
    constexpr double large = nearer * 0.0282 * detail * heroPixels;
    const std::string digit = std::to_string(sex);
    const auto pose = poseOf(sex == 2 ? "graceful" : "proud", 0);
    Figure small = perform(actsOnFoot(), [&](const Action& action, float moment, int direction) {
        return draw(look, poseOf(action.name, moment), direction, heroPixels, sex, true);
    });
    Figure front, sides;
    front.frame("", front.add(draw(look, pose, facing, large, sex, false)), 60);
    for (int direction = 0; direction < facing; ++direction)
        sides.frame("stand_d" + std::to_string(direction), sides.add(draw(look, pose, direction, large, sex, false)),
                    60);
    const std::string sheet = "effect/" + look.name + "_" + digit;
    return write(folders, std::move(small), look.pictures,
                 {.sheet = "scene/player/" + look.name + "_" + digit + "_",
                  .before = "scene/player/" + digit,
                  .sex = sex}) &&
           write(folders, std::move(front), look.pictures,
                 {.sheet = sheet + "_",
                  .before = "effect/" + digit,
                  .after = "_1",
                  .sex = sex,
                  .directional = false,
                  .detail = detail}) &&
           write(folders, std::move(sides), look.pictures,
                 {.sheet = sheet + "t_", .before = "effect/" + digit, .after = "_t", .sex = sex, .detail = detail});
}

}  // namespace

std::vector<Job> childJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/children.txt"))
        for (const int sex : {1, 2})
            jobs.push_back({"child " + look.name + " " + std::to_string(sex),
                            look.recipe,
                            [=] { return paint(folders, look, sex); },
                            {"Wardrobe"}});
    return jobs;
}

}  // namespace art
