#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "art/figures/Acts.h"
#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/OnStage.h"
#include "art/figures/model/Puppet.h"

namespace art {

bool paintMount(const Folders& folders, const Look& look);

/// As maps show it: one drawing under its rider, another over him with what hides a part of him.
class MountBelowRider {
public:
    MountBelowRider(const Puppet& puppet, const Look& look);
    Cel below(const Action& action, float moment, int direction, double pixels) const;
    Cel above(const Action& action, float moment, int direction, double pixels) const;
    int seat(double pixels) const;  // how much higher he sits than on the floor's measure

private:
    struct Moment {
        Portrait portrait;
        std::vector<std::array<Vec, 3>> rider, fat;
    };
    const Moment& at(const Action& action, float moment, int direction) const;

    const Puppet& puppet_;
    const Look& look_;
    float rise_;
    bool ducks_, swims_;
    mutable std::map<std::string, Moment> moments_;  // each serves all directions, but for a neck that ducks
};

/// For windows: running toward whoever looks, as large as its order allows.
class MountOnStage {
public:
    static constexpr int detail = 150, frames = 8;
    MountOnStage(const Puppet& puppet, const Look& look);
    Cel draw(int frame) const;

private:
    const Puppet& puppet_;
    const Look& look_;
    std::vector<Portrait> run_;
    std::optional<OnStage> stage_;
    std::vector<double> leaps_;  // how high its hoofs are in each drawing
    double pixels_ = 0;
};

}  // namespace art
