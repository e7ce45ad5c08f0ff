#pragma once
#include "art/common/Numbers.h"
#include "art/maps/models/Thing.h"

namespace art {

/// What a general wears, and what it is made of.
struct Harness {
    Skin cloth, plates, gaps, eyes, steel, trim, crest;
};
Mesh general(const Harness& harness);  // alone, both hands on his sword, 5.9 high
Thing clayRank();                      // four soldiers of burnt clay, shoulder to shoulder

// Landmarks by which one knows a place from afar.
Thing stoneGeneral(int variant);  // leans on his sword: stone, burnt clay, bronze, iron out of which a soul looks
Thing goldenIngot();              // as wide as a cart, coins around it
Thing treeSpirit();               // an old dead tree that looks at whoever comes
Thing greatToad();                // older than the marsh; sits on its leaf
Thing greatLotus(int variant);    // glows on its leaf: rose, violet; 2, 3: smaller
/// Some sit with their hands in their lap, some lean forward, some jump up and raise an arm.
void spectator(Mesh& mesh, Vec seat, int robe, Random& dice);
Thing benches();   // people watch from them, no taller than whoever fights
Thing tribune();   // seats in three rows below an awning
Thing catapult();  // on wheels, its arm ready

}  // namespace art
