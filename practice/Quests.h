#pragma once

struct Account;

namespace Quests {
void settle(Account& account);  // its hero has been through the main line up to his level
}
