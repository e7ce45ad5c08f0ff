#pragma once
#include "art/maps/models/Model.h"

namespace art {

struct LeafTree {
    float height = 4.6f, spread = 1.7f;
    Rgb dark{0x3f6a2a}, light{0x86a845}, trunk{0x6a523c};
    int clouds = 13, leaves = 4200;
    float leaf = 0.19f;
};
Model leafTree(const LeafTree& tree, int seed);
Model pine(int seed, float height = 5);
Model bamboo(int seed);
Model willow(int seed);
Model bush(int seed, Rgb dark, Rgb light);

}  // namespace art
