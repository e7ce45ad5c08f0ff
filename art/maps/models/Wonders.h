#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// Round steps below a monument; returns how high they are.
float addPlinth(Mesh& mesh, int steps, float radius, Rgb stone);

/// With a square hole, as money was cast; every fourth is paler.
Mesh coin(int which, float radius, float lean = 0);

// What people made or planted, and nobody forgets.
Thing skyGlobe();                  // rings of bronze and gold by which one reads the stars
Thing towerOfHeaven(int storeys);  // a pagoda of gold; with seven it is taller than one sees
Thing soulGate();                  // a ring of old stones, through which souls come
Thing steppedTemple(int variant);  // of a lost people: stairs up to a dark door, the jungle upon it
Thing yew(int variant);            // an old one with a broad violet crown, and younger ones
Thing yewElder();                  // with a face below its crown
Thing petals(int variant);         // on the ground; of yews, from 3 on of peach trees, from 6 on red paper
Thing coins(int variant);          // strewn; one walks over them, too
Thing lanternString();             // between two poles; one walks below it
Thing greatHammer();               // of a smith as large as a hill, fallen from the sky
Thing zither();                    // on its low table, incense beside it
Thing mooring();                   // a coil of rope, an anchor
Thing ferry();                     // with ribbed sails, its bow to the left

}  // namespace art
