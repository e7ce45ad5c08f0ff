#pragma once
#include "art/common/Sun.h"
#include "art/figures/Cel.h"
#include "art/mesh/Model.h"

namespace art {

/// Draws a model in one moment from any side: textured, in sunlight, with its own shadows upon it.
class Portrait {
public:
    /// Measures as for all figures: y = 0 is the floor, a grown person is about 1.75 high.
    explicit Portrait(Still still);

    struct View {
        int direction = 4;
        double pixels = 50;                                      // for one unit
        const std::vector<std::array<Vec, 3>>* rider = nullptr;  // draws only what hides him
        bool large = false;  // in a window: from before him, lit from there and from behind
        float toward = 0;    // turned further toward the viewer
        float share = 1;     // of its length, from the muzzle back: a head stands out better without its body
    };
    Cel draw(const View& view) const;
    /// With the shadow of whoever sits on it.
    Cel drawShadow(const View& view) const;
    Cel drawTouch(const View& view) const;

private:
    std::vector<std::array<Vec, 3>> shapeFrom(const View& view) const;

    Still still_;
    std::vector<Still::Face> fire_;  // what burns on it
    std::vector<float> open_;        // how much of the sky each corner sees
};

/// The shadow that triangles throw onto the floor, and how dark it is where they stand on it.
Cel shadowOf(const std::vector<std::array<Vec, 3>>& triangles, double pixels, const Vec& sun = sunward,
             float slant = viewer.y);
/// The dark rim around each foot, paw and claw: in windows the soft shadow alone lets them hover over their stage.
Cel touchOf(const std::vector<std::array<Vec, 3>>& triangles, double pixels, float slant = viewer.y);

}  // namespace art
