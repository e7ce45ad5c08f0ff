#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <deque>
#include <map>
#include <random>
#include <utility>

#include "engine/app/Clock.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/files/Files.h"

namespace {

constexpr int kFadeIn = 600, kFadeOut = 250;  // milliseconds
constexpr double kAtOnce = 0.07;              // seconds
constexpr int kRoom = 4;                      // sounds are mixed that much softer, so that many at once find room

/// "x-2" and so on lie beside "x": the fifth blow does not sound like the first.
struct Effect {
    std::vector<Mix_Chunk*> takes;
    bool isWhole = false;  // no more takes to read
    size_t turn = 0;
    double startedAt = -1;
    float loudness = 0;  // of the last one
};
struct State {
    bool open = false;  // there is a sound card
    std::string music;
    bool paused = false, effectsPaused = false;  // by the game
    bool away = false;
    Mix_Music* playing = nullptr;
    std::map<std::string, Effect, std::less<>> effects;
    std::vector<std::string> played;
    std::deque<std::string> soon;  // still to load
    Subscription loading;
    float tooLoud = 1;  // by how much; only the mixer's thread knows

    ~State() {
        if (!open) return;
        Mix_HaltMusic();
        Mix_HaltChannel(-1);
        if (playing) Mix_FreeMusic(playing);
        for (auto& [name, effect] : effects)
            for (Mix_Chunk* take : effect.takes) Mix_FreeChunk(take);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};
State& state() { return singleton<State>(); }

/// The game names mp3 files; what is there may be of another kind.
std::string fileOf(std::string_view name, std::string_view take = "") {
    const std::string stem = std::string(name.substr(0, name.rfind('.'))) + std::string(take);
    for (const char* type : {".ogg", ".mp3", ".wav"})
        if (std::string path = Files::find(stem + type); !path.empty()) return path;
    return {};
}
/// Its next take; each is decoded, which takes a while.
void readOn(Effect& effect, std::string_view name) {
    const size_t next = effect.takes.size() + 1;
    const std::string file = fileOf(name, next > 1 ? "-" + std::to_string(next) : "");
    Mix_Chunk* take = file.empty() ? nullptr : Mix_LoadWAV(file.c_str());
    if (take) effect.takes.push_back(take);
    else effect.isWhole = true;
}
Effect& effect(std::string_view name) {
    auto& all = state().effects;
    const auto it = all.find(name);
    return it != all.end() ? it->second : all[std::string(name)];
}

/// One take a frame, so that nobody notices. What plays already comes before all that may play some day.
void readSoon(std::string_view name, bool isHeard = false) {
    State& s = state();
    effect(name);
    s.soon.emplace(isHeard ? s.soon.begin() : s.soon.end(), name);
    if (s.loading) return;
    s.loading = Clock::frames().connect([](float) {
        State& now = state();
        Effect& next = effect(now.soon.front());
        if (!next.isWhole) readOn(next, now.soon.front());
        if (next.isWhole) now.soon.pop_front();
        if (now.soon.empty()) now.loading.end();
    });
}

int volumeOf(float volume) { return int(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME / kRoom)); }

/// Brings the mix back to its loudness. What would be cut off is held down instead, and let go slowly.
void master(void* state, Uint8* stream, int bytes) {
    constexpr float kMost = 31000, kLetsGo = 0.9997f;
    float& tooLoud = static_cast<State*>(state)->tooLoud;
    auto* sample = reinterpret_cast<int16_t*>(stream);
    for (int i = 0; i + 1 < bytes / int(sizeof *sample); i += 2) {
        const float left = float(sample[i] * kRoom), right = float(sample[i + 1] * kRoom);
        tooLoud = std::max({1 + (tooLoud - 1) * kLetsGo, std::abs(left) / kMost, std::abs(right) / kMost});
        sample[i] = int16_t(left / tooLoud);
        sample[i + 1] = int16_t(right / tooLoud);
    }
}

}  // namespace

bool Audio::start() {
    State& s = state();
    if (s.open) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(24);
    Mix_VolumeMusic(volumeOf(1));
    Mix_SetPostMix(master, &s);
    return s.open = true;
}

void Audio::playMusic(std::string_view file) {
    State& s = state();
    if (s.music == file) return;
    stopMusic();
    s.music = file;
    if (!s.open) return;
    if (s.playing) {  // it may still fade
        Mix_HaltMusic();
        Mix_FreeMusic(std::exchange(s.playing, nullptr));
    }
    if (const std::string path = fileOf(file); !path.empty()) s.playing = Mix_LoadMUS(path.c_str());
    if (s.playing) Mix_FadeInMusic(s.playing, -1, kFadeIn);
    if (s.away) Mix_PauseMusic();
}
void Audio::stopMusic() {
    State& s = state();
    s.music.clear();
    if (std::exchange(s.paused, false) || s.away) Mix_HaltMusic();
    else if (s.playing) Mix_FadeOutMusic(kFadeOut);
}
void Audio::pauseMusic() {
    state().paused = !state().music.empty();
    if (state().open) Mix_PauseMusic();
}
void Audio::resumeMusic() {
    state().paused = false;
    if (state().open && !state().away) Mix_ResumeMusic();
}
const std::string& Audio::currentMusic() { return state().music; }
bool Audio::isMusicPaused() { return state().paused; }

void Audio::preload(std::string_view file) {
    if (state().open && !state().effects.contains(file)) readSoon(file);
}
void Audio::playEffect(std::string_view file, float loudness) {
    if (state().played.size() < 200) state().played.emplace_back(file);
    if (!state().open || state().away) return;
    Effect& sound = effect(file);
    if (sound.takes.empty() && !sound.isWhole) {  // nobody foresaw it
        readOn(sound, file);
        readSoon(file, true);
    }
    // one blow meets many: their equal cries at one moment would add up to a crack
    const bool isEcho =
        sound.startedAt >= 0 && Clock::seconds() < sound.startedAt + kAtOnce && loudness <= sound.loudness;
    if (sound.takes.empty() || isEcho) return;
    static std::minstd_rand chance;  // any take but the last one
    // in the thick of a fight the oldest sound makes room for the new one
    int channel = Mix_GroupAvailable(-1);
    if (channel < 0 && loudness < 1) return;
    if (channel < 0) channel = Mix_GroupOldest(-1);
    sound.startedAt = Clock::seconds();
    sound.loudness = loudness;
    Mix_HaltChannel(channel);
    Mix_Volume(channel, volumeOf(loudness));
    if (const size_t others = sound.takes.size() - 1) sound.turn += 1 + chance() % others;
    Mix_PlayChannel(channel, sound.takes[sound.turn % sound.takes.size()], 0);
}
void Audio::stopAllEffects() {
    if (state().open) Mix_HaltChannel(-1);
}
void Audio::pauseAllEffects() {
    state().effectsPaused = true;
    if (state().open) Mix_Pause(-1);
}
void Audio::resumeAllEffects() {
    state().effectsPaused = false;
    if (state().open && !state().away) Mix_Resume(-1);
}
void Audio::setAway(bool away) {
    State& s = state();
    if (std::exchange(s.away, away) == away || !s.open) return;
    if (away) {
        Mix_PauseMusic();
        Mix_Pause(-1);
    } else {
        if (!s.paused) Mix_ResumeMusic();
        if (!s.effectsPaused) Mix_Resume(-1);
    }
}

void Audio::setMusicVolume(float volume) {
    if (state().open) Mix_VolumeMusic(volumeOf(volume));
}

std::vector<std::string> Audio::takePlayed() { return std::exchange(state().played, {}); }
