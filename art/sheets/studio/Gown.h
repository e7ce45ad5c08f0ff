#pragma once
#include "art/figures/model/Bones.h"
#include "art/sheets/studio/Studio.h"

/// What ladies wear where one sees every thread: crossed collars, wide sleeves, a broad belt.
namespace art::studio {

struct Silk {
    Colour cloth, under, trim;  // the robe, what shows below it, its hems
    Colour belt, gem;
    bool blossoms = true;  // else clouds
};
/// With neck and throat; the hands are not there.
Body gown(const Bones& bones, const Silk& silk);
/// A long scarf that floats along a way; its broad side looks along `face`.
Body ribbon(const std::vector<Vec>& way, float wide, Vec face, Colour colour, Colour hem);

}  // namespace art::studio
