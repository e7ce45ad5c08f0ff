#pragma once

class Player;

/// What special rings do in a fight, as their texts promise. Some rest afterwards.
namespace Rings {
enum Ring {
    Stone = 121,
    Awake,
    Rebirth = 141,
    Frost = 147,
    Fire = 148,
    Dragon = 149,
    Shield = 150,
    Leap = 151,
    Piercing = 720,
    Twice = 721
};
bool isWorn(Player& player, Ring ring);
/// It is worn, and has rested: it rests anew.
bool works(Player& player, Ring ring);
/// Who is dazed comes to at once, and keeps a clear head for a few seconds.
bool wakes(Player& player);
}  // namespace Rings
