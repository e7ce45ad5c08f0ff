#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <map>
#include <utility>

#include "engine/app/Clock.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/files/Files.h"

namespace {

constexpr int kFadeIn = 600;      // milliseconds
constexpr double kAtOnce = 0.05;  // seconds

struct Effect {
    Mix_Chunk* chunk = nullptr;
    double startedAt = -1;
};
struct State {
    bool open = false;  // there is a sound card
    std::string music;
    bool paused = false;
    Mix_Music* playing = nullptr;
    std::map<std::string, Effect, std::less<>> effects;
    std::vector<std::string> played;
    std::vector<std::string> soon;  // still to load
    Subscription loading;

    ~State() {
        if (!open) return;
        Mix_HaltMusic();
        Mix_HaltChannel(-1);
        if (playing) Mix_FreeMusic(playing);
        for (auto& [name, effect] : effects) Mix_FreeChunk(effect.chunk);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};
State& state() { return singleton<State>(); }

/// The game names mp3 files; what is there may be of another kind.
std::string fileOf(std::string_view name) {
    const std::string_view stem = name.substr(0, name.rfind('.'));
    for (const char* type : {".ogg", ".mp3", ".wav"})
        if (std::string path = Files::find(std::string(stem) + type); !path.empty()) return path;
    return {};
}
Effect& effect(std::string_view name) {
    auto& all = state().effects;
    if (const auto it = all.find(name); it != all.end()) return it->second;
    const std::string file = fileOf(name);
    return all[std::string(name)] = {file.empty() ? nullptr : Mix_LoadWAV(file.c_str())};
}

int volumeOf(float volume) { return int(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)); }

}  // namespace

bool Audio::start() {
    State& s = state();
    if (s.open) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(24);
    return s.open = true;
}

void Audio::playMusic(std::string_view file) {
    State& s = state();
    if (s.music == file) return;
    stopMusic();
    s.music = file;
    if (!s.open) return;
    if (const std::string path = fileOf(file); !path.empty()) s.playing = Mix_LoadMUS(path.c_str());
    if (s.playing) Mix_FadeInMusic(s.playing, -1, kFadeIn);
}
void Audio::stopMusic() {
    State& s = state();
    s.music.clear();
    s.paused = false;
    if (!s.playing) return;
    Mix_HaltMusic();
    Mix_FreeMusic(std::exchange(s.playing, nullptr));
}
void Audio::pauseMusic() {
    state().paused = !state().music.empty();
    if (state().open) Mix_PauseMusic();
}
void Audio::resumeMusic() {
    state().paused = false;
    if (state().open) Mix_ResumeMusic();
}
const std::string& Audio::currentMusic() { return state().music; }
bool Audio::isMusicPaused() { return state().paused; }

void Audio::preload(std::string_view file) {
    State& s = state();
    if (!s.open) return;
    s.soon.emplace_back(file);
    if (s.loading) return;
    s.loading = Clock::frames().connect([](float) {
        State& now = state();
        effect(now.soon.back());
        now.soon.pop_back();
        if (now.soon.empty()) now.loading.end();
    });
}
void Audio::playEffect(std::string_view file) {
    if (state().played.size() < 200) state().played.emplace_back(file);
    if (!state().open) return;
    auto& [chunk, startedAt] = effect(file);
    // one blow meets many: their equal cries at one moment would add up to a crack
    if (!chunk || (startedAt >= 0 && Clock::seconds() < startedAt + kAtOnce)) return;
    startedAt = Clock::seconds();
    // in the thick of a fight the oldest sound makes room for the new one
    if (Mix_PlayChannel(-1, chunk, 0) < 0) Mix_PlayChannel(Mix_GroupOldest(-1), chunk, 0);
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

void Audio::setMusicVolume(float volume) {
    if (state().open) Mix_VolumeMusic(volumeOf(volume));
}

std::vector<std::string> Audio::takePlayed() { return std::exchange(state().played, {}); }
