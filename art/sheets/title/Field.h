#pragma once
#include "art/sheets/title/Stage.h"

namespace art {

/// What the fight has left on the rock: stones, spears, shields and a torn banner; nothing where words stand.
void addField(Stage& stage);

}  // namespace art
