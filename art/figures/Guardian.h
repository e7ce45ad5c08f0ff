#pragma once
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// Who fills a whole window of his own, sharp at that size: the guild's guardian. His name ends in "_2".
std::vector<Job> guardianJobs(const Folders& folders);

}  // namespace art
