/*
 * Turns packed or separate channel values into float colours, mixes them, and tabulates a
 * material's colours by brightness. A ramp does its mixing once, when it is built, so a lookup for
 * each painted point is only an array access.
 */
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <initializer_list>
#include <utility>

namespace art {

/// Straight colour with opacity, 0 to 1.
struct Tint {
    float r = 0, g = 0, b = 0, a = 1;
    constexpr Tint() = default;
    constexpr Tint(float red, float green, float blue, float alpha = 1) : r(red), g(green), b(blue), a(alpha) {}
    // Red sits in the highest of the three bytes: 0xff8000 gives 1, about 0.5 and 0.
    constexpr Tint(uint32_t rgb, float alpha = 1)
        : r(float(rgb >> 16 & 255) / 255), g(float(rgb >> 8 & 255) / 255), b(float(rgb & 255) / 255), a(alpha) {}
    constexpr Tint with(float alpha) const { return {r, g, b, alpha}; }
};

constexpr Tint mix(Tint from, Tint to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

/// Colours of one material from deep shadow to highlight: light decides which of them is seen.
class Ramp {
public:
    // Needs at least one stop, in rising order. Positions before the first or after the last stop
    // take that stop's colour. With stops at 0 and 1, entry 51 stands for 0.2 and mixes in a fifth
    // of the second colour.
    Ramp(std::initializer_list<std::pair<float, uint32_t>> stops) {
        auto next = stops.begin();
        auto last = *next;
        for (int i = 0; i < 256; ++i) {
            const float t = float(i) / 255;
            while (next != stops.end() && next->first < t) last = *next++;
            if (next == stops.end()) colors_[i] = Tint(last.second);
            else if (next->first <= last.first) colors_[i] = Tint(next->second);
            else colors_[i] = mix(Tint(last.second), Tint(next->second), (t - last.first) / (next->first - last.first));
        }
    }
    // Light out of range takes an end colour; 0.5 lands on entry 127.
    const Tint& at(float light) const { return colors_[size_t(std::clamp(light, 0.f, 1.f) * 255)]; }

private:
    std::array<Tint, 256> colors_;
};

}  // namespace art
