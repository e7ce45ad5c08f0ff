#pragma once
#include <string_view>

class Element;
class Monster;

/// What a fight sounds like: each beast cries as what it looks like, and a blade meets flesh, wood, stone or iron.
/// Loudness is 1 for the own fight; of all others one hears little, and never many at once.
namespace BlowSounds {
void play(std::string_view name, float loudness = 1);  // of sounds/; "0" is none
void strike(std::string_view name, float loudness);    // a blade or a spell; of others' never many at once
/// How loud his blows are: others' less the farther they stand, those of the fallen not at all.
float loudnessOf(const Element* striker);
/// "_attack", "_hit", "_die". Nobody cries at each blow.
void cry(const Element& who, const char* when, float loudness = 1);
/// Steel, lightning or fire (1, 2, 3) met somebody.
void meet(const Element& struck, int weapon = 1, float loudness = 1);
/// The own hero's: grass, snow, stone …
void step(bool rides);
/// Reads what one will hear of it before the first blow.
void expect(const Monster& beast);
}  // namespace BlowSounds
