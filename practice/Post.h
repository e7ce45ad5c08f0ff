#pragma once
#include <string>
#include <vector>

#include "gamecore/config/Cells.h"

class World;

/// A letter of the system with what lies in it. Who is away finds it when he comes.
void writeLetter(World& world, const std::string& to, const std::string& title, const std::string& text,
                 const std::vector<Reward>& goods);
