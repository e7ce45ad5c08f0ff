#pragma once
#include <string>
#include <string_view>

#include "engine/node/Node.h"

namespace ui {
/// What stands in the middle of an empty page: what is missing (people, when nothing else is said), as a pale shape, and
/// the sentence under it.
Owned<Node> newNothing(const std::string& words, std::string_view picture = "#nothing/people.png");
}  // namespace ui
