#pragma once
#include <vector>

#include "art/common/Picture.h"
#include "art/figures/Job.h"

namespace art {

/// Boys and girls in their dresses, and the toys they fight with: `children.txt`, written like players.txt. They act as
/// heroes do, so their parts lie over each other in the same way.
std::vector<Job> childJobs(const Folders& folders);
/// One of them, large and as in play: "child3", "child3/2" for the girl.
Picture tryChild(const Folders& folders, const std::string& name);

}  // namespace art
