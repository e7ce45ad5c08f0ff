#pragma once
#include <cstddef>
#include <string>
#include <vector>

namespace art {

/// What was recorded or played, and what makes it fit for a phone: its speaker is as small as a fingernail.
struct Recording {
    std::vector<float> samples;
    int channels = 1, rate = 44100;

    size_t frames() const { return samples.size() / size_t(channels); }
    float seconds() const { return float(frames()) / float(rate); }
    void keep(size_t from, size_t to);
    void fade(float in, float out);  // seconds
};

bool load(const std::string& file, Recording& sound);
/// As ogg, at a quality beyond which a phone tells no difference.
bool store(const std::string& file, const Recording& sound);

/// Nothing is late because its file begins with silence. `quiet`: that part of the peak is silence.
void trim(Recording& sound, float quiet);

/// A fifth of a second at its loudest, to ears half of which listen to a phone, in decibels.
float loudest(const Recording& sound);
/// Decibels that a small speaker swallows.
float lostOnPhone(const Recording& sound);

/// Low sounds get overtones: the ear hears their ground tone through a speaker that cannot play it.
void speakUp(Recording& sound);

/// Music lies under all else and never falls silent: what rises far above its middle is held down, what falls far below is
/// lifted, and gently, or one would hear it breathe. Bass that only headphones play is thinned. Returns that middle.
float level(Recording& music);
/// The end rings out over the beginning, as it does when musicians play on.
void closeLoop(Recording& music);

}  // namespace art
