#pragma once
#include "art/mesh/Model.h"

namespace art {

/// The firebird of the south: upright in the air on spread wings, with a crest and plumes longer than itself.
class Phoenix : public Model {
public:
    /// Who `bears` somebody is the blue bird of the heavens, and lies flat on the air below him.
    explicit Phoenix(bool bears = false);
    bool moves(const std::string&) const override { return true; }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }

private:
    struct Plumage;
    bool bears_;
    std::shared_ptr<const Plumage> worn_;
};

}  // namespace art
