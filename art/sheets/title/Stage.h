#pragma once
#include <functional>
#include <vector>

#include "art/mesh/Model.h"
#include "art/sheets/paint/Painting.h"

namespace art {

/// A place of a surface before light falls on it. x runs right, y down, z toward whoever looks.
struct Seen {
    float depth = -1e9f;
    Vec normal;
    Colour color;
    float gloss = 0, glow = 0;
};

/// A place of a bar with its radius there.
struct Girth {
    Vec at;
    float radius = 0;
};
/// A bar that runs smoothly through them; u is 0.25 on its lower side, 0.75 above.
Still barOf(const std::vector<Girth>& way, int steps, int around);

/// A cloth whose places run across (s) and down (t), both from 0 to 1: its u and v.
Still clothOf(const std::function<Vec(float s, float t)>& at);

/// What stands in a scene as bodies, point by point.
class Stage {
public:
    explicit Stage(const Window& window) : window(window), px(size_t(window.w) * size_t(window.h)) {}

    /// `skin` tells the look of a place; `along` is the way in which v grows.
    using Skin = std::function<void(Seen& seen, float u, float v, Vec along)>;
    void add(const Still& part, const Skin& skin);

    const Window window;
    std::vector<Seen> px;
};

}  // namespace art
