#pragma once
#include <vector>

#include "proto/youngserver.h"

class World;

/// The races of a young server are run among the names of the leaderboards: the first hundred, in their order.
std::vector<p_open_server_rank> racers(World& world, int race);
