/*
 * Turns the text of a tune into interleaved stereo samples by way of timed synthesizer events.
 * Score reads the text once from top to bottom: key, tempo and bar hold for the play rows below
 * them, and a line must be written before it is played. The players of one row start together,
 * each on a channel of its own, and the clock then moves on by the length of the line. Since
 * players are written out one after another, the events are sorted by time at the end. perform
 * then renders the sound up to each event before it applies that event.
 */
#include "art/figures/Orchestra.h"

#include <fluidsynth.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <map>
#include <memory>
#include <random>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

// Times are in beats from the beginning of its line, so the same line can be played at any moment
// and tempo.
struct Note {
    double at = 0, beats = 1;
    int step = 0;  // semitones above the key
};
// The length counts rests too, so it may reach beyond the last note; play moves the clock by it.
struct Line {
    std::vector<Note> notes;
    double beats = 0;
};

/// What is heard of an instrument besides its notes.
enum Habit {
    kSlides = 1,    // a string or a breath comes up to its note
    kTrembles = 2,  // long notes live
    kRolls = 4,     // fingers or sticks strike long notes again and again
    kGraces = 8,    // the next higher note is touched first
};
constexpr int kKit = 128;  // a bank: each key is a drum of its own
struct Instrument {
    int program;
    float place;     // -1 left … 1 right
    float decibels;  // brings all to one loudness
    int octave = 0;
    int habits = 0;
    // Any key but 0 sends the player to drum, which plays a bar of strokes and only takes the
    // length of the line, not its notes.
    int key = 0;  // drums have one
};
const std::map<std::string, Instrument, std::less<>> kInstruments{
    {"dizi", {73, -0.25f, -7.5f, 1, kTrembles | kGraces}},
    {"xiao", {77, -0.15f, -9, 0, kTrembles | kSlides}},
    {"suona", {111, 0.1f, -6.5f, 0, kTrembles | kSlides | kGraces}},
    {"erhu", {110, 0.2f, -1.5f, 0, kTrembles | kSlides}},
    {"pipa", {106, 0.4f, 0, 0, kRolls}},
    {"yangqin", {15, 0.3f, 0, 0, kRolls}},
    {"guzheng", {107, -0.4f, -5}},
    {"harp", {46, -0.35f, -5.5f}},
    {"bells", {14, 0.25f, -5}},
    {"zhong", {14, -0.2f, -3, -1}},
    {"chimes", {9, 0.3f, -4, 1}},
    {"sheng", {20, 0.35f, -3}},
    {"strings", {48, -0.1f, -5}},
    {"bass", {32, 0, -12, -1}},
    {"bigdrum", {116, -0.1f, 0, 0, 0, 41}},
    {"drum", {116, 0, 0, 0, 0, 48}},
    {"smalldrum", {kKit, 0.2f, 0, 0, 0, 66}},
    {"block", {115, 0.45f, 0, 0, 0, 76}},
    {"cymbal", {kKit, -0.3f, 0, 0, 0, 52}},
    {"gong", {kKit, 0.2f, 0, 0, 0, 49}},
    {"bell", {kKit, 0.3f, 0, 0, 0, 53}},
};

/// A bar of X (loud), x, o (soft) and dots.
constexpr int kVelocity = 92;  // of 127
constexpr const char* kStrokes = "Xxo.";
// Times kVelocity this gives 92 for X, 69 for x and 46 for o. Other characters are silent.
double loudOf(char stroke) { return stroke == 'X' ? 1 : stroke == 'x' ? 0.75 : stroke == 'o' ? 0.5 : 0; }

// Takes 1 to 7 only. A 0 is a rest, and read keeps it away from here, where it would reach before
// the table.
int semitones(int degree) {
    constexpr int kSteps[] = {0, 2, 4, 5, 7, 9, 11};
    return kSteps[degree - 1];
}

