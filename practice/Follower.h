#pragma once
#include <map>

#include "practice/Map.h"

/// Somebody who walks two steps behind a player, seen by everybody: a prisoner, a companion.
class Follower {
public:
    explicit Follower(int64_t offset) : offset_(offset) {}  // of his id from the player's
    void show(Player& p, p_map_monster look);               // beside him; on every map anew
    void follow(Player& p);
    void hide(Player& p, Map& map);
    void forget(Player& p) { all_.erase(p.id); }  // he is gone already
    Tile placeOf(const Player& p) { return all_[p.id].at; }

private:
    struct One {
        Tile at;
        p_map_monster look;
    };
    int64_t offset_;
    std::map<int64_t, One> all_;  // by whom they follow
};
