#pragma once

namespace Helper {
inline constexpr int kFlyShoes = 2001054;  // the item, and its offer in the shop
/// Members of the month card fly for nothing, others wear out a pair of shoes.
bool isMyRoleCanFly();
bool checkMyRoleCanFly();  // says why not
}  // namespace Helper
