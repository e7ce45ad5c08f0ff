#include "art/figures/Job.h"

#include <iterator>
#include <sstream>

#include "art/common/Work.h"

namespace art {

std::vector<std::vector<std::string>> readRecipes(const std::string& file) {
    std::vector<std::vector<std::string>> result;
    std::istringstream in(readText(file));
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::vector<std::string> row{std::istream_iterator<std::string>(words), {}};
        if (!row.empty()) result.push_back(std::move(row));
    }
    return result;
}

std::string nameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::string joined(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += word + ' ';
    return text;
}

std::pair<std::string, uint32_t> nameAndColour(const std::string& word) {
    const size_t colon = word.find(':');
    if (colon == std::string::npos) return {word, 0xffffff};
    return {word.substr(0, colon), uint32_t(std::stoul(word.substr(colon + 1), nullptr, 16))};
}

}  // namespace art
