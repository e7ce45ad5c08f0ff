#pragma once
#include "art/mesh/Model.h"

namespace art {

/// A king of serpents: lies in coils, its crested head raised over a spread hood; it glides with its neck up.
/// Their mother has three heads; the king's hood is as broad as he lies.
class Serpent : public Model {
public:
    explicit Serpent(bool many = false, bool rules = false) : many_(many), rules_(rules) {}
    bool moves(const std::string&) const override { return true; }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }

private:
    bool many_, rules_;
};

}  // namespace art
