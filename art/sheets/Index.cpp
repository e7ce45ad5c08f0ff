// Lists every picture, sound and figure there is: art_index ASSETS writes index.txt, which the check for missing ones
// reads.
#include <algorithm>
#include <filesystem>
#include <iostream>
#include <sstream>
#include <vector>

#include "art/common/Work.h"

namespace fs = std::filesystem;

int main(int count, char** arguments) {
    if (count != 2) return std::cerr << "art_index ASSETS\n", 2;
    const fs::path assets = arguments[1];
    std::vector<std::string> names;
    for (auto it = fs::recursive_directory_iterator(assets); it != fs::recursive_directory_iterator(); ++it) {
        // Hidden folders are left out with all they hold. This must be asked for before the
        // iterator moves on, or it would already have gone inside.
        if (it->path().filename().string().starts_with('.')) {
            it.disable_recursion_pending();
            continue;
        }
        // The list must not name itself, or its content would depend on whether it had been
        // written before.
        if (!it->is_regular_file() || it->path() == assets / "index.txt") continue;
        names.push_back(it->path().lexically_relative(assets).generic_string());
        if (it->path().extension() != ".atlas") continue;
        std::istringstream lines(art::readText(it->path().string()));
        // An atlas also counts for the frames inside it: the first word of every line that is not
        // about a page.
        for (std::string line; std::getline(lines, line);)
            if (!line.starts_with("page ")) names.push_back(line.substr(0, line.find(' ')));
    }
    // Sorted for a steady order whatever the file system gives, and because std::unique only sees
    // equal neighbours.
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    std::string text;
    for (const std::string& name : names) text += name + '\n';
    return art::writeIfChanged((assets / "index.txt").string(), text) ? 0 : 1;
}
