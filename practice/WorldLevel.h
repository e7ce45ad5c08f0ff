#pragma once

class Player;

/// By how many per cent more beasts teach him, because the best of the server is far ahead of him.
int catchUp(const Player& player);
