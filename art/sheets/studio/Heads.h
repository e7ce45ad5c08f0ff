#pragma once
#include <array>

#include "art/sheets/studio/Studio.h"

/// Heads for great pictures, where light falls on lids and lips themselves. They measure as model/Head does: 0 between
/// the eyes, x to their left, the chin at -1.
namespace art::studio {

struct Traits {
    bool man = false;
    float jaw = 1;                          // how broad it is at its corners
    float cheek = 1;                        // how far the cheekbones stand out
    float full = 0.4f;                      // what fills the cheeks below them
    float chin = 1;                         // how long
    float eyes = 1, wide = 1, tilt = 0.5f;  // how far they are open, how long, how much their outer corners rise
    float brow = 1, arch = 0.4f, frown = 0;
    float nose = 1, mouth = 1, lips = 1, smile = 0.3f;
    Colour skin{0.96f, 0.80f, 0.70f}, iris{0.30f, 0.17f, 0.09f}, red{0.80f, 0.36f, 0.35f}, hair{0.08f, 0.06f, 0.06f};
    bool mark = false;  // petals on the forehead
    float stubble = 0, scar = 0;
    Vec gaze{0, 0, 1};  // where the eyes look
};
/// Without hair; the neck below it is not there either.
Body head(const Traits& face);

/// What hair grows on.
class Scalp {
public:
    explicit Scalp(const Traits& face);
    static constexpr Vec middle{0, 0.02f, 0.05f};
    /// A lady's, from the parting to behind the ear.
    static constexpr std::array<Vec, 6> hairline{{{0.006f, 0.57f, 0.84f},
                                                  {0.30f, 0.49f, 0.80f},
                                                  {0.55f, 0.27f, 0.67f},
                                                  {0.74f, -0.04f, 0.44f},
                                                  {0.84f, -0.36f, 0.16f},
                                                  {0.80f, -0.56f, -0.12f}}};
    /// `lift` over the skin, that way from the middle of the head.
    Vec at(Vec way, float lift) const;

private:
    Traits face_;
};

}  // namespace art::studio
