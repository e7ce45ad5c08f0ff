#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Node;

/// Plays the game by steps that a person could do, one a line:
///     tap VIEW/ELEMENT · press VIEW/ELEMENT SECONDS · drag VIEW/ELEMENT DX DY · type VIEW/ELEMENT TEXT · key NAME
///     wait VIEW[/ELEMENT] SECONDS · gone VIEW SECONDS · sleep SECONDS · tree [VIEW] · shot FILE.png · quit
/// Words with blanks stand in double quotes; elements are known by their name or by the text on them. A step that
/// fails ends the run with exit status 1 and one line that tells what was on the screen instead.
namespace Drive {

void play(const std::string& file);  // "-": standard input

/// A step is asked every frame until it is done.
enum class Answer { Done, NotYet, Failed };
struct Step {
    std::vector<std::string> words;  // words[0] is its name
    double started = 0;              // Clock seconds
    double age() const;
    std::string why;                 // of a failure
    const std::string& word(size_t i) const;
    float number(size_t i, float otherwise = 0) const;
};
using Play = std::function<Answer(Step&)>;
/// Teaches a new step: the world's own ones.
void add(std::string_view name, Play play);

/// "BagView/cell1", deeper paths allowed, "Row[2]" for the second of equal ones. Only what is visible.
Node* find(std::string_view path);
/// The visible nodes with name, place, size and text.
std::string tree(const Node& from);
/// What is on the screen, in a line.
std::string summary();
/// Presses the middle of what can be seen of it; false and why when something else lies above.
bool tap(Node& node, std::string& why);

}  // namespace Drive
