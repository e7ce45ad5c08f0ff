/*
 * Turns a distance function into a textured mesh by casting rays from one middle point. The
 * texture and the corners share the same mapping of u and v to directions, so each pixel lands
 * where the mesh has it; hair is painted apart, as a small strip.
 */
#include "art/figures/model/Clay.h"

#include "art/common/Numbers.h"

namespace art::clay {

/// Seen from within, more finely ahead, where the face is.
static Vec wayOf(float u, float v) {
    const auto ahead = [](float t, float power) { return std::copysign(std::pow(std::abs(t), power), t); };
    // Powers above 1 crowd samples around u = 0.5, which looks along +z: u = 0.75 turns only about
    // 59 degrees, not 90.
    const float a = pi * ahead(2 * u - 1, 1.6f), b = 0.5f * pi * ahead(1 - 2 * v, 1.3f);
    return {std::sin(a) * std::cos(b), std::sin(b), std::cos(a) * std::cos(b)};
}

// Marches inwards from 1.5 out, so `way` must be a unit vector and the start must lie outside the
// shape.
Vec skinAt(const std::function<float(Vec)>& shape, Vec middle, Vec way) {
    float far = 1.5f;
    for (int i = 0; i < 48 && far > 0.05f; ++i) {
        const float d = shape(middle + way * far);
        if (d < 0.0008f) break;
        // Only 0.8 of the distance is taken, since joined and stretched bodies give mere estimates
        // and a full step could overshoot.
        far -= 0.8f * d;
    }
    return middle + way * far;
}

Still kneaded(const std::function<float(Vec)>& shape, Vec middle, const std::function<Colour(Vec)>& skin) {
    constexpr int wide = 640, high = 512, columns = 132, rows = 96;
    Picture fur(wide, high);
    for (int y = 0; y < high; ++y)
        for (int x = 0; x < wide; ++x)
            fur.at(x, y) =
                pixelOf(skin(skinAt(shape, middle, wayOf((float(x) + 0.5f) / wide, (float(y) + 0.5f) / high))));
    Still still{.coats = {{.colour = Texture::of(std::move(fur))}}};
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) {
            const float u = float(x) / columns, v = float(y) / rows, e = 0.006f;
            const Vec p = skinAt(shape, middle, wayOf(u, v));
            const auto slope = [&](Vec by) { return shape(p + by) - shape(p - by); };
            still.corners.push_back({p, Vec{slope({e, 0, 0}), slope({0, e, 0}), slope({0, 0, e})}.unit(), u, v, u, v});
        }
    for (uint32_t y = 0; y < rows; ++y)
        for (uint32_t x = 0; x < columns; ++x) {
            // Each row holds columns + 1 corners, 133, because the seam is doubled to let u reach
            // 1.
            const uint32_t a = y * (columns + 1) + x, b = a + columns + 1;
            still.faces.push_back({{a, a + 1, b}, 0});
            still.faces.push_back({{a + 1, b + 1, b}, 0});
        }
    return still;
}

Coat hairOf(const std::function<Colour(float)>& colour, float glow) {
    Picture hair(24, 64);
    for (int y = 0; y < hair.h; ++y)
        for (int x = 0; x < hair.w; ++x)
            hair.at(x, y) =
                pixelOf(colour(float(y) / 63) * (0.72f + 0.5f * chance(x, 5) - 0.15f * float(x == 0 || x == 23)));
    return {.colour = Texture::of(std::move(hair)), .glow = glow};
}

}  // namespace art::clay
