#pragma once
#include "art/maps/render/Mesh.h"

namespace art {

enum class Fuel { Wood, Soul };
/// What burning souls throw on things: so much blue that it stays cool where the light of flames is a warm one.
inline constexpr Rgb soulLight{0.26f, 0.9f, 1.9f};
/// A fire that stands still, as wide and high as it is told; the game lets another one play over it.
void fire(Mesh& mesh, Vec at, float wide, float high, Fuel fuel = Fuel::Wood);

}  // namespace art
