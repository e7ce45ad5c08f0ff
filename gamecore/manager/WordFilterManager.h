#pragma once
#include <string>
#include <string_view>

/// Cleans what a player typed: blanks go, forbidden words become "***". Names that change by it are refused.
namespace WordFilterManager {
struct Filtered {
    std::string text;
    bool masked = false;  // a forbidden word was in it
};
Filtered filter(std::string_view text);
}  // namespace WordFilterManager
