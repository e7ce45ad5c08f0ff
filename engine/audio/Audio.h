#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Music and sounds. "x.mp3" stands for x in any kind the game knows. Silent without a sound card, but it remembers
/// what was asked for.
namespace Audio {
bool start();  // false: no sound card

void playMusic(std::string_view file);  // looping, from its beginning; what already plays goes on
void stopMusic();
void pauseMusic();
void resumeMusic();
const std::string& currentMusic();  // empty when none
bool isMusicPaused();

void preload(std::string_view file);
/// The player looks at something else: all is silent until he is back, and then goes on as it was.
void setAway(bool away);
/// Less loud is farther away: it takes the place of nothing that is nearer.
void playEffect(std::string_view file, float loudness = 1);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();

void setMusicVolume(float volume);  // 0 … 1

/// Effects asked for since the last call, at most the first 200.
std::vector<std::string> takePlayed();
}  // namespace Audio
