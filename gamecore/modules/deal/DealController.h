#pragma once
#include <cstdint>

/// Two players agree on a trade, lock what each offers, and confirm.
namespace DealController {
void lock(int64_t gold, int64_t silver);  // and the goods in the model's slots
void confirm();
}  // namespace DealController
