#pragma once
#include <functional>
#include <vector>

struct Account;
struct monsterVORow;
class Player;
class World;

namespace Quests {
void settle(Account& account);    // its hero has been through the main line up to his level
void settle(Player& p, int map);  // what sends him to that dungeon is done: he has had it swept
bool isDoing(Player& p, int id);
bool sendsTo(Player& p, int map);  // one that is under way wants somebody in that dungeon
/// His story has led him to this great one, to whom it belongs that he is a match for him.
bool isNemesis(Player& p, const monsterVORow& foe);
int asksFor(Player& p, int model);    // so much of it is left to do
void felled(Player& p, int typeId);   // by somebody of his team, at his side
void equip(World& world, Player& p);  // he has what the door asks for to which a quest sends him
/// `gm early`: what he has behind him who does everything before the story asks for it. Each family adds its own.
std::vector<std::function<void(World& world, Player& p)>>& early();
}  // namespace Quests
