#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

class Node;

/// Plays the game by steps that a person could do, one a line:
///     tap VIEW/ELEMENT · press VIEW/ELEMENT SECONDS · drag VIEW/ELEMENT DX DY [HELD BEFORE] · key NAME
///     type VIEW/ELEMENT TEXT · wait VIEW[/ELEMENT] SECONDS · gone VIEW SECONDS · sleep SECONDS · tree [VIEW]
///     read TEXT [SECONDS] · shot FILE.png · monkey SECONDS [SEED] [LEFT ALONE…] · quit
/// `read` waits for words that stand anywhere within a text on the screen.
/// Words with blanks stand in double quotes; elements are known by their name, their class or the text on them. A step
/// that fails ends the run with exit status 1, one line that tells what was on the screen instead, and its picture
/// `<name of the run>-failed.png`. Whoever types them (`--drive -`) goes on after that line.
namespace Drive {

void play(const std::string& file);  // "-": standard input
bool isPlaying();

/// A step is asked every frame until it is done.
enum class Answer { Done, NotYet, Failed };
struct Step {
    explicit Step(const std::string& line);
    std::vector<std::string> words;  // words[0] is its name
    std::string why;                 // it failed or still waits
    double started;                  // Clock seconds; what takes several stages starts each of them anew
    int stage = 0;
    Vec2 at;                     // of the finger
    std::shared_ptr<Step> part;  // of one that is made of others

    std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();

    double age() const;
    Answer waitFor(double seconds) const;  // not yet, and failed after that time
    const std::string& word(size_t i) const;
    float number(size_t i, float otherwise = 0) const;
};
using Play = std::function<Answer(Step&)>;
/// Teaches a new step: the world's own ones.
void add(std::string_view name, Play play);
/// One that is made of others: "$1" stands for its first word.
void add(std::string_view name, std::vector<std::string> lines);
/// Something that the line of a failed step tells besides; each once.
void remark(const std::string& what);
/// For those that tap a point of the screen. While something else than `meant` takes the finger there, it waits.
Answer tapAt(Step& step, Vec2 screenPoint, const Node* meant = nullptr);
/// Plays one line at once, with as many frames as it takes. What went wrong, or nothing.
std::string perform(const std::string& line, const std::function<void()>& frame);

/// "BagView/cell1", deeper paths allowed: the topmost view of that name, in it the first element. "Row[2]" is the
/// second of equal ones. Only what is visible.
Node* find(std::string_view path);
/// The visible nodes with name, class, place, size and text.
std::string tree(const Node& from);

}  // namespace Drive
