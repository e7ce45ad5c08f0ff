#pragma once
#include <string>

#include "art/common/Picture.h"

namespace art {

/// What a hero wears, by its picture id, drawn alone from the very model that the figures have: a weapon from lower
/// left to upper right, clothes without their wearer, wings spread. Empty when nobody wears it.
Picture worn(const std::string& id);

}  // namespace art
