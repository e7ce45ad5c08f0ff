#include "gamecore/common/Sights.h"

#include <algorithm>

namespace {

/// `of`: a land, in whatever light, or the number of a map.
template <typename Key>
struct Known {
    Key of;
    Vec2 at;
    float closer;
};
constexpr Known<std::string_view> kLands[] = {
    {"fort", {0.63f, 0.17f}, 2},          // its watch tower above the clouds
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

constexpr Known<int> kWays[] = {{720001, {0.44f, 0.62f}, 2},     {730001, {0.5f, 0.44f}, 2},
                                {760001, {0.43f, 0.68f}, 2.2f},  {770001, {0.365f, 0.665f}, 3.8f},
                                {780001, {0.46f, 0.64f}, 2},     {800001, {0.32f, 0.32f}, 2},
                                {10000222, {0.5f, 0.62f}, 2.4f}, {66002, {0.51f, 0.7f}, 2}};

template <typename Key>
std::optional<Sight> find(const auto& all, Key of) {
    const auto* known = std::ranges::find(all, of, &Known<Key>::of);
    return known == std::end(all) ? std::nullopt : std::optional(Sight{known->at, known->closer});
}

}  // namespace

std::optional<Sight> findSight(std::string_view land) { return find(kLands, land.substr(0, land.find('-'))); }
std::optional<Sight> findWaySight(int mapId) { return find(kWays, mapId); }

float fillingScale(Size picture, Size window) {
    return std::max(window.width / picture.width, window.height / picture.height);
}

Vec2 shiftTo(Size picture, Size window, Vec2 at) {
    // where nothing is to spare, rounding leaves a little less than nothing
    const auto kept = [](float shift, float spare) { return std::min(std::max(shift, -spare / 2), spare / 2); };
    return {kept(picture.width * (0.5f - at.x), picture.width - window.width),
            kept(picture.height * (at.y - 0.5f), picture.height - window.height)};
}
