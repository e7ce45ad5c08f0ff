#pragma once
#include "practice/Kept.h"

/// Points of each player that buy something, by their number. Those of skills stand with the skills.
inline const Kept<std::map<int, int64_t>> scores{"scores"};
