#pragma once
#include <cmath>

namespace art {

/// A point or direction of a model: x to its left hand's side, y up, z ahead. A grown person is about 1.75 high.
struct Vec {
    float x = 0, y = 0, z = 0;
    bool operator==(const Vec&) const = default;
    Vec operator+(Vec o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec operator-(Vec o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec operator-() const { return {-x, -y, -z}; }
    float dot(Vec o) const { return x * o.x + y * o.y + z * o.z; }
    Vec cross(Vec o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float length() const { return std::sqrt(dot(*this)); }
    Vec unit() const {
        const float l = length();
        return l > 1e-6f ? *this * (1 / l) : Vec{0, 1, 0};
    }
};

inline Vec mix(Vec a, Vec b, float t) { return a + (b - a) * t; }

/// The whole number below; much quicker than std::floor, which this is asked millions of times.
inline int below(float v) {
    const int i = int(v);
    return i - (v < float(i));
}

/// A turn around the upright axis for many places.
struct Turn {
    float c, s;
    explicit Turn(float angle) : c(std::cos(angle)), s(std::sin(angle)) {}
    Vec operator()(Vec v) const { return {v.x * c + v.z * s, v.y, v.z * c - v.x * s}; }
};

/// Turns `v` around an axis of length 1.
inline Vec turned(Vec v, Vec axis, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    return v * c + axis.cross(v) * s + axis * (axis.dot(v) * (1 - c));
}

}  // namespace art
