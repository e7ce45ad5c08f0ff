#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "art/figures/Cel.h"

namespace art {

/// One animation file of the art package with its sheet: drawings by action, frame and direction.
class SourceAnimation {
public:
    /// `path` without "animations/" and ".txt", as "enemies/goblin".
    static std::optional<SourceAnimation> load(const std::string& sources, const std::string& path);

    int frames(const std::string& action) const;
    /// Directions as this game counts them: 0 up, then clockwise. An animation with one direction serves all.
    Cel cel(const std::string& action, int frame, int direction) const;

private:
    struct Place {
        Box box;
        int x = 0, y = 0;  // the foot point within the box
    };
    using Frames = std::vector<std::vector<Place>>;  // by frame, then by the package's direction

    bool read(const std::string& sources, const std::string& file);

    Picture sheet_;
    std::string image_;
    std::map<std::string, Frames> actions_;
};

}  // namespace art
