/*
 * Offers a job for each recipe, which draws and writes its figure.
 */
#pragma once
#include "art/figures/Job.h"

namespace art {
std::vector<Job> buildingJobs(const Folders& folders);  // of buildings.txt
}
