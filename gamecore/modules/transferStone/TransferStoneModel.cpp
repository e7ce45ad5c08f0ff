/*
 * Looks up where a destination lies and which map rules apply there. A destination's mapID is the
 * number of a map or of an NPC, depending on TypeID. What can't be found gives map 0 or a null
 * pointer.
 */
#include "gamecore/modules/transferStone/TransferStoneModel.h"

#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/npcBaseVo.h"

TransferStoneModel::Destination TransferStoneModel::getDestination(const newcomerRollRow& row) {
    enum { Map = 1, Npc };
    if (row.TypeID == Map)
        if (const auto* map = gameconfig::mapClientVO[row.mapID]) return {map->mapId, {map->liveMapX, map->liveMapY}};
    if (row.TypeID == Npc)
        if (const auto* npc = gameconfig::npcBaseVo[row.mapID]) return {npc->mapid, {npc->xpos, npc->ypos}, npc->id};
    return {};
}

// Maps are searched first, so a number found in both tables counts as a map.
const mapServerVORow* TransferStoneModel::getServerMapDataById(int mapOrNpc) {
    if (const auto* map = gameconfig::mapServerVO[mapOrNpc]) return map;
    const auto* npc = gameconfig::npcBaseVo[mapOrNpc];
    return npc ? gameconfig::mapServerVO[npc->mapid] : nullptr;
}
