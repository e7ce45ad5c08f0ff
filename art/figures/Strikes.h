#pragma once
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// Large figures for windows that strike: of each class one body and one weapon, as skills are shown there.
std::vector<Job> strikeJobs(const Folders& folders);

}  // namespace art
