#pragma once

namespace Helper {
/// Members of the month card fly for nothing, others wear out a pair of shoes.
bool isMyRoleCanFly();
}  // namespace Helper
