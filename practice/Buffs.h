#pragma once
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "practice/World.h"

/// He is under a spell of one of these kinds.
template <int... kinds>
bool suffers(const Player& player) {
    return player.buffed([](const buffVORow& b) { return int(((b.buff_type == kinds) || ...)); }) > 0;
}
bool isNumb(const Player& player);  // he can neither walk nor strike

/// Of something that he takes or buys: what is left of the same one goes on after it.
inline void prolong(Player& player, const buffVORow& buff, int seconds) {
    const auto& buffs = player.account->role.fight.buffs;
    const auto worn = std::ranges::find(buffs, buff.buff_id, &p_buff::buff_id);
    const int64_t left = worn == buffs.end() ? 0 : worn->end_time - unixTime();
    player.addBuff(buff, seconds + int(std::max<int64_t>(0, left)));
}
