/*
 * Climbs from a piece of gear through the ids right after it, as far as the level allows; an id it
 * can't climb from comes back unchanged.
 */
#include "gamecore/config/GearOfLevel.h"

#include "gameconfig/itemVO.h"

int gameconfig::gearOfLevel(int typeId, int level) {
    constexpr int kFirst = 101, kLast = 110;
    const auto* piece = itemVO[typeId];
    if (!piece || piece->kind < kFirst || piece->kind > kLast || piece->gradeNeed) return typeId;
    // The first gap or misfit ends the climb, so the makes of a piece must have consecutive ids
    // with rising levels.
    for (const auto* next = itemVO[typeId + 1]; next; next = itemVO[typeId + 1]) {
        if (next->kind != piece->kind || next->gradeNeed || next->levelNeed > level) break;
        ++typeId;
    }
    return typeId;
}
