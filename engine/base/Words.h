#pragma once
#include <algorithm>
#include <string_view>

/// Taken off the front of a text that the game reads line by line and word by word; empty when nothing is left.
inline std::string_view takeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}
inline bool isBlank(char c) { return c == ' ' || c == '\t' || c == '\r'; }
inline std::string_view takeWord(std::string_view& line) {
    size_t from = 0;
    while (from < line.size() && isBlank(line[from])) ++from;
    size_t to = from;
    while (to < line.size() && !isBlank(line[to])) ++to;
    const std::string_view word = line.substr(from, to - from);
    line.remove_prefix(to);
    return word;
}
