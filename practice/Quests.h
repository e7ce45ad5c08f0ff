#pragma once

struct Account;
class Player;

namespace Quests {
void settle(Account& account);    // its hero has been through the main line up to his level
void settle(Player& p, int map);  // what sends him to that dungeon is done: he has had it swept
bool isDoing(Player& p, int id);
}  // namespace Quests
