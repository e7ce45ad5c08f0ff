#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Music and sounds. Silent without a sound card, but it remembers what was asked for.
namespace Audio {
bool start();  // false: no sound card
void stop();

void playMusic(std::string_view file);  // looping; the one that plays goes on
void stopMusic();
void pauseMusic();
void resumeMusic();
const std::string& currentMusic();  // empty when none

void preload(std::string_view file);
void playEffect(std::string_view file);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();
/// Effects asked for since the last call.
std::vector<std::string> takePlayed();
}  // namespace Audio
