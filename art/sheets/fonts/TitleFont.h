#pragma once
#include <string>

namespace art {

/// The brush face comes in a hundred slices; this joins them into one TrueType file and mends signs
/// that are misread. False when a part is missing.
bool joinTitleFont(const std::string& slicesFolder, const std::string& target);

/// One face out of a collection, as a file of its own.
bool extractFace(const std::string& collection, const std::string& family, const std::string& target);

}  // namespace art
