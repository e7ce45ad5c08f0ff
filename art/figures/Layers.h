#pragma once
#include <optional>
#include <string>
#include <vector>

#include "art/figures/SourceAnimation.h"

namespace art {

/// Animations of the package that lie over each other: skin, clothes, armour, hair.
class Layers {
public:
    /// Each word is an animation with an optional dye, "avatar/male/plate_boots:c08830".
    static std::optional<Layers> load(const std::string& sources, const std::vector<std::string>& words);

    int frames(const std::string& action) const { return layers_.front().frames(action); }

    struct Finish {
        double scale = 1;
        bool shadow = true;
        std::optional<Pixel> halo;  // a light around the outline
    };
    Cel draw(const std::string& action, int frame, int direction, const Finish& finish) const;

private:
    std::vector<SourceAnimation> layers_;
};

}  // namespace art
