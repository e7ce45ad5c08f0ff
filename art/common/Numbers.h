#pragma once
#include <algorithm>
#include <cstdint>
#include <numbers>

#include "art/common/Vec.h"

namespace art {

inline constexpr float pi = std::numbers::pi_v<float>;

/// From 0 to 1 without a corner at either end; `softly` from `from` to `to`.
inline float eased(float t) { return t * t * (3 - 2 * t); }
inline float softly(float from, float to, float at) { return eased(std::clamp((at - from) / (to - from), 0.f, 1.f)); }
/// The same where both ends may meet.
inline float smooth(float from, float to, float v) {
    return eased(std::min(1.f, std::max(0.f, (v - from) / (to - from))));
}

/// Smooth random values between the points of a lattice, the same on every machine. Three of them, for what was painted
/// with one keeps its looks: sheets about -1 to 1, figures and maps 0 to 1.
float noise(float x, float y, uint32_t seed = 0);
float layeredNoise(float x, float y, int octaves, uint32_t seed = 0);
float mottle(float x, float y, float seed);

/// A repeatable random number between 0 and 1.
float chance(int number, int which = 0);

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

/// Smooth hills, about 1 wide.
inline float swell(float x, float y, int which = 0) {
    const int ix = below(x), iy = below(y);
    const float su = eased(x - float(ix)), sv = eased(y - float(iy));
    const float top = random(ix, iy, which) * (1 - su) + random(ix + 1, iy, which) * su;
    const float low = random(ix, iy + 1, which) * (1 - su) + random(ix + 1, iy + 1, which) * su;
    return top * (1 - sv) + low * sv;
}

/// Hills with smaller hills upon them.
inline float roughness(float x, float y, int which = 0, int octaves = 4) {
    float sum = 0, weight = 0.5f, all = 0;
    for (int i = 0; i < octaves; ++i, weight *= 0.5f) {
        sum += weight * swell(x, y, which + i), all += weight;
        const float turned = x * 1.6f + y * 1.2f;  // turned and doubled, so that no lattice shows
        y = y * 1.6f - x * 1.2f, x = turned;
    }
    return sum / all;
}

}  // namespace art
