#pragma once
#include <array>
#include <functional>
#include <vector>

#include "art/figures/Light.h"
#include "art/figures/model/Fire.h"
#include "art/mesh/Model.h"

namespace art {

/// Parts of our own for models: a surface in one colour, round bars and balls.
Coat plain(Colour colour, float glow = 0);
Pixel pixelOf(Colour colour);
/// A tongue of fire.
Still burning(const Tongue& tongue);
/// v runs along the bar, u around it from `side`. With `flat` it is less high than wide.
Still tube(const std::vector<Vec>& points, const std::vector<float>& radii, const Coat& coat, int around = 8,
           float flat = 1);
Still ball(Vec middle, Vec right, Vec up, Vec ahead, const Coat& coat);
/// A thin blade with a ridge, seen from both sides: feathers and petals. It is smooth; its broad side looks toward
/// `face`; v runs along it, u across. Where the coat is transparent it has no edge.
Still leaf(const std::vector<Vec>& path, const std::vector<float>& halves, Vec face, Coat coat, float ridge = 0.35f);
/// Feathers of a wing in its plane, `out` from the body and `up`, seen from `face`.
struct WingPlane {
    Vec out, up, face;
};
struct FeatherRow {
    float length, width, behind;
    const Coat& coat;
};
/// Three rows along the `bone` of a wing, each over the roots of the longer ones behind it.
void addPlumage(Still& still, const std::function<Vec(float)>& bone, const WingPlane& plane,
                const std::array<FeatherRow, 3>& rows);
/// A smooth curve through all points.
std::vector<Vec> smooth(const std::vector<Vec>& points, int steps = 4);

}  // namespace art
