#pragma once
#include "art/figures/model/Sculpture.h"

namespace art {

/// Where a head is, and its axes, as long as it is large.
struct HeadAxes {
    Vec middle, left, up, front;
    Vec way(Vec v) const { return left * v.x + up * v.y + front * v.z; }
};

/// Old bone.
Surface weathered(Colour bone);
/// Bare of flesh, with light in its sockets; `bite` tells how far its jaw hangs down.
void addSkull(Sculpture& s, const HeadAxes& axes, Colour bone, Colour light, float bite);

}  // namespace art
