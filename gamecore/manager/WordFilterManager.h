#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Cleans what a player typed: blanks go, forbidden words become "***". Names that change by it are refused.
namespace WordFilterManager {
struct Filtered {
    std::string text;
    bool masked = false;  // a forbidden word was in it
};
Filtered filter(std::string_view text);
/// Why a hero cannot be called so, in the player's words.
std::vector<std::string> faultsOfName(std::string_view name);
}  // namespace WordFilterManager
