#pragma once

/// The road of every item from "使用" to the server or to the feature that it belongs to: BagController::useGoods.
namespace ItemUse {
void init();
}
