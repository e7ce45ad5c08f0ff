// Heroes: bodies and weapons drawn in the same poses, so that any weapon fits any body.
#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

struct Action {
    std::string name;
    int frames, interval, last;  // the last frame of a stroke is held
    bool loops;
};
const std::vector<Action> actions = {{"stand", 4, 12, 12, true},  {"walk", 8, 5, 5, true},   {"run", 8, 4, 4, true},
                                     {"attack", 8, 4, 11, false}, {"magic", 7, 4, 4, false}, {"dead", 4, 6, 6, false},
                                     {"hurt", 2, 5, 5, false}};

bool paintOnMap(const Folders& folders, const Look& look, bool female) {
    Figure figure;
    for (const Action& action : actions) {
        for (int direction = 0; direction <= 4; ++direction) {
            for (int i = 0; i < action.frames; ++i) {
                const float moment = float(i) / float(action.loops ? action.frames : action.frames - 1);
                const Cel cel = look.draw(poseOf(action.name, moment), direction, heroPixels, female);
                figure.frame(action.name + "_d" + std::to_string(direction), figure.add(cel),
                             i + 1 == action.frames ? action.last : action.interval);
            }
        }
    }
    const std::string folder = "scene/player/", sex = female ? "2" : "1";
    if (!figure.writeSheets(folders.assets, folder + look.name + "_" + sex + "_")) return false;
    for (const auto& [picture, tint] : look.pictures)
        if (!figure.define(folders.assets, folder + sex + picture, {.tint = tint})) return false;
    return true;
}

/// Large figures for windows; a body, a weapon and wings at the same point make one.
bool paintLarge(const Folders& folders, const Look& look, bool female) {
    const std::string sex = look.isWings() ? "" : female ? "2" : "1";
    const int frames = look.isWings() ? 8 : 1;
    Figure figure;
    for (int i = 0; i < frames; ++i) {
        const Pose pose = poseOf("stand", float(i) / float(frames));
        figure.frame("", figure.add(look.draw(pose, 4, 3 * heroPixels, female, false)), 8);
    }
    if (!figure.writeSheets(folders.assets, "effect/" + look.name + "_" + sex + "_")) return false;
    for (const auto& [picture, tint] : look.pictures)
        if (!figure.define(folders.assets, "effect/" + sex + picture + "_1", {.directional = false, .tint = tint}))
            return false;
    return true;
}

}  // namespace

std::vector<Job> playerJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/players.txt")) {
        for (const bool female : {false, true}) {
            jobs.push_back({"player " + look.name + (female ? " 2" : " 1"), look.recipe, [=] {
                                const bool isDone = look.isWings() && female;  // large wings have no sex
                                return paintOnMap(folders, look, female) &&
                                       (isDone || paintLarge(folders, look, female));
                            }});
        }
    }
    return jobs;
}

}  // namespace art
