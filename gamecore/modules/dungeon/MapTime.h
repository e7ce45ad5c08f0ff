#pragma once
#include <cstdint>

/// When the map that the player is on ends for him: instances have a clock. UPDATE_SPARE_TIME tells a new one.
namespace MapTime {
int64_t end();   // server second; 0: none is known
int64_t left();  // whole seconds, never below 0
/// An answer other than `map_option` has told it: of this map; 0: of the one that he is on, or comes to.
void set(int64_t end, int mapId = 0);
}  // namespace MapTime
