#pragma once
#include <algorithm>
#include <cstdint>

namespace art {

/// A colour in floating point; 1 is a white wall in the shade of a bright day.
struct Rgb {
    float r = 0, g = 0, b = 0;
    constexpr Rgb() = default;
    constexpr Rgb(float red, float green, float blue) : r(red), g(green), b(blue) {}
    constexpr explicit Rgb(uint32_t hex)
        : r(float(hex >> 16 & 255) / 255), g(float(hex >> 8 & 255) / 255), b(float(hex & 255) / 255) {}
    constexpr Rgb operator+(Rgb o) const { return {r + o.r, g + o.g, b + o.b}; }
    constexpr Rgb operator*(Rgb o) const { return {r * o.r, g * o.g, b * o.b}; }
    constexpr Rgb operator*(float f) const { return {r * f, g * f, b * f}; }
    bool operator==(const Rgb&) const = default;
    constexpr Rgb& operator+=(Rgb o) { return *this = *this + o; }
};

constexpr Rgb mix(Rgb a, Rgb b, float t) { return a * (1 - t) + b * t; }

/// From a picture's byte values; bright light fades softly into white.
inline uint8_t toByte(float v) {
    return uint8_t(255 * std::clamp(v < 0.8f ? v : 0.8f + (v - 0.8f) * 0.5f, 0.f, 1.f) + 0.5f);
}

/// Back again.
inline float fromByte(uint8_t v) {
    const float f = float(v) / 255;
    return f < 0.8f ? f : 0.8f + (f - 0.8f) * 2;
}

inline float brightness(Rgb c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; }

}  // namespace art
