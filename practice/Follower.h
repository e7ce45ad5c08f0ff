#pragma once
#include <map>

#include "practice/Map.h"

class World;

/// Somebody who walks two steps behind a player, seen by everybody: a prisoner, a companion.
class Follower {
public:
    /// `offset` of his id from the player's; so many steps behind him, so that two don't walk in each other.
    explicit Follower(int64_t offset, int behind = 2) : offset_(offset), behind_(behind) {}
    void show(Player& p, p_map_monster look);  // beside him; on every map anew
    void follow(Player& p);
    void hide(Player& p, Map& map);
    void forget(Player& p) { all_.erase(p.id); }  // he is gone already
    /// Whatever attacks him while he fights; nothing when he rests.
    static Beast* preyOf(Player& p);
    /// A blow of his follower.
    void strike(World& world, Player& p, Beast& prey, int64_t damage);
    Tile placeOf(const Player& p) { return all_[p.id].at; }

private:
    struct One {
        Tile at;
        p_map_monster look;
    };
    int64_t offset_;
    int behind_;
    std::map<int64_t, One> all_;  // by whom they follow
};
