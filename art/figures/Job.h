#pragma once
#include <functional>
#include <string>
#include <vector>

namespace art {

struct Folders {
    std::string packages;  // what art/fetch brought
    std::string assets;    // where the game looks for its art
    std::string recipes;   // this room
    std::string drawings() const { return packages + "/flare"; }
};

/// Something to paint that is skipped while its recipe stays the same.
struct Job {
    std::string name;
    std::string recipe;
    std::function<bool()> paint;
    std::vector<std::string> code = {};  // files of this room that lead to all that shapes it, without their ending
};

/// Hands over every line of a recipe file, split into words, without comments. What is thrown over a line that cannot
/// be understood names that line.
void eachRecipe(const std::string& file, const std::function<void(const std::vector<std::string>& row)>& use);
std::string nameOf(const std::string& path);  // what follows the last slash
std::string joined(const std::vector<std::string>& words);
/// "name:RRGGBB" → the name and its colour; white when none is given.
std::pair<std::string, uint32_t> nameAndColour(const std::string& word);

std::vector<Job> playerJobs(const Folders& folders);
std::vector<Job> creatureJobs(const Folders& folders);
std::vector<Job> effectJobs(const Folders& folders);
std::vector<Job> soundJobs(const Folders& folders);

}  // namespace art
