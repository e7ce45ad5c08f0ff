// Sounds and music: files of the package under the names the game asks for, and plucked strings where it has none.
#include <fnmatch.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iterator>
#include <numbers>
#include <utility>

#include "art/common/Work.h"
#include "art/figures/Job.h"
#include "art/figures/Orchestra.h"
#include "art/figures/Recording.h"

namespace art {
namespace {

constexpr int kRate = 44100;
constexpr float kSilence = 0.02f;  // of the peak
constexpr float kRingsOut = 1.6f;  // seconds, a string

struct Note {
    int key;   // 69 is the a of 440 Hz
    float at;  // seconds
    float loudness;
};

/// A string that is plucked and rings out: a burst of noise that runs round a loop and gets softer each time.
void pluck(std::vector<float>& track, int rate, const Note& note) {
    constexpr float kRings = 0.9965f;
    // `wave` is one swing of the string in samples. The averaging below delays the loop by half a
    // sample, hence the 0.5. Key 69 at 44100 has a wave of 100.2, so `whole` is 99 and the loop
    // holds 100.
    const float wave = float(rate) / (440 * std::exp2(float(note.key - 69) / 12)), whole = std::floor(wave - 0.5f);
    std::vector<float> loop(size_t(whole) + 1);
    // Seeded by the key alone, so a note comes out the same in each run.
    uint32_t seed = uint32_t(note.key) * 7919;
    float soft = 0;
    for (float& v : loop) {
        seed = seed * 1664525 + 1013904223;
        soft += 0.55f * (float(seed >> 8) / float(1 << 23) - 1 - soft);  // a finger, not a pick
        v = soft;
    }
    const size_t from = size_t(note.at * float(rate));
    size_t at = 0;
    for (size_t i = 0; from + i < track.size(); ++i) {
        const size_t next = (at + 1) % loop.size();
        // This fade belongs to the end of the track, not of the note: in the last tenth of a
        // second all that still rings goes down to nothing.
        const float fadeOut = std::min(1.f, float(track.size() - from - i) / (0.1f * float(rate)));
        track[from + i] += loop[at] * note.loudness * fadeOut;
        // The mean with the next sample dulls the tone, and kRings weakens it to about 0.70 after
        // 100 rounds. A high note has a shorter loop, goes round more often and dies sooner.
        loop[at] = (loop[at] + loop[next]) * 0.5f * kRings;
        at = next;
    }
}

/// What is struck gives way all at once.
void crack(Recording& sound, float loudness) {
    constexpr float kLasts = 0.012f;  // seconds
    uint32_t seed = 7919;
    float before = 0;
    for (size_t i = 0; i < sound.frames(); ++i) {
        seed = seed * 1664525 + 1013904223;
        const float noise = float(seed >> 8) / float(1 << 23) - 1, bright = noise - std::exchange(before, noise);
        const float v = 0.5f * loudness * bright * std::exp(-float(i) / (kLasts * float(sound.rate)));
        for (size_t c = 0; c < size_t(sound.channels); ++c) sound.samples[i * size_t(sound.channels) + c] += v;
    }
}

/// Low strings after it, plucked with force.
void toll(Recording& sound, float loudness, const std::vector<Note>& notes) {
    constexpr float kForce = 2;
    const float end = std::ranges::max(notes, {}, &Note::at).at + kRingsOut;
    // Made at the recording's present rate, which take may have changed for its pitch, so the
    // strings still sound at their own keys.
    std::vector<float> track(size_t(end * float(sound.rate)));
    for (const Note& note : notes) pluck(track, sound.rate, note);
    const size_t channels = size_t(sound.channels);
    // Longer strings lengthen the recording with silence first; shorter ones never cut it. The
    // track has one channel, and i / channels gives its value to each channel of a frame.
    sound.samples.resize(std::max(sound.samples.size(), track.size() * channels));
    for (size_t i = 0; i < track.size() * channels; ++i) sound.samples[i] += kForce * loudness * track[i / channels];
}

/// A light tap on hollow wood.
void tap(std::vector<float>& track, const Note& note) {
    const float pitch = 440 * std::exp2(float(note.key - 69) / 12), turn = 2 * std::numbers::pi_v<float>;
    for (size_t i = size_t(note.at * kRate), n = 0; i < track.size(); ++i, ++n) {
        const float t = float(n) / kRate;
        // After 0.12 s, the tail that play leaves for a tap, less than a thousandth is left. The
        // upper tone dies faster still.
        track[i] += note.loudness * std::exp(-t * 60) *
                    (std::sin(turn * pitch * t) + 0.4f * std::sin(turn * pitch * 2.76f * t) * std::exp(-t * 90));
    }
}

/// Louder or softer by so many decibels, but never cut off.
bool save(const std::string& name, Recording sound, float change) {
    constexpr float kCeiling = 0.8f;
    float peak = 1e-4f;
    for (const float v : sound.samples) peak = std::max(peak, std::abs(v));
    // +6 dB asks for a gain of about 2, but at a peak of 0.5 the ceiling allows only 1.6. A peak
    // above 0.8 is brought down even when the change is 0.
    const float gain = std::min(std::pow(10.f, change / 20), kCeiling / peak);
    for (float& v : sound.samples) v *= gain;
    return store(name, sound);
}
/// A drum's strokes bend at their tips, or all else that is played with them would be soft.
bool saveMusic(const std::string& name, Recording music, float loudness) {
    constexpr float kStraight = 0.45f, kBent = 0.3f;
    const float gain = std::pow(10.f, (loudness - level(music)) / 20);
    for (float& v : music.samples) {
        // Up to 0.45 a sample stays straight; what is over adds at most 0.3 more, so 0.75 becomes
        // about 0.68. The result stays under the ceiling in save, which is why a change of 0 there
        // leaves the music as it is.
        const float loud = std::abs(v) * gain, over = std::max(0.f, loud - kStraight);
        v = std::copysign(std::min(loud, kStraight) + kBent * std::tanh(over / kBent), v);
    }
    return save(name, std::move(music), 0);
}
bool saveSound(const std::string& name, Recording sound, float loudness) {
    speakUp(sound);
    sound.fade(0.002f, 0.002f);
    const float loud = loudest(sound);
    return save(name, std::move(sound), loudness - loud);
}

/// key@milliseconds
Note noteOf(const std::string& word) {
    return {std::stoi(word), std::stof(word.substr(word.find('@') + 1)) / 1000, 0.5f};
}

/// "pluck" or "tap", then notes
bool play(const std::string& file, const std::vector<std::string>& row, float loudness) {
    std::vector<Note> notes;
    std::transform(row.begin() + 2, row.end(), std::back_inserter(notes), noteOf);
    const bool isTap = row[1] == "tap";
    const float end = std::ranges::max(notes, {}, &Note::at).at + (isTap ? 0.12f : kRingsOut);
    std::vector<float> track(size_t(end * kRate));
    for (const Note& note : notes) isTap ? tap(track, note) : pluck(track, kRate, note);
    Recording sound{std::move(track)};
    trim(sound, kSilence);
    return saveSound(file, std::move(sound), loudness);
}

// `pitch` is a factor, `longest` counts seconds after the change of pitch, and `crack` is a share
// of the recording's peak. The defaults add nothing and cut only what lasts beyond 999 seconds.
struct Changes {
    float pitch = 1, longest = 999, crack = 0;
    std::vector<Note> toll;
};
/// At another pitch it is also shorter or longer, as with a smaller or a larger beast.
bool take(const std::string& from, const std::string& file, float loudness, const Changes& how) {
    Recording sound;
    if (!load(from, sound)) return false;
    const bool isMusic = file.find("/music/") != std::string::npos;
    trim(sound, isMusic ? kSilence / 8 : kSilence);
    // The samples stay and only the rate changes: 44100 at pitch 0.5 becomes 22050, an octave
    // lower and twice as long.
    sound.rate = int(float(sound.rate) * how.pitch);
    if (sound.seconds() > how.longest) {
        sound.keep(0, size_t(how.longest * float(sound.rate)));
        sound.fade(0, how.longest / 3);
    }
    // Taken before anything is added, so crack and toll are both measured against the recording
    // itself.
    const float peak = std::abs(*std::ranges::max_element(sound.samples, {}, [](float v) { return std::abs(v); }));
    if (how.crack > 0) crack(sound, peak * how.crack);
    if (!how.toll.empty()) toll(sound, peak, how.toll);
    if (!isMusic) return saveSound(file, std::move(sound), loudness);
    closeLoop(sound);
    return saveMusic(file, std::move(sound), loudness);
}

/// One file, or all whose names fit: "swing_*", "groan_1[345]". Of megaglest one names land, creature and file.
std::vector<std::string> filesOf(const Folders& folders, const std::string& source) {
    namespace fs = std::filesystem;
    const std::string legends = "megaglest/";
    fs::path path = folders.drawings() + "/fantasycore/" + source + ".ogg";
    if (source.starts_with("0ad/")) path = folders.packages + "/" + source + ".ogg";
    if (source.starts_with(legends)) {
        const fs::path who = fs::path(source).parent_path(), land = who.parent_path();
        // "megaglest/LAND/CREATURE/FILE" becomes LAND/units/CREATURE/sounds/FILE.wav, and FILE may
        // be a pattern.
        path = fs::path(folders.packages) / "megaglest/techs/megapack/factions" / land.filename() / "units" /
               who.filename() / "sounds" / (fs::path(source).filename().string() + ".wav");
    }
    // A plain name is returned unchecked, and load in take has to find out whether it is there.
    // Only * and [ mark a pattern, and only the last part of the path may hold one, since a single
    // folder is searched.
    if (source.find_first_of("*[") == std::string::npos) return {path};
    std::vector<std::string> files;
    for (const auto& entry : fs::directory_iterator(path.parent_path()))
        if (fnmatch(path.filename().c_str(), entry.path().filename().c_str(), 0) == 0) files.push_back(entry.path());
    // A folder is listed in no fixed order; sorted, the same source gets the same number in each
    // run.
    std::sort(files.begin(), files.end());
    return files;
}

/// The second file is "NAME-2".
bool takeAll(const Folders& folders, const std::string& name, const std::vector<std::string>& row, float loudness) {
    Changes how;
    std::vector<std::string> sources;
    size_t takes = 1;
    // Changes may stand before or after the sources, as all are gathered first and hold for every
    // take. "crack:40" means 0.4 of the peak.
    for (size_t i = 1; i < row.size(); ++i)
        if (row[i].starts_with("pitch:")) how.pitch = std::stof(row[i].substr(6));
        else if (row[i].starts_with("long:")) how.longest = std::stof(row[i].substr(5));
        else if (row[i].starts_with("crack:")) how.crack = std::stof(row[i].substr(6)) / 100;
        else if (row[i].starts_with("toll:")) how.toll.push_back(noteOf(row[i].substr(5)));
        else if (row[i].starts_with("takes:")) takes = size_t(std::stoi(row[i].substr(6)));
        else
            for (std::string& file : filesOf(folders, row[i])) sources.push_back(std::move(file));
    const auto fileOf = [&](size_t i) { return name + (i ? "-" + std::to_string(i + 1) : "") + ".ogg"; };
    const size_t count = std::max(takes, sources.size());
    for (size_t i = 0; i < count; ++i) {
        Changes own = how;
        // Each source is used once at the asked pitch before any comes again. With one source and
        // "takes:3" the second file is at 0.94 of that pitch and the third at 1.06.
        if (i >= sources.size()) own.pitch *= i % 2 ? 0.94f : 1.06f;
        if (!take(sources.at(i % sources.size()), fileOf(i), loudness, own)) return false;
    }
    // more than now may lie there from an earlier recipe
    std::error_code ignored;
    // remove returns false where no file is, so this climbs from the first unused number and ends
    // at the first gap.
    for (size_t i = count; std::filesystem::remove(fileOf(i), ignored);) ++i;
    return true;
}

}  // namespace

// A "loudness" row makes no job but holds for the rows below it, until the next such row.
std::vector<Job> soundJobs(const Folders& folders) {
    std::vector<Job> jobs;
    std::string loudness = "-20";
    eachRecipe(folders.recipes + "/sounds.txt", [&](const std::vector<std::string>& row) {
        if (row[0] == "loudness") return void(loudness = row.at(1));
        const std::string name = folders.assets + "/" + row[0], how = row.at(1);
        const std::string tune = how == "tune" ? readText(folders.recipes + "/tunes/" + row.at(2) + ".tune") : "";
        // The text carries the loudness and the whole tune besides the row, so it changes when any
        // of them does. The job keeps copies, so a later "loudness" row can't alter it.
        jobs.push_back({row[0], loudness + " " + joined(row) + tune, [=] {
                            const float wanted = std::stof(loudness);
                            std::error_code failed;
                            std::filesystem::create_directories(std::filesystem::path(name).parent_path(), failed);
                            if (how == "tune")
                                return saveMusic(name + ".ogg",
                                                 perform(tune, folders.packages + "/instruments/general.sf3"), wanted);
                            const bool isOwn = how == "pluck" || how == "tap";
                            return isOwn ? play(name + ".ogg", row, wanted) : takeAll(folders, name, row, wanted);
                        }});
    });
    return jobs;
}

}  // namespace art
