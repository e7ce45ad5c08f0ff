#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// What happened in a place, or goes on there. Low enough that whoever fights before it is seen.
Thing chainedBook();            // of what nobody should know, its signs shine
Thing school();                 // pupils write before shelves of books
Thing burningTower();           // of wood, half of it has come down
Thing fallenRune(int variant);  // of a ring of stones, its sign to the sky
Thing sunkenGate();             // of a fort in the desert; sand holds it up
Thing dragonNest();             // its eggs glow
Thing wreck();                  // of a cart, arrows in it
Thing offerings();              // a table for gods: a roast pig, fruit, incense
Thing bronzeChariot();          // it went with its emperor
Thing iceFall();                // a waterfall that stopped
Thing witchPot();               // somebody cooks what he caught
Thing target(int variant);      // of straw, on a frame, bolts in it
Thing stakes(int variant);      // on which one learns to keep his balance
Thing spikes();                 // against riders
Thing shieldWall(int variant);  // of many lands, red, blue; as if they still stood behind it
Thing trough();                 // at which horses are tied

// In the floor; one walks over them.
Thing starMap();  // seven stars lead to the north
Thing goBoard();  // whose stones are as large as stools
Thing roots(int variant);
Thing fallenAltar();        // the cauldron of the altar of souls beside its steps, roots over them
Thing volley(int variant);  // of arrows that hit nobody
Thing hoofprints(int variant);

}  // namespace art
