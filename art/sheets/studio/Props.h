#pragma once
#include "art/sheets/studio/Studio.h"

/// What stands in still lives. Each is about one unit large, its foot at 0.
namespace art::studio {

Body ingot();
Body coin();
/// So many ingots and coins poured onto the table, at most `wide` to each side.
Body hoard(int ingots, int coins, float wide, uint32_t seed = 1);
/// A lacquered box with painted clouds, tied with silk.
Body casket(Colour lacquer, Colour silk);
/// An emperor's crown on a cushion: a board over a cap of gauze, strings of jade before and behind.
Body crown();
/// A rose as one looks into it, `open` from 0 to 1.
Body rose(Colour petal, float open = 1, bool leaves = true);
Body petal(Colour colour);
/// Rings of roses in paper, tied with a bow; they look up and toward whoever looks.
Body bouquet(int rings, Colour petal, Colour paper);
/// Far more of them, in a box as a heart.
Body heartOfRoses(Colour petal);
/// A sword of shadows: two more blades grow out of its guard.
Body shadowBlade();

/// A cauldron that steams among dishes.
Body feast();
/// A hare of paper on wheels with a light in it.
Body hareLantern();
/// A round one of red silk, as doors have them at new year, and crackers on a string, so long.
Body doorLantern();
Body crackers(float length);

}  // namespace art::studio
