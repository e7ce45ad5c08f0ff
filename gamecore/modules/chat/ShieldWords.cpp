#include "gamecore/modules/chat/ShieldWords.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <string>

#include "gameconfig/misc_config.h"
#include "gameconfig/shield.h"

namespace {

constexpr int kMostSigns = 6;  // when the table does not say

std::string_view nextCharacter(std::string_view& rest) {
    size_t length = 1;
    while (length < rest.size() && (uint8_t(rest[length]) & 0xc0) == 0x80) ++length;
    const std::string_view character = rest.substr(0, length);
    rest.remove_prefix(length);
    return character;
}

bool holdsAllCharacters(std::string_view text, std::string_view word) {
    const bool isAscii = std::all_of(word.begin(), word.end(), [](char c) { return uint8_t(c) < 0x80; });
    while (!isAscii && !word.empty())
        if (text.find(nextCharacter(word)) == text.npos) return false;
    return !isAscii;
}

/// Digits in disguise, such as ❶ and Ⅳ.
const std::string& disguises() {
    static const std::string all = [] {
        std::string signs = "❶❷❸❹❺❻❼❽❾❿";
        for (const auto& row : gameconfig::shield.rows())
            if (row.is_add) signs += row.word;
        return signs;
    }();
    return all;
}

int mostSigns() {
    const auto* row = gameconfig::misc_config["shield_length"];
    int most = kMostSigns;
    if (row) std::from_chars(row->value.data(), row->value.data() + row->value.size(), most);
    return most;
}

}  // namespace

bool ShieldWords::isSuspicious(std::string_view text) {
    for (const auto& row : gameconfig::shield.rows())
        if (!row.is_add && (text.find(row.word) != text.npos || holdsAllCharacters(text, row.word))) return true;
    int signs = 0;
    while (!text.empty()) {
        const std::string_view c = nextCharacter(text);
        signs += c.size() == 1 ? std::isalnum(uint8_t(c[0])) || c[0] == '@' : disguises().find(c) != std::string::npos;
    }
    return signs >= mostSigns();
}
