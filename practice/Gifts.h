#pragma once
class World;
class Player;
struct itemVORow;

constexpr int kSealed = 298;          // a kind of box: its `reserveField` in gold opens it
bool mayOpen(const itemVORow& item);  // a gift with something in it
/// Boxes that offer a choice have this in their row of `gift`.
bool isInside(const itemVORow& item, const Player& player, int chosen);
/// The player opens `count` gifts and gets all they hold; of boxes that offer a choice he takes `chosen`.
void openGifts(World& world, Player& player, const itemVORow& gift, int count, int chosen);
/// All that a row of `gift` holds, so many times.
void giveGift(World& world, Player& player, int gift, int count);
/// Whom a wish lifts to a level has not earned the gifts on the way.
void forgoLevelGifts(Player& player, int upTo);
