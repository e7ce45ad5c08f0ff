#pragma once
#include <functional>

/// What others ask the player would cover his fight: it waits while blows cost him much, and until he is up again.
namespace Calm {
void ask(std::function<void()> question);  // at once, or then; after a while in any case
}
