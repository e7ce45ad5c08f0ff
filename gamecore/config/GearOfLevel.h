#pragma once

namespace gameconfig {
/// What a box for a class's beginners holds for whoever has risen since: the same piece in the make of his level.
int gearOfLevel(int typeId, int level);
}  // namespace gameconfig
