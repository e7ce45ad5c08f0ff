#pragma once

class Player;

/// The war of the gods.
namespace WarGods {
int cleared(Player& p);  // the map of the highest stage that he has won; or 0
}
