#pragma once
#include <string>
#include <vector>

#include "art/figures/Job.h"

namespace art {

/// The beauties who fight beside a hero: nobody else is dressed, armed or painted like one of them.
std::vector<Job> companionJobs(const Folders& folders);

/// All of them before anything is painted: as in windows, and below that in play.
bool tryCompanions(const Folders& folders, const std::string& file);

}  // namespace art
