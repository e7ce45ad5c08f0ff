#pragma once
#include "engine/node/Node.h"

namespace ui {

/// How near somebody is to what a cell's picture shows. His own: as it is painted. Ready: he may have it now; lit from
/// behind, an arrow at its corner. Next: lit, but he can't pay yet. Locked: dark, with a small lock.
enum class Reach { Own, Ready, Next, Locked };

/// Shows it at a picture that lies in `cell`, one in each. Grey: what he may have stays without colour until it is his.
void setReach(Node& cell, Node& picture, Reach reach, bool grey = false);

}  // namespace ui
