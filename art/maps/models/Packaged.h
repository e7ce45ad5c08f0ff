#pragma once
#include "art/maps/models/Thing.h"

namespace art {

inline constexpr float buildingScale = 0.38f;  // a person of ours fits through the doors

/// A thing out of the art packages: `name` and `words` as `Model::load` takes them. One unit of ours is `1 / scale` of
/// its own. It takes up the ground that it touches, unless other patches are given.
Thing packaged(const std::string& name, float scale, const std::vector<std::string>& words = {},
               std::vector<Patch> blocked = {});

}  // namespace art
