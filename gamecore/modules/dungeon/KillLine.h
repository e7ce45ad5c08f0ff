#pragma once
#include <string>
#include <string_view>

#include "gamecore/modules/dungeon/DungeonModel.h"

/// "击杀江洋大盗（0/1）" for the panels at the map's edge: whom, how many are dead and how many have to be.
std::string killLine(std::string_view verb, const KillTarget& target);
