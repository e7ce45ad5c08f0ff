#pragma once
#include <algorithm>
#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

/// For a picture that may be much smaller than it was painted: each pixel of the screen is the mean of several looks
/// around it. A single one would skip most of what it covers, and leave jagged edges and false patterns.
/// `scale` is how large a point of the picture is drawn, `draw(aside, tint)` draws all of it that far aside.
void lookFromAfar(const Painter& painter, const Picture& picture, float scale, Color tint, const auto& draw) {
    constexpr int kMost = 4;
    const Affine& way = painter.state().transform;
    const float pixel = 1 / std::max(1e-3f, std::hypot(way.a, way.b));
    // how much of it one of the picture's fills
    const float each = std::max(1e-3f, scale / pixel / picture.density);
    const int side = std::clamp(int(std::ceil(0.7f / each)), 1, kMost);
    const auto place = [&](int i) { return ((float(i) + 0.5f) / float(side) - 0.5f) * pixel; };
    for (int i = 0; i < side * side; ++i) {
        Color part = tint;
        part.a = uint8_t(std::lround(float(tint.a) / float(i + 1)));  // all count the same in the end
        draw(Vec2{place(i % side), place(i / side)}, part);
    }
}
