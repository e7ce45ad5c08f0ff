#pragma once
#include "art/maps/Layout.h"
#include "art/maps/render/Rgb.h"

namespace art {

struct FloorSpot {
    Rgb colour;
    float grass = 0;  // how densely it grows here
};
/// Grass, earth and stones at a place of the map.
FloorSpot floorAt(Floor floor, float x, float z);
Rgb kerbAt(float x, float z);
/// An inlaid disk; x and z from its middle.
Rgb emblemAt(float x, float z, float radius);

Rgb waterAt(float x, float z, float toBank);
Rgb bankAt(Floor water, float x, float z, float deep);

}  // namespace art
