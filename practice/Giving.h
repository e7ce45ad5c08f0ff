#pragma once
#include <functional>
#include <map>
#include <string>

class Player;
struct itemVORow;
struct m_item_use_tos;

/// Things whose use may be refused for a reason of their own, as those that are given to somebody: the request names
/// him. Says why not, or nothing: then it is gone.
///     Giving::ways()[295] = [&world](Player& giver, const itemVORow& item, const m_item_use_tos& m) { …; return ""; };
namespace Giving {
using Way = std::function<std::string(Player& giver, const itemVORow& item, const m_item_use_tos& request)>;
inline std::map<int, Way>& ways() {  // by kind, or by type
    static std::map<int, Way> all;
    return all;
}
}  // namespace Giving
