#pragma once
#include <string>

#include "art/sheets/studio/Studio.h"

namespace art::studio {

/// What is served at a feast, about as wide as two, its foot at 0: `dumplings` `noodles` `mooncakes` `prawns` `cake` `soup`
/// `crab` `meatballs`. Throws std::out_of_range for what nobody cooks.
Body dish(const std::string& name);

}  // namespace art::studio
