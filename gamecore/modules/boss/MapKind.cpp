/*
 * Sorts maps by what is played on them and by what is at stake, from config rows and fixed ids.
 * The first match decides: boss table, id ranges, single ids, duel maps and last the copy type.
 * The versions without an argument ask about the player's current map.
 */
#include "gamecore/modules/boss/MapKind.h"

#include "gameconfig/cross1V1.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/GameGlobal.h"

static constexpr int kOfGuild = 1, kOfWorld = 5, kRealmCopy = 6;

MapKind mapKind(int mapId) {
    const auto within = [mapId](int first, int last) { return first <= mapId && mapId <= last; };
    // A boss row of another type does not decide; the checks below still apply to its map.
    if (const auto* boss = gameconfig::worldBossByMapId[mapId]) {
        if (boss->type == kOfGuild) return MapKind::GuildBoss;
        if (boss->type == kOfWorld) return MapKind::WorldBoss;
    }
    if (within(850001, 850008)) return MapKind::Invasion;
    if (within(60811, 60830)) return MapKind::CrossTower;
    switch (mapId) {
        case 300001:
            return MapKind::Quiz;
        case 65001:
            return MapKind::Trial;
        case 66001:
            return MapKind::Honour;
        case 12004:
            return MapKind::CrossChest;
        case 11001:
            return MapKind::CrossTeams;
        default:
            break;
    }
    if (const auto* duel = gameconfig::cross1V1[1])
        if (mapId == duel->waitMapID || mapId == duel->primaryPkMapID || mapId == duel->promotePkMapID)
            return MapKind::CrossDuel;
    const auto* rules = gameconfig::mapServerVO[mapId];
    return rules && rules->is_copy == kRealmCopy ? MapKind::RealmCopy : MapKind::Other;
}
MapKind mapKind() { return mapKind(GameGlobal().map.mapId); }

// A map without a row has no stake. Mode 3 is a contest even with a clock; mode 2 is one without a
// clock, but with a countdown of 300 it is a trial. Mode 0 without a clock gives none.
Stake stakeOf(int mapId) {
    constexpr int kShared = 2, kPeace = 1, kTeams = 2;
    const auto* rules = gameconfig::mapServerVO[mapId];
    if (!rules) return Stake::None;
    if (rules->is_copy == kShared || rules->force_pk_mode > kTeams) return Stake::Contest;
    // where a clock runs, there is one team
    if (rules->force_pk_mode == kTeams && !rules->countdown) return Stake::Contest;
    return rules->countdown > 0 || rules->force_pk_mode >= kPeace ? Stake::Trial : Stake::None;
}
Stake stake() { return stakeOf(GameGlobal().map.mapId); }
