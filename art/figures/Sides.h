#pragma once
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// Large figures for windows once more, turned away from the viewer. They stand apart from those who face him, so that
/// neither has to be painted when the other changes.
std::vector<Job> sideJobs(const Folders& folders);

}  // namespace art
