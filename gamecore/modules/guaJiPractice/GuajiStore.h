#pragma once
#include <cstdint>

/// What is stored while one rests, and the time of today that is left for it. It grows every sixth second, up to its
/// cap; there both stand still.
struct GuajiStore {
    static constexpr int kStep = 6, kADay = 4 * 3600;
    int left = 0;
    int64_t exp = 0;

    GuajiStore after(int seconds, int64_t perStep, int64_t cap) const;
};
