/*
 * Turns a name and a variant into a finished model, and offers two outlines on the ground. The
 * table in makeModel() binds each name to a maker with its measures and colours; some makers
 * ignore the variant. Both outlines lie at height 0 and go round in the same direction, from +x
 * towards +z.
 */
#include "art/maps/models/Model.h"

#include <functional>
#include <map>

#include "art/maps/models/House.h"
#include "art/maps/models/Trees.h"

namespace art {

Patch rectangle(float left, float back, float right, float front) {
    return {{left, 0, back}, {right, 0, back}, {right, 0, front}, {left, 0, front}};
}

Patch circle(float x, float z, float radius) {
    Patch patch;
    for (int i = 0; i < 8; ++i)
        patch.push_back({x + radius * std::cos(float(i) * 0.7854f), 0, z + radius * std::sin(float(i) * 0.7854f)});
    return patch;
}

// The table is built at the first call and kept. Variants 0, 1 and 2 of a house are 6, 7 and 8
// long, then it repeats.
Model makeModel(const std::string& name, int variant) {
    static const std::map<std::string, std::function<Model(int)>> makers = {
        {"house", [](int v) { return house({.length = 6.f + float(v % 3), .bays = 3}); }},
        {"hall",
         [](int) {
             return house({.length = 11,
                           .depth = 6.5f,
                           .wall = 2.8f,
                           .base = 0.6f,
                           .rise = 2.6f,
                           .eaves = 1.1f,
                           .bays = 5,
                           .tiles = Rgb(0x3f7a5c),
                           .wood = Rgb(0x9c2b1e),
                           .plaster = Rgb(0xa8442f),
                           .hall = true});
         }},
        {"tree", [](int v) { return leafTree({}, v); }},
        {"plum",
         [](int v) {
             return leafTree({.height = 3.6f,
                              .spread = 1.5f,
                              .dark = Rgb(0xc46a86),
                              .light = Rgb(0xf6c3cf),
                              .trunk = Rgb(0x4a3630),
                              .leaf = 0.15f},
                             v);
         }},
        {"maple", [](int v) { return leafTree({.dark = Rgb(0xa8401e), .light = Rgb(0xe08a35)}, v); }},
        {"pine", [](int v) { return pine(v); }},
        {"bamboo", [](int v) { return bamboo(v); }},
        {"willow", [](int v) { return willow(v); }},
        {"bush", [](int v) { return bush(v, Rgb(0x3d6a2b), Rgb(0x7ea044)); }},
    };
    const auto it = makers.find(name);
    // An unknown name yields an empty model, no error.
    return it == makers.end() ? Model{} : it->second(variant);
}

}  // namespace art
