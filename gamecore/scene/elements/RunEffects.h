#pragma once
#include "gamecore/scene/map/Coordinate.h"

class Player;

/// What runs along with a player for a moment.
namespace AnimationManager {
void mountsOnEffect(Player& rider);                            // his mount comes running, then he is up
void mountsDownEffect(Player& rider);                          // it runs off
void showCanYiEffect(Player& runner, Tile to, float seconds);  // his image lingers along the way
void showDust(Player& runner);                                 // at his feet
}  // namespace AnimationManager
