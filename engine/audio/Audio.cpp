#include "engine/audio/Audio.h"

#include <SDL_mixer.h>

#include <map>
#include <utility>

#include "engine/files/Files.h"

namespace {
struct State {
    bool open = false;
    std::string music;
    Mix_Music* playing = nullptr;
    std::map<std::string, Mix_Chunk*, std::less<>> effects;
    std::vector<std::string> played;
};
State& state() {
    static State s;
    return s;
}

/// The game names mp3 files; what is there may be of another kind.
std::string fileOf(std::string_view name) {
    const std::string_view stem = name.substr(0, name.rfind('.'));
    for (const char* type : {".ogg", ".mp3", ".wav"})
        if (std::string path = Files::find(std::string(stem) + type); !path.empty()) return path;
    return {};
}
Mix_Chunk* effect(std::string_view name) {
    auto& all = state().effects;
    if (const auto it = all.find(name); it != all.end()) return it->second;
    const std::string file = fileOf(name);
    return all[std::string(name)] = file.empty() ? nullptr : Mix_LoadWAV(file.c_str());
}
}  // namespace

bool Audio::start() {
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) return false;
    Mix_AllocateChannels(24);
    return state().open = true;
}
void Audio::stop() {
    State& s = state();
    if (s.open) {
        Mix_HaltMusic();
        Mix_HaltChannel(-1);
        if (s.playing) Mix_FreeMusic(s.playing);
        for (auto& [name, chunk] : s.effects) Mix_FreeChunk(chunk);
        Mix_CloseAudio();
    }
    s = {};
}

void Audio::playMusic(std::string_view file) {
    State& s = state();
    if (s.music == file) return;
    stopMusic();
    s.music = file;
    if (!s.open) return;
    s.playing = Mix_LoadMUS(fileOf(file).c_str());
    if (s.playing) Mix_FadeInMusic(s.playing, -1, 600);
}
void Audio::stopMusic() {
    State& s = state();
    s.music.clear();
    if (!s.playing) return;
    Mix_HaltMusic();
    Mix_FreeMusic(std::exchange(s.playing, nullptr));
}
void Audio::pauseMusic() {
    if (state().open) Mix_PauseMusic();
}
void Audio::resumeMusic() {
    if (state().open) Mix_ResumeMusic();
}
const std::string& Audio::currentMusic() { return state().music; }

void Audio::preload(std::string_view file) {
    if (state().open) effect(file);
}
void Audio::playEffect(std::string_view file) {
    if (state().played.size() < 200) state().played.emplace_back(file);
    if (!state().open) return;
    if (Mix_Chunk* chunk = effect(file)) Mix_PlayChannel(-1, chunk, 0);
}
void Audio::stopAllEffects() {
    if (state().open) Mix_HaltChannel(-1);
}
void Audio::pauseAllEffects() {
    if (state().open) Mix_Pause(-1);
}
void Audio::resumeAllEffects() {
    if (state().open) Mix_Resume(-1);
}
std::vector<std::string> Audio::takePlayed() { return std::exchange(state().played, {}); }
