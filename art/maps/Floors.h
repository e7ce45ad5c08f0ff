#pragma once
#include <cmath>

#include "art/maps/Layout.h"
#include "art/maps/render/Rgb.h"

namespace art {

struct FloorSpot {
    Rgb colour;
    float grass = 0;   // how densely it grows here
    Rgb glow;          // embers and lava
    bool far = false;  // so deep down that nothing casts its shadow there
};
inline FloorSpot mix(const FloorSpot& a, const FloorSpot& b, float t) {
    return {mix(a.colour, b.colour, t), std::lerp(a.grass, b.grass, t), mix(a.glow, b.glow, t), a.far && b.far};
}
inline constexpr float diagonal = 0.70710678f;  // streets run at 45 degrees
inline float part(float v) { return v - std::floor(v); }

/// Grass, earth and stones at a place of the map.
FloorSpot floorAt(Floor floor, float x, float z);
/// How much water stands on mud, from 0 to 1: one wades through it.
float puddleAt(float x, float z);
/// Mud at the waterline of a marsh.
Rgb soakedAt(float x, float z);

/// Deep ground, seen from above: its bottom, so far from its bank, and the bank itself, so far down.
FloorSpot deepAt(Floor floor, float x, float z, float toBank);
float depthOf(Floor floor);
FloorSpot bankAt(Floor floor, bool isWall, float x, float z, float deep);

}  // namespace art
