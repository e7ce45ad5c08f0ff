// Sounds and music: files of the package under the names the game asks for, and plucked strings where it has none.
#include <sndfile.h>

#include <cmath>
#include <filesystem>
#include <numbers>

#include "art/figures/Job.h"

namespace art {
namespace {

constexpr int rate = 44100;

struct Note {
    int key;   // 69 is the a of 440 Hz
    float at;  // seconds
    float loudness;
};

/// A string that is plucked and rings out: a burst of noise that runs round a loop and gets softer each time.
void pluck(std::vector<float>& track, const Note& note, float ring) {
    const float wave = float(rate) / (440 * std::exp2(float(note.key - 69) / 12)), whole = std::floor(wave - 0.5f);
    std::vector<float> loop(size_t(whole) + 1);
    uint32_t seed = uint32_t(note.key) * 7919;
    float soft = 0;
    for (float& v : loop) {
        seed = seed * 1664525 + 1013904223;
        soft += 0.55f * (float(seed >> 8) / float(1 << 23) - 1 - soft);  // a finger, not a pick
        v = soft;
    }
    const size_t from = size_t(note.at * rate);
    size_t at = 0;
    for (size_t i = 0; from + i < track.size(); ++i) {
        const size_t next = (at + 1) % loop.size();
        const float fadeOut = std::min(1.f, float(track.size() - from - i) / (0.1f * rate));
        track[from + i] += loop[at] * note.loudness * fadeOut;
        loop[at] = (loop[at] + loop[next]) * 0.5f * ring;
        at = next;
    }
}

/// A light tap on hollow wood.
void tap(std::vector<float>& track, const Note& note) {
    const float pitch = 440 * std::exp2(float(note.key - 69) / 12), turn = 2 * std::numbers::pi_v<float>;
    for (size_t i = size_t(note.at * rate), n = 0; i < track.size(); ++i, ++n) {
        const float t = float(n) / rate;
        track[i] += note.loudness * std::exp(-t * 60) *
                    (std::sin(turn * pitch * t) + 0.4f * std::sin(turn * pitch * 2.76f * t) * std::exp(-t * 90));
    }
}

struct Recording {
    std::vector<float> samples;
    int channels = 1, rate = 44100;
};

bool save(const std::string& file, Recording sound, float loudness) {
    float peak = 1e-4f;
    for (const float v : sound.samples) peak = std::max(peak, std::abs(v));
    for (float& v : sound.samples) v *= loudness / peak;
    SF_INFO info{.samplerate = sound.rate, .channels = sound.channels, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!out) return false;
    const auto count = sf_count_t(sound.samples.size());
    const bool good = sf_write_float(out, sound.samples.data(), count) == count;
    return sf_close(out) == 0 && good;
}

/// "pluck" or "tap", then key@milliseconds…
bool play(const std::string& file, const std::vector<std::string>& row) {
    std::vector<Note> notes;
    float end = 0;
    for (size_t i = 2; i < row.size(); ++i) {
        const float at = std::stof(row[i].substr(row[i].find('@') + 1)) / 1000;
        notes.push_back({std::stoi(row[i]), at, 0.5f});
        end = std::max(end, at);
    }
    const bool isTap = row[1] == "tap";
    std::vector<float> track(size_t((end + (isTap ? 0.12f : 1.6f)) * rate));
    for (const Note& note : notes) isTap ? tap(track, note) : pluck(track, note, 0.9965f);
    return save(file, {std::move(track)}, isTap ? 0.4f : 0.6f);
}

/// The package's effects differ a hundredfold in loudness.
bool takeSound(const std::string& from, const std::string& file, float loudness) {
    SF_INFO info{};
    SNDFILE* in = sf_open(from.c_str(), SFM_READ, &info);
    if (!in) return false;
    Recording sound{std::vector<float>(size_t(info.frames) * info.channels), info.channels, info.samplerate};
    const bool good = sf_read_float(in, sound.samples.data(), sf_count_t(sound.samples.size())) > 0;
    sf_close(in);
    return good && save(file, std::move(sound), loudness);
}

}  // namespace

std::vector<Job> soundJobs(const Folders& folders) {
    std::vector<Job> jobs;
    eachRecipe(folders.recipes + "/sounds.txt", [&](const std::vector<std::string>& row) {
        const std::string file = folders.assets + "/" + row[0] + ".ogg";
        jobs.push_back({row[0], joined(row), [=] {
                            std::error_code failed;
                            std::filesystem::create_directories(std::filesystem::path(file).parent_path(), failed);
                            std::filesystem::remove(file, failed);
                            if (row.at(1) == "pluck" || row[1] == "tap") return play(file, row);
                            const std::string from = folders.drawings() + "/fantasycore/" + row[1] + ".ogg";
                            if (row[0].starts_with("music/")) return std::filesystem::copy_file(from, file, failed);
                            return takeSound(from, file, row.size() > 2 ? std::stof(row[2]) : 0.5f);
                        }});
    });
    return jobs;
}

}  // namespace art