/// "6,_" and the like; a lone "-" holds the note before it for another beat.
void read(const std::string& word, Line& line) {
    if (word == "|") return;
    if (word == "-") {
        // Before the first note there is nothing to hold: then only the line grows, by a beat of
        // silence.
        if (!line.notes.empty()) line.notes.back().beats += 1;
        line.beats += 1;
        return;
    }
    size_t i = 0;
    // Worked through: "#4'_" begins as 5 semitones, the sharp makes 6, the high mark 18, and the
    // underline halves the beat to 0.5. "6,_" gives 9 - 12 = -3 for half a beat.
    Note note{.at = line.beats};
    const int raised = word[0] == '#' ? ++i, 1 : 0;
    if (i >= word.size() || word[i] < '0' || word[i] > '7') throw std::runtime_error("no note: " + word);
    const int degree = word[i++] - '0';
    if (degree) note.step = semitones(degree) + raised;
    // Marks add up in whatever order they come: "5_." lasts 0.5 * 1.5 = 0.75 beats, and two commas
    // go down two octaves.
    for (; i < word.size(); ++i) switch (word[i]) {
            case '\'':
                note.step += 12;
                break;
            case ',':
                note.step -= 12;
                break;
            case '_':
                note.beats /= 2;
                break;
            case '.':
                note.beats *= 1.5;
                break;
            default:
                throw std::runtime_error("no note: " + word);
        }
    // A rest moves the line on as a note does, but leaves nothing in notes.
    line.beats += note.beats;
    if (degree) line.notes.push_back(note);
}

/// A tune that comes again blooms: its long notes break up on their way to the next.
Line bloomed(const Line& line) {
    constexpr std::array kFive{0, 2, 4, 7, 9};
    // Walks from a step, up or down, to the nearest other one of the five-tone scale. Adding 120
    // keeps the remainder positive for steps below the key.
    const auto beside = [&](int step, int way) {
        do step += way;
        while (std::ranges::find(kFive, (step + 120) % 12) == kFive.end());
        return step;
    };
    Line made{.notes = {}, .beats = line.beats};
    for (size_t i = 0; i < line.notes.size(); ++i) {
        Note note = line.notes[i];
        const bool isLast = i + 1 == line.notes.size();
        // Only notes of one to two beats bloom: shorter ones have no half beat to spare, longer
        // ones stay held, and the last has no next note to lead to.
        if (note.beats < 1 || note.beats > 2 || isLast) {
            made.notes.push_back(note);
            continue;
        }
        // The last half beat becomes two quarters: a neighbour of this note, then one just beyond
        // the next. From 0 to 7 that is 0, 2, 9, 7. A repeated 7 becomes 7, 9, 4, 7. The length of
        // the line stays the same, so other players keep in step.
        const double turns = note.at + note.beats - 0.5;
        const int next = line.notes[i + 1].step, way = next < note.step ? -1 : 1;
        note.beats -= 0.5;
        made.notes.push_back(note);
        made.notes.push_back({.at = turns, .beats = 0.25, .step = beside(note.step, way)});
        made.notes.push_back({.at = turns + 0.25, .beats = 0.25, .step = beside(next, next == note.step ? -1 : way)});
    }
    return made;
}

/// The three notes that go with each bar.
std::vector<std::array<int, 3>> chordsOf(const Line& line, int bar) {
    // The order within a chord matters: accompany takes the three as root, third and fifth, and
    // the first weighs more below.
    constexpr std::array<std::array<int, 3>, 4> kChords{{{0, 4, 7}, {-3, 0, 4}, {-5, 2, 9}, {2, 9, 7}}};
    std::vector<std::array<int, 3>> chords;
    // A last bar that the line does not fill gets a chord as well.
    for (double from = 0; from < line.beats; from += bar) {
        double most = -1;
        std::array<int, 3> best = chords.empty() ? kChords[0] : chords.back();
        for (const auto& chord : kChords) {
            double fits = 0;
            for (const Note& note : line.notes) {
                // Beats of the note that fall within this bar. A note held over a bar line counts
                // in both bars, each with its own share.
                const double in = std::min(note.at + note.beats, from + bar) - std::max(note.at, from);
                if (in <= 0) continue;
                // Octaves do not matter. The root counts 1.3 times, and a note already sounding
                // when the bar begins 1.5 times. A 0 held through a bar of four gives the first
                // chord 4 * 1.3 * 1.5 = 7.8 and the second, where it is no root, 6.
                for (size_t k = 0; k < 3; ++k)
                    if ((note.step - chord[k] + 120) % 12 == 0)
                        fits += in * (k ? 1 : 1.3) * (note.at <= from ? 1.5 : 1);
            }
            // The margin absorbs rounding, so equal chords go to the one earlier in the table.
            if (fits > most + 0.01) most = fits, best = chord;
        }
        chords.push_back(best);
    }
    return chords;
}

