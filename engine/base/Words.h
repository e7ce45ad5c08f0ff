#pragma once
#include <algorithm>
#include <string_view>

/// Taken off the front of a text that the game reads line by line and word by word; empty when nothing is left.
inline std::string_view takeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}
inline std::string_view takeWord(std::string_view& line) {
    const size_t from = std::min(line.find_first_not_of(" \t\r"), line.size());
    const size_t to = std::min(line.find_first_of(" \t\r", from), line.size());
    const std::string_view word = line.substr(from, to - from);
    line.remove_prefix(to);
    return word;
}
