#pragma once

class Player;

/// What the strange flames teach is cast with rage; fighting fills it.
namespace Rage {
bool knows(const Player& p, int skillId);
void change(Player& p, int by);
}  // namespace Rage
