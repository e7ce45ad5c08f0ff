#pragma once
#include <string_view>

/// Marks what looks like advertising. The server decides what becomes of it.
namespace ShieldWords {
/// It has a listed word, or all characters of one in any order, or too many letters, digits and disguised digits.
bool isSuspicious(std::string_view text);
}  // namespace ShieldWords
