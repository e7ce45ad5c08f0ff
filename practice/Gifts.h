#pragma once
class World;
class Player;
struct itemVORow;

/// The player opens `count` gifts and gets all they hold; of boxes that offer a choice he takes `chosen`.
void openGifts(World& world, Player& player, const itemVORow& gift, int count, int chosen);
