#pragma once
#include <string_view>

/// Without the white space at both ends.
inline std::string_view trimmed(std::string_view text) {
    constexpr std::string_view kBlank = " \t\r\n";
    const size_t from = text.find_first_not_of(kBlank);
    return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(kBlank) + 1 - from);
}
