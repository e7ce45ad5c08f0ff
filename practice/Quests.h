#pragma once

struct Account;
class Player;

namespace Quests {
void settle(Account& account);  // its hero has been through the main line up to his level
bool isDoing(Player& p, int id);
}
