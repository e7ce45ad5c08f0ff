#pragma once
#include <map>
#include <string>

class Player;
class World;

/// Somebody who comes up to a player by himself: a trade, a friend, a call. One at a time, a quarter of an hour or
/// more apart; never while he talks, walks or fights, nor in a hero's first ten minutes and errands. `gm approach NAME`
/// brings one at once.
///     APPROACH(friend) { p.send(m_friend_request_toc{…}); return true; }    // false: he has no business with this one
struct Approach {
    using Come = bool (*)(World& world, Player& p);
    static std::map<std::string, Come>& all();
};
#define APPROACH(name)                                                                                        \
    static bool approach_##name(World& world, Player& p);                                                     \
    [[maybe_unused]] static const bool comes_##name = Approach::all().emplace(#name, approach_##name).second; \
    static bool approach_##name([[maybe_unused]] World& world, [[maybe_unused]] Player& p)
