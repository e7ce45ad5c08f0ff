#pragma once
#include "engine/node/Node.h"

/// Stars for all levels that there are, those up to `level` lit.
Owned<Node> newGradeStars(int level, int top, float step, int rows = 1);
