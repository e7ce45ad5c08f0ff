// Heroes: bodies, weapons, wings and mounts drawn in the same poses, so that any of them fit together.
#include <algorithm>
#include <cmath>

#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Blows.h"
#include "art/figures/Job.h"
#include "art/figures/Mounts.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

/// Pixels for 100 points: phones show heroes nearly twice as large. Wings are large and soft, and take the most room.
int detailOf(const Look& look) { return look.isWings() ? 100 : 120; }

/// Spread alike to both sides, wings fit whoever wears them: a hero who rests on one leg, and somebody seen from
/// behind.
Pose upright(float moment) {
    Pose pose = poseOf("proud", moment);
    pose.hips.x = pose.lean = pose.twist = pose.look = pose.sway = pose.tilt = pose.wind = 0;
    pose.rightHand = {-0.34f, -0.42f, 0.10f}, pose.leftHand = {0.34f, -0.42f, 0.10f};
    pose.rightFoot = {-0.17f, 0, 0.02f}, pose.leftFoot = {0.17f, 0, 0.02f};
    pose.wings = 0.02f + 0.6f * (pose.wings - 0.3f);
    return pose;
}

/// Somebody upon whose back wings are shown.
bool paintBearer(const Folders& folders, const Look& look) {
    constexpr int detail = 200;
    Figure figure;
    figure.frame("",
                 figure.add(look.draw(
                     {.pose = upright(0), .direction = 0, .pixels = 0.0282 * detail * heroPixels, .onMap = false})),
                 60);
    const std::string name = "effect/" + look.name;
    return figure.writeSheets(folders.assets, name + "_") &&
           figure.define(folders.assets, name, {.directional = false, .detail = detail});
}

/// Large figures for windows; a body, a weapon and wings at the same point make one.
bool paintLarge(const Folders& folders, const Look& look, int sex) {
    const int frames = look.isWings() ? 8 : 1, detail = look.isWings() ? 150 : 200;  // sharp on large phones
    const auto pose = [&](float moment) {
        return look.isWings() ? upright(moment) : poseOf(sex == 2 ? "graceful" : "proud", moment, look.school());
    };
    const std::string digit = look.isWings() ? "" : std::to_string(sex);  // wings alone have no sex
    const auto paint = [&](bool unarmed) {
        Figure figure;
        for (int i = 0; i < frames; ++i)
            figure.frame("",
                         figure.add(look.draw({.pose = pose(float(i) / float(frames)),
                                               .pixels = 0.0282 * detail * heroPixels,
                                               .female = sex == 2,
                                               .onMap = false,
                                               .unarmed = unarmed})),
                         8);
        const std::string after = unarmed ? "_0" : "_1";
        return write(folders, std::move(figure), look.pictures,
                     {"effect/" + look.name + "_" + digit + (unarmed ? "_0_" : "_"), "effect/" + digit, after, sex,
                      false, 0, detail});
    };
    // a fist around nothing looks clenched
    return paint(false) && (!std::holds_alternative<Outfit>(look.what) || paint(true));
}

/// In the saddle. Clothes are named with a "c": whoever has none of his own sits there in those of a journey.
bool paintRider(const Folders& folders, const Look& look, int sex) {
    const std::string digit = std::to_string(sex), folder = "scene/player/";
    const Figure rider = perform(actsInTheSaddle(), [&](const Action& action, float moment, int direction) {
        return look.draw({ridingPose(action.name, moment), direction, heroPixels, sex == 2, true, true});
    });
    const auto shownAs = [&](const std::vector<Look::Shown>& pictures, const char* kind, const char* after) {
        return pictures.empty() || write(folders, Figure(rider), pictures,
                                         {.sheet = folder + look.name + kind + digit + "_",
                                          .before = folder + "h" + digit,
                                          .after = after,
                                          .sex = sex,
                                          .twin = look.isWings() ? folder + "h2" : ""});
    };
    return shownAs(look.riders, "_h", "") && (look.isWings() || shownAs(look.pictures, "_c", "c"));
}

bool paintHero(const Folders& folders, const Look& look, int sex) {
    const double sharp = heroPixels * detailOf(look) / 100;
    const auto at = [&](const Action& action, float moment, int direction) {
        return look.draw({poseOf(action.name, moment, look.school()), direction, sharp, sex == 2});
    };
    const Weapon* weapon = look.weapon();
    Figure figure = perform(actsOnFoot(), [&](const Action& action, float moment, int direction) {
        const Cel cel = at(action, moment, direction);
        return weapon ? withBlow(cel, *weapon, {action.name, moment, direction, sex == 2, sharp, look.school()}) : cel;
    });
    const std::string digit = std::to_string(sex), folder = "scene/player/";
    return write(folders, std::move(figure), look.pictures,
                 {.sheet = folder + look.name + "_" + digit + "_",
                  .before = folder + digit,
                  .sex = sex,
                  .detail = detailOf(look),
                  .twin = look.isWings() ? folder + "2" : ""}) &&
           (look.weapon() || paintRider(folders, look, sex)) && paintLarge(folders, look, sex);
}

}  // namespace

std::vector<Job> playerJobs(const Folders& folders) {
    std::vector<Job> jobs;
    const std::vector<Look> looks = readLooks(folders.recipes + "/players.txt");
    for (const Look& look : looks) {
        if (look.mount()) {
            std::vector<std::string> code{"Mounts"};
            if (look.recipe.find("ninetail") != std::string::npos) code.push_back("beasts/Quadruped");
            jobs.push_back({"player " + look.name, look.recipe, [=] { return paintMount(folders, look); }, code});
            continue;
        }
        if (look.behind)
            jobs.push_back(
                {"player " + look.name, look.recipe, [=] { return paintBearer(folders, look); }, {"Wardrobe"}});
        const auto wears = [&](int sex) {
            const auto shown = [sex](const Look::Shown& s) { return !s.sex || s.sex == sex; };
            return std::any_of(look.pictures.begin(), look.pictures.end(), shown) ||
                   std::any_of(look.riders.begin(), look.riders.end(), shown);
        };
        for (const int sex : {1, 2})
            if (wears(sex) && !(look.isWings() && sex == 2))
                jobs.push_back({"player " + look.name + " " + std::to_string(sex),
                                look.recipe,
                                [=] { return paintHero(folders, look, sex); },
                                {"Wardrobe"}});
    }
    return jobs;
}

}  // namespace art
