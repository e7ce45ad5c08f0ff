#pragma once
#include <functional>
#include <map>

class Player;
struct Account;
struct m_ranking_list_toc;

/// Whoever has a role here: on a board nobody is away.
Player asLastSeen(Account& account);

/// Leaderboards that belong to one feature, by their key: it adds its rows and his place.
inline std::map<int, std::function<void(Player& p, m_ranking_list_toc& reply)>>& boards() {
    static std::map<int, std::function<void(Player & p, m_ranking_list_toc & reply)>> all;
    return all;
}
