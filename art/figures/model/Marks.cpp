/*
 * Builds the exclamation or question mark from a ball for the dot and a limb for the stroke, both
 * with one finish in the given colour.
 */
#include "art/figures/model/Marks.h"

namespace art {

Sculpture mark(bool question, Colour colour) {
    Sculpture s;
    const Surface metal = [=](float, float) { return Finish{colour, 0.6f, 0.35f}; };
    s.ball({0, 0.12f, 0}, {0.11f, 0.11f, 0.11f}, metal);
    // The stroke's points and radii pair up one to one, so change them together.
    if (question)
        s.limb({{-0.25f, 0.82f, 0},
                {-0.14f, 1.03f, 0},
                {0.10f, 1.05f, 0},
                {0.24f, 0.86f, 0},
                {0.12f, 0.66f, 0},
                {0, 0.52f, 0},
                {0, 0.38f, 0}},
               {0.09f, 0.10f, 0.105f, 0.11f, 0.10f, 0.095f, 0.085f}, metal);
    else s.limb({{0, 0.40f, 0}, {0, 0.75f, 0}, {0, 1.08f, 0}}, {0.07f, 0.11f, 0.14f}, metal);
    return s;
}

}  // namespace art
