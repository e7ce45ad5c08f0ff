#pragma once
#include <string>

namespace art {

/// Draws what was painted, read back from the finished figures, so that a look shows whether all parts fit.
/// `file` may begin with a list: "effect/a,effect/b@proof.png"; without one the heroes pose in all eight directions.
bool drawProof(const std::string& assets, const std::string& file);

}  // namespace art
