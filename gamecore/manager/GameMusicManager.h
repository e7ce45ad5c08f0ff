#pragma once
#include <string>
#include <string_view>

/// Background music and sound effects, as the player's settings allow. Files that are not on the device are skipped.
namespace GameMusicManager {
void init();  // listens to map changes

void playLoginMusic();
void playMusic();  // the map's
void stopMusic();  // the settings' switch
void resumeMusic();
/// What the stored settings say; music that plays already follows with the next map change.
void setMusicAllowed(bool allowed);
void setEffectsAllowed(bool allowed);

void playEffect(std::string_view path, float loudness = 1);
void playOpenSound(std::string_view openClassName);  // of a window; most have none
void stopAllEffect();
void pauseSound();  // while a voice is recorded or played
void resumeSound();
}  // namespace GameMusicManager
