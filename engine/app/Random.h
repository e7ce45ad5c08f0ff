#pragma once
#include <cstdint>

/// The one dice of the client; a test decides how it falls.
namespace Random {
int below(int count);  // 0 … count − 1
float fraction();      // 0 … 1
void seed(uint32_t seed);
}  // namespace Random
