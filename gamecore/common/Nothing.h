#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/node/Node.h"

namespace ui {
/// What stands in the middle of an empty page: what would be there (people, when nothing else is said), faintly drawn,
/// and the sentence under it.
Owned<Node> newNothing(const std::string& words,
                       std::vector<std::string_view> pictures = {"#common/head_2_2.png", "#common/head_1_2.png",
                                                                 "#common/head_3_2.png"});
}  // namespace ui
