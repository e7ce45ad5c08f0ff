#pragma once

/// Of maps that exist once for each span of rebirths: the highest one that the player has reached, else the first.
namespace IdleMaps {
int forAll();      // resting in peace
int forMembers();  // the same for VIP players
int cave();        // of fear
}  // namespace IdleMaps
