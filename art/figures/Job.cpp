/*
 * Reads recipe files line by line for a callback, and joins or splits the words they are made of.
 */
#include "art/figures/Job.h"

#include <iterator>
#include <sstream>
#include <stdexcept>

#include "art/common/Work.h"

namespace art {

void eachRecipe(const std::string& file, const std::function<void(const std::vector<std::string>& row)>& use) {
    std::istringstream in(readText(file));
    for (std::string line; std::getline(in, line);) {
        // Without a '#', find gives npos and substr keeps the whole line.
        std::istringstream words(line.substr(0, line.find('#')));
        const std::vector<std::string> row{std::istream_iterator<std::string>(words), {}};
        if (row.empty()) continue;
        try {
            use(row);
        } catch (const std::exception&) {
            // The first line that fails ends the reading; the line replaces the message of the
            // caught exception.
            throw std::runtime_error("wrong recipe in " + file + ": " + line);
        }
    }
}

// Without a slash, npos + 1 wraps to 0 and the whole path comes back.
std::string nameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::string joined(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += word + ' ';
    return text;
}

std::pair<std::string, uint32_t> nameAndColour(const std::string& word) {
    const size_t colon = word.find(':');
    if (colon == std::string::npos) return {word, 0xffffff};
    // Throws when no hex number follows the colon.
    return {word.substr(0, colon), uint32_t(std::stoul(word.substr(colon + 1), nullptr, 16))};
}

}  // namespace art
