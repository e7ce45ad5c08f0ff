#pragma once
#include <string>

#include "art/figures/model/Bones.h"
#include "art/sheets/studio/Studio.h"

/// Those whom a player can be, as one sees them from near: on the poster, in talks and in their portraits.
namespace art::studio {

/// Head, hair and what is worn on it, in the measure of studio/Heads; the eyes look along `gaze`, and hair
/// may fly in the wind.
Body headOf(const std::string& likeness, Vec gaze, bool windy);
/// What she wears, with her throat but without hands; of him what lies on his armour.
Body dressOf(const std::string& likeness, const Bones& bones);

}  // namespace art::studio
