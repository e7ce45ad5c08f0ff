/*
 * Makes repeatable random values from integer hashes and blends those at the four corners of a
 * lattice cell into smooth noise. The hashes use unsigned numbers, which wrap on overflow by rule,
 * negative places included.
 */
#include "art/common/Numbers.h"

#include <cmath>

namespace art {

static uint32_t hash(int x, int y, uint32_t seed) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + seed * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return h ^ (h >> 16);
}

float noise(float x, float y, uint32_t seed) {
    const int ix = below(x), iy = below(y);
    const float u = eased(x - float(ix)), v = eased(y - float(iy));
    // The low 16 bits, 0 to 65535, become -1 to 1.
    const auto value = [&](int dx, int dy) { return float(hash(ix + dx, iy + dy, seed) & 0xffff) / 32767.5f - 1; };
    const float top = value(0, 0) + (value(1, 0) - value(0, 0)) * u;
    const float low = value(0, 1) + (value(1, 1) - value(0, 1)) * u;
    return top + (low - top) * v;
}

float layeredNoise(float x, float y, int octaves, uint32_t seed) {
    float sum = 0, share = 0.5f;
    // Shares of 1/2, 1/4, 1/8 keep the sum within -1 to 1; each octave has its own seed.
    for (int i = 0; i < octaves; ++i, share /= 2, x *= 2.03f, y *= 2.03f)
        sum += share * noise(x, y, seed + uint32_t(i));
    return sum;
}

float chance(int number, int which) {
    uint32_t h = uint32_t(number) * 2654435761u ^ uint32_t(which + 1) * 2246822519u;
    h = (h ^ h >> 15) * 2246822519u;
    h = (h ^ h >> 13) * 3266489917u;
    // 24 bits fit a float exactly, so the result stays below 1.
    return float((h ^ h >> 16) & 0xffffff) / float(0x1000000);
}

float mottle(float x, float y, float seed) {
    const int ix = below(x), iy = below(y), which = below(seed);
    // Column and row become one number, so the pattern repeats 7919 columns on, one row higher.
    const auto corner = [&](int dx, int dy) { return chance(ix + dx + 7919 * (iy + dy), which); };
    const float tx = eased(x - float(ix)), ty = eased(y - float(iy));
    return std::lerp(std::lerp(corner(0, 0), corner(1, 0), tx), std::lerp(corner(0, 1), corner(1, 1), tx), ty);
}

}  // namespace art
