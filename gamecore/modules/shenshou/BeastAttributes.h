#pragma once
#include "gamecore/common/goods/GrowthStep.h"

/// What a level of the divine beasts gives to the own class, and the next one.
namespace BeastAttributes {
GrowthStep::Content of(int level);
}
