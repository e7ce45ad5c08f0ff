#pragma once
#include <string>

#include "art/common/Picture.h"
#include "art/figures/Cel.h"

namespace art {

/// The head of a woman who fights, painted in fine lines as at court, for a ring around it; empty when she has no such picture.
Picture ladyHead(const std::string& who, int side);

/// Her head for a body that is painted otherwise: neck and hair that lie behind it, face and locks that lie before it.
/// `unit` is about half of her face's height in pixels; (x, y) of both is seen from between her eyes.
struct LooseHead {
    Cel behind, before;
};
LooseHead looseHead(const std::string& who, float unit);

}  // namespace art
