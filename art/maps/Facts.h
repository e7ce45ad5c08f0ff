#pragma once
#include <string>
#include <vector>

namespace art {

/// What the game's tables say about a map: its size and every tile that players, townspeople and monsters need.
struct Facts {
    struct Place {
        std::string what;
        int tx, ty;
        bool keepsClear = true;  // nothing may stand close to it
    };
    int mapId = 0;
    std::string url;  // LAYOUT or LAYOUT-LIGHT
    int cols = 0, rows = 0;
    bool isSafe = false;
    std::vector<Place> places;  // the first is where players arrive
};

/// The maps that have a size.
std::vector<Facts> mapFacts();

/// Maps that share a layout: their land is the same and keeps free what any of them needs.
struct Site {
    std::string layout;
    std::vector<Facts> maps;
    std::vector<std::string> urls() const;  // each once
};
std::vector<Site> sitesOf(const std::vector<Facts>& maps);

/// The parts of a map's url: the layout and, after a dash, its light.
std::string layoutOf(const std::string& url);
std::string lightOf(const std::string& url);  // empty: that of the layout

}  // namespace art
