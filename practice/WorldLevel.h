#pragma once
#include <cstdint>

class Player;

/// By how many per cent more beasts teach him, because the best of the server is far ahead of him.
int catchUp(const Player& player);
/// What he would learn from so many beasts of his level: no duty of the day pays less than the hunting that it takes.
int64_t lessonOf(const Player& player, int beasts);
