#pragma once
#include "proto/p_tile.h"

class World;

/// Where the treasure of a new map lies: open ground outside the city, within two minutes on foot.
p_tile buryTreasure(World& world);
