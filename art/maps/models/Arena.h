#pragma once
#include "art/maps/models/Fire.h"
#include "art/maps/models/Thing.h"

namespace art {

/// By which one knows where one fights.
Thing plantedSword(int variant);  // taller than a house, driven into the floor
Thing fabledSword(int variant);   // 0: broken; 1: light runs down it; 2: a sabre
Thing boundSword();               // one that chains hold where it is
Thing bronzeBell();
Thing sealedBell();    // a larger one, chained down over something that burns
Thing sparringPost();  // a man of straw, as beginners fight him: a farmer in blue, a target on his chest
Thing warDrum();
Thing weaponRack();
Thing wardPost(int variant);  // bound with chains and yellow papers against demons
Thing chain(int variant);     // lies on the floor; one walks over it
Thing bronzeCrane();
Thing goosePillar();            // wild geese fly up from it, cast in bronze
Thing brokenArms(int variant);  // of somebody who fell; one walks over them

Thing bladeHill();  // arms of many who fell
/// A ring of iron, its hole looking along `side`.
void link(Mesh& mesh, Vec at, Vec along, Vec side, float long_, float wide);
/// A ring or a disc around an axis that runs toward the viewer, from one radius and place on it to another.
void hoop(Mesh& mesh, Vec middle, float r0, float z0, float r1, float z1, const Skin& skin);
/// Lies on its side, its skin to the viewer.
void drum(Mesh& mesh, Vec middle, float wide, float half);
/// A yellow paper that hangs from `at`, written in cinnabar: it seals and commands.
void sealPaper(Mesh& mesh, Vec at, Vec side, Vec out, Vec down);

}  // namespace art
