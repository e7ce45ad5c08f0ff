#pragma once
#include <string>

#include "art/common/Picture.h"
#include "art/figures/Cel.h"

namespace art {

/// Head and shoulders of a woman who talks, painted in fine lines as at court; empty when she has no such picture.
Picture ladyBust(const std::string& who, int w, int h, float point);
/// The same woman's head, for a ring around it.
Picture ladyHead(const std::string& who, int side);

/// Her head for a body that is painted otherwise: neck and hair that lie behind it, face and locks that lie before it.
/// `unit` is about half of her face's height in pixels; (x, y) of both is seen from between her eyes.
struct LooseHead {
    Cel behind, before;
};
LooseHead looseHead(const std::string& who, float unit);

}  // namespace art
