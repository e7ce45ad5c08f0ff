#pragma once
#include <optional>
#include <string>
#include <vector>

#include "art/figures/model/Vec.h"

namespace art {

enum class Floor { Grass, Earth, Sand, Field, Water, Canal, Cobbles, Paving, Marble };
inline bool isWet(Floor f) { return f == Floor::Water || f == Floor::Canal; }
inline bool isPaved(Floor f) { return f >= Floor::Cobbles; }

/// A map's plan, `layouts/<mapUrl>.txt`. One unit is one tile; places are given as tiles and mean their middle.
struct Layout {
    /// Something that lies on the ground; later ones lie over earlier ones.
    struct Area {
        Floor floor = Floor::Grass;
        std::vector<Vec> line;  // a band along this line; a single point is the middle of a square
        float width = 0;        // of the band
        Vec half;               // of the square, along the two directions of the streets
        bool outline = false;   // the line surrounds the area
    };
    struct Thing {
        std::string model;
        Vec at;
        int turn = 0;  // eighths of a full turn
        int variant = 0;
    };
    /// Things that find their own places within an outline.
    struct Crowd {
        struct Kind {
            std::string model;
            float share;
        };
        std::vector<Kind> kinds;
        float distance = 1;   // between two of them
        bool isTown = false;  // houses in rows, fronts toward the viewer
        std::vector<Vec> outline;
    };
    std::vector<Area> areas;
    std::vector<Thing> things;
    std::vector<Crowd> crowds;

    static std::optional<Layout> parse(const std::string& text, std::string& error);
};

/// Whether a place is within an outline, seen from above.
bool isWithin(const std::vector<Vec>& outline, float x, float z);

}  // namespace art
