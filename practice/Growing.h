#pragma once
#include <functional>
#include <map>

#include "proto/mount.h"

struct mount2Row;

class Player;
class World;

/// What grows with collected experience beside the mount, by its load position: each family adds its own.
struct Growing {
    std::function<p_equip_upgrade(Player& p)> record;
    std::function<void(World& world, Player& p)> advance;  // he asks for the next level
    std::function<void(World& world, Player& p)> buy{};    // the same for gold, while a young server offers it
};
inline std::map<int, Growing>& growing() {
    static std::map<int, Growing> all;
    return all;
}
/// Pays what the next level costs; what is wrong, or 0.
int payAdvance(World& world, Player& p, const p_equip_upgrade& now, const mount2Row& row, bool withGold);
