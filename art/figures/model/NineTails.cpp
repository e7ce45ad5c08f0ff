/*
 * Renames two motions for the shared quadruped builder, "idle" to "stand" and "death" to "dead",
 * passes others unchanged, and returns its painted foxsteed.
 */
#include "art/figures/model/NineTails.h"

#include "art/figures/beasts/Body.h"

namespace art {

Still NineTails::at(const std::string& motion, float moment) const {
    const std::string action = motion == "idle" ? "stand" : motion == "death" ? "dead" : motion;
    return beasts::quadruped({.form = "foxsteed", .hide = hide_, .edge = edge_, .light = light_, .shines = true},
                             {action, moment})
        .painted();
}

}  // namespace art
