#pragma once
#include <functional>
#include <vector>

#include "art/common/Work.h"
#include "art/figures/Light.h"
#include "art/sheets/paint/Color.h"
#include "art/sheets/paint/Mask.h"

namespace art {

/// A repeatable random number between 0 and 1.
float dice(uint32_t n);
/// Calls `row` for each of them, on all cores.
void eachRow(int count, const std::function<void(int)>& row);

/// A part of a large scene, `scale` pixels for one point of it.
struct Window {
    float left = 0, top = 0, scale = 1;
    int w = 0, h = 0;
    float x(int column) const { return left + float(column) / scale; }
    float y(int row) const { return top + float(row) / scale; }
};

/// What a large scene is painted on. All places and sizes are points of the scene, whatever part of it is seen.
class Painting {
public:
    explicit Painting(const Window& window) : window(window), px(size_t(window.w) * size_t(window.h)) {}

    /// A shape drawn with Cairo, somewhere in the picture.
    struct Cut {
        Mask mask;
        int x = 0, y = 0;  // its upper left corner, in pixels
    };
    struct Frame {
        float x, y, w, h;
    };
    Cut cut(const Frame& around, const std::function<void(cairo_t*)>& draw) const;
    /// The upper rim of a shape, or that on another side.
    Cut rim(const Cut& shape, float right, float down) const;

    using Shade = std::function<Tint(float x, float y)>;
    void paint(const Shade& shade);  // every point anew, blended over
    void lay(const Cut& shape, const Shade& shade);
    void lay(const Cut& shape, Tint color);
    /// Light that adds to what is there.
    void spot(float x, float y, float radius, Tint color);

    void blend(size_t at, Tint color) { px[at] = px[at] * (1 - color.a) + Colour{color.r, color.g, color.b} * color.a; }
    Picture finished() const;

    const Window window;
    std::vector<Colour> px;
};

/// Paints the picture once more with strokes of a brush: broad ones first, then finer ones where those missed it.
/// `care` is between 0 and 1.
void layStrokes(Painting& painting, const std::function<float(float x, float y)>& care);

}  // namespace art
