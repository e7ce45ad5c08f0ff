#pragma once
#include "art/mesh/Model.h"

namespace art {

/// A flower that eats people: jaws full of teeth in a wreath of petals, on a stem among thorny vines.
class ManEater : public Model {
public:
    bool moves(const std::string&) const override { return true; }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }
};

}  // namespace art
