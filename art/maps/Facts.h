#pragma once
#include <string>
#include <vector>

namespace art {

/// What the game's tables say about a map: its size and every tile that players, townspeople and monsters need.
struct Facts {
    struct Place {
        std::string what;
        int tx, ty;
        bool keepsClear = true;  // nothing may stand close to it or hide it
    };
    int mapId = 0;
    std::string url;
    int cols = 0, rows = 0;
    bool isSafe = false;
    std::vector<Place> places;  // the first is where players arrive
};

/// The maps that have a size; those that share their pictures with another come as one.
std::vector<Facts> mapFacts();

}  // namespace art
