#pragma once
#include <optional>
#include <vector>

#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/OnStage.h"
#include "art/figures/model/Puppet.h"

namespace art {

bool paintMount(const Folders& folders, const Look& look);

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
    double pixels_ = 0;
};

}  // namespace art
