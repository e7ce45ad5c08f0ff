#pragma once
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// Mounts, riders and their wings for windows: as on maps, but sharp from near. Their names end in "_h".
std::vector<Job> riderJobs(const Folders& folders);

}  // namespace art