// What a and b mean depends on the kind: key and velocity for On, the position of the pitch wheel
// for Bend, controller and value for Control.
struct Event {
    enum Kind { Off, On, Bend, Control } kind;
    double at;  // seconds
    int channel, a, b = 0;
    size_t note = 0;  // that it begins or ends
};

class Score {
public:
    explicit Score(const std::string& text) {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            // Only "#" followed by a space begins a remark, so a raised note such as "#4"
            // survives.
            std::istringstream words(line.substr(0, line.find("# ")));
            std::string first;
            if (!(words >> first)) continue;
            // Any other first word names a line. Several rows of the same name go on where the
            // last one ended.
            if (first == "key") words >> key_;
            else if (first == "tempo") words >> tempo_;
            else if (first == "bar") words >> bar_;
            else if (first == "play") play(words);
            else
                for (std::string word; words >> word;) read(word, lines_[first]);
        }
        // Stable, so that events of the same moment stay in the order in which they were pushed.
        std::stable_sort(events.begin(), events.end(), [](const Event& a, const Event& b) { return a.at < b.at; });
    }
    std::vector<Event> events;
    std::vector<Instrument> players;  // one a channel
    double seconds() const { return now_; }

private:
    double beat() const { return 60 / tempo_; }
    double about(double spread) { return std::normal_distribution<double>(0, spread)(random_); }

    void play(std::istringstream& words) {
        std::string name;
        words >> name;
        const auto line = lines_.find(name);
        if (line == lines_.end()) throw std::runtime_error("no line " + name);
        for (std::string who; words >> who;) enter(who, line->second);
        // Moves once for the whole row, after all its players have entered. The clock is in
        // seconds, so a later change of tempo leaves what is already written where it is.
        now_ += line->second.beats * beat();
    }

    /// INSTRUMENT[+OCTAVES][*PERCENT][:MANNER]
    void enter(const std::string& who, const Line& line) {
        const std::string name = who.substr(0, who.find_first_of("+*:-"));
        const auto found = kInstruments.find(name);
        if (found == kInstruments.end()) throw std::runtime_error("nobody plays " + name);
        Instrument player = found->second;
        const size_t colon = who.find(':');
        // In "pipa+1*50:waves" the part before the colon raises the octave by 1 and takes 20 *
        // log10(0.5), about 6 decibels, off the loudness; "waves" is the manner. Signs after the
        // colon are not looked at.
        const std::string how = who.substr(0, colon), manner = colon == std::string::npos ? "" : who.substr(colon + 1);
        if (const size_t at = how.find_first_of("+-"); at != std::string::npos)
            player.octave += std::stoi(how.substr(at));
        if (const size_t at = how.find('*'); at != std::string::npos)
            player.decibels += 20 * std::log10(std::stof(how.substr(at + 1)) / 100);
        const int channel = channelOf(who, player);
        if (player.key) return drum(channel, player, manner, line.beats);
        if (manner.empty()) return sing(channel, player, line);
        if (manner == "blooms") return sing(channel, player, bloomed(line));
        accompany(channel, player, manner, line);
    }
    // The whole word is the key: "pipa" and "pipa:waves" get two channels, so bends, vibrato and
    // volume of one leave the other alone. The same word in a later row takes up its old channel.
    int channelOf(const std::string& who, const Instrument& player) {
        const auto [at, isNew] = channels_.try_emplace(who, int(players.size()));
        if (isNew) players.push_back(player);
        return at->second;
    }

    int keyOf(const Instrument& player, int step) const { return key_ + step + 12 * player.octave; }
    void strike(int channel, double at, double lasts, int key, double loud) {
        // A few milliseconds and a little force by chance make it less mechanical. The end is
        // reckoned from the moved beginning, so chance does not change the length.
        at = std::max(0., at + about(0.006));
        const int velocity = std::clamp(int(loud + about(4)), 8, 127);
        // Counted before use, so numbers begin at 1. On and Off share one, by which perform knows
        // whose end it is.
        ++notes_;
        events.push_back({Event::On, at, channel, key, velocity, notes_});
        events.push_back({Event::Off, at + std::max(0.03, lasts), channel, key, 0, notes_});
    }

    void sing(int channel, const Instrument& player, const Line& line) {
        // The wheel rests at 8192 and reaches two semitones either way by default, hence 4096 for
        // each.
        constexpr int kMiddle = 8192, kSemitone = 4096, kVibrato = 1;
        int before = -99;
        for (const Note& note : line.notes) {
            const double at = now_ + note.at * beat(), lasts = note.beats * beat();
            // Loudness swells over four bars and sinks again, from 0.86 of kVelocity to all of it
            // in the middle, with 5 more on the first beat of a bar. In bars of four, a note at
            // beat 8 gets 92 + 5 = 97.
            const double inBar = std::fmod(note.at, bar_), phrase = std::fmod(note.at, 4. * bar_) / (4. * bar_);
            const double loud = kVelocity * (0.86 + 0.14 * std::sin(phrase * 3.14159)) + (inBar == 0 ? 5 : 0);
            const int key = keyOf(player, note.step);
            const bool isLong = note.beats >= 1;
            if (player.habits & kSlides) {
                // Seven bends, 18 ms apart, climb from 0, two semitones below, over 4096, one
                // below, to the middle. The first note of a line and a repeated one have nothing
                // to slide from.
                const bool slides = isLong && before > -99 && before != note.step;
                for (int i = 0; slides && i <= 6; ++i)
                    events.push_back({Event::Bend, at + i * 0.018, channel, kMiddle - kSemitone * 2 * (6 - i) / 6});
                // A channel keeps its last bend, so a note that does not slide sets the wheel back
                // just before it begins.
                if (!slides) events.push_back({Event::Bend, at - 0.001, channel, kMiddle});
            }
            if (player.habits & kTrembles) {
                // Vibrato also outlasts its note, so each one begins at 0. Long notes then rise to
                // 14, 28, 42 and 56 between 0.3 and 0.6 seconds.
                events.push_back({Event::Control, at, channel, kVibrato, 0});
                for (int i = 1; isLong && i <= 4; ++i)
                    events.push_back({Event::Control, at + 0.2 + 0.1 * i, channel, kVibrato, 14 * i});
            }
            // The grace takes its 70 ms from the note itself, which begins later and is shortened
            // by as much: its end stays where it was.
            double late = 0;
            if ((player.habits & kGraces) && isLong && inBar == 0 && before != note.step) {
                strike(channel, at, 0.07, key + (note.step % 12 == 0 || note.step % 12 == 7 ? 2 : 3), loud - 16);
                late = 0.07;
            }
            // Two beats at tempo 80 last 1.5 seconds and get 17 strokes. Each lasts half as long
            // again as the gap to the next, so they overlap on one key; perform must not let the
            // end of one cut off its successor.
            if ((player.habits & kRolls) && note.beats >= 1.5) {
                constexpr double kFingers = 0.088;
                const int count = int(lasts / kFingers);
                for (int i = 0; i < count; ++i)
                    strike(channel, at + i * kFingers, kFingers * 1.5, key,
                           loud * (i ? 0.55 + 0.25 * std::sin(3.14159 * i / count) : 1));
            } else strike(channel, at + late, lasts * 0.97 - late, key, loud);
            before = note.step;
        }
    }

    void accompany(int channel, const Instrument& player, const std::string& manner, const Line& line) {
        const auto chords = chordsOf(line, bar_);
        for (size_t i = 0; i < chords.size(); ++i) {
            const auto& [root, third, fifth] = chords[i];
            const double from = now_ + double(i) * bar_ * beat();
            // Beats here count from the beginning of the bar, and steps from the key; part is a
            // share of kVelocity.
            const auto put = [&](double at, double beats, int step, double part) {
                strike(channel, from + at * beat(), beats * beat(), keyOf(player, step), kVelocity * part);
            };
            // A climb over two octaves and part of the way down. "waves" goes through it in order
            // an octave lower, "runs" picks from its first four by kWay.
            const int tones[] = {root, fifth, root + 12, third + 12, fifth + 12, root + 24, fifth + 12, third + 12};
            if (manner == "waves") {
                for (int k = 0; k < 2 * bar_; ++k) put(k * 0.5, 2, tones[k % 8] - 12, k ? 0.6 : 0.75);
            } else if (manner == "beats") {
                for (int k = 0; k < bar_; ++k) {
                    put(k, 0.5, k % 2 ? fifth : root, 0.8);
                    put(k + 0.5, 0.4, third, 0.6), put(k + 0.5, 0.4, fifth, 0.55);
                }
            } else if (manner == "holds") {
                for (const int step : {root - 12, fifth - 12, third}) put(0, bar_ * 1.02, step, 0.5);
            } else if (manner == "walks") {
                put(0, bar_ * 0.5, root - 12, 0.85), put(bar_ * 0.5, bar_ * 0.4, fifth - 12, 0.7);
            } else if (manner == "runs") {
                constexpr int kWay[] = {0, 2, 1, 2, 0, 3, 2, 1};
                for (int k = 0; k < 4 * bar_; ++k) put(k * 0.25, 0.3, tones[kWay[k % 8]], k % 4 ? 0.55 : 0.8);
            } else if (manner == "sweeps") {  // across all strings, into the next line
                // Every fourth bar runs up 14 tones of the scale, whatever the chord, from -12 to
                // 19. The last begins 0.16 beats before the bar ends and rings on into the next.
                constexpr int kFive[] = {0, 2, 4, 7, 9};
                if (i % 4 == 3)
                    for (int k = 0; k < 14; ++k)
                        put(bar_ - 1.2 + k * 0.08, 1.5, kFive[k % 5] + k / 5 * 12 - 12, 0.4 + 0.02 * k);
                else put(0, bar_, root - 12, 0.7), put(0.5, bar_, fifth - 12, 0.5), put(1, bar_, root, 0.55);
            } else if (manner.find_first_not_of(kStrokes) == std::string::npos) {
                // The strokes share the bar evenly, however many there are: "x.o." in a bar of
                // four falls on beats 0 and 2. The first place has the root, the others the fifth.
                for (size_t k = 0; k < manner.size(); ++k)
                    if (const double loud = loudOf(manner[k]); loud > 0)
                        put(double(k) * bar_ / double(manner.size()), 2, k ? fifth : root, loud);
            } else throw std::runtime_error("no manner: " + manner);
        }
    }

    void drum(int channel, const Instrument& player, const std::string& bar, double beats) {
        if (bar.empty()) throw std::runtime_error("a drum needs its bar");
        // The pattern begins anew with each bar and is played whole, even where the line ends
        // within it.
        for (double at = 0; at < beats; at += bar_)
            for (size_t i = 0; i < bar.size(); ++i) {
                if (const double loud = loudOf(bar[i]); loud > 0)
                    strike(channel, now_ + (at + double(i) * bar_ / double(bar.size())) * beat(), 0.4, player.key,
                           kVelocity * loud);
            }
    }

    int key_ = 62, bar_ = 4;
    double tempo_ = 80, now_ = 0;
    std::map<std::string, Line> lines_;
    std::map<std::string, int> channels_;
    // A fixed seed: the same tune gets the same small chances on each run.
    std::mt19937 random_{7};
    size_t notes_ = 0;
};

