#pragma once
#include <algorithm>
#include <cmath>
#include <functional>

#include "art/figures/model/Shapes.h"

/// What heads are kneaded from: distances from the surface of simple bodies, negative inside, that grow together.
namespace art::clay {

inline Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

inline float ball(Vec p, Vec middle, float r) { return (p - middle).length() - r; }
inline float egg(Vec p, Vec middle, Vec half) {
    const Vec q = p - middle, k{q.x / half.x, q.y / half.y, q.z / half.z};
    const float far = k.length();
    const Vec g{k.x / half.x, k.y / half.y, k.z / half.z};
    return far * (far - 1) / std::max(g.length(), 1e-4f);
}
inline float rod(Vec p, Vec a, Vec b, float ra, float rb) {
    const Vec ab = b - a;
    const float t = std::clamp((p - a).dot(ab) / ab.dot(ab), 0.f, 1.f);
    return (p - a - ab * t).length() - std::lerp(ra, rb, t);
}
inline float join(float a, float b, float k) {
    const float h = std::max(0.f, k - std::abs(a - b)) / k;
    return std::min(a, b) - h * h * k * 0.25f;
}
inline float carve(float a, float b, float k) { return -join(-a, b, k); }

/// The skin of a head around `middle`, from where all of it is seen, with the colour of each place.
Still kneaded(const std::function<float(Vec)>& shape, Vec middle, const std::function<Colour(Vec)>& skin);
/// Where the ray from `middle` leaves the head.
Vec skinAt(const std::function<float(Vec)>& shape, Vec middle, Vec way);
/// Strands of hair, that may glow; `colour` runs from the skin, 0, to their ends, 1.
Coat hairOf(const std::function<Colour(float)>& colour, float glow = 0);

}  // namespace art::clay
