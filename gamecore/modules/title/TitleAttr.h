#pragma once
#include <string>
#include <utility>
#include <vector>

struct titleVORow;

namespace TitleAttr {
using Lines = std::vector<std::pair<std::string, std::string>>;  // name and value
Lines of(const titleVORow& title);                               // whatever it gives
Lines ofWorn();                                                  // the main ones, also those that nothing adds to
}  // namespace TitleAttr
