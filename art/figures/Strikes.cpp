#include "art/figures/Strikes.h"

#include <algorithm>

#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Blows.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

constexpr int facing = 3, detail = 150;  // half turned to the viewer
constexpr double pixels = 0.0282 * detail * heroPixels;

struct Shown {
    const char* picture;
    int sex;
};
constexpr Shown shown[] = {{"1021009", 1}, {"1011009", 1}, {"1022009", 2},
                           {"1012009", 2}, {"1023009", 2}, {"1013009", 2}};

bool paintStrike(const Folders& folders, const Look& look, const Shown& one) {
    const Action& attack = *std::ranges::find(actsOnFoot(), "attack", &Action::name);
    const bool female = one.sex == 2;
    Figure figure;
    for (int i = 0; i < attack.frames; ++i) {
        const float moment = attack.moment(i);
        const Cel cel = look.draw({.pose = poseOf(attack.name, moment, look.school()),
                                   .direction = facing,
                                   .pixels = pixels,
                                   .female = female,
                                   .onMap = false,
                                   .poised = true});
        const Weapon* weapon = look.weapon();
        figure.frame(
            attack.name + "_d" + std::to_string(facing),
            figure.add(weapon ? withBlow(cel, *weapon, {attack.name, moment, facing, female, pixels, look.school()})
                              : cel),
            attack.interval(i));
    }
    const std::string name = "effect/" + std::to_string(one.sex) + one.picture + "_a";
    return figure.writeSheets(folders.assets, name + "_") && figure.define(folders.assets, name, {.detail = detail});
}

}  // namespace

std::vector<Job> strikeJobs(const Folders& folders) {
    std::vector<Job> jobs;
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
