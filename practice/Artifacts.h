#pragma once

class Player;
class World;

/// What worn soul artifacts do beyond the numbers of the role window.
namespace Artifacts {
/// As `hunqi_up` numbers them.
enum Gift {
    BlocksBlows = 7,
    BlocksSpells,
    Pierces,
    HarmsClass,  // three, by the rival's class
    BearsClass = 13,
    SpoilsMedicine = 16,
    KeepsMedicine,
    DoublesMedicine,
    SpoilsFlight = 21,
    KeepsFlight,
    Breaks,  // seven for each class: more often a skill becomes its profound form
    Lessons = 44,
    Companions = 46,
    OfRage = 50,
    Pace
};
int of(Player& player, int gift);  // 0: he wears none
/// Whom he has struck may be unable to heal or to get away for a moment.
void spoil(World& world, Player& player, Player& rival);
enum Help { Medicine, Flight };
bool isSpoilt(const Player& player, Help help);
}  // namespace Artifacts
