#pragma once

#include <string_view>

namespace AudioManager {
void preload(std::string_view name);  // of sounds/
/// The sounds of fighting, walking and windows, so that the first blow does not wait for its file.
void preLoadEffect();
}  // namespace AudioManager
