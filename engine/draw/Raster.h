#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Device.h"

struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;  // RGBA, multiplied by alpha
};

/// Fills triangles as a graphics card does: linear filtering, and neighbours meet without gap or overlap.
void rasterize(Bitmap& target, const Bitmap* source, std::span<const Device::Corner> corners,
               std::span<const int> triangles);
