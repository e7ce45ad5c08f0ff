#pragma once
#include "art/sheets/paint/Painting.h"

namespace art {

/// Where the town burns, behind its gate: the light of the whole scene.
inline constexpr float kFireX = 710, kFireY = 440;

/// A storm over the town, open above its gate.
void paintSky(Painting& painting);
/// Peaks and roofs in the haze.
void paintDistance(Painting& painting);
/// The halls of the gate, and the wall with its towers and banners.
void paintTown(Painting& painting);
/// A layer of warm air.
struct Haze {
    float y, thick;
    uint32_t color;
    float most;
    uint32_t seed;
};
void addHaze(Painting& painting, const Haze& haze);

/// Heaps of cloud around the line from one place to another.
struct Bank {
    float x0, y0, x1, y1, thick;
    int count;
    float size;
    uint32_t seed;
    float dense;
};
void addClouds(Painting& painting, const Bank& bank);

}  // namespace art
