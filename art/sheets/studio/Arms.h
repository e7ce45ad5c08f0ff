#pragma once
#include "art/sheets/studio/Studio.h"

/// What heroes hold where one sees every stroke of the chisel: y runs along it from the hand, x across its broad side,
/// in the measure of the figures.
namespace art::studio {

/// A horn, leaf or flame: thick in its middle, with a keel, ending in a point.
void horn(Body& body, const std::vector<Vec>& way, float wide, float deep, const Skin& skin);

/// A great sword of steel, flames of gold at its guard, signs that glow in its groove.
Body greatSword(Colour glow);
/// Feathers of gold around a ball of light, on a staff of dark lacquer.
Body phoenixStaff(Colour glow);
/// Slender, of pale steel, with clouds of jade at its guard.
Body jadeSword(Colour glow);
/// Nothing but light, in the shape of a sword.
Body spiritSword(Colour glow);
/// Threads of silk under a knot, hanging from `at`; `aside` is where the wind blows them.
Body tassel(Vec at, float length, Colour silk, Vec aside);
/// Long hair that the wind carries along a way.
Body mane(const std::vector<Vec>& way, float wide, int hairs, Colour colour);

}  // namespace art::studio
