#pragma once

/// The way to a boss of `bossInfo`, by teleport where the hero may, and the fight at its end.
namespace BossTravel {
void go(int typeId);  // closes the windows when he is on his way; else says why not
}
