#pragma once
#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// The head of a lion whose mane may burn: y up, z ahead, 1 broad between the cheeks.
class LionHead {
public:
    LionHead(Colour hide, Colour mane, Colour tips, bool burns = true);
    /// The fire licks; moments 0 and 1 are alike.
    Still at(float moment) const;

private:
    Still face_;
    Coat hair_, fluff_, neck_;
    bool burns_;
};

}  // namespace art
