#pragma once
#include "art/sheets/kinds/Spells.h"

namespace art {

/// Paints what the skill of that name does; false when nobody knows it.
bool cast(Spell& into, const std::string& name);

}  // namespace art
