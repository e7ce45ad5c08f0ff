#pragma once
#include <vector>

#include "art/common/Picture.h"
#include "art/figures/Light.h"

namespace art {

/// Sand or mist before a drawing, in layers that one looks through.
class Dust {
public:
    /// `dense` 1 hides what lies behind; a greater `depth` is nearer to the viewer.
    void add(size_t pixel, float depth, Colour colour, float dense) {
        layers_.push_back({pixel, depth, colour, dense});
    }
    void over(Picture& picture);

private:
    struct Layer {
        size_t pixel;
        float depth;
        Colour colour;
        float dense;
    };
    std::vector<Layer> layers_;
};

}  // namespace art
