#pragma once
#include "art/maps/render/Mesh.h"

namespace art {

class Random;

/// Somebody who watches from a `seat` 0.3 above the floor: some sit with their hands in their lap, some lean forward,
/// some jump up and raise their arms. `who` chooses person and clothes.
void spectator(Mesh& mesh, Vec seat, int who, Random& dice);
/// Bent over what he writes.
void pupil(Mesh& mesh, Vec seat, int who);

}  // namespace art
