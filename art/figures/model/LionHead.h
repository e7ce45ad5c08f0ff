#pragma once
#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// The head of a lion whose mane may burn: y up, z ahead, 1 broad between the cheeks.
class LionHead {
public:
    LionHead(Colour hide, Colour mane, Colour tips, bool burns, bool horned);
    /// Mane and fire stream back in the `wind` of a run, 1; moments 0 and 1 are alike.
    Still at(float moment, float wind) const;

private:
    Still face_;
    Coat hair_, deep_, fringe_, neck_;
    bool burns_, horned_;
};

}  // namespace art
