#pragma once
#include <array>
#include <string>
#include <vector>

#include "art/common/Vec.h"

namespace art::beasts {

/// A cross-section of a body that lies along z: where, how high, half as wide and half as high.
struct Cut {
    float z, y, wide, high;
};
using Cuts = std::vector<Cut>;

/// The measures of an animal on four legs.
struct Frame {
    Cuts trunk, head;      // the head around its own middle
    Vec neck, bow, skull;  // the neck leaves the trunk here, bends so far, and bears the skull there
    std::array<float, 3> thick;
    float nod;  // how the head is held; above 0 it looks down
    float hip, spread, fore, hind, leg, shank;
    Vec eye;
    float eyes;
    Vec ear;
    bool hoofed = false;
};

/// That of a fox, wolf, camel …, by the form of a Skin.
const Frame& frameOf(const std::string& form);

}  // namespace art::beasts
