/*
 * Sends the requests of the treasure hunt; nothing is returned, as the answers arrive through
 * listeners that fill FindTreasureModel.
 */
#pragma once
#include <cstdint>
#include <vector>

namespace FindTreasureController {
void askInfo();
void draw(int times);  // 1, 5 or 10
void askDepot();
void tidyDepot();
// Wants the ids of the single goods, p_goods::id, not their type ids.
void takeOut(const std::vector<int64_t>& goods);
}  // namespace FindTreasureController
