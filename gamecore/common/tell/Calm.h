#pragma once
#include "gamecore/common/tell/Unasked.h"

namespace Calm {
inline void ask(std::function<void()> question) { Unasked::personAsks(std::move(question)); }
}  // namespace Calm
