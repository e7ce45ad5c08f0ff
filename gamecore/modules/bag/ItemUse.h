#pragma once
#include <cstdint>

/// The road of every item from "使用" to the server or to the feature that it belongs to: BagController::useGoods.
namespace ItemUse {
void init();
/// What he does not use himself is not announced, either.
void useUnannounced(int64_t goods);
}  // namespace ItemUse
