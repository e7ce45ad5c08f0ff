/*
 * Paints large standing figures from the directions in which they do not face the viewer. sideJobs
 * makes a job for a look and a sex; paintSides then collects one frame per direction, writes the
 * sheets and defines the pictures that refer to them. Clothes are drawn on a body whose pose
 * depends on the direction, wings by themselves with a body that merely hides parts of them.
 */
#include "art/figures/Sides.h"

#include <algorithm>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

// `facing` is where the loop over directions stops: 0 to 3 are painted, 4 is left out.
constexpr int facing = 4, detail = 150;
constexpr double pixels = 0.0282 * detail * heroPixels;

/// Wings have no sex, hang on whoever wears them and stand still.
Cel wingsFrom(const Look& look, int direction) {
    constexpr int sideways = 3;
    const Pose pose{.wings = 0.02f};
    // A copy, because `close` is set on it and the look is const. std::get throws if the look
    // holds something else, so paintSides asks isWings first.
    Wings worn = std::get<Wings>(look.what);
    worn.close = true;
    // A body in the same pose as the wings, so that what it covers matches. draw receives its
    // address, so it has to live until that call returns.
    const Sculpture bearer = heroBody({}, pose);
    Sculpture pair = heroWings(worn, pose);
    pair.shade(0.3f);
    const Cel cel = pair.draw({.direction = direction,
                               .pixels = pixels,
                               .hider = direction < sideways ? &bearer : nullptr,  // else they lie below him
                               .portrait = true});
    return look.halo ? withHalo(cel, *look.halo) : cel;
}

/// Who turns his back stands straighter, and his cloak hangs free of him: hips and skirt would come through it.
Pose poseSeenFrom(int direction, int sex, School school) {
    constexpr int sideways = 3;
    Pose pose = poseOf(sex == 2 ? "graceful" : "proud", 0, school);
    if (direction >= sideways) return pose;
    pose.twist *= 0.6f, pose.lean += 0.10f, pose.drag += 0.05f, pose.wind *= 0.3f;
    // Both feet move a quarter of the way towards the middle, in x and z alone: changing y would
    // lift them off the ground or sink them.
    for (Vec* foot : {&pose.rightFoot, &pose.leftFoot}) foot->x *= 0.75f, foot->z *= 0.75f;
    return pose;
}

bool paintSides(const Folders& folders, const Look& look, int sex) {
    Figure figure;
    for (int direction = 0; direction < facing; ++direction)
        figure.frame("stand_d" + std::to_string(direction),
                     figure.add(look.isWings() ? wingsFrom(look, direction)
                                               : look.draw({.pose = poseSeenFrom(direction, sex, look.school()),
                                                            .direction = direction,
                                                            .pixels = pixels,
                                                            .female = sex == 2,
                                                            .onMap = false})),
                     60);
    const std::string digit = look.isWings() ? "" : std::to_string(sex);
    return figure.writeSheets(folders.assets, "effect/" + look.name + "_" + digit + "t_") &&
           std::ranges::all_of(look.pictures, [&](const Look::Shown& shown) {
               // A picture for the other sex counts as done. Returning false for it would end
               // all_of and fail the whole job.
               return (shown.sex && shown.sex != sex) ||
                      figure.define(folders.assets, "effect/" + digit + shown.picture + "_t",
                                    {.tint = shown.tint, .detail = detail});
           });
}

}  // namespace

// Wings get one job, under sex 1, and other looks one for each sex that some picture suits; mounts
// get none. The jobs capture look and folders by value, since they run after this loop has ended.
std::vector<Job> sideJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/players.txt"))
        for (const int sex : {1, 2})
            if (!look.mount() && !(look.isWings() && sex == 2) &&
                std::ranges::any_of(look.pictures, [sex](auto& shown) { return !shown.sex || shown.sex == sex; }))
                jobs.push_back({"sides " + look.name + " " + std::to_string(sex),
                                look.recipe,
                                [=] { return paintSides(folders, look, sex); },
                                {"Wardrobe"}});
    return jobs;
}

}  // namespace art
