#pragma once
#include "art/mesh/Model.h"

namespace art {

/// An old tree with a face, that walks on its roots and strikes with its boughs.
class Treant : public Model {
public:
    bool moves(const std::string& motion) const override { return motion != "death"; }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }
};

}  // namespace art
