#pragma once
#include <string>

/// For what a player has to type into another app: its name or number goes to the phone's clipboard, and a notice says
/// whether it did.
namespace CopyText {
bool isPossible();  // old clients have no way to it
void copy(const std::string& text);
}  // namespace CopyText
