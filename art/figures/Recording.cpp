/*
 * Reads, writes and reshapes recordings so that they carry on a small phone speaker as well as on
 * headphones. Samples are floats with the channels interleaved, and most measuring is done on the
 * energy of short blocks. The phone is modelled as a high-pass filter, and comparing a sound
 * before and after it tells how much would be lost. Changes to music are worked out as one value a
 * block, smoothed, and then spread over the samples. Since music repeats, that smoothing runs past
 * the end into the beginning.
 */
#include "art/figures/Recording.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Work.h"

namespace art {
namespace {

// At 48000 frames a second a block has 2400 frames. Measuring, curves and loop cutting share this
// length, so a block index means the same place in each.
constexpr float kBlock = 0.05f;  // seconds

// A second-order filter that remembers its last two inputs and outputs. Because of that memory,
// samples must come in order, and each channel needs its own copy.
struct Filter {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

/// 12 dB an octave below `from`.
Filter highPass(double from, int rate) {
    // A Butterworth high-pass; the tangent makes up for the bending of frequencies in the digital
    // form, so the corner falls on `from`, which must stay below half the rate. The first three
    // coefficients add up to 0, so a constant offset is removed.
    const double w = std::tan(std::numbers::pi * from / rate), all = 1 + std::numbers::sqrt2 * w + w * w;
    return {1 / all, -2 / all, 1 / all, 2 * (w * w - 1) / all, (1 - std::numbers::sqrt2 * w + w * w) / all};
}
Recording filtered(const Recording& sound, const Filter& filter) {
    Recording made = sound;
    const size_t channels = size_t(sound.channels);
    for (size_t c = 0; c < channels; ++c) {
        // A fresh copy for each channel, or the memory of one would leak into the next.
        Filter own = filter;
        for (size_t i = c; i < made.samples.size(); i += channels) made.samples[i] = float(own(made.samples[i]));
    }
    return made;
}

// What is left of a sound on a small speaker. A tone at 300 Hz, an octave below the corner, keeps
// 1/17 of its energy and so loses about 12 dB.
Recording onPhone(const Recording& sound) {
    constexpr double kSpeaker = 600;
    return filtered(sound, highPass(kSpeaker, sound.rate));
}

/// The energy of each block.
std::vector<double> blocksOf(const Recording& sound) {
    // Counts samples of all channels: 4800 for stereo at 48000. One more block takes the
    // remainder; as it is divided by the full length too, a short remainder reads as quiet, and an
    // empty one as 0.
    const size_t length = size_t(kBlock * float(sound.rate)) * size_t(sound.channels);
    std::vector<double> blocks(sound.samples.size() / length + 1);
    for (size_t i = 0; i < sound.samples.size(); ++i)
        blocks[i / length] += double(sound.samples[i]) * sound.samples[i] / double(length);
    return blocks;
}

/// How loud each block is to an ear, which cares little for bass (ITU-R BS.1770).
std::vector<double> heardIn(const Recording& sound) {
    // Two filters in a row: a shelf that lifts the treble by 4 dB, then a high-pass for the
    // deepest bass. Both are worked out from the rate, so recordings of different rates compare.
    const double bright = std::tan(std::numbers::pi * 1681.97 / sound.rate), q = bright / 0.70718,
                 square = bright * bright, all = 1 + q + square, high = 1.58486, middle = 1.25872;
    const double deep = std::tan(std::numbers::pi * 38.1355 / sound.rate), r = deep / 0.50033,
                 below = 1 + r + deep * deep;
    const Filter head{(high + middle * q + square) / all, 2 * (square - high) / all, (high - middle * q + square) / all,
                      2 * (square - 1) / all, (1 - q + square) / all};
    const Filter bass{1, -2, 1, 2 * (deep * deep - 1) / below, (1 - r + deep * deep) / below};
    std::vector<double> blocks = blocksOf(filtered(filtered(sound, head), bass));
    // blocksOf averages over the channels where the standard adds them up; doubling makes up for
    // it in stereo and treats mono as played on both sides.
    for (double& block : blocks) block *= 2;  // by both ears
    return blocks;
}
// The small addend keeps the logarithm finite: silence gives about -120.7 and an energy of 1 gives
// -0.7.
float decibels(double energy) { return float(10 * std::log10(energy + 1e-12)) - 0.7f; }
float factor(float decibels) { return std::pow(10.f, decibels / 20); }

// Never below 0.0001, so that speakUp can divide by it even for silence.
float peakOf(const Recording& sound) {
    float peak = 1e-4f;
    for (const float v : sound.samples) peak = std::max(peak, std::abs(v));
    return peak;
}

/// Of the parts that are heard.
double powerOf(const Recording& sound) {
    // Blocks more than 20 dB below the mean are left out, so pauses do not make a sound weaker.
    // For energies 1, 1 and 0.001 the mean is 0.667, the third is dropped and the result is 1. The
    // addend keeps lostOnPhone from dividing by 0.
    const std::vector<double> blocks = blocksOf(sound);
    double mean = 0, sum = 0;
    for (const double block : blocks) mean += block / double(blocks.size());
    int count = 0;
    for (const double block : blocks)
        if (block >= mean / 100) sum += block, ++count;
    return sum / std::max(1, count) + 1e-12;
}

/// Calls for each sample with what a curve of one value a block is there.
template <class Use>
void along(Recording& music, const std::vector<float>& curve, const Use& use) {
    const size_t channels = size_t(music.channels);
    for (size_t i = 0; i < music.frames(); ++i) {
        // A value holds at the middle of its block, hence the half; between middles it is
        // interpolated. Two blocks into the music this is 1.5, halfway between values 1 and 2.
        // Before the first middle and after the last the curve stays flat, and it must not be
        // empty.
        const float at = std::max(0.f, float(i) / (kBlock * float(music.rate)) - 0.5f);
        const size_t before = std::min(size_t(at), curve.size() - 1), after = std::min(before + 1, curve.size() - 1);
        const float here = std::lerp(curve[before], curve[after], at - float(before));
        for (size_t c = i * channels; c < (i + 1) * channels; ++c) use(c, here);
    }
}
/// What lies around each block; after its end comes its beginning.
template <class Number>
std::vector<float> smooth(const std::vector<Number>& blocks) {
    // With 12 blocks on either side, the mean spans 25 blocks, or 1.25 seconds.
    constexpr int kAround = 12;
    const int count = int(blocks.size());
    std::vector<float> made(blocks.size());
    // The double remainder wraps negative indices as well: of 100 blocks, -3 becomes 97.
    for (int i = 0; i < count; ++i)
        for (int k = i - kAround; k <= i + kAround; ++k)
            made[size_t(i)] += float(blocks[size_t((k % count + count) % count)]) / (2 * kAround + 1);
    return made;
}

// Takes a copy because the search reorders it. Of an even number it gives the upper middle one,
// the third of four; the list must not be empty.
double medianOf(std::vector<double> blocks) {
    const auto half = blocks.begin() + ptrdiff_t(blocks.size() / 2);
    std::nth_element(blocks.begin(), half, blocks.end());
    return *half;
}

/// Bass that only headphones play, in each stretch as far as a phone swallows that.
void thinOut(Recording& music) {
    constexpr float kMostLost = 3.2f, kMost = 0.95f;  // 5 dB
    // Both are kept from the untouched music, so each trial blends afresh instead of filtering
    // what was filtered before.
    const Recording whole = music, bright = filtered(music, highPass(400, music.rate));
    std::vector<float> thin(blocksOf(music).size());
    // Tries seven shares from 0 to 0.9. A block that still loses too much is marked for the next
    // step, so one that fails at 0 and 0.15 but passes at 0.3 ends with 0.3. Failing at 0.9 gives
    // 0.95.
    for (float share = 0; share < kMost; share += 0.15f) {
        for (size_t i = 0; i < music.samples.size(); ++i)
            music.samples[i] = std::lerp(whole.samples[i], bright.samples[i], share);
        const std::vector<float> all = smooth(blocksOf(music)), heard = smooth(blocksOf(onPhone(music)));
        for (size_t i = 0; i < thin.size(); ++i)
            if (all[i] > kMostLost * heard[i]) thin[i] = std::min(kMost, share + 0.15f);
    }
    // The music still holds the last trial here, so each sample is written anew from the two kept
    // versions.
    along(music, smooth(thin),
          [&](size_t i, float share) { music.samples[i] = std::lerp(whole.samples[i], bright.samples[i], share); });
}

float loudestOf(const Recording& sound) {
    // Four blocks, 0.2 seconds. The sum is divided by four even where fewer remain, so a very
    // short sound counts as softer: a lone block of energy 1 gives 0.25, about -6.7 dB.
    constexpr size_t kTogether = 4;
    const std::vector<double> blocks = heardIn(sound);
    double most = 0;
    for (size_t i = 0; i < blocks.size(); ++i) {
        double sum = 0;
        for (size_t k = i; k < std::min(blocks.size(), i + kTogether); ++k) sum += blocks[k];
        most = std::max(most, sum / kTogether);
    }
    return decibels(most);
}

}  // namespace

// Keeps the frames from `from` up to but not including `to`; needs from <= to <= frames(). The end
// goes first, since cutting the beginning would shift `to`.
void Recording::keep(size_t from, size_t to) {
    samples.erase(samples.begin() + ptrdiff_t(to) * channels, samples.end());
    samples.erase(samples.begin(), samples.begin() + ptrdiff_t(from) * channels);
}
void Recording::fade(float in, float out) {
    const size_t all = frames();
    const auto each = [&](float seconds, const auto& place) {
        // At most half the recording, so the two fades never overlap. With a length of 0 the loop
        // below does not run and nothing is divided by it.
        const size_t length = std::min(all / 2, size_t(seconds * float(rate)));
        for (size_t i = 0; i < length * size_t(channels); ++i)
            samples[place(i)] *= float(i / size_t(channels)) / float(length);
    };
    each(in, [](size_t i) { return i; });
    // Counts backwards from the last sample, so the same rising ramp becomes a fade to silence.
    each(out, [this](size_t i) { return samples.size() - 1 - i; });
}

// Returns false if the file cannot be opened, leaving `sound` as it was, or if no samples could be
// read, when `sound` has already been replaced.
bool load(const std::string& file, Recording& sound) {
    SF_INFO info{};
    SNDFILE* in = sf_open(file.c_str(), SFM_READ, &info);
    if (!in) return false;
    sound = {std::vector<float>(size_t(info.frames) * size_t(info.channels)), info.channels, info.samplerate};
    const bool good = sf_read_float(in, sound.samples.data(), sf_count_t(sound.samples.size())) > 0;
    sf_close(in);
    return good;
}

bool store(const std::string& name, const Recording& sound) {
    SF_INFO info{};
    info.samplerate = sound.rate, info.channels = sound.channels, info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    return writeWhole(name, [&](const std::string& file) {
        SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
        if (!out) return false;
        double quality = 0.2;  // 96 kbit a second: all that a phone can tell
        // Has to be set before the first samples are written, or the encoder has already been set
        // up without it.
        sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
        constexpr size_t kAtOnce = 4096;  // the encoder keeps what it is given on its stack
        bool good = true;
        // 10000 frames go out as 4096, 4096 and 1808; a portion written short ends the loop.
        for (size_t i = 0; i < sound.frames() && good; i += kAtOnce) {
            const auto count = sf_count_t(std::min(kAtOnce, sound.frames() - i));
            good = sf_writef_float(out, sound.samples.data() + i * size_t(sound.channels), count) == count;
        }
        // Closing comes first in the condition, so it happens after a failed write too, and its
        // own failure counts as well.
        return sf_close(out) == 0 && good;
    });
}

void trim(Recording& sound, float quiet) {
    // The limit is a share of the recording's own peak, so soft and loud recordings are trimmed
    // alike.
    const auto isHeard = [limit = peakOf(sound) * quiet](float v) { return std::abs(v) > limit; };
    const auto& all = sound.samples;
    const auto first = std::find_if(all.begin(), all.end(), isHeard);
    // The search from the back stops at `first`. If nothing is heard, both ends meet at the end of
    // the recording, and just the last bit of room remains.
    const auto last = std::find_if(all.rbegin(), std::make_reverse_iterator(first), isHeard);
    // Room is 5 milliseconds, 220 frames at 44100. It spares the soft onset and makes up for a
    // last frame lost when samples are rounded down to frames.
    const size_t room = size_t(sound.rate) / 200, channels = size_t(sound.channels);
    const size_t from = size_t(first - all.begin()) / channels, to = size_t(last.base() - all.begin()) / channels;
    // The sizes are unsigned, so the start is compared before subtracting; it would wrap round
    // otherwise.
    sound.keep(from > room ? from - room : 0, std::min(sound.frames(), to + room));
}

// The mean of both ways of listening, in decibels: -14 in full and -20 on a phone give -17.
float loudest(const Recording& sound) { return (loudestOf(sound) + loudestOf(onPhone(sound))) / 2; }

// Decibels that the speaker takes away; a tenth of the power left means 10.
float lostOnPhone(const Recording& sound) { return float(10 * std::log10(powerOf(sound) / powerOf(onPhone(sound)))); }

// Adds overtones to a sound whose bass a phone would swallow, and leaves others alone. It takes
// the first mix that loses no more than 5 dB, going from the lowest corner and smallest share
// upwards, so that the sound changes as little as needed.
void speakUp(Recording& sound) {
    constexpr float kMost = 5, kDrive = 10;
    if (lostOnPhone(sound) <= kMost) return;
    const float peak = peakOf(sound);
    Recording bent = sound;
    // Bending the wave hard creates overtones of the bass, which a small speaker can play; scaling
    // by the peak keeps the result within it.
    for (float& v : bent.samples) v = std::tanh(kDrive * v / peak) * peak;
    for (const double from : {200., 300., 450.}) {
        const Recording over = filtered(bent, highPass(from, sound.rate));
        // The root turns a ratio of powers into one of amplitudes, so that the overtones replace
        // the original at equal strength.
        const float same = float(std::sqrt(powerOf(sound) / powerOf(over)));
        for (const float share : {0.25f, 0.4f, 0.55f, 0.7f, 0.85f, 1.f}) {
            Recording made = sound;
            for (size_t i = 0; i < made.samples.size(); ++i)
                made.samples[i] += share * (same * over.samples[i] - made.samples[i]);
            // The very last mix, from 450 with a share of 1, is taken even if it still loses too
            // much.
            if (lostOnPhone(made) > kMost && !(from > 400 && share == 1)) continue;
            sound = std::move(made);
            return;
        }
    }
}

// Evens out the loudness of music and returns its middle loudness, measured after the bass was
// thinned but before the gains are applied.
float level(Recording& music) {
    constexpr float kRises = 5, kFalls = 2, kLifts = 16;
    constexpr double kPhoneFalls = 1.6;  // 2 dB: what sinks further out of a phone counts as it is heard there
    constexpr int kAround = 12;          // blocks
    thinOut(music);
    std::vector<double> blocks = heardIn(music), phone = blocksOf(onPhone(music));
    // The last block is not full and would read as quiet; it stays if it is the only one.
    if (blocks.size() > 1) blocks.pop_back(), phone.pop_back();  // a part of one
    const double usual = medianOf(blocks), onPhones = medianOf(phone);
    const float middle = decibels(usual);
    // Caps a block by its standing on the phone: with half the usual phone energy it counts as at
    // most 1.6 * 0.5 = 0.8 of the usual. Without any phone energy there is nothing to compare
    // with, and the loop is skipped.
    for (size_t i = 0; i < blocks.size() && onPhones > 0; ++i)
        blocks[i] = std::min(blocks[i], kPhoneFalls * phone[i] / onPhones * usual);
    const int count = int(blocks.size());
    std::vector<float> gains(blocks.size());
    for (int i = 0; i < count; ++i) {
        double highest = 0, sum = 0;
        for (int k = i - kAround; k <= i + kAround; ++k) {
            const double block = blocks[size_t((k % count + count) % count)];
            highest = std::max(highest, block), sum += block;
        }
        // The loudest block around decides first: 8 dB above the middle lowers by 8 - 5 = 3 dB.
        // Otherwise the mean around counts: 6 dB below raises by 6 - 2 = 4 dB, and never by more
        // than 16.
        const float above = decibels(highest) - middle - kRises,
                    below = middle - kFalls - decibels(sum / (2 * kAround + 1));
        gains[size_t(i)] = above > 0 ? -above : std::clamp(below, 0.f, kLifts);
    }
    // The gains are smoothed while still in decibels and turned into factors sample by sample.
    along(music, smooth(gains), [&](size_t i, float gain) { music.samples[i] *= factor(gain); });
    return middle;
}

// Lays the fading end of the music over its beginning, so that it can repeat without a hole. Of 60
// seconds with a 6 second ending, 54 remain, and the first 6 of them carry the ending as well.
void closeLoop(Recording& music) {
    constexpr double kFaint = 0.016, kQuiet = 0.16;  // 18 and 8 dB below the middle
    constexpr float kLongest = 12;                   // seconds
    const std::vector<double> blocks = heardIn(music);
    const double middle = medianOf(blocks);
    const auto above = [](double limit) { return [limit](double block) { return block > limit; }; };
    const auto first = std::find_if(blocks.begin(), blocks.end(), above(middle * kFaint));
    const auto last = std::find_if(blocks.rbegin(), blocks.rend(), above(middle * kQuiet));
    const size_t block = size_t(kBlock * float(music.rate));
    // The faint beginning goes first, because the lengths below are counted on what remains.
    music.keep(size_t(first - blocks.begin()) * block, music.frames());
    const size_t over = std::min(size_t(last - blocks.rbegin()) * block, size_t(kLongest * float(music.rate)));
    // An ending of more than a third of the music is not laid over; the beginning stays trimmed.
    if (over * 3 > music.frames()) return;
    // Must come before the mixing: the beginning then rises from silence under the ending, which
    // runs straight on from the last frame kept, and the ending itself stops without a click.
    music.fade(0.05f, 0.01f);
    // Counted in whole frames, so each channel is added to itself.
    const size_t from = (music.frames() - over) * size_t(music.channels);
    for (size_t i = from; i < music.samples.size(); ++i) music.samples[i - from] += music.samples[i];
    music.samples.resize(from);
}

}  // namespace art
