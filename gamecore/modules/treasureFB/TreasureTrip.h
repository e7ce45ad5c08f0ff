#pragma once
#include <cstdint>

struct p_tile;

/// The way to a buried treasure, and the digging. There is one at a time, and it ends with its walk: what the player
/// does afterwards has nothing to do with it.
namespace TreasureTrip {
bool isThere(const p_tile& spot);  // near enough to dig
void walk(int64_t map, const p_tile& spot);
void carry(int64_t map, const p_tile& spot);  // for gold
void dig(int64_t map);
void init();
}  // namespace TreasureTrip
