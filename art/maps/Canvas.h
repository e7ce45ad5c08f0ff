#pragma once
#include <vector>

#include "art/maps/Ground.h"
#include "art/maps/Light.h"

namespace art {

/// The ground in a part of the map, with a rim from which grass leans in.
class Canvas {
public:
    Canvas(const Ground& ground, Box box);
    /// What a thing takes from it; x and y are the thing's place on the map.
    void shade(const Shade& shade, int x, int y);
    Picture light(const Light& light, const Relight& relight, const Flames& flames) const;

    const Box box;

private:
    static constexpr int rim = 12;
    void growGrass(const std::vector<float>& grass);

    const int w, h;
    std::vector<Rgb> colours_, glow_;
    std::vector<uint8_t> far_;
    std::vector<float> sun_, sky_;
};

}  // namespace art
