#pragma once
#include <algorithm>
#include <cstdint>

#include "art/common/Vec.h"

namespace art {

/// Repeatable random numbers from 0 to 1 for a place on a lattice.
inline float random(int x, int y, int which = 0) {
    uint32_t h = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(which) * 0xcb1ab31fu;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return float((h ^ h >> 15) >> 8) * (1.f / 16777216.f);
}

/// A row of them: `Random dice(7); dice(); dice();`
class Random {
public:
    explicit Random(int seed) : seed_(seed) {}
    float operator()() { return random(seed_, ++count_, 77); }
    float operator()(float from, float to) { return from + (to - from) * (*this)(); }
    int below(int end) { return int((*this)() * float(end)); }

private:
    int seed_, count_ = 0;
};

/// Smooth hills between 0 and 1, about 1 wide.
inline float noise(float x, float y, int which = 0) {
    const int ix = below(x), iy = below(y);
    const float u = x - float(ix), v = y - float(iy), su = u * u * (3 - 2 * u), sv = v * v * (3 - 2 * v);
    const float top = random(ix, iy, which) * (1 - su) + random(ix + 1, iy, which) * su;
    const float low = random(ix, iy + 1, which) * (1 - su) + random(ix + 1, iy + 1, which) * su;
    return top * (1 - sv) + low * sv;
}

/// Hills with smaller hills upon them.
inline float roughness(float x, float y, int which = 0, int octaves = 4) {
    float sum = 0, weight = 0.5f, all = 0;
    for (int i = 0; i < octaves; ++i, weight *= 0.5f) {
        sum += weight * noise(x, y, which + i), all += weight;
        const float turned = x * 1.6f + y * 1.2f;  // turned and doubled, so that no lattice shows
        y = y * 1.6f - x * 1.2f, x = turned;
    }
    return sum / all;
}

inline float smooth(float from, float to, float v) {
    const float t = std::min(1.f, std::max(0.f, (v - from) / (to - from)));
    return t * t * (3 - 2 * t);
}

}  // namespace art
