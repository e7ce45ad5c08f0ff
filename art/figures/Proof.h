#pragma once
#include <string>

#include "art/figures/Job.h"

namespace art {

/// Draws what was painted, read back from the finished figures, so that a look shows whether all parts fit.
/// `file` may begin with a list: "effect/a,effect/b@proof.png"; without one the heroes pose in all eight directions.
bool drawProof(const std::string& assets, const std::string& file);
/// Draws looks and creatures straight from the recipes, before anything is painted:
/// "warrior3+blade2,mage1/2+staff1,10004110@out.png".
bool drawTrial(const Folders& folders, const std::string& file);

}  // namespace art
