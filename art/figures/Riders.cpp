/*
 * Paints mounts and riders waiting in the saddle, seen from five directions, for showing at a
 * larger scale. riderJobs reads the looks and turns them into jobs; a job, once run, builds a
 * Figure through fromAllSides and hands it to `write` with the names it goes by. A mount yields
 * two sheets, one for below the rider and one for above him. A rider's figure is painted once and
 * may be written under two sets of names.
 */
#include "art/figures/Riders.h"

#include <algorithm>
#include <functional>

#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Mounts.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Tack.h"

namespace art {
namespace {

constexpr int detail = 80;  // beasts are long: they are shown at half a hero's size
// Drawings are made at `pixels`, which is 0.8 of `points` at detail 80, while the seat is asked
// for in `points`; the two are not interchangeable.
constexpr double points = 2.82 * heroPixels, pixels = 0.01 * detail * points;

/// They wait; whoever shows them lets them breathe.
Figure fromAllSides(const std::function<Cel(const Action& waits, int direction)>& draw) {
    Figure figure;
    for (int direction = 0; direction <= 4; ++direction)
        figure.frame("stand_d" + std::to_string(direction), figure.add(draw(actsInTheSaddle().front(), direction)), 60);
    return figure;
}

/// As on maps, one drawing lies under the rider and one over him.
bool paintLargeMount(const Folders& folders, const Look& look) {
    // The look must be a mount, since look.mount() is dereferenced here; riderJobs tests that
    // before it makes the job.
    const Puppet puppet = groomed(folders.packages, look.mount()->words);
    const MountBelowRider mount(puppet, look);
    const std::string sheet = "effect/" + look.name;
    // The upper sheet is tried only once the lower one has succeeded. The seat is given with the
    // lower one alone.
    return write(folders,
                 fromAllSides([&](const Action& waits, int side) { return mount.below(waits, 0, side, pixels); }),
                 look.pictures,
                 {.sheet = sheet + "_h_",
                  .before = "effect/",
                  .after = "_h",
                  .seat = mount.seat(points),
                  .detail = detail}) &&
           write(folders,
                 fromAllSides([&](const Action& waits, int side) { return mount.above(waits, 0, side, pixels); }),
                 look.pictures, {.sheet = sheet + "_hf_", .before = "effect/", .after = "f_h", .detail = detail});
}

bool paintLargeRider(const Folders& folders, const Look& look, int sex) {
    const std::string digit = std::to_string(sex);
    const Figure rider = fromAllSides([&](const Action& waits, int side) {
        return look.draw({ridingPose(waits.name, 0), side, pixels, sex == 2, true, true});
    });
    const auto shownAs = [&](const std::vector<Look::Shown>& pictures, const char* kind, const char* after) {
        // An empty list counts as success, as there is nothing to write. `write` gets a copy of
        // the figure because a second call may need it again.
        return pictures.empty() || write(folders, Figure(rider), pictures,
                                         {.sheet = "effect/" + look.name + kind + digit + "_",
                                          .before = "effect/h" + digit,
                                          .after = after,
                                          .sex = sex,
                                          .detail = detail,
                                          .twin = look.isWings() ? "effect/h2" : ""});
    };
    return shownAs(look.riders, "_h", "_h") && (look.isWings() || shownAs(look.pictures, "_c", "c_h"));
}

}  // namespace

std::vector<Job> riderJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/players.txt")) {
        if (look.mount()) {
            std::vector<std::string> code{"Mounts"};
            if (look.recipe.find("ninetail") != std::string::npos) code.push_back("beasts/Quadruped");
            // The lambda captures by value, so it holds its own look and folders: the loop's look
            // is gone by the time the job runs.
            jobs.push_back({"rider " + look.name, look.recipe, [=] { return paintLargeMount(folders, look); }, code});
        }
        if (look.mount() || look.weapon()) continue;
        const auto rides = [&](int sex) {
            // A picture without a sex suits both. Clothes with one such picture therefore get two
            // jobs, but wings get a single one, under sex 1.
            const auto shown = [sex](const Look::Shown& s) { return !s.sex || s.sex == sex; };
            return std::ranges::any_of(look.riders, shown) ||
                   (!look.isWings() && std::ranges::any_of(look.pictures, shown));
        };
        for (const int sex : {1, 2})
            if (rides(sex) && !(look.isWings() && sex == 2))
                jobs.push_back({"rider " + look.name + " " + std::to_string(sex),
                                look.recipe,
                                [=] { return paintLargeRider(folders, look, sex); },
                                {"Wardrobe"}});
    }
    return jobs;
}

}  // namespace art
