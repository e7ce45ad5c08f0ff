/*
 * Turns lines of text into touches and keys, one line at a time. A line becomes a Step, whose
 * first word ask looks up among the game's own plays and then the built-in ones. The frame signal
 * runs playOn, which asks the same Step again until it is done or has failed, so plays keep their
 * progress in the Step, not in themselves. Those that touch go through grip first and lift or
 * cancel the finger later. perform drives the same ask with frames of its caller, beside the queue
 * that Player holds.
 */
#include "engine/drive/Drive.h"

#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Renderer.h"
#include "engine/drive/Look.h"
#include "engine/drive/Monkey.h"
#include "engine/drive/Parts.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

namespace Drive {

namespace {

// The one touch id of these plays: a finger must be lifted or cancelled before the next goes down.
constexpr int kFinger = 90;
constexpr double kPatience = 8;  // seconds for an element to appear
// Seconds: how long a tap is held, how long a drag travels, and how long it then stays before the
// finger lifts.
constexpr double kTap = 0.05, kDrag = 0.4, kRest = 0.2;
constexpr float kMiss = 24;  // so far beside an element a finger still reaches it

// Starts the clock anew as well, so that after grip age() counts from the moment the finger went
// down; press and drag measure by that.
void nextStage(Step& s) {
    ++s.stage;
    s.started = Clock::seconds();
}

/// Puts the finger on the middle of what can be seen of an element, as soon as that reaches it.
Answer grip(Step& s) {
    // Callers come through here every frame; from stage 1 on the finger is down and must not be
    // put down again.
    if (s.stage > 0) return Answer::Done;
    Node* node = find(s.word(1));
    // The reason is written before the time is asked, so it is already there when this try turns
    // out to be the last.
    if (!node) return s.why = "it is not there", s.waitFor(kPatience);
    const Rect seen = visibleBox(*node);
    if (seen.width < 0 || seen.height < 0) return s.why = "it lies outside the screen", s.waitFor(kPatience);
    // Keeps the middle for the next frame to compare with. If it went from x 100 to 140 the step
    // waits; once it moves by no more than 1 point, the finger may go down.
    const Vec2 before = std::exchange(s.at, seen.center());
    // what slides in is not yet where the finger would meet it; what never rests is tapped as it moves
    if ((s.at - before).length() > 1 && s.age() < kPatience) return Answer::NotYet;
    if (Touches::isTooSoon(s.at)) return s.why = "a finger was there just now", s.waitFor(kPatience);
    // Asked before touching, so that a known cover gets no press. After the press the actual
    // holder is asked too, as it may be another. The press can also take the element away, hence
    // the Ref: one that is gone or off the screen counts as reached.
    const Node* other = coverOf(*node, Touches::topAt(s.at));
    if (!other) {
        const Ref<> wanted(node);
        Touches::down(kFinger, s.at);
        other = wanted && wanted->isOnScreen() ? coverOf(*wanted, Touches::holder(kFinger)) : nullptr;
        if (!other) return nextStage(s), Answer::Done;
        Touches::cancelAll();
    }
    // Climbs to the nearest ancestor with a name, to tell where the cover belongs: "ShopView/close
    // lies above it". The root is left out.
    const Node* window = other->getParent();
    while (window && window->getName().empty()) window = window->getParent();
    s.why = (window && window != &Screen::root() ? window->getName() + '/' : "") + nameOf(*other) + " lies above it";
    return s.waitFor(kPatience);
}

// Needs the finger down and the stage begun by nextStage. It lifts where it touched, so the press
// does not become a drag.
Answer letGo(Step& s, double after) {
    if (s.age() < after) return Answer::NotYet;
    Touches::up(kFinger, s.at);
    return Answer::Done;
}

// Looks the element up again before lifting, since it may have moved while held. One 100 wide may
// be up to 50 + 24 = 74 points off sideways; beyond that the touch is cancelled, so that nothing
// is tapped by mistake. An element that has vanished meanwhile does not keep the finger from
// lifting.
Answer press(Step& s, double seconds) {
    if (const Answer held = grip(s); held != Answer::Done) return held;
    if (s.age() < seconds) return Answer::NotYet;
    if (const Node* node = find(s.word(1))) {
        const Rect seen = visibleBox(*node);
        const Vec2 off = seen.center() - s.at;
        if (std::abs(off.x) > seen.width / 2 + kMiss || std::abs(off.y) > seen.height / 2 + kMiss)
            return Touches::cancelAll(), s.why = "it slid away from under the finger", Answer::Failed;
    }
    return letGo(s, seconds);
}

Answer drag(Step& s) {
    if (const Answer held = grip(s); held != Answer::Done) return held;
    const double moving = s.age() - s.number(4);  // what a long press lifts is held first
    const Vec2 way = Vec2{s.number(2), s.number(3)} * float(std::clamp(moving / kDrag, 0.0, 1.0));
    Touches::move(kFinger, s.at + way);
    // resting at the end: no list is thrown on
    if (moving < kDrag + kRest) return Answer::NotYet;
    Touches::up(kFinger, s.at + way);
    return Answer::Done;
}

// What follows the tap runs just once, in the frame in which the finger lifts. The cursor goes to
// the end first, because Backspace removes what stands before it.
Answer type(Step& s) {
    if (const Answer tapped = press(s, kTap); tapped != Answer::Done) return tapped;
    if (!TextInput::isActive()) return s.why = "it takes no text", Answer::Failed;
    TextInput::edit(TextInput::Edit::End);
    for (int i = 0; i < 1000; ++i) TextInput::edit(TextInput::Edit::Backspace);
    TextInput::insert(s.word(2));
    TextInput::stop();
    return Answer::Done;
}

Answer key(Step& s) {
    static const std::map<std::string, int, std::less<>> kNames = {
        {"back", kKeyBack}, {"left", kKeyLeft},   {"right", kKeyRight}, {"up", kKeyUp},
        {"down", kKeyDown}, {"enter", kKeyEnter}, {"c", kKeyC},         {"f2", kKeyF2}};
    const auto it = kNames.find(s.word(1));
    if (it == kNames.end()) return s.why = "there is no such key", Answer::Failed;
    Keys::release(it->second);
    return Answer::Done;
}

// Without a word it prints everything from the root. The flush lets whoever reads through a pipe
// see the tree while the program runs on.
Answer showTree(Step& s) {
    const Node* from = s.words.size() > 1 ? find(s.word(1)) : &Screen::root();
    if (!from) return s.why = "it is not there", Answer::Failed;
    std::fputs(tree(*from).c_str(), stdout);
    std::fflush(stdout);
    return Answer::Done;
}

using Steps = std::map<std::string, Play, std::less<>>;
/// Those of the game, told once at the program's start: they outlive every client that a test makes.
Steps& taught() {
    // Made on the first call, so add may be used by static initializers of other files, whatever
    // their order.
    static Steps steps;
    return steps;
}

// What a run keeps from frame to frame. `step` is empty between two lines, and `line` stays beside
// it for the message of a failure.
struct Player {
    Steps steps{
        {"tap", [](Step& s) { return press(s, kTap); }},
        {"press", [](Step& s) { return press(s, s.number(2, 0.5f)); }},
        {"drag", drag},
        {"type", type},
        {"key", key},
        {"wait",
         [](Step& s) {
             // The screen is asked before the time, so what turns up in the last frame still
             // counts. `gone` and `read` do the same.
             return find(s.word(1)) ? Answer::Done : (s.why = "it did not appear", s.waitFor(s.number(2, kPatience)));
         }},
        {"gone",
         [](Step& s) {
             return !find(s.word(1)) ? Answer::Done : (s.why = "it is still there", s.waitFor(s.number(2, kPatience)));
         }},
        {"read",
         [](Step& s) {
             return reads(s.word(1)) ? Answer::Done : (s.why = "nobody wrote that", s.waitFor(s.number(2, kPatience)));
         }},
        {"sleep", [](Step& s) { return s.age() < s.number(1, 1) ? Answer::NotYet : Answer::Done; }},
        {"tree", showTree},
        {"monkey", monkey},
        {"shot",
         [](Step& s) {
             s.why = "the picture cannot be written";
             return Renderer::shot(Screen::root(), s.word(1)) ? Answer::Done : Answer::Failed;
         }},
        {"quit", [](Step&) { return App::quit(), Answer::Done; }}};
    std::string name;               // of the file without folder and ending
    std::deque<std::string> lines;  // still to play
    std::string typed;              // read from standard input, not yet a line
    bool reading = false;           // standard input
    std::string line;               // that is played
    std::optional<Step> step;
    std::vector<std::string> remarks;
    Scope scope;
};
Player& player() { return singleton<Player>(); }

// Must be called while the step still exists. Remarks are not cleared, so a later failure tells
// them again.
std::string failure(const std::string& line, const Step& s) {
    std::string all = "step failed: " + line + ": " + s.why + "; on the screen: " + summary(s.word(1));
    for (const std::string& remark : player().remarks) all += "; " + remark;
    // a button without its face is there, and no finger finds it
    for (const std::string& picture : Pictures::takeMissing()) all += "; no picture " + picture;
    return all;
}

/// What came on standard input meanwhile.
void readOn() {
    Player& p = player();
    // A timeout of 0 never holds up the frame; it reads on only while something is waiting.
    for (pollfd in{STDIN_FILENO, POLLIN, 0}; p.reading && poll(&in, 1, 0) > 0;) {
        char buffer[512];
        const ssize_t n = read(STDIN_FILENO, buffer, sizeof buffer);
        // The end of input, or an error, closes an unfinished last line and adds a quit. The lines
        // left then play like those of a file: a failure ends the run.
        if (n > 0) p.typed.append(buffer, size_t(n));
        else p.reading = false, p.typed += "\nquit\n";
    }
    // Takes whole lines only: "tap A\nta" queues "tap A" and keeps "ta" until its line break
    // comes.
    for (size_t end; (end = p.typed.find('\n')) != std::string::npos; p.typed.erase(0, end + 1))
        p.lines.push_back(p.typed.substr(0, end));
}

/// One step a frame: what it caused is there in the next.
void playOn() {
    Player& p = player();
    if (p.reading) readOn();
    // Empty lines and those with # cost no frame. A Step is made only when its turn comes, because
    // its clocks start with it.
    while (!p.step && !p.lines.empty()) {
        p.line = std::move(p.lines.front());
        p.lines.pop_front();
        p.step.emplace(p.line);
        if (p.step->words.empty() || p.step->words[0].starts_with('#')) p.step.reset();
    }
    if (!p.step) return;
    const Answer answer = ask(*p.step);
    if (answer == Answer::NotYet) return;
    if (answer == Answer::Failed) {
        std::string line = failure(p.line, *p.step);
        if (!p.reading) {
            const std::string picture = p.name + "-failed.png";
            if (Renderer::shot(Screen::root(), picture)) line += "; see " + picture;
        }
        std::fprintf(stderr, "%s\n", line.c_str());
        if (!p.reading) {
            // Disconnects playOn, so that the lines still queued are not played while the program
            // closes.
            p.scope.end();
            App::quit(1);
        }
    }
    p.step.reset();
}

}  // namespace

// Needs at least one word. The game's steps come first, so one with the name of a built-in step
// replaces it.
Answer ask(Step& s) {
    for (const auto* steps : {&taught(), &player().steps})
        if (const auto it = steps->find(s.words[0]); it != steps->end()) {
            // A copy, because a play may call add and change the very entry it was started from.
            const Play play = it->second;
            return play(s);
        }
    s.why = "there is no such step; there are:";
    for (const auto* steps : {&player().steps, &taught()})
        for (const auto& [name, play] : *steps) s.why += " " + name;
    return Answer::Failed;
}

// Quotes join, they do not end a word: tap "Bag View"/cell1 gives `tap` and `Bag View/cell1`, and
// "" gives an empty word. The carriage return counts as blank for files with Windows line ends.
Step::Step(const std::string& line) : started(Clock::seconds()) {
    bool quoted = false, open = false;
    for (const char c : line) {
        const bool blank = !quoted && (c == ' ' || c == '\t' || c == '\r');
        if (!blank && !std::exchange(open, true)) words.emplace_back();
        if (blank) open = false;
        else if (c == '"') quoted = !quoted;
        else words.back() += c;
    }
}
double Step::age() const { return Clock::seconds() - started; }
// In a run both clocks must pass the limit. At four times the pace, 8 seconds of Clock are over
// after 2 real ones, and the step waits for the other 6. Without a step of the player, as when
// perform runs alone, only Clock counts.
Answer Step::waitFor(double seconds) const {
    const std::chrono::duration<double> watched = std::chrono::steady_clock::now() - begun;
    // a busy machine lets a run at several times the real pace wait for its world
    const bool hurried = player().step && watched.count() < seconds;
    return age() < seconds || hurried ? Answer::NotYet : Answer::Failed;
}
const std::string& Step::word(size_t i) const {
    static const std::string none;
    return i < words.size() ? words[i] : none;
}
// The other value stands in for a missing word only; a word that is no number gives 0.
float Step::number(size_t i, float otherwise) const {
    return i < words.size() ? float(std::atof(words[i].c_str())) : otherwise;
}

void add(std::string_view name, Play play) { taught()[std::string(name)] = std::move(play); }

void add(std::string_view name, std::vector<std::string> lines) {
    // `stage` is the index of the line being played, so the list must not be empty. Each part is
    // made when its turn comes, with its own patience, and may itself be made of others.
    add(name, [lines = std::move(lines)](Step& s) {
        if (!s.part) {
            std::string line = lines[size_t(s.stage)];
            // Filled in before the line is split: "tap $1/close" becomes "tap BagView/close". For
            // a word with blanks the line needs quotes around it.
            for (size_t at; (at = line.find("$1")) != std::string::npos;) line.replace(at, 2, s.word(1));
            s.part = std::make_shared<Step>(line);
        }
        const Answer answer = ask(*s.part);
        if (answer == Answer::Failed) s.why = s.part->words[0] + ' ' + s.part->word(1) + ": " + s.part->why;
        if (answer != Answer::Done) return answer;
        s.part.reset();
        // The next part starts a frame later, when what this one caused is there.
        return ++s.stage < int(lines.size()) ? Answer::NotYet : Answer::Done;
    });
}

void remark(const std::string& what) {
    auto& remarks = player().remarks;
    if (std::find(remarks.begin(), remarks.end(), what) == remarks.end()) remarks.push_back(what);
}

// Call it every frame from stage 0 on. Until the finger is down each call may bring another point;
// afterwards the one in s.at holds. Without `meant`, whoever takes the press is right.
Answer tapAt(Step& s, Vec2 screenPoint, const Node* meant) {
    if (s.stage == 0) {
        if (Touches::isTooSoon(screenPoint)) return Answer::NotYet;
        Touches::down(kFinger, s.at = screenPoint);
        if (const Node* holder = Touches::holder(kFinger); meant && (!holder || !meant->isInside(*holder))) {
            s.why = "is covered by " + (holder ? nameOf(*holder) : "nothing");
            Touches::cancelAll();
            return s.waitFor(kPatience);
        }
        nextStage(s);
    }
    return letGo(s, kTap);
}

void play(const std::string& file) {
    Player& p = player();
    p.reading = file == "-";
    p.name = std::filesystem::path(file).stem();
    if (!p.reading) {
        std::ifstream in(file);
        if (!in) {
            std::fprintf(stderr, "no steps in %s\n", file.c_str());
            return App::quit(1);
        }
        for (std::string line; std::getline(in, line);) p.lines.push_back(line);
        // Ends a run from a file once its lines are played.
        p.lines.emplace_back("quit");
    }
    Clock::frames().connect(p.scope, [](float) { playOn(); });
}

bool isPlaying() { return !player().scope.empty(); }

// Returns only when the step is over, so `frame` has to move Clock on, or a waiting step never
// ends. The last frame shows the caller what the step caused.
std::string perform(const std::string& line, const std::function<void()>& frame) {
    Step step(line);
    if (step.words.empty()) return {};
    Answer answer = ask(step);
    for (; answer == Answer::NotYet; answer = ask(step)) frame();
    if (answer == Answer::Failed) return failure(line, step);
    frame();
    return {};
}

}  // namespace Drive
