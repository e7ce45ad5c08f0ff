#pragma once
#include <map>

#include "art/mesh/Model.h"

namespace art {

/// A creature of megaglest: for each motion a file with the whole shape at every step.
class Unit : public Model {
public:
    /// Nothing when the package has no such unit.
    static std::shared_ptr<const Unit> load(const std::string& folder, const std::string& name,
                                            const std::vector<std::string>& words);
    bool moves(const std::string& motion) const override { return motions_.contains(motion); }
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1; }

private:
    struct Part {
        size_t frames = 0, vertices = 0;
        std::vector<Vec> places, normals;  // frame by frame
        std::vector<float> uv;
        std::vector<Still::Face> faces;
        Coat coat;
    };
    static std::vector<Part> read(const std::string& path, Vec dye);

    std::map<std::string, std::vector<Part>> motions_;
};

}  // namespace art
