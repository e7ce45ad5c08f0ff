#pragma once
#include "art/maps/Layout.h"
#include "art/maps/render/Rgb.h"

namespace art {

struct FloorSpot {
    Rgb colour;
    float grass = 0;   // how densely it grows here
    Rgb glow;          // embers and lava
    bool far = false;  // so deep down that nothing casts its shadow there
};
/// Grass, earth and stones at a place of the map.
FloorSpot floorAt(Floor floor, float x, float z);
/// How much water stands on mud, from 0 to 1: one wades through it.
float puddleAt(float x, float z);
/// Mud at the waterline of a marsh.
Rgb soakedAt(float x, float z);
Rgb kerbAt(float x, float z);
/// An inlaid disk, around a great sign on its bed if there is one; x and z from its middle.
Rgb emblemAt(float x, float z, float radius, char32_t sign, Rgb bed);

/// Deep ground, seen from above: its bottom, so far from its bank, and the bank itself, so far down.
FloorSpot deepAt(Floor floor, float x, float z, float toBank);
float depthOf(Floor floor);
FloorSpot bankAt(Floor floor, bool isWall, float x, float z, float deep);

}  // namespace art
