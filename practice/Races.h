#pragma once
#include <cstdint>

class World;

/// The races of a young server are run among the names of the leaderboards.
struct Standing {
    int place = 0;  // 0: below the hundredth
    int64_t value = 0;
};
Standing standingIn(World& world, int64_t role, int race);
