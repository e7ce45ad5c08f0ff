#pragma once
#include "gamecore/common/tell/Unasked.h"

namespace Calm {
inline void ask(std::function<void()> question) { Unasked::soon(std::move(question)); }
}  // namespace Calm
