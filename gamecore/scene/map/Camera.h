#pragma once
#include "engine/base/Geometry.h"

class MyPlayer;

/// Where the view stands beside the own hero. It leads: who fights sees himself and whom he strikes, whole, and neither
/// of them under the buttons.
namespace Camera {
Vec2 follow(const MyPlayer& me, float dt);  // the point of the map to look at, in this frame
}
