#pragma once
#include "engine/node/Node.h"
#include "gamecore/modules/infinitetower/TowerFloor.h"

/// What clearing a floor adds, a line for each: what the floors before it have given, and what it makes of that.
class TowerGains : public Node {
public:
    static constexpr float kLine = 32;
    TowerGains(TowerFloor floor, bool withPower, bool isGained = false);
};
