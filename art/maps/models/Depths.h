#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// A pit with steep walls, seen as one sees into it from the front; whatever stands in it has to stand deeper, too.
/// `flat`: how far it reaches ahead, for each unit that it is wide.
void sink(Mesh& mesh, Vec at, float radius, float flat, float depth, const Skin& wall);
/// Slabs of a floor that burst there, thrown up around the hole.
void burst(Mesh& mesh, Vec at, float radius, float flat, float size, int count, Rgb stone);

// What came out of the ground, went into it, or lay there until somebody dug it up.
Thing strike();             // where lightning went in
Thing rift(int variant);    // in it flows lava, in 1 on a shorter way, from 2 on souls; one walks over it
Thing cracks(int variant);  // around something that struck, one net; lava in it, or lightning
Thing cinders();            // where lava has cooled, 22 × 14; one walks over it
Thing antHill();            // of dug earth, its tunnels lit by what hatches there
Thing antQueen();           // before her brood
Thing ants(int variant);    // in a line, each carries something; one walks over them
Thing soulPool();           // who fell into it reaches out
Thing deathGate();          // 冥, the way into the realm of the dead; some come out of it

}  // namespace art
