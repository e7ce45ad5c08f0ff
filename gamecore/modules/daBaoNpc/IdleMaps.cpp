/*
 * Picks one map from the rows of a kind by comparing the rebirths that each map asks with the
 * player's own grade. The public functions share this search and differ only in the kind they
 * pass.
 */
#include "gamecore/modules/daBaoNpc/IdleMaps.h"

#include <utility>

#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/modules/role/RoleModel.h"

/// Of equal ones the last.
static int highestOf(int kind) {
    // The start values lose to real rows: -1 lies below and 1 << 30 above the rebirths a map would
    // ask.
    std::pair<int, int> best{-1, 0}, first{1 << 30, 0};  // rebirth, map
    for (const auto* row : gameconfig::dabaoFbVO3[kind]) {
        const auto* rules = gameconfig::mapServerVO[row->mapId];
        if (!rules) continue;
        const std::pair<int, int> one{rules->enter_reincarnation, row->mapId};
        // Pairs compare by rebirths and then by map id, so among maps that ask the same the larger
        // id wins here, while first keeps the smallest pair.
        if (one.first <= myRole().attr.grade && one > best) best = one;
        if (one < first) first = one;
    }
    // A map of 0 in best means that no row was within reach. If no row had rules either, the
    // result is 0.
    return best.second ? best.second : first.second;
}

int IdleMaps::forAll() { return highestOf(1002); }
int IdleMaps::forMembers() { return highestOf(226); }
int IdleMaps::cave() { return highestOf(223); }
