#pragma once
#include <string>

#include "art/figures/Cel.h"
#include "art/figures/model/Weapons.h"

namespace art {

/// One drawing of a hero who strikes or casts.
struct Blow {
    std::string action;
    float moment;
    int direction;
    bool female;
    double pixels;
    School school;
};
/// The weapon with what the eye sees around it: the way it has just come, and light that bursts from it in a spell.
Cel withBlow(const Cel& weapon, const Weapon& kind, const Blow& blow);

}  // namespace art
