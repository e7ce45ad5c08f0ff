#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/node/Node.h"

struct titleVORow;

namespace TitleAttr {
using Lines = std::vector<std::pair<std::string, std::string>>;  // name and value
Lines of(const titleVORow& title);                               // whatever it gives
Lines ofWorn();                                                  // the main ones, also those that nothing adds to
/// Names at the left, values at the right.
Owned<Node> newTable(const Lines& lines, float width, float lineHeight);
}  // namespace TitleAttr
