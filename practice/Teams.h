#pragma once
#include <set>
#include <string>
#include <vector>

#include "practice/Called.h"
#include "practice/World.h"

namespace Teams {
std::vector<Player*> of(World& world, const Player& player);  // the leader first; nobody without a team
void leave(World& world, const Player& player);
void await(const Player& player);  // his line ends, and he is back in a moment: they keep his place
void recruit(World& world, const Player& leader, int count);  // wanderers, wherever they are, come a moment later
void advertise(World& world, const Player& leader, const std::string& what);  // in the chat; two answer
void help(World& world, Player& hero, const Player& wanderer, Beast& beast);  // one blow at what the hero fights
std::set<std::string>& fightAlong();  // instances, by the names of their plans, in which wanderers strike, too

/// His leader asks him by this message, to a gate if there is one.
template <class Call>
void call(Player& mate, const p_tile& to, int64_t gate = 0) {
    calledTo(mate)["leader"] = {to, gate};
    mate.send(Call{.map_id = to.map_id, .tx = to.tx, .ty = to.ty});
}
/// To where he stands: whoever plays is asked, wanderers come at once.
template <class Call>
void gather(World& world, const Player& leader, int64_t gate) {
    const p_tile here{leader.map->id, int16_t(leader.tile.x), int16_t(leader.tile.y)};
    for (Player* m : of(world, leader)) {
        if (m == &leader) continue;
        if (m->session) call<Call>(*m, here, gate);
        else world.enter(*m, *leader.map, {leader.tile.x + world.random(-3, 3), leader.tile.y + world.random(-3, 3)});
    }
}
}  // namespace Teams
