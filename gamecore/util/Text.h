#pragma once
#include <algorithm>
#include <cstdint>
#include <string_view>

/// At most so many bytes, without a character cut in two.
inline std::string_view firstBytes(std::string_view text, size_t most) {
    if (text.size() <= most) return text;
    while (most > 0 && (uint8_t(text[most]) & 0xc0) == 0x80) --most;
    return text.substr(0, most);
}

/// Without the white space at both ends; Chinese keyboards write a wide one.
inline std::string_view trimmed(std::string_view text) {
    for (bool isBlank = true; isBlank;) {
        isBlank = false;
        for (const std::string_view blank : {" ", "\t", "\r", "\n", "\u3000"}) {
            const bool leads = text.starts_with(blank);
            if (!leads && !text.ends_with(blank)) continue;
            leads ? text.remove_prefix(blank.size()) : text.remove_suffix(blank.size());
            isBlank = true;
        }
    }
    return text;
}

/// Chinese ones count one.
inline int countCharacters(std::string_view text) {
    return int(std::ranges::count_if(text, [](char c) { return (c & 0xc0) != 0x80; }));
}
