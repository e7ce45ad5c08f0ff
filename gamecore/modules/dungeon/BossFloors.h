#pragma once
#include <vector>

#include "proto/dungeon.h"

/// The bosses of a hunting ground, floor by floor.
struct BossFloor {
    int map = 0;
    int layer = 0;  // a header: its floor, from 1; 0: a boss
    p_dabao_boss boss;
    enum State { Returns = 1, Alive, Dead };
};
/// Lowest floor first. In each: who lives, who comes back soonest, who is gone. Headers only where there are several.
std::vector<BossFloor> bossFloors(const std::vector<p_dabao_boss>& bosses);

/// Walks up to him. No road leads to another floor: he is carried to its entrance, and walks on from there.
void goToBossOfFloor(int typeId);
