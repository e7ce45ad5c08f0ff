#pragma once
#include <optional>
#include <string>

#include "art/common/Numbers.h"
#include "art/maps/models/Thing.h"

namespace art {

/// A beast that art/figures/creatures.txt explains, in one moment of an action; in its own colours or all of `stone`.
Mesh beast(const std::string& words, const std::string& action, float moment, float scale,
           const std::optional<Skin>& stone = {});

/// Lightning: a thin white way within its blue light, thinner with every branch.
void bolt(Mesh& mesh, Vec from, Vec way, float length, float thick, Random& dice);

/// Of a dragon all of one stuff, to be put on beams and backs; it looks along `out`, its neck ends at `neck`.
void dragonHead(Mesh& mesh, Vec neck, Vec out, const Skin& stuff);

/// Of stone, its dragon still around it; it lies to the right, 6 long.
Mesh fallenPillar();

// Beasts of legend as large as houses; one knows a place by them.
Thing lavaGiant(int variant);     // wades in a lake of lava
Thing lavaDragon();               // rises from such a lake
Thing iceDragon();                // frozen where it lay
Thing crystalDragon();            // rears, grown where nobody saw it
Thing jadeDragon();               // in its own colours, crawls through a cave
Thing goldenDragon();             // on a heap of gold
Thing treasure(int variant);      // gold alone, less and less
Thing stoneTortoise();            // below moss, a snake around its shell
Thing firebird();                 // rises from burning columns
Thing dragonPillar(int variant);  // a dragon winds around it: gold on lacquer, or all of stone
Thing dragonGate(int variant);    // two of stone, a pearl between them; 1: souls burn in their lamps
Thing dancingDragon();            // of paper and silk, on poles, as on feasts
Thing serpentIdol();              // of mossy stone, with three heads
Thing thunderLord();              // with a beak and wings, in a ring of drums
Thing manEater();                 // a flower with teeth
Thing foxSpirit();                // white, with nine tails
Thing goldenEmperor();            // on his pedestal, both hands on his sword
Thing camel(int variant);         // of a caravan: laden, free
Thing oxCart();                   // laden with goods, an ox before it

}  // namespace art
