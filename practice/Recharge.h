#pragma once
#include <cstdint>
#include <functional>

class Player;
class World;

/// The one door for money: what somebody paid for, in gold at a hundred for a 元, is his, and whoever follows recharges
/// hears of it (`onCount`, "recharge"). The sum of the chest brings that instead.
void recharge(World& world, Player& player, int64_t gold);

/// What is paid for a game of all servers brings no gold, but what that game gives for it.
struct CrossOrders {
    std::function<bool(Player& player, int64_t gold)> may;  // asked before somebody pays
    std::function<void(Player& player, int64_t gold)> paid;
};
inline CrossOrders crossOrders;
