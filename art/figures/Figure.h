#pragma once
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "art/figures/Cel.h"

namespace art {

/// Collects the drawings and actions of a figure; writes its sheets and any number of definitions over them.
class Figure {
public:
    int add(Cel cel);
    /// Appends a frame to the action `key`, none being the figure's own name; `interval` counts 1/60 seconds.
    void frame(const std::string& key, int drawing, int interval);

    struct Definition {
        bool directional = true;
        uint32_t tint = 0xffffff;
        int seat = 0;      // pixels that a rider sits higher than on a horse
        int detail = 100;  // pixels for 100 points on the screen
        int girth = 0;     // tiles from a giant's middle to whoever stands at its feet
    };
    /// Small and on the move nobody sees what a soft shadow or a glow shows in a window: rings where its steps are few.
    enum class Seen { OnMaps, Near };
    /// `sheets` is the path of the sheets below the assets, without their number.
    bool writeSheets(const std::string& assets, const std::string& sheets, Seen seen = Seen::Near);
    bool define(const std::string& assets, const std::string& figure, const Definition& definition) const;

private:
    struct Frame {
        int drawing, interval;
    };
    struct Placed {
        int sheet;
        Box box;
        int x, y;
    };
    std::vector<Cel> cels_;
    std::unordered_map<size_t, int> known_;  // by what the drawing looks like
    std::vector<Placed> placed_;
    std::vector<std::pair<std::string, std::vector<Frame>>> actions_;
    std::vector<std::string> sheets_;
};

}  // namespace art
