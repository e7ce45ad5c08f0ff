#pragma once
#include <string_view>

class Element;
class Monster;

/// What a fight sounds like: each beast cries as what it looks like, and a blade meets flesh, wood, stone or iron.
namespace BlowSounds {
void play(std::string_view name);                  // of sounds/; "0" is none
void cry(const Monster& beast, const char* when);  // "_attack", "_hit", "_die"
/// Steel met somebody.
void meet(const Element& struck);
/// The own hero's: grass, snow, stone …
void step(bool rides);
/// Reads what one will hear of it before the first blow.
void expect(const Monster& beast);
}  // namespace BlowSounds
