// The level of the world: who came late catches up.
#include <algorithm>

#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/world_level.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "practice/WorldLevel.h"
#include "proto/hud.h"
#include "proto/role.h"

// Turns the distance between a player's level and the leader's into a percentage of extra
// experience. infoFor works it out afresh on each call, both for the client, who hears it on
// entering and on rising, and for catchUp, whose bonus lessonOf adds to the worth of a hunt.
static m_role2_world_lv_info_toc infoFor(const Player& p) {
    // Filled at the first call and kept as long as the program runs.
    static const p_role_attr best = [] {
        m_role2_getroleattr_toc first;
        describeLeader(1, first);
        return first.role_info;
    }();
    const auto& rule = *gameconfig::world_level[90];
    const int behind = best.level - p.level;
    constexpr int kGentler = 20;  // the best are always far ahead here: the whole rate made eleven levels an hour
    const bool isOn = best.level >= rule.open_lv && p.level >= rule.active_lv && behind >= rule.min_diff_lv;
    // The gap is capped before the rate applies, and the division rounds up: a capped gap of 30 at
    // a rate of 5 makes (150 + 19) / 20 = 8 per cent.
    return {.is_actived = isOn,
            .max_role_lv = best.level,
            .role_name = best.role_name,
            .exp_add = isOn ? (std::min<int>(behind, rule.max_diff_lv) * rule.add_rate + kGentler - 1) / kGentler : 0};
}

int catchUp(const Player& player) { return infoFor(player).exp_add; }

int64_t lessonOf(const Player& player, int beasts) {
    constexpr int kPlain = 1;
    const monsterVORow* best = nullptr;
    for (const auto& row : gameconfig::monsterVO.rows()) {
        const auto* land = gameconfig::mapServerVO[row.findMapName];
        if (row.type == 1 && row.displayColor == kPlain && row.level <= player.level && land && !land->is_copy &&
            (!best || row.level > best->level))
            best = &row;
    }
    // Multiplying first keeps small bonuses: 50 experience, 10 beasts and 8 per cent make 540.
    return best ? int64_t(best->exp) * beasts * (100 + catchUp(player)) / 100 : 0;
}

FAMILY(worldLevel) {
    const auto tell = [](Player& p) { p.send(infoFor(p)); };
    world.onEnter.push_back(tell);
    world.onRise.push_back(tell);
}
