#pragma once
#include <memory>

#include "art/mesh/Model.h"

namespace art {

/// A horse without corners, that carries its tail below its back however fast it runs: seen from the front, a raised one
/// grows out of its rider's head.
std::shared_ptr<const Model> refined(std::shared_ptr<const Model> horse);

}  // namespace art
