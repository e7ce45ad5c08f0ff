/*
 * Parses the text of a recipe into a named list of entries, one for each picture. readRecipe takes
 * the heading first, since it gives the folder that goes in front of the frame names; each later
 * line passes through expanded, which multiplies a numbered series, and then through split, whose
 * words fill an Entry. Problems are not thrown but put into the recipe's error, where the first
 * one stays, so callers must look at it before they use the entries. The Entry methods only look
 * up what was parsed and fall back on the caller's default.
 */
#include "art/sheets/Recipe.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace art {

bool Entry::has(const std::string& word) const { return std::find(words.begin(), words.end(), word) != words.end(); }
std::string Entry::value(const std::string& key, std::string otherwise) const {
    const auto it = values.find(key);
    return it == values.end() ? std::move(otherwise) : it->second;
}
// The default stands in for a missing key only: a value that does not start with a number comes
// out of strtof as 0.
float Entry::number(const std::string& key, float otherwise) const {
    const auto it = values.find(key);
    return it == values.end() ? otherwise : std::strtof(it->second.c_str(), nullptr);
}
std::string Entry::word(size_t index, std::string otherwise) const {
    return index < words.size() ? words[index] : std::move(otherwise);
}

namespace {

/// Blank-separated words; a text in quotes is one word and keeps its opening quote.
std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    for (size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            ++i;
            continue;
        }
        size_t end = line[i] == '"' ? line.find('"', i + 1) : line.find_first_of(" \t\r", i);
        // Without a closing quote or a further blank the search gives npos, which is cut to the
        // end of the line here.
        end = std::min(end, line.size());
        words.push_back(line.substr(i, end - i));
        // Steps over the closing quote, which would otherwise open a new word.
        i = line[i] == '"' ? end + 1 : end;
    }
    return words;
}

void replaceAll(std::string& text, const std::string& from, const std::string& to) {
    // Goes on behind the inserted text, so a replacement that contains the pattern is not replaced
    // again.
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
}

/// "frame{01-12}.png … {}": one line for each number, "{}" elsewhere takes it too.
std::vector<std::string> expanded(const std::string& line) {
    const size_t open = line.find('{'), dash = line.find('-', open), close = line.find('}', open);
    // Only braces in the first word make a series; a "{}" or a range after the first blank leaves
    // the line as it is.
    if (open == std::string::npos || dash == std::string::npos || dash > close || line.find_first_of(" \t", 0) < open)
        return {line};
    // A leading zero sets the width: in "{01-12}" the dash is 3 behind the brace, which gives 2
    // digits, while "{0-9}" is not padded.
    const int width = line[open + 1] == '0' && dash - open > 2 ? int(dash - open - 1) : 0;
    const int first = std::atoi(line.c_str() + open + 1), last = std::atoi(line.c_str() + dash + 1);
    std::vector<std::string> lines;
    for (int i = first; i <= last; ++i) {
        std::string number = std::to_string(i), padded = number;
        while (int(padded.size()) < width) padded.insert(0, "0");
        std::string one = line.substr(0, open) + padded + line.substr(close + 1);
        // The other places take the bare number: "bg{01-03}.png … quality={}" gives bg03.png with
        // quality=3.
        replaceAll(one, "{}", number);
        lines.push_back(one);
    }
    return lines;
}

}  // namespace

Recipe readRecipe(const std::string& text) {
    Recipe recipe;
    std::string folder;
    std::istringstream in(text);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        // Counts blank and comment lines too, so that errors name the line an editor shows.
        ++number;
        const auto first = line.find_first_not_of(" \t\r");
        if (first == std::string::npos || line[first] == '#') continue;
        // expanded takes a blank before the brace as the end of the name, so indentation has to go
        // first.
        line.erase(0, first);
        const auto fail = [&](const std::string& why) {
            if (recipe.error.empty()) recipe.error = "line " + std::to_string(number) + ": " + why;
        };
        if (recipe.name.empty()) {
            const auto head = split(line);
            if (head.size() < 2 || (head[0] != "sheet" && head[0] != "pack" && head[0] != "files")) {
                fail("a recipe begins with sheet, pack or files and a name");
                break;
            }
            recipe.name = head[1];
            recipe.form = head[0] == "sheet"  ? Recipe::Form::Sheet
                          : head[0] == "pack" ? Recipe::Form::Pack
                                              : Recipe::Form::Files;
            // "sheet hurts folder hwn" puts its pictures in "hwn/", plain "sheet hurts" in
            // "hurts/"; the folder "." leaves the names bare.
            folder = (head.size() == 4 && head[2] == "folder" ? head[3] : recipe.name) + "/";
            if (folder == "./") folder.clear();
            continue;
        }
        const auto lines = expanded(line);
        for (size_t i = 0; i < lines.size(); ++i) {
            const auto words = split(lines[i]);
            Entry entry;
            // Both sizes must be read and be at least 1. In "0x4" the %d stops at the x, so it is
            // a width of 0 and not a hexadecimal number.
            if (words.size() < 3 || std::sscanf(words[1].c_str(), "%dx%d", &entry.w, &entry.h) != 2 || entry.w < 1 ||
                entry.h < 1) {
                fail("expected: name.png 80x40 kind …");
                // Leaves only this series; the lines after it are still read, though fail keeps
                // the first message.
                break;
            }
            entry.frame = folder + words[0];
            entry.kind = words[2].substr(0, words[2].find('='));
            // A third word such as "slot=3" is both the kind "slot" and a value under that same
            // key.
            if (entry.kind != words[2]) entry.values[entry.kind] = words[2].substr(entry.kind.size() + 1);
            entry.step = int(i), entry.steps = int(lines.size());
            for (size_t w = 3; w < words.size(); ++w) {
                const size_t equals = words[w].find('=');
                // Asked before the equals sign counts, so a quoted text may contain one. A later
                // quoted text replaces an earlier one.
                if (words[w][0] == '"') entry.text = words[w].substr(1);
                else if (equals == std::string::npos) entry.words.push_back(words[w]);
                else entry.values[words[w].substr(0, equals)] = words[w].substr(equals + 1);
            }
            recipe.entries.push_back(std::move(entry));
        }
    }
    if (recipe.name.empty() && recipe.error.empty()) recipe.error = "empty";
    return recipe;
}

}  // namespace art
