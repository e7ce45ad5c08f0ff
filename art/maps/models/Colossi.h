#pragma once
#include "art/common/Numbers.h"
#include "art/maps/models/Thing.h"

namespace art {

/// What a general wears, and what it is made of.
struct Harness {
    Skin cloth, plates, gaps, eyes, steel, trim, crest;
};
struct Bearing {
    enum Arms { AtHalberd, AtEase } arms = AtHalberd;  // one hand at it, or none
    bool isHelmed = false;
};
Mesh general(const Harness& harness, const Bearing& bearing = {});  // alone, 5.9 high
Thing clayRank(int variant);  // four soldiers of burnt clay, none like his neighbour

// Landmarks by which one knows a place from afar.
Thing stoneGeneral(int variant);  // a tomb's warden; halberdiers of clay, bronze, and iron with a soul
Thing goldenIngot();              // as wide as a cart, coins around it
Thing treeSpirit();               // an old dead tree that looks at whoever comes
Thing greatToad();                // older than the marsh; sits on its leaf
Thing greatLotus(int variant);    // glows on its leaf: rose, violet; 2, 3: smaller
Thing benches();                  // people watch from them, no taller than whoever fights
Thing tribune();                  // seats in three rows below an awning
Thing catapult();                 // on wheels, its arm ready

}  // namespace art
