#pragma once
#include "art/maps/models/Palette.h"
#include "art/maps/models/Thing.h"

namespace art {

/// A roof between an inner rectangle above and an outer one below; half lengths. An inner one without depth is a ridge.
struct Roof {
    float innerX = 0, innerZ = 0, outerX = 0, outerZ = 0;
    float top = 0, drop = 0;
    float lift = 0.4f;   // how far the corners rise
    float sweep = 0.3f;  // and reach out: eaves that run straight at an end look cut off
    Rgb tiles = palette::slate, ridge{0x454d53};
};
void addRoof(Mesh& mesh, const Roof& roof);
/// The steep middle with its gables, over a roof that runs all around.
void addHallRoof(Mesh& mesh, const Roof& roof);

struct House {
    float length = 7, depth = 4.6f, wall = 2.1f, base = 0.25f, rise = 1.7f, eaves = 0.75f;
    int bays = 3;
    Rgb tiles = palette::slate, wood{0x5a2d1c}, plaster{0xd8d0bc}, paper{0xe6d6a8};
    bool hall = false;   // red pillars in front, painted beams, a roof with gables over eaves
    bool skirt = false;  // only the lower rim of a roof: another floor stands on it
};
void addHouse(Mesh& mesh, const House& house);
Thing house(const House& house);

}  // namespace art
