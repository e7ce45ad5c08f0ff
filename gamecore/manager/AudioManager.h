#pragma once

namespace AudioManager {
/// The sounds of fighting, walking and windows, so that the first blow does not wait for its file.
void preLoadEffect();
}  // namespace AudioManager
