#pragma once
#include <string>

#include "art/common/Picture.h"
#include "art/figures/Job.h"

namespace art {

/// Somebody of creatures.txt before he is painted: as in windows, and below that as he stands and strikes on maps.
Picture tryCreature(const Folders& folders, const std::string& name);

}  // namespace art
