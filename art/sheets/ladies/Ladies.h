#pragma once
#include <string>

#include "art/common/Picture.h"

namespace art {

/// Head and shoulders of a woman who talks, painted in fine lines as at court; empty when she has no such picture.
Picture ladyBust(const std::string& who, int w, int h, float point);
/// The same woman's head, for a ring around it.
Picture ladyHead(const std::string& who, int side);

}  // namespace art
