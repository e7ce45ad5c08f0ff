#pragma once
#include <string>

#include "art/figures/model/Bust.h"

namespace art {

/// What stands on the hair of the learned: a scholar's cloth, a lotus, a phoenix, a lord's cap, an emperor's board.
void addCrown(const Bust& on, const std::string& kind);
/// Cloth around the hair, its ends hanging down the back.
void addBand(const Bust& on, Colour cloth);
/// A dead man's: linen over hair, cheeks and mouth; only his eyes are free.
void addShroud(const Bust& on);
/// A spirit's: two eyes burn in the darkness below it.
void addHood(const Bust& on, const Pose& pose);

}  // namespace art
