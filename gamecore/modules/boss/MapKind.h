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
