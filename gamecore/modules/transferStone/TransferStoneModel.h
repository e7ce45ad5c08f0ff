#pragma once
#include "gameconfig/newcomerRoll.h"
#include "gamecore/scene/map/Coordinate.h"

struct mapServerVORow;

/// Where the transfer stones lead: places, and people of the town.
namespace TransferStoneModel {
constexpr int CITY_TPYE = 1, UNSAFE_TPYE = 2, DABAO_TPYE = 4;  // kinds of destinations

struct Destination {
    int map = 0;
    Tile at{};
    int npc = 0;  // who speaks to him there; 0: nobody
};
Destination getDestination(const newcomerRollRow& row);
/// Rules of a map, or of the map on which somebody stands.
const mapServerVORow* getServerMapDataById(int mapOrNpc);
}  // namespace TransferStoneModel
