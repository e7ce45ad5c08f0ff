#pragma once
#include <cstdint>
#include <vector>

/// Numbers and effects on the screen when the own role gains or loses something.
namespace RoleFeedback {
void init();
/// What a counter shows on its way to a positive number: each place in turn, the units first.
std::vector<int64_t> countUp(int64_t number);
}  // namespace RoleFeedback
