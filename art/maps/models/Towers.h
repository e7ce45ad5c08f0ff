#pragma once
#include "art/maps/models/Model.h"

namespace art {

inline constexpr float wallLength = 6;
Model cityWall();  // a stretch of it
Model wallTower();
Model bastion();   // a stretch of wall with a tower on it
Model cityGate();  // a passage with a hall above it
Model pagoda(int storeys, Rgb tiles);
Model pavilion(int sides, Rgb tiles);
Model archway(Rgb tiles);  // over a street: pillars with roofs between them

}  // namespace art
