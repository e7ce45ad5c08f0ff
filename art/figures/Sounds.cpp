// Sounds and music: files of the package under the names the game asks for, and plucked strings where it has none.
#include <sndfile.h>

#include <cmath>
#include <filesystem>
#include <numbers>

#include "art/common/Work.h"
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

    size_t frames() const { return samples.size() / size_t(channels); }
    void keep(size_t from, size_t to) {
        samples.erase(samples.begin() + ptrdiff_t(to) * channels, samples.end());
        samples.erase(samples.begin(), samples.begin() + ptrdiff_t(from) * channels);
    }
    void fade(float seconds) {
        const size_t all = frames(), length = std::min(all / 2, size_t(seconds * float(rate)));
        for (size_t i = 0; i < length * size_t(channels); ++i) {
            const float part = float(i / size_t(channels)) / float(length);
            samples[i] *= part;
            samples[samples.size() - 1 - i] *= part;
        }
    }
};

/// Nothing is late because its file begins with silence, and no loop waits for its own end.
void trim(Recording& sound, float quiet) {
    float peak = 0;
    for (const float v : sound.samples) peak = std::max(peak, std::abs(v));
    const auto isHeard = [limit = peak * quiet](float v) { return std::abs(v) > limit; };
    const auto& all = sound.samples;
    const auto first = std::find_if(all.begin(), all.end(), isHeard);
    const auto last = std::find_if(all.rbegin(), std::make_reverse_iterator(first), isHeard);
    const size_t room = size_t(sound.rate) / 200, channels = size_t(sound.channels);
    const size_t from = size_t(first - all.begin()) / channels, to = size_t(last.base() - all.begin()) / channels;
    sound.keep(from > room ? from - room : 0, std::min(sound.frames(), to + room));
}

constexpr float kBlock = 0.05f;  // seconds

/// How loud each block is to an ear, which cares little for bass (ITU-R BS.1770). As energy.
std::vector<double> heardIn(const Recording& sound) {
    struct Filter {
        double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        double operator()(double x) {
            const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = x1, x1 = x, y2 = y1, y1 = y;
            return y;
        }
    };
    const double bright = std::tan(std::numbers::pi * 1681.97 / sound.rate), q = bright / 0.70718,
                 square = bright * bright, all = 1 + q + square, high = 1.58486, middle = 1.25872;
    const double deep = std::tan(std::numbers::pi * 38.1355 / sound.rate), r = deep / 0.50033,
                 below = 1 + r + deep * deep;
    const size_t length = size_t(kBlock * float(sound.rate)), channels = size_t(sound.channels);
    std::vector<double> blocks(sound.frames() / length + 1);
    for (size_t channel = 0; channel < channels; ++channel) {
        Filter head{(high + middle * q + square) / all, 2 * (square - high) / all, (high - middle * q + square) / all,
                    2 * (square - 1) / all, (1 - q + square) / all};
        Filter bass{1, -2, 1, 2 * (deep * deep - 1) / below, (1 - r + deep * deep) / below};
        for (size_t i = 0; i < sound.frames(); ++i) {
            const double v = bass(head(sound.samples[i * channels + channel]));
            blocks[i / length] +=
                v * v / double(length) * (channels == 1 ? 2 : 1);  // one channel is heard by both ears
        }
    }
    return blocks;
}
float decibels(double energy) { return float(10 * std::log10(energy + 1e-12)) - 0.7f; }
float factor(float decibels) { return std::pow(10.f, decibels / 20); }

/// A fifth of a second at its loudest.
float loudest(const std::vector<double>& blocks) {
    constexpr size_t kTogether = 4;
    double most = 0;
    for (size_t i = 0; i < blocks.size(); ++i) {
        double sum = 0;
        for (size_t k = i; k < std::min(blocks.size(), i + kTogether); ++k) sum += blocks[k];
        most = std::max(most, sum / kTogether);
    }
    return decibels(most);
}

/// Music lies under all else: what rises far above its middle is held down, and gently, or one would hear it breathe.
/// Returns that middle.
float level(Recording& music) {
    constexpr float kRises = 5;
    constexpr int kAround = 12;  // blocks
    const std::vector<double> blocks = heardIn(music);
    std::vector<double> sorted = blocks;
    const auto half = sorted.begin() + ptrdiff_t(sorted.size() / 2);
    std::nth_element(sorted.begin(), half, sorted.end());
    const float middle = decibels(*half);
    const int count = int(blocks.size());
    const auto around = [count](int i, const auto& use) {
        for (int k = std::max(0, i - kAround); k <= std::min(count - 1, i + kAround); ++k) use(size_t(k));
    };
    std::vector<float> least(blocks.size(), 0), held(blocks.size());
    for (int i = 0; i < count; ++i)
        around(i,
               [&](size_t k) { least[size_t(i)] = std::min(least[size_t(i)], middle + kRises - decibels(blocks[k])); });
    for (int i = 0; i < count; ++i) {
        int n = 0;
        around(i, [&](size_t k) { held[size_t(i)] += least[k], ++n; });
        held[size_t(i)] /= float(n);
    }
    const size_t channels = size_t(music.channels);
    for (size_t i = 0; i < music.frames(); ++i) {
        const float at = std::max(0.f, float(i) / (kBlock * float(music.rate)) - 0.5f);
        const size_t before = std::min(size_t(at), held.size() - 1), after = std::min(before + 1, held.size() - 1);
        const float gain = factor(std::lerp(held[before], held[after], at - float(before)));
        for (size_t c = 0; c < channels; ++c) music.samples[i * channels + c] *= gain;
    }
    return middle;
}

