#pragma once
#include <functional>
#include <string>
#include <vector>

#include "art/common/Numbers.h"
#include "art/common/Picture.h"

typedef struct _cairo cairo_t;

namespace art {

/// How much of each point a shape covers. Everything is painted through masks: a shape, its rim, its inner shadow.
struct Mask {
    Mask() = default;
    Mask(int width, int height, float value = 0) : w(width), h(height), v(size_t(width) * height, value) {}
    float& at(int x, int y) { return v[size_t(y) * w + x]; }
    float at(int x, int y) const { return v[size_t(y) * w + x]; }
    float safe(int x, int y) const { return x < 0 || y < 0 || x >= w || y >= h ? 0 : at(x, y); }

    Mask blurred(float radius) const;
    Mask grown(float radius) const;  // outwards, with a soft edge of one point
    Mask shrunk(float radius) const;
    Mask moved(int dx, int dy) const;
    /// Distance to the nearest uncovered point, 0 outside. What runs off the picture has no edge there.
    std::vector<float> depth(bool runsOff = false) const;

    Mask operator*(const Mask& other) const;
    Mask operator*(float factor) const;
    Mask operator-(const Mask& other) const;  // this one without the other
    Mask operator+(const Mask& other) const;  // either of them

    int w = 0, h = 0;
    std::vector<float> v;
};

}  // namespace art
