#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// What a feast is known by, below the sky of its night. As in Ceremony.h, it fits on a screen as a whole.
Thing lanternArch(int variant);  // an archway full of them: 同心 for a guild, 灯会, 星桥
Thing bridgeArch();              // 9 wide, 星 on its crown: below the near edge of a way through the sky
Thing lanternTower();            // a tower of lanterns, as for the first full moon
Thing magpies(int variant);      // a part of the way that they are, wing over wing; 3: some that hurry there
Thing flowerGate();              // round, for couples
Thing lampPavilion();            // small, lamps below its eaves
Thing lanternElephant();         // a white one on its plinth, lamps before it: it brings peace
Thing nianHead();                // of paper, on a stage: the beast that red and noise drive away
Thing skyLanterns(int variant);  // rise out of the night beside a bridge
Thing firework(int variant);     // bursts there

}  // namespace art