bool save(const std::string& name, Recording sound, float loudness) {
    const bool isMusic = name.find("/music/") != std::string::npos;
    constexpr float kQuiet = 0.003f, kLate = 0.02f, kCeiling = 0.8f;
    trim(sound, isMusic ? kQuiet : kLate);
    const float change = loudness - (isMusic ? level(sound) : loudest(heardIn(sound)));
    sound.fade(isMusic ? 0.01f : 0.002f);
    float peak = 1e-4f;
    for (const float v : sound.samples) peak = std::max(peak, std::abs(v));
    const float gain = std::min(factor(change), kCeiling / peak);
    for (float& v : sound.samples) v *= gain;
    SF_INFO info{.samplerate = sound.rate, .channels = sound.channels, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    return writeWhole(name, [&](const std::string& file) {
        SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
        if (!out) return false;
        double quality = 0.2;  // 96 kbit a second: all that a phone can tell
        sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
        constexpr size_t kAtOnce = 4096;  // the encoder keeps what it is given on its stack
        bool good = true;
        for (size_t i = 0; i < sound.frames() && good; i += kAtOnce) {
            const auto count = sf_count_t(std::min(kAtOnce, sound.frames() - i));
            good = sf_writef_float(out, sound.samples.data() + i * size_t(sound.channels), count) == count;
        }
        return sf_close(out) == 0 && good;
    });
}

/// "pluck" or "tap", then key@milliseconds…
bool play(const std::string& file, const std::vector<std::string>& row, float loudness) {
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
    return save(file, {std::move(track)}, loudness);
}

/// At another pitch it is also shorter or longer, as with a smaller or a larger beast.
bool take(const std::string& from, const std::string& file, float loudness, float pitch) {
    SF_INFO info{};
    SNDFILE* in = sf_open(from.c_str(), SFM_READ, &info);
    if (!in) return false;
    Recording sound{std::vector<float>(size_t(info.frames) * size_t(info.channels)), info.channels,
                    int(float(info.samplerate) * pitch)};
    const bool good = sf_read_float(in, sound.samples.data(), sf_count_t(sound.samples.size())) > 0;
    sf_close(in);
    return good && save(file, std::move(sound), loudness);
}

/// NAME source… [takes:NUMBER] [pitch:FACTOR]; the second file is "NAME-2".
bool takeAll(const Folders& folders, const std::string& name, const std::vector<std::string>& row, float loudness) {
    float pitch = 1;
    std::vector<std::string> sources;
    size_t takes = 1;
    for (size_t i = 1; i < row.size(); ++i)
        if (row[i].starts_with("pitch:")) pitch = std::stof(row[i].substr(6));
        else if (row[i].starts_with("takes:")) takes = size_t(std::stoi(row[i].substr(6)));
        else sources.push_back(folders.drawings() + "/fantasycore/" + row[i] + ".ogg");
    const size_t count = std::max(takes, sources.size());
    for (size_t i = 0; i < count; ++i) {
        const float shift = i < sources.size() ? 1 : i % 2 ? 0.94f : 1.06f;
        const std::string number = i ? "-" + std::to_string(i + 1) : "";
        if (!take(sources.at(i % sources.size()), name + number + ".ogg", loudness, pitch * shift)) return false;
    }
    // one more than now may lie there from an earlier recipe
    std::error_code ignored;
    std::filesystem::remove(name + "-" + std::to_string(count + 1) + ".ogg", ignored);
    return true;
}

}  // namespace

std::vector<Job> soundJobs(const Folders& folders) {
    std::vector<Job> jobs;
    std::string loudness = "-20";
    eachRecipe(folders.recipes + "/sounds.txt", [&](const std::vector<std::string>& row) {
        if (row[0] == "loudness") return void(loudness = row.at(1));
        const std::string name = folders.assets + "/" + row[0];
        jobs.push_back({row[0], loudness + " " + joined(row), [=] {
                            const float wanted = std::stof(loudness);
                            std::error_code failed;
                            std::filesystem::create_directories(std::filesystem::path(name).parent_path(), failed);
                            const bool isOwn = row.at(1) == "pluck" || row[1] == "tap";
                            return isOwn ? play(name + ".ogg", row, wanted) : takeAll(folders, name, row, wanted);
                        }});
    });
    return jobs;
}

}  // namespace art
