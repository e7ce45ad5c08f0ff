#pragma once
#include "art/maps/models/Thing.h"

namespace art {

struct LeafTree {
    float height = 5.4f, spread = 2.1f;
    Rgb dark{0x35552b}, light{0x6d8a40}, trunk{0x6a523c};
    int clouds = 17, leaves = 15000;
    float leaf = 0.115f;
    int sprouts = 0;  // green leaves between blossoms
};
Thing leafTree(const LeafTree& tree, int seed);
Thing bareTree(int seed);
Thing pine(int seed, float height = 5);
Thing conifer(int seed, float height, Rgb dark, Rgb light);  // dense down to the ground
Thing bamboo(int seed);
Thing willow(int seed);
Thing litter(int seed);  // fallen leaves; one walks over them
Thing bush(int seed, Rgb dark, Rgb light);

}  // namespace art
