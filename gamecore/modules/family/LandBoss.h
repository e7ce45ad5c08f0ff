#pragma once
#include "gameconfig/family_mission.h"

/// The boss of a land whom a guild's mission asks for. Its table tells the depths below that land; he holds its open ground.
inline int landBossOf(const family_missionRow& row) {
    constexpr int kOfLand = 3, kDepths = 10000, kBoss = 301;
    if (row.type != kOfLand || row.taskTarget.empty()) return 0;
    return (row.taskTarget[0] / kDepths * 100 + 1) * 1000 + kBoss;
}
