#pragma once
#include "art/common/Picture.h"

namespace art {

/// One drawing of a figure: (x, y) is the top-left corner of the picture, seen from the foot point.
struct Cel {
    Picture picture;
    int x = 0, y = 0;
};

}  // namespace art
