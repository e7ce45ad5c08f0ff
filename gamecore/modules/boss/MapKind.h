#pragma once

/// What is played on a map. The whole client asks here; asking changes nothing.
enum class MapKind {
    Other,
    WorldBoss,
    GuildBoss,
    Quiz,
    Invasion,
    Trial,       // of the secret realm
    Honour,      // the last one standing wins
    RealmCopy,   // for the next realm token
    CrossTower,  // its floors
    CrossChest,
    CrossTeams,  // three against three
    CrossDuel
};
MapKind mapKind(int mapId);
MapKind mapKind();  // of the map the player is on

/// What somebody on a map fights for; more of it leaves him less time for anything else.
enum class Stake {
    None,
    Trial,   // a clock runs, or all want the same: a boss, a treasure
    Contest  // people are set against each other: in a siege, a race, on whatever map all servers share
};
Stake stakeOf(int mapId);
Stake stake();  // of the map the player is on
