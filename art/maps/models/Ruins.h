#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// A taotie of old bronze with a ring in its mouth: it looks along z, at 1 its horns are 4.7 high.
void hangTaotie(Mesh& mesh, Vec at, float size, Rgb eyes = Rgb(0xff5a1e));

// What is left of shrines and of what was offered there.
Thing taotie(int variant);   // as large as a house, half sunk, awake; 1: blue fire in its eyes, 2: smaller
Thing bronzes(int variant);  // vessels and arms that lie about; one walks over them
Thing toppled(int variant);  // a pillar with its dragon, a stone beast; 2: a pillar twice as large

}  // namespace art
