#pragma once
#include "art/maps/render/Mesh.h"

namespace art {

enum class Fuel { Wood, Soul };
/// A fire that stands still, as wide and high as it is told; the game lets another one play over it.
void fire(Mesh& mesh, Vec at, float wide, float high, Fuel fuel = Fuel::Wood);

}  // namespace art
