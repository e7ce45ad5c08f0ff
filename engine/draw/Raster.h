#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Device.h"

/// Leaves memory as it comes until something is written there: touching all of a new image takes longer than its use.
template <class T>
struct Untouched : std::allocator<T> {
    template <class U, class... Values>
    void construct(U* at, Values&&... values) {
        if constexpr (sizeof...(values) > 0) ::new (at) U(std::forward<Values>(values)...);
    }
};

struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint32_t, Untouched<uint32_t>> pixels;  // RGBA, multiplied by alpha
};

/// Fills triangles as a graphics card does: linear filtering, and neighbours meet without gap or overlap.
void rasterize(Bitmap& target, const Bitmap* source, std::span<const Device::Corner> corners,
               std::span<const int> triangles);
