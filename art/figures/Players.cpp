// Heroes: bodies, weapons, wings and mounts drawn in the same poses, so that any of them fit together.
#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

struct Action {
    std::string name;
    int frames, interval, last;  // the last frame of a stroke is held
    bool loops;

    float moment(int frame) const { return float(frame) / float(loops ? frames : frames - 1); }
};
const std::vector<Action> onFoot = {{"stand", 4, 12, 12, true},  {"walk", 8, 5, 5, true},   {"run", 8, 4, 4, true},
                                    {"attack", 8, 4, 11, false}, {"magic", 7, 4, 4, false}, {"dead", 4, 6, 6, false},
                                    {"hurt", 2, 5, 5, false}};
const std::vector<Action> mounted = {{"stand", 8, 12, 12, true}, {"walk", 8, 4, 4, true}, {"run", 8, 4, 4, true}};

using Draw = std::function<Cel(const Action& action, float moment, int direction)>;

Figure perform(const std::vector<Action>& actions, const Draw& draw) {
    Figure figure;
    for (const Action& action : actions)
        for (int direction = 0; direction <= 4; ++direction)
            for (int i = 0; i < action.frames; ++i)
                figure.frame(action.name + "_d" + std::to_string(direction),
                             figure.add(draw(action, action.moment(i), direction)),
                             i + 1 == action.frames ? action.last : action.interval);
    return figure;
}

struct Names {
    std::string sheet, before, after;  // what stands around the picture id
    int sex = 0;
    bool directional = true;
};

bool write(const Folders& folders, Figure&& figure, const std::vector<Look::Shown>& pictures, const Names& names) {
    if (!figure.writeSheets(folders.assets, names.sheet)) return false;
    for (const Look::Shown& shown : pictures) {
        if (shown.sex && names.sex && shown.sex != names.sex) continue;
        const std::string id = names.before + shown.picture + names.after;
        if (!figure.define(folders.assets, id, {.directional = names.directional, .tint = shown.tint})) return false;
    }
    return true;
}

/// Large figures for windows; a body, a weapon and wings at the same point make one.
bool paintLarge(const Folders& folders, const Look& look, int sex) {
    const int frames = look.isWings() ? 8 : 1;
    Figure figure;
    for (int i = 0; i < frames; ++i)
        figure.frame("",
                     figure.add(look.draw({.pose = poseOf("stand", float(i) / float(frames)),
                                           .pixels = 3 * heroPixels,
                                           .female = sex == 2,
                                           .onMap = false})),
                     8);
    const std::string digit = look.isWings() ? "" : std::to_string(sex);  // wings alone have no sex
    return write(folders, std::move(figure), look.pictures,
                 {"effect/" + look.name + "_" + digit + "_", "effect/" + digit, "_1", sex, false});
}

bool paintRider(const Folders& folders, const Look& look, int sex) {
    static const Beast horse{.length = 1.3f, .height = 0.74f, .girth = 0.19f};
    Figure figure = perform(mounted, [&](const Action& action, float moment, int direction) {
        const Sculpture mount = beastIn(horse, action.name, moment);
        return look.draw({ridingPose(action.name, moment), direction, heroPixels, sex == 2, true, &mount});
    });
    const std::string digit = std::to_string(sex), folder = "scene/player/";
    return write(folders, std::move(figure), look.riders,
                 {folder + look.name + "_h" + digit + "_", folder + "h" + digit, "", sex});
}

bool paintHero(const Folders& folders, const Look& look, int sex) {
    Figure figure = perform(onFoot, [&](const Action& action, float moment, int direction) {
        return look.draw({poseOf(action.name, moment), direction, heroPixels, sex == 2});
    });
    const std::string digit = std::to_string(sex), folder = "scene/player/";
    return write(folders, std::move(figure), look.pictures,
                 {folder + look.name + "_" + digit + "_", folder + digit, "", sex}) &&
           (look.riders.empty() || paintRider(folders, look, sex)) &&
           ((look.isWings() && sex == 2) || paintLarge(folders, look, sex));
}

bool paintMount(const Folders& folders, const Look& look) {
    const auto draw = [&](const std::string& action, float moment, Sculpture::View view, bool shadow) {
        const Sculpture body = beastIn(*look.mount(), action, moment);
        const Cel cel = look.halo ? withHalo(body.draw(view), *look.halo) : body.draw(view);
        return shadow ? over(body.drawShadow(view), cel) : cel;
    };
    Figure figure = perform(mounted, [&](const Action& action, float moment, int direction) {
        return draw(action.name, moment, {.direction = direction, .pixels = heroPixels}, true);
    });
    Figure large;  // for windows: running to the right
    for (int i = 0; i < 8; ++i)
        large.frame("", large.add(draw("run", float(i) / 8, {.direction = 2, .pixels = 2.4 * heroPixels}, false)), 6);
    return write(folders, std::move(figure), look.pictures, {"scene/player/" + look.name + "_", "scene/player/", ""}) &&
           write(folders, std::move(large), look.pictures, {"effect/" + look.name + "_", "effect/", "_1", 0, false});
}

}  // namespace

std::vector<Job> playerJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/players.txt")) {
        if (look.mount()) {
            jobs.push_back({"player " + look.name, look.recipe, [=] { return paintMount(folders, look); }});
            continue;
        }
        for (const int sex : {1, 2})
            jobs.push_back({"player " + look.name + " " + std::to_string(sex), look.recipe,
                            [=] { return paintHero(folders, look, sex); }});
    }
    return jobs;
}

}  // namespace art
