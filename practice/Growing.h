#pragma once
#include <functional>
#include <map>

#include "proto/mount.h"

class Player;
class World;

/// What grows with collected experience beside the mount, by its load position: each family adds its own.
struct Growing {
    std::function<p_equip_upgrade(Player& p)> record;
    std::function<void(World& world, Player& p)> advance;  // he asks for the next level
};
inline std::map<int, Growing>& growing() {
    static std::map<int, Growing> all;
    return all;
}