struct Synth {
    fluid_settings_t* settings = new_fluid_settings();
    fluid_synth_t* synth = nullptr;
    Synth(const std::string& instruments, int channels) {
        // Must equal the rate of the Recording, by which perform turns seconds into samples;
        // otherwise pitch and tempo would be off.
        fluid_settings_setnum(settings, "synth.sample-rate", 44100);
        fluid_settings_setnum(settings, "synth.gain", 0.5);
        // FluidSynth wants channels in sixteens, so 17 players get 32. Settings have to be made
        // before the synthesizer is created from them.
        fluid_settings_setint(settings, "synth.midi-channels", (channels + 15) / 16 * 16);
        fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
        fluid_settings_setnum(settings, "synth.reverb.room-size", 0.6);
        fluid_settings_setnum(settings, "synth.reverb.level", 0.7);
        synth = new_fluid_synth(settings);
        if (!synth || fluid_synth_sfload(synth, instruments.c_str(), 1) < 0)
            throw std::runtime_error("no instruments in " + instruments);
    }
    ~Synth() {
        // The synthesizer uses the settings, so it goes first.
        delete_fluid_synth(synth);
        delete_fluid_settings(settings);
    }
    Synth(const Synth&) = delete;
    Synth& operator=(const Synth&) = delete;
};

}  // namespace

