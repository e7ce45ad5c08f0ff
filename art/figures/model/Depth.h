#pragma once
#include <vector>

#include "art/common/Vec.h"
#include "art/mesh/Model.h"

namespace art {

/// What stands nearest, seen from far away in one direction: whoever is behind it lies in its shadow.
class Depth {
public:
    /// `toward` looks at where the light comes from; `cell` is the size of one step.
    Depth(const Still& still, Vec toward, float cell);
    /// 0 in the shadow … 1 in the light.
    float lit(Vec at, Vec normal) const;

private:
    Vec side_, high_, toward_;
    float left_ = 0, low_ = 0, cell_;
    int w_ = 0, h_ = 0;
    std::vector<float> near_;
};

}  // namespace art
