#pragma once
#include <string>

#include "art/common/Picture.h"
#include "art/sheets/Recipe.h"

namespace art {

/// Head and neck of a mount alone: how much of its length, and their height for each unit of their breadth.
struct Bust {
    float length = 0, height = 1;
};

/// What a hero wears, by its picture id, drawn alone from the very model that the figures have: a weapon from lower
/// left to upper right (or `upright`), clothes without their wearer, wings spread. `large` ones are finer. Empty when nobody wears it.
Picture worn(const std::string& id, bool upright = false, bool large = false, const Bust& part = {});
/// What a line names as `look=` or `ware=`, about `side` pixels large; empty when it names neither.
Picture thingOf(const Entry& e, int side);

}  // namespace art