Recording perform(const std::string& tune, const std::string& instruments) {
    constexpr int kVolume = 7, kPlace = 10, kReverb = 91;
    constexpr double kRingsOut = 4;
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    // Comes before the synthesizer, which has to know how many channels the players need.
    const Score score(tune);
    const Synth own(instruments, int(score.players.size()));
    for (int i = 0; const Instrument& player : score.players) {
        const bool isKit = player.program == kKit;
        fluid_synth_set_channel_type(own.synth, i, isKit ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
        // A bank takes effect only with the program change after it.
        fluid_synth_bank_select(own.synth, i, isKit ? kKit : 0);
        fluid_synth_program_change(own.synth, i, isKit ? 0 : player.program);
        // Loudness goes with the square of this controller, hence 40 and not 20: -12 decibels give
        // 127 * 10^-0.3, which is 63. Louder than 127 is not possible.
        fluid_synth_cc(own.synth, i, kVolume, std::clamp(int(127 * std::pow(10, player.decibels / 40)), 1, 127));
        fluid_synth_cc(own.synth, i, kPlace, int(64 + 60 * player.place));
        fluid_synth_cc(own.synth, i, kReverb, 60);
        ++i;
    }
    Recording sound{.samples = {}, .channels = 2};
    const size_t length = size_t(score.seconds() * sound.rate), all = length + size_t(kRingsOut * sound.rate);
    sound.samples.resize(all * 2);
    // The number of the latest note on each channel and key. Where strokes of a roll overlap, the
    // end of the first carries an older number and is passed over.
    std::map<std::pair<int, int>, size_t> sounding;
    size_t at = 0;
    // Renders from where it stopped up to a moment, left samples at even places and right ones at
    // odd. Events of the same moment render nothing in between, and nothing is written beyond the
    // buffer.
    const auto playUntil = [&](size_t until) {
        if (until = std::min(until, all); until <= at) return;
        fluid_synth_write_float(own.synth, int(until - at), sound.samples.data(), int(at * 2), 2, sound.samples.data(),
                                int(at * 2 + 1), 2);
        at = until;
    };
    for (const Event& event : score.events) {
        playUntil(size_t(std::max(0., event.at) * sound.rate));
        const std::pair key{event.channel, event.a};
        switch (event.kind) {
            case Event::On:
                sounding[key] = event.note;
                fluid_synth_noteon(own.synth, event.channel, event.a, event.b);
                break;
            case Event::Off:  // the same string may have been plucked again
                if (sounding[key] == event.note) fluid_synth_noteoff(own.synth, event.channel, event.a);
                break;
            case Event::Bend:
                fluid_synth_pitch_bend(own.synth, event.channel, event.a);
                break;
            case Event::Control:
                fluid_synth_cc(own.synth, event.channel, event.a, event.b);
                break;
        }
    }
    playUntil(all);
    // What rings on after the end is added to the beginning, then cut off. In a tune of 10
    // seconds, what sounds at 10.5 is heard at 0.5.
    for (size_t i = length * 2; i < all * 2; ++i) sound.samples[i - length * 2] += sound.samples[i];
    sound.samples.resize(length * 2);
    return sound;
}

}  // namespace art
