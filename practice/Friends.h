#pragma once

class Player;

/// Whom a player knows.
namespace Friends {
/// He finds who has killed him among his enemies.
void resent(Player& victim, const Player& killer);
bool are(Player& player, const Player& other);
/// He wants to hear nothing of that one.
bool shuns(Player& player, const Player& other);
}  // namespace Friends
