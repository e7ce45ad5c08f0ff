#pragma once
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// What stays behind somebody's feet for a moment: a print for maps, and a row of them, ending in `_1`, for windows.
std::vector<Job> trailJobs(const Folders& folders);

}  // namespace art
