#pragma once
#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// The fox spirit of the bosses (beasts/Quadruped) as something to ride: its tails lie back, so that they frame whoever
/// sits before them.
class NineTails : public Model {
public:
    NineTails(Colour hide, Colour edge, Colour light) : hide_(hide), edge_(edge), light_(light) {}
    bool moves(const std::string&) const override { return true; }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }

private:
    Colour hide_, edge_, light_;
};

}  // namespace art
