#pragma once
#include <functional>
#include <string>

/// "5 4 3 2 1" in the middle of the screen, over the fight that is about to begin: one for all contests. A later one
/// takes the place of the former; another map ends it.
namespace GreatCountDown {
void show(int seconds, std::function<void()> done = {}, const std::string& caption = "");
void hide();
}  // namespace GreatCountDown
