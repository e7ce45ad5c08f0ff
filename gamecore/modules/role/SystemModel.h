#pragma once
#include <string>

#include "engine/node/Node.h"

/// What a system that advances looks like at an order; its name where there is no picture.
Owned<Node> newSystemModel(int system, int order, Size room);
/// "绝影 五阶"
std::string getOrderName(int system, int order);
