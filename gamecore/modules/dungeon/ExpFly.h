#pragma once
#include <cstdint>

#include "engine/node/Node.h"

/// A lump of experience: the amount counts up, then an orb flies to the experience bar and bursts there. A later one
/// takes the place of one that still counts.
namespace ExpFly {
inline constexpr Vec2 kRecycling{480, 320}, kTemple{700, 455};
void play(int64_t amount, Vec2 at = kRecycling);
Owned<Node> newCounter(int64_t amount);  // counts and stays

/// How the amount counts up: its leading digit and what follows it, each in steps.
struct Count {
    int ticks = 0, digit = 0, perUnit = 1;
    int64_t step = 0;  // of the rest, each tick
    explicit Count(int64_t amount);
    int leading(int tick) const;  // the digit on show
    int64_t rest(int tick) const { return step * tick; }
};
}  // namespace ExpFly
