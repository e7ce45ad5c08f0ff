#pragma once
#include <cstdint>

/// Over the tower's map: how long until the foe appears, then how long is left to beat it.
namespace TowerClock {
void start(int64_t foeAppears, int seconds);  // server second; replaces what runs
void clear();
}  // namespace TowerClock
