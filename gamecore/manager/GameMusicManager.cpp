/*
 * Starts a map's music after a pause, plays the login music and sound effects, and heeds the
 * settings, a temporary mute and the set of missing files. One shared State carries this:
 * `allowed` is the setting, `playing` whether the map's music is wanted now, `muted` a passing
 * silence and `pending` the delayed start, 0 when there is none. Map changes are noticed only
 * after init.
 */
#include "gamecore/manager/GameMusicManager.h"

#include "engine/audio/Audio.h"
#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "gameconfig/voicePanel.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"

namespace {
constexpr float kPause = 3.5f;  // of silence after a map change

struct State {
    bool allowed = true, playing = false, muted = false;
    bool effects = Settings::getInt("isPlayGameEffectTag") != 2;
    int pending = 0;  // the time-out that starts the map's music
};
State& state() { return singleton<State>(); }

bool isMissing(std::string_view path) { return DataGlobal().segCache.contains(std::string(path)); }

void onMapChange() {
    State& s = state();
    // A new map goes back to the setting, whatever stopMusic or resumeMusic chose on the last one.
    s.playing = s.allowed;
    Audio::stopMusic();
    TimerManager::clearTimeOut(s.pending);  // two quick changes start one music
    s.pending = TimerManager::addTimeOut(
        [](float) {
            // Zero first: resumeSound and setMusicAllowed take any other value for a start still
            // to come.
            state().pending = 0;
            GameMusicManager::playMusic();
        },
        kPause);
}
}  // namespace

void GameMusicManager::init() { Dispatcher::addEventListener(EventType::CHANGED_MAP, onMapChange); }

void GameMusicManager::playMusic() {
    if (state().muted || !state().playing || GameGlobal().map.music.empty()) return;
    const std::string path = "music/" + GameGlobal().map.music + ".mp3";
    if (!isMissing(path)) Audio::playMusic(path);
}
void GameMusicManager::playLoginMusic() {
    TimerManager::clearTimeOut(std::exchange(state().pending, 0));  // he left the map before its music began
    if (!isMissing("music/denglu.mp3")) Audio::playMusic("music/denglu.mp3");
}
void GameMusicManager::stopMusic() {
    state().playing = false;
    Audio::stopMusic();
}
// Does not ask `allowed`, so the player's switch works at once; the next map change applies the
// setting again.
void GameMusicManager::resumeMusic() {
    state().playing = true;
    playMusic();
}
void GameMusicManager::setMusicAllowed(bool allowed) {
    state().allowed = allowed;
    if (state().pending) state().playing = allowed;  // the settings came after the map
}
void GameMusicManager::setEffectsAllowed(bool allowed) { state().effects = allowed; }

void GameMusicManager::playEffect(std::string_view path, float loudness) {
    if (!state().muted && state().effects && !isMissing(path)) Audio::playEffect(path, loudness);
}
void GameMusicManager::playOpenSound(std::string_view openClassName) {
    if (openClassName.empty()) return;
    // Rows without a sound are passed over, so the first row of this class that has one wins.
    for (const auto& row : gameconfig::voicePanel.rows())
        if (row.open_class_mobile == openClassName && !row.open_voice.empty())
            return playEffect("sounds/" + std::string(row.open_voice));
}
void GameMusicManager::stopAllEffect() { Audio::stopAllEffects(); }

void GameMusicManager::pauseSound() {
    state().muted = true;
    Audio::pauseMusic();
    Audio::pauseAllEffects();
}
void GameMusicManager::resumeSound() {
    // Must be cleared before playMusic, which returns at once while muted.
    state().muted = false;
    Audio::resumeMusic();
    Audio::resumeAllEffects();
    // a map change during the silence left its music unplayed
    if (!state().pending) playMusic();
}
