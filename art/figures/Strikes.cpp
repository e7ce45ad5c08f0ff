#include "art/figures/Strikes.h"

#include <algorithm>
#include <cmath>

#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Blows.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/OnStage.h"
#include "art/figures/model/Puppet.h"

namespace art {
namespace {

constexpr int detail = 150;
constexpr double pixels = 0.0282 * detail * heroPixels;

struct Shown {
    const char* picture;
    int sex;
};
constexpr Shown shown[] = {{"1021009", 1}, {"1011009", 1}, {"1022009", 2},
                           {"1012009", 2}, {"1023009", 2}, {"1013009", 2}};

/// Half turned to the viewer. Only who cuts round turns while he strikes: he begins with his face to us, or one would see
/// the back of his head.
int facing(School school) { return school == School::Sword ? 4 : 3; }

/// His face stays free: he bends less than on maps, and the arm that strikes nobody hangs down with its shoulder plate.
/// His sword still points at whom it hit when the light comes. A gown falls straight over a short step.
Pose poseAt(const std::string& action, float moment, School school) {
    if (school != School::Sword) {
        Pose pose = poseOf(action, moment, school);
        for (Vec* foot : {&pose.rightFoot, &pose.leftFoot}) foot->x *= 0.6f, foot->z *= 0.45f;
        pose.hips.y = std::lerp(pose.hips.y, 0.94f, 0.6f);
        return pose;
    }
    Pose pose = poseOf(action, std::min(moment, 0.86f), school);
    const float struck = std::clamp(2 * pose.twist, 0.f, 1.f);
    if (pose.lean > 0) pose.lean *= 0.5f;
    pose.leftHand = pose.leftHand + Vec{-0.08f, -0.26f, 0.12f} * struck;
    return pose;
}

bool paintStrike(const Folders& folders, const Look& look, const Shown& one) {
    const Action& attack = *std::ranges::find(actsOnFoot(), "attack", &Action::name);
    const bool female = one.sex == 2;
    const int direction = facing(look.school());
    Figure figure;
    for (int i = 0; i < attack.frames; ++i) {
        const float moment = attack.moment(i);
        const Cel cel = look.draw({.pose = poseAt(attack.name, moment, look.school()),
                                   .direction = direction,
                                   .pixels = pixels,
                                   .female = female,
                                   .onMap = false,
                                   .poised = true});
        const Weapon* weapon = look.weapon();
        figure.frame(
            attack.name + "_d3",
            figure.add(weapon ? withBlow(cel, *weapon, {attack.name, moment, direction, female, pixels, look.school()})
                              : cel),
            attack.interval(i));
    }
    const std::string name = "effect/" + std::to_string(one.sex) + one.picture + "_a";
    return figure.writeSheets(folders.assets, name + "_") && figure.define(folders.assets, name, {.detail = detail});
}

/// The beast that they strike there throws up its head and roars, then stands as before.
bool paintStruck(const Folders& folders, const std::vector<std::string>& row) {
    constexpr int sharp = 206, holds = 22;
    const Puppet beast(folders.packages, row, 2);
    const Portrait waits = beast.pose("walk", 0.08f), breathes = beast.pose("walk", 0.13f);  // as on other stages
    const OnStage stage({&waits, &breathes}, 0.18f);
    Figure figure;
    for (const auto& [moment, interval] : std::initializer_list<std::pair<float, int>>{
             {0.06f, 3}, {0.12f, 3}, {0.18f, 3}, {0.24f, holds}, {0.18f, 4}, {0.12f, 4}, {0.06f, 4}}) {
        const Portrait now = beast.pose("dead", moment);  // as if it fell, but it doesn't
        const double size = heroPixels * sharp / 100;
        figure.frame("", figure.add(over(stage.shadow(now, size), stage.body(now, size))), interval);
    }
    const std::string name = row.at(0) + "_a";
    return figure.writeSheets(folders.assets, name + "_") &&
           figure.define(folders.assets, name, {.directional = false, .detail = sharp});
}

}  // namespace

std::vector<Job> strikeJobs(const Folders& folders) {
    std::vector<Job> jobs;
    eachRecipe(folders.recipes + "/creatures.txt", [&](const std::vector<std::string>& row) {
        if (row[0] == "scene/monster/10004")
            jobs.push_back({"struck " + row[0],
                            joined(row),
                            [=] { return paintStruck(folders, row); },
                            {"model/Puppet", "model/OnStage"}});
    });
    for (const Look& look : readLooks(folders.recipes + "/players.txt"))
        for (const Shown& one : shown)
            if (std::ranges::find(look.pictures, one.picture, &Look::Shown::picture) != look.pictures.end())
                jobs.push_back({"strike " + look.name,
                                look.recipe,
                                [=] { return paintStrike(folders, look, one); },
                                {"Wardrobe"}});
    return jobs;
}

}  // namespace art
