#pragma once
#include "practice/World.h"

/// The story in which a newly created hero begins.
namespace Plot {
constexpr int kMap = 100004;
void await(Account& account);              // its hero shall see it
bool begin(World& world, Player& player);  // takes him there if he shall; false: he has seen it
}  // namespace Plot
