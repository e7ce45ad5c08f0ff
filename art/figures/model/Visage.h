#pragma once
#include <string>

#include "art/figures/model/Bust.h"

namespace art {

/// The skin, with the stubble around a beard.
void addSkin(const Bust& on);
void addBeard(const Bust& on);
/// Burnt into a monk's head.
void addVows(const Bust& on);
/// An old man's, which hang over the corners of his eyes.
void addBrows(const Bust& on);

}  // namespace art
