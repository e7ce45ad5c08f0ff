#pragma once
#include <cstdint>

class Player;
class World;

/// The one door for money: what somebody paid for, in gold at a hundred for a 元, is his, and whoever follows recharges
/// hears of it (`onCount`, "recharge"). The sum of the chest brings that instead.
void recharge(World& world, Player& player, int64_t gold);
