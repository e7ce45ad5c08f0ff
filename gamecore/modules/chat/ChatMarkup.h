#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// How chat lines are written: colours without sizes, links to players and items.
namespace ChatMarkup {
std::string colored(const std::string& text, const std::string& color);
/// In the colour of an item's quality; from 10 on it runs from one colour to another.
std::string itemColored(const std::string& text, int quality);
struct Pair {
    const char *first, *second;  // second: "" for a plain colour
};
Pair itemColors(int quality);

/// Names are players' texts: nothing in them may become markup.
std::string cleaned(std::string name, bool quotes = true);
/// Leads to the player's menu; the own name leads nowhere.
std::string somebody(const std::string& shown, const std::string& name, int64_t id, bool underline = true);
std::string bracketed(const std::string& name, int64_t id, bool underline = true);

std::vector<std::string> split(std::string_view text, char by);
}  // namespace ChatMarkup
