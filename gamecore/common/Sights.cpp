#include "gamecore/common/Sights.h"

#include <vector>

static constexpr Sight kSights[] = {{"fort", {0.63f, 0.17f}, 2},          // its watch tower above the clouds
                                    {"sandfort", {0.61f, 0.6f}, 2},       // its old wall in the sand
                                    {"frostfort", {0.58f, 0.58f}, 2},     // what froze there
                                    {"glory", {0.58f, 0.62f}, 2},         // the deer
                                    {"wildgoose", {0.57f, 0.58f}, 2},     // its gate
                                    {"wolfsmoke", {0.58f, 0.6f}, 2},      // its beacon
                                    {"burningfort", {0.58f, 0.62f}, 2},   // its tower that burns
                                    {"blades", {0.61f, 0.62f}, 2},        // the arms of the fallen
                                    {"altar", {0.442f, 0.5f}, 1},         // the great disc
                                    {"wedding", {0.5f, 0.1f}, 1.35f},     // its hall among blossoms
                                    {"wood", {0.5f, 0.40f}, 1.3f},        // its clearing, without the dark trees around
                                    {"woodway", {0.5f, 0.52f}, 1.3f},     // its tree
                                    {"pyramid", {0.6f, 0.63f}, 2},        // its temple
                                    {"sealtomb", {0.6f, 0.63f}, 2},       // the sword in its chains
                                    {"emberlair", {0.53f, 0.46f}, 3},     // the nest at its lake
                                    {"mausoleum", {0.5f, 0.5f}, 2.4f},    // the chariot of bronze
                                    {"shieldhall", {0.51f, 0.2f}, 1.3f},  // the shield on its altar
                                    {"runes", {0.5f, 0.6f}, 1.3f},        // the stones around their circle
                                    {"hammer", {0.57f, 0.575f}, 2.3f},    // which struck there
                                    {"hunt", {0.5f, 0.78f}, 2.3f}};       // the great flag between its drums

const Sight* findSight(std::string_view land, int mapId) {
    std::vector<const Sight*> own;
    for (const Sight& sight : kSights)
        if (sight.land == land.substr(0, land.find('-'))) own.push_back(&sight);  // in whatever light
    return own.empty() ? nullptr : own[size_t(mapId) % own.size()];
}
